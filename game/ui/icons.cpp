/*
 * Paints the game's small pictures in code and hands them out as textures. An id or a name is
 * first turned into the name of a picture, which draw() looks up among the weapon grids or in the
 * table of painters. A painter piles up parts on a 16 x 16 canvas: a Form says which pixels a part
 * covers, and Picture::part shades them from a Ramp. Later calls cover earlier ones, so the order
 * within a painter is from back to front. The result is outlined, enlarged and cached under its
 * name and tint. The functions at the end lay the icons out on contact sheets.
 */
#include "game/ui/icons.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pix.hpp"
#include "game/services/documents.hpp"
#include "game/ui/weapon_icons.hpp"

namespace UI_ART {
namespace {
constexpr int SIDE = 16; // of a picture, which is shown at twice its size
// A ramp runs from dark to light, index 0 to 4. Picture::part uses 1 to 4 for its bevel, which
// leaves 0 for seams and shadows that have to stand out from it.
const Ramp METAL{"#232838", "#3e4760", "#66728e", "#9aa8c2", "#d4deee"};
const Ramp GOLD{"#5a3a14", "#8a6020", "#c8962e", "#ecc45e", "#fff0b0"};
const Ramp RED{"#5a1424", "#9a2434", "#d83a4a", "#ff7a7a", "#ffc0b8"};
const Ramp CYAN{"#123a5a", "#1e6a8e", "#3cb0e0", "#86e0ff", "#d8faff"};
const Ramp GREEN{"#163a24", "#26703a", "#4cb85a", "#9ae07a", "#e0ffc0"};
const Ramp ORANGE{"#5a2210", "#a04a18", "#e8782a", "#ffb050", "#ffe0a0"};
const Ramp FIRE{"#a04a18", "#e8782a", "#ffb050", "#ffe0a0", "#fff4d6"};
const Ramp WOOD{"#3a2214", "#5e3a20", "#8a5a32", "#b88850", "#e0b880"};
const Ramp CARD{"#4a3418", "#7a5a2e", "#a8824a", "#c8a468", "#ecd49a"};
const Ramp PURPLE{"#2e1a5a", "#55309a", "#8a5ae0", "#b898ff", "#e8d8ff"};
const Ramp PAPER{"#5a5e70", "#8a8e9e", "#c0c4d0", "#e8ecf4", "#ffffff"};
const Ramp SLATE{"#1e2030", "#343850", "#50587a", "#7a84a4", "#aab4d0"};
const Ramp OLIVE{"#2a3018", "#46502a", "#6a7a40", "#94a45a", "#c4d488"};
// HOLE is a dark but solid colour for openings that one looks into. Picture::hole instead clears
// the pixels, so that the background shows through.
constexpr Color WHITE, HOLE = "#14151c";

// What a part covers: any union of boxes, discs, thick lines and the like.
struct Form : Canvas {
  // INK is just a marker here: part() asks whether a pixel is filled and takes the colour from its
  // ramp.
  Form() : Canvas(SIDE, SIDE) {}
  // These return the form itself, so that calls chain into one union. The bevel then runs round
  // the whole shape and not round each piece.
  Form &box(int x, int y, int w, int h) { return rect(x, y, w, h, INK), *this; }
  Form &ball(int x, int y, double r) { return disc(x, y, r, INK), *this; }
  Form &bar(Vec2 a, Vec2 b, int w) { return line(a, b, INK, w), *this; }
  // Eight teeth stand 45 degrees apart, as lines two pixels thick from the middle outwards.
  Form &cog(int x, int y, double body, double teeth) {
    ball(x, y, body);
    for (int i = 0; i < 8; i++) {
      Vec2 way = polar(TAU * i / 8);
      // A tooth begins one pixel inside the body's edge, so that rounding leaves no gap between
      // them. For cog(8, 8, 4.6, 6) the tooth along the x axis runs from 8 + 3.6, rounded to 12,
      // out to 14.
      bar(round(Vec2{x, y} + way * (body - 1)), round(Vec2{x, y} + way * teeth), 2);
    }
    return *this;
  }
  // Distances are taken from whole pixel coordinates and both limits count as inside. A centre of
  // 7.5 lies between pixels 7 and 8 and so gives an even ring on 16 pixels. With 4.3 to 6 round
  // {7.5, 7.5}, column 7 is covered at the top in rows 2 (5.5 away) and 3 (4.5), but not in 1
  // (6.5) or 4 (3.5).
  Form &ring(Vec2 at, double from, double to) {
    for (int y = 0; y < SIDE; y++)
      for (int x = 0; x < SIDE; x++)
        if (double r = distance({x, y}, at); r >= from && r <= to) set_px(x, y, INK);
    return *this;
  }
  // Covers a pixel for each 'o'; x and y say where the upper left letter goes.
  Form &rows(int x, int y, const std::vector<const char *> &letters) {
    return stamp(letters, {{'o', INK}}, x, y), *this;
  }
};
// Each of these starts a new form that further calls extend. The chained calls return a reference
// to that temporary, which lasts until the end of the full expression: long enough for part(), but
// too short to keep in a reference.
Form box(int x, int y, int w, int h) { return Form().box(x, y, w, h); }
Form ball(int x, int y, double r) { return Form().ball(x, y, r); }
Form bar(Vec2 a, Vec2 b, int w) { return Form().bar(a, b, w); }
Form rows(int x, int y, const std::vector<const char *> &letters) { return Form().rows(x, y, letters); }

// A picture is a pile of bevelled parts, lit from the upper left, with details over them.
struct Picture : Canvas {
  // Can be used whether or not a tint was given: it is METAL without one. A painter that wants
  // another ramp in that case has to ask tinted, as "keycard" does with CARD.
  Ramp tint;
  bool tinted;
  // Alpha decides whether there is a tint, not the colour itself: black with alpha is a tint,
  // while UNTINTED is none.
  explicit Picture(Color c) : Canvas(SIDE, SIDE), tint(c.a > 0 ? hue_ramp(fade(c, 1)) : METAL), tinted(c.a > 0) {}

  // Shades one form by looking at its own neighbours, not at what the picture already holds, so
  // overlapping parts keep separate bevels. Two boxes in one form melt together; in two calls of
  // part() the joint shows.
  Picture &part(const Ramp &r, const Form &f) {
    for (int y = 0; y < SIDE; y++)
      for (int x = 0; x < SIDE; x++) {
        if (!f.filled(x, y)) continue;
        // A pixel at the upper or left edge is lit, one at the lower or right edge is dark. For a
        // form that touches the border this asks for coordinates -1 and 16, so filled() has to
        // answer for those too.
        bool lit = !f.filled(x, y - 1) || !f.filled(x - 1, y), dark = !f.filled(x, y + 1) || !f.filled(x + 1, y);
        // Lit is asked first, so it wins where both hold: of box(2, 2, 12, 12) the corners at 13,2
        // and 2,13 get shade 4, and a form one pixel thin is lit all over. The body gets 2. Shade
        // 3 goes to inner corners, where the pixels above and to the left are covered but the one
        // between them isn't, such as 5,3 of plate().
        set_px(x, y, r[lit ? 4 : dark ? 1 : f.filled(x - 1, y - 1) ? 2 : 3]);
      }
    return *this;
  }
  // Flat colour without a bevel, for details that go over the parts.
  Picture &mark(int x, int y, int w, int h, Color c) { return rect(x, y, w, h, c), *this; }
  // This hides Canvas::dot, which takes a Vec2. A painter that wants that one has to name it in
  // full, as "comms" does.
  Picture &dot(int x, int y, Color c) { return set_px(x, y, c), *this; }
  Picture &stroke(Vec2 a, Vec2 b, Color c) { return line(a, b, c), *this; }
  // Clears whatever has been painted there so far, so it has to come after the part that it cuts
  // and before those that should stay whole.
  Picture &hole(int x, int y, int w, int h) { return rect(x, y, w, h, Rgba{}), *this; }
};

// --- Pictures that share a body

void crate(Picture &p) {
  // The seams run from column 3 to 12 and leave the bevel at 2 and 13 unbroken.
  p.part(WOOD, box(2, 2, 12, 12)).mark(3, 6, 10, 1, WOOD[0]).mark(3, 10, 10, 1, WOOD[0]);
  for (int y : {3, 12})
    for (int x : {3, 12}) p.dot(x, y, GOLD[3]);
}
// The hull takes twelve rows from y, and the flame two more below it. With y = 1 the last is row
// 14; above y = 2 the flame would leave the canvas.
void ship(Picture &p, int y) {
  p.part(METAL,
    rows(1, y,
      {"......oo......", "......oo......", ".....oooo.....", ".....oooo.....", ".....oooo.....", "....oooooo....",
        "...oooooooo...", "..oooooooooo..", ".oooooooooooo.", "oooooooooooooo", "oo..oooooo..oo", ".....oooo....."}));
  p.mark(7, y + 3, 2, 2, CYAN[3]).dot(7, y + 3, CYAN[4]).mark(7, y + 5, 2, 1, CYAN[1]);
  // The red tips lie on the outermost columns of the hull, 1 and 14, which are covered in both of
  // these rows.
  p.mark(1, y + 9, 1, 2, RED[2])
    .mark(14, y + 9, 1, 2, RED[2])
    .mark(7, y + 12, 2, 1, ORANGE[3])
    .mark(7, y + 13, 2, 1, ORANGE[2]);
}
// Also the base of "charge", which paints over it. The tint shows along the barrel and at the
// muzzle; without one both are METAL like the rest.
void gun(Picture &p) {
  p.part(METAL, box(1, 5, 12, 4).box(2, 9, 4, 5).box(6, 9, 3, 1)).part(METAL, box(2, 10, 3, 4));
  p.mark(3, 6, 8, 1, p.tint[3]).mark(3, 7, 8, 1, p.tint[1]).part(p.tint, box(13, 5, 2, 4)).dot(13, 6, WHITE);
}
// Three boxes in one form make a stepped octagon with a single bevel. "mod" and "socket" share it,
// so a filled and an empty place have the same outline.
void plate(Picture &p) { p.part(METAL, box(5, 1, 6, 14).box(3, 3, 10, 10).box(1, 5, 14, 6)); }
// The handle covers rows 2 to 5 and is cut open in row 4. The body comes last and covers row 5,
// where it closes the opening from below.
void carry_case(Picture &p, const Ramp &r) {
  p.part(METAL, box(5, 2, 6, 4)).hole(7, 4, 2, 1).part(r, box(2, 5, 12, 9));
}
// Five pixels wide, so "dash" sets three of them side by side at x = 0, 5 and 10 without overlap.
void chevron(Picture &p, int x, const Ramp &r) {
  p.part(r, rows(x, 4, {"oo...", ".oo..", "..oo.", "...oo", "..oo.", ".oo..", "oo..."}));
}

// The painter is a plain function pointer, so a lambda in the table can't capture anything. All
// that it may depend on is the picture that it gets and the constants above.
struct Named {
  const char *name;
  void (*paint)(Picture &p);
};
// draw() takes the first entry whose name fits, so a second one of the same name would stay
// hidden. The order here is also the order on the "icons" sheet.
const Named PICTURES[] = {
  {"translator",
    [](Picture &p) {
      p.part(METAL, bar({6, 5}, {7, 3}, 2).bar({7, 2}, {11, 2}, 2).bar({12, 3}, {13, 7}, 2).bar({13, 8}, {10, 13}, 2));
      p.part(CYAN, ball(7, 8, 2.6)).dot(6, 7, WHITE);
      p.stroke({3, 10}, {5, 12}, CYAN[3]).stroke({1, 11}, {4, 14}, CYAN[2]);
    }},
  {"coin",
    [](Picture &p) {
      p.part(GOLD, ball(8, 8, 5.6))
        .mark(7, 5, 2, 6, GOLD[1])
        .mark(7, 5, 1, 6, GOLD[0])
        .dot(5, 5, WHITE)
        .dot(4, 6, GOLD[4]);
    }},
  {"salvage",
    [](Picture &p) {
      // The cog goes first, so that the box covers its lower left and it seems to stick out from
      // behind.
      p.part(METAL, Form().cog(9, 7, 4, 5.2)).mark(8, 6, 3, 3, INK);
      p.part(SLATE, box(1, 10, 9, 5)).dot(3, 12, ORANGE[2]).dot(7, 13, ORANGE[1]);
    }},
  {"relic",
    [](Picture &p) {
      p.part(SLATE, box(6, 1, 4, 2).box(4, 2, 8, 3).box(3, 4, 10, 11));
      p.mark(6, 5, 1, 8, CYAN[3]).mark(7, 5, 2, 1, CYAN[3]).mark(9, 6, 1, 2, CYAN[4]).mark(7, 8, 2, 1, CYAN[3]);
      p.dot(8, 9, CYAN[3]).dot(9, 10, CYAN[3]).mark(10, 11, 1, 2, CYAN[2]);
    }},
  {"keycard",
    [](Picture &p) {
      // Without a tint p.tint would be METAL, so the card brings its own ramp for that case.
      const Ramp &r = p.tinted ? p.tint : CARD;
      p.part(r, box(2, 4, 12, 9)).mark(2, 6, 12, 2, r[0]).part(GOLD, box(4, 9, 3, 3)).mark(9, 10, 3, 1, r[0]);
    }},
  {"health",
    [](Picture &p) {
      // The inner square gets a ramp made for it: 2 and 3 are both RED[3], which gives a flat face
      // one step brighter than the body round it.
      p.part(RED, box(3, 2, 10, 12).box(2, 3, 12, 10)).part({RED[1], RED[1], RED[3], RED[3], RED[4]}, box(5, 5, 6, 6));
    }},
  {"energy_tank",
    [](Picture &p) {
      p.part(METAL, box(5, 1, 6, 3)).part(ORANGE, box(3, 3, 10, 12));
      // Four panes, at x 5 and 9 and y 5 and 10. The sum is 10 just for the upper left one, which
      // gets the bright glint; the others give 14, 15 and 19.
      for (int y : {5, 10})
        for (int x : {5, 9}) p.mark(x, y, 3, 4, x + y == 10 ? FIRE[4] : ORANGE[3]);
      // Runs through the gaps that the panes leave, column 8 and row 9.
      p.mark(8, 4, 1, 10, ORANGE[0]).mark(4, 9, 8, 1, ORANGE[0]);
    }},
  {"reagent",
    [](Picture &p) {
      // Lip, neck and flask are separate parts, so that each has its own bevel and the joints
      // show. The tinted filling keeps to columns 4 to 11 and rows 9 to 13, which leaves a rim of
      // glass round it.
      p.part(PAPER, box(5, 1, 6, 2)).part(PAPER, box(6, 3, 4, 3)).part(PAPER, box(3, 6, 10, 8).box(4, 5, 8, 10));
      p.mark(6, 4, 4, 1, RED[1])
        .part(p.tint, box(4, 9, 8, 5).box(5, 9, 6, 5))
        .mark(5, 7, 1, 2, WHITE)
        .dot(9, 11, p.tint[4]);
    }},
  {"tonic",
    [](Picture &p) {
      p.part(GOLD, box(6, 1, 4, 2)).part(METAL, box(7, 3, 2, 3)).part(p.tint, box(4, 6, 8, 8).box(3, 8, 10, 4));
      p.mark(5, 7, 2, 2, p.tint[4]).dot(6, 11, p.tint[3]);
    }},
  {"flare",
    [](Picture &p) {
      p.part(METAL, bar({3, 13}, {7, 9}, 3)).stroke({4, 10}, {6, 12}, METAL[0]).part(p.tint, bar({8, 8}, {10, 6}, 3));
      p.mark(12, 2, 1, 5, p.tint[4])
        .mark(10, 4, 5, 1, p.tint[4])
        .mark(11, 3, 3, 3, WHITE)
        .dot(14, 2, p.tint[3])
        .dot(9, 2, p.tint[3]);
    }},
  {"medkit",
    [](Picture &p) {
      carry_case(p, PAPER);
      p.mark(7, 7, 2, 6, RED[2]).mark(5, 9, 6, 2, RED[2]).mark(7, 7, 1, 2, RED[3]).mark(5, 9, 2, 1, RED[3]);
    }},
  {"repair_kit",
    [](Picture &p) {
      carry_case(p, RED);
      p.mark(2, 8, 12, 1, RED[0]).part(METAL, box(7, 7, 2, 3));
    }},
  {"fuel",
    [](Picture &p) {
      p.part(METAL, box(5, 1, 6, 3)).part(CYAN, box(4, 3, 8, 12)).mark(4, 8, 8, 2, CYAN[0]).mark(6, 5, 1, 2, WHITE);
    }},
  {"reserve_tank",
    [](Picture &p) {
      // The tanks cover columns 2 to 6 and 9 to 13. The clasp painted after them covers 6 to 9 and
      // so overlaps each by one column.
      for (int x : {2, 9}) p.part(METAL, box(x + 1, 2, 3, 2)).part(CYAN, box(x, 4, 5, 10)).mark(x + 1, 6, 1, 3, WHITE);
      p.part(METAL, box(6, 8, 4, 3));
    }},
  {"lodestar",
    [](Picture &p) {
      p.part(RED, bar({4, 7}, {6, 9}, 2).bar({7, 10}, {9, 12}, 2)).part(METAL, bar({5, 10}, {10, 5}, 3));
      p.part(RED, bar({11, 4}, {13, 2}, 2)).part(ORANGE, bar({2, 13}, {4, 11}, 2)).dot(4, 11, FIRE[4]);
    }},
  {"lodestar_rack",
    [](Picture &p) {
      for (int x : {2, 7, 12}) p.part(METAL, box(x, 4, 2, 8)).mark(x, 2, 2, 2, RED[2]).dot(x, 2, RED[3]);
      p.part(SLATE, box(1, 10, 14, 4)).dot(5, 12, GOLD[3]).dot(10, 12, GOLD[3]);
    }},
  {"lodestar_magazine",
    [](Picture &p) {
      // The tips reach down to row 5, where the box begins and hides their lower edge.
      for (int x : {3, 7, 11}) p.part(RED, box(x, 2, 2, 4));
      p.part(OLIVE, box(2, 5, 12, 9)).mark(2, 9, 12, 1, GOLD[2]).mark(2, 10, 12, 1, GOLD[1]);
    }},
  {"gimbal_mount",
    [](Picture &p) {
      p.part(METAL, bar({7, 7}, {13, 2}, 2)).dot(13, 2, CYAN[3]).dot(13, 1, CYAN[4]);
      p.part(METAL, Form().ball(6, 9, 3.6).box(2, 9, 9, 3)).part(METAL, box(1, 12, 12, 3)).mark(5, 8, 2, 2, CYAN[3]);
      p.dot(3, 13, CYAN[2]).dot(10, 13, CYAN[2]);
    }},
  {"suit",
    [](Picture &p) {
      p.part(p.tint, box(2, 11, 12, 4).box(3, 10, 10, 1)).part(p.tint, ball(8, 5, 4.2)).mark(3, 12, 10, 1, p.tint[1]);
      p.part(CYAN, box(6, 4, 6, 3)).dot(7, 5, WHITE);
    }},
  {"ship", [](Picture &p) { ship(p, 1); }},
  {"shipyard",
    [](Picture &p) {
      p.part(METAL,
        rows(1, 1,
          {"....oo....", "....oo....", "...oooo...", "...oooo...", "..oooooo..", ".oooooooo.", "oooooooooo",
            "o..oooo..o", "...oooo..."}));
      p.mark(5, 3, 2, 2, CYAN[3]).dot(1, 8, RED[2]).dot(10, 8, RED[2]).mark(5, 10, 2, 2, ORANGE[3]);
      p.part(GOLD, Form().cog(11, 11, 2.6, 3.6)).mark(11, 11, 1, 1, INK);
    }},
  {"weapon",
    [](Picture &p) {
      p.part(METAL, box(5, 5, 8, 3)).part(METAL, box(1, 4, 6, 9)).mark(2, 8, 4, 1, METAL[0]).mark(3, 10, 2, 2, GOLD[3]);
      p.part(FIRE, box(12, 4, 3, 5)).dot(13, 6, WHITE);
    }},
  {"shield",
    [](Picture &p) {
      p.part(CYAN,
        rows(2, 1,
          {"oooooooooooo", "oooooooooooo", "oooooooooooo", "oooooooooooo", "oooooooooooo", "oooooooooooo",
            "oooooooooooo", ".oooooooooo.", ".oooooooooo.", "..oooooooo..", "...oooooo...", "....oooo....",
            ".....oo....."}));
      p.mark(7, 3, 2, 9, CYAN[4]).mark(4, 5, 8, 2, CYAN[4]);
    }},
  {"engine",
    [](Picture &p) {
      p.part(METAL, box(6, 1, 4, 3))
        .part(METAL, box(5, 3, 6, 3))
        .part(METAL, box(3, 5, 10, 4))
        .mark(4, 7, 8, 1, METAL[0]);
      p.part(FIRE, rows(4, 9, {"oooooooo", "oooooooo", ".oooooo.", ".oooooo.", "..oooo..", "...oo..."}))
        .mark(7, 9, 2, 3, WHITE);
    }},
  {"crate", crate},
  {"trade", crate},
  {"repair",
    [](Picture &p) {
      // Handle and jaw are one form, so no bevel runs across the place where they meet.
      p.part(METAL,
        bar({3, 13}, {8, 8}, 3)
          .rows(
            7, 1, {"..ooo...", ".ooo....", "ooo....o", "ooo...oo", "oooo.ooo", "ooooooo.", ".ooooo..", "..ooo..."}));
      p.dot(3, 13, METAL[0]);
    }},
  {"jobs",
    [](Picture &p) {
      p.part(WOOD, box(2, 2, 12, 13)).part(PAPER, box(4, 4, 8, 10)).part(METAL, box(6, 1, 4, 3));
      // Lines of writing in rows 6, 8, 10 and 12, in turn six and four pixels long.
      for (int i = 0; i < 4; i++) p.mark(5, 6 + 2 * i, i % 2 ? 4 : 6, 1, SLATE[2]);
    }},
  {"land",
    [](Picture &p) {
      p.part(CYAN, box(6, 1, 4, 6).rows(3, 6, {"oooooooooo", ".oooooooo.", "..oooooo..", "...oooo...", "....oo...."}));
      p.part(METAL, box(1, 12, 14, 3)).mark(2, 13, 1, 1, GOLD[4]).mark(13, 13, 1, 1, GOLD[4]);
    }},
  {"comms",
    [](Picture &p) {
      p.part(METAL, bar({7, 5}, {4, 14}, 2).bar({8, 5}, {11, 14}, 2))
        .mark(5, 11, 6, 1, METAL[3])
        .part(RED, box(7, 3, 2, 2));
      // Waves to the right and to the left of the mast's tip: six dots from -40 to 40 degrees at
      // each of two distances, the outer ones darker.
      for (int side : {0, 180})
        for (int a = -40; a <= 40; a += 16)
          for (double r : {3.6, 6.}) p.Canvas::dot(Vec2{7.5, 3.5} + polar(deg(side + a), r), CYAN[r > 4 ? 2 : 3]);
    }},
  {"resume",
    [](Picture &p) {
      p.part(GREEN,
        rows(4, 2,
          {"oo.......", "oooo.....", "oooooo...", "oooooooo.", "ooooooooo", "ooooooooo", "ooooooooo", "oooooooo.",
            "oooooo...", "oooo.....", "oo......."}));
    }},
  {"bag",
    [](Picture &p) {
      p.part(METAL, box(5, 1, 6, 4))
        .hole(7, 3, 2, 2)
        .part(OLIVE, box(2, 5, 12, 10))
        .part(hue_ramp("#4e5a30"), box(2, 4, 12, 6));
      p.mark(4, 10, 1, 4, OLIVE[0]).mark(11, 10, 1, 4, OLIVE[0]).part(GOLD, box(7, 8, 2, 4));
    }},
  {"book",
    [](Picture &p) {
      // The pages go first and reach two columns further right than the cover, so that a strip of
      // them stays visible beside it.
      p.part(PAPER, box(4, 2, 10, 12))
        .mark(12, 4, 1, 9, PAPER[1])
        .part(WOOD, box(2, 1, 10, 13))
        .mark(4, 2, 1, 11, WOOD[0]);
      p.mark(6, 4, 4, 1, GOLD[3]).mark(6, 6, 3, 1, GOLD[2]).mark(8, 12, 2, 4, RED[2]).dot(8, 12, RED[3]);
    }},
  {"screen",
    [](Picture &p) {
      p.part(METAL, box(1, 2, 14, 10))
        .mark(3, 4, 10, 6, "#0e1a2a")
        .part(METAL, box(6, 12, 4, 2))
        .part(METAL, box(4, 13, 8, 2));
      p.mark(4, 5, 6, 1, CYAN[3]).mark(4, 7, 8, 1, CYAN[2]).mark(4, 9, 4, 1, CYAN[3]);
    }},
  {"core",
    [](Picture &p) {
      p.part(CYAN,
        rows(4, 1,
          {"...oo...", "..oooo..", ".oooooo.", "oooooooo", "oooooooo", "oooooooo", "oooooooo", "oooooooo", "oooooooo",
            "oooooooo", "oooooooo", ".oooooo.", "..oooo..", "...oo..."}));
      p.mark(7, 3, 2, 10, CYAN[4]).part(METAL, box(3, 7, 10, 2));
    }},
  {"cog", [](Picture &p) { p.part(METAL, Form().cog(8, 8, 4.6, 6)).mark(7, 7, 3, 3, INK).dot(8, 8, METAL[0]); }},
  {"disk",
    [](Picture &p) {
      p.part(PURPLE, box(2, 2, 12, 12)).part(METAL, box(5, 2, 7, 4)).mark(9, 3, 2, 2, INK).part(PAPER, box(4, 8, 8, 6));
      p.mark(5, 10, 6, 1, PAPER[1]);
    }},
  {"title",
    [](Picture &p) {
      p.part(SLATE, box(2, 4, 12, 11).box(3, 2, 10, 2).box(5, 1, 6, 1)).mark(5, 6, 6, 9, HOLE).mark(6, 5, 4, 1, HOLE);
      p.dot(8, 9, GOLD[4]).dot(7, 9, GOLD[2]).dot(9, 9, GOLD[2]).dot(8, 8, GOLD[2]).dot(8, 10, GOLD[2]);
    }},
  {"quit",
    [](Picture &p) {
      // The hole opens the ring at the top, in columns 5 to 10. The bar has to come after it, or
      // it would be cut away too.
      p.part(RED, Form().ring({7.5, 8}, 3.9, 6.1)).hole(5, 1, 6, 5).part(RED, box(7, 1, 2, 7));
    }},
  {"back",
    [](Picture &p) {
      p.part(GOLD,
        box(7, 6, 7, 4)
          .rows(2, 3,
            {"....oo", "...ooo", "..oooo", ".ooooo", "oooooo", "oooooo", ".ooooo", "..oooo", "...ooo", "....oo"}));
    }},
  {"lock",
    [](Picture &p) {
      // The opening goes down to row 7, where the body begins. Painted afterwards, the body closes
      // it from below and leaves a shackle.
      p.part(METAL, box(5, 2, 6, 6).box(4, 3, 8, 5))
        .hole(6, 4, 4, 4)
        .part(GOLD, box(3, 7, 10, 8))
        .mark(7, 9, 2, 2, INK)
        .mark(7, 11, 1, 2, INK);
    }},
  {"bounty",
    [](Picture &p) {
      // The four arms reach from the border inwards across the ring and stop at 4 and 11, so that
      // the dot in the middle stands free.
      p.part(RED, Form().ring({7.5, 7.5}, 4.3, 6));
      p.mark(7, 0, 2, 5, RED[3]).mark(7, 11, 2, 5, RED[2]).mark(0, 7, 5, 2, RED[3]).mark(11, 7, 5, 2, RED[2]);
      p.mark(7, 7, 2, 2, RED[4]);
    }},
  {"delivery",
    [](Picture &p) {
      p.part(CARD, box(2, 3, 12, 11)).mark(7, 3, 3, 11, CARD[4]).mark(2, 7, 12, 1, CARD[0]).part(RED, box(3, 9, 3, 3));
    }},
  {"mining",
    [](Picture &p) {
      p.part(SLATE,
        rows(1, 3,
          {"...ooooo..", ".oooooooo.", ".ooooooooo", "oooooooooo", "oooooooooo", "oooooooooo", "oooooooooo",
            "oooooooooo", "oooooooooo", "oooooooooo", ".ooooooooo"}));
      p.part(SLATE, rows(9, 9, {".oooo.", "oooooo", "oooooo", "oooooo", "oooooo"}));
      p.part(CYAN, rows(4, 5, {".oo", "ooo", "oo."}))
        .part(CYAN, box(7, 9, 2, 2))
        .dot(12, 11, CYAN[3])
        .dot(3, 10, ORANGE[3]);
    }},
  {"gun", gun},
  {"charge",
    [](Picture &p) {
      gun(p);
      p.part(p.tint, ball(12, 3, 2.4)).dot(12, 3, WHITE).dot(11, 2, WHITE);
    }},
  {"mod",
    [](Picture &p) {
      // The tinted plate is smaller than the one below it, which stays visible as a metal rim.
      plate(p);
      p.part(p.tint, box(5, 3, 6, 10).box(4, 4, 8, 8).box(3, 5, 10, 6));
      p.stroke({8, 4}, {8, 11}, p.tint[0]).stroke({8, 5}, {10, 7}, p.tint[0]).stroke({8, 8}, {6, 10}, p.tint[0]);
      p.dot(5, 5, p.tint[4]).dot(6, 4, p.tint[4]);
    }},
  {"socket",
    [](Picture &p) {
      plate(p);
      p.part(SLATE, box(5, 4, 6, 8).box(4, 5, 8, 6)).mark(5, 5, 6, 6, HOLE).dot(6, 6, "#2a2d3c");
    }},
  {"sword",
    [](Picture &p) {
      // The guard goes last and lies across the place where grip and blade meet.
      p.part(WOOD, bar({2, 13}, {4, 11}, 2)).part(p.tint, bar({6, 9}, {13, 2}, 3)).part(GOLD, bar({3, 8}, {7, 12}, 2));
      p.dot(14, 1, WHITE).dot(13, 1, WHITE).dot(14, 2, WHITE);
    }},
  {"seed",
    [](Picture &p) {
      p.part(GREEN, rows(9, 1, {"..oooo", ".ooooo", "ooooo.", "ooo..."}))
        .part(p.tint, Form().ball(7, 9, 4.4).ball(9, 7, 3));
      p.stroke({5, 12}, {9, 6}, p.tint[0]).dot(5, 7, WHITE);
    }},
  {"boots",
    [](Picture &p) {
      p.part(p.tint, box(4, 1, 6, 9).box(4, 7, 9, 6).box(12, 8, 2, 5))
        .part(METAL, box(3, 12, 12, 3))
        .mark(4, 3, 5, 1, p.tint[1]);
      p.dot(11, 4, CYAN[3]).dot(12, 3, CYAN[3]).dot(13, 4, CYAN[3]);
    }},
  {"dash",
    [](Picture &p) {
      for (int x : {0, 5, 10}) chevron(p, x, p.tint);
    }},
  {"pad",
    [](Picture &p) {
      p.part(SLATE,
        rows(1, 4,
          {".oooooooooooo.", "oooooooooooooo", "oooooooooooooo", "oooooooooooooo", "oooooooooooooo", "oooooooooooooo",
            "ooooo....ooooo", ".ooo......ooo."}));
      p.mark(4, 6, 1, 3, SLATE[4]).mark(3, 7, 3, 1, SLATE[4]);
      p.dot(11, 6, GOLD[3]).dot(10, 7, CYAN[3]).dot(12, 7, RED[3]).dot(11, 8, GREEN[3]);
    }},
  {"keelstone",
    [](Picture &p) {
      p.part(CYAN, box(3, 7, 3, 6).box(4, 6, 1, 1)).part(CYAN, box(10, 6, 3, 7).box(11, 5, 1, 1));
      p.part(CYAN, box(6, 3, 4, 10).box(7, 1, 2, 2))
        .mark(7, 3, 1, 6, WHITE)
        .part(SLATE, box(2, 11, 12, 4).box(1, 13, 14, 2));
    }},
  {"plating",
    [](Picture &p) {
      p.part(METAL, box(2, 2, 12, 12)).mark(3, 5, 10, 1, CYAN[3]).mark(3, 10, 10, 1, CYAN[1]);
      for (int y : {3, 12})
        for (int x : {3, 12}) p.dot(x, y, METAL[0]);
    }},
  {"jump_core",
    [](Picture &p) {
      // The ring round it is METAL, and so would be an untinted core; CYAN keeps them apart.
      const Ramp &r = p.tinted ? p.tint : CYAN;
      p.part(METAL, Form().ring({7.5, 7.5}, 4.2, 6.4))
        .mark(5, 5, 6, 6, Rgba{})
        .part(r, box(6, 6, 4, 4))
        .dot(7, 7, WHITE);
      for (Vec2 at : {Vec2{7, 1}, {7, 13}, {1, 7}, {13, 7}}) p.mark(int(at.x), int(at.y), 2, 2, r[3]);
    }},
  {"magnet",
    [](Picture &p) {
      // The hole is cut last and takes out columns 6 to 9 from row 5 down, which turns the block
      // and the space between its feet into a horseshoe.
      p.part(RED, box(2, 2, 12, 9).box(3, 1, 10, 1))
        .part(METAL, box(2, 11, 4, 4))
        .part(METAL, box(10, 11, 4, 4))
        .hole(6, 5, 4, 10);
      p.mark(3, 11, 2, 3, METAL[4]).mark(11, 11, 2, 3, METAL[4]);
    }},
  {"charge_rig",
    [](Picture &p) {
      p.part(METAL, box(12, 1, 1, 5))
        .part(RED, box(5, 3, 4, 3))
        .part(ORANGE, box(2, 5, 12, 9))
        .part(METAL, box(6, 5, 3, 9));
      p.mark(3, 11, 2, 1, ORANGE[0]).mark(10, 11, 3, 1, ORANGE[0]);
    }},
  {"fish",
    [](Picture &p) {
      p.part(p.tint,
        rows(1, 4,
          {"....ooo.......", "..oooooo...oo.", ".ooooooooo.ooo", "ooooooooooooo.", "oooooooooooo..", ".oooooooooooo.",
            "..ooooooo..ooo", "....ooo....oo."}));
      p.mark(4, 9, 6, 1, p.tint[4]).mark(3, 8, 5, 1, p.tint[3]).dot(3, 6, INK).dot(6, 7, p.tint[1]);
    }},
  {"bowl",
    [](Picture &p) {
      // The sticks go first, so that the food hides their lower ends.
      p.stroke({9, 6}, {14, 1}, WOOD[3])
        .stroke({10, 7}, {15, 3}, WOOD[2])
        .part(ORANGE, box(3, 6, 10, 3).box(4, 5, 8, 1));
      p.part(p.tint, box(1, 8, 14, 3).box(2, 11, 12, 1).box(3, 12, 10, 1).box(5, 13, 6, 2));
      for (int x : {4, 7}) p.dot(x, 1, {1, 1, 1, .55}).dot(x + 1, 2, {1, 1, 1, .75}).dot(x, 3, {1, 1, 1, .75});
    }},
  {"rod",
    [](Picture &p) {
      p.part(WOOD, bar({1, 14}, {12, 2}, 2)).part(METAL, ball(5, 12, 1.6)).mark(13, 2, 1, 8, PAPER[3]);
      p.mark(12, 10, 3, 2, RED[2]).mark(12, 12, 3, 2, WHITE).dot(12, 10, RED[3]);
    }},
  {"gem",
    [](Picture &p) {
      Form f;
      for (int y = 0; y < 12; y++) {
        // Half the width less the middle column: 0 to 5 on the way down, then 5 to 0. The rows are
        // 1, 3, 5, 7, 9, 11, 11, 9 and so on pixels wide round column 8, and the widest go from 3
        // to 13.
        int half = y < 6 ? y : 11 - y;
        f.box(8 - half, 2 + y, 2 * half + 1, 1);
      }
      p.part(p.tint, f)
        .mark(5, 6, 2, 1, WHITE)
        .dot(6, 5, WHITE)
        .stroke({8, 8}, {8, 12}, p.tint[1])
        .stroke({4, 8}, {7, 8}, p.tint[3]);
    }},
};

// The second column names an entry of PICTURES, or with "w:" a weapon grid. A name that fits
// neither isn't reported; it shows as the plain square. An id that is missing here becomes a crate
// in item_icon().
const GearIcon GEAR_ICONS[] = {
  {"calder_papers", "delivery", ""},
  {"hazard_suit", "suit", "#e8c040"},
  {"heat_shield", "suit", "#ff8a3a"},
  {"cryo_lining", "suit", "#8fd8ff"},
  {"toxin_filter", "suit", "#7fd860"},
  {"rad_plating", "suit", "#c8e040"},
  {"void_ward", "suit", "#b08aff"},
  {"shard_screen", "suit", "#d8f4ff"},
  {"storm_anchor", "suit", "#8aa0c8"},
  {"sun_veil", "suit", "#ffc070"},
  {"lightning_rod", "suit", "#8affc8"},
  {"pulse_ward", "suit", "#c8a8ff"},
  {"undertow_fins", "boots", "#7ac8d8"},
  {"mainspring", "boots", "#e8b860"},
  {"double_jump", "boots", "#7fc8ff"},
  {"glide", "w:glide", "#e8e0a8"},
  {"stomp", "w:tumbler", "#ffc870"},
  {"kickoff", "boots", "#7affd8"},
  {"old_boot", "boots", "#6a5040"},
  {"dash", "dash", "#b898ff"},
  {"wall_grip", "w:wall_grip", "#e8b860"},
  {"grapple", "magnet", "#ffd27a"},
  {"salvage_magnet", "magnet", ""},
  {"lamp", "w:watchlight", "#ffd890"},
  {"fuel_cell", "fuel", ""},
  {"recall_flare", "flare", "#bfefff"},
  {"rustfang_codes", "keycard", "#d06a4a"},
  {"ironbark_draught", "tonic", "#c08a4a"},
  {"redcap_tonic", "tonic", "#ff5040"},
  {"quicksilver", "tonic", "#d8e8ff"},
  {"hunters_musk", "tonic", "#9ad860"},
  {"storm_vial", "tonic", "#7fc8ff"},
  {"lantern_oil", "tonic", "#ffd060"},
  {"ember_oil", "tonic", "#ff7a30"},
  {"rime_oil", "tonic", "#9ad8ff"},
  {"storm_oil", "tonic", "#b8a0ff"},
  {"blast_powder", "tonic", "#e0b070"},
  {"razer_elixir", "tonic", "#7fffd4"},
  {"champions_lure", "tonic", "#ffd070"},
  {"hawk_tincture", "tonic", "#ffe070"},
  {"gutbait", "tonic", "#c86a4a"},
  {"foundry_fire", "tonic", "#ff6030"},
  {"customs_seal", "w:seal", "#d0d0ff"},
  {"watchmans_brew", "tonic", "#80c0ff"},
  {"orchard_cordial", "tonic", "#ffa0c0"},
  {"sandrunner_tea", "tonic", "#e8c070"},
  {"deep_stout", "tonic", "#8a6040"},
  {"neon_fizz", "tonic", "#ff70ff"},
  {"deepwater_draught", "tonic", "#3aa0c8"},
  {"saltfin_chowder", "bowl", "#e8e0c0"},
  {"carp_broth", "bowl", "#e8a060"},
  {"minnow_fry", "bowl", "#e8c050"},
  {"beast_sinew", "reagent", "#d8a070"},
  {"ember_gland", "reagent", "#ff7a3a"},
  {"rime_salt", "reagent", "#bfe8ff"},
  {"spore_dust", "reagent", "#c8e060"},
  {"void_ichor", "reagent", "#b08aff"},
  {"glow_marrow", "reagent", "#e0ff70"},
  {"brine_pearl", "reagent", "#d0d8e0"},
  {"keelstone_plating", "plating", ""},
  {"forgefather_plate", "plating", ""},
  {"skipdrive", "jump_core", ""},
  {"longhaul_drive", "jump_core", "#ffb050"},
  {"angler_rod", "rod", ""},
  {"saltfin", "fish", "#9ab8c8"},
  {"lantern_eel", "fish", "#7ae0c8"},
  {"old_salt", "fish", "#e8e0c0"},
  {"spring_carp", "fish", "#e8a060"},
  {"steam_loach", "fish", "#c8b8a0"},
  {"grandmother_koi", "fish", "#ff8a6a"},
  {"sap_minnow", "fish", "#e8c050"},
  {"amber_gar", "fish", "#c87a30"},
  {"amber_sleeper", "fish", "#ffe0a0"},
  {"trophy_gutter_king", "gem", "#e07a3a"},
  {"trophy_hollowfin", "gem", "#9ad8ff"},
  {"trophy_calder_lance", "gem", "#e8e8ff"},
  {"trophy_ringwright", "gem", "#ffc860"},
  {"trophy_twin_lamps", "gem", "#fff0b0"},
  {"reserve_tank", "reserve_tank", ""},
  {"lodestar_rack", "lodestar_rack", ""},
  {"lodestar_magazine", "lodestar_magazine", ""},
  {"gimbal_mount", "gimbal_mount", ""},
  {"repair_kit", "repair_kit", ""},
  {"medkit", "medkit", ""},
  {"lodestar", "lodestar", ""},
  {"energy_tank", "energy_tank", ""},
  {"translator", "translator", ""},
  {"keelstone", "keelstone", ""},
};

// The order matters: a grid returns at once, and a "w:" name without one goes on to the table,
// where no name begins that way, and so ends at the square.
void draw(Picture &p, const std::string &name) {
  if (const WeaponGrid *g = begins(name, "w:") ? weapon_grid(name.substr(2)) : nullptr) {
    // A weapon without a tint gets a colour of its own here and not METAL, because the grids have
    // separate letters for metal and both would look alike.
    const Ramp &t = p.tinted ? p.tint : hue_ramp(PLAIN_GUN);
    // The digits take the tint from dark to light and 'a' to 'e' the metal likewise. A tint
    // changes just the digits; gold, wood and the single colours stay as they are.
    p.stamp(g->rows,
      {{'1', t[0]}, {'2', t[1]}, {'3', t[2]}, {'4', t[3]}, {'5', t[4]}, {'a', METAL[0]}, {'b', METAL[1]},
        {'c', METAL[2]}, {'d', METAL[3]}, {'e', METAL[4]}, {'h', GOLD[1]}, {'g', GOLD[2]}, {'G', GOLD[4]},
        {'v', WOOD[1]}, {'w', WOOD[3]}, {'W', WOOD[4]}, {'#', WHITE}, {'r', "#ff6a6a"}, {'y', "#ffe070"}});
    return;
  }
  for (const Named &n : PICTURES)
    if (n.name == name) return n.paint(p);
  // The fallback for an unknown name: a bare wooden square, without the seams and nails of a
  // crate.
  p.part(WOOD, box(3, 3, 10, 10));
}
} // namespace

// The key has to hold everything that changes the picture. If a painter came to depend on anything
// besides name and tint, icons that differ would share one entry.
Texture icon(const std::string &name, Color tint) {
  return PIX::cached("ui|icon|" + name + "|" + hex(tint), [&] {
    Picture p(tint);
    draw(p, name);
    // The outline is added before enlarging, so that it has the same coarse pixels as the picture,
    // which grows from 16 to 32.
    return p.outline(INK).image.enlarge(2);
  });
}

// Compares the text, not the pointers. What it returns points into the table and stays valid as
// long as the program runs.
const GearIcon *gear_icon(std::string_view id) {
  for (const GearIcon &g : GEAR_ICONS)
    if (g.id == id) return &g;
  return nullptr;
}
// This asks GEAR_ICONS alone: an id that happens to be the name of a picture, such as "coin",
// still gives a crate unless it has a row there. UNTINTED goes along as the fallback for rows
// without a tint.
Texture item_icon(const std::string &id) {
  const GearIcon *g = gear_icon(id);
  return g ? icon(g->icon, color(g->tint, UNTINTED)) : icon("crate");
}
// A weapon's own grid comes first, then the special picture for "charge", and the common gun
// stands in for the rest. So an unknown weapon shows a gun, not the square or the crate.
Texture weapon_icon(const std::string &id, Color tint) {
  return icon(weapon_grid(id) ? "w:" + id : id == "charge" ? id : "gun", tint);
}

// Twelve icons to a row, in steps of 35 and 34 pixels for pictures of 32. Number 13, counted from
// 0, lands in column 1 of row 1, at 37,36. Seven rows fit into the height of 240, as the last ends
// at 238, so a sheet has room for 84.
static Image side_by_side(const std::vector<Texture> &all) {
  return contact::drawing({426, 240}, 3, [&](Draw &d) {
    for (size_t i = 0; i < all.size(); i++) d.pic(all[i], Vec2{2 + 35 * (i % 12), 2 + 34 * (i / 12)});
  });
}
static Image icons() {
  std::vector<Texture> all;
  for (const Named &n : PICTURES) all.push_back(icon(n.name));
  return side_by_side(all);
}
static Image weapons() {
  std::vector<Texture> all;
  // Within this loop gun is the weapon's record and hides the painter of the same name.
  for (auto &[id, gun] : GameState::data("ground_weapons").items())
    all.push_back(weapon_icon(id, gun("color", Color())));
  return side_by_side(all);
}
static Image gear() { // each kind of picture in its colours
  std::vector<Texture> all;
  // Rows with an empty tint are left out, since they would look just like the untinted pictures on
  // the "icons" sheet.
  for (const GearIcon &g : GEAR_ICONS)
    if (*g.tint) all.push_back(item_icon(g.id));
  return side_by_side(all);
}
// A further sheet needs a function without arguments that returns an Image, and a row here with
// its name.
static const Rows<Contact> sheets{{"icons", icons}, {"icons_gear", gear}, {"icons_weapons", weapons}};
} // namespace UI_ART
