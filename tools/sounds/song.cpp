/*
 * Makes a Track of a Song. piece() lays out the parts, more of them when the verse is short, and
 * play() fills them: first the lines, bar by bar, then the voices. All parts share one run of
 * bars, and beats count from the start of the piece, which is how a second voice finds its chords.
 */
#include "tools/sounds/song.hpp"
#include <cstring>

namespace synth {
namespace {
constexpr double ROUND = 63; // seconds at least, until it comes round

// How loud each of them has to play to be heard over the others.
const std::pair<Instrument, double> TUNES[] = {{flute, -11}, {whistle, -12}, {reed, -15.5}, {strings, -12},
  {choir, -16}, {accordion, -16}, {brass, -11}, {lead, -14}, {bell, -10}, {glass, -10}, {piano, -7.5}, {kalimba, -5},
  {lute, -6}};
double level_of(Instrument with) {
  for (auto [instrument, db] : TUNES)
    if (instrument == with) return db;
  // Whoever isn't listed, such as growler, gets this.
  return -13;
}

Keys held(const Chord &c, double low) { // three of its notes, no two of them half a step apart
  Keys all;
  // Bbmaj7 from 53 offers 53, 57, 58, 62 and 65; 58 is too near 57, so 53, 57 and 62 are held.
  for (double key : c.above(low, 5))
    if (all.size() < 3 && (all.empty() || key > all.back() + 1)) all.push_back(key);
  return all;
}
} // namespace

void play(const Score &score, Samples &out, int ear) {
  std::vector<std::string> all;
  for (const Part &part : score.parts) all.push_back(part.bars);
  Player p{out, ear, score.bpm, chords(join(all, " ")), score.meter};
  std::vector<double> begins;
  size_t b = 0;
  for (const Part &part : score.parts) {
    begins.push_back(score.meter * double(b));
    // `in` starts again with each part and picks the turn; `b` runs on and picks the chord and the
    // time.
    for (size_t in = 0, n = chords(part.bars).size(); in < n; in++, b++) {
      const Chord &c = p.bars[b];
      double at = score.meter * double(b);
      auto line = [&](const Line &l, const Keys &of) {
        if (!std::strchr(l.in, part.name)) return;
        std::vector<std::string> turns = split(l.steps, "|");
        std::string steps = turns[in % turns.size()];
        if (steps == "=") return p.together(l.with, held(c, l.low), at, score.meter, l.db);
        double step = score.meter / double(steps.size());
        // A "#" is blotted out once played, since figure() would take it for a digit.
        for (size_t i = 0; i < steps.size(); i++)
          if (steps[i] == '#') p.together(l.with, held(c, l.low), at + double(i) * step, step, l.db), steps[i] = '.';
        p.figure(l.with, of, steps, at, step, l.db, l.side);
      };
      // Digits may go up to 4 here, to 3 in the bass and to 2 in the drums.
      for (const Line &l : score.chords) line(l, c.above(l.low, 5));
      for (const Line &l : score.bass) line(l, c.ground(l.low));
      for (const Line &l : score.drums) line(l, {l.low, l.low + 5, l.low + 12});
    }
  }
  for (size_t i = 0; i < score.parts.size(); i++)
    for (const Voice &v : score.parts[i].voices) {
      std::vector<Note> tune = read(v.notes, begins[i]);
      p.play(v.with, v.below ? p.under(tune) : tune, v.db, v.side);
    }
}

Track piece(const Song &song) {
  const char *opening = song.bars[0], *verse = song.bars[1], *middle = song.bars[2];
  auto part = [&](char name, Instrument sings, Instrument joins = nullptr) {
    bool m = name == 'm';
    const char *notes = m ? song.middle : song.verse;
    Part all{name, m ? middle : verse, {{sings, notes, level_of(sings), m ? -.1 : .1}}};
    if (joins) all.voices.push_back({joins, notes, level_of(joins) - 5, m ? .35 : -.35, true});
    return all;
  };
  std::vector<Part> parts{
    {'i', opening, {}}, part('1', song.sings), part('2', song.sings, song.joins), part('m', song.answers)};
  // Eight bars of 3 beats at 96 last 15 seconds; 45 and 60 are both under 63, so three parts are
  // added. The opening isn't counted, and the middle is taken to be as long as the verse.
  double secs = double(chords(verse).size()) * song.meter * 60 / song.bpm;
  if (3 * secs < ROUND) parts.push_back(part('m', song.answers, song.joins));
  if (4 * secs < ROUND) // they change places
    parts.push_back(part('2', song.answers, song.sings)), parts.push_back(part('m', song.sings, song.answers));
  Score score{song.bpm, song.meter, parts, song.chords, song.bass, song.drums};
  // The function keeps its own copy of the score, but the texts in it are bare pointers and must
  // outlive the Track, as literals do.
  return {song.key, [=](Samples &out, int ear) { play(score, out, ear); }, 0, .45};
}
} // namespace synth
