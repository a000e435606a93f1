// The rock of a room: its natural lines, what holds there, and its picture.
#include "game/services/rooms/keys.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/terrain.hpp"

// Turns a room's rock into lines, pictures and solid bodies. lay_out stores the ground and ceiling
// lines in the level; build_ground reads them later, has the rock painted from the grid that
// left_to_ground cleared, and adds the picture, the false rock and the bodies. draw hands the full
// level size to draw_part, so a whole room and a smaller area are clipped the same way.
void GroundLayer::draw(Draw &d) { draw_part(d, {{}, level()->level_size}); }

void GroundLayer::draw_part(Draw &d, Rect area) const {
  // Swings between .25 and 1 over 2.2 units of now.live, so the glow dims without going out.
  double pulse = .625 + .375 * std::cos(now.live * PI / 1.1);
  for (const GroundPiece &p : pieces) {
    // Moved back by p.at, the visible part becomes the part of the picture to copy: a piece at 100
    // seen from 130 on is read from 30.
    Rect to = common({p.at, p.color.size()}, area), from = to.moved(p.at * -1);
    if (to.w <= 0 || to.h <= 0) continue;
    d.part(p.color, from, to);
    if (p.glow) d.alpha(pulse).part(p.glow, from, to).alpha(1);
  }
}

Grid left_to_ground(const Level &l) {
  Grid open = l.grid;
  for (std::string &row : open.rows)
    for (char &c : row)
      if (c == '?' || c == 'h') c = ' ';
  auto replace = [&](Rect r, bool whole) { // plates cover rock, but not what would grow out into the air
    for (int y = int(r.y); y < r.bottom(); y++)
      for (int x = int(r.x); x < r.right(); x++) {
        bool shows = whole;
        // One cell without rock among the 5 by 5 round this one is enough. It asks l.grid, not
        // open, so what was cleared before doesn't count as air.
        for (int i = 0; i < 25; i++) shows |= !(cell_bits(l.grid.at(x + i % 5 - 2, y + i / 5 - 2, '#')) & ROCK);
        auto rock = [&](int x, int y) { return cell_bits(l.grid.at(x, y, '#')) & ROCK; };
        auto earth = [&](int x, int y) { return !r.has({x + .5, y + .5}) && rock(x, y); };
        // No turf grows below what stands on earth, or sunk into a hillside.
        if (!whole && (earth(x, y + 1) || (rock(x - 1, y) && rock(x + 1, y) && (earth(x - 1, y) || earth(x + 1, y)))))
          continue;
        if (char c = open.at(x, y); shows && (c == '#' || (whole && c == '='))) open.set(x, y, ' ');
      }
  };
  Rect anvil = l.piece_rect("anvil");
  // Reads the row at the anvil's present bottom, so the test climbs as the loop below takes off
  // height.
  auto rock = [&](double x) { return cell_bits(l.grid.at(int(x), int(anvil.bottom()) - 1, '#')) & ROCK; };
  while (anvil.h > 0 && rock(anvil.x - 1) && rock(anvil.right())) anvil.h--; // sunk into the floor it stands in earth
  replace(anvil, true), replace(l.piece_rect("hull"), false);
  for (Rect r : carved_boxes(l.file, false)) replace(r, true);
  return open;
}

namespace {
constexpr double TRODDEN = .5; // where a boss lives: no hump there swallows the explorer's level shots

void lay_out(Level &l) {
  std::vector<Rect> keep = level_under(l.file);
  keep.push_back(l.piece_rect("anvil")), keep.push_back(l.piece_rect("hull"));
  l.ground_line = Contour(l.grid, l.look.style.kind, keep, hash(l.id()), false, l.has("boss") ? TRODDEN : 1);
  // Its own seed keeps the ceiling from repeating the bumps of the ground.
  l.ceiling_line = Contour(l.grid, l.look.style.kind, keep, hash(l.id() + "|ceiling"), true);
  find_hidden(l);
}

// Fields 1 to 4 are the first and last cell, both included: 3 to 5 is 3 wide.
std::vector<Rect> written_on(const RoomFile &room) {
  std::vector<Rect> all;
  for (const std::string &line : room.list("mural"))
    for (const Rec &r : recs(line.substr(0, line.find('|')), 5))
      if (std::find(r.fields.begin(), r.fields.end(), "front") != r.fields.end())
        all.push_back({r.r(1), r.r(2), r.r(3) - r.r(1) + 1, r.r(4) - r.r(2) + 1});
  return all;
}

void build_ground(Level &l) {
  Grid open = left_to_ground(l);
  int layers = *std::max_element(l.covers.all.begin(), l.covers.all.end()) + 1;
  const Liquid &pool = liquid_of(l);
  Color shine = fade(pool.ramp[4], pool.light);
  // Slot 0 is the ground, slot i + 1 the false rock of layer i. With no screen open the slots stay
  // empty, but the layers and bodies below are still made.
  GroundPicture picture(size_t(layers + 1));
  if (screen::is_open())
    picture = paint_ground(
      {open, l.look.style, l.ground_line, l.ceiling_line, shine, l.covers, layers, l.id(), written_on(l.file)});
  l.ground = &l.add<GroundLayer>([&](GroundLayer &g) { g.pieces = std::move(picture[0]); });
  l.place_child(*l.ground, 0);
  for (int i = 0; i < layers; i++) add_false_rock(l, i, std::move(picture[size_t(i + 1)]));

  for (const Contour *line : {&l.ground_line, &l.ceiling_line})
    if (!line->runs.empty())
      l.add<Body>([&](Body &b) {
        b.terrain = true;
        b.shapes = line->solid();
      });
}

const Rows<RoomStep> steps{{"lay of the land", RoomStage::SHAPE, lay_out}, {"ground", RoomStage::GROUND, build_ground}};
} // namespace
