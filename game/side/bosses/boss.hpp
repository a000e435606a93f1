// Bosses. One is a sheet of numbers, a fight that reads like a table of states, and a picture:
//   struct Tusker : Boss { void fight() override { switch (_state) { case "rest"_s: ... } } void _draw_body(Pen &) ...
//   }; const Rows<BossRow> here{boss<Tusker>(SHEET)};
#pragma once
#include "game/fx/solid.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/room/strike.hpp"

struct Boss;
inline Group<Boss> bosses{"boss"}, crowned{"crowned"};

struct Tell { // a state whose end is an attack; it shows in the last part of it
  const char *state;
  double window = .5;
};
struct Opening { // in this state hits count so much; 0: none do
  const char *state;
  double factor = 2;
};
struct Attack { // that `choose` may begin
  const char *to;
  double wind = .5;            // how long its first state lasts
  double first = 2, again = 4; // seconds until it may come, from the start and from its last time
  int n = 1;                   // so often in a row
  double hurt = 0;             // instead of `again` and `n`, for a boss that is hurt
  int n_hurt = 0;
  double near = 1e9, far = 0; // only with the explorer so near, so far
  Cue::Snd cry = {nullptr};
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
  std::vector<Tell> tells = {};
  std::vector<Opening> opens = {};
  Color open_spark = UNSET;
  std::vector<const char *> blocks = {}; // states that turn every shot
  std::vector<Attack> moves = {};
  struct {
    int n = 0;
    Range ring = {}, size = {};
    Color a = UNSET, b = UNSET;
  } blast = {};       // explosions round it at its end
  Color wilt = UNSET; // what its body fades to as it dies
  Probe probe = {};
  bool slides = true; // after fight(), unless that did it itself
};

struct Boss : Creature {
  const Sheet *sheet = nullptr;
  std::string boss_name = "Boss", death_line, defeat_flag, music_track;
  Color burst_color;
  bool death_speech = true, staggerable = true;
  std::vector<std::string> lines; // that it speaks
  Signal<Vec2> defeated;          // where it fell, once its flag is set
  bool echo = false;              // a memory of one that has fallen

  // Ready in fight().
  State _state;
  double _state_time = 0;
  double rage = 1;   // runs its clocks: faster below 70, again below 40 parts of its health
  bool hurt = false; // below half of it
  double dx = 0;     // to the explorer
  struct Foe {
    Vec2 pos, velocity;
    Player *body = nullptr;
    explicit operator bool() const { return body; }
  } foe; // without one it stands where the boss stands
  Arena arena;

  virtual bool begin() { return true; } // until it answers true, nothing else runs
  virtual void fight() {}
  virtual void _death_started() {}
  virtual void _death_shudder(double k); // 0 to 1
  virtual void _death_blast();
  virtual double _rage() const { return hp < .4 * max_hp ? 1.4 : hp < .7 * max_hp ? 1.12 : 1; }

  // States.
  void _set_state(State s, double secs, Cue::Snd snd = {nullptr});
  bool then(State s, double secs, Cue::Snd snd = {nullptr}); // once the present one's time is out
  bool up() const { return _state_time <= 0; }
  template <class... S> bool in(S... names) const { return ((_state == State(names)) || ...); }
  bool every(double period) const;            // of the time left
  bool choose(const char *idle, double wait); // the sheet's first move that is due and in reach, or back to idling
  bool again(State s, double secs, Cue::Snd snd = {nullptr}); // while the attack has repeats left
  struct Choice {
    const char *name;
    double weight;
    Choice(const char *name, double weight = 1) : name(name), weight(weight) {}
  };
  const char *any(std::initializer_list<Choice> of); // by weight, never the last one again
  void lost() const;                                 // a state that fight() doesn't know

  void announce(); // its entrance, once
  void _say_next();
  void crown(const std::vector<std::string> &traits);
  void stomped(double amount);
  Creature *summon(std::string_view kind, Vec2 at);

  void enter() override;
  void step(double dt) override;
  void leave() override;
  void take_hit(const Impact &hit) override;
  std::string creature_id() const override { return sheet ? sheet->key : ""; }
  void _setup() override;
  void _behave() override;
  bool _blocks(const Impact &hit) override;
  double _hit_mult(const Impact &hit) override;
  void _damage(double amount) override;
  void _die() override;
  double _tell_k() override;
  double _tell_states(std::initializer_list<const char *> states, double window = .5) const;
  Vec2 _body_offset() override;
  void draw_daze(Pen &p, Vec2 at) override;
  bool dying() const { return _dying; }

protected:
  bool _announced = false, _noticed = false, _dying = false;

private:
  double _intro_at = -10, _poise = 0, _poise_rest = 0, _poise_lock = 0, _poise_shown = -1, _death_start = 0,
         _next_blast = 0;
  int _fury_shown = 0, _repeats = 0;
  size_t _lines_said = 0;
  std::string _stage_music;
  bool _finisher_spent = false, _blasted = false, _begun = false, _over = false;
  Vec2 _death_origin;
  std::vector<double> _due; // of the sheet's moves
  const char *_last_any = "";
  Ref<struct BossDeath> _card;
  Ref<Emitter> _aura, _smoke, _sparks;
  bool in_view() const;
  void death_step(), clear_the_field(), stagger(), finish_fx(), gain_poise(double by), poise_tick(), fury(), show_bar();
};

struct BossRow {
  const char *key;
  std::unique_ptr<Boss> (*make)();
  const Sheet *sheet = nullptr;
};
template <class B> BossRow boss(const Sheet &sheet) {
  return {sheet.key, [] { return std::unique_ptr<Boss>(std::make_unique<B>()); }, &sheet};
}
std::unique_ptr<Boss> make_boss(std::string_view key); // nothing for an unknown one
