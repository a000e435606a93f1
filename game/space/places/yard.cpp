// A dock beside a station, with a ship in it that is half built.
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/services/data_keys.hpp"
#include "game/space/places/location.hpp"
#include "game/space/ships/hulls.hpp"

namespace {
constexpr Color METAL = "#8a94a4", CRANE = "#e0b040";
constexpr double AWAY = 110;          // from the station's edge
constexpr double SIZE = 3;            // of the hull on its slip
constexpr int FRONT = -6, TAIL = -46; // plated from here forward; ribs from there
constexpr const char *BUILT[] = {"kestrel", "wayfinder", "hauler", "courier"}; // wider ones don't fit
constexpr int LEFT = -62, RIGHT = 74, SIDE = 46;

// Ribs are two pixels wide and repeat every six, counted back from the plating: x of -11 and -12
// is one, -17 and -18 the next, down to -41 and -42, where TAIL ends them.
bool rib(int x) { return x < FRONT - 3 && x > TAIL && mod(FRONT - 5 - x, 6) < 2; }

Canvas paint_dock(const int *k) {
  // k holds the numbers draw_yard hands to sprite, in that order: the packed accent, then the
  // index into BUILT.
  const HullShape &ship = hull_shape(BUILT[k[1]]);
  Color accent = darken(unpack(k[0]), .25);
  // Tests the middle of a pixel, divided by SIZE, so the ship's own outline comes out three times
  // as large.
  auto in = [&](int x, int y) { return ship.holds(Vec2{x + .5, y + .5} / SIZE); };
  // The dock's middle lies at 80, 56 on the canvas, so draw_yard must place the picture at -80,
  // -56.
  Canvas c(160, 112, {80, 56});
  for (int side : {-1, 1}) {
    int y = side * SIDE, in = -side;
    for (int x = LEFT + 4; x < RIGHT - 4; x += 12) // a truss that reaches in
      c.line({x, y}, {x + 6, y + 12 * in}, darken(METAL, .3))
        .line({x + 6, y + 12 * in}, {x + 12, y}, darken(METAL, .3));
    c.rect(LEFT, y - 3, 136, 6, INK).rect(LEFT + 1, y - 2, 134, 4, darken(METAL, .15));
    c.rect(LEFT + 1, y - 2, 134, 1, lighten(METAL, .2));
  }
  for (int x : {LEFT, RIGHT - 1}) c.rect(x, -49, 4, 98, INK).rect(x + 1, -48, 2, 96, darken(METAL, .25));
  auto plate = [&](int x, int y) { // the nearer the upper side, the lighter
    int row = int(std::floor(y / 7.));
    double dark = (y >= 2 ? .22 : .06) + .14 * PIX::noise((x - FRONT + 4 * mod(row, 2)) / 9, row, 5);
    if ((x - FRONT) % 9 == 0 || mod(y, 7) == 0) dark += .12;
    return in(x, y - 2) ? darken(METAL, dark) : lighten(METAL, .3);
  };
  for (int y = -44; y < 44; y++)
    for (int x = LEFT + 4; x < RIGHT - 1; x++) {
      if (!in(x, y)) continue;
      bool edge = !in(x - 1, y) || !in(x + 1, y) || !in(x, y - 1) || !in(x, y + 1);
      // Forward of FRONT comes solid plating. Behind it only the outline, the middle line, the
      // ribs and a dark pixel aft of each rib are set (x of -13 beside the rib at -12); the rest
      // stays unpainted.
      if (x >= FRONT)
        c.set_px(x, y, edge ? INK : abs(y) <= 1 ? accent : plate(x, y));
      else if (edge)
        c.set_px(x, y, darken(METAL, .55));
      else if (abs(y) < 1 || rib(x))
        c.set_px(x, y, darken(METAL, rib(x) ? .2 : .1));
      else if (rib(x + 1))
        c.set_px(x, y, darken(METAL, .5));
    }
  return c;
}

void draw_tube(Draw &d, Vec2 to_station) { // from the frame on
  Vec2 u = unit(to_station), side = Vec2{u.y, -u.x} * 3;
  // Follows the direction to where it leaves the frame, whichever side it meets first: straight
  // right gives min(75, 4800), so 75. The .01 keeps a level or upright direction from dividing by
  // zero.
  Vec2 from = u * min((u.x > 0 ? 75 : 61) / max(abs(u.x), .01), 48 / max(abs(u.y), .01));
  d.poly({from + side, to_station + side, to_station - side, from - side}, darken(METAL, .35));
  d.line(from + side, to_station + side, lighten(METAL, .1));
}
void draw_yard(Draw &d, Color accent, int ship, double t) {
  d.pic(sprite("dock", {pack(accent), ship}, paint_dock), {-80, -56});

  // The crane runs between x of -28 and 0, over the ribs and the edge of the plating; rounding
  // keeps it on whole pixels.
  double x = std::round(FRONT - 8 + 14 * std::sin(.25 * t)), hook = std::round(-34 + 4 * std::sin(.6 * t));
  d.rect({x - 4, -52, 8, 8}, INK).rect({x - 3, -51, 6, 6}, CRANE);
  d.rect({x, -45, 1, hook + 45}, INK).rect({x - 2, hook, 4, 3}, darken(CRANE, .3));

  for (int i = 0; i < 4; i++) { // welders
    // Each welder burns for 55% of its cycle. Rate and phase differ with i, so the four don't
    // flash together.
    if (mod(t * (1.3 + .37 * i) + .71 * i, 1) > .55) continue;
    Vec2 at = round(Vec2{FRONT, (i - 1.5) * 11 + 3 * std::sin(.5 * t + i)});
    double flicker = int(30 * t + 7 * i) % 3 ? 1 : .6;
    d.disc(at, 5, {.6, .8, 1, .18 * flicker}).rect({at - Vec2{1, 1}, Vec2{2, 2}}, {1, 1, 1, flicker});
    for (int s = 0; s < 3; s++)
      d.rect({round(at + polar(2.1 * s + 9 * t + i, 2 + mod(20 * t + 3 * s, 6))), Vec2{1, 1}}, "#ffd070");
  }
  for (int y : {-48, 48})
    for (int x : {LEFT, RIGHT}) d.rect({x - 1, y - 1, 3, 3}, int(1.5 * t) % 2 ? Color("#804010") : "#ffb040");
}

void add_yard(Location &to, const Value &degrees) {
  Vec2 dir = polar(deg(degrees(0.)));
  Color accent = to.accent();
  double away = to.radius + AWAY;
  // The hull follows from the place's id, not from chance; a change to the length or order of
  // BUILT can give a place another ship.
  int ship = int(hash(to.id()) % std::size(BUILT));
  fx(to, dir * away, {.z = -1}, [=](Pen &p, double) { draw_tube(*p.d, -dir * away); }).behind = true; // below the hub
  fx(to, dir * away, {}, [=](Pen &p, double t) { draw_yard(*p.d, accent, ship, t); });
}
const Rows<Dressing> here{{"yard", "station", add_yard, 2}};
const Rows<DataKey> keys{
  {"place.yard", "degrees: a shipyard is there"},
};
} // namespace
