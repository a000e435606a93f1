// The Twin Lamps: a stone eye, and two lamps that circle it and look for the ship. Only while both are dark is the eye
// open, and one relights the other.
#include "game/fx/effects.hpp"
#include "game/space/bosses/boss.hpp"

namespace {
// CONE is half the angle: a lamp sees .32 radians to either side of its aim. draw_cone() paints
// SEARCH as six bands of 120, so the two have to change together.
constexpr double ORBIT = 210, SEARCH = 720, CONE = .32, RELIGHT = 7, OPEN = 6; // pixels, radians, seconds
constexpr double TETHER = 16, EYE = 36, BOLT = 620;
constexpr Color PALE = "#ffe8a0", RELIT = "#fff0b0", EDGE_INK = "#0a0810";

constexpr struct {
  const char *name;
  Color metal, glow, core, tint, bolt;
  double pitch;
} LAMPS[] = {{"Sól", "#a8783a", "#fff0a0", "#ffb040", "#fff0b0", "#fff0b0", 1.3},
  {"Máni", "#8a94a8", "#cfe4ff", "#7fb0ff", "#cfe4ff", "#c8e0ff", 1}};

const SpaceSheet SHEET{.key = "twin_lamps", .color = PALE, .parts = {26, 26}, .part_hull = "lamp_hull", .part_hp = 110};

// k has the order in which look() passes it, with the heading and the count added at the end.
// Heading 4 of 16 turns the picture by TAU / 4.
Canvas paint_lamp(const int *k) { // index, lit, frame, heading, count
  double angle = TAU * k[3] / k[4];
  const auto &l = LAMPS[k[0]];
  const Ramp m = material_ramp(l.metal);
  Canvas c(40, 48);
  c.oval({20, 24}, {13, 15}, [&](double dx, double dy, int, int) {
    double e = std::hypot(dx, dy);
    return k[1] ? mix(l.core, l.glow, clamp(1.6 * (1 - e) + .1 * k[2], 0, 1))
                : mix(Color("#4a4a58"), Color("#2a2a34"), e);
  });
  for (int x : {7, 14, 26, 33}) c.line({x, 8}, {x, 40}, m[2]);
  c.rect(10, 2, 20, 6, m[3]).rect(10, 2, 20, 1, m[5]).rect(13, 0, 14, 3, m[2]);
  c.rect(10, 40, 20, 6, m[3]).rect(10, 45, 20, 1, m[1]).rect(4, 22, 32, 4, m[1]);
  for (int i = 0; i < 5; i++) c.rect(8 + 6 * i, 23, 2, 2, k[1] ? to8(l.glow) : m[4]);
  return turned(c, angle).outline("#1a1410");
}

// The ball of the eye, or the lid over it: the light of the lamps leaks through its seam.
void paint_ball(Canvas &c, bool open, int frame) {
  constexpr Color SEAM[] = {"#a86a2a", "#e8a83a", "#ffd870", "#e8a83a"};
  const Ramp lid = material_ramp("#3a3646");
  if (open) {
    c.oval({50, 50}, {17, 11}, [](double dx, double dy, int, int) {
      Color white = mix(Color("#f4f0e8"), Color("#b8ac98"), smoothstep(.55, 1, std::hypot(dx, dy)));
      return mix(white, Color("#8a8070"), clamp(-.8 * dy - .2, 0, .7));
    });
    c.disc(50, 50, 7.6, [](double, double, int x, int y) {
      Vec2 v{x - 50, y - 50};
      double r = v.length(), streak = .7 * r / 7.6 + .25 * (.5 + .5 * std::sin(11 * angle(v) + .6 * r));
      return r > 6.6 ? Color("#5a3010") : r < 3.2 ? Color("#0e0806") : mix(Color("#f0b848"), Color("#b8661a"), streak);
    });
    c.rect(47, 47, 2, 1, "#ffffff").set_px(47, 48, Color()).set_px(53, 52, Color("#fff0c0"));
    for (int x = 33; x < 68; x++) {
      int y = 50 - int(std::lround(11 * std::sqrt(max(0, 1 - (x - 50) * (x - 50) / 289.))));
      c.set_px(x, y, Color("#2a2634")).set_px(x, y + 1, Color("#3a3646"));
    }
    return;
  }
  c.oval({50, 50}, {17, 11}, [&](double ex, double ey, int x, int y) {
    double e = std::hypot(ex, ey), l = .45 + .35 * (1 - e * e) - .3 * ey - .1 * ex - .25 * (e > .85);
    if (abs(ey + .38 - .25 * ex * ex) < .07 && abs(ex) < .75) l -= .3;
    return pick(lid, l, x, y);
  });
  for (int x = -15; x <= 15; x++) {
    int y = 50 + int(std::lround(2 * (1 - x * x / 225.)));
    c.set_px(50 + x, y, SEAM[frame]);
    if (abs(x) < 9) c.set_px(50 + x, y + 1, darken(SEAM[frame], .4));
  }
}

Canvas paint_eye(const int *k) { // open, frame
  bool open = k[0];
  int frame = k[1];
  const Ramp stone = material_ramp("#565064"), brass = material_ramp("#b8883a"), ring = material_ramp("#4a4658");
  const Color rune = open ? PALE : Color("#a88a4a");
  Canvas c(100, 100);
  c.image = paint(100, 100, [&](int x, int y) -> Rgba {
    Vec2 v{x + .5 - 50, y + .5 - 50};
    double d = v.length(), a = angle(v);
    if (d > 27) { // a star of eight points
      // Rounding the angle finds the nearest point. Even ones are tall and reach 47, odd ones 38.
      // A point narrows toward its tip: a tall one is .3 radians to either side at d = 27, .15 at
      // d = 37 and nothing at 47.
      int point = int(std::lround(a / (TAU / 8)));
      bool tall = point % 2 == 0;
      double tip = tall ? 47 : 38, off = turn_between(point * TAU / 8, a);
      if (d > tip || abs(off) > (tall ? .3 : .2) * (tip - d) / (tip - 27))
        return d < 31 ? pick(brass, .5, x, y) : Rgba{};
      Vec2 facing = polar(point * TAU / 8 + (off < 0 ? -PI / 2 : PI / 2));
      double lit = .5 + .3 * dot(facing, {-.6, -.8}) - (d - 27) / 60 + .25 * (abs(off) < .015);
      return d < 31 || (tall && d > 33 && abs(off) < .03) ? pick(brass, lit + .15, x, y) : pick(stone, lit, x, y);
    }
    if (d < 18) return to8(Color("#14121a"));
    // Half a slot is added so that a stone, not a joint, is centred on angle 0: there slots is .5.
    // mod() brings negative angles into the ring.
    double slots = mod((a + TAU / 24) / TAU, 1) * 12, u = slots - std::floor(slots); // a ring of twelve stones
    if (u < .04 || u > .96) return ring[0];
    Vec2 outward = unit(v);
    double lit = .55 - (v.x + v.y) / 140 + ((7 * int(slots)) % 5 - 2) * .03 - .12 * std::pow(2 * abs(u - .5), 6);
    if (d > 25) lit += .3 * dot(outward, {-.6, -.8});
    if (d < 20) lit += .3 * dot(outward, {.6, .8});
    return pick(ring, lit, x, y);
  });
  constexpr Vec2 RUNES[][5] = {{{0, -1}, {0, 0}, {0, 1}, {1, -1}, {0, 0}}, {{-1, -1}, {0, 0}, {1, 1}, {-1, 1}, {0, 0}},
    {{0, -1}, {0, 0}, {0, 1}, {-1, 0}, {1, 1}}};
  // While the eye is shut every fourth rune is dim, and the dim ones step back by one with each
  // frame: 0, 4, 8, then 3, 7, 11.
  for (int i = 0; i < 12; i++)
    for (Vec2 p : RUNES[i % 3])
      c.dot(Vec2{49.5, 49.5} + polar(i * TAU / 12 + .1 * frame, 22.5) + p,
        !open && (i + frame) % 4 == 0 ? darken(rune, .3) : rune);
  for (int i = 0; i < 4; i++) {
    Vec2 at = Vec2{50, 50} + polar(i * TAU / 4, 44);
    Color glint = open ? PALE : (i + frame) % 4 ? Color("#a88a4a") : Color("#e8c070");
    c.dot(at + Vec2{1, 0}, darken(glint, .3)).dot(at + Vec2{0, 1}, darken(glint, .3)).dot(at, glint);
  }
  paint_ball(c, open, frame);
  return c.outline(EDGE_INK);
}

// fight() moves the lamps, then lets them burn, look and shoot. broke() starts left_open when the
// second lamp goes, fight() runs it down, and shut() ends it by restoring both. While one lamp
// still stands, regrow() brings back the other instead.
struct TwinLamps : SpaceBoss {
  double bolt[2] = {1.5, 2.4}, flare = 9, burns = 0;
  double orbit = 0, wide = ORBIT, left_open = 0;
  int sense = 1;
  bool sees[2] = {false, false};
  Slot eye;

  double factor(const BossPart *p) override { return p ? 1 : standing() ? 0 : 1.3; }
  // The lamps lie half a turn apart and aim straight away from the eye. aim has to be set first,
  // as pos is made from it.
  void place(BossPart &p) override {
    p.aim = orbit + p.index * PI;
    p.pos = pos + polar(p.aim, wide);
  }
  // This counts on p no longer being in standing(): the countdown starts only if the second loss
  // gives 0.
  void broke(BossPart &p) override {
    if (!standing()) {
      left_open = OPEN;
      return say("Both lamps are dark. The keeper's eye is open: hit it before they light again.");
    }
    say(format(p.index ? "%s is dark. %s will relight him unless you put her out too."
                       : "%s is dark. %s will relight her unless you put him out too.",
      {LAMPS[p.index].name, LAMPS[1 - p.index].name}));
  }
  // A broken lamp's end is the eye itself, so with one lamp left the line runs from that lamp to
  // the middle. With both broken its length would be 0, and burn() divides by the square of it, so
  // burn() may run only while a lamp stands.
  Vec2 end(int i) const { return parts[size_t(i)]->broken ? Vec2{} : parts[size_t(i)]->pos - pos; } // of the tether

  void fight() override {
    keep(560, 70, 300, 50, 50);
    wide = toward(wide, hurt ? 1.25 * ORBIT : ORBIT, 30 * dt);
    orbit += (hurt ? .62 : .42) * sense * dt;
    // Scaled by dt, the chance comes to one turnabout in about eight seconds at any usual frame
    // rate.
    if (hurt && rnd.chance(dt / 8)) {
      sense = -sense;
      play({.snd = {{"charge_up", -10, .6}}}, pos);
    }
    // Broken lamps are moved too, so a relit one appears opposite the other. This has to come
    // before burning and looking, which use the new positions.
    for (BossPart *p : parts) place(*p);

    int lit = standing();
    // While no lamp is lit, burns is kept .6 ahead of clock: relit at 20, the line cannot burn
    // before 20.6. void() gives both branches the same type.
    lit ? burn() : void(burns = clock + .6); // lit again, it is seen before it burns
    for (BossPart *p : parts) {
      bool &seen = sees[p->index];
      seen =
        !p->broken && distance(p->pos, foe->pos) < SEARCH && abs(turn_between(p->aim, angle(foe->pos - p->pos))) < CONE;
      // seen comes first, so that due() is not asked for a lamp that does not see the ship.
      if (seen && due(bolt[p->index], hurt ? 1.6 : 2.2)) volley(*p);
    }
    if (lit == 1 && regrow(RELIGHT, 40, RELIT, {"powerup", -6, 1.2})) say_next("The dark lamp is lit again.");
    // Outside the open phase left_open is 0 or less, so broke() must have set it before this runs,
    // or the eye would shut at once.
    if (!lit && (left_open -= dt) <= 0) shut();
    if (part < .6 && lit && due(flare, hurt ? 9 : 12)) {
      ring_of(10, angle(way), EYE, 200, {.damage = 7, .lifetime = 3.4, .color = PALE});
      play({.snd = {{"charge_shot", -6, .7}}}, pos);
    }
  }
  void burn() { // who crosses the line between them
    // All points are relative to the eye. The ship is projected on the line, no further than its
    // ends. With lamp 0 at (210, 0), lamp 1 broken and the ship at (100, 12), near is (100, 0) and
    // off is 12 long, within TETHER, so it burns.
    Vec2 a = end(0), along = end(1) - a;
    Vec2 near = a + along * clamp(dot(way - a, along) / dot(along, along), 0, 1), off = way - near;
    // due() stands last, so it is not asked for a ship that is off the line or closer than 34 to
    // the eye.
    if (off.length() > TETHER || far < 34 || !due(burns, .8)) return;
    harm(10, foe->pos);
    foe->velocity += ::aim({}, off, unit(way)) * 260;
    play({.snd = {{"ignite", -2, 1.4}}}, foe->pos);
  }
  void volley(BossPart &lamp) {
    double to = angle(lead(lamp.pos, *foe, BOLT) - lamp.pos);
    play({.snd = {{"blaster", -6, LAMPS[lamp.index].pitch}}}, lamp.pos);
    // The direction is settled before the first shot: the three go at to - .05, to and to + .05,
    // after 0, .12 and .24 seconds, from where the lamp is by then. It may go dark in between,
    // hence the test inside.
    for (int i = 0; i < 3; i++)
      after(lamp, .12 * i, [&lamp, at = to + .05 * (i - 1)] {
        if (!lamp.broken)
          lamp.boss->shot(lamp.pos, at, BOLT, {.damage = 8, .lifetime = 2.2, .color = LAMPS[lamp.index].bolt});
      });
  }
  void shut() {
    for (BossPart *p : parts) p->restore(), explosion(p->pos, 50, RELIT);
    ring_of(14, angle(way), EYE, 260, {.damage = 8, .lifetime = 3, .color = PALE});
    play({.snd = {{"powerup", 0, .9}}, .kick = .25}, pos);
  }

  Heading look() override { return upright(eye.show("lamp keeper's eye", {!standing(), beat(4, 4)}, paint_eye)); }
  Heading look(const BossPart &p) override {
    int frame = int(6 * t + 2 * p.index) % 3;
    // A dark lamp looks the same in each frame, so it gets frame 0 and needs one picture for a
    // heading, not three. The quarter turn makes the top of the picture point along aim.
    return heading("keeper's lamp", {p.index, !p.broken, p.broken ? 0 : frame}, p.aim + PI / 2, HEADINGS, paint_lamp);
  }
  void draw_under(Pen &p) override {
    for (BossPart *l : parts)
      if (!l->broken) draw_cone(p, *l);
    if (standing()) {
      double f = beat(14, 2) ? .75 : 1;
      Vec2 a = end(0), b = end(1);
      p.line(a, b, {1, .85, .5, .25 * f}, 14).line(a, b, {1, .95, .8, .8 * f}, 4).line(a, b, {});
    }
    p.ring({}, wide, {1, .9, .6, .12});
  }
  void draw_cone(Pen &p, const BossPart &l) {
    Color c = LAMPS[l.index].tint;
    Vec2 from = l.pos - pos;
    double strength = sees[l.index] ? .16 : .09;
    auto band = [&](double near, double to, double half, double alpha) {
      auto at = [&](double r, double side) { return from + polar(l.aim + side * half, r); };
      p.poly({at(max(near, 1), -1), at(to, -1), at(to, 1), at(max(near, 1), 1)}, fade(c, alpha));
    };
    for (int i = 0; i < 6; i++) {
      double alpha = strength * (1 - i / 6.);
      band(120 * i, 120 * (i + 1), CONE, alpha);
      band(120 * i, 120 * (i + 1), .35 * CONE, .6 * alpha);
    }
    for (double d = 20; d < SEARCH; d += 14)
      for (int s : {-1, 1}) p.rect({from + polar(l.aim + s * CONE, d), Vec2{2, 2}}, fade(c, .35 * (1 - d / SEARCH)));
    for (int i = 0; i < 10; i++) {
      // noise() gives a speck its own fixed start. From there it drifts outward at 18 a second and
      // wraps, staying between 30 and 678, inside SEARCH.
      double d = 30 + mod(PIX::noise(i, l.index, 77) * 648 + 18 * t, 648);
      p.dot(from + polar(l.aim + (PIX::noise(i, l.index, 78) * 2 - 1) * .8 * CONE, d), fade(c, .7 * (1 - d / SEARCH)));
    }
  }
};
const Rows<SpaceBossRow> here{space_boss<TwinLamps>(SHEET)};
const Rows<DataKey> keys{
  {"great.lamp_hull", "points"},
};
} // namespace
