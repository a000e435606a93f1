// What a room looks like, worked out once from its id and file and handed to everybody who paints.
#pragma once
#include "game/fx/pix.hpp"
#include "game/services/rooms/room_file.hpp"

// The world that a room belongs to, by the first word of its id or else by its theme.
std::string planet_of(const std::string &room_id, const std::string &theme);

enum class Place : uint8_t { OUT, CAVE, HALL, WORKS };
Place place_of(const std::string &room_id, const std::string &theme, const std::string &inside);

struct TerrainStyle {
  std::string kind;   // the material: "temple", "lava", "town" ...
  std::string planet; // the id's first word, as it stands
  Ramp r;             // six shades of it
  std::string key;    // names the whole look: whatever changes the picture is in it
  bool grassy = false, cave = false, hall = false, dressed = false, waste = false, fungal = false, wild = false,
       glow = false;
  double vines = 0;  // chance that an open side carries one
  std::string crust; // of tops: lichen and its like, sand, frost
  std::string heath; // heather or bracken
  std::string sward; // the grass of a garden or jungle: a key of SWARDS
  std::string turf;  // the sward whose grass colours the planet borrows
  int size = 256;    // of the pattern, in pixels
};
struct Sward {
  const char *key;
  Color base; // what the ground leans toward, and how far
  double amount;
  const char *pattern;
  const char *bloom; // flowers, "" for none
  Ramp turf;
};
const Sward *sward(std::string_view key);

// The flags say whether the room is an indoor hall, or a cave.
TerrainStyle style_for(
  const std::string &room_id, const std::string &theme, Color ground, const std::string &tiles, bool hall, bool cave);

struct RoomLook {
  std::string id, world, planet, theme, inside;
  Place place = Place::OUT;
  bool home = false, has_windows = false, boss = false, people = false;
  Color ground, platform, sky;
  TerrainStyle style;
  uint32_t seed = 0; // of all dressing: Rng rng(hash(look.id + "|berries"))

  // What data/worlds says of it: for its own id, then for shorter and shorter beginnings of that, then for its world,
  // then for its ground. Without a line there is nothing of the kind.
  std::string word(std::string_view key, std::string_view otherwise = "") const;
  double num(std::string_view key, double otherwise = 0) const { return real(word(key), otherwise); }
  Ramp colors(std::string_view key) const; // "berry 2a1a10 5a2a20"
  Color color(std::string_view key, Color otherwise) const;

  RoomLook() = default;
  RoomLook(const RoomFile &room, const Value &location);
};
std::string ambience_for(const RoomLook &look); // the sounds of the place, for Audio::ambience
