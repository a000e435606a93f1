#include "game/services/record.hpp"
#include "game/services/rooms/upheaval.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
constexpr int HITS = 4, HALF = 11;
constexpr double SWEEP = .03, ROOM = 38; // he is 30 px high
enum Kind { TREE, COLUMN, TOOTH };
Kind kind_of(const std::string &word) { return word == "column" ? COLUMN : word == "tooth" ? TOOTH : TREE; }
constexpr int half_of(int kind) { return kind == TOOTH ? 2 * HALF : HALF; }
// One that lies level may close a pit with somebody in it: it is solid for so much at either end, one jumps up between.
constexpr double end_of(int kind) { return 2.5 * half_of(kind); }

// Where it comes to rest: the last angle at which nothing solid is in its way.
double rest(Vec2 foot, int way, int cells, const std::function<bool(Vec2)> &solid) {
  for (double a = 0; a < PI / 2; a += SWEEP)
    for (int far = TILE; far <= TILE * cells; far += 16)
      if (solid(foot + Vec2{0, -far}.turned(way * min(a + SWEEP, PI / 2)))) return a;
  return PI / 2;
}
// How far from its foot it begins to be solid: whoever felled it toward himself gets out under it, where that leaves
// him room, and still jumps onto it.
double clear(double lean, int kind) { return (ROOM - half_of(kind) * (1 - std::sin(lean))) / max(std::cos(lean), .01); }

// length in cells, kind, colour. Its foot is at 0.
Canvas paint_trunk(const int *k) {
  int high = TILE * k[0], up = high + 18;
  Ramp r = material_ramp(unpack(k[2])), root = material_ramp(mix(darken(unpack(k[2]), .45), "#7a5a4a", .4));
  auto noise = [](int x, int y, int s) { return PIX::noise(x, y, s); };
  Canvas c(72, 2 * up, {36, up});
  for (int y = -high; y < half_of(k[1]) - 1; y++) {
    double part = clamp(double(y + high) / high, 0, 1); // of the way down
    double half = HALF + clamp(y + 18, 0, 18) / 4.5;
    if (k[1] == COLUMN) half = HALF + (y > -6 ? 4 : y < 8 - high ? 5 : 0);
    if (k[1] == TOOTH) // a blunt crown, and a root that tapers
      half = half_of(TOOTH) * min(1, .8 + 9 * part) * (1 - .9 * max(part - .5, 0)) + .6 * std::sin(.11 * y);
    for (int x = -int(half); x <= int(half); x++) {
      double u = x / half, shade = .64 - .38 * u;
      switch (k[1]) {
      case TREE: {
        if (y + high < 14 * noise(x / 2, 0, 71)) continue; // splintered
        double bark = noise(x * 3 / 2, (y + high) / 9, 72);
        shade += (bark > .72 ? -.35 : bark < .2 ? .12 : 0) - .2 * u * u + .15 * (noise(x, y / 3, 73) - .5);
        break;
      }
      case COLUMN:
        if (y < 8 - high && x - y - high > 4) continue; // its capital's corner is gone
        if (y > 8 - high && y < -6 && mod(x + 20, 5) == 0) shade -= .22;
        if (mod(y, 38) < 2) shade = .05;
        shade += .18 * (noise(x, y / 2, 82) - .5);
        break;
      case TOOTH: shade += .12 * (noise(x, y / 3, 91) - .5) - (abs(u) < .08 && part > .1 && part < .5 ? .1 : 0);
      }
      c.set_px(x, y, pick(k[1] == TOOTH && part > .62 + .05 * std::cos(3 * u) ? root : r, shade, x, y));
    }
  }
  if (k[1] == TREE)
    for (auto [part, side] : {std::pair{.42, 1}, {.66, -1}, {.82, 1}}) { // what is left of its branches
      Vec2 from{side * 9, -high * part}, to = from + Vec2{side * 14, -10};
      c.limb({from, to, to + Vec2{side * 8, -12}}, {5, 3, 1}, r[2]).line(from - Vec2{0, 2}, to - Vec2{0, 1}, r[4]);
    }
  return c.outline(darken(Color(r[0]), .4));
}

// Four blows fell it toward its side. Where it comes to rest it is a bridge or a ramp, for good.
struct Trunk : Machine {
  int cells = 8, way = 1, hits = 0;
  Kind kind = TREE;
  Color bark;
  std::string save_key;
  enum { STANDS, FALLS, LIES } state = STANDS;
  double lean = 0, spin = 0, stop = PI / 2, shiver = 0;

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1), l = r.i(2), left = r.i(3, 1) < 0 ? x - l : x;
    return {{{x, y - l, 1, l + 1}}, {{x, y + 1, 1, 1}}, {{left, y - 1, l + 1, 2}}}; // its top needs room to move
  }
  void enter() override {
    double high = TILE * cells, half = half_of(kind);
    body = &target(*this, {-half, -high, 2 * half, high}, [this](const Impact &hit) {
      if (aimed(hit)) strike_at(hit.at);
    });
    body->pos = {}, body->moves = true;
    double up = -way * half; // the side that will be walked on; its ends slope, so that he gets onto it
    body->shapes = {Shape::poly({{-up, 0}, {-up, -high}, {up, -high + 2 * half}, {up, -2 * half}})};
    body->reshape();
  }
  void settle() override {
    if (!GameState::collected.has(save_key)) return;
    stop = lean = comes_to(), hits = HITS;
    lie();
  }
  bool works() const override { return state == FALLS; }
  void use() override {
    if (state != STANDS) return;
    state = FALLS, z = 1, stop = comes_to();
    GameState::collected.set(save_key, true);
    play(
      {.snd = {{kind == COLUMN ? "ice_crack" : "stone_break", -4, .55}}, .dust = {8, 60, 0, lighten(bark, .3)}}, pos);
  }
  void strike_at(Vec2 at) {
    if (state != STANDS) return;
    hits++, shiver = 1;
    PFX::debris(*parent(), at, lighten(bark, .2), 5, 120, 500);
    Audio::play("impact", -8, .7 + .08 * hits);
    if (hits == HITS) use();
  }
  double comes_to() const { // what rolls, breaks or was felled doesn't hold it up: it would stay a wall
    return rest(pos, way, cells, [](Vec2 at) {
      auto there = bodies(Shape::circle(0), at, 1);
      return std::any_of(there.begin(), there.end(), [](Body *b) { return !as<Machine>(b->parent()); });
    });
  }
  void step(double dt) override {
    shiver = max(shiver - 3 * dt, 0);
    if (state != FALLS) return;
    spin += (1.2 + 9 * std::sin(lean)) * dt, lean = min(lean + spin * dt, stop);
    body->turn = way * lean;
    if (lean < stop) return;
    lie();
    play({.snd = {{"land", 0, .5}, {"stone_break", -6, .6}}, .kick = .45}, pos);
    for (int i = 0; i < 6; i++) PFX::dust(*parent(), along((i + .5) / 6), lighten(bark, .35), 4, 70);
    PFX::debris(*parent(), along(1), lighten(bark, .15), 10, 180, 600, true);
    for (int i = 0; i <= cells; i++) // they would be wedged in under it
      for (Machine *m : machines_of("boulders", along(double(i) / cells), TILE)) m->use();
  }
  Vec2 along(double part) const { return pos + Vec2{0, -TILE * cells * part}.turned(way * lean); }
  void lie() {
    state = LIES, z = 2;
    body->layer = 1, body->turn = way * lean;
    double half = half_of(kind), high = TILE * cells, up = -way * half, foot = clear(lean, kind);
    if (foot < high / 2)
      body->shapes = {Shape::poly({{-up, -foot}, {-up, -high}, {up, 2 * half - high}, {up, -foot - 2 * half}})};
    else {
      double end = min(end_of(kind), high / 2);
      body->shapes = {Shape::poly({{-up, 0}, {-up, -end}, {up, -end}, {up, -2 * half}}),
        Shape::poly({{-up, -high}, {-up, end - high}, {up, end - high}, {up, 2 * half - high}})};
      Body &boards = deck(*this, {});
      boards.shapes = {Shape::poly({{up, -end}, {up, end - high}, {up / 2, end - high}, {up / 2, -end}})};
      boards.turn = way * lean;
      boards.reshape();
      drop_through.join(boards);
    }
    body->reshape();
  }
  void draw(Draw &d) override {
    Pen p = Pen(d, *this).turned({}, way * (lean + std::sin(33 * now.live) * .02 * shiver));
    p.blit("fell", {cells, kind, pack(bark)}, paint_trunk);
    for (int i = 0; i < hits; i++) {
      double x = -9.9 + 5 * i, y = -6 - 4 * i, low = -10 - 6 * i;
      switch (kind) {
      case TREE: // notches
        p.line({x, -3}, {x + 3, -15 - 2 * i}, fade(lighten(bark, .45), .9), 3)
          .line({x + 2, -3}, {x + 5, -15 - 2 * i}, darken(bark, .5));
        break;
      case COLUMN: p.path({{-12, y}, {-2. + 2 * i, y + 4}, {12, y - 3}}, darken(bark, .6), 2); break; // cracks
      case TOOTH: p.line({-HALF, low}, {1 + 2 * i, low + 3}, darken(bark, .55), 1.5);
      }
    }
    if (!hits && state == STANDS) // a cut shows where to strike, and toward which side it leans
      p.poly({{way * HALF, -24}, {way * HALF, -12}, {way * 2, -17}}, KNOB).line({way * 2, -17}, {way * HALF, -12}, INK);
  }
};

void plant(Level &l, const Recs &all) {
  for (int n = -1; const Rec &r : recs(all.text, 0)) { // also those left out have their number
    n++;
    if (r.fields.size() < 4) continue;
    l.add<Trunk>([&](Trunk &t) {
      t.key = "fell", t.cells = max(r.i(2), 1), t.way = r.sign(3), t.kind = kind_of(r.w(4)), t.z = -1;
      t.bark = t.kind == COLUMN ? lighten(l.look.ground, .1)
        : t.kind == TOOTH       ? Color("#e8dcc0")
                                : mix(darken(l.look.ground, .25), "#5a4636", .5);
      t.save_key = format("%s:fell:%d", {l.id(), n});
      Cell c{r.i(0), r.i(1)};
      auto stands = [&](int x) {
        return l.solid_at(Cell{x, c.y + 1}.centre()) && (x == c.x || !l.solid_at(Cell{x, c.y}.centre()));
      };
      for (int to : {0, 1, -1, 2, -2, 3, -3})
        if (stands(c.x + to)) {
          c.x += to;
          break;
        }
      while (c.y + 1 < l.grid.h && !l.solid_at(Cell{c.x, c.y + 1}.centre())) c.y++;
      t.pos = l.floor_at(c) - Vec2{0, half_of(t.kind) - 2};
    });
  }
}
// Its cells, once it lies.
void lay(Grid &g, const Grid &room, const Rec &r) {
  Kind kind = kind_of(r.w(4));
  int cells = max(r.i(2), 1), way = r.sign(3);
  Vec2 foot = r.foot() - Vec2{0, half_of(kind) - 2};
  double lean = rest(foot, way, cells, [&](Vec2 at) { return closed(room, cell_of(at).x, cell_of(at).y); }),
         high = TILE * cells, from = clear(lean, kind), end = end_of(kind);
  bool level = from >= high / 2;
  for (double far = level ? 0 : from; far <= high; far += TILE / 2)
    if (Cell c = cell_of(foot + Vec2{0, -far}.turned(way * lean)); !closed(room, c.x, c.y))
      g.set(c.x, c.y, level && far > end && far < high - end ? '=' : '#');
}
std::vector<Change> felled(const Grid &room, const Recs &all) { // each alone, and each as the last one
  std::vector<Change> changes;
  for (const Rec &r : all) {
    Grid others = room;
    for (const Rec &o : all)
      if (&o != &r) lay(others, room, o);
    for (const Grid &before : {room, others}) lay(changes.emplace_back(before, before).after, room, r);
    if (all.size() == 1) changes.pop_back();
  }
  return changes;
}
const Rows<Upheaval> upheaval{{"fell", felled}};

const Rows<RoomSetting> here{
  {"fell", "x y trunk>=1<=60 dir>=-1<=1 tree/column/tooth?: four shots fell it to one side, where it is a bridge",
    plant, Trunk::site}};
} // namespace
