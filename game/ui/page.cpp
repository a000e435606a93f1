#include "game/ui/page.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/ui/hud.hpp"

using C = Control;
constexpr Waits ALONE{.real = true, .always = true}; // windows live on while the game stands still
constexpr double SCROLL_SPEED = 600;
constexpr double REFUSED = 3; // seconds for which a refusal stands at the foot

// --- What a page is made of

void PageHost::inside(Control &c, const std::function<void()> &things) {
  Control *outer = std::exchange(into, &c);
  things();
  into = outer;
}

void PageHost::section(const std::string &title, const Icon &icon) {
  bool opens = into->children().empty();
  if (!icon.tex) {
    Control &c = UI_THEME::label(*into, upper(title), GOLD);
    c.least.y = opens ? 22 : 28;
    c.text_down = END;
    return;
  }
  Control &row = into->add(C::ROW);
  row.gap = 10;
  if (!opens) row.margin.top = 6;
  row.add(C::PICTURE).icon = icon.tex;
  UI_THEME::label(row, upper(title), GOLD);
  Control &rule = row.add(C::CANVAS);
  rule.grow_across = true;
  rule.draw = [](Draw &d, Control &c) { d.rect({0, std::floor(c.rect.h / 2), c.rect.w, 2}, fade(GOLD, .25)); };
}

void PageHost::text(const std::string &text, Color color) {
  if (!text.empty()) UI_THEME::label(*into, Controls::text(text), color).cut = C::WRAP;
}

void PageHost::line(const Icon &icon, const std::string &text, Color color) {
  inside(into->add(C::ROW), [&] {
    into->gap = 8;
    if (icon.tex) into->add(C::PICTURE).icon = icon.tex;
    this->text(text, color);
  });
}

Control &PageHost::chip(const Icon &icon, const std::string &text, Color color) {
  Control &c = UI_THEME::label(*into, text, color);
  c.icon = icon.tex;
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

Control &PageHost::list(double tallest, const std::function<void()> &things) {
  Control &c = into->add(C::SCROLL);
  c.tallest = tallest;
  c.margin = 6; // room for the focus
  c.gap = 8;
  UI_THEME::scroll_fades(c);
  inside(*(scrolls = &c), things);
  return c;
}

// --- Buttons

void PageHost::press(Control &button, const Action &a) {
  if (!a.sure.empty() && button.text != a.sure) {
    button.text = a.sure;
    button.unfocused = [&button, text = a.text] { button.text = text; };
    return;
  }
  std::string refusal = a.act.run ? a.act.run() : "";
  if (!refusal.empty()) return refuse(refusal);
  for (const Cue::Snd &s : a.snd) Audio::play(s.id, s.db, s.pitch.pick(rnd));
  GameState::changed();
  if (!page.empty()) rebuild();
}

Control &PageHost::add_button(Control &in, const Action &a, const std::string &tag) {
  Control &c = in.add(C::BUTTON, a.text);
  c.icon = a.icon.tex;
  c.disabled = a.barred || !a.refusal.empty();
  c.tip = a.refusal.empty() ? a.tip : a.refusal;
  c.tag = a.tag.empty() ? tag : a.tag;
  c.press = [this, &c, a] { press(c, a); };
  return c;
}

Control &PageHost::button(const Action &a) {
  Control &c = add_button(*into, a, a.text);
  text(a.refusal, BAD); // keys and pads never reach its tip
  return c;
}

Control *PageHost::link(const std::string &key, const std::string &text) {
  const Page *p = find(key);
  if (!p) return nullptr;
  Control &c = into->add(C::BUTTON, text.empty() ? p->title : text, [=, this] { show(key); });
  c.icon = Icon(p->icon).tex;
  c.align = Ink::LEFT;
  c.tag = key;
  return &c;
}

void PageHost::back_button() {
  Control &c = into->add(C::BUTTON, "Back", [this] { back(); });
  c.icon = UI_ART::icon("back");
  c.least = {200, 42};
  c.across = CENTRE;
}

void PageHost::choice_row(const std::vector<Choice> &all, const std::string &now,
  const std::function<void(const std::string &)> &pick, Vec2 least) {
  row([&] {
    for (const Choice &choice : all) {
      Control &c = into->add(C::BUTTON, choice.text, [=, this, key = choice.key] {
        pick(key);
        rebuild();
      });
      c.icon = choice.icon.tex;
      c.tag = choice.key;
      c.least = least;
      if (choice.key != now) continue;
      c.own.frame = UI_THEME::box("button_pressed");
      c.own.text = GLEAM;
      if (!first) first = &c;
    }
  });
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
  icon.icon = card.icon.tex;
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
  prices(side, card.price, false);
  prices(side, card.reward, true);
  for (size_t i = 0; i < card.actions.size(); i++)
    add_button(side, card.actions[i], format("%s %d", {card.title, i})).least =
      card.beside ? Vec2{110, 40} : Vec2{150, 38};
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

void PageHost::refuse(const std::string &why) {
  _refusal = why;
  _refused = now.real;
  Audio::play("plink", -6, .8);
}

void PageHost::frame(double dt) {
  if (page.empty()) return;
  // Whatever has the focus, lists can be read with the pad's other stick and the keys for pages.
  double way = input::stick(input::RIGHT).y + input::key_held(KEY_PAGE_DOWN) - input::key_held(KEY_PAGE_UP);
  if (scrolls && abs(way) > .2) scrolls->value += std::round(SCROLL_SPEED * way * dt);

  bool refused = now.real < _refused + REFUSED;
  foot->text = refused ? _refusal : Controls::pick(keyboard, pad);
  foot->own.text = refused ? BAD : DIM;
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
  body = &column.add(C::COLUMN);
  body->gap = 10;
  foot = &UI_THEME::label(column, "", DIM);
  foot->align = Ink::CENTRE;
}

void PageHost::appear(const std::string &key) {
  if (page.empty()) _paused_before = tree.paused; // not when it goes from one place on to another
  if (pauses) {
    tree.paused = true;
    for (Hud *h : hud) h->hide_info(true, 0), h->visible = false;
  }
  visible = true;
  page = came_from = "";
  grab(nullptr);
  _refused = -REFUSED;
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

// Once the way out has begun, nobody presses anything more.
bool PageHost::early(const Event &e) { return !page.empty() && GameState::_fading && e.down; }

bool PageHost::input(const Event &e) {
  if (page.empty() || !(e.is("menu_back") || e.is("ui_cancel"))) return false;
  back();
  return true;
}

void PageHost::dress(const Page &p) {
  if (heading) heading->icon = UI_THEME::heading_texture(p.title);
}
Control *PageHost::home() { return first ? first : UI_THEME::first_focusable(*body); }

void PageHost::show(const std::string &key) {
  const Page *p = find(key);
  if (!p) return;
  bool fresh = key != page;
  std::vector<Control *> all = focusables(*body);
  auto held = std::find(all.begin(), all.end(), focus());
  int place = fresh || held == all.end() ? -1 : int(held - all.begin());
  std::string tag = place < 0 ? "" : (*held)->tag;
  double down = !fresh && scrolls ? scrolls->value : 0;
  if (fresh) came_from = std::exchange(page, key);

  body->clear();
  scrolls = first = nullptr;
  into = body;
  hint("");
  dress(*p);
  p->build(*this);
  frame(0);
  if (scrolls) scrolls->value = down;
  layout();

  // The focus stays on what it was on; where that has gone, at its place.
  Control *next = nullptr;
  all = focusables(*body);
  if (place >= 0 && !all.empty()) {
    next = all[size_t(min(place, int(all.size()) - 1))];
    int nearest = 1 << 30;
    for (int i = 0; i < int(all.size()); i++)
      if (!tag.empty() && all[size_t(i)]->tag == tag && abs(i - place) < nearest)
        nearest = abs(i - place), next = all[size_t(i)];
  } else if (!focus()) {
    next = home();
  }
  if (next) grab(next);
  _turning.stop();
  body->alpha = 1;
  if (fresh && !came_from.empty()) {
    body->alpha = .3f;
    _turning = anim(*this, ALONE);
    _turning.to(.12, body->alpha, 1);
  }
}
