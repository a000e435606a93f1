#include "game/services/game_state.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
enum { LULL, RISE, GUST };
constexpr double SHARE[] = {.12, .3, 1};
constexpr int LINES = 24;
constexpr double LONG = 26, FAST = 560, STRONG = 150; // px; px/s
constexpr int BEHIND = -2;                            // the back walls of caves, too
const State NAMES[] = {"lull", "rise", "gust"};

// A gale that comes in gusts. It carries him along, most of all while he glides. Under ground it is still, as it looks.
struct Wind : Machine {
  double speed = 0, gust = 0, streaks = 0, secs[3] = {2, .9, 2.2};
  Cycle round{secs};
  PerCell<int> lee;
  std::string maker; // the boss whose wind it is

  void read(const Rec &r) { speed = r.r(0), maker = r.w(1), z = BEHIND, round.left = rnd.real(1.5, 3); }
  void settle() override {
    if (!maker.empty() && GameState::flags.has("boss_" + maker)) return free();
    lee = under_ground(*level());
  }
  bool works() const override { return round.at != LULL; }
  State phase() const override { return NAMES[round.at]; }
  Vec2 heart(Vec2 near) const override { return near; }
  void use() override {
    if (round.at == LULL) round.left = 0;
  }
  void step(double dt) override {
    double to = SHARE[round.at];
    if (round.step(dt)) switch (round.at) {
      case LULL: round.left = rnd.real(2.6, 4.2); break;
      case RISE: Audio::play("hiss", -14, .5), blow(.35); break;
      case GUST: round.left = rnd.real(1.8, 2.6), Audio::play("hiss", -8, .35), blow(1);
      }
    if (round.at == GUST && due(streaks, dt, .9)) blow(.8);
    gust = toward(gust, to, (to > gust ? 2.5 : 1.2) * dt);
    Player *p = player();
    if (!p) return;
    bool braced = p->on_floor && abs(p->velocity.x) < 5 && (p->controls_locked || key_here()); // he reads, or fishes
    if (!braced && !lee.at(cell_of(p->pos))) p->wind += speed * gust * carries(p->pos, speed);
  }
  // It pushes, so a gust has to show: its specks alone hardly do, and particles may be off.
  void draw(Draw &d) override {
    double k = (gust - SHARE[LULL]) / 2 * min(abs(speed) / STRONG, 1);
    if (k <= 0 || !speed || !camera()) return;
    Rect seen = camera()->seen();
    Vec2 way = unit({sign(speed), .08});
    for (int i = 0; i < LINES; i++) {
      double far = seen.w + 2 * LONG,
             at = mod(far * PIX::noise(i, 1, 5) + now.live * FAST * (1 + PIX::noise(i, 2, 5)), far);
      Vec2 from{speed > 0 ? seen.x - LONG + at : seen.right() + LONG - at, seen.y + seen.h * PIX::noise(i, 3, 5)};
      d.line(from - pos, from - pos + way * LONG, fade("#e8f0ff", k));
    }
  }
  void blow(double amount) { // streaks, from beyond the edge of the view that the wind comes from
    if (!player() || !camera() || !speed) return;
    Rect seen = camera()->seen();
    int way = sign(speed);
    PFX::burst(*parent(), {way > 0 ? seen.x - 80 : seen.right() + 80, seen.centre().y},
      {.tex = "spark_long",
        .amount = max(4, int(std::lround(60 * amount * seen.w * seen.h / (640 * 360)))),
        .lifetime = 1.2,
        .explosive = 0,
        .rect = {60, seen.h / 2 + 40},
        .dir = {way, .08},
        .spread = 3,
        .speed = {560, 820},
        .align = true,
        .colors = PFX::fade_in_out("#e8f0ff", .6 * amount),
        .z = BEHIND});
  }
};
const Rows<RoomSetting> here{each<Wind>("wind",
  "speed>=-1200<=1200 $boss?: a gale in gusts, in px a second; below 0 it blows to the left. It drops for "
  "good once that boss has fallen")};
} // namespace

double gale(Vec2 at) {
  double all = 0;
  for (Machine *m : machines_of("wind", {})) {
    Wind &w = static_cast<Wind &>(*m);
    if (!w.lee.at(cell_of(at))) all += w.speed * w.gust;
  }
  return all;
}
