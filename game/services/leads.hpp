// Where the story goes next, and the journal.
#pragma once
#include "game/services/record.hpp"
struct RoomFile;

namespace GameState {
Value current_lead(); // with "where_name" and "system"; empty when there is none
bool lead_done(const Value &lead);
bool holds_true(const std::string &conditions); // all of "flag:rift_open lodge:2"
std::string owed_ending();                      // the scene that a won fight has earned, until it was seen
std::string by_now(const Value &of, const std::string &text); // or what "TEXT_later" has for what is true since
Value value_now(const Value &of, const std::string &key);     // the same for what is no text
bool _lead_conds(const Value &conds);
void check_lead();
void journal_add(const std::string &room_id, const std::string &kind, int index); // "log" or "core"
// What the room's n-th writing says by now.
std::string rewritten(const RoomFile &room, int n, const std::string &text);
} // namespace GameState
