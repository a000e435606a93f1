/*
 * A car stands at a stop, waits for a rider or a caller, travels, and stands again. go() picks the
 * goal, travel() moves y towards it, and step() ends by moving the deck there, whichever branch
 * ran. On a long climb travel() may call stop_dead(), after which fight() has the car until its
 * creatures are beaten or he has left it; moving stays true meanwhile, so the ride goes on by
 * itself. build() sorts the stops, which the choice of the next one needs, and out_of_step() turns
 * down rooms where he can't board properly.
 */
#include "engine/input/input.hpp"
#include "game/fx/grade.hpp"
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/on_ground.hpp"

namespace {
constexpr double SPEED = 150, WAIT = .7, CALLS = 3 * TILE, LEVEL = 6; // he stands level with a stop
// LONG is the least climb for an ambush. The rest are seconds: dark before the first wave, dark
// before a later one, and time on another floor until it is called off.
constexpr double LONG = 8 * TILE, DARK = 1.6, DARK_AGAIN = 1.2, FORSAKEN = 3;
constexpr int WAVE = 3;
constexpr Color BRIGHT = "#7a8590", IRON = "#46505e", DEEP = "#141a20", AMBER = "#ffb040", GREY = "#8a9098";

Canvas paint_car(const int *k) { // k: its width; the deck's edge is at 0
  int w = k[0], half = w / 2;
  Canvas c(w + 4, 128, {half + 2, 64});
  auto bar = [&](int x, int y, int wide, int high) {
    c.rect(x, y, wide, high, IRON).rect(x, y, wide, 1, BRIGHT).rect(x, y + high - 1, wide, 1, DEEP);
    if (high > wide) c.rect(x, y, 1, high, BRIGHT).rect(x + wide - 1, y, 1, high, DEEP);
  };
  c.rect(2 - half, -40, w - 4, 40, [](double, double dy, int, int) { return Color{.05, .07, .09, .45 + .25 * dy}; });
  if (w >= 160) // a cage
    for (int y = -38; y < 0; y++)
      for (int x = 5 - half; x < half - 5; x++)
        if ((x + half + y + 52) % 6 == 0 || (x + half - y + 60) % 6 == 0) c.set_px(x, y, "#2a3038");
  for (int x : {1 - half, half - 5}) bar(x, -44, 4, 44);
  if (w >= 160)
    for (int x : {w / 3 - half, 2 * w / 3 - half}) bar(x, -44, 3, 44);
  for (int y : {-18, -32})
    for (int x : {1 - half, half - 12}) bar(x, y, 11, 2);
  bar(1 - half, -44, w - 2, 5);
  for (double x : {.3, .7}) bar(int(x * w) - half - 2, -48, 5, 4);
  c.rect(-half, 0, w, 10, IRON).rect(-half, 0, w, 1, BRIGHT).rect(-half, 7, w, 3, DEEP);
  for (int x = 2; x < w - 2; x++) c.rect(x - half, 7, 1, 2, x / 4 % 2 ? Color("#1e1a16") : Color("#e0a020"));
  for (int x = 6; x < w; x += 12) c.set_px(x - half, 3, BRIGHT).set_px(x + 1 - half, 4, DEEP);
  return c.outline(INK);
}

// A car between the floors of a shaft. It leaves with whoever stands on it, and comes to whoever waits at a stop. Some
// climbs are long enough to be ambushed.
struct Lift : Machine {
  // Heights are in room pixels because pos.y is 0. from is where the trip began, ridden the
  // seconds he has stood on the waiting car.
  double wide = 0, y = 0, roof = 0, from = 0, ridden = 0, sparks = 0;
  std::vector<double> stops; // their heights, top first
  int at = 0, way = 1;       // where it stands or goes; 1: down the shaft
  bool moving = false;
  int ambush = 0, sent = 0; // creatures
  // POWERLESS and FIGHT hold the car. An ambush he walked away from goes back to CALM and can
  // strike again; BEATEN is for good.
  enum { CALM, POWERLESS, FIGHT, BEATEN } stall = CALM;
  double left = 0, alone = 0; // of the dark; since he stands on another floor
  std::vector<Ref<Creature>> out;
  std::vector<Ref<Body>> boards; // across the shaft
  bool lowers = false;           // him, through those

  void enter() override {
    body = &deck(*this, {0, y, wide, 10});
    // y is one of the stops, so the exact comparison finds it. From the lowest stop the car sets
    // out upwards, from another one down.
    at = int(std::find(stops.begin(), stops.end(), y) - stops.begin());
    way = at + 1 == int(stops.size()) ? -1 : 1;
  }
  void settle() override {
    for (Body *b :
      bodies(Shape::box(wide - 2, stops.back() - stops[0]), {pos.x + wide / 2, (stops[0] + stops.back()) / 2}))
      if (drop_through.has(*b)) boards.push_back(*b);
  }
  // The room can be left in mid-fight, with the tint still on.
  void leave() override { light_edge(false); }
  bool works() const override { return moving && !stalled(); }
  bool stalled() const { return stall == POWERLESS || stall == FIGHT; }
  Vec2 heart(Vec2) const override { return {pos.x + wide / 2, y}; }
  double across() const { return player()->pos.x - pos.x; }
  bool has_rider() const { // also one who stands on ground that reaches through the deck
    Player *p = player();
    return p && p->on_floor && abs(across() - wide / 2) < wide / 2 && abs(p->feet().y - y) < LEVEL;
  }

  void step(double dt) override {
    // He ignores the boards only while the car takes him down; the flag limits the calls to the
    // steps where that changes, and he gets his footing back once he is off.
    if (Player *p = player(); p && lowers != (works() && way > 0 && has_rider())) {
      lowers = !lowers;
      for (Ref<Body> &b : boards)
        if (b) p->ignore(*b.get(), lowers);
    }
    // The order counts: a stalled car still has moving set, and must not travel.
    if (stalled())
      fight(dt);
    else if (moving)
      travel(dt);
    else if (has_rider())
      wait(dt);
    else if (ridden = 0; player() && player()->on_floor && abs(across() - wide / 2) < wide / 2 + CALLS)
      for (int i = 0; i < int(stops.size()) && !moving; i++)
        if (abs(player()->feet().y - stops[size_t(i)]) < LEVEL) {
          if (i != at) go(i);
          break;
        }
    body->move_to({wide / 2, y + 5});
  }
  void wait(double dt) {
    ridden += dt;
    if (steps_in(pos.x, pos.x + wide, dt) && ridden < WAIT) return; // or he would stay behind
    double up = input::axis("move_down", "move_up");                // a stick that he runs with may lean a little
    int wish = up > .5 ? -1 : up < -.5 ? 1 : 0;
    auto is = [&](int i) { return i >= 0 && i < int(stops.size()); };
    if (wish && is(at + wish)) return go(at + wish);
    if (ridden < WAIT) return;
    // At the last stop it turns back: of three stops, at 2 with way 1 it goes to 1. With a single
    // stop neither way is open and it stays.
    if (!is(at + way)) way = -way;
    if (is(at + way)) go(at + way);
  }
  void go(int i) {
    // at is the goal from here on, not the place where the car is.
    way = i > at ? 1 : -1, at = i, from = y, moving = true;
    Audio::play("plink", -14, .6);
  }
  void travel(double dt) {
    if (has_rider()) steps_in(pos.x, pos.x + wide, dt); // or he would strike the next storey from below
    // Slows within 30 px of the goal: 10 px away gives 10 / 40 + .25 = .5, so 75 px/s. The lower
    // bound of .25 keeps it from creeping ever slower without arriving.
    double goal = stops[size_t(at)], speed = SPEED * clamp(abs(goal - y) / 40 + .25, .25, 1);
    y = toward(y, goal, speed * dt);
    if (speed > .6 * SPEED && due(sparks, dt, rnd.real(.08, .25))) {
      int side = rnd.chance(.5) ? 1 : -1;
      PFX::sparks(*parent(), pos + Vec2{side > 0 ? wide - 5 : 5, y - 20 + fx_rnd.real(-20, 20)}, AMBER,
        {side, -.6 * way}, 3, 90, 40);
    }
    // Wider than has_rider(), so that a jump at the right moment doesn't spare him.
    bool with_him = player() && abs(across() - wide / 2) < wide / 2 + 8 && abs(player()->feet().y - y) < 90;
    // Half-way up: a climb from 960 to 480 is stopped at 720 or just above.
    if (ambush && stall == CALM && way < 0 && from - goal >= LONG && y <= (from + goal) / 2 && with_him)
      return stop_dead();
    if (y != goal) return;
    moving = false, ridden = 0;
    play({.snd = {{"door", -10, .9}}, .dust = {6, 30, 180, GREY}}, pos + Vec2{wide / 2, y + 10});
  }

  // The ambush.
  void light_edge(bool on) {
    screen_grade.call(&ScreenGrade::set_edge, Color{"#a01a10"}, on ? .22 : 0, std::string("lift"));
  }
  void stop_dead() {
    stall = POWERLESS, left = DARK, alone = 0;
    play({.snd = {{"machine_death", -6, .6}, {"door", -4, .5}}, .kick = .35, .flash = {.5, Color{0, 0, 0}}}, heart({}));
    light_edge(true);
    toast_now("The car lurches and stops dead. The power's out. Something is moving in the shaft above you.");
  }
  bool strayed(const Creature &c) const { // it stands on a storey beside the shaft, or fell past the car
    return c.on_floor && (abs(c.pos.x - pos.x - wide / 2) > wide / 2 + c.size.x / 2 || c.pos.y > y + TILE);
  }
  void fight(double dt) {
    // Time in the air leaves the count as it is; landing near the car's level clears it.
    if (Player *p = player(); p && p->on_floor) alone = abs(p->feet().y - y) > CALLS ? alone + dt : 0;
    if (alone > FORSAKEN) { // whoever fell off couldn't get back up to it: they wait for his next ride
      // With from at y the car isn't past half-way again at once, and only what is left of the
      // climb is measured against LONG. out and sent are kept.
      stall = CALM, from = y;
      return light_edge(false);
    }
    // Those that strayed count as beaten, or one that can't come back would hold the car for good.
    std::erase_if(out, [&](const Ref<Creature> &c) { return !c || !c.get()->alive() || strayed(*c.get()); });
    left -= dt;
    if (stall == POWERLESS) {
      if (left > 0) return;
      stall = FIGHT;
      if (!out.empty()) return; // those he left
      // Kinds change from wave to wave: sent / WAVE is 0, then 1, so F comes first and then E.
      std::string kind = creature_at(sent / WAVE % 2 ? 'E' : 'F', level()->meta("enemy_set", level()->meta("theme")));
      // The last wave may be short: with ambush = 5 there come 3, then 2.
      for (int i = 0; i < WAVE && sent < ambush; i++, sent++) send(kind, i);
    } else if (out.empty() && sent < ambush) {
      stall = POWERLESS, left = DARK_AGAIN;
      Audio::play("growl", -10, 1.4);
    } else if (out.empty()) {
      stall = BEATEN;
      light_edge(false);
      GameState::collected.set(level()->id() + ":ambush", true);
      play({.snd = {{"charge_ready", -4, .7}, {"plink", -6, .6}}}, heart({}));
      toast_now("The lamps flicker back on and the car shudders, then climbs again.");
    }
  }
  void send(const std::string &kind, int i) {
    // To the left, right and left, further out each time: a car 160 px wide gives -24, 42 and -60
    // from its middle.
    double side = (i % 2 ? 1 : -1) * (wide / 2 - 20) * (.4 + .3 * i);
    Vec2 place = pos + Vec2{clamp(wide / 2 + side, 16, wide - 16), max(roof + 40, y - 220 - 50 * i)};
    Vec2 car = heart({}) - Vec2{0, 2 * TILE}; // where it comes to, even if he stands too far off for it to see him
    out.push_back(spawn(*parent(), kind, place, [&](Creature &c) { c._home = car; }));
    play({.snd = {{"stone_break", -12, 1.3}}, .dust = {6, 40, 180, GREY}}, place);
  }

  void draw(Draw &d) override {
    Pen p(d, *this);
    double foot = stops.back(), t = now.live;
    for (double x : {3., wide - 7}) {
      p.rect({x, roof, 4, foot - roof}, "#2a3038").rect({x + 1, roof, 1, foot - roof}, "#55606e");
      for (double b = roof + 16; b < foot; b += 64) p.rect({x - 2, b, 8, 3}, "#1a1e24").rect({x - 2, b, 8, 1}, IRON);
    }
    for (double k : {.3, .7}) {
      double x = std::round(k * wide);
      p.rect({x, roof, 2, y - 48 - roof}, "#14181e").rect({x + 1, roof, 1, y - 48 - roof}, "#4a545e");
    }
    for (double stop : stops) { // green: here; amber: on its way there
      bool goal = stop == stops[size_t(at)];
      Color lamp = stalled() ? (blink(t, .8, .4) ? Color("#40140e") : Color("#ff3a2a"))
        : !goal              ? "#40281a"
        : moving             ? AMBER
                             : "#5af07a";
      for (double x : {-7., wide + 2}) {
        p.rect({x, stop - 40, 5, 5}, "#101418").rect({x + 1, stop - 39, 3, 3}, lamp);
        if (goal) p.halo({x + 2.5, stop - 37.5}, 9, fade(lamp, .35));
      }
    }
    if (stalled()) {
      double g = .5 + .5 * std::sin(7 * t);
      shine(p, {wide / 2, y - 54}, 46, {1, .2, .1, .5 + .4 * g});
      p.disc({wide / 2, y - 54}, 4, {1, .25, .15, .6 + .4 * g});
    }
    p.blit("lift|car", {int(wide)}, paint_car, {wide / 2, y});
    if (works() && int(8 * t) % 2) p.rect({wide / 2 - 2, y + 10, 4, 2}, AMBER);
  }
};

void build(Level &l) {
  Lift *last = nullptr;
  for (const std::string &line : l.file.list("lift"))
    for (const Rec &r : recs(line, 4)) {
      last = &l.add<Lift>([&](Lift &f) {
        f.key = "lift", f.pos = {r.i(0) * TILE, 0}, f.wide = (r.i(1) - r.i(0) + 1) * TILE, f.y = r.i(2) * TILE;
        for (size_t n = 2; n < r.fields.size(); n++) f.stops.push_back(r.i(n) * TILE);
        // The car starts at the first stop listed, whichever height that has, since f.y was set
        // before the sort.
        std::sort(f.stops.begin(), f.stops.end());
        // From the row above the highest stop it looks upwards for rock; the rails and cables hang
        // from there.
        int x = (r.i(0) + r.i(1)) / 2, top = int(f.stops[0]) / TILE - 1;
        while (top > 0 && !l.grid.is(x, top - 1, ROCK)) top--;
        f.roof = top * TILE;
      });
      lay_on_ground(l, *last);
    }
  if (last && !GameState::collected.has(l.id() + ":ambush")) last->ambush = int(l.file.num("lift_ambush"));
}
Site shaft(const Rec &r) {
  int top = r.i(2), low = top;
  // Rows 12, 4 and 8 give top 4 and low 12, so the opening is 9 rows, from 3 to 11.
  for (size_t n = 3; n < r.fields.size(); n++) top = min(top, r.i(n)), low = max(low, r.i(n));
  double wide = r.i(1) - r.i(0) + 1;
  return {.open = {{r.i(0), top - 1, wide, low - top + 1}}, .carries = {{r.i(0), top - 1, wide, low - top + 1}}};
}
// Nobody is to drop past a deck that he walks onto, nor to wait for a car that never comes.
std::string out_of_step(const RoomFile &room, const Rec &r) {
  constexpr int FAR = int(CALLS / TILE);
  const Grid &g = room.grid;
  bool called = false;
  for (size_t n = 2; n < r.fields.size(); n++)
    for (int side : {-1, 1}) {
      // away counts columns from the shaft's edge: 1 is flush with the deck, 2 or 3 leaves a gap
      // he would fall through, 4 means no floor near enough on that side.
      int y = r.i(n), edge = r.i(side < 0 ? 0 : 1), away = 1;
      auto floor = [&](int x) { return !closed(g, x, y - 1) && held_up(g, x, y - 1) && g.at(x, y) != '%'; };
      while (away <= FAR && !floor(edge + side * away)) away++;
      called |= away <= FAR;
      if (away > 1 && away <= FAR)
        return format("whoever comes from the floor in column %d, row %d drops past its deck", {edge + side * away, y});
    }
  return called ? "" : "nobody can call it: at none of its stops is a floor within three columns of it";
}
const Rows<RoomStep> steps{{"lifts", RoomStage::WAYS, build}};
// Neither row builds anything: build() does it as a step of its own and reads both entries.
const Rows<RoomSetting> here{
  {.key = "lift",
    .form = "x x y y ...+: a car that fills these columns and stops at the upper edge of each row",
    .site = shaft,
    .wrong = out_of_step},
  {"lift_ambush", "n>=1: so many creatures stop the last lift on a climb of eight rows or more"}};
} // namespace
