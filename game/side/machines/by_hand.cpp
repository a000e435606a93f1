// Who tries by hand what only a shot moves is told so: a winch, a bell, a chest.
#include "engine/input/input.hpp"
#include "game/services/remind.hpp"
#include "game/side/doors/switches.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/mech.hpp"

namespace {
constexpr double WIDE = 112, HIGH = 100; // px that his hands may be off it: from a basket he tries for its winch

bool waits_for_shot(Node *n) {
  if (auto *s = as<Switch>(n)) return !s->lit;
  auto *m = as<Machine>(n);
  return m && !among(m->key, "crushers belts"); // those only frost stops, or their hubs turn
}
void try_hands(Player &p, double) {
  if (!input::pressed("interact") || key_here()) return;
  Vec2 middle = p.feet() - Vec2{0, HIGH / 2 + 4};
  for (Body *b : bodies(Shape::box(WIDE, HIGH), middle, 1 | 4))
    if (as<Hittable>(b) && waits_for_shot(b->parent())) return remind("Not by hand. A shot would do it.");
}
const Rows<PlayerExtra> here{{.key = "by hand", .walked = try_hands}};
} // namespace
