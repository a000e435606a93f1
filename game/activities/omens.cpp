/*
 * Rolls at each jump for a Hunter's Moon over one world of the new system and an omen over
 * another, and applies their bonuses while the explorer is on foot there. raise_moon has to run
 * before read_omen, which keeps off the moon's world. Both empty their fields first, so nothing
 * outlasts a jump; the bonuses, journal notes and Haven rumours all read those fields. Under the
 * moon a champion may also become the moonbeast, held to one at a time and one kill per world.
 */
#include "game/activities/omens.hpp"
#include "game/activities/activity.hpp"
#include "game/fx/grade.hpp"
#include "game/services/documents.hpp"
#include "game/services/mods.hpp"
#include "game/services/words.hpp"
#include "game/services/worlds.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
FIELD(bool, _moon_told, false, KEEP | UNSAVED); // to who stands under it

bool omen_here() { return !omen.empty() && omen_world == space_location && on_foot(); }
bool moon_here() { return !hunters_moon.empty() && hunters_moon == space_location && on_foot(); }

namespace {
constexpr double OMEN_CHANCE = .5, MOON_CHANCE = .35;

// good is shown after a colon through small_letter and gets its full stop from the caller, so it
// starts with a capital and ends without one. Its wording repeats the numbers in effects by hand:
// change both together.
struct Omen {
  const char *id, *name, *good;
  Effects effects;
  const char *not_in = ""; // weather that would belie its name
};
// Some rows need an empty not_in, or read_omen could be left with nothing to pick from under bad
// weather. The id is what omen holds, and "restless" is spelled out again in the rumour below.
const Omen OMENS[] = {
  {"gilded", "A gilded day", "Creatures drop loot a third more often, and shed credits",
    {{"loot_mult", 1.33}, {"credit_drops", .5}}},
  {"restless", "The beasts are restless", "Champions walk twice as often", {{"champion_mult", 2}}},
  {"teaching", "A teaching wind", "A third more experience, and creatures are studied in a quarter fewer kills",
    {{"xp_mult", 1.33}, {"study_kills_mult", .75}}},
  {"blood", "Blood in the air", "Shots hit 20% harder, but so does everything that hits you",
    {{"damage_mult", 1.2}, {"damage_taken_mult", 1.2}}},
  {"clear", "A still, clear day", "One shot in ten more is critical", {{"crit_chance", .1}}, "rain snow sand"},
  {"fevered", "A fevered heat", "Fury fills half again as fast, and fervor lingers longer",
    {{"fury_mult", 1.5}, {"fervor_time_mult", 1.5}}, "snow"},
  {"green", "A green, growing day", "Health motes fall far more often, and they mend more",
    {{"orb_chance", .12}, {"orb_heal", 1}}, "snow ash"},
};
const Omen *now_over() { return by_id(OMENS, omen); }

// Each word of not_in is looked for at the start of the weather text or just after a "; ", with a
// space behind it. So "snow" rules out a text like "wind 1; snow 2", but not one with "snow"
// inside a longer word. A place without weather text suits every omen.
bool suits(const Omen &o, const Value &place) {
  const std::string *weather = worlds::said(place("level", ""), "outside");
  for (const std::string &kind : split(o.not_in, " "))
    if (weather && !kind.empty() && holds("; " + *weather, "; " + kind + " ")) return false;
  return true;
}

bool can_land(const Value &place) { // as he is equipped now
  return place.has("level") && place["services"].has("land") && place_shown(place) && lacking(place).what.empty();
}

void raise_moon(const std::string &system_id) {
  // Cleared before the roll, so that a failed roll or a system with no fit world still ends the
  // old moon.
  hunters_moon = "", _moon_told = moonbeast_out = false;
  if (!rnd.chance(MOON_CHANCE)) return;
  std::vector<std::string> places;
  for (auto &[_, place] : system(system_id)["locations"].items())
    if (std::string kind = place("kind", ""); (kind == "planet" || kind == "moon") && !place("port", false))
      if (can_land(place)) places.push_back(place("id", ""));
  if (places.empty()) return;
  hunters_moon = rnd.pick(places);
  // The text is built when the notice is due, not here, so a moon cleared by then gives an empty
  // string.
  tell_later(1.5, [] {
    return hunters_moon.empty()
      ? ""
      : format("The Hunter's Moon is up over %s: champions walk there, and every kill is worth more",
          {world_name(hunters_moon)});
  });
}

void read_omen(const std::string &system_id) { // never where the moon is
  omen = omen_world = "";
  if (!rnd.chance(OMEN_CHANCE)) return;
  std::vector<std::string> places;
  for (auto &[_, place] : system(system_id)["locations"].items())
    if (wild_world(place) && can_land(place) && place("id", "") != hunters_moon) places.push_back(place("id", ""));
  if (places.empty()) return;
  omen_world = rnd.pick(places);
  // The world is already chosen here: its weather narrows the omens, not the other way round.
  std::vector<const char *> fitting;
  for (const Omen &o : OMENS)
    if (suits(o, location(omen_world))) fitting.push_back(o.id);
  omen = rnd.pick(fitting);
  flags.set("omen_seen", true);
  tell_later(3.5, [] {
    const Omen *o = now_over();
    return o ? format("%s on %s: %s", {o->name, world_name(omen_world), small_letter(o->good)}) : "";
  });
}
std::string in_full() {
  const Omen *o = now_over();
  return o ? format("%s on %s: %s.", {o->name, world_name(omen_world), small_letter(o->good)}) : "";
}

void look_up(const std::string &, bool) {
  Player *p = player();
  if (!moon_here() || !p) return;
  // The edge is set on each arrival under the moon, but std::exchange hands back the old
  // _moon_told, so the toast comes once until raise_moon resets it.
  after(*p, .2, [] {
    screen_grade.call(&ScreenGrade::set_edge, Color{"#b01c34"}, .3, "moon");
    if (!std::exchange(_moon_told, true))
      toast("The Hunter's Moon is up: champions walk here, and every kill is worth half again");
  });
}

const Rows<Activity> here{
  {.key = "moon", .order = 1, .jumped = raise_moon, .arrived = look_up},
  {.key = "omen",
    .order = 2,
    .jumped = read_omen,
    .landed =
      [](const std::string &place) {
        if (place == omen_world) tell_later(2, in_full);
      }},
};
// The moon multiplies just loot_mult, while an omen hands over its whole effects list. Both ask
// whether he is on foot there, so the bonuses end when he leaves.
const Rows<Source> good{
  {"hunter's moon", 12, false,
    [](Sum &sum) {
      if (sum.key == "loot_mult" && moon_here()) sum.times(1.25);
    }},
  {"omen", 13, false,
    [](Sum &sum) {
      if (const Omen *o = omen_here() ? now_over() : nullptr) sum.add(o->effects);
    }},
};
const Rows<HuntNote> notes{{{"omen", 4, in_full}}, {{"moon", 4.1, [] {
                                                       return hunters_moon.empty()
                                                         ? ""
                                                         : format("The Hunter's Moon is up over %s, until you jump.",
                                                             {world_name(hunters_moon)});
                                                     }}}};
// Shares its key with the omen's hunt note, and waits_in_haven relies on that: while the note has
// something to say, the journal leaves this rumour out. "restless" gets its own words because its
// name is a whole sentence and would not fit after "talk of".
const Rows<HavenNews> rumours{{{"omen", 8, [] {
                                  const Omen *o = now_over();
                                  if (!o) return std::string();
                                  std::string what = omen == "restless" ? "restless beasts" : lower(o->name);
                                  return format("talk of %s on %s", {what, world_name(omen_world)});
                                }}}};

// --- The moon's own beast: the first champion on a world where none fell yet

constexpr Rise MOONBEAST{5 / 3., 1.3, .1, {.78, .88, 1.12}, 24, "#a8c8ff", .22};

void make(Creature &c) {
  // While this is true, due refuses a second beast. Both down and lost have to clear it, or no
  // other could rise before the next jump.
  moonbeast_out = true;
  rise(c, MOONBEAST);
  motes(c, 10, 1.2, {.5, .4}, 20, {8, 22}, {{1, 1, 1, 0}, "#cfe0ff", {"#8aa8ff", 0}});
  c.float_tag(c.hud_title(), "#cfe0ff");
}
void down(Creature &c) {
  drop_relics(c, 3);
  // Marked by world, so due stays false here under later moons too.
  moonbeasts.set(hunters_moon, true);
  moonbeast_out = false;
  std::vector<std::string> left;
  for (auto &[id, mod] : data("mods")["mods"].items())
    if (mod("moon", false) && !mods_owned.has(id)) left.push_back(id);
  // Three relics have dropped already. With no moon mod left to give, grant adds two more, which
  // makes the five named here; otherwise the mod takes their place and grant gets 0 relics. The
  // shard is granted either way.
  std::string said = "The moonbeast is down: five Razer relics in all";
  if (!left.empty()) {
    std::string id = rnd.pick(left);
    give_mod(id, false);
    said = format("The moonbeast is down: three relics and the %s (a relic mod)", {mod_name(id)});
  }
  play({.snd = {{"powerup", -2, .9}}}, c.pos);
  toast(said);
  if (std::string shard = grant({.relics = left.empty() ? 2 : 0, .shard = 1, .tier = 2}); !shard.empty())
    toast(trim(shard));
}
const Rows<Elite> beast{{.key = "moonbeast",
  .order = 3.5,
  .title = "Moonbeast ",
  .due = [](Creature &) { return moon_here() && !moonbeast_out && !moonbeasts.has(hunters_moon); },
  .make = make,
  .down = down,
  .lost = [](Creature &) { moonbeast_out = false; },
  .of_champions = true}};
const Rows<Topic> topics{{"Omens", 40, [] { return flags.has("omen_seen"); },
                           "Half of all jumps bring an omen over one of the wild worlds: more loot, better aim, blood "
                           "in the air. It holds while you're on foot there, until you jump again."},
  {"The Hunter's Moon", 64, [] { return !hunters_moon.empty() || flags.has("has_ship"); },
    "When the Hunter's Moon is up over a world, champions walk there three times as often, and every kill teaches half "
    "as much again. The first of them may be the moon's own beast."}};
} // namespace
} // namespace GameState
