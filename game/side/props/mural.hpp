// What hangs on a room's back wall, is painted on it or cut into it: "mural: chalk 4 3 9 6 board | DON'T FEED IT".
// A kind is a painter and a row at the end of its file:
//   const Rows<MuralKind> here{{"hook", hook}, {"regulator", clock_back, add_gears}};
// `sheets FOLDER murals` shows them, `murals_giant` and the like those of one file.
#pragma once
#include "engine/scene/node.hpp"
#include "game/fx/pix.hpp"

struct Mural {
  std::string kind, text;
  std::string backing; // what writing stands on: a row of Backing, or "" for the bare wall
  Rect box;            // cells
  std::vector<int> args = {};
  bool front = false, fill = false, top = false;
  int seed = 0;     // of the room
  Ramp stone = {};  // the rock round it, six shades
  double foot = -1; // pixels from the box's top down to the floor; -1: there is none near

  int w() const { return int(box.w) * 32; }
  int h() const { return int(box.h) * 32; }
};

struct MuralKind {
  const char *key;
  Image (*paint)(const Mural &m);                   // on a worker
  void (*more)(Node &on, const Mural &m) = nullptr; // what moves; `on` stands at the box's upper left corner
  int over = 0; // so many rows more at the picture's head, which lie over the ground above the box
};

struct MuralSample {
  const char *kind;
  int w, h; // cells
  std::vector<int> args = {};
  const char *text = "", *backing = "";
  double foot = -1;
};
Image mural_sheet(const std::vector<MuralSample> &all); // a contact sheet, in as many lines as it takes

// Writing, in one of eight hands.
constexpr int MARGIN = 12;                                       // what has a backing reaches so far beyond its box
Image write(const Mural &m, std::string_view hand, int pad = 8); // `pad`: how much of the width stays free

void print(Canvas &c, std::string_view text, Vec2 mid, Color ink, int size = 2); // type, as on a machine's plate

// A surface to write on, painted round the marks that are there.
struct Signboard : Canvas {
  const Mural &m;
  Rect r;        // the marks with some room round them
  double ground; // the floor's y, or -1
  Signboard(const Mural &m, const Image &marks);
};
struct Backing {
  const char *key;
  void (*paint)(Signboard &s);
};
Image on_backing(const Mural &m, const Image &marks);

Image behind(Canvas &c); // outlined, and a little darker than what one stands on

inline const Ramp STEEL_PLATE{"#14181c", "#232a30", "#343e44", "#4a555a", "#626e70", "#7e8a88", "#a0aaa4"};
inline const Ramp RUST_STAINS{"#3a1a0c", "#5a2a14", "#7a3a18", "#9a5426", "#b8723a"};
// Paint, and rust where there is `much` of it, above 0: pitted, darkest in its middle, and the paint lifts round it.
Rgba rusty(const Ramp &paint, double much, double shade, int x, int y, Dither how = {});
