// Creatures: what all of them are and can do. Each kind is a row, see `kind.hpp`; bosses and duellists, who think in
// states, are classes.
#pragma once
#include "engine/core/keeps.hpp"
#include "engine/physics/physics.hpp"
#include "game/fx/pen.hpp"
#include "game/side/room/impact.hpp"

struct Emitter;
struct Kind;
struct Player;
struct Shot;
struct ShotSpec;
struct Status;
struct Volley;

// What a creature remembers, by theme. Seconds are those that are left.
struct Wounded {
  double _flash = -1; // above 0: white; below: since when it is not
  double _reel = 0, _hazard_cooldown = 0;
  Vec2 _shoved, _hit_recoil, _death_push;
  std::string _hit_kind; // weak resist crit
  double _bar_t = 0, _finisher_mult = 1;
  bool _by_hazard = false, _last_charged = false, _last_art = false;
  uint64_t _lantern_id = 0;
  std::vector<std::string> _styles; // of its death
};
struct Crawling {
  bool rushes = true, turns_on_hit = true;
  double _riled = 0, _brace = 0, _rush = 0, _rush_cd = 0; // angry, winding up, running, until it may again
  bool hurries() const { return _riled > 0 || _rush > 0; }
};
struct Flying {
  bool swoops = false;
  Vec2 _home;
  State _sw_state; // rise dive climb
  double _sw_t = 0, _sw_cd = 0, _angle = 0;
};
struct Hopping {
  double _wait = 1;
  bool _pounce = false;
};
struct Clinging {
  bool ceiling = false;
  double _cling_y = NAN;
};
struct Shooting {
  double _cooldown = NAN; // until the next shot; none: it doesn't shoot
  double _aiming = 0;     // for so long
  Vec2 _aim{-1, 0};
};

// Elites are marked by traits, see affix.hpp.
// A kind keeps its own fields: struct Half { bool small = false; };  c.own<Half>().small = true;
struct Creature : Mover, Keeps, Hittable, Wounded, Crawling, Flying, Hopping, Clinging, Shooting {
  static constexpr double FALL_MOST = 700, NOTICE_TIME = .55; // pixels a second; seconds that its "!" shows

  const Kind *kind = nullptr; // with all that it has from its bases
  double max_hp = 2, hp = 2;
  int contact_damage = 1;
  Vec2 size{26, 18};
  Color color = "#c0504d";
  bool uses_gravity = true;
  double gravity = 1400;
  int direction = -1; // left
  std::string death_sound = "enemy_death";
  bool notices = true, can_shove = true, pixel_group = false, no_champion = false;
  double bar_lift = 0, speed = 60;
  Signal<> died;

  double dt = STEP;     // of the present step, for all that behaves
  double _t = 0;        // its age
  double _unhurt = 0;   // since it last was
  double hurry = 0;     // how much more often it acts: .5 is half as often again
  Color sheen;          // over its own colours
  double _alert = -1;   // -1: has seen nobody yet; 0: knows
  double _turned = .25; // until it may turn round again, for those who walk up and down
  bool _walks_about = false, _counted = false;

  // Of a boss's fight, since its first wound: blows the explorer had taken and vows he held by then, the real clock.
  int64_t _boss_hits_at = -1;
  Value _boss_vows;
  double boss_first = -1;

  // Of elites.
  const struct Elite *raised = nullptr; // as what, see elite.hpp; a plain champion isn't
  std::string title;                    // a name of its own for the HUD's bar
  std::string _affix, _affix2, _poster; // two traits, the wanted job
  bool _champion = false, _asleep = false;
  Ref<struct FloatLabel> _tag; // its name over its head
  int64_t _ambush_hits = -1;
  double first_hurt = -1; // when, by the real clock

  Creature();
  void enter() override;
  void step(double dt) override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  void leave() override;

  // What a class may change. Each does what the kind's row says, or the usual.
  virtual void _setup();
  virtual void _behave();
  virtual void _draw_body(Pen &p);
  virtual bool _blocks(const Impact &hit);
  virtual double _hit_mult(const Impact &hit);
  virtual void _damage(double amount); // the one way to lose health
  virtual void hazard_hurt(double amount);
  virtual bool happened(State what, Vec2 at, double reach, double damage); // see tell_creatures
  virtual void _die(), _death_fx();                                        // others call die()
  virtual double _tell_k();
  virtual Vec2 _tell_at(), _body_offset();
  virtual void draw_daze(Pen &p, Vec2 at);
  void take_hit(const Impact &hit) override;
  bool boss() const; // of the group
  bool alive() const { return hp > 0; }
  bool reachable() const { return hp > 0 && !_untouchable; } // can be struck, aimed at, burnt
  virtual std::string creature_id() const;
  std::string name(const char *otherwise = "creature") const; // as texts say it: "glow moth"
  bool _has_affix(std::string_view key) const { return _affix == key || _affix2 == key; }
  bool elite() const;
  std::string hud_title() const; // what the HUD's bar calls it; "" for those who only have a small one
  bool movable() const;          // by a shove
  double weight() const { return clamp(std::sqrt(size.x * size.y) / 22, 1, 4); } // against shoves
  bool guards(const Impact &hit, double steep) const; // a plain shot meets its front, and not from above
  void _take_shove(Vec2 push, bool charged);
  // Buried, faded, dived: nothing meets it, and it hurts nobody by touch, unless `contact_damage` is set again.
  void untouchable(bool yes);
  void take_layer(); // as it should now be met
  bool untouchable() const { return _untouchable; }
  void die();                                // once
  void hurt_later(double amount);            // at the end of the step: for those who strike many
  void count_kill();                         // once
  void _storm_arc(double amount, int count); // lightning hops to those who are near
  void _thaw_burst();
  void _make_champion(const std::string &affix = ""); // without one, any; perhaps two
  void take_affix(const std::string &key);
  void float_tag(const std::string &text, Color c, double height = 30);

  // What it suffers, by its key, see status.hpp: how long yet, for so long at least, at most.
  double suffers(std::string_view status) const;
  void suffer(std::string_view status, double secs), recover(std::string_view status, double secs = 0);
  const Status *held() const;     // what keeps it from acting
  const Status *coloured() const; // what shows in its colours
  void daze(double secs) { suffer("daze", secs); }
  bool dazed() const { return suffers("daze") > 0; }
  void freeze(double secs), thaw();
  bool is_frozen() const { return suffers("ice") > 0; }

  // Seeing.
  Mover *foe() const;  // the explorer, or nothing
  Vec2 to_foe() const; // zero without one
  bool line_of_sight(const Node &target);
  bool ground_below(double x, double reach = 360) const;
  bool near(double reach) const; // the explorer is
  double _tell_from(double cooldown, double reach, double window = .45) const;

  // Moves, each for one step. Those that walk or fly end with the slide.
  void face(); // the explorer
  void stop() { velocity.x = 0; }
  void brake(double a) { velocity.x = toward(velocity.x, 0, a * dt); }
  void drive(double v, double a) { velocity.x = toward(velocity.x, v, a * dt); }
  void slide() { Mover::slide(dt), _slid = true; }
  bool blocked() const { return on_wall && wall_normal.x * direction < 0; } // a wall on the side that it faces
  bool ledge_ahead(double drop = 24) const;                                 // no ground so far below its feet
  void patrol(double v);                                                    // turns at walls and ledges
  void keep_range(double near, double far, double v, double a);
  void steer(Vec2 want, double rate);         // eases its velocity there
  void hover(Vec2 to, double v, double rate); // flies to a place, and stays
  void volley(const Volley &v);               // stands, waits for a clear view, shoots
  bool chance(double per_second) const;
  Vec2 at(double x, double y) const { return pos + Vec2{x * direction, y}; } // a place on its body; x counts forward
  Vec2 anywhere() const;                                                     // on its body, for what only shows

  // Shots into its room, with the recoil.
  Shot &fire(Vec2 from, Vec2 velocity, ShotSpec spec);
  void fan(Vec2 from, Vec2 aim, int n, double gap, double speed, const ShotSpec &spec);
  void fire_ring(int n, double speed, const ShotSpec &spec, double turned = 0);
  void shoot(const Volley &v); // now

protected:
  bool _slid = false, _untouchable = false, _died = false;
  Pen::Shown _last_sprite; // broken to pieces at its death
  void live();             // the step of one that isn't a corpse
  void pixel_upkeep();

private:
  double _beat = 0, _los_t = -1, _alert_look = 0, _cannon_t = -1, _corpse = -1, _corpse_spin = 0, _corpse_y = 0;
  bool _los_ok = false, _tell_was = false;
  int _touch = 0; // its contact damage, while it is untouchable
  void shove_slide(), notice(), chime(), contact();
  // Hits.
  void take(const Impact &hit);
  enum Reaction : uint8_t { NO_REACTION, THERMAL, FLASHOVER };
  Reaction reaction(const Impact &hit);
  void flashover(double dealt);
  void count_elements(const Impact &hit, double dealt), draw_counts(Pen &p, double top);
  // What it suffers.
  struct Suffered {
    const Status *what;
    double left;
  };
  std::vector<Suffered> _suffers; // in their order
  bool endure();
  double quickened() const;
  // Elites.
  void roll_elite(), elite_step(), spoils();
  // Death.
  void perish(), loot(), become_corpse(), corpse_step(), draw_corpse(Pen &p);
  double style_mult();
  // What only shows.
  void status_fx(), move_fx(double dt), draw_overlays(Pen p), draw_bar(Pen &p);
  Ref<Emitter> _status_fx, _fx_trail;
  const Status *_status = nullptr;
  double _fx_step = 0, _fx_fall = 0, _bar_trail = 1, _bar_hold = 0, _pixel_wait = .4;
  bool _fx_was_floor = true, _on_grid = false;
};
inline Group<Creature> enemy{"enemy"}, boss_minions{"boss_minion"}, champions{"champion"}, wanted{"wanted"};

// Something happened in the room that creatures may mind: "seam", a charge went off; "gong", "drum", "gas", "horn".
// Each judges by itself whether it was near enough, and answers true if it saw to the damage. The others take it, if
// there is any, within reach of the blast.
void tell_creatures(State what, Vec2 at, double reach, double damage = 0);

// Traits of elites, by key: what they are called, or "" for no such thing; any that it can use and doesn't have.
std::string affix_name(std::string_view key), any_affix(const Creature &of);
bool can_use(const Creature &c, std::string_view affix);

Ramp lit(const Ramp &r); // for painting them: without its darkest shade, which is kept for edges
std::string creature_at(char letter, std::string_view set); // the archetype, if the set of this name has none there
// By the key of their kind; nothing for an unknown one.
const Kind *kind_of(std::string_view id); // with all that it has from its bases
std::unique_ptr<Creature> make_creature(std::string_view id);
Creature *spawn(Node &room, std::string_view id, Vec2 at, const std::function<void(Creature &)> &fields = {});
