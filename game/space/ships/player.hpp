// The explorer's ship. Its hull is GameState::ship_hull, whatever scene runs; all other numbers are those of its parts.
#pragma once
#include "game/services/ships.hpp"
#include "game/space/body.hpp"

struct Trails;
struct Engine; // what its trait makes of it

struct PlayerShip : SpaceBody {
  GameState::ShipStats stats;
  double shield = 0, boost = 100; // boost: 0 to 100
  double aim = 0;                 // where it fires, an angle
  double jammed = 0;              // seconds for which the shield won't come back
  bool dead = false, ramming = false;
  enum Drive : uint8_t { OFF, SPOOLING, CRUISING } split = OFF;
  double spool = 0; // 0 to 1, while it spools
  Signal<> destroyed;
  Signal<Drive> split_changed;

  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void leave() override;
  void take_damage(double amount, const std::string &source, Vec2 at) override;

  double hull() const;         // 0 once it is lost
  double split_amount() const; // 0 to 1: how far a cruise has left the ship's own speed behind
  bool start_split();
  void drop_split(const std::string &why = "");

private:
  const Engine *_engine = nullptr;
  Ref<Trails> _trails;
  double _cooldown = 0, _charge = 0, _cruise = 0;
  double _shield_wait = 0, _glow = 0, _flash = 0;
  bool _thrusts = false, _boosts = false, _shield_low = false;
  bool _dry = false;                               // the boost is used up, and begins anew only once the key is let go
  bool _pulls = false;                             // the stick back, which ends a cruise
  double _tapped = 9, _blink_wait = 0, _phase = 0; // since the last press of boost; until the next blink; of its safety
  double _fire_drop = 0, _stopped = -10;           // until the next flame it leaves; when time last stood still
  double _reels = 0;                               // after a knock: where that throws it costs nothing more
  bool _turret = false, _by_mouse = false;
  double _by_stick = -9; // when it last aimed
  Vec2 _mouse;
  void read_stats(), fly_on(double dt), cruise(double dt);
  void take_aim(), fire(double dt), launch(), blink(), mend_shield(double dt), mend_hull(), die();
  bool spool_up(double dt);
  void reflect(double amount, Vec2 at);
};
inline Group<PlayerShip> space_player{"space_player"};
inline PlayerShip *player_ship() { return space_player.first(); }
