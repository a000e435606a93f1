/*
 * Puts breakable rocks into a level, paints them, and removes them when a stomp or a blast reaches
 * them. A legend row creates each rock with its place, save key and the colour of the ground; on
 * entering, it joins a group that stomp_blocks and blast_blocks search. Both end in shatter, which
 * records the key as collected, plays the effects and frees the rock. Ordinary hits only raise
 * dust.
 */
#include "game/side/blocks.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/game_state.hpp"
#include "game/side/level.hpp"
#include "game/side/mech.hpp"

namespace {
constexpr Color CHIP = "#a8a49a", RUBBLE = "#8a8680";

// Cracked rock.

Canvas paint_rock(const int *k) {
  Ramp r = material_ramp(mix(unpack(k[0]), "#4a4a56", .3)), stone{r[1], r[2], r[3], r[4]};
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, [&](double, double, int x, int y) {
    // Grain on top of a slope from .62 in the upper left corner to .07 in the lower right.
    double grain = .5 * (PIX::snoise(x, y, 61, 5) - .5) + .12 * (PIX::noise(x, y, 62) - .5);
    return pick(stone, .62 + grain - (x + y) / 120., x, y, SOFT);
  });
  c.rect(0, 0, 34, 1, r[5]).rect(0, 0, 1, 34, r[4]).rect(0, 33, 34, 1, r[0]).rect(33, 0, 1, 34, r[0]);
  // Both passes must walk the same path, so every turn and length comes from noise with fixed
  // seeds; a running random generator would lay the dark cracks beside their light edges.
  for (bool dark : {false, true}) // their lit edges lie under the cracks
    for (int i = 0; i < 6; i++) {
      Vec2 at{15, 15};
      double heading = i * TAU / 6 + .7 * PIX::noise(i, 0, 63);
      for (int step = 0; step < 5; step++) {
        Vec2 to = at + polar(heading + 1.6 * (PIX::noise(i, step, 64) - .5), 3 + 3 * PIX::noise(i, step, 65));
        if (dark)
          c.line(at, to, INK, step ? 1 : 2);
        else
          c.line(at + Vec2{1, 1}, to + Vec2{1, 1}, r[5], step ? 1 : 2);
        at = to;
      }
    }
  return c;
}

struct CrackedRock : Node {
  std::string save_key;
  Color stone;
  void enter() override;
  void shatter() {
    // A second call on a freed rock does nothing, so its sound and debris come once. The effects
    // need parent() and so come before free().
    if (freed()) return;
    GameState::collected.set(save_key, true);
    play({.snd = {{"stone_break", 0, .9}}, .smoke = {8, 40, 0, RUBBLE}, .boom = {26, "#b0aca0"}}, pos);
    PFX::debris(*parent(), pos, RUBBLE, 18, 220, 600, true);
    for (int i = 0; i < 5; i++)
      play({.boom = {fx_rnd.real(6, 12), "#6a6a74"}}, pos + Vec2{fx_rnd.real(-12, 12), fx_rnd.real(-12, 12)});
    free();
  }
  void draw(Draw &d) override { d.pic(sprite("crackedrock", {pack(stone)}, paint_rock), Vec2{-17, -17}); }
};
Group<CrackedRock> cracked_rock{"cracked_rock"};

// Defined out here because it uses cracked_rock, which is declared after the type.
void CrackedRock::enter() {
  cracked_rock.join(*this);
  target(
    *this, {-16, -16, 32, 32},
    [](const Impact &hit) {
      if (hit.weapon_id != "seam_charge") play({.dust = {4, 50, 180, CHIP}, .boom = {5, CHIP}}, hit.at);
    },
    1);
}

const Rows<Legend> here{
  {"k", SAVED, "",
    [](Level &l, const Spot &s) {
      l.add<CrackedRock>([&](CrackedRock &r) {
        r.pos = s.at;
        r.save_key = s.key;
        r.stone = l.look.ground;
      });
    }},
};

const Rows<Contact> sheet{
  {"blocks", [] {
     return contact::drawing({200, 50}, 6, [](Draw &d) {
       double x = 8;
       for (Color ground : {Color("#5a4a3a"), Color("#5e6450"), Color("#5a6478"), Color("#4a2e2a"), Color("#7aa0c0")}) {
         d.pic(sprite("crackedrock", {pack(ground)}, paint_rock), Vec2{x, 8});
         x += 38;
       }
     });
   }}};
} // namespace

bool stomp_blocks(Vec2 feet) {
  bool broke = false;
  // Wider than the rock: it is 16 to each side, and feet up to 10 beyond still count. Standing on
  // its top gives d.y = 16. One stomp may break several.
  for (CrackedRock *r : cracked_rock)
    if (Vec2 d = r->pos - feet; abs(d.x) < 26 && d.y >= 0 && d.y <= 40) {
      r->shatter();
      broke = true;
    }
  return broke;
}

void blast_blocks(Vec2 at, double reach) {
  constexpr double OF_ROCK = 58 / 76.; // it takes more to break
  for (CrackedRock *r : cracked_rock) {
    Vec2 d = r->pos - at;
    // Distance to the nearest point of the 32 pixel box, 0 inside it. A rock 40 across and 10 down
    // is 24 away; a reach of 32 counts as 24.4 here and just breaks it.
    if (std::hypot(max(abs(d.x) - 16, 0), max(abs(d.y) - 16, 0)) <= reach * OF_ROCK) r->shatter();
  }
}
