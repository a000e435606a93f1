/*
 * Paints murals and walls into images and compares their pixels, then opens a room with windows
 * and counts what came of its lines. Murals and wall layers are made with fixed seeds, so two
 * paintings can differ only by what a test changed between them. Comparisons with a blank wall or
 * with bare writing show what a single setting adds or hides.
 */
#include "game/side/backdrop/walls.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/space_window.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
Mural mural(const char *kind, Rect box, const char *text = "", const char *backing = "") {
  Mural m{.kind = kind, .text = text, .backing = backing, .box = box, .seed = 7};
  m.stone = material_ramp("#5a5a52");
  return m;
}
// The kind must be a key of the MuralKind table, as the row is used without a check.
Image painted(const Mural &m) { return row<MuralKind>(m.kind)->paint(m); }
// A border of # round blanks: room(4, 3) gives "####", "#  #", "####". The width must be at least
// 2, or w - 2 wraps round.
std::vector<std::string> room(int w, int h) {
  std::vector<std::string> all(size_t(h), std::string(size_t(w), '#'));
  for (int y = 1; y < h - 1; y++) all[size_t(y)] = "#" + std::string(size_t(w) - 2, ' ') + "#";
  return all;
}
// Looks at direct children only; what hangs deeper is not counted.
template <class T> int count(Level &l) {
  int n = 0;
  for (Node *c : l.children()) n += bool(as<T>(c));
  return n;
}
} // namespace

TEST_CASE("every mural shows something on everything it can stand on, and always the same") {
  for (const MuralKind &k : rows<MuralKind>()) {
    Image one = painted(mural(k.key, {0, 0, 9, 4}, "KEEP IT SHUT"));
    CHECK_MESSAGE(!one.empty(), std::string(k.key));
    CHECK_MESSAGE(one == painted(mural(k.key, {0, 0, 9, 4}, "KEEP IT SHUT")), std::string(k.key));
  }
  for (const Backing &b : rows<Backing>())
    for (double foot : {-1., 170.}) { // on a floor, and without one near
      // " / " holds a line break and blanks but no letter, so it counts as no text.
      Mural m = mural("chalk", {0, 0, 9, 4}, "KEEP IT SHUT", b.key), none = mural("chalk", {0, 0, 9, 4}, " / ", b.key);
      m.foot = none.foot = foot;
      CHECK_MESSAGE(painted(m).used().w > painted(mural("chalk", {0, 0, 9, 4}, "KEEP IT SHUT")).used().w, b.key);
      CHECK_MESSAGE(painted(none).empty(), b.key); // nobody puts up an empty board
    }
}

TEST_CASE("writing finds its lines, and wide words stay in their box") {
  auto high = [](const char *text) { return painted(mural("scratch", {0, 0, 4, 4}, text)).used().h; };
  CHECK(high("soup / soup") > high("soup") + 8);
  // An empty line between two others takes no room.
  CHECK(high("soup // soup") == high("soup / soup"));
  CHECK(high("soup and soup and more soup") > high("soup") + 8);
  // Numbers far beyond what fits, and a # without a name: the image must keep the box's 2 cells of
  // 32 pixels.
  for (const char *picture :
    {"#tally 130", "#cats 130", "#runes 40", "#beast", "#lizard", "#moth", "#map", "#unheard 3", "#"})
    CHECK(painted(mural("scratch", {0, 0, 2, 1}, picture)).w == 64);
}

TEST_CASE("several murals of the great tree are one tree") {
  auto part = [](double x, double w) {
    Mural m = mural("tree", {x, 0, w, 12});
    m.args = {20, 11};
    return painted(m);
  };
  Image whole = part(0, 40), right = part(20, 20);
  int other = 0;
  // 20 cells of 32 pixels are 640, where the right part begins in the whole. A tree drawn from
  // each mural's own left edge would not match there.
  for (int y = 0; y < whole.h; y++)
    for (int x = 4; x < right.w; x++) other += whole.get(x + 640, y) != right.get(x, y);
  CHECK(other == 0);
}

TEST_CASE("nothing of a wall looks out from behind what hangs on it") {
  auto wall = [](const char *has, const char *hung, const char *ledges = "") {
    LayerSpec s{.gen = "long_wall",
      .w = 1024,
      .h = 288,
      .keys = {{"pal", Ramp{"#101418", "#20262c", "#343c44", "#4a545c"}}, {"of", "plate"}, {"band", "conduit"},
        {"has", has}, {"hung", hung}, {"ledges", ledges}},
      .seed = 3,
      .wall = true};
    return row<Art>(s.gen)->paint(s, row<Art>(s.gen)->palette).image;
  };
  Rect box{300, 20, 260, 200};
  auto shows = [&](const Image &a, const Image &b) { return a.crop(box) != b.crop(box); };
  // Shows first that there is something in the box to hide; otherwise the next check would prove
  // nothing.
  CHECK(shows(wall("tank racks screens", ""), wall("blank", "")));
  // The hung piece reaches from 284, 4 to 576, 236, which is 16 pixels beyond the box on each
  // side.
  CHECK_FALSE(shows(wall("tank racks screens", "284 4 292 232;"), wall("blank", "")));
  CHECK(wall("tank racks screens", "284 4 292 232;") != wall("blank", "")); // beside it they stand as ever

  // shows holds box by reference, so it now compares the top 140 rows, with the ledge at 80 to 94.
  // The poster finds no room there, the sign does.
  box = {0, 0, 1024, 140}; // a ledge before the upper storey leaves room for what is small
  CHECK_FALSE(shows(wall("poster", "", "0 80 1024 14;"), wall("blank", "")));
  CHECK(shows(wall("sign", "", "0 80 1024 14;"), wall("blank", "")));
}

TEST_CASE("windows show what is outside, and broken lines show nothing") {
  // The numbers are two corners in cells, so "9 9 4 4" ends before it begins, and "view 3" lacks
  // three of its four.
  Bench b(room(40, 14),
    "theme: station\ninside: works\nwindow: space 2 2 8 7 drift\nwindow: space 12 2 22 7\nwindow: view 26 3 28 8\n"
    "window: space 9 9 4 4\nwindow: hole 1 1 2 2\nwindow: view 3\nmural: chalk 3\nmural: nonsense 1 1 4 4\n"
    "mural: chalk 9 9 4 4 | no\nmural: chalk 30 3 34 5 | yes",
    "meridian_test");
  CHECK(count<Outside>(*b.level) == 2);
  std::vector<Passing *> all;
  for (Passing *p : space_window) all.push_back(p);
  // Stops the test here if one is missing, as both are used by index below.
  REQUIRE(all.size() == 2);
  CHECK(!all[0]->has_planet);
  CHECK(all[1]->has_planet); // the largest
  // Both start close to the end of their way, so that a short run sees the ship still there and a
  // longer one sees ship and body gone.
  all[0]->show_ship(.9), all[0]->show_body(.99), all[1]->show_body(.5);
  b.run(30);
  CHECK(all[0]->ship_passes());
  b.run(300);
  CHECK(!all[0]->ship_passes());
  CHECK(!all[0]->body_passes());
}
