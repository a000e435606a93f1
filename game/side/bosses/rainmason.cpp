// The Rainmason: a golem of basalt that builds as it fights. It raises columns under him, and in rows away from its own
// feet; after that it stoops, spent. It also throws boulders with moss on them.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/calls.hpp"

namespace {
constexpr Color STONE = "#2a2c34", LIGHT = "#4a4e5a", MOSS = "#5a9a7a", EYE = "#c8e8ff";
// FEET is half the height of its box, from its middle to the ground. CLOSE is a little more than
// half its width of 84, so a column can't come up inside it.
constexpr double FEET = 75, CLOSE = 50.4;

// The times in .tells repeat the .wind of each move, and _draw_body() divides by the same .9 for
// the lifted foot. Change them together.
const Sheet SHEET{.key = "rainmason",
  .boss_name = "The Rainmason",
  .max_hp = 220,
  .size = {84, 150},
  .color = STONE,
  .burst_color = EYE,
  .death_line = "The Rainmason goes back into the ground, column by column. It goes on raining.",
  .death_sound = "stone_break",
  .room = {34, 14},
  .start = {"wake", 1.8},
  .head = {12, 62},
  .tells = {{"lift", .9}, {"hurl", 1}, {"shove", .6}},
  .opens = {{"stoop"}},
  .open_spark = EYE,
  .moves = {{.to = "lift", .wind = .9, .first = 9, .again = 12, .hurt = 9, .cry = {"charge_up", -2, .4}},
    {.to = "shove", .wind = .6, .first = 2.5, .again = 4.2, .hurt = 3.4, .cry = {"growl", -4, .4}},
    {.to = "hurl", .wind = 1, .first = 5, .again = 6, .hurt = 4.5, .cry = {"stone_break", -8, .6}}},
  .blast = {14, {}, {12, 24}, EYE, LIGHT, {80, 140}}};

// Columns with three faces, wet and lit from the left; the first number is the top.
void column(Canvas &c, int x, int top, int w, int foot, int seed) {
  Ramp rock = material_ramp(lighten(STONE, .09));
  // These split the width into the three faces. At w = 19 they are 5 and 13, so the light face
  // takes 5 pixels, the middle 8 and the dark one 6.
  int left = w * 3 / 10, right = w * 7 / 10;
  c.rect(x, top, w, foot - top, [&](double, double, int px, int py) {
    int at = px - x;
    bool joint = at == left || at == right, crack = mod(py + seed * 7, 21) == 0 && PIX::noise(px / 3, py, seed) > .3;
    double shade = (at < left ? .78 : at < right ? .5 : .24) + .18 * (PIX::noise(px / 2, py / 5, seed) - .5);
    return pick(rock, shade + (joint ? .18 : 0) - (crack ? .35 : 0), px, py);
  });
  // The cap is five ever shorter rows on three heights, because i / 2 gives 0, 0, 1, 1, 2. Where
  // two share a height, the later one leaves only the ends of the earlier.
  for (int i = 0; i < 5; i++) c.rect(x + i, top - 1 - i / 2, w - 2 * i, 1, rock[i ? 5 : 4]);
  for (int i = 0; i < w; i += 3) // moss hangs over its edge
    if (PIX::noise(i, seed, 4) > .45)
      c.rect(x + i, top - 1, 3, 2 + int(6 * PIX::noise(i, seed, 5)), i % 2 ? Color(MOSS) : darken(MOSS, .25));
}
Canvas paint_torso(const int *) {
  Canvas c(104, 116, {52, 58});
  constexpr int TOPS[] = {-38, -50, -46, -34, -24}, FEET_[] = {18, 34, 40, 34, 20};
  // The outer columns are painted first and the middle one last. They stand 17 apart and are 19
  // wide, so each overlaps its outer neighbour by 2.
  for (int i : {0, 4, 1, 3, 2}) column(c, -44 + 17 * i, TOPS[i], 19, FEET_[i], i + 2);
  return c.outline(INK);
}
Canvas paint_limb(const int *k) { // how wide and long, its joint in the middle; a seed
  int w = k[0], h = k[1];
  // The limb fills only the lower half of a canvas twice its length. That puts the joint at the
  // canvas's middle, the point the limb is placed and turned by.
  Canvas c(w + 14, 2 * h + 16, {w / 2 + 7, h + 8});
  column(c, -w / 2 - 1, 0, w - 4, h - 8, k[2]);
  column(c, -w / 2 + 3, 8, w - 5, h, k[2] + 3);
  return c.outline(INK);
}
Canvas paint_head(const int *) {
  Canvas c(56, 60, {28, 30});
  column(c, 3, -13, 13, 16, 3);
  column(c, -18, -18, 15, 17, 5);
  column(c, -7, -23, 15, 19, 7);
  c.poly({{-18, -5}, {10, -8}, {11, 2}, {-17, 4}}, "#0c0e14"); // they look out of a cleft
  return c.outline(INK);
}

// Walking is where it picks its moves through choose(). Shove and hurl lead straight back to
// walking; lift leads through stamp to the stoop, its one opening.
struct Rainmason : Boss {
  struct Rising {
    double x, wait;
  };
  std::vector<Rising> _rows;
  double _stride = 0, _arm = 0, _bow = 0;

  void step(double delta) override { // its rows go on rising while it is staggered
    Boss::step(delta);
    if (held() && !_dying) raise_rows();
  }
  // Raising and erasing use the same test, wait <= 0, so an entry comes up exactly once. The
  // erasing has to wait until the loop over _rows is done.
  void raise_rows() {
    for (Rising &r : _rows)
      if ((r.wait -= dt) <= 0) raise(r.x, 70, .25, 1.4);
    std::erase_if(_rows, [](const Rising &r) { return r.wait <= 0; });
  }
  void fight() override {
    announce();
    _stride += abs(velocity.x) * dt * .06;
    ease(_bow, in("stoop"), 4);
    raise_rows();
    switch (_state) {
    case "wake"_s:
      stop();
      then("walk", 1.2);
      break;
    case "walk"_s:
      if (foe) face();
      drive(abs(dx) < 90 ? 0 : direction * (!in_sight(40) ? 160 : hurt ? 70 : 52) * rage, 300);
      // _state_time runs on below zero, so after 6 seconds past the end of its timer it may attack
      // even if he is out of sight.
      if (in_sight(40) || _state_time < -6) choose("walk", .4); // its own columns may hold it up for a while
      // choose() may just have changed the state. This is true only in that frame, so the columns
      // are called once, at the start of the shove and not at its end.
      if (in("shove")) shove();
      break;
    case "shove"_s:
      brake(400);
      then("walk", .8);
      break;
    case "hurl"_s:
      brake(400);
      // The arm goes from 0 to 1 as the last second runs out; hurl() drops it back to 0.
      _arm = 1 - clamp(_state_time, 0, 1);
      if (then("walk", 1, {"slash", 0, .5})) hurl();
      break;
    case "lift"_s:
      stop();
      // then() is true in the one frame in which the state changes, so the rows are queued once
      // per stamp.
      if (then("stamp", .3, {"impact", 2, .4})) stamp();
      break;
    case "stamp"_s: then("stoop", hurt ? 2 : 2.6); break;
    case "stoop"_s:
      stop();
      then("walk", 1);
      break;
    default: lost();
    }
    spare(in("stoop"));
  }
  // A place too near itself or within 16 of an arena edge is dropped without a word, so callers
  // can pass a whole row without checking it.
  void raise(double x, double high, double tell = .7, double stand = 3.2) {
    if (abs(x - pos.x) < CLOSE || x < arena.left + 16 || x > arena.right - 16) return; // never into itself
    basalt_column(*parent(), {x, floor_y({x, pos.y - 60}, 660, pos.y + FEET)}, high, stand, tell);
  }
  void shove() {
    double x = arena.in(foe.pos.x, 16);
    if (!hurt) return raise(x, 104);
    for (int side : {-1, 0, 1}) raise(x + 90 * side, rnd.real(80, 120));
  }
  void hurl() {
    _arm = 0;
    Vec2 from = at(30, -.42 * size.y);
    // The speed is meant to cover the distance in 1.35 seconds: 270 away gives 200. Beyond 567 it
    // stays at 420 and no longer grows with the distance.
    double vx = clamp((foe.pos.x - from.x) / 1.35, -420, 420);
    fire(from, {vx, -360}, {.lifetime = 3, .color = LIGHT, .accent = MOSS, .radius = 13, .look = "stone", .fall = 640});
    // The second boulder goes higher but at .6 of the speed sideways, so the pair doesn't come
    // down in one place.
    if (hurt && foe)
      fire(from, {.6 * vx, -420}, {.lifetime = 3, .color = LIGHT, .radius = 9, .look = "stone", .fall = 640});
  }
  void stamp() {
    play({.dust = {18, 200, 0, LIGHT}, .kick = .4}, at(0, FEET));
    // Sixteen columns are queued, eight to a side. The first pair stands 92 out after .16 seconds,
    // the last 456 out after 1.28, so the row runs away from its feet.
    for (int i = 1; i <= 8; i++)
      for (int side : {-1, 1}) _rows.push_back({pos.x + side * (40. + 52 * i), .16 * i});
  }

  void _death_shudder(double k) override { // back into the ground
    Boss::_death_shudder(k);
    // The first .15 of the shudder plays in place; after that it sinks at 95 a second.
    if (k > .15) z = -1, _death_origin.y += 95 * dt;
    if (k < 1) return;
    _last_sprite = {}; // nothing of it flies up again
    if (arena.floor > 0) _death_origin.y = arena.floor;
  }
  void _draw_body(Pen &p) override {
    // The foot rises from 0 to 40 during the lift. In any other state this is 0, so it drops at
    // once when the stamp begins.
    double bow = 26 * _bow, step = in("walk") ? std::sin(_stride) : 0,
           raised = in("lift") ? 40 * (1 - clamp(_state_time / .9, 0, 1)) : 0, breath = 1.2 * std::sin(1.6 * _t);
    // The length is part of the picture's key and is cut to whole pixels, which keeps the number
    // of pictures down. The limb is painted hanging down, hence the quarter turn taken off the
    // angle.
    auto limb = [&](Vec2 from, Vec2 to, int w, int seed, bool far) {
      int h = int(distance(from, to)) + 4;
      p.blit(
        "mason_limb", {w, h, seed}, paint_limb, from, angle(to - from) - PI / 2, far ? Color{.68, .7, .78} : Color{});
    };
    Vec2 chest{6 * _bow, -24 + bow + breath};
    limb({-34, -40 + bow}, {-44, 16 + .6 * bow + 3 * step}, 17, 1, true);
    limb({-17, 2 + .3 * bow}, {-21 - 12 * step, FEET - 2}, 24, 2, true);
    p.blit("mason_torso", {}, paint_torso, chest, .2 * _bow);
    limb({18, 4 + .3 * bow}, {22 + 12 * step, FEET - 2 - raised}, 25, 3, false);
    Vec2 head{12 + 22 * _bow, -66 + 1.5 * bow + breath};
    p.blit("mason_head", {}, paint_head, head, .25 * _bow);
    double glow = in("lift", "stoop") ? 1 : .75;
    for (double x : {-1., 11.})
      p.halo(head + Vec2{x, -1}, 12, fade(EYE, .5 * glow)).rect({head + Vec2{x - 3, -3}, {6, 4}}, fade(EYE, glow));
    // At rest the hand hangs 58 below the shoulder; with _arm at 1 it is 36 behind and 46 above
    // it. The boulder shows from .2 and is gone in the frame hurl() clears _arm.
    Vec2 shoulder{36, -42 + bow}, hand = shoulder + Vec2{10 - 46 * _arm, 58 - 104 * _arm};
    if (_arm > .2) p.blit("mason_limb", {30, 26, 9}, paint_limb, hand + Vec2{0, -26}, .3);
    limb(shoulder, hand, 19, 4, false);
    for (int i = 0; i < 7; i++) { // rain runs down it
      double x = -38 + 13 * i, y = mod(130 * _t + 47 * i, 130.) - 62 + bow;
      p.line({x, y}, {x - 1, y + 9}, fade("#d8ecff", .45));
    }
    if (in("stoop"))
      drift(5, .9, _t, [&](int i, double k) {
        p.disc({-24. + 14 * i, -50 + bow - 34 * k}, 4 + 6 * k, fade("#d8e4ec", .3 * (1 - k)));
      });
  }
};
const Rows<BossRow> here{boss<Rainmason>(SHEET)};
} // namespace
