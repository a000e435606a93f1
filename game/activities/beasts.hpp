// The beasts that hunts bring: which of a room's kinds will do, and the great ones among them.
//   const Rows<Elite> here{{.key = "bait", .title = "Great ", .make = make_great, .down = down}};
//   great_beast(room, kind, "bait");
#pragma once
#include "game/side/enemies/elite.hpp"

struct Level;

// The kinds of the room's creatures that get about, each once.
std::vector<std::string> kinds_here(const std::function<bool(const Creature &c)> &fits = {});

// On free ground, rather so far from the explorer. Nothing where there is none.
Creature *great_beast(Level &l, const std::string &kind, const char *elite, double away = 300);
void make_great(Creature &c);  // a champion, and larger and tougher than those
void fall_asleep(Creature &c); // until somebody comes too near, or strikes it three times as hard
void great_fell(Creature &c);  // what all of them leave
