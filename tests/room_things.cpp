// What stands in rooms and is opened, used, struck or read.
#include "tests/bench.hpp"
#include <doctest/doctest.h>

TEST_CASE("the doors of a room are made of what suits it") {
  struct Case {
    const char *id, *meta, *family, *variant;
  };
  for (Case c : {Case{"verdant_gate", "theme: jungle", "root", "temple"},
         {"verdant_gate", "theme: jungle\ndoors: iron", "iron", "temple"},
         {"verdant_gate", "theme: jungle\ndoors: brass", "root", "temple"},
         {"mirefen_pump_hall", "theme: toxic", "steel", "temple"},
         {"rustfang_hold", "theme: station\ntiles: rusty", "steel", "rusty"},
         {"anomaly_mining_rig", "theme: station", "wood", "temple"},
         {"anomaly_leviathan_gut", "theme: station", "bone", "flesh"},
         {"anomaly_leviathan_gut", "theme: station\ndoors: ice", "ice", "flesh"}}) {
    CAPTURE(c.meta);
    DoorLook look = Bench({"   ", "###"}, c.meta, c.id).level->door_look;
    CHECK(look.family == c.family);
    CHECK(look.variant == c.variant);
  }
}

TEST_CASE("a door's leaf goes where its kind of door takes it") {
  struct Case {
    const char *family;
    double open;
    std::vector<std::pair<double, double>> rows; // that the leaf's parts fill, from the door's middle
  };
  screen::keeps_drawn = true;
  for (const Case &c : {Case{"wood", 0, {{-44, 44}}}, {"wood", .01, {{-44, 44}}}, {"wood", .5, {{-44, 0}}},
         {"stone", .5, {{0, 44}}}, {"steel", .5, {{-44, -22}, {22, 44}}}, {"wood", 1, {}}, {"steel", 1, {}}}) {
    CAPTURE(c.family);
    CAPTURE(c.open);
    struct Door : Node {
      const Case *c = nullptr;
      void draw(Draw &d) override {
        DoorLook look = HATCH_ART::look_for({}, c->family);
        HATCH_ART::draw_hatch(d, 3, look, look.light, c->open, 0);
      }
    };
    tree.change([&] {
      return make<Door>([&](Door &d) {
        d.pos = {100, 100};
        d.c = &c;
      });
    });
    tree.advance(0);
    screen::draw(false);
    std::vector<std::pair<double, double>> rows;
    for (const Drawn &d : screen::drawn())
      if (d.kind == Drawn::PICTURE && d.bounds.w == 24) rows.emplace_back(d.bounds.y - 100, d.bounds.bottom() - 100);
    CHECK(rows == c.rows);
  }
  screen::keeps_drawn = false;
  tree.clear();
}

TEST_CASE("a wreck is plated where its part of the room is rock") {
  Bench b({"          ", "  ##  ##  ", "  ######  ", "##########"}, "hull: 2,1,7,2");
  screen::keeps_drawn = true;
  screen::draw(false);
  Image hull;
  for (const Drawn &d : screen::drawn())
    if (d.kind == Drawn::PICTURE && d.tex.size() == Vec2{6 * TILE, 2 * TILE}) hull = d.tex.image();
  screen::keeps_drawn = false;
  REQUIRE(hull.w);
  for (int y : {1, 2})
    for (int x = 2; x < 8; x++) {
      Rect cell((x - 2) * TILE, (y - 1) * TILE, TILE, TILE);
      CHECK(hull.crop(cell).empty() == (b.level->grid.at(x, y) != '#'));
    }
}
