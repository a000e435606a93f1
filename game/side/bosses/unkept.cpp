// The Unkept: what a hundred years of nights have left under the lodge. In lamplight it can be hurt, in the dark it
// mends. It goes from lamp to lamp and smothers them, unless it is driven off; a shot lights one again.
#include "engine/scene/near.hpp"
#include "game/activities/fables.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/guide.hpp"
#include "game/services/planes.hpp"
#include "game/services/records.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/watch_lamp.hpp"

namespace {
// Runs a boss fight that turns on which lamps are lit. fight() advances timers and fading on each
// call, then drives one state: from drift, next_attack() picks a move, and the move falls back to
// drift. Hands and eyes wait in two lists until open_due() turns them into shots, while smother()
// and mend() read the lamps, which the boss shares with the room. Hits come through take_hit() and
// _damage(), which weaken them outside lamplight, and _draw_body() paints from the same lists,
// state and _fade.
constexpr Color VOID = "#0c0a12", RIM = "#8a7aa8", EYE = "#e8f0ff", HAND = "#2a2238", FLAME = "#ffc860";
// In order: the share of damage that counts out of the light, seconds to put out a lamp, the share
// of full health that breaks its hold, the share mended per second, the flood's speed, and the
// least time it gathers at the wall. With 170 health, .07 is 11.9 points and .012 is about 2
// points a second.
constexpr double IN_THE_DARK = .2, SNUFF = 1.7, DRIVEN_OFF = .07, MEND = .012, TIDE = 300, GATHERS = .6;

const Sheet SHEET{.key = "unkept",
  .boss_name = "The Unkept",
  .max_hp = 170,
  .size = {96, 72},
  .color = VOID,
  .burst_color = RIM,
  .death_line = "The dark pulls in on itself and the cellar is only a cellar again: damp stone, four lamps, the stair. "
                "Then all four lamps flare up, brighter than they have burned in a hundred years.",
  .flies = true,
  .death_sound = "thornmaw_death",
  .machine = "watch_lamp",
  .start = {"wake", 1.6},
  .probe = {2400, 2400, 2400}};

// What comes out of the dark is of the same stuff.
void draw_dark(Shot &s, Pen &p) {
  p.disc({}, s.radius + 1, darken(RIM, .4)).disc({}, s.radius - 1, lighten(VOID, .05));
}
void draw_hand(Shot &s, Pen &p) {
  // Two passes: the same shape first 3 wider in the rim colour, then at its own width in the dark
  // one, which leaves an outline. draw_swell() does the same.
  for (auto [more, c] : {std::pair{3., Color(RIM)}, {0., Color(HAND)}}) {
    p.limb({{0, 14}, {0, 2}}, 9 + more, 12 + more, c);
    for (int i = -2; i <= 2; i++) {
      // Five fingers fan out around straight up, .42 radians apart, each with its own phase so
      // that they don't wriggle as one. The middle one reaches 20, the outer two 16.
      double a = -PI / 2 + .42 * i + .08 * std::sin(14 * s._shot_age + i);
      p.limb({polar(a, 5), polar(a, 20 - 2. * abs(i)) + Vec2{0, 2}}, 4 + more, 1 + more, c);
    }
  }
}
void draw_swell(Shot &s, Pen &p) { // it curls over
  // Flips the points left to right when the shot flies left, so that the crest leans the way it
  // travels.
  Vec2 way{s.velocity.x < 0 ? -1. : 1., 1};
  for (auto [more, c] : {std::pair{3., Color(RIM)}, {0., Color(HAND)}})
    p.limb({Vec2{-10, 12} * way, Vec2{-7, -4} * way, Vec2{3, -12} * way, Vec2{12, -7} * way, Vec2{11, 0} * way},
      17 + more, 2 + more, c);
}
void draw_eye(Shot &s, Pen &p) { p.blob({}, {9, 6}, VOID).blob({}, {7, 4}, EYE).disc(s.flight() * 3, 2, "#400f66"); }

struct Unkept : Boss {
  struct Due { // a hand below the floor, an eye in the air
    Vec2 at;
    // Seconds until it opens; open_due() counts it down.
    double left;
  };
  std::vector<Due> _hands, _eyes;
  // _fade is 1 when the body is whole and 0 when it has scattered. Below .5 it can't be hit.
  double _fade = 1, _wob = 0, _before = 0; // its health as it set out for a lamp
  // The way the flood runs: 1 to the right, starting at the left wall, -1 the other way.
  int _tide = 1;
  // True only while take_hit() hands a blow on to Boss, so that _damage() doesn't weaken it a
  // second time.
  bool _struck = false;
  Ref<WatchLamp> _lamp;
  PFX::Light *_glow[2] = {};

  static std::vector<WatchLamp *> lit(Vec2 from) {
    return within(watch_lamps, from, INFINITY, [](WatchLamp &l) { return l.lit; });
  }
  bool in_light() const {
    return nearest(watch_lamps, pos, INFINITY, [this](WatchLamp &l) { return l.lights(pos); });
  }
  // The spot it hangs at is 14 below the lamp, the same one smother() steers for; the two have to
  // agree.
  bool at_lamp() const { return _lamp && distance(pos, _lamp.get()->pos + Vec2{0, 14}) <= 18; }

  void enter() override {
    Boss::enter();
    z = 2;
    // The eyes get a drawing node of their own besides the pass in _draw_body(). It holds a Ref
    // and checks it, since the node may be drawn when the boss is gone.
    Node &eyes = fx(*this, {}, {}, [me = Ref<Unkept>(*this)](Pen &p, double) {
      Unkept *u = me.get();
      if (!u || u->_fade <= .02) return;
      p.at = round(u->pos); // a plane of its own lies in the world
      u->draw_eyes(p, .75 * u->_fade);
    });
    eyes.plane = Plane::FLOATING, eyes.follows_camera = true; // no dark hides those
    for (int i : {0, 1}) {
      _glow[i] = &PFX::light(*this, 22, "#c8c0ff", .35);
      _glow[i]->pos = {i ? 14. : -14, -8};
    }
  }
  // A point 110 above him that sways 120 to either side and 20 up and down, kept inside the room.
  // With nobody to fight it sways around the middle of the room instead.
  Vec2 above_him() const {
    Vec2 him = foe ? foe.pos : Vec2{arena.middle(), (arena.roof + arena.floor) / 2};
    return {arena.in(him.x + 120 * std::sin(.7 * _wob), 70),
      clamp(him.y - 110 + 20 * std::sin(1.3 * _wob), arena.roof + 60, arena.floor - 60)};
  }

  void fight() override {
    announce();
    _wob += dt;
    // Runs whatever the state is, so hands and eyes come due by their own clocks. The last hand
    // opens after 1.21 s of a 1.4 s reach, the last eye after 2.1 s of a 2.8 s scatter.
    open_due();
    ease(_fade, !in("scatter"), 2.5);
    untouchable(_fade < .5);
    spare(in("pool", "scatter")); // nobody is hurt by what he can't see, nor where it comes back
    for (PFX::Light *l : _glow) l->tint.a = float(.35 * _fade);
    mend();

    switch (_state) {
    case "wake"_s:
      velocity = {};
      then("drift", 2);
      break;
    case "drift"_s:
      if (comes(300)) {
        // comes() brings it in from afar; the height is steered here, faster the larger the gap.
        velocity.y = above_him().y - pos.y;
        break;
      }
      velocity = toward(velocity, aim(pos, above_him()) * 85 * rage, 220 * dt);
      face();
      if (up()) next_attack();
      break;
    case "snuff"_s: smother(); break;
    case "reach"_s:
      velocity = toward(velocity, {}, 300 * dt);
      then("drift", 1.8);
      break;
    case "pool"_s: {
      Vec2 start{_tide > 0 ? arena.left + 70 : arena.right - 70, arena.floor - size.y / 2 - 4};
      bool there = distance(pos, start) < 10;
      velocity = there ? Vec2{} : aim(pos, start) * 400;
      // Until it reaches the start the clock can't fall below .6, so a long flight never eats up
      // the warning. If the flight takes 2 s, the flood still waits .6 s after it arrives.
      if (!there) _state_time = max(_state_time, GATHERS); // the flood comes from the wall, where one sees it gather
      if (then("drift", 2)) flood();
      break;
    }
    case "scatter"_s:
      velocity = {};
      if (!then("drift", 1.6, {"dash", -4, .4})) break;
      // It moves at the end of the scatter, while it is faded out, so the jump isn't seen; _fade
      // brings it back at the new place.
      jump_to({arena.in(above_him().x + rnd.real(-120, 120), 80), above_him().y});
      break;
    default: lost();
    }
  }

  void next_attack() {
    // The snuff weight is 2 with three or more lamps lit, 1 with one or two, and 0 with none. The
    // zero matters: lit(pos)[0] below needs at least one lit lamp. The flood joins in below 60% of
    // health, the scatter below 35%.
    double lamps = double(lit(pos).size()), him = foe ? foe.pos.x : pos.x;
    switch (State(any({"reach", "drift", {"snuff", lamps >= 3 ? 2. : lamps > 0}, {"pool", left < .6 ? 1. : 0},
      {"scatter", left < .35 ? 1. : 0}}))) {
    case "drift"_s: return _set_state("drift", 1.6);
    case "snuff"_s:
      _lamp = lit(pos)[0];
      // Taken as it sets out, so what it suffers on the way to the lamp counts towards driving it
      // off.
      _before = hp;
      return _set_state("snuff", SNUFF, {"charge_up", -6, .4});
    case "reach"_s: {
      int n = left > .5 ? 3 : 4;
      // n / 2 is whole-number division, which keeps one hand at offset 0. Three hands stand at
      // -70, 0 and 70, four at -140, -70, 0 and 70, each up to 12 off. They come .12 s apart, from
      // left to right.
      for (int i = 0; i < n; i++) // one of them under him, also of four
        _hands.push_back({{arena.in(him + (i - n / 2) * 70 + rnd.real(-12, 12), 20), arena.floor}, .85 + .12 * i});
      return _set_state("reach", 1.4, {"charge_up", -4, .6});
    }
    case "pool"_s:
      // The flood starts at the wall on the far side from him and runs towards him.
      _tide = foe && foe.pos.x > arena.middle() ? 1 : -1;
      return _set_state("pool", 1.1, {"thunder", -8, .6});
    default:
      for (int i = 0; i < 5; i++)
        _eyes.push_back(
          {{rnd.real(arena.left + 40, arena.right - 40), rnd.real(arena.roof + 30, arena.floor - 90)}, .7 + .35 * i});
      _set_state("scatter", 2.8, {"dash", -4, .3});
    }
  }

  void smother() {
    WatchLamp *lamp = _lamp.get();
    if (!lamp || !lamp->lit) return _set_state("drift", 1.2);
    Vec2 under = lamp->pos + Vec2{0, 14};
    if (!at_lamp()) {
      velocity = aim(pos, under) * 170 * rage;
      // The clock is held full during the approach, so the 1.7 s of smothering begin only at the
      // lamp.
      _state_time = SNUFF;
      return;
    }
    velocity = {};
    lamp->smother(1 - clamp(_state_time / SNUFF, 0, 1));
    // Tested before the clock, so a blow that lands in the last moment still saves the lamp. With
    // one lamp lit, mend() works against this and raises the damage needed.
    if (_before - hp >= DRIVEN_OFF * max_hp) {
      lamp->rekindle();
      play({.snd = {{"thunder", -10, 1.6}}, .sparkle = {14, 14, 0, FLAME}}, lamp->pos);
      toast_now("Driven off the lamp", false, FLAME);
      velocity = aim(lamp->pos, pos, {0, 1}) * 220;
      _set_state("drift", 1.4);
    } else if (up()) {
      lamp->snuff();
      _set_state("drift", 1.6);
    }
  }
  void mend() {
    // The number of lit lamps decides, not where it hangs: with none or one lit it mends, even
    // inside the light of the last. From nothing to full would take about 83 s.
    if (in("wake") || lit(pos).size() > 1 || hp >= max_hp) return;
    hp = min(hp + MEND * max_hp * dt, max_hp);
    show_bar();
    if (once("mends")) toast_now("In the dark, the Unkept knits itself back together.", false, lighten(RIM, .3));
  }

  void open_due() {
    auto fall_due = [this](std::vector<Due> &all, auto opens) {
      for (Due &d : all)
        if ((d.left -= dt) <= 0) opens(d.at);
      // Erased after the loop, because removing entries while walking the vector would upset the
      // walk.
      std::erase_if(all, [](Due &d) { return d.left <= 0; });
    };
    fall_due(_hands, [this](Vec2 at) {
      // Three shots stacked 10 apart make one arm; only the topmost wears the hand. At 360 for .42
      // s they rise about 150.
      for (double up : {6, 16, 26})
        fire(at - Vec2{0, up}, {0, -360},
          {.lifetime = .42,
            .color = lighten(HAND, .25),
            .radius = 8,
            .look = "stone",
            .picture = up > 20 ? draw_hand : draw_dark});
      play({.snd = {{"stone_break", -12, .6}}}, at);
    });
    fall_due(_eyes, [this](Vec2 at) {
      if (!foe) return;
      fire(at, aim(at, foe.pos) * 190, {.lifetime = 3, .color = darken(EYE, .2), .radius = 6, .picture = draw_eye});
      play({.snd = {{"shot_seam", -12, .7}}}, at);
    });
  }
  void flood() { // along the floor, to the other wall
    // Just long enough to cover the room's width: 900 across gives 3 s.
    double life = (arena.right - arena.left) / TIDE;
    for (int k = 0; k < 4; k++) {
      Vec2 at{pos.x + 14. * _tide * k, arena.floor - 12};
      fire(at, {TIDE * _tide, 0},
        {.lifetime = life, .color = lighten(VOID, .15), .radius = 12, .look = "stone", .picture = draw_dark});
      // A second row rides 16 above the first. With its radius of 9 the wave stands 37 above the
      // floor, which is what he has to clear.
      fire(at - Vec2{0, 16}, {TIDE * _tide, 0},
        {.lifetime = life, .color = darken(RIM, .4), .radius = 9, .look = "stone", .picture = draw_swell});
    }
    play({.snd = {{"impact", -4, .4}}, .kick = .2}, pos);
  }

  // Each blow counts for less in the dark, once: shots as they strike, all else as it hurts.
  void take_hit(const Impact &hit) override {
    if (_fade < .5) return;
    // A copy is weakened, since the hit itself is const. The shot carries its own damage figure,
    // so that is cut too. A blow of 10 in the dark becomes 2, and _struck keeps it from shrinking
    // to .4.
    Impact weaker = hit;
    if (hit.from_player && !in_light()) {
      weaker.damage *= IN_THE_DARK;
      if (Shot *s = hit.shot.get()) s->damage *= IN_THE_DARK;
      PFX::burst(*parent(), hit.at,
        {.tex = "mote",
          .amount = 6,
          .lifetime = .5,
          .radius = 3,
          .speed = {10, 30},
          .colors = {fade(RIM, .6), fade(VOID, 0)}});
      if (once("dark")) toast_now("Out in the dark, your shots sink into it.", false, lighten(RIM, .3));
    }
    _struck = true;
    Boss::take_hit(weaker);
    _struck = false;
  }
  void _damage(double amount) override {
    Boss::_damage(!_struck && !dying() && !in_light() ? amount * IN_THE_DARK : amount);
  }
  double _tell_k() override {
    // 1.1 must match the time next_attack() gives the pool. During a snuff nothing is told until
    // it hangs at the lamp.
    double whole = in("pool") ? 1.1 : in("snuff") && at_lamp() ? SNUFF : 0;
    return whole > 0 ? 1 - clamp(_state_time / whole, 0, 1) : 0;
  }

  void _death_started() override {
    GameState::unkept_wins++;
    // _draw_body() paints whatever is left in these lists, so they are emptied here.
    _hands.clear(), _eyes.clear();
    for (WatchLamp *l : watch_lamps) l->rekindle();
  }
  void _death_blast() override {
    Boss::_death_blast();
    for (int i = 0; i < 12; i++)
      explosion(pos + polar(TAU * i / 12, rnd.real(20, 70)), rnd.real(10, 24), i % 3 ? RIM : FLAME);
  }

  void _draw_body(Pen &p) override {
    Pen room = p.room();
    for (const Due &h : _hands) {
      // Stays 0 until .85 s are left, then grows to 1 as the hand breaks out. Later hands show
      // only a faint strip on the floor meanwhile.
      double k = 1 - clamp(h.left / .85, 0, 1);
      room.rect({h.at.x - 18, h.at.y - 3, 36, 4}, fade(lighten(RIM, .3), .4 + .6 * k));
      for (int f = -1; f <= 1; f++) { // fingers, feeling their way up
        Vec2 root = h.at + Vec2{9. * f, 0}, tip = root + Vec2{3 * std::sin(5 * _wob + f), -22 * k};
        room.limb({root, tip}, 5, 2, fade(HAND, .9 * k)).line(root, tip, fade(RIM, .5 * k));
      }
    }
    for (const Due &e : _eyes) {
      double open = clamp(1 - e.left / .6, 0, 1);
      room.blob(e.at, {12, 7}, fade(VOID, .5), .2);
      room.blob(e.at, {7, 1 + 3 * open}, fade(EYE, .3 + .7 * open))
        .rect({e.at - Vec2{1, 1}, {2, 2}}, {.2, .1, .3, open});
    }
    double a = _fade;
    // Must come after the hands and eyes above: they have to be seen while the body is scattered.
    if (a <= .02) return;
    Pen q = p;
    q.dir = 1;
    for (int k = 0; k < 9; k++) { // it trails off into the room
      double x = -.44 * size.x + .11 * size.x * k, sway = std::sin(2.3 * _wob + k);
      q.limb(
        {{x, 14}, {x + 4 * sway, 30}, {x + 10 * sway, 42 + 7 * std::sin(3.1 * _wob + 2 * k)}}, 13, 2, fade(VOID, a));
    }
    for (int i = 0; i < 9; i++) {
      double way = TAU * i / 9 + .4 * _wob;
      q.disc({std::cos(way) * .24 * size.x, std::sin(way) * .2 * size.y}, 20 + 6 * std::sin(1.7 * _wob + 1.3 * i),
        fade(lighten(VOID, .05 * (i % 3)), a));
    }
    q.disc({}, .42 * size.y, fade(VOID, a));
    for (int i = 0; i < 5; i++) // folds in the dark, or it would be a hole
      q.arc({-22. + 11 * i, 4. * (i % 2)}, 15 + 2 * std::sin(_wob + i), PI * 1.1, PI * 1.7, fade(HAND, .8 * a), 2);
    if (in_light())
      q.arc({}, .5 * size.y, PI * 1.1, PI * 1.9, fade(RIM, .55 * a), 2)
        .arc({}, .53 * size.y, PI * 1.25, PI * 1.75, fade(FLAME, .3 * a));
    draw_eyes(q, a);
  }
  void draw_eyes(const Pen &q, double a) const {
    constexpr Vec2 EYES[] = {{-14, -8}, {14, -8}, {-26, 2}, {26, 0}, {-4, -20}, {8, 8}, {-18, 14}, {20, 14}};
    for (int i = 0; i < 8; i++) {
      // Shuts an eye for about 18% of its cycle. Each has its own speed and phase, so they don't
      // blink together.
      if (std::sin(_wob * (1.3 + .37 * i) + 2.1 * i) <= -.85) continue;
      bool big = i < 2;
      Vec2 at = EYES[i] + Vec2{3. * direction, 0};
      q.blob(at, big ? Vec2{6, 3} : Vec2{3.5, 1.6}, fade(EYE, a * (big ? .95 : .7)));
      q.rect({at + Vec2{direction - 1., -1}, {2, 2}}, {.25, .1, .4, a});
    }
  }
};
const Rows<BossRow> here{boss<Unkept>(SHEET)};
// The text repeats numbers from the code: a fifth is IN_THE_DARK, and fewer than two lamps is the
// test in mend(). Change them together.
const Rows<Topic> topic{
  {"The Unkept", 39, [] { return GameState::cellar_open() || GameState::flags.has("boss_unkept"); },
    "What's under the lodge can only be hurt where lamplight falls: anywhere else your shots do a fifth. With fewer "
    "than two lamps lit it mends. It goes from lamp to lamp to put them out. Hurt it enough meanwhile and it lets go; "
    "if a lamp is out, shoot it."}};
} // namespace
