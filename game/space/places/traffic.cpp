// What moves about a place: satellites and slow waves round a world; ships that wait, and ships that guard, at a
// station.
#include "game/fx/fx.hpp"
#include "game/services/data_keys.hpp"
#include "game/space/places/location.hpp"
#include "game/space/ships/hulls.hpp"

namespace {
// One corner sits at the given point, not the middle, so a 3-wide square centred on a pixel has to
// start one pixel up and left of it.
void square(Draw &d, Vec2 at, double side, Color c) { d.rect({at, Vec2{side, side}}, c); }

// Satellites.

struct Satellite {
  double orbit, tilt, squash, phase, speed, blink = 0;
  bool big = false;
  Color lamp = {};
};

void draw_satellite(Draw &d, const Satellite &s, double world, double t) {
  // Time moves in eighths of a second, so the satellite hops rather than glides: at t = 1.3,
  // floor(10.4) / 8 gives 1.25.
  double a = s.phase + std::floor(8 * t) / 8 * s.speed;
  // An ellipse, flattened first and only then tilted. Rounding to whole pixels keeps the one-pixel
  // parts drawn below aligned.
  Vec2 at = round(Vec2{std::cos(a) * s.orbit, std::sin(a) * s.orbit * s.squash}.turned(s.tilt));
  // The half of the orbit where the sine is negative counts as the far side. There the satellite
  // is hidden only while its centre is within the disc plus one pixel; beyond the edge it still
  // shows.
  if (std::sin(a) < 0 && at.length() < world + 1) return; // behind it
  // The derivative of the position by angle, tilted in the same way. The sign of the speed can be
  // left out because only the axis of travel matters for what follows.
  Vec2 way = Vec2{-std::sin(a), std::cos(a) * s.squash}.turned(s.tilt);
  // The panels lie along whichever screen axis is nearer the direction of travel, so they are
  // never drawn slanted. Swapping x and y gives the other axis, and both point towards positive
  // coordinates.
  Vec2 arm = abs(way.x) >= abs(way.y) ? Vec2{1, 0} : Vec2{0, 1}, across{arm.y, arm.x};
  int reach = s.big ? 4 : 3;
  // A dark backing with a margin of one pixel at either end, so it must be drawn first. With reach
  // 3 it is 9 by 3 pixels, with reach 4 it is 11 by 3.
  d.rect({at - arm * (reach + 1) - across, arm * (2 * reach + 3) + across * 3}, INK);
  // Panels start two pixels out, because the first pixel on either side is the strut drawn
  // afterwards.
  for (int k = 2; k <= reach; k++)
    for (int side : {-1, 1}) {
      Vec2 panel = at + arm * (side * k);
      square(d, panel, 1, k % 2 ? Color("#7a9ad8") : "#4a6aa8");
      square(d, panel + across, 1, "#33508a");
    }
  for (int side : {-1, 1}) square(d, at + arm * side, 1, "#8a8e98");
  square(d, at, 1, "#f0f2f8");
  square(d, at + across, 1, "#a8b0c0");
  // The lamp is lit for a quarter of a second in every three; blink shifts that moment so the
  // satellites don't flash together.
  if (mod(t + s.blink, 3) < .25) {
    square(d, at - Vec2{1, 1}, 3, fade(s.lamp, .35));
    square(d, at, 1, lighten(s.lamp, .4));
  }
}

void add_satellites(Location &to, const Value &count) {
  // Seeding from the id gives a place the same satellites each time it is built. The order of the
  // draws counts too: one more roll in the middle changes everything rolled after it.
  Rng dice(hash(to.id()));
  std::vector<Satellite> all;
  for (int i = 0; i < count(0); i++) {
    // Speeds are in radians a second, so one turn takes between about 57 seconds (.11) and 126
    // seconds (.05).
    Satellite s{.orbit = to.radius * dice.real(1.2, 1.6),
      .tilt = dice.real(-.5, .5),
      .squash = dice.real(.3, .6),
      .phase = dice.real(0, TAU),
      .speed = dice.real(.05, .11)};
    // About a quarter of them go round the other way.
    if (!dice.chance(.75)) s.speed = -s.speed;
    s.blink = dice.real(0, 3);
    s.big = dice.chance(.3);
    s.lamp = dice.chance(.6) ? lighten(to.accent(), .4) : Color("#ff6a5a");
    all.push_back(s);
  }
  // The list and the radius are captured by value, since the local vector is gone by the time
  // anything is drawn.
  fx(to, {}, {}, [all, r = to.radius](Pen &p, double t) {
    for (const Satellite &s : all) draw_satellite(*p.d, s, r, t);
  });
}

// A world that rings: three thin rings swell out from it.
void add_waves(Location &to, const Value &every) {
  Color c = lighten(to.accent(), .55);
  // The floor of half a second also keeps a zero from the data out of the division below.
  double period = max(.5, every(.5));
  fx(to, {}, {.add = true}, [=, r = to.radius](Pen &p, double t) {
    for (int k = 0; k < 3; k++) {
      // Each ring trails the one before by .08 of a period and starts fainter. With a period of 2
      // and t = .1, q is .05 for the first ring and -.03 for the second, which therefore isn't
      // drawn yet. A ring grows from 1.05 radii towards 3.45 and fades as q nears 1.
      double q = mod(t, period) / period - .08 * k, out = r * (1.05 + 2.4 * q), alpha = (1 - q) * (.9 - .25 * k);
      // The number of squares grows with the ring, so they stay about nine pixels apart at any
      // size.
      int n = int(.7 * out);
      // Squares come in groups of three with every fourth group left out, and k shifts the gaps
      // from ring to ring.
      for (int i = 0; q >= 0 && i < n; i++)
        if ((i / 3 + k) % 4 != 3) square(*p.d, round(polar(i * TAU / n, out)), 2, fade(c, alpha));
    }
  });
}

// Ships about a station.

struct Visitor : Node {
  // A Visitor only draws itself; Queue or PatrolRing sets its look, place, heading and thrust.
  HullLook look;
  bool thrusts = false;
  void draw(Draw &d) override { draw_ship(d, *this, look, thrusts); }
};

// Seven in patience. Every few seconds the first goes in, all others move up, and a new one joins at the end.
struct Queue : Node {
  // The place number of the last ship, not the number of ships: the loops run from 0 to 6
  // inclusive.
  static constexpr int WAITING = 6;
  // Ships move during the first SHUFFLE seconds of each PERIOD and then stand still. GAP is the
  // distance between places, and INSIDE is how near the station's centre the leading ship gets
  // before it is gone.
  static constexpr double PERIOD = 7, SHUFFLE = 2.2, GAP = 54, INSIDE = 10;
  inline static const HullLook KINDS[] = {{"hauler", "#b8a070", .8}, {"patrol", "#9fb8d8", .7},
    {"kestrel", "#c8d0dc", .7}, {"hauler", "#8aa0b0", .9}, {"skiff", "#a09080", .65}, {"longskiff", "#c0a880", .7},
    {"brute", "#a8a8b8", .8}};
  double start = 0, t = 0;
  // Points from the station out along the queue. It must be set before enter(), which turns the
  // ships by it.
  Vec2 dir;
  std::vector<Visitor *> ships;

  void enter() override {
    // The ships face against dir, towards the station, and keep that heading for good.
    for (int i = 0; i <= WAITING; i++) ships.push_back(&add<Visitor>([&](Visitor &v) { v.turn = angle(-dir); }));
    // Puts the ships in their places at once, before any time has passed.
    frame(0);
  }
  // All that shows is worked out afresh from t. At the end of a period ship i stands at place i -
  // 1; then it jumps back to place i, and ship i - 1 takes over its spot and look, so the jump
  // can't be seen.
  void frame(double dt) override {
    t += dt;
    int round = int(t / PERIOD);
    double phase = mod(t, PERIOD), move = smoothstep(0, SHUFFLE, phase);
    for (int i = 0; i <= WAITING; i++) {
      Visitor &v = *ships[size_t(i)];
      // Places from 0 up are GAP apart: 2.5 lies 135 beyond start. Below 0 the step is scaled so
      // that -1 falls exactly on INSIDE.
      double place = i - move, along = start + place * (place < 0 ? start - INSIDE : GAP);
      // Adding round to i hands each look on to the next ship down as the places jump back. As 5
      // and 7 share no factor, the seven ships in view are of seven different rows: in round 0 the
      // first three take rows 3, 1 and 6.
      v.look = KINDS[(5 * (round + i) + 3) % 7];
      // The sideways offset depends on place alone, so ships follow one fixed winding line and
      // don't jerk between rounds.
      v.pos = dir * along + Vec2{dir.y, -dir.x} * (10 * std::sin(.7 * place + .5));
      v.thrusts = phase < SHUFFLE && place > -.9;
      // The leader fades from place -.3 to -1, being half gone at -.65, while the newcomer fades
      // in from place 6 to 5.
      double alpha = place < -.3 ? 1 + (place + .3) / .7 : place > WAITING - 1 ? WAITING - place : 1;
      v.tint = fade({}, clamp(alpha, 0, 1));
      v.visible = alpha > .02;
    }
  }
};
void add_queue(Location &to, const Value &degrees) {
  // The first ship waits 40 beyond the station's edge, and the last place is another 6 * 54 = 324
  // further out.
  to.add<Queue>([&](Queue &q) { q.start = to.radius + 40, q.dir = polar(deg(degrees(0.))); });
}

// Leaders and their wingmen on a wide circle.
struct PatrolRing : Node {
  double orbit = 0, t = 0;
  HullLook look;
  // Must be set before enter() and not raised later, since frame() indexes ships up to it without
  // a check.
  int count = 0;
  std::vector<Visitor *> ships;

  void enter() override {
    for (int i = 0; i < count; i++)
      ships.push_back(&add<Visitor>([&](Visitor &v) { v.look = look, v.thrusts = true; }));
    frame(0);
  }
  void frame(double dt) override {
    t += dt;
    for (int i = 0; i < count; i++) {
      int flight = i / 2, wing = i % 2;
      // Even numbers lead and odd ones follow, .09 radians behind and 16 further out. PI sets
      // flights 0 and 1 on opposite sides. One lap takes about 39 seconds, while the radius sways
      // by 12 either way.
      double a = .16 * t + PI * flight - .09 * wing, r = orbit + 16 * wing + 12 * std::sin(.4 * t + flight);
      ships[size_t(i)]->pos = polar(a, r) * Vec2{1, .92};
      // A quarter turn on from the radius, which is the way a ship travels as its angle grows.
      ships[size_t(i)]->turn = a + PI / 2;
    }
  }
};
void add_patrol(Location &to, const Value &count) {
  HullLook look{"patrol", lighten(to.color(), .15), .6};
  paint_ahead(look);
  to.add<PatrolRing>([&](PatrolRing &p) { p.orbit = to.radius + 90, p.look = look, p.count = count(0); });
}

// Quarantine: eight buoys, and dashes that march from one to the next.
void draw_cordon(Draw &d, double radius, double t) {
  constexpr int BUOYS = 8;
  auto buoy = [&](int i) {
    // Wraps the index, so the last buoy's dashes lead back to the first and close the ring.
    i %= BUOYS;
    // Different rates for x and y and a shift by index keep the buoys from bobbing in step.
    Vec2 bob{std::sin(t * .5 + i * 1.7), std::cos(t * .37 + i * 2.3)};
    return round(polar(i * TAU / BUOYS + .2, 1.9 * radius) + bob * 4);
  };
  for (int i = 0; i < BUOYS; i++) {
    // Both ends are taken at the same t, so the dashes stay joined to the buoys as they bob.
    Vec2 p = buoy(i), seg = buoy(i + 1) - p;
    // About one dash every 14 pixels. If the buoys are closer than 28 the loop doesn't run, so it
    // never divides by zero.
    int dashes = int(seg.length() / 14);
    for (int k = 1; k < dashes; k++)
      if ((k + int(t * 3)) % 3) d.rect({round(p + seg * k / dashes), Vec2{2, 1}}, {1, .75, .2, .5});
    d.rect({p - Vec2{3, 5}, Vec2{7, 11}}, INK);
    for (int b = 0; b < 4; b++) d.rect({p + Vec2{-2, -4 + 2.5 * b}, Vec2{5, 2}}, b % 2 ? Color("#2a2a30") : "#e0b030");
    // With four steps a second, t = .3 lights buoys 1 and 5, and a full round takes one second.
    bool on = i % 4 == int(t * 4) % 4; // two opposite ones at a time
    if (on) d.disc(p + Vec2{.5, -7}, 6, {1, .6, .1, .25});
    d.rect({p + Vec2{-1, -8}, Vec2{3, 2}}, on ? Color("#ffb030") : "#6a4010");
  }
}
void add_cordon(Location &to, const Value &yes) {
  if (yes(false)) fx(to, {}, {}, [r = to.radius](Pen &p, double t) { draw_cordon(*p.d, r, t); });
}

// Each row ties a key to the kinds of place it suits and the function that adds it; the names
// match the "place." keys below.
const Rows<Dressing> here{{"ringing", "planet moon", add_waves, 1}, {"sats", "planet moon", add_satellites, 4},
  {"cordon", "station", add_cordon, 0}, {"queue", "station", add_queue, 1}, {"patrol", "station", add_patrol, 3}};
const Rows<DataKey> keys{
  {"place.ringing", "seconds: between waves of sound"},
  {"place.ringing_later", "$condition=yes: false once it has fallen silent"},
  {"place.sats", "count: satellites"},
  {"place.cordon", "yes: buoys all round, for quarantine"},
  {"place.cordon_later", "$condition=yes: and instead, once that is true"},
  {"place.queue", "degrees: ships wait there"},
  {"place.patrol", "count: ships circle it"},
};
} // namespace
