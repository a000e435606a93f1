/*
 * Turns the place records of the current star system into nodes, and keeps and draws them.
 * add_places() gathers the records, drops those not to be shown and gives each Location its own;
 * enter() then reads size and position from it, builds the body by kind and adds the dressings the
 * record asks for. After that, frame() and draw() handle just the globe, if there is one, and the
 * name, which moves to the other side of the body or vanishes where the instruments cover it.
 */
#include "game/space/places/location.hpp"
#include "game/services/leads.hpp"
#include "game/space/places/globe.hpp"
#include "game/space/sector.hpp"
#include "game/space/space_hud.hpp"

constexpr double NAME_BELOW = 14, NAME_ABOVE = 34, NAME_WIDTH = 300; // from the body's edge to the text

void Location::enter() {
  // Radius and position come first, because the builders and dressings below measure from them.
  radius = info("radius", 100.);
  pos = info("pos", Vec2());
  z = -1;
  if (const PlaceKind *k = row<PlaceKind>(kind())) k->build(*this);
  // The fallback is whether the key is there, so a missing key counts as no unless the dressing is
  // for all such places.
  for (const Dressing &d : rows<Dressing>())
    if ((d.always || info[d.key](info.has(d.key))) && among(kind(), d.kinds)) d.add(*this, info[d.key]);
}

void Location::frame(double dt) {
  t += dt;
  if (globe.shader) turn_globe(globe, info, t);
}

void Location::draw(Draw &d) {
  if (globe.shader) show_globe(d, *this, _picture, globe);
  // Or one would see it upside down in the ice, and half of it behind the claw.
  if (!info("lens", false) && !info.has("arm")) draw_name(d, *this);
}

static Rect name_at(const Location &of, bool above) {
  double wide = text_width(of.name(), Ink().size), r = std::round(of.radius);
  return {to_view(of.pos + Vec2{-wide / 2, above ? -r - NAME_ABOVE : r + NAME_BELOW}), {wide, double(Ink().size)}};
}
Rect name_box(const Location &of) {
  SpaceHud *h = space_hud();
  bool usual = of.info("name_above", false);
  // Tries the usual side, then the other. Without a HUD nothing can cover the name, and the first
  // is taken.
  for (bool above : {usual, !usual})
    if (Rect r = name_at(of, above); !h || !h->covers(r)) return r;
  return {};
}
void draw_name(Draw &d, const Location &of) {
  Rect r = name_box(of);
  if (r.w <= 0) return;
  // The box is in view pixels, so it is turned back into world ones and made relative to the body.
  // Just its height is used; sideways the text centres itself in NAME_WIDTH.
  d.text(of.name(), {-NAME_WIDTH / 2, std::round(to_world(r.at()).y - of.pos.y)},
    {.color = {.9, .93, 1, .85},
      .align = Ink::CENTRE,
      .width = NAME_WIDTH,
      .outline = 4,
      .outline_color = {.02, .03, .06, .75}});
}

static void add_places(Sector &s) {
  std::vector<Value> all;
  for (auto &[_, place] : s.system["locations"].items()) all.push_back(place);
  // The anomaly isn't in the system's file: its site comes from the game state and joins the list
  // if it lies in this system.
  if (Value site = GameState::anomaly_location(); site("system", "") == GameState::current_system) all.push_back(site);
  for (const Value &place : all) {
    if (!GameState::place_shown(place)) continue;
    s.places.push_back(&s.add<Location>([&](Location &l) {
      l.info = place;
      for (auto &[key, _] : place.items()) // what is said of it later is to be seen, too
        if (ends(key, "_later")) {
          std::string what = key.substr(0, key.size() - 6);
          l.info.set(what, GameState::value_now(place, what));
        }
    }));
  }
}
static const Rows<SpaceBuild> here{{"places", SpaceStage::PLACES, add_places, "suns"}};

static void add_world(Location &to) { to.globe = make_globe(to.info, to.radius); }
static const Rows<PlaceKind> kinds{{"planet", add_world}, {"moon", add_world}};
const Rows<DataKey> keys{
  {"place.kind", "planet/moon/station/wreck/anomaly!"},
  {"place.radius", "pixels>=1!"},
  {"place.color", "#!"},
  {"place.accent", "#!: of its lights"},
  {"place.color_later", "$condition=#: and instead, once that is true"},
  {"place.accent_later", "$condition=#: likewise"},
  {"place.hidden_until", "$: a flag; before it, there is no such place"},
  {"place.hidden_after", "$: a flag; after it, there is none"},
  {"place.name_above", "yes: there is something below"},
};
