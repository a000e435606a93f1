// Stand-ins until drawing and the interface are there; theirs win over these.
#include "engine/render/draw.hpp"
#define UNTIL_THEN __attribute__((weak))
UNTIL_THEN bool ui_event(const Event &) { return false; }
UNTIL_THEN Vec2 to_world(Vec2 view) { return view; }
UNTIL_THEN Vec2 screen::from_window(Vec2 p) { return p; }
UNTIL_THEN Image Image::enlarge(int) const { return *this; }
