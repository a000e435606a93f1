// The map of the star system: where its places lie, and the way to one of them.
#include "game/services/documents.hpp"
#include "game/services/leads.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/space/maps/galaxy.hpp"
#include "game/space/maps/glyphs.hpp"
#include "game/space/places/globe.hpp"
#include "game/space/places/structure.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/sky/star.hpp"
#include "game/ui/page.hpp"

namespace {
constexpr double REACH = 300, CURVE = .62; // places far out draw together
constexpr Vec2 MIDDLE{.38 * VIEW.x, .55 * VIEW.y};
constexpr Color COURSE = "#7cf29a", PICKED = "#ffe08a", NAMES{.92, .95, 1, .92}, JUMP{.5, 1, .83, .5};
constexpr Color BEACON[] = {"#7fffd4", "#bffff0"};
constexpr Color LANES{.5, .95, .7, .45}, RUBBLE = "#b8a898", ICE = "#8ae8ff", KNOWN = "#c8b0ff", UNKNOWN = "#9a9aae";

// Shows the sector as it is at each drawing, with distances bent by scaled(). first_pick finds the
// lead, which chosen and the drawing then read. draw_chart first lists in taken what labels should
// keep clear of, then draws; draw_place leaves each name's rectangle in names, from where spots()
// passes it on.
struct SystemMap : Chart {
  std::string lead; // the place that the story leads to; "" if it isn't here
  std::vector<Rect> taken;
  std::map<std::string, Rect> names; // where each place's stands

  SystemMap() {
    title = "System Map", key = "system_map", pick_accepts = true;
    far = GameState::current_system + "|map", gas = GameState::system_info()("color", Color("#7fe0c8"));
    keyboard =
      "Click a place to pick it.  Enter sets a course.  {galaxy_map}: galaxy map.  {system_map} or Esc closes.";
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
    // The comma runs to_galaxy() and then returns true, so Chart::input never sees these keys
    // while the map is visible.
    if (visible && (e.is("galaxy_map") || e.is("interact"))) return to_galaxy(), true;
    return Chart::input(e);
  }

  // A power below 1 spreads out what is near and squeezes what is far: a quarter of the radius
  // lands at 127, half at 195, the whole at 300. The clamp keeps anything farther out within 386.
  double scaled(double far) const { return std::pow(clamp(far / sector()->radius, 0, 1.5), CURVE) * REACH; }
  Vec2 on_map(Vec2 at) const { return MIDDLE + unit(at) * scaled(at.length()); }
  Vec2 ship() const { return player_ship() ? player_ship()->pos : Vec2{}; }
  // Ten units make a kilometre, and the rest is cut off: 1239 units are 123 km.
  int km(const Location &l) const { return int(distance(l.pos, ship()) / 10); }

  std::vector<Spot> spots() override {
    std::vector<Spot> all;
    // Until a place has been drawn once, names has nothing for it and makes an empty rectangle.
    for (Location *l : sector()->places) all.push_back({l->id(), on_map(l->pos), 16, 1, names[l->id()]});
    return all;
  }
  std::string first_pick() override {
    // When a boss is the lead, no place is: lead stays "" and draw_chart marks the boss instead.
    Location *to = sector()->boss_leads() ? nullptr : sector()->place(GameState::current_lead()("where", ""));
    lead = to ? to->id() : "";
    // A course already set comes first, then the lead, then the place nearest to the ship, and ""
    // in a sector without places. The loop is reached only with to still null, so it takes the
    // first place and then any nearer one.
    if (Location *l = sector()->course.get()) return l->id();
    if (to) return lead;
    for (Location *l : sector()->places)
      if (!to || distance(l->pos, ship()) < distance(to->pos, ship())) to = l;
    return to ? to->id() : "";
  }
  void chosen(const std::string &id) override {
    const Location *l = sector()->place(id);
    name->text = l ? l->name() : GameState::system_info()("name", "");
    about->text = l ? format("%s\n\n%d km away.", {GameState::description_of(l->info), km(*l)}) : "";
    // The place where the game begins counts as known even without its flag.
    bool began = id == GameState::data("galaxy")("start_location", "");
    if (l && l->info.has("level") && !began && !GameState::flags.has("room_" + l->info("level", "")))
      about->text += " You haven't been there.";
    std::vector<std::string> offers;
    for (const std::string &s : l ? l->info["services"].texts() : std::vector<std::string>())
      if (const Page *p = row<Page>(s); p && s != "land" && s != "comms") offers.push_back(lower(p->title));
    if (!offers.empty()) about->text += format("\nThere: %s.", {in_words(offers)});
    if (l && id == lead) about->text += format("\n\nLead: %s.", {GameState::current_lead()("short", "")});
  }
  void accept() override {
    Location *l = sector()->place(picked);
    // With nothing picked the map stays open and the old course holds.
    if (!l) return;
    sector()->course = l;
    close();
    toast_now(format("Course set for %s, %d km.", {amid(l->name()), km(*l)}));
  }

  // Near `at`, wherever it covers least.
  Rect label(Draw &d, const std::string &text, Vec2 at, int size, Color c) {
    // aside leaves 16 pixels between the spot and the near edge of a label beside it: a text 40
    // wide gives w 46 and aside 39. The tries go from the nearest spots to farther ones.
    double w = text_width(text, size) + 6, aside = w / 2 + 16, far = aside + 14;
    std::vector<Rect> tries;
    for (Vec2 by : {Vec2{0, -17}, {0, 28}, {aside, 6}, {-aside, 6}, {0, -28}, {0, 42}, {aside, 20}, {-aside, 20},
           {aside, -8}, {-aside, -8}, {0, -40}, {0, 56}, {far, -22}, {-far, -22}, {far, 34}, {-far, 34}})
      tries.push_back({at.x + by.x - w / 2, at.y + by.y - size, w, size + 3});
    Rect free = tries[place_label(tries, taken)];
    map::words(d, text, free.centre(), size, c);
    return free;
  }

  void draw_ground(Draw &d) { // what lies under all that has a name
    // Seeded by the system's name: the stars stay put from one drawing to the next, and another
    // system has its own.
    Rng dice(hash(GameState::current_system));
    for (int i = 0; i < 220; i++) {
      // An even spread would take a power of .5; .7 draws the stars towards the middle.
      Vec2 at = polar(dice.real(0, TAU), std::pow(dice.real(), .7) * REACH * 1.15);
      // One star in 23 is brighter, and which one moves on with time.
      bool twinkles = (i + int(1.5 * t)) % 23 == 0;
      map::dot(d, MIDDLE + at, {.8, .85, 1, dice.real(.08, .2) + .15 * twinkles});
    }
    double edge = scaled(JUMP_EDGE * sector()->radius);
    map::ring(d, MIDDLE, edge, JUMP);
    map::ring(d, MIDDLE, edge + 4, fade(JUMP, .16));
    label(d, "JUMP POINT", MIDDLE - Vec2{0, edge}, 10, fade(JUMP, .7));

    for (auto &[at, reach, ice] : sector()->fields) {
      Vec2 middle = on_map(at);
      // The bend makes a field's size depend on where it lies, so its outer edge is mapped as
      // well. One reaching a tenth of the sector's radius is 72 wide from the middle at the
      // centre, but only 23 halfway out. At the centre there is no direction to follow, hence the
      // other branch.
      double r = max(at.length() > 1 ? distance(middle, on_map(at + unit(at) * reach)) : scaled(reach), 8);
      Rng rocks(hash(int64_t(at.x), int64_t(at.y)));
      for (int i = clamp(int(3 * r), 24, 90); i > 0; i--) {
        // The square root spreads the rocks evenly over the disc; without it they would crowd in
        // the middle.
        Vec2 to = polar(rocks.real(0, TAU), std::sqrt(rocks.real()) * r);
        bool big = rocks.chance(.2);
        map::dot(d, middle + to, fade(ice ? ICE : RUBBLE, big ? .75 : .5), Vec2{1, 1} * (1 + big));
      }
    }
    for (Location *l : sector()->places)
      if (Vec2 at = on_map(l->pos); distance(at, MIDDLE) > 12 && among(l->kind(), "planet station moon"))
        map::orbit(d, MIDDLE, at, fade(mix(l->color(), {}, .5), .5));
    for (auto &[from, to] : sector()->lanes) {
      Vec2 a = on_map(from), b = on_map(to);
      // Two places closer than 6 pixels give 0 dots, and the loop, with its division, doesn't run.
      int dots = int(distance(a, b) / 6);
      for (int i = 0; i < dots; i += 2) map::dot(d, mix(a, b, double(i) / dots), LANES);
    }
  }

  void draw_sun(Draw &d, const Star &s) {
    Vec2 at = map::snap(on_map(s.pos));
    if (s.pulsar) map::remnant(d, at);
    // In art pixels, so the picture covers twice as much of the view.
    double side = s.pulsar ? 40 : 84;
    if (s.globe.shader)
      d.shaded(map::around(at, Vec2{side, side} * map::PX), small_star(s, s.pulsar ? 3 : 9, side).set("t", t));
    else {
      for (int i = 0; i < 3; i++) map::ring(d, at, 12 + 5 * i + map::beat(t), fade(s.color, .35 - .1 * i), false);
      map::orb(d, at, 6, s.color);
    }
    label(d, s.name(), at + Vec2{0, 46}, FONT_SIZE, {1, .9, .7, .7});
  }

  static bool torn(const Location &l) { return l.kind() == "anomaly" && l.info("torn", false); }
  static double girth(const Location &l) { return torn(l) ? 18 : l.kind() == "planet" ? 8 : 0; } // beyond a sign's

  void draw_place(Draw &d, const Location &l) {
    Vec2 at = on_map(l.pos);
    int beat = map::beat(t);
    double big = girth(l);
    // A world or a torn anomaly with a shader gets a small turning globe, a world without one a
    // plain ball, and the rest a glyph.
    if (l.globe.shader && (l.world() || torn(l))) {
      Material small = shrink(l.globe, torn(l) ? 12 : l.kind() == "planet" ? 8 : 4);
      turn_globe(small, l.info, t);
      draw_globe(d, small, map::snap(at), map::PX);
    } else if (l.world())
      map::orb(d, at, l.kind() == "planet" ? 5 : 3, l.color());
    else
      map::glyph(d, at, l.kind() == "station" ? std::string("station_") + structure_look(l.info).key : l.kind(),
        l.color(), beat);
    // The three marks differ in size so that one place can wear them all: round a planet the
    // course is at 20, the brackets at 24 and the lead at 30, before the beat.
    if (l.id() == picked) map::brackets(d, at, 16 + big + 2 * beat, PICKED);
    if (sector()->course == &l) map::ring(d, at, 12 + big, COURSE);
    if (l.id() == lead) {
      map::ring(d, at, 22 + big + 2 * beat, GOLD);
      label(d, "LEAD", at - Vec2{0, 26 + big}, 10, GOLD);
    }
    names[l.id()] = label(d, l.name(), at - Vec2{0, .75 * big}, FONT_SIZE, NAMES);
  }

  void draw_chart(Draw &d) override {
    // Made anew for each drawing, and complete before the first label: one placed early must also
    // avoid places, ships and finds that are drawn later.
    taken = {{0, 0, VIEW.x, 84}, panel->in_view().grow(4)}; // below the heading and the keys
    for (Star *s : stars) taken.push_back(map::around(on_map(s->pos), {48, 48}));
    // Half the side of the square kept free: 19 for a plain sign, 33 for a planet that is the
    // lead.
    for (Location *l : sector()->places)
      taken.push_back(Rect{on_map(l->pos), {}}.grow((l->id() == lead ? 25 : 19) + girth(*l)));
    Vec2 me = on_map(ship());
    taken.push_back(map::around(me, {20, 20}));
    if (sector()->boss_leads()) taken.push_back(map::around(on_map(sector()->boss.get()->pos), {38, 38}));
    for (const Sector::Found &f : sector()->found) taken.push_back(map::around(on_map(f.at), {10, 10}));

    draw_ground(d);
    if (sector()->lanes.size()) map::blip(d, on_map(sector()->arrival), 2, BEACON[map::beat(t)]);
    for (Star *s : stars) draw_sun(d, *s);
    for (Location *l : sector()->places) draw_place(d, *l);
    if (sector()->boss_leads()) {
      Vec2 at = on_map(sector()->boss.get()->pos);
      map::blip(d, at, 3, "#ff6a5a");
      map::ring(d, at, 18 + 2 * map::beat(t), GOLD);
      label(d, "LEAD", at - Vec2{0, 22}, 10, GOLD);
      label(d, sector()->boss.get()->known_as(), at, FONT_SIZE, NAMES);
    }
    // Each find's ping starts .37 of a round after the one before, so they don't beat together.
    double late = 0;
    for (const Sector::Found &f : sector()->found) {
      Vec2 at = on_map(f.at);
      Color c = f.known ? KNOWN : UNKNOWN;
      // Four steps, not a smooth run: the circle grows from 4 to 10 while its alpha falls from .7
      // to .175.
      double ping = std::floor(4 * mod(.8 * t + late, 1.)) / 4;
      late += .37;
      map::blip(d, at, 1, c);
      for (int i = 0; i < 8; i++) map::dot(d, at + polar(i * TAU / 8, 4 + 8 * ping), fade(c, .7 * (1 - ping)));
      label(d, f.known ? f.name : "?", at + Vec2{0, 6}, 10, {.8, .75, 1, .7});
    }
    // Drawn last, so the ship lies on top of whatever is near. Without a ship nothing is drawn,
    // though its spot, then the middle, was still kept free.
    if (const PlayerShip *p = player_ship()) {
      map::arrow(d, me, p->turn, map::beat(t) ? Color() : COURSE);
      label(d, "YOU", me, 10, fade({}, .8));
    }
  }
};

void add_map(Sector &s) { s.add<SystemMap>(); }
const Rows<SpaceBuild> here{{"system_map", SpaceStage::WINDOWS, add_map}};
} // namespace
