/*
 * Checks the ground of rooms in two ways: as something to stand on, and as a picture. Bench builds
 * a room from rows of characters, and the tests then move the explorer through it, strike its
 * walls or ask it about cells. The cases on painting need no room: they make a Grid, derive the
 * contours of floor and roof from it, and read the pixels that paint_ground returns. Rows are
 * counted from the top, and a cell is 32 wide, so cell x begins at 32 * x.
 */
#include "game/side/terrain/terrain.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/impact.hpp"
#include "tests/bench.hpp"
#include "tests/stones.hpp"
#include <doctest/doctest.h>

namespace {
// Each kind gets hills and a run of its own below, so a new kind of natural ground belongs in this
// list.
constexpr const char *NATURAL[] = {"jungle", "garden", "travertine", "desert", "silt", "ice", "lava", "toxic",
  "radioactive", "alien", "mine", "clot", "cerebral", "enamel", "scalp", "brow"};

// Hills of single steps under a sky, with creatures and objects here and there.
std::vector<std::string> hills(int seed, int w = 70, int h = 18) {
  // The same seed gives the same hills, so a failure can be repeated.
  Rng rng(seed);
  std::vector<std::string> rows(size_t(h), std::string(size_t(w), ' '));
  int top = 11;
  for (int x = 0; x < w; x++) {
    // The ground may rise or fall by one cell at every fourth column, between rows 7 and 15. The
    // first and last four columns stay level, which leaves room to start and turn round.
    if (x > 3 && x < w - 4 && x % 4 == 0) top = int(clamp(top + rng.whole(-1, 1), 7, 15));
    for (int y = top; y < h; y++) rows[size_t(y)][size_t(x)] = '#';
    // Things stand two columns after a step and so in the middle of a level stretch, not against
    // its edge.
    if (x > 3 && x < w - 4 && x % 4 == 2 && rng.chance(.3))
      rows[size_t(top - 1)][size_t(x)] = rng.chance(.5) ? 'E' : '*';
  }
  return rows;
}
} // namespace

TEST_CASE("whoever runs or jumps over natural ground of any kind meets no false wall and never loses it") {
  for (const char *kind : NATURAL) {
    Bench b(hills(int(hash(kind) % 1000)), std::string("tiles: ") + kind);
    std::string which = kind;
    CAPTURE(which);
    // Without a line the ground would be plain cells, and the rest would prove nothing.
    CHECK(!b.level->ground_line.runs.empty());
    // The stones are solid and would be counted as false walls.
    roll_away();
    Player &p = *b.explorer;
    // The test moves the body itself through slide, so the controls must not interfere.
    p.controls_locked = true;
    auto amid = [&] { return p.pos.x > 60 && p.pos.x < b.level->level_size.x - 60; };
    int air = 0, walls = 0, sunk = 0;
    for (double speed : {230., 520., -230., -520.}) {
      p.pos = {speed > 0 ? 70 : b.level->level_size.x - 70, 40};
      // Lets the body fall from the top until it stands, since the count of steps in the air has
      // to begin on the ground.
      for (p.velocity = {}, p.on_floor = false; !p.on_floor; p.velocity.y += 20) p.slide(STEP);
      // Ends at the first wall, too: a body that is stuck would otherwise run against it for good.
      while (amid() && !walls) {
        // No downward speed is given. On the way downhill it is slide that has to keep the body on
        // the ground, and each step in which it doesn't adds to air.
        p.velocity = {speed, 0};
        p.slide(STEP);
        air += !p.on_floor, walls += p.on_wall;
      }
    }
    Rng rng(hash(kind));
    p.pos = {500, 40};
    for (int i = 0; i < 1200; i++) {
      // Now it moves at random: a new speed every 40 steps, a jump now and then, and a fall that
      // is capped at 760.
      if (i % 40 == 0) p.velocity.x = rng.real(-520, 520);
      if (p.on_floor && rng.chance(.03)) p.velocity.y = -rng.real(200, 900);
      p.velocity.y = min(p.velocity.y + 1500 * STEP, 760);
      double x = p.velocity.x;
      p.slide(STEP);
      // Turned back towards x = 500 at a wall or near the ends of the room. Walls near the ends
      // are real ones, so the next line leaves them out.
      if (p.on_wall || !amid()) p.velocity.x = (p.pos.x < 500 ? 1 : -1) * abs(x);
      walls += p.on_wall && amid();
      // A body that doesn't fit where it stands has been pushed into the rock.
      sunk += !p.fits({}, p.pos);
    }
    CHECK(air == 0);
    CHECK(walls == 0);
    CHECK(sunk == 0);
  }
}

TEST_CASE("things stand on level ground, and know how high it is") {
  std::vector<std::string> rows{"#                        #", "#                        #",
    "#                        #", "#                        #", "#                        #",
    "#      C                 #", "##########################", "##########################",
    "##########################"};
  Bench b(rows, "tiles: desert");
  roll_away();
  const Contour &line = b.level->ground_line;
  double most = 0;
  // The floor begins at row 6, so its level is 6 * 32 = 192. Somewhere the line has to stray from
  // that by more than 5, or the level piece under the object would be no achievement.
  for (double x = 40; x < 760; x += 4) most = max(most, abs(line.y(x, 6) - 192));
  CHECK(most > 5);
  // The object stands in column 7, from 224 to 256; the line must be exactly level from 230 on and
  // up to 250.
  for (double x = 7 * 32 + 6; x < 8 * 32 - 6; x++) CHECK(line.y(x, 6) == 192);
  for (int x : {3, 12, 17}) { // a dropped body comes to rest where the room says the floor is
    b.player(x, 4).run(60);
    // The feet are 15 below the body's pos.
    CHECK(abs(b.explorer->pos.y + 15 - b.level->floor_at({x, 5}).y) < 5);
  }
  CHECK(b.level->floor_at({7, 2}) == Cell{7, 2}.foot()); // no line there
}

TEST_CASE("false rock covers what it hides without a trace, and no more than it has to") {
  std::vector<std::string> rows{"####################", "####          ######", "###           ######",
    "###           ??  ##", "###           ??  ##", "####################", "####################",
    "####################"};
  // The same room twice: in open the cells marked ? are air, in rock they are stone. What is
  // painted over open must look like rock.
  Grid open(rows), rock(rows);
  // -1 stands for a cell that nothing covers, 0 for one that belongs to the first cover.
  PerCell<int> covers(open, -1);
  for (int y : {3, 4})
    for (int x : {14, 15, 16, 17}) {
      open.set(x, y, ' '), rock.set(x, y, '#');
      covers(x, y) = 0;
    }
  TerrainStyle style = style_for("hvergel_test", "jungle", "#c8b8a0", "travertine", false, false);
  Contour floor(open, style.kind, {}, 1), roof(open, style.kind, {}, 2, true);
  // Puts all pieces of all layers together in one image, in the order in which they come, so that
  // two pictures can be compared pixel by pixel.
  auto whole = [&](const GroundPicture &layers) {
    Image all(open.w * TILE, open.h * TILE);
    for (auto &pieces : layers)
      for (const GroundPiece &p : pieces) all.blend(p.color.image(), {{}, p.color.size()}, p.at);
    return all;
  };
  GroundPicture hiding = paint_ground({open, style, floor, roof, {0, 0, 0, 0}, covers, 1});
  Image shut = whole(hiding), plain = whole(paint_ground({rock, style, floor, roof}));
  CHECK(shut == plain);
  // The first layer alone is the room without its cover: there the secret must be open, and the
  // twelve columns to the left must look as if there were no secret.
  Image room = whole({hiding[0]});
  CHECK(room.get(16 * TILE, 4 * TILE).a == 0);
  CHECK(room.crop({0, 0, 12 * TILE, 8 * TILE}) == plain.crop({0, 0, 12 * TILE, 8 * TILE}));
}

TEST_CASE("boards between an overhang and a floor show from end to end") {
  Grid open({"####################", "#######            #", "#######=====########", "#           ########",
    "#           ########", "#                  #", "####################", "####################"});
  for (const char *kind : {"travertine", "ice", "garden", "desert"})
    for (uint32_t seed : {2, 3, 4}) {
      CAPTURE(std::string(kind));
      TerrainStyle style = style_for("hvergel_test", "jungle", "#c8b8a0", kind, false, false);
      // The seed changes the shape of the roof, whose rock could otherwise happen to leave the
      // boards free.
      Contour floor(open, style.kind, {}, 1), roof(open, style.kind, {}, seed, true);
      int seen = 0;
      GroundPicture ground = paint_ground({open, style, floor, roof});
      // Counts painted pixels in two rows of the boards, 2 and 5 below their top edge. They span
      // columns 7 to 11, less 4 at either end, which makes 2 * (5 * 32 - 8) = 304.
      for (const GroundPiece &p : ground[0])
        for (int x = 7 * TILE + 4; x < 12 * TILE - 4; x++)
          for (int y : {2, 5}) {
            Vec2 at = Vec2{x, 2 * TILE + y} - p.at;
            seen += Rect{{}, p.color.size()}.has(at) && p.color.image().get(int(at.x), int(at.y)).a > 0;
          }
      CHECK(seen == 2 * (5 * TILE - 8));
    }
}

TEST_CASE("a secret is seen through while the player is in it, or behind it") {
  Bench b({"###########", "#   #     #", "#   #     #", "# P       #", "###########"}, "secret: 5 1 7 3");
  CHECK(b.level->hidden({7, 2}));
  CHECK(!b.level->hidden({2, 2}));
  Node *rock = nullptr;
  // The cover is known by its z of 5, the depth at which it lies in front of the player.
  for (Node *n : b.level->children())
    if (n->z == 5) rock = n;
  REQUIRE(rock);
  b.run(30);
  CHECK(rock->tint.a == 1);
  // Column 7 is inside the secret, column 9 is past it. Both have to make the rock fade, and 60
  // steps are enough for it.
  for (int x : {7, 9}) {
    b.player(x, 3).run(60);
    CHECK(rock->tint.a < .2);
  }
  b.player(2, 3).run(60);
  CHECK(rock->tint.a == 1);
}

TEST_CASE("a hollow wall breaks as a whole at one blow, for good") {
  Bench b({"########", "#  h   #", "#  hh h#", "#P hh  #", "########"});
  // A circle of radius 0 finds what is solid at the very centre of the cell.
  auto wall = [](int x, int y) { return bodies(Shape::circle(0), Cell{x, y}.centre()); };
  REQUIRE(wall(4, 3).size() == 1);
  REQUIRE(as<Hittable>(wall(4, 3)[0]));
  // The blow lands on the lowest cell. The one at (3, 1) belongs to the same wall through its
  // neighbours, while the one at (6, 2) is cut off by a gap and has to stay.
  as<Hittable>(wall(4, 3)[0])->take_hit({});
  for (bool next_visit : {false, true}) {
    // A fresh Level stands for the next visit; the broken wall has to be remembered outside the
    // room.
    if (next_visit) tree.change([] { return make<Level>(); });
    b.run(1);
    CHECK(wall(3, 1).empty());
    CHECK(wall(4, 3).empty());
    CHECK(wall(6, 2).size() == 1); // another one
  }
}

TEST_CASE("a sword breaks a hollow wall from either side") {
  for (int side : {-1, 1}) {
    CAPTURE(side);
    Bench b({"##########", "#   hh   #", "#   hh   #", "#P  hh   #", "##########"});
    GameState::give_ground_weapon("sword");
    b.player(side < 0 ? 3 : 6, 3).run(40);
    const char *toward = side < 0 ? "move_right" : "move_left";
    // Three steps towards the wall turn the explorer to face it before he strikes.
    b.hold(toward).run(3).release(toward).press("special").run(30);
    // The cell looked at is one row above him, and from the right it is also in the further
    // column, so it is gone only if the whole wall broke.
    CHECK(!solid(Cell{4, 2}.centre()));
  }
}

TEST_CASE("a stomp, and a long cut through rock, break hollow walls, too") {
  for (bool stomps : {true, false}) {
    CAPTURE(stomps);
    Bench b({"##########", "#P       #", "#        #", "#    # hh#", "####hh####", "##########"});
    // All three weapons are given in both rounds, so that the rounds differ in the move alone.
    for (const char *gun : {"blaster", "sword", "charge"}) GameState::give_ground_weapon(gun);
    GameState::abilities.set("stomp", true);
    // In the first round he drops onto the hollow floor at (4, 4). In the second he stands at (3,
    // 3), and his charged cut has to pass the plain rock at (5, 3) to reach the wall at (7, 3).
    if (stomps)
      b.player(4, 1).run(1).hold("move_down").hold("jump").run(40);
    else
      b.player(3, 3).run(40).hold("special").run(120).release("special").run(40);
    // Each move breaks its own wall and leaves the other, and the plain rock between them stays in
    // both rounds.
    CHECK(solid(Cell{4, 4}.centre()) != stomps);
    CHECK(solid(Cell{7, 3}.centre()) == stomps);
    CHECK(solid(Cell{5, 3}.centre()));
  }
}

TEST_CASE("the sky is not seen under ground") {
  // + has a back wall: a tunnel, the shaft in its floor, what lies between, and a secret. A ledge far above the ground,
  // the hole that leads down and a crack in the rock have none.
  std::vector<std::string> want{"                              ", "          ##########          ",
    "                              ", "                              ", "                              ",
    "                              ", "####    ######################", "####    ++++++++++##++##  ####",
    "####    ++++++++++##++##  ####", "############+++###############", "############+++###############",
    "##############################"};
  std::vector<std::string> cells = want;
  // The room is built without the marks, as open cells; they stay in want as the answer to compare
  // with.
  for (std::string &row : cells) std::replace(row.begin(), row.end(), '+', ' ');
  Bench b(cells, "secret: 20 7 21 8");
  PerCell<int> in = under_ground(*b.level);
  for (int y = 0; y < in.h; y++) {
    std::string row = cells[size_t(y)];
    // Marks are written over rock as well, so a back wall reported inside solid cells would show
    // as a difference.
    for (int x = 0; x < in.w; x++)
      if (in.at(x, y)) row[size_t(x)] = '+';
    CHECK(row == want[size_t(y)]);
  }
}

TEST_CASE("rock that is one thing is as solid and as square as its cells, and nothing grows on it") {
  std::vector<std::string> cells(14, std::string(60, ' '));
  for (int y = 10; y < 14; y++) cells[size_t(y)] = std::string(60, '#');
  // One block three cells wide and one a single cell wide, both two high and standing on the floor
  // that begins at row 10.
  for (size_t x : {20, 21, 22, 40}) cells[9][x] = cells[8][x] = '#';
  Bench b(cells, "theme: ice\ncarved: tooth 20 8 22 9\ncarved: pew 40 8 40 9");
  for (int x : {20, 21, 22, 40}) {
    CAPTURE(x);
    CHECK(b.level->solid_at(Cell{x, 8}.centre()));
    // Exactly the upper edge of row 8, 8 * 32 = 256, with none of the ups and downs of natural
    // ground.
    CHECK(b.level->floor_at({x, 7}).y == 8 * TILE);
    // Nothing may be placed in the cell above the carved rock.
    for (const PlacedProp &p : furniture(*b.level)) CHECK(!p.box.has(Cell{x, 7}.centre()));
  }
  CHECK(carved_boxes(b.level->file).size() == 2);
}
