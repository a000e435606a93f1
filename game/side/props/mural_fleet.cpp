// What the white fleet has made ready for its god: a coat, a theatre, ice from his brother's forehead. And the
// Director's own ship, kept warm.
#include "game/fx/contact.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/services/game_state.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
constexpr int CELL = 32;
const Ramp CLOTH_WHITE = material_ramp("#8c94a8"), GOLD = material_ramp("#b08a3c");

// The shade is captured by value because the painter outlives this call. The folds follow canvas
// pixels rather than the shape's own measure, so they run on from one piece of cloth to the next,
// and they deepen towards the hem.
auto folds(double shade) {
  return [=](double dx, double, int x, int y) {
    double fold = .1 * std::sin(x / 46. + .7 * std::sin(y / 190.)) * (.4 + y / 1400.);
    double weave = .04 * (mod(x + y, 4) < 2);
    return pick(CLOTH_WHITE, shade + fold - .08 * dx + weave + .05 * (snoise(x / 30., y / 60., 5) - .5), x, y, SOFT);
  };
}

// The coat, from collar to hem. Its buttons are three rows apart, by turns on the left and on the right, in columns
// that its numbers name.
Image coat(const Mural &m) {
  // Positions are fractions of the box, while the buttons sit on whole cells. The sleeve comes
  // first so that the body overlaps its shoulder, and the lapels come after the lining so that
  // they cover its edges.
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  c.poly({at(.26, .045), at(.12, .1), at(.05, .34), at(.01, .6), at(.13, .625), at(.2, .36), at(.27, .2)}, folds(.4));
  c.poly({at(.012, .585), at(.135, .61), at(.128, .64), at(.004, .615)}, tone(GOLD, .55, .2, .2)); // its cuff
  c.poly({at(.42, .01), at(.67, .01), at(.86, .04), at(.99, .07), at(.99, .12), at(.86, .2), at(.83, .44), at(.91, .99),
           at(.18, .99), at(.26, .44), at(.23, .2), at(.2, .09), at(.26, .045)},
    folds(.54));
  c.poly({at(.44, .01), at(.65, .01), at(.545, .3)}, tone(material_ramp("#34405e"), .4, .2, .1)); // its lining
  // Both sides share these numbers, mirrored about .545 of the width, which is where the coat
  // closes.
  for (int side : {-1, 1}) {                                                                      // lapels
    auto on = [&](double x, double y) { return at(.545 + side * x, y); };
    c.poly(
      {on(.105, .008), on(.155, .02), on(.2, .12), on(.15, .13), on(.19, .155), on(.02, .33), on(0, .3)}, folds(.68));
    c.line(on(.2, .12), on(.15, .13), CLOTH_WHITE[1], 3).line(on(.15, .13), on(.19, .155), CLOTH_WHITE[1], 3);
    c.line(on(.19, .155), on(.02, .33), CLOTH_WHITE[1], 3);
    c.poly({on(.1, .6), on(.25, .59), on(.255, .625), on(.1, .635)}, folds(.62)); // flaps of its pockets
    c.line(on(.1, .635), on(.255, .625), CLOTH_WHITE[1], 3);
  }
  c.line(at(.56, .33), at(.6, .99), CLOTH_WHITE[1], 4);
  c.poly({at(.2, .965), at(.904, .965), at(.908, .98), at(.19, .98)}, tone(GOLD, .5, .2, .2));
  // The rows count up from the hem. In a coat 43 cells high they are 41, 38 and so on to 5, and k
  // picks the first column, then the second, by turns. With fewer than two numbers there are no
  // buttons.
  for (int row = m.h() / CELL - 2, k = 0; row > 3 && m.args.size() > 1; row -= 3, k++) {
    int x = m.args[size_t(k % 2)] * CELL, y = row * CELL + 8;
    // A button is 88 pixels across, nearly three cells. The inner disc has its light the other way
    // round, which makes it look hollowed.
    c.disc(x, y, 44, tone(GOLD, .55, .25, .3)).disc(x, y, 34, tone(GOLD, .45, -.2, -.2));
    for (int hole : {-9, 9}) c.disc(x + hole, y - 14, 4, GOLD[0]);
  }
  for (int y = int(.05 * h); y < .74 * h; y++) { // the tailor's tape
    int x = int(.3 * w + 9 * std::sin(y / 130.));
    // A broad mark crosses the tape after each 40 pixels, and a short one stands at each 10.
    c.rect(x, y, 12, 1, y % 40 < 3 ? Color("#2a2410") : Color("#c8a840"));
    if (y % 10 < 1) c.rect(x, y, 5, 1, "#2a2410");
  }
  for (int k = 0; k < 22; k++) // and his stitches, for now
    c.line(at(.21 + .031 * k, .945), at(.224 + .031 * k, .945), "#d05a50", 3);
  return c.outline(OUTLINE);
}

// The left sleeve: behind the room its lining, in front its cloth, over walls one cell wide. Its number: from which row
// the slit at its cuff is open.
Image sleeve(const Mural &m) {
  int w = m.w(), h = m.h();
  Canvas c(w, h);
  // The same box is painted twice, told apart by m.front: once as lining that fills it, once as
  // walls with an empty room between them.
  if (!m.front) {
    c.rect(0, 0, w, h, [](double dx, double, int x, int y) {
      return pick(material_ramp("#34405e"), .3 + .1 * std::sin(x / 17. + std::sin(y / 90.)) - .1 * dx, x, y, SOFT);
    });
    return c;
  }
  // The dark strip of 3 pixels lies on the inner edge of either wall: at CELL - 3 on the left one,
  // at the wall's own start on the right one.
  for (int x : {0, w - CELL})
    c.rect(x, 0, CELL, h, folds(x ? .48 : .6)).rect(x ? x : CELL - 3, 0, 3, h, CLOTH_WHITE[1]);
  c.rect(0, h - CELL, w, CELL, folds(.5));
  for (int k = 0; k < 2; k++) c.rect(0, h - CELL + 4 + 12 * k, w, 6, tone(GOLD, .6, .1, .3));
  // The slit clears the right wall from the given row down to the last row, which stays whole as
  // the cuff. In a sleeve 20 cells high, 15 opens rows 15 to 18.
  if (!m.args.empty()) c.rect(w - CELL, m.args[0] * CELL, CELL, h - CELL - m.args[0] * CELL, Rgba{});
  return c;
}

// A curtain, drawn aside, under a pelmet with its text.
Image curtain(const Mural &m) {
  const Ramp velvet = material_ramp("#7e2434");
  int w = m.w(), h = m.h(), pelmet = int(.17 * h);
  Canvas c(w, h);
  for (int y = pelmet - 8; y < h; y++) {
    // The reach is the share of the width that each half covers. It shrinks from .3 to .09 at the
    // tie, then widens to .14. In a box 640 wide that is 192 pixels, about 58, then about 90.
    double t = double(y) / h,
           reach = t < .62 ? mix(.3, .09, smoothstep(.17, .62, t)) : mix(.09, .14, smoothstep(.62, .8, t));
    for (int x = 0; x < w; x++) {
      // This is 0 at the outer edge and 1 at the cloth's inner edge on both sides. The folds are
      // counted along it, so they crowd together where the curtain is gathered.
      double in = min(x, w - 1 - x) / (reach * w);
      if (in > 1) continue;
      double fold = std::sin(in * 19 + 1.5 * t);
      c.set_px(x, y,
        abs(t - .62) < .014 ? pick(GOLD, .6 - .3 * in, x, y) : pick(velvet, .46 + .24 * fold - .12 * in, x, y, SOFT));
    }
  }
  for (int x = 0; x < w; x++) {
    // The absolute sine makes five swags across the width. The foot of the cloth hangs between .68
    // and all of the pelmet's height, and the fringe follows it.
    double swag = std::abs(std::sin(PI * x * 5 / w)), fold = std::sin(x / 6. + 2 * swag);
    int foot = int(pelmet * (.68 + .32 * swag));
    for (int y = 0; y < foot; y++) c.set_px(x, y, pick(velvet, .56 + .12 * fold - .2 * y / foot, x, y, SOFT));
    c.rect(x, foot - 3, 1, 6 + 2 * (x % 3), GOLD[size_t(2 + x % 3)]);
  }
  if (!m.text.empty()) {
    PixelFont::Mask text = PixelFont::scale2x(PixelFont::mask(m.text));
    for (int y = 0; y < text.h; y++)
      for (int x = 0; x < text.w; x++)
        if (text.at(x, y)) c.set_px((w - text.w) / 2 + x, pelmet / 3 - text.h / 2 + y, GOLD[5]);
  }
  return c.outline(OUTLINE);
}

// A small white ship under a tea cosy; or only the cosy, once its owner has flown. Numbers: width, height, flown.
Canvas paint_berth(const int *k) {
  const Ramp hull = material_ramp("#a8b0c0"),
             wool[] = {material_ramp("#b04a48"), material_ramp("#d0c4a0"), material_ramp("#4a6a8a")};
  double w = k[0], h = k[1];
  bool flown = k[2];
  Canvas c(k[0], k[1]);
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  // The sideways distance shifts the rows, which bends them into stitches 12 wide and 9 high. The
  // wool changes after 18 pixels, two stitches, and the three colours repeat after 54.
  auto knitted = [&](double dx, double dy, int x, int y) {
    double u = mod(x, 12) - 6, v = mod(y + .9 * (6 - abs(u)), 9) / 9;
    return pick(wool[(y / 18) % 3], .4 + .3 * (1 - std::pow(2 * v - 1, 2)) - .2 * dx - .14 * dy, x, y);
  };
  auto bobble = [&](Vec2 mid) {
    c.disc(int(mid.x), int(mid.y), .12 * h, [&](double dx, double dy, int x, int y) {
      return pick(wool[1], .6 - .2 * dx - .3 * dy + .4 * (noise(x / 2, y / 2, 4) - .5), x, y);
    });
  };
  // The fallen cosy is a picture of its own, low in the box, and the function leaves before any of
  // the ship is painted.
  if (flown) {
    c.poly({at(.2, .98), at(.24, .84), at(.36, .76), at(.5, .82), at(.6, .74), at(.7, .86), at(.74, .98)}, knitted);
    bobble(at(.76, .88));
    return c.outline(OUTLINE);
  }
  c.poly({at(.04, .3), at(.14, .28), at(.24, .6), at(.06, .66)}, tone(hull, .5, .2, .2));
  c.limb(
    {at(.08, .66), at(.3, .64), at(.66, .64), at(.97, .74)}, {.26 * h, .44 * h, .42 * h, 6}, tone(hull, .62, .1, .34));
  c.poly({at(.78, .55), at(.88, .64), at(.8, .66), at(.72, .56)}, "#2a4a6a");
  // The cosy goes on after hull and window, so it hides the middle of the ship and leaves nose and
  // tail showing.
  c.poly(
    {at(.2, .9), at(.19, .6), at(.25, .36), at(.36, .2), at(.52, .2), at(.63, .36), at(.68, .6), at(.67, .9)}, knitted);
  bobble(at(.44, .14));
  return c.outline(OUTLINE);
}
// This still picture holds the struts alone. The ship belongs to Berth, whose picture depends on
// the flag.
Image cosy(const Mural &m) { // the struts on which it stands stay where they are
  const Ramp hull = material_ramp("#a8b0c0");
  Canvas c(m.w(), m.h());
  for (double x : {.24, .7}) c.rect(int(x * m.w()), int(.8 * m.h()), 8, int(.2 * m.h()), hull[1]);
  return c.outline(OUTLINE);
}
struct Berth : Node {
  // The flag is read once, when the node is made. If it is set later, this berth keeps its ship
  // until a new node is built. It is an int so that it can stand among the picture's numbers.
  int w = 0, h = 0, flown = GameState::flags.has("rift_open");
  void draw(Draw &d) override { d.pic(sprite("director's berth", {w, h, flown}, paint_berth), Vec2{}); }
};
void add_cosy(Node &on, const Mural &m) {
  on.add<Berth>([&](Berth &b) { b.w = m.w(), b.h = m.h(); });
}

// A block of ice and what was in it. Its number says what, its text is the label.
Image frozen(const Mural &m) {
  const Ramp ice{"#2a5a80", "#4080a8", "#62a4c8", "#8cc4de", "#c0e4f2", "#ffffff"};
  constexpr Color IN = "#1c3a5c";
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  c.poly({at(.06, .1), at(.3, .03), at(.9, .06), at(.97, .2), at(.95, .97), at(.04, .97)},
    [&](double dx, double dy, int x, int y) {
      // A crack runs where the noise passes through its middle value, which gives thin winding
      // lines. The box's x is the seed, so blocks in different places crack differently.
      double crack = abs(snoise(x / 34., y / 26., int(m.box.x)) - .5);
      return pick(
        ice, crack < .012 ? .85 : .46 - .14 * dx - .14 * dy + .14 * (snoise(x / 22., y / 9., 3) - .5), x, y, SOFT);
    });
  // No number counts as 0, the mitten, and a number without a case of its own gives the figure at
  // the end.
  switch (m.args.empty() ? 0 : m.args[0]) {
  case 0: // a mitten, left
    c.limb({at(.5, .36), at(.5, .6)}, {.3 * w, .28 * w}, IN).limb({at(.64, .58), at(.74, .42)}, {.12 * w, .1 * w}, IN);
    c.rect(int(.36 * w), int(.66 * h), int(.28 * w), int(.1 * h), "#2c5478");
    break;
  case 1: // a kettle
    c.oval(at(.48, .56), {.2 * w, .18 * h}, IN).limb({at(.64, .58), at(.8, .42)}, {10, 6}, IN);
    c.limb({at(.34, .46), at(.38, .28), at(.58, .28), at(.62, .46)}, {5}, IN);
    break;
  case 2: // an umbrella, open
    c.oval(at(.5, .46), {.34 * w, .24 * h}, IN, -1, 0).line(at(.5, .4), at(.5, .78), IN, 4);
    c.limb({at(.5, .78), at(.55, .82), at(.6, .77)}, {4}, IN);
    break;
  case 3: // a fish, surprised
    c.oval(at(.46, .5), {.26 * w, .14 * h}, IN).poly({at(.66, .5), at(.86, .36), at(.86, .64)}, IN);
    c.disc(int(.32 * w), int(.46 * h), 5, ice[4])
      .disc(int(.32 * w), int(.46 * h), 2, IN)
      .disc(int(.21 * w), int(.53 * h), 3, ice[3]);
    break;
  default: // one of the fleet, who went to look
    c.disc(int(.5 * w), int(.3 * h), .09 * w, IN).limb({at(.5, .42), at(.5, .64)}, {.2 * w, .16 * w}, IN);
    c.limb({at(.6, .42), at(.72, .28), at(.7, .16)}, {8, 7, 7}, IN).limb({at(.4, .44), at(.32, .6)}, {8, 7}, IN);
    for (double x : {.45, .55}) c.limb({at(.5, .62), at(x, .88)}, {9, 8}, IN);
  }
  // The glints come after the shape, which puts it inside the ice and not on top.
  for (int k = 0; k < 3; k++) c.line(at(.1 + .05 * k, .38 + .1 * k), at(.24 + .05 * k, .12 + .1 * k), ice[4], 2);
  if (!m.text.empty()) {
    PixelFont::Mask text = PixelFont::mask(m.text);
    // The label grows with its text: 5 pixels to spare on either side and 3 above and below.
    c.rect(int(.5 * w) - text.w / 2 - 5, int(.89 * h) - 8, text.w + 10, text.h + 6, "#e8e4d4");
    for (int y = 0; y < text.h; y++)
      for (int x = 0; x < text.w; x++)
        if (text.at(x, y)) c.set_px(int(.5 * w) - text.w / 2 + x, int(.89 * h) - 5 + y, "#2a2a34");
  }
  return c.outline(OUTLINE);
}

// The five blocks carry the numbers 0 to 4, so the sheet shows each branch of frozen. A new branch
// needs an entry here to be seen.
const Rows<Contact> sheets{{"murals_fleet", [] {
                              return mural_sheet({{"curtain", 20, 9, {}, "THE WAKING"}, {"cosy", 13, 4},
                                {"frozen", 4, 4, {0}, "31"}, {"frozen", 4, 4, {1}, "31"}, {"frozen", 4, 4, {2}, "31"},
                                {"frozen", 4, 4, {3}, "31"}, {"frozen", 4, 4, {4}, "31"}, {"coat", 34, 43, {15, 22}}});
                            }}};

const Rows<MuralKind> here{
  {"coat", coat}, {"sleeve", sleeve}, {"curtain", curtain}, {"cosy", cosy, add_cosy}, {"frozen", frozen}};
} // namespace
