// What relics, arts, friends and hunts add to the explorer: the moments at which his rules ask all of them. A row does
// what it has a function for, and finds out by itself whether he has it:
//   const Rows<PlayerExtra> here{{.key = "quarry", .felled = count}};
#pragma once
#include "engine/core/core.hpp"

struct Creature;
struct Draw;
struct Impact;
struct Player;
struct Shot;
struct ShotSpec;

struct PlayerExtra {
  const char *key;
  double order = 0;
  // His days.
  void (*step)(Player &p, double dt) = nullptr;   // in each step, whatever he does
  void (*walked)(Player &p, double dt) = nullptr; // in those he spends on his own feet
  void (*mods_changed)(Player &p) = nullptr;      // familiars come and go
  bool (*calls_crew)(Player &p) = nullptr;        // true: somebody answered
  void (*draw)(Player &p, Draw &d) = nullptr;     // behind him, not mirrored
  // How he moves.
  void (*landed)(Player &p, double fall) = nullptr; // he touches the floor after being in the air, so fast
  void (*sprang)(Player &p) = nullptr;              // off nothing but air
  void (*bounced)(Player &p) = nullptr;             // off a creature that he cut from above
  void (*dashed)(Player &p, int way) = nullptr;     // one step further, left or right
  // How he shoots. The gun is its entry in data/ground_weapons.json. What a shot does to walls, too, is its `on_end`.
  bool (*fires)(Player &p, const char *action) = nullptr;           // takes a press of "fire" or "special" for itself
  void (*shot)(Player &p, ShotSpec &s, const Value &gun) = nullptr; // it leaves: each shot of a volley, each cut
  void (*fired)(Player &p, const std::string &weapon, const Value &gun, bool charged) = nullptr; // a volley, by hand
  // What his shots do.
  void (*met)(Player &p, Shot &s, Creature &c) = nullptr;                    // one a creature, which may have turned it
  void (*caught)(Player &p, Shot &s) = nullptr;                              // a cut one of a creature's shots
  void (*struck)(Player &p, Creature &c) = nullptr;                          // got through to it; a ward may yet hold
  void (*harmed)(Player &p, Creature &c, double dealt, bool crit) = nullptr; // did it harm; it may be dead
  void (*felled)(Player &p, Creature &c) = nullptr;                          // killed
  void (*looted)(Player &p, Creature &c) = nullptr; // it falls to pieces, and drops what it had
  // What is done to him. An ordinary blow can be dodged.
  bool (*turns_blow)(Player &p, Vec2 from) = nullptr; // whatever he does; true: it does no harm
  void (*slipped)(Player &p) = nullptr;               // he dashed through one just in time
  bool (*soaks)(Player &p) = nullptr;                 // one that would hurt; true: it doesn't
  void (*wounded)(Player &p, bool blow) = nullptr;    // he has lost health, perhaps all of it
  void (*touched)(Player &p, Creature &c) = nullptr;  // by touching that one
};

// All who care, in their order, until one says yes: if (ask(&PlayerExtra::turns_blow, *this, from)) return;
template <class R, class... P> bool ask(R (*PlayerExtra::*what)(P...), std::type_identity_t<P>... with) {
  for (const PlayerExtra &e : rows<PlayerExtra>())
    if (e.*what) {
      if constexpr (std::is_void_v<R>)
        (e.*what)(with...);
      else if ((e.*what)(with...))
        return true;
    }
  return false;
}
