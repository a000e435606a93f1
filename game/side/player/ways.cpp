#include "game/side/player/ways.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/near.hpp"
#include "game/activities/bout.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"
#include <string_view>

namespace {
constexpr double STEEP = .5, STAYS = .3; // of how far it is pushed aside: a stick on the edge pushes once
constexpr double TAPS = .35;             // seconds between two shots of who taps the button
constexpr double IN_VIEW = 340, OVERHEAD = 40;

struct Push {
  const char *way;
  bool there = false, fresh = false;
} pushes[] = {{"move_up"}, {"move_down"}};
double shot_at = -TAPS;

void look() {
  static int64_t seen = -1;
  if (std::exchange(seen, int64_t(now.steps)) == int64_t(now.steps)) return;
  double aside = abs(input::axis("move_left", "move_right"));
  Player *he = player();
  for (const char *gun : {"fire", "special"})
    if (he && !he->is_in_pod() && (input::held(gun) || input::pressed(gun))) shot_at = now.game;
  for (Push &p : pushes) {
    bool pressed = input::pressed(p.way), was = p.there;
    p.there = input::held(p.way) && input::strength(p.way) >= (was ? STAYS : STEEP) * aside;
    p.fresh = (p.there && (!was || pressed)) || (pressed && !input::held(p.way)); // the last was a tap within one step
  }
}
const Rows<PlayerExtra> here{{.key = "ways", .step = [](Player &, double) { look(); }}};
} // namespace

bool pushed(const char *way, bool flees) {
  look();
  bool up = std::string_view(way) == pushes[0].way;
  return up ? pushes[0].fresh && up_uses(flees) : pushes[1].fresh && !shoots_now();
}

bool shoots_now() { return now.game < shot_at + TAPS && now.game >= shot_at; }

bool up_uses(bool flees) {
  Player *p = player();
  if (!p || shoots_now() || p->is_hooked() || p->is_zipping()) return false;
  if (nearest(shades, p->pos, IN_VIEW, [](Shade &) { return true; })) return false; // who leaves loses the night
  if (GameState::contests.first()) return false; // and who leaves a gallery or a race, loses that
  if (flees) return true;
  for (Creature *c : enemy) {
    if (!c->reachable() || c->_asleep) continue;
    if (c->boss()) return false;
    bool meant = c->_alert >= 0 || c->pos.y < p->pos.y - OVERHEAD; // it is after him, or he may want to strike first
    if (meant && distance(c->pos, p->pos) < IN_VIEW && !ray(c->pos, p->pos, 1, {.skip = c})) return false;
  }
  return true;
}
