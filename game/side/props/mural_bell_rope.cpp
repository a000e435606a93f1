// A bell under its beam, and the rope that hangs from it as far as the box reaches. A number of 1 leaves the bell out,
// so that a rope can go on from room to room; now and then something at its other end tries whether it still holds.
#include "engine/render/draw.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise;

namespace {
constexpr int BELL = 62, THICK = 5;
bool has_bell(const Mural &m) { return m.args.empty() || m.args[0] != 1; }

Image bell(const Mural &m) {
  int w = m.w(), mid = w / 2;
  Canvas c(w, m.h());
  if (!has_bell(m)) return std::move(c.image);
  Sculpt s(w, BELL + 8);
  s.rect(0, 2, w, 9, .5, WOOD).rect(mid - 5, 8, 10, 8, .5, IRON);
  s.lathe(mid, 14, BELL, .6, BRASS, [](double t) { return 10 + 8 * t + 12 * t * t * t; });
  s.cut(mid - 20, BELL - 12, 40).blob({double(mid), BELL + 1.}, {5, 5}, .45, IRON);
  c.put(s.render(m.seed % 9), 0, 0);
  return std::move(c.image);
}

struct Rope : Node {
  int from = 0, to = 0;
  double wait = rnd.real(4, 12);
  bool pulled = false;
  void enter() override { redraw = ONCE; }
  void frame(double dt) override {
    if (!pulled) return;
    wait -= dt;
    pos.y = toward(pos.y, wait < 0 ? 7 : 0, (wait < 0 ? 90 : 16) * dt);
    if (wait < -.25) wait = rnd.real(7, 19);
  }
  void draw(Draw &d) override {
    static const Ramp hemp = material_ramp("#443a30"); // no brighter than the wall: nobody can hold it
    for (int y = from; y < to; y += 6) {
      double x = 2.5 * std::sin(y / 70.) - THICK / 2.;
      d.rect({x, double(y), THICK, 6}, hemp[1]).rect({x + 1, double(y), THICK - 2, 4}, hemp[y / 6 % 2 ? 3 : 4]);
    }
  }
};
void hang_rope(Node &on, const Mural &m) {
  on.add<Rope>([&](Rope &r) {
    r.pos = {m.w() / 2., 0}, r.from = has_bell(m) ? BELL - 4 : -8, r.to = m.h(), r.pulled = !m.args.empty();
  });
}
const Rows<MuralKind> here{{"bell_rope", bell, hang_rope}};
} // namespace
