// Casks, jars and drums, whole and burst.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
constexpr Color OOZE[] = {"#9af020", "#5ac010", "#2e7a08"}; // from bright to dark

void jar(Sculpt &s, int v) {
  auto belly = [](double t) {
    // The clamp holds the neck at 4.5 until t passes .15. The sine ends at .92 PI, so at t = 1 the
    // foot is still about 6.4 instead of pinching in as narrow as the neck.
    return t < .05 ? 6 : t < .13 ? 4.5 : 4.5 + 7.5 * std::sin(clamp((t - .15) / .85, 0, 1) * .92 * PI);
  };
  s.lathe(14, 3, 40, .5, CLAY, belly);
  // Maps the band's own t onto the body's: it starts 14 rows below row 3, so t runs from 14/36 to
  // 18/36 and the glaze keeps to the same outline. Move either lathe and these numbers must
  // follow.
  if (v % 2 == 0) s.lathe(14, 17, 22, .5, GLAZE, [&](double t) { return belly((14 + 4 * t) / 36); });
  s.rect(9, 9, 11, 1, .62, ROPE);
  for (int y = 8; v == 3 && y < 22; y++) s.cut(18 - y / 6, y);
}

void cask(Sculpt &s, const Make &m, int v) {
  auto belly = [](double t) { return 9.5 + 2.5 * std::sin(t * PI); };
  s.lathe(14, 2, 40, .46, WOOD, belly);
  // int() cuts the bow to 0 or 1: from y = 9 to 32 each seam stands one pixel farther from the
  // middle. With y / 6 the gaps come six rows at a time.
  for (int x = 3; x < 24; x += 4)
    for (int y = 4; y < 38; y++)
      if (noise(x, y / 6, v) < .8) s.cut(x + int(2 * std::sin((y - 2) / 37. * PI)) * (x > 14 ? 1 : -1), y);
  // The test drops rows 19 and 20 only, the middle hoop, where barrel() paints its label on the
  // same odd looks.
  for (int y : {6, 7, 19, 20, 33, 34})
    if (!(m.is("mine") && v % 2 && y / 2 > 8 && y < 30)) // there is something written
      s.rect(2, y, 24, 1, y % 2 ? .35 : .5, m.is("forge") ? IRON : METAL);
}

void hazard_mark(Canvas &c, int cx, int cy) {
  for (int x = -5; x <= 5; x++)
    for (int y = -5; y <= 5; y++) {
      // Every 120 degrees hold a blade of 60 and a gap of 60; the 90 added puts one blade's edge
      // straight up.
      double r = std::hypot(x, y), turn = mod(std::atan2(y, x) * 180 / PI + 90, 120.);
      if (r < 1.3 || (r > 2.2 && r < 5.3 && turn < 60)) c.set_px(cx + x, cy + y, Color("#1a1408"));
    }
}

PropArt drum(Sculpt &s, const Make &m, int v) {
  Mat f = m.is("swamp") ? HAZARD
    : m.is("war")       ? OLIVE
    : m.is("scrap")     ? v % 2 ? STEEL : REDPAINT
                        : std::array{STEEL, TEAL, STEEL, REDPAINT}[size_t(v)];
  s.post(14, 3, 40, 11, .45, f).rect(3, 2, 23, 2, .62, f);
  for (int y : {11, 29}) s.rect(3, y, 23, 1, .62, f).rect(3, y + 1, 23, 1, .3, f);
  if (m.is("war") || (m.is("scrap") && v % 2) || (m.is("swamp") && v == 3)) s.blob({18, 22}, {4, 5}, .25, f);
  Canvas c = s.render(7 * v + 23);
  if (m.is("swamp")) { // it leaks
    int x = 6 + 5 * v % 12;
    hazard_mark(c, 14, 21);
    for (int y = 13 + 4 * (v % 3); y < 40; y++) c.set_px(x, y, OOZE[y % 4 == 0]).set_px(x + 1, y, OOZE[1]);
    for (int i = max(x - 4, 0); i < min(x + 6, 28); i++)
      c.set_px(i, 38, OOZE[abs(i - x) < 3 ? 1 : 2]).set_px(i, 39, OOZE[2]);
  } else if (m.is("war"))
    for (int k = 0; k < 3; k++) { // shot through
      // The remainders keep the holes on the drum and between its ribs: x from 6 to 21, y from 14
      // to 27. For v = 1 they fall at (13, 17), (19, 22) and (9, 27).
      int x = 6 + (7 * v + 6 * k) % 16, y = 14 + (3 * v + 5 * k) % 14;
      c.rect(x, y, 2, 1, "#05060a").set_px(x, y - 1, Color("#9aa4a6"));
    }
  else if (m.is("steel") && v % 2 == 0)
    for (int x = 4; x < 25; x++) {
      bool on = (x + 18) / 3 % 2 == 0;
      c.set_px(x, 18, on ? Color("#e8c040") : Color("#1a1a1a")).set_px(x, 19, on ? Color("#1a1a1a") : Color("#e8c040"));
    }
  return {c};
}

PropArt barrel(const PropLook &how) {
  const Make &m = *how.make;
  int v = how.v;
  Sculpt s = how.sculpt(28, 40);
  // drum() renders and paints its own canvas, so nothing below applies to it.
  if (m.is("steel scrap war swamp")) return drum(s, m, v);
  if (m.is("adobe reed"))
    jar(s, v);
  else
    cask(s, m, v);
  Canvas c = s.render(7 * v + 23);
  if (m.is("mine") && v % 2) // powder
    c.rect(5, 18, 18, 2, "#b02a1a")
      .rect(5, 20, 18, 1, "#7a1a10")
      .rect(12, 26, 3, 1, "#1a1210")
      .rect(13, 25, 1, 3, "#1a1210");
  return {c};
}

PropArt burst_drum(const PropLook &how) {
  int v = how.v;
  Sculpt s = how.sculpt(36, 40);
  s.post(16, 3, 40, 11, .45, HAZARD).rect(5, 2, 23, 3, .62, HAZARD);
  for (int y = 7; y < 37; y++) { // torn from top to bottom, its lips bent outward
    // At both ends half is 0 and the + 1 below still leaves a slit one pixel wide. At y = 22 it is
    // 3.4: for v = 0 the dark runs from 18 to 24, with lips at 17 and 25.
    double half = 3.4 * std::sin((y - 7) / 30. * PI), mid = 20 + 1.6 * std::sin(.35 * y + v);
    int from = int(mid - half), to = int(mid + half);
    s.rect(from, y, to - from + 1, 1, .02, STEEL).px(from - 1, y, .8, STEEL).px(to + 1, y, .75, HAZARD);
  }
  Canvas c = s.render(v + 111);
  hazard_mark(c, 10, 16);
  c.rect(10, 39, 24, 1, OOZE[2]).rect(14, 38, 13, 1, OOZE[1]);
  for (int y = 24; y < 38; y++) c.set_px(22, y, OOZE[y % 3 == 0]);
  return {c};
}

const Rows<Prop> here{{"barrel", barrel, 4, MADE}, {"burst_drum", burst_drum, 4, MADE}};
} // namespace
