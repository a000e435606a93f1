// Two of the old Watch: Garrow, who spars, and the First Warden, who knows every art that the explorer does.
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/services/records.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

using namespace GameState;

namespace {
// Garrow is a Gunfighter who also lobs. The Warden's duel() waits for _art_cd, picks an art,
// stands in "wind" for .55 seconds, and then calls the art's loose(), which fires gold shots or
// leaves something for later frames: pillars in _pillars, the time of the riposte, or the states
// of the plunge. Pillars and riposte are counted down before any state is looked at, so they go on
// whatever she does. _floor keeps the height of the ground while she is in the air.
constexpr Color GOLD = "#ffd27a";
constexpr Duellist::Who GARROW{"garrow", "Old Hunter Garrow", "sparring", "#ffd8a0", "#ffc870", true},
  WARDEN{"first_warden", "The First Warden", "", "#ffe0a0", GOLD};

struct Garrow : Gunfighter {
  double _lob = 2;
  using Gunfighter::Gunfighter;
  void duel() override {
    Gunfighter::duel();
    _lob -= dt;
    if (!begun || _lob > 0) return;
    // Shorter by .3 for each win, down to 1.6, which is reached after six.
    _lob = max(1.6, 3.4 - .3 * double(spar_wins));
    lob(.85);
    play({.snd = {{"blaster", -8, .6}}}, pos);
  }
};

// --- Before each art its name stands over her and her hands glow

struct Warden : Duellist {
  struct Art {
    const char *name;
    bool late; // only once she is hurt
    void (*loose)(Warden &w);
  };
  // Defined below the class, since the functions in it need a complete Warden.
  static const Art ARTS[6];
  struct Pillar { // of light, about to rise
    double x, fuse;
  };
  double _art_cd = 2.2, _riposte = 0, _floor = 0, _spark = 0;
  const Art *_art = nullptr; // the last one
  std::vector<Pillar> _pillars;
  Ref<RiposteRing> _ring;
  using Duellist::Duellist;

  void enter() override {
    Duellist::enter();
    scale = {1.25, 1.25};
    tint = {1, .97, .9};
    PFX::light(*this, 56, GOLD, .1);
    PFX::emitter(*this, {},
      {.tex = "mote",
        .amount = 8,
        .lifetime = 1,
        .rect = size * Vec2{.5, .4},
        .spread = 25,
        .speed = {10, 26},
        .colors = {{1, 1, 1, 0}, "#ffe8a0", {"#ffb040", 0}},
        .add = true,
        .z = 3});
    // After scale has been set, as feet() uses it.
    _floor = feet().y;
  }

  void duel() override {
    if (_riposte > 0 && (_riposte -= dt) <= 0 && _ring) _ring.get()->free();
    raise_pillars();
    if (in("rise") || in("fall")) return plunge();
    if (on_floor) _floor = feet().y;
    face();
    if (in("wind")) {
      drive(0, 900);
      if (due(_spark, dt, .08)) PFX::sparkle(*parent(), at(14, -10), GOLD, 3, 8);
      if (!up()) return;
      // Before loose(), not after: Starfall goes to "rise" in there, and "walk" would undo it.
      go("walk", 0, {"charge_shot", -6, .9});
      return _art->loose(*this);
    }
    keep_range(130, 300, speed, 900);
    // Wind and plunge return further up, so the wait doesn't run during them.
    if ((_art_cd -= dt) > 0 || !on_floor) return;
    std::vector<const Art *> pool;
    // Never the same art twice running, and the late ones only when she is angry. The pool can't
    // be empty, as four arts aren't late and at most one of them is left out.
    for (const Art &a : ARTS)
      if (&a != _art && (angry() || !a.late)) pool.push_back(&a);
    _art = rnd.pick(pool);
    _art_cd = (angry() ? 1.5 : 2) - .1 * double(min(warden_wins, 4));
    float_text(pos - Vec2{0, 48}, _art->name, GOLD, true);
    go("wind", .55, {"charge_up", -6, .9});
  }
  void gold(Vec2 from, Vec2 v, double radius, double life, const char *look = "") {
    fire(from, v, {.lifetime = life, .color = GOLD, .radius = radius, .look = look});
  }
  void raise_pillars() {
    // The test does the work as well: true means that the pillar has risen as a shot and leaves
    // the list.
    std::erase_if(_pillars, [this](Pillar &m) {
      if (chance(30)) PFX::sparks(*parent(), {m.x + rnd.real(-8, 8), _floor - 2}, GOLD, {0, -1}, 1, 60, 30);
      if ((m.fuse -= dt) > 0) return false;
      gold({m.x, _floor - 8}, {0, -640}, 9, .6);
      play({.snd = {{"blaster", -8, .7}}}, {m.x, _floor});
      return true;
    });
  }
  void plunge() {
    if (in("rise")) {
      velocity.y += 1400 * dt;
      // The top: her sideways speed ends here and she comes straight down. No seconds are given,
      // as it is the floor that ends "fall".
      if (velocity.y >= 0) go("fall", 0), velocity = {0, FALL_MOST};
    } else if (on_floor) {
      go("walk", 0);
      _floor = feet().y;
      for (int side : {-1, 1}) gold({pos.x + 16 * side, _floor - 10}, {360. * side, 0}, 10, 1.6, "wave");
      play({.snd = {{"explosion", -6, .8}}, .sparkle = {16, 20, 0, GOLD}, .kick = .3}, feet());
    }
  }

  // While _riposte runs, the explorer's hits, charged ones too, do her no damage: the shot goes,
  // and one that was aimed is answered in gold. Without a foe to aim at they are passed on as
  // usual.
  void take_hit(const Impact &hit) override {
    Mover *p = foe();
    if (_riposte <= 0 || !hit.from_player || !p) return Duellist::take_hit(hit);
    if (Shot *s = hit.shot.get()) s->free();
    if (_ring) _ring.get()->flare();
    if (aimed(hit)) gold(hit.at, aim(hit.at, p->pos) * 460, 5, 1.5); // he can't hold back his familiars
    play({.snd = {{"shield_hit", -4, 1.4}}, .sparkle = {6, 6, 0, GOLD}}, hit.at);
  }
  double _tell_k() override { return in("wind") ? clamp(1 - _left / .55, 0, 1) : 0; }

  Pose pose() override {
    Pose p = PERSON::pose(velocity, _t, on_floor, in("wind") ? looks_at() : Vec2{}, direction);
    if (in("wind")) p.arm_back = {2.4, .2}, p.lean = -.1;
    if (in("fall")) p = {.lean = .3, .legs = {.2, .1, -.2, .2}, .arm_back = {2.9, 0}, .arm_front = {2.9, 0}};
    return p;
  }
  void _draw_body(Pen &p) override { // she is of stone
    p.wash = p.wash * Color{1.12, .98, .7};
    Duellist::_draw_body(p);
  }
  void gear(Pen &p) override {
    if (in("wind")) p.halo({12, -10}, 15, fade(GOLD, .5)).disc({12, -10}, 3 + std::sin(30 * _t), "#fff4d0");
    p.rect({3, -20, 2, 1}, "#fff0b0"); // her eyes are lit, as the statue's were
    if (in("fall"))
      for (int x : {-7, 0, 7}) p.line({x, -30}, {x, x ? -46 : -56}, fade(GOLD, .45), 2);
    for (const Pillar &m : _pillars) { // she is larger than life, and draws everything so: also how far off it is
      // The .75 is the fuse that Skyward gives: with .3 left, k is .6. Below, a mark 125 away is
      // put at 100, which her scale of 1.25 brings back to 125.
      double k = clamp(1 - m.fuse / .75, 0, 1);
      p.room(pos + (Vec2{m.x, _floor} - pos) / scale).floor_mark({}, 14, k, GOLD);
    }
  }
};
const Warden::Art Warden::ARTS[6] = {
  {"Crescent", false,
    [](Warden &w) {
      w.gold({w.pos.x + 18 * w.direction, w._floor - 14}, {380. * w.direction, 0}, 12, 2.6, "crescent");
    }},
  {"Wildfan", false,
    [](Warden &w) {
      w.fan(w.at(14, -6), aim(w.pos, w.foe()->pos), 7, deg(10), 340, {.lifetime = 1.8, .color = GOLD, .radius = 4});
    }},
  {"Skyward", false,
    [](Warden &w) {
      // Set by where he stands now and 70 apart; he has .75 seconds to get out from over them.
      for (int i = -1; i <= 1; i++) w._pillars.push_back({w.foe()->pos.x + 70 * i, .75});
    }},
  {"Riposte", false,
    [](Warden &w) {
      w._riposte = 1.6;
      w._ring = riposte_ring(w, w._riposte);
    }},
  {"Tempest", true,
    [](Warden &w) {
      for (int i = 0; i < 12; i++) {
        // The half step puts the first at 15 degrees and the rest 30 apart, so none goes straight
        // sideways or straight up.
        Vec2 way = polar(TAU * (i + .5) / 12);
        w.gold(w.pos - Vec2{0, 16} + way * 10, way * 280, 5, 2);
      }
    }},
  {"Starfall", true,
    [](Warden &w) {
      w.go("rise", 0);
      // With him 100 to the side this is 140, and from 300 on it stays at 420.
      w.velocity = {clamp(1.4 * w.to_foe().x, -420, 420), -700};
    }},
};

const Rows<Kind> here{{"garrow_spar", nullptr, 40, {18, 30}, "#a8865a",
                        {.speed = 90,
                          .bar_lift = 8,
                          .tall = 38,
                          .cooldown = .6,
                          .death_sound = "teleport_out",
                          .made =
                            [](Creature &c) {
                              // Three wins add 48 health and 24 speed.
                              c.max_hp += 16 * double(spar_wins), c.speed += 8 * double(spar_wins);
                              c._counted = true;
                            },
                          .make = duellist<Garrow, GARROW>}},
  {"first_warden", nullptr, 170, {18, 30}, "#8a7a5a",
    {.contact_damage = 2,
      .speed = 100,
      .bar_lift = 8,
      .tall = 40,
      .death_sound = "teleport_out",
      .made = [](Creature &c) { c.max_hp += 40 * double(min(warden_wins, 5)), c._counted = true; },
      .make = duellist<Warden, WARDEN>}}};
} // namespace
