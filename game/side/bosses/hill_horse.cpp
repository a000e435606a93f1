// The Hill Horse: a chalk figure that has stood up. It gallops into the banks, leaps, and sinks into the turf to burst
// up under him; then it is winded.
#include "game/fx/particles.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace {
constexpr Color CHALK = "#f4f2ea", SHADE = "#c8c6bc", TURF = "#3a5a2a", EDGE = "#1a2a14", ANGER = "#ff5a3a";
// UNDER_IT is how far ahead he must stand to be beneath its raised front. REACHES is the room its
// head needs before a bank.
constexpr double FEET = 32, UNDER_IT = 40, REACHES = 86;
const ShotSpec CLOD{.lifetime = 2.5, .color = CHALK, .radius = 6, .look = "stone", .fall = 900},
  WAVE{.lifetime = 1.8, .color = CHALK, .accent = TURF, .radius = 10};

const Sheet SHEET{.key = "hill_horse",
  .boss_name = "The Hill Horse",
  .max_hp = 230,
  .size = {130, 64},
  .color = CHALK,
  .burst_color = CHALK,
  .death_line = "The horse lies down, and is a figure on the hillside again. The grass has already begun to lean in.",
  .death_sound = "stone_break",
  .start = {"wake", 1.6},
  .head = {68, 34},
  .tells = {{"rear", .45}, {"crouch", .6}, {"crack", .65}},
  .opens = {{"winded"}, {"stumble", 1.5}, {"crack", 1, true}}, // hurt, it warns as long
  .open_spark = CHALK,
  .moves = {{.to = "sink", .wind = .6, .first = 9, .again = 11, .hurt = 9, .cry = {"growl", -4, .5}},
    {.to = "crouch", .wind = .6, .first = 6, .again = 6.5, .hurt = 5, .far = 150, .cry = {"charge_up", -4, .6}},
    {.to = "rear", .wind = .7, .first = 3, .again = 5, .hurt = 4, .n_hurt = 2, .cry = {"charge_up", -2, .5}}},
  .blast = {14, {}, {10, 22}, CHALK, TURF, {120, 52}}};

struct HillHorse : Boss {
  // _sunk and _rear run from 0 to 1, for how deep it is in the turf and how far it stands up.
  // _clods times the clods it kicks up.
  double _stride = 0, _sunk = 0, _rear = 0, _clods = 0;
  HitPart *_head = nullptr;

  bool begin() override { return _head = &part(22), _head->touch = 0, true; }
  void fight() override {
    announce();
    // The legs follow the ground covered and not the clock, so they stop when it does. With the
    // factors used in the drawing, one stride is about 70 pixels at a trot and 100 at a gallop.
    _stride += abs(velocity.x) * dt * .045;
    ease(_rear, in("rear") && in_sight(-40), in("gallop") ? 10 : 3); // it comes down on who stayed before it
    bool digs = in("sink", "under", "crack");
    // It sinks slowly and comes out more than twice as fast, so the burst is sudden.
    ease(_sunk, digs, in("sink") ? 2.2 : 5);
    untouchable(_sunk > .7 && in("under", "crack"));
    spare(in("winded", "stumble"));
    // While it stands at least half up, he can slip through below if he is 40 or more ahead.
    // Nearer than that, or behind, it still hurts to touch.
    bool towers = _rear >= .5 && dx * direction >= UNDER_IT; // over who stands before it
    if (_sunk > .6 || towers) contact_damage = 0;
    switch (_state) {
    case "wake"_s:
      stop();
      then("trot", 1);
      break;
    case "trot"_s:
      if (comes()) break;
      // Within 40 pixels it keeps its side, or it would flicker from left to right while he stands
      // in it.
      if (abs(dx) > 40) face();
      drive(abs(dx) < 120 ? 0 : direction * (hurt ? 130 : 100) * rage, 500);
      choose("trot", .4);
      break;
    case "rear"_s:
      if (!in_sight(-40) && comes()) break; // whoever ran on after the first gallop sees the second one begin
      brake(800);
      then("gallop", 2.2, {"dash", 0, .5});
      break;
    case "gallop"_s:
      drive(direction * 540 * rage, 1800);
      if (chance(14)) play({.dust = {1, 60, 0, SHADE}}, at(-50, FEET));
      if (hurt && in_sight() && due(_clods, dt, .22))
        fire(at(-56, 14), {-direction * rnd.real(120, 260), rnd.real(-420, -300)}, CLOD);
      // arena.in() with 80 keeps a point that far from the walls. With a wall at 1000 and the
      // horse at 930 it gives 920: running right, that is a bank; running left, the sign differs
      // and it may gallop away.
      if (blocked() || (arena.in(pos.x, 80) - pos.x) * direction < 0 || up()) bank();
      break;
    case "stumble"_s:
      brake(400);
      then("trot", .8);
      break;
    case "crouch"_s:
      brake(900);
      if (foe) face();
      // The leap should be over him after .9 s, which the limit of 520 allows up to 468 pixels
      // away. Beyond that it falls short.
      if (then("leap", 3, {"jump", 0, .4})) velocity = {clamp(dx / .9, -520, 520), -760}, mark_landing(65);
      break;
    case "leap"_s:
      // _state_time counts down from 3. The first .15 s are passed over, while it may still count
      // as standing on the floor.
      if (!landed() || _state_time > 2.85) break;
      stop();
      play({.snd = {{"impact", 2, .4}}, .dust = {18, 220, 0, CHALK}, .kick = .45}, pos + Vec2{0, 24});
      waves(pos + Vec2{0, 24}, 50, hurt ? 300 : 240, WAVE);
      _set_state("stumble", .9);
      break;
    case "sink"_s:
      stop();
      then("under", hurt ? 1.4 : 1.8, {"stone_break", -6, .4});
      break;
    case "under"_s:
      // Under the turf it follows him, with 12 pixels of slack so that it doesn't tremble below
      // him. In crack it stands still, and those .65 s are his time to get away.
      drive(abs(dx) < 12 ? 0 : sign(dx) * 300 * rage, 1400);
      if (chance(16)) play({.dust = {1, 50, 0, CHALK}}, pos + Vec2{rnd.real(-40, 40), FEET});
      then("crack", .65, {"charge_up", -2, .3});
      break;
    case "crack"_s:
      stop();
      if (up()) burst();
      break;
    case "burst"_s: then("winded", hurt ? 1.9 : 2.4); break;
    case "winded"_s:
      stop();
      then("trot", .8);
      break;
    default: lost();
    }
    _head->put(at(head().x, head().y), _sunk < .3);
  }
  Vec2 head() const {
    Vec2 foot{-40, FEET};
    // The head is turned about the hind foot by the same angle that _draw_body() turns the whole
    // figure, so the part that is hit stays on the drawn head. Fully reared it moves from 70, -36
    // to about 6, -89.
    return foot + (Vec2{70, -36} - foot).turned(-.65 * _rear);
  }
  void bank() {
    play({.snd = {{"impact", 0, .5}}, .dust = {12, 160, 0, CHALK}, .kick = .3}, at(60, 0));
    // The recoil uses the old direction, so it must come before the horse is turned round;
    // afterwards it would push it into the bank.
    velocity.x = -120 * direction;
    if (again("rear", .45, {"charge_up", -4, .6}))
      direction = -direction;
    else
      _set_state("stumble", 1.1);
  }
  void burst() {
    Vec2 foot = pos + Vec2{0, FEET};
    if ((arena.in(pos.x, REACHES) - pos.x) * direction < 0) direction = -direction; // not with its head in the bank
    play({.snd = {{"impact", 4, .5}}, .dust = {24, 260, 0, CHALK}, .kick = .5}, foot);
    // The 70 is also the half width of the mark shown in crack, so what was announced is what is
    // struck. Someone more than 120 above its middle is missed.
    if (foe && abs(dx) < 70 && foe.pos.y > pos.y - 120) {
      harm(true, foot + Vec2{0, 30});
      foe.body->velocity.y = -640;
    }
    for (int i = 0; i < (hurt ? 5 : 3); i++)
      fire(foot + Vec2{rnd.real(-30, 30), -10}, {rnd.real(-260, 260), rnd.real(-620, -420)}, CLOD);
    _set_state("burst", .3);
  }
  void _death_shudder(double k) override { // who falls half sunk is seen to fall
    Boss::_death_shudder(k);
    // It is out of the turf after the first quarter of its dying. The upper limit keeps one that
    // fell standing from sinking first.
    _sunk = clamp(1 - 4 * k, 0, _sunk);
  }
  // head() knows nothing of left and right, so x is turned here. In crack the head is underground,
  // and the tell is put low over the body instead.
  Vec2 _tell_at() override { return in("crack") ? Vec2{0, 10} : head() * Vec2{direction, 1}; }

  // Lines of chalk, each in its cut of dark turf, as somebody drew them on a hill.
  void _draw_body(Pen &p) override {
    // While nothing can strike it, only the ripples are drawn, and the body is left out
    // altogether.
    if (_untouchable && !_dying) {
      Pen room = p.room();
      if (in("crack")) floor_mark(*this, {pos.x, pos.y + FEET}, 70, _tell_k(), CHALK);
      for (int i = -3; i <= 3; i++) { // a ripple of chalk under the grass
        double y = pos.y + FEET - 3 - (in("crack") ? 7 * _tell_k() : 3) * abs(std::sin(9 * _t + i));
        room.line({pos.x + 19 * i - 9, y}, {pos.x + 19 * i + 9, y}, EDGE, 7)
          .line({pos.x + 19 * i - 8, y}, {pos.x + 19 * i + 8, y}, i % 2 ? SHADE : CHALK, 3);
      }
      return;
    }
    double sink = 96 * _sunk, breath = in("winded") ? 3 * std::sin(9 * _t) : std::sin(2 * _t);
    // The clip ends at the floor so that the sunk part is hidden. In a leap it reaches much lower,
    // since nothing is in the turf then.
    p.clip({-150, -150, 300, in("leap") ? 300 : 150 + FEET});
    if (in("burst")) // turf and chalk fly up with it, as high as it strikes
      for (int i = -4; i <= 4; i++)
        for (int j = 0; j < 7; j++) { // clods, smaller the higher they are
          // The column is 130 high in the middle and 82 at its edges. The time left counts down
          // from .3, so it stands at full height until .25 and then drops away.
          double high = (130 - 3 * i * i) * clamp(4 * _state_time, 0, 1) * j / 6, r = 6.5 - .7 * j;
          Vec2 at{i * (15 + 1.5 * j) + 5 * std::sin(5. * i + 2.3 * j), FEET - high};
          p.disc(at, r + 1.5, EDGE).disc(at, r, (i + j) % 2 ? SHADE : TURF);
        }
    bool gallops = in("gallop"), flies = in("leap") && !on_floor, moves = abs(velocity.x) > 15;
    Pen q = p.turned({-40, FEET}, -.65 * _rear + (flies ? (velocity.y < 0 ? -.25 : .2) : 0));
    // The strokes are gathered first and drawn in layers, all edges, then all turf, then all
    // chalk. Drawn one by one, each would lay its dark edge across its neighbours, and the figure
    // would fall apart at the joints.
    struct Stroke {
      std::vector<Vec2> way;
      double from, to;
    };
    std::vector<Stroke> all;
    double low = in("crouch") ? 7 : in("winded") ? 9 : 0, y = sink + low;
    auto leg = [&](Vec2 hip, double phase, bool hind) {
      // The phase is quickened less in a gallop, because each step reaches 30 pixels instead of
      // 13. In the air the legs are stretched out fore and aft and take no steps.
      double a = _stride * (gallops ? 1.4 : 2) + phase,
             reach = flies ? (hind ? -26 : 26)
        : moves            ? (gallops ? 30 : 13) * std::sin(a)
        : hind             ? -3
                           : 4;
      double lift = flies ? 14 : moves ? max(std::cos(a), 0) * (gallops ? 15 : 8) : 0;
      Vec2 foot{hip.x + reach, FEET - 3 - lift + sink}, knee = mix(hip, foot, .5) + Vec2{hind ? -7. : 7, -1};
      all.push_back({{hip, knee, foot}, 8, 4});
    };
    leg({40, 2 + y}, .7, false), leg({-38, 2 + y}, 3.6, true);
    all.push_back({{{-54, -6 + y}, {-74, -18 + y + 5 * std::sin(3 * _t)}, {-96, -8 + y + 8 * std::sin(3 * _t + 1)}}, 7,
      3}); // its tail
    all.push_back({{{-56, -4 + y}, {-34, -13 + y}, {-4, -8 + y + breath}, {26, -13 + y}, {46, -24 + y}, {58, -42 + y}},
      11, 9});                                                                 // from back to neck
    all.push_back({{{-40, 6 + y}, {-8, 10 + y + breath}, {30, 2 + y}}, 6, 5}); // the belly
    all.push_back({{{58, -42 + y}, {74, -37 + y}, {86, -27 + y}}, 9, 5});      // the head
    all.push_back({{{62, -35 + y}, {74, -29 + y}, {82, -22 + y}}, 5, 3});      // its beak, below
    all.push_back({{{56, -44 + y}, {60, -56 + y}}, 5, 2});
    all.push_back({{{50, -42 + y}, {50, -54 + y}}, 5, 2});
    leg({34, 2 + y}, 0, false), leg({-44, 2 + y}, 2.9, true);
    for (const Stroke &s : all) q.limb(s.way, s.from + 5, s.to + 5, EDGE);
    for (const Stroke &s : all) q.limb(s.way, s.from + 2, s.to + 2, TURF);
    for (const Stroke &s : all) q.limb(s.way, s.from, s.to, CHALK);
    for (const Stroke &s : all) { // trodden
      std::vector<Vec2> under = s.way;
      // A thin darker line, a little below the middle of each stroke, gives the chalk a lower
      // side.
      for (Vec2 &v : under) v.y += .3 * s.to;
      q.path(under, SHADE, 1);
    }
    Vec2 eye{69, -34 + y};
    bool angry = in("rear", "crouch", "gallop");
    q.disc(eye, 4, EDGE).disc(eye, 2.4, angry ? ANGER : CHALK);
    for (int i = 0; i < 5; i++) { // the mane
      Vec2 root = mix(Vec2{54, -44 + y}, {36, -20 + y}, i / 5.);
      q.line(root, root + Vec2{-9, -6 + 3 * std::sin(5 * _t + i)}, EDGE, 4)
        .line(root, root + Vec2{-8, -5 + 3 * std::sin(5 * _t + i)}, CHALK, 2);
    }
    p.clip({});
    if (in("winded", "stumble")) draw_daze(p, {62, -64 + low});
  }
};
const Rows<BossRow> here{boss<HillHorse>(SHEET)};

// The white horse on the hill behind its room, which is bare while it runs about.
struct Figure : BackdropLayer {
  void enter() override {
    BackdropLayer::enter();
    // On entering, the figure is there or gone at once. Later changes fade over about a second in
    // frame().
    tint.a = !risen();
  }
  void frame(double dt) override {
    BackdropLayer::frame(dt);
    tint.a = toward(tint.a, !risen(), dt);
  }
};
void cut_figure(Level &l) {
  if (l.meta("boss") != SHEET.key) return;
  for (Node *n : l.children())
    if (BackdropLayer *hill = as<BackdropLayer>(n); hill && hill->spec.gen == "landmarks") {
      // The copy takes over the place, ground and depth of the landmarks it was made from and
      // differs only in what it shows. The first such layer is enough, and the return also ends
      // the walk over the children right after one was added.
      l.add<Figure>([&](Figure &f) {
        f.spec = hill->spec, f.ground = hill->ground, f.room_height = hill->room_height, f.z = hill->z;
        for (Named &key : f.spec.keys)
          if (key.name == "kinds") key.word = "chalk_horse";
      });
      return;
    }
}
// The landmarks must already stand in the level when this runs, because cut_figure() copies them;
// without them it adds nothing.
const Rows<RoomStep> steps{{"chalk figure", RoomStage::DISTANCE, cut_figure, "backdrop"}};
} // namespace
