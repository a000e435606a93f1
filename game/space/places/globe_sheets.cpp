// Contact sheets of worlds and of what hangs on them.
#include "engine/core/files.hpp"
#include "game/fx/contact.hpp"
#include "game/services/galaxy.hpp"
#include "game/space/places/globe.hpp"
#include "game/space/places/location.hpp"

namespace {
// Rows of worlds with their names.
Image gallery(const std::vector<Value> &worlds, double radius, Vec2 sun = {-.821, -.570}) {
  // ROW goes twice into the height of a cell, as margin and as the line for the name: at radius 80
  // a cell is 184 wide and 208 high.
  constexpr double ROW = 24;
  double side = 2 * radius + ROW;
  // The radius must leave room for at least one world across, since rows and columns are found by
  // dividing by it.
  int across = int(VIEW.x / side), down = max(1, int(VIEW.y / (side + ROW)));
  std::vector<Image> all;
  for (size_t first = 0; first < worlds.size(); first += size_t(across * down)) {
    size_t n = min(worlds.size() - first, size_t(across * down));
    // The last page is only as high as its rows need: 12 worlds at 5 across take 3.
    all.push_back(contact::drawing(
      {VIEW.x, (side + ROW) * std::ceil(double(n) / across)}, 1,
      [&](Draw &d) {
        for (size_t i = 0; i < n; i++) {
          const Value &info = worlds[first + i];
          // Whole-number division gives the row, its remainder the column: with 5 across, world 7
          // stands in row 1, column 2, both counted from 0.
          Vec2 at{side * (double(i % size_t(across)) + .5), (side + ROW) * double(i / size_t(across)) + side / 2};
          Material globe = make_globe(info, radius);
          // What goes beyond the radius is fitted to the cell, or it would be drawn over its
          // neighbours.
          if (globe.num("reach") > 1 || globe.num("tall") > 1) globe = fit(globe, side);
          // The sun is set last, so that one light falls on the whole sheet.
          draw_globe(d, globe.set("sun_dir", sun), at);
          d.text(info("name", ""), at + Vec2{-side / 2, side / 2}, {.align = Ink::CENTRE, .width = side});
        }
      },
      "#06070e"));
  }
  return contact::column(all);
}

Image globes() {
  std::vector<Value> styles, features, worlds;
  for (const GlobeStyle &s : rows<GlobeStyle>())
    styles.push_back(Value::dict({{"id", s.key}, {"name", s.key}, {"look", s.key}}));
  for (const Feature &f : rows<Feature>()) {
    // The same plain world under each feature, so that only the feature differs. Its own key
    // switches it on; the egg takes two numbers instead of a 1.
    Value info = Value::dict({{"id", f.key}, {"name", f.key}, {"look", "barren"}, {"color", "#8a7a6a"}});
    features.push_back(info.set(f.key, std::string_view(f.key) == "egg" ? Value::list({1.4, 30.}) : Value(1)));
  }
  // A place that gives no kind counts as a planet here.
  for (const std::string &file : files::list("data/systems", ".json"))
    for (auto &[_, place] : GameState::system(file.substr(0, file.rfind('.')))["locations"].items())
      if (among(place("kind", "planet"), "planet moon")) worlds.push_back(place);
  return contact::column(
    {gallery(styles, 80), gallery(styles, 80, {.9, .43}), gallery(features, 80), gallery(worlds, 140)});
}

// Each thing that hangs on places, alone.
Image dressings() {
  // What a record has to say where a plain `true` won't do; the loop below looks it up by the
  // dressing's key.
  const std::pair<const char *, Value> HOW[] = {{"companion", Value::dict({{"phase", 1.9}, {"dist", 1.5}})},
    {"lane", 20}, {"lighthouse", 60}, {"arm", -30}, {"stacks", Value::list({-60, -40, 150})}};
  std::vector<Image> all;
  auto show = [&](Value info) {
    info.set("radius", 60).set("name", info("name", "")).set("color", "#7a9ac0").set("accent", "#ffd27a");
    all.push_back(contact::ages(
      {420, 230}, 1, {.1, 1.5, 3},
      [&] { tree.scene->add<Node>([](Node &n) { n.z = 9; }).add<Location>([&](Location &l) { l.info = info; }); },
      "#06070e"));
  };
  for (const Dressing &d : rows<Dressing>())
    if (!d.always) {
      // The first of its kinds stands for them all.
      Value info = Value::dict({{"id", d.key}, {"name", d.key}, {"kind", split(d.kinds, " ")[0]}}), how = true;
      for (auto &[key, value] : HOW)
        if (std::string_view(key) == d.key) how = value;
      show(info.set(d.key, how));
    }
  for (bool torn : {false, true})
    show(Value::dict({{"id", "rift"}, {"name", torn ? "torn" : "whirl"}, {"kind", "anomaly"}, {"torn", torn}}));
  return contact::column(all);
}

const Rows<Contact> sheets{{"globes", globes}, {"dressings", dressings}};
} // namespace
