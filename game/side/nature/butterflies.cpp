// Butterflies that sit on flat ground, and bumblebees, which get angry when somebody shoots past them.
#include "game/fx/cue.hpp"
#include "game/services/hero.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"

namespace {
constexpr double SCARE = 40; // px
constexpr Sow FLAT{.apart = 24, .rise = 10, .over = 16, .open = 0};

std::optional<Touch> rock(Vec2 from, Vec2 to) { // that one would fly through, but not the ground that it sits on
  constexpr Vec2 UP{0, 8};
  return ray(from - UP, to - UP);
}

// Wings open, half closed, closed. a wing, b edge.
const std::vector<Letters> WINGS{{"b.....b", "aaa.aaa", ".aabaa.", "...b..."},
  {"..a.a..", "..a.a..", "..aba..", "...b..."}, {"...ab..", "...aa..", "...ab..", "...b..."}};

struct Butterflies : Living {
  struct Fly : Flier {
    Vec2 want;
    size_t look;
    double phase, rest = 0, flees = 0;
    bool sits = false;
  };
  std::vector<Fly> all;
  std::vector<Vec2> spots;
  std::vector<std::vector<Texture>> pics; // of each kind

  void choose(Fly &f) {
    Vec2 to = f.pos;
    for (int i = 0; i < 8 && to == f.pos; i++)
      if (Vec2 spot = fx_rnd.pick(spots);
          distance(spot, f.pos) < 180 && !in_liquid(spot - Vec2{0, 2}) && !rock(f.pos, spot))
        to = spot;
    f.sits = fx_rnd.chance(.45), f.rest = 0;
    f.want = to - Vec2{0, f.sits ? 2. : fx_rnd.real(12, 34)};
  }
  void step(double dt) override {
    double t = now.live;
    for (Fly &f : all) {
      f.flees = max(f.flees - dt, 0);
      if (auto from = f.flees ? std::nullopt : threat(f.pos, SCARE)) {
        int side = f.pos.x < from->x ? -1 : 1;
        f.flees = 1.4, f.sits = false, f.rest = 0;
        f.want = f.pos + Vec2{side * fx_rnd.real(50, 90), fx_rnd.real(-70, -40)};
        if (auto met = rock(f.pos, f.want)) f.want = met->at + met->normal * 8;
      }
      if (distance(f.pos, f.want) < 3) {
        if (f.sits) f.pos = f.want, f.vel = {};
        if ((f.rest += dt) > (f.sits ? 4 : .3)) choose(f);
        continue;
      }
      f.fly(f.want, f.flees ? 70 : 26, 2.5, dt);
      f.vel += Vec2{14 * std::sin(3.1 * t + f.phase), 30 * std::sin(9 * t + f.phase)} * (3 * dt);
    }
  }
  void draw(Draw &d) override {
    for (const Fly &f : all) {
      double beat = std::sin(now.live * (f.sits && f.vel == Vec2{} ? 2 : 18) + f.phase);
      if (seen.has(f.pos)) stand(d, pics[f.look][beat > .3 ? 0 : beat > -.5 ? 1 : 2], f.pos + Vec2{0, 2});
    }
  }
};

void place_butterflies(DecorRoom &r, Rng &rng) {
  Ramp colors = r.look.colors("butterflies"); // a wing and its edge for each kind
  auto spots = on_floor(r, rng, FLAT);
  if (colors.size() < 2 || spots.size() < 8) return;
  r.add<Butterflies>([&](Butterflies &n) {
    n.z = 4, n.spots = spots;
    for (size_t i = 0; i + 1 < colors.size(); i += 2)
      n.pics.push_back(poses("butterflies", {colors[i], colors[i + 1]}, WINGS));
    for (int i = int(clamp(spots.size() / 25, 2u, 7u)); i > 0; i--) {
      Butterflies::Fly f;
      f.pos = f.want = rng.pick(spots) - Vec2{0, rng.real(10, 30)};
      f.look = rng.u32() % n.pics.size(), f.phase = rng.real(0, TAU);
      n.all.push_back(f);
    }
  });
}

const std::vector<Letters> BEE{{"..cc..", "bababb", "bababb", "babab."}, {"...cc.", "bababb", "bababb", "babab."}};
struct Bumblebees : Living {
  struct Bee : Flier {
    Vec2 want;
    double phase, hangs, angry = 0;
  };
  std::vector<Bee> all;
  std::vector<Vec2> spots;
  std::vector<Texture> pics;
  double quiet = 0; // seconds until one may be heard again

  void step(double dt) override {
    double t = now.live;
    quiet = max(quiet - dt, 0);
    for (Bee &b : all) {
      b.angry = scare(b.pos, {.shot = SCARE}) ? 4 : max(b.angry - dt, 0);
      Node *p = b.angry ? hero() : nullptr;
      Vec2 to = b.want;
      if (p) {
        to = p->pos + Vec2{18 * std::cos(6 * t + b.phase), 8 * std::sin(9 * t) - 14};
        if (!quiet) play({.snd = {{"buzz", -10, {.9, 1.15}}}}, b.pos), quiet = .6;
      } else if ((b.hangs -= dt) <= 0 && distance(b.pos, b.want) < 10) {
        std::vector<Vec2> near = spots;
        std::erase_if(near, [&](Vec2 spot) {
          double far = distance(spot, b.pos);
          return far < 12 || far > 140 || rock(b.pos, spot);
        });
        if (!near.empty()) b.want = fx_rnd.pick(near);
        b.hangs = fx_rnd.real(.8, 2.5);
      }
      b.fly(to, p ? 170 : 60, 4, dt);
      b.vel += Vec2{std::sin(11 * t + b.phase), std::cos(7 * t + b.phase)} * (14 * 4 * dt);
    }
  }
  void draw(Draw &d) override {
    for (const Bee &b : all)
      if (seen.has(b.pos))
        stand(d, pics[size_t(now.live * 40 + b.phase) % 2], b.pos + Vec2{0, 2}, b.vel.x < 0 ? -1 : 1);
  }
};

void place_bees(DecorRoom &r, Rng &rng) {
  auto spots = on_floor(r, rng, FLAT);
  if (r.look.word("bumblebees") != "yes" || r.look.style.fungal || spots.size() < 10) return;
  r.add<Bumblebees>([&](Bumblebees &n) {
    n.z = 5, n.pics = poses("bumblebees", {"#f0c030", "#181008", {1, 1, 1, .6}}, BEE);
    for (Vec2 s : spots) n.spots.push_back(s - Vec2{0, 7});
    for (int i = int(clamp(spots.size() / 30, 2u, 6u)); i > 0; i--) {
      Bumblebees::Bee b;
      b.pos = b.want = rng.pick(n.spots), b.phase = rng.real(0, TAU), b.hangs = rng.real(0, 2);
      n.all.push_back(b);
    }
  });
}
const Rows<Decor> here{
  {"bumblebees", 63, FOR_LOOKS | OUTDOORS, place_bees}, {"butterflies", 64, FOR_LOOKS | OUTDOORS, place_butterflies}};
} // namespace
