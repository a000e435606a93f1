/*
 * Lines from any thread collect under one lock until flush_log() takes them all at once, prints
 * the warnings and errors, and hands each line to the sink if there is one. A failed check joins
 * them as an error, once for each place in the code. Under test it prints what waits and aborts
 * instead.
 */
#include "engine/core/log.hpp"
#include "engine/core/files.hpp"
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <set>

std::function<void(const LogLine &)> log_sink;

namespace {
struct Log {
  std::mutex lock;
  std::vector<LogLine> waiting;
  std::set<std::pair<std::string, int>> failed; // places that have reported already
  std::vector<LogLine> take() {
    std::lock_guard hold(lock);
    return std::exchange(waiting, {});
  }
};

void print(const std::vector<LogLine> &lines) {
  for (const LogLine &line : lines)
    if (line.kind == LogKind::WARNING || line.kind == LogKind::ERROR)
      std::fprintf(stderr, "%s: %s\n", line.kind == LogKind::ERROR ? "error" : "warning", line.text.c_str());
}
// Never destroyed, since anything may log until the very end; what is left by then is printed.
Log &the_log() {
  static Log &l = *[] {
    std::atexit([] { print(the_log().take()); });
    return new Log;
  }();
  return l;
}
} // namespace

void log(LogKind kind, std::string_view text) {
  // Taken before the lock, so that waiting for it does not count; lines of two threads may
  // therefore stand slightly out of order.
  double at = machine::seconds();
  std::lock_guard hold(the_log().lock);
  the_log().waiting.push_back({kind, at, std::string(text)});
}
void log(std::string_view text) { log(LogKind::INFO, text); }
void warn(std::string_view text) { log(LogKind::WARNING, text); }
void error(std::string_view text) { log(LogKind::ERROR, text); }

void flush_log() {
  std::vector<LogLine> lines = the_log().take(); // what the sink logs itself waits for the next time
  print(lines);
  if (log_sink)
    for (const LogLine &line : lines) log_sink(line);
}

int failed_checks() {
  std::lock_guard hold(the_log().lock);
  return int(the_log().failed.size());
}
void check_failed(const char *what, const char *file, int line) {
  std::string text = std::string(file) + ":" + std::to_string(line) + ": should hold: " + what;
  if (under_test) {
    // An abort runs no exit handlers, so what still waits has to be printed here.
    print(the_log().take());
    std::fprintf(stderr, "%s\n", text.c_str());
    std::abort();
  }
  {
    // Held only in this block: error() takes the same lock, and a thread that locks it twice would
    // hang.
    std::lock_guard hold(the_log().lock);
    if (!the_log().failed.insert({file, line}).second) return;
  }
  error(text);
}
