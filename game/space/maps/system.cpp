// The map of the star system: where its places lie, and the way to one of them.
#include "game/fx/pix.hpp"
#include "game/services/people.hpp"
#include "game/space/maps/galaxy.hpp"
#include "game/space/places/globe.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/ui/hud.hpp"

namespace {
constexpr double REACH = 300, CURVE = .62; // places far out draw together
constexpr Vec2 MIDDLE{.38 * VIEW.x, .55 * VIEW.y};
constexpr Color COURSE = "#7cf29a", PICKED = "#ffe08a";

struct SystemMap : Chart {
  SystemMap() {
    title = "System Map", key = "system_map", pick_accepts = true;
    keyboard = "Click a place to pick it.  Enter sets a course.  Tab: galaxy map.  M or Esc closes.";
    pad = "Pick a place with the stick or d-pad.  A sets a course.  Y: galaxy map.  B closes.";
  }
  void enter() override {
    Chart::enter();
    add_button("Set course", [this] { accept(); });
    add_button("Galaxy map", [this] { to_galaxy(); });
    add_button("Close", [this] { close(); });
  }
  void to_galaxy() {
    close();
    open_galaxy();
  }
  bool input(const Event &e) override {
    if (visible && (e.is("galaxy_map") || e.is("interact"))) return to_galaxy(), true;
    return Chart::input(e);
  }

  Vec2 on_map(Vec2 at) const {
    return MIDDLE + unit(at) * (std::pow(clamp(at.length() / sector()->radius, 0, 1.5), CURVE) * REACH);
  }
  Vec2 ship() const { return player_ship() ? player_ship()->pos : Vec2{}; }
  int km(const Location &l) const { return int(distance(l.pos, ship()) / 10); }

  std::vector<Spot> spots() override {
    std::vector<Spot> all;
    for (Location *l : sector()->places) all.push_back({l->id(), on_map(l->pos), 16});
    return all;
  }
  std::string first_pick() override {
    if (Location *l = sector()->course.get()) return l->id();
    const Location *near = nullptr;
    for (Location *l : sector()->places) {
      if (l->id() == GameState::current_lead()("where", "")) return l->id();
      if (!near || distance(l->pos, ship()) < distance(near->pos, ship())) near = l;
    }
    return near ? near->id() : "";
  }
  void chosen(const std::string &id) override {
    const Location *l = sector()->place(id);
    name->text = l ? l->name() : GameState::system_info()("name", "");
    about->text = l ? format("%s\n\n%d km away.", {l->info("description", ""), km(*l)}) : "";
  }
  void accept() override {
    Location *l = sector()->place(picked);
    if (!l) return;
    sector()->course = l;
    close();
    toast(format("Course set for %s, %d km.", {l->name(), km(*l)}));
  }

  void draw_chart(Draw &d) override {
    d.ring(MIDDLE, (on_map({.9 * sector()->radius, 0}) - MIDDLE).x, {.5, 1, .83, .3}, 2);
    std::vector<Rect> taken{panel->in_view().grow(4)};
    for (Location *l : sector()->places) taken.push_back(Rect{on_map(l->pos), {}}.grow(l->globe.shader ? 20 : 13));
    for (Location *l : sector()->places) {
      Vec2 at = on_map(l->pos);
      d.ring(MIDDLE, distance(at, MIDDLE), fade(mix(l->color(), Color(), .5), .16));
      if (l->globe.shader)
        draw_globe(d, shrink(l->globe, 8), floor(at), 2);
      else
        d.rect(Rect{floor(at), {}}.grow(5), INK).rect(Rect{floor(at), {}}.grow(3), l->color());
      if (l->id() == picked) d.box(Rect{floor(at), {}}.grow(24), PICKED, 2);
      if (sector()->course == l) d.ring(at, 28, COURSE, 2);
      double w = text_width(l->name()) + 6;
      std::vector<Rect> tries;
      for (Vec2 by : {Vec2{0, -34}, {0, 34}, {w / 2 + 26, 0}, {-w / 2 - 26, 0}, {0, -54}, {0, 54}})
        tries.push_back(Rect{at + by, {}}.grow(11).moved({-w / 2 + 11, 0}));
      for (Rect &r : tries) r.w = w;
      Rect to = tries[place_label(tries, taken)];
      d.text(l->name(), floor(to.at()), {.color = {.92, .95, 1, .92}, .outline = 4, .outline_color = INK});
    }
    Vec2 me = floor(on_map(ship()));
    d.rect(Rect{me, {}}.grow(5), INK).rect(Rect{me, {}}.grow(3), mod(t * 3, 2) < 1 ? COURSE : Color());
  }
};

void add_map(Sector &s) { s.add<SystemMap>(); }
const Rows<SpaceBuild> here{{"system_map", 21, add_map}};
} // namespace
