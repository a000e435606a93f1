// The great ones of space: each guards an arena, and only one or two of its parts can be hurt at a time. One is a sheet
// of numbers, a fight that reads like a table of states, and a picture:
//   struct GutterKing : SpaceBoss { void fight() override { switch (_state) { case "ram"_s: ... } } ... };
//   const Rows<SpaceBossRow> here{space_boss<GutterKing>(SHEET)};
// What it earns, says and can bear stands in the galaxy's "space_bosses".
#pragma once
#include "game/fx/cue.hpp"
#include "game/fx/pen.hpp"
#include "game/fx/solid.hpp"
#include "game/space/bolt.hpp"
#include "game/space/ships/foe.hpp"
#include "game/space/ships/friend.hpp"
#include "game/space/ships/player.hpp"

struct SpaceBoss;
inline Group<Foe> escorts{"boss_escort"};

struct BossPart : SpaceBody { // lies beside its boss in the sector; the boss places it in every step
  SpaceBoss *boss = nullptr;  // outlives it
  int index = 0;
  double radius = 12, hp = 0, max_hp = 0; // 0: it never breaks
  double aim = 0;                         // where it looks
  double wait = 0, fell = 0;              // until it may shoot; when it broke: both by the boss's clock
  double flash = 0;
  bool broken = false;

  void enter() override;
  void frame(double dt) override { flash -= dt; }
  void draw(Draw &d) override;
  void take_damage(double amount, const std::string &source, Vec2 at) override;
  std::string known_as() const override;
  bool yields() override;
  bool drawn_at(Vec2 at) const override;
  void break_off(), restore();

private:
  Heading _last; // its picture
};

struct SpaceSheet {
  const char *key;
  Color color;                     // of its card, if its entry names none
  std::vector<double> parts = {};  // the radius of each
  const char *part_hull = nullptr; // the entry's key with their hit points, and these without it
  double part_hp = 0;
  bool bar_counts_parts = false;
  Rect box = {};                                 // its body; without one a circle
  double turn = 0;                               // as it waits
  std::vector<Vec2> jets = {};                   // exhausts, in its own frame
  bool cold = false;                             // what comes out of them
  bool leaves_wreck = true, parts_below = false; // the parts lie under it, the first on top
};

struct SpaceBoss : SpaceBody {
  const SpaceSheet *sheet = nullptr;
  Value entry;
  std::vector<BossPart *> parts;
  double hull = 0, max_hull = 0, shield = 0, max_shield = 0;
  Vec2 home;            // it never leaves that for long
  bool engaged = false; // until the ship comes near, or strikes it, it sleeps
  bool dying = false;
  Signal<> destroyed;

  // Ready in fight(), which runs while the player lives.
  PlayerShip *foe = nullptr;
  Vec2 way;                 // from its middle to the ship
  double far = 0;           // how long that is
  double dt = 0, clock = 0; // seconds of the fight
  double t = 0;             // since it was made: for pictures, and for what sways
  double part = 1;          // its health, 0 to 1
  bool hurt = false;        // below half of it
  State _state = "";        // "": what it does between its attacks
  double _state_time = 0;

  virtual void place(BossPart &) {}                     // its pos and aim, also before the fight
  virtual void fight() {}                               // once a step
  virtual double factor(const BossPart *) { return 1; } // of a hit there, or on the hull; below 1 it rings
  virtual void broke(BossPart &) {}
  virtual void held_off() {} // a blow that did nothing
  virtual void draw_under(Pen &) {}
  virtual void draw_over(Pen &) {}
  virtual Heading look() { return {}; } // its hull, as it lies now
  virtual Heading look(const BossPart &) { return {}; }
  virtual void draw_glow(Pen &, const BossPart &) {} // over a part, which doesn't turn
  virtual Color wash() { return {}; }                // tints its hull

  // Timers are fields that hold when something is due: double mine = 7; if (due(mine, 10)) ...
  bool due(double &at, double again) { return clock >= at && (at = clock + again, true); }
  void go(State s, double secs, Cue::Snd snd = {nullptr});
  bool then(State s, double secs, Cue::Snd snd = {nullptr}); // once the present state's time is out
  template <class... S> bool in(S... names) const { return ((_state == State(names)) || ...); }
  Vec2 out(double along, double across = 0) const { return pos + Vec2{along, across}.turned(turn); }
  void look_to(double angle, double rate) { turn += clamp(turn_between(turn, angle), -rate * dt, rate * dt); }
  // Follows the ship from `most` pixels on, or from where it would leave the picture, and backs off from `least`.
  void keep(double most, double speed, double least, double back, double pull);
  double in_picture() const; // how far from the ship it may be on this side of it: the picture is wider than high
  double hurry() const;      // so much faster it flies to come back into it: px a second
  bool seen() const { return far < in_picture() + 120; } // a blow that has a sign waits for this
  void shot(Vec2 from, double angle, double speed, BoltSpec spec);
  void ring_of(int n, double first, double from, double speed, const BoltSpec &spec); // one each way
  void harm(double damage, Vec2 at) { foe->take_damage(damage, faction, at); }
  // A ray that strikes the ship at most once for each go().
  bool strike_line(Vec2 from, double angle, double length, double half, double damage);
  bool strikes_once() { return !std::exchange(_struck, true); }
  void escort(const std::string &type, Vec2 at);
  void ally(const std::string &type, Vec2 at, Cue::Boom flash, std::vector<Vec2> strolls);
  void watch_ships(const std::string &said);                            // two of them come to the player's side
  void say(const std::string &text), say_next(const std::string &text); // before all that waits: at once, or in turn
  int standing() const;                                                 // parts that are not broken
  bool once(State what);                                                // true the first time in this fight
  BossPart *regrow(double down, double size, Color c, Cue::Snd snd);    // the first that fell longer ago than that
  int beat(double rate, int count) const { return int(t * rate) % count; }
  void draw_flames(Pen &p, double half, Color outer, Color core) const; // behind each jet
  // Marching red dashes: a blow will fall along them. In the pen's frame.
  void draw_warning(Pen &p, Vec2 from, double angle, double length) const;
  void draw_charge(Pen &p, Vec2 at, double k, double most, Color c) const; // grows where a ray will leave
  struct Ray {
    double wide, mid, core; // pixels
    Color glow, light;
  };
  void draw_ray(Pen &p, Vec2 from, double angle, double length, const Ray &r) const; // it thins as its state ends

  void enter() override;
  void settle() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void take_damage(double amount, const std::string &source, Vec2 at) override;
  void part_hit(BossPart &p, double amount, Vec2 at);
  std::string known_as() const override { return entry("name", "hostile ship"); }
  bool yields() override { return heeds() && factor(nullptr) > 0; }
  bool heeds() const;         // the ship is near: its allies don't begin without it, or go on alone
  bool astray(Vec2 at) const; // farther from its home than it goes after anybody
  bool drawn_at(Vec2 at) const override;
  std::string name() const { return entry("name", ""); }
  double radius() const { return entry("radius", 60.); }
  void win(); // is recorded once

private:
  std::optional<bool> _first; // its first defeat, once that is recorded
  bool _struck = false;       // the present attack has met the ship
  bool _fled = false;         // the ship is out of its sight
  double _flash = 0, _ring = 0, _shield_wait = 0, _glow = 0, _line_wait = 0;
  std::vector<std::string> _lines; // that wait to be said
  std::vector<size_t> _said;       // those of its entry
  std::vector<State> _done;
  Heading _last; // as it was last seen: what its wreck is made of
  double health() const;
  void wake(), speak(), rings(Vec2 at), place_parts(), die(), blast(), fall();
};

struct SpaceBossRow {
  const char *key;
  std::unique_ptr<SpaceBoss> (*make)();
  const SpaceSheet *sheet = nullptr;
};
template <class B> SpaceBossRow space_boss(const SpaceSheet &sheet) {
  return {sheet.key, [] { return std::unique_ptr<SpaceBoss>(std::make_unique<B>()); }, &sheet};
}
SpaceBoss *add_space_boss(Node &space, std::string_view key, Vec2 at); // nothing for an unknown one

// What a boss leaves: the last picture of it breaks across and drifts apart, cooling, for a long while.
void leave_husk(Node &space, Vec2 at, const Heading &hull);

// A hull for one heading: painted with its nose toward +x and lit for how it will lie, then turned.
template <class F> Canvas lay(const int *heading, F paint) {
  double angle = TAU * heading[0] / heading[1];
  return turned(paint(angle), angle).outline(INK);
}
inline Heading upright(const Texture &t) { return {t, 0}; }
