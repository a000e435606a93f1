// Butterflies over bright green worlds, and bats in some caves. They belong to no place: who drifts out of view comes
// in again on the other side.
#include "game/fx/particles.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"

namespace {
constexpr double OVER_WATER = 20; // px: they turn there

struct Drifters : Node {
  struct One {
    Vec2 at;
    double heading, speed, phase, turn;
    Color color;
  };
  std::vector<One> all;
  Ramp colors;
  bool bats = false;

  double pace() const { return bats ? fx_rnd.real(45, 90) : fx_rnd.real(12, 30); }
  // A side of -1 is left and 1 is right, 8 px out of view. That is within the 40 px that frame()
  // allows, so a newcomer is not replaced at once.
  One fresh(Rect view, int side) const { // 0 for anywhere
    double x = side ? side < 0 ? view.x - 8 : view.right() + 8 : fx_rnd.real(view.x, view.right());
    return {{x, view.y + view.h * fx_rnd.real(.25, .85)}, fx_rnd.real(0, TAU), pace(), fx_rnd.real(0, 10),
      fx_rnd.real(.4, 1.4), Color(fx_rnd.pick(colors.colors))};
  }
  void frame(double dt) override {
    if (!camera()) return;
    Rect view = camera()->seen();
    // They are made here because the first ones need a view to be spread over, and that takes a
    // camera.
    if (all.empty())
      for (int i = bats ? 2 : 5; i > 0; i--) all.push_back(fresh(view, 0));
    for (One &o : all) {
      if ((o.turn -= dt) <= 0) {
        o.heading += fx_rnd.real(-1.6, 1.6), o.speed = pace();
        o.turn = bats ? fx_rnd.real(.15, .6) : fx_rnd.real(.4, 1.4);
      }
      o.at += polar(o.heading, o.speed * dt), o.phase += dt;
      // 0 is the top of the view and 1 the bottom.
      double high = (o.at.y - view.y) / view.h; // they keep to the middle
      bool low = high > .85 || in_liquid(o.at + Vec2{0, OVER_WATER});
      // Turns 8 hundredths of the way towards straight up or down in each frame, so they swing
      // round in a curve. Water 20 px below counts as too low, and y grows downwards, so -PI / 2
      // is up.
      if (low || high < .2) o.heading += .08 * turn_between(o.heading, low ? -PI / 2 : PI / 2);
      // Whoever is out on the right comes in on the left, and the other way round. One that
      // touches water is replaced in the same manner.
      if (!view.grow(40).has(o.at) || in_liquid(o.at)) o = fresh(view, o.at.x > view.centre().x ? -1 : 1);
    }
  }
  void draw(Draw &d) override {
    for (const One &o : all) {
      Vec2 p = round(o.at);
      // The body is 1 px wide, and the second rect mirrors the first about it: a wing at -2 and 2
      // px wide covers -2 and -1 on the left, 1 and 2 on the right.
      auto dots = [&](Vec2 left, Vec2 size, Color c) { // on both sides of the body
        d.rect({p + left, size}, c).rect({p.x + 1 - left.x - size.x, p.y + left.y, size.x, size.y}, c);
      };
      if (bats) {
        int to = int(o.phase * 14) % 2 ? 1 : -1; // wings down or up
        d.rect({p, {1, 2}}, o.color).rect({p + Vec2{0, -1}, {1, 1}}, {1, .82, .45, .85});
        dots({-2, to}, {2, 1}, o.color), dots({-3, 2 * to}, {1, 1}, o.color);
        continue;
      }
      // Wings stay open for one part in five of the time. Otherwise they change nine times a
      // second, and the body goes up a pixel with each open beat.
      bool glides = int(o.phase * 1.3) % 5 == 0, open = glides || int(o.phase * 9) % 2 == 0;
      if (open && !glides) p.y--;
      d.rect({p, {1, 2}}, darken(o.color, .6));
      if (open)
        dots({-2, -1}, {2, 2}, o.color), dots({-1, 1}, {1, 1}, darken(o.color, .15));
      else
        dots({-1, -2}, {1, 2}, lighten(o.color, .08));
    }
  }
};

void place(DecorRoom &r, Rng &) {
  constexpr double BRIGHT = .3; // a late evening
  Color sky = r.look.sky;
  // The usual weights for how bright red, green and blue look: a sky of .2, .4, .6 comes to .37
  // and counts as day.
  bool day = .2126 * sky.r + .7152 * sky.g + .0722 * sky.b >= BRIGHT, bats = r.look.place == Place::CAVE;
  Ramp colors = r.look.colors(bats ? "cave_bats" : "drifters");
  // Bats need just their colours and effects switched on. Butterflies also need open air, daylight
  // and a room whose id does not name a swamp.
  if (!colors.size() || !PFX::enabled() || (!bats && (r.look.place != Place::OUT || !day || holds(r.look.id, "swamp"))))
    return;
  r.add<Drifters>([&](Drifters &n) { n.z = -1, n.colors = colors, n.bats = bats; });
}
const Rows<Decor> here{{"drifters", 99, 0, place}};
} // namespace
