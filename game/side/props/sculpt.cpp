/*
 * Turns shapes made of material and shade into lit pixel art. The shape calls write into one grid
 * of pixels, where a later call replaces an earlier one; cut, add and clear then change what is
 * already there, so they have to follow the shapes that they work on. Only render decides on
 * colours: it finds the edges from which pixels are filled, adds light, grain and moss, and picks
 * from the ramp of each material. It leaves the grid as it is, so one Sculpt can be rendered more
 * than once.
 */
#include "game/side/props/sculpt.hpp"
using PIX::noise;

namespace {
// Rows stand in the order of Mat, since ramp_of goes by index. Each ramp runs from dark to light,
// and its darkest shade also paints the seams.
const struct {
  const char *name;
  Ramp ramp;
} RAMPS[] = {
  {"stone", {"#12171a", "#232c2e", "#384440", "#535f56", "#737f69", "#9ea887"}},
  {"wood", {"#120a08", "#26160e", "#3e2616", "#5a3a20", "#7c542e", "#a2763f"}},
  {"heart", {"#2a1a10", "#4a3018", "#6e4a26", "#946a36", "#b88c4c", "#d8b070"}},
  {"clay", {"#1c0c0a", "#3a1a12", "#5e2e1a", "#864624", "#ac6632", "#cf9152"}},
  {"glaze", {"#0e1416", "#1a2a2c", "#284242", "#3a5c56", "#527a6c", "#78a088"}},
  {"cloth", {"#17170f", "#2e2d1c", "#4a482c", "#69663e", "#8b8652", "#b2ab72"}},
  {"cloth_blue", {"#0a121c", "#142436", "#203a52", "#30546e", "#46708a", "#6e98aa"}},
  {"metal", {"#0c0e14", "#1c2028", "#30363e", "#4a525a", "#6c767c", "#9aa4a6"}},
  {"rope", {"#2a2418", "#4a4028", "#6a5c3a", "#8c7c50", "#ae9e6c", "#d0c290"}},
  {"hull", {"#1a1c22", "#353a44", "#555c68", "#78808c", "#9aa0aa", "#c8ccd2"}},
  {"basalt", {"#0c0809", "#1a1213", "#2c1f1d", "#433029", "#5e4434", "#7e5e46"}},
  {"iron", {"#0e0a0a", "#221616", "#3a2420", "#583428", "#7a4a30", "#a0683e"}},
  {"obsidian", {"#060509", "#120e18", "#221a2c", "#362a44", "#4e3e60", "#7a6890"}},
  {"slag", {"#2a0a04", "#5a1806", "#9a3008", "#d05a10", "#f09028", "#ffd070"}},
  {"ash", {"#16100e", "#2a201c", "#40332c", "#5a4a3e", "#786452", "#9a846c"}},
  {"ice", {"#0a1622", "#14304a", "#22506e", "#3a7896", "#64a4be", "#a8d8e8"}},
  {"snow", {"#3a4a5c", "#58708a", "#7c96ae", "#a4bccc", "#cadae4", "#eef6fa"}},
  {"steel", {"#0c1016", "#1a2028", "#2c3440", "#46505e", "#68737e", "#98a2aa"}},
  {"paint", {"#1c0e06", "#3a1c0a", "#6a3410", "#a05418", "#d07a22", "#f0a640"}},
  {"teal", {"#061416", "#0c2a2e", "#164448", "#246266", "#3a8484", "#62aaa6"}},
  {"plaster", {"#2a2018", "#4c3e30", "#7a6a54", "#a8987a", "#cec2a2", "#ece4cc"}},
  {"wash", {"#121a24", "#22303e", "#3a4e60", "#587288", "#7e9aae", "#b0c8d6"}},
  {"mud", {"#0a0c08", "#171c10", "#283018", "#3c4624", "#566034", "#78804c"}},
  {"shale", {"#08090e", "#13161f", "#222833", "#353e4b", "#4f5a67", "#74808c"}},
  {"sandstone", {"#1c0d08", "#3a1d12", "#5e331c", "#86502c", "#ad7442", "#d39f64"}},
  {"loess", {"#170f08", "#302211", "#4f391c", "#71542b", "#94743f", "#b9985c"}},
  {"chalk", {"#18121c", "#33293a", "#58495a", "#857565", "#b3a48a", "#ddd2b6"}},
  {"concrete", {"#0e100e", "#1f221d", "#34372f", "#4d5046", "#6c6c60", "#929080"}},
  {"crystal", {"#0c0616", "#1e0f36", "#36195c", "#55288a", "#8048bc", "#bc88ee"}},
  {"rebar", {"#120806", "#28110a", "#45200f", "#683218", "#8e4a26", "#b46c3a"}},
  {"agave", {"#08120e", "#12261c", "#1f3d2a", "#33583a", "#4f7a4a", "#7ea064"}},
  {"olive", {"#0e110a", "#1e2416", "#313a22", "#465230", "#5f6c40", "#808c58"}},
  {"hazard", {"#1c1404", "#3e2c06", "#6e500a", "#a47a10", "#d0a418", "#f2d04a"}},
  {"redpaint", {"#1a0606", "#360c0a", "#5a1610", "#842418", "#ac3a24", "#d0603a"}},
  {"wicker", {"#1c1308", "#36240e", "#563a16", "#7a5622", "#a07a36", "#c8a058"}},
  {"brass", {"#1a1006", "#36220a", "#5a3c10", "#86601a", "#b48a2c", "#e0bc5a"}},
  {"blanket", {"#140a12", "#2c1424", "#4a2236", "#6c344a", "#904c5e", "#b8707a"}},
  {"copper", {"#1c0a06", "#3e1a0c", "#6a3016", "#9a4e22", "#c87438", "#f0a868"}},
  {"verdigris", {"#0a1612", "#143028", "#22503e", "#367458", "#58987a", "#8cc4a6"}},
  {"peel", {"#2a0e02", "#5a2204", "#9a4006", "#d0660c", "#f08e1e", "#ffc060"}},
  {"paper", {"#2a2820", "#4c4a3c", "#7a7660", "#a8a488", "#d0ccb0", "#f0ecd8"}},
  {"moss", {"#08160c", "#0e3218", "#1a5222", "#2e7a26", "#58a832", "#a0d85a"}},
  {"leaf", {"#04100e", "#082420", "#0e3a2e", "#16543a", "#227044", "#3a9050"}},
};
// This catches a missing row, but not two that have changed places.
static_assert(std::size(RAMPS) == BARE);

constexpr Dither GRAIN{.3}; // a quiet one: what stands about must not flicker

// The dash has to stay last: stencil falls back on the last entry for letters that it doesn't
// have.
constexpr struct {
  char letter;
  const char *dots; // five rows of three
} FONT[] = {{'0', "111101101101111"}, {'1', "010110010010111"}, {'2', "111001111100111"}, {'3', "111001011001111"},
  {'4', "101101111001001"}, {'5', "111100111001111"}, {'6', "111100111101111"}, {'7', "111001010010010"},
  {'8', "111101111101111"}, {'9', "111101111001111"}, {'H', "101101111101101"}, {'B', "110101110101110"},
  {'D', "110101101101110"}, {'M', "101111111101101"}, {'-', "000000111000000"}};

// u goes from -1 at the left rim to 1 at the right. It is brightest at -.4, with +.32, and falls
// to about -.34 at the right rim, so the light seems to come from the left.
double round_shade(double u) { return .32 * std::cos((u + .4) * PI / 2) - .15 * max(u, 0.); }
} // namespace

// BARE has no ramp of its own, so it is held to the last row instead of reading past the end.
const Ramp &ramp_of(Mat m) { return RAMPS[min(int(m), BARE - 1)].ramp; }
// Stops before MOSS: what only grows on shapes can't be asked for by name, and gives nothing, like
// an unknown word.
std::optional<Mat> material(std::string_view name) {
  for (int m = 0; m < MOSS; m++)
    if (name == RAMPS[m].name) return Mat(m);
  return {};
}
std::vector<std::string> materials() {
  std::vector<std::string> all;
  for (int m = 0; m < MOSS; m++) all.emplace_back(RAMPS[m].name);
  return all;
}

// Every pixel starts with a shade of -1, which means empty.
Sculpt::Sculpt(int w, int h, Mat cap) : w(w), h(h), cap(cap), _all(size_t(w * h)) {}

// The clamp keeps a drawn pixel from ever looking empty. Writing the whole Px also wipes a seam
// that was cut here before. Pixels off the canvas are dropped, so shapes may hang over its edge.
Sculpt &Sculpt::px(int x, int y, double shade, Mat m) {
  if (Px *p = at(x, y)) *p = {float(clamp(shade, 0, 1)), m, _mossy, false};
  return *this;
}
Sculpt &Sculpt::rect(int x, int y, int w, int h, double shade, Mat m) {
  for (int j = y; j < y + h; j++)
    for (int i = x; i < x + w; i++) px(i, j, shade, m);
  return *this;
}
Sculpt &Sculpt::line(Vec2 a, Vec2 b, double shade, Mat m, int n) {
  // One pixel for each step along the longer side, both ends included: from 0, 0 to 6, 3 that
  // makes 7. A smaller n leaves a dotted line.
  if (!n) n = 1 + int(max(abs(b.x - a.x), abs(b.y - a.y)));
  for (int i = 0; i < n; i++) {
    Vec2 p = mix(a, b, i / max(n - 1., 1.));
    px(int(p.x), int(p.y), shade, m);
  }
  return *this;
}
Sculpt &Sculpt::blob(Vec2 at, Vec2 half, double shade, Mat m, double rough, int seed) {
  for (int y = int(at.y - half.y - 2); y < int(at.y + half.y + 3); y++)
    for (int x = int(at.x - half.x - 2); x < int(at.x + half.x + 3); x++) {
      double dx = (x + .5 - at.x) / half.x, dy = (y + .5 - at.y) / half.y, d = dx * dx + dy * dy;
      // The rim waves in three and in seven lobes, which the seed turns. It strays by at most .8 *
      // rough: with half = 10 and rough = .2 it stays under 11.6, within the two spare pixels of
      // the loops.
      double a = std::atan2(dy, dx), rim = 1 + rough * (.5 * std::sin(3 * a + seed) + .3 * std::sin(7 * a + 2 * seed));
      // d is a squared distance, so the rim is squared as well. The shade falls towards the right
      // and the bottom.
      if (d <= rim * rim) px(x, y, shade - .22 * dx - .3 * dy + .08 * (1 - d), m);
    }
  return *this;
}
Sculpt &Sculpt::post(double cx, int top, int foot, double half, double shade, Mat m) {
  return lathe(cx, top, foot, shade, m, [=](double) { return half; });
}
Sculpt &Sculpt::barrel(int from, int to, double cy, double half, double shade, Mat m, int seed) {
  for (int x = from; x < to; x++) {
    // x / 7 is a whole division, so the width changes in steps seven pixels long, by up to one
    // pixel either way.
    double wobbly = half + 2 * (noise(x / 7, 0, seed) - .5);
    for (int y = int(cy - wobbly); y <= int(cy + wobbly); y++) {
      double t = (y + .5 - cy) / wobbly;
      // As in round_shade but turned on its side: brightest a little above the middle, darkest
      // underneath.
      px(x, y, shade + .32 * std::cos((t + .35) * PI / 2) - .18 * max(t, 0.), m);
    }
  }
  return *this;
}
// `foot` itself isn't drawn; t reaches 1 on the row above it. The test on u goes by the middles of
// pixels, which keeps both sides even: cx = 14 and a half width of 9.5 fill x from 4 to 23.
Sculpt &Sculpt::lathe(double cx, int top, int foot, double shade, Mat m, const std::function<double(double t)> &half) {
  for (int y = top; y < foot; y++) {
    double r = half((y - top) / max(foot - top - 1., 1.));
    for (int x = int(cx - r); x <= int(cx + r); x++)
      if (double u = (x + .5 - cx) / max(r, 1.); abs(u) <= 1) px(x, y, shade + round_shade(u), m);
  }
  return *this;
}

// Only marks pixels that are there. They keep their shade and material, but filled no longer
// counts them, so render lights the edges along a seam too.
Sculpt &Sculpt::cut(int x, int y, int w, int h) {
  for (int j = y; j < y + h; j++)
    for (int i = x; i < x + w; i++)
      if (Px *p = at(i, j); p && p->shade >= 0) p->seam = true;
  return *this;
}
// Unlike cut this makes the pixels empty again, so what is behind shows through.
Sculpt &Sculpt::clear(int x, int y, int w, int h) {
  for (int j = y; j < y + h; j++)
    for (int i = x; i < x + w; i++)
      if (Px *p = at(i, j)) *p = {};
  return *this;
}
Sculpt &Sculpt::add(int x, int y, double shade, int w, int h) {
  for (int j = y; j < y + h; j++)
    for (int i = x; i < x + w; i++)
      if (Px *p = at(i, j); p && p->shade >= 0) p->shade = float(clamp(p->shade + shade, 0, 1));
  return *this;
}
// A switch, not a mark on the last shape: it holds for all that follows until it is called with
// false.
Sculpt &Sculpt::mossy(bool on) {
  _mossy = on;
  return *this;
}
bool Sculpt::filled(int x, int y) const {
  const Px *p = at(x, y);
  return p && p->shade >= 0 && !p->seam;
}

// How far the shade may stray from patch to patch. At .16 that is .08 either way.
static double grain_of(Mat m) { // coarse in stone, earth and wood; sheets are sheets
  switch (m) {
  case GLAZE:
  case METAL:
  case HULL:
  case STEEL:
  case PAINT:
  case TEAL:
  case WASH:
  case OLIVE:
  case HAZARD:
  case REDPAINT:
  case BRASS:
  case COPPER:
  case PAPER: return .04;
  default: return .16;
  }
}
Canvas Sculpt::render(int seed, bool ground) const {
  Canvas c(w, h);
  // Counts from 1, for a pixel right at the edge, up to 4. Seams and the border of the canvas end
  // a run too.
  auto run = [&](int x, int y, int dx, int dy) { // to the nearest edge
    int n = 1;
    while (n < 4 && filled(x + n * dx, y + n * dy)) n++;
    return n;
  };
  // By distance from the edge. The first entry only fills index 0, as a run is never shorter than
  // 1.
  constexpr double EDGE_LIGHT[] = {0, .2, .07, 0, 0};
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      const Px &p = *at(x, y);
      if (p.shade < 0) continue;
      const Ramp &ramp = ramp_of(p.m);
      if (p.seam) {
        c.set_px(x, y, ramp[0]);
        continue;
      }
      // Near the top or left edge it gets lighter, near the bottom or right one darker. On
      // something one pixel thick the two cancel out.
      double s = p.shade + EDGE_LIGHT[min(run(x, y, 0, -1), run(x, y, -1, 0))] -
        EDGE_LIGHT[min(run(x, y, 0, 1), run(x, y, 1, 0))];
      s += grain_of(p.m) * (noise(x / 2, y / 2, seed) - .5) + .03 * (noise(x, y, seed + 1) - .5);
      // Goes by the canvas, not by the shape: .1, .2 and .3 off the last three rows. What should
      // look grounded has to reach down there.
      if (ground) s -= .1 * max(y - h + 4, 0);
      Rgba color = pick(ramp, clamp(s, .02, .98), x, y, GRAIN);
      if (p.mossy && cap != BARE) {
        // Counts the pixels up to the open air above, 1 on the topmost.
        int sky = 1; // seams don't let light in from above
        while (sky < 5 && at(x, y - sky) && at(x, y - sky)->shade >= 0) sky++;
        // Moss hangs one to three pixels deep, the same over four columns, and about a quarter of
        // its small patches stay bare.
        if (sky <= 1 + int(3 * noise(x / 4, 3, seed + 7)) && noise(x / 2, y / 2, seed + 5) < .75)
          color =
            pick(ramp_of(cap), clamp((cap == SNOW ? .45 : .25) + .6 * s + (sky == 1 ? .12 : 0), 0, .98), x, y, GRAIN);
      }
      c.set_px(x, y, color);
    }
  return std::move(c.outline(OUTLINE));
}

// An advance of 4 leaves one empty column between letters. Nothing is drawn here; `paint` decides
// what each dot becomes.
void stencil(std::string_view text, int x, int y, int advance, const std::function<void(int x, int y)> &paint) {
  for (char letter : text) {
    const char *dots = std::end(FONT)[-1].dots;
    for (auto &f : FONT)
      if (f.letter == letter) dots = f.dots;
    for (int i = 0; i < 15; i++)
      if (dots[i] == '1') paint(x + i % 3, y + i / 3);
    x += advance;
  }
}
