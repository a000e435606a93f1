// Who tries by hand what only a shot moves is told so: a winch, a bell, a chest. So is who reaches for a cable from below.
#include "engine/input/input.hpp"
#include "game/services/remind.hpp"
#include "game/side/doors/switches.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/blocks.hpp"
#include "game/side/objects/watch_lamp.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace {
constexpr double WIDE = 112, HIGH = 100; // px that his hands may be off it: from a basket he tries for its winch
constexpr double JUMP = 90;              // from his middle up to a cable
constexpr const char *HAVE_HANDLES =
  "balloons bale buoys cache candles chimes glim grain horns mirrors sluice_wheel withy";

bool waits_for_shot(Body &b) {
  if (as<WatchLamp>(&b) || is_ore(b)) return true;
  if (auto *s = as<Switch>(b.parent())) return !s->lit;
  auto *m = as<Machine>(b.parent());
  return m && as<Hittable>(&b) && among(m->key, HAVE_HANDLES); // not what would go off, or fall on him
}
bool under_cable(const Player &p) {
  for (Node *n : level()->children())
    if (auto *zip = as<ZipLine>(n))
      if (distance(zip->point(dot(p.pos - zip->from, zip->unit())), p.pos) < JUMP) return true;
  return false;
}
void try_hands(Player &p, double) {
  if (!input::pressed("interact") || key_here()) return;
  Vec2 middle = p.feet() - Vec2{0, HIGH / 2 + 4};
  for (Body *b : bodies(Shape::box(WIDE, HIGH), middle, 1 | 4))
    if (waits_for_shot(*b)) return remind("Not by hand. A shot would do it.");
  if (under_cable(p)) remind("Jump up to it, and you hang on.");
}
const Rows<PlayerExtra> here{{.key = "by hand", .walked = try_hands}};
} // namespace
