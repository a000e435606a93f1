/*
 * Paints five sample bodies in four steps each and checks that every picture is wide enough, comes
 * out the same when painted again and changes with the pose, and that its outline meets the
 * ground; the glider is let off the ground and the leaper off the pose.
 */
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include <doctest/doctest.h>

namespace {
constexpr Anatomy RAM = "walker color #8a7a62 glow #e0e0ff w 48 h 36 len 13 tall 7.5 leg stout head horn back quills";
constexpr Anatomy HARE = "leaper color #8a6a48 w 40 h 32 leg stout head stalks tail club";
constexpr Anatomy KITE = "glider color #7a4a30 w 52 h 36 span 19 head beak";
constexpr Anatomy POD = "pod color #2a2a40 w 28 h 24 len 9 tall 7";
constexpr Anatomy ADDER = "serpent color #6a6460 w 52 h 26 tall 5 head maw pattern zigzag";
} // namespace

TEST_CASE("painted bodies stand on the floor in every step and show what they are about to do") {
  for (const Anatomy *a : {&RAM, &HARE, &KITE, &POD, &ADDER}) {
    CAPTURE(a->w);
    Creature c;
    // stand() places the picture by this body: at a height of 20, the outline must end 11 below
    // the centre.
    c.size = {30, 20}, c.on_floor = true;
    for (int step = 0; step < 4; step++) {
      Canvas at_rest = a->paint(step);
      Rect used = at_rest.image.used();
      CHECK(used.w > 20);
      // The outline lies on the ground, a pixel below the collision box.
      if (a->plan != "glider"_s) CHECK(used.bottom() - at_rest.height / 2. + a->stand(c).y == c.size.y / 2 + 1);
      CHECK(a->paint(step).image == at_rest.image);
      if (a->plan != "leaper"_s) CHECK(!(a->paint(step, 4, 4).image == at_rest.image));
    }
  }
}
