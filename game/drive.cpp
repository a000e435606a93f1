// The game's own words for playing from a script, and what `print` knows of it.
#include "engine/app.hpp"
#include "game/services/console.hpp"
#include "game/services/flow.hpp"
#include "game/services/game_state.hpp"
#include "game/services/hud.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/saves.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
// Where the scene changes, the script goes on once the new one shows.
void arrive() {
  // Without a fade under way it costs no time, so words may call it whether or not they changed
  // the scene.
  if (!GameState::_fading) return;
  while (GameState::_fading && !quitting()) play_on(1);
  // A few more steps, so that the next word doesn't meet the scene on its very first one.
  play_on(15);
}

// Each handler gives back an empty text when it has done its work, or else what was wrong with the
// line.
const Rows<Word> words{
  {"new", "NAME", "a new game without a slot, past its opening scenes: without weapon or ability",
    [](const std::string &name) -> std::string {
      // Lets a fade that is already running end first, so that the next arrive waits for the new
      // game and not for the old scene.
      arrive();
      GameState::start_new_game(name);
      arrive();
      // A loop, because finishing one cutscene may lead to another. Quitting breaks it off.
      while (GameState::current_scene == GameState::CUTSCENE_SCENE && !quitting()) {
        GameState::finish_cutscene(GameState::pending_cutscene);
        arrive();
      }
      return "";
    }},
  {"console", "LINE", "for the developer console, whose own help lists its commands",
    [](const std::string &line) -> std::string {
      // The name is lowered for the lookup alone; the command gets the line as it was written.
      // Without a blank, the whole line is the name.
      std::string name = lower(line.substr(0, line.find(' ')));
      if (!row<Console::Command>(name)) return "the console has no command \"" + name + "\"";
      std::string reply = Console::run(line);
      if (!reply.empty()) say(reply);
      // The command may have changed the scene.
      arrive();
      return "";
    }},
  {"set", "FIELD VALUE", "of the player's record, written as print shows it",
    [](const std::string &line) -> std::string {
      // Without a blank, find gives a huge number, and substr would throw if it started there.
      // Capped at the size, it yields an empty value instead.
      size_t blank = min(line.find(' '), line.size());
      std::string name = line.substr(0, blank);
      const GameState::Field *f = GameState::field(name);
      if (!f) return "the record has no field \"" + name + "\"";
      // Nothing is announced as changed if the field refuses the value.
      if (!f->set(parse(line.substr(blank) + "\n"))) return "that is no value for " + name;
      GameState::changed();
      return "";
    }},
  {"place", "E X Y", "what a character of room files stands for, in this cell",
    [](const std::string &line) -> std::string {
      auto w = split(line, " ");
      if (!level()) return "there is no room";
      if (w.size() != 3 || w[0].size() != 1 || !row<Legend>(w[0])) return "say what and where: place E 30 12";
      level()->place(w[0][0], {int(whole(w[1])), int(whole(w[2]))});
      // One step, so that the next word finds the room with the new thing in it.
      play_on(1);
      return "";
    }},
  {"spawn", "KIND X Y [TRAIT]", "a creature of this kind, in this cell; with a trait it is a champion",
    [](const std::string &line) -> std::string {
      auto w = split(line, " ");
      if (!level()) return "there is no room";
      if (w.size() < 3 || w.size() > 4 || !kind_of(w[0])) return "say which kind and where: spawn crawler 30 12";
      // Checked before anything is spawned, so a mistyped trait leaves no creature behind.
      if (w.size() == 4 && affix_name(w[3]).empty()) return "there is no trait \"" + w[3] + "\"";
      Vec2 at = Cell{int(whole(w[1])), int(whole(w[2]))}.centre();
      // The creature is barred from becoming a champion by itself, so that the trait in the line
      // alone decides it.
      Creature *c = spawn(*level(), w[0], at, [](Creature &c) { c.no_champion = true; });
      if (w.size() == 4) c->_make_champion(w[3]);
      play_on(1);
      return "";
    }},
  {"stand", "X Y", "puts the explorer in this cell",
    [](const std::string &line) -> std::string {
      auto w = split(line, " ");
      if (!player()) return "nobody is on foot";
      if (w.size() != 2) return "say where: stand 30 12";
      player()->jump_to(Cell{int(whole(w[0])), int(whole(w[1]))}.foot() - Vec2{0, 15});
      play_on(1);
      return "";
    }},
};

std::string numbers(Vec2 v) { return number(v.x) + " " + number(v.y); }

const Rows<Fact> facts{
  {"room", "the id of the room on foot", [] { return GameState::current_level; }},
  {"player", "the explorer's place, speed and health",
    []() -> std::string {
      Player *p = player();
      if (!p) return "none";
      return format("pos %s  velocity %s  health %d  on_floor %s",
        {numbers(p->world_pos()), numbers(p->velocity), p->health, p->on_floor ? "yes" : "no"});
    }},
  {"foes", "all creatures in the room",
    [] {
      std::string all;
      for (Creature *c : enemy)
        all += format("\n  %s  pos %s  health %s", {c->creature_id(), numbers(round(c->pos)), number(c->hp)});
      return all.empty() ? "none" : all;
    }},
  {"hud", "what it shows", [] { return hud.first() ? hud.first()->told() : "none"; }},
  {"log", "its newest lines",
    [] {
      // Brings in lines that are still waiting, or the newest would be missing from the entries.
      flush_log();
      std::string all;
      size_t n = Console::entries.size();
      // The last ten, oldest first. The min keeps the unsigned subtraction from wrapping round
      // when there are fewer: with 4 entries it starts at 0.
      for (size_t i = n - min(n, 10); i < n; i++) all += "\n  " + Console::entries[i].text;
      return all;
    }},
};
} // namespace
