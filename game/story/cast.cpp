/*
 * Draws one figure of a picture, the player's explorer or one of the cast, with a shadow, a blink
 * of its own and, where asked, a small tablet.
 */
#include "game/story/cast.hpp"
#include "game/services/suit_weapons.hpp"

Look my_look() {
  return {.hero = true,
    .suit = GameState::suit_color(),
    .skin = GameState::skin_color,
    .hair = GameState::hair_color,
    .style = GameState::hair_style};
}

void person(const View &v, const Look &look, Vec2 feet, Pose pose, Stance how) {
  double own = 9 * look.hair.r + 5 * look.skin.g; // two never blink together
  // Only open eyes blink, so a pose that sets them otherwise keeps them.
  if (pose.eye == "open" && blink(v.t + own, 3.7, 3.55)) pose.eye = "closed";
  v.rect({feet.x - 7, feet.y + how.ground, 14, 2}, {0, 0, 0, .4});
  Draw &d = *v.d;
  // Facing -1 mirrors the figure, and the tablet with it.
  d.place(floor(feet - Vec2{0, 15}), 0, {how.facing, 1});
  d.pic(how.front ? PIXEL::front(pose, look) : PIXEL::frame(pose, look), PIXEL::OFFSET);
  if (how.tablet) d.rect({4, -9, 5, 6}, INK).rect({5, -8, 3, 4}, "#7fe0ff");
  d.place();
}
