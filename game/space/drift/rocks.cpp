/*
 * Makes drifting rocks that are painted by shaders, can be shot to pieces and leave loot.
 * add_field() scatters them from a system's data; enter() then turns kind and radius into hit
 * points, a look and collision circles. step() drifts each rock and sends it back when it strays,
 * while draw() hands the turn to the shader in fixed steps. take_damage() wears a rock down until
 * crumble() replaces it by two smaller rocks of the same field or by loot. Kind, radius and field
 * must be set before enter() runs, since all the rest follows from them.
 */
#include "game/space/drift/rocks.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/jobs.hpp"
#include "game/space/drift/loot.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/hulls.hpp"

namespace {
// A rock of radius 40 takes 32 points.
constexpr double TOUGH = .8;                 // hit points, of its radius
constexpr double BODY = .85, TORN = .7;      // the body's radius; a plate's, whose corners are cut off
// A rock of radius 55 breaks into two of 30.25, and those into pieces of 16.6, which no longer
// split.
constexpr double SPLITS = 24, PIECE = .55;   // larger ones break in two
constexpr double STRAYS = 1.3, PUSHED = 140; // field radii; px/s that no blow exceeds
constexpr double HEARD = 900;
// About one unit long, as the shaders expect: they weigh it against a fixed height to get a light
// direction in three dimensions.
constexpr Vec2 SUN{-.675, -.737}; // where light comes from in a system without a star
// Indexed by Rock::Kind, so the order must be that of the enum: stone, ice, plate.
constexpr Color CHIPS[] = {"#9a8a78", "#bfefff", "#8a8a90"};
constexpr double TWINKLE = 7, SHINES = .5; // seconds, of ice

// What both looks share. `d`: the pixel, from the middle; `q`: the same on the rock itself, however it is turned.
const char *FRAME = R"glsl(
uniform float radius, side, angle, seed;
uniform vec2 sun;
uniform sampler2D ramp;
vec2 cell, d, q;
float D;
vec3 tone(int i) { return texelFetch(ramp, ivec2(clamp(i, 0, 5), 0), 0).rgb; }
vec2 turned(vec2 v, float a) { return vec2(cos(a) * v.x - sin(a) * v.y, sin(a) * v.x + cos(a) * v.y); }
void look() {
  cell = floor(uv * side);
  d = cell + .5 - side / 2.;
  q = turned(d, -angle);
  D = dither(cell);
}
)glsl";

// The outline is a circle with three sine waves on it, between about .69 and .99 of the radius.
// Craters come from a jittered grid: of the nine cells round the pixel, the nearest bowl bends the
// surface normal inside it and, the other way, on its raised lip. The light on that normal picks
// one of the ramp's tones, with dither between two neighbours. `seed` alone makes rocks differ in
// shape, and the uniforms' names must match those set in look_of().
const char *STONE = R"glsl(
uniform float ice, stretch, crater, veins;
vec4 paint() {
  look();
  q.y *= stretch;
  float a = atan(q.y, q.x), r = length(q);
  float edge = radius * (.84 + .07 * sin(3. * a + seed) + .05 * sin(5. * a + 2.3 * seed) + .035 * sin(8. * a + 4.1 * seed));
  if (r > edge) return vec4(tone(0), r < edge + 1.);

  vec2 m = q / edge * .92, p = q / crater + seed, bowl = vec2(0);
  vec3 n = vec3(m, sqrt(max(0., 1. - dot(m, m))));
  float near = 9., bump = .3 * (vnoise(q / 3. + seed) - .5), size = 1.;
  for (int i = 0; i < 9; i++) {
    vec2 at = floor(p) + vec2(i % 3, i / 3) - 1.;
    if (hash2(at + 9.7) > .55) continue;
    vec2 v = at + vec2(hash2(at), hash2(at + 17.3)) - p;
    float z = .25 + .3 * hash2(at + 5.1);
    if (length(v) / z < near) near = length(v) / z, bowl = v, size = z;
  }
  if (near < 1.) n.xy += bowl / size * .55, bump -= .12;
  else if (near < 1.3) n.xy -= bowl / size * .35, bump += .08;
  n = normalize(n);
  float lum = dot(vec3(turned(n.xy, angle), n.z), normalize(vec3(.87 * sun, .49)));
  float shade = clamp(.78 * lum + .24 + bump, 0., .999) * 5.;
  int i = clamp(int(shade) + int(smoothstep(.35, .65, fract(shade)) > D), 1, 5);
  if (r > edge - 1.2 && lum < .2) i = 1;
  if (veins > 0. && i >= 2 && near >= 1. && abs(vnoise(q / 7. + 1.3 * seed) - .5) < .035) i = min(i + 1, 5);
  if (ice > 0. && i >= 4 && hash2(cell + seed) > .93) return vec4(1);
  return vec4(tone(i), 1);
}
)glsl";

// A slab of hull with five to seven torn corners, folded once.
const char *PLATE = R"glsl(
uniform float shot_at;
float corner(float j, float n) { return .6 + .38 * hash2(vec2(mod(j, n), seed)); }
vec4 paint() {
  look();
  float a = atan(q.y, q.x), r = length(q), n = 5. + floor(3. * hash2(vec2(seed, 1))), w = 6.2831 / n, j = floor((a + 3.14159) / w);
  vec2 u = vec2(cos(a), sin(a)), p0 = corner(j, n) * turned(vec2(1, 0), j * w - 3.14159),
       p1 = corner(j + 1., n) * turned(vec2(1, 0), (j + 1.) * w - 3.14159), side = p1 - p0;
  float edge = radius * .97 * (p0.x * p1.y - p0.y * p1.x) / (u.x * side.y - u.y * side.x);
  edge += 2.4 * (hash2(vec2(floor(a * radius / 2.5), seed + 3.)) - .5);
  if (r > edge) return vec4(tone(0), r < edge + 1.);

  bool front = dot(q, vec2(cos(3. * seed), sin(3. * seed))) > .15 * radius;
  vec3 normal = normalize(front ? vec3(.35, -.2, 1) : vec3(-.12, .1, 1));
  float lum = dot(vec3(turned(normal.xy, angle), normal.z), normalize(vec3(.805 * sun, .593)));
  float shade = clamp(.55 * lum + .2, 0., .999) * 5.;
  int i = clamp(int(shade) + int(smoothstep(.4, .6, fract(shade)) > D), 1, 4);

  vec2 g = q + vec2(13, 7) * seed; // plates like bricks, with ribs and rivets
  float row = floor(g.y / 8.);
  g.x += 14. * hash2(vec2(row, seed));
  vec2 in_plate = mod(g, vec2(14, 8)), id = vec2(floor(g.x / 14.), row);
  bool seam = min(in_plate.x, in_plate.y) < 1., rib = mod(floor(g.x / 21.), 2.) == 0. && mod(g.x, 21.) < 2.;
  if (rib) i = clamp(i + (mod(g.x, 21.) < 1. ? 1 : -1), 1, 5);
  else if (seam) i = max(i - 1, 1);
  else if (in_plate.y < 2. && (in_plate.x < 2.5 || in_plate.x > 12.) && hash2(id) > .3) i++;
  vec3 c = tone(i);

  float rust = vnoise(q / 6. + 2. * seed) + .3 * vnoise(q / 2. + seed);
  float streak = vnoise(vec2(g.x / 1.5, g.y / 10.) + seed) * (1. - in_plate.y / 9.);
  float band = abs(dot(q, vec2(cos(5. * seed), sin(5. * seed))) - (hash2(vec2(seed, 2)) - .5) * radius);
  if (rust > .98 - .1 * D || (streak > .62 && hash2(id + 9.) > .45 && !seam))
    c = mix(c, vec3(.46, .24, .13) * (.6 + .12 * float(i)), .7);
  else if (band < .16 * radius && hash2(vec2(seed, 5)) > .35 && !rib)
    c = mix(c, vec3(.62, .5, .2) * (.5 + .12 * float(i)), band < .16 * radius - 1.5 ? .55 : .3);

  if (shot_at > 0.) { // rings painted on it, and what was fired at them
    float ring = floor(distance(q, (vec2(hash2(vec2(seed, 7)), hash2(vec2(seed, 9))) - .5) * .4 * radius) / max(2.5, .09 * radius));
    if (ring < 4.)
      c = mix(c, (mod(ring, 2.) < 1. ? vec3(.72, .16, .14) : vec3(.85, .82, .74)) * (.55 + .12 * float(i)), .85);
    vec2 at = floor(q / 7.);
    float hole = distance(q - 7. * at, 7. * vec2(hash2(at + seed), hash2(at + seed + 4.)));
    if (hash2(at + 2. * seed) > .72 && hole < 2.6) c = hole < 1.6 ? vec3(.02, .02, .04) : c * .45;
  }
  if (r > edge - (hash2(floor(cell / 2.) + seed) < .6 ? 2. : 4.)) c *= .55;
  return vec4(c, 1);
}
)glsl";

// `tone` counts for stone only and must be 0 to 3. The base colour is the cache key, so rocks of
// one colour share one texture. Entry 0 is the ink of the outline, and six entries fit the clamp
// in the shader's tone().
Texture ramp(Rock::Kind kind, int tone) {
  constexpr Color STONES[] = {"#7a6858", "#706c6a", "#4e4640", "#7e5a46"};
  Color base = kind == Rock::ICE ? Color("#5fa4c0") : kind == Rock::PLATE ? "#6a6e78" : STONES[tone];
  return PIX::cached(format("rock ramp|%s", {hex(base)}), [=] {
    const Ramp shades = material_ramp(base);
    Image i(6, 1);
    for (int x = 0; x < 6; x++) i.set(x, 0, shades[size_t(x)]);
    i.set(0, 0, INK);
    if (kind == Rock::ICE) i.set(5, 0, "#d8f6ff");
    return i;
  });
}

Material look_of(const Rock &r, Vec2 sun) {
  bool plate = r.kind == Rock::PLATE;
  Material m(SCREEN_FX::shader(plate ? "hull plate" : "rock", std::string(FRAME) + (plate ? PLATE : STONE)));
  // The square is somewhat wider than the rock, to leave room for its outline: a radius of 34
  // gives 2 * 38 + 4 = 80. The side is always even, so the middle falls between pixels.
  m.set("radius", std::round(r.radius)).set("side", 2 * std::ceil(1.1 * r.radius) + 4).set("seed", fx_rnd.real(0, 60));
  // Repeated entries are weights: three stones in seven get tone 0, two get tone 1, and one each
  // gets 2 and 3.
  m.set("sun", sun).set("ramp", ramp(r.kind, r.kind == Rock::STONE ? fx_rnd.pick({0, 0, 0, 1, 1, 2, 3}) : 0));
  // Plates leave here without the stone's settings, `stretch` among them.
  if (plate) return m.set("shot_at", r.target && fx_rnd.chance(.7));
  return m.set("ice", r.kind == Rock::ICE)
    .set("stretch", fx_rnd.chance(.55) ? 1 : fx_rnd.real(1.12, 1.4))
    .set("crater", fx_rnd.real(7.5, 13))
    .set("veins", r.kind == Rock::STONE && fx_rnd.chance(.3));
}

Vec2 sunward(Vec2 from) {
  const Value &star = sector() ? sector()->system["stars"]["center"] : Value();
  // Without a star the default is `from` itself, so the way has no length and SUN is used; so it
  // is for a rock right on top of the star.
  Vec2 way = star(from) - from;
  return way.length() > 1 ? unit(way) : SUN;
}

// Now and then a star flares on the sunny side of ice.
void add_twinkle(Rock &r, Vec2 sun) {
  // On the lit side, up to half a radian off the sun's direction, and at .78 of the radius so that
  // it sits on the ice; rounded to keep it on whole pixels.
  Vec2 at = round(sun.turned(fx_rnd.real(-.5, .5)) * (.78 * r.radius));
  double shift = fx_rnd.real(0, TWINKLE);
  fx(r, {}, {.z = 1, .add = true}, [=, self = Ref<Rock>(&r)](Pen &p, double t) {
    // k runs from 0 to 1 in the first half second of every seven, and the star shows only then.
    // `shift` keeps neighbouring rocks from flashing together.
    double k = mod(t + shift, TWINKLE) / SHINES;
    if (k > 1 || !self) return;
    // The arms grow and shrink in jumps of 3 pixels: at k = .25 the sine gives int(2.83) = 2, so
    // an arm is 12 long.
    int arm = 3 * (int(4 * std::sin(k * PI)) + 2);
    // Takes back the rock's own turn: `at` was worked out from the sun, and the star must stay on
    // the sunny side while the ice spins beneath it.
    p.d->place({}, -self.get()->world_turn());
    for (int i = 1; i < arm; i++)
      for (Vec2 way : {Vec2{1, 0}, Vec2{0, 1}, Vec2{-1, 0}, Vec2{0, -1}})
        p.d->rect({at + way * i, Vec2{1, 1}}, {.8, .95, 1, 1 - i / double(arm)});
    p.d->rect({at - Vec2{1, 1}, Vec2{2, 2}}, {}).place();
  });
}
} // namespace

void Rock::enter() {
  rocks.join(*this);
  faction = "rock";
  layer = ROCK;
  _left = TOUGH * radius;
  _spin = rnd.real(-.8, .8);
  // Measured from the field's centre, so that all rocks of a field are lit from the same side. A
  // field at exactly (0, 0) counts as none, and the rock's own place is used.
  Vec2 sun = sunward(field == Vec2{} ? pos : field);
  _look = look_of(*this, sun);
  // A stretched one is as long as others, and thinner.
  double half = (kind == PLATE ? TORN : BODY) * radius, thin = half / max(_look.num("stretch"), 1);
  // Two overlapping circles cover a stretched rock. With radius 40 and stretch 1.25, half is 34
  // and thin 27.2; the circles sit 6.8 either side of the middle and together reach 34. An
  // unstretched rock needs only the first, which is then centred.
  shapes = {Shape::circle(thin, {half - thin, 0})};
  if (thin < half) shapes.push_back(Shape::circle(thin, {thin - half, 0}));
  reshape();
  if (kind == ICE && radius > 14) add_twinkle(*this, sun);
}

// Aims past the field's centre, `passes` pixels to one side and square to the way there. With 0 it
// heads straight for the middle.
Vec2 Rock::way_in() const {
  Vec2 in = ::aim(pos, field);
  return ::aim(pos, field + Vec2{-in.y, in.x} * passes);
}

void Rock::step(double dt) {
  turn += _spin * dt;
  pos += velocity * dt;
  // Only the direction changes, not the speed. With a field radius of 800 this starts at 1040
  // pixels and is repeated on each step until the rock is back within that; from there it flies
  // straight on.
  if (distance(pos, field) > STRAYS * field_radius) velocity = way_in() * velocity.length();
}

void Rock::draw(Draw &d) { // it turns in jumps, like all that is painted
  if (out_of_view(*this, 1.5 * radius)) return;
  double side = _look.num("side");
  // The shader turns the pattern itself, and the next line takes the node's turn out of the
  // square, so the painted pixels stay upright on the screen.
  _look.set("angle", TAU * heading_of(turn) / HEADINGS);
  d.place({}, -world_turn()).shaded({-side / 2, -side / 2, side, side}, _look).place();
}

void Rock::take_damage(double amount, const std::string &, Vec2 at) {
  // Further hits on a rock that is already broken must not count, or it would crumble twice and
  // leave double loot.
  if (_left <= 0) return;
  _left -= amount;
  if (_left <= 0) return crumble();
  // A hit on the very middle gives no direction to push in, so it only does damage.
  if (distance(at, pos) > 1) {
    double before = velocity.length();
    // Small rocks are pushed harder: 10 points move one of radius 40 by 10 px/s and one of radius
    // 20 by 20. The push is kept between 2 and 40.
    velocity += ::aim(at, pos) * clamp(40 * amount / max(radius, 8), 2, 40);
    // A blow can't carry the rock beyond PUSHED, but one that already flew faster isn't slowed to
    // that: its earlier speed is then the limit.
    velocity = toward({}, velocity, max(before, PUSHED));
    _spin += rnd.real(-.3, .3) * 20 / max(radius, 8);
  }
  PFX::debris(*parent(), at, CHIPS[kind], 5, 110, 0);
  play({.snd = {{"impact", -14, {1.3, 1.6}}}, .near = HEARD}, at);
  if (kind == ICE)
    PFX::burst(*parent(), at,
      {.tex = "mote",
        .amount = 6,
        .lifetime = .8,
        .spread = 180,
        .speed = {10, 40},
        .colors = {{}, "#bfefff", {"#6ab8e8", .5}},
        .z = 9});
}

void Rock::crumble() {
  // Chips, loot and pieces are put into the space round the rock, as the rock itself is freed at
  // the end.
  Node &space = *parent();
  Color c = CHIPS[kind];
  bool splits = radius > SPLITS;
  PFX::debris(space, pos, c, clamp(int(radius / 2), 8, 24), 60 + 2 * radius, 0, radius > 30);
  play({.snd = {{kind == ICE ? "ice_crack" : "stone_break", splits ? -6. : -10., splits ? .9 : 1.2}},
         .kick = splits ? clamp(radius / 400, .06, .14) : 0,
         .near = HEARD},
    pos);
  play({.burst = {{.tex = "smoke",
          .amount = clamp(int(radius / 6), 3, 9),
          .lifetime = 2,
          .radius = radius / 2,
          .spread = 180,
          .speed = {8, 24},
          .grow = {.8, 2.2},
          .colors = {fade(c, .4), fade(darken(c, .3), .3), fade(darken(c, .5), .15)},
          .z = 1}},
         .boom = {radius, kind == ICE ? Color("#bfefff") : "#b0a090"}},
    pos);

  // Ore comes from each rock that breaks, of any kind and size: one of radius 55, shot down to its
  // last pieces, leaves 1 + 2 + 4 = 7.
  if (GameState::wants_ore()) drop_loot(space, pos, "ore");
  if (splits) {
    for (int i = 0; i < 2; i++)
      space.add<Rock>([&](Rock &r) {
        // The pieces inherit kind, marks and field, so they turn back at the same border. Their
        // look, spin and hit points are made anew in their own enter().
        r.kind = kind, r.target = target;
        r.field = field, r.field_radius = field_radius, r.passes = passes;
        r.radius = PIECE * radius;
        r.pos = pos + Vec2{rnd.real(-10, 10), rnd.real(-10, 10)};
        r.velocity = velocity + polar(rnd.real(0, TAU), rnd.real(40, 110));
      });
  } else if (kind == ICE) {
    // Fuel and scrap come only from rocks too small to split, so a large one has to be broken all
    // the way down for them.
    if (rnd.chance(.45)) drop_loot(space, pos, "fuel");
  } else if (rnd.chance(kind == PLATE ? .85 : .5)) {
    drop_loot(space, pos, "scrap");
  }
  // Must stay last: everything above still reads this rock's place, speed and field.
  free();
}

void add_field(Sector &s, const Field &f) {
  s.fields.push_back({f.centre, f.radius, f.kind == Rock::ICE});
  for (int i = 0; i < f.count; i++)
    s.add<Rock>([&](Rock &r) {
      r.kind = f.kind, r.target = f.targets;
      r.field = f.centre, r.field_radius = f.radius;
      r.radius = rnd.real(f.least, f.most);
      // The square root spreads the rocks evenly over the area: a roll of .25 lands at half the
      // radius, and the inner half gets a quarter of them. A plain roll would crowd the middle.
      r.pos = f.centre + polar(rnd.real(0, TAU), std::sqrt(rnd.real()) * f.radius);
      r.velocity = polar(rnd.real(0, TAU), rnd.real(f.slowest, f.fastest));
    });
}

static const Rows<SpaceBuild> here{{"rocks", SpaceStage::DRIFT, [](Sector &s) {
                                      for (auto &[_, f] : s.system["asteroid_fields"].items()) {
                                        std::string kind = f("kind", "");
                                        // Size and speed of the rocks aren't read from the data,
                                        // so the defaults of Field hold; any other or missing kind
                                        // means stone.
                                        add_field(s,
                                          {f("center", Vec2()), f("radius", 800.), f("count", 10),
                                            kind == "fuel"       ? Rock::ICE
                                              : kind == "debris" ? Rock::PLATE
                                                                 : Rock::STONE,
                                            f("marks", "") == "target"});
                                      }
                                    }}};

static Image sheet() {
  return contact::drawing({640, 300}, 2, [&](Draw &d) {
    d.rect({0, 0, 640, 300}, "#10141f");
    for (Rock::Kind kind : {Rock::STONE, Rock::ICE, Rock::PLATE})
      for (int i = 0; i < 8; i++) {
        // These rocks never enter a space, so look_of() gets what it needs from the fields set
        // here and the fixed SUN.
        Rock r;
        r.kind = kind, r.target = i % 3 == 2;
        r.radius = i < 5 ? 34 : 14;
        Material m = look_of(r, SUN).set("angle", i);
        double side = m.num("side");
        // Columns are 80 pixels apart, exactly the side of a rock of radius 34, so larger samples
        // would overlap. The rows follow the order of the enum.
        d.shaded({Vec2{42 + 80 * i, 50 + 96 * kind} - Vec2{side, side} / 2, Vec2{side, side}}, m);
      }
  });
}
static const Rows<Contact> sheets{{"rocks", sheet}};
const Rows<DataKey> keys{
  {"systems.asteroid_fields", "<field>..."},
  {"field.center", "x,y!"},
  {"field.radius", "pixels!"},
  {"field.count", "count>=1!"},
  {"field.kind", "fuel/debris: of ice with fuel in it, or of plates; of stone otherwise"},
  {"field.marks", "target/: somebody has practised on them"},
};
