// What is hummed on the seven worlds that were a giant: by his night nurse, for the most part.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// Knit one, purl one: a lullaby for a leg that kicks.
const Rows<Track> here{
  piece({"marrowfall", 84, 3, {"F Dm", "F Dm Bb C F Dm Gm C", "Bb F Gm Dm Bb C Am C"},
    "C5:1.5 D5:.5 C5:1 A4:2 F4:1 D5:1.5 F5:.5 D5:1 C5:2 -:1 C5:1.5 D5:.5 F5:1 A5:2 F5:1 G5 F5 D5 C5:2 -:1",
    "D5:3 C5:2 A4:1 Bb4 D5 G5 F5:2 -:1 F5:1.5 D5:.5 Bb4:1 E5:2 G5:1 C5 E5 A5 G5:2 -:1", whistle, strings, flute,
    {{kalimba, "0.1.2.", 65, -15, .4}, {pad, "=", 53, -27, 0, "2m"}, {bell, "0.....", 89, -30, .6, "2m"}},
    {{deep, "0..", 41, -10}}, {{tick, "0.0000", 69, -12, -.5}}}),

  // Thump, thump. Nobody has had the heart to tell it, so one plays along.
  piece({"blodmere", 64, 4, {"Em Em", "Em C Am B7 Em G C B7", "C G Am Em C D B7 B7"},
    "E5:1 E5 -:.5 G5 F#5:1 E5:2 C5 A4:1 A4 -:.5 C5 B4:1 D#5:3 -:1 E5:1 E5 -:.5 B5 A5:1 G5:2 D5 E5:1 F#5 G5 E5 F#5:3 "
    "-:1",
    "G5:1 G5 E5:2 D5:1 D5 B4:2 C5:1 C5 D5 E5 B4:3 -:1 E5 E5 G5:2 F#5:1 F#5 A5:2 F#5:1 E5 D#5 F#5 B4:3 -:1", reed,
    strings, choir, {{piano, "..0.1.2.", 59, -20, .4}, {strings, "=", 52, -28, 0, "2m"}}, {{deep, "00......", 40, -7}},
    {{taiko, "0.0.............", 38, -5}, {taiko, "0.0.............", 31, -11, 0, "2m"}}}),

  // He was in the middle of a sentence. So is the tune, each time.
  piece({"cloudhame", 108, 4, {"Db Bbm", "Db Bbm Gb Ab Db Fm Gb Ab", "Bbm Gb Db Ab Gb Fm Ebm Ab"},
    "Ab4:.5 Db5 Db5 Eb5 F5:1 Db5 F5:.5 Eb5 Db5:1 Bb4 - Bb4:.5 Db5 Db5 Eb5 Gb5:1 Db5 Eb5:2 - "
    "Ab4:.5 Db5 Db5 Eb5 F5:1 Ab5 C6:.5 Bb5 Ab5:1 F5 - Db5:.5 Gb5 Gb5 Ab5 Bb5:1 Gb5 Eb5:.5 Ab5 -:3",
    "F5:3 Db5:1 Gb5:1.5 F5:.5 Db5:2 F5:3 Ab5:1 C5:3 -:1 Bb5:3 Gb5:1 Ab5:1.5 Gb5:.5 F5:2 "
    "Eb5:.5 Gb5 Gb5 Ab5 Bb5:1 Gb5 Ab5:.5 Eb5 -:3",
    flute, glass, bell,
    {{harp, "0.1.2.3.", 61, -18, -.4}, {choir, "=", 56, -32, 0, "2m"}, {pad, "=", 56, -25, 0, "i1"}},
    {{deep, "0.......", 37, -10}}, {{shaker, "..0...0.", 69, -16, .4, "2m"}}}),

  // Jaw music, with a bite on every other bar. One rinses between the verses.
  piece({"tannfell", 116, 4, {"Am Bb", "Am Bb Am E7 Dm Am Bb E7", "F C Dm Am F G Bb E7"},
    "A4:.5 C5 E5:1 - E5 F5:.5 E5 D5:1 - D5 C5:.5 E5 A5:1 - A5 G#5 E5 B4 - "
    "F5:.5 A5 D6:1 - D6 C6:.5 B5 A5:1 - E5 F5:.5 D5 Bb4:1 D5 F5 E5:3 -:1",
    "A5:2 G5:1 F5 E5 - G5 - F5:2 E5:1 D5 C5 - E5 - C5:2 D5:1 F5 B4 - D5 - D5:2 F5:1 D5 G#5:3 -:1", accordion, reed,
    lute, {{lute, "..0...1.", 57, -13, .4}, {strings, "0...0...", 57, -24, -.3, "2m"}}, {{lute, "0...1...", 33, -3}},
    {{tick, "....00..", 69, -7, .5}, {snare, "....0...", 57, -14, -.1, "12m"}, {taiko, "0.......", 36, -8}}}),

  // Three notes, each over the middle one by turns.
  piece({"hairwood", 190, 6, {"G Em", "G Em C D G Em Am D", "C G Am Em C D Bm D"},
    "B4:2 C5:1 D5:2 B4:1 E5:2 D5:1 B4:2 E5:1 C5:2 D5:1 E5:2 C5:1 F#5:2 E5:1 D5:3 G5:2 F#5:1 D5:2 G5:1 E5:2 F#5:1 G5:2 "
    "E5:1 C5:2 B4:1 A4:2 C5:1 A4:4 -:2",
    "G5:3 E5 D5:2 B4:1 D5:3 C5 A4 B4:2 G4:1 B4:3 E5 G5 F#5:2 E5:1 D5:3 F#5 D5 D5:4 -:2", lute, whistle, harp,
    {{harp, "0.12.1", 62, -17, .5}, {accordion, "=", 55, -32, 0, "m"}}, {{lute, "0..1..", 31, -4}},
    {{conga, "0..0.1", 45, -13, -.3, "12m"}, {tick, "..0..0", 69, -11, .4}}}),

  // All clear, says the horn, in the direction in which nothing has ever been.
  piece({"browgard", 156, 6, {"Gm F", "Gm F Eb D Gm Cm D Gm", "Bb F Cm Gm Bb Eb D D"},
    "D5:3 Bb4 F5:2 C5:1 A4:2 -:1 G5:3 Eb5 F#5:2 D5:1 A4:2 -:1 D5:3 Bb4 C5:2 Eb5:1 G5:3 A5:2 F#5:1 D5:2 F#5:1 G5:5 -:1",
    "Bb4:3 D5 F5:2 C5:1 C5:2 -:1 C5:3 Eb5 G5:2 D5:1 D5:2 -:1 D5:3 F5 Bb5:2 G5:1 Eb5:3 F#5:2 G5:1 A5:2 F#5:1 D5:5 -:1",
    brass, whistle, strings, {{strings, "=", 55, -26}, {piano, "0.1.2.", 62, -22, .4, "2m"}},
    {{deep, "0..0..", 38, -9}},
    {{snare, "0..00.", 57, -13, .2}, {taiko, "0.....", 36, -9}, {snare, "...000", 62, -19, -.4, "2m"}}}),

  // She keeps the fire in for him, and hums over the hammers.
  piece({"eldmark", 96, 3, {"Fm Db", "Fm Db Bbm C Fm Ab Bbm C", "Db Ab Bbm Fm Db Eb C C"},
    "C5:1 F5:1.5 G5:.5 Ab5:2 F5:1 F5 Db5:1.5 Bb4:.5 C5:2 -:1 C5 F5:1.5 G5:.5 Ab5:1.5 Bb5:.5 C6:1 Bb5 F5 Db5 C5:2 -:1",
    "F5:3 Eb5:1 C5:2 Db5:3 C5:2 -:1 Ab5:3 G5:1 Eb5:2 G5:1 F5 E5 G5:2 -:1", choir, brass, strings,
    {{strings, "0.0.00", 53, -21, -.3}, {pad, "=", 53, -27, 0, "2m"}, {bell, "0.....", 88, -20, .5},
      {bell, "...0..", 93, -24, -.5}},
    {{growler, "0.....", 29, -9}}, {{taiko, "0..0..", 36, -5}, {shaker, "..0..0", 69, -8, .3, "12m"}}})};
} // namespace
