/*
 * Holds what machines have in common: targets that pass shots on to use(), moving floors, searches
 * by key, and the means to strike the explorer or shift him. Searches measure to heart(), so a
 * long machine is found by its nearest point if it says so there. What must outlast a step lies
 * with the caller, in a Toggle, a Hop or a Struck, which therefore has to be kept and not made
 * anew each time. crush() relies on set_aside(), which in turn searches for other machines that
 * could come down on him.
 */
#include "game/side/machines/machine.hpp"
#include "engine/input/input.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/shots/shot.hpp"

namespace {
struct Knob : Body, Hittable {
  Machine *of = nullptr;
  void take_hit(const Impact &hit) override {
    // Asked before use(), which may change the answer: the shot that sets the machine off is
    // judged by how it stood before.
    _past = of->works() && bosses.first(); // what it has laid open mostly lies right behind it
    if (aimed(hit)) of->use();
  }
  bool lets_through() const override { return _past; }

private:
  bool _past = false;
};
} // namespace

Body &Machine::knob(Rect box) {
  return add<Knob>([&](Knob &k) {
    k.pos = box.centre();
    k.resize(box.w, box.h);
    k.layer = 4;
    k.of = this;
  });
}
bool aimed(const Impact &hit) {
  return !hit.lantern && !among(hit.weapon_id, "wisp familiar_blade familiar_ward crew");
}
bool Toggle::turns(const Impact &hit, double pause) {
  constexpr double VOLLEY = .1; // some of it comes round by a wall, long after the rest
  if (!aimed(hit)) return false;
  double fired = now.game - (hit.shot ? hit.shot.get()->_shot_age : 0);
  // A late piece of a volley is known by when it was fired, not by when it lands. If the first
  // left the gun at 9.7, one fired at 9.75 that arrives at 12 still turns nothing, even with the
  // pause over. Refused hits also push _until on, so steady fire never turns it back.
  bool again = now.game < _until || fired < _fired + VOLLEY;
  _until = now.game + pause, _fired = max(_fired, fired);
  return !again;
}

void show_above(Vec2 at) {
  constexpr double ASIDE = 7 * TILE, HIGH = 8.2 * TILE, MARGIN = 20; // further up it wouldn't come into view
  Player *p = player();
  if (p && abs(p->pos.x - at.x) < ASIDE && p->pos.y > at.y && p->pos.y < at.y + HIGH)
    level()->keep_in_view({at - Vec2{0, MARGIN}, {}});
}

Machine *working(std::string_view key, Vec2 near, double reach) {
  Machine *best = nullptr;
  for (Machine *m : machines)
    if (m->key == key && m->works())
      if (double d = distance(m->heart(near), near); d < reach) best = m, reach = d;
  return best;
}
std::vector<Machine *> machines_of(std::string_view key, Vec2 near, double reach) {
  std::vector<std::pair<double, Machine *>> found;
  for (Machine *m : machines)
    if (m->key == key)
      if (double d = distance(m->heart(near), near); d <= reach) found.push_back({d, m});
  // Stable, so that machines equally far away keep the group's order.
  std::stable_sort(found.begin(), found.end(), [](auto &a, auto &b) { return a.first < b.first; });
  std::vector<Machine *> all;
  for (auto &[d, m] : found) all.push_back(m);
  return all;
}

double carries(Vec2 at, double way) {
  constexpr double BRINK = 40, CALM = 20, GROWS = 60;
  double room = (way < 0 ? at.x : level()->level_size.x - at.x) - BRINK;
  for (const Level::Way &w : level()->ways)
    if (double far = (w.at.x - at.x) * sign(way); abs(w.at.y - at.y) < 2 * TILE && far > -BRINK) room = min(room, far);
  // Nothing is left up to 60 px from the room's edge, and all of it from 120 px on. A way out at
  // about this height counts without the 40 px brink: 50 px ahead of it, half is left.
  return clamp((room - CALM) / GROWS, 0, 1);
}

bool at_rest(Vec2 at) {
  constexpr int NEAR = 2; // cells
  Cell c = cell_of(at);
  for (int y = c.y - NEAR; y <= c.y + NEAR; y++)
    for (int x = c.x - NEAR; x <= c.x + NEAR; x++)
      if (std::string_view("CSOPNnT[]").find(level()->file.grid.at(x, y)) != std::string_view::npos) return true;
  return false;
}

Body &deck(Node &owner, Rect box, bool one_way) {
  return owner.add<Body>([&](Body &b) {
    b.pos = box.centre();
    b.shapes = {Shape::box(box.w, box.h)};
    b.one_way = one_way;
    b.moves = true;
  });
}
bool rides(const Body &deck) { return player() && player()->floor() == &deck; }
bool steps_in(double left, double right, double dt) {
  constexpr double FOOT = 10, FAST = 120, NEARLY = 1;
  Player *p = player();
  // How far he is from having both feet on, 0 if he has. The result tells of the place before this
  // step's shift, so it stays true for one call after he arrives. Needs a player.
  double in = clamp(p->pos.x, left + FOOT, right - FOOT) - p->pos.x;
  if (abs(p->velocity.x) < 20) p->shift({toward(0, in, FAST * dt), 0}); // not who runs
  return abs(in) > NEARLY;
}

bool Hop::step(bool ridden, double speed) {
  Player *p = player();
  bool hops = p && !p->on_floor && input::axis("move_left", "move_right") == 0; // who steers leaps off it, to a bank
  // Being over it starts only by standing on it, and lasts through the air until he steers, hooks
  // on, touches liquid or lands elsewhere. It must be called each step, or a landing goes unseen.
  _over = p && (ridden || (_over && hops && !p->is_hooked() && p->liquid_kind().empty()));
  if (_over && !ridden) p->magnet_pull += speed;
  return _over;
}

void crush(Rect box, Struck &struck) {
  constexpr double ONCE = 60;
  Vec2 at = box.centre();
  if (strike(Shape::box(box.w, box.h), at, {.creature = 14, .rest = ONCE, .touch = true, .anew = true}, &struck))
    play({.debris = {6, 180, 0, "#8a7a6a"}}, at + Vec2{0, box.h / 2});
  Player *p = player();
  if (!p || p->pos.y < at.y || !box.meets(Rect(p->pos.x - 4, p->pos.y - 13, 8, 24))) return; // not who stands on it
  // Taken before set_aside() moves him: the blow comes from the edge farther from him, so it
  // drives him out by the nearer one.
  Vec2 from{box.x + (p->pos.x < at.x ? box.w : 0), p->pos.y};                                // it throws him out
  set_aside(box);
  // He is moved out each time, but hurt only once in 60 s for the same `struck`.
  if (now.game >= struck[p->id]) struck[p->id] = now.game + ONCE, p->hurt(1, from, false, true);
}
void set_aside(Rect box) {
  Player *p = player();
  if (!p || !box.meets(Rect(p->pos.x - 10, p->pos.y - 15, 20, 30))) return;
  auto under_head = [](Vec2 to) { // in a row of them he would be handed on from one to the next
    for (const char *key : {"crushers", "hammers"})
      for (Machine *m : machines_of(key, to, 12 * TILE))
        if (abs(m->pos.x - to.x) < m->body->shapes[0].bounds().w / 2 && m->heart({}).y - TILE < to.y) return true;
    return false;
  };
  int near = p->pos.x < box.centre().x ? -1 : 1;
  // The nearer side is tried at all heights before the other. 11 px is half his width and one to
  // spare; if no place is free, he stays where he is.
  for (int side : {near, -near})
    for (int up = 0; up < TILE; up += 4) // the ground there may be higher
      if (Vec2 to{side < 0 ? box.x - 11 : box.right() + 11, p->pos.y - up}; p->fits({}, to) && !under_head(to))
        return p->jump_to(to);
}

void way_mark(const Pen &p, Vec2 from, Vec2 to) {
  constexpr Color PALE{.95, .95, .85, .3};
  Vec2 way = aim(from, to), side = Vec2{-way.y, way.x} * 8;
  for (double s = 0, length = distance(from, to); s < length; s += 8) p.dot(from + way * s, PALE);
  p.line(to - side, to + side, PALE, 2);
}

void frost(const Pen &p, Rect r, double k) {
  Color ice{.75, .9, 1, .35 + .4 * k};
  p.rect(r, fade(ice, .3 * ice.a)).box(r.grow(2), ice, 2);
  // Lengths come from x and not from chance, so they don't flicker: 7 to 12 px at k = 1, and 3 px
  // at 0.
  for (double x = r.x + 3; x < r.right() - 4; x += 11) // icicles, which melt
    p.poly({{x, r.bottom() + 1}, {x + 5, r.bottom() + 1}, {x + 2, r.bottom() + 3 + k * (4 + mod(7 * x, 5.))}}, ice);
}

void shine(const Pen &p, Vec2 at, double r, Color c) {
  p.blit(
    "shine", {int(r)},
    [](const int *k) {
      Canvas c(2 * k[0] + 1, 2 * k[0] + 1, {k[0], k[0]});
      return c.disc(0, 0, k[0], [](double dx, double dy, int x, int y) {
        // Brightness falls with the square and is cut into eighths, which the dither blends:
        // halfway out it is .25, two steps of eight. It is painted white, and c tints it.
        double f = 1 - min(std::hypot(dx, dy), 1);
        return Color{1, 1, 1, std::floor(8 * f * f + PIX::dither(x, y)) / 8};
      });
    },
    at, 0, c);
}
