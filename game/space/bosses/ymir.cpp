// Ymir: a frozen skull in a haze, ringed by six limbs of ice. While one of them stands the frost shrugs off every hit,
// and they grow back. It breathes, throws comets, and pulls everything in.
#include "game/space/bosses/boss.hpp"

namespace {
// LIMBS has to equal the number of parts in SHEET, as place() divides the circle by it. mirrored()
// works only for canvases of W by H.
constexpr int W = 236, H = 200, LIMBS = 6;
// fight() and draw_over() share MOUTH, BREATH and AIMS, so that the warning and the ray lie where
// the beam strikes.
constexpr double RING = 190, MOUTH = 96, BREATH = 1800, AIMS = 1.8, PULLS = 3,
                 LANCE = 1.6; // what every hit on it counts
constexpr Color ICE = "#bfe8ff", GLOW = "#bffff0", PIT = "#0a0c14", DEEP = "#04050b";

const SpaceSheet SHEET{
  .key = "ymir", .color = ICE, .parts = {30, 30, 30, 30, 30, 30}, .part_hull = "limb_hull", .part_hp = 90};

// --- The skull, from its right side. For one that looks to the left all is mirrored at the end, and the light before
// it.

Canvas mirrored(const Canvas &from) {
  Canvas c(W, H);
  c.image = paint(W, H, [&](int x, int y) { return from.get_px(W - 1 - x, y); });
  return c;
}
Ramp bone(bool open) { return material_ramp(open ? Color("#d8d0bc") : Color("#c8d6e0")); }

// Makes a flat silhouette and lets dome() shade it. For a skull that looks to the left, the
// silhouette is mirrored before the shading and back after it: it faces right again for the
// painting that follows, but with its light from the other side. When paint_skull() mirrors the
// finished picture, the light is back where it belongs.
Canvas paint_bone(bool open, bool left) {
  constexpr Vec2 SNOUT[] = {{150, 60}, {178, 66}, {198, 72}, {204, 77}, {202, 83}, {196, 90}, {200, 100}, {206, 110},
    {205, 122}, {202, 138}, {198, 150}, {194, 161}};
  const Ramp b = bone(open);
  Canvas c(W, H), body(W, H);
  body.oval({94, 82}, {86, 70}, INK);
  // Walks down the profile row by row. One step of i is enough, as the points lie at least five
  // rows apart, and y stops short of the last point, so i + 1 stays in the list. At y = 63,
  // halfway between the first two points, x is 164.
  for (int y = 60, i = 0; y < 161; y++) {
    if (y >= SNOUT[i + 1].y) i++;
    double x = mix(SNOUT[i].x, SNOUT[i + 1].x, (y - SNOUT[i].y) / (SNOUT[i + 1].y - SNOUT[i].y));
    int back = y > 148 ? 120 : 96;
    body.rect(back, y, int(x) - back, 1, INK);
  }
  for (int x = 100; x < 198; x++) {
    int top = x > 120 ? 158 : int(144 + .2 * (x - 100));
    double low = 176 + 6 * std::sin(.8 * PI * clamp((x - 108) / 80., 0, 1));
    if (x > 184) low -= (x - 184) * (x - 184) / 7.;
    if (x < 112) low -= (112 - x) * (112 - x) / 9.;
    body.rect(x, top, 1, int(low) - top, INK);
  }
  dome(c, left ? mirrored(body) : body, b, 20, {.22, 41});
  if (left) c = mirrored(c);
  for (int y = 0; y < H; y++) // the whole head turns away from the light
    for (int x = 0; x < W; x++) {
      Vec2 v{(x - 118) / 118., (y - 100) / 100.};
      double nz = std::sqrt(max(0, 1 - dot(v, v))),
             shadow = clamp(.62 - (dot(v, {left ? .55 : -.55, -.65}) + .52 * nz), 0, 1);
      // own is read once, so a pixel that was just darkened is not matched again. With a shadow of
      // .5 the shift is 1.6 plus the dither, which makes one or two steps, and the result never
      // goes below step 1.
      Rgba own = c.get_px(x, y);
      for (size_t i = 2; i < b.size() && own.a; i++)
        if (own == b[i]) c.set_px(x, y, b[size_t(max(1, int(i) - int(3.2 * shadow + .999 * PIX::dither(x, y))))]);
    }
  return c;
}

void paint_teeth(Canvas &c, const Ramp &b) {
  c.line({118, 160}, {199, 160}, INK).line({118, 161}, {199, 161}, PIT);
  // Sizes and gaps come from the tooth's number i, so the teeth stay the same in each frame. The
  // canine's window is five wide and a tooth there takes at least five, so at most one falls in
  // it.
  for (int x = 122, i = 0; x < 196; i++) {
    bool canine = x >= 172 && x < 177;
    int wide = x < 150 ? 7 : x < 176 ? 5 : 4, tall = 5 + i % 2 + int(PIX::noise(i, 1, 51) > .5) + 4 * canine;
    for (int j = 0; j < wide; j++) {
      size_t shade = j == 0 ? 5 : j < wide / 2 ? 4 : j < wide - 1 ? 3 : 1;
      c.rect(x + j, 160 - tall, 1, tall - (j == 0 || j == wide - 1), b[shade]);
      if (PIX::noise(i, 2, 51) > .25) c.rect(x + j, 162, 1, max(tall - (canine ? 4 : 1), 2), b[max(shade, 2) - 1]);
    }
    x += wide + (PIX::noise(i, 3, 51) > .5);
  }
}

void paint_cracks(Canvas &c, const Ramp &b, bool frosted) {
  Vec2 at{128, 14};
  for (int i = 0; i < 90; i++, at += {-.2 + .9 * std::sin(.5 * i), 1}) // an old one, down the cranium
    if (int x = int(at.x), y = int(at.y); c.filled(x, y) && c.filled(x + 1, y))
      c.set_px(x, y, b[1]).set_px(x + 1, y, b[4]);
  // The seed is fixed because the skull is painted anew for other frames and states: with changing
  // dice the cracks would jump as the eye glows. Frost takes no dice, so it does not shift the
  // later rolls.
  Rng dice(4471);
  for (int n = 0; n < 5; n++) { // new ones, from where something struck it
    Vec2 p{72, 34};
    double way = n == 4 ? -PI / 2 : PI / 2 + dice.real(-1.3, 1.3);
    for (int i = 0, steps = int(dice.whole(18, 40)); i < steps; i++) {
      p += polar(way += dice.real(-.5, .5), 1.5);
      if (!c.filled(int(p.x), int(p.y))) break;
      if (frosted) c.dot(p + Vec2{1, 0}, ICE);
      c.dot(p, b[0]);
      if (i % 9 == 8 && dice.chance(.6))
        for (int j = 1; j <= 6; j++)
          if (Vec2 q = p + polar(way + 1, j); c.filled(int(q.x), int(q.y))) c.dot(q, b[1]);
    }
  }
  c.disc(72, 34, 2, b[0]);
}

Canvas paint_skull(const int *k) { // frame, open, whether it looks to the left
  // Painted once and kept, since the shading goes over the whole canvas. The order has to fit the
  // index k[1] + 2 * k[2]: open and looking left is 3. c is a copy, so the details do not land on
  // the shared bone.
  static const Canvas BONES[] = {
    paint_bone(false, false), paint_bone(true, false), paint_bone(false, true), paint_bone(true, true)};
  constexpr double BEAT[] = {.6, .8, 1, .8};
  bool open = k[1];
  double g = BEAT[k[0]] * (open ? 1.4 : 1);
  const Ramp b = bone(open);
  Canvas c = BONES[k[1] + 2 * k[2]];
  c.oval({124, 102}, {20, 26}, [&](double dx, double dy, int x, int y) { // the temple
    bool in = std::hypot(dx, dy) < .75 + .3 * PIX::noise(x / 2, y / 2, 52);
    return (x + y) % 2 && in ? b[2] : c.get_px(x, y);
  });
  for (int x = 108; x < 192; x++) { // the cheekbone
    int y = 126 - int(4 * std::sin(PI * (x - 108) / 84.));
    c.set_px(x, y - 1, b[5]).set_px(x, y, b[4]).set_px(x, y + 1, b[2]).set_px(x, y + 2, b[1]);
  }
  c.disc(108, 158, 7, b[2]).disc(108, 158, 5, b[3]).set_px(106, 156, b[5]);
  for (double a = 200; a <= 340; a++) // the eye
    c.dot(Vec2{166, 98} + polar(deg(a), 26), b[5]).dot(Vec2{166, 98} + polar(deg(a), 23), b[1]);
  c.disc(166, 98, 21, PIT).disc(163, 96, 17, DEEP);
  // From large to small, as a later disc covers an earlier one. The glow rises inward: with g = 1
  // the mix is about .16, .26 and .6.
  for (double r : {7., 5., 3.}) c.disc(160, 98, r + 2 * g, mix(DEEP, Color{.5, 1, .83}, min(1, .9 * g / (r - 1.5))));
  c.disc(160, 98, 2 + g, GLOW).set_px(159, 97, Color());
  for (int y = 116; y < 144; y++) { // the nose
    double u = (y - 116) / 27.;
    int mid = int(190 - 2 * u), half = int(2 + 5 * std::sin(.85 * PI * u));
    c.rect(mid - half - 2, y, 2 * half + 4, 1, b[u < .5 ? 1 : 5]);
    c.rect(mid - half - 1, y, 2 * half + 2, 1, PIT)
      .rect(mid - half, y, 2 * half, 1, DEEP)
      .set_px(mid, y, Color("#141822"));
  }
  c.oval({105, 140}, {8, 7}, b[1]).oval({105, 140}, {7, 6}, PIT);
  for (int i = 0; i < 60; i++) {
    double u = i / 59.;
    if (i % 3) c.dot(Vec2{126, 112} + polar(PI * mix(1.05, 1.68, u)) * Vec2{46, 38}, b[1]);
    c.dot(Vec2{112, 140} + polar(PI * mix(1.15, 1.75, u)) * Vec2{30, 22}, b[2]);
  }
  paint_teeth(c, b);
  paint_cracks(c, b, !open);
  if (!open) { // rime along all upper edges
    Canvas bare = c;
    for (int y = 0; y < H; y++)
      for (int x = 0; x < W; x++)
        if (bare.filled(x, y) && !bare.filled(x, y - 3) && PIX::noise(x, y, 53) > .3) c.set_px(x, y, Color("#f2fbff"));
  }
  return (k[2] ? mirrored(c) : c).outline(INK);
}

Canvas paint_limb(const int *k) { // broken, heading, count
  return lay(k + 1, [k](double lies) {
    constexpr struct {
      Vec2 from, to;
      double half;
    } SPARS[] = {{{20, 32}, {80, 32}, 7}, {{20, 30}, {64, 8}, 5.5}, {{20, 34}, {66, 56}, 5.5}, {{18, 26}, {44, 2}, 4},
      {{18, 38}, {46, 62}, 4}, {{22, 32}, {4, 20}, 3}};
    const Ramp ice = material_ramp(k[0] ? Color("#4e6e86") : Color("#9fd0e8"));
    // The finished limb is laid at the angle lies, so the light is turned back by as much first
    // and still comes from the upper left afterwards.
    const Vec2 light = Vec2{-.6, -.8}.turned(-lies), hub{20, 32};
    Canvas c(84, 64);
    c.image = paint(84, 64, [&](int x, int y) -> Rgba {
      Vec2 p{x + .5, y + .5}, v = p - hub;
      // best is the ramp step of the brightest face at this pixel, from 1 to 5, and 0 leaves it
      // clear. A face that is side-on to the light gets 3.
      double best = 0;
      auto lit = [&](Vec2 facing) { best = max(best, clamp(1 + 4 * (dot(facing, light) * .5 + .5), 1, 5)); };
      // The core is a hexagon: the angle picks one of six faces, and 13 is the distance to it. Its
      // corners reach to about 15.01, so the limit of 15.5 does not cut them.
      double face = std::floor(mod(angle(v), TAU) / (TAU / 6)) * TAU / 6 + TAU / 12;
      if (v.length() < 15.5 && dot(v, polar(face)) < 13) v.length() < 6 ? void(best = 4) : lit(polar(face));
      for (auto &s : SPARS) { // where they cross, the brighter one is in front
        // A broken spar keeps 35 percent of its length. u runs over what is left, so the stub
        // tapers to a point as well.
        Vec2 to = k[0] ? mix(s.from, s.to, .35) : s.to, along = unit(to - s.from), across{-along.y, along.x};
        double u = dot(p - s.from, along) / distance(s.from, to), off = dot(p - s.from, across);
        if (u < 0 || u > 1 || abs(off) > mix(s.half + .6, .6, u)) continue;
        abs(off) < .7 ? void(best = 5) : lit(across * sign(off));
      }
      return best > 0 ? ice[size_t(std::lround(best))] : Rgba{};
    });
    if (k[0]) return c;
    c.disc(18, 32, 5, "#3e6680").disc(18, 32, 2.4, GLOW);
    for (Vec2 p : {Vec2{52, 31}, {40, 20}, {43, 45}, {30, 14}}) c.dot(p, {});
    return c;
  });
}

Canvas paint_haze(const int *) { // at half size
  constexpr int SIDE = 380;
  constexpr Color TONES[] = {"#a8c4e0", "#c4dcf0", "#e0f0fc", "#f6fbff"};
  return Canvas(paint(SIDE, SIDE, [&](int x, int y) -> Color {
    Vec2 v = Vec2{x + .5 - SIDE / 2, y + .5 - SIDE / 2} / (SIDE / 2);
    double r = v.length();
    if (r >= 1) return {0, 0, 0, 0};
    double swirl = .6 * PIX::snoise((angle(v) + PI) * 9 + 14 * r, 20 * r, 41) + .4 * PIX::snoise(x / 4.5, y / 4.5, 43);
    // A density of .6 with a dither of .5 gives a level of 2.4, so tone 1 at an alpha of .16. A
    // level under 1 stays clear, and the dither frays that edge.
    double density = std::pow(1 - r, 1.3) * (.55 + .9 * swirl) - .05,
           level = 4 * density + .9 * PIX::dither(x, y) - .45;
    int i = clamp(int(level) - 1, 0, 3);
    return level < 1 ? Color{0, 0, 0, 0} : fade(TONES[i], .1 + .06 * i);
  }));
}

// _state goes from "" to "aim" to "beam" and back, or from "" to "pull" and back, so breath and
// pull do not overlap. Comets and the regrowing of limbs have timers of their own beside it,
// though no comet is thrown during the beam.
struct Ymir : SpaceBoss {
  double comet = 5, breath = 8, grows = 14, pull = 12;
  double to = 0, wheel = 0; // where it breathes; how far the limbs have turned
  bool left = false;        // where it looks
  Slot skull, haze;

  double factor(const BossPart *p) override { return p || !standing() ? LANCE : 0; }
  void place(BossPart &p) override {
    p.aim = wheel + p.index * TAU / LIMBS;
    p.pos = pos + polar(p.aim, RING + 14 * std::sin(.8 * t + 1.7 * p.index));
  }
  void broke(BossPart &) override {
    if (!standing()) say("The frost is off it. The skull is open: hit it before the frost grows back.");
  }

  void fight() override {
    // Taken before follow() can turn to. Only the beam uses it, and there to stands still, so the
    // two agree.
    Vec2 mouth = pos + polar(to, MOUTH);
    double bearing = angle(way);
    // Turns to toward the ship by at most rate * dt. While aiming that is .42 a second, about .76
    // radians over AIMS, so a ship that circles faster gets out of the line.
    auto follow = [&](double rate) { to += clamp(turn_between(to, bearing), -rate * dt, rate * dt); };
    keep(700, 30, 0, 0, 20);
    wheel += (hurt ? .32 : .22) * dt;
    // When it looks almost straight up or down, left keeps its value, or the skull would flip to
    // and fro.
    if (abs(std::cos(to)) > .25) left = std::cos(to) < 0;
    switch (_state) {
    case "aim"_s:
      follow(.42);
      then("beam", .7, {"charge_shot", 3, .4});
      break;
    case "beam"_s:
      strike_line(mouth, to, BREATH, 34, 30);
      then("", 0);
      break;
    case "pull"_s:
      if (far > 140) foe->velocity += ::aim(foe->pos, pos) * 260 * dt;
      // _state_time runs down, so this waits until .7 seconds of the pull have passed.
      // strikes_once() comes last, so that it is not asked for a ship still outside 150, the
      // radius of the ring in draw_pull().
      if (far < 150 && _state_time < PULLS - .7 && strikes_once()) { // its ring shows first
        harm(18, foe->pos);
        foe->velocity += ::aim(pos, foe->pos) * 600;
      }
      then("", 0);
      break;
    default:
      follow(1.2);
      if (seen() && due(breath, hurt ? 8 : 10)) {
        go("aim", AIMS, {"charge_up", -2, .5});
      } else if (hurt && seen() && due(pull, 14)) {
        say("Ymir is pulling everything in. Burn away from it!");
        go("pull", PULLS, {"teleport_in", -2, .4});
      }
    }
    if (!in("beam") && due(comet, hurt ? 4 : 5.5))
      for (int i = 0; i < (hurt ? 3 : 2); i++) {
        // Two comets go at bearing - .7 and straight at the ship. The third, when hurt, goes at
        // bearing + .7.
        double a = bearing + .7 * (i - 1);
        shot(pos + polar(a, 120), a, 150,
          {.damage = 12, .lifetime = 7, .color = "#bfefff", .style = "ball", .heavy = true, .homing = .6});
      }
    if (due(grows, hurt ? 9 : 12)) regrow(6, 50, "#dff6ff", {"powerup", -10, .6});
    // part is tested first, so that a mark is not used up before its limit is reached.
    for (auto [from, mark] : {std::pair{.7, State("watch1")}, {.35, State("watch2")}})
      if (part < from && once(mark))
        watch_ships(
          "Runes light up in the dark. Two of the dead watch ships have powered up and are forming on your wing.");
  }

  Heading look() override { return upright(skull.show("ymir", {beat(3, 4), !standing(), left}, paint_skull)); }
  Heading look(const BossPart &p) override { return heading("ymir's limb", {p.broken}, p.aim, HEADINGS, paint_limb); }

  void draw_under(Pen &p) override {
    if (const Texture &h = haze.show("ymir's haze", {}, paint_haze))
      p.pic(h, {}, 0, fade({}, .85 + .15 * std::sin(std::floor(3 * t) / 3)), 2);
    for (BossPart *l : parts)
      if (!l->broken) draw_chain(p, *l);
  }
  // Frost drifts along it, and every tenth of a second the next link lights up.
  void draw_chain(Pen &p, const BossPart &l) {
    Vec2 way = polar(l.aim), side{-way.y, way.x};
    // place() keeps a limb 176 to 204 away, so reach lies between 150 and 178 and the divisions by
    // reach - 90 and reach - 100 do not meet 0. Check this when RING or the starting distances
    // change. lies snaps the links to steps of 22.5 degrees.
    double reach = distance(pos, l.pos) - 26, lies = std::round(l.aim / (PI / 8)) * PI / 8;
    for (double s = 90; s < reach; s += 4) {
      double k = (s - 90) / (reach - 90), w = std::round(mix(14, 3, k)),
             off = 6 * (1 - k) * std::sin(.03 * s - 2 * std::floor(6 * t) / 6 + l.index);
      p.rect({way * s + side * off - Vec2{w, w} / 2, Vec2{w, w}}, {.75, .9, 1, int(s / 4) % 2 ? .12 : .08});
    }
    // The light counts to eight though only five to seven links fit, so for a moment none is lit
    // before it starts again near the skull. 3 * l.index sets the chains apart.
    int n = 0, lit = int(10 * t + 3 * l.index) % 8;
    for (double s = 100; s < reach; s += 12, n++) {
      double w = std::round(mix(6, 3, (s - 100) / (reach - 100)));
      Vec2 at = way * s, corner = at - Vec2{w, w} / 2;
      Pen link = p.turned(at, lies);
      bool glows = n % 8 == lit;
      link.rect({at - Vec2{1, w / 2 + 2}, Vec2{2, w + 4}}, {.7, .86, .96, .6});
      link.rect(Rect(corner, {w, w}).grow(1), {.05, .08, .14, .7});
      link.rect({corner, {w, w}}, glows ? Color{.95, 1, 1} : Color{.62, .78, .9, .75});
      if (!glows)
        link.rect({corner, {w, 1}}, {.88, .97, 1, .9}).rect({corner + Vec2{0, w - 1}, {w, 1}}, {.3, .42, .56, .8});
    }
  }
  void draw_over(Pen &p) override {
    Vec2 mouth = polar(to, MOUTH);
    if (in("aim")) {
      draw_warning(p, mouth, to, BREATH);
      draw_charge(p, mouth, 1 - _state_time / AIMS, 12, ICE);
    }
    if (in("beam")) draw_ray(p, mouth, to, BREATH, {36, 20, 8, {.6, .85, 1, .45}, {.85, .97, 1, .85}});
    if (in("pull")) draw_pull(p);
  }
  void draw_pull(Pen &p) {
    double q = std::floor(t / .05) * .05;
    p.ring({}, 150, {1, .27, .25, beat(10, 2) ? .8 : .4}, 2); // here it strikes
    for (int i = 0; i < 3; i++) {
      // Three rings, 140 apart, shrink from 540 to 120 and start again. near goes from 0 to 1 on
      // the way, which makes the dots brighter as they close in.
      double r = 540 - mod(220 * q + 140 * i, 420), near = 1 - (r - 120) / 420;
      for (int j = 0, n = int(r / 7); j < n; j++)
        p.rect({polar(j * TAU / n, r) - Vec2{2, 2}, Vec2{4, 4}}, fade(ICE, mix(.3, .75, near) * (j % 3 ? 1 : .6)));
    }
    for (int i = 0; i < 20; i++) {
      double k = mod(.8 * q + PIX::noise(i, 2, 61), 1), r = mix(670, 110, k);
      for (int j = 0; j < 5; j++)
        p.rect({polar(TAU * PIX::noise(i, 1, 61), r + 6 * j), Vec2{3, 3}}, fade(GLOW, k * (1 - j / 5.)));
    }
  }
};
const Rows<SpaceBossRow> here{space_boss<Ymir>(SHEET)};
const Rows<DataKey> keys{
  {"great.limb_hull", "points"},
};
} // namespace
