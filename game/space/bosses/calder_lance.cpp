// The Calder Lance: a white warship built round a gun. It keeps its distance, slides sideways, blinks away, and stops
// only to aim its beam.
#include "game/fx/effects.hpp"
#include "game/space/bosses/boss.hpp"
#include "game/space/drift/clouds.hpp"

namespace {
constexpr int W = 220, H = 84;
// RAIL is both the speed of a rail shot and the speed its lead is reckoned with, so the two cannot
// drift apart. NOSE lies just ahead of the painted bow, which ends at 214 - 110 = 104 from the
// middle.
constexpr double NOSE = 108, RAIL = 1300, BEAM = 1700, BLINK = 560, KEEPS = 620;
constexpr double ROAMS = 900, BACK = 200; // pixels from its home; px/s toward that from farther off
constexpr double ALONG[] = {70, -62};     // where its parts lie
constexpr Color RED = "#c83a4a", GOLD = "#d8b060", FLASH = "#e8e8ff", JET = "#7fb8ff", HOT = "#e0f6ff";

// ALONG needs an entry for each of the parts here, since place() looks it up by the part's index.
const SpaceSheet SHEET{.key = "calder_lance",
  .color = "#e0e8ff",
  .parts = {26, 24},
  .box = {-100, -18, 204, 36},
  .turn = PI,
  .jets = {{-106, 0}},
  .cold = true};

// Painted with the bow to the right; the angle it lies at goes only into the shading. The order in
// k follows the call in look(): its one state first, then what lay() needs.
Canvas paint_lance(const int *k) { // charging, heading, count
  return lay(k + 1, [k](double lies) {
    const Ramp white = material_ramp("#d8dcf0"), &metal = PIX::ramp_colors("metal");
    const std::vector<Vec2> WINGED{{214, 42}, {160, 33}, {90, 30}, {56, 8}, {40, 8}, {52, 30}, {14, 34}, {6, 42},
      {14, 50}, {52, 54}, {40, 76}, {56, 76}, {90, 54}, {160, 51}},
      BODY{{214, 42}, {160, 33}, {92, 30}, {20, 33}, {8, 38}, {8, 46}, {20, 51}, {92, 54}, {160, 51}};
    Canvas c(W, H), f(W, H); // the fuselage apart: what is drawn on it keeps to it
    plate(c, Canvas(W, H).poly(WINGED, INK), white, {.1, 2, lies});
    dome(f, Canvas(W, H).poly(BODY, INK), white, 9, {.12, 5, lies});
    c.put(f, 0, 0);
    // True only inside the fuselage, with hull both above and below, so that seams and trim leave
    // its rim alone.
    auto on = [&](int x, int y) { return f.filled(x, y - 1) && f.filled(x, y + 1); };
    // Darkens the fuselage's rim only where wing goes on for two pixels to either side; along open
    // space the rim stays as it was shaded.
    for (int x = 50; x < 92; x++)
      for (int y = 29; y < 56; y++)
        if (f.filled(x, y) && !on(x, y) && c.filled(x, y - 2) && c.filled(x, y + 2)) c.set_px(x, y, white[1]);
    for (int s : {-1, 1}) {
      c.line({90, 42 + 12 * s}, {56, 42 + 34 * s}, white[s < 0 ? 5 : 2]);
      // Wing tip stripes at 30, 32 and 33 pixels from the middle line, gold and then two of red.
      // Row 31 stays bare between them, and the test keeps them on the wing.
      for (int x = 38; x < 60; x++)
        for (int off : {30, 32, 33})
          if (int y = 42 + s * off; c.filled(x, y)) c.set_px(x, y, off == 30 ? GOLD : RED);
    }
    for (int x : {34, 70, 110, 150})
      for (int y = 29; y < 56; y++)
        if (on(x, y)) c.set_px(x, y, white[1]).set_px(x + 1, y, white[4]);
    for (int x = 16; x < 172; x++)
      if (f.filled(x, 40))
        c.set_px(x, 39, white[5]).set_px(x, 41, RED).set_px(x, 42, darken(RED, .35)).set_px(x, 43, white[2]);
    // Gold in runs of 27 pixels with gaps of 9: x from 27 to 35 gives 3 and is gold, 36 to 44
    // gives 4 % 4 = 0 and is white.
    for (int x = 24; x < 150; x++)
      for (int y : {33, 51})
        if (on(x, y)) c.set_px(x, y, x / 9 % 4 ? to8(GOLD) : white[2]);
    for (int s : {-1, 1})
      for (int x = 26; x < 46; x++) {
        int y = 42 + 7 * s;
        c.set_px(x, y, metal[1]).set_px(x, y - s, white[s < 0 ? 5 : 2]);
        if (x > 32) c.set_px(x, y + s, metal[1]);
      }
    for (int x = 76; x < 140; x += 6)
      for (int y : {36, 48})
        if (f.filled(x, y) && f.filled(x + 1, y)) c.set_px(x, y, Color("#2a3450")).set_px(x + 1, y, Color("#5a7ab0"));

    c.rect(140, 39, 76, 7, metal[0]).rect(140, 40, 76, 5, metal[1]).rect(140, 40, 76, 1, metal[3]); // the gun
    c.rect(140, 41, 76, 3, k[0] ? to8(Color("#ff5a6a")) : metal[2]);
    if (k[0]) c.rect(150, 42, 66, 1, "#ffd0d4");
    for (int x = 146; x < 197; x += 10) c.rect(x, 39, 2, 7, metal[3]).set_px(x, 39, metal[4]);
    c.rect(208, 38, 6, 9, metal[2]).rect(208, 38, 6, 1, metal[4]);
    c.oval({128, 38.5}, {10, 3.6},
      [](double, double dy, int, int) { return dy > .2 ? Color("#2c5a8a") : Color("#5ab4e8"); });
    c.rect(124, 36, 6, 1, HOT);
    for (int y : {16, 64}) {
      c.rect(44, y - 1, 18, 7, INK).rect(44, y, 18, 5, metal[2]).rect(44, y, 18, 1, metal[3]);
      c.rect(48, y + 1, 1, 3, metal[1]).rect(54, y + 1, 1, 3, metal[1]).rect(42, y, 2, 5, metal[1]);
      c.rect(41, y + 1, 2, 3, JET).set_px(41, y + 2, HOT);
    }
    c.rect(4, 36, 8, 13, metal[1]).rect(4, 36, 8, 1, metal[3]).rect(9, 36, 1, 13, metal[3]);
    return c.rect(2, 38, 6, 9, JET).rect(2, 40, 3, 5, HOT);
  });
}

struct CalderLance : SpaceBoss {
  // Seconds until the first of each; later waits are those given to due() in fight(), such as 4.2
  // for the rail after a first 2.5.
  double rail = 2.5, blinks = 8, beam = 6;
  int side = 1; // on which it passes the ship
  Repeat burst;

  void place(BossPart &p) override { p.pos = out(ALONG[p.index]); }

  // Flies freely until the beam is due, then aims for 1.7 seconds, fires for .4 and flies on.
  // Nothing turns it while the beam burns, so the line stays where the aim left it.
  void fight() override {
    Vec2 nose = out(NOSE);
    double to = angle(lead(nose, *foe, RAIL) - nose);
    switch (_state) {
    case "aim"_s:
      velocity *= .9;
      // Turns at .3 here against .75 in free flight, and toward the ship itself without any lead,
      // so a ship that keeps moving can leave the line before it fires.
      look_to(angle(way), .3);
      then("beam", .4, {"charge_shot", 2, .6});
      break;
    case "beam"_s:
      strike_line(nose, turn, BEAM, 22, 32);
      then("", 0);
      break;
    default: {
      look_to(angle(lead(nose, *foe, RAIL) - pos), .75);
      Vec2 ahead = unit(way), across{ahead.y, -ahead.x};
      // Slides across at 180 while it closes or backs off by the error in distance. With 620 to
      // keep, a ship at 800 draws it in at 180, one at 500 sends it back at 120, and neither goes
      // beyond 300.
      Vec2 want = across * (180 * side) + ahead * clamp(far - min(KEEPS, in_picture()), -300, 300);
      if (distance(pos, home) > ROAMS) want += ::aim(pos, home) * BACK;
      velocity = toward(velocity, want, 300 * dt);
      // Changes sides about once in four seconds on average, whatever the length of a step.
      if (rnd.chance(.25 * dt)) side = -side;
      if (due(rail, 4.2)) burst = {3};
      if (seen() && due(beam, 11))
        go("aim", 1.7, {"charge_up", -4, .6});
      else if (!astray(foe->pos) && due(blinks, hurt ? 7 : 9)) // nobody could flee from it
        blink_away();
    }
    }
    if (burst.due(dt, .18)) { // one begun goes on whatever else it does
      // The gun can swing only .3 radians off the hull's heading: with the target a whole radian
      // aside the shot still leaves .3 aside, give or take the scatter of .08.
      shot(nose, turn + clamp(turn_between(turn, to), -.3, .3) + rnd.real(-.08, .08), RAIL,
        {.damage = 9, .lifetime = 1, .color = "#e0a8ff", .style = "rail"});
      play({.snd = {{"blaster", -6, .5}}}, nose);
    }
    // Each call has a name of its own and happens once. A single blow from above half to below a
    // quarter brings both pairs in the same step.
    if (part < .5 && once("wing1")) call_wing();
    if (part < .25 && once("wing2")) call_wing();
  }
  void call_wing() {
    for (double off : {-.5, .5}) escort("asc_interceptor", pos + polar(turn + PI + off, 160));
  }
  // Tries up to eight points on a circle of BLINK round the ship, leaving out those within four
  // radii of a hole. Should all eight fall out, it stays where it is, but still stops, turns and
  // flashes.
  void blink_away() {
    explosion(pos, 60, FLASH);
    std::optional<Vec2> to; // the first near its home, or the nearest to that
    for (int i = 0; i < 8 && !(to && distance(*to, home) < ROAMS); i++) {
      Vec2 at = foe->pos + polar(rnd.real(0, TAU), BLINK);
      if (nearest(hazards, at, 1e9, [&](Hazard &h) { return h.hole && distance(h.pos, at) < 4 * h.radius; })) continue;
      if (!to || distance(at, home) < distance(*to, home)) to = at;
    }
    if (to) jump_to(*to);
    velocity = {};
    // Reckoned after the jump, from the new place. Being up to .7 radians off keeps it from always
    // arriving with its gun on the ship.
    turn = angle(foe->pos - pos) + rnd.real(-.7, .7);
    play({.snd = {{"teleport_in", -2, .9}}, .boom = {70, FLASH}}, pos);
  }

  Heading look() override { return heading("calder lance", {in("aim")}, turn, HEADINGS, paint_lance); }
  void draw_under(Pen &p) override {
    draw_flames(p, 5, JET, HOT);
    Vec2 nose{NOSE, 0};
    // Starts at the same nose and runs the same BEAM as strike_line() in fight(), so the warning
    // covers the line that will hit. Change them together.
    if (in("aim")) draw_warning(p, nose, 0, BEAM);
    if (in("beam")) draw_ray(p, nose, 0, BEAM, {18, 10, 4, {1, .3, .35, .55}, {1, .85, .85, .9}});
  }
  void draw_over(Pen &p) override {
    // The 1.7 must match the time given to go() for the aim: the charge then grows from 0 to 1,
    // and is half grown with .85 seconds left.
    if (in("aim")) draw_charge(p, {NOSE, 0}, 1 - _state_time / 1.7, 8, {1, .6, .6});
  }
};
const Rows<SpaceBossRow> here{space_boss<CalderLance>(SHEET)};
} // namespace
