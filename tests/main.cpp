#define DOCTEST_CONFIG_IMPLEMENT
#include "engine/core/files.hpp"
#include <cstdio>
#include <doctest/doctest.h>
#include <filesystem>
#include <unistd.h>

// The checks of the run time. A stored callback that took a local by reference is found only by the first; graphics
// drivers leak, so leaks are not looked for.
extern "C" const char *__asan_default_options() { return "detect_stack_use_after_return=1:detect_leaks=0"; }
extern "C" const char *__ubsan_default_options() { return "print_stacktrace=1"; }

namespace {
unsigned failed, ran;
struct Count : doctest::IReporter {
  Count(const doctest::ContextOptions &) {}
  void test_run_end(const doctest::TestRunStats &s) override {
    failed = s.numTestCasesFailed, ran = s.numTestCasesPassingFilters;
  }
  void report_query(const doctest::QueryData &) override {}
  void test_run_start() override {}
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
DOCTEST_REGISTER_LISTENER("count", 0, Count);
} // namespace

int main(int argc, char **argv) {
  doctest::Context context(argc, argv);
  // Whoever works on the game also plays it: no test touches those settings and saves.
  user::set_folder(std::filesystem::temp_directory_path() / ("tests_" + std::to_string(getpid())));
  int result = context.run();
  std::filesystem::remove_all(user::folder());
  if (context.shouldExit()) return result; // it only listed them
  if (!ran) return std::puts("No test has such a name."), 2;
  std::printf("%u passed, %u failed\n", ran - failed, failed);
  return result;
}
