// What things in a room are made of, beside their own rules and looks. Boxes are in the owner's pixels.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/side/room/impact.hpp"

// A place to stand at and use:
//   spot(*this, {-24, -16, 48, 32}, [] { return "Press {interact} to read the log"; }, [this] { read(); });
// Where places overlap, the one last come to has the key.
struct UseSpot : Area {
  std::function<std::string()> prompt;
  std::function<void()> use;        // unset: nothing to do here, but one may still come and go
  std::function<void()> came, went; // who only hops hasn't gone
  const char *also = "";            // another action that does it, beside "interact"
  bool near = false;                // the player is here
  bool modest = false;              // wide ones leave the key to whatever else is here
  bool leads_out = false;           // of the room: Up does it in a fight, too, for who flees
  void met(Body &b) override;
  void left(Body &b) override;
  void step(double dt) override;
  void leave() override;

private:
  bool _hops = false;
  bool over() const;
};
UseSpot &spot(Node &owner, Rect box, std::function<std::string()> prompt, std::function<void()> use = {});
bool key_here(); // it does something where the explorer is

// A part of something that shots strike. On layer 4 everybody walks through it, on layer 1 it is solid.
Body &target(Node &owner, Rect box, std::function<void(const Impact &)> on_hit, uint32_t layer = 4);

bool nobody_in(Rect r); // where something solid is about to close
