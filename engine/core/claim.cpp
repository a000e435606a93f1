#include "engine/core/claim.hpp"
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>

bool claim(const std::string &folder) {
  std::error_code ignored;
  std::filesystem::create_directories(folder, ignored);
  int held = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);        // the lock lasts as long as this is open
  return held < 0 || !flock(held, LOCK_EX | LOCK_NB) || errno != EWOULDBLOCK; // some disks know no locks
}
