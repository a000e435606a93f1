/*
 * Puts one creature into the room to fight in place of an Npc and ties everything that must be
 * undone to that creature. An Ending node on the fighter shows the Npc again and runs the
 * arranger's function once, whether death or removal from the scene comes first. While the fight
 * lasts the creature is in contests, which bout_on reads. Its death takes it out of there, ends
 * the Ending, clears enemy shots if nothing else goes on, and then asks won for the words.
 */
#include "game/activities/bout.hpp"
#include "engine/scene/near.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/shots/shot.hpp"

namespace GameState {
FIELD(int64_t, _fighters, 0, LANDING | UNSAVED); // in the ring; a game that is loaded meanwhile has none

namespace {
struct Ending : Node { // on the fighter: it leaves with him, whatever the reason
  std::function<void()> over;
  void end() {
    // The function is emptied before it runs, so a death followed by leaving the scene gives one
    // ending.
    if (auto last = std::exchange(over, nullptr); last && !tree.ending) last();
  }
  void leave() override { end(); }
};
Ending &ending(Node &fighter, Npc *who, std::function<void()> over = {}) {
  if (who) who->visible = false;
  return fighter.add<Ending>([&](Ending &e) {
    e.over = [over = std::move(over), person = Ref<Npc>(who)] {
      if (Npc *n = person.get()) n->visible = true;
      if (over) over();
    };
  });
}
} // namespace

static Vec2 clear_of_people(Vec2 at, const Npc *who) {
  constexpr double ROOM = 40;
  // With a visible neighbour too near 300, it tries 348, 252, 396 and 204 in turn.
  for (double by : {0., 48., -48., 96., -96.}) {
    Vec2 to = at + Vec2{by, 0};
    if (!nearest(npcs, to, ROOM, [&](Npc &n) { return &n != who && n.visible; })) return to;
  }
  return at;
}
bool bout_on() {
  if (contests.first()) return true;
  for (Creature *c : enemy)
    if (c->alive() && dynamic_cast<Challenger *>(c)) return true;
  return false;
}
void step_aside(Npc &who, Node &fighter) { ending(fighter, &who); }

Creature *bout(Npc *who, const char *kind, Vec2 at, std::function<std::string(bool clean)> won, const BoutMore &more) {
  Level *l = level();
  Creature *fighter = l && kind_of(kind) ? spawn(*l, kind, clear_of_people(at, who)) : nullptr;
  if (!fighter) return nullptr;
  auto *duellist = dynamic_cast<Duellist *>(fighter);
  Color tint = duellist ? duellist->who.tint : TOAST_GOLD;
  if (duellist && !more.greets.empty())
    duellist->began.on(
      *fighter, [=, text = more.greets, loud = more.loud] { toast_now(text, loud, loud ? tint : TOAST_GOLD); });
  _fighters++;
  Ending &last = ending(*fighter, who, [over = more.over, landing = more.landing] {
    // A count already back at 0 isn't lowered further. Of two fighters, the first to end leaves 1,
    // so landing is set only by the second.
    if (_fighters > 0 && !--_fighters && landing) *landing = true;
    if (over) over();
  });
  contests.join(*fighter);
  fighter->died.on(*fighter, [=, &last, hits = _hits_taken] {
    contests.leave(*fighter);
    last.end();
    if (!bout_on()) // nobody is felled by what was still in the air
      for (Shot *s : enemy_shots) s->free();
    if (std::string said = won(_hits_taken == hits); !said.empty()) toast(said, true, tint);
  });
  return fighter;
}

Vec2 across_from(Vec2 him, double away) {
  // In a room 1024 wide with away at 200, 300 becomes 500 and 900 becomes 700.
  double w = level() ? level()->level_size.x : 1024;
  return {clamp(him.x + (him.x < w / 2 ? away : -away), 100, w - 100), him.y};
}
} // namespace GameState
