// How the ship comes and goes: down to a world and up from it, out of the system and in. And where it may.
#include "game/fx/contact.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/shake.hpp"
#include "game/services/words.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/sky/star.hpp"

// Two reaches: a foe within 1050 keeps the drive from starting, and one within 1500 ends a split
// if the ship flies toward him. Between the two a split away from him is possible.
constexpr double SENSOR = 1500, LOCKED_ON = .7 * SENSOR;
constexpr double WELL = 700, STATION_WELL = 450, FIELD = 150, AHEAD = .15;
constexpr double SUN_WELL = 3; // radii
constexpr int OVER_ALL = 5;    // while it moves between the worlds
constexpr Color RIFT = "#7fffd4", PALE = "#bffff0", FLASH = "#d8fff4";

// Measured from the centre: a planet with a radius of 300 holds the ship up to 1000, a station of
// that size up to 750.
static double well(const Location &l) { return l.radius + (l.kind() == "station" ? STATION_WELL : WELL); }

// An arena counts as a jump point all over; elsewhere the ship must be beyond the inner of the two
// circles that edge_dots() paints.
bool Sector::at_jump_point() const {
  return ship && (system["arena"].size() || ship.get()->pos.length() > radius * JUMP_EDGE);
}
// 0 means there is no way left to go, and also that there is no ship; ask at_jump_point() to tell
// the two apart.
double Sector::to_jump_point() const {
  return !ship || at_jump_point() ? 0 : radius * JUMP_EDGE - ship.get()->pos.length();
}

// The split drive.

std::string Sector::split_blocked() const {
  // Gives the first reason found, or an empty string if the drive may start. There must be a ship.
  Vec2 at = ship.get()->pos;
  for (Location *l : places)
    if (distance(l->pos, at) < well(*l))
      return format("Too deep in %s's gravity well to split. Fly clear first.", {amid(l->info("name", "the planet"))});
  for (Star *s : stars)
    if (distance(s->pos, at) < SUN_WELL * s->radius) return "Too close to the sun to split.";
  if (hostile(LOCKED_ON)) return "Hostiles too close: the split drive won't spool with weapons locked on.";
  return "";
}

void Sector::split_checks() {
  PlayerShip &p = *ship.get();
  // Looks .15 s ahead, since a fast ship would otherwise be deep inside before it is noticed: at
  // 4000 a second that is 600 pixels.
  Vec2 soon = p.pos + p.velocity * AHEAD;
  // Being within reach is not enough; the ship must also be heading for the centre. On the way out
  // of a well the split therefore holds.
  auto enters = [&](Vec2 at, double reach) { return distance(soon, at) < reach && dot(p.velocity, at - p.pos) > 0; };
  // Every find returns at once, so one drop gives one message, and the order of the checks decides
  // which.
  for (Location *l : places)
    if (enters(l->pos, well(*l))) return p.drop_split(format("Dropping out of split: %s ahead.", {amid(l->name())}));
  for (Star *s : stars)
    if (enters(s->pos, SUN_WELL * s->radius)) return p.drop_split("Solar gravity pulled you out of split.");
  for (const Rubble &f : fields)
    if (enters(f.at, f.reach + FIELD)) return p.drop_split("Asteroid field ahead. Dropped out of split.");
  if (SpaceBody *b = hostile(SENSOR); b && dot(p.velocity, b->pos - p.pos) > 0) { // whoever flees gets away
    std::string who = b->known_as();
    // A name that starts with a small letter is a kind of ship and gets an article; one with a
    // capital is left as it is.
    if (capitalize(who) != who) who = capitalize(with_article(who)); // only a kind of ship: great ones have names
    return p.drop_split(format("Contact! %s on sensors pulled you out of split.", {who}));
  }
  if (p.pos.length() > radius && dot(p.velocity, p.pos) > 0) p.drop_split("Edge of the system."); // not on the way back
}

// Down and up.

void Sector::entry_heat(Vec2 way, double heat) {
  PlayerShip &p = *ship.get();
  // Sparks start ahead of the nose and fly back, and place and radius shrink with the ship. Heat 1
  // gives 10 of them, heat .2 gives 5.
  PFX::burst(*this, p.pos + way * 8 * p.scale.x,
    {.tex = "ember",
      .amount = 4 + int(std::lround(6 * heat)),
      .lifetime = .4,
      .radius = 6 * p.scale.x,
      .dir = -way,
      .spread = 25,
      .speed = {60, 140},
      .colors = {{}, "#ffe0a0", "#ff8c3a", {"#a83a10", .4}},
      .add = true,
      .z = OVER_ALL + 1});
}

void Sector::descend(Location &to, std::function<void()> then) {
  PlayerShip *p = ship.get();
  // The callback runs in this case too, at once, so callers can hang the change of scene on it
  // alone.
  if (!p || !to.world()) return then();
  p->drop_split();
  // Nothing in here sets scripted back; whatever runs in the callback finds it still set.
  scripted = true;
  p->velocity = {};
  p->z = OVER_ALL;
  // The goal lies on the near side of the disc, 55% of the radius from its centre: 110 pixels for
  // a radius of 200.
  Vec2 way = aim(p->pos, to.pos), from = p->pos, goal = to.pos - way * to.radius * .55;
  double turn = p->turn, by = turn_between(turn, angle(way));
  anim(*this)
    .to(.25, [=](double k) { p->turn = turn + by * k; })
    .with(.95,
      [=, this, puffs = 0](double k) mutable {
        // k is a share of .95 s and t the seconds. The flight waits .1 s for the turn to get
        // going, then speeds up over .85 s.
        double t = .95 * k, in = QUAD_IN(clamp((t - .1) / .85, 0, 1));
        p->pos = mix(from, goal, in);
        p->scale = Vec2{1, 1} * mix(1, .2, in);
        // Seven puffs, due from .2 to .8 s, cooling from 1 to about .14. A loop rather than a
        // test, so a long frame catches up on those it missed.
        for (; puffs < 7 && t >= .2 + .1 * puffs; puffs++) entry_heat(way, 1 - puffs / 7.);
      })
    .then(std::move(then));
}

void Sector::ascend(Location &from) {
  PlayerShip *p = ship.get();
  // The ship already stands where the climb ends; the start is reckoned back from there toward the
  // world.
  Vec2 end = p->pos, way = aim(from.pos, end), start = from.pos + way * from.radius * .6;
  scripted = true;
  p->z = OVER_ALL;
  p->turn = angle(way);
  auto rise = [=, this, puffs = 0](double t) mutable {
    double k = QUAD_OUT(t);
    p->pos = mix(start, end, k);
    p->scale = Vec2{1, 1} * mix(.25, 1, k);
    for (; puffs < 3 && t >= .2 * puffs; puffs++) entry_heat(way, .6 - .2 * puffs);
  };
  // Puts the ship at the start before anything is drawn, or it would show at the end for a moment.
  // It also sets off the first puff, and the copy handed to the animation below has that one
  // counted.
  rise(0);
  _rising = anim(*this);
  // Control and the usual depth come back only when the climb is over.
  _rising.to(.9, rise).then([=, this] {
    scripted = false;
    p->z = 0;
  });
}

// Out and in.

void Sector::slit(Vec2 at, Vec2 ahead, double from) {
  // A slit that starts later lives shorter, so it ends at 1 in any case: from .5 it runs half a
  // second.
  Node &n = fx(*this, round(at), {.life = 1 - from, .z = OVER_ALL + 1, .add = true},
    [=](Pen &p, double t) { draw_slit(*p.d, from + t); });
  n.turn = angle(ahead);
}

void Sector::depart(std::function<void()> then) {
  PlayerShip *p = ship.get();
  if (!p) return then();
  p->drop_split();
  scripted = true;
  p->velocity = {};
  p->z = OVER_ALL;
  Vec2 ahead = polar(p->turn), from = p->pos;
  // The negative radial speed draws the ring of motes inward, onto the ship.
  PFX::burst(*this, from,
    {.tex = "mote",
      .amount = 30,
      .lifetime = .35,
      .radius = 70,
      .ring = true,
      .speed = 0,
      .radial = {-200, -140},
      .colors = {fade(RIFT, 0), PALE, {}},
      .add = true,
      .z = OVER_ALL + 1});
  // 320 ahead is also where the ship's flight ends. The wait of .2 s and the flight of .25 s bring
  // it there at .45, just when draw_slit() has it fully open.
  slit(from + ahead * 320, ahead);
  anim(*this)
    .wait(.2)
    .then([=, this] {
      screen_grade.call(&ScreenGrade::flash_screen, FLASH, 1.);
      explosion(from, 60, RIFT);
      _streaks = 1;
    })
    .to(.25,
      [=](double k) { // drawn into it, longer and thinner
        // Almost still at first, then all at once: half way through the time it has gone 3% of the
        // distance, about 10 pixels. The case of 0 is set apart because the power would not give 0
        // there.
        k = k > 0 ? std::pow(2, 10 * (k - 1)) : 0;
        p->pos = from + ahead * 320 * k;
        p->scale = {mix(1, 5, k), mix(1, .3, k)};
      })
    .then(std::move(then));
}

void Sector::jump_in() {
  PlayerShip &p = *ship.get();
  Vec2 ahead = polar(p.turn);
  explosion(p.pos, 120, RIFT);
  PFX::burst(*this, p.pos,
    {.tex = "spark_long",
      .amount = 60,
      .lifetime = .6,
      .radius = 10,
      .dir = {1, 0},
      .spread = 180,
      .speed = {300, 900},
      .damping = {600, 1200},
      .scale = {1, 2},
      .align = true,
      .colors = {{}, PALE, RIFT, {"#3a8a9a", .5}},
      .add = true,
      .z = 10});
  screen_grade.call(&ScreenGrade::flash_screen, FLASH, .9);
  _streaks = 1;
  // Starts at .5, already wide open, and so is seen only closing behind the ship.
  slit(p.pos - ahead * 60, ahead, .5);
}

void draw_slit(Draw &d, double k, Vec2 at, double turn, double size) {
  constexpr struct {
    double wide;
    Color color;
    double alpha, ragged;
  } LAYERS[] = {{1.9, "#1a8a7a", .12, .7}, {1.4, "#3fd8c0", .25, .7}, {1, PALE, .6, .7}, {.45, {}, .9, .3}};
  // Opens until .45, stays until .6 and is shut at .85. The constants added keep a thin line of 6
  // by 1 when it is shut, and the light of that line fades from .85 to 1.
  double open = smoothstep(0, .45, k) * (1 - smoothstep(.6, .85, k)), tall = 150 * open + 6, wide = 16 * open + 1;
  double left = 1 - smoothstep(.85, 1, k);
  if (left <= 0) return;
  d.place(at, turn, {size, size});
  for (int l = 0; l < 4; l++) {
    std::vector<Vec2> rim;
    for (int i = 0; i < 28; i++) {
      // The rim takes a new shape twelve times in a life, not in every frame, so it crackles in
      // steps.
      double jag = 1 + (PIX::noise(i, l + int(12 * k), 77) - .5) * LAYERS[l].ragged;
      rim.push_back(
        round(polar(TAU * i / 28) * Vec2{wide * LAYERS[l].wide * jag, tall * (.75 + .13 * LAYERS[l].wide)}));
    }
    d.poly(rim, fade(LAYERS[l].color, LAYERS[l].alpha * left));
  }
  // Seeded from the age, so the sparks hold still for a thirtieth of a life and the same age gives
  // the same picture.
  Rng dice(uint64_t(30 * k));
  for (int i = 0; i < 26; i++) {
    // Follows the curve of an ellipse, so the sparks sit just outside the rim: far out at the
    // middle, close in at the tips.
    double y = tall * dice.real(-1, 1),
           x = wide * std::sqrt(max(0, 1 - (y / tall) * (y / tall))) + open * dice.real(2, 14);
    d.rect({round({i % 2 ? -x : x, y}), Vec2{2, 2}}, fade(PALE, .7 * left));
  }
  if (open > .05) {
    d.rect({-1, -1.6 * tall, 2, 3.2 * tall}, fade(RIFT, .18 * open * left));
    d.rect({-6 * wide, -1, 12 * wide, 2}, fade({}, .35 * open * left));
  }
  d.place();
}

// Where one may leave, and where the system ends: dots on two circles, seen from near.
static void edge_dots(Pen &p, double t) {
  constexpr double SHOWN = 1600, GAP = 22;
  Sector *s = sector();
  if (!s || !s->ship || s->system["arena"].size()) return;
  Vec2 at = s->ship.get()->pos;
  auto circle = [&](double r, Color c, bool marches) {
    // Lengths along the circle turned into angles: dots stay 22 pixels apart whatever the radius,
    // over 2080 pixels to either side.
    double near = abs(at.length() - r), step = GAP / r, half = SHOWN * 1.3 / r;
    // In the very centre the ship has no direction from which to start the arc.
    if (near > SHOWN || at.length() < 1) return;
    // Five steps of brightness: 1 on the circle, .6 at 800 pixels from it, .2 at 1600.
    double bright = (std::floor(4 * (1 - near / SHOWN)) + 1) / 5;
    // Dots are counted in whole steps from angle 0, so they keep their places in space as the ship
    // moves. One in six is lit, and the light goes through all six in two thirds of a second.
    int first = int(std::floor((angle(at) - half) / step)), lit = int(6 * mod(1.5 * t, 1));
    for (int j = first; j < first + int(2 * half / step); j++) {
      Vec2 dot = polar(j * step, r);
      double k = bright * (1 - distance(dot, at) / (1.3 * SHOWN)) * .7;
      if (k <= 0) continue;
      bool now = marches && mod(j, 6) == lit;
      double size = now ? 4 : 3;
      p.rect({round(dot) - Vec2{size, size} / 2, Vec2{size, size}}, fade(c, now ? min(1.8 * k, 1) : k));
    }
  };
  bool can = GameState::jump_rating() > 0;
  // The inner circle marches only when the ship is able to jump; the outer one, the end of the
  // system, stands still.
  circle(s->radius * JUMP_EDGE, can ? Color("#7fe8ff") : "#8a909c", can);
  circle(s->radius, "#ff6a5a", false);
}
static const Rows<SpaceBuild> here{{"edge", SpaceStage::PLACES, [](Sector &s) { fx(s, {}, {.z = -2}, edge_dots); }}};
