// A small chest that somebody hid in the wilds. Three blows open it, unless it has teeth.
#include "game/activities/activity.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/shake.hpp"
#include "game/services/documents.hpp"
#include "game/services/hero.hpp"
#include "game/services/items.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/tonics.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"

namespace GameState {
FIELD(bool, _cache_landing, false, LANDING | UNSAVED);

namespace {
constexpr double CHANCE = .1, MIMIC_CHANCE = .3, BITES = 40;
constexpr double APART = 160; // px from where he comes in: none bites before it was seen
constexpr int MIMIC_LEVEL = 3, STANDS = 3;
constexpr Color GLINT = "#d8b070";

// The origin is at 15, 22 in the canvas, so y = 0 is the floor. k holds the two numbers of the
// sprite's key. With the lid up by 2, the gap runs from -12 to -10 and lid is -12; all that
// belongs to the lid is placed from there.
Canvas paint_chest(const int *k) { // how far its lid is up, how many cracks
  constexpr Color WOOD = "#7a5430", DARK = "#3a2414", IRON = "#8a8070";
  const Ramp wood = material_ramp(WOOD), iron = material_ramp(IRON);
  int up = k[0];
  Canvas c(30, 24, {15, 22});
  c.rect(-11, -10, 22, 10, tone(wood, .5, .12, .2)).rect(-11, -10, 22, 1, wood[1]);
  for (int x : {-5, 1}) c.rect(x, -9, 1, 9, wood[1]);
  c.rect(-10, -1, 20, 1, wood[0]);
  if (up) { // dark inside, and it has teeth
    c.rect(-11, -10 - up, 22, up, "#1c0a10");
    for (int i = 0; i < 5; i++) c.rect(-9 + 4 * i, -10 - up, 2, 2, "#f0e8d0").rect(-7 + 4 * i, -12, 2, 2, "#d8ceb0");
  }
  int lid = -10 - up;
  c.rect(-11, lid - 4, 22, 4, tone(wood, .65, .1, .25))
    .rect(-10, lid - 6, 20, 2, tone(wood, .75, .1))
    .rect(-10, lid - 6, 20, 1, wood[5]);
  for (int x : {-8, 6}) c.rect(x, lid - 6, 2, 6, iron[3]).rect(x, -10, 2, 10, iron[2]).rect(x, lid - 6, 1, 6, iron[5]);
  c.rect(-2, lid - 2, 4, 5, iron[1]).rect(-2, lid - 2, 4, 1, iron[4]);
  for (int i = 0; i < k[1]; i++)
    c.line({-6. + 6 * i, -15}, {-4. + 6 * i, -11}, DARK).line({-4. + 6 * i, -11}, {-6. + 6 * i, -7}, DARK);
  return c.outline(INK);
}

// A plain one takes blows until open pays out; a mimic goes to bite at the first blow or when the
// hero comes close. Either way opened is set once and the node is freed.
struct Cache : Machine { // on the floor
  bool mimic = false, opened = false;
  int cracks = 0;
  double shivers = 0;

  bool works() const override { return !opened; }
  Vec2 heart(Vec2) const override { return pos - Vec2{0, 8}; }
  void use() override { struck({.at = heart({})}); }
  void enter() override {
    key = "cache";
    target( // tall enough for the thinnest level shot
      *this, {-12, -18, 24, 18}, [this](const Impact &hit) { struck(hit); }, 1);
  }
  void step(double dt) override {
    if (!mimic || opened) return;
    // A shiver starts about once in four seconds on average, whatever the frame rate, and lasts a
    // quarter of a second. It is the only outward sign of a mimic, since draw lifts the lid while
    // shivers is above 0.
    shivers = rnd.chance(.25 * dt) ? .25 : shivers - dt;
    if (hero() && distance(hero()->pos, pos - Vec2{0, 8}) < BITES) bite();
  }
  void struck(const Impact &hit) {
    if (opened || !aimed(hit)) return;
    // Tested before the cracks are counted, so a mimic bites at the first blow and shows no crack.
    if (mimic) return bite();
    // A charged blow counts as all three and opens the chest at once.
    cracks += hit.charged ? STANDS : 1;
    play({.snd = {{"impact", -8, 1.3}}, .sparks = {5, 90, 40, GLINT}}, hit.at);
    if (cracks >= STANDS) open();
  }
  void open() {
    // Set first, so that a further blow before the node is gone finds it opened and pays nothing.
    opened = true;
    find_used("cache");
    Vec2 at = pos - Vec2{0, 12};
    explosion(at, 14, GLINT);
    play({.snd = {{"pickup_coin", -4, .9}}, .sparkle = {14, 12, 0, "#ffe080"}}, at);
    // At hunter level 4 there are 100 credits, beside 2 to 5 salvage. A relic joins them one time
    // in four.
    std::vector<std::string> loot{
      format("credits:%d", {40 + 15 * hunter_level}), format("salvage:%d", {rnd.whole(2, 5)})};
    if (rnd.chance(.25)) loot.push_back("relic");
    for (size_t i = 0; i < loot.size(); i++) drop(*parent(), at + Vec2{14. * i - 14, -6}, loot[i]);
    std::string tonic = random_tonic(), name = lower(shop_entry("items", tonic)("name", "tonic"));
    // The tonic goes straight to the items and isn't dropped like the rest. With no tonic, nothing
    // is added and the message leaves out the packing.
    if (!tonic.empty()) add_item(tonic);
    toast(tonic.empty() ? "The cache cracks open."
                        : format("The cache cracks open. Inside, among the packing: %s.", {with_article(name)}));
    free();
  }
  void bite() {
    // Both step and struck can come here; the exchange lets only the first through, so one chest
    // gives one cachemaw.
    if (std::exchange(opened, true)) return;
    find_used("cache");
    spawn(*parent(), "cachemaw", pos - Vec2{0, 10});
    play({.snd = {{"hiss", -2, .7}}, .smoke = {6, 20, 0, "#5a4a3a"}, .kick = .25}, pos - Vec2{0, 8});
    toast_now("The cache has teeth!", true, "#ff9a7a");
    free();
  }
  void draw(Draw &d) override {
    double shake = shivers > 0 ? std::round(std::sin(60 * now.live)) : 0;
    // The cracks are capped at 2, as the third blow opens it, so the key has six forms at most.
    // The offset -15, -22 puts the canvas origin on the node's own position.
    d.pic(sprite("cache", {shivers > 0 ? 2 : 0, min(cracks, 2)}, paint_chest), Vec2{shake - 15, -22});
    // The lock is drawn apart from the sprite so that its glow can change by the clock, and it
    // goes up 2 px with the lid.
    d.rect({shake - 1, shivers > 0 ? -13. : -11, 2, 2}, {.5, 1, .85, .55 + .35 * std::sin(3 * now.live)}); // its lock
  }
};

const Rows<ChanceFind> find{{"cache", 5, [](Level &l) { return comes(l, _cache_landing, 0, CHANCE); },
  [](Level &l, Cell at) {
    stand_behind(l, l.add<Cache>([&](Cache &c) {
      c.pos = l.floor_at(at);
      // Settled when the chest is placed. Without a cachemaw kind it stays a plain chest, because
      // bite would have nothing to spawn.
      c.mimic = kind_of("cachemaw") && hunter_level >= MIMIC_LEVEL && rnd.chance(MIMIC_CHANCE);
    }));
  },
  false, true, [](const Level &l) { return free_spot(l, APART); }}};
const Rows<Contact> sheet{{"caches", [] {
                             return contact::drawing({200, 40}, 5, [](Draw &d) {
                               for (int i = 0; i < 4; i++) {
                                 Cache c;
                                 // The first three show no crack, one and two; the last has its
                                 // lid raised as in a shiver.
                                 c.cracks = i % 3, c.shivers = i == 3;
                                 c.draw(d.within({25. + 50 * i, 32}));
                               }
                             });
                           }}};
} // namespace
} // namespace GameState
