/*
 * Moves floating decks down the room's river and starts them over at its head. The row makes one
 * log for each column given; settle() ties it to the river, and step() then runs it through
 * floating, sinking and rising, ending in one move of the deck. pos stays put once settled, while
 * x is the log's place in the room, so the deck's own position carries the travel. Logs also share
 * a group, through which a ridden one draws its neighbours down to its height.
 */
#include "game/services/game_state.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double HALF = 60, DRIFT = 75, SINKS = .7, RISES = .9, BEARS = 1.1, DIPS = 10, CLOSE = 32, THICK = 10;
constexpr Color FOAM = "#f0fcff", EMBER = "#ffb040";

Canvas paint_log(const int *k) { // k: how far it has rolled, in eighths
  const Ramp bark = material_ramp("#6a4a2a");
  Canvas c(132, 30, {66, 15});
  c.rect(-HALF, -9, 2 * HALF, 18, [&](double, double dy, int x, int y) {
    // asin makes the height on the face an angle round the trunk, so the grain crowds towards the
    // rims. The 64 below keeps the noise row positive, since the smallest angle times 4 is about
    // -6.3.
    double turn = std::asin(clamp(dy, -1, 1)) + k[0] * PI / 4; // its grain goes round with it
    double grain = PIX::noise((x + 200) / 9, int(std::floor(turn * 4)) + 64, 3);
    return pick(bark, .62 - .35 * dy + .35 * (grain - .5), x, y);
  });
  for (int side : {-1, 1}) {
    int x = side * int(HALF - 2);
    c.oval({double(x), 0}, {5, 9}, "#d8b880")
      .oval({double(x), 0}, {3, 5.5}, "#a8845a")
      .oval({double(x), 0}, {1.5, 3}, "#d8b880");
  }
  return c.outline(INK);
}
Canvas paint_crust(const int *k) { // k: how hot it is, 0 to 4
  Canvas c(132, 34, {66, 15}), mask(132, 34, {66, 15});
  std::vector<Vec2> edge;
  for (int i = 0; i <= 14; i++)
    edge.push_back({-HALF + i * HALF / 7, -6 - 3 * std::sin(PI * i / 14) + 1.5 * std::sin(2.7 * i)});
  for (int i = 14; i >= 0; i--) edge.push_back({-54 + i * 54 / 7., 9 + 1.5 * std::sin(1.9 * i)});
  plate(c, mask.poly(edge, INK), material_ramp(mix(Color("#3a302c"), "#6a2a18", .2 * k[0])), {.grain = .4});
  Color glow = mix(Color("#8a3a14"), "#fff0a0", .25 * k[0]);
  for (int x = -46; x < 50; x += 23) c.line({x * 1., -5}, {x + 5., 0}, glow, 2).line({x + 5., 0}, {x + 1., 7}, glow, 2);
  return c.outline(INK);
}

// Drifts down the river, sinks where its open water ends, and comes up again at its head. On lava it is a crust, which
// bears nobody for long.
struct Log : Machine {
  // dip is px pressed down by weight or a wave, under the share of the 40 px dive from 0 to 1, t
  // the seconds since it last began to sink or rise, roll an angle in radians.
  double x = 0, dip = 0, under = 0, t = 0, heat = 0, roll = 0;
  enum { FLOATS, SINKING, RISING } now_it = FLOATS;
  bool ridden = false;
  Hop hop;
  Waters *river = nullptr;
  struct Rider {
    Ref<Creature> who;
    double x; // on it
  };
  std::vector<Rider> riders; // creatures cling to it as it sinks, or they would live on the river's bed from then on

  void read(double column) { x = (column + .5) * TILE, pos.x = x, z = 3; }
  void enter() override;
  // Without a river the log stays hidden and its floor off, and step() returns before anything
  // reads river.
  void settle() override {
    for (Waters *w : waters)
      if (w->key == std::string_view("river")) river = w, pos.y = w->y, body->reshape();
    visible = body->shapes[0].on = bool(river);
  }
  bool molten() const { return river->kind == "lava"; }
  bool works() const override { return river && under < .6; } // one can stand on it
  Vec2 heart(Vec2) const override { return pos + body->pos; }
  void use() override { dip = 16; } // a wave goes over it
  double bob() const { return 2 * std::sin(1.6 * now.game + pos.x) - 2; }
  // The one beside his goes down with it, or whoever runs on would slip under it.
  double drawn() const;
  bool open(double at) const {
    return at > 4 && at < level()->level_size.x - 4 && !level()->solid_at({at, river->y - 8}) &&
      !level()->solid_at({at, river->y + 14});
  }
  void step(double dt) override {
    if (!river) return;
    // Only the step in which he lands sets the full dip; after that it eases back to the 3 px of
    // his weight.
    bool was = std::exchange(ridden, rides(*body));
    if (ridden && !was) dip = DIPS, play({.sparks = {4, 70, 40, FOAM}}, heart({}));
    double crust = 0, flow = river->lean;
    hop.step(ridden, now_it == FLOATS ? flow * DRIFT : 0);
    if (molten()) {
      heat = ridden ? heat + dt / (1 + GameState::mod_value("lava_ward")) : max(heat - 1.5 * dt, 0);
      // Without a ward heat counts the seconds he stands there: nothing gives until 1.1, and the
      // full 34 px are reached at about 2.4. A ward of 1 doubles both times.
      crust = clamp((heat - BEARS) * 26, 0, 34);
      if (ridden && heat > .6 * BEARS && rnd.chance(12 * dt))
        play({.sparks = {1, 60, 30, EMBER}}, heart({}) + Vec2{fx_rnd.real(-HALF, HALF), -4});
    }
    double with = drawn();
    // Following a ridden neighbour is quick, at 120 px/s, so the decks are level before he gets
    // across. Otherwise it moves at 30 px/s, and at up to 98 as a crust gives way.
    dip = toward(dip, max(3 * ridden + crust, with), (with > dip ? 120 : 30 + 2 * crust) * dt);
    t += dt;
    switch (now_it) {
    case FLOATS:
      // Distance over the trunk's radius of 9 px gives the angle, so it rolls without slipping: an
      // eighth of a turn for about 7 px.
      x += flow * DRIFT * dt, roll += flow * DRIFT * dt / 9;
      if (flow && !open(x + sign(flow) * (HALF + 6))) sink();
      break;
    case SINKING:
      under = min(t / SINKS, 1);
      // Under is 1 here, so the jump to the head happens at the deepest point, where the log is
      // faintest and its floor has long been off.
      if (t >= SINKS) now_it = RISING, t = 0, to_head();
      break;
    case RISING:
      under = max(1 - t / RISES, 0);
      if (t >= RISES) now_it = FLOATS;
    }
    body->shapes[0].on = under <= .6;
    body->move_to({x - pos.x, river->y - pos.y + bob() + dip + 40 * under});
    // Comes after the deck's move, so that they are set on its new place. In the step that ends
    // the rise they are placed once more before the list is cleared.
    for (const Rider &r : riders)
      if (Creature *c = r.who.get(); c && c->alive())
        c->jump_to(heart({}) + Vec2{r.x, -THICK / 2 - c->size.y / 2 * c->scale.y - 1}), c->velocity = {};
    if (now_it == FLOATS) riders.clear();
  }
  void sink() {
    now_it = SINKING, t = 0;
    play({.snd = {{"splash", -12, .8}}, .near = 700}, heart({}));
    for (Creature *c : enemy)
      if (c->floor() == body) { // all of it: at the river's head there may be rock beside the log
        // Keeps the whole creature over the log: one 40 px wide may be up to 40 px from the
        // middle, one wider than the log sits right on it.
        double most = HALF - min(c->size.x * c->scale.x / 2, HALF);
        riders.push_back({*c, clamp(c->pos.x - heart({}).x, -most, most)});
      }
  }
  void to_head() {
    double up = -16 * sign(river->lean);
    // Goes upstream 16 px at a time while the leading end stays in open water, 400 steps at most.
    // A lean of 0 gives no direction, and the log comes up where it sank.
    for (int i = 0; i < 400 && up && open(x + up + sign(up) * HALF); i++) x += up;
    body->pos.x = x - pos.x; // nobody goes along
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    Color seen{1, 1, 1, 1 - .85 * under};
    if (molten())
      p.pic(sprite("crust", {int(clamp(3 * heat / BEARS, 0, 4))}, paint_crust), body->pos, 0, seen);
    else
      p.pic(sprite("log", {mod(int(std::floor(roll * 4 / PI)), 8)}, paint_log), body->pos + Vec2{0, 4}, 0, seen);
    double rock = std::sin(4 * now.live + pos.x), line = river->y - pos.y + 4;
    p.line({body->pos.x - HALF - 4, line + rock}, {body->pos.x + HALF + 4, line - rock},
      fade(molten() ? EMBER : FOAM, .6 * seen.a), 2);
  }
};
Group<Log> logs{"logs"};
void Log::enter() {
  logs.join(*this);
  body = &deck(*this, {-HALF, -THICK / 2, 2 * HALF, THICK});
}
// How far this log must dip to lie 1 px below a ridden one whose centre is less than 152 px away.
// With his bob at -1 and dip at 3, and this bob at -3, that is 6: his deck is at 2, this one at 3.
double Log::drawn() const {
  for (const Log *his : logs)
    if (his != this && his->ridden && abs(his->x - x) < 2 * HALF + CLOSE)
      return clamp(his->bob() + his->dip + 1 - bob(), 0, DIPS);
  return 0;
}

const Rows<RoomSetting> here{
  {"logs", "x...: drift down the river, and come up again at its head", [](Level &l, const Recs &all) {
     for (const Rec &r : all)
       for (size_t i = 0; i < r.fields.size(); i++)
         l.add<Log>([&](Log &log) {
           log.key = "logs";
           log.read(r.i(i));
         });
   }}};
} // namespace
