// What is drawn over a creature to tell what state it is in: an attack that comes, what it suffers, its health.
#include "game/services/options.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/status.hpp"

static constexpr double WARDS = 6; // px that those take up over its head

void Creature::draw_overlays(Pen p) {
  bool alive = hp > 0;
  int w = int(std::lround(size.x)), h = int(std::lround(size.y));
  Rect box{-w / 2, -h / 2, w, h};
  double top = box.y;

  // An attack comes; it has seen somebody.
  if (double k = alive && !is_frozen() ? _tell_k() : 0; k > 0 && !(k > .85 && int(_t * 30) % 2 == 0)) {
    double arm = std::round(1 + 4 * k);
    Vec2 at = _tell_at();
    Color c = fade(lighten(color, .6), .5 + .5 * k);
    p.rect({at.x - arm, at.y, 2 * arm + 1, 1}, c).rect({at.x, at.y - arm, 1, 2 * arm + 1}, c);
    p.rect({at - Vec2{1, 1}, {3, 3}}, fade({}, .6 + .4 * k));
  }
  if (_alert > 0 && !held()) {
    double y = top - 12 - std::round(4 * min(1, (NOTICE_TIME - _alert) / .08));
    p.rect({-2, y - 1, 4, 11}, {.1, .08, .1, .9}).rect({-1, y, 2, 6}, "#fff2a8").rect({-1, y + 7, 2, 2}, "#fff2a8");
  }

  const Status *shown = _untouchable ? nullptr : coloured(); // no flames over the ground that it has gone below
  for (const Suffered &s : _suffers)
    if (s.what->draw && (!s.what->wash || s.what == shown)) s.what->draw(*this, p, box);
  if (!alive) return;
  double over = _has_affix("warded") ? WARDS : 0; // bar and counts stand above all that hangs over its head
  for (const Suffered &s : _suffers)
    if (!s.what->wash || s.what == shown) over = max(over, s.what->height);
  Pen high = p;
  high.at.y -= over + bar_lift;
  if (_bar_t > 0 && hp < max_hp) draw_bar(high);
  draw_counts(high, top);
  ask(&Affix::draw, *this, p);
}

void Creature::draw_bar(Pen &p) {
  if (boss() || !hud_title().empty() || !Options::get_value("enemy_bars")(true)) return;
  double w = clamp(std::round(size.x), 14, 36), a = clamp(_bar_t / .4, 0, 1), left = clamp(hp / max_hp, 0, 1);
  Vec2 at{-std::round(w / 2), -std::round(size.y / 2) - 5};
  Color c = fade(_affix.empty() ? Color("#e04a3a") : Color("#ffc850"), a);
  double full = max(1, std::round(w * left)), lost = std::round(w * _bar_trail) - full;
  p.rect({at - Vec2{1, 1}, {w + 2, 4}}, {.06, .05, .08, .85 * a});
  if (_bar_trail > left) p.rect({at + Vec2{full, 0}, {max(1, lost), 2}}, fade("#fff0d0", .85 * a));
  p.rect({at, {full, 2}}, c).rect({at, {full, 1}}, lighten(c, .35));
}
