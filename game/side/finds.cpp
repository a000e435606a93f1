/*
 * Adds two steps to the setting up of a room: one hangs the motes of the day's omen about the
 * explorer, the other lays chance finds on free cells. Each first checks whether the room suits
 * it: the omen wants a wild room, the finds one without people. Cells come from free_spot, which
 * draws at random and prefers those far from the explorer.
 */
#include "game/side/finds.hpp"
#include "game/fx/particles.hpp"
#include "game/services/activities.hpp"
#include "game/services/goods.hpp"

// The first cell farther off than away wins. If ten draws bring none, the last one is taken
// although it is too near, so the result is empty only when the very first draw fails. Without an
// explorer the first cell will do.
std::optional<Cell> free_spot(const Level &l, double away) {
  constexpr int TRIES = 10;
  Player *p = l.explorer.get();
  std::optional<Cell> spot;
  for (int i = 0; i < TRIES; i++) {
    Cell c = GameState::_chart_spot(l.id(), rnd);
    // A negative x means that no cell was found; one drawn earlier is still handed back.
    if (c.x < 0) break;
    spot = c;
    if (!p || distance(l.floor_at(c), p->pos) > away) break;
  }
  return spot;
}

namespace {
void scatter_finds(Level &l) {
  if (l.look.people) return;
  // Carries the answer of the last find that was asked, so the order of the rows matters. A row
  // marked otherwise is passed over if that one was due, and a whole run of them after it too,
  // even when no cell was free.
  bool due = false;
  for (const ChanceFind &f : rows<ChanceFind>()) {
    if (f.otherwise && due) continue;
    due = f.due(l);
    if (!due) continue;
    if (auto at = free_spot(l)) f.place(l, *at);
  }
}

// The day's omen hangs in the air about the explorer.
struct OmenAir {
  const char *omen;
  Emit air;
};
const OmenAir AIRS[] = {
  {"gilded",
    {.tex = "mote",
      .amount = 80,
      .lifetime = 5,
      .spread = 30,
      .speed = {6, 18},
      .scale = {2, 3.5},
      .colors = {{"#ffd870", 0}, {"#ffd870", .8}, {"#fff0b0", .5}, {"#ffd870", 0}},
      .add = true}},
  {"blood",
    {.tex = "mote",
      .amount = 70,
      .lifetime = 6,
      .dir = {0, 1},
      .spread = 40,
      .speed = {4, 12},
      .scale = {2, 3.5},
      .colors = {{"#d03030", 0}, {"#d03030", .6}, {"#901818", .4}, {"#901818", 0}}}},
  {"teaching",
    {.amount = 40,
      .lifetime = 3,
      .dir = {1, 0},
      .spread = 8,
      .speed = {70, 120},
      .scale = {1, 2},
      .colors = {{"#d8f8d0", 0}, {"#d8f8d0", .7}, {"#d8f8d0", 0}}}},
  {"fevered",
    {.tex = "mote",
      .amount = 60,
      .lifetime = 2.5,
      .spread = 20,
      .speed = {18, 40},
      .scale = {1.5, 2.5},
      .colors = {{"#ff9040", 0}, {"#ffb060", .7}, {"#ff6020", .4}, {"#ff6020", 0}},
      .add = true}},
  {"green",
    {.tex = "mote",
      .amount = 50,
      .lifetime = 6,
      .dir = {0, 1},
      .spread = 60,
      .speed = {3, 10},
      .scale = {1.5, 3},
      .colors = {{"#8af070", 0}, {"#a8f890", .7}, {"#60c050", .4}, {"#60c050", 0}}}},
  {"clear",
    {.tex = "star",
      .amount = 18,
      .lifetime = 2.5,
      .spread = 180,
      .speed = {0, 4},
      .colors = {{"#ffffff", 0}, {"#ffffff", .8}, {"#ffffff", 0}},
      .add = true}},
};
void hang_omen(Level &l) {
  if (!GameState::omen_here() || !GameState::wild_room(l.file.as_value())) return;
  for (const OmenAir &o : AIRS)
    if (GameState::omen == o.omen) {
      // A copy, as the table is shared and constant.
      Emit air = o.air;
      air.rect = {700, 380};
      air.z = 2;
      // Runs the emitter ahead by one lifetime, so the air is already full on entering.
      air.preprocess = air.lifetime;
      PFX::emitter(*l.explorer.get(), {}, air);
    }
}
const Rows<RoomStep> steps{{"omen", 14.7, hang_omen}, {"finds", 16, scatter_finds}};
} // namespace
