/*
 * Makes openings in a room's back wall: their frames, their glass, and the view or light that
 * comes through. build reads the window records, turns cells into pixels and gives kinds with a
 * behind function their view, the others a shaft of light. Each opening becomes a Window, which
 * gets its picture by kind, width, height, stone and material. The painters receive the last four
 * as ints in that order, and those of masonry hand in_stone a function that colours the glass.
 * depth_in decides for all of these where glass ends and stone begins. Outside draws the views,
 * once for each opening.
 */
#include "game/side/props/windows.hpp"
#include "game/fx/fx.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
using PIX::noise;

// Distance from p to the edge of the opening, positive inside and negative in the frame. Unless it
// is a disc, the shape is a half circle of radius size.x / 2 on top of a rectangle.
double depth_in(Vec2 p, Vec2 size, bool disc) {
  if (disc) return min(size.x, size.y) / 2 - distance(p, size / 2);
  double r = size.x / 2;
  return min(size.y - p.y, p.y < r ? r - distance(p, {r, r}) : min(p.x, size.x - p.x));
}

Canvas in_stone(const int *k, bool disc, const std::function<Color(Vec2 p)> &glass) {
  const Ramp stone = material_ramp(mix(unpack(k[2]), "#8a8070", .35)), &moss = PIX::ramp_colors("moss");
  Vec2 size{k[0], k[1]};
  double r = size.x / 2;
  Canvas c(k[0] + 2 * RIM, k[1] + 2 * RIM + SILL);
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) {
      // The middle of the pixel, measured from the upper left of the opening and not of the
      // canvas; glass gets the same coordinates.
      Vec2 p{x - RIM + .5, y - RIM + .5};
      double in = depth_in(p, size, disc);
      if (in >= 0) {
        c.set_px(x, y, glass(p));
        continue;
      }
      if (in < -RIM) continue;
      double shade, turn = 0;
      bool joint;
      if (disc || p.y < r) { // wedges, and a keystone
        Vec2 d = p - (disc ? size / 2 : Vec2{r, r});
        // The steps divide a full circle, so the arch, being half of one, shows 7 of its 14
        // wedges.
        double step = TAU / (disc ? 16 : 14);
        turn = mod(angle(d), step);
        // True near both ends of a wedge. Dividing by the distance keeps the joint equally thick
        // all along, and the max avoids a division by zero at the centre.
        joint = abs(turn - step / 2) > step / 2 - .8 / max(d.length(), 1);
        shade = .5 + .35 * dot(unit(d), {-.7, -.7});
        if (!disc && abs(d.x) < 4) joint = abs(d.x) > 3, shade += .15;
      } else
        joint = y % 12 == 0, shade = p.x < r ? .7 : .35;
      // The outermost pixel becomes a dark outline and the one next to the glass is lit. Joints
      // are set later and leave shade 0 alone, so the outline stays whole.
      if (in < 1 - RIM)
        shade = 0;
      else if (in > -1)
        shade = min(1, shade + .25);
      Color at = pick(stone, shade + .15 * (noise(x, y, 7) - .5), x, y);
      if (joint && shade > 0) at = stone[1];
      if ((disc || p.y < r) && p.y < .6 * r && noise(x / 2, y / 2, 9) > .86) at = moss[2 + size_t(2 * noise(x, y, 10))];
      c.set_px(x, y, at);
    }
  // The sill starts right below the opening and covers the bottom rim. A disc has none, though its
  // canvas keeps the space.
  for (int y = 0; !disc && y < SILL; y++)
    for (int x = 1; x < c.width - 1; x++) {
      double shade = x == 1 || x == c.width - 2 || y == SILL - 1 ? 0 : y ? .45 : .85;
      bool mossy = !y && shade > 0 && noise(x, 3, 11) > .7;
      c.set_px(x, c.height - SILL + y - RIM, mossy ? moss[3] : pick(stone, shade, x, y));
    }
  return c;
}

namespace {
// Coloured glass: blue, red, gold, green, purple, teal.
const Ramp PANES[] = {{"#14205a", "#2a4aa8", "#5a86e0"}, {"#4a0e1c", "#a82a3a", "#e0606a"},
  {"#5a3a0c", "#d8a83a", "#f8e08a"}, {"#0c3a24", "#2a8a5a", "#6ad09a"}, {"#2a1446", "#6a3a9a", "#a87ad8"},
  {"#0c3a42", "#2a8a96", "#7ad0d8"}};
Color pane(int which, double glow, Vec2 p) { // old glass: no part of it is quite as thick as the next
  // Painters pass -1 for lead; other numbers are an index into PANES.
  if (which < 0) return LEAD;
  double thick = PIX::snoise(p.x / 9, p.y / 7, 21 + which);
  return pick(PANES[which], clamp(.16 + .42 * glow + .3 * (thick - .5), 0, .999), int(p.x), int(p.y), {.35, .6});
}

Canvas rose(const int *k) {
  Vec2 size{k[0], k[1]};
  return in_stone(k, true, [=](Vec2 p) {
    constexpr double PETAL = TAU / 12;
    Vec2 d = p - size / 2;
    // r is 0 at the centre and 1 at the edge. The half petal added to the angle puts the middle of
    // a petal, not a joint, at angle 0.
    double r = d.length() / (min(size.x, size.y) / 2), a = mod(angle(d) + PETAL / 2, TAU), m = mod(a, PETAL);
    bool odd = int(a / PETAL) % 2;
    auto near = [&](double ring, double by) { return abs(r - ring) < by; };
    int which;
    if (r < .22)
      which = near(.21, .02) ? -1 : 2;
    else if (r < .6)
      which = near(.6, .03) || near(.22, .03) || m < .06 ? -1 : abs(m - PETAL / 2) < .5 * (.6 - r) ? odd ? 2 : 4 : odd;
    else
      which = mod(a + PETAL / 2, PETAL) < .05 || near(.8, .025) ? -1 : r > .8 ? odd : odd ? 5 : 3;
    return pane(which, 1 - r, p);
  });
}

Canvas stained(const int *k) {
  double w = k[0], h = k[1], r = w / 2;
  return in_stone(k, false, [=](Vec2 p) {
    constexpr int ROWS[4][3] = {{1, 0, 1}, {0, 3, 0}, {5, 1, 5}, {3, 2, 3}};
    // glow is 1 at the top middle and falls to 0 in the lower corners.
    double glow = 1 - abs(p.x - r) / w - p.y / (2 * h), light = w / 3, across = mod(p.x, light);
    Vec2 d = p - Vec2{r, r};
    double far = d.length() / r;
    // Below the arch, rows 18 pixels high repeat after four, in three lights. In the arch a gold
    // disc reaches to .45 of the radius, with blue and purple sectors by turns round it.
    int which = p.y >= r                       ? ROWS[int(p.y / 18) % 4][clamp(int(p.x / light), 0, 2)]
      : far < .45                              ? 2
      : int(mod(angle(d), TAU) / (PI / 4)) % 2 ? 0
                                               : 4;
    bool lead =
      p.y < r ? abs(far - .45) < .06 || abs(d.y) < 1 : across < 1.5 || across > light - 1.5 || int(p.y) % 18 == 0;
    return pane(lead ? -1 : which, glow, p);
  });
}

// The same, where the whole house lies on its side.
Canvas toppled(const int *k) {
  // Width and height are swapped, the upright window is painted, and then x and y are exchanged,
  // which puts the sill at the right.
  int upright[] = {k[1], k[0], k[2]};
  Canvas c = stained(upright);
  return Canvas(paint(c.height, c.width, [&](int x, int y) { return c.get_px(y, x); }));
}

// Of squared timber with a cross in it, or of steel with rounded corners.
Canvas casement(int w, int h, bool steel) {
  const Ramp &r = PIX::ramp_colors(steel ? "metal" : "bark");
  Canvas c(w + 2 * RIM, h + 2 * RIM + SILL);
  auto bar = [&](int x, int y, int wide, int high) {
    c.rect(x, y, wide, high, [&](double, double, int px, int py) {
      // The grain is stretched ninefold along the longer side, so it follows the timber.
      double grain = PIX::snoise(wide > high ? px / 9. : px, wide > high ? py : py / 9., 12);
      return pick(r, steel ? .55 : .35 + .3 * grain, px, py);
    });
    c.rect(x, y, wide, 1, r[4]).rect(x, y + high - 1, wide, 1, r[0]).rect(x, y, 1, high, r[4]);
    c.rect(x + wide - 1, y, 1, high, r[0]);
  };
  if (!steel) {
    // The cross and the sill go first; the outer frame then covers their ends.
    bar(RIM + w / 2 - 2, RIM, 4, h), bar(RIM, RIM + h * 2 / 5, w, 4);
    bar(0, c.height - SILL - RIM, c.width, SILL + 2);
  }
  for (int x : {0, RIM + w}) bar(x, 0, RIM, h + 2 * RIM);
  for (int y : {0, RIM + h}) bar(0, y, c.width, RIM);
  c.rect(RIM, RIM, w, 2, Color{0, 0, 0, .35});
  if (!steel) return c;
  constexpr int ROUND = 14;
  // Works out one corner and mirrors it into all four. Pixels beyond the quarter circle become
  // steel, the first of them dark as an edge.
  for (int y = 0; y < ROUND; y++)
    for (int x = 0; x < ROUND; x++)
      if (double far = std::hypot(ROUND - x - .5, ROUND - y - .5); far > ROUND)
        for (int px : {RIM + x, RIM + w - 1 - x})
          for (int py : {RIM + y, RIM + h - 1 - y}) c.set_px(px, py, r[far < ROUND + 1 ? 0 : 2]);
  for (int x = RIM + 12; x < w; x += 32)
    for (int y : {2, RIM + h + 2}) c.rect(x, y, 2, 2, r[5]).set_px(x + 1, y + 1, r[1]);
  return c;
}

enum Made { MASONRY, TIMBER, STEEL }; // what the room is built of
Made made_of(const Level &l) {
  // No hull gives an empty clad, while a hull that names no cladding counts as steel. Any other
  // cladding means timber.
  Recs hull = recs(l.meta("hull"), 4);
  std::string clad = hull.empty() ? "" : hull[0].w(4, "steel");
  if (l.look.theme == "station" || clad == "steel") return STEEL;
  return !clad.empty() || (l.look.home && among(l.look.word("home", "timber"), "timber logs boards")) ? TIMBER
                                                                                                      : MASONRY;
}

// An arch in a block of masonry, which hides the corners of the view beside it.
Canvas lookout(const int *k) {
  if (k[3] != MASONRY) return casement(k[0], k[1], k[3] == STEEL);
  Vec2 size{k[0], k[1]};
  Canvas frame = in_stone(k, false, [=](Vec2 p) {
    // A point is shaded if 3 pixels above it or 2 to its left is already outside, which gives a
    // shadow along the top and left. The rest stays clear for the view.
    bool shaded = depth_in(p - Vec2{0, 3}, size) < 0 || depth_in(p - Vec2{2, 0}, size) < 0;
    return Color{0, 0, 0, shaded ? .45 : 0};
  });
  const Ramp stone = material_ramp(mix(unpack(k[2]), "#8a8070", .2));
  for (int y = 0; y < RIM + k[0] / 2; y++)
    for (int x = 0; x < frame.width; x++) {
      Vec2 p{x - RIM + .5, y - RIM + .5};
      // Only the corners beside the arch are still empty. The opening has to be tested too,
      // because its clear pixels don't count as filled.
      if (frame.filled(x, y) || depth_in(p, size) >= 0) continue;
      int edge = min(x, min(y, frame.width - 1 - x)), row = y / 12;
      bool joint = y % 12 == 0 || (x + 9 * (row % 2)) % 22 == 0;
      double shade = edge == 0 ? 0 : edge == 1 ? .75 : .4 + .2 * (noise(x / 3, y / 2, 8) - .5);
      frame.set_px(x, y, joint && edge > 1 ? stone[1] : pick(stone, shade, x, y));
    }
  return frame;
}
} // namespace

void Outside::draw(Draw &d) {
  for (const WindowBox &o : openings) {
    d.within({}, 1, o.box);
    for (Node *layer : children())
      if (as<BackdropLayer>(layer)) layer->draw(d);
  }
  d.within();
}
Outside &look_through(Level &l, const std::vector<WindowBox> &all, const Layers &layers) {
  // It takes the openings in pixels, as build made them. The layers are hidden because they would
  // otherwise also be drawn over the whole room.
  Outside &out = l.add<Outside>([&](Outside &o) { o.z = -1, o.openings = all; });
  for (BackdropLayer *layer : stand_behind(out, l, layers)) layer->visible = false; // it draws them itself
  return out;
}

namespace {
void look_out(Level &l, const std::vector<WindowBox> &all) {
  // A copy, so that changing place and sky for the view leaves the room's own look as it is.
  RoomLook out = l.look;
  Ramp heaven = out.colors("sky"), usual = out.colors("room");
  out.place = Place::OUT;
  if (!l.has("sky") || l.has("inside")) // there it is the colour of its far wall
    out.sky = heaven.size() > 1 ? heaven[1] : usual.size() > 1 ? usual[1] : to8("#1d3b4a");
  look_through(l, all, layers_of(Outlook(out)));
}

struct Window : Node {
  const WindowKind *kind = nullptr;
  Vec2 size;
  Color stone;
  Made made = MASONRY;
  void draw(Draw &d) override {
    // pos is the corner of the opening, but the picture includes the frame, hence the step back by
    // RIM.
    d.pic(sprite(kind->key, {int(size.x), int(size.y), pack(stone), made}, kind->paint), Vec2{-RIM, -RIM});
  }
};
// Light that falls from coloured glass down into the room, a little to the right, in a breath of nine seconds.
struct Shaft : Node {
  Vec2 size;
  double began = 0;
  void enter() override { z = -1, blend = ADD; }
  void draw(Draw &d) override {
    double drop = 1.6 * size.y, strength = .06 + .025 * std::sin(.7 * (began + now.live));
    Color light = fade("#f0c070", strength), none = fade(light, 0);
    // Full light at half the window's height, nothing at the bottom. For 64 by 160 drop is 256, so
    // the shaft ends at y = 416, between x = 70 and 141.
    d.poly({{.2 * size.x, .5 * size.y}, {.8 * size.x, .5 * size.y}, {1.2 * size.x + .25 * drop, size.y + drop},
             {.1 * size.x + .25 * drop, size.y + drop}},
      {light, light, none, none});
  }
};

void build(Level &l) {
  struct Found {
    const WindowKind *kind;
    WindowBox hole;
  };
  std::vector<Found> all;
  for (const std::string &line : l.file.list("window"))
    for (const Rec &r : recs(line, 5)) {
      const WindowKind *kind = row<WindowKind>(r.w(0));
      // Both corners belong to the opening, hence the + 1: from 3 to 5 is three cells, and equal
      // corners give one. Swapped corners usually fall below 1 and get the warning.
      Rect box{r.i(1), r.i(2), r.i(3) - r.i(1) + 1, r.i(4) - r.i(2) + 1};
      if (!kind || box.w < 1 || box.h < 1)
        warn("\"window: " + line + "\" in " + l.id() + ": there is no such window, or its corners are swapped");
      else
        all.push_back({kind, {{box.at() * TILE, box.size() * TILE}, r.w(5) == "drift"}});
    }
  // A kind's openings are handed over together, so one set of layers serves them all. Kinds are
  // compared by address, so found ones must point into this same table.
  for (const WindowKind &kind : rows<WindowKind>()) {
    std::vector<WindowBox> own;
    for (const Found &f : all)
      if (f.kind == &kind) own.push_back(f.hole);
    if (!own.empty() && kind.behind) kind.behind(l, own);
  }
  for (const Found &f : all) {
    Vec2 at = f.hole.box.at(), size = f.hole.box.size();
    l.add<Window>([&](Window &w) {
      w.pos = at, w.z = -1, w.kind = f.kind, w.size = size, w.stone = l.look.ground, w.made = made_of(l);
    });
    if (!f.kind->behind) l.add<Shaft>([&](Shaft &s) { s.pos = at, s.size = size, s.began = .01 * at.x; });
  }
}

const Rows<WindowKind> kinds{{"rose", rose}, {"stained", stained}, {"toppled", toppled}, {"view", lookout, look_out}};
const Rows<RoomStep> steps{{"windows", RoomStage::WALLS, build}};
const Rows<WordList> words{{"window", keys_of<WindowKind>}};
const Rows<RoomSetting> settings{{.key = "window",
  .form = "$window x y x y ...+: an opening in its back wall; behind one of space \"drift\" lets somebody float by",
  .wrong = [](const RoomFile &, const Rec &r) -> std::string {
    return r.i(3) < r.i(1) || r.i(4) < r.i(2) ? "its corners are swapped: give the upper left one first" : "";
  }}};
} // namespace
