// Anybody at all at the controls, in every room, with every creature and every machine there is.
#include "game/services/saves.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/machine.hpp"
#include "tests/each.hpp"
#include "tests/trials.hpp"
#include "tools/rooms/rooms.hpp"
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
    s.app.steps(1, false);
    if (level() != l) break; // he fell asleep, and woke elsewhere
    Player &p = *player();
    REQUIRE(Rect(-64, -400, l->level_size.x + 128, l->level_size.y + 700).has(p.pos));
    stuck = p.fits({}, p.pos) ? 0 : stuck + 1;
    CHECK_MESSAGE(stuck <= patience, "the explorer is in rock at ", p.pos.x, " ", p.pos.y);
    if (i % 20) continue;
    for (Creature *c : enemy) // but for those who swim in it
      CHECK_MESSAGE((!c->mask || !in_rock(c->pos)), c->creature_id(), " is in rock at ", c->pos.x, " ", c->pos.y);
  }
  for (const char *a : ACTIONS) s.app.release(a);
}
// A machine's room with each of its numbers as small and as large as the room check lets pass.
void extremes(const std::string &id) {
  std::string text = trial_text(id);
  size_t at = text.find("@@");
  std::replace(text.begin(), text.begin() + long(at), '*', ' '); // who could still get there is not asked
  for (const std::string &line : split(text.substr(at + 3), "\n")) {
    size_t colon = line.find(": ");
    const RoomSetting *m = row<RoomSetting>(line.substr(0, colon));
    if (!m || !m->build) continue;
    KeyForm form(m->form);
    std::string value = line.substr(colon + 2), end = value.substr(min(value.find_first_of("|/;"), value.size()));
    std::vector<std::string> words;
    for (const std::string &word : split(value.substr(0, value.size() - end.size()), ", "))
      if (!word.empty()) words.push_back(word);
    for (size_t i = 0; i < max(words.size(), form.fields.size()); i++) {
      const KeyForm::Field &f = form.fields[min(i, form.fields.size() - 1)];
      if (f.name[0] == '$' || f.name[0] == '#' || holds(f.name, "/") || i > words.size()) continue;
      for (double v : {max(f.least, -1e5), min(f.most, 1e5), 0.}) {
        auto with = words;
        with.resize(max(words.size(), i + 1));
        with[i] = number(v);
        std::string room = replace(text, line, line.substr(0, colon + 2) + join(with, " ") + " " + end);
        if (!RoomCheck({{id, room}}, id).list(true).empty()) continue;
        CAPTURE(line.substr(0, colon + 2) + join(with, " "));
        set_room(parse_room(id, room));
        Started s;
        s.enter(id.c_str());
        for (int t = 0; t < 300; t++) {
          if (t % 100 == 50)
            for (Machine *m : machines) m->use();
          s.app.steps(1, false);
        }
        Vec2 he = player()->pos;
        CHECK_MESSAGE(
          Rect(-64, -4000, level()->level_size.x + 128, level()->level_size.y + 4700).has(he), he.x, " ", he.y);
      }
    }
  }
}
// Nobody at the controls: wind, tides and rivers leave him where he came in, and who lives there lets him look round.
void idle(const std::string &id) {
  for (const std::string &from : room_file(id).list("door")) {
    CAPTURE(from);
    Started s;
    GameState::enter_room(id, "door:" + from);
    s.app.run(1);
    if (GameState::current_scene != GameState::SIDE_SCENE) continue; // a story comes first
    s.app.run(4);
    if (!room_file(id).has("boss")) CHECK(player()->health >= player()->max_health - 2);
    GameState::god_mode = true;
    s.app.run(16);
    CHECK(GameState::current_level == id);
  }
}
// Quits by the menu, and goes on.
void back_again(const std::string &id) {
  Started s;
  GameState::save_slot = 1;
  GameState::enter_room(id, "");
  s.app.run(1);
  if (!player() || GameState::current_level != id) return; // a story comes first
  GameState::god_mode = true;
  const char *const HIS[] = {"credits", "scrap", "relics", "items", "gear", "mods_owned", "abilities", "energy_tanks",
    "ground_health", "collected", "checkpoint", "space_location", "active_jobs"};
  std::map<std::string, Value> had;
  Vec2 at = player()->pos;
  REQUIRE(GameState::save_game());
  for (const char *what : HIS) had[what] = GameState::field(what)->get();
  GameState::go_to("title");
  s.app.run(.6);
  REQUIRE(GameState::load_game(1));
  s.app.run(.5);
  REQUIRE(player());
  for (const char *what : HIS) CHECK_MESSAGE(GameState::field(what)->get() == had[what], what);
  CHECK(GameState::current_level == id);
  CHECK(distance(player()->pos, at) < 48);
  CHECK(player()->fits({}, player()->pos));
}
const Rows<Each> here{{"whoever quits and goes on is where he was, with what he had, in", all_rooms, back_again, true},
  {"ten wild seconds leave nobody stuck in the rock of", all_rooms, [](const std::string &id) { wild(id, 10); }},
  {"whoever waits inside the door stays in", all_rooms, idle, true},
  {"a wild minute leaves nobody stuck in", all_trials,
    [](const std::string &id) {
      set_room(parse_room(id, trial_text(id)));
      wild(id, 60, 3);
    }},
  {"any number that the room check lets pass does no harm in", all_trials, extremes}};
} // namespace
