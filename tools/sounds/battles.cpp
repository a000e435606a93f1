// The music of danger: quick ones on foot and in space, and long ones with whatever is at the end of a path.
#include "tools/sounds/score.hpp"

using namespace synth;

namespace {
// One bar of the kit: eight steps of half a beat, where a dot rests and a digit picks a key from
// the list. With one key in each list only 0 fits, so "0..0..0." strikes on beats 0, 1.5 and 3.
void drums(Player &p, double at, const char *kicks, const char *snares, const char *hats) {
  p.figure(drum, {33}, kicks, at, .5, -1);
  p.figure(snare, {57}, snares, at, .5, 0, .1);
  p.figure(tick, {69}, hats, at, .5, -1, .4);
}
// Eight strokes within two beats, so it is called at beat 2 to end with the bar. Steps 0, 3 and 6
// go to the taiko, at keys 43, 40 and 37, the rest to the snare, while the level climbs from -13
// to -6.
void roll(Player &p, double at) { // into the next part
  for (int i = 0; i < 8; i++)
    p.play(i % 3 ? snare : taiko, {at + i / 4., .25, i % 3 ? 57. : 43. - i}, i - 13., i * .2 - .7);
}

// Up on your toes: the tune is the one from home, in a hurry.
void fight(Samples &out, int ear) {
  const std::string RUN = "Dm Dm Bb C Dm F Gm A ", STAND = "Gm Dm Bb F Gm Dm Eb A ", CLIMB = "Dm Dm C C Bb Bb A A ";
  // One chord a bar: 4 + 6 times 8 makes 52 bars, and the loop below runs as long as this list.
  // The tunes start at fixed bars and beats, so they have to move along when a block is put in or
  // taken out.
  Player p{out, ear, 132, chords("Dm Dm Dm A " + RUN + RUN + STAND + CLIMB + RUN + RUN)};
  // Blocks of eight bars after the first four, in the order of the chords above. The tests with >=
  // lean on this order: part >= RISE means bars 28 to 51.
  enum { ALONE = -1, FIRST, SECOND, WIDE, RISE, AGAIN, LAST };
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = 4. * double(b), root = c.low(33);
    // Bar 23 gives 19 / 8 = 2, WIDE. The first four bars need a case of their own: -4 / 8 is cut
    // to 0 and would count as FIRST.
    int part = b < 4 ? ALONE : int(b - 4) / 8;
    bool turns = b % 8 == 3;
    p.figure(growler, {root, root + 12, root + 7}, part == WIDE ? "00000000" : "00100120", at, .5, -8);
    if (b < 2) continue;
    // This block is bars 28 to 35, where b % 8 runs from 4 to 7 and then from 0 to 3. So the snare
    // strikes once a bar at first, and three times in each of the last three bars.
    if (part == RISE)
      drums(p, at, "0...0...", b % 8 < 4 && b % 8 ? "..0...00" : "......0.", "........"),
        p.figure(taiko, {38, 43}, "0.010.01", at, .5, -5);
    else
      drums(p, at, b % 2 ? "0..0.0.." : "0...0..0", "..0...0.", "00000000");
    if (turns) roll(p, at + 2);
    if (b % 8 == 4) p.play(crash, {at, 2, 69}, -7, -.3);
    if (part == SECOND || part >= RISE)
      p.figure(blip, c.above(62, 4), "0123210312302132", at, .25, part == RISE ? -15 : -18, -.6);
    if (part != ALONE)
      p.together(part == WIDE ? choir : brass, c.above(53, 3), at, part == WIDE ? 4 : .6, part == WIDE ? -25 : -19);
    if (part == FIRST || part >= AGAIN) p.together(brass, c.above(53, 3), at + 1.5, .4, -20);
  }

  // A note without a length keeps the one before it: D5 and C5 after E5:.5 last half a beat, too.
  // All must add up to 32 beats, one block, or the tune runs out of step with the chords.
  const char *TUNE = "A4:.5 D5:1 E5:.5 F5:1.5 E5:.5 D5 C5 D5:1 A4:2 F5:.5 D5:1 F5:.5 G5:1 F5 E5:1.5 D5:.5 C5:2 "
                     "A4:.5 D5:1 E5:.5 F5:1.5 G5:.5 A5:1.5 G5:.5 F5:1 C5 Bb5 A5:.5 G5 F5:1 D5 E5:1.5 F5:.5 E5:1 C#5";
  const char *BROAD = "D5:1.5 Bb4:.5 G5:2 F5:1.5 E5:.5 D5:2 D5:1 F5 Bb5:2 A5:3 G5:.5 F5 "
                      "G5:1.5 A5:.5 Bb5:2 A5:1.5 F5:.5 D5:2 G5:1 Bb5 G5 Eb5 E5:3 -:1";
  for (double bar : {4., 12., 36., 44.}) {
    std::vector<Note> tune = read(TUNE, bar * 4);
    p.play(lead, tune, -13, .15);
    if (bar > 4) p.play(bar > 36 ? lead : brass, p.under(tune), bar > 36 ? -19 : -17, -.35);
  }
  p.play(brass, read(BROAD, 80), -11, .1);
  p.play(strings, p.under(read(BROAD, 80)), -16, -.4);
  // Beat 112 is bar 28, where RISE begins. Each bar gets one long note out of its own chord: D and
  // F over Dm, E and G over C.
  p.play(lead, read("D5:3 -:1 F5:3 -:1 E5:3 -:1 G5:3 -:1 F5:3 -:1 Bb5:3 -:1 A5:3 -:1 C#6:3.5", 112), -14, .3);
}

// It is larger than you. Three, three and two; in the middle, against all this, the tune from home at its full height.
void boss(Samples &out, int ear) {
  const std::string STAMP = "Dm Dm Eb Dm Bb Gm Eb A ", DREAD = "Gm Gm Dm Dm Eb Eb A A Gm Gm Bb Bb Eb Eb A A ",
                    HOPE = "Dm Bb F C Dm Bb Gm A ";
  // D5 is the name of a chord here; in the tunes, which go through read(), the same letters are a
  // single note.
  Player p{out, ear, 144, chords("D5 D5 Eb5 A5 " + STAMP + STAMP + DREAD + HOPE + HOPE + STAMP + STAMP)};
  enum { COMES = -1, STAMPS, LOOMS, RISES, FALLS };
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = 4. * double(b), root = c.low(33);
    int part = b < 4 ? COMES : int(b - 4) / 16;
    // Blocks have sixteen bars here, but this still comes every eight, so there is a roll in the
    // middle of a block, too.
    bool turns = b % 8 == 3, strong = part == STAMPS || part == FALLS;
    p.figure(growler, {root, root + 12, root + 1},
      strong            ? "00000010"
        : part == RISES ? "0.0.0.0."
                        : "0..0..00",
      at, .5, -7);
    p.figure(taiko, {36, 41}, part == LOOMS ? "0.....1." : "0..0..1.", at, .5, -3, -.1);
    // These bars end their round early and so need a roll of their own; kit, crash and long chords
    // wait until bar 4.
    if (part == COMES) {
      for (double beat : {0., 1.5, 3.}) p.together(choir, c.above(50, 3), at + beat, .6, -21);
      if (turns) roll(p, at + 2);
      continue;
    }
    if (strong)
      drums(p, at, "0..0..0.", b % 2 ? "..0...0." : "..0...00", "00000000");
    else if (part == RISES)
      drums(p, at, "0....0..", "....0...", "0.0.0.0.");
    else
      drums(p, at, "0.......", b % 4 == 3 ? "....0.00" : "........", "..0...0.");
    if (turns) roll(p, at + 2);
    if (b % 8 == 4) p.play(crash, {at, 2, 69}, -6, .3);
    if (strong)
      for (double beat : {0., 1.5, 3.}) p.together(brass, c.above(50, 3), at + beat, .5, -18);
    else
      p.together(part == RISES ? strings : choir, c.above(53, 3), at, 4, part == RISES ? -23 : -25);
    if (part == LOOMS || part == FALLS) p.figure(lute, c.above(62, 4), "0102010301020132", at, .25, -11, .5);
  }

  const char *THREES = "A4:1.5 D5 F5:1 E5:1.5 F5 D5:1 G5:1.5 F5 Eb5:1 D5:3 -:1 "
                       "D5:1.5 F5 Bb5:1 A5:1.5 G5 D5:1 G5:1.5 Bb5 G5:1 A5:3 -:1";
  // Sixteen bars, 64 beats, fill LOOMS from bar 20 in one go; THREES and HOME have eight and are
  // played twice in a block.
  const char *LOW = "D5:3 Eb5:1 D5:2 Bb4 A4:3 Bb4:1 A4:2 F4 G4 Bb4 Eb5:3 D5:1 C#5:6 -:2 "
                    "D5:3 Eb5:1 G5:4 F5:3 D5:1 Bb4:4 Eb5:2 G5 Bb5:3 G5:1 A5:6 -:2";
  const char *HOME = "A4:1 D5:2 E5:1 F5:3 E5:.5 D5 C5:1 D5 A4:2 G4:3 -:1 A4 D5:2 E5:1 F5:2 A5 G5 F5:1 D5 E5:3.5";
  for (double bar : {4., 12., 52., 60.}) {
    std::vector<Note> tune = read(THREES, bar * 4);
    p.play(brass, tune, -11, .1);
    if (bar > 4) p.play(bar > 50 ? lead : choir, p.under(tune), bar > 50 ? -18 : -20, -.3);
  }
  p.play(choir, read(LOW, 80), -17, -.1);
  p.play(strings, p.under(read(LOW, 80)), -17, .4);
  for (double bar : {36., 44.}) {
    std::vector<Note> tune = read(HOME, bar * 4);
    p.play(lead, tune, -13, .15);
    p.play(strings, p.under(tune), -15, -.35);
    if (bar > 36) p.play(choir, tune, -19, -.1);
  }
}

// Between ships nothing touches the ground: the bass comes after the beat, and small lights run everywhere.
void skirmish(Samples &out, int ear) {
  const std::string CHASE = "Dm C Bb C Dm C Gm A ", SKY = "Bb F C Dm Bb F Gm A ";
  Player p{out, ear, 128, chords("Dm Dm C A " + CHASE + CHASE + SKY + CHASE + SKY + CHASE)};
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = 4. * double(b), root = c.low(33);
    int part = b < 4 ? -1 : int(b - 4) / 8;
    // SKY stands third and fifth among the blocks of chords, so parts 2 and 4, from bars 20 and
    // 36. HIGH starts at the same bars below; all three must agree.
    bool sky = part == 2 || part == 4, turns = b % 8 == 3;
    p.figure(growler, {root, root + 12}, sky ? ".0.0.001" : ".00.0010", at, .5, -8);
    // It stands before the check for the first two bars, so that it runs from the start. Digits go
    // up to 4, for the five keys asked for.
    p.figure(blip, c.above(62, 5), b % 2 ? "0213243142312010" : "0123432104231201", at, .25, sky ? -17 : -19,
      b % 2 ? .6 : -.6);
    if (b < 2) continue;
    drums(p, at, "0.0.0.0.", "..0...0.", part == 3 ? ".0.0.0.0" : "00000000");
    if (turns) roll(p, at + 2);
    if (b % 8 == 4) p.play(crash, {at, 2, 69}, -7, .3);
    p.together(sky ? strings : pad, c.above(53, 3), at, 4, sky ? -23 : -22);
  }
  const char *TUNE = "D5:3 A4:.5 C5 E5:1 G5 C5:2 F5:3 D5:.5 F5 G5:1 E5 C5:2 "
                     "D5:.5 E5 F5:1 A5:2 G5:1.5 F5:.5 E5:1 C5 Bb4:.5 D5 G5:1 F5 D5 E5:3 -:1";
  const char *HIGH = "D5:1 F5 Bb5:2 A5 F5:1 C5 G5:3 E5:1 F5:3 -:1 D5 F5 Bb5:2 C6 A5:1 F5 Bb5 A5 G5 D5 C#5 E5 A5:2";
  for (double bar : {4., 12., 28., 44.}) {
    std::vector<Note> tune = read(TUNE, bar * 4);
    p.play(bar == 28 ? brass : lead, tune, bar == 28 ? -10 : -13, .15);
    if (bar > 4) p.play(bar == 28 ? reed : brass, p.under(tune), bar == 28 ? -22 : -17, -.35);
  }
  for (double bar : {20., 36.}) {
    std::vector<Note> tune = read(HIGH, bar * 4);
    p.play(brass, tune, -10, .1);
    p.play(bar == 36 ? lead : strings, p.under(tune), bar == 36 ? -18 : -16, -.4);
  }
}

// A hull as long as a street turns towards you.
void boss_space(Samples &out, int ear) {
  const std::string HULL = "Dm Dm Bb Bb Gm Gm A A Dm C Bb A Gm Dm Eb A ";
  Player p{out, ear, 138, chords("D5 D5 Eb5 A5 " + HULL + HULL + HULL + HULL)};
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = 4. * double(b), root = c.low(33);
    int part = b < 4 ? -1 : int(b - 4) / 16;
    bool turns = b % 8 == 3, hangs = part == 2;
    p.figure(growler, {root, root + 12, root + 7}, hangs ? "0.....0." : "00.00.12", at, .5, -7);
    p.figure(taiko, {36, 41}, hangs ? "0......." : "0..0..1.", at, .5, -4);
    if (part >= 0) p.figure(blip, c.above(62, 4), "0123012301320132", at, .25, hangs ? -16 : -19, b % 2 ? .6 : -.6);
    if (turns) roll(p, at + 2);
    if (part < 0) {
      p.together(choir, c.above(50, 3), at, 3.5, -22);
      continue;
    }
    if (hangs)
      drums(p, at, "0.......", "....0...", "..0...0.");
    else
      drums(p, at, "0..0..0.", "..0...0.", "00000000");
    if (b % 8 == 4) p.play(crash, {at, 2, 69}, -6, -.3);
    p.together(hangs ? choir : strings, c.above(53, 3), at, 4, hangs ? -24 : -22);
  }
  const char *TUNE = "D5:3 E5:1 F5:2 E5:1 D5 Bb5:3 A5:1 F5:4 G5:3 A5:1 Bb5:2 G5:1 D5 C#5:3 E5:1 A5:4 "
                     "A5:2 F5:1 D5 G5:2 E5:1 C5 F5:2 D5:1 F5 E5:3 C#5:1 D5 G5 Bb5:2 A5:3 F5:1 G5 Eb5 G5 Bb5 A5:3 -:1";
  // Four times through a block of sixteen bars: brass alone, then with lead below, then choir with
  // bells below, at last brass with lead below and the choir doubling the tune.
  for (double bar : {4., 20., 36., 52.}) {
    std::vector<Note> tune = read(TUNE, bar * 4);
    p.play(bar == 36 ? choir : brass, tune, bar == 36 ? -17 : -10, .1);
    if (bar == 36) p.play(bell, p.under(tune), -18, .5);
    if (bar == 20 || bar == 52) p.play(lead, p.under(tune), -17, -.35);
    if (bar == 52) p.play(choir, tune, -20, -.1);
  }
}

// Get out: a bass that never rests, and half a step that will not resolve.
void alarm(Samples &out, int ear) {
  Player p{out, ear, 150};
  constexpr int BARS = 42;
  const char *ROOTS[] = {"D2", "D2", "Eb2", "D2", "F2", "Eb2", "G2", "A2"};
  for (int b = 0; b < BARS; b++) {
    double at = b * 4;
    int part = b < 2 ? 0 : (b - 2) / 8; // five times eight bars, each with more
    bool turns = b > 1 && (b - 2) % 8 == 7;
    // The first two bars need the fixed 0: in C++ (0 - 2) % 8 is -2, which would read before the
    // start of ROOTS.
    double root = read(ROOTS[b < 2 ? 0 : (b - 2) % 8])[0].key;
    // Half steps above the root, one for each half beat: 12 is the octave, and the 1 on beat 2.5
    // rubs against the root.
    constexpr int PULSE_OF[] = {0, 0, 12, 0, 0, 1, 0, 12};
    for (int i = 0; i < 8; i++) p.play(growler, {at + i / 2., .42, root + PULSE_OF[i]}, i % 4 ? -12 : -9);
    for (double beat : {0., 1.5, 2., 3.5})
      if (b > 1 || beat == 0) p.play(drum, {at + beat, 1, 33}, beat == 3.5 ? -6 : -2);
    if (b > 1)
      for (double beat : {1., 3.}) p.play(snare, {at + beat, 1, 57}, -5, .1);
    // Beat 3 is left out, as the snare above strikes there already. The level rises with the beat,
    // from 2 * 2.5 - 14 = -9 to -6.5.
    if (turns)
      for (double beat : {2.5, 2.75, 3.25, 3.5, 3.75}) p.play(snare, {at + beat, 1, 57}, 2 * beat - 14, .2);
    if (b > 1)
      for (int i = 0; i < 8; i++) p.play(tick, {at + i / 2., .5, 69}, i % 2 ? -6 : -11, .4);
    if (b % 2 == 0) p.play(siren, {at, 7, 74}, b < 2 ? -16 : -23, b % 4 ? -.6 : .6);
    if (part)
      for (int i = 0; i < 16; i++) {
        constexpr int RUN[] = {0, 7, 12, 19, 12, 7, 19, 12};
        p.play(blip, {at + i / 4., .22, root + 24 + RUN[i % 8]}, -17 - i % 4, i % 2 ? .6 : -.6);
      }
  }
  const char *CALL = "D4:1.5 D4:.5 F4:1 A4 Ab4:3 -:1 G4:1.5 G4:.5 Bb4:1 G4 A4:3 -:1 "
                     "C5:1.5 C5:.5 A4:1 F4 G4:2 Bb4 D5:1.5 Bb4:.5 G4:1 Bb4 A4:2 C#5";
  // It has the rhythm of CALL, note for note, and both sound together: a length changed in one has
  // to be changed in the other.
  const char *BELOW = "A3:1.5 A3:.5 D4:1 F4 D4:3 -:1 Eb4:1.5 Eb4:.5 G4:1 Eb4 F4:3 -:1 "
                      "A4:1.5 A4:.5 F4:1 C4 Eb4:2 G4 Bb4:1.5 G4:.5 D4:1 G4 E4:2 A4";
  // Blocks start after two bars, at beat 8, and last 32 beats: part 2 comes in at 8 + 64 = 72,
  // which is bar 18. Part 1 goes without this tune.
  for (int part : {0, 2, 3, 4}) {
    p.play(brass, read(CALL, 8 + part * 32), part > 2 ? -15 : -17, .25);
    p.play(part > 3 ? lead : brass, read(BELOW, 8 + part * 32), -21, -.35);
  }
}

// The functions are hidden in the unnamed namespace and named nowhere else, so a new piece needs a
// row here to be found.
const Rows<Track> here{{"fight", fight, 0, .12}, {"boss", boss, 0, .2}, {"skirmish", skirmish, 0, .15},
  {"boss_space", boss_space, 0, .2}, {"alarm", alarm, 0, .12}};
} // namespace
