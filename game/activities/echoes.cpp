/*
 * Lets him fight beaten bosses again as echoes. place_seal asks due whether a first or a deep echo
 * stands ready and puts an EchoSeal in the room; opening it throws him clear if he is close, and
 * RISES seconds later wake makes the boss, toughens it and hangs the reward on its beaten signal.
 * What comes next is read from echoes, deep_echoes and deep_laid. lay_to_rest and lay_deeper write
 * to them, so each win changes what due says afterwards.
 */
#include "engine/input/input.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/crowns.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/feats.hpp"
#include "game/services/hero.hpp"
#include "game/services/saves.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/words.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/objects/recall_pad.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/player.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/strike.hpp"

namespace GameState {
FIELD(Value, deep_laid, Value::dict(), LANDING); // bosses, id to true: each stirs once on a landing

namespace {
constexpr int ECHO_LEVEL = 10, DEEP_ECHO_LEVEL = 15, DEEP_ECHO_MAX = 6, CROWNED_DEPTH = 3;
constexpr double RISES = 1.2, STEPS_BACK = 1.5;   // seconds: after its seal is woken; then it can't touch him yet
constexpr Vec2 THROWN{420, -340};                 // who stands there
constexpr double LANDS = 240, DOORWAY = 64;       // px: so far off; from the edges of the room
constexpr double FOOTING = 900;                   // px/s2: on ice he would slide on, and out of the door
constexpr const char *ECHO_SKIP = "captain_vask"; // she got away
constexpr Color PALE = "#a8c0ff", VIOLET = "#c8a0ff";

void stir(int64_t from) {
  // True only for the growth that passes the level: from 9 to 11 crosses 10, from 10 to 11
  // doesn't.
  auto crossed = [from](int64_t level) { return from < level && level <= hunter_level; };
  if (crossed(ECHO_LEVEL) && bosses_beaten() > 0)
    toast_later("Razer echoes have formed where your bosses fell. They can be fought again.", 2.5);
  if (crossed(DEEP_ECHO_LEVEL) && echoes.size())
    toast_later("The echoes you laid to rest have returned at a deeper level.", 2.5);
}
const Rows<Activity> here{{.key = "echoes", .grown = stir}};

// A first echo needs the boss to be missing from echoes, a deep one needs it there, so the two are
// never due together. Once laid, a deep one also rests until the next landing.
bool due(const std::string &boss, bool deep) {
  if (boss == ECHO_SKIP || !flags.has("boss_" + boss) || echoes.has(boss) != deep) return false;
  return deep ? hunter_level >= DEEP_ECHO_LEVEL && !deep_laid.has(boss) : hunter_level >= ECHO_LEVEL;
}
int next_depth(const std::string &boss) { return min(deep_echoes(boss, 0) + 1, DEEP_ECHO_MAX); }

std::string lay_to_rest(const std::string &boss) {
  // Set first, because grant_mods gets the size of echoes and this one has to be in it.
  echoes.set(boss, true);
  grant({.credits = 1000, .relics = 3, .tallied = true});
  return "3 Razer relics and 1000 credits" + with_shard(rnd.chance(.4) ? 3 : 2) +
    grant_mods("echo", ", and the %s", int64_t(echoes.size()));
}
std::string lay_deeper(const std::string &boss) {
  // Read before the counter goes up, or he would be paid for the next depth. Depth 4 pays 3
  // relics, as 4 / 2 is added to 1, and 900 credits.
  int64_t depth = next_depth(boss), n = 1 + depth / 2, purse = 300 + 150 * depth;
  deep_echoes.set(boss, deep_echoes(boss, 0) + 1);
  deep_laid.set(boss, true);
  grant({.credits = purse, .relics = n, .levels = 1 / 3., .tallied = true});
  std::string said = format("%d Razer relic%s and %d credits", {n, plural(n), purse}),
              shard = depth >= CROWNED_DEPTH && rnd.chance(.5) ? with_shard(min(3, 2 + depth / 3)) : "";
  return shard.empty() ? said : said + ", and" + shard.substr(1);
}

// --- The fight

void haunt(Level &l, Ref<Boss> echo, int depth) { // red-eyed shades come out of the far wall
  Boss *b = echo.get();
  if (!b || b->dying()) return;
  // At depth 1 it stops adding at two shades, at depth 6 at four, since 7 / 2 is cut to 3.
  if (Node *p = hero(); p && shades.size() < size_t(1 + (depth + 1) / 2)) {
    double x = p->pos.x < l.level_size.x / 2 ? l.level_size.x - 64 : 64;
    raise_shade(l, {x, p->pos.y - 40}, Shade::STALKER, 46 + 6 * depth);
  }
  // Calls itself again until the boss is gone or dying. The wait shrinks from about 4.3 seconds at
  // depth 1 to 1.9 at depth 6.
  after(*b, .6 * max(3, 8 - .8 * depth), [=, &l] { haunt(l, echo, depth); });
}

void wake(Level &l, const BossMark &mark, int depth) {
  auto made = make_boss(mark.id, mark.at);
  if (!made) return;
  Boss &b = *made;
  b.echo = true;
  b.music_track = l.meta("boss_music");
  l.add(std::move(made));
  if (Player *p = player()) p->_invulnerable = max(p->_invulnerable, STEPS_BACK);
  b.boss_name = (depth ? "Deep Echo of " : "Echo of ") + amid(b.boss_name) + (depth ? " " + roman(depth) : "");
  // The hash gives a boss its own start in the trait list and depth moves on from there, so depths
  // 3 to 6 bring four different traits.
  if (depth >= CROWNED_DEPTH) b.crown({crown_trait(depth + int(hash(mark.id) % 5))});
  // A first echo has 1.5 times the health, one at depth 4 has 2.7 times, and hp starts full.
  b.hp = b.max_hp *= 1.5 + .3 * depth;
  b.tint = depth ? Color{.95, .72, 1.3, .9} : Color{.78, .86, 1.25, .88};
  screen_grade.call(&ScreenGrade::flash_screen, depth ? Color("#d8b8ff") : Color("#c8d8ff"), .6);
  // hits keeps the count from the start of the fight; if it is unchanged at the end, a deep echo
  // earns the feat. id and depth are copied, as this runs long after wake has returned.
  b.beaten.on(l, [&l, id = mark.id, depth, hits = _hits_taken] {
    if (depth && _hits_taken == hits) feat("still_deep");
    // lay_deeper or lay_to_rest is called here, inside the message, so the payout hangs on this
    // line. The autosave comes later and so follows the reward.
    toast(format("The %s is laid to rest. It leaves %s.",
            {depth ? "deep echo" : "echo", depth ? lay_deeper(id) : lay_to_rest(id)}),
      true, depth ? VIOLET : PALE);
    for (Shade *s : shades) s->end();
    after(l, 2.5, autosave);
  });
  if (depth) haunt(l, &b, depth);
}

// --- The seal that wakes it

void throw_back(Player &p) { // toward where there is more room, rather into no pool, never into lava or out of a door
  int way = p.pos.x < measure(p.pos).middle() ? 1 : -1;
  double wide = level()->level_size.x;
  // The first round turns down a way that crosses liquid, the second only one that crosses lava.
  // Each round tries the roomier side first, and if no way is clear he isn't thrown at all.
  for (auto shuns : {in_liquid, in_lava})
    for (int to : {way, -way}) {
      double ends = p.pos.x + to * LANDS;
      bool clear = ends > DOORWAY && ends < wide - DOORWAY;
      for (double x = 40; x <= LANDS; x += 40) clear &= !shuns(p.pos + Vec2{to * x, 34});
      if (clear) return fling(p, {THROWN.x * to, THROWN.y}, RISES);
    }
}
struct EchoSeal : Node {              // on the floor
  static constexpr double UNREAD = 4; // seconds: first he reads where he is
  std::string boss;
  int depth = 0; // 0: its first echo
  Vec2 rises;    // where it will stand
  std::function<void()> woken;
  double _t = 0;
  // Set by the press that opens the seal. It blocks a second one, hides the label and turns on the
  // braking in step.
  bool _gone = false;

  Color color() const { return depth ? VIOLET : PALE; }
  void enter() override {
    z = 2;
    PFX::light(*this, 48, color(), .25).pos = {0, -24};
    UseSpot &s = spot(
      *this, {-24, -64, 48, 64},
      [this] {
        if (night_on()) return "";
        return depth ? "Press {up} to wake the deep echo (it wakes deeper each time)" : "Press {up} to wake the echo";
      },
      [this] { open(); });
    s.also = "move_up";
    _spot = &s;
    float_label(*this, {0, -84}, (depth ? "Deep echo of " : "Echo of ") + boss,
      depth ? Color("#dcc0ff") : Color("#c8d8ff"), [this] { return _gone || _t < UNREAD ? 0. : 1.; });
  }
  void open() {
    // The night is tested first, so a press then leaves _gone alone and the seal can still be
    // opened later.
    if (night_on() || std::exchange(_gone, true)) return;
    _spot->free();
    play({.snd = {{"teleport_in", -2, .6}}, .sparkle = {20, 20, 0, color(), {0, -24}}, .kick = .2}, pos);
    if (Player *p = player(); p && abs(rises.x - pos.x) < LANDS) throw_back(*p);
    for (Machine *m : machines) // loose stones burst: it would take them for walls
      if (m->key == std::string_view("boulders")) m->use();
    // woken runs before free, since the function belongs to this node.
    anim(*this).to(RISES, tint.a, 0).then([this] {
      woken();
      free();
    });
  }
  void frame(double dt) override { _t += dt; }
  void step(double dt) override {
    Player *p = player();
    // Brakes him on slick ground once the seal is opened, unless he steers himself. From 420 px/s
    // he comes to rest after about half a second.
    if (_gone && p && p->slick > 0 && !input::axis("move_left", "move_right"))
      p->velocity.x = toward(p->velocity.x, 0, FOOTING * dt);
  }
  void draw(Draw &d) override {
    Color c = color();
    for (int i = 0; i < 9; i++) { // light stands over the place, fading upward
      double k = 1 - i / 9., half = 10 - .5 * i;
      d.rect({-half, -8. * (i + 1), 2 * half, 8}, fade(c, (.13 + .05 * std::sin(2 * _t)) * k));
    }
    auto ring = [&](int n, double speed, Vec2 at, Vec2 size, Color c) {
      for (int i = 0; i < n; i++) {
        double a = speed * _t + TAU * i / n;
        Vec2 p = at + Vec2{size.x * std::cos(a), size.y * std::sin(a) + 2 * std::sin(1.3 * _t + i)};
        d.rect({round(p) - Vec2{1, 1}, {2, 2}}, fade(c, std::sin(a) > 0 ? .9 : .35));
      }
    };
    ring(14, .8, {0, -26}, {20, 6}, lighten(c, .3));
    if (depth) ring(10, -1.1, {0, -10}, {14, 4}, c);
    for (int i = 0; i < depth; i++) d.rect({-3. * depth + 6 * i + 1, -70, 3, 3}, {.9, .75, 1, .9});
    double breath = .5 + .5 * std::sin(3 * _t);
    d.disc({0, -26}, 8 + 2 * breath, fade(c, .2))
      .disc({0, -26}, 3 + breath, {.8, .88, 1, .7})
      .disc({0, -26}, 1.5, Color());
    d.rect({-14, -1, 28, 1}, fade(c, .5)).rect({-9, -2, 18, 1}, fade(c, .3));
  }
  UseSpot *_spot = nullptr;
};

// Who lived in the air or in a pool has left its echo where one can stand.
Vec2 seal_place(const Level &l, Cell mark) {
  // The place under the mark is taken if it has solid ground below. Otherwise the recall pad's
  // spot is the guide, and without one the first place is used after all.
  Cell c = cell_of(l.stand(mark));
  if (l.grid.is(c.x, c.y + 1, SOLID)) return l.floor_at(c);
  auto pad = recall_spot(l, mark);
  if (!pad) return l.floor_at(c);
  int side = pad->x < mark.x ? -2 : 2; // beside the pad, away from the pool
  // A column will do if its cell is open and the one below is solid. If the side away from the
  // mark fails, the other is taken.
  auto floor = [&](int x) { return l.grid.is(x, pad->y + 1, SOLID) && !l.grid.is(x, pad->y, SOLID); };
  return l.floor_at({pad->x + (floor(pad->x + side) ? side : -side), pad->y});
}
void place_seal(Level &l, const BossMark &mark) {
  bool deep = due(mark.id, true);
  if (!row<BossRow>(mark.id) || l.has("boss_cutscene") || l.has("boss_after_talk") || !(deep || due(mark.id, false)))
    return;
  int depth = deep ? next_depth(mark.id) : 0;
  l.add<EchoSeal>([&](EchoSeal &s) {
    s.pos = seal_place(l, mark.cell);
    s.boss = amid(creature(mark.id)("name", capitalize(mark.id)));
    s.depth = depth;
    s.rises = mark.at;
    // mark is copied, because the seal is opened long after place_seal has returned.
    s.woken = [&l, mark, depth] { wake(l, mark, depth); };
  });
}
const Rows<AfterBoss> seal{{"echo", 3, NEXT_VISIT, place_seal}};
const Rows<HavenNews> news{{{"echoes", 11, []() -> std::string {
                               return hunter_level >= DEEP_ECHO_LEVEL && echoes.size() && !deep_echo_total()
                                 ? "Garrow says the echoes you laid down have started stirring again"
                                 : "";
                             }}}};

const Rows<Contact> sheet{{"echo_seals", [] {
                             return contact::drawing({240, 90}, 5, [](Draw &d) {
                               for (int i = 0; i < 3; i++) {
                                 // Drawn without a room and without enter, at depths 0, 3 and 6,
                                 // so draw has to get by on the node's own fields.
                                 EchoSeal s;
                                 s.depth = 3 * i, s._t = .8 + i;
                                 s.draw(d.within({40. + 80 * i, 84}));
                               }
                             });
                           }}};
const Rows<Topic> topic{{"Echoes", 59, [] { return hunter_level >= ECHO_LEVEL || echoes.size(); },
  "From hunter level 10 on, a ring of pale light waits where each great beast fell. Wake it, and you fight its echo, "
  "half again as tough. Those you've laid to rest come back at level 15, deeper each time. Bring a friend, or a long "
  "sword."}};
} // namespace
} // namespace GameState
