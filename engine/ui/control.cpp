/*
 * Builds and takes apart the tree of interface controls, and answers questions by walking up it. A
 * control belongs to its parent, takes its `_ui` from there and marks the layout as stale when it
 * comes or goes. Freeing ends the handles to a whole subtree at once, while the memory goes later.
 * Place, visibility and look are worked out from the parents at each call.
 */
#include "engine/ui/ui.hpp"

Control::Control(Kind kind) : kind(kind) {
  switch (kind) {
  case BUTTON: align = Ink::CENTRE; [[fallthrough]];
  case CHECK:
  case SLIDER:
  case FIELD:
    focusable = true;
    mouse = STOP;
    break;
  case COLOUR: mouse = STOP; break;
  case SCROLL: margin = 6; break; // so that nothing cuts the focus frame off
  default: break;
  }
  toggles = kind == CHECK;
  if (kind == SLIDER) least = {240, 28};
  if (kind == FIELD) least = {200, 0};
}
Control::~Control() = default;

Control &Control::add(Kind kind) {
  Control &c = *_children.emplace_back(std::make_unique<Control>(kind));
  c._parent = this;
  c._ui = _ui;
  _ui->_stale = true;
  // A child of a freed parent is freed from the start, or a Ref to it would pass for live.
  if (freed()) c.mark_freed();
  return c;
}
Control &Control::add(Kind kind, const std::function<void(Control &)> &fields) {
  Control &c = add(kind);
  fields(c);
  return c;
}
Control &Control::add(Kind kind, std::string text, std::function<void()> press) {
  Control &c = add(kind);
  c.text = std::move(text);
  c.press = std::move(press);
  if (c.press) c.focusable = true;
  return c;
}

void Control::mark_freed() {
  _life->alive = false;
  for (auto &c : _children) c->mark_freed();
}

void Control::free() {
  if (freed() || !_parent) return;
  mark_freed();
  auto &all = _parent->_children;
  auto me = std::find_if(all.begin(), all.end(), [this](auto &c) { return c.get() == this; });
  auto &gone = _ui->_gone;
  // The control may be freeing itself from its own callback, so it is only parked in `_gone` until
  // the deferred call destroys it. One call serves the batch: of three controls freed in one
  // press, only the first finds the list empty.
  if (gone.empty()) later(*_ui, [&gone] { gone.clear(); });
  gone.push_back(std::move(*me));
  all.erase(me);
  _ui->_stale = true;
}
void Control::clear() {
  while (!_children.empty()) _children.back()->free();
}

// The child must already be one of these. The index counts without it: in A B C, placing A at 1
// gives B A C.
void Control::place_child(Control &child, int index) {
  auto me = std::find_if(_children.begin(), _children.end(), [&](auto &c) { return c.get() == &child; });
  auto c = std::move(*me);
  _children.erase(me);
  _children.insert(_children.begin() + clamp(index, 0, int(_children.size())), std::move(c));
}

// A freed `_ui` counts as a pause, so timers and animations of its controls stand still unless
// they are `always`.
bool Control::halted() const { return _ui->freed() || _ui->halted(); }
bool Control::shown_now() const {
  for (const Control *c = this; c; c = c->_parent)
    if (!c->visible) return false;
  return !freed();
}
bool Control::inside(const Control &other) const {
  for (const Control *c = this; c; c = c->_parent)
    if (c == &other) return true;
  return false;
}
// Each rect lies relative to its parent: a child at {10, 5} in a root at {100, 50} without shifts
// is at {110, 55} before `_ui` places it.
Rect Control::in_view() const {
  Vec2 at;
  for (const Control *c = this; c; c = c->_parent) at += c->rect.at() + c->shift;
  return {_ui->to_world(at), rect.size() * _ui->world_scale()};
}
// The nearest theme counts as a whole; what it leaves unset is not looked up further out.
const Theme &Control::look() const {
  for (const Control *c = this; c; c = c->_parent)
    if (c->theme) return *c->theme;
  return plain_theme;
}

static Box face(Color fill, Color edge, Margins inner = {14, 6}, Margins beyond = {}, double width = 2) {
  return std::make_shared<BoxFrame>(BoxFrame{{}, inner, beyond, fill, edge, width});
}
const Theme plain_theme = [] {
  Theme t;
  t.text = t.button_text = t.tip_text = "#dbe6f5";
  t.button_text_disabled = "#757a8c";
  t.line_gap = 4;
  t.button = face("#10141f", "#4a5675");
  t.button_hover = face("#1b2233", "#93a4cc");
  t.button_pressed = face("#2b3a5c", "#93a4cc");
  t.button_disabled = face("#0c0f17", "#2a3042");
  t.button_focus = t.field_focus = face({0, 0, 0, 0}, "#ffffff", 0, 4);
  t.panel = face({"#0a0d15", .94}, "#4a5675", {24, 20});
  t.tip = face("#0a0d15", "#4a5675", {10, 8});
  t.field = face("#05070c", "#4a5675");
  t.slider = face("#05070c", "#4a5675", {0, 6});
  t.slider_fill = face("#6f86bd", "#4a5675");
  t.slider_fill_lit = face("#a9bdee", "#4a5675");
  t.bar = face({"#05070c", .6}, {0, 0, 0, 0});
  t.grabber = face("#4a5675", {0, 0, 0, 0});
  t.grabber_hover = face("#6f86bd", {0, 0, 0, 0});
  t.grabber_pressed = face("#a9bdee", {0, 0, 0, 0});
  return t;
}();
