// Kinds of creatures. One is a row on an archetype: its key, its base, its health, size and colour, then by name what
// else sets it apart. What it leaves out is its base's.
//   const Rows<Kind> kinds{{"mud_snapper", &CRAWLER, 3, {30, 18}, "#5a6a4a", {.speed = 50, .rush = &LUNGE}}};
// The kinds of a world, with their shots, are a file in `worlds/`, named after the set that places them in rooms.
#pragma once
#include "game/fx/cue.hpp"
#include "game/side/shots/shot.hpp"

template <class T> struct Or { // a value, or the base's
  T value{};
  bool set = false;
  constexpr Or() = default;
  constexpr Or(T v) : value(v), set(true) {}
  constexpr operator T() const { return value; }
};

// Shots that leave together, and all that their shooter has to mind.
struct Volley {
  double range = 0, reload = 2;
  int n = 1;
  double fan = 0, speed = 260;            // radians between the shots
  double more = 0, larger = 0, loose = 0; // each so much faster, larger than the last; strays by so many radians
  Vec2 (*way)(Creature &c, Vec2 to_foe, int k) = nullptr; // the speed of shot k, in place of all that
  ShotSpec shot = {};
  Vec2 at = {}, mark = {}; // where they leave, what of him they aim at: from each one's middle, mirrored with the body
  double apart = 0;        // px between them there
  Cue::Snd snd = {nullptr};
  enum Faces : uint8_t { HIM, HIM_IN_SIGHT, NOBODY } faces = HIM;
  bool blind = false; // needs no clear view
};

// A crawler that sees the explorer ahead stops, winds up and runs.
struct Rush {
  Vec2 sees{170, 28};
  double windup = .3, run = .9, speed = 0;                        // speed 0: 1.7 times its own
  double rest = 0, every = 3;                                     // before the first; from start to start
  bool blind = false;                                             // needs no clear view, and doesn't mind being struck
  enum Edge : uint8_t { TURNS, WALLS, ENDS, FALLS } edge = TURNS; // turns; only walls end it; both; no ledge stops it
  Cue::Snd snd = {nullptr}, runs = {nullptr};                     // as it winds up, as it starts to run
};

struct Manner {
  Or<int> contact_damage = {}; // 0: harmless to touch, and it takes no notice of anybody
  Or<double> speed = {}, gravity = {}, bar_lift = {};
  Or<double> tall = {}; // px over the floor that shots meet it, if it is drawn higher than its size
  Or<bool> flies = {}, notices = {}, can_shove = {}, pixel_group = {}, no_champion = {};
  Or<bool> rooted = {};                                 // stands, hangs or is bolted where it is
  Or<bool> swoops = {}, rushes = {}, turns_on_hit = {}; // of flyers, of crawlers
  Or<double> cooldown = {};                             // before its first attack
  Or<Color> shines = {};                                // by itself, as strongly as that is opaque
  const char *death_sound = nullptr;
  const Volley *volley = nullptr;
  const Rush *rush = nullptr;
  // All that follows may be left out.
  void (*made)(Creature &c) = nullptr;   // its own fields, before its health is scaled
  void (*behave)(Creature &c) = nullptr; // moves it: each step in which it is master of itself
  void (*draw)(Creature &c, Pen &p) = nullptr;
  bool (*blocks)(Creature &c, const Impact &hit) = nullptr;       // the shot glances off
  double (*hit_factor)(Creature &c, const Impact &hit) = nullptr; // on the blow, which a piercing shot carries on so
  void (*struck)(Creature &c, const Impact &hit) = nullptr;       // after a hit, also a blocked one
  double (*hurt)(Creature &c, double amount) = nullptr;           // what is left of any damage, a hazard's too
  void (*death)(Creature &c) = nullptr;                           // before it bursts
  void (*leap)(Creature &c) = nullptr, (*land)(Creature &c) = nullptr; // a hopper's pounce begins, is over
  double (*tell)(Creature &c) = nullptr;                               // 0 to 1: an attack is coming
  Vec2 (*tell_at)(Creature &c) = nullptr;
  bool (*happened)(Creature &c, State what, Vec2 at, double reach, double damage) = nullptr; // see tell_creatures
  std::unique_ptr<Creature> (*make)() = nullptr; // for those that are classes
};

struct Kind : Manner {
  const char *key;
  const Kind *base;
  double max_hp;
  Vec2 size;
  Color color;
  constexpr Kind(const char *key, const Kind *base, double max_hp, Vec2 size, Color color, const Manner &m = {})
    : Manner(m), key(key), base(base), max_hp(max_hp), size(size), color(color) {}
};

// The archetypes: their steps serve rows that wrap them.
extern const Kind CRAWLER, SHELLBACK, FLYER, WISP, HOPPER, LEECH, SPITTER, TURRET, SHIELDBEARER, TROOPER;
// Stands and, with a clear view, shoots three times, one after another. A burst once begun is finished.
void burst(Creature &c, double reach, double rest, double gap, void (*shoot)(Creature &c, int left));
void crawl(Creature &c), fly(Creature &c), drift_about(Creature &c), hop(Creature &c), spit(Creature &c),
  drip(Creature &c);
void hop(Creature &c, double grip);                // brakes so fast where it lands
void pounce(Creature &c, double up, Range across); // leaps to come down on him: at most so fast up
void climb_on(Creature &c, double across);         // in the air: over the ledge that its pounce has met
void cling(Creature &c, bool may_turn = true);     // along its ceiling, at its speed
bool foe_below(const Creature &c, double reach = 320, double beside = 50);
void lurk(Creature &c, bool below, bool busy = false); // walks up there, stays over who is below; the busy stand

void reach_up(Creature &c, double tall); // so far over the floor shots meet it, for now

// Untouchable by turns, for so many seconds each, from a random point on; with their sounds. For `behave`.
struct Flicker {
  double left = -1; // until it changes again
  bool warns() const { return left >= 0 && left < .35; }
};
const Flicker &flicker(Creature &c, double solid, double gone, double pitch = 2);

// Which kinds live at a room's letters: {"ice", {{'E', "frost_mite"}, {'F', "wraithling"}}}. The room names its set.
struct CreatureSet {
  const char *key;
  std::vector<std::pair<char, const char *>> kinds;
};
