#include "game/fx/screen_fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/game_state.hpp"
#include "game/services/items.hpp"
#include "game/services/options.hpp"
#include "game/services/planes.hpp"

namespace SCREEN_FX {
const Shader *shader(const std::string &name, const std::string &text) {
  static const std::string NOISE =
#include "game/fx/noise.glsl"
    ;
  return ::shader(name, NOISE + text);
}

namespace {
// A shader in the world. It sees the pixels of its own rectangle, so that waves and dither stay where they are when the
// view moves.
struct Pane : Node {
  Vec2 size;
  Material mat;
  bool mirrors = false;
  void draw(Draw &d) override {
    if (mirrors) mat.set("surface", to_view(world_pos()).y);
    d.shaded({{}, size}, mat);
  }
};
Pane *pane(Node &parent, Rect r, int z, const char *name, const char *text) {
  if (!enabled()) return nullptr;
  return &parent.add<Pane>([&](Pane &p) {
    p.pos = r.at(), p.size = r.size(), p.z = z;
    p.mat = shader(name, text);
    p.reads_screen = true;
    Options::changed.on(p, [&p] { p.visible = enabled(); }); // with the grade, at once
  });
}
} // namespace

Node *heat_haze(Node &parent, Rect over, double strength) {
  Pane *p = pane(parent, over, 4, "haze", R"(
    uniform float strength = 1.;
    vec4 paint() {
      float row = floor(at.y), near = clamp(1. - (1. - uv.y) * 1.1, 0., 1.);
      float wave = sin(row * .55 + time * 5.) + .6 * sin(row * .23 - time * 3.1);
      return vec4(screen(frag + vec2(floor(wave * near * 1.4 * strength + .5) * px, 0)).rgb, 1);
    })");
  if (p) p->mat.set("strength", strength);
  return p;
}

Node *caustics(Node &parent, Rect over, Color tint, double strength) {
  Pane *p = pane(parent, over, -1, "caustic", R"(
    uniform vec3 light = vec3(1);
    uniform float strength = .25;
    vec4 paint() {
      vec2 p = floor(at);
      float t = floor(time * 10.) / 10.;
      float a = sin(p.x * .13 + t * 1.6 + sin(p.y * .19 - t * .9) * 1.6);
      float b = sin(p.x * .071 - t * 1.2 + p.y * .11 + sin(p.x * .047 + t * .7) * 1.2);
      float net = abs(a + b) < .2 ? .6 : 0., knot = abs(a) + abs(b) < .35 ? .4 : 0.; // where lines cross
      float side = min(at.x, at.x / uv.x - at.x) / 24.; // under open sky no bank ends it
      return vec4(light, (net + knot) * steps(uv.y * clamp(side, 0., 1.), 3., p) * strength);
    })");
  if (!p) return nullptr;
  p->mat.set("light", tint).set("strength", strength);
  p->blend = ADD;
  p->reads_screen = false;
  return p;
}

Node *reflection(Node &parent, Rect in, Color tint, double strength) {
  Pane *p = pane(parent, in, 3, "reflect", R"(
    uniform vec3 light = vec3(1);
    uniform float strength = .35, surface = 0.; // a row of the view
    vec4 paint() {
      vec2 cell = floor(at);
      float ripple = floor(sin(cell.y * .9 + time * 2.6) * 1.2 + .5);
      vec3 above = screen(vec2(frag.x + ripple * px, 2. * surface - frag.y)).rgb, here = screen(frag).rgb;
      float shown = steps(clamp(1. - uv.y * 1.15, 0., 1.), 3., cell);
      return vec4(mix(here, here * .4 + above * light * .8, shown * strength), 1);
    })");
  if (!p) return nullptr;
  p->mat.set("light", tint).set("strength", strength);
  p->mirrors = true;
  return p;
}

// Near the hole the pull is longer than the way to its middle: the ring round it shows the sky behind it, turned about.
Node *lensing(Node &parent, double horizon, double reach) {
  double half = horizon * reach;
  Pane *p = pane(parent, {-half, -half, 2 * half, 2 * half}, -1, "lens", R"(
    uniform float horizon = 90., half_size = 450.;
    vec4 paint() {
      vec2 from = at - half_size;
      float r = length(from), edge = 1. - r / half_size;
      if (edge <= 0.) return vec4(0);
      float pull = r > horizon / 2. ? horizon * horizon * 4. / r : 0.;
      pull = floor(pull * floor(min(edge * 3., 1.) * 4.) / 4.);
      vec2 seen = frag - from / max(r, .001) * pull * px;
      return vec4(screen((floor(seen / px) + .5) * px).rgb, 1);
    })");
  if (p) p->mat.set("horizon", horizon).set("half_size", half);
  return p;
}

// It lies over the world in the world's own pixels, and so do the places and sizes of its lights. All of them are tried
// for each pixel, so it is painted in that size and then enlarged.
void Darkness::enter() {
  plane = Plane::DARKNESS;
  follows_camera = true;
  darkened.join(*this);
}
void Darkness::draw(Draw &d) {
  constexpr size_t MOST = 32;
  std::vector<float> lights; // x, y, reach, strength
  auto add = [&](Vec2 at, double reach, double strength) {
    lights.insert(lights.end(), {float(at.x), float(at.y), float(reach), float(strength)});
  };
  Rect seen{::to_world({}), ::to_world(VIEW) - ::to_world({})};
  if (Node *p = player.get()) {
    constexpr double REACH[] = {150, 260, 450}; // with no lamp, with one, with two things that reach further
    double more = GameState::mod_value("lamp_reach");
    int lamps = GameState::has_ability("lamp") + (more > 0);
    add(p->world_pos(), REACH[lamps] * (1 + .25 * max(more - 1, 0)) * reach_mult, 1);
  }
  if (more)
    for (const Glow &g : more())
      if (seen.grow(g.reach).has(g.at) && lights.size() < MOST * 2) add(g.at, g.reach, g.strength);
  for (PFX::Light *l : PFX::lights) {
    if (lights.size() == MOST * 4) break;
    double reach = l->tex.w() / 2. * abs(l->world_scale().x) * 2.2;
    double strength = clamp(max(l->tint.r, max(l->tint.g, l->tint.b)) * 1.6 * l->tint.a, 0, 1);
    if (strength >= .05 && l->shown() && seen.grow(reach).has(l->world_pos())) add(l->world_pos(), reach, strength);
  }
  Material mat = shader("dark", R"(
    uniform vec4 lights[32];
    uniform int count = 0;
    uniform float darkness = .96;
    uniform vec2 first = vec2(0);
    vec4 paint() {
      vec2 cell = floor(at) + first;
      float lit = 0.;
      for (int i = 0; i < count; i++) { // the brightest one wins
        float k = clamp(1. - distance(cell + .5, lights[i].xy) / lights[i].z, 0., 1.);
        lit = max(lit, k * k * (3. - 2. * k) * lights[i].w);
      }
      float dark = darkness * (1. - clamp(lit * 1.25, 0., 1.));
      return vec4(0, 0, 0, min(steps(dark, 5., cell), darkness));
    })");
  Vec2 first = floor(seen.at()), size = round(seen.size()) + Vec2{2, 2}; // the same wherever the view lies
  mat.set("lights", lights, 4).set("count", double(lights.size() / 4)).set("darkness", darkness).set("first", first);
  d.pic(_cells.show(mat, size), first);
}
Darkness &darkness(Node &room, Node *player) {
  return room.add<Darkness>([&](Darkness &d) { d.player = player; });
}
const Rows<EffectKey> effects{{"lamp_reach", "hunting"}};
} // namespace SCREEN_FX
