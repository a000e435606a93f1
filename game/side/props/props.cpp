// What people left standing about in a room, by its lines "prop: tent 17 10".
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"

namespace {
// Paints what people leave in a room and sets it on the floor there. Each row of the table joins a
// key to a painter, which gets a pointer to the variant and returns a Canvas. For every usable
// "prop" line, furnish picks a kind and a variant and hands them to place, which adds the picture,
// flames and light if it burns, and a workplace. Rooms and the contact sheet both fetch their
// pictures through art_of.
struct Prop {
  const char *key;
  Canvas (*paint)(const int *variant); // it stands on its lowest row
  int variants = 1;
  bool burns = false;
};

const Ramp &wood = PIX::ramp_colors("bark"), &metal = PIX::ramp_colors("metal"), &moss = PIX::ramp_colors("moss");
const Ramp CANVAS = material_ramp("#c8b080"), STONE = material_ramp("#8a8c7c"), CLAY = material_ramp("#a8683e");

Canvas tent(const int *) {
  Canvas c(84, 50);
  // The ropes come first so that the cloth hides their upper ends: they start 10 from the middle
  // in row 22, where the cloth is already 11.5 wide to each side.
  for (int side : {-1, 1}) c.line({42 + 10 * side, 22}, {42 + 40 * side, 49}, wood[4]); // ropes
  for (int y = 5; y < 50; y++) {
    // The square term makes the sides flare toward the ground: half is 1 in row 5 and about 36.5
    // in row 49, which leaves room for the ropes in a picture 84 wide.
    double half = 1 + .5 * (y - 5) + .007 * (y - 5) * (y - 5);
    for (int x = int(-half); x <= half; x++) {
      double fold = .1 * std::sin(x * .4 + y * .07) + .08 * (PIX::noise(x / 2, y / 3, 5) - .5);
      c.set_px(42 + x, y, pick(CANVAS, (x < 0 ? .78 : .46) + fold - .004 * y, x + 50, y, SEAM));
    }
  }
  c.poly({{31, 50}, {42, 16}, {53, 50}}, CANVAS[0]);
  c.poly({{35, 50}, {42, 26}, {50, 50}}, "#8a5a2a").poly({{38, 50}, {42, 36}, {47, 50}}, "#ffc870"); // a lamp inside
  c.poly({{31, 50}, {42, 16}, {36, 50}}, CANVAS[4]).line({42, 16}, {36, 49}, CANVAS[2]);             // its flap
  return c.rect(41, 0, 2, 8, wood[3]).outline(INK);
}

void crate(Canvas &c, int x, int y, int s, int v) {
  // Dividing by 5 gives all pixels across one plank the same noise, and the seams drawn next fall
  // on the same step of 5.
  c.rect(x, y, s, s, [&](double, double, int i, int j) {
    return pick(wood, .66 - .3 * (j - y) / s + .16 * (PIX::noise((i - x) / 5, j, v) - .5), i, j, SEAM);
  });
  for (int i = x + 5; i < x + s - 2; i += 5) c.rect(i, y, 1, s, wood[1]);
  // A dark line three wide with a light one on it makes the brace look raised. The frame has to
  // follow, as it covers the ends of planks and brace.
  c.line({x + 3, y + s - 4}, {x + s - 4, y + 3}, wood[1], 3).line({x + 3, y + s - 5}, {x + s - 5, y + 3}, wood[5]);
  c.rect(x, y, s, 3, wood[4])
    .rect(x, y + s - 3, s, 3, wood[3])
    .rect(x, y, 3, s, wood[4])
    .rect(x + s - 3, y, 3, s, wood[2]);
  c.rect(x, y, s, 1, wood[5]);
  for (int i : {x + 1, x + s - 2})
    for (int j : {y + 1, y + s - 2}) c.set_px(i, j, metal[5]);
}
Canvas crates(const int *k) {
  Canvas c(48, 42);
  // Both lower crates end at the same height, 20 + 21 and 22 + 19 being 41. The third covers rows
  // 3 to 19 and so rests on the left one.
  crate(c, 2, 20, 21, 1), crate(c, 24, 22, 19, 2);
  if (k[0]) crate(c, 10, 3, 17, 3);
  return c.outline(INK);
}

Canvas campfire(const int *) {
  Canvas c(30, 12);
  // Logs first, then the stones in front of them. The flames are not in this picture, since place
  // draws them anew as time goes on.
  c.limb({{6, 8}, {22, 4}}, {2, 2}, tone(wood, .5, 0, .4)).limb({{24, 8}, {9, 3}}, {2, 2}, tone(wood, .6, 0, .4));
  for (int i = 0; i < 6; i++) c.oval({4 + 4.4 * i, 9 + i % 2}, {3, 2.4}, tone(STONE, .5 - .05 * (i % 3), .3, .5));
  return c.rect(11, 6, 8, 1, "#ff8c1a").outline(INK);
}

Canvas toolrack(const int *) {
  Canvas c(40, 36);
  for (int x : {3, 34}) c.rect(x, 4, 3, 32, wood[3]).rect(x, 4, 1, 32, wood[5]);
  c.rect(1, 8, 38, 3, wood[4]).rect(1, 8, 38, 1, wood[5]).rect(1, 10, 38, 1, wood[1]);
  for (int x : {10, 19, 28}) c.rect(x, 4, 2, 24, wood[5]).rect(x + 1, 4, 1, 24, wood[2]);
  c.poly({{7, 24}, {15, 24}, {14, 32}, {11, 35}, {8, 32}}, tone(metal, .7, .3, .2)); // a spade
  c.limb({{13, 30}, {20, 26}, {27, 30}}, {.6, 2, .6}, tone(metal, .8, .2, .4));      // a pick
  c.rect(26, 26, 6, 3, wood[1]);                                                     // a brush
  for (int x = 26; x < 32; x++) c.rect(x, 29, 1, 4 + x % 2, CANVAS[x % 2 ? 4 : 3]);
  return c.outline(INK);
}

// Somebody who holds out a lamp.
Canvas statue(const int *) {
  Canvas c(34, 64);
  Tone lit = tone(STONE, .52, .34, .1);
  c.poly({{10, 52}, {12, 26}, {16, 19}, {21, 19}, {24, 27}, {26, 52}}, lit);
  // x / 18 is a whole number here, so the left fold leans out from 14 to 13 while the others fall
  // straight, at 18 and 22.
  for (int x : {14, 18, 22}) c.line({x, 28}, {x - 1 + x / 18, 51}, STONE[1]); // folds
  c.limb({{20, 24}, {26, 28}, {30, 25}}, {3, 2.4, 1.6}, lit).disc(18, 13, 7, lit);
  c.rect(16, 12, 7, 6, STONE[0]).rect(17, 13, 5, 5, STONE[1]); // under the hood
  c.rect(28, 17, 5, 7, STONE[2]).rect(29, 18, 3, 5, "#f3d88a").rect(29, 15, 3, 2, STONE[4]);
  c.rect(5, 52, 26, 12, lit).rect(5, 52, 26, 1, STONE[5]).rect(7, 58, 22, 1, STONE[1]);
  for (int x = 5; x < 31; x++) // moss
    if (double n = PIX::snoise(x, 0, 9, 4); n > .45) c.rect(x, 52, 1, int(6 * n), moss[3]).set_px(x, 52, moss[4]);
  // The squared distance from 14 bends this line over the hood: the outermost pixels, at 11 and
  // 17, lie in row 8, those between in row 7.
  for (int x = 11; x < 18; x++) c.set_px(x, 7 + (14 - x) * (14 - x) / 7, moss[x % 3 ? 3 : 4]);
  return c.outline(INK);
}

Canvas urn(const int *k) {
  constexpr int HALF[] = {5, 6, 5, 4, 4, 5, 7, 8, 9, 10, 10, 10, 10, 9, 9, 8, 7, 6, 5, 5, 6};
  Canvas c(24, 24);
  for (int y = 0; y < 21; y++)
    for (int x = -HALF[y]; x < HALF[y]; x++) {
      double shade = .6 - .045 * x - (y == 3) * .3 + .1 * (PIX::noise(x / 2, y / 2, 4) - .5);
      // Rows 9 and 12 are solid. Between them two pixels are dark and two plain, and as y is in
      // the sum the dashes move one to the left from row 10 to row 11.
      bool band = y == 9 || y == 12 || ((y == 10 || y == 11) && (x + y + 20) % 4 < 2);
      c.set_px(12 + x, y + 2, pick(k[0] ? STONE : CLAY, shade - .28 * band, x + 12, y, SEAM));
    }
  return c.outline(INK);
}

// Small figures hand a lamp from one to the next.
Canvas frieze(const int *) {
  Canvas c(96, 38);
  c.rect(1, 1, 94, 36,
    [](double, double, int x, int y) { return pick(STONE, .34 + .2 * (PIX::snoise(x, y, 3, 6) - .5), x, y, SEAM); });
  c.rect(1, 1, 94, 3, STONE[3]).rect(1, 1, 94, 1, STONE[4]).rect(1, 4, 94, 1, STONE[0]);
  c.rect(1, 33, 94, 4, STONE[2]).rect(1, 33, 94, 1, STONE[3]);
  for (int i = 0; i < 6; i++) {
    int x = 5 + 15 * i, nod = i % 2;
    // Each part is laid down dark first and again in a lighter tone a pixel up or to the left, so
    // the figures stand out from the stone like a relief.
    c.rect(x + 1, 16, 6, 17, STONE[0]).rect(x, 15, 6, 18, STONE[3]).rect(x, 15, 1, 18, STONE[4]);
    c.disc(x + 3 + nod, 12, 3, STONE[0]).disc(x + 2 + nod, 11, 2.6, STONE[3]).set_px(x + 1 + nod, 10, STONE[5]);
    c.rect(x + 5, 19, 6, 3, STONE[0]).rect(x + 5, 18, 6, 2, STONE[3]);
    // Only the sixth figure, with nobody after it, holds a lamp that is lit.
    c.rect(x + 10, 14, 3, 5, i == 5 ? Color("#f3d88a") : Color(STONE[4]));
  }
  for (int x = 1; x < 95; x++) // moss
    if (double n = PIX::snoise(x, 0, 12, 7); n > .55) c.rect(x, 1, 1, int(9 * n) - 3, moss[2]).set_px(x, 1, moss[3]);
  return c.outline(INK);
}

Canvas locker(const int *k) {
  Canvas c(24, 48);
  c.rect(1, 1, 22, 46, metal[3]).rect(1, 1, 22, 1, metal[5]).rect(1, 1, 1, 46, metal[4]).rect(22, 1, 1, 46, metal[1]);
  c.rect(3, 4, 18, 40, metal[2]).rect(3, 4, 18, 1, metal[1]).rect(3, 43, 18, 1, metal[4]);
  // Variant 1 stands open: the dark inside hides most of the door, so the slots and the handle
  // below move to the strip left at the right.
  if (k[0]) c.rect(4, 5, 13, 38, "#0c0e16").rect(5, 12, 11, 1, metal[3]).rect(8, 13, 5, 14, "#7a4a3a"); // a coat
  for (int y = 8; y < 16; y += 3) c.rect(k[0] ? 18 : 7, y, k[0] ? 2 : 10, 1, metal[0]);
  c.rect(k[0] ? 19 : 17, 24, 2, 5, metal[5]);
  // There are 20 columns but 26 tries, so the first six columns get a second chance of rust.
  for (int i = 0; i < 26; i++) // rust from below
    if (int x = 2 + i % 20; PIX::noise(i, 1, 7) > .5) c.rect(x, 46 - int(7 * PIX::noise(i, 2, 7)), 1, 4, "#704026");
  return c.outline(INK);
}

const Rows<Prop> here{{"tent", tent}, {"crates", crates, 2}, {"campfire", campfire, 1, true}, {"toolrack", toolrack},
  {"statue", statue}, {"urn", urn, 2}, {"frieze", frieze}, {"locker", locker, 2}};

Texture art_of(const Prop &p, int variant) {
  // The variant is all that a painter is told, so with the key it names the picture fully. A
  // painter that came to depend on anything else would need that in the list as well.
  return sprite(("prop|" + std::string(p.key)).c_str(), {variant}, p.paint);
}

void place(Level &l, const Prop &p, Cell cell, int variant) {
  Texture art = art_of(p, variant);
  Vec2 foot = l.floor_at(cell) + Vec2{0, 2};
  // Everything is captured by value because the node draws long after this function has returned.
  // The two flames are one frame apart, so they do not flicker in step.
  Node &n = fx(l, foot, {.z = -1}, [=](Pen &pen, double t) {
    pen.pic(art, {0, -art.h() / 2});
    if (p.burns) pen.pic(PIX::flame(int(9 * t)), {-3, -13}).pic(PIX::flame(int(9 * t) + 1), {3, -11});
  });
  // A fire has to be drawn again and again for its flames to move, the rest needs drawing only
  // once.
  if (p.burns)
    PFX::light(n, 34, "#ff9a3a", .5).pos = {0, -12};
  else
    n.redraw = ONCE;
  add_workplace(l, p.key, foot, art.w() / 2);
}

void furnish(Level &l) {
  for (const std::string &line : l.file.list("prop")) {
    std::vector<std::string> w = split(line, " ");
    const Prop *p = row<Prop>(w[0]);
    if (!p || w.size() < 3) continue;
    Cell cell{int(whole(w[1])), int(whole(w[2]))};
    // A fourth word sets the variant, wrapped into range: "crates 17 10 3" gives 3 mod 2, the
    // stack of three. Without it the cell decides, so a prop does not change its looks unless it
    // is moved.
    place(l, *p, cell, w.size() > 3 ? int(mod(whole(w[3]), p->variants)) : int(hash(cell.x, cell.y) % p->variants));
  }
}
const Rows<RoomStep> steps{{"props", 1, furnish}};

Image all() {
  // All eleven pictures with their gaps end at 544 of the 560, so one more kind will want a wider
  // sheet. Their feet share row 68, and the tallest, at 64, just fits.
  return contact::drawing({560, 70}, 2, [](Draw &d) {
    double x = 8;
    for (const Prop &p : rows<Prop>())
      for (int v = 0; v < p.variants; v++) {
        Texture art = art_of(p, v);
        d.pic(art, Vec2{x, 68 - art.h()});
        x += art.w() + 6;
      }
  });
}
const Rows<Contact> sheets{{"props", all}};
} // namespace
