// The Hafgufa: what looks like an island. It lights its lure and drinks the sea, and him with it; only its open mouth
// is soft. It sends waves and spouts. It dives after whoever leaves it and, once it is hurt, to his other side.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color HIDE = "#3a3238", BELLY = "#8a7a70", GULLET = "#1a0a10", TOOTH = "#e8dcc8", LURE = "#ffe8a0",
                SEA = "#8a3030", SPRAY = "#e8c8c0", KNOB = "#c8c0b0";
// FEET is half the sheet's height of 66, so pos.y + FEET is the water line. Beyond DRINKS the
// drink no longer pulls him.
constexpr double FEET = 33, DRINKS = 900, OFF = 260; // so far from him it comes up
const ShotSpec FOUNTAIN{.lifetime = 2.8, .color = SPRAY, .radius = 6, .fall = 900},
  DROP{.lifetime = 2.2, .color = SPRAY, .radius = 5, .look = "bubble"},
  WAVE{.lifetime = 3.2, .color = SEA, .radius = 14, .look = "wave", .hug = true};

const Sheet SHEET{.key = "hafgufa",
  .boss_name = "The Hafgufa",
  .max_hp = 320,
  .size = {170, 66},
  .color = HIDE,
  .burst_color = SPRAY,
  .death_line = "The island goes down, with its grass and its pale stones, and the red sea lies flat over it.",
  .room = {40, 14},
  .start = {"idle", 2},
  .head = {70, 34},
  .tells = {{"lure", .9}, {"roll", .9}, {"spout", .6}},
  .moves = {{.to = "sound", .wind = 1.2, .first = 0, .again = 16, .cry = {"splash", 3, .4}, .only_hurt = true},
    {.to = "roll", .wind = .9, .first = 9, .again = 9, .hurt = 7, .cry = {"growl", 0, .4}},
    {.to = "spout", .wind = .6, .first = 6, .again = 6.5, .hurt = 5},
    {.to = "lure", .wind = .9, .first = 3, .again = 6, .hurt = 5, .cry = {"charge_up", -4, .5}}},
  .blast = {12, {20, 70}, {12, 22}, SPRAY, SEA}};

// It looks to the left.
Canvas paint_body(const int *k) { // how wide its mouth is open, 0 to 3
  // One step of the mouth is 12 pixels, and the upper jaw does nearly all the moving. At 3, g is
  // 36: the tip of the upper jaw goes from 8 up to -28, while the lower one only sinks from 14 to
  // 24.8.
  double g = 12 * k[0];
  Ramp hide = material_ramp(lighten(HIDE, .08)), belly = material_ramp(BELLY), moss = PIX::ramp_colors("moss");
  Clay c(236, 172, {118, 112});
  if (g > 0)
    c.poly({{-96, 4 - g}, {-40, -10 - g * .3}, {-20, 14}, {-40, 26}, {-92, 16 + g * .3}}, GULLET)
      .poly({{-74, 6 - g * .4}, {-40, 2}, {-36, 16}, {-70, 14 + g * .2}}, "#4a1420");
  c.part({{-98, 14 + g * .3}, {-70, 17 + g * .3}, {-40, 12}, {-20, 30}, {-40, 40}, {-88, 40}, {-100, 28}}, BELLY, 9);
  for (int i = 0; i < 6; i++) c.line({-86. + 10 * i, 24}, {-80. + 10 * i, 38}, belly[1], 2);
  c.part({{-104, 8 - g}, {-100, -12 - g}, {-72, -36 - g * .6}, {-24, -54 - g * .1}, {28, -52}, {72, -34}, {98, 2},
           {106, 44}, {0, 50}, {-28, 30}, {-44, 12 - g * .3}, {-74, 10 - g * .8}},
    lighten(HIDE, .08), 30);
  for (int i = 0; i < 5; i++) // folds
    for (int x = -60 + 20 * i; x < 90; x++)
      if (int y = int(-34 + 13 * i + .006 * (x - 20) * (x - 20));
          c.filled(x, y) && c.filled(x, y - 3) && (x + 3 * i) % 13 > 1)
        c.set_px(x, y, hide[1]).set_px(x, y + 1, hide[5]);
  // Each column is searched from the top down. The first filled pixel is left as it is and the
  // next three may turn to moss, in shades 4, 3 and 2; then left is 0 and the column is done.
  for (int x = -90; x < 96; x++) // what has grown on its back
    for (int y = -80, left = 4; y < 20 && left > 0; y++)
      if (c.filled(x, y)) {
        if (--left < 3 && PIX::noise(x, left, 4) < .45) c.set_px(x, y, moss[size_t(2 + left)]);
      }
  for (int i = 0; i < 7; i++) {
    double x = -66 + 22 * i;
    // The back rises with the mouth, so each knob is dropped from above until it meets something
    // filled. The bound of 30 ends the search in an empty column.
    int y = -90;
    while (y < 30 && !c.filled(int(x), y)) y++;
    fill_ball(c, {x, y + 2.}, {5. + i % 3, 6.}, hue_ramp(KNOB, 6), .05, .2);
    c.line({x - 2, y - 4.}, {x - 3, y - 8.}, "#5a2a20").line({x + 1, y - 4.}, {x + 3, y - 9.}, "#5a2a20");
  }
  for (int i = 0; i < 7; i++) { // teeth, above and below
    // The upper teeth hang on a hinge: the front one rises by all of g, the seventh by .4 of it.
    // With g at 36 they stand at -25 and -3.4.
    double x = -92 + 8 * i, up = 11 - g * (1 - .1 * i), down = 16 + g * .3;
    c.poly({{x - 3, up - 2}, {x + 3, up - 2}, {x, up + 7 + i % 2 * 2}}, TOOTH).line({x + 1, up}, {x, up + 6}, BELLY);
    if (g > 0) c.poly({{x + 1, down + 2}, {x + 7, down + 2}, {x + 4, down - 7}}, darken(TOOTH, .12));
  }
  int ey = int(-20 - g * .55);
  c.disc(-68, ey, 6, INK).disc(-68, ey, 4.6, "#e8d8a0").rect(-71, ey - 3, 3, 7, INK).set_px(-67, ey - 2, Color{});
  c.line({-78, ey - 7.}, {-58, ey - 9.}, hide[5], 2).disc(14, -50, 7, hide[0]).oval({14, -52}, {5, 2.5}, GULLET);
  // Everything from the water line down is wiped before the outline is drawn, so the picture ends
  // flat on the sea.
  c.rect(-118, int(FEET), 236, 60, Rgba{});
  return c.outline(INK);
}

struct Hafgufa : Boss {
  // _open and _sink run from 0 to 1, _glow from .2 to 1. A _sink of 1 means 92 pixels down. _pull
  // is the speed the drink has reached.
  double _open = 0, _glow = .2, _sink = 0, _pull = 0;
  HitPart *_back = nullptr; // it is higher than its box

  bool begin() override {
    _back = &part(54), _back->touch = 0;
    return true;
  }
  Vec2 mouth() const { return at(78, 6); }
  // Take it at 1000 and him at 700: it aims for 440. If the wall only lets it have 560, that is
  // 140 from him, less than the 208 it needs, so it comes up on the side it left, near 960.
  Vec2 other_side() const { // of him, unless a wall is too near there
    double off = dx < 0 ? -OFF : OFF;
    Vec2 beyond = room_for(foe.pos.x + off);
    return abs(beyond.x - foe.pos.x) > .8 * OFF ? beyond : room_for(foe.pos.x - off);
  }
  void fight() override {
    announce();
    stop();
    if (foe && in("idle", "lure", "drink")) face();
    // Every drink has to start from no pull at all, however the last one ended.
    if (!in("drink")) _pull = 0;
    switch (_state) {
    case "idle"_s:
      ease(_open, 0, 2), ease(_glow, .2, 1), ease(_sink, 0, 1);
      // The time and cry repeat those of the sheet's sound row, so change both together. Set from
      // here, the dive also happens while it is unhurt, though the row itself is only for when it
      // is hurt.
      if (foe && up() && !in_sight(-40))
        _set_state("sound", 1.2, {"splash", 3, .4}); // after him
      else
        choose("idle", .05);
      break;
    case "lure"_s:
      // The .6 is already past the .5 that _hit_mult() asks for, so the mouth turns soft before
      // the drinking begins.
      ease(_glow, 1, 1.5), ease(_open, .6, .8);
      then("drink", 2.6, {"splash", 2, .3});
      break;
    case "drink"_s:
      ease(_open, 1, 3);
      // A bite in drink() goes to shut by itself; the line after it ends a drink that caught
      // nobody.
      drink();
      then("shut", .5);
      break;
    case "shut"_s:
      ease(_open, 0, 3), ease(_glow, .2, 2);
      if (then("idle", 1)) _say_next();
      break;
    case "spout"_s:
      if (up()) spout();
      break;
    case "roll"_s:
      if (up()) roll();
      break;
    case "sound"_s:
      ease(_sink, 1, 1.2);
      if (!up()) break;
      // It is moved in one jump, which nobody sees because it is fully sunk by now. The mark
      // stands where it will rise, and its .7 s run out before the 1 s of surfacing does.
      pos = other_side();
      marks.push_back({.at = {pos.x, pos.y + FEET}, .wait = .7, .half = 84, .kind = -1});
      _set_state("surface", 1);
      break;
    case "surface"_s:
      ease(_sink, 0, 1.4);
      if (!then("idle", .8, {"splash", 4, .5})) break;
      _sink = 0;
      fire_ring(10, 240, DROP, _t);
      play({.dust = {20, 220, 0, SPRAY, {0, FEET}}, .kick = .5}, pos);
      break;
    default: lost();
    }
    contact_damage = _sink < .5 && !in("surface"); // nobody is hurt by what he cannot see, or still may run from
    staggerable = _sink <= .3;                     // or it would lie there under water, where no blow counts
    // The hump sinks by the same 92 pixels as the picture and stops taking hits at the same depth
    // where touching the body stops hurting.
    _back->put(pos - Vec2{0, 24 - 92 * _sink}, _sink < .5);
  }
  void drink() { // ever stronger, but never faster than he runs
    double far = mouth().x - foe.pos.x;
    if (chance(12)) play({.dust = {2, 60, 0, SPRAY}}, mouth() + Vec2{direction * rnd.real(60, 260), rnd.real(-10, 40)});
    if (!foe || abs(far) > DRINKS) return;
    // The pull climbs towards its limit instead of starting there, which leaves him a moment to
    // turn and run.
    ease(_pull, hurt ? 215 : 185, hurt ? 520 : 420);
    player()->magnet_pull += sign(far) * _pull;
    // Within 80 pixels he is bitten and thrown back out. Going to shut in the same step keeps it
    // to one bite a drink.
    if (distance(foe.pos, mouth()) > 80) return;
    harm(true, mouth());
    foe.body->velocity += Vec2{-sign(far) * 520, -380};
    _set_state("shut", .5, {"slash", 2, .5});
  }
  void spout() {
    // All drops lean 120 towards him. With a fall of 900 they are back at the height of the spout
    // after 1.4 to 1.8 s, well inside their lifetime of 2.8.
    for (int i = 0; i < (hurt ? 12 : 9); i++)
      fire(at(-14, -46), {rnd.real(-380, 380) + sign(dx) * 120, rnd.real(-820, -620)}, FOUNTAIN);
    play({.kick = .2}, pos);
    _set_state("idle", 1.2, {"splash", 3, .7});
  }
  void roll() {
    fire(at(90, 19), {direction * 380., 0}, WAVE);
    // The second wave is slower and would die after 832 pixels with the usual 3.2 s. With 4.2 s it
    // gets 1092 far, nearly as far as the first with 1216.
    if (hurt) fire(at(90, 19), {direction * 260., 0}, WAVE).lifetime = 4.2;
    play({.dust = {12, 160, 0, SPRAY}, .kick = .4}, at(90, 24));
    _set_state("idle", 1.4, {"splash", 4, .4});
  }
  double _hit_mult(const Impact &hit) override {
    if (_open > .5) PFX::sparkle(*parent(), hit.at, LURE, 6, 8);
    // The open mouth is asked first, so it counts even when half sunk. A blow of 10 becomes 18 in
    // the mouth, 1 under water and 4 on the hide, before the factor from Boss.
    return Boss::_hit_mult(hit) * (_open > .5 ? 1.8 : _sink > .3 ? .1 : .4);
  }

  void _death_shudder(double k) override {
    // It goes down as it dies, and max() keeps one that died while diving from coming up again.
    Boss::_death_shudder(k), _sink = max(_sink, k);
    if (k >= 1) _last_sprite = {}; // nothing of it flies up out of the sea
  }

  void _draw_body(Pen &p) override {
    Pen still = p;
    // The water is drawn with a pen of its own, so it neither turns round with the beast nor
    // flashes when that is struck.
    still.dir = 1, still.flash = false;
    double low = 92 * _sink, lunge = in("shut") ? 34 * _open : 0,
           heave = in("roll") ? 7 * std::sin(PI * _tell_k()) : std::sin(1.4 * _t);
    // The clip ends at FEET, and whatever has sunk below it is hidden. It must be lifted again
    // before the surf, which lies on that edge.
    still.clip({-220, FEET - 400, 440, 400});
    double wave = 4 * std::sin(2 * _t);
    for (Color c : {Color(INK), lighten(HIDE, .04)}) { // its tail, out of the water behind it
      double w = c == Color(INK) ? 2 : 0;
      p.limb({{-84, 20 + low}, {-104, 10 + low}, {-122, -12 + low + wave}}, 22 + w, 10 + w, c)
        .poly({{-118 - w, -4 + low + wave}, {-146 - w, -30 - w + low + wave}, {-126, -26 - w + low + wave},
                {-112 + w, -40 - w + low + wave}, {-108 + w, -8 + low + wave}},
          c);
    }
    Vec2 root{42 + lunge, -42 + low - 14 * _open},
      tip = root + Vec2{34 + 40 * (.3 + .7 * _glow), -24 + 6 * std::sin(3 * _t)},
      bend = mix(root, tip, .5) - Vec2{0, 20};
    p.limb({root, bend, tip}, 6, 4, INK).limb({root, bend, tip}, 4, 2, BELLY);
    // With 3.4 instead of 3 the widest picture shows from .89 on, not just at exactly 1. The 26 is
    // how far the canvas origin, row 112, lies below its middle, row 86.
    p.blit("hafgufa", {int(3.4 * _open)}, paint_body, {lunge, low - heave - 26});
    p.halo(tip, 18 + 30 * _glow, fade(LURE, .2 + .4 * _glow))
      .disc(tip, 6 + 3 * _glow, INK)
      .disc(tip, 4.5 + 3 * _glow, LURE);
    p.disc(tip - Vec2{1, 1}, 1.5 + _glow, Color{});
    if (in("drink") && !_dying) // the sea runs into its mouth
      for (int i = 0; i < 9; i++) {
        // Each streak runs from 370 pixels ahead to 70, quick at first and then slower, and grows
        // clearer on the way. The .37 spreads the nine so that they don't arrive together.
        double k = mod(1.6 * _t + i * .37, 1.), x = 300 * (1 - k) * (1 - k) + 70, y = mix(-20. + 9 * i, 8, k);
        p.line({x, y}, {x + 22 * (1.2 - k), y + (1 - k) * (i - 4)}, fade(SPRAY, .8 * k), 2);
      }
    still.clip({});
    still.blob({0, FEET}, {112, 5}, SEA);
    for (int i = 0; i < 15; i++) // surf about it
      still.blob({-112. + 16 * i + 3 * std::sin(2 * _t + 2 * i), FEET - 1},
        {9 + 2 * std::sin(3 * _t + i), 3 + 5 * _sink * (i % 2)}, i % 3 ? SPRAY : lighten(SEA, .2));
  }
};
const Rows<BossRow> here{boss<Hafgufa>(SHEET)};
} // namespace
