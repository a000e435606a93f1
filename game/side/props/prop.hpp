// Furniture, plants and all else that only stands about. A kind is a painter and a row at the end of its file:
//   const Rows<Prop> here{{"barrel", barrel, 4, MADE}, {"fern", fern, 3, SWAYS | LEAFY}};
// and a room has it by a line "prop: barrel 17 10". `sheets FOLDER props` shows all of them, `makes` and `colony` those
// that look different elsewhere.
#pragma once
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/props/make.hpp"

struct PropLook { // a painter sees nothing else
  int v = 0;      // the variant
  const Make *make = nullptr;
  std::string_view colony = "alien";
  Ramp leaf{"#16331e", "#22502a", "#33703a", "#4f9a48", "#7cc45e"};
  bool tinted = false; // those greens are its world's own
  std::string trees;   // "autumn" and "pine" woods
  Mat of = STONE;      // of "boulder@mud"
  Ramp rock, moss;     // of its world, in place of stone and moss, for what is hewn there

  // For what people make: where it snows it has snow on it.
  Sculpt sculpt(int w, int h) const { return Sculpt(w, h, make->is("snow") ? SNOW : BARE).mossy(); }
};
// Light that fades toward its rim: glow.disc(18, 22, 11, soft(OIL))
inline auto soft(Color c) {
  return [c](double dx, double dy, int, int) { return fade(c, c.a * max(0., 1 - std::hypot(dx, dy))); };
}
struct PropArt {
  Image image, glow = {}; // what shines, of the same size, or nothing
};

struct Level;
struct PropSite { // one of them, in a room
  Level &level;
  Node &node; // of all furniture; stands at 0, 0
  Vec2 at;    // its upper left corner
  const PropLook &look;
  const Image &image, &glow;
  int &emitters;                            // of the whole room
  std::vector<std::function<void()>> &over; // added once the pictures are, which would hide it

  std::vector<Vec2> spots() const;               // in the room, where it shines: a dozen at most, from the top down
  Color shine() const;                           // there
  void emit(Vec2 where, Emit row) const;         // particles, from there in the picture
  void draw(double rate, Drawing drawing) const; // over it; places count from `at`
};

struct Prop {
  const char *key; // ends with "@" if a material has to follow
  PropArt (*paint)(const PropLook &how);
  int variants = 4, bits = 0;
  void (*live)(const PropSite &site) = nullptr; // smoke, bees, screens
  bool (*gone)() = nullptr;                     // for good
};

// What several kinds do.
void smokes(const PropSite &site); // from a chimney on its right
void embers(const PropSite &site);
void spores(const PropSite &site);
void motes(const PropSite &site);
void lights_up(const PropSite &site, Vec2 at, int radius, Color c, double strength = .5); // in the dark, too

// A picture is painted once for all rooms in which it looks the same.
struct PropPicture {
  Texture image, glow;
};
PropPicture picture_of(const Prop &kind, const PropLook &how);
PropLook look_of(const struct RoomLook &room);
const Prop *prop(std::string_view name, PropLook &how); // "boulder@mud" sets the material; nothing if it is unknown

// Something that is to be in a room.
struct PropWish {
  const Prop *kind;
  PropLook how;
  Cell at;
  int wide = 0; // exactly there, in the middle of so many cells; 0: wherever it fits near by
};
