// What is hummed on the beaches of the Ebb, on the arms of the Orrery, and on Crown.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// A beach made of other people's ships: a shanty whose crew has gone on without it.
const Rows<Track> here{
  piece({"tidewrack", 108, 3, {"F C", "F C Dm Bb F Gm C F", "Dm Am Bb F Gm Dm G C"},
    "A5:1.5 G5:.5 F5:1 G5:1.5 E5:.5 C5:1 D5 F5 A5 Bb5:2 F5:1 A5:1.5 C6:.5 A5:1 Bb5 G5 D5 E5 G5 C5 F5:2 -:1",
    "D5:3 E5:2 C5:1 F5:3 A5:2 C5:1 Bb4 D5 G5 F5:2 D5:1 D5:1.5 E5:.5 F5:1 E5:2 -:1", choir, accordion, whistle,
    {{accordion, ".00", 57, -25, -.4}, {lute, "0.1.2.", 60, -17, .4, "2m"}}, {{lute, "0..", 41, -5}},
    {{conga, "0..", 41, -10, -.2}, {shaker, "..0.00", 69, -10, .4, "12m"}}}),

  // Sand that listens: one plays a little, and waits whether it says anything.
  piece({"sallow", 62, 4, {"Em Em", "Em F Em Dm Am F B7 Em", "Am Em F C Am Em F B7"},
    "-:1 B4 E5:2 -:1 A5 F5:2 -:2 G5:1 E5 D5:3 -:1 -:1 C5 E5:2 -:1 F5 A5:2 -:1 F#5 D#5 A5 E5:3 -:1",
    "A4:1 B4 C5 E5 B4:2 -:2 A4:1 B4 C5 F5 E5:2 -:2 E5:1 D5 C5 A4 B4:2 E5 F5:1.5 E5:.5 C5:2 D#5:3 -:1", whistle, glass,
    choir, {{pad, "=", 52, -28}, {lute, "0.....1.", 64, -18, .5, "12m"}}, {{deep, "0.......", 40, -10}},
    {{taiko, "0...............", 40, -14, -.3, "2m"}, {shaker, "............0...", 69, -16, .5, "12m"}}}),

  // Brass noon, a second late: every bar begins when it has begun.
  piece({"tock", 104, 4, {"D A", "D A Bm G D G A D", "G D Em Bm G D E A"},
    "-:.5 F#5 A5:1 F#5 D5 -:.5 E5 C#5:1 E5:2 -:.5 D5 F#5:1 D5 B4 -:.5 B4 D5:1 G5:2 "
    "-:.5 F#5 A5:1 B5 A5 -:.5 G5 B5:1 G5 D5 -:.5 E5 A5:1 G5 E5 -:1 D5:3",
    "B5:1 G5 B5 G5 A5:2 F#5 G5:1 E5 G5 E5 F#5:3 -:1 -:.5 G5 A5:1 B5 D6 -:.5 A5 F#5:1 A5:2 -:.5 G#5 A5:1 B5 G#5 A5:3 "
    "-:1",
    kalimba, bell, piano,
    {{piano, "0...1...", 62, -20, -.4}, {strings, "=", 54, -29, 0, "2m"},
      {bell, "0...............", 86, -27, .3, "2m"}},
    {{lute, "0...1...", 38, -4}}, {{tick, "0...0...", 69, -7, .5}, {tick, "..0...0.", 74, -9, -.5}}}),

  // A garden that keeps itself, and plays the hours in C: somebody could be dancing.
  piece({"verge", 132, 3, {"C G", "C F G C Am Dm G C", "Am Em F C Dm Am D G"},
    "E5:1 D5 E5 F5:2 C5:1 D5 C5 D5 E5:2 C5:1 A5:2 G5:1 F5:2 D5:1 G5 F5 D5 C5:2 -:1",
    "C6:2 B5:1 G5:3 A5:2 G5:1 E5:3 F5:1 A5 F5 E5:2 C5:1 D5 F#5 A5 G5:2 -:1", flute, harp, reed,
    {{harp, "0.1.2.", 60, -16, .4}, {reed, ".00", 55, -27, -.5, "2m"}}, {{deep, "0..", 36, -11}},
    {{tick, "0.0.0.", 69, -13, -.4}, {shaker, "..0..0", 69, -13, .4, "12m"}}}),

  // A hut, a kettle, and a line that hums: a lullaby for a fish.
  piece({"thole", 74, 4, {"G C", "G D Em C G Am D G", "Em Bm C G Am Em A D"},
    "B4:1.5 C5:.5 D5:2 D5:1 C5 A4:2 G4:1.5 A4:.5 B4:2 G4:3 -:1 B4:1.5 C5:.5 D5:1 G5 E5:1.5 D5:.5 C5:2 A4:1 B4 C5 A4 "
    "G4:3 -:1",
    "G5:1.5 F#5:.5 E5:2 F#5:1.5 E5:.5 D5:2 E5:1 D5 C5 E5 D5:3 -:1 C5:1.5 D5:.5 E5:2 E5:1 D5 B4:2 C#5:1 D5 E5 C#5 D5:3 "
    "-:1",
    piano, accordion, flute,
    {{lute, "0.1.2.1.", 55, -17, .4}, {pad, "=", 55, -29, 0, "i2m"}, {bell, "......0.........", 91, -30, -.5, "12m"}},
    {{deep, "0...0...", 43, -11}}, {{shaker, "0.......", 69, -14, .3, "2m"}}}),

  // Every tune here is on its way down. There's a constable, who carries it up again.
  piece({"scree", 116, 4, {"Am Am", "Am G F E Am Dm E Am", "F C G Am F C D E"},
    "A5:.5 G5 F5 E5 C5:2 G5:.5 F5 E5 D5 B4:2 F5:.5 E5 D5 C5 A4:2 G#4:1 A4 B4:2 A4:.5 B4 C5 D5 E5:2 D5:.5 E5 F5 G5 A5:2 "
    "G#5:1 A5 B5 G#5 A5:3 -:1",
    "C5:2 D5:1 F5 E5:3 -:1 D5:2 E5:1 G5 E5:3 -:1 F5:1 G5 A5 F5 G5 F5 E5:2 F#5 E5:1 D5 E5:3 -:1", reed, brass, accordion,
    {{lute, "..0...1.", 57, -15, .4}, {strings, "=", 52, -29, 0, "2m"}}, {{lute, "0...0...", 33, -4}},
    {{taiko, "0.....0.", 36, -8}, {conga, "....0.11", 41, -13, .4, "12m"}, {snare, "..0...0.", 57, -20, -.3, "2m"}}}),

  // Lesson one: hold the note. Lesson two: hold the next.
  piece({"sedge", 96, 5, {"Eb Ab", "Eb Bb Cm Ab Eb Fm Bb Eb", "Cm Gm Ab Eb Fm Cm F Bb"},
    "G5:3 Eb5:2 F5:3 D5:2 Eb5 G5:1 C5:2 C5:4 -:1 Bb5:3 G5:2 Ab5 F5:1 C5:2 D5 F5:1 Bb5:2 Eb5:4 -:1",
    "C6:3 G5:2 Bb5:3 G5:2 Ab5 Eb5:1 C5:2 Bb4:4 -:1 C5:2 F5:1 Ab5:2 G5:3 Eb5:2 A5 F5:1 C5:2 D5:4 -:1", reed, strings,
    flute, {{kalimba, "0..1.", 63, -16, .5}, {pad, "=", 53, -28, 0, "12m"}}, {{deep, "0....", 39, -10}},
    {{conga, "0..1.", 45, -15, -.4, "2m"}, {shaker, "....0", 69, -14, .4, "12m"}}}),

  // Seven flat sides: the second half is the first, seen in a mirror.
  piece({"facet", 112, 4, {"A E", "A F#m D E E D F#m A", "D A Bm F#m D A B E"},
    "C#5:1 D5 E5:2 F#5:1 E5 C#5:2 D5:1 E5 F#5 A5 G#5:2 -:1 B5 B5 - G#5:2 A5:1 F#5 E5 D5 C#5:2 E5:1 F#5 E5:2 D5:1 C#5",
    "A5:3 F#5:1 E5:3 C#5:1 F#5:3 D5:1 C#5:3 -:1 D5:.5 E5 F#5:1 A5:2 C#6:.5 B5 A5:1 E5:2 D#5:.5 E5 F#5:1 B5 A5 G#5:3 "
    "-:1",
    glass, piano, bell,
    {{piano, "0.1.2.1.", 64, -20, .5}, {piano, "1.2.1.0.", 57, -21, -.5, "2m"}, {choir, "=", 57, -32, 0, "m"},
      {bell, "0.......", 93, -29, -.6, "2m"}},
    {{deep, "0...0...", 33, -11}}, {{tick, "..0...0.", 74, -13, .4, "12m"}}}),

  // The kettle is on, and she'll be back in a minute.
  piece({"crown", 88, 4, {"Bb F", "Bb F Gm Eb Bb Cm F Bb", "Gm Dm Eb Bb Cm Gm C F"},
    "D5:1 Eb5:.5 D5 Bb4:2 C5:1 D5:.5 C5 A4:2 Bb4:1 C5:.5 D5 G5:1 D5 Eb5:3 -:1 D5:1 Eb5:.5 D5 Bb4:1 F5 G5:1.5 F5:.5 "
    "Eb5:2 F5:1 Eb5 C5 A4 Bb4:3 -:1",
    "G5:.5 F5 D5:1 Bb4:2 F5:.5 Eb5 D5:1 A4:2 Bb4:1 C5:.5 D5 Eb5:2 D5:3 -:1 Eb5:.5 D5 C5:1 G5:2 D5:.5 C5 Bb4:1 D5:2 "
    "E5:1 F5 G5 E5 F5:3 -:1",
    flute, lute, kalimba, {{harp, "0.1.2.1.", 58, -17, .4}, {strings, "=", 53, -29, 0, "2m"}},
    {{lute, "0...1...", 34, -6}}, {{tick, "0.0.0.0.", 69, -10, .5}, {taiko, "0.......", 34, -14, -.2, "2m"}}})};
} // namespace
