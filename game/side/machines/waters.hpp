// Water that fills a whole room up to one line. Rock keeps it out, and whoever is below the line swims.
#pragma once
#include "game/side/machines/machine.hpp"

struct Player;

struct Waters : Machine {
  std::string kind = "acid";                             // as in hazards/liquid.hpp; none: nobody swims
  double y = 0, lean = 0, thick = .72;                   // its line; which way its waves run; opacity
  double rough = 1;                                      // of its waves
  Ramp ramp{"#08202e", "#1e5a70", "#3a9aa8", "#e0f8f4"}; // far down, below, at the surface, the foam on it
  double foams = 0;                                      // seconds from one fleck of foam to the next; 0: none
  Paints grain =
    nullptr; // what lies on it and drifts along: crust, ripples of sand; GRAIN px, and goes on at its sides
  static constexpr Vec2 GRAIN{512, 228};

  virtual void flow(double /*dt*/) {}                 // moves the line
  virtual void pull(Player & /*p*/, double /*dt*/) {} // each step that he is in it
  virtual void foam(Vec2 /*at*/) {}                   // somewhere on the open surface

  Waters() { z = 3; } // he shows through
  Vec2 heart(Vec2 near) const override { return {near.x, y}; }
  void enter() override;
  void step(double dt) override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  bool slack(Vec2 at, double way) const; // in a hollow, where a current would hold whoever swims against it
  void draw_body(Draw &d) const;         // half of it, if it's clear
  static double line(int row) { return (row + 1) * TILE + 4; } // of water that stands up to this row

private:
  double _foam = 0, _run = 0, _way = 0; // how far its waves and its foam have come
  Texture _grain;
  double wave(double x) const;
  Rect seen() const; // of the room, if water is in view
};
void show_sunk(Draw &d, double line); // the explorer, below the line of what would hide him: he has to find his way out
inline Group<Waters> waters{"waters"};
bool in_liquid(Vec2 at), in_lava(Vec2 at), in_harm(Vec2 at); // that of a pool, too; in_harm: in what burns
