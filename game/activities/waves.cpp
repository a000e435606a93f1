/*
 * Sends a wave of creatures into the room one by one and keeps count of who is left. After begin,
 * step has to run steadily: it counts the living, adopts halves, then calls the next beast if the
 * gap has passed and there is room. The wave is over once nobody has been left for longer than
 * halves need to appear.
 */
#include "game/activities/waves.hpp"
#include "game/side/enemies/creature.hpp"

static constexpr double FIRST = .6, NEWBORN = 3 * STEP, OF_ONE = 80; // halves are born so near their whole

void Waves::begin(std::vector<Beast> beasts) {
  queue = std::move(beasts);
  size = int(queue.size());
  wait = FIRST;
  _empty = 0;
  _kinds.clear();
  for (const Beast &b : queue) _kinds.push_back(b.kind);
}
bool Waves::over() const { return _empty > NEWBORN; }

bool Waves::step(double dt, double gap, int most, const std::function<Creature *(const Beast &)> &call) {
  int before = std::exchange(out, 0);
  std::erase_if(_were, [dt](Place &p) { return (p.age += dt) > 2 * NEWBORN; });
  auto of_ours = [this](const Creature &c) {
    return std::any_of(_were.begin(), _were.end(), [&](Place &p) { return distance(p.at, c.pos) < OF_ONE; });
  };
  for (Creature *c : enemy) {
    // A newborn is taken for a half if its kind is in this wave and one of the fighters stood
    // within 80 of it moments ago.
    bool half =
      c->_t < NEWBORN && std::find(_kinds.begin(), _kinds.end(), c->creature_id()) != _kinds.end() && of_ours(*c);
    if (half && !called_up.has(*c)) called_up.join(*c);
    out += c->alive() && called_up.has(*c);
  }
  for (Creature *c : called_up) _were.push_back({c->pos});
  bool fell = out < before;
  _empty = left() ? 0 : _empty + dt;

  wait -= dt;
  if (queue.empty() || wait > 0 || out >= most) return fell;
  Beast next = queue.front();
  queue.erase(queue.begin());
  wait = gap;
  if (Creature *c = call(next)) {
    called_up.join(*c);
    if (next.champion && !c->no_champion) c->_make_champion();
    // Counted at once, so that its fall is noticed in the next step.
    out++;
  }
  return fell;
}

void Waves::disband() {
  queue.clear();
  for (Creature *c : called_up) called_up.leave(*c);
}
