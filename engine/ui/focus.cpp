// Keys, pad and mouse.
#include "engine/ui/parts.hpp"

constexpr double FIRST_WAIT = .4, NEXT_WAIT = .08; // a direction that is held goes on
constexpr double TIP_WAIT = .5;
constexpr double WHEEL = 60; // pixels a notch

struct Way {
  const char *action;
  Vec2 to;
};
constexpr Way WAYS[] = {{"ui_left", {-1, 0}}, {"ui_right", {1, 0}}, {"ui_up", {0, -1}}, {"ui_down", {0, 1}}};

static void usual_keys() {
  auto add = [](const char *action, std::vector<int> codes) {
    if (!input::exists(action)) input::add(action, codes);
  };
  add("ui_accept", {KEY_ENTER, KEY_PAD_ENTER, KEY_SPACE, PAD_BOTTOM});
  add("ui_cancel", {KEY_ESCAPE, PAD_RIGHT});
  add("ui_left", {KEY_LEFT, DPAD_LEFT, STICK_LEFT});
  add("ui_right", {KEY_RIGHT, DPAD_RIGHT, STICK_RIGHT});
  add("ui_up", {KEY_UP, DPAD_UP, STICK_UP});
  add("ui_down", {KEY_DOWN, DPAD_DOWN, STICK_DOWN});
}

static Group<UiRoot> roots{"ui"};

UiRoot::UiRoot() {
  usual_keys();
  root._ui = this;
  roots.join(*this);
}
UiRoot::~UiRoot() = default;

// Topmost first.
static std::vector<UiRoot *> on_show() {
  std::vector<UiRoot *> all;
  for (UiRoot *r : roots)
    if (r->in_tree() && r->shown() && !r->halted()) all.push_back(r);
  std::reverse(all.begin(), all.end());
  std::stable_sort(all.begin(), all.end(), [](auto *a, auto *b) { return a->drawn_plane() > b->drawn_plane(); });
  return all;
}

UiRoot *ui_under_keys() {
  for (UiRoot *r : on_show())
    if (r->focus() || !r->focusables(r->root).empty()) return r;
  return nullptr;
}

// --- Focus

static bool pressable(const Control &c) { return c.kind == Control::BUTTON || c.kind == Control::CHECK || c.press; }

Control *UiRoot::focus() const {
  Control *c = _focus.get();
  return c && c->shown_now() ? c : nullptr;
}

static void want_letters() {
  static bool wanted = false;
  UiRoot *r = ui_under_keys();
  bool want = r && r->focus() && r->focus()->kind == Control::FIELD;
  if (want != wanted) input::type_text(wanted = want);
}

void UiRoot::grab(Control *c, bool follow) {
  if (c && (!c->focusable || c->disabled || !c->shown_now())) return;
  Ref<Control> old = _focus, fresh = c;
  if (old.get() == c) return;
  _focus = c;
  _follow = follow;
  want_letters();
  if (Control *o = old.get(); o && o->unfocused) std::function(o->unfocused)();
  if (!fresh) return;
  if (ui_hooks.focused && shown()) ui_hooks.focused(*c);
  if (follow) tip(c->tip.empty() ? nullptr : c, c->in_view());
  if (c->focused) std::function(c->focused)();
}

std::vector<Control *> UiRoot::focusables(Control &in) {
  std::vector<Control *> all;
  auto walk = [&](auto &self, Control &c) -> void {
    if (!c.visible) return;
    if (c.focusable && !c.disabled) all.push_back(&c);
    for (auto &k : c.children()) self(self, *k);
  };
  walk(walk, in);
  return all;
}

static Control *list_round(Control &c) {
  for (Control *p = c.parent(); p; p = p->parent())
    if (p->kind == Control::SCROLL && p->follows_focus) return p;
  return nullptr;
}

// Lists move as little as they must, from the innermost out, to show the focus with the whole card that it lies in:
// what a button costs may stand on its last line.
void UiRoot::show_focus() {
  Control *c = focus(), *list;
  for (; c && (list = list_round(*c)); c = list) {
    while (c->parent() != list && c->parent()->rect.h + 2 * list->margin.top <= list->page) c = c->parent();
    Rect r = c->in_view().moved(-list->in_view().at()).grow(list->margin.top);
    double was = list->value, by = r.y < 0 ? r.y : clamp(r.bottom() - list->page, 0, r.y);
    list->value = clamp(was + by, 0, list->range - list->page);
    for (auto &k : list->children()) k->rect.y -= list->value - was;
  }
}

// Where c shows. What has scrolled away counts as lying at the list's edge, seen from outside the list.
static Rect seen_from(const Control &from, Control &c) {
  Rect r = c.in_view();
  for (Control *p = c.parent(); p; p = p->parent())
    if (p->kind == Control::SCROLL && !from.inside(*p)) {
      Rect list = p->in_view();
      double top = clamp(r.y, list.y, list.bottom()), bottom = clamp(r.bottom(), list.y, list.bottom());
      r.y = top, r.h = bottom - top;
    }
  return r;
}

static Control *nearest(Control &from, Vec2 way, const std::vector<Control *> &all) {
  Control *best = nullptr;
  double least = 1e9;
  for (Control *c : all) {
    if (c == &from) continue;
    Rect a = seen_from(*c, from), b = seen_from(from, *c);
    double right = b.x - a.right(), left = a.x - b.right(), below = b.y - a.bottom(), above = a.y - b.bottom();
    double on = way.x > 0 ? right : way.x < 0 ? left : way.y > 0 ? below : above;
    double aside = max(way.x ? max(below, above) : max(right, left), 0);
    if (on < -4) continue; // neighbours may overlap a little
    Vec2 between = b.centre() - a.centre();
    double far = std::hypot(max(on, 0), 2 * aside) + .01 * abs(way.x ? between.y : between.x);
    if (b.h <= 0) far += VIEW.x; // into a list the way leads to what shows of it
    if (far < least) least = far, best = c;
  }
  return best;
}

static bool level(Control &a, Control &b) {
  Rect r = seen_from(b, a), s = seen_from(a, b);
  return r.y < s.bottom() && s.y < r.bottom();
}

// Into tabs or a menu one comes at what is chosen there.
static Control *chosen_with(Control &c, const Control &from, Vec2 way) {
  Control *box = c.parent();
  if (!(box->kind == Control::ROW || (way.x && box->kind == Control::COLUMN)) || from.inside(*box)) return &c;
  for (auto &k : box->children())
    if (k->kind == Control::BUTTON && k->on && k->focusable && !k->disabled && k->visible) return k.get();
  return &c;
}

// What lies in one box is gone through before it is left, from the innermost box out. Up and down lead past a row,
// never into what stands beside one in it; left and right lead out of a column, never to what stands higher or lower in
// it.
Control *UiRoot::next(Control &from, Vec2 way) {
  if (_stale) layout();
  Control *row = nullptr, *column = nullptr; // the outermost yet
  for (Control *box = from.parent(); box; box = box->parent()) {
    if (way.y && box->kind == Control::ROW) {
      row = box;
      continue;
    }
    if (way.x && (box->kind == Control::COLUMN || box->kind == Control::SCROLL)) column = box;
    std::vector<Control *> all = focusables(*box);
    if (row) std::erase_if(all, [=](Control *c) { return c->inside(*row); });
    if (column) std::erase_if(all, [&](Control *c) { return c->inside(*column) && !level(from, *c); });
    if (Control *c = nearest(from, way, all)) return chosen_with(*c, from, way);
  }
  return nullptr;
}

// --- Keys and pads

static void set_value(Control &c, double v) {
  if (c.kind == Control::SLIDER)
    v = clamp(c.lowest + std::round((v - c.lowest) / c.notch) * c.notch, c.lowest, c.highest);
  else
    v = std::round(clamp(v, 0, c.range - c.page));
  if (v == c.value) return;
  c.value = v;
  if (c.changed) std::function(c.changed)(v);
}

void UiRoot::press(Control &c) {
  if (c.disabled) return;
  Ref<Control> still = c;
  if (ui_hooks.pressed) ui_hooks.pressed(c);
  if (c.toggles) {
    c.on = !c.on;
    if (c.changed) std::function(c.changed)(c.on);
  }
  if (still && c.press) std::function(c.press)();
}

bool UiRoot::go(Vec2 way) {
  Control *from = focus();
  if (!from) return false;
  if (from->kind == Control::SLIDER && way.x) {
    set_value(*from, from->value + way.x * from->notch);
    return true;
  }
  Control *to = next(*from, way), *list = way.y ? list_round(*from) : nullptr;
  bool reads = list && !(to && to->inside(*list)); // what stands beyond the last button can be read too
  if (way.y && !list) { // also from below the list, when its buttons have all scrolled away over its top
    Vec2 there = to ? way : way * -1;
    if (Control *c = to ? to : next(*from, there); c && (list = list_round(*c))) {
      Rect shows = list->in_view(), r = c->in_view();
      reads = there.y < 0 ? r.bottom() <= shows.y : r.y >= shows.bottom();
    }
  }
  if (reads) { // what stands beyond the last button can be read too
    double was = list->value;
    set_value(*list, was + way.y * list->page / 3);
    if (list->value != was) return true;
  }
  if (!to) return false;
  grab(to);
  return true;
}

void UiRoot::go_on(Vec2 way, int code, double wait) {
  auto again = [=, this] {
    if (input::key_held(code) && ui_under_keys() == this && go(way)) go_on(way, code, NEXT_WAIT);
  };
  _going.stop();
  _going = after(*this, wait, again, {.real = true});
}

// What a text field does with a key. It keeps all that write a character from the rest of the game.
static bool type(Control &c, const Event &e) {
  if (e.kind == Event::BUTTON) return false;
  std::u32string text = chars(c.text);
  size_t at = size_t(clamp(c.caret, 0, int(text.size())));
  auto put = [&](size_t caret) {
    c.text.clear();
    for (char32_t l : text) c.text += utf8(l);
    c.caret = int(caret);
    return true;
  };
  if (e.kind == Event::TEXT) {
    for (char32_t l : chars(e.text))
      if (l >= ' ' && int(text.size()) < c.most) text.insert(at++, 1, l);
    return put(at);
  }
  if (!e.down) return false;
  switch (e.code) {
  case KEY_LEFT: return at > 0 && put(at - 1); // at its ends they lead on
  case KEY_RIGHT: return at < text.size() && put(at + 1);
  case KEY_HOME: return put(0);
  case KEY_END: return put(text.size());
  case KEY_BACKSPACE:
    if (at > 0) text.erase(--at, 1);
    return put(at);
  case KEY_DELETE:
    if (at < text.size()) text.erase(at, 1);
    return put(at);
  case KEY_ENTER:
  case KEY_PAD_ENTER:
    if (c.entered && !e.repeat) std::function(c.entered)(std::string(c.text));
    return true;
  default: return e.code >= KEY_A && e.code <= KEY_SLASH && e.code != KEY_ESCAPE && e.code != KEY_TAB;
  }
}

// --- Mouse

// All that notices the mouse at p, topmost first, down to the first that stops it, with what those lie in.
static bool find(Control &c, Vec2 p, std::vector<Control *> &under) {
  if (!c.visible) return false;
  p = p - c.rect.at() - c.shift;
  bool here = Rect{{}, c.rect.size()}.has(p), stopped = false;
  if ((c.clips || c.kind == Control::SCROLL) && !here) return false;
  for (size_t i = c.children().size(); i-- > 0 && !stopped;) stopped = find(*c.children()[i], p, under);
  if (!here || c.mouse == Control::IGNORE) return stopped;
  under.push_back(&c);
  return stopped || c.mouse == Control::STOP;
}

void UiRoot::notice(const std::vector<Control *> &under, Vec2 at) {
  auto old = std::exchange(_under, {under.begin(), under.end()});
  for (auto &r : old)
    if (Control *c = r.get(); c && std::find(under.begin(), under.end(), c) == under.end()) {
      c->hovered = false;
      if (c->unhover) std::function(c->unhover)();
    }
  for (auto &r : std::vector(_under))
    if (Control *c = r.get(); c && !c->hovered) {
      c->hovered = true;
      if (c->hover) std::function(c->hover)();
    }
  auto tells = std::find_if(under.begin(), under.end(), [](Control *c) { return !c->tip.empty(); });
  tip(tells == under.end() ? nullptr : *tells, {at, {12, 20}});
}

void UiRoot::tip(Control *c, Rect by) {
  if (!(_tip == c)) _tip_from = now.real + TIP_WAIT;
  if (now.real < _tip_from) _tip_by = by;
  _tip = c;
}

void UiRoot::drag(Control &c, Vec2 at) {
  Vec2 p = at - c.in_view().at();
  if (c.kind == Control::SLIDER) {
    double knob = c.look().knob ? c.look().knob.w() : 12;
    set_value(c, c.lowest + (c.highest - c.lowest) * (p.x - knob / 2) / max(c.rect.w - knob, 1));
  } else if (c.kind == Control::SCROLL) {
    double room = bar_of(c).h - grabber_of(c).h;
    set_value(c, (p.y - _grip) / max(room, 1) * (c.range - c.page));
  } else if (c.kind == Control::FIELD) {
    c.caret = caret_at(c, p.x);
  }
}

bool UiRoot::mouse(const Event &e) {
  std::vector<Control *> under;
  auto look = [&] {
    under.clear();
    find(root, to_local(e.at), under);
    notice(under, e.at);
  };
  look();
  bool stopped = std::any_of(under.begin(), under.end(), [](Control *c) { return c->mouse == Control::STOP; });
  Control *held = _held.get();
  auto choose = [&] { // what is under the mouse, so that only one thing looks chosen. It interrupts nobody who types
    auto chosen = std::find_if(under.begin(), under.end(), [](Control *c) { return c->focusable && !c->disabled; });
    if (chosen != under.end() && !(focus() && focus()->kind == Control::FIELD)) grab(*chosen, false);
  };
  if (e.kind == Event::MOVE) {
    if (held)
      drag(*held, e.at);
    else
      choose();
  } else if (e.kind == Event::WHEEL) {
    for (Control *c : under)
      if (c->kind == Control::SCROLL && c->range > c->page) {
        set_value(*c, c->value - e.value * WHEEL);
        if (held) return true;
        layout(); // something else has come to lie under the mouse
        look();
        choose();
        return true;
      }
  } else if (e.code == MOUSE_LEFT && e.down) {
    for (Control *c : under) {
      Vec2 p = e.at - c->in_view().at();
      bool bar = bar_of(*c).has(p);
      if (!bar && !pressable(*c) && c->kind != Control::SLIDER && c->kind != Control::FIELD) continue;
      if (c->disabled) break;
      _held = c;
      c->held = true;
      Rect grabber = grabber_of(*c);
      _grip = grabber.has(p) ? p.y - grabber.y : grabber.h / 2;
      grab(c, false);
      drag(*c, e.at);
      return true;
    }
  } else if (e.code == MOUSE_LEFT && held) {
    _held = nullptr;
    held->held = false;
    if (held->hovered && pressable(*held)) press(*held);
    if (_stale) layout(); // there may be a new page under it
    look();
    return true;
  }
  return stopped || held;
}

// --- Events

bool UiRoot::event(const Event &e) {
  if (_stale) layout();
  if (e.kind == Event::MOUSE || e.kind == Event::MOVE || e.kind == Event::WHEEL) return mouse(e);
  Control *c = focus();
  if (c && c->kind == Control::FIELD && type(*c, e)) return true;
  for (const Way &w : WAYS)
    if (e.is(w.action)) {
      if (!go(w.to)) return false;
      go_on(w.to, e.code, FIRST_WAIT);
      return true;
    }
  if (!c || !pressable(*c) || !e.is("ui_accept")) return false;
  if (seen_from(root, *c).h > 0)
    press(*c);
  else
    _follow = true; // nobody presses what has scrolled away
  return true;
}

bool ui_event(const Event &e) {
  want_letters();
  if (e.kind != Event::MOUSE && e.kind != Event::MOVE && e.kind != Event::WHEEL) {
    UiRoot *r = ui_under_keys();
    return r && r->event(e);
  }
  bool taken = false;
  for (UiRoot *r : on_show())
    if (taken)
      r->notice({}, e.at); // covered
    else
      taken = r->event(e);
  return taken;
}
