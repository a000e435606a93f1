// Who one meets at the Moot: Oskar Hale behind a shield as tall as he is, Sefa Wren with her snares, Hakon Grey with a
// blade that answers. And young Pip, who has watched the explorer for a long time, and does what he does.
#include "game/fx/particles.hpp"
#include "game/services/records.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/arms.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

using namespace GameState;

namespace {
// Four fighters, each built around a duel() that counts down timers, moves and strikes. Oskar and
// Hakon go through named states: go() sets one with its seconds, up() tells when they are over,
// and pose(), gear() and the answer to hits read the same state, so a new one has to be handled in
// all of them. Sefa and Pip set no states here, just timers and lists. The table at the end joins
// each kind to its fighter and lets .made raise the health.
constexpr Color EDGE{.78, .88, 1}, SHIELD = "#3a4048", FACE = "#8a9aa8", BOSS = "#d8e4f0";
constexpr Duellist::Who OSKAR{"oskar", "Oskar Hale", "Ironside Lodge", "#c8d8e8", BOSS},
  SEFA{"sefa", "Sefa Wren", "Lowmarsh Lodge", "#c8f0a0", "#d8c070"},
  HAKON{"hakon", "Hakon Grey", "Greywater Lodge", "#c8e0ff", "#c8e0ff"},
  PIP{"pip", "Young Hunter Pip", "proving", "#ffe0a0", "#ffe0a0"};

// --- From in front nothing passes. He pays for each blow with a moment's rest

struct Oskar : Duellist {
  double _turn = 0, _slam_cd = 2.6, _rush_cd = 3.5;
  using Duellist::Duellist;

  void duel() override {
    Vec2 d = to_foe();
    int want = d.x > 0 ? 1 : -1;
    _slam_cd -= dt, _rush_cd -= dt;
    // Who gets behind him has .75 seconds, .4 when he is angry, and the count starts anew once one
    // is in front again. In slam and rush he doesn't turn at all; while open he does.
    bool turning = want != direction && !in("slam") && !in("rush");
    _turn = turning ? _turn + dt : 0;
    if (_turn > (angry() ? .4 : .75)) direction = want, _turn = 0;

    switch (_state) {
    case "slam"_s:
      brake(1400);
      if (up()) slam();
      return;
    case "rush"_s:
      velocity.x = direction * speed * 3.4;
      if (!up() && !on_wall && abs(d.x) > 20) return;
      if (on_wall) play({.snd = {{"impact", -2, .7}}, .kick = .2}, pos);
      return go("open", on_wall ? .9 : .4);
    case "open"_s:
      brake(900);
      if (up()) go("walk", 0);
      return;
    }
    if (_slam_cd <= 0 && abs(d.x) < 320 && on_floor) {
      _slam_cd = angry() ? rnd.real(2, 2.8) : rnd.real(2.8, 3.8);
      return go("slam", .55, {"shield_up", -4, .8});
    }
    // With want == direction he can't rush away from somebody he hasn't turned to yet.
    if (_rush_cd <= 0 && abs(d.x) > 220 && abs(d.y) < 70 && want == direction && on_floor) {
      _rush_cd = rnd.real(4, 5.5);
      return go("rush", .8, {"dash", -3, .6});
    }
    drive(abs(d.x) > 50 ? direction * speed : 0, 600);
  }
  void slam() {
    go("open", 1.3, {"impact", 0, .6});
    play({.dust = {10, 40, 0, "#a8a49a"}, .kick = .3}, feet());
    waves();
    if (angry())
      after(*this, .35, [this] {
        // He may have died in the .35 seconds between. The second pair starts from where his feet
        // are by then.
        if (alive()) waves();
      });
  }
  void waves() {
    for (int s : {-1, 1})
      fire(feet() + Vec2{22. * s, -8}, {300. * s, 0}, {.lifetime = 1.5, .color = BOSS, .radius = 6, .effect = "roll"});
  }
  // Stops what flies against the way he looks: when he looks right (1), a shot with velocity.x
  // -400 has sign -1 and is stopped, one with 400 comes from behind and passes. A hit with hardly
  // any velocity shows no side and is stopped too. In a rush the shield still holds.
  bool _blocks(const Impact &hit) override {
    if (in("slam") || in("open") || hit.charged) return false;
    return hit.velocity.length() < 1 || sign(hit.velocity.x) != direction;
  }
  // The .55 has to match the one given to go("slam"). With .22 seconds left this is .6.
  double _tell_k() override { return in("slam") ? clamp(1 - _left / .55, 0, 1) : 0; }

  Pose pose() override {
    Pose p = Duellist::pose();
    if (in("slam"))
      p.arm_back = {2.9, .1}, p.arm_front = {3, .1}, p.lean = -.1, p.head_tilt = -.6;
    else if (in("open"))
      p.lean = .25, p.arm_front = {.1, .1}, p.head_tilt = .8, p.bob = 1;
    else
      p.arm_front = {1.2, .4};
    return p;
  }
  void gear(Pen &p) override {
    if (in("slam")) { // overhead, about to come down
      p.rect({-15, -31, 32, 7}, SHIELD).rect({-14, -30, 30, 3}, FACE).rect({-14, -30, 30, 1}, BOSS);
      return;
    }
    in("open") ? arms::shield(p, {8, -4}, 18) : arms::shield(p);
  }
};

// --- She lays snares, throws weights on cords, and is never where one runs

struct Sefa : Duellist {
  static constexpr Color SNARE = "#a8e070";
  static constexpr double APART = 28; // from one snare to the next
  static constexpr double FAR = 290;  // any further, and she would be beyond the picture
  double _snare = 1.2, _bola = 1.8, _blink = 1;
  std::vector<Ref<Shot>> _snares; // the oldest first
  using Duellist::Duellist;

  void duel() override {
    Vec2 d = to_foe();
    face();
    for (double *t : {&_snare, &_bola, &_blink}) *t -= dt;
    if (_blink <= 0 && near(110) && blink()) return;
    // face() came first, so direction is toward the explorer: under 200 she backs off, over 290
    // she follows, between them she stands.
    double want = abs(d.x) < 200 ? -direction : abs(d.x) > FAR ? direction : 0;
    drive(want * speed, 800);
    leap_walls(want);
    if (_snare <= 0 && on_floor) {
      _snare = angry() ? rnd.real(1.6, 2.2) : rnd.real(2.4, 3.2);
      lay_snare();
    }
    if (_bola <= 0) {
      _bola = angry() ? rnd.real(1.5, 2) : rnd.real(1.9, 2.5);
      throw_bola(.8);
      if (angry()) throw_bola(1.1);
    }
  }
  void lay_snare() {
    // Snares end by themselves after 9 seconds and leave empty Refs; these have to go before the
    // loop and front() follow get() untested.
    std::erase_if(_snares, [](auto &s) { return !s; });
    for (auto &s : _snares) // while she stands still they would pile up under her
      if (abs(s.get()->pos.x - pos.x) < APART) return;
    if (int(_snares.size()) >= (angry() ? 6 : 4)) {
      _snares.front().get()->free();
      _snares.erase(_snares.begin());
    }
    Shot &s = fire(feet() - Vec2{0, 9}, {}, {.lifetime = 9, .color = SNARE, .radius = 6, .picture = draw_snare});
    _snares.push_back(s);
    play({.snd = {{"switch", -8, 1.4}}}, pos);
  }
  static void draw_snare(Shot &s, Pen &p) {
    double k = .5 + .5 * std::sin(5 * s._shot_age);
    p.rect({-9, 7, 18, 2}, "#3a3028").arc({0, 8}, 8, PI, TAU, SNARE, 1).line({-8, 7}, {8, 7}, mix(SNARE, {}, k));
    for (int x : {-6, 0, 6}) p.line({x, 7}, {x + 2, 2}, "#d8d0a8");
  }
  void throw_bola(double secs) {
    Vec2 from = at(10, -14);
    // The 900 of lob_speed() and of .fall must agree, or it won't arrive after secs.
    fire(from, lob_speed(foe()->pos - Vec2{0, 4} - from, secs, 900),
      {.lifetime = secs + .6, .color = who.bolt, .radius = 5, .fall = 900, .picture = [](Shot &s, Pen &p) {
         Vec2 end = polar(16 * s._shot_age, 6);
         p.line(-end, end, "#3a3028").disc(end, 3, s.color).disc(-end, 3, s.color);
       }});
  }
  // Goes 290 to the roomier side of the explorer: in a room 1000 wide, he at 300 puts her at 590,
  // he at 700 puts her at 410. If something is in the way there she stays, and may try again after
  // .5 seconds.
  bool blink() {
    double x = clamp(foe()->pos.x + (foe()->pos.x < room_width() / 2 ? FAR : -FAR), 96, room_width() - 96);
    if (!bodies(Shape::box(size.x, size.y), {x, pos.y}).empty()) return _blink = .5, false;
    _blink = angry() ? 2.6 : 3.6;
    play({.snd = {{"hiss", -4, 1.2}}, .dust = {14, 50, 180, "#8a9a80"}}, pos);
    // Before jump_to(), so that it lies where she stood.
    lay_snare();
    jump_to({x, pos.y});
    velocity = {};
    PFX::dust(*parent(), pos, "#8a9a80", 8, 30, false);
    return true;
  }
  void _die() override {
    for (auto &s : _snares)
      if (s) s.get()->free();
    Duellist::_die();
  }

  Pose pose() override {
    Pose p = Duellist::pose();
    p.arm_front = {1.7 + .2 * std::sin(9 * _t), .5};
    return p;
  }
  void gear(Pen &p) override {
    Vec2 hand{8, -12}, w = polar(9 * _t, 9);
    arms::coil(p);
    p.line(hand, hand + w, "#3a3028").disc(hand + w, 3, who.bolt);
  }
};

// --- On guard he sends plain shots back; a charged one breaks it

struct Hakon : Duellist {
  static constexpr double SPEED = 720;
  double _guard_cd = 1.6;
  int _cuts = 0;
  using Duellist::Duellist;

  // Calm, guard, tell, cut and rest take 1.1 + .45 + .34 + .75 = 2.64 seconds, and _guard_cd runs
  // on meanwhile. Angry, a second tell and cut make it 3.26 against a wait of 2.6 to 3.4, so the
  // next guard may follow at once.
  void duel() override {
    Vec2 d = to_foe();
    _guard_cd -= dt;
    switch (_state) {
    case "rest"_s:
      brake(1600);
      if (up()) go("walk", 0);
      return;
    case "tell"_s:
      stop();
      if (up()) go("cut", .34, {"slash", -2, .8});
      return;
    case "cut"_s:
      velocity.x = direction * SPEED;
      if (up() || blocked()) finish_cut();
      return;
    case "guard"_s:
      brake(1400);
      if (!up()) return;
      // His last turn before the cut: tell and cut keep this direction.
      face();
      _cuts = angry();
      return go("tell", .45, {"charge_up", -8, 1.4});
    }
    face();
    drive(direction * speed * (abs(d.x) > 170 ? 1 : abs(d.x) < 110 ? -.6 : 0), 700);
    if (_guard_cd > 0 || abs(d.x) >= 460 || !on_floor) return;
    _guard_cd = angry() ? rnd.real(2.6, 3.4) : rnd.real(3.2, 4);
    go("guard", 1.1, {"shield_up", -6, 1.5});
  }
  void finish_cut() {
    velocity.x = direction * 120;
    // Angry, _cuts is 1: he turns for a second, shorter tell, and the next time finds 0 and rests.
    // The next guard sets it anew.
    if (_cuts-- > 0) return face(), go("tell", .28);
    go("rest", .75);
    if (angry())
      for (int k = -1; k <= 1; k++) shoot(aim(pos, foe()->pos).turned(.2 * k), 460);
  }
  // On guard a plain shot of the explorer's does no damage and is taken away, and one that was
  // aimed is answered. A charged one ends the guard in 1.3 seconds of rest and is passed on. Hits
  // from others go through.
  void take_hit(const Impact &hit) override {
    if (!in("guard") || !hit.from_player) return Duellist::take_hit(hit);
    if (hit.charged) {
      go("rest", 1.3, {"ice_crack", -2, 1.3});
      PFX::sparkle(*parent(), pos, who.tint, 10, 12);
      return Duellist::take_hit(hit);
    }
    if (aimed(hit)) shoot(foe() ? aim_at() : Vec2{double(direction), 0}, 480); // he can't hold back his familiars
    play({.snd = {{"plink", -2, 1.5}}, .sparkle = {5, 6, 0, who.tint}}, hit.at);
    if (Shot *s = hit.shot.get()) s->free();
  }
  // The second tell lasts .28, not .45, and so starts at about .38.
  double _tell_k() override { return in("tell") ? clamp(1 - _left / .45, 0, 1) : 0; }

  Pose pose() override {
    Pose p = Duellist::pose();
    if (in("tell") || in("cut"))
      p = {.lean = .4,
        .bob = 3,
        .legs = {.9, 1.4, -.3, 1.2},
        .arm_back = {-1.2, .3},
        .arm_front = {-.9, .3},
        .hair = {-3, 0}};
    else if (in("guard"))
      p.arm_front = {2.2, .8}, p.lean = -.05;
    else if (in("rest"))
      p.arm_front = {.2, .1}, p.lean = .22, p.head_tilt = .5, p.bob = 1;
    else
      p.arm_front = {.6, .3};
    return p;
  }
  void gear(Pen &p) override {
    if (in("guard")) {
      arms::blade(p, {2, -4}, {9, -34});
      p.ring({0, -12}, 22, fade(EDGE, .6 * (.5 + .3 * std::sin(20 * _t))));
    } else if (in("tell") || in("cut")) {
      arms::blade(p, {-4, 0}, {-26, 4});
      if (in("tell")) p.line({14, 4}, {190, 4}, fade(EDGE, .35 + .3 * std::sin(30 * _t)));
      if (in("cut")) p.line({-6, -8}, {-46, -6}, fade(EDGE, .5), 2).line({-6, 8}, {-38, 8}, fade(EDGE, .3));
    } else
      in("rest") ? arms::blade(p, {5, -3}, {13, 14}) : arms::blade(p);
  }
};

// --- Every shot comes back a little later, and every jump

struct Pip : Duellist {
  // Seconds from shot to echo, and the least between two echoes: three shots at once come back
  // after about .5, .66 and .82.
  static constexpr double LAG = .5, GAP = .16;
  static constexpr size_t MOST = 6;
  struct Echo {
    double wait;
    bool charged;
  };
  std::vector<Echo> _echoes;
  // Ids in the air last frame, made anew each frame so that the list can't pile up. A shot counts
  // as new just once: if six echoes wait already it gets none, later either.
  std::vector<uint64_t> _seen;
  double _gap = 0, _jump = -1;
  bool _was_up = false;
  using Duellist::Duellist;

  void duel() override {
    Mover &p = *foe();
    double dx = to_foe().x, want = abs(dx) > 260 ? sign(dx) : abs(dx) < 150 ? -sign(dx) : 0;
    face();
    drive(want * speed, 900);
    leap_walls(want);

    double lag = LAG * (angry() ? .6 : 1);
    std::vector<uint64_t> now_seen;
    for (Shot *s : player_shots) {
      now_seen.push_back(s->id);
      bool known = std::find(_seen.begin(), _seen.end(), s->id) != _seen.end();
      if (!known && aimed(s->impact()) && _echoes.size() < MOST) _echoes.push_back({lag, s->charged});
    }
    _seen = std::move(now_seen);
    _gap -= dt;
    for (Echo &e : _echoes) e.wait -= dt;
    // Just the first in line is looked at: one added after he got angry waits .3, not .5, but
    // can't overtake.
    if (!_echoes.empty() && _echoes[0].wait <= 0 && _gap <= 0) {
      bool charged = _echoes[0].charged;
      _echoes.erase(_echoes.begin());
      _gap = GAP;
      shoot(aim_at().turned(rnd.real(-.04, .04)), charged ? 380 : 420, {.radius = charged ? 8. : 4});
      play({.snd = {{"blaster", -8, 1.35}}}, pos);
    }

    bool rises = p.velocity.y < -250 && !p.on_floor;
    // Only the first frame of a rise starts the wait; otherwise it would be set back for as long
    // as the explorer rises.
    if (rises && !std::exchange(_was_up, rises)) _jump = angry() ? .3 : .4;
    _was_up = rises;
    // If he is off the floor when the wait runs out, the jump is dropped, as _jump is then no
    // longer above 0.
    if (_jump <= 0 || (_jump -= dt) > 0 || !on_floor) return;
    velocity.y = -500;
    play({.snd = {{"jump", -6, 1.3}}}, pos);
  }
  Pose pose() override { return PERSON::pose(velocity, _t, on_floor, looks_at(), direction); }
};

void champion(Creature &c) {
  // Sum first, then factor: 100 with ng_plus 1 and moot_bouts 2 gives 130 * 1.4 = 182.
  c.max_hp = (c.max_hp + 30 * double(ng_plus)) * (1 + .2 * double(moot_bouts));
  c._counted = true;
}
const Rows<Kind> here{
  {"moot_shield", nullptr, 98, {26, 42}, "#5a6470",
    {.speed = 70, .bar_lift = 8, .death_sound = "teleport_out", .made = champion, .make = duellist<Oskar, OSKAR>}},
  {"moot_trapper", nullptr, 122, {20, 40}, "#4a6a3a",
    {.speed = 125, .bar_lift = 8, .death_sound = "teleport_out", .made = champion, .make = duellist<Sefa, SEFA>}},
  {"moot_blade", nullptr, 146, {20, 40}, "#3a4a5a",
    {.speed = 135, .bar_lift = 8, .death_sound = "teleport_out", .made = champion, .make = duellist<Hakon, HAKON>}},
  {"pip_proving", nullptr, 60, {16, 32}, "#7a5a3a",
    {.speed = 150,
      .bar_lift = 8,
      .death_sound = "teleport_out",
      .made =
        [](Creature &c) {
          // No factor here: hunter_level 5 and ng_plus 1 add 20 + 30 = 50.
          c.max_hp += 4 * double(hunter_level) + 30 * double(ng_plus);
          c._counted = true;
        },
      .make = duellist<Pip, PIP>}}};
} // namespace
