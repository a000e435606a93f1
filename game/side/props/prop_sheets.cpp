// All kinds, for eyes.
#include "game/fx/contact.hpp"
#include "game/side/props/prop.hpp"

namespace {
// Draws contact sheets on which the prop kinds can be compared side by side. Three small functions
// each gather a list of kinds and looks, one by variant, one by make and one by colony. The shared
// shelf painter packs such a list, in its order, into rows and pages. The table at the end offers
// the three as sheets.
struct Shown {
  const Prop *kind;
  PropLook how;
  std::string name;
};

// Along shelves, with the explorer's height beside each.
Image shelves(const std::vector<Shown> &all) {
  constexpr double GAP = 8, NAME = 12, TALL = 30;
  std::vector<Image> pages;
  for (size_t next = 0; next < all.size();) {
    // A row too high for the rest of the page ends the lambda with `next` still on its first
    // picture, so the following page begins there. Each call starts again at `from`, so a repeated
    // call would draw the same page.
    size_t from = next;
    pages.push_back(contact::drawing(VIEW, 1, [&](Draw &d) {
      double top = 0;
      for (next = from; next < all.size();) {
        double x = GAP + 10, high = 0;
        size_t end = next;
        for (; end < all.size(); end++) {
          Vec2 size = picture_of(*all[end].kind, all[end].how).image.size();
          if (x + size.x > VIEW.x) break;
          x += size.x + GAP, high = max(high, size.y);
        }
        if (top + high + NAME > VIEW.y) return;
        d.rect({0, top + high, VIEW.x, NAME}, "#2a3038").rect({2, top + high - TALL, 8, TALL}, "#c08040");
        x = GAP + 10;
        for (; next < end; next++) {
          const Shown &s = all[next];
          PropPicture p = picture_of(*s.kind, s.how);
          // What hangs starts at the row's top, the rest stands two pixels deep in the bar: in a
          // row 40 high a picture of 30 begins at 12.
          Vec2 at{x, s.kind->bits & HANGS ? top : top + high - p.image.h() + 2};
          d.pic(p.image, at);
          if (p.glow.w()) d.pic(p.glow, at);
          d.text(s.name, {x, top + high + 1}, {.size = 8});
          x += p.image.w() + GAP;
        }
        top += high + NAME;
      }
    }));
  }
  return contact::column(pages);
}

PropLook look(const char *make) {
  PropLook how;
  how.make = row<Make>(make);
  return how;
}
Image all_kinds() {
  std::vector<Shown> all;
  for (const Prop &p : rows<Prop>())
    for (int v = 0; v < p.variants; v++) {
      all.push_back({&p, look("timber"), v ? "" : p.key});
      all.back().how.v = v;
    }
  return shelves(all);
}
Image all_makes() {
  std::vector<Shown> all;
  for (const Prop &p : rows<Prop>())
    for (const Make &m : rows<Make>())
      if (p.bits & MADE) all.push_back({&p, look(m.key), m.key});
  return shelves(all);
}
Image colonies() {
  std::vector<Shown> all;
  for (const Prop &p : rows<Prop>())
    for (const char *colony : {"town", "garden", "desert", "ice", "lava", "alien"})
      for (int v = 0; v < 2 && p.bits & COLONY; v++) {
        // Kinds without the COLONY bit never get here, since the bit is part of the loop's
        // condition.
        all.push_back({&p, look("timber"), colony});
        all.back().how.colony = colony, all.back().how.v = v;
      }
  return shelves(all);
}
const Rows<Contact> here{{"props", all_kinds}, {"makes", all_makes}, {"colony", colonies}};
} // namespace
