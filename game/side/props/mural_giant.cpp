// What a giant wore and used, and the people who nursed him: half a knee warmer, his thermometer, a ribbon, his boots.
// They stand behind the room as large as their box, and ledges lead up over them.
#include "game/fx/contact.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

// Outlines the canvas it is given, then mixes a fifth of a dark blue into it, so that the thing
// sits back behind the room. The outline comes first so that it is dimmed too. It changes the
// caller's canvas, and a second call would darken it again.
Image behind(Canvas &c) {
  c.outline(OUTLINE);
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++)
      if (c.filled(x, y)) c.set_px(x, y, mix(Color(c.get_px(x, y)), "#10121c", .2));
  return c;
}

namespace {
constexpr int CELL = 32;

// One stitch is a V. Bands of other wool run across, and where somebody dropped a stitch only its threads are left,
// like rungs. Its number is the column where that is.
Image knitting(const Mural &m) {
  constexpr int WIDE = 16, HIGH = 12, NEEDLE = 12, CUFF = 3 * CELL, LADDER = 68; // half of its width
  const Ramp RED = material_ramp("#a83a3a"), CREAM = material_ramp("#d8c8a0"), BLUE = material_ramp("#4a6a8a");
  int w = m.w(), h = m.h(), drop = m.args.empty() ? w / 2 : m.args[0] * CELL;
  Canvas c(w, h);
  // The bands repeat after 26 rows of stitches: cream in 0 to 2 and in 6 and 7, blue in 16 to 18,
  // red in the others.
  auto wool = [&](int row) -> const Ramp & {
    int band = row % 26;
    return band < 3 || (band > 5 && band < 8) ? CREAM : band > 15 && band < 19 ? BLUE : RED;
  };
  // The two sides pass different values of s, so their ragged edges don't mirror each other.
  auto edge = [&](int y, int s) { return 6 + int(9 * snoise(y / 40., s, m.seed)); };
  for (int y = NEEDLE; y < h; y++)
    for (int x = edge(y, 1); x < w - edge(y, 2); x++) {
      bool cuff = y > h - CUFF;
      if (y > h - 10 + 8 * std::sin(x / 21.)) continue;
      // Within the ladder only two lines of thread are painted in each row of stitches, and the
      // rest stays empty. It ends above the cuff, which is whole.
      if (abs(x - drop) < LADDER && !cuff) { // the ladder
        int in = y % HIGH, sag = int(4 * (1 - std::pow((x - drop) / double(LADDER), 2)));
        if (in == 4 + sag || in == 5 + sag) c.set_px(x, y, wool(y / HIGH)[in == 4 + sag ? 4 : 2]);
        continue;
      }
      double u = mod(x, WIDE) - WIDE / 2. + .5, fold = .12 * std::sin(x / 50. + y / 170.);
      if (cuff) { // ribs
        double rib = mod(x, 24) / 12. - 1;
        c.set_px(x, y, pick(CREAM, .62 - .5 * rib * rib + .1 * (mod(y, 7) > 3) + fold, x, y));
        continue;
      }
      // The shift is greatest in the middle of a column and fades towards its edges, so the point
      // of each V lies where two columns of 16 pixels meet.
      double v = y + .9 * (WIDE / 2. - abs(u)), in = mod(v, HIGH) / HIGH; // along the legs of the V
      // The first term is brightest halfway down a stitch, the second 4 pixels from the column's
      // middle, along a leg. Together they make each leg look round.
      double round = 1 - std::pow(2 * in - 1, 2), leg = 1 - std::pow((abs(u) - 4) / 4, 2);
      double shade = .22 + .3 * round + .2 * leg - .06 * (u > 0) + fold + .08 * (noise(x, y, 5) - .5);
      // The row comes from the shifted v, not from y, so a change of colour follows the legs of
      // the stitches instead of cutting straight across them.
      c.set_px(x, y, pick(wool(int(v / HIGH)), shade, x, y));
    }
  c.rect(0, 2, w, 8, tone(material_ramp("#8a7a5a"), .6, 0, .35)); // the needle, and the loops on it
  for (int x = 8; x < w - 8; x += WIDE) c.rect(x, 0, 7, 14, tone(RED, .55, .3, .2));
  return behind(c);
}

// Tall as a mast. Its numbers are the rows of its marks, counted from its top.
Image thermometer(const Mural &m) {
  constexpr const char *MARKS[] = {"DOCTOR", "WARM", "COLD"};
  // The tube is 108 pixels wide and the board sticks out 34 more on either side. These are fixed
  // sizes, so a narrow box cuts them off, while the height stretches with the box.
  int w = m.w(), h = m.h(), mid = w / 2, bulb = 44, half = 54, board = 34;
  Canvas c(w, h);
  const Ramp glass = material_ramp("#7a98a8"), frame = material_ramp("#c8b890");
  c.rect(mid - half - board, 10, 2 * (half + board), h - bulb - 20,
    [&](double dx, double, int x, int y) { // a board behind it
      return pick(frame, .52 - .2 * dx + .16 * (noise(x / 3, y / 40, 8) - .5), x, y);
    });
  for (int k = 0; k < 3; k++) c.rect(mid - half - board, 16 + k * (h - bulb - 40) / 2, 2 * (half + board), 3, frame[1]);
  c.oval({mid, h - bulb - 4}, {bulb + 10, bulb}, tone(material_ramp("#b83038"), .55, .3, .3));
  c.oval({mid - 14, h - bulb - 20}, {9, 6}, "#ffc8b8");
  c.rect(mid - half, 4, 2 * half, h - 2 * bulb,
    [&](double dx, double, int x, int y) { return pick(glass, .3 + .25 * (dx < -.78) + .12 * (dx > .86), x, y); });
  // This takes the last number, so the rows have to be given from top to bottom. Without numbers
  // the mercury stands at half the height.
  int level = m.args.empty() ? h / 2 : m.args.back() * CELL; // the mercury stands at its lowest mark
  c.rect(mid - 13, 14, 26, h - 2 * bulb - 10, glass[1]);
  // The column runs on past the end of the tube into the bulb, so that the two look like one body
  // of mercury.
  c.rect(mid - 11, level, 22, h - bulb - level, tone(material_ramp("#c83a40"), .55, .35));
  for (int y = 24, n = 0; y < h - 2 * bulb - 10; y += 16, n++)
    c.rect(mid + half - (n % 4 ? 10 : 20), y, n % 4 ? 10 : 20, 2, "#2a2a30");
  // There are three names, so a fourth number gets no line and no text, though as the last one it
  // would still set the mercury.
  for (size_t i = 0; i < min(m.args.size(), std::size(MARKS)); i++) {
    int y = m.args[i] * CELL;
    PixelFont::Mask text = PixelFont::mask(MARKS[i]);
    c.rect(mid - half + 2, y - 3, 2 * half - 4, 3, "#c83a3a");
    // Halving tx and ty reads each pixel of the mask four times, which doubles the letters. Their
    // width is then 2 * text.w, and starting at mid - text.w centres them.
    for (int ty = 0; ty < 2 * text.h; ty++)
      for (int tx = 0; tx < 2 * text.w; tx++)
        if (text.at(tx / 2, ty / 2)) c.set_px(mid - text.w + tx, y - 8 - 2 * text.h + ty, "#f0e8d0");
  }
  return behind(c);
}

// A bow, tied by somebody who took trouble.
Image bow(const Mural &m) {
  const Ramp silk = material_ramp("#c85a88");
  double w = m.w(), h = m.h(), mid = w / 2, y = .4 * h;
  Canvas c(m.w(), m.h());
  auto fold = [&](double dx, double dy, int x, int py) {
    return pick(silk, .5 - .2 * dy + .22 * std::sin(7 * dx + 3 * dy) + .06 * (noise(x, py, 3) - .5), x, py);
  };
  // Both halves use the same numbers with the sign turned. The tail goes down first, then the loop
  // over it, then the dark opening inside the loop. The knot comes after both halves and covers
  // the place where they meet.
  for (int side : {-1, 1}) {
    c.poly({{mid, y}, {mid + side * .2 * w, h - 6}, {mid + side * .29 * w, h - 22}, {mid + side * .4 * w, h - 4},
             {mid + side * .16 * w, y}},
      fold);
    c.poly(
      {{mid, y - 5}, {mid + side * .24 * w, 8}, {mid + side * .43 * w, 5}, {mid + side * .48 * w, .2 * h},
        {mid + side * .46 * w, .58 * h}, {mid + side * .4 * w, .7 * h}, {mid + side * .22 * w, .62 * h}, {mid, y + 9}},
      fold);
    c.poly({{mid + side * .2 * w, y - 2}, {mid + side * .4 * w, .2 * h}, {mid + side * .4 * w, .54 * h}}, silk[1]);
  }
  c.oval({mid, y + 2}, {.075 * w, .15 * h}, tone(silk, .62, .3, .3));
  return behind(c);
}

// A left or, with a 1, a right boot. After a second 1 one sees into it, after a 2 through it: in front
// of another one, with ledges between them.
Image boot(const Mural &m) {
  const Ramp hide = material_ramp("#8a5a38"), sole = material_ramp("#3a2e2a"), lace = material_ramp("#c8b080"),
             lining = material_ramp("#4a3a34");
  double w = m.w(), h = m.h();
  // The first number decides the side, and a missing one means left. The second, read further
  // down, decides whether one sees into the boot.
  bool right = !m.args.empty() && m.args[0];
  Canvas c(m.w(), m.h());
  // A right boot is the left one mirrored, so all shapes below are written once, for the left.
  auto at = [&](double x, double y) { return Vec2{(right ? 1 - x : x) * w, y * h}; };
  auto leather = [&](double, double, int x, int y) {
    // The painter gets canvas pixels, which at has not mirrored, so it turns x round itself. Down
    // to .62 of the height the roundness is measured about the shaft's middle, below that about
    // the whole foot's.
    double px = (right ? w - x : x) / w, py = y / h, round = py < .62 ? (px - .3) / .26 : (px - .5) / .5;
    double fold = py > .56 && py < .76 ? .1 * std::sin(40 * py + 9 * px) : 0; // at its ankle
    // Multiplying by the absolute value keeps the sign, so one side is lit and the other dark,
    // with little change between them.
    return pick(hide, .56 - .3 * round * abs(round) + fold + .08 * (snoise(x / 5., y / 9., 9) - .5), x, y);
  };
  c.poly({at(.04, .04), at(.52, .04), at(.54, .675), at(.72, .68), at(.92, .76), at(.98, .86), at(.98, .94),
           at(.03, .94), at(.05, .6)},
    leather);
  c.poly(
    {at(.02, .93), at(.99, .93), at(.99, .995), at(.42, .995), at(.4, .97), at(.3, .97), at(.28, .995), at(.02, .995)},
    tone(sole, .5, 0, .3));
  c.poly({at(.02, .02), at(.54, .02), at(.54, .1), at(.02, .1)}, tone(material_ramp("#d8c8a8"), .6, .2, .3)); // fleece
  const std::vector<Vec2> inside{
    at(.15, .06), at(.4, .06), at(.4, .78), at(.7, .78), at(.7, .835), at(.9, .835), at(.9, .945), at(.15, .945)};
  // A 2 clears the opening down to nothing, and a 1 paints lining in the same outline. It has to
  // come after leather, sole and fleece, which would otherwise fill it again, and before the
  // laces.
  if (int open = m.args.size() > 1 ? m.args[1] : 0; open > 1)
    c.poly(inside, Rgba{});
  else if (open)
    c.poly(inside, [&](double dx, double dy, int x, int y) {
      return pick(lining, .34 - .08 * dx + .12 * dy + .1 * (snoise(x / 5., y / 11., 6) - .5), x, y);
    });
  // Tufts 4 pixels wide hang from the fleece, each up to 12 long. The test for filled pixels keeps
  // them from growing across an opening that has just been cleared.
  for (int x = 0; x < w; x++)
    for (int y = int(.09 * h); y < int(.09 * h) + 12; y++)
      if (c.filled(x, y) && noise(x / 4, 1, 5) * 12 > y - .09 * h)
        c.set_px(x, y, pick(material_ramp("#d8c8a8"), .4, x, y));
  c.poly({at(.42, .12), at(.53, .12), at(.54, .68), at(.64, .69), at(.56, .73), at(.44, .62)}, hide[1]); // its tongue
  for (int k = 0; k < 7; k++) {
    Vec2 a = at(.43, .16 + .075 * k), b = at(.53, .19 + .075 * k);
    c.line(a, b, lace[4], 5).line(a + Vec2{0, 3}, b + Vec2{0, 3}, lace[1], 2);
    // This strand runs from the near hole of the next pair back up to the far hole of this one:
    // .235 is .16 + .075. The seventh pair has none below it, so it goes without.
    if (k < 6) c.line(at(.43, .235 + .075 * k), at(.53, .19 + .075 * k), lace[3], 4);
    for (Vec2 eye : {a, b}) c.disc(int(eye.x), int(eye.y), 7, "#b8a060").disc(int(eye.x), int(eye.y), 4, "#1a1412");
  }
  // The length is cut into steps of .012 and the odd ones get a stitch, which leaves gaps as long
  // as the steps between.
  for (double t = .1; t < .92; t += .012) // stitches
    if (int(t / .012) % 2) c.line(at(.02 + t, .915), at(.026 + t, .915), lace[3], 2);
  return behind(c);
}

// A sword laid level, its hilt on the left.
Image sword(const Mural &m) {
  const Ramp steel = material_ramp("#8a94a4"), gold = material_ramp("#b88a3a");
  // Thickness and hilt stop growing at 15 and 70 pixels, so a longer box gives a longer blade and
  // not a clumsier sword. At 320 by 32 the thickness is 9.6, and the hilt is 70 instead of 76.8.
  double w = m.w(), h = m.h(), mid = h / 2, thick = min(.3 * h, 15.), hilt = min(.24 * w, 70.);
  Canvas c(m.w(), m.h());
  c.poly({{hilt, mid - thick}, {w - 2 * thick, mid - thick}, {w - 3, mid}, {w - 2 * thick, mid + thick},
           {hilt, mid + thick}},
    [&](double dx, double dy, int x, int y) {
      // The upper half is bright and the lower one dark, which makes a ridge, and the darker strip
      // along the middle is a groove.
      return pick(steel, (dy < 0 ? .72 : .42) + .1 * std::sin(9 * dx) - (abs(dy) < .16 ? .25 : 0), x, y);
    });
  c.rect(8, int(mid) - 5, int(hilt) - 8, 10, [](double, double dy, int x, int y) {
    return pick(ramp_of(WOOD), .5 - .3 * dy - (mod(x + y, 9) < 3 ? .25 : 0), x, y);
  });
  c.disc(9, int(mid), 8, tone(gold, .55, .3, .3))
    .rect(int(hilt) - 6, int(mid - thick) - 9, 9, int(2 * thick) + 18, tone(gold, .55, .3, .2));
  return behind(c);
}

// A wall that glows from behind. Somebody leant his back against it for nine hundred years. A number: it has gone cool.
Image dent(const Mural &m) {
  // It matters only that there is a number, not which one. The wall is the same either way, and
  // only the colours change.
  const Ramp hot = m.args.empty() ? Ramp{"#2a0a08", "#4a140c", "#7a2410", "#b84416", "#f08028", "#ffd080"}
                                  : Ramp{"#1c1412", "#2c201c", "#40302a", "#5a443c", "#6e564c", "#84685c"};
  int w = m.w(), h = m.h();
  Canvas c(w, h);
  // This is the distance from an ellipse's middle, measured in its own half axes: below 1 inside,
  // 1 on its outline, above 1 outside.
  auto in = [&](Vec2 p, Vec2 at, Vec2 half) { return std::hypot((p.x - at.x) / half.x, (p.y - at.y) / half.y); };
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      Vec2 p{double(x) / w, double(y) / h};
      double ragged = .05 * snoise(x / 30., 1, m.seed) + .02 * snoise(x / 7., 2, m.seed);
      if (p.y < ragged || p.x < .02 * snoise(y / 20., 3, m.seed) || p.x > 1 - .02 * snoise(y / 20., 4, m.seed))
        continue;
      // The least of the four distances joins the ellipses into one figure: head, neck, back and
      // seat. The last has its middle below the box, so the figure runs off the lower edge.
      double back = min(min(in(p, {.5, .3}, {.07, .12}), in(p, {.5, .42}, {.06, .12})),
        min(in(p, {.5, .72}, {.27, .3}), in(p, {.5, 1.02}, {.3, .4})));
      // The rim is 1 on the figure's outline and falls to 0 at a seventh of a unit to either side.
      // Inside, the shade sinks further towards the middle.
      double rim = clamp(1 - abs(back - 1) * 7, 0, 1), inside = back < 1 ? .2 * (1 - back) : 0;
      int row = y / 44, joint = (x + (row % 2) * 46) % 92;
      bool seam = y % 44 < 3 || joint < 3;
      // Away from the rim .1 is added, which lifts the value over the limit of .012 used below. So
      // cracks show only close to the outline.
      double crack = abs(snoise(x / 70., y / 70., m.seed + 6) - .5) + .1 * (rim < .2);
      double shade = (back < 1 ? .12 : .3) + .34 * rim - inside + .1 * (snoise(x / 9., y / 9., 8) - .5);
      // The order matters: a joint replaces the shade of the stone, and a crack then replaces
      // both.
      if (seam) shade = back < 1 ? .42 : .5 + .16 * rim;
      if (crack < .012) shade = .95;
      c.set_px(x, y, pick(hot, shade, x, y));
    }
  // This one doesn't pass through behind, so it gets neither an outline nor the dimming, and keeps
  // its glow.
  return c;
}

// Somebody laid a cold flannel there. It has been singed.
Image flannel(const Mural &m) {
  const Ramp cloth = material_ramp("#c8d0d8"), stripe = material_ramp("#5a7aa8"), burnt = material_ramp("#8a5a3a");
  int w = m.w(), h = m.h();
  Canvas c(w, h);
  for (int x = 2; x < w - 2; x++) {
    // One wave sets both the light and the length of the cloth, so the hem dips and rises with the
    // folds.
    double fold = std::sin(x / 17. + .8 * std::sin(x / 41.));
    int foot = h - 14 + int(6 * fold + 5 * std::sin(x / 60.));
    for (int y = 2; y < foot; y++) {
      // Noise frays the ellipse of the burn. Below .75 the cloth turns brown, and below .5 it is
      // darker as well.
      double scorch =
        std::hypot((x - .55 * w) / (.26 * w), (y - .45 * h) / (.3 * h)) + .35 * snoise(x / 13., y / 13., 3);
      // The stripes are measured up from the hem, so they wave with it. They lie 13 to 17 and 22
      // to 28 pixels above it, with a single line at 33.
      bool band = foot - y > 12 && foot - y < 34 && (foot - y) % 11 < 7;
      double shade = .6 + .2 * fold - (y < 8 ? -.12 : 0) - .12 * y / h;
      c.set_px(x, y, pick(scorch < .75 ? burnt : band ? stripe : cloth, scorch < .5 ? shade - .25 : shade, x, y));
    }
    if (x % 4 < 2) c.rect(x, foot, 1, 5, cloth[3]); // its fringe
  }
  return c.outline(OUTLINE);
}

// As long as a boat.
Image toothbrush(const Mural &m) {
  const Ramp bone = material_ramp("#d8ccb0"), blue = material_ramp("#4a8a9a");
  int w = m.w(), h = m.h(), head = w / 4;
  Canvas c(w, h);
  // Tufts of 5 columns stand 7 pixels apart. Noise varies the top of each column, while all of
  // them end at the same height, where the handle is painted over their feet.
  for (int x = 8; x < head; x += 7)
    for (int k = 0; k < 5; k++) {
      int top = 4 + int(5 * noise(x, k, 3));
      c.rect(x + k, top, 1, h - 22 - top, bone[size_t(2 + (k + x) % 3)]);
    }
  c.limb({{6, h - 14}, {head + 20, h - 14}, {w / 2., h - 16}, {w - 12, h - 12}}, {8, 7, 5, 8}, tone(blue, .55, 0, .35));
  return c.disc(w - 14, h - 12, 3, "#1a1a20").outline(OUTLINE);
}

// A forge under its hood: embers behind an arch of stone, and a pipe that takes the smoke away. A number: it is out.
Image hearth(const Mural &m) {
  const Ramp brick = material_ramp("#5a4238"), iron = material_ramp("#4a4a54"),
             fire{"#3a0e08", "#8a2410", "#d85a18", "#ffa030", "#ffe8a0"},
             ash{"#120c0c", "#1c1614", "#342c2a", "#4c4442", "#6a625e"};
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  // Plates are 74 wide and 58 high. The rivets stand 18 apart in a row 8 pixels above each level
  // seam. Pipe and hood share the painter, so their seams line up.
  auto plates = [&](double dx, double dy, int x, int y) {
    bool seam = mod(y, 58) < 2 || mod(x, 74) < 2, rivet = mod(y + 8, 58) < 3 && mod(x, 18) < 3;
    return pick(iron, .5 - .22 * dx - .08 * dy + .14 * rivet - .22 * seam + .08 * (noise(x / 3, y / 5, 4) - .5), x, y);
  };
  c.rect(int(.4 * w), 0, int(.2 * w), int(.2 * h), plates);
  c.poly({{.4 * w, .16 * h}, {.6 * w, .16 * h}, {.96 * w, .46 * h}, {.96 * w, .53 * h}, {.04 * w, .53 * h},
           {.04 * w, .46 * h}},
    plates);
  c.rect(int(.08 * w), int(.53 * h), int(.84 * w), int(.47 * h), [&](double dx, double, int x, int y) {
    // Odd rows move by 16, half a brick. The noise takes the brick's number and row instead of the
    // pixel, so each brick has one tone of its own.
    int row = y / 15, at = x + row % 2 * 16;
    return pick(brick, (y % 15 < 2 || at % 32 < 2 ? .2 : .48) - .16 * dx + .12 * (noise(at / 32, row, 2) - .5), x, y);
  });
  double low = .9 * h, top = .6 * h, half = .3 * w;
  for (int y = int(top); y < low; y++) {
    // The opening is nearly full width for a long way and then closes: halfway up it still has .97
    // of its reach, at nine tenths .59. The clamp matters in the first row, which may lie a
    // fraction above top and would give the root of a negative number.
    double up = clamp((low - y) / (low - top), 0, 1), reach = half * std::sqrt(1 - std::pow(up, 4));
    for (int x = int(w / 2 - reach); x < w / 2 + reach; x++) {
      double flame = snoise(x / 9., y / 17. + 3 * up, 6), coals = up < .22 ? .3 * (noise(x / 6, y / 5, 3) - .5) : 0;
      double heat = .95 - 1.1 * up * (.5 + flame) + coals;
      // Glowing or cold, the heat is computed alike. When the fire is out, only the lowest part
      // keeps something of it, and above that there is faint smoke-grey noise.
      c.set_px(x, y, m.args.empty() ? pick(fire, heat, x, y) : pick(ash, up < .18 ? .8 * heat : .2 * flame, x, y));
    }
  }
  c.rect(int(.14 * w), int(low), int(.72 * w), 9, tone(iron, .6, 0, .3));
  return behind(c);
}

// Two wires that run out of the wall, and their bend.
Image hairpin(const Mural &m) {
  const Ramp wire = material_ramp("#8a92a4");
  int w = m.w(), mid = m.h() / 2;
  Canvas c(w, m.h());
  for (int side : {-1, 1}) {
    int y = mid + 9 * side;
    c.rect(0, y - 3, w - 12, 6,
      [&](double, double dy, int x, int py) { return pick(wire, .55 - .35 * dy + .2 * (mod(x, 46) < 9), x, py); });
  }
  // The disc makes the bend and the smaller one its hole. The last rectangle clears what the disc
  // left between the wires: rows mid - 5 to mid + 5, which just miss both of them.
  c.disc(w - 14, mid, 12, wire[3]).disc(w - 16, mid, 6, Rgba{}).rect(0, mid - 5, w - 20, 11, Rgba{});
  return behind(c);
}

// A comb of horn with its teeth down, over the rock that is shaped like it: of each tooth, two cells wide, the column
// and the lowest row of its hole.
Image comb(const Mural &m) {
  constexpr int OVER = 7; // rock is never quite straight
  const Ramp horn = material_ramp("#a8682a"), dark = material_ramp("#4a2410");
  int w = m.w(), h = m.h();
  bool small = m.args.empty(); // with no rock to shape it, and dim: gold flies before it
  Canvas c(w, h);
  auto shell = [&](double dx, double dy, int x, int y) {
    double cloud = snoise(x / 38., y / 26., 3) + .35 * snoise(x / 11., y / 9., 4);
    return pick(cloud > .78 ? dark : horn,
      (small ? .28 : .55) - .12 * dx - .22 * dy + .1 * (snoise(x / 90., y / 5., 5) - .5), x, y);
  };
  if (small) {
    for (int x = 6; x + 6 < w; x += 10) c.rect(x, h / 3, 5, h - h / 3 - x % 3, shell);
    return c.rect(2, 2, w - 4, h / 3, shell).rect(6, 5, w - 12, 2, horn[3]).outline(OUTLINE);
  }
  // The numbers go in pairs, and an odd one at the end is ignored. A tooth is 7 pixels wider than
  // its two cells on either side, to hide the rock's edge.
  for (size_t i = 0; i + 1 < m.args.size(); i += 2) {
    int x = m.args[i] * CELL - OVER, wide = 2 * CELL + 2 * OVER;
    c.rect(x, 3 * CELL, wide, h - 3 * CELL, shell);
    // The hole takes three cells, the given row and the two above, less 7 pixels at either end.
    // For row 8 it runs from 199 to 281. It is 2 pixels wider than the tooth on each side, so that
    // no sliver remains.
    c.rect(x - 2, (m.args[i + 1] - 2) * CELL + OVER, wide + 4, 3 * CELL - 2 * OVER, Rgba{});
  }
  // The spine is painted after the teeth and covers their upper ends, so tooth and spine need no
  // joint.
  c.rect(10, 10, w - 20, 4 * CELL - 4, shell).rect(18, 16, w - 36, 3, horn[5]);
  for (int x : {10, w - 14})
    for (int k = 0; k < 4; k++) c.rect(x, 10 + k, 4 - k, 1, Rgba{});
  return c.outline(OUTLINE);
}

// Three strands, each over the middle one by turns.
Image plait(const Mural &m) {
  const Ramp hair = material_ramp("#7a4e26");
  int w = m.w(), h = m.h();
  // A strand swings once to either side in a height of one and a half widths. All three measures
  // follow the width, so a longer plait gets more turns and not longer ones.
  double swing = .24 * w, thick = .19 * w, turn = 1.5 * w;
  Canvas c(w, h);
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      double best = -9, across = 0;
      for (int k = 0; k < 3; k++) {
        double a = TAU * (y / turn + k / 3.), u = (x - w / 2. - swing * std::sin(a)) / thick;
        // The three strands are a third of a wave apart. A strand counts as nearest when it
        // crosses the middle and as farthest at the sides, and of those that cover a pixel the
        // nearest wins. The .2 * k decides between two that would be equally near.
        if (double near = std::cos(2 * a) + .2 * k; abs(u) < 1 && near > best) best = near, across = u;
      }
      // No strand gets below -1, so a value still at -9 means that none covers this pixel, and it
      // stays empty.
      if (best < -8) continue;
      double strand = snoise(across * 7 + 20, y / 30., 4) - .5;
      c.set_px(x, y, pick(hair, .58 - .42 * across * across - .12 * across + .3 * strand, x, y));
    }
  return behind(c);
}

// Over a place that hurt. Its number is the way it leans: 1, or -1.
Image sticking_plaster(const Mural &m) {
  const Ramp cloth = material_ramp("#d8a880"), pad = material_ramp("#e8d8c0"), blood = material_ramp("#a83a3a");
  int w = m.w(), h = m.h();
  // No number leans the same way as 1. The angle of .16 radians is about 9 degrees.
  double lean = m.args.empty() || m.args[0] > 0 ? -.16 : .16, half = .47 * w, high = .27 * h;
  Canvas c(w, h);
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      // From here on p is the pixel turned into the plaster's own frame, so shape, pad and holes
      // can be worked out as if it lay level.
      Vec2 p = (Vec2{x, y} - Vec2{w / 2., h / 2.}).turned(lean);
      // The first value is how far the point lies beyond the straight part, 0 along it, so the
      // ends become half circles. The second eats into the edge near the right end alone, where
      // the plaster comes loose.
      double past = max(abs(p.x) - (half - high), 0), peel = p.x > .8 * half ? 3 * snoise(p.y / 9, 0, m.seed) : 0;
      if (std::hypot(past, p.y) > high - peel) continue;
      // Negative means within the pad, which takes up the middle .3 of the half length to either
      // side. Zero is the line where pad and cloth meet.
      double shade = .62 + .1 * (snoise(p.x / 34, p.y / 50, 3) - .5) - .14 * p.y / high, seam = abs(p.x) - .3 * half;
      bool soaked = std::hypot(p.x / 44, p.y / 26) + .5 * snoise(x / 11., y / 11., 6) < .9;
      Vec2 hole{mod(p.x + 600, 18) - 9, mod(p.y + 600, 18) - 9}; // it lets air in
      // The tests go by rank: the seam's line first, then the pad, which has no holes, then the
      // holes in the cloth, then the cloth.
      c.set_px(x, y,
        abs(seam) < 2           ? cloth[1]
          : seam < 0            ? pick(soaked ? blood : pad, shade + .06 * (mod(x + y, 4) < 2), x, y)
          : hole.length() < 2.6 ? cloth[1]
                                : pick(cloth, shade, x, y));
    }
  return behind(c);
}

// The two boots show a plain right one and a left one that is open with its lining. The comb's six
// numbers are three teeth, each a column and a row.
const Rows<Contact> sheets{
  {"murals_giant", [] {
     return mural_sheet({{"knitting", 12, 16, {6}}, {"thermometer", 7, 16, {4, 8, 12}}, {"plait", 6, 16},
       {"boot", 13, 11, {1}}, {"comb", 23, 12, {1, 8, 11, 10, 21, 6}}, {"bow", 8, 7}, {"flannel", 6, 5},
       {"dent", 18, 14}, {"boot", 20, 18, {0, 1}}, {"hearth", 13, 11}, {"sword", 10, 1}, {"toothbrush", 12, 2},
       {"hairpin", 10, 3}, {"sticking_plaster", 15, 6}});
   }}};

// Each name is tied to its painter and nothing else, so these are still pictures. A new painter
// needs a row here to have a name.
const Rows<MuralKind> here{{"knitting", knitting}, {"thermometer", thermometer}, {"bow", bow}, {"boot", boot},
  {"sword", sword}, {"dent", dent}, {"toothbrush", toothbrush}, {"flannel", flannel}, {"hearth", hearth},
  {"hairpin", hairpin}, {"plait", plait}, {"comb", comb}, {"sticking_plaster", sticking_plaster}};
} // namespace
