// Hunts, events and side activities. Each is a file here, named as a player would say it: its fields, its rules, its
// things in rooms, its lines and its page, and then its rows. This header is all that most of them need:
//   const Rows<Activity> here{{.key = "quarry", .order = 5, .landed = name_one}};
//   const Rows<PlayerExtra> kills{{.key = "quarry", .felled = count}};
#pragma once
#include "game/fx/cue.hpp"
#include "game/services/events.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/guide.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/side/player/extra.hpp"

struct Level;

namespace GameState {
inline Value this_world() { return location(space_location); }
std::string world_name(const std::string &place); // its id, if it has none
inline std::string first_part(const std::string &name) { return name.substr(0, name.find(" - ")); } // "Myr - The Drift"
std::string short_name(const std::string &room);                                                    // "the Drift"

// Over a wild world somebody may come for him. In a second life he is known from the start, but they wait for his ship.
bool sought();
// Nobody lives there, no boss has his place there, no story begins, and nothing drives the explorer on.
bool unclaimed(const Level &l);
// Whether the like may be met here: a wild world's open ground that is unclaimed.
bool wild(const Level &l);
// Whether somebody may come for him, or to him: one at a time, not amid a race, nor where a timed trial waits.
bool may_come(const Level &l);
bool befalls(double chance); // the dice; while the console's luck is on, it always does
// It is there, once a landing (`had` remembers), from this hunter level on.
bool comes(const Level &l, bool &had, int level, double chance);

struct Reward {
  int64_t credits = 0, relics = 0, xp = 0;
  double levels = 0;    // experience, as a part of what the next level takes
  double shard = 0;     // the chance of one
  int tier = 1;         // its grade
  bool tallied = false; // the money counts for this landing
};
std::string grant(const Reward &r); // " A relic shard: ...", or ""
std::string with_shard(int tier);   // another one, always: ", a shard (the ...)", or "" when the bag is full
// The mods whose entry names the activity, with a number up to n, and that he lacks: " It leaves the %s behind." for
// each.
std::string grant_mods(const char *activity, const char *how, int64_t n = 1);

bool give_once(const std::string &mod);  // quietly; false: he had it
void sign_on(const std::string &member); // somebody joins the crew, loyal and for nothing

template <size_t N> std::string line(const char *const (&lines)[N], int64_t n) {
  return lines[clamp(n, 0, int64_t(N) - 1)];
}

// A toast whose text is made when the time comes; "" is none.
void tell_later(double secs, std::function<std::string()> text, bool title = false, Color tint = TOAST_GOLD);
} // namespace GameState
