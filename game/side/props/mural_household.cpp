// Household things that somebody built as large as a house: a storm lamp, a washing machine, a tape recorder, a kettle
// without its lid, a game of skittles. They stand behind the room and fill their box; ledges lead up over them.
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/side/doors/switches.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Metal that somebody has hammered, polished and then left alone.
auto plate(const Ramp &metal, double shade) {
  // The capture by value matters: the shader outlives this call and so needs its own copy of the
  // ramp. Squaring dx with its sign kept makes the left side lighter and the right side darker,
  // and the gleam peaks at dx = -.55.
  return [=](double dx, double dy, int x, int y) {
    double gleam = .3 * std::exp(-40 * std::pow(dx + .55, 2)), worn = .16 * (snoise(x / 23., y / 31., 4) - .5);
    double brushed = .08 * (snoise(x / 30., y / 2., 8) - .5);
    return pick(metal, shade - .26 * dx * abs(dx) - .1 * dy + gleam + worn + brushed, x, y);
  };
}

// The lamp. Its flame is as high as a man, and has never been out.
constexpr int FLICKERS = 12;
// The flame stands on the wick and reaches from .64 up to .34 of the height, which keeps it inside
// the glass painted around .47. Move one and the other must follow.
constexpr double FLAME_W = .3, FLAME_H = .3, WICK = .64; // shares of its box

Image storm_lamp(const Mural &m) {
  const Ramp brass = material_ramp("#9a7030"), dark = material_ramp("#5a4a3c"),
             glass{"#30140c", "#5a2410", "#8a3c14", "#b8601c", "#e0983a", "#ffd888"};
  double w = m.w(), h = m.h(), mid = w / 2;
  Canvas c(m.w(), m.h());
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  c.oval(at(.5, .1), {.27 * w, .095 * h}, tone(dark, .6, .2, .3)).oval(at(.5, .105), {.22 * w, .07 * h}, Rgba{});
  for (int side : {-1, 1}) // the pipes through which it breathes
    c.limb({{mid + side * .1 * w, .2 * h}, {mid + side * .36 * w, .23 * h}, {mid + side * .45 * w, .34 * h},
             {mid + side * .45 * w, .66 * h}, {mid + side * .34 * w, .78 * h}},
      {11, 11, 12, 12, 13}, tone(brass, .5, .3, .1));
  // Brightness falls off from a point below the middle, where the flame burns, so the glass glows
  // from there. The pane is a thin ring of reflection that smoothstep lets through on the left
  // side alone.
  c.oval(at(.5, .47), {.34 * w, .2 * h}, [&](double dx, double dy, int x, int y) {
    double near = std::hypot(dx * .9, dy - .3), pane = std::exp(-90 * std::pow(std::hypot(dx + .12, dy) - .8, 2));
    return pick(
      glass, .95 - .78 * near + .25 * pane * smoothstep(.1, -.5, dx) + .05 * (snoise(x / 9., y / 14., 2) - .5), x, y);
  });
  c.poly({at(.4, .13), at(.6, .13), at(.66, .2), at(.74, .27), at(.7, .3), at(.3, .3), at(.26, .27), at(.34, .2)},
    plate(brass, .5));
  for (int k = -3; k <= 3; k++) c.rect(int(mid + k * .045 * w) - 3, int(.215 * h), 6, int(.03 * h), "#241408");
  for (double y : {.385, .555}) // the cage
    for (int x = 0; x < w; x++) {
      // Here u runs from -1 to 1 across the cage, and the test against 1 keeps the root real. The
      // wire hangs 9 pixels lower in the middle than at its ends, so it seems to pass round the
      // front.
      double u = (x - mid) / (.45 * w);
      if (abs(u) < 1) c.rect(x, int(y * h + 9 * std::sqrt(1 - u * u)), 1, 4, pick(dark, .62 - .3 * u, x, 0));
    }
  c.poly({at(.32, .645), at(.68, .645), at(.74, .7), at(.26, .7)}, plate(brass, .56));
  c.poly({at(.22, .7), at(.78, .7), at(.9, .76), at(.94, .86), at(.9, .95), at(.1, .95), at(.06, .86), at(.1, .76)},
    plate(brass, .46));
  // The height of the base is what remains below the foot, not .05 of the box, so rounding leaves
  // no gap: with a height of 110 the foot is at 104 and the base 6 high, where .05 would give 5.
  int foot = int(.95 * h), high = m.h() - foot;
  c.rect(int(.04 * w), foot, int(.92 * w), high, plate(dark, .36)).rect(int(.04 * w), foot, int(.92 * w), 3, dark[4]);
  c.rect(int(.04 * w), foot + high / 2, int(.92 * w), 3, dark[0]); // of two rings
  c.disc(int(.93 * w), int(.74 * h), 13, tone(dark, .6, .3, .3)).disc(int(.93 * w), int(.74 * h), 5, dark[1]);
  c.rect(int(.2 * w), int(.8 * h), int(.6 * w), int(.1 * h), tone(dark, .3, .1, .1)); // its plate
  for (int x : {int(.22 * w), int(.78 * w)}) c.disc(x, int(.85 * h), 3, brass[5]);
  print(c, m.text, at(.5, .85), "#f0d090");
  return c.outline(OUTLINE);
}

// Numbers: width, height, which of its pictures.
Canvas paint_flame(const int *k) {
  const Ramp fire{"#c04810", "#e87418", "#ffa030", "#ffcc60", "#fff0b0", "#fffff0"};
  // The sines below use turn once or twice over, in whole multiples, so picture 12 would equal
  // picture 0 and the loop closes without a jump.
  double turn = TAU * k[2] / FLICKERS, w = k[0], h = k[1];
  return Canvas(paint(k[0], k[1], [&](int x, int y) -> Rgba {
    double up = 1 - y / h, sway = .1 * up * std::sin(turn + 2 * up) + .03 * std::sin(2 * turn + 9 * up);
    // This is half the width, as a share of the picture: about .37 at up = .3 when the sine is 0.
    // Both bases are held at zero or above, because a negative number to a broken power is not a
    // number; the sine moves the tip up and down.
    double wide = .8 * std::pow(max(up + .04, 0), .45) * std::pow(max(1 - up - .03 * std::sin(turn), 0), .8);
    // Where the flame has no width, the .001 stands in for it and keeps the division from failing.
    double off = abs(x / w - .5 - sway) / max(wide, .001);
    if (off > 1) return {};
    return pick(fire, 1.05 - .75 * off * off - .35 * up, x, y, SOFT);
  }));
}
// Opacity falls with the square of the nearness: .42 in the middle, .105 at half the radius,
// nothing at the edge.
Canvas paint_glow(const int *k) { // its number: the radius
  int r = k[0];
  return Canvas(paint(2 * r, 2 * r, [&](int x, int y) -> Rgba {
    double near = 1 - std::hypot(x - r, y - r) / r;
    return near > 0 ? to8(fade("#ffa040", .42 * near * near)) : Rgba{};
  }));
}
// The lamp is dark until wanted() holds. settle() puts it straight into the right state, while
// frame() eases it there at .8 a second, 1.25 seconds from dark to full. Until it is full, draw()
// lays a dark oval as large as the painted glass over it, fading as the flame comes. light() has
// to fill in w and h, as the sizes of everything drawn come from them.
struct Flame : Node { // where switches wait to be turned on, so does the lamp
  int w = 0, h = 0;
  double lit = 0;
  static bool wanted() { return !switches.first() || gates_solved(); }
  void settle() override { lit = wanted(); }
  void frame(double dt) override { lit = toward(lit, wanted(), .8 * dt); }
  void draw(Draw &d) override {
    int fw = int(FLAME_W * w), fh = int(FLAME_H * h), f = int(9 * now.live) % FLICKERS;
    double r = .95 * w, breath = 1 + .05 * std::sin(9 * now.live) * std::sin(2.3 * now.live);
    Vec2 foot{w / 2., WICK * h}, heart = foot - Vec2{0, .4 * fh};
    if (lit < 1)
      d.place({w / 2., .47 * h}, 0, {.0034 * w, .002 * h}).disc({}, 100, fade("#0c0e16", .8 * (1 - lit))).place();
    if (lit <= 0) return;
    d.pic(sprite("great_glow", {int(r)}, paint_glow), heart - Vec2{r, r}, {1, 1, 1, .9 * breath * lit});
    // The picture hangs by the middle of its lower edge, so the flame stays on the wick. Nine
    // pictures a second make the twelve last a third over one second.
    d.pic(sprite("great_flame", {fw, fh, f}, paint_flame), foot - Vec2{fw / 2., double(fh)}, {1, 1, 1, lit});
  }
};
void light(Node &on, const Mural &m) {
  on.add<Flame>([&](Flame &f) { f.w = m.w(), f.h = m.h(); });
}

// The washing machine. What turns behind its glass are sheets, and two of their holes look out now and then.
constexpr int TURNS = 24;
// The painted front and the turning drum both take their place from here and their radius from
// drum(), so that the wash stays behind the glass when the box changes size.
constexpr Vec2 DOOR{.5, .57};
int drum(int h) { return int(.27 * h); }

Image washer(const Mural &m) {
  const Ramp enamel = material_ramp("#98a4a4"), steel = material_ramp("#6a7684"), dark = material_ramp("#2c343c");
  double w = m.w(), h = m.h();
  int r = drum(m.h());
  Vec2 door = DOOR * Vec2{w, h};
  Canvas c(m.w(), m.h());
  c.rect(4, 4, m.w() - 8, m.h() - 16, [&](double dx, double dy, int x, int y) {
    // The smaller of two values counts, so rust needs both a blotch of noise above .62 and a place
    // low enough on the front. It creeps up from the bottom with a ragged edge.
    double rust = min(snoise(x / 17., y / 40., 6) - .62, .4 * (dy - .55 - .3 * snoise(x / 9., 1, 3)));
    double shade = .56 - .12 * dx - .16 * dy + .05 * (snoise(x / 40., y / 50., 2) - .5);
    return rusty(enamel, rust, shade, x, y);
  });
  for (int x : {24, m.w() - 64}) c.rect(x, m.h() - 12, 40, 12, tone(dark, .5, .2, .3)); // its feet
  c.rect(4, int(.2 * h), m.w() - 8, 3, dark[2]).rect(4, int(.2 * h) + 3, m.w() - 8, 2, enamel[5]);
  c.rect(int(.05 * w), int(.06 * h), int(.24 * w), int(.1 * h), tone(enamel, .66, .1, .2)); // where the powder goes
  c.rect(int(.12 * w), int(.1 * h), int(.1 * w), 5, dark[1]);
  c.rect(int(.34 * w), int(.06 * h), int(.4 * w), int(.1 * h), dark[1]);
  print(c, m.text, {.54 * w, .11 * h}, "#8af0c0");
  Vec2 dial{.87 * w, .11 * h};
  c.disc(int(dial.x), int(dial.y), .055 * h, tone(steel, .6, .3, .3))
    .line(dial, dial + polar(-2.2, .05 * h), dark[0], 4);
  for (int k = 0; k < 10; k++) c.dot(dial + polar(TAU * k / 10, .07 * h), dark[0]);
  // The rings go from the largest to the smallest, since each covers the middle of the one before.
  // The second has its shading turned round, which makes it look sunk in.
  c.disc(int(door.x), int(door.y), r + 34, tone(steel, .55, .25, .3))
    .disc(int(door.x), int(door.y), r + 24, tone(steel, .4, -.25, -.3))
    .disc(int(door.x), int(door.y), r + 12, tone(dark, .5, .2, .2));
  c.rect(int(door.x) - r - 52, int(door.y) - 30, 24, 60, tone(steel, .6, .3, .2)); // its hinge, and its handle
  c.rect(int(door.x) + r + 18, int(door.y) - 22, 20, 44, tone(dark, .7, .3, .2));
  // This dark disc is what the Drum is drawn over.
  c.disc(int(door.x), int(door.y), r, dark[0]);
  return c.outline(OUTLINE);
}

// Numbers: radius, how far it has turned.
Canvas paint_drum(const int *k) {
  const Ramp linen{"#38485a", "#5c7084", "#8a9cac", "#b4c2cc", "#dce6ea", "#ffffff"},
    water{"#0a1a28", "#12303f", "#1c4a5c", "#2c6a7c", "#50909c"};
  // A side of 2r + 1 pixels has a true middle at r, so the picture turns about one pixel without
  // wobbling.
  int r = k[0];
  double turn = TAU * k[1] / TURNS, c = std::cos(turn), s = std::sin(turn);
  auto hole = [&](Vec2 p, Vec2 at) { return std::hypot((p.x - at.x) / .085, (p.y - at.y) / .12) < 1; };
  return Canvas(paint(2 * r + 1, 2 * r + 1, [&](int x, int y) -> Rgba {
    // Two views of one pixel: flat is where it lies on the glass, p is the same place turned back
    // into the cloth. What is reckoned from flat, like the glint and the water line, stays put;
    // what is reckoned from p, like the folds and holes, goes round.
    Vec2 flat{double(x - r) / r, double(y - r) / r}, p{flat.x * c + flat.y * s, flat.y * c - flat.x * s};
    double d = flat.length();
    if (d > 1) return {};
    if (std::exp(-400 * std::pow(std::hypot(flat.x + .1, flat.y + .1) - .78, 2)) > .5 && flat.x + flat.y < -.75)
      return to8("#e8f8ff"); // on the glass
    // Adding the distance to the angle winds the folds into a spiral. The factors 3 and 14 on
    // swirl are whole numbers, so there is no seam where the angle jumps by a full turn.
    double swirl = angle(p) + 2.2 * d,
           cloth = .5 + .3 * std::sin(3 * swirl) + .5 * (snoise(3 * p.x + 9, 3 * p.y + 9, 5) - .5);
    // The holes come before the cloth, or the cloth would cover them. The round patch in the next
    // test is linen whatever the noise says, and it surrounds both holes.
    if (hole(p, {.34, -.28}) || hole(p, {.58, -.2})) return water[0];
    if (cloth > .42 || std::hypot(p.x - .45, p.y + .22) < .3)
      return pick(linen, .3 + .5 * cloth + .22 * std::sin(14 * swirl + 5 * d) * d - .2 * d * d, x, y, SOFT);
    // Foam lies below a wavering line on the glass. The step of the turn seeds its noise, so the
    // flecks change from picture to picture.
    bool foam = flat.y > .12 + .05 * std::sin(9 * flat.x + turn) && noise(x / 4, y / 4, k[1]) > .86;
    return foam ? to8("#c8ecf0") : pick(water, .6 - .5 * d + .2 * (flat.y < .1), x, y, SOFT);
  }));
}
struct Drum : Node {
  int r = 0;
  Slot shown;
  void draw(Draw &d) override { // seven turns to the left, seven to the right, as they all do
    // way climbs from 0 to 14 in as many seconds and comes down again, so the drum reverses
    // without a jump.
    double t = mod(now.live, 28.), way = t < 14 ? t : 28 - t;
    // A turn takes two seconds: at way = 3 the count is 36, which wraps to picture 12, half a
    // turn. The node sits at the middle of the door, hence the shift by the radius.
    d.pic(shown.show("great_drum", {r, int(TURNS * way / 2) % TURNS}, paint_drum), Vec2{-r, -r});
  }
};
void wash(Node &on, const Mural &m) {
  on.add<Drum>([&](Drum &d) { d.r = drum(m.h()), d.pos = round(DOOR * Vec2{m.w(), m.h()}); });
}

// A tape recorder. It winds on, stops to think, and winds on.
constexpr int NOTCHES = 12;
// recorder() paints the wells and wind() places the reels by this same point, with side -1 for
// left and 1 for right.
Vec2 reel(const Mural &m, int side) { return {m.w() / 2. + side * .27 * m.w(), .44 * m.h()}; }

Image recorder(const Mural &m) {
  const Ramp steel = material_ramp("#5c6874"), dark = material_ramp("#2a323a");
  int w = m.w(), h = m.h(), r = int(.4 * h), y = int(.93 * h);
  Canvas c(w, h);
  c.rect(4, 2, w - 8, h - 4, tone(steel, .42, .1, .18)).rect(12, 10, w - 24, h - 20, tone(dark, .5, .1, .2));
  for (int side : {-1, 1}) {
    Vec2 at = reel(m, side);
    c.disc(int(at.x), int(at.y), r + 4, dark[0]);
    // The tape ends 34 pixels from the middle, under the head drawn next, which reaches 44 to
    // either side and hides the loose end.
    c.line(at + Vec2{side * .82 * r, .3 * r}, {w / 2. + side * 34, y - 12.}, "#6a4a34", 4); // the tape
  }
  c.rect(w / 2 - 44, y - 30, 88, 26, tone(steel, .6, .2, .3)).rect(w / 2 - 3, y - 26, 6, 14, "#c84a3a");
  c.rect(w / 2 - 40, 18, 80, 22, "#0c1618");
  print(c, m.text, {w / 2., 30}, "#8af0c0");
  return c.outline(OUTLINE);
}
// Numbers: radius, how much tape is on it, of four, and how far it has turned.
Canvas paint_reel(const int *k) {
  const Ramp alloy = material_ramp("#98a4ac"), tape = material_ramp("#5a3c2a");
  int r = k[0];
  // The tape reaches from .42 of the radius when empty to .9 when k[1] is 4, just where the rim
  // begins. Three equal spokes look the same after a third of a turn, so twelve notches of 10
  // degrees are enough for endless winding.
  double full = .42 + .12 * k[1], turn = TAU / 3 * k[2] / NOTCHES;
  return Canvas(paint(2 * r + 1, 2 * r + 1, [&](int x, int y) -> Rgba {
    Vec2 p{double(x - r) / r, double(y - r) / r};
    double d = p.length(), light = .55 - .22 * (p.x + p.y);
    if (d > 1) return {};
    bool spoke = std::cos(3 * (angle(p) - turn)) > .1 || d > .9 || d < .26;
    // The hole for the axle also counts as spoke, being within .26, so it has to be answered
    // first.
    if (d < .09) return alloy[0];
    if (spoke) return pick(alloy, light + (d > .95 ? .15 : 0), x, y, SOFT);
    return d < full ? pick(tape, .4 + .2 * std::sin(60 * d) - .2 * (p.x + p.y), x, y) : to8("#10161a");
  }));
}
struct Reels : Node {
  int r = 0;
  Vec2 at[2];
  double turn = 0;
  // Nine notches a second for 8 seconds out of 11 make 72 notches, two full turns, before each
  // pause.
  void frame(double dt) override { turn += dt * (mod(now.live, 11.) < 8 ? 9 : 0); }
  void draw(Draw &d) override {
    // One reel gets tape and the other 4 - tape, so what leaves one arrives on the other. With
    // 4.99 in place of 5, a sine of exactly 1 still gives 4 and the other reel does not fall below
    // 0.
    int tape = int(4.99 * std::abs(std::sin(turn / 400)));
    for (int i : {0, 1})
      d.pic(sprite("great_reel", {r, i ? tape : 4 - tape, int(turn) % NOTCHES}, paint_reel), at[i] - Vec2{r, r});
  }
};
// The radius must be the same .4 of the height that recorder() uses for the wells, or the reels
// will not fit them.
void wind(Node &on, const Mural &m) {
  on.add<Reels>([&](Reels &t) { t.r = int(.4 * m.h()), t.at[0] = round(reel(m, -1)), t.at[1] = round(reel(m, 1)); });
}

// The kettle. Somebody has mended it with a plate from a hull.
constexpr Vec2 SPOUT{.055, .3};
Image kettle(const Mural &m) {
  const Ramp enamel = material_ramp("#3e6a8a"), rim = material_ramp("#c8ccc4"), iron = material_ramp("#4a4a52"),
             wood = ramp_of(WOOD);
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  auto blue = [&](double dx, double dy, int x, int y) {
    // Chips are tested before the specks, so bare iron wins where both fall. Body and spout share
    // this shader, and the noise goes by pixel, so its grain has the same size on both.
    if (snoise(x / 13., y / 11., 12) > .86) return pick(iron, .4, x, y); // chipped
    bool speck = noise(x / 2, y / 2, 7) > .975;
    double gleam = .4 * std::exp(-30 * std::pow(dx + .5, 2) - 9 * std::pow(dy + .3, 2));
    return speck ? rim[4] : pick(enamel, .54 - .3 * dx * abs(dx) - .24 * dy + gleam, x, y, SOFT);
  };
  c.limb({at(.24, .34), at(.3, .12), at(.5, .05), at(.7, .12), at(.76, .34)}, {8, 9, 10, 9, 8}, tone(iron, .6, .2, .4));
  c.limb({at(.38, .075), at(.5, .05), at(.62, .075)}, {15, 17, 15}, tone(wood, .6, .1, .4));
  // The spout is painted before the body, which then covers its root.
  c.poly(
    {at(.3, .8), at(.3, .56), at(.2, .5), at(.12, .28), at(.02, .29), at(.03, .34), at(.1, .6), at(.2, .78)}, blue);
  c.poly({at(.01, .265), at(.13, .25), at(.135, .29), at(.02, .31)}, tone(rim, .6, .2, .2));
  c.poly({at(.34, .35), at(.78, .35), at(.9, .5), at(.97, .72), at(.95, .9), at(.88, .96), at(.24, .96), at(.17, .9),
           at(.15, .72), at(.22, .5)},
    blue);
  c.rect(int(.2 * w), int(.95 * h), int(.72 * w), int(.05 * h), tone(iron, .5, .2, .2));
  // The pale rim has a smaller dark oval set into it, a little lower, so that one looks down into
  // the open kettle.
  c.oval(at(.56, .35), {.24 * w, .055 * h}, tone(rim, .62, .2, .2)).oval(at(.56, .355), {.2 * w, .035 * h}, "#0c1218");
  c.poly({at(.66, .6), at(.86, .58), at(.88, .8), at(.68, .83)}, tone(STEEL_PLATE, .55, .2, .2)); // the plate
  for (Vec2 p : {at(.68, .62), at(.77, .61), at(.845, .605), at(.695, .805), at(.78, .8), at(.86, .78)})
    c.disc(int(p.x), int(p.y), 3, STEEL_PLATE[5]);
  print(c, m.text, at(.43, .68), rim[5]);
  return c.outline(OUTLINE);
}
// Steam rises from the lip of the spout and drifts left, away from the body. The last colour is
// fully clear, so a puff fades out instead of vanishing at the end of its 2.6 seconds.
void boil(Node &on, const Mural &m) {
  PFX::emitter(on, SPOUT * Vec2{m.w(), m.h()},
    {.tex = "smoke",
      .amount = 9,
      .lifetime = 2.6,
      .preprocess = 3,
      .dir = {-.5, -1},
      .spread = 12,
      .speed = {26, 44},
      .grow = {.5, 1.8},
      .colors = {fade("#e8f0f4", .5), fade("#c8d4dc", .25), fade("#c8d4dc", 0)},
      .smooth = true});
}

// Skittles, one for each number after the box: 0 stands, others lean by so many degrees.
Image skittles(const Mural &m) {
  const Ramp white = material_ramp("#a8a88c"), red = material_ramp("#8a3a34"), &moss = PIX::ramp_colors("moss");
  // With no numbers there is one upright skittle, which also keeps the next line from dividing by
  // zero.
  std::vector<int> leans = m.args.empty() ? std::vector<int>{0} : m.args;
  Canvas c(m.w(), m.h());
  // Width follows the tighter of two limits, the share of the row or the height. At .42 of the
  // pitch to either side, upright skittles leave .16 of it free between them.
  double pitch = double(m.w()) / leans.size(), high = .96 * m.h(), wide = min(.42 * pitch, .19 * high);
  for (size_t i = 0; i < leans.size(); i++) {
    double lean = leans[i] * PI / 180, s = std::sin(lean), k = std::cos(lean);
    // A tilted foot has one corner lower than its middle, so the foot is raised as the lean grows.
    Vec2 foot{(i + .5) * pitch, m.h() - 1. - abs(s) * wide * .55};
    for (int y = 0; y < m.h(); y++)
      for (int x = 0; x < m.w(); x++) {
        Vec2 p = Vec2{x, y} - foot;
        // The pixel is turned into the skittle's own frame: up runs from 0 at the foot to 1 at the
        // crown, off across it. A positive lean goes right: at 14 degrees the crown is .24 of the
        // height to the side.
        double up = (p.x * s - p.y * k) / high, off = (p.x * k + p.y * s) / wide; // seen from its own foot
        if (up < 0 || up > 1) continue;
        // The belly is widest, a full 1, at up = .28 and narrows to a neck of .36 from .66 on. The
        // head is a round of half width .5 about up = .86.
        double belly = .36 + .64 * std::pow(std::sin(PI * clamp((up + .1) / .76, 0, 1)), .8),
               head = .5 * std::sqrt(max(0, 1 - std::pow((up - .86) / .14, 2)));
        // Between .72 and .84 the wider of neck and head counts, which joins them smoothly. Above
        // that the head stands alone, so it can close at the crown instead of ending as wide as
        // the neck.
        double half = up < .84 ? max(belly, up > .72 ? head : 0) : head;
        if (abs(off) > half) continue;
        bool band = (up > .64 && up < .68) || (up > .71 && up < .75), green = up < .24 * snoise(x / 12., 1, 7) + .05;
        double shade = .6 - .34 * off / half * abs(off / half) - .1 * off + .07 * (snoise(x / 8., y / 13., 3) - .5);
        // Moss goes over the red bands, and the bands over the white.
        c.set_px(x, y, pick(green ? moss : band ? red : white, shade, x, y, SOFT));
      }
  }
  return c.outline(OUTLINE);
}

const Rows<Contact> sheets{
  {"murals_household", [] {
     // The four numbers for the skittles show the third one leaning by 14 degrees among three that
     // stand.
     return mural_sheet({{"storm_lamp", 11, 17, {}, "NO. 1 OF 1"}, {"washer", 13, 12, {}, "SORRY"},
       {"kettle", 14, 11, {}, "HUGINN"}, {"recorder", 14, 6, {}, "SORRY"}, {"skittles", 12, 6, {0, 0, 14, 0}}});
   }}};
// The third entry adds the moving part over the still picture; the skittles have none, as nothing
// about them moves.
const Rows<MuralKind> here{{"storm_lamp", storm_lamp, light}, {"washer", washer, wash}, {"recorder", recorder, wind},
  {"kettle", kettle, boil}, {"skittles", skittles}};
} // namespace
