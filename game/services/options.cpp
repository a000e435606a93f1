/*
 * Keeps the settings in one dictionary, laid over the defaults from a file, and hands them on to
 * sound, screen, console and level. `start` comes first: it loads, applies and begins to watch the
 * input, which tells whether keyboard or pad was used last. After that `set_value` applies a
 * change, saves everything and then tells the listeners.
 */
#include "game/services/options.hpp"
#include "engine/audio/audio.hpp"
#include "engine/core/files.hpp"
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include "game/services/audio.hpp"
#include "game/services/console.hpp"
#include "game/services/controls.hpp"
#include "game/services/record.hpp"
#include "game/side/room/level.hpp"

namespace Options {
bool using_joypad = false;

namespace {
constexpr const char *PATH = "settings.cfg", *SECTION = "[settings]";
const Value DEFAULTS = Value::dict({
  {"master", 1.0}, // volumes, 0 to 1
  {"music", 1.0},
  {"sfx", 1.0},
  {"fullscreen", false},
  {"show_fps", false},
  {"wide_view", false}, // on foot
  {"difficulty", "easy"},
  {"particles", "high"}, // "low" or "off"
  {"screen_shake", true},
  {"screen_fx", true},
  {"damage_numbers", true},
  {"enemy_bars", true},
  {"bright_flashes", true},
});
Value values = DEFAULTS;

// A line a setting: key=value. Whatever is missing, unknown or of another kind leaves the default.
void load() {
  values = DEFAULTS;
  std::string section;
  for (const std::string &line : split(user::read(PATH).value_or(""), "\n")) {
    size_t equals = line.find('=');
    if (begins(line, "[")) section = trim(line);
    // Lines of other sections are passed over, as is anything before the first heading.
    if (section != SECTION || equals == std::string::npos) continue;
    std::string key = trim(line.substr(0, equals));
    Value v = parse(line.substr(equals + 1) + "\n");
    if (v.is_number()) v = v(1.); // somebody may have written 1 for 1.0
    // An unknown key has no default, so its kind can't match and it is dropped.
    if (v && v.kind() == DEFAULTS[key].kind()) values.set(key, v);
  }
}
void save() { // what can't be written holds until the end of the program
  std::string text = SECTION + std::string("\n");
  for (auto &[key, value] : values.items()) text += key + "=" + write(value);
  user::write(PATH, text);
}

void apply() {
  auto bus = [](const char *name, const char *key, double base) {
    double level = clamp(values(key, 1.), 0, 1);
    audio::mute(name, level <= .001);
    // Loudness in decibels: 1 leaves the base as it is, .5 takes off about 6. The floor of .001
    // keeps the logarithm of 0 out, and at that level the bus is muted anyway.
    audio::volume(name, base + 20 * std::log10(max(level, .001)));
  };
  bus("Master", "master", 0);
  bus("Music", "music", Audio::MUSIC_VOLUME_DB);
  bus("SFX", "sfx", Audio::SFX_VOLUME_DB);
  screen::fullscreen(values("fullscreen", false));
  Console::show_fps = values("show_fps", false);
  side_level.call(&Level::apply_zoom);
}

void use_pad(bool yes) {
  // Input comes in all the time, so only a real change of device is passed on.
  if (std::exchange(using_joypad, yes) != yes) Controls::device_switched();
}
void watch(const Event &e) {
  switch (e.kind) {
  case Event::KEY:
  case Event::MOUSE:
    // Only a press counts: letting go of a key after reaching for the pad doesn't switch back.
    if (e.down) use_pad(false);
    break;
  case Event::BUTTON:
    if (e.down) use_pad(true);
    break;
  case Event::AXIS:
    // A stick must go past half its way, so a slight drift doesn't take over from the keyboard.
    if (abs(e.value) > .5) use_pad(true);
    break;
  case Event::DEVICE: // a pad came or went
    // When one of two pads goes, nothing changes; when the last goes, the keyboard takes over.
    if (e.down || !input::pads()) use_pad(e.down);
    break;
  default: break;
  }
}
} // namespace

Value get_value(std::string_view key) { return values[key]; }
void set_value(const std::string &key, Value value) {
  values.set(key, std::move(value));
  apply();
  save();
  changed();
}

void start() {
  load();
  GameState::difficulty = values("difficulty", "");
  // Set directly, not by `use_pad`: the device found at the start is no switch.
  using_joypad = input::pads() > 0;
  input::sees = watch;
  apply();
}
} // namespace Options
