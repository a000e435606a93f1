// What layout and drawing both know of a control. Nobody else needs this.
#pragma once
#include "engine/ui/ui.hpp"

struct RunLines {        // a RUNS control's text, broken into lines
  std::vector<Run> runs; // what it was made from
  Ink ink;
  Vec2 size;
  struct Piece {
    size_t run;
    std::string text; // none: its picture
    Rect at;
  };
  std::vector<Piece> pieces;
};
std::shared_ptr<const RunLines> break_runs(const Control &c, const Ink &ink);

const Box &resting_frame(const Control &c, const Theme &t);
Margins padding(const Control &c, const Theme &t); // from its edge to its content
Ink ink_of(const Control &c, const Theme &t);      // its size and lines, without a colour
bool has_text(const Control &c);
Vec2 icon_size(const Control &c, const Theme &t);
double icon_room(const Control &c, const Theme &t); // with the gap to its text
std::string_view text_of(const Control &c);

struct Span {
  double at, size;
};
Span seat(double at, double room, double need, Fit fit); // where something stands in its room

int caret_at(const Control &field, double x);
Rect bar_of(const Control &scroll), grabber_of(const Control &scroll); // the bar at its side, none when all shows
