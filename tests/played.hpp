// For tests that play a script, as --drive does.
#pragma once
#include "engine/app.hpp"
#include "engine/core/core.hpp"
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

struct Played {
  int code;
  std::string out, fault;
};
// Both streams write into local buffers while drive runs, and must get their own back before those
// buffers die.
inline Played play_file(const std::string &path) {
  std::ostringstream out, fault;
  auto *was_out = std::cout.rdbuf(out.rdbuf()), *was_fault = std::cerr.rdbuf(fault.rdbuf());
  int code = drive(path);
  std::cout.rdbuf(was_out), std::cerr.rdbuf(was_fault);
  return {code, out.str(), replace(fault.str(), path, "FILE")};
}
inline Played play(const std::string &script) {
  std::string path = std::filesystem::temp_directory_path() / "script";
  // The unnamed stream closes at the end of this statement, so the script is written out before it
  // is played.
  std::ofstream(path) << script;
  Played p = play_file(path);
  std::remove(path.c_str());
  return p;
}
