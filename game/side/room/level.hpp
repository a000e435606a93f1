// The root of a room on foot: reads its file, builds everything in one go, and stands until the next change of scene.
//
// It knows no thing by name. What a character of the grid becomes is a row of `Legend`, a setting of the file one of
// `RoomSetting` (`keys.hpp`), what a room gains beside these one of `RoomStep`; each stands in the file of the thing itself.
#pragma once
#include "game/services/rooms/room_file.hpp"

struct Body;
struct Camera;
struct Level;
struct Player;

struct Level : Node {
  RoomFile file; // meta and lists as the loader and the lodge leave them
  const std::unique_ptr<struct Looks> looks;
  struct RoomLook &look;                      // game/side/room/look.hpp
  struct DoorLook &door_look;                 // game/side/doors/door_look.hpp
  struct Contour &ground_line, &ceiling_line; // game/side/terrain/contour.hpp
  Grid grid;                                  // with the doorways cleared
  Vec2 level_size;
  std::string level_id, room_music;
  struct GroundLayer *ground = nullptr; // the rock as it is painted
  PerCell<int> covers;                  // the number of the false rock that hides a cell, or -1
  std::vector<Rect> solids, platforms;  // in pixels; rock by its cells
  Ref<Player> explorer;
  Camera *view = nullptr;
  bool leaving = false;

  const std::string &id() const { return level_id; }
  std::string meta(std::string_view key, std::string_view otherwise = "") const { return file.text(key, otherwise); }
  bool has(std::string_view key) const { return file.has(key); }
  std::string cell_key(Cell c) const; // "jungle_crash:12:7"

  Level();
  ~Level() override;
  void enter() override;
  void step(double dt) override;
  void leave() override;

  // Ground.
  Vec2 floor_at(Cell cell) const;              // where feet go in an open cell over rock
  Rect piece_rect(std::string_view key) const; // of the one big piece a room may have, "anvil" or "hull", in cells
  bool solid_at(Vec2 point) const;
  bool hidden(Cell c) const; // it looks like rock until somebody finds out: nothing is put there that would tell
  Body &add_solid(Rect r);
  Body &add_platform(Rect r);
  Vec2 stand(Cell c) const; // the middle of the cell over the floor below

  void place(char c, Cell cell); // what a character of the room's file stands for

  // View.
  void look_toward(Vec2 at, double secs = 1.4); // the camera leans there
  void keep_in_view(Rect r);                    // in this step, as far as the explorer stays there as well
  void apply_zoom();
  Vec2 exit_toward(const std::string &room) const; // near the way out that leads there; infinite without one

  // Where the explorer may begin, found while the cells are placed; unset ones are zero.
  struct {
    Vec2 start, ship, left, right, door, first_door;
  } spawns;
  Vec2 spawn() const;
  struct Way {
    std::string to; // a room
    Vec2 at;
  };
  std::vector<Way> ways; // its doors

private:
  void place_cells();
  std::map<std::string, int> _counts; // of each list, how many of its things were met
  double _lean = 0, _drop = 0, _rise = 0, _top = INFINITY, _aside = 0, _ground_y = 0, _focus = 0, _focus_left = 0;
  bool _held = false;
  Vec2 _focus_at;
  void steer_camera(double dt);
  void watch_edges();
};
inline Group<Level> side_level{"side_level"};
inline Group<Body> drop_through{"drop_through"}; // platforms that one can drop down through
inline Level *level() { return side_level.first(); }
