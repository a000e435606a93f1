// What is hummed on worlds of the first systems, one tune for each.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// A white city that files everything: a minuet, with a stamp on every third beat.
const Rows<Track> here{
  piece({"calder", 108, 3, {"G D", "G C D G Em Am D G", "Em Bm C G Am Em C D"},
    "B4:1 C5:.5 D5 B4:1 E5 D5:.5 C5 E5:1 D5 E5:.5 F#5 A5:1 G5:2 -:1 G5 F#5:.5 E5 G5:1 E5 D5:.5 C5 A4:1 A4 B4:.5 C5 "
    "F#4:1 G4:2 -:1",
    "G5:1 F#5:.5 G5 E5:1 F#5 E5:.5 F#5 D5:1 E5 D5 C5 D5:2 -:1 C5 B4:.5 C5 E5:1 G5 F#5:.5 E5 B4:1 E5 F#5 G5 F#5:2 -:1",
    flute, strings, piano, {{lute, ".0.1.2", 62, -15, .4}, {piano, "0.2.1.", 67, -22, -.5, "2m"}},
    {{lute, "0..", 38, -5}}, {{tick, "0.0...", 69, -11, .4}, {taiko, "....0.", 50, -10, -.2, "12m"}}}),

  // Rain on rented balconies: somebody plays the blues until the piano is collected.
  piece({"vantage", 92, 4, {"Cm G7", "Cm Ab7 G7 Cm Fm Cm Ab7 G7", "Fm Cm Fm Cm Ab Eb D7 G7"},
    "-:1 G4:.5 C5 Eb5:1 D5:.5 C5 Eb5:1.5 C5:.5 Ab4:2 -:1 G4:.5 B4 D5:1 F5:.5 D5 Eb5:1.5 D5:.5 C5:2 "
    "-:1 C5:.5 F5 Ab5:1 G5:.5 F5 G5:1.5 Eb5:.5 C5:2 Eb5:1 C5 Gb5 C5 B4:3 -:1",
    "-:1 C5:.5 F5 Ab5:1 G5:.5 F5 Eb5:3 -:1 -:1 Ab5:.5 G5 F5:1 C5 Eb5:1.5 D5:.5 C5:2 -:1 Eb5:.5 Eb5 C5:1 Ab4 Bb4:1.5 "
    "C5:.5 Eb5:2 D5:1.5 C5:.5 A4:2 B4:3 -:1",
    reed, piano, strings, {{piano, "..0..1.2", 60, -19, .4}, {pad, "=", 53, -28, 0, "2m"}},
    {{deep, "0.1.0.1.", 34, -11}, {lute, "0.1.0.11", 34, -8}},
    {{shaker, "0.000.00", 69, -12, -.4}, {snare, "..0...0.", 57, -19, .2, "12m"}}}),

  // Nobody shoots here any more but the guns: a man whistles the call for lunch, and something ticks along.
  piece({"ashgrave", 66, 4, {"Bb Gm", "Bb Gm Cm F Gm Eb F Bb", "Gm Dm Eb Bb Cm Gm F F"},
    "F4:.5 Bb4:1 D5:.5 F5:2 D5:1.5 C5:.5 Bb4:2 G4:.5 C5:1 D5:.5 Eb5:2 C5:3 -:1 D5:.5 G5:1 F5:.5 D5:2 Eb5:1.5 D5:.5 "
    "Bb4:2 C5:1 F5 Eb5 A4 Bb4:3 -:1",
    "Bb5:2 G5 A5 F5 G5:1.5 Bb5:.5 Eb5:2 D5:3 -:1 Eb5:2 G5:1 C5 D5:2 Bb4:1 D5 C5 A4 F4 A4 C5:3 -:1", whistle, brass,
    reed, {{strings, "=", 53, -26}, {piano, "0...1...", 65, -23, .4, "2m"}}, {{deep, "0.......", 34, -9}},
    {{tick, "0..0.00....0..0.", 69, -9, .6}, {tick, ".0....0.0.......", 74, -12, -.6, "2m"},
      {taiko, "0...............", 34, -10, -.4}}}),

  // Compulsory exercise: five notes, because there is no room for more.
  piece({"bastion", 84, 4, {"C#m C#m", "C#m A G#7 C#m F#m A G#7 C#m", "A E F#m C#m A E G#7 G#7"},
    "C#5:1 C#5:.5 D#5 E5:1 C#5 E5 E5:.5 D#5 C#5:2 D#5:1 D#5:.5 E5 F#5:1 D#5 E5:3 -:1 "
    "F#5:1 F#5:.5 E5 C#5:1 F#5 E5 E5:.5 D#5 C#5:2 D#5:1 C5 D#5 F#5 C#5:3 -:1",
    "E5:1 E5:.5 F#5 E5:1 C#5 B4 B4:.5 C#5 B4:2 A4:1 A4:.5 B4 C#5:1 F#5 E5:3 -:1 C#5 C#5:.5 D#5 E5:1 A5 G#5 G#5:.5 F#5 "
    "E5:2 D#5:1 D#5:.5 E5 F#5:1 D#5 C5:3 -:1",
    choir, accordion, choir,
    {{lute, "0...1.2.", 56, -17, .4}, {strings, "=", 52, -29, 0, "m"}, {bell, "....0...", 97, -29, .6}},
    {{growler, "0...0...", 37, -13}}, {{taiko, "0...0...", 37, -7}, {snare, "......00", 57, -15, .2, "12m"}}}),

  // Ice that hums to itself, blue and slow, a long way under one's feet.
  piece({"myr", 58, 4, {"Bbm Gb", "Bbm Gb Db Ab Gb Ebm Gb F", "Gb Db Ebm Bbm Gb Ab F F"},
    "Bb4:2 F5 Gb5:1.5 F5:.5 Db5:2 F5 Ab5 Eb5:3 -:1 Db5:2 Bb5 Gb5:1.5 F5:.5 Eb5:2 Db5:1 Bb4 Gb4 Bb4 A4:3 -:1",
    "Db5:3 Eb5:1 F5:3 -:1 Gb5:2 F5:1 Eb5 Db5:3 -:1 Bb4:2 Db5:1 Gb5 Eb5:3 C5:1 A4:2 C5:1 Eb5 F5:3 -:1", bell, flute,
    glass,
    {{glass, "0...2...", 70, -20, .5}, {choir, "=", 53, -31, 0, "12m"}, {pad, "=", 53, -24, 0, "i"},
      {bell, "..........0.....", 101, -31, -.6, "12m"}},
    {{deep, "0...", 34, -9}}, {}}),

  // A foundry that nobody switched off: it still keeps time, and one sings against it.
  piece({"cinder", 112, 4, {"Bm Bm", "Bm A G F# Bm D G F#", "Em Bm A D G Em C F#"},
    "B4:1 D5:.5 B4 F#5:2 E5:1 C#5:.5 E5 A5:2 G5:1.5 F#5:.5 D5:1 B4 C#5:3 -:1 "
    "B4:1 D5:.5 F#5 B5:2 A5:1 F#5:.5 D5 A5:2 B5:1 G5:.5 D5 G5:1 B4 A#4:3 -:1",
    "B4:.5 E5 G5:3 F#5:.5 E5 D5:3 C#5:.5 D5 E5:3 F#5:3 -:1 G5 F#5:.5 E5 D5:2 E5:1 F#5:.5 G5 B5:2 G5:1 F#5:.5 E5 C5:2 "
    "C#5:3 -:1",
    brass, strings, brass,
    {{strings, "0.00.00.", 54, -21, -.3}, {choir, "=", 54, -31, 0, "m"}, {bell, "....0...", 93, -20, .5},
      {bell, "0.......", 81, -21, -.5, "2m"}},
    {{growler, "0...0.0.", 35, -10}}, {{taiko, "0.....0.", 35, -5}, {shaker, "..0...0.", 69, -5, -.4, "12m"}}}),

  // Dry wells and long shadows: whoever whistles here is thinking of rain.
  piece({"dustmere", 80, 4, {"A G", "A G D A F#m D E A", "D A E F#m D A B E"},
    "E5:1.5 D5:.5 C#5:1 A4 B4:1.5 A4:.5 G4:2 A4:1 B4 D5 F#5 E5:3 -:1 F#5:1.5 E5:.5 C#5:1 E5 D5:1.5 E5:.5 F#5:2 E5:1 D5 "
    "B4 G#4 A4:3 -:1",
    "D5:1 E5 F#5:1.5 A5:.5 E5:1 D5 C#5:2 G#5:1 F#5 E5:1.5 B4:.5 C#5:3 -:1 A5 G#5 F#5:1.5 D5:.5 E5:1 F#5 A5:2 F#5:1 E5 "
    "D#5:1.5 F#5:.5 E5:3 -:1",
    whistle, lute, strings, {{lute, "0..12.1.", 57, -14, .4}, {accordion, "=", 57, -32, 0, "m"}},
    {{lute, "0..0..1.", 33, -4}}, {{conga, "0..1..01", 45, -14, -.2, "12m"}, {shaker, "0.0.0.0.", 69, -12, .5, "2m"}}}),

  // Four pumps, of which one pumps, and not on every beat: seven of them, and a gulp.
  piece({"mirefen", 184, 7, {"Gm D7", "Gm Cm Gm D7 Eb Cm D7 Gm", "Bb F Gm D7 Eb Bb Cm D7"},
    "G4:2 Bb4:1 D5:2 C5:1 Bb4 C5:2 Eb5:1 G5:2 F5:1 Eb5 D5:2 Bb4:1 G4:2 Bb4:1 D5 A4:6 -:1 "
    "G5:2 Eb5:1 Bb4:2 C5:1 Eb5 Eb5:2 C5:1 G4:2 C5:1 Eb5 F#5:2 D5:1 A4:2 C5:1 A4 G4:6 -:1",
    "D5:3 C5:2 Bb4 C5:3 A4:4 Bb4:3 C5:2 D5 A4:6 -:1 Eb5:3 F5:2 G5 F5:3 D5:4 Eb5:3 D5:2 C5 A4:6 -:1", reed, flute,
    kalimba, {{kalimba, "..0..1.", 67, -14, .5}, {pad, "=", 55, -28, 0, "m"}}, {{growler, "0..0.0.", 36, -12}},
    {{conga, "0..0.1.", 41, -8, -.2}, {shaker, ".0..0.0", 69, -10, .4, "12m"}}}),

  // Blue light between pit props: two taps and a tune. Two taps come back.
  piece({"underhew", 92, 4, {"Dm Dm", "Dm F C Dm Bb F Gm A", "Gm Dm C F Gm Dm E A"},
    "D5:.5 D5 F5:1 A5 F5 C5:.5 C5 F5:1 A5:2 E5:.5 E5 G5:1 C5 E5 D5:3 -:1 "
    "D5:.5 D5 F5:1 Bb5 F5 A5:.5 A5 F5:1 C5:2 Bb4:.5 Bb4 D5:1 G5 D5 E5:3 -:1",
    "Bb4:1 C5 D5 D5:.5 D5 F5:1 E5 D5 A4:.5 A4 C5:1 D5 E5 G5:.5 G5 F5:3 -:1 G5 F5 D5 Bb4:.5 Bb4 A4:1 D5 F5 F5:.5 F5 "
    "E5:1 D5 B4 G#4:.5 G#4 C#5:3 -:1",
    kalimba, choir, bell, {{piano, "..0.1.2.", 57, -20, -.4}, {pad, "=", 50, -26, 0, "12m"}},
    {{deep, "0.......", 33, -9}},
    {{conga, "00......", 57, -10, .5}, {conga, "....00..", 50, -19, -.7}, {taiko, "0.......", 36, -12, 0, "2m"}}}),

  // White steps, cut for a giant: a tune that climbs them, rests, and looks round. The bell is cracked.
  piece({"delf", 100, 4, {"C Em", "C Dm Em F G Am F G", "Am Em F C Dm Am D G"},
    "C5:1 D5:.5 E5 G5:1 E5 D5 E5:.5 F5 A5:1 F5 E5 G5:.5 A5 B5:1 G5 A5:3 -:1 "
    "B5:1 A5:.5 G5 D5:1 G5 C6 B5:.5 A5 E5:1 A5 F5 A5 C5 F5 D5:3 -:1",
    "C5:1 B4:.5 A4 E5:2 E5:1 D5:.5 B4 G4:2 A4:1 B4:.5 C5 F5:2 E5:3 -:1 F5 E5:.5 D5 A5:2 E5:1 D5:.5 C5 E5:2 F#5:1 G5:.5 "
    "A5 D5:2 D5:3 -:1",
    piano, flute, reed, {{harp, "0.1.2.1.", 60, -16, .4}, {strings, "=", 55, -28, 0, "2m"}},
    {{lute, "0...0...", 36, -5}},
    {{bell, "0...............", 79, -22, -.6}, {bell, "0...............", 80, -30, -.6},
      {tick, "..0...00", 69, -9, .4, "12m"}}}),

  // Eleven ships and one long table: they sing it standing up, and the chairs are the drums.
  piece({"rustfang", 132, 4, {"Am E", "Am E Am E Dm Am E Am", "C G Am Em F C E E"},
    "E5:1 E5:.5 D5 C5:1 A4 B4 B4:.5 C5 D5:1 B4 C5 E5 A5 E5 G#5:3 -:1 "
    "F5:1 F5:.5 E5 D5:1 A4 E5 E5:.5 D5 C5:1 A4 G#4 B4 E5 D5 A4:3 -:1",
    "G5:1 G5:.5 E5 C5:2 D5:1 D5:.5 E5 D5:1 B4 C5 C5:.5 D5 E5:1 A5 G5:3 -:1 A5 A5:.5 G5 F5:2 G5:1 G5:.5 F5 E5:2 E5:1 "
    "G#5 B5 G#5 E5:3 -:1",
    accordion, brass, strings, {{accordion, ".0.0.0.0", 57, -24, -.4}, {lute, ".0.0.0.0", 60, -15, .4}},
    {{lute, "0.1.0.1.", 33, -3}},
    {{taiko, "0...0...", 36, -6}, {snare, "..0...0.", 57, -9, .2, "12m"}, {conga, "......01", 45, -10, -.3, "2m"}}})};
} // namespace
