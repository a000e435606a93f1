// What is hummed on worlds of gardens, dusk and wind: under the bough, between two suns, over the clouds.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// An orchard under glass: a waltz that turns toward the light, bar by bar.
const Rows<Track> here{
  piece({"glasir", 88, 3, {"G D", "G Em C D G C Am D", "Em Bm C G Am Em A7 D"},
    "B4:1 A4 B4 G4:2 B4:1 C5 B4 C5 A4:2 -:1 D5 C5 D5 E5:2 C5:1 E5 D5 C5 A4:2 -:1",
    "E5:1.5 F#5:.5 G5:1 D5:2 B4:1 E5:1.5 F#5:.5 G5:1 D5:3 C5:1.5 D5:.5 E5:1 G5:2 E5:1 C#5 D5 E5 F#5:2 -:1", flute,
    whistle, strings,
    {{harp, ".0.1.2", 62, -16, .4}, {strings, "=", 55, -28, 0, "2m"}, {bell, "0...........", 91, -27, .6, "12m"}},
    {{lute, "0.....", 38, -7}}, {{tick, "..0..0", 69, -14, -.4, "2m"}}}),

  // Steam, and forty-one people who hum under water.
  piece({"hvergel", 66, 4, {"Eb Ab", "Eb Cm Ab Bb Eb Fm Ab Bb", "Cm Gm Ab Eb Fm Cm F7 Bb"},
    "G4:2 Ab4:1 Bb4 C5:3 Bb4:1 Ab4:2 Bb4:1 C5 Bb4:3 -:1 Bb4:2 C5:1 Eb5 F5:3 Eb5:1 C5:2 Bb4:1 Ab4 Bb4:3 -:1",
    "Eb5:1 F5 G5:2 F5:1 Eb5 D5:2 C5:1 D5 Eb5:2 G5:3 -:1 Ab5 G5 F5:2 G5:1 F5 Eb5:2 C5:1 D5 Eb5 F5 D5:3 -:1", choir,
    glass, flute,
    {{glass, "0...2...", 70, -21, .5}, {pad, "=", 55, -25}, {bell, "......0.........", 94, -30, -.6, "12m"}},
    {{deep, "0.......", 34, -9}}, {{shaker, "0.......", 69, -16, .4, "2m"}}}),

  // One long note, and a tune that is careful not to disturb it.
  piece({"combe", 88, 4, {"D D", "D A Bm G D Em G A", "Bm F#m G D Em Bm E7 A"},
    "-:1 F#5 A5:.5 F#5 D5:1 - E5 C#5:2 -:1 D5 F#5:.5 D5 B4:1 - B4 D5:2 "
    "-:1 F#5 A5:.5 B5 A5:1 - G5 E5:2 -:1 D5 B4:.5 D5 G5:1 - C#5 E5:2",
    "D5:2 F#5:.5 D5 B4:1 C#5:3 -:1 B4:2 D5:.5 B4 G4:1 A4:3 -:1 E5:2 G5:.5 E5 B4:1 F#5:3 -:1 "
    "G#5:2 B5:.5 G#5 E5:1 E5:3 -:1",
    kalimba, reed, flute, {{accordion, "=", 50, -29}, {harp, "0.2.1.2.", 62, -20, .4, "2m"}},
    {{growler, "0.......", 38, -17}}, {{shaker, "00000000", 71, -20, -.5}, {conga, "0..0....", 50, -14, .3, "2m"}}}),

  // Reed boats, clay letters, two suns: somebody reads his post aloud as he rows.
  piece({"ommu", 150, 6, {"Am D", "Am D Am G Am D G Am", "C G D Am C G Em E"},
    "A4:1 A4 A4 C5:2 A4:1 D5 D5 D5 F#5:3 E5:2 C5:1 E5 D5 C5 B4:5 -:1 "
    "A4:1 A4 A4 C5:2 E5:1 F#5 F#5 F#5 A5:3 G5:2 D5:1 B4:2 D5:1 A4:5 -:1",
    "G5:3 E5 D5:1 D5 D5 B4:3 F#5 D5 C5:1 C5 C5 A4:3 E5 G5 B5:1 B5 B5 G5:3 E5:2 F#5:1 G5:2 B5:1 G#5:5 -:1", strings,
    flute, reed, {{lute, "0.1.21", 52, -13, .4}, {pad, "=", 52, -28, 0, "2m"}}, {{lute, "0..0..", 28, -6}},
    {{conga, "0..0.0", 45, -11, -.2}, {shaker, "..0..0", 69, -13, .5, "12m"}}}),

  // The evening has been ending for years. One waltzes to it with a lamp in the hand.
  piece({"duskhollow", 72, 3, {"Dm Gm", "Dm Bb Gm A Dm Gm Bb A", "Bb F Gm Dm Gm Bb E7 A"},
    "F5:2 D5:1 D5 F5 F5 G5:1.5 Bb5:.5 G5:1 A5:3 F5:2 A5:1 G5 Bb5 G5 F5:1.5 Bb5:.5 F5:1 E5:2 -:1",
    "D5:1.5 Eb5:.5 D5:1 C5:3 Bb4:1.5 C5:.5 D5:1 A4:3 Bb4:1.5 D5:.5 G5:1 F5:2 D5:1 E5 D5 B4 C#5:2 -:1", whistle,
    accordion, strings,
    {{piano, ".0.1.2", 62, -19, -.4}, {strings, "=", 50, -27, 0, "m"}, {bell, "0...........", 86, -30, -.6, "2m"}},
    {{deep, "0.....", 34, -10}}, {{tick, "0.....", 74, -15, .5, "12m"}}}),

  // Half the bar burns, half of it freezes, and the tune keeps to the shadow between.
  piece({"twain", 100, 4, {"F#m E", "F#m A E F#m D Bm E C#", "D A Bm F#m D E B7 C#"},
    "F#4:.5 G#4 A4:1 C#5:2 C#5:.5 B4 A4:1 E5:2 G#4:.5 A4 B4:1 E5 D5 C#5:3 -:1 D5:.5 E5 F#5:1 A4:2 D5:.5 C#5 B4:1 F#5:2 "
    "E5:1 D5 B4 G#4 G#4:3 -:1",
    "F#5:1.5 E5:.5 D5:1 - E5:1.5 D5:.5 C#5:1 - D5 C#5 B4 F#5 C#5:3 -:1 D5 E5 F#5 A5 G#5:1.5 F#5:.5 E5:2 D#5:1 F#5 A5 "
    "F#5 G#5:3 -:1",
    lute, whistle, strings, {{glass, "....0.1.", 66, -18, .5}, {piano, "0.1.....", 54, -17, -.5}},
    {{growler, "0...", 30, -14}}, {{taiko, "0.......", 34, -9, -.3}, {tick, "....0.00", 74, -14, .5, "12m"}}}),

  // A cradle song for a sun that has grown up and left.
  piece({"cirrus", 76, 3, {"Ab Db", "Ab Fm Db Eb Ab Bbm Db Eb", "Fm Cm Db Ab Bbm Fm Bb7 Eb"},
    "C5:2 Db5:1 C5:2 Ab4:1 Db5 Eb5 F5 Eb5:3 C5:2 Eb5:1 F5:2 Db5:1 F5 Eb5 Db5 Bb4:2 -:1",
    "Ab5:2 G5:1 Eb5:3 F5:2 Eb5:1 C5:3 Db5:1 Eb5 F5 Ab5:2 C5:1 D5 F5 Ab5 G5:2 -:1", whistle, bell, choir,
    {{harp, "0.1.2.", 63, -15, .4}, {pad, "=", 56, -27, 0, "12m"}, {bell, "0.....", 92, -29, .6, "2m"}},
    {{deep, "0.....", 32, -10}}, {{shaker, "..0..0", 69, -18, -.4, "12m"}}}),

  // Iron filings stand up to listen, and march off in the wrong direction.
  piece({"ferrule", 120, 4, {"Am Am", "Am F Dm E Am C Dm E", "F C Dm Am F Dm B7 E"},
    "A4:1 A4:.5 B4 C5:1 A4 C5 A4:.5 C5 F5:2 F5:1 E5:.5 D5 F5:1 A4 B4:3 -:1 E5 E5:.5 D5 C5:1 A4 E5 F5:.5 E5 C5:2 D5:1 "
    "E5:.5 F5 A5:1 F5 E5:3 -:1",
    "A5:1 A5:.5 G5 F5:2 G5:1 G5:.5 F5 E5:2 F5:1 F5:.5 E5 D5:1 F5 E5:3 -:1 C5 D5:.5 E5 F5:2 D5:1 E5:.5 F5 A5:2 D#5:1 "
    "E5:.5 F#5 A5:1 F#5 G#5:3 -:1",
    brass, reed, strings,
    {{strings, "0.00.0.0", 52, -22, -.3}, {accordion, "=", 57, -32, 0, "m"}, {bell, "....0...", 89, -23, .5}},
    {{growler, "0...0.0.", 33, -12}}, {{taiko, "0.....0.", 35, -7}, {snare, "..0...00", 57, -17, .2, "12m"}}}),

  // A forest that is one body, asleep, with a nurse who hums at its bedside.
  piece({"mycel", 62, 4, {"Cm Ab", "Cm Ab Fm G Cm Eb Fm G", "Ab Eb Fm Cm Ab Fm D7 G"},
    "Eb5:3 D5:1 C5:2 Eb5 F5:1 Eb5 C5:2 D5:3 -:1 Eb5:3 F5:1 G5:2 Eb5 F5:1 Eb5 C5 Ab4 B4:3 -:1",
    "Ab4:1 Bb4 C5:2 G4:1 Bb4 Eb5:2 F5:1 Eb5 C5:2 G4:3 -:1 C5 D5 Eb5:2 F5:1 G5 Ab5:2 A5:1 F#5 D5:2 G5:3 -:1", glass,
    choir, flute,
    {{kalimba, "..0..1.2", 67, -17, .5}, {pad, "=", 51, -25}, {bell, "..........0.....", 96, -32, .6, "12m"}},
    {{deep, "0...0...", 36, -11}}, {{conga, "0.0.....", 41, -17, -.2}}}),

  // Musical chairs on black glass: it stops whenever the light comes round.
  piece({"wane", 90, 4, {"Bm G", "Bm G Em F# Bm D Em F#", "G D Em Bm G Em C# F#"},
    "B4:.5 C#5 D5:1 F#5 - B4:.5 C#5 D5:1 G5 - G5:.5 F#5 E5:1 B4 G5 C#5:2 -:2 B5:.5 A5 F#5:1 D5 - F#5:.5 G5 A5:1 D5 - "
    "G5:.5 F#5 E5:1 G5 B5 F#5:2 -:2",
    "G5:1 F#5:.5 G5 D5:2 F#5:1 E5:.5 D5 -:2 E5:1 F#5:.5 G5 B5:2 F#5:1 -:3 B4:1 C#5:.5 D5 G5:2 G5:1 F#5:.5 E5 -:2 F5:1 "
    "G#5:.5 F5 C#5:2 F#5:3 -:1",
    piano, glass, strings, {{piano, "0.1.2...", 54, -17, -.4}, {strings, "=", 47, -29, 0, "m"}},
    {{lute, "0..0....", 35, -6}}, {{tick, "0.0.0...", 72, -9, .4}, {shaker, "..0.....", 69, -14, -.4, "12m"}}}),

  // Here the dead lie by name, and somebody still dusts them, singing the list.
  piece({"ossuary", 54, 4, {"Gm Eb", "Gm Eb Cm D Gm Bb Cm D", "Eb Bb Cm Gm Eb Cm A7 D"},
    "D5:2 C5:1 Bb4 G4:3 Bb4:1 C5:2 D5:1 Eb5 D5:3 -:1 D5:2 Eb5:1 D5 F5:3 D5:1 Eb5:2 D5:1 C5 A4:3 -:1",
    "G5:1 G5 G5 F5 D5:3 -:1 Eb5 Eb5 Eb5 D5 Bb4:3 -:1 G5 G5 G5 Eb5 Eb5:2 C5 C#5:1 C#5 E5 G5 F#5:3 -:1", strings, choir,
    flute, {{harp, "0...1...", 62, -17, .4}, {choir, "=", 50, -31, 0, "12m"}, {bell, "0...............", 79, -26, -.5}},
    {{deep, "0.......", 31, -9}}, {{taiko, "0.......", 34, -13, 0, "2m"}}})};
} // namespace
