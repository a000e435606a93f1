// A patch of thorns, where a seed burst on the floor.
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/shots/kinds.hpp"

namespace {
constexpr int STALKS = 6;

// The feet stand at -18, -11, -4, 3, 10 and 17.
double across(int stalk) { return 7. * stalk - 18; } // of its foot, from the middle

Canvas paint_stalk(const int *k) { // which one, how far it has grown, 0 to 3
  Ramp moss = PIX::ramp_colors("moss");
  Canvas c(40, 30, {20, 29});
  // Full-grown, odd stalks are 24 px high and even ones 18. The lean runs from -12.5 to 12.5, so
  // the outer ones spread outward.
  double high = (6 + 6 * k[1]) * (k[0] % 2 ? 1 : .75), lean = (k[0] - 2.5) * 5;
  Vec2 last;
  for (int i = 1; i <= 8; i++) {
    double f = i / 8.;
    // The lean grows with the square of the height, so a stalk leaves the ground upright and bends
    // towards its tip.
    Vec2 next{lean * f * f, -high * f};
    for (int w = 0; w < (i <= 3 ? 2 : 1); w++)
      c.line(last + Vec2{double(w), 0}, next + Vec2{double(w), 0}, moss[i % 2 ? 4 : 3]);
    if (i == 1 || i == 4 || i == 7) c.dot(next + Vec2{2, 0}, "#f4ecd4");
    last = next;
  }
  return c.dot(last - Vec2{0, 1}, "#f4ecd4").outline(INK);
}

struct Thorns : Lasting {
  static constexpr double SPROUTS = .15, WILTS = .6;
  Area *ground = nullptr;
  Ref<Body> deck; // a lift takes them along
  Vec2 deck_at;
  std::vector<std::pair<int, double>> stalks; // and how much lower each one's ground lies; none where there is none
  void enter() override {
    life = 3.2;
    // Each stalk looks for its own floor, from 22 px above to 26 below, so the patch follows steps
    // and leaves gaps over a drop.
    for (int i = 0; i < STALKS; i++)
      if (Vec2 at = pos + Vec2{across(i), 0}; auto floor = ray(at - Vec2{0, 22}, at + Vec2{0, 26}))
        stalks.push_back({i, std::round(floor->at.y - pos.y)});
    if (auto under = ray(pos - Vec2{0, 10}, pos + Vec2{0, 10}))
      deck = under->body, deck_at = under->body.get()->world_pos();
    z = 1;
    // One box hurts for the whole patch, whether or not a stalk found ground at that spot.
    ground = &add<Area>([](Area &a) {
      a.mask = 4;
      a.shape = Shape::box(44, 22, {0, -10});
    });
    PFX::dust(*parent(), pos - Vec2{0, 2}, "#6a5a3a", 8, 60);
    // The leaves fall at 2.6 s, just when show() starts to flicker; act() goes on hurting through
    // the flicker.
    after(*this, life - WILTS, [this] {
      PFX::burst(*parent(), pos - Vec2{0, 10},
        {.tex = "leaf",
          .amount = 6,
          .lifetime = .9,
          .rect = {9, 3},
          .spread = 60,
          .speed = {10, 40},
          .gravity = {0, 90},
          .colors = {"#8ab84a", "#6a8a3a", {"#4a5a2a", .5}},
          .z = 2});
    });
  }
  void act(double) override {
    // Moves by as much as the body below has moved since the last step. Once that body is gone,
    // the patch stays where it is.
    if (Body *b = deck.get()) pos += b->world_pos() - std::exchange(deck_at, b->world_pos());
    if (_t < SPROUTS) return;
    for (Body *b : ground->inside())
      if (auto *c = as<Creature>(b)) c->hazard_hurt(1);
  }
  void over() override { free(); }
  void show(Pen &p) override {
    if (_t > life - WILTS && int(12 * _t) % 2 == 0) return;
    // A stage of growth every .05 s, so the last is reached at .15 s, which is SPROUTS: it hurts
    // from when it is drawn full-grown.
    for (auto [i, lower] : stalks)
      p.blit("thornpatch", {i, min(int(_t / .05), 3)}, paint_stalk, {across(i), lower - 13});
  }
};
} // namespace

void grow_thorns(Node &room, Vec2 at) {
  room.add<Thorns>([&](Thorns &t) { t.pos = at; });
}
