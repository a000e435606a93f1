// Creatures of the deep galleries: what breathes gas, what carries ore, what sleeps under the roof until it is woken.
#include "game/activities/waves.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color GAS = "#d8e070", ORE = "#3a9ad8";

// The ore is put into the creature's parent, not the creature, because this is called as it dies.
void shed_ore(Creature &c, double x) { drop(*c.parent(), c.pos + Vec2{x, -4}, "keelstone:1"); }
// Paints the whole crystal dark, then its left half in the ore colour with a bright edge. The
// shoulders lie at .65 of the way from root to tip, where it begins to taper.
void crystal(Sketch &s, Vec2 root, Vec2 tip, double wide = 4) {
  Vec2 side{wide / 2, 0}, mid = mix(root, tip, .65);
  s.shape({root - side, mid - side, tip, mid + side, root + side}, darken(ORE, .4));
  s.shape({root - side, mid - side, tip, mid, root}, ORE).line({root - side, mid - side, tip}, lighten(ORE, .6));
}

// The gas slug lets a bubble fall, which leaves a cloud that any spark sets off.

struct Blister : Area {
  // Age in seconds, and the speed of the fall, which begins slowly at 40.
  double t = 0, falls = 40;
  Blister() { mask = 1 | 2, shape = Shape::circle(6), z = 2; }
  void step(double dt) override {
    // The top speed of 220 is reached after about .7 seconds. In its 2.2 seconds a blister can
    // fall some 420, further than the 340 within which leak looks for somebody below.
    falls = min(falls + 260 * dt, 220);
    pos.y += falls * dt;
    if ((t += dt) > 2.2) burst();
  }
  // Only a player is hurt, but whatever body it meets bursts it. The hurt comes first, since burst
  // frees the blister.
  void met(Body &b) override {
    if (Player *p = as<Player>(&b)) p->hurt(1, pos);
    burst();
  }
  void burst() {
    // The timer and a touch can both end it in the same step; without this check it would leave
    // two clouds.
    if (freed()) return;
    play({.snd = {{"enemy_hit", -10, .6}}}, pos);
    // The cloud belongs to the parent, so it stays when the blister is freed. It starts 12 higher,
    // clear of the floor the blister may have struck.
    firedamp(*parent(), pos - Vec2{0, 12}, {40, 5, {rnd.real(-10, 10), -20}});
    free();
  }
  // Being static, it sees nothing but the key that draw passes: 0 paints a round bubble, 1 one
  // that is 6.1 wide and 4.9 high. The key changes ten times a second.
  static Canvas paint(const int *k) { // it wobbles
    Canvas c(17, 17, {8, 8});
    c.oval({0, 0}, {5.5 + .6 * k[0], 5.5 - .6 * k[0]},
      [](double dx, double dy, int, int) { return dx * dx + dy * dy < .6 ? fade(GAS, .75) : Color("#7a7a20"); });
    return c.dot({-2, -2}, "#f4f8c0").dot({-1, -3}, "#f4f8c0");
  }
  void draw(Draw &d) override { Pen(d, *this).blit("gas_blister", {int(10 * t) % 2}, paint); }
};
constexpr double FILLS = 2.4;
void leak(Creature &c) {
  bool below = foe_below(c, 340, 70);
  // The cooldown runs on while nobody is below, so the first blister falls as soon as somebody
  // comes under a slug that has rested long enough.
  c._cooldown -= c.dt;
  if (below && c._cooldown <= 0) {
    c._cooldown = FILLS;
    Audio::play("splash", -12, .7);
    // With a height of 14 this is 13 below the middle of the slug, so the blister's circle of 6
    // starts just clear of its body.
    c.parent()->add<Blister>([&](Blister &b) { b.pos = c.at(0, c.size.y / 2 + 6); });
  }
  lurk(c, below);
}
Canvas slug(const Glimpse &m) { // under its ceiling; its sac fills
  Sketch s(48, 0, 18);
  // The sac's middle moves down as its radius grows, so its top stays at -1 and it swells
  // downwards only, from 2 to 4.4 at ready 3.
  double sac = 2 + .8 * m.ready;
  s.ball({2, -1 + sac}, {sac, sac}, GAS, .7);
  s.line({{-13, 0}, {-17, 4 + m.wave()}}, darken(m.color, .3))
    .line({{-11, 1}, {-13, 5 - m.wave()}}, darken(m.color, .3));
  Ramp r = hide_ramp(m.color);
  s.c.oval(
    {0, -7}, {16, 9 + .4 * m.wave()},
    [&](double dx, double dy, int x, int y) {
      // Slanting folds, 5 apart: one dark line with a light one beside it. The wave shifts them,
      // so they ripple along the back.
      int ridge = mod(x + int(m.wave()) - (y + 7) / 3, 5);
      return pick(r, .75 - .5 * dy - .15 * dx - (ridge == 0 ? .2 : ridge == 1 ? -.1 : 0), x, y, SOFT);
    },
    0, 1);
  for (int i = 0; i < 4; i++)
    s.ball({-8 + 5. * i, -3. + i % 2}, Vec2{1, 1} * (1.6 + .5 * ((m.step + i) % 3 == 0)), GAS, .75);
  return s.eye({-13, -3}, "#f4f8c0");
}

// The cave cricket leaps long and low: past whoever jumps back.

void bound(Creature &c) {
  // hop does not say whether it leapt, so a rise in the wait is taken as the sign. Without that
  // test the velocity would be scaled again in every step.
  double before = c._wait;
  hop(c);
  if (c._wait <= before) return;
  // The lower start shortens the flight to .92, so on level ground the leap carries 1.35 * .92 =
  // 1.24 times as far and rises only .85 times as high.
  c.velocity = c.velocity * Vec2{1.35, .92};
  play({.snd = {{"plink", -12, 2.6}}}, c.pos);
}
Canvas cricket(const Glimpse &m) {
  // air has more than one value other than 0: at 1 the leg is stretched right out behind, at the
  // others it is half drawn in. On the ground the knee sinks as the leap nears.
  Vec2 knee = m.air ? Vec2{15, -1} : Vec2{12, -13. + 1.5 * m.ready},
       foot = m.air == 1 ? Vec2{25, 5} : Vec2{m.air ? 19. : 15., 8};
  Color pale = lighten(m.color, .25), dark = darken(m.color, .35);
  Sketch s(70, 18, 22);
  for (int i : {0, 1}) // its feelers sweep back over all of it
    s.line({{-13, -3}, {-9. + 4 * i, -12}, {4. + 5 * i, -17. + m.wave(i)}, {22, -15. + 3 * i + m.wave(i + 1)}},
      i ? pale : dark);
  // The far leg is dark and comes before the body; the near one is pale, shifted by 1, and comes
  // after it.
  s.legs({-9, -3}, 2, m, dark, 1.5).limb({{6, 0}, knee, foot}, {4, 2.5, 1.5}, dark);
  s.limb({{-10, 0}, {-2, -2}, {6, 0}, {12, 4}}, {8, 12, 10, 4}, m.color);
  for (int x = -6; x < 11; x += 4) s.line({{x, -7. + abs(x) / 3.}, {x + 1, -2}, {x, 3}}, dark);
  return s.limb({{4, 1}, knee + Vec2{1, 1}, foot + Vec2{1, 0}}, {6, 3, 2}, pale)
    .ball({-13, 0}, {4, 3.8}, pale)
    .eye({-15, 0});
}

// The gravel maw lobs over walls.

const Volley GRAVEL{.range = 460,
  .reload = 2.6,
  .n = 3,
  .way =
    [](Creature &, Vec2 to, int k) {
      // The three stones take .8, .92 and 1.04 seconds, so they come down one after another. The
      // 900 has to match the fall in shot.
      return lob_speed(to, .8 + .12 * k, 900) + Vec2{rnd.real(-20, 20), 0};
    },
  .shot = {.lifetime = 2.4, .color = "#9a968c", .radius = 5, .look = "stone", .fall = 900},
  .at = {0, -16},
  .mark = {0, -16},
  .snd = {"impact", -10, .7},
  .blind = true};

// The mood for maw: 2 for half a second after a shot, while the cooldown is above 2.1; 1 when less
// than half a second is left, or none; 0 in between.
int gape(Creature &c) { return c._cooldown > GRAVEL.reload - .5 ? 2 : c._cooldown < .5; }
Canvas maw(const Glimpse &m) {
  // A fixed seed gives the plates the same uneven sizes in every picture; otherwise they would
  // jump about from pose to pose.
  Rng dice(4021);
  Ramp r = material_ramp(m.color), slate = lit(r);
  Sketch s(48, 26, 16);
  auto plate = [&](Vec2 foot, double wide, double tall, double lean) {
    s.c.poly({foot, foot + Vec2{lean + 1, -tall}, foot + Vec2{lean + wide - 2, -tall + 1}, foot + Vec2{wide + 1, 0}},
      [&](double dx, double dy, int x, int y) {
        return dx < -.75 ? r[0] : dy < -.75 ? r[5] : pick(slate, .5 - .25 * dx - .3 * dy - x / 50., x, y, SOFT);
      });
  };
  double open = 2 * m.mood;
  // k runs from -1 at the left fang to 1 at the right. Shut, with open 0, they lean inwards by 2;
  // at open 2 they stand upright; at open 4 they lean outwards by 2.
  auto fangs = [&](int n, double half, double y) { // they open like petals
    for (int i = 0; i < n; i++) {
      double k = n > 1 ? 2. * i / (n - 1) - 1 : 0;
      plate({half * k - 2, y}, 4, 5 + abs(k) + open / 2, (open - 2) * k);
    }
  };
  // From back to front: rear fangs, throat, glow, stones, front fangs, and then the plates that
  // cover their feet.
  fangs(4, 7 + open / 2, -8);
  s.c.oval({0, -8}, {9 + open / 2, 1.5 + open}, Color("#1a0e10"));
  if (m.mood) s.c.oval({0, -6}, {6 + open / 2, open}, Color("#c8602a")).oval({0, -5}, {4, open - 1}, Color("#ffb050"));
  // The stones show only before the shot, at mood 1; afterwards the mouth is empty.
  for (int i = 0; m.mood == 1 && i < 4; i++) s.ball({3. * i - 4, -8. - i % 2}, {1.8, 1.6}, "#9a968c", .7);
  fangs(4, 8 + open / 2, -1);
  // Each tier is 2 wider to either side and stands 6 lower, in front of the one above.
  for (int tier = 0; tier < 3; tier++)
    for (int half = 11 + 2 * tier, x = -half; x < half; x += 6)
      plate({double(x), 1. + 6 * tier}, 6 + dice.whole(0, 2), 8 + dice.whole(0, 2), x / 8.);
  return s.eye({-4, 1}, "#e0803a").eye({4, 1}, "#e0803a");
}

// The keelback carries a crest of keelstone. The ore tick wears a little of it, crouches and springs.

Canvas keelback(const Glimpse &m) {
  Sketch s(60, 22, 22);
  s.legs({-9, -2, 5, 12}, 4, m, m.color, 2.5, 2);
  // The crest rises towards the tail, from 8 to 15 above its roots. The first three crystals lean
  // forwards and the others back, and the shell then covers their feet.
  for (int i = 0; i < 6; i++) {
    double x = -8 + 4.4 * i;
    crystal(s, {x, -4}, {x + (i < 3 ? -2. : 3.), -12. - 1.4 * i}, 5);
  }
  s.dome({2, 7}, {17, 13}, m.color, .62);
  for (int x : {-6, 1, 8}) s.line({{x, -5. + abs(x - 1) / 3.}, {x + 2., 1}, {x + 2., 6}}, darken(m.color, .35));
  s.limb({{-9, 6}, {-16, 7}, {-19, 4}}, {3.5, 3.5, 3}, m.color).ball({-21, 1}, {4.5, 5}, lighten(m.color, .12), .65);
  s.line({{-22, -4}, {-21, 1}}, INK, 2).ball({-12, 2}, {4, 4}, lighten(m.color, .12), .65);
  for (int x : {-10, -6}) s.line({{x, -2}, {x - 1, -7}}, darken(m.color, .2), 2).eye({x - 1, -7}, "#ffd060");
  return s;
}

// How long the ore tick crouches, which is the player's warning before it springs.
constexpr double CROUCHES = .35;
// Kept for each creature by own. prowl changes it and crouched reads it for the picture. Starting
// rest at 1 keeps a new tick from springing in its first second.
struct Spring {
  double crouch = 0, rest = 1;
};
void prowl(Creature &c) {
  Spring &s = c.own<Spring>();
  // Rest runs down in every state, in the crouch and in the air too.
  s.rest -= c.dt;
  Vec2 d = c.to_foe();
  if (s.crouch > 0) {
    c.stop();
    if ((s.crouch -= c.dt) <= 0) {
      // It turns once more at the moment of the spring, so stepping behind it during the crouch
      // does not help. This must come before the velocity, which uses the direction.
      c.face();
      c.velocity = {260. * c.direction, -330};
      s.rest = 1.6;
      Audio::play("jump", -10, 1.6);
    }
    c.slide();
  } else if (!c.on_floor)
    c.slide();
  else if (c.foe() && s.rest <= 0 && abs(d.x) < 170 && abs(d.y) < 50)
    c.face(), s.crouch = CROUCHES;
  else
    crawl(c);
}
int crouched(Creature &c) { return c.own<Spring>().crouch > 0; }
Canvas tick(const Glimpse &m) {
  // -1 while standing and 2 in the crouch: everything placed with it drops by 3, and the legs
  // spread further.
  double low = 3 * m.mood - 1;
  Sketch s(44, 16);
  if (m.air)
    for (int i = 0; i < 4; i++)
      s.limb({{-5 + 4. * i, 2}, {-8 + 5. * i, 5}, {-11 + 6. * i, 7}}, {2, 1.5, 1}, darken(m.color, .4));
  else
    s.legs({-6, -1, 4, 9}, 3 + low / 2, m, darken(m.color, .3), 2, 4 + 2 * low);
  for (int i = 0; i < 4; i++) crystal(s, {-2 + 4. * i, -3 + low}, {-3 + 4.6 * i, -8. - 3 * (i % 2) + low}, 4);
  s.ball({3, 1 + low}, {11, 6.5}, m.color, .6);
  for (int i = 0; i < 4; i++)
    s.mark({-3 + 4. * i, 1. + i % 2 * 2 + low}, ORE).mark({-2 + 4. * i, 1. + i % 2 * 2 + low}, darken(ORE, .4));
  s.ball({-9, 2 + low}, {4.5, 4}, darken(m.color, .15))
    .limb({{-11, 4 + low}, {-14, 5 + low}, {-14, 7 + low}}, {2, 1.5, 1}, "#c8b8a8");
  return s.eye({-11, 1 + low}, "#e8e0c8");
}

// The pit bat hangs under the roof until somebody comes near, then it flies eights round him.

constexpr Anatomy PIT_BAT = "glider color #5a5658 belly #8a8486 glow #c0ff80 wing_color #4a4648 w 40 h 30 len 5 tall 4 "
                            "span 15 head sucker seed 92";
// found marks that the roof has been looked for; flown is the flying time, which drives the loops.
struct Roost {
  bool found = false, awake = false;
  double flown = 0;
};
void flit(Creature &c) {
  Roost &r = c.own<Roost>();
  // Puts the bat exactly at its home and at rest, both at the start and when it has come back.
  auto hang = [&] {
    c.velocity = {};
    c.jump_to(c._home);
    r.awake = false;
  };
  // The first step looks up to 320 for a roof and makes home half the bat's height plus 2 below
  // it, 9 in all. Where there is none, home is the place it was put.
  if (!r.found) {
    auto roof = ray(c.pos, c.pos - Vec2{0, 320}, 1, {.skip = &c});
    c._home = roof ? roof->at + Vec2{0, c.size.y / 2 + 2} : c.pos;
    r.found = true;
    return hang();
  }
  bool called = called_up.has(c) && c.foe(); // to a fight: under a high roof nobody would find it
  if (!r.awake) {
    // It wakes within 250 and in plain sight, but goes on hunting up to 420, so it does not give
    // up at the first step back.
    if (r.awake = called || (c.near(250) && c.line_of_sight(*c.foe())); r.awake) Audio::play("plink", -14, 3);
    return;
  }
  r.flown += c.dt;
  // The swing to the sides takes about 3.9 seconds, the one up and down half of that. The bat
  // passes 20 below its foe's position in mid sweep and is 100 above it at either end, 90 to the
  // side.
  Vec2 to = c._home, loop{90 * std::sin(1.6 * r.flown), -40 + 60 * std::cos(3.2 * r.flown)};
  // Outside a hunt the target stays home; within 8 of it the bat is set in place, as steering
  // alone would keep it drifting about the spot.
  bool hunts = called || c.near(420);
  if (hunts)
    to = c.foe()->pos + loop;
  else if (distance(c.pos, to) < 8)
    return hang();
  c.steer(aim(c.pos, to) * (hunts ? 190 : 120), 3);
  c.direction = c.velocity.x >= 0 ? 1 : -1;
  c.slide();
}
Canvas paint_hanging(const int *) {
  // The colours come from the anatomy of the flying bat, so that both pictures match.
  Ramp w = hide_ramp(PIT_BAT.wing_color);
  Canvas c(20, 26, {10, 2});
  c.line({-2, 0}, {-2, 3}, w[3]).line({2, 0}, {2, 3}, w[3]);
  c.poly(
    {{-2, 2}, {2, 2}, {6, 8}, {5, 15}, {1, 19}, {-1, 19}, {-5, 15}, {-6, 8}}, [&](double dx, double dy, int x, int y) {
      return x == 0 || (y > 4 && abs(x) == 3) ? w[1] : pick(w, .6 - .3 * dx - .15 * dy, x, y, SOFT);
    });
  c.oval({0, 18}, {3.5, 3}, tone(hide_ramp(PIT_BAT.color), .7, .2, .3))
    .dot({-2, 18}, PIT_BAT.glow)
    .dot({1, 18}, PIT_BAT.glow);
  return c.dot({-3, 21}, w[3]).dot({2, 21}, w[3]).outline(INK);
}
// Asleep and awake are two separate pictures; flit decides which one through awake.
void draw_bat(Creature &c, Pen &p) {
  if (c.own<Roost>().awake)
    shown<PIT_BAT>(c, p);
  else
    p.blit("pit_bat_asleep", {}, paint_hanging);
}

// bound, leak and prowl call hop, lurk and crawl themselves and add to them, while flit does all
// its own moving.
const Rows<Kind> kinds{{"cave_cricket", &HOPPER, 2, {26, 18}, "#c8bca0", {.behave = bound, .draw = painted<cricket>}},
  {"gas_slug", &LEECH, 2, {28, 14}, "#b8b090",
    {.speed = 30,
      .behave = leak,
      .draw = painted<slug>,
      .death =
        [](Creature &c) {
          // Killing the slug also lets out gas, a little below it, so striking it from underneath
          // has its price.
          firedamp(*c.parent(), c.pos + Vec2{0, 10}, {.radius = 34, .life = 4});
        }}},
  {"gravel_maw", &SPITTER, 3, {28, 26}, "#5a5a66",
    {.volley = &GRAVEL,
      .draw = painted<maw, gape>,
      .tell = [](Creature &c) { return c._tell_from(c._cooldown, GRAVEL.range); },
      .tell_at = [](Creature &) { return Vec2{}; }}},
  {"keelback", &SHELLBACK, 5, {34, 22}, "#4a4a58",
    {.speed = 40,
      .bar_lift = 8,
      .draw = painted<keelback>,
      .death = [](Creature &c) { shed_ore(c, -10), shed_ore(c, 10); }}},
  {"ore_tick", &CRAWLER, 2, {24, 16}, "#6a5a6e",
    {.speed = 55,
      .rushes = false,
      .behave = prowl,
      .draw = painted<tick, crouched>,
      .death =
        [](Creature &c) {
          if (rnd.chance(.35)) shed_ore(c, 0);
        }}},
  {"pit_bat", &FLYER, 1, {20, 14}, "#6a6070", {.behave = flit, .draw = draw_bat}}};
const Rows<CreatureSet> set{{"mine",
  {{'E', "ore_tick"}, {'F', "pit_bat"}, {'G', "gravel_maw"}, {'H', "cave_cricket"}, {'I', "gas_slug"},
    {'M', "keelback"}}}};
} // namespace
