/*
 * Makes the suns of a system, moves them round their centre, draws them and lets them burn a ship
 * that comes close. add_suns() hands each Star its data, and enter() turns that into one material,
 * `globe`, whose uniforms all later drawing shares. step() keeps the clock, the place and the
 * heat; frame() passes the clock to the shader and tints the edge of the screen. draw() copies
 * `globe` for three shaders that together make one sun, while small_star() keeps the undivided
 * one.
 */
#include "game/space/sky/star.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/toast_now.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/space_hud.hpp"

namespace {
constexpr double REACH = 1.9, DAMAGE = 26, EVERY = .5; // of its heat: radii, a second at the surface, seconds
constexpr double GLARE = 2.5, BRIGHTEST = .55;         // times as far as the heat
constexpr double GLOW = 12, PULSAR_GLOW = 30;          // sides of its picture, in radii
constexpr double BOILS = 12;                           // times a second
constexpr double NAME_BELOW = 46;                      // its limb

// Places are in pixels from the sun's middle. Soft edges come from comparing with dither(), not
// from blending: in ground() a shade of .5 gives level 2.5, so about half of the pixels there take
// c2 and the others c3. In crown() the later layers go over the earlier: ring, loops, ice only
// where little is there yet, dust, and air where nothing is left. `ice` and `dust` are off at 0.
const char *SUN = R"glsl(
uniform float side, radius, t, haze = 1., ice, dust;
uniform float glow, reach; // how far its light goes; and all that moves about it
uniform vec4 c0, c1, c2, c3, c4, halo;
float gas(vec2 p) { return fbm(p, 4, .5, vec2(0)); }

vec4 ground(vec2 v, float d) {
  vec2 q = floor(v / 2.), u = d > .5 ? v / d : vec2(1, 0);
  float limb = sqrt(1. - d * d / radius / radius);
  float big = gas(q / max(10., radius / 30.) + vec2(.03, -.02) * t) - .5;
  vec2 g = (q + u * dot(q, u) * (1. / max(limb, .25) - 1.) * .6) / 7. + vec2(.05, .02) * t, cell = floor(g);
  float near = 9., next = 9.; // cells of rising gas
  for (int i = 0; i < 9; i++) {
    vec2 at = cell + vec2(i % 3, i / 3) - 1.;
    float r = distance(g, at + .5 + .4 * sin(.4 * t + 6.2832 * vec2(hash2(at), hash2(at + 5.3))));
    next = min(next, max(near, r));
    near = min(near, r);
  }
  float grain = clamp(2.2 * (next - near), 0., 1.) - .55, bright = pow(limb, 1.6);
  float shade = .1 + .58 * bright + .25 * big + .34 * grain * (.55 + bright);
  float spot = gas(q / max(14., radius / 9.) + vec2(37. - .01 * t, 11));
  if (spot > .74 && limb > .25) shade = spot > .79 ? .02 : min(shade, .3 + .1 * grain);
  float level = clamp(shade, 0., .999) * 5.;
  int i = int(level) + int(fract(level) > dither(q));
  return i < 1 ? c0 : i < 2 ? c1 : i < 3 ? c2 : i < 4 ? c3 : c4;
}
vec4 ring(float d, float a, float b) {
  float k = 1. - (d - radius) / (.35 * radius + 24.);
  if (k <= 0.) return vec4(0);
  float flare = .5 + .5 * sin(7. * a + .8 * t) * sin(3. * a - .45 * t + 3. * gas(vec2(3. * a, .3 * t)));
  float bright = k * k * (.55 + .45 * flare);
  if (bright <= .9 * b + .05) return vec4(0);
  int i = int(clamp(3.2 * bright, 0., 2.));
  return i == 0 ? vec4(halo.rgb, .18) : i == 1 ? vec4(halo.rgb, .32) : vec4(mix(halo.rgb, c3.rgb, .4), .5);
}
vec4 loops(vec2 v, float b, vec4 c) { // prominences, each sun's own
  float own = floor(97. * dot(halo.rgb, vec3(1, 2, 3)));
  for (float k = 0.; k < 4.; k++) {
    float any = hash2(vec2(k, own)), a = 1.3 * k + own + 1.2 * any + .3 * sin(.013 * t + k);
    vec2 u = vec2(cos(a), sin(a)), r = v - u * radius;
    float h = radius * (.06 + .14 * fract(7. * any)) * (.85 + .15 * sin(.21 * t + 2. * k));
    float up = dot(r, u), across = dot(r, vec2(u.y, -u.x)), off = abs(length(vec2(across, .62 * up)) - h);
    float rise = clamp(up / (1.6 * h), 0., 1.);
    float wide = 1.2 + 2.6 * (1. - rise) + 3.2 * (vnoise(v / 2.5 + vec2(.5 * t, 7. * k)) - .35);
    wide *= clamp(radius / 160., 1., 2.2);
    if (up <= 0. || off >= wide || (rise >= .6 && b <= rise - .35)) continue;
    c = rise < .35 && off < .5 * wide ? vec4(c3.rgb, .95) : vec4(mix(c2.rgb, halo.rgb, .35 + .4 * rise), .85 - .25 * rise);
  }
  return c;
}
vec4 ice_halo(float d, float a, float b) { // with a sun dog on either side
  float off = d - 2.2 * radius, dog = pow(abs(cos(a)), 40.);
  if ((1. - abs(off) / 7.) * (.6 + .8 * dog) <= b) return vec4(0);
  return vec4(off < -2. ? vec3(1, .75, .6) : off > 2. ? vec3(.75, .88, 1) : vec3(1, .97, .92), .14 + .4 * dog);
}
vec4 dust_veil(vec2 v, float d, vec4 c) {
  vec2 q = floor(v / 2.);
  float across = dot(2. * q, normalize(vec2(.42, 1))) / radius, warp = gas(q / max(8., radius / 12.) + vec2(3.1, 7.7));
  float lane = 1. - abs(across - .1 + .5 * (warp - .5)) / .22, fluff = gas(q / max(4., radius / 36.) + vec2(11, .004 * t));
  float dense = (lane + .4 * (fluff - .5)) * clamp(1.5 - d / (2.4 * radius), 0., 1.), least = .05 + .2 * dither(q);
  if (dense <= least) return c;
  vec3 soot = vec3(.13, .12, .15);
  float k = 1. + floor(3. * clamp((dense - .1) / .7, 0., .99));
  if (d > radius) return vec4(mix(c.rgb, soot, c.a), max(c.a, .04 + .07 * k));
  return dense < least + .05 ? vec4(c4.rgb, .45) : vec4(mix(c0.rgb, soot, .6), .2 + .2 * k);
}
vec4 air(float d, float b) {
  float away = clamp((d - radius) / (glow - radius), 0., 1.);
  return vec4(halo.rgb, floor(pow(1. - away, 2.4 / haze) * 6. + b) * .03 * min(haze, 1.6));
}
vec4 crown(vec2 v, float d) { // what lies over the ground and round it
  float a = atan(v.y, v.x), b = dither(floor(v));
  vec4 c = d <= radius ? vec4(c2.rgb, d > radius - 2. ? .5 : 0.) : ring(d, a, b);
  if (d > radius - 1. && d < 1.5 * radius + 8.) c = loops(v, b, c);
  if (ice > 0. && c.a < .3 && abs(d - 2.2 * radius) < 7.) c = ice_halo(d, a, b);
  if (dust > 0. && d < 3.7 * radius) c = dust_veil(v, d, c);
  return d <= radius || c.a > 0. ? c : air(d, b);
}
vec2 place() { return floor(uv * side) - side / 2. + .5; }
)glsl";
// In one, for maps; and in three, since software drawing takes every branch for every pixel: the ground has cells of 2
// x 2 pixels and churns slowly, what is about it is small, and only the air fills the view.
const char *ALL = R"glsl(
vec4 paint() {
  vec2 v = place();
  float d = length(v);
  vec4 c = crown(v, d);
  return d <= radius ? vec4(mix(ground(v, d).rgb, c.rgb, c.a), 1) : c;
}
)glsl";
// One pixel here stands for 2 x 2 of the view, hence the doubled place; draw() shows the picture
// at twice its size.
const char *GROUND = R"glsl(
vec4 paint() {
  vec2 v = 2. * place();
  return length(v) <= radius ? ground(v, length(v)) : vec4(0);
}
)glsl";
// CROWN and AIR part the view at `reach`: each is empty where the other draws, so no pixel gets
// the glow twice. Both need the same `reach`. crown() itself falls back to air(), so no gap shows
// at the seam.
const char *CROWN = R"glsl(
vec4 paint() {
  vec2 v = place();
  return length(v) < reach ? crown(v, length(v)) : vec4(0);
}
)glsl";
const char *AIR = R"glsl(
vec4 paint() {
  vec2 v = place();
  return length(v) < reach ? vec4(0) : air(length(v), dither(floor(v)));
}
)glsl";

// The text only has to add its own paint() to the functions in SUN.
const Shader *part(const char *name, const char *text) { return SCREEN_FX::shader(name, std::string(SUN) + text); }

// The shades c0 to c4 go from dark to light, as ground() picks them by level.
Material make_sun(Color c, Color corona) {
  constexpr double DARK[] = {-.55, -.25, 0, .45, .85}, PALE[] = {-.7, -.45, -.2, 0, .6};
  Material m(part("sun", ALL));
  // A colour already near white has no room for two lighter shades, so it becomes the fourth shade
  // instead of the third. "#ffd060" has a brightness of about .82 and counts as pale; "#8ac8ff"
  // has about .75 and doesn't.
  bool pale = .2126 * c.r + .7152 * c.g + .0722 * c.b > .8;
  for (int i = 0; i < 5; i++) m.set(format("c%d", {i}), PIX::shift(c, pale ? PALE[i] : DARK[i]));
  return m.set("halo", corona).set("t", 0);
}

// `single` wins over `pair` if both are there, and without a `center` no sun is made.
void add_suns(Sector &s) {
  const Value &all = s.system["stars"], &single = all["single"], &pair = all["pair"];
  size_t count = single ? 1 : pair.size();
  for (size_t i = 0; i < count && all.has("center"); i++)
    s.add<Star>([&](Star &n) {
      n.info = single ? single : pair.at(i);
      n.center = all("center", Vec2());
      // At least a second, since time is divided by it and taken modulo it.
      n.period = max(all("period", 300.), 1);
      // Half a turn apart, so that a pair always stands on opposite sides of the centre.
      n.phase = PI * double(i);
      // Only the first of a pair feeds, and what it gets is the data of the second, not the Star
      // itself.
      if (all("stream", false) && i == 0 && count > 1) n.donor = pair.at(1);
    });
}
const Rows<SpaceBuild> here{{"suns", SpaceStage::PLACES, add_suns}};

// A layer that draws further out than enter() allows for must widen `reach`, or CROWN cuts it off.
// For a sun of 100 the reach is 184, but the ice halo lies at 220 and is 7 wide to either side,
// hence 228. Haze only changes air() and needs no more room.
const Rows<StarLayer> airs{{"halo", 0, [](Star &s) { s.globe.set("ice", 1).set("reach", 2.2 * s.shown + 8); }},
  {"dust", 0, [](Star &s) { s.globe.set("dust", 1).set("reach", 3.7 * s.shown); }},
  {"haze", 0, [](Star &s) { s.globe.set("haze", 1.9); }}};

// The number of particles follows the size within limits: a sun of 230 gets 207 bits of gas, one
// of 16 still gets 40.
void add_flames(Star &s) { // gas and sparks that leave its limb
  Color hot = lighten(s.color, .4);
  PFX::emitter(s, {},
    {.tex = "px2",
      .amount = clamp(int(.9 * s.shown), 40, 240),
      .lifetime = 2.6,
      .life_random = .5,
      .preprocess = 2.6,
      .local = true,
      .radius = .96 * s.shown,
      .ring = true,
      .spread = 180,
      .speed = {0, 4},
      .radial = {12, 40},
      .tangent = {-6, 6},
      .scale = {2, 3},
      .colors = {fade(hot, .9), fade(s.color, .8), fade(s.corona, .6), fade(s.corona, .3), fade(s.corona, .1)},
      .z = 1});
  // Fewer and faster than the gas, and they start on the limb itself, not a little inside it.
  PFX::emitter(s, {},
    {.tex = "spark_long",
      .amount = clamp(int(.2 * s.shown), 10, 50),
      .lifetime = 1.4,
      .life_random = .5,
      .preprocess = 1.4,
      .local = true,
      .radius = s.shown,
      .ring = true,
      .spread = 180,
      .speed = {0, 2},
      .damping = {10, 20},
      .radial = {30, 60},
      .scale = 2,
      .align = true,
      .colors = {fade(hot, .7), fade(s.corona, .5), fade(s.corona, .2)},
      .add = true,
      .z = 1});
}
} // namespace

// Worked out from the time alone, so no error adds up from step to step. With a period of 300, t =
// 75 is a quarter turn on from `phase`.
Vec2 orbit_place(Vec2 center, double orbit, double phase, double t, double period) {
  return center + polar(phase + TAU * t / max(period, 1), orbit);
}

void Star::enter() {
  stars.join(*this);
  // `radius` rules heat and glare, `shown` all that is drawn. They differ only for a pulsar, which
  // looks tiny but burns as far as its full radius says.
  radius = shown = info("radius", 120.);
  orbit = info("orbit", 0.);
  color = info("color", Color("#ffd060"));
  corona = info("corona", Color("#ff9a2a"));
  z = -3;
  // Taken from the running clock, not from 0, so a sun doesn't start its round anew whenever it
  // enters.
  t = mod(now.live, period);
  std::string sky = sector() ? sector()->system("sky", "") : "";
  // Only a sun that stands in the middle can be one; those of a pair with an orbit stay as they
  // are.
  pulsar = sky == "pulsar" && orbit == 0;
  // A radius of 400 shows as 24; one of 230 would give 14 and is held at 16.
  if (pulsar) shown = max(16, std::round(.06 * radius));
  globe = make_sun(color, corona);
  // Made even, so that half of it is a whole number and the shader's pixels lie evenly round the
  // middle.
  double side = 2 * std::round(shown * (pulsar ? PULSAR_GLOW : GLOW) / 2);
  globe.set("radius", shown).set("side", side).set("glow", side / 2).set("reach", 1.5 * shown + 34);
  place();
  // Layers with an empty key go to every sun, others only to the sky they name. They come after
  // the uniforms above because they read `shown` and may replace `reach`.
  for (const StarLayer &l : rows<StarLayer>())
    if (!*l.key || l.key == sky) l.add(*this);
  if (PFX::enabled()) add_flames(*this);
}

// Whole pixels, rounded from the exact place each time, so the rounding never builds up.
void Star::place() { pos = round(orbit_place(center, orbit, phase, t, period)); }

void Star::step(double dt) {
  t += dt;
  place();
  _heat -= dt;
  if (_heat > 0) return;
  // Set anew, not added to: a very long step still burns only once.
  _heat = EVERY;
  burn();
}

void Star::frame(double) {
  globe.set("t", t);
  glare();
}

// The name's box in the view, empty if the HUD covers it, which draw() takes as a sign to leave
// the name out. The text stands on a baseline NAME_BELOW under the limb, so its box starts 16
// higher.
Rect Star::name_box() const {
  double wide = text_width(name(), 18);
  Rect r{to_view(pos + Vec2{-wide / 2, std::round(shown) + NAME_BELOW - 16}), {wide, 20}};
  SpaceHud *h = space_hud();
  return h && h->covers(r) ? Rect{} : r;
}

void Star::draw(Draw &d) {
  // Works on a copy, so `globe` keeps its own shader and side. Each part needs its own side, since
  // place() finds the middle from it.
  auto shade = [&](const Shader *part, double side) {
    Material m = globe;
    m.shader = part;
    return m.set("side", side);
  };
  // `cells` counts pixels of the ground's picture: a sun of 230 gets 232 of them, shown 464 wide,
  // which covers the disc of 460 with a little to spare.
  double cells = 2 * std::ceil(shown / 2) + 2, side = globe.num("side"), near = 2 * std::ceil(globe.num("reach"));
  // The ground's time moves in twelfths of a second: t = 1.07 is drawn as 1.0.
  d.pic(
    _ground.show(shade(part("sun's ground", GROUND), cells).set("t", std::floor(t * BOILS) / BOILS), {cells, cells}),
    Rect{-cells, -cells, 2 * cells, 2 * cells});
  d.shaded({-side / 2, -side / 2, side, side}, shade(part("sun's air", AIR), side));
  // Last, since it lies over the ground: it darkens the limb and carries the dust that crosses the
  // disc.
  d.shaded({-near / 2, -near / 2, near, near}, shade(part("sun's crown", CROWN), near));
  if (name_box().w <= 0) return;
  d.text(name(), {-150, std::round(shown) + NAME_BELOW},
    {.size = 18,
      .color = {1, .9, .75, .6},
      .align = Ink::CENTRE,
      .width = 300,
      .outline = 4,
      .outline_color = {.02, .03, .06, .6},
      .baseline = true});
}

void Star::glare() {
  PlayerShip *p = player_ship();
  // 1 at the surface, 0 from 4.75 radii above it. It goes in sixths: with a radius of 100 and a
  // ship at 330, near is about .52, which becomes .5 and a strength of .275. Without a ship it is
  // 0, so the tint fades out instead of staying on.
  double near = p ? 1 - (distance(p->pos, pos) - radius) / (radius * REACH * GLARE) : 0;
  screen_grade.call(&ScreenGrade::set_edge, mix(corona, color, .4), std::floor(clamp(near, 0, 1) * 6) / 6 * BRIGHTEST,
    format("star%d", {id}));
}

// One helping of heat, for EVERY seconds at once. A scripted sector spares the ship.
void Star::burn() {
  PlayerShip *p = player_ship();
  if (!p || p->dead || (sector() && sector()->scripted)) return;
  double reach = radius * REACH, far = distance(p->pos, pos);
  if (far >= reach) return;
  // 1 at the surface and inside, 0 at the end of the reach. With a radius of 100 the reach is 190;
  // at 145 k is .5 and the damage 13 * .8 = 10.4, against 29.9 at the surface and 3.9 at the very
  // edge.
  double k = 1 - max(far - radius, 0) / (reach - radius);
  p->take_damage(DAMAGE * EVERY * (.3 + 2 * k * k), "hazard", p->pos);
  // The damage may have just killed the ship, and then neither embers nor the warning should
  // follow.
  if (p->dead) return;
  Vec2 away = aim(pos, p->pos);
  // Hung on the ship's parent, not on the ship, as p->pos is a place in there. Embers and smoke
  // blow away from the sun, more of them the closer it is.
  PFX::burst(*p->parent(), p->pos,
    {.tex = "ember",
      .amount = 6 + int(std::lround(10 * k)),
      .lifetime = .8,
      .radius = 10,
      .dir = away,
      .spread = 50,
      .speed = {30, 90},
      .colors = {{}, lighten(color, .3), corona, fade(darken(corona, .4), .5)},
      .z = 3});
  PFX::burst(*p->parent(), p->pos,
    {.tex = "smoke",
      .amount = 2 + int(std::lround(3 * k)),
      .lifetime = 1.2,
      .radius = 8,
      .dir = away,
      .spread = 30,
      .speed = {20, 50},
      .grow = {.5, 1.4},
      .colors = {fade(corona, .35), {"#5a4038", .3}, {"#3a3034", .15}},
      .z = 2});
  toast_now("Hull temperature critical!");
}

// A copy with the undivided shader, which doesn't read `reach`, so only the size and the glow have
// to be fitted to the new picture.
Material small_star(const Star &of, double radius, double side) {
  Material m = of.globe;
  return m.set("radius", radius).set("side", side).set("glow", side / 2);
}
// What add_suns(), enter() and the layers read from a system. A period left out is 300 and an
// orbit left out is 0.
const Rows<DataKey> keys{
  {"systems.stars", "<suns>!"},
  {"suns.center", "x,y: none without it"},
  {"suns.single", "<sun>"},
  {"suns.pair", "<sun>...: two, round each other"},
  {"suns.period", "seconds>=1: for a round"},
  {"suns.stream", "yes: one feeds on the other"},
  {"sun.name", "|!"},
  {"sun.radius", "pixels!"},
  {"sun.orbit", "pixels: from the middle"},
  {"sun.color", "#!"},
  {"sun.corona", "#!"},
};
