// A few bats hang from one place of a roof. They drop off when somebody comes too near, and are back once he has gone.
#include "game/fx/cue.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
// Hangs a small group of bats under a roof and runs them through one shared state: hanging, flying
// off, being away, and hanging again. place picks the roost and gives each bat a home on the roof
// line. step moves the group on from scares, the timer and what is in view, and draw picks a pose
// from the same state. The timer left serves both the flight and the absence, so a change to
// either of those states sets it anew.
constexpr Shy SHY{.near = 90, .shot = 70, .running = 140};
// Hanging with open eyes, with closed ones, stretching a wing; wings up, wings down. a dark, b middle, c eye, d lit.
const std::vector<Letters> POSES{
  {"..a.a..", ".abbbd.", ".abbbd.", ".abbbd.", ".abbbd.", ".abbbb.", ".bcbcb.", "..bbb..", ".b...b."},
  {"..a.a..", ".abbbd.", ".abbbd.", ".abbbd.", ".abbbd.", ".abbbb.", ".bbbbb.", "..bbb..", ".b...b."},
  {"..a.a......", ".abbbd.....", ".abbbdbbb..", ".abbbdbbbaa", ".abbbdaa...", ".abbbb.....", ".bcbcb.....",
    "..bbb......", ".b...b....."},
  {"bb.........bb", ".bbbb...bbbb.", ".bbbba.abbbb.", ".....bbb.....", ".....bcb.....", ".....bbb....."},
  {".....a.a.....", "..bbbbbbbbb..", ".bbabbcbbabb.", "bba..bbb..abb", "ba.........ab"}};

struct RoostBats : Living {
  enum State { HANG, FLY, AWAY };
  struct Bat {
    Vec2 home, at, speed;
    double phase;
  };
  std::vector<Bat> all;
  std::vector<Texture> pics;
  Vec2 middle;
  State doing = HANG;
  double left = 0;

  void step(double dt) override {
    left -= dt;
    switch (doing) {
    case HANG:
      if (auto from = scare(middle, SHY)) {
        doing = FLY, left = 6;
        // The sign sends them to the side away from whatever scared them, and at first downward,
        // as if they let go.
        for (Bat &b : all) b.speed = {sign(middle.x - from->x) * fx_rnd.real(60, 140), fx_rnd.real(20, 70)};
        play({.snd = {{"dash", -18, 2.3}}}, middle);
      }
      break;
    case FLY: {
      bool shows = false;
      for (Bat &b : all) {
        if (fx_rnd.chance(5 * dt)) b.speed = b.speed.turned(fx_rnd.real(-1.1, 1.1));
        // They speed up along their present heading and are pulled upward, so the first drop turns
        // into a climb. The next line caps the speed at 240.
        b.speed += Vec2{sign(b.speed.x) * 120, -40} * dt;
        b.speed = unit(b.speed) * min(b.speed.length(), 240);
        b.at += b.speed * dt;
        shows |= seen.has(b.at);
      }
      // The flight ends as soon as no bat is in view, or after 6 seconds at the latest.
      if (!shows || left <= 0) doing = AWAY, left = fx_rnd.real(15, 28);
      break;
    }
    case AWAY:
      // Both conditions must hold: the time is up and the roost, with a margin of 12 px, is out of
      // view. Otherwise the bats would pop up on the roof before the player's eyes.
      if (left > 0 || seen.grow(12).has(middle)) break;
      doing = HANG;
      for (Bat &b : all) b.at = b.home;
    }
    z = doing == HANG ? 2 : -1; // they fly off behind the rock
  }
  void draw(Draw &d) override {
    double t = now.live;
    for (const Bat &b : all) {
      if (doing == AWAY || !seen.has(b.at)) continue;
      if (doing == FLY) {
        stand(d, pics[std::sin(30 * t + b.phase) > 0 ? 3 : 4], b.at + Vec2{0, 3});
        continue;
      }
      // The high threshold makes a stretch rare, about 8 % of the time, while the eyes are open
      // for about 70 %. Stretching wins over both eye poses.
      bool stretches = std::sin(.6 * t + 3.1 * b.phase) > .97, awake = std::sin(.9 * t + b.phase) > -.6;
      d.pic(pics[stretches ? 2 : awake ? 0 : 1], round(b.at + Vec2{.6 * std::sin(1.2 * t + b.phase) - 3, 0}));
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  std::string look = r.look.word("bats");
  if (look == "none" || (r.look.place != Place::CAVE && r.look.place != Place::HALL && look != "everywhere")) return;
  const Contour &roof = r.level.ceiling_line;
  std::vector<Vec2> places;
  for (Vec2 at : on_ceiling(r, rng, {.open = 4})) {
    // The point lies on the underside of the roof, so half a tile up is the roof cell itself.
    Cell c = cell_of(at - Vec2{0, TILE / 2});
    // The cells to both sides must have a ceiling in the same row and no machine below, since the
    // group spreads beyond the middle cell.
    auto free = [&](int x) { return roof.has({x, c.y}) && !(r.lie.at(x, c.y + 1) & MACHINE); };
    if (free(c.x - 1) && free(c.x + 1)) places.push_back(at);
  }
  if (places.empty() || rng.chance(1 / 3.)) return;
  Ramp colors = r.look.colors("bats");
  if (colors.size() < 3) colors = {"#140e0e", "#4a3c40", "#ff6040"};
  // The poses use a fourth letter, d, for the lit side; with a ramp of three colours this
  // lightened middle tone supplies it.
  colors.colors.push_back(to8(lighten(colors[1], .25)));
  r.add<RoostBats>([&](RoostBats &n) {
    n.z = 2, n.pics = poses("roost_bats", colors, POSES), n.middle = rng.pick(places);
    int count = int(rng.whole(4, 7)), row = cell_of(n.middle - Vec2{0, TILE / 2}).y;
    for (int i = 0; i < count; i++) {
      // The group shares 84 px: 4 bats hang 21 px apart and 7 hang 12 px apart, before up to 4 px
      // of jitter. The height is then read from the roof at that x, so they follow its slope.
      double x = std::round(n.middle.x - TILE * 1.5 + 6 + i * 84. / count + rng.real(0, 4));
      Vec2 home{x, std::round(roof.y(x, row))};
      n.all.push_back({home, home, {}, 1.7 * i});
    }
  });
}
const Rows<Decor> here{{"bats", 87, FOR_LOOKS, place}};
} // namespace
