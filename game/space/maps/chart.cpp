/*
 * Keeps a full-view map page: it builds the background, heading and panel, turns clicks and
 * direction keys into a pick, and pauses the game while the page is open. Derived maps supply the
 * spots and the panel's words; every change of choice goes through pick(), which hands the id to
 * chosen(). Opening remembers whether the tree was already paused, and hiding or leaving puts that
 * back. The label placing at the end is shared with the HUD.
 */
#include "game/space/maps/chart.hpp"
#include "game/fx/fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/planes.hpp"
#include "game/space/sector.hpp"
#include "game/space/sky/sky.hpp"

using C = Control;
constexpr double PANEL = 446, BROAD = VIEW.x - 48, SIDE = 470; // how wide it is, and the right part of a broad one
constexpr double ASIDE = 1.5;                     // how much worse a spot is for lying off the way that was pressed
constexpr double FIRST_WAIT = .4, NEXT_WAIT = .2; // a direction that is held goes on

Chart::Chart() {
  plane = Plane::MAPS;
  pausing = ALWAYS;
  visible = false;
}

void Chart::enter() {
  // The sky is made once and kept by the function that draws it; if there is none, the page gets a
  // plain ground.
  auto ground = [sky = deep_sky(gas, far, .2)](Pen &p, double) {
    sky ? p.d->shaded({{}, VIEW}, *sky) : p.d->rect({{}, VIEW}, SPACE);
  };
  fx(*this, {}, {}, ground).behind = true;
  root.theme = &UI_THEME::make();
  _chart = &root.add(C::CANVAS);
  _chart->anchor = Anchor::full();
  _chart->draw = [this](Draw &d, Control &) { draw_chart(d); };
  _chart->press = [this] {
    Vec2 at = input::mouse();
    std::string meant;
    double least = 1e9; // of neighbours the nearest; a name only where no spot lies
    for (const Spot &s : spots()) {
      double far = distance(s.at, at);
      // A name that is hit counts as a whole view's width further off, so any spot within reach of
      // the mouse wins over it. A click on neither leaves the pick as it is.
      if (far >= s.reach) far = s.name.has(at) ? far + VIEW.x : 1e9;
      if (far < least) least = far, meant = s.id;
    }
    if (!meant.empty()) pick_accepts &&meant == picked ? accept() : pick(meant);
  };
  _chart->focusable = false;
  Control &head = root.add(C::PICTURE);
  head.anchor = Anchor::point(0, 0, {32, 18});
  head.icon = UI_THEME::heading_texture(title);
  Control &keys = UI_THEME::label(root, "", DIM);
  keys.anchor = Anchor{0, 0, 1, 0, {34, 58, -34, 58}};
  keys.cut = C::WRAP;
  Controls::bind(keys, keyboard, pad);

  panel = &root.add(C::PANEL);
  panel->anchor = Anchor::point(1, 1, {-24, broad ? -10 : -24});
  panel->least.x = broad ? BROAD : PANEL;
  Control &halves = panel->add(broad ? C::ROW : C::COLUMN), &what = halves.add(C::COLUMN), &how = halves.add(C::COLUMN);
  halves.gap = broad ? 24 : 6;
  if (broad) how.least.x = SIDE;
  what.gap = how.gap = 6;
  name = &UI_THEME::label(what, "", GOLD);
  about = &UI_THEME::label(what, "", MILD);
  status = &UI_THEME::label(how, "", MILD);
  about->cut = status->cut = C::WRAP;
  _buttons = &how.add(C::ROW);
  _buttons->gap = 8;
}

C &Chart::add_button(const char *text, std::function<void()> press) {
  C &b = _buttons->add(C::BUTTON, text, std::move(press));
  b.focusable = false;
  return b;
}

void Chart::open() {
  // A second open() would save the map's own pause as the state before it, and closing would then
  // leave the game stopped.
  if (visible) return;
  Audio::play("ui_confirm", -8, .9);
  // Picked while still invisible, so that pick() makes no tick on top of the opening sound.
  pick(first_pick());
  visible = true;
  _paused_before = tree.paused;
  tree.paused = true;
}
void Chart::close() {
  if (!visible) return;
  Audio::play("ui_back", -8);
  hide();
}
void Chart::hide() {
  visible = false;
  tree.paused = _paused_before;
}
void Chart::leave() {
  // Should the map be removed while open, the pause must not outlive it.
  if (visible) tree.paused = _paused_before;
}

void Chart::frame(double dt) {
  if (visible) t += dt;
}

void Chart::pick(const std::string &id) {
  if (visible && id != picked) Audio::play("ui_tick", -10);
  picked = id;
  chosen(id);
}

void Chart::pick_toward(Vec2 way) {
  auto all = spots();
  Vec2 from = VIEW / 2;
  for (const Spot &s : all)
    if (s.id == picked) from = s.at;
  const Spot *best = nullptr;
  double least = 1e9;
  for (const Spot &s : all) {
    Vec2 d = s.at - from;
    // With a weight of 1, a spot 100 straight ahead costs 100, while one 80 ahead and 30 aside
    // costs 85 + 45 = 130 and loses, though it is nearer.
    double far = s.weight * (d.length() + ASIDE * abs(cross(d, way)));
    // A spot has to lie more than 4 pixels ahead, so nothing beside or behind is ever picked.
    if (s.id != picked && dot(d, way) > 4 && far < least) best = &s, least = far;
  }
  if (best) pick(best->id);
}

void Chart::go_on(Vec2 way, int code, double wait) {
  // Each run sets up the next one, and the chain ends by itself once the key is up or the map is
  // closed.
  auto again = [=, this] {
    if (!visible || !input::key_held(code)) return;
    pick_toward(way);
    go_on(way, code, NEXT_WAIT);
  };
  // Only one direction goes on at a time: a new press ends the chain of the last one.
  _going.stop();
  _going = after(*this, wait, again, {.real = true});
}

bool Chart::input(const Event &e) {
  if (!visible) {
    if (!e.is(key) || !sector() || !sector()->listens()) return false;
    open();
    return true;
  }
  if (e.is("menu_back") || e.is("ui_cancel") || e.is("system_map") || e.is(key)) return close(), true;
  if (e.is("ui_accept")) return accept(), true;
  constexpr std::pair<const char *, Vec2> WAYS[] = {
    {"ui_left", {-1, 0}}, {"ui_right", {1, 0}}, {"ui_up", {0, -1}}, {"ui_down", {0, 1}}};
  for (auto &[action, way] : WAYS)
    if (e.is(action)) {
      pick_toward(way);
      go_on(way, e.code, FIRST_WAIT);
      return true;
    }
  return false;
}

size_t place_label(const std::vector<Rect> &tries, std::vector<Rect> &taken, const std::function<double(Rect)> &cost) {
  size_t best = 0;
  double least = 1e9;
  // Stops at the first try that costs nothing; between equal ones the earlier wins, so callers
  // list their favourite first. With no tries it takes nothing and answers 0, which is then no
  // valid index.
  for (size_t i = 0; i < tries.size() && least > 0; i++) {
    double hits = cost ? cost(tries[i]) : 0;
    for (const Rect &r : taken) hits += r.meets(tries[i]);
    if (hits < least) best = i, least = hits;
  }
  if (!tries.empty()) taken.push_back(tries[best]);
  return best;
}
