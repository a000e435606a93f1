// The Nahl: small, furry and on four legs, with an upright chest, two thin arms and large ears.
#include "game/fx/contact.hpp"
#include "game/side/people/alien.hpp"

using namespace ALIEN;

namespace {
constexpr int W = 36, H = 34, GROUND = 33;
constexpr Color TEAL = "#4ac0b0", PALE = "#e8e4dc", WHITE = "#f8f8f4", INNER = "#c89aa0",
                FUR[] = {"#7a8aa8", "#8a8098", "#6a7a90", "#9aa0b0", "#8a7a6a", "#6a8a8a"},
                COAT[] = {"#d8e4ea", "#c8d8e0", "#e4e0d4"}, SCARF[] = {"#c84a3a", "#e8b830", "#4a8aa8", "#8a5aa8"},
                PAINTS[] = {"#d84a3a", "#3a8ad8", "#e8b830", "#4ab868"};

// Roles whose coat and trim replace what the seed chose.
const struct {
  const char *role;
  Color coat, trim;
} DRESS[] = {{"night", "#3a4058", "#8ac8ff"}, {"officer", "#c8d0d8", "#e8782a"}, {"cook", "#f0ece4", TEAL},
  {"painter", "#d8ccb8", TEAL}};

// BEARS is indexed by this order, and item_of puts away whatever comes from LANTERN on, so a new
// item needs its angles at the same place and the right side of LANTERN.
enum Item { NOTHING, SLATE, BOOK, LENS, LADLE, BRUSH, LANTERN, FLAG, CANE, BROOM, DUSTER };
constexpr Angles BEARS[] = {
  {-.05, .25}, {.8, 1}, {.8, 1}, {1.1, 1.4}, {.8, .9}, {.8, .9}, {.9, -.6}, {.7, 1.1}, {.5, -.3}, {.6, .4}, {1, 1.2}};
// A tablet goes before the role. An observer has a lens with an odd seed and a slate with an even
// one.
Item item_of(const Moment &m) {
  Item item = m.tablet       ? SLATE
    : is(m.role, "observer") ? (m.seed % 2 ? LENS : SLATE)
    : is(m.role, "scribe")   ? BOOK
    : is(m.role, "cook")     ? LADLE
    : is(m.role, "painter")  ? BRUSH
    : is(m.role, "night")    ? LANTERN
    : is(m.role, "officer")  ? FLAG
    : is(m.role, "old")      ? CANE
    : is(m.role, "sweeper")  ? BROOM
    : is(m.role, "duster")   ? DUSTER
                             : NOTHING;
  return m.pose == TALK && item >= LANTERN ? NOTHING : item; // put away for the gesture
}
// The point x, y is the hand. Cane and broom reach from it down to the ground, so they grow or
// shrink with the height of the hand.
void paint_item(Canvas &c, Item item, int x, int y, Color trim) {
  Vec2 at{double(x), double(y)};
  switch (item) {
  case NOTHING: break;
  case SLATE: c.rect(x - 1, y - 4, 4, 5, INK).rect(x, y - 3, 2, 3, "#7fe0ff"); break;
  case BOOK:
    part_rect(c, "#5a3a6a", x - 1, y - 3, 4, 5);
    c.rect(x + 2, y - 3, 1, 5, "#f0e8d0");
    break;
  case LENS: c.oval(at + Vec2{1, -1}, {1.8, 1.8}, BRONZE).set_px(x + 1, y - 1, "#bfe8ff"); break;
  case LADLE:
    part_line(c, "#a8a8a0", at - Vec2{0, 4}, at + Vec2{0, 2});
    part_disc(c, "#a8a8a0", at + Vec2{0, 3}, 1.5);
    break;
  case BRUSH:
    part_line(c, WOOD, at, at + Vec2{3, -4});
    c.set_px(x + 3, y - 5, PAINTS[0]);
    break;
  case LANTERN:
    part_rect(c, "#4a4a58", x - 1, y + 1, 3, 4);
    c.set_px(x, y + 2, "#ffe08a").set_px(x, y + 3, "#ffc040");
    break;
  case FLAG:
    part_line(c, WOOD, at - Vec2{0, 8}, at + Vec2{0, 3});
    c.rect(x + 1, y - 8, 4, 3, trim);
    break;
  case CANE: part_line(c, WOOD, at, {x + 1., GROUND}); break;
  case BROOM:
    part_line(c, WOOD, at - Vec2{1, 9}, {x + 2., GROUND - 4.});
    part(c, "#d8b060", [&](Canvas &p) {
      p.poly({{x + 1., GROUND - 5.}, {x + 4., GROUND - 5.}, {x + 6., GROUND + 0.}, {x - 1., GROUND + 0.}}, INK);
    });
    break;
  case DUSTER:
    part_line(c, WOOD, at, at + Vec2{3, -4});
    part_disc(c, "#d8d0e8", at + Vec2{5, -7}, 2.5);
    break;
  }
}

void ears(Canvas &c, Vec2 head, int style, Color fur) {
  // All lines of an ear go into one part, so the shading follows its whole outline and leaves no
  // seam where a drooping ear bends.
  auto ear = [&](std::initializer_list<std::pair<Vec2, Vec2>> lines, int w) {
    part(c, fur, [&](Canvas &p) {
      for (auto [a, b] : lines) p.line(head + a, head + b, INK, w);
    });
  };
  auto inner = [&](Vec2 a, Vec2 b) { c.line(head + a, head + b, INNER); };
  if (style == 0) { // a fan
    part(c, fur, [&](Canvas &p) {
      // Seven rays, from 6.8 px above the head's middle to 2.8 below it, close enough to merge
      // into one surface.
      for (int k = -3; k <= 3; k++) p.line(head + Vec2{-2, -1}, head + Vec2{-12, -2 + 1.6 * k}, INK, 2);
      p.line(head + Vec2{-2, -1}, head + Vec2{-11, -8}, INK, 2);
    });
    for (int k : {-2, 0, 2}) inner({-5, -1}, {-10, -2 + 1.6 * k});
  } else if (style == 1) { // tall
    ear({{{-2, -3}, {-5, -13}}}, 3), ear({{{0, -4}, {-1, -12}}}, 2), inner({-3, -5}, {-5, -11});
  } else { // drooping
    ear({{{-2, -3}, {-8, -1}}, {{-8, -1}, {-9, 5}}}, 3), inner({-4, -2}, {-8, 3});
  }
}

// Paints from back to front, and later parts cover earlier ones: legs, body, far arm, chest, ears,
// head, face, hat, then the near arm with its item. Moving a block changes what hides what.
Canvas paint_nahl(const int *k) {
  const Moment m(k);
  const int s = m.seed, role = m.role;
  bool small = is(role, "junior kid"), old = is(role, "old"), cook = is(role, "cook");
  // The features divide the seed differently, so they vary apart from each other. Seed 23 gives
  // FUR 5, COAT 2, pattern 0 and ear style 1.
  Color fur = FUR[s % 6], coat = COAT[m.of(4, 3)], trim = is(role, "herald") ? GOLD : TEAL, dark = shade(fur, -.7);
  for (auto &row : DRESS)
    if (is(role, row.role)) coat = row.coat, trim = row.trim;
  // The markings' dark was taken from the fur before it greyed; far, below, is taken after, so the
  // far limbs grey with the rest.
  if (old) fur = mix(fur, "#c8c8cc", .5);
  Color far = shade(fur, -.4);
  enum { PLAIN, MASK, STRIPES, SOCKS };
  // The row of the back, from which body, shoulder and head are measured: 17 for the grown, 19 for
  // the small, one lower at each bob. A breath lifts just shoulder and head.
  int pattern = m.of(5, 4), bob = m.bob(), low = small ? 1 : 0, by = 17 + 2 * low + bob;
  Vec2 shoulder{22, by - 5. - m.breath()}, head{23, by - 9. - m.breath()};
  int sy = int(shoulder.y), hx = int(head.x), hy = int(head.y);

  Canvas c(W, H);
  for (int i = 0; i < 4; i++) { // the legs go in two pairs
    // The legs stand at 8, 11, 16 and 19, with a gap between the hind and the front ones. Odd ones
    // are near and even ones far.
    int x = 8 + 3 * i + 2 * (i > 1), phase = i % 2 ? 1 : -1, lift = 0, dx = 0;
    // In step 0 the near legs are lifted and 1 px forward while the far ones stand 1 px back. Odd
    // steps lift the far ones, and steps 2 and 3 swap forward and back.
    if (m.pose == WALK) lift = (m.step % 2 == 0) == (phase > 0), dx = m.step / 2 % 2 ? -phase : phase;
    part(c, i % 2 ? fur : far, [&](Canvas &p) {
      p.line({double(x), GROUND - 8. + bob + low}, {double(x + dx), GROUND - 1. - lift}, INK, 2);
      p.rect(x + dx - 1, GROUND - 1 - lift, 3, 1, INK);
    });
    if (pattern == SOCKS) c.rect(x + dx - 1, GROUND - 2 - lift, 3, 2, PALE);
  }
  // Fills an ellipse row by row, with middle and high measured from the back. The max keeps rows
  // beyond its ends from taking the root of a negative number.
  auto rounded = [&](Color color, int from, int rows, double x, double wide, double middle, double high) {
    part(c, color, [&](Canvas &p) {
      for (int y = from; y < from + rows; y++) {
        double half = wide * std::sqrt(max(0, 1 - std::pow((y - by - middle) / high, 2)));
        p.rect(int(x - half), y, int(2 * half) + 1, 1, INK);
      }
    });
  };
  // The row by + 1 comes out 9 px wide from x 9, the row by + 4 16 px wide from x 6.
  rounded(fur, by + 1, 8, 14, 8, 4.5, 4.2);
  for (int i = 0; i < 3 && pattern == STRIPES; i++) c.line({9. + 3 * i, by + 1.}, {8. + 3 * i, by + 4.}, dark);
  rounded(coat, by, 6, 15, 7, 3.5, 4);
  c.rect(7, by + 5, 16, 1, darken(trim, .2));
  if (cook) part_rect(c, "#ffffff", 19, by + 2, 5, 6);
  for (int i = 0; i < 4 && is(role, "painter"); i++) c.set_px(10 + 3 * i, by + 2 + i % 2, PAINTS[i]);

  Angles back = m.pose == TALK ? Angles{.9 + .3 * (m.step % 2), .6} : Angles{.1, .2};
  // Draws both halves of an arm as one part and answers the hand, where an item can be put.
  auto limb = [&](Color color, Vec2 from, Angles a) {
    Arm to = arm(from, a, 5, 5);
    part(c, color, [&](Canvas &p) { p.line(from, to.elbow, INK).line(to.elbow, to.hand, INK); });
    return to.hand;
  };
  // Before the chest, which then covers its shoulder.
  limb(far, shoulder - Vec2{1, 0}, back);

  part_rect(c, coat, 19, sy - 1, 5, 9);
  c.rect(21, sy - 1, 1, 9, trim);
  if (is(role, "officer herald")) c.line({19, sy - 1.}, {23, sy + 6.}, trim).set_px(20, sy + 2, GOLD);
  if (cook) c.rect(19, sy, 5, 8, WHITE).rect(19, sy + 3, 5, 1, "#c8c0b0");
  // The night role wears a scarf with any seed, a cook with none.
  if (is(role, "night") || (!cook && s % 4 == 1))
    c.rect(19, sy - 2, 6, 2, SCARF[s % 4]).line({19, sy - 1.}, {16, sy + 2. + bob}, SCARF[s % 4]);

  // Before the head, which hides the roots of the ears.
  ears(c, head, m.of(3, 3), shade(fur, .15));
  part_disc(c, fur, head, small ? 4 : 4.5);
  part_disc(c, PALE, head + Vec2{2, 1}, 2.6);
  if (pattern == MASK) c.rect(hx - 1, hy - 1, 6, 2, dark);
  if (old) c.rect(hx - 2, hy + 3, 2, 2, "#e8e8ec");
  if (m.shut)
    c.rect(hx + 1, hy, 3, 1, "#3a3440");
  else
    c.oval(head + Vec2{2, 0}, {1.3, 1.3}, "#141826").set_px(hx + 1, hy - 1, Color());
  if (is(role, "scribe old") || (is(role, "observer") && s % 3 == 0)) {
    for (auto [x, y] : {std::pair{1, -2}, {4, -1}, {4, 1}, {1, 2}}) c.set_px(hx + x, hy + y, BRONZE);
    c.line(head - Vec2{0, 1}, head - Vec2{3, 2}, BRONZE);
  } else if (is(role, "night")) {
    part_rect(c, "#4a4a58", hx - 2, hy - 5, 6, 2);
    c.set_px(hx + 2, hy - 5, "#8ac8ff");
  }
  // In talk the mouth darkens on even steps, about 1.4 times a second.
  c.set_px(hx + 4, hy + 2, m.speaks() ? Color("#3a2a30") : Color("#6a5a60"));
  // One hat at most: the first role that fits ends the chain.
  if (is(role, "painter")) {
    part_rect(c, "#a83a4a", hx - 4, hy - 5, 8, 2);
    c.set_px(hx - 1, hy - 6, "#a83a4a");
  } else if (is(role, "officer")) {
    part_rect(c, "#3a4a6a", hx - 3, hy - 5, 6, 2);
    c.rect(hx + 1, hy - 3, 4, 1, "#3a4a6a").set_px(hx, hy - 5, GOLD);
  } else if (cook) {
    part(c, "#ffffff", [&](Canvas &p) { p.rect(hx - 3, hy - 7, 6, 3, INK).rect(hx - 2, hy - 9, 5, 2, INK); });
  } else if (small) {
    part_rect(c, trim, hx - 3, hy - 4, 6, 1);
    c.rect(hx + 1, hy - 3, 4, 1, trim);
  }

  Item item = item_of(m);
  // Empty hands gesture through the four TALKS, which Moment's step, kept within 0 to 3, can't
  // overrun. Whoever still holds something in talk keeps that item's angles.
  Angles front = m.pose == TALK && item == NOTHING ? TALKS[m.step] : BEARS[item];
  // An old one at rest has his shoulder at (23, 12) here; the cane's angles .5 and -.3 put his
  // hand at (26, 21), and the cane runs down to (27, 33).
  Vec2 hand = limb(fur, shoulder + Vec2{1, 0}, front);
  paint_item(c, item, int(hand.x), int(hand.y), trim);
  // Comes last, so that the outline goes round the finished figure, item included.
  return c.outline(INK);
}

// Both use one painter and the same seed, so a face has the ears and markings of its figure,
// though not the hat or grey fur of a role.
const Rows<Folk> here{{"nahl", [](const Npc &n) { return figure(n, "nahl", paint_nahl); },
  [](const Npc &n, bool shut) { return face(n, shut, paint_nahl); }}};
const Rows<Contact> shown{{"nahl", [] { return sheet(paint_nahl); }}};
} // namespace
