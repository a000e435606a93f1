// Everything that flies in a room on foot: the explorer's shots and cuts, those of his friends, of creatures and
// bosses.
//   fire(room, muzzle, aim * 700, {.weapon_id = "blaster", .damage = 2, .bounces = 1});
// A kind of shot is a row of numbers, not a class. Only what is drawn and ends differently has one of its own.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/side/room/impact.hpp"

struct Creature;
struct Pen;
struct ShotSpec {
  std::string weapon_id = {}; // or a tag: "kickoff", "riposte", "rockfall"
  double damage = 1;          // to creatures; the explorer always loses one point
  double lifetime = .6;
  Color color = "#ffe08a", accent{0, 0, 0, 0}; // with an accent it trails motes
  double radius = 4;
  std::string effect = {};  // slash roll burn freeze rift brood split pin reel wash
  std::string element = {}; // fire ice shock blade blast; without one its effect hints at it
  std::string look = {};    // none wave cloud crescent lance splinter, or thrown: stone seed bone thorn shell bubble
  bool charged = false;
  int swing = -1, swing_dir = 1; // a cut of the sword's chain, and which way it sweeps
  bool heavy = false;            // the third cut
  bool pierce = false;
  bool from_player = true;
  double fall = 0; // px/s2
  int bounces = 0, chain = 0;
  double hang = 0;                // seconds before it starts to fly
  double homing = 0, homes = 1e9; // rad/s; for so long
  bool flies_on = false;          // until it leaves the room or is four seconds old
  bool ghost = false;             // through rock
  bool hug = false;               // follows the floor
  // First it circles the explorer for so many seconds, then it is launched to where he faces by then, or flung outward.
  double orbit = 0, orbit_r = 28, orbit_a = 0, orbit_spin = 7;
  Vec2 launch = {};
  double rehit = 0; // strikes again after so long
  double split_after = 0, split_fan = 1.2;
  int split_n = 0;
  int shards = 0, brood_n = 3;
  double zap_every = 0, zap_reach = 170;
  // Hunter's arts, see Impact.
  std::string art = {};
  int64_t cast = 0;
  double daze = 0;
  uint64_t lantern = 0;
  // Of creatures: it flies although nobody sees it leave. Of all: what stays at their end; `met` is nothing in mid-air.
  bool always_flies = false;
  void (*on_end)(Shot &shot, Body *met) = nullptr;
  void (*picture)(Shot &shot, Pen &p) = nullptr; // its own
};

struct Shot : Area, ShotSpec {
  Vec2 velocity;
  // Inner state, which later kinds may read.
  std::vector<uint64_t> _hit; // whom it has struck; not again until this is emptied
  bool _bounced = false;      // turned away: a harmless spark
  double _shot_age = 0;
  int glances = 0;                   // off walls
  std::vector<uint64_t> run_through; // creatures, by one Dawnbreak

  Shot();
  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void met(Body &b) final;
  virtual void _on_body_entered(Body &b);
  virtual void pop();      // its end, with a blow
  virtual void ricochet(); // turned away by armour, shields, seals
  bool struck(const Owner &o) const;
  Impact impact();
  Vec2 flight(Vec2 otherwise = {}) const; // its direction; `otherwise` when it stands
  Vec2 back() const { return -flight({0, 1}); }
  int heading(int of = 16) const; // which of so many directions it flies in
  double passed(Vec2 at) const;   // how near it came there in this step; a blade is as wide as it cuts
  bool big() const { return charged || radius >= 8; }
  bool surges() const { return hug && !from_player && look.empty() && effect.empty(); } // the floor heaves under it
  // Another shot that comes of it. `knows`: it spares whom this one has struck.
  Shot &bear(Vec2 from, Vec2 velocity, const ShotSpec &spec, bool knows = false);

protected:
  bool _held_fire() const; // creatures don't shoot unseen, nor at who has just come in
  bool _left_room() const;
  bool _begins_at(Body &b) const; // he stands before that
  void _squeeze(), _spawn_flash(), _pfx_trail(), _surface_bits(), _dip(Vec2 from), _fizzle();
  // What its fields switch on.
  void _orbit_on(double dt), _rehit_tick(double dt), _zap(), _split_fan(), _home_in(double dt), _roll_on(double dt),
    _ghost_dust(), _cut_shots();
  bool _glance(), _grazes(), _rolls_over(), _blade_in(Body &b) const;
  std::optional<Touch> _settle(double under); // on a floor so near below it
  void _clang(), _arc_on(Creature &from), _shatter();
  void _update_motes(double dt), _draw_motes(Draw &d), _draw_wave(Draw &d) const, _draw_cloud(Draw &d) const;
  double _rehit_t = 0, _zap_t = 0, _motes_t = 0;
  bool _grounded = false;   // it hugs the floor by now
  bool _past = false;       // it struck what he stands before, and flies on: to creatures, not to the next bell
  Vec2 _hand;               // that holds the blade, in the last step
  Body *_against = nullptr; // what ends it, while it is being told
  struct Mote {
    Vec2 at, velocity;
    double age;
    Color color;
  };
  std::vector<Mote> _motes;
};
inline Group<Shot> player_shots{"player_shot"}, enemy_shots{"enemy_shot"};

// What an effect makes of the explorer's shots: a file in `effects/` that ends with its row. What burns, freezes or
// cuts does that by the rules of hits.
//   const Rows<ShotEffect> here{{.key = "pin", .near = true, .hit = pin}};
struct ShotEffect {
  const char *key;
  bool near = false;                           // it flies for its time, not until it leaves the room
  void (*hit)(Shot &s, Creature &c) = nullptr; // it struck a creature, which may have turned it away
  void (*ended)(Shot &s) = nullptr;            // on something
  void (*faded)(Shot &s) = nullptr;            // in mid-air
};

Creature *whose(Body &b); // whom a shot strikes there: the head, wing or neck of a boss is the boss

// What a room's ground answers to a shot: rock ice metal sand flesh.
std::string surface_of(const struct Level *level);

// Into the room, at once.
template <class T = Shot> T &fire(Node &room, Vec2 from, Vec2 velocity, const ShotSpec &spec) {
  return room.add<T>([&](T &s) {
    static_cast<ShotSpec &>(s) = spec;
    s.pos = from, s.velocity = velocity;
  });
}
ShotSpec sting(ShotSpec s); // the same as a blow on the spot: unseen, through rock, gone at once
// n shots about a direction, `gap` radians apart; all round; one that comes down on `to` after `secs` of its fall.
void fan(Node &room, Vec2 from, Vec2 aim, int n, double gap, double speed, const ShotSpec &spec);
void fire_ring(Node &room, Vec2 from, int n, double speed, const ShotSpec &spec, double turned = 0);
Shot &lob(Node &room, Vec2 from, Vec2 to, double secs, const ShotSpec &spec);
inline Vec2 lob_speed(Vec2 way, double secs, double fall) { return {way.x / secs, way.y / secs - fall * secs / 2}; }
