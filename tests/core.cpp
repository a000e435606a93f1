#include "engine/core/core.hpp"
#include "engine/core/files.hpp"
#include "engine/core/work.hpp"
#include <atomic>
#include <cstdlib>
#include <doctest/doctest.h>
#include <filesystem>
#include <thread>

TEST_CASE("a format from data never breaks, whatever it asks for") {
  for (auto [got, shows] : std::initializer_list<std::pair<std::string, const char *>>{
         {format("%d of %s", {3, "five"}), "3 of five"},
         {format("%02d:%04.1f", {7, 3.25}), "07:03.2"},
         {format("%7.1f|%-5s|%5s|%+d", {2.0, "Sköl", "Sköl", 4}), "    2.0|Sköl | Sköl|+4"},
         {format("%d%% %s %s", {2.9, 2.5, 100000.0}), "2% 2.5 100000"},
         {format("%05d %x", {-42, 255}), "-0042 ff"},
         {format("%d and %s", {"text"}), "text and %s"},
         {format("100% sure %", {1}), "100% sure %"},
         {format("%d %d", {1e300, std::nan("")}), "9223372036854775807 0"},
       })
    CHECK(got == shows);
  CHECK(format("%999999999d", {1}).size() < 1000);
}

TEST_CASE("texts are counted and changed by characters, and broken bytes read as question marks") {
  CHECK(upper("Sköll ó á ÷ æ") == "SKÖLL Ó Á ÷ Æ");
  CHECK(lower("SKÖLL × Æ") == "sköll × æ");
  CHECK(as_words("glow_moth") == "Glow Moth");
  CHECK(first_chars("óáö", 2) == "óá");
  CHECK(chars("a—\U0001F600") == U"a—\U0001F600");
  for (const char *broken : {"\xff", "\xc3", "\xe2\x80", "\xc0\xaf", "\xed\xa0\x80", "\xf4\x90\x80\x80"})
    CHECK(chars(broken)[0] == U'?');
  CHECK(split("a,,b;", ",;") == std::vector<std::string>{"a", "", "b", ""});
  CHECK(whole(" -12 ") == -12);
  CHECK(whole("2.9") == 2);
  CHECK(whole("12 apples", 5) == 5);
  CHECK(real("nan", 1) == 1);
}

TEST_CASE("jobs may share out their own work, wait for each other, and fail, without leaving anybody waiting") {
  std::atomic<int> sum = 0;
  work([&] { each(1000, [&](int i) { sum += i; }); }).wait();
  CHECK(sum == 499500);

  sum = 0;
  std::vector<Job> jobs;
  for (int i = 0; i < 4000; i++)
    jobs.push_back(work([&, before = i ? jobs.back() : Job{}] {
      before.wait();
      sum++;
    }));
  jobs.back().wait();
  CHECK(sum == 4000);

  std::vector<std::string> lines;
  log_sink = [&](const LogLine &l) { lines.push_back(l.text); };
  work([] { throw std::runtime_error("no paint"); }).wait();
  each(3, [&](int i) { i == 1 ? throw 1 : sum++; });
  CHECK(sum == 4002);
  CHECK(lines.empty()); // the sink hears nothing before the flush
  flush_log();
  log_sink = nullptr;
  CHECK(lines == std::vector<std::string>{"A job ended early: no paint", "A job ended early."});
}

// In a program of its own, since nothing begins again after the end of all work.
TEST_CASE("work that is still queued at the end gets done, and late work at once" * doctest::skip()) {
  std::atomic<int> done = 0;
  for (int i = 0; i < 100; i++) work([&] { done++; });
  finish_work();
  CHECK(done == 100);
  std::thread::id here;
  work([&] { here = std::this_thread::get_id(); });
  CHECK(here == std::this_thread::get_id());
}
TEST_CASE("the program ends its work in order") {
  std::string self = std::filesystem::read_symlink("/proc/self/exe");
  CHECK(
    std::system((self + " --no-skip -tc='work that is still queued*' | grep -q ' 1 passed | 0 failed'").c_str()) == 0);
}
