// Particles: a row of numbers becomes sparks, dust, rain.
#pragma once
#include "engine/render/draw.hpp"
#include <optional>

struct Range { // one number, or two to draw between
  double from = 0, to = 0;
  constexpr Range() = default;
  template <Number A> constexpr Range(A v) : from(double(v)), to(double(v)) {}
  template <Number A, Number B> constexpr Range(A a, B b) : from(double(a)), to(double(b)) {}
  double pick(Rng &r) const { return from == to ? from : r.real(from, to); }
};

struct Emit {
  std::string tex = "px1"; // a name the game's painter knows (particle_picture), unless `pic` is set
  int amount = 8;          // a cycle
  bool emitting = true;
  double lifetime = 1;     // of a particle, and the length of a cycle
  double life_random = .3; // shortened by up to this part
  double preprocess = 0;   // begins as if it had run so long
  bool local = false;      // particles move with the emitter
  bool one_shot = false;   // one cycle, then frees itself after its last particle
  std::optional<double> explosive =
    {};                          // 0 spreads births over the cycle, 1 releases all at once: the default of one-shots
  std::vector<Vec2> points = {}; // where they are born; only the first of points, rect and radius counts
  Vec2 rect = {};                // half sizes
  bool wraps = false;            // who leaves the rect comes in on its other side: the air stays full before who runs
  double radius = 0;
  bool ring = false; // on the circle, not in it
  Vec2 dir = {0, -1};
  double spread = 45; // degrees to each side
  Range speed = {10, 30};
  Vec2 gravity = {};
  Range damping = {};
  Range orbit = {};   // degrees a second about the emitter
  Range radial = {};  // acceleration away from it
  Range tangent = {}; // and across
  Range spin = {};    // degrees a second
  Range angle = {};
  Range scale = 1;
  std::vector<double> grow = {}; // size at birth and at death
  bool align = false;            // points where it flies
  std::vector<Color> colors = {};
  bool smooth = false; // colours blend; otherwise each holds for an equal share of the life
  bool add = false;
  std::optional<int> z = {};
  Texture pic = {};
};

extern Texture (*particle_picture)(const std::string &name); // given by the game

struct Emitter : Node {
  Emit row;
  bool emitting = true; // false lets the living finish
  size_t living() const { return _all.size(); }
  void enter() override;
  void settle() override;
  void frame(double dt) override;
  void draw(Draw &d) override;

private:
  struct Particle {
    Vec2 pos, vel; // in the world, or in the emitter's frame if `local`
    double age, life, angle, spin, scale, damping, orbit, radial, tangent;
  };
  std::vector<Particle> _all;   // in the order of birth
  double _cycle = 0, _next = 0; // how far the cycle is; when in it the next one is born
  int _born = 0;
  Texture _tex;
  void run(double dt);
  void bear(double age, Vec2 home);
  void move(Particle &p, double dt, Vec2 home) const;
  void plan_birth();
};
