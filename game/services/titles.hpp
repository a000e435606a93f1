// Titles, of which one is worn, and dyes for the scarf.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(std::string, title, "", CARRY);            // the one worn
FIELD(Value, titles_seen, Value::dict(), CARRY); // id to true: looked at or announced
FIELD(std::string, scarf_dye, "", CARRY);        // the one worn; "": the suit's own colour
FIELD(Value, dyes_seen, Value::dict(), CARRY);   // id to true

struct Title {
  const char *id, *name, *how, *good;
  When earned;
  Effects effects;
};
extern const Title TITLES[43];
bool title_earned(const std::string &id);
std::vector<std::string> titles_earned();
std::string title_name(); // of the one worn, or ""
void wear_title(const std::string &id);
void _title_watch();
struct Dye {
  const char *id, *name;
  Color color;
  const char *how; // "" for those that come with the suit
  When earned;
};
extern const Dye DYES[21];
bool dye_earned(const std::string &id);
std::vector<std::string> dyes_earned();
Color scarf(); // transparent: the suit's own colour
void wear_dye(const std::string &id);
void check_dyes();
} // namespace GameState
