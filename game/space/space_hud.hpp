// The HUD in space. News goes to the message log; what shows here is the state of the ship, prompts, banners, whoever
// is fought, and the way to all that is out of sight. Two files: space_hud.cpp has words and bars, instruments.cpp
// arrows, radar and dials.
#pragma once
#include "engine/ui/ui.hpp"
#include "game/services/hud.hpp"
#include "game/ui/bars.hpp"

struct PlayerShip;

struct SpaceHud : Hud {
  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  void toast(const std::string &text, bool title, Color tint) override;
  void set_prompt(const std::string &text) override;
  void set_banner(const std::string &text); // "" ends it
  void announce(const std::string &text) override;
  // To be told again and again: it goes 0.3 s after the last time. Without a shield its part is below 0.
  void boss_bar(const std::string &name, double part, double shield = -1);
  std::string told() const override;
  bool covers(Rect r) const override;

private:
  double _t = 0;
  UiRoot *_ui = nullptr;
  Control *_prompt = nullptr, *_banner = nullptr, *_card = nullptr, *_stats = nullptr;
  std::string _prompt_text, _banner_text;
  Anim _card_fades;

  Drain _hull_lost, _shield_lost, _boss_lost;
  double _hull = -1, _hurt = 0; // a moment ago; 1 when it has just been struck
  double _thick = 1;            // what is told of the ship thins where it would hide foes
  std::string _boss;
  double _boss_part = 0, _boss_shield = -1, _boss_seen = 0;
  void refresh(), draw_state(Draw &d, const PlayerShip &p), draw_boss(Draw &d);
  Rect state_panel() const, boss_box() const;
  Vec2 split_at() const;

  std::vector<Rect> _taken; // of the view, in this frame: no name covers it
  size_t _signs = 0;        // how many of these are its own; then come ships, arrows and names
  void take_places(), draw_ways(Draw &d, const PlayerShip &p), draw_radar(Draw &d, const PlayerShip &p),
    draw_dial(Draw &d, const PlayerShip &p), draw_split(Draw &d, const PlayerShip &p);
};
SpaceHud *space_hud(); // none elsewhere
