// Hatches lead from room to room. They slide open for whoever walks up to them or shoots them, and shut by themselves.
// An inner door is one that leads nowhere.
#include "engine/input/input.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/flow.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/doors/hatch_art.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/room/threshold.hpp"
#include <cstring>

namespace {
constexpr double STAYS_OPEN = 2.5, SWING = 6, GUARD = .8, GUARD_REACH = 80, HINT_GAP = 2, THROWN = 1;
constexpr double CLEAR = 1.5 * TILE, APART = 14, ROLLS = 120; // px: no loot lies nearer; px/s: it rolls off

struct Hatch : Node {
  std::string target, locked_flag;
  int tiles_high = 3, way_out = 0; // to which side it leads
  bool start_open = false;         // the player comes in by it: it shuts behind him and lets him be for a moment
  DoorLook look;
  Body *_leaf = nullptr;
  double _open = 0, _left = 0, _guard = 0, _hint = 0, _t = 0;
  bool _at = false;     // the player is at it
  bool _runs_on = true; // into it, since he came in: he still holds the key that brought him here
  bool _thrown = false; // a blow, a wind or a pull has brought him into it, and he hasn't walked on

  double height() const { return TILE * tiles_high; }
  Rect doorway(double w) const { return {pos.x - w / 2, pos.y - height() / 2, w, height()}; }
  bool sealed() const { return !locked_flag.empty() && !GameState::flags.has(locked_flag); }
  bool is_open() const { return !_leaf->shapes[0].on; }

  void enter() override {
    z = 1;
    _leaf = &::target(
      *this, {-16, -height() / 2, 32, height()},
      [this](const Impact &) { // what strikes it by chance is told nothing
        if (!sealed()) open();
      },
      1);
    if (start_open) _open = 1, _guard = GUARD;
    if (!target.empty())
      add<Body>([this](Body &b) {
        b.resize(32, height());
        b.layer = THRESHOLD;
      });
  }

  void open() {
    if (_guard > 0) return;
    if (sealed()) {
      if (_hint <= 0) toast_now("The way is sealed."), _hint = HINT_GAP;
      return;
    }
    _left = STAYS_OPEN;
    if (is_open()) return;
    _leaf->shapes[0].on = false;
    effects(true);
  }

  void clear_loot(double dt) { // or whoever takes it would be out of the room
    for (Pickup *f : pickups) {
      double inside = (pos.x - f->pos.x) * way_out, rests = CLEAR + APART * int(f->id % 5); // side by side
      if (f->placed() || inside < -TILE || inside > rests || abs(f->pos.y - pos.y) > height() / 2) continue;
      Vec2 to = f->pos - Vec2{way_out * ROLLS * dt, 0};
      // It rolls into no rock and off no edge, but out of the shut leaf in any case.
      bool rolls = bodies(Shape::circle(0), to, 1).empty() && ray(to, to + Vec2{0, 2 * TILE});
      if (rolls || inside < TILE / 2) f->pos = to;
    }
  }

  void step(double dt) override {
    if (!target.empty()) clear_loot(dt);
    _hint -= dt;
    Player *p = player();
    if (!p) return;
    Rect body{p->pos - Vec2{10, 15}, {20, 30}};
    _runs_on &= (pos.x - p->pos.x) * input::axis("move_left", "move_right") > 0;
    if (_guard > 0 && !_runs_on) _guard -= dt;
    if (abs(p->pos.x - pos.x) > GUARD_REACH) _guard = 0;
    bool at = doorway(44).meets(join(body, {body.at() + p->velocity * dt, body.size()})); // or whoever dashes hits it
    if (at && (!_at || !sealed())) open();
    _at = at;
    bool through = !target.empty() && doorway(12).meets(body),
         walks = way_out * input::axis("move_left", "move_right") > 0,
         carried = way_out && way_out * p->velocity.x <= 0; // not by a speed of his own
    _thrown = through && !walks && (_thrown || carried || now.live - p->wounded_at < THROWN);
    if (_thrown) p->velocity.x = 0, p->pos.x = way_out > 0 ? min(p->pos.x, pos.x) : max(p->pos.x, pos.x);
    if (is_open() && !GameState::_fading && through && !_thrown && !p->_dying)
      GameState::enter_room(target, "door:" + GameState::current_level);
    if (!is_open() || (_left -= dt) > 0 || !nobody_in(doorway(32))) return;
    _leaf->shapes[0].on = true;
    effects(false);
  }

  void frame(double dt) override {
    _t += dt;
    _open = toward(_open, is_open(), SWING * dt);
  }
  void draw(Draw &d) override {
    double slid = QUAD_OUT(_open); // starts quickly, comes to rest; falls shut the other way round
    using namespace HATCH_ART;
    bool barred = sealed();
    draw_hatch(d, tiles_high, look, barred ? SEALED : look.light, slid, _t, barred ? BARRED : PLAIN);
  }
  void effects(bool opening);
};

void Hatch::effects(bool opening) {
  const std::string &f = look.family;
  double h = height();
  Vec2 top = pos - Vec2{0, h / 2 - 4}, foot = pos + Vec2{0, h / 2 - 2};
  Node &room = *parent();
  Audio::play("door", -9, opening ? 1.05 : .85);
  if (f == "steel" || f == "iron") { // lets off steam
    for (int side : {-1, 1})
      PFX::burst(room, pos + Vec2{10 * side, 0},
        {.tex = "smoke",
          .amount = opening ? 4 : 2,
          .lifetime = .8,
          .rect = {1, .35 * h},
          .dir = {side, -.2},
          .spread = 25,
          .speed = {30, 60},
          .damping = {40, 60},
          .grow = {.4, 1.2},
          .colors = {{"#e8eef8", .45}, {"#c8d0dc", .3}, {"#a8b0bc", .12}},
          .z = 4});
    if (opening) PFX::sparks(room, top, look.light, {0, 1}, 4, 80, 50);
  } else if (f == "stone") {
    PFX::burst(room, top,
      {.tex = "px2",
        .amount = opening ? 10 : 5,
        .lifetime = .9,
        .rect = {10, 1},
        .dir = {0, 1},
        .spread = 15,
        .speed = {10, 30},
        .gravity = {0, 260},
        .colors = {"#b8b0a0", "#9a9284", {"#7a7468", .5}},
        .z = 4});
    PFX::dust(room, foot, "#a8a090", 6, 30);
  } else if (f == "wood") {
    PFX::dust(room, foot, "#a08868", 5, 30);
  } else if (f == "root") {
    PFX::burst(room, top,
      {.tex = "leaf",
        .amount = opening ? 6 : 3,
        .lifetime = 1.6,
        .rect = {10, 4},
        .dir = {0, 1},
        .spread = 40,
        .speed = {10, 30},
        .gravity = {0, 50},
        .spin = {-180, 180},
        .colors = {"#4a8a34", "#7ab040", {"#5a7a2a", .6}},
        .z = 4});
  } else if (f == "ice") {
    PFX::burst(room, pos,
      {.tex = "mote",
        .amount = 8,
        .lifetime = .9,
        .rect = {8, .4 * h},
        .spread = 180,
        .speed = {0, 10},
        .colors = PFX::fade_in_out("#d8f0ff", .9),
        .add = true,
        .z = 4});
    PFX::burst(room, top,
      {.amount = 8,
        .lifetime = 1.2,
        .rect = {10, 1},
        .dir = {0, 1},
        .spread = 20,
        .speed = {8, 20},
        .gravity = {0, 60},
        .colors = PFX::fade_in_out("#f4faff"),
        .z = 4});
  } else { // bone drips
    PFX::burst(room, top,
      {.amount = 4,
        .lifetime = .9,
        .rect = {8, 1},
        .dir = {0, 1},
        .spread = 5,
        .speed = {10, 20},
        .gravity = {0, 300},
        .colors = {"#c45a6a", {"#8a3a4a", .6}},
        .z = 4});
  }
}

// On which side of a hatch its room lies: 1 is the right one. `bottom` is its lowest cell.
int room_side(const Grid &g, Cell bottom) {
  constexpr int WIDE = 40; // cells; a smaller pocket is no room
  if (bottom.x == 0) return 1;
  if (bottom.x == g.w - 1) return -1;
  auto rock = [&](int x) { return g.at(x, bottom.y) == '#'; };
  if (rock(bottom.x - 1) != rock(bottom.x + 1)) return rock(bottom.x - 1) ? 1 : -1;
  auto reach = [&](int from) {
    bool leads_out = false;
    auto open = [&](int x, int y) {
      if (x == bottom.x) return false;
      if (x < 0 || y < 0 || x >= g.w || y >= g.h) leads_out = true;
      return !leads_out && !std::strchr("#%N", g.at(x, y));
    };
    int n = g.flood(
      {from, bottom.y}, open, [](Cell) {}, WIDE);
    return leads_out ? WIDE : n;
  };
  int left = reach(bottom.x - 1), right = reach(bottom.x + 1);
  if (left != right) return right > left ? 1 : -1;
  return bottom.x < g.w / 2 ? 1 : -1;
}

void place_hatch(Level &l, const Spot &s) {
  Cell bottom{s.cell.x, s.cell.y + s.height - 1};
  int side = room_side(l.grid, bottom);
  auto solid = [&](int n) { return l.grid.is(bottom.x + side * n, bottom.y, SOLID); };
  Vec2 beside = Cell{bottom.x + side * (solid(1) || solid(2) ? 1 : 2), bottom.y}.centre();
  auto &spawns = l.spawns;
  if (spawns.first_door == Vec2{}) spawns.first_door = beside;
  bool arriving = spawns.door == Vec2{} && !s.line.empty() && GameState::room_entry == "door:" + s.line;
  if (arriving) spawns.door = beside;
  l.ways.push_back({s.line, s.at + Vec2{side * 30, 0}});
  l.add<Hatch>([&](Hatch &h) {
    h.pos = s.at;
    h.target = s.line;
    h.locked_flag = l.meta("lock_hatches_until");
    h.tiles_high = s.height, h.way_out = -side;
    h.start_open = arriving;
    h.look = l.door_look;
  });
}
const Rows<Legend> here{{"N", "a hatch, 3 cells high", RUN | GROUNDED | WAY_IN, "door", place_hatch}};
const Rows<RoomSetting> settings{{"door", "$way+: where a hatch leads"},
  {"inner_door", "x y height?+: a hatch within the room, by its lowest cell"},
  {.key = "lock_hatches_until",
    .form = "$: a flag that all its doors wait for",
    .wrong = [](const RoomFile &room, const Rec &r) -> std::string {
      return room.has("exit_left") || room.has("exit_right") || r.w(0) == "boss_" + room.text("boss")
        ? ""
        : "it shuts the player in: all doors wait for this flag, and no edge leads out";
    }}};

void inner_doors(Level &l) {
  for (const std::string &line : l.file.list("inner_door"))
    for (const Rec &r : recs(line, 2))
      l.add<Hatch>([&](Hatch &h) {
        h.tiles_high = max(r.i(2, 3), 1);
        h.pos = Vec2{r.i(0) * TILE + 16, (r.i(1) + 1) * TILE - h.height() / 2};
        h.look = l.door_look;
      });
}
const Rows<RoomStep> steps{{"inner_doors", RoomStage::WAYS, inner_doors, "stairs"}};
} // namespace
