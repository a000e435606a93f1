// Small still things on ground without grass: tufts, pebbles, frost, shells. Thicker in hollows, and in patches.
#include "game/side/nature/nature.hpp"

namespace {
// Scatters small pixel ornaments over bare ground according to a line of text in the room's look.
// grow() reads sorts, weights and four colours from it, walks along the ground's heights and
// stores a place, sort, kind and slope for each item. draw() turns those numbers into a sprite
// key, and paint_item() paints from that key alone. Sorts are stored by their index in `sorts`, so
// both sides must use the same table.
constexpr int WIDE = 12, HIGH = 12, KINDS = 16; // of each picture; of each sort

enum { DARK, MID, LIGHT, ACCENT };
// Painters count from the foot: x 0 is the middle, `up` 0 the lowest row of the picture. `v`
// changes size and details, and `rng` adds irregularities.
struct Item {
  Canvas c{WIDE, HIGH, {WIDE / 2, HIGH - 1}};
  Color colors[4];
  double v;  // 0 to 1: which of its kind
  int slope; // leans uphill on steep ground
  Rng rng{1};
  // The least width of 1 lets painters subtract freely: a pebble 2 wide asks for an upper row of 0
  // and still gets one pixel.
  void row(int w, int from, int up, Color c4) { c.rect(from, -up, max(w, 1), 1, c4); }
  void column(int h, int x, Color c4) { c.rect(x, 1 - max(h, 1), 1, max(h, 1), c4); }
  void dot(int x, int up, Color c4) { c.set_px(x, -up, c4); }
};
struct Sort {
  const char *key;
  void (*paint)(Item &i);
};
const Rows<Sort> sorts{{"tuft",
                         [](Item &i) {
                           // Three to five blades. The middle one is a pixel taller, the tips of
                           // the others bend outwards, and above the second pixel the tuft leans
                           // uphill.
                           int m = 3 + int(3 * i.v);
                           for (int b = 0; b < m; b++) {
                             int x = b - m / 2, h = int(i.rng.whole(3, 6)) + !x;
                             for (int up = 0; up < h; up++)
                               i.dot(x + (up == h - 1 ? sign(x) : 0) - (up > 1 ? i.slope : 0), up,
                                 i.colors[!up      ? DARK
                                     : up == h - 1 ? LIGHT
                                                   : MID]);
                           }
                         }},
  {"pebble",
    [](Item &i) {
      int w = 2 + int(3 * i.v);
      i.row(w, -w / 2, 0, i.colors[DARK]), i.row(w - 2, 1 - w / 2, 1, i.colors[MID]),
        i.dot(1 - w / 2, 1, i.colors[LIGHT]);
    }},
  {"bud",
    [](Item &i) {
      Color c = i.colors[ACCENT];
      i.row(3, -1, 0, darken(c, .3)), i.row(3, -1, 1, c), i.row(3, -1, 2, c), i.dot(0, 2, lighten(c, .3));
      if (i.v > .6) i.dot(0, 3, "#f07090");
    }},
  {"frost",
    [](Item &i) {
      int h = 3 + int(5 * i.v);
      // The side columns are shorter by 2 and 3. At the least height of 3 the right one would be
      // 0, and column() makes it 1.
      i.column(h, 0, i.colors[MID]), i.column(h - 2, -1, i.colors[MID]), i.column(h - 3, 1, i.colors[MID]);
      i.dot(0, h - 1, i.colors[LIGHT]);
      if (i.v > .5) i.dot(0, h, i.colors[ACCENT]);
    }},
  {"lump",
    [](Item &i) {
      int w = 4 + int(4 * i.v);
      i.row(w, -w / 2, 0, i.colors[MID]), i.row(w - 2, 1 - w / 2, 1, i.colors[LIGHT]),
        i.row(w - 4, 2 - w / 2, 2, i.colors[LIGHT]);
    }},
  {"ash",
    [](Item &i) {
      int w = 2 + int(4 * i.v);
      i.row(w, -w / 2, 0, i.colors[MID]);
      if (i.v > .5) i.row(w - 3, 1 - w / 2, 1, i.colors[LIGHT]);
    }},
  {"ember",
    [](Item &i) {
      i.row(2, 0, 0, i.colors[DARK]), i.dot(int(2 * i.v), 0, i.colors[ACCENT]);
      if (i.v > .7) i.dot(0, 1, fade(i.colors[ACCENT], .6));
    }},
  {"spike",
    [](Item &i) {
      int h = 2 + int(3 * i.v);
      i.row(3, -1, 0, i.colors[DARK]), i.column(h, 0, i.colors[DARK]), i.dot(0, h - 1, i.colors[MID]);
    }},
  {"moss",
    [](Item &i) {
      int w = 3 + int(5 * i.v);
      i.row(w, -w / 2, 0, i.colors[MID]);
      for (int x = 1 - w / 2; x < w / 2; x++)
        if (i.rng.chance(.6)) i.dot(x, 1, i.colors[LIGHT]);
    }},
  {"spore",
    [](Item &i) {
      int h = 2 + int(3 * i.v);
      i.column(h, 0, i.colors[DARK]), i.dot(0, h, i.colors[ACCENT]);
      if (i.v > .5) i.dot(1, h - 1, fade(i.colors[ACCENT], .5));
    }},
  {"shard",
    [](Item &i) {
      int h = 3 + int(5 * i.v);
      for (int up = 0; up < h; up++) {
        // Whole-number division moves the shard a pixel uphill for each three of height, so the
        // lean shows as steps. The two topmost rows are one pixel wide.
        int half = up < h - 2, lean = i.slope * up / 3;
        i.dot(-half - lean, up, i.colors[MID]), i.dot(half - lean, up, i.colors[up ? LIGHT : MID]);
        if (half) i.dot(-lean, up, i.colors[MID]);
      }
      i.dot(-(i.slope * h / 3), h, i.colors[ACCENT]);
    }},
  {"shell",
    [](Item &i) {
      i.row(3, -1, 0, i.colors[LIGHT]), i.row(3, -1, 1, i.colors[LIGHT]),
        i.dot(0, 1, i.colors[i.v > .4 ? ACCENT : MID]);
      if (i.v > .7) i.dot(0, 2, i.colors[LIGHT]);
    }},
  {"ore",
    [](Item &i) { i.row(3, -1, 0, i.colors[DARK]), i.dot(0, 1, i.colors[DARK]), i.dot(0, 0, i.colors[ACCENT]); }}};

// k: four colours, the sort, which of its kinds, how it leans.
Canvas paint_item(const int *k) {
  // The half keeps v off both ends: kind 0 gives about .03 and kind 15 about .97, so int(3 * v)
  // can't reach 3.
  Item i{.colors = {unpack(k[0]), unpack(k[1]), unpack(k[2]), unpack(k[3])}, .v = (k[5] + .5) / KINDS, .slope = k[6]};
  // Seeded from the kind alone, so that the same key paints the same picture whenever it is asked
  // for.
  i.rng.seed(uint64_t(k[5]) + 9);
  const Sort *s = sorts.begin() + k[4];
  s->paint(i);
  // A member isn't moved on return by itself, and without this the canvas would be copied.
  return std::move(i.c);
}

struct GroundCover : Node {
  struct One {
    Vec2 at;
    int sort, kind, slope;
  };
  std::vector<One> all;
  Ramp colors;
  void draw(Draw &d) override {
    for (const One &o : all)
      d.pic(
        sprite("ground_cover",
          {pack(colors[0]), pack(colors[1]), pack(colors[2]), pack(colors[3]), o.sort, o.kind, o.slope}, paint_item),
        o.at - Vec2{WIDE / 2, HIGH - 1});
  }
};

void grow(DecorRoom &r, Rng &rng) {
  // "tuft 3 pebble 4 6a4a20 9a7a3a c8a860 5a7a30": the colours come last.
  std::vector<std::string> words = split(r.look.word("ground_cover"), " ");
  // Six words are the least that make sense: one sort, its weight and four colours.
  if (r.look.style.grassy || r.look.style.kind == "silt" || words.size() < 6) return;
  // With "tuft 3 pebble 4" it holds seven entries, so three picks in seven are tufts. Unknown
  // sorts add nothing.
  std::vector<int> lot; // a sort stands here as often as its weight says
  // Stops before the four colours: with eight words i is 0 and 2, since 4 + 5 is past the end.
  for (size_t i = 0; i + 5 < words.size(); i += 2)
    for (int s = 0; s < int(sorts.end() - sorts.begin()); s++)
      if (words[i] == sorts.begin()[s].key) lot.insert(lot.end(), size_t(whole(words[i + 1])), s);
  if (lot.empty()) return;
  std::vector<GroundCover::One> all;
  int seed = int(rng.u32() & 0xffff);
  for (const Contour::Run &run : r.beds)
    for (int k = 1, n = int(run.ys.size()); k < n - 1; k++) {
      // The index is clamped because the dip looks six heights to both sides, which near the ends
      // would leave the run.
      auto y = [&](int i) { return run.ys[size_t(clamp(i, 0, n - 1))]; };
      // y grows downwards, so a hollow gives a positive dip: with the ground 3 px higher on both
      // sides it is 6 / 16 = .375. The slope is taken across two steps of 4 px.
      double slope = (y(k + 1) - y(k - 1)) / 8, dip = clamp((2 * y(k) - y(k - 6) - y(k + 6)) / 16, -.3, .4);
      // Flat ground has a chance of .18 plus the noise, which makes the patches. Hollows add up to
      // .4, while ridges and slopes take away.
      if (!rng.chance(.18 + .55 * PIX::snoise(run.x(size_t(k)), 0, seed, 80) + dip - .3 * abs(slope))) continue;
      Vec2 at{run.x(size_t(k)) - 2 + double(rng.whole(0, 3)), y(k) + 1};
      // A fall of 4 px over 8 is a slope of .5, enough for a lean of 1. The sign is positive where
      // the ground falls to the right, and painters subtract it, which points uphill.
      all.push_back({round(at), rng.pick(lot), int(rng.whole(0, KINDS - 1)), abs(slope) > .35 ? sign(slope) : 0});
    }
  if (all.empty()) return;
  r.add<GroundCover>([&](GroundCover &n) {
    // Nothing here moves, so one drawing is enough.
    n.z = 1, n.redraw = ONCE, n.all = std::move(all);
    for (size_t i = words.size() - 4; i < words.size(); i++) n.colors.colors.push_back(to8(color("#" + words[i])));
  });
}
const Rows<Decor> here{{"ground_cover", 40, 0, grow}};
} // namespace
