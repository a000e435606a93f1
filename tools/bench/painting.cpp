#include "engine/core/work.hpp"
#include "game/fx/pix.hpp"
#include "tools/bench/bench.hpp"

namespace {
// Rock as the painters make it: a million pixels, in so many bands at a time.
double rock(int bands) {
  static Image image(1000, 1000);
  return median([=] {
    each(bands, [=](int band) {
      const Ramp &stone = PIX::ramp_colors("stone");
      for (int y = band * 1000 / bands; y < (band + 1) * 1000 / bands; y++)
        for (int x = 0; x < 1000; x++) image.set(x, y, pick(stone, PIX::noise(x, y), x, y));
    });
  });
}
const Rows<Measure> here{
  {"rock", 120, "one million pixels of noise and dithered ramp, one thread", 12, 'N', [] { return rock(1); }},
  {"rocks", 121, "the same in a hundred parts on all cores", 12, 'N', [] { return rock(100); }},
};
} // namespace
