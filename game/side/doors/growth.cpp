// A growth that closes the way until something sets it alight: thorns, fungus, hair, or rime, which melts. The fire
// runs through all that hangs together.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/record.hpp"
#include "game/services/remind.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"

namespace {
// A neighbour across a side is 1 tile away and within NEAR; one across a corner is 1.41 tiles away
// and is left out. SPREAD and BURNS are seconds.
constexpr double SPREAD = .09, BURNS = .18, NEAR = 1.1 * TILE; // it never jumps a corner
// Left, right, up, down. _open and the EDGES in draw use the same order, so the three must change
// together.
constexpr Cell SIDES[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

// Painted by their place in the room, so that a patch is one piece: what a cell shows has in part grown in those round
// it. k: the cell. f(n, where it begins, its dice) draws the n-th growth of each.
template <class F> void all_round(const int *k, int reach, int each, F f) {
  // n is the outermost loop, so later growths lie over earlier ones from every cell round about.
  // Neighbouring pictures therefore agree on what is in front.
  for (int n = 0; n < each; n++)
    for (int y = -reach; y <= reach; y++)
      for (int x = -reach; x <= reach; x++) {
        // The dice hang on the growth's own cell in the room, not on the cell being painted, so
        // each picture that shows a part of it gets the same whole. The factor 5 keeps the growths
        // of one cell apart as long as there are no more than five.
        auto dice = [&](int salt) { return PIX::noise(5 * (k[0] + x) + n, k[1] + y, 320 + salt); };
        f(n, Vec2{TILE * (x + dice(0)), TILE * (y + dice(1))}, dice);
      }
}

// 34 pixels are the cell's 32 and one more on each side, where draw puts the ink edge. A stem is
// 28 steps of 2, or 56 pixels long, so stems are sought up to two cells away.
Canvas paint_thorns(const int *k) {
  const Ramp r{"#1a1408", "#2a2010", "#4a3a1c", "#6e5a2a", "#9a8448"};
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, [&](double, double, int x, int y) {
    double deep = PIX::snoise(x + k[0] * TILE, y + k[1] * TILE, 319, 4);
    return deep > .75 ? Rgba{} : r[deep < .35];
  });
  all_round(k, 2, 3, [&](int n, Vec2 at, auto dice) { // the last ones lie on top
    double heading = TAU * dice(2), bend = .16 * (dice(3) - .5);
    std::vector<Vec2> way{at};
    for (int i = 0; i < 28; i++) way.push_back(at += polar(heading += bend, 2));
    // The whole stem is laid down once per pass, dark rim first, then body, then light. Done point
    // by point, the rim of one point would cover the body of the last.
    for (int pass = 0; pass < 3; pass++)
      for (Vec2 p : way) {
        int x = int(std::floor(p.x)), y = int(std::floor(p.y));
        if (pass == 0) c.rect(x - 2, y - 2, 5, 5, r[0]);
        if (pass == 1) c.rect(x - 1, y - 1, 3, 3, r[size_t(n) + 1]);
        if (pass == 2) c.rect(x - 1, y - 1, 2, 1, r[size_t(n) + 2]);
      }
    // Every fifth point bears a thorn. Steps of 5 turn i from odd to even and back, which puts the
    // thorns on alternate sides; the first layer, n = 0, has none.
    for (size_t i = 3; n && i < way.size(); i += 5) {
      Vec2 step = way[i] - way[i - 1], out = Vec2{-step.y, step.x} * (i % 2 ? .5 : -.5);
      c.line(way[i] + out * 2, way[i] + out * 4 + step / 2, "#d8cfa8").dot(way[i] + out * 5 + step, "#f8f2d8");
    }
  });
  return c;
}

// Feathers of frost on ice.
Canvas paint_rime(const int *k) {
  const Ramp r{"#3e6680", "#5a8aa8", "#8fbcd6", "#c8e6f4", "#f2fbff"};
  int ox = k[0] * TILE, oy = k[1] * TILE;
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, [&](double, double, int x, int y) {
    return pick(r, .3 + .5 * (PIX::snoise(x + ox, y + oy, 321, 11) - .5), x, y, SOFT);
  });
  all_round(k, 1, 4, [&](int, Vec2 at, auto dice) {
    double heading = -PI / 2 + 2 * (dice(2) - .5);
    int length = 5 + int(4 * dice(3));
    for (int step = 0; step < length; step++) {
      Vec2 to = at + polar(heading, 2.5);
      // The side barbs shorten with each step, so the feather comes to a tip.
      for (int side : {-1, 1}) c.line(at, at + polar(heading + side * .9, .9 * (length - step)), r[step % 2 ? 2 : 3]);
      c.line(at, to, r[4]);
      at = to;
    }
  });
  return c;
}

// Caps that grow over one another, each from its own place in the room.
Canvas paint_fungus(const int *k) {
  const Ramp r{"#2a1830", "#4a2a4a", "#6a3a62", "#8e4a76", "#b86a96", "#d894b4"};
  constexpr int STEP = 8;
  int ox = k[0] * TILE, oy = k[1] * TILE;
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, r[0]);
  // Rows and columns of an 8 pixel grid laid over the room, not the cell. The margin brings in
  // caps that are rooted outside the picture and reach into it.
  for (int y = oy / STEP - 2; y <= oy / STEP + 6; y++) // the lower ones lie in front
    for (int x = ox / STEP - 2; x <= ox / STEP + 6; x++) {
      auto dice = [&](int n) { return PIX::noise(x, y, 301 + n); };
      Vec2 at{std::floor(x * STEP - ox + 6 * dice(0)), std::floor(y * STEP - oy + 6 * dice(1))};
      double wide = 4 + 4 * dice(2), high = .6 * wide;
      bool ripe = dice(3) > .9;
      c.oval(at + Vec2{0, 1}, {wide + 1, high + 1}, r[0]);
      c.oval(at, {wide, high}, tone(ripe ? Ramp{"#8a5a20", "#b07a30", "#e0b05a", "#fff0b0"} : r, .5, .25, .4, SOFT));
      if (dice(4) > .5) c.dot(at + Vec2{-1, -1}, ripe ? Color("#ffffff") : Color(r[5]));
    }
  return c;
}

Canvas paint_hair(const int *k) {
  const Ramp r{"#1a0c06", "#2e160c", "#4e2614", "#74401e", "#a0602e", "#d09050"};
  return Canvas(paint(34, 34, [&](int px, int py) {
    double x = px + k[0] * TILE, y = py + k[1] * TILE;
    // Two noises push x sideways, a broad sway and a finer one. strand then samples y at .03 of
    // its pace, which draws the noise out into long hanging hairs.
    double across = x + 36 * (PIX::snoise(.15 * x, y, 311, 70) - .5) + 6 * (PIX::snoise(.3 * x, y, 314, 18) - .5);
    double strand = PIX::snoise(.8 * across, .03 * y, 312, 1.5), depth = PIX::snoise(.6 * x, y, 313, 14);
    return strand > .86 && depth > .5 ? r[5] : pick(r, clamp(.18 + .55 * strand + .3 * depth, 0, 1), px, py);
  }));
}

// The name goes into the sprite's key along with the cell. Of the colours, the dark one is for
// debris, the middle one for smoke and the light one for the dust of a hit.
struct Sort {
  const char *name;
  Paints paint;
  Color colors[3]; // dark to light
  bool melts = false;
};
constexpr Sort THORNS{"growth|thorns", paint_thorns, {"#2a2010", "#4a3a1c", "#6e5a2a"}},
  RIME{"growth|rime", paint_rime, {"#5a7f9a", "#8fbcd6", "#c8e6f4"}, true},
  FUNGUS{"growth|fungus", paint_fungus, {"#3a2440", "#6a3a62", "#a65a86"}},
  HAIR{"growth|hair", paint_hair, {"#2a140c", "#5a2e18", "#94562e"}};

// The first match wins: an ice room in mirefen gets RIME, not FUNGUS. What it returns are
// constants that last as long as the program, so a growth may keep a pointer to them.
const Sort &kind_for(const std::string &theme, const std::string &world) {
  if (world == "hairwood") return HAIR;
  if (theme == "ice" || world == "myr" || world == "skull") return RIME;
  if (theme == "toxic" || theme == "alien" || theme == "city" || world == "mirefen") return FUNGUS;
  return THORNS;
}

// One cell of growth. enter joins the group and takes hits, settle finds the bare sides, and
// ignite passes the fire on through the group and removes the cell.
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
      // Anything that burns lights it, whoever it came from, but mere fire has to be the player's.
      // His other hits get a hint, which also says where fire is found if he has none yet.
      if (hit.effect == "burn" || (hit.from_player && hit.element == "fire")) return ignite(); // an oil will do
      if (hit.from_player)
        remind("Shots only shake it. Fire would clear the way." +
          (GameState::ground_weapons.has("fire") ? "" : " An Ember Gun has some. " + GameState::where_found("fire")));
      play({.dust = {4, 50, 180, kind->colors[2]}}, hit.at);
    },
    1);
}

// Compares its cell with those of the whole group, so the growths must have joined before this
// runs.
void BrittleGrowth::settle() {
  for (int i = 0; i < 4; i++) {
    Cell beside{cell.x + SIDES[i].x, cell.y + SIDES[i].y};
    _open[i] = true;
    for (BrittleGrowth *g : brittle_growth) _open[i] = _open[i] && g->cell != beside;
  }
}

void BrittleGrowth::ignite() {
  // A cell between two burning ones is set off by both; the second call ends here.
  if (_burning || freed()) return;
  _burning = true;
  GameState::collected.set(save_key, true);
  effects();
  // In a row of four, lit at one end, the cells catch at 0, .09, .18 and .27 seconds. The delay is
  // tied to the neighbour, as this node is gone after BURNS.
  for (BrittleGrowth *g : brittle_growth)
    if (!g->_burning && distance(g->pos, pos) < NEAR) after(*g, SPREAD, [g] { g->ignite(); });
  // The way is clear as soon as it catches; the node itself stays a moment longer.
  _block->shapes[0].on = visible = false;
  after(*this, BURNS, [this] { free(); });
}

// Meltwater falls, with gravity downward, and returns early; embers rise and leave debris. It
// needs parent(), so it runs before the node is freed.
void BrittleGrowth::effects() {
  Emit rise{.tex = kind->melts ? "mote" : "ember", .amount = 18, .lifetime = .9, .radius = 14, .spread = 180};
  if (kind->melts) {
    rise.speed = {20, 70}, rise.gravity = {0, 160};
    rise.colors = {Color{}, "#bfefff", {"#6ab8e8", .5}};
    play({.snd = {{"ice_crack", -4, 1.2}}, .smoke = {6, 30, 0, "#dfefff"}, .burst = {rise}}, pos);
    return;
  }
  rise.speed = {30, 110}, rise.gravity = {0, -60};
  rise.colors = {"#fff0a0", "#ffb040", "#e05a10", {"#7a2008", .6}};
  play({.snd = {{"ignite", -2}}, .smoke = {6, 30, 0, kind->colors[1]}, .burst = {rise}, .boom = {18, "#ff8c1a"}}, pos);
  PFX::debris(*parent(), pos, kind->colors[0], 6, 90, 400);
}

const Rows<Legend> here{{"t", "growth that fire burns away", SAVED, "", [](Level &l, const Spot &s) {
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
       for (const Sort *kind : {&THORNS, &RIME, &FUNGUS, &HAIR}) {
         // Nine neighbouring cells of each kind, so that any seam between pictures would show.
         for (int i = 0; i < 9; i++)
           d.pic(sprite(kind->name, {i % 3, i / 3}, kind->paint), Vec2{x + i % 3 * TILE, 5. + i / 3 * TILE});
         x += 104;
       }
     });
   }}};
} // namespace
