// What the outcome of a duel doesn't tell: whether shots strike where one aims, and what becomes of a boss who is
// staggered or frozen in the middle of something.
#include "game/services/game_state.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "tools/duels/duels.hpp"
#include <map>
#include <set>

namespace {
constexpr double AIMS = 60, WITHIN = 500;    // seconds of shots at him, from so near
constexpr double FAST = 1500;                // so that he hardly moves meanwhile
constexpr double MORE = 1.25;                // times what a shot does
constexpr double WATCHES = 60, MEETS = 2;    // seconds in which he comes to his states, after they have met
constexpr double HOLDS = 2.4, GOES_ON = 1.6; // he is stopped, then looked at again
constexpr int LATER = 8;                     // steps into a state

Node *_foe = nullptr;
bool _met = false;
void note_end(Shot &, Body *met) { // him, or a part of him
  for (Node *n = met; n; n = n->parent()) _met |= n == _foe;
}
bool in_rock(Vec2 at) { return level()->solid_at(at); }
bool in_room(Vec2 at) { return Rect{{}, level()->level_size}.has(at); }
double half_way(double t, double whole) { return t < whole / 2 ? 1 : .45; } // of its health
} // namespace

Aimed aimed(const std::string &key) {
  Aimed all;
  Ring r(key, "normal", 1);
  if (!r.boss || !r.great) return all;
  auto &boss = static_cast<Boss &>(*r.boss.get());
  r.stand(r.beside);
  GameState::god_mode = true;
  _foe = &boss;
  Ref<Shot> shot;
  bool eye = false;
  for (double t = 0; t < AIMS && player() && !r.down(); t += STEP) {
    double whole = boss.hp = boss.max_hp * half_way(t, AIMS);
    bool flew = bool(shot);
    if (!flew && boss.reachable() && !boss.dazed() && distance(boss.pos, player()->pos) < WITHIN) {
      eye = boss._tell_k() > 0;
      Vec2 from = player()->pos,
           to = boss.pos + (eye ? boss._tell_at() : Vec2{rnd.real(-.4, .4), rnd.real(-.4, .4)} * boss.size);
      double gap = max(distance(from, to) - boss.size.length() / 2 - 40, 14);
      _met = false;
      shot = fire(*level(), from + aim(from, to) * gap, aim(from, to) * FAST,
        {.weapon_id = "blaster", .damage = 1, .lifetime = .25, .on_end = note_end});
    }
    r.app.steps(1, false);
    if (!player() || !r.boss) break;
    bool turned = shot && shot.get()->_bounced;
    if (turned) shot.get()->free();
    if (!flew || (shot && !turned)) continue;
    if (eye) all.eye.add(_met || turned);
    if (_met || turned) all.more.add(whole - boss.hp >= MORE);
    shot = {};
  }
  GameState::god_mode = false;
  return all;
}

std::string left_behind(const std::string &key) {
  std::map<std::string, std::set<std::string>> all; // what is wrong, and in which states
  Ring r(key, "normal", 1);
  if (!r.boss || !r.great) return "";
  auto &boss = static_cast<Boss &>(*r.boss.get());
  r.stand(r.beside);
  GameState::god_mode = true;
  std::set<std::string> done;
  for (double t = 0; t < WATCHES && player() && !r.down(); t += STEP) {
    boss.hp = boss.max_hp * half_way(t, WATCHES);
    r.app.steps(1, false);
    std::string now = boss._state.name;
    if (boss.dazed() || t < MEETS) continue;
    bool ice = !done.insert(now).second; // first staggered, the next time frozen
    if (ice && !done.insert(now + " frozen").second) continue;
    r.app.steps(LATER, false);
    if (now != boss._state.name) continue;
    ice ? boss.freeze(HOLDS) : boss.daze(HOLDS);
    bool hangs = false, burns = false; // at the end of it
    while (boss.held()) {
      hangs = !boss.sheet->flies && !boss.uses_gravity;
      burns = std::any_of(boss.marks.begin(), boss.marks.end(), [](const Mark &m) { return m.stands() > .3; });
      r.app.steps(1, false);
    }
    if (hangs) all["in the air"].insert(now);
    if (burns) all["fire stays"].insert(now);
    r.app.steps(int(GOES_ON / STEP), false);
    if (!player() || !r.boss) return "gone";
    if (!in_room(boss.pos)) all["out of the room"].insert(now);
    if (boss.mask && boss.reachable() && in_rock(boss.pos)) all["in the rock"].insert(now);
  }
  GameState::god_mode = false;
  std::string told;
  for (auto &[what, where] : all) {
    told += (told.empty() ? "" : "; ") + what + ":";
    for (const std::string &state : where) told += " " + state;
  }
  return told;
}
