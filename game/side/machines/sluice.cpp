/*
 * Raises and lowers thick water between two rows when one of its wheels is shot. A Wheel keeps no
 * state of its own about the water: it passes the hit on to the Sluice and reads raised back from
 * it, so all wheels agree. flow() then brings the surface to the new line over time. The same rows
 * also serve to describe the room's grid when full and when low.
 */
#include "game/services/record.hpp"
#include "game/services/rooms/upheaval.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double SPEED = 70, AGAIN = .6;

// Thick water between two lines. Whoever shoots one of its wheels lets it in or out.
struct Sluice : Waters {
  double low = 0, high = 0, still = 0;
  bool raised = false;

  void read(const Rec &r) {
    // Starts at the line it belongs to, so the water does not run in as the room opens.
    low = line(r.i(0)), high = line(r.i(1)), raised = r.i(2) != 0, still = raised ? high : low;
    kind = "minewater", thick = .6, rough = .3, foams = .5;
    ramp = {"#141a12", "#3a4a32", "#8a9a6a", "#d8e0b0"};
  }
  bool works() const override { return raised; }
  State phase() const override { return raised ? "high" : "low"; }
  void use() override {
    raised = !raised;
    play({.snd = {{"switch", -2, .6}, {"hiss", -8, raised ? .5 : .8}}}, pos);
    for (Machine *wheel : machines_of("sluice_wheel", {})) play({.sparkle = {8, 14, 0, "#c8d8a0"}}, wheel->pos);
  }
  void flow(double dt) override {
    // Moves at 70 px a second, so 280 px take 4 s. If a wheel is hit on the way, it turns back
    // from where it stands.
    still = toward(still, raised ? high : low, SPEED * dt);
    y = still + std::sin(.42 * now.game);
  }
  void pull(Player &p, double dt) override {
    // Slows him sideways toward a standstill by 380 px a second for each second, or 120 with the
    // fins. His rise and fall are left alone.
    p.velocity.x = toward(p.velocity.x, 0, (GameState::gear.has("undertow_fins") ? 120 : 380) * dt);
  }
  void foam(Vec2 at) override { PFX::sparks(*parent(), at, ramp[3], {0, -1}, 1, 30, 20); }
};

Canvas paint_wheel(const int *) {
  const Ramp iron = material_ramp("#5a5a66");
  Canvas c(40, 40, {20, 20});
  c.disc(0, 0, 15, iron[1]).disc(0, 0, 14, tone(iron, .5, .3, .3)).disc(0, 0, 10, Rgba{});
  for (int i = 0; i < 4; i++) {
    Vec2 way = polar(TAU * i / 4);
    c.line(way * 3, way * 12, iron[3], 3).disc(int(std::lround(17 * way.x)), int(std::lround(17 * way.y)), 2, iron[4]);
  }
  return c.disc(0, 0, 4, KNOB).outline(INK);
}
struct Wheel : Machine {
  Sluice *of = nullptr;
  double spin = 0, post = 42;
  Toggle hub;

  void enter() override {
    body = &target(*this, {-15, -15, 30, 30}, [this](const Impact &hit) {
      if (hub.turns(hit, AGAIN)) use();
    });
  }
  void settle() override {
    // With ground within 24 px the post is drawn short, so that it does not reach far into the
    // floor.
    if (ray(pos, pos + Vec2{0, 24})) post = 10;
  }
  bool works() const override { return of->raised; }
  void use() override { of->use(); }
  // works() counts as 0 or 1, so spin takes 1.25 s from end to end. It is drawn as two whole
  // turns, which leaves the wheel looking the same at both ends.
  void step(double dt) override { spin = toward(spin, works(), .8 * dt); }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.rect({-5, 7, 10, post}, INK).rect({-4, 8, 8, post - 2}, "#4a3a2a").rect({-4, 8, 2, post - 2}, "#6a5238");
    p.blit("sluice|wheel", {}, paint_wheel, {}, 2 * TAU * spin);
    if (works()) p.halo({0, -22}, 12, {.8, 1, .5, .5});
    p.disc({0, -22}, 4.5, INK).disc({0, -22}, 3, works() ? Color("#c8e890") : Color("#5a6a4a"));
  }
};
Grid filled(Grid g, int from) {
  for (int y = from; y < g.h; y++)
    for (int x = 0; x < g.w; x++)
      if (g.at(x, y) == ' ') g.set(x, y, '~');
  return g;
}
const Rows<Upheaval> upheaval{{"sluice", [](const Grid &room, const Recs &all) -> std::vector<Change> {
                                 // First the grid filled from the high row down, then the one
                                 // filled from the low row.
                                 return {{filled(room, all[0].i(1)), filled(room, all[0].i(0))}};
                               }}};

const Rows<RoomSetting> here{{"sluice",
  "low high raised?: water between two rows, of which the second is the higher; then x y of each wheel that turns it",
  [](Level &l, const Recs &all) {
    Sluice &pond = l.add<Sluice>([&](Sluice &s) {
      s.key = "sluice";
      s.read(all[0]);
    });
    // Record 0 is the water and the others are wheels. The pond is added first because each wheel
    // keeps a pointer to it, which has to stay valid as long as the wheel is used.
    for (size_t i = 1; i < all.size(); i++)
      l.add<Wheel>([&](Wheel &w) {
        w.key = "sluice_wheel", w.of = &pond;
        w.pos = all[i].mid(), w.z = 1;
      });
  }}};
} // namespace
