// Whoever shows messages: the HUD on foot and the one in space. Without either nothing shows, and that is no error.
#pragma once
#include "engine/render/image.hpp"
#include "game/services/news.hpp"

struct Speaker { // a face of 20 x 20 in its frame, and the same with its eyes shut, if it blinks
  Texture face, shut;
  bool named = true; // "Tahm: Sit down."; what is written may begin so, too
  Speaker(Texture face = {}, Texture shut = {}) : face(std::move(face)), shut(std::move(shut)) {}
};

struct Hud : Node {
  Hud(); // it hears the news from now on
  virtual void toast(const std::string &text, bool title, Color tint) = 0;
  virtual void announce(const std::string &) {} // a banner, in space
  virtual void clear_toast() {}
  virtual void set_prompt(const std::string &) {}
  virtual void hush_prompt(double) {}
  virtual std::string told() const { return "none"; } // all of it in words, for scripts
  virtual bool covers(Rect) const { return false; }   // with words or a bar, there in the view

  // On foot
  std::string level_name; // the room's display name
  virtual void set_health(int /*health*/, int /*most*/) {}
  virtual void hide_info(bool /*now*/, double /*hush*/) {}
  // Speech and writing; it stays until other text comes, and no text hides it. "Name: words" shows the name in gold.
  virtual void show_log(const std::string & /*text*/, const Speaker & = {}) {}
  std::string _log_raw; // what stands there now
  // The one bar of whoever is fought, also a countdown. No name hides it. "Name, its traits" goes on as Name's.
  virtual void set_boss(const std::string & /*name*/, double /*hp*/, double /*max_hp*/) {}
  std::string _boss_name;                                                                 // whose it is now
  virtual void set_boss_tint(Color) {}                                                    // after set_boss
  virtual void set_boss_poise(double /*part*/, bool /*staggered*/) {}                     // 0 to 1
  virtual void boss_result(const std::string & /*head*/, const std::string & /*line*/) {} // once it is down
};
inline Group<Hud> hud{"hud"};
// Who has said or shown this takes it away again, unless something else stands there by now.
inline void unsay(const std::string &text) {
  for (Hud *h : hud)
    if (h->_log_raw == text) h->show_log("");
}

inline Hud::Hud() {
  hud.join(*this);
  news.on(*this, [this](const std::string &text, bool title, Color tint) { toast(text, title, tint); });
}
