#include "game/side/bosses/boss_mark.hpp"
#include "game/activities/crowns.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/services/game_state.hpp"
#include "game/side/objects/recall_pad.hpp"

namespace {
constexpr double SAVED_AFTER = 2.5, STORY_AFTER = 3.5, STORY_ON_RETURN = .5; // seconds
constexpr double APART = 56;

std::string flag_of(const std::string &boss) { return "boss_" + boss; }

std::vector<std::string> parts(const std::string &text, const char *at) {
  std::vector<std::string> all;
  for (const std::string &part : split(text, at))
    if (std::string p = trim(part); !p.empty()) all.push_back(p);
  return all;
}

// The first time only, the place is about to blow: "90 jungle_crash | Run!"
void run_for_it(Level &l, const std::string &flag) {
  auto said = split(l.meta("boss_escape"), "|"), words = parts(said[0], " ");
  if (words.size() < 2 || GameState::flags.has(flag + "_escape")) return;
  GameState::flags.set(flag + "_escape", true);
  start_escape(real(words[0]), words[1], said.size() > 1 ? trim(said[1]) : "");
}

// The defeat is saved before its scene of the story plays. Who leaves or quits in between sees it on coming back.
void tell_story(Level &l, double secs) {
  std::string scene = l.meta("boss_cutscene");
  if (!scene.empty() && !GameState::flags.has("seen_" + scene))
    after(l, secs, [=] { GameState::play_cutscene(scene); }, {.always = true});
}

void fall(Level &l, BossMark mark, const std::vector<std::string> &crown) {
  run_for_it(l, flag_of(mark.id));
  mark.just_fell = true;
  for (const AfterBoss &a : rows<AfterBoss>())
    if (a.secs >= 0) after(l, a.secs, [&l, &a, mark] { a.place(l, mark); });
  after(l, SAVED_AFTER, GameState::autosave);
  tell_story(l, STORY_AFTER);
  if (!crown.empty()) GameState::crowned_boss_beaten(crown);
}

void place(Level &l, const Spot &s) {
  BossMark mark{l.meta("boss", "thornmaw"), s.cell, s.at};
  bool beaten = GameState::flags.has(flag_of(mark.id));
  if (beaten) tell_story(l, STORY_ON_RETURN);
  auto boss = beaten ? nullptr : make_boss(mark.id, s.at);
  if (!boss) {
    for (const AfterBoss &a : rows<AfterBoss>()) a.place(l, mark);
    return;
  }
  auto crown = GameState::boss_traits(mark.id);
  boss->defeat_flag = flag_of(mark.id);
  boss->music_track = l.meta("boss_music");
  boss->lines = parts(l.meta("boss_lines"), "|");
  boss->defeated.on(l, [&l, mark, crown](Vec2) { fall(l, mark, crown); });
  Boss &b = *boss;
  l.add(std::move(boss));
  if (!crown.empty()) b.crown(crown);
}
const Rows<Legend> here{{"Z", "the boss", 0, "", place}};
const Rows<AfterBoss> pad{{"pad", 1, 2, [](Level &l, const BossMark &m) { place_recall_pad(l, m.cell, m.just_fell); }}};
} // namespace

std::vector<BossMark::Reward> BossMark::rewards(const Level &l) const {
  std::string list = l.meta("boss_reward");
  if (!holds(list, "energy_tank")) list += ",energy_tank"; // always a whole one
  auto kinds = parts(list, ",");
  std::vector<Reward> left;
  for (size_t i = 0; i < kinds.size(); i++) {
    std::string key = format("%s:reward:%d", {l.id(), i});
    if (GameState::collected.has(key)) continue;
    left.push_back({kinds[i] == "energy_tank" ? "energy_tank:boss" : kinds[i], key,
      at + Vec2{(i - (kinds.size() - 1) / 2.) * APART, -8}});
  }
  return left;
}
