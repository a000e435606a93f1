// Traits that make elites fight differently: champions carry one, dread champions two. Each is a file in `affixes/`
// that ends with its row, and any of them may turn up:
//   const Rows<Affix> here{{.key = "thorned", .name = "Thorned", .suits = hurts_by_touch, .thorns = 1}};
// What it remembers is its bearer's: c.own<Warded>()._aw--.
#pragma once
#include "engine/core/rows.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"

struct Affix {
  const char *key, *name;
  bool (*suits)(const Creature &c) = nullptr; // who can do something with it; unset: everybody
  void (*made)(Creature &c) = nullptr;
  void (*step)(Creature &c) = nullptr;         // while it lives
  void (*draw)(Creature &c, Pen &p) = nullptr; // over it, while it lives
  // The explorer's blows. `turns`: as if it had never come; `soaks`: it came, and does no harm.
  bool (*turns)(Creature &c, const Impact &hit, Vec2 at) = nullptr;
  bool (*soaks)(Creature &c, const Impact &hit) = nullptr;
  double (*yields)(Creature &c, double factor) = nullptr; // to an element: 1 for most
  void (*hurt)(Creature &c) = nullptr;                    // by one of them, and it lives
  void (*touched)(Creature &c) = nullptr;                 // the explorer, who was hurt by it
  void (*fell)(Creature &c) = nullptr;
  int thorns = 0; // what its touch costs more, whenever that hurts at all
};

// All that it carries, until one says yes: if (ask(&Affix::soaks, *this, hit)) return;
template <class R, class... P>
bool ask(R (*Affix::*what)(Creature &, P...), Creature &c, std::type_identity_t<P>... with) {
  if (c._affix.empty()) return false;
  for (const Affix &a : rows<Affix>())
    if (a.*what && c._has_affix(a.key)) {
      if constexpr (std::is_void_v<R>)
        (a.*what)(c, with...);
      else if ((a.*what)(c, with...))
        return true;
    }
  return false;
}

inline bool hurts_by_touch(const Creature &c) { return c.contact_damage > 0; }
inline bool gets_about(const Creature &c) { return !c.kind || !c.kind->rooted; }
inline bool every(const Creature &c, double secs) { return mod(c._t, secs) < c.dt; }
int thorns(const Creature &c);       // what its touch costs more: also for a boss that sees to its touch itself
void show_bar(Creature &c);          // of those who have one on the HUD
bool left_behind(const Creature &c); // by whoever fought it: the bar is for others

// What others know of them.
constexpr int AFFIX_WARD_MAX = 3;
struct Warded {
  int _aw = 0; // wards left
  double _aw_t = 0;
};
struct Mirrored {
  double _mirror_t = 2.5, _mirror_on = 0; // until it rises, until it is gone
};
struct Stormcaller {
  double _trait_storm_t = 2.5;
};
