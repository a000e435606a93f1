// The Murmuration: fifty-four starlings that think as one. They wheel, gather, and sweep the ground as a sheet or
// strike as a spear, which leaves them in a heap. Each wound costs them birds, and the others fly faster.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/affix.hpp"

namespace {
constexpr Color BIRD = "#1e2420", SHEEN = "#4a7a5a", SPECK = "#e8e8d8", DROP = "#e8e4d8";
constexpr int FLOCK = 54, FEWEST = 4;
// WALL has to stay above the 16 px that the end of fight() keeps from the walls, or swing would
// never reach its end. GATHERS is the same .9 as the tell in SHEET.
constexpr double HIGH = 230, WALL = 80, TOUCH = 18, ASIDE = 260, SPREAD = 46, GATHERS = .9, WIDE = 190;
const ShotSpec PELLET{.lifetime = 2.4, .color = DROP, .radius = 4, .fall = 700};

const Sheet SHEET{.key = "murmuration",
  .boss_name = "The Murmuration",
  .max_hp = 260,
  .size = {120, 70},
  .color = BIRD,
  .burst_color = "#9ab89a",
  .death_line =
    "The last of the flock break apart and scatter over the hills, and none of them turns back. The bonfire "
    "ground is quiet. Down the slope hangs one bunch of grapes that they missed.",
  .flies = true,
  .contact_damage = 0,
  .room = {30, 13},
  .start = {"wheel", 3},
  .tells = {{"gather", .9}},
  .opens = {{"heap"}},
  .open_spark = SPECK,
  .slides = false};

Canvas paint_bird(const int *k) { // its wings: up, level, down, folded; whether it shines; it looks to the right
  Canvas c(30, 26, {15, 13});
  Color dark = k[1] ? darken(SHEEN, .45) : Color(BIRD), mid = k[1] ? Color(SHEEN) : lighten(BIRD, .14),
        light = k[1] ? lighten(SHEEN, .3) : lighten(BIRD, .32);
  // One wing tip for each pose. The far wing is the same tip, a little smaller and moved over, so
  // that it shows behind the body.
  constexpr Vec2 TIPS[] = {{-5, -12}, {-11, -7}, {-5, 11}, {-10, 2}};
  Vec2 tip = TIPS[k[0]], far = tip * Vec2{.8, .9} + Vec2{6, -1};
  c.poly({{5, 0}, far, {-5, 1}}, dark);
  c.poly({{-5, -1}, {-12, -3}, {-12, 2}, {-5, 2}}, dark); // tail
  c.oval({0, 0}, {7, 3.4}, mid).oval({0, 1.5}, {6, 2}, dark).oval({6, -1}, {3.4, 3}, mid);
  c.poly({{8, -2}, {12, 0}, {8, 1}}, "#d8b040").set_px(7, -2, Color("#f8f0d0"));
  if (k[0] < 3) c.poly({{6, -1}, tip, {-6, 2}}, light).line({6, -1}, tip, mid);
  for (Vec2 at : {Vec2{-2, -1}, {1, -2}, {2, 1}, {-4, 1}}) c.dot(at, SPECK);
  return c.outline(INK);
}

// It goes from wheel to gather, then either by spear to heap or by swing and descend to sheet, and
// after_attack() leads back. fight() moves the middle of the flock itself, and the birds drift
// after the figure that place() gives for the state. The size of _off is the number of birds left.
struct Murmuration : Boss {
  std::vector<Vec2> _off; // of each bird, from the middle of the flock
  Vec2 _goal;
  // _next is the time to the next dropping, _way the side a sheet flies to, 1 for right. _quick
  // grows as birds are lost: 27 left give 1.3.
  double _next = 1, _way = 1, _quick = 1;
  bool _spear = false; // what comes next
  int _gathers = 0;
  double _low = 0;         // the ground below it
  HitPart *_sides[2] = {}; // those that fly outside its box

  double from() const { return arena.left + WALL; }
  double to() const { return arena.right - WALL; }
  double ground(double x) const { return floor_y({arena.in(x, 6), arena.floor - 56}, 400, arena.floor); }
  bool begin() override {
    // _low is set outright, as fight() only eases it and would start from 0.
    mask = 0, _low = ground(pos.x);
    for (HitPart *&p : _sides) p = &part(34), p->touch = 0;
    for (int i = 0; i < FLOCK; i++) _off.push_back({rnd.real(-60, 60), rnd.real(-30, 30)});
    return true;
  }
  void fight() override {
    announce();
    thin();
    _quick = 1 + .6 * (1 - double(_off.size()) / FLOCK);
    velocity = {};
    ease(_low, ground(pos.x), 400);
    double low = _low;
    switch (_state) {
    case "wheel"_s:
      pos = toward(pos, {clamp(foe.pos.x, from() + 100, to() - 100), low - HIGH + 30 * std::sin(.8 * _t)},
        (in_sight() ? 160 : 420) * _quick * dt);
      if (due(_next, dt * rage, (hurt ? .35 : .5) / _quick))
        fire(pos + _off[size_t(rnd.whole(0, int(_off.size()) - 1))], {rnd.real(-40, 40), 60}, PELLET);
      if (up() && foe) _gathers = hurt ? 2 : 1, gather();
      break;
    case "gather"_s:
      // The timer starts over until it is within ASIDE of the foe, so the full .9 s of warning are
      // seen. From 500 px away that takes 240 px, about .27 s more.
      if (double seen = clamp(pos.x, foe.pos.x - ASIDE, foe.pos.x + ASIDE); pos.x != seen) { // first it comes into view
        pos.x = toward(pos.x, seen, 900 * dt);
        if (pos.x != seen) _state_time = GATHERS;
      }
      pos.y = toward(pos.y, low - 190, 120 * dt);
      if (!up()) break;
      if (_spear) {
        _goal = {foe.pos.x, ground(foe.pos.x) - 16};
        // The wait is the flight time at the speed that the spear state uses, 720 * _quick; at 360
        // px and _quick 1 it is .5 s. Change both together.
        marks.push_back(
          {.at = {_goal.x, _goal.y + 16}, .wait = distance(pos, _goal) / (720 * _quick), .half = SPREAD, .kind = -1});
        _set_state("spear", 1.4, {"impact", -6, 1.6});
      } else {
        // With the foe in the right half it flies left and so begins at the right end, on the
        // foe's own side.
        _way = foe.pos.x > arena.middle() ? -1 : 1;
        double end = _way > 0 ? from() : to(); // there it comes down, perhaps on him
        marks.push_back({.at = {end, ground(end)}, .wait = .8 / rage, .half = WIDE / 2, .kind = -1});
        _set_state("swing", .5);
      }
      break;
    case "swing"_s: // round to the end of the room that it will come from
      pos.x = toward(pos.x, _way > 0 ? from() : to(), 2400 * dt);
      // An exact test will do, because toward() stops on its goal.
      if (pos.x == (_way > 0 ? from() : to())) then("descend", .5, {"hiss", -4, 1.6});
      break;
    case "descend"_s:
      pos.y = toward(pos.y, low - 40, 600 * dt);
      // From 190 above the ground down to 40 takes .25 s of the .5, so by the last .2 s the birds
      // are low enough to peck.
      if (_state_time < .2) peck(1); // also whoever stands at that end
      then("sheet", 4);
      break;
    case "sheet"_s:
      pos = {pos.x + _way * 430 * _quick * rage * dt, low - 40 + 8 * std::sin(3 * _t)};
      peck(hurt ? 2 : 1);
      if (up() || (_way > 0 ? pos.x > to() : pos.x < from())) after_attack();
      break;
    case "spear"_s:
      pos = toward(pos, _goal, 720 * _quick * dt);
      peck(2);
      if (distance(pos, _goal) > 8 && !up()) break;
      play({.snd = {{"impact", 0, .8}}, .dust = {16, 160, 0, SPECK}, .kick = .3}, {pos.x, low});
      // The half width is 6 px less than the one on the mark, so whoever stands at its very edge
      // gets away.
      harm(abs(foe.pos.x - pos.x) < SPREAD - 6 && abs(foe.pos.y - pos.y) < SPREAD, pos, 2); // all that was marked
      _set_state("heap", hurt ? 1.6 : 1.3);
      break;
    case "heap"_s:
      pos.y = low - 16;
      if (up()) play({.snd = {{"hiss", -4, 2}}}, pos), after_attack();
      break;
    default: lost();
    }
    pos.x = arena.in(pos.x, 16); // its spear comes down at the very wall
    for (size_t i = 0; i < _off.size(); i++) {
      double rate = in("spear", "gather", "swing") ? 9 : 4;
      Vec2 flutter{2 * std::sin(9 * _t + double(i)), 2 * std::cos(7 * _t + double(i))};
      // Birds slide over to a new figure instead of jumping. The min stops a long tick from
      // carrying them past their place.
      _off[i] = mix(_off[i], place(int(i)) + flutter, min(1, rate * _quick * dt));
    }
    // The box is 120 wide, but a wheel reaches up to 143 px to each side and a sheet 95. The other
    // figures are narrower and switch these parts off.
    for (int i : {0, 1}) _sides[i]->put(pos + Vec2{i ? 88. : -88, 0}, in("wheel", "sheet"));
  }
  Vec2 place(int i) const { // in the figure that they fly
    // This divides by FLOCK and not by the birds that are left, so the others keep their places
    // when some fall.
    double f = i / double(FLOCK);
    switch (_state) {
    case "wheel"_s: {
      double r = 80 + 22 * std::sin(2.3 * i + _t);
      return polar(1.3 * _t + TAU * f + .3 * std::sin(1.7 * i), r) * Vec2{1.4, .55};
    }
    case "gather"_s:
    case "swing"_s: return polar(6 * _t + 3 * TAU * f, 14 + 3 * (i % 5));
    case "spear"_s: {
      Vec2 d = aim(pos, _goal, {0, 1}), side{-d.y, d.x};
      // Nine ranks, 9 px apart, of six birds each. The first rank stands 6.3 px apart and the
      // last, 72 px behind, only .7, so the spear narrows toward its tail.
      return d * (-9. * (i % 9)) + side * ((i / 9 - 2.5) * (9 - i % 9) * .7);
    }
    case "heap"_s: return {46 * std::sin(12.9 * i), 8 - 14 * abs(std::cos(7.3 * i))};
    default: return {(f - .5) * WIDE, 12 * std::sin(8 * _t + i) + 8 * (i % 3 - 1)};
    }
  }
  void gather() {
    _gathers--;
    _set_state("gather", GATHERS, {"growl", -4, 1.8});
  }
  void after_attack() {
    // The kinds take turns, beginning with the sheet. When it is hurt it gathers twice before it
    // wheels again, and so shows both.
    _spear = !_spear;
    if (_gathers > 0) return gather();
    _set_state("wheel", 3.2);
  }
  void peck(int points) {
    points += thorns(*this); // they touch him, and their flock never does
    // Every second bird is tested, and the first that touches ends the search, so one call harms
    // him once at most.
    for (size_t i = 0; i < _off.size(); i += 2)
      if (foe && distance(pos + _off[i], foe.pos) < TOUCH) return harm(true, pos + _off[i], points);
  }
  void thin() {
    // Rounded up, so 51% of its health still keeps 28 birds. They go from the back, which leaves
    // the numbers of the others as they were.
    while (int(_off.size()) > max(FEWEST, int(std::ceil(FLOCK * left)))) {
      play({.dust = {3, 60, 0, SPECK}}, pos + _off.back());
      _off.pop_back();
    }
  }
  void _death_blast() override {
    for (Vec2 off : _off) play({.dust = {2, 200, 180, SPECK}}, pos + off);
  }

  void _draw_body(Pen &p) override {
    Pen right = p, back = p;
    right.faces = back.faces = right.dir = 1, back.dir = -1;
    if (!in("heap") && !_off.empty()) p.room().blob({pos.x, _low - 1}, {60, 3}, {0, 0, 0, .25});
    for (size_t n = 0; n < _off.size(); n++) {
      int i = int(n);
      Vec2 way = in("sheet", "descend") ? Vec2{_way, 0}
        : in("spear")                   ? aim(pos, _goal, {0, 1})
                      : Vec2{std::cos(1.3 * _t + TAU * i / FLOCK + PI / 2) < 0 ? -1. : 1, .15 * std::sin(3 * _t + i)};
      bool left = way.x < 0, heap = in("heap");
      Vec2 at = _off[n];
      // The pen for birds that fly left is mirrored. Turning x round beforehand puts the bird back
      // where it belongs, and the angle is taken as if it flew right.
      if (left) at.x = -at.x, way.x = -way.x;
      double turn = heap ? .5 * std::sin(5. * i) : angle(way);
      // The pose runs from 0 to 3, but in flight 3 is swapped for 1, which makes the beat up,
      // level, down, level. In the heap the wings are folded, with a flap now and then.
      int wings = heap ? (std::sin(20 * _t + 1.3 * i) > .7 ? 0 : 3) : int(mod(3.2 * _t + .21 * i, 1.) * 3.99) % 4;
      (left ? back : right).blit("starling", {wings == 3 && !heap ? 1 : wings, i % 7 == 0}, paint_bird, at, turn);
    }
    if (in("heap")) draw_daze(p, {0, -34});
  }
};
const Rows<BossRow> here{boss<Murmuration>(SHEET)};
} // namespace
