// What all elites share, and the two that come from nowhere else: champions and the wanted.
#include "game/activities/charts.hpp"
#include "game/activities/omens.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/hud.hpp"
#include "game/services/items.hpp"
#include "game/services/jobs.hpp"
#include "game/services/records.hpp"
#include "game/services/shards.hpp"
#include "game/services/titles.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/tonics.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/point_out.hpp"

namespace {
// Turns ordinary creatures into elites and settles what they leave behind. roll() asks the Elite
// rows in turn and raise() hands the creature to the first that agrees; the row's make() scales,
// tints and names it, mostly through rise() and take_affix(). From then on `raised`, `_champion`,
// `title` and the two affixes say what it is: the bar, the floating tag and elite_step() go by
// them. At the end spoils() or leave() empties `raised` and calls the row's down() or lost().
constexpr int GILDED_LEVEL = 4, DREAD_LEVEL = 8;
constexpr double CHAMPION_CHANCE = .025, MOON_CHAMPIONS = 3;
constexpr double GILDED_SHARE = .15, GILDED_TIME = 14, GILDED_SEEN = 420;
constexpr Color GILT = "#ffe070";
constexpr Rise WANTED{6, 1.25, .13, {1.2, 1.08, .85}}, CHAMPION{3, 1.12, .06, {1.14, 1.06, .84}, 10, "#ffd070", .25},
  DREAD{4.5, 1.2, .06, {1.14, .96, 1.12}, 10, "#d890ff", .25};

// A modifier can raise the chance but not lower it, as it counts as at least 1. With ng_plus 1, no
// modifier and the moon here: .025 * 2 * 1 * 3 = .15.
double champion_chance() {
  if (!screen::is_open()) return 0;
  return CHAMPION_CHANCE * double(1 + GameState::ng_plus) * max(1, GameState::mod_value("champion_mult")) *
    (GameState::moon_here() ? MOON_CHAMPIONS : 1);
}
// Zero below level 8, then .08 and .015 more per level, at most .25. Level 12 with ng_plus 1 gives
// .08 + .06 + .05 = .19.
double dread_chance() {
  int64_t above = GameState::hunter_level - DREAD_LEVEL;
  return above < 0 ? 0 : min(.08 + .015 * double(above) + .05 * double(GameState::ng_plus), .25);
}

struct Gilded {
  double _gild_t = -1; // since it was seen
};
// Its time runs only once it has been seen or hurt; -1 stands for not yet. `t` refers to the
// creature's own record, so what is added here is still there at the next step.
void gilded_step(Creature &c) {
  double half = max(c.size.x, c.size.y) / 2, &t = c.own<Gilded>()._gild_t;
  if (t < 0) {
    // A wound starts the clock at any distance; unhurt, it must be both near and in plain view.
    if (c.hp >= c.max_hp && !(c.near(GILDED_SEEN) && c.line_of_sight(*c.foe()))) return; // nor through a wall
    t = 0;
    toast_now(format("A gilded %s!", {c.name()}));
  }
  t += c.dt;
  double left = GILDED_TIME - t;
  // slip_away() ends the creature, so the step returns with it and the ticking below is skipped.
  if (left <= 0)
    return slip_away(c, {.snd = {{"teleport_in", -4, 1.6}}, .sparkle = {24, half, 0, GILT}},
      format("The gilded %s slips away with its gold.", {c.name()}));
  // The remainder is smaller than dt just in the step that passes a multiple, so it ticks once per
  // interval: twice a second in the last four seconds, five times a second in the last two.
  if (left < 4 && mod(t, left < 2 ? .2 : .5) < c.dt)
    play({.snd = {{"plink", -14, 1.8}}, .sparkle = {4, half, 0, GILT}}, c.pos);
}

// Names the first affix only. A key without a name gives nothing at all, so that no title ends in
// a bare comma.
std::string traits_of(const Creature &c) {
  std::string trait = affix_name(c._affix);
  return trait.empty() ? "" : ", " + trait;
}

// Leaves at the first row of order 1 or more that may not be asked, instead of skipping it: this
// counts on the rows coming in ascending order.
bool roll(Creature &c, bool champion) {
  for (const Elite &e : rows<Elite>()) {
    if (e.order >= 1 && (!c.notices || c.no_champion)) return false;
    // Matching `of_champions` keeps the two passes apart: the one that make_champion() starts
    // can't choose the champion row again.
    if (!e.due || e.of_champions != champion || !e.due(c)) continue;
    raise(c, e.key);
    return true;
  }
  return false;
}

// --- A job names one of its kind.

bool wanted_due(Creature &c) { return !wanted.first() && !GameState::wanted_here(c.creature_id()).empty(); }
// Joining `wanted` is what makes wanted_due() refuse a second one. The job may set its own health
// factor, affix and name; without hp_mult the factor 6 of WANTED holds.
void make_wanted(Creature &c) {
  c._poster = GameState::wanted_here(c.creature_id());
  const Value &def = GameState::job_def(c._poster);
  wanted.join(c);
  Rise r = WANTED;
  r.hp = def("hp_mult", r.hp);
  rise(c, r);
  c.contact_damage++;
  std::string affix = def("affix", ""), name = def("elite_name", "");
  c.take_affix(affix.empty() ? any_affix(c) : affix);
  // Put together after take_affix(), since traits_of() reads the affix that it stores.
  c.title = name + traits_of(c);
  later(c, [&c] { show_bar(c); }); // the HUD comes after the creatures
  toast_now(format("Wanted: %s is here.", {amid(name)}));
  point_to(c);
}
// Goes by the `_poster` that make_wanted() stored, for the number of relics as well as for the job
// to settle.
void wanted_fell(Creature &c) {
  drop_relics(c, int(GameState::relics_due(c._poster)), 12);
  GameState::wanted_down(c._poster);
}

// --- Champions

void make_champion(Creature &c) {
  c._make_champion(GameState::hunter_level >= GILDED_LEVEL && rnd.chance(GILDED_SHARE) ? "gilded" : "");
  // If a row for champions takes it, that row replaces this one in `raised`, and spoils() will
  // call its down() in place of champion_fell(). If none does, it stays a plain champion.
  roll(c, true);
}
// What a plain champion leaves: a relic and perhaps a tonic, with credits and another relic before
// that if it was gilded, and more for dread ones.
void champion_fell(Creature &c) {
  using namespace GameState;
  Node &room = *c.parent();
  auto shard = [](int tier, const std::string &before = "") {
    if (std::string id = roll_shard(tier); !id.empty()) toast(before + shard_said(id));
  };
  if (c._affix == "gilded") {
    // At hunter level 6 each of the six holds 20 + 12 credits and a random multiple of 5.
    for (int i = 0; i < 6; i++)
      drop(room, c.pos + Vec2{rnd.real(-20, 20), rnd.real(-14, -2)},
        format("credits:%d", {20 + 5 * rnd.whole(0, 4) + 2 * hunter_level}));
    drop(room, c.pos - Vec2{0, 16}, "relic");
    note_count("gilded");
    // Compared for equality, so the feat is asked for at the third and not again at each later
    // one.
    if (records("gilded", 0) == 3) feat("gold_rush");
  }
  drop(room, c.pos - Vec2{0, 8}, "relic", {.loot_from = c.creature_id()});
  if (std::string tonic = random_tonic(); !tonic.empty()) {
    add_item(tonic);
    toast(format("A champion %s: it was carrying a relic and %s",
      {c.name(), with_article(data("shop")["items"][tonic]("name", "tonic"))}));
  }
  // A second affix is the mark of a dread champion, as _make_champion() takes one for no other.
  // Its shard is of tier 1 or 2; the others have a 15% chance of one, where the bool from chance()
  // serves as tier 0 or 1.
  if (!c._affix2.empty()) {
    drop(room, c.pos + Vec2{14, -8}, "relic");
    shard(rnd.chance(.3) ? 2 : 1, "A dread champion: two relics. ");
  } else if (rnd.chance(.15))
    shard(rnd.chance(.3));
  if (!ends(current_level, "_pit") && rnd.chance(.2))
    if (std::string clue = new_chart(); !clue.empty()) toast(format("...and a treasure chart. %s", {clue}));
}

// The champion row has no title, so hud_title() stays empty and the name floats over the body
// instead. It has no down() either, which is how spoils() gets to champion_fell().
const Rows<Elite> here{
  {.key = "wanted", .order = 0, .due = wanted_due, .make = make_wanted, .down = wanted_fell},
  {.key = "champion",
    .order = 3,
    .due = [](Creature &c) { return GameState::creature(c.creature_id()) && rnd.chance(champion_chance()); },
    .make = make_champion},
};
} // namespace

// `raised` is set before make() runs, because make() may itself raise the creature by another row,
// and that later choice has to stand.
void raise(Creature &c, const char *key) {
  c.raised = row<Elite>(key);
  if (c.raised && c.raised->make) c.raised->make(c);
}

// Also fills its health: with 10 at most and a factor of 3 it has 30 of 30.
void rise(Creature &c, const Rise &r) {
  c.hp = c.max_hp *= r.hp;
  c.scale = {r.size, r.size};
  // Growing about its middle pushes half of the growth below its feet, so it goes up by at least
  // that much. A dread one of size 1.2 and height 40 moves 4 px, as .1 beats its lift of .06;
  // under a ceiling it moves down.
  c.pos.y -= max(r.lift, (r.size - 1) / 2) * c.size.y * (c.ceiling ? -1 : 1); // nobody grows into the floor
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
// Materials are kept by the light colour alone: the dark that first came with a light also holds
// for later casts with it.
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
  // The map's elements keep their addresses as it grows, so the pointer stays good while others
  // are added.
  c.filter = &m;
}
// Centred on the creature: three at a gap of 16 lie at -16, 0 and 16, two at -8 and 8.
void drop_relics(Creature &c, int n, double gap) {
  for (int i = 0; i < n; i++) drop(*c.parent(), c.pos + Vec2{(i - (n - 1) / 2.) * gap, -8}, "relic");
}
// It may have died within the 1.2 seconds, hence the question before pointing.
void point_to(Creature &c) {
  after(c, 1.2, [&c] {
    if (c.alive()) point_out({Rect(c.pos, {})});
  });
}
// Ends it without going through spoils(), so neither down() nor champion_fell() pays out.
void slip_away(Creature &c, const Cue &how, const std::string &text) {
  play(how, c.pos);
  toast_now(text);
  c.hp = 0;
  c._counted = true;
  c.free();
}

std::string Creature::name(const char *otherwise) const {
  return lower(GameState::creature(creature_id())("name", otherwise));
}
// A title of its own comes first, then the row's with name and affix behind it. Empty means that
// show_bar() and clear_bar() leave the big bar alone.
std::string Creature::hud_title() const {
  if (!title.empty() || !raised || !*raised->title) return title;
  return raised->title + name() + traits_of(*this);
}
bool Creature::elite() const { return _champion || !title.empty() || (raised && *raised->title); }

// If there is a tag already, only its text and colour change; the height given then has no effect.
void Creature::float_tag(const std::string &text, Color c, double height) {
  if (FloatLabel *tag = _tag.get()) {
    tag->text = text, tag->color = c;
    return;
  }
  // A blow blows it away for a moment.
  _tag = float_label(*this, {0, -size.y / 2 - height}, text, c, [this] {
    if (hp <= 0 || tint.a <= .2f) return 0.;
    // Gone while _flash is above -.7, then back by degrees: at -.85 it is half there, at -1 fully.
    return _flash > -1 ? clamp((-_flash - .7) / .3, 0, 1) : 1.;
  });
}

std::string affix_name(std::string_view key) {
  const Affix *a = row<Affix>(key);
  return a ? a->name : "";
}
// An affix without suits() fits everyone; an unknown key fits nobody.
bool can_use(const Creature &c, std::string_view affix) {
  const Affix *a = row<Affix>(affix);
  return a && (!a->suits || a->suits(c));
}
int thorns(const Creature &c) {
  int n = 0;
  for (const Affix &a : rows<Affix>())
    if (c._has_affix(a.key)) n += a.thorns;
  return n;
}
// Leaves out what it already has, so the two affixes of a dread champion differ.
std::string any_affix(const Creature &of) {
  std::vector<const char *> all;
  for (const Affix &a : rows<Affix>())
    if (!of._has_affix(a.key) && can_use(of, a.key)) all.push_back(a.key);
  return rnd.pick(all);
}
// The first goes to _affix, any later one to _affix2, where a third would replace the second. The
// key is stored before made() runs, which can thus already find it on the creature.
void Creature::take_affix(const std::string &key) {
  (_affix.empty() ? _affix : _affix2) = key;
  if (const Affix *a = row<Affix>(key); a && a->made) a->made(*this);
}
void show_bar(Creature &c) {
  if (std::string title = c.hud_title(); !title.empty() && !left_behind(c))
    hud.call(&Hud::set_boss, title, c.hp, c.max_hp);
}

void Creature::roll_elite() { roll(*this, false); }

void Creature::_make_champion(const std::string &affix) {
  // A second call ends here; otherwise its health would be multiplied again.
  if (std::exchange(_champion, true)) return;
  champions.join(*this);
  take_affix(affix.empty() ? any_affix(*this) : affix);
  // Only for those whose affix was left to chance, so a gilded one is never dread.
  bool dread = affix.empty() && rnd.chance(dread_chance());
  if (dread) take_affix(any_affix(*this));
  rise(*this, dread ? DREAD : CHAMPION);
  std::string first = affix_name(_affix), who = name("champion");
  if (dread)
    float_tag(format("Dread %s, %s %s", {lower(first), lower(affix_name(_affix2)), who}), "#e6cdf5");
  else
    float_tag(format("%s %s", {first.empty() ? "Gilded" : first, who}), "#f2dcaa");
  if (_affix != "gilded") return;
  // Takes back the tint that rise() has just set, so it must come after it.
  tint = {};
  cast(*this, {.3, .12, .02}, {1, .95, .5});
  // Same words, new colour: float_tag() sets both, so the text is handed back to it.
  float_tag(_tag.get()->text, GILT);
  motes(*this, 8, .8, {.4, .4}, 30, {10, 30}, {{"#fff0a0", 0}, {"#ffd040", .9}, {"#c08020", 0}});
}

static void clear_bar(const Creature &c) { // its own: somebody else may have it by now
  if (std::string title = c.hud_title(); !title.empty())
    for (Hud *h : hud)
      if (h->_boss_name == title) h->set_boss("", 0, 1);
}
// Needs both more than 8 seconds without a wound and more than 900 px between them; without a foe
// it is never so.
bool left_behind(const Creature &c) {
  constexpr double SECS = 8, FAR = 900;
  return c._unhurt > SECS && c.foe() && distance(c.foe()->pos, c.pos) > FAR;
}

void Creature::elite_step() {
  if (_affix == "gilded" && hp > 0) gilded_step(*this);
  // Health is asked again before each part, because the one before may have ended it, as
  // gilded_step() does through slip_away().
  if (hp > 0) ask(&Affix::step, *this);
  if (hp > 0 && left_behind(*this)) clear_bar(*this); // the next blow brings it back
}
void Creature::leave() {
  // Must come before `raised` is emptied: hud_title() reads it, and the bar is found by that
  // title.
  clear_bar(*this);
  // Emptied as it is read, so that after spoils() this finds nothing and a creature brought down
  // isn't also counted as lost.
  if (const Elite *was = std::exchange(raised, nullptr); was && was->lost) was->lost(*this);
}

void Creature::spoils() {
  clear_bar(*this);
  if (const Elite *was = std::exchange(raised, nullptr); was && was->down)
    was->down(*this);
  else if (_champion)
    champion_fell(*this);
}
const Rows<EffectKey> effects{{"champion_mult", "hunting"}};
