#include "tools/sounds/song.hpp"

namespace synth {
namespace {
constexpr double OPENING = 2, VERSE = 8; // bars
constexpr double SOON = 70;              // seconds

// How loud each of them has to play to be heard over the others.
const std::pair<Instrument, double> TUNES[] = {{flute, -11}, {whistle, -12}, {reed, -14}, {strings, -12}, {choir, -16},
  {accordion, -16}, {brass, -11}, {lead, -14}, {bell, -11}, {glass, -10}, {piano, -9}, {kalimba, -8}, {lute, -6}};
double level_of(Instrument with) {
  for (auto [instrument, db] : TUNES)
    if (instrument == with) return db;
  return -13;
}

void play(const Song &song, Samples &out, int ear) {
  const auto &[opening, verse, middle] = song.bars;
  bool quick = (OPENING + 3 * VERSE) * song.meter * 60 / song.bpm < SOON;
  Player p{out, ear, song.bpm, chords(join({opening, verse, verse, middle, quick ? middle : ""}, " ")), song.meter};
  for (size_t b = 0; b < p.bars.size(); b++) {
    const Chord &c = p.bars[b];
    double at = song.meter * double(b);
    char part = b < OPENING ? 'i' : "12mm"[int((double(b) - OPENING) / VERSE)];
    auto line = [&](const Line &l, const Keys &of) {
      std::string steps = l.steps;
      if (std::string_view(l.in).find(part) == std::string_view::npos) return;
      if (steps == "=") return p.together(l.with, {of.begin(), of.begin() + 3}, at, song.meter, l.db);
      p.figure(l.with, of, steps, at, song.meter / double(steps.size()), l.db, l.side);
    };
    for (const Line &l : song.chords) line(l, c.above(l.low, 5));
    for (const Line &l : song.bass) line(l, {c.low(l.low), c.low(l.low) + 7});
    for (const Line &l : song.drums) line(l, {l.low, l.low + 5, l.low + 12});
  }
  for (size_t part = 0; part < (quick ? 4 : 3); part++) {
    bool sung = part < 2, second = part % 2;
    std::vector<Note> tune = read(sung ? song.verse : song.middle, (OPENING + VERSE * double(part)) * song.meter);
    Instrument first = sung ? song.sings : song.answers;
    p.play(first, tune, level_of(first), sung ? .1 : -.1);
    if (second) p.play(song.joins, p.under(tune), level_of(song.joins) - 5, sung ? -.35 : .35);
  }
}
} // namespace

Track piece(const Song &song) {
  return {song.key, [=](Samples &out, int ear) { play(song, out, ear); }, 0, .45};
}
} // namespace synth
