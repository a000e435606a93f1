/*
 * Chooses what a room's doors are made of, paints them and draws them at any stage of opening.
 * look_for turns the room's look, or a family named in its file, into a DoorLook of colour ramps
 * and a cache key, which a room step stores on the level. draw_hatch then has frame, leaf and bars
 * painted once for each combination of look, height, lamp colour and mark, and moves the leaf by
 * drawing a part of its rows. The painters for each family work on a shared Paint, which carries
 * the ramps, the lamp shades and the canvas.
 */
#include "game/side/doors/hatch_art.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/moves.hpp"

namespace {
struct Family {
  const char *name;
  Color light, base, second;    // without an alpha the second is the base
  double lean, second_lean = 0; // how far they take on the ground's colour
};
// The first row, steel, is what a room gets if neither its file nor its theme names another. The
// names have to agree with those in BY_THEME and ART.
constexpr Family FAMILIES[] = {
  {"steel", "#4ee08a", "#485066", "#00000000", .3},
  {"iron", "#78e06a", "#46383a", "#d8420c", .2},
  {"stone", "#58dcc0", "#8c8474", "#00000000", .6},
  {"wood", "#8ae070", "#6e4a2a", "#485066", .12},
  {"root", "#b4f060", "#5c3c22", "#2e7a2e", .25, .3},
  {"ice", "#7af0d8", "#3a80c8", "#00000000", .15},
  {"bone", "#60f0b0", "#b4a48e", "#9a4a6a", .2, .35},
};
constexpr std::pair<const char *, const char *> BY_THEME[] = {{"lava", "iron"}, {"ruins", "stone"},
  {"ancient", "stone"}, {"desert", "stone"}, {"mine", "wood"}, {"town", "wood"}, {"jungle", "root"}, {"garden", "root"},
  {"toxic", "root"}, {"ice", "ice"}, {"alien", "bone"}};

const Rows<RoomSetting> settings{{"doors", "$door: what its doors are made of"}};
// Built from FAMILIES, so a new row there is at once a word that "doors" accepts.
const Rows<WordList> words{{"door", [] {
                              std::vector<std::string> all;
                              for (const Family &f : FAMILIES) all.push_back(f.name);
                              return all;
                            }}};
// Gives nullptr for a name that isn't in the table; look_for takes that as no wish.
const Family *family(std::string_view name) {
  for (const Family &f : FAMILIES)
    if (name == f.name) return &f;
  return nullptr;
}
} // namespace

// A family named in the room's file wins. Otherwise the theme decides, with steel for a theme not
// listed, and a living room overrules the theme with bone.
DoorLook HATCH_ART::look_for(const RoomLook &room, const std::string &wanted) {
  const Family *f = family(wanted);
  bool living = begins(room.id, "anomaly_leviathan");
  if (!f) {
    f = &FAMILIES[0];
    for (auto &[theme, name] : BY_THEME)
      if (room.theme == theme) f = family(name);
    if (living) f = family("bone");
  }
  // A copy, since the lines below adjust its colours for this room.
  Family k = *f;
  DoorLook look{k.name, living ? "flesh" : room.style.kind, {}, {}, k.light, ""};
  // These run after the family is settled, as the same variant means nothing to other families.
  // "rusty" browns the steel and lowers its lean, so that less of the ground's colour dilutes the
  // rust.
  if (look.family == "steel" && look.variant == "rusty") k.base = "#6e4428", k.lean = .15;
  if (look.family == "steel" && look.variant == "derelict") k.base = "#3c4252", k.lean = .2;
  if (look.family == "bone" && living) k.base = "#b06a6a", k.second = "#c45a6a", k.second_lean = .3;
  Color base = mix(k.base, room.ground, k.lean);
  if (look.family == "stone") base = lighten(base, .08);
  // A second colour without alpha stands for "same as the base", taken after the base was mixed
  // with the ground.
  Color second = k.second.a > 0 ? mix(k.second, room.ground, k.second_lean) : base;
  look.m = material_ramp(base);
  look.m2 = material_ramp(second);
  // Pictures are cached under this key, so it must hold whatever changes the paint: two rooms with
  // equal keys share their pictures.
  look.key = format("%s|%s|%s|%s", {look.family, look.variant, to_hex(base), to_hex(second)});
  return look;
}

// Painting. A frame is 40 pixels wide and stands 6 over and under its door; the leaf hangs in it, 24 wide and 8 shorter
// than the door. Light comes from the upper left.
namespace {
using PIX::noise, PIX::dither;

// look, m and g are references, so the DoorLook has to outlive the Paint.
struct Paint {
  const DoorLook &look;
  const Ramp &m, &g; // what it is made of, and what is on it
  Ramp lamp;         // five shades
  int h;             // of the door, or the length of the leaf
  Canvas c;
  int mid() const { return h / 2; }

  // A post or a beam, rounded across: lit on the first side, dark on the last.
  void post(int x, int y, int w, int tall, const Ramp &r) {
    // Drawn from the broad fill to the edges. A post 5 wide shows shades 5, 4, 3, 2, 1 from left
    // to right; a wider one repeats shade 3 in the middle.
    c.rect(x, y, w, tall, r[3]).rect(x, y, 1, tall, r[5]).rect(x + 1, y, 1, tall, r[4]);
    c.rect(x + w - 2, y, 1, tall, r[2]).rect(x + w - 1, y, 1, tall, r[1]);
  }
  void beam(int x, int y, int wide, int tall, const Ramp &r) {
    c.rect(x, y, wide, tall, r[3]).rect(x, y, wide, 1, r[5]).rect(x, y + 1, wide, 1, r[4]);
    c.rect(x, y + tall - 2, wide, 1, r[2]).rect(x, y + tall - 1, wide, 1, r[1]);
  }
  void bolt(int x, int y, const Ramp &r) {
    c.set_px(x, y, r[5]).set_px(x + 1, y, r[2]).set_px(x, y + 1, r[1]).set_px(x + 1, y + 1, r[0]);
  }
  void eye(Vec2 at, double r) { // a round lamp
    // The ink oval is 1.4 larger and shows as a rim. The .3 shifts the brightest point up and to
    // the left.
    c.oval(at, {r + 1.4, r + 1.4}, INK).oval(at, {r, r}, [&](double dx, double dy, int x, int y) {
      return pick(lamp, .75 - .4 * std::hypot(dx + .3, dy + .3), x, y, {0});
    });
  }
  void slot(int x, int y, int w, int tall) { // a long one
    // The rim lies one pixel outside the given box, so a slot 2 wide takes up 4 columns.
    c.rect(x - 1, y - 1, w + 2, tall + 2, INK).rect(x, y, w, tall, lamp[3]).rect(x, y, w, 1, lamp[4]);
    if (w > 2 && tall > 2) c.rect(x + w - 1, y + 1, 1, tall - 1, lamp[2]).rect(x, y + tall - 1, w, 1, lamp[2]);
  }
  // Grain, chips and dirt on what is already there.
  void speckle(int x, int y, int w, int tall, const Ramp &r, int salt) {
    for (int j = y; j < y + tall; j++)
      for (int i = x; i < x + w; i++)
        if (double n = noise(i, j, salt); c.filled(i, j) && (n > .96 || n < .04)) c.set_px(i, j, r[n > .5 ? 4 : 1]);
  }
  // Streaks that run down from a random height and fade from .7 rust to about .3. Ink is left
  // alone so that outlines stay sharp. The steel painters call it before they add their slots,
  // which keeps the lamps unstained.
  void grime() {
    if (look.variant != "rusty" && look.variant != "derelict") return;
    const Ramp &rust = PIX::ramp_colors("rust");
    for (int x = 0; x < c.width; x++) {
      // x / 2 gives two neighbouring columns the same start, while their lengths differ, so a
      // streak is two wide with an uneven end.
      if (noise(x / 2, 0, 91) < .6) continue;
      int from = int(c.height * noise(x / 2, 1, 91)), length = 4 + int(12 * noise(x, 2, 91));
      for (int y = from; y < from + length; y++)
        if (c.filled(x, y) && c.get_px(x, y) != to8(INK))
          c.set_px(x, y, mix(Color(c.get_px(x, y)), rust[3], .7 - .4 * (y - from) / length));
    }
  }
};

// Steel: plates, light strips, a seam in the middle.
void steel_frame(Paint &p) {
  for (int x : {3, 32}) {
    p.post(x, 6, 5, p.h, p.m);
    for (int y = 14; y < p.h; y += 12) p.c.rect(x + 2, y, 1, 3, p.lamp[2]).set_px(x + 2, y, p.lamp[4]);
  }
  for (int y : {0, p.h + 2}) {
    for (int r = 0; r < 10; r++) {
      // Bevels the outer corners: the lintel loses 3, 2 and 1 pixels on each side in its first
      // rows, the sill 1, 2 and 3 in its last.
      int cut = max(0, y ? r - 6 : 3 - r);
      p.c.rect(cut, y + r, 40 - 2 * cut, 1, p.m[r == 0 ? 5 : r == 1 ? 4 : r == 8 ? 2 : r == 9 ? 1 : 3]);
    }
    for (int x : {8, 31}) p.c.rect(x, y + 2, 1, 6, p.m[1]).rect(x + 1, y + 2, 1, 6, p.m[4]);
    p.bolt(4, y + 4, p.m), p.bolt(34, y + 4, p.m);
  }
  p.grime();
  for (int y : {4, p.h + 6}) p.slot(14, y, 12, 2);
}
void steel_leaf(Paint &p) {
  int mid = p.mid();
  p.post(1, 0, 22, p.h, p.m);
  p.c.rect(3, 0, 3, p.h, p.m[4]).rect(17, 0, 4, p.h, p.m[2]);
  for (int y = 10; y < p.h - 4; y += 12)
    if (abs(y - mid) > 5) p.c.rect(1, y, 22, 1, p.m[1]).rect(1, y + 1, 22, 1, p.m[4]);
  p.grime();
  // One light strip above the seam and one below: a leaf of 88 rows has mid 44 and strips in rows
  // 4 to 37 and 50 to 83. A leaf too short for them goes without.
  for (auto [from, to] : {std::pair(4, mid - 7), {mid + 6, p.h - 5}})
    if (to - from > 2) p.slot(11, from, 2, to - from + 1);
  for (int s : {-1, 1}) // arrows toward the seam
    for (int i = 0; i < 3; i++) p.c.set_px(4 + i, mid + s * (4 - i), p.m[5]).set_px(19 - i, mid + s * (4 - i), p.m[5]);
  // The seam must lie at mid, because draw_hatch parts a SPLIT leaf at half its length.
  p.c.rect(0, mid - 1, 24, 1, p.m[1]).rect(0, mid, 24, 1, INK).rect(0, mid + 1, 24, 1, p.m[5]);
}

// Iron: riveted, hot below, wound up by a wheel.
void iron_frame(Paint &p) {
  const Ramp &lava = PIX::ramp_colors("lava");
  // The rails come first, so that the beams cover their ends.
  for (int x : {9, 30}) // rails
    for (int y = 6; y < p.h + 4; y++) p.c.set_px(x, y, p.m[y / 2 % 2 ? 1 : 4]);
  for (int x : {2, 32}) {
    p.post(x, 6, 6, p.h, p.m);
    for (int y = 11; y < p.h + 2; y += 8) p.bolt(x + 2, y, p.m);
  }
  p.beam(0, 0, 40, 10, p.m), p.beam(0, p.h + 2, 40, 10, p.m);
  for (int x : {3, 9, 29, 35}) p.bolt(x, 4, p.m);
  p.c.disc(20, 5, 4.6, INK).disc(20, 5, 3.6, p.m[4]).disc(20, 5, 2.4, p.m[1]);
  p.c.rect(17, 5, 7, 1, p.m[4]).rect(20, 2, 1, 7, p.m[4]).disc(20, 5, 1.2, p.lamp[3]).set_px(20, 5, p.lamp[4]);
  p.c.rect(3, p.h + 5, 34, 4, INK).rect(4, p.h + 6, 32, 2, [&](double, double, int x, int y) {
    // The noise reaches up to shade 6, one past the end of the ramp, hence the min.
    return lava[min(5, 2 + int(4 * PIX::snoise(x, y, 7, 3)))];
  });
}
void iron_leaf(Paint &p) {
  const Ramp &lava = PIX::ramp_colors("lava");
  constexpr size_t FLUTE[] = {2, 4, 3, 2, 1, 2};
  p.c.rect(0, 0, 24, p.h, [&](double, double, int x, int y) {
    // Heat is 0 twelve rows above the foot and 11/12 in the last row. Compared with the dither, it
    // makes lava pixels denser toward the bottom and moves them from shade 1 to 3.
    double heat = (y - p.h + 12) / 12.;
    return heat > 0 && dither(x, y) < heat ? lava[size_t(1 + int(2.9 * heat))] : p.m[FLUTE[x % 6]];
  });
  for (int y = 6; y < p.h - 10; y += 14) {
    p.c.rect(0, y - 1, 24, 5, p.m[3])
      .rect(0, y - 1, 24, 1, p.m[5])
      .rect(0, y + 3, 24, 1, p.m[1])
      .rect(0, y + 4, 24, 1, p.m[0]);
    for (int x = 3; x < 22; x += 5) p.bolt(x, y + 1, p.m);
  }
  // Clears two columns of every four in the last row, so the foot ends in teeth with a glowing row
  // above the gaps.
  for (int x = 0; x < 24; x++) // teeth
    if (x % 4 < 2) p.c.set_px(x, p.h - 1, Rgba{}).set_px(x, p.h - 2, lava[4]);
  p.eye({12, double(p.mid())}, 3.4);
  p.c.line({12, p.mid()}, {14, p.mid() - 2}, INK);
}

// Stone: courses, a keystone, a rune that wakes.
void stone_frame(Paint &p) {
  for (int x : {2, 32}) {
    p.post(x, 6, 6, p.h, p.m);
    // Courses of 8 rows. The upright joint changes between two columns from row to row, as in a
    // bonded wall.
    for (int y = 12, row = 0; y < p.h + 2; y += 8, row++)
      p.c.rect(x, y, 6, 1, p.m[1]).rect(x, y + 1, 5, 1, p.m[4]).rect(x + (row % 2 ? 4 : 2), y + 2, 1, 6, p.m[2]);
    p.speckle(x, 6, 6, p.h, p.m, 3);
  }
  p.beam(2, 5, 36, 5, p.m), p.beam(0, 0, 40, 6, p.m);
  p.beam(1, p.h + 2, 38, 10, p.m);
  p.speckle(0, 1, 40, 8, p.m, 5), p.speckle(1, p.h + 3, 38, 8, p.m, 6);
  p.c.rect(20, p.h + 3, 1, 8, p.m[1]);
  // The keystone goes over beams and speckles, so its face stays smooth for the lamp.
  p.c.poly({{14, 0}, {25, 0}, {23, 9}, {16, 9}}, p.m[4]).line({14, 0}, {16, 9}, p.m[5]).line({25, 0}, {23, 9}, p.m[1]);
  p.eye({19.5, 4}, 2);
}
void stone_leaf(Paint &p) {
  int mid = p.mid();
  Ramp face{p.m[2], p.m[3], p.m[4]};
  p.c.rect(0, 0, 24, p.h, [&](double dx, double dy, int x, int y) {
    return pick(face, .5 - .15 * dx - .05 * dy + .3 * (PIX::snoise(x, y, 41, 5) - .5), x, y, SOFT);
  });
  p.c.rect(3, 2, 18, 1, p.m[1])
    .rect(3, 2, 1, p.h - 4, p.m[1])
    .rect(3, p.h - 3, 18, 1, p.m[5])
    .rect(20, 3, 1, p.h - 5, p.m[5]);
  // The same pattern is stamped twice: dark and one pixel down and right, then in lamp colours on
  // top, which makes the rune look cut in.
  auto carve = [&](const std::vector<const char *> &rows, int x, int y) {
    p.c.stamp(rows, {{'a', p.m[0]}, {'b', p.m[0]}}, x + 1, y + 1)
      .stamp(rows, {{'a', p.lamp[3]}, {'b', p.lamp[4]}}, x, y);
  };
  carve(
    {"...a...", "..aba..", ".ab.ba.", "ab...ba", ".ab.ba.", "..aba..", ".aa.aa.", "aa...aa", "a.....a"}, 8, mid - 5);
  // The small runes need room above and below the large one, so short leaves do without.
  if (p.h > 60)
    for (int y : {8, p.h - 14}) carve({"..a..", ".aba.", "ab.ba", ".aba.", "..a.."}, 9, y);
  p.speckle(1, 0, 22, p.h, p.m, 41);
}

// Wood: planks under iron straps, a lantern.
auto grain(const Ramp &r, double shade, int salt, bool lying = false) {
  // Dividing one coordinate by 5 keeps the noise the same for five pixels, which makes streaks
  // along the grain; `lying` turns them sideways. r is held by reference, so the ramp must still
  // exist when the function is used.
  return [&r, shade, salt, lying](double dx, double dy, int x, int y) {
    double n = lying ? noise(x / 5, y, salt) : noise(x, y / 5, salt);
    return pick(r, shade - .12 * (lying ? dy : dx) + .22 * (n - .5), x, y, {0});
  };
}
void wood_frame(Paint &p) {
  const Ramp &stone = PIX::ramp_colors("stone");
  for (int x : {2, 32})
    p.c.rect(x, 6, 6, p.h, grain(p.m, .6, 11)).rect(x, 6, 1, p.h, p.m[5]).rect(x + 5, 6, 1, p.h, p.m[1]);
  p.c.rect(0, 0, 40, 10, grain(p.m, .62, 12, true)).rect(0, 0, 40, 1, p.m[5]).rect(0, 9, 40, 1, p.m[1]);
  p.bolt(4, 4, p.m), p.bolt(34, 4, p.m);
  p.beam(0, p.h + 2, 40, 10, stone);
  p.speckle(0, p.h + 3, 40, 8, stone, 13);
  p.c.rect(3, p.h + 2, 34, 3, grain(p.m, .7, 14, true)).rect(3, p.h + 2, 34, 1, p.m[5]);
  p.c.rect(17, 0, 6, 2, INK).rect(16, 8, 8, 1, INK);
  p.slot(17, 2, 6, 6);
  p.c.rect(19, 3, 2, 3, "#fff6d0");
}
void wood_leaf(Paint &p) {
  p.c.rect(0, 0, 24, p.h, [&](double, double, int x, int y) {
    // Planks are 6 wide, counted from column 1: the first pixel is light, the last is a dark gap.
    // Column 0 belongs to none, but paint_leaf draws ink over it.
    int plank = (x - 1) / 6, in = (x - 1) % 6;
    // `3 * plank` shifts the grain from plank to plank, so that it doesn't line up across the
    // door.
    double shade = .62 - .07 * in + .12 * (noise(plank, 0, 52) - .5) + .2 * (noise(x, (y + 3 * plank) / 6, 51) - .5);
    return in == 5 ? p.m[0] : in == 0 ? p.m[4] : pick(p.m, shade, x, y, {0});
  });
  int straps[] = {4, p.h / 2 - 2, p.h - 7};
  for (int i = 0; i < 2; i++) {
    Vec2 from{20, straps[i] + 3}, to{2, straps[i + 1] - 2};
    // The braces lean between neighbouring straps and are left out where these stand too close.
    // They are drawn first, so the straps cover their ends.
    if (to.y > from.y + 4)
      p.c.line(from + Vec2{0, 2}, to + Vec2{0, 2}, p.m[0], 2)
        .line(from, to, p.m[4], 2)
        .line(from - Vec2{0, 1}, to - Vec2{0, 1}, p.m[5]);
  }
  for (int y : straps) {
    p.c.rect(0, y, 24, 4, p.g[3]).rect(0, y, 24, 1, p.g[5]).rect(0, y + 3, 24, 1, p.g[1]).rect(0, y + 4, 24, 1, p.m[0]);
    for (int x : {2, 20}) p.bolt(x, y + 1, p.g);
  }
  p.slot(9, straps[1] - 2, 6, 8);
  p.c.rect(9, straps[1] + 1, 6, 1, INK).rect(12, straps[1] - 2, 1, 8, INK);
}

// Roots: woven, in leaf, with a bud that glows.
void leaf(Paint &p, int x, int y) {
  p.c.stamp({".d.", "ded", ".d.", ".b."}, {{'b', p.g[1]}, {'d', p.g[3]}, {'e', p.g[5]}}, x - 1, y);
}
void root_frame(Paint &p) {
  constexpr size_t ROUND[] = {5, 4, 3, 1};
  auto strand = [&](int x, int y, bool lying) {
    for (int i = 0; i < 4; i++) p.c.set_px(lying ? x : x + i, lying ? y + i : y, p.m[ROUND[i]]);
  };
  for (int k = 0; k < 2; k++)
    for (int y = 0; y < p.h + 12; y++)
      for (int side : {0, 1})
        strand((side ? 31 : 2) + int(2.5 * k + 1.7 * std::sin(.2 * y + 2.6 * k + 1.3 * side) + 1), y, false);
  for (int band : {0, p.h + 2})
    for (int k = 0; k < 3; k++)
      for (int x = 0; x < 40; x++)
        strand(x, band + clamp(3 * k + int(std::lround(1.4 * std::sin(.3 * x + 2.1 * k))), 0, 6), true);
  for (int x = 0; x < 40; x++) // moss
    for (int y = 0; y < 1 + int(3 * noise(x / 2, 0, 21)); y++) p.c.set_px(x, y, p.g[y ? 3 : 4]);
  for (int i = 0; i < 7; i++)
    leaf(p, (i % 2 ? 32 : 2) + int(5 * noise(i, 1, 22)), 2 + int((p.h + 4) * noise(i, 2, 22)));
  p.c.rect(19, 4, 2, 3, p.g[2]);
  p.eye({19.5, 7.5}, 2);
}
void root_leaf(Paint &p) {
  int mid = p.mid();
  p.c.rect(0, 0, 24, p.h, p.m[0]);
  for (int y = 0; y < p.h; y++) // two layers that pass over and under each other
    for (int x = 1; x < 23; x++)
      for (int way : {1, -1}) {
        // Two sets of slanting strands, each 4 wide in every 8. The first is drawn wherever it
        // passes; the second covers it on every other field of a chequered pattern, which gives
        // the weave.
        int in = mod(x + way * y / 2, 8), over = (mod(x + y / 2, 16) / 8 + mod(x - y / 2, 16) / 8) % 2;
        if (in < 4 && (way > 0 || over)) p.c.set_px(x, y, p.m[size_t(4 - in)]);
      }
  for (int x0 : {3, 11, 19})
    for (int y = 0; y < p.h; y++) {
      int x = x0 + int(std::lround(1.5 * std::sin(.22 * y + x0)));
      p.c.set_px(x, y, p.g[3]).set_px(x + 1, y, p.g[1]);
      // The remainders are 3, 2 and 1 for the three vines, so their leaves sit at different
      // heights.
      if (y % 9 == x0 % 9) leaf(p, x + (y % 2 ? 2 : -2), y);
    }
  for (int x = 0; x < 24; x++)
    for (int y = p.h - int(3 * noise(x, 0, 65)); y < p.h; y++) p.c.set_px(x, y, Rgba{});
  // Five petals round the lamp. Turns 0, 1 and 4 are the upper ones and get the lighter shade.
  for (int turn = 0; turn < 5; turn++)
    p.c.disc(int(std::lround(12 + 4 * std::sin(turn * TAU / 5))), int(std::lround(mid - 4 * std::cos(turn * TAU / 5))),
      2, p.g[turn < 2 || turn == 4 ? 5 : 4]);
  p.eye({12, double(mid)}, 2.4);
}

// Ice: clear at the edges, cracked across.
void ice_frame(Paint &p) {
  for (int side : {0, 1})
    for (int y = 0; y < p.h + 12; y++) {
      // y / 5 keeps the width, 5 to 7, the same over five rows, so the posts look chipped in
      // blocks. The right one is placed by its outer edge and varies inward like the left.
      int w = 5 + int(2.9 * noise(side, y / 5, 31)), x = side ? 39 - w : 1;
      for (int i = 0; i < w; i++)
        p.c.set_px(x + i, y, p.m[(i + y / 3) % 6 == 1 ? 5 : size_t(clamp(5 - 4 * i / w, 1, 5))]);
    }
  p.beam(2, 0, 36, 8, p.m);
  for (int x = 3; x < 36; x += 3) {
    int length = 2 + int(5 * noise(x, 3, 32));
    p.c.rect(x, 8, 2, length, p.m[4]).set_px(x, 8 + length, p.m[4]).set_px(x, 8, p.m[5]);
  }
  p.c.rect(4, p.h + 2, 32, 10, p.m[2]).rect(4, p.h + 2, 32, 1, p.m[5]);
  for (int x = 0; x < 40; x++) { // a drift
    // The drift is measured up from the bottom row, and its crest follows a slow wave and some
    // noise. It comes after the sill so that it lies on it.
    int top = p.h + 12 - (5 + int(std::lround(2 * std::sin(.18 * x) + 1.5 * PIX::snoise(x, 0, 33, 3))));
    p.c.rect(x, top, 1, p.h + 12 - top, "#9cc4e4").rect(x, top, 1, 3, "#d4ecfa").set_px(x, top, Color{});
  }
  p.eye({19.5, 4}, 2);
}
void ice_leaf(Paint &p) {
  int mid = p.mid();
  Ramp clear{p.m[2], p.m[3], p.m[4], p.m[5]};
  p.c.rect(0, 0, 24, p.h, [&](double, double, int x, int y) {
    // `edge` goes from 0 at the sides to 1 six pixels in, which takes the shade from .75 down to
    // .3. `sheen` adds slanting streaks that repeat every 17 pixels.
    double edge = min(min(x, 23 - x), 6) / 6., sheen = (x + y) % 17 < 2 ? .3 : (x + y) % 17 == 4 ? .2 : 0;
    return pick(clear, .75 - .45 * edge + .25 * (PIX::snoise(x, y, 5, 6) - .5) + sheen, x, y, SOFT);
  });
  for (int x = 0; x < 24; x++) {
    int y = mid + (x / 3 % 2 ? 1 : -1);
    p.c.set_px(x, y, INK).set_px(x, y - 1, p.m[2]).set_px(x, y + 1, p.m[5]);
  }
  for (int y : {mid - 9, mid + 9})
    if (y > 4 && y < p.h - 4)
      p.c.poly({{12, y - 4}, {16, y}, {12, y + 4}, {8, y}}, INK)
        .poly({{12, y - 3}, {15, y}, {12, y + 3}, {9, y}}, p.lamp[2])
        .poly({{12, y - 3}, {12, y}, {9, y}}, p.lamp[4]);
}

// Bone: vertebrae round a skin that looks back.
void bone_frame(Paint &p) {
  for (int x0 : {2, 32})
    for (int y = 6; y < p.h + 6; y++) {
      // A vertebra is 7 rows: 6 wide, with flares of 8 in rows 1 and 5, and a dark neck of 4 in
      // row 6. The shifts of x keep them on one axis.
      int in = (y - 6) % 7, x = x0 - (in == 1 || in == 5), w = in == 1 || in == 5 ? 8 : in == 6 ? 4 : 6;
      if (in == 6) x++;
      p.c.rect(x, y, w, 1, p.m[in == 6 ? 1 : 3])
        .set_px(x, y, p.m[in == 6 ? 2 : 5])
        .set_px(x + 1, y, p.m[in == 6 ? 1 : 4])
        .set_px(x + w - 1, y, p.m[in == 6 ? 0 : 1]);
    }
  // From the lowest arc to the highest, so that each one overlaps the one below. u * u bends the
  // ends 3 pixels down.
  for (int k = 2; k >= 0; k--)
    for (int x = 0; x < 40; x++) {
      double u = (x - 20) / 20.;
      int y = int(std::lround(3 * k + 3 * u * u));
      if (y < 10) p.c.set_px(x, y, p.m[5]).rect(x, y + 1, 1, 2, p.m[x < 20 ? 4 : 3]).set_px(x, y + 3, p.m[1]);
    }
  p.beam(0, p.h + 5, 40, 7, p.m);
  for (int x = 3; x < 36; x += 4)
    p.c.rect(x, p.h + 3, 2, 3, p.m[4]).set_px(x, p.h + 2, p.m[5]).set_px(x + 1, p.h + 4, p.m[2]);
  if (p.look.variant == "flesh") p.speckle(0, 0, 40, p.h + 12, p.g, 34);
  p.eye({19.5, 5}, 2);
}
void bone_leaf(Paint &p) {
  int mid = p.mid();
  Ramp skin{p.g[1], p.g[2], p.g[3], p.g[4]};
  p.c.rect(0, 0, 24, p.h, [&](double dx, double dy, int x, int y) {
    return pick(skin, .7 - .35 * std::hypot(dx, dy) + .1 * std::sin(7 * std::atan2(dy, dx)), x, y, SOFT);
  });
  for (int i = 0; i < 6; i++) { // veins
    double x = 1 + 22 * noise(i, 0, 71);
    // Even veins start at the top, odd ones at the foot, and both stop about 5 rows short of the
    // middle. The small pull toward column 12 draws them in, and the clamp keeps them off the
    // edges.
    for (int t = 0; t < p.h / 2 - 5; t++) {
      x = clamp(x + 1.6 * (noise(i, t, 72) - .5) + .03 * (12 - x), 1, 22);
      p.c.set_px(int(x), i % 2 ? p.h - 1 - t : t, p.g[1]);
    }
  }
  for (int y = 5; y < p.h - 3; y += 10)
    if (abs(y - mid) > 6)
      for (int x = 1; x < 23; x++) {
        // The ribs sag at the sides: column 1 lies 2 rows lower than column 12.
        int top = y + int((x - 12) * (x - 12) / 50);
        p.c.set_px(x, top, p.m[5]).set_px(x, top + 1, p.m[3]).set_px(x, top + 2, p.m[1]);
      }
  p.c.oval({12, double(mid)}, {9, 6}, p.g[1]).oval({12, double(mid)}, {8, 5}, p.m[5]);
  p.eye({12, double(mid)}, 3.4);
  p.c.rect(12, mid - 3, 1, 7, INK);
}

// The direction in which draw_hatch moves the leaf: parted at the middle, up into the lintel, or
// down into the sill.
enum Opens : uint8_t { SPLIT, RISE, SINK };
struct Art {
  const char *family;
  Opens opens;
  void (*frame)(Paint &p);
  void (*leaf)(Paint &p);
};
// One row for each name in FAMILIES. art_of falls back to the first.
constexpr Art ART[] = {{"steel", SPLIT, steel_frame, steel_leaf}, {"iron", RISE, iron_frame, iron_leaf},
  {"stone", SINK, stone_frame, stone_leaf}, {"wood", RISE, wood_frame, wood_leaf},
  {"root", RISE, root_frame, root_leaf}, {"ice", SPLIT, ice_frame, ice_leaf}, {"bone", SPLIT, bone_frame, bone_leaf}};

// What tells a door apart, over its leaf.
void cracks(Paint &p) { // one from top to bottom, with branches; light comes through
  int mid = p.mid();
  struct Arm {
    double x, y, heading;
    int steps;
  };
  // The first two arms start at the middle and run up and down nearly the whole leaf; y grows
  // downward, so a negative heading climbs. The others are short branches.
  const Arm ARMS[] = {{12, double(mid), -1.4, mid - 2}, {12, double(mid), 1.7, mid - 2}, {13, mid - .3 * mid, -.5, 9},
    {11, mid - .1 * mid, 2.7, 9}, {12, mid + .35 * mid, .6, 8}};
  for (bool dark : {false, true}) // the light lies under the cracks
    for (const Arm &arm : ARMS) {
      double a = arm.heading;
      auto turn = [&](int t) {
        // Each step pulls the heading .4 of the way back to the arm's own and adds a kink. The
        // kink comes from noise on the step and the arm, so the light and the dark pass walk the
        // same path.
        return polar(a = mix(a, arm.heading, .4) + 2.2 * (noise(t, int(10 * arm.heading), 81) - .5));
      };
      walk(arm.x, arm.y, arm.steps, turn, [&](int, int x, int y) {
        if (dark)
          p.c.set_px(x, y, INK).set_px(x - 1, y, INK);
        else
          p.c.set_px(x + 1, y, p.lamp[abs(y - mid) < mid / 3 ? 4 : 2]);
      });
    }
}
void seal_band(Paint &p) {
  // A quarter of the leaf, but from 6 to 10 rows: 88 rows give 22 and so 10.
  int band = min(10, max(6, p.h / 4)), mid = p.mid(), top = mid - band / 2;
  p.c.rect(0, top - 1, 24, band + 2, INK)
    .rect(0, top, 24, band, p.lamp[2])
    .rect(0, top, 24, 1, p.lamp[4])
    .rect(0, top + band - 1, 24, 1, p.lamp[1]);
  for (int s : {-1, 1})
    for (int i = -2; i <= 2; i++)
      p.c.set_px(12 + s * (6 + abs(i)), mid + i, p.lamp[4]).set_px(12 + s * (7 + abs(i)), mid + i, p.lamp[4]);
}

const Art &art_of(const DoorLook &look) {
  for (const Art &a : ART)
    if (look.family == a.family) return a;
  return ART[0];
}
Paint begin(const DoorLook &look, Color light, int pulse, int h, Canvas c) {
  Paint p{look, look.m, look.m2, {}, h, std::move(c)};
  // The lamp's glow over four pulses: it rises by .2 and falls back. pulse indexes this, so it has
  // to be 0 to 3.
  constexpr double LIFT[] = {0, .1, .2, .1};
  for (double t : {-.8, -.5, -.15, .15, .6})
    p.lamp.colors.push_back(to8(PIX::shift(light, clamp(t + LIFT[pulse], -1, 1))));
  return p;
}
Image paint_frame(const DoorLook &look, Color light, int h) {
  // The frame takes a fixed pulse, so one picture serves for all moments and just the leaf glows.
  Paint p = begin(look, light, 1, h, {40, h + 12});
  art_of(look).frame(p);
  // Fills the doorway after the frame is painted, where nothing is drawn yet, so rails and icicles
  // that hang into it are kept.
  p.c.rect(4, 6, 32, h, [&](double, double, int x, int y) { // the dark behind it
    return p.c.filled(x, y) ? p.c.get_px(x, y) : to8(x < 10 || x > 29 ? Color("#0b0d14") : Color("#11141e"));
  });
  return p.c.outline(INK);
}
Image paint_leaf(const DoorLook &look, Color light, int h, int pulse, HATCH_ART::Mark mark) {
  // h is the door's height here; the painters get the leaf's length, 8 less, and place everything
  // by that.
  Paint p = begin(look, light, pulse, h - 8, {24, h - 8});
  art_of(look).leaf(p);
  if (mark == HATCH_ART::BLAST) cracks(p);
  if (mark == HATCH_ART::LOCK) seal_band(p);
  // The side lines come last, over the marks, which run across the full width.
  return p.c.rect(0, 0, 1, h, INK).rect(23, 0, 1, h, INK);
}
Image paint_bars(const DoorLook &look, int h) {
  bool soft = look.family == "root" || look.family == "wood", own = look.family == "stone" || look.family == "bone";
  Paint p = begin(look, {}, 0, h, {40, h});
  const Ramp &r = own ? look.m : PIX::ramp_colors(soft ? "bark" : "metal");
  // One bar across the middle of a low door; from 64 pixels on, two at a quarter and three
  // quarters, so 24 and 72 for a height of 96.
  for (int y : h < 64 ? std::vector{h / 2} : std::vector{h / 4, 3 * h / 4}) {
    p.beam(0, y - 3, 40, 6, r);
    p.bolt(2, y - 1, r), p.bolt(36, y - 1, r);
  }
  return p.c.outline(INK);
}
} // namespace

void HATCH_ART::draw_hatch(
  Draw &d, int tiles_high, const DoorLook &look, Color light, double open, double t, Mark mark) {
  // The pulse runs through its four values in two thirds of a second. `shown` is how many rows of
  // the leaf still stand in the doorway.
  int h = TILE * tiles_high, length = h - 8, pulse = mod(int(6 * t), 4), shown = int(std::lround(length * (1 - open)));
  double top = -h / 2.;
  // Holds all that the painters are given except the pulse, which is added for the leaf alone. A
  // new input to them has to go in here too, or an old picture would be drawn.
  std::string key = format("door|%s|%d|%s|%d", {look.key, tiles_high, to_hex(light), int(mark)});
  d.pic(PIX::cached(key + "|frame", [&] { return paint_frame(look, light, h); }), Vec2{-20, top - 6});
  Texture leaf =
    PIX::cached(format("%s|leaf|%d", {key, pulse}), [&] { return paint_leaf(look, light, h, pulse, mark); });
  // Draws `rows` rows of the leaf from row `from`, at `to` rows below its shut place. The 4
  // centres the leaf in a door 8 taller.
  auto part = [&](int from, int rows, int to) {
    if (rows > 0) d.part(leaf, Rect(0, from, 24, rows), Rect(-12, top + 4 + to, 24, rows));
  };
  Opens how = art_of(look).opens;
  // For 88 rows at half open, shown is 44. RISE draws rows 44 to 87 at the top, SINK rows 0 to 43
  // from row 44 down, and SPLIT rows 22 to 43 at the top and 44 to 65 from row 66.
  if (open < .02)
    part(0, length, 0);
  else if (how == RISE)
    part(length - shown, shown, 0);
  else if (how == SINK)
    part(0, shown, length - shown);
  else {
    part(length / 2 - shown / 2, shown / 2, 0);
    part(length / 2, shown / 2, length - shown / 2);
  }
  // The bars lie over frame and leaf, so they are drawn last, and just while the door is shut.
  if (mark == BARRED && open < .02)
    d.pic(PIX::cached(key + "|bars", [&] { return paint_bars(look, h); }), Vec2{-20, top});
}

Image HATCH_ART::lock_badge(Color c) {
  // The body takes its shades from c, with the keyhole in the darkest; the shackle stays grey
  // whatever the colour.
  Ramp r = hue_ramp(c);
  return Canvas(13, 15)
    .stamp({"...aaaaa...", "..aa...aa..", "..aa...aa..", "..aa...aa..", "bbbbbbbbbbd", "bcccfffcccd", "bcccfffcccd",
             "bccccfccccd", "bccccfccccd", "bcccccccccd", ".ddddddddd."},
      {{'a', "#c8ccd8"}, {'b', r[4]}, {'c', r[3]}, {'d', r[2]}, {'f', r[0]}}, 1, 2)
    .outline(INK);
}

namespace {
// Front doors, hatches and inner doors read l.door_look when they are placed, so this step has to
// come before them.
const Rows<RoomStep> here{
  {"door_look", RoomStage::SHAPE, [](Level &l) { l.door_look = HATCH_ART::look_for(l.look, l.meta("doors")); }}};
}
