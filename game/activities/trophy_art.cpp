// The pictures of all trophies. Each is told from the others by its outline, so that a full shelf can be read.
#include "engine/core/timing.hpp"
#include "game/activities/trophies.hpp"

namespace {
// Paints the trophies in two layers: a still picture on a small canvas and, for some kinds, a
// moving part over it. TROPHIES holds the functions for both; draw_trophy() asks sprite() for the
// still one by index and colours, then calls the moving one with the time. Nothing in a still
// picture may therefore hang on time. Both layers count from the trophy's middle, with y downward,
// so a position in one fits the other. The canvas of 34 px leaves 2 px on each side of a 30 px
// picture, room for the outline that is added last.
constexpr int SIZE = 34;
constexpr Color PLANK = "#5a3a20", PLANK_LIGHT = "#7a5230", PLANK_DARK = "#3a2414", BRASS = "#c8a060";
const Ramp BONE{"#6a6050", "#9a8e78", "#c8bca0", "#e8dfc8", "#fbf6e8"},
  IRON{"#1e2028", "#3a3e4a", "#5c6270", "#8a92a2", "#c0c8d4"},
  WOOD{"#3a2414", "#5a3a20", "#7a5230", "#a07444", "#c89a62"},
  HIDE{"#3a2216", "#5e3a24", "#84563a", "#aa7a54", "#d0a47c"};

Tone lit(const Ramp &r, double shade = .55) { return tone(r, shade, .3, .25, BAND); }

void glint(Draw &d, Vec2 at, double t, double every = 2.6) {
  // Runs from 0 to 1 in the first .3 seconds of each round of 2.6 and lies beyond 1 for the rest,
  // when nothing is drawn.
  double g = mod(t, every) / .3;
  if (g >= 1) return;
  // Rises and falls once: half-way, at .15 seconds, k is 1 and the arms reach 3 px.
  double k = std::sin(PI * g), r = std::round(3 * k);
  d.rect({at.x - r, at.y, 2 * r + 1, 1}, {1, 1, 1, k}).rect({at.x, at.y - r, 1, 2 * r + 1}, {1, 1, 1, k});
}
// k breathes between 0 and 1, about once in 3 seconds at speed 2, and moves the outer radius by a
// pixel; the inner two discs keep their size.
void glow(Draw &d, Vec2 at, double r, Color c, double t, double speed = 2) {
  double k = .5 + .5 * std::sin(speed * t);
  d.disc(at, r + k, fade(c, .16 + .12 * k))
    .disc(at, .5 * r, fade(lighten(c, .4), .5 + .4 * k))
    .disc(at, .22 * r, Color());
}
// Trophy::live is a plain function pointer and can't carry a captured position, so the position is
// a template argument; each pair of numbers makes a function of its own.
template <int X, int Y> void shines(Draw &d, Color, double t) { glint(d, {X, Y}, t); }
template <int X, int Y, int R> void glows(Draw &d, Color c, double t) { glow(d, {X, Y}, R, c, t); }

// The glass is see-through paint and goes down before any contents: what is in the jar is painted
// or drawn afterwards, over it.
void jar(Canvas &c) { // of glass, empty
  c.rect(-8, -8, 16, 21, Color{.62, .78, .82, .42}).rect(-8, 11, 16, 2, Color{.5, .66, .72, .8});
  c.rect(-9, -12, 18, 4, WOOD[2]).rect(-9, -12, 18, 1, WOOD[4]).rect(-6, -5, 2, 13, Color{1, 1, 1, .6});
}
void stand(Canvas &c) { c.rect(-10, 11, 20, 3, WOOD[1]).rect(-8, 9, 16, 2, WOOD[2]).rect(-8, 9, 16, 1, WOOD[4]); }
void pegs(Canvas &c) {
  for (int x : {-9, 8}) c.rect(x, 3, 2, 6, WOOD[1]).set_px(x, 3, WOOD[4]);
}
// side is -1 or 1 and mirrors the curve. From {-4, 0} with side -1 it runs by {-9, -2} and {-13,
// -7} to {-12, -13}: outward, then a little in again. size stretches way and thickness, but the
// tip stays 1 px.
void horn(Canvas &c, Vec2 root, int side, const Ramp &r, double size = 1) {
  std::vector<Vec2> way{
    root, root + Vec2{5. * side, -2} * size, root + Vec2{9. * side, -7} * size, root + Vec2{8. * side, -13} * size};
  c.limb(way, {5 * size, 4 * size, 3 * size, 1}, lit(r));
  for (int i = 1; i < 3; i++) c.dot(way[size_t(i)], Color(r[1]));
}
// y moves the whole skull down. Its oval reaches 5.5 px to each side and so hides the roots of
// horns or mane painted before it.
void skull(Canvas &c, int y = 0) {
  c.oval({0, y + 1.}, {5.5, 6}, lit(BONE, .7)).rect(-3, y + 5, 6, 5, BONE[3]).rect(-3, y + 9, 6, 1, BONE[1]);
  for (int x : {-4, 2}) c.rect(x, y, 3, 3, INK);
  c.rect(-1, y + 5, 1, 2, BONE[0]).rect(1, y + 5, 1, 2, BONE[0]);
}
void cord(Canvas &c, Color color = "#8a4a34") { // hangs from a nail
  for (int side : {-1, 1}) c.line({0, -14}, {9. * side, -3}, color, 2);
  c.rect(-1, -15, 3, 3, BRASS);
}
// The middle, x from -6 to 6 and y from -7 to 8, stays open for what is inside: a glow, or the
// pane and figure of the watch lamp.
void lantern(Canvas &c, const Ramp &iron) {
  c.line({-3, -12}, {0, -15}, iron[3], 1).line({3, -12}, {0, -15}, iron[3], 1);
  c.poly({{-8, -7}, {-3, -12}, {3, -12}, {8, -7}}, lit(iron)).rect(-8, 9, 17, 4, iron[2]).rect(-8, 9, 17, 1, iron[4]);
  for (int x : {-8, 7}) c.rect(x, -7, 2, 16, iron[2]);
}
} // namespace

using Colors = const std::vector<Color> &;
// Keys go into saves by way of mounts(), so a new name for one takes it off old walls. The index
// is part of what sprite() gets, and the contact sheet counts on the rack at 2. The number 42
// stands in the header too; a table left short would end in null keys, which by_key() would
// compare.
const Trophy TROPHIES[42] = {
  {"fish", true,
    [](Canvas &c, const Ramp &r, Colors) {
      c.poly({{5, 0}, {12, -6}, {11, 0}, {12, 7}}, lit(r, .4)).oval({-1, 0}, {10, 5.5}, lit(r, .6));
      c.poly({{-3, -5}, {3, -9}, {5, -4}}, r[1]).poly({{-2, 4}, {2, 8}, {4, 4}}, r[1]);
      c.rect(-7, 3, 11, 1, r[4]).rect(-8, -2, 2, 2, INK).line({-4, -3}, {-4, 3}, r[1]);
      for (int x = -1; x < 7; x += 3) c.set_px(x, -1, r[1]).set_px(x + 1, 1, r[1]);
    },
    nullptr, "A legend, stuffed. It's looking at the door. It always was."},
  {"horn", true,
    [](Canvas &c, const Ramp &r, Colors) {
      // Horns first: the skull then hides where they begin.
      for (int side : {-1, 1}) horn(c, {4. * side, 0}, side, r);
      skull(c);
    },
    nullptr, "A horn of the Great Hunt. Mind the tip. It still means it."},
  {"hornrack", false,
    [](Canvas &c, const Ramp &, Colors colors) {
      c.rect(-15, 8, 30, 5, WOOD[2]).rect(-15, 8, 30, 1, WOOD[4]).rect(-15, 12, 30, 1, WOOD[0]);
      // r is made from the first colour alone, so the rack takes the whole list. mounts() hangs a
      // rack from two colours on, and draw_trophy() passes five at most.
      int n = int(colors.size());
      for (int i = 0; i < n; i++) { // pairs that curve outward, by turns high and low
        // Spreads n pairs evenly over 24 px: five stand at -9.6, -4.8, 0, 4.8 and 9.6. Heights of
        // -4 and 5 by turns keep neighbours from merging.
        double x = -12 + 24. * (i + .5) / n, y = i % 2 ? 5 : -4;
        Ramp r = hue_ramp(colors[size_t(i)]);
        for (int side : {-1, 1})
          c.limb({{x + side, y + 1}, {x + 4 * side, y - 3}, {x + 4 * side, y - 9}}, {3, 3, 1}, lit(r, .65));
        c.rect(int(x) - 2, int(y), 5, 3, BONE[3]).rect(int(x) - 2, int(y) + 2, 5, 1, BONE[1]);
      }
    },
    nullptr, "The horns of the hunt, racked the lodge's old way: by who was worst to carry home."},
  {"spears", false,
    [](Canvas &c, const Ramp &r, Colors) {
      // The shafts cross at {0, 2}, which the shield painted after them covers.
      for (int side : {-1, 1}) {
        c.line({-11. * side, 13}, {11. * side, -9}, WOOD[2], 2);
        c.poly({{9. * side, -9}, {14. * side, -15}, {12. * side, -7}}, lit(IRON, .85));
      }
      c.poly({{-7, -6}, {7, -6}, {7, 3}, {0, 10}, {-7, 3}}, lit(r)).rect(-1, -5, 2, 12, r[1]);
      for (int x : {-5, 4}) c.rect(x, -3, 2, 2, r[0]);
    },
    nullptr, "The Great Hunt, done. Five beasts, two spears. One of the spears was borrowed."},
  {"warhorn", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.line({-9, -4}, {-4, -13}, HIDE[2], 2).line({-4, -13}, {8, -8}, HIDE[2], 2);
      c.limb({{-12, -3}, {-7, 5}, {1, 8}, {8, 3}, {11, -6}}, {2, 4, 6, 8, 10}, lit(r));
      for (Vec2 at : {Vec2{-8, 3}, {0, 8}, {7, 4}}) c.disc(int(at.x), int(at.y), 1.6, r[1]);
      c.oval({12, -7}, {2.6, 5}, r[0]).line({9, -11}, {13, -12}, r[4], 2);
    },
    nullptr,
    "Grandfather's horn. Everybody on the Last List has been crossed off. It's a short list now, and it's you."},
  {"belt", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.limb({{-15, -3}, {-8, 2}, {0, 3}, {8, 2}, {15, -3}}, {7, 7, 7, 7, 7}, lit(HIDE, .45));
      for (int x : {-13, -10, 10, 13}) c.rect(x, 0, 1, 2, HIDE[4]);
      // Only the buckle takes the trophy's colour; the strap is plain hide.
      c.rect(-7, -5, 14, 15, lit(r, .6))
        .rect(-4, -2, 8, 9, r[0])
        .rect(-2, 0, 5, 5, "#3aa89a")
        .rect(-2, 0, 2, 2, "#a8fff0");
    },
    shines<5, -4>, "Ten waves in the Pit. The leather has heard worse than you."},
  {"crown", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.poly({{-12, 9}, {-13, -7}, {-7, 0}, {0, -11}, {7, 0}, {13, -7}, {12, 9}}, lit(r, .6));
      c.rect(-12, 5, 25, 4, r[2]).rect(-12, 5, 25, 1, r[4]).disc(0, 1, 2.6, "#c82a3a").set_px(-1, 0, Color("#ffb0b0"));
      for (Vec2 p : {Vec2{-13, -9}, {0, -13}, {13, -9}}) c.disc(int(p.x), int(p.y), 1.6, r[4]);
    },
    shines<-8, 6>,
    "Thirty waves in the Pit. Mags guarded it for nine years. She still sends somebody to ask how it is."},
  {"antlers", true,
    [](Canvas &c, const Ramp &r, Colors) {
      // s is a double because it is multiplied inside braces, where an int that isn't a constant
      // may not turn into a double.
      for (double s : {-1., 1.}) {
        c.limb({{2 * s, 7}, {6 * s, 0}, {9 * s, -6}, {8 * s, -14}}, {3, 3, 2, 1}, lit(r, .7));
        c.line({5 * s, 2}, {12 * s, 0}, r[3], 2).line({8 * s, -4}, {14 * s, -8}, r[3], 2);
      }
      c.disc(0, 8, 3.4, BONE[2]);
    },
    glows<0, 8, 5>, "A moonbeast's antlers. Cold to the touch on clear nights, and for some reason on Tuesdays."},
  {"lantern", false, [](Canvas &c, const Ramp &, Colors) { lantern(c, IRON); }, glows<0, 1, 7>,
    "Three echoes laid to rest. It lights by itself when somebody says their names."},
  {"poster", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.poly({{-10, -13}, {10, -14}, {11, 12}, {6, 11}, {0, 13}, {-6, 12}, {-10, 13}}, lit(r, .75));
      c.rect(-7, -11, 14, 3, "#4a3a2a")
        .rect(-5, -6, 10, 10, r[2])
        .disc(0, -2, 3, "#8a6a50")
        .rect(-3, 1, 7, 3, "#5a4a6a");
      c.rect(-3, -5, 7, 2, "#3a2a20").rect(-6, 6, 12, 1, r[1]).rect(-6, 8, 9, 1, r[1]);
      c.line({-10, 7}, {10, -3}, "#c83a3a", 4);
    },
    nullptr,
    "Kestrel Vane's wanted poster, paid off and signed. \"No hard feelings. K.\" The K went through the paper."},
  {"teeth", false,
    [](Canvas &c, const Ramp &r, Colors) {
      cord(c);
      for (int i = -2; i <= 2; i++) {
        // The middle tooth starts at 0 and ends at 13, the outermost two start at -2 and end at 5,
        // so the row sags and shortens toward the sides.
        double x = 5 * i, y = -3 + 3 - abs(i), high = i ? 9 - abs(i) : 13;
        c.poly({{x - 2.5, y}, {x + 2.5, y}, {x + .6, y + high}}, lit(r, .75));
      }
      c.line({-11, -3}, {11, -3}, "#8a4a34", 2);
    },
    nullptr, "A tooth for every score you've settled. Garrow counts them when he thinks he's alone."},
  {"warden", true,
    [](Canvas &c, const Ramp &r, Colors) {
      // The second diamond is 2 px smaller each way and leaves a rim in the trophy's colour.
      c.poly({{0, -11}, {10, 0}, {0, 11}, {-10, 0}}, r[2]).poly({{0, -9}, {8, 0}, {0, 9}, {-8, 0}}, lit(IRON, .55));
    },
    [](Draw &d, Color c, double t) {
      double k = .5 + .5 * std::sin(1.6 * t);
      // The pupil is 8 px wide and slides by 2 to each side, so it just stays within the 12 px of
      // light behind it.
      d.rect({-6, -2, 12, 4}, fade(c, .3 + .3 * k))
        .rect({-4 + std::round(2 * std::sin(.7 * t)), -1, 8, 2}, lighten(c, .3 + .4 * k));
    },
    "The Relic Revenant's eye. Wherever you stand, it's counting you. You come to one."},
  {"badge", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.poly({{0, -14}, {5, -9}, {12, -9}, {11, 2}, {0, 13}, {-11, 2}, {-12, -9}, {-5, -9}}, lit(r, .6));
      c.poly({{0, -8}, {7, -5}, {6, 1}, {0, 7}, {-6, 1}, {-7, -5}}, "#2a2636")
        .rect(-1, -5, 3, 9, r[4])
        .rect(-4, -2, 9, 3, r[4]);
    },
    shines<-7, -6>, "Corvin Ashe's Syndicate badge. He handed it over himself, and then he paid for the drinks."},
  {"coal", false,
    [](Canvas &c, const Ramp &, Colors) {
      c.poly({{-13, -2}, {13, -2}, {8, 6}, {-8, 6}}, lit(IRON, .5))
        .rect(-14, -4, 29, 3, IRON[2])
        .rect(-14, -4, 29, 1, IRON[4]);
      for (int s : {-1, 1}) c.line({5. * s, 6}, {9. * s, 13}, IRON[2], 2);
      c.rect(-2, 6, 4, 7, IRON[1]);
      // Five coals, every other one a pixel higher. The middle one alone is alight, and the live
      // glow is set just above it.
      for (int i = 0; i < 5; i++) c.disc(-8 + 4 * i, -5 - i % 2, 3, i == 2 ? Color("#e86a20") : Color("#2e2622"));
    },
    glows<0, -7, 7>,
    "The Provinglight, a coal out of a Razer brazier. It's never warmed anybody, and it's never gone out."},
  {"mane", true,
    [](Canvas &c, const Ramp &r, Colors) {
      for (int i = 0; i < 9; i++) {
        // Nine strands from about 167 to 373 degrees. Between 180 and 360 the sine is negative,
        // which is up, so they fan over the head, and the outer two end a little below its middle.
        double a = PI + PI * (i - .5) / 7;
        Vec2 to{13 * std::cos(a), 2 + 14 * std::sin(a)};
        c.limb({{0, 2}, to * .6, to}, {7, 6, 1},
          lit(i % 2 ? Ramp{"#7a4a14", "#b87020", "#e0a040", "#f0c060", "#ffe090"}
                    : Ramp{"#8a6018", "#c89030", "#ffd870", "#ffe8a0", "#fff8d8"}));
      }
      skull(c);
      // The one place where the apex's own colour shows, as the strands have fixed gold ramps.
      c.rect(-5, -2, 11, 2, r[2]);
    },
    nullptr, "An apex, the oldest of a kind you'd mastered. There's only ever one, and it was in a mood."},
  {"sac", false,
    [](Canvas &c, const Ramp &r, Colors) {
      jar(c);
      c.oval({0, 4}, {6, 6.5}, lit(r)).disc(-2, 2, 1.4, r[4]).line({3, 0}, {5, 6}, r[1]).line({-1, 6}, {2, 9}, r[1]);
    },
    [](Draw &d, Color c, double t) {
      d.disc({1, 4 + std::sin(2 * t)}, 2 + .6 * std::sin(4 * t), fade(lighten(c, .4), .5));
    },
    "Ten brood nests, and this was in the last. Please don't tap the glass. It taps back."},
  {"rift", false,
    [](Canvas &c, const Ramp &, Colors) {
      // A dark oval inside a larger one of bone leaves a ring 4 px wide; the dots at 11.5 sit
      // about in the middle of it.
      c.oval({0, 0}, {13, 14}, lit(BONE, .7)).oval({0, 0}, {9, 10}, "#08040e");
      for (int i = 0; i < 7; i++) c.dot(polar(TAU * i / 7, 11.5), Color(BONE[1]));
    },
    [](Draw &d, Color c, double t) {
      d.disc({0, 0}, 5 + std::sin(2 * t), fade(c, .18));
      // Four sparks at a radius of 6.5 stay inside the hole of 9 by 10 and go round in about 4.5
      // seconds; round() keeps them on whole pixels.
      for (int i = 0; i < 4; i++) d.rect({round(polar(1.4 * t + TAU * i / 4, 6.5)), {2, 2}}, lighten(c, .2));
    },
    "A piece of the rift that the Skarnmaker cut. The shelf behind it is further away than it used to be."},
  {"pelt", false,
    [](Canvas &c, const Ramp &r, Colors) {
      // The outline goes down the right side and up the left with the same numbers, so a change to
      // one side needs its twin on the other.
      c.poly({{0, -14}, {4, -10}, {12, -13}, {10, -5}, {8, 0}, {9, 6}, {13, 12}, {5, 9}, {0, 14}, {-5, 9}, {-13, 12},
               {-9, 6}, {-8, 0}, {-10, -5}, {-12, -13}, {-4, -10}},
        lit(r, .65));
      c.line({0, -10}, {0, 10}, r[4], 1);
      for (int y = -8; y < 9; y += 4)
        c.line({-4, double(y)}, {-2, y + 1.}, r[1]).line({4, double(y)}, {2, y + 1.}, r[1]);
    },
    shines<5, -6>, "A pale one's pelt. It's whiter after dark. Whatever hangs next to it has asked to be moved."},
  {"jar", false, [](Canvas &c, const Ramp &, Colors) { jar(c); },
    [](Draw &d, Color c, double t) {
      // The speeds 3 and 1.7 share no short round, so the light seems to wander. It keeps within 2
      // px sideways and between -1 and 7 in height.
      glow(d, {std::round(2 * std::sin(3 * t)), std::round(3 + 4 * std::sin(1.7 * t))}, 6, c, t, 5);
    },
    "The Wispglass. What's left in there still wants to race."},
  {"token", false,
    [](Canvas &c, const Ramp &r, Colors) {
      cord(c, "#c83a3a");
      c.disc(0, 4, 9.5, r[1]).disc(0, 4, 8, lit(r, .65)).rect(-5, 2, 10, 2, r[4]).rect(-5, 5, 10, 2, r[1]);
    },
    nullptr, "A trade that went all the way round. Everybody got what they needed. You got this, and the walk."},
  {"sticks", false,
    [](Canvas &c, const Ramp &r, Colors) {
      // The stick with s = -1 comes first and is darker, so it reads as lying behind the other.
      for (int s : {-1, 1}) {
        c.line({-11. * s, 12}, {11. * s, -12}, s < 0 ? r[1] : r[3], 4).line({-11. * s, 12}, {-6. * s, 6}, BONE[3], 4);
        // Marks at a tenth and a fifth of the length, {-8.8, 9.6} and {-6.6, 7.2} for s = 1, which
        // puts both on the pale grip.
        for (double k : {.1, .2}) c.dot(mix(Vec2{-11. * s, 12}, Vec2{11. * s, -12}, k), Color(BONE[0]));
      }
      c.disc(0, 0, 3, HIDE[2]).disc(0, 0, 1.5, HIDE[4]);
    },
    nullptr, "Garrow's practice sticks. He says they're warped. They weren't until you won."},
  {"medal", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.poly({{-10, -14}, {-4, -14}, {2, 0}, {-3, 2}}, "#c83a3a")
        .poly({{10, -14}, {4, -14}, {-2, 0}, {3, 2}}, "#3a5ac8");
      c.disc(0, 5, 8.6, r[1]).disc(0, 5, 7.2, lit(r, .7));
      c.poly({{0, 0}, {1.6, 4}, {5, 4}, {2, 7}, {3, 10}, {0, 8}, {-3, 10}, {-2, 7}, {-5, 4}, {-1.6, 4}}, r[1]);
    },
    shines<-4, 1>, "Gold at the gallery. Pip painted the hunters you didn't shoot, and would like that known."},
  {"claws", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.limb({{-14, -8}, {-7, -3}, {0, -1}, {7, -3}, {14, -8}}, {2, 2, 2, 2, 2}, HIDE[2]);
      for (int i = 0; i < 4; i++) {
        // The outer two hang 3 px higher, since the cord sags from -8 at its ends to -1 in the
        // middle.
        double x = -11 + 7.2 * i, y = i == 0 || i == 3 ? -5 : -2;
        c.limb({{x, y}, {x + 1, y + 7}, {x - 2, y + 13}}, {5, 4, 1}, lit(BONE, .65))
          .rect(int(x) - 2, int(y) + 1, 6, 2, r[2]);
      }
    },
    nullptr, "Three trails run to ground. The claws are labelled. The labels say \"ouch\"."},
  {"oath", true,
    [](Canvas &c, const Ramp &, Colors) {
      c.poly({{-8, 11}, {-8, -6}, {-4, -11}, {4, -11}, {8, -6}, {8, 11}},
        lit({"#4a4c50", "#6c6e72", "#8e9092", "#b0b2b0", "#d4d6d0"}, .5));
    },
    [](Draw &d, Color c, double t) {
      Color now = mix(darken(c, .4), lighten(c, .4), .5 + .5 * std::sin(1.8 * t));
      d.rect({-1, -7, 2, 15}, now)
        .rect({-5, -3, 10, 2}, now)
        .line({-4, 5}, {0, 1}, now, 2)
        .line({4, 5}, {0, 1}, now, 2);
    },
    "The First Warden's oath-stone. Put a hand on it, and the room waits for you to say something."},
  {"posy", false,
    [](Canvas &c, const Ramp &, Colors) {
      constexpr Color PETALS[] = {"#ff8ab0", "#ffd070", "#8ad0ff", "#c8a0ff", "#9affb0", "#ff9a6a"};
      Vec2 heads[6];
      for (int i = 0; i < 6; i++) {
        // Odd blooms stand 5 px higher, and the outer ones droop by up to 2.5: the first is at
        // {-11, -3.5}, the second at {-6.6, -9.5}.
        heads[i] = {-11 + 4.4 * i, -6. - (i % 2 ? 5 : 0) + abs(i - 2.5)};
        c.line({0, 8}, heads[i], "#4a8a3a", 2);
      }
      // A loop of its own: with all stalks down first, none crosses a bloom.
      for (int i = 0; i < 6; i++) {
        int x = int(heads[i].x), y = int(heads[i].y);
        c.disc(x, y, 3.6, PETALS[i]).disc(x - 1, y - 1, 1.4, lighten(PETALS[i], .5)).set_px(x, y, Color("#6a4a20"));
      }
      c.poly({{-5, 4}, {5, 4}, {3, 14}, {-3, 14}}, "#c8a878").rect(-4, 6, 9, 2, "#e8d0a0");
    },
    nullptr, "Eight blooms that had never met. Tove tied it. Don't water it, she'll know."},
  {"cloak", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.poly({{-5, -13}, {5, -13}, {10, -8}, {13, 13}, {-13, 13}, {-10, -8}}, lit(r, .5));
      // Folds start at .6 of their final distance from the middle and so fan out downward. Those
      // on the left are light and those on the right dark, as if lit from the left.
      for (int x : {-7, -2, 4, 9}) c.line({x * .6, -7}, {double(x), 12}, r[x < 0 ? 3 : 1]);
      c.limb({{-6, -12}, {0, -8}, {6, -12}}, {4, 4, 4}, r[3]).rect(-13, 11, 27, 2, "#c8a860");
    },
    [](Draw &d, Color, double t) {
      glow(d, {0, -8}, 3, "#ffd060", t, 2);
    },
    "The last keeper's cloak, from the night of the feast. It fits. Nobody altered it."},
  {"watchlamp", false,
    [](Canvas &c, const Ramp &, Colors) {
      lantern(c, IRON);
      // This pane fills just the 13 by 16 px that lantern() leaves open; the figure and the middle
      // bar go over it.
      c.rect(-6, -7, 13, 16, Color{.35, .24, .1, .8})
        .poly({{-3, 8}, {-4, 0}, {0, -5}, {4, 1}, {3, 8}}, "#100c18")
        .rect(0, -7, 1, 16, IRON[2]);
    },
    [](Draw &d, Color c, double t) {
      glow(d, {0, -4}, 4, c, t, 9);
      // Gone for the first .25 of every 3.7 seconds, like a blink. The contact sheet, at .15,
      // catches it gone.
      if (mod(t, 3.7) > .25) d.rect({-2, 3, 5, 1}, "#f0f4ff");
    },
    "A watch lamp with a shard of the Unkept in it. Orla trims it with her face to the wall."},
  {"nightbell", false,
    [](Canvas &c, const Ramp &, Colors) {
      c.rect(-1, -15, 3, 5, WOOD[3]).limb({{-4, -9}, {0, -12}, {5, -9}}, {2, 2, 2}, IRON[3]);
      c.poly({{-5, -9}, {5, -9}, {7, 1}, {11, 8}, {-11, 8}, {-7, 1}}, lit(IRON, .4)).rect(-12, 7, 25, 2, IRON[3]);
    },
    glows<0, 11, 4>, "A Long Night, and every lamp lit at dawn. The bell has asked not to be rung before noon."},
  {"deepring", false,
    [](Canvas &c, const Ramp &, Colors) {
      c.oval({0, 2}, {11, 13}, Color{.6, .66, .85, .3}).rect(-5, -6, 2, 7, Color{1, 1, 1, .55});
      stand(c);
    },
    [](Draw &d, Color c, double t) {
      for (int i = 0; i < 8; i++) {
        double a = t + TAU * i / 8;
        // Where the sine is positive a bead is on the lower, nearer side and shows in full; those
        // behind are faint, which makes the ring seem to lie flat.
        d.rect({round(Vec2{8 * std::cos(a), 1 + 3 * std::sin(a)}), {2, 2}}, fade(c, std::sin(a) > 0 ? 1 : .35));
      }
    },
    "Three deep echoes, put back where they belong. Lean in, and there's a tide."},
  {"dawnshard", false, [](Canvas &c, const Ramp &, Colors) { jar(c); },
    [](Draw &d, Color c, double t) {
      double y = 3 + std::round(std::sin(1.3 * t));
      d.disc({0, y}, 9, fade(c, .2 + .1 * std::sin(2 * t)));
      d.poly({{0, y - 8}, {4, y}, {0, y + 8}, {-4, y}}, c).poly({{0, y - 5}, {2, y}, {0, y + 5}, {-2, y}}, Color());
    },
    "Light off a lance that went through three of them at once. It keeps better in a jar."},
  {"dice", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.poly({{-14, 4}, {14, 4}, {9, 12}, {-9, 12}}, lit(WOOD, .5)).rect(-14, 3, 29, 2, WOOD[4]);
      c.rect(-10, -7, 10, 10, lit(r, .7)).rect(2, -4, 9, 8, lit(r, .55));
      for (Vec2 p : {Vec2{-8, -5}, {-4, -1}, {-8, -1}, {-4, -5}}) c.rect(int(p.x), int(p.y), 2, 2, INK);
      c.rect(5, -1, 3, 3, "#d02a2a");
    },
    nullptr, "Garrow's dice. After ten lost wagers he's stopped carrying them. The pocket had a hole, he says."},
  {"crowns", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.rect(-2, -15, 4, 4, WOOD[3]);
      // From the lowest crown to the highest, so that each overlaps the one below it.
      for (int i = 2; i >= 0; i--) {
        double y = -8 + 8 * i, lean = i == 1 ? 2 : -1.5;
        c.poly(
          {{-9, y + 5 - lean}, {-11, y - 4 - lean}, {-4, y}, {0, y - 6}, {4, y}, {11, y - 4 + lean}, {9, y + 5 + lean}},
          r[size_t(3 - i)]);
        c.line({-9, y + 4 - lean}, {9, y + 4 + lean}, r[size_t(i ? 1 : 4)], 2);
      }
    },
    shines<7, -9>, "Three crowns off three champions. There's a fourth. Somebody out there is still wearing it."},
  {"goldpile", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.oval({0, 10}, {15, 4}, IRON[3]);
      // Rows of 4, 3, 2 and 1 from the bottom up, so that upper coins cover lower ones.
      for (int row = 0; row < 4; row++)
        for (int i = 0; i < 4 - row; i++) {
          // Each row starts half a place further right and 5 px higher; the last coin lands on {0,
          // -7}, right by the glint.
          double x = -10.5 + 7 * i + 3.5 * row, y = 8 - 5 * row;
          c.oval({x, y}, {4.4, 3}, r[1])
            .oval({x, y - 1}, {4, 2.4}, r[size_t(3 + (i + row) % 2)])
            .rect(int(x) - 1, int(y) - 2, 2, 2, r[2]);
        }
    },
    shines<2, -7>, "What three gilded champions had on them. They ran very well for the weight."},
  {"riptide", false, [](Canvas &c, const Ramp &, Colors) { stand(c); },
    [](Draw &d, Color c, double t) {
      for (int i = 0; i < 22; i++) {
        // k goes from 0 at the middle to 1 at the rim, and 7 * k winds the arm a little more than
        // once round, as a full turn is 6.28.
        double k = i / 21., a = 1.2 * t + 7 * k;
        d.rect({round(Vec2{(2 + 11 * k) * std::cos(a), -4 + (1 + 7 * k) * std::sin(a)}), {2, 2}},
          mix(lighten(c, .6), darken(c, .3), k));
      }
    },
    "Four creatures, one Undertow. This is the end of it. Brigid has tried pulling the plug."},
  {"hunterlamp", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.limb({{-5, -11}, {0, -15}, {5, -11}}, {2, 2, 2}, BRASS);
      c.rect(-5, -11, 11, 4, lit({"#5a3a10", "#9a6a20", "#d8a848", "#f0cc80", "#fff0c0"}, .7))
        .oval({0, 2}, {9, 9.5}, fade(Color(r[2]), .38));
      for (int x : {-9, 8}) c.rect(x, -4, 2, 14, BRASS);
      c.rect(-8, 10, 17, 3, BRASS).rect(-1, 3, 2, 5, INK);
    },
    glows<0, 1, 6>, "One Lantern, three creatures. It flickers when you walk past, as if it knew you."},
  {"thornsprig", false,
    [](Canvas &c, const Ramp &, Colors) { c.rect(-9, 7, 19, 6, lit(WOOD, .5)).rect(-9, 7, 19, 1, WOOD[4]); },
    [](Draw &d, Color c, double t) {
      for (int i = 0; i < 5; i++) {
        // Heights come to 13, 17, 16, 17 and 13. Adding i to the angle gives each thorn a phase of
        // its own, so they don't sway as one.
        double x = -8 + 4 * i, high = 13 + 4 * (i % 2) + (i == 2 ? 3 : 0), sway = 1.5 * std::sin(1.5 * t + i);
        d.poly({{x - 2.5, 7}, {x + sway, 7 - high}, {x + 2.5, 7}}, darken(c, .5))
          .poly({{x - 1.2, 7}, {x + sway, 8 - high}, {x + 1.2, 7}}, c);
        d.rect({std::round(x + sway), std::round(7 - high), 1, 3}, Color());
      }
    },
    "Five creatures died on one Harrow. It's still growing. We've moved it twice."},
  {"coupblade", false,
    [](Canvas &c, const Ramp &r, Colors) {
      pegs(c);
      c.limb({{-13, 5}, {-6, 5}, {1, 2}, {8, -4}, {13, -12}}, {8, 7, 6, 4, 1}, lit(r, .6))
        .line({-10, 3}, {3, -1}, r[4]);
      c.rect(-14, 1, 3, 9, HIDE[2]);
    },
    shines<7, -5>,
    "The tip of a boss's claw, off at the end of an art. Brigid gilded it. It took her a day, and she says it was "
    "nothing."},
  {"goggles", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.limb({{-15, -5}, {-8, -1}, {8, -1}, {15, -5}}, {5, 5, 5, 5}, lit(HIDE, .45));
      for (int x : {-7, 7}) c.disc(x, 1, 7, lit(r, .6)).disc(x, 1, 4.6, "#8ac8d8").rect(x - 3, -2, 2, 3, "#e0fbff");
      // The last two lines make one crack, down the right lens only.
      c.rect(-1, 0, 3, 2, r[1]).line({6, -3}, {8, 1}, Color()).line({8, 1}, {6, 4}, Color());
    },
    shines<-10, -2>, "Vey Sallow's goggles. The note says: \"Lost five times. They must be slow.\""},
  {"mootbanner", false,
    [](Canvas &c, const Ramp &r, Colors) {
      c.rect(-12, -13, 3, 27, WOOD[3]).rect(-12, -13, 1, 27, WOOD[4]).disc(-11, -14, 2, r[4]);
    },
    [](Draw &d, Color, double t) {
      constexpr Color CLOTH[] = {"#8a9aa8", "#7ab868", "#a8c8e8"}; // Ironside, Lowmarsh, Greywater
      for (int i = 0; i < 3; i++) {
        // The pennants stand 8 px apart. Only their tips sway, a pixel up and down; the edge at
        // the pole stays put.
        double y = -12 + 8 * i, sway = std::sin(2 * t + i);
        d.poly({{-10, y}, {12, y + 3 + sway}, {-10, y + 8}}, darken(CLOTH[i], .5))
          .poly({{-9, y + 1}, {10, y + 3 + sway}, {-9, y + 6}}, CLOTH[i]);
      }
    },
    "Ironside, Lowmarsh and Greywater, on one pole. Ragna sewed it. Champions don't get to see the back."},
  {"watchrifle", false,
    [](Canvas &c, const Ramp &r, Colors) {
      pegs(c);
      c.line({-3, 1}, {15, -4}, IRON[3], 3).line({-3, 0}, {15, -5}, IRON[4]);
      c.limb({{-14, 7}, {-8, 3}, {0, 1}, {4, 0}}, {7, 5, 4, 3}, lit(r, .5))
        .rect(1, -2, 2, 5, BRASS)
        .line({-6, 4}, {-4, 8}, IRON[2], 2);
      c.line({-9, 4}, {-11, 12}, "#e8e0d0", 3);
    },
    shines<14, -5>,
    "Garrow's rifle. He hung it here on the night the One-Eyed King fell. He comes by to look at it. It's for the "
    "light, he says."},
  {"gauntlet", false,
    [](Canvas &c, const Ramp &r, Colors) {
      // Bases are 4 px apart and tips 4.6, which spreads the fingers; the middle two are 2 px
      // longer.
      for (int i = 0; i < 4; i++)
        c.limb({{-6. + 4 * i, -2}, {-7. + 4.6 * i, -11. - (i == 1 || i == 2 ? 2 : 0)}}, {4, 4}, lit(HIDE, .6));
      c.limb({{6, 4}, {12, -3}}, {5, 4}, lit(HIDE, .5)).rect(-8, -4, 16, 10, lit(HIDE, .5));
      c.rect(-8, 4, 16, 3, r[2]).rect(-8, 4, 16, 1, r[4]).poly({{-8, 7}, {8, 7}, {10, 14}, {-10, 14}}, HIDE[1]);
      for (int i = 0; i < 4; i++) c.rect(-6 + 4 * i, -3, 2, 2, r[3]);
    },
    nullptr,
    "The gauntlet of Garrow's teacher. Every art grand, so it's yours. He'd been keeping it for somebody. He never "
    "said whom."},
  {"fable", true,
    [](Canvas &c, const Ramp &r, Colors) {
      for (double s : {-1., 1.}) c.limb({{4 * s, -4}, {9 * s, -8}, {9 * s, -14}}, {5, 3, 1}, lit(r, .6));
      c.oval({0, -1}, {8, 7.5}, lit(BONE, .6)).rect(-5, 6, 11, 5, BONE[2]);
      for (int x = -4; x < 6; x += 3) c.rect(x, 6, 1, 5, BONE[0]);
      for (int x : {-6, 2}) c.rect(x, -3, 5, 4, INK);
    },
    [](Draw &d, Color c, double t) {
      Color now = mix(darken(c, .3), lighten(c, .5), .5 + .5 * std::sin(2.2 * t));
      // Both eyes fall inside the painted sockets, which span -6 to -2 and 2 to 6.
      for (double x : {-4., 3.}) d.rect({x, -2, 2, 2}, now);
    },
    "A skull out of one of Garrow's tales, its eyes still lit."},
};

// kind must be an element of TROPHIES and not a copy, as its index is taken from its address.
// colors must hold at least one: the first makes the ramp and is handed to live.
void draw_trophy(Draw &d, Vec2 at, const Trophy &kind, const std::vector<Color> &colors, double t) {
  // Captures nothing and gets all it needs in k: the index, the number of colours, then the packed
  // colours. Anything else that is to change the still picture has to go into that list.
  auto paint = [](const int *k) {
    const Trophy &t = TROPHIES[k[0]];
    std::vector<Color> all;
    for (int i = 0; i < k[1]; i++) all.push_back(unpack(k[2 + i]));
    Canvas c(SIZE, SIZE, {SIZE / 2, SIZE / 2});
    // The plaque goes straight onto c and so gets no outline.
    if (t.plaque) {
      c.rect(-13, -13, 26, 26, PLANK_DARK).rect(-12, -12, 24, 24, PLANK).rect(-12, -12, 24, 1, PLANK_LIGHT);
      for (int y : {-5, 3, 9}) c.rect(-10, y, 20, 1, darken(PLANK, .18));
    }
    // A canvas of its own, so that outline() runs round the trophy alone and not round the plaque.
    Canvas own(SIZE, SIZE, {SIZE / 2, SIZE / 2});
    Ramp r = hue_ramp(all[0]);
    t.paint(own, r, all);
    own.outline(INK);
    return c.put(own, -SIZE / 2, -SIZE / 2);
  };
  auto color = [&](size_t i) { return i < colors.size() ? pack(colors[i]) : 0; };
  // Five colours are enough for a whole hunt; further ones are dropped, and unused places hold a 0
  // that paint never reads.
  d.pic(sprite("trophy",
          {int(&kind - TROPHIES), int(min(colors.size(), 5)), color(0), color(1), color(2), color(3), color(4)}, paint),
    round(at) - Vec2{SIZE / 2, SIZE / 2});
  if (kind.live) {
    // Live parts count from the same middle as the canvas. place() is called again afterwards, so
    // that the offset doesn't reach what is drawn next.
    d.place(round(at));
    kind.live(d, colors[0], t);
    d.place();
  }
}
