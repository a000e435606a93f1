// The Sunmaw: a flower as large as its well. Closed it turns every shot; it opens in the sun, which it follows, and to
// the flash of the fruit that hang above it. When it is hurt it folds its leaves over the well, and night falls.
#include "game/side/bosses/sunmaw.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/bosses/roots.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
using namespace garden;
// A boss fight run as a state machine. Each step, fight() eases how far the head is open, moves
// the sunlight, hangs fruit and places the head, then lets act() run the current attack, and last
// deals the harm and sets the lights. Damage drives the hour from day to night to bloom, and the
// hour decides which attacks, fruit and light there are. A fruit that bursts calls back into
// dazzle(), which holds act() still while the head stands open. Spikes and seeds are announced
// through the shared marks, and falls() answers when one comes down. Drawing reads this state and
// changes none of it.
constexpr Color EARTH = "#8a6a3a";
// BARE lies above the .35 to which the head opens when it spits, so a throwing flower still counts
// as closed. SQUINTS is how far below zero _dazzle must run before another flash works: 3 s of
// dazzle by day and 2.5 more make 5.5 s between two.
constexpr double HIGH = 250, BARE = .55, RIPE = .6, BASKS = 1.7, SHAFT = 56, SPIKE = 160, SQUINTS = 2.5;
constexpr double LEANS = .3, SEES = 300; // of the way to him; px aside: there he sees the sun
constexpr int GLANCES = 12;              // shots in vain at night, until he is told what else there is
constexpr double FRUIT_SPOTS[] = {.12, .33, .67, .88};
// The seed's lifetime of 1.05 just outlasts the flight of 1 that spit_seed() gives both to the lob
// and to its mark. Change them together.
const ShotSpec QUAKE{.lifetime = 1.8, .color = "#e8d8a0", .radius = 6},
  DROP{.lifetime = 2, .color = SAP, .radius = 4, .fall = 1000},
  SEED{.lifetime = 1.05, .color = SAP, .radius = 6, .fall = 900}, SPORE{.lifetime = 4.5, .color = GLOW, .radius = 7},
  PETALS{.color = PETAL, .radius = 6, .look = "seed"};

// The tells for slam_shake and lance_charge equal the lengths those states get in act() and
// start_lance(), so a change to one belongs in both places.
const Sheet SHEET{.key = "sunmaw",
  .boss_name = "Sunmaw",
  .max_hp = 70,
  .size = {150, 150},
  .color = "#3a6a2a",
  .burst_color = GOLD,
  .death_line = "The Sunmaw's bloom sags shut and its leaves fall open. Daylight comes back into the well, and nothing "
                "turns to follow it.",
  .flies = true,
  .room = {27, 18},
  .start = {"wake", 2.2},
  .tells = {{"sweep_rise", .6}, {"slam_shake", .35}, {"swell", .4}, {"lance_charge", 1}},
  .blast = {12, {20, 130}, {14, 40}, GOLD, PETAL},
  .wilt = {.75, .65, .5},
  .probe = {.up = 1200},
  .slides = false};

// It hangs from the roof. Once ripe it bursts at any blow, in a flash that the flower turns to.
struct Fruit : Body, Hittable {
  // ripe runs from 0 to 1 in 1.25 s. The random phase keeps fruits that hang together from
  // swinging and pulsing in step.
  double length = 100, ripe = 0, _t = 0, _phase = rnd.real(0, TAU);
  Vec2 stem;
  // Called without a check when the fruit bursts, so whoever adds a fruit must set it first; an
  // empty std::function would throw.
  std::function<void(Vec2)> burst;
  bool _past = false; // what a companion shoots flies on
  PFX::Light *_glow = nullptr;
  Fruit() {
    shapes = {Shape::box(28, 30)};
    layer = 4, moves = true;
  }
  void enter() override { _glow = &PFX::light(*this, 30, GOLD, .6); }
  // A pendulum on a stem that grows longer: with a length of 100 it starts 40 px under the roof
  // and hangs the full 100 when ripe, swinging about 12 px to each side at that point.
  void step(double dt) override {
    _t += dt, ripe = min(ripe + .8 * dt, 1);
    double sway = .12 * std::sin(1.1 * _t + _phase), k = ripe * (.8 + .2 * std::sin(3 * _t + _phase));
    pos = stem + Vec2{std::sin(sway), std::cos(sway) * (.4 + .6 * ripe)} * length;
    _glow->tint = {k, .9 * k, .6 * k};
  }
  bool lets_through() const override { return _past; }
  // _past is settled before anything can return, because lets_through() reports on the latest hit.
  // The freed() test keeps two hits in one step from bursting the fruit twice. pos and burst are
  // still used after free(), which relies on free() not destroying the fruit on the spot.
  void take_hit(const Impact &hit) override {
    _past = !aimed(hit);
    if (_past || ripe < RIPE || freed()) return;
    free();
    explosion(pos, 70, SUN);
    explosion(pos, 40, GOLD);
    play({.snd = {{"pickup_relic", -4, 1.4}}, .debris = {8, 180, 0, "#ffc23a"}}, pos);
    burst(pos);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.path({stem - pos, (stem - pos) * .5 + Vec2{4 * std::sin(_t), 0}, {0, -14}}, INK, 4)
      .path({stem - pos, (stem - pos) * .5 + Vec2{4 * std::sin(_t), 0}, {0, -14}}, "#4a8a32", 2);
    if (ripe >= 1) p.halo({}, 26 + 2 * std::sin(3 * _t + _phase), fade(GOLD, .4));
    // The last frame, 3, comes at full ripeness together with the halo. The fruit can burst
    // sooner: at RIPE, int(3 * .6) gives frame 1.
    p.blit("sunfruit", {int(3 * ripe)}, paint);
  }
  static constexpr Paints paint = garden::fruit;
};
// Where a seed has fallen.
struct Bramble : Body, Hittable {
  double hp = 2, life = 9, _grown = 0, _white = 0;
  Bramble() {
    shapes = {Shape::box(36, 18)};
    layer = 4;
  }
  // It takes about .45 s to grow and hurts nobody until then, which leaves time to step off. The
  // early return keeps a bramble whose life has run out from striking once more.
  void step(double dt) override {
    _grown = min(_grown + 2.2 * dt, 1), _white -= dt;
    if ((life -= dt) <= 0) return free();
    if (Player *p = player(); p && _grown >= 1 && Rect{pos - Vec2{18, 9}, {36, 18}}.grow(8).has(p->pos))
      p->hurt(1, pos);
  }
  void take_hit(const Impact &hit) override {
    _white = .08;
    play({.snd = {{"enemy_hit", -6, 1.2}}}, pos);
    if ((hp -= hit.damage) <= 0 && !freed()) explosion(pos, 26, "#7aa83a"), free();
  }
  void draw(Draw &d) override {
    // In its last 1.5 s it blinks by skipping the odd eighths of a second: at 1.4 left int(11.2)
    // is odd and nothing is drawn, at 1.3 int(10.4) is even and it shows.
    if (life < 1.5 && int(8 * life) % 2) return;
    Pen p(d, *this);
    p.flash = _white > 0;
    // The clamp shows frame 1 from the very start, and frame 4 comes exactly when _grown reaches
    // 1, the moment it begins to hurt.
    p.blit("bramble", {int(clamp(4 * _grown, 1, 4)), life < 1.5}, garden::bramble, {0, -3});
  }
};

struct Sunmaw : Boss {
  // Moves forward only. It also serves as an index into HEARTS and adds to the number of spikes,
  // so the order of the Hour values matters.
  Hour _hour = DAY;
  Vec2 _anchor, _flash_at;
  // _open, _fold and _wilts are shares from 0 to 1. _dazzle is seconds of blindness while above
  // zero and time spent squinting below it; it starts at -SQUINTS so that the very first flash
  // takes hold.
  double _open = 0, _fold = 0, _wilts = 0, _dazzle = -SQUINTS, _gleam = 0, _basks = 0, _next = 0, _lance = 0;
  // k is the brightness, life the seconds the light still stays, and wait the pause before the
  // next one.
  struct {
    double x = 0, k = 0, life = 0, wait = 2;
  } _shaft;
  // The states set goal and speed, and fight() moves the tip. on stays true until lash_back has
  // ended or the boss dies, so an attack with the lash must end through draw_back().
  struct {
    bool on = false, slams = false;
    Vec2 root, tip, goal;
    double speed = 400;
  } _lash;
  int _shots = 0, _glances = 0;
  // Both the name of the chosen attack and the state that follows swell, so each name picked in
  // next_attack() for that path needs a case in act().
  const char *_attack = "";
  Ref<Fruit> _fruits[4];
  // Uneven starting values, so that the first fruits don't all appear at once.
  double _regrow[4] = {1, 3, 2, 4};
  std::vector<Ref<Bramble>> _brambles;
  Ref<SCREEN_FX::Darkness> _dark;
  PFX::Light *_glow = nullptr, *_tip = nullptr, *_burst = nullptr;

  void enter() override {
    Boss::enter();
    // settle() and shine() use these lights without a check, so they must exist before either
    // runs.
    _glow = &PFX::light(*this, 90, GOLD, .5), _tip = &PFX::light(*this, 30, GOLD, .5);
    _burst = &PFX::light(*this, 190, SUN, 1);
  }
  void settle() override { // it sleeps as a bud, on its roots
    mask = 0, arena = measure(pos, SHEET.probe);
    // The head's resting place is 250 above the floor, but never nearer than 90 to the roof in a
    // low well. From its start at 70, sway() lifts it the 180 px at 150 a second, so it arrives
    // after 1.2 s of the 2.2 s of waking.
    _anchor = {arena.middle(), max(arena.floor - HIGH, arena.roof + 90)};
    pos = {_anchor.x, arena.floor - 70};
    foe.pos = _anchor;
    _tip->visible = _burst->visible = false;
  }
  double _rage() const override { return _hour == BLOOM ? 1.35 : _hour == NIGHT ? 1.12 : 1; }
  bool bare() const { return _open >= BARE; }
  bool lances() const { return in("lance_charge", "lance"); }

  // The order counts: the sun and the fruit are settled before the head moves and opens, and the
  // tip of the lash moves before act() asks whether it has reached its goal. Harm comes after
  // act(), so it follows the state just entered.
  void fight() override {
    announce();
    velocity = {};
    // With nobody to fight, aims and leans fall back on the anchor and still have a point to work
    // with.
    if (!foe) foe.pos = _anchor;
    face();
    _dazzle -= dt, _next -= dt * rage;
    ease(_gleam, 0, .45);
    follow_the_sun();
    hang_fruit();
    sway();
    bool opens = _dazzle > 0 || _hour == BLOOM || lances() || _basks > .15;
    double to = opens ? 1 : in("swell", "seeds", "spores") ? .35 : 0;
    ease(_open, to, to > _open ? 2.6 : 3.2);
    ease(_fold, _hour == NIGHT, _hour == NIGHT ? .6 : 2);
    if (_lash.on) _lash.tip = toward(_lash.tip, _lash.goal, _lash.speed * dt);
    // While it is dazzled no attack advances, and the state keeps at least .25 s, so that it
    // doesn't strike in the very moment its sight returns.
    if (_dazzle > 0)
      _state_time = max(_state_time, .25);
    else
      act();
    if (_lash.on && !in("slam_rise", "lash_back")) // it may come out of the ground right beside him
      for (int i = 6; i <= 16; i++)
        if (Vec2 at = lash(i / 16.); at.y < arena.floor + 4) harm(distance(foe.pos, at) < (i == 16 ? 26 : 15), at);
    if (in("lance")) harm_along(pos, lance_foot(), 18);
    shine();
  }
  // then() moves on once the state's time is up and returns true on that step, which is where the
  // goal for the next state is set.
  void act() {
    bool hit_goal = distance(_lash.tip, _lash.goal) < 6;
    switch (_state) {
    case "wake"_s: then("rest", .6); break;
    case "rest"_s:
      if (!up()) break;
      if (_hour == DAY && _basks >= BASKS)
        start_lance();
      else
        next_attack();
      break;
    case "sweep_rise"_s: // by the wall away from him
      if (!then("sweep", 3, {"dash", -2, .6})) break;
      // From the root's wall right across to the other. Reaching the goal ends the sweep; the 3 s
      // are just the limit.
      _lash.goal = {_lash.root.x < _anchor.x ? arena.right - 30 : arena.left + 30, arena.floor - 22};
      _lash.speed = 560 * rage;
      break;
    case "sweep"_s:
      if (hit_goal || up()) draw_back();
      break;
    case "slam_rise"_s:
      // The goal follows him while the lash rises. In 1.1 s by day the tip covers 572 px at most,
      // so it may not get above him from afar.
      _lash.goal = {arena.in(foe.pos.x, 40), arena.floor - 290}, _lash.speed = 520 * rage;
      then("slam_shake", .35, {"hiss", -4, .6});
      break;
    case "slam_shake"_s:
      // The tip trembles about its own place and no longer follows him, so he can step out from
      // under it. The drop of 266 px at 1500 a second then takes about .18 s.
      _lash.goal = _lash.tip + Vec2{rnd.real(-3, 3), 0};
      if (then("slam_drop", 1)) _lash.goal = {_lash.tip.x, arena.floor - 24}, _lash.speed = 1500;
      break;
    case "slam_drop"_s:
      if (hit_goal || up()) slam(), _set_state("slam_rest", .55);
      break;
    case "slam_rest"_s:
      if (up()) draw_back();
      break;
    case "lash_back"_s:
      if (distance(_lash.tip, _lash.root) < 4 || up()) _lash.on = false, _set_state("rest", _hour == BLOOM ? .45 : .7);
      break;
    case "spikes"_s:
      if (volley(.5))
        marks.push_back({.at = {arena.in(foe.pos.x + clamp(.35 * foe.velocity.x, -90, 90), 20), arena.floor},
          .wait = .7,
          .live = .9,
          .half = 24,
          .high = SPIKE});
      break;
    case "swell"_s: // before it throws anything
      if (!up()) break;
      // Clears the delay so the first shot leaves at once. The time set next is a minimum, since
      // volley() rests only when the shots are spent and that time is up.
      _next = 0;
      _set_state(_attack, State(_attack) == "seeds"_s ? .9 : 1.4);
      break;
    case "seeds"_s:
      if (volley(.16)) spit_seed();
      break;
    case "spores"_s:
      if (!volley(.22)) break;
      if (Vec2 way = aim(pos, foe.pos).turned(rnd.real(-.5, .5)); true) fire(pos + way * 30., way * 120., SPORE);
      play({.snd = {{"hiss", -10, 1.5}}}, pos);
      break;
    case "petals"_s:
      if (!volley(.45)) break;
      fire_ring(14, 210, PETALS, .7 * _t + .22 * _shots);
      play({.snd = {{"dash", -4, 1.2}}}, pos);
      break;
    case "lance_charge"_s:
      ease(_lance, foe.pos.x, 220);
      then("lance", 1.5, {"charge_shot", 4, .45});
      break;
    case "lance"_s:
      // The burning beam follows him more slowly by day, at 150, than the charge did at 220.
      ease(_lance, foe.pos.x, 150 * rage);
      if (every(.09)) explosion(lance_foot() + Vec2{rnd.real(-10, 10), -4}, rnd.real(18, 30), GOLD);
      // Spends the basking and puts out the light, so the next lance by day needs a new patch of
      // sun.
      if (then("rest", .9)) _basks = _shaft.life = 0;
      break;
    default: lost();
    }
  }
  // Counts a shot down before the caller fires it. _next runs down with rage, so later hours shoot
  // faster.
  bool volley(double gap) { // another shot is due; at the end it rests
    if (_shots <= 0) then("rest", .7);
    if (_shots <= 0 || _next > 0) return false;
    _shots--, _next = gap;
    return true;
  }

  void next_attack() {
    bool night = _hour == NIGHT, bloom = _hour == BLOOM;
    // A weight of zero shuts an attack out: spores belong to the night, petals and this lance to
    // the bloom. A slam goes from 1 to 2 at night.
    _attack = any({{"sweep"}, {"seeds"}, {"slam", 1. + night}, {"spikes", 1. + bloom}, {"spores", double(night)},
      {"petals", double(bloom)}, {"lance", double(bloom)}});
    int side = foe.pos.x > _anchor.x ? 1 : -1;
    _next = 0;
    switch (State(_attack)) {
    case "sweep"_s:
      // A sweep rises at the wall away from him and crosses the well, a slam at the wall on his
      // side. The speed is set after raise_lash(), which puts in its own.
      raise_lash(-side, false);
      _lash.goal = _lash.root + Vec2{30. * side, -50}, _lash.speed = 300;
      return _set_state("sweep_rise", .85);
    case "slam"_s: raise_lash(side, true); return _set_state("slam_rise", 1.1);
    case "spikes"_s: _shots = 3 + _hour; return _set_state("spikes", 1.4);
    case "lance"_s: return start_lance();
    default:
      _shots = State(_attack) == "seeds"_s ? 5 : State(_attack) == "spores"_s ? 7 : 3;
      _set_state("swell", State(_attack) == "seeds"_s ? .7 : .4, {"charge_up", -8, .7});
    }
  }
  void start_lance() {
    _lance = foe.pos.x;
    _set_state("lance_charge", 1, {"charge_up", 0, .5});
  }
  Vec2 lance_foot() const { return {_lance, arena.floor}; }
  void falls(const Mark &m) override {
    if (m.kind == 1) {
      // Looks for the ground from 40 above the mark downward. The 9 is half the bramble's height,
      // so it stands on the floor.
      double ground = floor_y(m.at - Vec2{0, 40}, 80, m.at.y); // which isn't even
      return void(_brambles.push_back(parent()->add<Bramble>([&](Bramble &b) { b.pos = {m.at.x, ground - 9}; })));
    }
    play({.snd = {{"impact", 2, .6}}, .boom = {34, EARTH}}, m.at - Vec2{0, 6});
  }
  void spit_seed() {
    Vec2 to{arena.in(foe.pos.x + rnd.real(-220, 220), 24), arena.floor};
    lob(pos + Vec2{0, 30}, to - Vec2{0, 10}, 1, SEED);
    play({.snd = {{"plink", -8, .5}}}, pos);
    // Dead brambles go first, because size() counts empty references too. Those standing and those
    // on the way share a limit of six: with four grown and two coming, the seed still flies but
    // plants nothing.
    std::erase_if(_brambles, [](const Ref<Bramble> &b) { return !b; });
    auto coming = std::count_if(marks.begin(), marks.end(), [](const Mark &m) { return m.kind == 1; });
    if (_brambles.size() + size_t(coming) < 6) marks.push_back({.at = to, .wait = 1, .half = 16, .kind = 1});
  }

  // The lash: a vine out of the ground by a wall.
  void raise_lash(int side, bool slams) {
    _lash.root = {side < 0 ? arena.left + 10 : arena.right - 10, arena.floor + 30};
    // The tip starts 10 px under the floor, so the vine breaks through the ground as it rises.
    _lash.tip = _lash.root - Vec2{0, 20}, _lash.speed = 380;
    _lash.on = true, _lash.slams = slams;
    play({.snd = {{"stone_slide", -2, .7}}, .boom = {40, EARTH}}, {_lash.root.x, arena.floor - 8});
  }
  void draw_back() {
    _lash.goal = _lash.root, _lash.speed = 700;
    _set_state("lash_back", 1.2);
  }
  // A quadratic curve from root (t = 0) to tip (t = 1), used for the harm and for the drawing, so
  // what is seen is what strikes. For a sweep the bend rises with the span up to 260: at 200 px
  // apart it is 180 above the middle, and the vine itself arches half as high.
  Vec2 lash(double t) const {
    Vec2 a = _lash.root, b = _lash.tip,
         bend = _lash.slams ? Vec2{mix(a.x, b.x, .25), min(a.y, b.y) - 80}
                            : mix(a, b, .5) - Vec2{0, min(260, .6 * abs(b.x - a.x) + 60)};
    bend.x += 10 * std::sin(3 * _t);
    return mix(mix(a, bend, t), mix(bend, b, t), t);
  }
  void slam() {
    Vec2 foot{_lash.tip.x, arena.floor};
    play({.snd = {{"impact", 4, .5}}, .boom = {60, EARTH}, .kick = .35}, foot - Vec2{0, 6});
    waves(foot - Vec2{0, 10}, 30, 300 * rage, QUAKE);
    for (int i = 0; i < 3; i++) fire(foot - Vec2{0, 30}, {rnd.real(-200, 200), rnd.real(-480, -340)}, DROP);
  }

  // The sun wanders through the well by day, and the head after it.
  double in_sun() const { return clamp(_shaft.x, arena.left + 160, arena.right - 160); }
  void follow_the_sun() {
    if (_hour != DAY || in("wake")) return ease(_shaft.k, 0, 1.5), void(_basks = 0);
    _shaft.life -= dt;
    ease(_shaft.k, _shaft.life > 0, 1.2);
    // The pause runs only after the light's life is over, and a new place is chosen only when the
    // old light has faded fully, so it never jumps.
    if (_shaft.life <= 0 && (_shaft.wait -= dt) <= 0 && _shaft.k <= 0) {
      _shaft.x = mix(arena.left, arena.right, rnd.real(.18, .82));
      // Light too near the head is mirrored across the well, so that the head has a way to go.
      // Keeping it within his sight comes last and wins: in a well from 0 to 800 with the head at
      // 500, a pick of 600 turns into 200, and with him at 600 ends at 300.
      if (abs(_shaft.x - pos.x) < 220) _shaft.x = arena.left + arena.right - _shaft.x;
      _shaft.x = clamp(_shaft.x, foe.pos.x - SEES, foe.pos.x + SEES);
      _shaft.life = 9, _shaft.wait = 3.5;
    }
    bool basks = _shaft.k > .6 && abs(pos.x - in_sun()) < 50 && _dazzle <= 0;
    // Basking is lost twice as fast as it is gained: a full 1.7 s is gone in .85.
    _basks = basks ? _basks + dt : max(_basks - 2 * dt, 0);
  }
  // The first case that fits wins: waking, then the flash, the bloom and the sun. Speed is 0 while
  // it lances, so the beam's upper end stays put unless a flash pulls the head away.
  void sway() {
    Vec2 home{mix(_anchor.x, foe.pos.x, LEANS), _anchor.y},
      to = home + Vec2{120 * std::sin(.45 * _t), 10 * std::sin(1.3 * _t)};
    double speed = lances() ? 0 : 140;
    if (in("wake"))
      to = _anchor, speed = 150;
    else if (_dazzle > 0)
      to = toward(home, mix(home, _flash_at, .35), 150), speed = 260;
    else if (_hour == BLOOM)
      to = home + Vec2{190 * std::sin(.8 * _t), 18 * std::sin(2.1 * _t)}, speed = lances() ? 0 : 200;
    else if (_shaft.k > .3 && !lances())
      to = {in_sun(), _anchor.y - 16}, speed = 120;
    pos = toward(pos, to, speed * dt);
  }

  void hang_fruit() {
    int hanging = 0;
    for (auto &f : _fruits) hanging += bool(f);
    for (size_t i = 0; i < 4 && !in("wake") && _hour != BLOOM; i++) {
      if (_fruits[i]) continue;
      // The timer runs only while the place is empty, so the 9 s by day or 5 by night begin when
      // the fruit is gone. A place that is due waits while the well holds its limit.
      if ((_regrow[i] -= dt) > 0 || hanging >= (_hour == NIGHT ? 3 : 2)) continue;
      hanging++;
      _regrow[i] = _hour == NIGHT ? 5 : 9;
      _fruits[i] = parent()->add<Fruit>([&](Fruit &f) {
        f.stem = {mix(arena.left, arena.right, FRUIT_SPOTS[i]), arena.roof};
        f.length = max(60, _anchor.y - arena.roof + rnd.real(-30, 30));
        f.pos = f.stem + Vec2{0, .4 * f.length};
        // Holds a bare pointer to the boss, which is why clear_well() frees the fruits when the
        // boss dies or leaves.
        f.burst = [this](Vec2 at) { dazzle(at); };
      });
    }
  }
  void dazzle(Vec2 at) {
    // The gleam is set before the refusals below, so each burst lights the well even if the flower
    // doesn't heed it.
    _flash_at = at, _gleam = 1;
    if (_dying || _hour == BLOOM || in("lance", "wake")) return;
    if (_dazzle > -SQUINTS) return; // else one fruit after the other would hold it for good
    // Filling _glances also silences the hint in take_hit(), which waits for the count to equal
    // GLANCES after adding one: whoever has dazzled it knows the trick.
    _dazzle = _hour == NIGHT ? 4 : 3, _glances = GLANCES;
    if (_lash.on && !in("lash_back")) draw_back();
    if (in("spikes", "swell", "seeds", "spores", "lance_charge")) _set_state("rest", .4);
    // Spikes that haven't come up yet are called off. Seed marks stay, as their seeds are already
    // in the air.
    std::erase_if(marks, [](const Mark &m) { return m.t < m.wait && m.kind == 0; });
    if (once("dazzled")) toast_now("The Sunmaw turns to the flash!");
  }

  // A charged shot gets through the closed head, but take_hit() then halves it.
  bool _blocks(const Impact &hit) override { return !bare() && !hit.charged; }
  void take_hit(const Impact &hit) override {
    if (!reachable() || _dying) return;
    if (turned(hit)) return;
    if (_blocks(hit)) {
      play({.snd = {{"plink"}}, .boom = {6, Color{}}}, hit.at);
      if (hit.ricochet) hit.ricochet();
      if (_hour == NIGHT && ++_glances == GLANCES)
        toast_now("Shots glance off it in the dark. Its ripe fruits still shine");
      return;
    }
    play({.snd = {{"enemy_hit", -6, .8}}, .sparks = {5, 120, 70, bare() ? GOLD : SAP}}, hit.at);
    // The factors multiply and the burn is added after them: a charged hit of 4 on the closed head
    // in bloom does 4 * .5 * .7 = 1.4, and a burning hit of 2 on the open head by day does 2.5.
    lose(*this, hit,
      hit.damage * (bare() ? 1 : .5) * (_hour == BLOOM ? .7 : 1) + (bare() && hit.effect == "burn" ? .5 : 0));
  }
  void hazard_hurt(double amount) override {
    if (bare()) Boss::hazard_hurt(amount);
  }
  // With the sheet's 70 hp, night falls below 42 and the bloom comes below 17.5. The bloom is
  // tested first, so one great blow by day can skip the night.
  void _damage(double amount) override {
    Boss::_damage(amount);
    if (hp <= 0 || _dying || !_announced) return;
    if (hp < .25 * max_hp && _hour != BLOOM)
      bloom();
    else if (hp < .6 * max_hp && _hour == DAY)
      nightfall();
  }
  void nightfall() {
    _hour = NIGHT;
    _basks = _dazzle = _shaft.life = 0;
    // Empty places refill soon after dark, after 1.5 to 4.5 s at the latest if the limit allows,
    // since the fruits are now what opens the head.
    for (size_t i = 0; i < 4; i++) _regrow[i] = min(_regrow[i], 1.5 + double(i));
    toast_now("The Sunmaw folds its leaves over the well");
    play({.snd = {{"impact", 2, .3}}, .kick = .2}, pos);
    calm_down(1.2);
  }
  void bloom() {
    _hour = BLOOM;
    _dazzle = 0, _flash_at = pos, _gleam = 1;
    explosion(pos, 160, SUN);
    play({.snd = {{"impact", 6, .35}}, .kick = .5}, pos);
    fire_ring(18, 200, PETALS);
    toast_now("SUNMAW: OVERBLOOM", true, "#ff8a6a");
    // Freed directly and not through a hit, so none of them bursts or dazzles.
    for (auto &f : _fruits)
      if (f) f.get()->free();
    calm_down(1);
  }
  // A lash that is out must go back first, because the rest state would leave it standing; secs
  // doesn't count then.
  void calm_down(double secs) {
    if (_lash.on)
      draw_back();
    else
      _set_state("rest", secs);
  }

  // The darkness is made when first needed and freed once it has faded after the night. The lights
  // sit relative to the head, hence the subtraction of pos.
  void shine() {
    double dark = _hour == NIGHT ? .85 * _fold : 0;
    if (dark > 0 && !_dark) _dark = SCREEN_FX::darkness(*parent(), foe.body);
    if (_dark) ease(_dark.get()->darkness, dark, 1.5);
    if (_dark && _hour != NIGHT && _dark.get()->darkness <= 0) _dark.get()->free();
    double k = .35 + .55 * _open;
    Color c = HEARTS[_hour];
    _glow->tint = {k * c.r, k * c.g, k * c.b};
    _tip->visible = _lash.on, _tip->pos = _lash.tip - pos;
    _burst->visible = _gleam > 0, _burst->pos = _flash_at - pos, _burst->tint = {_gleam, .95 * _gleam, .8 * _gleam};
  }
  // Runs at death and again on leaving; references that are already empty are passed over.
  void clear_well() {
    for (auto &f : _fruits)
      if (f) f.get()->free();
    for (auto &b : _brambles)
      if (b) b.get()->free();
    if (_dark) _dark.get()->free();
  }
  void _death_started() override { clear_well(), _lash.on = false; }
  void leave() override { clear_well(), Boss::leave(); }
  void _death_shudder(double k) override {
    Boss::_death_shudder(k);
    // Taking the lesser value means the dying flower can sag shut but never open again.
    _wilts = k, _open = min(_open, 1 - k), _fold = min(_fold, 1 - k);
  }

  static constexpr Color HEARTS[] = {"#fff0a0", GLOW, "#ffffff"};
  void _draw_body(Pen &p) override {
    Pen room = p.room(), still = p;
    still.dir = still.faces = 1;
    bool night = _fold > .5;
    // Until the leaves are half folded the head keeps its day look, so that it changes along with
    // the leaves and the stalk.
    Hour hour = _hour == NIGHT && !night ? DAY : _hour;
    Vec2 foot{_anchor.x, arena.floor}, sag{0, 40 * _wilts}, head = pos + sag;
    Color shade = _hour == BLOOM ? Color{1.15, 1.1, .95} : mix(Color{.86, .88, .86}, {.55, .7, .9}, _fold);
    room.wash = shade;
    auto stalk = [&](double t) {
      Vec2 bend{mix(foot.x, head.x, .2) + 30 * std::sin(.7 * _t), (foot.y + head.y) / 2};
      return mix(mix(foot - Vec2{0, 32}, bend, t), mix(bend, head, t), t);
    };
    struct Grown {
      double t, sway, angle;
      int size;
    };
    for (const Grown &g : {Grown{.84, 2, -1, 2}, {.3, 0, -.16, 0}, {.58, .9, -.55, 1}})
      for (int side : {-1, 1}) {
        double a = mix(g.angle + .05 * std::sin(.9 * _t + g.sway + .4 * side), -1.4 + .1 * g.t, _fold) + .5 * _wilts;
        Vec2 root = stalk(g.t), way = polar(a, LEAF[g.size] / 2);
        room.dir = side;
        // dir mirrors the picture, so x is given with the side's sign to cancel that: for the left
        // leaf, with the root at 400 and an offset of 30, -370 goes in and lands at 370.
        room.blit("sunmaw_leaf", {g.size, night}, garden::leaf, {side * (root.x + side * way.x), root.y + way.y}, a);
      }
    room.dir = 1;
    std::vector<Vec2> way;
    for (int i = 0; i <= 12; i++) way.push_back(stalk(i / 12.));
    Color green = night ? Color("#1e4a44") : Color("#3e7a30");
    auto stem = [&](double from, double to, Color c, Vec2 by) {
      std::vector<Vec2> line = way;
      for (Vec2 &v : line) v += by;
      room.limb(line, from, to, c);
    };
    stem(62, 38, INK, {}), stem(58, 34, darken(green, .3), {}), stem(42, 24, green, {-5, 0});
    stem(14, 8, lighten(green, .22), {-13, 0});
    for (size_t i = 1; i < 12; i++) { // its nodes, thorned
      double w = mix(30, 17, double(i) / 12);
      room.line(way[i] - Vec2{w, 0}, way[i] + Vec2{w, 3}, darken(green, .55), 2);
      double s = i % 2 ? 1 : -1;
      room.poly({way[i] + Vec2{s * (w - 2), -6}, way[i] + Vec2{s * (w + 13), -13}, way[i] + Vec2{s * (w - 2), 3}}, INK)
        .poly(
          {way[i] + Vec2{s * (w - 2), -4}, way[i] + Vec2{s * (w + 9), -11}, way[i] + Vec2{s * (w - 2), 1}}, "#d8c890");
    }
    room.blit("sunmaw_roots", {}, garden::roots, foot + Vec2{0, -55});
    room.wash = {};
    draw_roots(p, marks, night ? Color("#3a3a5a") : Color("#6a4a2e"), int(SPIKE), .1);
    if (_lash.on) draw_lash(room, night);

    int open = int(std::lround(5 * _open));
    // Rounding alone would show frame 3 at .54, just before BARE, where shots still bounce off.
    if (!bare()) open = min(open, 1); // ajar, it hides its heart: whoever sees that can strike it
    still.blit("sunmaw", {hour, open}, garden::head, sag);
    if (open > 1) {
      Vec2 look = _dazzle > 0 ? aim(pos, _flash_at) * 9 : aim(pos, foe.pos) * 5;
      still.halo(sag + look, 40 + 30 * _open, fade(HEARTS[hour], .25));
      still.blit("sunmaw_heart", {hour, open, std::sin(5 * _t) > 0}, garden::heart, sag + round(look));
    }
    if (lances()) draw_lance(p.room());
    if (_shaft.k > 0) draw_sun(p.room());
  }
  void draw_lash(const Pen &room, bool night) {
    std::vector<Vec2> way;
    for (int i = 0; i <= 20; i++) way.push_back(lash(i / 20.));
    Color c = night ? Color("#1e4a4a") : Color("#2e6a2a");
    // Cuts the vine off 4 px under the floor, the same depth at which fight() stops counting it as
    // harmful. The empty clip at the end lifts this again.
    room.clip({arena.left - 40, arena.roof, arena.right - arena.left + 80, arena.floor - arena.roof + 4});
    for (size_t i = 1; i < 20; i++) { // thorns
      Vec2 along = unit(way[i] - way[i - 1]), out{-along.y, along.x};
      if (i % 2) out = -out;
      room.poly({way[i] - along * 5., way[i] + out * 19., way[i] + along * 5.}, INK)
        .line(way[i], way[i] + out * 16., night ? GLOW : "#e8d8a0", 2);
    }
    std::vector<Vec2> lit = way;
    for (Vec2 &v : lit) v += {-3, -3};
    room.limb(way, 26, 17, INK).limb(way, 22, 13, c).limb(lit, 8, 4, lighten(c, .25));
    int glow = in("sweep_rise", "slam_shake") ? 2 : in("slam_rise") ? 1 : 0;
    if (glow) room.halo(_lash.tip, 20 + 14 * glow, fade(night ? GLOW : GOLD, .4));
    room.blit("sunmaw_bud", {night, glow}, garden::bud, _lash.tip).clip({});
  }
  void draw_lance(const Pen &room) {
    Vec2 to = lance_foot();
    if (in("lance_charge")) { // sparks run along where it will burn
      // A spark each 30 px, moved 6 px on thirty times a second, so they seem to run down to the
      // floor at 180 px a second.
      for (int i = int(30 * _t) % 5; i < distance(pos, to) / 6; i += 5) {
        Vec2 at = toward(pos, to, 6. * i);
        room.rect({at.x - 1, at.y - 1, 3, 3}, fade(GOLD, .9));
      }
      return void(floor_mark(*this, to, 22, _tell_k(), GOLD));
    }
    double w = 9 + 2 * std::sin(40 * _t);
    room.line(pos, to, fade(GOLD, .3), 3.4 * w)
      .line(pos, to, fade(GOLD, .95), 2 * w)
      .line(pos, to, SUN, 1.1 * w)
      .line(pos, to, Color{}, .45 * w);
    room.halo(to, 50, fade(GOLD, .6)).dome(to, 26, 12 + 3 * std::sin(50 * _t), SUN);
  }
  void draw_sun(const Pen &room) {
    double top = arena.roof, high = arena.floor - top;
    // Three shafts laid over one another, narrower at the roof, add up to a brighter middle.
    for (double wide : {1., .75, .45})
      room.poly({{_shaft.x - SHAFT * wide * .7, top}, {_shaft.x + SHAFT * wide * .7, top},
                  {_shaft.x + SHAFT * wide, top + high}, {_shaft.x - SHAFT * wide, top + high}},
        fade(SUN, .1 * _shaft.k));
    room.blob({_shaft.x, arena.floor}, {74, 9}, fade(SUN, .3 * _shaft.k))
      .blob({_shaft.x, arena.floor}, {50, 5}, fade(SUN, .3 * _shaft.k));
    drift(10, .12, _t, [&](int i, double k) {
      room.rect({_shaft.x + .8 * SHAFT * std::sin(2.3 * i + .8 * _t), top + k * high, 2, 2}, fade(SUN, .7 * _shaft.k));
    });
  }
};
const Rows<BossRow> here{boss<Sunmaw>(SHEET)};
} // namespace
