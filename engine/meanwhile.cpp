// Stand-ins until drawing and the interface are there; theirs win over these.
#include "engine/render/draw.hpp"
#define UNTIL_THEN __attribute__((weak))
// False lets an event go on to the nodes' input and the actions.
UNTIL_THEN bool ui_event(const Event &) { return false; }
UNTIL_THEN Vec2 to_world(Vec2 view) { return view; }
// With window and view pixels alike, fit_cursor finds a scale of 1.
UNTIL_THEN Vec2 screen::from_window(Vec2 p) { return p; }
UNTIL_THEN Image Image::enlarge(int) const { return *this; }
#include "engine/core/files.hpp"
#include "engine/ui/ui.hpp"
UNTIL_THEN UiRoot *ui_under_keys() { return nullptr; }
UNTIL_THEN std::string screen::open(const char *, bool) { return "There is no display yet."; }
UNTIL_THEN void screen::close() {}
UNTIL_THEN void screen::draw() {}
UNTIL_THEN Image screen::picture() { return {}; }
// The list is static because callers get a reference, which must outlive the call.
UNTIL_THEN const std::vector<Drawn> &screen::drawn() {
  static std::vector<Drawn> none;
  return none;
}
UNTIL_THEN bool screen::keeps_drawn = false;
UNTIL_THEN void *screen::window() { return nullptr; }
UNTIL_THEN std::string write_png(const Image &) { return ""; }
