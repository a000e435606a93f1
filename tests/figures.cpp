/*
 * Draws people from a Pose and a Look and checks the pictures by their pixels: the painted area
 * tells where feet and sword end, and whole images tell whether a detail shows at all. FOLK makes
 * a Look from a name and a seed, PERSON looks one up by its key, and PIXEL turns it into a
 * picture.
 */
#include "game/fx/figure.hpp"
#include <doctest/doctest.h>

namespace {
Rect box(const Pose &pose, const Look &look) { return PIXEL::frame(pose, look).image().used(); }
// Works on a copy, so shared values such as EXPLORER and armed stay as they are.
auto with(auto thing, auto change) {
  change(thing);
  return thing;
}
const Look EXPLORER{.hero = true};
} // namespace

TEST_CASE("everybody stands on the same ground, whatever their build and breath") {
  for (std::string build : {"avg", "slim", "stout", "tall", "old", "child"})
    for (double bob : {0, 1}) {
      CAPTURE(build);
      CHECK(box({.bob = bob}, {.folk = true, .build = build}).bottom() == 55);
    }
  CHECK(box({}, EXPLORER).bottom() == 55);
  CHECK(box({}, {.child = true}).bottom() == 55);
  CHECK(PIXEL::front({}, EXPLORER).image().used().bottom() == 55);
  for (double phase : {0., PI}) CHECK(box(ART::run_pose(phase), EXPLORER).bottom() == 55); // where one leg carries all
  const Pose squat{.legs = {.9, 2.3, -.5, 1.9}};
  // Bent legs alone lift the feet off the ground line at 55; grounded brings the whole figure down
  // until they nearly reach it again.
  CHECK(box(squat, EXPLORER).bottom() < 52);
  CHECK(box(with(squat, [](Pose &p) { p.grounded = true; }), EXPLORER).bottom() >= 54);
}

TEST_CASE("a picture shows all that is said of a person") {
  const Look folk{.folk = true, .outfit = "coat"};
  const Pose armed{.aim = {1, 0}};
  auto differs = [](const Texture &a, const Texture &b) { return a.image() != b.image(); };
  // Each look differs from EXPLORER in one field, so a field that the drawing or its key passes
  // over shows up as an equal picture.
  for (const Look &l :
    {with(EXPLORER, [](Look &l) { l.suit = "#c8643a"; }), with(EXPLORER, [](Look &l) { l.style = "curly"; }),
      with(EXPLORER, [](Look &l) { l.helmet = true; }), with(EXPLORER, [](Look &l) { l.pack_light = "#5fd8ff"; }),
      with(EXPLORER, [](Look &l) { l.metal = "#ffcc4a"; }), with(EXPLORER, [](Look &l) { l.scarf = "#40a0ff"; }),
      with(EXPLORER, [](Look &l) {
        l.ghost = Color{1, 1, 1, 0};
      })})
    CHECK(differs(PIXEL::frame({}, l), PIXEL::frame({}, EXPLORER)));
  for (const char *kind : {"charge", "rapid", "fire", "ice", "triple", "thornbloom", "rivet", "echo", "arc",
         "seam_charge", "sickle", "sword"})
    CHECK(
      differs(PIXEL::frame(with(armed, [&](Pose &p) { p.gun_kind = kind; }), EXPLORER), PIXEL::frame(armed, EXPLORER)));
  for (const char *item : {"staff", "mug", "book", "hammer", "wrench", "basket", "lantern"})
    CHECK(differs(PIXEL::frame({}, with(folk, [&](Look &l) { l.item = item; })), PIXEL::frame({}, folk)));
  CHECK(PIXEL::frame({.lean = .02}, EXPLORER) == PIXEL::frame({}, EXPLORER)); // but not what is less than a pixel
}

TEST_CASE("the greatsword goes on where the figure's picture ends") {
  Rect beyond = HERO::sword_overlay({1, 0}, "#e8ecf4", EXPLORER).image().used();
  CHECK(beyond.x == 60);
  CHECK(beyond.w > 1);
  CHECK(box({.aim = {1, 0}, .gun_kind = "sword"}, EXPLORER).right() == 56);
  // Aimed straight up, the blade leaves nothing for the overlay to show.
  CHECK(HERO::sword_overlay({0, -1}, "#e8ecf4", EXPLORER).image().empty());
}

TEST_CASE("townspeople are dressed by what they are called") {
  struct Case {
    const char *name;
    std::string outfit, item, build;
  };
  // An empty field means that the name does not settle it, so it isn't checked.
  for (const Case &c :
    {Case{"Smith Bran", "apron", "hammer", ""}, {"Dr. Kroy", "labcoat", "", ""}, {"Technician Ode", "labcoat", "", ""},
      {"Ilse of the rope-walk", "", "", ""}, {"Old Hunter Garrow", "", "staff", "old"},
      {"Little Nils, a kid", "", "", "child"}, {"Guard Tor", "armor", "", ""}})
    for (uint64_t seed = 0; seed < 30; seed++) {
      // Thirty seeds, because what the name says has to win over whatever the seed would choose.
      CAPTURE(std::string(c.name));
      Look l = FOLK::dress(c.name, seed);
      if (!c.outfit.empty()) CHECK(l.outfit == c.outfit);
      if (!c.item.empty()) CHECK(l.item == c.item);
      if (!c.build.empty()) CHECK(l.build == c.build);
      // Both strings joined are empty only if each of them is: a child has no beard and carries
      // nothing.
      if (l.build == "child") CHECK(l.beard + l.item == "");
      // The same name and seed must give the same look each time, or people would change between
      // visits.
      CHECK(PIXEL::_look_key(l) == PIXEL::_look_key(FOLK::dress(c.name, seed)));
      CHECK(FOLK::dress(c.name, seed, false, "ice").sleeves == "long");
      CHECK(FOLK::dress("Pigeon Keeper Ruth", seed).beard == "");
    }
  CHECK(FOLK::dress("Ilse of the rope-walk", 1).accent == Color("#d8b868"));
  CHECK(FOLK::dress("", 1, true).outfit == "labcoat");
}

TEST_CASE("hired hands have a look of their own") {
  // Compares addresses: the longer key leads to the very same look, not to an equal one.
  CHECK(PERSON::crew("vey_sallow") == &PERSON::look("vey"));
  CHECK(PERSON::crew("nobody") == nullptr);
  // look() falls back on kestrel for a key it doesn't know, where crew() gives null.
  CHECK(PIXEL::_look_key(PERSON::look("nobody")) == PIXEL::_look_key(PERSON::look("kestrel")));
}
