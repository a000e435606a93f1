// The two cards of a boss's fight. They go by the real clock: neither a pause nor slow motion holds them.
#pragma once
#include "engine/core/core.hpp"

// "Name" or "Name, the epithet". Bosses that show themselves together share one card.
struct BossIntro : Node {
  std::string title, epithet;
  Color color;
  double start = 0;
  uint64_t scene = 0; // by its id: the next one may lie where it lay
  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;
};
BossIntro &boss_intro(const std::string &name, Color c);

// Slows the game for its first second.
struct BossDeath : Node {
  std::string title, line; // the last words; `quoted` if they are speech
  Color color;
  bool quoted = true;
  double start = 0;
  uint64_t scene = 0;
  void flash(double strength = 1);
  void restore_time(); // at once: the boss itself has gone
  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  void leave() override { restore_time(); }

private:
  bool _slowed = false;
  double _flash = 0, _last = 0;
};
inline Group<BossDeath> death_cards{"boss_death"};
BossDeath &boss_death(const std::string &title, const std::string &last_words, Color c, bool speech = true);
