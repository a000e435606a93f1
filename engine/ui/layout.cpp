// Widths go down the tree, heights come back, places go down.
#include "engine/ui/parts.hpp"

// Gives each visible control of a tree its rect, in three passes that UiRoot::layout runs in a
// fixed order. want climbs from the leaves and notes in laid how wide a control would like to be
// and how narrow it can get. tall then carries widths down and brings heights back, since wrapped
// text has no height before its width is known. place hands out the rects, each relative to its
// parent's corner. Line and spread sort children into columns and rows the same way for measuring
// and placing, so both agree. The helpers at the top prefer a control's own settings to the
// theme's, and painting uses them too.
const Box &resting_frame(const Control &c, const Theme &t) {
  static const Box none;
  if (c.own.frame) return c.own.frame;
  switch (c.kind) {
  case Control::BUTTON:
  case Control::CHECK: return t.button;
  case Control::FIELD: return t.field;
  case Control::PANEL: return t.panel;
  default: return none;
  }
}
// Counts from the resting frame whatever state the control is in, so a pressed or lit look with
// other inner margins does not move the content.
Margins padding(const Control &c, const Theme &t) {
  const Box &b = resting_frame(c, t);
  return b ? b->inner + c.margin : c.margin;
}

Ink ink_of(const Control &c, const Theme &t) {
  return {.size = c.own.size.value_or(t.size),
    .align = c.align,
    .wrap = c.cut == Control::WRAP,
    .gap = c.own.line_gap.value_or(t.line_gap),
    .mono = c.own.mono};
}

Vec2 icon_size(const Control &c, const Theme &t) {
  if (c.icon_size != Vec2{}) return c.icon_size;
  // The size of check_on serves both states, so switching a toggle does not change the layout.
  if (c.kind == Control::CHECK) return t.check_on ? t.check_on.size() : Vec2{32, 18};
  return c.icon ? c.icon.size() : Vec2{};
}

// The view may point into c.text, so it must not outlive a change of that text.
std::string_view text_of(const Control &c) {
  return c.kind == Control::CHECK && c.text.empty() ? c.on ? "On" : "Off" : std::string_view(c.text);
}

// --- What a control needs by itself

bool has_text(const Control &c) {
  return c.kind == Control::LABEL || c.kind == Control::BUTTON || c.kind == Control::CHECK || c.kind == Control::RUNS;
}
double icon_room(const Control &c, const Theme &t) {
  double w = icon_size(c, t).x;
  bool button = c.kind == Control::BUTTON || c.kind == Control::CHECK;
  // The gap counts only when there are both an icon and a text; without an icon the room is 0.
  return w && !text_of(c).empty() ? w + (button ? t.icon_gap : c.gap) : w;
}
// Texts that do not wrap are measured in want, wrapping ones only in tall, once their width is
// known. For RUNS the lines must be broken first, because the size is read from them.
static void measure(Control &c, const Theme &t, double width) {
  Ink ink = ink_of(c, t);
  ink.width = width;
  if (c.kind == Control::RUNS) c.laid.lines = break_runs(c, ink);
  c.laid.text = c.kind == Control::RUNS ? c.laid.lines->size : text_size(text_of(c), ink);
}

// --- Lines of children

static bool lines_up(const Control &c) { return c.kind >= Control::SCROLL; }
// This and lines_up lean on the order of the kinds: all that arrange their children must come from
// SCROLL onwards.
static bool one_column(const Control &c) {
  return lines_up(c) && c.kind != Control::ROW && c.kind != Control::GRID && c.kind != Control::FLOW;
}

namespace {
struct Track { // a column or row of them
  double need = 0, tight = 0;
  bool grows = false;
  // A size below zero means not settled yet; spread relies on that to tell which tracks still wait
  // for their share.
  double at = 0, size = -1;
};
using Tracks = std::vector<Track>;

struct Line {
  const Control &c;
  std::vector<Control *> all;
  int columns;
  double gap_down;
  explicit Line(const Control &c) : c(c), gap_down(c.kind == Control::GRID ? c.gap_down : c.gap) {
    for (auto &k : c.children())
      if (k->visible && !k->anchor) all.push_back(k.get());
    // At least one column even without children, since indices are divided by this number.
    columns = c.kind == Control::ROW ? max(int(all.size()), 1) : c.kind == Control::GRID ? max(c.columns, 1) : 1;
  }
  // Rounds up: 7 children in 3 columns give (7 + 2) / 3 = 3 rows, and no children give none.
  int rows() const { return (int(all.size()) + columns - 1) / columns; }

  Tracks across() const {
    Tracks t(columns);
    for (size_t i = 0; i < all.size(); i++) {
      const Control &k = *all[i];
      Track &col = t[i % columns];
      col.need = max(col.need, k.laid.whole);
      col.tight = max(col.tight, k.laid.tight);
      col.grows |= k.laid.grows_across || one_column(c);
    }
    return t;
  }
  Tracks down() const {
    Tracks t(rows());
    // A ROW's only row takes the full height, and so does a lone child of a one-column control,
    // except in a COLUMN.
    bool fills = c.kind == Control::ROW || (all.size() == 1 && one_column(c) && c.kind != Control::COLUMN);
    for (size_t i = 0; i < all.size(); i++) {
      Track &row = t[i / columns];
      const Control &k = *all[i];
      row.need = max(row.need, k.laid.tall);
      row.tight = max(row.tight, k.laid.low);
      // A row that can be lower than it wants counts as growing too, because spread shrinks only
      // growing tracks.
      row.grows |= fills || k.laid.grows_down || k.laid.low < k.laid.tall;
    }
    return t;
  }
};
} // namespace

static double sum(const Tracks &t, double gap, double Track::*part = &Track::need) {
  double all = gap * max(int(t.size()) - 1, 0);
  for (const Track &a : t) all += a.*part;
  return all;
}

// Growing ones share equally what the others leave, but none gets less than it needs.
static void spread(Tracks &t, double room, double gap) {
  room -= gap * (int(t.size()) - 1);
  int sharers = 0;
  for (Track &a : t) {
    sharers += a.grows;
    if (!a.grows) room -= a.size = a.need;
  }
  // Each track held at its tight size leaves less for the others, so the shares are checked again
  // until none falls short. With room 300, gap 10, a fixed 80 and two growing ones of tight 150
  // and 20, 200 is left. A share of 100 is too little for the first, which takes 150, and the
  // other gets 50. If even the tight sizes do not fit, the tracks run past the room.
  for (bool again = true; again;) {
    again = false;
    for (Track &a : t)
      if (a.size < 0 && a.tight > room / sharers) {
        room -= a.size = a.tight;
        sharers--;
        again = true;
      }
  }
  double at = 0;
  for (Track &a : t) {
    if (a.size < 0) a.size = std::floor(room / sharers);
    a.at = at;
    at += a.size + gap;
  }
}

static Tracks columns(const Line &line, double width) {
  Tracks t = line.across();
  spread(t, width, line.c.gap);
  return t;
}

// A flow breaks where the next one has no more room. Calls f with each and its corner; answers how high all are.
template <class F> static double flow(const Control &c, double width, F &&f) {
  double x = 0, y = 0, high = 0;
  for (auto &k : c.children()) {
    if (!k->visible || k->anchor) continue;
    // The test for x > 0 lets a child wider than the whole width stand alone in its line instead
    // of leaving an empty one before it. At width 100 and gap 10, three children of 40 stand at 0,
    // 50 and, as 100 + 40 is too much, at 0 in the next line.
    if (x > 0 && x + k->laid.whole > width) x = 0, y += high + c.gap_down, high = 0;
    f(*k, Vec2{x, y});
    x += k->laid.whole + c.gap;
    high = max(high, k->laid.tall);
  }
  return y + high;
}

// --- First pass: how wide everything has to be

static void want(Control &c, const Theme &above) {
  const Theme &t = c.theme ? *c.theme : above;
  // Children go first, because everything below reads their laid widths. Anchored ones are
  // measured as well, though they do not count towards the parent's width.
  for (auto &k : c.children())
    if (k->visible) want(*k, t);
  double whole = 0, tight = 0;
  if (has_text(c)) {
    whole = tight = icon_room(c, t);
    if (c.cut != Control::WRAP) measure(c, t, 0);
    if (c.cut == Control::WHOLE) whole += c.laid.text.x;
  } else if (c.kind == Control::PICTURE) {
    whole = tight = c.picture == Control::FITTED ? 0 : icon_size(c, t).x;
  } else if (c.kind == Control::FLOW) {
    // Asks only for its widest child, as the rest can break into further lines. This case must
    // come before lines_up, which is true for a FLOW as well.
    for (auto &k : c.children())
      if (k->visible && !k->anchor) whole = tight = max(whole, k->laid.whole);
  } else if (lines_up(c)) {
    Line line(c);
    // Equal shares are as wide as the longest text among them asks for.
    double others = c.gap * (line.columns - 1), longest = 0;
    int sharers = 0;
    whole = tight = others;
    // With gap 10, a fixed 50 and two growing tracks of need 120 and 60, the plain sum is 250.
    // Equal shares would cut the longer text, so whole becomes 70 + 2 * 120 = 310.
    for (const Track &a : line.across()) {
      whole += a.need;
      tight += a.grows ? a.tight : a.need;
      sharers += a.grows;
      if (!a.grows) others += a.need;
      if (a.grows && a.need > a.tight) longest = max(longest, a.need);
    }
    whole = max(whole, others + longest * sharers);
    // Room for the bar is asked for even if it turns out not to show, so its coming does not
    // squeeze the content below what it wants.
    if (c.kind == Control::SCROLL) whole += t.bar_width, tight += t.bar_width;
  }
  // Texts that give way and lists have nothing of their own to ask for: they take what is left, and so does what holds
  // them.
  bool across = has_text(c) && c.cut != Control::WHOLE, down = c.kind == Control::SCROLL && !c.as_content;
  for (auto &k : c.children())
    if (lines_up(c) && k->visible && !k->anchor) across |= k->laid.grows_across, down |= k->laid.grows_down;
  // A least size stops growth that comes from the content in that direction, but not growth asked
  // for by grow_across or grow_down.
  c.laid.grows_across = c.grow_across || (across && !c.least.x);
  c.laid.grows_down = c.grow_down || (down && !c.least.y);

  double edges = padding(c, t).across();
  c.laid.whole = max(whole + edges, c.least.x);
  c.laid.tight = max(tight + edges, c.least.x);
}

// --- Second pass: how high everything is at the width it gets

namespace {
struct High {
  double whole, low; // low: with its lists as low as they go
};
} // namespace
static double tall(Control &c, double width);

static double width_in(const Control &k, double room) { return k.across == FILL ? room : min(k.laid.whole, room); }

// Settles the children's heights for this width. tall has to run on each child before line.down()
// reads laid.tall and laid.low.
static High lined_up(Control &c, double width) {
  if (c.kind == Control::FLOW) {
    for (auto &k : c.children())
      if (k->visible && !k->anchor) tall(*k, k->laid.whole);
    double high = flow(c, width, [](Control &, Vec2) {});
    return {high, high};
  }
  Line line(c);
  Tracks t = columns(line, width);
  for (size_t i = 0; i < line.all.size(); i++) tall(*line.all[i], width_in(*line.all[i], t[i % line.columns].size));
  Tracks down = line.down();
  return {sum(down, line.gap_down), sum(down, line.gap_down, &Track::tight)};
}

// The width inside its edges. A MIDDLE gives its children no more than they want.
static double inner_width(const Control &c, const Theme &t, double width) {
  width -= padding(c, t).across();
  return c.kind == Control::MIDDLE ? min(width, Line(c).across()[0].need) : width;
}

static double tall(Control &c, double width) {
  const Theme &t = c.look();
  Margins edges = padding(c, t);
  double inside = inner_width(c, t, width), high = 0;
  if (c.kind == Control::SCROLL) { // of its own it asks for no height, or for all of its content's
    // Without as_content the children are not measured here; place does that once the real height
    // is known.
    c.laid.tall = c.as_content ? lined_up(c, inside).whole + edges.down() : c.least.y;
    c.laid.low = min(c.laid.tall, c.least.y);
    return c.laid.tall;
  }
  if (has_text(c)) {
    if (c.cut == Control::WRAP) measure(c, t, inside - icon_room(c, t));
    high = max(c.laid.text.y, icon_size(c, t).y);
  } else if (c.kind == Control::FIELD) {
    high = line_height(ink_of(c, t).size);
  } else if (c.kind == Control::PICTURE) {
    high = c.picture == Control::FITTED ? 0 : icon_size(c, t).y;
  }
  High all{high, high};
  if (lines_up(c)) all = lined_up(c, inside);
  c.laid.low = max(all.low + edges.down(), c.least.y);
  return c.laid.tall = max(all.whole + edges.down(), c.least.y);
}

// --- Third pass: where everything stands

static void place(Control &c, Rect r);

// Anything but FILL keeps its need even when the room is smaller, and then sticks out. Centred, 35
// in a room of 100 at 10 starts at 10 + 32 = 42.
Span seat(double at, double room, double need, Fit fit) {
  if (fit == FILL) return {at, room};
  return {fit == BEGIN ? at : fit == END ? at + room - need : at + std::floor((room - need) / 2), need};
}

static void place_lined_up(Control &c, Rect in) {
  if (c.kind == Control::FLOW) {
    flow(c, in.w, [&](Control &k, Vec2 at) { place(k, {in.at() + at, {k.laid.whole, k.laid.tall}}); });
    return;
  }
  Line line(c);
  Tracks across = columns(line, in.w), down = line.down();
  // The rows were measured at their wanted heights; here they are fitted to the height really
  // given.
  spread(down, in.h, line.gap_down);
  for (size_t i = 0; i < line.all.size(); i++) {
    Control &k = *line.all[i];
    const Track &col = across[i % line.columns], &row = down[i / line.columns];
    Span x = seat(in.x + col.at, col.size, width_in(k, col.size), k.across);
    // In a high row boxes fill its height; buttons, texts and pictures keep their own.
    bool keeps = k.down == FILL && !lines_up(k) && k.kind > Control::COLOUR && !k.grow_down;
    Span y = seat(in.y + row.at, row.size, k.laid.tall, keeps ? CENTRE : k.down);
    place(k, {x.at, y.at, x.size, y.size});
  }
}

// Out of line: between the edges its anchor names, or where its rect says.
static void place_freely(Control &k, Vec2 room) {
  if (!k.anchor && k.kind != Control::MIDDLE) {
    // After a layout rect and laid.size are equal, so a difference means that somebody has set a
    // new size. Keeping that in laid.given lets a control shrink again: given 100 and wanting 140
    // it becomes 140, but goes back to 100 once it wants less.
    if (k.rect.w != k.laid.size.x) k.laid.given.x = k.rect.w;
    if (k.rect.h != k.laid.size.y) k.laid.given.y = k.rect.h;
    double w = max(k.laid.given.x, k.laid.whole);
    return place(k, {k.rect.at(), {w, max(k.laid.given.y, tall(k, w))}});
  }
  Anchor a = k.anchor.value_or(Anchor::full());
  // Where both edges fall together the anchor is a point, and part tells how much of the control
  // lies before it. With left and right at 1, offsets of -10, a room of 800 and a need of 120, it
  // stands from 670 to 790.
  auto side = [](double at, double end, double need, double part, Fit fit) {
    return end > at ? seat(at, end - at, need, fit) : Span{at - std::floor(need * part), need};
  };
  double x = std::floor(room.x * a.left) + a.offset.left, right = std::floor(room.x * a.right) + a.offset.right;
  double y = std::floor(room.y * a.top) + a.offset.top, bottom = std::floor(room.y * a.bottom) + a.offset.bottom;
  Span across = side(x, right, right > x ? width_in(k, right - x) : k.laid.whole, a.left, k.across);
  // The width comes first, because tall needs it to find the height.
  Span down = side(y, bottom, tall(k, across.size), a.top, k.down);
  place(k, {across.at, down.at, across.size, down.size});
}

static void place(Control &c, Rect r) {
  // Has to compare before laid.size is overwritten below.
  if (r.size() != c.laid.size && c.resized) later(c, c.resized);
  c.rect = r;
  c.laid.size = r.size();
  const Theme &t = c.look();
  Margins edges = padding(c, t);
  if (lines_up(c)) {
    Rect in{edges.left, edges.top, inner_width(c, t, r.w), r.h - edges.down()};
    if (c.kind == Control::MIDDLE) {
      double high = min(sum(Line(c).down(), c.gap), in.h);
      in.x += std::floor((r.w - edges.across() - in.w) / 2), in.y += std::floor((in.h - high) / 2);
      in.h = high;
    }
    if (c.kind == Control::SCROLL) {
      // Lists that lie in it give way before it scrolls itself.
      double high = lined_up(c, in.w).low;
      // The bar takes width away, which can make texts wrap into more lines, so the heights are
      // measured anew.
      if (high > in.h) high = lined_up(c, in.w -= t.bar_width).low;
      in.h = max(high, in.h);
      // Asked with the old range and page, before they change. At page 200, range 500 and value
      // 300 it is at the end, and when the range grows to 560 the value follows to 360.
      bool at_end = c.follows_end && c.value >= c.range - c.page;
      c.range = in.h + edges.down();
      c.page = r.h;
      c.value = std::round(clamp(at_end ? c.range : c.value, 0, c.range - c.page));
      in.y -= c.value;
    }
    place_lined_up(c, in);
  }
  // Anchored children, and those of a control that does not line up, are placed in its full size,
  // without regard to its padding.
  for (auto &k : c.children())
    if (k->visible && (k->anchor || !lines_up(c))) place_freely(*k, r.size());
}

void UiRoot::layout() {
  want(root, plain_theme);
  tall(root, VIEW.x);
  place(root, {{}, VIEW});
  _stale = false;
  // Comes last, when the rects are settled; the exchange makes each request count once.
  if (std::exchange(_follow, false)) show_focus();
}
