// Portraits of four women who were smiths, from the oldest to the youngest. The anvils get smaller.
#include "game/fx/solid.hpp"
#include "game/side/props/mural.hpp"

namespace {
constexpr int WIDE = 50, HIGH = 70, RIM = 5;
struct Sitter {
  Color hair, kerchief, shirt;
  double anvil; // half its width
  bool bun;
};
// smiths() works out each sitter's age from her place in this row, so the order from oldest to
// youngest must stay.
constexpr Sitter FAMILY[] = {{"#d8d4cc", "#7a2a22", "#4a3a34", 21, true}, {"#8a8078", "#3a4a5a", "#5a4632", 15, false},
  {"#6a3a20", "#5a6a3a", "#6a5a48", 10, true}, {"#3a2a22", "#a86a2a", "#4a5260", 6, false}};
constexpr Color SKIN = "#c08a68", APRON = "#5a3a22", GILT = "#a8782e";

// It hangs with its upper left corner at 0, 0.
Canvas portrait(const Sitter &who, int age) { // the older, the browner
  Canvas c(WIDE, HIGH);
  const Ramp gilt = material_ramp(GILT), iron = material_ramp("#4c4c56"), skin = material_ramp(SKIN);
  // smiths() passes ages 0 to 3, so the mix goes at most three quarters of the way to the darker
  // brown.
  const Color varnish = mix(Color("#4a3826"), "#241608", age / 4.);
  c.rect(0, 0, WIDE, HIGH, tone(gilt, .55, .2, .3));
  c.rect(RIM, RIM, WIDE - 2 * RIM, HIGH - 2 * RIM, [&](double dx, double dy, int x, int y) {
    return lighten(varnish, .22 * (1 - std::hypot(dx, dy)) + .05 * PIX::noise(x / 2, y / 2, age));
  });
  double mid = WIDE / 2.;
  if (who.bun) c.disc(int(mid) + 8, 17, 4, who.hair);
  c.disc(int(mid), 22, 9.5, who.hair).oval({mid, 25}, {7, 8.5}, tone(skin, .6, .3, .2));
  c.rect(int(mid) - 9, 15, 18, 4, who.kerchief).rect(int(mid) - 9, 15, 18, 1, lighten(who.kerchief, .2));
  for (int x : {-3, 3}) c.set_px(int(mid) + x, 25, INK);
  c.rect(int(mid) - 2, 30, 4, 1, darken(SKIN, .35));
  c.poly({{mid - 7, 36}, {mid + 7, 36}, {mid + 17, 42}, {mid + 19, HIGH - RIM}, {mid - 19, HIGH - RIM}, {mid - 17, 42}},
    tone(material_ramp(who.shirt), .5, .25, .15));
  c.poly({{mid - 7, 42}, {mid + 7, 42}, {mid + 10, HIGH - RIM}, {mid - 10, HIGH - RIM}}, APRON);
  // The anvil is built up from the frame's lower edge, so a smaller one has a lower face: foot is
  // 65, which puts the face at 40.95 for a k of 21 and at 56.7 for a k of 6.
  double k = who.anvil, foot = HIGH - RIM, face = foot - 1.05 * k - 2;
  c.poly({{mid - k, face}, {mid + .75 * k, face}, {mid + .7 * k, face + .35 * k}, {mid + .3 * k, face + .5 * k},
           {mid + .35 * k, foot - .2 * k}, {mid + .7 * k, foot}, {mid - .7 * k, foot}, {mid - .35 * k, foot - .2 * k},
           {mid - .3 * k, face + .5 * k}},
    tone(iron, .55, .3, .2));
  c.rect(int(mid - k), int(face), int(1.75 * k), 1, iron[5]);
  // The glaze goes over everything painted inside the rim, from .12 for age 0 to .39 for age 3,
  // with .4 more along the left and top. The plate and the outline come after it and keep their
  // own colours.
  for (int y = RIM; y < HIGH - RIM; y++) // all of them hang over the forge
    for (int x = RIM; x < WIDE - RIM; x++)
      c.set_px(x, y, mix(Color(c.get_px(x, y)), varnish, .12 + .09 * age + (x == RIM || y == RIM ? .4 : 0)));
  return c.rect(int(mid) - 7, HIGH - 4, 14, 3, gilt[5]).outline(INK);
}

Image smiths(const Mural &m) {
  Canvas c(m.w(), m.h());
  int n = int(std::size(FAMILY)), pitch = m.w() / n;
  for (int i = 0; i < n; i++) {
    int x = i * pitch + (pitch - WIDE) / 2, y = (m.h() - HIGH) / 2 + (i % 2 ? 3 : 0);
    // The cords come before the portrait, whose frame then covers their lower ends, one pixel
    // below its upper edge.
    c.line({x + 10., y + 1.}, {x + WIDE / 2., y - 7.}, "#2a2020")
      .line({x + WIDE - 10., y + 1.}, {x + WIDE / 2., y - 7.}, "#2a2020");
    c.put(portrait(FAMILY[i], n - 1 - i), x, y);
  }
  return c;
}
const Rows<MuralKind> here{{"smiths", smiths}};
} // namespace
