/*
 * A seed bursts into seven short-lived thorns when it hits something or its time runs out.
 * _on_body_entered() notes a living target before Shot ends the flight, and pop() chooses by that:
 * thorns all round the one struck, or a half circle away from the nearest rock. On ground flat
 * enough it also leaves standing thorns, and cluster throws out smaller seeds.
 */
#include "game/fx/cue.hpp"
#include "game/fx/pix.hpp"
#include "game/side/shots/kinds.hpp"

namespace {
constexpr int THORNS = 7;
constexpr double THORN_SPEED = 420, THORN_DAMAGE = .75;

Canvas paint(const int *k) { // eighths of a turn
  Ramp shell = hue_ramp("#a8c84a");
  const Ramp &leaf = PIX::ramp_colors("moss");
  Vec2 along = polar(k[0] * PI / 4), across{-along.y, along.x};
  Canvas c(17, 17, {8, 8});
  for (int side : {-1, 1}) {
    Vec2 root = along * -4, tip = root - along * 2 + across * (4. * side);
    c.line(root, tip, leaf[4]).line(root - along, tip - along, leaf[3]);
  }
  for (int y = -8; y <= 8; y++)
    for (int x = -8; x <= 8; x++) {
      Vec2 p{x, y};
      double a = dot(p, along), s = dot(p, across);
      if (std::hypot(a / 5.5, s / 3.8) > 1) continue;
      if (abs(s) < .7 && a > -4)
        c.set_px(x, y, Color("#4a5a1a"));
      else
        c.set_px(x, y, pick(shell, .55 - (x + y) / 14., x, y));
    }
  return c.dot(along * 3, "#fff4c0").outline(INK);
}
} // namespace

void SeedShot::step(double dt) {
  // Caught one step early, or Shot::step() would end it without thorns; one turned away or still
  // hanging is left to Shot.
  if (!_bounced && hang <= 0 && lifetime <= dt) return pop();
  Shot::step(dt);
}

void SeedShot::_on_body_entered(Body &b) {
  // Before the call to Shot, which may reach pop() at once, where _struck is read.
  if (as<Hittable>(&b)) _struck = b;
  Shot::_on_body_entered(b);
}

void SeedShot::pop() {
  if (freed() || !in_tree()) return;
  Vec2 way = flight({0, 1}), normal = -way, at = pos;
  Body *struck = _struck.get();
  bool grows = false; // there is a floor for it
  if (!struck) {
    // The ray runs from behind the seed to beyond it, so rock is found even if the seed has sunk
    // in a little.
    auto rock = [&](Vec2 to) { return ray(pos - to * (radius + 11), pos + to * (radius + 11)); };
    auto wall = rock(way);
    if (!wall) wall = rock({0, 1}); // one that comes in low only skims the ground
    // Thorns grow on slopes up to about 53 degrees, where the normal's y is -.6.
    if (wall) normal = wall->normal, at = wall->at + normal * 4, grows = normal.y < -.6;
  }
  play({.snd = {{"impact", -2, 1.5}}, .boom = {22, "#a8e05a"}}, at);
  // On level ground the thorns run from -171 to -9 degrees in steps of 27; round a target they
  // stand TAU / 7 apart.
  double first = struck ? rnd.real(0, TAU) + PI / THORNS : angle(normal) - .45 * PI;
  for (int i = 0; i < THORNS; i++) { // all round whom it struck, or away from the ground
    Vec2 out = polar(first + (struck ? TAU / THORNS : .9 * PI / (THORNS - 1)) * i);
    Shot &thorn = bear(at + out * 6, out * (THORN_SPEED * rnd.real(.85, 1.1)),
      {.weapon_id = "thorn", .damage = THORN_DAMAGE, .lifetime = .24, .color = "#e8f0a0", .radius = 3});
    if (struck) thorn._hit.push_back(struck->id);
  }
  for (int k = 0; k < cluster; k++)
    parent()->add<SeedShot>([&](SeedShot &s) {
      // Only the ShotSpec part is overwritten. cluster stays 0 in the new seeds, so they don't
      // throw seeds again.
      static_cast<ShotSpec &>(s) = {
        .weapon_id = weapon_id, .damage = damage / 2, .lifetime = 1.4, .color = color, .radius = 5, .fall = 950};
      s.pos = at + normal * 6;
      // Three seeds get -130, 0 and 130 sideways on level ground, and the middle one rises faster,
      // at -320 against -260.
      s.velocity = {120 * normal.x + (k - (cluster - 1) / 2.) * 130, -260. - 60 * (k % 2)};
      s._struck = _struck, s._shot_age = _shot_age; // still the same throw
    });
  if (grows) grow_thorns(*parent(), at - Vec2{0, 2});
  free();
}

void SeedShot::draw(Draw &d) {
  if (_bounced) return Shot::draw(d);
  double size = radius > 7 ? 1.5 : 1;
  d.place({}, 0, {size, size}).pic(sprite("thornseed", {2 * (int(14 * _shot_age) % 4)}, paint), {-8, -8});
}
