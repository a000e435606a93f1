// Files: what ships with the game, read by path; and the player's own folder.
#pragma once
#include "engine/core/value.hpp"
#include <optional>

namespace files { // read only, below the game's folder: "data/galaxy.json"
std::optional<std::string> read(const std::string &path);
bool exists(const std::string &path);
std::vector<std::string> list(const std::string &folder, const std::string &ending = ""); // names, sorted
void set_root(const std::string &folder);                                                 // found by itself otherwise
std::string root();
} // namespace files

namespace user { // the player's folder: "saves/slot_1.save". Paths that leave it are refused.
std::optional<std::string> read(const std::string &path);
bool exists(const std::string &path);
std::vector<std::string> list(const std::string &folder, const std::string &ending = "");
// Never loses what was there: writes beside it, checks, keeps the old file as ".bak", then puts the new one in place.
// Makes folders as needed. Answers "" or what went wrong.
std::string write(const std::string &path, std::string_view text);
std::string remove(const std::string &path);
std::string rename(const std::string &from, const std::string &to);
void set_folder(const std::string &folder); // --user-dir; default: the desktop's place for a program's data
std::string folder();
} // namespace user

// A path made from an id that came from a save, the console or data: "" unless it is only letters, digits, "_" and "-".
std::string id_path(std::string_view before, std::string_view id, std::string_view after);
bool is_id(std::string_view id);
std::string safe_name(std::string_view name); // everything else becomes "_"

namespace machine {
std::string date(const char *form = "%Y-%m-%d %H:%M"); // as strftime
double seconds();                                      // since the start, never back
std::string system();                                  // name and version
extern bool attended;                       // false while a script or a test plays: the next two do nothing
bool open_link(const std::string &address); // http and https only, without a shell
bool open_folder(const std::string &path);
} // namespace machine
