/*
 * Paints the window frames, switches, sliders and headings in code, pixel by pixel, and gives them
 * out ready to draw. Small painters each return a Canvas, which then goes one of two ways: nine()
 * wraps it as a frame whose corners keep their size, or enlarged() blows it up into a plain
 * texture. box() keeps one shared frame for each kind, and make() gathers frames and textures into
 * a theme that is built on the first call. The functions after that add finished controls to a
 * parent or change one that is given. At the end a contact sheet draws most of it side by side,
 * for looking at.
 */
#include "game/ui/theme.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/pixel_font.hpp"
#include <map>

namespace UI_THEME {
namespace {
struct Kind {
  const char *name;
  struct {
    Color edge, line, fill; // its top edge is lit; the others are the same colour in shade
  } colors;
};
// made() looks a kind up here by name and takes the first entry when it finds none, so "button"
// has to stay first. Window, inset and focus have painters of their own and need no entry.
constexpr Kind FRAMES[] = {
  {"button", {"#8a6a30", "#1c2236", {.03, .04, .08, .88}}},
  {"button_hover", {GLEAM, "#3a4660", {.08, .1, .16, .95}}},
  {"button_pressed", {GOLD, "#6a4a1a", {.24, .17, .06, .95}}}, // also a chosen tab or entry at rest
  {"button_disabled", {"#3a3428", "#121622", {.03, .04, .07, .6}}},
  {"card", {"#2e3854", "#1a2034", {.04, .05, .09, .82}}},
  {"tip", {"#2e3854", "#1a2034", {.04, .05, .09}}},        // a card that covers what lies under it
  {"row", {"#262e46", "#161c2e", {.06, .07, .12, .85}}},   // an entry of a list
  {"row_hot", {"#c8962e", "#3a3220", {.1, .1, .15, .92}}}, // under the mouse or with the focus
  {"row_on", {"#4f9a64", "#1c3424", {.05, .1, .08, .88}}}, // filled, owned or active
  {"chip", {"#3a4462", "#202840", {.08, .1, .16, .95}}},
};
constexpr Color CLEAR{0, 0, 0, 0}, SHADOW{0, 0, 0, .7};

struct Sides {
  Color top, left, rest;
};
// A line round the canvas, so many pixels in.
Canvas &ring(Canvas &c, int in, Sides k) {
  // The four strips meet without overlapping: the top takes both upper corners, the sides start
  // one pixel lower and run down through the lower corners, and the bottom fits between them. On a
  // canvas 24 wide with in = 1, w is 22 and the sides stand at x = 1 and x = 22.
  int w = c.width - 2 * in, h = c.height - 2 * in;
  return c.rect(in, in, w, 1, k.top)
    .rect(in, in + 1, 1, h - 1, k.left)
    .rect(in + w - 1, in + 1, 1, h - 1, k.rest)
    .rect(in + 1, in + h - 1, w - 2, 1, k.rest);
}
// Calls at() for the four outermost pixels, upper pair first. The third argument points diagonally
// inwards: the upper right corner of a 14 x 14 canvas gives at(13, 0, {-1, 1}).
template <class F> void corners(Canvas &c, F at) { // at(x, y, which way is in)
  for (int y : {0, 1})
    for (int x : {0, 1}) at(x ? c.width - 1 : 0, y ? c.height - 1 : 0, Vec2{x ? -1 : 1, y ? -1 : 1});
}

// A cut gem, 7 x 7 with its outline.
Canvas gem(const Ramp &r) {
  // The painted letters keep clear of the outer columns, and the stamp starts one row down, which
  // leaves a free pixel on each side for the outline.
  Canvas c(7, 7);
  c.stamp({"...d...", "..dcb..", ".dcebb.", "..cbb..", "...b..."}, {{'d', r[4]}, {'c', r[3]}, {'e', r[4]}, {'b', r[1]}},
    0, 1);
  return c.outline(INK);
}

Canvas window() {
  Canvas c(24, 24);
  c.rect(0, 0, 24, 24, Color(.025, .03, .06));
  ring(c, 0, {INK, INK, INK});
  ring(c, 1, {GOLD, "#b08436", "#6a4a1c"});
  ring(c, 2, {"#2a2010", "#2a2010", "#0a0a12"});
  ring(c, 4, {"#4a3a1c", "#3e3018", "#2a2212"});
  c.rect(5, 5, 14, 1, "#141a2c");
  Canvas stud = gem(hue_ramp(GOLD));
  corners(c, [&](int x, int y, Vec2) { c.put(stud, x ? 17 : 0, y ? 17 : 0); });
  return c;
}
// Dark above and on the left, lighter below and on the right: the reverse of a raised frame, so
// the field looks sunk in.
Canvas inset() {
  Canvas c(8, 8);
  c.rect(0, 0, 8, 8, "#05070d").rect(1, 1, 6, 1, "#0b0e18");
  return ring(c, 0, {"#000000", "#000000", "#3a4462"});
}
// The ring lies two pixels in, with the bright corner marks outside it. made() passes the same two
// pixels, 4 on the screen, as the margin beyond.
Canvas focus() {
  Canvas c(14, 14);
  c.rect(3, 3, 8, 8, Color(1, .92, .7, .07));
  ring(c, 2, {GLEAM, GLEAM, GOLD});
  corners(c, [&](int x, int y, Vec2 in) {
    int dx = int(in.x), dy = int(in.y);
    c.set_px(x, y, GLOW).set_px(x + dx, y, GLOW).set_px(x, y + dy, GLOW);
    c.set_px(x + 2 * dx, y, fade(GLOW, .6)).set_px(x, y + 2 * dy, fade(GLOW, .6));
  });
  return c;
}

Canvas toggle(bool on) {
  Color trough = on ? Color("#1f5a34") : Color("#151a28");
  Ramp r = hue_ramp(on ? Color("#6fe08a") : Color("#7a8298"));
  Canvas c(16, 9);
  c.rect(1, 1, 14, 7, trough).rect(1, 1, 14, 1, darken(trough, .4));
  ring(c, 0, {INK, INK, INK});
  if (on) c.rect(3, 4, 2, 1, "#9fffb4");
  // The knob is 5 wide, so 9 and 2 both leave two columns free at its end of the 16.
  int x = on ? 9 : 2;
  c.rect(x, 2, 5, 5, r[2]).rect(x, 2, 1, 5, r[3]).rect(x, 2, 5, 1, r[4]).rect(x, 6, 5, 1, r[0]);
  // This has to follow ring(), which inks the corners too. The x in here is the corner's and hides
  // the knob's.
  corners(c, [&](int x, int y, Vec2) { c.set_px(x, y, Rgba{}); });
  return c;
}
Canvas trough() {
  Canvas c(8, 6);
  c.rect(1, 1, 6, 4, "#0a0d18").rect(1, 1, 6, 1, "#000000").rect(1, 4, 6, 1, "#232a40");
  return ring(c, 0, {INK, INK, INK});
}
// Same size and rim as trough(), because the filled part of a slider is drawn over it.
Canvas fill(Color base) {
  Ramp r = hue_ramp(base);
  Canvas c(8, 6);
  c.rect(1, 1, 6, 1, r[4]).rect(1, 2, 6, 2, r[2]).rect(1, 4, 6, 1, r[1]);
  return ring(c, 0, {INK, INK, INK});
}
Canvas knob(Color base) {
  Ramp r = hue_ramp(base);
  Canvas c(7, 10);
  c.rect(1, 1, 5, 8, r[2]).rect(1, 1, 1, 8, r[3]).rect(5, 1, 1, 8, r[1]).rect(1, 1, 5, 1, r[4]).rect(1, 8, 5, 1, r[0]);
  c.rect(3, 4, 1, 2, r[0]);
  ring(c, 0, {INK, INK, INK});
  corners(c, [&](int x, int y, Vec2) { c.set_px(x, y, Rgba{}); });
  return c;
}
// Each column has one colour from top to bottom, so the bar can be stretched to any height without
// a seam.
Canvas scroll_trough() {
  Canvas c(6, 6);
  return c.rect(1, 0, 4, 6, Color(0, 0, 0, .5)).rect(2, 0, 2, 6, Color(.1, .12, .2, .8));
}
Canvas grabber(Color base) {
  Ramp r = hue_ramp(base);
  Canvas c(6, 6);
  c.rect(1, 1, 4, 4, r[2]).rect(1, 1, 1, 4, r[4]).rect(4, 1, 1, 4, r[1]);
  ring(c, 0, {INK, INK, INK});
  corners(c, [&](int x, int y, Vec2) { c.set_px(x, y, Rgba{}); });
  return c;
}

// The corner is counted in painted pixels and ART goes along as the scale, so the picture must
// come in unenlarged.
Box nine(Canvas picture, int corner, Margins inner, Margins beyond = {}) {
  return std::make_shared<BoxFrame>(
    BoxFrame{.frame = {Texture(std::move(picture)), double(corner), ART}, .inner = inner, .beyond = beyond});
}
Texture enlarged(const Canvas &c) { return c.image.enlarge(ART); }

Box made(const std::string &kind) {
  if (kind == "window") return nine(window(), 9, {24, 20});
  if (kind == "inset") return nine(inset(), 3, 6);
  if (kind == "focus") return nine(focus(), 5, {}, 2 * ART);
  const Kind *k = std::find_if(std::begin(FRAMES), std::end(FRAMES), [&](auto &f) { return f.name == kind; });
  // An unknown kind ends up with a button's margins here and with its colours below.
  Margins inner = kind == "card" || kind == "tip" || begins(kind, "row") ? Margins(10, 8)
    : kind == "chip"                                                     ? Margins(8, 3)
                                                                         : Margins(14, 6);
  auto [edge, line, fill] = (k == std::end(FRAMES) ? FRAMES[0] : *k).colors;
  Canvas c(10, 10);
  c.rect(0, 0, 10, 10, fill).rect(1, 1, 8, 1, line);
  ring(c, 0, {edge, darken(edge, .15), darken(edge, .35)});
  corners(c, [&](int x, int y, Vec2) { c.set_px(x, y, Rgba{}); });
  return nine(std::move(c), 4, inner);
}
} // namespace

Box box(const std::string &kind) {
  static std::map<std::string, Box> all;
  // For a new kind the map first makes an empty entry, which the last line fills through the
  // reference. Later calls return that same frame.
  Box &b = all[kind];
  return b ? b : b = made(kind);
}

const Theme &make() {
  static const Theme theme = [] {
    Theme t;
    t.size = FONT_SIZE;
    t.text = t.button_text = t.tip_text = TEXT;
    t.text_shadow = t.button_shadow = SHADOW;
    t.line_gap = 4;
    t.button = box("button"), t.button_hover = box("button_hover"), t.button_pressed = box("button_pressed");
    t.button_disabled = box("button_disabled"), t.button_focus = t.field_focus = box("focus");
    t.button_text_hover = t.button_text_focus = Color();
    t.button_text_pressed = GLEAM;
    t.button_text_disabled = {.46, .48, .55};
    t.panel = box("window"), t.tip = box("tip"), t.field = box("inset");
    t.check_on = enlarged(toggle(true)), t.check_off = enlarged(toggle(false));
    t.slider = nine(trough(), 3, {0, 6}), t.slider_fill = nine(fill(GOLD), 3, {}),
    t.slider_fill_lit = nine(fill(GLEAM), 3, {});
    t.knob = enlarged(knob(GOLD)), t.knob_lit = enlarged(knob(GLEAM));
    t.bar = nine(scroll_trough(), 2, 4), t.grabber = nine(grabber("#a8822e"), 2, 4);
    t.grabber_hover = nine(grabber(GOLD), 2, 4), t.grabber_pressed = nine(grabber(GLEAM), 2, 4);
    return t;
  }();
  return theme;
}

Texture heading_texture(const std::string &text) {
  return PIX::cached("ui|heading|" + text, [&] {
    // Runs from pale gold in the top row to deep gold in the last: with h = 11, row 5 is an even
    // mix. The max keeps a height of 1 from dividing by zero. Edge pixels are then lightened or
    // darkened by their sign.
    auto shade = [](int, int y, int, int h, int edge) {
      Color c = mix(Color("#fff0b8"), Color("#d89a34"), y / max(1., h - 1.));
      return edge > 0 ? lighten(c, .35) : edge < 0 ? darken(c, .2) : c;
    };
    return PixelFont::big_text(upper(text), 1, shade, INK, 2, "#5a3a14").enlarge(ART);
  });
}
Control &heading(Control &in, const std::string &text) {
  Control &c = in.add(Control::PICTURE);
  c.icon = heading_texture(text);
  c.least.y = 40;
  return c;
}

Control &label(Control &in, const std::string &text, Color color, int size) {
  Control &c = in.add(Control::LABEL, text);
  c.own.text = color;
  // A label of ordinary size gets no size of its own.
  if (size != FONT_SIZE) c.own.size = size;
  return c;
}

Control &divider(Control &in) {
  static const Texture stone = enlarged(gem(hue_ramp(GOLD)));
  Control &c = in.add(Control::CANVAS);
  c.least.y = stone.h();
  c.draw = [](Draw &d, Control &c) {
    // The line starts and ends one stone's width from the sides. The stone is 14 on the screen, so
    // a control 200 wide gets a line from 14 to 186.
    double w = stone.w(), y = std::floor(c.rect.h / 2) - 1;
    d.rect({w, y, c.rect.w - 2 * w, 2}, fade(GOLD, .35)).pic(stone, Vec2{}).pic(stone, Vec2{c.rect.w - w, 0});
  };
  c.mouse = Control::IGNORE;
  return c;
}

void scroll_fades(Control &list, Color fill) {
  // The colour is captured by value, since the list draws long after this call has returned.
  list.over = [=](Draw &d, Control &c) {
    // When there is more than one page, the strips stop short of the scroll bar.
    double w = c.range > c.page ? c.rect.w - c.look().bar_width - 4 : c.rect.w;
    for (int i = 0; i < 3; i++) {
      Color k = fade(fill, std::array{.85, .55, .25}[size_t(i)]);
      if (c.value > .5) d.rect({0, 5 * i, w, 5}, k);
      // With a range of 500 and a page of 200 the lower fade shows until value reaches 299.5; the
      // half pixel keeps it from lingering at the very end. Three strips of 5 pixels grow fainter
      // from the edge inwards.
      if (c.value < c.range - c.page - .5) d.rect({0, c.rect.h - 5 * (i + 1), w, 5}, k);
    }
  };
}

// Null when the control belongs to no window system, is not shown at the moment or holds nothing
// that takes the focus, so callers have to check.
Control *first_focusable(Control &in) {
  if (!in.ui() || !in.shown_now()) return nullptr;
  std::vector<Control *> all = in.ui()->focusables(in);
  return all.empty() ? nullptr : all[0];
}

static Image sheet() {
  return contact::drawing({640, 360}, 2, [](Draw &d) {
    int i = 0;
    for (const char *kind : {"button", "button_hover", "button_pressed", "button_disabled", "card", "row", "row_hot",
           "row_on", "chip", "window", "inset", "focus"}) {
      Vec2 at{10 + 155 * (i % 4), 10 + 75 * (i / 4)};
      d.nine(box(kind)->frame, {at, {140, 60}}).text(kind, at + Vec2{16, 22}, {.size = 10, .color = TEXT});
      i++;
    }
    const Theme &t = make();
    d.pic(t.check_on, Vec2{10, 240}).pic(t.check_off, Vec2{50, 240}).nine(t.slider->frame, {100, 244, 100, 12});
    d.nine(t.slider_fill->frame, {100, 244, 50, 12}).pic(t.knob, Vec2{143, 240}).pic(t.knob_lit, Vec2{210, 240});
    d.nine(t.bar->frame, {240, 235, 12, 50}).nine(t.grabber->frame, {240, 240, 12, 24});
    d.pic(heading_texture("Paused"), Vec2{270, 236}).pic(heading_texture("Save States"), Vec2{10, 300});
  });
}
static const Rows<Contact> here{{"theme", sheet}};
} // namespace UI_THEME
