#include "game/story/cast.hpp"
#include "game/services/goods.hpp"

Look my_look() {
  return {.hero = true,
    .suit = GameState::suit_color(),
    .skin = GameState::skin_color,
    .hair = GameState::hair_color,
    .style = GameState::hair_style};
}

void person(const View &v, const Look &look, Vec2 feet, const Pose &pose, Stance how) {
  Draw &d = *v.d;
  d.place(floor(feet - Vec2{0, 15 * how.zoom}), 0, Vec2{how.facing, 1} * how.zoom);
  d.pic(how.front ? PIXEL::front(pose, look) : PIXEL::frame(pose, look), PIXEL::OFFSET);
  if (how.tablet) d.rect({4, -9, 5, 6}, INK).rect({5, -8, 3, 4}, "#7fe0ff");
  d.place();
}
