/*
 * Paints, drops and collects small floating pickups. A row of KINDS ties a key to its glint,
 * sound, effect and painter; enter() looks that row up once, and step(), take() and draw() work
 * from the pointer. step() ages the piece, pulls it to the player's ship and, on touch, plays the
 * row's sound before take() hands over the amount and frees it. gather_loot() calls take()
 * directly, whatever the distance, so take() has its own check for a full tank.
 */
#include "game/space/drift/loot.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/jobs.hpp"
#include "game/services/news.hpp"
#include "game/space/ships/player.hpp"

struct LootKind {
  const char *key;
  Color glint;
  Cue::Snd sound;
  void (*take)(int amount);
  Paints paint; // one number: which of its four frames
};

namespace {
constexpr double BLINKS = 6;
// RADIUS serves twice: as the size of the light, and as the piece's share of the distance at which
// it touches the ship.
constexpr double REACH = 240, MAGNET = 640, RADIUS = 14; // pixels
constexpr double HOMES = 520, PULL = .12, SLOWS = .98;   // px/s; each step
constexpr double BEAT = 8;                               // frames a second

// --- Pictures, 18 pixels wide

constexpr int SIDE = 18;
Canvas box() { return Canvas(SIDE, SIDE); }
// Measured from the pixel's centre: pixel 0 lies at -8.5 and pixel 17 at 8.5, so shapes turn about
// the true middle of the box.
Vec2 from_middle(int x, int y) { return Vec2{x + .5, y + .5} - Vec2{SIDE, SIDE} / 2; }

Canvas paint_coin(const int *k) {
  // Half the width in each frame: full face, narrower, on edge, narrower again, which together
  // read as a spin.
  constexpr int HALF[] = {6, 4, 1, 4};
  const Ramp gold = hue_ramp("#e8b030");
  int w = HALF[*k];
  Canvas c = box();
  for (int y = 3; y <= 14; y++) {
    double dy = (y - 8.5) / 6;
    // An ellipse, row by row. With w = 6, row y = 3 has dy = -.92 and half = 2, so it fills x from
    // 7 to 10. Widths are even, except on edge (w = 1), where the row keeps its last pixel and
    // can't vanish.
    int half = int(std::lround(w * std::sqrt(max(0, 1 - dy * dy)))), last = 9 + half - (w > 1);
    for (int x = 9 - half; x <= last; x++) {
      bool rim = x == 9 - half || x == last || (w >= 4 && (y == 3 || y == 14));
      c.set_px(x, y, pick(gold, .5 - (x - 9) / 12. - .35 * dy - .25 * rim, x, y));
    }
  }
  // The frame on edge has no room for a stamp; the narrower face gets a shorter one than the full
  // face.
  if (w >= 4) { // what is stamped on it
    c.line({8, 6}, {8, 12}, gold[1]);
    for (int i = 0; i < (w == 6 ? 3 : 2); i++)
      c.set_px(9 + i, 7 - i, gold[1]).set_px(9 + i, 9 - i, gold[1]).set_px(9 + i, 8 - i, w == 6 ? gold[4] : gold[3]);
    c.set_px(11 - w, 5, gold[4]);
  }
  return c.outline(INK);
}

// Only whether the frame is odd counts: the bright bar moves down a pixel and back, so the four
// frames show two pictures.
Canvas paint_cell(const int *k) {
  const Ramp &ice = PIX::ramp_colors("ice"), &metal = PIX::ramp_colors("metal");
  return box()
    .rect(6, 3, 6, 2, metal[4])
    .rect(7, 2, 4, 1, metal[3])
    .rect(5, 5, 8, 10, ice[3])
    .rect(5, 5, 2, 10, ice[4])
    .rect(11, 5, 2, 10, ice[2])
    .rect(7, 7 + *k % 2, 2, 5, ice[5])
    .rect(5, 9, 8, 1, metal[2])
    .rect(5, 15, 8, 1, metal[3])
    .outline(INK);
}

Canvas paint_nugget(const int *k) {
  constexpr Color STONE[] = {"#2e2624", "#4a3c34", "#6a564a", "#8a725e"},
                  COPPER[] = {"#9a4a24", "#d8783a", "#ffb070", "#fff0c8"};
  constexpr int GLINT[][2] = {{7, 6}, {10, 7}, {10, 10}, {7, 10}};
  double turn = *k * PI / 2 + .4, facet = TAU / 5;
  return Canvas(paint(SIDE, SIDE,
                  [&](int x, int y) -> Color {
                    // The pixel is turned back into the nugget's own frame, so that outline and
                    // veins turn with it.
                    Vec2 l = from_middle(x, y).turned(-turn);
                    double a = angle(l), rim = 5.2 + .9 * std::sin(3 * a + 1.3) + .5 * std::sin(5 * a + .4);
                    if (l.length() > rim) return {0, 0, 0, 0};
                    // The middle direction of the pixel's facet, turned forward again to the
                    // screen: the light stays at the upper left while the stone rolls.
                    Vec2 out = polar((std::floor((a + PI) / facet) + .5) * facet - PI + turn);
                    // At the centre this gives int(2.55) = 2; at the rim of a facet facing the
                    // upper left it passes 3 and is clamped, and at the lower right it drops to 0.
                    int lit = clamp(int(3 * (.35 - .7 * (out.x + out.y) * l.length() / rim) + 1.5), 0, 3);
                    bool vein =
                      abs(.9 * l.y + 1.6 * std::sin(.8 * l.x)) < .6 || (abs(l.x + .5 * l.y - 2) < .5 && l.y > -1);
                    return vein ? COPPER[lit] : STONE[lit];
                  }))
    .set_px(GLINT[*k][0], GLINT[*k][1], COPPER[3])
    .outline(INK);
}

Canvas paint_crystal(const int *k) {
  constexpr int GLINT[][2] = {{7, 7}, {8, 8}, {7, 9}, {8, 8}};
  const Ramp &ice = PIX::ramp_colors("ice");
  return box()
    .stamp(
      {"....1.....", "...141..1.", "..14541141", "..14551341", ".114551341", ".134551341", "1134541331", "1111111111"},
      {{'1', ice[1]}, {'3', ice[3]}, {'4', ice[4]}, {'5', ice[5]}}, 4, 5)
    .outline(INK)
    .set_px(GLINT[*k][0], GLINT[*k][1], Color());
}

// A bent plate, torn at one end, that tumbles.
Canvas paint_plate(const int *k) {
  const Ramp &metal = PIX::ramp_colors("metal");
  double turn = *k * PI / 4 + .3;
  return Canvas(paint(SIDE, SIDE,
                  [&](int x, int y) -> Rgba {
                    Vec2 l = from_middle(x, y).turned(-turn);
                    // Stretching y before the tests makes the plate thinner: in frame 0 the factor
                    // is about 1.2, so the half height of 3.6 becomes 3 pixels.
                    l.y *= 1 + .35 * abs(std::sin(2 * turn));
                    double off = abs(l.y);
                    if (abs(l.x) > 6 || off > 3.6) return {};
                    // The torn end: past x = 3 the half height allowed shrinks by 1.4 a pixel, to
                    // .8 at x = 5, and alternate half-pixel strips reach .8 further, which makes
                    // the teeth.
                    if (l.x > 3 && off > 3.6 - 1.4 * (l.x - 3) + (int(2 * l.y) % 2 ? 0 : .8)) return {};
                    bool lit = l.x < .5;
                    if (l.x < -3.6 && abs(off - 1.6) < .7) return metal[1];
                    if (l.x > 1.5 && l.x < 3.5 && l.y > .2 && l.y < 2.2) return to8(Color("#8a4a2e"));
                    if (abs(l.x - .5) < .6) return metal[lit ? 5 : 1];
                    return metal[size_t((lit ? 4 : 2) - (off > 2.9))];
                  }))
    .outline(INK);
}

// --- What one gets

const LootKind KINDS[] = {
  {"credits", "#ffd166", {"pickup_coin", -4}, [](int n) { GameState::add_credits(n); }, paint_coin},
  {"fuel", "#5ae8ff", {"pickup_fuel"},
    [](int n) {
      GameState::add_fuel(n);
      toast(format("Fuel cell collected (%d / %d)", {GameState::fuel, GameState::fuel_capacity()}));
    },
    paint_cell},
  {"ore", "#e8a060", {"pickup_scrap", -2, .7}, [](int) { GameState::job_event("ore"); }, paint_nugget},
  {"keelstone", "#5ac8ff", {"pickup_data", -4, 1.2}, [](int n) { GameState::add_item("keelstone", n); }, paint_crystal},
  {"scrap", "#c8ccd4", {"pickup_scrap", -2}, [](int n) { GameState::add_scrap(n); }, paint_plate},
};
bool room_for(const LootKind &k) { // a full tank takes no fuel
  return std::string_view(k.key) != "fuel" || GameState::fuel < GameState::fuel_capacity();
}
} // namespace

// `kind` has to be set in here, since enter() reads it only once.
void drop_loot(Node &space, Vec2 at, const std::string &kind, int amount) {
  space.add<Loot>([&](Loot &l) {
    l.pos = at;
    l.kind = kind;
    l.amount = amount;
    l.velocity = polar(rnd.real(0, TAU), rnd.real(30, 90));
  });
}

void Loot::enter() {
  loot.join(*this);
  // A key that matches no row is treated as the last one, so scrap must stay at the end of KINDS.
  _kind = std::end(KINDS) - 1;
  for (const LootKind &k : KINDS)
    if (kind == k.key) _kind = &k;
  Color c = _kind->glint;
  PFX::light(*this, RADIUS, c, .25).z = -1;
  PFX::emitter(*this, {},
    {.tex = "mote",
      .amount = 3,
      .lifetime = .9,
      .radius = 8,
      .speed = {0, 4},
      .colors = {fade(c, 0), {}, c, fade(c, 0)},
      .z = 1});
}

void Loot::step(double dt) {
  if ((t += dt) >= LOOT_LIFE) return free();
  PlayerShip *p = player_ship();
  // With no ship, a dead one or no room, the distance counts as 1e9: that rules out both the pull
  // and the touch below, and keeps p->pos from being read through a null pointer.
  double far = p && !p->dead && room_for(*_kind) ? distance(p->pos, pos) : 1e9;
  if (far < (p && p->stats.magnet ? MAGNET : REACH))
    velocity = mix(velocity, aim(pos, p->pos) * HOMES, PULL);
  else
    velocity *= SLOWS;
  pos += velocity * dt;
  double touches = RADIUS + (p ? p->shapes[0].r : 0);
  // This measures the distance afresh, because `far` is 1e9 just when the tank is full.
  if (p && !room_for(*_kind) && distance(p->pos, pos) < touches)
    hint("full_tank_told", "Your tank is full: fuel cells stay where they are.");
  if (far > touches) return;
  play({.snd = {_kind->sound}, .sparkle = {8, 4, 0, _kind->glint}}, pos);
  take();
}
void Loot::take() {
  // A refused piece isn't freed: it floats on until its time is up or there is room.
  if (!room_for(*_kind)) return;
  _kind->take(amount);
  free();
}
void gather_loot() {
  for (Loot *l : loot) l->take();
}

void Loot::draw(Draw &d) {
  // Eight beats a second drive both the frames and the blinking. From t = 34 odd beats are drawn
  // at .3 opacity: at t = 34.2 the beat is 273, so the piece is faint.
  int beat = int(t * BEAT);
  Texture pic = sprite(_kind->key, {beat % 4}, _kind->paint);
  d.pic(pic, -floor(pic.size() / 2), {1, 1, 1, t > LOOT_LIFE - BLINKS && beat % 2 ? .3 : 1});
}

static Image sheet() {
  return contact::drawing({200, 110}, 5, [](Draw &d) {
    double y = 2;
    for (const LootKind &k : KINDS) {
      for (int i = 0; i < 4; i++) d.pic(sprite(k.key, {i}, k.paint), {6 + 24 * i, y});
      // Five rows of 21 pixels from y = 2 end at 107 of the sheet's 110, so another kind needs a
      // taller sheet.
      y += 21;
    }
  });
}
static const Rows<Contact> sheets{{"loot", sheet}};
