// Hunter's arts: a motion of the stick, then fire. Mastered, and with its challenge met, an art is grand.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, art_uses, Value::dict(), CARRY);     // id to uses
FIELD(Value, weaves_found, Value::dict(), CARRY); // key to true

struct HunterArt {
  const char *id, *name;
  int level;
  const char *motion; // a letter each: Forward, Back, Down, Up
  double cost;        // of the gem
  const char *good, *flourish;
  const char *feat;
  int feat_hits = 0; // creatures that one cast has to strike for it; 0: somebody else sees the deed
};
extern const HunterArt HUNTER_ARTS[10];
constexpr Color ART_TINT = "#ffb040"; // of news about arts and surges
std::vector<std::string> hunter_arts_known();
constexpr int ART_PRACTICE[] = {15, 40};     // uses for ranks II and III
std::string art_keys(const std::string &id); // "Down, Forward, then fire"
int art_rank(const std::string &id);
double art_cost(const std::string &id), art_power(const std::string &id);
bool art_grand(const std::string &id);
int arts_grand();
int64_t new_cast(); // its number, for all shots of the cast
void art_struck(const std::string &art, int64_t cast, uint64_t creature);
void note_art(const std::string &id);
void _grand_toast(const std::string &id);

// A different art straight after another is a weave; some pairs have names.
struct Weave {
  const char *id, *name, *good; // id: the first art, ">", the second
};
extern const Weave NAMED_WEAVES[9];
void weave_art(), named_weave(const std::string &id);
} // namespace GameState
