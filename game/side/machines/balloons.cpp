/*
 * A balloon on a rope that carries its basket up, waits and comes down again. use() starts a cycle
 * of four parts, and step() turns it into the height of the deck, the body that riders stand on.
 * That deck is the one source for the height: up() reads it back, and silk, basket, ropes and
 * winch are placed from up(), so the picture cannot drift from what carries the player. The winch
 * itself stays on the ground.
 */
#include "game/side/machines/machine.hpp"

namespace {
constexpr double ROOF = 156; // px from its deck to the middle of its silk
const Cue SLIPS{.snd = {{"zip_line", -4, .7}, {"switch", -4, .8}}, .dust = {6, 80, 0, {1, 1, 1, .5}, {-70, 0}}};

Canvas paint_silk(const int *) {
  const Ramp silk{"#4c525c", "#7a8088", "#a4a8ae", "#c8ccd0", "#dfe3e6", "#f4f8fa"}, blue = hue_ramp("#3a6a8a");
  Canvas c(156, 160, {78, 80}), mask(156, 160, {78, 80});
  std::vector<Vec2> skin;
  for (int i = 0; i < 40; i++) { // narrower toward the basket
    Vec2 out = polar(TAU * i / 40);
    // Below the middle the width shrinks with the square of the height, from 74 toward 50.
    skin.push_back(out * Vec2{out.y > 0 ? 74 - 24 * out.y * out.y : 74, 70});
  }
  dome(c, mask.poly(skin, INK), silk, 54, {.grain = .08});
  for (int y = -70; y <= 70; y++) // seams, which meet at its crown
    for (double k : {-.78, -.42, 0., .42, .78}) {
      // The same outline as above, so seams follow the edge. At y 42 the half width is about 52,
      // which puts the seam of .42 at x 22.
      double half = std::sqrt(max(1 - y * y / 4900., 0)) * (y > 0 ? 74 - 24 * y * y / 4900. : 74);
      if (int x = int(std::lround(half * k)); c.filled(x, y)) c.set_px(x, y, silk[1]).set_px(x + 1, y, silk[5]);
    }
  // The band sags toward the sides as on a round body: at x 60 it lies 4 px lower.
  for (int x = -74; x <= 74; x++) // a band round its widest part
    for (int y = -6; y <= 5; y++)
      if (c.filled(x, y + x * x / 900)) {
        Color band = pick(blue, .75 - x / 160., x, y);
        c.set_px(x, y + x * x / 900, y == -6 || y == 5 ? darken(band, .3) : band);
      }
  return c.rect(-9, 68, 18, 8, "#5a4428").outline(INK);
}

Canvas paint_basket(const int *k) { // k: the front half, which hides his feet
  const Ramp w{"#2e200e", "#4a3418", "#6a4e28", "#8a6a3a", "#b08c54", "#d0ae78"};
  int top = k[0] ? 0 : -26;
  Canvas c(104, 60, {52, 30});
  c.rect(-48, top, 96, 12 - top, [&](double, double, int x, int y) {
    // Cells of 6 by 4 px alternate between strands that lie over and under; the over ones are
    // lighter, with a bright top row.
    bool over = (int(std::floor(x / 6.)) + int(std::floor(y / 4.))) % 2; // woven
    int px = mod(x, 6), py = mod(y, 4);
    return py == 3 ? w[1] : w[size_t((over ? 3 : 2) + (py == 0 && over) - (px == 5) + (x < -40) - (x > 40))];
  });
  if (!k[0]) c.rect(-44, -22, 88, 18, [&](double, double, int x, int y) { return w[(x / 6 + y / 4) % 2 ? 1 : 0]; });
  int rim = k[0] ? -2 : -28;
  c.rect(-50, rim, 100, 4, w[3]).rect(-50, rim, 100, 1, w[5]).rect(-50, rim + 3, 100, 1, w[1]);
  return c.outline(INK);
}

Canvas paint_winch(const int *k) { // k: the brake holds, how far the drum has turned
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(44, 100, {22, 50});
  c.poly({{-10, 0}, {-4, -24}, {4, -24}, {10, 0}, {6, 0}, {0, -16}, {-6, 0}}, m[2]).rect(-12, -2, 24, 2, m[1]);
  c.disc(0, -22, 10, m[1]).disc(0, -22, 9, tone(m, .55, .3, .3)).disc(0, -22, 6, "#a89a7a").disc(0, -22, 2, m[0]);
  // Three marks repeat after a third of a turn. Four steps of .52 come to nearly that, so four
  // pictures make a smooth loop.
  for (int i = 0; i < 3; i++) c.dot(Vec2{0, -22} + polar(TAU * i / 3 + k[1] * .52) * 7, m[0]);
  Vec2 tip = k[0] ? Vec2{10, -40} : Vec2{15, -20};
  c.line({0, -26}, tip, m[4], 2).disc(int(tip.x), int(tip.y), 3, tone(hue_ramp(KNOB), .6, .3, .4));
  return c.outline(INK);
}

// A tethered balloon. A shot at its winch lets it climb with whoever stands in the basket; later it is reeled in.
struct Balloon : Machine {
  // The endless first part keeps it moored until use() starts the cycle.
  double climb = 0, secs[4] = {INFINITY, 2.6, 5, 3.4}; // moored, rising, aloft, reeled in
  Cycle way{secs};

  static Site site(const Rec &r) {
    double x = r.i(0) - 1, y = r.i(1), up = r.i(2);
    return {{{x, y - up - 6, 3, up + 7}, {x - 1, y, 1, 1}}, {{x, y + 1, 3, 1}}, {{x, y - up, 3, up + 1}}};
  }
  void read(const Rec &r) { pos = r.foot(), z = 1, climb = TILE * r.i(2), secs[2] = r.r(3, 5); }
  void enter() override {
    body = &deck(*this, {-48, 0, 96, 12}, false);
    knob({-85, -46, 30, 40});
    // The front of the basket is a separate effect at z 2, while the balloon itself draws the back
    // at z 1.
    fx(*this, {}, {.z = 2}, [this](Pen &p, double) { p.blit("balloon|basket", {1}, paint_basket, {0, up()}); });
  }
  // The deck is 12 px high and its centre rests at 6, so subtracting 6 gives 0 when moored and
  // negative values in the air.
  double up() const { return body->pos.y - 6; } // of its floor: 0 while it is moored
  void use() override {
    // The sound plays only if the cycle really started, so further shots during a flight stay
    // silent.
    if (way.start()) play(SLIPS, pos);
  }
  bool works() const override { return way.at == 1; }
  Vec2 heart(Vec2) const override { return pos + Vec2{0, up() - 120}; }
  void step(double dt) override {
    if (way.step(dt) && way.at == 3) Audio::play("rumble", -12, 1.4);
    // The share stays 0 while moored, goes to 1 as it rises, holds there and returns to 0. With a
    // climb of 160 and a share of .5, up() is -80.
    body->move_to({0, 6 - climb * way.between({0, 0, 1, 1})});
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // The silk sways 5 px in flight and 2 px when moored; pos.x keeps several balloons out of
    // step.
    Vec2 drum{-70, -22}, ring{-40, up() + 10}, silk{std::sin(1.1 * now.live + pos.x) * (way.at ? 5 : 2), up() - ROOF};
    if (!way.at) way_mark(p, {-86, -56}, {-86, -climb});
    std::vector<Vec2> rope;
    for (int i = 0; i <= 10; i++)
      rope.push_back(mix(drum, ring, i / 10.) + Vec2{0, std::sin(PI * i / 10) * (6 + .08 * -up())});
    // The rope hangs lowest in its middle, by 6 px plus 8 hundredths of the height: 22 px at a
    // height of 200.
    p.path(rope, "#6e6248", 2);
    for (double x : {-46., -18., 18., 46.}) p.line({x, up() - 26}, silk + Vec2{x * .9, 52}, "#a89a7a");
    p.blit("balloon|silk", {}, paint_silk, silk).blit("balloon|basket", {0}, paint_basket, {0, up()});
    // The drum moves on one picture for every 6 px of height, and so turns back as the balloon is
    // reeled in.
    p.blit("balloon|winch", {way.at == 0, int(-up() / 6) % 4}, paint_winch, {-70, 0});
  }
};
const Rows<RoomSetting> here{each<Balloon>(
  "balloons", "x y rise>=1<=60 seconds>=1<=600?: rise with whoever shoots their brake and stands on them")};
} // namespace
