// The Hugr: a thought as large as a storm, with one eye. It stares, and burns what it stares at; it spins webs of
// lightning about him, and dreams of itself. Only the one that throws a shadow is there.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/calls.hpp"

namespace {
constexpr Color CLOUD = "#b89aa8", FOLD = "#8a6a7a", IRIS = "#7a3ac8", BOLT = "#f4ecff", GLOW = "#c890ff";
// LOCKS is the time before the beam at which the aim stops following him; fight and _draw_body
// both use it, so the change of colour tells the truth.
constexpr double FAR = 1600, LOCKS = .3, WEB_LIFE = 11, ORBIT = 230;
const ShotSpec SPARK{.lifetime = 2.6, .color = GLOW, .radius = 5};

// The wind of each move equals its time under tells: 1.1 for stare and .6 for weave. Change them
// together.
const Sheet SHEET{.key = "hugr",
  .boss_name = "The Hugr",
  .max_hp = 340,
  .size = {120, 96},
  .color = CLOUD,
  .burst_color = GLOW,
  .death_line = "The eye closes, as if it had remembered something. What is left of the thought drifts off as fog.",
  .flies = true,
  .death_sound = "thunder",
  .room = {30, 16},
  .start = {"wake", 1.6},
  .tells = {{"stare", 1.1}, {"weave", .6}},
  .opens = {{"dazed", 1.6}},
  .open_spark = GLOW,
  .moves = {{.to = "weave", .wind = .6, .first = 7, .again = 11, .hurt = 9, .cry = {"charge_up", 0, 1.2}},
    {.to = "stare", .wind = 1.1, .first = 2, .again = 3.4, .hurt = 2.6, .cry = {"charge_up", -2, .6}}},
  .blast = {14, {20, 70}, {12, 24}, GLOW, CLOUD}};

// Four pictures 1.6 apart in phase come to 6.4, close to a full turn of 6.28, so the last runs on
// into the first without a jump.
Canvas paint_cloud(const int *k) { // how it billows, 0 to 3
  Clay c(152, 128, {76, 64});
  Ramp fold = material_ramp(CLOUD);
  constexpr Vec2 PUFFS[] = {
    {-40, 8}, {38, 12}, {-24, 26}, {12, 29}, {-36, -16}, {40, -10}, {-13, -31}, {18, -30}, {0, 0}};
  for (int i = 0; i < 9; i++) {
    // The ninth puff is the middle one. It is 15 larger and is painted last, so it closes the gaps
    // between the others.
    double r = 21 + 3 * std::sin(1.6 * k[0] + 2 * i) + (i == 8 ? 15 : 0);
    c.ball(PUFFS[i] + Vec2{2 * std::sin(1.6 * k[0] + i), 0}, {1.15 * r, r}, i < 4 ? darken(CLOUD, .12) : Color(CLOUD),
      .8 * r);
  }
  for (int i = 0; i < 11; i++) { // it is folded like what thinks
    Vec2 at{-45. + 9 * i, -20 + 12 * std::sin(1.7 * i) - (i > 3 && i < 8 ? 11 : 0)};
    for (int s = 0; s < 20; s++) {
      Vec2 p = at + Vec2{5 * std::sin(.55 * s + i), -10. + s};
      // A fold is drawn only where the cloud is filled on both sides of it, so none sticks out
      // over the edge.
      if (c.filled(int(p.x) - 2, int(p.y)) && c.filled(int(p.x) + 3, int(p.y)))
        c.rect(int(p.x), int(p.y), 2, 1, fold[1]).set_px(int(p.x) + 2, int(p.y), fold[4]);
    }
  }
  return c.outline(INK);
}
Canvas paint_eye(const int *k) { // how far it is open, 1 to 6
  // Step 5 is fully open; step 6 gives 1.2, the wide stare of the daze, and step 1 gives .2, a
  // blink.
  double open = k[0] / 5.;
  Clay c(76, 68, {38, 34});
  c.ball({0, 0}, {31, 8 + 18 * open}, FOLD, 7);
  c.oval({0, 1}, {26, 21 * open}, INK).oval({0, 1}, {24.5, 20 * open}, tone(hue_ramp(BOLT, 6), .82, .1, .22));
  for (int i = 0; i < 9; i++) { // veins
    Vec2 way = polar(i * TAU / 9 + .3) * Vec2{1, open};
    c.line(way * 23, way * 16 + Vec2{2, 1}, fade("#c89ab8", 1));
  }
  return c.outline(INK);
}

// Between attacks it drifts. From there choose starts weave or stare, stare leads on to beam and
// dazed, and dream takes its turn once _dream has run out. look sets _length from _aim; burn and
// the drawing read both, so look must follow each change of _aim.
struct Hugr : Boss {
  Vec2 _aim{1, 0};
  double _turn = 0, _dream = 12, _spin = 0, _next = 0, _web_left = 0, _length = FAR;
  double _lid = 1; // it opens its eye no further
  int _copies = 0;
  std::vector<Ref<Machine>> _web;

  Vec2 eye() const { return pos + Vec2{0, 4}; }
  // With ORBIT at 230 this swings 230 to either side and between about 104 and 242 above him.
  Vec2 orbit(double off) const { // so flat that every eye stays in view of whoever stands under it
    return foe.pos + Vec2{std::cos(_spin + off), .3 * std::sin(_spin + off) - .75} * ORBIT;
  }
  // Itself has the place at offset 0 and the copies share out the rest of the circle: two copies
  // stand at one and two thirds of a turn.
  Vec2 copy(int i) const { return orbit(TAU * (i + 1) / (_copies + 1)); }

  void fight() override {
    announce();
    // The web's life runs on in every state, so it can still hang there during a stare or a dream.
    if ((_web_left -= dt) <= 0) untangle();
    switch (_state) {
    case "wake"_s:
      velocity = {};
      then("drift", 1);
      break;
    case "drift"_s:
      // _dream is counted down only while drifting, and faster with rage, so time spent in attacks
      // does not bring the next dream closer.
      _dream -= dt * rage;
      if (foe) {
        Vec2 to{arena.in(foe.pos.x + 180 * std::sin(.7 * _t), 90),
          clamp(foe.pos.y - 170, arena.roof + 70, arena.floor - 140)};
        velocity = toward(velocity, (to - pos) * 1.4, 500 * dt);
      }
      // It dreams only below 80% health; until then a _dream that has run out simply waits.
      if (up() && foe && _dream <= 0 && left < .8)
        fall_asleep();
      else
        choose("drift", .3);
      break;
    case "weave"_s:
      velocity = toward(velocity, {}, 600 * dt);
      if (up() && foe) weave(), _set_state("drift", .3);
      break;
    case "stare"_s:
      velocity = toward(velocity, {}, 600 * dt);
      // For the last .3 s the aim stands still, which gives him time to step out of the line
      // before it burns.
      if (foe && _state_time > LOCKS) _aim = aim(eye(), foe.pos);
      look();
      if (!up()) break;
      // Unhurt, the beam stays where it was aimed. Hurt, it turns by half a radian in all, to a
      // side chosen by chance: about 150 sideways at a distance of 300.
      _turn = hurt ? (rnd.chance(.5) ? .5 : -.5) : 0;
      play({.kick = .25}, pos);
      _set_state("beam", .75, {"buzz", 4, .6});
      break;
    case "beam"_s:
      velocity = {};
      _aim = _aim.turned(_turn * dt / .75);
      look();
      burn();
      then("dazed", 1.5);
      break;
    case "dazed"_s:
      velocity = toward(velocity, {0, 30}, 300 * dt);
      then("drift", .8);
      break;
    case "dream"_s:
      _spin += (hurt ? 1.4 : 1.1) * dt;
      if (foe) {
        velocity = (orbit(0) - pos) * 4;
        if (due(_next, dt, .9)) {
          fire(pos, aim(pos, foe.pos) * 210, SPARK);
          // Each copy shoots in the same moment as itself, so the sparks do not give away which
          // one is there.
          for (int i = 0; i < _copies; i++) fire(copy(i), aim(copy(i), foe.pos) * 210, SPARK);
        }
      }
      if (then("drift", 1)) _copies = 0;
      break;
    default: lost();
    }
    spare(in("dazed"));
  }
  void fall_asleep() {
    _dream = hurt ? 14 : 18, _copies = hurt ? 3 : 2;
    _spin = rnd.real(0, TAU), _next = 1;
    _set_state("dream", 6, {"teleport_out", 0, .7});
  }
  void look() { // how far it sees
    auto wall = ray(eye(), eye() + _aim * FAR);
    _length = wall ? distance(eye(), wall->at) : FAR;
  }
  void burn() {
    // The point of the beam nearest to him: his distance along the aim, held between the eye and
    // the wall. With a wall at 400 and him at 450, the nearest point is 50 away, more than 22, and
    // he is not burned.
    Vec2 at = eye() + _aim * clamp(dot(foe.pos - eye(), _aim), 0, _length);
    harm(distance(at, foe.pos) < 22, foe.pos - _aim * 30, 2);
  }
  void weave() { // it waits until one could have run from under it
    untangle();
    for (int i = 0; i < (hurt ? 3 : 2); i++) {
      // Before clamping, the first thread is level with him, the second runs from 70 to 30 above
      // him, and the third, spun only when hurt, from 140 to 60 above.
      double y = clamp(foe.pos.y - 70 * i, arena.roof + 48, arena.floor - 24); // the first one through him
      _web.push_back(add_synapse(*parent(), {arena.in(foe.pos.x - 200 + 50 * i, 40), y},
        {arena.in(foe.pos.x + 200 - 30 * i, 40), clamp(y + 40 * i, arena.roof + 24, arena.floor - 16)}, -.8 + .5 * i));
    }
    _web_left = WEB_LIFE;
    _say_next();
  }
  void untangle() {
    // A reference may be empty by now, so each is tested before it is freed. fight calls this each
    // step once the time is up, which costs nothing with an empty list.
    for (auto &pair : _web)
      if (pair) pair.get()->free();
    _web.clear();
  }
  // Death can come in any state. Back in wake, neither the beam nor the copies are drawn on, and
  // the web goes with it.
  void _death_started() override { untangle(), _copies = 0, _state = "wake"; }
  void _death_shudder(double k) override { Boss::_death_shudder(k), _lid = 1 - k; }
  void leave() override { untangle(), Boss::leave(); }

  void draw_cloud(const Pen &p, Vec2 at, double solid, double open) {
    p.blit("hugr_cloud", {int(3 * _t) % 4}, paint_cloud, at, 0, fade({}, solid));
    for (int i = 0; i < 5; i++) // it thinks aloud
      if (mod(2 * _t + .31 * i, 1.) < .4) {
        Vec2 root = at + Vec2{-32. + 16 * i, -50. + 6 * abs(i - 2)}, bend = root + Vec2{7 * std::sin(31 * _t + i), -9};
        p.path({root, bend, bend + Vec2{6 * std::sin(47 * _t + 2 * i), -11}}, fade(BOLT, solid), 2);
      }
    // The iris slides towards _aim, less far up and down when the lid is low, so it stays inside
    // the eye.
    Vec2 mid = at + Vec2{0, 4}, iris = mid + _aim * Vec2{8, 6 * min(open, 1)};
    double lid = min(open, 1);
    p.blit("hugr_eye", {int(clamp(std::lround(5 * open), 1, 6))}, paint_eye, mid, 0, fade({}, solid));
    p.blob(iris, {12, 12 * lid}, fade(darken(IRIS, .4), solid))
      .blob(iris, {10.5, 10.5 * lid}, fade(IRIS, solid))
      .blob(iris + Vec2{2, 3 * lid}, {7, 6 * lid}, fade(lighten(IRIS, .3), solid))
      .blob(iris, {in("dazed") ? 8. : 5, (in("dazed") ? 8 : 6) * lid}, fade("#0c0418", solid))
      .disc(iris - Vec2{4, 4 * lid}, 2.4, fade({}, solid));
  }
  void _draw_body(Pen &p) override {
    Pen still = p, room = p.room();
    // The pen must not be mirrored, because _aim and the places of the copies are measured in the
    // room's own directions.
    still.dir = still.faces = 1;
    double k = in("stare") ? _tell_k() : 0,
           open = in("stare") ? 1 - .65 * k
      : in("dazed")           ? 1.2
      : mod(_t, 4.3) < .14    ? .2
                              : 1;
    if (in("dream")) {
      // The darker, wider shadow belongs to itself; those of the copies are thin and faint, which
      // is how he can tell them apart.
      room.blob({pos.x, arena.floor - 2}, {50, 6}, {0, 0, 0, .7});
      for (int i = 0; i < _copies; i++) {
        room.blob({copy(i).x, arena.floor - 2}, {36, 3}, {.2, .1, .25, .25});
        draw_cloud(still, copy(i) - pos, .5 + .1 * std::sin(9 * _t + i), open);
      }
    }
    draw_cloud(still, {}, 1, open * _lid);
    Vec2 from{0, 4}, to = from + _aim * _length;
    if (in("stare") || (in("beam") && held())) // held, it harms nobody
      for (double s = 30 + 36 * mod(2 * _t, 1.); s < _length; s += 36)
        still.line(from + _aim * s, from + _aim * min(s + 18, _length),
          fade(_state_time < LOCKS ? BOLT : GLOW, .25 + .6 * k), 1 + 2 * k);
    if (in("beam") && !held() && !_dying) {
      double wide = 1 + .12 * std::sin(60 * _t);
      still.line(from, to, fade(GLOW, .35), 30 * wide)
        .line(from, to, fade(GLOW, .7), 18 * wide)
        .line(from, to, BOLT, 9);
      still.disc(from, 17, fade(GLOW, .6)).disc(from, 10, BOLT);
      // The glow at the far end is drawn only where the beam meets a wall; at full length it ends
      // in nothing.
      if (_length < FAR) still.disc(to, 16 + 3 * std::sin(30 * _t), fade(GLOW, .5)).disc(to, 7, BOLT);
    }
    if (in("dazed")) draw_daze(still, {0, -50});
  }
};
const Rows<BossRow> here{boss<Hugr>(SHEET)};
} // namespace
