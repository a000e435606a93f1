/*
 * Describes the long wall layer of a backdrop and paints it. works turns an Outlook into layer
 * specs, passing material, ledge, pieces and colours as keys. build reads those keys back, covers
 * the whole surface with one material, then goes storey by storey, laying a band and setting
 * pieces along it. The order matters, since later steps paint over or darken pixels already there.
 * top and foot are shared state that tells band and the pieces which storey is being worked on.
 */
#include "game/side/backdrop/walls.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/terrain/moves.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

Layers works(const Outlook &o) {
  std::string usual = o.word("works", "plate conduit");
  // Up to three words are read by position: the material, the band and a colour in hex without its
  // #. With "plate conduit" there is no third word, so the stuff is mixed from the cave colour
  // instead. A hall may have words of its own and falls back on the usual ones.
  auto said = split(o.place == Place::HALL ? o.word("hall", usual) : usual, " ");
  Color stuff = said.size() > 2 ? color("#" + said[2]) : mix(o.color("cave", "#5a5e66"), "#8a8a86", .5);
  Color accent = o.color("accent", "#c8a040"), lamp = o.color("lamp", o.color("accent", "#ffd890"));
  std::string has = o.word("has", "blank ladder grate lamp pipes blank gauge ladder crack blank lamp valve");
  if (o.place != Place::HALL) has = o.word("works_has", has);
  Ramp glow = o.colors("glow"), paint = o.colors("paint"); // people weave and paint with what they find
  // Only fills in when no paint was given. The size test guards glow[4], the highest entry read
  // below.
  if (!paint.size() && glow.size() > 4 && !o.word("open").empty())
    paint = {mix(glow[3], "#8a4030", .4), mix(glow[4], "#b89a58", .45), mix(glow[2], "#3a5a70", .45), Color("#2a2624")};
  // The height is a whole number of storeys, so the storey loop in build comes out even. The
  // brightness floor of .2 keeps the masonry and wood from sinking into black in a dark place.
  Layers all{{.gen = "long_wall",
    .w = 2048,
    .h = 6 * Wall::STOREY,
    .scroll = WALL,
    .keys = {{"pal", shades(o.tone(stuff, .55, max(o.bright(AT_WALL), .2), .8), .85)}, {"of", said[0]},
      {"band", said.size() > 1 ? said[1] : "ledge"}, {"has", has}, {"void", o.tone("#04060a", .5, .05, .5)},
      {"accent", accent}, {"lamp", lamp}, {"banner", o.color("banner", darken(accent, .4))},
      {"water", o.tone(o.color("water", "#3a6a8a"), .6, o.bright(AT_WALL) + .08)},
      {"moss", o.dye("#3a6a3a", AT_WALL, .6)},
      {"wood", shades(o.tone(mix(stuff, "#6a4424", .5), .7, max(o.bright(AT_WALL), .2), .8), .8)},
      {"tiles", o.colors("tiles")}, {"paint", paint}, {"niche", o.word("niche", "urn")}},
    .wall = true,
    .stains = true}};
  // At most one kind of thing hangs in front: a mill with layers of its own, pipes, or any other
  // word, which is handed to "hang" as its kind.
  std::string before = o.word("before");
  if (before == "mill")
    for (LayerSpec &s : mill(o)) all.push_back(std::move(s));
  else if (before == "pipes")
    all.push_back({.gen = "hull_pipes",
      .w = 1280,
      .h = 576,
      .scroll = PILLARS,
      .keys = {{"pal", o.dye(darken(stuff, .25), AT_PILLARS, .6, .8, .9)}, {"lamp", lamp}},
      .wall = true});
  else if (!before.empty())
    all.push_back({.gen = "hang",
      .w = 1024,
      .h = 576,
      .scroll = PILLARS,
      .keys = {{"pal",
                 before == "vertebrae" ? shades(o.tone("#a090a0", .7, .36, .5), .9)
                                       : o.dye("#5a4232", AT_PILLARS, .6, .8, .9)},
        {"kind", before}, {"lamp", lamp}},
      .wall = true});
  return all;
}

// Materials come first because seep darkens what is there and the pieces paint over both. A
// material word that matches no branch, such as "stone", is laid in courses of blocks, the last
// one cut to fit h.
void Wall::build() {
  dark = color("void"), accent = color("accent"), lamp = color("lamp");
  std::string of = word("of");
  if (of == "plate" || of == "scrap")
    plates(of == "scrap");
  else if (of == "brick")
    bricks();
  else if (of == "rock")
    rock();
  else if (of == "timber" || of == "adobe")
    plaster(of == "adobe");
  else if (of == "logs")
    logs();
  else if (of == "boards")
    boards();
  else if (of == "concrete")
    concrete();
  else if (of == "mudbrick")
    mudbrick();
  else
    for (int y = 0, high = 0; y < h; y += high) {
      high = min(rng.pick({14, 16, 18, 20, 24}), h - y);
      course(y, high);
    }
  if (of == "scrap" || of == "brick" || of == "stone") seep(w / 12);

  std::vector<std::string> pieces = split(word("has"), " ");
  // top and foot must be set before band and the pieces are painted. foot is the row just above
  // the one band measures from, top + STOREY - 12.
  for (top = 0; top + STOREY <= h; top += STOREY) {
    foot = top + STOREY - 13;
    band(word("band"));
    // Counts one full turn of the wall from the first offset, less 30. If at starts at 40 and w is
    // 2048, end is 2058, which leaves 30 before the first piece would come round again at 2088.
    int at = dice(10, 60), end = at + w - 30;
    for (size_t n = 0;; n++) { // all of them before any comes again
      if (n % pieces.size() == 0) rng.shuffle(pieces);
      const std::string &name = pieces[n % pieces.size()];
      const WallPiece *piece = row<WallPiece>(name);
      // A dropped piece still takes its turn, but as a bare gap of 30 to 90. Windows go when the
      // spec allows no views, and pieces that stand are kept to the storey where top is 0.
      if (piece && ((piece->window && spec.no_views) || (piece->stands && top))) piece = nullptr;
      int wide = piece ? dice(piece->least, piece->most) : dice(30, 90);
      // Two tests: the piece's full storey must not be covered, and the rows it really uses must
      // be free behind for 14 more pixels on either side. A taken spot moves it along by 12 until
      // one is free or end is reached.
      auto free = [&] { // with room for its shutters or sleeves
        return !covered({at, top, wide, STOREY}) &&
          !behind({at - 14, top + piece->from, wide + 28, piece->to - piece->from});
      };
      while (piece && at < end && !free()) at += 12;
      // The only way out of the loop. It is reached because at grows on every pass, blank or not.
      if (at + wide > end) break;
      if (piece) piece->paint(*this, at, wide);
      at += wide + dice(18, 70);
    }
  }
}

// What it is built of.

void Wall::course(int y, int high) {
  // Runs from the offset to from + w, so the joint between last and first block shifts from course
  // to course. With high 16, a block is 24 to 48 wide; if fewer than 16 would be left over, or it
  // would overshoot, it takes exactly what remains.
  for (int from = dice(0, 30), at = from; at < from + w;) {
    int wide = high + dice(high / 2, high * 2);
    if (from + w - at - wide < high) wide = from + w - at;
    block(at, y, wide, high);
    at += wide;
  }
}

// Fills with the darkest colour first and then shades from 1 inward, so row 0 and column 0 stay as
// the joint to the neighbours above and to the left.
void Wall::block(int x, int y, int wide, int high) {
  rect(x, y, wide, high, pal[0]);
  double tone = real(-.07, .07) + (chance(.12) ? -.12 : 0);
  bool worn = chance(.3);
  int s = dice(0, 9999);
  for (int j = 1; j < high; j++)
    for (int i = 1; i < wide; i++) {
      int edge = min(min(i - 1, wide - 1 - i), min(j - 1, high - 1 - j));
      // A worn block skips pixels near its corners, which lets the joint colour show through as
      // chips.
      if (worn && edge < 2 && (i < 4 || i > wide - 5) && (j < 3 || j > high - 4) && noise(i / 2, j / 2, s) > .4)
        continue;
      double shade =
        .5 + tone + .16 * (snoise(x + i, y + j, s, 7) - .5) + .08 * (noise((x + i) / 3, (y + j) / 2, s) - .5);
      // Light falls from the upper left: top and left edges gain, bottom and right lose. Where
      // both meet in a corner they nearly cancel, .2 - .24 = -.04.
      if (j == 1 || i == 1) shade += .2;
      if (j == high - 1 || i == wide - 1) shade -= .24;
      set_px(x + i, y + j, pick(pal, shade, x + i, y + j, SEAM));
    }
  if (wide > 8 && chance(.1)) stroke({x + dice(3, wide - 3), y + 1}, {x + dice(3, wide - 3), y + high - 1}, pal[0]);
}

void Wall::bricks() {
  rect(0, 0, w, h, pal[0]);
  // Every other row starts 9 to the left so that the upright joints do not line up. Each brick
  // leaves its first row and column in the joint colour.
  for (int y = 0; y < h; y += 8)
    for (int x = y % 16 ? 0 : -9, wide; x < w - 9; x += wide) {
      wide = dice(14, 22);
      Color clay = chance(.7) ? Color(pal[2]) : mix(pal[2], pal[chance(.6) ? 1 : 3], .4);
      rect(x + 1, y + 1, wide - 1, 7, clay).rect(x + 1, y + 1, wide - 2, 1, mix(clay, pal[3], .4));
    }
  for (int i = 0; i < w * h / 16000; i++) { // plaster that has not fallen yet
    int s = dice(0, 9999);
    Vec2 at{dice(0, w), dice(0, h)}, half{dice(20, 60), dice(8, 22)};
    for (int y = int(at.y - half.y); y < at.y + half.y; y++)
      for (int x = int(at.x - half.x); x < at.x + half.x; x++) {
        // A rounded box with a ragged rim. Where the noise is 0 the patch reaches about .93 of its
        // half width (the cube root of .8); where it is 1, only about .67.
        auto in = [&](int x, int y) {
          double dx = (x - at.x) / half.x, dy = (y - at.y) / half.y;
          return std::pow(abs(dx), 3) + std::pow(abs(dy), 3) + .5 * snoise(x, y, s, 6) < .8;
        };
        if (!in(x, y)) continue;
        double shade = .62 + .2 * (snoise(x, y, s + 1, 9) - .5);
        // A pixel whose upper left neighbour is outside is a lit rim, and one with nothing below
        // it is in shadow. The shadow is tested last, so it wins where both hold.
        if (!in(x - 1, y - 1)) shade = .9;
        if (!in(x, y + 1)) shade = .05;
        set_px(x, y, pick(pal, shade, x, y, SEAM));
      }
  }
}

// Walls of homes.

void Wall::plaster(bool adobe) {
  Ramp lime = shades(mix(pal[2], adobe ? Color("#c89a6a") : Color("#d8ccb0"), .22), .6);
  bool mended = num("mended") > 0;
  // Each row depends on x, y and seed alone and draws nothing from rng, so it does not matter in
  // which order the rows are done.
  each(h, [&](int y) {
    for (int x = 0; x < w; x++) {
      double n = .6 * cloud(x, y, w / 18, h / 18, seed) + .4 * cloud(x, y, w / 5, h / 4, seed + 1);
      // bare decides what has fallen: above .84 the core shows, .83 to .84 is a dark crack and .82
      // to .83 a light lip. The finer cloud is added only above .66, to roughen the edges. A
      // mended wall has 0 throughout and stays whole.
      double bare = mended ? 0 : .85 * cloud(x, y, w / 60, h / 50, seed + 2);
      if (bare > .66) bare += .15 * cloud(x, y, w / 6, h / 5, seed + 3);
      Color c = pick(lime, .35 + .5 * n, x, y, {.6, .7});
      if (bare > .84) // it has come off, and shows bricks or laths
        c = adobe ? pal[y % 7 == 0 || (x + y / 7 % 2 * 9) % 18 == 0 ? 0 : 1] : pal[y % 6 == 0 ? 0 : 1];
      else if (bare > .82)
        c = bare > .83 ? Color(pal[0]) : lighten(lime[3], .1);
      set_px(x, y, c);
    }
  });
  if (adobe) return;
  Ramp wood = colors("wood");
  // The grain follows the longer side, with a light first line and a dark last one across the
  // thickness. The shadow darkens pixels already painted, so the plaster has to be finished before
  // this.
  auto beam = [&](int x, int y, int wide, int high) {
    for (int j = 0; j < high; j++)
      for (int i = 0; i < wide; i++) {
        int along = wide > high ? i : j, across = wide > high ? j : i, thick = min(wide, high);
        double grain = snoise(along / 9., across * 1.7 + x + y, seed, 1);
        set_px(x + i, y + j,
          pick(wood,
            across == 0             ? .9
              : across == thick - 1 ? .05
                                    : .5 + .4 * (grain - .5),
            x + i, y + j, SEAM));
      }
    for (int k = 0; k < max(wide, high); k++) // its shadow on the wall
      if (wide > high)
        set_px(x + k, y + high, darken(get_px(x + k, y + high), .35));
      else
        set_px(x + wide, y + k, darken(get_px(x + wide, y + k), .35));
  };
  for (int x = dice(0, 60); x < w - 60; x += dice(110, 180)) {
    beam(x, 0, 10, h);
    for (int y = 0; y < h; y += STOREY)
      if (chance(.4))
        limb({{x + 10, y + 40}, {x + 50, y}}, {7}, wood[1]).limb({{x + 10, y + 38}, {x + 49, y - 1}}, {3}, wood[2]);
  }
}

void Wall::logs() {
  Ramp wood = colors("wood");
  each(h, [&](int y) {
    for (int x = 0; x < w; x++) {
      // A log is 18 rows high. The shade peaks at .78 about a third of the way down and falls to
      // around .1 by row 16; row 17 is the dark gap to the next log.
      int log = y / 18, in = y % 18;
      double v = in / 17., grain = snoise(x / 11., y * .9, seed + log, 1) - .5;
      double shade = .78 - 1.1 * abs(v - .32) + .3 * grain;
      // One cell of 40 pixels in nine, on average, holds a knot: an oval around column 20 and row
      // 8, wider than it is high.
      if (hash(x / 40, log, seed) % 9 == 0 && Vec2{(x % 40 - 20) * .7, (in - 8) * 1.2}.length() < 4)
        shade -= .3; // a knot
      set_px(x, y, in == 17 ? darken(wood[0], .25) : Color(pick(wood, shade, x, y, SEAM)));
    }
  });
}

void Wall::boards() {
  Ramp wood = colors("wood");
  for (int x = 0, wide; x < w; x += wide) {
    wide = dice(12, 18);
    // Keeps the last board from being a sliver. With 25 left and a width of 14, the remaining 11
    // is under 12, so the board takes all 25.
    if (w - x - wide < 12) wide = w - x;
    double tone = real(.36, .6);
    for (int y = 0; y < h; y++)
      for (int i = 0; i < wide; i++) {
        double shade =
          tone + .34 * (snoise((x + i) * .9, y / 13., seed, 1) - .5) + (i == 0) * .2 - (i == wide - 1) * .5;
        set_px(x + i, y, pick(wood, shade, x + i, y, SEAM));
      }
    for (int y = 6; y < h; y += STOREY / 2) set_px(x + 4, y, wood[0]), set_px(x + wide - 5, y, wood[0]);
  }
}

// Poured in panels, with the holes of their ties, which rust.
void Wall::concrete() {
  constexpr int WIDE = 96, HIGH = 48;
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      // from counts rows below the top of a tie hole, which sits 12 rows into each half panel. The
      // hole is 3 x 3, at columns 23 to 25 of every 48.
      int i = x % WIDE, j = y % HIGH, from = (j % 24) - 12;
      bool tie = i % 48 >= 23 && i % 48 < 26, hole = tie && from >= 0 && from < 3;
      double shade = .55 + .1 * (noise(x / WIDE, y / HIGH, seed) - .5) + .12 * (cloud(x, y, w / 9, h / 9, seed) - .5);
      if (i < 2 || j < 2 || hole) shade = .05;
      if (i == 2 || j == 2) shade = .95;
      Color c = pick(pal, shade, x, y, SEAM);
      // The noise is taken per hole, so a streak is there as a whole or not at all. It fades from
      // .295 just under the hole to .015 at from 11.
      if (tie && from > 2 && noise(x / 48, y / 24, seed + 1) > .5) c = mix(c, "#6a4028", .4 - .035 * from);
      set_px(x, y, c);
    }
}

// Laid by hand, no two alike, under what is left of the lime.
void Wall::mudbrick() {
  constexpr int WIDE = 32, HIGH = 12;
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      Brick b = brick(x, y, WIDE, HIGH, 13);
      // Brings the column back within one turn, so a brick cut by the edge of the wall gets the
      // same tone and slump on both sides.
      b.column %= w / WIDE;
      int slump = int(3 * noise(b.column, b.row, seed + 1));
      double tone = noise(b.column, b.row, seed),
             lime = .75 * cloud(x, y, w / 36, h / 24, seed + 2) + .25 * cloud(x, y, w / 7, h / 6, seed + 3);
      double shade = .42 + .3 * tone + .1 * (noise(x / 2, y / 2, seed) - .5);
      // The slump eats up to a few rows off the bottom of each brick, which makes the joints
      // uneven.
      if (b.joint || b.y >= HIGH - slump || b.x < 2) shade = .12;
      if (b.y == 2) shade += .15;
      Color c = pick(pal, shade, x, y, SEAM);
      if (lime > .64) c = mix(Color(pal[3]), "#e0d4b8", lime < .66 ? .35 : .2);
      set_px(x, y, c);
    }
}

// Walls of stations.

void Wall::plates(bool scrap) {
  constexpr int HIGH = STOREY / 3;
  each(h / HIGH, [&](int row) {
    // Every row has its own generator, seeded from the wall's seed and the row number, so its
    // plates do not depend on when the other rows are drawn.
    Rng own(uint64_t(seed * 97 + row));
    int y = row * HIGH;
    for (int x = 0, wide; x < w; x += wide) {
      wide = min(own.pick({48, 64, 64, 96, 128}), w - x);
      // Joins a remainder under 32 to this plate: with 100 left, a pick of 96 becomes 100. No
      // plate is then too narrow for its rivets and hatch.
      if (w - x - wide < 32) wide = w - x;
      double tone = own.real(-.08, .08) * (scrap ? 2.5 : 1);
      int s = int(own.whole(0, 9999));
      for (int j = 0; j < HIGH; j++)
        for (int i = 0; i < wide; i++) {
          // Plates darken slightly downward. The dark lower and right edge is assigned, not added,
          // so it overrides the light edge where they cross. Scrap has 2.5 times the spread of
          // tone, and blotches.
          double shade = .5 + tone - .1 * j / HIGH + .06 * (snoise(x + i, y + j, s, 14) - .5);
          if (j == 0 || i == 0) shade += .17;
          if (j == HIGH - 1 || i == wide - 1) shade = .06;
          if (scrap && snoise(x + i, (y + j) * .4, s, 5) > .74) shade -= .16;
          set_px(x + i, y + j, pick(pal, shade, x + i, y + j, SEAM));
        }
      for (int i : {3, wide - 5})
        for (int j : {3, HIGH - 6}) set_px(x + i, y + j, pal[3]), set_px(x + i + 1, y + j + 1, pal[0]);
      if (own.chance(.22)) panel(x + 8, y + 9, wide - 18, HIGH - 20, pal); // a hatch
      if (own.chance(.2))
        for (int k = 0; k < 4; k++) rect(x + wide - 22, y + HIGH - 18 + 3 * k, 12, 1, pal[0]); // slits
    }
  });
  // Drawn after the plates, since the ribs cross all rows and use the shared dice. They stand 240
  // to 384 apart.
  for (int x = dice(60, 160); x < w - 40; x += dice(5, 8) * 48) { // ribs that carry the hull
    rect(x - 3, 0, 3, h, mix(pal[0], pal[1], .4));
    rect(x, 0, 15, h, pal[1]);
    rect(x, 0, 1, h, pal[3]), rect(x + 1, 0, 3, h, pal[2]), rect(x + 13, 0, 2, h, pal[0]);
    for (int y = 8; y < h; y += 24) rect(x + 6, y, 5, 12, pal[0]), rect(x + 6, y + 11, 5, 1, pal[2]);
  }
}

void Wall::rock() {
  each(h / 16, [&](int band) {
    for (int y = 16 * band; y < 16 * band + 16; y++)
      for (int x = 0; x < w; x++) {
        // Treats the clouds as height and shades by the slope between two points on a diagonal, so
        // faces turned to the upper left come out lighter. Level rock keeps about .36.
        auto f = [&](int x, int y) { return cloud(x, y, 40, 20, seed) + .4 * cloud(x, y, 120, 70, seed + 1); };
        double shade = .36 + 3.2 * (f(x + 2, y + 2) - f(x - 2, y - 2)) + .12 * (noise(x / 3, y / 2, seed) - .5);
        set_px(x, y, pick(pal, shade, x, y, SEAM));
      }
  });
}

void Wall::seep(int n) {
  for (int i = 0; i < n; i++) {
    int x = dice(0, w - 1), y = dice(0, h - 1), wide = dice(2, 7), length = dice(30, 150);
    for (int k = 0; k < length; k++)
      for (int j = 0; j < wide; j++)
        if (dither(x + j, y + k) < .6 * (1 - double(k) / length))
          set_px(x + j, y + k, darken(get_px(x + j, y + k), .16));
  }
}

// What runs along the floor of a storey.
void Wall::band(const std::string &kind) {
  if (kind == "none") return;
  int y = top + STOREY - 12;
  if (kind == "conduit") {
    rect(0, y - 2, w, 11, pal[0]);
    for (int k : {0, 4}) rect(0, y + k, w, 1, pal[3]), rect(0, y + k + 1, w, 2, pal[k ? 1 : 2]);
    for (int x = 10; x < w; x += 64) rect(x, y - 3, 4, 13, pal[1]), rect(x, y - 3, 4, 1, pal[3]);
    for (int x = 0; x < w; x += 32) rect(x, y + 9, 8, 1, mix(lamp, pal[1], .45));
  } else if (kind == "beam") {
    Ramp wood = colors("wood", shades(color("wood", "#5a3e28"), .7));
    rect(0, y, w, 8, wood[2]).rect(0, y, w, 1, wood[3]).rect(0, y + 7, w, 1, wood[0]);
  } else if (kind == "shelf") {
    for (int x = 0; x < w; x++) {
      // The edge wanders with the cloud, using top as its row, so each storey's shelf has a
      // different outline.
      int t = y - 3 + int(8 * cloud(x, top, 60, 6, 31));
      rect(x, t, 1, 4, pal[1]).set_px(x, t, pal[3]).set_px(x, t + 4, pal[0]);
    }
  } else {
    rect(0, y, w, 9, pal[2]).rect(0, y, w, 1, pal[3]).rect(0, y + 2, w, 1, mix(pal[3], pal[2], .5));
    rect(0, y + 7, w, 2, pal[0]);
    for (int x = 0; x < w; x += 16) rect(x, y + 9, 8, 3, pal[1]);
  }
}

// What pieces are made of.

void Wall::frame(int x, int y, int wide, int high) {
  rect(x - 4, y - 4, wide + 8, high + 8, pal[0]);
  rect(x - 3, y - 3, wide + 6, high + 6, pal[2]);
  rect(x - 3, y - 3, wide + 6, 1, pal[3]).rect(x - 3, y - 3, 1, high + 6, pal[3]);
  rect(x - 1, y - 1, wide + 2, high + 2, pal[0]);
}
// Replaces the wall's pixels with a default Rgba, so it has to come after whatever was painted
// there.
void Wall::view(int x, int y, int wide, int high) {
  for (int j = 0; j < high; j++)
    for (int i = 0; i < wide; i++) set_px(x + i, y + j, Rgba{});
}
// Boxes under 4 either way are skipped. The dark copy goes down first, one pixel right and below,
// and survives only as a shadow.
void Wall::panel(int x, int y, int wide, int high, const Ramp &ramp) {
  if (wide < 4 || high < 4) return;
  rect(x + 1, y + 1, wide, high, ramp[0]);
  rect(x, y, wide, high, ramp[2]);
  rect(x, y, wide, 1, ramp[3]).rect(x, y, 1, high, ramp[3]).rect(x, y + high - 1, wide, 1, ramp[1]);
}
void Wall::opening(int x, int y, int wide, int high) {
  double r = wide / 2.;
  for (int j = -4; j < high; j++)
    for (int i = -4; i < wide + 4; i++) {
      // Distance to a round arch. Above row r it is measured from the centre; below, min drops the
      // height, so the sides run straight down. Inside is 0 or less, and the rim takes the next 4
      // pixels. With wide 20, at row 15, i = 0 gives -.5 and is inside, while i = -1 gives .5, the
      // first rim pixel.
      double dx = i - r + .5, d = Vec2{dx, min(j - r, 0)}.length() - r;
      if (d > 4) continue;
      // Inside, only the right-hand side brightens with depth, and the last 3 rows get .5 more, as
      // a lit sill.
      double lit = .35 * j / high * (i > wide * .7) + (j > high - 4 ? .5 : 0);
      Color c = d > 3 ? pal[0]
        : d > 0       ? pal[d > 2 && dx + j < 0 ? 3
                            : d > 1             ? 2
                                                : 1]
                      : Color(pick({dark, mix(dark, pal[0], .6), pal[0]}, lit, x + i, y + j));
      set_px(x + i, y + j, c);
    }
}
void Wall::runes(int x, int y, int wide, int high, Color ink) {
  // Only whole rows and whole signs are written, so nothing spills out of the box. Now and then a
  // row is followed by a wider gap.
  for (int row = y; row + 5 <= y + high; row += chance(.8) ? 7 : 10)
    for (int at = x; at + 3 <= x + wide; at += 4) {
      if (chance(.15)) continue;
      static constexpr uint16_t GLYPHS[] = {0x4975, 0x2e92, 0x5b6d, 0x16d2, 0x7b49, 0x2552}; // 3 x 5 pixels each
      uint16_t glyph = rng.pick(GLYPHS);
      // Bits run from the lowest up, left to right and then down: bit 4 is the middle column of
      // the second row.
      for (int k = 0; k < 15; k++)
        if (glyph >> k & 1) set_px(at + k % 3, row + k / 3, ink);
    }
}

namespace {
// The name has to stay the same as the .gen that works gives its first layer.
const Rows<Art> here{{"long_wall", "pal", art<Wall>}};
}
