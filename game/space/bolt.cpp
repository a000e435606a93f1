/*
 * Fires, flies, draws and ends the shots of guns in space. fire_guns() turns a weapon's data into
 * one BoltSpec and calls shoot() for each shot of each mount. In enter() the bolt picks its look
 * and what it can hit, from the faction, style and velocity that shoot() has set. From there
 * step() steers and moves it until its time is up, and met() deals the damage. The painters make a
 * picture for a colour, frame and heading, and draw() shows the one that fits.
 */
#include "game/space/bolt.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/space/ships/player.hpp"

namespace {
constexpr double FLIGHT_CAP = 6, OFF_VIEW = 240; // of shots that fly on: seconds, pixels beyond the view
constexpr double STREAK = 260;                   // behind a rail's shot
constexpr size_t SMOKE = 16;
constexpr Color RIM{INK.r, INK.g, INK.b, .6}; // of what glows: it shows over bright clouds
constexpr double EARSHOT = 1100;
constexpr double FINE = 6,
                 WIDEST = 160; // pixels: from look to look; from the middle of a hull to its farthest tip

// A shot's own pixels: along its way and across it, from its middle.
template <class F> Canvas turned(int side, const int *k, F f) { // k: heading and count
  // `k` points at the heading here, not at the start of a painter's numbers: those are colour,
  // frame, heading and count, hence the k + 2 in the calls.
  double angle = TAU * k[0] / k[1];
  Vec2 way = polar(angle), port{way.y, -way.x};
  return Canvas(paint(side, side, [&](int x, int y) {
    Vec2 d = Vec2{x + .5, y + .5} - Vec2{side, side} / 2;
    return px(f(dot(d, way), dot(d, port), x, y));
  }));
}
Vec2 across(const int *k) { return polar(TAU * k[0] / k[1] - TAU / 4); }

// A streak from its tail to its head: how far along a place lies, and how far beside it.
struct Beamed {
  double u, off;
};
Beamed beamed(double along, double side, double tail, double length) {
  // Clamping u makes the ends round: beyond head or tail, `off` is measured from the end point
  // itself. With tail -14 and length 18, a place at -5 has u = .5.
  double u = clamp((along - tail) / length, 0, 1);
  return {u, std::hypot(along - tail - u * length, side)};
}

Canvas paint_bolt(const int *k) {
  Color c = unpack(k[0]), core = lighten(c, .6);
  Canvas bolt = turned(34, k + 2, [&](double a, double s, int x, int y) -> Color {
    auto [u, off] = beamed(a, s, -14, 18);
    // The streak widens from .6 at its tail to 2.5 at its head. The tests below go from the core
    // outward, and the first that holds wins.
    double r = .6 + 1.9 * u;
    if (off < .45 * r && u > .25) return core;
    if (off < r) return u > .4 ? c : darken(c, .3);
    if (off < r + 1) return RIM;
    return off < r + 2.6 && u > .15 && (x + y) % 2 == 0 ? fade(c, .35 * u) : Color{0, 0, 0, 0};
  });
  Vec2 way = polar(TAU * k[2] / k[3]), head = Vec2{17, 17} + way * 4, side = across(k + 2);
  return bolt.dot(head, {})
    .dot(head + way * 2, fade(core, .7))
    .dot(head + side * 2, fade(core, .7))
    .dot(head - side * 2, fade(core, .7));
}

Canvas paint_rail(const int *k) {
  Color c = unpack(k[0]);
  Canvas rail = turned(52, k + 2, [&](double a, double s, int x, int y) -> Color {
    auto [u, off] = beamed(a, s, -22, 26);
    if (off < .7 && u > .1) return u > .3 ? Color() : lighten(c, .5);
    if (off < 1.5 && u > .2) return fade(c, .6 + .4 * u);
    if (off < 2.3 && u > .12) return RIM;
    return off < 3.6 && u > .6 && (x + y) % 2 == 0 ? fade(c, .35) : Color{0, 0, 0, 0};
  });
  Vec2 way = polar(TAU * k[2] / k[3]), head = Vec2{26, 26} + way * 4, side = across(k + 2);
  for (int i : {-3, -2, 2, 3}) rail.dot(head - way + side * i, fade(lighten(c, .4), .8));
  return rail.dot(head, {});
}

Canvas paint_pellet(const int *k) {
  Color c = unpack(k[0]);
  Vec2 way = polar(TAU * k[2] / k[3]);
  Canvas p(16, 16, {8, 8});
  p.line(way * -6, {}, fade(darken(c, .2), .55)).line(way * -3, {}, c);
  p.disc(0, 0, 2.3, c).disc(0, 0, 1.2, lighten(c, .5)).set_px(0, 0, Color());
  return p.dot(way, lighten(c, .6)).outline(RIM);
}

Canvas paint_glob(const int *k) {
  constexpr double SQUASH[] = {1, 1.18, .88};
  const Ramp ramp = material_ramp(unpack(k[0]));
  // The frame is an index into SQUASH, so a look with this painter can have three frames at most.
  double squash = SQUASH[k[1]];
  Canvas glob = turned(20, k + 2, [&](double a, double s, int x, int y) -> Rgba {
    Vec2 q{a / squash, s * squash};
    double r = q.x > 0 ? 3.4 : 3.4 + .15 * q.x;
    if (std::hypot(q.x > 0 ? q.x : .6 * q.x, q.y) >= r) return {};
    // The light comes from the upper left of the picture, not of the shot, so it stays put however
    // the shot is turned.
    double lit = dot(Vec2{x + .5, y + .5} - Vec2{10, 10}, {-.6, -.8}) / 3.4;
    return ramp[size_t(clamp(3 + std::lround(1.8 * lit), 1, 5))];
  });
  Vec2 way = polar(TAU * k[2] / k[3]), side = across(k + 2);
  for (int i : {0, 1}) glob.dot(Vec2{10, 10} - way * (7 + 3 * i + k[1]) + side * (1 - 2 * i), fade(Color(ramp[2]), .8));
  return glob.outline(INK).outline(RIM).set_px(9, 9, Color()); // it flies before bright clouds
}

Canvas paint_thorn(const int *k) {
  const Ramp ramp = material_ramp(unpack(k[0]));
  double lit = dot(across(k + 2), {-.6, -.8});
  return turned(24, k + 2, [&](double a, double s, int, int) -> Rgba {
    // Both slopes meet at a = -3, where half the width is 2.8, and run down to .2 at either end, 7
    // pixels from the middle.
    double half = .2 + 2.6 * (a > -3 ? (7 - a) / 10 : (a + 7) / 4);
    if (abs(a) > 7 || abs(s) >= half) return {};
    return ramp[a > 4.5 ? 5 : a < -5 ? 1 : s * lit > 0 ? 4 : 2];
  }).outline(INK);
}

Canvas paint_dart(const int *k) {
  Color c = unpack(k[0]);
  Vec2 way = polar(TAU * k[2] / k[3]), mid{16, 16};
  return turned(32, k + 2,
    [&](double a, double s, int, int) -> Color {
      if (abs(a) > 6.5 || abs(s) > .5 + 3 * (6 - a) / 12) return {0, 0, 0, 0};
      return a > -2 ? c : darken(c, .3);
    })
    .outline(INK)
    .line(mid - way * 8, mid - way * 13, "#ffb347");
}

Canvas paint_seeker(const int *k) {
  const Ramp ramp = material_ramp(unpack(k[0]));
  Vec2 way = polar(TAU * k[2] / k[3]), side = across(k + 2);
  Canvas missile = turned(36, k + 2, [&](double a, double s, int, int) -> Rgba {
    double off = abs(s);
    bool body = a >= -9 && a <= 6 && off <= 3.5, nose = a > 6 && a <= 11 && off <= 3.5 * (11 - a) / 5,
         fin = a > -13 && a < -4 && off > 3 && off < 3.5 + (-4 - a) * .45;
    if (!body && !nose && !fin) return {};
    double lit = dot(side * (s / 3.5), {-.6, -.8});
    if (nose && !fin) return lit > -.2 ? to8(Color("#fff2a8")) : ramp[4];
    if (abs(a - 1) < .6) return ramp[1];
    // `fin` counts as 0 or 1 here and makes the fins one shade darker.
    return ramp[size_t(clamp(3 + std::lround(1.6 * lit) - fin, 1, 5))];
  });
  missile.outline(INK);
  double flare = 4 + 2 * k[1];
  Vec2 mid{18, 18};
  return missile.line(mid - way * 11, mid - way * (10 + flare), "#ff9a3a", 3)
    .line(mid - way * 10, mid - way * (10 + .6 * flare), "#fff2a8");
}

Canvas paint_ball(const int *k) { // it burns, or is a burning cold
  const Ramp ramp = material_ramp(unpack(k[0]));
  Color c = unpack(k[0]);
  const Vec2 mid{22, 22};
  return turned(44, k + 2, [&](double a, double s, int x, int y) -> Color {
    // u is 0 at the ball's middle, 9 pixels ahead of the picture's, and 1 at the flame's end 29
    // pixels behind that. The sway grows with u, and a third of a turn for each of the three
    // frames closes the loop.
    double r = std::hypot(a - 9, s), u = (9 - a) / 29, sway = s + 1.6 * u * std::sin(.5 * a + TAU * k[1] / 3);
    if (r < 6.5) {
      double lit = dot(Vec2{x + .5, y + .5} - mid - polar(TAU * k[2] / k[3]) * 9, {-.6, -.8}) / 6.5;
      return PIX::noise(x / 2, y / 2, 5 + k[1]) > .8 ? Color(ramp[2])
                                                     : Color(ramp[size_t(clamp(int(3.6 + 2 * lit), 2, 5))]);
    }
    if (r < 7.6) return fade(INK, .8);
    if (u < 0 || u > 1 || abs(sway) > 7 * (1 - u)) return {0, 0, 0, 0};
    return abs(sway) < 3 * (1 - u) ? fade(lighten(c, .6), .95 - .7 * u) : fade(c, .75 * (1 - u));
  });
}

Canvas paint_smoke(const int *level) {
  constexpr Color GREY[] = {{.55, .55, .62, .35}, {.72, .7, .72, .5}, {.9, .86, .8, .65}};
  // Level 0 is the oldest smoke, wide and faint with r = 3; level 2 is the freshest, with r = 1.
  int r = 3 - *level;
  Canvas c(2 * r + 3, 2 * r + 3, {r + 1, r + 1});
  return c.disc(0, 0, r + .3, GREY[*level]).set_px(-1, -1, lighten(GREY[*level], .3));
}

const Rows<BoltLook> looks{{"bolt", paint_bolt}, {"rail", paint_rail, 14}, {"pellet", paint_pellet, 5},
  {"glob", paint_glob, 8, 3, 10}, {"thorn", paint_thorn}, {"dart", paint_dart}, {"seeker", paint_seeker, 26, 2, 16},
  {"ball", paint_ball, 24, 3, 12}};

Texture picture(const BoltLook &look, Color c, int frame, int heading) {
  // The painters read only the first four numbers. The last tells the looks apart, as they share
  // one name.
  return sprite("space bolt", {pack(c), frame, heading, HEADINGS, int(hash(look.key))}, look.paint);
}
} // namespace

Bolt &shoot(Node &space, Vec2 from, Vec2 velocity, const BoltSpec &spec) {
  return space.add<Bolt>([&](Bolt &b) {
    // Only the BoltSpec part is overwritten. `from` then keeps the place of the muzzle, so that a
    // rail's streak can reach back to it.
    static_cast<BoltSpec &>(b) = spec;
    b.pos = b.from = from;
    b.velocity = velocity;
  });
}

Bolt::Bolt() {
  sweeps = true;
  shape = Shape::circle(2);
}

void Bolt::enter() {
  // Shots of our side meet foes, those of others meet ships, and both meet rocks. FRIEND is in
  // neither mask.
  mask = (on_our_side(faction) ? SpaceBody::FOE : SpaceBody::SHIP) | SpaceBody::ROCK;
  bool thrown = style == "ball"; // by no launcher: nothing smokes
  // A ball goes before heavy, and heavy before homing; only then does the style of the spec count.
  // An unknown one falls back to the bolt, as met() and draw() use _look without a check.
  _look = row<BoltLook>(thrown ? style : heavy ? "seeker" : homing > 0 ? "dart" : style);
  if (!_look) _look = row<BoltLook>("bolt");
  turn = angle(velocity);
  PFX::light(*this, heavy ? 28 : 14, color, heavy ? .35 : .25).z = -1;
  if (!heavy && homing <= 0) return;
  Emit trail{.tex = "px1",
    .amount = 8,
    .lifetime = .3,
    .points = {{-6, 0}},
    .dir = {-1, 0},
    .spread = 14,
    .speed = {30, 70},
    .colors = {lighten(color, .4), color, fade(color, .4)},
    .z = -1};
  if (heavy) trail.tex = "px2", trail.amount = 16, trail.lifetime = .5;
  if (heavy && !thrown) trail.colors = {{}, "#ffe080", "#ff8c1a", {"#a83a10", .6}};
  PFX::emitter(*this, {}, trail);
}

SpaceBody *Bolt::target() const {
  // Shots of our side seek the nearest foe that yields. The others know one target, the player's
  // ship, and have none while it is dead or out of reach.
  if (on_our_side(faction)) return nearest(foes, pos, seeks, [](SpaceBody &b) { return b.yields(); });
  PlayerShip *p = player_ship();
  return p && !p->dead && distance(p->pos, pos) < seeks ? p : nullptr;
}

bool Bolt::struck(const SpaceBody &b) const {
  return std::any_of(_struck.begin(), _struck.end(), [&](auto &r) { return r == &b; });
}

// It meets shapes by itself; what is drawn beyond them is looked for along the way. Foes pass each other's shots.
void Bolt::fly(Vec2 way) {
  if (!(mask & SpaceBody::FOE)) return void(pos += way);
  // A way of 13 pixels is cut into 3 steps, so that narrow parts of a picture are less easily
  // jumped over. Without movement n is 0 and the loop doesn't run, so nothing is divided by it.
  // met() may free the bolt halfway, which ends the loop too.
  int n = int(std::ceil(way.length() / FINE));
  for (int i = 0; i < n && !freed(); i++) {
    pos += way / n;
    if (SpaceBody *b = nearest(foes, pos, WIDEST, [&](SpaceBody &b) { return b.drawn_at(pos) && !struck(b); })) met(*b);
  }
}

void Bolt::step(double dt) {
  if (homing > 0)
    if (SpaceBody *to = target()) {
      // `homing` limits the turn in radians a second: 3.5 allows .07 in a step of .02. Velocity
      // and `turn` get the same angle, so the picture keeps pointing along the flight.
      double by = clamp(turn_between(turn, angle(to->pos - pos)), -homing * dt, homing * dt);
      velocity = velocity.turned(by);
      turn += by;
    }
  fly(velocity * dt);
  t += dt;
  if (heavy && style != "ball") {
    _smoke.push_back(pos);
    if (_smoke.size() > SMOKE) _smoke.erase(_smoke.begin());
  }
  Camera *c = camera();
  // A shot that flies on ignores its lifetime and ends after 6 seconds or 240 pixels outside the
  // view; without a camera only the time counts.
  if (flies_on ? t >= FLIGHT_CAP || (c && !c->seen().grow(OFF_VIEW).has(pos)) : t >= lifetime) free();
}

void Bolt::met(Body &b) {
  SpaceBody *hit = as<SpaceBody>(&b);
  if (!hit || hit->faction == faction || struck(*hit)) return;
  // Noted before the damage, so a piercing shot that meets the same body again on its way through
  // harms it once.
  _struck.push_back(hit);
  hit->take_damage(damage, faction, pos);
  if (faction == "player" && !foes.has(*hit)) Audio::play("impact", -4, .8);
  explosion(pos, _look->blast, color);
  Node &space = *parent();
  Vec2 back = -unit(velocity);
  if (style == "glob")
    PFX::burst(space, pos,
      {.tex = "px2",
        .amount = 7,
        .lifetime = .5,
        .life_random = .4,
        .dir = back,
        .spread = 70,
        .speed = {30, 110},
        .damping = {60, 120},
        .colors = {lighten(color, .4), color, fade(darken(color, .3), 0)},
        .z = 3});
  if (!hit->shows_hits) PFX::sparks(space, pos, color, back, 6, 140, 70);
  if (!pierce) free();
}

void Bolt::draw(Draw &d) {
  // Undoes the bolt's own turn: the pictures are painted for their heading already, and smoke and
  // streak are given as offsets that are not turned.
  d.place({}, -turn);
  for (size_t i = 1; i < _smoke.size(); i++) {
    Texture puff = sprite("smoke puff", {int(3 * i / _smoke.size())}, paint_smoke);
    d.pic(puff, round(_smoke[i] - pos) - floor(puff.size() / 2));
  }
  Vec2 back = from - pos;
  // The streak reaches back 260 pixels at most and never behind the muzzle, so it grows as the
  // shot leaves.
  if (double span = min(back.length(), STREAK); std::string_view(_look->key) == "rail" && span > 4) {
    Vec2 way = unit(back);
    for (int i = 0; i < 8; i++)
      d.line(way * (span * i / 8), way * (span * (i + 1) / 8), fade(color, .5 * (1 - i / 8.) * (1 - i / 8.)));
    for (int i = 0; i < 6; i++)
      d.rect({round(way * (span * PIX::noise(i, int(t * 20), 77))), Vec2{1, 1}}, fade(lighten(color, .5), .35));
  }
  int frame = _look->frames > 1 ? int(t * _look->rate) % _look->frames : 0;
  Texture shot = picture(*_look, color, frame, heading_of(turn));
  d.pic(shot, -floor(shot.size() / 2)).place();
}

double fire_guns(SpaceBody &ship, const Value &weapon, const Guns &guns) {
  double aim = guns.aim.value_or(ship.turn), speed = weapon("speed", 800.), spread = deg(weapon("spread", 0.));
  // The range is divided by the speed below, so zero or less must not get through. A range of 800
  // at 800 lasts one second.
  if (speed <= 0) speed = 800;
  int shots = weapon("shots", 1);
  Vec2 way = polar(aim), side{-way.y, way.x};
  BoltSpec spec{.damage = weapon("damage", 10.) * guns.damage,
    .lifetime = weapon("range", 800.) / speed,
    .color = weapon("color", Color()),
    .faction = ship.faction,
    .style = weapon("style",
      weapon("pierce", false) ? "rail"
        : shots > 2           ? "pellet"
                              : "bolt"),
    .pierce = weapon("pierce", false),
    .flies_on = ship.faction == "player",
    .homing = weapon("homing", false) ? 3.5 : 0};
  for (int m = 0; m < guns.mounts; m++) {
    // Mounts are spread evenly about the middle: two on a ship of size 1 sit at -5 and 5 pixels, a
    // single one at 0.
    Vec2 muzzle = way * 18 * guns.size + side * ((m - (guns.mounts - 1) / 2.) * 10 * guns.size);
    PFX::burst(ship, muzzle.turned(-ship.turn),
      {.tex = "spark",
        .amount = 4,
        .lifetime = .12,
        .local = true,
        .dir = way.turned(-ship.turn),
        .spread = 30,
        .speed = {80, 180},
        .damping = {500, 800},
        .align = true,
        .colors = {{}, lighten(spec.color, .4), spec.color},
        .add = true,
        .z = 2});
    for (int s = 0; s < shots; s++) {
      double to = aim;
      // Three shots over 30 degrees leave at -15, 0 and 15, each with a jitter of up to .03
      // radians. A single shot skips this, which also keeps shots - 1 from being a divisor of
      // zero.
      if (shots > 1) to += mix(-spread / 2, spread / 2, s / (shots - 1.)) + rnd.real(-.03, .03);
      shoot(*ship.parent(), ship.pos + muzzle, polar(to, speed) + ship.velocity * .6, spec);
    }
  }
  if (ship.faction == "player") {
    Audio::play("blaster", -2, .75);
  } else if (PlayerShip *p = player_ship()) {
    double far = distance(p->pos, ship.pos);
    if (far < EARSHOT) Audio::play("enemy_blaster", -10 - far / 80, .55 / max(guns.size, .8));
  }
  return weapon("cooldown", .3) * guns.cooldown;
}

// In the colours of the raiders' guns, over all that a sky can be.
static Image sheet() {
  constexpr Color SKIES[] = {"#05060c", "#2e7a64", "#8a6a4a", "#a8b4cc"}, GUNS[] = {"#ff7a4a", "#7fe0c8", "#e8f0ff"};
  return contact::drawing({420, 270}, 2, [&](Draw &d) {
    for (int sky = 0; sky < 4; sky++) {
      d.rect({105 * sky, 0, 105, 270}, SKIES[sky]);
      double y = 16;
      for (const BoltLook &b : looks) {
        for (int i = 0; i < 3; i++) {
          Texture t = picture(b, GUNS[i], i % b.frames, (3 + 5 * i) % HEADINGS);
          d.pic(t, Vec2{20 + 105 * sky + 32 * i, y} - floor(t.size() / 2));
        }
        // Eight looks end at y = 247 of 270. A ninth would be centred at 280, below the edge, so
        // the sheet has to grow with the table.
        y += 33;
      }
    }
  });
}
static const Rows<Contact> sheets{{"bolts", sheet}};
const Rows<DataKey> keys{
  {"cannon.damage", "points!"},
  {"cannon.speed", "pixels!: a second"},
  {"cannon.range", "pixels!"},
  {"cannon.cooldown", "seconds!: from shot to shot"},
  {"cannon.color", "#!"},
  {"cannon.style", "glob/rail/thorn: what its shots look like"},
  {"cannon.shots", "count>=1: at once"},
  {"cannon.spread", "degrees: between them"},
  {"cannon.homing", "yes"},
  {"cannon.pierce", "yes: it flies on"},
  {"cannon.charge", "seconds: to hold"},
  {"cannon.charged_damage", "points: then"},
};
