// What nature and time left in a room, beside what its file names: small things, now and then a large one, and what
// hangs. A world's sheet says what is usual there.
#include "game/services/rooms/keys.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/side/props/layers.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
// The order matters: floor uses the way as an index into SMALL, so a new way needs its own odds
// there.
enum Ways { WILD, GROUND, HARD };
// Each list holds names parted by spaces, and put gives every place in it the same share. "cinders
// shards cinders" is thus cinders two times in three.
struct Recipe {
  const char *key, *theme; // only in rooms of this theme
  Ways way;
  // A kind that stands here twice comes twice as often. Those of the dark lie under a roof; "" for the same.
  const char *small, *dark_small, *middle, *dark_middle, *big, *hanging;
  // Taken for each fitting cell of roof, so .2 is one in five. WILD rooms use fixed odds in roof
  // instead.
  double hangs = 0; // how often
  // From 0 to 3. Caps take it as their variant and add 4 for the second set, so a 4 would run into
  // that set. Glowworms only tell 1 from the rest.
  int hue = 0;      // of what shines
};
// No urns lie about: those that do can be broken open.
const Rows<Recipe> here{{"jungle", "", WILD, "fern grass flowers mushrooms sprout fern grass",
                          "mushrooms sprout mushrooms", "boulder bush", "boulder", "log", "vine vine roots pods"},
  {"ruins", "", WILD, "grass fern rubble mushrooms column grass flowers", "rubble mushrooms rubble",
    "rubble bush column", "rubble column", "slab", "vine vine roots"},
  {"lava", "lava", HARD, "cinders shards cinders", "", "crag", "", "crag", "stalactite", .2},
  {"forge", "lava", HARD, "cinders shards cinders", "", "crag crag crucible anvil", "", "pillar",
    "stalactite stalactite chain", .2},
  {"ice", "ice", HARD, "ice_shards drift_small ice_shards", "ice_shards", "berg drift", "berg", "drift", "icicle", .3},
  {"prism", "ice", HARD, "crystals ice_shards crystals", "crystals", "berg crystals", "crystals", "berg", "icicle",
    .25},
  {"violet", "ice", HARD, "crystals pebbles@basalt crystals", "crystals", "crystals boulder@basalt", "",
    "boulder@basalt", "stalactite@basalt", .2},
  {"marrow", "ice", HARD, "pebbles@chalk drift_small pebbles@chalk", "", "boulder@chalk drift", "", "boulder@chalk",
    "stalactite@chalk", .2},
  {"rampart", "ice", HARD, "pebbles@concrete pebbles@shale", "", "rubble@shale boulder@shale", "", "rubble@concrete",
    "stalactite@shale", .15},
  {"station", "station", HARD, "barrel", "", "crates console locker barrel", "", "crates", "pipes cables", .12},
  {"swamp", "", GROUND, "reeds reeds mushrooms pebbles@mud glowcaps sprout", "glowcaps mushrooms pebbles@mud glowcaps",
    "boulder@mud reeds bush", "boulder@mud bigcap", "log boulder@mud", "glowworms vine roots vine", .24, 1},
  {"mine", "", GROUND, "pebbles@shale pebbles@shale ore glowcaps", "", "rubble@shale boulder@shale ore",
    "rubble@shale boulder@shale ore bigcap", "rubble@shale", "stalactite@shale glowworms roots", .16},
  {"desert", "", GROUND, "scrub pebbles@sandstone succulent pebbles@sandstone",
    "pebbles@sandstone pebbles@sandstone glowcaps", "boulder@sandstone rubble@sandstone scrub",
    "rubble@sandstone boulder@sandstone", "rubble@sandstone", "roots stalactite@sandstone", .12, 3},
  {"silt", "", GROUND, "reeds_dry pebbles@loess scrub pebbles@loess", "pebbles@loess glowcaps pebbles@loess",
    "boulder@loess reeds_dry", "boulder@loess", "boulder@loess", "roots stalactite@loess", .15, 3},
  {"chalk", "", GROUND, "crystals pebbles@chalk pebbles@chalk", "crystals glowcaps pebbles@chalk",
    "boulder@chalk crystals", "boulder@chalk crystals bigcap", "rubble@chalk",
    "stalactite@chalk stalactite@chalk glowworms", .16, 2},
  {"shore", "", GROUND, "pebbles@basalt pebbles@basalt reeds_dry pebbles@basalt",
    "pebbles@basalt glowcaps pebbles@basalt", "boulder@basalt rubble@basalt boulder@basalt",
    "rubble@basalt boulder@basalt", "boulder@basalt", "stalactite@basalt roots", .14},
  {"waste", "", GROUND, "pebbles@concrete debris pebbles@concrete", "pebbles@concrete glowcaps debris",
    "debris rubble@concrete", "", "debris", "cables stalactite@concrete", .1, 1}};

// The order of the tests decides. A WILD recipe holds under any theme, though "ruins" swaps it for
// its own row. After that a recipe must match the theme, or lava, ice and station fall back to the
// row of their own name: "forge" in an ice room gives "ice". Only then may a recipe without a
// theme be used. Null means that nothing is scattered.
const Recipe *recipe_for(const RoomLook &look) {
  if (look.home) return nullptr; // somebody sweeps there
  const Recipe *own = row<Recipe>(look.word("scatter"));
  if (own && own->way == WILD) return look.theme == "ruins" ? row<Recipe>("ruins") : own;
  if (own && own->theme == look.theme) return own;
  if (among(look.theme, "lava ice station")) return row<Recipe>(look.theme);
  if (own && !*own->theme) return own;
  return look.theme == "toxic" ? row<Recipe>("swamp") : nullptr;
}

// One draw is held against all three, so they add up rather than follow each other. In a WILD room
// .07 is big, the next .19 middle, the next .42 small, and .32 stays empty. A big one that finds
// no room falls through to the middle ones.
constexpr double BIG = .07, MIDDLE = .26, SMALL[] = {.68, .45, .3}; // how often, by Ways

struct Scatter {
  const Level &l;
  const Grid &g;
  const Recipe &r;
  PropLook look;
  bool dark;
  int seed;
  PerCell<char> busy;
  std::vector<PropWish> all = {};
  // Each way through floor has to move this on, or the loop in run would stand still.
  int next = 0; // column to look at

  bool rock(int x, int y) const { return cell_bits(g.at(x, y, '#')) & ROCK; }
  bool air(int x, int y) const { return g.at(x, y, '#') == ' '; }
  // Looks at the n cells above, not at the cell itself. Only rock counts as a roof.
  bool open_above(int x, int y, int n) const {
    for (int d = 1; d <= n; d++)
      if (rock(x, y - d)) return false;
    return true;
  }
  // Something can stand here: air two cells high on rock, and nobody has claimed the cell.
  bool free(int x, int y) const { return air(x, y) && rock(x, y + 1) && air(x, y - 1) && !busy.at(x, y); }

  // A width of 4 therefore covers five columns. The loops are cut to the grid, so callers may pass
  // boxes that reach over its edge.
  void keep_clear(Rect r) { // in cells, both ends included
    for (int y = max(int(r.y), 0); y <= min(int(r.bottom()), g.h - 1); y++)
      for (int x = max(int(r.x), 0); x <= min(int(r.right()), g.w - 1); x++) busy(x, y) = 1;
  }

  // chance runs from 0 to 1 and picks by position: .6 in "boulder bush" gives index 1, the bush.
  // The min catches a chance of exactly 1.
  void put(const std::string &list, double chance, int v, int x, int y, int wide) {
    auto kinds = split(list, " ");
    std::string kind = kinds[min(size_t(chance * double(kinds.size())), kinds.size() - 1)];
    // With a hue of 3, v = 1 gives variant 7 and v = 2 gives 3.
    if (among(kind, "glowcaps bigcap")) v = r.hue + 4 * (v % 2);
    if (kind == "glowworms") v = v % 3 + (r.hue == 1 ? 3 : 0);
    PropWish w{nullptr, look, {x, y}, wide};
    // The kind has to be found before the variant, because v is wrapped to the number of variants
    // which that kind has.
    w.kind = prop(kind, w.how);
    w.how.v = v % w.kind->variants;
    all.push_back(w);
  }

  // x is the first of `left` free cells. Every draw comes from the place, the room's seed and a
  // number of its own, so a room looks the same at each visit, and changing one draw doesn't shift
  // the others.
  void floor(int x, int y, int left) {
    auto n = [&](int k) { return PIX::noise(x, y, seed + k); };
    auto or_else = [](const char *dark, const char *other) { return *dark ? dark : other; };
    // Lit means no rock in the five cells above two neighbouring columns. The lists for the dark
    // go by this, not by the room's `dark`.
    bool lit = open_above(x, y, 5) && open_above(x + 1, y, 5),
         sky = lit && open_above(x, y, 9) && open_above(x + 2, y, 9);
    double chance = n(0);
    // A jungle's log needs nine open cells above it; other rooms take their big things under a
    // roof too.
    if (left >= 5 && chance < BIG && (sky || r.key != std::string_view("jungle"))) {
      put(r.big, n(1), int(3 * n(2)), x, y, 3);
      // Three cells wide and five further on: two stay empty behind it.
      next = x + 5;
    } else if (left >= 2 && chance < MIDDLE) {
      bool cap = dark && !lit && r.way != HARD && n(9) < .3;
      put(cap ? "bigcap" : lit ? r.middle : or_else(r.dark_middle, r.middle), n(3), int(3 * n(4)), x, y, 2);
      // In a dark room that isn't WILD small things get denser, on GROUND from .45 to .57.
      next = x + 3;
    } else if (chance < SMALL[r.way] + (dark && r.way != WILD ? .12 : 0)) {
      bool cap = dark && !lit && n(8) < .35;
      put(cap ? "glowcaps" : lit ? r.small : or_else(r.dark_small, r.small), n(5), int(4 * n(6)), x, y, 1);
      next = x + 1 + int(2 * n(7));
    } else
      next = x + 1;
  }

  // x, y is the topmost cell of air. What hangs needs rock over it and three cells of air,
  // counting its own.
  void roof(int x, int y) {
    if (!air(x, y) || !rock(x, y - 1) || busy.at(x, y) || !air(x, y + 1) || !air(x, y + 2)) return;
    auto n = [&](int k) { return PIX::noise(x, y, seed + k); };
    double chance = n(11);
    if (r.way == WILD) {
      bool pods = r.key == std::string_view("jungle");
      // Under .2 it is a vine, under .3 roots, and up to .36 pods, in a jungle only. In the dark
      // glowworms get the first try at the same draw.
      if (dark && chance < .38 && n(15) < .35)
        put("glowworms", 0, int(3 * n(13)), x, y, 1);
      else if (chance < (pods ? .36 : .3))
        put(chance < .2 ? "vine" : chance < .3 ? "roots" : "pods", 0, int((chance < .2 ? 4 : 3) * n(12)), x, y, 1);
      return;
    }
    // Outside HARD rooms nothing hangs in the top row, and on GROUND the roof must be two cells
    // thick, so thin ledges stay bare.
    if ((y == 1 && r.way != HARD) || (r.way == GROUND && !rock(x, y - 2)) || chance >= r.hangs) return;
    bool worms = dark && r.way == GROUND && !among(r.key, "waste shore") && n(15) < .4;
    put(worms ? "glowworms" : r.hanging, n(12), int(3 * n(13)), x, y, 1);
  }

  // All the clearing comes first, since floor and roof only read `busy`.
  void run() {
    for (const char *key : {"bare", "hollow"})
      for (const std::string &line : l.file.list(key))
        for (const Rec &b : recs(line, 4)) keep_clear({b.i(0), b.i(1), b.i(2) - b.i(0), b.i(3) - b.i(1)});
    for (const std::string &line : l.file.list("stairs"))
      for (const Rec &b : recs(line, 4)) {
        // Stairs may be written from either end, hence min and abs. From 10 5 to 14 9 this clears
        // columns 9 to 14 and rows 3 to 9: one more on the left, two above.
        int x = min(b.i(0), b.i(2)), y = min(b.i(1), b.i(3));
        keep_clear({x - 1, y - 2, abs(b.i(2) - b.i(0)) + 1, abs(b.i(3) - b.i(1)) + 2});
      }
    // Five cells to each side of a prop that the file names, two above its cell and eight below.
    for (const std::string &line : l.file.list("prop"))
      for (const Rec &p : recs(line, 3)) keep_clear({p.i(1) - 5, p.i(2) - 2, 10, 10});
    for (int y = 0; y < g.h; y++)
      for (int x = 0; x < g.w; x++)
        if (std::string_view("NnSA[]DRBO").find(g.at(x, y)) != std::string_view::npos) keep_clear({x - 2, y - 2, 4, 4});

    keep_clear(l.piece_rect("hull")); // nobody has been there since
    // One less in width because both ends count. The height stays whole, as the box starts a row
    // higher.
    for (Rect r : carved_boxes(l.file)) keep_clear({r.x, r.y - 1, r.w - 1, r.h});

    for (int y = 1; y < g.h - 1; y++)
      for (int x = 1; x < g.w - 1; x = next) {
        // Measures the free run from x on, so that floor knows how wide a thing may be. The `next`
        // set here is for cells where nothing can stand; floor overwrites it.
        int end = x;
        while (end < g.w - 1 && free(end, y)) end++;
        next = x + 1;
        if (end > x) floor(x, y, end - x);
      }
    // Stops early because roof looks two cells down. What floor has put isn't marked busy, so
    // things may hang above things that stand.
    for (int y = 1; y < g.h - 3; y++)
      for (int x = 1; x < g.w - 1; x++) roof(x, y);
  }
};
const Rows<RoomSetting> settings{{"bare", "x y x y+: a box in which nothing grows by itself"}};
} // namespace

std::vector<PropWish> scatter(const Level &l) {
  const Recipe *r = recipe_for(l.look);
  if (!r) return {};
  Scatter s{l, l.grid, *r, look_of(l.look), l.meta("dark") == "true", room_seed(l.id()), machine_cells(l.file)};
  s.run();
  // A member isn't moved by a plain return, so without std::move the list would be copied.
  return std::move(s.all);
}
