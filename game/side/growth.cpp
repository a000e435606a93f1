// A growth that closes the way until something sets it alight: thorns, fungus, hair, or rime, which melts. The fire
// runs through all that hangs together.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/services/game_state.hpp"
#include "game/side/level.hpp"
#include "game/side/mech.hpp"

namespace {
// A neighbour at a side is 1 TILE away and within NEAR; one across a corner is 1.41 TILE away and
// isn't. SPREAD and BURNS are seconds.
constexpr double SPREAD = .09, BURNS = .18, NEAR = 1.1 * TILE; // it never jumps a corner
// Left, right, above, below: _open and EDGES go by the same order.
constexpr Cell SIDES[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

// Painted by their place in the room, so that a patch is one piece. k: the cell.

Canvas paint_thorns(const int *k) {
  const Ramp r{"#1a1408", "#2a2010", "#4a3a1c", "#6e5a2a", "#8a7438"};
  // One of three seeds, 300, 317 or 334; cell {1, 0} gets 317.
  int seed = 300 + 17 * mod(7 * k[0] + 3 * k[1], 3);
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, [&](double, double, int x, int y) {
    // Low noise leaves clear holes, in blocks of two by two pixels.
    return PIX::noise(x / 2, y / 2, seed) <= .35 ? Rgba{} : r[PIX::noise(x, y, seed + 2) <= .5];
  });
  auto somewhere = [&](int i, int end) { return std::floor(34 * PIX::noise(i, end, seed)); };
  for (int i = 0; i < 6; i++) {
    Vec2 a{somewhere(i, 1), 0}, b{somewhere(i, 2), 34};
    // Stems 0 to 3 run between the top and bottom edge. The last two are laid anew from left to
    // right, so the tangle is closed both ways.
    if (i % 2) std::swap(a.y, b.y);
    if (i > 3) a = {0, somewhere(i, 3)}, b = {34, somewhere(i, 4)};
    c.line(a, b, r[2], 3).line(a - Vec2{1, 1}, b - Vec2{1, 1}, r[4]);
    for (double at : {.125, .375, .625, .875}) {
      Vec2 thorn = floor(a + (b - a) * at);
      c.dot(thorn + Vec2{2, -2}, "#d8cfa8").dot(thorn + Vec2{3, -3}, "#f0e8c8");
    }
  }
  return c;
}

Canvas paint_rime(const int *k) {
  const Ramp r{"#3e6680", "#5a8aa8", "#8fbcd6", "#c8e6f4", "#f2fbff"};
  // Noise is read at room pixels, not at those of the picture, so the grain runs on from cell to
  // cell without a seam.
  int ox = k[0] * TILE, oy = k[1] * TILE;
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, [&](double, double, int x, int y) {
    double grain = .45 * (PIX::snoise(x + ox, 1.4 * (y + oy), 321, 7) - .5);
    return pick(r, .6 + grain + .12 * (PIX::snoise(x + ox, y + oy, 322, 2.5) - .5), x, y);
  });
  for (int i = 0; i < 7; i++) { // feathers of frost
    Vec2 at{2 + 30 * PIX::noise(ox + i, oy, 323), 2 + 30 * PIX::noise(ox, oy + i, 324)};
    // Up and to the right, give or take half a radian at most; four steps of 3 make a feather 12
    // long.
    Vec2 way = polar(-PI / 4 + PIX::noise(ox + i, oy + i, 325) - .5, 3);
    for (int n = 0; n < 4; n++, at += way)
      c.line(at, at + way, r[4]).dot(at + way + Vec2{-1, 1}, r[3]).dot(at + way + Vec2{1, 1}, r[3]);
  }
  return c;
}

Canvas paint_fungus(const int *k) {
  const Ramp r{"#2a1830", "#4a2a4a", "#6a3a62", "#8e4a76", "#b86a96"};
  int ox = k[0] * TILE, oy = k[1] * TILE;
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, [&](double, double, int x, int y) {
    double grain = .7 * PIX::snoise(x + ox, y + oy, 301, 9) + .3 * PIX::snoise(x + ox, y + oy, 302, 3);
    // The last term darkens downwards by up to .16 and starts again every 64 pixels of the room,
    // which gives the fungus its shelves.
    return pick(r, .25 + .65 * grain - (y + oy) % 64 / 400., x, y);
  });
  for (int i = 0; i < 4; i++) { // gills
    Vec2 at{3 + std::floor(28 * PIX::noise(ox + i, oy, 303)), 4 + std::floor(26 * PIX::noise(ox, oy + i, 304))};
    c.line(at, at + Vec2{4, 1}, r[0]);
  }
  for (int i = 0; i < 2; i++) {
    // Low noise skips a lump, so a cell has none, one or two.
    if (PIX::noise(ox + 5 * i, oy + 1, 305) < .45) continue;
    int x = 5 + int(24 * PIX::noise(ox + i, oy + 7, 306)), y = 5 + int(22 * PIX::noise(ox + 3, oy + i, 307));
    c.disc(x, y, 2.2, "#e0b05a").set_px(x - 1, y - 1, "#fff0b0");
  }
  return c;
}

Canvas paint_hair(const int *k) {
  const Ramp r{"#1a0c06", "#2e160c", "#4e2614", "#74401e", "#a0602e", "#d09050"};
  return Canvas(paint(34, 34, [&](int px, int py) {
    double x = px + k[0] * TILE, y = py + k[1] * TILE;
    // Bends the strands: the coarse noise shifts x by up to 18 either way, the fine one by up to
    // 3.
    double across = x + 36 * (PIX::snoise(.15 * x, y, 311, 70) - .5) + 6 * (PIX::snoise(.3 * x, y, 314, 18) - .5);
    // y is squeezed to .03, so the noise stretches into long upright threads. Only bright threads
    // in the upper layer get the last, lightest colour.
    double strand = PIX::snoise(.8 * across, .03 * y, 312, 1.5), depth = PIX::snoise(.6 * x, y, 313, 14);
    return strand > .86 && depth > .5 ? r[5] : pick(r, clamp(.18 + .55 * strand + .3 * depth, 0, 1), px, py);
  }));
}

struct Sort {
  // Together with the cell this is the key of the stored picture, so no two sorts may share a
  // name.
  const char *name;
  Paints paint;
  Color colors[3]; // dark to light
  // Goes off with cracking ice and falling drops instead of fire.
  bool melts = false;
};
constexpr Sort THORNS{"growth|thorns", paint_thorns, {"#2a2010", "#4a3a1c", "#6e5a2a"}},
  RIME{"growth|rime", paint_rime, {"#5a7f9a", "#8fbcd6", "#c8e6f4"}, true},
  FUNGUS{"growth|fungus", paint_fungus, {"#3a2440", "#6a3a62", "#a65a86"}},
  HAIR{"growth|hair", paint_hair, {"#2a140c", "#5a2e18", "#94562e"}};

// The first match wins: a toxic room in the world myr gets rime, not fungus, and hairwood has hair
// whatever its theme.
const Sort &kind_for(const std::string &theme, const std::string &world) {
  if (world == "hairwood") return HAIR;
  if (theme == "ice" || world == "myr" || world == "skull") return RIME;
  if (theme == "toxic" || theme == "alien" || theme == "city" || world == "mirefen") return FUNGUS;
  return THORNS;
}

// One cell of growth. It joins the group on entering, looks for its neighbours in settle, and once
// lit passes the fire on to them, gives way and frees itself.
struct BrittleGrowth : Node {
  std::string save_key;
  const Sort *kind = &THORNS;
  Cell cell;
  bool _burning = false, _open[4] = {}; // no growth on that side
  Body *_block = nullptr;

  void enter() override;
  void settle() override;
  void ignite();
  void effects();
  void draw(Draw &d) override {
    d.pic(sprite(kind->name, {cell.x, cell.y}, kind->paint), Vec2{-17, -17});
    // One strip for each entry of SIDES. Only sides without a neighbour get an ink line, so a
    // patch has one outline round the whole.
    const Rect EDGES[] = {{-17, -17, 1, 34}, {16, -17, 1, 34}, {-17, -17, 34, 1}, {-17, 16, 34, 1}};
    for (int i = 0; i < 4; i++)
      if (_open[i]) d.rect(EDGES[i], INK);
  }
};
Group<BrittleGrowth> brittle_growth{"brittle_growth"};

void BrittleGrowth::enter() {
  brittle_growth.join(*this);
  _block = &target(
    *this, {-16, -16, 32, 32},
    [this](const Impact &hit) {
      // Nothing but a burn lights it; other hits just raise dust.
      if (hit.effect == "burn") return ignite();
      play({.dust = {4, 50, 180, kind->colors[2]}}, hit.at);
    },
    1);
}

// Compares with the whole group, so it must run after all growths of the room have entered, or
// sides would count as open that aren't.
void BrittleGrowth::settle() {
  for (int i = 0; i < 4; i++) {
    Cell beside{cell.x + SIDES[i].x, cell.y + SIDES[i].y};
    _open[i] = true;
    for (BrittleGrowth *g : brittle_growth) _open[i] = _open[i] && g->cell != beside;
  }
}

void BrittleGrowth::ignite() {
  // Several burning neighbours may each have set a timer on the same cell; the first to run out
  // lights it and the others end here.
  if (_burning || freed()) return;
  _burning = true;
  // Noted at the start of the fire, so leaving the room halfway doesn't bring this cell back.
  GameState::collected.set(save_key, true);
  effects();
  for (BrittleGrowth *g : brittle_growth)
    if (!g->_burning && distance(g->pos, pos) < NEAR) after(*g, SPREAD, [g] { g->ignite(); });
  // The way is open at once, though the node itself stays for another .18 seconds.
  _block->shapes[0].on = visible = false;
  after(*this, BURNS, [this] { free(); });
}

void BrittleGrowth::effects() {
  Emit rise{.tex = kind->melts ? "mote" : "ember", .amount = 18, .lifetime = .9, .radius = 14, .spread = 180};
  if (kind->melts) {
    // Drops are pulled down by 160, whereas the embers further on are drawn upwards by 60.
    rise.speed = {20, 70}, rise.gravity = {0, 160};
    rise.colors = {Color{}, "#bfefff", {"#6ab8e8", .5}};
    play({.snd = {{"ice_crack", -4, 1.2}}, .smoke = {6, 30, 0, "#dfefff"}, .burst = {rise}}, pos);
    return;
  }
  rise.speed = {30, 110}, rise.gravity = {0, -60};
  rise.colors = {"#fff0a0", "#ffb040", "#e05a10", {"#7a2008", .6}};
  play({.snd = {{"ignite", -2}}, .smoke = {6, 30, 0, kind->colors[1]}, .burst = {rise}, .boom = {18, "#ff8c1a"}}, pos);
  // Given to the parent, since this node is freed before the pieces have come to rest.
  PFX::debris(*parent(), pos, kind->colors[0], 6, 90, 400);
}

const Rows<Legend> here{{"t", SAVED, "", [](Level &l, const Spot &s) {
                           l.add<BrittleGrowth>([&](BrittleGrowth &g) {
                             g.pos = s.at;
                             g.cell = s.cell;
                             g.save_key = s.key;
                             g.kind = &kind_for(l.look.theme, l.look.world);
                           });
                         }}};

const Rows<Contact> sheet{
  {"growths", [] {
     return contact::drawing({440, 110}, 2.9, [](Draw &d) {
       double x = 20;
       // Three by three cells of each sort, to show whether neighbouring pictures join up.
       for (const Sort *kind : {&THORNS, &RIME, &FUNGUS, &HAIR}) {
         for (int i = 0; i < 9; i++)
           d.pic(sprite(kind->name, {i % 3, i / 3}, kind->paint), Vec2{x + i % 3 * TILE, 5. + i / 3 * TILE});
         x += 104;
       }
     });
   }}};
} // namespace
