// Night shades: scraps of the dark that smother the Watch's lamps and, where none burns, sting the explorer. They are
// no creatures: any blow takes one from them, and nobody learns from it.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/side/room/impact.hpp"

struct WatchLamp;

struct Shade : Body, Hittable {
  enum Form : uint8_t {
    PLAIN,
    STALKER, // never goes for a lamp
    SPLIT,   // falls in two
    SMALL,   // half of one
    GREAT,
    HEART // of the night: what it was made of comes out of it
  } form = PLAIN;
  double speed = 62, snuff_time = 1.6; // px a second; seconds at a lamp
  int hp = 1;
  double risen = 0; // 0 to 1, out of the dark: how fast it is, and how clearly one sees it
  bool red = false; // its eyes, and those of what it falls into

  bool gone() const { return _gone; }
  void strike();                      // one blow
  void reel(Vec2 from);               // driven off, by a bell
  void end(bool by_explorer = false); // without him it just fades

  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void take_hit(const Impact &) override { strike(); }

private:
  double _t = 1, _at_lamp = 0;
  Ref<WatchLamp> _lamp;
  bool _gone = false;
  void leave_lamp();
};
inline Group<Shade> shades{"night_shade"};
inline Signal<Shade &> shade_felled; // by the explorer or his friends

Shade &raise_shade(Node &room, Vec2 at, Shade::Form form = Shade::PLAIN, double speed = 62);
