/*
 * Paints pictures pixel by pixel on a Canvas and keeps them as textures in a cache found by key.
 * The shape methods turn geometry into pixels and ask a Filler for each one's colour, often a Ramp
 * read through pick(). Sprites build a key from a name, a painter and its numbers, then fetch the
 * picture through cached(), which paints at once, or cached_async(), which hands the painting to a
 * worker and answers nothing until a later call finds it done. No lock guards the maps, so
 * requests must come from one thread; workers only run makers.
 */
#include "game/fx/pix.hpp"
#include "engine/core/work.hpp"

namespace PIX {
// Blends the hashes of the four corners of the cell that holds the point, so a point on a corner
// gets that corner's noise() unchanged. Floor, not a plain cast, keeps the cells even below zero.
double snoise(double x, double y, int64_t s, double cell) {
  double fx = x / cell, fy = y / cell, ix = std::floor(fx), iy = std::floor(fy), tx = fx - ix, ty = fy - iy;
  // Smoothstep: the slope is 0 at the cell's borders, so neighbouring cells meet without a crease.
  tx *= tx * (3 - 2 * tx);
  ty *= ty * (3 - 2 * ty);
  int64_t u = int64_t(ix), v = int64_t(iy);
  return mix(mix(noise(u, v, s), noise(u + 1, v, s), tx), mix(noise(u, v + 1, s), noise(u + 1, v + 1, s), tx), ty);
}

const Ramp &ramp_colors(std::string_view name) {
  static const std::pair<const char *, Ramp> RAMPS[] = {
    {"stone", {"#0c0c18", "#1e1e34", "#34344e", "#4e4e6e", "#74749a", "#a8a8c4"}},
    {"moss", {"#08160c", "#0e3218", "#1a5222", "#2e7a26", "#58a832", "#a0d85a"}},
    {"leaf", {"#04100e", "#082420", "#0e3a2e", "#16543a", "#227044", "#3a9050"}},
    {"bark", {"#0e0806", "#22140c", "#3a2214", "#58361e", "#7a4e2a", "#a06c3a"}},
    {"earth", {"#140a06", "#2e180c", "#4c2a14", "#704220", "#9a6230", "#c88c48"}},
    {"lava", {"#1c0404", "#500a06", "#901c08", "#d8420c", "#ff8c1a", "#ffdc50"}},
    {"basalt", {"#0e0606", "#220c0c", "#3a1614", "#56221c", "#783428", "#9a4c3a"}},
    {"ice", {"#06102a", "#0e2652", "#1a4a8e", "#3a80c8", "#82c4f0", "#e0f6ff"}},
    {"metal", {"#0c0e16", "#1a1e2c", "#2e3446", "#485066", "#6e7890", "#a4aec2"}},
    {"sand", {"#241406", "#4c3012", "#7a5420", "#a87c34", "#d4a85a", "#f4dc9c"}},
    {"toxic", {"#081206", "#16280c", "#2c4c10", "#507a16", "#88b424", "#ccec50"}},
    {"rust", {"#140a08", "#2e1610", "#4c281a", "#704026", "#985e34", "#c0844a"}},
    {"glow", {"#2a3a08", "#4e6a0c", "#7aa010", "#a8d01c", "#d0f040", "#f4ffa0"}},
    {"bone", {"#100818", "#24123a", "#3e2658", "#5e4278", "#8e74a4", "#d8ccc0"}},
    {"brick", {"#140808", "#2e1210", "#4c1e18", "#6e3022", "#944a32", "#b86c48"}},
    {"slate", {"#080c14", "#121c2a", "#1e2e42", "#2e445c", "#465e78", "#6a84a0"}},
    {"night", {"#04040c", "#0a0a1e", "#141434", "#20204c", "#303066", "#46467e"}},
  };
  for (auto &[known, ramp] : RAMPS)
    if (name == known) return ramp;
  // An unknown name gets stone rather than an error.
  return RAMPS[0].second;
}

Color shift(Color c, double t) {
  // To hue, saturation and value, and back.
  double v = max(c.r, max(c.g, c.b)), range = v - min(c.r, min(c.g, c.b)), s = v > 0 ? range / v : 0, h = 0;
  if (range > 0)
    h = mod(v == c.r ? (c.g - c.b) / range : v == c.g ? (c.b - c.r) / range + 2 : (c.r - c.g) / range + 4, 6.) / 6;
  // Turns the hue part of the way to `to`, by the shorter way round the circle. From .1 to .72 the
  // step is -.38, not .62, so the hue goes back through 0.
  auto lean = [&](double to, double by) { h = mod(h + (mod(to - h + .5, 1.) - .5) * by, 1.); };
  if (t < 0) { // shadows lean toward blue-violet
    lean(.72, .18 * -t);
    s = clamp(s + .12 * -t, 0, 1);
    // At t = -1 this leaves .38 of the brightness.
    v *= 1 + .62 * t;
  } else if (t > 0) { // lights toward warm yellow
    lean(.14, .15 * t);
    s *= 1 - .35 * t;
    v = min(1, v + (1 - v) * .7 * t);
  }
  // HSV back to RGB without six cases: n = 5, 3, 1 picks red, green, blue. With h = 0, red has k =
  // 5 and stays at v, while green has k = 3 and drops to v - v * s.
  auto channel = [&](int n) {
    double k = mod(n + h * 6, 6.);
    return v - v * s * clamp(min(k, 4 - k), 0, 1);
  };
  return {channel(5), channel(3), channel(1)};
}

// The cache.

namespace {
constexpr size_t ENOUGH = 48 << 20; // bytes
constexpr int64_t KEEP_FRAMES = 30;

struct Picture {
  Texture tex;
  int64_t used = 0; // the frame of its last use
  size_t bytes() const { return tex.image().px.size() * sizeof(Rgba); }
};
// The image is shared with the worker's lambda and stays empty until the maker has returned.
struct Task {
  Job job;
  std::shared_ptr<std::optional<Image>> image;
};
std::unordered_map<std::string, Picture> cache;
std::unordered_map<std::string, Task> tasks;
std::vector<Job> watched;
// `held` has to follow every change of the cache. `limit` is where the next clearing starts, and
// can rise above ENOUGH.
size_t held = 0, limit = ENOUGH; // bytes

// Drops what was unused longest. What somebody still holds would only be painted a second time.
void make_room() {
  // Goes through the whole cache only once the limit is reached, then clears down to 36 MiB, so
  // that it doesn't run again at the next picture.
  if (held < limit) return;
  std::vector<decltype(cache)::iterator> idle;
  for (auto i = cache.begin(); i != cache.end(); ++i)
    if (int64_t(now.frames) - i->second.used >= KEEP_FRAMES && i->second.tex.data.use_count() == 1) idle.push_back(i);
  std::ranges::sort(idle, {}, [](auto i) { return i->second.used; });
  for (auto i : idle) {
    if (held <= ENOUGH * 3 / 4) break;
    held -= i->second.bytes();
    cache.erase(i);
  }
  // When too much is in use to be dropped, the limit moves up: with 60 MiB still held it becomes
  // 72, or each put() would search the cache in vain.
  limit = max(ENOUGH, held + ENOUGH / 4);
}
Texture use(Picture &p) {
  p.used = int64_t(now.frames);
  return p.tex;
}
} // namespace

bool ahead = false;

bool has(const std::string &key) { return cache.contains(key); }
void watch(Job job) {
  std::erase_if(watched, [](const Job &j) { return j.done(); });
  watched.push_back(std::move(job));
}

Texture put(const std::string &key, Image image) {
  // Before the entry is made, so that the new picture can't be dropped by its own arrival.
  make_room();
  Picture &p = cache[key];
  // A key that is put again replaces its picture, so the old one's bytes have to leave the count
  // first.
  held -= p.bytes();
  p.tex = Texture(std::move(image));
  held += p.bytes();
  return use(p);
}

Texture cached(const std::string &key, const Maker &maker) {
  if (auto i = cache.find(key); i != cache.end()) return use(i->second);
  auto task = tasks.find(key); // some worker may be at it already
  if (task == tasks.end()) return put(key, maker());
  // Once the job is done, cached_async() finds the task, takes its image and stores it, so the
  // picture isn't painted twice.
  task->second.job.wait();
  return cached_async(key, maker);
}

Texture cached_async(const std::string &key, const Maker &maker) {
  if (auto i = cache.find(key); i != cache.end()) return use(i->second);
  auto i = tasks.find(key);
  if (i == tasks.end()) {
    auto image = std::make_shared<std::optional<Image>>();
    // The maker is copied, since the worker may run it after this call has returned. Whatever it
    // captures must live as long.
    tasks[key] = {work([image, maker] { *image = maker(); }), image};
    return {};
  }
  if (!i->second.job.done()) return {};
  auto image = std::move(i->second.image);
  tasks.erase(i);
  // If the job ended without leaving an image, it is painted here and now.
  return put(key, *image ? std::move(**image) : maker());
}

void wait_for_jobs() {
  // Only waits: finished images stay in `tasks` until somebody asks for their key again.
  for (auto &[_, task] : tasks) task.job.wait();
  for (const Job &job : watched) job.wait();
}
void finish_jobs() {
  wait_for_jobs();
  tasks.clear();
  cache.clear();
  // Must be reset along with the cache, or make_room() would count pictures that are gone.
  held = 0;
}

Texture silhouette(const std::string &key, Color color) {
  std::string derived = key + "|sil|" + hex(color);
  if (auto i = cache.find(derived); i != cache.end()) return use(i->second);
  auto i = cache.find(key);
  if (i == cache.end()) return {};
  // A copy, as the cached picture itself must stay as it is. Each pixel keeps its own alpha, so
  // soft edges stay soft.
  Image image = i->second.tex.image();
  Rgba c = to8(color);
  for (Rgba &p : image.px)
    if (p.a) p = {c.r, c.g, c.b, p.a};
  return put(derived, std::move(image));
}

Texture flame(int frame) {
  static constexpr const char *SHAPES[3][11] = {
    {"...b...", "...b...", "..bcb..", "..bcb..", ".bcdcb.", ".bcdccb", "bcdedcb", "bcdedcb", ".bcdcb.", "..bbb..", ""},
    {"....b..", "...b...", "...cb..", "..bcb..", ".bccdb.", "bccddcb", "bcdedcb", ".cdedcb", ".bcdcb.", "..bbb..", ""},
    {"...b...", "...b...", "..bb...", "..bcb..", ".bcccb.", ".bcddcb", "bcdedcb", "bcdedc.", ".bcdcb.", "..bbb..", ""}};
  int n = mod(frame, 3);
  return cached(format("flame|%d", {n}), [n] {
    const Ramp &lava = ramp_colors("lava");
    return Canvas(7, 11).stamp(
      {std::begin(SHAPES[n]), std::end(SHAPES[n])}, {{'b', lava[3]}, {'c', lava[4]}, {'d', lava[5]}, {'e', "#fff6d0"}});
  });
}

Texture orb(int radius, Color color) {
  return cached(format("orb|%d|%s", {radius, hex(color)}), [=] {
    // One spare pixel on each side: radius 12 gives a side of 27 with the middle at 13, and the
    // rim covers 1 to 25. The discs go from large to small because each replaces what is under it.
    int side = 2 * radius + 3, c = radius + 1;
    return Canvas(side, side)
      .disc(c, c, radius + .5, fade(darken(color, .2), .6))
      .disc(c, c, radius - .5, color)
      .disc(c, c, max(.5, .45 * radius), lighten(color, .6));
  });
}
} // namespace PIX

// Spreads t evenly from -1 to 1: five steps give -1, -.5, 0, .5, 1, with the base in the middle.
// Needs at least two steps, as it divides by steps - 1.
Ramp hue_ramp(Color base, int steps) {
  Ramp r;
  for (int i = 0; i < steps; i++) r.colors.push_back(to8(PIX::shift(base, 2. * i / (steps - 1) - 1)));
  return r;
}
// The base lands at index 3, with three darker shades before it and two lighter ones after.
Ramp material_ramp(Color base) {
  Ramp r;
  for (double t : {-1., -.72, -.4, 0., .4, .75}) r.colors.push_back(to8(PIX::shift(base, t)));
  return r;
}

// The whole part of shade times size chooses the colour, and the fraction decides by the dither
// pattern whether this pixel takes the next one. Shade .6 of six colours gives 3.6: with the
// default Dither, 10 of 16 pixels get colour 4, the others colour 3. A smaller w narrows the mixed
// zone around `at`. Past the last colour, the ramp repeats it.
Rgba pick(const Ramp &ramp, double shade, int x, int y, Dither how) {
  double f = clamp(shade, 0, .999) * double(ramp.size());
  size_t i = size_t(f);
  return ramp[i + (f - double(i) > how.at + (PIX::dither(x, y) - .5) * how.w)];
}

std::string hex(Color c) {
  auto part = [](float v) { return format("%02x", {std::lround(clamp(v, 0, 1) * 255)}); };
  return part(c.r) + part(c.g) + part(c.b) + part(c.a);
}

// Every shape ends here.
static void fill(Canvas &c, int x, int y, double dx, double dy, const Filler &with) {
  Rgba px = with(dx, dy, x, y);
  // A rule that answers nothing leaves the pixel alone, but a flat see-through colour is written,
  // and so erases.
  if (px.a || !with.rule) c.set_px(x, y, px);
}

Canvas &Canvas::stamp(const std::vector<const char *> &rows, const Palette &palette, int x, int y, bool flip) {
  Rgba colors[128] = {};
  for (auto &[letter, c] : palette) colors[letter & 127] = to8(c);
  // Dots and spaces stay empty even if the palette names them.
  colors[int('.')] = colors[int(' ')] = {};
  for (const char *row : rows) {
    int n = int(std::string_view(row).size());
    for (int i = 0; i < n; i++)
      if (Rgba c = colors[row[i] & 127]; c.a) set_px(x + (flip ? n - 1 - i : i), y, c);
    y++;
  }
  return *this;
}

Canvas &Canvas::rect(int x, int y, int w, int h, const Filler &with) {
  for (int j = 0; j < h; j++)
    for (int i = 0; i < w; i++)
      fill(*this, x + i, y + j, w > 1 ? 2. * i / (w - 1) - 1 : 0, h > 1 ? 2. * j / (h - 1) - 1 : 0, with);
  return *this;
}

Canvas &Canvas::line(Vec2 a, Vec2 b, Color color, int size) {
  // One step more than the longer side, so that no step exceeds a pixel and the line has no gaps.
  int steps = int(max(abs(b.x - a.x), abs(b.y - a.y))) + 1, r = size / 2;
  Rgba c = to8(color);
  for (int i = 0; i <= steps; i++) {
    Vec2 p = round(a + (b - a) * i / steps);
    for (int dy = -r; dy < size - r; dy++)
      for (int dx = -r; dx < size - r; dx++)
        if (size % 2 == 0 || size < 3 || abs(dx) != r || abs(dy) != r) set_px(int(p.x) + dx, int(p.y) + dy, c);
  }
  return *this;
}

Canvas &Canvas::disc(int cx, int cy, double radius, const Filler &with) {
  int r = int(std::ceil(radius));
  for (int dy = -r; dy <= r; dy++)
    for (int dx = -r; dx <= r; dx++)
      if (dx * dx + dy * dy <= radius * radius + .5)
        fill(*this, cx + dx, cy + dy, dx / max(radius, 1), dy / max(radius, 1), with);
  return *this;
}

Canvas &Canvas::oval(Vec2 at, Vec2 half, const Filler &with, double from, double to) {
  for (int y = int(std::ceil(at.y + half.y * from)); y <= std::floor(at.y + half.y * to); y++)
    for (int x = int(std::ceil(at.x - half.x)); x <= std::floor(at.x + half.x); x++) {
      // Measured over the whole oval even when only a part is drawn, so parts painted by separate
      // calls shade as one.
      double dx = (x - at.x) / half.x, dy = (y - at.y) / half.y;
      if (dx * dx + dy * dy <= 1) fill(*this, x, y, dx, dy, with);
    }
  return *this;
}

// Fills row by row between pairs of crossings, so where the outline overlaps itself twice there is
// a hole. A square from 0 to 4 fills columns 0 to 4 but rows 0 to 3. Needs at least one point.
Canvas &Canvas::poly(const std::vector<Vec2> &points, const Filler &with) {
  Vec2 lo = points[0], hi = points[0];
  for (Vec2 p : points) lo = {min(lo.x, p.x), min(lo.y, p.y)}, hi = {max(hi.x, p.x), max(hi.y, p.y)};
  Vec2 mid = (lo + hi) / 2, half = {max((hi.x - lo.x) / 2, .5), max((hi.y - lo.y) / 2, .5)};
  for (int y = int(std::floor(lo.y)); y <= std::ceil(hi.y); y++) {
    // Where the row's middle crosses the edges. A hair off the whole row, so that corners count once.
    std::vector<double> cuts;
    double row = y + 1e-4;
    for (size_t i = 0; i < points.size(); i++) {
      Vec2 a = points[i], b = points[(i + 1) % points.size()];
      // Level edges never pass this test, so the division can't be by zero.
      if ((a.y <= row) != (b.y <= row)) cuts.push_back(a.x + (b.x - a.x) * (row - a.y) / (b.y - a.y));
    }
    std::sort(cuts.begin(), cuts.end());
    for (size_t i = 0; i + 1 < cuts.size(); i += 2)
      for (int x = int(std::lround(cuts[i])); x <= std::lround(cuts[i + 1]); x++)
        fill(*this, x, y, (x - mid.x) / half.x, (y - mid.y) / half.y, with);
  }
  return *this;
}

// Collects, for each row, which part lies nearest to every pixel, and fills only afterwards, so
// each pixel is painted once and joints show no seam. If there are fewer widths than points, the
// last one goes on. Neither list may be empty.
Canvas &Canvas::limb(const std::vector<Vec2> &points, const std::vector<double> &widths, const Filler &with) {
  auto width = [&](size_t i) { return widths[min(i, widths.size() - 1)]; };
  Vec2 lo = points[0], hi = points[0];
  double most = 0;
  for (size_t i = 0; i < points.size(); i++) {
    Vec2 p = points[i];
    lo = {min(lo.x, p.x), min(lo.y, p.y)}, hi = {max(hi.x, p.x), max(hi.y, p.y)}, most = max(most, width(i) / 2);
  }
  int left = int(std::floor(lo.x - most)), right = int(std::ceil(hi.x + most));
  struct Nearest { // the part whose middle is nearest, in half widths
    double in = 1e-9;
    Vec2 off;
  };
  std::vector<Nearest> row(size_t(right - left + 1));
  for (int y = int(std::floor(lo.y - most)); y <= std::ceil(hi.y + most); y++) {
    std::fill(row.begin(), row.end(), Nearest{});
    // A single point still gets one round, as a part without length: a round dot.
    for (size_t i = 0; i + 1 < points.size() || i == 0; i++) {
      Vec2 a = points[i], b = points[min(i + 1, points.size() - 1)], d = b - a;
      double reach = max(max(width(i), width(i + 1)) / 2, .5) + .01, all = ::dot(d, d);
      if (y < min(a.y, b.y) - reach || y > max(a.y, b.y) + reach) continue;
      // Kept within the row: `reach` is at least .51 even where the width is 0, and could
      // otherwise index outside it.
      int end = min(int(std::floor(max(a.x, b.x) + reach)), right);
      for (int x = max(int(std::ceil(min(a.x, b.x) - reach)), left); x <= end; x++) {
        Vec2 p{x, y};
        double k = all > 0 ? clamp(::dot(p - a, d) / all, 0, 1) : 0;
        // Between widths 6 and 2, halfway along, the half width is 2, so a pixel 1 off the middle
        // has `in` = .5. At least .5 keeps thin ends from vanishing.
        double half = max(mix(width(i), width(i + 1), k) / 2, .5);
        Vec2 o = (p - a - d * k) / half;
        Nearest &n = row[size_t(x - left)];
        // The small allowance lets the later part win ties, and lets in a pixel exactly on the
        // edge, whose `in` is 0; its offset then tells it from an empty one.
        if (double in = 1 - o.length(); in >= n.in - 1e-6 && in >= 0) n = {in, o};
      }
    }
    for (int x = left; x <= right; x++)
      if (const Nearest &n = row[size_t(x - left)]; n.in > 1e-9 || n.off != Vec2{})
        fill(*this, x, y, n.off.x, n.off.y, with);
  }
  return *this;
}

Canvas &Canvas::outline(Color color) {
  // Neighbours are read from a copy, or the new outline would itself be outlined as the loop goes
  // on.
  Image was = image;
  Rgba c = to8(color);
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++)
      if (!was.get(x, y).a &&
        (was.get(x - 1, y).a || was.get(x + 1, y).a || was.get(x, y - 1).a || was.get(x, y + 1).a))
        image.set(x, y, c);
  return *this;
}
// Overwrites alpha too, unlike PIX::silhouette().
Canvas &Canvas::silhouette(Color color) {
  for (Rgba &p : image.px)
    if (p.a) p = to8(color);
  return *this;
}
// The other canvas is read from its upper left corner; its origin doesn't count, only this one's
// does.
Canvas &Canvas::put(const Canvas &other, int x, int y) {
  for (int j = 0; j < other.height; j++)
    for (int i = 0; i < other.width; i++)
      if (Rgba c = other.image.get(i, j); c.a) set_px(x + i, y + j, c);
  return *this;
}

// Sprites.

// Two painters may give their pictures the same name.
static std::string sprite_key(const char *name, const std::vector<int> &k, Paints painter) {
  // The painter's address keeps them apart, so a key only holds for this run of the program.
  std::string key = name + ("|" + std::to_string(uintptr_t(painter)));
  for (int n : k) key += "|" + std::to_string(n);
  return key;
}
// Takes the numbers as a vector, and the lambda copies them: the array behind an initializer_list
// would be gone when the worker paints.
static Texture painted_apart(const char *name, std::vector<int> k, Paints painter) {
  return PIX::cached_async(sprite_key(name, k, painter), [k, painter] { return Image(painter(k.data())); });
}
Texture sprite(const char *name, std::initializer_list<int> k, Paints painter) {
  if (PIX::ahead) return painted_apart(name, k, painter);
  // Captures by reference, which is right only because cached() never hands this maker to a
  // worker.
  return PIX::cached(sprite_key(name, k, painter), [&] { return Image(painter(k.begin())); });
}
const Texture &Slot::show(const char *name, std::initializer_list<int> k, Paints painter) {
  // While the new picture is being painted, `last` stays; before the first one is ready it is
  // empty.
  if (Texture t = painted_apart(name, k, painter)) last = t;
  return last;
}

Heading heading(const char *name, std::initializer_list<int> k, double angle, int count, Paints painter) {
  // Rounds to the nearest heading and wraps: with 16, an angle just short of a full turn rounds to
  // 16 and becomes 0.
  int want = mod(int(std::lround(angle / TAU * count)), count);
  auto key = [&](int i) {
    std::vector<int> all = k;
    all.push_back(i);
    all.push_back(count);
    return all;
  };
  Heading h{painted_apart(name, key(want), painter), TAU * want / count};
  // Only the wanted heading is ordered. Until it is ready, the search goes outward on both sides
  // through those already cached; if there are none, the texture stays empty.
  for (int off = 1; !h.tex && off <= count / 2; off++)
    for (int i : {mod(want + off, count), mod(want - off, count)})
      if (!h.tex && PIX::has(sprite_key(name, key(i), painter)))
        h = {PIX::cached(sprite_key(name, key(i), painter), {}), TAU * i / count};
  return h;
}
