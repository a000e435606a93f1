// Over the clouds.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/spacing.hpp"

namespace {
constexpr Color BOLT = "#fff8a0", WOOL = "#e8ecf8";

constexpr Anatomy FLEECEBACK = "walker color #8a8aa0 belly #c8c8d8 glow #ff80a0 w 40 h 30 tall 5 lift 3 leg stout "
                               "head stalks seed 96";
constexpr Anatomy GUST_HARE = "leaper color #b8c0d0 belly #f0f0f8 glow #ffa0c0 w 40 h 34 len 8 tall 6 leg stilt "
                              "head stalks back sail tail fan seed 94";

// Its fleece takes most of the first blow.
struct Fleece {
  // Also the number of extra puffs that paint_fleece draws, so each hit from the player thins the
  // coat on screen.
  int left = 2;
};
// The count drops before it is read: the player's first hit takes 2 to 1 and is scaled by .35, the
// second takes 1 to 0 and counts in full. Other hits are softened while fleece is left, but don't
// wear it down.
double soften(Creature &c, const Impact &hit) {
  int &left = c.own<Fleece>().left;
  if (hit.from_player && left > 0) {
    left--;
    play({.burst = {{.tex = "puff",
            .amount = 6,
            .lifetime = .9,
            .radius = 6,
            .spread = 120,
            .speed = {30, 80},
            .damping = {40, 60},
            .colors = {{}, {"#e8ecf8", .7}, {"#c8d0e8", 0}},
            .z = 3}}},
      c.pos - Vec2{0, 12});
  }
  return left > 0 ? .35 : 1;
}
Canvas paint_fleece(const int *k) {
  constexpr struct {
    Vec2 at;
    double r;
  } PUFFS[] = {{{-6, 0}, 5}, {{1, -2}, 6}, {{7, 0}, 5}, {{-2, -6}, 4}, {{4, -7}, 4}, {{-8, -4}, 3}};
  Canvas c = FLEECEBACK.paint(k[0], k[2]);
  // Draws 4, 3 or 2 puffs as left falls from 2 to 0. PUFFS has six entries, so left must not start
  // above 4.
  for (int i = 0; i < 2 + k[1]; i++) {
    Vec2 at =
      Vec2{FLEECEBACK.w / 2 + 2, FLEECEBACK.h - 15} + PUFFS[i].at - Vec2{0, std::sin(1.57 * k[0] + i) < 0 ? 1. : 0.};
    c.oval(at, Vec2{1, 1} * PUFFS[i].r, tone(hue_ramp(WOOL, 4), .68, .2, .35, SOFT));
  }
  return c.outline(INK);
}
void draw_fleece(Creature &c, Pen &p) {
  Glimpse m = Glimpse::of(c);
  p.blit("fleeceback", {m.step, c.own<Fleece>().left, m.ready}, paint_fleece, FLEECEBACK.stand(c));
}

// It jumps as hoppers do, but wider and higher.
void bound(Creature &c) {
  constexpr double UP = 640;
  constexpr Range ACROSS{120, 360};
  // The speed test keeps the landing from being taken on the frame of the jump itself, when it may
  // still count as on the floor but is moving up.
  if (c.on_floor && c._pounce && c.velocity.y >= 0)
    c._pounce = false, play({.snd = {{"land", -12, 1.1}}, .near = 500}, c.pos);
  if (c.on_floor) {
    c.brake(900);
    // The wait runs down on the floor only, so time in the air doesn't shorten the rest between
    // jumps.
    if ((c._wait -= c.dt) <= 0) {
      c._wait = rnd.real(.9, 1.6);
      if (c.near(560)) {
        c.face();
        pounce(c, UP, ACROSS);
        c._pounce = true;
        play({.snd = {{"jump", -13, 1.26}}}, c.pos);
      } else {
        // With no foe near it makes small hops, and turns first if there is no ground 90 ahead.
        if (!c.ground_below(c.pos.x + c.direction * 90)) c.direction = -c.direction;
        c.velocity = {c.direction * 90., -300};
      }
    }
  }
  climb_on(c, ACROSS.from);
  c.slide();
  // A wall turns it round on a small hop, but not in a pounce.
  if (c.on_wall && !c._pounce) c.direction = -c.direction;
}

// The jelly surges with every beat of its bell.
void surge(Creature &c) {
  // The first frame sets the home that it later drifts around; a zero vector stands for not yet
  // set.
  if (c._home == Vec2{}) c._home = c.pos;
  Vec2 to =
    c.near(360) ? c.foe()->pos - Vec2{0, 20} : c._home + Vec2{30 * std::sin(.7 * c._t), 10 * std::sin(1.3 * c._t)};
  Vec2 way = to - c.pos;
  // Within 4 of its goal it stops, or it would jitter about the point. Otherwise the speed is 25
  // for half of each beat and swells to 110 in the other half.
  c.steer(way.length() < 4 ? Vec2{} : unit(way) * (25 + 85 * max(0, std::sin(5 * c._t))), 2);
  part(c);
  face_flight(c);
  c.slide();
}
// Each picture lasts PI / 10 s, so four of them fill one period of the sine in surge and the bell
// keeps time with the thrust.
int sky_jelly_mood(Creature &c) { return int(c._t * 10 / PI) % 4; }
Canvas jelly(const Glimpse &m) {
  constexpr double TALL[] = {1, .85, .75, .9};
  // Height is multiplied by k and width divided by it: at .75 the bell is 12 tall and about 14.7
  // wide.
  double k = TALL[m.mood];
  Sketch s(44, 0, 28);
  for (int i = 0; i < 5; i++) {
    double x = (i - 2) * 4.5 / k;
    std::vector<Vec2> arm;
    for (int j = 0; j < 5; j++) arm.push_back({x + 1.2 * std::sin(m.mood * PI / 2 + j + i), 2 + 5. * j * k});
    s.limb(arm, {2.5, 1.2}, i % 2 ? darken(m.color, .2) : m.color);
  }
  s.dome({0, 4}, {11 / k, 16 * k}, m.color, .75)
    .line({{-9 / k, 4}, {9 / k, 4}}, lighten(m.color, .5), 2)
    .spot({-4, -6 * k}, 2, "#f0ffff");
  return s.spot({3, -3 * k}, 3, lighten(m.color, .4)).eye({-4, 1}, "#ffffff").eye({3, 1}, "#ffffff");
}

// The cloud gathers for most of a second, then strikes once.
struct Charge {
  // Runs from 0 to 1 while it gathers; the tell and the picture both read it.
  double k = 0;
};
void gather(Creature &c) {
  double &k = c.own<Charge>().k;
  c.stop();
  c.slide();
  if (!c.foe()) return;
  Vec2 top = c.pos - Vec2{0, 16}, way = c.foe()->pos - Vec2{0, 10} - top;
  // Losing sight of the foe throws the charge away and leaves at least .5 s of cooldown, so
  // stepping back into view doesn't bring a strike at once.
  if (way.length() > 400 || !c.line_of_sight(*c.foe())) {
    k = 0, c._cooldown = max(c._cooldown, .5);
    return;
  }
  c.direction = way.x > 0 ? 1 : -1;
  if ((c._cooldown -= c.dt) > 0) return;
  if (k == 0) play({.snd = {{"charge_up", -12, 1.9}}}, c.pos);
  // The cooldown must be over before k grows, and it then takes .8 s to fill. The sound above
  // plays once because k is 0 on the first of these frames only.
  if ((k += c.dt / .8) < 1) return;
  k = 0, c._cooldown = 2.4;
  // The local aim hides the function of that name from here on, hence the leading colons.
  Vec2 aim = ::aim({}, way);
  c.fire(top + aim * 12, aim * 520, {.lifetime = .9, .color = BOLT, .look = "lance"});
  play({.snd = {{"thunder", -16, 2.2}}, .sparks = {6, 160, 50, BOLT, {}, aim}}, top);
}
// With k at .5 the darkness is int(1.995) = 1, so the mood is 2 or 3; thunderhead splits it again
// with / 2 and % 2.
int thunderhead_mood(Creature &c) {
  return int(c.own<Charge>().k * 3.99) * 2 + int(c._t * 20) % 2;
} // how dark; flickers
Canvas thunderhead(const Glimpse &m) {
  int dark = m.mood / 2;
  Color cloud = darken(m.color, .13 * dark);
  Sketch s(52, 26, 22);
  s.limb({{0, 13}, {1, 4}}, {6, 4}, "#5a5a48").line({{-7, 12}, {8, 12}}, "#5a5a48", 2);
  constexpr Vec2 PUFFS[] = {{7, 1}, {-7, 1}, {0, 3}, {5, -6}, {-5, -6}, {0, -10}};
  for (Vec2 at : PUFFS) s.ball(at, {7.5, 7}, cloud, .64);
  if (dark && m.mood % 2)
    s.line({{-9, -2}, {-6, 1}, {-8, 3}, {-4, 7}}, BOLT)
      .line({{2, -9}, {4, -5}, {1, -3}, {3, 1}}, BOLT)
      .line({{9, -3}, {7, 0}, {10, 4}}, BOLT);
  return s.eye({-5, -3}, dark ? BOLT : Color("#ffffff")).eye({2, -3}, dark ? BOLT : Color("#ffffff"));
}

// The thunderhead names no kind to build on, so its row brings its own behaviour. Its tell_at is
// the same 16 above the centre from which gather fires.
const Rows<Kind> kinds{
  {"fleeceback", &CRAWLER, 4, {30, 22}, "#e8e8f4", {.speed = 55, .draw = draw_fleece, .hit_factor = soften}},
  {"gust_hare", &HOPPER, 2, {22, 22}, "#c8b89a", {.behave = bound, .draw = shown<GUST_HARE>}},
  {"sky_jelly", &FLYER, 2, {22, 22}, "#8ac8f0", {.behave = surge, .draw = painted<jelly, sky_jelly_mood>}},
  {"thunderhead", nullptr, 3, {26, 26}, "#8a90a8",
    {.rooted = true,
      .cooldown = 1.6,
      .behave = gather,
      .draw = painted<thunderhead, thunderhead_mood>,
      .tell = [](Creature &c) { return c.own<Charge>().k; },
      .tell_at =
        [](Creature &) {
          return Vec2{0, -16};
        }}}};
const Rows<CreatureSet> set{
  {"sky", {{'E', "fleeceback"}, {'F', "sky_jelly"}, {'G', "thunderhead"}, {'H', "gust_hare"}}}};
} // namespace
