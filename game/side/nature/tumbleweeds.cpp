// What the wind carries over open ground: grains off its crests, and now and then a tumbleweed.
#include "game/fx/cue.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"

namespace {
// Shows the wind in two ways: grains that stream off the crests and tumbleweeds that roll through
// the view. blow and send add them to the room if wind gives a direction, and way carries that
// sign into the movement. Both systems take their strength from gust, a slow uneven wave between
// .35 and 1, so grains and weeds surge together. Each keeps a capped list that its step fills,
// moves and clears of what has run out.
double gust(double t) { return .35 + .65 * clamp(.5 * std::sin(.7 * t) + .35 * std::sin(1.9 * t + 1.3) + .3, 0, 1); }

struct CrestGrains : Living {
  struct Grain {
    Vec2 at, speed;
    double left, life;
  };
  std::vector<Vec2> crests;
  std::vector<Grain> all;
  int way = 1;
  void step(double dt) override {
    constexpr size_t MOST = 400;
    double blows = gust(now.live);
    // The chance is scaled by the step: at 60 steps a second and full wind a crest sheds a grain
    // in three steps out of four. The limit of 400 is shared by the crests.
    for (Vec2 c : crests)
      if (seen.has(c) && all.size() < MOST && fx_rnd.chance(45 * blows * dt) && !in_liquid(c - Vec2{0, 2})) {
        double life = fx_rnd.real(.9, 1.8);
        all.push_back({c + Vec2{fx_rnd.real(-3, 3), -1},
          {way * fx_rnd.real(50, 110) * (.5 + blows), fx_rnd.real(-30, -6)}, life, life});
      }
    for (Grain &g : all) {
      // Drag takes the sideways speed away while a weak pull bends the path down, so a grain rises
      // a little and then sinks.
      g.speed = {g.speed.x * (1 - .6 * dt), g.speed.y + 22 * dt};
      g.at += g.speed * dt, g.left -= dt;
    }
    std::erase_if(all, [](const Grain &g) { return g.left <= 0; });
  }
  void draw(Draw &d) override {
    for (const Grain &g : all) {
      // k is the share of life left. The streak shortens from 3 px to 1 on the way, and below
      // about .6 the grain also begins to fade.
      double k = g.left / g.life;
      d.rect({round(g.at), {k > .75 ? 3 : k > .35 ? 2 : 1, 1}}, fade(colors[k > .6], clamp(1.6 * k, 0, .95)));
    }
  }
};
void blow(DecorRoom &r, Rng &) {
  constexpr int TOP = 5, LEE = 8; // samples to both sides of a crest; to where the ground has fallen
  Ramp colors = r.look.colors("crest_grains");
  int way = wind(r.level);
  std::vector<Vec2> crests;
  for (const Contour::Run &run : r.line)
    for (int k = 4, n = int(run.ys.size()); k < n - 4; k++) {
      // Samples beyond the ends of the run take the height of its end, so a crest near an end can
      // still be tested.
      auto y = [&](int i) { return run.ys[size_t(clamp(i, 0, n - 1))]; };
      // A crest needs ground at least 6 px lower on the side the wind blows to. The next line then
      // requires that nothing within 5 samples to both sides is higher.
      bool top = y(k + LEE * way) - y(k) >= 6;
      for (int i = k - TOP; i <= k + TOP; i++) top &= y(i) >= y(k) - .01;
      Vec2 at{run.x(size_t(k)), y(k)};
      if (r.lie.at(cell_of(at - Vec2{0, 4})) & ROOFED) continue; // no wind gets there
      // Neighbouring samples of a broad top all pass the test; the distance of 40 px thins them
      // out.
      if (top && (crests.empty() || distance(crests.back(), at) > 40)) crests.push_back(at);
    }
  if (colors.size() == 2 && way && !crests.empty())
    r.add<CrestGrains>([&](CrestGrains &n) { n.z = 2, n.colors = colors, n.crests = crests, n.way = way; });
}

constexpr double RADIUS = 6;
constexpr double GIVES_UP = 2.4; // seconds at the foot of a wall or in a hollow
constexpr int TURNS = 16;
Canvas paint_weed(const int *k) { // dark, light, how far it has turned
  Canvas c(15, 15, {7, 7});
  // The fixed seed yields the same twigs for each of the 16 pictures, so they differ by the turn
  // and look like one rolling weed.
  Rng rng(3);
  for (int i = 0; i < 70; i++) {
    // Two dots in three lie near the rim. The square root spreads the third kind evenly over the
    // disc instead of crowding it in the middle.
    double a = rng.real(0, TAU), far = i % 3 ? rng.real(.7, 1) : std::sqrt(rng.real()) * .95;
    Vec2 q = polar(a + TAU * k[2] / TURNS, far * RADIUS);
    // The light is chosen after the turn, so it stays at the upper left while the weed rolls.
    c.dot(q, unpack(k[q.x + q.y < -1]));
  }
  return c;
}

struct Tumbleweeds : Living {
  struct Weed {
    Vec2 at, speed;
    double far = at.x;                     // the furthest that it came with the wind
    double turn = 0, stuck = 0, shows = 1; // stuck: seconds since then
    int hops = 0;
  };
  std::vector<Weed> all;
  PerCell<char> lie;
  int way = 1;
  double wait = 3;

  void come() { // from beyond the edge that the wind blows from
    Rect view = seen.grow(-48);
    double x = way > 0 ? view.x - 20 : view.right() + 20;
    // Looks for ground just outside the inner view. If it is too steep, blocked, under a roof, in
    // a house or in liquid, nothing comes until the next wait is over.
    auto floor = ray({x, view.y}, {x, view.bottom() + 200});
    if (floor && floor->normal.y < -.5 && bodies(Shape::circle(0), floor->at - Vec2{0, 2 * RADIUS}).empty() &&
      !(lie.at(cell_of(floor->at - Vec2{0, RADIUS})) & (ROOFED | HOUSED)) && !in_liquid(floor->at - Vec2{0, RADIUS}))
      all.push_back({floor->at - Vec2{0, RADIUS + 1}, {way * 70, 0}});
  }
  void roll(Weed &w, double dt) {
    // It is driven toward 81 to 110 px/s depending on the gust, and the limited change lets it
    // regain its pace after a bump.
    w.speed.x = toward(w.speed.x, way * 110 * (.6 + .4 * gust(now.live)), 260 * dt);
    w.speed.y += 520 * dt;
    Vec2 to = w.at + w.speed * dt;
    // The ray reaches one radius past the next position, so that the rim meets the ground and not
    // the centre.
    if (auto met = ray(w.at, to + unit(w.speed) * RADIUS)) {
      w.at = met->at + met->normal * (RADIUS + .5);
      double into = min(dot(w.speed, met->normal), 0);
      // On ground it bounces or rolls. Against a wall it first hops up with a slight recoil, at
      // most twice without progress, and after that rebounds weakly.
      if (met->normal.y < -.5) {
        // A hard hit gives back .45 of the speed into the ground: a fall at 200 px/s onto the flat
        // bounces at 90. Below 80 that part is just removed, and the weed rolls on.
        w.speed -= met->normal * (into * (into < -80 ? 1.45 : 1));
        if (into > -80 && fx_rnd.chance(3 * dt)) w.speed.y -= fx_rnd.real(50, 120);
      } else if (w.hops < 2)
        w.speed = {-.2 * w.speed.x, -240}, w.hops++;
      else
        w.speed = (w.speed - met->normal * (2 * into)) * .4;
    } else
      w.at = to;
    // Rolling without slipping: at 60 px/s and a radius of 6 it turns 10 radians per second.
    w.turn += w.speed.x / RADIUS * dt;
    w.stuck += dt;
    // Only a gain of more than 4 px with the wind counts as progress, so rocking to and fro in a
    // hollow does not reset the time.
    if ((w.at.x - w.far) * way > 4) w.far = w.at.x, w.stuck = 0, w.hops = 0;
    // Once it is stuck for too long or lies in liquid, it fades out within half a second.
    if (w.stuck > GIVES_UP || in_liquid(w.at)) w.shows -= 2 * dt;
    double past = way > 0 ? w.at.x - seen.right() : seen.x - w.at.x;
    if (past > 72 || w.at.y > seen.bottom() + 350) w.shows = 0;
    if (!scare(w.at, {.shot = RADIUS + 4})) return;
    w.shows = 0;
    play({.snd = {{"step_soft", -6, .8}}, .sparks = {10, 50, 160, colors[1]}, .debris = {6, 40, 120, colors[0]}}, w.at);
  }
  void step(double dt) override {
    constexpr size_t MOST = 2;
    if ((wait -= dt) <= 0) {
      // The wait starts again even if two weeds are already under way, so a place that falls free
      // is not filled at once.
      wait = fx_rnd.real(5, 13);
      if (all.size() < MOST) come();
    }
    for (Weed &w : all) roll(w, dt);
    std::erase_if(all, [](const Weed &w) { return w.shows <= 0; });
  }
  void draw(Draw &d) override {
    for (const Weed &w : all)
      d.pic(sprite("tumbleweeds", {pack(colors[0]), pack(colors[1]), int(mod(w.turn / TAU, 1) * TURNS)}, paint_weed),
        round(w.at) - Vec2{7, 7}, {1, 1, 1, clamp(w.shows, 0, 1)});
  }
};
void send(DecorRoom &r, Rng &) {
  Ramp colors = r.look.colors("tumbleweeds");
  int way = wind(r.level);
  if (colors.size() == 2 && way)
    r.add<Tumbleweeds>([&](Tumbleweeds &n) { n.z = 2, n.colors = colors, n.lie = r.lie, n.way = way; });
}
const Rows<Decor> here{
  {"crest_grains", 81, FOR_LOOKS | OUTDOORS, blow}, {"tumbleweeds", 86, FOR_LOOKS | OUTDOORS, send}};
} // namespace
