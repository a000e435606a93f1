/*
 * One object holds all the stones and hidden ledges of a room. Whoever touches a stone starts a
 * countdown in use(); the ledges' shapes, which enter() made and switched off, then bear him until
 * step() finds the time used up and switches them off again. left is the state behind it all:
 * works(), the drawing and the tint at the screen's edge follow it.
 */
#include "game/fx/grade.hpp"
#include "game/services/hero.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"

namespace {
// Seconds: how long the sight lasts, and how much of its end is spent blinking.
constexpr double SIGHT = 7, FADES = 2;
constexpr Color FEY = "#c8a8ff", PALE = "#f4ecff";

Canvas paint_stone(const int *) { // its foot is at 0
  const Ramp stone = material_ramp("#6a6670");
  Canvas c(48, 80, {24, 74}), mask(48, 80, {24, 74});
  plate(c, mask.poly({{-16, 0}, {-18, -40}, {-12, -62}, {2, -70}, {14, -60}, {18, -30}, {16, 0}}, INK), stone,
    {.grain = .4, .seed = 7});
  c.disc(0, -42, 9, stone[1])
    .disc(0, -42, 7, Rgba{})
    .disc(8, -22, 3, "#9ab060")
    .disc(10, -19, 2, "#7a9048")
    .disc(-7, -12, 2, "#c8c070");
  return c.outline(INK);
}

// Standing stones with a hole through them. Who touches one sees for a while what else is there, and can stand on it.
struct Sight : Machine {
  std::vector<Vec2> stones;
  std::vector<Rect> ledges;
  double left = 0, touch = 0;

  void read(const Recs &all, const Recs &fey) {
    z = -1; // all stand before them
    for (const Rec &r : all) stones.push_back(r.foot());
    for (const Rec &r : fey) ledges.push_back({r.i(0) * TILE, r.i(1) * TILE, TILE * max(r.i(2), 1), 10});
  }
  void enter() override {
    body = &deck(*this, {0, 0, 1, 1});
    // The body stays at the origin, so the shapes can keep the ledges' own coordinates; the box
    // given to deck() is thrown away.
    body->pos = {}, body->shapes.clear();
    for (Rect r : ledges) body->shapes.push_back(Shape::box(r.w, r.h, r.centre()));
    bear(false);
    body->reshape();
    drop_through.join(*body);
  }
  void bear(bool yes) {
    for (Shape &s : body->shapes) s.on = yes;
  }
  bool works() const override { return left > 0; } // he sees
  // Needs at least one stone, since the result of the search is dereferenced.
  Vec2 heart(Vec2 near) const override {
    return *std::min_element(
             stones.begin(), stones.end(), [&](Vec2 a, Vec2 b) { return distance(a, near) < distance(b, near); }) -
      Vec2{0, 40};
  }
  void use() override {
    // A touch during the sight skips the sound and the tint and just refills the time: with 3 s
    // left it is 7 again, not 10.
    if (!works()) {
      Audio::play("charge_ready", -4, 1.3);
      screen_grade.call(&ScreenGrade::set_edge, FEY, .16, std::string("fey"));
    }
    left = SIGHT;
    bear(true);
    for (Rect r : ledges) PFX::sparkle(*parent(), r.centre(), FEY, 4, .4 * r.w);
  }
  void step(double dt) override {
    touch -= dt;
    if (Node *p = hero(); p && touch <= 0)
      for (Vec2 foot : stones)
        if (abs(p->pos.x - foot.x) < 30 && abs(p->pos.y - foot.y + 34) < 40) {
          // Without this pause he would call use() on each step while he stands at a stone.
          touch = .6;
          play({.sparkle = {14, 18, 0, PALE}}, foot - Vec2{0, 40});
          use();
          break;
        }
    if (!works()) return;
    if ((left -= dt) <= 0) {
      left = 0;
      bear(false);
      Audio::play("hiss", -12, 1.6);
      screen_grade.call(&ScreenGrade::set_edge, FEY, 0., std::string("fey"));
      for (Rect r : ledges) PFX::sparkle(*parent(), r.centre(), FEY, 3, .4 * r.w);
    } else if (blinks() && rnd.chance(4 * dt)) {
      Audio::play("ui_back", -24, 1.8);
    }
  }
  // Turns over every eighth of a second: 1.9 s left gives int(15.2) = 15, shown; 1.8 gives 14,
  // hidden. The shapes stay on all the while, so a hidden ledge still bears him.
  bool blinks() const { return left < FADES && int(8 * left) % 2 == 0; }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double t = now.live, glow = works() ? 1 : .35 + .15 * std::sin(2 * t);
    for (Vec2 foot : stones) {
      Vec2 hole = foot - Vec2{0, 42};
      shine(p, hole, 22, fade(FEY, .5 * glow));
      p.disc(hole, 7, fade(FEY, glow))
        .disc(hole - Vec2{1, 1}, 3, fade(PALE, glow))
        .blit("hagstone", {}, paint_stone, foot - Vec2{0, 34});
    }
    for (Rect r : ledges) {
      if (works() && !blinks()) {
        p.rect({r.x, r.y - 2, r.w, 9}, fade(FEY, .75))
          .rect({r.x, r.y - 2, r.w, 2}, PALE)
          .rect({r.x, r.y + 5, r.w, 2}, "#8a68c8");
        for (double x = r.x + 6; x < r.right() - 4; x += 12)
          p.line({x, r.y + 7}, {x, r.y + 11 + 6 * abs(std::sin(.07 * x + 2 * t))}, fade(FEY, .45), 2);
      } else {
        for (double x = r.x + 4; x < r.right() - 2; x += 10)
          p.disc({x, r.y + 1 + 2 * std::sin(2 * t + .1 * x)}, 1.5,
            fade(PALE, works() ? .45 : .24 + .1 * std::sin(1.5 * t + .01 * x)));
      }
    }
  }
};
const Rows<RoomSetting> here{
  {"hagstones", "x y: who touches one sees the ledges \"fey\" for a while, and can stand on them",
    [](Level &l, const Recs &all) {
      l.add<Sight>([&](Sight &s) {
        s.key = "hagstones";
        // The ledges come from the room's other entry here, which is why the row for fey below
        // builds nothing.
        s.read(all, recs(l.meta("fey"), 3));
      });
    },
    [](const Rec &r) -> Site {
      return {{{r.i(0), r.i(1) - 2, 1, 3}}, {{r.i(0), r.i(1) + 1, 1, 1}}, {}};
    }},
  {"fey", "x y wide>=1<=60: ledges that only hagstones show", [](Level &, const Recs &) {},
    [](const Rec &r) -> Site {
      double w = max(r.i(2), 1);
      return {{{r.i(0), r.i(1) - 2, w, 3}}, {}, {{r.i(0), r.i(1) - 1, w, 1}}};
    }}};
} // namespace
