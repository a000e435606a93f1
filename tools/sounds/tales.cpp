// Slow music: for home, what is told, what is very old, and what waits behind a door.
#include "tools/sounds/score.hpp"

using namespace synth;

namespace {
// Home: slow chords under a harp, and a tune that sets out twice.
void title(Samples &out, int ear) {
  // No chords are handed over here: the bars below spell out their own notes, and the loop reads
  // them one by one.
  Player p{out, ear, 72};
  struct Bar {
    const char *bass, *chord; // the harp climbs through the chord, low to high
  };
  const Bar DM{"D2", "D3 A3 E4 F4 A4"}, BB{"Bb1", "Bb2 F3 D4 F4 A4"}, F{"F2", "F3 C4 G4 A4 C5"},
    C{"C2", "C3 G3 D4 E4 G4"}, GM{"G1", "G2 D3 A3 Bb3 D4"}, AM{"A1", "A2 E3 G3 C4 E4"}, SUS{"A1", "A2 E3 A3 D4 E4"};
  // Four bars, then three parts of eight, make 28 bars or 112 beats. The parts begin at beats 16,
  // 48 and 80, the numbers given to read further down, so a bar more or less here shifts them all.
  const std::vector<Bar> intro{DM, BB, DM, SUS}, away{DM, BB, F, C, DM, BB, GM, SUS}, far{BB, C, AM, DM, GM, C, F, SUS};
  std::vector<Bar> bars = intro;
  // Pointers, because a braced list of the vectors themselves would copy each of them.
  for (auto *part : {&away, &far, &away}) bars.insert(bars.end(), part->begin(), part->end());

  constexpr int CLIMB[] = {0, 1, 2, 3, 4, 3, 2, 1}, TURN[] = {0, 2, 1, 3, 4, 2, 3, 1};
  for (size_t b = 0; b < bars.size(); b++) {
    double at = 4. * double(b);
    std::vector<Note> chord = read(bars[b].chord);
    // The harp and the pad open alone; the bass comes in with the second bar.
    if (b) p.play(deep, {at, 3.6, read(bars[b].bass)[0].key}, b < 4 ? -14 : -11);
    for (size_t i : {1, 3, 4}) // no two of them half a step apart
      p.play(pad, {at, 4, chord[i].key}, b < 4 ? -25 : -23, (double(i) - 2.5) * .4);
    for (int i = 0; i < 8; i++) {
      // Both orders use indices 0 to 4, so each chord must have five notes. The first and fifth of
      // the eight strokes are 3 dB louder.
      double key = chord[size_t((b % 2 ? TURN : CLIMB)[i])].key, loud = i % 4 ? -15 : -12;
      // In each fourth bar the fifth stroke, which TURN puts on the chord's top note, leaps up an
      // octave.
      p.play(harp, {at + i / 2., .5, key + 12 * (b % 4 == 3 && i == 4)}, loud - (b < 2 ? 3 : 0), -.35 + i * .1);
    }
  }

  const char *HOPE = "A4:1 D5:2 E5:1 F5:3 E5:.5 D5 C5:1 D5 A4:2 G4:3 -:1 "
                     "A4:1 D5:2 E5:1 F5:2 A5 G5:2 F5:1 D5 E5:3.5";
  const char *FAR = "D5:1.5 F5:.5 A5:2 G5:3 E5:1 C5:1.5 E5:.5 G5:2 F5:2 E5:1 D5 "
                    "Bb4:1.5 D5:.5 F5:2 E5:3 C5:1 A4:1 C5 F5:2 E5:2 D5:1 E5";
  const char *UNDER = "F4:1 A4:2 C5:1 D5:3 C5:.5 Bb4 A4:1 A4 F4:2 E4:3 -:1 "
                      "F4:1 A4:2 C5:1 D5:2 F5 D5:2 D5:1 Bb4 A4:3.5";
  p.play(flute, read(HOPE, 16), -11, .15);
  p.play(bell, read(FAR, 48), -12, -.25);
  p.play(flute, read(HOPE, 80), -11, .15);
  p.play(strings, read(UNDER, 80), -16, -.4);
  // The bell's tune once more, 12 half steps lower, read afresh into notes that may be changed.
  std::vector<Note> low = read(FAR, 48);
  for (Note &n : low) n.key -= 12;
  p.play(strings, low, -17, .4);
  // Eight strokes, one to a bar of the last part, and 3 dB louder from its middle on.
  for (double beat = 80; beat < 112; beat += 4) p.play(taiko, {beat, 1, 38}, beat < 96 ? -16 : -13);
  // Apart from the first, these come two beats before a new stretch of the tune, at 32, 48 and 80,
  // and lead into it.
  for (double beat : {0., 30., 46., 78.}) p.play(bell, {beat, 2, 81}, -23, .5);
}

// Someone tells how it began, at a piano, in a large dark room. Others remember it too.
void intro(Samples &out, int ear) {
  // Each part ends in a space. Without it, the last chord of one and the first of the next would
  // run together when they are joined.
  const std::string ALONE = "Dm Dm/C Bb F/A Gm Dm/F Asus A ", OTHERS = "F C/E Dm Bb F/A Gm Bb C ",
                    NIGHT = "Dm Am/C Bb F/A Gm Dm Asus A ";
  Player p{out, ear, 60, chords("Dm Dm " + ALONE + OTHERS + NIGHT)};
  // These names stand in the order of the parts, because `part` is counted from the bar number:
  // bars 2 to 9 give 0, 10 to 17 give 1 and 18 to 25 give 2.
  enum { FIRST, ALL, LAST };
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = 4. * double(b);
    int part = b < 2 ? FIRST : int(b - 2) / 8;
    // Eight signs of half a beat fill the bar. A digit picks a note of the chord and a dot is a
    // rest, so the piano plays without a gap in the middle part and leaves holes elsewhere.
    p.figure(piano, c.above(57, 4), part == ALL ? "01232123" : b % 2 ? "0.2.1.2." : "0.1.2.1.", at, .5, -17, -.25);
    if (b < 2) continue;
    p.play(deep, {at, 3.6, c.low(33)}, -11);
    p.together(part == ALL ? strings : pad, c.above(50, 3), at, 4, part == ALL ? -25 : -24);
    if (part == ALL) p.play(strings, {at, 3.8, c.low(38)}, -20, .4);
    // The phrases start at bar 2, so bars 5, 9, 13 and so on close them, and the bell rings on
    // their last beat.
    if (b % 4 == 1) p.play(bell, {at + 3, 1, c.above(81, 1)[0]}, -23, .6);
    if (part == ALL && b % 2 == 0) p.play(taiko, {at, 1, 36}, -14);
  }
  const char *TUNE = "A4:1 D5:1.5 E5:.5 F5:1 E5 D5:.5 E5 A4:2 D5:1 F5:1.5 E5:.5 D5:1 C5:3 -:1 "
                     "Bb4 D5:1.5 C5:.5 Bb4:1 A4:1.5 F4:.5 A4:2 G4:1 A4 D5 E5 C#5:3 -:1";
  const char *TOGETHER = "A4:1 C5 F5:1.5 G5:.5 E5:2 C5:1 G4 F5:1.5 E5:.5 D5:1 A4 D5:3 C5:.5 D5 "
                         "C5:1 F5 A5:1.5 G5:.5 F5:1 D5 Bb4 D5 F5:1.5 E5:.5 D5:2 E5:3 -:1";
  const char *LOW = "A3:1 D4:1.5 E4:.5 F4:1 E4:2 C4:1 A3 D4 F4:1.5 E4:.5 D4:1 C4:3 -:1 "
                    "Bb3 D4 G4 F4 D4 E4 F4 D4 E4:2 D4 C#4:3 -:1";
  p.play(piano, read(TUNE, 8), -7, .15);
  p.play(strings, read(TOGETHER, 40), -12, .1);
  p.play(flute, p.under(read(TOGETHER, 40)), -18, -.35);
  p.play(piano, read(TOGETHER, 40), -14, .3);
  p.play(strings, read(LOW, 72), -11, -.2);
  // In these two bars the low strings hold one long note, and the piano fills the space above it.
  for (double bar : {21., 25.}) p.play(piano, read("-:1 A5:.5 F5 D5:1 A4", bar * 4), -13, .4);
}

// Who built this sang in another scale. The walls still hum it.
void temple(Samples &out, int ear) {
  const std::string SUNG = "D D Cm D Gm D Cm D ", FAR = "Gm D Eb D Gm Cm Eb D ";
  // As in the intro, two bars and three parts of eight, 26 bars in all. The tunes therefore enter
  // at beats 8, 40 and 72.
  Player p{out, ear, 58, chords("D5 D5 " + SUNG + FAR + SUNG)};
  enum { FIRST, CALLS, LAST };
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = 4. * double(b);
    int part = b < 2 ? FIRST : int(b - 2) / 8;
    // The bass and the two choir notes stay put whatever the chord is: 38, its octave 50, and 57,
    // a fifth above that.
    p.play(deep, {at, 3.8, 38}, -14);
    p.together(choir, {50, 57}, at, 4, -28);
    p.figure(taiko, {33, 38}, b % 2 ? "0....0.1" : "0.....1.", at, .5, part == CALLS ? -15 : -10, .1);
    p.figure(conga, {57, 62}, b % 4 == 1 ? "..0..101" : "..0...1.", at, .5, -17, -.4);
    // The opening two bars are drone and drums alone.
    if (b < 2) continue;
    p.together(part == CALLS ? choir : glass, c.above(55, 3), at, 4, part == CALLS ? -25 : -26);
    // Even and odd bars differ in pattern and in the sign of the last number, so the bell answers
    // itself; during the calls the pattern stays the same.
    p.figure(bell, c.above(69, 4),
      part == CALLS ? "0..2..1."
        : b % 2     ? "..3...1."
                    : "..0...2.",
      at, .5, -22, b % 2 ? .6 : -.6);
    if (part == LAST) p.figure(lute, c.above(62, 4), "0.102.10", at, .5, -13, .4);
  }
  const char *TUNE = "D5:1.5 Eb5:.5 F#5:2 G5:1 F#5:.5 Eb5 D5:2 Eb5:1 G5 Bb5 A5:.5 G5 F#5:3 -:1 "
                     "G5 Bb5 A5 G5 F#5 G5:.5 F#5 D5:2 Eb5:1 D5:.5 C5 Eb5:1 C5 D5:3 -:1";
  const char *CALL = "D5:2 G5 F#5:3 D5:1 G5:1.5 F5:.5 Eb5:2 D5:4 Bb4:2 D5 C5:1 Eb5:2 D5:1 G4 Bb4 Eb5 G5 F#5:3 -:1";
  p.play(flute, read(TUNE, 8), -11, .15);
  p.play(choir, read(CALL, 40), -17, -.1);
  // One beat late. The call ends in a rest of one beat, so the echo's last note is over at 72,
  // just as the flute returns.
  p.play(bell, read(CALL, 41), -21, .7); // comes back from the far wall
  p.play(flute, read(TUNE, 72), -11, .15);
  p.play(reed, p.under(read(TUNE, 72)), -22, -.4);
}

// The first sky one flies in. Nothing up here hurries.
void threshold(Samples &out, int ear) {
  const std::string DRIFT = "Bb C/Bb Am Dm Bb C F F ", NEAR = "Gm7 C F Dm Gm7 Bb C C ";
  // Four bars and four parts of eight make 36 bars. The parts start at beats 16, 48, 80 and 112,
  // where the tunes below come in.
  Player p{out, ear, 64, chords("Bb C/Bb Bb C/Bb " + DRIFT + NEAR + DRIFT + DRIFT)};
  enum { FIRST, CLOSE, STARS, LAST };
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = 4. * double(b);
    // Four opening bars here, not two, so both the test and the subtraction say 4. They must
    // change along with the chord string above.
    int part = b < 4 ? FIRST : int(b - 4) / 8;
    p.figure(
      harp, c.above(65, 5), b % 2 ? "02413423" : "01234321", at, .5, part == STARS ? -16 : -18, b % 2 ? .5 : -.5);
    // For two bars the harp is alone. The bass and the held chords join it halfway through the
    // opening.
    if (b < 2) continue;
    p.play(deep, {at, 3.8, c.low(34)}, -11);
    p.together(part == CLOSE || part == LAST ? strings : pad, c.above(53, 3), at, 4, -24);
    if (part == STARS) p.together(choir, c.above(58, 2), at, 4, -28);
    if (part == LAST)
      p.figure(shaker, {69}, "0.000.00", at, .5, -9, .4), p.figure(taiko, {34}, "0....0..", at, .5, -13);
  }
  const char *TUNE = "D5:2 E5:1 F5 G5:3 E5:1 C5 E5 A5:2 F5:3 -:1 D5:2 F5:1 A5 G5:2 E5:1 C5 A4 C5 F5 G5 A5:3 -:1";
  const char *WARM = "Bb4:1 D5 F5:2 E5:1.5 F5:.5 G5:2 A5 F5:1 C5 D5:3 -:1 G5 F5 D5 Bb4 D5:2 F5 E5:1 F5 G5 C6 G5:3 -:1";
  std::vector<Note> first = read(TUNE, 16), warm = read(WARM, 48), last = read(TUNE, 112);
  p.play(flute, first, -11, .15);
  p.play(strings, warm, -13, -.1);
  p.play(flute, p.under(warm), -17, .4);
  // One note to a bar, so this part rests between two busier tunes.
  p.play(glass, read("A5:4 G5 E5 F5 D5 E5 C5 F5:3", 80), -10, .3);
  p.play(flute, last, -11, .15);
  p.play(strings, p.under(last), -16, -.35);
}

// The last number is the share of the room one hears, largest for the temple.
const Rows<Track> here{
  {"title", title, 0, .4}, {"intro", intro, 0, .45}, {"temple", temple, 0, .6}, {"threshold", threshold, 0, .5}};
} // namespace
