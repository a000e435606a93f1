// Contact sheets of what hangs on back walls, and of their windows.
#include "game/fx/contact.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/windows.hpp"

namespace {
constexpr Color WALL_COLOR = "#4a4438";

Image murals() {
  return mural_sheet({{"carve", 7, 2, {}, "KEEP IT SHUT", "rock"}, {"carve", 7, 2, {}, "KEEP IT SHUT", "rock", 120},
    {"chalk", 5, 3, {}, "MON: soup / TUE: soup / #tally 13", "slate", 130}, {"scratch", 7, 2, {}, "#lizard", "tablet"},
    {"pencil", 6, 2, {}, "gone for water / back by dark", "plaster"}, {"paint", 6, 2, {}, "TURN BACK", "board"},
    {"whitepaint", 5, 2, {}, "DECK 4", "panel"}, {"stencil", 5, 2, {}, "HOLD 12", "panel"},
    {"soot", 6, 2, {}, "they come at night"}, {"scratch", 5, 2, {}, "#beast", "rock"},
    {"chalk", 7, 2, {}, "#map", "board"}, {"scratch", 5, 2, {}, "#moth", "tablet"},
    {"chalk", 5, 2, {}, "#cats 27 / #runes 9", "slate"}, {"crypt", 3, 3}, {"regulator", 5, 5},
    {"bulkhead", 6, 4, {}, "nobody opens this / #tally 8"}, {"hook", 2, 2}, {"sunsets", 38, 6}, {"tree", 38, 14}});
}

Image windows() {
  return contact::drawing(
    {1240, 230}, 1,
    [](Draw &d) {
      double x = 10;
      // Goes through the registered kinds, so a new window appears here without a change, once
      // narrow and once wide.
      for (const WindowKind &k : rows<WindowKind>())
        for (Vec2 size : {Vec2{64, 160}, {160, 192}}) {
          // The same four numbers that Window::draw passes: width, height, stone, and what the
          // room is built of. The 0 is MASONRY.
          int numbers[] = {int(size.x), int(size.y), pack("#6b6250"), 0};
          d.pic(Texture(k.paint(numbers)), Vec2{x, 10});
          x += size.x + 20;
        }
    },
    WALL_COLOR);
}
const Rows<Contact> here{{"murals", murals}, {"windows", windows}};
} // namespace

Image mural_sheet(const std::vector<MuralSample> &all) {
  std::vector<Image> lines, line;
  double wide = 0, high = 0;
  // Pastes the waiting pictures into one strip, as high as the tallest with 4 pixels above and
  // below, and resets the line for the next.
  auto flush = [&] {
    Image whole(1280, int(high) + 8, to8(WALL_COLOR));
    double x = 0;
    for (const Image &one : line) whole.blend(one, {0, 0, one.w, one.h}, {x, 4}), x += one.w + 12;
    lines.push_back(std::move(whole));
    line.clear(), wide = high = 0;
  };
  for (const MuralSample &s : all) {
    // A fixed seed keeps the sheet the same from run to run.
    Mural m{.kind = s.kind, .text = s.text, .backing = s.backing, .box = {0, 0, s.w, s.h}, .args = s.args, .seed = 77};
    m.stone = material_ramp("#5a5a52"), m.foot = s.foot;
    // The kind is looked up and used at once, so each sample must name a registered one.
    Image one = row<MuralKind>(s.kind)->paint(m);
    // A picture wider than 1280 on an empty line doesn't flush, which would only add an empty
    // strip.
    if (wide && wide + one.w > 1280) flush();
    wide += one.w + 12, high = max(high, one.h);
    line.push_back(std::move(one));
  }
  // The last line is still waiting when the loop ends.
  flush();
  return contact::column(lines);
}
