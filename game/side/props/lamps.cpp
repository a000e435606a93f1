// Lamps, fires, signs and flags.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
// Positions are pixels of the 26 by 60 picture that lamp() paints, so pane and at serve both the
// picture and the live light.
struct Lamp {
  Rect pane; // what is lit
  Vec2 at;   // the middle of its light
  double radius;
  Color flame, core, glow;
};
constexpr Color OIL{1, .85, .45, .45};
// Each pane has to fit the housing that lamp_post draws for the same make. HANGING covers x 16 to
// 20 and y 19 to 25, inside the lantern body at x 15 to 21 and y 18 to 26, which leaves a frame
// one pixel wide. FIELD has the same pane because the swamp post calls lantern() too. Move one and
// the other must follow.
constexpr Lamp HANGING{{16, 19, 5, 7}, {18, 22}, 11, "#ffd27a", "#fff0b8", OIL},
  FIELD{{16, 19, 5, 7}, {18, 22}, 12, "#9af070", "#e0ffc0", {.55, 1, .45, .4}},
  TORCH{{11, 2, 5, 6}, {13, 6}, 12, "#ffa040", "#fff0b8", {1, .7, .3, .5}},
  MINE{{19, 27, 4, 5}, {21, 29}, 11, "#ffd27a", "#fff0b8", OIL},
  FLOODLIGHT{{8, 11, 9, 1}, {13, 14}, 12, "#f0f4ff", "#ffffff", {.85, .9, 1, .4}},
  BENT{{17, 11, 7, 1}, {20, 16}, 10, "#ffc870", "#fff0b8", {1, .8, .45, .32}},
  BRAZIER{{5, 20, 16, 4}, {13, 20}, 13, "#ff8a2a", "#ffd070", {1, .55, .2, .5}},
  STREET{{9, 4, 9, 9}, {13, 8}, 11, "#d8f0ff", "#ffffff", {.8, .92, 1, .4}};

// The branches must split the makes as lamp_post does, or a light would sit on the wrong post.
// Whatever matches no name, steel and scrap among them, gets STREET.
const Lamp &lamp_of(const Make &m) {
  return m.is("timber snow adobe") ? HANGING
    : m.is("reed")                 ? TORCH
    : m.is("swamp")                ? FIELD
    : m.is("mine")                 ? MINE
    : m.is("dig")                  ? FLOODLIGHT
    : m.is("war")                  ? BENT
    : m.is("forge")                ? BRAZIER
                                   : STREET;
}

void lantern(Sculpt &s, Mat m, double shade) { // on an arm that ends at 18, 11
  s.rect(18, 11, 1, 4, .3, METAL).rect(14, 15, 9, 3, shade + .1, m).rect(15, 18, 7, 9, shade, m);
  s.rect(14, 27, 9, 2, shade + .1, m);
}

// Draws the post and the housing, but not the light itself, which lamp() lays over the finished
// picture.
void lamp_post(Sculpt &s, const Make &m) {
  if (m.is("timber snow adobe")) {
    s.post(8, 8, 60, 2.2, .45, WOOD).rect(8, 8, 14, 3, .5, WOOD);
    lantern(s, m.is("adobe") ? CLAY : BRASS, .4);
  } else if (m.is("reed")) {
    s.post(13, 14, 60, 2, .42, WICKER).blob({13, 12}, {4, 6}, .5, WICKER);
    s.rect(9, 10, 9, 1, .3, ROPE).rect(9, 15, 9, 1, .3, ROPE);
  } else if (m.is("swamp")) { // it leans
    // One short post for each row, moved .12 pixel left for each row further down. At y 8 it
    // stands at 12.24, where the arm begins, and at y 59 at 6.12.
    for (int y = 8; y < 60; y++) s.post(6 + .12 * (60 - y), y, y + 1, 2, .4, WOOD);
    s.rect(12, 8, 10, 3, .45, WOOD);
    lantern(s, METAL, .35);
  } else if (m.is("mine")) { // on a pit prop
    s.post(13, 0, 60, 5, .42, WOOD).rect(4, 0, 18, 5, .5, WOOD);
    s.rect(19, 22, 2, 2, .6, METAL).rect(17, 24, 8, 2, .5, METAL).rect(18, 26, 6, 7, .4, METAL);
  } else if (m.is("dig")) {
    for (int x : {4, 22, 13}) s.line({13, 30}, {x, 60}, .5, METAL);
    s.post(13, 12, 31, 1.2, .5, METAL).rect(7, 6, 12, 7, .4, HAZARD);
  } else if (m.is("war")) {
    s.post(8, 14, 60, 2, .42, CONCRETE);
    // k / 2 is a whole number, so the arm climbs one pixel for every two it goes across, from 8,
    // 14 to 19, 9. The hood then covers its end, and BENT's pane begins right under the hood at y
    // 11.
    for (int k = 0; k < 12; k++) s.rect(8 + k, 14 - k / 2, 2, 2, .45, METAL);
    s.rect(16, 6, 9, 5, .4, METAL);
  } else if (m.is("forge")) {
    // The outer legs close in on the middle one as they go down: from x 6 and 20 at y 34 to x 10
    // and 16 at y 59.
    for (int y = 34; y < 60; y++)
      for (int x : {6 + int(.18 * (y - 34)), 13, 20 - int(.18 * (y - 34))}) s.px(x, y, .45, IRON);
    // The bowl narrows from x 3 to 23 at the top to x 7 to 18 at y 34. BRAZIER's pane fills the
    // four rows just above it.
    for (int y = 24; y < 35; y++)
      for (int x = int(3 + .45 * (y - 24)); x <= int(23 - .45 * (y - 24)); x++) s.px(x, y, .5 - (x - 13) / 30., IRON);
    for (int x = 3; x < 24; x += 4) s.cut(x, 28);
  } else {
    Mat post = m.is("scrap") ? REDPAINT : STEEL;
    s.post(13, 14, 60, 2, .45, post).rect(9, 56, 9, 4, .5, post).rect(7, 2, 13, 13, .4, METAL);
  }
}

PropArt lamp(const PropLook &how) {
  const Lamp &l = lamp_of(*how.make);
  Sculpt s = how.sculpt(26, 60);
  lamp_post(s, *how.make);
  Canvas c = s.render(how.v + 3), glow(26, 60);
  bool open = how.make->is("reed forge"), bars = how.make->is("steel scrap");
  // Painted after render, so the sculpt's shading does not dull the light. Open fires get patches
  // from noise. Behind glass, pixels where x + y + v divides by 3 show the core colour, so the
  // slanting pattern shifts with the variant. Steel and scrap also get every third column in the
  // core colour.
  c.rect(int(l.pane.x), int(l.pane.y), int(l.pane.w), int(l.pane.h), [&](double, double, int x, int y) {
    bool flame = open ? noise(x, y, how.v + 40) > .25 : (x + y + how.v) % 3 && !(bars && x % 3 == 0);
    return flame ? l.flame : l.core;
  });
  // This glow is at most half opaque to start with, while halo_of in layers.cpp counts only alpha
  // above 128. The light cast into the room therefore comes from lamp_light.
  glow.disc(int(l.at.x), int(l.at.y), l.radius, soft(l.glow));
  return {c, glow};
}
// Looks the lamp up by make just as the painter does, so the light falls on the pane that was
// painted.
void lamp_light(const PropSite &s) {
  const Lamp &l = lamp_of(*s.look.make);
  lights_up(s, l.at, 56, l.glow, .5);
  // The flame picture changes 9 times a second, the same rate at which the drawing is renewed.
  // Change both numbers together.
  if (s.look.make->is("reed forge")) // these burn
    s.draw(9, [at = l.pane.centre()](Pen &p, double t) { p.pic(PIX::flame(int(9 * t)), at - Vec2{0, 4}); });
}

// The variant holds two choices: 0 burns under a pot, 1 is cold under a pot, 2 burns without one,
// 3 is cold without one.
PropArt campfire(const PropLook &how) {
  bool lit = how.v % 2 == 0, pot = how.v % 4 < 2;
  Sculpt s = how.sculpt(44, 30);
  for (int k = 0; k < 7; k++) s.blob({6 + 5 * k, 26}, {3.2, 2.4}, .5, STONE, .2, k + how.v);
  s.blob({22, 25}, {10, 2.5}, .3, ASH);
  s.line({12, 24}, {30, 21}, .25, WOOD).line({14, 21}, {32, 25}, .25, WOOD).line({18, 20}, {26, 26}, .25, WOOD);
  if (pot) {
    s.line({22, 2}, {10, 28}, .45, WOOD).line({22, 2}, {34, 28}, .45, WOOD);
    s.rect(21, 2, 2, 8, .3, METAL).blob({22, 13}, {5, 3.5}, .4, METAL);
  }
  Canvas c = s.render(how.v + 51), glow(44, 30);
  if (lit) glow.disc(22, 20, 16, soft(Color(1, .55, .2, .45)));
  return {c, glow};
}
void campfire_burns(const PropSite &s) {
  // The same test as lit in campfire(). If they differed, flames would stand on a cold hearth.
  if (s.look.v % 2) return;
  lights_up(s, {22, 18}, 44, "#ff9a3a", .5);
  s.draw(9, [](Pen &p, double t) {
    // Starting each flame two pictures after the last keeps the three from flickering in step. The
    // middle one stands at y 17, the others at y 19.
    for (int k = 0; k < 3; k++) p.pic(PIX::flame(int(9 * t) + 2 * k), {17 + 5 * k, 17 + 2 * (k != 1)});
  });
}

// The board is sculpted first, by make; the symbol is then painted flat on the rendered picture.
// Each symbol's coordinates rely on the board of its make.
PropArt sign(const PropLook &how) {
  const Make &m = *how.make;
  Sculpt s = how.sculpt(32, 44);
  if (m.is("steel scrap")) {
    s.post(16, 14, 44, 1.6, .45, m.is("steel") ? STEEL : REDPAINT);
    s.rect(3, 3, 26, 13, .4, STEEL).rect(3, 3, 26, 2, .6, STEEL);
  } else if (m.is("war"))
    s.post(16, 14, 44, 1.6, .45, METAL).rect(2, 2, 28, 15, .5, HAZARD);
  else if (m.is("reed swamp"))
    s.post(16, 2, 44, 2, .42, WOOD).rect(5, 8, 22, 9, .45, WOOD).rect(5, 7, 22, 1, .4, ROPE);
  else if (m.is("forge"))
    s.post(16, 12, 44, 2, .42, IRON).rect(3, 3, 26, 13, .45, IRON);
  else {
    s.post(16, 12, 44, 2, .42, WOOD).rect(3, 4, 26, 13, .5, WOOD);
    if (!m.is("mine")) s.cut(4, 10, 24);
  }
  Canvas c = s.render(how.v + 7);

  if (m.is("war swamp")) { // a skull
    // The height follows the board: war's spans y 2 to 16, swamp's y 8 to 16.
    int y = m.is("war") ? 10 : 12;
    Color bone = m.is("war") ? Color("#1a1408") : Color("#e0dcc8");
    // A disc cut off below: 3, 1 gives 10 and is still in, 3, 2 would give 13. The rows stop at j
    // = 1 to leave room for the eyes and the strip under them.
    for (int i = -3; i <= 3; i++)
      for (int j = -3; j <= 1; j++)
        if (i * i + j * j <= 10) c.set_px(16 + i, y + j, bone);
    c.set_px(15, y - 1, OUTLINE).set_px(17, y - 1, OUTLINE).rect(14, y + 2, 5, 1, bone);
  } else if (m.is("mine") && how.v % 2) { // blasting ahead
    // Slanting bands three pixels wide: x + y from 12 to 14 gives 4 and is painted, 15 to 17 gives
    // 5 and is left. Even variants of the mine sign get the arrow below instead.
    for (int x = 4; x < 28; x++)
      for (int y = 5; y < 16; y++)
        if ((x + y) / 3 % 2 == 0) c.set_px(x, y, Color("#e8c040"));
  } else if (m.is("forge")) {
    c.rect(16, 5, 1, 9, "#ff8a2a").line({17, 6}, {20, 9}, "#ff8a2a").line({17, 9}, {20, 12}, "#ff8a2a");
  } else {
    Color ink = m.is("steel scrap") ? Color("#e8e4d0") : Color("#f08a2a");
    // Even variants point right. The head grows backward from its tip: at k = 0 it is 2 high at x
    // 22, at k = 3 it is 8 high at x 19. The shaft starts at 9 or 10 so that it ends exactly at
    // the tip either way.
    int dir = how.v % 2 ? -1 : 1;
    c.rect(dir > 0 ? 9 : 10, 10, 14, 1, ink).rect(dir > 0 ? 9 : 10, 11, 14, 1, ink);
    for (int k = 0; k < 4; k++) c.rect(16 + dir * (6 - k), 10 - k, 1, 2 + 2 * k, ink);
  }
  return {c};
}

constexpr int WAVES = 4;
// Paints one frame of the cloth. The phase moves on by a full turn over WAVES frames, so the last
// frame leads back into the first without a jump.
Canvas waving(const PropLook &how, int frame) {
  const Make &m = *how.make;
  double phase = frame * TAU / WAVES;
  // The factor (x - 7) / 9 holds the cloth still at the mast and lets it swing more further out:
  // nothing at x 7, one pixel at 16, two at 25.
  auto lift = [&](int x) { return int(std::lround(std::sin(.45 * x + how.v - phase) * (x - 7) / 9)); };
  Sculpt s(30, 60);
  s.post(5, 2, 60, 1.5, .5, m.wooden ? WOOD : STEEL);
  for (int y = 0; y < 14; y++) {
    // The cloth is 20 wide at the top and 16 in its last row, before any tearing.
    int reach = 20 - y / 3 - (how.v % 4 == 3 ? int(7 * noise(y, how.v, 53)) : 0); // some are torn
    for (int x = 7; x < 7 + reach; x++)
      if (!(y > 9 && x > 21 - y / 3 && (x + y + how.v) % 3 == 0)) // frayed at its corner
        s.px(x, y + 4 + lift(x), .6 - .012 * y + .08 * std::sin(.5 * x + how.v - phase), m.flag);
  }
  for (int x = 7; x < 22; x++) s.cut(x, 11 + lift(x));
  Canvas c = s.render(how.v + 51, false);
  if (m.is("scrap"))
    for (int k = 0; k < 5; k++) c.rect(12 + k / 2, 7 + k, 2, 1, "#e8e0c8");
  if (m.is("war"))
    for (int x = 8; x < 24; x++) c.set_px(x, 9 + lift(x), Color("#c8b060"));
  if (m.is("snow dig")) c.rect(14, 6, 1, 5, "#1a1410").rect(12, 8, 5, 1, "#1a1410");
  return c;
}
// The first frame stands for the flag wherever a single picture is needed, such as for its size
// and its shadow. MOVES keeps it out of the still layer, so it is not drawn under the waving one.
PropArt flag(const PropLook &how) { return {waving(how, 0)}; }
void flag_waves(const PropSite &s) {
  std::vector<Texture> waves;
  // Make, variant and frame are all that waving() reads, so they are enough for the key. If it
  // came to read more of the look, the key would have to carry that too.
  for (int frame = 0; frame < WAVES; frame++)
    waves.push_back(PIX::cached(
      format("flag|%s|%d|%d", {s.look.make->key, s.look.v, frame}), [&] { return Image(waving(s.look, frame)); }));
  // The place in the room sets the starting frame, so flags side by side do not wave as one: x 700
  // starts at frame 0, x 707 at frame 1. The textures are held by value because the drawing
  // outlives this call.
  s.draw(6,
    [waves, late = int(s.at.x) / 7](Pen &p, double t) { p.d->pic(waves[size_t(int(6 * t) + late) % WAVES], Vec2{}); });
}

const Rows<Prop> here{{"lamp", lamp, 4, MADE, lamp_light}, {"campfire", campfire, 4, MADE, campfire_burns},
  {"sign", sign, 4, MADE}, {"flag", flag, 4, MADE | MOVES, flag_waves}};
} // namespace
