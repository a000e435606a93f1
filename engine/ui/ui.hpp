// The interface kit: controls in a tree of their own under a UiRoot, laid out at once and drawn each frame. All fields
// are plain and may change at any time.
//   Control &window = ui.root.add(Control::MIDDLE).add(Control::PANEL), &row = window.add(Control::ROW);
//   row.add(Control::LABEL, "Hull");
//   Control &b = row.add(Control::BUTTON, "Repair", [=] { ... });
//   b.disabled = hull == full, b.tip = "Nothing to mend.";
//   ui.grab(&b);
#pragma once
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include <array>

struct Margins {
  double left = 0, top = 0, right = 0, bottom = 0;
  constexpr Margins() = default;
  template <Number A> constexpr Margins(A all) : left(all), top(all), right(all), bottom(all) {}
  template <Number A, Number B>
  constexpr Margins(A across, B down) : left(across), top(down), right(across), bottom(down) {}
  template <Number A, Number B, Number C, Number D>
  constexpr Margins(A l, B t, C r, D b) : left(l), top(t), right(r), bottom(b) {}
  constexpr double across() const { return left + right; }
  constexpr double down() const { return top + bottom; }
  constexpr Margins operator+(Margins o) const {
    return {left + o.left, top + o.top, right + o.right, bottom + o.bottom};
  }
};

struct BoxFrame { // a frame with room for what it holds; shared, never changed after building
  Frame frame = {};
  Margins inner = {};     // from its edge to its content
  Margins beyond = {};    // how far it is drawn outside the control
  Color fill{0, 0, 0, 0}; // a plain face, where there is no picture
  Color edge{0, 0, 0, 0};
  double edge_width = 0;
};
using Box = std::shared_ptr<const BoxFrame>;

// What a theme leaves out is not drawn, but a slider and a toggle always show.
struct Theme {
  int size = 20;
  Color text, text_shadow{0, 0, 0, 0}, text_outline{0, 0, 0, 0};
  Vec2 shadow_at{2, 2};
  int outline = 0, line_gap = 0;
  Box button, button_hover, button_pressed, button_disabled;
  Box button_focus; // drawn last, over the control that has the focus
  Box button_lit;   // its face while it has the focus, if that changes
  Color button_text, button_text_hover, button_text_focus, button_text_pressed, button_text_disabled{.6, .6, .6};
  Color button_shadow{0, 0, 0, 0};
  double disabled_icon = .35; // its opacity
  double icon_gap = 10;       // of buttons
  Box panel, tip, field, field_focus;
  Color tip_text;
  Texture check_on, check_off;
  Box slider, slider_fill, slider_fill_lit; // the trough is as high as its inner margins
  Texture knob, knob_lit;
  Box bar, grabber, grabber_hover, grabber_pressed; // scroll bar
  double bar_width = 12;
};
extern const Theme plain_theme; // where nobody sets one

// What one control has of its own, before its theme's. Anything may have a frame: LABELs with one are chips, ROWs
// cards.
struct Style {
  Box frame; // of a button, at rest
  Box hot;   // while the mouse or the focus is inside it, for all but buttons
  std::optional<Color> text;
  std::optional<int> size, outline, line_gap;
  std::optional<Color> shadow, outline_color;
  bool mono = false;
};

struct Run { // a piece of coloured text or an inline picture; a line break is a text of "\n"
  std::string text = {};
  Color color = {};
  Texture pic = {};
  Vec2 size = {}; // how large the picture is drawn; its own size otherwise
  bool operator==(const Run &) const = default;
};

enum Fit : uint8_t { FILL, BEGIN, CENTRE, END };

// Where a control stands that nobody lines up: parts of the parent's size, then pixels. At a point it keeps its own
// size, and the same part of it stands there: at the right edge its right edge, in the middle its middle.
struct Anchor {
  double left = 0, top = 0, right = 0, bottom = 0;
  Margins offset;
  static Anchor full(Margins in = {}) { return {0, 0, 1, 1, {in.left, in.top, -in.right, -in.bottom}}; }
  static Anchor point(double x, double y, Vec2 by = {}) { return {x, y, x, y, {by.x, by.y, by.x, by.y}}; }
};

struct UiRoot;
struct Control : Owner {
  // Those from SCROLL on line up their children: FLOW breaks like a text; SCROLL, MARGIN and PANEL are columns that a
  // lone child fills; MIDDLE is one as large as its content, in the middle of its place. Whoever has an `anchor` stays
  // out of the line. Elsewhere children stand where their anchor or their rect says.
  enum Kind : uint8_t {
    CANVAS,
    COLOUR,
    PICTURE,
    LABEL,
    RUNS,
    BUTTON,
    CHECK,
    SLIDER,
    FIELD,
    SCROLL,
    COLUMN,
    ROW,
    GRID,
    FLOW,
    MIDDLE,
    MARGIN,
    PANEL
  } kind = CANVAS;

  // Its place
  Rect rect;                      // after layout, in the parent's pixels
  Vec2 shift;                     // drawn so far from there: for what slides in
  Vec2 least;                     // never smaller
  Fit across = FILL, down = FILL; // in a high row only boxes fill it; buttons, texts and pictures keep their height
  // Takes an equal share of what is left over, whatever its text. Lists, texts that wrap or may be cut, and what holds
  // them, do so by themselves unless they have a `least`.
  bool grow_across = false, grow_down = false;
  std::optional<Anchor> anchor;
  Margins margin;               // round the children that it lines up
  double gap = 4, gap_down = 4; // between them, gap_down between the rows of GRID and FLOW; of a LABEL, after its icon
  int columns = 1;              // of a GRID

  // What it shows
  bool visible = true;
  bool clips = false;                                        // nothing that it or its children draw leaves its rect
  float alpha = 1;                                           // passes down
  Color color;                                               // of a COLOUR, and over a PICTURE or icon
  std::string text;                                          // a CHECK without one says "On" or "Off"
  enum Cut : uint8_t { WRAP, CUT, DOTS, WHOLE } cut = WHOLE; // where it is too long; all but WHOLE ask for no room
  Ink::Align align = Ink::LEFT;
  Fit text_down = CENTRE;
  int shown = -1;        // only the first n characters
  std::vector<Run> runs; // of RUNS: no markup, "[" is only a bracket
  Texture icon;          // of a PICTURE, or left of a text
  Vec2 icon_size;        // how large it is drawn; its own size otherwise
  enum PictureMode : uint8_t { OWN_SIZE, CENTRED, FITTED } picture = CENTRED;
  const Theme *theme = nullptr; // for it and all inside it
  Style own;
  std::function<void(Draw &, Control &)> draw, over; // in its own pixels: under its text, over its children

  // What the player does with it
  bool focusable = false, disabled = false;
  bool on = false, toggles = false; // pressed in; a press turns it
  // PASS notices the mouse and lets it on to what lies below. The wheel always finds the list that a control lies in.
  enum Mouse : uint8_t { STOP, PASS, IGNORE } mouse = PASS;
  bool hovered = false, held = false; // the mouse is on it or on something inside it; holds it down
  std::string tip, tag;
  std::function<void()> press; // anything that has one is a button, however it looks
  std::function<void()> focused, unfocused, hover, unhover, resized;
  std::function<void(double)> changed; // the player moved a SLIDER or SCROLL, or turned a CHECK to 0 or 1

  // Of a SLIDER its value; of a SCROLL how many pixels down it is, with the height of its content and of what shows.
  double value = 0, lowest = 0, highest = 100, notch = 5;
  double range = 0, page = 0;
  // A SCROLL asks for its content's height. Where there is less room it gives way, down to its `least`.
  bool as_content = false;
  bool follows_focus = true; // a SCROLL moves to show it
  bool follows_end = false;  // a SCROLL at its end stays there while its content grows: logs

  // Of a FIELD
  int most = 24;                                    // characters
  int caret = 1 << 30;                              // before this one; past the last is at the end
  std::string hint;                                 // while it is empty
  std::function<void(const std::string &)> entered; // Enter

  Control(Kind kind = CANVAS);
  ~Control() override;
  Control &add(Kind kind);
  Control &add(Kind kind, const std::function<void(Control &)> &fields);
  Control &add(Kind kind, std::string text, std::function<void()> press = {});
  void free();  // at the end of the step or frame, so a button's own press may call it
  void clear(); // frees all children
  bool halted() const override;
  bool shown_now() const;                  // it and all above it are visible
  bool inside(const Control &other) const; // or the same
  Rect in_view() const;                    // its place in the view
  Control *parent() const { return _parent; }
  const std::vector<std::unique_ptr<Control>> &children() const { return _children; }
  void place_child(Control &child, int index);
  UiRoot *ui() const { return _ui; }
  const Theme &look() const; // its theme, or the nearest above

  struct Laid {                  // what layout found out
    Vec2 text;                   // how large its text is
    double whole = 0, tight = 0; // how wide it has to be with its texts whole, and without those that give way
    double tall = 0, low = 0;    // how high at its present width, and without what its lists can give up
    bool grows_across = false, grows_down = false;
    Vec2 given, size;                             // what rect asked for, and what it got
    std::shared_ptr<const struct RunLines> lines; // of RUNS
  } laid;

private:
  friend struct UiRoot;
  Control *_parent = nullptr;
  UiRoot *_ui = nullptr;
  std::vector<std::unique_ptr<Control>> _children;
  void mark_freed();
};

// Every focus gained and every press, for sounds: the text is as it was before the press did anything.
struct UiHooks {
  std::function<void(const Control &)> focused, pressed;
};
inline UiHooks ui_hooks;

// Keys and pads act by the actions ui_accept, ui_left, ui_right, ui_up and ui_down, on the press; a direction that is
// held goes on after a moment. ui_cancel is for windows. All have the usual keys, unless somebody added them before.
struct UiRoot : Node {
  Control root; // as large as the view
  UiRoot();
  ~UiRoot() override;
  void layout(); // at once: sizes may be read after it. Drawing does it, too
  // What cannot have the focus leaves it where it is; none takes it away. Lists follow it, unless they shouldn't.
  void grab(Control *c, bool follow = true);
  Control *focus() const; // nobody while it is hidden or gone; who is disabled keeps it until it moves on
  std::vector<Control *> focusables(Control &in); // depth first, without what is hidden or disabled
  Control *next(Control &from, Vec2 way);         // the nearest that way, within this root
  void draw(Draw &d) override;
  bool event(const Event &e); // keys, pad and mouse; true = consumed

private:
  friend struct Control;
  friend bool ui_event(const Event &e);
  bool _stale = true;                          // something came or went since the last layout
  std::vector<std::unique_ptr<Control>> _gone; // kept alive until the flush

  Ref<Control> _focus;
  bool _follow = false; // the next layout has lists show it
  Timer _going;         // while a direction is held
  void show_focus();
  bool go(Vec2 way);
  void go_on(Vec2 way, int code, double wait);
  void press(Control &c);

  std::vector<Ref<Control>> _under; // the mouse, topmost first
  Ref<Control> _held;
  double _grip = 0; // where it holds a scroll bar
  bool mouse(const Event &e);
  void notice(const std::vector<Control *> &under, Vec2 at);
  void drag(Control &c, Vec2 at);

  Ref<Control> _tip;
  double _tip_from = 0; // when it shows
  Rect _tip_by;         // the mouse, or the control that has the focus
  void tip(Control *c, Rect by);
  void paint_tip(Draw &d);
};
UiRoot *ui_under_keys();       // the topmost root on show with anything to focus: keys go to it alone
bool ui_event(const Event &e); // to the roots, higher planes first; true = consumed
