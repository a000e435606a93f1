// Every room in which tests try machines, at five moments. Before the last two all that can be used is used.
#include "engine/core/files.hpp"
#include "game/fx/contact.hpp"
#include "game/services/hud.hpp"
#include "game/services/message_log.hpp"
#include "game/services/record.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr int SHOTS = 5;

// Plays one room and sets its five pictures side by side, 4 px apart. Each comes 76 steps after
// the last, so use() falls between steps 228 and 229.
Image paint_room(const std::string &id) {
  set_room(parse_room(id, files::read("tests/rooms/" + id + ".txt").value_or("")));
  GameState::current_level = id;
  tree.change([] { return make<Level>(); });
  tree.advance(0);
  for (Hud *h : hud) h->visible = false;
  level()->view->zoom = 1;
  PIX::wait_for_jobs();
  Vec2 size = level()->level_size;
  Image all(int(SHOTS * (size.x + 4)), int(size.y));
  for (int n = 0; n < SHOTS; n++) {
    if (n == 3)
      for (Machine *m : machines) m->use();
    for (int i = 0; i < 75; i++) tree.advance(STEP);
    screen::draw();
    // The first drawing asks for the sprites; once their jobs are done, one more step and a second
    // drawing give the picture that is kept.
    PIX::wait_for_jobs();
    MessageLog::clear();
    tree.advance(STEP);
    screen::draw();
    // Cuts the room out of the middle of the view, which fits at a zoom of 1 and for rooms no
    // larger than the view.
    all.copy(screen::picture(), Rect((VIEW - size) / 2, size), {n * (size.x + 4), 0});
  }
  return all;
}
Image sheet() {
  std::vector<Image> rooms;
  for (const std::string &file : files::list("tests/rooms", ".txt"))
    rooms.push_back(paint_room(file.substr(0, file.size() - 4)));
  return contact::column(rooms);
}
const Rows<Contact> here{{"machines", sheet}};
} // namespace
