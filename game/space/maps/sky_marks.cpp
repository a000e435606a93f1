// What tells a visited star from the others on the galaxy's map: a small mark of its sky.
#include "game/space/maps/galaxy.hpp"
#include "game/space/maps/glyphs.hpp"

using map::PX;

namespace {
// In art pixels from the star.
struct Marks {
  // Only a reference, so a Marks must not outlive the drawing it was made for.
  Draw &d;
  Vec2 star;
  void operator()(Vec2 at, Color c, Vec2 size = {1, 1}) const { map::dot(d, star + at * PX, c, size); }
};

void pulsar(Draw &d, Vec2 at, Color c, double t) {
  Marks mark{d, at};
  // Two beams half a turn apart. They start at 7, just outside the star's radius of 6, and fade
  // from .8 to about .09.
  for (double way : {2.4 * t, 2.4 * t + PI})
    for (int i = 7; i <= 15; i++) mark(polar(way, i), fade(mix(c, {}, .5), .8 * (1 - (i - 7) / 9.)));
}
void halo(Draw &d, Vec2 at, Color, double) {
  for (int i = 0; i < 12; i++) Marks{d, at}(polar(i * TAU / 12, 11), {.85, .95, 1, .55});
}
void dust(Draw &d, Vec2 at, Color, double) {
  for (int i = -7; i <= 7; i++) Marks{d, at}({i, .35 * i + 1}, {.1, .07, .05, .75}, {1, 2});
}
void comets(Draw &d, Vec2 at, Color, double) {
  Marks mark{d, at};
  for (int i = 0; i < 3; i++) {
    // The heads stand at (-9, 9), (-2, 12) and (5, 9), each with a tail to the lower right that
    // fades from .48 to .12.
    Vec2 head{-9 + 7 * i, 9 + 3 * (i % 2)};
    mark(head, {.9, .97, 1, .9});
    for (int k = 1; k <= 4; k++) mark(head + round({k, k / 2.}), {.6, .85, 1, .6 - .12 * k});
  }
}
void ellipse(Draw &d, Vec2 at, Color c, bool gaps) {
  for (int i = 0; i < 28; i++)
    if (!gaps || i % 3) Marks{d, at}((polar(i * TAU / 28) * Vec2{13, 4.5}).turned(-.35), c);
}
void orrery(Draw &d, Vec2 at, Color, double) { ellipse(d, at, {.95, .78, .42, .9}, false); }
void belt(Draw &d, Vec2 at, Color, double) { ellipse(d, at, {.78, .76, .72, .8}, true); }
void shattered(Draw &d, Vec2 at, Color, double) {
  for (Vec2 shard : {Vec2{10, -6}, {13, -3}, {11, -1}, {15, -7}}) Marks{d, at}(shard, {.75, .7, .62, .8}, {2, 1});
}
void ymir(Draw &d, Vec2 at, Color, double) {
  // Even steps mark the inner and outer arc, odd ones the middle, which staggers the dots over the
  // star's right side.
  for (int i = 0; i < 22; i++)
    for (int k = i % 2; k < 3; k += 2) Marks{d, at}(polar(-1.2 + .11 * i, 10 + 1.6 * k), {.9, .96, 1, .75 - .18 * k});
}
void oldlight(Draw &d, Vec2 at, Color, double) {
  // Angle and distance grow together into a spiral of about two and a half turns, flattened and
  // set to the upper right of the star.
  for (int i = 0; i < 30; i++)
    Marks{d, at}(Vec2{10, -7} + polar(.55 * i, .22 * i) * Vec2{1, .45}, {1, .7, .45, .6 - .015 * i});
}
void fire(Draw &d, Vec2 at, Color, double t) {
  Marks mark{d, at};
  for (int y = -8; y <= 8; y++) {
    double up = y / 9.;
    // Each third row gets .6 more, which takes the middle one from 2.2 to 2.8 and so from 2 to 3
    // after rounding. The wider rows move up by one whenever 8 * t passes a whole number, and the
    // flame seems to climb.
    int half = int(std::lround(2.2 * (1 - up * up) + .6 * ((7 * y + int(8 * t)) % 3 == 0)));
    for (int x = -half; x <= half; x++)
      mark({x + std::lround(.6 * std::sin(1.7 * y)), y},
        !x && abs(up) < .75 ? Color(1, .96, .8)
          : abs(x) < half   ? Color(1, .72, .3)
                            : Color(.9, .3, .1, .85));
  }
  for (int i = 0; i < 6; i++) {
    double flick = .5 + .5 * std::sin(6 * t + 1.9 * i);
    mark(polar(i * TAU / 6 + .3, 8 + 2 * flick), {1, .55 + .3 * flick, .2, .5 + .4 * flick});
  }
}

// The key is what a system's "sky" must say; draw_star draws no mark for one that isn't in such a
// table.
const Rows<SkyMark> here{{"pulsar", pulsar}, {"halo", halo}, {"dust", dust}, {"comets", comets}, {"orrery", orrery},
  {"belt", belt}, {"shattered", shattered}, {"ymir", ymir}, {"oldlight", oldlight}, {"fire", fire}};
} // namespace
