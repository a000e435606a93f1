/*
 * Runs an escape's countdown as a node under the tree's root. start_escape frees an older clock
 * before it adds the new one, and step ends it in one of four ways: at the title screen, at the
 * goal (clear), on another world, or at zero (blow). clear and blow both go through finish, which
 * sets done, gives the music back and fades the plate. The red edge and the music belong to the
 * whole game, so they have to be put back when the clock goes.
 */
#include "game/fx/escape_clock.hpp"
#include "game/fx/boss_cards.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/grade.hpp"
#include "game/services/audio.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/game_state.hpp"
#include "game/services/hud.hpp"
#include "game/services/items.hpp"
#include "game/services/news.hpp"
#include "game/services/planes.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr int PAY = 25; // for each second left
constexpr const char *MUSIC = "alarm";
constexpr Color ALARM = "#ff7a5a", EDGE{.05, .02, .02};

struct Countdown : Node { // in space it waits, unseen
  double left = 90, total = 90;
  std::string goal, goal_name, stage_music;
  std::string place = GameState::space_location; // nothing blows up on another world
  EscapeWords words;
  double alarm = 0, rumble = 0, throb = 1;
  bool done = false, aloft = false;

  void enter() override {
    plane = Plane::CLOCK;
    std::string name = GameState::level_name(goal);
    size_t world = name.find(" - "); // "Haven - The Port"
    // Without the test, npos + 3 would wrap round to 2, and a name with no separator would lose
    // its first two letters.
    goal_name = upper(world == name.npos ? name : name.substr(world + 3));
    play({.snd = {{"thunder", -2, .5}}, .kick = .7}, {});
    // A clock that starts while the alarm still plays must not take it for the stage's tune, or
    // finish could bring the alarm back.
    stage_music = Audio::current_music == MUSIC ? "" : Audio::current_music;
    Audio::music(MUSIC, .5);
  }
  void leave() override { glow(0); }
  void glow(double strength) { // red, from the edges of the screen
    screen_grade.call(&ScreenGrade::set_edge, Color{"#c0200c"}, strength, "escape");
  }

  void step(double dt) override {
    if (GameState::current_scene == GameState::TITLE_SCENE) return free();
    if (done) return;
    // Tested before the player and the time, so arriving counts even in a step that finds no
    // player yet.
    if (GameState::current_level == goal) return clear();
    Player *p = player();
    aloft |= GameState::in_space();
    if (!p) return glow(0);                                   // between rooms, or in space
    if (!escape_running()) return free();                     // he got away
    if (std::exchange(aloft, false)) Audio::music(MUSIC, .5); // space has a tune of its own
    // Returning here, as without a player above, leaves left as it is: the clock stands still
    // while he dies.
    if (p->controls_locked && p->_dying) return;
    left -= dt;
    double k = 1 - clamp(left / total, 0, 1);
    // k itself grows with the time gone by, so the speed is the slope of the whole product, 6 + 10
    // * k radians a second.
    throb = .5 + .5 * std::sin((6 + 5 * k) * (total - left)); // from 6 a second to 16
    glow(.1 + .18 * k * throb);
    if (due(alarm, dt, 1.6 - k)) Audio::play("charge_ready", -12 + 4 * k, .5);
    if (due(rumble, dt, 2.2 - 1.7 * k)) {
      Vec2 roof = p->pos + Vec2{fx_rnd.real(-300, 300), -fx_rnd.real(120, 220)};
      play({.snd = {{"stone_break", -14 + 6 * k, {.4, .7}}},
             .sparks = {6, 160, 50, "#ffb060", {}, {0, 1}},
             .dust = {4, 50, 180, "#6a5a50"},
             .kick = .12 + .3 * k},
        roof);
    }
    if (left <= 0) blow(*p);
  }

  void clear() {
    // Only whole seconds pay: 12.9 left counts as 12 and brings 300 credits.
    int64_t spare = int64_t(max(left, 0));
    if (spare > 0) GameState::add_credits(spare * PAY);
    Audio::play("powerup", -4);
    toast(
      format("Clear, with %d second%s to spare. %s (+%d credits)", {spare, plural(spare), words.clear, spare * PAY}),
      true, "#9affc0");
    finish();
  }
  void blow(Player &p) {
    play({.snd = {{"explosion", 2, .5}, {"thunder", 0, .4}}, .kick = 1, .flash = {.8, "#ffd0a0"}}, p.pos);
    p.hurt(2, p.pos + Vec2{0, 40}, false, true);
    toast_now(words.late, true, ALARM);
    GameState::flags.set("late_" + goal, true); // it blows only once
    finish();
  }
  void finish() {
    // Keeps step from clearing or blowing a second time during the 1.2 seconds of the fade.
    done = true;
    glow(0);
    // He may have come to a room with music of its own; the tune noted in enter is the fallback.
    std::string track = level() && !level()->room_music.empty() ? level()->room_music : stage_music;
    if (Audio::current_music == MUSIC) Audio::music(track == "none" ? "" : track, 3, true);
    anim(*this).to(1.2, tint, Color{1, 1, 1, 0}).then([this] { free(); });
  }

  void draw(Draw &d) override {
    if (GameState::in_space()) return;
    bool card = death_cards.size(); // under its black bar, over its words
    const Rect PLATE{VIEW.x / 2 - 150, card ? 76. : 50, 300, card ? 50. : ESCAPE_FOOT - 50};
    d.rect(PLATE, {.04, .02, .03, .72});
    for (double y : {PLATE.y, PLATE.bottom() - 2}) d.rect({PLATE.x, y, PLATE.w, 2}, "#5a1a10");
    int crawl = int(now.live / .12) % 8;
    for (double x : {PLATE.x, PLATE.right() - 12}) { // hazard stripes creep down both ends
      d.rect({x, PLATE.y, 12, PLATE.h}, "#1a0a08");
      // A stripe is four rows of 6 pixels, stepped by 2, so it spans the width of 12. Starting 8
      // above the plate lets the next one slide in as crawl runs from 0 to 7, and the test of row
      // clips what sticks out.
      for (int y = -8; y < PLATE.h; y += 8)
        for (int j = 0; j < 4; j++)
          if (double row = y + crawl + j; row >= 0 && row < PLATE.h)
            d.rect({x + 2 * j, PLATE.y + row, 6, 1}, y / 8 % 2 ? Color{"#c03018"} : "#e0a020");
    }
    bool last = left > 0 && left < 10;
    double jitter = last ? 2 * (int(now.live / .05) % 3 - 1) : 0, secs = max(left, 0);
    Color c = last && int(left * 4) % 2 == 0 ? Color{"#ffe0c0"} : "#ff6a4a";
    // The seconds are padded to four characters: 65.2 shows as 1:05.2.
    d.text(format("%d:%04.1f", {int(secs / 60), std::fmod(secs, 60)}), {jitter, PLATE.y + 6},
      {.size = 40,
        .color = fade(c, .75 + .25 * throb),
        .align = Ink::CENTRE,
        .width = VIEW.x,
        .outline = 8,
        .outline_color = EDGE});
    if (card) return;
    d.text("GET OUT  ·  " + goal_name, {0, PLATE.y + 50},
      {.size = 20, .color = "#ffd0c0", .align = Ink::CENTRE, .width = VIEW.x, .outline = 6, .outline_color = EDGE});
  }
};
Group<Countdown> clocks{"escape_clock"};
} // namespace

void start_escape(double secs, const std::string &goal, const EscapeWords &words) {
  end_escape();
  hud.call(&Hud::hide_info, false, 0.); // it would lie under the clock
  // left and total must start equal for k to begin at 0, and enter needs the goal.
  clocks.join(tree.root.add<Countdown>([&](Countdown &c) {
    c.left = c.total = secs;
    c.goal = goal, c.words = words;
  }));
  if (!words.cry.empty()) toast_now(words.cry, true, ALARM);
}
bool escape_running() {
  Countdown *c = clocks.first();
  return c && c->place == GameState::space_location;
}
void end_escape() {
  for (Countdown *c : clocks) c->free();
}
