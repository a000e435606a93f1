// His picture: the figure as the pose has it, and all that he carries, throws and leaves in the air.
#include "game/fx/particles.hpp"
#include "game/services/items.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color GHOST = "#9fe8ff", ROPE = "#e8b860", ROPE_EDGE = "#1a1420", BRASS = "#ffd27a";
constexpr Vec2 HAND{2, -19}; // of the arm that holds a rope
constexpr Vec2 MIDDLE{0, 6}; // from where he turns over to his origin

// Each mark is 2 by 1 and moved back by 1, so that it sits centred on its point of the ellipse;
// `radii` holds the half axes.
void dashes(const Pen &p, Vec2 at, Vec2 radii, int n, Color c) {
  for (int i = 0; i < n; i++) p.rect({round(at + polar(TAU * i / n) * radii) - Vec2{1, 0}, {2, 1}}, c);
}
void draw_rope(const Pen &p, Vec2 a, Vec2 b, double alpha = 1) {
  p.line(a, b, fade(ROPE_EDGE, alpha), 3).line(a, b, fade(ROPE, alpha));
}
} // namespace

void Explorer::frame(double dt) {
  be_calm(dt);
  // Open in 1/9 s, folded again in 1/6 s. `_draw_wings` takes the value as a share of the full
  // span.
  body.wings = toward(body.wings, _gliding, (_gliding ? 9 : 6) * dt);
  _update_light();
}

void Explorer::_update_light() {
  PFX::Light *l = body.light.get();
  if (!l) return;
  double glow = gun.flash > 0 ? .45 : 0;
  Color c = gun.flash_color;
  // A charge takes over the colour but may not dim a shot's flash: half charged it asks for .15 +
  // .3 * .5 = .3, and beside a flash the glow stays at .45.
  if (charge > .1) {
    glow = max(glow, .15 + .3 * clamp(charge / _charge_full(), 0, 1));
    c = _charge_colors().first;
  }
  l->visible = glow > 0 && PFX::enabled();
  l->pos = round(_muzzle_offset());
  l->tint = {c.r * glow, c.g * glow, c.b * glow};
}

// What is painted later covers what came before: dust, ring, rope, wings and key lie behind him,
// flash and charge in front. The returns below drop the figure and all that follows, so whatever
// has to stay while he blinks must be drawn above them.
void Explorer::draw(Draw &d) {
  Pen p(d, *this), room = p.room(); // neither is mirrored: what hangs on him says where it is by `facing`
  for (const Speck &s : body.dust) {
    double k = s.life / .45, side = max(1, std::round(s.size * (.6 + .4 * k)));
    room.rect({s.at - Vec2{side, side} / 2, {side, side}}, fade(_dust_col, .6 * k));
  }
  // The ring widens from 6 to 22 and fades as the flip runs down to .13: at .33, k is .8 and r is
  // 9.2.
  if (double k = (act.flip - .13) / .25; k > 0) {
    double r = 6 + 16 * (1 - k);
    dashes(room, body.ring, {r, .35 * r}, 16, fade(GHOST, k));
  }
  _draw_line_out(p);
  _draw_wings(p);
  draw_key(p);
  ask(&PlayerExtra::draw, *this, d);

  // One figure: the picture and the blade that reaches past it.
  auto figure = [&](const Pose &pose, const Look &look, Vec2 at, int facing, double alpha = 1) {
    double spin = std::round(pose.spin / (PI / 2)) * PI / 2; // pixels turn only by quarters
    // He turns about a point that lies MIDDLE above his origin; the picture is moved down by as
    // much, so without a turn the two cancel out.
    d.place(at - MIDDLE, spin, {facing, 1}).pic(PIXEL::frame(pose, look), PIXEL::OFFSET + MIDDLE, {1, 1, 1, alpha});
    // This asks for the spin before rounding: at .5 the picture still stands upright, yet the
    // blade is already left out.
    if (pose.gun_kind == "sword" && pose.aim != Vec2{} && abs(pose.spin) < .01)
      d.pic(HERO::sword_overlay(pose.aim, pose.gun_color, look), HERO::SWORD_OFFSET + MIDDLE, {1, 1, 1, alpha});
    d.place();
  };
  Look look = _look();
  for (const Ghost &g : body.ghosts) {
    Look ghost = look;
    ghost.ghost = GHOST;
    // Ghosts keep their place in the room, so his own is taken off. One with .09 s left has an
    // alpha of .25.
    figure(g.pose, ghost, round(g.at - pos), g.facing, .5 * g.life / .18);
  }

  bool blinks = _invulnerable > 0 && _hurt_t <= 0 && !controls_locked && now.live >= harm.shine_until; // not in a beam
  // Gone and back by turns of .05 s: at .12 the product is cut to 2 and he is hidden, at .07 to 1
  // and he shows.
  if (blinks && int(20 * _invulnerable) % 2 == 0) return;
  if (_hurt_t > HURT_TIME - .08)
    look.ghost = Color();
  else if (is_dashing())
    look.suit = GHOST;
  Pose pose = _pose();
  if (is_facing_camera() || _pivoting()) {
    // After 4 s of stillness a round of 9 s begins. The glances fall at 9 to 9.8 s and 10.1 to
    // 10.5 s of standing still, and again 9 s later.
    double idle = body.still > 4 && pose.eye == "open" ? mod(body.still - 4, 9.) : 0;
    if ((idle > 5 && idle < 5.8) || (idle > 6.1 && idle < 6.5)) pose.eye = "glance";
    d.place({}, 0, {facing, 1}).pic(PIXEL::front(pose, look), PIXEL::OFFSET);
    return;
  }
  // The blade's aim snaps to eighths: {1, .1} becomes {8, 1} before the last `unit`. The longer
  // side rounds to 6 at least, so this can't end as zero.
  if (pose.gun_kind == "sword" && pose.aim != Vec2{}) pose.aim = unit(round(unit(pose.aim) * 8));
  figure(pose, look, {}, facing);

  if (pose.aim == Vec2{} || _dying) return; // no gun is seen
  Vec2 tip = round(_muzzle_offset());
  if (gun.flash > 0) p.pic(PIX::orb(gun.flash > .07 ? 7 : 4, gun.flash_color), tip);
  if (charge > .1) _draw_charge(p, tip);
}

// What gathers at the gun, until it is ready.
void Explorer::_draw_charge(const Pen &p, Vec2 at) const {
  auto [core, spark] = _charge_colors();
  // `ready` is the clock of the burst at the end: 0 as the charge reaches `charge_time()`, 1 after
  // another .22 s, and no ring outside of that.
  double k = clamp(charge / _charge_full(), 0, 1), reach = 4 + 6 * k, ready = (charge - charge_time()) / .22;
  auto mote = [&](Vec2 off, int size, Color c) {
    p.rect({round(at + off) - Vec2{size / 2, size / 2}, {size, size}}, c);
  };
  p.pic(PIX::orb(2 + int(std::lround(5 * k)), core), at, 0, {1, 1, 1, .55 + .45 * k});
  for (int i = 0; i < 5; i++)
    mote(polar(charge * (k < 1 ? 5 + 6 * k : 9) + TAU * i / 5) * Vec2{reach, .6 * reach}, i % 2 ? 1 : 2,
      fade(spark, .5 + .5 * k));
  drift(4, 2.2, charge,
    [&](int i, double u) { mote(polar(1.9 * i + .7, 14 * (1 - u) + 2), 1, fade(i % 2 ? spark : core, u)); });
  if (k >= 1 && int(8 * charge) % 2 == 0) mote({}, 3, {1, 1, 1, .9});
  if (ready < 0 || ready >= 1) return;
  double r = 5 + 20 * ease(ready, .4);
  // About one mark for 3 px of the circle, so that it doesn't thin out as it grows: 52 at r = 25,
  // and no fewer than 12.
  int n = max(12, int(TAU * r / 3));
  for (int i = 0; i < n; i++) mote(polar(TAU * i / n, r), 2, fade(mix(Color(), core, ready), 1 - ready));
}

void Explorer::_draw_line_out(const Pen &p) const {
  Vec2 hand{HAND.x * facing, HAND.y};
  auto clamp_at = [&](Vec2 at, double r) {
    if (r > 2) p.rect({at - Vec2{3, 3}, {6, 6}}, ROPE_EDGE);
    p.rect({at - Vec2{2, 2}, {4, 4}}, BRASS);
  };
  if (is_hooked() && rope.longest <= 0) {
    Vec2 to = round(_hook - pos), from = hand;
    // Rope that is 40 px longer than the way to the hook sags by the full 10, a taut one not at
    // all. The sine below is 0 at both ends, which keeps them on hand and hook.
    double slack = clamp((rope.length - to.length()) / 40, 0, 1) * 10;
    for (int i = 1; i <= 8; i++) {
      Vec2 at = mix(hand, to, i / 8.) + Vec2{0, std::sin(PI * i / 8) * slack};
      draw_rope(p, from, at);
      from = at;
    }
    clamp_at(to, 3);
  } else if (!is_hooked() && rope.flick > 0) {
    // Out and back: at .18 the end is in the hand, at .09 at `flick_to`, at 0 in the hand again.
    Vec2 end = mix(hand, rope.flick_to, std::sin(clamp(rope.flick / .18, 0, 1) * PI));
    draw_rope(p, hand, end, .8);
    clamp_at(end, 2);
  }
  if (is_hooked() || rope.preview == NOWHERE || controls_locked || (on_floor && !rope.preview_enemy) ||
    !GameState::has_ability("grapple"))
    return;
  Color c = rope.preview_enemy ? Color("#ff8a6a", .8) : Color("#ffd27a", .55);
  Vec2 at = round(rope.preview - pos);
  for (int x : {-1, 1})
    for (int y : {-1, 1}) {
      Vec2 corner = at + Vec2{x < 0 ? -5 : 4, y < 0 ? -5 : 4};
      // The upright piece leaves out the corner's pixel, which the level one has covered: the
      // colour is translucent, and laid on twice it would show.
      p.rect({corner - Vec2{x > 0 ? 2 : 0, 0}, {3, 1}}, c).rect({corner + Vec2{0, y > 0 ? -2 : 1}, {1, 2}}, c);
    }
}

void Explorer::_draw_wings(const Pen &p) const {
  if (body.wings <= .15) return;
  Vec2 top{0, -34};
  double flap = 1.5 * std::sin(11 * body.clock), span = 26 * body.wings;
  p.rect({-1, -30, 2, 9}, "#6a5a3a");
  for (int s : {-1, 1}) {
    auto at = [&](double x, double y) { return top + Vec2{s * x, y}; };
    // `flap` takes the sign of the side while y isn't mirrored, so one tip sinks as the other
    // rises.
    std::vector<Vec2> wing{at(2, -2), at(.55 * span, -5), at(span, 3 + s * flap), at(.6 * span, 4), at(2, 3)};
    p.poly(wing, Color("#f2edd0", .92)).path(wing, "#8a7a50", 1, true);
    for (int i = 1; i <= 3; i++) p.line(top, at(.25 * i * span, -3 + .6 * i), Color("#b8a878", .8));
  }
  p.disc(top, 4, "#7a5a32").disc(top - Vec2{1, 1}, 1.5, "#c8a060");
}

// Of the mainspring, in his back. It turns as it is wound.
void Explorer::draw_key(const Pen &p) const {
  if (spring.wound <= 0) return;
  bool wound = spring.wound >= 1;
  Color lit = wound && int(now.live / .09) % 2 == 0 ? Color("#fff0b0") : Color("#e8b860");
  // Two whole turns while `wound` goes from 0 to 1, on a flattened ellipse. At .125 `half` is {0,
  // 1.75} and the bow stands upright.
  Vec2 bow{-14 * facing, -2}, half{5 * std::cos(2 * TAU * spring.wound), 1.75 * std::sin(2 * TAU * spring.wound)};
  p.line({-9 * facing, -2}, {-12 * facing, -2}, "#8a5a1e", 2).line(bow - half, bow + half, lit, 3);
  if (wound) dashes(p, {0, 15}, {12, 3}, 12, fade(lit, .8));
}
