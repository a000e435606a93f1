// The HUD on foot, one for each room. Its parts stand in three files: side_hud.cpp has messages, prompts and speech,
// hud_fight.cpp what follows the fight, hud_status.cpp what the explorer carries and what is charging.
#pragma once
#include "engine/ui/ui.hpp"
#include "game/services/hud.hpp"
#include "game/ui/bars.hpp"

struct SideHud : Hud {
  void enter() override;
  void settle() override { refresh_info(); }
  void frame(double dt) override;
  void draw(Draw &d) override;

  void toast(const std::string &text, bool title, Color tint) override;
  void clear_toast() override;
  void set_prompt(const std::string &text) override;
  void hush_prompt(double secs) override;
  void show_log(const std::string &text, const Speaker &who) override;

  void set_health(int health, int most) override;
  void set_boss(const std::string &name, double hp, double max_hp) override;
  void set_boss_tint(Color tint) override;
  void set_boss_poise(double part, bool staggered) override;
  void boss_result(const std::string &head, const std::string &line) override;

  void hide_info(bool now, double hush) override;

  std::string told() const override;
  bool covers(Rect r) const override;

private:
  double _t = 0; // seconds since the room was entered
  UiRoot *_ui = nullptr;

  // Messages
  double _banner_end = 0, _banner_fade = 1;
  Color _banner_tint;
  Control *_prompt = nullptr, *_speech = nullptr, *_words = nullptr, *_face = nullptr;
  std::string _prompt_text; // with its {actions}
  double _prompt_hush = 0, _speech_from = 0;
  Speaker _speaker;
  void draw_banner(Draw &d);

  // The fight
  int _health = 5, _max_health = 5;
  struct Burst { // over a pip that was lost or won
    int pip;
    bool lost;
    double from;
  };
  std::vector<Burst> _bursts;
  double _boss_hp = 0, _boss_max = 1;
  Drain _trail; // what the last blows took
  Color _boss_tint{0, 0, 0, 0};
  double _clocked = -1; // when a clock last ran in the bar
  double _poise = 0;
  bool _staggered = false;
  std::string _result;
  double _result_from = 0;
  Rect pip(int i) const;
  double health_width() const;
  void frame_fight(double dt);
  void draw_danger(Draw &d), draw_health(Draw &d), draw_boss(Draw &d), draw_result(Draw &d);

  // What is carried
  Control *_info = nullptr;
  double _info_end = 0, _info_hush = 0, _info_thick = 1;
  std::string _special;
  double _special_flash = 0;
  int64_t _xp_seen = -1;
  double _xp_glow = 0, _xp_from = 0, _xp_part = 0;
  bool hurried() const; // then what is carried shows only if he asks
  void build_info(), refresh_info(), frame_status(double dt), draw_status(Draw &d);
};

namespace HUD {
constexpr Vec2 CORNER{16, 16};  // of the health row, and so of all that stands at its right
constexpr int PIP = 22;         // from one to the next
constexpr int IN_ROW = 24;      // of more, each is half as large, and two stand in each column: all have to be seen
constexpr double OVER_BAR = 56; // so much higher stands what makes room for a boss's bar
// Opacity of what ends at a time, in four visible steps.
double fading(double end, double secs);
} // namespace HUD
