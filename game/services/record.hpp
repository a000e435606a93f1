// The record: all progress of a game as plain variables, GameState::credits. Whoever writes one from outside the rules
// calls GameState::changed() afterwards.
//
// A field stands where its rules are, in any header or .cpp, and registers itself:
//   namespace GameState {
//   FIELD(int64_t, fish_caught, 0, CARRY); // type, name, value in a new game, flags
//   }
// It is saved under its name, unless it is UNSAVED.
#pragma once
#include "engine/core/core.hpp"
#include "engine/core/rows.hpp"

namespace GameState {
enum FieldFlags {
  PLAIN = 0,
  KEEP = 1,      // a new game leaves it as it is
  UNSAVED = 2,   // in no file
  SLOT_ONLY = 4, // in slots, not in save states
  CARRY = 8,     // goes along into New Game+
  LANDING = 16   // holds for one landing
};

struct Field {
  const char *name;
  std::variant<bool *, int64_t *, double *, std::string *, Color *, Vec2 *, Value *> at;
  int flags;
  const Value &start;
  Field(const char *name, decltype(at) at, int flags);
  Field(const Field &) = delete;
  bool saved() const { return !(flags & UNSAVED); }
  Value get() const;
  bool set(const Value &v) const; // false, and nothing changes, for another kind of value
  void reset() const { set(start); }
};
inline RowRange<Field> fields() { return rows<Field>(); } // by name
inline const Field *field(std::string_view name) { return row<Field>(name); }

// The line keeps two fields of one name apart, so that a test can tell of them.
#define FIELD(type, name, start, flags) FIELD_AT(type, name, start, flags, __LINE__)
#define FIELD_AT(type, name, start, flags, line) FIELD_ROW(type, name, start, flags, line)
#define FIELD_ROW(type, name, start, flags, line)                                                                      \
  inline type name = start;                                                                                            \
  inline const Field name##_field_##line { #name, &name, flags }

// What nearly everybody needs.
FIELD(std::string, difficulty, "easy", KEEP | SLOT_ONLY); // an id of DIFFICULTIES
FIELD(bool, god_mode, false, KEEP | UNSAVED);             // nothing hurts him, and he jumps in mid-air without end
FIELD(std::string, player_name, "Explorer", PLAIN);       // texts name him with {name}
FIELD(Color, hair_color, "#5a3a22", PLAIN);
FIELD(Color, skin_color, "#eabf98", PLAIN);
FIELD(std::string, hair_style, "short", PLAIN);
FIELD(Value, flags, Value::dict(), PLAIN);     // story and progress facts: a key that is there is set
FIELD(Value, collected, Value::dict(), PLAIN); // what stays changed in rooms: "room:cell" or "room:word"
FIELD(double, play_time, 0.0, PLAIN);          // seconds
FIELD(int64_t, ng_plus, 0, PLAIN);             // 0 on a first play, one more on each New Game+

FIELD(int64_t, credits, 0, PLAIN);                  // money
FIELD(int64_t, scrap, 0, PLAIN);                    // salvage: a currency and a building material
FIELD(int64_t, relics, 0, CARRY);                   // they buy mods, sockets and honours
FIELD(Value, items, Value::dict(), PLAIN);          // id to count
FIELD(Value, gear, Value::dict(), PLAIN);           // suit gear and key items owned, id to true
FIELD(Value, ground_weapons, Value::list(), PLAIN); // suit weapon ids in the order they were gained
FIELD(int64_t, hunter_level, 1, CARRY);

FIELD(std::string, current_level, "", KEEP);    // room the player is in or about to enter
FIELD(std::string, room_entry, "", KEEP);       // by which way he comes in
FIELD(int64_t, ground_health, -1, KEEP);        // carried between rooms; -1: full
FIELD(std::string, current_system, "", PLAIN);  // star system the ship is in
FIELD(std::string, space_location, "", PLAIN);  // location the ship is at or landed on; "" in open space after a jump
FIELD(std::string, last_station, "", PLAIN);    // last location docked at (a ship lost in space is towed there)
FIELD(Value, anomaly, Value::dict(), PLAIN);    // the site in this system {"type", "system", "pos"}, or empty
FIELD(std::string, pending_cutscene, "", KEEP); // cutscene the cutscene scene plays next
FIELD(Value, checkpoint, Value::dict(), PLAIN); // {"level", "pos"}; "pos" once one was touched
FIELD(Vec2, savestate_pos, Vec2(), KEEP | UNSAVED); // where a restored game goes on; zero: at the usual place
FIELD(int64_t, save_slot, 0, KEEP | UNSAVED);       // 0: this game is never saved
FIELD(bool, _fading, false, KEEP | UNSAVED);        // a scene change is under way
} // namespace GameState
