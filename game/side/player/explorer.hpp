// How the explorer does what he does. His step runs all of it in a fixed order (player.cpp); the files beside this one
// hold it by theme: running, riding, gripping, dashing, firing, the sword, the surge, being hurt, his pose, his
// picture.
#pragma once
#include "game/fx/figure.hpp"
#include "game/fx/pen.hpp"
#include "game/services/record.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
// He is made anew behind each door, and goes on as he was.
FIELD(double, _wounded_at, -1e9, KEEP | UNSAVED);
FIELD(std::string, _charging, "", UNSAVED); // the button, and for how long it had been held
FIELD(double, _charge, 0, UNSAVED);
} // namespace GameState

struct ShotSpec;
struct Creature;
struct Vine;
namespace PFX {
struct Light;
}

struct Explorer : Player {
  // A stick is slower than a button: who has pushed it down so many s after the button means both.
  static constexpr double TOGETHER = .07;
  static constexpr const char *DROP = "down and jump"; // both, in a dash
  // Clocks are in seconds and run below zero unless something says otherwise.
  int _move_facing = 1; // where he runs; the mouse may have him look elsewhere
  bool _mouse_aim = false;
  double _stun = 0;
  int _laid_aside = 0; // health that went with what he took off in a menu, and comes back if he puts it on again there
  struct {
    double coyote = 0, buffer = 0, uncut = 0, flutter = 0, flutter_time = 0, swim_cd = 0; // flutter_time: each jump's
    int again = 0;
    double at = -1, floor = 0; // when he last jumped without Down; how high he stood, 0 in mid-air
    double off = -1;           // when he last jumped off something: the floor or its edge, a wall, a rope, out of water
    bool plunge = false;       // headlong: no wing brakes it
  } jump;
  struct {
    double wound = 0, keep = 0, click = 0;
  } spring;
  struct {
    double cd = 0, buffer = 0, kickoff_cd = 0;
    int off = 0; // the way off the wall that he gripped; else he may turn in it
  } dash;
  struct {
    bool on = false;
    double t = 0, cd = 0;
    Vec2 from;
  } phase;
  struct {
    double hang = 0, time = 0, from = 0;
  } stomp;
  struct {
    std::unordered_map<uint64_t, double> spared; // by a slide, until when
    double carry = 0;                            // how long a launch's speed still carries him
  } kicks;
  struct {
    std::vector<Ref<Body>> boards; // that he is dropping through
    double t = 0;
  } through;
  struct {
    double along = 0, speed = 0, whir = 0, cd = 0;
  } ride;
  struct {
    double length = 0, longest = 0, sight = 0, cd = 0, flick = 0, vine_cd = 0;
    Vec2 flick_to, preview = NOWHERE;
    bool preview_enemy = false;
    uint64_t freed_in = 0; // the step in which a jump let go
    double at = -1;        // when it was thrown without Down, by the key that also drinks
    Ref<Vine> vine;
    Ref<Body> held; // what the clamp holds to, and where on it
    Vec2 spot;
  } rope;
  struct {
    int dir = 0;
    double coyote = 0, lock = 0, scrape = 0;
  } wall;
  struct {
    double cd = 0, flash = 0, shot_at = -10; // `now.live`
    double main_at = -10;                    // the blaster's last shot, `now.live`
    double aimed_at = -10;                   // by the right stick
    Color flash_color = "#ffe08a";
    std::string button;                   // that charges: fire special art
    bool let_go = false;                  // it was, while he could see it: not behind a menu
    std::map<std::string, double> buffer; // a shot that came a little too soon
    bool clean = false;
    bool echoing = false; // a volley that he has no part in
  } gun;
  std::map<std::string, double> _pressed; // when each button was, until his hands are free to do it
  struct {
    int combo = -1, cut = 0;
    double combo_at = -10, t = 0, length = .13;
    Vec2 arc;
  } sword;
  struct {
    double shine_until = 0, sputter = 0, close_cd = 0;
  } harm;
  struct {
    bool on = false;
    double fx = 0;
  } surge;
  struct { // what his pose shows, and for how long yet
    double mend = 0, drink = 0, comm = 0, roar = 0, land = 0, land_max = 0, flip = 0, front = 0, launch = 0, mantle = 0,
           turn = 0, stop = 0, dash_end = 0, cheer_from = 0, cheer_until = 0;
  } act;
  struct Speck {
    Vec2 at, velocity;
    double life, size;
  };
  struct Ghost { // of a dash
    Vec2 at;
    int facing;
    Pose pose;
    double life;
  };
  struct {
    double clock = 0, dead = 0, stride = 0, pace = 0, still = 0, calm = 0, wings = 0;
    double gale = 0, shoved = 0; // px/s: of the wind, and how fast that or a pull moves him
    Vec2 hair, ring;
    Color suit;
    int faced = 1;
    bool was_on_floor = true, was_dashing = false, ran = false;
    std::vector<Speck> dust;
    std::vector<Ghost> ghosts;
    Ref<PFX::Light> light; // at the gun
  } body;
  std::string _liquid, _liquid_was;                // of this step, of the last one
  std::vector<std::pair<Ref<Node>, Wet>> _liquids; // that he touches
  std::string _step_sound = "step", _planet;
  bool _air = true; // the room has some
  double _fall_limit = INFINITY;

  Explorer();
  void enter() override, settle() override, step(double dt) override, frame(double dt) override, draw(Draw &d) override,
    leave() override;
  bool input(const Event &e) override;

  void hurt(int amount, Vec2 from, bool respawn = false, bool hazard = false) override;
  void spike_hit(Vec2 at, bool hanging) override, heal(int points) override, heal_full() override;
  void enter_liquid(Node &area, const Wet &wet) override, exit_liquid(Node &area) override;
  std::string liquid_kind() const override;
  bool is_wall_gripping() const override, is_cannonball() const override, can_catch_zip() const override,
    can_enter_pod() const override, can_catch_vine() const override;
  void ride_zip(ZipLine &line, double s, double speed) override, enter_pod(LaunchPod &pod) override,
    pod_fire(Vec2 velocity) override, catch_vine(Vine &vine, Vec2 anchor, double length) override;
  void stand_at(Vec2 at) override, refill_air(bool lifted = false) override, bounce() override,
    set_low_gravity(double k) override, set_fall_limit(double y) override;
  void level_up() override, cheer(double delay = 0) override, face_camera(double secs = 1.6) override;
  double shot_damage(double base) const override, charge_time() const override;
  void _apply_perk(Shot &shot, const Value &perk) const override;
  void fire_again(const std::string &weapon) override;
  void _apply_mods(); // after relics, meals, surges changed what he can do

  // The step, by its parts. One of the first four moves him, else the ordinary way does.
  bool dash_step(double dt);
  void _stomp_step(double dt), _pod_step(), _zip_step(double dt, double dir),
    ordinary(double dt, double dir, double gust, double pull);
  void vertical(double dt), horizontal(double dt, double dir), contacts(Vec2 before, Vec2 speed, double dir),
    landed(double fall);
  void _handle_jump(double dt), _handle_dash(), _handle_aim(double dir), _handle_weapons(double dt),
    _handle_hook(double dt), item_keys(bool drinks);
  bool pressed(const char *action) const; // just now, or in the dash or stomp that has just ended
  static bool down();                     // is held, not only brushed by a stick that he runs with
  bool to_drink() const;                  // the key for it was pressed, and nothing else was meant
  bool _slide_step(double dt, double dir), _corner_slip(Vec2 before, double rise), _ledge_pop(double dir),
    _drop_through(), _turned_down();
  void _slide_kick(), _land_on_ice(), _update_drop(double dt), _step_onto(Vec2 before), _slip_under(double dir);
  void _glide(double dt, bool was), _flutter_step(double dt), _wind_spring(double dt), _sprung();
  void start_stomp(), _end_stomp(), _stomp_hit(Creature &c), _stomp_land();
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
  void _handle_button(const char *action, const Value &w, const std::string &weapon, bool pulled, double dt),
    _spin_up(const char *action, const Value &w, const std::string &weapon, double dt),
    _fire_special_charge(const Value &w, const std::string &weapon),
    _try_fire(const Value &w, const std::string &weapon, bool charged);
  ShotSpec shot_spec(const Value &w, const std::string &weapon, bool charged, int cut);
  void muzzle_flash(const Value &w, bool charged),
    shot_sound(const std::string &weapon, const std::string &pattern, bool charged, int cut, Color c);
  double _charge_full() const;
  std::string _charging_special() const;
  std::pair<Color, Color> _charge_colors() const;
  int _start_swing();
  Vec2 _swing_aim(Vec2 local_aim) const;
  void _surge(), _surge_glow(double dt);
  // Harm.
  void lose(int amount, Vec2 from, bool respawn, bool blow), _die(Vec2 from, bool blow);
  void _note_grudge(Vec2 from), _close_call(), _phase_glint(), _sputter(double dt), _heal_fx();
  const Wet *_wet() const; // what he is in
  void _splash(const Wet &wet, double strength), _stroke_bubbles();
  void _rematerialize(), _take_over();
  // His look.
  void _animate(double dt, double dir);
  Pose _pose() const;
  void body_pose(Pose &pose) const, overlay_pose(Pose &pose) const, _swing_pose(Pose &pose) const,
    _cast_pose(Pose &pose, double p) const;
  Look _look() const;
  void _update_light(), _puff(Vec2 at, int n, double speed), be_calm(double dt);
  bool is_facing_camera() const, _pivoting() const, _skidding(double dir) const;
  bool shoots() const; // has his gun up, also where he hangs by a hand
  void _draw_wings(const Pen &p) const, _draw_line_out(const Pen &p) const, draw_key(const Pen &p) const,
    _draw_charge(const Pen &p, Vec2 at) const;
};
