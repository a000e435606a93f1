// The Auditor: a hovering filing cabinet that stamps. It aims from above and presses down, drives a wall of seals
// through the room that leaves one opening, and posts its clerks.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"

namespace {
// Runs a flying boss that hovers, picks one of three attacks and comes back to hovering. fight()
// is the state machine: aim, press and stuck are the blow from above, mark and wall the moving
// wall, and post calls helpers. next_attack() chooses among them and fixes the wall's side and
// opening before the warning starts, so _draw_body() can show both in time. The shots of the wall
// and its picture both take their heights from column() and their place from _wall.
constexpr Color RED = "#ff4a4a", WHITE = "#e8ecf4", SEAL = "#ff6a5a", LET_THROUGH = "#8aff9a", BRASS = "#c8a040";
constexpr Vec2 LENS{0, -14};
constexpr double INSET = 55, OPENING = 56, WALL_SPEED = 260, COLUMN_EVERY = .11, SEAL_GAP = 22, WITHIN_A_JUMP = 150;
// A stamp lives exactly as long as the pause between two columns, so each column gives way to the
// next. In .11 seconds at 260 the wall moves about 29 pixels.
const ShotSpec WAVE{.lifetime = 1.8, .color = SEAL, .radius = 7}, REVIEW{.lifetime = 2.2, .color = RED, .radius = 5},
  STAMP{.lifetime = COLUMN_EVERY, .color = SEAL, .radius = 6, .look = "none"}; // in the wall, which is drawn whole

const Sheet SHEET{.key = "auditor",
  .boss_name = "The Auditor",
  .max_hp = 108,
  .size = {70, 96},
  .color = WHITE,
  .burst_color = RED,
  .death_line =
    "The Auditor's lens dims to a dot and goes out. Inside its cabinet a printer runs for a long time and stops "
    "on one line: FILE CLOSED.",
  .flies = true,
  .death_sound = "thornmaw_death",
  .start = {"wake", 1.6},
  .head = {0, 19},
  .tells = {{"aim", .9}, {"mark", 1}, {"post", .5}},
  .blast = {10, {20, 60}, {10, 22}, RED, WHITE}};

enum Pose { CALM, MARKS, POSTS };

Canvas paint_cabinet(const int *k) { // how bright its lens is, 0 to 2; a pose
  Ramp enamel = material_ramp("#b4bccc"), steel = PIX::ramp_colors("metal");
  Canvas c(100, 116, {50, 58});
  // Cuts the rectangle out of an empty canvas with the same size and origin as c, so that plate()
  // can lay its grain on that shape alone. The seed varies the grain from part to part.
  auto solid = [&](double x, double y, double w, double h, const Ramp &ramp, int seed = 1) {
    plate(c, Canvas(100, 116, {50, 58}).rect(int(x), int(y), int(w), int(h), INK), ramp, {.grain = .16, .seed = seed});
  };
  for (int x : {-29, 17})
    solid(x, 44, 12, 7, steel), c.rect(x + 3, 50, 6, 3, "#8ad8ff").rect(x + 4, 52, 4, 2, "#e0f6ff");
  solid(-32, -44, 64, 86, enamel, 3);
  solid(-36, -50, 72, 9, enamel, 4);
  solid(-36, 39, 72, 8, steel, 5);
  c.rect(-32, -41, 64, 1, enamel[1]).rect(-4, -54, 8, 4, BRASS).rect(-3, -55, 6, 1, lighten(BRASS, .5));
  c.rect(-31, -40, 2, 78, enamel[5]).rect(29, -40, 3, 78, enamel[2]);
  for (int row = 0; row < 3; row++)
    for (int side : {0, 1}) {
      // Only the middle row opens, and only in the POSTS pose: the left drawer slides 6 to the
      // left, the right one 6 to the right, with paper showing on top.
      bool out = k[1] == POSTS && row == 1; // these open for its clerks
      int x = side ? 2 : -28, y = 1 + 13 * row, push = out ? (side ? 6 : -6) : 0;
      c.rect(x, y, 26, 12, enamel[out ? 0 : 1]);
      solid(x + push, y, 25, 11, enamel, 6 + row);
      c.rect(x + push + 8, y + 2, 9, 3, "#f8f4e0").rect(x + push + 9, y + 3, 5, 1, "#9a8a7a");
      c.rect(x + push + 9, y + 7, 7, 2, BRASS).rect(x + push + 9, y + 9, 7, 1, darken(BRASS, .5));
      if (out) c.rect(x + push + 2, y - 3, 21, 3, "#fffbe8").rect(x + push + 4, y - 5, 15, 2, "#f0e8d0");
    }
  Color lens = k[1] == MARKS ? LET_THROUGH : RED; // its one eye, under a heavy lid
  int x = int(LENS.x), y = int(LENS.y) - 5;
  c.disc(x, y, 14, enamel[1])
    .disc(x, y, 12, steel[1])
    .disc(x, y, 10, darken(lens, .72))
    .disc(x, y, 8, darken(lens, .5));
  // The pupil grows by one pixel with each step of brightness, and the lid below comes down by
  // two.
  c.disc(x, y, 4.5 + k[0], k[0] == 0 ? darken(lens, .25) : k[0] == 1 ? lens : lighten(lens, .65));
  c.rect(x - 4, y - 5, 3, 2, Color{})
    .rect(x - 13, y - 14 + 2 * k[0], 27, 4, enamel[2])
    .rect(x - 12, y - 14 + 2 * k[0], 25, 1, enamel[5]);
  return c.outline(INK);
}
Canvas paint_seal(const int *) { // wax, with a ribbon
  Canvas c(22, 22, {11, 11});
  c.poly({{-5, 2}, {-7, 10}, {-3, 8}, {0, 3}}, darken(SEAL, .4))
    .poly({{5, 2}, {7, 10}, {3, 8}, {0, 3}}, darken(SEAL, .5));
  // Nine blobs at steps of .7 make 6.3, just about a full turn, so the rim closes without a gap.
  for (int i = 0; i < 9; i++)
    c.disc(
      int(std::lround(6.5 * std::cos(i * .7))), int(std::lround(6.5 * std::sin(i * .7))) - 1, 2.2, darken(SEAL, .15));
  fill_ball(c, {0, -1}, {7.5, 7.5}, material_ramp(SEAL), .1);
  c.rect(-3, -2, 7, 1, darken(SEAL, .45)).rect(-3, 0, 5, 1, darken(SEAL, .45)).rect(-3, -4, 6, 1, darken(SEAL, .45));
  return c.outline(INK);
}

struct Auditor : Boss {
  // _wall is the x of the wall and _gap the y of its opening's middle; both are set in
  // next_attack() and hold through mark and wall. _column is the clock between stamps.
  double _lens = .3, _spin = 0, _wall = 0, _column = 0, _gap = 0;
  int _way = 1; // of the wall

  // About a third of the way down: with the roof at 0 and the floor at 600 it hovers at 210.
  double top() const { return arena.roof + .35 * (arena.floor - arena.roof); } // where it hovers
  // The speed it wants grows with the distance, so it slows down as it arrives. At the usual rate,
  // 100 pixels off asks for 250.
  void drift(Vec2 to, double rate = 2.5) { steer((to - pos) * rate, 2 * rate); }
  Vec2 over(double up) const { return {arena.in(foe.pos.x, INSET), top() - up}; }

  void fight() override {
    announce();
    ease(_lens, in("aim") ? 1 : .3, 3);
    _spin += .9 * dt;
    switch (_state) {
    case "wake"_s:
      drift({pos.x, top()});
      then("hover", 1.4);
      break;
    case "hover"_s:
      drift({mix(pos.x, over(0).x, .4), top() + 10 * std::sin(2 * _t)});
      if (hurt && chance(.25)) review();
      if (up()) next_attack();
      break;
    case "aim"_s:
      if (foe) drift(over(20), 5);
      // Press has one second at most; slam() ends it even if no floor was met by then.
      then("press", 1, {"dash", -2, .4});
      break;
    case "press"_s:
      // Straight down, with no more steering: it lands where aim left it, and he can step out from
      // under it. slide() comes before the test, so the test sees where this step has brought it.
      velocity = {0, 900 * rage};
      slide();
      if (on_floor || pos.y >= arena.floor - size.y / 2 || up()) slam();
      break;
    case "stuck"_s:
      velocity = {};
      then("hover", 1.2);
      break;
    case "mark"_s:
      drift({pos.x, top() - 60});
      if (then("wall", 1, {"shot_seam", -4, .6})) _column = 0;
      break;
    case "wall"_s:
      drift({pos.x, top() - 60});
      // The wall moves as fast as its stamps fly, so between two columns the shots stay in line
      // with the drawn seals.
      _wall += _way * WALL_SPEED * dt;
      if (due(_column, dt, COLUMN_EVERY)) stamp();
      // The wall's place ends this state, not the clock. A room 800 wide takes 830 / 260, about
      // 3.2 seconds, from 5 before one side to 25 past the other.
      if (_way > 0 ? _wall > arena.right + 25 : _wall < arena.left - 25) _set_state("hover", 1);
      break;
    case "post"_s:
      if (!then("hover", 1.6)) break;
      // One clerk to each side; summon() may give nothing, hence the test before colouring it.
      for (int side : {-1, 1})
        if (Creature *clerk = summon("flyer", pos + Vec2{60 * side, 0})) clerk->color = SEAL;
      break;
    default: lost();
    }
    spare(in("stuck")); // the blow is over
  }

  void next_attack() {
    // Once hurt it gives aim twice the weight. Post weighs nothing while there are two or more
    // minions, which keeps them from piling up.
    switch (State(any({{"aim", hurt ? 2. : 1}, "mark", {"post", boss_minions.size() < 2 ? 1. : 0}}))) {
    case "aim"_s: return _set_state("aim", .9, {"charge_up", -4, .7});
    case "mark"_s:
      _way = pos.x > arena.middle() ? 1 : -1;
      // The wall starts outside the room, on the side away from the boss. For the high opening,
      // max() takes the lower of two places, since y grows downwards: in a room from 0 to 600 that
      // is 450 and not 252. The low opening would be at 560.
      _wall = _way > 0 ? arena.left - 5 : arena.right + 5;
      // Low, or high, but never higher than one can jump.
      _gap = rnd.chance(.5) ? arena.floor - 40 : max(mix(arena.roof, arena.floor, .42), arena.floor - WITHIN_A_JUMP);
      return _set_state("mark", 1, {"plink", -2, .5});
    default: _set_state("post", .5, {"door", -6, 1.4});
    }
  }
  void slam() {
    velocity = {};
    play({.snd = {{"impact", 0, .4}, {"thunder", -10, 1.8}},
           .dust = {10, 90, 0, "#c8c0b0", {0, size.y / 2}},
           .punch = {0, 9}},
      pos);
    waves(pos + Vec2{0, size.y / 2 - 8}, 44, 280, WAVE);
    _set_state("stuck", 1.1);
  }
  template <class F> void column(F f) const { // f(y) for each seal of the wall
    // With the roof at 0, the floor at 600 and _gap at 560, seals stand at 10, 32 and so on down
    // to 494. The next, at 516, is within 56 of the gap and is left out, as are those below it.
    for (double y = arena.roof + 10; y < arena.floor; y += SEAL_GAP)
      if (abs(y - _gap) > OPENING) f(y);
  }
  void stamp() {
    if (_wall > arena.left + 8 && _wall < arena.right - 8)
      column([&](double y) { fire({_wall, y}, {_way * WALL_SPEED, 0}, STAMP); });
  }
  void review() {
    // Four shots a quarter turn apart. _spin keeps turning, so the next four leave at another
    // angle.
    for (int i = 0; i < 4; i++) fire(pos - Vec2{0, 10}, polar(_spin + i * PI / 2, 220), REVIEW);
    play({.snd = {{"shot_seam", -10, 1.2}}}, pos);
  }

  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    // The lens counts double only during aim, on top of whatever the common rule gives.
    if (!in("aim") || !meets(hit, pos + LENS, 22)) return k;
    PFX::sparkle(*parent(), hit.at, RED, 6, 6);
    return 2 * k;
  }

  void _draw_body(Pen &p) override {
    Pen room = p.room(), still = p;
    // The cabinet is never mirrored, whichever way the boss faces.
    still.dir = still.faces = 1;
    if (in("mark", "wall") && !_dying) {
      // The band is 50 to each side of the gap while seals keep more than 56 away, so what shines
      // green is a little narrower than the real opening.
      Rect band{arena.left, _gap - 50, arena.right - arena.left, 100};
      room.rect(band, fade(LET_THROUGH, .1 + .04 * std::sin(12 * _t)));
      for (double y : {band.y, band.bottom()}) room.rect({band.x, y, band.w, 1}, fade(LET_THROUGH, .5));
      // The wall gathers where it will come from.
      double x = in("wall") ? _wall : arena.in(_wall, 10);
      // During mark the wall still waits outside the room, so it is drawn 10 inside the edge and
      // fades in up to .8. It is solid once it moves.
      Color there{1, 1, 1, in("wall") ? 1 : .8 * _tell_k()};
      column([&](double y) { room.blit("auditor_seal", {}, paint_seal, {x, y}, .2 * std::sin(9 * _t + y), there); });
    }
    if (in("aim") && !_dying) {
      floor_mark(*this, {pos.x, arena.floor}, 36, _tell_k(), RED);
      Vec2 eye = pos + LENS - Vec2{0, 5};
      room.poly({eye, {pos.x - 30, arena.floor}, {pos.x + 30, arena.floor}}, fade(RED, .05 + .12 * _lens));
    }
    int pose = in("mark", "wall") ? MARKS : in("post") ? POSTS : CALM;
    // The lens becomes one of three pictures: at rest .3 gives 0, from about .34 on it is 1, from
    // about .67 on it is 2. The clamp is there for 1, which would give 3.
    still.blit(
      "auditor", {clamp(int(3 * _lens), 0, 2), pose}, paint_cabinet, {}, in("stuck") ? .05 : velocity.x * .0006);
    still.halo(LENS - Vec2{0, 5}, 8 + 8 * _lens, fade(pose == MARKS ? LET_THROUGH : RED, .1 + .2 * _lens));
  }
};
const Rows<BossRow> here{boss<Auditor>(SHEET)};
} // namespace
