#include "game/services/options.hpp"

namespace Options {
static Value &values() {
  static Value all = Value::dict({{"master", 1.0}, {"music", 1.0}, {"sfx", 1.0}, {"fullscreen", false},
    {"show_fps", false}, {"wide_view", false}, {"difficulty", "easy"}, {"particles", "high"}, {"screen_shake", true},
    {"screen_fx", true}, {"damage_numbers", true}, {"enemy_bars", true}, {"bright_flashes", true}});
  return all;
}
Value get_value(std::string_view key) { return values()[key]; }
void set_value(std::string_view key, Value v) { values().set(key, std::move(v)); }
} // namespace Options
