// The look of all windows and their pages: colours by what they mean, frames, headings.
#pragma once
#include "engine/ui/ui.hpp"

// A text's colour tells what it means.
constexpr Color GOLD = "#e8c46a", GLEAM = "#fff4d6", GLOW = "#7fe8ff";     // headings and money; names; the focus
constexpr Color TEXT{.86, .9, .96}, MILD{.78, .82, .9}, DIM{.6, .64, .74}; // ordinary; explanations; hints and notes
constexpr Color GOOD = "#7fe09a", BAD = "#ff8a7a", STAT = "#9fd8ff"; // helps or is done; refuses or lacks; numbers
constexpr int FONT_SIZE = 20, BIG = 30;

namespace UI_THEME {
constexpr int ART = 2; // screen pixels for each one painted

// Frames by kind: button button_hover button_pressed button_disabled card tip row row_hot row_on chip window inset focus.
// Each is made once and shared.
Box box(const std::string &kind);

const Theme &make();                              // the shared theme: for the control that holds a window
Texture heading_texture(const std::string &text); // large gold letters
Control &heading(Control &in, const std::string &text);
Control &label(Control &in, const std::string &text, Color color = TEXT, int size = FONT_SIZE);
Control &divider(Control &in);
void scroll_fades(Control &list, Color fill = {.037, .046, .085}); // soft edges where more lies beyond

Control *first_focusable(Control &in);
} // namespace UI_THEME
