// The people of a room. They fidget, work, gossip and stroll, start at shots, and talk to the explorer when asked.
#pragma once
#include "game/fx/figure.hpp"

struct Level;
struct UseSpot;

struct Npc : Node { // 14 pixels above the floor
  // For whoever places one, before it joins the room.
  std::vector<std::string> lines; // "Name: text", one for each press; the first names the speaker
  std::string own_line;           // by which he is dressed: the room's own first one, whatever news stands before it
  std::string latest;             // what has changed since, in his words; the room's file has it
  std::vector<std::string> shop;  // services; who offers any keeps a shop
  double wander = 0;              // strolls so far to both sides
  bool scientist = false;
  std::string language, race; // "" for plain speech, and for humans

  std::string speaker() const; // "Mrs. Aldous", "a Qeru", "them"
  void talk();                 // what one press of the key does
  void say(const std::string &text);
  void heard_shot(Vec2 from);
  void start(State idle, double secs);
  void turn_to(double x);
  void stand_at(Vec2 at) { pos = at, _home = at.x; }

  const Look &look();
  Pose pose() const;
  Texture face(bool shut = false); // 20 x 20, with closed eyes or open ones

  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;

  double _t = 0, _facing = 1;
  bool _player_near = false; // near enough to talk
  bool walking = false;      // in this step
  State _idle;               // what he does between talks
  double _idle_left = 0, _talk_left = 0;

private:
  Rng _dice; // of his own: gossip must not change a fight
  double _home = 0, _next_idle = 0, _pace = 0, _reply = 0, _startle_cd = 0, _prompt = 0;
  int _startles = 0;
  bool _noticed = false, _opens = false; // his shop, once he has finished talking
  UseSpot *_spot = nullptr;              // where one talks to him
  std::string _said;
  double _once = -1; // when he said what he says only once, or the key was last hammered since
  // Of strolling: the way, and seconds that he still stands.
  double _dir = 1, _pause = 0;
  // An errand takes him to a piece of furniture or a neighbour, and home again.
  enum { SET_OUT, THERE, HOME } _leg = SET_OUT;
  bool _sought = false, _visits = false;
  double _work_x = 0, _work_side = 1, _goal = 0;
  State _work; // how he works there; none without furniture
  Ref<Npc> _host, _partner;
  std::optional<Look> _look;
  Pose _posed;
  Texture _figure;

  bool is(State idle) const { return _idle.id == idle.id; }
  bool walk(double x, double speed, double dt);
  void pick_idle(bool alone), stroll(double dt), pace(double dt, bool alone), errand(double dt, bool alone);
  void find_work(), trade();
  bool taken(double x) const;
  double beside(const Npc &host) const;
  Npc *free_neighbour(double reach);
  double chat(Npc &with);
  void draw_prompt(Draw &d, Vec2 at);
};
inline Group<Npc> npcs{"npc"};

// Somebody for whom lines stand in a file: "Name: line | Name: line". `at` is the middle of a cell on the floor.
Npc &add_person(Level &l, Vec2 at, const std::string &talk, const std::function<void(Npc &)> &more = {});

// Whoever spoke of what has changed since speaks of the change.
void catch_up(const Level &l, Npc &n);

bool was_told(const std::string &line); // by anybody; "Name: line", or the line alone

// What pressing the key may lead to before he says his next line: a bout, a trade, a tale. The first that answers true
// is all that happens: const Rows<TalkOffer> here{{"trade", 5, trade}};
struct TalkOffer {
  const char *key;
  double order;
  bool (*take)(Npc &who, const std::string &name);
};

// Another people than humans, painted in a file of its own. Pictures face right and stand on their lower edge.
struct Folk {
  const char *key; // the race
  Texture (*figure)(const Npc &who);
  Texture (*face)(const Npc &who, bool shut);
};

// People work at furniture of some kinds. Whoever furnishes a room tells of each piece, whatever it is.
void add_workplace(Level &l, std::string_view kind, Vec2 foot, double half_width);
