// What both HUDs show alike: bars whose lost part stays for a moment, words that thin over who moves behind them, and
// the red rim of a heart in danger.
#pragma once
#include "engine/render/draw.hpp"

struct Drain { // of a bar that is `now` full, 0 to 1
  double shown = 0;
  void run(double now, double dt) {
    if (now > shown) shown = now;
    if (now < _was) _hold = .45;
    _was = now;
    if (shown > now && (_hold -= dt) <= 0) shown = toward(shown, now, .5 * dt);
  }

private:
  double _was = 0, _hold = 0;
};

bool over_somebody(Rect r); // there in the view: the player, or whoever he can strike

constexpr double HEART = 1.1;       // seconds from one beat to the next
inline double heartbeat(double t) { // .35 to 1: a stroke, and a weaker one after it
  double beat = mod(t, HEART), k = max(0, 1 - beat / .35) + .6 * max(0, 1 - abs(beat - .42) / .25);
  return .35 + .65 * clamp(k, 0, 1);
}
void red_rim(Draw &d, double k);
