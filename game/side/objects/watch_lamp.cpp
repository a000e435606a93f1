/*
 * Hangs lamps in a room that burn, gutter, go out and can be lit again. A room setting creates
 * them, and settle() measures the chain up to the roof. What a lamp is doing rests on two values,
 * lit and _gutter; whatever changes them calls show(), which carries them over to the collision
 * layer and the two lights. draw() turns the same two into the one number that draw_lamp() paints
 * from, which the contact sheet uses too.
 */
#include "game/side/objects/watch_lamp.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/pen.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color FLAME = "#ffc860", IRON = "#2a2628", IRON_LIT = "#5c5458", RUST = "#5a3a2a", RUST_LIT = "#8a5a3c";
constexpr Color SMOKE{.3, .3, .3, .8};

// `burns` from 0 to 1; below 0 it is out.
void draw_lamp(const Pen &p, double burns, double t) {
  p.arc({0, -15}, 3, PI, TAU, IRON_LIT, 2).rect({-1, -14, 2, 4}, IRON); // the hook it hangs by
  p.poly({{-9, -8}, {-4, -12}, {4, -12}, {9, -8}}, RUST).line({-4, -12}, {4, -12}, RUST_LIT);
  p.rect({-9, -8, 18, 2}, IRON)
    .rect({-9, -8, 18, 1}, IRON_LIT)
    .rect({-9, 9, 18, 3}, IRON)
    .rect({-8, 9, 16, 1}, IRON_LIT);
  p.rect({-7, -6, 14, 15}, burns < 0 ? Color(.2, .2, .22, .6) : Color(1, .85, .5, .25));
  if (burns < 0) {
    // The ember glows on the wick, its alpha swinging between .1 and .6.
    p.rect({0, 4, 1, 4}, "#1a1416").dot({0, 4}, {1, .42, .19, .35 + .25 * std::sin(3 * t)});
  } else {
    // Two waves of different speed keep the flicker from looking regular; the size stays between
    // .65 and 1.05 of `burns`.
    double size = burns * (.85 + .15 * std::sin(9 * t) + .05 * std::sin(23 * t)), lean = std::sin(3.1 * t) * size;
    p.disc({0, 3}, 6 * size, fade(FLAME, .25));
    p.poly({{-4 * size, 7}, {lean, 7 - 12 * size}, {4 * size, 7}}, FLAME);
    p.poly({{-2 * size, 7}, {lean / 2, 7 - 7 * size}, {2 * size, 7}}, "#fff4d0");
  }
  // Drawn last, so the bars stand in front of the flame.
  for (int x : {-7, -3, 2, 6}) p.rect({x, -6, 1, 15}, x == -3 || x == 2 ? fade(IRON, .55) : IRON);
}

const Rows<RoomSetting> here{
  {"watch_lamp", "x y lit/out?+: a lamp of the Watch, which hangs there and burns, unless it is \"out\"",
    [](Level &l, const Recs &recs) {
      for (const Rec &r : recs) l.add<WatchLamp>([&](WatchLamp &w) { w.pos = r.mid(), w.lit = r.w(2) != "out"; });
    }}};

const Rows<Contact> sheet{{"watch_lamps", [] {
                             return contact::drawing({200, 40}, 5, [](Draw &d) {
                               // Five flames from 1 down to .12, then one that is out.
                               for (int i = 0; i < 6; i++)
                                 draw_lamp(Pen(d.within({20 + 32 * i, 20})), i < 5 ? 1 - .22 * i : -1, .7 * i);
                             });
                           }}};
} // namespace

void WatchLamp::enter() {
  watch_lamps.join(*this);
  shapes = {Shape::box(18, 22)};
  _flame = &PFX::light(*this, 128, FLAME, .55);
  _ember = &PFX::light(*this, 12, "#ff6a30", .45);
  _ember->pos = {0, 3};
  // Needs both lights, so it comes after they are made.
  show();
}
void WatchLamp::settle() {
  constexpr double CHAIN = 34; // a longer one looks odd: then the wall behind holds it
  double hook = pos.y - 18;
  // With the lamp at y = 100 the hook is at 82 and the ray ends at 48. A roof at 60 gives a chain
  // of 24, which reaches 2 into it. Without a hit _chain stays as it was.
  if (auto roof = ray(pos, {pos.x, hook - CHAIN})) _chain = hook - roof->at.y + 2;
}
void WatchLamp::leave() {
  watch_lamps.leave(*this);
  Body::leave();
}
void WatchLamp::show() {
  layer = lit ? 0 : 4; // shots fly through one that burns
  _flame->visible = lit, _ember->visible = !lit;
  _flame->tint = fade(FLAME, .55 * (1 - .7 * _gutter));
}

void WatchLamp::smother(double k) {
  if (!lit) return;
  // k sets the level and does not add up, so a smaller one lets the flame recover.
  _gutter = clamp(k, 0, 1);
  show();
  if (_gutter == 1) snuff();
}
void WatchLamp::snuff() {
  if (!lit) return;
  lit = false, _gutter = 0;
  show();
  play({.snd = {{"dash", -8, .5}},
         .burst = {{.tex = "smoke",
           .amount = 10,
           .lifetime = .8,
           .radius = 4,
           .dir = {0, -1},
           .spread = 40,
           .speed = {10, 40},
           .gravity = {0, -60},
           .colors = {SMOKE, {.1, .1, .1, 0}}}}},
    pos);
}
void WatchLamp::rekindle() {
  _gutter = 0;
  // Sound and sparkle only if it was out; one that merely guttered returns to full flame quietly.
  if (!std::exchange(lit, true)) play({.snd = {{"pickup_artifact", -6, 1.4}}, .sparkle = {10, 10, 0, FLAME}}, pos);
  show();
}

void WatchLamp::draw(Draw &d) {
  Pen p(d, *this);
  for (int y = 0; y < _chain; y += 2) p.rect({-1, -19. - y, 2, 1}, IRON_LIT).rect({0, -20. - y, 1, 1}, IRON);
  // While lit it never sinks below .25, which keeps it apart from the -1 of a dead lamp.
  draw_lamp(p, lit ? 1 - .75 * _gutter : -1, now.live + _began);
}
