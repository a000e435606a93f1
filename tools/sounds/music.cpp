// The title's music, and the alarm.
#include "tools/sounds/score.hpp"

using namespace synth;

namespace {
// Home: slow chords under a harp, and a tune that sets out twice.
void title(Samples &out, int ear) {
  Player p{out, ear, 72};
  struct Bar {
    const char *bass, *chord; // the harp climbs through the chord, low to high
  };
  // Each chord needs five notes, because the climbs below reach index 4.
  const Bar DM{"D2", "D3 A3 E4 F4 A4"}, BB{"Bb1", "Bb2 F3 D4 F4 A4"}, F{"F2", "F3 C4 G4 A4 C5"},
    C{"C2", "C3 G3 D4 E4 G4"}, GM{"G1", "G2 D3 A3 Bb3 D4"}, AM{"A1", "A2 E3 G3 C4 E4"}, SUS{"A1", "A2 E3 A3 D4 E4"};
  const std::vector<Bar> intro{DM, BB, DM, SUS}, away{DM, BB, F, C, DM, BB, GM, SUS}, far{BB, C, AM, DM, GM, C, F, SUS};
  // Four bars and three times eight make 28 bars, or 112 beats. The parts begin at beats 16, 48
  // and 80, and the tunes below are set to those numbers, so a longer intro would mean moving them
  // all.
  std::vector<Bar> bars = intro;
  for (auto *part : {&away, &far, &away}) bars.insert(bars.end(), part->begin(), part->end());

  constexpr int CLIMB[] = {0, 1, 2, 3, 4, 3, 2, 1}, TURN[] = {0, 2, 1, 3, 4, 2, 3, 1};
  for (size_t b = 0; b < bars.size(); b++) {
    double at = 4. * double(b);
    std::vector<Note> chord = read(bars[b].chord);
    if (b) p.play(deep, {at, 3.6, read(bars[b].bass)[0].key}, b < 4 ? -14 : -11);
    // Only the three middle notes are held, at left, centre and right: -.6, 0 and .6.
    for (size_t i = 1; i < 4; i++) p.play(pad, {at, 4, chord[i].key}, b < 4 ? -25 : -23, (double(i) - 2) * .6);
    for (int i = 0; i < 8; i++) {
      // Even bars climb and odd ones turn about; the first and fifth notes are accented.
      double key = chord[size_t((b % 2 ? TURN : CLIMB)[i])].key, loud = i % 4 ? -15 : -12;
      // In every fourth bar the fifth note jumps an octave, so the D4 of SUS sounds as D5. The
      // harp wanders from -.35 to .35 across the bar.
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
  std::vector<Note> low = read(FAR, 48);
  for (Note &n : low) n.key -= 12;
  p.play(strings, low, -17, .4);
  for (double beat = 80; beat < 112; beat += 4) p.play(taiko, {beat, 1, 38}, beat < 96 ? -16 : -13);
  for (double beat : {0., 30., 46., 78.}) p.play(bell, {beat, 2, 81}, -23, .5);
}

// Get out: a bass that never rests, and half a step that will not resolve.
void alarm(Samples &out, int ear) {
  Player p{out, ear, 150};
  // Two bars of warning and four times eight: 136 beats.
  constexpr int BARS = 34;
  const char *ROOTS[] = {"D2", "D2", "Eb2", "D2", "F2", "Eb2", "G2", "A2"};
  for (int b = 0; b < BARS; b++) {
    double at = b * 4;
    int part = b < 2 ? 0 : (b - 2) / 8; // four times eight bars, each with more
    // The last bar of each eight, such as bar 9 or 17, gets a snare roll that leads into the next.
    bool turns = b > 1 && (b - 2) % 8 == 7;
    double root = read(ROOTS[b < 2 ? 0 : (b - 2) % 8])[0].key;
    constexpr int PULSE_OF[] = {0, 0, 12, 0, 0, 1, 0, 12};
    // Each note lasts .42 of its half beat, which leaves a small gap so that repeated notes stay
    // apart. The 1 among the offsets is the half step.
    for (int i = 0; i < 8; i++) p.play(growler, {at + i / 2., .42, root + PULSE_OF[i]}, i % 4 ? -12 : -9);
    for (double beat : {0., 1.5, 2., 3.5})
      if (b > 1 || beat == 0) p.play(drum, {at + beat, 1, 33}, beat == 3.5 ? -6 : -2);
    if (b > 1)
      for (double beat : {1., 3.}) p.play(snare, {at + beat, 1, 57}, -5, .1);
    // The loudness climbs with the beat, from -9 at 2.5 to -6.5 at 3.75.
    if (turns)
      for (double beat : {2.5, 2.75, 3.25, 3.5, 3.75}) p.play(snare, {at + beat, 1, 57}, 2 * beat - 14, .2);
    if (b > 1)
      for (int i = 0; i < 8; i++) p.play(tick, {at + i / 2., .5, 69}, i % 2 ? -6 : -11, .4);
    // One call every two bars, 7 beats out of 8, on alternating sides; it steps back once the
    // drums are in.
    if (b % 2 == 0) p.play(siren, {at, 7, 74}, b < 2 ? -16 : -23, b % 4 ? -.6 : .6);
    if (part % 2 == 1 || part == 2)
      for (int i = 0; i < 16; i++) {
        constexpr int RUN[] = {0, 7, 12, 19, 12, 7, 19, 12};
        p.play(blip, {at + i / 4., .22, root + 24 + RUN[i % 8]}, -17 - i % 4, i % 2 ? .6 : -.6);
      }
  }
  const char *CALL = "D4:1.5 D4:.5 F4:1 A4 Ab4:3 -:1 G4:1.5 G4:.5 Bb4:1 G4 A4:3 -:1 "
                     "C5:1.5 C5:.5 A4:1 F4 G4:2 Bb4 D5:1.5 Bb4:.5 G4:1 Bb4 A4:2 C#5";
  const char *BELOW = "A3:1.5 A3:.5 D4:1 F4 D4:3 -:1 Eb4:1.5 Eb4:.5 G4:1 Eb4 F4:3 -:1 "
                      "A4:1.5 A4:.5 F4:1 C4 Eb4:2 G4 Bb4:1.5 G4:.5 D4:1 G4 E4:2 A4";
  // The tune starts at beats 8, 72 and 104. It leaves out the second eight bars, where the running
  // blips come in and have the room to themselves.
  for (int part : {0, 2, 3}) {
    p.play(brass, read(CALL, 8 + part * 32), part == 3 ? -15 : -17, .25);
    p.play(brass, read(BELOW, 8 + part * 32), -21, -.35);
  }
}

const Rows<Track> here{{"title", title, 0, .4}, {"alarm", alarm, 0, .12}};
} // namespace
