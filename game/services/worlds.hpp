// What is known of each world: data/worlds/ID.txt. The README there tells what its lines mean.
#pragma once
#include "engine/core/core.hpp"

namespace worlds {
using Sheet = std::map<std::string, std::string, std::less<>>;
// Of each world, and of those of its rooms that differ. What goes for a kind of ground on all worlds stands under
// "ground jungle".
const std::map<std::string, Sheet, std::less<>> &sheets();
const std::vector<std::string> &all();               // those that have a file, sorted
std::vector<std::string> with(std::string_view key); // of them, those that say something of it

const std::string *line(std::string_view sheet, std::string_view key); // or nothing
// For a room: its own line, else one for a shorter beginning of its id, else that of its world.
const std::string *said(std::string_view room_id, std::string_view key);
constexpr const char *BY_THEME = "anomaly calder"; // rooms that belong to the world of their theme
std::string of(std::string_view room_id); // the world that the first word of its id belongs to, "" if none
} // namespace worlds
