/*
 * Simulates and paints short-lived pictures as one Emit row describes them. enter() prepares the
 * picture and the first birth time, settle() runs the past that preprocess asks for, and frame()
 * goes on from there. Both go through run(), which moves the living, drops the expired and then
 * bears who is due. draw() changes no particle.
 */
#include "engine/render/particles.hpp"

Texture (*particle_picture)(const std::string &name) = nullptr;

// Particles have dice of their own: frames come at any rate, and must not change what the game throws. The same frames
// give the same pictures.
static Rng &dice() {
  static Rng dice;
  static uint64_t frame = ~0ull;
  // Emitters share one sequence within a frame, so the order in which they run decides who gets
  // which number.
  if (frame != now.frames) dice.seed(hash(int64_t(frame = now.frames), 0));
  return dice;
}

void Emitter::enter() {
  emitting = emitting && row.emitting;
  if (row.z) z = *row.z;
  if (row.add) blend = ADD;
  _tex = row.pic ? row.pic : particle_picture ? particle_picture(row.tex) : Texture(Image(1, 1, {255, 255, 255, 255}));
  plan_birth();
}

void Emitter::settle() {
  // After two cycles all who were born in the first are gone, so a longer past looks no different.
  double left = row.one_shot ? row.preprocess : min(row.preprocess, 2 * row.lifetime);
  for (; left > 0; left -= 1 / 30.) run(min(left, 1 / 30.));
}

void Emitter::frame(double dt) {
  run(dt);
  if (row.one_shot && _all.empty() && (emitting ? _born >= row.amount : _born > 0)) free();
}

void Emitter::plan_birth() {
  double spread = 1 - row.explosive.value_or(row.one_shot ? 1 : 0);
  // Each birth has a slot in the cycle and a random moment inside it: with lifetime 1, amount 8
  // and spread 1, the third (_born 2) comes between .25 and .375. With explosive at 1 all are due
  // at 0.
  _next = row.lifetime * spread * (_born + dice().real()) / max(row.amount, 1);
}

void Emitter::run(double dt) {
  Vec2 home = row.local ? Vec2{} : world_pos();
  for (Particle &p : _all) move(p, dt, home);
  std::erase_if(_all, [](const Particle &p) { return p.age >= p.life; });
  if (!emitting) return;
  double length = max(row.lifetime, .01);
  for (_cycle += dt;; _cycle -= length, _born = 0, plan_birth()) {
    // Who was due at .25 when the cycle stands at .26 is born .01 old, whatever the frame rate.
    // This comes after the loop over _all, or newcomers would be moved twice.
    for (; _born < row.amount && _next <= _cycle; _born++, plan_birth()) bear(_cycle - _next, home);
    if (_cycle < length || row.one_shot) return;
  }
}

void Emitter::bear(double age, Vec2 home) {
  Rng &r = dice();
  Vec2 at;
  if (!row.points.empty()) {
    at = r.pick(row.points);
  } else if (row.rect != Vec2{}) {
    at = {r.real(-row.rect.x, row.rect.x), r.real(-row.rect.y, row.rect.y)};
  } else if (row.radius > 0) {
    int n = clamp(int(std::lround(TAU * row.radius / 3)), 12, 256);
    at =
      row.ring ? polar(TAU * double(r.whole(0, n - 1)) / n, row.radius) : polar(r.real(0, TAU), r.real(0, row.radius));
  }
  Vec2 vel = polar(angle(row.dir) + deg(r.real(-row.spread, row.spread)), row.speed.pick(r));
  double size = row.scale.pick(r);
  if (!row.local) {
    // to_world() takes vel for a point; subtracting home leaves only its turn and scale.
    at = to_world(at), vel = to_world(vel) - home;
    size *= abs(world_scale().x);
  }
  Particle p{at, vel, 0, row.lifetime * (1 - r.real(0, row.life_random)), deg(row.angle.pick(r)), deg(row.spin.pick(r)),
    size, row.damping.pick(r), deg(row.orbit.pick(r)), row.radial.pick(r), row.tangent.pick(r)};
  move(p, age, home);
  if (p.age < p.life) _all.push_back(p);
}

void Emitter::move(Particle &p, double dt, Vec2 home) const {
  p.age += dt;
  Vec2 push = row.gravity;
  if (p.orbit || p.radial || p.tangent) {
    p.pos = home + (p.pos - home).turned(p.orbit * dt);
    Vec2 out = unit(p.pos - home);
    push += out * p.radial + Vec2{-out.y, out.x} * p.tangent;
  }
  p.vel += push * dt;
  if (p.damping) p.vel = toward(p.vel, {}, p.damping * dt);
  p.pos += p.vel * dt;
  if (row.wraps) {
    Vec2 from = home - row.rect, at = p.pos - from;
    // With rect.x 100 and home.x 0, a particle at 105 is 205 from the left edge, 5 after mod, and
    // goes to -95.
    p.pos = from + Vec2{mod(at.x, 2 * row.rect.x), mod(at.y, 2 * row.rect.y)};
  }
  if (!row.align)
    p.angle += p.spin * dt;
  else if (p.vel != Vec2{})
    p.angle = angle(p.vel) - PI / 2; // streaks have their head at the bottom
}

void Emitter::draw(Draw &d) {
  Matrix here; // those that live in the world are seen from where the emitter is now
  if (!row.local) {
    Vec2 size = world_scale(), at = to_local({});
    if (!size.x || !size.y) return;
    here = {to_local({1, 0}) - at, to_local({0, 1}) - at, at};
  }
  int colors = int(row.colors.size());
  for (const Particle &p : _all) {
    double k = p.age / p.life, s = p.scale;
    if (row.grow.size() == 2) s *= mix(row.grow[0], row.grow[1], smoothstep(0, 1, k));
    Color c;
    if (colors) {
      // With three colours and k = .75, smooth gives 1.5, half way between the last two; otherwise
      // int(2.25) is 2, the last one unmixed.
      double at = row.smooth ? k * (colors - 1) : int(k * colors);
      int i = int(at);
      c = mix(row.colors[i], row.colors[min(i + 1, colors - 1)], at - i);
    }
    double turn = row.align ? p.angle : std::round(p.angle / (PI / 2)) * (PI / 2); // quarter turns keep pixels upright
    d.through(here * Matrix::of(p.pos, turn, {s, s})).pic(_tex, _tex.size() * -.5, c);
  }
}
