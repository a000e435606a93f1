/*
 * Turns a pose into a picture. pose_body works out the joints and rounds them to whole pixels;
 * PIXEL::frame writes these numbers and the look into a key and hands PIX::cached the painter to
 * go with it. mix and ART::run_pose make the poses, and the Figure methods help painters lay one
 * part over another. Whatever else a painter comes to read must go into the key too, or different
 * pictures would share one.
 */
#include "game/fx/body.hpp"

Pose mix(const Pose &a, const Pose &b, double k) {
  // Words and flags cannot be blended, so they come from the nearer pose, b at exactly .5. A new
  // number in Pose needs a line below, or it will jump halfway.
  Pose p = k < .5 ? a : b;
  auto m = [k](double x, double y) { return mix(x, y, k); };
  p.lean = m(a.lean, b.lean), p.bob = m(a.bob, b.bob), p.recoil = m(a.recoil, b.recoil);
  p.head_tilt = m(a.head_tilt, b.head_tilt), p.spin = m(a.spin, b.spin);
  for (size_t i = 0; i < 4; i++) p.legs[i] = m(a.legs[i], b.legs[i]);
  for (size_t i = 0; i < 2; i++) {
    p.arm_back[i] = m(a.arm_back[i], b.arm_back[i]);
    p.arm_front[i] = m(a.arm_front[i], b.arm_front[i]);
  }
  p.aim = mix(a.aim, b.aim, k), p.hair = mix(a.hair, b.hair, k);
  p.gun_color = mix(a.gun_color, b.gun_color, k);
  return p;
}

Pose ART::run_pose(double phase, double speed, Pose p) {
  double s = std::sin(phase), c = std::cos(phase);
  p.lean = .2 * speed;
  p.bob = .6 - 1.4 * speed * abs(c);
  // The far leg does what the near one does half a turn later. A knee gets its extra bend only
  // while its own thigh swings forward.
  p.legs = {.85 * speed * s, .25 + 1.1 * speed * max(0, c), -.85 * speed * s, .25 + 1.1 * speed * max(0, -c)};
  p.arm_back = {.9 * speed * s, .7};
  p.arm_front = {-.9 * speed * s, .7};
  return p;
}

// The body.

static Vec2 whole(Vec2 v) { return floor(v + Vec2{.5, .5}); } // halves go the same way everywhere, or a bob would jump
static Vec2 hanging(double angle) { return {std::sin(angle), std::cos(angle)}; }
Vec2 snap_aim(Vec2 aim) { return unit(round(unit(aim) * 8)); }

Body pose_body(const Build &b, const Pose &p) {
  Body body;
  // Lean is rounded first and the joints follow from the rounded value, so they agree with
  // Body::shear: .2 becomes 2 eighths, which is .25.
  body.lean = int(std::lround((p.lean + b.lean) * 8));
  double lean = body.lean / 8.;
  Vec2 up = -1 * hanging(-lean), right{std::cos(lean), std::sin(lean)};
  Vec2 hip{0, b.sole - b.thigh - b.shin + std::lround(p.bob)}, shoulder = hip + up * b.torso;
  Vec2 head = shoulder + up * b.neck + right * (.6 + b.stoop) + Vec2{0, 1.5 * p.head_tilt};
  auto leg = [&](double side, double thigh, double bend) {
    Vec2 root = hip + right * side, knee = root + hanging(thigh) * b.thigh;
    // Rounding happens only on storing: the ankle is reckoned from the exact knee, so errors do
    // not add up along the leg.
    return Body::Limb{whole(root), whole(knee), whole(knee + hanging(thigh - bend) * b.shin)};
  };
  auto arm = [&](double side, std::array<double, 2> a) {
    Vec2 root = shoulder + right * side, elbow = root + hanging(lean + a[0]) * b.upper;
    return Body::Limb{whole(root), whole(elbow), whole(elbow + hanging(lean + a[0] + a[1]) * (b.upper - .5))};
  };
  body.hip = whole(hip), body.shoulder = whole(shoulder), body.head = whole(head);
  body.far_leg = leg(-.8, p.legs[2], p.legs[3]), body.near_leg = leg(.8, p.legs[0], p.legs[1]);
  body.far_arm = arm(-1, p.arm_back), body.near_arm = arm(1, p.arm_front);
  body.aim = snap_aim(p.aim), body.sway = whole(p.hair / 2) * 2, body.recoil = int(std::lround(p.recoil));
  return body;
}

Color Figure::ink(char letter) const {
  for (auto &s : palette)
    if (s.letter == letter) return s.color;
  return {0, 0, 0, 0};
}
void Figure::leaning(const Stamp &rows, double x, double y) {
  // The row at the hip stays put; with a lean of 2 eighths, one 8 pixels higher moves by sin(.25)
  // * 8, rounded to 2.
  for (const char *row : rows) stamp({row}, {x + b.shear(y), y}), y++;
}
void Figure::lay(Canvas &under, double shadow) {
  // c held the new part and under the rest; they change places so that the part can be copied over
  // it. Where the part is empty, a pixel just below it or to its left is darkened, and that is the
  // line of shadow.
  Image part = std::exchange(c, std::move(under)).image;
  for (int y = 0; y < part.h; y++)
    for (int x = 0; x < part.w; x++)
      if (Rgba p = part.get(x, y); p.a)
        c.image.set(x, y, p);
      else if (Rgba below = c.image.get(x, y); below.a && shadow > 0 && (part.get(x + 1, y).a || part.get(x, y - 1).a))
        c.image.set(x, y, PIX::shift(below, -shadow));
}

// The doors.

std::string PIXEL::_look_key(const Look &l) {
  std::string key;
  // The bar after each piece keeps neighbours apart: without it "ab", "c" and "a", "bc" would make
  // the same key.
  auto add = [&](const auto &...part) { ((key += part, key += '|'), ...); };
  auto flags = [&](auto... f) { (key.push_back(f ? '1' : '0'), ...); };
  flags(l.hero, l.folk, l.child, l.helmet, l.pack);
  add(hex(l.suit), hex(l.skin), hex(l.hair), hex(l.legs), l.style, l.ghost ? hex(*l.ghost) : "");
  if (!l.folk || l.hero)
    add(hex(l.pack_light), hex(l.scarf), hex(l.metal));
  else {
    flags(l.tall_boots, l.glasses);
    add(l.build, l.outfit, l.hat, l.beard, l.item, l.sleeves, hex(l.accent), hex(l.shirt), hex(l.boots));
  }
  return key;
}

Texture PIXEL::frame(const Pose &pose, const Look &look) {
  static const Build HERO;
  Body b = pose_body(HERO, pose);
  std::string key = "f|" + _look_key(look) + pose.eye + "|" + pose.gun_kind + "|" + hex(pose.gun_color);
  auto add = [&](double n) { key += "," + std::to_string(int(std::lround(n * 8))); };
  for (Vec2 v : {b.hip, b.shoulder, b.head, b.aim, b.sway}) add(v.x), add(v.y);
  for (const Body::Limb &l : {b.far_leg, b.near_leg, b.far_arm, b.near_arm})
    for (Vec2 v : {l.root, l.joint, l.end}) add(v.x), add(v.y);
  add(b.lean), add(b.recoil);
  return PIX::cached(key, [&] { return Image(paint_hero(b, look, pose)); });
}

Texture PIXEL::front(const Pose &pose, const Look &look) {
  if (look.folk && !look.hero) return frame(pose, look);
  Pose p = pose;
  // Rounded before the key is made, so that the painter gets the very bob the key names.
  p.bob = std::lround(pose.bob);
  std::string key = "front|" + _look_key(look) + pose.eye + "|" + std::to_string(int(p.bob));
  if (pose.aim != Vec2{}) key += "|" + (pose.gun_kind == "sword" ? hex(pose.gun_color) : "gun");
  return PIX::cached(key, [&] { return Image(paint_hero_front(look, p)); });
}
