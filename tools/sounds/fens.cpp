// What is hummed in the cold of Hoar and in the fens of Fenmark, one tune for each world.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// Seals, in four parts. The bass comes in when he has surfaced.
const Rows<Track> here{
  piece({"skerry", 66, 4, {"F C", "F Dm Gm C F Bb C F", "Bb F Gm Dm Bb F G C"},
    "A4:2 C5 F5:3 E5:1 D5:2 Bb4 C5:3 -:1 A4:2 C5 D5:3 F5:1 E5:2 G5 F5:3 -:1",
    "Bb4:3 C5:1 A4:2 C5 D5:3 C5:1 F5:3 -:1 D5 F5 Bb5:2 A5:1 G5 F5:2 G5:1 F5 D5:2 E5:3 -:1", choir, reed, choir,
    {{glass, "0...1...", 65, -22, .5}, {pad, "=", 53, -26, 0, "2m"}, {bell, "0...............", 96, -31, .6, "12m"}},
    {{growler, "......0.", 36, -12, -.4}, {deep, "0.......", 36, -10}}, {}}),

  // On tiptoe past nine sleepers, and the same way back.
  piece({"firn", 72, 4, {"Ab Eb", "Ab Db Eb Ab Fm Db Eb Ab", "Fm Cm Db Ab Fm Cm Bb Eb"},
    "Ab4:.5 -:.5 C5 -:.5 Eb5:1 C5 Db5:.5 -:.5 F5 -:.5 Ab5:2 G5:.5 -:.5 Eb5 -:.5 Bb4:1 Db5 C5:3 -:1 "
    "Ab4:.5 -:.5 C5 -:.5 F5:1 Eb5 Db5:.5 -:.5 Ab4 -:.5 F5:2 Eb5:1 Db5 Bb4 G4 Ab4:3 -:1",
    "Ab5:3 G5:.5 F5 Eb5:3 -:1 F5:3 Eb5:.5 Db5 C5:3 -:1 F5:.5 - G5 - Ab5:1 F5 Eb5:.5 - F5 - G5:1 Eb5 D5:.5 - F5 - Bb5:1 "
    "Ab5 G5:3 -:1",
    piano, flute, glass, {{harp, "..0...1.", 60, -19, .4}, {choir, "=", 56, -33, 0, "m"}},
    {{lute, "0...0...", 36, -10}}, {{tick, "0.......", 69, -16, .4, "12m"}}}),

  // A jig for a man alone in a tree. Whoever ate the ladder taps along.
  piece({"larchen", 168, 6, {"Em D", "Em D Em Bm C G D Em", "G D Am Em C G A B"},
    "E5:2 G5:1 B5:2 A5:1 F#5:2 D5:1 A4:3 E5:2 F#5:1 G5:2 E5:1 F#5:5 -:1 "
    "G5:2 E5:1 C5:2 E5:1 D5:2 G5:1 B5:3 A5:2 F#5:1 D5:2 F#5:1 E5:5 -:1",
    "D5:2 C5:1 B4:3 A4:2 B4:1 D5:3 C5:2 D5:1 E5:2 A5:1 G5:5 -:1 E5:2 F#5:1 G5:3 D5:2 E5:1 G5:3 C#5:2 D5:1 E5:2 A5:1 "
    "F#5:5 -:1",
    strings, whistle, reed, {{lute, "0.12.1", 57, -15, .4}, {pad, "=", 52, -28, 0, "2m"}}, {{lute, "0..0..", 36, -6}},
    {{conga, "0..0.1", 45, -13, -.3, "12m"}, {taiko, "0.....", 36, -14, 0, "2m"}}}),

  // The club's orchestra: five coats on hooks, and a piano that has been under water.
  piece({"slake", 116, 4, {"Eb Bb", "Eb C7 Fm Bb Gm C7 Bb Eb", "Ab Eb F7 Bb Ab Eb F7 Bb"},
    "G4:1 Bb4 Eb5:1.5 D5:.5 E5:1 C5 Bb4:2 Ab4:1 C5 F5:1.5 Eb5:.5 D5:3 -:1 "
    "Bb4:1 D5 G5:1.5 F5:.5 E5:1 G5 Bb5:2 Ab5:1 F5 D5 Bb4 Eb5:3 -:1",
    "C5:1 D5 Eb5:1.5 Ab5:.5 G5:2 Eb5:1 - A4 Bb4 C5:1.5 Eb5:.5 D5:3 -:1 C5 Eb5 Ab5:1.5 G5:.5 G5:1 F5 Eb5:2 F5:1 G5 "
    "A5:1.5 C6:.5 Bb5:3 -:1",
    reed, accordion, whistle,
    {{piano, "..0...0.", 58, -17, .4}, {piano, "..1...2.", 62, -20, .4}, {strings, "=", 55, -32, 0, "m"}},
    {{lute, "0...1...", 34, -4}}, {{snare, "..0...0.", 57, -20, .2, "12m"}, {shaker, "0.0.0.00", 69, -13, -.4, "2m"}}}),

  // Three taps of a mallet, and a pause in which something bites.
  piece({"leat", 104, 4, {"D C", "D G D C D G C D", "Bm F#m G D Em Bm A A"},
    "D5:.5 D5 D5:1 -:2 B4:1 D5:.5 G5 D5:2 F#5:.5 F#5 F#5:1 -:2 G5:1 E5:.5 G5 C5:2 "
    "A5:.5 A5 A5:1 -:2 B5:1 A5:.5 G5 D5:2 E5:.5 E5 E5:1 G5 C5 D5:3 -:1",
    "F#5:3 D5:1 C#5:.5 C#5 C#5:1 -:2 D5:3 B4:1 A4:.5 A4 A4:1 -:2 G5:3 E5:1 F#5:.5 F#5 F#5:1 D5 B4 "
    "C#5 E5 A5:2 E5:3 -:1",
    lute, strings, whistle, {{harp, "..0.1.2.", 57, -18, -.4}, {accordion, "=", 54, -32, 0, "2m"}},
    {{lute, "0..0....", 38, -4}},
    {{conga, "000.....", 57, -10, .3}, {growler, "......0.", 45, -20, -.6, "2m"},
      {tick, "000.....", 69, -11, -.4, "12m"}}}),

  // Somebody far off sings one home. It is always one more verse.
  piece({"moss", 60, 4, {"Ebm B", "Ebm B Gb Db Ebm Abm Bb Ebm", "Gb Db Abm Ebm B Gb F Bb"},
    "Eb5:1.5 F5:.5 Gb5:2 Gb5:1.5 F5:.5 Eb5:2 Db5:1 Eb5 Db5 Bb4 Ab4:3 -:1 Bb4:1.5 Db5:.5 Eb5:2 Eb5:1.5 Db5:.5 B4:1 Ab4 "
    "D5 Eb5 F5 D5 Eb5:3 -:1",
    "Bb4:3 Db5:1 Ab4:3 -:1 B4:1.5 Db5:.5 Eb5:2 Bb4:3 -:1 Eb5:3 Gb5:1 Db5:3 Bb4:1 A4:1.5 C5:.5 F5:2 D5:3 -:1", flute,
    choir, glass, {{kalimba, "0.....1.", 63, -19, .6}, {pad, "=", 51, -23}, {bell, ".....0..........", 94, -30, -.7}},
    {{deep, "0.......", 35, -10}}, {}}),

  // It bends down, and lets go: every line begins with a leap.
  piece({"withy", 138, 4, {"G G", "G Em C D G Em D G", "C G Am Em C G A D"},
    "G4:.5 G5:1.5 F#5:.5 E5 D5:1 B4:.5 B5:1.5 A5:.5 G5 E5:1 C5:.5 C6:1.5 G5:.5 E5 C5:1 D5:3 -:1 G4:.5 G5:1.5 A5:.5 G5 "
    "D5:1 G4:.5 E5:1.5 D5:.5 B4:1.5 A4:.5 A5:1.5 G5:.5 F#5 D5:1 G5:3 -:1",
    "C5:1 D5 E5:2 D5:1 C5 B4:2 C5:1 D5 E5 C5 B4:3 -:1 E5 F#5 G5:2 D5:1 E5 D5 B4 C#5 D5 E5 C#5 D5:3 -:1", kalimba, reed,
    flute, {{lute, "..0.1.0.", 60, -15, .4}, {accordion, "=", 55, -33, 0, "m"}}, {{lute, "0...1...", 36, -4}},
    {{shaker, "0.00..0.", 69, -11, -.4}, {conga, "0.....01", 45, -12, .2, "12m"}}})};
} // namespace
