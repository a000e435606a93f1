// Ground that gives way: stones fly from under the explorer's feet when he lands hard or runs downhill, and grit
// trickles from ledges by itself.
#include "game/fx/cue.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double HARD = 420, RUNS = 120, DOWNHILL = .35, LIES = 2.5; // px/s; seconds

struct LooseStones : Living {
  struct Stone {
    // `speed` is in px/s and `at` is where the stone touches the ground, since draw() lifts the
    // square by its size.
    Vec2 at, speed;
    int size, shade;
    // Zero in `rests` means the stone still moves. Anything else is how long it has lain, so
    // coming to rest means setting it to dt.
    double secs = 0, rests = 0;
  };
  std::vector<Stone> all;
  Rect hull; // of a ship, in cells: it holds
  // True at the start, so an explorer who begins on the floor doesn't count as having landed.
  bool stood = true;
  // `fell` is the downward speed at the end of the last step, `runs` the seconds of downhill
  // running saved up, and `quiet` the seconds until a stone may click again.
  double fell = 0, runs = 0, quiet = 0;

  void kick(const Player &p, int n) {
    constexpr size_t MOST = 24;
    for (; n > 0; n--) {
      // At 24 the oldest stone makes room for the new one, even if it still flies.
      if (all.size() == MOST) all.erase(all.begin());
      // Stones fly the way he moves. At 30 px/s or less across, each picks a side by chance.
      int way = abs(p.velocity.x) > 30 ? sign(p.velocity.x) : fx_rnd.chance(.5) ? 1 : -1;
      // Part of his own speed goes with them: at 200 px/s to the right a stone gets 60 to 160 of
      // its own plus 60, so 120 to 220 px/s.
      all.push_back({p.feet() + Vec2{fx_rnd.real(-6, 6), -3},
        {way * fx_rnd.real(60, 160) + .3 * p.velocity.x, fx_rnd.real(-160, -60)}, fx_rnd.chance(.35) ? 2 : 1,
        int(fx_rnd.whole(0, 2))});
    }
  }
  void step(double dt) override {
    if (Player *p = player()) {
      Vec2 slope = p->floor_normal;
      Body *under = p->on_floor ? p->floor() : nullptr;
      // The hull is kept in cells, so the point 8 px below his feet is divided by TILE before the
      // test.
      bool loose = under && under->terrain && !under->one_way && // no planks, no machine
        p->liquid_kind().empty() && !hull.has((p->feet() + Vec2{0, 8}) / TILE);
      // A landing is a floor now and none in the step before. The speed must be the remembered
      // one, because the floor may already have stopped him.
      if (loose && !stood && fell > HARD)
        kick(*p, int(fx_rnd.whole(2, 4)));
      else if (loose && abs(p->velocity.x) > RUNS && abs(slope.x) > .25 && sign(slope.x) == sign(p->velocity.x))
        if ((runs += dt) > DOWNHILL) {
          runs = 0;
          if (fx_rnd.chance(.6)) kick(*p, 1);
        }
      // This must follow both tests above, which compare the present with the step before.
      fell = p->on_floor ? 0 : max(p->velocity.y, 0), stood = p->on_floor;
    }
    quiet = max(quiet - dt, 0);
    for (Stone &s : all) {
      s.secs += dt;
      if (s.rests) {
        s.rests += dt;
        continue;
      }
      if (auto met = tumble(s.at, s.speed, 900, dt)) {
        // Below zero when the stone moves into the surface, as the normal points out of it.
        double into = dot(s.speed, met->normal);
        // The part along the surface keeps 82%, the part into it turns back at 30%. On level
        // ground (50, 200) gives `into` = -200, and the stone leaves with (41, -60).
        s.speed = (s.speed - met->normal * into) * .82 - met->normal * (into * .3);
        // One `quiet` serves all stones, so a handful landing together clicks once in .08 s.
        // Touches at 80 px/s or less are silent.
        if (abs(into) > 80 && !quiet) play({.snd = {{"drip", -22, {2.6, 3.4}}}}, s.at), quiet = .08;
        // It settles only when slow and on ground within about 32 degrees of level, so it doesn't
        // stick to walls or steep slopes.
        if (s.speed.length() < 18 && met->normal.y < -.85) s.rests = dt;
      }
      // A stone that can't settle stops after six seconds anyway, so none lasts much beyond 8.5.
      if (s.secs > 6) s.rests = dt;
    }
    std::erase_if(all, [](const Stone &s) { return s.rests > LIES || in_liquid(s.at); });
  }
  void draw(Draw &d) override {
    for (const Stone &s : all) {
      Vec2 at = round(s.at) - Vec2{0, s.size};
      // Full for 1.5 s at rest, then it fades over the last second.
      double a = s.rests ? clamp(LIES - s.rests, 0, 1) : 1;
      d.rect({at, {s.size + 1, s.size}}, fade(colors[size_t(s.shade)], a)).rect({at, {1, 1}}, fade(colors[2], a));
    }
  }
};
void loosen(DecorRoom &r, Rng &) {
  if (r.look.home) return; // its floor holds
  Ramp colors = r.look.colors("loose_stones");
  if (r.look.word("loose_stones") == "yes") { // as the ground
    Color ground = r.look.ground;
    colors = {darken(ground, .4), ground, lighten(ground, .3)};
  }
  // Stones pick shades 0 to 2 and draw() takes colors[2] for the lit pixel, so exactly three
  // colours are needed; with another number there are no stones.
  if (colors.size() == 3)
    r.add<LooseStones>([&](LooseStones &n) { n.z = 4, n.colors = colors, n.hull = r.level.piece_rect("hull"); });
}

struct LedgeGrit : Living {
  struct Lip {
    Vec2 at;
    int side;
  };
  struct Grain {
    Vec2 at, speed;
    double left;
    int size;
  };
  std::vector<Lip> lips;
  std::vector<Grain> all;
  double rate = 0, slide = 20; // trickles a second; seconds to the next rock slide far away
  bool slides = false;

  void step(double dt) override {
    for (const Lip &l : lips) {
      // `seen` already has a rim of 48 px, so shrinking it by 64 leaves ledges at least 16 px
      // inside the view. Scaling the chance by dt keeps the pace the same for any step: a rate of
      // .1 is about one trickle in ten seconds for each lip.
      if (!seen.grow(-64).has(l.at) || !fx_rnd.chance(rate * dt)) continue;
      for (int i = int(fx_rnd.whole(2, 5)); i > 0; i--)
        all.push_back({l.at + Vec2{l.side * fx_rnd.real(1, 3), -1}, {l.side * fx_rnd.real(10, 40), fx_rnd.real(-30, 0)},
          fx_rnd.real(1.5, 2.5), fx_rnd.chance(.3) ? 2 : 1});
    }
    if (slides && (slide -= dt) <= 0) {
      slide = fx_rnd.real(25, 50);
      play({.snd = {{"stone_break", -20, .45}, {"land", -18, .4}}}, seen.centre());
    }
    for (Grain &g : all) {
      g.left -= dt;
      if (auto met = tumble(g.at, g.speed, 600, dt))
        g.speed = (g.speed - met->normal * (2 * dot(g.speed, met->normal))) * .45 + Vec2{fx_rnd.real(-15, 15), 0};
    }
    std::erase_if(all, [](const Grain &g) { return g.left <= 0 || in_liquid(g.at); });
  }
  void draw(Draw &d) override {
    for (const Grain &g : all) {
      // Whole until the last half second; with .25 s left it is half faded.
      double a = clamp(g.left / .5, 0, 1);
      d.rect({round(g.at), {g.size, g.size}}, fade(colors[0], a)).rect({round(g.at), {1, 1}}, fade(colors[1], a));
    }
  }
};
void trickle(DecorRoom &r, Rng &) {
  std::vector<std::string> words = split(r.look.word("ledge_grit"), " "); // two colours, how often a ledge sheds some
  if (words.size() < 3) return;
  const Grid &g = r.level.grid;
  Rect hull = r.level.piece_rect("hull");
  std::vector<LedgeGrit::Lip> lips;
  for (const Contour::Run &run : r.line)
    for (int side : {-1, 1}) {
      Cell end = side < 0 ? run.cells.front() : run.cells.back();
      bool open = end.y + 2 < g.h && !hull.has(Vec2{end.x + .5, end.y + .5});
      // The cell beside the end and the two below it must be empty. Outside the grid reads as '#',
      // so the edge of the room is no ledge.
      for (int down = 0; down < 3; down++) open &= g.at(end.x + side, end.y + down, '#') == ' ';
      // The lip is the outer edge of the end cell: its left side for -1, one cell further for the
      // right.
      if (open) lips.push_back({{(end.x + (side > 0)) * TILE, side < 0 ? run.ys.front() : run.ys.back()}, side});
    }
  bool slides = r.look.word("rock_slides") == "yes" && r.look.place == Place::OUT;
  // Without ledges the node is still worth adding for the sound of slides.
  if (lips.empty() && !slides) return;
  r.add<LedgeGrit>([&](LedgeGrit &n) {
    n.z = 2, n.colors = {color("#" + words[0]), color("#" + words[1])};
    n.rate = real(words[2]), n.lips = lips, n.slides = slides;
  });
}
const Rows<Decor> here{{"ledge_grit", 83, FOR_LOOKS, trickle}, {"loose_stones", 84, FOR_LOOKS, loosen}};
} // namespace
