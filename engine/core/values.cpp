/*
 * The heavier halves of the arithmetic types: the ease curve, box joining and overlap, colours to
 * and from hexadecimal text, and the random generator, where u32() is the one source that real()
 * and so normal() draw from.
 */
#include "engine/core/values.hpp"

double ease(double x, double c) {
  x = clamp(x, 0, 1);
  // With c = .5 the exponent is 2, so x = .5 gives 1 - .25 = .75. At c = 0 the answer is 0 for any
  // x.
  if (c > 0) return c < 1 ? 1 - std::pow(1 - x, 1 / c) : std::pow(x, c);
  if (c < 0) return x < .5 ? .5 * std::pow(2 * x, -c) : 1 - .5 * std::pow(2 - 2 * x, -c);
  return 0;
}

Rect join(Rect a, Rect b) {
  if (a.w <= 0 && a.h <= 0) return b;
  if (b.w <= 0 && b.h <= 0) return a;
  double x = min(a.x, b.x), y = min(a.y, b.y);
  return {x, y, max(a.right(), b.right()) - x, max(a.bottom(), b.bottom()) - y};
}

Rect common(Rect a, Rect b) {
  double x = max(a.x, b.x), y = max(a.y, b.y);
  return {x, y, max(min(a.right(), b.right()) - x, 0), max(min(a.bottom(), b.bottom()) - y, 0)};
}

Color color(std::string_view text, Color otherwise) {
  if (text.empty() || text[0] != '#' || (text.size() != 7 && text.size() != 9)) return otherwise;
  float v[4] = {0, 0, 0, 1};
  for (size_t i = 1; i < text.size(); i++) {
    char c = text[i] | 32;
    int d = c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
    if (d < 0) return otherwise;
    size_t k = (i - 1) / 2;
    // An odd i is the high digit, kept raw until its partner comes: "ff" stores 15, then (15 * 16
    // + 15) / 255 = 1.
    v[k] = i % 2 ? float(d) : (v[k] * 16 + float(d)) / 255;
  }
  return {v[0], v[1], v[2], v[3]};
}

std::string to_hex(Color c) {
  std::string out = "#";
  Rgba v = to8(c);
  for (uint8_t part : {v.r, v.g, v.b, v.a}) out += {"0123456789abcdef"[part >> 4], "0123456789abcdef"[part & 15]};
  return v.a == 255 ? out.substr(0, 7) : out;
}

// A small permuted generator: 64 bits of state, well spread 32-bit draws.
void Rng::seed(uint64_t seed) {
  state = seed * 2 + 1;
  u32();
  state += 0x9e3779b97f4a7c15u;
  u32();
}
uint32_t Rng::u32() {
  uint64_t s = state;
  state = s * 6364136223846793005u + 1442695040888963407u;
  uint32_t x = uint32_t(((s >> 18) ^ s) >> 27), r = uint32_t(s >> 59);
  // The mask keeps the left shift below 32 when r is 0, since shifting by the full width is
  // undefined.
  return x >> r | x << (-r & 31);
}
double Rng::normal() {
  // Taking real() from 1 keeps u above 0, so the logarithm stays finite.
  double u = 1 - real(), v = real();
  return std::sqrt(-2 * std::log(u)) * std::cos(TAU * v);
}
