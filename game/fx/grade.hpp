// What others may do to the screen's colours. With screen effects off nobody is there, and nothing shows:
//   screen_grade.call(&ScreenGrade::flash_screen, Color{"#ffd0a0"}, .8);
#pragma once
#include "engine/core/core.hpp"

struct ScreenGrade : Node {
  virtual void flash_screen(Color, double /*strength*/) {}
  virtual void set_edge(Color, double /*amount*/, const std::string & /*source*/) {} // the strongest source shows
  virtual void hurt_flash(double /*strength*/) {}
  virtual void drain(double /*secs*/) {}
};
inline Group<ScreenGrade> screen_grade{"screen_grade"};
