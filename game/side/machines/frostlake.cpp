#include "game/fx/grade.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
enum { FROZEN, CRACKS, OPEN, SKIN };
constexpr double SHARES[] = {.45, .1, .35, .1}, HOLE_EVERY = 448, HOLE = 48, THICK = 10, LIP = 4, BREATH = 1.6,
                 FULL = 4;
constexpr double SHAFT = 120, SPREADS = 22; // of light: how deep it falls, and how much wider it gets
constexpr Color FROST = "#e8f8ff", ICE = "#a8d8f0", SHADOW = "#6aa8d0";
const State NAMES[] = {"frozen", "crack", "open", "skin"};

// A lake that freezes over, cracks and opens again. Under its ice one gets cold; a few holes stay open, one at least in
// each part of it.
struct FrostLake : Waters {
  double secs[4], cold = -FULL; // whoever comes in under it has drawn breath
  double chill = 0, gasp = 0;   // frost at the picture's edges; until his next breath shows
  Cycle round{SHARES};
  std::vector<Rect> sheets; // of ice
  std::vector<Rect> holes;  // as deep as light falls through them

  void read(const Rec &r) {
    y = line(r.i(0)), foams = .1, ramp = {"#0a1a30", "#2a5a80", "#7ab8d8", "#f0fcff"};
    double period = max(r.r(1, 16), 8);
    for (int i = 0; i < 4; i++) secs[i] = SHARES[i] * period;
    round = Cycle(secs);
    round.skip(.1 * period);
  }
  State phase() const override { return NAMES[round.at]; }
  bool works() const override { return round.at <= CRACKS; } // it bears
  void use() override {                                      // it breaks at once
    if (works()) round.at = CRACKS, round.left = 0;
  }
  void settle() override {
    body = &deck(*this, {0, y, 1, THICK}, false);
    body->pos = {}, body->shapes.clear();
    for (const Surface &s : surfaces(*level(), 1, 12)) {
      if (s.look != key) continue;
      double hole = HOLE_EVERY * (std::ceil(s.left / HOLE_EVERY - .5) + .5); // the first in it
      if (hole + HOLE > s.right) hole = (s.left + s.right - HOLE) / 2;
      for (double x = s.left; x < s.right; x = hole + HOLE, hole += HOLE_EVERY) {
        if (double end = min(hole, s.right); end > x) sheets.push_back({x, y, end - x, THICK});
        if (double from = max(hole, s.left), to = min(hole + HOLE, s.right); to > from)
          holes.push_back({from, y, to - from, lit(from, to)});
      }
      for (double shore : {s.left, s.right}) { // a bank of rock is a little higher: one walks up to it
        double out = shore == s.left ? 2 * LIP : -2 * LIP;
        body->shapes.push_back(Shape::poly({{shore, y}, {shore + out, y}, {shore, y - LIP}}));
      }
    }
    for (Rect r : sheets) body->shapes.push_back(Shape::box(r.w, r.h, r.centre()));
    body->reshape();
  }
  double lit(double from, double to) const { // down to the rock
    double deep = THICK;
    while (deep < SHAFT && !level()->solid_at({from + 1, y + deep}) && !level()->solid_at({to - 1, y + deep}))
      deep += 4;
    return deep;
  }
  bool frozen_at(double x) const {
    return std::any_of(sheets.begin(), sheets.end(), [x](const Rect &r) { return x >= r.x && x < r.right(); });
  }
  void flow(double dt) override {
    if (dt && round.step(dt)) turns();
    rough = works() ? 0 : .4;
    screen_grade.call(&ScreenGrade::set_edge, FROST, std::exchange(chill, 0), std::string("ice"));
  }
  void turns() {
    if (round.at == FROZEN || round.at == OPEN)
      for (Shape &s : body->shapes) s.on = works();
    switch (round.at) {
    case CRACKS: Audio::play("impact", -8, 1.7); return hint_now("frostlake_seen", "The ice is cracking!");
    case OPEN: return play({.snd = {{"splash", -4, .8}}, .kick = .12}, {});
    case SKIN: return Audio::play("ui_tick", -8, .5);
    case FROZEN: {
      Audio::play("impact", -6, 1.3);
      Player *p = player();
      if (!p || p->pos.y <= y - 24 || p->pos.y >= y + 26 || !frozen_at(p->pos.x)) return;
      p->jump_to({p->pos.x, y - 22}); // he lands on the new ice
      p->velocity.y = 0;
    }
    }
  }
  void pull(Player &p, double dt) override {
    if (at_rest(p.pos)) return void(cold = -FULL); // there is air in a doorway
    if (!works() || p.pos.y < y + 12) {
      cold = 0;
      return;
    }
    cold += dt;
    chill = .1 * std::ceil(5 * (FULL + cold) / (FULL + BREATH)); // he is warned before it hurts
    if (due(gasp, dt, .35)) PFX::sparks(*parent(), p.pos - Vec2{0, 12}, FROST, {0, -1}, 3, 50, 30);
    if (cold > BREATH) {
      cold = 0;
      p.hurt(1, p.pos - Vec2{0, 20}, false, true);
      hint_now("under_ice_seen", "Under the ice!");
    }
  }
  void foam(Vec2 at) override {
    if (round.at == CRACKS || round.at == SKIN) PFX::sparks(*parent(), at, FROST, {0, -1}, 2, 60, 30);
  }
  void draw(Draw &d) override {
    Waters::draw(d);
    double cracks = round.at == CRACKS ? round.part() : 0, ice = works() ? 1 : round.at == SKIN ? round.part() : 0;
    for (Rect h : holes) { // dark from above; from below the one place where light comes in
      if (!ice) break;
      Color none = fade(FROST, 0), light = fade(FROST, .2 * ice);
      d.rect({h.x, y, h.w, 4}, fade(ramp[0], .9 * ice));
      for (double in : {0., 6., 14.}) { // brighter in its middle; it spreads on its way down, and has no edge there
        Vec2 mid{h.centre().x, y + 4}, foot{mid.x, h.bottom()};
        for (int side : {-1, 1}) {
          Vec2 half{side * (h.w / 2 - in), 0}, out{side * (SPREADS - in), 0};
          d.poly({mid, mid + half, foot + half + out, foot}, {light, none, none, none});
        }
      }
    }
    for (Rect r : sheets) {
      if (round.at == SKIN) d.rect({r.x, r.y, r.w, 1 + 3 * round.part()}, fade(FROST, .25 + .5 * round.part()));
      if (!works()) continue;
      d.rect({r.x, r.y, r.w, r.h}, fade(ICE, .94))
        .rect({r.x, r.y, r.w, 2}, {})
        .rect({r.x, r.bottom() - 2, r.w, 2}, SHADOW);
      for (double x = r.x; x < r.right() - 8; x += 8) { // snow lies on it, icicles hang below, and it cracks
        uint32_t dice = hash(int64_t(x), 7);
        if (dice % 5 < 2) d.rect({x, r.y - 1, 8, 2}, {});
        if (dice % 7 == 0) d.rect({x + 2, r.bottom(), 2, 2. + dice % 5}, fade(ICE, .8));
        if (dice % 100 / 100. > .08 + .5 * cracks) continue;
        double shake = cracks * d.rnd.real(-1, 1), lean = dice % 9 - 4.;
        d.line({x + 4 + shake, r.y + 1}, {x + 4 + lean + shake, r.y + 9}, SHADOW, 1 + cracks);
      }
    }
  }
};
const Rows<RoomSetting> here{
  each<FrostLake>("frostlake", "y seconds>=8<=600?: a lake up to this row, which freezes over and opens again")};
} // namespace
