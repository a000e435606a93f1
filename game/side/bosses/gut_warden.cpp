// The Gut Warden: a worm that circles the heart of a leviathan. It lunges, spits, and coils up to fire from every ring;
// only charged shots pass its rings, the head is soft.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/room/level.hpp"

namespace {
// Draws and runs a worm whose head moves freely while its rings follow the path it has taken,
// together with the beating heart it circles. fight() steers the head by state, keeps it inside
// the measured arena, pushes its place onto _trail and then sets the hit parts from that trail, in
// this order, so the rings match the head's latest move. circle is the hub: next_attack() leads
// from there to rear and lunge, to spit or to coil, and each finds its way back. The heart is a
// node of its own, which outlasts the warden and is put back, racing, on a later visit.
constexpr Color FLESH = "#8a5a9a", GLOW = "#e080c0";
constexpr int SEGMENTS = 13;
constexpr double SPACING = 25, HEART_UP = 232;
// DRIP and GOB fall as they fly, while PULSE is given no fall and goes straight out from the
// rings.
const ShotSpec DRIP{.lifetime = 2.4, .color = GLOW, .radius = 4, .fall = 650},
  GOB{.lifetime = 2.4, .color = "#f0a0d0", .accent = FLESH, .radius = 6, .fall = 650},
  PULSE{.lifetime = 2.6, .color = GLOW, .radius = 6};

const Sheet SHEET{.key = "gut_warden",
  .boss_name = "Gut Warden",
  .max_hp = 50,
  .size = {56, 48},
  .color = FLESH,
  .burst_color = GLOW,
  .death_line = "The warden lets go of the heart and goes limp. The leviathan's heartbeat starts to quicken.",
  .flies = true,
  .room = {26, 19},
  .start = {"wake", 1.8},
  .tells = {{"rear", .75}, {"spit", .55}, {"coil", 1.1}},
  .wilt = {.6, .5, .58},
  .probe = {.up = 1200},
  .slides = false,
  .stays = 1};

// Half the width of a ring: 21 behind the head, 15.5 in the middle and 10 at the tail. Hit parts,
// pictures and the resting height on the ground all use it, so they agree.
double girth(int i) { return mix(21, 10, i / double(SEGMENTS - 1)); }

// All look to the right, as seen from above.
Canvas paint_ring(const int *k) { // half its width; whether it glows; whether it is the tail
  double r = k[0];
  Ramp skin = material_ramp(FLESH);
  // The canvas has 20 to the left of the ring's edge, as the tail's point reaches 17 beyond it.
  Canvas c(int(2 * r) + 34, int(2 * r) + 14, {int(r) + 20, int(r) + 7}),
    mask(int(2 * r) + 34, int(2 * r) + 14, {int(r) + 20, int(r) + 7});
  if (k[2]) c.poly({{-r + 2, -4}, {-r - 17, 0}, {-r + 2, 4}}, skin[3]).line({-r, -1}, {-r - 14, 0}, skin[5]);
  mask.oval({0, 0}, {.86 * r, r}, INK);
  dome(c, mask, skin, .6 * r, {.grain = .35, .seed = k[0]});
  // Two creases, bent back towards the edges by .3 * y * y / r: for r = 20 that is 6 at the rim
  // and nothing in the middle.
  for (int y = int(-r); y <= r; y++)
    for (double at : {.42, -.25})
      if (int x = int(at * r - .3 * y * y / r); c.filled(x, y)) c.set_px(x, y, skin[1]).set_px(x - 1, y, skin[5]);
  for (int s : {-1, 1}) {
    c.disc(0, int(.55 * s * r), max(2, .2 * r), skin[0])
      .disc(0, int(.55 * s * r), max(1, .15 * r), k[1] ? GLOW : darken(GLOW, .35));
    if (k[1]) c.rect(0, int(.55 * s * r), 1, 1, "#fff0f8");
  }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // its mouth, 0 to 2
  int m = k[0];
  Ramp skin = material_ramp(FLESH), lips = hue_ramp(darken(GLOW, .15), 6), bone = hue_ramp("#f0e0d0", 4);
  Canvas c(100, 84, {46, 42}), mask(100, 84, {46, 42});
  for (int i = 0; i < 3; i++) // spines
    for (int s : {-1, 1}) {
      Vec2 root{-2. - 10 * i, 18. * s};
      c.poly({root + Vec2{5, 0}, root + Vec2{-4, 0}, root + Vec2{-8, 12. * s}}, skin[3])
        .line(root, root + Vec2{-8, 12. * s}, skin[5]);
    }
  mask.oval({-6, 0}, {30, 23}, INK);
  dome(c, mask, skin, 15, {.grain = .35, .seed = 6});
  for (int x0 : {-25, -14, -2})
    for (int y = -22; y <= 22; y++)
      if (int x = x0 - y * y / 60; c.filled(x, y)) c.set_px(x, y, skin[0]).set_px(x + 1, y, skin[5]);
  // Lips, throat and teeth all widen with m, so the teeth stay on the rim of the mouth in all
  // three pictures.
  fill_ball(c, {20, 0}, {8. + m, 13. + 3 * m}, lips, .05);
  fill_ball(c, {22, 0}, {4 + 1.6 * m, 7 + 3.5 * m}, {"#1c0410", "#3a0a22", "#5a1434"}, -.1);
  if (m) c.disc(22, 0, 1 + m, GLOW);
  for (int i = 0; i < 14; i++) {
    double a = i * TAU / 14;
    Vec2 rim = Vec2{21, 0} + Vec2{std::cos(a) * (5 + 1.6 * m), std::sin(a) * (8 + 3.5 * m)};
    c.line(rim, mix(rim, {21, 0}, .4), bone[3], 2);
  }
  for (int s : {-1, 1}) c.disc(6, 14 * s, 4, "#2a0818").disc(6, 14 * s, 2.6, GLOW).rect(6, 14 * s - 2, 2, 2, "#fff0f8");
  return c.outline(INK);
}
Canvas paint_heart(const int *k) { // how far it contracts, 0 to 2; whether it races
  // w is 0, 2.5 or 5, and the chambers and the body of the heart are drawn larger by it, so the
  // three pictures make the beat.
  double w = 2.5 * k[0];
  Ramp meat = material_ramp(k[1] ? Color("#b23a58") : Color("#8e2844")), tube = material_ramp("#a8506a"),
       fat = hue_ramp("#e0c0a0", 4);
  Color vein = k[0] ? k[0] > 1 ? lighten(GLOW, .2) : darken(GLOW, .15) : darken(GLOW, .45);
  Canvas c(190, 184, {95, 92});
  // Each piece is shaded and outlined on a canvas of its own before it is laid on the others.
  // Drawn straight onto c, the pieces would run together without dark edges between them.
  auto solid = [&](auto shape, const Ramp &ramp, double round, int seed) {
    Canvas mask(190, 184, {95, 92}), part(190, 184);
    shape(mask);
    dome(part, mask, ramp, round, {.grain = .3, .seed = seed});
    c.put(part.outline("#2a0614"), -95, -92);
  };
  for (auto [from, to, r] : {std::tuple{Vec2{8, -34}, Vec2{14, -72}, 12.}, {Vec2{-12, -36}, Vec2{-24, -68}, 10.},
         {Vec2{28, -28}, Vec2{50, -54}, 8.}}) {
    solid([&](Canvas &m) { m.limb({from, to}, {2 * r + 4, 2 * r}, INK); }, tube, r, 1);
    c.oval(to, {r * .9, r * .5}, tube[5]).oval(to, {r * .6, r * .32}, "#2a0614");
  }
  solid([&](Canvas &m) { m.oval({-30, -24}, {29 + w / 2, 24 + w / 2}, INK); }, meat, 14, 2);
  solid([&](Canvas &m) { m.oval({36, -16}, {25 + w / 2, 21 + w / 2}, INK); }, meat, 12, 3);
  solid([&](Canvas &m) { m.limb({{-4, 4}, {6, 26}, {18, 58}}, {92 + 2 * w, 82 + 2 * w, 34 + w}, INK); }, meat, 26, 4);
  // A ragged band of fat: the chance of a pixel falls from .8 in the top row to .15 in the sixth.
  // The 90 keeps the index from going negative, since x starts at -46.
  for (int x = -46; x < 50; x++)
    for (int i = 0, y = int(-14 + 4 * std::sin(.11 * x)); i < 6; i++)
      if (c.filled(x, y + i) && PIX::noise(x, i, 9) < .8 - .13 * i)
        c.set_px(x, y + i, fat[size_t((i + x + 90) % 3 + 1)]);
  // The last three vessels start at points of the first one, such as {6, 14}, so that they branch
  // off it.
  Vec2 forks[][4] = {{{16, -8}, {6, 14}, {10, 36}, {4, 62}}, {{-20, -6}, {-26, 10}, {-18, 28}, {-22, 40}},
    {{34, 4}, {36, 18}, {26, 34}, {28, 48}}, {{6, 14}, {-6, 24}, {-8, 38}, {-2, 50}},
    {{10, 36}, {20, 44}, {18, 56}, {20, 66}}};
  for (auto &way : forks)
    for (int i = 0; i < 3; i++)
      c.line(way[i] + Vec2{1, 1}, way[i + 1] + Vec2{1, 1}, meat[1], 3)
        .line(way[i], way[i + 1], vein, 3 - i > 1 ? 2 : 1);
  return c.outline(INK);
}

// It hangs in the room by its vessels, and goes on beating when the warden has fallen.
struct Heart : Node {
  bool races = false;
  // Where the vessels meet rock, measured from the heart. They are found once on entering, and a
  // ray that meets nothing leaves no vessel.
  std::vector<Vec2> ends;
  double _t = 0;
  PFX::Light *_glow = nullptr;
  void enter() override {
    z = -1;
    _glow = &PFX::light(*this, 110, GLOW, .5);
    for (Vec2 to : {Vec2{-260, -600}, {300, -600}, {-2000, -80}, {2000, -40}})
      if (auto rock = ray(pos, pos + to, 1, {.one_way = false})) ends.push_back(rock->at - pos);
  }
  // A double beat in each 1.6 of _t: 2 up to .12, 1 up to .3, a short rest, 1 again from .36 to
  // .48, then 0. When it races, _t runs 1.7 times as fast and a beat takes about .94 seconds.
  int beat() const {
    double t = mod(_t, 1.6);
    return t < .12 ? 2 : t < .3 || (t > .36 && t < .48) ? 1 : 0;
  }
  void step(double dt) override {
    _t += (races ? 1.7 : 1) * dt;
    double k = .3 + .25 * beat();
    _glow->tint = {k, .6 * k, .8 * k};
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    for (Vec2 end : ends) {
      std::vector<Vec2> way;
      // The middle is pulled down more on longer vessels, so they hang slack. One of length 500 is
      // pulled by 100, which makes the curve sag 50 at its middle.
      Vec2 bend = end / 2 + Vec2{0, 40 + .12 * end.length()};
      for (int i = 0; i <= 14; i++) way.push_back(mix(mix(Vec2{}, bend, i / 14.), mix(bend, end, i / 14.), i / 14.));
      double w = 17 + beat();
      p.limb(way, w + 4, 12, "#1a0610").limb(way, w, 8, "#5a1630");
      for (Vec2 &at : way) at += {-1, -4};
      p.limb(way, w / 3, 2, "#8e3450");
    }
    p.halo({}, 110 + 8 * beat(), fade(GLOW, .1 + .05 * beat())).blit("warden_heart", {beat(), races}, paint_heart);
  }
};

struct GutWarden : Boss {
  Trail _trail;
  std::vector<HitPart *> _rings;
  Ref<Heart> _heart;
  Vec2 _centre, _orbit_r, _to, _way{0, -1};
  // _orbit is the angle on the way round, and PI / 2 is straight below the heart, where it lies at
  // first. _next and _drip are the waits before the next volley and the next drop.
  double _orbit = PI / 2, _gape = 0, _glow = 0, _next = 0, _drip = 1;
  int _spin = 1, _volleys = 0;

  void settle() override { // the heart is there before anybody comes
    // With mask at 0 walls do not hold it, so inside() has to keep it in the room.
    mask = 0, _centre = pos - Vec2{0, HEART_UP};
    later(*this, [this] { _heart = lasting<Heart>(*parent(), _centre); });
  }
  bool begin() override {
    arena = measure(_centre, {.up = 1200});
    // The orbit leaves room to the walls and the roof but never shrinks to nothing. In an arena
    // 600 wide it is 300 - 90 = 210 to each side.
    _orbit_r = {max(min(300, (arena.right - arena.left) / 2 - 90), 60), max(min(150, _centre.y - arena.roof - 70), 40)};
    int back = foe.pos.x > pos.x ? -1 : 1; // it lies on the ground behind its head, and up the wall
    double room = abs(arena.in(pos.x + 400 * back, 24) - pos.x);
    // Fills the trail from the far end to the head, so the rings have places before it has moved.
    // It is 89 * 4 = 356 long, enough for the last ring at 13 * 25 = 325. What does not fit on the
    // ground goes up the wall: with room = 200, the end is 156 high.
    for (double i = 90; i-- > 0;) _trail.push(pos + Vec2{back * min(4 * i, room), -max(4 * i - room, 0)});
    for (int i = 0; i < SEGMENTS; i++)
      _rings.push_back(&part(girth(i), [this](const Impact &hit) { return strike_ring(hit); }));
    return true;
  }
  // Both corners are brought into sight and into the arena, so the ellipse may be smaller than
  // _orbit_r and moves with the view. Ask for it anew rather than keep it.
  Rect orbit() const { // round the heart, or as near to it as he sees
    Vec2 hub = into_sight(_centre, 100), a = inside(into_sight(hub - _orbit_r));
    return {a, inside(into_sight(hub + _orbit_r)) - a};
  }
  Vec2 on_orbit(double k = 1) const { return orbit().centre() + polar(_orbit) * orbit().size() / 2 * k; }
  // The wanted speed is 4 times the distance, up to the limit, so it slows down near the goal: at
  // a limit of 260 from 65 away. The change of speed is limited too, which makes the turns round.
  void seek(Vec2 to, double speed) {
    Vec2 want = (to - pos) * 4;
    velocity = toward(velocity, toward(Vec2{}, want, speed), 1400 * dt);
  }
  Vec2 dripping() const { // from the ring right above him, if there is one
    int at = int(rnd.whole(0, SEGMENTS - 1));
    // A ring counts only within 40 of him sideways, and a nearer one replaces it. If there is
    // none, the ring picked at random stays.
    for (int i = 0; i < SEGMENTS; i++)
      if (abs(ring(i).x - foe.pos.x) < min(abs(ring(at).x - foe.pos.x), 40)) at = i;
    return ring(at);
  }
  Vec2 ring(int i) const { return _trail.place(SPACING * (i + 1)); }

  void fight() override {
    announce();
    Vec2 prey = foe ? foe.pos : _centre + Vec2{0, 200};
    ease(_gape, in("rear", "lunge", "spit"), 5);
    switch (_state) {
    case "wake"_s:
      seek(on_orbit(), 260);
      then("circle", 1.6);
      break;
    case "circle"_s:
      _orbit += .95 * rage * _spin * dt;
      seek(on_orbit(), 380 * rage);
      if (due(_drip, dt, hurt ? .38 : .55)) fire(dripping() + Vec2{0, 10}, {rnd.real(-30, 30), 30}, DRIP);
      if (up() && in_sight()) next_attack();
      break;
    case "rear"_s: // it backs off
      velocity = toward(velocity, aim(prey, pos) * 70, 600 * dt);
      _way = toward(_way, aim(pos, prey), 6 * dt);
      if (!then("lunge", .9, {"impact", -6, .6})) break;
      // The goal is fixed as the lunge begins, 90 beyond him, so the worm goes through where he
      // was and does not follow him.
      _to = inside(prey + aim(pos, prey) * 90);
      break;
    case "lunge"_s:
      velocity = aim(pos, _to) * (620 * rage);
      // It ends close to the goal or when its time is up, so a goal it cannot reach does not keep
      // it lunging.
      if (distance(pos, _to) > 24 && !up()) break;
      velocity = velocity * .15;
      _set_state("stuck", .75, {"impact", -4, .5});
      break;
    case "stuck"_s:
      velocity = toward(velocity, {}, 500 * dt);
      then("recover", 1.1);
      break;
    case "recover"_s: {
      Vec2 off = pos - orbit().centre();
      // Turns its place back into the angle that on_orbit() uses. The sides are multiplied in
      // because the orbit is an ellipse: with w = 600 and h = 300, an offset of {300, 150} gives
      // 45 degrees, where the plain angle would be 27.
      _orbit = std::atan2(off.y * orbit().w, off.x * orbit().h);
      seek(on_orbit(), 300);
      if (up() || distance(pos, on_orbit()) < 20) _set_state("circle", 1.4);
      break;
    }
    case "spit"_s:
      velocity = toward(velocity, {}, 900 * dt);
      _way = toward(_way, aim(pos, prey), 6 * dt);
      // After the warning a volley comes every .32 seconds, sooner with rage. With _volleys = 2 it
      // spits at 1 and at 0, and at -1 it goes back to circle, so one more pause follows the last
      // volley.
      if (!up() || (_next -= dt * rage) > 0) break;
      _next = .32;
      if (--_volleys < 0)
        _set_state("circle", 1.8);
      else
        spit(prey);
      break;
    case "coil"_s:
      ease(_glow, 1, 1.3);
      _orbit += 2 * _spin * dt;
      // Drawn in to .62 of the orbit and going round faster, the rings close up around the heart
      // before pulse() fires.
      seek(on_orbit(.62), 520);
      if (up()) pulse(), _set_state("circle", 2);
      break;
    default: lost();
    }
    pos = inside(pos + velocity * dt);
    // In rear and spit the head is turned towards him above, so it must not follow the movement,
    // which in rear goes backwards. Below a speed of 30 it keeps its last direction.
    if (velocity.length() > 30 && !in("rear", "spit")) _way = unit(toward(_way, unit(velocity), 10 * dt));
    _trail.push(pos, 2);
    for (int i = 0; i < SEGMENTS; i++) _rings[size_t(i)]->put(ring(i));
  }
  Vec2 inside(Vec2 at) const { return {arena.in(at.x, 34), clamp(at.y, arena.roof + 30, arena.floor - 24)}; }

  void next_attack() {
    _next = 0;
    switch (State(any({{"lunge"}, {"spit"}, {"coil"}}))) {
    case "lunge"_s: _set_state("rear", .75, {"hiss", -2, .5}); break;
    case "spit"_s: _volleys = hurt ? 3 : 2, _set_state("spit", .55, {"splash", -6, .5}); break;
    default: _set_state("coil", 1.1, {"charge_up", -4, .6});
    }
    if (rnd.chance(.35)) _spin = -_spin;
  }
  void spit(Vec2 prey) {
    for (int i : {-1, 0, 1}) lob(pos + _way * 28, prey + Vec2{70. * i, 0}, .85, GOB);
    play({.snd = {{"blaster", -6, .55}}}, pos);
  }
  void pulse() { // from its rings, outward
    _glow = 0;
    // Each shot leaves along the line from the orbit's centre through its ring. Unhurt, every
    // other ring fires, 7 in all; when hurt, all 13 do.
    for (int i = 0; i < SEGMENTS; i += hurt ? 1 : 2) fire(ring(i), aim(orbit().centre(), ring(i)) * 200, PULSE);
    play({.snd = {{"impact", -2, .8}}, .kick = .15}, pos);
  }
  // An uncharged hit is turned away with a plink and does no damage. A charged one does half, so 4
  // takes 2 from the warden, not from the ring.
  bool strike_ring(const Impact &hit) {
    if (!hit.charged) {
      play({.snd = {{"plink"}}, .boom = {5, Color{}}}, hit.at);
      if (hit.ricochet) hit.ricochet();
      return false;
    }
    if (Shot *s = hit.shot.get()) { // once, however many rings it passes
      // The shot keeps a list of whom it has hit. The warden's own id goes in, not the ring's, so
      // a shot through five rings is paid for once.
      if (s->struck(*this)) return true;
      s->_hit.push_back(id);
    }
    play({.sparks = {5, 120, 70, GLOW}}, hit.at);
    _damage(.5 * hit.damage);
    return false;
  }
  void _death_blast() override {
    for (int i = 0; i < SEGMENTS; i += 2) explosion(ring(i), rnd.real(14, 22), i % 4 ? lighten(FLESH, .3) : GLOW);
    // The heart is made by later() and may be missing, so it is looked up before use.
    if (_heart) _heart.get()->races = true;
  }
  // The closing mouth also serves as the clock for going limp: _draw_body() takes 1 - _gape, which
  // is k, as its sag.
  void _death_shudder(double k) override { Boss::_death_shudder(k), _gape = 1 - k; }

  void _draw_body(Pen &p) override {
    Pen still = p;
    // The angles below are already in room terms, so the pen must not mirror them by the way it
    // faces.
    still.dir = still.faces = 1;
    bool lit = _glow > .85 || (_glow > .5 && int(12 * _t) % 2);
    double sag = _dying ? clamp(1 - _gape, 0, 1) : 0;
    auto place = [&](int i) { // as it goes limp it comes to lie on the ground, not in it
      Vec2 at = ring(i);
      // The sag grows with its square and towards the tail: at half time the last ring is .25 * 74
      // = 18.5 lower, the first 3.5. The min stops each at its own thickness above the floor.
      return Vec2{at.x, min(at.y + sag * sag * (14 + 5 * i), arena.floor - girth(i))} - pos;
    };
    // From tail to head, so that each ring overlaps the one behind it. Before begin() has made the
    // rings the trail is empty, and just the head is drawn.
    for (int i = SEGMENTS; i-- > 0 && !_rings.empty();) {
      Vec2 at = place(i), way = (i ? place(i - 1) : Vec2{}) - at;
      if (lit) still.halo(at, 1.7 * girth(i), fade(GLOW, .25));
      // The width is rounded because pictures are keyed by whole numbers; 15.5 becomes 16.
      still.blit("warden_ring", {int(std::lround(girth(i))), lit, i == SEGMENTS - 1}, paint_ring, at, angle(way));
    }
    still.blit("gut_warden", {int(std::lround(2 * _gape))}, paint_head, {}, angle(_way));
  }
};
const Rows<BossRow> here{boss<GutWarden>(SHEET)};
const Rows<AfterBoss> heart{{"heart", 6, NEXT_VISIT, [](Level &l, const BossMark &m) {
                               if (m.id != SHEET.key) return;
                               // Uses the same HEART_UP as settle(), so the heart hangs where it
                               // did. at is copied into the lambda, as the mark may be gone by the
                               // time it runs.
                               later(l, [&l, at = m.at - Vec2{0, HEART_UP}] { lasting<Heart>(l, at).races = true; });
                             }}};
} // namespace
