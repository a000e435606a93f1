// A window of fire and ice, and the void between them round a spark. Its border is of runes, and below stands the name.
#include "game/fx/runes.hpp"
#include "game/side/props/windows.hpp"
using PIX::noise;

namespace {
constexpr int BAND = 22, BORDER = 16;
constexpr Color GOLD = "#f3d88a", GOLD_DARK = "#8a5a20", WARM = "#f09a5a", COLD = "#8ad8f0";
const Ramp EDGE_GLASS{"#0a0818", "#16102e", "#241a48"};
const Ramp FIRE{"#3a0808", "#8a1a10", "#d8501a", "#f0a030", "#f8e08a"};
const Ramp ICE_GLASS{"#081430", "#163a7a", "#3a7ac0", "#8ac4f0", "#e8f6ff"};
const Ramp VOID{"#06040e", "#120a28", "#24164a", "#3e2a74"};

// Colours one point of the glass, measured from the upper left of the opening. The tests go from
// the outside in and the first that fits wins: name band, border, lead, fire or ice, and last the
// void. Their order matters, as later ones don't check for earlier regions.
Color glass(Vec2 p, Vec2 size) {
  int x = int(p.x), y = int(p.y);
  auto tint = [&](const Ramp &r, double t) { return Color(pick(r, clamp(t, 0, .999), x, y, SOFT)); };
  double w = size.x, h = size.y, in = depth_in(p, size);
  if (p.y > h - BAND) return p.y <= h - BAND + 2 ? LEAD : Color("#140e1c");
  if (in < BORDER)
    return in < 1.2 || in > BORDER - 1.5 ? LEAD : tint(EDGE_GLASS, .35 + .4 * (noise(x / 3, y / 3, 44) - .5));

  double sway = .08 * std::sin(.06 * p.y), half = .2 + .07 * std::sin(.035 * p.y) + .05 * std::sin(.11 * p.y);
  // off is 0 in the middle of the void and about 1 a half window away from it. Both edges wander
  // with p.y, and half stays between .08 and .32.
  double off = 2 * p.x / w - 1 - sway, grain = .3 * (noise(x / 3, y / 3, 42) - .5); // from the middle of the void
  // Turned back into pixels by w / 2, so the lead is equally thick in narrow and wide windows.
  if (abs(abs(off) - half) * w / 2 < 1.1) return LEAD;
  if (abs(off) > half) {
    double gx = p.x + 6 * std::sin(p.y / 13), gy = p.y + 5 * std::sin(p.x / 11);
    if (mod(gx, 22.) < 1.2 || mod(gy, 26.) < 1.2) return LEAD;
    // The pane's own number gives it one tone of its own, and grain varies it within. near grows
    // from 0 at the window's side to .45 at its middle, so both halves brighten towards the void.
    double n = .25 * noise(int(gx / 22), int(gy / 26), 41) + grain, near = .45 * (2 - abs(off + sway) - 1);
    return off < 0 ? tint(FIRE, .25 + near - .25 * p.y / h + n) : tint(ICE_GLASS, .25 + near - .2 * p.y / h + n);
  }
  // The same sway as above moves the centre, which keeps the spark between the two edges.
  Vec2 d = p - Vec2{w / 2 + sway * w / 2, .52 * h};
  double far = d.length();
  if (far < 7) return far < 3.5 ? Color("#fff6d8") : Color("#f8d070");
  // Eight rays, one in each eighth of a turn. The .8 / far narrows the angle with distance, or
  // they would spread like wedges.
  if (far < 22 && abs(mod(angle(d), PI / 4) - PI / 8) < .05 + .8 / far) return "#c8a0f0";
  if (noise(x, y, 43) > .985) return "#e8e0ff";
  return tint(VOID, .15 + .5 * (1 - far / (.6 * h)) + grain);
}

Canvas window(const int *k) {
  Vec2 size{k[0], k[1]};
  Canvas c = in_stone(k, false, [=](Vec2 p) { return glass(p, size); });
  auto name = [](size_t i) { return Runes::SKARNVELDUR[i % std::size(Runes::SKARNVELDUR)]; };

  std::vector<Image> band;
  int wide = 0;
  for (const char *rune : Runes::SKARNVELDUR)
    band.push_back(Runes::rune_image(rune, BAND - 8, GOLD)), wide += band.back().w;
  // The name is centred in the band, with 4 pixels free above and below its runes.
  int x0 = RIM + (k[0] - wide) / 2, y0 = RIM + k[1] - BAND + 4;
  for (const Image &rune : band) {
    for (int shadow : {1, 0})
      for (int y = 0; y < rune.h; y++)
        for (int x = 0; x < rune.w; x++)
          if (rune.get(x, y).a && c.filled(x0 + x + shadow, y0 + y + shadow))
            c.set_px(x0 + x + shadow, y0 + y + shadow, shadow ? GOLD_DARK : GOLD);
    x0 += rune.w;
  }

  // Up the left side, over the head and down on the right.
  double r = size.x / 2, mid = BORDER / 2., side = max(0, size.y - BAND - r), arc = PI * (r - mid),
         way = 2 * side + arc;
  // Runes are spread evenly at 17 pixels or a little more. For 160 by 192 the sides are 90 each
  // and the arc about 226: 23 runes, 17.7 apart. s runs along that path.
  for (int i = 0, n = int(way / 17); i < n; i++) {
    double s = (i + .5) * way / n;
    Vec2 at = s < side ? Vec2{mid, size.y - BAND - s}
      : s < side + arc ? Vec2{r, r} + polar(PI + PI * (s - side) / arc, r - mid)
                       : Vec2{size.x - mid, r + s - side - arc};
    Color tone = at.y <= .75 * r ? GOLD : at.x < r ? WARM : COLD;
    Image rune = Runes::rune_image(name(size_t(i)), 10, tone);
    int x = RIM + int(at.x - rune.w / 2.), y = RIM + int(at.y - rune.h / 2.);
    for (int v = 0; v < rune.h; v++)
      for (int u = 0; u < rune.w; u++) {
        bool ink = rune.get(u, v).a,
             round = rune.get(u - 1, v).a || rune.get(u + 1, v).a || rune.get(u, v - 1).a || rune.get(u, v + 1).a;
        // The dark rim round a rune spares the lead lines, but the rune itself may cross them.
        if (ink || (round && c.get_px(x + u, y + v) != to8(LEAD)))
          c.set_px(x + u, y + v, ink ? tone : darken(tone, .55));
      }
  }
  return c;
}
const Rows<WindowKind> here{{"void", window}};
} // namespace
