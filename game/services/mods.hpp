// Relic mods, fitted into the suit's sockets. Shards are mods too.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(Value, mods_owned, Value::dict(), CARRY);  // id to true, shards too
FIELD(Value, mods_fitted, Value::list(), CARRY); // in the order of the sockets; only as many count as there are
FIELD(Value, mods_tuned, Value::dict(), CARRY);  // id to true
FIELD(int64_t, mod_sockets, 1, CARRY);
FIELD(Value, pairs_found, Value::dict(), CARRY); // pair id to true
FIELD(Value, mod_sets, Value::list({Value::list(), Value::list()}),
  CARRY); // the two kept by save_mod_set

const Value &mod_def(const std::string &id), &mod_pair(const std::string &id);
std::vector<std::string> active_pairs();
bool mod_fitted(const std::string &id);
std::string mod_name(const std::string &id);
std::string mod_good(const std::string &id), mod_bad(const std::string &id); // as it is now
bool mod_awake(const std::string &id);
int mod_awake_left(const std::string &id); // kills until it wakes
void _mod_kill();                          // a kill for the mods that sleep
int whole_mods();                          // without the shards
std::vector<Value> resonance_steps();
const Value &resonance_next();
int max_sockets();
const Value &next_socket_cost();
std::string mod_blocked(const std::string &id), buy_mod(const std::string &id); // "socket" is for sale too
const Value &tune_cost(const std::string &id);
std::string tune_blocked(const std::string &id), tune_mod(const std::string &id);
void give_mod(const std::string &id, bool announce = true);
std::string toggle_mod(const std::string &id);
void save_mod_set(int i), wear_mod_set(int i);
} // namespace GameState
