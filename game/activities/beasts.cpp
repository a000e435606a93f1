/*
 * Picks kinds fit for a hunt, and spawns, strengthens and puts to sleep the great beasts made from
 * them. `great_beast` places a creature and raises it by an elite's key; `make_great` is what such
 * a row can use to toughen it. `fall_asleep` sets `_asleep` and hangs a `Sleep` node on the
 * creature, which watches that flag and the explorer's distance, announces the waking and then
 * frees itself.
 */
#include "game/activities/beasts.hpp"
#include "game/fx/float_text.hpp"
#include "game/services/audio.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/feats.hpp"
#include "game/services/hud.hpp"
#include "game/services/records.hpp"
#include "game/services/saves.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double WAKE_RANGE = 80, SNORES = 1.3;
constexpr Color AMBER = "#ffb070";

struct Sleep : Node { // on the sleeper
  double _snore = 0;

  Creature &c() { return static_cast<Creature &>(*parent()); }
  void enter() override {
    // A beast killed in its sleep is still announced, and its ambush still counted, through the
    // same `wake`.
    c().died.on(*this, [this] { wake(); }); // by the very first blow
  }
  void step(double dt) override {
    if (!c()._asleep) return wake();
    // The sleeper is moved from here: it falls to the floor, but never drifts sideways.
    if (c().uses_gravity) {
      c().velocity = {0, min(c().velocity.y + c().gravity * dt, Creature::FALL_MOST)};
      c().Mover::slide(dt);
    }
    if (due(_snore, dt, SNORES)) float_text(c().pos + Vec2{10, -.7 * c().size.y}, "z", "#c8d8ff");
    // Both are needed to wake it: within 80 and in plain sight.
    if (!c().near(WAKE_RANGE) || !c().line_of_sight(*c().foe())) return; // nor by steps on another floor
    c()._asleep = false;
    toast_now("It wakes!");
    wake();
  }
  void wake() {
    // Death and a step may both lead here; the second call must not count the ambush or growl
    // again.
    if (freed()) return;
    if (c()._ambush_hits >= 0) {
      GameState::note_count("ambushes");
      float_text(c().pos - Vec2{0, c().size.y}, "Ambush!", AMBER);
    }
    c().float_tag(c().hud_title(), AMBER);
    // A killing blow can leave health below zero, which the bar shouldn't show.
    hud.call(&Hud::set_boss, c().hud_title(), max(c().hp, 0), c().max_hp);
    Audio::play("growl", -2, .8);
    free();
  }
};
} // namespace

std::vector<std::string> kinds_here(const std::function<bool(const Creature &c)> &fits) {
  std::vector<std::string> all;
  for (Creature *c : enemy) {
    std::string kind = c->creature_id();
    const Kind *k = kind_of(kind);
    if (!k || k->make || k->no_champion || k->rooted || c->boss() || wanted.has(*c) || !GameState::creature(kind))
      continue;
    // `fits` is asked last, of creatures that passed all else; an empty one lets them all through.
    if (fits && !fits(*c)) continue;
    if (std::find(all.begin(), all.end(), kind) == all.end()) all.push_back(kind);
  }
  return all;
}

// Null when there's no free spot or the kind is unknown, so callers have to check.
Creature *great_beast(Level &l, const std::string &kind, const char *elite, double away) {
  auto at = free_spot(l, away);
  if (!at || !kind_of(kind)) return nullptr;
  Creature *c = spawn(l, kind, l.floor_at(*at) - Vec2{0, 24}, [](Creature &c) { c.no_champion = true; });
  raise(*c, elite);
  return c;
}
void make_great(Creature &c) {
  c._make_champion();
  rise(c, {2, 1.35, .12, c.tint, 24, AMBER, .2});
  // Sets a floor and heals fully: at hunter level 10 with a multiplier of 1 it is 24 + 20 = 44, so
  // a beast with 30 gets 44 and one with 60 keeps 60.
  c.hp = c.max_hp = max(c.max_hp, double(24 + 2 * GameState::hunter_level) * GameState::ng_hp_mult());
  c.float_tag(c.hud_title(), AMBER);
}
void fall_asleep(Creature &c) {
  // The flag must be set before the node's first step, which would otherwise wake the beast at
  // once.
  c._asleep = true;
  c.float_tag(c.hud_title() + ", asleep", AMBER);
  c.add<Sleep>();
}
void great_fell(Creature &c) {
  // The feat needs the count of hits noted for the ambush to equal the present one: he has taken
  // none since.
  if (c._ambush_hits == GameState::_hits_taken) GameState::feat("unseen");
  drop_relics(c, 2);
}
