// Those above their kind: champions, the wanted, old grudges, the oldest and the pale of a kind. Each is a row in the
// file of whoever sends it:
//   const Rows<Elite> here{{.key = "apex", .order = 2, .title = "Apex ", .due = due, .make = make, .down = down}};
#pragma once
#include "game/fx/cue.hpp"

struct Creature;

struct Elite {
  const char *key;
  double order = 0;       // from 1 on only those are asked who notice the explorer and may be champions
  const char *title = ""; // "Apex ", before its name over the bar; without one it has but the usual small bar
  bool (*due)(
    Creature &c) = nullptr; // asked as it joins its room, and the first yes counts; unset: only raise() makes one
  void (*make)(Creature &c) = nullptr, (*down)(Creature &c) = nullptr; // down: what it leaves
  void (*lost)(Creature &c) = nullptr;                                 // it is gone, and nobody brought it down
  bool of_champions = false;                                           // asked of each new champion, and of no other
};
void raise(Creature &c, const char *key);

// What makes them larger than their kind, and how one sees it.
struct Rise {
  double hp, size, lift; // lift: of its height, so that it still stands on the floor
  Color tint;
  int halo = 0; // how much wider than the body
  Color glow = {};
  double strength = 0;
};
void rise(Creature &c, const Rise &r);
void motes(Creature &c, int n, double lifetime, Vec2 part, double spread, Range speed, std::vector<Color> colors);
void cast(Creature &c, Color dark, Color light); // looks as if it were made of one thing
void drop_relics(Creature &c, int n, double gap = 16);
void point_to(Creature &c); // whoever is told that it is there soon learns which way
void slip_away(Creature &c, const Cue &how, const std::string &text); // no kill, nothing left behind
