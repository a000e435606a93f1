// The player's explorer: a coat, a scarf, a rank's metal on the shoulder, and whatever gun is carried.
#include "game/fx/body.hpp"

namespace {
// Side views facing right, 13 by 13 cells. Each letter is a key into hero_palette, so one drawing
// takes whatever colours the look has. paint_hero puts column 6, row 7 on the body's head point,
// so a new style must keep this size and place. The first entry doubles as the fallback of
// hero_head.
const std::pair<const char *, Stamp> HEADS[] = {
  {"short",
    {
      "....hHHHH....", //
      "..HHXXXXXHH..", //
      ".HHXXYYXXXHH.", //
      "hHHXYXXXXXXHh", //
      "hHHHXXXXHXXHH", //
      "hHHHHXXHXHHXh", //
      "hhHHHHhHhkHkk", //
      ".hHhjhjkkkkkk", //
      "hhhhkjkkkkEk.", //
      ".hhhjkkkkkikk", //
      "..hhjjkkkkkk.", //
      "....jjkkkkak.", //
      ".....jjjkkk..", //
    }},
  {"long",
    {
      "....hHHHH....", //
      "..HHXXXXXHH..", //
      ".HHXXYYXXXHH.", //
      "hHHXYYXXXXXHh", //
      "hHHXXXXXHXXHH", //
      "hHHHXXXHXXHXH", //
      "hHHHHXHHHkkHk", //
      "hHHHHHhjkkkkk", //
      "hHHHHhjkkkEk.", //
      "hHHHHhjkkkikk", //
      "hhHHHhjkkkkk.", //
      "hhHHHhjkkkak.", //
      ".hhHh.jjkkk..", //
    }},
  {"ponytail",
    {
      "....hHHHH....", //
      "..HHHXXXXHH..", //
      ".HHXXXYYXXHH.", //
      "hHHHXXXYXXXHh", //
      "HXHHHXXXXHXXH", //
      "HHHHHHXXHkHHk", //
      "hhHHHHHhkkkkk", //
      ".hHhjhjkkkkkk", //
      "..hhkjkkkkEk.", //
      "...hjkkkkkikk", //
      "....jjkkkkkk.", //
      "....jjkkkkak.", //
      ".....jjjkkk..", //
    }},
  {"curly",
    {
      "..hHH.HXHH...", //
      ".HXXHHXYXXHH.", //
      "hHXHHXXXHHXXH", //
      "HXHHXYXHHXYXH", //
      "HHhHXXHhHXXHh", //
      "hHXHHHhHXHHHH", //
      "HXXHhHXHhkhkk", //
      "hHHhHHhjkkkkk", //
      "hHXHhjkkkkEk.", //
      ".HHhhjkkkkikk", //
      ".hhHhjkkkkkk.", //
      "..h.jjkkkkak.", //
      ".....jjjkkk..", //
    }},
  {"helmet",
    {
      "....LLLLL....", //
      "..SSLLWWWLL..", //
      ".sSSLLLWWLLL.", //
      "sSSSSLLLLLLLL", //
      "sSSSSSssssssL", //
      "sSSSSsVVVVVVs", //
      "sSMSSsVvvVVVV", //
      "sMwMSsVvVVVVV", //
      "sSMSSsVVVVVVV", //
      ".sSSSSsVVVVVs", //
      ".qsSSSSssssS.", //
      "..qssSSSSSs..", //
      "..qqqqqqqqq..", //
    }},
};
// Parts of the side view. Their offsets stand in the calls in paint_hero, so a row added on top or
// a column added on the left shifts the drawing unless its call changes too. The seventh row of
// TORSO, the belt, is also drawn alone, by its index.
const Stamp LONG_TAIL = {"hHHh", "hHHh", "hHH.", "hHh.", ".hH.", ".h.."},
            PONY_TAIL = {"..hHH", ".hHXH", "hHXXh", "hHXh.", "hHHh.", "hHh..", ".h..."},
            TORSO =
              {
                "..sSSL..", //
                ".sSSSSL.", //
                ".sSSSScL", //
                "sSSSSScL", //
                "sSSSSScL", //
                ".sSSSScL", //
                ".ddddydd", //
                ".sSSSScL", //
},
            COAT_TAIL = {"qsSSS", "qsSS.", "qsSS.", "qsS..", ".qs.."}, PACK = {"PP", "oP", "Pp", "Pp", "PP"},
            PAULDRON = {".MwM", "MwwM", "MMMm", ".mm."}, WRAP = {".RTTR.", "rRRRTR", ".rrRr."};
// The sole follows the shin.
const Stamp BOOT = {".bbB", ".bbBB", ".bbbbb"}, BOOT_TOE = {".bbB", "bbbB", ".bbb", "..bb"},
            BOOT_HEEL = {"...BB", ".bbbB", ".bbb", ".bb"}, BOOT_BACK = {"bbbB", "bbbb", "bbb", "bb"};
// Seen from the front. The legs stay where they are while the rest breathes.
const Stamp FRONT_BODY =
              {
                "......rRTTTRr......", // the scarf over the collar
                ".....rRRRTTRRr.....", //
                "....sSSrRRRrSSL....", //
                "...sSSSSrRrSMwM....", //
                "...sSSSLcRcSMwwM...", //
                "...sSsSLcRcLMMMm...", //
                "...sSsSSccrLSmmL...", //
                "...sSsSSccSLSsSL...", //
                "...sSsSSccSLSsSL...", //
                "...nn.SSccSLS.nn...", //
                "...nn.ddddydd.nn...", //
                ".....sSSccSSLL.....", //
},
            FRONT_LEGS = {
              ".....sSUuuUUlL.....", //
              ".....qsUU.UUlS.....", //
              "......UUU.UUl......", //
              "......uUU.UUl......", //
              "......uUU.UUl......", //
              ".....BBBB.BBBB.....", //
              ".....bbbB.bbbB.....", //
              "......bbB.bbB......", //
              "......bbB.bbB......", //
              ".....bbbB.bbbB.....", //
              ".....bbbb.bbbb.....", //
              ".....DDDD.DDDD.....", //
};
const std::pair<const char *, Stamp> FRONT_HEADS[] = {
  {"short",
    {
      "....hHHHH....", //
      "..HHXXXXXHh..", //
      ".HHXXYYXXXHh.", //
      "hHHXYXXXXXHHh", //
      "hHHXXXXHXXXHh", //
      "hHHXXHXXHXHHh", //
      "hHHkHkkkHkHHh", //
      "hHkkkkkkkkkHh", //
      "hkEEkkkkkEEkh", //
      "hkiekkkkkiekh", //
      ".kkkkkkkkkkk.", //
      "..jkkkjjkkj..", //
      "....jjjjj....", //
    }},
};
// The blade's dots end 20.5 from the hand, and the tip is set at a fixed 22, so a new length needs
// a new number there.
constexpr int BLADE_LEN = 20;
// One letter for each step along the blade, repeating after 14, a number that greatsword repeats:
// '|' lights the middle, '+' also the positive side, '-' also the negative side, '.' nothing.
constexpr char RUNES[] = "|+.|-|.+|.-||.";
} // namespace

// Red, unless the suit is itself a strong red, which gets yellow. A suit of {.8, .2, .2} has
// saturation .75 and hue 0, so it gets yellow; {.8, .6, .2} has hue .11 and keeps red.
Color HERO::scarf_color(Color suit) {
  double v = max(suit.r, max(suit.g, suit.b)), range = v - min(suit.r, min(suit.g, suit.b));
  // Black must leave before range / v divides by zero. Dull colours leave too, so range is above
  // zero below, and the hue formula holds just for red as the largest channel.
  if (v <= 0 || range / v <= .35 || v != suit.r) return "#d2343e";
  double hue = (suit.g - suit.b) / range / 6; // round red
  return hue < .09 && hue > -.07 ? Color("#e8b030") : Color("#d2343e");
}

// Gives each letter of the stamps its colour, for the side and the front view alike. An alpha of
// zero means "not set" for legs, scarf and metal, which then fall back, the scarf to a colour
// chosen by the suit.
Canvas::Palette hero_palette(const Look &l) {
  Ramp suit = hue_ramp(l.suit), hair = hue_ramp(l.hair), skin = hue_ramp(l.skin),
       legs = hue_ramp(l.legs.a > 0 ? l.legs : Color("#46507a"), 4),
       scarf = hue_ramp(l.scarf.a > 0 ? l.scarf : HERO::scarf_color(l.suit), 4);
  Ramp metal = l.metal.a > 0 ? hue_ramp(l.metal, 3) : Ramp{"#6e7890", "#b8c2d6", "#eef2fa"};
  return {{'q', suit[0]}, {'s', suit[1]}, {'S', suit[2]}, {'L', suit[3]}, {'W', suit[4]}, {'h', hair[1]},
    {'H', hair[2]}, {'X', hair[3]}, {'Y', hair[4]}, {'i', hair[2]}, {'a', skin[0]}, {'j', skin[1]}, {'k', skin[2]},
    {'E', INK}, {'K', INK}, {'e', "#f4f8ff"}, {'c', "#262838"}, {'d', "#4a2e22"}, {'y', "#f0c850"}, {'b', "#4a3428"},
    {'B', "#8a6040"}, {'D', "#33231f"}, {'u', legs[0]}, {'U', legs[1]}, {'l', legs[2]}, {'V', "#1a5ab8"},
    {'v', "#7ad0ff"}, {'r', scarf[0]}, {'R', scarf[1]}, {'T', scarf[2]}, {'m', metal[0]}, {'M', metal[1]},
    {'w', metal[2]}, {'n', "#2c2a36"}, {'N', "#5a566c"}, {'g', "#3e4456"}, {'G', "#8a94ac"}, {'P', "#3a4058"},
    {'p', "#5a6480"}, {'o', l.pack_light}};
}

// Returns a reference into the constant table, so it stays valid. An unknown style gets the first
// entry, "short".
const Stamp &hero_head(std::string_view style) {
  for (auto &[name, rows] : HEADS)
    if (style == name) return rows;
  return HEADS[0].second;
}

static void greatsword(Figure &f, Vec2 hand, Vec2 a, Color band) {
  const Color EDGE = "#e4f4f0", SHADE = "#8aa8a4", FULLER = "#22363a", STEEL = "#b4ccc8", GOLD = "#e8c060",
              GLOW = mix(band, Color("#30ffd0"), .6);
  Canvas &c = f.c;
  // A quarter turn from the aim: {1, 0} gives {0, 1}, which is down. So the bright edge, at
  // positive offsets, lies below a blade that points right.
  Vec2 side{-a.y, a.x};
  c.line(hand - a * 3, hand, "#5a3a2a").dot(hand - a * 3.5, f.ink('g'));
  // Half steps both along and across, so that a slanted blade has no holes.
  for (int h = 0; h < (BLADE_LEN - 1) * 2; h++) {
    int i = h / 2;
    bool point = i >= BLADE_LEN - 4;
    char rune = RUNES[i % 14];
    // Half the width is 2 up to step 16, then 1.47 at 17 and .93 at 18.
    double w = point ? mix(2., .4, (i - BLADE_LEN + 4) / 3.) : 2;
    // At full width off takes nine values from -2 to 2: shade and edge outermost, the rune in the
    // middle, and its arms at .5 and 1 to either side.
    for (double off = -w; off <= w + .01; off += .5) {
      Color color = STEEL;
      if (off >= w - .3)
        color = EDGE;
      else if (off <= .3 - w)
        color = SHADE;
      else if (!point && abs(off) < .3)
        color = rune != '.' ? GLOW : FULLER;
      else if (!point && abs(off) < 1.3)
        color = (rune == '+' && off > 0) || (rune == '-' && off < 0) ? lighten(GLOW, .2)
          : abs(off) < .8                                            ? FULLER
                                                                     : STEEL;
      c.dot(hand + a * (2 + h * .5) + side * off, color);
    }
  }
  Vec2 guard = hand + a;
  c.dot(hand + a * 22, "#f8fffc").line(guard - side * 4, guard + side * 4, f.ink('g'));
  // After the guard's line, which would cover these ends.
  c.dot(guard - side * 4, GOLD).dot(guard + side * 4, GOLD);
}

// What tells one gun from another, at its muzzle.
static void dress_gun(Figure &f, std::string_view kind, Vec2 tip, Vec2 a, Color band) {
  Canvas &c = f.c;
  Vec2 side{-a.y, a.x};
  Color g = f.ink('g'), G = f.ink('G');
  auto bar = [&](double back, Color color) { c.line(tip - a * back - side * 2, tip - a * back + side * 2, color); };
  // A kind that matches none of these keeps the plain barrel and band that paint_hero has drawn
  // already.
  if (kind == "charge") {
    bar(8, band), bar(6.5, "#e8fffa"), bar(5, band);
    c.dot(tip, "#e8fffa");
  } else if (kind == "rapid") {
    // Rounded first, so that the disc, which gets whole numbers, and the dot share one centre.
    Vec2 drum = round(tip - a * 10 + side * 2.5);
    c.disc(int(drum.x), int(drum.y), 1.6, G).dot(drum, band);
    for (int k = 0; k < 3; k++) c.dot(tip - a * (3 + 2 * k) - side, G);
  } else if (kind == "fire") {
    c.line(tip - side * 2.5, tip + side * 2.5, g).dot(tip + a, "#ffd040").dot(tip + a * 2, "#ff7b3a");
  } else if (kind == "ice") {
    for (int k = 0; k < 2; k++)
      for (Vec2 s : {side, -side}) {
        Vec2 at = tip - a * (4 + 4 * k);
        c.line(at + s * 1.5, at + s * 3 - a, band);
      }
    c.dot(tip, "#f0fcff");
  } else if (kind == "triple") {
    c.line(tip - side * 2.5, tip + side * 2.5, g);
    for (double o : {-2.5, 0., 2.5}) c.line(tip + side * o, tip + side * o + a * 2, band);
  } else if (kind == "thornbloom") {
    for (int k = 0; k < 4; k++) c.dot(tip - a * (2 + 3 * k) + side * (k % 2 ? -1.5 : 1.5), "#5a9a2a");
    Vec2 bud = round(tip + a);
    c.disc(int(bud.x), int(bud.y), 1, band);
  } else if (kind == "rivet") {
    c.line(tip - a * 3 - side * 2, tip - a * 3 + side * 2, g, 2).dot(tip, "#fff0c0");
  } else if (kind == "echo") {
    for (int k = 0; k < 3; k++) c.dot(tip - a * (2 + 3 * k) - side * 2, band);
  } else if (kind == "arc") {
    bar(5, "#e8e0c8"), bar(2, "#e8e0c8");
    c.dot(tip + a, Color{});
  } else if (kind == "seam_charge") {
    c.line(tip - a * 7, tip - a, g, 4).line(tip - a * 6 + side * 1.5, tip - a * 2 + side * 1.5, G).dot(tip, band);
  }
}

// Paints from back to front on one canvas, from the scarf's tail and the far arm to the near arm
// and its weapon. Later parts cover earlier ones, so moving a call changes what is in front. The
// outline waits until the end, as it goes round the finished shape.
Canvas paint_hero(const Body &b, const Look &look, const Pose &pose) {
  Figure f{b, hero_palette(look)};
  Canvas &c = f.c;
  auto ink = [&](char letter) { return f.ink(letter); };
  auto glove = [&](Vec2 at) { c.rect(int(at.x) - 1, int(at.y) - 1, 3, 2, ink('n')).dot(at, ink('N')); };
  // A light line over a wider dark one. The far arm passes 'q' for both and so looks flat.
  auto arm = [&](Vec2 root, Vec2 elbow, Vec2 hand, char cloth, char light) {
    c.line(root, elbow, ink(cloth), 2).line(elbow, hand, ink(cloth), 2);
    c.line(root, elbow, ink(light)).line(elbow, hand, ink(light));
    glove(hand);
  };
  auto leg = [&](const Body::Limb &l, bool near) {
    Color cloth = ink(near ? 'U' : 'u'), leather = ink(near ? 'b' : 'D');
    c.line(l.root, l.joint, cloth, 3).line(l.joint, l.end, cloth, near ? 3 : 2);
    if (near) c.line(l.root + Vec2{1, 0}, l.joint + Vec2{1, 0}, ink('l'));
    Vec2 cuff = mix(l.joint, l.end, .4), shin = l.end - l.joint;
    c.line(cuff, l.end, leather, near ? 3 : 2);
    if (near) c.line(cuff - Vec2{1, 0}, cuff + Vec2{1, 0}, ink('B'));
    // The sine of the shin's tilt, positive with the foot behind the knee; max guards against a
    // shin of no length. {-3, 4} gives .6 and BOOT_TOE, {3, 4} gives -.6 and BOOT_HEEL, {0, 5}
    // gives the flat BOOT.
    double back = -shin.x / max(shin.length(), 1);
    // Wanted for its palette alone: darkening the far boot must not touch f.palette, which the
    // near leg uses later.
    Figure foot{b, f.palette};
    for (auto &s : foot.palette)
      if (!near && (s.letter == 'b' || s.letter == 'B')) s.color = leather;
    // The test for .85 must come first, since such a shin passes .4 as well.
    c.stamp(back > .85 ? BOOT_BACK
        : back > .4    ? BOOT_TOE
        : back < -.55  ? BOOT_HEEL
                       : BOOT,
      foot.palette, int(l.end.x) - 2, int(l.end.y) - 1);
  };

  // The scarf's tail hangs down at rest, streams back when its wearer leans into a run, and flutters.
  Vec2 s = b.sway, neck = b.shoulder + Vec2{-2 + b.shear(b.shoulder.y - 1), -1};
  double forward = max(b.lean / 8., 0);
  // At rest this is {-1, 3}, mostly down. A lean of 8 makes it {-5, 0}, straight back, and the
  // next line cuts that to 4.2. The three pieces are multiples of drift, so the cut bounds the
  // whole tail.
  Vec2 drift{-1 + .9 * s.x - 4 * forward, 3 - .55 * abs(s.x) + .5 * s.y - 3 * forward};
  if (drift.length() > 4.2) drift = unit(drift) * 4.2;
  // The second and third pieces are nudged opposite ways, so the tail waves, and the wave flips
  // with the sign of the sway.
  Vec2 p1 = neck + drift, p2 = p1 + drift * .9 + Vec2{0, .6 * sign(s.y)},
       p3 = p2 + drift * .7 - Vec2{0, .6 * sign(s.y)};
  c.line(neck, p1, ink('R'), 2).line(p1, p2, ink('R'), 2).line(p2, p3, ink('r'), 2).dot(neck, ink('T'));
  Vec2 tip = p3 + unit(drift) * 1.5;
  c.dot(tip, ink('r')).dot(tip + Vec2{1, 1}, ink('r'));

  arm(b.far_arm.root, b.far_arm.joint, b.far_arm.end, 'q', 'q');
  double y = b.hip.y;
  f.part([&] { f.stamp(COAT_TAIL, {-5 + b.shear(y) + std::lround(clamp(.4 * s.x, -1, 1)), y}); });
  f.part([&] { leg(b.far_leg, false); });
  // Loose hair is left out under a helmet. It comes before the torso, so that it falls behind the
  // back.
  bool bare = !look.helmet;
  if (bare && look.style == "long") f.part([&] { f.stamp(LONG_TAIL, b.head + Vec2{-7, 3} + round(.6 * s)); });
  if (bare && look.style == "ponytail") f.part([&] { f.stamp(PONY_TAIL, b.head + Vec2{-10, -5} + round(.7 * s)); });
  if (look.pack) f.part([&] { f.leaning(PACK, -6, y - 7); });
  f.part([&] { f.leaning(TORSO, -4, y - 8); });
  f.part([&] { leg(b.near_leg, true); });
  // The belt again, over the top of the near leg: row 6 of a torso placed at y - 8 belongs at y -
  // 2, right on the first one.
  f.leaning({TORSO[6]}, -4, y - 2);

  f.part([&] { f.stamp(with_eyes(hero_head(look.helmet ? "helmet" : look.style), pose.eye), b.head - Vec2{6, 7}); });
  f.stamp(WRAP, b.shoulder + Vec2{-3 + b.shear(b.shoulder.y - 1), -2});

  // A zero aim means nothing is pointed, and the arm follows the body's own joints.
  if (b.aim == Vec2{}) {
    Vec2 hand = b.near_arm.end, root = b.near_arm.root;
    f.part([&] {
      arm(root, b.near_arm.joint, hand, 'S', 'L');
      f.stamp(PAULDRON, b.shoulder + Vec2{-2, -1});
    });
  } else {
    // Recoil moves hand and muzzle alike, so the gun keeps its length of 10. With aim {1, 0} and
    // recoil 2 they are at {5, -4} and {15, -4}.
    Vec2 a = b.aim, side{-a.y, a.x}, grip{0, -4}, hand = grip + a * (7 - b.recoil), muzzle = grip + a * (17 - b.recoil);
    Vec2 root = b.near_arm.root, elbow = mix(root, hand, .5) + Vec2{-1, 2};
    Color g = ink('g'), G = ink('G'), band = pose.gun_color;
    // The weapon comes before the arm, so that the glove closes over the grip.
    f.part([&] {
      if (pose.gun_kind == "sword") {
        greatsword(f, hand, a, band);
      } else if (pose.gun_kind == "sickle") {
        for (int k = 0; k < 8; k++) {
          Vec2 d = a.turned(-1.5 + .43 * k), mid = hand + a * 4;
          c.dot(mid + d * 4.5, k == 3 ? Color("#fff0b0") : Color("#e8a838")).dot(mid + d * 3.5, "#8a5a20");
        }
      } else {
        c.line(hand - a, muzzle - a * 2, g, 3).line(muzzle - a * 3, muzzle, g, 2);
        // This highlight is shifted straight up, which suits a barrel near level; for an aim of
        // length 1 the limit is about 27 degrees.
        if (abs(a.y) < .45) c.line(hand + Vec2{0, -1}, muzzle - a * 4 + Vec2{0, -1}, G);
        c.line(muzzle - a * 5, muzzle - a * 4, band, 3);
        dress_gun(f, pose.gun_kind, muzzle, a, band);
      }
    });
    f.part([&] {
      arm(root, elbow, hand, 'S', 'L');
      f.stamp(PAULDRON, b.shoulder + Vec2{-2, -1});
    });
  }
  if (look.ghost)
    c.silhouette(*look.ghost);
  else
    c.outline(INK);
  return c;
}

Stamp with_eyes(const Stamp &head, std::string_view eye) {
  (void)eye;
  return head;
}

// With no bob the head covers rows -22 to -10, the body -10 to 1 and the legs 2 to 13, so the chin
// overlaps the scarf's top row. The bob is rounded to whole pixels and moves body and head alone.
// The legs are stamped first, so a body that sinks covers their top.
Canvas paint_hero_front(const Look &look, const Pose &pose) {
  Canvas c(PIXEL::SIZE, PIXEL::SIZE, PIXEL::ORIGIN);
  auto palette = hero_palette(look);
  int bob = int(std::lround(pose.bob));
  c.stamp(FRONT_LEGS, palette, -9, 2).stamp(FRONT_BODY, palette, -9, -10 + bob);
  c.stamp(FRONT_HEADS[0].second, palette, -6, -22 + bob);
  return c.outline(INK);
}
