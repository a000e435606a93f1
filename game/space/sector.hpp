// Space: one star system at a time, built anew on each arrival from its document. What stands in it comes from rows, so
// that nobody edits a common list:
//   const Rows<SpaceBuild> here{{"hazards", SpaceStage::DRIFT, add_hazards}};      // void add_hazards(Sector &s)
#pragma once
#include "engine/render/draw.hpp"
#include "game/services/galaxy.hpp"
#include "game/space/body.hpp"
#include "game/space/places/location.hpp"

struct PlayerShip;

constexpr double JUMP_EDGE = .9; // of a system's radius: from there on one can jump

struct Sector : Node {
  Value system = GameState::system(); // its document
  double radius = 5200;               // of its edge; the middle is 0, 0
  Vec2 arrival;                       // where ships jump in
  std::vector<Location *> places;
  Ref<PlayerShip> ship;
  Ref<Location> course; // where the player wants to go
  Ref<SpaceBody> boss;  // of an arena
  struct Rubble {
    Vec2 at;
    double reach;
    bool ice; // fuel
  };
  std::vector<Rubble> fields;               // of rocks: they end a split cruise
  std::vector<std::pair<Vec2, Vec2>> lanes; // of traffic, from stop to stop
  struct Found {                            // by the scanner, away from all lanes
    Vec2 at;
    std::string name;
    bool known;
  };
  std::vector<Found> found;
  double warp = 0;                // 0 to 1: how far the stars are drawn out
  Location *from_place = nullptr; // which the ship has just left; nothing after a jump or a load
  bool jumped_in = false;
  bool scripted = false; // the ship dives, rises or departs: no input, no damage, no checks
  Camera *view = nullptr;

  void enter() override;
  void step(double dt) override;
  void frame(double dt) override;
  bool input(const Event &e) override;
  void leave() override;

  Location *place(std::string_view id) const; // nothing if it isn't here
  bool listens() const;                       // the ship flies and takes keys: maps open only then
  SpaceBody *hostile(double reach) const;     // within it; an arena's boss is noticed from half as far again
  bool duels() const;                         // with an arena's boss: nobody chats then
  bool boss_leads() const;                    // the story leads to the arena's boss, and to no place
  void hail(Location &at);
  void descend(Location &to, std::function<void()> then), depart(std::function<void()> then);
  bool at_jump_point() const;
  double to_jump_point() const;      // pixels; 0 there
  std::string split_blocked() const; // why the split drive won't spool here, or ""

  // Ship and view come from here; see travel.cpp
  void ascend(Location &from), jump_in(), tow();
  void put_ship(Vec2 at); // at rest, with the view: for scripts and sheets

private:
  double _streaks = 0; // of an arrival
  Vec2 _lean, _watched;
  double _watches = 0; // seconds in which the view still leans there
  double _shot = -9;   // when a click was last one at somebody
  double _hasty = -1;  // when the key was last pressed for the way here
  Anim _rising;
  void split_checks();
  void slit(Vec2 at, Vec2 ahead, double from = 0), entry_heat(Vec2 way, double heat);
};
Sector *sector(); // none elsewhere

enum class SpaceStage : uint8_t {
  SKY,
  PLACES, // and what they circle
  DRIFT,  // dust, rocks, clouds
  FOES,
  TRAFFIC,
  FINDS,
  SHIP, // the explorer's
  VIEW,
  HUD,
  LIGHT,
  WINDOWS, // services and maps
  ARRIVAL
};
struct SpaceBuild {
  const char *key;
  SpaceStage order;
  void (*build)(Sector &s);
  const char *after = ""; // another of its stage, or of an earlier one
};

// What {interact} does where the ship is: the first that has a prompt is offered.
//   const Rows<Nearby> here{{"friend", 3, [](Sector &s) { return "Press {interact} to ..."; }, speak}};
struct Nearby {
  const char *key;
  double order; // places 1, derelicts 2, ships 3
  std::string (*prompt)(Sector &s);
  void (*act)(Sector &s);
};

// A ship tears space open: k from 0 to 1, the slit along y. Also far away, among the stars.
void draw_slit(Draw &d, double k, Vec2 at = {}, double turn = 0, double size = 1);
