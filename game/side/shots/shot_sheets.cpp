// All shots side by side, for eyes.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/services/documents.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/kinds.hpp"

namespace {
// Turns one entry of the weapons document into a spec for the sheet, with defaults for what the
// entry leaves out. The long lifetime keeps the shot in the air until its picture is taken. A
// charged one reads "charge_size" and falls back to radius 10 instead of 4.
ShotSpec of_gun(const std::string &id, const Value &w, bool charged = false) {
  return {.weapon_id = id,
    .lifetime = 9,
    .color = w("color", Color("#ffe08a")),
    .accent = w("accent", UNSET),
    .radius = w(charged ? "charge_size" : "size", charged ? 10. : 4.),
    .effect = w("effect", ""),
    .element = w("element", ""),
    .charged = charged};
}

// Guns in the order of their document, then charged shots, and those of creatures. Each flies in a lane of its own.
Image flying() {
  return contact::ages({640, 180}, 2, {.1}, [] {
    int n = 0;
    // Six lanes to a row, 105 px apart, rows 25 px apart: the eighth shot (n = 7) starts at -195,
    // -50. Since n counts only what is fired, a gun that is passed over leaves no gap.
    auto lane = [&](const ShotSpec &spec, Vec2 way = {300, 0}) {
      fire(*tree.scene, {-300. + 105 * (n % 6), -75. + 25 * (n / 6)}, way, spec);
      n++;
    };
    // Cuts and the three named guns take no lane. Cuts, the sickle and the seam charge are shown
    // by thrown(), the latter two with their own classes, which a plain Shot here would not show.
    for (auto &[id, w] : GameState::data("ground_weapons").items())
      if (w("effect", "") != "slash" && id != "sickle" && id != "thornbloom" && id != "seam_charge")
        lane(of_gun(id, w, id == "charge"));
    lane({.lifetime = 9, .color = "#ffb04a", .radius = 10, .charged = true});
    // Only the green has red below .7 (0x9d is about .62), so it alone gets radius 5; the violet,
    // at about .71, stays at 4. `always_flies` is needed because a creature's shot otherwise holds
    // its fire when unseen.
    for (Color c : {Color("#ff5a4a"), Color("#b45cff"), Color("#9dff5a")})
      lane({.lifetime = 9, .color = c, .radius = c.r < .7 ? 5. : 4., .from_player = false, .always_flies = true},
        {120, 30});
    lane({.lifetime = 9, .color = "#9dff5a", .from_player = false, .fall = 300, .always_flies = true}, {100, 60});
    for (const char *thing : {"stone", "seed", "bone", "thorn", "shell", "bubble"})
      lane({.lifetime = 9,
             .color = "#c8a878",
             .radius = 5,
             .look = thing,
             .from_player = false,
             .fall = 300,
             .always_flies = true},
        {100, 60});
    lane({.lifetime = 9, .color = "#5ab8e8", .radius = 14, .look = "wave"});
    lane({.lifetime = 9, .color = "#e8f4ff", .radius = 12, .look = "cloud"});
  });
}

Image thrown() {
  return contact::ages({240, 110}, 2, {.03, .07, .12}, [] {
    // Without a player Sickle::step() ends the sickle in its first step. He stands far below the
    // shots, out of their way.
    tree.scene->add<Explorer>([](Explorer &p) { p.pos = {0, 300}; }); // for whom the sickle flies
    fire<SeamCharge>(*tree.scene, {-100, -30}, {60, 0}, {.lifetime = 9});
    fire<SeedShot>(*tree.scene, {-60, -30}, {60, 0}, {.lifetime = 9});
    fire<Sickle>(*tree.scene, {-10, -30}, {60, 0}, {.color = "#e8b060", .radius = 7});
    tree.scene->add<FallingRock>([](FallingRock &r) { r.pos = {50, -30}; });
    // The three cuts of the chain: the second sweeps the other way, the third is heavy and wider.
    for (int cut = 0; cut < 3; cut++)
      fire(*tree.scene, {-80. + 75 * cut, 20}, {70, 0},
        {.lifetime = 9,
          .color = "#e8ecf4",
          .radius = cut == 2 ? 26. : 20,
          .effect = "slash",
          .swing = cut,
          .swing_dir = cut == 1 ? -1 : 1,
          .heavy = cut == 2});
  });
}

// What they leave where they strike: without an element, then by element; below, charged.
Image ends() {
  return contact::ages({330, 130}, 1.9, {.03, .1}, [] {
    double x = -135;
    for (const char *element : {"", "fire", "ice", "shock", "blade", "blast"}) {
      constexpr Color OF[] = {"#ffe08a", "#ff8a3a", "#bfefff", "#7ab0ff", "#e8ecf4", "#ffb86a"};
      // The column gives the index of the color: shock is at x = 27, and (27 + 135) / 54 = 3. A
      // new element needs a color in OF as well, or the index runs past its end.
      Color c = OF[std::lround((x + 135) / 54)];
      // Each is ended right after it is fired, so only what it leaves behind is in the picture.
      for (bool charged : {false, true})
        fire(*tree.scene, {x, charged ? 30. : -35}, {300, 0},
          {.color = c, .radius = charged ? 10. : 4, .element = element, .charged = charged})
          .pop();
      x += 54;
    }
  });
}

// One picture for each SurgeMove row, put together in a column, so a new row shows up here by
// itself.
Image surges() {
  std::vector<Image> all;
  for (const SurgeMove &m : rows<SurgeMove>())
    all.push_back(contact::ages({300, 110}, 1.4, {.04, .12, .3}, [&] {
      Player &p = tree.scene->add<Explorer>();
      // The outer flyers hang higher: -42 at x = -110, but -32 at -60. Their 1000 hp let them
      // outlast the move, so that later ages still show them.
      for (double x : {-110., -60., 70., 120.}) spawn(*tree.scene, "flyer", {x, -20 - abs(x) / 5})->hp = 1000;
      tree.settle();
      m.begin(p);
    }));
  return contact::column(all);
}
const Rows<Contact> here{{"shots", flying}, {"shots_thrown", thrown}, {"shots_end", ends}, {"surges", surges}};
} // namespace
