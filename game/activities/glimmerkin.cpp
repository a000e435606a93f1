// A glimmerkin: small, gold and late for something. Once it has seen the explorer it runs, and its sack with it.
#include "game/activities/activity.hpp"
#include "game/fx/particles.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"

namespace GameState {
FIELD(bool, _glimmer_landing, false, LANDING | UNSAVED);

namespace {
constexpr int LEVEL = 2;
// STAYS is in seconds and runs only once the creature has seen the explorer. RUN is its speed in
// flight, against 30 at most while it idles, and SEES is how near he must come to be noticed.
constexpr double CHANCE = .06, STAYS = 14, RUN = 190, SEES = 260;
constexpr Color SHINE = "#ffe080";

// Kept on each creature through own<Glimmer>(). Both timers stand still until seen is true,
// because scurry() returns before it reaches them.
struct Glimmer {
  bool seen = false;
  double left = STAYS, blink = 2;
};

// Both scurry() and struck() call this, the latter on every hit. The exchange sets the flag and
// hands back its old value, so the sound and the message come just once.
void spotted(Creature &c) {
  if (std::exchange(c.own<Glimmer>().seen, true)) return;
  play({.snd = {{"pickup_coin", -6, 1.6}}}, c.pos);
  toast_now("A glimmerkin!");
}
// Tries the longest leap first and takes the first that fits. If 150, 110 and 70 all fail, it
// stays where it is and nothing is played.
void blink_on(Creature &c, int away) {
  for (double far : {150, 110, 70}) {
    Vec2 to = c.pos + Vec2{far * away, -6};
    // The spot must lie inside the level and have room for the creature's whole box, not just its
    // middle.
    if (!Rect({}, level()->level_size).has(to) || !bodies(Shape::box(c.size.x, c.size.y), to, c.mask).empty()) continue;
    if (ray(c.pos, to, c.mask, {.one_way = false})) continue; // behind a shut gate he could not follow
    PFX::sparkle(*c.parent(), c.pos, SHINE, 8, 8);
    c.jump_to(to);
    return play({.snd = {{"teleport_in", -12, 1.8}}, .sparkle = {8, 8, 0, SHINE}}, to);
  }
}
void scurry(Creature &c) {
  Glimmer &g = c.own<Glimmer>();
  // Everything below works from the foe's position, so without one it only slides on, and its
  // timers wait too.
  if (!c.foe()) return c.slide();
  int away = c.to_foe().x > 0 ? -1 : 1;
  if (!g.seen && c.near(SEES) && c.line_of_sight(*c.foe())) spotted(c);
  if (!g.seen) { // it has all day
    // The sine term runs from 0 to 1, so it ambles at 0 to 30 and pauses now and then without
    // turning back. Only being blocked turns it round.
    c.drive(c.direction * 30 * (.5 + .5 * std::sin(1.3 * c._t)), 300);
    c.slide();
    if (c.blocked()) c.direction = -c.direction;
    return;
  }
  // Fourteen seconds after the sighting it leaves for good, without the spill that its death would
  // bring.
  if ((g.left -= c.dt) <= 0)
    return slip_away(c, {.snd = {{"teleport_out", -6, 1.6}}, .sparkle = {18, 14, 0, SHINE}},
      "The glimmerkin slips away, sack and all.");
  c.direction = away;
  c.drive(away * RUN, 1400);
  // It hops when something is in its way, and now and then for no reason at one chance in a
  // hundred per step. Upward is negative.
  if (c.on_floor && (c.blocked() || rnd.chance(.01))) c.velocity.y = -460;
  // The timer is set again whether or not blink_on() finds a spot, so a cornered one waits another
  // 2 to 3.2 seconds before it tries again.
  if ((g.blink -= c.dt) <= 0) g.blink = rnd.real(2, 3.2), blink_on(c, away);
  c.slide();
}
// A hit from out of its sight wakes it as well. The blow that kills drops no coin here, since
// spills() empties the sack.
void struck(Creature &c, const Impact &) {
  spotted(c);
  if (c.alive()) drop(*c.parent(), c.pos - Vec2{0, 8}, format("credits:%d", {rnd.whole(8, 15)}));
}
void spills(Creature &c) {
  drop_relics(c, 2, 20);
  // Three piles, each worth the full sum: at hunter level 5 that is 160 apiece, 480 in all.
  for (int x : {-18, 0, 18}) drop(*c.parent(), c.pos + Vec2{x, -18}, format("credits:%d", {60 + 20 * hunter_level}));
  PFX::sparkle(*c.parent(), c.pos, SHINE, 24, 16);
  toast("The glimmerkin's sack spills open: relics and credits everywhere." + grant({.shard = .4, .tier = 1}));
}

void draw(Creature &c, Pen &p) {
  bool seen = c.own<Glimmer>().seen;
  // Only the copy is lifted, by 0 to 2 pixels, so what is drawn with p keeps to the floor. The bob
  // and the steps both quicken from 4 to 14 once it has seen him.
  Pen q = p;
  q.faces = 1;
  q.at.y -= std::lround(abs(std::sin((seen ? 14 : 4) * c._t)) * 2);
  Color gold = c.color, dark = "#b8862a", light = "#ffec98", sack = "#6a4a2a";
  // Flips between 0 and 1, which moves the feet a pixel towards each other and back again.
  int step = int(c._t * (seen ? 14 : 4)) % 2;
  p.rect({-4. + step, 5, 3, 2}, "#3a2a18").rect({2. - step, 5, 3, 2}, "#3a2a18"); // feet stay on the ground
  bool glint = mod(c._t, 1.4) < .25;
  q.disc({-7, -4}, 6, "#3a2814").disc({-7, -4}, 5, sack).disc({-8, -6}, 2, glint ? Color("#fff8c0") : Color("#8a6a42"));
  q.rect({-6, -11, 4, 3}, "#8a6a3a").rect({-5, -12, 2, 1}, "#5a3a1a");
  q.rect({-6, -7, 12, 13}, "#5a3c10")
    .rect({-5, -6, 10, 11}, gold)
    .rect({-5, 1, 10, 4}, dark)
    .rect({-5, -6, 10, 2}, light);
  q.rect({-4, -10, 2, 4}, "#5a3c10").rect({2, -10, 2, 4}, "#5a3c10").rect({2, -9, 1, 3}, gold);
  q.rect({0, -4, 5, 5}, "#fff0c8").rect({1, -3, 1, 2}, "#101018").rect({3, -3, 1, 2}, "#101018");
}

const Rows<Kind> here{{"glimmerkin", nullptr, 7, {16, 14}, "#ffd050",
  {.contact_damage = 0,
    .pixel_group = true,
    .no_champion = true,
    .death_sound = "pickup_coin",
    .behave = scurry,
    .draw = draw,
    .struck = struck,
    .death = spills}}};
// The base chance is scaled by the glimmer_mult effect: a multiplier of 2 would make .06 into .12.
// The landing flag goes to comes() by name, along with the least level.
const Rows<ChanceFind> find{
  {"glimmerkin", 3, [](Level &l) { return comes(l, _glimmer_landing, LEVEL, CHANCE * mod_value("glimmer_mult")); },
    [](Level &l, Cell at) {
      spawn(l, "glimmerkin", l.floor_at(at) - Vec2{0, 10});
    }}};
const Rows<Topic> topic{{"Glimmerkins", 5, [] { return bestiary.has("glimmerkin"); },
  "Something small and gold with a sack on its back. It bolts when it sees you, blinks when it's bored of running, and "
  "is gone after fourteen seconds. Every hit shakes out a coin. The sack holds two relics and rather more than "
  "coins."}};
} // namespace
const Rows<EffectKey> effects{{"glimmer_mult", "hunting"}};
} // namespace GameState
