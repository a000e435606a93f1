// A cow with a bell that ships steer by.
#include "game/fx/solid.hpp"
#include "game/side/props/prop.hpp"

namespace {
constexpr int W = 112, H = 84;
constexpr Color HIDE = "#e4dccc", HORN = "#c8b890", NOSE = "#c88a80", BRASS = "#c8a040", STRAP = "#7a2a22";

// Paints from back to front, since later strokes cover earlier ones: far legs and tail, body and
// patches, udder and near legs, head, then bell. The variant changes the patch colour by its
// parity and the grain of the hide by its value; the shape stays the same.
PropArt cow(const PropLook &how) {
  const Color patch = how.v % 2 ? Color("#7a4426") : Color("#2e2a2c");
  const Ramp hide = material_ramp(HIDE), dark = material_ramp(patch), brass = material_ramp(BRASS);
  auto mask = [] { return Canvas(W, H); };
  Canvas c(W, H);
  for (int x : {32, 76}) // the legs that are farther away
    c.limb({{x + 6., 48}, {x + 7., 66}, {x + 6., 82}}, {5, 3.5, 3}, hide[1]).rect(x + 2, 79, 8, 4, dark[1]);
  c.limb({{17, 28}, {11, 40}, {12, 58}}, {2, 1.5, 1.5}, hide[2]).oval({12, 62}, {3, 5}, dark[2]); // her tail

  // A mask holds only a shape. The INK in it is never seen: dome() shades the form on c, and
  // filled() later keeps the patches inside the body.
  Canvas body = mask();
  body.oval({50, 36}, {35, 18}, INK).oval({76, 32}, {15, 15}, INK).oval({26, 32}, {12, 13}, INK);
  dome(c, body, hide, 14, {.grain = .12, .seed = how.v});
  Canvas spots = mask();
  spots.oval({36, 26}, {13, 9}, INK)
    .oval({66, 42}, {11, 8}, INK)
    .oval({20, 42}, {7, 8}, INK)
    .oval({76, 22}, {8, 6}, INK);
  // Recolours by the brightness already there, so the patches keep the body's shading: red 200
  // gives dark[4], 150 gives dark[3], 130 gives dark[2]. It has to run after dome() and before the
  // udder and near legs, which it would otherwise stain. Halved coordinates make the gaps 2 by 2
  // pixels.
  for (int y = 0; y < H; y++)
    for (int x = 0; x < W; x++)
      if (spots.filled(x, y) && body.filled(x, y) && PIX::noise(x / 2, y / 2, 4) > .12)
        c.set_px(x, y, dark[c.get_px(x, y).r > 190 ? 4 : c.get_px(x, y).r > 130 ? 3 : 2]);
  c.oval({40, 54}, {7, 4}, NOSE).rect(37, 56, 2, 3, darken(NOSE, .2)).rect(43, 56, 2, 3, darken(NOSE, .2));
  for (int x : {24, 68})
    c.limb({{x + 4., 46}, {x + 5., 64}, {x + 4., 80}}, {6.5, 4, 3.5}, tone(hide, .5, .3)).rect(x, 79, 9, 4, dark[2]);

  c.limb({{80, 30}, {92, 20}}, {11, 9}, tone(hide, .5, .25, .2)); // neck and head
  Canvas head = mask();
  head.limb({{92, 16}, {103, 27}}, {9, 6}, INK);
  dome(c, head, dark, 6, {.seed = 2});
  c.limb({{96, 13}, {105, 25}}, {2.5, 2}, hide[4]).oval({105, 29}, {5, 4}, NOSE).set_px(107, 28, INK);
  c.limb({{86, 12}, {79, 14}}, {3.5, 1.5}, dark[3]).disc(97, 18, 1.6, INK).set_px(97, 17, Color("#ffffff"));
  c.limb({{89, 8}, {86, 2}, {90, 0}}, {2.5, 1.8, 1}, HORN).limb({{97, 8}, {101, 3}, {98, 0}}, {2.5, 1.8, 1}, HORN);

  c.line({84, 38}, {94, 30}, STRAP, 3).poly({{86, 38}, {93, 38}, {97, 51}, {82, 51}}, tone(brass, .6, .35, .1));
  c.rect(81, 49, 17, 3, brass[1]).rect(81, 49, 17, 1, brass[5]).disc(89, 53, 2, INK);
  return {c.outline(INK)};
}
const Rows<Prop> here{{"cow", cow, 2}};
} // namespace
