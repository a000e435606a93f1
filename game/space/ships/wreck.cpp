/*
 * Leaves two drifting halves of a ship behind, with a shell of fire and bursts of debris around
 * them. leave_wreck copies what it needs from the ship into a Hulk and then adds the effects;
 * add_hulk makes a cold Hulk alone. On entering, the Hulk picks a cut and asks half_of for its
 * pictures, which are painted from the ship's own picture and cached; after that frame and draw
 * only move, turn and fade them. The sheet at the end draws wrecks at several ages and all four
 * cuts.
 */
#include "game/space/ships/wreck.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/space/body.hpp"

namespace {
constexpr double SHELL_LIFE = 2.4, HULK_LIFE = 2.6;
constexpr double HOT = .35, FADES = .55; // seconds it glows; the part of its life from which it fades
constexpr double DRAG = .6;              // of what drifts, a second

// The line it breaks along: y of it for each x, from the middle.
constexpr struct { double slope, shift; } CUTS[] = {{.35, 0}, {-.5, 2}, {.9, -2}, {-.2, 1}};
// The values are indexes into the colours of torn_edge, so their order must match those lists.
enum State { GLOWS, BURNT, COLD };

Rgba torn_edge(double off, State s) {
  constexpr Color INNER[] = {"#ffe080", "#a8401a", "#1c1a1e"}, OUTER[] = {"#ff8c1a", "#4a2018", "#2c2a2e"};
  return to8(off < 1.5 ? INNER[s] : OUTER[s]);
}
// GLOWS keeps the ship's colours, BURNT darkens them in patches, and COLD goes on from the burnt
// colour to a grey that keeps 30% of it.
Rgba burnt(Rgba from, int x, int y, State s) {
  if (s == GLOWS) return from;
  Color c = mix(darken(from, PIX::noise(x, y, 5) < .3 ? .55 : .35), "#2a1a18", .15);
  if (s == BURNT) return to8(c);
  double grey = .2126 * c.r + .7152 * c.g + .0722 * c.b;
  return to8(mix(Color(grey, grey, 1.05 * grey, c.a), c, .3));
}

// One half of a ship as it was last seen. `side`: -1 to port, 1 to starboard.
Texture half_of(const HullLook &look, int heading, int cut, int side, State s) {
  Texture whole = ship_picture(look, heading);
  // The key has to name all that shapes the picture; anything left out would let one wreck get
  // another's half.
  std::string key =
    format("hulk|%s|%s|%.2f|%d|%d|%d|%d", {look.shape, hex(look.color), look.size, heading, cut, side, int(s)});
  return PIX::cached(key, [&] {
    const Image &from = whole.image();
    return paint(from.w, from.h, [&](int x, int y) -> Rgba {
      // Turning each pixel's centre back into the ship's own frame keeps the cut in the same place
      // on the hull at every heading.
      Vec2 q = (Vec2{x + .5, y + .5} - whole.size() / 2).turned(-TAU * heading / HEADINGS);
      // The teeth repeat every five pixels: x of 0 to 4 gives .6, -1.2, 0, 1.2, -.6.
      double jag = (mod(7 * int(std::floor(q.x)) + 3, 5) - 2) * .6;
      double off = side * (q.y - (CUTS[cut].slope * q.x + CUTS[cut].shift + jag));
      Rgba c = from.get(x, y);
      // Each half gives up .5 along the cut, which leaves a gap between them even before they
      // drift apart.
      if (!c.a || off < .5) return {};
      return off < 2 ? torn_edge(off, s) : burnt(c, x, y, s);
    });
  });
}

struct Hulk : Node {
  HullLook look;
  Vec2 drift;
  bool cold = false;
  double t = 0;
  struct Half {
    Texture hot, burnt;
    Vec2 at, velocity;
    double turn = 0, spin = 0;
  } halves[2];

  void enter() override { // `turn` is the dead ship's; from here on its pictures hold it
    int heading = heading_of(turn), cut = int(fx_rnd.whole(0, 3));
    for (int i : {0, 1}) {
      int side = 2 * i - 1;
      Half &h = halves[i];
      Vec2 away = unit(Vec2{fx_rnd.real(-.4, .4), side}).turned(turn);
      h.burnt = half_of(look, heading, cut, side, cold ? COLD : BURNT);
      // draw shows `hot` first whatever the state, so a cold hulk puts its cold picture there too.
      h.hot = cold ? h.burnt : half_of(look, heading, cut, side, GLOWS);
      // A cold hulk starts with its halves already apart and barely moving; a fresh one starts
      // whole and flies open.
      if (cold) {
        h.at = away * fx_rnd.real(10, 22) * look.size;
        h.velocity = away * fx_rnd.real(.6, 1.6);
        h.turn = fx_rnd.real(-.5, .5);
        h.spin = side * fx_rnd.real(.02, .07);
      } else {
        h.velocity = away * fx_rnd.real(14, 34) * look.size;
        h.spin = side * fx_rnd.real(.6, 1.8);
      }
    }
    // The pictures already show this heading, so a turn left here would be applied twice.
    turn = 0;
  }
  void frame(double dt) override {
    t += dt;
    if (!cold && t >= HULK_LIFE) return free();
    pos += drift * dt;
    // The cap at 1 keeps a very long frame from turning the drift around.
    drift *= 1 - min(DRAG * dt, 1);
    for (Half &h : halves) h.at += h.velocity * dt, h.turn += h.spin * dt;
    if (!cold && t < .6 * HULK_LIFE && fx_rnd.chance(6 * dt))
      PFX::sparks(*parent(), pos + halves[fx_rnd.chance(.5)].at, "#ffb040", polar(fx_rnd.real(0, TAU)), 2, 90, 40);
  }
  void draw(Draw &d) override {
    // Fading starts at 1.43 of 2.6 seconds and goes in quarters: at t = 2, left is .51 and alpha
    // .5. In the last quarter alpha is 0. A cold hulk stays at 1.
    double left = (1 - t / HULK_LIFE) / (1 - FADES), alpha = cold || left >= 1 ? 1 : std::floor(4 * left) / 4;
    for (const Half &h : halves) {
      const Texture &pic = t < HOT ? h.hot : h.burnt;
      double step = TAU / HEADINGS;
      // Turns snap to the steps between headings and places to whole pixels, in keeping with the
      // ship pictures.
      d.place(round(h.at), std::round(h.turn / step) * step).pic(pic, -floor(pic.size() / 2), fade({}, alpha));
    }
  }
};
} // namespace

void blast_shell(Node &space, Vec2 at, double size, Vec2 drift, Color tint) {
  // Drawn once and captured, so the ring's gaps don't jump about from frame to frame.
  int seed = int(fx_rnd.whole(0, 9972));
  fx(space, at, {.life = SHELL_LIFE, .z = 2, .add = true}, [=](Pen &p, double t) {
    double k = t / SHELL_LIFE, r = (10 + 64 * CUBIC_OUT(k)) * size, thick = max(2, (8 - 6 * k) * size * .6);
    // The way covered under drag, starting at .6 of the drift: a drift of 100 has moved the shell
    // by 76 after 2.4 seconds.
    Vec2 middle = drift * (.6 * (1 - std::exp(-DRAG * t)) / DRAG);
    if (double full = 1 - 2.2 * k; full > 0)
      for (double in : {0., 1 / 3., 2 / 3.})
        p.disc(middle, r * mix(.95, .45, in), fade(lighten(tint, .4 * in), .05 * full * (1 + in)));
    Color c = mix(tint, "#ff5a30", clamp(1.5 * k, 0, 1));
    // One dot for about every 3 pixels of the rim, so the number grows with the ring: a radius of
    // 74 takes 154.
    for (int i = 0, n = int(TAU * r / 3); i < n; i++) {
      double grain = PIX::noise(i / 3, seed, 71); // it breaks in runs of three
      // The bar rises from .2 to .95 over its life, so the gaps only widen while a run keeps its
      // number.
      if (grain < .2 + .75 * k) continue;
      double wobble = (PIX::noise(i / 5, seed, 72) - .5) * thick * 1.4, alpha = .55 * (1 - k) * (.5 + .5 * grain);
      auto dot = [&](double far, double alpha) {
        p.rect({round(middle + polar(TAU * i / n, far)) - Vec2{1, 1}, Vec2{2, 2}}, fade(c, alpha));
      };
      dot(r + wobble, alpha);
      if (thick > 3 && grain > .6) dot(r - .6 * thick, .45 * alpha);
    }
  });
}

// The ship must still have its parent, since the wreck is added there. Without particles the
// halves are all that is left.
void leave_wreck(const SpaceBody &ship, const HullLook &look) {
  Node &space = *ship.parent();
  Vec2 drift = ship.velocity;
  space.add<Hulk>([&](Hulk &h) {
    h.pos = ship.pos;
    h.turn = ship.turn;
    h.look = look;
    h.drift = drift * .35;
    h.z = 1;
  });
  if (!PFX::enabled()) return;
  blast_shell(space, ship.pos, clamp(look.size, .6, 4), drift);
  Color c = look.color;
  // The number of chunks grows with the ship: 16 at size 1, 22 at size 2.
  Emit debris{.tex = "chunk_big",
    .amount = int(std::lround(10 + 6 * look.size)),
    .lifetime = 1.8,
    .radius = 6 * look.size,
    .dir = drift.length() > 10 ? unit(drift) : Vec2{1, 0},
    .spread = 180,
    .speed = {30, 140},
    .damping = {10, 30},
    .spin = {-300, 300},
    .angle = {0, 360},
    .colors = {lighten(c, .3), c, c, darken(c, .3), fade(darken(c, .5), .5)},
    .z = 2};
  Emit embers{.tex = "ember",
    .amount = 16,
    .lifetime = 1.2,
    .radius = 4 * look.size,
    .spread = 180,
    .speed = {60, 200},
    .damping = {40, 90},
    .colors = {{}, "#ffe080", "#ff8c1a", "#a83a10", {"#3a1a10", .5}},
    .z = 2};
  Emit smoke{.tex = "smoke",
    .amount = 8,
    .lifetime = 2.2,
    .radius = 10 * look.size,
    .spread = 180,
    .speed = {8, 30},
    .grow = {.6, 2},
    .colors = {{"#6a5a50", .5}, {"#4a4248", .4}, {"#3a3640", .25}, {"#2a2830", .1}},
    .z = 1};
  for (Emit *e : {&debris, &embers, &smoke}) PFX::burst(space, ship.pos, *e);
}

void add_hulk(Node &space, Vec2 at, double turn, const HullLook &look) {
  space.add<Hulk>([&](Hulk &h) {
    h.pos = at;
    h.turn = turn;
    h.look = look;
    // Set inside the callback because enter chooses pictures and speeds by it. Such a hulk doesn't
    // free itself.
    h.cold = true;
    h.z = -1;
  });
}

static Image sheet() {
  std::vector<Image> all;
  for (HullLook look : {HullLook{"skiff", "#d06a4a"}, HullLook{"corsair", "#c8784a", 1.4}})
    all.push_back(contact::ages(
      {156, 156}, 1, {.02, .1, .3, .6, 1, 1.5, 2, 2.4},
      [&] {
        SpaceBody &ship = tree.scene->add<SpaceBody>();
        ship.turn = .6;
        leave_wreck(ship, look);
      },
      "#0a0c18"));
  all.push_back(contact::drawing({640, 120}, 2, [](Draw &d) {
    for (int cut = 0; cut < 4; cut++)
      for (int side : {-1, 1}) {
        Texture t = half_of({"hauler", "#8a8a7a", 2}, 3 * cut, cut, side, cut % 2 ? COLD : BURNT);
        d.pic(t, Vec2{80 + 160 * cut, 60 + 6 * side} - floor(t.size() / 2));
      }
  }));
  return contact::column(all);
}
static const Rows<Contact> sheets{{"wrecks", sheet}};
