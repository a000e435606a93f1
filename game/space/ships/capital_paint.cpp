// How great ships look: whole, and as wrecks, broken in two and burnt out.
#include "game/fx/contact.hpp"
#include "game/fx/pix.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/capital.hpp"
#include "game/space/ships/hulls.hpp"

namespace {
// Neighbouring headings lie 360 / 64 = 5.625 degrees apart.
constexpr int TURNS = 64;
// Seconds: a lamp is lit for .14 of every 2.
constexpr double LAMP_ROUND = 2, LAMP_ON = .14;
constexpr double GAP = 9, CHARRED = 14; // from the line where a wreck is torn
constexpr Color SOOT = "#2a2a30";
// How far a ray of light rises over one pixel of ground. The shadow search in paint_capital
// compares heights with it.
const double CLIMB = SPACE_LIGHT[2] / std::hypot(SPACE_LIGHT[0], SPACE_LIGHT[1]); // of the light, for each pixel

// All colours of one design, worked out once for a picture so that its pixels only look them up.
struct Skin {
  Ramp of[STUFFS];
  Color glow[4];
  bool smooth, rusty;
  Skin(const CapitalDesign &d, bool dead) {
    // Bright hulls are toned down before their ramp is made. A brightest channel of .9 gives (.9 -
    // .72) * 1.2 = .216 of darkening, white reaches the cap of .25, and .72 or less stays as it
    // is.
    Color hull = darken(d.hull, clamp((max(d.hull.r, max(d.hull.g, d.hull.b)) - .72) * 1.2, 0, .25));
    of[HULL] = material_ramp(hull);
    of[METAL] = PIX::ramp_colors("metal");
    of[ACCENT] = material_ramp(darken(d.accent, .05));
    of[GLASS] = {"#0a1430", "#14306a", "#2a62b0", "#5ab4e8", "#9adcf8", "#c8f4ff"};
    const Color cargo[] = {"#b0703a", "#8e3e36", "#3e7a80", "#a89458"};
    for (int i = 0; i < 4; i++) of[CARGO + i] = material_ramp(cargo[i]);
    of[GARDEN] = {"#06180e", "#0e3a1e", "#1e6a2a", "#3a9a3a", "#7ac85a", "#d0f8c0"};
    of[ORE] = PIX::ramp_colors("earth");
    of[DECK] = {"#10141c", "#1c2230", "#283040", "#343e52", "#424e66", "#56647e"};
    of[MARK] = {"#5a5030", "#8a7a48", "#b8a868", "#d8cc90", "#efe6b8", "#fffbe0"};
    of[RUST] = PIX::ramp_colors("rust");
    if (dead) {
      // This soots every ramp set so far, so whatever must escape it has to be assigned
      // afterwards, as hull, glass and recesses are.
      for (Ramp &r : of)
        for (Rgba &c : r.colors) c = to8(darken(mix(Color(c), SOOT, .55), .25));
      of[HULL] = material_ramp(WRECKED);
      of[GLASS] = {"#06070a", "#0c0e14", "#161a22", "#242a34", "#3a4250", "#4a5260"};
    }
    // Set last, so that it is the same for whole ships and wrecks. Dead windows, nozzles and marks
    // are painted with it as well.
    of[DARK] = {"#05060a", "#080a10", "#0c0f18", "#121622", "#1a2030", "#242c40"};
    glow[0] = darken(d.glow, .5), glow[1] = d.glow, glow[2] = lighten(d.glow, .5), glow[3] = {};
    smooth = among("smooth", d.skin), rusty = among("rusty", d.skin);
  }
};

// What fire has done to a wreck here: 4 is a hole, 5 an ember; less than that is soot.
enum { SCORCHED = 2, BURNT = 3, GONE = 4, EMBER = 5 };
// q is in the model's own coordinates, so the damage stays in its place on the ship at each
// heading.
int burns(Vec2 q, double breaks_at) {
  int x = int(std::floor(q.x)), y = int(std::floor(q.y));
  // The first part bends slowly along y, the second jumps from one pixel row to the next. Neither
  // depends on x, so both edges of the tear run alike and the gap between them stays 18 pixels
  // wide.
  double wanders = 30 * (PIX::snoise(0, .12 * q.y, 13) - .5) + 5 * (PIX::noise(0, y, 29) - .5);
  double torn = abs(q.x - breaks_at - wanders), hole = PIX::snoise(.09 * q.x, .09 * q.y, 31);
  // The order matters: the tear comes before embers, embers before holes, and holes before soot.
  // At 12 pixels from the tear, with no hole or soot patch there, the last line answers BURNT,
  // since 12 < 14; at 20 it answers 0.
  if (torn < GAP) return GONE;
  if (torn < GAP + 1 && PIX::noise(x, y, 7) > .86) return EMBER;
  if (hole > .8) return GONE;
  if (hole > .72) return BURNT;
  if (PIX::snoise(.05 * q.x, .05 * q.y, 47) > .62) return SCORCHED;
  return torn < CHARRED ? BURNT : 0;
}

// Seams, plates and tiles: how many shades they change.
int plating(Vec2 q, Stuff &s, double up, const Skin &skin) {
  // Moves the model into positive numbers, because int() cuts toward zero and would make a
  // double-sized tile on either side of the middle.
  Vec2 p = q + Vec2{1000, 1000};
  // Smooth skins have no plates, just a seam every 24 pixels where the surface is nearly level.
  if (skin.smooth && (s == HULL || s == ACCENT)) return up > .8 && mod(p.x, 24) < .8 ? -1 : 0;
  if (s == DECK) {
    if (mod(p.x, 16) < .8 || mod(p.y, 16) < .8) return -1;
    return PIX::noise(int(p.x / 16), int(p.y / 16), 5) > .8;
  }
  if (s != HULL && s != ACCENT && s != RUST) return 0;
  // Laid like bricks: plates of 12 by 8, each even row shifted by half a plate. At p = (1003,
  // 1001) the row is 125 and the column 83; eight pixels farther down the row is 126 and the
  // column (1003 + 6) / 12 = 84.
  int row = int(p.y / 8), shift = row % 2 ? 0 : 6, column = int((p.x + shift) / 12);
  double plate = PIX::noise(column, row, 17 + s);
  bool seam = up > .9 && (mod(p.y, 8) < .8 || mod(p.x + shift, 12) < .8);
  // s is the caller's variable, so a whole plate changes to the rust ramp there too.
  if (skin.rusty && s == HULL && PIX::noise(column, row, 61) > .9) s = RUST;
  // Between -2 and 1: a light plate gains a shade, a dark one loses one, and a seam takes one more
  // from either.
  return (plate > .85) - (plate < .2) - seam;
}

// The index must come from index_of, or at least be less than the number of rows: there is no
// answer for others.
const CapitalDesign &design_at(int index) {
  const CapitalDesign *found = nullptr;
  for (const CapitalDesign &d : rows<CapitalDesign>())
    if (!index--) found = &d;
  return *found;
}
// Compares addresses, so it needs the row itself and not a copy of it. The painter takes plain
// numbers, which is why a design travels as an index.
int index_of(const CapitalDesign &design) {
  int i = 0;
  for (const CapitalDesign &d : rows<CapitalDesign>()) {
    if (&d == &design) break;
    i++;
  }
  return i;
}

// Numbers: design, whether it is a wreck, heading, count.
Canvas paint_capital(const int *k) {
  const CapitalDesign &design = design_at(k[0]);
  const CapitalModel &m = capital_model(design);
  const Skin skin(design, k[1]);
  double angle = TAU * k[2] / k[3];
  // A square that holds the ship at any heading, with 3 pixels to spare on each side for the
  // outline. A reach of 150.2 gives 2 * 151 + 6 = 308.
  int side = 2 * int(std::ceil(m.reach)) + 6;
  // The light keeps its direction in the picture while the ship turns, so it is turned back here
  // to be used in the model's coordinates.
  Vec2 away = unit({-SPACE_LIGHT[0], -SPACE_LIGHT[1]}).turned(-angle);

  return Canvas(paint(side, side,
                  [&](int x, int y) -> Rgba {
                    // From the middle of the pixel back into the model, undoing the heading.
                    Vec2 q = (Vec2{x + .5, y + .5} - Vec2{side, side} / 2).turned(-angle);
                    const CapitalModel::Cell *c = m.at(q.x, q.y);
                    if (!c || !c->stuff) return {};
                    Stuff stuff = c->stuff;
                    // Noise is asked by model cell, not by picture pixel, or the specks would
                    // wander over the ship from one heading to the next.
                    int cx = int(std::floor(q.x)), cy = int(std::floor(q.y)), burnt = 0;
                    // Holes and embers end here. Below, burnt is thus 0, SCORCHED or BURNT, and
                    // can be subtracted as a number of shades.
                    if (k[1]) {
                      burnt = burns(q, design.breaks_at());
                      if (burnt == GONE) return {};
                      if (burnt == EMBER) return to8(PIX::noise(cx, cy, 8) > .5 ? Color("#c85a20") : "#6a2410");
                      if (stuff == WINDOW || stuff == NOZZLE || stuff == MARK) stuff = DARK;
                    }
                    // Windows and nozzles shine by themselves: they return before light and shadow
                    // are reckoned.
                    if (stuff == WINDOW) return to8(c->tone > 0 ? Color("#fff2c0") : "#f0c870");
                    if (stuff == NOZZLE) return to8(skin.glow[2 + int(1.99 * PIX::noise(cx, cy, 3))]);

                    // The lean is stored for the unturned model, the light for the picture, so the
                    // lean is turned with the ship. up is what is left of a vector of length 1;
                    // max keeps rounding from asking for the root of a negative number.
                    Vec2 lean = Vec2{c->lean_x, c->lean_y}.turned(angle);
                    double up = std::sqrt(max(0, 1 - dot(lean, lean)));
                    double lum = lean.x * SPACE_LIGHT[0] + lean.y * SPACE_LIGHT[1] + up * SPACE_LIGHT[2] +
                      .1 * (PIX::dither(x, y) - .5);
                    int shade = lum > .9 ? 5 : lum > .78 ? 4 : lum > .5 ? 3 : lum > .15 ? 2 : 1;
                    // Looks along the light for something tall enough to shade this cell, up to 20
                    // pixels away. The height it needs grows with the distance: were CLIMB 1, a
                    // cell 10 pixels off would have to stand more than 7 higher. The first one
                    // found is enough, so shadows don't add up.
                    for (int far = 2; far <= 20; far += 2) {
                      const CapitalModel::Cell *over = m.at(q.x + away.x * far, q.y + away.y * far);
                      if (!over || over->height <= c->height + .7 * far * CLIMB) continue;
                      shade -= stuff == GLASS ? 1 : 2;
                      break;
                    }
                    // This has to be its own statement before the lookup, since plating may change
                    // stuff. A lit shade of 4 with BURNT and a seam ends at 4 - 3 - 1 = 0; the
                    // clamp keeps to the six colours of a ramp.
                    shade += c->tone - (c->sunk > 2.5) - burnt + plating(q, stuff, up, skin);
                    return skin.of[stuff][size_t(clamp(shade, 0, 5))];
                  }))
    .outline(INK);
}

// The answer may have no texture yet, or show another angle than the one asked for. Callers go by
// its tex and angle.
Heading picture(const CapitalDesign &d, double angle, bool dead = false) {
  return heading("capital", {index_of(d), dead}, angle, TURNS, paint_capital);
}

// Expects the node's turn to be undone already, and the angle of the picture shown, not that of
// the ship. A lamp with a beat of .5 lights up at 1.5 seconds, as 1.5 + .5 completes a round.
void draw_lamps(Draw &d, const CapitalModel &m, double angle) {
  for (const CapitalModel::Lamp &l : m.lamps) {
    if (mod(now.live + l.beat, LAMP_ROUND) > LAMP_ON) continue;
    Vec2 at = round(l.at.turned(angle));
    d.rect({at - Vec2{3, 3}, Vec2{7, 7}}, fade(l.color, .18)).rect({at - Vec2{1, 1}, Vec2{3, 3}}, fade(l.color, .65));
    d.rect({at, Vec2{1, 1}}, lighten(l.color, .7));
  }
}

// One that was lost here; fires still flicker where it broke.
struct CapitalWreck : Node {
  const CapitalDesign *design = nullptr;
  double t = 0;
  void frame(double dt) override { t += dt; }
  void draw(Draw &d) override {
    // The nearest painted heading: a turn of 1 radian is 10.19 steps, so it shows number 10, at
    // .982.
    int want = mod(int(std::lround(turn / TAU * TURNS)), TURNS);
    double angle = TAU * want / TURNS;
    Heading h = picture(*design, angle, true);
    // Waits for its very own heading, since a neighbour's differs by .098 radians and would be
    // seen to jump later.
    if (!h.tex || abs(h.angle - angle) > .01) return;
    d.place({}, -turn).pic(h.tex, -floor(h.tex.size() / 2));
    const CapitalModel &m = capital_model(*design);
    for (int k = 0; k < 6; k++) {
      // Each fire has its own pace and start, so they don't flicker together. The first takes 1 /
      // .7 = 1.43 seconds a round and burns for .55 of it, fading.
      double beat = mod(t * (.7 + .13 * k) + .37 * k, 1);
      if (beat > .55) continue;
      // By turns 10 pixels on either side of the break, spread over the middle half of the model:
      // with h = 190 from -47.5 to 47.5.
      Vec2 on{design->breaks_at() + (k % 2 ? -10 : 10), (k / 5. - .5) * m.h / 2};
      if (const CapitalModel::Cell *c = m.at(on.x, on.y); !c || !c->stuff) continue; // nothing there to burn
      Vec2 at = round(on.turned(angle));
      d.rect({at - Vec2{1, 1}, Vec2{3, 3}}, {1, .5, .2, .25 * (1 - beat)});
      d.rect({at, Vec2{1, 1}}, {1, .75, .4, .8 * (1 - beat)});
    }
    d.place();
  }
};
const Rows<SpaceBuild> here{{"capital wrecks", SpaceStage::TRAFFIC,
  [](Sector &s) {
    for (auto &[_, info] : s.system["capital_wrecks"].items())
      if (auto *design = capital_design(info("design", "concord_cruiser")))
        s.add<CapitalWreck>([&](CapitalWreck &w) {
          w.design = design;
          w.pos = info("at", Vec2());
          w.turn = deg(info("deg", 0.));
          w.z = -1;
        });
  },
  "traffic"}};

Image sheet() {
  std::vector<Image> all;
  for (const CapitalDesign &design : rows<CapitalDesign>()) {
    constexpr double ANGLES[] = {0, -.6};
    // Asks for all pictures first and waits once; the drawing below then finds them painted.
    for (bool dead : {false, true})
      for (double a : ANGLES) picture(design, a, dead);
    PIX::wait_for_jobs();
    all.push_back(contact::drawing(
      {1280, 400}, 1,
      [&](Draw &d) {
        for (int i = 0; i < 3; i++) {
          Texture t = picture(design, ANGLES[i == 1], i == 2).tex;
          d.pic(t, Vec2{230 + 410 * i, 200} - floor(t.size() / 2));
        }
      },
      "#10141f"));
  }
  return contact::column(all);
}
const Rows<Contact> sheets{{"capitals", sheet}};
} // namespace

// Answers nothing when out of view or unpainted, so that callers can leave out what belongs on the
// picture. Lamps go by the angle shown, or they would slide over the hull between two headings.
std::optional<double> draw_capital(Draw &d, const Node &of, const CapitalDesign &design) {
  if (out_of_view(of, 600)) return {};
  double turn = of.world_turn();
  Heading h = picture(design, turn);
  if (!h.tex) return {};
  d.place({}, -turn).pic(h.tex, -floor(h.tex.size() / 2));
  draw_lamps(d, capital_model(design), h.angle);
  d.place();
  return h.angle;
}
const Rows<DataKey> keys{
  {"systems.capital_wrecks", "<wreck>...: dead ships, great ones"},
  {"wreck.design", "$great_ship: a cruiser otherwise"},
  {"wreck.at", "x,y!"},
  {"wreck.deg", "degrees: how it lies"},
};
