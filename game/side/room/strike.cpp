/*
 * Deals blows to whoever stands in a shape, without a projectile, and measures the rock round a
 * point. A strike goes to the explorer first, then to shades if the blow is his own, then to
 * creatures, and only these are counted. Shapes lie relative to `at`, so positions are shifted by
 * it before they are tested. Repeated blows share the caller's Struck map, which has to live on
 * between calls for a rest to have effect.
 */
#include "game/side/room/strike.hpp"
#include "game/services/arts.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/player.hpp"

namespace {
bool inside(const Shape &s, Vec2 p) {
  if (s.kind == Shape::CIRCLE) return distance(p, s.at) <= s.r;
  bool in = false; // a polygon: how often a way out crosses its edge
  for (size_t i = 0, n = s.points.size(); i < n; i++) {
    Vec2 a = s.points[i], b = s.points[(i + 1) % n];
    // An edge counts only if its ends lie on different sides of p.y. That leaves out level edges,
    // which would divide by zero, and counts a corner between two edges once.
    if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) in = !in;
  }
  return in;
}
} // namespace

Shape beam(Vec2 from, Vec2 to, double half) {
  Vec2 side = aim(from, to).turned(PI / 2) * half;
  return Shape::poly({from + side, to + side, to - side, from - side});
}

void batter(Creature &c, double amount, Vec2 shove, double daze) {
  later(c, [&c, amount] { lose(c, amount); });
  c._take_shove(shove, true);
  if (!c.boss()) c.daze(daze);
}

// The reach shrinks to each one found, so the last to be taken is the nearest.
static Creature *nearest_one(Vec2 at, double reach, bool seen) {
  Creature *best = nullptr;
  for (Creature *c : enemy)
    if (double d = away(*c, at); c->reachable() && d < reach && (!seen || can_aim(at, *c))) best = c, reach = d;
  return best;
}
Creature *nearest_seen(Vec2 at, double reach) { return nearest_one(at, reach, true); }
Creature *nearest_creature(Vec2 at, double reach) {
  Creature *seen = nearest_seen(at, reach);
  return seen ? seen : nearest_one(at, reach, false);
}

int strike(const Shape &shape, Vec2 at, const Blow &blow, Struck *struck) {
  Rect box = shape.bounds();
  Vec2 middle = at + box.centre(), from = blow.from.value_or(middle);
  // Asking already books the next pause, so this has to be the last test: whoever fails an earlier
  // one keeps his turn. An id new to the map starts at 0. Without a map there is no pause.
  auto rested = [&](const Node &n) {
    if (!struck) return true;
    double &until = (*struck)[n.id];
    if (now.game < until) return false;
    until = now.game + blow.rest;
    return true;
  };
  std::vector<Body *> touched = blow.touch ? bodies(shape, at, 2 | 4) : std::vector<Body *>();
  auto meets = [&](Body &b) {
    return blow.touch ? std::find(touched.begin(), touched.end(), &b) != touched.end() : inside(shape, b.pos - at);
  };
  auto reaches = [&](Creature &c) { // his own blows also by a boss's head or tail
    if (meets(c) || !blow.mine) return meets(c);
    auto all = limbs(c);
    return std::any_of(all.begin(), all.end(),
      [&](const Limb &l) { return blow.touch ? meets(*l.body) : inside(shape, l.box.centre() - at); });
  };
  if (Player *p = player(); p && (blow.player || blow.respawn || blow.fling != Vec2{}) && meets(*p) && rested(*p)) {
    if (blow.player || blow.respawn) p->hurt(blow.player, from, blow.respawn, blow.hazard);
    if (blow.fling.x) p->velocity.x = blow.fling.x * (p->pos.x < from.x ? -1 : 1);
    // Up is negative: with a fling of -300 one who rises at -400 keeps his speed, and one who
    // falls is tossed.
    if (blow.fling.y && blow.fling.y < p->velocity.y) p->toss(blow.fling.y);
  }
  if (blow.mine)
    for (Shade *s : shades)
      if (!s->gone() && meets(*s)) s->strike();
  int n = 0;
  for (Creature *c : enemy) {
    if (c == blow.spare || !c->reachable() || (!blow.bosses && c->boss()) || !reaches(*c) || !rested(*c)) continue;
    n++;
    if (blow.anew) c->_hazard_cooldown = 0;
    if (blow.cast) c->_last_art = true, GameState::art_struck(blow.art, blow.cast, c->id);
    Vec2 way = c->pos - middle;
    // From 0 in the middle to 1 at the rim; a box counts its width only. In one 168 wide, 42 px
    // aside is .5, so 3 points with a fade of .4 become 3 * (1 - .2) = 2.4.
    double rim = shape.kind == Shape::CIRCLE ? way.length() / shape.r : abs(way.x) / max(box.w / 2, 1);
    double amount = blow.creature * (1 - blow.fade * clamp(rim, 0, 1)), was = c->hp;
    if (amount > 0 && blow.mine)
      c->hurt_later(amount);
    else if (amount > 0)
      c->hazard_hurt(amount);
    if (blow.shove != Vec2{}) {
      // Whoever stands exactly in the middle has no side and flies where the explorer faces, or to
      // the right without him.
      int side = sign(way.x), facing = player() ? player()->facing : 1;
      c->_take_shove({blow.shove.x * (side ? side : facing), blow.shove.y}, true);
    }
    if (blow.daze > 0 && !c->boss()) c->daze(blow.daze);
    bool spared = amount > 0 && !blow.mine && c->hp == was; // by a hazard: one that nobody sees doesn't burn, either
    if (blow.burn > 0 && !spared) c->suffer("burn", blow.burn);
  }
  return n;
}

double floor_y(Vec2 at, double reach, double miss) {
  auto hit = ray(at, at + Vec2{0, reach}, 1, {.one_way = false});
  return hit ? hit->at.y : miss;
}
// Where a ray meets no rock, its far end serves as the wall, floor or roof. The inset draws in
// only the two sides.
Arena measure(Vec2 at, const Probe &how) {
  auto reach = [&](Vec2 way) {
    auto hit = ray(at, at + way, 1, {.one_way = false});
    return hit ? hit->at : at + way;
  };
  return {reach({-how.side, 0}).x + how.inset, reach({how.side, 0}).x - how.inset, reach({0, how.down}).y,
    reach({0, -how.up}).y};
}
