/*
 * Turns blows into camera motion, pad rumble and slowed time. kick and punch call the Shakes in
 * the `camera_shake` group, which enter joins; add_trauma and add_punch store the blow, and frame
 * spends it, writing an offset into the camera's `shake`. Time is slowed through the shared
 * `now.scale`, which slow sets and a real-time callback puts back to 1.
 */
#include "game/fx/shake.hpp"
#include "engine/input/input.hpp"
#include "game/services/options.hpp"

namespace SHAKE {
constexpr double DECAY = 2.6; // of trauma, a second

bool enabled() { return Options::get_value("screen_shake")(true); }

void kick(double amount) {
  if (!enabled()) return;
  camera_shake.call(&Shake::add_trauma, amount);
  // An amount of .35 gives strengths .21 and .1 for about .17 seconds; the second strength stays 0
  // up to .25.
  if (amount >= .1 && Options::using_joypad) // not one that lies on the table
    input::rumble(clamp(amount, 0, 1) * .6, clamp(amount - .25, 0, 1), clamp(.08 + .25 * amount, .08, .35));
}
void punch(Vec2 dir, double pixels) {
  if (enabled() && dir.length() > .01) camera_shake.call(&Shake::add_punch, unit(dir) * pixels);
}
void slow(double speed, double secs) {
  now.scale = speed;
  after(tree.root, secs,
    [speed] {
      if (now.scale == speed) now.scale = 1;
    },
    {.real = true, .always = true});
}
void hit_stop(double secs) {
  if (enabled() && now.scale == 1) slow(STOP_SCALE, secs);
}

Shake &attach(Camera &cam) {
  return cam.add<Shake>([&](Shake &s) { s.camera = cam; });
}
void Shake::enter() { camera_shake.join(*this); }
void Shake::add_punch(Vec2 push) {
  // Pushes don't add up: the longer one wins, cut to MAX_OFFSET, so a burst of weak hits can't
  // pile up.
  if (push.length() > _punch.length()) _punch = toward({}, push, MAX_OFFSET);
}

// Trauma shows by its square, so small hits stay small. Divided by the zoom, it is the same on the screen.
void Shake::frame(double dt) {
  Camera *c = camera.get();
  if (!c) return;
  _trauma = max(_trauma - DECAY * dt, 0);
  if (!_trauma && _punch == Vec2{}) {
    c->shake = {};
    return;
  }
  static Rng dice;
  // Trauma .5 at zoom 1 gives up to .25 * 9 = 2.25 pixels either way. A zoom below 1 counts as 1.
  double zoom = max(c->zoom, 1), most = _trauma * _trauma * MAX_OFFSET / zoom;
  c->shake = round(Vec2{dice.real(-most, most), dice.real(-most, most)} + _punch / zoom);
  // At 60 frames a second a fifth of the length goes each frame.
  _punch = toward(_punch, {}, max(_punch.length(), 1) * 12 * dt);
  if (_punch.length() < .5) _punch = {};
}
} // namespace SHAKE

void pixel_grid(Node &n, bool lit) {
  // Static, since nodes keep a pointer to it and share it. Brightness snaps to tenths: .87 becomes
  // .9.
  static Material grid(shader("pixel grid", R"(
    uniform float cell = 2.;
    uniform float glare = 1.;
    vec4 block(vec2 by) { return screen((floor(frag / cell) + by) * cell + floor(cell / 2.) + .5); }
    bool solid(float x, float y) { return block(vec2(x, y)).a >= .6; }
    vec4 paint() {
      vec4 c = block(vec2(0));
      if (c.a < .03)
        return solid(1, 0) || solid(-1, 0) || solid(0, 1) || solid(0, -1) ? vec4(.102, .078, .125, 1) : vec4(0);
      c.rgb /= c.a;
      float bright = max(max(c.r, c.g), max(c.b, .01)); // held in tenths; the hue stays
      c.rgb *= glare * floor(bright * 10. + .5) / 10. / bright;
      if (c.a < .6) return c;
      if (!solid(1, 0) || !solid(0, 1)) c.rgb *= .72;
      else if (!solid(-1, 0) || !solid(0, -1)) c.rgb = mix(c.rgb, vec3(1), .18);
      return c;
    })"));
  static Material glaring = Material(grid).set("glare", 1.9);
  n.filter = lit ? &glaring : &grid;
}
