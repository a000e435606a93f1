/*
 * Runs a timed race through several rooms. A sleeping wisp is placed as a chance find; touching it
 * calls wake, which picks a distant room and starts the clock. From then on race counts down as
 * the explorer walks, and meet puts a new wisp into each room he enters: a guide on the way, or
 * one that bursts at the goal, where caught has already paid him. The race lives in the wisp_
 * fields, not in the node, and a wisp_to that isn't empty is what marks it as running.
 */
#include "game/activities/runwisp.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/trails.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/feats.hpp"
#include "game/services/hud.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
FIELD(bool, _wisp_landing, false, LANDING | UNSAVED);
FIELD(std::string, wisp_to, "", LANDING); // the goal's room; "" without a race
FIELD(double, wisp_left, 0, LANDING);     // seconds, of
FIELD(double, wisp_time, 0, LANDING);
FIELD(int64_t, wisp_rooms, 0, LANDING); // on the way

bool wisp_running() { return !wisp_to.empty(); }

namespace {
constexpr int LEVEL = 2, NEAREST = 2, FURTHEST = 5; // rooms
constexpr double CHANCE = .16, BASE = 14, A_ROOM = 15;
constexpr double APART = 240; // px from where he comes in: nobody wakes it before it was seen
constexpr double SPEED = 270, LEAD = 190, LOST = 400, WAKES_AT = 14;
constexpr double RIM = 16, WORDS = 56; // of the picture; what its foot says would hide it
constexpr Color GLOW = "#9affe0";

// One picture of the wisp, for one room. Its mode must be set before enter runs, which reads it to
// start the guide's search, the burst or the sleeper's hint.
struct Runwisp : Node {
  enum Mode { SLEEPS, GUIDES, BURSTS } mode = SLEEPS;
  std::string said;    // as it bursts
  Vec2 exit = NOWHERE; // the way out that it shows him
  bool gone = false;
  double _t = 0;
  std::vector<Vec2> _trail; // the newest first

  void enter() override;
  void wake();
  // Takes the first room on the way to the goal and the exit leading there. It has to be asked
  // again after wake changes wisp_to.
  void find_exit() {
    auto way = way_to(current_level, wisp_to);
    exit = level()->exit_toward(way.empty() ? "" : way[0]);
  }
  void end() {
    // A second call returns here, so the fade and the freeing start once; step also stands still
    // from now on.
    if (std::exchange(gone, true)) return;
    play({.sparkle = {8, 8, 0, darken(GLOW, .3)}}, pos);
    anim(*this).to(.6, tint.a, 0).then([this] { free(); });
  }
  void burst() {
    play({.snd = {{"powerup", -4, 1.3}, {"pickup_coin", -8, 1.5}}, .sparkle = {24, 18, 0, GLOW}}, pos);
    play({.sparkle = {12, 10, 0, "#fff4b0"}}, pos);
    toast(said, true, GLOW);
    free();
  }

  void step(double dt) override {
    _t += dt;
    Player *p = player();
    if (!p || gone) return;
    Vec2 to = p->pos - pos;
    // Touching means that the middles are less than 14 + 12 = 26 px apart. While another contest
    // is on, it sleeps on.
    if (mode == SLEEPS && to.length() < WAKES_AT + 12 && !contests.first()) return wake();
    // Closes a share of the gap in each step, 6% at a dt of .02. The cap at 1 keeps a long step
    // from shooting past him.
    if (mode == BURSTS) pos += (to - Vec2{0, 34}) * min(1, 3 * dt);
    if (mode == GUIDES) {
      // Without a known exit it makes for a point 50 px above his head, and goal starts as its own
      // place, which means waiting.
      Vec2 ahead = std::isinf(exit.x) ? p->pos - Vec2{0, 50} : exit, goal = pos;
      // Beyond 400 px it returns to a spot at most 90 px ahead of him. Within 190 px, or when he
      // is nearer the exit than it is, it flies on to the exit. In between it waits.
      if (to.length() > LOST) // back for him
        goal = p->pos + unit(ahead - p->pos) * min(90, distance(ahead, p->pos)) - Vec2{0, 30};
      else if (to.length() < LEAD || distance(p->pos, ahead) < distance(pos, ahead))
        goal = ahead;
      if (camera()) { // it waits where he sees it: the picture is less high than it leads
        Rect seen = camera()->seen().grow(-RIM);
        // The rectangle is already 16 px smaller on each side, so the lowest place is 16 + 56 = 72
        // px above the bottom of the picture.
        goal = {clamp(goal.x, seen.x, seen.right()), clamp(goal.y, seen.y, seen.bottom() - WORDS)};
      }
      pos = toward(pos, goal, SPEED * dt);
    }
    _trail.insert(_trail.begin(), pos);
    if (_trail.size() > 14) _trail.pop_back();
  }

  void draw(Draw &d) override {
    bool asleep = mode == SLEEPS;
    Vec2 at = round(Vec2{0, asleep ? 2 * std::sin(1.6 * _t) : 3 * std::sin(5 * _t)});
    // Goes from the oldest point down to index 1, so newer, larger discs lie on top; index 0 is
    // where the orb itself is drawn. Of 14 points the oldest has k = 1/14 and a radius near 1.2,
    // the newest drawn one 13/14 and 3.8.
    for (size_t i = _trail.size(); i-- > 1;) {
      double k = 1 - double(i) / double(_trail.size());
      d.disc(_trail[i] - pos + at, 1 + 3 * k, fade(GLOW, .35 * k));
    }
    double breath = .5 + .5 * std::sin(3 * _t);
    d.disc(at, 11 + 2 * breath, fade(GLOW, .1 + .06 * breath));
    Texture orb = PIX::orb(5, GLOW);
    d.pic(orb, at - round(orb.size() / 2)).rect({at - Vec2{2, 2}, {4, 4}}, {1, 1, 1});
    if (asleep) {
      d.rect({at + Vec2{-3, -1}, {2, 1}}, "#2a6a5a").rect({at + Vec2{1, -1}, {2, 1}}, "#2a6a5a");
      // One small speck every two seconds, rising 18 px from beside its head and fading as k goes
      // to 1.
      double k = mod(.5 * _t, 1);
      d.rect({at + round(Vec2{4 + 4 * k, -8 - 18 * k}), {2, 2}}, fade(GLOW, 1 - k));
      return;
    }
    // The eyes lean the way it has moved over the last three steps; with too short a trail they
    // look straight ahead.
    Vec2 looks = _trail.size() > 3 ? round(unit(pos - _trail[3]) * 1.5) : Vec2{};
    for (double x : {-3, 2}) d.rect({at + Vec2{x, -2} + looks, {1, 2}}, "#1a4a40");
  }
};
Group<Runwisp> runwisps{"runwisp"};
void Runwisp::enter() {
  runwisps.join(*this);
  z = 5;
  PFX::light(*this, 36, GLOW, .2);
  if (mode == GUIDES) find_exit();
  if (mode == BURSTS) after(*this, .9, [this] { burst(); });
  if (mode == SLEEPS)
    after(*this, 1.5, [this] {
      // Asked again, since he may have woken it during the 1.5 seconds.
      if (mode == SLEEPS) toast_now("Something small and green is asleep in here.");
    });
}

void Runwisp::wake() {
  mode = GUIDES;
  find_used("runwisp");
  std::string to = far_room(current_level, NEAREST, FURTHEST);
  // With no room in range it fades away, and wisp_to stays empty, so no race begins.
  if (to.empty()) return end();
  wisp_to = to;
  wisp_rooms = int64_t(way_to(current_level, to).size());
  find_exit();
  // Three rooms give 14 + 3 * 15 = 59 seconds before the mod's factor. The full time is kept for
  // the bar and for the test of half the time left in caught.
  wisp_left = wisp_time = (BASE + A_ROOM * double(wisp_rooms)) * mod_value("wisp_time_mult");
  play({.snd = {{"pickup_relic", -6, 1.7}}, .sparkle = {14, 10, 0, GLOW}}, pos);
  toast_now(format("The runwisp wakes and darts off towards %s!", {short_name(to)}));
}

void race(Player &, double dt) {
  if (!wisp_running()) return;
  wisp_left -= dt;
  // Borrows the boss's bar, and leaves it alone while there is a boss in the room.
  if (!bosses.size()) hud.call(&Hud::set_boss, "Runwisp: " + short_name(wisp_to), max(wisp_left, 0), wisp_time);
  if (wisp_left > 0) return;
  // Cleared before the wisps are ended, so the next step returns at once and the next room gets no
  // guide.
  wisp_to = "";
  if (!bosses.size()) hud.call(&Hud::set_boss, "", 0, 1);
  toast_now("Too slow. The runwisp blinks out somewhere ahead.");
  runwisps.call(&Runwisp::end);
}

// Ends the race and pays for it. Clearing wisp_to stops the clock, while wisp_left and wisp_rooms
// keep their values for the sums below.
std::string caught() {
  double spare = wisp_left;
  if (spare >= wisp_time / 2) feat("wisp_spare");
  wisp_to = "";
  wisps_caught++;
  note_count("wisps");
  // At hunter level 4 over three rooms: (60 + 60) * 3 = 360 credits.
  int64_t purse = (60 + 15 * hunter_level) * wisp_rooms;
  std::string said = format("Caught, with %d second%s to spare: %d credits and a good share of experience.",
    {int(spare), plural(int(spare)), purse});
  said += grant({.credits = purse, .levels = 1 / 3., .shard = .25});
  return said + grant_mods("wisp", " It leaves a sliver of itself behind: the %s.", wisps_caught);
}

void put(Level &l, Runwisp::Mode mode, Vec2 at, const std::string &said = "") {
  l.add<Runwisp>([&](Runwisp &w) { w.mode = mode, w.pos = at, w.said = said; });
}
void meet(Level &l) {
  Player *p = l.explorer.get();
  if (!p || !wisp_running()) return;
  // The reward is granted here, as the argument is worked out; the burst .9 seconds later only
  // shows the text, so the pay doesn't depend on it.
  if (wisp_to == l.id()) return put(l, Runwisp::BURSTS, p->pos - Vec2{0, 90}, caught());
  put(l, Runwisp::GUIDES, p->pos - Vec2{0, 40});
}
bool due(Level &l) {
  // The chance is tried last, so a room with no goal in range, or a race already on, doesn't get
  // as far as the roll.
  return !wisp_running() && !far_room(l.id(), NEAREST, FURTHEST).empty() && comes(l, _wisp_landing, LEVEL, CHANCE);
}
const Rows<ChanceFind> asleep{{"runwisp", .5, due,
  [](Level &l, Cell at) {
    put(l, Runwisp::SLEEPS, l.floor_at(at) - Vec2{0, 14});
  },
  false, true, [](const Level &l) { return free_spot(l, APART); }}};

const Rows<RoomStep> here{{"runwisp", RoomStage::FINDS, meet}};
const Rows<PlayerExtra> clock{{.key = "runwisp", .walked = race}};
const Rows<HuntNote> notes{{{"runwisp", 6,
  [] { return wisp_running() && on_foot() ? format("Racing a runwisp to %s.", {short_name(wisp_to)}) : ""; }}}};

const Rows<Contact> sheet{{"runwisps", [] {
                             return contact::drawing({180, 60}, 6, [](Draw &d) {
                               for (int i = 0; i < 3; i++) {
                                 Runwisp w;
                                 // Relies on the modes being numbered 0 to 2 in the order they are
                                 // declared. The sleeper gets no trail, the other two a made-up
                                 // curve of 14 points.
                                 w.mode = Runwisp::Mode(i), w._t = .8 + i;
                                 for (int k = 0; i && k < 14; k++) w._trail.push_back({-3. * k, .2 * k * k});
                                 w.draw(d.within({30. + 60 * i, 30}));
                               }
                             });
                           }}};
const Rows<Topic> topic{{"Runwisps", 50, [] { return wisps_caught > 0 || wisp_running(); },
  "Something small and green sometimes sleeps in the wilds. Touch it, and it races you to a room you've been to "
  "before. It flies ahead to each way out, and waits. Be there in time and it pays for every room on the way."}};
} // namespace
const Rows<EffectKey> effects{{"wisp_time_mult", "attack"}};
} // namespace GameState
