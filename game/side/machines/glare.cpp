/*
 * Lets slanting sunlight into a room, brightens it in a cycle and heats up the player while he
 * stands in it. The shafts that are drawn are traced once when the room settles and then refreshed
 * in turns, whereas the question whether a point is lit is answered afresh by a ray toward the
 * sun. Heat gathers from step to step and hurts when it is full. Other code can ask whether a
 * point is in the sun and where the sun stands.
 */
#include "game/fx/grade.hpp"
#include "game/services/record.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
enum { STEADY, RISE, FLARE };
constexpr double SHAFT = 16, STEEPEST = deg(75);
constexpr size_t TURNS = 20; // frames until each shaft has been looked at again
constexpr Color LIGHT = "#fff0c8", COOL = "#ffd070", HOT = "#ff4a3a";
const State NAMES[] = {"steady", "rise", "flare"};
constexpr double GONE = -.4; // as bright: nothing is seen of it
// Both go by phase: the brightness it moves toward, and the heat gained per second with the
// sun_veil. Without the veil the heat is doubled.
constexpr double BRIGHT[] = {.3, .65, 1}, HEATS[] = {.07, .2, .55};

// A fierce sun, which flares up now and then. Whoever stands in its light grows hot; shade cools him.
struct Glare : Machine {
  // Of these lengths only the 1.2 of RISE is used every time; the other two phases draw theirs
  // anew as they begin, and read sets the first.
  double lean = 0, reach = 0, heat = 0, bright = .3, hiss = 0, strong = 1, secs[3] = {5, 1.2, 2.6};
  Cycle round{secs};
  size_t looks = 0;
  bool lit = false;
  struct Shaft {
    Vec2 from, to;
  };
  std::vector<Shaft> shafts;

  // The limit of 75 degrees also keeps down().y at .25 or more, and reach and shines_on divide by
  // it.
  void read(const Rec &r) { lean = clamp(deg(r.r(0)), -STEEPEST, STEEPEST), z = 3, round.left = rnd.real(4, 6); }
  Vec2 down() const { return {-std::sin(lean), std::cos(lean)}; }
  bool works() const override { return round.at == FLARE; }
  State phase() const override { return NAMES[round.at]; }
  void use() override { // it flares up at once
    if (round.at == STEADY) round.left = 0;
  }
  bool shines_on(Vec2 at) const {
    for (Boss *b : bosses)
      if (b->shades(at)) return false;
    // Goes back along the light to 64 px above the room: from y = 200 under an upright sun that is
    // 264 px.
    return !ray(at, at - down() * ((at.y + 64) / down().y));
  }
  Vec2 heart(Vec2 near) const override { return shines_on(near) ? near : NOWHERE; }
  void settle() override {
    Color sky = level()->look.sky;
    strong = 1 + 3 * max((sky.r + sky.g + sky.b) / 3 - .4, 0); // a pale sky would swallow it
    Vec2 size = level()->level_size, way = down();
    // How far the light drifts sideways over the room's height: at 45 degrees, as far as the room
    // is high. The row of shafts is longer by that much on the side the light comes from, or a
    // corner would stay dark.
    double aside = std::tan(lean) * size.y;
    reach = size.y / way.y + 64;
    for (double x = min(aside, 0) - (lean < 0 ? 64 : 0); x < size.x + max(aside, 0) + 64; x += SHAFT) {
      Vec2 from = Vec2{x, -32} - way * 4;
      if (!bodies(Shape::circle(0), from, 1).empty()) continue; // rock goes on above the room, and shades it
      shafts.push_back({from, end_of(from)});
    }
  }
  Vec2 end_of(Vec2 from) const {
    Vec2 far = from + down() * reach;
    auto end = ray(from, far);
    return end ? end->at : far;
  }
  void frame(double) override { // stones tip and walls break: their shade follows, a few shafts at a time
    looks = (looks + 1) % TURNS;
    // Every twentieth shaft, beginning one further each frame.
    for (size_t i = looks; i < shafts.size(); i += TURNS) shafts[i].to = end_of(shafts[i].from);
  }
  void step(double dt) override {
    if (level()->has("boss") && !bosses.first()) { // whose shadow lies still across the floor, and there is no other
      bright = toward(bright, GONE, 2 * dt), heat = max(heat - .5 * dt, 0), lit = false;
      return;
    }
    if (round.step(dt)) switch (round.at) {
      case STEADY: round.left = rnd.real(4.5, 6.5); break;
      case RISE: Audio::play("hiss", -10, .4); break;
      case FLARE:
        round.left = rnd.real(2.2, 3);
        Audio::play("ignite", -6, .5);
        screen_grade.call(&ScreenGrade::hurt_flash, .25);
      }
    bright = toward(bright, BRIGHT[round.at], 2 * dt);
    hiss -= dt;
    Player *p = player();
    if (!p) return;
    lit = shines_on(p->pos - Vec2{0, 8}) && !at_rest(p->pos);
    // A flare without the veil adds 1.1 a second, so a cool player is hurt after about .9 seconds.
    // Shade takes away .5 a second.
    heat += dt * (lit ? HEATS[round.at] * (GameState::gear.has("sun_veil") ? 1 : 2) : -.5);
    if (lit && works() && hiss <= 0) hiss = .5, Audio::play("hiss", -16, 1.4);
    heat = max(heat, 0);
    // Heat falls back to half, not to nothing: if he stays in the flare it is full again in about
    // .45 seconds.
    if (heat >= 1) heat = .5, p->hurt(1, p->pos - Vec2{0, 60}, false, true);
  }
  void draw(Draw &d) override {
    // At GONE the sum is .05 - .052, just below zero, and max makes that no light at all.
    Color c = fade(LIGHT, max(strong * (.05 + .13 * bright), 0));
    for (const Shaft &s : shafts) d.poly({s.from, s.from + Vec2{SHAFT, 0}, s.to + Vec2{SHAFT, 0}, s.to}, c);
    for (size_t i = 0; i < shafts.size(); i++) { // what drifts in it
      const Shaft &s = shafts[i];
      Vec2 at = mix(s.from, s.to, mod(.03 * now.live + .37 * double(i), 1.));
      if (i % 3 == 0)
        d.rect({std::round(at.x + 6 * std::sin(now.live + double(i))), std::round(at.y), 2, 2},
          fade(LIGHT, .3 + .5 * bright));
    }
    Player *p = player();
    if (!p || heat < .03) return;
    Vec2 at = p->pos - Vec2{0, 46};
    // Up to half heat the colour stays COOL; at .75 it is midway to HOT.
    Color now_is = mix(COOL, HOT, clamp(2 * heat - 1, 0, 1));
    bool blinks = lit && works() && int(now.live / .12) % 2 == 0;
    d.ring(at, 7, {0, 0, 0, .5}, 4).arc(at, 7, -PI / 2, -PI / 2 + TAU * heat, now_is, 2.5);
    d.disc(at, blinks ? 3.5 : 2.5, now_is);
  }
};
const Rows<RoomSetting> here{
  each<Glare>("glare", "degrees>=-75<=75: a fierce sun, so far from overhead; it burns whoever stays in its light")};

Glare *sun() {
  auto all = machines_of("glare", {});
  return all.empty() ? nullptr : static_cast<Glare *>(all[0]);
}
} // namespace

// Without a sun no point is lit, and sunward points straight up.
bool in_sun(Vec2 at) { return sun() && sun()->shines_on(at); }
Vec2 sunward() { return sun() ? -sun()->down() : Vec2{0, -1}; }
