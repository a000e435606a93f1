/*
 * Models boss sprites from shaded, outlined parts laid over one another on a canvas. The shape
 * methods draw a mask and pass it to lay(), which shades it, outlines it and puts it on top of
 * what is there; details such as creases, hair and spots then go on pixels already filled. Parts
 * and scatterings share the counter _parts as a seed, so adding or reordering calls changes the
 * grain and the scatter of those that follow. The free functions prepare outlines, bend a finished
 * wing and draw limbs straight to a pen.
 */
#include "game/side/bosses/clay.hpp"

std::vector<Vec2> soft(std::vector<Vec2> corners) {
  // The outline is taken as closed, and each pass doubles its points: 4 corners become 32.
  for (int pass = 0; pass < 3; pass++) { // each corner is cut off at a quarter of its edges
    std::vector<Vec2> cut;
    for (size_t i = 0; i < corners.size(); i++) {
      Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
      cut.push_back(mix(a, b, .25)), cut.push_back(mix(a, b, .75));
    }
    corners = std::move(cut);
  }
  return corners;
}

// A Catmull-Rom spline, which passes through the given points themselves. An open one needs at
// least one point.
std::vector<Vec2> curve(const std::vector<Vec2> &through, bool closed) {
  constexpr int STEPS = 6;
  int n = int(through.size());
  // The spline looks one point back and two ahead; a closed curve wraps round there, an open one
  // repeats its end point.
  auto at = [&](int i) { return through[size_t(closed ? mod(i, n) : clamp(i, 0, n - 1))]; };
  std::vector<Vec2> line;
  for (int i = 0; i < n - !closed; i++)
    for (int j = 0; j < STEPS; j++) {
      Vec2 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
      double t = double(j) / STEPS, t2 = t * t, t3 = t2 * t;
      line.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t2 + (b * 3 - a - c * 3 + d) * t3) / 2);
    }
  // t stays below 1, so the last point of an open curve has to be added: 4 points give 3 * 6 + 1 =
  // 19, or 24 when closed.
  if (!closed) line.push_back(through.back());
  return line;
}

Clay &Clay::lay(const Canvas &mask, const Ramp &ramp, double round, double grain) {
  // The bounds start inside out, so right stays at -1 if the mask is empty, and then nothing is
  // laid and no seed is used up.
  int left = mask.width, top = mask.height, right = -1, bottom = -1; // only there: most parts are small
  for (int y = 0; y < mask.height; y++)
    for (int x = 0; x < mask.width; x++)
      if (mask.image.get(x, y).a) left = min(left, x), right = max(right, x), top = min(top, y), bottom = y;
  if (right < 0) return *this;
  // Leaves 2 px free on each side, room for the outline: columns 10 to 19 give left = 8 and a
  // width of 14.
  left -= 2, top -= 2;
  // Shifts the origin by what was trimmed, so mask and part keep the coordinates of the whole
  // canvas.
  Vec2 origin{ox - left, oy - top};
  Canvas shape(right - left + 3, bottom - top + 3, origin), part = shape;
  shape.put(mask, -ox, -oy);
  Lit how{.grain = grain, .seed = ++_parts};
  if (round > 0)
    dome(part, shape, ramp, round, how);
  else
    plate(part, shape, ramp, how);
  put(part.outline(INK), left - ox, top - oy);
  return *this;
}
Clay &Clay::lump(const std::vector<Vec2> &corners, const Ramp &ramp, double round, double grain) {
  return lay(mask().poly(soft(corners), INK), ramp, round, grain);
}
Clay &Clay::slab(const std::vector<Vec2> &corners, const Ramp &ramp, double round, double grain) {
  return lay(mask().poly(corners, INK), ramp, round, grain);
}
Clay &Clay::ball(Vec2 at, Vec2 half, const Ramp &ramp, double round, double grain) {
  return lay(mask().oval(at, half, INK), ramp, round, grain);
}
Clay &Clay::tube(
  const std::vector<Vec2> &way, const std::vector<double> &widths, const Ramp &ramp, double round, double grain) {
  return lay(mask().limb(way, widths, INK), ramp, round, grain);
}
Clay &Clay::part(const std::vector<Vec2> &through, Color c, double round) {
  // grain is no parameter here or in the other versions that take a Color; they use the Clay's
  // own.
  return slab(curve(through), material_ramp(c), round, grain);
}
Clay &Clay::slab(const std::vector<Vec2> &corners, Color c, double round) {
  return slab(corners, material_ramp(c), round, grain);
}
Clay &Clay::ball(Vec2 at, Vec2 half, Color c, double round) { return ball(at, half, material_ramp(c), round, grain); }

// Skips pixels with an empty neighbour left, right or below, so details don't eat the rim there.
Clay &Clay::mark(Vec2 at, Vec2 size, Color c) {
  for (int y = int(at.y); y < at.y + size.y; y++)
    for (int x = int(at.x); x < at.x + size.x; x++)
      if (filled(x, y) && filled(x - 1, y) && filled(x + 1, y) && filled(x, y + 1)) set_px(x, y, c);
  return *this;
}
Clay &Clay::crease(Vec2 from, Vec2 to, const Ramp &ramp, int size) {
  // At least 1, so a crease from a point to itself doesn't divide by zero.
  int steps = int(max(abs(to.x - from.x), abs(to.y - from.y))) + 1;
  for (int i = 0; i <= steps; i++) {
    Vec2 at = round(mix(from, to, double(i) / steps));
    mark(at, {size, size}, ramp[1]).mark(at + Vec2{0, size}, {size, 1}, ramp[ramp.size() - 2]);
  }
  return *this;
}

template <class F> void Clay::scatter(int n, Rect in, F mark) {
  in = common(in, {{-ox, -oy}, {width, height}});
  for (int i = 0, seed = 31 * ++_parts; i < n; i++) {
    Vec2 at = floor(in.at() + Vec2{PIX::noise(i, 1, seed), PIX::noise(i, 2, seed)} * in.size());
    // This mark is the function passed in, not Clay::mark.
    mark(at, i);
  }
}
Clay &Clay::hair(int n, Vec2 way, Color dark, Color light, Rect in) {
  scatter(n, in, [&](Vec2 at, int i) {
    Vec2 end = at + way * (.6 + .8 * PIX::noise(i, 3));
    // A hair is dropped if either end is off the shape. One in three is light.
    if (filled(int(at.x), int(at.y)) && filled(int(end.x), int(end.y))) line(at, end, i % 3 ? dark : light);
  });
  return *this;
}
Clay &Clay::spots(int n, double radius, Color c, Rect in) {
  // Tests at full radius plus a margin, so a spot near the rim is left out rather than cut, and
  // fewer than n may appear.
  scatter(n, in, [&](Vec2 at, int i) {
    int x = int(at.x), y = int(at.y), r = int(radius) + 1;
    if (filled(x - r, y) && filled(x + r, y) && filled(x, y - r) && filled(x, y + r))
      disc(x, y, radius * (.5 + .5 * PIX::noise(i, 4)), c);
  });
  return *this;
}
Clay &Clay::eye(Vec2 at, double radius, Color c) {
  int x = int(at.x), y = int(at.y);
  disc(x, y, radius + 1.4, INK).disc(x, y, radius, c).disc(x, y, .45 * radius, INK);
  set_px(x - 1, y - 1, Color{});
  return *this;
}

Canvas beaten(const Canvas &wing, double across, double lift) {
  Canvas c(wing.width, wing.height, {wing.ox, wing.oy});
  for (int y = -c.oy; y < c.height - c.oy; y++)
    for (int x = -c.ox; x < c.width - c.ox; x++) {
      // Works back from each target pixel, so stretching leaves no holes: with across = .5, column
      // 10 reads column 20. across mustn't be 0. Reading lower down by lift * abs(x) raises the
      // wing more toward its tips.
      int from = int(std::lround(x / across));
      if (from >= -c.ox && from < c.width - c.ox)
        c.set_px(x, y, wing.get_px(from, int(std::lround(y + lift * abs(x)))));
    }
  return c;
}

void sinew(const Pen &p, const std::vector<Vec2> &through, double from, double to, Color c) {
  std::vector<Vec2> lit = through;
  // The highlight is moved up and to one side; p.dir keeps it on the same side when the pen is
  // mirrored.
  for (Vec2 &at : lit) at -= Vec2{.2 * from * p.dir, .1 * from};
  p.limb(through, from + 3, to + 3, INK).limb(through, from, to, c);
  if (from > 5) p.limb(lit, .4 * from, .4 * to, lighten(c, .16));
}
