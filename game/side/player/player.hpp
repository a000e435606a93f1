// The explorer on foot, as everybody else knows him: what they may read, set and ask of him. How he does it stands in
// explorer.hpp, which only his own files include.
#pragma once
#include "engine/core/keeps.hpp"
#include "engine/physics/physics.hpp"

struct Shot;
struct ShotSpec;
struct Creature;
struct ZipLine;
struct LaunchPod;
struct Vine;

constexpr Vec2 NOWHERE{INFINITY, INFINITY};
constexpr double FLIP_TIME = .38, HURT_TIME = .4, CAST_TIME = .32;
constexpr double INPUT_BUFFER = .1; // a button pressed this long before it can do something still does it

struct Player : Mover, Keeps {
  // How he moves. The capitals are the bare explorer's; relics, surges and worlds make of them what stands below.
  static constexpr double RUN = 260, GRAVITY = 1500, MAX_FALL = 760, JUMP = -590, JUMP_AGAIN = -520, DASH_EVERY = .4,
                          SPARED = 1, WADING = .55;
  double run_speed = RUN, ground_accel = 2600, ground_friction = 3200, air_accel = 1800;
  double gravity = GRAVITY, max_fall_speed = MAX_FALL, jump_velocity = JUMP, double_jump_velocity = JUMP_AGAIN;
  double jump_cut = .4;                                   // what is left of a rise when the button is let go
  void toss(double up) { velocity.y = up, jump_cut = 1; } // by something else than his legs: it takes nothing off that
  double coyote_time = .1, jump_buffer_time = .12;
  double dash_speed = 600, dash_time = .16, dash_cooldown = DASH_EVERY, invulnerable_time = SPARED;

  // What others read and set.
  int health = 5, max_health = 5;
  Signal<int, int> health_changed;
  int facing = 1;
  Vec2 aim{1, 0};
  Vec2 spawn_point;             // where he is put back after a fall
  bool controls_locked = false; // a sequence holds him
  bool _dying = false;
  double _invulnerable = 0;    // seconds left in which nothing hurts him
  double wounded_at = -1e9;    // when he last was, in `now.live`
  bool air_dash = false;       // he may dash before he lands
  double low_gravity = 1;      // the room's factor
  double haste = 0;            // seconds of running faster
  double wind = 0;             // px/s, set in each step by what blows
  double magnet_pull = 0;      // px/s for the coming step
  double updraft = 0;          // px/s of air that rises under him, for the coming step
  double pace = 1;             // of his speed, for the coming step
  double wading = WADING;      // what liquids leave of it, for the coming step
  double honey = 0, slick = 0; // 1: he touches it, stands on ice
  int storm_charge = 0;        // volleys that still carry lightning
  double charge = 0;           // how long the button has been held
  double _room_t = 0;          // since he came in
  bool _stirred = false;       // has pressed something since then
  bool _away = false;          // he woke here, and nobody has touched a key yet: nothing harms him
  Color _dust_col = "#d8d2c0"; // of the ground here
  double _kick_guard = 0;      // seconds in which a kick spares him an ordinary blow
  double _hurt_t = 0;          // his body still shows a blow
  double _cast_t = 0;          // his hands show a hunter's art: which one stands beside it
  std::string _cast_id;

  bool idles() const; // nobody is at the keys: he still stands where he came in

  // What he is about.
  bool _sliding = false, _gliding = false, _stomping = false;
  double _dash_left = 0;
  Ref<ZipLine> _zip;
  Ref<LaunchPod> _pod;
  Vec2 _hook = NOWHERE; // where his line holds
  bool is_sliding() const { return _sliding; }
  bool is_gliding() const { return _gliding; }
  bool is_dashing() const { return _dash_left > 0; }
  bool is_stomping() const { return _stomping; }
  bool is_zipping() const { return bool(_zip); }
  bool is_in_pod() const { return bool(_pod); }
  bool is_hooked() const { return _hook != NOWHERE; }
  virtual bool is_wall_gripping() const = 0;
  virtual bool is_cannonball() const = 0; // in flight from a pod

  // Harm and healing. A hazard can't be dodged; a respawn puts him back where he last stood safely.
  virtual void hurt(int amount, Vec2 from, bool respawn = false, bool hazard = false) = 0;
  virtual void spike_hit(Vec2 at, bool hanging) = 0; // hurt, and thrown clear
  virtual void heal(int points) = 0, heal_full() = 0;

  // Liquids: whoever is one tells him. The kind he is in: "lava" before all others, "" when dry.
  struct Wet { // what its splashes and bubbles need to know
    std::string kind;
    std::array<Color, 3> drops{}; // the brightest first
    bool surface = false;
    double top = 0;
  };
  virtual void enter_liquid(Node &area, const Wet &wet) = 0, exit_liquid(Node &area) = 0;
  virtual std::string liquid_kind() const = 0;

  // What carries him asks whether it may, and takes him.
  virtual bool can_catch_zip() const = 0, can_enter_pod() const = 0, can_catch_vine() const = 0;
  virtual void ride_zip(ZipLine &line, double s, double speed) = 0, enter_pod(LaunchPod &pod) = 0,
                                                        pod_fire(Vec2 velocity) = 0,
                                                        catch_vine(Vine &vine, Vec2 anchor, double length) = 0;

  virtual void stand_at(Vec2 at) = 0;               // at rest
  virtual void refill_air(bool lifted = false) = 0; // jumps and dash, as on the floor; `lifted`: one jump in any case
  virtual void bounce() = 0;                        // off a creature that a downward cut struck
  virtual void set_low_gravity(double k) = 0, set_fall_limit(double y) = 0;
  virtual void level_up() = 0, cheer(double delay = 0) = 0, face_camera(double secs = 1.6) = 0;

  virtual double shot_damage(double base) const = 0, charge_time() const = 0;
  virtual void fire_again(const std::string &weapon) = 0; // a volley that he has no part in
  virtual void _apply_perk(Shot &shot, const Value &perk) const = 0;
  int side_of(Vec2 at) const { // 1 or -1; what is right above or below him counts as before him
    int side = sign(at.x - pos.x);
    return side ? side : facing;
  }
  Vec2 feet() const { return pos + Vec2{0, 15}; }
  Vec2 muzzle() const { return pos + _muzzle_offset(); }
  Vec2 _muzzle_offset() const { return Vec2{0, -4} + aim * 18; }
};
inline Group<Player> players{"player"};
inline Player *player() { return players.first(); }
void eclipse_burst(Vec2 at); // where a creature falls while an eclipse burns

// What a surge begins with, by the chosen art.
struct SurgeMove {
  const char *key;
  Color tint;
  void (*begin)(Player &p);
};
