// Every kind of door: shut, half open, sealed, and those that want a blast or a key.
#include "game/fx/contact.hpp"
#include "game/side/doors/hatch_art.hpp"

namespace {
// Draws a sheet for looking over the doors, with one column for each sample room and one row for
// each condition. Every sample is turned into a room look the way its id, theme and ground ask
// for, and the doors are drawn from that with the game's own routine.
struct Sample {
  const char *id, *theme;
  Color ground;
};
constexpr Sample SAMPLES[] = {{"meridian_dock", "station", "#5a6478"}, {"rustfang_hold", "station", "#6a5444"},
  {"derelict_deck", "station", "#4a4e58"}, {"cinder_slope", "lava", "#4a2e2a"}, {"temple_court", "ruins", "#5a6a4a"},
  {"haven_port", "town", "#6a5a4a"}, {"jungle_crash", "jungle", "#4a5a3a"}, {"myr_plain", "ice", "#7aa0c0"},
  {"ossuary_steps", "alien", "#8a8070"}, {"anomaly_leviathan_gut", "alien", "#8a6070"}};

Image doors() {
  using namespace HATCH_ART;
  // Ten samples at 60 each fill the width of 600, so another sample needs a wider sheet. x is the
  // middle of a column, hence the step back by 30 for its ground.
  auto rows = [](double height, auto each) {
    return contact::drawing({600, height}, 2, [&](Draw &d) {
      double x = 30;
      for (const Sample &s : SAMPLES) {
        RoomLook room;
        room.id = s.id, room.theme = s.theme, room.ground = s.ground;
        room.style = style_for(s.id, s.theme, s.ground, "", false, false);
        d.place().rect({x - 30, 0, 60, height}, room.style.r[2]);
        each(d, x, look_for(room));
        x += 60;
      }
    });
  };
  return contact::column({rows(350,
                            [](Draw &d, double x, const DoorLook &look) {
                              draw_hatch(d.place({x, 60}), 3, look, look.light, 0, 0);
                              draw_hatch(d.place({x, 175}), 3, look, look.light, .5, .34);
                              draw_hatch(d.place({x, 290}), 3, look, SEALED, 0, 0, BARRED);
                            }),
    rows(140, [](Draw &d, double x, const DoorLook &look) {
      // Colours are given outright here, since a lock shows its own and not the lamp of the look.
      draw_hatch(d.place({x, 44}), 2, look, "#f0c040", 0, 0, BLAST);
      draw_hatch(d.place({x, 112}), 1, look, "#e04848", 0, 0, LOCK);
      d.pic(lock_badge("#e04848"), Vec2{-6, -8});
    })});
}
const Rows<Contact> sheets{{"doors", doors}};
} // namespace
