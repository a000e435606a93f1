// The Caddis: a grub in a case of marker stones, which soaks up blows. One catches it stretched out after a lunge, or
// breaks the case: then it runs about bare, and has to build another, soft as butter.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color STONE = "#8a8070", GRUB = "#e8dcc0", HEAD = "#5a4828", SILK = "#f2f2e6", BIND = "#6a4a2a";
// FEET is half the box height in SHEET (44 / 2). FIRST and NEXT are the damage the first case and
// a rebuilt one take before they break, and AFT how far back the bare grub is drawn.
constexpr double FEET = 22, FIRST = 50, NEXT = 40, AFT = 44;
constexpr int STONES = 26;
const ShotSpec CHIP{.lifetime = 1, .color = STONE, .radius = 4, .look = "stone", .fall = 900},
  RUBBLE{.lifetime = 1.6, .color = STONE, .radius = 6, .look = "stone", .fall = 900},
  ROCK{.lifetime = 2.2, .color = STONE, .radius = 9, .look = "stone", .fall = 900},
  THREAD{.lifetime = 3, .color = SILK, .radius = 3};

// Declared early, because SHEET points to it.
void lies(Pen &p);
// Each wind in moves repeats the time of the same state in tells, so change them together.
const Sheet SHEET{.key = "caddis",
  .boss_name = "The Caddis",
  .max_hp = 230,
  .size = {120, 44},
  .color = STONE,
  .burst_color = GRUB,
  .death_line = "The Caddis curls up among its stones. They can be read again: 9, 4, 11, and on one, very small, HERE.",
  .start = {"haul", 1.2},
  .head = {56, 8},
  .tells = {{"tip", .6}, {"pull", .6}, {"silk", .7}},
  .opens = {{"build"}, {"out", 1.5}},
  .open_spark = GRUB,
  .moves = {{.to = "silk", .wind = .7, .first = 5, .again = 7, .far = 150, .cry = {"hiss", -6, 1.4}},
    {.to = "pull", .wind = .6, .first = 3, .again = 3.5, .cry = {"stone_slide", -6, 1}},
    {.to = "tip", .wind = .6, .first = 0, .again = 0, .near = 190, .cry = {"hiss", 0, .6}}},
  .blast = {12, {20, 60}, {10, 20}, GRUB, STONE},
  .remains = lies};

// They look to the left.
Canvas paint_case(const int *k) { // how many of its stones lie there
  Ramp bind = material_ramp(BIND);
  Clay c(144, 76);
  if (k[0] > 2)
    c.lump({{-34, -16}, {0, -22}, {40, -18}, {58, -4}, {58, 8}, {34, 18}, {-34, 18}}, material_ramp("#4a4238"), 14, .9);
  for (int i = 0; i < k[0]; i++) { // the lower ones first, so that the upper ones lie on them
    // Stones go in columns of four, from the bottom up, and the columns from its head to its tail.
    // Stone 5 is in the second column, third row: x = -36 + 15.4 = -20.6, y = 5. A half built case
    // therefore covers the front.
    int row = 3 - i % 4;
    double x = -36 + 15.4 * (i / 4) + 7 * (row % 2), y = -13 + 9. * row;
    double r = (7.5 + 4 * PIX::noise(i, 1, 7)) * (1 - .004 * max(x, 0));
    Color tone = PIX::noise(i, 2, 7) > .8
      ? Color("#a08a78")
      : lighten(STONE, .34 * PIX::noise(i, 3, 7) - .08 > 0 ? .34 * PIX::noise(i, 3, 7) - .08 : 0);
    std::vector<Vec2> edge;
    // Seven corners at uneven distances, turned by i radians, so that no two stones look stamped
    // from one mould.
    for (int j = 0; j < 7; j++)
      edge.push_back(Vec2{x, y * .95} + polar(TAU * j / 7 + i, r * (.88 + .3 * PIX::noise(i, j, 8))) * Vec2{1.12, .92});
    c.lump(edge, material_ramp(tone), .5 * r, .6);
    if (i % 5 == 2) { // a number is still on it
      double u = x - 3, v = y - 3;
      c.rect(int(u), int(v), 2, 6, "#e8e4d8")
        .rect(int(u) + 4, int(v), 2, 6, "#e8e4d8")
        .rect(int(u) + 4, int(v), 4, 2, "#e8e4d8");
    }
  }
  // The bindings and silk appear on a whole case, when the count reaches STONES and not one below.
  if (k[0] >= STONES) {
    for (auto [from, to] : {std::pair<Vec2, Vec2>{{-26, -22}, {-20, 20}}, {{14, -22}, {20, 20}}, {{-44, -8}, {50, 2}}})
      c.line(from, to, bind[1], 5).line(from - Vec2{1, 1}, to - Vec2{1, 1}, bind[4], 2);
    for (int i = 0; i < 9; i++) c.line({-44, -14. + 3.4 * i}, {-36. + i % 3 * 4, -16. + 4 * i}, fade(SILK, 1));
  }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether its jaws are open
  Ramp horn = material_ramp(HEAD);
  Clay c(64, 52);
  double g = k[0] ? 7 : 1;
  for (int s : {-1, 1})
    c.tube(
      {{-10, 4. * s}, {-22, 4. * s + g * s}, {-29, 1. * s + .5 * g * s}}, {7, 6, 2}, material_ramp("#33260f"), 3, .2);
  c.lump({{-16, -8}, {-4, -15}, {14, -12}, {20, 2}, {12, 14}, {-8, 14}, {-17, 6}}, horn, 9, .4);
  for (int i = 0; i < 4; i++)
    c.disc(-8 + 6 * (i % 2), -6 + 8 * (i / 2), 2.8, INK).dot({-9. + 6 * (i % 2), -7. + 8 * (i / 2)}, "#ffd880");
  return c.crease({4, -13}, {6, 13}, horn).outline(INK);
}
Canvas paint_ring(const int *k) { // of the grub; its radius
  double r = k[0];
  Ramp soft = hue_ramp(GRUB, 7);
  // The canvas is sized by the radius, with 4 pixels to spare on each side for the outline.
  Clay c(int(2 * r) + 8, int(2 * r) + 8);
  c.ball({0, 0}, {r * .8, r}, soft, .7 * r, .2);
  return c.mark({-r * .3, -r * .6}, {r * .4, 2}, Color{}).outline(darken(GRUB, .6));
}

void lies(Pen &p) { // its stones, which can be read again
  Pen still = p;
  // Facing is fixed, or the writing would be mirrored when it died facing the other way.
  still.dir = still.faces = 1;
  Vec2 at{-66, -11};
  for (const char *says : {"9", "4", "11", "HERE"}) {
    still.blob(at, {20, 15}, INK, .05).blob(at, {18, 13}, darken(STONE, .12), .05);
    still.blob(at - Vec2{2, 3}, {14, 8}, lighten(STONE, .1), .05);
    still.text(says, at - Vec2{20, 6}, {.size = 10, .color = INK, .align = Ink::CENTRE, .width = 40});
    at.x += 40;
  }
}

// A state machine, run once a frame by fight(). In its case it goes from "haul" to "pull", "silk"
// or "tip"; "tip" leads to "lunge" and then "out", where it lies stretched. shed() breaks the
// case, from fight() or from a blow in _hit_mult(), and starts "frantic", then "build", then
// "haul" again. _case is how much of the case exists, _stands the damage it still takes, and _out
// how far the grub is stretched.
struct Caddis : Boss {
  double _case = 1, _stands = FIRST, _out = 0, _crawl = 0;
  double _aft = 0; // bare, it is drawn so far back, where its box is
  HitPart *_head = nullptr;

  bool begin() override { return _head = &part(18), _head->touch = 0, true; }
  void fight() override {
    announce();
    _crawl += abs(velocity.x) * dt * .12;
    // once() comes last on purpose: it is used up when asked, so the other conditions must hold
    // first. If blows broke the case earlier, this doesn't break the next one.
    if (hurt && in("haul") && _case >= 1 && once("broken")) shed();
    if (!in("haul", "lunge", "frantic")) stop();
    switch (_state) {
    case "haul"_s:
      ease(_out, .15, 2);
      if (comes()) break;
      if (foe) face();
      // The sine cut off at zero gives pulls of about a second with equally long rests. Within 100
      // pixels of him it stays put.
      velocity.x = abs(dx) > 100 ? direction * 90 * max(std::sin(3 * _t), 0) * rage : 0;
      choose("haul", 0);
      break;
    case "tip"_s:
      ease(_out, .5, 1.5);
      // Set in the one frame in which the lunge begins; braked at 900, it carries about 85 pixels
      // in its .3 seconds, and then "out" stops it.
      if (then("lunge", .3, {"slash", 0, .7})) velocity.x = direction * 420;
      break;
    case "lunge"_s:
      ease(_out, 1, 8);
      brake(900);
      harm(distance(foe.pos, at(100, -6)) < 60 && pos.y - foe.pos.y < 38, at(100, -6)); // one can leap over it
      then("out", 1.2);
      break;
    case "out"_s: then("haul", .9); break;
    case "pull"_s:
      if (!up() || !foe) break;
      // Each stone gets .15 more than the one before (.9, 1.05, 1.2), so they don't come down
      // together.
      for (int i = 0; i < (hurt ? 3 : 2); i++)
        lob(at(30, -30), foe.pos + Vec2{rnd.real(-60, 60), 0}, .9 + .15 * i, ROCK);
      _set_state("haul", .8, {"slash", -4, .5});
      break;
    case "silk"_s: {
      ease(_out, .4, 2);
      if (!up() || !foe) break;
      Vec2 from = at(70, -10);
      // Seven threads .14 radians apart, a spread of about 48 degrees around him.
      fan(from, aim(from, foe.pos), 7, .14, 220, THREAD);
      _set_state("haul", 1, {"web_tear", 0, 1.2});
      break;
    }
    case "frantic"_s:
      _out = 1;
      if (foe) face();
      drive(direction * 200 * rage, 600);
      if (foe && abs(dx) < 70 && on_floor && chance(2)) velocity.y = -380;
      // If the time runs out in mid leap it waits until it is on the floor to build.
      if (on_floor) then("build", 2.6, {"bone_rattle", 0, .6});
      break;
    case "build"_s:
      // The rate is one case in 2.6 seconds, the length "frantic" gave this state.
      ease(_out, .15, .4), ease(_case, 1, 1 / 2.6);
      if (chance(8)) play({.dust = {2, 60, 0, STONE}}, pos + Vec2{rnd.real(-60, 60), 20});
      // Set to exactly 1, because a sum of small steps could end a hair below. Then the case would
      // lack its last stone and its bindings, and the tests for _case >= 1 would fail.
      if (then("haul", .8)) _case = 1, _stands = NEXT;
      break;
    default: lost();
    }
    spare(in("out", "build"));
    // As the case goes, the grub slides back by 44 pixels, in about .4 seconds, and forward again
    // as it is rebuilt.
    ease(_aft, AFT * (1 - _case), 110);
    // The limit puts the head 30 pixels short of the wall: at 110 pixels with a whole case _out is
    // at most 30 / 54, and the head is at 50 + 30 = 80. It comes after the switch, which stretches
    // _out, and before the box is placed. Very near a wall the lower bound of .15 wins.
    if (auto wall = ray(pos, at(170, 0), 1, {.one_way = false})) // its head stays before a gate
      _out = min(_out, clamp((abs(wall->at.x - pos.x) - 80 + _aft) / 54, .15, 1));
    // The head can be hit only when stretched past .3, so not while it hauls at .15.
    _head->put(at(50 + 54 * _out - _aft, 2), _out > .3);
  }
  void shed() {
    _case = _stands = 0;
    // The larger of the two, so that a longer protection he already has isn't cut short.
    if (foe) player()->_invulnerable = max(player()->_invulnerable, .6); // stones fly past who broke it
    for (int i = 0; i < 10; i++)
      fire(pos + Vec2{rnd.real(-50, 40), -10}, {rnd.real(-260, 260), rnd.real(-360, -160)}, RUBBLE);
    play({.snd = {{"stone_break", 0, .7}}, .debris = {16, 220, 0, STONE}, .kick = .4}, pos);
    _say_next();
    _set_state("frantic", 5);
  }
  double _hit_mult(const Impact &hit) override {
    // Full damage when it is bare, stretched or building. A half built case protects nothing yet.
    if (_case <= 0 || in("out", "lunge", "build")) return Boss::_hit_mult(hit);
    if (aimed(hit)) // he can't hold back his familiars
      fire(pos + Vec2{rnd.real(-40, 30), -10}, {rnd.real(-160, 160), rnd.real(-260, -140)}, CHIP);
    play({.snd = {{"plink", -10, .7}}}, hit.at);
    // The case loses the whole damage of the blow, the grub takes .3 of it: five blows of 10 break
    // the first case and cost 15 health. The breaking blow is still weakened. once() is called
    // here just to be used up, so that fight() doesn't break the next case too.
    if ((_stands -= hit.damage) <= 0 && _case >= 1) once("broken"), shed();
    return .3 * Boss::_hit_mult(hit);
  }

  void _draw_body(Pen &p) override {
    double out = 54 * _out - _aft, lean = in("tip") ? .16 * _tell_k() : 0;
    bool bare = _case <= 0, runs = abs(velocity.x) > 5;
    Pen q = p.turned({70, FEET}, lean);
    auto leg = [&](int i, bool far) {
      double a = 3 * _crawl + 2.1 * i + far * PI;
      Vec2 hip{38 + out - 11 * i, 8},
        foot{hip.x + 8 + 7 * runs * std::sin(a), FEET - 1 - 5 * runs * max(std::cos(a), 0)};
      Vec2 knee = mix(hip, foot, .5) + Vec2{8, -3};
      q.limb({hip, knee, foot}, 8, 5, INK).limb({hip, knee, foot}, 5, 2, far ? darken(HEAD, .3) : HEAD);
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    // From the tail forward, so that front rings overlap. In its case the gaps widen as it
    // stretches, from about 11 to 14 pixels; bare it shows two more rings, evenly spaced.
    for (int i = bare ? 8 : 6; i >= 0; i--) { // rings that bunch up and stretch
      double wave = std::sin(3 * _crawl - .8 * i) * (bare ? 3 : 1), x = 34 + out - (bare ? 12 : 11 + .06 * out) * i;
      q.blit("caddis_ring", {int(17 - .5 * i)}, paint_ring, {x, 4 - max(wave, 0)});
    }
    for (int i = 0; i < 3; i++) leg(i, false);
    q.blit("caddis_head", {in("lunge", "silk", "tip")}, paint_head, {50 + out, 1 + std::sin(3 * _t)});
    // Drawn after the rings, so that it hides the grub's rear. The count follows _case: half built
    // shows 13 stones, and below 1/26 there is none to draw.
    if (int n = int(STONES * _case); n > 0) {
      double jolt = in("pull") ? 2 * std::sin(40 * _t) : 0;
      q.blit("caddis_case", {n}, paint_case, {-14 + jolt, -1});
    }
    // The stone it is about to throw, held close to where "pull" lets it go.
    if (in("pull") && !_dying)
      q.disc({30, -34}, 10, INK).disc({30, -34}, 8.5, STONE).disc({27, -37}, 3, lighten(STONE, .4));
    if (in("build", "out")) draw_daze(p, {44 + out, -34});
  }
};
const Rows<BossRow> here{boss<Caddis>(SHEET)};
} // namespace
