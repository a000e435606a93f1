// The charged form of a suit weapon, and what it is given when the button is let go:
//   {"ice", {{"shot_ice", -1, .6}}, [](const Release &r) {
//      r.shot(r.p.aim * 560, 3.5, 10, [](Shot &s) { s.effect = "freeze", s.shards = 8; });
//    }},
#pragma once
#include "game/fx/cue.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

struct Release {
  Player &p;
  std::string id; // of the weapon
  const Value &w; // its entry
  double boost;   // above 1 for a clean one
  Color color, accent;

  double power(double k) const; // k times the gun's own damage, with all that counts
  void dress(Shot &s, Vec2 velocity, double k, double radius) const;
  // From the muzzle. `more` changes it before it joins the room.
  template <class T = Shot>
  T &shot(
    Vec2 velocity, double k, double radius, const std::type_identity_t<std::function<void(T &)>> &more = {}) const {
    constexpr double BARREL = 18; // px, from his chest to the muzzle
    Vec2 out{};
    T &shot = p.parent()->add<T>([&](T &s) {
      dress(s, velocity, k, radius);
      if (more) more(s);
      if (s.orbit > 0 || s.ghost) return;
      Vec2 chest = p.muzzle() - p.aim * BARREL;
      out = s.pos - chest, s.pos = chest;
    });
    shot.pos = shot.pos + out; // once it has joined: nothing is too near for the gun to hit, and no door too thin
    return shot;
  }
};

struct ChargeForm {
  const char *key; // the weapon
  std::vector<Cue::Snd> snd;
  void (*fire)(const Release &r);
};
