// Creatures that stand out: champions, the wanted, old grudges, beasts of the moon, the oldest and the pale of a kind.
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/services/activities.hpp"
#include "game/services/goods.hpp"
#include "game/services/hunter.hpp"
#include "game/services/people.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/level.hpp"
#include "game/ui/hud.hpp"

namespace {
constexpr int GILDED_LEVEL = 4;
constexpr double GILDED_SHARE = .15, GILDED_TIME = 14, GILDED_SEEN = 420, PALE_STAY = 40, PALE_QUICK = 15;
constexpr Color GILT = "#ffe070", PALE = "#f0f4ff", HUNTED = "#ffb070", SETTLED = "#ff9a8a";

// What makes them larger than their kind, and how one sees it.
struct Rise {
  double hp, size, lift; // lift: of its height, so that it still stands on the floor
  Color tint;
  int halo = 0; // how much wider than the body
  Color glow = {};
  double strength = 0;
};
constexpr Rise WANTED{6, 1.25, .13, {1.2, 1.08, .85}}, CHAMPION{3, 1.12, .06, {1.14, 1.06, .84}, 10, "#ffd070", .25},
  DREAD{4.5, 1.2, .06, {1.14, .96, 1.12}, 10, "#d890ff", .25}, GRUDGE{1, 1, .08, {1.15, .86, .82}, 18, "#ff5a4a", .18},
  MOONBEAST{5 / 3., 1.3, .1, {.78, .88, 1.12}, 24, "#a8c8ff", .22}, APEX{3, 1.4, .2, {1.12, 1, .8}, 30, "#ffd870", .25};

void rise(Creature &c, const Rise &r) {
  c.hp = c.max_hp *= r.hp;
  c.scale = {r.size, r.size};
  c.pos.y -= r.lift * c.size.y;
  c.tint = r.tint;
  if (r.halo) PFX::light(c, int(std::lround(max(c.size.x, c.size.y))) + r.halo, r.glow, r.strength).behind = true;
}
void motes(Creature &c, int n, double lifetime, Vec2 part, double spread, Range speed, std::vector<Color> colors) {
  PFX::emitter(c, {},
    {.tex = "mote",
      .amount = n,
      .lifetime = lifetime,
      .rect = c.size * part,
      .spread = spread,
      .speed = speed,
      .colors = std::move(colors),
      .add = true});
}
// Looks as if it were made of one thing, from its dark to its light.
void cast(Creature &c, Color dark, Color light) {
  static std::map<int, Material> known;
  Material &m = known[pack(light)];
  if (!m.shader)
    m = Material(shader("cast", R"(
    uniform vec4 dark;
    uniform vec4 light;
    vec4 paint() {
      vec4 c = screen(frag);
      if (c.a < .01) return vec4(0);
      float bright = dot(c.rgb / c.a, vec3(.3, .55, .15));
      return vec4(mix(dark.rgb, light.rgb, smoothstep(.05, .75, bright)), c.a);
    })"))
          .set("dark", dark)
          .set("light", light);
  c.filter = &m;
}
std::string capital(const std::string &text) { return text.empty() ? text : upper(text.substr(0, 1)) + text.substr(1); }

// Goes without a fight's end: no kill, nothing left behind.
void slip_away(Creature &c, const Cue &how, const std::string &text) {
  play(how, c.pos);
  toast(text);
  c.hp = 0;
  c._counted = true;
  c.free();
}
void gilded_step(Creature &c) {
  double half = max(c.size.x, c.size.y) / 2;
  if (c._gild_t < 0) {
    if (c.hp >= c.max_hp && !c.near(GILDED_SEEN)) return;
    c._gild_t = 0;
    toast(format("A gilded %s!", {c.name()}));
  }
  c._gild_t += c.dt;
  double left = GILDED_TIME - c._gild_t;
  if (left <= 0)
    return slip_away(c, {.snd = {{"teleport_in", -4, 1.6}}, .sparkle = {24, half, 0, GILT}},
      format("The gilded %s slips away with its gold.", {c.name()}));
  if (left < 4 && mod(c._gild_t, left < 2 ? .2 : .5) < c.dt)
    play({.snd = {{"plink", -14, 1.8}}, .sparkle = {4, half, 0, GILT}}, c.pos);
}
void pale_step(Creature &c) {
  c._pale_t += c.dt;
  if (c._pale_t >= PALE_STAY)
    return slip_away(c, {.snd = {{"pickup_relic", -10, .6}}, .sparkle = {18, 16, 0, PALE}}, "The pale one slips away.");
  if (mod(c._pale_t, .2) < c.dt) PFX::sparkle(*c.parent(), c.anywhere(), PALE, 2, 4);
}

// One may have been left behind by a room that ended in the middle of things.
const Rows<RoomStep> here{{"elites", -.5, [](Level &) { GameState::grudge_out = GameState::moonbeast_out = false; }}};
} // namespace

void make_wanted(Creature &c, const std::string &job) {
  const Value &def = GameState::job_def(job);
  c._poster = job;
  wanted.join(c);
  Rise r = WANTED;
  r.hp = def("hp_mult", r.hp);
  rise(c, r);
  c.contact_damage++;
  std::string affix = def("affix", "");
  c.take_affix(affix.empty() ? any_affix() : affix);
  hud.call(&Hud::set_boss, c.hud_title(), c.hp, c.max_hp);
  toast(format("Wanted: %s is here.", {def("elite_name", "")}));
}

void make_grudge(Creature &c) {
  int rank = GameState::grudge("rank", 1);
  c._grudge = GameState::grudge_out = true;
  c._make_champion();
  Rise r = GRUDGE;
  r.hp = 1.2 + .2 * rank, r.size = 1.15 + .05 * rank;
  rise(c, r);
  c.float_tag(GameState::grudge_title(), "#ff8a7a");
  later(c, [] {
    int purse = GameState::grudge("purse", 0);
    toast(format("%s is here. It remembers you.%s",
            {capital(GameState::grudge_title()), purse > 0 ? format(" It still has your %d credits.", {purse}) : ""}),
      true, SETTLED);
  });
}

void make_moonbeast(Creature &c) {
  c._moonbeast = GameState::moonbeast_out = true;
  rise(c, MOONBEAST);
  motes(c, 10, 1.2, {.5, .4}, 20, {8, 22}, {{1, 1, 1, 0}, "#cfe0ff", {"#8aa8ff", 0}});
  c.float_tag(c.hud_title(), "#cfe0ff");
}

void make_apex(Creature &c) {
  c._make_champion();
  c._apex = GameState::_apex_landing = true;
  rise(c, APEX);
  motes(c, 8, 1, {.5, .5}, 25, {10, 26}, {{1, 1, 1, 0}, "#ffe8a0", {"#ffb040", 0}});
  c.float_tag(c.hud_title(), "#ffd870");
  toast(format("An apex %s is about: the oldest of its kind", {c.name()}), true, "#ffd870");
}

void make_pale(Creature &c) {
  c._pale = true;
  c.hp = c.max_hp *= 1.5;
  cast(c, {.16, .18, .28}, {.98, .99, 1});
  after(c, .8, [&c] {
    if (c.hp > 0) toast(format("A pale %s! Rare as moonlight, and it won't stay long.", {c.name()}), true, "#e8f0ff");
  });
}

std::string Creature::name(const char *otherwise) const {
  return lower(GameState::creature(creature_id())("name", otherwise));
}
std::string Creature::hud_title() const {
  if (!elite()) return "";
  std::string trait = affix_name(_affix), suffix = trait.empty() ? "" : ", " + trait;
  if (!_poster.empty()) return GameState::job_def(_poster)("elite_name", "") + suffix;
  if (_grudge) return GameState::grudge_title();
  const char *what = _moonbeast ? "Moonbeast " : _apex ? "Apex " : _great ? "Great " : "";
  return *what ? what + name() + suffix : "";
}

void Creature::float_tag(const std::string &text, Color c, double height) {
  if (FloatLabel *tag = _tag.get()) {
    tag->text = text, tag->color = c;
    return;
  }
  // A blow blows it away for a moment.
  _tag = float_label(*this, {0, -size.y / 2 - height}, text, c, [this] {
    if (hp <= 0 || tint.a <= .2f) return 0.;
    return _flash > -1 ? clamp((-_flash - .7) / .3, 0, 1) : 1.;
  });
}

void Creature::roll_elite() {
  std::string kind = creature_id();
  if (std::string job = GameState::wanted_here(kind); !job.empty() && !wanted.first()) return make_wanted(*this, job);
  if (!notices || no_champion) return;
  if (GameState::grudge_here(kind)) return make_grudge(*this);
  if (GameState::apex_due(kind)) return make_apex(*this);
  if (!GameState::creature(kind)) return;
  if (rnd.chance(GameState::champion_chance())) {
    _make_champion(GameState::hunter_level >= GILDED_LEVEL && rnd.chance(GILDED_SHARE) ? "gilded" : "");
    if (GameState::moonbeast_due()) make_moonbeast(*this);
  } else if (GameState::pale_due())
    make_pale(*this);
}

void Creature::_make_champion(const std::string &affix) {
  if (std::exchange(_champion, true)) return;
  champions.join(*this);
  take_affix(affix.empty() ? any_affix() : affix);
  bool dread = affix.empty() && rnd.chance(GameState::dread_chance());
  if (dread) take_affix(any_affix(_affix));
  rise(*this, dread ? DREAD : CHAMPION);
  std::string first = affix_name(_affix), who = name("champion");
  if (dread)
    float_tag(format("Dread %s, %s %s", {lower(first), lower(affix_name(_affix2)), who}), "#e6cdf5");
  else
    float_tag(format("%s %s", {first.empty() ? "Gilded" : first, who}), "#f2dcaa");
  if (_affix != "gilded") return;
  tint = {};
  cast(*this, {.3, .12, .02}, {1, .95, .5});
  float_tag(_tag.get()->text, GILT);
  motes(*this, 8, .8, {.4, .4}, 30, {10, 30}, {{"#fff0a0", 0}, {"#ffd040", .9}, {"#c08020", 0}});
}

void Creature::elite_step() {
  if (!_affix.empty()) {
    if (_affix == "gilded" && hp > 0) gilded_step(*this);
    trait_step();
  }
  if (_pale && hp > 0) pale_step(*this);
}

void Creature::leave() {
  if (_grudge) GameState::grudge_out = false;
  if (_moonbeast) GameState::moonbeast_out = false;
  if (std::string title = hud_title(); !title.empty())
    for (Hud *h : hud)
      if (h->_boss_name == title) h->set_boss("", 0, 1);
}

// What an elite was carrying.
void Creature::spoils() {
  using namespace GameState;
  Node &room = *parent();
  std::string kind = creature_id();
  auto relics = [&](int n, double gap = 16) {
    for (int i = 0; i < n; i++) drop(room, pos + Vec2{(i - (n - 1) / 2.) * gap, -8}, "relic");
  };
  auto shard = [&](int tier, const std::string &before = "") {
    if (std::string id = roll_shard(tier); !id.empty()) toast(before + shard_said(id));
  };
  if (!hud_title().empty()) hud.call(&Hud::set_boss, "", 0, 1);

  if (!_poster.empty()) {
    relics(job_def(_poster)("relics", 1), 12);
    return wanted_down(_poster);
  }
  if (_grudge) {
    std::string title = capital(grudge_title());
    int purse = GameState::grudge("purse", 0), rank = grudge_settled();
    relics(1 + rank);
    play({.kick = .3}, pos);
    std::string said = format("%s is down for good: %d relics and %d credits%s.",
      {title, 1 + rank, 150 * rank, purse > 0 ? format(", and your %d back", {purse}) : ""});
    if (rank >= 2)
      if (std::string id = roll_shard(rank == 3); !id.empty()) said += " " + shard_said(id);
    return toast("Score settled. " + said, true, SETTLED);
  }
  if (_moonbeast) {
    relics(3);
    moonbeast_down();
    return shard(2);
  }
  if (_apex) {
    relics(2);
    return apex_down(kind);
  }
  if (_great) {
    if (_ambush_hits == _hits_taken) feat("unseen");
    relics(2);
    return toast(_baited ? bait_done(kind) : spoor_done(kind), true, HUNTED);
  }
  if (_pale) {
    if (_pale_first >= 0 && now.real - _pale_first <= PALE_QUICK) feat("pale_quick");
    relics(2);
    drop(room, pos - Vec2{0, 20}, format("credits:%d", {150 + 25 * hunter_level}));
    PFX::sparkle(room, pos, PALE, 20, 16);
    return pale_down(kind);
  }
  if (!_champion) return;
  if (_affix == "gilded") {
    for (int i = 0; i < 6; i++)
      drop(room, pos + Vec2{rnd.real(-20, 20), rnd.real(-14, -2)},
        format("credits:%d", {20 + 5 * rnd.whole(0, 4) + 2 * hunter_level}));
    drop(room, pos - Vec2{0, 16}, "relic");
    note_count("gilded");
    if (records("gilded", 0) == 3) feat("gold_rush");
  }
  drop(room, pos - Vec2{0, 8}, "relic", {.loot_from = kind});
  if (std::string tonic = random_tonic(); !tonic.empty()) {
    add_item(tonic);
    toast(format(
      "A champion %s: it was carrying a relic and a %s", {name(), data("shop")["items"][tonic]("name", "tonic")}));
  }
  if (!_affix2.empty()) {
    drop(room, pos + Vec2{14, -8}, "relic");
    shard(rnd.chance(.3) ? 2 : 1, "A dread champion: two relics. ");
  } else if (rnd.chance(.15))
    shard(rnd.chance(.3));
  if (!ends(current_level, "_pit") && rnd.chance(.2))
    if (std::string clue = new_chart(); !clue.empty()) toast(format("...and a treasure chart. %s", {clue}));
}
