#include "tools/bench/bench.hpp"

namespace {
// A megabyte of what saves hold: counters by name, places, lists of names.
Value long_game() {
  Value v;
  for (int i = 0; i < 9000; i++) {
    std::string id = "thing_" + std::to_string(i);
    v.edit("counters").set(id, i * 37);
    v.edit("times").set(id, i / 7.);
    v.edit("places").set(id, Vec2{i * .5, i / 3.});
    v.edit("seen").add("a_room_of_" + id);
  }
  return v;
}
const Rows<Measure> here{{"save", 130, "1 MB save written and parsed", 30, 'N', [] {
                            Value v = long_game();
                            CHECK_THAT(write(v).size() > 1000000);
                            return median([&] { CHECK_THAT(parse(write(v)).size() == v.size()); });
                          }}};
} // namespace
