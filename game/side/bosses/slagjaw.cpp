// Slagjaw: a forge with a head, a furnace for a breast and two hands that can be broken. The hammer slams, the palm
// sweeps and pours slag, the mouth breathes fire. Without its hands it runs too hot, and is soft.
#include "game/side/bosses/slagjaw.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/fx.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/objects/pickup.hpp"

using forge::FIRE, forge::HOT, forge::IRON;

namespace {
constexpr Color EMBERS = "#ff7a2a";        // that glow in its hands
constexpr double HANGS = 230, GROWS = 1.4; // over the floor; in overdrive
constexpr double LEANS = .3;               // of the way to him, or he would lose sight of it by a wall
const ShotSpec EMBER{.lifetime = .45, .color = FIRE, .radius = 5},
  FLAME{.lifetime = 1.4, .color = FIRE, .radius = 6, .effect = "burn"},
  GLOB{.lifetime = 2.6, .color = FIRE, .radius = 8, .effect = "burn", .fall = 900},
  DROP{.lifetime = 2.2, .color = HOT, .radius = 6, .effect = "burn", .fall = 700},
  BURST{.lifetime = 2.6, .color = HOT, .radius = 7}, WAVE{.lifetime = 2.2, .color = FIRE, .radius = 9},
  SPARK{.lifetime = 2, .color = HOT, .radius = 4, .fall = 1000},
  SLAG{.lifetime = 2, .color = HOT, .radius = 6, .fall = 900, .on_end = [](Shot &s, Body *met) {
         // A puddle is left only where the shot ended on terrain. Plain slag has radius 6 and
         // passes a size of 1; slag from grown() has 8.4 and passes 1.4.
         if (met && met->terrain) lay(*s.parent(), "slag", s.pos, s.radius / 6);
       }};
void pool(Pen &p, double t, double k, Vec2 half) {
  const Ramp &lava = PIX::ramp_colors("lava");
  double w = half.x * 1.6 * k;
  p.blob({0, -2}, {w + 2, 5}, lava[1])
    .blob({0, -2}, {w, 4}, lava[3])
    .blob({0, -3}, {w * .8, 3}, lava[4])
    .blob({-2, -3}, {w * .5, 1.5}, lava[5]);
  // The inner k is the bubble's own progress and hides the pool's k, which w already contains. As
  // it goes from 0 to 1 a bubble rises by 9 and shrinks to nothing.
  drift(3, .8, t, [&](int i, double k) { p.disc({(i - 1) * .6 * w, -4 - 9 * k}, 2.5 * (1 - k), "#fff6c0"); });
}
const Rows<Patch> puddles{
  {.key = "slag", .life = 3, .wakes = 0, .sleeps = .4, .half = {8, 10}, .up = 10, .down = 40, .draw = pool}};

// The names in start and tells are states that Slagjaw::fight() handles, so a state renamed there
// must be renamed here too.
const Sheet SHEET{.key = "slagjaw",
  .boss_name = "Slagjaw",
  .max_hp = 62,
  .size = {116, 100},
  .color = IRON,
  .burst_color = "#ffb347",
  .death_line = "SHIFT ENDED. BANK THE FIRES. SEND THE SMITHS HOME.",
  .death_speech = true,
  .flies = true,
  .room = {27, 15},
  .start = {"wake", 1.6},
  .tells = {{"breath_wind"}, {"pour_set"}, {"sweep_set"}, {"slam_rise"}, {"slam_shake"}},
  .blast = {12, {20, 110}, {14, 34}, FIRE, HOT},
  .slides = false};

// A hand only glides to where it is sent: `_home`, at its `speed`.
struct Hand {
  bool palm = false, pours = false;
  // Between 0 and 1. Slagjaw::fight() raises and lowers it, and draw_hand() turns it into halo and
  // colour.
  double heat = 0;
};
// A home of exactly {0, 0} counts as none and leaves the hand where it is. Both _home and speed
// are written by Slagjaw::fight(), so a hand has no will of its own.
void glide(Creature &c) {
  if (c._home != Vec2{}) c.pos = toward(c.pos, c._home, c.speed * c.dt);
}
bool arrived(const Creature &c) { return distance(c.pos, c._home) < 4; }
void draw_hand(Creature &c, Pen &p) {
  const Hand &h = c.own<Hand>();
  // Rounded to thirds, so that only four pairs of colours ever reach blit: a heat of .5 becomes
  // 2/3. The halo below uses the unrounded heat and stays smooth.
  double heat = clamp(std::round(3 * h.heat), 0, 3) / 3;
  int iron = pack(mix(IRON, Color("#a04020"), .6 * heat)), hot = pack(mix(EMBERS, Color("#fff0c0"), heat));
  Pen q = p;
  q.dir = q.faces = 1;
  if (h.heat > 0) q.halo({0, -4}, 54 + 8 * h.heat, fade(FIRE, .25 * h.heat));
  if (!h.palm) return void(q.blit("forge_fist", {iron, hot}, forge::fist, {0, 0}));
  if (h.pours)
    for (int i = -1; i < 2; i++) {
      // Each stream swings between 12 and 28 long, and 2 * i shifts its phase so that the three
      // don't pulse together.
      double length = 20 + 8 * std::sin(14 * c._t + 2 * i);
      q.rect({16. * i - 3, 32, 6, length}, "#ff8c1a")
        .rect({16. * i - 1, 32, 2, length - 4}, "#fff6c0")
        .disc({16. * i, 32 + length}, 4, "#ffb040");
    }
  // The last number is the finger pose, 0 to 3, changing twice a second.
  q.blit("forge_palm", {iron, hot, int(2 * c._t) % 4}, forge::palm, {0, 0});
}
struct ForgeHand : Creature { // nothing but the blow itself tells on iron
  void take_hit(const Impact &hit) override { lose(*this, hit, hit.damage); }
};
void break_hand(Creature &c) {
  Node &room = *c.parent();
  explosion(c.pos, 70, "#ffb347");
  // Four more blasts follow, .12 s apart. They are scheduled on the room and hold their place by
  // value, so they need nothing from the hand that has just died.
  for (int i = 1; i < 5; i++)
    after(room, .12 * i, [at = c.pos + Vec2{rnd.real(-30, 30), rnd.real(-20, 20)}] { explosion(at, 36, "#ff7a2a"); });
  play({.snd = {{"impact", 4, .4}}}, c.pos);
  drop(room, c.pos, "health");
}
const Rows<Kind> hands{{"forge_hand", nullptr, 19, {84, 60}, IRON,
  {.speed = 400,
    .flies = true,
    .no_champion = true,
    .behave = glide,
    .draw = draw_hand,
    .death = break_hand,
    .make = [] { return std::unique_ptr<Creature>(std::make_unique<ForgeHand>()); }}}};

// A state machine: next_attack() chooses a state and its time, fight() runs that state every step
// and comes back through "rest". The hands are creatures of their own, steered through _home,
// speed and Hand. Losing one goes through lost_hand(), which takes the fight out of any state that
// needs it; losing both starts overdrive.
struct Slagjaw : Boss {
  // The middle of the arena, HANGS over the floor. Head and furnace are placed from it, and it
  // stays zero until hang() has run.
  Vec2 _anchor;
  // Empty once the hand is broken. The shield, the choice of attacks, the arms in the picture and
  // overdrive all depend on these two.
  Ref<Creature> _hammer, _palm;
  Ref<Node> _body;          // the furnace, behind all
  HitPart *_chin = nullptr; // its jaw hangs below its box, far below when it breathes
  // _jaw is how far the mouth is open, 0 to 1; _blink keeps the flashing going while above 0;
  // _heat and _heat_x are the glow on the floor and its place; _cold rises as it dies; _next is
  // the wait before the next shot of a stream.
  double _jaw = 0, _blink = 0, _heat = 0, _heat_x = 0, _cold = 0, _next = 0;
  int _shots = 0, _side = 1; // the end from which an attack comes
  bool _hot = false;         // in overdrive

  // Overdrive comes before low health. With a max_hp of 62 the middle value starts below 24.8.
  double _rage() const override { return _hot ? 1.35 : hp < .4 * max_hp ? 1.2 : 1.05; }
  // Works on a copy, so the shared specs above keep their size. A radius of 6 becomes 8.4 in
  // overdrive.
  ShotSpec grown(ShotSpec s) const {
    if (_hot) s.radius *= GROWS;
    return s;
  }
  double end(int side) const { return side < 0 ? arena.left : arena.right; }
  // Whole pixels, from 3 shut to 33 wide open. The hit part and the drawing both use it, so the
  // jaw is struck where it is seen.
  double opens() const { return std::round(3 + 30 * _jaw); }
  Vec2 mouth() const { return pos + Vec2{0, 40}; }
  Vec2 corner() const { return {end(_side) + 10 * _side, arena.floor - 32}; } // where a sweep begins
  // 70 inside its end and about 210 over the floor. Having side in the sine keeps the two hands
  // from bobbing in step.
  Vec2 rest_of(int side) const { return {end(side) - 70 * side, arena.floor - 210 + 12 * std::sin(1.6 * _t + side)}; }
  Vec2 homeward(const Creature &hand, int side) const { // up first, not along the floor through whoever dodged it
    Vec2 to = rest_of(side);
    // More than 40 below its resting height, a hand keeps its x and only rises; after that it may
    // go sideways.
    return hand.pos.y > to.y + 40 ? Vec2{hand.pos.x, to.y} : to;
  }

  void settle() override { // the furnace stands there before anybody comes
    later(*this, [this] {
      hang();
      // The furnace is a node of its own in the room, so it holds a Ref and draws nothing once the
      // boss is gone. leave() has to free it.
      _body = fx(*parent(), _anchor, {.z = -4}, [me = Ref<Slagjaw>(this)](Pen &p, double) {
        if (Slagjaw *s = me.get()) s->draw_furnace(p);
      });
      if (echo) _body.get()->tint = tint; // the whole forge is a memory
    });
  }
  // Measures the arena from 40 above the floor below it, then moves to the middle. Both settle()
  // and begin() call it, so that the picture stands before the fight and the fight starts from
  // fresh bounds.
  void hang() {
    arena = measure({pos.x, floor_y(pos, 900, pos.y) - 40});
    _anchor = pos = {arena.middle(), arena.floor - HANGS};
  }
  bool begin() override {
    hang();
    _chin = &part(0), _chin->shapes = {Shape::box(96, 60)}, _chin->touch = 0;
    for (int side : {-1, 1}) {
      Creature *hand = summon("forge_hand", rest_of(side));
      // Without a hand from summon() that side's Ref stays empty, which the rest of the code
      // treats like a broken hand.
      if (!hand) continue;
      // Takes the echo's tint but keeps the hand's own alpha, which draw_furnace() reads to tell
      // whether the hand is still taking shape.
      if (echo) hand->tint = fade(tint, hand->tint.a);
      hand->own<Hand>().palm = side > 0;
      hand->died.on(*this, [this, side] { lost_hand(side); });
      (side < 0 ? _hammer : _palm) = hand;
    }
    return true;
  }

  void fight() override {
    announce();
    _next -= dt;
    ease(_blink, 0, 1), ease(_heat, 0, .6);
    // in() serves as the target: true is 1 and opens the jaw, false is 0 and shuts it.
    ease(_jaw, in("breath_wind", "breath", "globs"), 4);
    double dip = in("breath_wind", "breath") ? 30 : 0;
    // With the anchor at 0 and him at 200, the point it sways about is 60.
    Vec2 over{mix(_anchor.x, foe.pos.x, LEANS), _anchor.y};
    pos = toward(pos, over + Vec2{std::sin(.5 * _t) * (_hot ? 150 : 110), dip + 10 * std::sin(1.3 * _t)}, 160 * dt);
    face();
    _chin->put(pos + Vec2{0, 34 + opens()});
    Creature *hammer = _hammer.get(), *palm = _palm.get();
    // Outside its own attack the hammer is sent home and cools here. In the four states named, the
    // switch below owns its home, speed and heat; a new hammer state must be added to this list
    // and to the one in lost_hand().
    if (hammer && !in("slam_rise", "slam_shake", "slam_drop", "slam_rest"))
      hammer->_home = homeward(*hammer, -1), hammer->speed = 400, ease(hammer->own<Hand>().heat, 0, 2);
    // The same for the palm. This is also where pouring is switched off, on the first step after
    // "pour" has ended.
    if (palm && !in("sweep_set", "sweep_go", "pour_set", "pour"))
      palm->_home = homeward(*palm, 1), palm->speed = 400, palm->own<Hand>().pours = false,
      ease(palm->own<Hand>().heat, 0, 2);

    // The slam, sweep and pour states use hammer or palm without a check. That rests on
    // next_attack() giving them no weight without the hand, and on lost_hand() leaving them when
    // it breaks.
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      if (up()) next_attack();
      break;
    case "slam_rise"_s:
      // Aimed anew every step, so it follows him until the shake begins. The speed is the way left
      // over the time left: 660 with 1.1 s to go gives 600, times rage. The .15 keeps the division
      // from running away at the end.
      hammer->_home = {arena.in(foe.pos.x, 30), arena.floor - HANGS};
      // It is over him in time, also at the palm's end.
      hammer->speed = rage * max(520, distance(hammer->pos, hammer->_home) / max(_state_time, .15));
      then("slam_shake", .35, {"charge_up", -4, .45});
      break;
    case "slam_shake"_s:
      hammer->own<Hand>().heat = 1, hammer->_home = hammer->pos + Vec2{int(40 * _t) % 2 ? 3 : -3, 0};
      // _state_time counts down, so the mark is set only in the first .05 s of the .35.
      if (_state_time > .3) marks = {{.at = {hammer->pos.x, arena.floor}, .wait = .45, .half = 44, .kind = -1}};
      if (then("slam_drop", 1, {"dash", -2, .5}))
        hammer->_home = {hammer->pos.x, arena.floor - 30}, hammer->speed = 1500;
      break;
    case "slam_drop"_s:
      if (!up() && !arrived(*hammer)) break;
      if (arrived(*hammer)) slam(hammer->pos.x); // dazed, it still hangs above
      _set_state("slam_rest", .6);
      break;
    // The hammer stays down on the floor through this state, because "slam_rest" is among those in
    // which it isn't called home.
    case "slam_rest"_s: then("rest", .42); break;
    case "sweep_set"_s:
      // Over him, and down at that end: it doesn't strike on the way there.
      palm->_home = {corner().x, abs(palm->pos.x - corner().x) < 4 ? corner().y : arena.floor - 210};
      palm->speed = 600, ease(palm->own<Hand>().heat, 1, 1.5);
      // Both must hold: the time is up and the palm is at the corner. If the way is long, the
      // wind-up lasts longer than its .7 s.
      if (!up() || distance(palm->pos, corner()) >= 4) break;
      palm->_home = {end(-_side) - 10 * _side, arena.floor - 32}, palm->speed = 560 * rage;
      _set_state("sweep_go", 3, {"dash", -2, .6});
      break;
    case "sweep_go"_s:
      if (due(_next, 0, .08)) fire(palm->pos - Vec2{0, 30}, {0, -30}, grown(EMBER));
      if (up() || arrived(*palm)) _set_state("rest", .6);
      break;
    case "pour_set"_s:
      palm->speed = 500;
      // This state was given no time of its own; arriving is all that ends it.
      if (!arrived(*palm)) break;
      palm->own<Hand>().pours = true, palm->_home = {end(-_side) + 20 * _side, arena.floor - 215};
      _set_state("pour", 6, {"splash", -4, .5});
      break;
    case "pour"_s:
      palm->speed = 190 * rage;
      // At a rage of 1.05 the palm moves 199.5 a second, so slag falls about every 44 units along
      // the floor.
      if (due(_next, 0, .22)) fire(palm->pos + Vec2{0, 40}, {0, 60}, grown(SLAG));
      if (up() || arrived(*palm)) _set_state("rest", .65);
      break;
    case "breath_wind"_s:
      // The end is picked as the wind-up finishes and then holds for the whole breath.
      if (then("breath", 1.6, {"ignite", 2, .5})) _side = dx > 0 ? -1 : 1;
      break;
    case "breath"_s: { // from one end to the other
      // The point on the floor that it breathes at. With .4 s left of 1.6 it is three quarters of
      // the way across.
      Vec2 to{mix(end(_side), end(-_side), 1 - _state_time / 1.6), arena.floor - 12};
      if (due(_next, 0, .06)) fire(mouth(), aim(mouth(), to) * 420, grown(FLAME));
      then("rest", .65);
      break;
    }
    case "globs"_s:
      if (_shots && foe && due(_next, 0, .28)) {
        _shots--;
        lob(mouth(), foe.pos + Vec2{rnd.real(-110, 110), 0}, 1.1, grown(GLOB));
      }
      // It waits for the last glob as well as for the time. Five globs need four gaps of .28 s,
      // 1.12 s, which fits into 1.2.
      if (!_shots) then("rest", .65);
      break;
    case "rain"_s:
      if (_shots && due(_next, 0, .12)) {
        _shots--;
        // y grows downward, so max takes the lower of the two heights and keeps the drop under the
        // roof.
        Vec2 from{rnd.real(arena.left + 10, arena.right - 10), max(_anchor.y - 140, arena.roof + 12)};
        if (auto roof = ray({from.x, arena.floor - 40}, from, 1)) from.y = roof->at.y + 12; // lower by the walls
        fire(from, {rnd.real(-30, 30), 80}, grown(DROP));
      }
      // Sixteen drops need fifteen gaps of .12 s, about 1.8 s, so here the count and not the 1.6 s
      // decides the end.
      if (!_shots) then("rest", .6);
      break;
    default: lost();
    }
  }

  void next_attack() {
    // Weights in the draw: 0 rules an attack out, so a lost hand takes its attacks along, and rain
    // and burst wait for overdrive.
    double hammer = _hammer ? 2 : 0, palm = _palm ? 1 : 0, hot = _hot;
    _next = 0;
    switch (State(any({"breath_wind", "globs", {"slam_rise", hammer}, {"sweep_set", palm}, {"pour_set", palm},
      {"rain", hot}, {"burst", hot}}))) {
    case "slam_rise"_s: return _set_state("slam_rise", 1.1, {"door", -6, .5});
    case "sweep_set"_s:
      // He is in the left half, so it comes from the right, and the other way round: the sweep
      // starts at the far end.
      _side = foe && foe.pos.x <= arena.middle() ? 1 : -1;
      return _set_state("sweep_set", .7, {"ignite", -6, .7});
    case "pour_set"_s:
      _side = rnd.chance(.5) ? 1 : -1;
      // Has to be set before the state begins. "pour_set" ends on arrival, and a palm resting at
      // its old home would count as arrived at once.
      _palm.get()->_home = {end(_side) - 20 * _side, arena.floor - 215};
      return _set_state("pour_set", 0, {"door", -6, .7});
    case "breath_wind"_s: return _set_state("breath_wind", .7, {"hiss", -2, .5});
    case "rain"_s: _shots = 16; return _set_state("rain", 1.6, {"stone_break", -2, .6});
    // "burst" is a choice but not a state: the ring goes off here and three globs follow in
    // "globs".
    case "burst"_s:
      fire_ring(16, 220, grown(BURST), rnd.real(0, TAU));
      _shots = 3;
      return _set_state("globs", 1, {"explosion", 0, .7});
    default: _shots = _hot ? 5 : left > .4 ? 3 : 4, _set_state("globs", 1.2, {"ignite", -4, .8});
    }
  }
  void slam(double x) {
    _heat = 1, _heat_x = x;
    Vec2 at{x, arena.floor};
    play({.snd = {{"impact", 4, .5}}, .boom = {_hot ? 84. : 60, FIRE}, .kick = .3, .punch = {0, 6}}, at - Vec2{0, 6});
    waves(at - Vec2{0, 10}, 36, 320 * rage, grown(WAVE));
    for (int i = 0; i < 4; i++) fire(at - Vec2{0, 30}, {rnd.real(-220, 220), rnd.real(-520, -380)}, grown(SPARK));
  }
  // Called by the hand's died signal. The Ref is cleared first, as the test for overdrive further
  // down counts what is left.
  void lost_hand(int side) {
    (side < 0 ? _hammer : _palm) = nullptr;
    // A hand that goes when the boss is already dead or dying must not bring toasts, a new state
    // or overdrive.
    if (hp <= 0 || _dying) return;
    // Only an attack by this very hand is broken off; losing the palm leaves a slam running.
    if (side < 0 ? in("slam_rise", "slam_shake", "slam_drop", "slam_rest")
                 : in("sweep_set", "sweep_go", "pour_set", "pour"))
      _set_state("rest", .8);
    toast_now(format("Slagjaw's %s is broken!", {side < 0 ? "hammer hand" : "palm"}));
    if (_hammer || _palm) return;
    // Reached only with both hands gone. The rest set below replaces the shorter one that may have
    // been set above.
    _hot = true, _blink = 1.2;
    play({.snd = {{"impact", 6, .35}}, .boom = {120, "#fff0c0"}}, pos);
    fire_ring(20, 200, {.lifetime = 2.6, .color = HOT, .radius = 8});
    toast_now("SLAGJAW: OVERDRIVE", true, "#ff8a6a");
    _set_state("rest", 1);
  }

  // Each hand shields it.
  void take_hit(const Impact &hit) override {
    if (!turned(hit)) lose(*this, hit, hit.damage);
  }
  // A quarter off for each hand: a blow of 10 does 5 with both, 7.5 with one and 10 with none.
  void _damage(double amount) override { Boss::_damage(amount * (1 - .25 * (bool(_hammer) + bool(_palm)))); }
  // A sweep from beyond the picture shows its side until the palm is seen.
  std::optional<Vec2> unseen() const {
    if (!_palm || !in("sweep_set", "sweep_go") || !camera()) return {};
    Vec2 from = in("sweep_set") ? corner() : _palm.get()->pos;
    // Times _side, the difference is positive while the palm has yet to reach him. Once it has
    // passed, or is in the picture, there is nothing to show.
    if ((from.x - foe.pos.x) * _side <= 0 || camera()->seen().has(from)) return {};
    return from;
  }
  // "sweep_go" is not among the tells of SHEET, so the tell is held at full here for as long as
  // the palm is unseen.
  double _tell_k() override { return in("sweep_go") && unseen() && !_dying ? 1 : Boss::_tell_k(); }
  Vec2 _tell_at() override {
    auto from = unseen();
    return from ? *from - pos : Boss::_tell_at();
  }
  void _death_shudder(double k) override {
    // iron(), glow() and draw_furnace() read this to turn the forge grey, while the jaw sags a
    // little further with each call.
    _cold = k;
    _jaw = min(_jaw + .03, 1);
  }
  void leave() override {
    if (_body) _body.get()->free();
    Boss::leave();
  }

  Color iron(Color base) const {
    // Cools in quarters, rounded up: a _cold of .3 already mixes in half of the grey.
    if (_cold > 0) return mix(base, Color("#5a5a60"), std::ceil(4 * _cold) / 4);
    return _hot ? mix(base, Color("#c0401a"), std::sin(10 * _t) > 0 ? .65 : .3) : base;
  }
  Color glow() const {
    double k = std::floor(4 * (.5 + .5 * std::sin(4 * _t))) / 3;
    return mix(_hot ? Color("#fff0c0") : mix(Color("#ff6a2a"), HOT, k), Color("#3a3434"), std::ceil(4 * _cold) / 4);
  }
  void _draw_body(Pen &p) override {
    if (_anchor == Vec2{}) return;
    Pen room = p.room(), q = p;
    q.dir = q.faces = 1;
    if (_heat > 0) // the floor still glows where it was struck
      room.blob({_heat_x, arena.floor}, {20 + 34 * _heat, 4 + 5 * _heat}, fade(FIRE, .6 * _heat))
        .rect({_heat_x - 26 * _heat, arena.floor - 1, 52 * _heat, 3}, fade("#fff0c0", _heat));
    // The .01 * x shifts the time of each chimney, so that they don't puff together.
    for (int x : {-44, 0, 44})
      drift(2, .8, _t + .01 * x, [&](int, double k) {
        q.disc({x + 5 * k, -100 - 26 * k}, 3 + 6 * k, fade("#4a3e3e", .6 * (1 - k)));
      });
    if (_blink > 0 && mod(_t, .16) < .08) q.flash = true;
    double gape = opens();
    Color light = glow();
    q.rect({-44, 0, 88, 34 + gape}, "#1a0804");
    for (int i = 0; i < 4; i++)
      q.blob({0, 20 + gape / 2}, {42 - 9. * i, (8 + gape * .6) * (1 - .22 * i)},
        mix(darken(light, .6), lighten(light, .5), i / 3.));
    q.blit("slag_jaw", {pack(iron(IRON)), pack(light)}, forge::jaw, {0, 40 + gape});
    if (_jaw > .3)
      for (int i = 0; i < 2; i++)
        q.limb({{-14. + 26 * i, 62 + gape}, {-14. + 26 * i, 72 + gape + 7 * std::sin(5 * _t + i)}}, 4, 2, light);
    q.blit("slag_head", {pack(iron(IRON))}, forge::head, {0, 0});
    // The pen is held at one facing, so the look to either side is made by hand: the eyes move by
    // 3 and their bright spots by 4.8.
    double look = 3. * direction;
    for (int s : {-1, 1})
      q.poly({{14. * s + look, -5}, {38. * s + look, -9}, {35. * s + look, 1}, {17. * s + look, 2}}, light)
        .disc({26. * s + 1.6 * look, -4}, 2.5, lighten(light, .8));
  }
  // Drawn around _anchor, not around the head. Whatever is known by its place in the room, such as
  // pos or a hand, has _anchor taken off first.
  void draw_furnace(Pen &p) {
    p.faces = 1;
    Color wash = _blink > 0 && mod(_t, .16) < .08 ? Color{4.5, 4.2, 3.9}
      : _hot                                      ? mix(Color{}, Color{2.3, .95, .6}, .4 + .3 * std::sin(10 * _t))
                                                  : Color{};
    p.wash = mix(wash, Color{1.3, 1.7, 2.1}, _cold);
    Color light = glow();
    for (int s : {-1, 1}) {
      // The pieces are 96 apart, just the height of the canvas in forge::stack, so they join into
      // one chimney.
      for (int i = 0; i < 6; i++) p.blit("slag_stack", {}, forge::stack, {300 * s, -88 - 96 * i});
      p.rect({300. * s - 20, -62, 40, 12}, "#120604");
      for (int i = 0; i < 6; i++) p.rect({300. * s - 17 + 6 * i, -60, 3, 8}, light);
    }
    // As _cold reaches 1 the sine drops out and beat stays at .5: the heart stands still.
    double beat = .5 + .5 * std::sin(3 * _t) * (1 - _cold);
    p.rect({-114, 34, 228, 178}, "#120604");
    for (int i = 0; i < 5; i++)
      p.disc({0, 122}, (84 - 15 * i) * (1 + .06 * beat),
        mix(darken(mix(EMBERS, light, _cold), .6), lighten(light, .6), i / 4.));
    p.blit("slag_torso", {}, forge::torso, {0, 116});
    int ring = pack("#4a3628");
    auto chain = [&](Vec2 from, Vec2 to, int r) {
      // Joints sit .8 of a radius apart and so overlap: a way of 160 at radius 20 gives n = 10 and
      // eleven joints. At least 1, since n divides below.
      int n = max(int(distance(from, to) / (r * .8)), 1);
      for (int i = 0; i <= n; i++) p.blit("slag_joint", {ring, r}, forge::joint, mix(from, to, double(i) / n));
    };
    chain({0, -30}, pos - _anchor + Vec2{0, 10}, 20);
    for (int s : {-1, 1}) { // its arms, or what is left of them
      Creature *hand = (s < 0 ? _hammer : _palm).get();
      bool sleeps = !_announced || (hand && hand->tint.a < 1); // it takes shape over its picture
      Vec2 shoulder{forge::SHOULDER * s, 0}, tip = Vec2{360. * s, 130};
      // The wrist is 44 above the hand's middle; the pictures of sleeping hands add the 44 back.
      // With the hand broken, tip only serves to place the elbow, where the arm then ends.
      if (hand || sleeps) tip = (hand ? hand->pos : rest_of(s)) - _anchor - Vec2{0, 44};
      Vec2 elbow = (shoulder + tip) / 2 + Vec2{90. * s, -60};
      chain(shoulder, elbow, 15);
      if (hand || sleeps) chain(elbow, tip, 12);
      if (sleeps && s < 0) p.blit("forge_fist", {pack(IRON), pack(EMBERS)}, forge::fist, tip + Vec2{0, 44});
      if (sleeps && s > 0) p.blit("forge_palm", {pack(IRON), pack(EMBERS), 0}, forge::palm, tip + Vec2{0, 44});
      p.blit("slag_joint", {ring, 20}, forge::joint, elbow).disc(elbow, 7, darken(light, .4)).disc(elbow, 5, light);
      p.blit("slag_joint", {ring, 36}, forge::joint, shoulder);
      if (!hand && !sleeps)
        for (int i = 0; i < 3; i++) p.disc(elbow + Vec2{p.d->rnd.real(-14, 14), p.d->rnd.real(6, 28)}, 2, HOT);
    }
  }
};
const Rows<BossRow> here{boss<Slagjaw>(SHEET)};
} // namespace
