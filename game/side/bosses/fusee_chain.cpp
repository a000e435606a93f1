// The Fusee Chain: 26 links that follow the way their hook has flown. It coils round where he stood, lashes out, and
// hangs slack after each lash. Only the hook can be hit.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color RUST = "#8a3a22", PALE = "#c86a3a", BRASS = "#e8b860", GLOW = "#ffb040";
constexpr int LINKS = 26;
// Links sit GAP apart along the path behind the hook, so the last of the 26 hangs 26 * 22 = 572 px
// of flown way behind it.
constexpr double GAP = 22, CLIMBS = 220, PASSES = 110,
                 STOPPED = 30, // px/s: it lies against a wall
  LIES_ON = 1.3;               // seconds in which its links still hurt nobody, as it draws itself up again
const ShotSpec RIVET{.lifetime = 2.4, .color = PALE, .radius = 4, .fall = 60};

// SHEET below takes the address of this painter, so it has to be declared first.
void lies(Pen &p);
const Sheet SHEET{.key = "fusee_chain",
  .boss_name = "The Fusee Chain",
  .max_hp = 200,
  .size = {44, 44},
  .color = RUST,
  .burst_color = GLOW,
  .death_line = "The chain runs out, link after link, and lies slack along the slope.",
  .flies = true,
  .death_sound = "stone_break",
  .start = {"wake", 1.6},
  .tells = {{"draw", .8}},
  .opens = {{"slack"}},
  .open_spark = GLOW,
  .moves = {{.to = "coil", .wind = 3, .first = 6, .again = 11, .hurt = 9, .cry = {"charge_up", -2, .5}},
    {.to = "draw", .wind = .8, .first = 3.5, .again = 5, .hurt = 4, .cry = {"charge_up", -4, .8}},
    {.to = "rattle", .wind = .4, .first = 5, .again = 5.5, .cry = {"bone_rattle", 0, .6}, .only_hurt = true}},
  .remains = lies};

Canvas paint_link(const int *k) { // whether it lies flat or on edge; how hot it is, 0 to 2
  Ramp iron = material_ramp(mix(RUST, GLOW, .38 * k[1]));
  Canvas c(44, 28, {22, 14}), mask(44, 28, {22, 14});
  if (k[0]) {
    // The distance is taken to a short bar from x = -8 to 8, so keeping 4 < d < 9.5 leaves a
    // hollow oval. The pixel (12, 3) gives hypot(4, 3) = 5 and is iron; (0, 0) gives 0 and is the
    // hole.
    for (int y = -10; y <= 10; y++)
      for (int x = -17; x <= 17; x++)
        if (double d = std::hypot(max(abs(x) - 8, 0), y); d < 9.5 && d > 4) mask.set_px(x, y, INK);
  } else
    mask.limb({{-13, 0}, {13, 0}}, {7, 7}, INK);
  dome(c, mask, iron, 3, {.grain = .5, .seed = 3});
  if (k[1] > 1) c.line({-8, k[0] ? -7. : -1.}, {8, k[0] ? -7. : -1.}, "#fff0c0");
  return c.outline(INK);
}
Canvas paint_hook(const int *) { // its point is on the right
  Ramp brass = material_ramp(BRASS);
  Canvas c(84, 72, {36, 36}), mask(84, 72, {36, 36});
  mask.limb({{-24, 0}, {-6, 0}, {12, -12}, {30, -6}, {34, 10}, {22, 22}, {8, 18}}, {10, 11, 13, 13, 12, 9, 3}, INK)
    .poly({{8, 14}, {2, 24}, {14, 22}}, INK);
  dome(c, mask, brass, 6, {.grain = .25, .seed = 2});
  c.disc(-24, 0, 9, brass[1]).disc(-24, 0, 7.5, brass[3]).disc(-24, 0, 3.6, INK);
  for (int i = 0; i < 5; i++) c.rect(-12 + 5 * i, -2 - i * 2, 2, 2, brass[0]);
  return c.line({14, -15}, {28, -10}, "#fff6d0", 2).disc(20, -6, 3, INK).disc(20, -6, 1.8, GLOW).outline(INK);
}

void lies(Pen &p) { // slack along the slope
  Pen still = p;
  still.faces = 1;
  // The floor is looked for in the room, while the links are placed in the pen's own frame. So x
  // is turned by p.dir first, or a chain that lies the other way would take its heights from the
  // wrong side of the slope.
  auto ground = [&](double x) { return floor_y(p.home + Vec2{x * p.dir, -60}, 160, p.home.y) - p.home.y; };
  auto link = [&](int i) { return Vec2{(i - 13) * 19., ground((i - 13) * 19.) - 5 - 3 * std::sin(1.3 * i)}; };
  // Each link turns toward the next. The last one asks for link(26), which is fine because link is
  // a formula and not a list; the hook hangs on that same point.
  for (int i = 0; i < LINKS; i++)
    still.blit("fusee_link", {i % 2, 0}, paint_link, link(i), angle(link(i + 1) - link(i)));
  still.blit("fusee_hook", {}, paint_hook, link(LINKS) + Vec2{10, -8});
}

// Only the hook is steered: fight() sets a velocity, slide() moves pos, and the new pos goes into
// _trail. link() reads the places of all links back out of that trail, and the hit parts, the
// rivets, the death and the drawing all ask link(), so they agree on where the chain is.
struct FuseeChain : Boss {
  Trail _trail;
  std::vector<HitPart *> _links;
  bool _laid = false;
  // _phase serves two states: in "weave" it is the clock of the swing, in "coil" the angle round
  // _centre. _lay is the time for which the links still do no harm, and _falls the time since it
  // began to die.
  double _phase = 0, _radius = 0, _glow = 0, _top = 0, _lay = 0, _falls = 0;
  Vec2 _centre, _to, _way{1, 0};
  HitPart *_bend = nullptr; // of the hook, before its ring

  void step(double delta) override { // it lies there before anybody comes
    // Runs once, before Boss::step, so the links have a trail to lie on from the first step.
    // Points are pushed from the far end (286 px to the left) up to pos, because the newest point
    // has to be the hook's. They slope down 4 px each until they reach the floor.
    if (!_laid) {
      double floor = measure(pos).floor - 8 - pos.y;
      for (int i = LINKS; i >= 0; i--) _trail.push(pos + Vec2{-11. * i, min(4. * i, floor)});
      _laid = true;
    }
    Boss::step(delta);
  }
  bool begin() override {
    _top = max(pos.y - CLIMBS, arena.roof + 30);
    // The callback returns true for every blow, so a link shields nothing. The hook's bend gets a
    // part of its own to widen the target, with touch 0 so that it adds no harm.
    for (int i = 0; i < LINKS; i++) _links.push_back(&part(9, [](const Impact &) { return true; }));
    _bend = &part(18), _bend->touch = 0;
    return true;
  }
  double heading() const { // slack it hangs down, until it lies on the ground
    if (!in("slack")) return angle(_way);
    return on_floor ? (_way.x < 0 ? PI : 0) : PI / 2 + .2 * std::sin(3 * _t);
  }
  Vec2 link(int i) const {
    Vec2 at = _trail.place(GAP * (i + 1));
    // In death each link starts to fall .04 s after the one before it. After .5 s link 0 has
    // dropped 500 * .25 = 125 px, link 5 has dropped 45, and link 13 still hangs. The inner max
    // keeps a link that is already below the floor line from being lifted up to it.
    if (_falls > 0) at.y = min(at.y + 500 * std::pow(max(_falls - .04 * i, 0), 2), max(at.y, arena.floor - 8));
    return at;
  }
  void fight() override {
    announce();
    ease(_glow, in("coil", "draw"), 2);
    // With nobody there this is zero, which counts as passing in "weave": it then flies straight
    // on for as long as it moves.
    Vec2 to = foe ? foe.pos - Vec2{0, 10} - pos : Vec2{};
    switch (_state) {
    case "wake"_s:
      velocity = toward(velocity, {0, -60}, 200 * dt);
      then("weave", 2);
      break;
    case "weave"_s: {
      _phase += 2.4 * dt;
      bool passes = to.length() < PASSES && velocity.length() > STOPPED; // whoever steps aside as it comes is past it
      // The swing turns its course up to .9 rad, about 52 degrees, to either side of him, once
      // over and back in 2.6 s. Out of sight it flies at 330 to catch up.
      Vec2 way = passes ? unit(velocity) : unit(to).turned(.9 * std::sin(_phase));
      velocity = toward(velocity, way * (in_sight() ? hurt ? 230 : 190 : 330) * rage, 420 * dt);
      // choose() may already have changed the state, hence the second test. The circle is fixed
      // round where he stands now, and _phase starts at the hook's own angle so that it enters the
      // circle from its own side.
      if (in_sight() && choose("weave", .5) && in("coil"))
        _centre = foe.pos - Vec2{0, 20}, _radius = 190, _phase = angle(pos - _centre);
      break;
    }
    case "coil"_s: {
      // At rage 1 the circle shrinks from 190 to 70 px in (190 - 70) / 40 = 3 s.
      _phase += 2.6 * rage * dt, _radius = max(_radius - 40 * rage * dt, 70);
      // Starting from zero, toward() only caps the length: the pull to the moving point on the
      // circle is cut at 620 px/s. At rage 1 that point begins at 190 * 2.6 = 494 px/s, so the
      // hook can keep up.
      velocity = toward(Vec2{}, (_centre + polar(_phase, _radius) - pos) * 15, 620);
      then("weave", 1.2);
      break;
    }
    case "rattle"_s:
      velocity = toward(velocity, {}, 600 * dt);
      if (!up()) break;
      for (int i = 0; i < 5; i++)
        if (Vec2 from = link(int(rnd.whole(0, LINKS - 1))); true) fire(from, aim(from, foe.pos) * 170, RIVET);
      _set_state("weave", .6);
      break;
    case "draw"_s:
      velocity = toward(velocity, -unit(to) * 80, 600 * dt);
      // The goal is taken once, at the moment of the lash, and isn't corrected in flight; that is
      // what lets him step out of its way.
      if (up() && foe) _to = foe.pos, velocity = aim(pos, _to) * 720, _set_state("lash", 1, {"dash", 0, .5});
      break;
    case "lash"_s:
      // _state_time runs down from 1, so floor, walls and ceiling end the lash only after its
      // first .15 s. Without that delay a lash begun while touching the floor would end at once.
      if (distance(pos, _to) > 30 && !up() && !(_state_time < .85 && (on_floor || on_wall || on_ceiling))) break;
      velocity = {};
      play({.snd = {{"impact", 0, .6}}, .dust = {12, 140, 0, PALE}, .kick = .3}, pos);
      _set_state("slack", hurt ? 1.4 : 1.8);
      break;
    case "slack"_s:
      velocity = toward(velocity, {0, 120}, 400 * dt);
      then("weave", 1);
      break;
    default: lost();
    }
    if (pos.y < _top && velocity.y < 0) velocity.y *= -.5;
    // Below STOPPED the old direction stays, so the hook doesn't swing about when it is held
    // against a wall or has hardly any speed left.
    if (velocity.length() > STOPPED) _way = unit(toward(_way, unit(velocity), 8 * dt));
    slide();
    _trail.push(pos, GAP / 4);
    spare(in("slack")); // it lies there, and can be struck from near by
    // Held at its full value through "wake" and "slack", then counted down. The links therefore
    // stay harmless for 1.3 s after it has begun to weave again.
    _lay = in("wake", "slack") ? LIES_ON : max(_lay - dt, 0);
    // The parts are placed after slide() and the push, so that they match the place drawn in this
    // step.
    _bend->put(pos + polar(heading(), 26));
    for (int i = 0; i < LINKS; i++) {
      _links[size_t(i)]->put(link(i), !in("wake"));
      _links[size_t(i)]->touch = _lay > 0 ? 0 : contact_damage;
    }
  }
  void _death_shudder(double k) override { // link after link comes down
    Boss::_death_shudder(k), _falls += dt, ease(_glow, 0, 2);
    _way = unit(toward(_way, {_way.x < 0 ? -1. : 1., 0}, 3 * dt));
    if (arena.floor > 0) ease(_death_origin.y, arena.floor - 16, 240);
    if (k >= 1) _last_sprite = {}; // it stays whole
  }
  void _death_blast() override {
    for (int i = 0; i < LINKS; i += 2) explosion(link(i), rnd.real(10, 20), i % 6 ? PALE : GLOW);
    direction = pos.x < link(LINKS - 1).x ? -1 : 1; // its hook stays where it fell, or as near as the wall lets it
    // The remains draw the hook 13 * 19 + 10 = 257 px out from their middle. Moving the middle
    // back by 266 leaves it within about 10 px of where it fell, and the margin of 320 keeps the
    // whole chain inside the walls.
    if (arena.floor > 0) pos.x = arena.in(pos.x - 266 * direction, 320);
  }

  void _draw_body(Pen &p) override {
    if (!_laid) return;
    Pen still = p;
    still.dir = still.faces = 1;
    if (in("coil") && !_dying) p.room().ring(_centre, _radius, fade(GLOW, .3), 2);
    int hot = int(2 * _glow + .5);
    // From the tail forward, so that each link overlaps the one behind it and the hook comes last,
    // on top. Two links on the same point have no direction between them and get angle 0.
    for (int i = LINKS; i-- > 0;) {
      Vec2 at = link(i), way = (i ? link(i - 1) : pos) - at;
      if (hot > 1) still.halo(at - pos, 15, fade(GLOW, .25));
      still.blit("fusee_link", {i % 2, hot}, paint_link, at - pos, way == Vec2{} ? 0 : angle(way));
    }
    double a = heading();
    if (_glow > 0) still.halo({}, 30 + 10 * _glow, fade(GLOW, .4 * _glow));
    still.blit("fusee_hook", {}, paint_hook, polar(a, 8), a);
    if (in("slack")) draw_daze(p, {0, -38});
  }
};
const Rows<BossRow> here{boss<FuseeChain>(SHEET)};
} // namespace
