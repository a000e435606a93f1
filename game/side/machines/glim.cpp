/*
 * Keeps a bridge of light solid for as long as a lamp burns. A hit on the glass fills the
 * countdown, and each step runs it down and switches deck and glow to match. While the lamp is
 * out, the step instead brings it into view for a player near the bridge. The picture flickers as
 * the time runs short.
 */
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double FLICKER = 1.6, GLASS = 84;
constexpr Color LIGHT = "#fff4c0", WARM = "#ffd070";

Canvas paint_post(const int *k) { // k: it burns. Its foot is at 0
  const Ramp iron = material_ramp("#4a4a56");
  Canvas c(44, 118, {22, 112});
  c.rect(-12, -8, 24, 8, tone(iron, .4, .2, .3))
    .rect(-4, -72, 8, 66, tone(iron, .45, .4))
    .rect(-14, -66, 28, 3, iron[2]);
  c.rect(-14, -66, 28, 1, iron[4]);
  c.poly({{-12, -98}, {12, -98}, {9, -72}, {-9, -72}}, [&](double dx, double dy, int x, int y) {
    return k[0] ? mix(Color("#ffffff"), WARM, clamp(std::hypot(dx, dy), 0, 1))
                : Color(pick(material_ramp("#3a4450"), .6 - .3 * dx - .2 * dy, x, y));
  });
  c.line({0, -98}, {0, -72}, iron[1]).poly({{-15, -98}, {0, -108}, {15, -98}}, tone(iron, .5, .3));
  if (!k[0]) c.disc(0, -84, 3, KNOB);
  return c.outline(INK);
}

// A lamp that burns for a while once it is shot. As long as it does there is a bridge of light.
struct Lamp : Machine {
  double secs = 7, burn = 0;
  Rect bridge; // from the foot of its post
  PFX::Light *glow = nullptr;

  // The two columns may come in either order. The bridge needs its own row and the two above it
  // free, the post three cells over rock.
  static Site site(const Rec &r) {
    double a = min(r.i(2), r.i(3)), b = max(r.i(2), r.i(3));
    return {{{r.i(0), r.i(1) - 2, 1, 3}, {a, r.i(4) - 2, b - a + 1, 3}}, {{r.i(0), r.i(1) + 1, 1, 1}},
      {{a, r.i(4) - 1, b - a + 1, 1}}};
  }
  void read(const Rec &r) {
    pos = r.foot(), z = 1, secs = max(r.r(5, 7), .1);
    // The last column counts too, hence the + 1: columns 5 and 3 give a bridge three cells wide.
    // It is measured from pos, which therefore has to be set first.
    double a = min(r.i(2), r.i(3)) * TILE, b = (max(r.i(2), r.i(3)) + 1) * TILE;
    bridge = {a - pos.x, r.i(4) * TILE - pos.y, b - a, 10};
  }
  void enter() override {
    body = &deck(*this, bridge);
    // The deck exists from the start but bears nobody until step finds the lamp burning.
    body->shapes[0].on = false;
    drop_through.join(*body);
    knob({-14, -GLASS - 15, 28, 30});
    glow = &PFX::light(*this, 80, WARM, .6);
    glow->pos = {0, -GLASS}, glow->visible = false;
  }
  bool works() const override { return burn > 0; }
  Vec2 heart(Vec2) const override { return pos - Vec2{0, GLASS}; }
  // A shot at a burning lamp fills its time up again, without the sound and sparkle.
  void use() override {
    if (!works())
      play({.snd = {{"charge_ready", -6, 1.2}, {"ignite", -8, 1.4}}, .sparkle = {14, 14, 0, LIGHT}}, heart({}));
    burn = secs;
  }
  void step(double dt) override {
    // The countdown runs only while it burns, so the dust and the sound of its end come once.
    if (works() && (burn -= dt) <= 0) {
      burn = 0;
      play({.snd = {{"shield_down", -10, 1.3}}, .dust = {8, 60, 0, {1, .95, .75, .5}}},
        pos + Vec2{bridge.centre().x, bridge.y});
    }
    body->shapes[0].on = glow->visible = works();
    if (!works()) show_at_brink();
  }
  void show_at_brink() {                                 // from there it may hang beyond the view's edge
    constexpr double NEAR = 3 * TILE, FAR = 14.3 * TILE; // further off it wouldn't come into view
    Player *p = player();
    // With no player the offset is NOWHERE, and the tests on it stand before the one that reads p.
    Vec2 off = p ? p->feet() - pos - bridge.centre() : NOWHERE;
    if (abs(off.x) < bridge.w / 2 + NEAR && abs(off.y) < NEAR && abs(p->pos.x - pos.x) < FAR)
      level()->keep_in_view({heart({}), {}});
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double t = now.live, x0 = bridge.x, y = bridge.y, w = bridge.w;
    // In the last 1.6 seconds it jumps between .35 and a brighter value that sinks with the time
    // left: with .8 seconds to go, .35 + .65 * .8 = .87.
    double k = burn >= FLICKER ? 1 : .35 + .65 * (std::sin(30 * t) > -.2) * (burn / FLICKER + .3);
    if (works()) {
      shine(p, {0, -GLASS}, 50, fade(WARM, .5 * k));
      // The beam ends at the point of the bridge nearest to the post, or straight below if the
      // bridge passes under it.
      p.line({0, -GLASS}, {clamp(0, x0, x0 + w), y}, fade(LIGHT, .25 * k), 3);
      p.rect({x0, y + 8, w, 14}, fade(WARM, .15 * k))
        .rect({x0, y, w, 8}, fade(LIGHT, .75 * k))
        .rect({x0, y, w, 2}, {1, 1, 1, .9 * k});
      for (double x = mod(60 * t, 24); x < w; x += 24)
        p.disc({x0 + x, y + 4 + 2 * std::sin(.1 * x + 3 * t)}, 1.5, {1, 1, 1, .8 * k});
    } else
      for (double x = 0; x < w; x += 20) // it shows before a pale sky, too: its lamp may be out of view
        p.rect({x0 + x, y + 4, 8, 1}, {0, 0, 0, .3}).rect({x0 + x, y + 2, 8, 2}, fade(LIGHT, .45));
    // In the dark beats of the flicker k is .35, so the post shows its unlit picture. 53 = 112 -
    // 118 / 2, from the canvas's middle to its foot.
    p.blit("glim", {works() && k > .5}, paint_post, {0, -53});
  }
};
const Rows<RoomSetting> here{each<Lamp>("glim",
  "x y x x y seconds>=1<=600?: a lamp that a shot lights, and a bridge of light between the two columns, in the last "
  "row")};
} // namespace
