/*
 * Holds short effects and small markers for play. zap, streak, light_pillar and reveal hand fx a
 * lifetime and a function that redraws the whole picture from its age `t`, so they keep no state
 * between frames. Scorches, Beam and RiposteRing are drawn by methods of their own from stored
 * values, and the two riposte functions tie a ring to its owner. The crosshair is painted into an
 * image for the cursor.
 */
#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "game/fx/effects.hpp"

void zap(Node &parent, Vec2 from, Vec2 to, Color c) {
  constexpr double LIFE = .2;
  int seed = int(fx_rnd.whole(0, 9999));
  Vec2 way = to - from;
  fx(parent, from, {.life = LIFE, .z = 3}, [=](Pen &p, double t) {
    // The seed is fixed for each zap and the frame count is halved, so a shape holds for two
    // frames and two zaps seldom look alike.
    Rng dice(hash(int64_t(now.frames / 2), seed)); // jags anew every other frame
    int steps = max(3, int(way.length() / 22));
    Vec2 d = unit(way), side{-d.y, d.x};
    std::vector<Vec2> points{{}};
    // Only inner points are moved, so the bolt still meets both ends. A way of 110 pixels has 5
    // steps and so 4 such points.
    for (int i = 1; i < steps; i++) points.push_back(way * i / steps + side * dice.real(-9, 9));
    points.push_back(way);
    double k = 1 - t / LIFE;
    p.path(points, fade(c, .5 * k), 4).path(points, {1, 1, 1, k});
  });
}

void streak(Node &parent, Vec2 from, Vec2 to, Color c, double width, double life) {
  Vec2 way = to - from, d = unit(way), side{-d.y, d.x};
  fx(parent, from, {.life = life, .z = 4}, [=](Pen &p, double t) {
    double k = 1 - t / life;
    p.line({}, way, fade(c, .35 * k), 2 * width * k + 1).line({}, way, fade(lighten(c, .3), .8 * k), width * k + 1);
    p.line({}, way, {1, 1, 1, k}, max(1, .3 * width * k));
    for (int i = 0, n = int(way.length() / 24); i < n; i++) // sparks run along it
      p.dot(way * mod(.618 * i + 3 * t, 1) + side * (std::sin(2.3 * i + 20 * t) * width), fade(lighten(c, .5), k));
  });
}

void light_pillar(Node &parent, Vec2 foot, Color c) {
  constexpr double LIFE = .75, HEIGHT = 90;
  fx(parent, foot, {.life = LIFE, .z = 3, .add = true}, [=](Pen &p, double t) {
    // Counted in rows of 2 pixels, so a HEIGHT of 90 is 180 pixels. It is reached after .18 of the
    // life, about .14 seconds.
    double k = t / LIFE, reach = ease(clamp(k / .18, 0, 1), .3) * HEIGHT,
           half = max(.5, 4.5 * (1 - smoothstep(.35, 1, k)));
    double left = 1 - smoothstep(.7, 1, k);
    Color core = lighten(c, .6);
    p.grid = 2;
    for (int row = 0; row < int(reach); row++) {
      double up = row / HEIGHT;
      int w = int(std::ceil(half * (1 - .35 * up)));
      for (int x = -w; x <= w; x++) {
        double edge = abs(x) / max(w, 1.);
        // A checkerboard loosens the sides. Above .6 of the height, 3 * x makes no difference to
        // the remainder, so every third row is left out whole.
        if ((edge > .6 && (row + x) % 2 == 0) || (up > .6 && (row + 3 * x) % 3 == 0)) continue; // thins out
        p.dot({2 * x, -2 * row - 2}, fade(abs(x) <= 1 ? core : c, (1 - up * up) * left * (1 - .7 * edge) * .55));
      }
    }
    double ring = ease(clamp(k / .5, 0, 1), .35) * 26; // dashes run out along the ground
    for (int s : {-1, 1})
      for (int i = 0; i < 4; i++) p.dot({s * (ring - 2 * i), -2}, fade(c, (1 - k) * .8 * (1 - .22 * i)));
    if (k < .2) p.rect({-8, -4, 16, 4}, fade(core, .8 * (1 - k / .2)));
  });
}

void reveal(Node &parent, Vec2 at, Node *to, const Texture &item, Color c) {
  constexpr double LIFE = 1.1, RISE = .3;
  fx(parent, at, {.life = LIFE, .z = 20}, [=, finder = Ref<Node>(to)](Pen &p, double t) {
    // Looked up anew each frame, since the node may be gone by then; the goal is then 30 above
    // `at`. While it lives, the item follows it even after the rise.
    Node *n = finder.get();
    Vec2 goal = n ? n->pos - Vec2{0, 40} : at - Vec2{0, 30};
    p.at = mix({}, goal - at, CUBIC_OUT(clamp(t / RISE, 0, 1)));
    double left = clamp((LIFE - t) / .25, 0, 1), glow = clamp(t / .2, 0, 1) * left;
    if (t < .4) p.ring({}, 6 + 90 * t, fade(lighten(c, .4), .8 * (1 - t / .4)), 2);
    for (int i = 0; i < 8; i++) {
      Vec2 d = polar(1.4 * t + TAU * i / 8), side{-d.y, d.x};
      p.poly({d * 5 + side * 2, d * (i % 2 ? 18 : 24), d * 5 - side * 2}, fade(lighten(c, .5), .35 * glow));
    }
    p.disc({}, 10, fade(c, .25 * glow)).disc({}, 6, {1, 1, 1, .35 * glow});
    // The item swells to 1.35 just as it arrives, within .12 seconds on either side.
    if (item) p.pic(item, {}, 0, {1, 1, 1, left}, 1 + .35 * clamp(1 - abs(t - RISE) / .12, 0, 1));
    // In the last .2 seconds `w` falls from 1 to 0, and a cross of light shrinks and fades with
    // it.
    if (double w = (LIFE - t) / .2; w < 1)
      p.rect({-14 * w, -1, 28 * w, 2}, {1, 1, 1, w}).rect({-1, -14 * w, 2, 28 * w}, {1, 1, 1, w});
  });
}

namespace {
// Keeps all the marks of one parent in a single node, so that many shots don't mean many nodes.
// The marks age in frame, and scorch adds to them.
struct Scorches : Node {
  static constexpr double LIFE = 7, COOL = .5;
  struct Mark {
    Vec2 at;
    double age;
    Color color;
    bool big;
    int variant;
  };
  std::vector<Mark> marks;

  void frame(double dt) override {
    for (Mark &m : marks) m.age += dt;
    Body *on = as<Body>(parent());
    // Once a Body has no shape switched on, its marks go too. That includes a Body with no shapes
    // at all.
    bool gone = on && std::none_of(on->shapes.begin(), on->shapes.end(), [](const Shape &s) { return s.on; });
    std::erase_if(marks, [&](const Mark &m) { return gone || m.age > LIFE; });
  }
  void draw(Draw &d) override {
    for (const Mark &m : marks) {
      // The soot fades in steps: full for 3.85 seconds, .6 up to 5.6, then .3 until it goes at 7.
      double r = m.big ? 2 : 1, a = m.age < .55 * LIFE ? 1 : m.age < .8 * LIFE ? .6 : .3, c = m.age / COOL;
      Color soot{.05, .04, .05, .55 * a};
      Pen p(d);
      p.at = m.at;
      p.rect({-r - 1, -r, 2 * r + 3, 2 * r + 1}, soot).rect({-r, -r - 1, 2 * r + 1, 2 * r + 3}, soot);
      // Variant 0 has a speck on the right, 1 none, 2 both, 3 one on the left.
      if (m.variant % 2 == 0) p.dot({r + 2, -1}, soot);
      if (m.variant >= 2) p.dot({-r - 2, 1}, soot);
      if (c >= 1) continue;
      Color hot = c < .25 ? Color{} : c < .6 ? lighten(m.color, .3) : darken(m.color, .35);
      p.rect(m.big ? Rect{-1, -1, 3, 3} : Rect{0, 0, 1, 1}, hot);
    }
  }
};
} // namespace

void scorch(Node &parent, Vec2 at, Color c, bool big) {
  Scorches *all = nullptr;
  for (Node *n : parent.children())
    if (!all) all = as<Scorches>(n);
  if (!all) all = &parent.add<Scorches>([](Scorches &s) { s.z = 1; });
  all->marks.push_back({round(at), 0, c, big, int(fx_rnd.whole(0, 3))});
  // New marks go to the end, so the first is the oldest.
  if (all->marks.size() > 40) all->marks.erase(all->marks.begin());
}

void Beam::draw(Draw &d) {
  constexpr Color CORE = "#e8fbff", LIGHT = "#7fdcff", DEEP = "#2a7ad8";
  if (power <= .01) return;
  // The height is full at power .5, the width only at about .71, so a growing beam shoots up
  // before it widens.
  double w = std::lround(width * min(1, 1.4 * power)), h = std::lround(height * min(1, 2 * power));
  auto wave = [](double k) { return std::sin(k * PI); }; // nothing at both ends
  Pen p(d);
  for (int i = 0; i < 3; i++) {
    // Three layers of 1, .68 and .36 of the width overlap, which makes the middle brightest.
    double lw = std::lround(w * (1 - .32 * i));
    p.rect({-std::floor(lw / 2), -h, lw, h}, fade(LIGHT, (.12 + .1 * i) * power));
  }
  p.rect({-1, -h, 2, h}, fade(CORE, .75 * power));
  drift(6, .9 * direction, _t, [&](int, double k) {
    p.rect({-std::floor(w / 2), -std::round(k * h), w, 1}, fade(CORE, .35 * power * wave(k)));
  });
  drift(3, .6 * direction, _t, [&](int, double k) {
    double half = std::lround(w / 2 + 3), y = -std::round(k * h);
    Color c = fade(LIGHT, .8 * power * wave(k));
    p.rect({-half, y, 2 * half, 1}, c).rect({-half - 1, y + 1, 2, 1}, c).rect({half - 1, y + 1, 2, 1}, c);
  });
  for (int i = 0; i < 16; i++) {
    // Place, speed and start come from noise by the mote's number, so nothing is stored for it;
    // mod brings it back into the beam in either direction.
    double k = mod(PIX::noise(i, 2, 23) + _t * (.5 + .9 * PIX::noise(i, 1, 23)) * direction, 1);
    Color c = i % 3 == 0 ? CORE : i % 3 == 1 ? LIGHT : lighten(DEEP, .3);
    p.rect({(PIX::noise(i, 3, 23) - .5) * (w + 6), -k * h, 1, 2 + i % 3}, fade(c, power * wave(k)));
  }
  p.rect({-.7 * w, -2, 1.4 * w, 2}, fade(CORE, .6 * power));
}

RiposteRing &riposte_ring(Node &owner, const double &left) {
  return owner.parent()->add<RiposteRing>([&](RiposteRing &r) {
    r.owner = owner;
    // Only the address is kept, so `left` must live as long as the owner does. The ring becomes a
    // sibling, so the owner needs a parent.
    r.left = &left;
    r.pos = owner.pos - Vec2{0, 4};
    r.z = 5;
  });
}
void RiposteRing::frame(double dt) {
  _t += dt;
  _flare = max(_flare - dt, 0);
  Node *o = owner.get();
  // The owner is checked first, so that `left` is not read after the owner has gone.
  if (!o || *left <= 0) return free();
  pos = round(o->pos - Vec2{0, 4});
}
void RiposteRing::draw(Draw &d) {
  constexpr Color GOLD = "#ffd27a";
  if (!owner) return;
  Pen p(d);
  double a = clamp(*left / .2, 0, 1), r = std::lround(22 + 1.5 * std::sin(18 * _t) + 20 * _flare);
  p.ring({}, r + 1, fade(darken(GOLD, .4), .3 * a)).ring({}, r, fade(GOLD, min(.35 * a + 2 * _flare, 1)), 2);
  for (int i : {0, 1}) { // two sparks chase round it
    double from = 6 * _t + PI * i, to = from + .8 * PI;
    p.arc({}, r - 4, from, to, {1, 1, 1, .6 * a})
      .rect({round(polar(to, r - 4)) - Vec2{1, 1}, {2, 2}}, {1, 1, 1, .8 * a});
  }
}

Image crosshair() {
  constexpr Color BRIGHT = "#7fffd4", SHADE = "#2fa88c", LIGHT = "#e0fff4";
  Canvas c(17, 17, {8, 8});
  for (int y = -8; y <= 8; y++)
    for (int x = -8; x <= 8; x++) {
      bool ring = abs(std::hypot(x, y) - 5) < .55 && abs(x) > 1 && abs(y) > 1;
      // One of x and y is 0 here, so their sum is the distance along the axis: 6 or 7. The outline
      // then just fits at 8.
      bool tick = (!x || !y) && (abs(x + y) == 6 || abs(x + y) == 7);
      if (ring || tick) c.set_px(x, y, x + y < 0 ? BRIGHT : SHADE);
    }
  return c.dot({0, 0}, LIGHT).dot({-3, -4}, LIGHT).dot({-4, -3}, LIGHT).outline(INK);
}
// 8.5 is the middle of the 17 pixels.
void use_crosshair(bool yes) { input::cursor(yes ? crosshair() : Image(), {8.5, 8.5}, 2); }
