// A living sac in the wilds. While somebody is near it breeds what lives in the room; with it, all that it bred dies.
#include "game/activities/activity.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pen.hpp"
#include "game/fx/shake.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/hero.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/saves.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"

namespace GameState {
FIELD(int64_t, _nests_landing, 0, LANDING | UNSAVED);

namespace {
constexpr int LEVEL = 2, A_LANDING = 2, ALIVE = 3, IN_ALL = 6, CASTER_AT = 5;
constexpr double CHANCE = .14, HP = 16, EVERY = 5, WAKES = 560, LOOKS_ROUND = .6;
constexpr double APART = 160; // px from where he comes in: it is solid
constexpr Color FLESH = "#8a3a52";
constexpr const char *NEVER = "glimmerkin cachemaw waste_drum engine_vent rune_stone drinker gatewatch "
                              "knotheart liquidator wisp night_shade";

// Neither who has come for the explorer, nor what hangs under a ceiling: a nest has none.
bool bred_here(const Creature &c) {
  // The id must have a kind, since breeding spawns by that id. Bosses are kept out twice: by what
  // the creature itself answers and by the flag in its bestiary entry.
  std::string id = c.creature_id();
  const Kind *kind = kind_of(id);
  bool hunts_him = (c.raised && among(c.raised->key, "wanted grudge")) || dynamic_cast<const Challenger *>(&c);
  return kind && !kind->rooted && !hunts_him && !c.boss() && !among(id, NEVER) && !creature(id)("boss", false);
}

// It chooses its kinds shortly after it enters, breeds while the hero is near, and ends in burst,
// which also settles the brood. Until kinds is filled it can be struck but doesn't breed.
struct Nest : Machine { // on the floor
  double hp = HP * ng_hp_mult() * danger_hp_mult();
  Color color = FLESH;
  std::vector<std::string> kinds; // at most two, by turns
  std::vector<Ref<Creature>> brood;
  int bred = 0;
  // next is the time to the coming birth: 2.5 for the first one, EVERY after that. It runs down
  // only while the nest is awake, so walking off and back neither hastens a birth nor starts the
  // wait anew.
  double next = 2.5, pulse = 0, flash = 0;
  bool broken = false;
  Body *sac = nullptr;

  bool works() const override { return !broken; }
  Vec2 heart(Vec2) const override { return pos - Vec2{0, 13}; }
  void use() override { struck({.at = heart({})}); }
  void enter() override {
    key = "nest";
    sac = &target(
      *this, {-15, -26, 30, 26}, [this](const Impact &hit) { struck(hit); }, 1);
    PFX::light(*this, 48, FLESH, .25).pos = {0, -13};
    after(*this, LOOKS_ROUND, [this] { choose(); });
  }
  // Gathers each fit kind once, however many of it are in the room, and then keeps two by lot. The
  // colour is taken from the last new kind found, before the shuffle.
  void choose() {
    for (Creature *c : enemy) {
      std::string id = c->creature_id();
      bool known = std::find(kinds.begin(), kinds.end(), id) != kinds.end();
      if (known || !bred_here(*c)) continue;
      kinds.push_back(id);
      color = mix(c->color, "#7a2a48", .55);
    }
    // With nothing to breed the nest removes itself, and step's modulo needs at least one kind.
    if (kinds.empty()) return free();
    rnd.shuffle(kinds);
    // The smaller of the two sizes is taken because resizing one kind up to two would add an empty
    // id.
    kinds.resize(min(kinds.size(), size_t(2)));
  }
  void step(double dt) override {
    flash -= dt;
    if (broken || kinds.empty()) return;
    // The dead and the gone are dropped before the count below, so a place among the three is free
    // again as soon as one falls.
    std::erase_if(brood, [](Ref<Creature> &c) { return !c || !c.get()->alive(); });
    bool awake = hero() && distance(hero()->pos, pos) < WAKES && bred < IN_ALL && int(brood.size()) < ALIVE;
    // Out of reach, or with the brood full, the swelling sinks from 1 to 0 in half a second. next
    // is left as it stands.
    if (!awake) return void(pulse = max(pulse - 2 * dt, 0));
    // The sac swells only in the last 1.2 seconds before a birth: at 1.2 left pulse is 0, at .6 it
    // is .5, at 0 it is 1.
    pulse = clamp(1 - next / 1.2, 0, 1);
    if (due(next, dt, EVERY)) breed();
  }
  void breed() {
    // bred picks the kind and goes up in the same step, so two kinds a and b come as a, b, a, b. A
    // spawn that yields nothing still uses up one of the six.
    Creature *young = spawn(*parent(), kinds[size_t(bred++) % kinds.size()], pos + Vec2{rnd.real(-6, 6), -30});
    if (young) { // it gets clear of the sac, also if it is one that stands and shoots
      young->ignore(*sac);
      // bred has already gone up here, so the first young is shoved to the right, the second to
      // the left, and so on by turns.
      young->_shoved = {(bred % 2 ? 1 : -1) * rnd.real(330, 420), 0};
      brood.push_back(young);
    }
    pulse = 0;
    play({.snd = {{"root_burst", -6, {1.1, 1.3}}},
           .burst = {{.tex = "px2",
             .amount = 10,
             .lifetime = .45,
             .spread = 60,
             .speed = {60, 130},
             .gravity = {0, 420},
             .colors = {lighten(color, .4), color, darken(color, .4)},
             .z = 3}}},
      pos - Vec2{0, 20});
  }
  void struck(const Impact &hit) {
    if (broken) return;
    // A charged hit counts half as much again: damage 4 takes 6 from hp.
    hp -= hit.damage * (hit.charged ? 1.5 : 1), flash = .08;
    // Splinters fly back toward where the shot came from. A hit with next to no velocity has no
    // direction to turn round, so they go straight up.
    Vec2 back = hit.velocity.length() > 1 ? unit(hit.velocity) * -1 : Vec2{0, -1};
    play({.snd = {{"enemy_hit", -4, .7}},
           .burst = {{.tex = "px2",
             .amount = 5,
             .lifetime = .35,
             .dir = back,
             .spread = 60,
             .speed = {50, 110},
             .gravity = {0, 400},
             .colors = {lighten(color, .3), darken(color, .3)},
             .z = 3}}},
      hit.at);
    if (hp <= 0) burst();
  }
  void burst() {
    // Set before anything else, so that another hit arriving before the node is gone is turned
    // away by struck and pays no second loot.
    broken = true;
    find_used("nest");
    Vec2 at = pos - Vec2{0, 12};
    explosion(at, 22, color);
    play({.snd = {{"thornmaw_death", -2, 1.2}},
           .debris = {14, 180, 0, color},
           .smoke = {4, 30, 0, darken(color, .5)},
           .kick = .25,
           .stop = .05},
      at);
    int withered = 0;
    // The blow is put off with later and takes one more than the hp each has when it runs.
    // withered counts those still alive now, and only chooses between the messages below.
    for (Ref<Creature> &young : brood)
      if (Creature *c = young.get(); c && c->alive()) // also who is buried or faded just now
        later(*c, [c] { c->_damage(c->hp + 1); }), withered++;
    // At hunter level 10 this is 150 credits, and the experience below is 42.
    std::vector<std::string> loot{format("credits:%d", {30 + 12 * hunter_level}), "health"};
    if (rnd.chance(.3)) loot.push_back("relic");
    // Two finds land at 14 px to the left and in the middle; a relic as third goes 14 px to the
    // right.
    for (size_t i = 0; i < loot.size(); i++) drop(*parent(), at + Vec2{14. * i - 14, -6}, loot[i]);
    gain_xp(12 + 3 * hunter_level);
    // The count is tested with at least, not equal: whoever is past the fifth without the gun gets
    // it from the next nest, and the second test keeps it from being given twice.
    if (++nests_broken >= CASTER_AT && !ground_weapons.has("broodcaster")) {
      give_ground_weapon("broodcaster", false);
      toast(
        "From the wreck of the nest you pull a living sac-gun: the Broodcaster (a special weapon)", true, "#e07a8a");
    }
    if (!flags.has("nest_seen"))
      hint("nest_seen", "Brood nest broken: what it bred withers with it.");
    else if (withered)
      toast("The nest bursts, and its brood withers.");
    changed();
    free();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // Rest breathes by 4 percent, and a full pulse adds 12. At the top of both, beat is 1.16 and
    // the body's half-width 18.56.
    double t = now.live, beat = 1 + .04 * std::sin(3 * t) + .12 * pulse, w = 16 * beat, h = 13 * beat;
    Color body = flash > 0 ? Color() : color, dark = darken(color, .5),
          warm = mix(lighten(color, .45), "#ffe8b0", .8 * pulse);
    Vec2 c{0, -h};
    for (int side : {-1, 1})
      p.limb({{6. * side, -5}, {12. * side, -2}, {19. * side, 1}}, 5, 1, dark)
        .limb({{3. * side, -3}, {8. * side, 0}, {12. * side, 2}}, 4, 1, dark);
    for (Vec2 egg : {Vec2{-15, -2}, {14, -2}, {-11, -1}, {18, -1}})
      p.blob(egg, {3.5, 3}, dark).blob(egg - Vec2{.5, .5}, {2.5, 2}, lighten(color, .25));
    p.blob(c, {w + 1, h + 1}, INK).blob(c, {w, h}, dark).blob(c - Vec2{1, 1.5}, {w - 2, h - 2}, body);
    p.blob(c + Vec2{-5, -5} * beat, {5, 3.5}, lighten(body, .3))
      .blob(c + Vec2{-6, -6} * beat, {2, 1.5}, lighten(body, .6));
    for (Vec2 spot : {Vec2{5, -2}, {-7, 3}, {8, 5}, {-1, 6}})
      p.blob(c + spot * beat, {3, 2.6}, darken(body, .25)).blob(c + spot * beat, {2, 1.6}, warm);
    for (auto [a, b] : {std::pair{-.7, .2}, {.1, .9}, {.6, -.1}}) // veins run up to its mouth
      p.line(
        c + Vec2{.8 * a * w, .4 * b * h}, c + Vec2{3 * a, -.6 * h}, fade(mix(lighten(body, .5), "#fff0d0", pulse), .7));
    p.line(c + Vec2{-4, 2 - h}, c + Vec2{4, 2 - h}, darken(dark, .4), 2 + 3 * pulse);
  }
};

const Rows<ChanceFind> find{{"nest", 6,
  [](Level &l) {
    bool any = false; // to breed: it would wither before his eyes
    for (Creature *c : enemy) any |= bred_here(*c);
    // comes is asked only if something here can be bred, and had turns true once two nests have
    // come since the landing.
    bool had = _nests_landing >= A_LANDING, yes = any && comes(l, had, LEVEL, CHANCE);
    _nests_landing += yes;
    return yes;
  },
  [](Level &l, Cell at) { stand_behind(l, l.add<Nest>([&](Nest &n) { n.pos = l.floor_at(at); })); }, false, true,
  [](const Level &l) { return free_spot(l, APART); }}};
const Rows<Topic> topic{{"Brood nests", 52, [] { return nests_broken > 0; },
  "A living sac in the wilds breeds what lives around it, as long as you're near: six in all, and three at a time. "
  "Burst it and its brood withers with it. There's money in the wreck, and the fifth holds a gun."}};
const Rows<Contact> sheet{{"nests", [] {
                             return contact::drawing({200, 50}, 5, [](Draw &d) {
                               // These nests are drawn without entering a scene, so draw must get
                               // by on the fields and the clock. The four show rest, half swollen,
                               // fully swollen, and the flash of a hit.
                               for (int i = 0; i < 4; i++) {
                                 Nest n;
                                 n.pulse = .5 * (i % 3), n.flash = i == 3;
                                 if (i == 1) n.color = mix("#5a8a4a", "#7a2a48", .55);
                                 n.draw(d.within({25. + 50 * i, 40}));
                               }
                             });
                           }}};
} // namespace
} // namespace GameState
