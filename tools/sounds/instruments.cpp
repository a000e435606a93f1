// What plays the game's music.
#include "tools/sounds/score.hpp"

namespace synth {
// The swell takes two fifths of the note but never more than 1.2 seconds, and swell and hold
// together always make up secs. A note of 2 seconds swells for .8 and holds for 1.2; one of 4
// swells for 1.2 and holds for 2.8. The extra 1.2 seconds on each layer are for dying away under
// the next chord. One filter opens while the other closes, so the colour moves though the pitch
// stands still.
Layers pad(double secs) {
  double swell = min(secs * .4, 1.2);
  return {
    {.wave = SAW, .hz = .998, .secs = secs + 1.2, .attack = swell, .hold = secs - swell, .fall = 2, .low = {500, 1100}},
    {.wave = SAW,
      .hz = 1.003,
      .secs = secs + 1.2,
      .attack = swell,
      .hold = secs - swell,
      .fall = 2,
      .low = {900, 600}}};
}
// The length asked for is ignored: a plucked string rings its 1.8 seconds however short the note
// is, so quick notes overlap.
Layers harp(double) {
  return {{.hz = 1, .secs = 1.8, .fall = 5, .fm = {1.5, .02, 3}, .ratio = 3},
    {.wave = TRIANGLE, .hz = 1, .secs = .9, .db = -5, .fall = 5}};
}
// The ratio of 3.5 is not whole, so the overtones fall between the harmonics and sound like metal.
// The harp's ratio of 3 keeps them in tune.
Layers bell(double) {
  return {
    {.hz = 1, .secs = 3, .fall = 5, .fm = {2.2, .1, 3}, .ratio = 3.5}, {.hz = 2, .secs = 1.5, .db = -12, .fall = 5}};
}
// The higher a layer lies or the brighter its wave, the sooner it lets go: in a note of 2 seconds
// the holds are 1.4, 1 and .6, which leaves the plain low tone for last.
Layers deep(double secs) { // its octave is what small loudspeakers have of it
  return {{.hz = 1, .secs = secs + .4, .db = -4, .attack = .03, .hold = secs * .7, .fall = 2},
    {.wave = TRIANGLE, .hz = 1, .secs = secs + .3, .db = -7, .attack = .03, .hold = secs * .5, .fall = 3},
    {.wave = TRIANGLE, .hz = 2, .secs = secs + .3, .db = -11, .attack = .02, .hold = secs * .3, .fall = 4}};
}
Layers flute(double secs) {
  // A quarter of the note is the limit, so that quick notes still speak: one of .2 seconds rises
  // in .05 and holds for .15. The octave below takes half as long again, .075, and its hold
  // shrinks to .125 to match.
  double rise = min(.09, secs / 4);
  return {{.wave = TRIANGLE,
            .hz = 1,
            .secs = secs + .25,
            .attack = rise,
            .hold = secs - rise,
            .fall = 2,
            .vibrato = {.13, 4.8}},
    {.hz = 2,
      .secs = secs + .2,
      .db = -15,
      .attack = rise * 1.5,
      .hold = secs - rise * 1.5,
      .fall = 2,
      .vibrato = {.13, 4.8}},
    {.wave = NOISE,
      .hz = 60,
      .secs = secs + .1,
      .db = -27,
      .attack = .03,
      .hold = secs * .3,
      .fall = 2,
      .low = 5000,
      .high = 1200}};
}

Layers drum(double) {
  return {{.hz = {2.6, .75, 6}, .secs = .28, .fall = 5, .drive = .5},
    {.wave = NOISE, .hz = 250, .secs = .02, .db = -12, .low = 4000}};
}
Layers snare(double) {
  return {{.hz = {3.4, 2.4, 4}, .secs = .12, .db = -4},
    {.wave = NOISE, .hz = 500, .secs = .17, .fall = 5, .low = {9000, 4000}, .high = 900}};
}
Layers tick(double) { return {{.wave = NOISE, .hz = 700, .secs = .05, .fall = 5, .high = 6500}}; }
// The bare layer without a filter carries the weight of the note, a little louder than the driven
// saw, whose filter closes from 1800 to 450 as it sounds.
Layers growler(double secs) {
  return {{.wave = SAW,
            .hz = 1,
            .secs = secs + .03,
            .attack = .004,
            .hold = secs * .5,
            .fall = 3,
            .low = {1800, 450},
            .ring = 1.6,
            .drive = 1.2},
    {.hz = 1, .secs = secs + .03, .db = 1, .attack = .004, .hold = secs * .5}};
}
// The two saws stand .7 percent apart, so at 440 they beat about three times a second. Both
// filters close during the note, which puts the bite at its start.
Layers brass(double secs) {
  return {
    {.wave = SAW, .hz = .997, .secs = secs + .2, .attack = .03, .hold = secs * .6, .fall = 3, .low = {3600, 1200}},
    {.wave = SAW, .hz = 1.004, .secs = secs + .2, .attack = .03, .hold = secs * .6, .fall = 3, .low = {3000, 900}}};
}
// No hold is given, so it starts to fall as soon as its 3 milliseconds of attack are over. A pulse
// a quarter wide lacks every fourth harmonic, which makes it thin enough to sit above a full mix.
Layers blip(double secs) {
  return {{.wave = PULSE, .hz = 1, .secs = secs + .08, .attack = .003, .fall = 4, .low = {5200, 1500}, .width = .25}};
}
// 1.4983 is two to the power of 7/12, seven semitones up. Both layers must have the same bend, or
// they would drift apart on the way.
Layers siren(double secs) {
  return {{.wave = TRIANGLE,
            .hz = {1, 1.4983, -1},
            .secs = secs,
            .attack = .1,
            .hold = secs * .6,
            .fall = 2,
            .vibrato = {.2, 7}},
    {.wave = SAW,
      .hz = {1, 1.4983, -1},
      .secs = secs,
      .db = -12,
      .attack = .1,
      .hold = secs * .6,
      .fall = 2,
      .low = 2200}};
}
// The puff of noise lasts .09 seconds whatever the note, so it marks the start and is not heard as
// breath all through.
Layers whistle(double secs) { // of clay
  double rise = min(.06, secs / 4);
  return {{.hz = 1, .secs = secs + .16, .attack = rise, .hold = secs - rise, .fall = 3, .vibrato = {.16, 5.3}},
    {.hz = 3, .secs = secs + .1, .db = -21, .attack = rise, .hold = secs - rise, .fall = 3, .vibrato = {.16, 5.3}},
    {.wave = NOISE, .hz = 50, .secs = .09, .db = -17, .attack = .015, .low = 4200, .high = 900}};
}
Layers reed(double secs) {
  double rise = min(.07, secs / 4);
  return {{.wave = PULSE,
            .hz = 1,
            .secs = secs + .12,
            .attack = rise,
            .hold = secs - rise,
            .fall = 3,
            .low = {1300, 1900, 3},
            .vibrato = {.07, 4.9}},
    {.hz = 1, .secs = secs + .12, .db = -5, .attack = rise, .hold = secs - rise, .fall = 3, .vibrato = {.07, 4.9}}};
}
// The second saw rises 1.3 times as slowly, and its vibrato runs at 5.1 against 5.7, so the two
// fall in step only every 1.7 seconds and sound like several players. With the rise held to a
// third of the note, even the slower one keeps more than half of it to hold.
Layers strings(double secs) {
  double rise = min(.13, secs / 3);
  return {{.wave = SAW,
            .hz = .997,
            .secs = secs + .3,
            .attack = rise,
            .hold = secs - rise,
            .fall = 3,
            .low = {1500, 2900, 3},
            .vibrato = {.17, 5.7}},
    {.wave = SAW,
      .hz = 1.003,
      .secs = secs + .3,
      .db = -2,
      .attack = rise * 1.3,
      .hold = secs - rise * 1.3,
      .fall = 3,
      .low = 2200,
      .vibrato = {.13, 5.1}}};
}
Layers choir(double secs) { // its vowel opens
  double rise = min(.25, secs / 3);
  return {{.wave = SAW,
            .hz = .996,
            .secs = secs + .5,
            .attack = rise,
            .hold = secs - rise,
            .fall = 3,
            .low = {620, 980, 3},
            .ring = 2.6,
            .vibrato = {.16, 5.2}},
    {.wave = SAW,
      .hz = 1.005,
      .secs = secs + .5,
      .attack = rise,
      .hold = secs - rise,
      .fall = 3,
      .low = {900, 1250, 3},
      .high = 300,
      .ring = 1.8,
      .vibrato = {.2, 4.6}}};
}
Layers accordion(double secs) { // two reeds that are never quite in tune
  // The floor matters for notes under .06 seconds: one of .04 would otherwise get a hold below
  // zero.
  double hold = max(secs - .05, .01);
  return {
    {.wave = PULSE, .hz = .997, .secs = secs + .09, .attack = .03, .hold = hold, .fall = 2, .low = 3000, .width = .4},
    {.wave = SAW, .hz = 1.004, .secs = secs + .09, .db = -2, .attack = .045, .hold = hold, .fall = 2, .low = 2600},
    {.wave = PULSE, .hz = 2, .secs = secs + .09, .db = -15, .attack = .04, .hold = hold, .fall = 2, .low = 4500}};
}
// Here both layers share one vibrato, unlike in the strings, so the ear takes them for a single
// voice; only the detuning thickens it.
Layers lead(double secs) {
  double hold = secs * .7;
  return {{.wave = SAW,
            .hz = .998,
            .secs = secs + .1,
            .attack = .008,
            .hold = hold,
            .fall = 3,
            .low = {6500, 2600},
            .vibrato = {.14, 6.2}},
    {.wave = PULSE,
      .hz = 1.003,
      .secs = secs + .1,
      .db = -2,
      .attack = .008,
      .hold = hold,
      .fall = 3,
      .low = {5000, 2200},
      .width = .3,
      .vibrato = {.14, 6.2}}};
}
Layers glass(double secs) { // rubbed at its rim
  return {
    {.hz = 1, .secs = secs + 1.6, .attack = min(.12, secs / 4), .hold = secs * .4, .fall = 4, .tremolo = {.25, 4.1}},
    {.hz = 2.003, .secs = secs + .8, .db = -16, .attack = .03, .fall = 4},
    {.hz = 4.1, .secs = .3, .db = -21, .attack = .004, .fall = 5}};
}
// Anything shorter than .6 seconds rings as if it were that long: a note of .2 lasts 1.9 seconds
// and one of 2 lasts 3.3.
Layers piano(double secs) { // with felt on its hammers
  return {{.hz = 1, .secs = max(secs, .6) + 1.3, .fall = 5.5, .fm = {1.3, .05, 4}, .ratio = 1},
    {.hz = 2.001, .secs = .9, .db = -13, .fall = 5}, {.wave = NOISE, .hz = 8, .secs = .03, .db = -14, .low = 1500}};
}
// The modulation sinks to nothing, so a clinking start soon leaves a plain tone behind.
Layers kalimba(double) {
  return {{.hz = 1, .secs = .95, .fall = 6, .fm = {.8, 0, 9}, .ratio = 5.4},
    {.hz = 2.99, .secs = .18, .db = -14, .fall = 5}, {.wave = NOISE, .hz = 12, .secs = .012, .db = -9, .low = 2600}};
}
// The ring grows with the note up to a ceiling: .2 seconds give .7, and from 1.1 seconds on it
// stays at 1.6.
Layers lute(double secs) {
  double rings = clamp(secs + .5, .5, 1.6);
  return {{.wave = SAW, .hz = 1, .secs = rings, .db = -2, .fall = 6, .low = {4200, 500, 5}, .ring = .9},
    {.wave = TRIANGLE, .hz = 1, .secs = rings, .db = -3, .fall = 5.5}};
}
// The pitch drops from 1.5 times the key to the key itself, so the key in a pattern is the note
// one hears. The drum and the taiko sink below theirs, to .75 and .8.
Layers conga(double) {
  return {{.hz = {1.5, 1, 9}, .secs = .24, .fall = 5}, {.hz = 2.3, .secs = .07, .db = -10, .fall = 5},
    {.wave = NOISE, .hz = 90, .secs = .025, .db = -9, .low = 3800, .high = 500}};
}
// A third of its .1 seconds is attack, so it swishes where the tick clicks.
Layers shaker(double) {
  return {{.wave = NOISE, .hz = 700, .secs = .1, .attack = .035, .fall = 4, .low = 11000, .high = 4800}};
}
Layers taiko(double) {
  return {{.hz = {2, .8, 6}, .secs = .75, .fall = 5.5, .drive = .5}, {.hz = 1.59, .secs = .3, .db = -8, .fall = 5},
    {.wave = NOISE, .hz = 120, .secs = .07, .db = -9, .low = {2600, 500}}};
}
Layers crash(double) {
  return {{.wave = NOISE, .hz = 700, .secs = 1.7, .fall = 5.5, .low = {12000, 6000}, .high = 3200}};
}
} // namespace synth
