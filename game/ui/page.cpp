#include "game/ui/page.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/hud.hpp"
#include "game/services/message_log.hpp"

using C = Control;
constexpr Waits ALONE{.real = true, .always = true}; // windows live on while the game stands still
constexpr double SCROLL_SPEED = 600;
constexpr double SAID = 4;    // seconds for which news stand at the foot
constexpr double TWICE = .35; // so soon after a press, a second one belongs to it: nobody has read anything new yet
constexpr double SAME_SPOT = 6;
constexpr double HASTE = .2;    // by keys one also presses so on purpose, a little more slowly
constexpr double WIDE = 800;    // a page that doesn't say otherwise
constexpr double ENOUGH = 190;  // a list that scrolls by itself is no lower, as long as it has more to show
constexpr double BROWSED = 430; // how high a list is that one looks through

static std::vector<Control *> all_of(Control &in, bool (*wanted)(const Control &)) {
  std::vector<Control *> all;
  auto walk = [&](auto &self, Control &c) -> void {
    if (!c.visible) return;
    if (wanted(c)) all.push_back(&c);
    for (auto &k : c.children()) self(self, *k);
  };
  walk(walk, in);
  return all;
}
static bool is_list(const Control &c) { return c.kind == C::SCROLL; }
static bool is_tagged(const Control &c) { return !c.tag.empty(); }
static bool is_choice(const Control &c) { return c.focusable; } // perhaps disabled
static Control *list_round(const Control &c) {
  Control *in = c.parent();
  while (in && !is_list(*in)) in = in->parent();
  return in;
}
static std::string thing(const std::string &tag) { return tag.substr(0, tag.find('|')); }

// --- What a page is made of

void PageHost::inside(Control &c, const std::function<void()> &things) {
  Control *outer = std::exchange(into, &c);
  things();
  into = outer;
}

void PageHost::section(const std::string &title, const Icon &icon) {
  bool opens = into->children().empty();
  Texture picture = icon.picture();
  if (!picture) {
    Control &c = UI_THEME::label(*into, upper(title), GOLD);
    c.least.y = opens ? 22 : 28;
    c.text_down = END;
    c.cut = C::WRAP;
    return;
  }
  Control &row = into->add(C::ROW);
  row.gap = 10;
  if (!opens) row.margin.top = 6;
  row.add(C::PICTURE).icon = picture;
  UI_THEME::label(row, upper(title), GOLD);
  Control &rule = row.add(C::CANVAS);
  rule.grow_across = true;
  rule.draw = [](Draw &d, Control &c) { d.rect({0, std::floor(c.rect.h / 2), c.rect.w, 2}, fade(GOLD, .25)); };
}

void PageHost::text(const std::string &text, Color color) {
  if (!text.empty()) UI_THEME::label(*into, Controls::text(text), color).cut = C::WRAP;
}

void PageHost::intro(const std::string &said) {
  text(said);
  into->children().back()->align = Ink::CENTRE;
}

void PageHost::line(const Icon &icon, const std::string &text, Color color) {
  inside(into->add(C::ROW), [&] {
    into->gap = 8;
    if (Texture picture = icon.picture()) into->add(C::PICTURE).icon = picture;
    this->text(text, color);
  });
}

Control &PageHost::chip(const Icon &icon, const std::string &text, Color color) {
  Control &c = UI_THEME::label(*into, text, color);
  c.icon = icon.picture();
  c.own.frame = UI_THEME::box("chip");
  return c;
}

void PageHost::canvas(double height, std::function<void(Draw &, double)> paint) {
  Control &c = into->add(C::CANVAS);
  c.least.y = height;
  c.draw = [paint = std::move(paint)](Draw &d, Control &c) { paint(d, c.rect.w); };
}

void PageHost::inset(const std::function<void()> &things) {
  Control &c = into->add(C::COLUMN);
  c.own.frame = UI_THEME::box("inset");
  c.margin = {8, 6};
  c.gap = 6;
  inside(c, things);
}

void PageHost::row(const std::function<void()> &things, double gap) {
  Control &c = into->add(C::ROW);
  c.across = CENTRE;
  c.gap = gap;
  inside(c, things);
}

void PageHost::column(const std::function<void()> &things) {
  Control *row = into->children().empty() ? nullptr : into->children().back().get();
  if (!row || row->tag != "columns") {
    row = &into->add(C::ROW);
    row->tag = "columns";
    row->gap = 10;
  }
  Control &c = row->add(C::COLUMN);
  c.own.frame = UI_THEME::box("card");
  c.grow_across = true;
  inside(c, things);
}

void PageHost::above(const std::function<void()> &things) { top ? inside(*top, things) : things(); }

Control &PageHost::list(const std::function<void()> &things) {
  Control &c = into->add(C::SCROLL);
  c.as_content = true;
  c.least.y = ENOUGH;
  c.gap = 8;
  UI_THEME::scroll_fades(c);
  inside(c, things);
  if (scrolls == body || focusables(c).empty()) scrolls = &c; // where something can be chosen, the arrows go through it
  return c;
}

void PageHost::table(const std::vector<Stat> &rows, double width) {
  Control &all = into->add(C::COLUMN);
  all.least.x = width;
  all.across = CENTRE;
  all.gap = 0;
  for (const Stat &s : rows) {
    if (s.value.empty()) continue;
    Control &row = all.add(C::ROW);
    row.margin = {10, 4};
    row.gap = 24;
    if (all.children().size() % 2) row.draw = [](Draw &d, Control &c) { d.rect({{}, c.rect.size()}, {1, 1, 1, .045}); };
    UI_THEME::label(row, s.label);
    Control &value = UI_THEME::label(row, s.value, s.color);
    value.cut = C::WRAP;
    value.align = Ink::RIGHT;
  }
}

void PageHost::browse(const std::vector<Pick> &all, const std::function<void(const std::string &)> &tell) {
  Control &row = into->add(C::ROW), &names = row.add(C::SCROLL), &card = row.add(C::MARGIN),
          &about = card.add(C::SCROLL);
  row.least.y = BROWSED;
  row.gap = 10;
  names.least.x = 310;
  UI_THEME::scroll_fades(names);
  card.own.frame = UI_THEME::box("card");
  about.gap = 8;
  UI_THEME::scroll_fades(about);
  scrolls = &about;
  std::string &last = _picked[page], section;
  auto show = [=, this, &about, &last](const std::string &key) {
    if (about.tag == key) return;
    about.tag = last = key;
    about.clear();
    about.value = 0;
    inside(about, [&] { tell(key); });
  };
  inside(names, [&] {
    for (const Pick &p : all) {
      bool head = p.section != std::exchange(section, p.section);
      if (head) this->section(section);
      Control &c = choice({.text = p.text, .tag = p.key, .color = p.color});
      if (head) _heads.push_back(&c);
      c.focused = [=] { show(p.key); };
      if (!first || p.key == last) first = &c;
    }
  });
  if (first) show(std::string(first->tag));
}

// --- Buttons

void PageHost::press(Control &button, const Action &a) {
  if (!a.act.run) return;
  if (!a.sure.empty() && button.text != a.sure) {
    button.least.x = max(button.least.x, button.rect.w); // or all that stands round it would move
    button.text = a.sure;
    button.unfocused = [&button, text = a.text] { button.text = text; };
    _asked_at = now.real;
    if (!a.loses.empty()) say(a.loses, BAD);
    return;
  }
  // Who hammers the key hasn't read the question: it waits until he rests.
  if (!a.sure.empty() && now.real < _asked_at + TWICE) return void(_asked_at = now.real);
  std::vector<std::string> heard = MessageLog::messages();
  std::string tag = button.tag, here = page;
  if (std::string refusal = a.act.run(); !refusal.empty()) return refuse(refusal);
  for (const Cue::Snd &s : a.snd) Audio::play(s.id, s.db, s.pitch.pick(rnd));
  GameState::changed();
  if (page.empty()) return;
  rebuild();
  if (page == here && (!focus() || focus()->tag != tag)) _slipped_at = now.real;
  if (std::vector<std::string> now = MessageLog::messages(); now != heard && !now.empty()) say(now.back());
}

Control &PageHost::add_button(Control &in, const Action &a, const std::string &tag) {
  Control &c = in.add(C::BUTTON, a.text);
  c.icon = a.icon.picture();
  c.disabled = a.barred || !a.refusal.empty();
  c.tip = Controls::text(a.tip);
  c.tag = a.tag.empty() ? tag : a.tag;
  c.on = a.on;
  if (a.color != UNSET) c.own.text = a.color;
  if (a.still)
    c.focusable = false, c.mouse = C::IGNORE;
  else
    c.press = [this, &c, a] { press(c, a); };
  if (a.costs || !a.sure.empty()) _costly.push_back(&c);
  return c;
}

Control &PageHost::button(const Action &a) {
  Control &c = add_button(*into, a, a.text);
  text(a.note.text, a.note.color);
  text(a.refusal, BAD);
  return c;
}

Control &PageHost::choice(const Action &a) {
  Control &entry = into->add(C::COLUMN), &c = add_button(entry, a, a.text);
  entry.gap = 2;
  c.align = Ink::LEFT;
  c.cut = C::WRAP;
  if (a.still) entry.tip = c.tip; // the mouse may still read about it
  if (a.note.text.empty()) return c;
  inside(entry, [&] { text(a.note.text, a.note.color); });
  entry.children().back()->margin = {14 + (c.icon ? c.icon.w() + 10 : 0), 0, 14, 4};
  return c;
}

Control *PageHost::link(const std::string &key, const std::string &text) {
  const Page *p = find(key);
  if (!p) return nullptr;
  Control &c = into->add(C::BUTTON, text.empty() ? p->title : text, [=, this] {
    show(key);
    beware();
  });
  c.icon = UI_ART::icon(p->icon);
  c.align = Ink::LEFT;
  c.tag = key;
  return &c;
}

void PageHost::links(double from, double to) {
  for (const PausePage &q : rows<PausePage>()) {
    if (q.back != page || q.key == page || q.order < from || q.order >= to) continue;
    Link l = q.link ? q.link() : Link{q.title};
    if (l.text.empty()) continue;
    Control &c = *link(q.key, l.text);
    if (l.color != UNSET) c.own.text = l.color;
    if (Texture own = l.icon.picture()) c.icon = own;
    if (q.key == came_from) first = &c; // the focus waits where the player comes back from
  }
}

void PageHost::back_button() {
  Control &c = into->add(C::BUTTON, "Back", [this] { back(); });
  c.icon = UI_ART::icon("back");
  c.least = {200, 42};
  c.across = CENTRE;
  c.tag = "back";
}

void PageHost::choice_row(const std::vector<Choice> &all, const std::string &now,
  const std::function<void(const std::string &)> &pick, Vec2 least) {
  row([&] {
    for (const Choice &choice : all) {
      Control &c = into->add(C::BUTTON, choice.text, [=, this, key = choice.key] {
        pick(key);
        for (Control *list : all_of(root, is_list)) list->value = 0;
        rebuild();
      });
      c.icon = choice.icon.picture();
      c.tag = choice.key;
      c.least = least;
      if (!(c.on = choice.key == now)) continue;
      if (!first) first = &c;
    }
  });
}

std::string PageHost::pick(const std::string &name, const std::vector<Choice> &all, const std::string &otherwise) {
  std::string &now = _picked[name];
  if (std::none_of(all.begin(), all.end(), [&](const Choice &c) { return c.key == now; }))
    now = otherwise.empty() ? all[0].key : otherwise;
  choice_row(all, now, [&now](const std::string &key) { now = key; });
  return now;
}
std::string PageHost::tabs(const std::string &name, const std::vector<Choice> &all, const std::string &otherwise) {
  above([&] { pick(name, all, otherwise); });
  return _picked[name];
}

void PageHost::relics_held() {
  above([&] { chip("relic", format("%d", {GameState::relics}), STAT).anchor = Anchor::point(1, 0); });
}

// --- Cards

static Texture goods_icon(const std::string &what) {
  return what == "credits" ? UI_ART::icon("coin")
    : what == "scrap"      ? UI_ART::icon("salvage")
    : what == "relics"     ? UI_ART::icon("relic")
                           : UI_ART::item_icon(what);
}

static void prices(Control &in, const GameState::Cost &cost, bool paid) {
  for (auto &[what, amount] : cost) {
    if (!amount && !paid) continue;
    bool enough = paid || GameState::material_count(what) >= amount;
    Control &c = UI_THEME::label(in, (paid ? "+" : "") + number(double(amount)),
      !enough               ? BAD
        : what == "credits" ? GOLD
                            : STAT);
    c.icon = goods_icon(what);
    c.across = END;
  }
}

Control &PageHost::card(const Card &card) {
  Control &c = into->add(C::ROW);
  c.own.frame = UI_THEME::box(card.lit ? "row_on" : "row");
  if (!card.actions.empty()) c.own.hot = UI_THEME::box("row_hot");
  c.gap = 12;
  Control &icon = c.add(C::PICTURE);
  icon.icon = card.icon.picture();
  icon.least = {32, 32};
  icon.down = BEGIN;

  Control &words = c.add(C::COLUMN);
  words.grow_across = true;
  Control &name = words.add(C::FLOW);
  name.gap = 8;
  UI_THEME::label(name, card.title, GLEAM).least.y = 28;
  inside(name, [&] {
    for (const Line &tag : card.tags)
      if (!tag.text.empty()) chip({}, tag.text, tag.color);
  });
  inside(words, [&] {
    for (const Line &l : card.lines) text(l.text, l.color);
    std::string said;
    for (const Action &a : card.actions)
      if (a.refusal != std::exchange(said, a.refusal)) text(a.refusal, BAD);
  });

  Control &side = c.add(card.beside ? C::ROW : C::COLUMN);
  side.down = CENTRE;
  side.gap = 6;
  if (card.actions.empty()) prices(side, card.price, false);
  prices(side, card.reward, true);
  for (size_t i = 0; i < card.actions.size(); i++) {
    if (i == card.priced) prices(side, card.price, false);
    add_button(side, card.actions[i], card.title + "|" + card.actions[i].text).least =
      card.beside ? Vec2{110, 40} : Vec2{150, 38};
  }
  return c;
}

// --- The foot

void PageHost::hint(const std::string &keys, const std::string &buttons) {
  auto with_back = [](const std::string &text, const char *back) {
    return holds(text, back) ? text : text + (text.empty() ? "" : "     ") + back;
  };
  keyboard = with_back(keys, "Esc: back");
  pad = with_back(buttons.empty() ? keys : buttons, "B: back");
}

void PageHost::say(const std::string &news, Color color) {
  _said = news;
  _said_color = color;
  _said_at = now.real;
}
void PageHost::refuse(const std::string &why) {
  say(why, BAD);
  Audio::play("plink", -6, .8);
}

// The arrows can't reach all that is written: there is more of it than shows, and nothing in it to choose.
bool PageHost::reads_on() { return below && scrolls && scrolls->range > scrolls->page && focusables(*scrolls).empty(); }

void PageHost::frame(double dt) {
  if (page.empty()) return;
  // Whatever has the focus, lists can be read with the pad's other stick and the keys for pages.
  double way = input::stick(input::RIGHT).y + input::key_held(KEY_PAGE_DOWN) - input::key_held(KEY_PAGE_UP);
  if (_read_key) way += input::key_held(abs(_read_key)) * sign(_read_key);
  if (!scrolls || abs(way) <= .2) {
    _pointed = focus() && focus()->hovered;
  } else if (dt > 0) {
    scrolls->value += std::round(SCROLL_SPEED * way * dt);
    layout();
    if (_pointed) event({.kind = Event::MOVE, .at = input::mouse()}); // onto what has come there
  }

  bool news = now.real < _said_at + SAID;
  std::string reads = !reads_on() ? ""
    : focusables(*body).empty()   ? Controls::pick("Up/Down: scroll     ", "Stick: scroll     ")
                                  : Controls::pick("PgUp/PgDn: scroll     ", "RS: scroll     ");
  foot->text = news ? _said : reads + Controls::pick(keyboard, pad);
  foot->own.text = news ? _said_color : DIM;
}

// --- The window

namespace {
struct Dim : Node {
  void draw(Draw &d) override { d.rect({{}, VIEW}, {0, 0, .02}); }
};
} // namespace

PageHost::PageHost() {
  dim = &add<Dim>([](Dim &d) { d.behind = true; });
  pausing = ALWAYS;
  visible = false;
  root.theme = &UI_THEME::make();
  root.mouse = C::STOP;
}

void PageHost::framed() {
  window = &root.add(C::MIDDLE);
  Control &column = window->add(C::PANEL).add(C::COLUMN);
  column.gap = 12;
  heading = &UI_THEME::heading(column, "");
  UI_THEME::divider(column);
  top = &column.add(C::COLUMN);
  body = &column.add(C::SCROLL);
  body->as_content = true;
  body->gap = 10;
  UI_THEME::scroll_fades(*body);
  below = &column.add(C::COLUMN);
  foot = &UI_THEME::label(column, "", DIM);
  foot->align = Ink::CENTRE;
  foot->cut = C::WRAP;
}

void PageHost::appear(const std::string &key) {
  if (page.empty()) _paused_before = tree.paused; // not when it goes from one place on to another
  if (pauses) {
    tree.paused = true;
    for (Hud *h : hud) h->hide_info(true, 0), h->visible = false;
  }
  visible = true;
  page = came_from = "", _slipped_at = -HASTE;
  grab(nullptr);
  show(key);
  _opening.stop();
  root.alpha = dim->tint.a = 0;
  window->shift.y = 16;
  _opening = anim(*this, ALONE);
  _opening.to(.15, root.alpha, 1, QUAD_OUT)
    .with(.15, dim->tint.a, float(darkness), QUAD_OUT)
    .with(.18, window->shift.y, 0, QUAD_OUT);
}

void PageHost::close() {
  if (page.empty()) return;
  _opening.now();
  visible = false;
  page = "";
  if (pauses) {
    tree.paused = _paused_before;
    for (Hud *h : hud) h->visible = true;
  }
  closed();
}

void PageHost::back() {
  const Page *p = find(page);
  if (page == "main" || !p || !find(p->back))
    close();
  else
    show(p->back);
}

void PageHost::beware() {
  Control *c = focus();
  bool costs = std::find(_costly.begin(), _costly.end(), c) != _costly.end();
  _slipped_at = costs || (c && c->kind == C::FIELD) ? now.real : -HASTE;
}

// The second half of a double click is for what the first one struck, not for what has come there since.
bool PageHost::strays(Vec2 at) {
  std::string under;
  for (Control *c : page.empty() ? std::vector<Control *>() : focusables(root)) {
    bool here = c->in_view().has(at);
    for (Control *p = c->parent(); p && here; p = p->parent()) here = !is_list(*p) || p->in_view().has(at);
    if (here) under = c->tag;
  }
  bool again = now.real < _click.time + TWICE && distance(at, _click.at) < SAME_SPOT;
  if (again && !under.empty() && under != _click.on) {
    _click.time = max(_click.time, now.real + HASTE - TWICE); // who clicks on as fast hasn't looked yet
    return true;
  }
  _click = {now.real, at, under};
  return false;
}

// Through hundreds of entries, from section to section and round: left of the first are the last ones.
bool PageHost::leaps(int way) {
  Control *now = focus();
  if (!way || _heads.size() < 2 || !now || !now->inside(*_heads[0]->parent()->parent())) return false;
  int n = int(_heads.size()), here = 0;
  while (here + 1 < n && _heads[size_t(here + 1)]->in_view().y <= now->in_view().y) here++;
  bool begins = now == _heads[size_t(here)];
  grab(_heads[size_t((here + (way < 0 && !begins ? 0 : way) + n) % n)]);
  return true;
}

bool PageHost::early(const Event &e) {
  if (e.kind == Event::MOUSE && e.code == MOUSE_LEFT && e.down && strays(e.at)) return true;
  if (page.empty()) return false;
  if (GameState::_fading && e.down) return true; // once the way out has begun, nobody presses anything more
  // By keys, too, a press that comes too soon was still for what is gone, not for what the focus has slipped to.
  if (e.is("ui_accept") && now.real < _slipped_at + HASTE) return _slipped_at = now.real, true;
  // Who moves on himself, or writes, knows where he is.
  for (const char *moves : {"ui_left", "ui_right", "ui_up", "ui_down", "ui_cancel"})
    if (e.is(moves) || e.kind == Event::TEXT) _slipped_at = -HASTE;
  if (ui_under_keys() == this && leaps(e.is("ui_right") - e.is("ui_left"))) return true;
  // Where nothing can be chosen the arrows scroll, and move the focus only past the page's ends. In a port's window
  // they do so from the tabs, as they also go through its services.
  int way = e.is("ui_down") - e.is("ui_up");
  bool here = below || (top && focus() && focus()->inside(*top));
  if (!way || ui_under_keys() != this || !here || !scrolls || !focusables(*scrolls).empty() ||
    !focusables(*body).empty() || (way < 0 ? scrolls->value <= 0 : scrolls->value >= scrolls->range - scrolls->page))
    return false;
  _read_key = way * e.code;
  return true;
}

bool PageHost::input(const Event &e) {
  if (page.empty() || !(e.is("menu_back") || e.is("ui_cancel"))) return false;
  Audio::play("ui_back", -6); // as the button does
  back();
  return true;
}

void PageHost::dress(const Page &p) {
  if (heading) heading->icon = UI_THEME::heading_texture(p.title);
  if (below) body->least.x = WIDE;
}
Control *PageHost::home() {
  Control *c = first ? first : UI_THEME::first_focusable(*body);
  return c || !below ? c : UI_THEME::first_focusable(*below);
}

std::vector<Control *> PageHost::choices() {
  std::vector<Control *> all;
  for (Control *part : {top, body, below})
    if (part)
      for (Control *c : all_of(*part, is_choice)) all.push_back(c);
  return all;
}

// Where the focus goes once the page is built anew. It stays on what it was on, by what that does and to which thing:
// "Rope|Buy". Where that is done, on the same thing, but only on what costs nothing, perhaps on what can't be pressed
// any more. Where the thing is gone, on whatever costs nothing near its place.
Control *PageHost::stay(const std::string &tag, int place) {
  std::vector<Control *> all = choices();
  Control *best = nullptr;
  int least = 1 << 30;
  for (int i = 0; i < int(all.size()); i++) {
    Control *c = all[size_t(i)];
    bool same = !tag.empty() && thing(c->tag) == thing(tag);
    bool costs = std::find(_costly.begin(), _costly.end(), c) != _costly.end();
    if (c->disabled && !same) continue;
    int rank = c->disabled ? 2 : same && c->tag == tag ? 0 : costs ? 4 : same ? 1 : 3;
    if (int far = rank * 10'000 + abs(i - place); far < least) least = far, best = c;
  }
  return best;
}

// What was pressed stays where it was, whatever has come or gone above it. If it is gone, so does what stood before it.
void PageHost::steady(const std::vector<Spot> &above, const Control &next) {
  for (auto was = above.rbegin(); was != above.rend(); ++was) {
    bool pressed = was == above.rbegin() && thing(next.tag) == thing(was->tag);
    Control *list = nullptr;
    double by = 1e9;
    for (Control *c : all_of(*body, is_tagged)) { // of the steps of a path, the one that was there
      double off = c->in_view().y - was->y;
      if ((c->tag == was->tag || (pressed && c == &next)) && list_round(*c) && abs(off) < abs(by))
        by = off, list = list_round(*c);
    }
    if (!list) continue;
    list->value += by;
    return layout();
  }
}

void PageHost::show(const std::string &key) {
  const Page *p = find(key);
  if (!p) return;
  bool fresh = key != page;
  std::vector<Control *> before = choices(), lists = all_of(root, is_list);
  auto held = fresh ? before.end() : std::find(before.begin(), before.end(), focus());
  bool stays = held != before.end(), pointed = stays && (*held)->hovered;
  std::string tag = stays ? (*held)->tag : "";
  std::vector<Spot> above; // up to what was pressed
  if (stays && list_round(**held))
    for (auto c = before.begin(); c <= held; c++)
      if (list_round(**c) == list_round(**held)) above.push_back({(*c)->tag, (*c)->in_view().y});
  std::vector<double> down;
  for (Control *list : lists) down.push_back(fresh ? 0 : list->value);
  if (fresh) came_from = std::exchange(page, key), _said_at = -SAID, _read_key = 0;

  for (Control *c : {top, body, below})
    if (c) c->clear();
  _costly.clear();
  _heads.clear();
  scrolls = body->kind == C::SCROLL ? body : nullptr;
  first = nullptr;
  into = body;
  hint("");
  dress(*p);
  p->build(*this);
  if (below && page != "main") inside(*below, [&] { back_button(); });
  for (Control *c : {top, below})
    if (c) c->visible = !c->children().empty();
  frame(0);
  lists = all_of(root, is_list);
  for (size_t i = 0; i < min(lists.size(), down.size()); i++) lists[i]->value = down[i];
  layout();

  int place = int(held - before.begin());
  Control *next = focus() ? nullptr : stays ? stay(tag, place) : home();
  if (!next && !focus()) next = home(); // nothing is left to choose on this page
  if (!above.empty() && next) steady(above, *next);
  if (next) {
    bool spent = std::exchange(next->disabled, false);
    std::string tip = fresh ? std::exchange(next->tip, "") : next->tip; // a new page doesn't cover itself up
    grab(next, !pointed && (stays || first)); // and shows its top, unless it says where to begin
    next->disabled = spent;
    next->tip = tip;
  }
  _turning.stop();
  body->alpha = 1;
  if (fresh && !came_from.empty()) {
    body->alpha = .3f;
    _turning = anim(*this, ALONE);
    _turning.to(.12, body->alpha, 1);
  }
}
