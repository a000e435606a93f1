// Each system's sky as a pilot sees it, with a ship and shots to judge it by; every sun; and what moves about a port.
#include "game/fx/contact.hpp"
#include "game/services/documents.hpp"
#include "game/space/bolt.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/sky/sky.hpp"
#include "game/space/sky/star.hpp"
#include "game/space/space_hud.hpp"

namespace {
// Time and drawing go in step, one draw for each STEP, so what only moves on when drawn gets its
// frames too.
void run(int frames) {
  for (int i = 0; i < frames; i++) {
    tree.advance(STEP);
    screen::draw(false);
  }
}
// The order matters. The first three frames let the change of scene happen, since sector() is
// asked for the new one right after. The ship is then moved and the jobs awaited again, as the
// view from there may want other pictures, and 60 more frames follow before the shots.
Image seen(const std::string &system, const Value &document, Vec2 from, int frames = 90) {
  tree.change([=] {
    GameState::current_scene = GameState::SPACE_SCENE;
    GameState::current_system = system;
    return make<Sector>([=](Sector &s) { s.system = document; });
  });
  run(3);
  PIX::wait_for_jobs();
  sector()->put_ship(from);
  space_hud()->visible = false;
  run(frames);
  PIX::wait_for_jobs();
  run(60);
  // Shots go last and get only 8 frames, so that they are still near the ship in the picture.
  for (double a : {-.5, -.2, .1, .4}) shoot(*sector(), from + polar(a, 60), polar(a, 700), {});
  run(8);
  screen::draw();
  return screen::picture();
}
Image half(const Image &i) { // each pixel is the middle of four, or dithered gas would show edges that it doesn't have
  // Halves of halves: each of the four weighs a quarter. An odd last row or column is dropped.
  return paint(i.w / 2, i.h / 2, [&](int x, int y) {
    Color a = mix(Color(i.get(2 * x, 2 * y)), Color(i.get(2 * x + 1, 2 * y + 1)), .5);
    return mix(a, mix(Color(i.get(2 * x + 1, 2 * y)), Color(i.get(2 * x, 2 * y + 1)), .5), .5);
  });
}
// Two beside each other, at half their size.
Image pairs(const std::vector<Image> &all) {
  // A row is 640 + 2 + 640 = 1282 wide, so the second picture starts at 642. With an odd count the
  // right half of the last row stays empty.
  std::vector<Image> rows;
  for (size_t i = 0; i < all.size(); i++) {
    if (i % 2 == 0) rows.push_back(Image(1282, 360));
    rows.back().blend(half(all[i]), {0, 0, 640, 360}, {i % 2 ? 642. : 0., 0});
  }
  return contact::column(rows);
}

Image skies() { // without what flies and lies about in them
  std::vector<Image> all;
  for (auto &[id, info] : GameState::data("galaxy")["systems"].items()) {
    // Only the sky, the radius and the suns are carried over into a fresh document.
    Value system = GameState::system(id), bare = Value::dict({{"sky", system("sky", "")}});
    for (const char *key : {"radius", "stars"}) bare.set(key, system[key]);
    // Seen from halfway between the middle and the place of arrival, or from the middle if there
    // is none.
    all.push_back(seen(id, bare, info("arrival", Vec2()) * .5));
  }
  return pairs(all);
}

// The same sun under each word for the sky, the empty one being the plain sun, so that a
// difference comes from the word alone; then a pair with its stream.
Image suns() {
  std::vector<Image> all;
  for (const char *sky : {"", "halo", "dust", "haze", "rays", "orrery", "pulsar"})
    all.push_back(seen("threshold",
      json(
        format(R"({"sky": "%s", "locations": [{"id": "a", "pos": [500, 300], "radius": 40}], "stars": {"center": [0, 0],
        "single": {"name": "Evenlight", "radius": 230, "color": "#ffe0a0", "corona": "#ff9a5a"}}})",
          {sky})),
      {440, 60}, 20));
  all.push_back(seen("twofold",
    json(R"({"stars": {"center": [0, 0], "stream": true, "pair": [{"name": "One", "radius": 110, "orbit": 230},
      {"name": "Two", "radius": 150, "orbit": 260, "color": "#8ac8ff", "corona": "#6a9aff"}]}})"),
    {0, 0}, 20));
  return pairs(all);
}

// Six pictures, two to a row: the three places after 30 frames, then the same after 200. The
// second row therefore holds the early planet and the late ring.
Image ports() {
  std::vector<Image> all;
  for (int frames : {30, 200})
    for (const char *place : {R"("kind": "station", "look": "ring", "queue": 35, "yard": 215, "patrol": 3)",
           R"("kind": "station", "look": "derelict", "cordon": true)", R"("kind": "planet", "sats": 5, "ringing": 3)"})
      all.push_back(seen("threshold",
        json(format(R"({"locations": [{"id": "a", "name": "Here", "pos": [0, 0], "radius": 105, "color": "#9ab0c8",
          "accent": "#7fe0c8", %s}]})",
          {place})),
        {230, -20}, frames));
  return pairs(all);
}
const Rows<Contact> here{{"skies", skies}, {"suns", suns}, {"ports", ports}};
} // namespace
