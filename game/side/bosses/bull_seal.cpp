// The Shingle Bull: a bull seal with shingle grown on its back. It lollops at him, comes down so that the beach jumps,
// tosses stones, and roars. A foghorn that answers bowls it over: then it lies on its back, deaf.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color GREY = "#5a6a66", DARK = "#33403e", TOOTH = "#d8d4c8", SCAR = "#c8b8b0", BONE = "#e8e0d0",
                SAC = "#b04a58", EYE = "#d8e070";
// FEET is half the box height in SHEET (54 / 2). PROOF is how many seconds a horn can't bowl it
// over again, counted from the blow.
constexpr double FEET = 27, PROOF = 5;
const ShotSpec SHOCK{.lifetime = 2.2, .color = lighten(GREY, .3), .radius = 10},
  CHIP{.lifetime = 2, .color = lighten(GREY, .3), .radius = 8, .look = "stone", .fall = 700},
  STONE{.lifetime = 2.4, .color = BONE, .radius = 6, .look = "stone", .fall = 200};

const Sheet SHEET{.key = "bull_seal",
  .boss_name = "The Shingle Bull",
  .max_hp = 320,
  .size = {110, 54},
  .color = GREY,
  .burst_color = SCAR,
  .death_line =
    "The Shingle Bull lays its chin on the stones and hums one last low note. The horns don't know what to say.",
  .gravity = 1500,
  .machine = "horns",
  .start = {"sit", 2},
  .tells = {{"rear", .7}, {"lift", .9}, {"toss", .6}, {"roar", 1}},
  .opens = {{"deaf", 2, true}},
  .open_spark = SCAR,
  .blast = {8, {}, {10, 16}, SCAR, GREY, {100, 40}},
  .lies = {"sit", 6}};

Canvas paint_body(const int *k) { // how far its fore part is raised, in sixths; whether its back humps
  // The same 34 pixels as in head(), so neck and head rise together. The body moves in steps of a
  // sixth and the head smoothly, which parts them by less than 3 pixels.
  double lift = 34. * k[0] / 6, hump = 9. * k[1];
  Clay c(196, 124, {98, 76});
  // u runs from 0 at the tail to 1 at the neck. The lift grows with its square, so halfway along
  // only a quarter of it is felt and the hind part stays down.
  auto back = [&](double u) { // from its tail to its neck
    return Vec2{
      62 - 106 * u, 25 - 6 - 46 * std::sin(PI * clamp(.08 + .66 * u, 0, 1)) - lift * u * u - hump * std::sin(PI * u)};
  };
  c.part({{54, 16}, {70, 4 - hump}, {90, 0 - hump}, {78, 14}, {92, 27}, {66, 27}}, DARK, 5); // its flukes
  std::vector<Vec2> edge;
  for (int i = 0; i <= 8; i++) edge.push_back(back(i / 8.));
  // The belly, from the chest back to the tail, closes the outline. Its front points follow the
  // lift and the last two don't move.
  for (Vec2 at : {Vec2{-56, 2 - lift}, {-48, 22 - .9 * lift}, {-20, 28 - .3 * lift}, {16, 27}, {50, 26}})
    edge.push_back(at);
  c.part(edge, GREY, 22);
  // The lowest row goes first, so that the rows above overlap it. Odd rows are shifted by .04,
  // nearly half a stone, so the joints don't line up.
  for (int row = 2; row >= 0; row--) // shingle lies on its back, stone over stone
    for (int i = 0; i < 9; i++) {
      double u = .1 + .095 * i + .04 * (row % 2);
      Vec2 a = back(u), b = back(u + .13), in = Vec2{0, 8. * row};
      c.part({a + in + Vec2{1, 5}, a + in + Vec2{0, -2}, mix(a, b, .5) + in - Vec2{0, 4}, b + in + Vec2{0, 0},
               b + in + Vec2{1, 7}, mix(a, b, .5) + in + Vec2{0, 9}},
        std::array{darken(GREY, .3), Color(DARK), mix(DARK, SCAR, .3)}[size_t(i * 2 + row) % 3], 5);
    }
  for (int i = 0; i < 4; i++) c.ball(back(.2 + .2 * i) + Vec2{3, 3. + 5 * (i % 2)}, {4, 3}, BONE, 3); // limpets
  for (auto [x, y] : {std::array{-24, 10}, {2, 13}, {26, 9}})
    c.line({x * 1., y - .3 * lift}, {x + 13., y + 4 - .2 * lift}, SCAR, 2);
  c.hair(50, {8, 1}, darken(GREY, .15), lighten(GREY, .15), {-50, 2, 110, 24});
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether it roars, and its eyes are shut
  Clay c(112, 96, {56, 44});
  // Throat, jaw and gullet come before the skull, which then covers their upper edges.
  if (k[0]) {
    c.ball({6, 24}, {19, 17}, SAC, 12);
    for (int i = 0; i < 4; i++) c.line({-8. + 7 * i, 12}, {-4. + 6 * i, 38}, darken(SAC, .3));
    c.part({{6, 8}, {-12, 12}, {-26, 20}, {-24, 27}, {-8, 26}, {10, 20}}, darken(GREY, .15), 6);
    c.poly({{-26, 10}, {0, 8}, {-6, 18}, {-24, 22}}, "#5a1a1a");
    for (int i = 0; i < 3; i++) c.line({-22. + 7 * i, 21. - 1.5 * i}, {-21. + 7 * i, 15. - 1.5 * i}, TOOTH, 3);
  }
  c.part({{30, 0}, {24, -16}, {8, -23}, {-10, -21}, {-20, -12}, {-22, 4}, {-10, 13}, {10, 15}, {28, 14}}, GREY, 14);
  double s = k[0] ? 5 : 0; // its nose, which hangs, and swells
  c.part({{-8, -15 - s}, {-24, -18 - s}, {-40 - s, -11 - s}, {-46 - s, 4}, {-41, 15}, {-32, 15}, {-28, 6}, {-14, 6},
           {-6, -2}},
    lighten(GREY, .07), 11);
  for (int i = 0; i < 4; i++) {
    std::vector<Vec2> fold =
      curve({{-20. - 6 * i, -15. + 2 * i}, {-25. - 5 * i, -6. + 2 * i}, {-22. - 4 * i, 4. + 2 * i}}, false);
    for (size_t j = 1; j < fold.size(); j++)
      c.line(fold[j - 1], fold[j], darken(GREY, .28))
        .line(fold[j - 1] + Vec2{2, 0}, fold[j] + Vec2{2, 0}, lighten(GREY, .22));
  }
  c.disc(-38, 13, 2, INK);
  for (int i = 0; i < 3; i++) {
    Vec2 eye{-7. + 8 * i, -10. - .6 * i};
    if (k[1])
      c.line(eye - Vec2{3, 0}, eye + Vec2{2, 1}, DARK, 2);
    else
      c.eye(eye, 2.6, EYE);
  }
  c.line({-12, -16}, {16, -17}, DARK, 4).line({-11, -18}, {14, -19}, SCAR);
  for (int i = 0; i < 5; i++) c.line({-18. + 3 * i, 6}, {-23. + 5 * i, 17. + i % 2 * 3}, BONE); // whiskers
  return c.outline(INK);
}

// A state machine, run once a frame by fight(). From "sit" next_attack() picks "rear", which leads
// into the charge "lollop", or "lift", "toss" or "roar", and all come back to "sit". A horn breaks
// in from outside through happened() and throws it into "deaf". _rear, from 0 to 1, and _hump set
// its pose: the drawing and the head's hit box both take them through head(), so they stay
// together.
struct BullSeal : Boss {
  double _home = 0, _phase = 0, _rear = 0, _hump = 0, _deaf = 0;
  int _lollops = 0;
  HitPart *_head = nullptr; // before its box

  // The head gets a hit box of its own, whose touch is set to 0. It must exist before fight()
  // runs, which moves it every frame.
  bool begin() override { return _home = pos.x, _head = &part(28), _head->touch = 0, true; }
  void fight() override {
    announce();
    _phase += dt, _deaf = max(_deaf - dt, 0);
    // "lollop" is left out, so a charge keeps its direction and he can get behind it. "lift" and
    // "deaf" don't turn either.
    if (foe && in("sit", "rear", "toss", "roar")) face();
    // "deaf" must not be stopped here: that would kill the throw happened() gave it. Its own case
    // brakes it gently.
    if (!in("sit", "rear", "lollop", "deaf")) stop();
    // This stands before the switch because shuffles() may set _hump again in the same frame.
    if (!in("lollop")) _hump = 0;
    switch (_state) {
    case "sit"_s:
      ease(_rear, 0, 3);
      if (shuffles()) break;
      // Back towards where it began, slower as it gets near: 125 pixels away or more gives the
      // full 50, 20 pixels gives 8.
      drive(in_sight(90) ? clamp(.4 * (_home - pos.x), -50, 50) : 0, 300);
      if (up() && foe) next_attack();
      break;
    case "rear"_s:
      if (shuffles()) break;
      stop();
      _rear = .6 * _tell_k();
      then("lollop", 1.6, {"dash", -4, .6});
      break;
    case "lollop"_s:
      _rear = 0, _hump = humps();
      velocity.x = direction * (360 + 120 * _hump) * rage;
      // A hop at each peak of the hump. It is in the air about .21 seconds and the peak lasts
      // about .07, so the floor test allows one hop per peak.
      if (on_floor && _hump > .95)
        velocity.y = -160, play({.snd = {{"land", -8, .6}}, .dust = {4, 80, 0, BONE}}, at(-20, FEET));
      if (!up() && !blocked()) break;
      stop();
      // Hurt, it charges twice. Going back through "rear" lets it turn to him before the second.
      if (--_lollops > 0 && foe)
        _set_state("rear", .45);
      else
        _set_state("sit", hurt ? 1.6 : 2.2);
      break;
    case "lift"_s:
      _rear = _tell_k();
      // slam() runs in the one frame in which the windup ends. It sets _rear to 0, so the body
      // drops at once, where "sit" would lower it slowly.
      if (then("sit", hurt ? 1.4 : 2, {"impact", 0, .6})) slam();
      break;
    case "toss"_s: {
      _rear = .3 * _tell_k();
      if (!then("sit", hurt ? 1.4 : 2, {"enemy_shot", -2, .7})) break;
      Vec2 head = at(50, -20);
      fan(head, foe ? aim(head, foe.pos) : unit({direction * 1., -.4}), 3, .2, 300, STONE);
      break;
    }
    case "roar"_s:
      _rear = .5;
      // The first .4 of the roar's second is a warning. After that the wind pushes him away while
      // he is within 480 pixels, and it is added to whatever wind there is.
      if (_state_time < .6) {
        if (foe && abs(dx) < 480) player()->wind += sign(dx) * 620;
        if (chance(30)) PFX::sparks(*parent(), at(60, -10), fade({}, .4), {direction, 0}, 1, 200, 20);
      }
      then("sit", 1.6);
      break;
    case "deaf"_s:
      _rear = 0;
      brake(400);
      then("sit", 1);
      break;
    default: lost();
    }
    spare(in("deaf"));                                             // also whom it is thrown upon
    // Placed after the switch, so that the box follows the pose set in this frame.
    _head->put(at(head().x + 12, in("deaf") ? -2 : head().y - 6)); // deaf it lies on its back
  }
  // The absolute value makes a hump of each half wave: one every .35 seconds.
  double humps() const { return abs(std::sin(9 * _phase)); }
  // The hump moves only if comes() is true, and the caller then skips the rest of its state.
  bool shuffles() { return comes() && (_hump = humps(), true); }
  void next_attack() {
    stop();
    _lollops = hurt ? 2 : 1;
    // The roar has weight 0 until it is hurt. The windups below repeat those in SHEET.tells, so
    // change them in both places.
    switch (State(any({"rear", "lift", "toss", {"roar", hurt ? 1. : 0}}))) {
    case "rear"_s: return _set_state("rear", .7, {"growl", -4, .7});
    case "lift"_s: return _set_state("lift", .9, {"growl", -2, .5});
    case "toss"_s: return _set_state("toss", .6);
    default: _set_state("roar", 1, {"growl", 0, .4});
    }
  }
  void slam() {
    _rear = 0;
    Vec2 foot = at(0, FEET - 8);
    // A wave along the ground to each side. Hurt, it also throws up a stone each way, which rises
    // some 48 pixels, so a jump over the wave may meet it.
    waves(foot, 50, 320, SHOCK);
    if (hurt)
      for (int side : {-1, 1}) fire(foot + Vec2{50 * side, -6}, {220. * side, -260}, CHIP);
    play({.debris = {10, 200, 0, DARK}, .kick = .3}, foot);
  }
  bool happened(State what, Vec2 from, double, double) override {
    if (what != "horn"_s) return false;
    // The horn is still answered with true, but does nothing. The proof outlasts the 3.2 seconds
    // of "deaf" by 1.8, and the test of the state covers a longer daze.
    if (_deaf > 0 || _dying || hp <= 0 || in("deaf")) return true;
    _deaf = PROOF;
    // Thrown away from the horn, and to the right if it is exactly above or below.
    velocity = {pos.x < from.x ? -220. : 220, -200};
    play({.snd = {{"growl", 0, .5}}, .dust = {14, 160, 0, BONE}, .kick = .2}, pos);
    return caught("deaf", 3.2);
  }
  Vec2 head() const { return {54, -10 - 34 * _rear - 4 * _hump}; }
  // head() is given as if it faced right, so x is mirrored here by hand.
  Vec2 _tell_at() override { return head() * Vec2{direction, 1}; }

  void _draw_body(Pen &p) override {
    bool over = in("deaf"), roars = in("roar") || (in("lift") && _state_time < .5);
    double breath = std::sin(1.5 * _t);
    Pen q = over ? p.turned({0, -2}, PI + .05 * std::sin(9 * _t)) : p;
    // Half a turn also swaps left and right. Reversing the direction swaps them back.
    if (over) q.dir = -q.dir; // on its back, its head where it was
    auto flipper = [&](double x, bool far) {
      // The front flippers' roots rise with the body, up to 22 pixels, while the tips stay 2 above
      // the ground line. On its back they are shorter and paddle in the air.
      Vec2 root{x, 14 - 22 * _rear * (x > 0)},
        tip = root + Vec2{13 + (over ? 5 * std::sin(11 * _t + x) : 4 * _hump), over ? 15. : FEET - root.y - 2};
      Color c = far ? darken(DARK, .25) : DARK;
      sinew(q, {root, mix(root, tip, .5) + Vec2{-5, 2}, tip}, 17, 9, c);
      for (int j = 0; j < 4; j++) q.line(tip + Vec2{-3. + 3 * j, 0}, tip + Vec2{-1. + 3 * j, 4}, BONE, 2);
    };
    // The far flipper goes behind the body, the near ones before it.
    flipper(30, true);
    q.blit("bull_seal", {int(std::lround(6 * _rear)), _hump > .5}, paint_body, {0, -14 + .5 * breath});
    flipper(20, false), flipper(-22, false);
    q.blit("seal_head", {roars, _dying}, paint_head,
      head() + Vec2{roars ? int(40 * _t) % 2 : 0, .6 * breath + (over ? 8 : 16 * _dying)},
      roars          ? -.25
        : in("toss") ? -.3 * _tell_k()
                     : 0);
    // Three arcs a third of a cycle apart, each growing from 30 to 80 pixels and fading as it
    // goes. They show just while the wind blows.
    if (roars && in("roar") && _state_time < .6)
      for (int i = 0; i < 3; i++)
        p.arc(head() + Vec2{20, 6}, 30 + 50 * mod(3 * _t + i / 3., 1.), -.6, .6,
          fade({}, .5 * (1 - mod(3 * _t + i / 3., 1.))), 3);
    // Drawn with p, not q, so that it isn't turned upside down too.
    if (over) draw_daze(p, {30, -46});
  }
};
const Rows<BossRow> here{boss<BullSeal>(SHEET)};
} // namespace
