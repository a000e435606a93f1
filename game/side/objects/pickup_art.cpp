// What pickups look like: four frames of each, painted once.
#include "game/fx/contact.hpp"
#include "game/fx/pen.hpp"
#include "game/services/documents.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/ui/icons.hpp"

namespace {
// Paints the pictures of pickups and puts them on screen. Pickup::draw turns the clock _t into a
// frame number and lays beam, halo and picture over each other; pickup_art picks a painter by the
// pickup's type. A painter gets its numbers as k, in the order of the list given to sprite, so
// list and painter must change together. k[0] is the frame, except in paint_halo. LIFT turns the
// four frames into a rise and fall: 0, 1, 2, 1 runs back into 0 without a jump.
constexpr int LIFT[] = {0, 1, 2, 1};
constexpr double BEAM = 190, BEAM_GROWS = .6;
constexpr Color SHINE = "#fffaf0", VISOR = "#7fe8ff";

Canvas paint_health(const int *k) {
  // From swell 0 to 2 the glow's radius goes from 6.5 to 7.5, which still fits the 8 pixels round
  // the middle. The cross has arms of 1 or 2, so it is 3 or 5 pixels wide, with nothing between.
  int swell = LIFT[k[0]];
  Ramp r = hue_ramp("#ff4a6a");
  Canvas c(17, 17, {8, 8});
  c.disc(0, 0, 6.5 + .5 * swell, fade(r[3], .25)).disc(0, 0, 5, r[1]).disc(0, 0, 4, r[2]).disc(-1, -1, 2.5, r[3]);
  c.disc(-2, -2, 1, r[4]);
  int arm = swell ? 2 : 1;
  return c.rect(-arm, 0, 2 * arm + 1, 1, "#fff4f0")
    .rect(0, -arm, 1, 2 * arm + 1, "#fff4f0")
    .set_px(-3, -3, Color("#fff4f0"));
}

Canvas paint_keelstone(const int *k) {
  const Color KEEL[] = {"#123a64", "#1e5a8a", "#3a9ad8", "#8ae0ff", "#e8fcff"};
  const Ramp &slate = PIX::ramp_colors("slate");
  Canvas c(17, 17);
  c.rect(3, 12, 11, 3, slate[3]).rect(3, 12, 11, 1, slate[4]).rect(4, 15, 9, 1, slate[1]);
  struct Crystal {
    double foot, lean;
    int tall;
  };
  // The upright crystal comes last so that it covers the feet of the two leaning ones.
  for (const Crystal &s : {Crystal{5, -.3, 7}, {12, .35, 6}, {8, 0, 10}})
    for (int y = 0; y < s.tall; y++) {
      // The foot stays put and the lean adds up row by row: the left crystal starts at x 5 and
      // ends, at y 6, at lround(5 - 1.8) = 3.
      int x = int(std::lround(s.foot + s.lean * y)), row = 12 - y;
      bool tip = y > s.tall - 3;
      // The topmost row gets no sides, which leaves a point one pixel wide.
      if (y < s.tall - 1) c.set_px(x - 1, row, KEEL[3]).set_px(x + 1, row, KEEL[1]);
      c.set_px(x, row, KEEL[tip ? 4 : 2]);
    }
  // A spark climbs the middle crystal through rows 10, 8, 6 and 4; that crystal fills column 8
  // from row 12 to 3, so the spark stays inside it.
  c.set_px(8, 10 - 2 * k[0], Color("#ffffff"));
  return c.outline(INK);
}

Canvas paint_tank(const int *k) {
  int lift = LIFT[k[0]];
  const Ramp &m = PIX::ramp_colors("metal");
  Ramp pink = hue_ramp("#ff5ac8");
  Canvas c(18, 18);
  c.rect(1, 1, 16, 16, m[3])
    .rect(1, 1, 16, 1, m[5])
    .rect(1, 1, 1, 16, m[5])
    .rect(1, 16, 16, 1, m[1])
    .rect(16, 1, 1, 16, m[1]);
  for (int x : {2, 15})
    for (int y : {2, 15}) c.set_px(x, y, m[1]);
  // The ink square is one pixel larger all round than the window and so frames it. The light falls
  // off from the upper left corner: at (5, 5) the value is .35 + .18 * lift, at (12, 12) it is .35
  // less, so 0 at lift 0 and .36 at lift 2.
  c.rect(4, 4, 10, 10, INK).rect(5, 5, 8, 8, [&](double, double, int x, int y) {
    return pick(pink, .35 + .18 * lift - .025 * (x + y - 10), x, y);
  });
  c.rect(5, 5, 3, 1, "#fff0fa").rect(5, 5, 1, 3, "#fff0fa");
  // Lift is 2 in one frame of the four, so this glint flashes once a round.
  if (lift == 2) c.rect(8, 8, 2, 2, "#fff0fa");
  return c.outline(INK);
}

Canvas paint_relic(const int *k) {
  Ramp r = hue_ramp("#e0a830");
  Canvas c(19, 21, {9, 12});
  // Rgba{} empties the middle of the 3 by 3 block, which makes a loop of it to hang the relic by.
  c.rect(-1, -11, 3, 3, r[2]).set_px(0, -10, Rgba{}).set_px(-1, -11, r[4]);
  // Shading by direction and relief by distance: beyond 6.8 a bright rim, between 5.2 and 6.2 a
  // dark groove, elsewhere the plain slope of light.
  c.disc(0, 0, 7.9, [&](double dx, double dy, int x, int y) {
    double far = Vec2{x, y}.length();
    return pick(r, .58 - .3 * dx - .32 * dy + (far > 6.8 ? .16 : far > 5.2 && far <= 6.2 ? -.28 : 0), x, y);
  });
  for (Vec2 s : {Vec2{0, -7}, {0, 7}, {-7, 0}, {7, 0}}) c.dot(s, r[0]);
  const Color gem[] = {"#a8fff0", "#40d8c0", "#1a9a90", "#0e5a5a"};
  // The gem darkens in diagonal bands: x + y of 0 gives shade 0, 1 and 2 give 1, 3 and 4 give 2, 5
  // and 6 give 3.
  for (int y = 0; y < 4; y++)
    for (int x = 0; x < 4; x++) c.set_px(x - 2, y - 2, gem[min((x + y + 1) / 2, 3)]);
  c.outline(INK);
  // The sparkle goes clockwise from corner to corner, one a frame. It is drawn after the outline,
  // so it gets no dark edge of its own.
  static constexpr Vec2 CORNERS[] = {{-5, -5}, {5, -4}, {4, 5}, {-5, 4}};
  Vec2 at = CORNERS[k[0]];
  for (Vec2 by : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) c.dot(at + by, fade("#fffbe0", .7));
  return c.dot(at, "#fffbe0");
}

Canvas paint_coin(const int *k) {
  // Half the coin's width as it turns: full face, slanted, on edge, slanted again. The tests on
  // half below compare with exactly these values, so a change here must be made there too.
  static constexpr double HALF[] = {6, 4, 1, 4};
  double half = HALF[k[0]];
  Ramp r = hue_ramp("#f0b830");
  Canvas c(16, 16, {8, 8});
  c.oval({-.5, -.5}, {half, 6}, [&](double dx, double dy, int x, int y) {
    // On edge, with half at 1, the rim is left out, since it would take up nearly the whole coin.
    bool rim = half > 2 && dx * dx + dy * dy > .62;
    return pick(r, .6 - .25 * dx - .3 * dy + (rim ? .2 : 0), x, y);
  });
  // The mark narrows with the coin: a full sign on the face, a mere stroke at the slant, nothing
  // on edge.
  if (half == 6) c.stamp({".aaa", "a...", "a...", "a...", ".aaa"}, {{'a', r[1]}}, -3, -3);
  if (half == 4) c.line({-1, -3}, {-1, 2}, r[1]);
  return c.set_px(-int(half / 2) - 1, -4, Color("#fff8d0")).outline(INK);
}

Canvas paint_keycard(const int *k) { // frame, colour
  // The colour arrives packed into an int, because a painter gets nothing but ints; pickup_art
  // packs it.
  Ramp r = hue_ramp(unpack(k[1]));
  Canvas c(20, 15);
  c.rect(1, 1, 18, 13, r[2])
    .rect(1, 1, 18, 1, r[4])
    .rect(1, 1, 1, 13, r[3])
    .rect(1, 13, 18, 1, r[0])
    .rect(18, 1, 1, 13, r[1]);
  c.rect(2, 3, 16, 2, "#e8ecf4").rect(2, 4, 16, 1, "#a8b0c4");
  c.rect(3, 7, 4, 3, "#e0b040").rect(3, 7, 4, 1, "#fff0a0").rect(3, 9, 4, 1, "#a87420").rect(14, 8, 3, 3, INK);
  // The gleam is two pixels wide and slanted, 4 further right in the top row than in the bottom
  // one, and moves on 4 a frame. In frame 3 the top row would reach 18 and 19; the test at < 18
  // cuts that off and spares the right edge. Ink is skipped so that the chip stays dark.
  for (int y = 1; y < 14; y++) // a gleam crosses it
    for (int x = 0; x < 2; x++)
      if (int at = 2 + 4 * k[0] + x + (13 - y) / 3; at < 18 && c.filled(at, y) && !(c.get_px(at, y) == to8(INK)))
        c.set_px(at, y, mix(Color(c.get_px(at, y)), Color{}, .6));
  return c.outline(INK);
}

Canvas paint_core(const int *k) {
  Ramp r = hue_ramp("#4a90ff");
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(16, 20);
  for (int y = 1; y < 16; y++) {
    // The crystal widens by a pixel a row down to y 5, then narrows by one every two rows: half is
    // 5 at y 8, 4 at y 9 and 10, 1 at y 15.
    int half = y < 6 ? y : min(5, (16 - y) / 2 + 1);
    for (int x = -half; x <= half; x++) c.set_px(8 + x, y, r[x < 0 ? 3 : 2]);
    c.set_px(8, y, r[4]);
    // A bright line scans down through rows 3, 6, 9 and 12. It is drawn after the row's own
    // pixels, or the ridge at x 8 would cut it.
    if (y == 3 + 3 * k[0]) c.rect(8 - half, y, 2 * half + 1, 1, "#e8f4ff");
  }
  c.rect(3, 16, 11, 3, m[3]).rect(3, 16, 11, 1, m[5]).rect(3, 18, 11, 1, m[1]);
  c.set_px(12, 17, k[0] % 2 ? Color(m[4]) : Color("#7cf29a"));
  return c.outline(INK);
}

Canvas paint_artifact(const int *k) {
  Ramp r = hue_ramp("#3ad8b8");
  Canvas c(34, 30, {17, 0});
  // Draws one half of the ring at a time, so that the body can be painted between them: the far
  // half, where y is negative, goes behind it, the near half in front.
  auto ring = [&](bool far) { // its colours run round it
    for (int i = 0; i < 32; i++) {
      Vec2 way = polar(TAU * i / 32);
      // d is the distance behind the start of the light, which moves on 4 of the 32 dots a frame.
      // Eight frames bring it round exactly, which is why pickup_art takes this frame modulo 8 and
      // not 4.
      int d = mod(i - 4 * k[0], 32);
      if ((way.y < 0) == far)
        c.dot({14 * way.x, 15 + 4 * way.y}, d < 4 ? Color{} : d < 10 ? Color("#b8fff0") : Color("#4ac8b0", .7));
    }
  };
  ring(true);
  for (int y = 3; y < 28; y++) {
    // Both slopes give 6 at y 12, so the body has no step at its widest row; it tapers to 0 at y 3
    // and at y 27.
    int half = int(std::lround(y <= 12 ? 6 * (y - 3) / 9. : 6 * (27 - y) / 15.));
    for (int x = -half; x <= half; x++) c.set_px(x, y, pick(r, .5 - .05 * x + (y < 12 ? .18 : -.05), x + 20, y));
    c.set_px(0, y, r[4]);
  }
  // The outline comes before the near half of the ring, so no dark edge is drawn round the part
  // that crosses the body.
  c.rect(-1, 14, 3, 3, "#f0fff8").outline(INK);
  ring(false);
  return c;
}

// Emblems of what is in an orb. a: ink, b and c: shades of its colour, d: shine, v: a visor.
using Rows_ = std::vector<const char *>;
// One emblem as rows of letters. paint_orb takes the width from the first row alone, so all rows
// should be equally long; odd sizes sit exactly in the middle of the orb.
struct Emblem {
  const char *id;
  Rows_ rows;
};
// The order is free, as an emblem is known elsewhere only by its index from emblem_of.
// "hazard_suit", "boots" and "cog" have to stay: emblem_of falls back on them, and without them it
// would return -1, with which paint_orb would read outside the table.
const Emblem EMBLEMS[] = {
  {"charge", {"..ccc..", ".cbdbc.", "cbbdbbc", "cdddddc", "cbbdbbc", ".cbdbc.", "..ccc.."}},
  {"rapid", {"....ccdd.", "ccdd.....", ".....ccdd", "..ccdd...", "......ccd"}},
  {"fire",
    {"....c....", "...cc....", "...ccb...", "..ccdc...", ".bcddcc..", ".ccddccb.", ".ccdddcb.", "..ccdcc..",
      "...bbb..."}},
  {"ice",
    {"....d....", ".c..d..c.", "..c.d.c..", "...cdc...", "ddddddddd", "...cdc...", "..c.d.c..", ".c..d..c.",
      "....d...."}},
  {"triple", {".....cccd", "...cc....", "bbbccccdd", "...cc....", ".....cccd"}},
  {"thornbloom",
    {"......cc.", ".....cdc.", ".....cc..", "...bbb...", "..bccdb..", ".bcccdcb.", ".bccccdb.", "..bcccb..",
      "...bbb..."}},
  {"seam_charge",
    {"......d..", ".....d.d.", "....a....", "..aaa....", ".bccdb...", ".bccdb...", ".aaaaa...", ".bccdb...",
      ".bbbbb..."}},
  {"rivet",
    {"..ccccc..", ".cddcccb.", "cdcccccbb", ".bbbbbbb.", "...cdb...", "...cdb...", "...cdb...", "...cdb...",
      "....b...."}},
  {"echo",
    {"....d....", "...cdc...", "..ccdcc..", "....d....", "c...d...c", ".c..b..c.", "..c.b.c..", "...cbc...",
      "....c...."}},
  {"arc",
    {".....cdd.", "....cdd..", "...cdd...", "..cddddd.", "....cdd..", "...cdd...", "..cdd....", ".cdd.....",
      ".cd......"}},
  {"sickle",
    {"...cccc..", ".ccddddc.", ".cd....dc", "cd......d", "cd.......", "cd.......", ".cd......", ".ccd...b.",
      "...ccbb.."}},
  {"sword",
    {".......dd", "......ddc", ".....ddc.", "....ddc..", "b..ddc...", "bbddc....", ".bbc.....", "abbbb....",
      "aa..b...."}},
  {"gale",
    {"...ccc...", "......d..", "cccccdd..", ".........", "bbbccccdd", ".......d.", "..bbccd..", "......d..",
      "....cc..."}},
  {"heliograph",
    {"d...d...d", ".d.ccc.d.", "..cdddc..", ".cddddcc.", "dcdddccbd", ".cddccbb.", "..cccbb..", ".d.bbb.d.",
      "d...d...d"}},
  {"magrail",
    {"ccccccccd", "bbbbbbbbb", ".a..a..a.", ".a..a..a.", "ccccccccd", "bbbbbbbbb", ".........", ".d..d..d.",
      "d..d..d.."}},
  {"fablebane",
    {".......cd", "......cd.", ".....cd..", "....cd...", "...cda...", "..bba.a..", ".bbb.a...", "bbb......",
      "bb......."}},
  {"watchlight",
    {"...bbb...", "..b...b..", "..ccccc..", "..cdddc..", "..cdddc..", "..cdddc..", "..ccccc..", ".bbbbbbb.",
      ".b.....b."}},
  {"pulse_lance",
    {".......dd", "......dcd", ".....cdd.", "....cc...", "...cc....", ".bcc.....", ".bb......", "abb......",
      "aa......."}},
  {"blaster",
    {".........", "ccccccccd", "cbbbbbbbb", "bbbbbbb..", ".bba.a...", ".bbaaa...", ".bbb.....", "bbb......",
      "........."}},
  {"cogsling",
    {"...c.c...", ".c.ccc.c.", "..cdddc..", "ccd...dcc", ".cd...dc.", "ccd...dcc", "..cdddc..", ".c.ccc.c.",
      "...c.c..."}},
  {"harpoon",
    {"......ddd", ".....ddd.", "....cddd.", "...cc.d..", "..cc.....", "bcc......", ".bb......", "b.b......",
      "........."}},
  {"tumbler",
    {"...ccc...", ".ccddccb.", ".cddcccb.", "cddcccbbb", "cdcccbcbb", "ccccbccbb", ".cbccccb.", ".bbcccbb.",
      "...bbb..."}},
  {"heronbill",
    {".......dd", "......dd.", ".....dd..", "....dd...", "...cd....", "..cc.....", ".bb......", "bbb......",
      "bb......."}},
  {"prismshot",
    {"....d....", "...cdb...", "..ccdbb..", ".cccdbbdd", "cccdbbb..", "ccccbbbdd", ".ccbbbb..", ".aaaaaaa.",
      "........."}},
  {"spate",
    {"...cccc..", ".ccddddc.", "ccdd..dd.", "cddb...d.", "cdbb.....", "ccdbb...d", "cccdbbbdd", "bcccccccb",
      ".bbbbbbb."}},
  {"skarnmaker",
    {"...ccc...", ".cc.a.cc.", ".c..a..c.", "c..aaa..c", "caaadaaac", "c..aaa..c", ".c..a..c.", ".cc.a.cc.",
      "...ccc..."}},
  {"broodcaster",
    {".ccc.....", "cddcb....", "cdccb.cc.", "ccccbcddc", "bccbbcdcb", ".bbb.cccb", ".....bccb", "......bb.",
      "........."}},
  {"dunebore",
    {"..ccccd..", "..bbbbb..", "...ccd...", "...bbb...", "....cd...", "....bb...", "....d....", ".d..b..d.",
      "b.d...b.d"}},
  {"double_jump", {"...dd..d.", "...cc.ddd", "...cc..d.", "...ccb...", ".ccccbb..", "cccccbb..", "aaaaaaa.."}},
  {"wall_grip",
    {"bb..d....", "ba.d..d..", "bbdc.d...", "badccc..d", "bb.cccdd.", "badccccb.", "bb.cccbb.", "ba..bbb..",
      "bb......."}},
  {"lamp",
    {"...aaa...", "...a.a...", "..bbbbb..", "..cdddc..", ".dcdddcd.", "..cdddc..", ".dcdddcd.", "..bbbbb..",
      ".aaaaaaa."}},
  {"glide",
    {"cd.....dc", "ccd...dcc", ".ccd.dcc.", "..cc.cc..", "....b....", "....b....", "...bbb...", "...bcb...",
      "....b...."}},
  {"stomp",
    {"..ccccc..", ".cdddccb.", ".cddcccb.", ".cccccbb.", "..bbbbb..", "....a....", "d..aaa..d", ".d..a..d.",
      "aaaaaaaaa"}},
  {"kickoff",
    {"..ccc....", "..cdc....", "..ccb....", "..ccb...d", ".cccbb.d.", "ccccbbbdd", "aaaaaa.d.", "........d",
      "........."}},
  {"grapple",
    {"......ccd", ".....c..d", "....c...c", "....c..cc", "...b..c..", "...b.....", "..b......", ".b.......",
      "b........"}},
  {"dash", {"cd..cd...", ".cd..cd..", "..cd..cd.", "...dd..dd", "..cd..cd.", ".cd..cd..", "cd..cd..."}},
  {"hazard_suit",
    {".ccc.ccc.", "ccccccccc", "ccvvvvvcc", "c.vdvvv.c", "c.ccccc.c", "..cdccb..", "..cccbb..", "..bbbbb.."}},
  {"boots", {"..ccc....", "..cdc....", "..ccb....", "..ccb....", ".cccbb...", "ccccbbb..", "aaaaaaa.."}},
  {"cog",
    {"...ccc...", ".c.cdc.c.", ".cccccdc.", "ccc...ccc", "cdc...ccb", "ccc...cbb", ".ccccbbb.", ".c.cbb.b.",
      "...bbb..."}},
};
// Finds the emblem for what an orb holds. An emblem of its own wins; failing that, the icon family
// of the gear decides between suit and boots, and whatever is left, an empty id included, gets the
// cog.
int emblem_of(const std::string &id) {
  auto find = [](std::string_view id) {
    for (size_t i = 0; i < std::size(EMBLEMS); i++)
      if (EMBLEMS[i].id == id) return int(i);
    return -1;
  };
  if (int own = find(id); own >= 0) return own;
  const UI_ART::GearIcon *g = UI_ART::gear_icon(id);
  // gear_icon may give null, for an id that is no gear; the empty family then leads to the cog.
  std::string_view family = g ? g->icon : "";
  return find(family == "suit" ? "hazard_suit" : family == "boots" ? "boots" : "cog");
}

Canvas paint_orb(const int *k) { // frame, colour, emblem
  int lift = LIFT[k[0]];
  Color color = unpack(k[1]);
  auto shade = [&](double t) { return PIX::shift(color, t); };
  // The emblem is drawn on a canvas of its own so that outline finds its edge; on the filled orb
  // there would be no empty pixels round it to darken.
  Canvas c(23, 23), sign(23, 23);
  for (int y = 0; y < 23; y++)
    for (int x = 0; x < 23; x++) {
      Vec2 way{x - 11, y - 11};
      double far = way.length();
      // Nearly black at the upper left, a little lighter at the lower right, lightest on the rim
      // there, so the ball looks like dark glass and the emblem stands out.
      if (far <= 9.6) c.set_px(x, y, shade(far > 8.3 && way.x + way.y > 3 ? -.4 : way.x + way.y > 0 ? -.65 : -.85));
    }
  c.outline(INK);
  const Rows_ &rows = EMBLEMS[k[2]].rows;
  int w = int(std::string_view(rows[0]).size()), h = int(rows.size());
  // The emblem glows with lift: b goes from -.2 to .2 and c from .3 to .7, while d turns from a
  // tint into SHINE as soon as lift leaves 0.
  sign.stamp(rows,
    {{'a', INK}, {'b', shade(-.2 + .2 * lift)}, {'c', shade(.3 + .2 * lift)}, {'d', lift ? SHINE : shade(.75)},
      {'v', VISOR}},
    11 - w / 2, 11 - h / 2);
  c.put(sign.outline(shade(-1)), 0, 0);
  for (Vec2 at : {Vec2{4, 8}, {4, 7}, {5, 6}, {6, 5}, {7, 4}, {8, 4}}) c.dot(at, shade(.8));
  c.set_px(5, 7, Color{}).set_px(6, 6, Color{});
  // Top, right, bottom, left: the glint runs along the rim, a quarter turn a frame, 9 pixels from
  // the middle.
  static constexpr Vec2 GLINTS[] = {{11, 2}, {20, 11}, {11, 20}, {2, 11}};
  return c.dot(GLINTS[k[0]], "#ffffff");
}

// Three discs, stronger towards the middle: with bright at 1, a is .24 and they get .144, .24 and
// .336. The radius must be more than 8.4, or nothing is left of the innermost.
Canvas paint_halo(const int *k) { // radius, colour, bright
  int r = k[0];
  Color c = unpack(k[1]);
  double a = .16 + .08 * k[2];
  return Canvas(2 * r + 1, 2 * r + 1, {r, r})
    .disc(0, 0, r - .4, fade(c, .6 * a))
    .disc(0, 0, r - 4.4, fade(c, a))
    .disc(0, 0, r - 8.4, fade(lighten(c, .2), 1.4 * a));
}
} // namespace

// Each list holds all that the picture depends on: the colour is there for key cards and orbs,
// which are tinted, and absent where the painter has fixed colours. Salvage, reagents and mods
// borrow the interface's icons and ignore the frame. A type not named here, such as "ability" or
// "weapon", becomes an orb.
Texture pickup_art(const Pickup &p, int frame) {
  Color c = p.color();
  int f = frame % 4;
  switch (State(p.type().c_str())) {
  case "health"_s: return sprite("pickup_health", {f}, paint_health);
  case "key"_s: return sprite("pickup_key", {f, pack(c)}, paint_keycard);
  case "energy_tank"_s: return sprite("pickup_tank", {f}, paint_tank);
  case "relic"_s: return sprite("pickup_relic", {f}, paint_relic);
  case "credits"_s: return sprite("pickup_coin", {f}, paint_coin);
  case "keelstone"_s: return sprite("pickup_keelstone", {f}, paint_keelstone);
  case "flag"_s: return sprite("pickup_core", {f}, paint_core);
  case "artifact"_s: return sprite("pickup_artifact", {frame % 8}, paint_artifact);
  case "salvage"_s: return UI_ART::icon("salvage");
  case "reagent"_s: return UI_ART::item_icon(p.argument());
  case "mod"_s: return UI_ART::icon("mod", c);
  default: return sprite("pickup_orb", {f, pack(c), emblem_of(p.argument())}, paint_orb);
  }
}

void Pickup::draw(Draw &d) {
  Pen p(d, *this);
  std::string what = type();
  // Rounded to whole pixels, so that the picture doesn't blur or shimmer as it floats.
  Vec2 bob{0, std::round(3 * std::sin(3 * _t) + _hop)};
  Color c = color();
  int frame = int((what == "artifact" ? 10 : 8) * _t);
  // Health leaves before the beam and the halo; its glow is part of its picture.
  if (what == "health") return void(p.pic(pickup_art(*this, frame), bob));
  if (!placed() && major()) {                                         // a beam stands over what lies loose
    auto roof = ray(pos, pos - Vec2{0, BEAM}, 1, {.one_way = false}); // it ends there
    double grow = clamp(_t / BEAM_GROWS, 0, 1), pulse = .8 + .2 * std::sin(2.6 * _t);
    // The height of one of twelve slices. In the open after .3 seconds grow is .5, so the beam is
    // 95 high; under a roof 48 above, a slice is at most 4, and the beam still fades out fully
    // over its twelve slices.
    double h = min(BEAM * grow, roof ? pos.y - roof->at.y : BEAM) / 12;
    for (int i = 0; i < 12; i++) {
      double k = (1 - i / 12.) * pulse, y = -h * (i + 1);
      // Each slice is one pixel taller than its step, so rounding leaves no gaps between them.
      // Three widths, 10, 6 and 2, make a soft edge round a bright core.
      p.rect({-5, y, 10, h + 1}, fade(c, .12 * k)).rect({-3, y, 6, h + 1}, fade(lighten(c, .2), .2 * k));
      p.rect({-1, y, 2, h + 1}, fade(lighten(c, .6), .5 * k));
    }
    p.rect({-8, -1, 16, 3}, fade(lighten(c, .4), .25 * pulse * grow));
  }
  // The last number is a plain 0 or 1, so the halo's pulse needs only two pictures for a radius
  // and colour.
  p.pic(sprite("pickup_halo", {what == "artifact" ? 18 : 16, pack(c), std::sin(5 * _t) > 0}, paint_halo), bob);
  Texture t = pickup_art(*this, frame);
  // Width tells the icons apart from the pictures painted here; the artifact is 34 wide itself and
  // has to be excepted, or it would be halved.
  p.pic(t, bob, 0, {}, t.size().x >= 32 && what != "artifact" ? .5 : 1); // the interface's icons are twice as large
}

namespace {
// A sheet to look the pictures over: the fixed kinds, then an orb for each emblem, so a new row in
// EMBLEMS shows up by itself. Gear without an emblem of its own shows what emblem_of falls back
// on.
Image sheet() {
  return contact::drawing({640, 360}, 2, [](Draw &d) {
    std::vector<std::string> kinds{"health", "credits:5", "relic", "keelstone", "energy_tank", "key:red", "key:blue",
      "flag:x", "artifact", "salvage", "reagent:x", "mod:x", "gear:hazard_suit", "gear:mainspring", "gear:translator"};
    for (const Emblem &e : EMBLEMS)
      kinds.push_back((GameState::data("ground_weapons").has(e.id) ? "weapon:" : "ability:") + std::string(e.id));
    for (size_t i = 0; i < kinds.size(); i++)
      for (int f = 0; f < 2; f++) {
        Pickup p;
        p.kind = kinds[i];
        Texture t = pickup_art(p, 2 * f);
        // Eight kinds a row, each with its two frames 36 apart: kind 9 has its first at (98, 66).
        // Half the size is rounded down to keep the pictures on whole pixels.
        d.pic(t, Vec2{20 + 78 * int(i % 8) + 36 * f, 20 + 46 * int(i / 8)} - floor(t.size() / Vec2{2, 2}));
      }
  });
}
const Rows<Contact> sheets{{"pickups", sheet}};
} // namespace
