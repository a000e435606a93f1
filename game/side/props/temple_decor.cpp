// What builders left: runes carved into the rock, which still glow, and columns of stone, steel or timber.
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/runes.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/props/stacks.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/terrain/moves.hpp"
#include <cstring>

namespace {
constexpr Color GOLD = "#f3d88a", HALO = "#e8c46a", HEART = "#fff4c8", EMBER = "#8a5a20";
constexpr int RUNE = 12; // height

// Numbers: which rune, the stone, how bright, 0 to 3.
Canvas paint_carving(const int *k) {
  // A carving is described by three ints: an index into FUTHARK, the packed stone colour, and a
  // glow from 0 to 3. They are also the sprite's key, so this painter may depend on nothing else.
  const Image cut = Runes::rune_image(Runes::FUTHARK[k[0]], RUNE, GOLD);
  const Ramp s = material_ramp(unpack(k[1]));
  int glow = k[2];
  // One spare pixel on each side leaves room for the shadow, the lit edge and the halo. in() takes
  // that shift back and asks the rune about points up to two pixels outside it.
  Canvas c(cut.w + 2, cut.h + 2);
  auto in = [&](int x, int y) { return cut.get(x - 1, y - 1).a > 0; };
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) {
      // The heart is a 5 by 5 square at the middle that shows from glow 2 on. The rest of the rune
      // loses its ember in equal steps: .6 of it at glow 0, .4, .2, and none at 3.
      bool heart = glow > 1 && abs(x - c.width / 2) <= 2 && abs(y - c.height / 2) <= 2;
      if (in(x, y))
        c.set_px(x, y, heart ? glow > 2 ? HEART : GOLD : mix(GOLD, EMBER, .6 - .2 * glow));
      else if (in(x + 1, y + 1)) // the shadow in the cut, and its lit edge
        c.set_px(x, y, s[1]);
      else if (in(x - 1, y - 1))
        c.set_px(x, y, s[4]);
      else if (in(x + 1, y) || in(x - 1, y) || in(x, y + 1) || in(x, y - 1))
        c.set_px(x, y, fade(HALO, .12 + .07 * glow));
    }
  return c;
}

void carve(Level &l, const Spot &s) {
  // Rune and glow offset follow from the position alone, so a spot shows the same rune whenever
  // the room is built.
  int rune = int(hash(int64_t(s.at.x), int64_t(s.at.y)) % std::size(Runes::FUTHARK)), stone = pack(l.look.ground);
  double began = .013 * s.at.x + .007 * s.at.y; // neighbours glow out of step
  Node &n = fx(l, s.at, {.z = 1, .rate = 10}, [=](Pen &p, double t) {
    // The sine is stretched to 0 to 4 and cut to an int, so only its very peak gives 4, which the
    // clamp takes back to 3. With four steps, one rune on one stone needs at most four pictures.
    int glow = clamp(int((.5 * std::sin(1.3 * (began + t)) + .5) * 4), 0, 3);
    p.blit("carving", {rune, stone, glow}, paint_carving);
  });
  PFX::light(n, 20, GOLD, .16);
  PFX::emitter(n, {},
    {.amount = 3,
      .lifetime = 2.2,
      .preprocess = 2.2,
      .rect = {5, 5},
      .spread = 20,
      .speed = {5, 12},
      .colors = {fade(HEART, 0), HEART, GOLD, fade(HALO, .6), {"#a8802a", 0}},
      .add = true,
      .z = 1});
}

// A column's part in one cell. Numbers: the stone, the variant, a vine (0: bare), how it ends above and below, and
// which of four parts of the vine shows.
constexpr int WIDE = 30;
// GOES_ON has to stay 0: stand_column writes a plain 0 for the ends of girders and posts.
enum End { GOES_ON, ROCK_THERE, BROKEN };

Canvas stone_column(const int *k) {
  const Ramp s = material_ramp(darken(unpack(k[0]), .2)), &moss = PIX::ramp_colors("moss");
  // The joint between two drums lies at row 10, 15, 20 or 25 for variants 0 to 3, so stacked cells
  // don't repeat evenly.
  int variant = k[1], vine = k[2], joint = 10 + 5 * variant;
  Canvas c(WIDE, TILE);
  for (int y = 0; y < TILE; y++) {
    // head and foot count rows into the capital or base, 7 at the rock down to 1 at the shaft, and
    // 0 on the shaft itself. Row 0 under rock gives end 7 and half 15, the full WIDE; at end 4
    // half is 13, at end 2 it is 12, and the bare shaft has 10.
    int head = k[3] == ROCK_THERE && y < 7 ? 7 - y : 0, foot = k[4] == ROCK_THERE && y > 24 ? y - 24 : 0;
    int end = max(head, foot), half = end > 4 ? 15 : end > 2 ? 13 : end ? 12 : 10; // capital and base
    for (int x = 15 - half; x < 15 + half; x++) {
      // across runs from nearly -1 to nearly 1. Squared with its sign kept, it leaves the middle
      // flat and turns quickly at the sides: about 1.07 at the left of the shaft, about .02 at the
      // right.
      double across = (x - 14.5) / half, shade = .62 - .5 * across * abs(across) - .15 * (across > .4);
      if (!end && mod(x - 6, 5) == 4) shade -= .3; // flutes, each with a lit edge
      if (!end && mod(x - 6, 5) == 0) shade += .12;
      if (end == 1 || end == 3 || end == 5 || (y == joint && !end)) shade -= .3;
      if (end == 2 || end == 4 || end == 7 || (y == joint + 1 && !end)) shade += .15;
      shade += .16 * (PIX::noise(x / 3, y / 5, variant) - .5);
      if (x == 15 - half || x == 14 + half) shade = 0;
      c.set_px(x, y, pick(s, shade, x, y, SOFT));
    }
  }
  if (variant == 3) c.line({18, joint + 2}, {15, joint + 8}, s[0]).line({15, joint + 8}, {17, joint + 12}, s[0]);
  for (int y = 0; vine && y < TILE; y++) {
    // Y counts through four cells, and 128 pixels hold one turn of the slow wave and three of the
    // fast one. With a TILE of 32 the vine therefore meets itself again at every cell border.
    int Y = y + TILE * k[5], side = vine == 1 ? 1 : -1;
    int x = int(std::lround(14 + side * (6 * std::sin(TAU * Y / 128) + 3 * std::sin(TAU * Y / 128 * 3 + 1))));
    c.set_px(x, y, moss[3]).set_px(x + 1, y, moss[1]);
    double bud = PIX::noise(Y / 3, vine, 12);
    if (Y % 3 == 0 && bud > .5)
      c.stamp({".ab", "abc", ".c."}, {{'a', moss[5]}, {'b', moss[4]}, {'c', moss[2]}}, bud > .75 ? x + 1 : x - 3, y - 1,
        bud <= .75);
  }
  // This comes last so that the crack and the vine are cut away together with the stone. Columns
  // beside the shaft are skipped, or the lit rim would be painted into the air.
  for (int x = 0; k[3] == BROKEN && x < WIDE; x++) { // a jagged break, lit on its left
    int top = 4 + x / 4 + int(8 * PIX::noise(x / 4, variant, 11));
    if (!c.filled(x, top)) continue;
    c.rect(x, 0, 1, top, Rgba{}).set_px(x, top, s[x < 13 ? 5 : 3]).set_px(x, top + 1, s[x < 13 ? 4 : 2]);
  }
  return c;
}

Canvas girder(const int *k) {
  // A copy, because its colours are changed below; post() only reads its ramps and keeps
  // references.
  Ramp m = PIX::ramp_colors("metal");
  for (Rgba &c : m.colors) c = to8(mix(Color(c), darken(unpack(k[0]), .35), .25));
  int variant = k[1], seam = 6 + 6 * variant;
  Canvas c(WIDE, TILE);
  constexpr const char *ROW = ".0234321111111111112321210..."; // outline, flange, web, flange
  for (int y = 0; y < TILE; y++) {
    for (int x = 0; ROW[x]; x++)
      if (ROW[x] != '.') c.set_px(x + 1, y, m[size_t(ROW[x] - '0')]);
    // a runs from 0 to 11 over rows 0 to 31, so one brace goes from 9 to 20 and the other from 20
    // to 9. Each starts where the other ended in the cell above, which makes an unbroken lattice.
    int a = 11 * y / 31;
    c.set_px(9 + a, y, m[3]).set_px(10 + a, y, m[2]).set_px(20 - a, y, m[2]);
    if (y % 8 == 3) c.set_px(5, y, m[5]).set_px(5, y + 1, m[2]).set_px(22, y, m[4]).set_px(22, y + 1, m[1]);
  }
  for (int x = 3; x < 26; x++) c.set_px(x, seam, m[x % 3 ? 0 : 2]);
  return c;
}

Canvas post(const int *k) {
  const Ramp &w = PIX::ramp_colors("bark"), &iron = PIX::ramp_colors("rust");
  int variant = k[1], band = 8 + 4 * variant;
  Canvas c(WIDE, TILE);
  for (int y = 0; y < TILE; y++)
    for (int x = 7; x < 23; x++) {
      int shade = x < 10 ? 4 : x < 19 ? 3 : 2;
      if (PIX::noise(x, y / 5, variant + 11) > .82) shade--;
      if ((x == 12 || x == 16) && PIX::noise(x, y / 3, variant) < .7) shade = 2; // grain
      c.set_px(x, y, w[x == 7 || x == 22 ? 0 : size_t(shade)]);
    }
  // Only variants 0 and 2 wear an iron band, at row 8 or row 16.
  if (variant % 2 == 0)
    for (int x = 7; x < 23; x++) layers(c, x, band, {iron[x == 10 || x == 19 ? 5 : x < 11 ? 4 : 3], iron[3], iron[1]});
  return c;
}

void stand_column(Level &l, const Spot &s) {
  if (stack_of_rock(l, s.cell)) return;
  const std::string &theme = l.look.theme;
  // Climbs to the topmost cell of this column, so that all its cells judge the same platform
  // overhead and agree on the material.
  int top = s.cell.y;
  while (l.grid.at(s.cell.x, top - 1) == ':') top--;
  bool boards = l.look.style.wild && l.grid.at(s.cell.x, top - 1) == '='; // out there nobody built but with wood
  Paints paint = among(theme, "station city radioactive") ? girder
    : boards || among(theme, "mine town")                 ? post
                                                          : stone_column;
  const char *name = paint == girder ? "girder" : paint == post ? "post" : "column";
  bool bare = !among(theme, "jungle ruins garden");
  // The variant changes from cell to cell, but the vine depends on x alone; otherwise it would
  // break off at cell borders.
  int variant = int(hash(s.cell.x, s.cell.y) % 4), vine = bare ? 0 : int(hash(s.cell.x, 0) % 3);
  char above = l.grid.at(s.cell.x, s.cell.y - 1), below = l.grid.at(s.cell.x, s.cell.y + 1);
  bool reach = above == '='; // up to the platform
  int head = above == ':' || reach ? GOES_ON : above == 'N' || cell_bits(above) & SOLID ? ROCK_THERE : BROKEN;
  int foot = cell_bits(below) & SOLID ? ROCK_THERE : GOES_ON;
  // Through its last cell it goes on down to the floor, behind whatever stands there.
  bool behind = !std::strchr(":=~L^", below) && foot == GOES_ON && held_up(l.grid, s.cell.x, s.cell.y + 1);
  // Girders and posts have no ends or vines, and zeros keep equal pictures from being cached under
  // different numbers. It must follow behind, which needs the real foot.
  if (paint != stone_column) head = foot = vine = 0;
  auto part_at = [&](int foot) {
    return sprite(name, {pack(l.look.ground), variant, vine, head, foot, vine ? s.cell.y % 4 : 0}, paint);
  };
  Texture part = part_at(foot), last = behind ? part_at(paint == stone_column ? ROCK_THERE : 0) : Texture();
  Node &n = fx(l, s.at, {.z = -1}, [=](Pen &p, double) {
    p.pic(part);
    // A column under a platform repeats its part one cell higher, to meet the boards from behind.
    if (reach) p.pic(part, {0, -TILE});
    if (last) p.pic(last, {0, TILE});
  });
  n.redraw = ONCE;
}

const Rows<Legend> here{{"!", "rock with a carved rune", 0, "", carve}, {":", "a column", 0, "", stand_column}};
} // namespace
