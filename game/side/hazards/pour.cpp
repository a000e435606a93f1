/*
 * Pours hot metal in a cycle of rest, warning and pour, and leaves blocks of slag that can be
 * stood on. Crucible::step() measures the ground anew before anything else, because slag raises
 * and lowers it, then advances the cycle, strikes whoever is in the stream and sets down the slag
 * it owes. Each Slag runs on its own from there: it falls when its support goes, and frees itself
 * at the end of its life. The crucible keeps references only to count those still there.
 */
#include "game/services/hero.hpp"
#include "game/side/machines/calls.hpp"

namespace {
constexpr double COMES_DOWN = .15, HALF = 16, DEEP = 2000, SHALLOW = 600; // s, px; without ground below it pours so far
constexpr size_t MOST = 3;
constexpr Color IRON = "#fff0c0", HOT = "#ff8a2a";

Canvas paint_pot(const int *k) { // k: how hot its rim is, of three
  Canvas c(48, 40, {24, 20}), mask(48, 40, {24, 20});
  plate(c, mask.poly({{-18, -10}, {18, -10}, {13, 13}, {-13, 13}}, INK), material_ramp("#453d38"), {.grain = .25});
  c.rect(-15, 2, 30, 3, "#5d544e").rect(-15, 4, 30, 1, "#1e1a18");
  Color rim = mix(Color("#a04818"), IRON, k[0] / 3.);
  c.rect(-18, -12, 36, 4, rim).rect(-18, -9, 36, 1, darken(rim, .4));
  for (int x : {-20, 17}) c.rect(x, -8, 3, 6, "#6a6a74");
  return c.outline(INK);
}

// What a pour leaves: a step that cools, cracks and crumbles.
struct Slag : Body {
  static constexpr double LIFE = 9, FALLS = 900;
  double age = 0, speed = 0;
  Slag() {
    shapes = {Shape::box(TILE, TILE)};
    z = 1, moves = true;
  }
  // Looks ahead by half its height plus the way it would fall now. If ground lies within that, the
  // fall is cut to the gap that is left: with the centre at 300 and ground at 320, HALF 16 leaves
  // 4 px. Anybody in the space below stops it, and its speed starts from nothing again.
  void sink(double dt) { // the one that it lay on has crumbled; who stands on it rides down
    speed += FALLS * dt;
    double far = speed * dt;
    auto floor = ray(pos, pos + Vec2{0, HALF + far}, 1, {.skip = this});
    if (floor) far = max(floor->at.y - HALF - pos.y, 0), speed = 0;
    if (far > 0 && nobody_in({pos.x - HALF, pos.y + HALF + 1, TILE, far + 1}))
      move_to(pos + Vec2{0, far});
    else
      speed = 0;
  }
  void step(double dt) override {
    sink(dt);
    if ((age += dt) < LIFE) return;
    play({.snd = {{"stone_break", -12, 1.4}}, .debris = {8, 140, 0, "#3a302a"}}, pos);
    free();
  }
  static Canvas paint(const int *k) { // heat of eight, cracks of three
    double heat = k[0] / 8.;
    Canvas c(36, 36, {18, 18});
    fill_poly(c, {{-16, 16}, {-16, -8}, {-10, -15}, {0, -16}, {10, -14}, {16, -6}, {16, 16}},
      material_ramp(mix(Color("#4a403a"), Color(HOT), .75 * heat)));
    if (heat > 0)
      c.line({-9, -5}, {-2, 2}, mix(Color("#6a3a20"), IRON, heat))
        .line({-2, 2}, {3, 9}, mix(Color("#6a3a20"), IRON, heat));
    const Vec2 CRACKS[][2] = {{{-12, -10}, {-2, 4}}, {{-2, 4}, {8, -2}}, {{4, 16}, {6, 2}}};
    for (int i = 0; i < k[1]; i++) c.line(CRACKS[i][0], CRACKS[i][1], INK, 2);
    return c.outline(INK);
  }
  void draw(Draw &d) override {
    // Heat goes from 8 to 0 in the first 3 s. Cracks come in the last 2 s of its life: at age 7.5
    // the share is .25, which rounds up to one crack, and at age 8 it is two.
    int heat = int(std::ceil(8 * clamp(1 - age / 3, 0, 1))),
        cracks = int(std::ceil(3 * clamp((age - LIFE + 2) / 2, 0, 1)));
    if (heat) shine(Pen(d, *this), {}, 30, fade(HOT, .08 * heat));
    Pen(d, *this).blit("slag", {heat, cracks}, paint);
  }
};

// A crucible under the roof. It glows, drips, and pours molten iron on whatever is below.
struct Crucible : Machine {
  // The endless rest holds for a pot that is not set up by read(): it pours only when use() is
  // called.
  double secs[3] = {INFINITY, .9, 1.5}; // rests, tells, pours
  Cycle way{secs};
  double ground = 0, roof = -44; // of its chains, from its mouth
  std::vector<Ref<Slag>> slags;
  std::optional<Vec2> owed; // slag waits until nobody is in its place

  static Site site(const Rec &r) {
    return {{{r.i(0), r.i(1), 1, 2}}, {{r.i(0), 0, 1, r.i(1)}, {r.i(0), r.i(1) + 1, 1, 1000}}};
  }
  void read(const Rec &r) {
    pos = r.mid() + Vec2{0, 12}, secs[0] = max(r.r(2, 5), 2.5);
    // The first rest is half the given period plus the phase, so pots with the same period can
    // pour one after another.
    way = Cycle(secs), way.left = r.r(2, 5) / 2 + r.r(3);
  }
  Crucible() { z = 2; }
  void settle() override {
    look_down();
    if (auto up = ray(pos - Vec2{0, 20}, pos - Vec2{0, 300})) roof = up->at.y - pos.y;
  }
  bool works() const override { return way.at == 2; }
  // Goes to the warning from whatever part of the cycle it is in, so that a pour is still
  // announced.
  void use() override { way.at = 1, way.left = secs[1]; }
  // The point of the stream nearest in height while it pours, otherwise the mouth.
  Vec2 heart(Vec2 near) const override { return {pos.x, clamp(near.y, pos.y, works() ? ground : pos.y)}; }
  // The pour lasts 1.5 s and the stream needs .15 s to come down, so it is on the ground after a
  // tenth of the pour; at part .05 it is halfway.
  double fallen() const { return min(way.part() * secs[2] / COMES_DOWN, 1) * (ground - pos.y); } // so far it has come
  // Tells whether there is real ground. Without it the stream still gets an end, SHALLOW below the
  // mouth, but no slag is left there.
  bool look_down() {
    auto floor = ray(pos + Vec2{0, 6}, pos + Vec2{0, DEEP});
    ground = floor ? floor->at.y : pos.y + SHALLOW;
    return bool(floor);
  }
  void step(double dt) override {
    bool floor = look_down(); // slag comes, crumbles and sinks below it
    if (way.step(dt)) {
      const Cue TELLS{.snd = {{"hiss", -10, .7}}, .near = 700}, POURS{.snd = {{"hiss", -2, .45}}, .near = 700};
      if (way.at == 1) play(TELLS, pos);
      if (way.at == 2) play(POURS, pos);
      // The cycle has just come back to rest, so the pour is over. The place is fixed now: ground
      // at 320 puts the centre of the slag at 304.
      if (way.at == 0 && floor) owed = Vec2{pos.x, ground - HALF};
    }
    if (works()) {
      double foot = fallen();
      // The box begins at the mouth and ends 24 px below the foot of the stream: a foot of 100
      // gives a height of 124 and a centre at 62. The blow comes from the hero's own height, so
      // its direction is level.
      strike(Shape::box(52, foot + 24, {0, foot / 2 + 12}), pos,
        {.player = 1, .hazard = true, .from = Vec2{pos.x, hero() ? hero()->pos.y : pos.y}});
      strike(Shape::box(44, foot + 8, {0, foot / 2 + 4}), pos, {.creature = 3, .bosses = false});
    }
    // References to slag that has crumbled are dropped first, or they would count toward MOST.
    std::erase_if(slags, [](auto &s) { return !s; });
    if (!owed || !nobody_in({*owed - Vec2{HALF, HALF}, {TILE, TILE}})) return;
    // With MOST blocks still there the debt is cancelled without a new one, since owed is cleared
    // either way.
    if (slags.size() < MOST) slags.push_back(parent()->add<Slag>([&](Slag &s) { s.pos = *owed; }));
    owed.reset();
  }
  void frame(double) override {
    if (way.at == 1 && fx_rnd.chance(.14))
      PFX::sparks(*parent(), pos + Vec2{fx_rnd.real(-10, 10), 0}, HOT, {0, 1}, 2, 80, 60);
    if (works() && fx_rnd.chance(.4)) PFX::sparks(*parent(), {pos.x, ground}, IRON, {0, -1}, 3, 200, 70);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double tip = way.at == 0 ? 0 : way.at == 1 ? way.part() : 1, foot = ground - pos.y, t = now.live;
    if (way.at == 0) p.rect({-HALF, foot - 1, 2 * HALF, 2}, {0, 0, 0, .3}); // scorched, where it will fall
    if (way.at == 1) {                                                      // the floor glows before it does
      p.rect({-HALF, foot - 2, 2 * HALF, 2}, fade(HOT, .3 + .6 * tip * abs(std::sin(12 * t))));
      shine(p, {0, foot}, 32, fade(HOT, .6 * tip));
      // A drop falls every .625 s. Squaring its share makes it gather speed: after half the time
      // it has come a quarter of the way.
      double drop = mod(1.6 * t, 1.);
      p.rect({9, 2 + drop * drop * foot, 2, 5}, HOT);
    }
    for (double x : {-17., 16.}) p.line({x, roof}, {x, -16}, INK, 4).line({x, roof}, {x, -16}, "#5a524c", 2);
    if (works()) {
      double w = HALF * (.7 + .3 * std::sin(30 * t)), grown = fallen();
      p.rect({-w - 3, 0, 2 * w + 6, grown}, fade(HOT, .5)).rect({-.8 * w, 0, 1.6 * w, grown}, "#ffb450");
      p.rect({-.5 * w, 0, w, grown}, IRON);
      drift(6, 2.4, t, [&](int i, double k) { p.rect({-8 + 3 * i, k * grown, 2, 12}, "#ffffff"); });
      // The splash waits until the stream has reached the ground.
      if (grown >= foot) {
        shine(p, {0, foot}, 52, fade(HOT, .9));
        p.blob({0, foot}, {22, 7}, IRON, 3);
      }
    }
    p.blit("crucible", {int(3 * tip)}, paint_pot, {0, -12}, .5 * tip);
  }
};
const Rows<RoomSetting> here{
  each<Crucible>("pour", "x y every>=2.5<=600? phase>=0<=600?: pour molten iron in turns, which leaves steps of slag")};
} // namespace

Machine &crucible(Node &room, Vec2 mouth) {
  return room.add<Crucible>([&](Crucible &c) { c.pos = mouth, c.key = "pour"; });
}
