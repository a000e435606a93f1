// Each case runs in a process of its own, as many at once as there are cores, the longest first. So none can reach
// another, and one that breaks off ends only itself. What a case says shows only if it fails.
#define DOCTEST_CONFIG_IMPLEMENT
#include "engine/core/files.hpp"
#include "tests/each.hpp"
#include <cstdio>
#include <cstring>
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// The checks of the run time. A stored callback that took a local by reference is found only by the first; graphics
// drivers leak, so leaks are not looked for.
extern "C" const char *__asan_default_options() { return "detect_stack_use_after_return=1:detect_leaks=0"; }
extern "C" const char *__ubsan_default_options() { return "print_stacktrace=1"; }

namespace {
constexpr size_t SOME = 12; // of many like things, by the day

struct Case {
  std::string name;
  int place = 0; // among those that the filters let through
  double secs = 0;
};
std::vector<Case> cases;

struct Listing : doctest::IReporter {
  Listing(const doctest::ContextOptions &) {}
  void report_query(const doctest::QueryData &q) override {
    for (unsigned i = 0; i < q.num_data; i++) cases.push_back({q.data[i]->m_name, int(i) + 1});
  }
  void test_run_start() override {}
  void test_run_end(const doctest::TestRunStats &) override {}
  void test_case_start(const doctest::TestCaseData &) override {}
  void test_case_reenter(const doctest::TestCaseData &) override {}
  void test_case_end(const doctest::CurrentTestCaseStats &) override {}
  void test_case_exception(const doctest::TestCaseException &) override {}
  void subcase_start(const doctest::SubcaseSignature &) override {}
  void subcase_end() override {}
  void log_assert(const doctest::AssertData &) override {}
  void log_message(const doctest::MessageData &) override {}
  void test_case_skipped(const doctest::TestCaseData &) override {}
};
DOCTEST_REGISTER_LISTENER("listing", 0, Listing);

std::map<std::string, std::pair<const Each *, std::string>> many;
void test_thing() {
  auto &[each, thing] = many.at(doctest::getContextOptions()->currentTest->m_name);
  each->test(thing);
}
// A thing is touched if a changed file is named after it or names it.
void register_each(bool all, const std::string &touched) {
  for (const Each &e : rows<Each>()) {
    if (CHECKS && e.again) continue;
    std::vector<std::string> of = e.things();
    size_t step = all ? 1 : max(of.size() / SOME, size_t(1)), start = hash(e.key) % step;
    for (size_t i = 0; i < of.size(); i++) {
      if (i % step != start && touched.find("/" + of[i] + ".") == touched.npos &&
        touched.find('"' + of[i] + '"') == touched.npos)
        continue;
      auto it = many.emplace(std::string(e.key) + " " + of[i], std::pair{&e, of[i]}).first;
      doctest::detail::regTest(
        doctest::detail::TestCase(test_thing, "each", unsigned(many.size()), {}) * it->first.c_str());
    }
  }
}
std::string changes(const char *list) { // the names and texts of the files in a list
  std::string all, name;
  for (std::ifstream names(list); std::getline(names, name);) {
    std::ostringstream text;
    text << std::ifstream(name).rdbuf();
    all += "/" + name + "\n" + text.str();
  }
  return all;
}

int run_case(int argc, char **argv, const Case &c) {
  // Whoever works on the game also plays it: no test touches those settings and saves, nor finds what a killed one left.
  std::string folder = std::filesystem::temp_directory_path() / "tests_XXXXXX";
  if (!mkdtemp(folder.data())) return 1;
  setenv("TMPDIR", folder.c_str(), 1);
  user::set_folder(folder + "/user");
  doctest::Context context(argc, argv);
  context.setOption("minimal", true);
  context.setOption("first", c.place);
  context.setOption("last", c.place);
  int result = context.run();
  std::filesystem::remove_all(folder);
  return result;
}
} // namespace

int main(int argc, char **argv) {
  under_test = true;
  bool all = false;
  std::string touched;
  for (int i = 1; i < argc; i++) {
    if (!std::strcmp(argv[i], "--all")) all = true;
    if (!std::strncmp(argv[i], "--touched=", 10)) touched = changes(argv[i] + 10);
  }
  register_each(all, touched);
  {
    std::ostringstream nowhere;
    std::vector<const char *> how(argv, argv + argc);
    how.push_back("--list-test-cases");
    doctest::Context list(int(how.size()), how.data());
    list.setCout(&nowhere);
    list.run();
  }
  if (cases.empty()) return std::puts("No test has such a name."), 2;

  // What processor time each took the last time stands beside the builds, which share it. Of new ones, those that are
  // like many others are short.
  std::string notes = (std::filesystem::path(argv[0]).parent_path().parent_path() / "tests.times").string(), line;
  std::map<std::string, double> took;
  for (std::ifstream f(notes); std::getline(f, line);)
    if (size_t at = line.find(' '); at != line.npos) took[line.substr(at + 1)] = real(line.substr(0, at));
  for (Case &c : cases) c.secs = took.contains(c.name) ? took[c.name] : many.contains(c.name) ? 1 : 2;
  std::stable_sort(cases.begin(), cases.end(), [](const Case &a, const Case &b) { return a.secs > b.secs; });

  struct Running {
    Case *test;
    FILE *said; // shown only if it fails
  };
  std::string failed;
  size_t failures = 0, next = 0, cores = max(std::thread::hardware_concurrency(), 1);
  std::map<pid_t, Running> running;
  while (next < cases.size() || !running.empty()) {
    if (next < cases.size() && running.size() < cores) {
      std::fflush(nullptr);
      Case &c = cases[next++];
      FILE *said = std::tmpfile();
      if (pid_t child = fork())
        running[child] = {&c, said};
      else {
        for (int to : {STDOUT_FILENO, STDERR_FILENO}) dup2(fileno(said), to);
        int result = run_case(argc, argv, c);
        std::fflush(nullptr);
        _exit(result);
      }
      continue;
    }
    int status = 0;
    rusage used;
    pid_t child = wait4(-1, &status, 0, &used);
    auto [c, said] = running[child];
    running.erase(child);
    auto secs = [](timeval t) { return double(t.tv_sec) + double(t.tv_usec) / 1e6; };
    c->secs = secs(used.ru_utime) + secs(used.ru_stime);
    if (status) {
      failures++, failed += (failed.empty() ? ": \"" : ", \"") + c->name + '"';
      std::rewind(said);
      for (int letter; (letter = std::getc(said)) != EOF;) std::putchar(letter);
    }
    std::fclose(said);
    if (WIFSIGNALED(status)) std::printf("\"%s\" broke off: see above.\n", c->name.c_str());
  }
  std::ofstream f(notes);
  for (const Case &c : cases) took[c.name] = c.secs;
  for (auto &[name, secs] : took) f << number(secs) << " " << name << "\n";
  std::printf("%zu passed, %zu failed%s\n", cases.size() - failures, failures, failed.c_str());
  return failures > 0;
}
