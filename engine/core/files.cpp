/*
 * Finds two folders, the game's and the player's, and reads, lists and writes below them. Paths
 * from callers go through below() for the first and own() for the second; both answer an empty
 * path for one that leads outside. Reading then finds nothing, while the calls that change files
 * test for it and answer OUTSIDE. Both folders are looked up on first use and kept, until set_root
 * or set_folder assigns another.
 */
#include "engine/core/files.hpp"
#include "engine/core/text.hpp"
#include <algorithm>
#include <cstring>
#include <filesystem>
#include <pwd.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
fs::path program() {
  std::error_code missing;
  return fs::read_symlink("/proc/self/exe", missing);
}

// Beside the program, or above it where it was built.
fs::path find_root() {
  fs::path at = program().parent_path();
  // For /a/b/c/game this looks for data in /a/b/c, /a/b and /a, in this order.
  for (int up = 0; up < 3; up++, at = at.parent_path())
    if (std::error_code missing; fs::is_directory(at / "data", missing)) return at;
  return SOURCE_FOLDER;
}
fs::path find_user_folder() {
  const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
  if (data && *data == '/') return fs::path(data) / program().filename();
  // The user database is asked only if HOME is unset or not absolute. If it has no entry either,
  // home stays as it was and the next test catches it.
  if (const passwd *me = home && *home == '/' ? nullptr : getpwuid(getuid())) home = me->pw_dir;
  if (!home || *home != '/') {
    std::fputs("There is no folder to keep your progress in. Set HOME, or start with --user-dir FOLDER.\n", stderr);
    std::exit(2);
  }
  return fs::path(home) / ".local/share" / program().filename();
}
fs::path &root_folder() {
  static fs::path folder = find_root();
  return folder;
}
fs::path &user_folder() {
  static fs::path folder = find_user_folder();
  return folder;
}

// Empty for a path that climbs out of the folder.
fs::path below(const fs::path &folder, const fs::path &path) {
  bool climbs = std::find(path.begin(), path.end(), "..") != path.end();
  return climbs || path.is_absolute() ? fs::path() : folder / path;
}
// The player's own: links may not lead out of the folder either.
fs::path own(const fs::path &path) {
  std::error_code fault;
  fs::path home = fs::weakly_canonical(user_folder(), fault), full = fs::weakly_canonical(below(home, path), fault);
  bool inside = std::mismatch(home.begin(), home.end(), full.begin(), full.end()).first == home.end();
  return fault || !inside || full == home ? fs::path() : full;
}

// An empty file gives "", a missing one nothing. A read error also gives nothing, so half a file
// is never taken for a whole one.
std::optional<std::string> read_all(const fs::path &path) {
  std::error_code missing;
  if (!fs::is_regular_file(path, missing)) return {};
  std::FILE *f = std::fopen(path.c_str(), "rbe");
  if (!f) return {};
  std::string text;
  char part[1 << 16];
  while (size_t n = std::fread(part, 1, sizeof part, f)) text.append(part, n);
  bool whole = !std::ferror(f);
  std::fclose(f);
  return whole ? std::optional(std::move(text)) : std::nullopt;
}
std::vector<std::string> names(const fs::path &folder, const std::string &ending) {
  std::vector<std::string> out;
  std::error_code missing;
  for (auto &entry : fs::directory_iterator(folder, missing))
    if (std::string name = entry.path().filename(); entry.is_regular_file(missing) && ends(name, ending))
      out.push_back(name);
  std::sort(out.begin(), out.end());
  return out;
}

constexpr const char *OUTSIDE = "the path leads out of the player's folder";

std::string write_new(const fs::path &path, std::string_view text) {
  std::FILE *f = std::fopen(path.c_str(), "wbxe");
  if (!f) return std::strerror(errno);
  std::string fault;
  // fwrite may only fill the buffer; a full disk can show first at fflush. fsync needs the flush
  // before it, as it sees only what the system was given.
  if (std::fwrite(text.data(), 1, text.size(), f) != text.size() || std::fflush(f)) fault = std::strerror(errno);
  // On the disk before it takes the old one's place: a power cut would leave both empty. Some disks can't tell.
  if (fault.empty() && fsync(fileno(f)) && errno != EINVAL) fault = std::strerror(errno);
  // fclose stands first in the test so that it runs after a fault too; the first fault is the one
  // told.
  if (std::fclose(f) && fault.empty()) fault = std::strerror(errno);
  return fault;
}
} // namespace

namespace files {
std::optional<std::string> read(const std::string &path) { return read_all(below(root_folder(), path)); }
bool exists(const std::string &path) {
  std::error_code missing;
  return fs::is_regular_file(below(root_folder(), path), missing);
}
std::vector<std::string> list(const std::string &folder, const std::string &ending) {
  return names(below(root_folder(), folder), ending);
}
void set_root(const std::string &folder) { root_folder() = folder; }
std::string root() { return root_folder(); }
} // namespace files

namespace user {
std::optional<std::string> read(const std::string &path) { return read_all(own(path)); }
bool exists(const std::string &path) {
  std::error_code missing;
  return fs::exists(own(path), missing);
}
std::vector<std::string> list(const std::string &folder, const std::string &ending) {
  // own() refuses the folder itself, so the empty name is handled here.
  return names(folder.empty() ? user_folder() : own(folder), ending);
}
std::string write(const std::string &path, std::string_view text) {
  // For saves/slot_1.save these become slot_1.save.tmp and slot_1.save.bak in the same folder,
  // which lets the rename below swap the file in one move.
  fs::path full = own(path), fresh = full, old = full;
  if (full.empty()) return OUTSIDE;
  fresh += ".tmp", old += ".bak";
  std::error_code fault, ignored;
  fs::create_directories(full.parent_path(), fault);
  if (fault) return fault.message();
  // write_new refuses a file that exists, so one left by a run that was cut short must go.
  fs::remove(fresh, ignored);
  if (std::string wrong = write_new(fresh, text); !wrong.empty()) {
    fs::remove(fresh, ignored);
    return wrong;
  }
  // At no moment is there no file of this name: whoever ends the program here keeps the old one.
  if (fs::exists(full, ignored)) {
    fs::remove(old, ignored);
    // Both names now stand for the old data; the rename then changes only what full stands for. A
    // copy that works clears the fault of the link.
    fs::create_hard_link(full, old, fault);
    if (fault) fs::copy_file(full, old, fs::copy_options::overwrite_existing, fault); // some disks know no links
  }
  // Without a backup there is no rename, and the old file stays in place.
  if (!fault) fs::rename(fresh, full, fault);
  if (fault) fs::remove(fresh, ignored);
  return fault ? fault.message() : "";
}
// A file that is not there is no fault. Its ".bak" stays.
std::string remove(const std::string &path) {
  fs::path full = own(path);
  if (full.empty()) return OUTSIDE;
  std::error_code fault;
  fs::remove(full, fault);
  return fault ? fault.message() : "";
}
std::string rename(const std::string &from, const std::string &to) {
  fs::path a = own(from), b = own(to);
  if (a.empty() || b.empty()) return OUTSIDE;
  std::error_code fault;
  fs::create_directories(b.parent_path(), fault);
  if (!fault) fs::rename(a, b, fault);
  return fault ? fault.message() : "";
}
void set_folder(const std::string &folder) {
  // The added "/." makes "saves" and "saves/" come out alike, as /home/me/saves when started in
  // /home/me.
  user_folder() = folder.empty() ? find_user_folder() : fs::absolute(folder + "/.").lexically_normal().parent_path();
}
std::string folder() { return user_folder(); }
} // namespace user

bool is_id(std::string_view id) {
  auto fits = [](char c) {
    return (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z') || c == '_' || c == '-';
  };
  return !id.empty() && std::all_of(id.begin(), id.end(), fits);
}
std::string id_path(std::string_view before, std::string_view id, std::string_view after) {
  return is_id(id) ? std::string(before) + std::string(id) + std::string(after) : "";
}
// Goes by characters, not bytes: "a b/é" becomes "a_b__". Different names can meet in one result,
// as "a b" and "a/b" do.
std::string safe_name(std::string_view name) {
  std::string out;
  for (char32_t c : chars(name)) out += is_id(utf8(c)) ? char(c) : '_';
  return out.empty() ? "_" : out;
}
