/*
 * Checks the base that the rest of the engine stands on: formatting and text, jobs, values with
 * their two text forms, and access to the player's folder. Cases that touch the disk hold a
 * UserFolder, which points user at a temporary place and removes it when the case ends. Several
 * work on real processes, with fork, signals, a file size limit or a second run of this same
 * program, so they need Linux. Damaged and odd inputs come from the shared random source rnd.
 */
#include "engine/core/core.hpp"
#include "engine/core/claim.hpp"
#include "engine/core/files.hpp"
#include "engine/core/work.hpp"
#include <atomic>
#include <csignal>
#include <cstdlib>
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

TEST_CASE("a format from data never breaks, whatever it asks for") {
  // Widths count characters, not bytes, so "Sköl" still gets one blank in a field of five. A
  // placeholder whose value does not fit stays as written. Reals lose their fraction under %d, and
  // those no integer can hold are clamped, NaN to 0, since converting them directly is undefined
  // in C++.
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
  // A width from data is capped, or one short format could ask for a gigabyte.
  CHECK(format("%999999999d", {1}).size() < 1000);
}

TEST_CASE("texts are counted and changed by characters, and broken bytes read as question marks") {
  // ÷ and × sit among the accented letters at the same distance as a small letter from its
  // capital, so shifting the whole range would turn one into the other.
  CHECK(upper("Sköll ó á ÷ æ") == "SKÖLL Ó Á ÷ Æ");
  CHECK(lower("SKÖLL × Æ") == "sköll × æ");
  CHECK(title_case("glow_moth") == "Glow Moth");
  CHECK(first_chars("óáö", 2) == "óá");
  CHECK(chars("a—\U0001F600") == U"a—\U0001F600");
  // In turn a stray byte, two sequences cut short, an overlong form, a surrogate, and a code past
  // the end of Unicode.
  for (const char *broken : {"\xff", "\xc3", "\xe2\x80", "\xc0\xaf", "\xed\xa0\x80", "\xf4\x90\x80\x80"})
    CHECK(chars(broken)[0] == U'?');
  CHECK(split("a,,b;", ",;") == std::vector<std::string>{"a", "", "b", ""});
  CHECK(whole(" -12 ") == -12);
  CHECK(whole("2.9") == 2);
  // The whole text must be a number apart from blanks around it, otherwise the fallback is
  // returned.
  CHECK(whole("12 apples", 5) == 5);
  CHECK(real("nan", 1) == 1);
}

TEST_CASE("jobs may share out their own work, wait for each other, and fail, without leaving anybody waiting") {
  std::atomic<int> sum = 0;
  // The outer job waits for work it hands out itself. If waiting merely blocked a worker, jobs
  // like this could occupy them all and never end.
  work([&] { each(1000, [&](int i) { sum += i; }); }).wait();
  CHECK(sum == 499500);

  sum = 0;
  std::vector<Job> jobs;
  // A chain in which each job waits for the one before it, far longer than there are threads. The
  // first waits on an empty Job, which returns at once.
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
  // One of the three throws and the other two still count, so 4000 becomes 4002.
  each(3, [&](int i) { i == 1 ? throw 1 : sum++; });
  CHECK(sum == 4002);
  CHECK(lines.empty()); // the sink hears nothing before the flush
  flush_log();
  // The sink refers to the local lines and must be taken away before they go out of scope.
  log_sink = nullptr;
  CHECK(lines == std::vector<std::string>{"A job ended early: no paint", "A job ended early."});
}

// In a program of its own, since nothing begins again after the end of all work.
TEST_CASE("work that is still queued at the end gets done, and late work at once" * doctest::skip()) {
  std::atomic<int> done = 0;
  for (int i = 0; i < 100; i++) work([&] { done++; });
  finish_work();
  CHECK(done == 100);
  // Starts as the id of no thread. There is no wait below, so the check holds only if the job ran
  // here, before work returned.
  std::thread::id here;
  work([&] { here = std::this_thread::get_id(); });
  CHECK(here == std::this_thread::get_id());
}
TEST_CASE("the program ends its work in order") {
  std::string self = std::filesystem::read_symlink("/proc/self/exe");
  // The exit code of a pipe is that of grep, so the summary itself must report one passed case. A
  // filter that matched nothing would fail too.
  CHECK(std::system(
          ("'" + self + "' --no-skip -tc='work that is still queued*' | grep -q '^1 passed, 0 failed'").c_str()) == 0);
}

namespace {
// Gathers the awkward values: 1 beside 1.0, a negative zero, a colour brighter than 1, escapes, an
// empty key, empty containers, infinity and the smallest integer.
Value sample() {
  return Value::dict(
    {{"whole", 1}, {"real", 1.0}, {"small", -.1}, {"text", "a\"\n\\\x01Sköl"}, {"deep:3", Vec2{1, -0.0}},
      {"hair", Color("#5a3a22")}, {"glow", Color{1.9, .1, 0, .5}}, {"", Value()}, {"flag", true},
      {"list", Value::list({Value::list(), Value::dict(), Value::list({1, "one", 1e300}), INFINITY, INT64_MIN})}});
}
} // namespace

TEST_CASE("a value reads back as it was, kinds and order included; cut anywhere it gives nothing") {
  Value v = sample();
  std::string text = write(v);
  CHECK(parse(text) == v);
  // -0.0 equals 0.0, so the comparison above would not notice a lost sign.
  CHECK(std::signbit(parse(text)["deep:3"](Vec2{}).y));
  // NaN never equals itself and has to be asked for. The fallback 0.0 would show a failed read.
  CHECK(std::isnan(parse(write(std::nan("")))(0.0)));
  for (size_t n = 0; n < text.size(); n++) CHECK(!parse(text.substr(0, n)));
  // A lone number cut short must fail as well, so its written form has to mark where it ends.
  CHECK(!parse(write(12).substr(0, 2)));
  for (int i = 0; i < 10000; i++) {
    double x = std::bit_cast<double>(uint64_t(rnd.u32()) << 32 | rnd.u32());
    // Random bits reach tiny, huge and infinite numbers, and each must come back exactly. NaN is
    // left out as it equals nothing.
    if (x == x) CHECK(parse(write(x)) == Value(x));
  }
  // Nesting has a limit, as endless recursion would overrun the stack.
  CHECK(!parse(std::string(100000, '[')));
  CHECK(!json(std::string(100000, '[')));
}

TEST_CASE("no damage to a text does worse than giving nothing or other values") {
  std::string text = write(sample()), doc = to_json(sample());
  for (int i = 0; i < 20000; i++) {
    std::string t = i % 2 ? text : doc;
    for (int k = 0; k < 3; k++) {
      size_t at = size_t(rnd.whole(0, int(t.size()) - 1));
      if (rnd.chance(.5))
        t[at] = rnd.chance(.5) ? char(rnd.u32()) : rnd.pick(text);
      else
        t.erase(at, size_t(rnd.whole(1, 8)));
    }
    Value v = i % 2 ? parse(t) : json(t);
    // What still reads must settle into one written form. Texts are compared because a NaN inside
    // would make equal values differ. For JSON it is enough to survive.
    if (v && i % 2) CHECK(write(parse(write(v))) == write(v));
  }
}

TEST_CASE("copies of a value are independent, and thousands of keys keep their order") {
  Value a, b;
  for (int i = 0; i < 5000; i++) a.set("key" + std::to_string(i), i);
  b = a;
  // The number under key7 gives way to a dictionary holding a as it is now, so the later change of
  // key4999 in a must not show up inside.
  b.edit("key7").set("inner", a);
  b.erase("key0");
  a.set("key4999", "last").set("new", 1);
  CHECK(a.size() == 5001);
  CHECK(a["key7"] == Value(7));
  CHECK(b["key7"]["inner"]["key4999"](0) == 4999);
  CHECK(!b.has("key0"));
  CHECK(b["key1"](0) == 1);
  CHECK(b.items().back().first == "key4999");
  CHECK(a["missing"]["too"]("hull", 30.0) == 30);

  Value crew = Value::list({"pip", 3, ""});
  CHECK(crew.has("pip"));
  CHECK(!crew.has("3"));
  CHECK(crew.erase(""));
  CHECK(!crew.has(""));
  CHECK(crew.size() == 2);
  // A value of another kind gives the fallback, here for a number asked for as text.
  CHECK(a["key1"]("text") == "text");
  // The source lies inside the target, so it must be secured before the old contents are let go.
  a = a["key4999"];
  CHECK(a("") == "last");
}

TEST_CASE("JSON keeps the order of keys, reads numbers as reals, and tells where it is wrong") {
  Value v = json(R"({"b": 1, "a": {"at": [3, 4.5], "tint": "#ff0000"}, "c": [true, null, "x"]})");
  CHECK(v.items()[0].first == "b");
  CHECK(v["b"] == Value(1.0));
  CHECK(v["a"]("at", Vec2{}) == Vec2{3, 4.5});
  CHECK(v["a"]("tint", Color{}) == Color("#ff0000"));
  CHECK(v["c"].texts() == std::vector<std::string>{"x"});
  CHECK(json(to_json(v)) == v);
  std::string fault;
  CHECK(!json("{\"a\": 1,\n oops}", &fault));
  CHECK(holds(fault, "line 2"));
}

namespace {
struct UserFolder { // an empty one for each test
  std::filesystem::path at = std::filesystem::temp_directory_path() / "core";
  UserFolder() {
    std::filesystem::remove_all(at);
    // The player's folder lies one level down, which leaves room beside it for things that must
    // stay out of reach.
    user::set_folder(at / "mine/");
  }
  ~UserFolder() {
    user::set_folder("");
    std::filesystem::remove_all(at);
  }
};
} // namespace

TEST_CASE("a save that does not fit on the disk says so and leaves the old one as it was") {
  UserFolder folder;
  CHECK(user::write("saves/slot_1.save", "first") == "");
  CHECK(user::write("saves/slot_1.save", "second") == "");
  CHECK(user::read("saves/slot_1.save.bak") == "first");

  rlimit was{};
  getrlimit(RLIMIT_FSIZE, &was);
  rlimit tight{1000, was.rlim_max};
  // Going over the size limit raises this signal, which would end the program. Ignored, the write
  // fails with an error instead.
  auto handler = std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &tight);
  std::string fault = user::write("saves/slot_1.save", std::string(5000, 'x'));
  // The limit holds for the whole process, so it is lifted before anything is checked. Only the
  // soft limit was lowered, which allows this.
  setrlimit(RLIMIT_FSIZE, &was);
  std::signal(SIGXFSZ, handler);

  CHECK(fault != "");
  CHECK(user::read("saves/slot_1.save") == "second");
  // The failed attempt leaves no temporary file behind.
  CHECK(user::list("saves") == std::vector<std::string>{"slot_1.save", "slot_1.save.bak"});
}

TEST_CASE("whoever ends the program while it writes keeps the old file or the new one") {
  UserFolder folder;
  std::string page(20000, 'x');
  CHECK(user::write("settings.cfg", page) == "");
  for (int i = 0; i < 30; i++) {
    pid_t writer = fork();
    if (!writer)
      for (;;) user::write("settings.cfg", page);
    // The delay grows from 1000 to 3813 microseconds, so the kills land at different moments of a
    // write. Old and new contents are the same page, so any other result is a torn or missing
    // file.
    usleep(useconds_t(1000 + 97 * i));
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);
    CHECK(user::read("settings.cfg") == page);
  }
}

TEST_CASE("of two programs that run at once only one has the player's folder") {
  UserFolder folder;
  auto gets_it = [] {
    pid_t other = fork();
    // The child answers through its exit code, 1 for a claim that succeeded. _exit keeps it from
    // running the parent's cleanup. Its claim ends with it.
    if (!other) _exit(claim(user::folder()));
    int code = 0;
    waitpid(other, &code, 0);
    return WEXITSTATUS(code) == 1;
  };
  CHECK(gets_it());
  CHECK(claim(user::folder())); // the other has ended
  CHECK(!gets_it());
}

TEST_CASE("nothing leaves the player's folder") {
  UserFolder folder;
  // Also creates the folders that the lines below put things into.
  CHECK(user::write("inside", "") == "");
  std::string outside = folder.at / "outside";
  std::ofstream(outside) << "secret";
  // A link inside that leads out contains no "..", so looking at the text of a path is not enough
  // to catch it.
  std::filesystem::create_symlink(folder.at, folder.at / "mine/link");
  for (std::string path :
    std::initializer_list<std::string>{"../outside", "saves/../../outside", outside, "link/outside", "", "."}) {
    CAPTURE(path);
    CHECK(!user::read(path));
    CHECK(user::write(path, "x") != "");
    CHECK(user::remove(path) != "");
    CHECK(user::rename("inside", path) != "");
  }
  CHECK(id_path("data/levels/", "../../etc/passwd", ".txt") == "");
  CHECK(!files::exists("")); // nor does such an id name a file
  CHECK(id_path("data/levels/", "mine_1", ".txt") == "data/levels/mine_1.txt");
  // One underscore replaces each character that is not allowed, also where it takes two bytes as ö
  // does.
  CHECK(safe_name("../my öre") == "___my__re");
}

TEST_CASE("a link reaches the desktop's opener as one plain argument") {
  UserFolder folder;
  std::filesystem::create_directories(folder.at);
  // The script put in the opener's place writes the number of its arguments, the first one, and a
  // dot as the end mark. Streaming a path puts it in quotes, which the shell needs as well.
  std::ofstream(folder.at / "xdg-open") << "#!/bin/sh\nprintf '%s.' \"$#$1\" > " << (folder.at / "mine") << "\n";
  std::filesystem::permissions(folder.at / "xdg-open", std::filesystem::perms::owner_all);
  std::string path = std::getenv("PATH");
  setenv("PATH", (folder.at.string() + ":" + path).c_str(), 1);
  CHECK(machine::open_link("https://example.org/?a=$(id)&b;c"));
  setenv("PATH", path.c_str(), 1);
  std::string got;
  // The opener runs by itself, so its output is awaited for up to five seconds, until the dot
  // shows that it is complete.
  for (int i = 0; i < 500 && !ends(got, "."); i++) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    std::ifstream(folder.at / "mine") >> got;
  }
  CHECK(got == "1https://example.org/?a=$(id)&b;c.");
  CHECK(!machine::open_link("file:///etc/passwd"));
  CHECK(!machine::open_folder("/nowhere"));
}
