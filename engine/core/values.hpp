// Values and arithmetic: what every other file of the game is written in.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

template <class T>
concept Number = std::is_arithmetic_v<T>;

constexpr double PI = 3.14159265358979323846, TAU = 2 * PI;

template <Number A, Number B> constexpr auto min(A a, B b) { return std::common_type_t<A, B>(b < a ? b : a); }
template <Number A, Number B> constexpr auto max(A a, B b) { return std::common_type_t<A, B>(a < b ? b : a); }
// The C library's global abs cuts reals to whole numbers; this one keeps the kind.
template <Number T> constexpr T abs(T v) { return v < 0 ? -v : v; }
// With crossed bounds the answer is their middle: a room smaller than the view sits centred.
template <Number V, Number L, Number H> constexpr auto clamp(V v, L lo, H hi) {
  using T = std::common_type_t<V, L, H>;
  T a(lo), b(hi), x(v);
  return b < a ? T((a + b) / 2) : x < a ? a : b < x ? b : x;
}
template <Number T> constexpr int sign(T v) { return (v > 0) - (v < 0); }
// The whole part, as a cast gives it, but safe for any real: held in range, and 0 for what is no number.
constexpr int64_t to_whole(double v) {
  return v >= 0x1p63 ? INT64_MAX : v > -0x1p63 ? int64_t(v) : v <= -0x1p63 ? INT64_MIN : 0;
}
constexpr double deg(double degrees) { return degrees * PI / 180; }

// The remainder that is never negative. std::fmod keeps the sign.
template <Number A, Number B> constexpr auto mod(A a, B n) {
  if constexpr (std::is_integral_v<A> && std::is_integral_v<B>) {
    auto r = a % n;
    return r < 0 ? r + abs(n) : r;
  } else {
    double r = std::fmod(double(a), double(n));
    return r < 0 ? r + abs(double(n)) : r;
  }
}

struct Vec2 {
  double x = 0, y = 0;
  constexpr Vec2() = default;
  template <Number A, Number B> constexpr Vec2(A x, B y) : x(double(x)), y(double(y)) {}
  constexpr Vec2 operator+(Vec2 b) const { return {x + b.x, y + b.y}; }
  constexpr Vec2 operator-(Vec2 b) const { return {x - b.x, y - b.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(Vec2 b) const { return {x * b.x, y * b.y}; }
  constexpr Vec2 operator/(Vec2 b) const { return {x / b.x, y / b.y}; }
  constexpr Vec2 operator*(double k) const { return {x * k, y * k}; }
  constexpr Vec2 operator/(double k) const { return {x / k, y / k}; }
  constexpr Vec2 &operator+=(Vec2 b) { return *this = *this + b; }
  constexpr Vec2 &operator-=(Vec2 b) { return *this = *this - b; }
  constexpr Vec2 &operator*=(double k) { return *this = *this * k; }
  constexpr bool operator==(const Vec2 &) const = default;
  double length() const { return std::hypot(x, y); }
  Vec2 turned(double a) const {
    double c = std::cos(a), s = std::sin(a);
    return {x * c - y * s, x * s + y * c};
  }
};
constexpr Vec2 operator*(double k, Vec2 v) { return v * k; }
constexpr double dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr double cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline double distance(Vec2 a, Vec2 b) { return (b - a).length(); }
inline Vec2 round(Vec2 v) { return {double(std::lround(v.x)), double(std::lround(v.y))}; }
inline Vec2 floor(Vec2 v) { return {std::floor(v.x), std::floor(v.y)}; }

// The direction of v; of the zero vector, the zero vector.
inline Vec2 unit(Vec2 v) {
  double l = v.length();
  return l > 0 ? v / l : Vec2{};
}
inline double angle(Vec2 v) { return std::atan2(v.y, v.x); }
inline Vec2 polar(double a, double length = 1) { return {length * std::cos(a), length * std::sin(a)}; }
// For every shot: the direction from one place to another, with an answer when they are the same.
inline Vec2 aim(Vec2 from, Vec2 to, Vec2 otherwise = {1, 0}) {
  Vec2 d = unit(to - from);
  return d == Vec2{} ? otherwise : d;
}
// The shortest way round from one angle to another, -PI to PI.
inline double turn_between(double from, double to) { return std::remainder(to - from, TAU); }

// Moves v toward a goal by at most `by`, never past it.
constexpr double toward(double v, double to, double by) { return v < to ? min(v + by, to) : max(v - by, to); }
inline Vec2 toward(Vec2 v, Vec2 to, double by) {
  Vec2 d = to - v;
  double l = d.length();
  return l <= by || l == 0 ? to : v + d * (by / l);
}
constexpr double mix(double a, double b, double t) { return a + (b - a) * t; }
constexpr Vec2 mix(Vec2 a, Vec2 b, double t) { return a + (b - a) * t; }
constexpr double smoothstep(double a, double b, double x) {
  double t = clamp((x - a) / (b - a), 0, 1);
  return t * t * (3 - 2 * t);
}
// One curve for every ease: c > 1 starts slowly, 0 < c < 1 ends slowly, c < 0 does both.
double ease(double x, double c);

struct Rect {
  double x = 0, y = 0, w = 0, h = 0;
  constexpr Rect() = default;
  template <Number A, Number B, Number C, Number D>
  constexpr Rect(A x, B y, C w, D h) : x(double(x)), y(double(y)), w(double(w)), h(double(h)) {}
  constexpr Rect(Vec2 at, Vec2 size) : x(at.x), y(at.y), w(size.x), h(size.y) {}
  constexpr double right() const { return x + w; }
  constexpr double bottom() const { return y + h; }
  constexpr Vec2 at() const { return {x, y}; }
  constexpr Vec2 size() const { return {w, h}; }
  constexpr Vec2 centre() const { return {x + w / 2, y + h / 2}; }
  constexpr bool has(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
  constexpr bool meets(Rect o) const { return x < o.x + o.w && o.x < x + w && y < o.y + o.h && o.y < y + h; }
  constexpr Rect grow(double by) const { return {x - by, y - by, w + 2 * by, h + 2 * by}; }
  constexpr Rect moved(Vec2 by) const { return {x + by.x, y + by.y, w, h}; }
  constexpr bool operator==(const Rect &) const = default;
};
Rect join(Rect a, Rect b);   // the smallest box round both; an empty box adds nothing
Rect common(Rect a, Rect b); // what lies in both; empty where they do not meet

struct Rgba;

// A colour in reals, straight alpha, which may exceed 1 while it is being worked with.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  constexpr Color() = default;
  template <Number A, Number B, Number C> constexpr Color(A r, B g, C b) : r(float(r)), g(float(g)), b(float(b)) {}
  template <Number A, Number B, Number C, Number D>
  constexpr Color(A r, B g, C b, D a) : r(float(r)), g(float(g)), b(float(b)), a(float(a)) {}
  // "#rrggbb" or "#rrggbbaa", read by the compiler: a misspelt colour does not compile.
  consteval Color(const char *text) { read(text); }
  consteval Color(const char *text, double alpha) {
    read(text);
    a = float(alpha);
  }
  constexpr Color(Rgba c);
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr bool operator==(const Color &) const = default;

private:
  consteval void read(const char *s) {
    float v[4] = {0, 0, 0, 1};
    int n = 0;
    if (*s++ != '#') throw "a colour begins with #";
    for (; s[0]; s += 2, n++) v[n] = float(digit(s[0]) * 16 + digit(s[1])) / 255;
    if (n != 3 && n != 4) throw "a colour has six or eight digits";
    r = v[0], g = v[1], b = v[2], a = v[3];
  }
  static consteval int digit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    throw "not a hexadecimal digit";
  }
};
// A colour from data; anything unreadable gives the other one.
Color color(std::string_view text, Color otherwise = {});

constexpr Color mix(Color a, Color b, double t) {
  auto m = [t](float x, float y) { return x + (y - x) * t; };
  return {m(a.r, b.r), m(a.g, b.g), m(a.b, b.b), m(a.a, b.a)};
}
constexpr Color lighten(Color c, double f) {
  return {c.r + (1 - c.r) * f, c.g + (1 - c.g) * f, c.b + (1 - c.b) * f, c.a};
}
constexpr Color darken(Color c, double f) { return {c.r * (1 - f), c.g * (1 - f), c.b * (1 - f), c.a}; }
constexpr Color fade(Color c, double alpha) { return {c.r, c.g, c.b, alpha}; }

// What images hold and painters compare.
struct Rgba {
  uint8_t r = 0, g = 0, b = 0, a = 0;
  constexpr bool operator==(const Rgba &) const = default;
};
constexpr Color::Color(Rgba c) : r(c.r / 255.f), g(c.g / 255.f), b(c.b / 255.f), a(c.a / 255.f) {}
// To the nearest step, an exact half down: half opaque is 127 and fails "more than half".
constexpr uint8_t to8(double v) {
  double x = clamp(v, 0, 1) * 255 - .5;
  int n = int(x);
  return uint8_t(x > n ? n + 1 : n);
}
std::string to_hex(Color c); // "#ffd27a", with two digits more unless it is opaque
constexpr Rgba to8(Color c) { return {to8(c.r), to8(c.g), to8(c.b), to8(c.a)}; }

// One well-mixed hash of 31 bits for ever: seeds, parities and "mod" in saved games and rooms rest on it.
constexpr uint32_t hash_mix(uint32_t h) {
  h ^= h >> 16, h *= 0x7feb352du, h ^= h >> 15, h *= 0x846ca68bu, h ^= h >> 16;
  return h;
}
constexpr uint32_t hash(std::string_view text) {
  uint32_t h = 2166136261u;
  for (char c : text) h = (h ^ uint8_t(c)) * 16777619u;
  return hash_mix(h) & 0x7fffffffu;
}
constexpr uint32_t hash(int64_t x, int64_t y, int64_t z = 0) {
  uint32_t h = hash_mix(uint32_t(x) * 0x9e3779b9u + 0x85ebca6bu);
  h = hash_mix(h ^ (uint32_t(y) * 0xc2b2ae35u + 0x27d4eb2fu));
  return hash_mix(h ^ (uint32_t(z) * 0x165667b1u + 0x9e3779b1u)) & 0x7fffffffu;
}

// The same seed gives the same numbers on every machine.
struct Rng {
  uint64_t state = 0;
  explicit Rng(uint64_t seed = 1) { this->seed(seed); }
  void seed(uint64_t seed);
  uint32_t u32();
  double real() { return u32() / 4294967296.0; } // 0 up to but not 1
  double real(double a, double b) { return a + (b - a) * real(); }
  int64_t whole(int64_t a, int64_t b) {
    return b < a ? a : a + int64_t(u32() % uint64_t(b - a + 1));
  } // both ends included
  bool chance(double p) { return real() < p; }
  double normal(); // mean 0, deviation 1
  template <class L> auto &pick(L &&list) { return *(std::begin(list) + u32() % std::size(list)); }
  template <class T> const T &pick(std::initializer_list<T> list) { return *(list.begin() + u32() % list.size()); }
  template <class L> void shuffle(L &list) {
    for (size_t i = std::size(list); i > 1; i--) std::swap(list[i - 1], list[u32() % i]);
  }
};
inline Rng rnd; // the game's dice. Drawing has its own (Draw::rnd), or the frame rate would change a fight.
