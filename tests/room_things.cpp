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
