// Ground and air that harm the explorer for a while, left by creatures, bosses and shots:
//   const Rows<Patch> slag{{.key = "slag", .life = 3, .wakes = 0, .half = {12, 10}, .draw = pool}};
//   lay(room, "slag", feet);
#pragma once
#include "engine/physics/physics.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/pen.hpp"
#include <array>

struct Patch {
  const char *key;
  double life = 2.4, wakes = .25, sleeps = 0; // harmless for so long at first, and at last
  Vec2 half{9, 3};                            // its box stands on the ground; without a height it is a disc
  double up = 0, down = 0;                    // looks for ground so far, and is gone without
  double rises = 0, grows = 0;                // px a second; seconds to its whole size
  bool once = false;                          // hurts one time
  std::array<const char *, 2> spares{};       // gear that keeps it off
  Cue::Snd snd = {nullptr};                   // as it begins
  void (*draw)(Pen &p, double t, double k, Vec2 half) = nullptr; // k: 0 to 1 as it comes, and back
};
void lay(Node &room, std::string_view patch, Vec2 at, double size = 1, double life = 0);
inline Group<Area> patches{"patch"}; // cleared with the shots when a boss falls
