// Contact sheets of what hangs on back walls, and of their windows.
#include "game/fx/contact.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/windows.hpp"

namespace {
constexpr Color WALL_COLOR = "#4a4438";

Image murals() {
  struct Sample {
    const char *kind, *backing, *text;
    int w, h;
    double foot = -1;
  };
  constexpr Sample ALL[] = {{"carve", "rock", "KEEP IT SHUT", 7, 2}, {"carve", "rock", "KEEP IT SHUT", 7, 2, 120},
    {"chalk", "slate", "MON: soup / TUE: soup / #tally 13", 5, 3, 130}, {"scratch", "tablet", "#lizard", 7, 2},
    {"pencil", "plaster", "gone for water / back by dark", 6, 2}, {"paint", "board", "TURN BACK", 6, 2},
    {"whitepaint", "panel", "DECK 4", 5, 2}, {"stencil", "panel", "HOLD 12", 5, 2},
    {"soot", "", "they come at night", 6, 2}, {"scratch", "rock", "#beast", 5, 2}, {"chalk", "board", "#map", 7, 2},
    {"scratch", "tablet", "#moth", 5, 2}, {"chalk", "slate", "#cats 27 / #runes 9", 5, 2}, {"crypt", "", "", 3, 3},
    {"regulator", "", "", 5, 5}, {"bulkhead", "", "nobody opens this / #tally 8", 6, 4}, {"hook", "", "", 2, 2},
    {"sunsets", "", "", 38, 6}, {"tree", "", "", 38, 14}};
  std::vector<Image> rows;
  double x = 0, high = 0;
  Image line(1280, 1);
  auto flush = [&] {
    if (x) rows.push_back(line.crop({0, 0, 1280, high}));
    line = Image(1280, 520, to8(WALL_COLOR)), x = 0, high = 0;
  };
  flush();
  for (const Sample &s : ALL) {
    Mural m{.kind = s.kind, .text = s.text, .backing = s.backing, .box = {0, 0, s.w, s.h}, .seed = 77};
    m.stone = material_ramp("#5a5a52"), m.foot = s.foot;
    Image one = row<MuralKind>(s.kind)->paint(m);
    if (x + one.w > 1280) flush();
    line.blend(one, {0, 0, one.w, one.h}, {x, 4});
    x += one.w + 12, high = max(high, one.h + 8);
  }
  flush();
  return contact::column(rows);
}

Image windows() {
  return contact::drawing(
    {1240, 230}, 1,
    [](Draw &d) {
      double x = 10;
      for (const WindowKind &k : rows<WindowKind>())
        for (Vec2 size : {Vec2{64, 160}, {160, 192}}) {
          int numbers[] = {int(size.x), int(size.y), pack("#6b6250")};
          d.pic(Texture(k.paint(numbers)), Vec2{x, 10});
          x += size.x + 20;
        }
    },
    WALL_COLOR);
}
const Rows<Contact> here{{"murals", murals}, {"windows", windows}};
} // namespace
