// Wild blooms, and the beds in Haven's greenhouse where Tove grows cuttings of them.
#include "game/activities/activity.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/ships.hpp"
#include "game/services/titles.hpp"
#include "game/services/words.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace GameState {
FIELD(bool, _bloom_landing, false, LANDING | UNSAVED);

namespace {
constexpr int BEDS = 4, GROWN = 3; // landings
constexpr double CHANCE = .1;
constexpr Color LEAF = "#6aaa4a", STEM = "#4a8a3a", HEART = "#ffe8a0";
constexpr const char *BLOOM_KINDS[] = {"bellflower", "thornrose", "lantern-lily", "starwort", "glasscap", "emberfern",
  "duskbloom", "frostpetal", "moonvine", "sunpear", "spiral fern", "ghost orchid"};

// Derived from the world's name on demand; what is saved is the world. Changing the number or
// order of BLOOM_KINDS would therefore rename flowers people already carry.
std::string bloom_name(const std::string &world) {
  return (begins(world, "The ") ? world.substr(4) : world) + " " + BLOOM_KINDS[hash(world) % std::size(BLOOM_KINDS)];
}
// Three channels a third of the colour circle apart, held between .441 and .98 so none goes dark.
// A hue of 0 gives .98, .441, .441, a soft red.
Color bloom_color(const std::string &world) { // of any hue, always bright
  double hue = mod(hash(world) * .0001373, 1);
  auto part = [&](double at) { return .98 * mix(.45, 1, clamp(abs(mod(hue + at, 1) * 6 - 3) - 1, 0, 1)); };
  return {part(0), part(2 / 3.), part(1 / 3.)};
}

// Fills up to four on each call, so the helpers below can index any bed without asking. An empty
// dict is an empty bed.
Value &beds() { // old saves may have fewer
  while (garden.size() < BEDS) garden.add(Value::dict());
  return garden;
}
std::string grows(int bed) { return beds().at(size_t(bed))("world", ""); }
int grown(int bed) { return beds().at(size_t(bed))("grown", 0); }
bool ready(int bed) { return !grows(bed).empty() && grown(bed) >= GROWN; }
int64_t all_ready() {
  int64_t n = 0;
  for (int i = 0; i < BEDS; i++) n += ready(i);
  return n;
}

// Runs on each landing. Empty beds are passed over, and a ripe one stays at GROWN until it's
// picked.
void grow(const std::string &) {
  for (int i = 0; i < BEDS; i++)
    if (!grows(i).empty()) beds().edit(size_t(i)).set("grown", min(grown(i) + 1, GROWN));
}

// Spends one cutting on the bed, picked by the lowest known() count.
std::string plant(int bed) { // first what has never bloomed, nor grows in another bed; the world, or ""
  std::vector<std::string> worlds;
  for (auto &[world, n] : cuttings.items())
    if (n(0) > 0) worlds.push_back(world);
  // Nothing to plant, or the bed is taken. Bed::tend() relies on this second check, as it calls
  // here for a bed that is still growing.
  if (worlds.empty() || !grows(bed).empty()) return "";
  std::sort(worlds.begin(), worlds.end());
  // A world that has bloomed counts 2, and one more for each bed it grows in. Of one that has
  // bloomed, one growing in a single bed and one quite new, the counts are 2, 1 and 0, and the new
  // one is planted.
  auto known = [](const std::string &w) {
    int n = 2 * garden_bloomed.has(w);
    for (int i = 0; i < BEDS; i++) n += grows(i) == w;
    return n;
  };
  // min_element takes the first of equals, so with the sort above ties go by the alphabet and not
  // by how the dict is ordered.
  std::string world =
    *std::min_element(worlds.begin(), worlds.end(), [&](auto &a, auto &b) { return known(a) < known(b); });
  // The last one is erased rather than left at zero, since Bed::prompt() takes any entry as a
  // cutting in hand.
  if (int left = cuttings(world, 0) - 1; left > 0)
    cuttings.set(world, left);
  else
    cuttings.erase(world);
  beds().edit(size_t(bed)) = Value::dict({{"world", world}, {"grown", 0}});
  changed();
  return world;
}

// Call it for a ready bed: it doesn't check. The world and whether it's a first must be read
// before the bed is emptied and the bloom counted.
std::string harvest(int bed) {
  std::string world = grows(bed);
  bool first = !garden_bloomed.has(world);
  beds().edit(size_t(bed)) = Value::dict();
  garden_bloomed.set(world, garden_bloomed(world, 0) + 1);
  // Counted after this bloom was entered, so the very first kind pays 150 + 25, which is 175, and
  // a bloom with three kinds known pays 225.
  int64_t kinds = int64_t(garden_bloomed.size()), purse = 150 + 25 * kinds;
  note_count("blooms");
  // `first` is a bool used as a number: one relic for a new kind, none for others.
  grant({.credits = purse, .relics = first, .xp = 60 + 10 * hunter_level});
  std::string said =
    format(first ? "%s, the first ever grown off its world. Tove is delighted: %d credits and a Razer relic."
                 : "The %s is in full bloom. Tove sells the petals on: %d credits.",
      {first ? capitalize(with_article(bloom_name(world))) : bloom_name(world), purse});
  if (first) said += grant_mods("garden", " \"I've eleven trowels,\" says Tove. \"Now it's ten.\" %s is yours.", kinds);
  check_dyes();
  return said;
}

// --- Flowers, drawn from their foot

void draw_flower(Draw &d, Vec2 top, Color c, double t) {
  for (int i = 0; i < 6; i++) {
    Vec2 at = top + polar(.3 * t + TAU * i / 6, 5);
    d.disc(at, 4.2, darken(c, .55))
      .disc(at, 3.4, i % 2 ? c : darken(c, .22))
      .disc(at - Vec2{1, 1}, 1.2, lighten(c, .4));
  }
  d.disc(top, 2.8, "#8a6a20").disc(top, 2.2, HEART);
}
// Each mote climbs `high` px as k goes to 1 and fades out on the way.
void draw_pollen(Draw &d, Vec2 top, int n, double high, double t) {
  drift(n, .6, t, [&](int i, double k) {
    d.rect({round(top + Vec2{4 * std::sin(2 * t + 2 * i), -6 - high * k}), {1, 1}}, fade(HEART, 1 - k));
  });
}
void draw_leaves(Draw &d, double wide, double y) {
  for (int side : {-1, 1}) {
    Vec2 tip{side * (2 + wide), y - .5 * wide};
    d.poly({{0, y}, {side * .6 * wide, y - .7 * wide}, tip, {side * .7 * wide, y}}, darken(LEAF, .3));
    d.poly({{0, y - 1}, {side * .6 * wide, y - .7 * wide}, tip, {side * .5 * wide, y - 2}}, LEAF);
  }
}

// Grows out in the levels. Once cut it stays as a short stem without flower, prompt or light.
struct WildBloom : Node { // on the floor
  std::string world;
  bool taken = false;
  double _t = 0;
  UseSpot *_spot = nullptr;
  PFX::Light *_light = nullptr;

  void enter() override {
    // Takes its colour from the world, which therefore has to be set before the node enters.
    _light = &PFX::light(*this, 34, bloom_color(world), .12);
    _light->pos = {0, -26};
    _spot = &spot(
      *this, {-18, -40, 36, 40}, [] { return "Press {up} to take a cutting"; }, [this] { take(); });
    _spot->also = "move_up";
  }
  void frame(double dt) override { _t += dt; }
  void take() {
    // The exchange lets one call through. Both nodes are freed next, so a second pass would use
    // pointers that are no longer good.
    if (std::exchange(taken, true)) return;
    _spot->free(), _light->free();
    find_used("bloom");
    cuttings.set(world, cuttings(world, 0) + 1);
    changed();
    play({.snd = {{"pickup_artifact", -4, 1.3}}, .sparkle = {14, 12, 0, bloom_color(world), {0, -26}}}, pos);
    toast(format("A cutting of %s. Tove can grow it in Haven's greenhouse.", {bloom_name(world)}));
  }
  void draw(Draw &d) override {
    double high = taken ? 14 : 30;
    Vec2 top = round(Vec2{2 * std::sin(1.8 * _t), -high});
    d.line({0, 0}, top, darken(STEM, .4), 4).line({0, 0}, top, STEM, 2);
    draw_leaves(d, 11, 0);
    draw_leaves(d, 6, -9);
    if (taken) return;
    draw_flower(d, top, bloom_color(world), _t);
    draw_pollen(d, top, 2, 18, _t);
  }
};
// The chance of .1 is scaled by bloom_mult: at 1.5 it would be .15.
const Rows<ChanceFind> find{
  {"bloom", 4, [](Level &l) { return comes(l, _bloom_landing, 0, CHANCE * mod_value("bloom_mult")); },
    [](Level &l, Cell at) {
      stand_behind(l, l.add<WildBloom>([&](WildBloom &b) {
        // The first part of the level's name becomes the key for the cutting, its name and its
        // colour, so levels that share that part give the same flower.
        b.world = first_part(level_name(l.id()));
        b.pos = l.floor_at(at);
      }));
    },
    false, true}};

// Holds just its number; what grows is read from the garden each time, so a landing or a harvest
// shows without telling the node.
struct Bed : Node { // on the floor
  int bed = 0;
  double _t = 0;

  void enter() override {
    UseSpot &s = spot(
      *this, {-26, -52, 52, 52}, [this] { return prompt(); }, [this] { tend(); });
    s.also = "move_up";
  }
  void frame(double dt) override { _t += dt; }
  std::string prompt() const {
    std::string world = grows(bed);
    if (world.empty())
      return cuttings.size() ? "Press {up} to plant a cutting" : "An empty bed. Bring a cutting from a wild bloom";
    if (ready(bed)) return format("Press {up} to pick the %s", {bloom_name(world)});
    int left = GROWN - grown(bed);
    return format("%s: %d landing%s to bloom", {bloom_name(world), left, plural(left)});
  }
  // One key for both jobs. A bed still growing falls through both branches, as plant() returns an
  // empty string for it.
  void tend() {
    if (ready(bed)) {
      // Must come before harvest(), which empties the bed and with it the colour.
      play({.snd = {{"powerup", -6, 1.2}}, .sparkle = {20, 14, 0, bloom_color(grows(bed)), {0, -36}}}, pos);
      toast(harvest(bed), true);
    } else if (std::string world = plant(bed); !world.empty()) {
      play({.snd = {{"pickup_data", -6, .8}}, .debris = {6, 60, 0, "#5a3a22", {0, -10}}}, pos);
      toast(format("You plant the %s. It wants %d landings to bloom.", {bloom_name(world), GROWN}));
    }
  }

  static Canvas paint_box(const int *) {
    Ramp wood{"#3a2416", "#5a3a22", "#7a5232", "#9c6e46"};
    Canvas c(52, 18, {26, 17});
    c.rect(-23, -11, 46, 11, wood[1]).rect(-23, -11, 46, 2, wood[3]).rect(-23, -5, 46, 1, wood[0]);
    for (int x : {-23, 20}) c.rect(x, -13, 3, 13, wood[2]).rect(x, -13, 1, 13, wood[3]);
    for (int i = 0; i < 9; i++) c.set_px(-18 + 5 * i, -8 + i % 3, wood[2]).set_px(-17 + 5 * i, -3 + i % 2, wood[2]);
    c.rect(-20, -13, 40, 3, "#2a1a10");
    for (int x = -19; x < 20; x += 3) c.set_px(x, -14 + x % 2, "#4a3020").set_px(x + 1, -13, "#5a3c28");
    return c.outline(INK);
  }
  void draw(Draw &d) override {
    std::string world = grows(bed);
    // Height follows growth: 8 px when planted, about 17 after one landing and 34 in bloom.
    double k = grown(bed) / double(GROWN), high = 8 + 26 * k;
    if (!world.empty()) {
      Color c = bloom_color(world);
      Vec2 top = round(Vec2{2 * k * std::sin(1.6 * _t + bed), -12 - high});
      d.line({0, -12}, top, darken(STEM, .4), 4).line({0, -12}, top, STEM, 2);
      draw_leaves(d, 5 + 7 * k, -12);
      // From the second landing on, when k is .67.
      if (k > .5) draw_leaves(d, 6, -22);
      // 3 / 3. is exactly 1, so the comparison is sound. Until then a bud swells and takes on more
      // of the flower's colour.
      if (k >= 1) {
        draw_flower(d, top, c, _t);
        draw_pollen(d, top, 2, 14, _t);
      } else
        d.disc(top, 3 + 2 * k, darken(STEM, .3)).disc(top - Vec2{0, 1}, 2 + 2 * k, darken(c, .4 - .3 * k));
    }
    // Drawn last, so that the box hides the foot of the stem.
    d.pic(sprite("garden_bed", {}, paint_box), Vec2{-26, -17});
  }
};
// The walls of the greenhouse: iron and old glass, and one pane that Tove hasn't come to yet.
struct Panes : Node { // over the whole room
  static constexpr int W = 48, H = 56;
  std::vector<Rect> _all;
  int _broken = 0;

  void enter() override {
    z = -6;
    const Grid &g = level()->grid;
    for (double y = 0; y < g.h * TILE; y += H)
      for (double x = 16; x < g.w * TILE; x += W) {
        Rect r{x, y, W, H};
        auto open = [&](Vec2 at) { return !level()->solid_at(at); };
        // A pane is kept if its middle or one of its upper corners is in the open; those wholly
        // behind rock aren't worth drawing.
        if (open(r.centre()) || open(r.at() + Vec2{4, 4}) || open({r.right() - 4, r.y + 4})) _all.push_back(r);
      }
    // The pane a third of the way through the list. With no panes this is 0, which is why draw()
    // asks before it looks it up.
    _broken = int(_all.size()) / 3;
  }
  static Canvas paint_pane(const int *k) { // k: one of four; 4: broken
    Color glass = "#bfe4dc";
    Ramp iron{"#3e4a48", "#6a7a76", "#9ab0aa", "#d0e0da"};
    Canvas c(W, H);
    for (int y = 0; y < H; y++)
      for (int x = 0; x < W; x++) {
        // Slanting streaks of light, repeating every 61 px. The 13 * k[0] moves them along, so
        // neighbouring panes don't look alike.
        int slant = mod(x + 2 * y / 3 + 13 * k[0], 61);
        double sheen = slant < 7 ? .2 : slant > 11 && slant < 14 ? .16 : .09;
        // Over the lowest 14 rows it thickens downwards, in patches where the noise is above .4.
        if (y > H - 14) sheen += .012 * (y - H + 14) * (PIX::noise(x / 3, y / 3, k[0]) > .4); // moss
        Vec2 off = Vec2(x, y) - Vec2{22, 26};
        // A ragged radius between 4 and 22 px: two waves around the circle make the splinters.
        // Inside it nothing is painted, and the next 1.5 px form the bright edge.
        double hole = 13 + 6 * std::sin(5 * angle(off)) + 3 * std::sin(9 * angle(off) + 1);
        if (k[0] == 4 && off.length() < hole) continue;
        bool edge = k[0] == 4 && off.length() < hole + 1.5;
        c.set_px(x, y,
          fade(edge        ? Color("#f0fff8")
              : y > H - 14 ? mix(glass, "#5a8a4a", .4)
                           : glass,
            edge ? .8 : sheen));
      }
    c.rect(0, 0, 3, H, iron[1]).rect(0, 0, 1, H, iron[3]).rect(0, 0, W, 3, iron[1]).rect(0, 0, W, 1, iron[2]);
    return c.rect(0, 0, 4, 4, iron[2]).set_px(1, 1, iron[3]);
  }
  void draw(Draw &d) override {
    for (int i = 0; i < int(_all.size()); i++)
      d.pic(sprite("greenhouse_pane", {i == _broken ? 4 : i % 4}, paint_pane), _all[size_t(i)].at());
    Vec2 at = _all.empty() ? Vec2{} : _all[size_t(_broken)].centre();
    // Three shafts inside one another, each narrower than the last, so the light adds up towards
    // the middle.
    for (int i = 0; i < 3; i++) // light falls in
      d.poly(
        {at + Vec2{-9. + 3 * i, 0}, at + Vec2{9. - 3 * i, 0}, at + Vec2{70. - 8 * i, 260}, at + Vec2{20. + 8 * i, 260}},
        {1, .95, .75, .05 + .01 * std::sin(.8 * now.live + i)});
  }
};
const Rows<RoomSetting> key{
  {"garden", "x y: four beds for cuttings, two cells apart, in a house of glass", [](Level &l, const Recs &r) {
     l.add<Panes>();
     // From the column given, every second cell: 5 would put beds at 5, 7, 9 and 11, each set down
     // on the floor found there.
     for (int i = 0; i < BEDS; i++)
       l.add<Bed>([&](Bed &b) {
         b.bed = i;
         b.pos = l.floor_at({r[0].i(0) + 2 * i, r[0].i(1)});
       });
   }}};

const Rows<Activity> here{{.key = "garden", .landed = grow}};
const Rows<HuntNote> notes{
  {{"garden", 8,
    [] {
      int64_t n = all_ready();
      return n ? format("%d bloom%s ready to pick in Haven's greenhouse.", {n, plural(n)}) : "";
    }}},
  {{"cuttings", 9, [] {
      int64_t n = 0;
      // Adds up cuttings, not worlds: two of one and one of another are three.
      for (auto &[_, some] : cuttings.items()) n += some(0);
      return n ? format("Carrying %d cutting%s for Tove's beds.", {n, plural(n)}) : "";
    }}}};
const Rows<HavenNews> news{{{"garden", 2, [] {
                               int64_t n = all_ready();
                               return !n  ? ""
                                 : n == 1 ? "a bed is in bloom in the greenhouse"
                                          : format("%d beds are in bloom in the greenhouse", {n});
                             }}}};

const Rows<Contact> sheet{
  {"garden", [] {
     return contact::drawing({420, 130}, 3, [](Draw &d) {
       // Bed::draw() reads the player's own garden, so that is put aside for the pictures and
       // restored below. Anything that left early in between would lose it.
       Value was = std::exchange(garden, Value::list());
       for (int i = 0; i < BEDS; i++) {
         // One bed for each stage, from just planted to full bloom.
         beds().edit(size_t(i)) = Value::dict({{"world", "Myr"}, {"grown", i}});
         Bed b;
         b.bed = i, b._t = 1;
         b.draw(d.within({34. + 62 * i, 60}));
       }
       garden = was;
       const char *WORLDS[] = {"Verdant", "Myr", "Cinder", "Dustmere", "Mirefen", "Logan", "Tock"};
       for (int i = 0; i < 7; i++) {
         WildBloom w;
         w.world = WORLDS[i], w._t = i, w.taken = i == 6;
         w.draw(d.within({24. + 40 * i, 122}));
       }
     });
   }}};
const Rows<Topic> topic{{"The greenhouse beds", 46,
  [] {
    // Walks the garden as it is, without beds(), so asking about the topic doesn't add beds to it.
    // A planted bed has entries, an empty one none.
    for (auto &[_, bed] : garden.items())
      if (bed.size()) return true;
    return cuttings.size() > 0 || garden_bloomed.size() > 0;
  },
  "Now and then a flower grows wild that grows nowhere else. Take a cutting to Haven's greenhouse and plant it. Three "
  "landings later it blooms, and Tove pays: more for every kind you've grown, and a relic for each first."}};
} // namespace
const Rows<EffectKey> effects{{"bloom_mult", "hunting"}};
} // namespace GameState
