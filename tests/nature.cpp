// Plants and small animals of a room: they take notice of the explorer, and then all is as before.
#include "game/side/enemies/creature.hpp"
#include "game/side/nature/birds.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/shots/shot.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// A room 90 columns wide in which one kind of growth is planted and then judged by what is drawn.
// The cases plant with grow, bring the explorer near with come_to or send him off with jump_to,
// let run count the steps, and compare what shown finds before and after. Cases that need water or
// a second cave build a Bench of their own.
struct Meadow : Bench {
  explicit Meadow(const std::string &meta = "theme: jungle")
    : Bench(parse_room("verdant_test", [&] {
        std::string all = std::string(90, '#') + "\n";
        // Rows 1 to 11 are open and two rows of rock lie below, so player(x, 11) stands him on the
        // floor.
        for (int y = 1; y < 12; y++) all += "#" + std::string(88, ' ') + "#\n";
        return all + std::string(90, '#') + "\n" + std::string(90, '#') + "\n@@\n" + meta;
      }())) {
    player(80, 11);
    run(2);
  }
  Living &grow(const char *key) {
    DecorRoom room(*level);
    // The fixed seed gives make the same throws on each run. What it plants is taken to be the
    // level's last child, hence the check that a child was added.
    Rng rng(5);
    size_t before = level->children().size();
    row<Decor>(key)->make(room, rng);
    REQUIRE(level->children().size() > before);
    auto *all = as<Living>(level->children().back());
    REQUIRE(all);
    run(2);
    return *all;
  }
  std::vector<Drawn> shown(const Node &n) {
    std::vector<Drawn> own;
    for (const Drawn &d : app.drawn())
      if (d.node == n.id) own.push_back(d);
    return own;
  }
  // The explorer goes where one of them is seen.
  Vec2 come_to(const Node &n) {
    for (int x = 78; x > 2; x -= 8) {
      player(x, 11).run(2);
      auto all = shown(n);
      if (all.empty()) continue;
      // Taken before the jump, because bounds are on the screen and the view may move with him.
      Vec2 at = to_world(all[0].bounds.centre());
      explorer->jump_to({at.x, explorer->pos.y});
      return at;
    }
    FAIL("nothing of it shows");
    return {};
  }
};
} // namespace

TEST_CASE("small animals flee from the explorer, and none comes back before his eyes") {
  Meadow m;
  Living &all = m.grow("critters");
  m.come_to(all);
  size_t before = m.shown(all).size();
  // Seven seconds at 60 steps each, with the explorer standing by: one that came back in his sight
  // would be counted again.
  m.run(60 * 7);
  CHECK(m.shown(all).size() < before);
}

TEST_CASE("birds rise when somebody comes near or shoots past, and settle elsewhere once he is far") {
  Meadow m;
  m.grow("flock");
  Flock *f = nullptr;
  for (Flock *one : flocks) f = one;
  for (bool shoots : {false, true}) {
    CAPTURE(shoots);
    // The second round starts with birds that the first has just driven up, so they get up to a
    // minute to settle.
    for (int i = 0; i < 60 && !f->grazing(); i++) m.run(60);
    REQUIRE(f->grazing());
    // With the flock at 1000, far is 2600; with it at 2000, far is 200. In the round with the shot
    // he waits there, so that the shot alone can rouse them.
    Vec2 at = f->middle(), far{at.x > 1400 ? 200 : 2600, m.explorer->pos.y};
    m.explorer->jump_to(shoots ? far : Vec2{at.x + 40, far.y});
    if (shoots) fire(*m.level, at - Vec2{0, 40}, {10, 0}, {.always_flies = true});
    m.run(3);
    CHECK(!f->grazing());
    m.explorer->jump_to(far);
  }
}

TEST_CASE("fronds shut at once when somebody comes, and open when he has been gone for a while") {
  Meadow m;
  Living &fronds = m.grow("fronds");
  Vec2 at = m.come_to(fronds);
  m.run(12);
  // The picture stands for the state. It is that of the frond nearest to at.x, so that the same
  // one is compared though several are drawn.
  auto nearest = [&] {
    Texture found;
    double best = 1e9;
    for (const Drawn &d : m.shown(fronds))
      if (double far = abs(to_world(d.bounds.centre()).x - at.x); far < best) best = far, found = d.tex;
    return found;
  };
  Texture shut = nearest();
  // Towards the middle of the room, and not so far that the frond is out of view: nearest would
  // then return an empty texture.
  m.explorer->jump_to(m.explorer->pos + Vec2{at.x > 1400 ? -200 : 200, 0});
  m.run(60);
  CHECK(nearest() == shut);
  m.run(60 * 5);
  CHECK(nearest() != shut);
}

TEST_CASE("whoever stands on a lily pad jumps as from the ground, however deep it has sunk") {
  std::vector<std::string> rows(12, "#" + std::string(40, ' ') + "#");
  rows[10] = "#P       " + std::string(24, '~') + "        #";
  rows.push_back(rows[11] = std::string(42, '#'));
  Bench b(rows, "liquid: spring");
  auto jump = [&] {
    double from = b.explorer->pos.y, top = from;
    b.hold("jump");
    // y grows downwards, so the top of the jump is the smallest y.
    for (int i = 0; i < 40; i++) top = min(top, b.run(1).explorer->pos.y);
    b.release("jump").run(60);
    return from - top;
  };
  b.player(4, 10).run(60);
  double high = jump();
  int pads = 0;
  for (int x = 10; x < 32; x++) {
    b.player(x, 9).run(90);
    // Here he has fallen between two pads, or stands on rock.
    if (!b.explorer->on_floor || b.explorer->floor()->terrain) continue;
    pads++;
    CHECK(jump() == doctest::Approx(high).epsilon(.05));
  }
  CHECK(pads > 2);
}

TEST_CASE("a cut shortens the grass before it, which grows back") {
  Meadow m;
  Living &grass = m.grow("grass");
  m.player(40, 11).run(2);
  // A sum over the pieces in view, so the explorer has to stay in one place between two
  // measurements.
  auto height = [&] {
    double all = 0;
    for (const Drawn &d : m.shown(grass)) all += d.bounds.h;
    return all;
  };
  double before = height();
  REQUIRE(before > 0);
  fire(*m.level, m.explorer->pos + Vec2{0, 8}, {60, 0}, {.lifetime = .1, .radius = 40, .swing = 1});
  m.run(10);
  double cut = height();
  CHECK(cut < before);
  m.run(60 * 25);
  CHECK(height() == doctest::Approx(before).epsilon(.02));
}

TEST_CASE("what grows keeps to open ground that is level enough, at its distance") {
  Meadow m;
  DecorRoom room(*m.level);
  Rng rng(1);
  auto all = on_floor(room, rng, {.apart = 50});
  REQUIRE(all.size() > 10);
  for (size_t i = 1; i < all.size(); i++) CHECK(all[i].x - all[i - 1].x >= 48);
  // The meadow is 88 columns wide but just 11 open rows high, so no place has 12.
  CHECK(on_floor(room, rng, {.open = 12}).empty());
}

namespace {
// Rooms in which something of a kind grows, if need be on another throw of the dice.
Node &grown(Level &l, const char *key) {
  DecorRoom room(l);
  size_t before = l.children().size();
  // One throw may find no place, so seeds 1 to 49 are tried until a child appears.
  for (uint64_t seed = 1; l.children().size() == before && seed < 50; seed++) {
    Rng rng(seed);
    row<Decor>(key)->make(room, rng);
  }
  REQUIRE(l.children().size() > before);
  return *l.children().back();
}
} // namespace

TEST_CASE("a hive that is shot down falls upon the nearest creature in its cave, until its bees are spent") {
  Bench b(parse_room("verdant_test",
    "##############\n#            #\n#   #####    #\n#            #\n#            #\n#"
    "            #\n#            #\n#            #\n##############\n"
    "####     #####\n##############\n@@\ntheme: jungle"));
  b.player(11, 7).run(2);
  Node &hive = grown(*b.level, "hive");
  b.run(2);
  Creature &c = *spawn(*b.level, "crawler", Cell{3, 7}.foot() - Vec2{0, 9});
  c.hp = 50;
  // It sits in a pocket under the full row 8, cut off from the hive's cave, so the bees must leave
  // it alone however near it is.
  Creature &below = *spawn(*b.level, "crawler", Cell{6, 9}.foot() - Vec2{0, 9});
  below.hp = 50;
  // The hive is gone once it is spent, and the plain reference may not be used after that; this
  // one then reads as false.
  Ref<Node> there = hive;
  b.run(120);
  REQUIRE(c.hp == 50);
  fire(*b.level, hive.pos + Vec2{0, 9}, {1, 0}, {.damage = 0, .ghost = true});
  b.run(60 * 6);
  CHECK(c.hp < 48);
  CHECK(below.hp == 50);
  b.run(60 * 4);
  CHECK(!there);
}

TEST_CASE("a lily pad bears the explorer, sinks under him no deeper than it should, and comes up again") {
  Bench b(parse_room("verdant_test",
    "##############\n#            #\n#            #\n#            #\n####~~~~~~####\n####"
    "~~~~~~####\n##############\n@@\ntheme: jungle\nliquid: spring"));
  // A pad is told by being a one-way body and the first child of a Living.
  Body *pad = nullptr;
  for (Node *n : b.level->children())
    if (as<Living>(n) && !n->children().empty())
      if (Body *p = as<Body>(n->children()[0]); p && p->one_way) pad = p;
  REQUIRE(pad);
  double rest = pad->pos.y;
  b.explorer->jump_to(pad->pos - Vec2{0, 30});
  b.run(120);
  CHECK(b.explorer->floor() == pad);
  CHECK(abs(pad->pos.y - rest - 12) < 1);
  b.player(2, 3).run(60);
  CHECK(abs(pad->pos.y - rest) < 2);
}

TEST_CASE("one can run from a lily pad to the next") {
  std::string pool = "##" + std::string(60, '~') + "##\n", air = "#" + std::string(62, ' ') + "#\n";
  Bench b(parse_room("verdant_test",
    air + air + air + air + pool + pool + pool + std::string(64, '#') + "\n@@\ntheme: jungle\nliquid: spring"));
  std::vector<Body *> pads;
  for (Node *n : b.level->children())
    if (as<Living>(n) && !n->children().empty())
      if (Body *p = as<Body>(n->children()[0]); p && p->one_way)
        for (Node *one : n->children()) pads.push_back(as<Body>(one));
  int crossed = 0;
  for (size_t i = 1; i < pads.size(); i++) {
    // Gaps wider than 42 are not asked of him; the count at the end makes sure that enough pairs
    // remain.
    if (pads[i]->pos.x - pads[i - 1]->pos.x > 42) continue;
    b.explorer->jump_to(pads[i - 1]->pos - Vec2{0, 18});
    b.run(4).hold("move_right");
    for (int steps = 0; steps < 60 && b.explorer->pos.x < pads[i]->pos.x; steps++) b.run(1);
    CHECK(b.explorer->floor() == pads[i]);
    b.release("move_right").run(60);
    crossed++;
  }
  CHECK(crossed > 4);
}

TEST_CASE("a struck fish leaves health now and then, but not one after another") {
  Bench b(parse_room("verdant_test",
    "################\n#              #\n#              #\n#              #\n##~~~~~~~~~~~~##"
    "\n##~~~~~~~~~~~~##\n################\n@@\ntheme: jungle\nliquid: spring"));
  b.player(1, 3);
  Node &fish = grown(*b.level, "leaping_fish");
  auto strike_all = [&](int secs) {
    // Twenty rounds a second, 3 steps apart, and a shot lives .05 seconds, which is 3 steps as
    // well. Five pickups at most in 100 seconds means one in 20 on average.
    for (int i = 0; i < secs * 20; i++) {
      for (const Drawn &d : b.app.drawn())
        if (d.node == fish.id)
          fire(*b.level, to_world(d.bounds.centre()), {1, 0}, {.damage = 0, .lifetime = .05, .ghost = true});
      b.run(3);
    }
  };
  size_t before = pickups.size();
  strike_all(100);
  CHECK(pickups.size() > before);
  CHECK(pickups.size() <= before + 5);
}
