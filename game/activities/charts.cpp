/*
 * Gives out treasure charts, words their clues and sets a mound to dig in the room that a chart
 * names. A chart is a dict of level, x and y in the shared list charts. Both mark, a room step,
 * and new_chart, when he stands in the very room, hand it to bury, which asks heap for a fitting
 * cell and adds a DigSpot there. Digging takes the chart off the list and drops the cache. Entries
 * are found by equal value, so a mound has to hold exactly what the list holds.
 */
#include "game/activities/charts.hpp"
#include "game/activities/activity.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/services/documents.hpp"
#include "game/services/items.hpp"
#include "game/services/mods.hpp"
#include "game/services/tonics.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
// Where a spade is of use: in the open, where nobody lives and nothing lairs.
static bool diggable(const std::string &id) {
  for (const char *start : {"anomaly_", "jungle_", "temple_"})
    if (begins(id, start)) return false;
  const RoomFile &room = room_file(id);
  for (const char *key : {"shop", "talk", "boss", "pit", "hull", "flood", "collapse"})
    if (room.has(key)) return false;
  for (const char *ground : {"station", "derelict", "rusty", "city"})
    if (begins(room.text("tiles"), ground)) return false;
  return room.text("dark") != "true" && room.text("theme") != "station" &&
    !among(room.text("inside", "-"), "works home");
}

static void bury(Level &l, Value chart);
// Goes by equal value, not by place in the list, and returns at the first match, so the loop
// doesn't run on over shifted entries. Without a match nothing changes.
static void throw_away(const Value &chart) {
  for (size_t i = 0; i < charts.size(); i++)
    if (charts.at(i) == chart) return charts.erase(i);
}

std::string new_chart() {
  if (charts.size() >= CHART_MAX) return "";
  // Rooms he has walked come first. The others are used only if walked is empty; if it isn't but
  // yields no spot, the result is "".
  std::vector<std::string> walked, others;
  for (const std::string &id : all_rooms()) {
    auto &held = charts.items();
    if (std::any_of(held.begin(), held.end(), [&](auto &c) { return c.second("level", "") == id; })) continue;
    if (diggable(id)) (flags.has("room_" + id) ? walked : others).push_back(id);
  }
  std::vector<std::string> &rooms = walked.empty() ? others : walked;
  rnd.shuffle(rooms);
  for (const std::string &id : rooms)
    if (auto spots = level_spots(id); !spots.empty()) {
      Cell at = rnd.pick(spots);
      Value chart = Value::dict({{"level", id}, {"x", at.x}, {"y", at.y}});
      charts.add(chart);
      if (Level *l = level(); l && l->id() == id) bury(*l, chart); // he stands in that very room
      changed();
      // Read back from the list's end, because bury may have swapped the new entry for a corrected
      // one, which also goes to the end.
      return chart_clue(charts.at(charts.size() - 1));
    }
  return "";
}

// The wording also steers where a mound may lie: heap and bury take two cells with the same clue
// as equally well told, so moving a band's limit changes their choice.
std::string chart_clue(const Value &chart) {
  std::string id = chart("level", "");
  if (!room_exists(id)) return "A place that nobody finds any more";
  const Grid &g = room_file(id).grid;
  // Position as a share of the grid, with at least 1 as divisor so that an empty grid can't divide
  // by zero. At x 30 of 40 and y 5 of 20 this gives .75 and .25: "east of the middle", "high up".
  double across = chart("x", 0.) / max(g.w, 1), down = chart("y", 0.) / max(g.h, 1);
  const char *where = across > .8 ? "near the east edge"
    : across > .6                 ? "east of the middle"
    : across > .4                 ? "about the middle"
    : across > .2                 ? "west of the middle"
                                  : "near the west edge";
  const char *high = down > .66 ? "low down" : down < .33 ? "high up" : "halfway up";
  const std::string room = level_name(id);
  return format("%s%s: an X %s, %s", {room, in_its_system(first_part(room)), where, high});
}

// Cuts the four characters of "mod:" off each such loot entry and keeps the ids that mod_def
// knows. A mod that several creatures carry is listed once, so it is no likelier than others in a
// random pick.
std::vector<std::string> rare_mods() {
  std::vector<std::string> all;
  for (auto &[_, kind] : data("bestiary")["creatures"].items())
    for (auto &[loot, chance] : kind["loot"].items())
      if (std::string id = begins(loot, "mod:") ? loot.substr(4) : ""; !id.empty() && mod_def(id))
        if (!mods_owned.has(id) && std::find(all.begin(), all.end(), id) == all.end()) all.push_back(id);
  return all;
}

// --- Digging

namespace {
struct DigSpot : Node { // on the floor
  Value chart;
  Color earth = "#6a4a2a";
  double _t = 0;
  bool dug = false;

  void enter() override {
    z = 1;
    UseSpot &s = spot(
      *this, {-15, -21, 30, 30}, [] { return "Press {down} to dig"; }, [this] { dig(); });
    s.also = "move_down";
  }
  void frame(double dt) override { _t += dt; }

  std::vector<std::string> cache() {
    std::vector<std::string> all{format("credits:%d", {50 * rnd.whole(5, 14)}), "relic"};
    if (rnd.chance(.35)) all.push_back("relic");
    if (auto mods = rare_mods(); !mods.empty() && rnd.chance(.15)) all.push_back("mod:" + rnd.pick(mods));
    return all;
  }
  void dig() {
    // Sets the flag and tests its old value in one go, so a second press can't pay twice.
    if (std::exchange(dug, true)) return;
    throw_away(chart);
    charts_dug++;
    play({.snd = {{"stone_break", -4, 1.2}, {"pickup_artifact", -6, 1.1}},
           .debris = {14, 160, 0, earth},
           .smoke = {6, 30, 0, lighten(earth, .2)},
           .sparkle = {16, 14, 0, "#ffe080", {0, -10}}},
      pos);
    auto kinds = cache();
    // Spreads the finds over 32 px: three lie at -16, 0 and 16, two at -16 and 16. They hang on
    // the parent, since this node frees itself.
    for (size_t i = 0; i < kinds.size(); i++)
      drop(*parent(), pos + Vec2{-16 + 32. * double(i) / double(max(1, kinds.size() - 1)), -14}, kinds[i]);
    add_item(random_tonic());
    toast("You dig up a buried cache. There's a tonic in it, too.");
    if (std::string shard = grant({.shard = .3}); !shard.empty()) toast(trim(shard));
    for (Node *n : children()) n->free();
    anim(*this).to(1.5, tint.a, 0).then([this] { free(); });
  }

  static Canvas paint_mound(const int *k) { // k: the earth, whether an X still marks it
    Color c = unpack(k[0]);
    Ramp r{darken(c, .5), darken(c, .3), c, lighten(c, .18), lighten(c, .34)};
    Canvas m(40, 12, {20, 11});
    for (int x = -19; x <= 19; x++) {
      double top = 8 * std::sqrt(max(0, 1 - x * x / 361.)) - 1.5 * PIX::noise(x / 3, 7);
      for (int y = 0; y < top; y++)
        m.set_px(x, -y, pick(r, .2 + .55 * y / 8 - .012 * x + .2 * PIX::noise(x, y, 3), x, y));
    }
    for (int i = -4; i <= 4 && k[1]; i++) // an X, scratched into it
      for (int way : {-1, 1}) m.rect(i, -4 + way * i / 2, 2, 1, lighten(c, .6)).rect(i, -3 + way * i / 2, 2, 1, r[0]);
    return m;
  }
  void draw(Draw &d) override {
    d.pic(sprite("mound", {pack(earth), !dug}, paint_mound), Vec2{-20, -11});
    if (dug) return;
    double wind = std::round(2 * std::sin(4 * _t));
    d.rect({16, -20, 1, 18}, "#5a3a1e").rect({17, -20, 1, 18}, "#3a2412");
    d.poly({{18, -20}, {29, -17 + wind}, {18, -13}}, "#c84a3a")
      .poly({{18, -16}, {25, -16 + wind}, {18, -13}}, "#8a2a24");
    // The glint fills the first .35 of each 1.8 seconds. At _t 2.0, g is about .57, k about .97
    // and the arms reach 5 px.
    double g = mod(_t, 1.8) / .35;
    if (g >= 1) return;
    double k = std::sin(PI * g), r = std::round(5 * k);
    Vec2 at{6, -10};
    d.rect({at.x - r, at.y, 2 * r + 1, 1}, {1, .95, .6, k}).rect({at.x, at.y - r, 1, 2 * r + 1}, {1, .95, .6, k});
    d.rect({at, {1, 1}}, {1, 1, 1, k});
  }
};

// Where the mound is heaped up: as near to its place as may be. What the clue says counts first, then whether he gets
// there by now, then whether it lies clear of furniture.
Cell heap(const Level &l, const Value &chart) {
  // Each weight outdoes the smaller ones put together, as long as distances stay below 1e6 px. A
  // told cell that is both beyond his reach and crowded costs 3e6 and still beats one elsewhere at
  // 4e6.
  constexpr double ELSEWHERE = 4e6, BEYOND = 2e6, CROWDED = 1e6;
  const Cell named{chart("x", 0), chart("y", 0)};
  const PerCell<char> here = in_reach(l);
  if (stands_free(l, named) && here.at(named)) return named;
  const std::string clue = chart_clue(chart);
  Cell at = named;
  double nearest = INFINITY;
  for (Cell c : level_spots(l.id())) {
    // Cells that fail even the looser test, or that hold a key, are left out. If none remains, the
    // named cell is returned as it is.
    if (!stands_free(l, c, false) || key_at(l, c)) continue;
    bool told = chart_clue(Value::dict({{"level", l.id()}, {"x", c.x}, {"y", c.y}})) == clue;
    double far =
      distance(c.centre(), named.centre()) + ELSEWHERE * !told + BEYOND * !here.at(c) + CROWDED * !stands_free(l, c);
    if (far < nearest) nearest = far, at = c;
  }
  return at;
}
void mark(Level &l) {
  bool any = false;
  // bury may erase from charts and add to it, so the loop mustn't run over charts itself.
  const Value held = charts; // one that is put right goes to the end
  for (auto &[_, chart] : held.items())
    if (chart("level", "") == l.id()) bury(l, chart), any = true;
  if (any) after(l, 1.5, [] { toast("Your chart marks a spot somewhere in here."); });
}
const Rows<RoomStep> here{{"charts", RoomStage::PASTIMES, mark}};

const Rows<Contact> sheet{{"dig_spots", [] {
                             return contact::drawing({300, 50}, 4, [](Draw &d) {
                               int i = 0;
                               for (Color ground : {Color("#4a5a3a"), Color("#a8845a"), Color("#5a5a6a")})
                                 for (bool dug : {false, true}) {
                                   DigSpot s;
                                   s.earth = darken(ground, .15), s.dug = dug, s._t = .17 + i;
                                   s.draw(d.within({26. + 50 * i++, 40}));
                                 }
                             });
                           }}};
const Rows<HuntNote> notes{{{"charts", 6.5, [] {
                               std::vector<std::string> all;
                               for (auto &[_, chart] : charts.items())
                                 all.push_back(format("Treasure chart: %s.", {chart_clue(chart)}));
                               return join(all, "\n");
                             }}}};
const Rows<Topic> topic{{"Treasure charts", 60, [] { return charts.size() || charts_dug > 0; },
  "Champions sometimes carry a chart, and the peddler sells them. It names a room you've walked and says roughly where "
  "the X is. Look for a red rag on a stick, stand on it and press {down}. You can hold three at a time."}};
} // namespace

void bury(Level &l, Value chart) {
  Cell at = heap(l, chart);
  Value lies = Value::dict({{"level", l.id()}, {"x", at.x}, {"y", at.y}});
  // A cell with the same clue leaves the list as it is, even if the mound lies elsewhere than x
  // and y say. Only a changed clue rewrites the entry.
  if (chart_clue(lies) != chart_clue(chart)) { // no room where it was told: from now on his notes say where it is
    throw_away(chart);
    // chart takes the new value too, because dig later looks for the mound's copy in the list.
    charts.add(chart = lies);
  }
  l.add<DigSpot>([&](DigSpot &s) {
    s.chart = chart;
    s.earth = darken(l.look.ground, .15);
    s.pos = l.floor_at(at);
  });
}
} // namespace GameState
