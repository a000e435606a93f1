/*
 * Shows the star systems and jump lanes one knows of and starts a jump to the one picked. Each
 * opening surveys the galaxy data against the player's flags, jobs and lead, which fills the
 * stars, then the lanes that point to them, and then finds room for all labels. Picking a system
 * writes its description and the one obstacle that why_not() finds first; an empty answer there is
 * what enables the button and lets accept() go ahead. The fuel is paid only when the sector's
 * departure calls back.
 */
#include "game/space/maps/galaxy.hpp"
#include "game/services/controls.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/jobs.hpp"
#include "game/services/leads.hpp"
#include "game/services/ships.hpp"
#include "game/services/words.hpp"
#include "game/space/maps/glyphs.hpp"
#include "game/space/sector.hpp"
#include "game/ui/page.hpp"

using namespace GameState;

namespace {
constexpr double REACH = 34;
constexpr double HEAD = 104, FOOT = 552; // above are the heading and the keys, below is the panel
// The systems' "map_pos" lie in 1200 x 600. That is drawn a little flatter, so that the panel covers none.
constexpr Vec2 CORNER{-20, 82}, FLAT{1, .77};

Group<GalaxyMap> maps{"galaxy_map"};

void add_map(Sector &s) { maps.join(s.add<GalaxyMap>()); }
const Rows<SpaceBuild> here{{"galaxy_map", SpaceStage::WINDOWS, add_map, "services"}};
} // namespace

void open_galaxy() {
  if (GalaxyMap *m = maps.first()) m->open();
}

GalaxyMap::GalaxyMap() {
  title = "Galaxy Map", key = "galaxy_map", broad = true, far = "galaxy", gas = "#7a5ad0";
  keyboard = "Click a system to pick it.  Enter jumps (from the jump point at a system's edge).  {galaxy_map}, "
             "{system_map} or Esc closes.  "
             "Red diamonds are boss arenas.";
  pad = "Pick a system with the stick or d-pad.  A jumps (from the jump point at a system's edge).  B closes.  Red "
        "diamonds are boss arenas.";
}

void GalaxyMap::enter() {
  Chart::enter();
  // Reaches from FOOT to 10 pixels above the lower edge, where the panel is anchored.
  panel->least.y = VIEW.y - 10 - FOOT;
  add_far_away();
  _jump = &add_button("Jump", [this] { accept(); });
  add_button("Close", [this] { close(); });
}

// What is known of the galaxy.

const GalaxyMap::Star *GalaxyMap::star(std::string_view id) const {
  for (const Star &s : stars)
    if (s.id == id) return &s;
  return nullptr;
}

// Whoever is to take something there has been told its name.
static bool sent_to(const std::string &system) {
  return std::any_of(active_jobs.items().begin(), active_jobs.items().end(),
    [&](auto &job) { return location(job_def(job.second("id", ""))("destination", ""))("system", "") == system; });
}

void GalaxyMap::survey() {
  // Lanes point into stars, so both are emptied together, and a pointer from star() holds only
  // until the next survey.
  stars.clear(), lanes.clear();
  std::string lead = current_lead()("system", "");
  for (auto &[id, info] : data("galaxy")["systems"].items()) {
    // The system one is in appears even if it is hidden otherwise, or the map would have no place
    // to start from.
    if (!system_shown(id) && id != current_system) continue;
    // An unknown system stays masked until it was visited or a job leads there. A masked one isn't
    // marked as the lead either, so the mark gives nothing away.
    bool visited = flags.has("visited_" + id), masked = info("unknown", false) && !visited && !sent_to(id);
    std::string arena = info("arena", "");
    stars.push_back({.id = id,
      .info = info,
      .at = CORNER + info("map_pos", Vec2()) * FLAT,
      .masked = masked,
      .visited = visited,
      .arena = !arena.empty(),
      .beaten = space_boss_beaten(arena),
      .here = id == current_system,
      .lead = id == lead && !masked,
      .label = masked ? "???" : info("name", id)});
  }
  // Only now that all stars are in the vector may their addresses be taken: another push_back
  // could move them. A lane with an end that isn't shown is dropped.
  for (auto &[_, l] : data("galaxy")["lanes"].items())
    if (const Star *a = star(l("a", "")), *b = star(l("b", "")); a && b) {
      int drive = l("drive", 1);
      lanes.push_back({a, b, drive, jump_rating() >= drive, a->here || b->here});
    }
  place_labels();
}

// Names keep off the stars, the lanes and one another; what the lanes need stands where there is still room.
void GalaxyMap::place_labels() {
  using map::around;
  std::vector<Rect> taken;
  for (const Star &s : stars) {
    taken.push_back(around(s.at, {40, 40}));
    if (s.tagged()) taken.push_back({s.at + Vec2{-48, 30}, Vec2{96, 24}});
  }
  // Sorted from top to bottom by pointer. Sorting the stars themselves would leave the lanes
  // pointing to the wrong ones.
  std::vector<Star *> down;
  for (Star &s : stars) down.push_back(&s);
  std::sort(down.begin(), down.end(), [](Star *a, Star *b) { return a->at.y < b->at.y; });
  for (Star *s : down) {
    double w = text_width(s->label), aside = w / 2 + 36;
    std::vector<Rect> tries;
    for (Vec2 by :
      {Vec2{0, -35}, {aside, -2}, {-aside, -2}, {0, s->tagged() ? 66 : 32}, {0, -52}, {aside, 6}, {-aside, 6}}) {
      Vec2 at = s->at + by;
      tries.push_back(around({clamp(at.x, w / 2 + 10, VIEW.x - w / 2 - 10), at.y}, {w + 8, 22}));
    }
    s->label_at = tries[place_label(tries, taken, [&](Rect r) {
      // Crossing the heading or the panel costs as much as five overlaps, a lane .001 per pixel:
      // 200 pixels of lane under a name cost .2, so lanes only decide between spots that are
      // otherwise equal.
      double cost = r.y < HEAD || r.bottom() > FOOT ? 5 : 0;
      for (const Lane &l : lanes) cost += .001 * map::length_inside(r.grow(2), l.a->at, l.b->at);
      return cost;
    })].centre();
  }

  for (Lane &l : lanes) {
    Vec2 way = l.b->at - l.a->at, up = unit({way.y, -way.x});
    // Turned to point upward whichever end of the lane comes first, so that side 1 is above it.
    if (up.y > 0) up = -up;
    // A tag never lies on anything taken. When strict, it keeps off every lane; otherwise only off
    // its own.
    auto fits = [&](Rect r, bool strict) {
      for (const Rect &t : taken)
        if (t.meets(r)) return false;
      for (const Lane &other : lanes)
        if ((strict || &other == &l) && map::length_inside(r, other.a->at, other.b->at) > 0) return false;
      return true;
    };
    // The loops run to their end, but the first fit stands, since tag_at is set from then on. The
    // first try is 12 pixels above the lane's middle; crossing a foreign lane is allowed only
    // after all 70 strict spots failed. If nothing fits, the lane has no tag.
    for (bool strict : {true, false})
      for (int side : {1, -1})
        for (double off : {12, 20, 28, 36, 44})
          for (double along : {.5, .4, .6, .32, .68, .25, .75})
            if (Rect r = around(l.a->at + way * along + up * side * off, {56, 16}); !l.tag_at && fits(r, strict)) {
              l.tag_at = r.centre();
              taken.push_back(r);
            }
  }
}

// Where one may go.

std::string GalaxyMap::why_not(const std::string &id) const {
  // Answers the first obstacle only, the lasting ones before those that flying or fuel can settle.
  // Empty means that the jump is possible, and chosen() and accept() both rely on that.
  if (id == current_system) return "You are here.";
  const Value &to = lane(current_system, id);
  if (!to) return "No direct jump lane from here.";
  if (int drive = to("drive", 1); jump_rating() < drive)
    return format("This lane needs %s. Your engine can't make the jump.", {drive_name(drive)});
  int cost = jump_cost(to);
  if (!sector()->at_jump_point()) {
    std::string why = format(
      "Too deep in the system's gravity to jump. Fly out to the jump point at the edge (%d km, split drive: %s).",
      {int(sector()->to_jump_point() / 10), Controls::name_of("split_drive")});
    if (fuel < cost) why += format(" First find fuel: it burns %d, you have %d.", {cost, fuel}); // not once he is there
    return why;
  }
  if (fuel < cost)
    return format("Not enough fuel: this jump burns %d cell%s and you have %d. Shoot fuel ice or buy fuel cells.",
      {cost, plural(cost), fuel});
  return "";
}

std::vector<Chart::Spot> GalaxyMap::spots() {
  std::vector<Spot> all;
  // Systems without a lane from the picked one count 1.4 times as far for the keys: one at 80
  // pixels counts as 112 and loses to a neighbour by lane at 100.
  for (const Star &s : stars)
    all.push_back(
      {s.id, s.at, REACH, lane(picked, s.id) ? 1 : 1.4, map::around(s.label_at, {text_width(s.label), 22})});
  return all;
}
std::string GalaxyMap::first_pick() {
  // Has to come before the pick that open() makes of the answer, because chosen() looks the system
  // up among the stars.
  survey();
  return current_system;
}

// What few ports have, and one flies far for; of systems where one has been.
static std::string rare_services(const std::string &system) {
  std::vector<std::string> all;
  for (const char *service : {"shipyard", "mods"})
    for (auto &[_, place] : GameState::system(system)["locations"].items())
      if (place_shown(place) && place["services"].has(service))
        all.push_back(format("%s: %s.", {row<Page>(service)->title, place("name", "")}));
  return all.empty() ? "" : "\n" + join(all, "  ");
}

void GalaxyMap::chosen(const std::string &id) {
  const Star *s = star(id);
  name->text = s ? s->label : id;
  about->text = s ? description_of(s->info) : "";
  if (s && s->visited) about->text += rare_services(id);
  if (s && s->lead) about->text += format("\nLead: %s.", {current_lead()("short", "")});
  std::string why = why_not(id);
  _jump->disabled = !why.empty();
  status->text = !why.empty() ? why
                              : format("Jump lane open. Burns %d fuel (you have %d of %d).",
                                  {jump_cost(lane(current_system, id)), fuel, fuel_capacity()});
  status->own.text = why.empty() ? GOOD : id == current_system ? DIM : BAD;
}

void GalaxyMap::accept() {
  // Checked again here, since Enter gets here even while the button is disabled.
  if (!why_not(picked).empty()) return;
  // Gives the tree its former pause state back before the departure begins, and without the
  // closing sound.
  hide();
  // The target is copied, as the callback must not depend on what is picked by the time it runs.
  sector()->depart([to = picked] {
    hold_save(); // whoever quits before he is there has burnt nothing
    // The lane is looked up from the current system, so the fuel has to be taken before jump_to().
    fuel -= jump_cost(lane(current_system, to));
    changed();
    GameState::jump_to(to);
  });
}
