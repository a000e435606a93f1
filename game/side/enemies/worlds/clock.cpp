// Clockwork: it runs down, and has to be wound up again.
#include "game/fx/cue.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
// Four clockwork creatures, two of them with a cycle of their own. The cuckoo opens a door for a
// while when its volley goes off, and the beetle alternates between running and being wound. Both
// keep their timers in a struct reached through c.own, and a mood function turns that into the
// number their painter gets, while the table's blocks and hit_factor read the same timers. The
// moth and the spring jack have just a painter, plus a stronger leap for the jack.
constexpr Color BRASS = "#e8b860";

// A cuckoo's door stays shut, and turns every shot, until the bird comes out to fire.
struct Door {
  double out = 0; // so long it still stands open
};
const Volley BIRD{.range = 460,
  .reload = 2.6,
  .n = 2,
  .fan = .18,
  .speed = 300,
  .shot = {.lifetime = 2, .color = BRASS},
  .at = {14, -14}};
// Learns that the volley went off from _cooldown: volley() is called first, and a value at or
// above the reload afterwards is taken as a fresh shot, which opens the door for 1.2 s.
void strike_the_hour(Creature &c) {
  double before = c._cooldown;
  c.own<Door>().out -= c.dt;
  c.volley(BIRD);
  // The value from before the call is needed to catch the crossing of .5, so the warning tick
  // sounds once and not in each frame below it.
  if (before >= .5 && c._cooldown < .5) play({.snd = {{"ui_tick", -8, .7}}}, c.pos);
  if (c._cooldown < BIRD.reload) return;
  c.own<Door>().out = 1.2;
  play({.snd = {{"ui_confirm", -6, 1.8}}}, c.pos);
}
// 1.2 s gives 9.6, held at 3, so the bird stays fully out until .375 s are left and then draws
// back in steps; at .2 s it is 1.
int cuckoo_mood(Creature &c) { return int(clamp(c.own<Door>().out * 8, 0, 3)); } // how far the bird is out
Canvas cuckoo(const Glimpse &m) {
  Sketch s(60, 34);
  double swing = 3 * m.wave(), rattle = !m.mood && m.ready > 2 ? m.step % 2 : 0;
  s.line({{0, 10}, {swing, 14}}, "#8a5a1e").spot({swing, 15}, 2, BRASS);
  s.slab({{-11, -9}, {11, -9}, {11, 11}, {-11, 11}}, m.color)
    .slab({{-15, -8}, {0, -19}, {15, -8}}, darken(m.color, .3));
  s.ball({0, 3}, {7, 7}, "#e8d8b0", .7)
    .line({{0, 3}, Vec2{0, 3} + polar(m.step * PI / 2, 5)}, INK)
    .line({{0, 3}, {0, 0}}, INK);
  for (int i = 0; i < 4; i++) s.mark(Vec2{0, 3} + polar(i * PI / 2, 6), "#8a5a1e");
  if (!m.mood)
    return s.slab({{-3 + rattle, -14}, {2 + rattle, -14}, {2 + rattle, -8}, {-3 + rattle, -8}}, darken(m.color, .5));
  s.shape({{-3, -14}, {2, -14}, {2, -8}, {-3, -8}}, "#1a0e08").line({{0, -9}, {-4. * m.mood - 2, -9}}, BRASS);
  Vec2 bird{-4. * m.mood - 2, -12};
  return s.ball(bird, {4.5, 3.5}, "#3a6a8a", .65)
    .leaf(bird - Vec2{3, 0}, bird - Vec2{8, 0}, 3, BRASS)
    .eye(bird - Vec2{1, 1});
}

Canvas cog_moth(const Glimpse &m) {
  // turn is multiplied by side below, so the two cogs turn in opposite directions, as meshed
  // wheels do.
  double k = m.ready == 2 ? .55 : 1, turn = m.step * PI / 16;
  Sketch s(52, 0, 24);
  for (int side : {-1, 1}) {
    Vec2 hub{11 * side * k, 0};
    for (int i = 0; i < 8; i++) s.spot(hub + polar(i * PI / 4 + turn * side, 9 * k), 1.6 * k, darken(m.color, .2));
    s.ball(hub, Vec2{8, 8} * k, darken(m.color, .1)).spot(hub, 3 * k, "#6a4a1e").spot(hub, 1.5 * k, "#fff0b0");
  }
  s.line({{-2, -6}, {-5, -12}}, BRASS).line({{1, -6}, {4, -12}}, BRASS).ball({0, 0}, {4, 8}, m.color, .7);
  for (int y : {-1, 2, 5}) s.line({{-3, y}, {2, y}}, "#8a5a1e");
  return s.eye({-2, -5}, "#ff6a2a").eye({3, -5}, "#ff6a2a");
}

Canvas spring_jack(const Glimpse &m) {
  // Crouching takes 2 px off the spring for each step of ready, down to 12 at 2, and in the air it
  // stretches to 20. Coil and head are both placed from this height, so they stay joined.
  double tall = m.air ? 20 : 16 - 2 * m.ready, floor = 11;
  Sketch s(44, 26, 20);
  s.slab({{-8, 9}, {8, 9}, {10, 12}, {-10, 12}}, "#5a3a14");
  std::vector<Vec2> coil;
  for (int i = 0; i < 7; i++) coil.push_back({i % 2 ? 5. : -5., floor - 2 - i * tall / 7});
  s.line(coil, darken(BRASS, .3), 3).line(coil, BRASS);
  Vec2 head{0, floor - tall - 5};
  s.slab(
    {head + Vec2{-7, -2}, head + Vec2{0, -6}, head + Vec2{7, -2}, head + Vec2{12, -9 + m.wave()}, head + Vec2{3, -12}},
    m.color);
  s.spot(head + Vec2{12, -9 + m.wave()}, 2, BRASS).ball(head, {7, 6.5}, "#f0dcc0", .68);
  s.line({head + Vec2{-5, 2}, head + Vec2{-2, 4}, head + Vec2{3, 3}}, INK).mark(head + Vec2{3, 1}, "#e88a7a");
  return s.eye(head + Vec2{-4, -1}, "#ffffff").eye(head + Vec2{1, -1}, "#ffffff");
}

struct Winding {
  double left = 4, key = 0; // of its run; until it is wound up
};
// key above 0 means it is being wound: it brakes and does not crawl. Otherwise left runs down, and
// at 0 starts the 1.8 s of winding.
void run_down(Creature &c) {
  Winding &w = c.own<Winding>();
  if (w.key > 0) {
    // Counts eighths of a second and clicks when the whole number changes. From 1.8 s it starts at
    // 14, so a full winding has at most 14 clicks, heard just within 500 px.
    int click = int(w.key * 8);
    w.key -= c.dt;
    c.brake(600);
    c.slide();
    if (int(w.key * 8) != click && c.near(500)) play({.snd = {{"ui_tick", -16, 1.3}}}, c.pos);
    // The random length lets beetles that started together drift apart.
    if (w.key <= 0) w.left = rnd.real(3, 5);
    return;
  }
  w.left -= c.dt;
  // Full speed until 1.2 s are left, then slower: 60 at .6 s, and never under 42, which is .35 of
  // 120.
  c.speed = 120 * clamp(w.left / 1.2, .35, 1);
  if (w.left <= 0)
    w.key = 1.8;
  else
    crawl(c);
}
int tick_beetle_mood(Creature &c) { return c.own<Winding>().key > 0; }
Canvas tick_beetle(const Glimpse &m) {
  double gap = 3 * m.mood;
  Sketch s(48, 16);
  // An empty Glimpse while it is wound keeps the legs from following its step.
  s.legs({-7, 0, 7}, 3, m.mood ? Glimpse{} : m, "#6a5020", 2, 3).ball({-12, 2}, {4, 4}, darken(m.color, .3));
  s.line({{3, -7}, {3, -11}}, BRASS, 2);
  double turn = m.wave(m.mood * 1.5) * 4;
  s.leaf({3, -11}, {3 - turn, -14}, 4, BRASS).leaf({3, -11}, {3 + turn, -14}, 4, BRASS);
  if (m.mood) s.dome({1, 6}, {12, 10}, "#ff9a3a", .9);
  s.slab({{-11 - gap, 6}, {-8 - gap, -2}, {-1 - gap, -6}, {-1 - gap, 6}}, m.color);
  s.slab({{1 + gap, 6}, {1 + gap, -6}, {9 + gap, -3}, {13 + gap, 6}}, darken(m.color, .1));
  return s.line({{-14, -1}, {-18, -5}}, BRASS).eye({-13, 1}, BRASS);
}

// The cuckoo turns shots unless its door timer is above 0, and the beetle takes double damage
// while being wound, so changing those timers also changes how hard they are to beat.
const Rows<Kind> kinds{{"cog_moth", &FLYER, 2, {26, 18}, "#c89a4a", {.swoops = true, .draw = painted<cog_moth>}},
  {"cuckoo", &SPITTER, 3, {28, 34}, "#6a3a24",
    {.behave = strike_the_hour,
      .draw = painted<cuckoo, cuckoo_mood>,
      .blocks = [](Creature &c, const Impact &) { return c.own<Door>().out <= 0; }}},
  {"spring_jack", &HOPPER, 3, {22, 26}, "#c84a3a",
    {.tall = 31, .draw = painted<spring_jack>, .leap = [](Creature &c) { c.velocity.y *= 1.15; }}},
  {"tick_beetle", &CRAWLER, 3, {28, 16}, "#b8862e",
    {.speed = 120,
      .behave = run_down,
      .draw = painted<tick_beetle, tick_beetle_mood>,
      .hit_factor = [](Creature &c, const Impact &) { return c.own<Winding>().key > 0 ? 2. : 1; }}}};
const Rows<CreatureSet> set{
  {"clock", {{'E', "tick_beetle"}, {'F', "cog_moth"}, {'G', "cuckoo"}, {'H', "spring_jack"}}}};
} // namespace
