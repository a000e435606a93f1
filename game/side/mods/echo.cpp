// Every few shots are fired again by nobody.
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double DELAY = .14, DAMAGE = .6;
constexpr Color PALE = "#a8e0d0";

struct Echo {
  int shots = 0;
  // Set by answer just around fire_again, so that soften can tell an echo from a shot of his own.
  bool sounds = false; // just now
};

void answer(Player &p, const std::string &weapon) {
  if (p._dying) return;
  p.own<Echo>().sounds = true;
  p.fire_again(weapon);
  p.own<Echo>().sounds = false;
  play({.burst = {{.tex = "mote",
          .amount = 6,
          .lifetime = .4,
          .dir = p.aim,
          .spread = 60,
          .speed = {20, 60},
          .colors = {{}, PALE, fade(PALE, .4)}}}},
    p.muzzle());
}
// Charged shots and slashes neither count nor echo. With an amount of 3, shots 3, 6 and 9 do; the
// test of every > 0 also guards the remainder against division by 0.
void count(Player &p, const std::string &weapon, const Value &gun, bool charged) {
  if (charged || gun("effect", "") == "slash") return;
  int every = int(mod_value("shot_echo")), &n = p.own<Echo>().shots;
  if (++n; every > 0 && n % every == 0) after(p, DELAY, [&p, weapon] { answer(p, weapon); });
}
// An echo of a 10 damage shot does 6, unless echo_full is above 0.
void soften(Player &p, ShotSpec &s, const Value &) {
  if (!p.own<Echo>().sounds) return;
  if (mod_value("echo_full") <= 0) s.damage *= DAMAGE;
  s.color = lighten(s.color, .35);
}

const Rows<PlayerExtra> here{{.key = "shot_echo", .order = 1, .shot = soften, .fired = count}};
const Rows<EffectKey> effects{{"echo_full"}, {"shot_echo", "attack"}};
} // namespace
