// Menhirs on the moor. Some bear rings, which begin to shine beside whoever stands still there.
#include "game/fx/cue.hpp"
#include "game/services/hero.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"
#include "game/side/shots/shot.hpp"

namespace {
// Places rows of standing stones on the ground and lights up the ringed ones while the explorer
// lingers beside them. place chooses the spots, keeps a shape with each stone and hands the boxes
// to r.menhirs. step builds up near and then warm, and a child node draws the light from warm over
// the painted stone. The shape is made anew from the kind and first when the stone is painted, so
// both uses must go through shape_of.
constexpr double STAND = 1.4; // seconds
constexpr int WIDE = 48, HIGH = 64, KINDS = 10;
constexpr Color LIGHT = "#c8d8ff", CHIP = "#b8b6bc";

struct Menhir {
  int tall, wide;
  double lean, slant;
  bool rings;
};
// Seeded by the kind, so the same arguments give the same stone here and in paint_stone; otherwise
// box and rings would not fit the picture.
Menhir shape_of(int kind, bool first) {
  Rng rng(uint64_t(kind) + 50);
  int tall = int(first ? rng.whole(30, 54) : rng.whole(20, 40));
  return {tall, int(rng.whole(10, 16)), rng.real(-.18, .18), rng.real(-.9, .9), rng.chance(.45)};
}
// The centre of the rings is at 55 % of the height. The sideways term is the lean at that height,
// as the stone leans about its middle: .55 - .5 = .05.
Vec2 heart(const Menhir &s) { return {std::round(s.lean * s.tall * .05), -std::round(.55 * s.tall)}; }
void rings(Canvas &c, Vec2 at, Color col, bool on_stone) {
  for (int r : {1, 3, 5})
    for (int k = 0; k < 32; k++) {
      // 32 steps are enough to close the largest ring, whose radius of 5 gives a length of about
      // 31 px.
      Vec2 p = round(at + polar(TAU * k / 32, r) * Vec2{1, .9});
      if (!on_stone || c.filled(int(p.x), int(p.y))) c.dot(p, col);
    }
}
Canvas paint_stone(const int *k) { // which of the kinds, whether it is the first of its row
  constexpr Color GREY[] = {"#2a2830", "#4a4850", "#6e6c74", "#94929a", "#b8b6bc"},
                  LICHEN[] = {"#c8b840", "#c06a2a", "#a8b890", "#e0d8a0"};
  Menhir s = shape_of(k[0], k[1]);
  Canvas c(WIDE, HIGH, {WIDE / 2, HIGH - 6});
  // It starts 4 px below the foot, so that the stone is sunk into the ground.
  for (int t = -4; t < s.tall; t++) {
    double u = double(t) / s.tall, half = s.wide / 2. * (1 - .15 * u), mid = s.lean * (t - s.tall / 2.);
    for (int x = int(mid - half + (std::sin(.7 * t + s.wide) > .85)); x <= int(mid + half); x++) {
      double e = (x - mid + half) / (2 * half);
      // The top is cut at a slant: a positive slant lowers the right side, a negative one the
      // left. With .5 and a width of 12 the right edge loses 6 rows, and 3 more for its worn
      // corner.
      if (t > s.tall - 2 - int(s.slant * (s.slant > 0 ? e : e - 1) * s.wide) - (e > .85 ? 3 : 0)) continue;
      Color g = GREY[u > .9 && e < .5 ? 4 : e > .93 ? 0 : e > .8 ? 1 : e < .18 ? 3 : 2];
      if (mod(t + 3 * x, 11) == 0) g = darken(g, .15);
      // Lichen grows where two crossing waves add up high enough. The bonus of .6 makes it
      // commoner on the lowest 40 % of the stone.
      if (std::sin(1.3 * x + .9 * t) + std::sin(.4 * x - .37 * t + s.wide) + (u < .4 ? .6 : 0) > 1.45 &&
        PIX::noise(x, t, k[0]) < .8)
        g = LICHEN[mod(7 * x + t, 4)];
      c.set_px(x, -t, g);
    }
  }
  // The rings come last because they are cut only into pixels that the stone has already filled.
  if (s.rings) rings(c, heart(s), GREY[0], true);
  return c;
}
Canvas paint_light(const int *) {
  Canvas c(15, 15, {7, 7});
  rings(c, {}, LIGHT, false);
  return c;
}

struct StandingStones : Living {
  struct Stone {
    Vec2 at;
    int kind;
    bool first;
    Menhir shape;
    double warm = 0, near = 0;
    Rect box() const { return {at.x - shape.wide / 2. - 3, at.y - shape.tall, shape.wide + 6., shape.tall}; }
  };
  std::vector<Stone> all;
  double quiet = 0;

  // The light has a node of its own because blend is set for a node, and the stones themselves are
  // not to be drawn additively.
  struct Glow : Node {
    const StandingStones *of = nullptr;
    void draw(Draw &d) override {
      for (const Stone &s : of->all)
        if (s.warm > 0)
          d.pic(sprite("standing_light", {}, paint_light), s.at + heart(s.shape) - Vec2{7, 7},
            {1, 1, 1, s.warm * (.75 + .25 * std::sin(3 * now.live))});
    }
  };
  void enter() override {
    add<Glow>([&](Glow &g) { g.of = this, g.blend = ADD; });
  }
  void step(double dt) override {
    quiet = max(quiet - dt, 0);
    Node *p = hero();
    for (Stone &s : all) {
      // A stone that still glows is stepped even out of view, so that its light goes on fading.
      if (!s.warm && !seen.has(s.at)) continue;
      for (Shot *shot : player_shots)
        if (s.box().has(shot->pos) && fx_rnd.chance(.5)) play({.debris = {3, 60, 60, CHIP}}, shot->pos);
      if (!s.shape.rings) continue;
      Rect box = s.box();
      // The box is widened by 18 px to both sides and 8 px downward, so being beside the stone
      // counts as well as being in front of it.
      bool by = p && Rect(box.x - 18, box.y, box.w + 36, box.h + 8).has(p->pos);
      // Leaving this zone sets the time back to zero, so several short visits do not add up.
      s.near = by ? s.near + dt : 0;
      bool wakes = s.near > STAND;
      // The sound needs a stone that is almost dark, and quiet is shared, so two stones that wake
      // together do not both ring.
      if (wakes && s.warm < .05 && !quiet) play({.snd = {{"gong", -24, .45}}}, s.at), quiet = 4;
      // wakes serves as the target, 1 or 0: the light takes 1.25 seconds to come up fully and 2.5
      // to die down.
      s.warm = toward(s.warm, wakes, dt * (wakes ? .8 : .4));
    }
  }
  void draw(Draw &d) override {
    for (const Stone &s : all)
      if (seen.has(s.at))
        d.pic(sprite("standing_stones", {s.kind, s.first}, paint_stone), s.at - Vec2{WIDE / 2, HIGH - 6});
  }
};

void place(DecorRoom &r, Rng &rng) {
  constexpr double APART = 520, STEP_BY = 36;
  if (r.look.word("standing_stones") != "yes") return;
  std::vector<StandingStones::Stone> all;
  std::vector<Vec2> groups;
  const PerCell<char> taken = machine_cells(r.level.file, "gates rockers wheels"); // it would hide them
  // Looks 18 px above the foot, at the middle and 24 px to both sides, which covers the breadth of
  // a stone.
  auto free = [&](Vec2 foot) {
    for (int x : {-24, 0, 24})
      if (taken.at(cell_of(foot + Vec2{x, -18}))) return false;
    return true;
  };
  for (Vec2 at : on_floor(r, rng, {.chance = .14, .apart = 12, .rise = 10, .over = 32, .open = 4})) {
    // A spot closer than 520 px to the start of an earlier group is dropped, so the first one
    // found wins.
    if (std::any_of(groups.begin(), groups.end(), [&](Vec2 o) { return abs(o.x - at.x) < APART; })) continue;
    groups.push_back(at);
    int n = rng.chance(.5) ? 1 : int(rng.whole(2, 4)), row = cell_of(at).y;
    for (int i = 0; i < n; i++) {
      double x = at.x + STEP_BY * i;
      int kind = int(rng.whole(0, KINDS - 1));
      // The first of these rows that has ground decides. If a machine takes the place there, this
      // stone is left out and the other rows are not tried.
      for (int y : {row, row - 1, row + 1}) // the ground may go on a cell higher or lower
        if (r.level.ground_line.has({int(x) / TILE, y})) {
          if (Vec2 foot = round(Vec2{x, r.level.ground_line.y(x, y) + 1}); free(foot))
            all.push_back({foot, kind, !i, shape_of(kind, !i)});
          break;
        }
    }
  }
  for (const StandingStones::Stone &s : all) r.menhirs.push_back(s.box());
  if (!all.empty()) r.add<StandingStones>([&](StandingStones &n) { n.z = -1, n.all = all; });
}
const Rows<Decor> here{{"standing_stones", 82, FOR_LOOKS | OUTDOORS | NO_BOSS, place}};
} // namespace
