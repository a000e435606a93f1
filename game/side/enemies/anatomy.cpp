/*
 * Turns an `Anatomy`, a plan with its words and numbers, into a picture, and works out which
 * picture a creature shows at the moment. `paint` makes a canvas and a `Painter`; the plan's
 * method lays out the body and calls the shared parts for it. The order of those calls matters:
 * later parts cover earlier ones, and `body` and `shell` leave in `top` the upper edge that `back`
 * grows from. `pose` gives the step and the openings in the form `paint` takes them, and `stand`
 * the offset to show the picture at.
 */
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
constexpr Color MOUTH = "#2a0c10", TOOTH = "#f4ecd0";
constexpr int MARGIN = 10; // on each side of the picture, for tails, horns and wings

// The darkest bodies would sink into the walls of caves: they take some of their glow.
double gloom(const Anatomy &a) { return clamp((.34 - max(a.color.r, max(a.color.g, a.color.b))) * 4, 0, 1); }

// It keeps references, so the anatomy and the canvas must outlive it. Members are set in the order
// they stand in: the ramps, `grown` and `top` read `a` and `c`, which have to stay above them.
struct Painter {
  const Anatomy &a;
  Canvas &c;
  // From 0, shut, to 1, wide open. `leaper` overwrites it.
  double open;
  Ramp r = hide_ramp(a.color), belly = hue_ramp(a.belly, 4);
  // A walker 11 long and 6 tall gets 1.02. A serpent has no length, so 8 stands in: with a
  // thickness of 4 that gives .71, raised to .85.
  double grown = clamp(std::sqrt(max(a.len, 8) * a.tall) / 8, .85, 1.3); // its head's size
  std::vector<int> top = std::vector<int>(size_t(c.width), 0);           // of the body, in each column; 0: none

  Color tone(int i) const { return r[size_t(i)]; }
  Tone lit(double shade) const { return ::tone(r, shade, .15, .35, SOFT); }
  // Works by finding the colour in the hide's ramp. The ends hold, so the darkest stays as it is
  // when made darker.
  Rgba stepped(Rgba px, int by) const { // so many colours darker or lighter
    for (int i = 0; i < 5; i++)
      if (r[size_t(i)] == px) return r[size_t(clamp(i + by, 0, 4))];
    // A colour that is not of the hide passes unchanged.
    return px;
  }
  // Paints a pixel and keeps the highest one of its column for `back`. Columns are counted from
  // the canvas's left edge, margin included, hence `c.ox`; what lies outside counts for the
  // outermost column.
  void cover(int x, int y, Rgba px) {
    c.set_px(x, y, px);
    int &t = top[size_t(clamp(x + c.ox, 0, c.width - 1))];
    t = t ? min(t, y) : y;
  }
  void path(std::initializer_list<Vec2> points, Color color, int size = 1) {
    for (const Vec2 *p = points.begin(); p + 1 < points.end(); p++) c.line(p[0], p[1], color, size);
  }
  // A part that lies on the body: a dark rim sets it off.
  void ball(Vec2 at, Vec2 half, double shade = .55) {
    c.oval(at + Vec2{.7, .5}, half + Vec2{.7, .7}, tone(1)).oval(at, half, lit(shade));
  }

  // An oval whose half height changes along its length, with noise on its edge. `dx` is -1 at the
  // head's end and 1 at the tail's.
  void body(Vec2 at, Vec2 half) {
    for (int y = int(at.y - half.y - a.hump) - 2; y <= at.y + half.y + 1; y++)
      for (int x = int(at.x - half.x) - 2; x <= at.x + half.x + 1; x++) {
        // With a taper of .15, a half height of 6 is 6.9 in front and 5.1 behind.
        double dx = (x - at.x) / half.x, under = half.y * (1 - a.taper * dx);
        // The hump is highest at `dx` -.5, where it adds a quarter of its number: 8 lifts the back
        // by 2. Below the middle it has no say, so the belly keeps its line.
        double over = under + a.hump * max(0, -dx) * (1 - abs(dx)), dy = (y - at.y) / (y < at.y ? over : under);
        if (dx * dx + dy * dy > 1 + .1 * (PIX::snoise(x, y, int64_t(a.seed) + 3, 4) - .5)) continue;
        Rgba px = pick(r, .52 - .14 * dx - .42 * dy, x, y, SOFT);
        if (dy > .5 && dx > -.85)
          px = pick(belly, .6 - 1.1 * (dy - .5) - .1 * dx, x, y, SOFT);
        else if (double band = mod((dx + 1) / 2 * a.segs, 1.); a.segs > 0)
          px = stepped(px, band < .13 ? -1 : band < .26 && dy < -.2);
        // Belly pixels lie below this limit and stay plain. A mottle of 0 asks for noise above 1;
        // more of it lowers the bar and gives more dark spots.
        if (dy < .5 && PIX::snoise(1.3 * x, 1.3 * y, int64_t(a.seed) + 9, 2.5) > 1 - a.mottle / 2) px = stepped(px, -1);
        cover(x, y, px);
      }
  }
  void shell(Vec2 at, Vec2 half) {
    Ramp s = hide_ramp(a.shell_color);
    // The filler paints through `cover` by itself, so that spines and the like stand on the shell
    // and not on the body beneath it.
    c.oval(
      at, half,
      [&](double dx, double dy, int x, int y) {
        // A tenth of each plate is seam, slanted by `dy`. Where a seam meets the rim, the rim's
        // colour wins.
        bool seam = mod((dx + 1) / 2 * a.shell_plates - .3 * dy, 1.) < .1, rim = y >= int(at.y) - 1;
        cover(x, y, seam || rim ? s[size_t(rim)] : pick(s, .5 - .2 * dx - .5 * dy - .2 * dx * dx, x, y, SOFT));
        return Rgba{};
      },
      -1, 0);
    c.line(at + half * Vec2{-.5, -.72}, at + half * Vec2{0, -.85}, lighten(s[4], .3));
  }

  // Must come after `body` and `shell`, or `top` is still empty. Each word starts from the same
  // edge, as nothing here goes through `cover`; so two words overlap rather than stack, the later
  // one on top. An empty word matches no case, nor does "shell", which `walker` paints.
  void back(double from, double to, int step) {
    for (const State &word : a.back)
      for (int x = int(from); x <= int(to); x++) {
        int n = x - int(from), y = top[size_t(clamp(x + c.ox, 0, c.width - 1))];
        double t = double(n) / max(1, int(to) - int(from));
        // No body in this column, so there is nothing to stand on.
        if (!y) continue;
        int tall = 0;
        switch (word) {
        case "spines"_s:
          if (n % 5) break;
          // The height hangs on the column and not on the step, so the spines don't flicker as it
          // moves.
          tall = 4 + int(3 * PIX::noise(x, 2, 6));
          c.poly({{x - 1, y + 1}, {x + 1, y + 1}, {x + 3, y - tall}}, tone(2));
          c.line({x + 1, y}, {x + 3, y - tall}, tone(4)).dot({x + 3, y - tall}, "#fff8e8");
          break;
        case "quills"_s:
          if (n % 2) break;
          tall = 4 + int(3 * PIX::noise(x, 1, 5));
          c.line({x, y + 2}, {x + .6 * tall, y - tall}, tone(n % 4 ? 1 : 3)).dot({x + .6 * tall, y - tall}, a.glow);
          break;
        case "plates"_s:
          if (n % 6) break;
          c.poly({{x - 1, y + 2}, {x + 1, y - 3}, {x + 5, y + 2}}, tone(2));
          c.line({x - 1, y + 1}, {x + 1, y - 3}, tone(4)).line({x + 2, y - 2}, {x + 5, y + 2}, tone(1));
          break;
        case "sail"_s:
          // An arch: nothing at both ends, about 8 in the middle. The ripple takes the step, so
          // the sail waves, and it can push the ends below zero, which the next line drops.
          tall = int(8 * std::sin(PI * t) + .8 * std::sin(1.5 * step + 6 * t));
          if (tall <= 0) break;
          c.rect(x, y - tall, 1, tall, n % 4 ? mix(darken(a.glow, .45), tone(2), .35) : tone(1));
          c.set_px(x, y - tall, darken(a.glow, .1));
          break;
        case "nodes"_s:
          if (n % 6 != 3) break;
          c.disc(x, y, 1.6, darken(a.glow, .3)).set_px(x, y - 1, lighten(a.glow, .4));
          break;
        case "crest"_s:
          // Rises and falls within the first .6 of the back. At its peak, `t` .3, every third
          // column is 7 tall and the others 5.
          tall = int(5.5 * std::sin(PI * min(t / .6, 1)) + (n % 3 ? 0 : 2));
          if (t > .6 || tall <= 0) break;
          c.rect(x, y - tall, 1, tall + 1, tone(1 + n % 2)).set_px(x, y - tall, tone(4));
          break;
        case "fronds"_s: {
          if (n % 5 != 1) break;
          Vec2 tip{x + 2 + 1.5 * std::sin(1.6 * step + .4 * x), y - 7};
          c.line({x, y}, tip, darken(a.glow, .4)).dot(tip, a.glow).dot(tip + Vec2{1, 0}, a.glow);
          break;
        }
        case "vents"_s:
          if (n % 7 != 2) break;
          c.rect(x - 1, y - 1, 4, 3, tone(1)).rect(x, y - 1, 2, 3, darken(a.glow, .4)).rect(x, y - 2, 2, 1, a.glow);
          break;
        }
      }
  }

  void leg(Vec2 hip, Vec2 knee, Vec2 foot, bool far) {
    // Far legs sink towards the ink and lose their rim and the light on the knee, so that they
    // read as lying behind.
    Color bone = far ? mix(tone(1), INK, .45) : mix(tone(2), tone(1), .4), rim = far ? bone : tone(0);
    if (a.leg == "stout"_s) {
      // The same limb, 1.5 wider, goes first; what the fill leaves uncovered is the rim.
      if (!far) c.limb({hip, knee, foot - Vec2{0, 1}}, {6, 5, 4}, rim);
      c.limb({hip, knee, foot - Vec2{0, 1}}, {4.5, 3.5, 3}, far ? Filler(bone) : Filler(lit(.5)));
      c.rect(int(foot.x) - 2, int(foot.y), 4, 1, rim).dot(foot - Vec2{2, 0}, far ? bone : Color("#e8e0c8"));
    } else {
      int w = a.leg == "stilt"_s ? 1 : 2;
      c.line(hip, knee, bone, w).line(knee, foot, bone).dot(foot - Vec2{1, 0}, bone);
      if (!far) c.dot(knee, tone(4));
    }
  }

  void tail(Vec2 at, int step) {
    // 1.57 is about a quarter turn, so steps 0 to 3 give 0, 1.5, 0 and -1.5 and the cycle closes.
    double sway = 1.5 * std::sin(1.57 * step);
    auto p = [&](double x, double y) { return at + Vec2{x, y}; };
    switch (a.tail) {
    case "whip"_s:
      // The sway grows along the whip, from .5 to 1.5 times, while its root stays fixed to the
      // body.
      c.limb({at, p(5, -1 + .5 * sway), p(10, 1 + sway), p(14, -1 + 1.5 * sway)}, {3.5, 2.5, 1.5, 1}, tone(2));
      break;
    case "sting"_s:
      c.limb({at, p(5, -4), p(7, -9 + sway)}, {3.5, 3, 2}, lit(.5));
      c.line(p(7, -9 + sway), p(4, -11 + sway), tone(4)).dot(p(4, -11 + sway), a.glow);
      break;
    case "club"_s:
      c.limb({at, p(7, 1 + sway)}, {3.5, 2}, tone(2)).oval(p(8, 1 + sway), {3, 3}, lit(.6));
      c.dot(p(11, 2 + sway), "#f0e8d0").dot(p(8, -2 + sway), "#f0e8d0");
      break;
    case "fan"_s:
      for (int k = 0; k < 4; k++) {
        Vec2 d = polar(-.75 + .4 * k), tip = p(9 * d.x, 8 * d.y + sway);
        c.limb({at, tip}, {1, 2.5}, k % 2 ? tone(2) : darken(a.glow, .35)).dot(tip, k % 2 ? tone(4) : a.glow);
      }
      break;
    case "barb"_s:
      c.limb({at, p(9, sway)}, {3, 1.5}, tone(2))
        .poly({p(7, sway - 3), p(12, sway), p(7, sway + 3), p(9, sway)}, tone(3));
      break;
    }
  }

  void eyes(Vec2 at) {
    constexpr Vec2 PLACES[] = {{0, 0}, {3, -2}, {4, 1}, {0, -3}, {6, -1}, {2, 3}};
    // From the last to the first, so that the main eye, at `at` itself, ends up on top. More than
    // six are cut to six, the places there are; 0 paints none.
    for (int i = min(6, int(a.eyes)) - 1; i >= 0; i--) {
      Vec2 e = floor(at + PLACES[i]);
      int x = int(e.x), y = int(e.y);
      if (i) {
        c.rect(x, y, 2, 1, a.glow).set_px(x + 1, y, darken(a.glow, .45));
        continue;
      }
      paint_eye(c, e, a.glow);
    }
  }

  // `at` is the middle of the skull and the front is at negative x. Offsets through `p` grow with
  // the body. `open` is read here once, so a plan that changes it must do so before the call.
  void head(Vec2 at) {
    double k = grown, o = open;
    auto p = [&](double x, double y) { return at + Vec2{x, y} * k; };
    auto skull = [&](double x, double y) { ball(at, Vec2{x, y} * k, .58); };
    switch (a.head) {
    case "mandibles"_s:
      skull(4, 3.6);
      for (int s : {1, -1}) {
        // Each jaw stands 1.5 off the middle when shut and 4 when wide open; `s` mirrors it.
        double wide = s * (1.5 + 2.5 * o);
        c.limb({p(-3, 1 + s), p(-7, 1 + wide + s), p(-9, 1 + .4 * wide)}, {2.2 * k, 2 * k, 1}, tone(s > 0 ? 1 : 3));
        c.dot(p(-9, 1 + .4 * wide), "#e8e0c8");
      }
      eyes(p(-1, -1));
      break;
    case "stalks"_s:
      // The eyes sit on the stalks, so `eyes` is not called, and there are two at least even if
      // the text asks for fewer. They come before the skull, which hides their roots.
      for (int i = max(2, int(a.eyes)) - 1; i >= 0; i--) {
        Vec2 tip = floor(p(-4 + 5 * i, -8 + 1.5 * (i % 2) + std::sin(3 * o + i)));
        c.limb({p(-2 + 2 * i, -1), tip}, {2.5, 1.5}, tone(2 - i % 2)).oval(tip, {1.9, 1.9}, darken(a.glow, .4));
        c.rect(int(tip.x) - 1, int(tip.y) - 1, 2, 2, a.glow).dot(tip - Vec2{1, 0}, INK);
      }
      skull(4, 3.4);
      c.line(p(-4, 1.5), p(-1, 1.5 + o), INK).dot(p(-4, 0), tone(0));
      break;
    case "beak"_s: {
      skull(4, 3.8);
      Color horn = mix(tone(4), "#e8c870", .6);
      c.poly({p(-3, .5 + o), p(-7, 2 + 2.5 * o), p(-2, 3 + o)}, darken(horn, .4));
      c.poly({p(-2, -2), p(-6, -1.5), p(-9, 2), p(-3, .8)}, horn).line(p(-3, -2), p(-6, -1.5), lighten(horn, .5));
      eyes(p(0, -1));
      break;
    }
    case "sucker"_s:
      skull(4.6, 4.4);
      c.oval(p(-2.5, .5), Vec2{1, 1} * (2.6 + 1.2 * o) * k, "#2a0c14");
      // Six teeth on the very radius of the mouth above, so they move outwards with it as it
      // opens.
      for (int i = 0; i < 6; i++) c.dot(p(-2.5, .5) + polar(i * PI / 3, (2.6 + 1.2 * o) * k), "#f0e8d0");
      eyes(p(2, -3));
      break;
    case "horn"_s: {
      Color horn = mix(tone(4), "#e8dcb0", .6);
      skull(4.4, 4);
      c.poly({p(-3, -2), p(0, -3.5), p(-3, -8), p(-7, -11), p(-5, -6)}, horn);
      c.line(p(0, -3.5), p(-3, -8), darken(horn, .35)).line(p(-5, 1.5), p(-2, 1.5 + 2 * o), INK);
      eyes(p(-1, 0));
      break;
    }
    case "hood"_s:
      // Nine flaps, 22.5 degrees apart, from 90 to 270. The face comes after them and covers the
      // point where they meet.
      for (int i = 0; i < 9; i++) {
        Vec2 d = polar(deg(90 + 22.5 * i));
        c.limb({at, p(6 * d.x, 7 * d.y - 1)}, {2, 2.5}, tone(1 + i % 2));
      }
      ball(p(-2, 0), Vec2{3, 3} * k, .65);
      c.line(p(-5, 1), p(-3, 1 + 2 * o), INK);
      eyes(p(-2, -1));
      break;
    case "snout"_s:
      skull(4, 3.8);
      c.limb({p(-1, .5), p(-8, 2 - o)}, {5 * k, 2.5 * k}, lit(.6)).dot(p(-9, 1.5 - o), INK).dot(p(-8, 1 - o), INK);
      c.line(p(-7, 3.5), p(-3, 3 + 2 * o), INK);
      if (o > 0) c.limb({p(-2, 3), p(-6, 4 + o)}, {2, 1}, tone(1));
      eyes(p(0, -1.5));
      break;
    // The maw, and what any word without a case of its own falls back to.
    default: {
      skull(4.8, 4.4);
      Vec2 m = floor(p(-5, 1));
      // In quarters of opening the mouth is 1, 1, 2, 3 and 4 tall: the first quarter does not show
      // yet.
      int wide = int(5 * k), tall = 1 + int(3 * o);
      c.rect(int(m.x), int(m.y), wide, tall, MOUTH);
      for (int i = 0; i < wide; i += 2) {
        c.dot(m + Vec2{i, 0}, TOOTH);
        // In a mouth one pixel tall the lower teeth would fill the gaps between the upper ones.
        if (tall > 1) c.dot(m + Vec2{i + 1, tall - 1}, TOOTH);
      }
      eyes(p(-1, -1.5));
    }
    }
    if (a.gills)
      for (int i = 0; i < 3; i++) c.line(p(5 + 2 * i, -1), p(5.5 + 2 * i, 2), tone(0));
  }

  void walker(int f) {
    // How far a foot is ahead or behind in each quarter of a stride. It is off the floor only in
    // the first.
    constexpr double STEP[] = {0, 2, 0, -2}, RAISED[] = {1, 0, 0, 0};
    double floor = a.h - 2, rx = a.len, ry = a.tall;
    // The body sinks by a pixel on odd steps. With a height of 24, a half height of 6 and a lift
    // of 4, the middle is at 12, then 13.
    Vec2 mid{a.w / 2 + 2, floor - a.lift - ry + f % 2};
    auto legs = [&](bool far) {
      for (int i = 0; i < a.legs; i++) {
        // `k` goes from 0 at the front leg to 1 at the last. A single leg would divide by zero, so
        // it gets 0.
        double k = a.legs > 1 ? i / (a.legs - 1) : 0, spread = a.legs > 1 ? rx * (k - .5) : 0;
        // Neighbours are a quarter of a stride apart, and the far leg of a pair half a stride from
        // the near one.
        int turn = (f + i + 2 * far) % 4;
        Vec2 hip{mid.x + rx * (1.1 * k - .55) + 1.5 * far, mid.y + ry * (far ? .3 : .5)};
        Vec2 foot{hip.x + STEP[turn], floor - RAISED[turn]}, knee;
        if (a.leg == "jointed"_s) // out, and down from there
          knee = {hip.x + .6 * spread + (far ? 1 : -1), mid.y + .1 * ry}, foot.x += 1.1 * spread;
        else if (a.leg == "stilt"_s)
          knee = {hip.x + .4 * spread + 2, mix(hip.y, floor, .45)}, foot.x += .6 * spread;
        else
          knee = {hip.x + .25 * spread + 1, mix(hip.y, floor, .5)}, foot.x += .4 * spread;
        leg(hip, knee, foot, far);
      }
    };
    // From far to near: the body hides the hips of the far legs, and the near ones lie over body
    // and shell.
    legs(true);
    tail(mid + Vec2{rx - 1, 0}, f);
    body(mid, {rx, ry});
    if (has("shell"_s)) shell(mid + Vec2{1, 1}, {.95 * rx, 1.6 * ry});
    back(mid.x - .6 * rx, mid.x + .8 * rx, f);
    legs(false);
    head(mid + Vec2{-rx - 1, -.2 * ry + a.head_y});
  }
  bool has(uint32_t word) const {
    return std::any_of(a.back, std::end(a.back), [&](const State &s) { return s == word; });
  }

  void leaper(int pose) {
    bool rising = pose == 4, air = pose > 3;
    // Crouching makes it lower and longer: 10 by 7 becomes 11 by 5.25 at pose 3. Both poses in the
    // air keep that stretched shape.
    double floor = a.h - 2, squash = 1 - .25 * min(pose, 3) / 3, rx = a.len * (1.4 - .4 * squash), ry = a.tall * squash;
    // On the ground the body sinks with the crouch while the feet stay on the floor; in the air it
    // hangs from the middle of the picture and the legs follow it.
    Vec2 mid{a.w / 2, air ? a.h / 2 - 1 : floor - 4 - ry};
    Vec2 knee = mid + Vec2{.9 * rx, .9 * ry}, heel{mid.x + .75 * rx + 2, floor - 2}, foot{mid.x + .3 * rx, floor};
    if (rising) knee = mid + Vec2{rx + 1, ry}, heel = mid + Vec2{rx + 5, ry + 4}, foot = mid + Vec2{rx + 9, ry + 7};
    if (pose == 5)
      knee = mid + Vec2{.5 * rx, ry + 1}, heel = mid + Vec2{rx + 1, ry + 4}, foot = mid + Vec2{.6 * rx, ry + 7};
    double thick = a.leg == "stout"_s ? 1.25 : a.leg == "stilt"_s ? .75 : 1;
    auto hind = [&](bool far) {
      Vec2 by = far ? Vec2{-4, -1} : Vec2{};
      Color rim = far ? mix(tone(1), INK, .45) : tone(0);
      auto draw = [&](double more, const Filler &fill) {
        c.limb({mid + Vec2{.45 * rx, .1 * ry} + by, knee + by, heel + by, foot + by},
          {1.1 * ry * thick + 1 + more, .8 * ry * thick + more, 2.4 * thick + more, 2 + more}, fill);
      };
      // The near leg is drawn twice, first wider for its rim; the far one once, in shade.
      draw(far ? 0 : 1.5, rim);
      if (!far) draw(0, lit(.6));
    };
    auto fore = [&](bool far) {
      Vec2 hand = rising ? mid + Vec2{-.2 * rx, ry + 4}
        : air            ? mid + Vec2{-rx - 2, ry + 4}
                         : Vec2{mid.x - .6 * rx, floor};
      if (far) hand.x += 3;
      c.limb({mid + Vec2{-.45 * rx, .4 * ry}, hand}, {3.2 * thick, 2}, far ? mix(tone(1), INK, .45) : tone(2));
      c.line(hand, hand - Vec2{2, 0}, tone(far ? 0 : 1));
    };
    hind(true);
    fore(true);
    tail(mid + Vec2{rx - 1, 0}, pose);
    body(mid, {rx, ry});
    back(mid.x - .5 * rx, mid.x + .7 * rx, pose);
    hind(false);
    fore(false);
    // Has to stand before `head`, which reads it. The opening given to `paint` does not count for
    // leapers.
    open = air ? .6 : 0;
    head(mid + Vec2{-rx, -.4 * ry + a.head_y});
  }

  void glider(int f) {
    // Height of the wing tip as a part of its reach, negative being up: with a span of 14 it goes
    // from 14 above the root to 10.5 below.
    constexpr double BEAT[] = {-1, -.35, .75, .4};
    double rx = a.len, ry = a.tall;
    Vec2 mid{a.w / 2 + 1, a.h / 2 + 2};
    Ramp w = hide_ramp(a.wing_color, 4);
    auto wings = [&](bool far) {
      // Twin wings count down from 1, so the smaller hind pair is painted first and the front pair
      // lies over it.
      for (int pair = a.wings == "twin"_s; pair >= 0; pair--) {
        Vec2 root = mid + Vec2{-3 + 6 * pair, -.3 * ry};
        double reach = a.span * (pair ? .75 : 1), lift = BEAT[f % 4];
        Vec2 tip = root + Vec2{.5 * reach + 3 * pair, reach * lift}, elbow = root + Vec2{-2, .5 * reach * lift};
        if (far) tip += {5, lift < 0 ? -1 : -3}, elbow += {3, -1};
        wing(root, elbow, tip, mid + Vec2{rx + 1 - 3 * far, 0}, w, far);
      }
    };
    wings(true);
    tail(mid + Vec2{rx - 1, 0}, f);
    for (int k = 0; k < a.dangle; k++) {
      Vec2 hip = mid + Vec2{-1 + 4 * k, ry - 1}, foot = hip + Vec2{2 + std::sin(f + k), 4 + k % 2};
      c.line(hip, foot, tone(1)).line(foot, foot - Vec2{1, -1}, tone(1));
    }
    body(mid, {rx, ry});
    back(mid.x - .5 * rx, mid.x + .6 * rx, f);
    head(mid + Vec2{-rx, -.5 + a.head_y});
    wings(false);
  }
  void wing(Vec2 root, Vec2 elbow, Vec2 tip, Vec2 rear, const Ramp &w, bool far) {
    std::vector<Vec2> edge{root, elbow, tip};
    for (int k = 2; k < 7; k++) {
      Vec2 p = mix(tip, rear, k / 8.);
      // Points 2, 4 and 6 are pulled a quarter of the way in and 3 and 5 stay on the line, which
      // scallops the trailing edge.
      edge.push_back(k % 2 ? p : mix(p, (root + rear) / 2, .25));
    }
    edge.push_back(rear);
    double shade = far ? .3 : .7;
    c.poly(edge, [&](double dx, double dy, int x, int y) { return pick(w, shade - .12 * (dx + dy), x, y, SOFT); });
    Vec2 trail = (tip + rear) / 2;
    switch (a.wings) {
    case "fin"_s:
      c.line(root, elbow, w[far ? 1 : 3]).line(elbow, tip, w[far ? 1 : 3]);
      for (int k = 0; k < 4 && !far; k++) c.dot(mix(tip, trail, k / 3.), k % 2 ? Color(w[3]) : a.glow);
      break;
    case "vanes"_s:
      for (int k = 0; k < 4; k++) c.line(root, mix(tip, trail, k / 3.), w[far ? 1 : k % 2 ? 3 : 1]);
      break;
    default:
      for (int k = 1; k < 4; k++) c.line(elbow, mix(tip, rear, k / 4.), w[far ? 0 : 1]);
      c.line(root, elbow, tone(far ? 1 : 3), far ? 1 : 2).line(elbow, tip, tone(far ? 1 : 3)).dot(tip, "#e8e0c8");
    }
  }

  void pod(int f) {
    double floor = a.h - 2, rx = a.len * (1 + .12 * open), ry = a.tall * (1 + .1 * open);
    // The underside stays put while it swells, so a pod grows upwards.
    Vec2 mid{a.w / 2, floor - ry + 1};
    for (int k = 0; k < 5; k++) {
      double x = mid.x - rx + .5 * k * rx;
      c.limb({{mix(mid.x, x, .4), floor - 3}, {x + 1.5 * (k - 2), floor}}, {4, 2}, tone(k % 2 ? 1 : 2));
    }
    body(mid, {rx, ry});
    back(mid.x - .8 * rx, mid.x + .8 * rx, f);
    if (a.head == "stalks"_s) return head(mid + Vec2{-2, -ry + 2});
    // The other heads get the round mouth below, "iris" among them.
    if (a.head == "maw"_s) return head(mid + Vec2{-.6 * rx, -.3 * ry});
    Vec2 mouth = mid + Vec2{-.35 * rx, -.1 * ry};
    double wide = 2 + 2.5 * open;
    c.oval(mouth, Vec2{1, 1} * (wide + 1.6), tone(1)).oval(mouth, Vec2{1, 1} * (wide + .4), "#200810");
    c.oval(mouth, Vec2{1, 1} * (wide / 2 + .3), mix(a.glow, Color(), .4 * open));
    for (int k = 0; k < 6; k++) c.dot(mouth + polar(k * PI / 3 + .2 * f, wide + 1), tone(4));
    eyes(mid + Vec2{.25 * rx, -.5 * ry});
  }

  // A chain of 22 discs, the head's first. `rear` is how far it is up right now, not the most that
  // the anatomy allows.
  void serpent(int f, double rear) {
    constexpr int N = 22;
    double floor = a.h - 2, x0 = 6 + 6 * rear, legroom = a.legs > 0 ? 3 : 0;
    Vec2 at[N];
    double radius[N];
    for (int i = 0; i < N; i++) {
      // Only the front .35 of the length rises, the head the most, so the rest stays down as a
      // base.
      double t = i / 21., x = mix(x0, a.w - 3, t), raise = rear * max(0, .35 - t) / .35 * (a.h - 2 * a.tall - 10);
      // The wave only lifts: its lower half is cut to 0, or the body would dip into the floor. It
      // is weaker towards the tail.
      double wave = max(0, std::sin(8 * t - 1.57 * f)) * 2.5 * (1 - .6 * t);
      radius[i] = a.tall * (1 - .7 * t);
      at[i] = {x - .3 * raise, floor - radius[i] - legroom - raise - wave};
    }
    if (a.legs > 0)
      for (int i = 2; i < 19; i += max(1, N / int(a.legs + 1))) {
        // Beyond 3 for the legs, a disc that is lifted by more than 6 is off the ground and gets
        // none.
        if (at[i].y < floor - radius[i] - 9) continue;
        double step = 1.5 * std::sin(1.57 * f + i), y = at[i].y + radius[i] / 2;
        c.line({at[i].x + 1, y}, {at[i].x - 1 + step, floor}, mix(tone(1), INK, .5));
        c.line({at[i].x, y}, {at[i].x - 3 + step, floor}, tone(1));
      }
    if (a.frill)
      for (int k = 0; k < 9; k++) {
        Vec2 neck = at[1] + Vec2{1, 0}, d = polar(-PI / 2 + .35 * (k - 4)) * (radius[0] + 4 + 3 * rear);
        c.limb({neck, neck + d * Vec2{.7, 1}}, {2, 2.5}, k % 2 ? tone(1) : darken(a.glow, .3));
      }
    // From tail to head, so each disc covers the one behind it.
    for (int i = N - 1; i >= 0; i--)
      c.oval(at[i], Vec2{1, 1} * max(radius[i], .8), [&](double dx, double dy, int x, int y) {
        // The belly comes before the pattern, which so stays on back and sides.
        if (dy > .45) return pick(belly, .6 - .3 * dy, x, y, SOFT);
        switch (a.pattern) {
        case "zigzag"_s:
          if (abs(dy + .15 - .35 * (i % 2 ? -1 : 1) * (dx + .5)) < .22) return r[0];
          break;
        case "bands"_s:
          if (i % 4 == 0) return dy < 0 ? to8(darken(a.glow, .2)) : r[0];
          break;
        case "spots"_s:
          if (i % 4 == 1 && dy < -.1 && abs(dx) < .4) return r[1];
        }
        return pick(r, .55 - .45 * dy - .08 * dx, x, y, SOFT);
      });
    // The discs don't go through `cover`, so `back` would find nothing; these stand on the top of
    // every second disc instead. Other words for the back have no form here.
    for (int i = 3; i < 18; i += 2) {
      Vec2 up = at[i] - Vec2{0, radius[i]};
      if (has("spines"_s)) c.line(up, up + Vec2{2, -3}, tone(3));
      if (has("nodes"_s) && i % 4 == 3) c.dot(up, a.glow);
      if (has("sail"_s)) c.line(up, up + Vec2{1, -3 - i % 3}, darken(a.glow, .4));
    }
    head(at[0] + Vec2{1, 0});
  }
};
} // namespace

Canvas Anatomy::paint(int step, int open, int up) const {
  // The third argument moves the origin in by the margin, so plans count from the corner of the
  // picture proper and may paint at negative places.
  Canvas c{int(w) + 2 * MARGIN, int(h) + 2 * MARGIN, {MARGIN, MARGIN}};
  Painter p{*this, c, open / 4.};
  switch (plan) {
  case "walker"_s: p.walker(step); break;
  case "leaper"_s: p.leaper(step); break;
  case "glider"_s: p.glider(step); break;
  case "pod"_s: p.pod(step); break;
  case "serpent"_s: p.serpent(step, rear * up / 4); break;
  }
  // Clears the rows from `h - 1` down, margin included, before the outline is drawn, so that it
  // follows the flat cut. Gliders and leapers in the air have parts that hang lower.
  if (plan != "glider"_s && step < 4) c.rect(-MARGIN, int(h) - 1, c.width, MARGIN + 1, Rgba{}); // feet are flat
  return c.outline(mix(INK, glow, .2 * gloom(*this)));
}
// Here `open` goes from 0 to 1, not in quarters, and no outline is added.
void Anatomy::paint_head(Canvas &c, Vec2 at, double open) const { Painter{*this, c, open}.head(at); }
Anatomy::Pose Anatomy::pose(const Creature &c) const {
  Glimpse m = Glimpse::of(c);
  // In the air, 1 gives pose 4 and 2 gives 5. On the ground, a nearness of .5 rounds to pose 2.
  if (plan == "leaper"_s) return {m.air ? 3 + m.air : int(std::lround(m.near() * 3)), 0, 0, m.kind};
  if (plan == "walker"_s && c.on_floor && c.velocity.x == 0) m.step = 0; // or it would run on the spot
  return {m.step, m.ready, plan == "serpent"_s ? m.ready : 0, m.kind};
}
// Half the difference in height brings both lower edges together, and 1 more makes up for the row
// that `paint` clears: a body of 20 and a picture of 24 give -1.
Vec2 Anatomy::stand(const Creature &c) const { return plan == "glider"_s ? Vec2{} : Vec2{0, (c.size.y - h) / 2 + 1}; }
