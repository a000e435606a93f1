// The sky behind the title: a cold half and a hot half, and the bright seam where they meet. In art pixels, two of the
// screen's each.
#pragma once
#include "engine/render/draw.hpp"

struct TitleArt : Node {
  double t = 0; // since the title came up
  std::vector<Vec2> stars;
  void enter() override;
  void frame(double dt) override { t += dt; }
  void draw(Draw &d) override;

private:
  void sky(Draw &d), worlds(Draw &d), ring(Draw &d, Vec2 centre), drifts(Draw &d), seam(Draw &d);
};
void draw_title_name(Draw &d, double width, double t); // the game's name, in letters and in runes
Texture title_letters(double gleam);                   // the letters alone; from 0 to 1 a gleam crosses them
