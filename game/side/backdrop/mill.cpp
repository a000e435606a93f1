// A mill by a river in a bad temper: its great wheel stands in the race, timbers carry the floors before it.
#include "game/side/backdrop/backdrop.hpp"
using PIX::noise;

// Describes two picture layers for a mill room, the wheel behind and the timber frame before it,
// and holds the painters for both. mill() hands over sizes, scroll rates and colour keys; the
// table at the end binds each gen name to the type whose build() paints it, so a name changed in
// one place has to change in the other. MillWheel paints from back to front and ends with the
// water, which reads pixels already on the canvas. MillFrame paints posts first and lays the
// ceiling beam over their upper ends.
Layers mill(const Outlook &o) {
  Ramp moss = o.dye("#2a5a2a", AT_WALL, .75);
  return {
    {.gen = "mill_wheel",
      .w = 1024,
      .h = 270,
      .scroll = {.4, .4},
      .lift = -54,
      .keys = {{"pal", shades(o.tone("#6a3a14", .85, .3, .75))}, {"water", o.tone("#6aa8c8", .5, .42)}, {"moss", moss}},
      .fill = false},
    {.gen = "mill_frame",
      .w = 1024,
      .h = 288,
      .scroll = PILLARS,
      .keys = {{"pal", shades(o.tone("#7a4818", .85, .24, .75))}, {"moss", moss}},
      .wall = true}};
}

namespace {
struct MillWheel : Scenery {
  int race = 0; // the water's surface
  void build() override {
    // With h at 270 the surface lies on row 206 and the hub on row 128. The rim (R = 92) then
    // reaches row 220 and the buckets row 231, so the wheel really dips into the water.
    race = h - 64;
    Vec2 hub{w * .62, race - 78}, gear = hub + Vec2{-176, -34}, back{9, -4};
    constexpr double R = 92;
    // Four entries are needed, because spokes() reads index 3.
    Ramp shade{pal[0], mix(pal[0], pal[1], .5), pal[1], mix(pal[1], pal[2], .4)};

    slab(int(gear.x) - 6, int(gear.y), 12, race - int(gear.y), pal);
    for (int side : {-1, 1}) // a belt takes the turning to the stones
      stroke(gear + Vec2{0, side * 17}, hub + Vec2{0, side * 9}, pal[0], 2);
    ring(gear, 26, 9, pal, 16);
    spokes(gear, 20, 4, .4, pal);
    blob(gear, {6, 6}, pal);

    // The far rim comes first, shifted by back; buckets and near rim then cover parts of it, which
    // gives the wheel its depth.
    ring(hub + back, R, 9, shade);
    spokes(hub + back, R - 6, 8, .2, shade);
    for (int i = 0; i < 24; i++) { // buckets between the two rims
      Vec2 out = polar(TAU * i / 24 + .1, 1), a = hub + out * (R - 9), b = hub + out * (R + 11);
      poly({a, b, b + back, a + back}, pal[1]);
      // Rows count downward, so out.y below .3 means a bucket that points up or sideways; those
      // get the lighter colour.
      stroke(a, b, pal[0], 4), stroke(a, b, pal[out.y < .3 ? 3 : 2], 2);
    }
    spokes(hub, R - 6, 8, .2, pal);
    ring(hub, R, 9, pal);
    blob(hub, {13, 13}, pal), blob(hub, {6, 6}, shade);
    flow(int(hub.x), int(R));
  }
  // Felloes joined end to end, or a gear with so many teeth.
  void ring(Vec2 at, double r, double deep, const Ramp &ramp, int teeth = 0) {
    // Teeth reach r + 4, so the square scanned is one pixel larger still; adding far to x and y
    // below also keeps the pattern coordinates from going negative.
    int far = int(r) + 5;
    for (int y = -far; y <= far; y++)
      for (int x = -far; x <= far; x++) {
        double d = Vec2{x, y}.length(), turn = angle({x, y}) / TAU, out = r;
        // A tooth fills half of its share of the turn: with 16 teeth, 11.25 of 22.5 degrees stand
        // 4 pixels out.
        if (teeth && mod(turn * teeth, 1.) < .5) out += 4;
        if (d > out || d < r - deep) continue;
        // The centre, where d is 0, has been skipped above as long as deep is less than r;
        // otherwise this would divide by zero.
        double away = (.55 * x + .8 * y) / d; // from the light
        // The outer edge is bright toward the upper left and the inner edge the other way round,
        // since it faces the hub.
        double shade = d > out - 1.5 ? .5 - .5 * away : d < r - deep + 1.5 ? .4 + .4 * away : .56 - .12 * away;
        if (!teeth && mod(turn * 12, 1.) < .03) shade = 0;
        set_px(int(at.x) + x, int(at.y) + y, pick(ramp, shade, x + far, y + far, SEAM));
      }
  }
  void spokes(Vec2 at, double r, int n, double turn, const Ramp &ramp) {
    for (int i = 0; i < n; i++) {
      Vec2 end = at + polar(TAU * i / n + turn, r);
      // A dark stroke, a narrower one on it and a light line one pixel higher make a round bar.
      stroke(at, end, ramp[0], 6), stroke(at, end, ramp[2], 4), stroke(at - Vec2{0, 1}, end - Vec2{0, 1}, ramp[3]);
    }
  }
  // A trough on trestles; where the wheel dips in, the water is white.
  void flow(int wheel, int r) {
    Color water = color("water");
    int sill = race + 16;
    for (int x = 0; x < w; x++) {
      // Full churning holds for about 22 pixels around a point 10 right of the hub, then fades to
      // nothing at about 96 (1.3 * .8 * 92).
      double churned = clamp(1.3 - abs(x - wheel - 10) / (.8 * r), 0, 1);
      for (int y = race; y < sill; y++) {
        Color c = darken(water, .1 + .035 * (y - race));
        // Needs the wheel painted already: the old pixel is read here, before set_px covers it.
        if (filled(x, y)) c = mix(c, get_px(x, y), .3); // the wheel shows through
        if (y == race) c = lighten(c, .25);
        if (noise((x + 3 * y) / 9, y / 2, seed) > .93) c = lighten(c, .12);
        // Foam weakens with depth; its factor reaches 0 twelve rows down, of the sixteen that the
        // water has.
        if (churned * (1 - (y - race) / 12.) > noise(x / 2, y, seed)) c = mix(c, "#dceef0", .55);
        set_px(x, y, c);
      }
      if (chance(churned * .5)) set_px(x, race - dice(1, 3 + int(6 * churned)), mix(water, "#dceef0", .6));
    }
    march(40, 90, [&] {
      slab(x, sill, 9, h - sill, pal);
      stroke({x + 4, sill + 34}, {x + 26, sill + 12}, pal[0], 5),
        stroke({x + 4, sill + 34}, {x + 26, sill + 12}, pal[1], 3);
      return 9;
    });
    // Two planks, each with a light upper and a dark lower row, painted after the trestles so that
    // they cover the tops of them.
    for (int y : {sill, sill + 7}) rect(0, y, w, 7, pal[2]).rect(0, y, w, 1, pal[3]).rect(0, y + 6, w, 1, pal[0]);
    for (int i = 0; i < w / 40; i++) leaves({dice(0, w), sill + 1}, {real(3, 12), real(2, 4)}, colors("moss"));
  }
};

// Posts, beams and braces of squared timber, and a hoist for the sacks.
struct MillFrame : Scenery {
  void build() override {
    constexpr int BEAM = 14;
    for (int post : {int(.08 * w), int(.42 * w), int(.8 * w)}) {
      timber(post - 9, 0, 18, h);
      for (int side : {-1, 1}) {
        // Low and high lie 46 pixels apart both ways, so the brace stands at 45 degrees. Its upper
        // end is trimmed by the beam painted later.
        Vec2 low{post + side * 8, BEAM + 50}, high{post + side * 54, BEAM + 4};
        stroke(low, high, pal[0], 9), stroke(low, high, pal[2], 7), stroke(low - Vec2{0, 3}, high - Vec2{0, 3}, pal[3]);
      }
      for (int i = 0; i < 3; i++) leaves({post + dice(-9, 6), dice(90, h)}, {real(3, 6), real(3, 9)}, colors("moss"));
    }
    rect(0, 0, w, BEAM + 4, pal[2]).rect(0, 0, w, 1, pal[3]).rect(0, BEAM + 1, w, 3, pal[0]);
    for (int i = 0; i < w / 7; i++) rect(dice(0, w), dice(3, BEAM - 1), dice(4, 24), 1, pal[1]);
    // At w = 1024 the last peg sits at 978, and 64 further is 18 + w, so the spacing holds across
    // the seam.
    for (int at = 18; at < w; at += 64) rect(at, 6, 4, 4, pal[0]).rect(at, 6, 3, 1, pal[3]);
    for (double at : {.25, .62}) hoist(int(at * w), dice(76, 120));
  }
  void timber(int x, int y, int wide, int high) {
    slab(x, y, wide, high, pal);
    rect(x, y, 2, high, pal[3]).rect(x + wide - 1, y, 1, high, pal[0]);
    for (int i = 0; i < high / 9; i++) rect(x + dice(3, wide - 4), y + dice(0, high), 1, dice(6, 30), pal[1]);
  }
  void hoist(int x, int drop) {
    // The rope starts inside the beam and goes first, so the pulley covers it; the sack hangs
    // where the rope ends, at 16 + drop.
    rect(x, 16, 1, drop, pal[3]);
    disc(x, 24, 6, pal[0]).disc(x, 24, 4, pal[2]).disc(x, 24, 1, pal[0]);
    int y = 16 + drop;
    Ramp sack = shades(mix("#a08a60", pal[2], .6), .8);
    blob({x, y + 17}, {11, 13}, sack), rect(x - 3, y + 1, 7, 5, sack[2]).rect(x - 4, y + 5, 9, 1, sack[0]);
  }
};

const Rows<Art> here{{"mill_wheel", "pal", art<MillWheel>}, {"mill_frame", "pal", art<MillFrame>}};
} // namespace
