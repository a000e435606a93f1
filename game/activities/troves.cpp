// Troves: urns, crates, crystals and pods that stand about in the wilds. One hit breaks one, and out tumbles something.
#include "game/activities/activity.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pen.hpp"
#include "game/services/discovery.hpp"
#include "game/services/hero.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/impact.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
namespace {
constexpr Color GILT = "#ffd050";
constexpr double TRIES = .4; // seconds

// MAKES and Look must keep the same order, since look_of() turns a row's index straight into a
// Look. The urn stands last because it is what remains when no theme matches; its empty list is
// never looked at.
struct Make { // what they are in rooms of a theme
  const char *look, *themes;
};
constexpr Make MAKES[] = {{"pod", "jungle garden toxic alien"}, {"crystal", "ice"},
  {"crate", "station mine city radioactive town lava"}, {"urn", ""}};
enum Look { POD, CRYSTAL, CRATE, URN };

// Walks the rows until one names the theme, and stops at URN without testing it. So "ice" gives 1,
// CRYSTAL, and "desert", which no row has, ends at 3, URN.
Look look_of(const std::string &theme) {
  int i = POD;
  while (i < URN && !among(theme, MAKES[i].themes)) i++;
  return Look(i);
}
// Crystals and crates both get the pale blue, but paint_look() doesn't use the tint for a crate,
// and smash() has its own brown for the dust. Jungle pods fall through to the yellow at the end.
Color tint_of(Look look, const std::string &theme, Color ground) {
  if (look == URN) return mix(ground, "#b06a3a", .6);
  if (look != POD) return "#9ad8ff";
  if (theme == "garden") return "#ff9ad0";
  if (theme == "toxic") return "#9aff6a";
  return theme == "alien" ? Color("#b08aff") : Color("#ffd060");
}

Canvas paint_look(int look, Color tint) {
  switch (look) {
  case CRATE: {
    constexpr Color WOOD = "#7a5634", STRAP = "#8a8478";
    Canvas c(11, 10);
    c.rect(0, 0, 11, 10, WOOD).rect(0, 0, 11, 1, lighten(WOOD, .25)).rect(0, 9, 11, 1, darken(WOOD, .35));
    for (int y : {3, 6}) c.rect(1, y, 9, 1, darken(WOOD, .2));
    for (int x : {2, 8}) c.rect(x, 0, 1, 10, STRAP).set_px(x, 4, "#c8c0b0");
    return c;
  }
  case CRYSTAL: {
    Canvas c(13, 13);
    for (auto [x, height, half] : {std::array{6, 13, 2}, {3, 8, 2}, {9, 10, 2}, {1, 5, 1}, {11, 6, 1}}) {
      for (int r = 0; r < height; r++) {
        // The half width grows from the tip down and is rounded up. For the tall one (height 13,
        // half 2) the first six rows get span 1, three pixels wide, and from the seventh on span
        // 2, five wide.
        int span = (half * (r + 1) + height - 1) / height, y = 13 - height + r;
        c.rect(x - span, y, 2 * span + 1, 1, tint);
        c.set_px(x - span, y, lighten(tint, .45)).set_px(x + span, y, darken(tint, .3));
      }
      c.set_px(x, 13 - height, Color());
    }
    return c.rect(0, 12, 13, 1, darken(tint, .45));
  }
  case POD: {
    constexpr Color SKIN = "#3a5a2a";
    Canvas c(10, 13);
    c.disc(5, 7, 4.6, SKIN).disc(5, 7, 3, darken(tint, .1)).disc(4, 6, 1.6, lighten(tint, .4)).set_px(4, 5, Color());
    // Only pixels that still have the exact skin colour are darkened, so the ribs stop at the
    // tinted heart drawn just before.
    for (int x : {2, 5, 8})
      for (int y = 3; y <= 11; y++)
        if (c.get_px(x, y) == to8(SKIN)) c.set_px(x, y, darken(SKIN, .2));
    return c.rect(4, 0, 2, 3, darken(SKIN, .25)).rect(3, 12, 4, 1, darken(SKIN, .4));
  }
  default: {
    Canvas c(10, 12);
    c.disc(5, 7, 4.6, tint).rect(3, 1, 4, 3, tint).rect(2, 0, 6, 1, lighten(tint, .2));
    c.rect(3, 6, 4, 1, darken(tint, .25)).rect(1, 7, 8, 1, "#e8d8b0").rect(1, 8, 8, 1, darken(tint, .3));
    return c.disc(3, 6, 1.2, lighten(tint, .3)).rect(3, 11, 4, 1, darken(tint, .45));
  }
  }
}
Canvas paint_trove(const int *k) { // k: look, tint, whether it is gilded
  constexpr Color EDGE = "#1a1210";
  Canvas art = paint_look(k[0], unpack(k[1])), c(art.width + 2, art.height + 2);
  c.put(art, 1, 1).outline(EDGE);
  if (!k[2]) return c;
  // Gilding may touch neither empty pixels nor the outline, so it comes after outline() and tells
  // the edge by its colour.
  auto plain = [&](int x, int y) { return c.filled(x, y) && !(c.get_px(x, y) == to8(EDGE)); };
  int band = int(.55 * c.height);
  for (int x = 0; x < c.width; x++) {
    for (int y : {band, band + 1})
      if (plain(x, y)) c.set_px(x, y, (x + y) % 3 ? GILT : Color());
    for (int y = 0; y < c.height; y++)
      if (plain(x, y)) {
        c.set_px(x, y, mix(Color(c.get_px(x, y)), GILT, .6));
        break;
      }
  }
  return c;
}

struct Trove : Body, Hittable { // on the floor
  Look look = URN;
  Color tint_of_it = "#b06a3a";
  bool gilded = false, _broken = false;
  double _t = fx_rnd.real(0, 10); // out of step with the others
  // Not set back when the hero walks off, so passes add up: two of .25 s make .5, past TRIES, and
  // the hint comes.
  double _tried = 0;

  void enter() override {
    layer = 4;
    shapes = {Shape::box(18, 22, {0, -11})};
  }
  void step(double dt) override { // who tries to pick one up runs over it again, or stops there
    Node *p = hero();
    if (troves_broken || !p || abs(p->pos.x - pos.x) > 14 || abs(p->pos.y - pos.y + 14) > 16) return;
    if ((_tried += dt) > TRIES) hint_now("trove_told", "Something rattles inside. A shot would open it.");
  }
  void frame(double dt) override { _t += dt; }
  bool lets_through() const override { return true; }
  void take_hit(const Impact &) override { smash(); }
  void smash() {
    // A second hit may arrive before the node is gone. Without this it would drop the loot again
    // and count the trove twice.
    if (std::exchange(_broken, true)) return;
    Vec2 at = pos - Vec2{0, 10};
    Color dust = look == CRATE ? Color("#8a6a42") : tint_of_it;
    play({.snd = {{look == POD ? "splash" : "stone_break", -8, 1.5}, {"pickup_coin", -12, 1.3}},
           .dust = {4, 24, 180, darken(dust, .2)},
           .boom = {8, lighten(dust, .3)}},
      at);
    PFX::debris(*parent(), at, dust, 10, 160, 600, true);
    if (gilded) play({.snd = {{"pickup_relic", -6, 1.2}}, .sparkle = {16, 14, 0, "#ffe080"}}, at);
    auto loot = trove_loot(gilded);
    // Pieces lie 16 apart, starting from the left: the first at -8, the second at 8, a third at
    // 24.
    for (size_t i = 0; i < loot.size(); i++) drop(*parent(), at + Vec2{-8 + 16. * double(i), -4}, loot[i]);
    troves_broken++;
    free();
  }

  void draw(Draw &d) override {
    Texture art = sprite("trove", {look, pack(tint_of_it), gilded}, paint_trove);
    Vec2 size = art.size() * 2;
    auto breath = [&](double speed) { return .5 + .5 * std::sin(speed * _t); };
    Pen glow(d);
    if (gilded) glow.halo({0, -size.y / 2}, 18 + 2 * breath(3), {1, .85, .4, .3 + .12 * breath(3)});
    if (look == POD) glow.halo({0, -.45 * size.y}, 16 + 2 * breath(2.2), fade(tint_of_it, .24 + .16 * breath(2.2)));
    d.pic(art, Rect{-size.x / 2, -size.y, size.x, size.y});
    if (gilded)
      for (int i = 0; i < 3; i++) {
        // The three sparks are a third of a cycle apart. Each rises from .4 to 1.2 times the
        // height as p goes from 0 to 1 and fades on the way, so its jump back down isn't seen.
        double p = mod(.7 * _t + i / 3., 1);
        d.rect(
          {round(Vec2{-8 + 8 * i + 2 * std::sin(2 * _t + i), -size.y * (.4 + .8 * p)}), {1, 1}}, {1, .9, .5, 1 - p});
      }
    double g = mod(_t, gilded ? 1.4 : 3.2);
    if (g >= .3) return;
    Vec2 at = round(Vec2{-.2 * size.x, -.8 * size.y});
    // Brightest, at .8, halfway through its .3 seconds, and nothing at either end: at g = .075 it
    // is .4.
    Color glint{1, 1, 1, .8 * (1 - abs(g - .15) / .15)};
    d.rect({at - Vec2{0, 2}, {1, 5}}, glint).rect({at - Vec2{2, 0}, {5, 1}}, glint);
  }
};

void scatter(Level &l) { // always in the same places; what is gilded is drawn anew
  int n = troves_for(l.id(), l.file.as_value());
  std::string theme = l.meta("theme", "jungle");
  Look look = look_of(theme);
  // The places have a generator of their own, seeded from the room's id. Gilding draws from rnd
  // instead, so it can't shift them.
  Rng rng(hash(l.id() + ":troves"));
  std::vector<Cell> taken;
  const std::vector<Cell> all = level_spots(l.id(), FLOODS); // at low water one gets there
  // Gives up after 32 tries for each trove wanted, so a cramped room may end with fewer than n.
  // With no spots there are no tries, and pick() isn't asked to choose from an empty list.
  for (int tries = all.empty() ? 0 : 32 * n; tries > 0 && int(taken.size()) < n; tries--) {
    Cell at = rng.pick(all);
    auto beside = [&](Cell c) { return c.y == at.y && abs(c.x - at.x) <= 1; };
    // For n = 2 there are 64 tries: the first 48 ask for a clear place, the last 16 don't.
    bool clear = tries > 8 * n; // a full room has them among its furniture
    if (!stands_free(l, at, clear) || std::any_of(taken.begin(), taken.end(), beside)) continue;
    taken.push_back(at);
    stand_behind(l, l.add<Trove>([&](Trove &t) {
      t.look = look;
      t.tint_of_it = tint_of(look, theme, l.look.ground);
      t.gilded = rnd.chance(GILDED_CHANCE * mod_value("loot_mult"));
      t.pos = l.floor_at(at);
    }));
  }
}
const Rows<RoomStep> here{{"troves", RoomStage::FINDS, scatter, "finds"}};

const Rows<Contact> sheet{
  {"troves", [] {
     return contact::drawing({300, 70}, 4, [](Draw &d) {
       int i = 0;
       for (bool gilded : {false, true})
         for (const char *theme : {"jungle", "garden", "toxic", "alien", "ice", "mine", "desert"}) {
           // This one never enters a room; draw() needs just the four fields set here. A fixed _t
           // of .1, .4 or .7 replaces the random start, so the sheet doesn't change from one
           // drawing to the next, and the glint shows on those at .1.
           Trove t;
           t.look = look_of(theme), t.tint_of_it = tint_of(t.look, theme, "#8a7a4a");
           t.gilded = gilded, t._t = .1 + .3 * (i % 3);
           t.draw(d.within({24. + 42 * (i % 7), 32. + 34 * (i / 7)}));
           i++;
         }
     });
   }}};
const Rows<Topic> topic{{"Troves", 30, [] { return troves_broken > 0; },
  "Urns, crates, crystals and pods stand about in the wilds. Hit one. There's a little something in each, and more in "
  "those with gold on them."}};
} // namespace
} // namespace GameState
