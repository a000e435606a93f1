// Every picture of the story as its cutscene shows it, at three moments of its clock.
#include "game/fx/contact.hpp"
#include "game/services/documents.hpp"
#include "game/services/planes.hpp"
#include "game/story/cutscene.hpp"

static Image story() {
  std::vector<Image> all;
  for (auto &[id, scene] : GameState::data("story")["cutscenes"].items()) {
    int n = 0;
    std::string before;
    for (auto &[_, panel] : scene["panels"].items()) {
      // Takes the art of the panel before, so it must be built before the exchange below
      // overwrites that. The number counts skipped panels too.
      Moment moment{.panel = n++, .cutscene = id, .words = panel("text", ""), .before = before};
      std::string art = panel("art", "starfield");
      // Neighbours with the same art would give the same picture, unless the words hold a tally.
      if (art == std::exchange(before, art) && !holds(moment.words, "{tally}")) continue;
      Image ages = contact::ages(VIEW, 1, {.6, 2.5, 7},
        [&] { tree.scene->add<Picture>([&](Picture &p) { p.plane = Plane::STORY, p.art = art, p.moment = moment; }); });
      all.push_back(ages.resize(ages.w / 2, ages.h / 2));
    }
  }
  return contact::column(all);
}
static const Rows<Contact> here{{"story", story}};
