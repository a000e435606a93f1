// What is hummed round Saltwake, and aboard the white flagship.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// A harbour without its lamp: the boats rock, and somebody sings them home all the same.
const Rows<Track> here{
  piece({"brinefall", 96, 3, {"Dm C", "Dm F C Dm Bb F Gm A", "F C Gm Dm Bb F E A"},
    "A4:1 D5 F5 A5:2 G5:1 G5 E5 C5 D5:2 A4:1 Bb4 D5 F5 A5:2 F5:1 G5 F5 D5 E5:2 -:1",
    "C5:1 F5:2 E5:1 G5:2 D5:1 G5:2 F5:3 F5:1 D5:2 C5:1 A5:2 G#5:1 F5 E5 E5:2 -:1", accordion, whistle, strings,
    {{lute, ".0.1.2", 57, -16, .4}, {strings, "=", 53, -28, 0, "2m"}, {bell, "0...........", 86, -27, .6, "i2m"}},
    {{deep, "0.....", 33, -9}}, {{shaker, "0.0...", 69, -12, -.4}}}),

  // A moon that holds one note. The tune walks round it on tiptoe, and can't help coming back.
  piece({"one_note", 72, 4, {"F#m D", "F#m D A E F#m Bm D C#", "D A Bm F#m D E C# C#"},
    "C#5:2 B4:1 A4 D5:3 C#5:1 E5:2 C#5 B4:3 C#5:1 F#5:2 E5:1 C#5 D5:3 C#5:1 F#5:2 D5:1 A4 C#5:3 -:1",
    "F#5:1.5 A5:.5 F#5:2 E5:1.5 A5:.5 E5:2 D5:1 F#5 B5 F#5 C#5:3 -:1 A5:1.5 D6:.5 A5:2 G#5:1.5 B5:.5 E5:2 G#5:1 F5 "
    "G#5:2 C#5:3 -:1",
    glass, bell, choir,
    {{glass, "0...........", 73, -22, -.6}, {harp, "..0.1.2.", 61, -18, .4, "12m"}, {pad, "=", 54, -25},
      {bell, "......0.........", 97, -30, .7}},
    {{deep, "0.......", 34, -10}}, {{tick, "0.......", 80, -19, -.5, "2m"}}}),

  // All the wind here is one bird. One whistles across it, leaning.
  piece({"vazozoze", 116, 4, {"Am G", "Am G F G C C Dm E", "F C G Am Dm Am B E"},
    "A4:.5 B4 C5 E5 A5:2 B5:1.5 G5:.5 D5:2 C5:.5 D5 F5 A5 C6:2 B5:3 -:1 G5:1.5 E5:.5 C5:2 G5:1.5 E5:.5 C5:2 "
    "D5:1 F5 A5 F5 E5:3 -:1",
    "C6:2 B5:.5 A5 G5 F5 E5:3 -:1 B5:2 A5:.5 G5 F5 D5 E5:3 -:1 F5:2 E5:.5 D5 E5 F5 A5:2 E5 A5:1.5 F#5:.5 D#5:2 G#5:3 "
    "-:1",
    whistle, reed, lute, {{lute, "0.12.12.", 57, -14, .4}, {pad, "=", 52, -26, 0, "12m"}}, {{lute, "0...0.1.", 33, -5}},
    {{taiko, "0.....00", 36, -9, -.2}, {shaker, ".00..00.", 69, -11, .5, "12m"}}}),

  // The fleet rehearses its hymn of thanks. It's for somebody who sleeps, so the brass has been asked to mind the
  // doors.
  piece({"capital", 76, 4, {"C F", "C G Am F C F D G", "Am Em F C Dm Am D G"},
    "E5:1.5 D5:.5 C5:1 E5 G5:2 D5 C5:1.5 E5:.5 A5:1 C5 A5:2 F5 G5:1.5 E5:.5 C5:1 G4 A4 C5 F5 A5 "
    "F#5:1.5 E5:.5 D5:1 A4 G4:3 -:1",
    "A4:1 B4 C5 E5 G5:3 E5:1 F5 E5 D5 C5 E5:3 -:1 F5 G5 A5 F5 E5:3 C5:1 D5 E5 F#5 A5 G5:3 -:1", choir, brass, strings,
    {{piano, "0...1.2.", 60, -20, .4}, {strings, "=", 55, -27, 0, "2m"},
      {bell, "0...............", 84, -26, -.6, "2m"}},
    {{deep, "0...0...", 36, -10}}, {{snare, "......00", 57, -20, .2, "12m"}, {taiko, "0.......", 36, -10}}})};
} // namespace
