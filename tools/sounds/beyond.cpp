// What is hummed beyond the Rift.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
const Rows<Track> here{// Somebody enormous is asleep, and minds the dark: a lullaby, read to it every evening.
  piece({"skull", 72, 3, {"Ab Fm", "Ab Fm Db Eb Ab Fm Bbm Eb", "Db Ab Bbm Fm Db Ab Eb Eb"},
    "C5:2 Eb5:1 C5:2 Ab4:1 Db5 F5 Ab5 G5:3 Ab5:2 Eb5:1 F5:2 C5:1 Db5 Bb4 F5 Eb5:2 -:1",
    "F5:2 Eb5:.5 Db5 C5:3 Db5:2 C5:.5 Bb4 C5:3 F5:2 Eb5:.5 F5 Ab5:2 Eb5:1 G5 F5 Eb5 Bb4:2 -:1", kalimba, glass, choir,
    {{harp, "0.1.2.", 60, -18, .4}, {pad, "=", 48, -24}, {choir, "=", 53, -31, 0, "2m"},
      {bell, "0...........", 92, -28, .6, "2m"}},
    {{deep, "0.....", 32, -9}}, {{taiko, "00..........", 32, -13, -.2}}}),

  // Two came here to be alone. Each waits until the other has finished.
  piece({"geode", 104, 4, {"Em Em", "Em C Am B Em G Am B", "C G Am Em F C B B"},
    "E5:.5 F#5 G5:2 -:1 G5:.5 F#5 E5:2 -:1 C5:.5 D5 E5:2 -:1 D#5:.5 E5 F#5:2 -:1 G5:.5 A5 B5:2 G5:1 B5:.5 A5 G5:1 D5:2 "
    "C5:.5 D5 E5:1 A5 G5 F#5:3 -:1",
    "-:1 E5 D5 C5 D5:3 -:1 - C5 B4 A4 B4:3 -:1 - A5 G5 F5 G5:2 E5 D#5:1 E5 F#5 A5 F#5:3 -:1", glass, reed, kalimba,
    {{kalimba, "....0.1.", 64, -15, .5}, {pad, "=", 52, -26, 0, "2m"}}, {{lute, "0..0....", 40, -6}},
    {{tick, "0...0.0.", 72, -12, .5}, {tick, "..0....0", 76, -14, -.5, "2m"},
      {shaker, "..0...0.", 69, -14, 0, "12m"}}}),

  // A sentry follows his own tracks and whistles so as not to startle whoever made them.
  piece({"coma", 88, 4, {"D A", "D A Bm G D Em G A", "Bm F#m G D Em Bm A A"},
    "D5:.5 - F#5 - A5:1 F#5 E5:.5 - C#5 - A4:2 B4:.5 - D5 - F#5:1 D5 B4:3 -:1 D5:.5 - F#5 - A5:1 B5 G5:.5 - E5 - B4:2 "
    "D5:.5 - G5 - B5:1 G5 E5:3 -:1",
    "F#5:3 E5:.5 D5 C#5:3 -:1 B4:.5 - D5 - G5:2 F#5:3 -:1 G5:3 F#5:.5 E5 D5:3 -:1 C#5:.5 - E5 - A5:2 E5:3 -:1", whistle,
    bell, flute, {{pad, "=", 50, -23}, {glass, "....0...", 74, -19, .5, "12m"}}, {{deep, "0.......", 38, -9}},
    {{shaker, "0...0...", 69, -11, -.3}, {tick, "..0...0.", 60, -15, .4, "2m"}}}),

  // A burial that has gone on for years, and is in rather good spirits by now. Two beats are the spade.
  piece({"grist", 92, 4, {"Cm G7", "Cm Cm Fm G7 Cm Ab G7 Cm", "Eb Bb Fm Cm Ab Eb D7 G7"},
    "C5:1 Eb5:.5 D5 C5:1 G4 C5 Eb5:.5 F5 G5:2 F5:1 Ab5:.5 G5 F5:1 C5 D5 F5:.5 Eb5 D5:2 Eb5:1 G5:.5 F5 Eb5:1 C5 "
    "Eb5 Ab5:.5 Bb5 C6:2 B5:1 G5 F5 D5 C5:3 -:1",
    "G5:1.5 Ab5:.5 Bb5:2 F5:1.5 D5:.5 Bb4:2 F5:1.5 G5:.5 Ab5:1 C5 Eb5:3 -:1 Eb5:1.5 F5:.5 Ab5:2 G5:1.5 F5:.5 Eb5:2 "
    "F#5:1 A5 F#5 D5 B4:3 -:1",
    accordion, reed, strings,
    {{piano, "..0...1.", 60, -20, -.4}, {strings, "=", 55, -29, 0, "2m"},
      {bell, "0...............", 72, -27, .5, "2m"}},
    {{lute, "0...1...", 36, -5}}, {{snare, "0..0....", 50, -16, .3}, {taiko, "....0...", 36, -9, -.2, "12m"}}}),

  // Drips into a well, five to the bar. Then one hears what was wished for.
  piece({"eitr", 120, 5, {"Am E", "Am F Am E Am Dm F E", "F C Dm Am F C E E"},
    "A4:1 C5 E5:1.5 C5:.5 A4:1 A4 C5 F5:2 -:1 E5 C5 A5:1.5 E5:.5 C5:1 B4 E5 G#4:2 -:1 C5 E5 A5:1.5 G5:.5 E5:1 "
    "F5 D5 A4:2 -:1 C5 F5 A5:1.5 F5:.5 C5:1 B4:4 -:1",
    "A4:3 C5:2 G4:4 -:1 A4:3 D5:2 C5:4 -:1 F5:3 E5:1 C5 E5:3 D5:1 C5 B4:3 C5:1 D5 E5:4 -:1", bell, choir, kalimba,
    {{kalimba, "0...1...2.", 69, -17, .5}, {pad, "=", 45, -24, 0, "12m"}}, {{growler, "0.....0...", 33, -14}},
    {{conga, "0.....0.1.", 48, -13, -.3}, {tick, "....0....0", 80, -14, .6, "2m"}}}),

  // A shanty for a sea that doesn't move: all haul, and nothing comes.
  piece({"bergelmir", 126, 3, {"Gm Dm", "Gm F Gm D Eb Bb F Gm", "Bb F Gm Dm Eb Bb Cm D"},
    "G4:1 Bb4 D5 C5:2 A4:1 Bb4 D5 G5 F#5:2 D5:1 G5 Bb5 G5 F5:2 D5:1 C5 F5 A4 G4:2 -:1",
    "D5:2 D5:1 C5 F5:2 Bb4 Bb4:1 A4 D5:2 Eb5 Eb5:1 D5 F5:2 G5:1 F5 Eb5 D5:2 -:1", accordion, choir, whistle,
    {{lute, "..0.1.", 58, -14, .4}, {choir, "=", 50, -31, 0, "2m"}}, {{lute, "0.....", 36, -4}},
    {{taiko, "0...........", 36, -7}, {shaker, "..0.0.", 69, -13, -.4, "12m"}}}),

  // A parade that was told to halt in the middle of the tune. The wind has learnt it.
  piece({"audhumla", 100, 4, {"F C", "F Bb F C F Dm Gm C", "Dm A Bb F Gm Dm C C"},
    "C5:.5 C5 F5:1 A5 - D5:.5 D5 F5:1 Bb5 - A5:.5 A5 G5:1 F5 - G5:3 -:1 C5:.5 C5 F5:1 A5 C6 A5:.5 A5 F5:1 D5 - "
    "Bb5 G5 D5 G5 E5:3 -:1",
    "F5:3 E5:.5 D5 E5:3 -:1 D5:3 C5:.5 Bb4 C5:3 -:1 Bb4:.5 Bb4 D5:1 G5 - A5:.5 A5 F5:1 D5 - C5:.5 C5 E5:1 G5 F5 E5:3 "
    "-:1",
    brass, whistle, flute, {{strings, "=", 53, -27}, {piano, "0...1...", 65, -22, .4, "2m"}},
    {{deep, "0...0...", 36, -11}},
    {{snare, "0..00.00", 57, -15, .2}, {taiko, "0.......", 36, -9, -.2, "12m"}, {shaker, "0.......", 60, -8, .6}}})};
} // namespace
