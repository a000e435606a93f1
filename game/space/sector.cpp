#include "game/space/sector.hpp"
#include "engine/core/steps.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/documents.hpp"
#include "game/services/events.hpp"
#include "game/services/flow.hpp"
#include "game/services/leads.hpp"
#include "game/services/saves.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/space_hud.hpp"
#include "game/ui/services_menu.hpp"
#include <algorithm>

namespace {
constexpr double LOOK_AHEAD = .35, FASTEST_LOOK = 700, FOLLOW = 6; // of the view
constexpr Vec2 SHOWS{.3, .33}; // of the view: so far it leaves the ship for a great one,
constexpr double FLAT = .24;   // and so far down where he is to the right: the ship would slide under its own panel
constexpr double LINGERS = 5;  // seconds, where one fell
constexpr double FIGHT = 1000, DUEL = 1500,
                 LEAN = 90;   // with a turret it leans to where that points, while a foe is so near
constexpr double BERTH = 140; // from a place's edge to the ship that comes from it
constexpr double EDGE_PULL = 400, SLOWED = .2;
constexpr double HOMEWARD = 100; // px/s: so fast it sends a ship back. Faster, it would slide on, out of the jump point
constexpr double GIVES = 400,
                 YIELDS = 2; // pixels that the edge lets a ship through; px/s outward for each that is left
constexpr double FIRST_LINE = 4, NEXT_LINE = 6.5, LEARNS = 5;
constexpr double TOW = 3, TOW_PRICE = .2;

Group<Sector> sectors{"sector"};

void add_ship(Sector &s) {
  Location *from = s.place(GameState::space_location);
  Vec2 saved = std::exchange(GameState::savestate_pos, {});
  PlayerShip &ship = s.add<PlayerShip>([&](PlayerShip &p) {
    // clear of the beacon, and where one may jump on
    p.pos = saved != Vec2{} ? saved
      : from                ? from->pos + Vec2{from->radius + BERTH, 0}
                            : s.arrival + unit(s.arrival) * BERTH;
    if (saved == Vec2{} && !from) p.turn = angle(s.arrival * -1); // into the system
  });
  ship.destroyed.on(s, [&s] { s.tow(); });
  s.ship = ship;
  s.from_place = saved == Vec2{} ? from : nullptr;
  s.jumped_in = saved == Vec2{} && !from;
}

void add_view(Sector &s) {
  s.view = &s.add<Camera>([&](Camera &c) {
    c.pos = s.ship.get()->pos;
    c.follow = FOLLOW;
  });
  SHAKE::attach(*s.view);
}

void add_services(Sector &s) {
  ServicesMenu &window = services_window();
  window.world = [&s](const std::string &id) {
    const Location *place = s.place(id);
    return place ? &place->globe : nullptr;
  };
  window.descend = [&s](const std::string &id, const std::function<void()> &then) {
    Location *to = s.place(id);
    to ? s.descend(*to, then) : then();
  };
}

void arrive(Sector &s) {
  using namespace GameState;
  if (s.from_place && s.from_place->world()) s.ascend(*s.from_place);
  if (s.jumped_in) s.jump_in();

  std::string name = s.system("name", "");
  double at = FIRST_LINE;
  if (!flags.has("space_tutorial"))
    flags.set("space_tutorial", true), at += LEARNS; // how one steers stands there until then
  else if (s.jumped_in) {
    if (s.boss) {
      std::string id = s.system["arena"]("boss", "");
      std::string who = data("galaxy")["space_bosses"][id]("name", "");
      bool two = ends(who, "s"); // the Twin Lamps
      name += format(". Boss arena: %s %s ahead.", {who, two ? "wait" : "waits"});
      if (space_boss_beaten(id))
        name += format(" You've beaten %s before: a rematch pays salvage and keelstone.", {two ? "them" : "it"});
    }
    if (Location *site = s.place(ANOMALY_SITE))
      name += ". Sensors pick up something unusual: " + site->info("name", "an anomaly");
  }
  toast_now(name); // what is still unread is of the last one
  check_lead();    // some are done by coming here

  std::string told = "arrival_lines_" + current_system;
  if (s.system["arrival_lines"].size() && !flags.has(told)) {
    flags.set(told, true);
    for (const std::string &line : s.system["arrival_lines"].texts()) {
      after(s, at, [&s, line] {
        for (const Location *l : s.places)
          if (l->hailed && begins(line, l->name() + ":")) return; // who has spoken with them needn't be shown the way
        if (!s.duels() && !_fading) toast(line); // or they'd break into its words, or be told where he lands
      });
      at += NEXT_LINE;
    }
  }
  autosave();
}

const Rows<SpaceBuild> steps{{"ship", SpaceStage::SHIP, add_ship}, {"view", SpaceStage::VIEW, add_view},
  {"light", SpaceStage::LIGHT, [](Sector &s) { SCREEN_FX::grade(s, "space"); }},
  {"services", SpaceStage::WINDOWS, add_services},
  {"arrival", SpaceStage::ARRIVAL, arrive, "first_flight"}}; // that asks whether it is the first

Location *in_range(Sector &s) {
  Location *best = nullptr;
  double least = 1e9;
  for (Location *l : s.places)
    if (double d = distance(l->pos, s.ship.get()->pos); d < l->hail_range() && d < least) best = l, least = d;
  return best;
}
const Rows<Nearby> nearby{{"place", 1,
  [](Sector &s) -> std::string {
    Location *l = in_range(s);
    if (!l) return "";
    std::string press = "Press {interact} to hail ";
    return (s.hostile(FIGHT) ? press : Controls::pick("Click, or press {interact}, to hail ", press)) + amid(l->name());
  },
  [](Sector &s) { s.hail(*in_range(s)); }}};

const Nearby *offered(Sector &s, std::string *prompt = nullptr) {
  if (!s.duels() && s.ship.get()->split != PlayerShip::CRUISING) // it is past all of them before one could press
    for (const Nearby &n : rows<Nearby>())
      if (std::string offer = n.prompt(s); !offer.empty()) {
        if (prompt) *prompt = offer;
        return &n;
      }
  return nullptr;
}

const Rows<Scene> here{{GameState::SPACE_SCENE, [] { return std::unique_ptr<Node>(make<Sector>()); }}};
} // namespace

Sector *sector() { return sectors.first(); }

Location *Sector::place(std::string_view id) const {
  for (Location *l : places)
    if (l->id() == id) return l;
  return nullptr;
}

bool Sector::listens() const { return ship && !ship.get()->dead && !scripted && !tree.paused && !GameState::_fading; }

void Sector::enter() {
  sectors.join(*this);
  Audio::music(system("music", ""), 1.5, true);
  radius = system("radius", 5200.);
  arrival = GameState::system_info()("arrival", Vec2());
  GameState::flags.set("visited_" + GameState::current_system, true);
  for (const SpaceBuild *b : in_order<SpaceBuild>()) b->build(*this);
}

void Sector::leave() { sectors.leave(*this); }

void Sector::step(double dt) {
  PlayerShip *p = ship.get();
  if (!p || p->dead || scripted) return;
  if (double beyond = p->pos.length() - radius; beyond > 0) {
    Vec2 out = unit(p->pos);
    p->velocity -= out * clamp(dot(p->velocity, out) + HOMEWARD, 0, EDGE_PULL * dt);
    double most = max(YIELDS * (GIVES - beyond), -EDGE_PULL); // a boost is stronger than the pull alone
    p->velocity -= out * max(dot(p->velocity, out) - most, 0);
  }
  if (p->split == PlayerShip::CRUISING) split_checks();
  if (Location *l = course.get(); l && distance(l->pos, p->pos) < l->hail_range()) course = nullptr;
}

// What only shows: the view, the words, the stars.
void Sector::frame(double dt) {
  PlayerShip *p = ship.get();
  if (!p) return;
  // It looks ahead. What the ship flies faster than that the view goes along with, or a cruise would leave it behind.
  Vec2 look = toward({}, p->velocity, FASTEST_LOOK);
  bool fights = GameState::has_turret() && nearest(foes, p->pos, FIGHT, [](SpaceBody &) { return true; });
  _lean = mix(_lean, fights ? polar(p->aim, LEAN) : Vec2{}, min(3 * dt, 1));
  Vec2 ahead = look * LOOK_AHEAD + _lean;
  // Whom one circles stays in view, and so does his fall, and what is left of him.
  _watches -= dt;
  if (SpaceBody *b = boss.get()) _watched = b->pos, _watches = LINGERS;
  if (_watches > 0) {
    Vec2 way = _watched - p->pos, most = VIEW * SHOWS;
    double near = clamp((FIGHT - way.length()) / 200, 0, 1) * min(_watches, 1);
    double down = VIEW.y * mix(SHOWS.y, FLAT, clamp((way.x - 200) / 240, 0, 1));
    ahead = mix(ahead, {clamp(way.x / 2, -most.x, most.x), clamp(way.y / 2, -most.y, down)}, near);
  }
  if (!scripted) view->pos = p->pos + ahead + (p->velocity - look) / FOLLOW;
  _streaks = max(_streaks - .9 * dt, 0);
  warp = max(p->split_amount(), stepped(_streaks, 6));

  SpaceHud *h = space_hud();
  if (!h || p->dead) return;
  std::string offer;
  if (listens()) offered(*this, &offer);
  h->set_prompt(offer);
  std::string jump = Controls::pick("Press {galaxy_map} for the galaxy map and jump.",
    "Press {system_map}, then {galaxy_map}, for the galaxy map and jump.");
  if (GameState::jump_rating() <= 0) jump = "";
  if (scripted) return h->set_banner(""); // it is on its way already
  bool edge = p->pos.length() > radius;
  if (edge)
    h->set_banner(trim("Edge of the system. " + jump));
  else // in a fight it would stand over the ship
    h->set_banner(
      at_jump_point() && !jump.empty() && !system["arena"].size() && !hostile(FIGHT) ? "Jump point. " + jump : "");
}

bool Sector::boss_leads() const {
  const std::string beaten = "space_boss_" + system["arena"]("boss", "");
  const Value lead = GameState::current_lead(), place = GameState::location(lead("where", ""));
  bool guards = place["requires"].has(beaten) && !GameState::flags.has(beaten); // nobody gets past him
  return boss.get() && (guards || lead["done"].has("flag:" + beaten));
}

bool Sector::input(const Event &e) {
  constexpr double RESTS = .25;  // seconds: who hammers the key as he lifts off doesn't hail the world under him
  constexpr double GOES_ON = .8; // and who shoots click by click doesn't hail the one behind the last raider
  if (e.is("interact") && (!listens() || now.real < _hasty + RESTS)) return _hasty = now.real, true;
  if (!listens()) return false;
  bool clicks = e.kind == Event::MOUSE && e.code == MOUSE_LEFT && e.down;
  if (clicks && hostile(FIGHT)) _shot = now.real;
  if (clicks && now.real > _shot + GOES_ON) { // or it was a shot
    Vec2 at = ::to_world(e.at);
    Location *meant = nullptr; // of those that lie over one another the nearest
    for (Location *l : places)
      if (l->holds(at) && (!meant || distance(l->pos, at) < distance(meant->pos, at))) meant = l;
    if (meant) return hail(*meant), true;
  }
  if (!e.is("interact")) return false;
  const Nearby *n = offered(*this);
  if (n) n->act(*this);
  return n;
}

void Sector::put_ship(Vec2 at) {
  _rising.now();
  ship.get()->jump_to(at);
  ship.get()->velocity = {};
  view->pos = at;
  view->snap();
}

void Sector::hail(Location &at) {
  PlayerShip *p = ship.get();
  if (distance(at.pos, p->pos) > at.hail_range()) {
    course = at;
    return toast_now(format("Too far to hail %s.", {amid(at.name())}));
  }
  at.hailed = true;
  p->drop_split(); // or it would tear away once he is done here
  p->velocity *= SLOWED;
  Audio::play("hail", -4);
  if (SpaceHud *h = space_hud()) h->set_prompt(""), h->set_banner("");
  services_window().open(at.info);
}

SpaceBody *Sector::hostile(double reach) const {
  Vec2 at = ship ? ship.get()->pos : Vec2{};
  if (SpaceBody *near = nearest(foes, at, reach, [](SpaceBody &) { return true; })) return near;
  SpaceBody *b = boss.get();
  return b && distance(b->pos, at) < 1.5 * reach ? b : nullptr;
}

bool Sector::duels() const {
  SpaceBody *b = boss.get();
  return b && foes.has(*b) && distance(b->pos, ship.get()->pos) < DUEL;
}

// A ship that is lost is towed to the last port, for a price.
void Sector::tow() {
  using namespace GameState;
  if (SpaceHud *h = space_hud()) h->set_prompt(""), h->set_banner("SHIP DESTROYED");
  int64_t lost = int64_t(TOW_PRICE * double(credits));
  credits -= lost;
  scrap = 0;
  ship_hull = -1;
  changed();
  toast_now(
    format("Salvage lost, %d credits lost. Towed back to %s.", {lost, amid(location(last_station)("name", "safety"))}));
  after(*this, TOW, [] {
    if (_fading) return; // the record may be another game's by now
    std::string star = location(last_station)("system", current_system);
    if (star != current_system) tell(&Activity::jumped, star); // what held until he jumps is over
    enter_space(last_station);
  });
}
const Rows<DataKey> keys{
  {"systems.name", "|!"},
  {"systems.music", "$track!"},
  {"systems.arrival_lines", "|...!: heard the first time"},
  {"systems.radius", "pixels!: beyond it one is sent back"},
  {"place.music", "$track: of its windows, and of its world"},
};
