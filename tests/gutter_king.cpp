// The Gutter King, fought by somebody who has only what is for sale and paid for by then: with keys, and no quicker
// than a hand.
#include "game/services/documents.hpp"
#include "game/services/jobs.hpp"
#include "game/space/bosses/boss.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

namespace {
constexpr int LOOKS = 9, TAP = 2; // steps from one look at the view to the next; the shortest press of a key

struct Duel : Started {
  std::map<std::string, int> keys; // for how many steps each is still held

  Duel() { // who has worked off both boards of the first system, and bought a drive with that
    for (const char *board : {"meridian", "haven"})
      for (const std::string &id : GameState::data("jobs")["boards"][board].texts())
        if (const Value &job = GameState::job_def(id); !job.has("crew") && job("hunter_level", 0) < 3)
          GameState::credits += job("reward", 0);
    GameState::scrap = 60;
  }
  void buy(const std::string &id) {
    CAPTURE(id);
    CHECK(GameState::yard_builds(id, "meridian"));
    REQUIRE(GameState::build_part(id) == "");
    REQUIRE(GameState::fit(id) == "");
  }
  void press(const std::string &key, bool on, int steps = LOOKS) {
    int &left = keys[key];
    if (on && left <= 0) app.hold(key);
    if (!on && left > 0) app.release(key);
    left = on ? steps : 0;
  }
  void go_on() { // until the next look
    for (int i = 0; i < LOOKS && player_ship(); i++) {
      app.steps(1);
      for (auto &[key, left] : keys)
        if (left > 0 && --left == 0) app.release(key);
    }
  }
  double turn_to(double angle) { // answers what is missing
    PlayerShip &p = *player_ship();
    double off = turn_between(p.turn, angle);
    int steps = clamp(int(abs(off) / p.stats.turn / STEP), TAP, LOOKS);
    bool turns = abs(off) > p.stats.turn * STEP * TAP / 2;
    press("move_left", turns && off < 0, steps);
    press("move_right", turns && off > 0, steps);
    return abs(off);
  }
  void thrust(int way, bool boost = false) {
    press("move_up", way > 0), press("move_down", way < 0), press("boost", boost);
  }

  void fly(Vec2 to) {
    PlayerShip &p = *player_ship();
    press("space_fire", false);
    thrust(turn_to(angle(to - p.pos - p.velocity * .9)) < .5);
  }
  static bool behind_hull(const SpaceBoss &king, Vec2 gun) { // as seen from the ship
    for (double k = 0; k < .95; k += .05)
      if (king.sheet->box.has((mix(player_ship()->pos, gun, k) - king.pos).turned(-king.turn))) return true;
    return false;
  }
  void fight(SpaceBoss &king) {
    PlayerShip &p = *player_ship();
    Vec2 seen = (p.pos - king.pos).turned(-king.turn);
    if (king.in("ram_wind", "ram") && seen.x > -200 &&
      abs(seen.y) < 220) { // between the red lines: out by the shorter way
      bool away = turn_to(king.turn + (seen.y < 0 ? -PI / 2 : PI / 2)) < .8;
      press("space_fire", false);
      return thrust(away, away);
    }
    double reach = p.stats.weapon("range", 700.), speed = p.stats.weapon("speed", 800.);
    SpaceBody *goal = nearest(escorts, p.pos, 500, [](Foe &) { return true; });
    for (BossPart *part : king.parts) // guns first
      if (!part->broken && (!goal || distance(part->pos, p.pos) < distance(goal->pos, p.pos))) goal = part;
    if (!goal) goal = &king;
    if (goal != &king && behind_hull(king, goal->pos)) {
      double round = turn_between(angle(p.pos - king.pos), angle(goal->pos - king.pos));
      return fly(king.pos + polar(angle(p.pos - king.pos) + clamp(round, -.9, .9), 420));
    }
    Vec2 to = lead(p.pos, *goal, speed) - p.pos;
    double far = to.length(),
           off = turn_to(angle(to - p.velocity * (.6 * far / speed))); // shots drift as the ship does
    double ahead = dot(to - unit(to) * (.85 * reach) - p.velocity * .9, polar(p.turn));
    thrust(ahead > 40 ? 1 : ahead < -40 ? -1 : 0);
    press("space_fire", off < .12 && far < reach);
  }
};
} // namespace

TEST_CASE("the Gutter King falls to a pilot with what is paid for by then, and the Longhaul Drive is for sale") {
  for (uint64_t seed : {1, 3}) {
    CAPTURE(seed);
    Duel d;
    d.buy("skipdrive");
    d.buy("stitcher");
    const char *OURS[] = {"longhaul_drive", "gutter_ram", "longskiff"};
    for (const char *part : OURS) CHECK(GameState::build_blocked(part) == "Needs the Gutter King's plans");
    rnd.seed(seed);
    GameState::jump_to("hulkyard");
    d.app.run(2);
    Ref<SpaceBody> king = sector()->boss;
    REQUIRE(king);
    for (int i = 0; i < 400 && distance(player_ship()->pos, king.get()->pos) > 1250; i++) {
      d.fly(king.get()->pos);
      d.go_on();
    }
    for (int i = 0; i < 300 * 60 / LOOKS && king && !player_ship()->dead; i++) {
      d.fight(*as<SpaceBoss>(king.get()));
      d.go_on();
    }
    REQUIRE(GameState::space_boss_beaten("gutter_king"));

    GameState::credits += 50000;
    GameState::add_scrap(200);
    GameState::add_item("keelstone", 20);
    for (const char *part : OURS) d.buy(part);
    CHECK(GameState::jump_rating() == 2);
  }
}
