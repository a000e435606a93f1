// The files of the worlds, data/worlds: a slip of the pen there would only show as something missing in a picture.
#include "game/services/worlds.hpp"
#include "engine/core/files.hpp"
#include "game/side/backdrop/scenery.hpp"
#include "game/side/props/decor.hpp"
#include <doctest/doctest.h>
#include <set>

namespace {
bool all_of(const std::string &line, const std::function<bool(const std::string &)> &ok) {
  auto words = split(line, " ");
  return std::all_of(words.begin(), words.end(), ok);
}
// Six lower-case hex digits and no #: ffc040 passes, FFC040 and #ffc040 do not.
bool is_colour(const std::string &word) {
  return word.size() == 6 && word.find_first_not_of("0123456789abcdef") == word.npos;
}
bool is_number(const std::string &word) { return word.find_first_not_of("-.0123456789") == word.npos; }

// Their guide tells what each key holds: "| `hall` `works` | text | ...".
std::map<std::string, std::string, std::less<>> keys_of_guide() {
  std::map<std::string, std::string, std::less<>> all;
  for (const std::string &row : split(files::read("data/worlds/README.md").value_or(""), "\n")) {
    auto cells = split(row, "|");
    // The row quoted above splits into an empty cell, the keys with a blank before them, their
    // form and the rest. Headings have no backtick after that blank and are passed over.
    if (cells.size() < 3 || !begins(cells[1], " `")) continue;
    for (const std::string &key : split(cells[1], " "))
      if (begins(key, "`")) all[key.substr(1, key.size() - 2)] = trim(cells[2]);
  }
  // A key that the guide has described keeps its form, as try_emplace overwrites nothing.
  for (const Decor &d : rows<Decor>()) all.try_emplace(d.key, "text");
  return all;
}
} // namespace

TEST_CASE("every line of a world's file means something") {
  auto known = keys_of_guide();
  // A guide that can't be read gives empty text and no error, so too few keys have to stop the
  // test here.
  REQUIRE(known.size() > 40);
  for (auto &[name, sheet] : worlds::sheets()) {
    CAPTURE(name);
    std::string word = name.substr(0, name.find('_'));
    CHECK((begins(name, "ground ") || !worlds::of(word).empty() || among(word, worlds::BY_THEME)));

    std::set<std::string> painted; // the colours that the painters of its open country ask for
    auto *open = worlds::line(name, "open");
    for (const std::string &layer : split(open ? *open : "", ";")) {
      const Art *art = row<Art>(split(trim(layer), " ")[0]);
      CHECK_MESSAGE((!open || art), "nobody paints ", layer);
      // A leading * is no part of the key: begins gives 1 or 0, and substr starts there.
      for (const std::string &key : split(art ? art->palette : "", " ")) painted.insert(key.substr(begins(key, "*")));
    }
    for (auto &[key, line] : sheet) {
      CAPTURE(key);
      CAPTURE(line);
      // A key that the guide lacks has to be a colour those painters ask for. For the others the
      // form names a type of value or, failing that, is itself the list of words allowed.
      auto form = known.find(key);
      if (form == known.end()) {
        CHECK(painted.contains(key));
        CHECK(all_of(line, is_colour));
      } else if (form->second == "colours")
        CHECK(all_of(line, is_colour));
      else if (among(form->second, "number numbers"))
        CHECK(all_of(line, is_number));
      else if (!among(form->second, "text words"))
        CHECK(among(line, form->second));
    }
  }
}

TEST_CASE("a window behind the next house goes dark only where it shows") {
  struct Street : Scenery {
    void build() override {
      for (int x : {10, 30}) {
        rect(x, 10, 6, 6, "#ffc040");
        goes_dark(x, 10, 6, 6, "#000000");
      }
      rect(13, 0, 40, 40, "#404040"); // in front of half of the one, and of all of the other
    }
  };
  LayerArt art = Street().paint({.gen = "street", .w = 64, .h = 40}, "pal");
  REQUIRE(art.lights.size() == 1);
  double shows = 0;
  for (const Rect &pane : art.lights[0].panes) shows += pane.w * pane.h;
  // The nearer house begins at x 13, so the window from 10 to 16 shows a strip 3 wide and 6 high.
  // The one from 30 to 36 is wholly covered and adds nothing.
  CHECK(shows == 3 * 6);
}
