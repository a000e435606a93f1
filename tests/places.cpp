/*
 * Checks how places in space get their looks, from the record to the picture. Records are written
 * as JSON or built as a Value, and the style, the globe's material or a Location is made from
 * them. Colour and cordon also depend on the global flags, which are replaced before each flight.
 * The drawing test needs a real screen and reads back pixels, while the eclipse is read from the
 * material's inputs.
 */
#include "engine/core/log.hpp"
#include "game/space/places/globe.hpp"
#include "game/space/places/location.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

TEST_CASE("a world looks as its record says, else as its name or kind") {
  // The look comes first, in capitals or not. "rift" settles nothing, so the id decides and myr
  // gives ice; an unknown id leaves it to the kind, and without one the world is rocky.
  const std::pair<const char *, const char *> CASES[] = {{R"({"look": "VOLCANIC", "id": "myr"})", "volcanic"},
    {R"({"look": "rift", "id": "myr"})", "ice"}, {R"({"id": "nowhere", "kind": "moon"})", "moon"},
    {R"({"id": "nowhere"})", "rocky"}};
  for (auto [record, look] : CASES) {
    CAPTURE(record);
    CHECK(std::string(globe_style(json(record)).key) == look);
  }
}

TEST_CASE("a place looks as it has been since the last thing that happened there") {
  InSpace s;
  auto seen = [&](std::initializer_list<const char *> happened) {
    GameState::flags = Value::dict();
    for (const char *flag : happened) GameState::flags.set(flag, true);
    // cordon_later names flag:out alone, so "lit" changes the colour and leaves the place shut
    // off. With both set, the colour of "out" wins.
    s.fly(R"({"locations": [{"id": "gate", "name": "Gate", "kind": "station", "pos": [900, 0], "color": "#102030",
      "cordon": true, "color_later": {"flag:lit": "#ff0000", "flag:out": "#000000"}, "cordon_later": {"flag:out": false}}]})");
    const Location &gate = *sector()->places.at(0);
    return to_hex(gate.color()) + (gate.info("cordon", false) ? " shut off" : "");
  };
  CHECK(seen({}) == "#102030 shut off");
  CHECK(seen({"lit"}) == "#ff0000 shut off");
  CHECK(seen({"lit", "out"}) == "#000000");
}

TEST_CASE("every world can be drawn, and is lit from where its sun stands") {
  App app({.display = true});
  if (!screen::is_open()) return;
  GameState::start();
  GameState::current_system = "threshold"; // its sun stands at 0, 0
  std::vector<std::string> faults;
  // Whatever is logged from here on counts as a fault, since the list must be empty at the end.
  log_sink = [&](const LogLine &line) { faults.push_back(line.text); };
  Value all = Value::dict({{"look", "barren"}}); // one that has everything
  for (const Feature &f : rows<Feature>()) all.set(f.key, 1);
  std::vector<Value> worlds{all};
  for (const GlobeStyle &s : rows<GlobeStyle>()) worlds.push_back(Value::dict({{"look", s.key}, {"rings", false}}));
  for (Value &world : worlds)
    for (int side : {-1, 1}) {
      CAPTURE(world("look", ""));
      Material globe = make_globe(world.set("pos", Vec2{side * 1000, 0}), 40);
      tree.change([=] {
        struct Sky : Node {
          Material globe;
          void draw(Draw &d) override { draw_globe(d, globe, {100, 100}); }
        };
        return make<Sky>([&](Sky &s) { s.globe = globe; });
      });
      app.steps(1);
      screen::draw();
      Image image = screen::picture();
      double light[2] = {};
      for (int y = 70; y < 130; y++)
        for (int x = 70; x < 130; x++) {
          Rgba c = image.get(x, y);
          light[x >= 100] += c.r + c.g + c.b;
        }
      // The sun is at 0, so a world at -1000 has it to the right: side < 0 picks light[1], the
      // right half of the picture. The first world, with all its features, only has to draw
      // without a fault.
      if (&world != &worlds[0]) CHECK(light[side < 0] > 1.2 * light[side > 0]);
    }
  // The sink refers to the local faults, so it must be gone before that is.
  log_sink = nullptr;
  CHECK(faults == std::vector<std::string>{});
}

TEST_CASE("a moon darkens its world only while it passes before it") {
  for (auto [phase, shadow] : {std::pair{PI / 2, true}, {-PI / 2, false}, {0., false}}) {
    CAPTURE(phase);
    InSpace s;
    // With so long a period the two steps below hardly move the moon from its phase.
    Value world = json(R"({"id": "a", "radius": 100, "companion": {"dist": 2.2, "period": 1000}})");
    world.edit("companion").set("phase", phase);
    Location &l = sector()->add<Location>([&](Location &l) { l.info = world; });
    s.app.steps(2);
    auto at = std::ranges::find(l.globe.inputs, "eclipse", &Material::Input::name);
    REQUIRE(at != l.globe.inputs.end());
    CHECK((at->values[2] > 0) == shadow);
  }
}
