/*
 * Asks the system for the date, the running time and its name, and hands links and folders to the
 * desktop. open_link() and open_folder() check what they are given, then go through
 * open_outside(), which starts the opener without waiting for it. True means that it was started,
 * not that anything opened.
 */
#include "engine/core/files.hpp"
#include "engine/core/text.hpp"
#include <chrono>
#include <ctime>
#include <fcntl.h>
#include <filesystem>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <thread>

extern char **environ;

namespace {
const auto start = std::chrono::steady_clock::now();

// The desktop's own opener, with the address as one argument, so that nothing in it is ever read as a command.
bool open_outside(std::string address) {
  if (!machine::attended) return false;
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  for (int fd : {0, 1, 2}) posix_spawn_file_actions_addopen(&files, fd, "/dev/null", O_RDWR, 0);
  std::string opener = "xdg-open";
  char *args[] = {opener.data(), address.data(), nullptr};
  pid_t child;
  bool started = posix_spawnp(&child, opener.c_str(), &files, nullptr, args, environ) == 0;
  posix_spawn_file_actions_destroy(&files);
  // Somebody has to wait for the child, or it stays a zombie once it ends; a thread of its own
  // lets the caller go on.
  if (started) std::thread([child] { waitpid(child, nullptr, 0); }).detach(); // it may live as long as the browser
  return started;
}
} // namespace

namespace machine {
bool attended = true;
std::string date(const char *form) {
  std::time_t t = std::time(nullptr);
  std::tm parts{};
  localtime_r(&t, &parts);
  char buf[100];
  // strftime answers 0 when the text and its closing zero do not fit into the 100 characters,
  // which gives an empty date.
  return {buf, std::strftime(buf, sizeof buf, form, &parts)};
}
double seconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(); }
std::string system() {
  utsname name{};
  uname(&name);
  return std::string(name.sysname) + " " + name.release;
}
bool open_link(const std::string &address) {
  bool web = begins(address, "https://") || begins(address, "http://");
  return web && address.find_first_of(" \t\r\n\"'`\\<>") == address.npos && open_outside(address);
}
bool open_folder(const std::string &path) {
  std::error_code fault;
  // Needs a path that exists and makes it absolute, so the opener gets it beginning with a slash
  // and never reads it as an option.
  auto whole = std::filesystem::canonical(path, fault);
  return !fault && std::filesystem::is_directory(whole, fault) && open_outside(whole);
}
} // namespace machine
