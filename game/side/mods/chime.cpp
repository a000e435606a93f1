// Every few shots one rings, and goes through things.
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
struct Chime {
  int shots = 0;
};

void ring(Player &p, ShotSpec &s, const Value &) {
  double chime = mod_value("chime");
  if (chime <= 0 || s.swing >= 0 || ++p.own<Chime>().shots < (chime > 1.2 ? 3 : 4)) return;
  p.own<Chime>().shots = 0;
  const ShotEffect *does = row<ShotEffect>(s.effect);
  if (!does || !does->ended) s.pierce = true; // what opens where a shot ends had better open at the creature
  s.damage *= 1.3;
  s.color = "#d0b8ff";
  Audio::play("plink", -8, 1.8);
}

const Rows<PlayerExtra> here{{.key = "chime", .shot = ring}};
const Rows<EffectKey> effects{{"chime", "attack"}};
} // namespace
