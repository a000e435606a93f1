/*
 * Fills the lower part of a room with sand that drags the player down and can push him sideways.
 * It builds on Waters: read() sets the values that give it the look of sand, flow() moves the
 * surface, pull() acts on the player and draw() adds to the picture of the base. Since the sand
 * would hide what has sunk in it, draw() marks pickups, enemy shots and the player on top of it.
 */
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double SINKS = 200, DRIFTS = 105, SHOWS = .7;

Canvas paint_ripples(const int *) {
  constexpr int W = int(Waters::GRAIN.x), H = int(Waters::GRAIN.y);
  constexpr Color LIGHT = "#f8ecc8", DARK = "#2a1c0e";
  Canvas c(W, H);
  for (int y = 0; y < H; y++)
    for (int x = 0; x < W; x++) {
      // Fades the light marks out towards the bottom.
      double left = 1 - double(y) / H,
             wob = 3 * std::sin(TAU * x / 128 + .21 * y) + 1.2 * std::sin(TAU * x * 3 / 64 + .5 * y);
      // The waves repeat every 128 px across, so the bands join up where copies of that width
      // meet.
      double band = std::sin(.55 * (y + wob)) + .4 * std::sin(1.7 * (y + .5 * wob) + TAU * 2 * x / 256);
      // Two pixels in a hundred become stray grains, and a fifth of those in the bands stay bare,
      // which breaks up the lines.
      int dice = int(hash(x, y) % 100);
      if (dice < 2)
        c.set_px(x, y, dice ? fade(DARK, .4) : fade(LIGHT, .5 * left));
      else if (band > .95 && dice < 80)
        c.set_px(x, y, fade(LIGHT, .3 * left));
      else if (band < -.95 && dice < 80)
        c.set_px(x, y, fade(DARK, .32 * left + .05));
    }
  return c;
}

// Sand that swallows who steps on it, and may drift.
struct DuneSea : Waters {
  double still = 0;
  void read(const Rec &r) {
    // The drift counts by its sign alone: .3 pushes as hard as 1.
    still = line(r.i(0)), lean = r.r(1) ? sign(r.r(1)) : 0, kind = "minewater";
    thick = .96, rough = .35, foams = .25, ramp = {"#4a3018", "#a07848", "#d8b880", "#f8ecc8"}, grain = paint_ripples;
  }
  // Measured from `still` each time, so the surface sways 1 px up and down, about 15 s a turn,
  // without creeping away.
  void flow(double) override { y = still + std::sin(.42 * now.game); }
  void pull(Player &p, double dt) override {
    bool fins = GameState::gear.has("undertow_fins");
    // Also brakes: someone who falls in at 600 px/s is down to SINKS after one step. The fins slow
    // the sinking but leave that limit as it is.
    p.velocity.y = min(p.velocity.y + (fins ? 260 : 420) * dt, SINKS);
    p.magnet_pull += lean * DRIFTS * carries(p.pos, lean) * (fins ? .5 : 1);
    hint_now("dunesea_seen", "Sinksand!");
  }
  void foam(Vec2 at) override { PFX::dust(*parent(), at, ramp[3], 2, 30); }
  void draw(Draw &d) override {
    // Must come first, or the sand would cover the glints and the figure.
    Waters::draw(d);
    for (Pickup *p : pickups) // a glint of what lies in it
      if (p->pos.y > y + 8 && mod(now.live, 2.) < 1) shine(Pen(d, *this), p->pos - pos, 10, fade(p->color(), .7));
    for (Shot *s : enemy_shots)
      if (s->pos.y > y + 8) shine(Pen(d, *this), s->pos - pos, 10, fade(s->color, .8));
    auto *p = dynamic_cast<Explorer *>(player());
    if (!p || !p->visible || p->pos.y <= y + 8) return;
    shine(Pen(d, *this), p->pos - pos, 22, fade(ramp[3], .9)); // where he is in it, and which way he turns
    // Draws his current frame a second time over the sand, partly see-through, mirrored by the way
    // he faces.
    d.place(p->pos - pos, 0, {p->facing, 1}).pic(PIXEL::frame(p->_pose(), p->_look()), PIXEL::OFFSET, {1, 1, 1, SHOWS});
    d.place();
  }
};
const Rows<RoomSetting> here{
  each<DuneSea>("dunesea", "y drift>=-1<=1?: sand up to this row, which swallows who steps on it")};
} // namespace
