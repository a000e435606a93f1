// Ships that no shot meets: traffic on the lanes, strollers where there are none, patrols, and allies in a fight.
//   add_friend(space, "hauler", at);      a record of the galaxy's "friendly_types"
#pragma once
#include "game/space/drift/lanes.hpp"
#include "game/space/ships/hulls.hpp"

constexpr double GREAT_APART = 500; // from the middle of a great ship to that of the next

struct CapitalDesign;
struct Trails;

struct Friend : SpaceBody {
  Value record;
  Ref<Lanes> lanes; // it flies on them, from stop to stop
  size_t from = 0, to = 0;
  double side = rnd.real(110, 200); // pixels to the right of its lane
  std::vector<Vec2> strolls;        // without lanes: the places that it visits

  std::string next_line();               // what it answers, one line after another
  bool ready_to_dock(size_t stop) const; // it is the first in line
  void go_in(size_t stop);               // docks, lands or jumps out, and comes back later
  std::string known_as() const override { return record("name", "Ship"); }

  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;

private:
  HullLook _look;
  Pilot _pilot;
  Value _weapon;
  const CapitalDesign *_capital = nullptr; // of a great ship
  Ref<Trails> _trails;
  enum Mode : uint8_t { FLIES, QUEUES, HOLDS, AWAY } _mode = FLIES;
  double _wait = 0; // while it holds or is away
  double _cooldown = 0, _launch = 4;
  int _launched = 0;
  Vec2 _goal;
  size_t _line = 0;
  std::optional<double> _shown; // the angle at which a great ship was last drawn
  bool _thrusts = false;

  void stroll(), idle(), next_lane(), come_back(), launch();
  bool fly_lane(bool fights, double dt), arrive(), follows() const, has_room() const;
  bool queue(double dt), hold(double dt);
};
Friend &add_friend(Node &space, const std::string &type, Vec2 at, const std::function<void(Friend &)> &change = {});
