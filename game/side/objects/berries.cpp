// Bushes with a few fruits. Whoever runs through one, or shoots it, shakes them off, and they heal him.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/services/worlds.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"

namespace {
// Seconds between two shakes, the speed in px/s above which a passer-by shakes it, and the px
// across that keep two bushes apart.
constexpr double RESTS = .9, RUNS = 60, APART = 300;
constexpr const char *SHAPES[] = {"bush", "twigs", "cactus", "crystal"};
// Same order as SHAPES, since grown_from casts the index of a word there to a Shape.
enum Shape { BUSH, TWIGS, CACTUS, CRYSTAL };

// k: its shape, its form, then dark, middle and light.
Canvas paint_plant(const int *k) {
  Color dark = unpack(k[2]), mid = unpack(k[3]), light = unpack(k[4]);
  auto dice = [&](int a, int b = 0) { return PIX::noise(a, b, k[1] + 20); };
  Canvas c(34, 28, {17, 26});
  switch (k[0]) {
  case BUSH:
    for (auto [x, y, r] : {std::array{-7., -5., 5.5}, {7, -5, 5.5}, {0, -7, 7}, {-5, -11, 5}, {4, -12, 5}})
      c.oval({x, y}, {r, r}, [&](double dx, double dy, int px, int py) {
        // Lighter towards the upper left, with noise in blocks of two pixels. For leaf = .5, dx =
        // dy = -.5 gives 1 and so light, the centre .55 and so middle, and dx = dy = .5 gives .1
        // and so dark.
        double leaf = dice(px / 2 + 40, py / 2 + 40), lit = .55 - .4 * dx - .5 * dy + .7 * (leaf - .5);
        if (dx * dx + dy * dy > .75 && leaf < .4) return Color{0, 0, 0, 0}; // ragged
        return lit > .8 ? light : lit > .35 ? mid : dark;
      });
    break;
  case TWIGS:
    for (int i = 0; i < 6; i++) {
      double a = mix(-.95, .95, i / 5.) + .3 * (dice(i) - .5), length = 11 + 7 * dice(i, 1);
      Vec2 tip = polar(a - PI / 2, length), fork = tip * .6;
      c.line({0, 0}, fork, mid, 2).line(fork, tip, light);
      for (int side : {-1, 1}) c.line(fork, fork + polar(a - PI / 2 + .7 * side, 5), light);
    }
    c.rect(-2, -2, 4, 3, dark);
    break;
  case CACTUS:
    for (Vec2 pad : {Vec2{0, -6}, {-6, -13}, {5, -15}}) {
      c.oval(pad, {4.6, 6.4}, dark)
        .oval(pad - Vec2{.6, .6}, {3.4, 5.2}, mid)
        .line(pad - Vec2{2, 3}, pad + Vec2{-2, 1}, light);
      for (int i = 0; i < 4; i++) c.dot(pad + Vec2{i % 2 ? 1. : 3, 2. * i - 4}, lighten(light, .4));
    }
    break;
  case CRYSTAL:
    for (int i = 0; i < 5; i++) {
      double x = -8 + 4 * i, high = 8 + 9 * dice(i) + 3 * (i == 2), lean = (i - 2) * 1.6;
      c.poly({{x - 2, 0}, {x + 2, 0}, {x + lean + 1, -high + 2}, {x + lean, -high}, {x + lean - 2, -high + 3}},
         i % 2 ? mid : dark)
        .line({x - 1, 0}, {x + lean - 1, -high + 3}, light);
    }
  }
  return c.outline(darken(dark, .5)).rect(-17, 1, 34, 1, Rgba{});
}

// A new bush needs grown_from, then bear, before it is drawn: draw reads five colours, and bear
// places fruit by shape. Fruit is kept relative to the bush and leans with it; once in falling it
// has room coordinates and a speed of its own.
struct Berries : Node {
  Shape shape = BUSH;
  int form = 0;
  Ramp colors; // dark, middle, light; the fruit, its light
  std::vector<Vec2> fruit;
  struct Falling {
    Vec2 at, speed;
  };
  std::vector<Falling> falling; // in the room
  double shakes = 0, rests = 0;

  void settle() override {
    if (bosses.first()) free();
  }
  void step(double dt) override {
    rests -= dt, shakes = max(shakes - 2.5 * dt, 0);
    // While it rests brushed is not asked, so a shot in that time shakes nothing off.
    if (rests <= 0 && brushed()) rustle();
    // Where tumble reports ground the fruit turns into a pickup; one that falls past the room's
    // lower edge is dropped without any.
    std::erase_if(falling, [&](Falling &f) {
      auto ground = tumble(f.at, f.speed, 420, dt);
      if (ground) ripen(ground->at);
      return ground || f.at.y > level()->level_size.y;
    });
  }
  // Takes a shape and at least five hex colours without their #, in the order shape, dark, middle,
  // light, fruit, glint. On false nothing has changed, which lets place use it as a test. It
  // appends the colours, so grow a bush just once.
  bool grown_from(const std::string &line) { // of a world's sheet
    auto words = split(line, " ");
    auto known = std::find(std::begin(SHAPES), std::end(SHAPES), words[0]);
    if (known == std::end(SHAPES) || words.size() < 6) return false;
    shape = Shape(known - SHAPES);
    for (size_t i = 1; i < words.size(); i++) colors.colors.push_back(to8(color("#" + words[i])));
    return true;
  }
  void bear(Rng &rng) {
    // These lie on top of the pads in paint_plant and have to move with them: the pad at (-6, -13)
    // reaches 6.4 up from its middle, so it ends at -19.4, and its fruit sits at -20.
    constexpr Vec2 ON_PADS[] = {{-6, -20}, {4, -22}, {-1, -13}};
    form = int(rng.whole(0, 6));
    for (int i = 0, many = int(rng.whole(1, 3)); i < many; i++)
      fruit.push_back(shape == CACTUS ? ON_PADS[i] : Vec2{rng.whole(-8, 6), -rng.whole(6, 14)});
  }
  bool brushed() const {
    Player *p = player();
    // Without a player NOWHERE has to fail the box test, because p is read right behind it.
    Vec2 off = p ? p->pos - pos : NOWHERE;
    if (abs(off.x) < 12 && off.y > -40 && off.y < 10 && abs(p->velocity.x) > RUNS) return true;
    return scare(pos - Vec2{0, 7}, {.shot = 14}).has_value();
  }
  void rustle() {
    shakes = 1, rests = RESTS;
    play({.snd = {{"step_soft", -8, 1.4}}, .sparks = {4, 30, 90, colors[2]}}, pos - Vec2{0, 8});
    if (fruit.empty()) return;
    // One fruit goes with each shake, the last first, from where it hung. A bare bush still
    // rustles.
    falling.push_back({pos + fruit.back(), {rnd.real(-30, 30), -60}});
    fruit.pop_back();
  }
  void ripen(Vec2 at) {
    drop(*parent(), at - Vec2{0, 8}, "health");
    play({.snd = {{"plink", -8, 1.3}}}, at);
  }
  void berry(Draw &d, Vec2 at) const {
    Color c = colors[3];
    bool glows = shape == CRYSTAL || max(c.r, max(c.g, c.b)) > .8;
    if (glows) d.rect({at - Vec2{1, 1}, {5, 5}}, fade(colors[4], .35));
    d.rect({at - Vec2{0, 1}, {3, 5}}, darken(colors[3], .45)).rect({at - Vec2{1, 0}, {5, 3}}, darken(colors[3], .45));
    d.rect({at, {3, 3}}, colors[3]).rect({at, {1, 1}}, colors[4]);
  }
  void draw(Draw &d) override {
    double sway = .6 * std::sin(1.6 * now.live + form) + 2 * std::sin(30 * now.live) * shakes;
    Matrix leans = Matrix::of({}, 0, {1, 1}, -sway / 15);
    d.through(leans).pic(
      sprite("berry_bush", {shape, form, pack(colors[0]), pack(colors[1]), pack(colors[2])}, paint_plant),
      Vec2{-17, -25});
    d.place();
    for (Vec2 f : fruit) berry(d, round(leans * f));
    for (const Falling &f : falling) berry(d, round(f.at - pos));
  }
};

void place(DecorRoom &r, Rng &rng) {
  std::string line = r.look.word("berry");
  if (!Berries().grown_from(line)) return;
  auto taken = [&](Vec2 at) {
    if (!machines_of("boulders", at, 40).empty()) return true;
    // The :: is needed, as Shape alone means the enum of this namespace. Movers do not make a spot
    // taken.
    for (Body *b : bodies(::Shape::box(30, 16), at - Vec2{0, 10}, 4)) // urns would hide it
      if (!as<Mover>(b)) return true;
    Cell c = cell_of(at - Vec2{0, 8});
    // Three cells across and two up must be empty. Beyond the grid counts as rock, so the room's
    // edges are ruled out.
    for (int i = 0; i < 6; i++)
      if (r.level.grid.at(c.x - 1 + i % 3, c.y - i / 3, '#') != ' ') return true;
    return std::any_of(furniture(r.level).begin(), furniture(r.level).end(), [&](const PlacedProp &p) {
      return !(p.bits & HANGS) && p.box.meets({at.x - 12, at.y - 18, 24, 18});
    });
  };
  auto spots = on_floor(r, rng, {.apart = 16, .rise = 7, .over = 24, .open = 2});
  std::erase_if(spots, taken);
  for (int n = spots.size() > 40 && rng.chance(.6) ? 2 : 1; n > 0 && !spots.empty(); n--) {
    Vec2 at = rng.pick(spots);
    r.add<Berries>([&](Berries &b) {
      b.pos = at, b.z = -1; // behind what lives there
      b.grown_from(line), b.bear(rng);
    });
    // Clears the picked spot and all others within 300 px sideways, on whatever floor, so a second
    // round may find none left.
    std::erase_if(spots, [&](Vec2 s) { return abs(s.x - at.x) < APART; });
  }
}
const Rows<Decor> here{{"berries", 71, OUTDOORS, place}};

const Rows<Contact> sheet{{"berries", [] {
                             return contact::drawing({420, 230}, 3, [](Draw &d) {
                               Rng rng(3);
                               int n = 0;
                               for (auto &[_, sheet] : worlds::sheets())
                                 if (auto line = sheet.find("berry"); line != sheet.end()) {
                                   Berries b;
                                   b.grown_from(line->second), b.bear(rng);
                                   // Ten to a row: n = 12 stands at (108, 86). The fixed seed
                                   // gives the same forms and fruit each time.
                                   b.draw(d.within({24. + 42 * (n % 10), 40. + 46 * (n / 10)}));
                                   n++;
                                 }
                             });
                           }}};
} // namespace
