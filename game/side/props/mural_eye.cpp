// A giant's eye from behind: "mural: eye 8 7 15 13". It's shut until the one who lives in front of it has fallen.
// When the giant gets up he takes his eyes along; the ice keeps the shape of the lids.
#include "engine/render/draw.hpp"
#include "game/services/record.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/room/level.hpp"
using PIX::noise, PIX::snoise;

namespace {
const Ramp ICE{"#0c1a30", "#1c3656", "#35608a", "#5f93b8", "#9cc8de", "#d8f0fa"},
  IRIS{"#08202e", "#0e4456", "#1c7a88", "#44b8b8", "#9af0e0", "#eafffa"};
constexpr int WIDEST = 12; // pictures from shut to open
constexpr double SECS = 2.5;

// Numbers: width, height, how far it is open.
Canvas paint_eye(const int *k) {
  int w = k[0], h = k[1];
  double open = double(k[2]) / WIDEST, seam = .34; // where the lids meet
  Vec2 half{w / 2., h / 2.};
  return Canvas(paint(w, h, [&](int x, int y) -> Rgba {
    Vec2 p = (Vec2{x, y} - half) / half;
    double edge = p.length() + .05 * snoise(3 * p.x + 7, 3 * p.y, 3);
    if (edge > 1) return {};
    if (edge > .9) return pick(ICE, .72 - .3 * (p.x + p.y) - 3 * (edge - .9), x, y, SOFT); // the socket
    double lid = seam - 1.25 * open * std::sqrt(max(0, 1 - p.x * p.x)), low = seam + .4 * open * (1 - p.x * p.x),
           curve = .3 * p.x * p.x;
    lid -= curve, low -= curve;
    if (p.y < lid || p.y >= low) {
      double far = p.y < lid ? lid - p.y : p.y - low, fold = std::sin(19 * std::pow(far + .02, .55));
      double light = .5 * std::exp(-9 * far); // what comes in through the crack
      return pick(ICE, .46 + light + .05 * fold - .3 * edge * edge - .08 * p.x + .06 * (snoise(x / 9., y / 3., 5) - .5),
        x, y, SOFT);
    }
    double r = (p * Vec2{double(w) / h, 1}).length();
    if (r < .26) { // beyond it there are stars, and the tear in the sky
      double tear = abs(p.x * 3 + .4 * std::sin(9 * p.y));
      if (tear < .1) return to8(mix("#f4e0ff", "#8a5ae0", tear * 10));
      return to8(noise(x, y, 7) > .985 ? Color("#e8f4ff") : mix("#060814", "#2a1a5a", max(0, .8 - tear)));
    }
    if (r > .72) return pick(ICE, .95 - .5 * max(0, r - .7), x, y, SOFT);
    double fibre = snoise(angle(p) * 26, r * 3, 11);
    return pick(IRIS, .3 + .5 * fibre + .3 * std::sin(PI * (r - .26) / .46) - (r > .68 ? .4 : 0), x, y, SOFT);
  }));
}

struct Eye : Node {
  int w = 0, h = 0;
  double open = 0;
  static bool awake() {
    std::string who = level()->meta("lock_hatches_until");
    return !who.empty() && GameState::flags.has(who) && !GameState::flags.has("ymir_awake");
  }
  void enter() override { open = awake(); }
  void step(double dt) override {
    if (open < 1 && awake()) open = min(open + dt / SECS, 1);
  }
  void draw(Draw &d) override {
    if (open > 0) d.pic(sprite("giants_eye", {w, h, int(WIDEST * open)}, paint_eye), Vec2{});
  }
};
Image shut(const Mural &m) {
  int k[] = {m.w(), m.h(), 0};
  return paint_eye(k);
}
void add_eye(Node &on, const Mural &m) {
  on.add<Eye>([&](Eye &e) { e.w = m.w(), e.h = m.h(); });
}
const Rows<MuralKind> here{{"eye", shut, add_eye}};
} // namespace
