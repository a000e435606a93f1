// What moves by itself in a room, carries people or strikes them. Each kind is a file named after its key in room
// files; it ends with its row, and what it shares with others comes with this header:
//   struct Balloon : Machine { static Site site(const Rec &r); void read(const Rec &r); void step(double) override; };
//   const Rows<RoomSetting> here{each<Balloon>("balloons", "x y rise>=1: carry up whoever shoots their brake")};
#pragma once
#include "engine/core/timing.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/solid.hpp"
#include "game/services/audio.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/strike.hpp"

struct Machine : Node { // what fights ask of any machine, and do to it
  const char *key = "";
  double pace = 1;                               // of its clock: bosses hurry vents and marsh gas
  Body *body = nullptr;                          // its deck, for bosses that ignore() it
  virtual void use() {}                          // what a shot, a boss or another machine does to it
  virtual bool works() const { return false; }   // just now: it burns, rings, climbs, falls
  virtual State phase() const { return {}; }     // by name: "rise"
  virtual Vec2 heart(Vec2) const { return pos; } // the flame, the bell; of a beam or column, the point nearest to there
  Body &knob(Rect box);                          // a target on it that calls use()
  Machine();
};
inline Group<Machine> machines{"machine"};
inline Machine::Machine() { machines.join(*this); }

void show_above(Vec2 at); // in this step: the view rises so that whoever comes by below sees it

Machine *working(std::string_view key, Vec2 near, double reach = INFINITY); // the nearest, by its heart
std::vector<Machine *> machines_of(std::string_view key, Vec2 near, double reach = INFINITY); // nearest first

bool aimed(const Impact &hit); // by him: what familiars, lanterns and the crew shoot at creatures sets off nothing else
struct Toggle { // of what shots turn to and fro: held fire turns it once, so do a volley and a blade that returns
  bool turns(const Impact &hit, double pause);

private:
  double _until = 0, _fired = -INFINITY; // the last shot that met it, when it left the gun
};

Body &deck(Node &owner, Rect box, bool one_way = true); // a floor that moves
bool rides(const Body &deck);                           // the explorer stands on it
bool steps_in(double left, double right, double dt);    // he does, who stands with one foot beside it; true: not yet
struct Hop {                            // who hops on what drifts goes along in the air, and comes down on it again
  bool step(bool ridden, double speed); // true: he is on it or over it

private:
  bool _over = false;
};
// How much of a wind or a current that runs this way is left there, 1 to 0: it dies down before the ways out, or it
// would throw whoever comes in there out again.
double carries(Vec2 at, double way);
double gale(Vec2 at); // the room's own, in px/s; below 0 it blows to the left
// Where one has just come in, rests or reads, nothing from the sky strikes him.
bool at_rest(Vec2 at);
// Something heavy has come down on this box: each is struck once for each `struck`, and nobody is left inside.
void crush(Rect box, Struck &struck);
void set_aside(Rect box); // the explorer, out of what has just become solid

// Signs that all machines share. What can be shot is of this colour, and nothing else on them is.
constexpr Color KNOB = "#e85a3a";
void way_mark(const Pen &p, Vec2 from, Vec2 to); // where it goes, seen before it does: a row of dots, a bar at its end
void frost(const Pen &p, Rect r, double k);      // what a cold shot has stopped, k from 1 down to 0
constexpr double FROST = 4;                      // seconds
void shine(const Pen &p, Vec2 at, double r, Color c); // a soft light; `halo` shows its rings beyond 20 px

// Rows for machines: a T for each record, after T::read(r), or T::read(r, n) for the n-th; its T::site goes along.
template <class T> inline const char *machine_key = "";
template <class T> RoomSetting each(const char *key, const char *form) {
  machine_key<T> = key;
  RoomSetting m{key, form, [](Level &l, const Recs &recs) {
                  for (int n = 0; const Rec &r : recs)
                    node_of(l).add<T>([&](T &t) {
                      if constexpr (std::is_base_of_v<Machine, T>)
                        t.key = machine_key<T>; // not the lines that he slides along
                      if constexpr (requires { t.read(r, n); })
                        t.read(r, n++);
                      else
                        t.read(r);
                    });
                }};
  if constexpr (requires { T::site; }) m.site = T::site;
  return m;
}
// Or for each cell with this character, after T::read(spot): {letter<Vent>("g", "vents", "breathes out firedamp")}
template <class T> Legend letter(const char *c, const char *key, const char *help, int bits = 0) {
  machine_key<T> = key;
  Legend made{c, help, bits, "", [](Level &l, const Spot &s) {
                node_of(l).add<T>([&](T &t) {
                  t.key = machine_key<T>;
                  t.read(s);
                });
              }};
  if constexpr (requires { T::site; }) made.site = T::site;
  return made;
}
