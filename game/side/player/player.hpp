// The explorer on foot. One body, whose step runs all that he can do in a fixed order; the files beside this one hold
// it by theme: running, riding, gripping, dashing, firing, the sword, the surge, being hurt, his pose, his picture.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/fx/figure.hpp"
#include "game/fx/pen.hpp"

struct Shot;
struct ShotSpec;
struct Creature;
struct ZipLine;
struct LaunchPod;
struct Vine;
namespace PFX {
struct Light;
}

constexpr Vec2 NOWHERE{INFINITY, INFINITY};
constexpr double FLIP_TIME = .38, HURT_TIME = .4, CAST_TIME = .32;
constexpr double INPUT_BUFFER = .1; // a button pressed this long before it can do something still does it

struct Player : Mover {
  // How he moves. The capitals are the bare explorer's; relics, surges and worlds make of them what stands below.
  static constexpr double RUN = 260, GRAVITY = 1500, MAX_FALL = 760, JUMP = -590, JUMP_AGAIN = -520, DASH_EVERY = .4,
                          SPARED = 1;
  double run_speed = RUN, ground_accel = 2600, ground_friction = 3200, air_accel = 1800;
  double gravity = GRAVITY, max_fall_speed = MAX_FALL, jump_velocity = JUMP, double_jump_velocity = JUMP_AGAIN;
  double jump_cut = .4; // what is left of a rise when the button is let go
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
  double low_gravity = 1;      // the room's factor
  double haste = 0;            // seconds of running faster
  double wind = 0;             // px/s, set in each step by what blows
  double magnet_pull = 0;      // px/s for the coming step
  double updraft = 0;          // px/s of air that rises under him, for the coming step
  double honey = 0, slick = 0; // 1: he touches it, stands on ice
  int storm_charge = 0;        // volleys that still carry lightning
  double charge = 0;           // how long the button has been held
  double _room_t = 0;          // since he came in
  double _slide_carry = 0;     // how long a launch's speed still carries him
  int _air_jumps = 0;
  Color _dust_col = "#d8d2c0"; // of the ground here

  Player();
  void enter() override;
  void settle() override;
  void step(double dt) override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  void leave() override;
  bool input(const Event &e) override;

  void set_low_gravity(double k);
  void set_fall_limit(double y) { _fall_limit = y; }
  double shot_damage(double base) const;
  double charge_time() const;
  void _apply_mods(); // after relics, meals, surges changed what he can do

  // Harm and healing. A hazard can't be dodged; a respawn puts him back where he last stood safely.
  virtual void hurt(int amount, Vec2 from, bool respawn = false, bool hazard = false);
  void stand_at(Vec2 at);
  void heal(int points);
  void heal_full();
  void spike_hit(Vec2 at, bool hanging); // hurt, and thrown clear
  virtual void level_up();
  void face_camera(double secs = 1.6);
  virtual void cheer(double delay = 0);

  // Liquids: whoever is one tells him. The kind he is in: "lava" before all others, "" when dry.
  struct Wet { // what the splash needs to know
    std::string kind, look;
    bool surface = false;
    double top = 0;
  };
  void enter_liquid(Node &area, const Wet &wet), exit_liquid(Node &area);
  std::string liquid_kind() const;

  // Movements, as mechanisms and creatures ask for them.
  bool is_sliding() const { return _sliding; }
  bool is_gliding() const { return _gliding; }
  bool is_dashing() const { return _dash_left > 0; }
  bool is_stomping() const { return _stomping; }
  bool is_zipping() const { return bool(_zip); }
  bool is_in_pod() const { return bool(_pod); }
  bool is_hooked() const { return _hook != NOWHERE; }
  bool is_wall_gripping() const;
  bool is_cannonball() const; // in flight from a pod
  bool can_catch_zip() const, can_enter_pod() const, can_catch_vine() const;
  void ride_zip(ZipLine &line, double s, double speed), enter_pod(LaunchPod &pod), pod_fire(Vec2 velocity),
    catch_vine(Vine &vine, Vec2 anchor, double length);
  void start_stomp(), _end_stomp();
  void bounce();              // off a creature that a downward cut struck
  int side_of(Vec2 at) const; // 1 or -1; what is right above or below him counts as before him
  Vec2 feet() const { return pos + Vec2{0, 15}; }
  Vec2 muzzle() const { return pos + _muzzle_offset(); }
  Vec2 _muzzle_offset() const { return Vec2{0, -4} + aim * 18; }
  void _apply_perk(Shot &shot, const Value &perk) const;
  void refill_air(); // jumps and dash, as on the floor

  // Clocks in seconds, which run below zero unless something says otherwise.
  double _dash_cd = 0, _dash_buffer = 0, _phase_cd = 0, _close_cd = 0, _clutch_cd = 0, _kick_guard = 0, _stun = 0,
         _fire_cd = 0, _muzzle = 0, _zip_cd = 0, _pounce_t = 0, _kickoff_cd = 0, _no_cut = 0, _coyote = 0,
         _jump_buffer = 0, _swim_cd = 0, _wall_coyote = 0, _wall_lock = 0, _hook_cd = 0, _vine_cd = 0, _hook_flick = 0;
  // Of poses.
  double _mend_t = 0, _drink_t = 0, _comm_t = 0, _roar_t = 0, _hurt_t = 0, _land_t = 0, _land_max = 0, _flip_t = 0,
         _front_hold = 0, _launch_t = 0, _mantle_t = 0, _cast_t = 0, _turn_t = 0, _stop_t = 0, _dash_end_t = 0;
  std::string _cast_id;

  // Dash, slide, stomp.
  double _dash_left = 0, _phase_t = 0, _stomp_hang = 0, _stomp_time = 0, _stomp_from = 0, _flutter = 0;
  bool _phasing = false, _air_dash_ready = false, _stomping = false, _sliding = false, _gliding = false;
  Vec2 _phase_from;
  int _move_facing = 1;
  std::unordered_map<uint64_t, double> _kicked;                   // until when a slide spares whom
  std::vector<uint64_t> _dash_lit, _dash_gored, _phantom_cut_set; // struck by this dash
  double _spring = 0, _spring_keep = 0, _spring_click = 0;
  // Lines, pods, ropes and walls.
  Ref<ZipLine> _zip;
  Ref<LaunchPod> _pod;
  Ref<Vine> _vine;
  double _zip_s = 0, _zip_speed = 0, _zip_whir = 0;
  Vec2 _hook = NOWHERE, _hook_preview = NOWHERE, _hook_flick_to;
  bool _hook_preview_enemy = false;
  double _rope = 0, _rope_max = 0, _hook_sight = 0, _scrape_t = 0;
  uint64_t _hook_step = 0; // in which a jump let go
  int _wall_dir = 0;
  std::vector<Ref<Body>> _dropping;
  double _drop_t = 0;
  // Guns and sword.
  std::string _charge_button; // fire special art
  std::map<std::string, double> _fire_buffer;
  bool _clean_release = false, _echoing = false, _mouse_aim = false;
  Color _muzzle_color = "#ffe08a";
  double _shot_at = -10; // on the real clock
  int _shots_fired = 0, _chime_n = 0, _combo = -1, _swing_cut = 0;
  double _combo_at = -10, _swing_t = 0, _swing_len = .13;
  Vec2 _swing_arc;
  // Harm.
  int _ward_pips = -1;
  double _ward_t = 0, _wound_at = -1e9, _shine_until = 0, _sputter_t = 0;
  bool _second_wind_used = false;
  bool _surge_on = false;
  double _surge_fx = 0;

protected:
  // The step, by its parts. One of the first four moves him, else the ordinary way does.
  bool _dash_step(double dt);
  void _stomp_step(double dt), _pod_step(), _zip_step(double dt, double dir), ordinary(double dt, double dir);
  void vertical(double dt), horizontal(double dt, double dir), contacts(Vec2 before, Vec2 speed, double dir),
    landed(double fall);
  void _handle_jump(double dt), _handle_dash(), _handle_aim(double dir), _handle_weapons(double dt), _item_keys(),
    _handle_hook(double dt);
  bool _slide_step(double dt, double dir), _corner_slip(Vec2 before, double rise), _ledge_pop(double dir),
    _drop_through();
  void _slide_kick(), _land_on_ice(), _update_drop(double dt), _hare_kick(Vec2 at);
  void _glide(double dt, bool was), _flutter_step(double dt), _wind_spring(double dt), _sprung();
  void _stomp_hit(Creature &c), _stomp_land();
  enum ZipEnd { DROPS, KICKS, ARRIVES };
  void _zip_off(ZipEnd how);
  void _wall_grip(double dt, double dir), _wall_jump(), _swing(double dt, double dir), _hold_rope(),
    _hold_vine(double dt), _let_go(bool kick = false), _yank(Creature &c, Vec2 at);
  bool _phase_step(double dt);
  void _start_phase(), _end_phase();
  bool _kickoff();
  void _face(double way); // what he moves toward; the mouse may have him look elsewhere
  void _set_free_aim(Vec2 direction);
  // Firing.
  void _handle_button(const char *action, const Value &w, const std::string &weapon, double dt),
    _spin_up(const char *action, const Value &w, const std::string &weapon, double dt),
    _fire_special_charge(const Value &w, const std::string &weapon),
    _try_fire(const Value &w, const std::string &weapon, bool charged),
    _echo_fire(const Value &w, const std::string &weapon);
  ShotSpec _shot_spec(const Value &w, const std::string &weapon, bool charged, int cut);
  void _muzzle_flash(const Value &w, bool charged),
    _shot_sound(const std::string &weapon, const std::string &pattern, bool charged, int cut, Color c);
  double _charge_full() const;
  std::string _charging_special() const;
  std::pair<Color, Color> _charge_colors() const;
  int _start_swing();
  Vec2 _swing_aim(Vec2 local_aim) const;
  void _quake(double fall), _dash_fire(), _dash_gore(), _phantom_cut(), _surge(), _surge_glow(double dt);
  // Harm.
  void _take(int amount, Vec2 from, bool respawn, bool blow), _die(Vec2 from, bool blow);
  bool _ward_soak();
  void _tick_ward(double dt), _clutch(), _second_wind(), _scald(double power), _note_grudge(Vec2 from), _close_call(),
    _phase_glint(), _sputter(double dt), _heal_fx();
  void _splash(const Wet &wet, double strength), _stroke_bubbles(const std::string &kind);
  void _rematerialize(), _moon_edge(), _rival_check();
  // His look.
  void _animate(double dt, double dir);
  Pose _pose() const;
  void _body_pose(Pose &pose) const, _overlay_pose(Pose &pose) const, _swing_pose(Pose &pose) const,
    _cast_pose(Pose &pose, double p) const;
  Look _look() const;
  void _update_light(), _puff(Vec2 at, int n, double speed), _be_calm(double dt);
  bool is_facing_camera() const, _pivoting() const, _skidding(double dir) const;
  void _draw_wings(const Pen &p) const, _draw_line_out(const Pen &p) const, _draw_key(const Pen &p) const,
    _draw_charge(const Pen &p, Vec2 at) const;

  double _flutter_time = 0; // that each jump has
  double _fall_limit = INFINITY;
  std::string _step_sound = "step", _planet;
  bool _air = true, _was_on_floor = true, _was_dashing = false, _ran = false;
  Color _suit;
  double _anim_t = 0, _dead_t = 0, _run_phase = 0, _still_t = 0, _calm = 0, _glide_k = 0, _cheer_from = 0,
         _cheer_until = 0;
  Vec2 _hair, _ring;
  int _pose_facing = 1;
  std::string _liquid, _liquid_was;                // of this step, of the last one
  std::vector<std::pair<Ref<Node>, Wet>> _liquids; // that he touches
  struct Speck {
    Vec2 at, velocity;
    double life, size;
  };
  std::vector<Speck> _dust;
  struct Ghost { // of a dash
    Vec2 at;
    int facing;
    Pose pose;
    double life;
  };
  std::vector<Ghost> _ghosts;
  Ref<PFX::Light> _light; // at the gun
};
inline Group<Player> players{"player"};
inline Player *player() { return players.first(); }
void eclipse_burst(Vec2 at); // where a creature falls while an eclipse burns

// What relics, arts and friends add to him. Each does what it has a function for.
struct PlayerExtra {
  const char *key;
  double order = 0;
  void (*step)(Player &p, double dt) = nullptr;           // in each step, whatever he does
  void (*mods_changed)(Player &p) = nullptr;              // familiars come and go
  bool (*fires)(Player &p, const char *action) = nullptr; // takes a press of "fire" or "special" for itself
  void (*landed)(Player &p) = nullptr;                    // he touches the floor after being in the air
  bool (*turns_blow)(Player &p, Vec2 from) = nullptr;     // an ordinary one; true: it does no harm
  bool (*calls_crew)(Player &p) = nullptr;                // true: somebody answered
  void (*felled)(Player &p, Creature &c) = nullptr;       // a creature died
};
// The charged form of a suit weapon, by its id; `boost` is above 1 for a clean release.
struct ChargeForm {
  const char *key;
  void (*fire)(Player &p, const Value &w, double boost);
};
// What a surge begins with, by the chosen art.
struct SurgeMove {
  const char *key;
  Color tint;
  void (*begin)(Player &p);
};
