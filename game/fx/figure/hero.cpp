// The player's explorer: a coat, a scarf, a rank's metal on the shoulder, and whatever gun is carried.
#include "game/fx/figure/joints.hpp"

namespace PIXEL {
namespace {
// Paints a suited person in layers on a canvas, from the side out of computed joints or from the
// front out of fixed stamps. What is drawn through part() shades the layers already there, so the
// order of calls is the order of depth: far arm first, near arm last. The hero's coat tail and
// scarf tail swing with the lean and sway in the joints. A separate function picks a scarf colour
// that stands out from the suit.
const Stamp TORSO = {
  "..sSSL..", //
  ".sSSSSL.", //
  ".sSSSSIL", //
  "sSSSSSIL", //
  "sSSSSSIL", //
  ".sSSSSIL", //
  ".ddddydd", //
  ".sSSSSIL", //
};
const Stamp COAT_TAIL = {"qsSSS", "qsSS.", "qsSS.", "qsS..", ".qs.."},
            PACK = {".PPP", "PppP", "*PPP", "PppP", "PppP", ".PPP"}, PAULDRON = {".MMM", "MwMM", "MMMm", "mmm."},
            WRAP = {".RzzR.", "rRRRzR", ".rrRr."};
// Seen from the front. The legs stay where they are while the rest breathes.
const Stamp FRONT_BODY = {
  "......rRzzzRr......", // the scarf over the collar
  ".....rRRRzzRRr.....", //
  "....sSSrRRRrSSL....", //
  "...sSSSSrRrSMwM....", //
  "...sSSSLIRISMwwM...", //
  "...sSsSLIRILMMMm...", //
  "...sSsSSIIrLSmmL...", //
  "...sSsSSIISLSsSL...", //
  "...sSsSSIISLSsSL...", //
  "...ff.SSIISLS.ff...", //
  "...ff.ddddydd.ff...", //
  ".....sSSIISSLL.....", //
};
const Stamp FRONT_LEGS = {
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
const Stamp FRONT_TAIL = {"..hHXH", ".hHXXH", "hHXXh.", "hHXh..", "hHh...", ".h...."};

// It hangs down at rest, streams back when its wearer leans into a run, and flutters.
void scarf_tail(Figure &f) {
  Vec2 s = f.at.sway, neck = f.at.shoulder + Vec2{-2, -1};
  double forward = max(f.at.lean / 8., 0);
  // At rest this is {-1, 3}, down and a little back. A lean of 2 eighths makes it {-2, 2.25}; at 8
  // it would be {-5, 0}, which the next line cuts to a length of 4.2.
  Vec2 drift{-1 + .9 * s.x - 4 * forward, 3 - .55 * abs(s.x) + .5 * s.y - 3 * forward};
  if (drift.length() > 4.2) drift = unit(drift) * 4.2;
  Vec2 wave{0, f.at.flutter}, p[] = {neck, neck + drift + wave, neck + drift * 1.9 - wave, neck + drift * 2.6 + wave};
  // All of the dark goes down before the light; in one loop the next thick segment would cover the
  // end of the highlight.
  for (int i = 0; i < 3; i++) f.c.line(p[i], p[i + 1], f.ink('r'), 2);
  for (int i = 0; i < 3; i++) f.c.line(p[i] - Vec2{0, 1}, p[i + 1] - Vec2{0, 1}, f.ink(i ? 'R' : 'z'));
}
void coat_tail(Figure &f) {
  double blown = clamp(.2 * f.at.sway.x - max(f.at.lean / 16., 0), -1, 1), y = f.at.hip.y;
  // Row 0 stays at the waist and lower rows swing further: with blown at -.25 the shifts are 0, 0,
  // -1, -1, -1.
  for (int r = 0; r < 5; r++) f.stamp({COAT_TAIL[r]}, {-5 + f.at.shear(y) + std::lround(r * blown), y + r});
}
} // namespace

Canvas paint_suit(const Joints &at, const Look &look, const Pose &pose) {
  Figure f{at, palette(look)};
  double y = at.hip.y;
  Joints::Limb arm = at.near_arm;
  bool armed = at.aim != Vec2{}, behind = at.aim.x < -.1; // a blade swung back passes behind the head
  if (armed) {
    arm.end = gun_shoulder(at.aim) + at.aim * (7 - at.recoil);
    arm.joint = mix(arm.root, arm.end, .5) + Vec2{-1, 2};
  } else if (Vec2 reach = arm.end - at.shoulder; reach.y < -7) {
    arm.end += round(unit(reach) * 6) - Vec2{3, 0}; // past the head
  }
  // Holds f.c by reference: part() swaps a fresh canvas into it before calling this.
  auto weapon = [&] { hold(f.c, pose, arm.end, at.aim); };

  if (behind) f.part(weapon);
  f.arm(at.far_arm, "qqqff");
  if (look.hero) f.part([&] { coat_tail(f); });
  f.part([&] { f.leg(at.far_leg, "uuDDD", 3, .6); });
  if (!look.helmet) f.loose_hair(look.style);
  if (look.pack) f.part([&] { f.leaning(PACK, -7, y - 8); });
  if (look.hero) f.part([&] { scarf_tail(f); });
  f.part([&] { f.leaning(TORSO, -4, y - 8); });
  f.part([&] { f.leg(at.near_leg, "UlDbB", 3, .6); });
  f.leaning({TORSO[6]}, -4, y - 2); // the belt lies over the leg
  f.part([&] { f.head(side_head(look.helmet ? "helmet" : look.style), pose.eye); });
  if (pose.eye == "dead" && !look.helmet)
    for (Vec2 p : {Vec2{3, 1}, {2, 0}, {4, 0}, {2, 2}, {4, 2}}) f.c.dot(at.head + p, INK);
  f.stamp(WRAP, at.shoulder + Vec2{-3, -2});
  if (armed && !behind) f.part(weapon);
  // Arm and shoulder plate share one part, so the plate gets no shadow from the arm. A weapon is
  // already down by now, which puts the hand over it.
  f.part(.9, [&] {
    f.arm(arm, "SLSfF");
    f.stamp(PAULDRON, at.shoulder + Vec2{-2, -1});
  });
  return f.finish(look);
}

Canvas paint_suit_front(const Look &look, const Pose &pose) {
  Figure f{{}, palette(look)};
  Stamp legs = FRONT_LEGS, body = FRONT_BODY;
  double bob = std::lround(pose.bob);
  if (look.child && !look.hero) { // four rows less of the legs, two of the body
    // The later rows go first, since erasing shifts those behind them. Eight leg rows then start
    // at 6, and with pose.bob at 0 ten body rows end at 5, so they still meet.
    legs.erase(legs.begin() + 6, legs.begin() + 8), legs.erase(legs.begin() + 2, legs.begin() + 4);
    body.erase(body.begin() + 6, body.begin() + 8), bob += 6;
  }
  f.stamp(legs, {-9, 14 - int(legs.size())});
  f.stamp(body, {-9, -10 + bob});
  if (!look.helmet && look.style == "ponytail") f.part([&] { f.stamp(FRONT_TAIL, {-11, -21 + bob}); });
  f.at.head = {0, -15 + bob};
  f.part([&] { f.head(front_head(look.helmet ? "helmet" : look.style), pose.eye == "dead" ? "closed" : pose.eye); });
  if (pose.aim != Vec2{}) f.part([&] { hold(f.c, pose, {8, bob}, {0, pose.gun_kind == "sword" ? -1 : 1}); });
  return f.finish(look);
}
} // namespace PIXEL

Color HERO::scarf_color(Color suit) {
  double v = max(suit.r, max(suit.g, suit.b)), range = v - min(suit.r, min(suit.g, suit.b));
  // Black leaves before the division. The suit #a8402e has hue 18 / 122 / 6 = .02 and gets the
  // gold scarf, while greyish, green or blue suits get the red one.
  if (v <= 0 || range / v <= .35 || v != suit.r) return "#d2343e";
  double hue = (suit.g - suit.b) / range / 6; // round red
  return hue < .09 && hue > -.07 ? Color("#e8b030") : Color("#d2343e");
}
