/*
 * Paints the game's pictures in a scene made for the purpose and cuts them out of the drawn
 * screen. open() swaps the scene for a stage, drawing() takes one picture of it, and ages() steps
 * the tree on between several. The word `sheets` runs the function of each chosen row, writes the
 * result as a PNG and then puts an empty node in the stage's place.
 */
#include "game/fx/contact.hpp"
#include "engine/app.hpp"
#include "game/services/record.hpp"
#include <filesystem>
#include <fstream>

namespace {
struct Stage : Node {
  std::function<void(Draw &)> drawing;
  void draw(Draw &d) override { drawing(d); }
};

Stage &open(const std::function<void(Draw &)> &draw) {
  tree.change([&] { return make<Stage>([&](Stage &s) { s.drawing = draw; }); });
  tree.advance(0);
  return static_cast<Stage &>(*tree.scene);
}

Image shot(Rect part) {
  screen::draw();
  return screen::picture().crop(part);
}

const Rows<Word> words{{"sheets", "FOLDER KEY", "contact sheets of what the game paints; without a key, all of them",
  [](const std::string &line) -> std::string {
    auto parts = split(line, " ");
    std::string folder = parts[0];
    if (!screen::is_open()) return "there is no display to draw on";
    while (GameState::_fading) play_on(1); // the scene to come would cover them,
    play_on(20);                           // and the fade
    std::error_code fault;
    std::filesystem::create_directories(folder, fault);
    for (const Contact &c : rows<Contact>()) {
      if (parts.size() > 1 && parts[1] != c.key) continue;
      std::string name = folder + "/" + c.key + ".png";
      std::ofstream file(name, std::ios::binary);
      file << write_png(c.picture());
      tree.change([] { return make<Node>(); }); // what the drawing used has ended
      tree.advance(0);
      if (!file.flush()) return "\"" + name + "\" cannot be written";
    }
    return "";
  }}};
} // namespace

Image contact::drawing(Vec2 size, double zoom, const std::function<void(Draw &)> &draw, Color ground) {
  open([&](Draw &d) {
    d.rect({{}, size}, ground);
    draw(d);
  }).scale = {zoom, zoom};
  return shot({{}, size * zoom});
}

Image contact::ages(
  Vec2 size, double zoom, const std::vector<double> &secs, const std::function<void()> &begin, Color ground) {
  Stage &stage = open([&](Draw &d) { d.rect({size * -.5, size}, ground); });
  stage.add<Camera>([&](Camera &c) { c.zoom = zoom; });
  tree.settle();
  // Taken after settle(), the count parts what was there before from what begin() adds under the
  // root; the loop at the end frees only the latter.
  size_t services = tree.root.children().size();
  begin();
  Image all(int(size.x * zoom + 2) * int(secs.size()), int(size.y * zoom));
  double t = 0;
  for (size_t i = 0; i < secs.size(); i++) {
    // t runs on from picture to picture, so the ages must rise; 1e-6 keeps a rounding error from
    // adding a step.
    for (; t < secs[i] - 1e-6; t += STEP) tree.advance(STEP);
    Image one = shot({(VIEW - size * zoom) / 2, size * zoom});
    all.copy(one, {0, 0, one.w, one.h}, {double(i) * (one.w + 2), 0});
  }
  for (size_t i = services; i < tree.root.children().size(); i++) tree.root.children()[i]->free();
  return all;
}

Image contact::column(const std::vector<Image> &images, int gap) {
  int w = 0, h = 0;
  for (const Image &i : images) w = max(w, i.w), h += i.h + gap;
  // Each image brought a gap with it and the last gap is taken off here, so there must be at least
  // one image.
  Image all(w, h - gap);
  h = 0;
  for (const Image &i : images) {
    all.copy(i, {0, 0, i.w, i.h}, {0, h});
    h += i.h + gap;
  }
  return all;
}
