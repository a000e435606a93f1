// The music of the places one walks. Each tune has a second take, with other instruments, for whoever is indoors.
#include "tools/sounds/score.hpp"

using namespace synth;

namespace {
// Wet leaves, much to find: thumbs on metal tongues, a clay flute that calls, and a valley that opens in the middle.
void verdant(Samples &out, int ear, bool in) {
  const std::string WALK = "Dm7 G Dm7 G F C G Dm7 ", VALLEY = "F C/E Dm Am7 Bb F/A Gm7 C ",
                    CALLS = "Dm7 Dm7 G G Dm7 F C G ";
  // Four bars and five parts of eight, 44 in all. WALK stands at bars 4, 12 and 36, VALLEY at 20
  // and CALLS at 28; the tunes below rely on these places.
  Player p{out, ear, 84, chords("Dm7 Dm7 G G " + WALK + WALK + VALLEY + CALLS + WALK)};
  // ALONE is -1 so that the parts after the opening count from 0, as the division by 8 gives them.
  enum { ALONE = -1, FIRST, DANCE, OPEN, TALK, LAST };
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = 4. * double(b), root = c.low(36);
    int part = b < 4 ? ALONE : int(b - 4) / 8;
    // The parts begin at bar 4, so a remainder of 3 marks the last bar of each, where the lute and
    // the drum change their pattern to lead on.
    bool drums = part == DANCE || part == TALK || part == LAST, turns = b % 8 == 3;
    // Indoors a quieter band takes the bar, and `continue` skips the outdoor one. Bars, chords and
    // tunes are shared, so both takes run alike in time.
    if (in) {
      p.together(glass, c.above(57, 3), at, 3.5, -24);
      p.figure(piano, c.above(62, 4), b % 2 ? "0.2.1.3." : "0.1.3.2.", at, .5, part == OPEN ? -19 : -17, .3);
      p.play(deep, {at, 3, root}, -10);
      if (drums) p.figure(conga, {38}, "0..0....", at, .5, -13);
      // Every fourth bar, by turns with the second and the first of two high notes, and with the
      // last number changing its sign.
      if (b % 4 == 2) p.play(bell, {at + 2.5, 1, c.above(84, 2)[b % 8 == 2]}, -23, b % 8 == 2 ? -.7 : .7);
      continue;
    }
    p.figure(kalimba, c.above(62, 4), b % 2 ? "0.2103.2" : "0.210.31", at, .5, part == OPEN ? -15 : -12, .35);
    // Outdoors the kalimba has two bars to itself before the rest comes in.
    if (part == ALONE && b < 2) continue;
    p.figure(lute, c.ground(36), turns ? "0..0.012" : "0..0..1.", at, .5, -3);
    p.play(deep, {at, 2.5, root}, -14);
    p.figure(shaker, {69}, "00000000", at, .5, part == OPEN ? -10 : -6, -.45);
    // The pad leaves the opening bare, and makes way again while the two voices talk.
    if (part != ALONE && part != TALK) p.together(pad, c.above(55, 3), at, 4, part == OPEN ? -21 : -25);
    if (drums) {
      p.figure(conga, {45, 50, 57}, turns ? "0.120122" : b % 2 ? "0.1..01." : "0.1.0.12", at, .5, -7, .2);
      p.figure(taiko, {38}, "0....0..", at, .5, -9);
    }
    if (part == LAST) p.figure(kalimba, c.above(74, 4), "..1.3.2.", at, .5, -19, -.5);
  }

  const char *TUNE =
    "D5:.5 E5 F5 A5:1 G5:.5 F5 E5 D5:1 B4:.5 D5:1.5 -:1 D5:.5 E5 F5 A5:1 C6:.5 A5:1 B5 A5:.5 G5:1.5 -:1 "
    "A5:1 F5:.5 G5 A5:1 C6 G5 E5:.5 F5 G5:2 F5:.5 E5 D5 B4:1 D5:.5 E5 F5 D5:3";
  const char *FAR = "A4:1 C5 F5:2 E5:1.5 D5:.5 C5:2 D5:1 F5 A5:2 G5:1.5 E5:.5 C5:2 "
                    "D5:1 F5 Bb5:2 A5:1.5 G5:.5 F5:2 G5:1 F5 D5 Bb4 C5:3";
  // Each question takes 2.5 beats and rests for 5.5, two bars in all. The answers start with a bar
  // of rest, so they fall into the gaps. In the last bar both play the same four notes, B A G D,
  // an octave apart.
  const char *ASKS =
    "D6:.5 A5 C6 A5:1 -:5.5 B5:.5 G5 A5 G5:1 -:5.5 D6:.5 A5 C6 D6:1 -:5.5 G5:.5 E5 G5 C6:1 -:1.5 B5:.5 A5 G5 D5";
  const char *ANSWERS = "-:4 D4:.5 F4 G4 A4:1 G4:.5 F4:1 -:4 D4:.5 G4 A4 B4:1 A4:.5 G4:1 "
                        "-:4 C5:.5 A4 G4 F4:1 G4:.5 A4:1 -:4 B4:.5 A4 G4 D4:1";
  Instrument sings = in ? glass : whistle, answers = in ? reed : flute;
  double soft = in ? -1.5 : 0;
  // The bars where WALK begins; four beats each turn them into the starting beat.
  for (double bar : {4., 12., 36.}) {
    std::vector<Note> tune = read(TUNE, bar * 4);
    p.play(sings, tune, -12 + soft, .1);
    // The first time the tune goes alone. Later it has a second voice under it.
    if (bar > 4) p.play(answers, p.under(tune), in ? -25 : -18, -.35);
  }
  p.play(in ? reed : strings, read(FAR, 80), in ? -19 : -13, -.15);
  p.play(in ? piano : flute, p.under(read(FAR, 80)), in ? -15 : -18, .4);
  p.play(in ? bell : kalimba, read(ASKS, 112), in ? -16 : -7, .5);
  p.play(answers, read(ANSWERS, 112), in ? -19 : -11, -.4);
}

// A harbour that waltzes: an accordion on the quay, a fiddle that knows better, and late at night a music box.
void haven(Samples &out, int ear, bool in) {
  const std::string QUAY = "D Bm G A Bm F#m G A D Bm G D/F# Em A D D ",
                    FIDDLE = "G A F#m Bm G A D D G A F#m Bm Em G A A7 ",
                    NIGHT = "Bm F#m G D/F# Em Bm G A Bm F#m G D/F# Em A D A7 ";
  // Three beats to a bar, which is why the bars below start at multiples of 3. After four bars
  // come four parts of 16, so the tunes enter at beats 12, 60, 108 and 156.
  Player p{out, ear, 96, chords("D D A7 A7 " + QUAY + FIDDLE + QUAY + NIGHT), 3};
  enum { FIRST, SECOND, ALL, LATE };
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    // Odd bars swap the root for its fifth, so the bass rocks. A root under 38 goes up by 7, a
    // higher one down by 5: 37 becomes 44, and 38 becomes 33. Chords with another bass, such as
    // D/F#, keep the bass they name.
    double at = 3. * double(b),
           root = b % 2 && c.bass == c.tones[0] ? c.low(33) + (c.low(33) < 38 ? 7 : -5) : c.low(33);
    int part = b < 4 ? FIRST : int(b - 4) / 16;
    Keys chord = c.above(57, 3);
    if (in) {
      p.play(deep, {at, 2, root}, -10);
      // Beats count from 0, so these are the second and third of the waltz; the bass has the
      // first.
      for (double beat : {1., 2.}) p.together(piano, chord, at + beat, .8, part == LATE ? -23 : -21);
      if (part != LATE) p.together(pad, c.above(50, 2), at, 3, -26);
      if (b % 2) p.figure(lute, c.above(69, 3), part == ALL ? ".01212" : "..0.1.", at, .5, -18, -.5);
      continue;
    }
    p.play(lute, {at, 1.5, root}, part == LATE ? -4 : -1);
    p.play(deep, {at, 1, root}, -13);
    for (double beat : {1., 2.}) p.together(lute, chord, at + beat, .3, part == LATE ? -17 : -14);
    // Late at night the band goes home: bass and lute are all that stays under the music box.
    if (part == LATE) continue;
    for (double beat : {1., 2.}) p.together(accordion, chord, at + beat, .25, -27);
    p.figure(shaker, {69}, "0.0.00", at, .5, -5, .5);
    // Each fourth bar ends in one more stroke, which leads into the next four.
    if (b >= 4) p.figure(conga, {43, 55}, b % 4 == 3 ? "0.1.11" : "0.1.1.", at, .5, -9, .15);
    if (part == ALL) p.figure(kalimba, c.above(74, 3), "0.1.2.", at, .5, -20, -.6);
  }

  const char *TUNE = "A4:1 D5 E5 F#5:2 E5:1 D5:1.5 C#5:.5 B4:1 C#5:2 A4:1 B4 D5 F#5 A5:2 F#5:1 G5 F#5 D5 E5:3 "
                     "A4:1 D5 E5 F#5:2 A5:1 B5:1.5 A5:.5 G5:1 F#5:2 D5:1 G5 F#5 E5 C#5 D5 E5 D5:4 -:2";
  const char *KNOWS = "G5:2 F#5:1 E5:2 C#5:1 F#5:2 E5:1 D5:2 B4:1 B4 D5 G5 A5:2 G5:1 F#5:4 D5:1 F#5 "
                      "B5:1.5 A5:.5 G5:1 A5:1.5 G5:.5 E5:1 A5:2 F#5:1 F#5:2 D5:1 E5 F#5 G5 B4 D5 G5 E5:4 C#5:1 B4";
  const char *BOX = "F#5:3 C#5:2 A4:1 B4:3 A4:2 D5:1 G5:3 F#5:2 D5:1 B4 C#5 D5 E5:3 "
                    "F#5:3 A5:2 F#5:1 G5 F#5 E5 D5:2 F#5:1 E5 F#5 G5 C#5:2 E5:1 D5:4.5 -:1.5";
  std::vector<Note> first = read(TUNE, 12), again = read(TUNE, 108), fiddle = read(KNOWS, 60), box = read(BOX, 156);
  p.play(in ? reed : accordion, first, in ? -18 : -16, -.2);
  p.play(in ? whistle : strings, fiddle, in ? -14 : -12, .3);
  p.play(in ? reed : accordion, p.under(fiddle), -24, -.4);
  p.play(in ? reed : accordion, again, in ? -18 : -16, -.2);
  p.play(in ? whistle : strings, p.under(again), in ? -19 : -16, .4);
  // The music box sounds an octave above what is written. This must come before the second voice
  // is taken from it below, or that voice would start from the lower notes.
  for (Note &n : box) n.key += 12;
  p.play(in ? glass : bell, box, in ? -14 : -11, .1);
  p.play(in ? piano : strings, p.under(box), in ? -17 : -22, -.3);
}

// A row's function takes only the buffer and the ear, so small lambdas fix the third argument. The
// indoor takes are 1 dB softer and have more of the room in them.
const Rows<Track> here{{"verdant", [](Samples &out, int ear) { verdant(out, ear, false); }, 0, .3},
  {"verdant_in", [](Samples &out, int ear) { verdant(out, ear, true); }, -1, .6},
  {"haven", [](Samples &out, int ear) { haven(out, ear, false); }, 0, .25},
  {"haven_in", [](Samples &out, int ear) { haven(out, ear, true); }, -1, .35}};
} // namespace
