// Charms that stand over his head, take a blow each, and grow again.
#include "engine/render/draw.hpp"
#include "game/services/documents.hpp"
#include "game/services/tonics.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double REGROWS = 8, SPARED = .6; // of the time that a blow that hurts would spare him
constexpr Color PALE = "#d8d0f0", SOCKET = "#3a3448";

struct Ward {
  int pips = -1; // he has had none yet: the first are whole
  int drunk = 0; // of them, out of a bottle
  double t = 0;
};

void regrow(Player &p, double dt) {
  Ward &w = p.own<Ward>();
  int most = int(mod_value("ward"));
  if (w.pips < 0 && most == 0) return;
  w.pips = w.pips < 0 ? most : min(w.pips, most);
  if (w.pips >= most || !due(w.t, dt, REGROWS)) return;
  w.pips++;
  play({.sparkle = {5, 8}}, p.pos, PALE);
}
// What a draught adds is whole, however long he has gone without.
void drink(Player &p) {
  Ward &w = p.own<Ward>();
  int had = std::exchange(w.drunk, 0);
  for (const std::string &id : GameState::active_tonics())
    w.drunk += GameState::shop_entry("items", id)["buff"]("ward", 0);
  if (w.pips >= 0 && w.drunk > had) w.pips = min(w.pips + w.drunk - had, int(mod_value("ward")));
}
bool soak(Player &p) {
  Ward &w = p.own<Ward>();
  if (w.pips <= 0) return false;
  w.pips--;
  w.t = REGROWS;
  p._invulnerable = SPARED * p.invulnerable_time;
  play({.snd = {{"plink", -4, .8}}, .sparkle = {12, 14, 0, PALE}}, p.pos);
  return true;
}
void draw(Player &p, Draw &d) {
  for (int i = 0; i < p.own<Ward>().pips; i++)
    d.rect({-8. + 5 * i, -40, 3, 3}, SOCKET).rect({-7. + 5 * i, -39, 1, 1}, PALE);
}
const Rows<PlayerExtra> here{
  {.key = "ward", .order = 1, .step = regrow, .mods_changed = drink, .draw = draw, .soaks = soak}};
const Rows<EffectKey> effects{{"ward", "guard"}};
} // namespace
