// Each control in this order: frame, own picture, icon and text, children. The focus and the tip come last of all.
#include "engine/ui/parts.hpp"

static void face(Draw &d, const Box &b, Rect r) {
  if (!b) return;
  r = {r.x - b->beyond.left, r.y - b->beyond.top, r.w + b->beyond.across(), r.h + b->beyond.down()};
  if (b->frame.tex) d.nine(b->frame, r);
  if (b->fill.a > 0) d.rect(r, b->fill);
  if (b->edge.a > 0 && b->edge_width > 0) d.box(r, b->edge, b->edge_width);
}

// Builds on ink_of, which measuring used too, so the text is drawn with the size and gaps its room
// was reckoned from.
static Ink label_ink(const Control &c, const Theme &t) {
  Ink ink = ink_of(c, t);
  ink.color = c.own.text.value_or(t.text);
  ink.shadow = c.own.shadow.value_or(t.text_shadow);
  ink.shadow_at = t.shadow_at;
  ink.outline = c.own.outline.value_or(t.outline);
  ink.outline_color = c.own.outline_color.value_or(t.text_outline);
  ink.shown = c.shown;
  return ink;
}

namespace {
// What a control looks like at present.
struct Guise {
  // Only a reference, so it must name a Box of the control, the theme or the static empty one, not
  // a temporary.
  const Box &frame;
  Color text;
  double icon = 1; // its opacity
};
} // namespace
// The first state that fits wins: disabled, then pressed or switched on, then without focus, then
// focused. Hovering changes the look only of the button that has the focus.
static Guise guise_of(const Control &c, const Theme &t, const Control *lit) {
  const Box &resting = resting_frame(c, t);
  if (c.kind != Control::BUTTON && c.kind != Control::CHECK) {
    bool hot = c.own.hot && lit && lit->inside(c);
    return {hot ? c.own.hot : resting, c.own.text.value_or(t.text)};
  }
  // The return type is spelled out because a plain lambda would return a copy, and the Guise would
  // be left with a dangling reference.
  auto or_resting = [&](const Box &b) -> const Box & { return b ? b : resting; };
  if (c.disabled) return {or_resting(t.button_disabled), t.button_text_disabled, t.disabled_icon};
  if ((c.held && c.hovered) || (c.on && c.kind == Control::BUTTON))
    return {or_resting(t.button_pressed), c.own.text.value_or(t.button_text_pressed)};
  if (lit != &c) return {resting, c.own.text.value_or(t.button_text)};
  // A control's own frame replaces the hover and focus frames, but not the pressed or disabled
  // ones above.
  const Box &face = c.own.frame ? c.own.frame : or_resting(c.hovered ? t.button_hover : t.button_lit);
  return {face, c.own.text.value_or(c.hovered ? t.button_text_hover : t.button_text_focus)};
}

static void paint_runs(Draw &d, const Control &c, Vec2 at, Ink ink) {
  // break_runs has already set the place of each piece, so they must not be aligned or wrapped a
  // second time.
  ink.align = Ink::LEFT, ink.wrap = false;
  for (const RunLines::Piece &p : c.laid.lines->pieces) {
    const Run &run = c.laid.lines->runs[p.run];
    ink.color = run.color;
    if (p.text.empty())
      d.pic(run.pic, p.at.moved(at));
    else
      d.text(p.text, p.at.at() + at, ink);
  }
}

// An icon and a text beside it.
static void paint_text(Draw &d, const Control &c, const Theme &t, const Guise &guise) {
  Margins edges = padding(c, t);
  Rect in{edges.left, edges.top, c.rect.w - edges.across(), c.rect.h - edges.down()};
  Vec2 icon = icon_size(c, t), size = c.laid.text;
  // Icon and text move as one block. In a room of 200, an icon taking 24 and a centred text of 100
  // leave 76, so the block starts 38 further in. One that is too wide starts at the left edge
  // whatever its alignment.
  double before = icon_room(c, t), part = c.align == Ink::LEFT ? 0 : c.align == Ink::CENTRE ? .5 : 1;
  if (!ink_of(c, t).wrap || c.kind == Control::RUNS) // a text that wraps finds its place by itself
    in.x += max(std::floor((in.w - before - size.x) * part), 0);
  if (icon.x > 0) {
    Rect at{in.x, std::floor((c.rect.h - icon.y) / 2), icon.x, icon.y};
    const Texture &pic = c.kind != Control::CHECK ? c.icon : c.on ? t.check_on : t.check_off;
    if (pic) {
      d.pic(pic, at, fade(c.color, c.color.a * guise.icon));
    } else { // a toggle of the plain theme
      d.rect(at, c.on ? Color("#2f7d4c") : Color("#1a2030")).box(at, "#4a5675", 2);
      // The knob is 10 wide and keeps 4 from the edge on either side, hence the 14 from the right.
      d.rect({c.on ? at.right() - 14 : at.x + 4, at.y + 4, 10, at.h - 8}, fade("#dbe6f5", guise.icon));
    }
    // Moves on past the icon, so that the width reckoned below is what the text has left.
    in.x += before;
  }

  Ink ink = label_ink(c, t);
  ink.color = guise.text;
  // Buttons and toggles do not take the theme's general shadow and outline, only their own or the
  // button's shadow.
  if (c.kind == Control::BUTTON || c.kind == Control::CHECK) {
    ink.shadow = c.own.shadow.value_or(t.button_shadow);
    ink.outline = c.own.outline.value_or(0);
  }
  in.w = c.rect.w - edges.right - in.x;
  Vec2 at{in.x, seat(in.y, in.h, size.y, c.text_down).at};
  if (c.kind == Control::RUNS) return paint_runs(d, c, at, ink);
  std::string_view text = text_of(c);
  // A wrapping text gets the same width it was measured with; any other gets its own, since in.x
  // already holds its place.
  ink.width = ink.wrap ? in.w : size.x;
  if (size.x <= in.w) {
    d.text(text, at, ink);
  } else if (c.cut == Control::DOTS) {
    std::vector<std::string> lines = split(text, "\n");
    // Each line is shortened by itself, so a short one stays whole beside one that is too long.
    for (std::string &line : lines) line = shorten(line, in.w, ink.size);
    d.text(join(lines, "\n"), at, ink);
  } else {
    // Cuts only at the sides, with the full height left open, and lifts the clip again for
    // whatever is drawn next.
    d.box_clip({in.x, 0, in.w, c.rect.h}).text(text, at, ink).box_clip({});
  }
}

static void paint_picture(Draw &d, const Control &c, const Theme &t) {
  if (!c.icon) return;
  Vec2 size = icon_size(c, t), room = c.rect.size();
  // The smaller ratio keeps the proportions: 200 by 100 in a room of 100 by 100 is halved to 100
  // by 50 and stands 25 down.
  if (c.picture == Control::FITTED) size = c.icon.size() * min(room.x / c.icon.w(), room.y / c.icon.h());
  Vec2 at = c.picture == Control::OWN_SIZE ? Vec2{} : floor((room - size) / 2);
  d.pic(c.icon, Rect{at, size}, c.color);
}

static void paint_slider(Draw &d, const Control &c, const Theme &t, bool lit) {
  double high = t.slider && t.slider->inner.down() > 0 ? t.slider->inner.down() : 8;
  Rect trough{0, std::floor((c.rect.h - high) / 2), c.rect.w, high};
  Texture knob = lit && t.knob_lit ? t.knob_lit : t.knob;
  Vec2 size = knob ? knob.size() : Vec2{12, 20};
  // The knob travels the width less its own, so it stays inside at both ends: 2.5 between 0 and
  // 10, with a width of 212 and a knob of 12, gives 50. The tiny minimum avoids a division by zero
  // when lowest and highest are equal.
  double x = std::round((c.rect.w - size.x) * (c.value - c.lowest) / max(c.highest - c.lowest, 1e-9));
  face(d, t.slider, trough);
  // The fill ends under the middle of the knob, which hides its edge.
  if (x > 0) face(d, lit ? t.slider_fill_lit : t.slider_fill, {0, trough.y, x + std::floor(size.x / 2), high});
  Rect at{x, std::floor((c.rect.h - size.y) / 2), size.x, size.y};
  if (knob)
    d.pic(knob, at);
  else
    d.rect(at, lit ? Color("#ffffff") : Color("#dbe6f5")).box(at, "#05070c", 2);
}

namespace {
// The ink must stay declared before pixel, which is initialized from its size.
struct FieldText { // where a FIELD's text stands
  Ink ink;
  Rect in;
  double x, caret, pixel;
  FieldText(const Control &c, const Theme &t) : ink(label_ink(c, t)), pixel(text_scale(ink.size)) {
    Margins edges = padding(c, t);
    in = {edges.left, edges.top, c.rect.w - edges.across(), c.rect.h - edges.down()};
    in.y += std::floor((in.h - line_height(ink.size)) / 2);
    ink.align = Ink::LEFT, ink.wrap = false;
    caret = until(c, c.caret);
    // One that is too long shows the part with the caret.
    double whole = width(c.text.empty() ? c.hint : c.text); // the caret stands before the hint
    // The caret is kept at three quarters of the room: in 100, with a text of 300 and the caret at
    // 200, the text moves left by 125 and the caret shows at 75. The clamp stops at both ends of
    // the text, with one pixel more for a caret after the last character.
    x = in.x + (whole <= in.w ? start(c, whole) : -clamp(caret - in.w * .75, 0, whole - in.w + pixel));
  }
  double width(std::string_view text) const { return text_size(text, ink).x; }
  double start(const Control &c, double w) const {
    return c.align == Ink::LEFT ? 0 : c.align == Ink::RIGHT ? in.w - w : std::floor((in.w - w) / 2);
  }
  double until(const Control &c, int caret) const { // the gap before that character
    std::string before = first_chars(c.text, size_t(max(caret, 0)));
    // Before the first character the caret stands one pixel to the left, so as not to cover it.
    return before.empty() ? -pixel : width(before);
  }
};
} // namespace

int caret_at(const Control &c, double x) {
  FieldText f(c, c.look());
  // Counts in characters, not bytes. The caret moves on while x lies beyond the middle of the next
  // character, so the nearest gap wins: between gaps at 20 and 30 it changes at 25.
  int n = int(length(c.text)), caret = 0;
  while (caret < n && f.x + (f.until(c, caret) + f.until(c, caret + 1)) / 2 < x) caret++;
  return caret;
}

static void paint_field(Draw &d, const Control &c, const Theme &t, bool lit) {
  FieldText f(c, t);
  // A little wider than the text's room, as the caret may stand just before it.
  d.box_clip({f.in.x - 2 * f.pixel, 0, f.in.w + 4 * f.pixel, c.rect.h});
  if (!c.text.empty()) {
    d.text(c.text, {f.x, f.in.y}, f.ink);
  } else {
    Ink faint = f.ink;
    faint.color.a *= .5f;
    d.text(c.hint, {f.x, f.in.y}, faint);
  }
  if (lit && std::fmod(now.real, 1) < .6)
    d.rect({f.x + f.caret, f.in.y - f.pixel, f.pixel, line_height(f.ink.size)}, f.ink.color);
  d.box_clip({});
}

// Reads the range and page that place has set, so it holds only after a layout.
Rect bar_of(const Control &c) {
  if (c.kind != Control::SCROLL || c.range <= c.page) return {};
  double w = c.look().bar_width;
  return {c.rect.w - w, 0, w, c.rect.h};
}
Rect grabber_of(const Control &c) {
  Rect bar = bar_of(c);
  // With a bar and page of 200 and a range of 800 it is 50 high, and at value 300 it stands at 75.
  // It is at least 20 high, so that a long list leaves something to grab.
  double h = clamp(std::round(bar.h * c.page / c.range), 20, bar.h);
  return {bar.x, std::round((bar.h - h) * c.value / max(c.range - c.page, 1)), bar.w, h};
}

namespace {
struct Painting {
  Draw &d;
  const Control *lit; // has the focus, in the root that keys go to
  Rect lit_at, lit_clip;
  double lit_alpha = 0;

  void paint(Control &c, Vec2 at, double alpha, Rect clip) {
    alpha *= c.alpha;
    if (!c.visible || alpha <= 0) return;
    // The shift is added only in drawing; layout does not know of it, and the children move along.
    at += c.rect.at() + c.shift;
    Rect box{at, c.rect.size()}, inside = common(clip, box);
    bool cuts = c.clips || c.kind == Control::SCROLL;
    if (cuts && (inside.w <= 0 || inside.h <= 0)) return;
    // Noted before the control's own clipping narrows the clip, which would otherwise cut off the
    // focus frame around it.
    if (lit == &c) lit_at = box, lit_clip = clip, lit_alpha = alpha;
    if (c.clips) clip = inside;
    const Theme &t = c.look();
    // What has scrolled away is not drawn; frames and shadows reach a little beyond their control.
    bool seen = clip.meets(box.grow(8));
    if (seen) {
      Guise guise = guise_of(c, t, lit);
      d.within(at, alpha, clip);
      face(d, guise.frame, {{}, box.size()});
      if (c.draw) {
        c.draw(d, c);
        // The control's own draw may have changed the place, opacity or clip, so they are set
        // again.
        d.within(at, alpha, clip);
      }
      if (has_text(c)) paint_text(d, c, t, guise);
      if (c.kind == Control::COLOUR) d.rect({{}, box.size()}, c.color);
      if (c.kind == Control::PICTURE) paint_picture(d, c, t);
      if (c.kind == Control::SLIDER) paint_slider(d, c, t, lit == &c || c.hovered);
      if (c.kind == Control::FIELD) paint_field(d, c, t, lit == &c);
    }
    // Children are visited even if the control itself is out of sight, since they may reach
    // outside it. A SCROLL cuts only them, while clips cuts the control's own drawing too.
    for (auto &k : c.children()) paint(*k, at, alpha, cuts ? inside : clip);
    if (!seen) return;
    d.within(at, alpha, clip);
    if (Rect bar = bar_of(c); bar.w > 0) {
      face(d, t.bar, bar);
      face(d, c.held ? t.grabber_pressed : c.hovered ? t.grabber_hover : t.grabber, grabber_of(c));
    }
    if (c.over) c.over(d, c);
  }
};
} // namespace

void UiRoot::draw(Draw &d) {
  layout();
  // Without the keys a root has no lit control, so just one root shows a focus.
  Painting p{d, ui_under_keys() == this ? focus() : nullptr, {}, {}};
  p.paint(root, {}, 1, {-1e6, -1e6, 2e6, 2e6});
  // Stays 0 when there is no focus or the walk did not reach it, so p.lit is not null in here.
  if (p.lit_alpha > 0) {
    const Theme &t = p.lit->look();
    d.within(p.lit_at.at(), p.lit_alpha, p.lit_clip);
    face(d, p.lit->kind == Control::FIELD ? t.field_focus : t.button_focus, {{}, p.lit_at.size()});
  }
  paint_tip(d);
  d.within();
}

void UiRoot::paint_tip(Draw &d) {
  Control *c = _tip.get();
  if (!c || now.real < _tip_from || c->tip.empty() || !c->shown_now()) return;
  const Theme &t = c->look();
  Ink ink{.size = t.size, .color = t.tip_text, .width = 400, .wrap = true, .gap = t.line_gap};
  Margins edges = t.tip ? t.tip->inner : Margins{};
  Vec2 text = text_size(c->tip, ink), size = text + Vec2{edges.across(), edges.down()};
  Rect by = c == focus() && !c->hovered ? c->in_view() : _tip_by; // its list may have scrolled to show it
  Vec2 at{clamp(by.x, 4, VIEW.x - size.x - 4), by.bottom() + 6};
  // Goes above when it would run over the lower edge of the view.
  if (at.y + size.y > VIEW.y - 4) at.y = by.y - 6 - size.y;
  d.within(round(at));
  face(d, t.tip, {{}, size});
  d.text(c->tip, {edges.left, edges.top}, ink);
}
