/*
 * Puts a pad near a given cell, from which the player beams back to his ship, and plays the light
 * of leaving and of coming back. place_recall_pad asks recall_spot for a cell and adds a
 * RecallPad, whose use spot calls beam_away; that holds the player, fades him out and then calls
 * GameState::recall_to_ship. The arrival step does the reverse when room_entry is "ship". Beam,
 * tint and the closing step run side by side on separate timers, so their times have to be changed
 * together.
 */
#include "game/side/objects/recall_pad.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/flow.hpp"
#include "game/services/news.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/contour.hpp"

namespace {
// Values above 1 push the tint beyond the sprite's own colours. GONE has the same colour with no
// alpha, so between the two only the opacity moves.
constexpr Color LIT{1.8, 2, 2.3}, GONE{1.8, 2, 2.3, 0};

Canvas paint_pad(const int *k) {
  bool lit = k[0];
  int frame = k[1];
  const Ramp &m = PIX::ramp_colors("metal");
  Ramp g = hue_ramp("#3fb8ff");
  Canvas c(48, 22);
  for (int post : {0, 1}) {
    int x = post ? 42 : 2;
    // Lit, the left lamp is on in frames 0, 1, 4 and 5 and the right one in 2 and 3. Otherwise
    // both are on together for the first three of six.
    bool on = lit ? (frame / 2 + post) % 2 == 0 : frame < 3; // the lamps blink in turn
    c.rect(x, 4, 4, 14, m[2]).rect(x, 4, 1, 14, m[4]).rect(x + 3, 4, 1, 14, m[1]).rect(x, 3, 4, 1, m[5]);
    c.rect(x + 1, 6, 2, 2, on ? g[4] : g[1]).rect(x + 1, 10, 2, 1, m[1]).rect(x + 1, 13, 2, 1, m[1]);
  }
  c.rect(6, 14, 36, 4, m[2]).rect(8, 12, 32, 2, m[4]).rect(10, 11, 28, 1, m[5]).rect(6, 14, 36, 1, m[3]);
  c.rect(4, 18, 40, 3, m[1]).rect(4, 18, 40, 1, m[3]);
  Rgba ring = lit ? g[4] : g[3];
  c.rect(12, 12, 24, 1, ring).rect(10, 13, 2, 1, ring).rect(36, 13, 2, 1, ring).rect(12, 13, 24, 1, g[1]);
  c.rect(12 + 4 * frame % 24, 12, 3, 1, "#e8fbff"); // a light chases round it
  for (int x = 10; x <= 34; x += 4) c.rect(x, 16, 2, 1, m[1]);
  return c.rect(22, 15, 4, 2, lit ? g[2] : m[3]).outline(INK);
}

void motes(Node &room, Vec2 feet) {
  PFX::burst(room, feet,
    {.tex = "px2",
      .amount = 30,
      .explosive = 0,
      .rect = {12, 2},
      .spread = 4,
      .speed = {50, 120},
      .colors = {Color{}, "#bfefff", "#5fd8ff", {"#2a6ab0", .4}},
      .add = true,
      .z = 5});
}

Beam &beam(Node &on, Vec2 foot, int direction, const char *sound) {
  Audio::play(sound);
  motes(on, foot);
  return on.add<Beam>([&](Beam &b) {
    b.pos = foot;
    b.direction = direction;
  });
}

struct RecallPad : Node {
  bool deploy = false;
  double _t = 0, _shown = 1;
  UseSpot *_spot = nullptr;

  void enter() override {
    _spot = &spot(
      *this, {-18, -40, 36, 40}, [] { return "Press {interact} to beam back to your ship"; },
      [] {
        if (escape_running()) return toast_now("The beacon can't find the beam through the alarms. Run.");
        beam_away(player());
      });
    // A pad that was there already is ready now. One that beams down starts unseen with its spot
    // off, builds up between .35 and .85 seconds, and can be used at 1.35, when the beam's .35 +
    // .5 + .5 are over.
    if (!deploy) return;
    _shown = 0;
    _spot->shape.on = false;
    Audio::play("teleport_in", -4);
    Beam &b = add<Beam>([](Beam &b) { b.direction = -1, b.height = 160; });
    anim(b).to(.35, b.power, 1).wait(.5).to(.5, b.power, 0);
    anim(*this).wait(.35).to(.5, _shown, 1); // it builds up from the floor
    after(*this, 1.35, [this, &b] {
      b.free();
      _spot->shape.on = true;
      if (!escape_running()) toast("Recall beacon ready");
    });
  }
  void frame(double dt) override { _t += dt; }

  void draw(Draw &d) override {
    bool lit = _spot->near && !player()->controls_locked;
    const Texture t = sprite("recall_pad", {lit, int(6 * _t) % 6}, paint_pad);
    // Shows the lowest rows first, with their foot on the floor: at _shown = .5 the lower 11 of
    // 22.
    double rows = std::ceil(t.h() * _shown);
    if (_shown < 1) return void(d.part(t, {0, t.h() - rows, 48, rows}, {-24, -rows, 48, rows}, {1.6, 1.8, 2}));
    d.pic(t, Vec2{-24, -22});
    Color light{.5, .86, 1};
    double glow = (lit ? .2 : .08) * (.75 + .25 * std::sin(4 * _t));
    for (int r = 0; r < 18; r++) {
      double k = r / 18., half = 12 - std::round(3 * k);
      d.rect({-half, -10 - 2 * r, 2 * half, 2}, fade(light, glow * (1 - k)));
    }
    drift(4, .5, _t, [&](int i, double k) {
      double x = std::round((PIX::noise(i, 0, 17) - .5) * 20);
      d.rect({x, -8 - std::round(36 * k), 1, 2}, {.85, .97, 1, (lit ? .8 : .45) * std::sin(k * PI)});
    });
  }
};

// The explorer takes shape beside his ship.
void arrive(Player &p) {
  Beam &b = beam(*p.parent(), p.pos + Vec2{0, 15}, -1, "teleport_in");
  p.controls_locked = true;
  p.tint = GONE;
  anim(p).wait(.3).to(.35, p.tint, LIT).to(.3, p.tint, Color{});
  anim(b).to(.3, b.power, 1).wait(.35).to(.45, b.power, 0);
  // The beam takes .3 + .35 + .45 = 1.1 seconds and the tint .95, so he can move again only when
  // both are done. If he is dying by then he stays locked.
  after(p, 1.1, [&p, beam = Ref<Beam>(b)] {
    p.controls_locked = p._dying;
    if (beam) beam.get()->free();
  });
}

const Rows<RoomStep> here{{"arrival", RoomStage::ARRIVAL, [](Level &l) {
                             if (GameState::room_entry == "ship") arrive(*l.explorer.get());
                           }}};
} // namespace

void beam_away(Player *p) {
  // Without a player there is nobody to fade, so the call goes through at once.
  if (!p) return GameState::recall_to_ship();
  Beam &b = beam(*p->parent(), p->pos + Vec2{0, 15}, 1, "teleport_out");
  p->controls_locked = true;
  p->velocity = {};
  p->_zip = {}, p->_dash_left = 0;
  p->gravity = 0;        // it holds him, wherever he called it
  p->_invulnerable = 10; // or he might die while he is half gone
  anim(b).to(.3, b.power, 1);
  anim(b).to(1.3, [&b, p](double) { b.pos = p->pos + Vec2{0, 15}; }); // belts and carts still carry him
  anim(*p).wait(.3).to(.4, p->tint, LIT).to(.35, p->tint, GONE);
  // The tint is gone after .3 + .4 + .35 = 1.05 seconds, so the room changes just after he has
  // vanished.
  after(b, 1.3, [] { GameState::recall_to_ship(); });
}

std::optional<Cell> recall_spot(const Grid &grid, Cell near, const std::function<bool(Cell)> &fits) {
  int side = near.x < grid.w / 2 ? 1 : -1;
  // Starts four cells toward the middle, tries close ones, then a few behind, then farther out. In
  // a room 40 wide, near.x = 5 tries 9 first and near.x = 30 tries 26.
  for (int off : {4, 3, 5, 2, 6, -4, -3, 7, 8, 9, 10, 11, 12, 13, 14}) { // far ones: of a pool
    int x = near.x + off * side, floor = grid.floor_below(x, near.y, 3);
    char there = grid.at(x, floor - 1);
    if (floor < 0 || cell_bits(there) & SOLID || there == '~' || there == 'L') continue;
    if (!fits || fits({x, floor - 1})) return Cell{x, floor - 1};
  }
  return {};
}

std::optional<Cell> recall_spot(const Level &l, Cell near) {
  const PerCell<char> lie = lie_of(l.file);
  auto dry = [&](Cell c) { return !(lie.at(c) & WET); };
  auto level = [&](Cell c) { // or a slope would bury a half of it
    double x = c.foot().x;
    return dry(c) && abs(l.ground_line.y(x - 13, c.y + 1) - l.ground_line.y(x + 13, c.y + 1)) < 6;
  };
  auto always = [&](Cell c) { return level(c) && !(lie.at(c) & FLOODS); };
  // From strict to lenient: level, dry and clear of floods, the same from four cells higher, then
  // places that flood, then slopes, and last whatever the search accepts without a test. The first
  // hit wins, so a worse place is taken only where no better one is in reach.
  auto spot = recall_spot(l.grid, near, always);
  if (!spot) spot = recall_spot(l.grid, {near.x, near.y - 4}, always); // on the bank
  if (!spot) spot = recall_spot(l.grid, near, level);
  if (!spot) spot = recall_spot(l.grid, near, dry);
  return spot ? spot : recall_spot(l.grid, near);
}

void place_recall_pad(Level &l, Cell near, bool beam_down) {
  auto spot = recall_spot(l, near);
  if (!spot || !GameState::flags.has("has_ship")) return;
  l.add<RecallPad>([&](RecallPad &p) {
    p.pos = l.floor_at(*spot);
    p.deploy = beam_down;
    p.z = beam_down ? -1 : 0; // behind the explorer; but before walls and furniture, which come after it into the room
  });
}

static Image pads() {
  return contact::column({contact::drawing({320, 30}, 4,
                            [](Draw &d) {
                              for (int i = 0; i < 6; i++)
                                d.pic(sprite("recall_pad", {i % 2, i}, paint_pad), Vec2{4 + 52 * i, 4});
                            }),
    contact::ages({60, 170}, 2, {.1, .3, .5, .7, .9, 1.2, 1.6, 2}, [] {
      tree.scene->add<RecallPad>([](RecallPad &p) { p.deploy = true, p.pos = {0, 75}; });
    })});
}
static const Rows<Contact> sheet{{"recall_pads", pads}};
