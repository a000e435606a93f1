// What is hummed in Three Rivers, in the Vale and on Veldt, one tune for each world.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// A band that has had a hundred years to practise, and still takes a run at it.
const Rows<Track> here{
  piece({"linn", 104, 4, {"Eb Bb", "Eb Bb Eb Ab Eb Cm F Bb", "Cm G Ab Eb Ab Eb F Bb"},
    "Bb4:.5 Bb4 Eb5:1 G5 Eb5 F5:1.5 D5:.5 Bb4:2 Bb4:.5 Bb4 Eb5:1 G5 Bb5 Ab5:3 -:1 "
    "G5:.5 G5 Bb5:1 G5 Eb5 C5:1.5 D5:.5 Eb5:2 F5:1 A5 C6 A5 Bb5:3 -:1",
    "G5:3 Eb5:1 D5:2 B4 C5:.5 C5 Eb5:1 Ab5:2 G5:3 -:1 Ab5:3 Eb5:1 G5:2 Bb4 C5:.5 C5 F5:1 A5:2 F5:3 -:1", brass, reed,
    whistle,
    {{accordion, ".0.0.0.0", 58, -25, -.4}, {reed, "..0...0.", 63, -27, .4, "2m"},
      {bell, "0...............", 91, -29, .5, "m"}},
    {{growler, "0...1...", 39, -12}}, {{taiko, "0...0...", 38, -8}, {snare, "..0...00", 57, -15, .2}}}),

  // A river that can't decide: it has five beats, and goes now two and three, now three and two.
  piece({"braid", 120, 5, {"F C", "F C Dm Bb F Gm Bb C", "Dm Am Bb F Gm Dm Bb C"},
    "C5:2 F5:1 A5 F5 G5:2 E5 C5:1 D5:2 F5:1 A5 D5 F5:1 D5 Bb4:2 -:1 "
    "C5:2 F5:1 A5 C6 Bb5:2 G5 D5:1 D5:1 F5 Bb5 A5 G5 G5:4 -:1",
    "A5:2 F5:3 E5:2 C5:3 D5:1 F5 Bb5 F5 D5 C5:4 -:1 Bb5:2 G5:3 A5:2 F5:3 D5:1 F5 G5 F5 D5 E5:4 -:1", flute, whistle,
    strings, {{harp, "0.12.1.21.", 60, -17, .4}, {pad, "=", 53, -27, 0, "2m"}}, {{lute, "0..1.", 36, -6}},
    {{shaker, "0.000.0.00", 69, -13, -.4}, {conga, "...0.", 45, -14, .3, "12m"}}}),

  // It did the wheat, then the hedge, then the post office: a tune that doesn't steer.
  piece({"tilth", 126, 4, {"D D", "D D G D Em G A D", "Bm F#m G D Em Bm G A"},
    "D5:1 D5 F#5 A5 A5 F#5 D5:2 G5:1 G5 B5 G5 F#5:3 -:1 E5:1 E5 G5 B5 B5 G5 D5:2 C#5:1 E5 A5 C#6 D6:3 -:1",
    "B4:1.5 C#5:.5 D5:1 F#5 C#5:3 -:1 B4:1.5 D5:.5 G5:1 F#5 A5:3 -:1 G5:1.5 F#5:.5 E5:1 B4 D5:2 F#5 G5:1.5 F#5:.5 D5:1 "
    "B4 E5:3 -:1",
    lute, accordion, flute, {{lute, ".0.1.0.2", 62, -17, .5}, {strings, "=", 54, -29, 0, "2m"}},
    {{growler, "0.0.0.0.", 38, -14}},
    {{taiko, "0...0...", 38, -9}, {tick, "00000000", 69, -13, .4}, {tick, "..0...0.", 76, -12, -.5, "12m"}}}),

  // One note, then two on top of it, then three. Nobody breathes at the fifth.
  piece({"logan", 60, 4, {"Em Em", "Em G C D Am Em C B", "Am G C D Am Em C B"},
    "E5:4 D5:2 B4 E5:1 D5 C5:2 D5:3 -:1 E5:2 C5:1 A4 G4 A4 B4:2 E5:1 D5 C5 E5 D#5:3 -:1",
    "A4:4 B4:2 D5 C5:1 D5 E5 G5 F#5:3 -:1 E5:4 G5:2 E5 C5:1 D5 E5 G5 F#5:3 -:1", kalimba, flute, glass,
    {{lute, "0...1.2.", 59, -18, -.4, "12m"}, {choir, "=", 52, -32, 0, "2m"}, {pad, "=", 52, -26, 0, "i1"}},
    {{deep, "0.......", 40, -10}},
    {{conga, "0.....0.", 40, -15, .3, "12m"}, {tick, "...............0", 74, -14, -.6}}}),

  // Eight shoes cross the ceiling, one after another. Then the broom.
  piece({"grike", 116, 4, {"Fm Fm", "Fm Db Eb Ab Bbm Fm Db C", "Ab Eb Fm Cm Db Ab Bbm C"},
    "F5:.5 - G5 - Ab5:1 G5 F5:1.5 Eb5:.5 Db5:2 Eb5:.5 - F5 - G5:1 F5 Eb5:3 -:1 Db5:.5 - Eb5 - F5:1 Eb5 C5:1.5 Bb4:.5 "
    "Ab4:2 Ab4:1 Bb4 Db5 F5 E5:3 -:1",
    "C6:1.5 Bb5:.5 Ab5 G5 F5 Eb5 G5:3 -:1 Ab5:1.5 G5:.5 F5 Eb5 D5 C5 Eb5:3 -:1 F5:1.5 Eb5:.5 Db5 Eb5 F5 Ab5 C6:2 Ab5 "
    "Bb5:1 Ab5 F5 Db5 G5:3 -:1",
    reed, strings, kalimba, {{piano, "..0...1.", 60, -20, -.4}, {pad, "=", 53, -28, 0, "m"}},
    {{lute, "0.1.0.1.", 41, -5}}, {{conga, "00000000", 45, -19, .5}, {taiko, "......0.......00", 41, -9, -.3, "12m"}}}),

  // The hour of starlings: a waltz for one glass and a bench.
  piece({"evenfall", 84, 3, {"F#m D", "F#m D A E Bm F#m D C#7", "D A E F#m Bm F#m D C#7"},
    "C#5:2 D5:.5 C#5 F#5:2 A5:1 E5:2 F#5:.5 E5 B4:3 D5:2 E5:.5 D5 F#5:2 C#5:1 A4 B4 D5 C#5:2 -:1",
    "A5:3 C#6:2 A5:1 G#5:3 A5:2 F#5:1 F#5 E5 D5 C#5 F#5 A5 A5:1.5 G#5:.5 F#5:1 G#5:2 -:1", accordion, strings, flute,
    {{lute, ".0.1.2", 61, -15, .4}, {strings, "=", 54, -30, 0, "2m"}, {glass, "0.1.2.", 90, -30, .6, "m"}},
    {{lute, "0..", 42, -5}}, {{shaker, "..0.0.", 69, -14, -.4}}}),

  // Towels are out, and nobody is in a hurry but the stones.
  piece({"umber", 88, 4, {"E C#m", "E C#m A E F#m B A E", "A E F#m C#m A E F# B"},
    "B4:1.5 C#5:.5 E5:2 E5:1 D#5 C#5:2 A4:1.5 B4:.5 C#5:1 E5 B4:3 -:1 C#5:1.5 E5:.5 F#5:2 F#5:1 E5 D#5:2 C#5:1 B4 A4 "
    "C#5 E5:3 -:1",
    "A5:3 G#5:1 E5:3 -:1 F#5:3 E5:1 C#5:3 -:1 E5:1.5 F#5:.5 A5:2 G#5:1.5 F#5:.5 E5:2 F#5:1 G#5 A#5 F#5 F#5:3 -:1",
    whistle, lute, reed, {{lute, "..0.1.02", 59, -15, .4}, {accordion, "=", 56, -31, 0, "m"}},
    {{lute, "0..0..1.", 40, -4}},
    {{conga, "0..01.0.", 45, -14, -.3}, {shaker, "..0...0.", 69, -11, .4, "12m"},
      {taiko, "...............0", 34, -8}}}),

  // Everybody is walking toward something, and from further off it looked nearer.
  piece({"veldt", 168, 6, {"C Bb", "C Bb F C Am Bb F G", "F C Bb F Dm Am Bb G"},
    "G4:2 C5:1 D5:2 E5:1 D5:2 C5:1 Bb4:3 A4:2 C5:1 F5:2 E5:1 E5:5 -:1 E5:2 D5:1 C5:2 E5:1 F5:2 G5:1 D5:3 C5:2 D5:1 "
    "F5:2 A5:1 G5:5 -:1",
    "C6:3 A5 G5 E5 F5:2 D5:1 Bb4:2 D5:1 C5:5 -:1 D5:3 F5 E5 A5 D5:2 F5:1 Bb5:2 F5:1 G5:5 -:1", kalimba, choir, whistle,
    {{kalimba, "0.1.2.", 64, -18, .5}, {strings, "=", 52, -29, 0, "2m"}}, {{deep, "0..1..", 36, -9}},
    {{conga, "0.01.0", 45, -12, -.3}, {shaker, "0.0000", 69, -13, .4}, {taiko, "0.....", 36, -10, 0, "2m"}}})};
} // namespace
