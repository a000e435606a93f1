// Screen effects over one small place that has a bit of everything.
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/screen_fx.hpp"

namespace {
constexpr double ZOOM = 2;
// The place is measured in its own pixels, of which the view shows one as ZOOM. Pools, lamps and
// figures hang on GROUND, so they move with it.
constexpr int W = int(VIEW.x / ZOOM), H = int(VIEW.y / ZOOM), GROUND = 270;
constexpr Rect LAVA{200, GROUND + 2, 80, 28}, WATER{60, GROUND + 2, 90, 28};

Image paint_place() {
  const Ramp sky{"#2a3a6a", "#4a5a8a", "#7a7aa0", "#b894a0", "#e8b898"}, hills{"#3a4868", "#4a5a74", "#5e7080"},
    &stone = PIX::ramp_colors("stone"), &moss = PIX::ramp_colors("moss"), &bark = PIX::ramp_colors("bark");
  // The first test that fits colours the pixel, so the order is that of depth: pools before the
  // ground they are sunk in, the sun before the sky, snow before the hills.
  Canvas c(paint(W, H, [&](int x, int y) {
    // The ridge of the hills swings by at most 26 rows round 206, which keeps it above the ground.
    double far = 206 + 20 * std::sin(x * .02) + 6 * std::sin(x * .07), rock = PIX::snoise(x, y * 1.6, 3, 11);
    for (auto &[pool, ramp] : {std::pair{LAVA, "lava"}, {WATER, "ice"}})
      if (pool.has({x, y}))
        return pick(
          PIX::ramp_colors(ramp), .8 - (y - pool.y) * .022 + .3 * (PIX::snoise(x, y * 3, 1, 9) - .5), x, y, SOFT);
    if (y >= GROUND + 4) return pick(stone, .5 * rock + .14, x, y, SOFT);
    if (y >= GROUND) return pick(moss, .9 - .2 * (y - GROUND), x, y);
    if (distance({x, y}, {250, 150}) < 14) return to8("#fff6d8");
    if (y < far) return pick(sky, y / 230., x, y, BAND);
    if (x % 320 < 130 && y < far + 14 - 10 * rock) return to8("#f0f4fa"); // snow
    return pick(hills, (y - far) / 80, x, y, SOFT);
  }));
  // The lights in dark() sit in the middle of these heads, at x + 1 and GROUND - 49; move both
  // together.
  for (int x : {170, 400}) { // lamps
    c.rect(x, GROUND - 44, 3, 44, stone[1]).rect(x - 4, GROUND - 54, 11, 11, INK);
    c.rect(x - 3, GROUND - 53, 9, 9, "#ffc050").rect(x - 1, GROUND - 51, 5, 5, "#fff4d0");
  }
  for (int x : {30, 232, 310, 360, 520}) // trees
    c.limb({{x, GROUND}, {x + 2, GROUND - 40}}, {7, 4}, tone(bark, .5, .4))
      .oval({x + 2, GROUND - 52}, {22, 17}, tone(moss, .5, .25, .35));
  // A figure at the water's upper edge gives the reflection something to show, and dark() puts its
  // explorer here.
  c.limb({{105, GROUND + 1}, {105, GROUND - 18}}, {10, 9}, tone(material_ramp("#c8503a"), .5, .4))
    .disc(105, GROUND - 25, 5, tone(material_ramp("#d8a078"), .6, .3, .3));
  return c;
}

struct Backdrop : Node {
  void draw(Draw &d) override {
    // Painted at the first draw and shared by the sheets after it.
    static const Texture t = paint_place();
    d.pic(t, Vec2{});
  }
};

// The place under some effect, in its own pixels.
Image under(const std::function<void(Node &)> &effect) {
  auto begin = [&] {
    Node &place = tree.scene->add<Node>([](Node &n) { n.pos = Vec2{W, H} * -.5, n.z = 20; });
    // Far behind the effects, since those that read the screen need the place drawn before them.
    place.add<Backdrop>([](Backdrop &b) { b.z = -9; });
    effect(place);
  };
  return contact::ages({W, H}, ZOOM, {.1}, begin).resize(W, H);
}

Image grades() { // of each the lower left quarter
  constexpr int COLUMNS = 6, w = W / 2, h = H / 2;
  std::vector<std::string> worlds = SCREEN_FX::graded_worlds();
  // Dividing and adding one makes room for a last row that is not full: 13 worlds take 3 rows.
  Image all(COLUMNS * (w + 2), (int(worlds.size()) / COLUMNS + 1) * (h + 2));
  for (int i = 0; i < int(worlds.size()); i++) {
    Image one = under([&](Node &place) { SCREEN_FX::grade(place, worlds[size_t(i)]); });
    all.copy(one, {0, h, w, h}, {i % COLUMNS * (w + 2), i / COLUMNS * (h + 2)});
  }
  return all;
}
// Lensing has a picture of its own: with a horizon of 20 and the usual reach of 5 it bends 100
// pixels to each side.
Image air() {
  return contact::column({under([](Node &place) {
                            SCREEN_FX::heat_haze(place, {LAVA.x, LAVA.y - 98, LAVA.w, 100});
                            SCREEN_FX::reflection(place, {WATER.x + 2, WATER.y + 1, WATER.w - 4, 26}, "#c8ecff", .4);
                            SCREEN_FX::caustics(place, {WATER.x, WATER.y - 80, WATER.w, 80}, "#82c4f0", .2);
                          }),
    under([](Node &place) {
      Node &hole = place.add<Node>([](Node &n) { n.pos = {W / 2, H / 2}; });
      SCREEN_FX::lensing(hole, 20);
    })});
}
Image dark() {
  return under([](Node &place) {
    // An empty node is enough, as the darkness only asks the explorer for its position. The lamps
    // are not handed over; it finds them among PFX::lights.
    Node &explorer = place.add<Node>([](Node &n) { n.pos = {105, GROUND - 20}; });
    auto lamp = [&](Vec2 at, int r, Color c, double strength) {
      PFX::light(place.add<Node>([&](Node &n) { n.pos = at; }), r, c, strength);
    };
    lamp({171, GROUND - 49}, 32, "#ffc050", .5);
    lamp({401, GROUND - 49}, 32, "#ffc050", .5);
    lamp(LAVA.centre(), 64, "#ff7a20", .4);
    lamp({560, 200}, 16, "#7affc0", .3);
    SCREEN_FX::darkness(place, &explorer);
  });
}
const Rows<Contact> here{{"grades", grades}, {"air", air}, {"dark", dark}};
} // namespace
