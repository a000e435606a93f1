// What people write on walls and scratch beside it. "/" begins a new line; "#tally 12" and its like are small pictures.
#include "engine/core/text.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/fx/runes.hpp"
#include "game/side/props/mural.hpp"
using PIX::noise;

namespace {
// Traits of a hand, combined with |. write() looks at BIG and WHITEWASH, color_in() at the others.
enum Bits { BIG = 1, CUT = 2, DEEP = 4, RUNS = 8, DUSTY = 16, BRIDGES = 32, WHITEWASH = 64 };
struct Hand {
  std::string_view key;
  Color ink;
  double full, worn, rare; // how much covers; where it is worn, and how seldom that is
  int bits = 0;            // BIG ones write short texts large, the others go up and down a little
};
constexpr Hand HANDS[] = {{"chalk", {.93, .91, .86}, .85, .45, .8, DUSTY}, {"scratch", "#000000", .6, .6, 1, CUT},
  {"carve", "#000000", .78, .66, 1, BIG | CUT | DEEP}, {"paint", "#b8321e", .92, .6, .88, BIG | RUNS},
  {"whitepaint", "#e8e2d0", .92, .6, .88, BIG | RUNS}, {"stencil", "#d8c8a0", .92, .6, .88, BIG | BRIDGES},
  {"soot", {.08, .06, .05}, .9, .6, .75, WHITEWASH}, {"pencil", {.62, .62, .7}, .78, .5, .7}};
constexpr size_t SHORT = 40; // letters that are still written large

// The marks, before they have a colour.
struct Marks : PixelFont::Mask {
  int seed;
  Marks(int w, int h, int seed) : Mask(w, h), seed(seed) {}
  double n(int x, int y) const { return noise(x, y, seed); }
  // All drawing on the marks ends up here, and what falls outside is dropped, so pictures and long
  // texts may run over the border.
  void dot(Vec2 p) {
    int x = int(std::lround(p.x)), y = int(std::lround(p.y));
    if (x >= 0 && y >= 0 && x < w && y < h) set(x, y);
  }
  // Takes one step more than the longer side has pixels, so no gap opens on a slant, and n is at
  // least 1 even when both ends are the same.
  void stroke(Vec2 a, Vec2 b) {
    int n = int(max(abs(b.x - a.x), abs(b.y - a.y))) + 1;
    for (int i = 0; i <= n; i++) dot(mix(a, b, double(i) / n));
  }
  void ring(Vec2 at, double rx, double ry, double from = 0, double to = TAU) {
    int n = int(3 * (rx + ry));
    auto point = [&](int i) { return at + polar(mix(from, to, double(i) / n)) * Vec2{rx, ry}; };
    for (int i = 0; i < n; i++) stroke(point(i), point(i + 1));
  }
};

// Small pictures: each is drawn from row y down and answers how high it is.

int in_a_row(int w) { return max(1, (w - 12) / 12); }
// Rounds up twice, to groups of five and to rows of 10 pixels. A w of 100 holds 7 groups a row, so
// 12 marks make 3 groups, 1 row and 12 pixels, and 40 make 8 groups, 2 rows and 22.
int tally_height(int w, int count) { return ((count + 4) / 5 + in_a_row(w) - 1) / in_a_row(w) * 10 + 2; }
// Uses the same in_a_row() as tally_height(), or the picture would outgrow the space kept for it.
// The block is centred: 3 groups on a w of 100 start at 32.
void tally(Marks &m, int y, int count, bool cats) {
  int groups = (count + 4) / 5, row = in_a_row(m.w), left = 6 + (m.w - 12 - min(groups, row) * 12) / 2;
  for (int g = 0; g < groups; g++) {
    Vec2 at{left + g % row * 12 + int(2 * m.n(g, 1)), y + g / row * 10 + int(2 * m.n(g, 2))};
    int marks = min(count - 5 * g, 5);
    for (int s = 0; s < min(marks, 4); s++) m.stroke(at + Vec2{2 * s, 0}, at + Vec2{2 * s + (m.n(g, s) > .6), 6});
    if (marks == 5) m.stroke(at + Vec2{-1, 5}, at + Vec2{7, 1});
    if (!cats || g % 2 == 0) continue;
    Vec2 face = at + Vec2{9, 3};
    m.ring(face, 1.6, 1.4), m.dot(face + Vec2{-1, -2}), m.dot(face + Vec2{1, -2});
  }
}
// 7 and 24 have no common factor, so 24 different places come up before one repeats, and the seed
// shifts the start. A count of 0, as when no number was written, still gives one rune.
void runes(Marks &m, int y, int count) {
  for (int k = 0, x = 6; x < m.w - 10 && k < max(count, 1); k++) {
    Image rune = Runes::rune_image(Runes::FUTHARK[(7 * k + m.seed) % 24], 7, INK);
    for (int j = 0; j < rune.h; j++)
      for (int i = 0; i < rune.w; i++)
        if (rune.get(i, j).a) m.dot({x + i, y + j});
    x += rune.w + (k % 4 == 3 ? 2 : 0);
  }
}
void beast(Marks &m, Vec2 at) { // somebody small with a spear before something large and round
  Vec2 b = at + Vec2{-22, 14}, man = at + Vec2{-2, 6};
  m.ring(b, 10, 9), m.ring(b, 6, 5, .6, 5.4);
  for (int k = 0; k < 4; k++) m.stroke(b + polar(-2.6 + .5 * k, 10), b + polar(-2.6 + .5 * k, 13));
  m.ring(man, 2, 2);
  const Vec2 LINES[][2] = {
    {{0, 2}, {0, 12}}, {{0, 12}, {-3, 18}}, {{0, 12}, {3, 18}}, {{0, 5}, {5, 7}}, {{5, -4}, {5, 19}}};
  for (auto [from, to] : LINES) m.stroke(man + from, man + to);
  Vec2 tip = at + Vec2{30, 30};
  m.stroke(b + Vec2{12, 8}, tip), m.stroke(tip, tip - Vec2{6, 1}), m.stroke(tip, tip - Vec2{2, 6});
}
void lizard(Marks &m, int y) { // as long as the wall, and three people before its mouth
  // Leaves 40 pixels for the head and the three people, the last of whom stands at w - 8.
  double end = m.w - 40, mid = y + 16;
  Vec2 last;
  for (int i = 0; i < 40; i++) {
    double t = i / 39., half = 5 * std::sin(PI * t) + 1;
    Vec2 at{mix(8, end, t), mid + 3 * std::sin(9 * t)};
    for (int side : {-1, 1}) {
      if (i) m.stroke(last + Vec2{0, side * half}, at + Vec2{0, side * half});
      if (i == 10 || i == 26) m.stroke(at + Vec2{0, side * half}, at + Vec2{-3, side * (half + 6)});
    }
    if (i % 3 == 1) m.dot(at);
    last = at;
  }
  m.ring({end + 4, mid}, 4, 3);
  for (int k = 0; k < 3; k++) {
    Vec2 p{end + 14 + 9 * k, y + 10 + 6 * (k % 2)};
    m.dot(p), m.stroke(p + Vec2{0, 1}, p + Vec2{0, 5}), m.stroke(p + Vec2{0, 5}, p + Vec2{-2, 9});
    m.stroke(p + Vec2{0, 5}, p + Vec2{3, 8}), m.stroke(p + Vec2{0, 2}, p + Vec2{3, 1});
  }
}
void moth(Marks &m, Vec2 at) { // a grub, what becomes of it, and a ring between
  for (int side : {-30, 30}) {
    Vec2 b = at + Vec2{side, 12};
    m.ring(b, 12, 3);
    for (int up : {-1, 1})
      if (side > 0)
        m.ring(b + Vec2{-4, 8 * up}, 7, 5), m.ring(b + Vec2{6, 7 * up}, 5, 4);
      else
        for (int l = 0; l < 3; l++) m.stroke(b + Vec2{-6 + 6 * l, 3 * up}, b + Vec2{-8 + 6 * l, 9 * up});
  }
  for (int k = 0; k < 7; k++) {
    Vec2 p = at + Vec2{0, 31} + polar(TAU * k / 7) * Vec2{10, 5};
    m.dot(p), m.dot(p + Vec2{1, 0});
  }
}
void map(Marks &m, int y) { // stops along a way, two legs of it unsure
  Vec2 last;
  for (int k = 0; k < 9; k++) {
    Vec2 at{10 + k * (m.w - 20) / 8., y + 8 + 22 * m.n(k, 3)};
    m.ring(at, 2, 2);
    // The first stop has no way leading to it. The legs to stops 3 and 6 are dashed, two dots
    // drawn and two left out, as k % 3 is 0 there.
    int steps = int(distance(last, at));
    for (int i = 0; k && i < steps; i++)
      if (k % 3 || i % 4 < 2) m.dot(mix(last, at, double(i) / steps));
    last = at;
  }
}

struct Line {
  std::string text; // or the name of a picture
  bool picture = false;
  int count = 0;
};
// Has to agree with draw(), since write() moves down by this much after each line. The pictures
// other than tallies and runes are given a flat 40.
int height(const Line &l, int w, int letters) {
  if (!l.picture) return letters;
  return among(l.text, "tally cats") ? tally_height(w, l.count) : l.text == "runes" ? 10 : 40;
}
void draw(Marks &m, const Line &l, int y) {
  Vec2 at{m.w / 2., y};
  if (among(l.text, "tally cats")) tally(m, y, l.count, l.text == "cats");
  if (l.text == "runes") runes(m, y, l.count);
  if (l.text == "beast") beast(m, at);
  if (l.text == "lizard") lizard(m, y);
  if (l.text == "moth") moth(m, at);
  if (l.text == "map") map(m, y);
}

// Empty parts vanish, so "a//b" gives two lines, not three. "#tally 12" becomes a picture with a
// count of 12. Words are added until the line would be too wide; a single word that is too wide
// stays whole on its line.
std::vector<Line> lay_out(const std::string &text, int width, int times) {
  std::vector<Line> all;
  for (const std::string &raw : split(text, "/")) {
    std::string part = trim(raw);
    if (part.empty()) continue;
    if (part[0] == '#') {
      auto words = split(part.substr(1), " ");
      all.push_back({words[0], true, words.size() > 1 ? int(real(words[1])) : 0});
      continue;
    }
    std::string line;
    for (const std::string &word : split(times > 1 ? upper(part) : part, " ")) {
      if (word.empty()) continue;
      std::string longer = line.empty() ? word : line + " " + word;
      if (!line.empty() && PixelFont::width(longer) * times > width)
        all.push_back({line}), line = word;
      else
        line = longer;
    }
    all.push_back({line});
  }
  return all;
}

Image color_in(const Marks &m, const Hand &hand, int times, Image on) {
  auto ink = [&](int x, int y) { return m.at(x, y); };
  // Paint runs from the feet of letters only: from its arm an F would become an R, and a full stop a comma.
  auto runs = [&](int x, int y) {
    // Ink less than one letter below, up to as far to either side, rules the spot out. At a times
    // of 2 that is 9 pixels each way; then it needs more than 2 inked pixels close by in the row
    // above, or a stem 6 rows up.
    const int letter = 5 * times;
    int wide = 0;
    for (int i = 1 - letter; i < letter; i++) {
      wide += abs(i) <= times && ink(x + i, y - 1);
      for (int k = 1; k < letter; k++)
        if (ink(x + i, y + k)) return false;
    }
    return wide > times || ink(x, y - 3 * times);
  };
  // Reads the mask, not what it has just coloured, so runs and light edges don't breed more of
  // themselves. A run starts only in the first of neighbouring columns whose noise passes .9,
  // which keeps it one pixel wide.
  for (int y = 0; y < m.h; y++)
    for (int x = 0; x < m.w; x++) {
      double n = noise(x, y, m.seed + 5);
      bool above = ink(x, y - 1), corner = ink(x - 1, y - 1), left = ink(x - 1, y);
      if (ink(x, y)) {
        // In DEEP hands the pixels with ink above or to the left are the paler ones, which leaves
        // the upper left edge darkest, like the shadow in a groove. In the others noise scatters
        // the worn spots.
        bool worn = hand.bits & DEEP ? above || left : n > hand.rare;
        if (!(hand.bits & BRIDGES) || y % 7 != 3) on.set(x, y, fade(hand.ink, worn ? hand.worn : hand.full));
      } else if (hand.bits & CUT && (above || corner || (hand.bits & DEEP && left))) // the far edge catches the light
        on.set(x, y, Color{1, .97, .87, .37});
      else if (hand.bits & DUSTY && (above || left) && n > .82)
        on.set(x, y, fade(hand.ink, .25));
      else if (hand.bits & RUNS && above && noise(x, 0, m.seed) > .9 && noise(x - 1, 0, m.seed) <= .9 && runs(x, y))
        for (int k = 0, run = 2 + int(7 * noise(x, y, m.seed + 6)); k < run && !ink(x, y + k); k++)
          on.set(x, y + k, fade(hand.ink, mix(.85, .5, double(k) / run)));
    }
  return on;
}

// Soot is written on a patch of whitewash, where the wall itself is bare.
Image whitewash(const Marks &m, const std::vector<Line> &lines, int top, int high) {
  Image on(m.w, m.h);
  int widest = 0;
  for (const Line &l : lines) widest = max(widest, l.picture ? m.w - 12 : PixelFont::width(l.text));
  for (int y = top - 4; y <= top + high + 2; y++)
    for (int x = (m.w - widest) / 2 - 5 + int(4 * noise(y >> 1, 7, m.seed)),
             end = (m.w + widest) / 2 + 5 - int(4 * noise(y >> 1, 9, m.seed));
         x < end; x++)
      on.set(x, y, Color{.86, .83, .74, noise(x, y, m.seed + 5) > .85 ? .48 : .78});
  return on;
}
} // namespace

// Centres the text on mid and sets only the inked pixels, so what lies behind shows between the
// letters. The size is halved until it is 1, doubling the letters each time: 4 gives two
// doublings, and 3 only one, like 2.
void print(Canvas &c, std::string_view text, Vec2 mid, Color ink, int size) {
  PixelFont::Mask m = PixelFont::mask(text);
  for (; size > 1; size /= 2) m = PixelFont::scale2x(m);
  for (int y = 0; y < m.h; y++)
    for (int x = 0; x < m.w; x++)
      if (m.at(x, y)) c.set_px(int(mid.x) - m.w / 2 + x, int(mid.y) - m.h / 2 + y, ink);
}

// Picks the hand and the size, breaks the text into lines, adds up their heights to centre them,
// puts all marks into one mask and colours it last. The key must be one of those in HANDS, as the
// search result is used at once.
Image write(const Mural &mural, std::string_view key, int pad) {
  const Hand &hand = *std::find_if(std::begin(HANDS), std::end(HANDS), [&](const Hand &h) { return h.key == key; });
  bool big = hand.bits & BIG && mural.text.size() <= SHORT;
  int letters = big ? 20 : 10, high = 0;
  Marks m(mural.w(), mural.h(), mural.seed);
  // On a surface that fills its box it is larger still, if all of it fits on one line.
  int wide = PixelFont::width(upper(mural.text)), times = big ? 2 : 1;
  // On a wall 400 wide and 70 high the plain width must be under 80, as four times that is .8 of
  // 400; the height passes, with 40 against 42.
  if (big && mural.fill && !holds(mural.text, "/") && 4 * wide < .8 * m.w && 40 < .6 * m.h) times = 4, letters = 40;
  std::vector<Line> lines = lay_out(mural.text, m.w - pad, times);
  for (const Line &l : lines) high += height(l, m.w, letters);
  // If the lines need more height than the wall has, they start at 2 and dot() cuts off the
  // lowest.
  int top = mural.top ? 4 : max(2, (m.h - high) / 2), y = top;
  for (const Line &l : lines) {
    if (l.picture) draw(m, l, y);
    PixelFont::Mask text = PixelFont::mask(l.picture ? "" : l.text);
    for (int k = times; k > 1; k /= 2) text = PixelFont::scale2x(text);
    int x = (m.w - text.w) / 2;
    bool by_hand = !(hand.bits & BIG), gap = true;
    for (int i = 0, sway = 0; i < text.w; i++) {
      // gap is true after a column without ink, and the product stays below 3, so a new sway is
      // -1, 0 or 1.
      if (gap && by_hand) sway = int(2.99 * noise((x + i) / 14, y, m.seed)) - 1; // each letter moves as a whole
      gap = true;
      for (int j = 0; j < text.h; j++)
        if (text.at(i, j)) m.dot({x + i, y + j + sway}), gap = false;
    }
    y += height(l, m.w, letters);
  }
  bool wash = hand.bits & WHITEWASH && mural.backing.empty() && !lines.empty();
  return color_in(m, hand, times, wash ? whitewash(m, lines, top, high) : Image(m.w, m.h));
}

namespace {
Image written(const Mural &m) {
  Image marks = write(m, m.kind);
  return m.backing.empty() ? marks : on_backing(m, marks);
}
// The kind is passed on as the key of the hand, so each name here needs its twin in HANDS.
const Rows<MuralKind> here{{"chalk", written}, {"scratch", written}, {"carve", written}, {"paint", written},
  {"whitepaint", written}, {"stencil", written}, {"soot", written}, {"pencil", written}};
} // namespace
