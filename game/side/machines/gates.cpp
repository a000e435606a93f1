/*
 * Paints two stone arches and carries the player from the one he steps into to the other. Each
 * step finds the arch he stands in; a countdown and a flag that he has been outside both decide
 * whether he passes, and a pass resets the two. The glow follows how near he is. Other code asks
 * through other_gate where a point's passage leads.
 */
#include "game/side/machines/calls.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double AGAIN = .6;
constexpr double RESTED = 2; // then they spare him again: nobody is safe for ever by going to and fro
constexpr Color GLOW = "#a8f0e0", MOSS = "#5a7a3a";

Canvas paint_arch(const int *) { // its foot is at 0
  const Ramp stone = material_ramp("#6a6a70");
  Canvas c(84, 88, {42, 82});
  // Each stone is outlined before it joins the picture, so the joints show. The mask has its
  // origin at (42, 82) but the part at its corner, hence the shift when it is put down.
  auto block = [&](const std::vector<Vec2> &points, int seed) {
    Canvas mask(84, 88, {42, 82}), part(84, 88);
    mask.poly(points, INK);
    plate(part, mask, stone, {.grain = .4, .seed = seed});
    c.put(part.outline(INK), -42, -82);
  };
  for (int side : {-1, 1})
    block({{22. * side - 8, 0}, {22. * side - 7, -62}, {22. * side + 6, -64}, {22. * side + 8, 0}}, 3 + side);
  block({{-34, -62}, {33, -64}, {31, -75}, {-32, -74}}, 9);
  for (int i = 0; i < 9; i++) { // moss
    int x = (i % 2 ? 1 : -1) * 22 + int(hash(i, 5) % 12) - 6, y = -int(hash(5, i) % 50) - 4;
    c.disc(x, y, 1 + i % 3, i % 2 ? Color(MOSS) : darken(MOSS, .3));
  }
  for (int x = -31; x < 31; x += 3)
    if (hash(x + 40, 2) % 3) c.rect(x, -76, 3, 2 + int(hash(x + 40, 3) % 3), x % 2 ? lighten(MOSS, .15) : Color(MOSS));
  return c;
}

// Two doorways of standing stones. Who steps into one comes out of the other.
struct Gate : Machine {
  Vec2 ends[2];
  double near_[2] = {}, cool = 0;
  bool clear = false; // he has stood in neither since, or since he came: he may have been saved in one

  static Site site(const Rec &r) {
    Site s;
    for (size_t i : {0, 2}) {
      s.open.push_back({r.i(i), r.i(i + 1) - 2, 1, 3}), s.rock.push_back({r.i(i), r.i(i + 1) + 1, 1, 1});
    }
    return s;
  }
  void read(const Rec &r) { ends[0] = r.foot(0), ends[1] = r.foot(2), z = -1; }
  Vec2 heart(Vec2 near) const override { return ends[distance(near, ends[1]) < distance(near, ends[0])]; }
  Vec2 other(Vec2 at) const { return ends[heart(at) == ends[0]]; }
  bool works() const override { return cool <= 0; }
  void step(double dt) override {
    // It runs on below zero and so tells how long the gates have been idle: below -2 means more
    // than 2.6 seconds since the last pass.
    cool -= dt;
    Player *p = player();
    if (!p) return;
    int in = -1;
    for (int i : {0, 1}) {
      near_[i] = toward(near_[i], distance(p->pos, ends[i]) < 160, 3 * dt);
      Vec2 off = p->pos - ends[i];
      if (in < 0 && abs(off.x) < 9 && off.y > -70 && off.y < 2) in = i;
    }
    // A pass ends inside the other arch. If he didn't have to step out first, he would be sent
    // back as soon as cool ran out.
    if (in < 0) clear = true;
    if (in < 0 || !clear || cool > 0) return;
    // This has to be read before cool is set anew.
    bool spares = cool < -RESTED; // he can't see who stands at the other end
    cool = AGAIN, clear = false;
    play({.sparkle = {12, 14, 0, GLOW}}, p->pos);
    // He keeps his height over the floor but arrives at least 16 px above it: 40 px stays 40,
    // standing becomes 16.
    p->jump_to(ends[1 - in] + Vec2{0, min(p->pos.y - ends[in].y, -16)}); // over boards, too, not in them
    if (spares) p->_invulnerable = max(p->_invulnerable, AGAIN);
    play({.snd = {{"teleport_in", -6, 1.3}}, .sparkle = {16, 18, 0, GLOW}}, p->pos);
    if (Camera *c = level()->view) c->snap();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    for (int i : {0, 1}) {
      Vec2 f = ends[i];
      double n = near_[i], t = now.live;
      shine(p, f - Vec2{0, 32}, 44, fade(GLOW, .15 + .35 * n));
      p.rect({f.x - 14, f.y - 61, 28, 61}, fade(GLOW, .16 + .28 * n + .05 * std::sin(3 * t)));
      for (int k = 0; k < 6; k++) {
        double y = mod(30 * t + 10 * k, 60.), half = 12 - 3 * std::sin(.2 * y + t);
        p.rect({f.x - half, std::round(f.y - y), 2 * half, 1}, {1, 1, 1, .12 + .3 * n});
      }
      // 38 = 82 - 88 / 2, from the middle of the canvas to its foot.
      p.blit("gate", {}, paint_arch, f - Vec2{0, 38});
      for (int k = -1; k <= 1; k++) p.ring(f + Vec2{14. * k, -68}, 3, fade(GLOW, .4 + .6 * n));
    }
  }
};
const Rows<RoomSetting> here{
  each<Gate>("gates", "x y x y: two doorways of stone; who steps into one comes out of the other")};
} // namespace

// Without gates in the room the point comes back unchanged.
Vec2 other_gate(Vec2 at) {
  auto all = machines_of("gates", at);
  return all.empty() ? at : static_cast<Gate *>(all[0])->other(at);
}
