// The log. Any thread may write; the sink gets its lines on the main thread, at the end of the step or frame.
#pragma once
#include <functional>
#include <string>
#include <string_view>

enum class LogKind { INFO, GAME, WARNING, ERROR, COMMAND, REPLY };
void log(LogKind kind, std::string_view text);
void log(std::string_view text); // INFO
void warn(std::string_view text);
void error(std::string_view text);

struct LogLine {
  LogKind kind;
  double at; // seconds since the start
  std::string text;
};
extern std::function<void(const LogLine &)> log_sink; // warnings and errors also go to the error output
void flush_log();                                     // the tree calls it

inline bool under_test = false; // the tests set it
// A broken promise of the code, not of the player: ends a test, is logged in play.
void check_failed(const char *what, const char *file, int line);
int failed_checks(); // in how many places of the code
#define CHECK_THAT(what)                                                                                               \
  do {                                                                                                                 \
    if (!(what)) check_failed(#what, __FILE__, __LINE__);                                                              \
  } while (0)
