// What each special gun does when it is let go fully charged.
#include "engine/scene/near.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/release.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/strike.hpp"
#include "game/side/shots/kinds.hpp"

// `k` scales the gun's own damage before shot_damage sees it; the weapon's multiplier, its mastery
// and `boost` are applied to the result. The factors in the table below are therefore relative:
// with a damage of 10 and a `k` of 2.4, shot_damage is given 24.
double Release::power(double k) const {
  return p.shot_damage(w("damage", 1.) * k) * GameState::weapon_mult(id) * GameState::mastery_mult(id) * boost;
}
// The assignment replaces the entire ShotSpec, so a field that isn't named here goes back to its
// default and nothing put in the spec earlier survives. What a form changes in its callback holds
// only if it comes after this. The perk is applied last, when damage, place and velocity are
// already there for it to work on.
void Release::dress(Shot &s, Vec2 velocity, double k, double radius) const {
  static_cast<ShotSpec &>(s) = {.weapon_id = id,
    .damage = power(k),
    .lifetime = .8,
    .color = color,
    .accent = GameState::ascended.has(id) ? Color("#ffd870") : accent,
    .radius = radius,
    .charged = true,
    .pierce = true,
    .flies_on = true};
  s.pos = p.muzzle();
  s.velocity = velocity;
  if (GameState::has_perk("charge")) p._apply_perk(s, GameState::perk_of("charge"));
}

namespace {
constexpr double EYES = 6; // the middle of what circles him, over his own

// Replaces two values that `dress` gives: flies_on and the lifetime of .8. Setting `lifetime`
// alone, as "rivet" and "heliograph" do, leaves flies_on true.
void flies(Shot &s, double secs) { s.flies_on = false, s.lifetime = secs; }

// Round him, so many, evenly; `rest` has the number of each.
void circle(const Release &r, int n, double k, double radius, const std::function<void(Shot &, int)> &rest) {
  for (int i = 0; i < n; i++)
    r.shot({}, k, radius, [&](Shot &s) {
      // The start angle is set before `rest` runs, so `rest` may still change it. With n = 4 the
      // shots begin a quarter turn apart.
      s.orbit_a = TAU * i / n;
      rest(s, i);
    });
}
void fan(const Release &r, int n, double gap, double tilt, double speed, double k, double radius,
  const std::function<void(Shot &)> &more = {}) {
  // Centred on his aim: for n = 7 and a gap of 11 the turns run from -33 to 33 degrees. `tilt`
  // moves the whole fan, so -14 makes that -47 to 19.
  for (int i = 0; i < n; i++) r.shot(r.p.aim.turned(deg((i - (n - 1) / 2.) * gap + tilt)) * speed, k, radius, more);
}
// Where a straight shot ends.
Vec2 end_of(Vec2 from, Vec2 way, double reach) {
  auto wall = ray(from, from + way * reach);
  return wall ? wall->at : from + way * reach;
}
// A drawn line that strikes nothing; the damage comes from the shot its callers fire beside it. It
// stops at the first thing the ray meets, so it isn't drawn through walls.
void line(const Release &r, double reach, double width, double secs) {
  Vec2 from = r.p.muzzle();
  streak(*r.p.parent(), from, end_of(from, r.p.aim, reach), r.color, width, secs);
}
// A strike at a given place instead of from the gun. sting(s) is built from the dressed shot and
// then overwrites its spec, so the place and the effect have to be set after it, or they could be
// lost.
void blow(const Release &r, Vec2 at, double k, double radius, Vec2 push = {0, 1}, const char *effect = "") {
  r.shot(push, k, radius, [&](Shot &s) {
    static_cast<ShotSpec &>(s) = sting(s);
    s.pos = at, s.effect = effect;
  });
}

// Without a camera it is a box half as wide and high as VIEW, with him in the middle.
Rect in_view(const Player &p) { return camera() ? camera()->seen() : Rect{p.pos - VIEW / 4, VIEW / 2}; }
// A creature counts by its `pos`, so one that merely pokes an edge into view is left out. The list
// holds plain pointers: use it at once and don't keep it for a later step.
std::vector<Creature *> in_sight(const Player &p) { // the nearest first
  std::vector<Creature *> all;
  for (Creature *c : enemy)
    if (c->reachable() && in_view(p).has(c->pos)) all.push_back(c);
  std::sort(all.begin(), all.end(),
    [&](Creature *a, Creature *b) { return distance(a->pos, p.pos) < distance(b->pos, p.pos); });
  return all;
}

// Lightning for up to ten creatures, or for the ground round him.
void stormcall(const Release &r) {
  constexpr size_t MOST = 10;
  Node &room = *r.p.parent();
  double top = in_view(r.p).y - 8;
  std::vector<Creature *> all = in_sight(r.p);
  // in_sight sorts by distance, so cutting the tail keeps the ten nearest.
  if (all.size() > MOST) all.resize(MOST);
  for (Creature *c : all) {
    Vec2 at = c->pos, from{at.x + fx_rnd.real(-30, 30), top};
    zap(room, from, at, r.color);
    zap(room, from + Vec2{fx_rnd.real(-10, 10), 0}, at, r.accent);
    blow(r, at, 3.2, 14);
    explosion(at, 22, r.color);
  }
  // With nobody in sight three bolts still come down, 70 px apart. Each looks for ground from 40
  // px above him over 200 px, so it ends at most 160 px below him. There is no `blow` here.
  for (double x : {-70., 0., 70.}) {
    if (!all.empty()) break;
    Vec2 at = end_of(r.p.pos + Vec2{x, -40}, {0, 1}, 200);
    zap(room, {at.x + fx_rnd.real(-20, 20), top}, at, r.accent);
    explosion(at, 16, r.color);
  }
  play({.kick = .35, .stop = .04, .flash = {.25, "#e0ecff"}}, r.p.pos);
}

// All that is in sight is struck and thrown, and what creatures have fired blows away.
void gale(const Release &r) {
  constexpr Color WIND = "#e8f4ff";
  Node &room = *r.p.parent();
  Rect seen = in_view(r.p);
  double way = r.p.facing;
  for (Creature *c : in_sight(r.p)) blow(r, c->pos, 2.4, 14, {10 * way, -2}, "wash");
  // The reach is infinite, so the test against the view alone decides which shots go.
  for (Shot *s : within(enemy_shots, seen.centre(), INFINITY, [&](Shot &s) { return seen.has(s.pos); })) {
    PFX::sparkle(room, s->pos, WIND, 4);
    s->free();
  }
  for (int i = 0; i < 12; i++) {
    // A streak starts within the half of the view the wind comes from and is at most half the view
    // long, so it never runs past the far edge: in a view 400 wide, at most 200 in and 200 on.
    double long_ = seen.w * fx_rnd.real(.25, .5), x = seen.w * fx_rnd.real(0, .5);
    // One streak to each twelfth of the height, kept off the borders of its band by .2 to .8, so
    // that they don't bunch up.
    Vec2 from{way > 0 ? seen.x + x : seen.right() - x, seen.y + seen.h * (i + fx_rnd.real(.2, .8)) / 12};
    streak(room, from, from + Vec2{long_ * way, fx_rnd.real(-6, 6)}, WIND, fx_rnd.real(1, 2.5), fx_rnd.real(.25, .45));
  }
  play({.kick = .2, .punch = {5 * way, 0}}, r.p.pos);
}

// Six wells of sand, one after another.
void wells(const Release &r) {
  constexpr double EVERY = .07;
  Vec2 last = r.p.feet();
  // Each try looks for ground 40 px further on. A spot inside rock, or over a gap with no ground,
  // is skipped and the row goes on behind it; its turn in time stays empty, since the delay counts
  // by `i`.
  for (int i = 0; i < 6; i++) {
    Vec2 top = r.p.pos + Vec2{40. * (i + 1) * r.p.facing, -6};
    for (int higher = 0; higher < 2 && level() && level()->solid_at(top); higher++) top.y -= 32; // up a hill
    if (level() && level()->solid_at(top)) continue;
    auto roof = ray(top, top - Vec2{0, 64}); // there may be ground on that, too
    // The search for ground starts 64 px up, or 1 px under a ceiling if one is nearer. Starting
    // above the ceiling could find the floor of the storey overhead.
    top = roof && roof->normal.y > 0 ? roof->at + Vec2{0, 1} : top - Vec2{0, 64};
    auto ground = ground_at(top, 0, 250);
    if (!ground) continue;
    // `last` moves on only while the new ground isn't parted from it. If the very first is, `last`
    // is still his feet and the first well opens there; any later one ends the row.
    if (!parted(last, *ground))
      last = *ground;
    else if (i)
      break;
    // This runs up to .35 s later, so `r` is copied and `at` keeps the place of this well: by then
    // `last` has moved on and the caller's Release may be gone.
    after(r.p, EVERY * i, [r, i, at = last] {
      blow(r, at - Vec2{0, 16}, 2, 15, {0, -700}); // up as high as the sand flies
      play({.snd = {{"step_gravel", -2, .6 + .05 * i}},
             .dust = {6, 60},
             .burst = {{.tex = "px2",
               .amount = 22,
               .lifetime = .6,
               .spread = 16,
               .speed = {140, 320},
               .gravity = {0, 600},
               .colors = {lighten(r.color, .3), r.color, darken(r.color, .3)}}},
             .kick = .08},
        at, r.color);
    });
  }
}

// He goes with the needle.
void lunge(const Release &r) {
  Player &p = r.p;
  // Steep aims alone are followed up or down: (.2, -.98) isn't level, (.5, -.87) is. When level,
  // the needle follows the slope by `uphill` while he himself is sent straight ahead with a small
  // lift of 40.
  bool level = abs(p.aim.x) > .3 || abs(p.aim.y) < .5;
  Vec2 way = level ? Vec2{double(p.facing), 0} : p.aim;
  r.shot((level ? uphill(p) : way) * 1300, 2.4, 10, [](Shot &s) { s.effect = "pin", flies(s, .26); });
  // Set, not added, so a fall he was in doesn't eat up the lunge.
  p.velocity = way * 820 - Vec2{0, level ? 40. : 0};
  // `max` keeps a longer protection he may already have. The .3 s outlast the needle's .26.
  p._invulnerable = max(p._invulnerable, .3);
  play({.burst = {{.tex = "spark_long",
          .amount = 14,
          .lifetime = .3,
          .radius = 8,
          .dir = -way,
          .spread = 14,
          .speed = {120, 300},
          .align = true,
          .colors = {{}, r.color, fade(r.color, .3)}}}},
    p.pos);
}

// A row is the gun's id, the sounds of its release and the function that fires it. The numbers
// handed to `shot` are velocity, damage factor and radius; what the callback doesn't touch stays
// as `dress` made it.
const Rows<ChargeForm> here{
  {"rapid", {{"thunder", -6, 1.4}, {"shot_rapid", -2, .6}},
    [](const Release &r) {
      // Slow on purpose of its lifetime: 150 px/s for 2.6 s is a way of 390 px, with room for
      // eleven intervals of zap_every.
      r.shot(r.p.aim * 150, 6, 13, [](Shot &s) {
        s.ghost = true, s.zap_every = .22, s.look = "cloud", s.color = "#d8f4ff", s.accent = "#9fe8ff";
        flies(s, 2.6);
      });
    }},
  {"fire", {{"ignite", -2, .7}, {"shot_fire", -2, .6}},
    [](const Release &r) {
      circle(r, 4, 1.6, 7, [](Shot &s, int) {
        s.effect = "burn", s.orbit = 2.6, s.orbit_r = 34, s.rehit = .35;
        flies(s, .7);
      });
    }},
  {"ice", {{"shot_ice", -1, .6}, {"ice_crack", -6, .8}},
    [](const Release &r) { r.shot(r.p.aim * 560, 3.5, 10, [](Shot &s) { s.effect = "freeze", s.shards = 8; }); }},
  {"triple", {{"shot_triple", -1, .75}, {"charge_shot", -6, 1.3}},
    [](const Release &r) {
      // The tilt takes the sign of his facing, so it lifts the fan on either side; the lowest shot
      // then leaves at 19 degrees below his aim instead of 33.
      fan(r, 7, 11, r.p.on_floor && abs(r.p.aim.y) < .2 ? -14. * r.p.facing : 0, 920, 1.4, 6); // over the floor
    }},
  {"thornbloom", {{"shot_seed", -1, .6}, {"root_burst", -8, 1.2}},
    [](const Release &r) {
      r.shot<SeedShot>(
        r.p.aim * 520 - Vec2{0, 160}, 2.2, 9, [](SeedShot &s) { s.fall = 950, s.cluster = 4, flies(s, 2.4); });
    }},
  {"seam_charge", {{"shot_seam", -1, .6}, {"plink", -6, .6}},
    [](const Release &r) {
      r.shot<SeamCharge>(
        r.p.aim * 470 - Vec2{0, 170}, 3, 8, [](SeamCharge &s) { s.fall = 900, s.blast = 140, flies(s, 1.8); });
    }},
  {"rivet", {{"step_metal", 0, .7}, {"plink", -2}},
    [](const Release &r) { fan(r, 5, 12, 0, 760, 1.3, 5, [](Shot &s) { s.bounces = 7, s.lifetime = 2.2; }); }},
  {"echo", {{"seeker", -1, .8}, {"pickup_artifact", -8, 1.6}},
    [](const Release &r) {
      for (int i = 0; i < 10; i++) {
        Vec2 way = polar(TAU * i / 10);
        r.shot(way * 360, 1, 4, [&](Shot &s) {
          // Replaces the muzzle that `dress` chose, so that the ring opens round him and not round
          // the gun.
          s.pos = r.p.pos - Vec2{0, EYES} + way * 12;
          s.homing = 7.5, s.bounces = 2, s.pierce = false; // some of them off the ground he stands on
        });
      }
    }},
  {"arc", {{"thunder"}, {"thunder", -4, 1.5}}, stormcall},
  {"sickle", {{"slash", 0, .6}, {"dash", -4, .7}},
    [](const Release &r) {
      // Here flies_on alone is taken back; the lifetime of .8 from `dress` stays.
      r.shot<Sickle>(r.p.aim * 820, 1.6, 16, [](Sickle &s) { s.rehit = .3, s.flies_on = false; });
    }},
  {"sword", {{"slash", 0, .7}, {"slash", -4, 1.3}},
    [](const Release &r) {
      double way = r.p.facing;
      r.shot((abs(r.p.aim.x) > .3 ? uphill(r.p) : r.p.aim) * 560, 2.6, 26, [&](Shot &s) {
        s.pos = r.p.pos + Vec2{18 * way, -EYES};
        s.effect = "slash", s.ghost = true, flies(s, .5);
      });
    }},
  {"fablebane", {{"thunder", -8, 2}, {"charge_shot", 0, .7}},
    [](const Release &r) {
      r.shot(r.p.aim * 2400, 4, 7, [](Shot &s) { s.chain = 4; });
      line(r, 900, 5, .35);
      play({.stop = .05, .flash = {.18, "#fff0c0"}}, r.p.pos);
    }},
  {"gale", {{"updraft", 0, .8}, {"dash", -2, .6}}, gale},
  {"heliograph", {{"charge_shot", 0, 1.6}, {"ignite", -6, 1.6}},
    [](const Release &r) {
      r.shot(r.p.aim * 1700, 2.2, 5, [](Shot &s) { s.effect = "burn", s.bounces = 6, s.lifetime = 1.4; });
      play({.flash = {.12, "#fff6d0"}}, r.p.pos);
    }},
  {"magrail", {{"charge_shot", 0, .55}, {"buzz", -4, .6}},
    [](const Release &r) {
      // The line shows the whole path at once, while the shot itself still needs time to travel
      // it.
      r.shot(r.p.aim * 3200, 4, 6);
      line(r, 1200, 6, .45);
      play({.punch = r.p.aim * 6}, r.p.pos);
    }},
  {"pulse_lance", {},
    [](const Release &r) {
      // The shots leave at 0, .08, .16, .24 and .32 s. `[=]` copies the Release, since the
      // caller's may be gone by then. The row lists no sounds because each shot plays its own, a
      // little higher every time.
      for (int i = 0; i < 5; i++)
        after(r.p, .08 * i, [=] { // each where he aims by then
          r.shot(r.p.aim * 1400, 1.1, 6);
          play({.snd = {{"charge_shot", -6, 1.5 + .1 * i}}, .punch = r.p.aim * 2}, r.p.muzzle());
        });
    }},
  {"cogsling", {{"step_metal", -2, .5}, {"dash", -6, 1.4}},
    [](const Release &r) {
      circle(r, 3, 1.3, 7, [](Shot &s, int i) {
        s.orbit = 2, s.orbit_r = 26, s.orbit_spin = 9, s.rehit = .3, s.fall = 1000, s.bounces = 5;
        s.launch = {560. + 60 * i, -260};
        flies(s, 1.6);
      });
    }},
  {"harpoon", {{"dash", 0, .6}, {"zip_line", -6, 1.4}},
    [](const Release &r) { r.shot(r.p.aim * 1250, 2.6, 7, [](Shot &s) { s.effect = "reel", flies(s, .75); }); }},
  {"tumbler", {{"stone_break", 0, .6}, {"land", -2, .5}},
    [](const Release &r) {
      double way = r.p.facing;
      // The first is the boulder, with more damage, twice the radius and a `rehit`; the two behind
      // it start 14 px further back each and are 60 px/s slower, so they trail it.
      for (int i = 0; i < 3; i++)
        r.shot({(480 - 60 * i) * way, -60}, i ? 1 : 2.2, i ? 7 : 14, [&](Shot &s) {
          s.pos = r.p.pos + Vec2{(16 - 14 * i) * way, -14};
          s.effect = "roll", s.fall = 1100, s.bounces = 4, s.rehit = i ? 0 : .4;
          flies(s, 3.6);
        });
      play({.kick = .25}, r.p.pos);
    }},
  {"heronbill", {{"dash", 0, 1.2}, {"slash", -2, 1.6}}, lunge},
  {"prismshot", {{"charge_shot", -1, 1.4}, {"plink", -4, 2.2}},
    [](const Release &r) {
      r.shot(r.p.aim * 900, 3, 7,
        [](Shot &s) { s.color = "#fffaf0", s.split_after = .12, s.split_n = 7, s.split_fan = 1.1; });
    }},
  {"spate", {{"splash", 0, .6}, {"splash", -4}},
    [](const Release &r) {
      r.shot({520. * r.p.facing, 0}, 2.4, 14, [&](Shot &s) {
        s.pos = r.p.pos + Vec2{20. * r.p.facing, -6};
        s.effect = "wash", s.hug = true, s.look = "wave", s.fall = 1100, s.rehit = .5;
        flies(s, 1.7);
      });
    }},
  {"dunebore", {{"stone_break", -4, .7}}, wells},
  {"skarnmaker", {{"teleport_in", -2, .4}, {"charge_shot", -4, .5}},
    [](const Release &r) { // it opens at whom it meets, or while he still sees it
      // The lifetime is cut in steps of .05 until the end of the flight lies 40 px inside the
      // view, but not much below .35. If that border is 200 px away, 360 px/s gives .55 s, or 198
      // px.
      Vec2 way = r.p.aim * 360;
      double secs = 1;
      while (secs > .35 && !in_view(r.p).grow(-40).has(r.p.muzzle() + way * secs)) secs -= .05;
      r.shot(way, 2.4, 12, [&](Shot &s) { s.effect = "rift", s.pierce = false, flies(s, secs); });
    }},
  {"broodcaster", {{"croak", -2, .6}, {"grub_death", -6, 1.4}},
    [](const Release &r) {
      r.shot(r.p.aim * 480, 2.6, 8, [](Shot &s) { s.effect = "brood", s.brood_n = 8, s.homing = 2, s.pierce = false; });
    }},
  {"watchlight", {{"ignite", -2, 1.2}, {"pickup_artifact", -10, .8}},
    [](const Release &r) {
      // `orbit` grows by .12 from one to the next, .9 to 1.38, so the five differ in time as well
      // as in angle.
      circle(r, 5, 1.3, 5, [](Shot &s, int i) {
        s.effect = "burn", s.orbit = .9 + .12 * i, s.orbit_r = 22, s.homing = 6, s.pierce = false;
      });
    }},
};
} // namespace
