/*
 * Paints stations and wrecks pixel by pixel and shows them as an effect at their place.
 * add_structure finds the look for a record, asks for its frames ahead of time and leaves a draw
 * function that picks the frame for the present step, then adds debris or moving lights.
 * structure_picture packs what a picture depends on into a list of ints, which paint_structure
 * reads back by position, so both must change together. The look answers for each pixel with a Px,
 * often built by dome, tube or slab, and paint_structure turns and lights it. PIX::ahead is shared
 * state, set just around requests for pictures and cleared after them.
 */
#include "game/space/places/structure.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/services/galaxy.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/space/ships/player.hpp"

using enum Finish;

namespace {
constexpr int LIGHTS = 16, STEPS = 32; // directions of light; steps of a whole turn
constexpr double SPIN = .3;            // radians a second
constexpr double NEAR = 900;           // a ship so near sees a station at once, even if that takes a moment to paint
constexpr double LEVELS[] = {.12, .45, .74, .9}; // of light, from shade to shade

Color lamp_color(Finish s, Color accent) {
  switch (s) {
  case LAMP: return lighten(accent, .35);
  case WARM: return "#ffe8a0";
  case DARK: return "#0c0e16";
  case RED: return "#ff6b4a";
  default: return lighten(accent, .6);
  }
}

// Tells in which of the LIGHTS directions the sun stands; a quarter of a turn gives 4 of 16. If
// the sun's middle lies within the place itself no direction makes sense, and -1 makes
// paint_structure fall back on SPACE_LIGHT.
int sunward(const Location &l) {
  Vec2 sun = GameState::system()["stars"]("center", l.pos);
  return distance(sun, l.pos) > l.radius ? mod(int(std::lround(angle(sun - l.pos) / TAU * LIGHTS)), LIGHTS) : -1;
}

// Pieces that drift round a wreck and tumble, in eight turns.
Canvas paint_debris(const int *k) {
  constexpr Vec2 HALF[] = {{5, 2.5}, {4, 3.5}, {6, 1.8}};
  const Ramp ramp = material_ramp(unpack(k[0]));
  double turn = k[2] * TAU / 8;
  Canvas c(16, 16);
  for (int y = 0; y < 16; y++)
    for (int x = 0; x < 16; x++)
      if (Px p = slab(HULL, Vec2{x - 7.5, y - 7.5}.turned(-turn), HALF[k[1]], 1.2, 0, turn)) {
        double lum = p.lean.x * SPACE_LIGHT[0] + p.lean.y * SPACE_LIGHT[1] + p.up * SPACE_LIGHT[2];
        c.set_px(x, y, ramp[size_t(clamp(int(5.5 * lum), 1, 5))]);
      }
  return c.outline(INK);
}

void draw_remains(Draw &d, const Location &of) {
  double drift = .1 * of.t;
  for (int i = 0; i < 5; i++) {
    Vec2 at = round(polar(i * 1.3 + drift, of.radius * (.75 + .1 * i)));
    // Only three shapes, i % 3, and eight turns are asked for, so one colour needs at most 24
    // pictures however long the pieces drift. The three ints are what paint_debris reads as k[0]
    // to k[2].
    d.pic(
      sprite("debris", {pack(of.color()), i % 3, int((3 * drift + i) * 8 / TAU) % 8}, paint_debris), at - Vec2{8, 8});
  }
  int ember = int(of.t * 5) % 2 ? 1 : 2;
  d.pic(PIX::orb(ember, {1, .5, .2}), -Vec2{ember + 1, ember + 1});
}

void add_structure(Location &to) {
  const StructureLook &look = structure_look(to.info);
  int light = sunward(to);
  // The light is worked out once, when the structure is added, and kept by value. The place is
  // held by reference, here and in draw, so it has to outlive the effect.
  auto picture = [&to, light](int frame) { return structure_picture(to.info, to.radius, light, frame); };
  PIX::ahead = true; // while the view is still dark
  for (int i = 0; i < look.frames; i++) picture(i);
  PIX::ahead = false;

  auto draw = [&to, &look, picture, last = Texture()](Pen &p, double) mutable {
    // A turn takes TAU / .3, about 21 seconds, so a step lasts some .65 seconds. The step isn't
    // wrapped here: a look with 8 frames shows frame 1 again at step 9, while its lights get the
    // angle of step 9 and go all the way round. The remainder below needs at least one frame.
    int step = look.frames > 1 ? int(to.t * SPIN / TAU * STEPS) : 0;
    bool near = player_ship() && distance(player_ship()->pos, to.pos) < to.radius + NEAR;
    // Once there is a picture, or while the ship is far off, the next may be painted ahead; only a
    // near ship without one asks for it at once. An empty answer leaves the last picture standing.
    PIX::ahead = last || !near;
    if (Texture t = picture(step % look.frames)) last = t;
    PIX::ahead = false;
    if (!last) return;
    p.d->pic(last, floor(-last.size() / 2));
    if (to.kind() == "wreck")
      draw_remains(*p.d, to);
    else if (look.lights)
      look.lights(*p.d, to, step * TAU / STEPS);
  };
  fx(to, {}, {}, std::move(draw)).behind = true; // the name is written over it
}
const Rows<PlaceKind> kinds{{"station", add_structure}, {"wreck", add_structure}};
} // namespace

// Doesn't test whether k is inside, so the caller must. Lean and up make a unit vector: at the rim
// .8 and .6. The .05 keeps the root real if k goes well beyond 1.
Px dome(Finish m, Vec2 k, int shade) { return {m, shade, k * .8, std::sqrt(max(.05, 1 - .64 * dot(k, k)))}; }
Px tube(Finish m, Vec2 side, double k, int shade) {
  return {m, shade, side * (.8 * k), std::sqrt(max(.05, 1 - .64 * k * k))};
}
// p has to be in the box's own axes already; turn only brings the bevel's lean back into the
// picture. Within bevel of an edge the face leans toward the nearest one, and further in it looks
// straight at the viewer.
Px slab(Finish m, Vec2 p, Vec2 half, double bevel, int shade, double turn) {
  Vec2 in{half.x - abs(p.x), half.y - abs(p.y)};
  if (in.x < 0 || in.y < 0) return {};
  if (min(in.x, in.y) >= bevel) return {m, shade};
  return {m, shade, (in.x < in.y ? Vec2{.8 * sign(p.x), 0} : Vec2{0, .8 * sign(p.y)}).turned(turn), .6};
}
// Along an axis the first part decides, on a diagonal the second: (.7071, .7071) gives .7071 *
// 1.4142 = 1, the same as (1, 0).
double octagon(Vec2 q) { return max(max(abs(q.x), abs(q.y)), .7071 * (abs(q.x) + abs(q.y))); }
// Splits q into its parts along the beam and across it. Arm::out goes the other way, so a Px
// shaded in the beam's own axes must pass through it before it is returned.
Arm arm(Vec2 q, double angle) {
  Vec2 dir = polar(angle), side{dir.y, -dir.x};
  return {dot(q, dir), dot(q, side), dir, side};
}

// k: colour, accent, radius, light, variant, frame
Canvas paint_structure(Px (*look)(Vec2 q, const Plan &p), const int *k) {
  Color color = unpack(k[0]), accent = unpack(k[1]);
  const Plan plan{double(k[2]), k[4]};
  Vec2 way = k[3] < 0 ? Vec2{SPACE_LIGHT[0], SPACE_LIGHT[1]} : polar(k[3] * TAU / LIGHTS, .69);
  // Indexed by Finish, so the order must be that of the enum from NOTHING to GOLD. The first is
  // empty, since a pixel with nothing returns before the lookup, as do those from LAMP on.
  const Ramp ramps[] = {{}, material_ramp(color), material_ramp(accent), PIX::ramp_colors("metal"),
    PIX::ramp_colors("rust"), material_ramp("#2c4c94"), material_ramp("#c8a028")};
  // Leaves 4 pixels on each side: looks are asked up to 3 beyond the radius, and the last one is
  // room for the outline.
  int side = 2 * k[2] + 8;
  double turn = k[5] * TAU / STEPS, c = std::cos(turn), s = std::sin(turn);
  Canvas canvas(paint(side, side, [&](int x, int y) -> Rgba {
    Vec2 d = Vec2{x + .5, y + .5} - Vec2{side, side} / 2;
    if (dot(d, d) > (plan.r + 3) * (plan.r + 3)) return {};
    // The place is turned back before the look is asked, and the lean is turned forward below, so
    // a look knows nothing of the turning and the light keeps its side in every frame.
    Px p = look({d.x * c + d.y * s, d.y * c - d.x * s}, plan);
    if (!p) return {};
    if (p.stuff >= LAMP) return to8(lamp_color(p.stuff, accent));
    Vec2 lean{p.lean.x * c - p.lean.y * s, p.lean.y * c + p.lean.x * s};
    // Dividing by the length lets looks return leans that are no unit vectors.
    double lum = (dot(lean, way) + p.up * SPACE_LIGHT[2]) / std::sqrt(dot(lean, lean) + p.up * p.up);
    // Starts at 1 and goes up by one for each level passed: .5 passes .12 and .45 and gives 3.
    // With a look's shade of -2 that becomes 1, and the clamp keeps it within the ramp's 0 to 5.
    int shade = 1;
    for (double level : LEVELS) shade += lum > level;
    return ramps[int(p.stuff)][size_t(clamp(shade + p.shade, 0, 5))];
  }));
  return canvas.outline(INK);
}

// A look that is named and known wins. One that is named but unknown goes straight to "huginn";
// only a record without a look is searched for by id, and then a station gets "ring". Both
// fallback rows must exist, as their pointers are used unchecked.
const StructureLook &structure_look(const Value &info) {
  if (const StructureLook *l = row<StructureLook>(info("look", ""))) return *l;
  if (!info.has("look")) {
    for (const StructureLook &l : rows<StructureLook>())
      if (among(info("id", ""), l.places)) return l;
    if (info("kind", "") == "station") return *row<StructureLook>("ring");
  }
  return *row<StructureLook>("huginn");
}

Texture structure_picture(const Value &info, double radius, int light, int frame) {
  const StructureLook &look = structure_look(info);
  int color = pack(info("color", Color())), accent = pack(info("accent", Color("#888888")));
  // What the painter or a look depends on has to be in this list. The radius is rounded, so 20.4
  // and 19.8 share a picture.
  return sprite(look.key,
    {color, accent, int(std::lround(radius)), light, look.variant ? look.variant(info) : 0, frame}, look.paint);
}

namespace {
constexpr Color SPACE = "#04050b";
Value sample(const char *look, const char *id = "") {
  return Value::dict({{"look", look}, {"id", id}, {"kind", "station"}, {"color", "#9ab0c8"}, {"accent", "#7fe0c8"}});
}
Image looks() {
  constexpr int ACROSS = 7, SIDE = 180, R = 80;
  return contact::drawing(
    {ACROSS * SIDE, 660}, 1,
    [](Draw &d) {
      int i = 0;
      for (const StructureLook &l : rows<StructureLook>()) {
        // Number 8 goes to column 1 of row 1, at (270, 310). The sheet's 660 pixels hold three
        // rows of 220, so more than 21 looks need a taller one.
        Vec2 at{SIDE * (i % ACROSS + .5), 90. + 220 * (i / ACROSS)};
        d.pic(structure_picture(sample(l.key), R), at - Vec2{R + 4, R + 4})
          .pic(structure_picture(sample(l.key), 16), at + Vec2{45, 70});
        d.text(l.key, at + Vec2{-85, 88});
        i++;
      }
    },
    SPACE);
}
Image styles() { // of the ring, and one station in all lights
  return contact::drawing(
    {1280, 640}, 1,
    [](Draw &d) {
      std::vector<bool> seen(12);
      // Tries ids until each remainder of the hash from 0 to 11 has come up once, skipping those
      // seen before. The remainder also picks the cell: 7 goes to column 1 of row 1.
      for (int i = 0, n = 0; n < 12; i++) {
        std::string id = format("port %d", {i});
        int v = int(hash(id) % 12);
        if (seen[size_t(v)]) continue;
        seen[size_t(v)] = true, n++;
        d.pic(structure_picture(sample("ring", id.c_str()), 95), {5. + 210 * (v % 6), 5. + 205 * (v / 6)});
      }
      for (int i = 0; i < LIGHTS; i++) d.pic(structure_picture(sample("post"), 34, i), {80. * i + 2, 500});
    },
    SPACE);
}
const Rows<Contact> sheets{{"structures", looks}, {"structure_light", styles}};
} // namespace
