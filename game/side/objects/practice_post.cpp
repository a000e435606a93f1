// A straw man on a post. It takes any blow, and its board tells what the last five seconds were worth.
#include "game/side/objects/practice_post.hpp"
#include "engine/physics/physics.hpp"
#include "game/activities/bout.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/surge.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double WINDOW = 5, SWAY = .35;

// take_hit files each blow under the post's own clock _t, step drops it after WINDOW seconds, and
// tell writes the board from what is left. best is not tied to that window and stands as long as
// the post does.
struct StrawMan : PracticePost { // on the floor
  struct Blow {
    double at, damage;
  };
  std::vector<Blow> blows; // of the last seconds
  double best = 0, _t = 0, _sway = 0;
  Ref<FloatLabel> _board;

  void enter() override {
    z = -1, layer = 4;
    shapes = {Shape::box(34, 60, {0, -32})};
    _board =
      float_label(*this, {0, -104}, "Practice post\nShoot it", "#ffe8b0", [] { return GameState::bout_on() ? 0. : 1; });
  }
  bool lets_through() const override { return false; }
  void take_hit(const Impact &hit) override {
    // Only the player's blows can be critical: surely while _keen is above 0, else by the chance
    // of his mods. A critical 10 counts as 20, on the board too.
    bool crit = hit.from_player && (GameState::_keen > 0 || rnd.chance(GameState::mod_value("crit_chance")));
    double damage = hit.damage * (crit ? 2 : 1);
    blows.push_back({_t, damage});
    best = max(best, damage);
    _sway = SWAY;
    damage_number(pos - Vec2{0, 40}, damage, crit ? "crit" : "", this);
    play({.snd = {{"impact", -14, .8}}, .debris = {3, 90, 0, "#c8a860"}}, pos - Vec2{0, 28});
    tell();
  }
  void tell() {
    double sum = 0;
    for (const Blow &b : blows) sum += b.damage;
    // Divides by the time since the oldest blow still kept, but by no less than a second: a lone
    // 20 reads as 20 a second, and three tens struck at 0, 1 and 2 seconds read as 15.
    double rate = blows.empty() ? 0 : sum / max(1, _t - blows[0].at);
    if (_board) _board.get()->text = format("%s a second\nBest hit %s", {damage_text(rate), damage_text(best)});
  }
  void step(double dt) override {
    _t += dt;
    layer = GameState::bout_on() ? 0 : 4; // it shields nobody who duels beside it
    _sway = max(_sway - dt, 0);
    // The board changes only when a blow comes or drops out, so the figure stands still in
    // between. After five quiet seconds it shows 0 with the old best.
    if (std::erase_if(blows, [this](const Blow &b) { return _t - b.at > WINDOW; })) tell();
  }

  static Canvas paint_post(const int *) {
    Ramp wood{"#3a2616", "#6a4a2a", "#8a643c", "#a87e50"}, straw{"#7a5c2a", "#a8843e", "#c8a860", "#e6cc88", "#fbeebc"};
    Canvas c(44, 64, {22, 62});
    c.rect(-3, -34, 6, 34, tone(wood, .5, .4)).rect(-9, -4, 18, 4, wood[1]).rect(-9, -4, 18, 1, wood[3]);
    c.rect(-17, -38, 34, 5, wood[1]).rect(-17, -38, 34, 1, wood[3]);
    for (int side : {-1, 1})
      for (int i = 0; i < 4; i++) c.line({17. * side, -36}, {side * (20. + i % 2), -40. + 3 * i}, straw[3]);
    c.oval({0, -28}, {11, 12}, tone(straw, .55, .3, .25, BAND));
    for (int i = 0; i < 7; i++) c.line({-9. + 3 * i, -18}, {-10. + 3.3 * i, -13}, straw[size_t(1 + i % 3)]);
    c.disc(0, -29, 7, "#f0e8d8").disc(0, -29, 4.8, "#c83a2a").disc(0, -29, 2.2, "#f0e8d8").disc(0, -29, 1, "#c83a2a");
    c.oval({0, -49}, {7.5, 8}, tone(straw, .65, .3, .25, BAND)).rect(-6, -42, 12, 2, "#8a6a3a");
    for (int x : {-4, 2}) c.rect(x, -52, 3, 3, "#3a2a1a"); // buttons
    c.line({-3, -46}, {3, -45}, "#3a2a1a");
    c.poly({{-9, -55}, {9, -55}, {5, -58}, {3, -61}, {-4, -61}, {-5, -58}}, "#6a4a3a").rect(-10, -56, 20, 2, "#4a3024");
    return c.outline(INK);
  }
  void draw(Draw &d) override {
    // It swings by up to four degrees, at full width until a quarter second is left, then dies
    // down: of the .35 seconds of SWAY the last .25 are the fading.
    double sway = std::sin(40 * _t) * deg(4) * min(1, 4 * _sway);
    d.place({}, _sway > 0 ? sway : 0).pic(sprite("practice_post", {}, paint_post), Vec2{-22, -62}).place();
  }
};
const Rows<RoomSetting> key{{"practice", "x y: a post to practise on", [](Level &l, const Recs &r) {
                               l.add<StrawMan>([&](StrawMan &p) { p.pos = l.floor_at({r[0].i(0), r[0].i(1)}); });
                             }}};
const Rows<Contact> sheet{{"practice_post", [] {
                             // draw needs only _t and _sway, so a straw man who never entered a
                             // room can be drawn here.
                             return contact::drawing({60, 70}, 6, [](Draw &d) {
                               StrawMan p;
                               p.draw(d.within({30, 66}));
                             });
                           }}};
} // namespace
