// The rooms in which machines are tried, tests/rooms/*.txt: each has a relic that one only reaches with the machine.
//   Trial t("cinder_jets");  t.hold("move_right").run(60);
#pragma once
#include "tests/bench.hpp"
#include <doctest/doctest.h>

inline std::vector<std::string> all_trials() {
  auto names = files::list("tests/rooms", ".txt");
  for (std::string &name : names) name.resize(name.size() - 4);
  return names;
}
inline std::string trial_text(const std::string &id) { return files::read("tests/rooms/" + id + ".txt").value_or(""); }

struct Trial : Bench {
  explicit Trial(const std::string &id) : Bench(rows(id), trial_text(id).substr(trial_text(id).find("@@") + 3), id) {}
  static std::vector<std::string> rows(const std::string &id) {
    auto all = split(trial_text(id), "\n");
    all.erase(std::find(all.begin(), all.end(), "@@"), all.end());
    return all;
  }
  bool done() const { // he has the relic
    for (int y = 0; y < level->file.grid.h; y++)
      for (int x = 0; x < level->file.grid.w; x++)
        if (level->file.grid.at(x, y) == '*') return GameState::collected.has(level->cell_key({x, y}));
    return false;
  }
  Trial &until(const std::function<bool()> &done, double secs = 20) { // false in the end fails the test
    int left = int(60 * secs);
    while (!done() && left--) app.steps(1);
    CHECK_MESSAGE(
      left >= 0, "it took too long, with the explorer at ", explorer->pos.x / TILE, " ", explorer->pos.y / TILE);
    return *this;
  }
};
