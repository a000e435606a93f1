#include "game/fx/pix.hpp"
#include "tools/bench/bench.hpp"
#include <cstdio>
#include <ctime>

double median_of(std::vector<double> seconds) {
  auto middle = seconds.begin() + seconds.size() / 2;
  std::nth_element(seconds.begin(), middle, seconds.end());
  return *middle;
}

double median(const std::function<void()> &once, int runs) {
  std::vector<double> seconds;
  for (int i = 0; i < runs; i++) {
    std::clock_t start = std::clock(); // of the processor, not the one on the wall
    once();
    seconds.push_back(double(std::clock() - start) / CLOCKS_PER_SEC);
  }
  return median_of(seconds);
}

namespace {
double million_noises() {
  [[maybe_unused]] static volatile double kept; // or the compiler drops them all
  return median([] {
    double sum = 0;
    for (int y = 0; y < 1000; y++)
      for (int x = 0; x < 1000; x++) sum += PIX::noise(x, y);
    kept = sum;
  });
}

const Rows<Measure> here{{"N", 0, "a million calls of noise", 0, 'N', million_noises}};
} // namespace

int main(int argc, char **argv) {
  for (auto &m : rows<Measure>())
    if (!m.limit) std::printf("%s is %s\n", m.key, m.what);
  std::printf("\n%-64s %8s %8s\n", "", "takes", "limit");
  for (auto &m : rows<Measure>()) {
    bool asked = // by its key
      argc < 2 || std::any_of(argv + 1, argv + argc, [&](const char *key) { return std::string_view(key) == m.key; });
    if (!m.limit || !asked) continue;
    // Others may be at work on this machine, now more and now less: the unit is timed right before and after.
    const Measure &unit = *row<Measure>({&m.unit, 1});
    double before = unit.run(), value = m.run() / ((before + unit.run()) / 2);
    std::printf("%-64s %6.2f %c %6.1f %c  %s %s\n", m.what, value, m.unit, m.limit, m.unit,
      value > m.limit ? "OVER" : "", value > m.limit ? m.reason : "");
    std::fflush(stdout);
  }
}
