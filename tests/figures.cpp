#include "engine/app.hpp"
#include "game/fx/figure.hpp"
#include <doctest/doctest.h>

namespace {
Rect box(const Pose &pose, const Look &look) { return PIXEL::frame(pose, look).image().used(); }
} // namespace

TEST_CASE("everybody stands on the same ground, whatever their build and breath") {
  for (std::string build : {"avg", "slim", "stout", "tall", "old", "child"})
    for (double bob : {0, 1}) {
      CAPTURE(build);
      CHECK(box({.bob = bob}, {.folk = true, .build = build}).bottom() == 55);
    }
  CHECK(box({}, {.hero = true}).bottom() == 55);
  CHECK(box({}, {.child = true}).bottom() == 55);
  CHECK(PIXEL::front({}, {.hero = true}).image().used().bottom() == 55);
}

TEST_CASE("a picture shows all that is said of a person, and nothing else paints a new one") {
  const Look hero{.hero = true}, folk{.folk = true, .outfit = "coat"};
  const Pose armed{.aim = {1, 0}};
  auto with = [](auto thing, auto change) {
    change(thing);
    return thing;
  };
  auto differs = [](const Texture &a, const Texture &b) { return a.image() != b.image(); };
  for (const Look &l : {with(hero, [](Look &l) { l.suit = "#c8643a"; }), with(hero, [](Look &l) { l.style = "curly"; }),
         with(hero, [](Look &l) { l.helmet = true; }), with(hero, [](Look &l) { l.pack_light = "#5fd8ff"; }),
         with(hero, [](Look &l) { l.metal = "#ffcc4a"; }), with(hero, [](Look &l) { l.scarf = "#40a0ff"; }),
         with(hero, [](Look &l) {
           l.ghost = Color{1, 1, 1, 0};
         })})
    CHECK(differs(PIXEL::frame({}, l), PIXEL::frame({}, hero)));
  for (const char *kind : {"charge", "rapid", "fire", "ice", "triple", "thornbloom", "rivet", "echo", "arc",
         "seam_charge", "sickle", "sword"})
    CHECK(differs(PIXEL::frame(with(armed, [&](Pose &p) { p.gun_kind = kind; }), hero), PIXEL::frame(armed, hero)));
  for (const char *item : {"staff", "mug", "book", "hammer", "wrench", "basket", "lantern"})
    CHECK(differs(PIXEL::frame({}, with(folk, [&](Look &l) { l.item = item; })), PIXEL::frame({}, folk)));
  // A breath is no new picture until it moves a pixel.
  CHECK(PIXEL::frame({.lean = .02}, hero) == PIXEL::frame({}, hero));
}
