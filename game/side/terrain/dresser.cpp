#include "game/side/terrain/dresser.hpp"

namespace {
constexpr int CORNER = 8;
const Ramp &GLOW = PIX::ramp_colors("glow");
const Ramp FUNGUS{"#1a1020", "#3a2840", "#6a5070", "#a088a8", "#d8c8dc", "#f8e8f0"},
  BRACKEN{"#2a1a0e", "#4a3018", "#7a4a20", "#a86a28", "#d09a3a", "#f0c860"},
  HEATHER{"#1a1414", "#30222a", "#4a3440", "#6a4a5a", "#9a6a88", "#c890b8"},
  IVORY = material_ramp("#d8cfb4"), OBSIDIAN = material_ramp("#3a2a50"),
  CRYSTAL{"#0e2a4a", "#1e5a8a", "#3a9ad8", "#8ae0ff", "#e0faff"};
constexpr Color CHALK = "#c8c8b8", GOLD = "#ffd35a", VIOLET = "#b05cff";

const Ramp &growth(const TerrainStyle &s) {
  if (s.fungal) return FUNGUS;
  if (s.heath && s.planet == "holt") return BRACKEN;
  for (const std::string &key : {s.sward, s.turf})
    if (const Sward *w = sward(key)) return w->turf;
  return s.heath ? HEATHER : PIX::ramp_colors("moss");
}

// How deep weather has bitten into an edge, 0 to 2 pixels.
int wobble(int t, int k) { return clamp(int(std::floor(1.1 * wave(t, 128, k) + .7 * wave(t, 32, .7 * k) + .4)), 0, 2); }
} // namespace

Maker::Maker(const TerrainStyle &style, Tile tile, Canvas &color, Canvas &glow)
  : style(style), tile(tile), c(color), g(glow), kind(hash(style.kind)),
    steel(kind == "station"_s || kind == "rusty"_s || kind == "derelict"_s || kind == "city"_s), r(style.r),
    moss(growth(style)), leaf(&moss == &PIX::ramp_colors("moss") ? PIX::ramp_colors("leaf") : moss) {
  int across = style.size / TILE;
  left = TILE * (int(tile.quad) % across);
  high = TILE * (int(tile.quad) / across);
  seed = 7 * int(tile.sides) + 31 * int(tile.quad) + 101 * int(tile.detail);
}

void Maker::glow(int x, int y, Color color) {
  px(x, y, color);
  g.set_px(x, y, lighten(color, .35));
}

void Maker::shadow(int x, int y, int depth) {
  double d = depth + 2.5 * PIX::noise((left + x) / 3, (high + y) / 3, 19);
  if (d < 6) lean(x, y, r[1], d < 3 ? .5 : .28);
}

void Maker::dress() {
  if (open(LEFT)) side(-1);
  if (open(RIGHT)) side(1);
  if (open(DOWN)) bottom();
  if (open(UP) && tile.vines & UNDER_LIQUID)
    bed();
  else if (open(UP))
    top();
  if (tile.detail) details();
  if (tile.vines & VINE_LEFT) climb(-1);
  if (tile.vines & VINE_RIGHT) climb(1);
  round_corners();
  c.outline(r[0]);
  if (style.grassy) // blades against the sky; the line of pale rock would be too weak for them
    for (int y = -int(TILE_AT.y); y < 0; y++)
      for (int x = 0; x < TILE; x++)
        if (c.get_px(x, y) == r[0]) px(x, y, moss[0]);
  // Thin growth over the outline, or it would look like wire.
  if (tile.vines & VINE_LEFT) tendrils(-1);
  if (tile.vines & VINE_RIGHT) tendrils(1);
  if (tile.vines & VINE_TOP && open(UP)) runner();
  clear_closed_margins();
}

void Maker::round_corners() {
  for (int dx : {-1, 1}) {
    if (!open(dx < 0 ? LEFT : RIGHT)) continue;
    if (open(UP)) cut_corner(dx, -1, style.grassy || steel ? CORNER / 2 : CORNER);
    if (open(DOWN)) cut_corner(dx, 1, steel ? CORNER / 2 : CORNER);
    for (int y = open(UP) ? 8 : 0; !steel && y < TILE; y++)
      for (int i = wobble(high + y, dx < 0 ? 11 : 23); i > 0; i--) px(dx < 0 ? i - 1 : TILE - i, y, Rgba{});
  }
  for (int x = 0; open(DOWN) && !steel && x < TILE; x++) {
    int bite = wobble(left + x, 37);
    down(x, TILE - bite, bite, Rgba{});
  }
}

// What stands beside the corner goes with it.
void Maker::cut_corner(int dx, int dy, int radius) {
  int cx = dx < 0 ? radius : TILE - 1 - radius, cy = dy < 0 ? radius : TILE - 1 - radius;
  for (int y = dy < 0 ? -int(TILE_AT.y) : TILE - radius; y < (dy < 0 ? radius : TILE_H); y++)
    for (int x = dx < 0 ? -int(TILE_AT.x) : TILE - radius; x < (dx < 0 ? radius : TILE_W); x++) {
      bool inside = x >= 0 && y >= 0 && x < TILE && y < TILE;
      double reach = (radius + .35) * (radius + .35);
      if (!inside || (x - cx) * (x - cx) + (y - cy) * (y - cy) > reach) px(x, y, Rgba{});
    }
}

// Over a closed side lies the neighbour's rock: nothing may stray there, the outline least of all.
void Maker::clear_closed_margins() {
  int mx = int(TILE_AT.x), my = int(TILE_AT.y), below = TILE_H - my - TILE;
  struct Strip {
    int side, x, y, w, h;
  };
  for (Strip s : {Strip{UP, -mx, -my, TILE_W, my}, {DOWN, -mx, TILE, TILE_W, below}, {LEFT, -mx, -my, mx, TILE_H},
         {RIGHT, TILE, -my, mx, TILE_H}})
    if (!open(s.side)) {
      c.rect(s.x, s.y, s.w, s.h, Rgba{});
      g.rect(s.x, s.y, s.w, s.h, Rgba{});
    }
}

// Things to find on the face of the rock. The line of natural floors and ceilings would cut through them.
void Maker::details() {
  bool built = steel || kind == "temple"_s || kind == "sandstone"_s || kind == "aqueduct"_s || kind == "mudbrick"_s;
  if (!built && (open(UP) || open(DOWN))) return;
  int x = pick(9, 12, n(0, 0, 80)), y = pick(9, 12, n(0, 1, 80));
  bool first = tile.detail == 1;
  auto pebble = [&](auto color) {
    for (int dy = -2; dy <= 2; dy++)
      for (int dx = -3; dx <= 3; dx++)
        if (dx * dx + 2 * dy * dy <= 9) px(x + dx, y + dy, color);
  };
  auto carving = [&] { // a spiral, lit on the lower lip of its groove
    for (int lip : {1, 0})
      for (double t = 1; t < 13; t += .12) px(round(Vec2{x, y} + polar(t, .5 * t)) + Vec2{lip, lip}, r[lip ? 4 : 1]);
  };
  auto lamp = [&](Color light) {
    if (!first) return;
    c.stamp({"aa", ".a"}, {{'a', r[0]}}, x, y);
    glow(x, y + 1, light);
  };

  switch (kind) {
  case "jungle"_s:
    if (first)
      c.stamp({".bb.b", "bbBbb", ".bb.."}, {{'b', BONE[4]}, {'B', BONE[5]}}, x, y);
    else
      for (int d = -2; d <= 2; d++) {
        px(x + d, y - 2, r[4]);
        px(x + d, y + 2, r[1]);
        if (abs(d) > 1) continue;
        px(x - 3, y + d, r[4]);
        px(x + 3, y + d, r[1]);
      }
    break;
  case "garden"_s:
    if (first && style.planet == "glasir") { // ivory, inlaid with gold
      for (int dy = -3; dy <= 3; dy++)
        for (int dx = -3; dx <= 3; dx++)
          if (dx * dx + dy * dy <= 10) px(x + dx, y + dy, IVORY[dx + dy < 0 ? 3 : 2]);
      for (int i = 0; i < 12; i++) {
        Vec2 p = round(Vec2{x, y} + polar(TAU * i / 12, 2.4));
        glow(int(p.x), int(p.y), GOLD);
      }
    } else
      for (int i = 0; i < 7; i++) layers(x + i, y - i / 3, {BARK[i == 2 ? 4 : 3], BARK[1]});
    break;
  case "temple"_s:
    if (first && n(0, 2, 80) > .5) return carving();
    for (int i = 0; i < 6; i++) {
      px(x + i / 2, y + i, r[1]);
      px(x + i / 2 + 1, y + i, moss[3]);
    }
    break;
  case "sandstone"_s:
  case "desert"_s:
  case "aqueduct"_s:
    if (first) carving();
    break;
  case "lava"_s:
    c.stamp({".ab.", "abbc", "bbcc", ".cc."}, {{'a', OBSIDIAN[5]}, {'b', OBSIDIAN[3]}, {'c', OBSIDIAN[1]}}, x, y);
    break;
  case "ice"_s:
    for (int i = 0; i < 4; i++) { // air that the frost caught
      int bx = x + pick(-4, 9, n(i, 1, 81)), by = y + pick(-4, 9, n(i, 2, 81));
      c.stamp(i ? std::vector{"a"} : std::vector{".a.", "b.c", ".c."}, {{'a', r[5]}, {'b', r[4]}, {'c', r[2]}}, bx, by);
    }
    break;
  case "toxic"_s:
    for (Cell s : {Cell{0, 0}, {2, 1}, {1, 3}}) {
      glow(x + s.x, y + s.y, TOXIC[5]);
      px(x + s.x + 1, y + s.y, TOXIC[3]);
    }
    break;
  case "alien"_s:
    pebble(r[0]);
    glow(x, y, VIOLET);
    glow(x + 1, y, lighten(VIOLET, .3));
    break;
  case "radioactive"_s:
    for (int i = 0; i < 6; i++) glow(x + i % 2, y + i, GLOW[4]);
    break;
  case "mine"_s:
    if (first) {
      for (int j = 0; j < 3; j++)
        for (int h = 0, b = x - 2 + 2 * j, tall = j == 1 ? 5 : 3; h < tall; h++) {
          px(b, y - h, CRYSTAL[1]);
          glow(b + 1, y - h, CRYSTAL[h == tall - 1 ? 4 : 3]);
        }
      px(x - 3, y + 1, r[0]);
      px(x + 4, y + 1, r[0]);
    } else { // somebody counted days
      for (int i = 0; i < 4; i++)
        for (int j = 0; j < 5; j++)
          if (n(i, j, 132) > .15) px(x + 2 * i, y + j, CHALK);
      for (int i = 0; i < 7; i++) px(x - 1 + i, y + 4 - int(.6 * i), darken(CHALK, .15));
    }
    break;
  case "city"_s:
    if (first)
      for (int i = 0; i < 4; i++) {
        px(x + i, y, r[n(i, 0, 97) > .3 ? 4 : 2]);
        px(x + 3, y + i, r[n(i, 1, 97) > .3 ? 4 : 2]);
        px(x + i, y + 4, r[n(i, 2, 97) > .3 ? 4 : 2]);
      }
    else
      for (int j = 0; j < 6; j++)
        if (!j || n(j, 0, 98) > .3) px(x + (j > 3), y + j, RUST[j ? 2 : 3]);
    break;
  case "station"_s: return lamp("#40ff80");
  case "rusty"_s:
  case "derelict"_s: return lamp("#ff4040");
  }
}

// A tendril that winds itself up, from straight below its centre.
void Maker::curl(Vec2 centre, double radius, int turn, Color color) {
  for (int i = 0; i < 16; i++) {
    double t = .42 * i, reach = radius * (1 - t / 7.5);
    if (reach < .4) return;
    px(centre + polar(PI / 2 + turn * t, reach), color);
  }
}

void Maker::leaf_at(int x, int y, int dir) {
  c.stamp({".ab.", "abbc", ".dc."}, {{'a', moss[5]}, {'b', moss[4]}, {'c', moss[3]}, {'d', leaf[2]}},
    dir < 0 ? x - 4 : x + 1, y - 1, dir > 0);
}

void dress_tile(const TerrainStyle &style, Tile tile, Canvas &color, Canvas &glow) {
  Maker(style, tile, color, glow).dress();
}
void paint_platform(const TerrainStyle &style, Tile tile, Canvas &color, Canvas &glow) {
  Maker(style, tile, color, glow).platform();
}
