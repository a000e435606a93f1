// What each kind of ground wears where it meets the air.
#include "game/services/rooms/keys.hpp"
#include "game/side/terrain/dresser.hpp"

namespace {
// Holds, for each kind of ground, the functions that paint its top, sides, underside, platforms
// and the things found on its face. The tables at the end tie a kind's name to these functions, in
// that order. Each gets the Maker of the tile at work; those for the sides also get a direction,
// -1 for left and 1 for right, and those for the face a place and a choice between two things.
// Some paint here, others pass on to methods of Maker.
const Ramp IVORY = material_ramp("#d8cfb4"), OBSIDIAN = material_ramp("#3a2a50"),
           CRYSTAL{"#0e2a4a", "#1e5a8a", "#3a9ad8", "#8ae0ff", "#e0faff"};
const Ramp &GLOW = PIX::ramp_colors("glow");
constexpr Color CHALK = "#c8c8b8", GOLD = "#ffd35a", VIOLET = "#b05cff";

// To be found on the face of the rock: the first thing or the second.

void carving(Maker &m, int x, int y) { // a spiral, lit on the lower lip of its groove
  // The lip goes first, one px down and to the right, so that the groove painted after it stays
  // whole. The radius grows by half the angle, from .5 to about 6.5, which leaves some 3 px
  // between one turn and the next: room for groove and lip.
  for (int lip : {1, 0})
    for (double t = 1; t < 13; t += .12) m.px(round(Vec2{x, y} + polar(t, .5 * t)) + Vec2{lip, lip}, m.r[lip ? 4 : 1]);
}
// The second choice leaves the face bare.
void spiral(Maker &m, int x, int y, bool first) {
  if (first) carving(m, x, y);
}
void bones_or_ring(Maker &m, int x, int y, bool first) {
  if (first)
    m.c.stamp({".bb.b", "bbBbb", ".bb.."}, {{'b', BONE[4]}, {'B', BONE[5]}}, x, y);
  else
    for (int d = -2; d <= 2; d++) {
      // The ring is 7 wide and 5 high. Top and bottom run from -2 to 2, the sides from -1 to 1, so
      // its corners stay open and it looks round.
      m.px(x + d, y - 2, m.r[4]);
      m.px(x + d, y + 2, m.r[1]);
      if (abs(d) > 1) continue;
      m.px(x - 3, y + d, m.r[4]);
      m.px(x + 3, y + d, m.r[1]);
    }
}
void inlay_or_root(Maker &m, int x, int y, bool first) {
  // Elsewhere than on glasir the first choice gives the root as well.
  if (first && m.style.planet == "glasir") { // ivory, inlaid with gold
    for (int dy = -3; dy <= 3; dy++)
      for (int dx = -3; dx <= 3; dx++)
        if (dx * dx + dy * dy <= 10) m.px(x + dx, y + dy, IVORY[dx + dy < 0 ? 3 : 2]);
    for (int i = 0; i < 12; i++) {
      // Twelve steps at radius 2.4 round to twelve different px that close the ring: 30 degrees
      // gives 2.08, 1.2 and so 2, 1.
      Vec2 p = round(Vec2{x, y} + polar(TAU * i / 12, 2.4));
      m.glow(int(p.x), int(p.y), GOLD);
    }
  } else
    for (int i = 0; i < 7; i++) m.layers(x + i, y - i / 3, {BARK[i == 2 ? 4 : 3], BARK[1]});
}
void spiral_or_crack(Maker &m, int x, int y, bool first) {
  // Being first isn't enough here: at .5 or less it falls through to the crack.
  if (first && m.n(0, 2, 80) > .5) return carving(m, x, y);
  for (int i = 0; i < 6; i++) {
    // Halving i moves the crack one px to the right after two rows: 0, 0, 1, 1, 2, 2.
    m.px(x + i / 2, y + i, m.r[1]);
    m.px(x + i / 2 + 1, y + i, m.moss[3]);
  }
}
void black_glass(Maker &m, int x, int y, bool) {
  m.c.stamp({".ab.", "abbc", "bbcc", ".cc."}, {{'a', OBSIDIAN[5]}, {'b', OBSIDIAN[3]}, {'c', OBSIDIAN[1]}}, x, y);
}
void frozen_air(Maker &m, int x, int y, bool) {
  for (int i = 0; i < 4; i++) { // air that the frost caught
    int bx = x + m.pick(-4, 9, m.n(i, 1, 81)), by = y + m.pick(-4, 9, m.n(i, 2, 81));
    // The first bubble is the big one, the three after it are single dots.
    m.c.stamp(
      i ? std::vector{"a"} : std::vector{".a.", "b.c", ".c."}, {{'a', m.r[5]}, {'b', m.r[4]}, {'c', m.r[2]}}, bx, by);
  }
}
void ooze(Maker &m, int x, int y, bool) {
  for (Cell s : {Cell{0, 0}, {2, 1}, {1, 3}}) {
    m.glow(x + s.x, y + s.y, TOXIC[5]);
    m.px(x + s.x + 1, y + s.y, TOXIC[3]);
  }
}
void eye(Maker &m, int x, int y, bool) {
  // The doubled dy flattens the circle: the rows are 3, 5, 7, 5 and 3 px wide.
  for (int dy = -2; dy <= 2; dy++)
    for (int dx = -3; dx <= 3; dx++)
      if (dx * dx + 2 * dy * dy <= 9) m.px(x + dx, y + dy, m.r[0]);
  m.glow(x, y, VIOLET);
  m.glow(x + 1, y, lighten(VIOLET, .3));
}
void vein(Maker &m, int x, int y, bool) {
  for (int i = 0; i < 6; i++) m.glow(x + i % 2, y + i, GLOW[4]);
}
void crystals_or_tally(Maker &m, int x, int y, bool first) {
  if (first) {
    // Three columns two px apart, the middle one 5 high and its neighbours 3, built upward from y.
    // The topmost px takes the last colour of the ramp.
    for (int j = 0; j < 3; j++)
      for (int h = 0, b = x - 2 + 2 * j, tall = j == 1 ? 5 : 3; h < tall; h++) {
        m.px(b, y - h, CRYSTAL[1]);
        m.glow(b + 1, y - h, CRYSTAL[h == tall - 1 ? 4 : 3]);
      }
    // One px beyond the outer crystals and one row below their foot.
    m.px(x - 3, y + 1, m.r[0]);
    m.px(x + 4, y + 1, m.r[0]);
  } else { // somebody counted days
    // Four strokes of five px, with a gap wherever the value is .15 or less.
    for (int i = 0; i < 4; i++)
      for (int j = 0; j < 5; j++)
        if (m.n(i, j, 132) > .15) m.px(x + 2 * i, y + j, CHALK);
    // Comes after the strokes to lie across them, rising from y + 4 to y + 1 over 7 px.
    for (int i = 0; i < 7; i++) m.px(x - 1 + i, y + 4 - int(.6 * i), darken(CHALK, .15));
  }
}
// The frame has a top, a right side and a bottom; its left stays open. Of the rust the first px is
// certain, the others may be missing, and from the fifth on it runs one px further right.
void frame_or_rust(Maker &m, int x, int y, bool first) {
  if (first)
    for (int i = 0; i < 4; i++) {
      m.px(x + i, y, m.r[m.n(i, 0, 97) > .3 ? 4 : 2]);
      m.px(x + 3, y + i, m.r[m.n(i, 1, 97) > .3 ? 4 : 2]);
      m.px(x + i, y + 4, m.r[m.n(i, 2, 97) > .3 ? 4 : 2]);
    }
  else
    for (int j = 0; j < 6; j++)
      if (!j || m.n(j, 0, 98) > .3) m.px(x + (j > 3), y + j, RUST[j ? 2 : 3]);
}
// The colour is a template argument, so that each lamp is a plain function which fits the table.
// The second choice paints nothing.
template <const Color &light> void lamp(Maker &m, int x, int y, bool first) {
  if (!first) return;
  // The blank in the stamp is the spot that the light fills next.
  m.c.stamp({"aa", ".a"}, {{'a', m.r[0]}}, x, y);
  m.glow(x, y + 1, light);
}
// Objects with names, since a reference as template argument can't bind to a literal.
constexpr Color GREEN = "#40ff80", RED = "#ff4040";

// On the sides.

void stubs(Maker &m, int dir) { // of roots
  // Counting starts at edge + dir, already outside the tile, so a stub reaches 3 px into the air.
  for (int i = 0, edge = dir < 0 ? 0 : TILE - 1; i < 2; i++)
    if (int y = m.pick(6, 20, m.n(i, dir, 61)); m.n(i, dir, 60) > .5) {
      m.px(edge + dir, y, BARK[3]);
      m.px(edge + 2 * dir, y, BARK[3]);
      m.px(edge + 3 * dir, y + 1, BARK[2]);
    }
}
void glints(Maker &m, int dir) {
  for (int y = 2; y < TILE; y += 5)
    if (m.n(y, dir, 62) > .5) m.px(dir < 0 ? 0 : TILE - 1, y, m.r[5]);
}
void mossy(Maker &m, int dir) {
  for (int i = 0, edge = dir < 0 ? 0 : TILE - 1; i < 3; i++)
    if (int y = m.pick(4, 24, m.n(i, dir, 64)); m.n(i, dir, 63) > .55) {
      m.layers(edge, y, {m.moss[3], m.moss[2]});
      // edge - dir lies inward, so this px widens the patch into the rock.
      m.px(edge - dir, y + 1, m.moss[3]);
    }
}

// Below.

void vines(Maker &m) {
  // A style without vines leaves here, before any place is worked out.
  if (m.style.vines <= 0) return;
  for (int i = 0; i < 2; i++)
    if (m.n(i, 0, 70) > .35) m.hang_vine(m.pick(4, 24, m.n(i, 1, 70)), m.pick(3, 14, m.n(i, 2, 70)));
}
void trickles(Maker &m) { // of sand
  for (int i = 0; i < 2; i++) m.down(m.pick(5, 22, m.n(i, 0, 71)), TILE, m.pick(1, 3, m.n(i, 1, 71)), m.r[2]);
}

// On top, and what platforms are made of.

void meadow(Maker &m) { m.grass(4, true); }
void flowery(Maker &m) { m.grass(4, true), m.flowers(); }
void old_stone(Maker &m) { m.rim(), m.moss_top(); }
void terrace(Maker &m) { m.moss_top(), m.grass(3, true); }
void street(Maker &m) { m.style.grassy ? m.grass(3, false) : m.paving(); }
void wet_stone(Maker &m) { m.paving(), m.moss_top(); }
// A style that isn't wild gets the plain platform named in the table; fungal matters only if it is
// wild.
template <void (Maker::*plain)()> void bough(Maker &m) {
  m.style.wild ? m.style.fungal ? m.wild_bracket() : m.wild_bough() : (m.*plain)();
}
void shelf(Maker &m) { m.style.wild ? m.wild_shelf() : m.planks(); }
// Wraps a method without arguments as a function that takes the Maker, as the table's fields want
// it.
template <void (Maker::*what)()> void just(Maker &m) { (m.*what)(); }

using M = Maker;
// A nullptr for side or underside adds nothing to the common shading. Rows that stop early leave
// the last field at its default.
const Rows<Ground> here{
  {"jungle", meadow, stubs, just<&M::roots_below>, bough<&M::planks>, bones_or_ring},
  {"garden", flowery, stubs, just<&M::roots_below>, bough<&M::ivory>, inlay_or_root},
  {"temple", old_stone, mossy, vines, just<&M::stone>, spiral_or_crack},
  {"travertine", terrace, nullptr, vines, just<&M::stone>},
  {"town", street, nullptr, nullptr, just<&M::planks>},
  {"ice", just<&M::snow>, glints, just<&M::icicles>, just<&M::frozen>, frozen_air},
  {"desert", just<&M::sand>, nullptr, trickles, shelf, spiral},
  {"sandstone", just<&M::sand>, nullptr, trickles, shelf, spiral},
  {"mudbrick", just<&M::sand>, nullptr, trickles, just<&M::planks>},
  {"silt", just<&M::dry_grass>, nullptr, trickles, shelf},
  {"lava", just<&M::crust>, [](Maker &m, int dir) { m.cooled_runs(dir); }, [](Maker &m) { m.drips(LAVA); },
    just<&M::magma>, black_glass},
  {"toxic", just<&M::slime>, nullptr, [](Maker &m) { m.drips(TOXIC); }, bough<&M::cap>, ooze},
  {"radioactive", just<&M::ash>, nullptr, just<&M::rebar>, just<&M::truss>, vein},
  {"alien", just<&M::ridge>, nullptr, just<&M::fangs>, just<&M::bones>, eye},
  {"aqueduct", wet_stone, mossy, nullptr, just<&M::stone>, spiral},
  {"city", just<&M::rubble_top>, nullptr, just<&M::rebar>, just<&M::truss>, frame_or_rust},
  {"mine", just<&M::gravel>, nullptr, just<&M::seep>, just<&M::mine_planks>, crystals_or_tally},
  {"station", just<&M::lip>, nullptr, just<&M::underside>, just<&M::beam>, lamp<GREEN>},
  {"rusty", just<&M::lip>, nullptr, just<&M::underside>, just<&M::truss>, lamp<RED>},
  {"derelict", just<&M::lip>, nullptr, just<&M::underside>, just<&M::beam>, lamp<RED>},
};
// Names alone, with no functions of their own: side and bottom check for this before they call.
const Rows<Ground> bare{{"clot"}, {"cerebral"}, {"enamel"}, {"scalp"}, {"brow"}}; // a giant's body
const Rows<WordList> words{{"ground", keys_of<Ground>}};
} // namespace
