/*
 * Lets the player catch a cable strung between two points and hands him over to ride_zip with a
 * place and a speed along it. settle looks once for something to fix the ends to. step follows his
 * hand from one step to the next and decides whether he has caught hold; along and beside give it
 * the hand's place in the cable's own terms. While he rides, step does nothing but forget the
 * hand, and draw shows the trolley and the humming cable.
 */
#include "game/side/machines/machine.hpp"
#include "game/side/player/rides.hpp"

namespace {
constexpr double HANG = 26, CATCH = 14; // px from the cable to his middle; how far his hand may miss it
constexpr double SLOWEST = 80, POLE = 20 * TILE, HANGER = 8 * TILE;
constexpr Color STEEL = "#9a9aa8", WOOD = "#6a5a48";

Canvas paint_stone(const int *) { // holds an end where nothing else does
  Canvas c(28, 28, {14, 14});
  fill_poly(c, {{-10, -2}, {-6, -10}, {5, -11}, {11, -3}, {7, 6}, {-6, 6}}, material_ramp("#5a5868"));
  return c.disc(0, -2, 3, "#2a4a5a").disc(0, -2, 2, "#8ce6ff").outline(INK);
}
Canvas paint_plate(const int *) {
  const Ramp &m = PIX::ramp_colors("metal");
  return Canvas(14, 14, {7, 7}).rect(-5, -5, 10, 10, tone(m, .55, .25, .3)).disc(0, 0, 2, m[5]).outline(INK);
}
Canvas paint_trolley(const int *) {
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(20, 36, {10, 18});
  c.rect(-1, 2, 2, 12, m[2]).rect(-5, 13, 10, 2, m[3]);
  for (int x : {-4, 4}) c.disc(x, 0, 3, tone(m, .6, .3, .3)).dot({x, 0}, m[0]);
  return c.outline(INK);
}

// A cable. Whoever falls or jumps onto it hangs on and slides along.
struct Zip : ZipLine {
  std::optional<Vec2> foot[2]; // of the poles at its ends
  std::optional<Vec2> hand;    // where his was before this step: nobody falls through
  double hum = 0;

  static Site site(const Rec &r) {
    Site s{.how = Site::FLIES};
    Vec2 a{r.i(0), r.i(1)}, b{r.i(2), r.i(3)};
    // Walks the cable in fiftieths, so a short one names the same cell more than once. A rider
    // needs room around it, hence the cells above and below in carries.
    for (double k = 0; k <= 1; k += .02) {
      Rect cell(std::round(mix(a.x, b.x, k)), std::round(mix(a.y, b.y, k)), 1, 1);
      s.open.push_back(cell), s.carries.push_back({cell.x, cell.y - 1, 1, 3});
    }
    return s;
  }
  void read(const Rec &r) { from = r.mid(0) - Vec2{0, 8}, to = r.mid(2) - Vec2{0, 8}, z = 1; }
  void settle() override {
    for (int i : {0, 1}) {
      Vec2 end = i ? to : from;
      // Ground below is tried first, up to 20 tiles down, then a ceiling up to 8 tiles above. If
      // both fail, foot stays empty and draw hangs the end from a floating stone.
      auto hit = ray(end + Vec2{0, 6}, end + Vec2{0, POLE});
      if (!hit) hit = ray(end - Vec2{0, 6}, end - Vec2{0, HANGER});
      if (hit) foot[i] = hit->at;
    }
  }
  bool ridden() const { return player() && player()->_zip == this; }
  // Pixels from the first end, measured along the cable. It is not clamped: beyond the ends it is
  // below 0 or above length().
  double along(Vec2 at) const { return dot(at - from, unit()); }
  // Pixels off the cable's line, with a sign that tells the side; step finds a crossing by its
  // change.
  double beside(Vec2 at) const { return cross(at - from, unit()); }
  void step(double) override {
    Player *p = player();
    // Without this, the place of his hand from before the ride could count as a crossing once he
    // lets go.
    if (!p || ridden()) return hand.reset();
    Vec2 is = p->pos - Vec2{0, HANG};
    // A fast fall can skip the catching range: from 20 px on one side to 16 on the other, neither
    // is within 14, but the product is negative, so he is caught. The move must be shorter than a
    // tile.
    bool crossed = hand && distance(*hand, is) < TILE && beside(*hand) * beside(is) < 0; // not who is put elsewhere
    double s = along(is);
    // The last 6 px at both ends don't catch.
    if (p->can_catch_zip() && s > 6 && s < length() - 6 && (crossed || abs(beside(is)) < CATCH)) {
      double speed = dot(p->velocity, unit());
      if (p->_zip && unit().y * speed < 0) return; // from one to another, but never up
      // On a slope he starts toward the lower end. A nearly level cable has none, so the way he
      // faces decides, turned into the cable's own direction by the sign of unit().x.
      int down = abs(unit().y) > .05 ? sign(unit().y) : p->facing * sign(unit().x);
      // Below 80 px/s along the cable he gets 80 toward down; otherwise he keeps his speed and its
      // sign, even uphill.
      p->ride_zip(*this, s, abs(speed) < SLOWEST ? SLOWEST * down : speed);
    }
    hand = is;
  }
  // The hum fades out over 1.25 s after he lets go.
  void frame(double dt) override { hum = ridden() ? 1 : max(hum - .8 * dt, 0); }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double rider = ridden() ? along(player()->pos - Vec2{0, HANG}) : length() / 2;
    for (int i : {0, 1}) {
      Vec2 end = i ? to : from;
      if (foot[i]) {
        Rect pole(end.x - 3, min(end.y, foot[i]->y), 6, abs(foot[i]->y - end.y) + 2);
        p.rect(pole.grow(1), INK).rect(pole, WOOD).rect({pole.x, pole.y, 1, pole.h}, lighten(WOOD, .25));
        p.rect({pole.right() - 2, pole.y, 2, pole.h}, darken(WOOD, .3));
        for (double y = pole.y + 14; y < pole.bottom() - 8; y += 42) p.rect({pole.x - 1, y, 8, 3}, "#3a3a44");
      } else {
        Vec2 stone = end + Vec2{0, -10 + std::round(2 * std::sin(2 * now.live + end.x))};
        p.line(end, stone, INK, 2).blit("zip|stone", {}, paint_stone, stone);
        p.halo(stone - Vec2{0, 2}, 9, {.55, .9, 1, .25 + .1 * std::sin(4 * now.live + end.y)});
      }
    }
    std::vector<Vec2> cable, shine;
    for (int i = 0, n = max(2, int(length() / 12)); i <= n; i++) {
      double s = length() * i / n, near = 1 - clamp(abs(s - rider) / (.6 * length()), 0, 1);
      // The shaking is strongest at the rider and gone at .6 of the length away from him. The last
      // factor is 0 at both ends, which keeps them on their plates.
      cable.push_back(point(s) + Vec2{0, 2.5 * std::sin(60 * now.live + .9 * i) * hum * near * (i && i < n)});
      shine.push_back(cable.back() - Vec2{0, 1});
    }
    p.path(cable, INK, 4).path(cable, STEEL, 2).path(shine, {1, 1, 1, .5});
    for (Vec2 end : {from, to}) p.blit("zip|plate", {}, paint_plate, end);
    if (ridden()) p.blit("zip|trolley", {}, paint_trolley, point(rider));
  }
};
const Rows<RoomSetting> here{each<Zip>("zip", "x y x y: a cable to slide along")};
} // namespace
