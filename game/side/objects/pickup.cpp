// How things lie about, fly to who may have them, and what they give.
#include "game/side/objects/pickup.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/discovery.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/leads.hpp"
#include "game/services/mods.hpp"
#include "game/services/news.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/objects/power_card.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/point_out.hpp"
#include "game/story/over.hpp"
#include "game/ui/icons.hpp"

using namespace GameState;

namespace {
constexpr double RADIUS = 12, ORB_REACH = 130, TOUCH = 24, CLEARS = 6, BURIED_MOST = 636;
constexpr double SHAFT = 10 * TILE;
constexpr int SECOND = 3;                             // relics, for a weapon or a mod that he has
constexpr double HOPS = .4, SINKS = 150, HOVERS = 12; // s before it sinks; px/s; px above what it lies on

bool power(std::string_view type) { return among(type, "weapon ability gear"); }

bool in_rock(Vec2 at) {
  // A circle of radius 0 tests a single point. Bodies that are not terrain do not count as rock.
  for (Body *b : bodies(Shape::circle(0), at, 1))
    if (b->terrain) return true;
  return false;
}
double bounce(double x) { // falls, and hops on, lower each time
  // Takes time from 0 to 1 and returns the part of the way done. Stretched to 2.75, the time is
  // one fall from 0 to 1, then hops around 1.5, 2.25 and 2.625 with half widths .5, .25 and .125.
  // Each hop rises by its half width squared, so .25, .06 and .016. For x = .5 that is 1.375, in
  // the first hop: 1 - .25 + .125 * .125 = .77.
  x *= 2.75;
  double middle = 0, half = 1;
  for (; half > .125 && x > middle + half; half /= 2) middle += 1.5 * half;
  return 1 - half * half + (x - middle) * (x - middle);
}
Color tint_of(const std::string &id, Color otherwise) {
  const UI_ART::GearIcon *g = UI_ART::gear_icon(id);
  return g && *g->tint ? color(g->tint) : otherwise;
}

// What each type gives; it answers what there is to say.
struct Gift {
  // A null sound means that collect plays none. An empty answer from take tells it to show a
  // power's card instead of a line of text.
  const char *key, *sound;
  std::string (*take)(Pickup &p, Player &him);
};
std::string count_of(const char *text, const std::string &id) { return format(text, {items[id](0)}); }
std::string taken_apart(const std::string &name) {
  relics += SECOND;
  // relics is written directly, so changed has to be called here; the same goes for what the gifts
  // below set by themselves.
  changed();
  return format("Another %s: you take it apart for %d relics", {name, SECOND});
}

const Rows<Gift> gifts{
  {"credits", "pickup_coin",
    [](Pickup &p, Player &) {
      int64_t n = found_credits(whole(p.argument()));
      add_credits(n);
      PFX::burst(*p.parent(), p.pos,
        {.tex = "px2",
          .amount = 10,
          .lifetime = .7,
          .spread = 60,
          .speed = {80, 160},
          .gravity = {0, 420},
          .colors = {"#ffffff", "#ffe890", "#ffb830", "#b87818"},
          .z = 12});
      return format("Found %d credits", {n});
    }},
  {"relic", "pickup_relic",
    [](Pickup &p, Player &) {
      add_relic();
      if (p.placed()) discover("relic");
      return format("Ancient relic recovered (%d)", {relics});
    }},
  {"salvage", "pickup_scrap",
    [](Pickup &p, Player &) {
      // Without a number it counts as one: "salvage" gives 1, "salvage:3" gives 3.
      add_scrap(whole(p.argument(), 1));
      return format("Salvage (%d)", {scrap});
    }},
  {"keelstone", "pickup_scrap",
    [](Pickup &p, Player &) {
      add_item("keelstone", whole(p.argument(), 1));
      return count_of("Keelstone (%d)", "keelstone");
    }},
  {"reagent", "pickup_scrap",
    [](Pickup &p, Player &) {
      std::string id = p.argument();
      add_item(id);
      return format("%s (%d)", {data("shop")["items"][id]("name", id), items[id](0)});
    }},
  {"mod", "pickup_relic",
    [](Pickup &p, Player &) {
      std::string id = p.argument();
      if (mods_owned.has(id)) return taken_apart(mod_def(id)("name", id));
      // Asked before give_mod, which may fill the last socket and so spoil the answer.
      bool room = int64_t(mods_fitted.size()) < mod_sockets;
      give_mod(id, false);
      return format("Relic mod: %s. %s", {mod_def(id)("name", id), room ? "Fitted." : "Every socket is full."});
    }},
  {"energy_tank", "pickup_tank",
    [](Pickup &p, Player &him) -> std::string {
      discover("tank");
      if (p.argument() == "boss") {
        energy_tanks++;
        changed();
        him.heal_full();
        return "Energy Tank: max health up";
      }
      if (add_tank_piece()) {
        him.heal_full();
        return format("Energy Tank piece %d of %d: max health up", {TANK_PIECES, TANK_PIECES});
      }
      return format("Energy Tank piece %d of %d", {tank_pieces, TANK_PIECES});
    }},
  {"key", "pickup_key",
    [](Pickup &p, Player &) {
      keycards.set(keycard_id(p.argument()), true);
      changed();
      return format("%s keycard", {capitalize(p.argument())});
    }},
  {"flag", "pickup_data",
    [](Pickup &p, Player &) {
      // The flag is set before the records are counted, so the count includes this one. The last
      // record sets story_scene, which collect reads after take has returned.
      flags.set(p.argument(), true);
      changed();
      int most = int(std::size(WATCH_RECORDS));
      if (std::find(std::begin(WATCH_RECORDS), std::end(WATCH_RECORDS), p.argument()) == std::end(WATCH_RECORDS))
        return p.message;
      int found = watch_records_found();
      if (found == most) p.story_scene = "watch_charts";
      return found == most ? p.message : p.message + format(" (Watch records: %d of %d)", {found, most});
    }},
  {"artifact", "pickup_artifact",
    [](Pickup &, Player &) -> std::string {
      flags.set("artifact", true);
      changed();
      return "Take the artifact to the shuttle outside the temple.";
    }},
  {"ability", nullptr, [](Pickup &p, Player &) { return unlock_ability(p.argument()), std::string(); }},
  {"weapon", nullptr,
    [](Pickup &p, Player &) {
      // A second one plays its own sound, as the row names none, and its text makes collect show a
      // line instead of the card.
      if (!ground_weapons.has(p.argument())) return give_ground_weapon(p.argument()), std::string();
      Audio::play("pickup_relic");
      return taken_apart(data("ground_weapons")[p.argument()]("name", "one"));
    }},
  {"gear", nullptr,
    [](Pickup &p, Player &) {
      gear.set(p.argument(), true);
      changed();
      return std::string();
    }},
};
} // namespace

Pickup &drop(Node &room, Vec2 at, const std::string &kind, const Found &found) {
  return room.add<Pickup>([&](Pickup &p) {
    // All is set inside the callback, since enter already acts on pos, kind and whether a room
    // placed it.
    static_cast<Found &>(p) = found;
    p.pos = at, p.kind = kind;
  });
}

Pickup::Pickup() {
  shape = Shape::circle(RADIUS);
  mask = 2;
}
std::string Pickup::argument() const {
  // A kind is a type and, after a colon, what it is of: "credits:250" gives "250", "relic" gives
  // an empty string.
  size_t at = kind.find(':');
  return at == kind.npos ? "" : kind.substr(at + 1);
}
bool Pickup::major() const { return among(type(), "weapon ability gear artifact energy_tank mod"); }
Color Pickup::color() const {
  std::string id = argument();
  switch (State(type().c_str())) {
  case "relic"_s:
  case "credits"_s: return "#ffd166";
  case "keelstone"_s: return "#5ac8ff";
  case "salvage"_s: return "#c8ccd8";
  case "reagent"_s: return tint_of(id, "#a0e080");
  case "mod"_s: return mod_def(id)("color", Color("#7cf29a"));
  case "weapon"_s: return data("ground_weapons")[id]("color", Color("#ff9b3a"));
  case "gear"_s: return tint_of(id, "#ff9b3a");
  case "key"_s: return id == "red" ? Color("#ff5a5a") : Color("#5aa8ff");
  case "energy_tank"_s: return "#ff7ad9";
  case "health"_s: return "#ff6b6b";
  case "artifact"_s: return "#7fffd4";
  case "flag"_s: return "#7fb8ff";
  default: return "#7cf29a";
  }
}

// The order matters: it is dug out first, so that _lie_over finds the ground under its final
// place. What a room placed stays where it was put and needs neither.
void Pickup::enter() {
  pickups.join(*this);
  if (!placed() && level()) _unbury();
  _glitter();
  if (placed()) return;
  _lie_over(2 * TILE);
  // .16 and .24 s add up to HOPS, so an orb ends its hop just when _settle begins to let it sink.
  if (type() == "health") anim(*this).to(.16, _hop, -16, QUAD_OUT).to(.24, _hop, 0, bounce);
}

// Out of the rock that it fell into: straight up, to a side, or down from a ceiling, but never out of the room.
void Pickup::_unbury() {
  Vec2 room = level()->level_size;
  // The point 4 px lower is tested as well, so it does not end up half in the floor. The upper
  // edge is not tested here, which leaves alone what starts in the open above the room.
  auto open = [room](Vec2 at) {
    return at.x > 0 && at.x < room.x && at.y < room.y && !in_rock(at) && !in_rock(at + Vec2{0, 4});
  };
  if (open(pos)) return;
  // Searches in growing steps, and in each step upwards first, then left, right and down. 10 px
  // deep in a wide, thick floor, d = 16 is the first to be clear: 6 px above it, then 6 more if
  // that is free, so 12 px. If nothing is open within 636 px it stays.
  for (double d = 4; d <= BURIED_MOST; d += 4)
    for (Vec2 by : {Vec2{0, -d}, {-d, -4}, {d, -4}, {0, d + RADIUS}, {-d, d}, {d, d}})
      if (Vec2 at = pos + by; at.y > 0 && open(at)) {
        jump_to(in_rock(at - Vec2{0, 6}) ? at : at - Vec2{0, 6});
        return;
      }
}

void Pickup::_glitter() {
  bool big = major(), orb = type() == "health";
  Color c = color();
  PFX::light(*this, big ? 28 : 18, c, big ? .32 : .22);
  PFX::emitter(*this, {},
    {.tex = orb ? "px1"
        : big   ? "star"
                : "mote",
      .amount = orb ? 3
        : big       ? 8
                    : 4,
      .lifetime = 1.4,
      .preprocess = 1.4,
      .radius = big ? 14. : 10,
      .spread = 20,
      .speed = {6, 16},
      .colors = {fade(c, 0), "#ffffff", lighten(c, .3), c, fade(c, .4)},
      .z = 1});
  if (big)
    PFX::emitter(*this, {},
      {.amount = 10,
        .lifetime = 1.2,
        .preprocess = 1.2,
        .radius = 24,
        .ring = true,
        .speed = 0,
        .orbit = {60, 90},
        .radial = {-30, -20},
        .colors = {fade(c, 0), fade(c, .6), lighten(c, .4), "#ffffff"},
        .add = true,
        .z = 1});
}

void Pickup::_drift(Vec2 to) {
  // Refuses a step from the open into rock, but lets what is already in rock move on, so it can
  // get out.
  if (in_rock(pos) || !in_rock(to)) pos = to;
}
bool Pickup::_pulled(double dt) { // to him
  Player *him = player();
  if (!him || him->_dying) return false;
  bool orb = type() == "health";
  // An orb comes if he lacks health. Of the rest just credits and what was left as loot come, and
  // these need a magnet: with a reach of 0 they stay.
  if (orb ? him->health >= him->max_health : loot_from.empty() && type() != "credits") return false;
  double reach = orb ? ORB_REACH : mod_value("magnet"), far = distance(pos, him->pos);
  if (reach <= 0 || far >= reach) return false;
  // The nearer the faster: an orb at 65 px flies at 250 px/s, one at 13 px at 354.
  double speed = orb ? mix(380, 120, far / reach) : mix(420, 140, far / reach);
  Vec2 way = toward(pos, him->pos, speed * dt) - pos;
  // First it tries to go level, then climbing 1 px and 2 px for each px across, as long as there
  // is rock 6 px under its next place. The steepest try is not tested here; _drift refuses it if
  // it leads into rock.
  for (double steep : {0, 1, 2}) // along the ground and over its humps
    if (in_rock(pos + way + Vec2{0, CLEARS})) way = {way.x, -steep * abs(way.x)};
  // Even if this step is refused the pull counts as on, and step leaves out the sinking.
  _drift(pos + way);
  if (far < TOUCH) collect(*him); // who stands in it already never enters
  return true;
}
// Over a shaft, among spikes, on what burns it comes to who stands at the brink, and once on its way goes on; an orb
// only to the brink.
static bool out_of_reach(const Pickup &p) {
  Player *him = player();
  if (!him || him->pos.y >= p.pos.y + SHAFT || ray(p.pos, him->pos)) return false;
  Cell c = cell_of(p.pos);
  return (p._comes && p.type() != "health") || !ray(p.pos, p.pos + Vec2{0, SHAFT}) ||
    level()->grid.at(c.x, c.y) == '^' || in_harm(p.pos + Vec2{0, 2 * HOVERS});
}
// A lift takes along what lies on it, from the moment that it fell there.
void Pickup::_lie_over(double reach) {
  _deck = {};
  // Remembers where the body stood, so that _settle can add just the way it has gone since.
  if (auto ground = ray(pos, pos + Vec2{0, reach})) _deck = ground->body, _deck_at = ground->body.get()->world_pos();
}
// What a flyer leaves sinks to where he can reach it, and floats on water and lava.
void Pickup::_settle(double way) {
  if (Body *b = _deck.get()) {
    // First it moves by what the deck has moved, then the new place is noted; the other way round
    // the difference would be zero and the lift would leave it behind.
    _drift(pos + b->world_pos() - _deck_at);
    _deck_at = b->world_pos();
  }
  if (_t <= HOPS) return;
  // Looks this step's way beyond the hover height, so it stops about 12 px above the ground and
  // not after passing it.
  _lie_over(HOVERS + way);
  Vec2 under = pos + Vec2{0, HOVERS};
  // It rises while there is liquid 9 px under its middle, and sinks while there is none at 12 px
  // and this step's way. Between the two it rests, so it does not tremble on the surface.
  if (in_liquid(under - Vec2{0, 3}))
    _drift(pos - Vec2{0, way});
  else if (_comes = out_of_reach(*this); _comes)
    _drift(toward(pos, player()->pos, way));
  else if (!in_liquid(under + Vec2{0, way}) && !_deck && pos.y < level()->level_size.y)
    pos.y += way;
}
void Pickup::step(double dt) {
  if (placed() || !level()) return;
  if (_pulled(dt))
    _deck = {};
  else
    _settle(SINKS * dt);
}
void Pickup::frame(double dt) { _t += dt; }
void Pickup::met(Body &b) {
  if (Player *him = as<Player>(&b)) collect(*him);
}

void Pickup::collect(Player &him) {
  if (freed()) return;
  std::string what = type();
  Color c = color();
  if (what == "health") {
    if (him.health >= him.max_health) return; // it stays
    him.heal(1 + int(mod_value("orb_heal")));
    play({.snd = {{"pickup_health"}}, .sparkle = {8, 6, 0, c}}, pos);
    return free();
  }
  if (placed()) collected.set(save_key, true);
  if (auto at = split(journal, "|"); at.size() > 1) journal_add(at[0], "core", int(whole(at[1])));
  // Of mods and reagents the whole kind is noted, so that one is told from another; of others just
  // the type.
  if (!loot_from.empty()) note_loot(loot_from, among(what, "mod reagent") ? kind : what);
  const Gift *gift = row<Gift>(what);
  std::string said = gift ? gift->take(*this, him) : "";
  PFX::sparkle(*parent(), pos, c, power(what) || what == "artifact" ? 18 : 12, 8);
  if (among(what, "relic mod energy_tank keelstone")) {
    reveal(*parent(), pos, &him, what == "mod" ? UI_ART::icon("mod", c) : pickup_art(*this, 0), c);
    SHAKE::hit_stop(.06);
    him.face_camera(.9);
  }
  if (gift && gift->sound) Audio::play(gift->sound);
  // One of these follows: the card for a new power, a story scene, the artifact's scene, or a line
  // of text. take may have set story_scene, so this has to come after it.
  if (power(what) && said.empty()) {
    him.face_camera(2.5);
    show_power(him, kind);
  } else if (!story_scene.empty())
    play_over(story_scene, said);
  else if (what == "artifact") {
    him.face_camera(1.5);
    play_over("artifact_found", said);
  } else
    toast(said);
  free();
}

// Those that rooms place.
namespace {
void place(Level &l, const Spot &s, const std::string &kind, Found found = {}) {
  found.save_key = s.key;
  drop(l, s.at, kind, found);
}
// place_thing looks its letter up here, so each row of letters that uses it needs its pair.
const std::pair<char, const char *> THINGS[] = {{'1', "ability:double_jump"}, {'2', "ability:dash"},
  {'3', "weapon:charge"}, {'4', "weapon:rapid"}, {'5', "weapon:fire"}, {'6', "weapon:ice"}, {'7', "weapon:triple"},
  {'8', "weapon:sword"}, {'9', "gear:hazard_suit"}, {'0', "gear:translator"}, {'*', "relic"}, {'+', "energy_tank"},
  {'r', "key:red"}, {'b', "key:blue"}, {'V', "artifact"}};
void place_thing(Level &l, const Spot &s) { place(l, s, pickup_at(s.c)); }
void place_core(Level &l, const Spot &s) {
  // Split at the first bar: "pump_log | It stopped." sets the flag pump_log and shows "It
  // stopped." With no bar the whole line is the flag and the text is the default.
  std::string line = s.line.empty() ? "data_core | Data recovered." : s.line;
  size_t bar = line.find('|');
  std::string text = bar == line.npos ? "Data recovered." : trim(line.substr(bar + 1));
  place(l, s, "flag:" + trim(line.substr(0, bar)), {.message = text, .journal = format("%s|%d", {l.id(), s.n})});
}
const Rows<Legend> letters{{"1", "double jump", SAVED, "", place_thing},
  {"2", "dash (rare: bosses have it)", SAVED, "", place_thing},
  {"3", "charged shots (rare: bosses have it)", SAVED, "", place_thing}, {"4", "rapid fire", SAVED, "", place_thing},
  {"5", "fire shots", SAVED, "", place_thing}, {"6", "ice shots (rare: bosses have it)", SAVED, "", place_thing},
  {"7", "triple shots (rare: bosses have it)", SAVED, "", place_thing},
  {"8", "the sword (rare: bosses have it)", SAVED, "", place_thing},
  {"9", "the hazard suit (rare: bosses have it)", SAVED, "", place_thing},
  {"0", "the translator", SAVED, "", place_thing}, {"*", "a relic", SAVED, "", place_thing},
  {"+", "a piece of an energy tank", SAVED, "", place_thing}, {"r", "the red key", SAVED, "", place_thing},
  {"b", "the blue key", SAVED, "", place_thing}, {"V", "the crystal", SAVED, "", place_thing},
  {"$", "credits", SAVED, "", [](Level &l, const Spot &s) { place(l, s, format("credits:%d", {cache_value(l)})); }},
  {"x", "what \"find\" says", SAVED, "", [](Level &l, const Spot &s) { place(l, s, l.meta("find", "relic")); }},
  {"Y", "a record of the Watch", SAVED, "datacore", place_core}};

const Rows<RoomSetting> settings{{"find", "$pickup: what x is"},
  {"cache_value", "credits: what $ is worth (rare: its system says so)"},
  {"datacore", "$ |+: a record's flag, then what it says"}};
const Rows<WordList> words{{"pickup", [] {
                              std::vector<std::string> all;
                              auto add = [&](const char *type, const std::vector<std::string> &ids) {
                                for (const std::string &id : ids) all.push_back(type + id);
                              };
                              for (const Ability &a : ABILITY_NAMES) add("ability:", {a.id});
                              add("weapon:", keys_of(data("ground_weapons"))),
                                add("mod:", keys_of(data("mods")["mods"]));
                              add("gear:", keys_of(data("galaxy")["requirement_names"]));
                              // Types from gifts are listed bare and with a colon, as "relic" and
                              // "relic:"; the four left out have full lists above.
                              for (const Gift &g : gifts)
                                if (!among(g.key, "ability weapon mod gear")) add(g.key, {"", ":"});
                              return all;
                            }}};

const Rows<AfterBoss> spoils{{"rewards", 0, 0,
                               [](Level &l, const BossMark &m) {
                                 for (auto &r : m.rewards(l))
                                   drop(l, r.at, r.kind, {.save_key = r.key}).z = 4; // a basket would hide it
                               }},
  {"where they lie", 2, 1.5, [](Level &l, const BossMark &m) { // a fight may end far from there; the view is his again
     auto all = m.rewards(l);
     // Shrunk by 16 px, so what lies at the very rim counts as out of view.
     auto seen = [](auto &r) { return camera()->seen().grow(-16).has(r.at); };
     // It stays quiet if he can see even one of the rewards, or if the boss did not just fall.
     if (!m.just_fell || all.empty() || !camera() || std::any_of(all.begin(), all.end(), seen)) return;
     l.look_toward(all[0].at, 1.6);
     point_out({Rect(all[0].at, {})}, "What was guarded here lies further %s.");
   }}};
} // namespace

int64_t cache_value(const Level &l) {
  // The room's own value goes before its system's, and 250 is used where neither has one.
  int64_t here = system_info()("cache_value", 250);
  return l.has("cache_value") ? whole(l.meta("cache_value")) : here;
}
std::string pickup_at(char letter) {
  // An unknown letter gives an empty kind.
  for (auto &[known, kind] : THINGS)
    if (letter == known) return kind;
  return "";
}
const Rows<EffectKey> effects{{"magnet", "hunting"}, {"orb_heal", "guard"}};
