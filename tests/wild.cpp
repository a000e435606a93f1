// Anybody at all at the controls, in every room, with every creature and every machine there is.
#include "game/services/goods.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/room/room_file.hpp"
#include "tests/each.hpp"
#include "tests/trials.hpp"
#include <doctest/doctest.h>

namespace {
const char *const ACTIONS[] = {
  "move_left", "move_right", "move_up", "move_down", "jump", "dash", "fire", "special", "switch_weapon", "grapple"};

bool in_rock(Vec2 at) {
  for (Body *b : bodies(Shape::circle(0), at, 1))
    if (b->terrain && !b->one_way) return true;
  return false;
}

// Machines may press on him for a moment; `patience` says for how many steps.
void wild(const std::string &id, int secs, int patience = 0) {
  Started s;
  s.enter(id.c_str());
  Level *l = level();
  REQUIRE(l);
  for (const GameState::Ability &a : GameState::ABILITY_NAMES) GameState::unlock_ability(a.id);
  for (const char *gun : {"blaster", "charge", "rapid", "ice", "sword"}) GameState::give_ground_weapon(gun);
  GameState::god_mode = true;
  l->leaving = true; // the ways out are shut
  Rng dice(7);
  std::string letters = "EMHFGXWJQI";
  for (int i = 0; i < 400 && !letters.empty(); i++) {
    Cell c{int(dice.whole(2, l->grid.w - 3)), int(dice.whole(2, l->grid.h - 3))};
    if (l->solid_at(c.centre())) continue;
    l->place(letters.back(), c);
    letters.pop_back();
  }
  for (int i = 0, stuck = 0; i < secs * 60; i++) {
    if (i % 4 == 0) dice.chance(.5) ? s.app.hold(dice.pick(ACTIONS)) : s.app.release(dice.pick(ACTIONS));
    s.app.steps(1);
    if (level() != l) break; // he fell asleep, and woke elsewhere
    Player &p = *player();
    REQUIRE(Rect(-64, -400, l->level_size.x + 128, l->level_size.y + 700).has(p.pos));
    stuck = p.fits({}, p.pos) ? 0 : stuck + 1;
    CHECK_MESSAGE(stuck <= patience, "the explorer is in rock at ", p.pos.x, " ", p.pos.y);
    if (i % 20) continue;
    for (Creature *c : enemy)
      CHECK_MESSAGE(!in_rock(c->pos), c->creature_id(), " is in rock at ", c->pos.x, " ", c->pos.y);
  }
  for (const char *a : ACTIONS) s.app.release(a);
}
const Rows<Each> here{
  {"ten wild seconds leave nobody stuck in the rock of", all_rooms, [](const std::string &id) { wild(id, 10); }},
  {"a wild minute leaves nobody stuck in", all_trials, [](const std::string &id) {
     set_room(parse_room(id, trial_text(id)));
     wild(id, 60, 3);
   }}};
} // namespace
