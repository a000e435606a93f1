// The great ones of space. Two pilots, both a quarter of a second late and a little off in their aim, fight each of
// them in its arena: one in a ship that has seen little of the yards, who only circles and shoots, and one in the best
// that can be had by then, who also looks ahead where shots will be and leaves the line that a blow is being aimed
// along. What it cost them is told as what their shields held, and what the hull lost of so much.
#include "engine/app.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/game_state.hpp"
#include "game/services/items.hpp"
#include "game/services/ships.hpp"
#include "game/space/bosses/boss.hpp"
#include "game/space/sector.hpp"
#include "tools/duels/duels.hpp"
#include <deque>
#include <set>

namespace {
constexpr int LATE = 15;            // steps
constexpr int THINKS = 6;           // steps from choice to choice
constexpr double PATIENCE = 60 * 8; // seconds
constexpr double OFF = .04;         // radians, to either side
constexpr double AHEAD = 1.2;       // seconds that he looks ahead
constexpr double RANGE = 380;       // from which he likes to shoot
constexpr int KITS = 4;             // repair kits that everybody has with him
constexpr double KIT = 50;

// What one flies by then: hull, weapon, shield, engine, utilities.
struct Fit {
  const char *hull, *weapon, *shield, *engine, *utilities;
};
const struct {
  const char *boss;
  Fit plain, good;
} SHIPS[] = {
  {"gutter_king", {"wayfinder", "stitcher", "basic_deflector", "ion_drive", ""},
    {"kestrel", "stitcher", "storm_door", "sparrow", "gimbal_mount"}},
  {"calder_lance", {"kestrel", "stitcher", "storm_door", "sparrow", "gimbal_mount"},
    {"gunship", "bramble", "hearthglass", "long_match", "gimbal_mount keelstone_plating"}},
  {"hollowfin", {"kestrel", "stitcher", "storm_door", "sparrow", "gimbal_mount"},
    {"gunship", "stitcher", "hearthglass", "white_step", "gimbal_mount keelstone_plating"}},
  {"", {"longskiff", "stitcher", "storm_door", "long_match", "gimbal_mount keelstone_plating"}, // all later ones
    {"brand", "stitcher", "twin_mirror", "white_step", "gimbal_mount keelstone_plating forgefather_plate"}},
};

void fit(const Fit &f) {
  GameState::ship_id = f.hull;
  Value more = Value::list();
  for (const std::string &id : split(f.utilities, " "))
    if (!id.empty()) more.add(id);
  GameState::equipped =
    Value::dict({{"weapon", f.weapon}, {"shield", f.shield}, {"engine", f.engine}, {"jump", ""}, {"utility", more}});
  GameState::changed();
}

struct Threat {
  Vec2 at, velocity;
  double radius;
};
struct Sight {
  Vec2 boss, target, target_velocity;
  double reach = 0; // of its body
  bool aims = false;
  double line = 0; // along which a blow is aimed
  std::vector<Threat> threats;
};

struct Flier {
  App &app;
  SpaceBoss &boss;
  bool looks_ahead;
  std::deque<Sight> seen = {};
  double off = 0;
  int side = 1;      // on which he passes it
  bool away = false; // whose guns look ahead flies at it, then off, and comes back

  Sight look(const PlayerShip &p) const {
    Sight s{.boss = boss.pos, .target = boss.pos, .target_velocity = boss.velocity, .threats = {}};
    s.reach = boss.radius();
    // What can be hurt, and the nearest of it.
    const SpaceBody *best = boss.factor(nullptr) > 0 ? &boss : nullptr;
    double far = 1e9;
    if (!best)
      for (BossPart *part : boss.parts)
        if (double d = distance(part->pos, p.pos); !part->broken && boss.factor(part) > 0 && d < far)
          best = part, far = d;
    if (!best || escorts.size() > 3)
      for (Foe *f : escorts)
        if (double d = distance(f->pos, p.pos); d < far) best = f, far = d;
    if (best) s.target = best->pos, s.target_velocity = best->velocity;
    s.threats.push_back({boss.pos, boss.velocity, boss.radius() + 20});
    for (BossPart *part : boss.parts)
      if (!part->broken) s.threats.push_back({part->pos, part->velocity, part->radius + 20});
    for (Foe *f : escorts) s.threats.push_back({f->pos, f->velocity, 24});
    for (Node *n : sector()->children())
      if (Bolt *b = as<Bolt>(n); b && b->faction != "player" && !on_our_side(b->faction))
        s.threats.push_back({b->pos, b->velocity, b->heavy ? 40. : 22.});
    std::string state = boss._state.name;
    s.aims = holds(state, "aim") || holds(state, "wind") || state == "beam" || state == "ram" || state == "sweep";
    s.line = angle(p.pos - boss.pos);
    return s;
  }
  struct Way {
    int turn, thrust;
    bool boost;
  };
  double cost(const PlayerShip &p, const Sight &s, const Way &w) const {
    Vec2 at = p.pos, v = p.velocity;
    double turn = p.turn, late = LATE * STEP, sum = 0;
    double push = p.stats.thrust *
      (w.boost           ? 1.8
          : w.thrust < 0 ? .6
                         : 1),
           top = p.stats.max_speed * (w.boost ? 1.5 : 1);
    for (double t = 0; t < AHEAD; t += .1) {
      turn += w.turn * p.stats.turn * .1 * (t < .5);
      v += polar(turn) * (w.thrust * push * .1);
      if (v.length() > top) v = unit(v) * top;
      at += v * .1;
      for (const Threat &x : s.threats) {
        double gap = distance(x.at + x.velocity * (t + late), at) - x.radius;
        if (gap < 0 && looks_ahead)
          sum += 3 * (1.2 - t);
        else if (gap < 30 && looks_ahead)
          sum += .5;
      }
    }
    double far = distance(at, s.boss) - s.reach;
    sum += abs(far - (away ? 2 * RANGE : GameState::has_turret() ? RANGE : RANGE / 2)) / 150;
    // Round it, and off the line of a blow.
    double round = turn_between(s.line, angle(at - s.boss)) * side;
    if (s.aims && looks_ahead)
      sum += 4 * (1 - clamp(round / .8, -1, 1));
    else
      sum += 1 - clamp(round / .5, -1, 1);
    if (!GameState::has_turret() && !away) sum += 2.5 * abs(turn_between(turn, angle(s.target - at)));
    return sum + .8 * w.boost;
  }
  void step() {
    PlayerShip &p = *player_ship();
    seen.push_back(look(p));
    if (int(seen.size()) <= LATE) return;
    seen.pop_front();
    const Sight &s = seen.front();
    if (now.steps % 20 == 0) off = rnd.real(-OFF, OFF);
    if (rnd.chance(STEP / 12)) side = -side;
    double far = distance(p.pos, s.boss) - s.reach;
    away = !GameState::has_turret() && (far < .6 * RANGE || (away && far < 1.6 * RANGE) || now.steps % 720 < 240);
    double speed = p.stats.weapon("speed", 800.);
    Vec2 to = s.target + s.target_velocity * (LATE * STEP + distance(s.target, p.pos) / speed) - p.pos;
    Event move{.kind = Event::MOVE};
    move.at = to_view(p.pos + to.turned(off));
    input::send(move);
    to.length() < p.stats.weapon("range", 800.) + 60 ? app.hold("space_fire") : app.release("space_fire");
    auto set = [&](const char *key, bool on) { on ? app.hold(key) : app.release(key); };
    bool by_nose = !GameState::has_turret() && !away;
    if (by_nose) {
      double off_course = turn_between(p.turn, angle(to.turned(off)));
      set("move_left", off_course < -.04), set("move_right", off_course > .04);
    }
    if (now.steps % THINKS) return;
    Way best{};
    double least = 1e9;
    for (int turn : by_nose ? std::vector{0} : std::vector{0, -1, 1})
      for (int thrust : {1, 0, -1})
        for (bool boost : {false, true}) {
          if (boost && (thrust < 1 || p.boost < 10)) continue;
          if (double c = cost(p, s, {turn, thrust, boost}); c < least) least = c, best = {turn, thrust, boost};
        }
    if (!by_nose) set("move_left", best.turn < 0), set("move_right", best.turn > 0);
    set("move_up", best.thrust > 0), set("move_down", best.thrust < 0);
    set("boost", best.boost);
  }
};

struct Arena {
  App app;
  SpaceBoss *boss = nullptr;
  Arena(const std::string &key, bool good, uint64_t seed, bool display = false)
    : app({.display = display, .game = true, .seed = seed}) {
    app.run(1);
    GameState::reset();
    for (auto &s : SHIPS)
      if (!*s.boss || key == s.boss) {
        fit(good ? s.good : s.plain);
        break;
      }
    GameState::pilot_kills = 60;
    for (auto &[id, _] : GameState::data("galaxy")["systems"].items())
      if (GameState::system(id)["arena"]("boss", "") == key) GameState::current_system = id;
    for (const char *flag : {"ymir_awake", "surtr_risen"}) GameState::flags.set(flag, true);
    tree.change([] {
      GameState::current_scene = GameState::SPACE_SCENE;
      return make<Sector>();
    });
    app.steps(2);
    boss = as<SpaceBoss>(sector()->boss.get());
    sector()->put_ship(boss->pos + polar(rnd.real(0, TAU), 1250));
    player_ship()->turn = angle(boss->pos - player_ship()->pos);
  }
};
struct Result {
  double secs = 0, lost = 0, held = 0, hull = 0, left = 1;
  bool won = false;
};
Result fight(const std::string &key, bool good, uint64_t seed) {
  Arena a(key, good, seed);
  Result r;
  PlayerShip &p = *player_ship();
  Flier flier{a.app, *a.boss, good};
  r.hull = p.stats.hull;
  while (r.secs < PATIENCE && !a.boss->dying && r.lost < 8 * r.hull) {
    GameState::ship_hull = -1;
    flier.step();
    double shield = p.shield;
    a.app.steps(1);
    if (p.dead) break;
    r.held += max(shield - p.shield, 0);
    r.lost += r.hull - p.hull();
    if (a.boss->engaged) r.secs += STEP;
    r.left = a.boss->part;
  }
  if (a.boss->dying) r.left = 0;
  r.won = a.boss->dying && r.lost < r.hull + KITS * KIT;
  return r;
}
std::string told(const std::string &key, bool good) {
  constexpr int TIMES = 3;
  double secs = 0, lost = 0, held = 0, left = 0, hull = 0;
  int won = 0;
  for (int i = 0; i < TIMES; i++) {
    Result r = fight(key, good, uint64_t(i + 1));
    secs += r.secs / TIMES, lost += r.lost / TIMES, held += r.held / TIMES, left += r.left / TIMES, won += r.won,
      hull = r.hull;
  }
  return format("%d of %d, %.0f s, %.0f + %.0f of %.0f", {won, TIMES, secs, held, lost, hull}) +
    (left > .01 ? format(", %d%% left", {int(100 * left)}) : "");
}
} // namespace

std::string flown(const std::string &key) {
  return format("%-18s %6s   %-30s %-30s", {key, "space", told(key, false), told(key, true)});
}

Image seen_in_flight(const std::string &key) { // asleep, then its states near their end: whole, open, hurt
  Arena a(key, true, 1, true);
  Flier flier{a.app, *a.boss, true};
  std::vector<Image> all;
  std::set<std::string> seen;
  for (int i = 0; i < 60 * 240 && sector()->boss && !player_ship()->dead; i++) {
    GameState::ship_hull = -1;
    flier.step();
    tree.advance(STEP);
    screen::draw(false); // only pictures are painted
    if (!sector()->boss) break;
    SpaceBoss &b = *a.boss;
    std::string state = *b._state.name ? b._state.name : "roams";
    std::string name = b.dying ? "falls"
      : !b.engaged             ? "sleeps"
                               : state + (b.standing() ? "" : ", open") + (b.hurt ? ", hurt" : "");
    if (b.engaged && !b.dying && (b.clock < 3 || b._state_time > .35)) continue;
    if (seen.insert(name).second) take(all, a.app, name);
  }
  return sheet_of(all);
}
