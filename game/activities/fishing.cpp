// Fishing: who owns a rod stands still at the water, faces it and casts. Three waters hold fish, each one legend.
#include "game/activities/activity.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/services/documents.hpp"
#include "game/services/hud.hpp"
#include "game/services/items.hpp"
#include "game/services/news.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/steps.hpp"
#include "game/ui/icons.hpp"

namespace GameState {
namespace {
constexpr const char *ROD = "angler_rod";
// REACH is the nearest and farthest cast. DOWN is how far the surface may lie from his feet, where
// negative is above them.
constexpr Vec2 REACH{20, 120}, DOWN{-24, 100}; // px ahead of him, and below
constexpr double BEYOND = 28;                  // the edge, if there is water
constexpr double STILL = 10, FLIGHT = .35, REELING = .5;
constexpr double STEEP = .2; // of the ground: there Down slides
constexpr Color LEGEND = "#ffd070";
const std::vector<Color> DROPS{Color(), "#c8e8f0", {"#7ab8d0", 0}};

// The order of fish[] matters: bite() falls back on the first and legend() looks at index 5, so a
// new fish mustn't push the legend from the last place.
struct Water {
  const char *id;
  struct {
    const char *what;
    int weight; // of 100
  } fish[6];    // the first is the common one, the last the legend
};
constexpr Water FISH[] = {
  {"sea", {{"saltfin", 58}, {"lantern_eel", 18}, {"brine_pearl", 9}, {"old_boot", 8}, {"relic", 5}, {"old_salt", 2}}},
  {"spring",
    {{"spring_carp", 58}, {"steam_loach", 18}, {"glow_marrow", 9}, {"old_boot", 8}, {"relic", 5},
      {"grandmother_koi", 2}}},
  {"amber",
    {{"sap_minnow", 58}, {"amber_gar", 18}, {"spore_dust", 9}, {"old_boot", 8}, {"relic", 5}, {"amber_sleeper", 2}}}};

bool legend(const std::string &id) {
  return std::any_of(std::begin(FISH), std::end(FISH), [&](auto &w) { return id == w.fish[5].what; });
}
bool rare(const std::string &id) { return among(id, "lantern_eel steam_loach amber_gar relic"); }

// Takes the weights off a roll until it goes below zero. A roll of 80 leaves 22, then 4, then -5,
// so the third fish bites; 98 and 99 reach the legend. A legend landed before gives the common
// fish instead.
std::string bite(const Water &water) {
  int64_t r = rnd.whole(0, 99);
  for (auto &f : water.fish)
    if ((r -= f.weight) < 0) return legends_landed.has(f.what) ? water.fish[0].what : f.what;
  // Reached if a water's weights add up to less than 100.
  return water.fish[0].what;
}
// Seconds he has to press after the float goes under. With a fish_luck of 1 a legend allows .5, a
// rare catch .62 and the rest .87.
double window(const std::string &id) { return (legend(id) ? .38 : rare(id) ? .5 : .75) + .12 * mod_value("fish_luck"); }

// Pays out the catch and returns the words for it. The count goes up for boots and relics as well.
std::string land(const std::string &id) {
  fish_caught++;
  // A relic is currency and no item, so it leaves before add_item() and the shop lookup.
  if (id == "relic") {
    grant({.relics = 1});
    return "Something heavy... a Razer relic, crusted over. Into the bag it goes.";
  }
  add_item(id);
  const Value &item = shop_entry("items", id);
  std::string name = item("name", id);
  if (legend(id)) legends_landed.set(id, true);
  changed();
  if (legend(id))
    return format(
      "You land %s! It nearly pulled your arm off. Worth %d credits to any trader.", {name, item("value", 0)});
  if (id == "old_boot") return "An old boot. Well. It's yours now.";
  return format("You catch %s.", {with_article(lower(name))});
}

struct Spot {
  Vec2 at;
  const Water *water = nullptr;
};

// A state machine: IDLE, CAST, WAIT, BITE, REEL and back to IDLE. step() moves it on by the clock
// and pull() by the key. A spot is sought while IDLE and then stays fixed, so the float doesn't
// shift during a cast.
struct Fishing : Node { // over the whole room
  enum { IDLE, CAST, WAIT, BITE, REEL } state = IDLE;
  Spot spot;
  std::string caught;
  double clock = 0, _t = 0;  // of the state: up while something flies, else down
  Vec2 from;                 // where what flies began
  UseSpot *_stand = nullptr; // goes along with him
  std::vector<Surface> _waters;

  void settle() override {
    z = 3;
    _waters = surfaces(*level());
    // Surfaces without a fish table go now, so find() can count on by_id() giving a water for
    // those that remain.
    std::erase_if(_waters, [](auto &s) { return !by_id(FISH, s.look); });
    // The prompt is empty outside IDLE, but the shape stays on, so the same key still reaches
    // pull() while he waits and when it bites.
    _stand = &::spot(
      *this, {-4, -4, 8, 8}, [this] { return state == IDLE ? "Press {down} to cast" : ""; }, [this] { pull(); });
    _stand->also = "move_down";
    _stand->modest = true;
    _stand->shape.on = false;
  }

  static bool still(Player &p) { return p.on_floor && abs(p.velocity.x) <= STILL && p.liquid_kind().empty(); }
  static bool fought() { // there is a bar, and the key has other work
    Hud *h = hud.first();
    return h && !h->_boss_name.empty();
  }
  Vec2 tip(Player &p) const { return p.pos + Vec2{20. * p.facing, -24}; }
  // Finds the nearest fishable point ahead of him, or a Spot whose water is null when he can't
  // cast from here.
  Spot find(Player &p) const {
    if (!gear.has(ROD) || !still(p) || abs(p.floor_normal.x) > STEEP || fought()) return {};
    Spot best;
    double least = REACH.y;
    for (const Surface &s : _waters) {
      // Distances along his facing to the near and far end of the surface. Standing at 100 and
      // facing right, water from 150 to 300 gives 50 and 200; near is negative once he's past the
      // near end.
      double near = p.facing > 0 ? s.left - p.pos.x : p.pos.x - s.right, far = near + s.right - s.left;
      // At least 16 px in from the edge. In the example dx is 66, and the first point tried below
      // is 94 px ahead.
      double dx = max(near + 16, REACH.x), dy = s.y - p.pos.y;
      // `least` starts at the farthest reach and shrinks to the best dx so far, so a later surface
      // must be as near or nearer to replace it.
      if (dx > min(far, least) || dy < DOWN.x || dy > DOWN.y) continue;
      double out = max(min(far - 6, REACH.y), dx);
      for (double x : {clamp(dx + BEYOND, 40, out), dx, out}) { // between boards and floes, but not through rock
        Vec2 at{p.pos.x + p.facing * x, s.y};
        // Checked in two legs, body to rod tip and tip to just above the water, since the line
        // bends over the tip. Boards that can be jumped through don't block it.
        auto rock = [](Vec2 a, Vec2 b) { return bool(ray(a, b, 1, {.one_way = false})); };
        if (rock(p.pos, tip(p)) || rock(tip(p), at - Vec2{0, 4}) || level()->hidden(cell_of(at - Vec2{0, TILE / 2.})))
          continue;
        least = dx;
        best = {at, by_id(FISH, s.look)};
        break;
      }
    }
    return best;
  }

  void step(double dt) override {
    _t += dt;
    Player *p = player();
    if (!p) return;
    _stand->pos = p->pos;
    if (state == IDLE) {
      spot = find(*p);
      // Without water the key isn't taken at all, so pull() starts a cast with spot.water set;
      // bite() dereferences it.
      _stand->shape.on = spot.water;
      return;
    }
    // CAST and REEL count up towards a fixed length, while WAIT and BITE count down from a rolled
    // one.
    clock += state == CAST || state == REEL ? dt : -dt;
    // Comes before the stillness check: the catch is already paid, so he may walk off while it
    // flies. In the other states moving drops the line without a word.
    if (state == REEL) {
      if (clock >= REELING) state = IDLE;
    } else if (!still(*p) || p->_dying)
      state = IDLE;
    else if (state == CAST && clock >= FLIGHT) {
      state = WAIT;
      // Luck shortens the wait: at a fish_luck of 1 the 1.6 to 5 seconds become about 1.1 to 3.6.
      clock = rnd.real(1.6, 5) / (1 + .4 * mod_value("fish_luck"));
      splash(5, {30, 60}, .3, {{"splash", -14, 1.6}});
    } else if (state == WAIT && clock <= 0) {
      state = BITE;
      // Chosen as it bites, not when he pulls, because the time allowed, the sound and the number
      // of marks depend on it.
      caught = bite(*spot.water);
      clock = window(caught);
      splash(8, {40, 90}, .35, {{"splash", -6, legend(caught) ? 1.2 : 1.5}, {"plink", -8, .9}});
    } else if (state == BITE && clock <= 0)
      lose(legend(caught) || rare(caught) ? "It took the bait and ran." : "It got away.");
  }
  // A press during CAST or REEL matches no branch and does nothing, so tapping early in the flight
  // costs him nothing.
  void pull() {
    Player &p = *player();
    if (state == IDLE) {
      state = CAST, clock = 0, from = tip(p);
      play({.snd = {{"slash", -12, 1.6}}}, p.pos);
      hint_now("fishing_told", "Wait. When the float goes under, press {down} again, quickly.");
    } else if (state == WAIT)
      lose("Too soon. Whatever it was, it's gone.");
    else if (state == BITE) {
      state = REEL, clock = 0, from = spot.at;
      bool great = legend(caught);
      splash(
        12, {60, 140}, .45, {{"splash", -4}, {great ? "pickup_artifact" : "pickup_data", -4, 1.1}}, great ? .3 : 0);
      // land() grants at once, and REEL is just the picture of it; `caught` must stay as it is
      // until that ends.
      toast(land(caught), great, LEGEND);
    }
  }
  void lose(const char *why) {
    state = IDLE;
    toast_now(why);
  }
  // More than 10 drops also means bigger and heavier ones. It plays at spot.at, so the spot must
  // still be the one he cast to.
  void splash(int n, Range speed, double life, std::vector<Cue::Snd> snd, double kick = 0) {
    play({.snd = std::move(snd),
           .burst = {{.tex = n > 10 ? "px2" : "px1",
             .amount = n,
             .lifetime = life,
             .spread = 60,
             .speed = speed,
             .gravity = {0, n > 10 ? 420. : 300.},
             .colors = DROPS}},
           .kick = kick},
      spot.at);
  }

  void draw(Draw &d) override {
    Player *p = player();
    if (p && state != IDLE) draw_line(d, p->pos, p->facing);
  }
  // Takes place and facing as arguments instead of asking for the player, so the contact sheet can
  // draw it without a room.
  void draw_line(Draw &d, Vec2 him, int facing) {
    Vec2 hand = him + Vec2{5. * facing, -2}, tip = him + Vec2{20. * facing, -24};
    if (state == BITE) tip.y += 4 + 2 * std::sin(40 * _t);
    d.line(hand, tip, "#8a6030").line(hand, mix(hand, tip, .3), "#5a3a1a", 2);
    Vec2 at = spot.at, head = him - Vec2{0, 44};
    auto flies = [&](Vec2 a, Vec2 b, double k, double high) { return mix(a, b, k) - Vec2{0, high * std::sin(PI * k)}; };
    if (state == CAST) at = flies(from, spot.at, clamp(clock / FLIGHT, 0, 1), 40);
    if (state == WAIT) at.y += std::round(1.5 * std::sin(3 * _t));
    if (state == BITE) at.y += 3 + std::round(1.5 * std::sin(30 * _t));
    // The flight ends at .4 of the .5 seconds, so the catch rests by him for a moment.
    if (state == REEL) at = flies(from, him - Vec2{0, 20}, clamp(clock / .4, 0, 1), 30);
    // The bend of a curve from tip to float, drawn below in eight pieces. The curve dips half as
    // far as this point: 8 px while waiting, 2 otherwise.
    Vec2 sag = mix(tip, at, .5) + Vec2{0, state == WAIT ? 16. : 4.}, last = tip;
    for (int i = 1; i <= 8; i++) {
      double k = i / 8.;
      Vec2 next = mix(mix(tip, sag, k), mix(sag, at, k), k);
      d.line(last, next, {.9, .92, .95, .7});
      last = next;
    }
    at = round(at);
    if (state == REEL)
      d.pic(caught == "relic" ? UI_ART::icon("relic") : UI_ART::item_icon(caught), Rect{at - Vec2{8, 8}, {16, 16}});
    else
      d.rect({at - Vec2{2, 4}, {5, 3}}, "#e83a2a")
        .rect({at - Vec2{2, 1}, {5, 2}}, Color())
        .rect({at - Vec2{0, 6}, {1, 2}}, INK);
    if (state != BITE) return;
    int marks = legend(caught) || rare(caught) ? 2 : 1;
    for (int i = 0; i < marks; i++) {
      // Centres the marks over his head: two stand at -5 and 1, a single one at -2.
      Vec2 m = round(head + Vec2{-2 + 6 * (i - (marks - 1) / 2.), 0});
      Color c = marks == 2 ? Color("#ffd040") : Color("#fff2a8");
      d.rect({m - Vec2{1, 1}, {4, 12}}, {.1, .08, .1, .9}).rect({m, {2, 6}}, c).rect({m + Vec2{0, 8}, {2, 2}}, c);
    }
  }
};
const Rows<RoomStep> here{{"fishing", RoomStage::PASTIMES, [](Level &l) {
                             if (by_id(FISH, l.meta("liquid"))) l.add<Fishing>();
                           }}};

const Rows<Contact> sheet{{"fishing", [] {
                             return contact::drawing({420, 90}, 3, [](Draw &d) {
                               const std::pair<int, const char *> ALL[] = {
                                 {1, ""}, {2, ""}, {3, "saltfin"}, {3, "old_salt"}, {4, "lantern_eel"}};
                               // One picture for each step from CAST to REEL, with both a common
                               // fish and a legend for BITE.
                               for (int i = 0; i < 5; i++) {
                                 Fishing f;
                                 f.state = decltype(f.state)(ALL[i].first), f.caught = ALL[i].second;
                                 f.spot.at = {56, 66}, f.from = i == 4 ? f.spot.at : Vec2{30, 30};
                                 f.clock = .2, f._t = .3;
                                 Draw &at = d.within({84. * i, 0});
                                 at.rect({40, 68, 40, 18}, "#145a6a").rect({0, 66, 40, 20}, "#5a4a3a");
                                 f.draw_line(at, {12, 52}, 1);
                               }
                             });
                           }}};
const Rows<Topic> topic{{"Fishing", 4, [] { return gear.has(ROD); },
  "Stand at calm water, face it and press {down} to cast. Wait. When the float goes under, press {down} again, "
  "quickly. Two marks mean something rare, which waits for nobody. Each of the three waters has a fish that people "
  "talk about."}};
} // namespace
const Rows<EffectKey> effects{{"fish_luck", "hunting"}};
} // namespace GameState
