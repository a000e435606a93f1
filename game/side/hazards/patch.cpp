/*
 * Leaves harm in a room for a limited time. lay() finds the row for a key, warns and adds nothing
 * if there is none, and gives the room a Laid area whose place is already set. On entering, the
 * area looks for ground if its row asks for it; step() then ages it, moves it, hurts players
 * inside and frees it when its life is over. It holds its row by reference, so the row has to
 * outlive it.
 */
#include "game/side/hazards/patch.hpp"
#include "game/services/record.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double COMES = .15, GOES = .6, SEEN = .3, HEARD = 400; // what hurts to the last never fades further

struct Laid : Area {
  const Patch &is;
  double life, t = 0;
  Vec2 half;
  bool spent = false;
  Laid(const Patch &p, double size, double life) : is(p), life(life > 0 ? life : p.life), half(p.half) {
    half.x *= size;
    if (!half.y) half = {half.x, half.x};
    z = 1;
  }
  void enter() override {
    patches.join(*this);
    if (is.up + is.down > 0) {
      auto ground = ray(pos - Vec2{0, is.up}, pos + Vec2{0, is.down}, 1, {.one_way = true});
      if (!ground) return free();
      pos = ground->at;
      turn = angle(ground->normal) + PI / 2; // along a slope
    }
    grow();
    if (is.snd.id) play({.snd = {is.snd}, .near = HEARD}, pos);
  }
  // Begins at a twentieth, so that the shape does not start out empty; with grows 2 it has a
  // quarter of its size after .5 s.
  Vec2 now_half() const { return half * (is.grows ? clamp(t / is.grows, .05, 1) : 1); }
  void grow() {
    Vec2 h = now_half();
    shape = is.half.y ? Shape::box(2 * h.x, 2 * h.y, {0, -h.y}) : Shape::circle(h.x);
  }
  bool spared() const {
    return std::any_of(is.spares.begin(), is.spares.end(), [](auto *g) { return g && GameState::gear.has(g); });
  }
  void step(double dt) override {
    if ((t += dt) >= life) return free();
    pos.y -= is.rises * dt;
    if (is.grows) grow();
    // With life 3, wakes .5 and sleeps 1 it hurts after .5 s and before 2 s.
    if (t <= is.wakes || t >= life - is.sleeps || spent || spared()) return;
    for (Body *b : inside())
      if (Player *p = as<Player>(b)) {
        spent = is.once;
        p->hurt(1, pos + Vec2{0, is.half.y ? 8. : 0});
      }
  }
  void draw(Draw &d) override {
    if (!is.draw) return;
    Pen p(d, *this);
    double comes = clamp(t / max(is.wakes, COMES), 0, 1),
           goes = is.sleeps ? clamp((life - t) / is.sleeps, 0, 1) : clamp((life - t) / GOES, SEEN, 1);
    is.draw(p, t, comes * goes, now_half());
  }
};
} // namespace

void lay(Node &room, std::string_view patch, Vec2 at, double size, double life) {
  const Patch *p = row<Patch>(patch);
  if (!p) return warn(format("no patch is called \"%s\"", {patch}));
  auto laid = std::make_unique<Laid>(*p, size, life);
  laid->pos = at;
  room.add(std::move(laid));
}
