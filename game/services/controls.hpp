// What to press, told for the device in use. Texts name actions in braces: "Press {jump}" is "Press Space" or "Press
// A".
#pragma once
#include "engine/core/core.hpp"
#include "engine/render/image.hpp"
struct Control;

namespace Controls {
bool pad();              // the player's last press was on one
inline Signal<> changed; // the device: prompts show its buttons from now on
void device_switched();

std::string name_of(const std::string &action, bool on_pad = pad());
std::string text(const std::string &line, bool on_pad = pad()); // with the names in place of what stands in braces
std::string pick(const std::string &keyboard, const std::string &controller);
// Sets the control's text now and whenever the device changes.
void bind(Control &control, const std::string &keyboard, const std::string &controller);
void bind(Control &control, const std::string &line); // the same on both

constexpr int ART = 2; // pictures of buttons are shown so many times larger than they are painted
Texture glyph(const std::string &button, bool on_pad = pad()); // by what name_of says: "Space", "LT"
// Fills a control of the kind RUNS, with pictures in place of the names. Answers what text() does.
std::string render(Control &runs, const std::string &line, bool centre = true, Color tint = {});
} // namespace Controls
