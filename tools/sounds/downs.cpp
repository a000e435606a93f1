// What is hummed on the farms, the downs and the heaths of the outer systems, one tune for each world.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
const Rows<Track> here{// A scarecrow who does the farm alone, and whistles at it, through straw.
  piece({"garth", 112, 4, {"A E", "A A D A Bm G D E", "D A G D Bm F#m G E"},
    "E5:.5 C#5 A4:1 E5:.5 F#5 E5:1 A5:1.5 E5:.5 C#5:1 E5 F#5:.5 E5 D5:1 F#5:.5 A5 F#5:1 E5:3 -:1 "
    "D5:.5 C#5 B4:1 D5:.5 F#5 D5:1 B4:1.5 D5:.5 G5:1 D5 F#5:.5 E5 D5:1 F#5 A5 G#5:1 E5 B4 -",
    "F#5:.5 E5 D5:1 A5:2 E5:.5 D5 C#5:1 E5:2 D5:.5 C#5 B4:1 G5 F#5 F#5:3 -:1 D5:.5 C#5 B4:1 F#5:2 C#5:.5 B4 A4:1 C#5:2 "
    "B4:.5 C#5 D5:1 G5 F#5 E5:3 -:1",
    whistle, accordion, reed, {{accordion, ".0.0.0.0", 57, -25, .4}, {lute, "0.1.2.1.", 57, -17, -.4, "2m"}},
    {{lute, "0...1...", 33, -3}},
    {{conga, "0..00.0.", 52, -14, .3}, {shaker, "..0...0.", 69, -9, -.4, "12m"},
      {tick, ".......0", 74, -8, .6, "2m"}}}),

  // Somebody counts ninety million grains aloud, loses her place, and starts again.
  piece({"ushar", 116, 4, {"Dm A", "Dm Gm A Dm Bb Gm A Dm", "F C Gm Dm Bb F Gm A"},
    "D5:.5 D5 D5:1 F5:.5 F5 F5:1 D5:.5 D5 G5:1 F5 D5 E5:.5 E5 A5:1 G5 E5 F5:3 -:1 F5:.5 F5 F5:1 G5:.5 G5 F5:1 D5:.5 D5 "
    "G5:1 Bb5 A5 E5:.5 E5 C#5:1 E5 A4 D5:1 -:3",
    "A5:1 G5 F5 - G5 E5 C5 - Bb4 C5 D5 G5 F5:3 -:1 F5:.5 F5 F5:1 D5 Bb4 C5:.5 C5 C5:1 F5 A5 G5 F5 D5 Bb4 C#5:3 -:1",
    kalimba, lute, reed, {{lute, "0.12.1.2", 57, -15, .4}, {strings, "=", 53, -30, 0, "m"}},
    {{lute, "0..0..0.", 38, -5}},
    {{conga, "0.010.01", 50, -13, -.3}, {tick, "0000....", 76, -12, .6, "12"},
      {shaker, "..0...0.", 69, -8, .4, "2m"}}}),

  // Rain, and one drop that falls a little beside the beat. The tune looks out of the window, and stays in.
  piece({"smirr", 70, 4, {"F#m F#m", "F#m D A E F#m Bm D C#", "D E F#m A Bm F#m D C#"},
    "C#5:1.5 A4:.5 F#4:2 -:1 F#4:.5 A4 D5:2 C#5:1.5 E5:.5 C#5:1 A4 B4:3 -:1 "
    "C#5:1.5 A4:.5 F#5:2 -:1 D5:.5 F#5 B4:2 A4:1 D5 F#5 D5 C#5:3 -:1",
    "F#5:3 E5:1 B4:3 -:1 C#5:1.5 D5:.5 C#5:1 A4 E5:3 -:1 D5:1.5 E5:.5 F#5:2 F#5:1.5 E5:.5 C#5:2 A4:1 B4 D5 F#5 G#5:3 "
    "-:1",
    piano, flute, strings,
    {{glass, "0..2..1....2.1..", 73, -23, .5}, {pad, "=", 54, -27, 0, "2m"},
      {bell, "...........0....", 97, -31, .6, "12m"}},
    {{deep, "0...", 30, -9}}, {{tick, "0..0.0...00..0.0", 79, -14, -.6}}}),

  // A white horse gets up from its hill, shakes itself, and is over the next one before the paint is dry.
  piece({"bourne", 212, 6, {"G D", "G C G D Em C D G", "C G Am Em C G Am D"},
    "B4:2 C5:1 D5:2 B4:1 C5:2 D5:1 E5:3 B5:2 A5:1 G5:2 D5:1 A5:5 -:1 G5:2 F#5:1 E5:2 B4:1 C5:2 D5:1 E5:2 G5:1 F#5:2 "
    "G5:1 A5:2 F#5:1 G5:5 -:1",
    "E5:3 D5:2 C5:1 B4:5 -:1 C5:3 D5:2 E5:1 G5:5 -:1 E5:3 G5:2 C6:1 B5:3 G5 A5:2 G5:1 E5:2 C5:1 D5:5 -:1", flute, brass,
    strings, {{lute, "0.12.1", 55, -14, .4}, {strings, "=", 55, -30, 0, "2m"}}, {{lute, "0..1..", 31, -4}},
    {{taiko, "0.00..", 43, -13, -.2}, {conga, "0.00.0", 55, -17, .4, "12m"}, {shaker, "..0..0", 69, -10, -.5, "2m"}}}),

  // A musical box for balloons that nobody holds any more. It runs down in the middle, and is wound up again.
  piece({"graupel", 92, 3, {"C G", "C F C G Am F G C", "F C Dm Am F C D G"},
    "E5:1 F5 G5 A5:2 F5:1 G5 F5 E5 D5:2 -:1 E5 D5 C5 F5:2 A5:1 G5 F5 D5 C5:2 -:1",
    "A5:1 G5 F5 G5 F5 E5 F5 E5 D5 E5:2 -:1 C5:2 F5:1 E5:2 C5:1 D5:3 D5:2 -:1", bell, kalimba, flute,
    {{glass, "0.2.1.", 72, -19, .5}, {harp, "0.1.2.", 60, -19, -.4, "2m"}, {pad, "=", 55, -29, 0, "m"},
      {bell, "0...........", 96, -32, -.6, "2m"}},
    {{deep, "0..", 36, -11}}, {{tick, "0.0.0.", 81, -15, .6, "12"}}}),

  // The heath burns on time. It comes down the line like a train, and somebody plays the mouth organ on platform two.
  piece({"swale", 138, 4, {"Em Em", "Em G D Em Am Em B Em", "C G Am Em C G F# B"},
    "E5:1 F#5:.5 G5 B5:1 A5:.5 G5 B5:1.5 A5:.5 G5:2 A5:1 G5:.5 F#5 D5:1 F#5 E5:3 -:1 C5 D5:.5 E5 A5:1 G5:.5 E5 G5:1.5 "
    "F#5:.5 E5:2 D#5:1 E5:.5 F#5 B5:1 A5 G5 F#5 E5 -",
    "G5:1.5 E5:.5 G5:2 B5:1.5 G5:.5 B5:2 A5:1 G5:.5 F#5 E5:1 C5 B4:3 -:1 C5:1.5 E5:.5 G5:2 D5:1.5 G5:.5 B5:2 A#5:1 "
    "B5:.5 A#5 F#5:1 C#5 D#5:3 -:1",
    reed, whistle, accordion, {{lute, "0.12.012", 52, -15, .4}, {accordion, "..0...0.", 57, -25, -.4, "2m"}},
    {{lute, "0.0.1.0.", 28, -4}},
    {{snare, "0.000.00", 57, -19, .3}, {shaker, "00000000", 69, -13, -.4, "12m"}, {taiko, "0...0...", 40, -9}}}),

  // A hymn for whatever came true. The choir had wished for a shorter one.
  piece({"tallow", 60, 4, {"Ab Eb", "Ab Db Ab Eb Fm Db Bbm Eb", "Db Ab Bbm Fm Db Ab Bb Eb"},
    "C5:1.5 Db5:.5 Eb5:2 F5:1.5 Eb5:.5 Db5:2 C5:1 Db5 Eb5 C5 Bb4:3 -:1 Ab5:1.5 G5:.5 F5:2 F5:1.5 Eb5:.5 Db5:2 Db5:1 C5 "
    "Bb4 Db5 Eb5:3 -:1",
    "Ab5:3 F5:1 Eb5:3 -:1 Db5 Eb5 F5 Bb5 Ab5:3 -:1 F5:3 Ab5:1 C6:2 Ab5:1 Eb5 F5 G5 F5 D5 Eb5:3 -:1", choir, glass,
    strings,
    {{accordion, "=", 56, -29}, {harp, "0...1...2...1...", 60, -17, .4, "12m"},
      {bell, "0...............", 80, -25, -.5, "i2m"}},
    {{deep, "0...", 32, -8}}, {}}),

  // A horn on one hill, and the next one answers. For two hundred years it has been the same question.
  piece({"bale", 76, 4, {"Gm Gm", "Gm Gm Eb Bb Cm Gm D Gm", "Eb Bb F Gm Eb Bb Cm D"},
    "G4:1 D5:1.5 -:.5 D5:1 G5:1 D5:2 -:1 G5:1 Bb5:1.5 G5:.5 Eb5:1 F5:3 -:1 "
    "Eb5:1 G5:1.5 Eb5:.5 C5:1 D5:2 Bb4:1 G4 A4:1 D5 F#5 A5 G5:2 -",
    "Bb4:1 Eb5:1.5 -:.5 G5:1 F5:2 D5 C5:1 F5:1.5 -:.5 A5:1 G5:3 -:1 Bb5 G5:1.5 -:.5 Eb5:1 F5:2 D5:1 Bb4 C5 D5 Eb5 G5 "
    "F#5:3 -:1",
    brass, choir, reed, {{strings, "=", 55, -27}, {lute, "0...2.1.", 55, -19, .4, "2m"}}, {{deep, "0.......", 31, -9}},
    {{taiko, "0.....0.", 43, -11, -.2}, {conga, "....0...", 50, -20, .4, "2m"}}})};
} // namespace
