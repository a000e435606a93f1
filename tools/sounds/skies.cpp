// The music of star systems: a piece for each kind of sky, in a tempo, a scale and with instruments of its own.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// Dust: a mouth organ with five notes left, and somebody tapping on a bar.
const Rows<Track> here{
  piece({"dustreach", 88, 4, {"Am Am", "Am Am G Am Am C G Am", "F C G Am F C Em Am"},
    "A4:1 C5:.5 D5 E5:2 D5:.5 C5 A4:1 A4:2 G4:1 A4:.5 C5 D5:2 C5:.5 A4 G4:1 A4:2 "
    "A4:1 C5:.5 D5 E5:1 G5 E5:1.5 D5:.5 C5:2 D5:1 D5:.5 C5 A4:1 G4 A4:3 -:1",
    "C5:1 D5:.5 C5 A4:2 G4:1 A4:.5 C5 E5:2 D5:1 E5:.5 G5 D5:2 E5:3 -:1 A5 G5:.5 A5 C5:2 G5:1 E5:.5 D5 E5:2 E5:1 D5:.5 "
    "E5 G4:2 A4:3 -:1",
    reed, whistle, lute, {{lute, "0..2.1.2", 57, -15, .4}, {pad, "=", 52, -27}}, {{lute, "0...0..0", 33, -5}},
    {{shaker, "0.000.00", 69, -8, -.4, "12m"}, {conga, "..0...01", 45, -13, .2, "2m"}}}),

  // A yard of stolen ships: a tango that limps on purpose.
  piece({"hulkyard", 116, 4, {"Gm D7", "Gm Gm D7 D7 D7 Cm D7 Gm", "Cm Gm D7 Gm Cm Gm A7 D7"},
    "G4:.5 A4 Bb4:1 D5 Bb4 G5:1.5 F#5:.5 G5:1 D5 F#5:1 D5 C5 A4 A4:3 -:1 "
    "A4:.5 Bb4 C5:1 Eb5 C5 Eb5:1.5 D5:.5 C5:2 D5:1 C5:.5 Bb4 A4:1 F#4 G4:3 -:1",
    "Eb5:3 D5:.5 C5 D5:3 -:1 C5:1.5 Bb4:.5 A4:1 F#4 Bb4:3 -:1 Eb5:.5 F5 G5:1 C5:2 Bb4:.5 C5 D5:1 G5:2 C#5:.5 D5 E5:1 "
    "G5 E5 F#5:2 A4:1 -",
    accordion, strings, brass,
    {{piano, "0..1.2.1", 55, -17, .3}, {accordion, "...0...1", 60, -26, -.4}, {bell, "....0...", 91, -27, .6, "2m"}},
    {{growler, "0..00.0.", 33, -12}}, {{taiko, "0.....1.", 38, -9, -.2}, {tick, "..0..0.0", 69, -9, .5, "12m"}}}),

  // Rocks and shafts: hammers, men who sing to them, and a bell for each shift.
  piece({"seamfield", 76, 4, {"Em Em", "Em A Em A G D A Em", "Bm A Em Em G A Bm Em"},
    "E4:1 G4 B4 B4 C#5:1.5 B4:.5 A4:2 B4:1 B4 A4 G4 A4:3 -:1 G4:1 B4 D5 D5 D5:1.5 C#5:.5 A4:2 C#5:1 B4 A4 C#5 B4:3 -:1",
    "F#5:3 E5:.5 D5 E5:3 -:1 G5:2 E5:1 B4 B4:3 -:1 D5:3 B4:.5 D5 C#5:2 E5 F#5 D5:1 B4 E5:3 -:1", choir, brass, choir,
    {{kalimba, "0.1.0.2.", 64, -13, .4}, {strings, "=", 52, -27, 0, "2m"},
      {bell, "0...............", 88, -21, -.5, "im"}},
    {{deep, "0.......", 33, -9}}, {{taiko, "0...0...", 36, -7}, {tick, "..0...0.", 69, -7, -.4, "12m"}}}),

  // Lanes that cross: everybody is late and whistles.
  piece({"lanemeet", 126, 4, {"C C", "C G/B Am F C Dm G G", "F G Em Am Dm G C G"},
    "G4:.5 C5 C5:1 E5 C5 D5:1.5 C5:.5 B4:1 G4 A4:.5 C5 C5:1 E5 G5 F5:3 -:1 "
    "E5:.5 G5 G5:1 E5 C5 D5:1.5 E5:.5 F5:1 A5 G5:1 F5:.5 E5 D5:1 B4 G4:2 -",
    "A5:1 F5 C5 F5 G5:1.5 F5:.5 D5:2 E5:1 G5 B5 G5 A5:3 -:1 F5:1 A5 F5 D5 B4:1 D5 G5 F5 E5:1.5 F5:.5 E5:1 C5 D5:3 -:1",
    whistle, brass, accordion, {{blip, "0213021302130213", 60, -21, -.5}, {pad, "=", 55, -27, 0, "12m"}},
    {{lute, "0.1.0.1.", 36, -5}},
    {{snare, "..0...0.", 57, -10, .1, "12m"}, {shaker, "00000000", 69, -9, .4}, {drum, "0...0...", 33, -7, 0, "12m"}}}),

  // A firing range: a parade in which nobody will go first.
  piece({"proofline", 104, 4, {"Dm Dm", "Dm Dm Eb Dm Gm Dm Eb Dm", "Bb F Eb Bb Gm F Eb Dm"},
    "D5:1.5 D5:.5 A4:1 D5 F5:1.5 E5:.5 D5:2 G5:1.5 F5:.5 Eb5:1 G5 F5:3 -:1 "
    "Bb5:1.5 A5:.5 G5:1 D5 A5:1.5 G5:.5 F5:2 Eb5:1 G5 F5 Eb5 D5:3 -:1",
    "F5:2 D5:1 Bb4 A4:1 C5 F5:2 G5:2 Eb5:1 G5 F5:3 -:1 Bb5:2 G5:1 D5 C5:1 F5 A5:2 G5:1 Bb5 G5 Eb5 D5:3 -:1", brass,
    reed, brass, {{strings, "0...0.00", 50, -20, -.3}}, {{growler, "0...0...", 33, -13}},
    {{snare, "0..000.00.0.0000", 57, -13, .2}, {drum, "0...0...", 33, -5}, {taiko, "0.......", 34, -7, -.5, "2m"}}}),

  // The light of a star that went out: a waltz for one.
  piece({"oldlight", 69, 3, {"Bm F#m", "Bm F#m G D Em Bm F#7 Bm", "G D Em Bm G A F#7 F#7"},
    "F#5:2 D5:1 C#5:2 A4:1 B4:1.5 C#5:.5 D5:1 A4:3 G5:2 E5:1 D5:1.5 C#5:.5 B4:1 C#5:2 A#4:1 B4:3",
    "B5:3 A5:1 F#5:2 G5:3 F#5:1 D5:2 B4:1 D5 G5 E5 C#5:2 A#4:1 C#5 E5 F#5:3", glass, piano, strings,
    {{piano, ".1.2.1", 59, -20, .4}, {pad, "=", 50, -27, 0, "2m"}}, {{deep, "0..", 35, -13}}, {}}),

  // Warm rays through leaves: six quick steps, and all of them downhill.
  piece({"underbough", 200, 6, {"G F", "G F C G G F D G", "C G F C Em C F D"},
    "D5:2 B4:1 D5:2 E5:1 F5:2 E5:1 C5:3 E5:2 C5:1 E5 F5 E5 D5:5 -:1 "
    "G5:2 D5:1 B4:2 D5:1 A5:2 F5:1 C5:3 D5:2 E5:1 F#5 E5 D5 G5:5 -:1",
    "G5:2 F5:1 E5:2 C5:1 D5:5 -:1 A5:2 G5:1 F5:2 C5:1 E5:5 -:1 B5:2 A5:1 G5:2 E5:1 G5:3 C5 A4:2 C5:1 F5:2 A5:1 F#5:5 "
    "-:1",
    flute, strings, kalimba, {{harp, "012321", 62, -14, .4}, {kalimba, "0..1.2", 74, -20, -.5, "2m"}},
    {{lute, "0..1..", 43, -6}}, {{shaker, "0.00.0", 69, -10, -.3, "12m"}, {conga, "0..1.1", 45, -14, .2, "2m"}}}),

  // Two suns in conversation: one asks, the other one takes its time.
  piece({"twofold", 100, 4, {"E E", "E E F E Am E F E", "Dm E Am Dm F E Dm E"},
    "E5:1.5 F5:.5 G#5:1 F5 E5:2 - A4:.5 B4 C5:1 A4 F4 B4:2 - "
    "C5:1.5 B4:.5 C5:1 E5 D5:.5 C5 B4:1 G#4:2 A4:1.5 C5:.5 F5:1 A4 G#4:2 B4",
    "F5:1 A5 F5 D5 B4:2 - C5:1 E5 C5 A4 D5:2 - A5:1.5 G5:.5 F5:1 C5 B4:2 G#4 F5:1 E5 D5 F5 E5:3 -:1", reed, lute,
    whistle, {{lute, "0.120.21", 57, -14, .5}}, {{deep, "0...0.0.", 33, -10}},
    {{conga, "0.1.01.2", 43, -8, -.2}, {shaker, "..0...0.", 69, -7, .4}, {tick, "0.000.00", 69, -14, .5, "2m"}}}),

  // The white fleet, in rows: beautiful, and not one note out of line.
  piece({"whitefleet", 96, 4, {"Eb Eb", "Eb F Eb F Gm F Eb F", "Cm F Bb Eb Cm F Gm F"},
    "Bb4:2 Eb5 A4 C5 Bb4 G5 F5:3 -:1 Bb5:2 G5 A5 F5 G5 Bb4 C5:3 -:1",
    "Eb5:2 G5 F5 C5 D5 F5 Bb5:3 -:1 G5:2 Eb5 C5 F5 D5 G5 A5:3 -:1", choir, strings, glass,
    {{piano, "01230123", 67, -17, .4}, {choir, "=", 55, -28}},
    {{growler, "0000", 36, -19}, {deep, "0.......", 36, -11}},
    {{tick, "00000000", 69, -9}, {snare, "......00", 57, -18, .2, "2m"}}}),

  // A storm that commutes: a shanty, against the wind.
  piece({"saltwake", 192, 6, {"Dm C", "Dm C Dm Am Dm F C Dm", "F C G Dm F C Am Dm"},
    "A4:2 D5:1 D5:2 E5:1 E5:2 C5:1 G4:3 F5:2 E5:1 D5 E5 F5 E5:5 -:1 F5:2 F5:1 A5:2 F5:1 A5:2 F5:1 C5:3 "
    "E5:2 D5:1 C5 D5 E5 D5:5 -:1",
    "C5:2 D5:1 F5:3 E5:2 D5:1 C5:3 D5:2 E5:1 G5:3 F5:5 -:1 A5:2 G5:1 F5:3 G5:2 F5:1 E5:3 C5:2 B4:1 A4:2 C5:1 D5:5 -:1",
    strings, whistle, accordion, {{accordion, "..0..0", 57, -24, -.4}, {lute, "0.2.1.", 62, -15, .4}},
    {{lute, "0..0..", 38, -4}},
    {{taiko, "0..1..", 38, -8}, {snare, "..0..0", 57, -15, .2, "2m"}, {shaker, "000000", 69, -11, .5}}}),

  // Clouds with something in them: long breaths, and now and then one that isn't yours.
  piece({"overcast", 60, 4, {"A B/A", "A B/A A E F#m B E A", "C#m B A E F#m B C#m E"},
    "E5:3 C#5:1 D#5:3 F#5:1 E5:2 A5 G#5:3 -:1 C#5:2 A5 F#5:3 D#5:1 B4:2 G#4 A4:3 -:1",
    "G#5:3 E5:1 F#5:2 D#5 C#5:3 E5:1 B4:3 -:1 A5:3 F#5:1 D#5:2 F#5 G#5 C#5 E5:3 -:1", flute, glass, choir,
    {{glass, "0.1...2.", 69, -20, .4}, {pad, "=", 52, -22}},
    {{siren, "0...............", 45, -29, -.6, "im"}, {deep, "0...", 33, -10}}, {}}),

  // A dead star that keeps time: five beats, and never one more.
  piece({"spindle", 150, 5, {"Cm Cm", "Cm Cm Ab Bb Cm Gm Ab Cm", "Fm Eb Ab Gm Fm Eb Bb Gm"},
    "C5:1 G5:2 F5:1 Eb5 Eb5:2 D5 C5:1 C5:1 Ab5:2 G5:1 Eb5 F5:4 -:1 Eb5:1 C6:2 Bb5:1 G5 Bb5:2 G5 D5:1 Eb5:1 C5:2 Eb5:1 "
    "D5 C5:4 -:1",
    "F5:3 Ab5:2 G5:3 Eb5:2 C5:3 Eb5:2 D5:4 -:1 Ab5:3 C6:2 Bb5:3 G5:2 F5:3 D5:2 G5:4 -:1", lead, bell, blip,
    {{blip, "0102301023", 60, -19, -.5}, {pad, "=", 55, -27, 0, "2m"}, {bell, "0....", 84, -25, .6}},
    {{growler, "0..0.", 36, -13}}, {{drum, "0....", 33, -3}, {tick, "0.0.0", 69, -7, .4}}}),

  // What drifts ends here: a piano that the tide has brought.
  piece({"ebb", 63, 4, {"F#m F#m", "F#m E D F#m D E C#m F#m", "A E Bm D A E C#m C#m"},
    "C#5:1.5 B4:.5 A4:2 B4:1.5 A4:.5 G#4:2 F#4:1 A4 D5:2 C#5:3 -:1 "
    "F#5:1.5 E5:.5 D5:2 E5:1.5 D5:.5 B4:2 C#5:1 B4 G#4:2 F#4:3 -:1",
    "C#5:3 D5:1 B4:3 -:1 D5:3 C#5:1 F#5:3 -:1 E5:1.5 D5:.5 C#5:2 B4:1.5 C#5:.5 E5:2 G#5:1 F#5 E5 C#5 E5:3 -:1", piano,
    reed, strings, {{piano, "0.2.1.2.", 57, -19, .3}, {strings, "=", 54, -27, 0, "2m"}}, {{deep, "0.......", 34, -10}},
    {{shaker, "0...............", 69, -3, -.5}, {shaker, "........0.......", 69, -6, .5}}}),

  // Worlds on brass arms: a music box as large as a system.
  piece({"orrery", 138, 3, {"D A7", "D D G D Em A7 A7 D", "G D A7 D G D Em A7"},
    "F#5:1.5 G5:.5 A5:1 D5:3 G5:1.5 A5:.5 B5:1 A5:3 B5:1.5 A5:.5 G5:1 E5:2 C#5:1 E5:1.5 F#5:.5 E5:1 D5:2 -:1",
    "B5:2 A5:.5 G5 A5:3 G5:2 F#5:.5 E5 F#5:3 D5:2 E5:.5 G5 A5:2 F#5:1 G5 E5 B4 C#5:2 -:1", bell, flute, kalimba,
    {{kalimba, "0.1.2.", 69, -15, .5}, {piano, ".01", 57, -20, -.3, "12m"}}, {{lute, "0..", 38, -6}},
    {{tick, "0.0.0.", 69, -7, .5}, {tick, "000000", 69, -15, -.5, "2m"}, {conga, "0..", 57, -14, -.3, "m"}}}),

  // Embers, and a town that keeps warm on one: what one hums to a kettle.
  piece({"kindling", 80, 4, {"F F", "F Bb F C F Bb C F", "Dm Bb F C Dm Gm C C7"},
    "C5:1 D5:.5 C5 A4:2 Bb4:1 C5:.5 D5 F5:2 F5:1 E5:.5 D5 C5:1 A4 G4:3 -:1 C5 D5:.5 C5 A4:1 C5 D5 F5:.5 D5 Bb4:2 E5:1 "
    "D5:.5 C5 G4:1 Bb4 A4:3 -:1",
    "F5:2 E5:.5 D5 A4:1 D5:3 -:1 C5:2 A4:.5 C5 F5:1 E5:3 -:1 F5:2 E5:.5 D5 F5:1 Bb4:2 C5:.5 D5 G5:1 E5 F5 G5 E5 C5:3 "
    "-:1",
    lute, accordion, reed, {{lute, "0.120.21", 57, -15, -.4}, {accordion, "=", 53, -32, 0, "2m"}},
    {{deep, "0...0...", 34, -11}}, {{conga, "0..1..1.", 43, -13, .2, "12m"}, {shaker, "..0...0.", 69, -9, .4, "2m"}}}),

  // Walking country: one tune for the whole way, and the stones hum along.
  piece({"wold", 108, 4, {"Em Em", "Em D Em D Em G D Em", "G D A Em G D A Em"},
    "B4:.5 E5 E5:1 F#5:.5 G5 F#5:1 D5:.5 A4 D5:1 E5:.5 F#5 D5:1 E5:.5 G5 B5:1 A5:.5 G5 E5:1 F#5:2 D5 "
    "E5:.5 G5 B5:1 A5:.5 G5 E5:1 D5:.5 G5 B5:1 D6:.5 B5 G5:1 A5:.5 F#5 D5:1 E5:.5 F#5 D5:1 E5:3 -:1",
    "B5:1.5 A5:.5 G5:1 D5 F#5:1.5 E5:.5 D5:2 C#5:1 E5 A5 C#5 B4:3 -:1 "
    "D5:1.5 G5:.5 B5:1 G5 A5:1.5 F#5:.5 D5:2 E5:1 A5 C#5 E5 E5:3 -:1",
    whistle, strings, flute, {{lute, "0.210.12", 59, -14, .4}, {strings, "=", 52, -29, 0, "m"}},
    {{lute, "0...1...", 40, -4}}, {{conga, "0.010.11", 43, -11, -.2}, {tick, "..0...0.", 69, -10, .4, "2m"}}}),

  // Where comets sleep: a cradle, and frost on its bells.
  piece({"hoar", 78, 3, {"E E", "E A E B C#m A B E", "A E F#m C#m A E F#m B"},
    "B4:1 C#5 B4 E5:2 C#5:1 B4 C#5 E5 F#5:3 G#5:1 F#5 E5 E5:2 C#5:1 D#5 C#5 B4 E5:3",
    "A5:3 G#5:1 F#5 E5 F#5:3 E5:1 D#5 C#5 C#5:3 B4:1 E5 G#5 A5:1.5 G#5:.5 F#5:1 D#5:2 -:1", glass, flute, bell,
    {{bell, "0.1.2.", 76, -21, .5}, {pad, "=", 52, -25}, {bell, "......0.....", 100, -30, -.6}},
    {{deep, "0..", 40, -12}}, {}}),

  // Beyond the Rift: something huge breathes, and somebody small sings so as to hear a voice.
  piece({"the_beyond", 54, 4, {"C#m D/C#", "C#m D/C# C#m Bm A D G#m C#m", "F#m A E Bm F#m D A G#m"},
    "G#4:2 C#5 D5:3 C#5:1 E5:2 C#5 B4:3 -:1 C#5:2 E5 F#5:3 D5:1 D#5:2 B4 C#5:3 -:1",
    "A5:3 F#5:1 E5:2 C#5 B4:2 E5 F#5:3 -:1 C#5:3 A4:1 D5:2 F#5 E5:2 C#5 D#5:3 -:1", choir, strings, choir,
    {{bell, "0.......1.......", 73, -20, .5}, {pad, "=", 49, -22}},
    {{deep, "0...", 33, -7}, {growler, "0.......", 33, -17, 0, "m"}}, {{taiko, "0.0.............", 33, -8}}}),

  // Three rivers, one of them water: runs that never look back.
  piece({"river", 176, 6, {"Ab Db", "Ab Eb Fm Db Ab Bb Db Eb", "Fm Db Ab Eb Bb Db Ab Eb"},
    "C5:2 Eb5:1 Ab5:3 G5:2 Eb5:1 Bb4:3 C5:2 F5:1 Ab5 G5 F5 F5:5 -:1 "
    "Eb5:2 C5:1 Ab5:3 D5:2 F5:1 Bb5:3 Ab5:2 F5:1 Db5 F5 Ab5 G5:5 -:1",
    "Ab5:2 G5:1 F5:3 F5:2 Eb5:1 Db5:3 C5:2 Db5:1 Eb5:2 Ab5:1 G5:5 -:1 F5:3 D5 F5:2 Eb5:1 Db5:3 C5:2 Db5:1 Eb5:2 C5:1 "
    "Bb4:5 -:1",
    strings, flute, whistle, {{piano, "012343212321", 56, -17, .4}, {harp, "0..2..", 75, -20, -.4, "2m"}},
    {{deep, "0.....", 34, -10}}, {{shaker, "0..0..", 69, -10, -.4, "2m"}}}),

  // Always about to be evening: a reed on a porch, and chords that stay for one more.
  piece({"vale", 72, 4,
    {"Bbmaj7 Ebmaj7", "Bbmaj7 Gm7 Cm7 F7 Bbmaj7 Ebmaj7 Cm7 F7", "Ebmaj7 Dm7 Cm7 Bbmaj7 Ebmaj7 Dm7 Gm7 F7"},
    "D5:1.5 F5:.5 A5:2 G5:1.5 F5:.5 D5:2 Eb5:1 G5 Bb5:1.5 G5:.5 F5:3 -:1 "
    "D5:1.5 F5:.5 A5:1 Bb5 G5:1.5 F5:.5 D5:2 Eb5:1 D5 C5:1.5 G4:.5 A4:3 -:1",
    "G5:1.5 F5:.5 Eb5:1 D5 F5:3 -:1 Eb5:1.5 D5:.5 C5:1 Bb4 D5:3 -:1 G5:1.5 Bb5:.5 D6:1 C6 A5:2 F5 Bb5:1.5 A5:.5 G5:1 "
    "F5 C5:3 -:1",
    reed, piano, flute, {{piano, "..0...1.", 57, -20, .3}, {pad, "=", 53, -26}}, {{deep, "0....0..", 34, -9}},
    {{tick, "0.000.00", 69, -13, .4, "12m"}, {shaker, "..0...0.", 69, -11, -.3, "2m"}}}),

  // Ploughed to the horizon: what the whole village sings once the barn is full.
  piece({"acre", 88, 3, {"Eb Eb", "Eb Ab Eb Bb Cm Ab Bb Eb", "Ab Eb Fm Bb Cm Ab Eb Bb"},
    "Eb5:1 Bb4 Eb5 F5:1.5 Eb5:.5 C5:1 G5:2 Eb5:1 F5:3 G5:1 Eb5 G5 Ab5:1.5 G5:.5 Eb5:1 F5:1 D5 Bb4 Eb5:3",
    "C5:1 Eb5 Ab5 G5:2 Eb5:1 F5:1.5 Eb5:.5 C5:1 D5:3 Eb5:1 G5 C6 Ab5:2 Eb5:1 G5:1.5 F5:.5 Eb5:1 F5:3", brass, choir,
    strings, {{accordion, "=", 55, -27}, {lute, ".0.1.2", 58, -17, .4, "12m"}},
    {{lute, "0.....", 39, -3}, {deep, "0..", 39, -13}},
    {{taiko, "0.....", 39, -12, -.2, "2m"}, {conga, "..0.0.", 52, -13, .3, "2m"}}}),

  // Short grass, long weather: pipes over one note that has been there since spring.
  piece({"downs", 92, 4, {"D5 D5", "D5 C/D D5 C/D D G C D", "G D C G D G C D"},
    "D5:1 E5:.5 F#5 D5:1 A4 E5 F#5:.5 G5 E5:2 F#5:1 E5:.5 D5 A5:1 F#5 E5:3 -:1 A5 G5:.5 F#5 D5:1 F#5 G5 A5:.5 B5 G5:2 "
    "E5:1 G5:.5 E5 C5:1 E5 D5:3 -:1",
    "B5:1.5 A5:.5 G5:2 A5:1.5 F#5:.5 D5:2 G5:1 E5 C5 E5 D5:3 -:1 F#5:1.5 G5:.5 A5:2 B5:1.5 A5:.5 G5:2 E5:1 G5 C6 G5 "
    "F#5:3 -:1",
    accordion, whistle, reed, {{reed, "=", 50, -27}, {harp, "0...1.2.", 62, -18, .4, "2m"}},
    {{growler, "0...............", 38, -21}},
    {{snare, "0..0.000", 57, -19, .2, "2m"}, {taiko, "0...0...", 38, -11, 0, "12m"}}}),

  // Haze over half a land of water: five steps, one of them wet.
  piece({"fenmark", 126, 5, {"Fm Fm", "Fm Fm Bb Fm Cm Bb Bb Fm", "Ab Eb Bb Fm Ab Cm Bb Cm"},
    "F4:1.5 Ab4:.5 C5:1 Bb4 C5 D5:1.5 C5:.5 Ab4:3 Bb4:1.5 D5:.5 F5:1 D5 Bb4 C5:4 -:1 "
    "Eb5:1.5 D5:.5 C5:1 G4 C5 D5:1.5 F5:.5 D5:3 Bb4:1.5 C5:.5 D5:1 Bb4 G4 F4:4 -:1",
    "Eb5:3 D5:1 C5 Bb4:4 -:1 D5:3 C5:1 Bb4 C5:4 -:1 Eb5:3 F5:1 Ab5 G5:3 Eb5:2 F5 D5:1 Bb4:2 C5:4 -:1", reed, whistle,
    kalimba, {{kalimba, "0..1.2.1..", 65, -14, .4}, {pad, "=", 53, -26}}, {{deep, "0..0.", 36, -10}},
    {{conga, "0..1.0.1.2", 45, -9, -.2, "12m"}, {shaker, "..0....0..", 69, -7, .5}}}),

  // Lamps far out: one calls, one answers, and between them lies a great deal of sea.
  piece({"lampreach", 58, 4, {"Am Am", "Am Em F C Dm Am E Am", "F C Dm Am F G E E"},
    "E5:3 C5:1 B4:3 G4:1 A4:2 C5 G5:3 -:1 F5:3 D5:1 C5:3 A4:1 B4:2 G#4 A4:3 -:1",
    "-:2 A4 C5:3 -:1 -:2 D5 E5:3 -:1 -:2 F5 D5 G5 G#5 E5 B4:3 -:1", whistle, strings, flute,
    {{bell, "0...............", 81, -17, -.7}, {bell, "........0.......", 76, -18, .7},
      {strings, "=", 52, -26, 0, "2m"}},
    {{deep, "0.......", 33, -9}}, {}}),

  // Heather that burns on schedule: a slow dance round a fire, with ash in it.
  piece({"cinderheath", 96, 3, {"E F", "E F E Dm F E Dm E", "Am Dm E F Am Dm F E"},
    "B4:1 E5 F5 A5:1.5 G5:.5 F5:1 G#5:2 E5:1 F5:3 A5:1 F5 C5 B4:1.5 C5:.5 B4:1 A4:2 F4:1 G#4:3",
    "A5:1.5 G5:.5 E5:1 F5:1.5 E5:.5 D5:1 E5:1.5 D5:.5 B4:1 C5:3 E5:1.5 D5:.5 C5:1 D5:1.5 F5:.5 A5:1 A5 F5 C5 B4:3",
    strings, reed, lute, {{lute, "0.2.1.", 59, -13, .4}, {choir, "=", 52, -31, 0, "m"}},
    {{deep, "0..", 38, -9}, {growler, "0.....", 38, -19}},
    {{taiko, "0..1..", 36, -11}, {shaker, ".0.000", 69, -10, -.4, "12m"}}}),

  // Hammers heard from two systems away: three, three and two, and the tune is what they are making.
  piece({"smithy", 132, 4, {"Dm Dm", "Dm Dm C Dm F C Gm Dm", "Bb C Dm Dm Bb C F A"},
    "D4:1.5 F4 G4:1 A4:1.5 G4 F4:1 G4:1.5 C5 G4:1 A4:3 -:1 A4:1.5 C5 F5:1 E5:1.5 C5 G4:1 Bb4:1.5 A4 G4:1 D4:3 -:1",
    "D5:2 F5 E5 G5 F5:1.5 E5 D5:1 A4:3 -:1 F5:2 Bb5 G5 E5 C5:1.5 F5 A5:1 C#5:3 -:1", brass, choir, growler,
    {{piano, "0..0..1.", 50, -17, -.3}, {brass, "=", 50, -31, 0, "m"}, {bell, "...0..0.", 98, -19, .5},
      {bell, "0.......", 86, -17, -.5}},
    {{growler, "0..0..0.", 33, -9}}, {{taiko, "0..0..1.", 36, -4}, {snare, "....0...", 57, -9, 0, "2m"}}}),

  // Whatever goes up comes down as far: each phrase is answered by its mirror.
  piece({"counterweight", 152, 7, {"Gm A/G", "Gm A/G Gm A/G Cm Gm A Dm", "Bb F Gm Dm Cm Gm Eb A"},
    "G4:1 Bb4 D5 G5:2 D5 C#5:1 E5 A5 C#5:4 G5:1 D5 Bb4 G4:2 Bb4 A4:6 -:1 "
    "C5:1 Eb5 G5 C6:2 G5 Bb5:1 G5 D5 Bb4:4 C#5:1 E5 A5 G5:2 E5 D5:6 -:1",
    "F5:3 D5:4 C5:3 F5:4 Bb5:3 G5:4 A5:6 -:1 Eb5:3 G5:4 D5:3 Bb4:4 G4:3 Eb5:4 E5:6 -:1", piano, glass, bell,
    {{harp, "0123.32", 62, -15, .5}, {pad, "=", 55, -27, 0, "2m"}}, {{lute, "0..0.0.", 38, -5}},
    {{tick, "0.00.0.", 69, -7, -.4}, {conga, "0..1.1.", 43, -12, .3, "12m"}}}),

  // Worlds made of somebody: what is played at the end of a long night, for him as well.
  piece({"ymirs_wake", 50, 4, {"Cm Ab", "Cm Ab Eb Bb Fm Cm Ab G", "Ab Bb Eb Cm Ab Bb Gm Cm"},
    "G4:1 C5 Eb5:2 C5:1 Bb4 Ab4:2 G4:1 Bb4 Eb5:2 F5:3 -:1 Ab5:1 G5 F5:2 Eb5:1 D5 C5:2 Eb5:1 C5 Ab4:2 B4:3 -:1",
    "C5:1 D5 Eb5:2 F5:3 D5:1 G5:2 F5:1 Eb5 Eb5:3 -:1 Eb5 F5 Ab5:2 F5:3 D5:1 D5:2 C5:1 Bb4 C5:3 -:1", strings, brass,
    choir, {{harp, "0.1.2.3.", 60, -19, .4}, {strings, "=", 48, -25}}, {{deep, "0...", 36, -8}},
    {{taiko, "0.0.............", 36, -6}, {taiko, "0.0.............", 31, -11, 0, "m"}}}),

  // The Rift, from the hot side: everything at once, and it's coming this way.
  piece({"redgate", 144, 4, {"E E", "E F E F G F Dm E", "Am F Dm E Am F G E"},
    "E5:1.5 F5 G#5:1 A5:3 F5:1 G#5:1.5 F5 E5:1 C5:3 -:1 B5:1.5 G5 D5:1 A5:3 C5:1 F5:1.5 E5 D5:1 E5:3 -:1",
    "A5:1.5 B5 C6:1 A5:3 -:1 F5:1.5 E5 D5:1 E5:3 -:1 C5:1.5 D5 E5:1 F5:1.5 A5 C6:1 B5:1.5 A5 G5:1 G#5:3 -:1", choir,
    brass, lead, {{strings, "00100210", 52, -19, -.3}, {blip, "0123210301232103", 64, -21, .5, "2m"}},
    {{growler, "00.00.0.", 33, -8}},
    {{taiko, "0..1..1.", 36, -4}, {drum, "0.0.0.0.", 33, -4, 0, "12m"}, {snare, "..0...00", 57, -7, .1, "2m"}}})};
} // namespace
