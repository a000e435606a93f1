// Proving rings: who lights the brazier is tried by the creatures of the place, wave after wave, inside a ring of
// runes.
#include "game/activities/activity.hpp"
#include "game/activities/beasts.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/waves.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pen.hpp"
#include "game/services/hud.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/ui/icons.hpp"
#include <cstring>

namespace GameState {
// due sets this by whether a ring fits into the room, begin sets it to true, and leave takes a
// running trial for lost only while it holds.
FIELD(bool, _proving_landing, false, LANDING | UNSAVED);

namespace {
constexpr int LEVEL = 5, NEEDS = 3; // creatures that live there
constexpr double CHANCE = .15, GALE = 100;
constexpr const char *UNFIT[] = {"dark", "slick", "storm", "sweep", "barrage", "glare"}; // he may not run for shelter
// HASTE_TIME is spelled out as "50 seconds" in TRIALS too, so change the two together.
constexpr double RADIUS = 168, HEIGHT = 220, OUT_GRACE = 3, HASTE_TIME = 50, REST = 2, GAP = .7, CLEAR = 90;
constexpr double ASTRAY = RADIUS + 96, GIVEN_UP = 2; // so far and so long away nobody comes back by himself
constexpr Color STONE = "#5a524c", EMBER = "#ffb060";

enum Rule { ENDURANCE, HASTE, UNTOUCHED, CHAMPIONS };
struct Trial {
  Rule rule;
  const char *name, *how;
  std::vector<int> waves;
  Color outer, inner; // of its flame
};
// Endurance has to stay first: TRIALS[0] is what a hunter gets who has won no ring yet. The
// numbers in braces are the creatures in each wave.
const Trial TRIALS[] = {{ENDURANCE, "Trial of Endurance", "stay inside the ring", {3, 4, 5}, "#ff8a30", "#ffe080"},
  {HASTE, "Trial of Haste", "clear it in 50 seconds", {3, 4, 5}, "#7ac8ff", "#e8f8ff"},
  {UNTOUCHED, "Trial of the Untouched", "take no hit", {2, 3, 4}, "#f0e8c0", "#ffffff"},
  {CHAMPIONS, "Trial of Champions", "every one a champion", {2, 2}, "#ff4a3a", "#ffc080"}};

std::string pay_for(const Trial &t) {
  bool hard = t.rule != ENDURANCE;
  // Raised before the rest, so that grant_mods gets a count with this win in it.
  provings_won++;
  // At level 5 that is 120 + 150 = 270, and a harder rule makes it 270 * 3 / 2 = 405. The sum in
  // brackets is even, so the halving loses nothing.
  int64_t purse = (120 + 30 * hunter_level) * (hard ? 3 : 2) / 2;
  std::string said = format(
    "The ring is satisfied: %s relics and %d credits, and half a level's experience.", {hard ? "three" : "two", purse});
  said += grant({.credits = purse, .relics = hard ? 3 : 2, .levels = .5, .shard = .3, .tallied = true});
  return said + grant_mods("proving", " The brazier leaves something in its ashes: the %s.", provings_won);
}

struct Astray {
  double secs = 0;
};
// IDLE until the brazier is lit, RUNNING while step sends the waves, then WON or LOST for good.
// begin frees the spot, so a ring can be tried once; win and lose both go through end, which puts
// away the bar, the creatures and the light.
struct ProvingRing : Node { // on the floor
  std::vector<std::string> kinds;
  const Trial *trial = provings_won ? &rnd.pick(TRIALS) : &TRIALS[0];
  // The order counts: draw takes state >= WON for a ring that has burnt out.
  enum { IDLE, RUNNING, WON, LOST } state = IDLE;
  Waves fighters;
  int wave = 0;
  double _clock = 0, _outside = 0, _rest = 0, _t = 0;
  int64_t _hits = 0;
  UseSpot *_spot = nullptr;
  PFX::Light *_light = nullptr;
  double _ground[9] = {}; // under each stone

  void settle() override {
    // The heights are taken once, for nine places 42 apart from -168 to 168; draw uses the first
    // and the last for the walls of light as well.
    for (int i = 0; i < 9; i++) _ground[i] = std::round(ground(-RADIUS + 42 * i));
  }
  void enter() override {
    _light = &PFX::light(*this, 52, EMBER, .18);
    _light->pos = {0, -24};
    _spot = &spot(
      *this, {-18, -44, 36, 44},
      [this] {
        return contests.first() ? "" : format("Press {up} to light the brazier: %s (%s)", {trial->name, trial->how});
      },
      [this] {
        if (!contests.first()) begin();
      });
    _spot->also = "move_up";
  }
  void leave() override { // he fell, or ran; but a game that was loaded knows nothing of it
    if (state != RUNNING || !_proving_landing || tree.ending) return;
    find_used("ring");
    toast_later("Behind you the runes went dark. The trial is lost.", 1.2);
  }
  void frame(double dt) override { _t += dt; }

  void begin() {
    auto awake = kinds_here([](const Creature &c) { return c._walks_about; });
    // Kinds that walk about right now replace those noted when the ring was placed; if there are
    // none, the old list stays. With both empty the ring stays unlit, since next_wave has to pick
    // from something.
    if (!awake.empty()) kinds = awake;
    if (kinds.empty()) return;
    state = RUNNING, _proving_landing = true;
    contests.join(*this);
    _spot->free();
    // Untouched compares with the count at this moment, so hits from before the trial don't
    // matter.
    _hits = _hits_taken;
    play({.snd = {{"gate", -2, .7}},
           .burst = {{.tex = "ember",
             .amount = 24,
             .lifetime = .8,
             .spread = 30,
             .speed = {60, 160},
             .gravity = {0, 60},
             .colors = {"#fff0a0", "#ffb040", "#e05a10", {"#601008", 0}},
             .add = true}},
           .kick = .25},
      pos - Vec2{0, 28});
    std::string rule = trial->rule == ENDURANCE ? "" : std::string(", and ") + trial->how;
    toast_now(format("The proving ground wakes: the %s. Stay inside the ring%s.", {trial->name, rule}), true);
    next_wave();
  }
  void next_wave() {
    // wave++ yields the index and leaves the number counted from 1, which the lines below use. The
    // index must be below waves.size(); step sees to that by calling win after the last wave.
    int n = trial->waves[size_t(wave++)], last = int(trial->waves.size());
    std::vector<Waves::Beast> beasts;
    // In {3, 4, 5} the fifth creature of the third wave is a champion; in the Trial of Champions
    // all of them are.
    for (int i = 0; i < n; i++)
      beasts.push_back({rnd.pick(kinds), trial->rule == CHAMPIONS || (wave == last && i == n - 1)});
    fighters.begin(beasts);
    toast_now(format("Trial: wave %d of %d", {wave, last}));
  }

  void step(double dt) override {
    Player *p = player();
    if (state != RUNNING || !p || p->_dying) return; // whoever falls wakes elsewhere
    _clock += dt;
    if (trial->rule == HASTE && _clock >= HASTE_TIME)
      return lose("Too slow. The brazier gutters out, and the trial is lost.");
    if (trial->rule == UNTOUCHED && _hits_taken > _hits)
      return lose("Struck. The runes go dark, and the trial is lost.");
    Vec2 off = p->pos - pos;
    // y grows downward: the ring reaches 220 up from the brazier and 64 down. Being inside for one
    // step sets the count back to zero, so the warning comes once for each time he leaves.
    if (abs(off.x) <= RADIUS && off.y > -HEIGHT && off.y < 64)
      _outside = 0;
    else {
      if (_outside <= 0) toast_now("Back into the ring!");
      if ((_outside += dt) >= OUT_GRACE) return lose("You left the ring. The runes go dark, and the trial is lost.");
    }
    show_bar();
    // The clock and the bounds above go on during the rest, so he can run out of time or lose the
    // ring between two waves too.
    if (_rest > 0) {
      if ((_rest -= dt) <= 0) next_wave();
      return;
    }
    fighters.step(dt, GAP, 99, [this](auto &b) { return call(b.kind); });
    for (Creature *c : called_up) { // nobody runs off where he may not follow
      Vec2 off = pos - c->pos;
      if (abs(off.x) > RADIUS) c->direction = sign(off.x), c->velocity.x = abs(c->velocity.x) * sign(off.x);
      double &secs = c->own<Astray>().secs;
      secs = abs(off.x) > ASTRAY || abs(off.y) > ASTRAY ? secs + dt : 0; // it fell off a ledge, say
      // off points from the creature to the brazier, so a positive x means it stands on the left,
      // and -1 brings it back on that side. The seconds lie with the creature and fall to 0 once
      // it is within 264 pixels both ways.
      if (secs > GIVEN_UP) c->velocity = {}, arrive(*c, off.x > 0 ? -1 : 1);
    }
    if (!fighters.over()) return;
    if (wave == int(trial->waves.size())) return win();
    play({.snd = {{"pickup_data", -6, .9}}}, pos);
    _rest = REST;
  }
  void show_bar() {
    std::string name = format("%s: wave %d of %d", {trial->name, wave, trial->waves.size()});
    if (trial->rule == HASTE) name += format(", %d s left", {int(std::ceil(max(HASTE_TIME - _clock, 0)))});
    hud.call(&Hud::set_boss, name, fighters.left(), fighters.size);
  }

  // The ground so far beside the brazier.
  double ground(double x) const { // followed from the brazier on: a ledge may hang over it
    // Goes outward 14 pixels at a time and looks from 40 above to 60 below the last height, so it
    // follows slopes and steps; where no floor is found, the last height stays. The loop ends only
    // when at equals x, so it relies on toward stopping exactly there.
    double y = 0;
    for (double at = 0; at != x;) {
      at = toward(at, x, 14);
      if (auto floor = ray(pos + Vec2{at, y - 40}, pos + Vec2{at, y + 60})) y = floor->at.y - pos.y;
    }
    return y;
  }
  Vec2 open_spot(int side, double rise) { // that one sees from the brazier
    Vec2 from = pos - Vec2{0, 30};
    // From 134 pixels out to 34: the farthest place that is free of bodies and in sight of the
    // brazier wins.
    for (double part : {.8, .65, .5, .35, .2}) {
      double x = side * part * RADIUS;
      Vec2 at = pos + Vec2{x, ground(x) + rise - 20};
      // Over a plank, those that dive would wait for ever.
      if (bodies(Shape::circle(0), at).empty() && !ray(from, at, 1, {.one_way = rise < 0})) return at;
    }
    // A rise of -96 is tried again at -48, and so on while it is more than a tile; after that
    // comes a place right beside the brazier, so there is an answer in any case.
    return rise < -TILE ? open_spot(side, rise / 2) : pos + Vec2{24. * side, -28}; // under a low roof
  }
  Creature *call(const std::string &kind) {
    int side = rnd.chance(.5) ? 1 : -1;
    if (Player *p = player(); p && abs(open_spot(side, 0).x - p->pos.x) < CLEAR) side = -side; // not on top of him
    Creature *c = spawn(*parent(), kind, open_spot(side, 0));
    // arrive moves it once more, to the height that suits it: those without gravity get a spot up
    // to 96 pixels higher.
    if (c) arrive(*c, side);
    return c;
  }
  void arrive(Creature &c, int side) {
    c.jump_to(open_spot(side, c.uses_gravity ? 0 : -96));
    play({.snd = {{"teleport_in", -12, .9}},
           .smoke = {4, 20, 0, "#6a5a4a", {0, 10}},
           .sparkle = {12, 14, 0, EMBER, {0, 10}}},
      c.pos);
  }

  void end(double dims) {
    find_used("ring"); // not before: it waits for who quits meanwhile
    contests.leave(*this);
    hud.call(&Hud::set_boss, "", 0, 1);
    fighters.disband();
    anim(*_light).to(dims, _light->tint.a, 0);
  }
  void win() {
    // Set before the payment and the rest, so that leave, which looks for RUNNING, can't count a
    // trial already won as lost.
    state = WON;
    end(2);
    Vec2 bowl = pos - Vec2{0, 28};
    play({.snd = {{"pickup_artifact", -2}}, .sparkle = {26, 26, 0, "#ffd27a"}, .kick = .2}, bowl);
    reveal(*parent(), bowl, player(), UI_ART::icon("relic"), "#ffd27a");
    toast(pay_for(*trial), true);
  }
  void lose(const char *why) {
    state = LOST;
    end(1);
    play({.snd = {{"shield_down", -4, .7}}}, pos);
    toast_now(why, true);
  }

  // --- Its picture

  static Canvas paint_brazier(const int *) {
    Ramp iron{"#1c1a1e", "#332f34", "#4e484c", "#6e6664", "#938a82"};
    Canvas c(38, 36, {19, 34});
    c.poly({{-11, 0}, {-5, -14}, {-3, -14}, {-5, 0}}, iron[1]).poly({{11, 0}, {5, -14}, {3, -14}, {5, 0}}, iron[1]);
    c.rect(-2, -16, 5, 16, [&](double dx, double, int, int) { return iron[dx < -.3 ? 4 : dx > .5 ? 1 : 2]; });
    c.rect(-6, -2, 13, 2, iron[2]).rect(-6, -2, 13, 1, iron[3]);
    c.poly({{-15, -27}, {15, -27}, {11, -17}, {5, -14}, {-5, -14}, {-11, -17}}, tone(iron, .55, .35, .2, BAND));
    c.rect(-16, -29, 33, 3, iron[2]).rect(-16, -29, 33, 1, iron[4]);
    for (int x : {-10, -3, 4, 11}) c.rect(x, -23, 2, 4, iron[0]).set_px(x, -23, iron[4]);
    return c.outline(INK);
  }
  static Canvas paint_rune(const int *k) { // a small stone, one of four; only its sign, or all but that
    static const std::vector<const char *> SIGNS[] = {{"#..#", "##.#", "#.##", "#..#", "#..."},
      {".##.", "#..#", ".##.", "#..#", "#..#"}, {"#...", "#.#.", "##..", "#.#.", "#..#"},
      {"####", ".#..", ".##.", ".#..", "#..#"}};
    int n = k[0] % 4;
    Canvas c(18, 22, {9, 20});
    // The sign is a picture of its own so that draw can tint it as the light changes while the
    // stone keeps its colour.
    if (k[1]) return c.stamp(SIGNS[n], {{'#', Color()}}, -2, -10);
    Ramp r{darken(STONE, .55), darken(STONE, .3), STONE, lighten(STONE, .16), lighten(STONE, .34)};
    double lean = n % 2 ? 1 : -1, high = 15 + n % 3;
    c.poly(
      {{-7, 0}, {-6 + lean, -high + 2}, {-1 + lean, -high}, {5 + lean, -high + 3}, {7, 0}}, tone(r, .5, .3, .2, BAND));
    return c.outline(INK);
  }
  void draw_fire(Draw &d, double high, double fast) const {
    Color coat = mix(trial->outer, "#6a1a0a", .45), layers[] = {coat, trial->outer, trial->inner};
    Pen(d).halo({0, -30 - high / 3}, 1.4 * high, fade(trial->outer, .3 + .05 * std::sin(fast * _t)));
    for (int l = 0; l < 3; l++)
      for (int i = -6; i <= 6; i++) { // tongues, tall in the middle
        // The middle tongue has k = 1 and the outermost 1 / 7; the two sines keep wave between .44
        // and 1.
        double k = 1 - abs(i) / 7., wave = .72 + .28 * std::sin(fast * _t + 2.1 * i) * std::sin(.6 * fast * _t + i);
        // With high at 30 and wave at 1, the middle tongue is 30 tall in the outer layer and 30 *
        // .4 - 5 = 7 in the innermost, so the outer colours show above it.
        double h = std::round(high * k * wave * (1 - .3 * l) - 2.5 * l);
        if (h > 0 && abs(i) <= 6 - 2 * l) d.rect({2. * i - 1, -28 - h, 2, h + 1}, layers[l]);
      }
  }
  void draw(Draw &d) override {
    bool on = state == RUNNING, out = state >= WON;
    Color glow = on ? trial->outer : mix(EMBER, trial->outer, .5);
    for (int i = 0; i < 9; i++) {
      // The fifth stone would stand at x = 0, where the brazier is.
      if (i == 4) continue;
      Vec2 at{-RADIUS + 42 * i - 9, _ground[i] - 20};
      d.pic(sprite("rune_stone", {i, 0}, paint_rune), at);
      double lit = on ? .75 + .25 * std::sin(3 * _t + i) : out ? 0 : .45 + .2 * std::sin(1.2 * _t + i);
      d.pic(sprite("rune_stone", {i, 1}, paint_rune), at, mix(darken(STONE, .5), lighten(glow, .2), lit));
      if (on) d.disc(at + Vec2{9, 12}, 10, fade(glow, .12 + .05 * std::sin(3 * _t + i)));
    }
    if (on) {
      double a = .22 + .06 * std::sin(4 * _t) + (_outside > 0 ? .25 : 0);
      for (double side : {-RADIUS, RADIUS})
        for (int y = 0; y < 11; y++) { // fading upward
          double k = 1 - y / 11.;
          // Eleven pieces of 20 make 220, as high as HEIGHT, standing on the ground of the
          // outermost stones.
          double top = _ground[side < 0 ? 0 : 8] - 20. * (y + 1);
          d.rect({side - 3, top, 6, 20}, fade(glow, a * k));
          d.rect({side - 1, top, 2, 20}, fade(lighten(glow, .5), min(2 * a * k, 1)));
        }
    }
    if (!out) draw_fire(d, on ? 30 : 15, on ? 9 : 3);
    d.pic(sprite("brazier", {}, paint_brazier), Vec2{-19, -34});
    if (out) d.rect({-11, -30, 22, 2}, "#4a4440").rect({-8, -31, 14, 1}, "#6a625c");
  }
};

// One can walk from one end of the ring to the other.
bool holds_ring(const Level &l, const PerCell<char> &lie, Cell at) {
  auto stands = [&](int x, int y) { // on rock that doesn't give way, nor has spikes
    return l.grid.at(x, y + 1) == '#' && l.grid.at(x, y) != '^' && !l.grid.is(x, y, SOLID) &&
      !l.grid.is(x, y - 1, SOLID) && !l.grid.is(x, y - 2, SOLID) &&
      !((lie.at(x, y) | lie.at(x, y - 1)) & (MACHINE | WET | FLOODS | ROLLS)) &&
      !((lie.at(x, y - 2) | lie.at(x, y - 3)) & MACHINE); // a jump would take him away on a cable
  };
  if (!stands(at.x, at.y)) return false; // or nobody could reach the brazier
  for (int x = at.x - 1; x <= at.x + 1; x++)
    if (!std::strchr(" .", l.file.grid.at(x, at.y))) return false; // something is there already
  for (int side : {-1, 1})
    for (int i = 1, y = at.y; i <= int(RADIUS / TILE) + 1; i++) {
      int x = at.x + side * i;
      // Level ground first, then a step up, else a step down, which the next line checks. So y
      // follows the floor one cell at a time, and may at no point be more than two from the
      // brazier's height.
      y = stands(x, y) ? y : stands(x, y - 1) ? y - 1 : y + 1;
      if (!stands(x, y) || abs(y - at.y) > 2) return false;
    }
  return stands_free(l, at);
}
std::vector<Cell> places(const Level &l) {
  std::vector<Cell> all;
  const PerCell<char> lie = lie_of(l.file), here = in_reach(l);
  // The rows leave room for stands, which looks three cells up from the brazier's cell and one
  // down.
  for (int y = 3; y < l.grid.h - 1; y++)
    for (int x = 7; x < l.grid.w - 7; x++)
      if (here.at(x, y) && holds_ring(l, lie, {x, y})) all.push_back({x, y});
  return all;
}
bool due(Level &l) {
  if (enemy.size() < NEEDS || kinds_here().empty()) return false;
  for (const char *key : UNFIT)
    if (l.has(key)) return false;
  if (abs(real(split(l.meta("wind"), " ")[0])) > GALE) return false; // it would blow him out of the ring
  // comes gets the old value of _proving_landing before it is overwritten, and the search through
  // the whole grid is made only if comes agrees.
  return comes(l, _proving_landing, LEVEL, CHANCE) && (_proving_landing = !places(l).empty()); // or in a later room
}
std::optional<Cell> spot(const Level &l) {
  auto all = places(l);
  return all.empty() ? std::nullopt : std::optional(rnd.pick(all));
}
void place(Level &l, Cell at) {
  l.add<ProvingRing>([&](ProvingRing &r) {
    r.kinds = kinds_here();
    r.pos = l.floor_at(at);
  });
}
const Rows<ChanceFind> find{{"ring", 2, due, place, true, true, spot}};

const Rows<Contact> sheet{{"proving_rings", [] {
                             return contact::drawing({400, 236}, 3, [](Draw &d) {
                               for (int i = 0; i < 3; i++) {
                                 ProvingRing r;
                                 // These rings don't settle or enter: their ground is flat at 0,
                                 // and draw needs neither _light nor _spot. They show Endurance
                                 // unlit, Haste running and Untouched burnt out.
                                 r.trial = &TRIALS[i], r._t = .6 + i;
                                 r.state = i == 0 ? r.IDLE : i == 1 ? r.RUNNING : r.WON;
                                 r.draw(d.within({200, i == 0 ? 46. : i == 1 ? 200. : 234.}));
                               }
                             });
                           }}};
const Rows<Topic> topic{{"Proving grounds", 6, [] { return hunter_level >= LEVEL; },
  "Some wilds hold a stone brazier between two rows of runes. Light it, and the creatures of the place come at you in "
  "waves. Stay inside the ring. Each brazier tells its rule beforehand, and the harder ones leave a relic more."}};
} // namespace
} // namespace GameState
