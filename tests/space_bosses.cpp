#include "game/services/goods.hpp"
#include "game/space/bosses/boss.hpp"
#include "game/space/drift/loot.hpp"
#include "tests/each.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

namespace {
struct Arena : InSpace {
  SpaceBoss *boss = nullptr;
  explicit Arena(const std::string &key, Vec2 ship = {600, 0}) {
    fly(to_json(Value::dict({{"arena", Value::dict({{"boss", key}})}})).c_str());
    place(ship);
    boss = as<SpaceBoss>(sector()->boss.get());
    REQUIRE(boss);
  }
  void hit(SpaceBody &b, double amount) { b.take_damage(amount, "player", b.pos + Vec2{4, 0}); }
  void break_all() {
    for (BossPart *p : boss->parts)
      if (p->max_hp > 0) hit(*p, 1e4);
  }
};

std::vector<std::string> all_bosses() { return keys_of<SpaceBossRow>(); }

// The ship is near, far and lost; the boss whole, then at a third of its health. Nothing breaks, nobody leaves the
// arena.
void bout(const std::string &key) {
  Arena a(key);
  GameState::god_mode = true;
  SpaceBoss &b = *a.boss;
  for (double left : {1., .33}) {
    b.hull = left * b.max_hull;
    for (double at : {200., 500., 1400.})
      for (int i = 0; i < 20; i++) {
        a.place(b.pos + polar(i, at));
        a.app.run(.5);
        if (i == 10) a.break_all();
      }
    CHECK(distance(b.pos, b.home) < 3600);
    CHECK(!b.dying);
  }
  CHECK(b.engaged);
  GameState::god_mode = false;
  a.ship->take_damage(1e6, "hazard", a.ship->pos);
  a.app.run(1);
  CHECK(b.velocity.length() < 600);
}
const Rows<Each> all{{"a minute's fight in space goes on, whatever the ship does, with", all_bosses, bout}};
} // namespace

TEST_CASE("the Gutter King's hull rings until his guns are gone, and his bar counts them") {
  Arena a("gutter_king", {2000, 0});
  SpaceBoss &b = *a.boss;
  a.app.run(1);
  CHECK(!b.engaged);
  a.hit(b, 50);
  CHECK(b.engaged);
  CHECK(b.hull == b.max_hull);
  a.hit(*b.parts[0], 100);
  a.app.steps(1);
  CHECK(b.part < 1);
  a.break_all();
  a.hit(b, 50);
  CHECK(b.hull == b.max_hull - 50);
}

TEST_CASE("a great one falls after its last blasts, pays once in full, and leaves nothing that harms") {
  Arena a("gutter_king");
  SpaceBoss &b = *a.boss;
  a.app.run(9); // his mines are under way
  a.break_all();
  a.hit(b, 1e5);
  CHECK(b.dying);
  a.app.steps(1);
  for (Node *n : sector()->children())
    if (Bolt *shot = as<Bolt>(n)) CHECK(shot->faction != "rustfang");
  CHECK(!GameState::space_boss_beaten("gutter_king"));
  a.app.run(2.5);
  CHECK(GameState::space_boss_beaten("gutter_king"));
  CHECK(GameState::items("trophy_gutter_king", 0) == 1);
  CHECK(!sector()->boss);
  int credits = 0;
  for (Loot *l : loot)
    if (l->kind == "credits") credits += l->amount;
  CHECK(credits == 2400);
}
