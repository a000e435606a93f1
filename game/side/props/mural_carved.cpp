// Old carvings: the door of a tomb, and a great tree whose roots run along the walls for half a room. Of the tree each
// mural shows what falls into its box, so that several of them are one.
#include "game/fx/runes.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise;

namespace {
Image crypt(const Mural &m) {
  // The leaves come out as mirror images: a width of 192 gives two of 70 pixels, at 22 to 91 and
  // at 100 to 169.
  int w = m.w(), h = m.h(), seed = m.seed, leaf = w / 2 - 26;
  auto grain = [&](int x, int y, int fine, int s) { return noise(x >> 2, y >> fine, seed + s); };
  Sculpt s(w, h);
  for (int left : {4, w - 18})
    for (int x = left; x < left + 14; x++)
      for (int y = 14; y < h; y++) s.px(x, y, .5 + .08 * grain(x, y, 2, 0) - (x >= left + 10 ? .1 : 0), STONE);
  for (int y = 26; y < h; y += 12) s.cut(4, y, 14).cut(w - 18, y, 14);
  for (int x = 18; x < w - 18; x++)
    for (int y = 16; y < h - 3; y++) s.px(x, y, .3 + .06 * grain(x, y, 3, 1), STONE);
  s.cut(w / 2, 16, 1, h - 19);
  for (int x : {22, w / 2 + 4}) // two leaves, set back
    s.add(x, 22, -.06, leaf, h - 32)
      .cut(x, 22, leaf)
      .cut(x, h - 11, leaf)
      .cut(x, 22, 1, h - 32)
      .cut(x + leaf - 1, 22, 1, h - 32);
  for (int x : {w / 2 - 6, w / 2 + 6}) s.blob({x, 40}, {3.5, 3.5}, .45, IRON).clear(x, 40);
  for (int x = 0; x < w; x++)
    for (int y = 0; y < 15; y++) s.px(x, y, .62 + .08 * noise(x >> 3, y >> 2, seed + 2) - .008 * y, STONE);
  s.cut(4, 15, w - 8).rect(14, h - 3, w - 28, 3, .52, STONE);
  // Runes and pencil strokes are plain colour on the finished picture, not heights, so they have
  // to come after the render.
  Canvas c = s.render(seed + 7, false);

  const Ramp &stone = ramp_of(STONE);
  auto carve = [&](const Image &rune, int x, int y) {
    for (int j = 0; j < rune.h; j++)
      for (int i = 0; i < rune.w; i++)
        if (rune.get(i, j).a) {
          c.set_px(x + i, y + j, stone[0]);
          if (!rune.get(i + 1, j).a) c.set_px(x + i + 1, y + j, stone[5]);
        }
  };
  for (int row = 0; row < 2; row++)
    for (int x = 6, n = 11 * row; x < w - 10;) {
      // 7 and 24 share no factor, so no rune returns before 24 others have had their turn: with
      // seed 5 the row starts 5, 12, 19, 2.
      Image rune = Runes::rune_image(Runes::FUTHARK[(7 * n + seed) % 24], 5, INK);
      carve(rune, x, 1 + 7 * row);
      x += rune.w - 1 + (++n % 5 ? 0 : 3);
    }
  Image great = Runes::rune_image("ng", 13, INK, 2);
  carve(great, w / 2 - great.w / 2, 23);
  for (int k = 0, x = 20; k < 4; k++, x += 2) // somebody was here with a pencil
    for (int i = 3 + (5 * k + seed) % 4; i > 0; i--, x++) c.set_px(x, 18 + (k == 3 && i % 2), Color("#4a4a58"));
  return c;
}

// The tree, in pixels of the room.
struct Tree {
  struct Limb {
    Vec2 a, b;
    double ra, rb;
  };
  struct Clump {
    Vec2 at;
    double r;
  };
  struct Root {
    std::vector<Vec2> points; // one each 16 pixels
    double thick;
    double thick_at(size_t i) const { return mix(thick, 3, double(i) / double(points.size())); }
  };
  Rng rng;
  double x, base;
  std::vector<Limb> limbs;
  std::vector<Clump> clumps;
  std::vector<Root> roots;

  // Everything follows from seed, x and base through one rng drawn in a fixed order, so murals
  // that give the same three build the same tree. One more draw anywhere changes what is drawn
  // after it. y grows downwards: an angle with a negative sine points up.
  Tree(int seed, double x, double base) : rng(uint64_t(seed)), x(x), base(base) {
    Vec2 top{x + 6, base - 320};
    limbs = {{{x, base + 6}, {x + 8, base - 150}, 58, 40}, {{x + 8, base - 150}, top, 40, 32}};
    for (int s : {-1, 1}) limbs.push_back({{x + 86 * s, base + 4}, {x + 20 * s, base - 80}, 9, 26});
    constexpr double LIMBS[][3] = {{PI + .1, 560, 20}, {PI + .38, 500, 18}, {PI + .8, 440, 17}, {-PI / 2 - .2, 400, 18},
      {-PI / 2 + .18, 420, 18}, {-.8, 440, 17}, {-.38, 500, 18}, {-.1, 560, 20}};
    // Four limbs start left and four right of the trunk's top, the outer ones lower: the outermost
    // 120 pixels down and the inner two 17, before the random part.
    for (int i = 0; i < 8; i++)
      branch(top + Vec2{14 * sign(i - 3.5), 120 * abs(i - 3.5) / 3.5 + rng.real(0, 14)}, LIMBS[i][0], LIMBS[i][1],
        LIMBS[i][2], 4);
    for (int side : {-1, 1})
      for (int r = 0; r < 3; r++) root(side, r);
  }

  void branch(Vec2 at, double way, double length, double r, int depth) {
    double end = max(2, .62 * r), level = std::cos(way) < 0 ? PI : 0, curl = rng.real(.04, .11);
    if (rng.chance(.5)) curl = -curl;
    // Six pieces, each as thick at its start as the one before at its end, so that no step shows.
    for (int s = 0; s < 6; s++) {
      way += curl + rng.real(-.05, .05);
      if (depth >= 3) way += .07 * turn_between(way, level);
      if (std::sin(way) > .2) way += .5 * turn_between(way, level); // none of them hangs
      Vec2 to = at + polar(way, length / 6);
      limbs.push_back({at, to, mix(r, end, s / 6.), mix(r, end, (s + 1) / 6.)});
      at = to;
      // The sign of the cosine turns the right angle over, so that leaves sit above the wood
      // whether it runs left or right.
      if (depth <= 2 && s >= 2 && rng.chance(.6))
        clumps.push_back({at + polar(way - PI / 2 * sign(std::cos(way) + .01), rng.real(6, 14)), rng.real(15, 22)});
    }
    // Thickness can end it before depth does: a limb of 20 and its offspring end at 12.4, 7.1, 4.0
    // and 2.3, and the last of these stops at depth 1.
    if (!depth || end < 2.6) {
      clumps.push_back({at, rng.real(22, 30)});
      return;
    }
    for (int k = 0, n = rng.chance(.7) ? 2 : 3; k < n; k++) {
      double spread = rng.real(.3, .55) * (k % 2 ? -1 : 1), next = way + spread;
      // One that would point down takes half the spread to the other side instead.
      if (std::sin(next) > .15) next = way - spread / 2;
      branch(at, next, length * rng.real(.62, .76), .92 * end, depth - 1);
    }
  }

  void root(int side, int r) {
    double length = 1650 - 200 * r, level = base - 22 - 38 * r, from = base - 40 - 30 * r;
    Root root{{}, 15. - 3 * r};
    for (int i = 0; i <= length / 16; i++) {
      // A root leaves the trunk higher up and sinks to its level while its waves grow from
      // nothing. The lowest has a length of 1650 and is settled from point 18 on.
      double settled = min(1, 96 * i / length);
      double wave = 4 * std::sin(.23 * i + 2.1 * r + side) + 6 * std::sin(.071 * i + 1.7 * r);
      root.points.push_back({x + side * (30 + 16 * i), mix(from, level, settled) + wave * settled});
    }
    for (int k = 0; k < 5; k++) {
      Vec2 a = root.points[size_t(double(root.points.size()) * (.15 + .16 * k))];
      Vec2 b = a + Vec2{side * rng.real(10, 24), rng.real(8, 14)};
      limbs.push_back({a, b, 3.4 - .5 * r, 2.2});
      limbs.push_back({b, b + Vec2{side * rng.real(6, 16), rng.real(4, 10)}, 2.2, 1});
    }
    roots.push_back(std::move(root));
  }
};

struct Relief { // what of the tree lies in a box
  enum Is : uint8_t { BARE, RAISED, CUT, LEAVES };
  const Tree &tree;
  Vec2 corner;
  int w, h, seed;
  // BARE is 0, so a fresh grid is empty, and shade can test for it with `!`.
  std::vector<uint8_t> all = std::vector<uint8_t>(size_t(w * h));

  // Outside counts as bare, and set ignores it, so shapes may run over the box's edge.
  int at(int x, int y) const { return x < 0 || y < 0 || x >= w || y >= h ? int(BARE) : all[size_t(y * w + x)]; }
  void set(int x, int y, Is v) {
    if (x >= 0 && y >= 0 && x < w && y < h) all[size_t(y * w + x)] = v;
  }
  template <class F> void within(Rect r, F f) { // f(x, y) for each pixel of it that is here
    Rect in = common(r, {0, 0, w, h});
    for (int y = int(in.y); y < in.bottom(); y++)
      for (int x = int(in.x); x < in.right(); x++) f(x, y);
  }

  void clump(const Tree::Clump &c) {
    Vec2 at = c.at - corner;
    int sx = int(c.at.x), sy = int(c.at.y);
    if (this->at(int(at.x), int(at.y)) == LEAVES) return;
    // The noise takes the clump's place in the room, not in the box, so that neighbouring murals
    // agree on its lobes.
    int lobes = 5 + int(3 * noise(sx, sy, seed));
    for (int k = 0; k <= lobes; k++) {
      Vec2 o = k < lobes ? at + polar(TAU * k / lobes + .9 * noise(sx, k, seed), .55 * c.r) : at - Vec2{0, .1 * c.r};
      double r = k < lobes ? c.r * (.4 + .18 * noise(sy, k, seed)) : .5 * c.r;
      within({o.x - r, o.y - r, 2 * r + 1, 2 * r + 1}, [&](int x, int y) {
        Vec2 d = Vec2{x + .5, y + .5} - o;
        // A CUT pixel is neither bare nor leaves, so later lobes leave a rim alone.
        if (d.length() > r || (this->at(x, y) != BARE && this->at(x, y) != LEAVES)) return;
        bool rim = d.length() > r - 1.1 && d.x + d.y > 0; // parts it from the leaves behind
        set(x, y, rim && this->at(x, y) == LEAVES ? CUT : LEAVES);
      });
    }
  }
  void limb(Vec2 a, Vec2 b, double ra, double rb) {
    a = a - corner, b = b - corner;
    double most = max(ra, rb) + 1;
    Vec2 along = b - a;
    within(Rect{min(a.x, b.x), min(a.y, b.y), abs(along.x), abs(along.y)}.grow(most), [&](int x, int y) {
      if (at(x, y) != BARE && at(x, y) != LEAVES) return;
      Vec2 p{x + .5, y + .5};
      // t marks the nearest point on the middle line, held between its ends, which rounds them
      // off. The .01 keeps a limb without length from dividing by zero.
      double t = clamp(dot(p - a, along) / max(dot(along, along), .01), 0, 1);
      if (distance(p, a + along * t) <= mix(ra, rb, t)) set(x, y, RAISED);
    });
  }
  void groove(double x, double y) { // only in the wood
    int px = int(x - corner.x), py = int(y - corner.y);
    if (at(px, py) == RAISED) set(px, py, CUT);
  }
  void names(const Tree::Root &root, int &name) { // of those who lie under it
    int dir = root.points[1].x > root.points[0].x ? 1 : -1;
    size_t i = 4;
    // `name` counts on from root to root, so that the next one does not start over. The names run
    // outwards from the trunk and stop 40 pixels before the tip.
    for (double x = root.points[0].x + 60 * dir; (root.points.back().x - x) * dir > 40; name++) {
      // i only moves on, never back, so x must keep going outwards between calls.
      auto under = [&](double x) {
        while (i + 1 < root.points.size() && (root.points[i].x - x) * dir < 0) i++;
        return root.points[i].y + root.thick_at(i) + 3;
      };
      for (int k = 0, n = 3 + (7 * name + seed) % 4; k < n; k++) {
        Image rune = Runes::rune_image(Runes::FUTHARK[(5 * name + 3 * k + seed) % 24], 7, INK);
        int left = int(x - corner.x) - (dir < 0 ? rune.w : 0), top = int(under(x) - corner.y);
        // Only bare wall takes a rune, so wood and leaves that lie there stay whole.
        for (int j = 0; j < rune.h; j++)
          for (int p = 0; p < rune.w; p++)
            if (rune.get(p, j).a && at(left + p, top + j) == BARE) set(left + p, top + j, CUT);
        x += dir * (rune.w - 1);
      }
      set(int(x - corner.x) + 4 * dir, int(under(x) - corner.y) + 4, CUT);
      x += 10 * dir;
    }
  }

  // The order matters: wood is laid over leaves, grooves need wood that is already raised, and the
  // names look for what is still bare at the end.
  void cut() {
    // The margin has to hold the lobes, which reach 1.13 r where noise is 1: for the largest r of
    // 30 that is 34, and the margin is 38.
    for (const Tree::Clump &c : tree.clumps)
      if (Rect{corner, {w, h}}.grow(c.r + 8).has(c.at)) clump(c);
    for (const Tree::Limb &l : tree.limbs) limb(l.a, l.b, l.ra, l.rb);
    for (const Tree::Root &r : tree.roots)
      for (size_t i = 0; i + 1 < r.points.size(); i++)
        limb(r.points[i], r.points[i + 1], r.thick_at(i), r.thick_at(i + 1));
    for (int k = 0; k < 11; k++) // bark
      for (int y = int(tree.base) - 330; y < tree.base; y++) {
        // The outermost grooves stay inside the trunk: at its foot they lie 5 / 5.5 of 54, or 49
        // pixels, from the middle, and its radius there is about 58.
        double up = (tree.base - y) / 330, half = mix(54, 30, up);
        if (noise(k, y >> 4, seed) > .15)
          groove(tree.x + 6 * up + (k - 5) / 5.5 * half + 3 * std::sin(.03 * y + 1.3 * k) + 10 * up * std::sin(k), y);
      }
    for (int k = 0; k < 40; k++)
      groove(tree.x + 2 + 7 * std::cos(TAU * k / 40), tree.base - 190 + 10 * std::sin(TAU * k / 40));
    int name = 0;
    for (const Tree::Root &r : tree.roots) names(r, name);
  }

  // It has no colour of its own: light and shade that lie on whatever wall is there.
  Color shade(int x, int y) const {
    auto high = [&](int v) { return v == RAISED || v == LEAVES; };
    // Neighbours are held inside the box. Otherwise its border would pass for an edge of the wood
    // and draw a line where two murals meet.
    int here = at(x, y), up = at(x, max(y - 1, 0)), left = at(max(x - 1, 0), y), down = at(x, min(y + 1, h - 1)),
        right = at(min(x + 1, w - 1), y);
    if (here == CUT) return {0, 0, 0, .7};
    if (high(here)) {
      bool wood = here == RAISED;
      if (!up || !left || (wood && (up == LEAVES || left == LEAVES))) return {1, .96, .84, .5};
      if (!down || !right || (!wood && (down == RAISED || right == RAISED))) return {0, 0, 0, .62};
      if (!wood) return {.9, 1, .82, .21};
      // The nearer edge wins, and the upper one on a tie: at k = 2 it gives a light of .35 or a
      // shadow of .4. Wood with no edge within 11 pixels keeps the plain .17.
      for (int k = 2; k < 12; k++) { // round, as trunks and roots are
        if (at(x, y - k) == BARE) return {1, .97, .88, .17 + .018 * (12 - k)};
        if (at(x, y + k) == BARE) return {0, 0, 0, .04 * (12 - k)};
      }
      return {1, .97, .88, .17};
    }
    // On bare wall the shadow of raised parts, which falls to the lower right, goes before the
    // light on the far edge of a cut.
    if (high(at(x - 1, y - 1)) || high(at(x - 2, y - 2)) || high(at(x - 2, y - 3))) return {0, 0, 0, .4};
    return at(x - 1, y - 1) == CUT || up == CUT ? Color{1, .95, .82, .32} : Color{0, 0, 0, 0};
  }
};

// Two numbers may say where the trunk stands: its column and the row of its foot.
Image great_tree(const Mural &m) {
  auto arg = [&](size_t i, double otherwise) { return i < m.args.size() ? m.args[i] : otherwise; };
  // The trunk stands in the middle of its column, and its foot on the lower edge of the row: 20
  // and 14 give x = 656 and base = 480. Without numbers both come from the box, so murals that are
  // to show one tree must name the same two.
  Tree tree(m.seed, std::floor(arg(0, std::floor(m.box.centre().x))) * 32 + 16, (arg(1, m.box.bottom() - 1) + 1) * 32);
  Relief r{tree, m.box.at() * 32, m.w(), m.h(), m.seed};
  r.cut();
  Canvas c(paint(r.w, r.h, [&](int x, int y) { return r.shade(x, y); }));
  Vec2 tag = Vec2{tree.x + 96, tree.roots[0].points.back().y + 8} - r.corner; // somebody pinned a note there
  // The note is drawn only if it lies wholly inside this box, so a border never cuts it.
  if (Rect{2, 2, r.w - 12, r.h - 18}.has(tag)) {
    int x = int(tag.x), y = int(tag.y);
    c.rect(x, y + 4, 7, 9, "#8a8068").rect(x, y + 4, 6, 8, "#e8e0c4").rect(x + 1, y + 7, 5, 1, "#c8bea0");
    c.rect(x + 1, y + 9, 5, 1, "#c8bea0").rect(x + 3, y, 1, 4, "#d84030");
  }
  return c;
}

const Rows<MuralKind> here{{"crypt", crypt}, {"tree", great_tree}};
} // namespace
