// Frogs beside wide water. They jump in when somebody comes, and climb out again once he is well away.
#include "game/fx/cue.hpp"
#include "game/services/hero.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Shy SHY{.near = 80, .shot = 60};
constexpr double FALL = 700, LEAP = 260; // px/s2; px/s upward
constexpr int MOST = 6;
// At rest, croaking, leaping, only the eyes out of the water. a dark, b body, c belly, d eye.
const std::vector<Letters> POSES{
  {"....d.d..", "..bbbbb..", ".bbbbbbb.", "abbbbbbb.", "abbbbbbb.", "abccccc..", "........."},
  {"....d.d..", "..bbbbb..", ".bbbbbbb.", "abbbbbbcc", "abbbbbbcc", "abccccc..", "........."},
  {"......d..", "..bbbbbbb", "aabbbbbbb", "aaa......"}, {"d.d", "bbb"}};

struct BankFrogs : Living {
  enum State { SIT, LEAPS, SWIM };
  struct Frog {
    Vec2 home, at, speed;
    Vec2 into;  // where in the water he lands
    double rim; // from where he leaps home
    int face;
    Vec2 to = {}; // of his leap
    State now = SIT;
    double secs = 0, croaks = 0;
  };
  std::vector<Frog> all;
  std::vector<Texture> pics;
  double quiet = 3; // seconds to the next croak

  void ring(Vec2 at) {
    fx(*this, at, {.life = 1}, [](Pen &p, double t) {
      double half = 3 + 12 * t;
      p.rect({-half, 0, 2 * half, 1}, {1, 1, 1, .5 * (1 - t)});
    });
  }
  static void leap(Frog &f, Vec2 to) {
    double secs = (LEAP + std::sqrt(LEAP * LEAP + 2 * FALL * (to.y - f.at.y))) / FALL;
    f.speed = {(to.x - f.at.x) / secs, -LEAP}, f.face = to.x < f.at.x ? -1 : 1;
    f.to = to, f.now = LEAPS, f.secs = 0;
  }
  void step(double dt) override {
    std::vector<Frog *> resting;
    for (Frog &f : all) {
      f.secs += dt, f.croaks = max(f.croaks - dt, 0);
      auto turn = [&](State to) { f.now = to, f.secs = 0; };
      switch (f.now) {
      case SIT:
        resting.push_back(&f);
        if (scare(f.at, SHY)) leap(f, f.into);
        break;
      case LEAPS:
        f.speed.y += FALL * dt, f.at += f.speed * dt;
        if (f.speed.y < 0 || f.at.y < f.to.y) break;
        f.at = f.to;
        if (f.to == f.home) {
          f.face = f.into.x < f.home.x ? -1 : 1;
          turn(SIT);
          break;
        }
        ring(f.at);
        play({.snd = {{"drip", -12, {.55, .7}}}}, f.at);
        turn(SWIM);
        break;
      case SWIM:
        if (f.secs < 4 || (hero() && distance(hero()->pos, f.home) < 1.6 * SHY.near)) break;
        f.face = f.home.x < f.at.x ? -1 : 1;
        f.at.x = toward(f.at.x, f.rim, 26 * dt);
        if (f.at.x == f.rim) leap(f, f.home);
      }
    }
    if ((quiet -= dt) > 0 || resting.empty()) return;
    quiet = fx_rnd.real(2.5, 6);
    Frog &f = *fx_rnd.pick(resting);
    f.croaks = .5;
    play({.snd = {{"croak", -14, {.85, 1.15}}}, .near = 420}, f.at);
  }
  void draw(Draw &d) override {
    for (const Frog &f : all)
      if (seen.has(f.at) && (f.now != SWIM || f.secs > 1.5))
        stand(d, pics[f.now == SIT ? f.croaks > 0 : size_t(f.now) + 1], f.at + Vec2{0, 1}, f.face);
  }
};

void place(DecorRoom &r, Rng &rng) {
  constexpr double HIGHEST = 40, LOWEST = 3; // px above the water
  Ramp colors = r.look.colors("bank_frogs");
  if (colors.size() < 4) return;
  std::vector<BankFrogs::Frog> all;
  for (const Surface &s : surfaces(r.level, 4)) {
    if (!among(s.look, "spring blood river")) continue;
    for (int side : {-1, 1}) {
      if (all.size() == MOST || rng.chance(.3)) continue;
      double end = side < 0 ? s.left : s.right;
      for (double off = 8; off < 40; off += 6) {
        double x = end + side * off;
        auto bank = ray({x, s.y - 60}, {x, s.y + 30});
        if (!bank || bank->at.y > s.y - LOWEST) continue;
        if (r.level.solid_at(bank->at - Vec2{0, 4})) break;        // within a pillar
        if (r.level.hidden(cell_of(bank->at - Vec2{0, 4}))) break; // it would give a secret away
        if (bank->at.y < s.y - HIGHEST) break;
        Vec2 home = round(bank->at), into;
        bool open = false;
        for (int tries = 0; tries < 8 && !open; tries++) { // through no roof or bridge, and onto no lily pad
          into = {end - side * (TILE + rng.real(24, 56 + 5 * tries)), s.y - 1};
          Vec2 top{(home.x + into.x) / 2, home.y - LEAP * LEAP / (2 * FALL) - 4};
          open = !ray(home - Vec2{0, 4}, top, 1, {.one_way = false}) && !ray(top, into);
        }
        if (open) all.push_back({home, home, {}, into, end - side * TILE, -side});
        break;
      }
    }
  }
  if (all.empty()) return;
  r.add<BankFrogs>([&](BankFrogs &n) { n.z = 4, n.all = all, n.pics = poses("bank_frogs", colors, POSES); });
}
const Rows<Decor> here{{"bank_frogs", 67, FOR_LOOKS | NO_BOSS, place}};
} // namespace
