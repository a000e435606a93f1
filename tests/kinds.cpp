// Every kind of creature, left to itself on hilly ground, and then with the explorer about.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/hazards/patch.hpp"
#include "tests/bench.hpp"
#include "tests/each.hpp"
#include <doctest/doctest.h>

namespace {
// The floor is row 9. A low bump fills columns 5 to 8 of row 8, and a hill four rows high stands
// between columns 18 and 28, so a creature set down in column 10 has flat ground, a step and a
// long slope within reach. The explorer starts behind the hill, in column 29.
const std::vector<std::string> HILLS{"################################", "###                          ###",
  "#                              #", "#                              #", "#                              #",
  "#                    ####      #", "#                   #######    #", "#                  #########   #",
  "#    ####         ###########  #", "################################", "################################",
  "################################"};

// A circle of radius 0 asks about the single point. Bodies that aren't terrain are passed over, so
// touching another creature or the explorer doesn't count as being stuck.
bool in_rock(Vec2 at) {
  for (Body *b : bodies(Shape::circle(0), at, 1))
    if (b->terrain) return true;
  return false;
}
// Climbs the chain of base kinds and stops at CRAWLER or at its end, where k is null. A null kind
// gives false.
bool walks(const Kind *k) {
  while (k && k != &CRAWLER) k = k->base;
  return k;
}

struct Portrait : Node { // as the bestiary shows it, without a room
  // The portrait owns its creature and never adds it to the tree, which is why live calls _setup
  // by hand before the first draw.
  std::unique_ptr<Creature> c;
  void draw(Draw &d) override {
    Pen p(d);
    c->_draw_body(p);
  }
};

// Takes one kind through its whole life: twelve seconds alone, four blows from each of four sides,
// a second without an explorer, death, and last a portrait drawn with no room around it.
void live(const std::string &kind) {
  Bench b(HILLS, "tiles: jungle");
  b.player(29, 8).run(40);
  const Kind *k = kind_of(kind);
  // The Ref turns empty when the creature is freed, while c below is a plain reference. So c may
  // be touched only after seen has been asked, and again after each frame that ran. Half its
  // height and 4 px more keep its feet out of the floor at the start.
  Ref<Creature> seen =
    spawn(*b.level, kind, Cell{10, 8}.foot() - Vec2{0, k->size.y / 2 + 4}, [](Creature &c) { c.no_champion = true; });
  double left = 1e9, right = -1e9;
  // Runs frame by frame at 60 a second, so .7 s are 42 frames. The creature may be freed within a
  // frame, hence the second look at seen before its position is read.
  auto watch = [&](double secs, Creature &c) {
    for (int i = 0; i < secs * 60 && seen; i++) {
      b.run(1, false);
      if (!seen) break;
      // One sum is enough for four numbers: a NaN or an infinity in any of them leaves the sum not
      // finite.
      REQUIRE(std::isfinite(c.pos.x + c.pos.y + c.velocity.x + c.velocity.y));
      REQUIRE(Rect{{}, b.level->level_size}.has(c.pos));
      CHECK_MESSAGE(!in_rock(c.pos), "in rock at ", c.pos.x, " ", c.pos.y);
      left = min(left, c.pos.x), right = max(right, c.pos.x);
    }
  };
  Creature &c = *seen.get();
  GameState::god_mode = true;
  watch(12, c);
  if (walks(k) && c.speed > 0 && seen)
    CHECK_MESSAGE(right - left > 48, "it walks about, and doesn't shiver on a slope");
  for (Vec2 off : {Vec2{90, 0}, {-90, 0}, {0, 0}, {0, 90}}) { // beside it, on it, under it
    if (!seen) break;
    // Filled up again for each side, so that the blows don't end the test before the last side has
    // had its turn.
    c.max_hp = c.hp = 1e6;
    for (int blow = 0; blow < 4 && seen; blow++) {
      Vec2 at = c.pos + off;
      // Row 9 begins at y 288, so 270 keeps him above the floor even where the offset points 90 px
      // below a creature that stands on it. If he doesn't fit there, he stays where he was.
      at = {clamp(at.x, 60, b.level->level_size.x - 60), clamp(at.y, 60, 270)};
      if (b.explorer->fits({}, at)) b.explorer->jump_to(at);
      watch(.7, c);
      if (!seen) break;
      // The push goes away from the explorer: he is on the left when off.x is negative, and then
      // the blow drives to the right. Burning comes from that side alone; the fourth blow dazes
      // for half a second.
      c.take_hit({.at = c.pos + Vec2{8, 0},
        .effect = blow == 1        ? "freeze"
          : blow == 2 && off.x < 0 ? "burn"
                                   : "",
        .velocity = {off.x < 0 ? 300. : -300., 0},
        .daze = blow == 3 ? .5 : 0});
      c.recover("ice", .3);
    }
  }
  b.explorer->free(); // nobody is there
  watch(1, c);
  // Far more than the 1e6 it was last given. The 60 frames after it leave time for the death to
  // play out.
  if (seen) c._damage(1e9);
  b.run(60);
  CHECK(!seen);
  tree.change([&] {
    return make<Portrait>([&](Portrait &p) {
      p.c = make_creature(kind);
      p.c->_setup();
    });
  });
  b.run(1);
  CHECK(!b.app.drawn().empty());
}
const Rows<Each> here{{"nobody is stuck and all can be drawn:", keys_of<Kind>, live}};
} // namespace

TEST_CASE("Shoved and pulled, creatures go up a slope too") {
  Bench b(HILLS, "tiles: jungle");
  b.player(29, 8);
  Creature &c = *spawn(*b.level, "crawler", Cell{16, 8}.centre());
  b.run(60);
  Vec2 from = c.pos;
  c._reel = 1, c._shoved = {600, 0};
  b.run(30);
  CHECK(c.pos.x > from.x + 90);
  CHECK(c.pos.y < from.y - 16);
}

TEST_CASE("A patch finds its ground, harms between its waking and its end, and spares who wears the right gear") {
  static int drawn;
  // The local name hides the group of all patches, which is therefore written ::patches below.
  static const Rows<Patch> patches{{.key = "test_patch",
    .life = 2,
    .wakes = .5,
    .sleeps = .5,
    .half = {20, 10},
    .up = 8,
    .down = 48,
    .spares = {"hazard_suit"},
    .draw = [](Pen &, double, double, Vec2) { drawn++; }}};
  for (bool suit : {false, true}) {
    CAPTURE(suit);
    Bench b({"#        #", "#        #", "#        #", "##########"});
    b.player(3, 2).run(5);
    if (suit) GameState::gear.add("hazard_suit");
    lay(*b.level, "test_patch", b.explorer->pos - Vec2{0, 10});
    // The floor begins at y 96, which is 76 px below this point and beyond the 48 of down. So one
    // patch remains, not two.
    lay(*b.level, "test_patch", {200, 20}); // no ground so near
    b.run(1);
    CHECK(::patches.size() == 1);
    int64_t before = b.explorer->health;
    // With the frame before, 29 frames or .48 s: just short of the .5 s at which it wakes. Ten
    // more make .65 s, when it has struck once.
    b.run(28);
    CHECK(b.explorer->health == before);
    b.run(10);
    CHECK(b.explorer->health == before - !suit);
    // 129 frames in all are 2.15 s, past its life of 2 s.
    b.run(90);
    CHECK(::patches.size() == 0);
  }
  CHECK(drawn > 0);
}

namespace {
const std::vector<std::string> HALL{"##############################", "#                            #",
  "#                            #", "#                            #", "#                            #",
  "#                            #", "##############################"};
struct Hall : Bench { // nobody shoots at who has just come in
  Hall() : Bench(HALL) { player(3, 5).run(40); }
  Creature &put(const char *kind, int x, int y = 5) {
    return *spawn(*level, kind, Cell{x, y}.centre(), [](Creature &c) { c.no_champion = true; });
  }
  static Impact shot(int way) { return {.velocity = {300. * way, 0}}; }
};
} // namespace

TEST_CASE("A floeback's ice turns four shots from the front, and none from behind") {
  Hall h;
  Creature &c = h.put("floeback", 14);
  c.hp = c.max_hp = 100;
  h.run(2);
  for (int i = 0; i < 6; i++) {
    double before = c.hp;
    // A shot that flies the way the creature faces comes from behind. The direction is read anew
    // each time, so it may turn between shots. Shots 1 to 4 hit the ice, and shot 5 gets through.
    c.take_hit(Hall::shot(i ? -c.direction : c.direction)); // the first from behind
    CHECK((c.hp < before) == (i == 0 || i == 5));
  }
}
TEST_CASE("A mite's death throws three splinters, an icicle's end two") {
  Hall h;
  h.put("frost_mite", 8).hazard_hurt(9);
  CHECK(enemy_shots.size() == 3);
  h.run(120);
  CHECK(enemy_shots.size() == 0);
  h.put("icicle_mimic", 3, 1);
  h.explorer->_invulnerable = 99;
  // The splinters don't last, so the highest count of any frame is kept, not the last one.
  size_t most = 0;
  h.run(3).player(4, 5);
  for (int i = 0; i < 60; i++) h.run(1), most = max(most, enemy_shots.size());
  CHECK(most == 2);
}
TEST_CASE("What lives under ceilings comes over who stands still, and strikes him") {
  for (std::string kind : {"leech", "bone_lamprey", "cable_spider", "geiger_tick", "pitcher_vine", "snare_polyp"})
    for (int off : {-45, -24, 24, 45}) {
      CAPTURE(kind);
      CAPTURE(off);
      Hall h;
      h.player(14, 5).run(2);
      Creature &c = h.put(kind.c_str(), 14, 1);
      // It hangs up to 45 px to one side of him and is turned towards him.
      c.pos.x += off, c.direction = off < 0 ? 1 : -1;
      bool struck = false;
      for (int i = 0; i < 600 && !struck; i++) h.run(1), struck = h.explorer->health < h.explorer->max_health;
      CHECK(struck);
    }
}
TEST_CASE("Nobody stands safe for ever between the shots of a fan") {
  for (const char *kind : {"junction_box", "fairy_cap"}) {
    CAPTURE(kind);
    Hall h;
    h.put(kind, 13);
    int blows = 0;
    for (int i = 0; i < 1500; i++) {
      blows += h.explorer->health < 5;
      // Counted and refilled in each frame, so a blow counts once and he never dies of them.
      h.explorer->health = 5;
      h.player(5, 5).run(1);
    }
    CHECK(blows >= 2);
  }
}
TEST_CASE("What is thrown in an arc comes down on whoever stands still, also on a ledge") {
  for (const char *kind : {"sling_troll", "pika", "snow_vole", "pitcher", "scab_mortar", "puffball", "furze",
         "spittlebug", "mud_pot", "splinter_maw", "fumarole"})
    for (int high : {0, 2}) {
      CAPTURE(kind);
      CAPTURE(high);
      // Row 10 is the lowest open row. With high at 2, rows 10 and 9 become a ledge seven cells
      // wide, and he stands on it in row 8.
      std::vector<std::string> hall(12, "#                            #");
      hall.front() = hall.back() = HALL[0];
      for (int i = 0; i < high; i++) hall[size_t(10 - i)] = "#######                      #";
      Bench b(hall);
      int blows = 0;
      b.player(5, 10 - high).run(40);
      Creature &c = *spawn(*b.level, kind, Cell{13, 10}.centre(), [](Creature &c) { c.no_champion = true; });
      for (int i = 0; i < 900; i++) {
        blows += b.explorer->health < 5;
        b.explorer->health = 5;
        c.pos.x = Cell{13, 10}.centre().x; // not by touch
        b.player(5, 10 - high).run(1);
      }
      CHECK(blows >= 2);
    }
}
TEST_CASE("All shots of a fan leave its flower, also those that strike the ground") {
  for (const char *kind : {"needle_cactus", "fairy_cap", "stone_lily"}) {
    CAPTURE(kind);
    Hall h;
    h.put(kind, 10);
    h.player(15, 5);
    for (int i = 0; i < 180 && !enemy_shots.size(); i++) h.run(1);
    double top = 1e9, bottom = -1e9;
    // Measured in the first frame that has shots: they must all still be near one height, the
    // flower's, whichever way they fly.
    for (Shot *s : enemy_shots) top = min(top, s->pos.y), bottom = max(bottom, s->pos.y);
    CHECK(enemy_shots.size() > 2);
    CHECK(bottom - top < 8);
  }
}
TEST_CASE("Who runs at the explorer stops at a ledge, unless it is reckless") {
  for (auto &[kind, falls] : {std::pair{"mud_snapper", true}, {"wild_drudge", false}}) {
    CAPTURE(kind);
    Bench b({"#                      #", "#                      #", "#                      #",
      "##########             #", "##########             #", "##########             #", "########################"});
    b.player(12, 2).run(40);
    Creature &c = *spawn(*b.level, kind, Cell{7, 2}.foot() - Vec2{0, 20}, [](Creature &c) { c.no_champion = true; });
    c.direction = 1;
    bool ran = false;
    for (int i = 0; i < 90; i++) {
      b.explorer->jump_to({12 * 32, c.pos.y}); // as if he hung in the air
      b.run(1);
      ran |= c._rush > 0;
    }
    CHECK(ran);
    // The ledge's top is at y 96. A middle below 112 means that the creature has gone over the
    // edge.
    CHECK((c.pos.y > 3.5 * 32) == falls);
  }
}
