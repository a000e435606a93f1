/*
 * Sends a beam across the room at intervals and burns whoever it finds without a roof. A Cycle
 * leads through quiet, a warning with quickening ticks, and the crossing; step() moves it on and
 * turns() sets up each phase as it begins, so the side is already chosen when draw() shows where
 * the beam will come from. While it crosses, x follows the cycle's progress and burn() strikes
 * enemies and the player, with burnt as the memory of who has had his turn.
 */
#include "game/services/news.hpp"
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
enum { QUIET, TELL, CROSS };
constexpr double HALF = 44, WARNS = 2.2, CROSSES = 2.4;
constexpr Color BEAM = "#c8a8ff";
const State NAMES[] = {"quiet", "tell", "cross"};

// The beam of a pulsar crosses the whole room at intervals. Any roof keeps it off.
struct Sweep : Machine {
  double every = 4, secs[3] = {4, WARNS, CROSSES}, tick = 0, x = 0, way = 1;
  Cycle round{secs};
  Struck burnt;

  void read(const Rec &r) { every = max(r.r(0), 4), z = 3; }
  bool works() const override { return round.at == CROSS; }
  State phase() const override { return NAMES[round.at]; }
  Vec2 heart(Vec2 near) const override { return {x, near.y}; }
  void use() override { // it comes early
    if (round.at == QUIET) round.left = 0;
  }
  double wide() const { return level()->level_size.x; }
  // Open sky is tested by a ray straight up to 40 px above the room: whatever it meets gives
  // shelter.
  bool reaches(Vec2 at) const { return abs(at.x - x) < HALF && !ray(at, {at.x, -40}); }
  void step(double dt) override {
    if (round.step(dt)) turns();
    switch (round.at) {
    case QUIET:
      if (due(tick, dt, 1.2)) Audio::play("ui_tick", -22, .6);
      break;
    case TELL:
      // The ticks close up from .4 to .07 s apart while their pitch climbs from 1 to 1.66.
      if (due(tick, dt, mix(.4, .07, round.part()))) Audio::play("ui_tick", -10, 1 + .3 * WARNS * round.part());
      break;
    // Starting and ending HALF outside the room lets the beam come in and go out whole.
    case CROSS: x = mix(-HALF, wide() + HALF, way > 0 ? round.part() : 1 - round.part()); burn();
    }
  }
  void turns() {
    switch (round.at) {
    // An every of 10 gives a rest of 8.5 to 11.5 s.
    case QUIET: round.left = every * rnd.real(.85, 1.15), tick = 1; break;
    case TELL: way = rnd.chance(.5) ? 1 : -1, x = way > 0 ? -HALF : wide() + HALF; break;
    case CROSS: burnt.clear(); play({.snd = {{"charge_shot", -2, .5}}, .kick = .12}, pos);
    }
  }
  void burn() {
    for (Creature *c : enemy)
      if (!c->boss() && !burnt.contains(c->id) && reaches(c->pos)) burnt[c->id] = 0, c->hazard_hurt(3);
    Player *p = player();
    if (!p || burnt.contains(p->id) || !reaches(p->pos)) return;
    // Marked before the cases below, so harm or boon comes once a crossing. Whoever passes
    // at_rest() when the beam first touches him is spared for the whole of it.
    burnt[p->id] = 0;
    if (!GameState::gear.has("pulse_ward")) {
      if (at_rest(p->pos)) return;
      p->hurt(2, {x - 60 * way, p->pos.y}, false, true);
      return hint_now("sweep_hit_seen", "The pulsar's beam!");
    }
    p->refill_air(true), p->haste = 2;
    play({.snd = {{"charge_ready", -6, 1.3}}, .sparkle = {16, 26, 0, BEAM}}, p->pos);
    hint("ward_sweep_seen", "The ward drinks the beam: your double jump comes back, and you're quick for a moment.");
  }
  void draw(Draw &d) override {
    if (round.at == QUIET) return;
    double high = level()->level_size.y + 80, k = round.part();
    auto column = [&](double from, double to, Color c) { d.rect({min(from, to), -40, abs(to - from), high}, c); };
    if (round.at == TELL) { // the side from which it comes grows bright, as far as one sees that way
      Rect seen = camera() ? camera()->seen() : Rect{0, 0, wide(), 0};
      double wall = way > 0 ? max(seen.x, 0) : min(seen.right(), wide());
      for (int i = 0; i < 6; i++) column(wall, wall + way * (60 + 50 * i), fade(BEAM, .04 * k));
      for (int i = 0; i < 3; i++) // and shivers toward him
        column(wall + way * (40 + 90 * i), wall + way * (42 + 90 * i),
          fade("#ffffff", .3 * k * max(std::sin((6 + 7 * k) * k * WARNS - i), 0)));
      return;
    }
    // In over the first .2 s and out over the last: at k = .05, .12 s have gone, which gives .6.
    double fades = min(1, min(k * CROSSES / .2, (1 - k) * CROSSES / .2));
    for (double half : {2.2 * HALF, 1.6 * HALF}) column(x - half, x + half, fade(BEAM, .06 * fades));
    column(x - HALF, x + HALF, fade(BEAM, .24 * fades));
    for (int side : {-1, 1}) column(x + side * HALF, x + side * (HALF - 2), fade(BEAM, .5 * fades));
    column(x - 14, x + 14, fade(BEAM, .3 * fades)), column(x - 6, x + 6, {1, 1, 1, .6 * fades});
    for (int i = 0; i < 10; i++)
      d.rect(
        {std::round(x + .7 * HALF * std::sin(3.1 * i + 9 * now.live)), mod(600 * now.live + 137 * i, high) - 40, 2, 40},
        {1, 1, 1, .5 * fades});
  }
};
const Rows<RoomSetting> here{
  each<Sweep>("sweep", "seconds>=4<=600: a pulsar's beam crosses the room about so often; roofs keep it off")};
} // namespace
