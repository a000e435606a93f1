/*
 * Times how long the distance behind a room takes to paint: the settings of a row give a look, the
 * look its layers, and each layer is painted by the Art that its gen names.
 */
#include "game/side/backdrop/backdrop.hpp"
#include "engine/core/work.hpp"
#include "tools/bench/bench.hpp"

namespace {
// All layers of a room for the first time, on all cores, as behind the fade.
double painted(const char *id, const char *settings) {
  // One row of rock is map enough, as no level is built from it.
  Outlook look(RoomLook(parse_room(id, std::string("####\n@@\n") + settings), {}));
  return median([&] {
    Layers layers = layers_of(look);
    each(int(layers.size()), [&](int i) {
      const Art *art = row<Art>(layers[size_t(i)].gen);
      CHECK_THAT(art->paint(layers[size_t(i)], art->palette).image.w > 0);
    });
  });
}
const Rows<Measure> here{{"distance", 125, "the distance behind a jungle room painted, all cores", 120, 'N',
                           [] { return painted("verdant_a", "sky: #1b2838"); }},
  {"far_distance", 125.5, "the same on the world that takes longest", 120, 'N',
    [] { return painted("vazozoze_a", "theme: desert"); }},
  {"wall", 126, "the long wall of a station painted", 200, 'N',
    [] { return painted("meridian_a", "theme: station\nsky: #10182a"); }}};
} // namespace
