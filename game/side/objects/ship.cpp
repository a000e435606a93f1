// The ship that brought the explorer here and takes him away again, a shuttle, an alien ship, a crashed pod. Standing
// at one heals, and a fall ends beside it.
#include "engine/core/files.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/figure.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pen.hpp"
#include "game/fx/shake.hpp"
#include "game/fx/ship_art.hpp"
#include "game/services/audio.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/services/news.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/steps.hpp"

namespace {
constexpr double LAUNCH_TIME = 1.15, BREATH = .45; // it hovers for a breath before it shoots up
constexpr int SKID_LENGTH = 104;
constexpr Color DUST = "#c8c0b0", ORANGE = "#e8742c", BLUE = "#3a7ad8";

// Painting. All stand on the ground 20 pixels below their origin.

Canvas paint_hull(const int *k) {
  Ramp r = material_ramp(unpack(k[0])), trim = hue_ramp(unpack(k[1]));
  Canvas c(84, 52, {42, 28});
  for (int x : {-26, 22}) {
    c.line({x, 10}, {x - 3, 19}, r[1], 2).rect(x - 7, 18, 8, 2, r[2]).rect(x - 7, 18, 8, 1, r[4]);
  }
  // Gives a painter that has the brightness top in row from and loses fall with each row and along
  // with each column. The hull goes from .95 in row -16 to .05 in row 12, spread over five tones.
  auto shaded = [](Ramp ramp, double top, double fall, double from, double along = 0) {
    return [=](double, double, int x, int y) { return pick(ramp, top - (y - from) * fall - x * along, x, y); };
  };
  c.poly({{-34, -4}, {-30, -24}, {-24, -24}, {-18, -6}}, shaded({r[2], r[3], r[4]}, .46, .05, -24, .01));
  c.poly({{-38, 12}, {-34, -4}, {-14, -16}, {18, -16}, {34, -2}, {40, 6}, {34, 12}},
    shaded({r[1], r[2], r[3], r[4], r[5]}, .95, .9 / 28, -16));
  // filled keeps the dark belly and the two lines of trim inside the hull, so they have to come
  // after its polygon and before the outline.
  for (int x = -37; x <= 37; x++) {
    for (int y = 9; y <= 11; y++)
      if (c.filled(x, y)) c.set_px(x, y, r[1]);
    if (c.filled(x, 2)) c.set_px(x, 2, trim[3]);
    if (c.filled(x, 3)) c.set_px(x, 3, trim[1]);
  }
  for (int x : {-22, -6, 10})
    for (int y = -15; y <= 8; y++)
      if (c.filled(x, y) && y != 2) c.set_px(x, y, r[2]);
  c.poly({{4, -15}, {18, -15}, {30, -4}, {4, -4}}, shaded(hue_ramp("#3fa8ff"), .85, .7 / 11, -15));
  c.line({7, -13}, {14, -13}, "#e8f8ff").line({7, -12}, {9, -12}, "#e8f8ff");
  c.rect(-42, -2, 6, 10, r[1]).rect(-42, -2, 6, 1, r[3]).rect(-41, 0, 2, 6, "#2a1c30");
  c.dot({-28, -24}, k[2] ? Color("#601818") : "#ff4040").dot({39, 5}, k[2] ? Color("#60ff80") : "#1a5a28");
  return c.outline(INK);
}

Canvas paint_pod(const int *k) {
  Ramp r = material_ramp("#9aa0aa"), g = hue_ramp("#3fc1ff");
  Canvas c(44, 48, {22, 26});
  for (int y = -12; y <= 20; y++)
    for (int x = -17; x <= 17; x++) {
      // A circle of radius 16 around {0, 6}, with straight sides from its middle down: a dome on a
      // box.
      if (!(x * x + (y - 6) * (y - 6) <= 256 || (y >= 6 && abs(x) <= 16))) continue;
      // The noise is read at half the resolution, so the scorch comes in patches two pixels wide,
      // and only to the right of column -6.
      double scorch = PIX::noise((x + 22) / 2, (y + 26) / 2, 9) > .8 && x > -6 ? .3 : 0;
      c.set_px(x, y, pick({r[1], r[2], r[3], r[4], r[5]}, .7 - .02 * x - .025 * (y - 6) - scorch, x + 22, y + 26));
    }
  for (int x = -17; x <= 17; x++)
    if (c.filled(x, 12)) c.set_px(x, 12, r[1]).set_px(x, 13, r[4]);
  c.line({-10, -2}, {-6, 2}, r[1]);
  c.disc(4, 2, 6, r[1]).disc(4, 2, 5, g[1]).disc(3, 1, 3, g[2]).dot({2, -1}, g[4]).line({5, -2}, {7, 4}, g[4]);
  c.line({-12, -6}, {-18, -20}, r[2], 2).outline(INK);
  if (int spark = k[0]; spark < 2)
    c.dot({-18, -21}, "#fff6b0").dot({-18 + 2 * spark - 1, -22}, "#ffd040").dot({-19, -21 + spark}, "#ffd040");
  return c;
}

Canvas paint_aura(const int *k) { // a glow in coarse steps that melt into each other
  constexpr double PULSE[] = {.26, .32, .38, .32};
  double strength = PULSE[k[0]];
  Canvas c(123, 123, {61, 61});
  return c.disc(0, 0, 60, [=](double dx, double dy, int x, int y) {
    // Opacity in steps of a twelfth. dither shifts each pixel by its place before floor cuts the
    // fraction off, so between two steps the pixels mix rather than meet at a hard edge.
    double f = std::pow(max(1 - std::hypot(dx, dy), 0), 1.3) * strength * 12;
    return fade("#7fffd4", std::floor(f + PIX::dither(x, y)) / 12);
  });
}

Canvas paint_puff(const int *k) {
  int s = k[0];
  return Canvas(2 * s + 1, 2 * s + 1, {s, s})
    .disc(0, 0, s, Color{.4, .4, .42, .3})
    .disc(-1, -1, s - 2, Color{.55, .55, .58, .3});
}

Canvas paint_skid(const int *k) {
  return Canvas(skidbladnir(SKID_LENGTH, k[0], {.overgrown = k[1] != 0, .legs = k[2] != 0}));
}

void draw_skid(Draw &d, double t, bool overgrown, bool legs = true) {
  d.pic(sprite("ship|skid", {int(6 * t) % RUNE_FRAMES, overgrown, legs}, paint_skid), -skid_origin(SKID_LENGTH));
}
void draw_hull(Draw &d, double t, Color c, Color trim) {
  // The painter sees nothing but these numbers, so all that changes the hull has to be among them;
  // colours go in packed and are unpacked in paint_hull.
  d.pic(sprite("ship|hull", {pack(c), pack(trim), int(2 * t) % 2}, paint_hull), Vec2{-42, -28});
}
void draw_pod(Draw &d, double t) {
  d.pic(sprite("ship|pod", {int(8 * t) % 4}, paint_pod), Vec2{-22, -26});
  Pen p(d);
  // Each puff climbs ten pixels in a second and starts over, and the next one begins ten higher,
  // so the three read as one column of smoke.
  for (int i = 0; i < 3; i++)
    p.blit("ship|puff", {4 + i}, paint_puff, {-14 + 6 * i, -14 - 10 * i - std::round(mod(10 * t, 10.))});
}

// Who flies: heads behind the glass, which sink into their seats once it shoots up.
void draw_cockpit(Draw &d, double t, bool dome, bool pressed) {
  auto head = [&](Vec2 at, Color hair, Color skin, Color suit) {
    d.rect({at + Vec2{-1, 6}, {7, 2}}, suit).rect({at + Vec2{0, 1}, {4, 5}}, skin).rect({at, {4, 2}}, hair);
    d.rect({at + Vec2{0, 2}, {1, 3}}, hair).rect({at + Vec2{3, 3}, {1, 1}}, INK);
  };
  if (GameState::crew_aboard.size()) {
    const Look *l = PERSON::crew(GameState::crew_aboard.texts()[0]);
    const Look &look = l ? *l : PERSON::look("pip");
    // Leans a pixel to the side in one of three spells of two thirds of a second. pressed pulls
    // both heads a pixel back.
    head({7 + (int(1.5 * t) % 3 == 0) - pressed, -11}, look.hair, look.skin, look.suit); // glances about
  }
  head({15 - pressed, -12}, GameState::hair_color, GameState::skin_color, GameState::suit_color());
  if (!dome)
    return void(d.poly({{4, -15}, {18, -15}, {30, -4}, {4, -4}}, {.25, .65, 1, .35}).rect({7, -13, 8, 1}, "#e8f8ff"));
  std::vector<Vec2> glass;
  for (int i = 0; i <= 12; i++) glass.push_back(Vec2{18, -4} + polar(PI + PI * i / 12) * Vec2{11, 9});
  d.poly(glass, {.1, .5, .5, .45}).rect({12, -11, 4, 1}, "#c8fff0");
}

// One node for all the kinds, told apart by style. board either leaves at once or calls launch,
// which sets _launch to 0; step then counts it up, moves the ship and calls leave_for at
// LAUNCH_TIME. Nothing sets it back, so a ship lifts off once.
struct Ship : Node {
  std::string style, exit_target, requires_flag, locked_text;
  double _t = 0, _launch = -1, _ground_y = 0; // seconds since it began to lift; less than 0: it stands
  double _roof = -INFINITY;                   // it leaves through a hatch in it
  bool wayfinder() const { return style == "ship" && GameState::ship_id == "wayfinder"; }

  void enter() override;
  void board();
  void launch();
  void leave_for() {
    if (exit_target == "space")
      GameState::enter_space(GameState::space_location);
    else
      GameState::go_to(exit_target);
  }

  void step(double dt) override {
    if (_launch < 0) return;
    // was keeps the clock from before this step, so the tests below can tell when a mark is
    // passed. up is 0 during the breath, then runs to 1 at LAUNCH_TIME and beyond.
    double was = std::exchange(_launch, _launch + dt), up = max(_launch - BREATH, 0) / (LAUNCH_TIME - BREATH);
    bool judders = !up && int(30 * _launch) % 2 == 0;
    // Eight pixels in the first .3 seconds, then ever faster: at .8 seconds up is .5 and the ship
    // is 8 + 105 pixels above its place. The judder of one pixel ends with the breath.
    pos.y = std::round(_ground_y - 8 * min(_launch / .3, 1) - 420 * up * up - judders);
    // With a roof above, it goes out of sight as it reaches the hatch; without one _roof is minus
    // infinity and this always holds.
    visible = pos.y > _roof - 26;
    // True at most once in each tenth of a second, whatever the frame rate, until .8.
    if (int(10 * was) < int(10 * _launch) && _launch < .8)
      PFX::burst(*parent(), {pos.x, _ground_y + 20},
        {.tex = "puff",
          .amount = 2,
          .lifetime = .8,
          .rect = {30, 2},
          .spread = 70,
          .speed = {30, 70},
          .scale = {.3, .5},
          .grow = {.6, 1.4},
          .colors = PFX::fade_in_out(DUST, .3),
          .z = 3});
    // Both halves are needed: the clock runs on, and without the first it would leave again at
    // each step.
    if (was < LAUNCH_TIME && _launch >= LAUNCH_TIME) leave_for(); // it goes on rising while the scene fades
  }
  void frame(double dt) override { _t += dt; }

  void draw(Draw &d) override {
    bool pressed = _launch > BREATH;
    if (style == "pod") {
      draw_pod(d, _t);
    } else if (style == "alien") {
      d.pic(sprite("ship|aura", {int(3 * _t) % 4}, paint_aura), Vec2{-61, -61});
      draw_skid(d, _t, true);
    } else if (wayfinder()) {
      draw_skid(d, _t, false, !pressed);
      // The player himself is hidden from launch on, so he and his crew are drawn into the cockpit
      // only then.
      if (_launch >= 0) draw_cockpit(d, _t, true, pressed);
    } else {
      bool own = style == "ship";
      draw_hull(d, _t, own ? GameState::ship_stats().color : Color("#d8d0b0"), own ? ORANGE : BLUE);
      if (_launch >= 0) draw_cockpit(d, _t, false, pressed);
    }
  }
};

void Ship::enter() {
  const char *prompt = style == "ship" ? "Press {interact} to launch into space"
    : style == "shuttle"               ? "Press {interact} to board the shuttle"
    : style == "alien"                 ? "Press {interact} to touch the alien ship"
                                       : "";
  Rect box = style == "alien" ? Rect{-55, -24, 110, 48} : Rect{-48, -20, 96, 40};
  UseSpot &s = spot(*this, box, [=] { return prompt; });
  // A pod can't be boarded, but coming to it still heals and sets the place to wake.
  if (style != "pod") s.use = [this] { board(); };
  s.leads_out = true;
  // A checkpoint in this same room is kept; one from another room is replaced by the place beside
  // the ship. spawn_point moves in either case.
  s.came = [this] {
    Vec2 at = player()->spawn_point = pos + Vec2{40, 0};
    player()->heal_full();
    // Or who has walked back from afar, and falls on the other side of it, would wake far away. A beacon here will do.
    if (GameState::checkpoint("level", "") != GameState::current_level)
      GameState::checkpoint = Value::dict({{"level", GameState::current_level}, {"pos", at}});
    if (style == "alien")
      hint("ruins_left", "It wants to fly, and these ruins won't open again. What you've left in them stays there.");
  };

  if (style == "pod")
    PFX::emitter(*this, {},
      {.tex = "spark",
        .amount = 5,
        .lifetime = .4,
        .explosive = .8,
        .points = {{-14, -16}},
        .spread = 60,
        .speed = {30, 80},
        .gravity = {0, 300},
        .align = true,
        .colors = {Color{}, "#ffe080", {"#ff8c1a", .6}},
        .z = 1});
  else if (style == "alien" || wayfinder())
    PFX::emitter(*this, {},
      {.tex = "mote",
        .amount = 12,
        .lifetime = 2.2,
        .preprocess = 2.2,
        .rect = {40, 14},
        .spread = 15,
        .speed = {6, 16},
        .colors = PFX::fade_in_out("#7af0d8", .7),
        .add = true,
        .z = 1});
  else // the engine breathes
    PFX::emitter(*this, {},
      {.tex = "puff",
        .amount = 4,
        .lifetime = 2.6,
        .preprocess = 2.6,
        .points = {{-40, -8}},
        .dir = {-.4, -1},
        .spread = 20,
        .speed = {8, 16},
        .scale = {.3, .5},
        .grow = {.5, 1.4},
        .colors = PFX::fade_in_out("#d8e0e8", .22),
        .z = -1});
}

// A press during the lift does nothing. The alien ship goes without a launch, and so does any ship
// when PFX::enabled() is false.
void Ship::board() {
  if (_launch >= 0) return;
  if (!requires_flag.empty() && !GameState::flags.has(requires_flag)) return toast_now(locked_text);
  if ((style == "ship" || style == "shuttle") && PFX::enabled())
    launch();
  else
    leave_for();
}

void Ship::launch() {
  _launch = 0;
  _ground_y = pos.y;
  // Looks up tile by tile through the 420 pixels of the climb. The first rock ends the search,
  // since _roof is then no longer below 0, and its lower edge is the hatch: row 3 gives 4 * TILE.
  for (double y = pos.y; y > pos.y - 420 && _roof < 0; y -= TILE)
    if (level()->solid_at({pos.x, y})) _roof = (cell_of({pos.x, y}).y + 1) * TILE, z = -1; // behind the rock
  // The player stays in the room, unseen, until leave_for; he must not walk off or be hurt
  // meanwhile.
  Player &p = *player();
  p.visible = false;
  p.controls_locked = true;
  p.velocity = {};
  p._invulnerable = 10;
  Audio::play("teleport_out", -4, .6);
  SHAKE::kick(.35);
  Vec2 feet = pos + Vec2{0, 20};
  // Dust and grit belong to the room and stay near the ground, while the jet further down is the
  // ship's own and rises with it.
  for (int side : {-1, 1}) {
    PFX::burst(*parent(), feet,
      {.tex = "puff",
        .amount = 8,
        .lifetime = 1.1,
        .rect = {20, 2},
        .dir = {side, -.15},
        .spread = 12,
        .speed = {70, 160},
        .damping = {60, 120},
        .scale = {.4, .7},
        .grow = {.8, 1.8},
        .colors = PFX::fade_in_out(DUST, .45),
        .z = 3});
    PFX::burst(*parent(), feet,
      {.amount = 10,
        .lifetime = .6,
        .rect = {24, 1},
        .dir = {side, -.5},
        .spread = 25,
        .speed = {90, 200},
        .gravity = {0, 400},
        .colors = {"#e8e0d0", "#8a8070"},
        .z = 3});
  }
  PFX::emitter(*this, {0, 16},
    {.tex = "px2",
      .amount = 70,
      .lifetime = .35,
      .rect = {18, 2},
      .dir = {0, 1},
      .spread = 8,
      .speed = {180, 260},
      .colors = {Color{}, "#bfe0ff", {"#4a8aff", .6}, {"#2a4a9a", 0}},
      .add = true,
      .z = -1});
}

void place(Level &l, const Spot &s) {
  Vec2 at = s.at - Vec2{0, 4};
  // The first ship placed that isn't an old one sets where the player appears, unless the spot is
  // already set; {0, 0} counts as unset.
  if (s.c != 'A' && l.spawns.ship == Vec2{}) l.spawns.ship = at + Vec2{40, 4};
  l.add<Ship>([&](Ship &ship) {
    ship.pos = at;
    ship.style = s.c == 'A' ? "alien" : s.c == 'O' ? "pod" : l.meta("ship_style", "ship");
    ship.exit_target = l.meta("exit", "space");
    ship.requires_flag = l.meta("exit_requires");
    ship.locked_text = l.meta("exit_locked", "You can't leave yet.");
  });
}
// Whoever walked past the crew lockers lacks the Grav Boots, and pits shut him in: the ship carries a pair for him.
void lay_out_boots(Level &l) {
  // Lays out one pair at most, by the first ship that fits: an alien one, or the player's own once
  // he has the has_ship flag. It lies two and a half tiles to the left of the ship.
  if (GameState::has_ability("double_jump")) return;
  for (Node *n : l.children())
    if (Ship *s = as<Ship>(n); s && (s->style == "alien" || (s->style == "ship" && GameState::flags.has("has_ship"))))
      return void(drop(l, s->pos - Vec2{2.5 * TILE, 0}, "ability:double_jump"));
}
const Rows<RoomStep> boots{{"spare boots", RoomStage::FINDS, lay_out_boots}};

// All three letters share place, which reads the letter again to choose the style; only S takes
// its style from the room's settings.
const Rows<Legend> here{{"S", "the player's ship", GROUNDED, "", place}, {"A", "an old ship", GROUNDED, "", place},
  {"O", "a pod", GROUNDED, "", place}};
const Rows<RoomSetting> settings{{"ship_style", "ship/shuttle: what S looks like"},
  {"exit", "$target: where its ship leads, if not into space"},
  {"exit_requires", "$: a flag without which it stays shut"}, {"exit_locked", "|: what it says then"}};

Image landed() {
  return contact::drawing({640, 240}, 2, [](Draw &d) {
    auto at = [&](double x, double y) -> Draw & { return d.within({x, y}); };
    draw_skid(at(60, 40), 0, false);
    draw_cockpit(at(60, 40), 0, true, false);
    draw_hull(at(180, 40), 0, "#c8504d", ORANGE);
    draw_cockpit(at(180, 40), 0, false, false);
    draw_hull(at(290, 40), .5, "#d8d0b0", BLUE);
    // i / 8 seconds hits each of the pod's four frames in turn, as the .5 above picks the hull's
    // second light.
    for (int i = 0; i < 4; i++) draw_pod(at(370 + 50 * i, 40), i / 8.);
    at(100, 150).pic(sprite("ship|aura", {2}, paint_aura), Vec2{-61, -61});
    draw_skid(at(100, 150), 0, true);
  });
}
const Rows<Contact> sheet{{"landed_ships", landed}};
} // namespace
