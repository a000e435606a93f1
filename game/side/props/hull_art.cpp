// What stands in a room and was made by people, in place of its rock. The hull of a wreck: riveted plates, a walkway on
// top, rust and slime below. Sluice gates: tarred boards. Great baskets: wickerwork.
#include "engine/core/work.hpp"
#include "game/fx/contact.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/moves.hpp"
#include "game/side/terrain/on_ground.hpp"
using PIX::noise, PIX::snoise;

// Rods woven over and under upright stakes.
Rgba wickerwork(int x, int y, double lit) {
  static const Ramp WILLOW{"#1a120a", "#302213", "#48341d", "#604729", "#785c37", "#907248", "#a88a5c", "#c0a478"};
  constexpr int W = 14, H = 6;
  int stake = x / W, rod = y / H, u = x % W, v = y % H;
  bool over = (stake + rod) % 2;
  double bulge = std::sin(PI * (u + .5) / W), round = std::sin(PI * (v + .5) / H);
  double shade =
    (over ? .32 + .3 * bulge : .5 - .32 * bulge) + .2 * round + .16 * (noise(rod, stake / 3, 84) - .5) + lit;
  if (v == H - 1) shade -= .25;
  return pick(WILLOW, shade, x, y, {.15});
}

namespace {
const Ramp STEEL{"#121315", "#1c1e21", "#272a2e", "#33373b", "#41464b", "#52575d", "#676d73", "#848a90"},
  RUST{"#24130b", "#3f1f0f", "#5f2f14", "#82451d", "#a65f2b"},
  SLIME{"#11190a", "#1c290d", "#2a3c12", "#3c521a", "#566a28"};
const Ramp OAK{"#17120e", "#271d15", "#3a2b1e", "#4f3c2a", "#665038", "#7e6648", "#98805c", "#b49c74"};
constexpr Color EDGE = "#0a0c08";

// What the plates show at a pixel of the room, shaded by `lit`.
Rgba plating(int x, int y, double lit) {
  constexpr int W = 88, H = 40;
  Brick b = brick(x, y, W, H, W / 2);
  if (b.joint) return STEEL[0];
  bool rusty = noise(b.column, b.row, 72) > .8;
  auto bolted = [&](int u, int v) { // a rivet's upper left pixel; they follow the edges
    auto on = [](int a, int size) { return a == 5 || a == size - 8; };
    return (on(v, H) && u % 9 == 5) || (on(u, W) && v % 9 == 5);
  };
  for (int dy = 0; dy < 3; dy++)
    for (int dx = 0; dx < 3; dx++)
      if (b.x > 4 && b.x < W - 5 && bolted(b.x - dx, b.y - dy)) {
        bool shadow = dx == 2 || dy == 2;
        return shadow ? STEEL[1] : rusty ? RUST[dx + dy ? 3 : 4] : STEEL[dx + dy ? 5 : 7];
      }
  double old = .6 * snoise(x, y, 74, 14) + .4 * snoise(x, y, 75, 4) + (rusty ? .14 : 0) + .15 * b.y / H;
  // Water runs from the upper rivets and leaves its colour.
  int from = b.x / 9 * 9 + 5, run = int(40 * noise(from + W * b.column, b.row, 76)) - 14;
  if (b.x - from >= 0 && b.x - from < 2 && b.y > 7 && b.y < 7 + run) old += .35 * (1 - (b.y - 7.) / run);
  if (b.edge) lit += .14;
  if (b.x == W - 2 || b.y == H - 2) lit -= .12;
  double shade = .5 + .16 * (noise(b.column, b.row, 71) - .5) + .14 * (snoise(x / 3., y, 73, 3) - .5) + lit;
  Rgba steel = pick(STEEL, shade, x, y, {.2});
  if (old < .76) return steel;
  return to8(mix(Color(steel), pick(RUST, shade + (old < .82 ? .1 : -.05), x, y, {.2}), old < .82 ? .55 : .75));
}

// Upright boards, and an iron band across them here and there.
Rgba boards(int x, int y, double lit) {
  constexpr int W = 11, BAND = 96;
  int board = x / W, u = x % W, v = mod(y + 20, BAND);
  if (v < 9) return v == 0 || v == 8 ? STEEL[0] : u == 5 && v == 4 ? STEEL[7] : STEEL[v < 3 ? 4 : 3];
  if (u == W - 1) return OAK[0];
  double grain = snoise(x * 2, y / 5., 81 + board % 7, 4);
  double shade = .5 + .25 * (noise(board, 0, 82) - .5) + .3 * (grain - .5) + (u == 0 ? .12 : 0) + lit;
  return pick(OAK, shade, x, y, {.2});
}
struct Cladding { // in place of rock
  const char *key;
  Rgba (*at)(int x, int y, double lit);
  bool deck, slimy;
} const CLADDINGS[] = {
  {"steel", plating, true, true}, {"boards", boards, false, true}, {"wicker", wickerwork, false, false}};

// Paints its "#"; "?" is rock, too, of which others paint the plates.
Image paint_hull(const Grid &grid, Rect cells, const Cladding &clad = CLADDINGS[0], bool damp = true) {
  auto solid = [&](int x, int y) { return grid.at(x, y, '#') == '#' || grid.at(x, y) == '?'; };
  int x0 = int(cells.x), y0 = int(cells.y), w = int(cells.w), h = int(cells.h), water = TILE * (h - 4);
  Image image(w * TILE, h * TILE);
  each(w * h, [&](int i) {
    int cx = x0 + i % w, cy = y0 + i / w;
    if (grid.at(cx, cy, '#') != '#') return;
    bool up = !solid(cx, cy - 1), down = !solid(cx, cy + 1), left = !solid(cx - 1, cy), right = !solid(cx + 1, cy);
    bool deck = clad.deck && up && ((cx > x0 && !left) || (cx < x0 + w - 1 && !right));
    for (int v = 0; v < TILE; v++)
      for (int u = 0; u < TILE; u++) {
        int x = cx * TILE + u, y = cy * TILE + v, ix = x - x0 * TILE, iy = y - y0 * TILE;
        // How far it is to the air on each side.
        int top = up ? v : 99, low = down ? TILE - 1 - v : 99, fore = left ? u : 99, aft = right ? TILE - 1 - u : 99;
        int corner = min(top, low) + min(fore, aft);
        if (corner < 3) continue;
        double deep = clamp((iy - water) / 128., 0, 1), lit = -.2 * deep;
        if (top < 4 || fore < 3) lit += .14;
        if (low < 7 || aft < 5) lit -= .16;
        Rgba c = clad.at(x, y, lit);
        auto tuft = [&](int y) { return snoise(x, y / 3., 62, 5) + .2 * snoise(x, y, 61, 2); };
        if (damp && clad.slimy && deep > 0 && tuft(y) > 1.05 - .5 * deep) // grows from below, and hangs over itself
          c = pick(SLIME, .42 + 1.5 * (tuft(y + 2) - tuft(y - 2)) + lit, x, y, SOFT);
        if (deck && top < 9) // a grating to walk on
          c = top < 3 ? STEEL[top == 1 ? 7 : 5] : top > 6 ? STEEL[1] : STEEL[x / 2 % 3 ? 2 : 5];
        if (min(min(top, low), min(fore, aft)) == 0 || corner == 3) c = to8(EDGE);
        image.set(ix, iy, c);
      }
  });
  return image;
}

// The plates of one layer: those of real rock, -1, or those that hide the cells of this cover.
Texture plates_of(const Level &l, int layer) {
  Grid shows = l.grid;
  int hidden = 0;
  for (int y = 0; y < shows.h; y++)
    for (int x = 0; x < shows.w; x++) {
      int of = l.covers.at(x, y);
      hidden += of >= 0;
      bool rock = of >= 0 || l.grid.at(x, y) == '#';
      shows.set(x, y, !rock ? ' ' : of == layer ? '#' : '?');
    }
  const Cladding *clad = CLADDINGS;
  for (const Cladding &c : CLADDINGS)
    if (recs(l.meta("hull"), 4)[0].w(4) == c.key) clad = &c;
  bool damp = l.look.place == Place::OUT && !among(l.look.theme, "lava ice");
  return PIX::cached(format("hull|%s|%s|%d|%d", {l.id(), l.meta("hull"), layer, hidden}),
    [&] { return paint_hull(shows, l.piece_rect("hull"), *clad, damp); });
}

struct Hull : Node {
  Texture art;
  void draw(Draw &d) override {
    if (!art) art = plates_of(*level(), -1);
    d.pic(art, Vec2{});
  }
};
void build(Level &l) {
  Rect cells = l.piece_rect("hull");
  if (cells.w <= 0 || cells.h <= 0) return;
  lay_on_ground(l, l.add<Hull>([&](Hull &h) { h.pos = cells.at() * TILE; }));
}
const Rows<RoomStep> here{{"hull", RoomStage::WALLS, build}};
const Rows<Contact> sheet{{"hull", [] {
                             Grid wreck({"                    ", "   ######     ##    ", "  ##############    ",
                               "  ################  ", "  ################  ", "  #####     ####### ",
                               "  #####     ####### ", "  ################# ", "####################"});
                             return paint_hull(wreck, {2, 1, 17, 7}).enlarge(2);
                           }}};
const Rows<RoomSetting> settings{
  {"hull", "x y x y steel/boards/wicker?: a box whose rock is a ship's plating, or what else people made"}};
} // namespace

std::vector<GroundPiece> plates_over(const Level &l, int n) {
  Rect hull = l.piece_rect("hull");
  if (!screen::is_open() || hull.w <= 0 || hull.h <= 0) return {};
  for (int y = 0; y < l.grid.h; y++)
    for (int x = 0; x < l.grid.w; x++)
      if (l.covers.at(x, y) == n && !hull.has({x + .5, y + .5})) return {};
  return {{hull.at() * TILE, plates_of(l, n), {}}};
}
