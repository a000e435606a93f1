// The light of a world: the whole picture's colours, and what others may do to them for a moment. With screen effects
// off nothing of it shows:
//   screen_grade.call(&ScreenGrade::flash_screen, Color{"#ffd0a0"}, .8);
#pragma once
#include "engine/render/draw.hpp"

struct ScreenGrade : Node {
  Material mat;
  double flash = 0;
  void flash_screen(Color c, double strength);
  void set_edge(Color c, double amount, const std::string &source); // the strongest source shows; 0 takes it back
  void hurt_flash(double strength);
  void drain(double secs); // colour and light leave the world, and do not come back
  void frame(double dt) override;
  void draw(Draw &d) override;

private:
  struct Edge {
    std::string source;
    Color color;
    double amount;
  };
  std::vector<Edge> _edges; // in the order of first claims
  double _hurt = 0;
  double _drain = -1, _drain_len = 1, _sat = 1, _vignette = 0; // since when, for how long, and from what
};
inline Group<ScreenGrade> screen_grade{"screen_grade"};

namespace SCREEN_FX {
bool enabled(); // by the player's setting: also asked before purely decorative things are built
// Of a room's world, or "space". One for each scene.
ScreenGrade *grade(Node &scene, const std::string &world, bool indoors = false);
std::vector<std::string> graded_worlds(); // the others look like a station
} // namespace SCREEN_FX
