// The lodge's shooting gallery: a bell, half a minute, and boards that pop up wherever one looks.
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/feats.hpp"
#include "game/services/hero.hpp"
#include "game/services/hud.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/titles.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/room/impact.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/shots/shot.hpp"

namespace GameState {
namespace {
// No board pops up in the last .8 seconds, when there would hardly be time to hit it.
constexpr double ROUND = 30, LAST_POP = .8, SWING = .6;
constexpr int MAX_UP = 4;
constexpr double AWAY = 110, APART = 70, RIM = 40; // from him, from other boards, from the view's edge

struct Medal {
  const char *name;
  int score, credits, relics;
  const char *prize;
};
// Must stay in rising order of score: judge() counts the medals reached and uses the count as an
// index. The prize text is written by hand and has to match the numbers beside it.
constexpr Medal MEDALS[] = {{"Bronze", 15, 300, 0, "300 credits"}, {"Silver", 30, 0, 2, "2 Razer relics"},
  {"Gold", 45, 800, 0, "800 credits and a scarf dye"}};

// Ends a round: sets the record, pays medals not yet won and returns the words for the toast.
std::string judge(int score) {
  int medal = 0;
  for (const Medal &m : MEDALS) medal += score >= m.score;
  std::string said = format("%d point%s.", {score, plural(score)});
  if (score > gallery_best) {
    if (gallery_best > 0) said += " Your best yet!";
    gallery_best = score;
  }
  said = medal ? format("%s medal: %s", {MEDALS[medal - 1].name, said})
               : said + format(" %d for bronze.", {MEDALS[0].score});
  // gallery_medal is how many have been paid. A first round of 31 reaches two medals, so it pays
  // bronze and silver together and then names gold at 45.
  while (gallery_medal < medal) { // each is paid once
    const Medal &m = MEDALS[gallery_medal++];
    grant({.credits = m.credits, .relics = m.relics});
    said += format(" First %s: %s.", {lower(m.name), m.prize});
  }
  if (medal < 3) said += format(" %s at %d.", {MEDALS[medal].name, MEDALS[medal].score});
  note_count("gallery");
  check_dyes();
  return said;
}

struct Board { // what one shoots at
  const char *key;
  int points;
  double life, r;
};
// Compared by address in Target and pop_up(), so a board must point at one of these three and not
// at a copy.
constexpr Board WOOD{"wood", 1, 2.3, 13}, GILT{"gilt", 3, 1.7, 10}, FRIEND{"friend", -3, 2.3, 13};

// One board that pops up, stands for its life and folds away. It knows nothing of the score: it
// hands itself to `shot`, which the gallery sets.
struct Target : Body, Hittable {
  const Board *board = &WOOD;
  std::function<void(Target &)> shot;
  double _age = 0, _gone = 0, _x = 0, _t = fx_rnd.real(0, 1);
  int _rod = 24; // px; over a floor it ends there

  void enter() override {
    layer = 4, moves = true;
    shapes = {Shape::circle(board->r)};
    // The middle of a gilt board's sway. Position and board have to be set before this runs.
    _x = pos.x;
    if (level()->solid_at(pos + Vec2{0, TILE})) _rod = 8;
    play({.snd = {{"switch", -12, 1.4}}}, pos);
  }
  void step(double dt) override {
    _age += dt, _t += dt;
    // Swings 34 px to either side. It is worked out from _age rather than added up, so it can't
    // drift away from _x.
    if (board == &GILT) pos.x = _x + 34 * std::sin(3.4 * _age);
    if (_age >= board->life) drop();
    if (_gone > 0 && (_gone -= dt) <= 0) free();
  }
  // Starts the fold, whether shot, too old or the round is over. _gone above zero marks it as
  // falling, so repeated calls don't restart it; step() frees it .14 seconds later.
  void drop() {
    if (_gone > 0) return;
    _gone = .14;
    layer = 0;
  }
  void take_hit(const Impact &hit) override {
    bool gilt = board == &GILT, hurt = board == &FRIEND, strays = hit.shot && hit.shot.get()->glances;
    // A falling board can't score twice.
    if (_gone > 0 || !hit.from_player || (hurt && strays)) return; // who has learnt to glance shots can't help it
    play({.snd = {{hurt ? "player_hit" : "impact", -8, hurt || gilt ? 1.3 : 1}},
           .sparkle = {gilt ? 10 : 0, 12, 0, "#ffe890"}},
      pos);
    PFX::debris(*parent(), pos, gilt ? Color("#ffd870") : Color("#c8a060"), 5, 120, 500, true);
    // Told before drop(), while the board still stands where the points should float up.
    shot(*this);
    drop();
  }

  // k holds the kind of board and the rod's length. The canvas has 32 px below the middle, just
  // what a rod of 24 starting at 8 needs; a longer one would be cut off.
  static Canvas paint_board(const int *k) {
    Canvas c(34, 48, {16, 16});
    c.rect(-1, 8, 3, k[1], "#3a322c").rect(-1, 8, 1, k[1], "#6a5c50"); // its rod
    struct Ring {
      double part;
      Color color;
    };
    auto rings = [&](double r, std::initializer_list<Ring> all) {
      for (const Ring &of : all) c.disc(0, 0, of.part * r, of.color);
    };
    if (k[0] == 0) rings(13, {{1, "#c8a060"}, {.86, "#b08848"}, {.68, "#f0e8d8"}, {.42, "#c83a2a"}, {.16, "#f0e8d8"}});
    if (k[0] == 1) rings(10, {{1, "#e8b030"}, {.62, "#ffe890"}, {.3, "#e8b030"}});
    if (k[0] == 2) { // one of Ines's people
      rings(13, {{1, "#6a8ab8"}, {.86, "#7a9ac8"}});
      c.disc(0, 0, 7, "#5a3a22").disc(0, 1, 6, "#eabf98").rect(-6, -4, 13, 3, "#5a3a22");
      c.rect(-3, 0, 2, 2, INK).rect(2, 0, 2, 2, INK).rect(-1, 4, 3, 1, "#a8604a");
      c.rect(-7, 7, 15, 3, "#d2343e").rect(5, 9, 3, 4, "#a82630");
    }
    return c.outline("#1a1210");
  }
  void draw(Draw &d) override {
    double up = _gone > 0 ? _gone / .14 : min(_age / .16, 1); // it folds at its rod's foot
    // Shoots past its full height while rising. At an _age of .08 it is half up and stretched by
    // 1.25, so .625 high.
    double over = _age < .16 ? 1 + .25 * std::sin(PI * up) : 1;
    int kind = board == &WOOD ? 0 : board == &GILT ? 1 : 2;
    // The shift keeps the rod's foot in place while the height changes. With a rod of 24 at .625
    // it moves down 12, and 12 + 32 * .625 is 32 again.
    d.place({0, (8 + _rod) * (1 - up * over)}, 0, {1, up * over})
      .pic(sprite("gallery_board", {kind, _rod}, paint_board), Vec2{-16, -16});
    d.place();
    if (kind == 1 && mod(_t, .5) < .17) d.rect({-5, -6, 3, 3}, Color());
  }
};
Group<Target> targets{"gallery_target"};

// Runs the round: start() sets the clock, step() sends up boards, scored() takes their points and
// finish() settles. `running` decides whether any of that counts.
struct Gallery : Node { // a bell on a post, on the floor
  bool running = false;
  int score = 0, friends = 0;
  double _left = 0, _next = 0, _swing = 0, _t = 0;

  void enter() override {
    UseSpot &s = spot(
      *this, {-20, -56, 40, 56}, [this] { return running || bout_on() ? "" : "Press {up} to ring the gallery bell"; },
      [this] { start(); });
    s.also = "move_up";
  }
  void frame(double dt) override { _t += dt, _swing = max(_swing - dt, 0); }

  void start() {
    // bout_on() has to be asked first: the exchange sets `running` even as it tests it, and a
    // refused ring would otherwise begin a round with no clock set.
    if (bout_on() || std::exchange(running, true)) return;
    contests.join(*this);
    score = friends = 0;
    _left = ROUND, _next = 1, _swing = SWING;
    play({.snd = {{"gong", -4, 1.7}}}, pos);
    toast_now("Shoot the wooden boards, and the gilt ones for three. Leave the painted hunters be!");
  }
  void step(double dt) override {
    if (!running) return;
    _left -= dt;
    if (_left <= 0) return finish();
    hud.call(&Hud::set_boss, format("Gallery: %d", {score}), _left, ROUND);
    _next -= dt;
    if (_next > 0 || _left <= LAST_POP) return;
    // Boards come faster as time runs out. The mean gap shrinks from .75 towards .4 seconds;
    // halfway it is .575, and chance makes that .46 to .69.
    _next = mix(.75, .4, 1 - _left / ROUND) * rnd.real(.8, 1.2);
    // With four up this turn is skipped, not saved: the next try comes after another full gap.
    if (targets.size() < MAX_UP) pop_up();
  }

  // Draws random cells until one fits. After 40 misses no board comes this time, which keeps a
  // cramped view from holding up the game.
  void pop_up() { // in sight, in the open, not under a ledge
    const Grid &g = level()->grid;
    // Without a camera the whole level counts as seen.
    Rect seen = camera() ? camera()->seen().grow(-RIM) : Rect{{}, level()->level_size};
    for (int tries = 0; tries < 40; tries++) {
      Cell c{int(rnd.whole(3, g.w - 4)), int(rnd.whole(2, g.h - 3))};
      Vec2 at = c.centre();
      if (g.at(c.x, c.y) != ' ' || g.at(c.x, c.y - 1) == '=' || !seen.has(at) || level()->solid_at(at)) continue;
      if (hero() && distance(hero()->pos, at) < AWAY) continue;
      bool near = false;
      for (Target *t : targets) near |= distance(t->pos, at) < APART;
      if (near) continue;
      // One draw decides: 16 in 100 are gilt, 16 are painted friends and the other 68 wood.
      double kind = rnd.real();
      // Filled in here rather than afterwards, because Target::enter() reads board and pos for its
      // shape and sway.
      Target &t = level()->add<Target>([&](Target &t) {
        t.board = kind < .16 ? &GILT : kind < .32 ? &FRIEND : &WOOD;
        t.pos = at;
        t.shot = [this](Target &t) { scored(t); };
      });
      return targets.join(t);
    }
  }
  void scored(Target &t) {
    if (!running) return;
    int points = t.board->points;
    // Never below zero, so a friend shot at a score of 1 costs one point. `friends` counts it all
    // the same, and that alone forfeits the feat.
    score = max(0, score + points);
    friends += points < 0;
    Color c = points < 0 ? Color("#ff6a5a") : points > 1 ? Color("#ffe070") : Color("#f0e8d8");
    float_text(t.pos - Vec2{0, 20}, format(points > 0 ? "+%d" : "%d", {points}), c);
  }
  // `running` goes first, so that a late hit on a board still folding scores nothing. The empty
  // name and zero take the gallery off the bar it borrowed.
  void finish() {
    running = false;
    contests.leave(*this);
    hud.call(&Hud::set_boss, "", 0, 1);
    targets.call(&Target::drop);
    _swing = SWING;
    play({.snd = {{"gong", -6, 1.4}}}, pos);
    toast(judge(score), true, "#ffd27a");
    if (score >= MEDALS[1].score && !friends) feat("clean_gallery");
  }

  static Canvas paint_post(const int *) {
    Ramp wood{"#3a2616", "#6a4a2a", "#8a643c", "#aa8252"};
    Canvas c(34, 60, {10, 58});
    c.rect(-3, -56, 6, 56, tone(wood, .5, .4, 0)).rect(-8, -4, 16, 4, wood[1]).rect(-8, -4, 16, 1, wood[3]);
    c.rect(-3, -56, 22, 4, wood[2]).rect(-3, -56, 22, 1, wood[3]).line({2, -44}, {10, -53}, wood[1], 2);
    return c.outline(INK);
  }
  static Canvas paint_bell(const int *k) { // hangs from its upper middle
    Ramp brass =
      k[0] ? Ramp{"#8a5a10", "#c88a20", "#ffd870", "#fff4c0"} : Ramp{"#5a3a10", "#9a6a20", "#d8a848", "#f8dc90"};
    Canvas c(20, 20, {10, 2});
    c.rect(0, -1, 1, 3, "#2a1a10")
      .poly({{-3, 2}, {3, 2}, {5, 8}, {7, 12}, {-7, 12}, {-5, 8}}, tone(brass, .55, .45, .1));
    c.rect(-8, 12, 17, 2, brass[1]).rect(-8, 12, 8, 1, brass[3]).rect(-1, 14, 3, 2, "#3a2a1a");
    return c.outline(INK);
  }
  void draw(Draw &d) override {
    d.pic(sprite("gallery_post", {}, paint_post), Vec2{-10, -58});
    // After a ring it swings wide and fades over the last half second of _swing; at rest it sways
    // a little.
    double swing = _swing > 0 ? .35 * std::sin(22 * _t) * min(1, 2 * _swing) : .04 * std::sin(1.5 * _t);
    d.place({14, -51}, swing).pic(sprite("gallery_bell", {running}, paint_bell), Vec2{-10, -2}).place();
  }
};

const Rows<RoomSetting> key{{"gallery", "x y: the bell of a shooting gallery", [](Level &l, const Recs &r) {
                               l.add<Gallery>([&](Gallery &g) {
                                 g.pos = r[0].foot();
                                 g.z = -1;
                               });
                             }}};

const Rows<Contact> sheet{{"gallery", [] {
                             return contact::drawing({260, 70}, 4, [](Draw &d) {
                               for (int i = 0; i < 2; i++) {
                                 Gallery g;
                                 g.running = i, g._swing = .4 * i, g._t = .05;
                                 g.draw(d.within({20. + 44 * i, 64}));
                               }
                               int i = 0;
                               // The fourth board is caught halfway up, to show the stretch.
                               for (const Board *b : {&WOOD, &GILT, &FRIEND, &WOOD}) {
                                 Target t;
                                 t.board = b, t._age = i == 3 ? .08 : .6, t._t = .1;
                                 t.draw(d.within({110. + 40 * i++, 30}));
                               }
                             });
                           }}};
const Rows<Topic> topic{{"The shooting gallery", 33, [] { return lodge_stage >= 3; },
  "Ring the brass bell at the lodge and you've half a minute. Boards are a point, gilt ones three, and a painted "
  "hunter costs you three. There's a medal at 15, at 30 and at 45. Each pays once. Pip paints the hunters, and is "
  "proud of them."}};
} // namespace
} // namespace GameState
