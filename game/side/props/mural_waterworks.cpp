// What people built while there was water, and against it: a ferry whose lake has gone, and the pumps of a fen.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
// A paddle steamer, 13 rows high, with decks on its rows 2, 4 and 7. The wind has taken most of its paint.
Image ferry(const Mural &m) {
  const Ramp white = material_ramp("#b4a488"), wood = material_ramp("#7a5a3c"), red = material_ramp("#8a4030"),
             iron = material_ramp("#4a4442");
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  // Places are given as a share of the width and a row out of 13, so the ship's main shapes scale
  // with its box.
  auto at = [&](double x, double row) { return Vec2{x * w, row / 13 * h}; };
  // The fill it returns keeps references to both ramps and a copy of the shade, so a ramp handed
  // in has to outlive the drawing call.
  auto planks = [&](const Ramp &paint, double shade) {
    return [&paint, &wood, shade](double dx, double dy, int x, int y) {
      // It peels plank by plank: lifted at its edge, with a shadow under that.
      double bare = .6 * snoise(x / 40., 1.4 * (y / 13), 5) + .4 * snoise(x / 9., y / 4., 6) - .6;
      // One dark row in 13 parts the planks, and the butt joints, 96 pixels apart, shift by 37
      // from plank to plank so that they don't line up.
      bool seam = mod(y, 13) < 1 || (mod(x + y / 13 * 37, 96) < 1);
      double grain = snoise(x / 26., y / 1.5, 3) - .5, edge = abs(bare) > .02 ? 0 : bare > 0 ? -.3 : .16;
      return pick(bare > 0 ? wood : paint,
        shade - .08 * dx - .14 * dy - (seam ? .2 : 0) + (bare > 0 ? .3 : .06) * grain + edge, x, y);
    };
  };
  auto house = [&](double from, double to, double top, double foot, double roof, int windows) {
    Vec2 a = at(from, top), b = at(to, foot);
    c.rect(int(a.x), int(a.y), int(b.x - a.x), int(b.y - a.y), planks(white, .56));
    double pitch = (b.x - a.x) / windows;
    for (int i = 0; i < windows; i++) {
      int x = int(a.x + (i + .5) * pitch) - 11, y = int(a.y + .34 * (b.y - a.y)), high = int(.4 * (b.y - a.y));
      c.rect(x - 3, y - 3, 28, high + 6, wood[1]).rect(x, y, 22, high, "#1c1a20");
      if (noise(i, int(from * 100), 7) > .35) c.line({x + 4., y + high - 4.}, {x + 15., y + 3.}, "#5a646a", 3);
    }
    Vec2 l = at(from - roof, top), r = at(to + roof, top);
    c.rect(int(l.x), int(l.y), int(r.x - l.x), 9, tone(wood, .6, .1, .3));
  };
  // Drawn before the houses, so that the middle one, which begins at row 2, hides their feet at
  // 2.2.
  for (double x : {.3, .4}) { // the funnels lean a little by now
    c.poly({at(x, 2.2), at(x + .05, 2.2), at(x + .038, .1), at(x - .014, .1)}, tone(iron, .5, .35, 0));
    c.poly({at(x - .007, 1.1), at(x + .044, 1.1), at(x + .041, .65), at(x - .01, .65)}, tone(red, .55, .35, 0));
  }
  house(.57, .67, .5, 2, .012, 2), house(.2, .68, 2, 4, .03, 8), house(.1, .84, 4, 7, .03, 13);
  for (double x = .035; x < .97; x += .028) c.rect(int(x * w), int(6.25 / 13 * h), 3, int(.8 / 13 * h), wood[3]);
  c.rect(int(.035 * w), int(6.2 / 13 * h), int(.93 * w), 3, wood[4]);
  c.poly({at(.01, 7), at(.995, 7), at(.965, 9.4), at(.9, 13), at(.07, 13), at(.025, 10)}, planks(white, .5));
  c.poly({at(.035, 11), at(.94, 11), at(.9, 13), at(.07, 13)}, planks(red, .42));
  c.rect(int(.01 * w), int(7 / 13. * h), int(.985 * w), 8, tone(wood, .62, .1, .3));
  Vec2 hub = at(.44, 10.2);
  // With the hub at row 10.2 the wheel reaches down to row 13.6, so the picture's lower edge cuts
  // it off.
  double r = 3.4 / 13 * h;
  c.disc(int(hub.x), int(hub.y), r + 8, tone(wood, .5, .2, .3)).disc(int(hub.x), int(hub.y), r, "#181418");
  for (int k = 0; k < 16; k++) { // the wheel, with a few blades missing
    Vec2 way = polar(TAU * k / 16 + .1);
    c.line(hub, hub + way * (r - 4), iron[3], 3);
    if (k % 5 != 3) c.line(hub + way * (.62 * r), hub + way * (r - 4), wood[3], 11);
  }
  c.disc(int(hub.x), int(hub.y), 12, tone(iron, .6, .3, .3));
  for (int k = 0; k <= 40; k++) { // the upper half of its box
    double a = PI + PI * k / 40;
    c.line(hub + polar(a, .5 * r), hub + polar(a, r + 7), k % 4 ? white[2] : wood[1], 8);
  }
  c.rect(int(hub.x - r) - 8, int(hub.y) - 4, int(2 * r) + 16, 8, tone(wood, .6, .1, .3));
  print(c, m.text, at(.76, 8.6), "#2a1614");
  // Touches filled pixels only, so the sand keeps to the ship's shape. To its 10 to 36 rows the
  // sixth power adds 18 at the two ends but hardly anything between: .28 a quarter of the way in.
  // It lies over the hull and must come after it.
  for (int x = 0; x < w; x++) { // sand has drifted against it
    int high = int(10 + 26 * snoise(x / 70., 1, 4) + 18 * std::pow(abs(2 * x / w - 1), 6));
    for (int y = m.h() - high; y < h; y++)
      if (c.filled(x, y)) c.set_px(x, y, pick(material_ramp("#b08a58"), .62 - .2 * (y - h + high) / high, x, y));
  }
  return c.outline(OUTLINE);
}

// The ferry's anchor, on as much chain as the box is high. It found no ground.
Image anchor(const Mural &m) {
  const Ramp iron = material_ramp("#6a5044");
  // The anchor takes 1.25 widths at the bottom and the chain gets the rest: in a box twice as high
  // as wide, top is .75 of the width.
  double w = m.w(), h = m.h(), mid = w / 2, top = h - 1.25 * w;
  Canvas c(m.w(), m.h());
  auto metal = [&](double dx, double dy, int x, int y) {
    double shade = .5 - .2 * dx - .12 * dy + .14 * (snoise(x / 9., y / 9., 4) - .5);
    return rusty(iron, snoise(x / 17., y / 23., 9) - .62, shade, x, y);
  };
  // Links come every 20 pixels but are 30 or 32 high, so each overlaps the next. The first starts
  // above the box, as if the chain went on, and Rgba{} cuts the hole in the open ones.
  for (int y = -8, i = 0; y < top + 6; y += 20, i++) // links, seen from the front and from the side by turns
    i % 2 ? c.rect(int(mid) - 4, y, 8, 30, metal)
          : c.oval({mid, y + 14.}, {11, 16}, metal).oval({mid, y + 14.}, {5, 10}, Rgba{});
  c.disc(int(mid), int(top) + 16, 19, metal).disc(int(mid), int(top) + 16, 10, Rgba{});
  c.rect(int(mid) - 10, int(top) + 33, 20, int(h - top) - 50, metal);
  c.limb({{.22 * w, top + .3 * w}, {.78 * w, top + .3 * w}}, {9, 9}, metal);
  for (int side : {-1, 1}) {
    auto at = [&](double x, double y) { return Vec2{mid + side * x * w, top + y * w}; };
    c.limb({at(0, 1.17), at(.2, 1.12), at(.36, .98), at(.43, .78)}, {15, 14, 12, 9}, metal);
    c.poly({at(.45, .62), at(.48, .86), at(.3, .8)}, metal);
  }
  return c.outline(OUTLINE);
}

// A hand pump for a giant's kitchen. A number after its box says whether this one does its work.
constexpr Vec2 PIVOT{.6, .17};
Image pump(const Mural &m) {
  const Ramp green = material_ramp("#4a6a50"), iron = material_ramp("#55585a"), moss = PIX::ramp_colors("moss");
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  auto paint = [&](double dx, double dy, int x, int y) {
    double shade = .56 - .34 * dx * abs(dx) - .08 * dy + .3 * std::exp(-30 * std::pow(dx + .5, 2)) +
      .12 * (snoise(x / 4., y / 60., 5) - .5);
    return rusty(green, snoise(x / 15., y / 37., m.seed + 3) - .68, shade, x, y, SOFT);
  };
  c.limb({at(.44, .36), at(.2, .36), at(.1, .42), at(.09, .52)}, {21, 20, 19, 21}, paint); // its spout
  c.rect(int(.32 * w), int(.2 * h), int(.34 * w), int(.72 * h), paint);
  for (double y : {.19, .3, .56, .84}) c.rect(int(.28 * w), int(y * h), int(.42 * w), 13, tone(iron, .58, .3, .25));
  c.poly({at(.34, .2), at(.64, .2), at(.58, .1), at(.4, .1)}, paint).disc(int(.49 * w), int(.08 * h), 13, paint);
  c.rect(int(.16 * w), int(.91 * h), int(.66 * w), int(.09 * h), tone(iron, .46, .2, .3));
  c.disc(int(.49 * w), int(.7 * h), 25, tone(iron, .34, .2, .2));
  if (!m.text.empty()) print(c, m.text, at(.49, .7), "#e8d8a0");
  // A filled pixel under an empty one is a top; the scan starts at row 1 because it looks one row
  // up. Moss then grows down from there: noise of .8 gives int(6.8), so 6 rows, and less than 3/11
  // gives none.
  for (int x = 0; x < w; x++) // what grows on all that faces up
    for (int y = 1; y < h; y++)
      if (c.filled(x, y) && !c.filled(x, y - 1))
        for (int k = 0, deep = int(11 * snoise(x / 9., y / 9., m.seed + 7) - 2); k < deep; k++)
          c.set_px(x, y + k, pick(moss, .8 - .08 * k, x, y));
  return c.outline(OUTLINE);
}
Canvas paint_lever(const int *k) { // its length; it turns round the first cell's middle
  const Ramp iron = material_ramp("#5c6062");
  // The knob's far side is at the length plus 20, so 24 extra leaves room for the outline.
  Canvas c(k[0] + 24, 48);
  c.limb({{20, 24}, {.5 * k[0], 18}, {k[0] + 4., 26}}, {13, 9, 10}, tone(iron, .55, .1, .4));
  return c.disc(20, 24, 8, tone(iron, .7, .3, .3))
    .disc(k[0] + 6, 26, 14, tone(material_ramp("#a84a3a"), .55, .3, .3))
    .outline(OUTLINE);
}
// frame() moves a phase on and draw() turns it into an angle, from -.32 to .52. A lever that
// doesn't work stays at .62 and makes no sound.
struct Lever : Node {
  int length = 0;
  bool works = false;
  double stroke = 0;
  void frame(double dt) override {
    if (!works) return;
    // Counts strokes, one in three seconds. The sounds come when the whole number changes: 2.98
    // with a dt of .1 goes to 3.013 and they play, just once even if a long frame skips a number.
    double before = std::exchange(stroke, stroke + dt / 3);
    if (int(before) != int(stroke)) play({.snd = {{"land", -16, .5}, {"drip", -12, .6}}, .near = 500}, world_pos());
  }
  void draw(Draw &d) override {
    double turn = works ? .1 + .42 * std::sin(TAU * stroke) : .62;
    // The offset is the middle of the round end that paint_lever() draws at 20, 24, so the sprite
    // turns about the node's own place. Change both together.
    d.place({}, turn).pic(sprite("great_lever", {length}, paint_lever), Vec2{-20, -24}).place();
  }
};
// Without arguments, or with a first one of 0, the lever hangs still.
void swing(Node &on, const Mural &m) {
  on.add<Lever>([&](Lever &l) {
    l.pos = PIVOT * Vec2{m.w(), m.h()}, l.length = int(.62 * m.w()), l.works = !m.args.empty() && m.args[0];
  });
}

const Rows<Contact> sheets{{"murals_waterworks", [] {
                              return mural_sheet({{"ferry", 32, 13, {}, "HIGH WATER"}, {"pump", 9, 12, {}, "1"},
                                {"pump", 7, 10, {}, "4"}, {"anchor", 6, 12}});
                            }}};
// Only the pump names a second function, which adds the lever as a node to the painted body.
const Rows<MuralKind> here{{"ferry", ferry}, {"anchor", anchor}, {"pump", pump, swing}};
} // namespace
