// Bosses. One is a sheet of numbers, a fight that reads like a table of states, and a picture:
//   struct Tusker : Boss { void fight() override { switch (_state) { case "rest"_s: ... } } void _draw_body(Pen &) ... };
//   const Rows<BossRow> here{boss<Tusker>(SHEET)};
#pragma once
#include "game/fx/cue.hpp"
#include "game/fx/solid.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/room/strike.hpp"
#include "game/side/shots/shot.hpp"

struct Boss;
inline Group<Boss> bosses{"boss"}, crowned{"crowned"};

struct Tell { // a state whose end is an attack; it shows in the last part of it
  const char *state;
  double window = .5;
};
struct Opening { // in this state hits count so much; 0: none do
  const char *state;
  double factor = 2;
  bool steady = false; // rage doesn't shorten it
};
struct Attack { // that `choose` may begin
  const char *to;
  double wind = .5;            // how long its first state lasts
  double first = 2, again = 4; // seconds until it may come, from the start and from its last time
  int n = 1;                   // so often in a row
  double hurt = 0;             // instead of `again` and `n`, for a boss that is hurt
  int n_hurt = 0;
  double near = 1e9, far = 0; // only with the explorer so near, so far, to either side
  Cue::Snd cry = {nullptr};
  bool only_hurt = false, on_floor = false;
};

struct Sheet {
  const char *key, *boss_name;
  double max_hp;
  Vec2 size;
  Color color, burst_color;
  const char *death_line = "";
  bool death_speech = false, staggerable = true, flies = false;
  const char *death_sound = "enemy_death";
  double gravity = 1400;
  int contact_damage = 1;
  Vec2 room{28, 14};        // cells that its room has at least, rock included
  const char *machine = ""; // a setting that its room needs: "glare"
  struct {
    const char *state = "wake";
    double secs = 1.2;
  } start = {};
  Vec2 head = {}; // where a sign shows that an attack comes: forward and up from its middle
  std::vector<Tell> tells = {};
  std::vector<Opening> opens = {};
  Color open_spark = UNSET;
  std::vector<const char *> blocks = {}; // states that turn every shot
  std::vector<Attack> moves = {};
  struct {
    int n = 0;
    Range ring = {}, size = {};
    Color a = UNSET, b = UNSET;
    Vec2 box = {};    // scattered over it, in place of the ring
  } blast = {};       // explosions round it at its end
  Color wilt = UNSET; // what its body fades to as it dies
  Probe probe = {};
  bool slides = true;               // after fight(), unless that did it itself; false: fight() sets its place
  int stays = 0;                    // so many things of its own stay in its room for good
  void (*remains)(Pen &) = nullptr; // draws what is left of it for good; the ground is at 0
  struct {
    const char *state = nullptr;
    double sinks = 0; // px, its legs folded under it
  } lies = {};        // or: its body stays there, as in this state

  std::vector<const char *> states() const; // all that it names
};

struct Mark {                   // a blow that is announced where it will fall
  Vec2 at;                      // on the floor
  double wait = .85, live = 0;  // it warns so long; then it stands there so long and hurts
  double half = 22, high = 160; // how wide, how tall
  int kind = 0;                 // the boss's own; below 0, nobody is told that it falls
  bool loose = false;           // it falls on while the boss is staggered
  double t = 0;                 // since it was laid
  double warns() const { return clamp(t / wait, 0, 1); }
  double stands() const { return live > 0 ? envelope(t, wait, .08, live - .28, .2) : 0; }
};

struct HitPart : Body, Hittable { // a part of a boss with a place of its own
  int touch = 1;                  // what it costs to touch it
  bool bare = false;              // a blow here does its own damage, and nothing else that it can do
  // What a blow does here; true: the shot flies on. Without it the boss takes the blow, each shot once.
  std::function<bool(const Impact &)> struck;
  void put(Vec2 at, bool out = true); // in the room; not out: neither struck nor touched
  void take_hit(const Impact &hit) override;
  bool lets_through() const override { return _through; }

private:
  bool _through = false;
};

struct Trail { // where something has been
  void push(Vec2 p, double gap = 3, size_t most = 400);
  Vec2 place(double back) const; // so far behind, along the way

private:
  Vec2 _tip;
  std::vector<Vec2> _way; // the newest last
};

struct Boss : Creature {
  const Sheet *sheet = nullptr;
  std::string boss_name = "Boss", death_line, defeat_flag, music_track;
  Color burst_color;
  bool death_speech = true, staggerable = true;
  std::vector<std::string> lines; // that it speaks
  Signal<> beaten;                // at once: what it pays is his, even if he leaves while it falls
  Signal<Vec2> defeated;          // where it fell, once its flag is set
  bool echo = false;              // a memory of one that has fallen

  // Ready in fight().
  State _state;
  double _state_time = 0;
  double left = 1;   // of its health
  double rage = 1;   // runs its clocks: faster below 70, again below 40 parts of its health
  bool hurt = false; // below half of it
  double dx = 0;     // to the explorer
  struct Foe {
    Vec2 pos, velocity;
    Mover *body = nullptr;
    explicit operator bool() const { return body; }
  } foe; // without one it stands where the boss stands
  Arena arena;
  std::vector<Mark> marks;

  virtual bool begin() { return true; } // until it answers true it only stands there, or falls
  virtual void fight() {}
  virtual bool shades(Vec2) const { return false; } // it stands between there and the sun
  virtual void falls(const Mark &) {}               // its warning is over: shots, dust, a sound
  virtual bool may(State) const { return true; }    // begin this one of the sheet's moves now
  bool in_sight(double by = 0) const;               // so many px within the sides of the picture
  Vec2 into_sight(Vec2 at, double by = 60) const;   // the nearest place to there that he sees
  bool comes(double speed = 220); // hurries into it before anything else: nothing strikes him out of the dark
  virtual void _death_started() {}
  virtual void _death_shudder(double k); // 0 to 1
  virtual void _death_blast();
  virtual double _rage() const { return hp < .4 * max_hp ? 1.4 : hp < .7 * max_hp ? 1.12 : 1; }

  // States.
  void _set_state(State s, double secs, Cue::Snd snd = {nullptr});
  bool then(State s, double secs, Cue::Snd snd = {nullptr}); // once the present one's time is out
  bool up() const { return _state_time <= 0; }
  bool rested(double grip) { return brake(grip), face(), up(); } // stands and looks at him, until it is
  template <class... S> bool in(S... names) const { return ((_state == State(names)) || ...); }
  bool every(double period) const;            // of the time left
  bool choose(const char *idle, double wait); // the sheet's first move that is due and in reach, or back to idling
  bool again(State s, double secs, Cue::Snd snd = {nullptr}); // once more, if the attack has repeats left
  bool once(State what);                                      // true the first time in this fight
  struct Choice {
    const char *name;
    double weight;
    Choice(const char *name, double weight = 1) : name(name), weight(weight) {}
  };
  const char *any(std::initializer_list<Choice> of);             // by weight; the last one weighs one less
  bool caught(const char *state, double secs, double harm = 10); // by a machine; not twice, nor as it dies
  void lost() const;                                             // a state that fight() doesn't know

  // What it does and asks. Its moves and shots are those of all creatures.
  bool landed() const { return on_floor && velocity.y >= 0; } // and isn't just leaving the floor
  void harm(bool there, Vec2 from, int points = 1);           // the explorer, if he is there
  void harm_along(Vec2 from, Vec2 to, double reach);          // a beam
  // In each step: its body hurts nobody now, and whom it then stands in not before he could get away.
  void spare(bool now, int touch = 1);
  void ease(double &v, double to, double per_second) const { v = toward(v, to, per_second * dt); }
  void glide(Vec2 to, double speed);                             // flies there, slowing down, and looks where it goes
  Vec2 dive_at(Vec2 at) const;                                   // the way there, but never upward, out of the picture
  void lob(Vec2 from, Vec2 to, double secs, const ShotSpec &s);  // comes down there
  void waves(Vec2 foot, double apart, double speed, ShotSpec s); // one each way along the floor
  void let_fall(double x, const ShotSpec &s);                    // from the roof; marked where it lands
  void rain(int n, double spread, const ShotSpec &s);            // the same, about the explorer
  void mark_landing(double half);                                // of the leap that it has just begun
  void grow(Vec2 size);                                          // its box, too; the feet stay
  HitPart &part(double r, std::function<bool(const Impact &)> struck = {});
  static bool meets(const Impact &hit, Vec2 at, double r); // it was aimed at this place inside its body
  bool turned(const Impact &hit);                          // by its mirror; for a take_hit of its own. Also wakes it
  Vec2 room_for(double x) const;                           // on the floor where its box fits, nearest to there

  void announce(); // its entrance, once
  void _say_next();
  void crown(const std::vector<std::string> &traits);
  void stomped(double amount);
  Creature *summon(std::string_view kind, Vec2 at); // in the nearest free place

  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void leave() override;
  void grant_win() const;
  void take_hit(const Impact &hit) override;
  std::string creature_id() const override { return sheet ? sheet->key : ""; }
  void _setup() override;
  void _behave() override;
  bool _blocks(const Impact &hit) override;
  double _hit_mult(const Impact &hit) override;
  void _damage(double amount) override;
  void _die() override;
  double _tell_k() override;
  Vec2 _tell_at() override;
  Vec2 _body_offset() override;
  void draw_daze(Pen &p, Vec2 at) override;
  void draw_lying(Pen p); // what is left of it; the ground is at 0
  bool dying() const { return _dying; }

protected:
  bool _announced = false, _noticed = false, _dying = false;
  Vec2 _death_origin;       // about which it shudders
  std::string _stage_music; // that played before it came
  virtual void show_bar();

private:
  double _intro_at = -10, _poise = 0, _poise_rest = 0, _poise_lock = 0, _poise_shown = -1, _death_start = 0,
         _next_blast = 0;
  int _fury_shown = 0, _repeats = 0;
  size_t _lines_said = 0;
  bool _finisher_spent = false, _blasted = false, _begun = false, _over = false;
  bool _felled = false;     // it was held in the air
  std::vector<double> _due; // of the sheet's moves
  double _strikes = 0;      // since when, with one that is always due near by
  double _unseen = 0;       // so long it has been coming; held up, it counts more
  const char *_last_any = "";
  double _pace = 1; // of its clock in this step
  double _sparing = 0;
  std::vector<uint32_t> _done;
  std::vector<Ref<HitPart>> _parts;
  Ref<struct BossDeath> _card;
  Ref<Emitter> _aura, _smoke, _sparks;
  bool in_view() const;
  void step_marks(), touch_parts(), let_out(), draw_sign(Pen p, double k);
  Vec2 free_place(Vec2 at, Vec2 size) const;
  void death_step(), clear_the_field(), stagger(), finish_fx(), gain_poise(double by), poise_tick(), fury();
};

struct BossRow {
  const char *key;
  std::unique_ptr<Boss> (*make)();
  const Sheet *sheet = nullptr;
};
template <class B> BossRow boss(const Sheet &sheet) {
  return {sheet.key, [] { return std::unique_ptr<Boss>(std::make_unique<B>()); }, &sheet};
}
// On its mark in the room, the middle of a cell. Nothing for an unknown one.
std::unique_ptr<Boss> make_boss(std::string_view key, Vec2 mark = {});
