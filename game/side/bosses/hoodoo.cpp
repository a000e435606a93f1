// The Hoodoo: a stack of boulders with eyes. It leans and topples along the ground, lies scattered, and stacks itself
// up again; stones drop on him and roll at him meanwhile.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"

namespace {
constexpr Color SAND = "#9a5a32", DARK = "#7a4a2a", LIGHT = "#d8a070", LICHEN = "#a8b860", EYE = "#ffe080";
constexpr double FEET = 75;
constexpr int EYES = 3; // the stone that has them
// From the ground up: half the size of a stone, and how far it sits off the middle. The index also
// picks the picture, and odd stones are lighter and bear no lichen.
constexpr struct { double r, x; } STONES[] = {{34, 0}, {28, 6}, {30, -4}, {22, 3}, {18, -2}};
const ShotSpec BOULDER{.lifetime = 4.5, .color = DARK, .radius = 14, .look = "stone", .hug = true};

// Inside Hoodoo the member lies(int) hides this one; SHEET stands outside and so gets the heap.
void lies(Pen &p);
const Sheet SHEET{.key = "hoodoo",
  .boss_name = "The Hoodoo",
  .max_hp = 240,
  .size = {64, 150},
  .color = SAND,
  .burst_color = LIGHT,
  .death_line = "The pillar is only a cairn again. Somebody patient will come and put the top stone back.",
  .start = {"wake", 1.8},
  .head = {6, 56},
  .tells = {{"lean", 1.1}, {"bowl", .9}, {"shake", 1.6}},
  .opens = {{"fallen"}},
  .open_spark = EYE,
  .moves = {{.to = "lean",
              .wind = 1.1,
              .first = 8,
              .again = 9.5,
              .hurt = 7,
              .n_hurt = 2,
              .near = 420,
              .cry = {"stone_slide", 0, .5}},
    {.to = "shake", .wind = 1.6, .first = 3, .again = 7, .hurt = 5, .cry = {"stone_slide", -4, .9}},
    {.to = "bowl", .wind = .9, .first = 5.5, .again = 6, .hurt = 4.5, .cry = {"stone_break", -6, .6}}},
  .blast = {12, {20, 70}, {10, 24}, LIGHT, SAND},
  .remains = lies};

Canvas paint_stone(const int *k) { // which
  double r = STONES[k[0]].r;
  int s = int(2 * r) + 16;
  // A stone is 1.1 r wide to each side but .84 r high, hence the 8 extra pixels in width. The same
  // .84 sets the stones on the ground in stands() and lies().
  Canvas c(s + 8, s, {s / 2 + 4, s / 2}), mask(s + 8, s, {s / 2 + 4, s / 2});
  std::vector<Vec2> edge;
  for (int i = 0; i < 13; i++)
    edge.push_back(polar(i * TAU / 13, .9 + .18 * PIX::noise(i, k[0], 8)) * Vec2{r * 1.1, r * .84});
  mask.poly(edge, INK);
  Ramp rock = material_ramp(k[0] % 2 ? lighten(SAND, .08) : SAND);
  dome(c, mask, rock, .6 * r, {.grain = .5, .seed = k[0]});
  for (int i = -3; i <= 3; i++) // layers
    for (int x = int(-r * 1.2); x < r * 1.2; x++)
      if (int y = int(i * r * .26 + 2 * std::sin(x * .12 + i + k[0])); c.filled(x, y) && (x * 7 + i * 5) % 11 > 2)
        c.set_px(x, y, rock[i % 2 ? 1 : 2]).set_px(x, y + 1, rock[5]);
  for (int i = 0; i < (k[0] % 2 ? 0 : 7); i++) { // lichen
    int x = int((PIX::noise(i, 1, k[0]) - .7) * r), y = int((PIX::noise(i, 2, k[0]) - .9) * r * .7), w = 2 + i % 3;
    // Both ends of a patch must fall on the stone, or the lichen would hang over its edge.
    if (c.filled(x - w, y) && c.filled(x + w, y - w))
      c.oval({x * 1., y * 1.}, {w + 1., w * .7}, darken(LICHEN, .2)).oval({x - 1., y - 1.}, {w * .6, w * .4}, LICHEN);
  }
  // This 3 has to agree with EYES, since _draw_body() puts the glowing eyes over the crack.
  if (k[0] == 3)
    c.poly({{-19, -4}, {-6, -7}, {12, -5}, {16, 1}, {0, 3}, {-16, 2}}, "#2a1408"); // its eyes lie in a crack
  return c.outline(INK);
}

void lies(Pen &p) { // without its top stone
  constexpr Vec2 LIE[] = {{-30, -26}, {32, -21}, {2, -62}, {6, -97}, {84, -13}};
  for (int i = 0; i < 5; i++) p.blit("hoodoo", {i}, paint_stone, LIE[i]);
}

// Totter is the state it comes back to, and shake and bowl return there directly. Lean goes on to
// topple, crash(), fallen and restack, and then to another lean or to totter. The states move
// _sway, _lean and _fallen, and stone() works out from these where each stone is, for the hit
// parts and the picture alike.
struct Hoodoo : Boss {
  // _lean is 0 upright and 1 bent fully forward, below 0 it leans back; _fallen goes from 0 in the
  // stack to 1 on the ground. _walk is the beat of its steps.
  double _sway = 0, _lean = 0, _fallen = 0, _walk = 0;
  HitPart *_stones[5] = {}; // once they leave the stack

  bool begin() override {
    for (int i = 0; i < 5; i++) _stones[i] = &part(.84 * STONES[i].r), _stones[i]->touch = 0;
    return true;
  }
  Vec2 stands(int i) const { // a stone of the stack
    double up = FEET, walk = in("totter") && abs(velocity.x) > 5 ? 3 * std::sin(2 * _walk + i) : 0;
    // A stone is 1.68 r high but lifts the next by 1.2 r, so they sink into each other. The second
    // one rests at 75 - 34 * 1.2 = 34.2.
    for (int j = 0; j < i; j++) up -= STONES[j].r * 1.2;
    auto [r, x] = STONES[i];
    // The lean grows with the square of i, so the stack bends: at _lean 1 the bottom stone stays
    // put and the top one goes 112 forward and 35 down.
    return {x + walk + _sway * 9 * i + _lean * i * i * 7, up - r * .84 + _lean * i * i * 2.2};
  }
  Vec2 lies(int i) const { // before a wall they heap up, or its eyes would lie in there
    double along = 14, r = STONES[i].r, room = direction > 0 ? arena.right - pos.x : pos.x - arena.left;
    for (int j = 0; j < i; j++) along += STONES[j].r * 1.7;
    // What would reach into the wall is taken back and turned into height. The top stone would end
    // at about 226; with room for 150 it is drawn back by 76 and raised by 68.
    double over = max(along + r - room, 0);
    return {along - over, FEET - r * .84 - over * .9};
  }
  Vec2 stone(int i) const { // as it is now
    // The sine is 0 at both ends, so the stones leave and arrive exactly in place; halfway the top
    // one flies 36 higher.
    return mix(stands(i), lies(i), _fallen) - Vec2{0, 30 * std::sin(PI * clamp(_fallen, 0, 1)) * i * .3};
  }
  // stands() reckons forward as positive, so x is mirrored here when it looks left.
  Vec2 _tell_at() override { return stands(EYES) * Vec2{direction, 1}; }

  void fight() override {
    announce();
    spare(_fallen >= .5); // its stones lie elsewhere, and hurt there
    _walk += abs(velocity.x) * dt * .06;
    // This comes before the switch, so the states that sway overwrite it and the others let it die
    // away.
    ease(_sway, 0, .8);
    if (!in("totter")) stop();
    switch (_state) {
    case "wake"_s: then("totter", 1.2); break;
    case "totter"_s:
      ease(_lean, 0, 2), ease(_fallen, 0, 2);
      if (comes(170)) break;
      if (foe) face();
      drive(abs(dx) < 120 ? 0 : direction * (hurt ? 80 : 60) * rage, 300);
      _sway = .25 * std::sin(2.6 * _t);
      choose("totter", .5);
      break;
    case "shake"_s:
      _sway = .6 * std::sin(14 * _t);
      if (every(.32))
        let_fall(foe.pos.x + rnd.real(-200, 200),
          {.lifetime = 3, .color = DARK, .radius = hurt ? 10. : 9, .look = "stone", .fall = 1100, .hang = .45});
      then("totter", 1);
      break;
    case "bowl"_s:
      // It leans back first, to throw.
      ease(_lean, -.3, 2);
      if (!then("totter", 1, {"impact", -4, .7})) break;
      // With a radius of 14 and its middle 16 above the ground, the boulder starts just clear of
      // it.
      fire(at(50, FEET - 16), {direction * (hurt ? 330. : 280), 0}, BOULDER);
      play({.dust = {8, 90, 0, LIGHT}}, at(50, FEET - 4));
      break;
    case "lean"_s:
      ease(_lean, .55, .7 * rage);
      _sway = .08 * std::sin(20 * _t);
      then("topple", .5, {"stone_break", 0, .5});
      break;
    case "topple"_s:
      ease(_lean, 1, 5), ease(_fallen, 1, 2.5);
      if (up()) crash();
      break;
    case "fallen"_s:
      _hit_recoil = {rnd.real(-1, 1), 0};
      then("restack", .9, {"stone_slide", -4, .8});
      break;
    case "restack"_s:
      ease(_fallen, 0, 1.4 * rage), ease(_lean, 0, 1.4 * rage); // it stands before it turns
      if (!up()) break;
      // Its stones are placed by direction, so turning any earlier would throw those still lying
      // over to its other side.
      face();
      if (!again("lean", 1.1, {"stone_slide", 0, .5})) _set_state("totter", 1.2);
      break;
    default: lost();
    }
    // While it stands its box is enough; the stones count for themselves once they lean or fall
    // out of it.
    for (int i = 0; i < 5; i++) _stones[i]->put(at(stone(i).x, stone(i).y), _fallen > .2 || abs(_lean) > .1);
    _stones[0]->touch = in("fallen");
  }
  void crash() { // all that lies before it is struck
    for (int i = 0; i < 7; i++) {
      // The marks are 30 apart and reach 24 to each side, so they overlap and leave no gap from 16
      // to 244 before it.
      Vec2 foot = at(40 + 30. * i, FEET); // as far as its stones lie
      marks.push_back({.at = foot, .wait = .01, .live = .4 + .03 * i, .half = 24, .high = 40, .kind = -1});
      play({.dust = {6, 110, 0, LIGHT}}, foot);
    }
    play({.kick = .5}, pos);
    _set_state("fallen", 2.2, {"impact", 4, .4});
  }

  void _death_shudder(double k) override { // stone by stone, in whatever it was about
    Boss::_death_shudder(k);
    ease(_lean, 0, 1), ease(_fallen, 1, 1.5);
  }

  void _draw_body(Pen &p) override {
    if (in("lean") && !_dying) // where it will lie
      for (int i = 0; i < 5; i++)
        floor_mark(*this, {pos.x + direction * (50. + 46 * i), pos.y + FEET}, 20, _tell_k(), LIGHT);
    for (int i = 0; i < 5; i++) {
      // Higher stones roll further: lying, the bottom one has turned by .5 and the top one by 4.1.
      double roll = _fallen * (.5 + .9 * i) + .1 * _sway * i;
      Vec2 at = stone(i);
      p.blit("hoodoo", {i}, paint_stone, at, roll);
      if (i == EYES) {
        // The eyes turn about the middle of their stone, and so stay in its crack as it rolls.
        Pen q = p.turned(at, roll);
        double blink = mod(_t, 3.1) < .12 ? .2 : 1;
        q.halo(at + Vec2{2, -1}, 22, fade(EYE, .3));
        for (double ex : {-4., 9.})
          q.blob(at + Vec2{ex, -2}, {3.6, 3 * blink}, EYE).dot(at + Vec2{ex + 1, -2}, "#8a4a10");
      }
    }
    if (in("fallen")) draw_daze(p, {110, 10});
  }
};
const Rows<BossRow> here{boss<Hoodoo>(SHEET)};
} // namespace
