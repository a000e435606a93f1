// What one hears of a place when nothing happens there: air and water that never stop, and now and then somebody.
#include "tools/sounds/synth.hpp"

using namespace synth;

namespace {
// Builds looping background sounds, each a handful of layers heard together. Steady layers pass
// through here, which overrules four timings: two seconds of rise, then a hold that ends just at
// BED, then two seconds left over, which lie on the next rise. Passing creatures and drips set
// their own short lengths instead, and come back through `again`, whose first two figures are how
// often and how far apart. The table at the end joins both sorts under a name.
Layer always(Layer l) { // over the end it fades into its own beginning
  l.secs = BED + 2, l.attack = 2, l.hold = BED - 2, l.fall = 0;
  return l;
}
// `times` a bed, so that each swell comes round again.
Layer air(double low, double high, double ring, double db, double times, double depth = .7) {
  // Keep `times` whole, as the calls here do: 3 gives 3 / BED swells a second, which closes
  // exactly at the seam, where 2.5 would jump. The calls also pass `low` above `high`, 420 and 90
  // for the wind, so mind the order.
  return always(
    {.wave = NOISE, .hz = 40000, .db = db, .low = low, .high = high, .ring = ring, .tremolo = {depth, times / BED}});
}
// Tremolo hides the seam as in `air`, but the pitch needn't fit the bed; the crossfade covers
// that.
Layer drone(Wave wave, double hz, double db, double times, double low = 0) {
  return always({.wave = wave, .hz = hz, .db = db, .low = low, .tremolo = {.6, times / BED}});
}
// Half a second at 27 beats makes some thirteen pulses a chirp, and full depth parts them with
// silence.
Layer crickets(double hz, double at, double db) {
  return {.wave = TRIANGLE,
    .hz = hz,
    .at = at,
    .secs = .5,
    .db = db,
    .attack = .1,
    .hold = .25,
    .fall = 1,
    .tremolo = {1, 27},
    .again = {17, .93, 0, .04}};
}
Layer bird(double from, double to, double at, int times, double gap, double db) {
  return {.hz = {from, to}, .at = at, .secs = .13, .db = db, .attack = .02, .fall = 2, .again = {times, gap, -1, .08}};
}
// The spacing comes from the count, so more bubbles crowd the same bed and don't lengthen it.
// `times` mustn't be zero.
Layer bubbles(double from, double to, double secs, int times, double db) {
  return {.hz = {from, to}, .secs = secs, .db = db, .attack = .01, .fall = 2, .again = {times, BED / times, 0, .45}};
}
// A ratio that isn't whole puts the overtones off the harmonics, which sounds like metal. Gaps
// longer than the three seconds let one stroke die before its next.
Layer chime(double hz, double at, double gap, double db) {
  return {.hz = hz, .at = at, .secs = 3, .db = db, .fall = 5, .fm = {1.6, .1, 3}, .ratio = 2.76, .again = {2, gap, -4}};
}

// Timings within a row lean on each other. In the surf the swell rises 2.6 seconds and holds .3,
// so the hiss at 2.8 comes in as it breaks; move one and the other must follow, and both repeat
// after 8. The hum's saws at 55 and 55.25 beat once in four seconds.
const Rows<Bed> here{
  {{"wind", {air(420, 90, 1, 0, 2), air(900, 400, 2.5, -6, 3, .9)}}},
  {{"cold_wind", {air(380, 90, 1, 0, 2), air(1250, 900, 6, -13, 3, .95), air(1900, 1500, 7, -19, 5, .95)}}},
  {{"gale", {air(700, 60, 1.2, 0, 3), air(820, 500, 5, -8, 5, .8), air(5000, 1500, 1, -12, 7, .8)}, 2}},
  {{"meadow",
    {air(600, 150, 1, -4, 2), crickets(4700, .3, -30), bird(2300, 3200, 2, 4, .19, -21),
      bird(3100, 2500, 7.5, 3, .26, -24), bird(2700, 3300, 12, 5, .15, -23)},
    -3, .4}},
  {{"crickets", {air(420, 100, 1, -8, 2), crickets(4300, .1, -19), crickets(4850, .55, -23), crickets(3900, .8, -26)},
    -4, .2}},
  {{"jungle",
    {air(900, 250, 1, -6, 2), crickets(5200, .2, -26), bird(1500, 2300, 1.4, 3, .3, -18),
      bird(2900, 1900, 5.2, 6, .12, -22), bird(900, 1250, 9.1, 2, .5, -17), bird(2200, 2900, 13, 4, .21, -22),
      bubbles(820, 1800, .05, 9, -20)},
    -2, .6}},
  {{"river",
    {air(1500, 250, 1, 0, 5, .3), air(4500, 1800, 1, -14, 7, .5), bubbles(420, 900, .06, 90, -14),
      bubbles(300, 520, .09, 50, -13)}}},
  {{"surf",
    {air(300, 60, 1, -5, 2, .5),
      {.wave = NOISE,
        .hz = 40000,
        .secs = 7.5,
        .attack = 2.6,
        .hold = .3,
        .fall = 2.5,
        .low = {900, 2600},
        .high = 120,
        .again = {2, 8, -2}},
      {.wave = NOISE,
        .hz = 40000,
        .at = 2.8,
        .secs = 4.5,
        .db = -13,
        .attack = .5,
        .fall = 3,
        .low = 8000,
        .high = 2200,
        .again = {2, 8, -2}}}}},
  {{"swamp",
    {air(320, 80, 1, -6, 2), crickets(3700, .4, -27), bubbles(130, 330, .13, 17, -13),
      {.wave = PULSE,
        .hz = {105, 130},
        .at = 3,
        .secs = .3,
        .db = -17,
        .attack = .03,
        .hold = .15,
        .low = 1100,
        .ring = 3,
        .width = .2,
        .tremolo = {.9, 36},
        .again = {5, 2.7, 0, .3}}},
    -2, .4}},
  {{"cave", {air(170, 40, 1.5, 0, 2), drone(PURE, 73.4, -17, 3), bubbles(850, 1900, .05, 11, -19)}, -2, .9}},
  {{"hearth", // somebody's fire, and a board that gives
    {air(240, 60, 1, -11, 3, .5), always({.wave = NOISE, .hz = 42, .db = -17, .low = 4200, .high = 700}),
      {.wave = NOISE,
        .hz = 30000,
        .secs = .03,
        .db = -13,
        .fall = 6,
        .low = 6000,
        .high = 900,
        .again = {37, BED / 37, 0, .9}},
      {.wave = NOISE,
        .hz = 9000,
        .secs = .09,
        .db = -11,
        .fall = 6,
        .low = 1500,
        .high = 300,
        .again = {7, BED / 7, 0, .6}},
      {.wave = SAW,
        .hz = {96, 128},
        .at = 9.4,
        .secs = .5,
        .db = -27,
        .attack = .1,
        .hold = .2,
        .low = {500, 900},
        .ring = 4,
        .tremolo = {.8, 31}}},
    -5, .3}},
  {{"lava",
    {air(150, 35, 1.5, 2, 3), bubbles(62, 150, .2, 26, -8),
      always({.wave = NOISE, .hz = 60, .db = -21, .low = 5000, .high = 900})},
    0, .2}},
  {{"hum",
    {drone(SAW, 55, -8, 1, 240), drone(SAW, 55.25, -8, 2, 300), drone(PURE, 110, -12, 3),
      air(1400, 500, 1, -20, 2, .3)},
    -3}},
  {{"void",
    {drone(PURE, 55, 0, 1), drone(PURE, 82.5, -5, 2), drone(TRIANGLE, 155.6, -17, 3), drone(PURE, 1244.5, -35, 5),
      air(900, 700, 7, -18, 3, .95)},
    -2, .8}},
  {{"chime",
    {air(500, 120, 1, -7, 2), chime(1174.7, 1, 7.3, -19), chime(1760, 3.4, 5.9, -22), chime(1318.5, 6.1, 8.2, -20),
      chime(2349.3, 9.7, 4.1, -26)},
    -3, .6}},
};
} // namespace
