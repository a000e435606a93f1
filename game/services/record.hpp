// The record: all progress of a game as plain variables, GameState::credits. Whoever writes one from outside the rules
// calls GameState::changed() afterwards. Never write `using namespace GameState`: system("threshold") would run a shell
// command.
#pragma once
#include "engine/core/core.hpp"

namespace GameState {
enum FieldFlags {
  PLAIN = 0,
  KEEP = 1,      // a new game leaves it as it is
  UNSAVED = 2,   // in no file
  SLOT_ONLY = 4, // in slots, not in save states
  CARRY = 8,     // goes along into New Game+
  LANDING = 16   // holds for one landing
};

#define F(type, name, start, flags) extern type name;
#include "game/services/fields.hpp"
#undef F

struct Field {
  const char *name;
  std::variant<bool *, int64_t *, double *, std::string *, Color *, Vec2 *, Value *> at;
  void (*reset)();
  int flags;
  bool saved() const { return name[0] != '_' && !(flags & UNSAVED); }
  Value get() const;
  bool set(const Value &v) const; // false, and nothing changes, for another kind of value
};
const std::vector<Field> &fields();
const Field *field(std::string_view name);
} // namespace GameState
