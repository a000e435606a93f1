/*
 * A standing stone in the wilds offers three blessings, of which one can be held until the
 * explorer leaves the world. The stone draws its offer when it is made and opens a menu page;
 * build shows the offer as cards, and take stores the chosen id in blessing and puts out the rune.
 * What the blessing does comes from its table row, added to the common sum of effects for as long
 * as the id is set. Landing and lifting off both clear it through lose.
 */
#include "game/activities/shrine.hpp"
#include "game/activities/activity.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/words.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/ui/services_menu.hpp"

using namespace std::string_literals;

namespace GameState {
FIELD(bool, _shrine_landing, false, LANDING | UNSAVED);

namespace {
constexpr int LEVEL = 3;
constexpr double CHANCE = .12, PACT_CHANCE = .4;
constexpr Color RUNE = "#7ae0ff";

// The field bad does two jobs: it is the price shown to the player, and its being set is what
// makes an entry a pact in draw_three and on the cards.
struct Blessing {
  const char *id, *name, *good;
  Color color;
  Effects effects;
  const char *bad = nullptr; // of a pact
};
// The id is what gets stored in blessing and looked up again by held, so it must be unique and
// stay the same. Text and effects stand side by side and have to be changed together: "a quarter
// less harm" is the factor .75.
const Blessing BLESSINGS[] = {
  {"fury", "Blessing of Fury", "Shots 25% harder", "#ff7a5a", {{"damage_mult", 1.25}}},
  {"iron", "Blessing of Iron", "Take a quarter less harm, and hits barely move you", "#c0c8d8",
    {{"damage_taken_mult", .75}, {"knockback_mult", .4}}},
  {"wings", "Blessing of Wings", "Run 12% faster, jump 10% higher", "#8ad0ff",
    {{"run_speed_mult", 1.12}, {"jump_mult", 1.1}}},
  {"plenty", "Blessing of Plenty", "Loot half again as often, and creatures drop credits", "#ffd27a",
    {{"loot_mult", 1.5}, {"credit_drops", .6}}},
  {"storms", "Blessing of Storms", "Shots arc to one more creature", "#b0a0ff", {{"shot_chain", 1}}},
  {"embers", "Blessing of Embers", "A third of your shots set creatures burning", "#ffa040", {{"ignite", .33}}},
  {"seer", "Blessing of the Seer", "One shot in eight is critical", "#fff2a0", {{"crit_chance", .125}}},
  {"stone", "Blessing of Stone", "Land hard and the ground shakes, hurting creatures close by", "#d8b070",
    {{"landing_quake", 1}}},
  {"sand", "Blessing of Sand", "A blow that leaves you on your last health slows the world for 2 seconds", "#f0d890",
    {{"clutch_time", 2}}},
  {"blood", "Blessing of Blood", "More health orbs, and each heals 1 more", "#ff5a7a",
    {{"orb_chance", .06}, {"orb_heal", 1}}},
  {"ruin", "Pact of Ruin", "Shots 60% harder", "#a02a4a", {{"damage_mult", 1.6}, {"damage_taken_mult", 1.5}},
    "Take half again as much harm"},
  {"greed", "Pact of Greed", "Loot twice as often, and creatures shed credits", "#c8a020",
    {{"loot_mult", 2}, {"credit_drops", 1}, {"orb_chance", -1}}, "No health orbs at all"},
  {"haste", "Pact of Haste", "Run 25% faster and dash twice as often", "#6a4ac8",
    {{"run_speed_mult", 1.25}, {"dash_cooldown_mult", .5}, {"max_health", -1}}, "One less health"},
  {"hunt", "Pact of the Hunt", "Champions three times as often, and +10% crit chance", "#c84a20",
    {{"champion_mult", 3}, {"crit_chance", .1}, {"damage_add", 1}},
    "Creatures hit you harder: every blow costs one more"},
};
// Null without a blessing, or when the stored id is no longer in the table, so callers test it
// first.
const Blessing *held() { return by_id(BLESSINGS, blessing); }

std::vector<const Blessing *> draw_three() { // a pact only in the last place
  std::vector<const Blessing *> plain, pacts;
  for (const Blessing &b : BLESSINGS) (b.bad ? pacts : plain).push_back(&b);
  rnd.shuffle(plain);
  // Three different ones, since they come from the front of a shuffled list. This needs at least
  // three plain blessings in the table: with fewer, resize would fill up with null pointers.
  plain.resize(3);
  // In four offers out of ten, on average, a random pact takes the third place, so there is one
  // pact at most.
  if (rnd.chance(PACT_CHANCE)) plain[2] = rnd.pick(pacts);
  return plain;
}

// The unused parameter lets it serve as the landing hook, which passes a place. Swapping the id
// out first means that mods_changed is called only if there was something to lose.
void lose(const std::string & = "") {
  if (!std::exchange(blessing, "").empty()) mods_changed();
}
const Rows<Activity> here{{.key = "shrine", .order = 6, .landed = lose, .lifted = [] { lose(); }}};
// The effects are read from the held entry when the sum is made, so nothing has to be undone when
// a blessing ends or is replaced.
const Rows<Source> good{{"blessing", 16, false, [](Sum &sum) {
                           if (const Blessing *b = held()) sum.add(b->effects);
                         }}};
const Rows<HuntNote> notes{
  {{"shrine", 10, [] {
      const Blessing *b = held();
      return b ? format("Blessed: %s (%s) until you leave this world.", {b->name, small_letter(b->good)}) : "";
    }}}};

// --- The stone in the wilds

struct Shrine : Node { // on the floor
  // Drawn once with the stone, so closing the page and kneeling again shows the same three.
  std::vector<const Blessing *> offer = draw_three();
  bool spent = false;
  // From 1 to 0, how bright the rune is; spend lets it run down and draw reads it.
  double _t = 0, _lit = 1;
  PFX::Light *_light = nullptr;

  void enter() override {
    _light = &PFX::light(*this, 44, RUNE, .14);
    _light->pos = {0, -26};
    UseSpot &s = spot(
      *this, {-20, -48, 40, 48}, [] { return "Press {up} to kneel at the shrine"; },
      [] { open_shrine(sprite("shrine_near", {}, paint_near)); });
    s.also = "move_up";
    _spot = &s;
  }
  // The flag is set at once, though the light takes 1.2 seconds to go, so the page refuses a
  // second choice meanwhile. The spot is freed too, and with it the prompt to kneel.
  void spend() {
    spent = true;
    _spot->free();
    play({.snd = {{"powerup", -6, .8}}, .sparkle = {18, 14, 0, RUNE, {0, -26}}}, pos);
    anim(*this).to(1.2, _lit, 0).with(1.2, _light->tint.a, 0);
  }
  void frame(double dt) override { _t += dt; }

  static Canvas paint_stone(const int *) {
    Ramp r{"#2c2a2e", "#45424a", "#5e5a5a", "#7c7876", "#98938c"};
    // The origin is at 17, 49, so the stone's foot is at 0, 0 in the drawing; draw uses the same
    // two numbers to set that foot on the node's position.
    Canvas c(34, 52, {17, 49});
    auto stone = [&](double dx, double dy, int x, int y) {
      // The tone falls to the right and downwards, as if lit from the upper left, and the noise
      // roughens it.
      return pick(r, .5 - .28 * dx - .12 * dy + .22 * PIX::noise(x, y / 2, 5), x, y, BAND);
    };
    c.poly({{-11, 0}, {-9, -40}, {-5, -46}, {5, -47}, {9, -41}, {11, 0}}, stone);
    c.rect(-15, -2, 30, 3, r[1]).rect(-15, -2, 30, 1, r[3]);
    for (int i = 0; i < 12; i++) { // moss creeps up on its shady side
      // Twelve tufts in six columns, x 4 to 9 on the right, at heights set by the noise.
      int x = 4 + i % 6, y = -int(16 * PIX::noise(i, 2) * PIX::noise(i, 3)) - 3;
      c.rect(x, y, 2, 2, i % 3 ? Color("#5a7a4a") : Color("#7a9a5a"));
    }
    return c.outline(INK);
  }
  static Canvas paint_near(const int *) { // as one sees it on one's knees
    // Forty rows from an origin at 50 cover y from -50 to -11, the upper part of the stone; its
    // foot is cut off.
    Canvas c(40, 40, {20, 50});
    for (int y = -50; y < -10; y++) c.rect(-20, y, 40, 1, mix("#0c1420", "#2a3c48", (y + 50) / 40.));
    c.put(paint_stone(nullptr), -17, -49);
    // The rune's strokes are the same as in draw, and a change to one needs the other.
    c.rect(-1, -36, 2, 20, RUNE);
    return c.line({0, -32}, {-5, -27}, RUNE, 2).line({0, -26}, {5, -21}, RUNE, 2).line({0, -16}, {4, -13}, RUNE, 2);
  }
  void draw(Draw &d) override {
    d.pic(sprite("shrine", {}, paint_stone), Vec2{-17, -49});
    // While lit it swings between .5 and 1 of the full colour; at a _lit of 0 only the dull groove
    // is left.
    Color c = mix("#2a3a44", RUNE, _lit * (.75 + .25 * std::sin(2.5 * _t)));
    if (_lit > 0) d.rect({-3, -38, 6, 24}, fade(RUNE, .1 * _lit));
    d.rect({-1, -36, 2, 20}, c);
    d.line({0, -32}, {-5, -27}, c, 2).line({0, -26}, {5, -21}, c, 2).line({0, -16}, {4, -13}, c, 2);
    // Three motes a third of a cycle apart, each rising 26 px as it fades. They stop as soon as
    // the stone is spent, before the rune has gone dark.
    for (int i = 0; i < 3 && !spent; i++) {
      double k = mod(.6 * _t + i / 3., 1);
      d.rect({round(Vec2{6 * std::sin(_t + 2 * i), -40 - 26 * k}), {1, 1}}, {.6, .9, 1, 1 - k});
    }
  }
  UseSpot *_spot = nullptr;
};
// The menu page isn't handed the stone, so it reaches it through this.
Ref<Shrine> shrine; // the room's

const Rows<ChanceFind> find{{"shrine", 1, [](Level &l) { return comes(l, _shrine_landing, LEVEL, CHANCE); },
  [](Level &l, Cell at) {
    shrine = l.add<Shrine>([&](Shrine &s) { s.pos = l.floor_at(at); });
    stand_behind(l, *shrine.get());
  },
  false, true}};

// --- Its three blessings

void take(PageHost &p, const Blessing &b) {
  // The id comes first, because the effects are looked up by it once mods_changed has been called.
  blessing = b.id;
  mods_changed();
  changed();
  shrine.get()->spend();
  find_used("shrine");
  if (Player *he = player()) light_pillar(*he->parent(), he->feet(), b.color);
  // The s makes the first piece a std::string, without which two plain C strings couldn't be
  // joined. A pact reads "Pact of Haste: run 25% faster and dash twice as often. One less health,
  // until you leave this world."
  toast(format("%s: %s%s, until you leave this world.", {b.name, small_letter(b.good), b.bad ? ". "s + b.bad : ""}));
  p.close();
}
void build(PageHost &p) {
  Shrine *s = shrine.get();
  // Covers a stone that is gone with its room as well as one already used.
  if (!s || s->spent) return p.text("The rune has gone dark.", MILD);
  if (!blessing.empty())
    p.text(format("You carry the %s already. Taking another lets it go.", {held() ? held()->name : "?"}), STAT);
  // The button keeps b, a pointer into the constant table, so it doesn't depend on the offer list
  // staying alive.
  for (const Blessing *b : s->offer)
    p.card({.icon = UI_ART::icon("gem", b->color),
      .title = b->name,
      .tags = {{b->bad ? "Pact" : "", BAD}},
      .lines = {{b->good, GOOD}, {b->bad ? b->bad : "", BAD}},
      .actions = {{.text = "Take it", .act = [&p, b] { take(p, *b); }, .costs = true}}});
}
const Rows<Page> page{{"shrine", "Blessings", "gem", build}};

const Rows<Contact> sheet{{"shrine", [] {
                             return contact::drawing({120, 90}, 6, [](Draw &d) {
                               for (int i = 0; i < 2; i++) {
                                 Shrine s;
                                 // Draws the stone twice, first lit and then spent. The light and
                                 // the spot stay null here, which draw allows as it uses neither.
                                 s._t = .6, s.spent = i, s._lit = 1 - i;
                                 s.draw(d.within({30. + 60 * i, 80}));
                               }
                             });
                           }}};
const Rows<Topic> topic{{"Razer shrines", 58, [] { return !blessing.empty() || hunter_level >= LEVEL; },
  "Here and there in the wilds a standing stone still has a rune lit. Kneel, and choose one blessing out of three. It "
  "stays with you until you leave that world. Pacts give more, and ask for something."}};
} // namespace

// Falls back to the rune's own colour when nothing is held.
Color blessing_color() { return held() ? held()->color : Color(RUNE); }
} // namespace GameState
