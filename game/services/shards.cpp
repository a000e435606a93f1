// Relic shards: mods broken off something greater, whose effects are drawn by lot.
#include "game/services/shards.hpp"
#include "game/services/mods.hpp"
#include "game/services/news.hpp"
#include "game/services/words.hpp"

namespace GameState {
// Raised before each use and never lowered, so the first id is shard_1 and a broken shard's id is
// not given to a later one.
FIELD(int64_t, shard_count, 0, CARRY); // ever made; it goes into the next one's id
FIELD(bool, _shards_full_told, false, LANDING | UNSAVED);

namespace {
// weakest may be the larger number: damage_taken_mult runs from .96 down to .88, since less is
// better there. line takes one whole number for its %d.
struct Affix {
  const char *effect;
  double weakest, strongest;
  const char *line, *noun, *epithet;
};
// A name ending in _mult marks a factor. Otherwise a weakest of 1 or more marks whole points, and
// anything below is a share. This table needs at least as many rows as the largest affixes count
// in SHARD_TIERS.
constexpr Affix SHARD_AFFIXES[] = {
  {"damage_mult", 1.04, 1.12, "Shots %d%% harder", "Lens", "of Fury"},
  {"crit_chance", .03, .08, "+%d%% critical chance", "Eye", "of the Hawk"},
  {"boss_damage_mult", 1.05, 1.15, "Bosses take %d%% more", "Spur", "of Giants"},
  {"damage_taken_mult", .96, .88, "Take %d%% less harm", "Plate", "of Iron"},
  {"invulnerable_mult", 1.1, 1.3, "Untouchable %d%% longer", "Veil", "of Ghosts"},
  {"run_speed_mult", 1.04, 1.1, "Run %d%% faster", "Servo", "of the Wind"},
  {"jump_mult", 1.03, 1.07, "Jump %d%% higher", "Feather", "of Wings"},
  {"dash_cooldown_mult", .95, .85, "Dash %d%% sooner", "Coil", "of Haste"},
  {"special_cooldown_mult", .95, .85, "Specials %d%% sooner", "Trigger", "of Quickness"},
  {"loot_mult", 1.08, 1.25, "Loot %d%% more often", "Charm", "of Plenty"},
  {"orb_chance", .02, .05, "%d%% more health orbs", "Seed", "of Mending"},
  {"ignite", .06, .15, "%d%% of shots burn", "Cinder", "of Embers"},
  {"thorns", 1, 2, "Touching you costs creatures %d", "Barb", "of Thorns"},
  {"fervor_time_mult", 1.15, 1.35, "Fervor lasts %d%% longer", "Drum", "of the Crowd"},
  {"max_health", 1, 1, "+%d health", "Heart", "of Life"},
  {"elite_damage", .06, .16, "Champions take %d%% more", "Mark", "of the Hunt"},
  {"poise_mult", 1.1, 1.3, "Bosses stagger %d%% sooner", "Knuckle", "of Breaking"},
};
constexpr int TOP = int(std::size(SHARD_TIERS)) - 1, MASTER_WORK_LEVEL = 15;

int grade(const std::string &id) { return clamp(shards[id]("shard", 0), 0, TOP); }

Value make_shard(int grade) {
  const ShardTier &tier = SHARD_TIERS[grade];
  std::vector<Affix> drawn(std::begin(SHARD_AFFIXES), std::end(SHARD_AFFIXES));
  // Shuffling and then cutting draws without repeats, so no effect overwrites another in the dict
  // below.
  rnd.shuffle(drawn);
  drawn.resize(size_t(tier.affixes));
  Value effects = Value::dict();
  std::string good;
  for (const Affix &a : drawn) {
    // Power lifts the low end of the draw, and luck adds up to .4. An Exquisite shard with a draw
    // of .5 gets .55 + .2 = .75, which makes damage_taken_mult .90, told as 10% less harm. A
    // Razer-wrought one with the same draw would get 1.05 and is held at 1.
    double value = mix(a.weakest, a.strongest, min(tier.power + rnd.real() * .4, 1));
    bool factor = ends(a.effect, "_mult"), points = !factor && a.weakest >= 1;
    // Rounded before it is stored, so that the effect at work is the one the text tells.
    value = points ? std::round(value) : std::round(value * 100) / 100;
    double shown = points ? value : (factor ? abs(value - 1) : value) * 100;
    effects.set(a.effect, value);
    std::string line = format(a.line, {std::lround(shown)});
    // Later lines lose their capital because they follow a comma.
    good += good.empty() ? line : ", " + lower(line.substr(0, 1)) + line.substr(1);
  }
  // The first effect drawn gives the noun and the second the epithet: damage_mult then thorns on a
  // Fine shard makes "Fine Lens of Thorns". A Worn shard has one effect and so no epithet.
  std::string name = std::string(tier.name) + " " + drawn[0].noun;
  if (drawn.size() > 1) name += std::string(" ") + drawn[1].epithet;
  std::string text = format("%s %s relic shard, broken off something greater. A tinker can break it down for %d "
                            "relic%s, reforge it or refine it.",
    {tier.name[0] == 'E' ? "An" : "A", lower(tier.name), tier.relics, plural(tier.relics)});
  // The grade kept under "shard" is what grade() reads back for prices, refining and breaking
  // down.
  return Value::dict({{"name", name}, {"color", tier.color}, {"found", true}, {"shard", grade}, {"good", good},
    {"description", text}, {"effects", effects}});
}
} // namespace

std::string roll_shard(int tier) {
  if (shards.size() >= SHARD_MAX) {
    // The exchange sets the flag as it reads it, so further finds with a full bag stay silent
    // while it is set.
    if (!std::exchange(_shards_full_told, true))
      toast_later(
        format("You find a relic shard, but you carry %d and have no room. A tinker breaks them down for relics.",
          {SHARD_MAX}));
    return "";
  }
  std::string id = "shard_" + std::to_string(++shard_count);
  // make_shard indexes the tier table unchecked, so the tier is clamped here.
  shards.set(id, make_shard(clamp(tier, 0, TOP)));
  give_mod(id, false);
  changed();
  return id;
}

std::string commission_blocked(int tier) {
  // The range is tested before the table is read. Grade 0 costs nothing and so comes out as "No
  // such work", like a tier outside the table.
  int asked = tier > 0 && tier <= TOP ? SHARD_COMMISSION[tier] : 0;
  return first_of({{!asked, "No such work"}, {shards.size() >= SHARD_MAX, "You carry as many shards as you can"},
    {relics < asked, "Not enough relics"},
    {tier == TOP && hunter_level < MASTER_WORK_LEVEL, format("Hunter level %d first", {MASTER_WORK_LEVEL})}});
}
std::string commission_shard(int tier) {
  // This check covers room in the bag too, so roll_shard can't come back empty-handed once the
  // relics are paid.
  if (!commission_blocked(tier).empty()) return "";
  relics -= SHARD_COMMISSION[tier];
  return roll_shard(tier);
}

// By grade, reforging costs 2, 4, 6 or 8 relics, and refining 6, 10 or 14. The top grade answers
// 0, which means it can't be refined, not that it is free.
int reforge_cost(const std::string &id) { return 2 * (1 + grade(id)); }
int refine_cost(const std::string &id) { return grade(id) < TOP ? 2 * (3 + 2 * grade(id)) : 0; }
std::string rework_shard(const std::string &id, bool up) {
  int cost = up ? refine_cost(id) : reforge_cost(id);
  std::string why = first_of({{!shards.has(id), "No such shard"}, {up && grade(id) == TOP, "Already Razer-wrought"},
    {relics < cost, format("Needs %d relic%s", {cost, plural(cost)})}});
  if (!why.empty()) return why;
  relics -= cost;
  // Everything is drawn anew, even when refining; nothing of the old effects is kept. The id
  // stays, so a fitted shard remains fitted. up adds one to the grade, and the check above keeps
  // that within the table.
  shards.set(id, make_shard(grade(id) + up));
  changed();
  mods_changed();
  return "";
}
int break_shard(const std::string &id) {
  if (!shards.has(id)) return 0;
  // Read before the erasing below, because grade() needs the shard's entry.
  int gained = SHARD_TIERS[grade(id)].relics;
  relics += gained;
  // The id must leave all three places, or a mod would stay owned or fitted with no drawn effects
  // behind it.
  mods_fitted.erase(id);
  mods_owned.erase(id);
  shards.erase(id);
  changed();
  mods_changed();
  return gained;
}
// Takes roll_shard's answer as it is: a full bag's "" gives no text.
std::string shard_said(const std::string &id) {
  return id.empty() ? "" : format("A relic shard: the %s (%s)", {mod_name(id), small_letter(mod_good(id))});
}
} // namespace GameState
