// The Pit under Dustmere's bar: creatures of every world, let in by waves, as long as one can stand it.
#include "game/activities/activity.hpp"
#include "game/activities/waves.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pen.hpp"
#include "game/services/hud.hpp"
#include "game/services/mods.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/ui/services_menu.hpp"

namespace GameState {
// begin sets this to the id of the wave's call, or to nothing; pay_wave takes it out to reckon the
// purse, and enter and leave clear it. The "blood" row further down reads it too, so the doubled
// hits last as long as the text stands here, and would follow him into other rooms if leave didn't
// clear it.
FIELD(std::string, _pit_call, "", KEEP | UNSAVED); // what the crowd wants of this wave

namespace {
constexpr const char *BAR = "dustmere_bar"; // whoever falls is carried up there
constexpr Cell BAR_FLOOR{17, 9};
constexpr double REST = 6, FIRST_REST = 2, STALL = 50;
constexpr int AT_ONCE = 6;
constexpr double ASIDE = 8 * TILE;               // from the walls, with their ledges
constexpr double NEAR = 3 * TILE;                // to a gate: nobody comes out of it then
constexpr double ALOOF = 6 * TILE, PATIENCE = 3; // so far above the gates nobody is left in peace for longer

struct Call {
  const char *id, *name, *text;
  double purse;
};
// call_for picks by index modulo 4: another entry needs that 4 raised, and a new order changes
// which waves get which call.
constexpr Call PIT_CALLS[] = {{"swarm", "Swarm", "twice as many, half as tough", 1.5},
  {"giants", "Giants", "half as many, huge and tough", 1.5}, {"gilded", "Gilded", "one in three is a champion", 1.75},
  {"blood", "Blood", "every hit on you does double", 2}};

struct Prize { // for the first time that a wave is cleared
  int wave, relics;
  const char *mod;
};
constexpr Prize PIT_PRIZES[] = {
  {5, 2, ""}, {10, 0, "pit_belt"}, {15, 4, ""}, {20, 0, "crowd_favour"}, {25, 5, ""}, {30, 0, "pit_crown"}};
constexpr int LATER_PRIZE = 5; // relics, for every fifth wave past those

struct Guests {
  const char *set, *said;
};
constexpr Guests PIT_SETS[] = {{"desert", "sand-beasts out of the Dustmere canyons"},
  {"garden", "garden pests from the glasshouse worlds"}, {"ice", "frost-things off the ice of Myr"},
  {"lava", "fire-things from the forges of Cinder"}, {"toxic", "bog creatures out of the Mirefen"},
  {"mine", "tunnel vermin from the deep pits"}, {"city", "machines gone wild in the city blocks"},
  {"alien", "things out of the Rift"}, {"radioactive", "glowing mutants from the burned worlds"},
  {"ancient", "old-world beasts from the wild moons"}};
// begin takes letter (7 * i + n) % 5. As 7 and 5 share no factor, five guests in a row get five
// different letters. Wave 1 has four guests: H, F, E and M.
constexpr char PIT_LETTERS[] = {'E', 'H', 'M', 'F', 'J'};

// Odd waves from 3 on have a call, and the four take turns: wave 3 gives 22 % 4 = 2, gilded; then
// 5 giants, 7 swarm, 9 blood and 11 gilded again. It depends on n alone, so a wave has the same
// call in every run.
const Call *call_for(int n) { return n < 3 || n % 2 == 0 ? nullptr : &PIT_CALLS[(7 * n + n / 2) % 4]; }
int64_t purse_of(int n) { return 40 + 30 * n; }
Prize prize_of(int n) {
  for (const Prize &p : PIT_PRIZES)
    if (p.wave == n) return p;
  return {n, n > 30 && n % 5 == 0 ? LATER_PRIZE : 0, ""};
}
std::string named(const Prize &p) { return *p.mod ? mod_name(p.mod) : format("%d Razer relics", {p.relics}); }
// Searches upward from the wave after the best. The loop must come to an end, since past 30 there
// is a prize at each fifth wave: a best of 31 leads to 35.
Prize next_prize() {
  int n = int(pit_best) + 1;
  while (!prize_of(n).relics && !*prize_of(n).mod) n++;
  return prize_of(n);
}

std::string pay_wave(int n) {
  // exchange reads the call and empties it in one go, so the doubled hits of "blood" end with the
  // wave and don't reach into the rest after it.
  const Call *call = by_id(PIT_CALLS, std::exchange(_pit_call, ""));
  // Wave 3 is gilded: 40 + 90 = 130, times 1.75 is 227.5, rounded to 228. Without a call the
  // factor is 1.
  int64_t purse = std::llround(double(purse_of(n)) * (call ? call->purse : 1));
  grant({.credits = purse, .tallied = true});
  std::string said = format("%d credits", {purse});
  if (n % 5 == 0) said += with_shard(clamp(n / 10, 0, 3));
  if (n <= pit_best) return said;
  pit_best = n;
  Prize prize = prize_of(n);
  // The text has to be made before give_mod, or a mod just given would count as owned already and
  // go unmentioned. One owned from before is neither named nor given again.
  if (*prize.mod ? !mods_owned.has(prize.mod) : prize.relics > 0)
    said += (*prize.mod ? " and the " : " and ") + named(prize);
  if (*prize.mod && !mods_owned.has(prize.mod)) give_mod(prize.mod, false);
  grant({.relics = prize.relics});
  return said;
}

// IDLE until the bell, then RESTING and FIGHTING by turns: step counts the rest down and calls
// begin, fight feeds the gates and calls cleared, which starts the next rest. Nothing in here
// leads back to IDLE.
struct Pit : Node {
  struct Gate {
    Vec2 foot;
    double open = 0; // seconds
  };
  std::vector<Gate> gates;
  enum { IDLE, RESTING, FIGHTING } state = IDLE;
  int wave = 0;
  Waves fighters;
  double _rest = 0, _quiet = 0, _tough = 1, _t = 0, _cheer = 0, _aloof = 0;
  bool _giants = false, _told = false;
  std::vector<Vec2> _crowd; // their feet

  void enter() override;
  void leave() override { _pit_call = ""; }
  void frame(double dt) override {
    _t += dt, _cheer = max(_cheer - dt, 0);
    for (Gate &g : gates) g.open = max(g.open - dt, 0);
  }

  void ring_bell() {
    // Without a gate nothing may start: fetch and let_in take it for granted that there is at
    // least one.
    if (state != IDLE || gates.empty()) return;
    state = RESTING, _rest = FIRST_REST;
    play({.snd = {{"gong", -4, 1.2}, {"gate", -2, .55}}}, pos);
    _cheer = 1.5;
    toast_now("The bell rings. The crowd stamps its feet.", true);
  }

  void step(double dt) override {
    Player *p = player();
    // fight dereferences player() without a test of its own, so this return has to stay before it.
    // While he is dying, the rest and the fight stand still.
    if (!p || p->_dying) return;
    if (state == RESTING && (_rest -= dt) <= 0) begin(wave + 1);
    if (state == FIGHTING) fight(dt);
  }

  void begin(int n) {
    wave = n;
    const Guests &from = PIT_SETS[(n - 1) % int(std::size(PIT_SETS))];
    int count = min(3 + n, 14), champs = 0;
    // A fifth wave swaps numbers for champions: wave 5 has 8 - 3 = 5 guests with one champion
    // among them, wave 20 has 14 - 9 = 5 with three. From wave 30 on, such a wave has 2 guests.
    if (n % 5 == 0) champs = 1 + n / 10, count = max(2, count - 3 * champs);
    std::vector<Waves::Beast> beasts;
    for (int i = 0; i < count; i++) beasts.push_back({creature_at(PIT_LETTERS[(7 * i + n) % 5], from.set)});
    _tough = 1 + .1 * (n - 1);

    const Call *call = call_for(n);
    _pit_call = call ? call->id : "";
    _giants = _pit_call == "giants";
    if (_pit_call == "swarm") {
      // The list grows first, then its first half is copied into the second: wave 7 goes from 10
      // to 20 guests, with 1.6 / 2 = .8 times the health.
      beasts.resize(size_t(2 * count));
      std::copy_n(beasts.begin(), count, beasts.begin() + count);
      _tough /= 2;
    }
    // Half as many, rounded up, and two at the least: the 5 of wave 5 become 3, with 1.4 * 2.2 =
    // 3.08 times the health.
    if (_giants) beasts.resize(size_t(max(2, (count + 1) / 2))), _tough *= 2.2;
    if (_pit_call == "gilded") champs = max(champs, int(beasts.size()) / 3);
    // Wave 40 asks for 5 champions but has 2 guests; without this the loop below would write past
    // the end of the list.
    champs = min(champs, int(beasts.size()));
    for (int i = 0; i < champs; i++) beasts[size_t(i)].champion = true;
    rnd.shuffle(beasts);
    fighters.begin(beasts);
    state = FIGHTING, _quiet = 0;

    play({.snd = {{"gate", -4, .6}}}, pos);
    std::string said = format("Wave %d: %s", {n, from.said});
    if (champs && _pit_call != "gilded")
      said += champs == 1 ? ", and a champion" : format(", and %d champions", {champs});
    toast_now(said, true);
    if (call)
      toast_now(format("The crowd calls for %s: %s. The purse is bigger for it.", {upper(call->name), call->text}));
  }

  void fetch(Player &p, double dt) { // who only shoots from the doorstep gets company there
    // y grows downward, so a smaller y than the first gate's foot less ALOOF is higher up. The
    // count starts anew as soon as he is lower than that or off the floor.
    if (!p.on_floor || p.pos.y > gates[0].foot.y - ALOOF) return void(_aloof = 0);
    if ((_aloof += dt) < PATIENCE) return;
    _aloof = 0;
    std::vector<Creature *> walkers;
    for (Creature *c : called_up)
      if (c->alive() && c->uses_gravity && c->pos.y > p.pos.y + 2 * TILE) walkers.push_back(c);
    if (walkers.empty()) return;
    int side = level()->solid_at(p.pos + Vec2{44, 0}) ? -1 : 1;
    Creature *c = rnd.pick(walkers);
    c->jump_to(p.pos + Vec2{44. * side, -c->size.y / 2});
    c->velocity = {};
    play({.snd = {{"teleport_in", -8, .8}}, .smoke = {10, 24, 0, "#8a6a4a", {0, 10}}}, c->pos);
    if (!std::exchange(_told, true)) toast_now("The crowd throws one up to the doorstep. It paid to see a fight.");
  }

  void fight(double dt) {
    fetch(*player(), dt);
    // Wave 1 gets a gap of 1.06 seconds, wave 10 one of .7, and from wave 19 on it stays at .35.
    double gap = max(.35, 1.1 - .04 * wave);
    _quiet += dt;
    if (fighters.step(dt, gap, AT_ONCE, [this](auto &b) { return let_in(b.kind); })) _quiet = 0;
    hud.call(&Hud::set_boss, format("The Pit: wave %d", {wave}), fighters.left(), max(fighters.size, 1));
    if (fighters.over()) return cleared();
    if (_quiet <= STALL || !fighters.queue.empty()) return;
    _quiet = 0;
    toast_now("The pitmaster's hook drags the stragglers out.");
    // The purse is not paid here: the fight goes on, and cleared runs once fighters.over() holds,
    // as after a wave won by hand.
    for (Creature *c : called_up) c->hurt_later(1e9);
  }
  Creature *let_in(const std::string &kind) {
    size_t from = size_t(rnd.whole(0, int(gates.size()) - 1));
    if (Player *p = player(); p && distance(p->pos, gates[from].foot) < NEAR) from = (from + 1) % gates.size();
    Gate &g = gates[from]; // not out of the one that he stands before
    // 1.1 seconds is the whole run of the bars in draw, .15 up, .55 open and .4 down; change both
    // together.
    g.open = 1.1;
    Creature *c = spawn(*parent(), kind, g.foot + Vec2{rnd.real(-24, 24), -TILE / 2.});
    if (!c) return nullptr;
    double him = player() ? player()->pos.x : c->pos.x; // they make for him, or some would stay out of sight
    c->direction = him < c->pos.x ? -1 : 1;
    // Those that don't fall start four tiles higher, and their _home lies at his x, held eight
    // tiles off either side of the level. jump_to goes first because _home takes its height from
    // the new position.
    if (!c->uses_gravity) {
      c->jump_to(c->pos - Vec2{0, 4 * TILE});
      c->_home = {clamp(him, ASIDE, level()->level_size.x - ASIDE), c->pos.y};
    }
    c->hp = c->max_hp *= _tough;
    // The lift of .18 is about half of the .35 it grows by, which keeps the feet near the floor
    // for a body that grows from its middle.
    if (_giants) c->scale = c->scale * 1.35, c->pos.y -= .18 * c->size.y;
    play(
      {.snd = {{"teleport_in", -12, .8}}, .smoke = {5, 24, 0, "#8a6a4a", {0, 10}}, .sparkle = {12, 14, 0, "#ffb060"}},
      c->pos);
    return c;
  }
  void cleared() {
    std::string paid = pay_wave(wave);
    play({.snd = {{"pickup_coin", -2, .9}}}, pos);
    toast(format("Wave %d down: %s. The crowd roars.", {wave, paid}), true);
    hud.call(&Hud::set_boss, "", 0, 1);
    state = RESTING, _rest = REST, _cheer = 3;
  }

  // --- The crowd, on a gallery along the back wall

  void seat_crowd() {
    double y = gates.empty() ? 0 : gates[0].foot.y - 5.6 * TILE;
    auto open = [&](double x) { return !level()->solid_at({x, y - 40}) && !level()->solid_at({x, y + 20}); };
    for (double x = 40; x < level()->level_size.x - 30; x += 15)
      if (open(x - 26) && open(x + 26)) _crowd.push_back({x, y});
  }
  static Canvas paint_fan(const int *k) { // k: who, whether his arms are up
    constexpr Color COATS[] = {"#5a3a30", "#3a4a56", "#5a5234", "#4a3450", "#6a4a2a", "#38503e"},
                    FACES[] = {"#a87a58", "#c8946a", "#7a5440", "#b08a70"};
    // The seed is k[0] alone and the dice don't depend on k[1], so a fan keeps his coat, face, hat
    // and height whether his arms are up or not.
    Rng rng(uint64_t(k[0]) + 5);
    Color coat = rng.pick(COATS), face = rng.pick(FACES), hat = darken(rng.pick(COATS), .2);
    Canvas c(20, 34, {10, 33});
    int high = int(rng.whole(0, 3));
    c.rect(-5, -16 - high, 11, 17 + high, coat).rect(-5, -16 - high, 3, 17 + high, lighten(coat, .14));
    c.disc(0, -20 - high, 4, face).rect(-4, -25 - high, 9, 4, hat);
    if (rng.chance(.4)) c.rect(-6, -22 - high, 13, 1, hat);
    if (k[1])
      for (int side : {-1, 1})
        c.line({5. * side, -14. - high}, {8. * side, -26. - high}, coat, 3).disc(8 * side, -27 - high, 1.6, face);
    return c.outline("#120c0e");
  }
  void draw_crowd(Draw &d) const {
    if (_crowd.empty()) return;
    double wild = _cheer > 0 ? 5 : state == FIGHTING ? 2.5 : 1, fast = _cheer > 0 ? 11 : state == FIGHTING ? 6 : 1.5;
    Rect rail{_crowd.front().x - 20, _crowd.front().y, _crowd.back().x - _crowd.front().x + 40, 8};
    d.rect({rail.x, rail.y - 34, rail.w, 42}, {.05, .03, .04, .55});
    for (size_t i = 0; i < _crowd.size(); i++) {
      double hop = std::round(wild * max(std::sin(fast * _t + 2.3 * double(i)), 0));
      bool up = _cheer > 0 && i % 3 != 1;
      d.pic(sprite("pit_fan", {int(i), up}, paint_fan), _crowd[i] - Vec2{10, 27 + hop}, {.72, .66, .66});
    }
    d.rect(rail, "#3a2416")
      .rect({rail.x, rail.y, rail.w, 2}, "#8a5c34")
      .rect({rail.x, rail.bottom() - 1, rail.w, 1}, "#1a100a");
    for (double x = rail.x; x < rail.right(); x += 60) {
      d.rect({x, rail.y - 4, 5, 20}, "#5a3a22").rect({x, rail.y - 4, 1, 20}, "#a87848");
      double sway = std::round(std::sin(1.3 * _t + x));
      if (x + 50 < rail.right()) // a rag between each two posts
        d.poly({{x + 18, rail.bottom()}, {x + 42, rail.bottom()}, {x + 30 + sway, rail.bottom() + 14}},
          int(x / 60) % 2 ? Color("#8a2e26") : Color("#b8843a"));
    }
  }

  // --- Its gates: iron bars that go up for a moment

  static constexpr int W = 56, H = 52;
  static Canvas paint_hole(const int *) {
    Canvas c(W, H, {W / 2, H});
    for (int y = 0; y < H; y++)
      for (int x = -W / 2; x < W / 2; x++) {
        // The top is a circle of radius 20 stretched by 1.1, the rest straight with a half width
        // of 22. At y = 20 the circle gives 20 * 1.1 = 22 as well, so the two meet without a step.
        double half = y > 20 ? 22 : std::sqrt(max(0, 400 - (20 - y) * (20 - y))) * 1.1;
        if (abs(x + .5) < half) c.set_px(x, y - H, mix("#0c0a0e", "#2a1a16", y / double(H)));
      }
    return c;
  }
  static Canvas paint_bars(const int *) {
    Ramp iron{"#26242c", "#45434e", "#6e6c7a", "#a09eaa"};
    Canvas c(W, H, {W / 2, H});
    for (int x = -20; x <= 20; x += 8) {
      int top = int(20 - std::sqrt(max(0, 400 - x * x)));
      c.rect(x - 1, top - H, 3, H - top - 4, iron[1]).rect(x - 1, top - H, 1, H - top - 4, iron[3]);
      c.rect(x, -4, 1, 3, iron[2]);
    }
    for (int y : {-34, -16}) c.rect(-21, y, 42, 3, iron[2]).rect(-21, y, 42, 1, iron[3]);
    return c.outline(INK);
  }
  static Canvas paint_arch(const int *) {
    Ramp r{"#3a2c22", "#5a4432", "#7e6046", "#a4805c", "#c8a47a"};
    Canvas c(W + 16, H + 12, {W / 2 + 8, H + 12});
    for (int i = 0; i <= 10; i++) { // stones round the opening
      double a = PI * i / 10;
      Vec2 at{-std::cos(a) * 26, -32 - std::sin(a) * 24};
      if (i > 0 && i < 10) c.disc(int(at.x), int(at.y), 5.4, tone(r, .5 + .06 * (i % 3), .25, .3, BAND));
    }
    for (int side : {-1, 1})
      for (int y = 0; y < 3; y++)
        c.rect(side * 27 - 5, -12 * y - 11, 10, 11, tone(r, .46 + .07 * ((y + side) % 2), .2, .3, BAND));
    c.rect(-4, -64, 8, 10, tone(r, .75, .2, .3, BAND));
    return c.outline(INK);
  }
  void draw(Draw &d) override {
    draw_crowd(d);
    for (const Gate &g : gates) {
      // A shut gate has open at 0, which is 1.1 seconds in and the end of the envelope, so its
      // bars are down. At .4 seconds in they are the full 40 pixels up.
      double up = envelope(1.1 - g.open, 0, .15, .55, .4) * 40;
      Vec2 at = g.foot - pos - Vec2{W / 2., H};
      d.pic(sprite("pit_hole", {}, paint_hole), at);
      d.box_clip({at + Vec2{0, 1}, {W, H}}).pic(sprite("pit_bars", {}, paint_bars), at - Vec2{1, 1 + std::round(up)});
      // Lifts the clip again, or the arch, which is wider than the opening, would be cut as well.
      d.box_clip({});
      d.pic(sprite("pit_arch", {}, paint_arch), at - Vec2{9, 13});
      Color lamp = state == FIGHTING ? Color("#ff5a3a")
        : state == RESTING           ? Color("#ffc060")
                                     : Color("#6a4a3a"); // over each
      d.disc(at + Vec2{W / 2., -17}, 3, lamp);
      if (state != IDLE) d.disc(at + Vec2{W / 2., -17}, 9, fade(lamp, .16 + .06 * std::sin(6 * _t)));
    }
  }
};
Group<Pit> pits{"pit"};
void Pit::enter() {
  z = -1;
  seat_crowd();
  pits.join(*this);
  _pit_call = "";
  if (room_exists(BAR)) checkpoint = Value::dict({{"level", BAR}, {"pos", BAR_FLOOR.centre()}});
}

const Rows<RoomSetting> key{{.key = "pit",
  .form = "x y ...: an arena whose creatures come in by gates on these floors",
  .build =
    [](Level &l, const Recs &all) {
      // One Pit for the room, with the gates from all its records: "17 9 30 9" makes two. A number
      // left over without a partner is passed over.
      l.add<Pit>([&](Pit &p) {
        for (const Rec &r : all)
          for (size_t i = 0; i + 1 < r.fields.size(); i += 2) p.gates.push_back({l.floor_at({r.i(i), r.i(i + 1)})});
      });
    },
  .wrong = [](const RoomFile &room, const Rec &r) -> std::string {
    for (size_t i = 0; i + 1 < r.fields.size(); i += 2)
      if (!held_up(room.grid, r.i(i), r.i(i + 1))) return format("gate %d stands on nothing", {i / 2 + 1});
    return "";
  }}};
const Rows<Source> calls{{"blood call", 17, false, [](Sum &sum) {
                            if (sum.key == "damage_taken_mult" && _pit_call == "blood") sum.times(2);
                          }}};

// --- What the pitmaster shows

void build(PageHost &p) {
  p.text("Creatures from every world, let in through the gates in waves. Every wave you put down pays a purse; the "
         "first time you clear a fifth wave the house adds a prize. Walk out the door and the run is over. Fall, and "
         "the crowd carries you up to the bar.",
    MILD);
  if (Pit *pit = pits.first()) {
    bool on = pit->state != Pit::IDLE;
    // wave is still 0 between the bell and the first begin, hence the max.
    p.button({.text = on ? format("The gates are open (wave %d)", {max(pit->wave, 1)}) : "Ring the bell",
      .refusal = pit->gates.empty() ? "The gates are rusted shut" : "",
      .act =
        [&p] {
          p.close();
          pits.first()->ring_bell();
        },
      .icon = "bounty",
      .barred = on});
  }
  p.inset([&] {
    p.text("Best: " + (pit_best ? format("wave %d", {pit_best}) : "not a wave yet"), GOLD);
    Prize next = next_prize();
    p.text(format("Next prize: %s, for clearing wave %d", {named(next), next.wave}), STAT);
    p.text(
      format("Purse: %d credits for wave 1, %d more for each wave after", {purse_of(1), purse_of(2) - purse_of(1)}),
      STAT);
    for (const Prize &z : PIT_PRIZES) {
      // Waves are fought in order from 1, so whatever lies at or below the best has been cleared
      // on the way.
      bool won = pit_best >= z.wave;
      p.text(format("  Wave %d: %s%s", {z.wave, named(z), won ? "  (won)" : ""}), won ? GOOD : MILD);
    }
  });
}
const Rows<Page> page{{"pit", "The Pit", "bounty", build}};

const Rows<Contact> sheet{{"pit_gates", [] {
                             return contact::drawing({240, 90}, 4, [](Draw &d) {
                               Pit p;
                               // This Pit doesn't enter a room, so _crowd is empty and no gallery
                               // is drawn. The first gate is shut, the second is .4 seconds in and
                               // fully open, the third .85 in and on its way down.
                               p.gates = {{{40, 80}}, {{120, 80}, .7}, {{200, 80}, .25}};
                               p.state = Pit::FIGHTING;
                               p.draw(d);
                             });
                           }}};
const Rows<Topic> topic{{"The Pit", 61, [] { return flags.has("room_dustmere_bar") || pit_best > 0; },
  "Under Mags's bar on Dustmere you ring a bell and fight what comes through the gates. Each wave pays more than the "
  "last, every fifth brings champions, and sometimes the crowd calls for something special. Leave whenever you like."}};
} // namespace
} // namespace GameState
