// What relics do that no number says. data/mods.json gives a mod its effects, with how much there is of each; what an
// effect does is a file here that ends with its row. It asks for the amount, since crew, meals and titles may add to
// it:
//   const Rows<PlayerExtra> here{{.key = "loft", .shot = [](Player &p, ShotSpec &s, const Value &) {
//                                   if (!p.on_floor) s.damage *= 1 + .3 * mod_value("loft");
//                                 }}};
// PlayerExtra tells all that one can answer to. What he remembers meanwhile is his: p.own<Chime>().shots++.
#pragma once
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/game_state.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/room/strike.hpp"

using GameState::mod_value;
