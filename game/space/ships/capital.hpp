// Great ships. Each is a solid model, a height for every pixel, that workers build and paint in 64 headings. A design
// is a row with a recipe of shapes:
//   const Rows<CapitalDesign> here{{"liner", "#d8dce6", "#d8a840", "#9ae8ff", 300, liner, "smooth"}};
#pragma once
#include "engine/render/draw.hpp"

enum Stuff : uint8_t {
  EMPTY,
  HULL,
  METAL,
  ACCENT,
  DARK, // recesses, holds
  GLASS,
  WINDOW,
  NOZZLE,
  CARGO, // of four colours
  GARDEN = CARGO + 4,
  ORE,
  DECK,
  MARK, // painted on it
  RUST,
  STUFFS
};

// What a recipe builds of. The nose points toward +x, port is up. What comes later replaces what stood there.
struct CapitalModel {
  struct Cell {
    float height = 0;
    Stuff stuff = EMPTY;
    int8_t tone = 0;              // a shade darker or lighter
    float lean_x = 0, lean_y = 0; // of its surface
    float sunk = 0;               // below what surrounds it
  };
  int w, h;
  std::vector<Cell> cells;
  double reach = 0; // from the middle to the farthest of them
  struct Engine {
    Vec2 at;
    double r;
  };
  struct Lamp {
    Vec2 at;
    Color color;
    double beat; // seconds
  };
  std::vector<Engine> engines;
  std::vector<Lamp> lamps;

  explicit CapitalModel(int length) : w(length + 120), h(length / 2 + 40), cells(size_t(w) * size_t(h)) {}
  const Cell *at(double x, double y) const; // nothing outside
  Cell *at(double x, double y) { return const_cast<Cell *>(std::as_const(*this).at(x, y)); }

  void put(double x, double y, double height, Stuff s, int tone = 0);
  void poly(const std::vector<Vec2> &points, double height, Stuff s);
  void hull(std::vector<Vec2> port_side, double height, Stuff s); // with its mirror image
  void rect(double x0, double y0, double x1, double y1, double height, Stuff s, int tone = 0);
  void tube(double x0, double x1, double y, double r, double base, Stuff s);
  void lathe(double x0, double x1, const std::function<double(double x)> &half, double base, double rise, Stuff s);
  void dome(Vec2 at, double r, double base, Stuff s);
  void ring(Vec2 at, double inner, double outer, double height, Stuff s);
  void line(Vec2 a, Vec2 b, double width, double height, Stuff s);
  void turret(Vec2 at, double r, double base, double aim = 0, int barrels = 2);
  void engine(double x, double y, double r, double base);
  void windows(double x0, double x1, double y, double step, int seed);
  void finish(); // works out surfaces and reach

private:
  std::vector<float> blurred(int radius) const;
};

struct CapitalDesign {
  const char *key;
  Color hull, accent, glow; // of its engines
  int length;
  void (*build)(CapitalModel &m);
  const char *skin = "";                             // words: smooth rusty
  double breaks_at() const { return -.08 * length; } // x where its wrecks are torn
};
const CapitalDesign *capital_design(std::string_view key); // nothing for an unknown one; that is logged
const CapitalModel &capital_model(const CapitalDesign &d); // from any thread; whoever asks first builds it

// As the node is turned; answers the angle that it shows, since its headings are painted one by one, or nothing yet.
std::optional<double> draw_capital(Draw &d, const Node &of, const CapitalDesign &design);
