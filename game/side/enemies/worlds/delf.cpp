// The old quarry: a thief on the wing, one who digs, one who hides in a bucket.
#include "game/services/events.hpp"
#include "game/services/items.hpp"
#include "game/services/news.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Anatomy CHOUGH = "glider color #1c1c26 belly #3a3a4c glow #ff4030 wing_color #2a2c3c w 48 h 36 span 18 "
                           "head beak tail barb seed 61";
constexpr Anatomy SETT_BADGER = "walker color #6a6a6e belly #c8c0b0 glow #f0f0e0 w 44 h 26 len 14 lift 2 leg stout "
                                "head snout eyes 3 back plates segs 5 hump 3 taper .3 seed 62";

// The chough takes what it can carry; who catches it before it is gone gets everything back.
struct Loot {
  // Also decides how steal behaves: at 0 the bird hunts, above 0 it flees.
  int64_t taken = 0;
  // Seconds until it is out of reach with its loot, set by snatch.
  double flee = 0;
  // Set on escape, so a later call of steal does nothing and the loss isn't announced twice.
  bool gone = false;
};
void snatch(Creature &c, Loot &l) {
  // A tenth of the purse, held between 10 and 40 but no more than there is: 250 gives 25, 900
  // gives 40, 35 gives 10 and 4 gives 4. An empty purse gives 0, and the peck hurts instead.
  l.taken = min(GameState::credits, clamp(GameState::credits / 10, 10, 40));
  if (l.taken > 0) {
    GameState::add_credits(-l.taken);
    l.flee = 6;
    play({.snd = {{"pickup_coin", -4, .8}}}, c.pos);
    toast_now(format("A chough snatched %d credits!", {l.taken}));
  } else
    player()->hurt(1, c.pos);
  // Ends the dive in either case. Left in "dive", a bird that found no credits would strike again
  // on the next frame it is near.
  c._sw_state = "climb", c._sw_t = .6;
}
void steal(Creature &c) {
  Loot &l = c.own<Loot>();
  if (l.gone) return;
  if (l.taken <= 0) {
    fly(c);
    if (c._sw_state == "dive"_s && c.near(26)) snatch(c, l);
    return;
  }
  l.flee -= c.dt;
  // Away from the foe, or straight on if there is none.
  double away = c.foe() ? -sign(c.to_foe().x) : c.direction;
  c.steer({away * 200, -140}, 2);
  c.direction = c.velocity.x >= 0 ? 1 : -1;
  c.slide();
  if (l.flee > 0) return;
  toast(format("The chough got away with %d credits.", {l.taken}));
  l.gone = true;
  c.free();
}
// The exchange empties the loot before paying, so death followed by leaving can't pay twice. It
// serves as the chough's death hook, and drop_all calls it too.
void give_back(Creature &c) {
  int64_t back = std::exchange(c.own<Loot>().taken, 0);
  if (back <= 0) return;
  GameState::add_credits(back);
  toast(format("Got your %d credits back.", {back}));
}
void drop_all() { // who leaves can't chase it any more
  for (Creature *c : enemy)
    if (c->creature_id() == "chough" && c->alive()) give_back(*c);
}
void draw_chough(Creature &c, Pen &p) {
  shown<CHOUGH>(c, p);
  if (c.own<Loot>().taken > 0) p.disc({16, 4}, 3, INK).disc({16, 4}, 2.5, "#ffd040").dot({15, 3}, "#fff4b0");
}

// The badger sinks into the floor, and comes up beneath the explorer.
struct Burrow {
  // Runs in a circle: walking, "down" for .4 s, "under" for at most 3 s, "up" for .45 s, then
  // walking again.
  State at; // down under up; nothing while it walks
  // Left times the present state, while rest must run out before the next dive. Both tick in every
  // state.
  double left = 0, rest = 1.5;
};
constexpr Color SPOIL = "#8a8070";
void burrow(Creature &c) {
  Burrow &b = c.own<Burrow>();
  Vec2 feet{0, .4 * c.size.y};
  auto go = [&](State to, double secs) { b.at = to, b.left = secs; };
  b.rest -= c.dt, b.left -= c.dt;
  // Set afresh each frame from the state, so no branch below has to restore it.
  c.contact_damage = b.at == "under"_s || b.at == "up"_s ? 0 : 1; // only what one sees hurts
  switch (b.at) {
  case "down"_s:
    c.stop();
    c.slide();
    if (b.left <= 0) go("under", 3);
    break;
  // The braces are needed: without them the jump to later labels would cross the initialised
  // locals.
  case "under"_s: {
    double way = c.to_foe().x;
    // Within 8 px it holds its direction and stops, or it would flip from side to side under the
    // explorer. That lies inside the 10 px at which it comes up.
    if (abs(way) > 8) c.direction = sign(way);
    c.velocity.x = abs(way) > 8 ? c.direction * 190 : 0;
    if (c.chance(20)) play({.dust = {2, 60, 0, SPOIL}}, c.pos + feet);
    // A ledge halts it before slide, so it doesn't tunnel out into the air. It surfaces when
    // stuck, blocked, within 10 px of the foe, or out of time.
    bool stuck = c.on_floor && c.ledge_ahead();
    if (stuck) c.stop();
    c.slide();
    if (!stuck && !c.blocked() && abs(way) >= 10 && b.left > 0) break;
    c.stop();
    go("up", .45);
    play({.snd = {{"stone_break", -10, 1.4}}}, c.pos);
    break;
  }
  case "up"_s:
    c.stop();
    c._hit_recoil = {rnd.real(-2, 2), 0};
    if (b.left <= 0) {
      // The state is cleared and the leap given in the same frame, but contact damage was already
      // set to 0 above, so touching it hurts from the next frame on.
      go("", 0);
      b.rest = 4;
      c.velocity.y = -460;
      play({.snd = {{"impact", -8, 1.3}}, .dust = {10, 160, 0, SPOIL}}, c.pos + feet);
    }
    c.slide();
    break;
  default:
    Vec2 way = c.to_foe();
    // Dives only from the floor, at a foe less than 60 px above or below and between 60 and 320 px
    // to the side. Nearer than that it keeps walking.
    if (b.rest > 0 || !c.on_floor || !c.foe() || abs(way.y) >= 60 || abs(way.x) <= 60 || abs(way.x) >= 320)
      return crawl(c);
    go("down", .4);
    play({.dust = {8, 100, 0, SPOIL}}, c.pos);
  }
}
Canvas clods(const Glimpse &m) {
  Sketch s(56, 18);
  for (int k = 0; k < 5; k++) {
    // The absolute value lets a clod rise from y = 6 to 3 but not sink, and the lag of .7 per clod
    // makes the ripple run along the row.
    double x = 7 * k - 14, y = 6 - 3 * abs(m.wave(.7 * k));
    s.ball({x, y}, {4.5, 4}, "#7a7062").mark({x - 1, y - 2}, "#b0a690");
  }
  return s;
}
// Copies the badger 4 px lower per step onto an empty canvas, then blanks the bottom 11 rows, so
// the body seems to slide behind the floor line. Steps 0 to 5 lower it by 0 to 20 px.
Canvas sinking(const int *k) { // the ground hides what is below
  Canvas c = SETT_BADGER.paint(), low(c.width, c.height);
  return low.put(c, 0, k[0] * 4).rect(0, c.height - 11, c.width, 11, Rgba{});
}
// The .4 below is the length of "down" in burrow, and the two have to change together: half way,
// at left = .2, the step is 2.
void draw_badger(Creature &c, Pen &p) {
  const Burrow &b = c.own<Burrow>();
  if (b.at == "under"_s || b.at == "up"_s) return painted<clods>(c, p);
  if (b.at == "down"_s)
    p.blit("sett_badger_down", {int(clamp(1 - b.left / .4, 0, 1) * 5)}, sinking, SETT_BADGER.stand(c));
  else
    shown<SETT_BADGER>(c, p);
}

// The bombardier turns its back on whom it means.
struct Spray {
  double aim = 0, rest = 1;
};
constexpr double AIM = .55;
void spray(Creature &c) {
  Spray &s = c.own<Spray>();
  s.rest -= c.dt;
  if (s.aim > 0) {
    s.aim -= c.dt;
    c.stop();
    c.slide();
    if (s.aim > 0 || !c.foe()) return;
    // Shots leave against its direction, since it stands with its back to the foe. Sideways speed
    // grows from 360 to 440 and upward speed from 60 to 240, which spreads the five into a spray.
    for (int k = 0; k < 5; k++)
      c.fire(c.at(-12, -2), {-c.direction * (360. + 20 * k), -60. - 45 * k},
        {.lifetime = .55, .color = "#fff0b0", .effect = "burn", .fall = 500});
    play({.snd = {{"ignite", -4, 1.5}}, .dust = {8, 120, 0, "#fff8e0"}}, c.at(-14, -2));
    s.rest = 2.6;
  } else if (c.foe() && s.rest <= 0 && c.near(200) && c.line_of_sight(*c.foe())) {
    // Turns to the foe first and then about, so that its tail points at him whichever way it was
    // walking.
    c.face();
    c.direction = -c.direction;
    s.aim = AIM;
  } else
    crawl(c);
}
// Gives 1 at the start of the aim and 4 at its end. The factor is 3.9 because 4 would make the
// first frame 4 - 4 = 0, the mood for not aiming.
int bombardier_mood(Creature &c) { return c.own<Spray>().aim > 0 ? 4 - int(c.own<Spray>().aim / AIM * 3.9) : 0; }
Canvas bombardier(const Glimpse &m) {
  Color black = "#2a2622";
  // The mood raises the rear by one pixel per stage, and the drop at the tail grows with it.
  double up = m.mood;
  Sketch s(48, 16);
  s.legs({-6, 0, 6}, 3, m, black, 2, 3).ball({-11, 2}, {4.5, 4}, black).line({{-13, -1}, {-18, -5}}, black);
  if (m.mood) s.ball({14, -up}, Vec2{1, 1} * (1.5 + .5 * m.mood), "#fff0b0", .9);
  s.slab({{-9, 5}, {-7, -3}, {0, -8}, {7, -7 - up / 2}, {13, 1 - up}, {12, 5 - up}}, m.color, .6);
  s.line({{-8, 2}, {12, 1 - up}}, black).spot({-1, -3}, 1.8, black).spot({6, -3 - up / 2}, 1.8, black);
  return s.eye({-12, 1}, "#fff0b0");
}

// The crab draws its legs in and rolls. Only what comes from behind gets past the bucket.
const Rush BUCKET_CRAB_RUSH{.speed = 230};
bool tucked(const Creature &c) { return c._brace > 0 || c._rush > 0; }
// 0 walks, 1 is tucked and still, and 2 to 9 are the eight positions of a roll, twelve a second,
// so a turn takes two thirds of a second.
int bucket_crab_mood(Creature &c) { return c._rush > 0 ? 2 + int(c._t * 12) % 8 : tucked(c); }
Canvas bucket_crab(const Glimpse &m) {
  double turn = m.mood > 1 ? -PI / 4 * (m.mood - 2) : 0;
  Color red = "#d87a5a", stave = "#5a2a1a";
  Sketch s(52, 22);
  // Legs, head and eye belong to mood 0 alone; otherwise just the bucket is drawn.
  if (!m.mood)
    s.legs({-9, -4, 1}, 5, m, red, 2.5, 4)
      .ball({-13, 3}, {5, 4.5}, red)
      .line({{-14, 0}, {-15, -6}}, red, 2)
      .eye({-15, -7});
  Vec2 mid{m.mood > 1 ? 0. : 2., m.mood > 1 ? 0. : -1.};
  // Turns a point about the bucket's middle. Whatever belongs to the bucket must go through it, or
  // it would stand still while the rest rolls.
  auto at = [&](double x, double y) { return mid + Vec2{x, y}.turned(turn); };
  s.slab({at(-8, -9), at(8, -9), at(11, 9), at(-11, 9)}, m.color);
  for (int x : {-5, 0, 5}) s.line({at(x * .8, -8), at(x * 1.2, 8)}, stave);
  s.line({at(-9, -5), at(9, -5)}, "#b8b0a8").line({at(-11, 6), at(11, 6)}, "#b8b0a8", 2);
  return s.mark(at(3, -5), "#3a3a40").line({at(-11, 9), at(11, 9)}, lighten(m.color, .4));
}

// The crab's blocks compares flight with facing: a shot going the same way comes from behind and
// gets through, while one going straight up or down has sign 0 and is stopped. The badger blocks
// in "down" and "under" but not in "up", which leaves the .45 s of shaking as a moment to hit it.
// The chough has no contact damage, as snatch settles what its touch does.
const Rows<Kind> kinds{
  {"bombardier", &CRAWLER, 4, {26, 16}, "#d86a1a",
    {.speed = 40,
      .rushes = false,
      .behave = spray,
      .draw = painted<bombardier, bombardier_mood>,
      .tell = [](Creature &c) { return c.own<Spray>().aim > 0 ? 1 - c.own<Spray>().aim / AIM : 0; }}},
  {"bucket_crab", &CRAWLER, 5, {30, 22}, "#8a4a2a",
    {.speed = 45,
      .turns_on_hit = false,
      .rush = &BUCKET_CRAB_RUSH,
      .draw = painted<bucket_crab, bucket_crab_mood>,
      .blocks = [](Creature &c, const Impact &hit) { return tucked(c) && sign(hit.velocity.x) != c.direction; }}},
  {"chough", &FLYER, 3, {28, 16}, "#1a1a22",
    {.contact_damage = 0, .swoops = true, .behave = steal, .draw = draw_chough, .death = give_back}},
  {"sett_badger", &CRAWLER, 5, {34, 18}, "#6a6a6e",
    {.speed = 55, .behave = burrow, .draw = draw_badger, .blocks = [](Creature &c, const Impact &) {
       State at = c.own<Burrow>().at;
       return at == "down"_s || at == "under"_s;
     }}}};
// Leaving the world returns loot at once, while saving does so only when paused, so a save during
// play doesn't end a chase.
const Rows<Activity> parting{{.key = "choughs",
  .saving =
    [] {
      if (tree.paused) drop_all(); // from the menu: he may be about to quit
    },
  .leaving = drop_all}};
const Rows<CreatureSet> set{
  {"delf", {{'E', "sett_badger"}, {'F', "chough"}, {'G', "bombardier"}, {'H', "bucket_crab"}}}};
} // namespace
