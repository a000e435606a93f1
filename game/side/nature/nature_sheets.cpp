// What lives on some worlds, each on its own ground: at rest, and as soon as somebody comes.
#include "game/fx/contact.hpp"
#include "game/services/hud.hpp"
#include "game/services/message_log.hpp"
#include "game/services/record.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
// Nine rows, which HIGH in paint_place() counts on; the "@@" ends the grid, and the lines of a
// place's `meta` follow it. The right pool has ten cells, enough for the six that pool_fish asks
// for, the left only five.
const char *const GROUND = "#                                      #\n#                                      #\n"
                           "#                                      #\n#                                      #\n"
                           "#                          ####        #\n#           ###            ####        #\n"
                           "#         #######       #########~~~~~##\n#################~~~~~###########~~~~~##\n"
                           "########################################\n@@\n";
struct Place {
  const char *id, *meta;
};
// The order matters: each sheet takes two neighbours by index, so a row put in between changes the
// pairs after it.
constexpr Place PLACES[] = {
  {"verdant_meadow", "theme: jungle\nground: #4a5a3a\nsky: #86b8a0\nliquid: spring"},
  {"glasir_meadow", "theme: garden\nground: #6a5a3a\nsky: #8a7a60\nliquid: spring"},
  {"holt_meadow", "theme: jungle\nground: #5a4a3a\nsky: #c8b0a0\nliquid: spring"},
  {"dustmere_meadow", "theme: desert\nground: #b08a58\nsky: #c8a070\nliquid: spring"},
  {"ringmoor_meadow", "theme: jungle\nground: #4a4050\nsky: #8a80a0\nliquid: spring"},
  {"thole_meadow", "theme: ice\nground: #6a8aa8\nsky: #8aa0b8\nliquid: spring"},
  {"mycel_meadow", "theme: jungle\nground: #6a5a70\nsky: #8a7aa0\nliquid: spring\nstalks: 14 -1 1.5; 20 0 1"},
  {"verdant_cave", "theme: jungle\nground: #4a5a3a\nsky: #141c28\ninside: cave\nliquid: spring"},
};

// Builds the place as a real room, runs it, and returns two pictures, the calm one above the
// startled one. The room, the current level and the tree stay set to it afterwards.
Image paint_place(const Place &p) {
  constexpr int WIDE = 1280, HIGH = 9 * TILE;
  set_room(parse_room(p.id, std::string(GROUND) + p.meta));
  GameState::current_level = p.id;
  tree.change([] { return make<Level>(); });
  // A step of no time comes between the change of scene and the first use of level().
  tree.advance(0);
  PIX::wait_for_jobs();
  for (Hud *h : hud) h->visible = false;
  level()->view->zoom = 1;
  Image both(WIDE, 2 * HIGH + 2);
  for (int startled : {0, 1}) {
    // At -400 he is outside the room, too far off to scare anything, and two hundred px or more of
    // margin remain. At 600 he stands in its midst.
    player()->jump_to({startled ? 600. : -400., 5. * TILE});
    // Calm life gets 120 steps to settle; the startled gets only 20, so that flight is caught
    // before it is over.
    for (int i = 0; i < (startled ? 20 : 120); i++) tree.advance(STEP);
    screen::draw();
    PIX::wait_for_jobs();
    MessageLog::clear();
    // Only this second drawing is copied. The first one may ask for pictures that are still being
    // made, and messages are cleared in between so that none covers the view.
    screen::draw();
    // Cuts a band of the room's height from the middle of the screen. The second goes 2 px below
    // the first, which is why `both` is 2 * HIGH + 2 high.
    both.copy(screen::picture(), Rect(0, (VIEW.y - HIGH) / 2, WIDE, HIGH), {0, startled * (HIGH + 2)});
  }
  return both;
}
Image sheet(size_t from) { return contact::column({paint_place(PLACES[from]), paint_place(PLACES[from + 1])}); }
const Rows<Contact> here{{"nature", [] { return sheet(0); }}, {"nature_more", [] { return sheet(2); }},
  {"nature_bare", [] { return sheet(4); }}, {"nature_dark", [] { return sheet(6); }}};
} // namespace
