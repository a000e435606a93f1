// A beacon that remembers who touched it: here he comes back to after dying, whole again.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/flow.hpp"
#include "game/services/news.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/saves.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color GREEN = "#4adc78", UNLIT = "#5a5f6c", AMBER = "#ffd070";
// Counted from the beacon's pos. The lamp is painted in rows 1 to 5 of a picture that begins 20 px
// above pos, so the two must be changed together.
constexpr Vec2 LAMP{0, -16};

// k: lit, how the pennant flies, whether the lamp is bright just now.
Canvas paint_beacon(const int *k) {
  static constexpr int WAVE[3][5] = {{0, 1, 1, 0, -1}, {1, 1, 0, -1, -1}, {1, 0, -1, -1, 0}};
  const Ramp &m = PIX::ramp_colors("metal");
  Ramp f = hue_ramp(k[0] ? GREEN : UNLIT);
  Canvas c(26, 37);
  c.rect(3, 32, 11, 4, m[3]).rect(3, 32, 11, 1, m[5]).rect(3, 35, 11, 1, m[1]).set_px(5, 34, m[5]).set_px(11, 34, m[5]);
  c.rect(7, 6, 3, 26, m[3]).rect(7, 6, 1, 26, m[5]).rect(9, 6, 1, 26, m[1]);
  c.rect(6, 1, 5, 5, f[k[2] ? 4 : 2]).rect(6, 5, 5, 1, m[2]).set_px(7, 2, k[0] ? Color{} : Color(f[3]));
  for (int x = 10; x < 24; x++) {
    // The pennant narrows outwards: in the first wave it spans rows 7 to 16 at x = 10 and rows 8
    // to 11 at x = 23.
    int wave = WAVE[k[1]][(x - 10) / 3], top = 7 + wave + (x - 10) / 5, foot = 17 + wave - (x - 10) / 3;
    for (int y = top; y < foot; y++)
      c.set_px(x, y, y == top ? f[4] : pick(f, .6 - .05 * (y - top) + (wave < 0 ? .2 : 0), x, y));
  }
  if (k[0]) c.stamp({"...a", "a.a.", ".a.."}, {{'a', "#eaffef"}}, 13, 9 + WAVE[k[1]][1]);
  return c.outline(INK);
}
void draw_beacon(Draw &d, bool lit, double t) {
  d.pic(sprite("checkpoint", {lit, int(6 * t) % 3, lit && int(3 * t) % 2}, paint_beacon), Vec2{-8, -20});
}

struct Checkpoint : Area {
  bool _active = false;
  double _t = 0;
  // This and the halo are made in enter, so met and frame rely on that having run.
  Emitter *_glow = nullptr;
  PFX::Light *_halo = nullptr;

  void enter() override {
    shape = Shape::box(24, 32);
    // A beacon that is already the stored checkpoint comes up lit, so touching it heals but does
    // not save or play again.
    _active = GameState::checkpoint_is(pos);
    _halo = &PFX::light(*this, 32, Color{}, 1);
    _halo->pos = LAMP;
    _halo->z = -1;
    _glow = &PFX::emitter(*this, LAMP,
      {.tex = "mote",
        .amount = 5,
        .lifetime = 1.6,
        .preprocess = 1.6,
        .rect = {3, 2},
        .spread = 15,
        .speed = {8, 18},
        .tangent = {-6, 6},
        .colors = {"#eaffef", "#7ff0a0", fade(GREEN, .6), {"#2a8a4a", 0}},
        .add = true});
    // The emitter may come switched off already; the && keeps it so and can do no more than switch
    // it off.
    _glow->emitting = _glow->emitting && _active;
  }

  void met(Body &b) override {
    Player *p = as<Player>(&b);
    // A dying player gets nothing, or he would be healed in the midst of it.
    if (!p || p->_dying) return;
    p->spawn_point = pos;
    p->heal_full();
    // Stored before light is called, as the save that light asks for should hold the new
    // checkpoint.
    GameState::set_checkpoint(pos);
    if (!_active) light(*p);
  }
  void light(Player &p) {
    _active = true;
    p.face_camera();
    _glow->emitting = PFX::enabled();
    // The callback may run when the beacon is gone, so it captures nothing. Without a save slot,
    // or if saving fails, it announces the checkpoint alone.
    GameState::after_fade([] { // nothing can be saved before
      bool saved = GameState::save_slot > 0 && GameState::save_game();
      toast(saved ? "Checkpoint. Game saved" : "Checkpoint", true, "#8af0a8");
    });
    play({.snd = {{"checkpoint", -4}}, .sparkle = {16, 6, 0, GREEN, LAMP}}, pos);
    PFX::burst(*parent(), pos + Vec2{0, 14},
      {.amount = 14,
        .lifetime = .7,
        .rect = {8, 1},
        .spread = 70,
        .speed = {30, 80},
        .gravity = {0, 160},
        .colors = {Color{}, "#9ff0b8", fade(GREEN, .6)},
        .z = 3});
  }

  void frame(double dt) override {
    _t += dt;
    // Unlit, a steady faint amber; lit, a green that changes between .5 and .32 each third of a
    // second.
    double strength = !_active ? .25 : int(3 * _t) % 2 ? .32 : .5;
    _halo->tint = mix("#000000", _active ? GREEN : AMBER, strength);
  }
  void draw(Draw &d) override { draw_beacon(d, _active, _t); }
};

// Whoever died by what shuts the doors would wake with it again and again, and never get out to grow stronger.
std::string shuts_in(const RoomFile &room, const Rec &) {
  return room.has("lock_hatches_until") ? "stands behind doors that stay shut; put it in the room before" : "";
}

const Rows<Legend> here{{"C", "a checkpoint, which saves and heals", STANDING, "",
  [](Level &l, const Spot &s) { l.add<Checkpoint>([&](Checkpoint &c) { c.pos = s.at; }); }, nullptr, shuts_in}};

const Rows<Contact> sheet{{"checkpoints", [] {
                             return contact::drawing({220, 60}, 5, [](Draw &d) {
                               // Two dark beacons, then four lit ones, each at its own time to
                               // show different frames.
                               for (int i = 0; i < 6; i++) draw_beacon(d.within({20 + 34 * i, 30}), i > 1, i / 6.);
                             });
                           }}};
} // namespace
