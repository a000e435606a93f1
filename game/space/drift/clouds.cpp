/*
 * Fills a sector with the gas clouds and black holes listed under its system's "hazards" and makes
 * them act on what flies there. enter() settles the kind, the shader and the particles, and has to
 * run first, as step() and draw() branch on hole and use the radius and _look it sets. A hole
 * pulls ships, rocks and loot and crushes the player's ship inside its radius, while a cloud acts
 * on that ship alone. Both kinds share two timers, _tick for damage and _rumble for sound, which
 * step() runs down before it branches.
 */
#include "game/space/drift/clouds.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/toast_now.hpp"
#include "game/space/drift/loot.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/foe.hpp"
#include "game/space/ships/player.hpp"

namespace {
// CRUSH is a single bite: 12 every .25 seconds make 48 a second.
constexpr double CRUSH = 12, CRUSH_EVERY = .25, BURN_EVERY = .5, JAMS = .3;
constexpr double OTHERS = .6; // of the pull that the explorer's ship feels
constexpr double SWIM_RATE = 4;

// Gas curled by gas, thinner toward the edge, lit from the upper left, in pixels of 2 x 2.
const char *CLOUD = R"glsl(
uniform float side, seed, drift, hot, swimmers, swim_t;
uniform vec4 tint;
float gas(vec2 p) { return fbm(p + seed * vec2(3.7, 1.9), 5, .5, vec2(0)); }
float density(vec2 q, vec2 c, vec2 curl) {
  float lane = smoothstep(.62, .7, gas(q / 70. + 2.2 * curl + 11.)); // of dust
  float far = min(dot(c, c), 1.2), edge = .35 * far + .45 * pow(far, 16.); // it can be seen as far out as it burns
  float thick = mix(gas(q / 130. + 1.6 * curl + drift * vec2(1, .4)), .5, .4 * far);
  return 1.4 * thick - edge - .2 * (1. - .5 * far) * lane;
}
vec4 smoke(vec2 q, float dense, float lit, float D, vec3 level, vec4 c) { // of a forge, with fire in its depth
  float deep = smoothstep(.42, .85, dense);
  c.rgb = mix(vec3(.14, .1, .09), .7 * tint.rgb, .4) * (.75 + .25 * lit) + vec3(.55, .15, .03) * deep * (.5 + .3 * (1. - lit));
  c.a = min(1.4 * c.a, .8);
  if (dense <= .5) return c;
  float vein = abs(gas(q / 38. + vec2(1.4 * drift, 5.3 - drift)) - .5);
  float heat = (.035 - vein) / .035 * smoothstep(.56, .86, dense) - .1 * (1. - D);
  return heat > .62 ? vec4(1, .9, .55, .9) : heat > .36 ? vec4(1, .5, .1, .75)
    : heat > .1 ? vec4(mix(level, vec3(.72, .16, .04), .75), .5) : c;
}
float swimmer(vec2 q, float k) {
  float mid = side / 4., size = (.9 - .35 * k) * side / 900., a = swim_t * (.05 + .02 * k) + 2.6 * k, shade = 0.;
  vec2 head = mid + .55 * mid * vec2(cos(a), sin(1.3 * a)), way = normalize(vec2(-sin(a), 1.3 * cos(1.3 * a)));
  for (int i = 0; i < 16; i++) {
    float n = float(i), r = (9. - .45 * n + (i > 3 && i < 7 ? 2.5 : 0.)) * size;
    vec2 at = head - 7. * n * size * way + vec2(-way.y, way.x) * sin(.9 * swim_t - .45 * n + k) * .5 * n * size;
    if (distance(q, at) < r) shade = max(shade, 1. - n / 22.);
  }
  return shade;
}
vec4 paint() {
  vec2 q = floor(uv * side / 2.), c = 4. * q / side - 1.;
  if (dot(c, c) > 1.2) return vec4(0);
  vec2 curl = vec2(gas(q / 90. + vec2(.6 * drift, 3.1)), gas(q / 90. + vec2(7.4, .5 * drift)));
  float dense = density(q, c, curl), D = dither(q);
  if (dense <= .25) return vec4(0);
  float lit = clamp(6. * (dense - density(q - 6., c - 12. / side, curl)), -1., 1.);
  float level = clamp((dense - .25) / .52, 0., .999) * 4. + .6 * lit;
  float i = clamp(floor(level) + float(fract(level) > D), 0., 4.);
  if (i < 1. && (dense - .25) / .1 < D) return vec4(0);
  vec3 shade = i < 1. ? .55 * tint.rgb : i < 2. ? .8 * tint.rgb : mix(tint.rgb, vec3(1), i < 3. ? 0. : i < 4. ? .25 : .45);
  vec4 color = vec4(shade, .22 + .1 * i);
  if (swimmers > 0.) {
    float dark = max(swimmer(q, 0.), swimmer(q, 1.));
    if (dark > 0.) color = vec4(color.rgb * (1. - .55 * dark), max(color.a, .4));
  }
  return hot > 0. ? smoke(q, dense, lit, D, shade, color) : color;
}
)glsl";

// A disk of glowing gas. Light from its far side comes over and under the hole; its near side passes in front.
const char *HOLE = R"glsl(
uniform float side, radius, t;
float streaks(vec2 p) { return vnoise(p) - .5; }
vec4 paint() {
  vec2 px = floor(uv * side / 2.), v = 2. * px - side / 2. + 1.;
  float r = length(v), a = atan(v.y, v.x), D = dither(px) - .03, R = radius;
  float bright = .8 + .35 * clamp(-v.x / (2.5 * R), -1., 1.); // it turns toward us on the left
  vec4 c = vec4(0);
  if (r < R) c = vec4(.012, .012, .03, 1);
  else if (r < R + 2.) c = vec4(1, .97, .88, 1);
  else if (r < R + 4. && D > .35) c = vec4(1, .85, .55, 1);
  else {
    float far = (r - R) / (2. * R), spiral = 2. * a - 10. * log(r) + 1.7 * t;
    float heat = (1. - far) * (.75 + .25 * sin(spiral));
    heat += .3 * streaks(4. * vec2(cos(spiral / 2.), sin(spiral / 2.)) + vec2(26. * log(r) - .8 * t, 0));
    heat = heat * (.85 - .25 * sin(a)) + .16 * D;
    if (far < 1. && heat > .22)
      c = vec4(heat > .92 ? vec3(1, .97, .85) : heat > .78 ? vec3(1, .86, .5) : heat > .62 ? vec3(1, .62, .2)
        : heat > .46 ? vec3(.88, .32, .1) : heat > .34 ? vec3(.62, .14, .1) : vec3(.4, .07, .1), 1);
    else if (far < 1.25 && heat > .12 && D > .6) c = vec4(.4, .07, .1, .6);
    else if (abs(r - 3.4 * R) < 1. && D > .4) c = vec4(.7, .8, 1, .35);
  }
  float up = -v.y / max(r, 1.), arc = R * (.05 + .3 * max(0., up) + .08 * max(0., -up));
  if (r > R + 2. && r < R + 3. + arc) {
    float h = (1. - (r - R - 2.) / (arc + 1.)) * bright + .3 * vnoise(vec2(6. * a + 1.5 * t, .08 * r)) + .15 * D;
    if (h > .45) c = vec4(h > .9 ? vec3(1, .96, .84) : h > .7 ? vec3(1, .8, .4) : vec3(.95, .45, .14), 1);
  }
  float near = length(vec2(v.x, v.y / .13)) / R;
  if (near > 1.25 && near < 3. && (v.y > -1. || r > R + 3.)) {
    float h = (1. - (near - 1.25) / 1.75) * bright * (.75 + .5 * vnoise(vec2(9. * near - 2. * t, 3. * clamp(v.x / R, -1., 1.))));
    h += .12 * D - .15 * abs(v.y) / (.4 * R);
    if (h > .3)
      c = vec4(h > .85 ? vec3(1, .97, .88) : h > .62 ? vec3(1, .82, .42) : h > .45 ? vec3(.95, .5, .16) : vec3(.6, .16, .1), 1);
  }
  return c;
}
)glsl";
} // namespace

void Hazard::enter() {
  hazards.join(*this);
  hole = info("type", "") == "black_hole";
  pos = info("center", info("pos", Vec2()));
  radius = info("radius", 800.);
  // The widths fit the shaders: a cloud ends about at its radius, while the hole's faint outer
  // ring lies at 3.4 times the radius, just inside half of 7.
  _side = (hole ? 7 : 2) * radius;
  z = hole ? -2 : -6;
  coarse = 2;
  if (hole) {
    // pos and z must be set by now. The lens is made on the parent, not on the hole, so it needs
    // the hole's place added, and it goes one layer below. Without a lens the hole is still drawn.
    if (Node *lens = SCREEN_FX::lensing(*parent(), radius)) // within itself it would see nothing but its own picture
      lens->pos += pos, lens->z = z - 1;
    _look = SCREEN_FX::shader("black hole", HOLE);
    _look.set("radius", radius);
    add_gas();
  } else {
    _look = SCREEN_FX::shader("cloud", CLOUD);
    _look.set("tint", info("color", Color("#3ac090"))).set("hot", info("burn", 0.) > 0);
    // The seed comes from the place, so a cloud keeps its shape from one visit to the next. At
    // (100, 50) it is 750, which leaves 71.
    _look.set("swimmers", info("swimmers", false)).set("seed", std::fmod(std::trunc(7 * pos.x + pos.y), 97));
    add_air();
  }
  _look.set("side", _side);
}

void Hazard::add_gas() {
  double ring = 3.2 * radius;
  // Gas starts on a ring 3.2 radii out, and the negative radial values draw it in while orbit
  // turns it. preprocess equals lifetime, so the stream is already full when it is first seen.
  PFX::emitter(*this, {},
    {.tex = "px2",
      .amount = 160,
      .lifetime = 3,
      .preprocess = 3,
      .local = true,
      .radius = ring,
      .ring = true,
      .speed = 0,
      .orbit = {50, 80},
      .radial = {-.25 * ring, -.18 * ring},
      .colors = {{"#5a1418", 0}, {"#8a2414", .6}, "#d84a14", "#ffa040", "#fff0c0", {}},
      .z = 1});
  PFX::emitter(*this, {},
    {.tex = "spark_long",
      .amount = 12,
      .lifetime = 1,
      .local = true,
      .radius = 1.15 * radius,
      .ring = true,
      .spread = 180,
      .speed = {80, 200},
      .orbit = {40, 60},
      .align = true,
      .colors = {{}, "#ffe0a0", {"#ff8030", .6}},
      .add = true,
      .z = 1});
}

void Hazard::add_air() {
  Color c = info("color", Color("#3ac090"));
  Emit air{.local = true, .radius = .75 * radius, .spread = 180, .z = 1};
  // Works on a copy of air, so what one emitter changes does not carry over to the next.
  auto more = [&](auto change) {
    Emit e = air;
    change(e);
    PFX::emitter(*this, {}, e);
  };
  more([&](Emit &e) {
    // Amounts grow with the radius between two limits: at 800 there are 57 puffs, 80 motes and, if
    // it burns, 66 embers.
    e.tex = "puff", e.amount = clamp(int(radius / 14), 20, 80);
    e.lifetime = e.preprocess = 12;
    e.speed = {6, 18}, e.orbit = {-1.5, 1.5}, e.scale = {2, 4};
    e.colors = PFX::fade_in_out(lighten(c, .25), .16);
  });
  more([&](Emit &e) {
    e.tex = "mote", e.amount = clamp(int(radius / 10), 20, 90);
    e.lifetime = e.preprocess = 6;
    e.speed = {2, 8};
    e.colors = PFX::fade_in_out(lighten(c, .5), .5);
  });
  if (info.has("burn"))
    more([&](Emit &e) {
      e.tex = "ember", e.amount = clamp(int(radius / 12), 20, 70);
      e.lifetime = e.preprocess = 4;
      e.spread = 40, e.speed = {10, 30};
      e.colors = {{"#fff0a0", 0}, "#ffb040", "#e05a10", {"#7a2008", .6}, {"#3a1008", 0}};
    });
  if (info("jam", false))
    more([&](Emit &e) {
      e.tex = "spark_long", e.amount = 10;
      e.lifetime = .18, e.life_random = .5;
      e.speed = {400, 700}, e.scale = {2, 3}, e.align = e.add = true, e.z = 2;
      e.colors = {{}, "#c8e8ff", {"#6aa8ff", .5}};
    });
}

// Gives a change of velocity per second, which the caller multiplies by dt. With the defaults it
// is 75 at the edge of reach, 275 halfway and close to 875 near the middle. It is zero for a
// cloud, beyond reach and closer than 1 pixel, where there is hardly a direction to go by.
Vec2 Hazard::pull(Vec2 at) const {
  double far = distance(at, pos), k = 1 - far / info("reach", 1500.);
  return hole && k >= 0 && far >= 1 ? aim(at, pos) * (info("pull", 500.) * (.15 + 1.6 * k * k)) : Vec2{};
}

void Hazard::warn_once(const std::string &text) {
  // exchange() sets _warned and returns what it was before, so a hazard speaks only once.
  if (!std::exchange(_warned, true)) toast_now(text);
}

void Hazard::step(double dt) {
  // The timers run down even with no ship inside, so one that comes in after a while is hurt in
  // its first step there.
  _t += dt, _tick -= dt, _rumble -= dt;
  hole ? step_hole(dt) : step_cloud(dt);
}

void Hazard::step_hole(double dt) {
  auto draws = [&](auto &thing, double part) { thing.velocity += pull(thing.pos) * (part * dt); };
  // Foes, rocks and loot come before the returns below, so they are pulled in a scripted sector or
  // without a player too.
  for (SpaceBody *f : foes)
    if (as<Foe>(f)) draws(*f, OTHERS); // great beasts hold their own
  for (SpaceBody *r : rocks) draws(*r, OTHERS);
  for (Loot *l : loot) draws(*l, OTHERS);
  PlayerShip *p = player_ship();
  if (!p || sector()->scripted) return;
  // Stands before the test for dead: a dead ship still falls in, but takes no more damage and sets
  // off no warning.
  draws(*p, 1);
  if (p->dead) return;
  if (holds(p->pos) && _tick <= 0) {
    _tick = CRUSH_EVERY;
    p->take_damage(CRUSH, "hazard", p->pos);
  }
  // The same k as in pull(), so sound and force grow together. The default reach has to be the
  // same in both.
  double k = 1 - distance(p->pos, pos) / info("reach", 1500.);
  if (k <= 0) return;
  warn_once("Gravity well! The black hole is pulling you in.");
  if (_rumble > 0) return;
  // Rumbles are 1.6 seconds apart at the edge of reach, 1.05 halfway and .5 at the middle. Halfway
  // the volume is -18.
  _rumble = 1.6 - 1.1 * k;
  Audio::play("charge_up", -26 + 16 * k, .35 + .15 * k);
}

void Hazard::step_cloud(double) {
  PlayerShip *p = player_ship();
  if (!p || p->dead || !holds(p->pos)) return;
  bool jams = info("jam", false), burns = info.has("burn");
  if (jams) {
    // Set afresh in each step, not added up, so a long stay does not make the jam any longer.
    p->jammed = JAMS;
    if (_rumble <= 0) {
      _rumble = fx_rnd.real(1.4, 3.6);
      Audio::play("explosion", -20, fx_rnd.real(.4, .55));
    }
  }
  // Burning goes before jamming: a cloud that does both is announced by its burning.
  warn_once(format("Into the cloud: %s.",
    {burns     ? "it burns the hull and shields can't recharge"
        : jams ? "shields can't recharge in here"
               : "visibility is poor"}));
  if (!burns || _tick > 0) return;
  _tick = BURN_EVERY;
  // The setting is for a whole second, so a burn of 4 takes 2 at each tick.
  p->take_damage(info("burn", 0.) * BURN_EVERY, "hazard", p->pos);
}

// swim_t moves in quarters of a second: at 1.6 it is still 1.5, so the swimmers go in jerks while
// the gas drifts smoothly. The square reaches half of _side to each side, which centres it on the
// node.
void Hazard::draw(Draw &d) {
  if (hole)
    _look.set("t", _t);
  else
    _look.set("drift", .02 * _t).set("swim_t", std::floor(_t * SWIM_RATE) / SWIM_RATE);
  d.shaded({-_side / 2, -_side / 2, _side, _side}, _look);
}

static const Rows<SpaceBuild> here{{"clouds", SpaceStage::DRIFT,
  [](Sector &s) {
    // enter() reads info, so the settings are handed over in the callback and not after add(). The
    // key of a hazard in the list is not used.
    for (auto &[_, h] : s.system["hazards"].items()) s.add<Hazard>([&](Hazard &n) { n.info = h; });
  },
  "rocks"}};

static Image sheet() {
  std::vector<Image> all;
  // One sample each of a plain, a burning, a jamming and an inhabited cloud, and a hole. A radius
  // of 800 makes a cloud 1600 wide, as wide as the frame.
  for (const char *info : {R"({"radius": 800})", R"({"radius": 800, "burn": 4, "color": "#b0603a"})",
         R"({"radius": 800, "jam": true, "color": "#6a8ae0"})",
         R"({"radius": 800, "swimmers": true, "color": "#8a6ad0"})", R"({"type": "black_hole", "radius": 100})"})
    all.push_back(contact::ages(
      {1600, 1600}, .44, {3}, [&] { tree.scene->add<Hazard>([&](Hazard &h) { h.info = json(info); }).z = 1; },
      "#05060c"));
  return contact::column(all);
}
static const Rows<Contact> sheets{{"clouds", sheet}};
// burn is a rate, not the damage of one tick. reach and pull matter only to a black hole.
const Rows<DataKey> keys{
  {"systems.hazards", "<cloud>..."},
  {"cloud.center", "x,y!"},
  {"cloud.radius", "pixels!"},
  {"cloud.type", "black_hole/: no cloud at all"},
  {"cloud.color", "#"},
  {"cloud.burn", "points: a second, to who flies through"},
  {"cloud.jam", "yes: instruments fail in it"},
  {"cloud.swimmers", "yes: something lives in it"},
  {"cloud.reach", "pixels: from which a black hole pulls"},
  {"cloud.pull", "pixels: how hard"},
};
