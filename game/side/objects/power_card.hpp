// The full-screen card of a new weapon, ability or piece of gear. The game waits for it.
#pragma once
#include "engine/render/particles.hpp"

struct Player;

struct PowerCard : Node {
  std::string heading, title, about, hint;
  Color color = "#ff9b3a";
  Texture icon;
  Vec2 target = VIEW / Vec2{2, 2}; // on the screen: where the light gathers
  double _t = 0, _closing = -1;

  void describe(const std::string &kind); // "weapon:ice", "ability:dash", "gear:translator"
  void finish(bool instant = false);
  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  void leave() override;

private:
  bool _was_paused = false, _flashed = false;
  Ref<Emitter> _rise;
  void burst(), gathering(Draw &d), revealed(Draw &d, double a, double shown);
};
PowerCard &show_power(Player &finder, const std::string &kind);
