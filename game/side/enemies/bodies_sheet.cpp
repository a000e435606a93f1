// Every kind once, close together and on rock: whether they differ at a glance, and none sinks into a wall.
#include "game/fx/contact.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
constexpr Vec2 PAGE{640, 360}, CELL{64, 45};

Image bodies() {
  std::vector<const Kind *> all;
  for (auto &k : rows<Kind>()) all.push_back(&k);
  // 10 across and 8 down make 80 to a page.
  int across = int(PAGE.x / CELL.x), each = across * int(PAGE.y / CELL.y);
  std::vector<Image> pages;
  while (!all.empty()) {
    const char *themes[] = {"cave", "lava", "ice"};
    Texture rock(pattern_of(style_for("sheet", themes[pages.size() % 3], "#6a6458", "", false, false)).color);
    pages.push_back(contact::drawing(PAGE, 2, [&](Draw &d) {
      d.tile(rock, {{}, PAGE});
      for (int i = 0; i < each && !all.empty(); i++) {
        auto c = make_creature(all.front()->key);
        c->_setup();
        c->on_floor = c->uses_gravity;
        Pen p(d);
        p.dir = -1, p.faces = -1;
        // Cell 13 is column 3, row 1: its middle is at x 224, its lower edge at 90. Walkers get
        // their feet 3 px above that edge, fliers their middle 20 px above it.
        p.at = round(CELL * Vec2{i % across + .5, i / across + 1} - Vec2{0, c->uses_gravity ? c->size.y / 2 + 3 : 20});
        c->_draw_body(p);
        // The outer loop ends only because the drawing empties this list, so the drawing has to
        // run before the next page is begun.
        all.erase(all.begin());
      }
    }));
  }
  return contact::column(pages, 0);
}
const Rows<Contact> here{{"bodies", bodies}};
} // namespace
