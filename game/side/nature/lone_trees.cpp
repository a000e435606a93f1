// Single trees on open, level ground, behind its edge. They sway, and shed leaves when somebody shoots through them.
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"
#include "game/side/shots/shot.hpp"

namespace {
// Paints whole trees pixel by pixel and sets a few of them on free ground. place() reads species,
// leaf colours and snow from the room's look, rejects spots that would cover something, and
// creates the node. settle() measures the crowns from the finished pictures, so species and
// colours must be set by then. step() lets leaves fall and checks shots against those crowns, and
// draw() sways the pictures about their feet. A picture depends only on its key, so trees with
// equal numbers look alike.
constexpr int KINDS = 5; // of each species

struct Tree { // being painted
  Canvas c;
  Rng &rng;
  const int *leaves; // five colours
  bool snow;
  std::vector<Vec2> trunk = {}; // its middle, from the foot up
  Color bark[3];

  Color leaf(int i) const { return unpack(leaves[clamp(i, 0, 4)]); }
  // The lean grows with the square of the height, which bends the trunk. It narrows to about 40%
  // of its thickness and is lit from the left: bark[2] on that edge, bark[0] on the right.
  void grow(double high, double lean, double thick) {
    for (int t = 0; t < int(high); t++) {
      double u = t / high, x = lean * u * u * high * .5;
      int w = int(thick * (1 - .6 * u));
      for (int dx = -w; dx <= w; dx++)
        c.set_px(int(std::lround(x)) + dx, -t, bark[dx >= w - 1 && w ? 0 : dx <= 1 - w ? 2 : 1]);
      trunk.push_back({std::round(x), -t});
    }
  }
  // Needs grow() first: with an empty trunk size() - 1 would wrap round. u = 1 is held to the
  // topmost point.
  Vec2 at(double u) const { return trunk[min(size_t(u * double(trunk.size())), trunk.size() - 1)]; }
  // A curve with one control point, `bend`, in 29 dots. It starts with the given thickness and
  // thins out to a single pixel.
  void bough(Vec2 from, Vec2 bend, Vec2 to, double thick) {
    for (int k = 0; k <= 28; k++) {
      double t = k / 28.;
      Vec2 p = mix(mix(from, bend, t), mix(bend, to, t), t);
      int w = int(mix(thick, .6, t));
      for (int dx = -w; dx <= w; dx++) c.dot(p + Vec2{dx, 0}, bark[dx == w && w ? 0 : dx < 0 ? 2 : 1]);
    }
  }
};

void pine(Tree &t) {
  double high = double(t.rng.whole(80, 130)), lean = t.rng.real(.15, .45) * (t.rng.chance(.5) ? 1 : -1);
  t.grow(.95 * high, lean, 2);
  int tiers = int(t.rng.whole(9, 13));
  for (int i = 0; i < tiers; i++) {
    // Tiers get shorter upwards: 29.8 px at u = .3, about 9 near the top.
    double u = .3 + .68 * i / tiers, reach = (1 - u) * 34 + 6;
    Vec2 from = t.at(u);
    for (int side : {-1, 1}) {
      // Boughs are longer on the side the tree leans to, 1.25 against .7, as if the wind had
      // shaped it.
      double r = reach * (side == sign(lean) ? 1.25 : .7) * t.rng.real(.8, 1.1);
      for (int k = 0; k < int(r); k++) {
        double f = k / r;
        if (f > .3 && t.rng.chance(.08)) continue;
        // f * f lets the bough hang towards its end: with r = 30 the tip is about 10 px lower. It
        // is five pixels thick at the trunk and three at the tip.
        int x = int(from.x) + side * k, y = int(from.y) + int(f * f * r * .45 - 3 * f) - 1, thick = 4 - int(3 * f);
        for (int d = -thick; d <= 0; d++)
          t.c.set_px(x, y + d, t.leaf(k > r - 3 ? int(t.rng.whole(0, 1)) : d == -thick ? side < 0 ? 3 : 2 : 1));
        for (int d = int(t.rng.real() * (1 - f) * 3); d > 0; d--) t.c.set_px(x, y + d, t.leaf(0));
        // Lies one pixel over the needles and leaves out the bough's last two, with gaps so it
        // doesn't look like a line.
        if (t.snow && k < r - 2 && t.rng.chance(.7)) t.c.set_px(x, y - thick - 1, "#eef6ff");
      }
    }
  }
}

void thorn(Tree &t) {
  double high = double(t.rng.whole(62, 88));
  // The trunk stops at about two fifths of the height, and the boughs spread from its end.
  t.grow(high * t.rng.real(.34, .44), t.rng.real(-.2, .2), 2.6);
  Vec2 fork = t.trunk.back();
  std::vector<Vec2> pads;
  int n = int(t.rng.whole(3, 5));
  for (int i = 0; i < n; i++) {
    // Spreads the boughs from left, -1, to right, 1. With at least three of them the division by n
    // - 1 can't fail.
    double u = 2. * i / (n - 1) - 1 + t.rng.real(-.12, .12);
    // Outer ends hang a little lower, which gives the flat, slightly domed top.
    Vec2 end{fork.x + u * t.rng.real(30, 44), 18 - high + abs(u) * t.rng.real(4, 12)};
    t.bough(fork, (fork + end) / 2 + Vec2{t.rng.real(-6, 6), t.rng.real(-2, 4)}, end, 2);
    pads.push_back(end);
    if (t.rng.chance(.7))
      pads.push_back(mix(fork, end, .8) + Vec2{(u < 0 ? -1 : 1) * t.rng.real(8, 16), -t.rng.real(2, 6)});
  }
  for (Vec2 p : pads) {
    double rx = t.rng.real(13, 22), ry = t.rng.real(4, 6.5);
    for (int y = -int(ry) - 1; y <= int(ry) + 1; y++)
      for (int x = -int(rx) - 2; x <= int(rx) + 2; x++) {
        double ragged = PIX::noise(int(p.x) + x, int(p.y) + y, 4), v = (y + ry) / (2 * ry);
        // Noise moves the pad's edge between .82 and 1.12 of the ellipse, and below its upper 40%
        // leaves small holes. Positions in the picture feed the noise, so overlapping pads share
        // their pattern.
        if (x * x / (rx * rx) + y * y / (ry * ry) >= .82 + .3 * ragged || (v > .4 && ragged < .06)) continue;
        t.c.dot(p + Vec2{x, y - .4 * ry}, t.leaf(int(4.2 - 4 * v + (ragged - .5))));
      }
  }
}

// A crown of blobs, lit from the upper left.
void crown(Tree &t, Vec2 half, int blobs, Range size, double holes, int boughs, double thick) {
  Vec2 top = t.trunk.back(), mid = top - Vec2{0, .55 * half.y};
  for (int i = 0; i < boughs; i++) {
    // Boughs start in the upper third of the trunk and are covered by the blobs painted
    // afterwards, except at holes.
    Vec2 from = t.at(t.rng.real(.66, 1)), to = mid + Vec2{t.rng.real(-.75, .75), t.rng.real(-.5, .35)} * half;
    t.bough(from, (from + to) / 2, to, thick);
  }
  for (int i = 0; i < blobs; i++) {
    // The root spreads the blobs evenly over the ellipse, where a plain random distance would
    // crowd the middle. Small r goes with the rim, large r with the middle.
    double far = std::sqrt(t.rng.real()), r = mix(size.to, size.from, far);
    Vec2 p = round(mid + polar(t.rng.real(0, TAU), far) * half);
    for (int y = -int(r) - 1; y <= int(r) + 1; y++)
      for (int x = -int(r) - 1; x <= int(r) + 1; x++) {
        Vec2 q = p + Vec2{x, y};
        double n = PIX::noise(int(q.x), int(q.y), 5), dd = (x * x + y * y) / (r * r);
        if (dd > 1 - .28 * n || PIX::noise(int(q.x), int(q.y), 6) < holes) continue;
        Vec2 off = (q - mid) / half;
        // Brightness falls towards the lower right, both across the whole crown and within a blob.
        // Later blobs lie on top and are a little lighter, and a dark lower rim sets them off from
        // those beneath.
        double lit = .62 - .5 * (.45 * off.x + .7 * off.y) - .32 * (.6 * x + y) / r + .12 * i / blobs -
          (dd > .72 && y > 0 ? .3 : 0);
        t.c.dot(q, t.leaf(int(4 * lit + (n - .5) * .9 + .5)));
      }
  }
}
void broadleaf(Tree &t) {
  // The trunk takes .62 of the height, and the crown's middle is set above its end.
  t.grow(.62 * double(t.rng.whole(70, 110)), t.rng.real(-.2, .2), 3.2);
  crown(t, {32, 24}, int(t.rng.whole(22, 30)), {7, 12}, .01, int(t.rng.whole(3, 4)), 1.6);
}
void birch(Tree &t) {
  t.grow(.62 * double(t.rng.whole(70, 110)), t.rng.real(-.2, .2), 1.8);
  for (int i = 0; i < 12; i++) t.c.dot(t.rng.pick(t.trunk), "#202020");
  crown(t, {19, 27}, int(t.rng.whole(16, 20)), {5, 8}, .1, int(t.rng.whole(3, 4)), .6);
}
// Adds no leaves, just two to four bare boughs rising at a slant. step() compares with this
// function to tell that nothing falls by itself.
void snag(Tree &t) {
  t.grow(.9 * double(t.rng.whole(50, 80)), t.rng.real(-.3, .3), 2);
  for (int i = int(t.rng.whole(2, 4)); i > 0; i--) {
    Vec2 from = t.at(t.rng.real(.33, 1));
    int side = t.rng.chance(.5) ? 1 : -1;
    for (int k = 0, n = int(t.rng.whole(8, 16)); k < n; k++) t.c.dot(from + Vec2{side * k, -.6 * k}, t.bark[1]);
  }
}

struct Species {
  const char *key;
  void (*paint)(Tree &t);
  Color bark[3];
  Ramp leaves;
  std::vector<Color> falls; // what they shed
};
const Rows<Species> species{{"pine", pine, {"#1a120c", "#3a2818", "#5a4028"},
                              {"#0e1a14", "#1a2e22", "#2a4434", "#3e5c44", "#527456"}, {"#2a4434", "#3e5c44"}},
  {"thorn", thorn, {"#1a120c", "#4a3420", "#6a5030"}, {"#1a200c", "#323e16", "#4a5a20", "#6a7a30", "#94a250"},
    {"#6a7a30", "#a08a40"}},
  {"broadleaf", broadleaf, {"#1a120c", "#3a2c1c", "#5a4630"}, {"#14240e", "#24401a", "#3a6026", "#5a8a38", "#8ab858"},
    {"#5a8a38", "#a07a28"}},
  {"autumn", broadleaf, {"#1a120c", "#3a2c1c", "#5a4630"}, {"#3a1408", "#7a2e0e", "#b85818", "#e09030", "#f4c860"},
    {"#e09030", "#c0601a", "#f0c050"}},
  {"birch", birch, {"#6a6a68", "#d8d8d0", "#f4f4ee"}, {"#14240e", "#24401a", "#3a6026", "#5a8a38", "#8ab858"},
    {"#c8b040", "#8ab858"}},
  {"snag", snag, {"#080606", "#1a1412", "#3a2a24"}, {"#14240e", "#24401a", "#3a6026", "#5a8a38", "#8ab858"},
    {"#5a8a38", "#a07a28"}}};

constexpr int WIDE = 150, HIGH = 140;
// The picture's origin is 2 px above its lower edge, and this corner puts it 4 px below the tree's
// place, so the foot is sunk into the ground.
constexpr Vec2 CORNER{-WIDE / 2, 6 - HIGH}; // of its picture, from its foot
// The order of k must match the key built in picture() and in the contact sheet.
Canvas paint_tree(const int *k) {           // which species, which of its kinds, with snow, five colours of leaves
  const Species &s = species.begin()[k[0]];
  // Made anew from the kind, so painting again gives the same tree. The Tree only refers to it,
  // and it has to outlive the painting.
  Rng rng(uint64_t(k[1]) + 11);
  Tree t{Canvas(WIDE, HIGH, {WIDE / 2, HIGH - 2}), rng, k + 3, bool(k[2]), {}, {s.bark[0], s.bark[1], s.bark[2]}};
  s.paint(t);
  return std::move(t.c);
}

struct LoneTrees : Living {
  struct One {
    Vec2 at;
    int kind;
    double phase, drops, shakes = 0;
    Rect crown = {};
  };
  std::vector<One> all;
  const Species *kind = nullptr;
  std::vector<Color> falls;
  bool snow = false;

  Texture picture(const One &t) const {
    const Ramp &l = colors;
    return sprite("lone_trees",
      {int(kind - species.begin()), t.kind, snow, pack(l[0]), pack(l[1]), pack(l[2]), pack(l[3]), pack(l[4])},
      paint_tree);
  }
  // The crown is the upper 55% of the pixels really painted, not of the whole picture, so shots
  // through the empty corners don't count.
  void settle() override {
    Living::settle();
    for (One &t : all) {
      Rect grown = picture(t).image().used();
      t.crown = {t.at + CORNER + grown.at(), {grown.w, .55 * grown.h}};
    }
  }

  // One burst for each leaf, because a burst has one set of colours and the leaves should differ.
  void shed(const One &t, int n) {
    for (int i = 0; i < n; i++) {
      Color c = fx_rnd.pick(falls);
      PFX::burst(*this, t.crown.centre(),
        {.tex = snow ? "px1" : "leaf",
          .amount = 1,
          .lifetime = 4,
          .life_random = .1,
          .rect = {max(t.crown.w / 2 - 10, 4), t.crown.h / 2},
          .dir = {0, 1},
          .spread = 25,
          .speed = {14, snow ? 42. : 26.},
          .tangent = {-12, 12},
          .spin = {-90, 90},
          .colors = {c, c, c, fade(c, .5)}});
    }
  }
  void step(double dt) override {
    for (One &t : all) {
      t.shakes = max(t.shakes - dt, 0);
      if (!seen.meets(t.crown)) continue;
      // After a hit the tree shakes for .8 s and can be hit again from .3 s on, so a shot still
      // inside the crown sheds leaves about twice a second and not with each step.
      if (t.shakes < .3)
        for (Shot *s : player_shots)
          if (t.crown.has(s->pos)) {
            t.shakes = .8;
            shed(t, 10);
            break;
          }
      // Trees out of view don't get here, so they shed nothing and their count stands still.
      if ((t.drops -= dt) > 0) continue;
      t.drops = fx_rnd.real(3, 9);
      if (kind->paint != snag) shed(t, 1);
    }
  }
  void draw(Draw &d) override {
    double time = now.live;
    for (const One &t : all) {
      // Tested by the foot, with half a picture's width to spare, so that a crown doesn't vanish
      // while its foot is just outside.
      if (!seen.grow(WIDE / 2).has(t.at)) continue;
      // Two waves of different speed keep the sway from looking regular; together they stay within
      // .033. A fresh hit adds up to .04 to it.
      double sway = .025 * std::sin(.9 * time + t.phase) + .008 * std::sin(2.3 * time + t.phase);
      // Places the origin at the foot, from which CORNER is measured.
      d.place(t.at, 0, {1, 1}, -sway - .05 * t.shakes * std::sin(30 * time));
      d.pic(picture(t), CORNER);
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  constexpr double APART = 380;
  std::vector<std::string> words = split(r.look.word("lone_trees"), " "); // "pine snow", "thorn" and its leaves
  const Species *kind = nullptr;
  for (const Species &s : species)
    if (words[0] == s.key) kind = &s;
  if (!kind) return;
  // Areas that a tree must keep out of. They are compared with a point 24 px above its foot.
  std::vector<Rect> kept;
  for (const std::string &line : r.level.file.list("hollow"))
    for (const Rec &b : recs(line, 4))
      kept.push_back(
        Rect(b.i(0) * TILE, b.i(1) * TILE, (b.i(2) - b.i(0) + 1) * TILE, (b.i(3) - b.i(1) + 1) * TILE).grow(8));
  constexpr double ASIDE = 36, TALL = 28; // of what it would hide: a clock, an easel, a signpost
  // Hanging things and those lower than 28 px don't matter, as a trunk beside them hides little.
  for (const PlacedProp &p : furniture(r.level))
    if (!(p.bits & HANGS) && p.box.h >= TALL)
      kept.push_back({p.box.x - ASIDE, p.box.y, p.box.w + 2 * ASIDE, p.box.h + TILE});
  for (Rect stone : r.menhirs) kept.push_back(stone.grow(ASIDE));
  // Both ends of the boards get an area 92 px wide, 46 to each side.
  for (Rect run : loose_boards(r.level.file)) // nor do stakes and ropes go through its crown
    for (double x : {run.x * TILE, run.right() * TILE}) kept.push_back({x - 46, run.y * TILE, 92, STAKES * TILE});
  const PerCell<char> taken = machine_cells(r.level.file, "gates rockers wheels mirrors");
  std::vector<Vec2> places;
  // Spots are taken in the order they come, so an earlier tree rules out later ones less than 380
  // px away.
  for (Vec2 at : on_floor(r, rng, {.chance = .18, .apart = 12, .rise = 8, .over = 24, .open = 5})) {
    // Two pixels up from the floor lies the open cell that the tree stands in, not the ground.
    Cell c = cell_of(at - Vec2{0, 2});
    bool free = std::none_of(places.begin(), places.end(), [&](Vec2 p) { return abs(p.x - at.x) < APART; }) &&
      std::none_of(kept.begin(), kept.end(), [&](Rect k) {
        return k.has(at - Vec2{0, 24});
      });
    // The crown needs five empty rows, three cells wide, above the foot's own cell. The machines
    // below are checked from that cell upwards.
    for (int up = 1; up <= 5; up++)
      for (int side : {-1, 0, 1}) free &= r.level.grid.at(c.x + side, c.y - up) == ' ';
    for (int up = 0; up < 3; up++)
      for (int side : {-1, 0, 1}) free &= !taken.at(c.x + side, c.y - up);
    if (free) places.push_back(at);
  }
  if (places.empty()) return;
  r.add<LoneTrees>([&](LoneTrees &n) {
    // Colours of the species come first, so that a look with just a name works; the lines below
    // replace them if it says more.
    n.z = -1, n.kind = kind, n.snow = words.back() == "snow", n.colors = kind->leaves, n.falls = kind->falls;
    // Six words mean a species and its own five leaf colours; then the two lightest are shed.
    if (words.size() >= 6) {
      for (size_t i = 0; i < 5; i++) n.colors.colors[i] = to8(color("#" + words[i + 1]));
      n.falls = {n.colors[3], n.colors[4]};
    }
    // Has to come last, as snow falls whatever colours the leaves have.
    if (n.snow) n.falls = {"#f4faff", "#dceaf8"};
    for (Vec2 at : places) n.all.push_back({at, int(rng.whole(0, KINDS - 1)), rng.real(0, TAU), rng.real(2, 8)});
  });
}
const Rows<Contact> sheet{
  {"trees", [] {
     return contact::drawing({640, 300}, 2, [](Draw &d) {
       // Six species with two kinds each, in two rows of six. The second picture, a pine, is the
       // one shown with snow.
       for (int i = 0; i < 12; i++) {
         const Ramp &l = species.begin()[i / 2].leaves;
         d.pic(sprite("lone_trees", {i / 2, i % 2, i == 1, pack(l[0]), pack(l[1]), pack(l[2]), pack(l[3]), pack(l[4])},
                 paint_tree),
           Vec2{i % 6 * 100 - 10, i / 6 * 145});
       }
     });
   }}};
const Rows<Decor> here{{"lone_trees", 82.5, FOR_LOOKS | OUTDOORS | NO_BOSS, place}};
} // namespace
