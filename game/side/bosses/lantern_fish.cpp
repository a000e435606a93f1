// The Lantern-fish: an angler in a pool full of buoys. It lunges, out of the water if need be, and sprays light from
// its lure. It can't abide a bell: whatever buoy rings, it rams, and hangs there stunned.
#include "game/fx/particles.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/swimmer.hpp"

namespace {
constexpr Color SKIN = "#2a2620", HIDE = "#433c32", BELLY = "#5a4a3a", TOOTH = "#e8e0c8", LURE = "#c8ffe8",
                GLOW = "#80ffd0";
const ShotSpec DROP{.lifetime = 2.4, .color = GLOW, .radius = 6, .fall = 200};

const Sheet SHEET{.key = "lantern_fish",
  .boss_name = "The Lantern-fish",
  .max_hp = 280,
  .size = {110, 60},
  .color = SKIN,
  .burst_color = GLOW,
  .death_line =
    "The Lantern-fish sinks, and its lure goes dark a little after it. Far down, something else puts one up.",
  .flies = true,
  .machine = "buoys",
  .start = {"lurk", 2.5},
  .head = {44, 6},
  .tells = {{"gape", .7}, {"spray", .8}},
  .opens = {{"stunned", 2, true}},
  .open_spark = GLOW,
  .blast = {8, {}, {10, 16}, BELLY, GLOW, {100, 48}}};

Canvas paint_body(const int *k) { // how wide it gapes, 0 to 4; whether its tail beats up
  // Painted facing left, with the head at negative x, while at() and _draw_body() count x forward.
  // The gape comes in quarters: stunned holds _gape at .6, which rounds to k[0] = 2 and gives g =
  // .5.
  double g = k[0] / 4., t = k[1] ? -6 : 6;
  Clay c(196, 140, {98, 66});
  // The two points at x = 44 don't move with t, so the tail swings from where it joins the body.
  c.part(
    {{44, -6}, {64, -14 + t}, {84, -26 + t}, {76, -2 + t}, {86, 22 + t}, {62, 14 + t}, {44, 10}}, darken(HIDE, .2), 6);
  for (int i = 0; i < 4; i++) c.line({58, -4. + 4 * i + .5 * t}, {80, -16. + 11 * i + t}, darken(HIDE, .5));
  c.part({{6, -28}, {24, -42}, {42, -34}, {40, -18}}, darken(HIDE, .2), 5);
  // Painted before both jaws, which cover its edges. As g comes in quarters, this leaves out the
  // closed mouth only.
  if (g > .1)
    c.poly({{-6, 2}, {-58, -6 - 8 * g}, {-60, 6 + 30 * g}, {-8, 22}}, "#3a0a0a")
      .poly({{-6, 4}, {-40, 2}, {-40, 10 + 18 * g}, {-8, 18}}, "#1a0404");
  // The lower jaw does most of the opening: its tip drops by 30 at full gape, while the snout in
  // the next part rises by 8.
  c.part({{2, 6}, {-22, 12 + 16 * g}, {-50, 8 + 28 * g}, {-62, 4 + 30 * g}, {-62, 12 + 31 * g}, {-46, 20 + 29 * g},
           {-16, 32 + 12 * g}, {8, 30}},
    darken(HIDE, .08), 9);
  c.part({{50, -2}, {36, -20}, {8, -31}, {-18, -28}, {-40, -18}, {-60, -7 - 8 * g}, {-60, 0 - 8 * g}, {-34, 2 - 3 * g},
           {-10, 6}, {-4, 20}, {12, 31}, {36, 20}, {50, 8}},
    HIDE, 18);
  c.hair(70, {5, 1}, darken(SKIN, .2), lighten(HIDE, .16), {0, -30, 60, 60})
    .spots(16, 3, BELLY, {-10, -26, 60, 40})
    .spots(9, 1.6, GLOW, {-10, -20, 60, 44});
  for (int i = 0; i < 8; i++) { // long teeth, like needles
    // The teeth follow the jaws, the front ones furthest. At g = 1 the first has its roots at -7
    // and 37, the last at 0 and about 14.4, near the hinge.
    double x = -56 + 6.4 * i, up = 1 - 8 * g * (1 - i / 8.), low = 8 + 29 * g * (1 - i / 9.), l = i % 2 ? 13 : 8;
    c.line({x, up}, {x + 2, up + l}, INK, 4).line({x, up}, {x + 2, up + l}, TOOTH, 2);
    c.line({x + 2, low}, {x + 3, low - l}, INK, 4).line({x + 2, low}, {x + 3, low - l}, TOOTH, 2);
  }
  c.line({-38, -20}, {-16, -20}, SKIN, 3)
    .disc(-26, -14, 7, INK)
    .disc(-26, -14, 5.4, "#c8c8a0")
    .disc(-28, -14, 2, INK)
    .dot({-29, -16}, Color{});
  for (int i = 0; i < 3; i++)
    c.line({10. + 6 * i, -6}, {7. + 6 * i, 10}, SKIN, 2)
      .line({12. + 6 * i, -6}, {9. + 6 * i, 9}, lighten(HIDE, .2)); // gills
  return c.outline(INK);
}

// fight() runs the states: lurk leads to gape and lunge, or to spray, and both come back to lurk.
// A ringing buoy draws it from lurk or spray into for_buoy, where ram() ends in stunned or gives
// up. Under water each state steers it; above the surface gravity is switched on, so a lunge
// becomes a leap. fight() sets _gape, _lure and _flare, and _draw_body() turns them into the mouth
// and the light.
struct LanternFish : Swimmer {
  Vec2 _home;
  // _lure is how bright the light is at rest, normally 1. _flare comes on top during a spray.
  double _phase = 0, _gape = 0, _lure = 1, _flare = 0;
  double _over = 0; // where he was as it lunged
  int _lunges = 0;
  Ref<Machine> _buoy;
  bool _wary = false; // after a ram it attacks before another bell can draw it
  HitPart *_jaw = nullptr, *_tail = nullptr;

  LanternFish() { _deep = 144, _open_at = {20, 100}; }
  bool begin() override {
    // Its states rely on the surface and the shores of a sea, so without one it doesn't start.
    if (!sea) return false;
    _home = pos;
    _jaw = &part(18), _tail = &part(20), _jaw->touch = _tail->touch = 0;
    return true;
  }
  // The angle is measured against the way it faces, so it serves both directions. A leap at 300
  // across and 720 up would be 1.18 radians and is held at 1.1, so it never stands upright.
  double tilt() const {
    return in("lunge") ? clamp(std::atan2(velocity.y, abs(velocity.x)), -1.1, 1.1)
      : in("stunned")  ? .25 + .05 * std::sin(5 * _t)
                       : 0;
  }
  // The centre has to be 8 below the surface to count as in the water.
  bool wet() const { return pos.y > line() + 8; }
  Vec2 lure() const { return at(44 + 4 * std::sin(2 * _phase), -58 + 4 * std::sin(3 * _phase)); }
  // Needs a buoy that still exists: ram() tests _buoy before it calls this.
  Vec2 hull() const { return _buoy.get()->body->world_pos() + Vec2{0, 10}; }

  void fight() override {
    announce();
    _phase += dt;
    bool swims = wet();
    // Only these two states give way. A gape or a lunge already begun is carried through before a
    // bell can draw it.
    if (in("lurk", "spray") && !_wary)
      if (Machine *rings = working("buoys", pos)) {
        _buoy = *rings;
        _set_state("for_buoy", 1.4, {"growl", -2, .7});
      }
    // Comes after the buoy test, so a spray broken off by a bell loses its flare in the same
    // frame.
    if (!in("spray")) _flare = 0;
    switch (_state) {
    case "lurk"_s: {
      ease(_gape, 0, 3), ease(_lure, 1, 2);
      Vec2 to = _home + Vec2{240 * std::sin(.6 * _phase), 40 + 30 * std::sin(1.4 * _phase)};
      if (foe) face(), to.x = mix(to.x, foe.pos.x, .6);
      // The limit to the sea follows the pull towards the foe, so one standing ashore can't draw
      // it onto land.
      steer((Vec2{in_sea(to.x, 120), to.y} - pos) * 1.4, 2);
      if (up() && foe) next_attack();
      break;
    }
    case "gape"_s:
      // The light goes down as the mouth opens, which warns of the lunge. Lurk brings it back
      // afterwards.
      _gape = _tell_k(), _lure = 1 - _gape;
      steer({}, 4);
      if (up()) lunge();
      break;
    case "lunge"_s:
      _gape = 1;
      // Under water it keeps its direction and slows towards 300. In the air only the sideways
      // speed is braked, once it has passed _over: with _over 500, pos.x 520 and a speed of 300,
      // the product is negative.
      if (swims)
        steer(unit(velocity) * 300, 1.2);
      else if ((_over - pos.x) * velocity.x < 0) // a leap comes down where he stood
        ease(velocity.x, 0, 3000);
      // A wall ends the lunge, and so does the bottom under water, but neither counts while
      // _state_time is above .85. Dry ground doesn't end it; there it lasts until its time is up.
      if (!up() && (_state_time > .85 || !(on_wall || (on_floor && swims)))) break;
      if (--_lunges > 0 && foe)
        _set_state("gape", .45);
      else
        _wary = false, _set_state("lurk", hurt ? 2 : 2.8);
      break;
    case "spray"_s:
      _flare = _tell_k();
      steer({}, 3);
      if (!then("lurk", hurt ? 2 : 2.6, {"charge_shot", -4, 1.3})) break;
      // Cleared only when an attack is complete, here and after the last lunge of a series.
      _wary = false;
      fan(lure(), {0, -1}, hurt ? 12 : 8, .32, 220, DROP);
      if (foe && !over_sea(foe.pos.x)) { // two leap out at the shore, to wherever he stands
        Vec2 from{foe.pos.x < pos.x ? lo : hi, line() - 8};
        // They are aimed 24 to either side of him. The value from the distance is kept within .8
        // and 2.2: 150 away gives .5 and is raised to .8, 600 away gives 2.
        for (int i : {-1, 1})
          lob(from, foe.pos + Vec2{24. * i, 0}, clamp(distance(from, foe.pos) / 300, .8, 2.2), DROP);
        play({.snd = {{"splash", -6, 1.2}}, .sparks = {10, 160, 60, GLOW}}, from);
      }
      break;
    case "for_buoy"_s: ram(); break;
    case "stunned"_s:
      _gape = .6, _lure = .2 + .2 * std::sin(10 * _phase);
      // Stunned in the water it sinks slowly; caught in the air it drops fast, back towards the
      // surface.
      steer({0, swims ? 30. : 400}, 2);
      then("lurk", 1.2);
      break;
    default: lost();
    }
    spare(in("stunned") || (in("lurk") && !swims)); // ashore it only wants back into the sea
    // Gravity works only out of the water, and more weakly on the way to a buoy, so that it can
    // reach one from a leap.
    uses_gravity = !wet(), gravity = in("for_buoy") ? 900 : 1500;
    // The jaw's hit part drops with the mouth, from 14 to 34 below the centre at full gape, and
    // tilts with the picture.
    Vec2 chin = Vec2{42, 14 + 20 * _gape}.turned(tilt()), fin = Vec2{-70, 4}.turned(tilt());
    _jaw->put(at(chin.x, chin.y)), _tail->put(at(fin.x, fin.y));
  }
  void next_attack() {
    if (!rnd.chance(.6)) return _set_state("spray", .8, {"charge_up", -4, 1.4});
    _lunges = hurt ? 2 : 1;
    _set_state("gape", .7, {"growl", -4, .6});
  }
  void lunge() {
    velocity = aim(pos, foe.pos, {direction, 0}) * 600 * rage;
    // Up is negative, so min() gives a leap at least 720 upward: -300 becomes -720, while -800
    // stays.
    if (foe && foe.pos.y < line()) velocity.y = min(velocity.y, -720); // clear of the water
    if (velocity.x) direction = sign(velocity.x);
    _over = foe ? foe.pos.x : pos.x + 300 * direction;
    _set_state("lunge", 1.1, {"dash", -2, .6});
  }
  void ram() {
    ease(_gape, 1, 3);
    if (!_buoy) return _set_state("lurk", 1.5);
    Vec2 to = hull();
    steer(aim(pos, to) * 640, 5);
    if (abs(velocity.x) > 8) direction = sign(velocity.x);
    double far = distance(pos, to);
    // Touching the buoy's body counts at whatever distance from hull() the centre is.
    bool met = std::any_of(touched.begin(), touched.end(), [&](const Touch &t) { return t.body == _buoy.get()->body; });
    if (far > 60 && !met && !up()) return;
    // Reached without a touch when it is within 60 or its time has run out. Time out at 75 away
    // still counts as a hit; at 120 it gives up, and as _wary stays false the next bell can draw
    // it at once.
    if (far > 90 && !met) return _set_state("lurk", 1.5);
    velocity = aim(to, pos) * 120;
    play({.snd = {{"impact", 0, .6}, {"gong", -2, .7}}, .kick = .25}, pos);
    PFX::sparks(*parent(), at(40, 0), TOOTH, {0, -1}, 12, 160, 120);
    _wary = true;
    _set_state("stunned", 3.2);
  }

  void _draw_body(Pen &p) override {
    Pen q = p.turned({}, tilt());
    q.blit("lantern_fish", {int(std::lround(4 * _gape)), int(_t * (in("lunge", "for_buoy") ? 10 : 4)) % 2}, paint_body,
      {0, 4});
    double flap = 5 * std::sin(4 * _t);
    q.poly({{-8, 12}, {-34, 20 + flap}, {-30, 32 + flap}, {-6, 22}}, INK)
      .poly({{-9, 14}, {-31, 21 + flap}, {-28, 29 + flap}, {-8, 20}}, BELLY); // a fin
    // Turns the world position back into the pen's, where x counts forward. The stalk is drawn
    // with p and not the tilted q, because lure() ignores the tilt and the spray starts from that
    // very point.
    Vec2 light = (lure() - pos) * Vec2{direction, 1}, root{10, -26};
    std::vector<Vec2> stalk;
    for (int i = 0; i <= 8; i++) {
      Vec2 bend = mix(root, light, .5) + Vec2{-14, -18};
      // Mixing twice gives a smooth curve from root to light, pulled towards bend. At i = 4 it is
      // a quarter root, half bend and a quarter light.
      stalk.push_back(mix(mix(root, bend, i / 8.), mix(bend, light, i / 8.), i / 8.));
    }
    p.path(stalk, INK, 6).path(stalk, lighten(HIDE, .1), 3);
    // At full flare this would swing between 1.9 and 3.1 and is cut at 2. The halo uses all of it;
    // the colours below stop at 1, where the mix is complete.
    double b = clamp(_lure + 1.5 * _flare + (_flare > 0 ? .6 * std::sin(30 * _phase) : 0), 0, 2);
    p.halo(light, 14 + 34 * b, fade(GLOW, .25 + .3 * b))
      .disc(light, 8, INK)
      .disc(light, 6.4, mix(SKIN, LURE, min(b, 1)))
      .disc(light - Vec2{2, 2}, 2, fade({}, min(b, 1)));
    if (in("stunned")) draw_daze(p, {10, -52});
  }
};
const Rows<BossRow> here{boss<LanternFish>(SHEET)};
} // namespace
