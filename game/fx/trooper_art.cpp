/*
 * Draws one picture of a soldier from small shapes laid over one another, legs first and gun late,
 * so the order of the calls decides what covers what. k[0] is the packed armour colour; k[1] is
 * the pose, which sets the stride, the lifted leg and how the gun is held.
 */
#include "game/fx/trooper_art.hpp"

Canvas paint_trooper(const int *k) {
  constexpr Color RED = "#ff5a5a", DARK_RED = "#7a2028";
  const Ramp armour = material_ramp(unpack(k[0])), suit = material_ramp("#3a4058"), gun = material_ramp("#4a505e");
  const Ramp plate(std::vector<Rgba>(armour.colors.begin() + 1, armour.colors.end()));
  int pose = k[1];
  bool aims = pose > 3;
  // Legs stand at x 21 and 16 when the stride is 0. Pose 1 brings them to 19 and 18, pose 3
  // spreads them to 23 and 14.
  int stride = aims || pose % 2 == 0 ? 0 : pose == 1 ? 2 : -2;
  Canvas c(40, 40);

  auto leg = [&](int x, int lift, const Rgba &shin) {
    // A lift of 1 shortens the thigh by a pixel and carries shin and boot up with it.
    int knee = 30 - lift;
    c.rect(x, 26, 4, knee - 26, suit[2]).rect(x, knee, 4, 4, shin).rect(x, knee, 2, 1, armour[5]);
    c.rect(x, knee + 4, 4, 2, suit[1]).set_px(x - 1, knee + 5, suit[2]);
  };
  leg(21 - stride, pose == 1, armour[1]);
  leg(16 + stride, pose == 3, armour[3]);

  c.rect(26, 14, 4, 8, suit[1]).rect(26, 14, 1, 8, suit[3]).set_px(28, 16, DARK_RED); // backpack
  c.rect(14, 14, 12, 12, tone(plate, .62, .22, .28, SOFT));
  c.rect(14, 23, 12, 1, suit[1]).rect(16, 15, 4, 1, armour[5]).rect(21, 16, 1, 7, armour[2]);
  c.set_px(16, 18, RED).set_px(17, 19, RED).set_px(18, 18, RED);
  c.rect(14, 25, 12, 2, suit[2]).rect(22, 25, 3, 2, suit[3]);

  c.oval({20, 9.5}, {6, 5.5}, tone(plate, .66, .25, .25, SOFT)); // helmet
  c.rect(13, 8, 7, 3, "#a82830").rect(13, 8, 7, 1, RED).set_px(14, 8, "#ffd0c8");
  c.rect(18, 4, 4, 1, armour[5]).rect(15, 13, 8, 1, suit[0]).set_px(15, 12, suit[1]).set_px(17, 12, suit[1]);
  c.line({25, 6}, {27, 1}, suit[3]).set_px(27, 0, RED);

  if (aims) {
    c.rect(5, 16, 12, 3, gun[3]).rect(5, 16, 12, 1, gun[5]).rect(5, 18, 12, 1, gun[1]);
    c.rect(11, 19, 2, 3, gun[1]).rect(17, 16, 4, 4, gun[2]).rect(15, 18, 5, 2, suit[3]);
    c.set_px(4, 17, pose > 4 ? RED : DARK_RED);
  } else {
    c.line({23, 17}, {11, 24}, gun[2], 3).line({22, 16}, {11, 22}, gun[5]);
    c.rect(17, 22, 2, 3, gun[1]).rect(18, 19, 4, 2, suit[3]).set_px(10, 24, DARK_RED);
  }
  c.disc(22, 16, 2.5, tone(plate, .7, .2, .2, SOFT));
  c.outline(INK);
  // Drawn after the outline, so the glow at the muzzle gets no ink border.
  if (pose == 5) c.rect(3, 17, 3, 1, RED).rect(4, 16, 1, 3, RED).set_px(4, 17, "#fff0e0");
  if (pose == 6) c.disc(3, 17, 2, "#ffb040").rect(2, 16, 3, 3, "#fff8e0");
  return c;
}
