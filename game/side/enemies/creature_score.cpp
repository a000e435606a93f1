// What a kill is worth: experience, fury, records; and what one death does to those around.
#include "engine/scene/near.hpp"
#include "game/activities/fervor.hpp"
#include "game/activities/omens.hpp"
#include "game/activities/styles.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/hud.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/records.hpp"
#include "game/services/saves.hpp"
#include "game/services/surge.hpp"
#include "game/services/vows.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"

namespace {
// The first two are seconds between deaths, the rest distances in pixels.
constexpr double STYLE_RUN = .6, SOUND_RUN = 1.2, AIR_REACH = 600, NEAR = 56, FAR = 460;
constexpr double ARC_REACH = 140;

struct Style {
  const char *name;
  double bonus;
};
// Bonuses are added to 1, not multiplied: a Triple done as Aerial is worth 1 + .5 + .25 = 1.75.
constexpr Style DOUBLE{"Double", .25}, TRIPLE{"Triple", .5}, RAMPAGE{"Rampage", 1}, AERIAL{"Aerial", .25},
  ZIPLINE{"Zipline", .5}, PLUNGE{"Plunge", .5}, CANNONBALL{"Cannonball", .75}, HAZARD{"Hazard", .5},
  LAST_GASP{"Last Gasp", .5}, POINT_BLANK{"Point Blank", .25}, LONG_SHOT{"Long Shot", .35};

// How fast one death follows the other, wherever in the room: for styles, and for sounds that climb.
struct Spree {
  // Makes the time since the first kill infinite, so it starts a run of 1 and no climbing sound.
  double last = -INFINITY;
  int run = 0, heard = 0;
};

// Seven points; the two ends stay put so that the bolt meets both bodies, and the five between are
// moved by up to 6 px each way.
void bolt(Node &room, Vec2 from, Vec2 to) {
  std::vector<Vec2> points;
  for (int i = 0; i <= 6; i++) {
    Vec2 p = mix(from, to, i / 6.);
    if (i && i < 6) p += {fx_rnd.real(-6, 6), fx_rnd.real(-6, 6)};
    points.push_back(round(p));
  }
  fx(room, {}, {.life = .22, .z = 5}, [=](Pen &p, double t) { p.path(points, fade("#c8f0ff", 1 - t / .22), 2); });
}

// Seconds are rounded up before they are split: 83.2 shows as 1:24. A negative best means there is
// no record yet, so a first win isn't called a new best.
void boss_result(Creature &c, double secs, double best, int64_t xp) {
  std::vector<std::string> parts{format("%d:%02d", {int(std::ceil(secs)) / 60, int(std::ceil(secs)) % 60})};
  if (int64_t hits = GameState::_hits_taken - c._boss_hits_at; hits > 0)
    parts.push_back(format("%d hit%s taken", {hits, hits == 1 ? "" : "s"}));
  else
    parts.push_back("untouched");
  parts.push_back(format("+%d experience", {xp}));
  if (best > 0 && secs < best) parts.push_back("a new best");
  std::string name = GameState::creature(c.creature_id())("name", "the beast");
  hud.call(&Hud::boss_result, format("%s down", {name}), join(parts, "   ·   "));
}

} // namespace

// count_kill() goes first because it brings the spree up to date, and the pitch below reads it: at
// heard 3 the sound is 1.21 times as high. die() comes last, when the hooks and effects no longer
// need the creature.
void Creature::perish() {
  count_kill();
  int heard = player() ? player()->own<Spree>().heard : 0;
  double big = max(size.x, size.y), pitch = clamp(1.3 - big / 100, .75, 1.2) * (1 + .07 * heard);
  play({.snd = {{death_sound.c_str(), 0, {.97 * pitch, 1.03 * pitch}}},
         .kick = clamp(big / 160, .08, .3),
         .stop = big < 40 ? .03 : .06},
    pos);
  if (kind && kind->death) kind->death(*this);
  _death_fx();
  die();
}

void Creature::count_kill() {
  using namespace GameState;
  // The flag lets a creature pay once, even if this is called again.
  if (std::exchange(_counted, true)) return;
  std::string kind = creature_id();
  record_kill(kind);
  double style = style_mult();
  // The health multiplier of ng_hp_mult() is divided out again, so tougher creatures don't pay
  // more for it. 100 health at a multiplier of 2, with fervor 1 and style 1.5, gives 50 * 1.2 *
  // 1.5 = 90 if the rest are 1. The least is 1.
  int64_t xp = max(1,
    std::lround(max_hp / max(ng_hp_mult(), .01) * (1 + .2 * double(_fervor)) * (moon_here() ? 1.5 : 1) * style *
      kill_xp_mult(kind) * danger_xp_mult()));
  gain_xp(xp);
  // style_fury() reads _styles, which style_mult() has filled above.
  add_fury(SURGE_KILL * style * style_fury(_styles));
  surge_kill();
  if (Player *p = player()) ask(&PlayerExtra::felled, *p, *this);
  if (surging() && surge_art == "eclipse") eclipse_burst(pos);

  if (boss() && boss_first >= 0) {
    note_vows(kind, _boss_vows);
    // The old best has to be read before note_boss_time() records this one, or there would be
    // nothing to compare with.
    double secs = now.live - boss_first, best = records["boss"](kind, -1.);
    note_boss_time(kind, secs);
    boss_result(*this, secs, best, xp);
  }
  if (!_affix.empty() && !boss()) note_count("champions");
  ask(&Affix::fell, *this);
  spoils();
}

// How it was done: the styles of this kill, shown over it, and what they are worth.
double Creature::style_mult() {
  _styles.clear();
  double k = 1;
  auto add = [&](const Style &s) {
    _styles.push_back(s.name);
    k += s.bonus;
  };
  Player *p = player();
  if (!p) return k;
  auto &[last, run, heard] = p->own<Spree>();
  double since = now.live - std::exchange(last, now.live), far = distance(p->pos, pos);
  // Both counters share the one clock but not the limit: a kill 1 s after the last starts a new
  // run, yet still lifts the sound. heard stops at 5, which is 35% higher.
  run = since < STYLE_RUN ? run + 1 : 1;
  heard = since < SOUND_RUN ? min(heard + 1, 5) : 0;
  GameState::note_run(run);
  if (run > 1) add(run > 3 ? RAMPAGE : run == 3 ? TRIPLE : DOUBLE);
  // One style at most for how he moves, and one below for hazard or distance; the first that fits
  // wins.
  if (p->is_cannonball())
    add(CANNONBALL);
  else if (p->is_zipping())
    add(ZIPLINE);
  else if (p->is_stomping())
    add(PLUNGE);
  else if (!p->on_floor && far < AIR_REACH)
    add(AERIAL);
  if (_by_hazard)
    add(HAZARD);
  else if (far < NEAR)
    add(POINT_BLANK);
  else if (far > FAR)
    add(LONG_SHOT);
  if (p->health == 1) add(LAST_GASP);
  if (!_styles.empty())
    float_text(pos, join(_styles, " ") + "!", _styles.size() > 1 ? Color("#ffd870") : Color("#9ae0ff"));
  return k;
}

// The bolts go from body to body, but reach is measured from this creature, so the chain can't
// wander further than ARC_REACH. Every link takes the full amount, at least 1, by way of
// hurt_later().
void Creature::_storm_arc(double amount, int count) {
  auto near = within(enemy, pos, ARC_REACH, [this](Creature &c) { return &c != this && c.reachable(); });
  if (int(near.size()) > count) near.resize(size_t(count));
  Vec2 from = pos;
  for (Creature *c : near) {
    bolt(*parent(), from, c->pos);
    c->hurt_later(max(1, amount));
    from = c->pos;
  }
  if (!near.empty()) Audio::play("shot_seam", -8, 1.8);
}
