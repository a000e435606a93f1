// What hunters bring back to their lodge: a lamp as wide as the hall, and the window over their first warden.
#include "game/side/props/prop.hpp"

namespace {
constexpr Color OIL{1, .85, .45, .45};
// Both the brass sockets and the live flames are placed by these, so they stay together. Seven
// sockets 14 apart run from x 7 to 97 and fit the picture's 104.
constexpr int FLAMES = 7, APART = 14;

PropArt great_lamp(const PropLook &) {
  Sculpt s(104, 86);
  for (int y = 0; y < 34; y += 5) s.rect(51, y, 3, 4, .55, METAL);
  for (int side : {-1, 1}) s.line({52, 33}, {52. + 42 * side, 62}, .4, METAL);
  s.blob({52, 65}, {48, 7}, .5, BRASS).blob({52, 74}, {11, 9}, .45, BRASS);
  for (int i = 0; i < FLAMES; i++) s.rect(7 + APART * i, 55, 7, 8, .65, BRASS);
  Canvas glow(104, 86);
  glow.disc(52, 52, 34, soft(OIL));
  return {s.render(5), glow};
}
void burns(const PropSite &s) {
  lights_up(s, {52, 54}, 110, OIL, .5);
  s.draw(9, [](Pen &p, double t) {
    // Each flame is two pictures ahead of its neighbour, so they do not flicker alike.
    for (int i = 0; i < FLAMES; i++) p.pic(PIX::flame(int(9 * t) + 2 * i), {6 + APART * i, 50});
  });
}

// Half a wheel of panes, and the last light over the hills.
PropArt watch_window(const PropLook &) {
  constexpr int R = 80;
  const Ramp STONES{"#3a3640", "#5a5662", "#7a7684", "#9a96a2"},
    DUSK{"#f0b060", "#d07a68", "#8a5488", "#4a4488", "#26306a", "#161c48"};
  Canvas c(2 * R, R + 6), glow(2 * R, R + 6);
  for (int y = 0; y < R; y++)
    for (int x = 0; x < 2 * R; x++) {
      // Measured from the middle of the sill with y upward, so r is the radius and the angle runs
      // over half a turn. spoke maps that half turn to 0 to 7, with a bar at each whole number.
      Vec2 p{x + .5 - R, R - y - .5};
      double r = p.length(), spoke = angle(p) / PI * 7;
      if (r > R) continue;
      if (r > R - 5)
        c.set_px(x, y, STONES[r > R - 1 ? 0 : r < R - 4 ? 1 : p.x < 0 ? 3 : 2]);
      else if (abs(r - .45 * R) < 1.2 || (r > .45 * R && abs(spoke - std::round(spoke)) * r * PI / 7 < 1.2))
        c.set_px(x, y, STONES[0]);
      else {
        bool star = p.y > 30 && PIX::noise(x, y, 4) > .99,
             hill = p.y < 9 + 4 * std::sin(.07 * x) + 2 * std::sin(.19 * x);
        Color k = hill ? Color("#1c1a30") : star ? Color("#fff4d8") : Color(pick(DUSK, p.y / R, x, y));
        // The glow repeats the pane at .3 alpha, too faint for halo_of to make a halo of it.
        c.set_px(x, y, k), glow.set_px(x, y, fade(k, .3));
      }
    }
  for (int y = 0; y < 6; y++) c.rect(0, R + y, 2 * R, 1, STONES[y == 0 ? 3 : y < 5 ? 1 : 0]);
  return {c, glow};
}

const Rows<Prop> here{{"great_lamp", great_lamp, 1, HANGS, burns}, {"watch_window", watch_window, 1, HANGS}};
} // namespace
