// Whoever shows messages: the HUD on foot and the one in space. Without either nothing shows, and that is no error.
#pragma once
#include "engine/core/core.hpp"
#include "engine/render/image.hpp"

struct Hud : Node {
  virtual void toast(const std::string &text, bool title, Color tint) = 0;
  virtual void announce(const std::string &) {} // a banner, in space
  virtual void clear_toast() {}
  virtual void set_prompt(const std::string &) {}
  virtual void hush_prompt(double) {}
  // On foot. The face is 20 x 20 and gets a frame; no text hides both.
  virtual void show_log(const std::string & /*text*/, const Texture & /*face*/) {}
  virtual void hide_info(bool /*now*/, double /*hush*/) {}
  std::string level_name; // on foot: the room's display name
};
inline Group<Hud> hud{"hud"};

constexpr Color TOAST_GOLD = "#f0d48a";
// News. Held back while scenes change, so that the next one shows it.
void toast(const std::string &text, bool title = false, Color tint = TOAST_GOLD);
void toast_later(const std::string &text, double secs = 1.4);
void hint(const char *flag, const std::string &text); // once in a game
