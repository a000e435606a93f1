// The HUD in space. News goes to the message log; what shows here are the ship's state, prompts, banners and whoever is
// fought.
#pragma once
#include "engine/ui/ui.hpp"
#include "game/ui/hud.hpp"

struct SpaceHud : Hud {
  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  void toast(const std::string &text, bool title, Color tint) override;
  void set_prompt(const std::string &text) override;
  void set_banner(const std::string &text); // "" ends it
  void announce(const std::string &text) override;

private:
  UiRoot *_ui = nullptr;
  Control *_prompt = nullptr, *_banner = nullptr, *_card = nullptr;
  std::string _prompt_text, _banner_text;
  Anim _card_fades;
  void draw_gauges(Draw &d);
};
SpaceHud *space_hud(); // none elsewhere
