// Saves: three slots, each with the file before it as a backup, and any number of developer's save states.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
constexpr int SAVE_SLOTS = 3, SAVE_VERSION = 2;
struct Slot {
  bool used = false, damaged = false; // there is a file, but neither it nor its backup can be read
  std::string name, place, saved;
  int64_t turn = 0; // the later, the higher
  double time = 0;
  bool finished = false;
  int64_t ng = 0, level = 1;
  Value look; // "hair", "skin", "style"
};
bool save_game();
FIELD(bool, _autosave_due, false, KEEP | UNSAVED);
void autosave(); // at the next chance
bool load_game(int slot);
std::array<Slot, SAVE_SLOTS + 1> game_slots(); // by number; 0 stays empty
int latest_slot(), free_slot();
void delete_game(int slot);
std::string play_time_text(double seconds);
std::string save_state(const std::string &name = "quick"), load_state(const std::string &name = "quick");
struct StateFile {
  std::string name, place, saved, player_name;
};
std::vector<StateFile> save_states(); // newest first
bool delete_save_state(const std::string &name);
void migrate_ship();

void start_new_game(const std::string &name, const Value &look = {}, int slot = 0);
bool start_new_game_plus(int slot);
double ng_hp_mult();
} // namespace GameState
