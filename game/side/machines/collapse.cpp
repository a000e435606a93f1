/*
 * Brings the roof down behind the player along a stretch of columns, and not again once that is
 * recorded. step() drives the state from WAIT through ARMED and RUN to DONE, while `face`, the x
 * of the front of the fall, is shared by step(), fall() and draw(). Distances along the tunnel are
 * multiplied by `way`, so ahead is positive whichever way he runs. end() stores the outcome and
 * enter() reads it back. The loose rocks don't depend on the state and go on dropping after the
 * end.
 */
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
constexpr double HEAD_START = 10 * TILE, WAITS = .6, LATE = 2, SETTLES = .35, COMES_DOWN = 60,
                 NEAR = 14;         // px, seconds, a second, px
constexpr double BREAKS = 3 * TILE; // what grows so far ahead of it
constexpr Vec2 FLUNG{520, -380};
constexpr int LUMP = 24; // px from one stone of the heap to the next
// Indexed by Collapse::state, so the order must follow the enum there.
const State NAMES[] = {"wait", "armed", "run", "done"};

Canvas paint_rubble(const int *k) { // its colour, radius and form
  int r = k[1];
  Canvas c(2 * r + 4, 2 * r + 4, {r + 2, r + 2}), mask(2 * r + 4, 2 * r + 4, {r + 2, r + 2});
  std::vector<Vec2> edge;
  // Eight points around the centre, each pulled in by noise; the form turns the ring and picks the
  // noise.
  for (int i = 0; i < 8; i++) edge.push_back(polar(TAU * i / 8 + .3 * k[2], r * (.76 + .24 * PIX::noise(i, k[2], 3))));
  plate(c, mask.poly(edge, INK), material_ramp(unpack(k[0])), {.grain = .35, .seed = k[2]});
  return c.outline(darken(unpack(k[0]), .6));
}

// A tunnel that comes down behind whoever runs through it, once. What has fallen is only seen: it throws him onward.
struct Collapse : Machine {
  enum { WAIT, ARMED, RUN, DONE } state = WAIT;
  double speed = 4, face = 0, pause = 0, hurt = 0, rumble = 0, crumbs = 0, settled = 0;
  int from = 0, to = 0, way = 1;
  struct Rock {
    Vec2 at, speed;
    int r, form;
  };
  std::vector<Rock> rocks;
  Color stone;

  // Equal columns give way -1 and a stretch of no length.
  void read(const Rec &r) {
    speed = r.r(0) * TILE, from = r.i(1) * TILE, to = r.i(2) * TILE, way = to > from ? 1 : -1, z = 3;
  }
  std::string saved() const { return level()->id() + ":collapse"; }
  void enter() override {
    stone = darken(level()->look.ground, .35);
    // With settled at 1 and no rocks, draw() returns early, so a finished tunnel shows nothing.
    if (GameState::collected.has(saved())) state = DONE, settled = 1;
  }
  bool works() const override { return state == RUN; }
  State phase() const override { return NAMES[state]; }
  Vec2 heart(Vec2 near) const override { return {face, near.y}; }
  void use() override {
    // Relies on WAIT and ARMED coming first in the enum; draw() does too.
    if (state <= ARMED) begin();
  }
  void begin() {
    // Three tiles behind the middle of the first column: from column 10 it starts at 7.5 tiles
    // going right, at 13.5 going left.
    state = RUN, pause = WAITS, face = from - 3 * TILE * way + TILE / 2;
    play({.snd = {{"thunder", -4, .45}, {"stone_break", 0, .5}}, .kick = .6}, {});
    toast_now("A crack like a gunshot overhead, and the roof starts coming down behind you.");
  }
  void end() {
    state = DONE;
    GameState::collected.set(saved(), true);
    play({.snd = {{"stone_break", -2, .4}}, .kick = .4}, {});
    toast_now("The fall grinds to a stop behind you. The dust hangs in the air for a long time.");
  }
  void step(double dt) override {
    // Runs before the check for a player, so rocks keep falling and the heap keeps settling
    // without one.
    for (Rock &r : rocks) r.speed.y += 1400 * dt, r.at += r.speed * dt;
    std::erase_if(rocks, [](const Rock &r) { return r.at.y > level()->level_size.y + 40; });
    hurt -= dt;
    if (state == DONE) settled = min(settled + SETTLES * dt, 1);
    Player *p = player();
    if (!p) return;
    double gone = (p->pos.x - from) * way, all = (to - from) * way;
    switch (state) {
    case WAIT: // he may come in anywhere
      // Decided on the first step that has a player. Short of the start it arms; more than a tile
      // in but short of the end it runs at once; otherwise it counts as over.
      state = gone < 0 ? ARMED : DONE;
      // begin() sets its own face and pause, so these must come after it.
      if (gone > TILE && gone < all) begin(), face = p->pos.x - HEAD_START * way, pause = LATE;
      if (state == DONE) settled = 1;
      break;
    case ARMED:
      if (gone >= 0) begin();
      break;
    case RUN:
      if (p->idles()) break; // who goes on in the middle of it looks round first
      // The pause runs out first. Then the face advances while he is more than NEAR ahead, so it
      // waits at his heels if he stops.
      if ((pause -= dt) <= 0 && (p->pos.x - face) * way > NEAR) face += way * speed * dt; // never over him
      if (gone > all) return end();
      fall(dt);
      if ((p->pos.x - face) * way <= NEAR && hurt <= 0) {
        // Without this wait he would be hurt again on every step that the face stays near him.
        hurt = .8;
        p->hurt(1, p->pos - Vec2{40. * way, 0}, false, true);
        // Set after hurt(), so this throw is the speed he leaves with, and it carries him away
        // from the face.
        p->velocity = FLUNG * Vec2{double(way), 1};
        play({.debris = {8, 160, 0, stone}}, p->pos);
      }
      break;
    case DONE: break;
    }
  }
  void fall(double dt) {
    double high = level()->level_size.y;
    if (due(rumble, dt, rnd.real(.5, .9))) play({.snd = {{"stone_break", -10, {.5, .8}}}, .kick = .12}, {});
    // What follows runs at this pace and not on every step.
    if (!due(crumbs, dt, .06)) return;
    for (Body *b : bodies(Shape::box(TILE, high), {face + way * BREAKS, high / 2}, 1)) // or it would hold him there
      if (auto *h = as<Hittable>(b); h && !as<Mover>(b))
        h->take_hit({.at = b->world_pos(), .effect = "burn", .from_player = false});
    play({.dust = {2, 60, 0, lighten(stone, .3)}}, {face, fx_rnd.real(TILE, high - TILE)});
    // Bounds the heap of loose rocks at 25, however long the run takes.
    if (rocks.size() <= 24)
      rocks.push_back({{face + way * fx_rnd.real(-10, 30), fx_rnd.real(0, .4 * high)},
        {way * fx_rnd.real(20, 90), fx_rnd.real(0, 120)}, int(fx_rnd.whole(4, 11)), int(fx_rnd.whole(0, 5))});
  }
  void draw(Draw &d) override {
    double left = 1 - settled;
    if (state <= ARMED || (left <= .01 && rocks.empty())) return;
    Pen p(d, *this);
    Rect room{{}, level()->level_size}, seen = common(camera() ? camera()->seen().grow(8) : room, room.grow(8));
    double t = now.live, back = way > 0 ? -40 : room.w + 40;
    for (int k = 0; k < 5; k++) { // dust runs ahead of it
      double x = face + way * (18 * k - 10), wide = way * (24 + 22 * k);
      p.rect({min(x, x + wide), seen.y, abs(wide), seen.h}, fade(lighten(stone, .35), .1 * left * (1 - k / 5.)));
    }
    double end = face - way * 26; // of what lies already
    p.rect({min(end, back), seen.y, abs(end - back), seen.h}, fade(darken(stone, .45), left));
    int rows = int(seen.bottom()) / LUMP + 3, columns = int(seen.right()) / LUMP + 1;
    for (int y = max(int(seen.y) / LUMP - 1, 0); y <= rows; y++)
      for (int x = max(int(seen.x) / LUMP - 1, 0); x <= columns; x++) {
        // The hash of the cell fixes each stone's place, shade, size and form, so the heap looks
        // the same in every frame without being stored.
        uint32_t dice = hash(x, y);
        Vec2 at{x * LUMP + dice / 16 % 9 + (y % 2) * LUMP / 2., y * LUMP + dice / 512 % 9};
        // How far the face has passed this stone, shifted by -8 to 15 px so that the edge is
        // ragged.
        double in = (face - at.x) * way + dice % 24 - 8;
        if (in < 0) continue;
        // Goes from 1 to 0 over COMES_DOWN. A stone 30 px behind the face has .5 and hangs 90 *
        // .25 = 22.5 px above its place.
        double fall = max(1 - in / COMES_DOWN, 0); // the last ones are still coming down
        p.blit("rubble",
          {pack(darken(stone, .22 - .07 * (dice / 64 % 4))), 11 + int(dice % 4) * 3, int(dice / 128 % 6)}, paint_rubble,
          at - Vec2{0, 90 * fall * fall}, stepped(fall, 8) * 2, {1, 1, 1, left});
      }
    for (const Rock &r : rocks)
      p.blit("rubble", {pack(stone), r.r, r.form}, paint_rubble, r.at, stepped(mod(t + .1 * r.form, 1.), 8) * TAU);
    if (level()->ground) level()->ground->draw_part(d, seen); // only the tunnel fills
  }
};
const Rows<RoomSetting> here{each<Collapse>("collapse",
  "speed>=1<=7 x x: the roof comes down behind whoever runs from one column to the other, so many cells a second")};
} // namespace
