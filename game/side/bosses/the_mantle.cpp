// The Mantle: a bell with a storm in it, and a curtain of threads that sting whoever walks below. Now and then it sinks
// to feed and opens: then its core can be struck.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color BELL = "#a8c8f0", CORE = "#fff4a8", BOLT = "#fffacc", THREAD = "#c8e0ff", UNDER = "#2c4070";
constexpr Vec2 CORE_AT{0, 6};
constexpr double LOW = 125;    // over the floor: there its threads reach whoever stands
constexpr double STRIKES = .9; // seconds from its call to the first bolt
constexpr double TO_WALL = 78; // so near it comes: whoever stands in a corner is under its threads, too
// LIGHTNING has no look of its own: falls() paints the bolt with zap() and fires this shot down
// the same line.
const ShotSpec SPARK{.lifetime = 2.6, .color = BOLT, .radius = 5, .fall = 520},
  LIGHTNING{.lifetime = .6, .color = BOLT, .radius = 12, .look = "none"};

const Sheet SHEET{.key = "the_mantle",
  .boss_name = "The Mantle",
  .max_hp = 120,
  .size = {150, 86},
  .color = BELL,
  .burst_color = BELL,
  .death_line =
    "The storm in the Mantle's bell goes out. It folds in on itself, sinks through the deck trailing its threads, "
    "and the clouds close over it.",
  .flies = true,
  .death_sound = "thornmaw_death",
  .start = {"wake", 2},
  .head = {0, -6},
  .tells = {{"gather", .8}},
  .blast = {10, {20, 80}, {10, 26}, CORE, BELL}};

Canvas paint_bell(const int *k) { // how open, 0 to 2; which beat of its pulse; whether lightning runs in it
  Ramp bell = hue_ramp(BELL, 7);
  // Opening flattens the bell, from 62 px high to 48, and the second beat makes it 3 px wider and
  // 2 px lower.
  double wide = 80 + 3 * k[1], high = 62 - 7 * k[0] - 2 * k[1];
  Canvas c(184, 124, {92, 74});
  c.oval(
    {0, 0}, {wide, high},
    [&](double dx, double dy, int x, int y) {
      double r = std::hypot(dx, dy), cloud = PIX::snoise(x, y, 401 + k[1], 11) + .4 * PIX::snoise(x, y, 7, 4);
      double shade = .74 - .25 * dy - .16 * dx - (r < .86 && cloud > .78 ? .34 : 0) + (r > .93 ? .14 : 0);
      // Squaring r leaves the middle half clear, at .5, and the rim nearly solid.
      return fade(Color(pick(bell, shade, x, y)), .5 + .48 * r * r);
    },
    -1, .12);
  for (int i = -5; i <= 5; i++) // ribs, from the crown to the rim
    for (double t = .08; t < 1; t += .012) {
      Vec2 at{i / 5.5 * wide * std::sin(t * PI / 2), -high * std::cos(t * PI / 2)};
      if (c.filled(int(at.x), int(at.y))) c.set_px(int(at.x), int(at.y), fade(Color(bell[5]), .55 + .3 * t));
    }
  if (k[2])
    for (int i = 0; i < 3; i++) {
      Vec2 at{-46 + 40 * i, -22 + 8 * (i % 2)};
      for (int s = 0; s < 5; s++) {
        Vec2 to = at + Vec2{9 * PIX::noise(i, s, k[1]) - 3, (s % 2 ? 6 : -3)} + Vec2{4, 0};
        c.line(at, to, "#ffffff").line(at + Vec2{0, 1}, to + Vec2{0, 1}, fade(CORE, .8));
        at = to;
      }
    }
  for (int x = int(-wide); x <= wide; x++) { // the rim: a ruffle, its folds light and dark
    // The sixth power keeps the ruffle deep over the middle and brings it to nothing at the ends:
    // 98% of its depth halfway out, 47% at .9.
    double fold = std::sin(.3 * x + 2 * k[1]), edge = 1 - std::pow(abs(x) / wide, 6);
    for (int y = 0; y < int((8 + 4 * fold) * edge); y++)
      c.set_px(x, 6 + y, fade(Color(bell[fold > 0 ? 5 : 3]), .92 - .05 * y));
  }
  double r = 9 + 6 * k[0];
  Vec2 at = CORE_AT - Vec2{0, 8};
  c.disc(0, int(at.y), r + 4, fade(CORE, .35))
    .disc(0, int(at.y), r, mix(CORE, Color("#ffb040"), .25))
    .disc(0, int(at.y), r * .72, CORE)
    .disc(-1, int(at.y) - 1, r * .4, Color{});
  return c.outline(fade(Color(bell[0]), .9));
}

struct Mantle : Boss {
  // _squeeze and _open ease between 0 and 1, _threads is the curtain's length in px, and _drip
  // times the sparks of the rain.
  double _squeeze = 0, _open = 0, _threads = 150, _drip = 0;

  // The ends trail behind its flight: at 560 px a second they hang back by 44.8 px. sting() uses
  // the same lean as the painting, so both must go on sharing it.
  double sway() const { return 10 * std::sin(2 * _t) - .08 * velocity.x; } // of the ends of its threads
  // y grows downwards, so max() takes the lower place. With the roof at 0 and the floor at 600
  // that is 415, not 150.
  double high() const { return max(arena.roof + 150, arena.floor - 185); } // also under an open sky one sees it

  void fight() override {
    announce();
    ease(_squeeze, in("gather"), 2.2);
    ease(_open, in("feed"), 1.6);
    ease(_threads, in("feed") ? 60 : in("dash") ? 90 : 150, 120);
    double low = arena.floor - 120;
    switch (_state) {
    case "wake"_s:
      glide({pos.x, high()}, 60);
      then("drift", 2.4);
      break;
    case "drift"_s: {
      double x = foe ? foe.pos.x : arena.middle();
      glide({arena.in(x + 60 * std::sin(.8 * _t), TO_WALL), high() + 16 * std::sin(1.6 * _t)},
        (in_sight() ? 85 : 220) * rage);
      // Out of sight it goes on drifting, at the higher speed, even when its time is up, so no
      // attack starts unseen.
      if (up() && in_sight()) next_attack();
      break;
    }
    case "gather"_s:
      glide({pos.x, arena.floor - LOW}, 140);
      // then() is true just on the change, so the speed is given once, and steer() wears it down
      // during the dash.
      if (then("dash", .9, {"dash", -2, .5})) velocity = {(dx < 0 ? -560 : 560) * rage, 0};
      break;
    case "dash"_s:
      steer({}, 2.4);
      // in() changes pos.x when it is beyond the margin, so the test asks whether it has come too
      // near a wall.
      if (pos.x != arena.in(pos.x, TO_WALL)) stop();
      then("drift", 1.6);
      break;
    case "rain"_s:
      glide({pos.x, high()}, 40);
      if (due(_drip, dt, .16 / rage)) {
        // Sparks fly outwards in proportion to off: 67.5 px from the middle gives 40.5 px a
        // second, before the random part.
        double off = rnd.real(-.45, .45) * size.x;
        fire(pos + Vec2{off, .3 * size.y}, {.6 * off + rnd.real(-30, 30), 60}, SPARK);
      }
      then("drift", 1.8);
      break;
    case "sink"_s:
      glide({pos.x, low}, 140);
      // up() is the way out should it not get within 6 px of low in its 2 seconds.
      if (up() || abs(pos.y - low) < 6) _set_state("feed", 2.6, {"splash", -4, .4});
      break;
    case "feed"_s:
      steer({}, 3);
      then("rise", 1.4, {"hiss", -8, .5});
      break;
    case "rise"_s:
      glide({pos.x, high()}, 150);
      then("drift", 1.6);
      break;
    case "call"_s:
      glide({pos.x, high() - 30}, 40);
      then("drift", 2.2);
      break;
    default: lost();
    }
    sting();
  }

  void next_attack() {
    // The call has the weight 0 until it is hurt.
    switch (State(any({"gather", "rain", "sink", {"call", hurt ? 2. : 0}}))) {
    case "gather"_s: return _set_state("gather", .8, {"charge_up", -4, .6});
    case "rain"_s: return _set_state("rain", 1.8, {"hiss", -6, 1.2});
    case "sink"_s: return _set_state("sink", 2);
    default:
      for (int i = 0; i < 3; i++) {
        // One bolt is meant for the foe and one for each side, 90 to 130 px off. They fall after
        // .9, 1.25 and 1.6 seconds, within the 1.8 of the call.
        double x = arena.in((foe ? foe.pos.x : arena.middle()) + (i - 1) * rnd.real(90, 130), 30);
        marks.push_back(
          {.at = {x, floor_y({x, arena.floor - 60}, 200, arena.floor)}, .wait = STRIKES + .35 * i, .half = 16});
      }
      _set_state("call", 1.8, {"thunder", -4, .6});
    }
  }
  void falls(const Mark &m) override {
    for (int i = 0; i < 3; i++) zap(*parent(), {m.at.x, arena.roof}, m.at, i ? BOLT : THREAD);
    fire({m.at.x, arena.roof + 20}, {0, 1800}, LIGHTNING);
    play({.snd = {{"thunder", -2, {.9, 1.2}}}, .sparks = {12, 220, 70, BOLT}, .kick = .25}, m.at - Vec2{0, 6});
  }
  void sting() { // the curtain, as it is drawn
    Vec2 at = foe.pos - pos - Vec2{0, .35 * size.y};
    // The curtain leans more the farther down it is: halfway, half of sway() counts. It reaches 60
    // px to either side, and max() keeps the division from 0.
    bool there = at.y > 0 && at.y < _threads && abs(at.x - sway() * at.y / max(_threads, 1)) < .4 * size.x;
    if (there && foe && player()->_invulnerable <= 0) play({.sparks = {8, 140, 80, THREAD}}, foe.pos - Vec2{0, 16});
    harm(there, pos + Vec2{0, .35 * size.y});
  }

  // The bell has to be open by more than .6 and the hit within 34 px of the core to double what
  // Boss gives.
  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    if (_open <= .6 || !meets(hit, pos + CORE_AT, 34)) return k;
    PFX::sparkle(*parent(), hit.at, CORE, 8, 8);
    return 2 * k;
  }
  double _tell_k() override { // before each bolt anew
    // The soonest bolt counts: .45 seconds before it the result is .5. With none due inside
    // STRIKES, secs stays as it is and Boss answers.
    double secs = STRIKES;
    for (const Mark &m : marks)
      if (m.t < m.wait) secs = min(secs, m.wait - m.t);
    return secs < STRIKES && !_dying ? 1 - secs / STRIKES : Boss::_tell_k();
  }
  void _death_shudder(double k) override { // through the deck, its threads last
    _open = 0, _squeeze = k, _threads = 110;
    // A floor of 0 or less counts as none, here as in _draw_body().
    if (k > .25 && arena.floor > 0) z = -1, ease(_death_origin.y, arena.floor + 170, 240);
    if (k >= 1) _last_sprite = {}; // nothing of it flies up again
  }

  void draw(Draw &d) override { // to meet each bolt a spark rises: a mark alone is lost on the clouds
    Pen room = Pen(d, *this).room();
    for (const Mark &m : marks) {
      if (m.t >= m.wait) continue;
      std::vector<Vec2> way;
      // The spark grows with warns(), from 20 px at 0 to 90 px at 1. Its first point stays on the
      // mark.
      for (int i = 0; i <= 2 + 7 * m.warns(); i++)
        way.push_back(m.at - Vec2{i ? 4 * std::sin(2. * i + int(15 * _t)) : 0, 10 * i});
      room.path(way, UNDER, 5).path(way, BOLT, 2);
    }
    Boss::draw(d);
  }

  void _draw_body(Pen &p) override {
    Pen still = p;
    still.dir = still.faces = 1;
    // Dying lifts the limit, so that the threads can follow the bell through the deck.
    double deck = _dying ? INFINITY : arena.floor > 0 ? arena.floor - pos.y - 2 : size.y / 2;
    for (int k = 0; k < 11; k++) {
      double x = (k - 5) * .075 * size.x, part = .75 + .125 * (7 * k % 3);
      std::vector<Vec2> way;
      for (int i = 0; i < 14; i++) {
        double u = i / 13., y = .1 * size.y + (_threads + 20) * u * part;
        // What would hang below the deck is laid along it instead: 50 px too much become 10 px
        // sideways, to the left for the first five threads and to the right for the others.
        double lies = max(y - deck, 0) * (k < 5 ? -.2 : .2); // the rest of it, where it sinks low
        way.push_back({x + sway() * u + 4 * u * std::sin(3 * _t + k + 5 * u) + lies, min(y, deck)});
      }
      double wide = k % 2 ? 1 : 2;
      still.path(way, fade(UNDER, .8), wide + 2).path(way, fade(THREAD, .8), wide);
      if (k % 2 == 0) still.disc(way.back(), 3, UNDER).disc(way.back(), 2, fade(BOLT, .7 + .3 * std::sin(9 * _t + k)));
    }
    int open = clamp(int(2.99 * _open), 0, 2), storm = in("call", "rain") && int(12 * _t) % 3 == 0;
    still.halo(CORE_AT, 36 + 20 * _open + 4 * std::sin(3 * _t), fade(CORE, .16 + .2 * _open));
    still.blit("mantle", {open, int(3 * _t) % 2, storm}, paint_bell, {0, -4 - 8 * _squeeze});
    if (_squeeze > 0)
      for (int i = 0; i < 3; i++)
        still.arc(
          {0, 4}, (.54 + .06 * i) * size.x * (1 - .18 * _squeeze), PI, TAU, fade(CORE, (.6 - .15 * i) * _squeeze), 2);
  }
};
const Rows<BossRow> here{boss<Mantle>(SHEET)};
} // namespace
