// The hunter's arts: a motion of the stick, then a button, paid for in fury. What is recognised here is cast with the
// gun on that button.
#include "game/side/player/arts.hpp"
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/services/arts.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/guide.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"

using GameState::HunterArt, GameState::mod_value;

namespace {
constexpr double WINDOW = .5, LATE = .25; // seconds that a motion counts; the last one has to be fresher
constexpr size_t LONGEST = 4;
constexpr double WEAVE_WINDOW = 1.5, WEAVE = 1.3;
constexpr double DAWN_BACK = .33; // of the gem, for an answered dawn
constexpr Color WEAVE_NAME = "#ffb0f0", PLAIN_WEAVE = "#ff7ad0";

constexpr struct {
  const char *action;
  char letter; // Left Right Down Up
} WAYS[] = {{"move_left", 'L'}, {"move_right", 'R'}, {"move_down", 'D'}, {"move_up", 'U'}};

struct Motion {
  char letter;
  double at;
};
// Kept with the player through own<Memory>(). An empty last leaves the next art nothing to weave
// with, as at the start and right after a weave.
struct Memory {
  std::vector<Motion> motions;
  std::string last; // art, for weaves
  double last_at = -10;
};

// Also during a dash, and whatever else he does. While a blow holds the world still several may wait for one step.
void note_motions(Player &p, double) {
  std::vector<Motion> &motions = p.own<Memory>().motions;
  // Keyed by press order, so that several directions waiting for one step go in as the hand made
  // them and not as WAYS lists them: Down first and Right second give D, R. An order of 0 stands
  // for no press.
  std::map<int, char> entered;
  for (auto &way : WAYS)
    if (int n = input::press_order(way.action)) entered[n] = way.letter;
  for (auto &[_, letter] : entered) motions.push_back({letter, now.live});
  std::erase_if(motions, [](const Motion &m) { return now.live - m.at > WINDOW; });
  if (motions.size() > LONGEST) motions.erase(motions.begin());
}

// What was entered, seen from where he looks: "DF". Nothing if a direction before the last is still held.
std::string entered(Player &p) {
  const std::vector<Motion> &motions = p.own<Memory>().motions;
  std::string all;
  if (motions.empty() || now.live - motions.back().at > LATE) return "";
  char last = motions.back().letter;
  for (const Motion &m : motions) {
    auto way = std::find_if(std::begin(WAYS), std::end(WAYS), [&](auto &w) { return w.letter == m.letter; });
    // The direction entered last may stay held; each other one has to be up again. Down still held
    // while Right goes in gives nothing.
    if (m.letter != last && input::held(way->action)) return "";
    // Left and right are read by the facing at the moment of asking, not at the press: when he
    // looks left, L becomes F and R becomes B. D and U stay as they are.
    all += m.letter == 'L' || m.letter == 'R' ? (m.letter == 'R') == (p.facing > 0) ? 'F' : 'B' : m.letter;
  }
  return all;
}

// The longest that he has learnt and could do now.
const HunterArt *meant(Player &p) {
  std::string motion = entered(p);
  const HunterArt *best = nullptr;
  for (const HunterArt &art : GameState::HUNTER_ARTS) {
    const ArtMove *move = row<ArtMove>(art.id);
    // Only the end of what was entered has to match, so a stray direction before it does no harm:
    // "UDF" still yields an art with "DF". Arts without a row are passed over, which is why cast()
    // can use the row untested.
    if (art.level > GameState::hunter_level || !ends(motion, art.motion) || !move || (move->can && !move->can(p)))
      continue;
    if (!best || std::string_view(art.motion).size() > std::string_view(best->motion).size()) best = &art;
  }
  return best;
}

void cast(Player &p, const HunterArt &art, const std::string &weapon) {
  const Value &gun = GameState::data("ground_weapons")[weapon];
  Color color = gun("color", Color("#ffe08a"));
  Memory &memory = p.own<Memory>();
  // Two different arts within 1.5 s, times the mod's factor, make a weave. This and the name below
  // must be worked out before last and last_at are overwritten. With four different arts A, B, C,
  // D in quick succession, B weaves with A, C stands alone and D weaves with C.
  bool weaves = !memory.last.empty() && memory.last != art.id &&
    now.live - memory.last_at <= WEAVE_WINDOW * mod_value("weave_window_mult");
  const GameState::Weave *named =
    weaves ? GameState::by_id(GameState::NAMED_WEAVES, memory.last + ">" + art.id) : nullptr;
  std::string weave = named ? named->id : "";
  memory.last = weaves ? "" : art.id; // a weave never starts the next one
  memory.last_at = now.live;

  Cast c{p, art.id, weapon, weave, gun,
    p.shot_damage(max(1, gun("damage", 1.))) * GameState::weapon_mult(weapon) * GameState::mastery_mult(weapon) *
      GameState::art_power(art.id),
    GameState::art_rank(art.id) >= 3, color, GameState::new_cast()};
  // The factors stack: with no bonus from mods a plain weave gives 1.3, and the two named below
  // 1.3 * 1.5 = 1.95. All of it has to be in c before the row's cast runs, since the shots take
  // their damage from c.power.
  if (weaves) c.power *= WEAVE * (1 + mod_value("weave_bonus"));
  if (weave == "skyward>starfall" || weave == "riposte>dawnbreak") c.power *= 1.5;
  if (weave == "riposte>dawnbreak") GameState::_fury = min(GameState::_fury + DAWN_BACK, 1);
  // These weaves lend the mastered form even to an art below rank 3; |= keeps it for one that has
  // it already.
  for (const char *full : {"skyward>starfall", "tempest>undertow", "undertow>harrow"}) c.mastered |= weave == full;
  row<ArtMove>(art.id)->cast(c);

  auto &explorer = static_cast<Explorer &>(p);
  explorer.gun.cd = .35;
  explorer.gun.flash = .12;
  explorer.gun.flash_color = color;
  explorer.gun.shot_at = now.live;
  play({.snd = {{"charge_shot", -2, 1.15}, {"impact", -8, 1.5}}, .sparkle = {14, 14}, .kick = .14}, p.pos, color);
  float_text(p.pos - Vec2{0, 22}, art.name, GameState::ART_TINT);
  if (weaves) GameState::weave_art();
  if (named) {
    float_text(p.pos - Vec2{0, 38}, named->name + std::string("!"), WEAVE_NAME);
    play({.stop = .04}, p.pos);
    GameState::named_weave(named->id);
  } else if (weaves) {
    float_text(p.pos - Vec2{0, 38}, "Weave!", PLAIN_WEAVE);
    play({.snd = {{"pickup_artifact", -6, 1.4}}, .sparkle = {16, 16, 0, "#ff9ae0"}}, p.pos);
  }
  GameState::note_art(art.id);
}

bool fires(Player &p, const char *action) {
  const HunterArt *art = meant(p);
  if (!art) return false;
  // The fury is spent before anything else changes. If it doesn't suffice the motions stay in
  // memory; once it is paid they are cleared, so that one motion can't cast twice.
  if (!GameState::spend_fury(GameState::art_cost(art->id))) {
    Audio::play("switch", -8, .6);
    hint_now("art_fury_told", format("Too little fury for the %s. Hits fill the gem beside your health.", {art->name}));
    return false;
  }
  p.own<Memory>().motions.clear();
  // Any action but "special", or a special slot with nothing in it, casts with the blaster.
  std::string special = action == std::string_view("special") ? GameState::current_special_weapon() : "";
  p._cast_t = CAST_TIME;
  p._cast_id = art->id;
  cast(p, *art, special.empty() ? "blaster" : special);
  return true;
}
const Rows<PlayerExtra> here{{.key = "arts", .step = note_motions, .fires = fires}};
const Rows<Topic> topic{{"Hunter's arts", 28, [] { return !GameState::hunter_arts_known().empty(); },
  "Tap a motion, let go of each direction before the next, and fire right after the last. Down, Forward, fire is the "
  "Crescent. Arts are paid for in fury, and cost nothing while you surge. Their page lies behind the Surge's in the "
  "inventory and tells all the motions. One art straight after another is a weave and hits harder, and some pairs have "
  "names."}};

// --- Those that are shots

void crescent(const Cast &c) {
  Vec2 way = uphill(c.p);
  auto look = [](Shot &s) { s.look = "crescent"; };
  Vec2 chest = c.ahead(0, -4);
  c.shot(chest + way * 14, way * 560, 4, 13, .9, true, look);
  if (c.mastered) c.shot(chest + way * 10, way * 430, 2, 10, 1, true, look);
}
void wildfan(const Cast &c) {
  int n = c.mastered ? 9 : 7;
  double top = c.p.on_floor ? 48 : 36, bottom = c.p.on_floor ? -12 : -36;
  for (int i = 0; i < n; i++) {
    // Even steps with both ends included: seven shots on the ground run from 48 to -12 degrees, 10
    // apart, and in the air from 36 to -36, 12 apart. The minus is there because y grows
    // downwards; facing mirrors x alone.
    Vec2 way = polar(-deg(mix(top, bottom, double(i) / (n - 1))));
    c.shot(c.ahead(10, -4), Vec2{way.x * c.p.facing, way.y} * 640, 1.5, 5, .55, false);
  }
}
void skyward(const Cast &c) {
  double y = 15;
  Vec2 last = c.ahead(0, y);
  for (int i = 1; i <= (c.mastered ? 5 : 3); i++) {
    Vec2 foot = c.ahead(26 * i, y);
    if (auto ground = ground_at(foot, 40, c.p.on_floor ? 40 : 0)) // up hill and down dale
      foot = *ground, y = foot.y - c.p.pos.y;
    // last is the foot of the newest column. If something parts the first step from him, that
    // column still rises at his own feet; from the second on an obstacle ends the row.
    if (!parted(last, foot))
      last = foot;
    else if (i > 1)
      break;
    c.shot(last - Vec2{0, 21}, {0, -760}, 2.5, 9, .45, true);
    light_pillar(*c.p.parent(), last, c.color);
  }
  // Lifts him at 360 or more without slowing a faster rise: falling at 300 gives -360, rising at
  // 500 stays -500.
  c.p.toss(min(c.p.velocity.y, -360));
}
void tempest(const Cast &c) {
  for (int ring = 0; ring < (c.mastered ? 2 : 1); ring++)
    for (int i = 0; i < 12; i++) {
      // Twelve shots, 30 degrees apart. The mastered second ring is turned by half a step into the
      // gaps; it is slower, 340 against 520, but lives .8 s instead of .55.
      Vec2 way = polar(TAU * (i + .5 * ring) / 12);
      c.shot(c.p.pos + way * 10 - Vec2{0, 6}, way * (520. - 180 * ring), 1.8, 6, .55 + .25 * ring, false);
    }
}
void dawnbreak(const Cast &c) {
  Vec2 way = uphill(c.p);
  for (double turn : {0., -.22, .22})
    if (turn == 0 || c.mastered)
      c.shot(c.ahead(0, -5) + way * 16, way.turned(turn) * 1300, turn == 0 ? 6 : 3, 15, .75, true, [&](Shot &s) {
        s.color = "#fff0c0", s.accent = c.color;
        s.look = "lance", s.daze = .8;
      });
  play({.stop = .05, .flash = {.25, "#fff0c0"}}, c.p.pos);
}
const Rows<ArtMove> moves{
  {"crescent", crescent}, {"wildfan", wildfan}, {"skyward", skyward}, {"tempest", tempest}, {"dawnbreak", dawnbreak}};
} // namespace

void Cast::shot(Vec2 from, Vec2 velocity, double k, double radius, double secs, bool pierces,
  const std::function<void(Shot &)> &more) const {
  std::string effect = gun("effect", "");
  p.parent()->add<Shot>([&](Shot &s) {
    s.pos = from, s.velocity = velocity;
    // Replaces the whole spec, so `more` has to run after it or its changes would be lost. The
    // gun's traits come through reduced: bounces up to 2, chain halved and rounded up (3 gives 2,
    // 0 gives 0), homing the greatest of .6 of the gun's, the mod's and the weave's 4. Effects
    // other than burn and freeze are dropped.
    static_cast<ShotSpec &>(s) = {.weapon_id = weapon,
      .damage = power * k,
      .lifetime = secs,
      .color = color,
      .accent = Color(),
      .radius = radius,
      .effect = effect == "burn" || effect == "freeze" ? effect : "",
      .charged = pierces,
      .pierce = pierces || weave == "crescent>wildfan",
      .bounces = min(gun("bounces", 0), 2),
      .chain = (gun("chain", 0) + 1) / 2 + int(mod_value("art_chain")),
      .homing = max(max(.6 * gun("homing", 0.), mod_value("art_homing")), weave == "wildfan>tempest" ? 4. : 0),
      .flies_on = true,
      .art = art,
      .cast = number,
      .daze = weave == "undertow>crescent" ? .8 : 0};
    if (more) more(s);
  });
}
const Rows<EffectKey> effects{
  {"art_chain", "attack"}, {"art_homing", "attack"}, {"weave_bonus", "attack"}, {"weave_window_mult", "attack"}};
