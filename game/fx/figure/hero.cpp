// The player's explorer: a coat, a scarf, a rank's metal on the shoulder, and whatever gun is carried.
#include "game/fx/figure/body.hpp"

namespace {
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

// It hangs down at rest, streams back when its wearer leans into a run, and flutters.
void scarf_tail(Figure &f) {
  Vec2 s = f.b.sway, neck = f.b.shoulder + Vec2{-2 + f.b.shear(f.b.shoulder.y - 1), -1};
  double forward = max(f.b.lean / 8., 0);
  Vec2 drift{-1 + .9 * s.x - 4 * forward, 3 - .55 * abs(s.x) + .5 * s.y - 3 * forward};
  if (drift.length() > 4.2) drift = unit(drift) * 4.2;
  Vec2 wave{0, f.b.flutter}, p[] = {neck, neck + drift + wave, neck + drift * 1.9 - wave, neck + drift * 2.6 + wave};
  for (int i = 0; i < 3; i++) f.c.line(p[i], p[i + 1], f.ink('r'), 2);
  for (int i = 0; i < 3; i++) f.c.line(p[i] - Vec2{0, 1}, p[i + 1] - Vec2{0, 1}, f.ink(i ? 'R' : 'z'));
}
} // namespace

Canvas paint_suit(const Body &b, const Look &look, const Pose &pose) {
  Figure f{b, palette(look)};
  double y = b.hip.y;
  Vec2 s = b.sway;
  f.arm(b.far_arm, "qqqfF");
  if (look.hero)
    f.part([&] {
      for (int r = 0; r < 5; r++)
        f.stamp(
          {COAT_TAIL[r]}, {-5 + b.shear(y) + std::lround(r * clamp(.2 * s.x - max(b.lean / 16., 0), -1, 1)), y + r});
    });
  f.part([&] { f.leg(b.far_leg, "uuDDD", 3, .6); });
  if (!look.helmet) f.loose_hair(look.style);
  if (look.pack) f.part([&] { f.leaning(PACK, -7, y - 8); });
  if (look.hero) f.part([&] { scarf_tail(f); });
  f.part([&] { f.leaning(TORSO, -4, y - 8); });
  f.part([&] { f.leg(b.near_leg, "UlDbB", 3, .6); });
  f.leaning({TORSO[6]}, -4, y - 2); // the belt lies over the leg
  f.part([&] { f.head(side_head(look.helmet ? "helmet" : look.style), pose.eye, b.head - Vec2{6, 7}); });
  f.stamp(WRAP, b.shoulder + Vec2{-3 + b.shear(b.shoulder.y - 1), -2});

  Body::Limb arm = b.near_arm;
  if (b.aim != Vec2{}) {
    arm.end = gun_shoulder(b.aim) + b.aim * (7 - b.recoil), arm.joint = mix(arm.root, arm.end, .5) + Vec2{-1, 2};
    f.part([&] { hold(f.c, pose, arm.end, b.aim); });
  } else if (Vec2 reach = arm.end - b.shoulder; reach.y < -7) {
    arm.end += round(unit(reach) * 6) - Vec2{3, 0}; // past the head
  }
  f.part(
    [&] {
      f.arm(arm, "SLSfF");
      f.stamp(PAULDRON, b.shoulder + Vec2{-2, -1});
    },
    .9);
  return f.finish(look);
}

Canvas paint_suit_front(const Look &look, const Pose &pose) {
  Figure f{{}, palette(look)};
  f.stamp(FRONT_LEGS, {-9, 2});
  f.stamp(FRONT_BODY, {-9, -10 + pose.bob});
  f.part([&] { f.head(front_head(look.helmet ? "helmet" : look.style), pose.eye, {-6, -22 + pose.bob}); });
  if (pose.aim != Vec2{}) f.part([&] { hold(f.c, pose, {8, pose.bob}, {0, pose.gun_kind == "sword" ? -1 : 1}); });
  return f.finish(look);
}

Color HERO::scarf_color(Color suit) {
  double v = max(suit.r, max(suit.g, suit.b)), range = v - min(suit.r, min(suit.g, suit.b));
  if (v <= 0 || range / v <= .35 || v != suit.r) return "#d2343e";
  double hue = (suit.g - suit.b) / range / 6; // round red
  return hue < .09 && hue > -.07 ? Color("#e8b030") : Color("#d2343e");
}
