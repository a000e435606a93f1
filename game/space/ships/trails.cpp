/*
 * Turns what a ship's engines do into flames, a glow and a wake, and answers blows with sparks and
 * chips. add_trails hands over look and heat, enter works out the nozzles from them, and run,
 * called in every step, switches emitters and lays the wake point by point. The wake is kept in
 * space coordinates and brought into the ship's own when ribbon draws it. Fire nodes stand apart
 * from this: each burns where it was left and hurts the other side until its time is up.
 */
#include "game/space/ships/trails.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/space/ships/player.hpp"

namespace {
constexpr double IDLE = .05;                   // less thrust than this shows no flame
constexpr double GAP = 7;                      // from one point of a wake to the next
constexpr size_t WAKE = 14, BOOSTED_WAKE = 22; // points
constexpr double TURNS = .002;                 // radians in a step that make it puff
constexpr double NEAR_VIEW = 300;              // farther out nobody sees its fire

constexpr double FIRE_LIFE = 1.4, FIRE_RADIUS = 22, FIRE_DAMAGE = 5, FIRE_TICK = .2;
} // namespace

// The order carries meaning: kinds up to BOOST leave from the nozzles, those after them up to
// RETRO are steering jets. PUFFS lists its rows in the same order, and KINDS stays last because it
// sizes _puffs.
enum { EXHAUST, TRAIL, BOOST, NOSE_LEFT, NOSE_RIGHT, SIDE_LEFT, SIDE_RIGHT, RETRO, SMOKE, SPARKS, KINDS };

// Those without a place of their own come from the nozzles. Places are parts of the hull's reach and half width.
struct Trails::Puff {
  Vec2 at;
  Emit row;
};
// A place is multiplied by reach, half width and size: {.6, -.5} on a hull of reach 10 and half
// width 6, at size 2, becomes {12, -6}.
const Trails::Puff Trails::PUFFS[] = {
  {{}, {.tex = "px1", .amount = 18, .lifetime = .26, .local = true, .dir = {-1, 0}, .spread = 10, .speed = {70, 130}}},
  {{}, {.tex = "px2", .amount = 40, .lifetime = .7, .dir = {-1, 0}, .spread = 25, .speed = {5, 25}}},
  {{}, {.tex = "px2", .amount = 24, .lifetime = .3, .local = true, .dir = {-1, 0}, .spread = 14, .speed = {130, 220}}},
  {{.6, -.5}, {.dir = {0, -1}}},
  {{.6, .5}, {.dir = {0, 1}}},
  {{0, -1}, {.dir = {0, -1}}},
  {{0, 1}, {.dir = {0, 1}}},
  {{.8, 0}, {.dir = {1, 0}}},
  {{},
    {.tex = "smoke",
      .amount = 10,
      .lifetime = 1.4,
      .radius = 6,
      .dir = {-1, 0},
      .spread = 40,
      .speed = {10, 30},
      .grow = {.4, 1.2},
      .colors = {{"#ffb040", .5}, {"#5a5050", .55}, {"#3a3438", .4}, {"#2a262a", .2}}}},
  {{},
    {.tex = "spark",
      .amount = 6,
      .lifetime = .4,
      .radius = 8,
      .spread = 180,
      .speed = {40, 100},
      .align = true,
      .colors = {{}, "#ffe080", "#ff8c1a", {"#a83a10", .5}},
      .z = 2}},
};

Trails &add_trails(SpaceBody &to, const HullLook &look, std::vector<Color> heat) {
  return to.add<Trails>([&](Trails &t) {
    t.look = look;
    t.heat = std::move(heat);
    t.z = -1;
  });
}

void Trails::enter() {
  const HullShape &hull = hull_shape(look.shape);
  const Ramp &lava = PIX::ramp_colors("lava");
  if (heat.size() != 5) heat = {"#fff6d0", lava[5], lava[4], lava[3], lava[2]};
  for (double e : hull.engines) _nozzles.push_back(Vec2{hull.rear(e) - 1, e} * look.size);
  for (Vec2 n : _nozzles) _root += n / double(_nozzles.size());
  // Twice the farthest nozzle's distance from their mean, then a margin: engines at -4 and 4 on
  // size 1 give 8 + 3 = 11.
  for (Vec2 n : _nozzles) _wake_width = max(_wake_width, 2 * abs(n.y - _root.y));
  _wake_width += 3 * look.size;
  _puffs.assign(KINDS, nullptr);
  _turn = parent()->turn;
  // Without particles _glow stays null, and run takes that as its sign to stop.
  if (!PFX::enabled()) return;
  _glow = &PFX::light(*this, int(12 * look.size), heat[1], .45);
  _glow->pos = _root - Vec2{4 * look.size, 0};

  Node &wake = add<Node>();
  wake.z = -2;
  fx(wake, {}, {.add = true}, [this, self = Ref<Trails>(this)](Pen &p, double) {
    if (!self || _wake.size() < 2) return;
    std::vector<Vec2> points; // laid in space, drawn from the ship
    for (Vec2 at : _wake) points.push_back(to_local(at));
    if (_burns) points.back() = _root; // the ship has flown on since
    // Two bands over the same points, a broad faint one and a thin bright core. Both grow from 15%
    // of their width and no colour at the oldest end.
    ribbon(*p.d, points, [&](double k) {
      return Band{_wake_width * mix(.15, 1, smoothstep(0, 1, k)), mix(fade(heat[4], 0), fade(heat[2], .34), k)};
    });
    ribbon(*p.d, points, [&](double k) {
      return Band{
        max(1.5 * look.size, 1) * mix(.15, 1, smoothstep(0, 1, k)), mix(fade(heat[4], 0), fade(heat[0], .6), k)};
    });
  });
}

// Emitters are made when they are first needed: most ships never fly backwards, and few smoke.
void Trails::puff(int which, bool on) {
  // A reference to the slot, so the emitter made below is kept for later calls. Switching off a
  // kind that was never made does nothing.
  Emitter *&e = _puffs[size_t(which)];
  if (!e && on) {
    const HullShape &hull = hull_shape(look.shape);
    // This is a copy of the row, so scaling and colouring it for one ship leaves the shared table
    // alone.
    auto [at, row] = PUFFS[which];
    double reach = 0, half = 0;
    for (Vec2 p : hull.points) reach = max(reach, p.x), half = max(half, abs(p.y));
    row.radius *= look.size;
    if (which <= BOOST) {
      row.points = _nozzles;
      row.amount *= int(_nozzles.size());
      if (which == EXHAUST && look.size >= 1.2) row.tex = "px2";
      if (which == EXHAUST) row.colors = {heat[0], heat[1], heat[2], heat[3], fade(heat[4], .6)};
      if (which == TRAIL)
        row.colors = {heat[1], heat[2], heat[3], fade(heat[4], .6), {"#5a5a66", .35}, {"#5a5a66", .15}};
      if (which == BOOST) row.colors = {{}, heat[0], heat[1], heat[2], heat[3], fade(heat[4], .5)};
    } else if (which <= RETRO) {
      row.local = true;
      row.lifetime = .3, row.spread = 18, row.speed = {50, 90}, row.damping = {150, 250};
      row.colors = {{"#f0f8ff", .9}, {"#c8d8f0", .6}, {"#8898b8", .3}};
    }
    // SMOKE and SPARKS take neither branch above: their place is zero, so they start around the
    // node's own origin.
    e = &PFX::emitter(*this, at * Vec2{reach, half} * look.size, row);
  }
  if (e) e->emitting = on;
}

void Trails::run(const Engines &now_) {
  Engines e = now_;
  double spin = turn_between(_turn, parent()->turn);
  // A turn given by the caller wins over the measured one. A spin of .01 in a step gives .4,
  // enough for the .3 that the nose jets ask below; .005 gives .2 and stays dark.
  if (e.turn == 0 && abs(spin) > TURNS) e.turn = clamp(spin * 40, -1, 1);
  _turn = parent()->turn;
  if (!_glow) return; // no particles
  Camera *c = camera();
  // No camera counts as seen. Out of view burns is false as well, so the emitters stop and the
  // wake shrinks.
  bool seen = !c || c->seen().grow(NEAR_VIEW).has(parent()->pos), burns = seen && e.thrust > IDLE;
  puff(EXHAUST, burns);
  puff(TRAIL, burns);
  puff(BOOST, burns && e.boosts);
  // Jets fire on the side away from the push: a turn or strafe to starboard puffs to port.
  puff(NOSE_LEFT, seen && e.turn > .3);
  puff(NOSE_RIGHT, seen && e.turn < -.3);
  puff(SIDE_LEFT, seen && e.strafe > .3);
  puff(SIDE_RIGHT, seen && e.strafe < -.3);
  puff(RETRO, seen && e.thrust < -IDLE);
  puff(SMOKE, seen && e.hurt > .6);
  puff(SPARKS, seen && e.hurt > .75);
  lay_wake(burns, e.boosts ? BOOSTED_WAKE : WAKE);
  // The idle glow is .3 for one spell of .22 seconds and .22 for the next two. The parameter is
  // called now_ so that the clock `now` can still be reached here.
  _glow->tint.a = float(burns ? (e.boosts ? 1 : .7) * fx_rnd.real(.85, 1) : int(now.live / .22) % 3 ? .22 : .3);
}

void Trails::lay_wake(bool on, size_t most) {
  Vec2 tail = to_world(_root);
  if (!on) {
    if (!_wake.empty()) _wake.erase(_wake.begin());
  } else if (_wake.empty() || !_burns) {
    // A relit engine starts afresh, or a band would join the old wake to the new place.
    _wake = {tail, tail};
  } else {
    // The last point rides with the ship, so the gap is measured from the one before it. Pushing
    // another leaves the old last point fixed where it was a step ago.
    if (distance(_wake[_wake.size() - 2], tail) > GAP) _wake.push_back(tail);
    _wake.back() = tail;
    // When a boost ends, a full wake drops from 22 points to 14 at once, losing the oldest.
    if (_wake.size() > most) _wake.erase(_wake.begin(), _wake.end() - long(most));
  }
  // Set last, because the branches above need to know whether it burned a step ago.
  _burns = on;
}

void Trails::shield_hit(Vec2 at, double radius, Color c) {
  Vec2 hit = to_local(at);
  double middle = hit.length() > 1 ? angle(hit) : 0;
  std::vector<Vec2> arc;
  // Thirteen points 8 degrees apart span 48 degrees to each side of the hit. They move with the
  // ship, while the sparks below are left in space.
  for (int i = -6; i <= 6; i++) arc.push_back(polar(middle + deg(8 * i), radius));
  PFX::burst(*this, {},
    {.tex = "mote",
      .amount = 26,
      .lifetime = .35,
      .local = true,
      .points = arc,
      .spread = 180,
      .speed = {0, 10},
      .radial = {30, 60},
      .colors = {{}, lighten(c, .5), c, fade(c, .5)},
      .add = true,
      .z = 3});
  PFX::sparks(*parent()->parent(), at, c, aim(parent()->pos, at), 7, 140, 60);
}

void Trails::hull_hit(Vec2 at) {
  Node &space = *parent()->parent();
  Vec2 out = aim(parent()->pos, at);
  PFX::sparks(space, at, "#ffb040", out, 8, 160, 70);
  PFX::burst(space, at,
    {.tex = "chunk",
      .amount = 3,
      .lifetime = .7,
      .dir = out,
      .spread = 60,
      .speed = {30, 80},
      .spin = {-400, 400},
      .colors = {lighten(look.color, .2), look.color, darken(look.color, .4)},
      .z = 3});
}

void ribbon(Draw &d, const std::vector<Vec2> &points, const std::function<Band(double k)> &at) {
  auto side = [&](size_t i) { // square to the way through a point
    Vec2 way = unit(points[min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0]);
    return Vec2{-way.y, way.x};
  };
  double last = double(points.size()) - 1;
  for (size_t i = 0; i + 1 < points.size(); i++) {
    // A fresh wake is two equal points, and a piece without length has no direction to be square
    // to.
    if (points[i] == points[i + 1]) continue;
    Band a = at(double(i) / last), b = at(double(i + 1) / last);
    Vec2 p = side(i) * (a.width / 2), q = side(i + 1) * (b.width / 2);
    d.poly({points[i] - p, points[i] + p, points[i + 1] + q, points[i + 1] - q}, {a.color, a.color, b.color, b.color});
  }
}

namespace {
struct Fire : Node {
  std::string faction;
  double t = 0, tick = 0;
  int first = int(fx_rnd.whole(0, 2));
  Node *glow = nullptr;

  void enter() override {
    z = -1;
    PFX::emitter(*this, {},
      {.tex = "ember",
        .lifetime = .6,
        .life_random = .4,
        .local = true,
        .radius = 11,
        .spread = 180,
        .speed = {10, 40},
        .damping = {20, 40},
        .colors = {{}, "#ffe080", "#ff8c1a", {"#a83a10", .5}}});
    if (PFX::enabled()) glow = &PFX::light(*this, 32, "#ff7a20", .5);
  }
  void step(double dt) override {
    // Age is checked before damage, so the step that ends the fire hurts nobody.
    if ((t += dt) >= FIRE_LIFE) return free();
    if (glow) glow->tint.a = float(clamp(1 - t / FIRE_LIFE, 0, 1) * fx_rnd.real(.8, 1));
    if (!due(tick, dt, FIRE_TICK)) return;
    for (Body *b : bodies(Shape::circle(FIRE_RADIUS), pos, faction == "player" ? SpaceBody::FOE : SpaceBody::SHIP))
      if (SpaceBody *s = as<SpaceBody>(b)) s->take_damage(FIRE_DAMAGE, faction, pos);
  }
  void draw(Draw &d) override {
    double left = 1 - t / FIRE_LIFE;
    // In its last 30%, from .98 seconds on, it blinks, changing every twelfth of a second.
    if (left < .3 && int(12 * t) % 2 == 0) return;
    Texture flame = PIX::flame(first + int(10 * t));
    Vec2 size = flame.size() * (left > .5 ? 2 : 1);
    d.pic(flame, Rect{-floor(size / 2), size});
  }
};
} // namespace

void burning_wake(Node &space, Vec2 at, const std::string &faction) {
  space.add<Fire>([&](Fire &f) {
    f.pos = at;
    f.faction = faction;
  });
}
