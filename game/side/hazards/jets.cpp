/*
 * Lets nozzles in the rock rest, warn and burn in turn, each along one of four directions. read()
 * sets place and reach, enter() a light and the nozzle's form by theme. way then keeps the turn,
 * and out counts down the seconds for which frost has silenced it. works() joins the two, and the
 * strike, the light and the drawn flame go by it.
 */
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double PUT_OUT = 4, LEAPS = .12; // s
// Indexed by dir: right, down, left, up, since y grows downward.
constexpr Vec2 WAYS[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
constexpr Color SOOT{.05, .04, .05, .22};
enum Nozzle { CRACK, BURNER, MOUTH };

// They look to the right, with the fire's root at their middle.
Canvas paint_nozzle(const int *k) {
  bool hot = k[1];
  Color glow = hot ? Color("#ffb040") : Color("#7a2a10");
  Canvas c(40, 40, {20, 20});
  if (k[0] == BURNER) {
    const Ramp b = material_ramp("#b89040");
    c.rect(-10, -6, 5, 12, tone(b, .4, 0, .3))
      .rect(-5, -10, 6, 20, tone(b, .55, .2, .4))
      .rect(-1, -6, 2, 12, "#2a2420");
    for (int y : {-8, 7}) c.set_px(-4, y, b[5]);
    return c.rect(0, -4, 1, 8, glow).outline(INK);
  }
  if (k[0] == MOUTH) { // a face that spits
    const Ramp s = material_ramp("#8a8070");
    fill_ball(c, {-5, 0}, {10, 11}, s);
    c.rect(-2, -6, 7, 12, s[1]).rect(0, -4, 6, 8, "#1a1210").rect(0, -4, 1, 8, glow);
    for (int y : {-8, 6}) c.rect(-6, y, 3, 2, hot ? Color("#ff8a30") : Color(INK)).set_px(-7, y, s[4]);
    return c.outline(INK);
  }
  c.poly({{-5, -10}, {1, -6}, {0, 2}, {1, 9}, {-4, 10}, {-3, 2}, {-6, -3}}, INK);
  return c.line({-2, -7}, {-1, 0}, glow).line({-1, 0}, {-2, 7}, glow);
}

// Nozzles that breathe fire in turns. What freezes puts one out for a while.
struct Jet : Machine {
  // Must stand before way, which is built from it. A whole round takes 4.2 s.
  double secs[3] = {2, .7, 1.5}, reach = 0, out = 0; // rests, warns, burns
  Cycle way{secs};
  Vec2 ahead;
  Nozzle look = CRACK;
  Struck burnt;
  PFX::Light *glow = nullptr;

  static Site site(const Rec &r) {
    Vec2 way = WAYS[r.i(2) & 3];
    return {.open = {{r.i(0) + way.x, r.i(1) + way.y, 1, 1}}, .rock = {{r.i(0), r.i(1), 1, 1}}};
  }
  void read(const Rec &r) {
    ahead = WAYS[r.i(2) & 3], pos = r.mid() + ahead * 16, z = 2, reach = TILE * max(r.i(3, 3), 1);
    // Shifts the start within the 2 s rest: a phase of .5 skips 1 s, and the limit of .99 keeps
    // any jet from starting in its warning.
    way.skip(2 * clamp(r.r(4), 0, .99));
  }
  void enter() override {
    const std::string &theme = level()->look.theme;
    if (among(theme, "station city ship")) look = BURNER;
    if (among(theme, "ruins ancient temple alien")) look = MOUTH;
    glow = &PFX::light(*this, 64, "#ff8a30", .5);
    glow->pos = ahead * (reach / 2), glow->visible = false;
  }
  bool works() const override { return way.at == 2 && out <= 0; }
  // The nearest point on the flame's middle line: for something 40 px ahead and 25 aside, the
  // point 40 px ahead.
  Vec2 heart(Vec2 near) const override { return pos + ahead * clamp(dot(near - pos, ahead), 0, reach); }
  void use() override { // a breath of frost
    if (out <= 0) Audio::play("hiss", -6, .8);
    PFX::sparkle(*parent(), pos, "#bfe8ff", 10, 14);
    // Set anew by each hit, not added up. way runs on meanwhile, so the jet comes back wherever
    // its turn has got to.
    out = PUT_OUT;
  }
  // The flame is at half its reach .06 s into the burn and at full reach after .12 s. The strike
  // and the drawing both use this, so harm and picture grow together.
  double shoots() const { return reach * clamp(way.part() * secs[2] / LEAPS, .1, 1); } // of the flame
  void step(double dt) override {
    out -= dt;
    // way.step() comes first because it moves the turn on, and has to run even while the jet is
    // out.
    if (way.step(dt) && works()) play({.snd = {{"ignite", -4, .8}}, .near = 600}, pos);
    if (way.at == 1 && out <= 0 && rnd.chance(5 * dt)) play({.sparks = {1, 120, 40, "#ffd060", {}, ahead}}, pos);
    // Taken at full length, burning or not, so a freezing shot can put it out before it flares.
    // This comes before the strike, so a jet put out now burns nobody in the same step.
    Shape flame = beam({}, ahead * reach, 11);
    for (Shot *s : player_shots)
      if (s->effect == "freeze" && flame.bounds().grow(6).has(s->pos - pos)) use(), s->pop();
    if (works())
      strike(beam({}, ahead * shoots(), 11), pos, {.player = 1, .creature = 1.5, .burn = 3, .rest = .5, .touch = true},
        &burnt);
  }
  void frame(double) override {
    glow->visible = works();
    if (!works() || !fx_rnd.chance(.5)) return;
    PFX::burst(*parent(), pos + ahead * fx_rnd.real(4, .8 * reach),
      {.tex = "ember",
        .amount = 1,
        .lifetime = .5,
        .dir = ahead,
        .spread = 25,
        .speed = {60, 160},
        .colors = {"#fff0a0", "#ffb040", {"#ff6020", .6}, {"#6a1a08", 0}},
        .add = true,
        .z = 3});
  }
  void draw(Draw &d) override {
    Pen p = Pen(d, *this).turned({}, angle(ahead));
    double t = now.live, warn = way.at == 1 && out <= 0 ? way.part() : 0;
    p.limb({{0, 0}, {reach * .5, 0}, {reach * .9, 0}}, 20, 6, SOOT); // where its fire has been
    if (warn > 0)
      for (int i = 0; i < 5; i++) { // little flames run ahead, soon to its end: somebody may stand there
        // The row of little flames has its full length after a quarter of the warning, .175 s.
        double far = mod(1.7 * t + i / 5., 1.) * reach * min(4 * warn, 1), seen = 1 - .4 * far / reach;
        Vec2 at{far, 4 * std::sin(19 * t + 2 * i)};
        p.disc(at, 3.5 + warn, fade(INK, .7 * seen)).disc(at, 2 + warn, fade("#ffb040", seen)); // also before a hearth
      }
    if (works()) {
      double flick = .88 + .12 * std::sin(37 * t), grown = shoots() / reach;
      struct Layer {
        double wide, long_;
        Color c;
      };
      for (Layer l : {Layer{26, 1, {"#e0401a", .55}}, {19, .92, {"#ff8a26", .85}}, {12, .78, {"#ffd060", .95}},
             {5, .6, "#fffbe0"}}) {
        std::vector<Vec2> tongue;
        for (int i = 0; i <= 8; i++) {
          double f = i / 8.;
          // The sway grows with f, from 0 at the nozzle to 4 px at the tip.
          tongue.push_back({reach * l.long_ * f * flick * grown, std::sin(23 * t - 7 * f) * 4 * f});
        }
        p.limb(tongue, l.wide, l.wide * .3, l.c);
      }
    }
    p.blit("jet|nozzle", {look, way.at > 0 && out <= 0}, paint_nozzle);
    // The clamp keeps a fifth of the frost showing right up to the end.
    if (out > 0) p.blob({2, 0}, {7, 10}, {.75, .9, 1, .6 * clamp(out / PUT_OUT, .2, 1)}, 2);
  }
};
const Rows<RoomSetting> here{each<Jet>("jets", "x y dir>=0<=3 tiles>=1<=60? phase>=0<=1?: breathe fire in turns")};
} // namespace
