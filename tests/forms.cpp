// The charged forms of special guns, let go by hand.
#include "game/services/boons.hpp"
#include "game/services/documents.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/release.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// Eleven rows: the roof, nine open ones and the floor. Row 9 is the lowest open one, so whoever is
// placed there stands on the ground.
std::vector<std::string> room() { // level ground under a high roof
  std::vector<std::string> rows{std::string(40, '#')};
  for (int i = 0; i < 9; i++) rows.push_back("#" + std::string(38, ' ') + "#");
  rows.push_back(std::string(40, '#'));
  return rows;
}

// A bench with five targets in a line to his right, and the gun in the second place, where the
// special goes. Damage is read as what they have lost of 1000 each, so they need far more health
// than a shot takes.
struct Marks : Bench {
  std::vector<Creature *> marks;
  Marks(const std::string &gun) : Bench(room()) {
    GameState::ground_weapons = Value::list({"charge", gun});
    player(4, 9).run(5);
    explorer->facing = 1;
    for (double x : {36., 70., 130., 200., 280.}) {
      Creature *c = spawn(*level, "crawler", explorer->pos + Vec2{x, 0});
      c->max_hp = c->hp = 1000;
      c->kind = nullptr; // stands still, and takes what comes
      marks.push_back(c);
    }
  }
  double dealt() const {
    double all = 0;
    for (Creature *c : marks) all += 1000 - c->hp;
    return all;
  }
};
} // namespace

TEST_CASE("every charged form strikes what stands before him, harder than the gun itself") {
  for (auto &[id, gun] : GameState::data("ground_weapons").items()) {
    CAPTURE(id);
    // The document and the table of forms must agree both ways: no gun marked as charged without a
    // form, and no form without the mark.
    CHECK(bool(gun["charged"]) == bool(row<ChargeForm>(id)));
    if (!gun["charged"]) continue;
    Marks r(id);
    // Held for 1.8 times the charge and 8 steps more: a charge of one second gives 116 steps.
    r.hold("special").run(int(r.explorer->charge_time() * 1.8 * 60) + 8);
    double before = r.dealt(); // automatic guns fire while they gather
    r.release("special").run(60);
    double fired = static_cast<Explorer *>(r.explorer)->gun.shot_at;
    r.hold("special").run(2).release("special").run(4);
    CHECK(static_cast<Explorer *>(r.explorer)->gun.shot_at > fired); // whatever of it still flies
    r.run(134);
    CHECK(r.dealt() - before > gun("damage", 1.));
  }
}

TEST_CASE("a special that is ready sooner shoots sooner, also at somebody") { // what flies already holds it up no more
  for (auto &[id, gun] : GameState::data("ground_weapons").items()) {
    if (id == "blaster" || id == "charge") continue;
    CAPTURE(id);
    double took[2];
    for (bool sooner : {false, true}) {
      Marks r(id);
      GameState::ground_weapons = Value::list({"blaster", id});
      if (sooner) GameState::boons = Value::list({"quick_draw"});
      for (Creature *c : r.marks) c->contact_damage = 0;
      // shot_at is a reference and follows the gun, while begun is a plain copy of the time at the
      // start. The & belongs to the first name alone.
      const double &shot_at = static_cast<Explorer *>(r.explorer)->gun.shot_at, begun = now.game;
      for (int shots = 0; shots < 6;) {
        double last = shot_at;
        // Automatic guns fire while held, the others need a new press for each shot. Six changes
        // of shot_at end the count.
        gun["pattern"] == "auto" ? r.hold("special").run(1) : r.press("special").run(1);
        shots += shot_at != last;
      }
      took[sooner] = now.game - begun;
    }
    CHECK(took[1] < took[0]);
  }
}

TEST_CASE("what seeks its own way finds somebody") {
  struct Case {
    const char *gun;
    bool charged;
    double far, dealt; // one creature stands there
  };
  // The sums are the hits expected: 1.4 + 3 * .7 is 3.5, the charged one comes to 18.2 and the
  // echo to 5. At -80 the creature stands behind him and is found all the same.
  for (Case c : {Case{"broodcaster", false, 150, 1.4 + 3 * .7}, {"broodcaster", true, 150, 1.4 * 2.6 * (1 + 8 * .5)},
         {"echo", true, 150, 10 * .5}, {"echo", true, -80, 10 * .5}}) {
    CAPTURE(std::string(c.gun));
    Marks r(c.gun);
    // The five targets go, so that the one put in their place is the sole thing to seek.
    for (Creature *mark : r.marks) mark->free();
    r.marks = {spawn(*r.level, "crawler", r.player(12, 9).run(1).explorer->pos + Vec2{c.far, 0})};
    r.marks[0]->max_hp = r.marks[0]->hp = 1000, r.marks[0]->kind = nullptr;
    r.hold("special").run(c.charged ? 60 : 1).release("special").run(200);
    CHECK(r.dealt() == doctest::Approx(c.dealt));
  }
}
