/*
 * Keeps a creature's sufferings in one list, sorted by their order and with no key twice, and lets
 * them act step by step. Whatever asks for the first that holds or colours relies on that sorting.
 * Time left is shortened in one place, which also drops what has run out.
 */
#include "game/side/enemies/status.hpp"

double Creature::suffers(std::string_view key) const {
  for (const Suffered &s : _suffers)
    if (s.what->key == key) return s.left;
  return 0;
}
void Creature::suffer(std::string_view key, double secs) {
  // Times don't add up: with 3 s left, 2 more change nothing and 5 make it 5.
  if (secs <= suffers(key)) return;
  const Status *what = row<Status>(key);
  if (!what) return warn(format("creatures can't suffer \"%s\"", {key}));
  recover(key);
  auto later = [&](const Suffered &s) { return s.what->order > what->order; };
  _suffers.insert(std::find_if(_suffers.begin(), _suffers.end(), later), {what, secs});
}
void Creature::recover(std::string_view key, double secs) {
  for (Suffered &s : _suffers)
    if (s.what->key == key) s.left = min(s.left, secs);
  std::erase_if(_suffers, [](const Suffered &s) { return s.left <= 0; });
}

const Status *Creature::held() const {
  for (const Suffered &s : _suffers)
    if (s.what->hold) return s.what;
  return nullptr;
}
const Status *Creature::coloured() const {
  for (const Suffered &s : _suffers)
    if (s.what->wash) return s.what;
  return nullptr;
}

// One step of all; true if it can do nothing else in this one.
bool Creature::endure() {
  // This points to the row, not into the list, so a hold still acts in the step in which its time
  // runs out.
  const Status *holds = _asleep ? nullptr : held();
  bool open = !_asleep && !holds && !_untouchable;
  for (auto [what, left] : std::vector(_suffers)) { // they may change one another
    if (!what->always && what != holds && !(open && !what->hold)) continue;
    recover(what->key, left - dt);
    if (what->step && open) what->step(*this);
    if (freed() || hp <= 0) return true;
  }
  if (holds) holds->hold(*this);
  return _asleep || holds;
}
double Creature::quickened() const {
  double more = hurry, less = 0;
  // Only the strongest push and the strongest drag count: 1/3 and -.5 give -1/6 if `hurry` is 0.
  for (const Suffered &s : _suffers) more = max(more, s.what->hurry), less = min(less, s.what->hurry);
  return more + less;
}
