// What people left by the way home, and only the way home explains.
#include "game/services/record.hpp"
#include "game/side/props/prop.hpp"

namespace {
// Forty of them, dry, stacked by size: who lives in the river takes only the wearer.
PropArt hats(const PropLook &) {
  constexpr Mat FELT[] = {HEART, OLIVE, REDPAINT, CLOTH_BLUE, CLOTH, IRON};
  Sculpt s(86, 62);
  for (int pile = 0; pile < 4; pile++) {
    double half = 5.5 + 1.6 * pile;
    // The square of pile makes room for the growing brims: the piles stand at 9, 29, 51 and 75.
    // Each is drawn from the bottom up, so a brim covers the top of the crown below it.
    for (int i = 0, x = 9 + 19 * pile + pile * pile, y = 57; i < 10; i++, y -= 5) {
      // 5 and 6 have no common factor, so six hats in a row all differ: the first pile begins 0,
      // 5, 4, 3, 2, 1. The 3 sets neighbouring piles apart at the same height.
      Mat felt = FELT[(5 * i + 3 * pile) % 6];
      s.blob({x, y + 2}, {half, 2}, .42, felt);
      s.rect(x - int(.55 * half), y - 2, int(1.1 * half) + 1, 4, .55, felt)
        .rect(x - int(.55 * half), y, int(1.1 * half) + 1, 1, .2, BRASS);
    }
  }
  return {s.render(11)};
}

PropArt pegs(const PropLook &) { // where the hats hung: a number for each man
  Sculpt s(128, 62);             // on the wall, above the benches
  s.rect(0, 4, 128, 6, .46, WOOD);
  // The shank starts within the board and ends four rows below it, where a wider foot finishes the
  // peg.
  for (int x = 7; x < 128; x += 13)
    s.rect(x - 1, 6, 3, 8, .6, BRASS).rect(x - 2, 13, 5, 2, .75, BRASS).rect(x + 4, 5, 4, 3, .85, PLASTER);
  return {s.render(13, false)};
}

PropArt eggcup(const PropLook &) { // as big as a bath
  Sculpt s(70, 84);
  // The egg goes first, so that the cup hides its lower half.
  s.blob({35, 27}, {20, 25}, .78, PLASTER);
  // Half the width by height, t = 0 at the rim: the bowl narrows from 26 to 18.5, the stem stays
  // at 7, and the foot spreads from 7 to 20.
  s.lathe(35, 28, 83, .5, GLAZE, [](double t) { return t < .5 ? 26 - 30 * t * t : t < .75 ? 7. : 7 + 52 * (t - .75); });
  for (int x = 10; x < 60; x++) s.px(x, 34 + (x / 4) % 2, .85, PLASTER);
  Canvas c = s.render(23);
  Vec2 from{24, 12};
  // Drawn on the rendered picture, each piece from the end of the last. The crack zigzags between
  // rows 9 and 15 from column 24 to 51, which keeps it on the shell.
  for (int i = 0; i < 9; i++) { // it didn't stay shut
    Vec2 to{from.x + 3, i % 2 ? 9. : 15.};
    c.line(from, to, OUTLINE), from = to;
  }
  return {c};
}

// Free, and patient. Its hooves are wet, and there is weed in its mane.
PropArt horse(const PropLook &) {
  Sculpt s(96, 76);
  // The post and its rope come first, because the animal stands in front of them.
  s.post(88, 30, 75, 2.4, .45, WOOD)
    .rect(80, 33, 16, 3, .5, WOOD)
    .line({64, 20}, {86, 36}, .4, ROPE)
    .line({64, 21}, {86, 37}, .3, ROPE);
  // The far legs, darker, are laid down before the near ones, and the body then covers where all
  // four begin.
  for (auto [x, shade] : {std::pair{20, .3}, {46, .3}, {14, .45}, {52, .45}}) {
    s.blob({x, 48}, {5, 9}, shade, SHALE).post(x, 50, 72, 2.4, shade, SHALE).rect(x - 3, 71, 7, 4, .25, IRON);
  }
  s.blob({32, 39}, {25, 12}, .5, SHALE).blob({13, 38}, {10, 11}, .52, SHALE).blob({50, 37}, {10, 12}, .5, SHALE);
  // Overlapping blobs make the neck: from 50, 34 they climb to about 60, 12, where the head joins,
  // and thin from 7.5 to about 4.5.
  for (int i = 0; i < 24; i++) s.blob({50 + .45 * i, 34 - .95 * i}, {7.5 - .13 * i, 6}, .52, SHALE);
  s.blob({65, 13}, {7, 5}, .55, SHALE).blob({72, 17}, {6, 3.6}, .5, SHALE);
  s.rect(60, 4, 2, 6, .5, SHALE).rect(64, 3, 2, 6, .45, SHALE);
  // Each strand starts further down the neck than the one before, from 61, 6 to about 45, 31.
  for (int i = 0; i < 13; i++) // weed
    s.line({61 - 1.3 * i, 6 + 2.1 * i}, {55 - 1.3 * i + i % 3, 17 + 2.3 * i}, .4 + .05 * (i % 4), AGAVE);
  for (int i = 0; i < 5; i++) s.line({6. + i % 2, 32. + i}, {2. + i, 62. - 3 * (i % 3)}, .4 + .06 * i, AGAVE);
  s.blob({33, 28}, {12, 4}, .5, BLANKET)
    .rect(24, 29, 18, 9, .42, REDPAINT)
    .blob({33, 26}, {9, 3}, .5, HEART)
    .rect(40, 22, 3, 6, .5, HEART);
  s.rect(31, 38, 2, 10, .3, HEART).rect(29, 48, 6, 2, .6, METAL);
  Canvas c = s.render(31);
  // The eye is set after rendering, so that no shading changes its colour.
  return {c.rect(66, 11, 2, 2, "#d8f0a0")};
}

PropArt saddle(const PropLook &how) { // second-hand
  Sculpt s(42, 36);
  s.line({8, 34}, {14, 18}, .4, WOOD)
    .line({34, 34}, {28, 18}, .4, WOOD)
    .rect(8, 17, 26, 3, .5, WOOD)
    .rect(10, 26, 22, 2, .4, WOOD);
  // Odd variants are of the other leather, and those above 1 carry weed, so v from 0 to 3 gives
  // four looks.
  Mat leather = how.v % 2 ? COPPER : HEART;
  s.blob({21, 15}, {15, 5}, .5, leather)
    .rect(10, 15, 13, 11, .42, leather)
    .rect(6, 7, 4, 9, .55, leather)
    .rect(31, 9, 4, 7, .5, leather);
  s.rect(15, 26, 2, 5, .3, HEART).rect(13, 30, 6, 2, .6, METAL);
  if (how.v > 1) s.line({8, 14}, {4, 27}, .45, AGAVE).line({28, 15}, {31, 25}, .5, AGAVE);
  return {s.render(how.v + 41)};
}

PropArt dog_lead(const PropLook &) { // as thick as a mooring rope
  Sculpt s(64, 58);
  s.post(10, 2, 57, 3, .45, WOOD).rect(8, 9, 12, 4, .5, WOOD);
  // Two oval coils of closely set blobs. The shade changes after every second blob, which reads as
  // the twist of the rope.
  for (double r : {15., 11.})
    for (int i = 0; i < 80; i++)
      s.blob(Vec2{21, 29} + polar(TAU * i / 80) * Vec2{.62 * r, 1.2 * r}, {2.4, 2.4}, .42 + .2 * (i % 4 < 2), ROPE);
  for (int i = 0; i < 50; i++) // its collar
    s.blob(Vec2{45, 46} + polar(TAU * i / 50) * Vec2{15, 8}, {2.2, 3}, .4, REDPAINT);
  // The first and last stud sit two rows higher than the four between them, following the curve of
  // the collar's front.
  for (int i = 0; i < 6; i++) s.rect(33 + 5 * i, 51 + (i % 5 ? 1 : -1), 2, 2, .8, BRASS);
  s.blob({46, 55}, {4, 3}, .75, BRASS);
  return {s.render(47)};
}

PropArt bent_saw(const PropLook &) { // by somebody with hands larger than the forester's
  Sculpt s(60, 50);
  // The stump: its half width grows from 20 at the top to 25 at the ground.
  s.lathe(30, 34, 49, .45, WOOD, [](double t) { return 20 + 5 * t * t; })
    .blob({30, 35}, {19, 3}, .7, WOOD)
    .blob({30, 35}, {10, 1.4}, .5, WOOD);
  for (int i = 0; i <= 60; i++) {
    // Rows count downwards, so these angles, from just past the left to just short of the right,
    // carry the blade over the top of the stump.
    Vec2 out = polar(PI * (1.1 + .9 * i / 60.) - .1);
    // Six rings give the blade its width, darker towards the outside; two steps of every four then
    // set a tooth beyond them.
    for (int k = 0; k < 6; k++) s.px(int(30 + out.x * (14 + k)), int(27 + out.y * (16 + k)), .75 - .06 * k, STEEL);
    if (i % 4 < 2) s.px(int(30 + out.x * 21), int(27 + out.y * 23), .8, STEEL);
  }
  s.rect(10, 26, 8, 7, .5, REDPAINT).rect(42, 26, 8, 7, .5, REDPAINT);
  return {s.render(53)};
}

PropArt thorn(const PropLook &how) { // each has a label, and nearly each has something on it
  Sculpt s(48, 70);
  for (int y = 2; y < 70; y++) {
    // A slice for each row: the thorn leans left and swells towards its root. At y = 24 the square
    // of t is about .12, so its middle is near column 31, and whatever is stuck on it below is
    // placed there.
    double t = y / 70., x = 34 - 22 * t * t;
    s.post(x, y, y + 1, .6 + 6.5 * t * t, .42, HEART);
  }
  int y = 24;
  if (how.v == 1) s.blob({31, y}, {8, 6}, .4, VERDIGRIS).cut(31, y - 5, 1, 11).rect(37, y - 1, 5, 2, .3, IRON);
  if (how.v == 2)
    s.blob({30, y + 2}, {9, 5}, .45, CLOTH_BLUE).rect(24, y - 4, 12, 6, .5, CLOTH_BLUE).rect(36, y + 2, 8, 2, .2, IRON);
  s.line({24, 40}, {14, 46}, .6, ROPE).rect(4, 45, 15, 9, .75, PAPER);
  Canvas c = s.render(how.v + 59);
  // Two lines of writing, the second shorter, put on after rendering to stay crisp.
  for (int row : {48, 51}) c.rect(6, row, row == 48 ? 10 : 6, 1, "#4a3a4a");
  return {c};
}

PropArt letterbox(const PropLook &how) { // with a nest in it
  Sculpt s(44, 62);
  s.post(20, 30, 61, 3, .42, WOOD)
    .rect(6, 12, 28, 26, .48, REDPAINT)
    .blob({20, 13}, {14, 7}, .6, REDPAINT)
    .rect(11, 20, 18, 3, .05, IRON);
  s.blob({33, 31}, {9, 11}, .66, PAPER, .1, how.v).blob({33, 34}, {2.5, 2.5}, .08, IRON);
  // Four slanting grooves, each four rows lower and one column further right, mark the layers of
  // the nest.
  for (int k = 0; k < 4; k++) s.cut(25 + k, 25 + 4 * k, 12, 1);
  // The letters come after the slot and cover part of it, so they seem to stick out.
  s.rect(13, 15, 6, 7, .8, PAPER).rect(21, 17, 7, 5, .72, PAPER);
  return {s.render(how.v + 67)};
}

PropArt coffin(const PropLook &) { // nobody in it
  Sculpt s(88, 44);
  // Built column by column. Up to the shoulder at 22 the top rises from row 28 to 25 while the
  // height grows by as much, so the underside stays level; beyond it the top sinks again.
  for (int x = 6; x < 82; x++)
    s.rect(x, x < 22 ? 28 - (x - 6) / 5 : 25 + (x - 22) / 20, 1, 15 + (x < 22 ? (x - 6) / 5 : 3), .46, WOOD);
  s.rect(10, 24, 68, 3, .1, IRON).blob({19, 23}, {9, 5}, .8, PLASTER).blob({19, 22}, {4, 1.5}, .6, PLASTER);
  for (int x : {18, 44, 70}) s.rect(x, 33, 6, 2, .75, BRASS);
  // The pieces are three wide but step by one, so the slanting lid has no gaps.
  for (int i = 0; i < 34; i++) s.rect(52 + i, 36 - i, 3, 7, .55, WOOD); // its lid leans on it
  return {s.render(71)};
}

// A table with so many mugs on it: eight men, and one fewer at each rest.
PropArt bier(const PropLook &how) {
  Sculpt s(92, 34);
  s.rect(2, 16, 88, 4, .5, WOOD).rect(4, 20, 84, 2, .3, WOOD);
  for (int x : {8, 80}) s.rect(x, 20, 4, 13, .42, WOOD);
  s.rect(10, 27, 72, 2, .35, WOOD);
  // Mugs go from the right as v grows: 0 leaves eight, 7 leaves one at the left end.
  for (int k = 0; k < 8 - how.v; k++)
    s.rect(6 + 10 * k, 7, 7, 9, .55, METAL)
      .rect(13 + 10 * k, 9, 2, 5, .45, METAL)
      .rect(7 + 10 * k, 6, 5, 2, .85, PLASTER);
  return {s.render(79)};
}

PropArt dinner(const PropLook &) { // for four, and hot
  Sculpt s(104, 50);
  for (int x : {12, 88}) s.rect(x, 26, 4, 23, .42, WOOD);
  s.rect(4, 21, 96, 4, .8, PLASTER);
  // Every six columns the hem changes between six and seven rows, which makes folds. The cloth is
  // laid over the tops of the legs.
  for (int x = 4; x < 100; x++) s.rect(x, 25, 1, 6 + (x / 6) % 2, .68, PLASTER);
  for (int k = 0; k < 4; k++)
    s.blob({16 + 24 * k, 20}, {8, 2}, .85, GLAZE).blob({16 + 24 * k, 18}, {5, 2.5}, .5, k % 2 ? COPPER : HEART);
  s.blob({52, 16}, {11, 6}, .5, COPPER)
    .rect(40, 20, 24, 1, .8, METAL)
    .rect(28, 9, 2, 11, .8, PLASTER)
    .rect(75, 9, 2, 11, .8, PLASTER);
  Canvas c = s.render(83), glow(104, 50);
  // The flames sit right above the candles, which begin at row 9. They are painted after
  // rendering, and the glow is centred on them.
  for (int x : {28, 75}) c.rect(x, 5, 2, 4, "#ffd070"), glow.disc(x, 7, 11, soft({1, .8, .4, .5}));
  return {c, glow};
}
void steams(const PropSite &site) {
  // These are the columns of the four plates, with the dish at 52 in between; move them together
  // with the picture.
  for (int x : {16, 40, 52, 64, 88})
    site.emit({x, 14},
      {.tex = "smoke",
        .amount = 2,
        .lifetime = 2.4,
        .preprocess = 2.4,
        .spread = 12,
        .speed = {6, 12},
        .grow = {.2, .7},
        .colors = {{"#f4f4ff", .3}, {"#f4f4ff", .18}, {"#f4f4ff", .06}}});
}

// The horse alone carries a test, which holds while the boss_kelpie flag is set; nullptr fills the
// place where dinner names its steam. The 8 for bier fits a drawer that takes away one mug for
// each step of v.
const Rows<Prop> here{{"hats", hats, 1}, {"pegs", pegs, 1, AFLOAT}, {"eggcup", eggcup, 1},
  {"horse", horse, 1, 0, nullptr, [] { return GameState::flags.has("boss_kelpie"); }}, {"saddle", saddle},
  {"dog_lead", dog_lead, 1}, {"bent_saw", bent_saw, 1}, {"thorn", thorn, 3}, {"letterbox", letterbox, 2},
  {"coffin", coffin, 1}, {"bier", bier, 8}, {"dinner", dinner, 1, 0, steams}};
} // namespace
