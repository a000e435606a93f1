/*
 * Turns written notes, chords and figures into strokes for synth::play. read() and chords() parse
 * the text, and whatever the Player sounds comes down to play() for one note, which makes seconds
 * and hertz of beats and keys. Each note draws from `hand`, so two ears agree only while both get
 * the same notes in the same order.
 */
#include "tools/sounds/score.hpp"

namespace synth {
namespace {
// The game jumps back from a loop's end up to a frame late. No note begins so early that its stroke would be missed.
constexpr double LEAD = .03;

// The letter indexes the table straight, so it must be A to G.
int pitch(const std::string &name, size_t &used) { // of "Bb" or "F#", 0 is a C
  constexpr int WHITE[] = {9, 11, 0, 2, 4, 5, 7};
  int half = name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 0;
  used = half ? 2 : 1;
  return WHITE[name[0] - 'A'] + half;
}
} // namespace

std::vector<Note> read(const std::string &text, double beat) {
  std::vector<Note> all;
  double beats = 1;
  for (const std::string &word : split(text, " ")) {
    if (word.empty()) continue;
    size_t colon = word.find(':'), used;
    if (colon != std::string::npos) beats = real(word.substr(colon + 1));
    if (word[0] != '-') {
      int key = pitch(word, used);
      // A4 is 9 + 12 * 5 = 69; the octave is a single digit.
      all.push_back({beat, beats, key + 12. * (word[used] - '0' + 1)});
    }
    beat += beats;
  }
  return all;
}

std::vector<Chord> chords(const std::string &text) {
  static const std::map<std::string, std::vector<int>> KINDS{{"", {0, 4, 7}}, {"m", {0, 3, 7}}, {"7", {0, 4, 7, 10}},
    {"m7", {0, 3, 7, 10}}, {"maj7", {0, 4, 7, 11}}, {"sus", {0, 5, 7}}, {"5", {0, 7}}};
  std::vector<Chord> all;
  for (const std::string &word : split(text, " ")) {
    if (word.empty()) continue;
    size_t slash = word.find('/'), used;
    int root = pitch(word, used);
    // Without a slash the length is huge and substr stops at the word's end. A kind not in the
    // table makes at() throw.
    Chord c{root, KINDS.at(word.substr(used, slash - used))};
    for (int &tone : c.tones) tone = (tone + root) % 12;
    if (slash != std::string::npos) c.bass = pitch(word.substr(slash + 1), used);
    all.push_back(c);
  }
  return all;
}
Keys Chord::above(double lowest, size_t n) const {
  Keys all;
  for (int key = int(lowest); all.size() < n; key++)
    if (std::find(tones.begin(), tones.end(), key % 12) != tones.end()) all.push_back(key);
  return all;
}
double Chord::low(double lowest) const { return lowest + mod(bass - lowest, 12.); }
Keys Chord::ground(double lowest) const {
  double root = low(lowest), fifth = 12;
  // A later match wins, so 7 is liked best and 9 least. G/B has no 7 above its bass, but 8 is its
  // G.
  for (double far : {9., 5., 8., 7.})
    if (std::find(tones.begin(), tones.end(), int(root + far) % 12) != tones.end()) fifth = far;
  return {root, root + fifth, root + 12, root + 1};
}

void Player::play(Instrument with, const Note &n, double db, double side) {
  double late = LEAD + hand.real(0, .8 / bpm), hard = hand.real(-1.5, 1), hz = 440 * std::pow(2, (n.key - 69) / 12);
  // Squared, the two ears' shares add up to 1: the root of .5 each in the middle, all for one ear
  // at the edge.
  double level = amp(db + hard) * std::sqrt(.5 + (ear ? side : -side) / 2);
  double wide = ear ? 1.0005 : 1; // the ears beat against each other a little
  for (const Layer &l : with(n.beats * 60 / bpm)) synth::play(l, out, n.beat * 60 / bpm + late, hz * wide, level);
}
void Player::play(Instrument with, const std::vector<Note> &notes, double db, double side) {
  for (const Note &n : notes) play(with, n, db, side);
}
void Player::together(Instrument with, const Keys &all, double beat, double beats, double db) {
  for (size_t i = 0; i < all.size(); i++)
    play(with, {beat, beats, all[i]}, db, all.size() > 1 ? 1.2 * double(i) / double(all.size() - 1) - .6 : 0);
}
void Player::figure(
  Instrument with, const Keys &of, const std::string &steps, double beat, double step, double db, double side) {
  // Steps 0, 4, 8 and so on sound in full, the others 2 dB softer. Whatever isn't a dot counts as
  // a digit, and one past the last key makes at() throw.
  for (size_t i = 0; i < steps.size(); i++)
    if (steps[i] != '.')
      play(with, {beat + double(i) * step, step, of.at(size_t(steps[i] - '0'))}, db - (i % 4 ? 2 : 0), side);
}
std::vector<Note> Player::under(std::vector<Note> tune) const {
  for (Note &n : tune) { // a third at least
    const Chord &c = bars.at(size_t(n.beat / meter));
    n.key -= 2;
    // A4 over Dm is 69: 66 is tried first and is no tone of it, 65 is its F and is taken.
    do n.key--;
    while (std::find(c.tones.begin(), c.tones.end(), int(n.key) % 12) == c.tones.end());
  }
  return tune;
}
} // namespace synth
