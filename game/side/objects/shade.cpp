/*
 * Sends a floating shade to the nearest lit lamp to smother it, or else to the player, whom it
 * stings once and then ends. step chooses the goal and does the moving; strike, reel and end act
 * on the shade from outside. risen scales its speed and its looks and decides whether it can
 * sting, so lowering it holds a shade back. When the explorer fells one, end raises the smaller
 * ones it may fall into and sends shade_felled.
 */
#include "game/side/objects/shade.hpp"
#include "engine/scene/near.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pen.hpp"
#include "game/side/objects/watch_lamp.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double STING = 18, SEEN = .6;            // px; risen so far it can hurt
// Indexed by Form, so the order has to follow the enum and a new form needs its size here.
constexpr double SIZES[] = {1, 1, 1, .65, 2, 2.6}; // by form
constexpr Color DARK{.06, .04, .1}, PALE{.85, .8, 1}, RED{1, .45, .5};
} // namespace

Shade &raise_shade(Node &room, Vec2 at, Shade::Form form, double speed) {
  return room.add<Shade>([&](Shade &s) { s.pos = at, s.form = form, s.speed = speed; });
}

void Shade::enter() {
  shades.join(*this);
  _t = rnd.real(0, 6);
  layer = 4, moves = true, z = 3;
  shapes = {Shape::circle(9)};
  scale = Vec2{1, 1} * SIZES[form];
  reshape();
  PFX::light(*this, 22, "#c8b8ff", .3);
}

void Shade::leave_lamp() {
  // Only a shade that has been at work resets the lamp; one still on its way would wipe out what
  // another has done there.
  if (WatchLamp *l = _lamp.get(); l && _at_lamp > 0) l->smother(0);
  _at_lamp = 0;
}

void Shade::step(double dt) {
  if (_gone) return;
  _t += dt;
  risen = min(1, risen + 1.5 * dt);
  // It keeps its lamp as long as that burns and looks for another only afterwards. A stalker never
  // gets one, so it makes for the player.
  if (form != STALKER && !(_lamp && _lamp.get()->lit)) {
    _at_lamp = 0;
    _lamp = nearest(watch_lamps, pos, INFINITY, [](WatchLamp &l) { return l.lit; });
  }
  WatchLamp *lamp = _lamp.get();
  Player *p = player();
  if (!lamp && !p) return;
  Vec2 goal = lamp ? lamp->pos - Vec2{0, 6} : p->pos - Vec2{0, 10};
  double far = distance(pos, goal);
  if (!lamp && far < STING && risen > SEEN && !p->_dying) {
    p->hurt(1, pos);
    return end();
  }
  if (lamp && far < 16) {
    _at_lamp += dt;
    // At a snuff_time of 1.6, .8 seconds at the lamp pass on .5. The return keeps leave_lamp below
    // from undoing this each step.
    lamp->smother(_at_lamp / snuff_time);
    move_to(pos + Vec2{std::sin(5 * _t), std::cos(4 * _t)} * 6 * dt);
    return;
  }
  leave_lamp();
  Vec2 way = aim(pos, goal);
  move_to(pos + (way * speed * risen + Vec2{-way.y, way.x} * std::sin(3 * _t) * 26) * dt);
}

void Shade::reel(Vec2 from) {
  leave_lamp();
  risen = 0;
  jump_to(pos + unit(aim(from, pos, {0, -1}) + Vec2{0, -.6}) * 120);
}
void Shade::strike() {
  if (_gone) return;
  if (--hp <= 0) return end(true);
  // A shade that survives falls back below SEEN and can't sting for (.6 - .4) / 1.5 = .13 seconds.
  risen = .4;
  play({.snd = {{"hiss", -10, 1.8}}}, pos);
}
void Shade::end(bool by_explorer) {
  if (std::exchange(_gone, true)) return;
  leave_lamp();
  play({.snd = {{"hiss", -8, by_explorer ? 1.5 : .8}},
         .burst = {{.tex = "mote",
           .amount = 12,
           .lifetime = .6,
           .radius = 6,
           .spread = 180,
           .speed = {20, 70},
           .colors = {{.75, .7, 1, .9}, {.1, .08, .15, 0}}}}},
    pos);
  free();
  if (!by_explorer) return;
  // Works on copies, as this shade may be gone when it runs. A heart of speed 100 gives three
  // SPLIT at 130, and each of those, if the explorer fells it too, two SMALL at 182, which fall
  // into nothing.
  later(*parent(), [room = parent(), at = pos, what = form, v = speed, red = red] {
    auto part = [&](Vec2 by, Form kind, double faster, double up) {
      Shade &s = raise_shade(*room, at + by, kind, faster * v);
      s.risen = up, s.red = red;
    };
    if (what == HEART)
      for (int i = -1; i <= 1; i++) part({30. * i, -10}, SPLIT, 1.3, .5);
    if (what == SPLIT)
      for (int side : {-1, 1}) part({14. * side, -6}, SMALL, 1.4, .6);
  });
  shade_felled(*this);
}

void Shade::draw(Draw &d) {
  // A stalker's cloak never gets past .45 of full strength, but its eyes take risen alone and
  // stand out.
  double a = form == STALKER ? risen * (.25 + .2 * (.5 + .5 * std::sin(1.7 * _t))) : risen;
  Pen p(d);
  // A ragged cloak with nobody in it, and rags that trail after.
  for (int i = -2; i <= 2; i++) {
    double sway = 3 * std::sin(2.1 * _t + i);
    p.limb({{3.5 * i, 2}, {4. * i + sway / 2, 9}, {4.5 * i + sway, 16 + 3 * std::cos(1.7 * _t + 2 * i) - abs(i)}}, 7, 1,
      fade(DARK, .7 * a));
  }
  p.blob({0, -2}, {10 + .8 * std::sin(4 * _t), 11}, fade(DARK, .75 * a), .3, 13);
  p.blob({0, 0}, {7, 9}, fade("#08060c", .8 * a));
  p.arc({0, -2}, 10, PI * 1.12, PI * 1.6, {.5, .44, .7, .55 * a});
  if (form == SPLIT) p.rect({0, -9, 1, 16}, {.8, .75, 1, .45 * a});
  if (form == HEART) {
    double beat = .5 + .5 * std::sin(3.2 * _t);
    p.halo({0, 6}, 3 + beat, {.9, .2, .35, .3 * a}).disc({0, 6}, 1.5 + beat, {.9, .2, .35, (.5 + .4 * beat) * a});
  }
  if (mod(_t, 3.1) < .12) return;
  Color eye = fade(form == STALKER || red ? RED : PALE, risen);
  for (int side : {-1, 1}) // they slant
    p.rect({side < 0 ? -5. : 2, -4, 3, 2}, eye).dot({side < 0 ? -5. : 4, -5}, eye).dot({side < 0 ? -3. : 2, -2}, eye);
}

static const Rows<Contact> sheet{{"shades", [] {
                                    return contact::drawing(
                                      {340, 90}, 4,
                                      [](Draw &d) {
                                        double x = 26;
                                        for (int form = 0; form < 6; form++)
                                          for (double k : {.4, 1.}) {
                                            Shade s;
                                            s.form = Shade::Form(form), s.risen = k;
                                            if (k < 1 && form != Shade::PLAIN) continue;
                                            d.place(Vec2{x, 46}, 0, Vec2{1, 1} * SIZES[form]);
                                            s.draw(d);
                                            d.place();
                                            x += 26 * SIZES[form] + 10;
                                          }
                                      },
                                      "#4a4440");
                                  }}};
