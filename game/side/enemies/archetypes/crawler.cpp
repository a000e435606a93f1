// Beetles that walk a floor up and down, and rush at whoever stands in their way.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/unseen.hpp"

namespace {
// Moves a floor walker through three states, held as timers on the creature: patrol, a windup in
// _brace and a rush in _rush. crawl is the entry for each frame; while _rush lasts it leaves the
// frame to run, otherwise sees_ahead helps decide whether a windup may start. A hit sets _riled
// through rile, which quickens the patrol and, for some rushes, the run. draw reads _brace to show
// the windup.
constexpr double RILED = 2, FASTER = 1.7;
const Rush RUSH;

bool sees_ahead(Creature &c, const Rush &r) {
  Vec2 d = c.to_foe();
  return c.foe() && c.on_floor && sign(d.x) == c.direction && abs(d.x) < r.sees.x && abs(d.y) < r.sees.y &&
    (r.blind ? !unseen(c) : c.line_of_sight(*c.foe()));
}
// A stone no higher than a knee doesn't end its run.
bool hops_over(Creature &c) {
  constexpr double KNEE = 24, HOP = 280;
  Vec2 up{0, -KNEE};
  // Tests the body 24 px up first, then 6 px ahead at that height, so it hops neither under a low
  // roof nor at a full wall.
  if (!c.on_floor || !c.fits(up, c.pos) || !c.fits({6. * c.direction, 0}, c.pos + up)) return false;
  c.velocity.y = -HOP;
  return true;
}
void run(Creature &c, const Rush &r) {
  c._rush = max(c._rush - c.dt, 0);
  bool spurred = c._riled > 0 && r.blind && r.edge != Rush::FALLS;
  c.velocity.x = c.direction * (r.speed ? r.speed * (spurred ? FASTER : 1) : c.speed * FASTER);
  bool edge = r.edge != Rush::FALLS && c.on_floor && c.ledge_ahead();
  if (edge) c.stop();
  c.slide();
  // hops_over stands last because it changes velocity: it is asked only when something blocks the
  // way and the creature isn't already rising.
  if (!edge && (!c.blocked() || c.velocity.y < 0 || hops_over(c))) return;
  bool turns = r.edge == Rush::TURNS || (r.edge == Rush::WALLS && edge);
  if (turns) c.direction = -c.direction;
  // Measured after the turn, so it looks the new way: with no room there either the rush ends,
  // instead of flipping back and forth on the spot.
  bool cramped = c.ledge_ahead() || !c.fits({4. * c.direction, -4}, c.pos);
  if (!turns || cramped) c._rush = 0;
}

constexpr int STEPS[] = {0, 1, 0, -1}, BITE[] = {0, 1, 1, 0};
Canvas paint_crawler(const int *k) {
  int f = k[1];
  Ramp r = hue_ramp(unpack(k[0]));
  Color leg = mix(Color(r[0]), INK, .3);
  Canvas p(34, 22, {1, 0});
  auto legs = [&](std::initializer_list<int> xs, int shift, Color c, Color foot) {
    int i = 0;
    for (int x : xs) {
      // Neighbouring legs are a quarter of the cycle apart and shift 2 is half a cycle: in frame 1
      // the first near foot is at 1, the first far one at -1.
      int s = STEPS[(f + i++ + shift) % 4];
      p.line({x, 14}, {x - 2, 17}, c).line({x - 2, 17}, {x - 2 + s, 20}, c).dot({x - 2 + s, 20}, foot);
    }
  };
  legs({11, 18, 25}, 2, darken(leg, .3), darken(leg, .3));
  legs({9, 16, 23}, 0, leg, r[1]);
  p.oval(
    {19, 16}, {12, 13},
    [&](double dx, double dy, int x, int y) {
      if (y > 14) return pick(r, .08, x, y);
      return pick(r, .45 - .22 * dx - .42 * dy - ((y + int(3 * dx)) % 4 ? 0 : .1), x, y);
    },
    -1, 0);
  p.line({17, 5}, {15, 14}, r[0])
    .oval({23, 8}, {2, 1.5}, mix(Color(r[3]), Color("#ffe8b0"), .25))
    .line({14, 5}, {20, 4}, r[4])
    .dot({16, 4}, "#fff2e0");
  p.oval({7, 13.5}, {4.5, 3.6}, tone(r, .5, .2, .4)).oval({5.5, 13}, {1.5, 1.5}, "#e0a63c").dot({5, 12}, "#fff2b0");
  p.line({3, 16}, {1, 17 + BITE[f]}, r[3])
    .line({4, 17}, {2, 18 + BITE[f]}, r[2])
    .line({6, 10}, {3 + STEPS[f], 6}, r[1]);
  return p.outline(INK);
}

void draw(Creature &c, Pen &p) {
  int f = int(c._t * (c.hurries() ? 18 : 10)) % 4, shiver = 0;
  if (c._brace > 0) f = 1, shiver = int(c._t * 30) % 2 ? 1 : -1;
  p.blit("crawler", {pack(c.color), f}, paint_crawler, {shiver, -1});
}

void rile(Creature &c, const Impact &) {
  if (!c.turns_on_hit || !c.alive() || c.is_frozen()) return;
  c.face();
  c._riled = RILED;
}
} // namespace

void crawl(Creature &c) {
  const Rush &r = c.kind && c.kind->rush ? *c.kind->rush : RUSH;
  auto hear = [&](const Cue::Snd &snd) {
    if (snd.id) play({.snd = {snd}}, c.pos);
  };
  c._riled -= c.dt;
  c._rush_cd -= c.dt;
  if (c._rush > 0) return run(c, r);
  if (c._brace <= 0) {
    if (!c.rushes || c._rush_cd > 0 || (c._riled > 0 && !r.blind) || !sees_ahead(c, r))
      return c.patrol(c.speed * (c._riled > 0 ? FASTER : 1));
    c._brace = r.windup;
    // Counted from the start of the windup, so windup and run both use up part of the wait.
    c._rush_cd = r.every;
    c._hit_recoil = {-c.direction * 2, 0};
    hear(r.snd);
  }
  c._brace -= c.dt;
  c.stop();
  c.slide();
  if (c._brace > 0) return;
  c._rush = r.run;
  hear(r.runs);
}

const Kind CRAWLER{
  "crawler", nullptr, 2, {26, 18}, "#c0504d", {.speed = 60, .behave = crawl, .draw = draw, .struck = rile}};
namespace {
const Rows<Kind> here{CRAWLER};
}
