// Small flocks peck about on open ground. They burst into the air when somebody comes, and settle elsewhere later.
#include "game/side/nature/birds.hpp"
#include "game/fx/cue.hpp"
#include "game/services/hero.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Shy SHY{.near = 96, .shot = 70, .running = 150};

struct Species {
  const char *key;
  bool big;
  Ramp colors; // dark, middle, light, beak
};
const Rows<Species> species{{"gull", true, {"#4a5260", "#d8dce4", "#ffffff", "#f0c030"}},
  {"raven", true, {"#08080c", "#1c1c26", "#3a3a58", "#2a2a30"}},
  {"parrot", false, {"#5a0a0a", "#d02820", "#3a70e0", "#f0d040"}},
  {"finch", false, {"#3a2410", "#a0582a", "#f0a050", "#202020"}},
  {"piper", false, {"#3a2c1a", "#8a7050", "#f0e8d8", "#1a1410"}},
  {"bunting", false, {"#202020", "#e8eef4", "#ffffff", "#c08040"}},
  {"chough", true, {"#08080c", "#1a1a22", "#3a3a4a", "#e03a20"}},
  {"dove", true, {"#4a4458", "#9a94a8", "#d8c8e0", "#e080a0"}},
  {"dipper", false, {"#1a1410", "#3a2a20", "#f4f4f0", "#8a4a20"}}};

// Head up, pecking, wings up, wings down.
const std::vector<Letters> BIG{{".....ba.", "a....bbd", "abccbb..", ".bbbbb..", ".eeeee..", "..a.a..."},
  {"a.......", "abccbb..", ".bbbbbb.", ".eeeebbd", "..a.a..."},
  {"cc......", ".cc.....", ".cc.....", ".cc..bb.", "bbbbbbbd", "aaaaa...", "........", "........"},
  {".....bb.", "bbbbbbbd", "aaaaa...", ".aa.....", "aaa....."}},
  SMALL{{"....ba.", "a...bbd", "abccb..", ".bbbb..", ".eeee..", "..aa..."},
    {"a......", "abccb..", ".bbbbb.", ".eeebbd", "..aa..."},
    {"cc.....", ".cc....", ".cc....", ".cc.bb.", "bbbbbbd", "aaaa...", ".......", "......."},
    {"....bb.", "bbbbbbd", "aaaa...", ".aa....", "aaa...."}};

struct Birds final : Flock {
  enum State { GROUND, FLY, AWAY, LAND };
  struct Bird {
    double off; // px from the flock's middle, along the floor
    int face;
    double next, wing;
    double peck = 0, hop = 0, hop_speed = 0;
    Vec2 at = {}, speed = {};
  };
  std::vector<Contour::Run> line;
  std::vector<std::pair<size_t, double>> spots;
  std::pair<size_t, double> spot; // where it is: a floor, and px along it
  std::vector<Bird> all;
  std::vector<Texture> pics;
  State doing = GROUND;
  double left = 0; // seconds of it

  bool grazing() const override { return doing == GROUND; }
  Vec2 middle() const override { return along(line[spot.first], spot.second); }
  Vec2 foot(const Bird &b) const {
    const Contour::Run &run = line[spot.first];
    return along(run, clamp(spot.second + b.off, 4, length(run) - 4));
  }

  void potter(Bird &b, double dt) {
    if ((b.next -= dt) <= 0) {
      double r = fx_rnd.real();
      if (r < .55)
        b.peck = 1, b.next = fx_rnd.real(.25, 1.4);
      else if (r < .8) {
        if (fx_rnd.chance(.5)) b.face = -b.face;
        b.hop_speed = -55, b.off = clamp(b.off + b.face * fx_rnd.real(2, 6), -30, 30), b.next = fx_rnd.real(.4, 1.8);
      } else
        b.face = -b.face, b.next = fx_rnd.real(.6, 2.2);
    }
    b.peck = max(b.peck - 5 * dt, 0);
    if (b.hop_speed || b.hop) {
      b.hop_speed += 260 * dt, b.hop += b.hop_speed * dt;
      if (b.hop >= 0) b.hop = b.hop_speed = 0;
    }
    b.at = foot(b) + Vec2{0, b.hop};
  }
  void flee(Vec2 from) override {
    int away = middle().x < from.x ? -1 : 1;
    doing = FLY, left = 6;
    for (Bird &b : all) b.speed = {away * fx_rnd.real(70, 150), fx_rnd.real(-190, -120)}, b.face = away;
    play({.snd = {{"dash", -16, 1.9}}, .near = 500}, middle());
  }
  void come_back() {
    for (int i = 0; i < 10; i++) {
      auto to = fx_rnd.pick(spots);
      Vec2 at = along(line[to.first], to.second);
      if ((hero() && distance(hero()->pos, at) < 260) || in_liquid(at - Vec2{0, 2})) continue;
      spot = to, doing = LAND, left = 0;
      int side = fx_rnd.chance(.5) ? -1 : 1;
      for (Bird &b : all) {
        b.at = foot(b) + Vec2{side * fx_rnd.real(260, 340), fx_rnd.real(-230, -170)};
        if (seen.has(b.at)) b.at.y = seen.y; // none comes out of thin air
        b.face = -side, b.peck = b.hop = b.hop_speed = 0;
      }
      return;
    }
    left = 3;
  }

  void step(double dt) override {
    left -= dt;
    if (doing == GROUND || (doing == LAND && left < -.3)) {
      if (auto from = scare(middle(), SHY))
        flee(*from);
      else if (in_liquid(middle() - Vec2{0, 2})) // the tide comes in
        flee(middle() + Vec2{fx_rnd.real(-1, 1), 0});
    }
    switch (doing) {
    case GROUND:
      for (Bird &b : all) potter(b, dt);
      break;
    case FLY: {
      bool shows = false;
      for (Bird &b : all) {
        b.wing += 26 * dt;
        b.speed += Vec2{sign(b.speed.x) * 90, -160} * dt;
        b.speed = {clamp(b.speed.x, -260, 260), max(b.speed.y, -170)};
        b.at += b.speed * dt;
        shows |= seen.has(b.at);
      }
      if (!shows || left <= 0) doing = AWAY, left = fx_rnd.real(14, 26);
      break;
    }
    case AWAY:
      if (left <= 0) come_back();
      break;
    case LAND: {
      bool down = true;
      for (Bird &b : all) {
        double far = distance(b.at, foot(b));
        b.wing += (far > 40 ? 4 : 22) * dt;
        b.at = far > 2 ? toward(b.at, foot(b), (far > 40 ? 170 : 90) * dt) : foot(b);
        down &= far <= 2;
      }
      if (down) doing = GROUND;
    }
    }
    z = doing == GROUND ? 3 : -1; // they fly off behind the rock
  }
  void draw(Draw &d) override {
    for (const Bird &b : all) {
      if (doing == AWAY || !seen.has(b.at)) continue;
      bool flies = doing == FLY || (doing == LAND && distance(b.at, foot(b)) > 6);
      stand(d, pics[flies ? 2 + (std::sin(b.wing) <= 0) : b.peck > .4], b.at, b.face);
    }
  }
};

// Frightened they rise steeply, to either side.
bool free_sky(const Grid &g, Cell c) {
  for (int up = 1; up <= 10; up++)
    for (int side : {-1, 0, 1})
      if (g.is(c.x + side * up / 2, c.y - up, SOLID)) return false;
  return true;
}
void place(DecorRoom &r, Rng &rng) {
  constexpr int SHORTEST = 4, RIM = 10, EACH = 40; // cells; samples; cells for each flock
  const Species *kind = row<Species>(r.look.word("flock"));
  if (!kind) return;
  std::vector<std::pair<size_t, double>> spots;
  int cells = 0;
  for (size_t i = 0; i < r.line.size(); i++) {
    int n = int(r.line[i].ys.size());
    if (n < SHORTEST * Contour::SAMPLES) continue;
    for (int k = RIM; k < n - RIM; k += 3)
      if (free_sky(r.level.grid, cell_of({r.line[i].x(size_t(k)), r.line[i].ys[size_t(k)] - 4})))
        spots.emplace_back(i, 4 * k + 2);
    cells += n / Contour::SAMPLES;
  }
  if (spots.empty()) return;
  Ramp colors = kind->colors;
  colors.colors.push_back(to8(mix(Color(colors[0]), Color(colors[1]), .5)));
  for (int i = int(clamp(cells / EACH, 1, 2)); i > 0; i--)
    r.add<Birds>([&](Birds &b) {
      b.z = 3, b.line = r.line, b.spots = spots, b.spot = rng.pick(spots);
      b.pics = poses("birds", colors, kind->big ? BIG : SMALL);
      int n = int(rng.whole(3, 6));
      for (int k = 0; k < n; k++)
        b.all.push_back(
          {(k - n / 2.) * 9 + rng.real(-3, 3), rng.chance(.5) ? -1 : 1, rng.real(.2, 2), rng.real(0, TAU)});
    });
}
const Rows<Decor> here{{"flock", 88, FOR_LOOKS | OUTDOORS, place}};
} // namespace
