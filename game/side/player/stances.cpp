// Two arts that leave him ready for something: starfall, for the ground, and riposte, for the next blow.
#include "engine/scene/near.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/services/feats.hpp"
#include "game/services/game_state.hpp"
#include "game/services/records.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/blocks.hpp"
#include "game/side/player/arts.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/room/strike.hpp"

using GameState::mod_value;

namespace {
// Two moves that arm a state on the player and settle it later. Casting starfall stores the blow
// in Falling and sends him down; strikes_ground spends it when he lands, and quench drops it in
// liquid. Casting riposte opens a span of time in Ready, in which catch_shots takes enemy shots
// near him and turns_blow answers the blows that reach him, both by way of turn. The states hang
// on the player through own, so the hooks in the tables at the end find them there.
constexpr Color GOLDEN = "#ffd27a";

// --- Starfall

constexpr double PLUNGE = 950, REACH = 130, OVER = .6; // OVER: of the reach, how high above him it still strikes
constexpr double GETS_CLEAR = .5;                      // seconds for who has come down on somebody

// A blast above zero means that the fall is still on. Weapon and colour are kept from the cast, so
// switching guns on the way down doesn't change the waves.
struct Falling { // until he lands
  double blast = 0;
  bool waves = false;
  std::string gun;
  Color color;
  int64_t cast = 0;
};

// Frees him from rope and line first and sets the velocity after that, so whatever letting go does
// to his speed is overwritten.
void starfall(const Cast &c) {
  c.p.own<Falling>() = {5 * c.power, c.mastered, c.weapon, c.color, c.number};
  auto &explorer = static_cast<Explorer &>(c.p);
  explorer._let_go();
  if (c.p.is_zipping()) explorer._zip_off(Explorer::DROPS);
  c.p.velocity = {0, PLUNGE};
  explorer.jump.plunge = true;
}

void strikes_ground(Player &p, double) {
  Falling &falling = p.own<Falling>();
  // Taken out at once, even if he lands in liquid, so one cast gives one blow and later landings
  // do nothing.
  double blast = std::exchange(falling.blast, 0);
  if (blast <= 0 || !p.liquid_kind().empty()) return;
  if (mod_value("starfall_bounce") > 0) p.toss(-380);
  Vec2 feet = p.pos + Vec2{0, 14};
  double reach = REACH * mod_value("starfall_reach_mult"), up = OVER * reach, down = 24;
  auto rays = [](double way) {
    return Emit{.tex = "spark_long",
      .amount = 18,
      .lifetime = .45,
      .dir = {way, -.1},
      .spread = 8,
      .speed = {200, 460},
      .damping = {300, 500},
      .align = true,
      .colors = {{}, "#fff0c0", GOLDEN, fade(GOLDEN, .2)},
      .add = true,
      .z = 4};
  };
  play({.snd = {{"explosion", -3, 1.1}}, .burst = {rays(-1), rays(1)}, .boom = {30, GOLDEN}, .kick = .4, .stop = .04},
    feet);
  // With a multiplier of 1 the box is 260 px wide and reaches from 78 above his feet to 24 below:
  // 102 high, its middle moved up by 27.
  int struck = strike(Shape::box(2 * reach, up + down, {0, (down - up) / 2}), feet,
    {.creature = blast,
      .mine = true,
      .fade = .4,
      .shove = {1, -.4},
      .daze = .6,
      .touch = true,
      .art = "starfall",
      .cast = falling.cast});
  // Only a hit earns this, and max keeps a longer protection that he already has.
  if (struck) p._invulnerable = max(p._invulnerable, GETS_CLEAR);
  if (struck >= 3) GameState::feat("starfall_three");
  land_on(feet, reach, blast);
  if (!std::exchange(falling.waves, false)) return;
  // The mastered art sends a wave each way. At power 1 the blast is 5, so each wave does 1.75.
  for (int way : {-1, 1})
    fire(*p.parent(), feet + Vec2{10. * way, -8}, {460. * way, 0},
      {.weapon_id = falling.gun,
        .damage = .35 * blast,
        .color = falling.color,
        .accent = Color(),
        .radius = 8,
        .charged = true,
        .pierce = true});
}

// Whom he comes down on doesn't hurt him.
bool comes_down(Player &p, Vec2) { return p.own<Falling>().blast > 0 && static_cast<Explorer &>(p).jump.plunge; }

// With the blast at zero strikes_ground returns early, and the condition in moves lets him cast
// again once he is back in the air.
void quench(Player &p, double) { // or the bank he climbs out on would burst
  if (!p.liquid_kind().empty()) p.own<Falling>().blast = 0;
}

// --- Riposte

constexpr double HOLDS = .6, CATCHES = 30, SHOT_REACH = 320, BLOW_REACH = 90, AGAIN = .2;

// The riposte is open while left is above zero. turned counts within one cast.
struct Ready {
  double left = 0, rest = 0; // rest: for so long the last touch is still the same one
  double power = 0;
  bool mends = false;
  int turned = 0;
  Ref<RiposteRing> ring;
};

void riposte(const Cast &c) {
  // The two factors multiply: mastered and woven after the lantern, it holds .6 * 1.6 * 2 = 1.92
  // seconds.
  double longer = (c.mastered ? 1.6 : 1) * (c.weave == "lantern>riposte" ? 2 : 1);
  Ready &ready = c.p.own<Ready>();
  // Replaces the whole state, so a new cast also starts the count and the one mending afresh.
  ready = {HOLDS * longer, 0, c.power, c.mastered, 0, {}};
  ready.ring = riposte_ring(c.p, ready.left); // it watches the time that is left
}

// At the creature that is nearest to where it was caught.
void turn(Player &p, Vec2 at, bool shot) {
  Ready &ready = p.own<Ready>();
  double power = 5 * ready.power;
  Creature *c = shot ? nearest_seen(at, SHOT_REACH) : nearest_creature(at, BLOW_REACH);
  // A caught shot is answered even when no creature is near: it then flies outwards, from him
  // through the place where it was caught. A blow without a creature in reach strikes nobody, but
  // all that follows still happens.
  if (shot)
    fire(*p.parent(), at, aim(c ? at : p.pos, c ? c->pos : at) * 620,
      {.weapon_id = "riposte",
        .damage = power,
        .lifetime = .7,
        .color = GOLDEN,
        .accent = Color(),
        .radius = 6,
        .homing = 4});
  else if (c)
    batter(*c, power, aim(p.pos, c->pos), 0);
  p._invulnerable = max(p._invulnerable, .2);
  // The mending is used up by the first turn of a cast.
  if (std::exchange(ready.mends, false)) p.heal(1);
  if (RiposteRing *ring = ready.ring.get()) ring->flare();
  GameState::note_count("ripostes");
  // Tests for exactly three, so further turns in the same cast don't report it again.
  if (++ready.turned == 3) GameState::feat("riposte_three");
  play({.snd = {{"shield_hit", -2, 1.6}, {"impact", -8, 1.8}}, .sparkle = {14, 10, 0, GOLDEN}, .stop = .05}, at);
  float_text(p.pos - Vec2{0, 30}, "Riposte!", GOLDEN);
}

void catch_shots(Player &p, double dt) {
  Ready &ready = p.own<Ready>();
  if (ready.left <= 0) return;
  ready.left -= dt;
  ready.rest -= dt;
  for (Shot *s : within(enemy_shots, p.pos - Vec2{0, 4}, CATCHES, [](Shot &) { return true; })) {
    // The place is read before the shot is freed, since turn needs it afterwards.
    Vec2 at = s->pos;
    s->free();
    turn(p, at, true);
  }
}
// True as long as the riposte is open. Touches within .2 seconds of the last answer are still
// turned away but bring no second one, or steady contact would strike back at every step. A shot
// is answered regardless of that pause.
bool turns_blow(Player &p, Vec2 from) {
  Ready &ready = p.own<Ready>();
  if (ready.left <= 0) return false;
  bool shot = nearest(enemy_shots, from, 1, [](Shot &) { return true; }); // too thick to come within the ring
  if (shot || ready.rest <= 0) {
    ready.rest = AGAIN;
    turn(p, from, shot);
  }
  return true;
}

// Starfall needs him in the air, out of liquid and with no fall still pending. Riposte sets no
// condition here.
const Rows<ArtMove> moves{
  {"starfall", starfall,
    [](Player &p) { return !p.on_floor && p.liquid_kind().empty() && p.own<Falling>().blast <= 0; }},
  {"riposte", riposte}};
const Rows<PlayerExtra> here{{.key = "starfall", .step = quench, .landed = strikes_ground, .turns_blow = comes_down},
  {.key = "riposte", .step = catch_shots, .turns_blow = turns_blow}};
const Rows<EffectKey> effects{{"starfall_bounce", "moving"}, {"starfall_reach_mult", "moving"}};
} // namespace
