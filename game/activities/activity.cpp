/*
 * Decides whether a room may hold a find or a visitor, and pays out what the activities earn. The
 * checks build on each other: `sought` looks at the world, `unclaimed` at the room, and `wild` and
 * `may_come` join both with conditions of their own; `comes` adds the once-a-landing mark, the
 * hunter level and the dice. Rewards are booked at once and come back as text for the caller's
 * message, while later news waits until no cutscene is running.
 */
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/runwisp.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/services/console.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/items.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/mods.hpp"
#include "game/services/record.hpp"
#include "game/services/shards.hpp"
#include "game/services/words.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace GameState {
static bool luck; // for trying things: whatever may come, comes

std::string world_name(const std::string &place) { return amid(location(place)("name", place)); }
// The last " - " counts, so a name with several keeps just its final part; one without any stays
// whole.
std::string short_name(const std::string &room) {
  std::string name = level_name(room);
  size_t at = name.rfind(" - ");
  return amid(at == name.npos ? name : name.substr(at + 3));
}

bool sought() { return (!ng_plus || flags.has("has_ship")) && wild_world(this_world()); }
bool unclaimed(const Level &l) {
  // A chase is over once `collected` has the room's id with its name, as in "id:flood"; from then
  // on the room can be unclaimed.
  for (const char *chase : {"flood", "collapse"}) // whoever runs for his life meets nobody on the way
    if (l.has(chase) && !collected.has(l.id() + ":" + chase)) return false;
  if (std::string scene = l.meta("enter_cutscene"); !scene.empty() && !flags.has("seen_" + scene)) return false;
  return !escape_running() && !l.look.people && !l.look.home && !l.has("boss") && !l.has("pit");
}
bool wild(const Level &l) { return sought() && wild_room(l.file.as_value()) && unclaimed(l); }
// Unlike `wild` it doesn't ask `wild_room`, but it also refuses while bosses, a bout, a wisp's run
// or a creature raised as "fable" are there.
bool may_come(const Level &l) {
  if (room_entry == "savestate") return false; // whoever has just sat down to play looks round first
  for (Creature *c : enemy)
    if (c->raised && c->raised == row<Elite>("fable")) return false;
  auto here = [&](const Value &def) { return def("level", "") == l.id(); };
  if (!open_job("trial", here).empty()) return false; // it runs against the clock, and needs all who live there
  return sought() && unclaimed(l) && !bosses.size() && !bout_on() && !wisp_running();
}
// With luck on, no random number is drawn.
bool befalls(double chance) { return luck || rnd.chance(chance); }
bool comes(const Level &l, bool &had, int level, double chance) {
  // The dice come last, so a room that is ruled out costs no roll. `had` is set only on success:
  // after a failed roll another room may still bring it.
  if (had || hunter_level < level || !wild(l) || !befalls(chance)) return false;
  return had = true;
}

std::string grant(const Reward &r) {
  r.tallied ? add_credits(r.credits) : void(credits += r.credits);
  relics += r.relics;
  // The small addition keeps rounding from losing a point: .29 of 100 comes out just under 29 and
  // would be cut to 28.
  gain_xp(r.xp + int64_t(r.levels * double(xp_to_next()) + 1e-6));
  std::string shard = rnd.chance(r.shard) ? roll_shard(r.tier) : "";
  changed();
  // The blank in front lets callers put this straight behind a full stop.
  return shard.empty() ? "" : " " + shard_said(shard);
}
std::string with_shard(int tier) {
  std::string id = roll_shard(tier);
  return id.empty() ? "" : format(", a shard (the %s)", {mod_name(id)});
}
std::string grant_mods(const char *activity, const char *how, int64_t n) {
  std::string said;
  for (auto &[id, mod] : data("mods")["mods"].items()) {
    // An entry's number is the least `n` that earns the mod: with `n` 3, those with 2 or 3 are
    // given and one with 4 isn't. Owned ones are skipped, so calling again gives nothing twice.
    if (!mod.has(activity) || mod(activity, int64_t(0)) > n || mods_owned.has(id)) continue;
    give_mod(id, false);
    said += format(how, {mod_name(id)});
  }
  return said;
}

bool give_once(const std::string &mod) {
  if (mods_owned.has(mod)) return false;
  give_mod(mod, false);
  return true;
}
void sign_on(const std::string &member) {
  // Unknown members and those already hired change nothing, so a repeated call is harmless.
  if (!crew_def(member) || crew_hired.has(member)) return;
  crew_hired.set(member, true);
  crew_loyal.set(member, true);
  // Counted before the newcomer is added: with 3 berths and 2 aboard he gets the last one.
  // Otherwise he is hired all the same, only not aboard.
  bool berth = int(crew_aboard.size()) < crew_berths();
  if (berth) crew_aboard.add(member);
  toast_later(format(berth ? "%s is aboard." : "%s has signed on, and waits ashore: every berth is taken.",
                {crew_def(member)("name", "Somebody")}),
    2);
  mods_changed();
}

void tell_later(double secs, std::function<std::string()> text, bool title, Color tint) {
  auto say = [=] {
    // Tries again each second while the cutscene lasts. `text` isn't called until then, so it
    // tells how things stand when the toast shows.
    if (current_scene == CUTSCENE_SCENE) return tell_later(1, text, title, tint); // nobody would see it
    if (std::string said = text(); !said.empty()) toast(said, title, tint);
  };
  after(tree.root, secs, say, {.always = true});
}

static const Rows<Console::Command> commands{
  {"luck", 20, "luck", "Whatever one may come upon in the wild is there.", [](const Console::Words &) -> std::string {
     luck = !luck;
     return luck ? "Luck is on: every wild room has its finds." : "Luck is off.";
   }}};
} // namespace GameState
