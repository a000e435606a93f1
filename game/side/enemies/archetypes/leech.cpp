// They cling under a ceiling and drip on whoever passes below.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/unseen.hpp"

namespace {
constexpr double TURN_AGAIN = .25, CEILING_REACH = 96;
const Volley DROP{.reload = 1.4,
  .way =
    [](Creature &, Vec2, int) {
      return Vec2{0, 40};
    },
  .shot = {.lifetime = 1.6, .color = "#9dff5a", .fall = 700},
  .at = {0, 11}};

double find_ceiling(const Creature &c) {
  auto roof = ray(c.pos, c.pos - Vec2{0, CEILING_REACH}, 1, {.skip = &c});
  return roof ? roof->at.y + c.size.y / 2 * c.scale.y + .5 : c.pos.y;
}
bool blocked(const Creature &c, int side) { // no ceiling there, or a wall
  Vec2 ahead = c.pos + Vec2{side * (c.size.x / 2 + 2), 0};
  return !ray(ahead, ahead - Vec2{0, c.size.y}, 1, {.skip = &c}) ||
    ray(c.pos, c.pos + Vec2{side * (c.size.x / 2 + 4), 0}, 1, {.skip = &c});
}

constexpr int STEPS[] = {0, 1, 0, -1};
Canvas paint(const int *k) { // its head to the left, its feet on the picture's upper edge
  Color color = unpack(k[0]);
  int f = k[1], sway = STEPS[f];
  Ramp r = hue_ramp(color), pale = hue_ramp(mix(color, Color("#f0c8e0"), .45), 3);
  Canvas c(32, 24);
  for (int i = 0; i < 4; i++) {
    int x = 10 + 5 * i;
    c.line({x, 8}, {x + STEPS[(f + i) % 4], 12}, r[1]);
  }
  for (int x = 1; x < 31; x++)
    for (int y = 0; y < 12; y++) {
      double dx = (x - 17) / 13.5;
      bool head = std::pow((x - 7) / 6.5, 2) + std::pow((y - 2) / 8., 2) <= 1;
      bool body = abs(dx) <= 1 && y <= (8.5 - 1.5 * dx) * std::sqrt(max(0, 1 - dx * dx));
      if (!head && !body) continue;
      bool under = head ? x < 7 && y > 5 : y >= 6;
      c.set_px(x, y, under ? pick(pale, .9 - .06 * y, x, y) : pick(r, .72 - .06 * y - .15 * dx, x, y));
    }
  for (int i = 0; i < 4; i++) {
    int x = 13 + 4 * i + (i % 2 ? 0 : sway);
    c.line({x, 1}, {x, 6}, r[1]).line({x + 1, 1}, {x + 1, 3}, r[3]);
  }
  c.line({2, 0}, {29, 0}, r[4]).line({3, 1}, {11, 1}, r[3]);
  c.rect(2, 2, 3, 3, "#e8b040").dot({3, 3}, "#2a1408").dot({2, 2}, "#fff2b0");
  c.rect(1, 7, 3, 2, r[0]).dot({2, 7}, "#3a1030");
  const Color acid[] = {"#3e9a1c", "#9dff5a", "#efffc0"};
  int drop = f == 3 ? 14 : 11 + f, tall = 3 + f;
  c.rect(14, drop - 1, 3, min(tall, 23 - drop), acid[1]).rect(15, 9, 1, drop - 9, acid[0]).set_px(14, drop, acid[2]);
  return c.outline(INK);
}
} // namespace

// Along its ceiling, at the speed that it has. Who is busy may be kept from turning.
void cling(Creature &c, bool may_turn) {
  if (std::isnan(c._cling_y)) c._cling_y = find_ceiling(c);
  c._turned -= c.dt;
  if (c.velocity.x) {
    c.direction = sign(c.velocity.x);
    if (may_turn && c._turned <= 0 && blocked(c, c.direction)) c.direction = -c.direction, c._turned = TURN_AGAIN;
    c.velocity.x = blocked(c, c.direction) ? 0 : c.direction * abs(c.velocity.x);
  }
  c.velocity.y = 0;
  c.slide();
  // A bump of the rock, too low to be seen ahead, holds it.
  if (may_turn && c._turned <= 0 && c.blocked()) c.direction = -c.direction, c._turned = TURN_AGAIN;
  c.pos.y = c._cling_y;
}

bool foe_below(const Creature &c, double reach, double beside) {
  Vec2 d = c.to_foe();
  return c.foe() && !unseen(c) && d.y > 0 && d.y < reach && abs(d.x) < beside;
}
// Whoever walks in below has seen it make ready.
static bool comes_below(const Creature &c, double secs) {
  constexpr double DEEPEST = 360, BESIDE = 50; // px: where any of them strikes
  return c.foe() && foe_below(c, DEEPEST, BESIDE + secs * abs(c.foe()->velocity.x));
}
void lurk(Creature &c, bool below, bool busy) {
  constexpr double OVER = 6, STILL = .45; // px; s before it strikes, or it would never hit who stands still
  if (!below && !busy && !comes_below(c, STILL)) c._cooldown = max(c._cooldown, STILL);
  double off = c.to_foe().x;
  int way = !below ? c.direction : c._cooldown > STILL && abs(off) > OVER ? sign(off) : 0;
  c.velocity = {busy ? 0 : way * c.speed, 0};
  cling(c, !below && !busy);
}
// Walks about up there, and lets something fall on whoever is below.
void drip(Creature &c) {
  c._cooldown -= c.dt;
  bool below = foe_below(c);
  if (below && c._cooldown <= 0) c._cooldown = c.kind->volley->reload, c.shoot(*c.kind->volley);
  lurk(c, below);
}

const Kind LEECH{"leech", nullptr, 2, {26, 14}, "#7a4bbf",
  {.speed = 45,
    .flies = true,
    .can_shove = false,
    .rooted = true,
    .cooldown = 0,
    .volley = &DROP,
    .behave = drip,
    .draw = [](Creature &c, Pen &p) {
      p.blit("leech", {pack(c.color), int(c._t * 8) % 4}, paint, {0, 5});
    }}};
namespace {
const Rows<Kind> here{LEECH};
}
