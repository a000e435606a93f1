// A bird of prey wheels high over the explorer. Now and then it stoops on birds that graze; it never gets one.
#include "game/fx/cue.hpp"
#include "game/side/nature/birds.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double HIGH = 125; // px over him
struct Look {
  const char *key;
  Color back, under, tip;
};
const Rows<Look> looks{{"hawk", "#3a2414", "#b88a5a", "#1a100a"}, {"skua", "#2a2420", "#6a5a4a", "#d8d0c0"},
  {"falcon", "#8a94a0", "#f4f6f8", "#2a3038"}, {"kite", "#5a1e10", "#c0602a", "#101010"}};

struct SkyHawk : Living {
  enum State { WHEEL, STOOP, CLIMB, GONE };
  const Look *look = nullptr;
  Flier me;
  Vec2 centre;
  double turn = 0, radius = 100, left = 15, flaps = 0, quiet = 4;
  State doing = WHEEL;
  Ref<Flock> prey;

  Vec2 on_circle() const { return centre + Vec2{std::cos(turn), .35 * std::sin(turn)} * radius; }
  void settle() override {
    Living::settle();
    centre = (player() ? player()->pos : Vec2{400, 200}) + Vec2{fx_rnd.real(-200, 200), -HIGH};
    turn = fx_rnd.real(0, TAU), radius = fx_rnd.real(80, 130), left = fx_rnd.real(12, 22);
    me.pos = on_circle();
  }
  void cry(double db) {
    if (quiet > 0) return;
    quiet = 9;
    play({.snd = {{"hawk_cry", db, {.92, 1.08}}}, .near = 700}, me.pos);
  }
  void find_prey(const Player &p) {
    for (Flock *f : flocks) {
      Vec2 d = f->middle() - p.pos;
      if (!f->grazing() || abs(d.x) > 500 || abs(d.y) > 300 || f->middle().y < me.pos.y + 50) continue;
      prey = f, doing = STOOP;
      return cry(-10);
    }
  }
  void step(double dt) override {
    quiet -= dt, flaps = max(flaps - dt, 0), left -= dt;
    Player *p = player();
    if (!p) return;
    if (doing != GONE && scare(me.pos, {.shot = 40})) {
      doing = GONE, left = fx_rnd.real(18, 30), flaps = 1.2;
      me.vel = {me.pos.x < p->pos.x ? -160 : 160, -140};
      cry(-8);
    }
    switch (doing) {
    case WHEEL:
      centre = mix(centre, p->pos - Vec2{0, HIGH}, .25 * dt);
      turn += 55 / radius * dt;
      me.vel = mix(me.vel, toward({}, (on_circle() - me.pos) / dt, 140), 3 * dt);
      me.pos += me.vel * dt;
      if (fx_rnd.chance(.12 * dt)) flaps = fx_rnd.real(.6, 1.1);
      if (fx_rnd.chance(.05 * dt)) cry(-14);
      if (left <= 0) left = fx_rnd.real(16, 30), find_prey(*p);
      break;
    case STOOP: {
      Flock *f = prey.get();
      if (!f || !f->grazing()) {
        doing = CLIMB;
        break;
      }
      Vec2 way = f->middle() - Vec2{0, 6} - me.pos;
      me.vel = mix(me.vel, unit(way) * 420, 4 * dt);
      me.pos += me.vel * dt;
      if (way.length() < 34) f->flee(me.pos), flaps = .8, doing = CLIMB;
      break;
    }
    case CLIMB:
      me.vel = mix(me.vel, {me.vel.x < 0 ? -120 : 120, -150}, 2.5 * dt);
      me.pos += me.vel * dt;
      if (me.pos.y < p->pos.y - HIGH + 10) doing = WHEEL, centre = me.pos - Vec2{std::cos(turn) * radius, 0};
      break;
    case GONE:
      me.pos += me.vel * dt;
      if (left > 0) break;
      doing = WHEEL, left = fx_rnd.real(16, 30), me.vel = {};
      centre = p->pos + Vec2{fx_rnd.real(-300, 300), -HIGH};
      me.pos = centre + Vec2{fx_rnd.chance(.5) ? 700 : -700, -60};
    }
  }
  void draw(Draw &d) override {
    if (!seen.has(me.pos)) return;
    Vec2 c = round(me.pos);
    if (doing == STOOP) {
      Vec2 f = me.vel.length() > 1 ? unit(me.vel) : Vec2{0, 1}, s{-f.y, f.x};
      d.poly({c + f * 7, c + s * 3 - f * 4, c - f * 9, c - s * 3 - f * 4}, look->back);
      for (int k : {-1, 1}) d.line(c + s * (2 * k), c - f * 12 + s * (4 * k), look->back, 2);
      d.rect({round(c + f * 6), {1, 1}}, look->tip);
      return;
    }
    int way = me.vel.x < -4 ? -1 : 1;
    double beat = flaps > 0 ? 5 * std::sin(14 * now.live) : .8 * std::sin(1.3 * now.live);
    for (int k : {-1, 1}) {
      Vec2 root = c + Vec2{2 * k, 0}, elbow = c + Vec2{7.65 * k, -2 - .4 * beat}, tip = c + Vec2{17 * k, 1 - beat};
      d.poly({root - Vec2{0, 1}, elbow, tip, elbow + Vec2{-k, 3.5}, root + Vec2{0, 2.5}}, look->back);
      d.line(elbow + Vec2{0, 1}, tip, look->under).rect({round(tip - Vec2{k, 0}), {2, 2}}, look->tip);
    }
    auto at = [&](double x, double y) { return c + Vec2{x * way, y}; };
    d.poly({at(6, 0), at(0, -2), at(-5, -1), at(-5, 2), at(0, 2)}, look->back);
    d.rect({c + Vec2{-1, 0}, {3, 1}}, look->under);
    d.poly({at(-5, -1.5), at(-10, -2.5), at(-10, 3), at(-5, 2)}, look->back);
  }
};

void place(DecorRoom &r, Rng &) {
  if (!flocks.first()) return;
  const Look *look = row<Look>(r.look.word("hawk", "hawk"));
  if (look) r.level.add<SkyHawk>([&](SkyHawk &h) { h.look = look; });
}
const Rows<Decor> here{{"hawk", 89, FOR_LOOKS | OUTDOORS | NO_BOSS, place}};
} // namespace
