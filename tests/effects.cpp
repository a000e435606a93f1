/*
 * Plays effects in a small App and checks what they leave behind: drawn shapes, emitters and
 * labels in the tree, the camera's shake and the speed of the clock. Most cases build a Stage,
 * whose node becomes the tree's scene and holds a camera with a shake attached, then call an
 * effect, let the app run and look again. Options, now.scale and tree.paused are shared state, so
 * the order of calls within a case matters.
 */
#include "game/fx/effects.hpp"
#include "engine/app.hpp"
#include "game/fx/boss_cards.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/options.hpp"
#include "game/side/player/explorer.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>

namespace {
// What a pen leaves on a few pixels round the node's origin: '#' once, '2' where something is covered twice.
std::string penned(const std::function<void(const Pen &)> &f, Rect part = {-4, -3, 8, 6}) {
  App app;
  Node &scene = tree.root.add<Node>();
  fx(scene, {100, 100}, {}, [&](Pen &p, double) { f(p); });
  app.steps(1);
  std::string out;
  for (int y = 0; y < part.h; y++, out += '\n')
    for (int x = 0; x < part.w; x++) {
      int times = 0;
      // Bounds are tested at the middle of each pixel: with the default part the first character
      // stands for the point (96.5, 97.5), as the node is at (100, 100).
      for (const Drawn &d : app.drawn()) times += d.bounds.has(part.at() + Vec2{100.5 + x, 100.5 + y});
      // The string has nine characters, for 0 to 8 covers; anything above 8 reads as 8.
      out += ".#2345678"[min(times, 8)];
    }
  // The expected pictures are raw strings that begin with a line break, so this one needs it too.
  return "\n" + out;
}

// A scene with a camera that shakes.
struct Stage {
  // The app comes first because the references below are set in order of declaration: node needs
  // the tree, camera needs node, and shake needs camera.
  App app;
  Node &node = tree.root.add<Node>();
  Camera &camera = node.add<Camera>();
  SHAKE::Shake &shake = SHAKE::attach(camera);
  Stage() { tree.scene = &node; }
  // Options outlive a stage, so a case that turned these two down would change the ones after it.
  ~Stage() {
    Options::set_value("particles", "high");
    Options::set_value("screen_shake", true);
  }
  // Goes through the tree depth first, a parent before its children. The node it starts from is
  // not in the result, and neither are nodes already freed, though their children are still
  // visited.
  template <class T> std::vector<T *> all(Node *under = nullptr) {
    std::vector<T *> found;
    for (Node *n : (under ? under : &node)->children()) {
      if (T *t = as<T>(n); t && !n->freed()) found.push_back(t);
      for (T *t : all<T>(n)) found.push_back(t);
    }
    return found;
  }
};
} // namespace

TEST_CASE("a pen's shapes in whole pixels") {
  struct Case {
    const char *what;
    std::function<void(const Pen &)> draw;
    const char *shows;
  };
  // Takes the pen by value, so the caller's own pen keeps its direction.
  auto left = [](Pen p) {
    p.dir = -1;
    return p;
  };
  // Six pixels across, then four down. At width 2, two plain strokes would overlap at the corner,
  // and the picture would show a 2 there.
  std::vector<Vec2> hook{{-3, -2}, {3, -2}, {3, 2}};
  for (const Case &c : {
         Case{"a bent band covers nothing twice",
           [&](const Pen &p) {
             p.path(hook, {1, 1, 1, .5}, 2);
           },
           R"(
.#######
.#######
......##
......##
......##
........
)"},
         {"facing left it is the same, mirrored",
           [&](const Pen &p) {
             left(p).path(hook, {1, 1, 1, .5}, 2);
           },
           R"(
#######.
#######.
##......
##......
##......
........
)"},
         {"small discs are round between pixels too",
           [](const Pen &p) {
             p.disc({.4, -.3}, 2, {});
           },
           R"(
........
...##...
..####..
..####..
...##...
........
)"},
         {"blocks of two",
           [](Pen p) {
             p.grid = 2;
             // Both coordinates go by even pixels: the start at (-3, -2) shows as a block from
             // (-4, -2), and the slope becomes a single step two pixels high.
             p.line({-3, -2}, {3, 1}, {});
           },
           R"(
........
####....
####....
....####
....####
........
)"},
         {"turned in its own frame, then mirrored",
           [&](const Pen &p) {
             // The quarter turn takes (x, y) to (-y, x): a rect over x 1 to 3 and y -1 to 0 comes
             // to x 0 to 1 and y 1 to 3, and the mirror then puts it at x -1 to 0. Mirrored first,
             // it would end up above the origin.
             left(p).turned({}, PI / 2).rect({1, -1, 2, 1}, {});
           },
           R"(
........
........
........
........
...#....
...#....
)"},
         {"what stays in the room is neither moved nor mirrored",
           [&](const Pen &p) {
             Pen q = left(p);
             q.at = {3, 3};
             // (99, 99) is a place in the scene. The node stands at (100, 100), so the rect begins
             // at (-1, -1) from it, whatever at and dir say.
             q.room({99, 99}).rect({0, 0, 3, 1}, {});
           },
           R"(
........
........
...###..
........
........
........
)"},
       }) {
    INFO(c.what);
    CHECK(penned(c.draw) == c.shows);
  }
}

TEST_CASE("a hit flash whitens a figure, but not what is drawn raw") {
  App app;
  fx(tree.root.add<Node>(), {}, {}, [](Pen &p, double) {
    p.flash = true;
    p.rect({0, 0, 1, 1}, {"#ff0000", .5}).raw().rect({0, 0, 1, 1}, "#ff0000");
  });
  app.steps(1);
  REQUIRE(app.drawn().size() == 2);
  // The flash replaces the colour and keeps the alpha of .5.
  CHECK(app.drawn()[0].color == Color{1, 1, 1, .5});
  CHECK(app.drawn()[1].color == Color("#ff0000"));
}

TEST_CASE("an effect ends after its life, on the clock it goes by") {
  App app;
  Node &scene = tree.root.add<Node>();
  now.scale = .5;
  fx(scene, {}, {.life = .5}, [](Pen &, double) {});
  fx(scene, {}, {.life = .5, .real = true}, [](Pen &, double) {});
  fx(scene, {}, {}, [](Pen &, double) {});
  // run() counts real seconds. At half speed .6 of them are .3 on the game clock, so only the real
  // effect has ended. After the next .6 the game clock is at .6, past the life of .5, and the
  // other goes too. The one with no life given stays.
  app.run(.6);
  CHECK(scene.children().size() == 2);
  app.run(.6);
  CHECK(scene.children().size() == 1);
}

TEST_CASE("the player's setting thins all particles out") {
  Stage s;
  struct Case {
    const char *setting;
    int wanted, made;
  };
  // Low halves 8 to 4, but a single particle stays one, so that small effects don't vanish
  // altogether.
  for (const Case &c : {Case{"high", 8, 8}, {"low", 8, 4}, {"low", 1, 1}}) {
    Options::set_value("particles", c.setting);
    CHECK(PFX::emitter(s.node, {}, {.amount = c.wanted}).row.amount == c.made);
  }
  Options::set_value("particles", "off");
  // An emitter is handed out even when particles are off, hidden and with nothing living in it.
  // burst() gives a false result instead, so its callers have to check.
  Emitter &still = PFX::emitter(s.node, {}, {.preprocess = 1});
  s.app.run(.5);
  CHECK(!still.visible);
  CHECK(still.living() == 0);
  CHECK(!PFX::burst(s.node, {}, {}));
  PFX::Light &lamp = PFX::light(s.node, 20, {});
  s.app.steps(1);
  CHECK(lamp.shown()); // for the dark, which it lights all the same
  for (const Drawn &d : s.app.drawn()) CHECK(d.tex != lamp.tex);
}

TEST_CASE("a burst ends by itself, and comes only where something still is") {
  Stage s;
  Node &gone = s.node.add<Node>();
  // A freed node can still be reached here, but nothing may be hung on it any more; the same goes
  // for a node that was never put into the tree.
  gone.free();
  CHECK(!PFX::burst(gone, {}, {}));
  auto loose = make<Node>();
  CHECK(!PFX::burst(*loose, {}, {}));
  PFX::sparks(s.node, {}, "#ff0000");
  CHECK(s.all<Emitter>().size() == 1);
  s.app.run(.5);
  CHECK(s.all<Emitter>().empty());
}

TEST_CASE("glows are enlarged by whole factors") {
  Stage s;
  struct Case {
    int radius, picture, times;
  };
  // Pictures have a radius of 8, 16, 32 or 64 here, and whole factors only come near the radius
  // asked for: 24 becomes 16 times 2, which is 32, while 44 goes down to 32 and 45 up to 64.
  for (const Case &c : {Case{10, 8, 1}, {24, 16, 2}, {44, 32, 1}, {45, 64, 1}, {96, 64, 2}}) {
    PFX::Light &l = PFX::light(s.node, c.radius, {});
    CHECK(l.tex.w() == 2 * c.picture);
    CHECK(l.scale.x == c.times);
  }
}

TEST_CASE("the camera trembles and jolts, no more than it may, and comes to rest") {
  Stage s;
  SHAKE::kick(.6);
  SHAKE::kick(.6);
  // Kicks add up, but .6 and .6 stop at 1.
  CHECK(s.shake._trauma == 1);
  // The vector gives only the direction, so (0, 3) with strength 4 makes (0, 4). The weaker punch
  // of 3 after it changes nothing; the one of 20 replaces it, cut down to 9.
  SHAKE::punch({0, 3}, 4);
  SHAKE::punch({1, 0}, 3);
  CHECK(s.shake._punch == Vec2{0, 4});
  SHAKE::punch({1, 0}, 20);
  CHECK(s.shake._punch == Vec2{9, 0});
  s.app.steps(1);
  CHECK(s.camera.shake != Vec2{});
  s.app.run(.6);
  // Compared exactly: the shake has to end at zero, not just fade towards it.
  CHECK(s.camera.shake == Vec2{});

  Options::set_value("screen_shake", false);
  SHAKE::kick(1);
  SHAKE::punch({1, 0});
  // The option covers the hit stop as well, so the clock keeps its full speed.
  SHAKE::hit_stop();
  CHECK(s.shake._trauma == 0);
  CHECK(s.shake._punch == Vec2{});
  CHECK(now.scale == 1);
}

TEST_CASE("a hit stop ends in real time, and leaves other slow motion alone") {
  Stage s;
  SHAKE::hit_stop(.1);
  CHECK(now.scale == SHAKE::STOP_SCALE);
  // A pause must not hold up the end of the stop, or the slow clock would outlast it.
  tree.paused = true;
  s.app.run(.2);
  CHECK(now.scale == 1);
  SHAKE::hit_stop(.1);
  // Something else takes over the clock while the stop lasts. The end of the stop must not set it
  // back to 1, and a stop that comes later must not override the .5 either.
  now.scale = .5;
  s.app.run(.2);
  CHECK(now.scale == .5);
  SHAKE::hit_stop(.1);
  CHECK(now.scale == .5);
}

TEST_CASE("a blast shakes a camera that is near") {
  struct Case {
    double size, away, kick;
  };
  // Size and distance both count: a size of 32 kicks by .2 at 250 away, by .1 at 550 and not at
  // all at 850, while 19 does nothing even on the spot.
  for (const Case &c : {Case{19, 0, 0}, {32, 250, .2}, {32, 550, .1}, {32, 850, 0}, {200, 0, .7}}) {
    // A new stage for each row, since kicks would add up on a shared one.
    Stage s;
    explosion({c.away, 0}, c.size);
    CHECK(s.shake._trauma == doctest::Approx(c.kick));
    s.app.run(4);
    CHECK(s.node.children().size() == 1); // the camera
  }
}

TEST_CASE("a cue does all that its row says; what is heard and felt, only near the player") {
  Stage s;
  const Cue cue{.sparks = {5, 100, 0, "#ff0000"}, .dust = {6, 40}, .boom = {5}, .kick = .3, .stop = .1, .near = 500};
  Player &p = s.node.add<Explorer>();
  players.join(p);
  for (double away : {600., 400.}) {
    p.pos = {away, 0};
    play(cue, {}, "#00ff00");
    auto made = s.all<Emitter>();
    REQUIRE(made.size() == 2);
    CHECK(made[0]->row.amount == 5);
    // The row's own colour wins over the one given to play(). The dust names none and takes the
    // given green, at an alpha of .85.
    CHECK(made[0]->row.colors[2] == Color("#ff0000"));
    CHECK(made[1]->row.colors[0] == Color{"#00ff00", .85});
    CHECK(s.shake._trauma == (away < 500 ? .3 : 0));
    CHECK(now.scale == (away < 500 ? SHAKE::STOP_SCALE : 1));
    // Lets the emitters, the shake and the stop run out, so that the next round finds only its
    // own.
    s.app.run(1);
  }
}

TEST_CASE("a picture breaks into pieces that hold enough of it") {
  Stage s;
  Image full(56, 56, {255, 0, 0, 255}), specks(56, 56);
  // Leaves 28 single pixels along the diagonal, too few in any one piece for it to be made.
  for (int i = 0; i < 56; i += 2) specks.set(i, i, Color{});
  shatter(s.node, Texture(specks), {});
  shatter(s.node, {}, {});
  // The same moment at which the full picture below is in pieces, so an empty list here means that
  // none were made.
  s.app.run(.2);
  CHECK(s.app.drawn().empty());
  shatter(s.node, Texture(full), {});
  s.app.steps(1);
  CHECK(s.app.drawn().size() == 1);
  s.app.run(.2);
  CHECK(s.app.drawn().size() == 28);
  s.app.run(.8);
  CHECK(s.app.drawn().empty());
}

TEST_CASE("scorch marks share a place of their own, and the oldest go first") {
  Stage s;
  for (int i = 0; i < 45; i++) scorch(s.node, {100 * i, 0}, {});
  CHECK(s.node.children().size() == 2); // the camera, and they
  s.app.steps(1);
  double first = 1e9;
  for (const Drawn &d : s.app.drawn()) first = min(first, to_world(d.bounds.at()).x);
  // The leftmost mark left is the one at 500, so marks 0 to 4 have gone and 40 remain. Its bounds
  // begin a little before its centre, and the 10 makes up for that: 492, say, still gives 5.
  CHECK(int(first + 10) / 100 == 5);
}

TEST_CASE("a scorch mark goes along with what bears it, and ends with it") {
  Stage s;
  Body &lift = s.node.add<Body>([](Body &b) { b.shapes = {Shape::box(20, 10)}, b.moves = true; });
  scorch(lift, {}, {});
  s.app.steps(1);
  double from = s.app.drawn().at(0).bounds.x;
  lift.move_to({50, 0});
  s.app.steps(1);
  CHECK(s.app.drawn().at(0).bounds.x == from + 50);
  // The body itself stays in the tree; with its shape off there is nothing left to bear the mark.
  lift.shapes[0].on = false;
  s.app.steps(1);
  CHECK(s.app.drawn().empty());
}

TEST_CASE("words that are said at once stand one above the other, and above the damage") {
  Stage s;
  damage_number({}, 12);
  for (const char *said : {"Double!", "Point Blank!", "Rampage!"}) float_text({}, said, {});
  s.app.run(.4);
  std::vector<Drawn> all = s.app.drawn();
  REQUIRE(all.size() == 4);
  // The list follows the order of the calls, damage first. y grows downwards, so each text stands
  // at least 10 pixels above the one before.
  for (int i : {1, 2, 3}) CHECK(all[i].bounds.centre().y <= all[i - 1].bounds.centre().y - 10);
}

TEST_CASE("damage as it is written") {
  struct Case {
    double amount;
    const char *text;
  };
  // Below ten one decimal is kept unless it is zero: 3.46 gives 3.5, but 8.97 rounds to 9.0 and
  // reads 9. 9.96 rounds up to 10, and 12.4 loses its decimal.
  for (const Case &c : {Case{4, "4"}, {3.46, "3.5"}, {9.96, "10"}, {12.4, "12"}, {0, "0"}, {8.97, "9"}})
    CHECK(damage_text(c.amount) == c.text);
}

TEST_CASE("a sum of quick hits stays with a target that flies off") {
  Stage s;
  Node &target = s.node.add<Node>();
  for (int i = 0; i < 30; i++) {
    s.app.run(.08);
    damage_number({20. * i, 0}, 1, "", &target);
  }
  // The last hit was at 20 times 29, that is 580. This number has no target, so it stands alone
  // there and marks the place from which the sum may be less than 50 away.
  damage_number({580, 0}, 7); // where it is now
  std::vector<Drawn> all = (s.app.steps(1), s.app.drawn());
  REQUIRE(all.size() == 2);
  CHECK(all[0].text == "30");
  CHECK(distance(all[0].bounds.centre(), all[1].bounds.centre()) < 50);
}

TEST_CASE("quick hits on one target add up, until their kind changes or time passes") {
  Stage s;
  Node &target = s.node.add<Node>();
  auto shown = [&] {
    s.app.steps(1);
    std::string all;
    for (const Drawn &d : s.app.drawn()) all += d.text + " ";
    return all;
  };
  damage_number({}, 3, "", &target);
  // Each pause of .3 is short enough, though the third hit comes .6 after the first: the time
  // counts from the latest hit. The .5 further down is too long.
  s.app.run(.3);
  damage_number({}, 3, "", &target);
  s.app.run(.3);
  damage_number({}, 2.5, "", &target);
  CHECK(shown() == "8.5 ");
  damage_number({}, 4, "weak", &target);
  // Crits are not added up even with each other, and the plain hit after them begins a new number
  // instead of going back to the 8.5.
  damage_number({}, 5, "crit", &target);
  damage_number({}, 5, "crit", &target);
  damage_number({}, 1, "", &target);
  CHECK(shown() == "8.5 4 5! 5! 1 ");
  s.app.run(.5);
  damage_number({}, 1, "", &target);
  CHECK(shown() == "8.5 4 5! 5! 1 1 ");
  s.app.run(1);
  CHECK(shown() == "");

  // The option silences damage and small words; big ones and labels with a wanted function still
  // show.
  Options::set_value("damage_numbers", false);
  damage_number({}, 3);
  float_text({}, "small", {});
  float_text({}, "BIG", {}, true);
  FloatLabel &tag = float_label(target, {}, "tag", {}, [] { return .5; });
  CHECK(shown() == "BIG tag ");
  // wanted is asked again as the label lives on. A value as low as .005 counts as hidden, and
  // having no function at all means that the label shows.
  tag.wanted = [] { return .005; };
  CHECK(shown() == "BIG ");
  tag.wanted = nullptr;
  CHECK(shown() == "BIG tag ");
  target.free();
  CHECK(shown() == "BIG ");
  // Stage does not restore this option, so the case does it.
  Options::set_value("damage_numbers", true);
}

TEST_CASE("bosses that show themselves together share a card, which no pause holds") {
  Stage s;
  // The text is split at the comma into title and epithet.
  BossIntro &card = boss_intro("Ask, the first", {});
  CHECK(card.title == "Ask");
  CHECK(card.epithet == "the first");
  s.app.run(1);
  CHECK(&boss_intro("Embla", {}) == &card);
  // Both names are on the card already, so neither is added again. With two bosses on it the
  // epithet goes, as it would fit only one.
  boss_intro("Embla, the second", {});
  boss_intro("Ask", {});
  CHECK(card.title == "Ask and Embla");
  CHECK(card.epithet == "");
  tree.paused = true;
  s.app.run(1.7);
  CHECK(tree.root.children().size() == 1);
  // With nothing before the comma there would be no title, so the text stays whole.
  CHECK(boss_intro(", nobody", {}).title == ", nobody");
}

TEST_CASE("a boss's fall slows the game for a second of real time") {
  Stage s;
  // The stop is still on when the fall begins; the fall's .35 has to win, and the end of the stop
  // must not cut it short.
  SHAKE::hit_stop(); // the blow that felled it
  boss_death("IT HAS FALLEN", "Oh.", {});
  s.app.run(.9);
  CHECK(now.scale == .35);
  CHECK(now.game == doctest::Approx(.9 * .35).epsilon(.1));
  s.app.run(.2);
  CHECK(now.scale == 1);
  s.app.run(3.4);
  CHECK(tree.root.children().size() == 1);

  boss_death("IT HAS FALLEN", "", {});
  // The scene changes in the middle of the slow motion, which has to give the clock back and take
  // its words away with it.
  tree.change([] { return make<Node>(); });
  s.app.steps(2);
  CHECK(now.scale == 1);
  CHECK(tree.root.children().size() == 1);
}

TEST_CASE("the escape clock") {
  Started s;
  // Does nothing by itself, since enter and step are empty, and adds up only the damage that comes
  // as a hazard.
  struct Hurt : Explorer {
    int lost = 0;
    void enter() override {}
    void step(double) override {}
    void hurt(int amount, Vec2, bool, bool hazard) override { lost += hazard ? amount : 0; }
  };
  Hurt &p = tree.root.add<Hurt>();
  GameState::current_level = "cinder_core";
  GameState::credits = 0;
  start_escape(10, "haven_port", {"Run!", "A door slams.", "It's over."});
  CHECK(s.said == std::vector<std::string>{"Run!"});
  s.app.run(5); // nobody is there yet
  auto shown = [](const Drawn &d) { return d.text == "GET OUT  ·  THE PORT"; };
  CHECK(std::any_of(s.app.drawn().begin(), s.app.drawn().end(), shown));
  players.join(p);
  tree.paused = true;
  s.app.run(5);
  tree.paused = false;

  SUBCASE("pays for each whole second left") {
    // Neither the 5 seconds without a player nor the 5 in the pause counted, so 2.5 of the 10 are
    // left. Two whole seconds pay 50 credits.
    s.app.run(7.5);
    GameState::current_level = "haven_port";
    s.app.run(.5);
    CHECK(GameState::credits == 50);
    CHECK(escape_running());
    CHECK(p.lost == 0);
    CHECK(holds(s.said.back(), "A door slams."));
  }
  SUBCASE("waits in space, and ends where he lands next") {
    players.leave(p);
    s.app.run(12);
    CHECK(escape_running());
    // Coming down at another place ends the clock with neither pay nor harm.
    GameState::space_location = "elsewhere";
    players.join(p);
    s.app.run(.5);
    CHECK(!escape_running());
    CHECK(p.lost + GameState::credits == 0);
  }
  SUBCASE("stands still while the player dies, and hurts when it runs out") {
    p._dying = p.controls_locked = true;
    s.app.run(11);
    CHECK(p.lost == 0);
    // Eleven seconds have passed without harm, and now the 10 begin to run. The controls are still
    // locked, which does not hold the clock.
    p._dying = false;
    s.app.run(10.2);
    CHECK(p.lost == 2);
    CHECK(GameState::credits == 0);
    CHECK(s.said.back() == "It's over.");
  }
  // doctest runs the case anew for each subcase and comes through here each time, so this holds
  // after every one of the endings.
  s.app.run(1.5);
  CHECK(!escape_running());
  start_escape(10, "haven_port");
  start_escape(10, "haven_port");
  CHECK(escape_running());
  GameState::reset(); // it does not go on in another game
  CHECK(!escape_running());
}
