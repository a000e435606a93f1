// A block of ice round it, to stand on. Bosses are so large that the explorer may be inside, and ice may not hold them
// for ever.
#include "game/fx/cue.hpp"
#include "game/side/enemies/status.hpp"

namespace {
constexpr double CRACKS_FROM = 1.2, BOSS_REST = 8;
constexpr int ICE_PAD = 4, ICE_TOP = 9; // how far the ice reaches past its box

double roll(int64_t a, int64_t b, int64_t c) { return PIX::noise(a, b, c); }

// A block round a box of this size, with shards on top, and a spur on each side.
Canvas ice_shape(int w, int h) {
  // The origin is the box's upper left corner, so shards lie at negative y and the left spur at
  // negative x. For a box of 30 by 20 the canvas is 38 by 29.
  Canvas c(w + 2 * ICE_PAD, h + ICE_TOP, {ICE_PAD, ICE_TOP});
  auto row = [&](double x, int y, double half) {
    for (int i = int(std::lround(x - half)); i <= std::lround(x + half); i++) c.set_px(i, y, Rgba{255, 255, 255, 255});
  };
  for (int x = 0; x < w; x++)
    for (int y = int(std::lround(3 * roll(x / 5, w, 2))); y < h; y++) {
      // Both sides slant in toward the top: at a height of 20 they lose two columns down to row 5,
      // one down to row 15 and none below.
      int lean = int(std::lround(2 * (1 - double(y) / h)));
      if (x >= lean && x < w - lean) row(x, y, 0);
    }
  int shards = clamp(w / 14, 2, 4);
  for (int i = 0; i < shards; i++) {
    double f = (i + .5) / shards, lean = (f - .5) * 1.1 + (roll(i, 3, w) - .5) * .3;
    double x = f * w + (roll(i, w, 4) - .5) * 3, half = 2.5 + roll(i, 5, h) * 1.5;
    int rows = int(std::lround(5 + roll(i, h, 7) * 6)) + 3;
    // A shard starts at row 2, inside the block, so that no gap shows under it, and narrows to a
    // point. One of 14 rows would end at -11, so its tip is held at -9, the canvas's first row.
    for (int r = 0; r < rows; r++) row(x + lean * r, max(2 - r, -ICE_TOP), half * (1 - double(r) / (rows - 1)));
  }
  for (int side : {0, 1}) {
    int y = int(h * (.2 + .25 * roll(side + 2, w, 3)));
    // Each column outward is two pixels shorter and sits a row higher: 9, 7, 5, 3, 1.
    for (int i = 0; i <= ICE_PAD; i++)
      for (int half = 4 - 4 * i / ICE_PAD, k = -half; k <= half; k++) row(side ? w - 2 + i : 1 - i, y - i + k, 0);
  }
  return c;
}
Canvas paint_ice(const int *k) {
  int w = k[0], h = k[1];
  // `shape` stays untouched as the mask in which neighbours are looked up, while the copy takes
  // the colours.
  Canvas shape = ice_shape(w, h), c = shape;
  const Ramp &ice = PIX::ramp_colors("ice");
  auto shade = [&](size_t i, double alpha) { return to8(fade(Color(ice[i]), alpha)); };
  for (int y = -ICE_TOP; y < h; y++)
    for (int x = -ICE_PAD; x < w + ICE_PAD; x++) {
      if (!shape.filled(x, y)) continue;
      // Two slanted cuts part it into three planes.
      double at = x + ICE_PAD - .6 * (y + ICE_TOP - c.height / 2.), cuts[] = {.3 * c.width, .62 * c.width};
      // Counts the cuts that lie to the left of this pixel. On a canvas 40 wide they are at 12 and
      // 24.8, so 20 falls into plane 1.
      int plane = (at > cuts[0]) + (at > cuts[1]);
      Rgba p = plane == 0 ? shade(4, .62) : plane == 1 ? shade(3, .5) : shade(3, .42);
      // The order decides: a pixel on both a lit and a dark edge is lit, and edges win over the
      // cuts and planes.
      if (!shape.filled(x - 1, y) || !shape.filled(x, y - 1))
        p = shade(5, .95);
      else if (!shape.filled(x + 1, y) || !shape.filled(x, y + 1))
        p = shade(2, .9);
      else if (abs(at - cuts[0]) < .6 || abs(at - cuts[1]) < .6)
        p = shade(5, .55);
      else if (y <= 0)
        p = shade(4, .8);
      else if (plane == 0 && y < h / 2 && (x + y) % 7 == 0)
        p = shade(5, .7);
      c.set_px(x, y, p);
    }
  for (int i = 0; i < 1 + w / 16; i++) { // glints
    int x = 2 + int(roll(i, w, 11) * .4 * w), y = 2 + int(roll(i, h, 12) * h / 3);
    // The block's top and sides are uneven, so a glint is dropped unless all three of its pixels
    // fall on ice.
    if (!shape.filled(x, y) || !shape.filled(x + 1, y) || !shape.filled(x, y + 1)) continue;
    c.set_px(x, y, Color{}).set_px(x + 1, y, fade({}, .6)).set_px(x, y + 1, fade({}, .6));
  }
  return c;
}

// From the corners inward, further with each stage.
Canvas paint_cracks(const int *k) {
  int w = k[0], h = k[1], stage = k[2];
  constexpr Color LINE{"#f4ffff", .95};
  Canvas c(w, h);
  Vec2 starts[] = {{1, 1}, {w - 2, 2}, {2, h - 2}, {w - 2, h - 2}};
  for (int i = 0; i < 4; i++) {
    Vec2 at = starts[i];
    double way = angle(Vec2{w / 2., h / 2.} - at) + (roll(i, 0, 5) - .5) * .8;
    // The rolls don't depend on the stage, so a later one repeats the same cracks and carries them
    // on: 2, 4, 6, then 8 pieces from each corner. Were it part of the rolls, the cracks would
    // jump about.
    for (int s = 0; s < 2 + 2 * stage; s++) {
      way += (roll(i, s, 9) - .5) * 1.4;
      Vec2 to = at + polar(way, 2 + 2 * roll(s, i, 3));
      to = {clamp(to.x, 1, w - 2), clamp(to.y, 1, h - 2)};
      c.line(at, to, LINE);
      if (s % 2) c.line(to, to + polar(way + ((i + s) % 2 ? 1.1 : -1.1), 2), fade(LINE, .6));
      at = to;
    }
  }
  return c;
}

const Emit GLINTS{.tex = "mote",
  .amount = 6,
  .lifetime = .9,
  .rect = {.5, .5},
  .spread = 180,
  .speed = {0, 6},
  .colors = {{"#bfefff", 0}, {}, {"#bfefff", .6}, {"#6ab8e8", 0}},
  .z = 3};

void hold(Creature &c) {
  // When its time runs out, endure takes the ice off the list before it calls this, and that is
  // how the end is noticed. Thawing and the burst thus come once, in that last step.
  if (!c.is_frozen())
    c.thaw(), c._thaw_burst();
  else if (c.layer == 4)
    c.take_layer(); // until the explorer is out of it
}
void draw(Creature &c, Pen &p, const Rect &box) {
  Rect ice = box.grow(3);
  double over = c.shapes.empty() ? 0 : max(c.shapes[0].bounds().h - c.size.y, 0); // one stands on that, too
  over += max(p.at.y, 0); // on a slope it is drawn lower than its box
  ice.y -= over, ice.h += over;
  int w = int(ice.w), h = int(ice.h);
  double left = c.suffers("ice");
  p.d->place(p.at).pic(sprite("ice_block", {w, h}, paint_ice), ice.at() - Vec2{ICE_PAD, ICE_TOP});
  // A new stage comes every .3 s: 0 just below 1.2 s left, 1 at .7, 2 at .5 and 3 for the rest.
  if (left < CRACKS_FROM)
    p.d->pic(sprite("ice_cracks", {w, h, clamp(int((CRACKS_FROM - left) / .3), 0, 3)}, paint_cracks), ice.at());
  p.d->place();
}
const Rows<Status> here{{.key = "ice",
                          .order = 1,
                          .hold = hold,
                          .wash =
                            [](const Creature &) {
                              return Color{.72, .88, 1.15};
                            },
                          .fx = &GLINTS,
                          .draw = draw},
  {.key = "thawed", .always = true}}; // so long ice can't hold a boss
} // namespace

void Creature::freeze(double secs) {
  // A boss can't have its ice renewed while it is in it, nor for 8 s after. For others a longer
  // time replaces what is left.
  if (_untouchable || (boss() && (is_frozen() || suffers("thawed")))) return;
  suffer("ice", secs);
  velocity = {};
  take_layer();
}
void Creature::thaw() {
  // Every creature gets the rest, but freeze asks for it only with bosses.
  recover("ice"), suffer("thawed", BOSS_REST);
  take_layer();
}
void Creature::_thaw_burst() {
  const Ramp &ice = PIX::ramp_colors("ice");
  // One splinter for each 60 square pixels: a body of 30 by 24 gives 12, and the count stays
  // within 8 and 24.
  play({.snd = {{"plink", -6, 1.4}},
         .burst = {{.tex = "px2",
                     .amount = int(clamp(size.x * size.y / 60, 8, 24)),
                     .lifetime = .5,
                     .rect = size / 4,
                     .spread = 70,
                     .speed = {60, 150},
                     .gravity = {0, 520},
                     .colors = {ice[5], ice[4], ice[3]},
                     .z = 3},
           {.tex = "mote",
             .amount = 6,
             .lifetime = .6,
             .spread = 180,
             .speed = {5, 20},
             .colors = {{}, {"#bfefff", .6}, {"#6ab8e8", 0}},
             .z = 3}}},
    pos);
}
