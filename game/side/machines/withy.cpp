/*
 * Runs a spring trap in three phases: tied down for as long as nothing sets it off, upright for a
 * moment, then sagging back. use starts the round, throws the player if he is near the mat and
 * hurts creatures around it, all at once. step moves the phases on and lets the knob be hit only
 * at rest, while draw bends the rod by what upright says.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/rides.hpp"

namespace {
constexpr double LONG = 112, ARCH = .34 * LONG, PEG = .72 * LONG, PAD = 34, SNAP = .12, HELD = .5, SAG = 2.2;
constexpr Vec2 THROW{520, -820};
constexpr Color ROD = "#8a6a3a", PALE = "#c8a868", LEAF = "#8aa858", TIE = "#e8dca0";
// The first phase has no end of its own, so the rod waits until use starts the round.
constexpr double SECS[] = {INFINITY, SNAP + HELD, SAG};

Canvas paint_pad(const int *) {
  Canvas c(76, 14, {38, 6});
  c.rect(-34, -4, 68, 8, [](double, double dy, int x, int y) {
    bool over = (x / 5 + y / 3) % 2;
    return dy < -.6 ? Color("#e8d090") : over ? Color(PALE) : Color(ROD);
  });
  return c.outline(INK);
}

// A rod tied down in an arch. A shot at its tie lets it whip up, which throws whoever stands on the mat below.
struct Withy : Machine {
  int way = 1;
  double power = 1;
  Cycle round{SECS};

  static Site site(const Rec &r) {
    // The row's cell is the foot of the rod. Facing left, the 4 cells of ground start 3 to the
    // left and the 19 cells of flight 18 to the left, so both still include that cell.
    double x = r.i(0) - (r.r(2) < 0 ? 3 : 0), y = r.i(1), far = r.r(2) < 0 ? r.i(0) - 18. : r.i(0);
    return {{{x, y - 7, 4, 8}}, {{x, y + 1, 4, 1}}, {{far, y - 7, 19, 8}}, Site::FLIES};
  }
  void read(const Rec &r) { pos = r.foot(), z = -1, way = r.r(2) < 0 ? -1 : 1, power = max(r.r(3, 1), 0); }
  void enter() override { body = &knob({PEG * way - 11, -38, 22, 40}); }
  bool works() const override { return round.at == 1; }
  Vec2 pad() const { return pos + Vec2{LONG * .36 * way, -2}; }
  Vec2 heart(Vec2) const override { return pad(); }
  // How far the rod has risen, from 0 for the arch to 1 for upright. It gets there in the first
  // .12 s of phase 1 and stays; .06 s in it is at .5. The sag starts slowly: halfway through it is
  // still at .75.
  double upright() const {
    return round.at == 1 ? min(round.part() * (SNAP + HELD) / SNAP, 1)
      : round.at == 2    ? 1 - round.part() * round.part()
                         : 0;
  }
  void use() override {
    if (!round.start()) return;
    round.step(0);
    Vec2 at = pad();
    play({.snd = {{"slash", -2, .6}, {"dash", -4, .8}}, .debris = {6, 160, 0, LEAF}}, at);
    // Within 44 px of the mat's middle to either side, and from 60 px above it to just below the
    // ground line.
    if (Player *p = player(); p && abs(p->pos.x - at.x) < PAD + 10 && p->pos.y > at.y - 60 && p->pos.y < pos.y + 4) {
      if (p->pos.y > at.y - 20) p->jump_to({p->pos.x, at.y - 20}); // the ground can't stop him
      // Height goes with the square of the upward speed, so the root makes the rise grow in step
      // with power. Power 2 gives 1040 px/s sideways and about 1160 up.
      fling(*p, THROW * Vec2{way * power, std::sqrt(power)});
      p->toss(p->velocity.y);
      play({.kick = .1}, at);
    }
    for (Creature *c : enemy)
      if (abs(c->pos.x - at.x) <= 90 && abs(c->pos.y - at.y) <= 120 && !c->happened("withy", at, 90, 8) && !c->boss())
        c->_damage(8);
  }
  void step(double dt) override {
    if (round.step(dt) && round.at == 0) Audio::play("plink", -10, .7);
    body->shapes[0].on = round.at == 0;
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.dir = way;
    // Once upright the rod trembles, and this dies away by the middle of the phase, .31 s in.
    // Below, u * u keeps the foot still and moves the tip most.
    double k = upright(), whips = works() && k >= 1 ? 6 * std::sin(50 * now.live) * max(1 - 2 * round.part(), 0) : 0;
    std::vector<Vec2> rod;
    for (int i = 0; i <= 12; i++) {
      double u = i / 12.;
      // The same point on both shapes: the arch from the foot to the peg, and the nearly straight
      // rod. Mixing them by k gives each stage between. All of it is laid out facing right, and
      // p.dir mirrors it.
      Vec2 bent{PEG / 2 * (1 - std::cos(PI * u)), -ARCH * std::sin(PI * u)}, up{10 * u + whips * u * u, -LONG * u};
      rod.push_back(mix(bent, up, k));
    }
    if (round.at == 0) way_mark(p, {PEG / 2, -50}, Vec2{PEG / 2, -50} + unit(THROW) * 90);
    p.blit("withy|pad", {}, paint_pad, {LONG * .36, -2});
    p.rect({PEG - 4, -17, 8, 17}, INK).rect({PEG - 3, -16, 6, 16}, "#6a4628").rect({PEG - 3, -16, 2, 16}, PALE);
    p.limb(rod, 12, 5, INK).limb(rod, 9, 3, ROD);
    for (size_t i = 0; i < 12; i += 3) p.line(rod[i], rod[i + 1], PALE, 3);
    for (size_t i : {4, 7, 10, 12})
      p.poly({rod[i], rod[i] + Vec2{8, -7}, rod[i] + Vec2{14, 1}}, LEAF)
        .line(rod[i], rod[i] + Vec2{11, -3}, darken(LEAF, .35));
    p.disc({0, -2}, 12, INK).disc({0, -2}, 10.5, "#5a3a20").disc({-4, -6}, 5, "#7a5434");
    if (round.at == 0)
      p.line({PEG, -12}, rod[12], TIE, 2).disc({PEG, -12}, 5.5, INK).disc({PEG, -12}, 4, KNOB);
    else
      p.line({PEG, -12}, {PEG - 7, -4}, TIE, 2);
  }
};
const Rows<RoomSetting> here{each<Withy>(
  "withy", "x y way>=-1<=1 power>=.2<=3?: a bent rod that throws far whoever stands on its mat when its tie is shot")};
} // namespace
