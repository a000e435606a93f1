#include "game/side/terrain/dresser.hpp"

namespace {
constexpr int CORNER = 8;
const Ramp FUNGUS{"#1a1020", "#3a2840", "#6a5070", "#a088a8", "#d8c8dc", "#f8e8f0"},
  BRACKEN{"#2a1a0e", "#4a3018", "#7a4a20", "#a86a28", "#d09a3a", "#f0c860"},
  HEATHER{"#1a1414", "#30222a", "#4a3440", "#6a4a5a", "#9a6a88", "#c890b8"};

const Ramp &growth(const TerrainStyle &s) {
  if (s.fungal) return FUNGUS;
  if (s.heath == "bracken") return BRACKEN;
  for (const std::string &key : {s.sward, s.turf})
    if (const Sward *w = sward(key)) return w->turf;
  return s.heath.empty() ? PIX::ramp_colors("moss") : HEATHER;
}

const Ground BARE{""}; // a rim, and nothing on it

// How deep weather has bitten into an edge, 0 to 2 pixels.
int wobble(int t, int k) { return clamp(int(std::floor(1.1 * wave(t, 128, k) + .7 * wave(t, 32, .7 * k) + .4)), 0, 2); }
} // namespace

Maker::Maker(const TerrainStyle &style, Tile tile, Canvas &color, Canvas &glow)
  : style(style), tile(tile), c(color), g(glow), ground(row<Ground>(style.kind) ? *row<Ground>(style.kind) : BARE),
    steel(among(style.kind, "station rusty derelict city")), r(style.r), moss(growth(style)),
    leaf(&moss == &PIX::ramp_colors("moss") ? PIX::ramp_colors("leaf") : moss) {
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
  bool built = steel || among(style.kind, "temple sandstone aqueduct mudbrick");
  if (!ground.find || (!built && (open(UP) || open(DOWN)))) return;
  ground.find(*this, pick(9, 12, n(0, 0, 80)), pick(9, 12, n(0, 1, 80)), tile.detail == 1);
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
