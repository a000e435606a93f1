// What is drawn over a creature to tell what state it is in: ice, flames, marks, stars, its health.
#include "game/services/options.hpp"
#include "game/side/enemies/affix.hpp"

namespace {
constexpr double CRACKS_FROM = 1.2;
constexpr int ICE_PAD = 4, ICE_TOP = 9; // how far the ice reaches past its box
constexpr Color RED = "#ff5a4a";

double roll(int64_t a, int64_t b, int64_t c) { return PIX::noise(a, b, c); }

// A block round a box of this size, with shards on top, and a spur on each side.
Canvas ice_shape(int w, int h) {
  Canvas c(w + 2 * ICE_PAD, h + ICE_TOP, {ICE_PAD, ICE_TOP});
  auto row = [&](double x, int y, double half) {
    for (int i = int(std::lround(x - half)); i <= std::lround(x + half); i++) c.set_px(i, y, Rgba{255, 255, 255, 255});
  };
  for (int x = 0; x < w; x++)
    for (int y = int(std::lround(3 * roll(x / 5, w, 2))); y < h; y++) {
      int lean = int(std::lround(2 * (1 - double(y) / h)));
      if (x >= lean && x < w - lean) row(x, y, 0);
    }
  int shards = clamp(w / 14, 2, 4);
  for (int i = 0; i < shards; i++) {
    double f = (i + .5) / shards, lean = (f - .5) * 1.1 + (roll(i, 3, w) - .5) * .3;
    double x = f * w + (roll(i, w, 4) - .5) * 3, half = 2.5 + roll(i, 5, h) * 1.5;
    int rows = int(std::lround(5 + roll(i, h, 7) * 6)) + 3;
    for (int r = 0; r < rows; r++) row(x + lean * r, max(2 - r, -ICE_TOP), half * (1 - double(r) / (rows - 1)));
  }
  for (int side : {0, 1}) {
    int y = int(h * (.2 + .25 * roll(side + 2, w, 3)));
    for (int i = 0; i <= ICE_PAD; i++)
      for (int half = 4 - 4 * i / ICE_PAD, k = -half; k <= half; k++) row(side ? w - 2 + i : 1 - i, y - i + k, 0);
  }
  return c;
}
Canvas paint_ice(const int *k) {
  int w = k[0], h = k[1];
  Canvas shape = ice_shape(w, h), c = shape;
  const Ramp &ice = PIX::ramp_colors("ice");
  auto shade = [&](size_t i, double alpha) { return to8(fade(Color(ice[i]), alpha)); };
  for (int y = -ICE_TOP; y < h; y++)
    for (int x = -ICE_PAD; x < w + ICE_PAD; x++) {
      if (!shape.filled(x, y)) continue;
      // Two slanted cuts part it into three planes.
      double at = x + ICE_PAD - .6 * (y + ICE_TOP - c.height / 2.), cuts[] = {.3 * c.width, .62 * c.width};
      int plane = (at > cuts[0]) + (at > cuts[1]);
      Rgba p = plane == 0 ? shade(4, .62) : plane == 1 ? shade(3, .5) : shade(3, .42);
      if (!shape.filled(x - 1, y) || !shape.filled(x, y - 1))
        p = shade(5, .95);
      else if (!shape.filled(x + 1, y) || !shape.filled(x, y + 1))
        p = shade(2, .9);
      else if (abs(at - cuts[0]) < .6 || abs(at - cuts[1]) < .6)
        p = shade(5, .55);
      else if (y <= 0)
        p = shade(4, .8);
      else if (plane == 0 && y < h / 2 && (x + y) % 7 == 0)
        p = shade(5, .7);
      c.set_px(x, y, p);
    }
  for (int i = 0; i < 1 + w / 16; i++) { // glints
    int x = 2 + int(roll(i, w, 11) * .4 * w), y = 2 + int(roll(i, h, 12) * h / 3);
    if (!shape.filled(x, y) || !shape.filled(x + 1, y) || !shape.filled(x, y + 1)) continue;
    c.set_px(x, y, Color{}).set_px(x + 1, y, fade({}, .6)).set_px(x, y + 1, fade({}, .6));
  }
  return c;
}

// From the corners inward, further with each stage.
Canvas paint_cracks(const int *k) {
  int w = k[0], h = k[1], stage = k[2];
  constexpr Color LINE{"#f4ffff", .95};
  Canvas c(w, h);
  Vec2 starts[] = {{1, 1}, {w - 2, 2}, {2, h - 2}, {w - 2, h - 2}};
  for (int i = 0; i < 4; i++) {
    Vec2 at = starts[i];
    double way = angle(Vec2{w / 2., h / 2.} - at) + (roll(i, 0, 5) - .5) * .8;
    for (int s = 0; s < 2 + 2 * stage; s++) {
      way += (roll(i, s, 9) - .5) * 1.4;
      Vec2 to = at + polar(way, 2 + 2 * roll(s, i, 3));
      to = {clamp(to.x, 1, w - 2), clamp(to.y, 1, h - 2)};
      c.line(at, to, LINE);
      if (s % 2) c.line(to, to + polar(way + ((i + s) % 2 ? 1.1 : -1.1), 2), fade(LINE, .6));
      at = to;
    }
  }
  return c;
}
} // namespace

void Creature::_thaw_burst() {
  const Ramp &ice = PIX::ramp_colors("ice");
  play({.snd = {{"plink", -6, 1.4}},
         .burst = {{.tex = "px2",
                     .amount = int(clamp(size.x * size.y / 60, 8, 24)),
                     .lifetime = .5,
                     .rect = size / 4,
                     .spread = 70,
                     .speed = {60, 150},
                     .gravity = {0, 520},
                     .colors = {ice[5], ice[4], ice[3]},
                     .z = 3},
           {.tex = "mote",
             .amount = 6,
             .lifetime = .6,
             .spread = 180,
             .speed = {5, 20},
             .colors = {{}, {"#bfefff", .6}, {"#6ab8e8", 0}},
             .z = 3}}},
    pos);
}

void Creature::draw_daze(Pen &p, Vec2 at) { p.stars(at + Vec2{0, 4}, 7, 2, 3, _t * 6, "#fff2a0"); }

void Creature::draw_overlays(Pen p) {
  bool alive = hp > 0;
  int w = int(std::lround(size.x)), h = int(std::lround(size.y));
  Rect box{-w / 2, -h / 2, w, h};
  double top = box.y;

  // An attack comes; it has seen somebody.
  if (double k = alive && _frozen <= 0 ? _tell_k() : 0; k > 0 && !(k > .85 && int(_t * 30) % 2 == 0)) {
    double arm = std::round(1 + 4 * k);
    Vec2 at = _tell_at();
    Color c = fade(lighten(color, .6), .5 + .5 * k);
    p.rect({at.x - arm, at.y, 2 * arm + 1, 1}, c).rect({at.x, at.y - arm, 1, 2 * arm + 1}, c);
    p.rect({at - Vec2{1, 1}, {3, 3}}, fade({}, .6 + .4 * k));
  }
  if (_alert > 0) {
    double y = top - 12 - std::round(4 * min(1, (NOTICE_TIME - _alert) / .08));
    p.rect({-2, y - 1, 4, 11}, {.1, .08, .1, .9}).rect({-1, y, 2, 6}, "#fff2a8").rect({-1, y + 7, 2, 2}, "#fff2a8");
  }

  if (_frozen > 0) {
    Rect ice = box.grow(3);
    int iw = int(ice.w), ih = int(ice.h);
    p.d->place(p.at).pic(sprite("ice_block", {iw, ih}, paint_ice), ice.at() - Vec2{ICE_PAD, ICE_TOP});
    if (_frozen < CRACKS_FROM)
      p.d->pic(sprite("ice_cracks", {iw, ih, clamp(int((CRACKS_FROM - _frozen) / .3), 0, 3)}, paint_cracks), ice.at());
    p.d->place();
  } else if (_burn > 0)
    for (int i = 0; i < 3; i++) p.pic(PIX::flame(int(_t * 12) + i), {std::round(-w / 3. + i * w / 3.), top - 2});

  if (_marked > 0 && (_marked > 2 || int(_t * 8) % 2 == 0)) {
    Rect m = box.grow(4);
    Color c = fade(RED, .85);
    for (double x : {m.x, m.right()})
      for (double y : {m.y, m.bottom()}) {
        bool right = x > m.x, low = y > m.y;
        p.rect({x - (right ? 4 : 0), y - (low ? 1 : 0), 4, 1}, c)
          .rect({x - (right ? 1 : 0), y - (low ? 4 : 0), 1, 4}, c);
      }
  }
  if (_rally > 0 && alive) {
    constexpr Color GOLD = "#ffc850";
    p.rect({-3, top - 7, 2, 1}, GOLD).rect({1, top - 7, 2, 1}, GOLD).rect({-1, top - 6, 2, 1}, GOLD);
  }
  if (_boss_daze > 0 && alive) draw_daze(p, {0, top - 10});
  if (_bar_t > 0 && alive && hp < max_hp) draw_bar(p);

  // Hits of an element that add up.
  if (int wounds = _wound_t > 0 ? _wounds : 0, shocks = _charged_t > 0 ? _charged_n : 0,
      blasts = _concuss_t > 0 ? _concussed : 0, n = wounds + shocks + blasts;
      n && alive)
    for (int i = 0; i < n; i++) {
      Vec2 at{i * 4 - n * 2, top - 10};
      if (i < wounds)
        p.line(at + Vec2{0, 3}, at + Vec2{2, 0}, fade(RED, .9));
      else if (i < wounds + shocks)
        p.dot(at + Vec2{0, 1}, "#d8f0ff").rect({at + Vec2{1, 0}, {1, 3}}, "#7ac8ff");
      else
        p.rect({at + Vec2{0, 1}, {2, 2}}, "#ffd27a");
    }
  if (alive) ask(&Affix::draw, *this, p);
}

void Creature::draw_bar(Pen &p) {
  if (boss() || !hud_title().empty() || !Options::get_value("enemy_bars")(true)) return;
  double w = clamp(std::round(size.x), 14, 36), a = clamp(_bar_t / .4, 0, 1), left = clamp(hp / max_hp, 0, 1);
  double over = bar_lift + (_burn > 0 && _frozen <= 0 ? 7 : 0); // the flames
  Vec2 at{-std::round(w / 2), -std::round(size.y / 2) - 5 - over};
  Color c = fade(_affix.empty() ? Color("#e04a3a") : Color("#ffc850"), a);
  double full = max(1, std::round(w * left)), lost = std::round(w * _bar_trail) - full;
  p.rect({at - Vec2{1, 1}, {w + 2, 4}}, {.06, .05, .08, .85 * a});
  if (_bar_trail > left) p.rect({at + Vec2{full, 0}, {max(1, lost), 2}}, fade("#fff0d0", .85 * a));
  p.rect({at, {full, 2}}, c).rect({at, {full, 1}}, lighten(c, .35));
}
