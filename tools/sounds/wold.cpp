// What is hummed on the worlds of Kindling and the Wold.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
const Rows<Track> here{// A ferry on lava, every minute: the tune hops, because whoever stands still goes under.
  piece({"scoria", 124, 4, {"Gm D", "Gm Gm Cm D Gm Eb D Gm", "Cm Gm F Bb Cm Gm D D"},
    "G4:1 Bb4:.5 A4 G4:1 D5 Bb4 D5:.5 C5 Bb4:2 C5:1 Eb5:.5 D5 C5:1 G5 F#5:3 -:1 G5 F5:.5 Eb5 D5:1 Bb4 Eb5 D5:.5 C5 "
    "Bb4:2 A4:1 Bb4:.5 A4 F#4:1 A4 G4:3 -:1",
    "G5:3 Eb5:1 D5:3 -:1 A4:.5 C5 F5:1 Eb5 C5 D5:3 -:1 Eb5:3 C5:1 D5 Bb4:.5 D5 G5:2 F#5:.5 G5 A5:1 F#5 D5 A4:3 -:1",
    accordion, brass, reed, {{accordion, "..0...0.", 58, -25, -.4}, {lute, ".0.1.0.2", 55, -15, .4}},
    {{lute, "0...1...", 34, -3}},
    {{taiko, "0.....0.", 36, -8}, {conga, "..1...1.", 50, -13, .3}, {shaker, ".0.0.0.0", 69, -10, -.4, "2m"}}}),

  // Eggs, boiled while one waits: bubbles rise, and something ticks.
  piece({"seethe", 108, 3, {"A E", "A A D A F#m D E A", "D A E A D A B E"},
    "E5:.5 E5 F#5:1 E5 C#5:2 -:1 D5:.5 D5 E5:1 F#5 E5:2 -:1 A5:.5 A5 G#5:1 F#5 F#5:2 D5:1 E5 D5 B4 A4:2 -:1",
    "F#5:2 A5:1 E5:3 G#5:2 B5:1 A5:3 A5:1 F#5 D5 C#5 E5 A5 F#5:1.5 E5:.5 D#5:1 E5:2 -:1", kalimba, flute, glass,
    {{kalimba, "012.1.", 64, -17, .5}, {pad, "=", 57, -27, 0, "2m"}, {bell, "0.....", 93, -30, -.6, "m"}},
    {{deep, "0..", 33, -10}}, {{tick, "0.0.0.", 69, -9, .5}, {shaker, "..0..0", 69, -13, -.3, "2m"}}}),

  // A mill race in a bad temper, and a horse that costs nothing: it gallops before one has sat down.
  piece({"spate", 144, 4, {"Am G", "Am G Am Em F G Em Am", "F C G Am F C E E"},
    "E5:.5 E5:.25 E5 A5:1 E5:.5 C5 A4:1 D5:.5 D5:.25 D5 G5:1 D5:.5 B4 G4:1 "
    "C5:.5 C5:.25 D5 E5:1 A5 G5:.5 E5 G5:2 B4:1 - A5:.5 A5:.25 A5 C6:1 A5:.5 F5 C5:1 "
    "G5:.5 G5:.25 G5 B5:1 G5:.5 D5 B4:1 E5:.5 E5:.25 F#5 G5:1 E5 B4 A4:3 -:1",
    "A5:3 G5:.5 F5 G5:2 E5:1 - B5:3 A5:.5 G5 A5:2 E5:1 - F5:.5 F5:.25 G5 A5:1 C6 A5 G5:.5 G5:.25 A5 G5:1 E5 C5 "
    "E5:.5 E5:.25 F#5 G#5:1 B5 G#5 E5:3 -:1",
    strings, accordion, flute, {{lute, "0.120.120.120.12", 57, -15, .4}, {strings, "=", 52, -29, 0, "m"}},
    {{lute, "0...1...", 33, -4}},
    {{conga, "0.000.000.000.00", 45, -13, -.3}, {shaker, "..0...0.", 69, -9, .4, "12m"},
      {taiko, "0.......", 36, -11, 0, "2m"}}}),

  // Stones that are doors after dark: one goes on, and it begins again, and one goes on.
  piece({"ringmoor", 72, 4, {"Dm Dm", "Dm G Dm G F C Am Dm", "Bb F C Dm Bb F A A"},
    "D5:1.5 E5:.5 F5:1 A5 G5:1.5 F5:.5 D5:2 D5:1.5 E5:.5 F5:1 A5 G5:1.5 F5:.5 D5:2 "
    "A5:1.5 C6:.5 A5:1 F5 G5:1.5 E5:.5 C5:2 E5:1 C5 A4 C5 D5:3 -:1",
    "F5:1.5 Eb5:.5 D5:2 C5:1.5 Bb4:.5 A4:2 E5:1.5 D5:.5 C5:2 D5:3 -:1 F5:1.5 G5:.5 Bb5:2 A5:1.5 G5:.5 F5:2 E5:1 F5 E5 "
    "C#5 E5:3 -:1",
    reed, choir, strings,
    {{harp, "0...2...", 57, -17, .4}, {choir, "=", 50, -31, 0, "2m"}, {bell, "0...............", 86, -30, .6, "12m"}},
    {{deep, "0.......", 38, -10}}, {{taiko, "0.....0.0.......", 36, -9, -.2}}}),

  // Number seventeen, walking: it has long legs and nobody to hurry for.
  piece({"holt", 100, 4, {"Eb Bb", "Eb Ab Eb Bb Cm Ab Bb Eb", "Ab Eb Fm Bb Ab Eb F Bb"},
    "G4:1 Ab4 Bb4:1.5 G4:.5 C5:1 Bb4 Ab4:2 Bb4:1 C5 Eb5:1.5 Bb4:.5 D5:3 -:1 Eb5 F5 G5:1.5 Eb5:.5 C5:1 D5 Eb5:2 D5:1 C5 "
    "Bb4 Ab4 G4:3 -:1",
    "C5:3 Eb5:1 Bb4:3 -:1 Ab4 Bb4 C5:1.5 F5:.5 D5:3 -:1 C5 Eb5 Ab5:1.5 G5:.5 G5:2 Eb5 F5:1 G5 A5:1.5 F5:.5 F5:3 -:1",
    reed, brass, lute, {{piano, "..0...1.", 58, -18, .4}, {strings, "=", 55, -29, 0, "m"}},
    {{growler, "0...0...", 34, -13}},
    {{taiko, "0...1...", 33, -6}, {tick, "......0.", 69, -8, .5}, {conga, "...0..00", 45, -14, -.3, "2m"}}}),

  // All the post of four systems hangs here, read and answered: a waltz for one, by letter.
  piece({"whorl", 96, 3, {"F#m C#", "F#m D A E F#m Bm C# F#m", "D A Bm F#m D A C# C#"},
    "C#5:1 F#5 A5 A5:2 F#5:1 E5:1 A5 C#6 B5:2 G#5:1 A5:1 F#5 C#5 D5:2 F#5:1 F5:1 G#5 C#5 F#5:2 -:1",
    "F#5:1 E5 D5 E5:2 -:1 D5 C#5 B4 C#5:2 -:1 F#5 G#5 A5 A5:2 E5:1 G#5 F#5 F5 G#5:2 -:1", glass, strings, bell,
    {{harp, "0.1.2.", 61, -15, .5}, {strings, "=", 54, -30, 0, "2m"}}, {{deep, "0..", 34, -11}},
    {{tick, "0....0", 74, -14, -.6}, {shaker, "..0.0.", 69, -14, .4, "2m"}}}),

  // What is there if one looks through the stone: somebody whistles, hanging out washing.
  piece({"thurse", 84, 4, {"F G", "F G F Em Dm G Em F", "Dm Am Em G F C G G"},
    "C5:1 F5 A5:1.5 B5:.5 B5:1.5 A5:.5 G5:1 D5 A5:1 F5 C5:1.5 D5:.5 E5:1.5 G5:.5 B4:2 "
    "D5:1 F5 A5:1.5 G5:.5 B5:1.5 G5:.5 D5:2 G5:1 E5 B4 E5 F5:3 -:1",
    "A5:1.5 G5:.5 F5:1 D5 C5:3 -:1 G5:1.5 F5:.5 E5:1 B4 D5:3 -:1 A5:1.5 B5:.5 A5:1 F5 G5:1.5 A5:.5 G5:1 E5 D5 E5 G5 B5 "
    "G5:3 -:1",
    whistle, choir, glass,
    {{harp, "0.21.2.1", 60, -15, -.4}, {pad, "=", 53, -26, 0, "12m"}, {bell, "......0.", 89, -31, -.6, "2m"}},
    {{deep, "0.......", 34, -11}}, {{shaker, "0...0...", 69, -13, .4}}})};
} // namespace
