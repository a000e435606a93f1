// All that one event looks, sounds and feels like, in one row: a constant, an entry of a table or written in the call.
//   const Cue STRIKE{.snd = {{"impact", -4, .7}}, .sparks = {14, 160, 120, HOT}, .kick = .18, .near = 500};
//   play(STRIKE, at);
//   play({.snd = {{"land", -12}}, .dust = {6, 40}}, feet, dust_col);
#pragma once
#include "engine/render/particles.hpp"

constexpr Color UNSET{0, 0, 0, 0}; // takes the colour that play() is given

struct Cue {
  struct Snd {
    const char *id;
    double db = 0;
    Range pitch = 1; // two numbers: between them
  };
  struct Spray {
    int n = 0;
    double speed = 0;  // 0: as that kind usually has it
    double spread = 0; // degrees to each side; dust with 180 goes all round
    Color color = UNSET;
    Vec2 at = {};       // from the cue's place
    Vec2 dir = {0, -1}; // of sparks
  };
  struct Boom {
    double size = 0;
    Color color = UNSET;
  };
  struct Flash { // of the whole screen
    double strength = 0;
    Color color = UNSET;
  };

  std::vector<Snd> snd = {};
  Spray sparks = {}, dust = {}, debris = {}, smoke = {};
  Spray sparkle = {}; // its second number is the radius of the ring
  std::vector<Emit> burst = {};
  Boom boom = {};
  double kick = 0; // the camera trembles
  double stop = 0; // seconds for which time stands still
  Flash flash = {};
  Vec2 punch = {}; // the camera jolts by so many pixels
  double near = 0; // sounds, shakes and flashes only with the player so near; 0: always
};

void play(const Cue &cue, Vec2 at, Color tint = {}); // in the scene
