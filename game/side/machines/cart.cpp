#include "engine/input/input.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double HALF = 28, DECK = 18, CREEP = 230, TOP = 640, WINCH = 220, SLOPE = 825, DRAG = 20, KEEPS_PACE = 1.4;
constexpr double TALL = 34;         // px that somebody on foot needs
constexpr double CALLED = 8 * TILE; // before its end: who steps in there has called it, to go the other way
constexpr Color WOOD = "#6a4a2e", DARK = "#3a2618", RAIL = "#9a9aa4", IRON = "#3a3a40";

Canvas paint_tub(const int *) { // on the rail at 0
  const Ramp iron = material_ramp("#55555f");
  Canvas c(76, 52, {38, 44});
  c.poly({{-32, -34}, {32, -34}, {26, -6}, {-26, -6}}, tone(iron, .5, .25, .25));
  for (int x : {-22, 0, 22}) c.line({x * 1., -30}, {x - 2., -9}, "#8a4a2a", 2);
  for (int x : {-28, -11, 11, 28}) c.set_px(x, -29, iron[5]);
  return c.rect(-34, -37, 68, 4, iron[3]).rect(-34, -37, 68, 1, iron[5]).outline(INK);
}
Canvas paint_wheel(const int *) {
  Canvas c(18, 18, {9, 9});
  c.disc(0, 0, 6.5, "#4a4a54").disc(0, 0, 4.5, "#26262c").line({-5, 0}, {5, 0}, RAIL).line({0, -5}, {0, 5}, RAIL);
  return c.disc(0, 0, 1.5, "#c8c8d0").outline(INK);
}
Canvas paint_beam(const int *) { // an end of timber
  Canvas c(36, 20, {18, 10});
  c.rect(-14, -6, 28, 12, tone(material_ramp(WOOD), .5, .1, .3));
  for (double r : {8., 5., 2.}) c.oval({0, 0}, {r, r * .7}, r == 5 ? Color(WOOD) : Color(DARK));
  return c.rect(-14, -6, 28, 2, lighten(WOOD, .25)).outline(INK);
}

// A cart on rails. It rolls to the other end with whoever steps in, throws him out there, and comes when he waits.
struct Cart : Machine {
  std::vector<Vec2> rail, feet; // feet of its trestles, one for each of `tops`
  std::vector<Vec2> tops, beams;
  std::vector<double> along; // px from the rail's beginning to each of its points
  std::vector<int> columns;  // with a beam across the rail
  double s = 0, v = 0, waits = 0, rumble = 0, hop = 0, wheel = 0;
  int way = 1; // of its ride: whoever fell out on it can go on
  bool was_in = false;
  Struck rammed;
  enum { WAITS, ROLLS, WINCHED } now_it = WAITS;

  static Site site(const Rec &r) { // nothing lies on its rail, which may run in a rise
    Site s;
    for (size_t i = 0; i + 3 < r.fields.size() && r.w(i + 2) != "/"; i += 2)
      for (Rect cell : ::along({r.i(i), r.i(i + 1) - 1}, {r.i(i + 2), r.i(i + 3) - 1}))
        s.rock.push_back({cell.x, cell.y, 1, 40});
    for (Rect end : {s.rock.front(), s.rock.back()}) // where the cart waits
      s.rock.push_back({end.x - 1, end.y, 3, 40});
    return s;
  }
  void read(const std::string &record) { // "3 8 12 10 20 6 / 9"
    auto parts = split(record, "/");
    Rec points = recs(parts[0], 4).empty() ? Rec{} : recs(parts[0], 4)[0];
    for (size_t i = 0; i + 1 < points.fields.size(); i += 2) rail.push_back(points.foot(i) - Vec2{0, 3});
    if (parts.size() > 1)
      for (const Rec &r : recs(parts[1], 1))
        for (size_t i = 0; i < r.fields.size(); i++) columns.push_back(r.i(i));
    z = 2;
  }
  void enter() override { body = &deck(*this, {0, 0, 2 * HALF, 10}); }
  void settle() override {
    std::vector<Vec2> fine;
    for (size_t i = 1; i < rail.size(); i++) {
      int n = max(1, int(distance(rail[i - 1], rail[i]) / 16));
      for (int k = 0; k < n + (i + 1 == rail.size()); k++) fine.push_back(mix(rail[i - 1], rail[i], double(k) / n));
    }
    for (Vec2 &at : fine) { // it lies on the ground, and bridges dips
      double up = 48;
      while (up < 48 + 4 * TILE && level()->solid_at(at - Vec2{0, up})) up += TILE; // its cells may lie in a rise
      if (auto hit = ray(at - Vec2{0, up}, at + Vec2{0, 40}, 1, {.skip = body})) at.y = hit->at.y - 3;
    }
    rail = fine;
    for (int i = 0, n = int(fine.size()); i < n; i++) {
      double sum = 0;
      int from = max(i - 4, 0), to = min(i + 4, n - 1);
      for (int k = from; k <= to; k++) sum += fine[size_t(k)].y;
      rail[size_t(i)].y = min(sum / (to - from + 1), fine[size_t(i)].y + 14);
    }
    along = {0};
    for (size_t i = 1; i < rail.size(); i++) along.push_back(along.back() + distance(rail[i - 1], rail[i]));
    for (double at = 0; at <= length(); at += 96)
      if (auto hit = ray(point(at) - Vec2{0, 16}, point(at) + Vec2{0, 12 * TILE}, 1, {.skip = body});
          hit && hit->at.y > point(at).y + 14 && !level()->solid_at(point(at) + Vec2{0, 6}))
        tops.push_back(point(at)), feet.push_back(hit->at);
    for (int column : columns) {
      double x = (column + .5) * TILE, y = INFINITY; // over the highest rail that a tub below it touches
      for (Vec2 at : rail)
        if (abs(at.x - x) < HALF) y = min(y, at.y);
      if (y == INFINITY) continue;
      y -= 34;
      for (double dx = -28; dx <= 28; dx += 7) // whoever goes on foot fits below it
        if (auto hit = ray({x + dx, y}, {x + dx, y + TALL}, 1, {.skip = body})) y = min(y, hit->at.y - TALL);
      beams.push_back({x, y - 6});
      add<Body>([&](Body &b) { b.pos = beams.back(), b.shapes = {Shape::box(28, 12)}; });
    }
    body->pos = point(0) - Vec2{0, DECK};
    body->reshape();
  }
  double length() const { return along.back(); }
  size_t piece(double at) const { // of the rail, by its end
    return clamp(size_t(std::upper_bound(along.begin(), along.end(), at) - along.begin()), size_t(1), rail.size() - 1);
  }
  Vec2 point(double at) const {
    size_t i = piece(at);
    return mix(rail[i - 1], rail[i], clamp((at - along[i - 1]) / max(along[i] - along[i - 1], .01), 0, 1));
  }
  Vec2 tangent(double at) const { return aim(rail[piece(at) - 1], rail[piece(at)]); }
  int farther() const { return s >= length() / 2 ? -1 : 1; }
  bool works() const override { return now_it != WAITS; }
  Vec2 heart(Vec2) const override { return point(s); }
  void use() override { // called to the other end
    if (now_it == WAITS) now_it = WINCHED, way = farther();
  }
  void step(double dt) override {
    bool in = rides(*body);
    if (in) steps_in(body->pos.x - HALF, body->pos.x + HALF, dt);
    Player *p = player();
    rumble -= dt;
    // He settles in its middle: at its rear the ground would catch him on crests, and he would fall back in at the end.
    double ahead = in ? p->pos.x - body->pos.x : 0;
    body->belt.x = clamp(-4 * ahead, -80, 80);
    if (now_it == ROLLS && ahead * way > 20 && p->velocity.x * way > 0 && !p->is_dashing())
      body->belt.x = -p->velocity.x; // who runs on comes as far as its front
    switch (now_it) {
    case WAITS: {
      v = 0;
      if (in) {
        start(way);
        Audio::play("dash", -8, .6);
        break;
      }
      if (!p) break;
      Vec2 first = point(0), last = point(length());
      int near = distance(p->pos, last) < distance(p->pos, first) ? 1 : -1;
      bool calls = distance(p->pos, near > 0 ? last : first) + 120 < distance(p->pos, point(s));
      waits = calls ? waits + dt : 0;
      if (waits > 1.5) now_it = WINCHED, way = near;
      break;
    }
    case ROLLS: roll(dt, in || hop > 0); break;
    case WINCHED: {
      double to = way > 0 ? length() : 0;
      v = way * WINCH, s = toward(s, to, WINCH * dt);
      if (in)
        start(abs(to - s) < CALLED ? -way : way);
      else if (s == to)
        now_it = WAITS, waits = 0, way = farther();
    }
    }
    if (p && p->on_floor) {
      if (in && hop > 0) p->velocity.x -= tangent(s).x * v; // it carries him now
      hop = 0;
    }
    if (p && !p->on_floor && now_it == ROLLS) { // he keeps its pace, and can land in it again
      if (was_in) hop = KEEPS_PACE;
      if (p->is_dashing() || p->is_hooked() || p->is_zipping() || p->_hurt_t > 0 || !p->liquid_kind().empty()) hop = 0;
      if (hop > 0)
        hop -= dt, fling(*p, {tangent(s).x * v + 90 * input::axis("move_left", "move_right"), p->velocity.y}, 2 * STEP);
    }
    was_in = in && now_it == ROLLS;
    wheel += v * dt / 9;
    body->move_to(point(s) - Vec2{0, DECK});
  }
  void start(int to) { now_it = ROLLS, way = to, v = way * CREEP; }
  void roll(double dt, bool ridden) { // also by who hops in it
    v += SLOPE * tangent(s).y * dt;
    v = ridden ? way * clamp(v * way, CREEP, TOP) : clamp(v, -TOP, TOP);
    v = toward(v, 0, DRAG * dt), s += v * dt;
    Vec2 front = point(s);
    int to = v < 0 ? -1 : 1;
    if (abs(v) > 300 && rnd.chance(16 * dt))
      play({.sparks = {1, 140, 40, "#ffd080", {-.6 * HALF * to, -2}, unit({-1. * to, -.5})}}, front);
    for (Machine *m : machines_of("boulders", front, HALF + 80))
      if (Vec2 off = m->heart(front) - front; off.x * to > -HALF && off.x * to < HALF + 60 && abs(off.y) < 60)
        m->use(), play({.kick = .12}, front);
    constexpr Blow RAM{
      .creature = 6, .bosses = false, .shove = {1, -.8}, .daze = 1.5, .rest = .5, .touch = true, .anew = true};
    if (ridden && // or it would only carry him into who stands on the rail
      strike(Shape::box(2 * HALF + 60, 56), front + Vec2{30. * to, -28}, RAM, &rammed))
      play({.snd = {{"land", -2, .6}}, .kick = .12}, front);
    if (rumble <= 0) rumble = .35, Audio::play("step", -16 + abs(v) / 80, .5 + abs(v) / 900);
    waits = ridden || abs(v) > 20 ? 0 : waits + dt;
    if (waits > .5) now_it = WAITS, v = waits = 0; // in a dip: it can be called from there
    if (s > 0 && s < length()) return;
    s = clamp(s, 0, length());
    double hard = abs(v);
    if (hard > 180)
      play({.snd = {{"impact", -6, .8}}, .dust = {10, 140, 0, "#a89880"}, .kick = clamp(hard / 1600, .1, .35)},
        point(s) + Vec2{HALF * to, -10});
    if (Player *p = player(); p && (ridden || was_in)) { // who hops just then would be taken back
      double up = min(p->velocity.y, -360);
      fling(*p, {to * max(.75 * hard, 220), 0}, .6);
      p->toss(up);
    }
    now_it = WAITS, v = waits = hop = 0, way = farther();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    for (size_t i = 0; i < tops.size(); i++) {
      Vec2 a = tops[i], b = feet[i];
      for (int side : {-1, 1})
        p.line(a + Vec2{8. * side, 4}, b + Vec2{12. * side, 0}, INK, 6)
          .line(a + Vec2{8. * side, 4}, b + Vec2{12. * side, 0}, side < 0 ? WOOD : DARK, 4);
      for (double y = a.y + 22; y < b.y - 8; y += 28) p.line({a.x - 10, y}, {a.x + 10, y + 14}, WOOD, 2);
    }
    for (size_t i = 0; i < rail.size(); i++)
      p.rect({std::round(rail[i].x) - 3, std::round(rail[i].y), 6, 5}, i % 2 ? DARK : WOOD);
    p.path(rail, INK, 4);
    std::vector<Vec2> shine;
    for (Vec2 at : rail) shine.push_back(at - Vec2{0, 1});
    p.path(shine, RAIL, 2);
    for (int side : {-1, 1}) {
      Vec2 end = (side < 0 ? rail.front() : rail.back()) + Vec2{12. * side, 0};
      p.line(end - Vec2{0, 16}, end + Vec2{10. * side, 0}, DARK, 4)
        .rect({end.x - 5, end.y - 23, 10, 24}, INK)
        .rect({end.x - 4, end.y - 22, 8, 22}, WOOD);
      p.rect({end.x - 4, end.y - 20, 8, 4}, "#c8402a");
    }
    for (Vec2 at : beams)
      p.line(at + Vec2{-10, 6}, at + Vec2{-12, 38}, fade(DARK, .7), 5).blit("cart|beam", {}, paint_beam, at);
    Vec2 at = point(s), slope = tangent(s);
    Pen tub = p.turned(at, std::atan2(slope.y * sign(slope.x), abs(slope.x)));
    for (int side : {-1, 1}) tub.blit("cart|wheel", {}, paint_wheel, at + Vec2{18. * side, -6}, wheel);
    tub.blit("cart|tub", {}, paint_tub, at - Vec2{0, 18});
  }
};
const Rows<RoomSetting> here{
  {"cart", "x y x y ...: a cart on rails through these cells; after / the columns where beams lie across them",
    [](Level &l, const Recs &all) {
      for (const std::string &record : split(all.text, ";"))
        if (recs(split(record, "/")[0], 4).size() == 1)
          l.add<Cart>([&](Cart &c) {
            c.key = "cart";
            c.read(record);
          });
    },
    Cart::site}};
} // namespace
