// The same element again and again: each hit shows over the body, and the last of a row does more.
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/services/feats.hpp"
#include "game/services/mods.hpp"
#include "game/services/news.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
constexpr double CONCUSS_DAZE = 1.6, OVERLOAD_DAZE = .5;
const Cue TORN{.snd = {{"impact", -2, .65}},
  .burst = {PFX::pixels(14, {"#ffb0a0", "#ff5a4a", "#a02018", {"#a02018", 0}})},
  .stop = .04};

void rend(Creature &c, double dealt) {
  // A boss loses four times the hit, since a share of its health would be far more. Others lose a
  // fifth of their full health, at least 2: 6 of 30, but 2 of 5. `hurt_later` takes it at the end
  // of the step.
  c.hurt_later((c.boss() ? 4 * dealt : max(2, .2 * c.max_hp)) * GameState::mod_value("rend_mult"));
  play(TORN, c.pos);
  hint("reaction_rend", "Rend: every fourth blade hit in quick succession tears the wounds open.");
}
void overload(Creature &c, double dealt) {
  c._storm_arc(1.5 * dealt, 3);
  if (!c.boss()) c.daze(OVERLOAD_DAZE);
  PFX::sparkle(*c.parent(), c.pos, "#a8d8ff");
  hint("reaction_overload", "Overload: a fourth shock hit in quick succession arcs out to the creatures round it.");
}
void concuss(Creature &c, double) {
  c.daze(CONCUSS_DAZE);
  play({.snd = {{"impact", -4, .55}}}, c.pos);
  hint(
    "reaction_concuss", "Concussion: a third blast in quick succession leaves a creature reeling, open to everything.");
}

// One row for each element that is counted. `full` runs when the need is met, with the damage of
// the hit that met it; `draw` paints the mark of a single hit.
struct Tally {
  const char *element, *faster; // what lowers its need
  int need;
  double window; // between two hits
  bool bosses;
  void (*full)(Creature &c, double dealt);
  const char *text;
  Color color;
  void (*draw)(Pen &p, Vec2 at);
};
const Tally TALLIES[] = {{"blade", "rend_faster", 4, 4, true, rend, "Rend!", "#ff7a6a",
                           [](Pen &p, Vec2 at) {
                             p.line(at + Vec2{0, 3}, at + Vec2{2, 0}, {"#ff5a4a", .9});
                           }},
  {"shock", "", 4, 3, true, overload, "Overload!", "#a8d8ff",
    [](Pen &p, Vec2 at) {
      p.dot(at + Vec2{0, 1}, "#d8f0ff").rect({at + Vec2{1, 0}, {1, 3}}, "#7ac8ff");
    }},
  {"blast", "", 3, 3, false, concuss, "Concussed!", "#ffd27a", [](Pen &p, Vec2 at) {
     p.rect({at + Vec2{0, 1}, {2, 2}}, "#ffd27a");
   }}};

// Kept by each creature through `own<Counts>()`, with the slots in the order of TALLIES. `until`
// is compared with the creature's age `_t`, not with a clock.
struct Counts {
  struct {
    int n = 0;
    double until = 0;
  } of[std::size(TALLIES)];
};
} // namespace

void Creature::count_elements(const Impact &hit, double dealt) {
  for (const Tally &t : TALLIES) {
    if (hit.element != t.element || (boss() && !t.bosses)) continue;
    auto &[n, until] = own<Counts>().of[&t - TALLIES];
    // Each hit renews the window, so only the gap between two hits matters: shocks at ages 10,
    // 12.9, 15.8 and 18.7 make four. After a longer gap the count begins at 1.
    n = _t < until ? n + 1 : 1;
    until = _t + t.window;
    // A mod lowers the need, but never below 2: blades need 3 with a value of 1, and 2 with a
    // value of 3. An empty `faster` isn't looked up.
    if (n < (*t.faster ? max(2, t.need - int(GameState::mod_value(t.faster))) : t.need)) continue;
    n = 0;
    t.full(*this, dealt);
    float_text(pos - Vec2{0, 8}, t.text, t.color);
  }
}
void Creature::draw_counts(Pen &p, double top) {
  // A count isn't cleared when its window runs out, so `until` has to be checked here too.
  std::vector<const Tally *> hits;
  for (const Tally &t : TALLIES)
    if (auto &[n, until] = own<Counts>().of[&t - TALLIES]; _t < until) hits.insert(hits.end(), n, &t);
  int n = int(hits.size());
  // Marks stand 4 px apart, about the middle: three begin at -6, -2 and 2.
  for (int i = 0; i < n; i++) hits[i]->draw(p, {i * 4 - n * 2, top - 10});
}
const Rows<EffectKey> effects{{"rend_faster", "attack"}, {"rend_mult"}};
