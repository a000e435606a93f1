// What is hummed between the lamps of Lampreach, at the Smithy's forge and in the great clock of Counterweight.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// The rock that Ailsa paints: a jig for one brush, and the wind takes the last note.
const Rows<Track> here{
  piece({"stac", 200, 6, {"G F", "G F G D G F C G", "Em Bm C G Am Em F D"},
    "G4:2 B4:1 D5:2 B4:1 C5:2 A4:1 F4:2 A4:1 B4:1 C5 D5 G5:2 D5:1 A4:5 -:1 "
    "G4:2 B4:1 D5:2 G5:1 F5:2 E5:1 C5:2 A4:1 G4:1 C5 E5 D5:2 C5:1 B4:5 -:1",
    "E5:3 D5:2 B4:1 D5:3 B4 C5:2 D5:1 E5:2 C5:1 D5:5 -:1 C5:2 D5:1 E5:3 B4:2 D5:1 G5:3 F5:2 E5:1 C5:2 A4:1 D5:5 -:1",
    whistle, reed, flute, {{lute, "0.12.1", 62, -15, .4}, {accordion, "=", 55, -31, 0, "2m"}},
    {{lute, "0..1..", 38, -5}}, {{conga, "0.01.0", 45, -15, -.3, "12m"}, {shaker, "0..0..", 69, -13, .4}}}),

  // One bed for two keepers: a waltz that day sings and night finishes.
  piece({"lightkeep", 84, 3, {"F C7", "F Dm Bb C F Gm C7 F", "Dm A Bb F Gm Dm G C"},
    "A4:1 C5 F5 F5:1.5 E5:.5 D5:1 D5:2 Bb4:1 C5:2 -:1 A4:1 C5 F5 G5:1.5 F5:.5 D5:1 E5:1 G4 Bb4 A4:2 -:1",
    "F5:1.5 E5:.5 D5:1 C#5:2 E5:1 D5:1.5 C5:.5 Bb4:1 C5:2 -:1 Bb4:1.5 C5:.5 D5:1 F5:2 D5:1 D5:1.5 E5:.5 F5:1 E5:2 -:1",
    accordion, flute, whistle, {{piano, "..1.2.", 60, -20, .4}, {strings, "=", 53, -29, 0, "2m"}},
    {{deep, "0.....", 36, -9}}, {{tick, "0.....", 62, -14, .5}, {tick, "...0..", 57, -16, -.5}}}),

  // A fog with lamps in it: three notes are lit, and one waits until they go out.
  piece({"glim", 72, 4, {"Am E", "Am F C E Am Dm E Am", "F C G Am Dm Am B E"},
    "C5:.5 D5 E5:2 -:1 C5:.5 D5 F5:2 E5:1 E5:1.5 D5:.5 C5:1 G4 B4:3 -:1 C5:.5 D5 E5:2 -:1 D5:.5 E5 F5:2 A5:1 G#5 F5 E5 "
    "B4 A4:3 -:1",
    "A5:.5 G5 F5:2 -:1 G5:.5 F5 E5:2 -:1 D5 E5 G5 F5 E5:3 -:1 F5:.5 E5 D5:2 -:1 E5:.5 D5 C5:2 -:1 D#5 E5 F#5 A5 G#5:3 "
    "-:1",
    glass, reed, choir,
    {{kalimba, "0...1.2.", 57, -17, .5}, {pad, "=", 52, -26, 0, "i2m"}, {bell, "......0.........", 88, -27, -.6}},
    {{deep, "0...", 33, -10}}, {{shaker, "0.......", 69, -15, .4, "12m"}}}),

  // The channel, to be sung: dong, dong, ding, and a rest in which the basses pull their feet in.
  piece({"swell", 76, 4, {"Dm C", "Dm C Bb A Dm F Gm Dm", "Bb F C Dm Gm Dm E A"},
    "D5:1 D5 F5 -:1 C5:1 C5 E5 -:1 D5:1 D5 Bb5 F5 E5:3 -:1 D5:1 D5 F5 -:1 C5:1 C5 A5 -:1 Bb5:1 G5 D5 G5 F5:1 A4 D5 -:1",
    "F5:3 D5:1 C5:3 -:1 E5:3 C5:1 D5:3 -:1 Bb4 C5 D5 - F5 E5 D5 - B4 D5 E5 - C#5:3 -:1", bell, choir, choir,
    {{strings, "=", 50, -26}, {harp, "0.1.2.1.", 62, -20, .4, "2m"}, {bell, "0...............", 62, -21, -.5},
      {bell, "........0.......", 69, -25, .6}},
    {{deep, "0.......", 38, -8}}, {}}),

  // He says good evening, and somebody very large says it back.
  piece({"bellow", 63, 4, {"Eb Ab", "Eb Ab Eb Bb Eb Ab Bb Eb", "Cm Gm Ab Eb Fm Cm F Bb"},
    "Bb4:1 Eb5:3 Eb4:1 Ab4:3 Bb4:1 Eb5 G5:2 F5:1 Bb4:2 -:1 Bb4:1 Eb5:3 C5:1 Ab4:3 D5:1 F5 Bb4 D5 Eb5:3 -:1",
    "Eb5:1 F5:.5 G5 Eb5:2 D5:1 Eb5:.5 D5 Bb4:2 C5:1 D5:.5 Eb5 Ab5:2 G5:3 -:1 Ab5 G5:.5 F5 C5:2 G5:1 F5:.5 Eb5 C5:2 "
    "F5:1 Eb5:.5 C5 A4:2 Bb4:3 -:1",
    brass, reed, strings, {{accordion, "=", 55, -29, 0, "12m"}, {piano, "..0...1.", 63, -23, .4, "2m"}},
    {{growler, "0.......", 39, -12}},
    {{taiko, "0...............", 36, -9}, {shaker, "....0.......0...", 69, -14, .4}}}),

  // Three hammers round a toad: they have worked like this since great-grandfather, just until it moves.
  piece({"clinker", 120, 4, {"Em F", "Em F Em D Em F D Em", "C G Am Em C G B B"},
    "E5:.5 E5 G5:1 E5:.5 E5 B4:1 F5:.5 F5 A5:1 F5 C5 E5:.5 E5 G5:1 B5 G5 A5:1 F#5 D5 -:1 "
    "E5:.5 E5 G5:1 E5:.5 E5 B4:1 C5:.5 C5 F5:1 A5 F5 D5:1 F#5 A5:.5 F#5 D5:1 E5:3 -:1",
    "E5:.5 E5 E5:3 D5:.5 D5 D5:3 C5:.5 C5 E5:1 D5 C5 B4:3 -:1 E5:.5 E5 G5:1 F#5 E5 D5:.5 D5 G5:1 A5 B5 A5:.5 A5 F#5:1 "
    "E5 D#5 F#5:3 -:1",
    brass, strings, accordion,
    {{lute, "..0...0.", 59, -14, .4}, {strings, "=", 52, -28, 0, "2m"}, {bell, "....0...", 88, -22, .5},
      {bell, "......0.", 93, -24, -.5, "12m"}},
    {{growler, "0.0.0...", 40, -12}}, {{taiko, "0.......", 36, -5}, {snare, "..0...0.", 57, -16, .2, "2m"}}}),

  // Fifty-nine. The choir has the last note ready, and doesn't sing it.
  piece({"cadence", 66, 4, {"A E", "A D E C#m F#m D Bm E", "F#m C#m D A Bm F#m B E"},
    "E5:2 C#5:1 B4 D5:2 F#5 E5:1 D5 C#5 B4 C#5:3 -:1 A4 B4 C#5:2 F#5:1 E5 D5:2 D5:1 E5 F#5 D5 B4:3 -:1",
    "A5:2 F#5:1 G#5 E5:3 -:1 F#5:2 E5:1 D5 E5:3 -:1 D5 E5 F#5 B5 A5:3 F#5:1 F#5 E5 D#5 F#5 E5:3 -:1", choir, glass,
    bell, {{glass, "0.1.2.1.", 69, -22, .5}, {pad, "=", 57, -27, 0, "i2m"}, {bell, "0...............", 93, -28, .5}},
    {{deep, "0...0...", 33, -10}}, {{tick, "0.0.0.0.", 69, -10, -.4}}}),

  // Very long legs on very flat salt: two steps and a look round.
  piece({"melah", 150, 5, {"Fm Db", "Fm Db Eb Fm Bbm Fm C Fm", "Ab Eb Db Ab Bbm Eb G C"},
    "F4:2 C5 Ab4:1 F5:2 Db5 Ab4:1 G4:2 Eb5 Bb4:1 C5:4 -:1 Bb4:2 F5 Db5:1 C5:2 Ab5 F5:1 E5:2 G4 C5:1 F4:4 -:1",
    "Eb5:2 F5:1 Eb5:2 G5:4 -:1 F5:2 Eb5:1 Db5:2 C5:4 -:1 Db5:2 Eb5:1 F5:2 G5:3 Eb5:2 D5 F5:1 G5:2 E5:4 -:1", lute,
    whistle, reed,
    {{kalimba, "0.1.2", 65, -16, .4}, {strings, "=", 53, -28, 0, "2m"}, {bell, "0.........", 89, -29, .6, "2m"}},
    {{lute, "0.0..", 41, -5}}, {{conga, "0.0..", 45, -14, -.3, "12m"}, {shaker, "....0", 69, -11, .5}}}),

  // A mountain that was wound up and let go: the tune runs down the stairs, and the stairs move on.
  piece({"fusee", 126, 4, {"D A", "D G A D Bm G A D", "G D Em Bm G D E A"},
    "A5:.5 G5 F#5 E5 D5:1 F#5 G5:.5 A5 B5 A5 G5:2 A5:.5 G5 F#5 E5 C#5:1 E5 F#5:3 -:1 F#5:.5 E5 D5 C#5 B4:1 D5 E5:.5 "
    "F#5 G5 F#5 D5:2 E5:.5 D5 C#5 B4 A4:1 C#5 D5:3 -:1",
    "B4:1 D5 G5:2 A5:1.5 F#5:.5 D5:2 E5:1 G5 B5:2 A5:.5 G5 F#5 E5 D5:2 B4:1 D5 G5:2 F#5:1.5 E5:.5 D5:2 E5:.5 F#5 G#5 "
    "A5 B5:1 G#5 A5:3 -:1",
    piano, accordion, kalimba,
    {{accordion, "..0...0.", 57, -25, -.4}, {harp, "0.1.2.1.", 62, -19, .4, "2m"},
      {bell, "0...............", 86, -26, -.6}},
    {{lute, "0...1...", 38, -4}}, {{tick, "00000000", 69, -12, .5}, {snare, "..0...0.", 57, -16, .2, "12m"}}})};
} // namespace
