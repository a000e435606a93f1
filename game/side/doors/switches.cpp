/*
 * Switches report every change to switch_changed, which compares the lit ones with the size of
 * their group and, once all burn, asks the gates to open. With a gate_timer in the room file a
 * GateRace then decides whether they stay open; without one the room is solved at once. A gate
 * only takes note of what is wanted and turns in its own step, which lets it wait for whoever
 * stands in it. The solved mark is saved under the room's id, and a gate made on a later visit
 * reads it and starts open.
 */
#include "game/side/doors/switches.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/audio.hpp"
#include "game/services/events.hpp"
#include "game/services/hero.hpp"
#include "game/services/news.hpp"
#include "game/services/record.hpp"
#include "game/services/remind.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/point_out.hpp"

namespace {
constexpr Color GLOW = "#7fffd4", PALE = "#bffff0";

// The gate: a field between two emitters.

Canvas paint_emitter(const int *k) {
  bool on = k[0];
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(22, 8);
  c.rect(1, 1, 20, 5, m[3]).rect(1, 1, 20, 1, m[5]).rect(1, 5, 20, 1, m[1]).set_px(3, 3, m[5]).set_px(18, 3, m[5]);
  c.rect(8, 3, 6, 2, on ? Color("#5ad0ff") : Color(m[2])).rect(7, 6, 8, 1, on ? Color("#bff4ff") : Color(m[1]));
  return c.outline(INK);
}
Canvas paint_field(const int *k) {
  // Eight pixels go to the emitters: the field starts 4 px below the gate's top and ends 4 px
  // above its bottom, so each emitter covers one pixel of it.
  int h = TILE * k[0] - 8, frame = k[1];
  Canvas c(14, h);
  c.rect(1, 0, 12, h, Color{.5, .85, 1, .22});
  for (int x : {1, 12}) c.rect(x, 0, 1, h, Color{.5, .85, 1, .3});
  for (int i = 0; i < 3; i++) // threads that crackle
    for (int x = 3 + 4 * i, y = 0; y < h; y += 4) {
      int next = clamp(x + int((PIX::noise(i, y, 7 * frame + k[0]) - .5) * 5), 1, 12);
      c.line({x, y}, {next, min(y + 4, h - 1)}, {.85, .97, 1, .9});
      // Each thread keeps to its own lane, or they would tangle on a tall gate: columns 2 to 5, 5
      // to 8 and 8 to 11 for i = 0, 1 and 2.
      x = clamp(next, 2 + 3 * i, 5 + 3 * i);
    }
  return c;
}

struct Gate : Body {
  static constexpr double NEAR = 12; // px
  int tiles_high = 1;
  // What it is and what was asked of it. The two differ while somebody stands in a gate that
  // should shut.
  bool is_open = false, _wanted = false;
  double _t = 0, _shut = 1; // how much of the field is there
  Emitter *_crackle = nullptr;

  double height() const { return TILE * tiles_high; }
  Rect way() const { return {pos - Vec2{TILE / 2, height() / 2}, {TILE, height()}}; }
  void enter() override;
  void set_open(bool open) { _wanted = open; }
  void step(double) override { // it never shuts on anybody
    // Opening never waits, shutting does. The test comes again in each step, so the gate shuts as
    // soon as its way is clear.
    if (_wanted != is_open && (_wanted || nobody_in(way()))) turn();
    if (Node *p = hero(); p && !is_open && way().grow(NEAR).has(p->pos)) tell_why();
  }
  void turn();
  void tell_why();
  void frame(double dt) override {
    _t += dt;
    // At 4 a second the field takes a quarter of a second to come or go, while the shape in turn()
    // changes at once.
    _shut = toward(_shut, !is_open, 4 * dt);
  }
  void draw(Draw &d) override {
    double h = height();
    bool on = _shut > .01;
    const Texture cap = sprite("gate|emitter", {on}, paint_emitter);
    d.pic(cap, Vec2{-11, -h / 2 - 3}).part(cap, {0, 0, 22, 8}, {-11, h / 2 - 5, 22, -8});
    // Four frames at twelve a second. The height is part of the sprite's key because each height
    // is a picture of its own.
    if (on)
      d.pic(sprite("gate|field", {tiles_high, int(12 * _t) % 4}, paint_field), Vec2{-7, -h / 2 + 4}, {1, 1, 1, _shut});
  }
};
Group<Gate> gates{"gate"};

// Needs tiles_high and _wanted set beforehand: the size, the emitter and the opening state are all
// taken from them here.
void Gate::enter() {
  gates.join(*this);
  resize(16, height());
  _crackle = &PFX::emitter(*this, {},
    {.amount = 4 * tiles_high,
      .lifetime = .25,
      .local = true,
      .rect = {4, height() / 2 - 4},
      .spread = 180,
      .speed = {20, 70},
      .colors = {Color{}, PALE, {"#7fffd4", .5}},
      .add = true,
      .z = 1});
  // In a solved room it starts open, without the burst and the sound of turn(). The emitter must
  // exist by now, since it is switched off along with the shape.
  if (!_wanted) return;
  is_open = true;
  _shut = 0;
  shapes[0].on = _crackle->emitting = false;
}

// The only place where a gate changes after it has entered: state, shape and crackle go together,
// or a gate might look open and still block.
void Gate::turn() {
  is_open = _wanted;
  shapes[0].on = _crackle->emitting = !is_open;
  PFX::burst(*parent(), pos,
    {.tex = "mote",
      .amount = 6 * tiles_high,
      .lifetime = .5,
      .rect = {4, height() / 2},
      .dir = {1, 0},
      .spread = 180,
      .speed = {30, 90},
      .damping = {80, 160},
      .colors = {Color{}, PALE, GLOW, {"#3a8a7a", .4}},
      .add = true,
      .z = 4});
  Audio::play("gate", -2, is_open ? 1.15 : .85);
}

// The puzzle.

void solve(const std::string &message) {
  // gates_solved() reads this same key, so the two must change together.
  GameState::collected.set(level()->id() + ":gates", true);
  toast_now(message);
  // No time left means lit for good, so a switch with a timer cannot go dark in a solved room.
  for (Switch *s : switches) s->lit = true, s->_time_left = 0;
}

// The gates stand open for so long. Whoever is through by then has won.
struct GateRace : Node {
  double left = 0;
  std::vector<std::pair<Ref<Gate>, int>> sides; // where the player was when it began

  // 1 is right of the gate, -1 left of it or exactly level with it, 0 when there is no hero.
  static int side_of(const Gate &g) { return !hero() ? 0 : hero()->pos.x > g.pos.x ? 1 : -1; }
  // One gate passed is enough. A side of 0 proves nothing, neither at the start nor now, and a
  // gate that is gone is skipped.
  bool won() const {
    for (auto &[gate, side] : sides)
      if (Gate *g = gate.get(); g && side && side_of(*g) == -side) return true;
    return false;
  }
  void enter() override;
  static bool in_a_gate() { // he may yet make it
    for (Gate *g : gates)
      if (!nobody_in(g->way())) return true;
    return false;
  }
  void step(double dt) override {
    // The time may run below zero: while somebody stands in a gate the race goes on, and it is
    // decided in the first step that finds every gate clear.
    if ((left -= dt) <= 0 && !in_a_gate()) end();
  }
  void end() {
    free();
    if (won()) return solve("You made it through. The gate stays open.");
    // Lost: the gates shut and all switches go dark without a call to switch_changed, so the whole
    // set has to be shot again.
    gates.call(&Gate::set_open, false);
    for (Switch *s : switches) s->lit = false;
  }
};
Group<GateRace> race{"gate_race"};
void GateRace::enter() {
  race.join(*this);
  // The sides are taken as the race is added, which is when the gates are told to open. won()
  // compares against these.
  for (Gate *g : gates) sides.push_back({g, side_of(*g)});
}
// Whoever is through and out of the room before the time is up has won, too.
const Rows<Activity> leaving{{.key = "gate race", .moved = [](const std::string &, const std::string &) {
                                // Only a race already won is ended here; otherwise it is left
                                // alone.
                                if (GateRace *r = race.first(); r && r->won()) r->end();
                              }}};

// The switch.

Canvas paint_panel(const int *) {
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(26, 26);
  c.rect(1, 1, 24, 24, m[2]).rect(1, 1, 24, 1, m[5]).rect(1, 1, 1, 24, m[4]).rect(1, 24, 24, 1, m[0]);
  c.rect(24, 1, 1, 24, m[1]).rect(5, 5, 16, 16, m[1]).rect(5, 5, 16, 1, m[0]).rect(5, 20, 16, 1, m[3]);
  for (int x : {3, 22})
    for (int y : {3, 22}) c.set_px(x, y, m[5]);
  return c.outline(INK);
}
enum Lens { DARK, LIT, DIM };
// k[0] is a Lens, k[1] the pulse, which widens the halo from 10 to 11 px. DIM is the green of LIT,
// darkened.
Canvas paint_lens(const int *k) {
  Ramp g = hue_ramp(k[0] == DARK ? Color("#ff6a5a") : "#7cf29a");
  if (k[0] == DIM)
    for (Rgba &c : g.colors) c = to8(darken(c, .5));
  Canvas c(25, 25, {12, 12});
  c.disc(0, 0, 10 + k[1], fade(g[3], .22)).disc(0, 0, 7, g[0]).disc(0, 0, 6, g[2]).disc(-1, -1, 4, g[3]);
  return c.disc(-2, -2, 2, g[4]).set_px(-3, -3, k[0] == DIM ? Color(g[4]) : Color{});
}

struct WallSwitch : Switch {
  double stays = 0; // seconds; 0: for good
  double _t = 0;
  void enter() override {
    switches.join(*this);
    target(*this, {-13, -13, 26, 26}, [this](const Impact &hit) {
      if (aimed(hit)) light(); // or its time may be over before he comes
    });
  }
  void light() {
    // A lit switch ignores further shots: they neither renew its time nor report again.
    if (lit) return;
    lit = true;
    _time_left = stays;
    play({.snd = {{"switch"}}, .sparks = {10, 140, 180, GLOW}}, pos);
    // Comes after lit is set, since switch_changed counts the lit ones, this one included.
    switch_changed(this);
  }
  void step(double dt) override {
    if (!lit) show_above(pos);
    // The order matters: the clock is only touched when the switch is lit and has time left. One
    // that stays for good has 0 and returns at the second test.
    if (!lit || _time_left <= 0 || (_time_left -= dt) > 0) return;
    lit = false;
    Audio::play("switch", -6, .75);
    hint_now("switch_dark_told", "One has gone dark again. They have to be lit together.");
    switch_changed();
  }
  void frame(double dt) override { _t += dt; }
  void draw(Draw &d) override {
    // In its last two seconds the lens changes between DIM and LIT ten times a second, as a
    // warning.
    bool ending = lit && _time_left > 0 && _time_left < 2 && int(10 * _t) % 2 == 0;
    d.pic(sprite("switch|panel", {}, paint_panel), Vec2{-13, -13});
    d.pic(sprite("switch|lens", {ending ? DIM : lit ? LIT : DARK, std::sin(4 * _t) > 0}, paint_lens), Vec2{-12, -12});
  }
};

void Gate::tell_why() { // he may have come to it before he saw what opens it
  // The first switch of the group decides the wording: if it is no WallSwitch, the gate speaks of
  // light.
  bool by_light = !as<WallSwitch>(switches.first());
  remind(by_light           ? "The gate waits for light on its lock."
      : switches.size() > 1 ? "The gate waits for all its switches."
                            : "The gate waits for its switch.");
}

const Rows<Legend> here{
  {"&", "a switch; once all are shot, the gates | open", 0, "",
    [](Level &l, const Spot &s) {
      l.add<WallSwitch>([&](WallSwitch &w) {
        w.pos = s.at;
        w.stays = l.file.num("switch_timer");
      });
    }},
  {"|", "a gate that the switches & open", RUN, "",
    [](Level &l, const Spot &s) {
      l.add<Gate>([&](Gate &g) {
        g.pos = s.at;
        g.tiles_high = s.height;
        // Set before the gate enters, which is how a solved room gets its gates open from the
        // start.
        g._wanted = gates_solved();
      });
    },
    nullptr,
    [](const RoomFile &room, const Rec &) -> std::string { // sunlocks are switches, too
      // A complaint about a room that has a gate but nothing to open it; an empty text means that
      // all is well.
      return things(room.grid, "&").empty() && !room.has("sunlocks") ? "has no switch & to open it" : "";
    }},
};
const Rows<RoomSetting> settings{
  {"switch_timer", "seconds: how long a switch stays on"}, {"gate_timer", "seconds: how long the gates stay open"}};

Image states() {
  return contact::drawing({400, 120}, 3, [](Draw &d) {
    // i / 2 runs through DARK, LIT and DIM, i % 2 through the two halos.
    for (int i = 0; i < 6; i++) {
      Vec2 at{20 + 32 * i, 20};
      d.pic(sprite("switch|panel", {}, paint_panel), at - Vec2{13, 13});
      d.pic(sprite("switch|lens", {i / 2, i % 2}, paint_lens), at - Vec2{12, 12});
    }
    // Four frames of the field, then a gate that is off. The offsets are those of Gate::draw for a
    // height of 96 px: -96 / 2 - 3 = -51, 96 / 2 - 5 = 43 and -96 / 2 + 4 = -44.
    for (int f = 0; f < 5; f++) {
      const Texture cap = sprite("gate|emitter", {f < 4}, paint_emitter);
      d.within({230 + 36 * f, 56}).pic(cap, Vec2{-11, -51}).part(cap, {0, 0, 22, 8}, {-11, 43, 22, -8});
      if (f < 4) d.pic(sprite("gate|field", {3, f}, paint_field), Vec2{-7, -44});
    }
  });
}
const Rows<Contact> sheet{{"switches", states}};
} // namespace

bool gates_solved() { return level() && GameState::collected.has(level()->id() + ":gates"); }

void switch_changed(const Switch *lit) {
  Level *l = level();
  // While a race runs, a switch that goes dark or is lit again changes nothing; GateRace::end
  // settles it.
  if (!l || gates_solved() || race.first()) return;
  size_t burn = 0;
  for (Switch *s : switches) burn += s->lit;
  // Without any switches 0 == 0 would pass as all lit, so this relies on being called on behalf of
  // a switch in the group.
  bool all = burn == switches.size();
  if (burn && !all) hint_now("switches_told", "One lit. The gate waits for all its switches.");
  // Only for one just lit, such as 2/3 over the second of three. One that goes dark passes no
  // switch, so nothing floats up.
  if (lit && !all) float_text(lit->pos - Vec2{0, 20}, format("%d/%d", {burn, switches.size()}), GLOW);
  if (!all) return;
  gates.call(&Gate::set_open, true);
  if (double secs = l->file.num("gate_timer"); secs > 0) {
    toast_now(format("Gate open! %d seconds...", {secs}));
    l->add<GateRace>([&](GateRace &r) { r.left = secs; });
  } else {
    solve("Gate open");
  }
  std::vector<Rect> ways;
  for (Gate *g : gates) ways.push_back(g->way());
  point_out(ways);
}
