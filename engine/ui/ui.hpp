// The interface kit: controls in a tree of their own under a UiRoot, laid out at once, drawn each frame.
//   Control &row = page.add(Control::ROW);   row.gap = 8;
//   Control &b = row.add(Control::BUTTON);   b.text = "Repair";   b.press = [...] { ... };
#pragma once
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include <array>

struct Margins {
  double left = 0, top = 0, right = 0, bottom = 0;
  constexpr Margins() = default;
  template <Number A> constexpr Margins(A all) : left(all), top(all), right(all), bottom(all) {}
  template <Number A, Number B> constexpr Margins(A across, B down) : left(across), top(down), right(across), bottom(down) {}
  template <Number A, Number B, Number C, Number D>
  constexpr Margins(A l, B t, C r, D b) : left(l), top(t), right(r), bottom(b) {}
};

struct BoxFrame { // a frame with room for what it holds; shared, never changed after building
  Frame frame;
  Margins inner;    // from its edge to its content
  Margins beyond;   // how far it is drawn outside the control
  Color fill{0, 0, 0, 0}; // a plain face, where there is no picture
  Color edge{0, 0, 0, 0};
  double edge_width = 0;
};
using Box = std::shared_ptr<const BoxFrame>;

struct Theme {
  int size = 20;
  Color text, text_shadow{0, 0, 0, 0}, text_outline{0, 0, 0, 0};
  Vec2 shadow_at{2, 2};
  int outline = 0, line_gap = 0;
  Box button, button_hover, button_pressed, button_disabled, button_focus;
  Color button_text, button_text_hover, button_text_focus, button_text_pressed, button_text_disabled{.6, .6, .6};
  Color button_shadow{0, 0, 0, 0};
  double disabled_icon = .35; // its opacity
  double icon_gap = 10;
  Box panel, tip, field, field_focus;
  Color tip_text;
  Texture check_on, check_off;
  Box slider, slider_fill, slider_fill_lit;
  Texture knob, knob_lit;
  Box bar, grabber, grabber_hover, grabber_pressed; // scroll bar
  double bar_width = 12;
};

// What one control has of its own, before its theme's.
struct Style {
  Box frame;                      // in its resting state; of a panel, its only one
  std::optional<Color> text;      // its colour
  std::optional<int> size, outline, line_gap;
  std::optional<Color> shadow, outline_color;
};

struct Run { // a piece of coloured text or an inline picture; a line break is a text of "\n"
  std::string text = {};
  Color color = {};
  Texture pic = {};
  Vec2 size = {}; // how large the picture is drawn; its own size otherwise
};

enum Fit : uint8_t { FILL, BEGIN, CENTRE, END };

struct Anchor { // where a child of a canvas stands: parts of the parent's size, then pixels
  double left = 0, top = 0, right = 0, bottom = 0;
  Margins offset;
  static Anchor full() { return {0, 0, 1, 1, {}}; }
};

struct UiRoot;
struct Control : Owner {
  enum Kind : uint8_t {
    CANVAS, COLOUR, PICTURE, LABEL, RUNS, BUTTON, CHECK, SLIDER, FIELD, SCROLL, COLUMN, ROW, GRID, FLOW, MIDDLE, MARGIN, PANEL
  } kind = CANVAS;
  enum Mouse : uint8_t { STOP, PASS, IGNORE } mouse = PASS; // PASS notices it and lets it on to what lies below
  enum Cut : uint8_t { WRAP, CUT, DOTS, WHOLE } cut = WHOLE; // a text too long for its place
  enum PictureMode : uint8_t { OWN_SIZE, CENTRED, FITTED } picture = CENTRED;

  Rect rect;   // after layout, in the parent's pixels
  Vec2 least;  // never smaller
  Fit across = FILL, down = FILL;
  bool grow_across = false, grow_down = false; // takes an equal share of what is left over, whatever its text
  std::optional<Anchor> anchor;                // on a canvas or the root; without one it stands at rect's corner
  Margins margin;                              // of a MARGIN box
  double gap = 4, gap_down = 4;                // between children; gap_down between the rows of GRID and FLOW
  int columns = 1;                             // of a GRID
  bool visible = true, disabled = false, focusable = false, on = false, toggles = false;
  bool clips = false;
  bool follows_focus = true; // a SCROLL moves to show it
  float alpha = 1;           // passes down
  Color color;               // of a COLOUR or PICTURE
  std::string text, tip, tag;
  std::vector<Run> runs;     // of RUNS: no markup, "[" is only a bracket
  Texture icon;
  Vec2 icon_size;            // how large the icon is drawn; its own size otherwise
  Ink::Align align = Ink::LEFT;
  Fit text_down = CENTRE;
  int shown = -1;            // only the first n characters
  double value = 0, lowest = 0, highest = 100, notch = 5; // of a SLIDER; of a SCROLL, how far down, in whole pixels
  double range = 0, page = 0;                             // of a SCROLL after layout: its content and what shows of it
  int most = 24;                                          // characters of a FIELD
  std::string hint;                                       // shown in an empty FIELD
  const Theme *theme = nullptr;                           // for it and all inside it
  Style own;

  std::function<void()> press, focused, unfocused, hover, unhover, resized;
  std::function<void(double)> changed;             // a SLIDER's or SCROLL's value, a CHECK's 0 or 1
  std::function<void(const std::string &)> entered; // Enter in a FIELD
  std::function<void(Draw &, Control &)> draw;     // its own picture, in its own pixels

  Control(Kind kind = CANVAS);
  ~Control() override;
  Control &add(Kind kind);
  Control &add(Kind kind, const std::function<void(Control &)> &fields);
  void free();  // at the end of the step or frame, so a button's own press may call it
  void clear(); // frees all children
  bool halted() const override;
  bool shown_now() const; // it and all above it are visible
  bool has_focus() const;
  Rect in_view() const; // its place in the view
  Control *parent() const { return _parent; }
  const std::vector<std::unique_ptr<Control>> &children() const { return _children; }
  void place_child(Control &child, int index);
  UiRoot *ui() const;
  const Theme &look() const; // its theme, or the nearest above

private:
  friend struct UiRoot;
  friend struct UiLayout;
  Control *_parent = nullptr;
  UiRoot *_ui = nullptr;
  std::vector<std::unique_ptr<Control>> _children;
  Vec2 _wants; // the least size that its content needs, of the last layout
  bool _hovered = false, _held = false;
  size_t _caret = 0;
};

// Every press and focus of any button, for sounds: the text is as it was before the press did anything.
struct UiHooks {
  std::function<void(const Control &)> focused, pressed;
};
inline UiHooks ui_hooks;

struct UiRoot : Node {
  Control root; // as large as the view
  UiRoot();
  ~UiRoot() override;
  void layout(); // at once: sizes may be read after it
  void grab(Control *c);
  Control *focus() const { return _focus.get(); }
  std::vector<Control *> focusables(Control &in); // depth first, without what is hidden or disabled
  Control *next(Control &from, Vec2 way);         // the nearest that way, within this root
  void frame(double dt) override;
  void draw(Draw &d) override;
  void leave() override;
  bool event(const Event &e); // keys, pad and mouse; true = consumed

private:
  friend struct Control;
  Ref<Control> _focus, _hover, _held;
  std::vector<std::unique_ptr<Control>> _gone; // kept alive until the flush
  double _hovering = 0;
};
UiRoot *ui_under_keys(); // the topmost root that has a focused control
