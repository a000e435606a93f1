// Small ships: their outlines, and the pictures made of them. A hull is a row:
//   const Rows<HullShape> here{{.key = "skiff", .points = {{20, 0}, ...}, .canopy = {4, 0}, .skin = "rust"}};
// Its own pixels: the nose toward +x, port up, one unit a pixel at size 1. Pictures are painted for 32 headings, each
// lit from the upper left, so a ship's own turn is taken back while it is drawn.
#pragma once
#include "engine/render/draw.hpp"
#include "game/fx/pix.hpp"

constexpr int HEADINGS = 32;
constexpr double SPACE_LIGHT[] = {-.447, -.537, .716}; // toward the light of all ships and stations; z to the viewer

struct HullShape {
  const char *key;
  std::vector<Vec2> points;
  Vec2 canopy, glass;          // its middle and its half size
  double spine;                // half the width of the strip of metal along the middle
  std::vector<double> engines; // how far to starboard each of them sits, on the rear edge
  std::vector<double> panels = {};
  std::vector<Vec2> turrets = {};
  const char *skin = ""; // words: runes rust cargo organic core cinder
  Color stripe{0, 0, 0, 0};
  std::optional<Vec2> dish = {};

  bool is(std::string_view word) const { return among(word, skin); }
  bool holds(Vec2 p) const;    // also on the outline
  double reach() const;        // from the middle to the farthest corner
  double rear(double y) const; // x of the rear edge there
};
const HullShape &hull_shape(std::string_view key); // an unknown one is a skiff

struct HullLook {
  std::string shape = "skiff";
  Color color = {};
  double size = 1;
};
constexpr Color WRECKED = "#3e3a3a", STRIPPED = "#2a2a30"; // in these colours a hull is dead: dark, without lights

int heading_of(double angle); // 0 to 31
inline bool out_of_view(const Node &of, double by) {
  Camera *c = camera();
  return c && !c->seen().grow(by).has(of.world_pos());
}
void draw_ship(Draw &d, const Node &of, const HullLook &look, bool thrusts, bool flash = false);
void draw_shield(Draw &d, const Node &of, double radius, Color c, double glow);
void draw_turret(Draw &d, const Node &of, double aim, double size); // `aim` is an angle of the world
Texture ship_picture(const HullLook &look, int heading);            // at once: for wrecks, yards and maps
void paint_ahead(const HullLook &look); // all headings, by workers: while the view is still dark
