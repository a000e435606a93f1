// A star system with traffic: one step of it, and a frame beside a world.
#include "game/fx/pix.hpp"
#include "game/services/game_state.hpp"
#include "game/space/bolt.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/ships/trails.hpp"
#include "tools/bench/bench.hpp"

namespace {
constexpr int SHIPS = 20, SHOTS = 20;

struct Wanderer : SpaceBody {
  HullLook look;
  Trails *trails = nullptr;
  void enter() override {
    foes.join(*this);
    shapes = {Shape::circle(13)};
    trails = &add_trails(*this, look);
  }
  void step(double dt) override {
    steer(*this, player_ship()->pos, 1, {}, dt);
    trails->run({1});
  }
  void draw(Draw &d) override { draw_ship(d, *this, look, true); }
};

void fill_system() {
  GameState::start();
  GameState::current_system = "threshold";
  GameState::space_location = "verdant";
  tree.change([] {
    GameState::current_scene = GameState::SPACE_SCENE;
    return make<Sector>();
  });
  tree.advance(0);
  int i = 0;
  for (const HullShape &hull : rows<HullShape>())
    for (int n = 0; n < SHIPS / int(rows<HullShape>().size()) + 1 && i < SHIPS; n++, i++)
      sector()->add<Wanderer>([&](Wanderer &w) {
        w.look = {hull.key, "#8aa0b8", 1};
        w.pos = player_ship()->pos + polar(i, 150 + 10 * i);
      });
  for (int s = 0; s < 60; s++) tree.advance(STEP);
  PIX::wait_for_jobs();
}

double flight() {
  fill_system();
  double secs = median([] {
    for (int i = 0; i < 60; i++) {
      if (i % 3 == 0)
        for (int n = 0; n < SHOTS / 10; n++) shoot(*sector(), player_ship()->pos, polar(i + n, 800), {.damage = 0});
      tree.advance(STEP);
    }
  });
  tree.clear();
  return secs / 60;
}
const Rows<Measure> here{{"flight", 63, "one step of a star system with 20 ships in a fight", .5, 'N', flight},
  {"space", 64, "a frame of it, beside a world", 20, 'F', [] { return frame(fill_system); }}};
} // namespace
