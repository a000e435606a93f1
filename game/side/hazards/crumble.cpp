// A block that gives way a moment after somebody steps on it, and comes back.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
// For the last SOON seconds before it may return, the ghost is drawn more strongly.
constexpr double SHAKE_TIME = .45, REGROW_TIME = 3, SOON = .6; // seconds

struct Crack {
  Vec2 from, to;
};
void cracks(Canvas &c, const std::vector<Crack> &all, Color dark) {
  for (auto [from, to] : all) c.line(from, to, dark);
}

// k: its colour, whether it shakes.
Canvas paint_stones(const int *k) {
  // Colours travel packed as whole numbers, since a picture is keyed by ints. The face uses the
  // middle shades only, which leaves the darkest for joints and the lightest for edges.
  Ramp r = material_ramp(darken(unpack(k[0]), .1)), face{r[2], r[3], r[4]};
  Canvas c(32, 32);
  // Shows through as joints, because the stones leave one pixel between them: column 19 in the
  // upper row, column 10 in the lower.
  c.rect(0, 0, 32, 32, r[0]);
  const Rect STONES[] = {{0, 0, 19, 15}, {20, 0, 12, 15}, {0, 16, 10, 16}, {11, 16, 21, 16}};
  for (int i = 0; i < 4; i++) {
    int x = int(STONES[i].x), y = int(STONES[i].y), w = int(STONES[i].w), h = int(STONES[i].h);
    c.rect(x, y, w, h, [&](double, double, int x, int y) {
      return pick(face, .5 + .35 * (PIX::noise(x / 2, y / 2, 5 + i) - .5), x, y);
    });
    // Light from the upper left: bright left and top edges, dark right and bottom ones.
    c.rect(x, y + h - 1, w, 1, r[1]).rect(x + w - 1, y, 1, h, r[1]).rect(x, y, 1, h, r[4]).rect(x, y, w, 1, r[5]);
    c.set_px(x, y, r[0]).set_px(x + w - 1, y + h - 1, r[0]);
  }
  std::vector<Crack> all{{{5, 2}, {11, 9}}, {{15, 18}, {19, 26}}, {{19, 26}, {26, 29}}};
  // A shaking block has four more cracks, two of which go on from the ends of the old ones.
  if (k[1])
    for (Crack more : {Crack{{11, 9}, {16, 13}}, {{23, 3}, {27, 11}}, {{3, 19}, {7, 28}}, {{19, 26}, {17, 30}}})
      all.push_back(more);
  // All light edges go first and the dark lines over them, so no crack is broken by the edge of
  // another.
  for (auto [from, to] : all) c.line(from + Vec2{1, 1}, to + Vec2{1, 1}, r[4]);
  cracks(c, all, r[0]);
  if (k[1])
    for (int x : {7, 14, 22}) c.set_px(x, 31, Rgba{});
  return c;
}

Canvas paint_snow(const int *k) {
  // Snow and boards keep their own colours; only k[1] matters to them.
  const Ramp r{"#7a98b8", "#a8c0d8", "#d0e0f0", "#eef6ff", "#ffffff"};
  Canvas c(32, 32);
  for (int x = 0; x < 32; x++) {
    int top = 1 + int(2 * PIX::noise(x / 4, 0, 61)), foot = 19 + int(6 * PIX::noise(x / 3, 1, 62));
    // Shorter at both sides, which rounds off the lower corners.
    if (x < 2 || x > 29) foot -= 2;
    for (int y = top; y < foot; y++) {
      // From .9 at the top down to about .15, with a little grain. The first row is set to the
      // lightest shade and the last to the darkest.
      double shade = .9 - .75 * (y - top) / (foot - top) + .12 * (PIX::noise(x, y, 63) - .5);
      c.set_px(x, y, y == foot - 1 ? r[0] : pick(r, y == top ? 1 : shade, x, y));
    }
    // Only columns with high noise, away from the sides, grow an icicle.
    if (x < 2 || x > 29 || PIX::noise(x, 2, 64) <= .82) continue;
    int drip = 2 + int(5 * PIX::noise(x, 3, 64));
    for (int i = 0; i < drip; i++) c.set_px(x, foot + i, r[i == drip - 1 ? 3 : 2]);
  }
  if (k[1]) {
    cracks(c, {{{4, 3}, {12, 12}}, {{12, 12}, {10, 20}}, {{20, 2}, {26, 14}}}, r[0]);
    for (int x : {6, 15, 23}) c.set_px(x, 24, r[3]).set_px(x + 1, 27, r[2]);
  }
  return c;
}

Canvas paint_boards(const int *k) {
  const Ramp w = material_ramp("#6a4a30"), d = material_ramp("#3a2e26"), face{w[1], w[2], w[3]};
  Canvas c(32, 32);
  // The post is drawn before the boards, which fill rows 0 to 11 above it.
  for (int y = 12; y < 32; y++) c.set_px(14, y, d[2]).set_px(15, y, d[y % 5 ? 3 : 1]).set_px(16, y, d[1]);
  for (int i = 0; i < 3; i++) {
    // When shaking, the middle board drops by a pixel and the lowest loses one at its left end.
    // The middle one is always two short at the right.
    int left = k[1] && i == 2, right = i == 1 ? 30 : 32, top = 4 * i + (k[1] && i == 1);
    c.rect(left, top, right - left, 4, [&](double, double, int x, int y) {
      double grain = .4 * (PIX::noise(x / 3, i, 41) - .5) + .15 * (PIX::noise(x, y, 42) - .5);
      // The row is shifted by 7 for each board, so that the dark flecks don't repeat.
      return PIX::noise(x / 2, y + 7 * i, 43) > .78 ? d[2] : pick(face, .55 + grain - .08 * (y - top), x, y);
    });
    c.rect(left, top, right - left, 1, w[4]).rect(left, top + 3, right - left, 1, w[0]).rect(left, top, 1, 4, w[0]);
    for (int x : {left + 2, right - 4}) c.set_px(x, top + 1, "#a85a30");
  }
  cracks(c, {{{6, 2}, {13, 2}}, {{19, 9}, {27, 9}}}, w[0]);
  if (k[1]) {
    cracks(c, {{{9, 6}, {20, 6}}}, w[0]);
    for (int x : {8, 19, 25}) c.set_px(x, 13, w[2]).set_px(x + 1, 15, w[1]);
  }
  return c;
}

Canvas paint_ghost(const int *k) { // where it will be again
  Color line = material_ramp(unpack(k[0]))[4];
  Canvas c(32, 32);
  for (int i = 0; i < 32; i++)
    if (i / 3 % 2 == 0) c.set_px(i, 0, line).set_px(i, 31, line).set_px(0, i, line).set_px(31, i, line);
  return c;
}

struct Look {
  // Key of the stored picture, so it has to differ from look to look.
  const char *name;
  Paints paint;
};
constexpr Look STONES{"crumble|stones", paint_stones}, SNOW{"crumble|snow", paint_snow},
  BOARDS{"crumble|boards", paint_boards};

void draw_block(Draw &d, const Texture &block, bool shakes) {
  // Jumps sideways by up to 2 pixels at each drawing; the body stays where it is.
  d.pic(block, Vec2{shakes ? -16. + d.rnd.whole(-2, 2) : -16, -16});
}
// Where nobody built, a loose piece of the ground itself.
Texture clod(const TerrainStyle &style, Cell at, bool shakes) {
  // The piece of the ground's pattern that belongs to this cell. If the pattern is 8 tiles across,
  // cell 9 takes the second tile, so the block goes on from its neighbours, and cells 8 apart
  // share one picture.
  int across = style.size / TILE, x = mod(at.x, across) * TILE, y = mod(at.y, across) * TILE;
  return PIX::cached(format("crumble|%s|%d %d %d", {style.key, x, y, shakes}), [&] {
    const Image &rock = pattern_of(style).color;
    Canvas c(TILE, TILE);
    for (int j = 0; j < TILE; j++)
      for (int i = 0; i < TILE; i++) {
        // Steps from the two nearest sides, added up: 0 in a corner, 15 in the middle of a side.
        // Small sums are left clear, which gives ragged round corners and straight sides.
        int corner = min(i, TILE - 1 - i) + min(j, TILE - 1 - j), ragged = int(3 * PIX::noise(i / 3, j / 3, 5));
        // The top three rows are lighter, like an edge that catches the light.
        if (corner > 3 + ragged)
          c.set_px(i, j, j < 3 ? lighten(rock.get(x + i, y + j), .18) : Color(rock.get(x + i, y + j)));
      }
    Color dark = darken(Color(style.r[0]), .3);
    cracks(c, {{{5, 2}, {12, 11}}, {{12, 11}, {10, 19}}, {{12, 11}, {20, 15}}, {{26, 30}, {20, 15}}}, dark);
    if (shakes) cracks(c, {{{10, 19}, {4, 27}}, {{20, 15}, {29, 7}}, {{20, 15}, {17, 29}}}, dark);
    return c.outline(style.r[0]).image;
  });
}

// Goes round from IDLE to SHAKING to GONE and back. Its body holds through the shaking, is off
// while it is gone, and comes on again only when the place is empty.
struct CrumbleBlock : Node {
  const Look *look = nullptr; // nothing: as the ground
  Color color;
  UseSpot *_top = nullptr;
  Body *_block = nullptr;
  enum { IDLE, SHAKING, GONE } _now = IDLE;
  double _left = 0; // seconds of it

  void enter() override {
    // A strip 6 high that ends at the block's upper face, so it notices who stands on top rather
    // than who is beside or below.
    _top = &spot(*this, {-14, -22, 28, 6}, {});
    _block = &add<Body>([](Body &b) { b.shapes = {Shape::box(TILE, TILE)}; });
  }
  void step(double dt) override {
    // Runs on while idle too, which does no harm: it is set afresh on leaving that state and not
    // read before.
    _left -= dt;
    switch (_now) {
    case IDLE:
      if (!_top->near) break;
      play({.snd = {{"impact", -16, 1.6}}}, pos);
      // Stepping off again doesn't stop it; the shaking always ends in the fall.
      _now = SHAKING, _left = SHAKE_TIME;
      break;
    case SHAKING:
      if (_left > 0) break;
      fall();
      _now = GONE, _left = REGROW_TIME;
      break;
    case GONE:
      // The place is checked with a margin of 2 at the sides and 1 above and below. Somebody there
      // holds the block back beyond the 3 seconds, or it would close round them.
      if (_left > 0 || !nobody_in({pos - Vec2{18, 17}, {36, 34}})) break;
      _block->shapes[0].on = true;
      _now = IDLE;
    }
  }
  void fall() {
    // Only the shape is switched off; the node stays to count the time and draw the ghost.
    _block->shapes[0].on = false;
    play({.snd = {{"stone_break", -10, 1.3}},
           .dust = {6, 40, 180, lighten(color, .3)},
           .burst = {{.tex = "chunk",
             .amount = 10,
             .lifetime = .9,
             .rect = {14, 6},
             .dir = {0, 1},
             .spread = 30,
             .speed = {10, 60},
             .gravity = {0, 700},
             .spin = {-360, 360},
             .colors = {lighten(color, .2), color, darken(color, .3)},
             .z = 3}}},
      pos);
  }
  void draw(Draw &d) override {
    if (_now != GONE) {
      bool shakes = _now == SHAKING;
      return draw_block(d,
        look ? sprite(look->name, {pack(color), shakes}, look->paint) : clod(level()->look.style, cell_of(pos), shakes),
        shakes);
    }
    d.pic(sprite("crumble|ghost", {pack(color)}, paint_ghost), Vec2{-16, -16}, {1, 1, 1, _left > SOON ? .3 : .8});
  }
};

void place(Level &l, const Spot &s) {
  l.add<CrumbleBlock>([&](CrumbleBlock &b) {
    b.pos = s.at;
    // Over one of these two cells below it, the block is drawn at a height of its own.
    if (std::string_view("~L").find(l.grid.at(s.cell.x, s.cell.y + 1)) != std::string_view::npos) b.z = 4; // it floats
    b.color = lighten(l.look.ground, .15);
    // A room with a drawn ground or ceiling line counts as natural, not built.
    bool natural = !l.ground_line.runs.empty() || !l.ceiling_line.runs.empty();
    // The first match wins. An ice room in the world facet isn't snow and goes on to the last
    // test: stones if built or a hall, otherwise nothing, and then the block is cut from the
    // ground.
    b.look = l.look.theme == "mine"                      ? &BOARDS
      : l.look.theme == "ice" && l.look.world != "facet" ? &SNOW
      : !natural || l.look.style.hall                    ? &STONES
                                                         : nullptr;
  });
}
const Rows<Legend> here{{"%", "a block that falls away under one's feet", 0, "", place}};

const Rows<Contact> sheet{{"crumble_blocks", [] {
                             return contact::drawing({180, 130}, 5, [](Draw &d) {
                               double y = 20;
                               for (const Look &look : {STONES, SNOW, BOARDS}) {
                                 // Two colours, each at rest and shaking.
                                 for (int i = 0; i < 4; i++)
                                   draw_block(d.within({20. + 34 * i, y}),
                                     sprite(look.name, {pack(i < 2 ? Color("#8a7a5a") : "#5a6478"), i % 2}, look.paint),
                                     i % 2);
                                 y += 40;
                               }
                             });
                           }}};
} // namespace
