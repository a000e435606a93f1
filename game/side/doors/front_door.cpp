// The door of a building at the back of a room. It stands ajar for whoever may go in.
#include "engine/input/input.hpp"
#include "game/activities/fables.hpp"
#include "game/fx/pix.hpp"
#include "game/services/audio.hpp"
#include "game/services/game_state.hpp"
#include "game/side/doors/hatch_art.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace {
enum Make { WOOD, IRON, STEEL, STONE };

Canvas paint_door(const int *k) { // its make, and whether it is ajar
  int make = k[0], ajar = k[1], x = ajar ? 9 : 3, wide = ajar ? 16 : 22;
  bool wood = make == WOOD;
  const Ramp &frame = PIX::ramp_colors(wood ? "bark"
                 : make == IRON             ? "basalt"
                 : make == STEEL            ? "metal"
                                            : "stone"),
             &leaf = PIX::ramp_colors(wood ? "bark"
                 : make == STONE           ? "stone"
                                           : "metal");
  Canvas c(30, 52, {1, 1});
  c.rect(0, 4, 3, 46, frame[2]).rect(25, 4, 3, 46, frame[1]).rect(0, 2, 28, 4, frame[3]).rect(0, 2, 28, 1, frame[4]);
  for (int i = 0; i < 28 && (make == IRON || make == STONE); i++) // a pointed lintel
    if (int top = int((i - 13.5) * (i - 13.5) / 40); top < 4)
      c.rect(i, top, 1, 4 - top, frame[3]).set_px(i, top, frame[4]);
  c.rect(3, 6, 22, 43, "#120a06");
  if (ajar) c.rect(4, 8, 6, 40, "#945d2d"); // light from within

  c.rect(x, 6, wide, 43, leaf[2]);
  if (wood) {
    for (int i = x + 4; i < x + wide; i += 5) c.rect(i, 6, 1, 43, leaf[1]);
    for (int y : {14, 38}) c.rect(x, y, wide, 2, leaf[1]);
    for (int y : {10, 40}) c.rect(x, y, wide / 2, 1, "#3a3434").set_px(x + 1, y, Color("#8a8484"));
  } else {
    c.rect(x, 6, wide, 1, leaf[4]).rect(x, 25, wide, 2, leaf[1]);
    for (int y : {9, 22, 29, 45}) c.set_px(x + 2, y, leaf[4]).set_px(x + wide - 3, y, leaf[4]);
  }
  for (int y = 7; y <= 10; y++) // the lintel's shadow
    for (int i = x + 1; i < x + wide - 1; i++)
      if (PIX::dither(i, y) > (y - 7) / 4.) c.set_px(i, y, leaf[1]);
  c.rect(x, 6, 1, 43, leaf[3]).rect(x + wide - 1, 6, 1, 43, leaf[0]).rect(x + 1, 44, wide - 2, 1, leaf[wood ? 1 : 3]);
  c.rect(x + wide - 4, 24, 2, 3, wood ? to8("#e0c070") : leaf[4]);

  c.rect(1, 48, 26, 2, frame[3]).rect(1, 48, 26, 1, frame[4]).rect(2, 6, 1, 42, frame[3]).rect(25, 6, 1, 42, frame[0]);
  if (make == STEEL) c.rect(12, 0, 4, 2, frame[1]).rect(13, 0, 2, 1, ajar ? Color("#7aff9a") : Color("#ffb040"));
  if (make == STONE) c.rect(12, 0, 4, 4, frame[2]).rect(12, 0, 4, 1, frame[4]);
  return c.outline(INK);
}

struct FrontDoor : Node {
  std::string target, shut_text = "The door is shut fast.", locked_flag;
  Make make = WOOD;
  UseSpot *_step = nullptr; // before it

  bool open() const { return !target.empty() && (locked_flag.empty() || GameState::flags.has(locked_flag)); }
  void enter() override {
    _step = &spot(
      *this, {-14, -15, 28, 30}, [this] { return open() ? "Press {up} to go in" : shut_text; }, [this] { go_in(); });
  }
  void settle() override { // settlers' houses have doors like their walls
    for (const PlacedProp &p : furniture(*level()))
      if (p.bits & COLONY && abs(p.box.centre().x - pos.x) <= 1.5 * TILE) make = STEEL;
  }
  void go_in() {
    if (!open() || GameState::_fading) return;
    Audio::play("door", -8);
    GameState::enter_room(target, "door:" + GameState::current_level);
  }
  void step(double) override {
    Player *p = player();
    if (p && _step->near && !p->controls_locked && input::pressed("move_up")) go_in();
  }
  void draw(Draw &d) override {
    d.pic(sprite("front_door", {make, _step->near && open()}, paint_door), Vec2{-15, -35});
  }
};

void place_front_door(Level &l, const Spot &s) {
  std::string to = s.line == "none" ? "" : s.line, why = GameState::door_shut(to), family = l.door_look.family;
  if (!why.empty()) to = "";
  if (!to.empty() && l.spawns.door == Vec2{} && GameState::room_entry == "door:" + to) l.spawns.door = s.at;
  l.ways.push_back({to, s.at - Vec2{0, 40}});
  l.add<FrontDoor>([&](FrontDoor &d) {
    d.pos = s.at;
    d.target = to;
    if (!why.empty()) d.shut_text = why;
    d.locked_flag = l.meta("lock_hatches_until");
    d.make = family == "steel" ? STEEL : family == "iron" ? IRON : family == "wood" || family == "root" ? WOOD : STONE;
  });
}
const Rows<Legend> here{{"n", "the front door of a building", WAY_IN, "entrance", place_front_door}};
const Rows<Mech> settings{{"entrance", "$way+: where a front door leads"}};
} // namespace
