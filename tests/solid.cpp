/*
 * Paints a lopsided shape for sixteen headings, as a plate and as a dome, turns it to its heading
 * and compares the light of its two halves.
 */
#include "game/fx/solid.hpp"
#include <doctest/doctest.h>

TEST_CASE("what is painted for a heading is lit from the upper left in every one") {
  auto half = [](const Image &i, bool upper_left) { // how light that half of its visible pixels is
    double sum = 0, n = 0;
    for (int y = 0; y < i.h; y++)
      for (int x = 0; x < i.w; x++)
        if (Rgba c = i.get(x, y); c.a && (x + y < (i.w + i.h) / 2) == upper_left) sum += c.r + c.g + c.b, n++;
    return sum / n;
  };
  for (int i = 0; i < 16; i++)
    for (bool flat : {false, true}) {
      CAPTURE(i);
      CAPTURE(flat);
      // The heading goes into the paint as well as the turning, so the light must hold still while
      // the shape goes round.
      Lit how{.turn = TAU * i / 16};
      Canvas c(60, 60), mask(60, 60);
      mask.poly({{4, 30}, {20, 8}, {56, 30}, {20, 52}}, INK);
      flat ? plate(c, mask, material_ramp("#8a6a4a"), how) : dome(c, mask, material_ramp("#8a6a4a"), 14, how);
      Image shown = turned(c, how.turn).image;
      CHECK(half(shown, true) > half(shown, false) + (flat ? 5 : 40));
    }
}
