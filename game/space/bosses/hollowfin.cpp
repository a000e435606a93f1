// Hollowfin: a head that opens, and ten armoured segments which it drags behind it like a rope. Only the head can be
// hurt, and well only while it is open.
#include "game/space/bosses/boss.hpp"

namespace {
constexpr int R[] = {34, 36, 34, 31, 28, 25, 22, 19, 16, 13}; // of each segment; the last is the tail
// place sets two neighbours LINK times the sum of their radii apart, so that they overlap: the
// head and the first segment at .75 * (40 + 34) = 55.5, the last two at .75 * (16 + 13) = 21.75.
constexpr double HEAD = 40, MOUTH = 48, LINK = .75;
// ROUND is in radians a second, so the point it swims for goes round at 430 * .45 = 193.5 a
// second: faster than its usual 170, slower than the 210 of its rage.
constexpr double CIRCLE = 430, ROUND = .45, PULL = 230, DRAWS = 1200, BITES = 64;
constexpr Color HIDE = "#4a8a7a", GLOW = "#c8fff0", PALE = "#c8e8d8";

// The ten sizes are nine tenths of R in the same order: 34 gives 30.6, 13 gives 11.7. A part's
// index reads R unchecked in place, paint_segment and draw_glow, so both lists must keep the same
// length.
const SpaceSheet SHEET{.key = "hollowfin",
  .color = "#7fe0c8",
  .parts = {30.6, 32.4, 30.6, 27.9, 25.2, 22.5, 19.8, 17.1, 14.4, 11.7},
  .turn = PI,
  .parts_below = true};

void mottle(Canvas &c, int x, int y, Rgba light, int seed) {
  if (PIX::snoise(x, y, seed, 2.5) > .72) c.set_px(x, y, mix(Color(light), PALE, .3));
}
// Both ends are painted, and nothing here asks whether a pixel is on the body, so the caller must
// keep the span inside the outline.
void side_line(Canvas &c, int from, int to, int y, const Ramp &hide) {
  for (int x = from; x <= to; x++) {
    c.set_px(x, y, hide[1]);
    if (x % 4 == 0) c.set_px(x, y - 1, hide[4]).set_px(x, y + 1, hide[2]);
  }
}

// The head is drawn facing right, and lies serves only to light it. The first number is the one
// that look passes.
Canvas paint_head(const int *k) { // open, heading, count
  return lay(k + 1, [k](double lies) {
    const Ramp hide = material_ramp(HIDE), belly = material_ramp("#74b298");
    Canvas c(120, 100), body(120, 100);
    body.oval({52, 50}, {50, 38}, INK);
    for (int i = 0; i < 22; i++) body.rect(18 + i, 6 + i / 2, 3, 6, INK).rect(18 + i, 88 - i / 2, 3, 6, INK);
    dome(c, body, hide, 26, {.25, 5, lies});
    dome(c, Canvas(120, 100).oval({84, 50}, {18, 20}, INK), belly, 12, {.2, 6, lies});
    for (int y = 0; y < 100; y++)
      for (int x = 4; x < 74; x++) {
        // e is measured in radii of the oval, so dot(e, e) is 1 at its edge; stopping at .86 keeps
        // marks off the shaded rim.
        Vec2 e{(x - 52) / 50., (y - 50) / 38.};
        if (!c.filled(x, y) || dot(e, e) > .86) continue;
        mottle(c, x, y, hide[3], 11);
        for (int plate : {22, 40, 58}) {
          // The seam bends backwards towards the flanks: at y 50 it lies on plate, at y 80 it is
          // 900 / 70, about 13 pixels, behind it.
          double off = x - (plate - (y - 50) * (y - 50) / 70.);
          if (abs(off) < .6) c.set_px(x, y, hide[1]);
          if (off > .6 && off < 1.6) c.set_px(x, y, hide[4]);
        }
      }
    for (Vec2 scar : {Vec2{30, 22}, {46, 78}, {62, 30}, {14, 62}})
      for (Vec2 d : {Vec2{0, 0}, {2, 1}, {-2, 1}, {1, -2}, {-1, -1}})
        c.dot(scar + d + Vec2{1, 1}, hide[1]).dot(scar + d, "#d8d0b8");
    side_line(c, 8, 69, 50, hide);
    for (int i = 0; i < 6; i++)
      for (int y : {34 - 2 * (i % 2), 66 + 2 * (i % 2)}) c.rect(20 + 9 * i, y, 2, 1, GLOW);
    for (int y : {25, 75}) c.disc(78, y, 5, INK).disc(78, y, 3.4, "#c08a2a").rect(78, y - 1, 2, 2, "#ffe08a");
    if (!k[0])
      return c.line({84, 34}, {98, 46}, INK, 2).line({98, 46}, {98, 54}, INK, 2).line({98, 54}, {84, 66}, INK, 2);
    c.disc(96, 50, 19, "#100818").disc(92, 50, 9, "#3a2a5a").disc(90, 50, 4, "#c8f4ff");
    for (int i = 0; i < 16; i++) {
      Vec2 way = polar(TAU * i / 16), root = Vec2{96, 50} + way * 18;
      c.line(root, root - way * 5, "#c8c0a8", 2).line(root, root - way * 4, "#f0ecd8");
    }
    return c;
  });
}

Canvas paint_segment(const int *k) { // index, heading, count
  return lay(k + 1, [k](double lies) {
    int r = R[k[0]], long_r = int(std::lround(1.3 * r));
    bool tail = k[0] == 9, fins = k[0] % 3 == 1;
    // Fins reach 2.2 r to each side of the middle, hence the extra 3 r. For the tail, r is 13,
    // side 69 and m 34, and its fluke ends at x 34 - 17 - 13 = 4, still on the canvas.
    int side = 3 * r + 30 + (fins ? 3 * r : 0), m = side / 2;
    const Ramp hide = material_ramp(HIDE), web = material_ramp(darken(HIDE, .25));
    Canvas c(side, side), body(side, side);
    if (fins) // swept back from each flank, and ragged behind
      for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) {
          Vec2 v{x + .5 - m, y + .5 - m};
          double off = abs(v.y) - .6 * r, back = -v.x;
          // The fin leans back as it leaves the body: at its root it spans -.15 r to .9 r behind
          // the middle, at its tip .97 r to 1.7 r.
          if (off < 0 || off > 1.6 * r || back < .7 * off - .15 * r || back > .5 * off + .9 * r) continue;
          if (back > .5 * off + .8 * r && PIX::noise(x, y, r) > .5) continue;
          // A flank is lit if it points up the screen once the picture is turned by lies. With the
          // darker rays, the index below stays within 1 to 3.
          bool lit = Vec2{0, v.y}.turned(lies).y < 0, ray = mod(std::atan2(back, off) * 9, 1) < .22;
          c.set_px(x, y, web[size_t(2 + lit - ray)]);
        }
    body.oval({m, m}, {long_r, r}, INK);
    for (int i = 0; tail && i < 14; i++)
      body.rect(m - long_r - i, m - 4 - i, 2, 6 + i / 2, INK).rect(m - long_r - i, m - 2 + i, 2, 6 + i / 2, INK);
    dome(c, body, hide, .9 * r, {.25, r, lies});
    for (int y = m - r; y <= m + r; y++)
      for (int x = m - long_r; x <= m + long_r; x++) {
        Vec2 v{x + .5 - m, y + .5 - m};
        double e = std::hypot(v.x / long_r, v.y / r);
        if (!c.filled(x, y) || e > 1 - 1.5 / r) continue;
        if (e < .8) mottle(c, x, y, hide[3], r + 7);
        // ridge is how deep a pixel lies inside the dark back, and is negative outside it. Halving
        // x and y makes the ragged edge jump in steps of two pixels.
        double ragged = (PIX::noise(x / 2, y / 2, r + 31) - .5) * .5 * r,
               ridge = r * (.62 - .25 * abs(v.x) / long_r) + ragged - abs(v.y);
        if (abs(v.x) < .62 * long_r && ridge > 0)
          c.set_px(x, y, ridge < 1.5 ? to8(mix(hide[0], hide[1], .5)) : hide[1]);
        for (double plate : {-.5, 0., .5}) {
          double off = v.x - (plate * long_r - v.y * v.y / (2.2 * r));
          if (abs(off) < .6) c.set_px(x, y, hide[0]);
          if (off > .6 && off < 1.6) c.set_px(x, y, hide[4]);
        }
      }
    side_line(c, m - long_r + 3, m + long_r - 3, m, hide);
    // draw_glow lays its light on these same two spots, half of R from the middle, so they must
    // move together.
    return c.set_px(m, m - r / 2, GLOW).set_px(m, m + r / 2, GLOW);
  });
}

// fight steers the head and picks its attacks, and place then drags the segments along by their
// positions alone. The empty state is swimming; "spit" and "inhale" open the mouth, and both fall
// back to it when their time is up.
struct Hollowfin : SpaceBoss {
  double spit = 3.5, krill = 8, inhale = 6;
  double circling = 0, bite = 0; // where on its circle it is; when it may bite again

  // _state_time runs down to 0, so the mouth counts as shut once the state has no time left.
  bool open() const { return in("spit", "inhale") && _state_time > 0; }
  // A segment takes nothing. On the head a hit of 10 counts as 5 while it is shut, 10 while it
  // spits and 15 while it inhales.
  double factor(const BossPart *p) override { return p ? 0 : !open() ? .5 : in("inhale") ? 1.5 : 1; }

  // Each is pulled by the one before it, and never pushed.
  void place(BossPart &p) override {
    Vec2 before = p.index ? parts[size_t(p.index) - 1]->pos : pos;
    double link = LINK * ((p.index ? R[p.index - 1] : HEAD) + R[p.index]);
    // At the start there is no earlier position to be dragged from, so the body is laid out
    // straight behind the head.
    if (t == 0) p.pos = before - polar(turn, link);
    if (distance(before, p.pos) > link) p.pos = before + ::aim(before, p.pos) * link;
    p.aim = angle(before - p.pos);
  }

  void fight() override {
    bool enraged = part < .25;
    double speed = enraged ? 210 : 170, face = angle(way);
    Vec2 mouth = out(MOUTH);
    switch (_state) {
    case "spit"_s:
      speed = 60;
      // The state lasts 1.6 seconds, so the mouth stands open for .6 before the volley;
      // strikes_once keeps the rest of the time from firing again.
      if (_state_time < 1 && strikes_once()) {
        double at = angle(lead(mouth, *foe, 320) - mouth);
        for (double off : {-.45, -.15, .15, .45})
          shot(mouth, at + off, 300, {.damage = 10, .lifetime = 3.2, .color = "#e0d4b8", .style = "glob"});
        play({.snd = {{"impact", 0, .5}}}, mouth);
      }
      then("", 0);
      break;
    case "inhale"_s:
      speed = 25;
      draw_in(mouth);
      then("", 0);
      break;
    default:
      circling += ROUND * dt;
      // Getting home comes first, then catching up in a straight line, and only then circling.
      // circling stands still during an attack, so the circle goes on where it was left.
      face = angle(astray(pos) ? home - pos : hurry() > 0 ? way : way + polar(circling, CIRCLE));
      speed += hurry();
      if (hurry() > 0) break; // nobody is drawn in by what he doesn't see
      if (due(spit, enraged ? 5 : 6.5))
        go("spit", 1.6);
      else if (part < .6 && due(inhale, 14))
        go("inhale", 3.2, {"teleport_in", -2, .5});
    }
    look_to(face, in("") ? 1.4 : 2.2);
    // It moves where it points, not where it wants to face, so turns are wide. The clamp keeps a
    // long step from overshooting the wanted velocity.
    velocity = mix(velocity, polar(turn, speed), clamp(2 * dt, 0, 1));
    // With four escorts about, three more may still come, so there can be seven.
    if (due(krill, 18) && escorts.size() < 5)
      for (int i = 0; i < 3; i++) escort("shoal_krill", rnd.pick(parts)->pos + polar(rnd.real(0, TAU), 30));
  }
  void draw_in(Vec2 mouth) {
    double reach = distance(mouth, foe->pos);
    if (reach < DRAWS) foe->velocity += ::aim(foe->pos, mouth) * PULL * dt;
    // The timer is asked only within reach. At 1.2 seconds apart, one breath of 3.2 seconds has
    // room for three bites.
    if (reach > BITES || !due(bite, 1.2)) return;
    harm(18, mouth);
    play({.snd = {{"slash", 0, .6}}}, mouth);
  }

  Heading look() override { return heading("hollowfin", {open()}, turn, HEADINGS, paint_head); }
  Heading look(const BossPart &p) override {
    return heading("hollowfin's back", {p.index}, p.aim, HEADINGS, paint_segment);
  }
  void draw_glow(Pen &p, const BossPart &of) override { // a wave of light runs down its body
    // A pulse returns after 4 / 2.4, about 1.7 seconds, and reaches the next segment .23 seconds
    // later. A segment is lit for the first quarter of that round.
    double wave = mod(2.4 * now.live - .55 * of.index, 4);
    if (wave >= 1 || of.broken) return;
    for (int s : {-1, 1}) {
      Vec2 at = ::floor(Vec2{0, s * R[of.index] / 2}.turned(of.aim));
      Color c = fade(GLOW, wave < .45 ? .55 : .3);
      p.rect({at - Vec2{2, 0}, Vec2{5, 1}}, c).rect({at - Vec2{0, 2}, Vec2{1, 5}}, c);
      p.rect({at - Vec2{1, 1}, Vec2{3, 3}}, c).dot(at, {});
    }
  }
  void draw_under(Pen &p) override {
    if (!in("inhale")) return;
    double q = std::floor(t / .04) * .04;
    for (int i = 0; i < 18; i++) {
      // k runs from 0 to 1 as a mote is sucked in: it starts 278 from the mouth, is at 75.5 when k
      // is .5, and ends at 8. It fades in over the first third, so it doesn't pop up.
      double k = mod(.9 * q + PIX::noise(i, 2, 77), 1), alpha = min(1, 3 * k), far = 8 + 270 * (1 - k) * (1 - k);
      Vec2 way = polar((PIX::noise(i, 1, 77) - .5) * 1.9), mouth{MOUTH, 0};
      int tail = 6 + int(18 * k);
      for (int j = 0; j < tail; j++)
        p.rect({mouth + way * (far + 1.5 * j), Vec2{2, 2}}, fade(GLOW, alpha * (.35 + .6 * (1 - double(j) / tail))));
      p.rect({mouth + way * far, Vec2{3, 3}}, fade({}, alpha));
    }
  }
};
const Rows<SpaceBossRow> here{space_boss<Hollowfin>(SHEET)};
} // namespace
