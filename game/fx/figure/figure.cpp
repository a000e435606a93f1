/*
 * Turns a pose and a look into a cached picture of a figure. joints() reduces the pose to limb
 * points on whole pixels, palette() gives the look's colours by letter, and frame() makes a key of
 * look and joints and hands a painter to the cache. Painters draw through Figure, whose parts are
 * laid over the picture one after another with a shadow at their edge, until finish() closes it
 * with an outline or a silhouette. Since pictures are found again by key, whatever changes the
 * drawing has to be in the key.
 */
#include "game/fx/figure/joints.hpp"

Pose mix(const Pose &a, const Pose &b, double k) {
  // What cannot be blended, such as the eye or the kind of gun, comes whole from the nearer pose;
  // at exactly .5 that is b.
  Pose p = k < .5 ? a : b;
  auto m = [&](auto Pose::*field) { p.*field = mix(a.*field, b.*field, k); };
  m(&Pose::lean), m(&Pose::bob), m(&Pose::recoil), m(&Pose::head_tilt), m(&Pose::spin);
  m(&Pose::aim), m(&Pose::hair), m(&Pose::gun_color);
  auto all = [&](auto Pose::*field) {
    for (size_t i = 0; i < (p.*field).size(); i++) (p.*field)[i] = mix((a.*field)[i], (b.*field)[i], k);
  };
  all(&Pose::legs), all(&Pose::arm_back), all(&Pose::arm_front);
  return p;
}

Pose ART::run_pose(double phase, double speed, Pose p) {
  double s = speed * std::sin(phase), c = std::cos(phase);
  p.grounded = false; // there is a moment without a foot on the floor
  // A positive bob lowers the body. At speed 1 it is 1.65 with the legs spread (c = 0) and .15 as
  // they pass each other (c = 1).
  p.lean = .2 * speed, p.bob = 1.5 * speed * (1.1 - abs(c));
  p.legs = {.85 * s, .25 + 1.1 * speed * max(0, c), -.85 * s, .25 + 1.1 * speed * max(0, -c)};
  p.arm_back = {.9 * s, .7}, p.arm_front = {-.9 * s, .7 + .3 * speed};
  return p;
}

namespace PIXEL {
static Vec2 whole(Vec2 v) { return floor(v + Vec2{.5, .5}); } // halves go the same way everywhere, or a bob would jump
static Vec2 hanging(double angle) { return {std::sin(angle), std::cos(angle)}; }
// Rounding to eighths leaves a limited set of directions, and so of pictures: (1, .05) becomes (8,
// 0) and then (1, 0).
Vec2 snap_aim(Vec2 aim) { return unit(round(unit(aim) * 8)); }
// Up is negative y. The shoulder stays at x = 0 until aim.y passes -.6, then reaches 2 at -.8 and
// 4 at -1.
Vec2 gun_shoulder(Vec2 aim) { return {std::round(4 * clamp((-aim.y - .6) * 2.5, 0, 1)), -4}; }

Joints joints(const Build &b, const Pose &p) {
  constexpr double SOLE = 12.5; // the ankles of straight legs
  Joints j;
  j.lean = int(std::lround((p.lean + b.lean) * 8));
  j.aim = snap_aim(p.aim), j.recoil = int(std::lround(p.recoil));
  j.sway = whole(p.hair / 2) * 2;
  if (abs(p.hair.x) > 1) j.flutter = p.hair.y < 0 ? -1 : 1;

  auto leg = [&](Vec2 root, double thigh, double bend) {
    Vec2 knee = root + hanging(thigh) * b.thigh;
    // Subtracting the bend folds the shin backwards; the arms add theirs, so elbows fold forwards.
    return Joints::Limb{root, knee, knee + hanging(thigh - bend) * b.shin};
  };
  Vec2 hip{0, SOLE - b.thigh - b.shin + std::lround(p.bob)};
  j.far_leg = leg(hip - Vec2{.8, 0}, p.legs[2], p.legs[3]), j.near_leg = leg(hip + Vec2{.8, 0}, p.legs[0], p.legs[1]);
  double above = std::round(SOLE - max(j.far_leg.end.y, j.near_leg.end.y)); // the floor
  // With both feet above the floor, a grounded figure drops until the lower one touches, and one
  // in the air stays where it is. A negative distance leaves the hip alone and lifts just the
  // legs: straight legs with a bob of 2 end at 14.5, which gives -2.
  if (above > 0) above *= p.grounded, hip.y += above;
  for (auto *l : {&j.far_leg, &j.near_leg}) // a body that sinks does not press its feet into the floor
    for (Vec2 *at : {&l->root, &l->joint, &l->end}) *at = whole(*at + Vec2{0, above});

  double lean = j.lean / 8.;
  Vec2 up{std::sin(lean), -std::cos(lean)}, right{std::cos(lean), std::sin(lean)}, shoulder = hip + up * b.torso;
  auto arm = [&](double side, std::array<double, 2> a) {
    Vec2 root = shoulder + right * side, elbow = root + hanging(lean + a[0]) * b.upper;
    return Joints::Limb{whole(root), whole(elbow), whole(elbow + hanging(lean + a[0] + a[1]) * (b.upper - .5))};
  };
  j.far_arm = arm(-1, p.arm_back), j.near_arm = arm(0, p.arm_front);
  j.hip = whole(hip), j.shoulder = whole(shoulder);
  j.head = whole(shoulder + up * 6.5 + right * (.6 + b.stoop) + Vec2{0, 1.5 * p.head_tilt});
  j.head.x -= std::round(gun_shoulder(j.aim).x / 2);
  return j;
}

// The highlights of hair stay near its colour, or dark hair looks painted on.
Canvas::Palette palette(const Look &l) {
  Canvas::Palette p{{'E', INK}, {'e', "#f4f8ff"}, {'2', "#f4f8ff"}, {'I', "#262838"}, {'d', "#3a2a20"},
    {'y', "#f0c850"}, {'f', "#6e4630"}, {'F', "#a8744a"}, {'V', "#1a5ab8"}, {'v', "#7ad0ff"}, {'g', "#2a2a34"},
    {'G', "#c8e8ff"}, {'t', "#6a4a2a"}, {'T', "#9a7040"}, {'P', "#3a4058"}, {'p', "#5a6480"}, {'*', l.pack_light}};
  auto add = [&](const char *letters, Color base, std::initializer_list<double> shifts) {
    // Letters and shifts are walked side by side, so the string needs a letter for each shift.
    for (double t : shifts) p.push_back({*letters++, PIX::shift(base, t)});
  };
  Color legs = "#3a3a4a", scarf = HERO::scarf_color(l.suit), metal = "#a8b2c8";
  if (l.hero) legs = "#46507a";
  if (!l.hero && !l.folk) legs = scarf = metal = l.suit; // all in one colour
  if (l.legs.a > 0) legs = l.legs;
  if (l.hero && l.scarf.a > 0) scarf = l.scarf;
  if (l.hero && l.metal.a > 0) metal = l.metal;
  add("qsSLW", l.suit, {-.95, -.45, 0, .4, .8}), add("hHXY", l.hair, {-.5, 0, .25, .55}), add("i1", l.hair, {-.9, -.9});
  add("ajkn", l.skin, {-.9, -.35, 0, .35}), add("uUl", legs, {-.9, -.3, .25}), add("DbB", l.boots, {-.7, -.1, .4});
  add("ACcZ", l.accent, {-.7, -.25, .1, .6}), add("oO", l.shirt, {-.4, .1}), add("rRz", scarf, {-.8, -.1, .3});
  add("mMw", metal, {-.7, 0, .7});
  return p;
}

Canvas::Palette with_eyes(Canvas::Palette palette, std::string_view eye) {
  // Shut eyes keep their lower row as a line of ink; dead ones take the colour of the skin in both
  // rows.
  bool shut = eye == "closed" || eye == "hurt", gone = eye == "dead";
  Color skin;
  for (auto &[letter, color] : palette)
    if (letter == 'k') skin = color;
  for (auto &[letter, color] : palette) switch (letter) {
    case 'E':
      if (shut || gone) color = skin;
      break;
    case '1':
    case '2': // the left eye, which looks aside in a glance
      if (eye == "glance") color = letter == '1' ? Color("#f4f8ff") : INK;
      [[fallthrough]];
    case 'e':
    case 'i':
      if (shut || gone) color = shut ? INK : skin;
      break;
    case 'a':
      if (eye == "hurt") color = INK;
    }
  return palette;
}

Color Figure::ink(char letter) const {
  for (auto &s : palette)
    if (s.letter == letter) return s.color;
  return {};
}
void Figure::leaning(const Stamp &rows, double x, double y) {
  // Rows are stamped one at a time because the lean shifts each by its own height.
  for (const char *row : rows) stamp({row}, {x + at.shear(y), y}), y++;
}
void Figure::arm(const Joints::Limb &l, const char *i) {
  c.line(l.root, l.joint, ink(i[0]), 2).line(l.joint, l.end, ink(i[2]), 2).line(l.root, l.joint, ink(i[1]));
  // A forearm in the sleeve's colour continues the highlight; a bare one goes without.
  if (i[2] == i[0]) c.line(l.joint, l.end, ink(i[1]));
  c.rect(int(l.end.x) - 1, int(l.end.y) - 1, 3, 2, ink(i[3])).dot(l.end, ink(i[4]));
}
void Figure::leg(const Joints::Limb &l, const char *i, int thick, double boot) {
  c.line(l.root, l.joint, ink(i[0]), thick).line(l.joint, l.end, ink(i[0]), thick);
  c.line(l.root + Vec2{1, 0}, l.joint + Vec2{1, 0}, ink(i[1]));
  Vec2 cuff = mix(l.end, l.joint, boot), shin = l.end - l.joint;
  if (boot > 0) c.line(cuff, l.end, ink(i[3]), 3).line(cuff - Vec2{1, 0}, cuff + Vec2{1, 0}, ink(i[4]));
  // The sole follows the shin.
  double back = -shin.x / max(shin.length(), 1);
  Stamp sole{".223", ".2233", ".12222"};
  if (back < -.55) sole = {"...33", ".2223", ".122", ".12"}; // heel first
  if (back > .4) sole = {".223", "2223", ".122", "..12"};    // on its toe
  if (back > .85) sole = {"2223", "1222", "112", "12"};      // behind, in the air
  c.stamp(sole, {{'1', ink(i[2])}, {'2', ink(i[3])}, {'3', ink(i[4])}}, int(l.end.x) - 2, int(l.end.y) - 1);
}
void Figure::head(const Piece &head, std::string_view eye) {
  c.stamp(head.rows, with_eyes(palette, eye), int(at.head.x) - 6, int(at.head.y) - 7);
}
void Figure::loose_hair(std::string_view style) {
  static const Piece HANGING[] = {{"long", -7, 3, {"hHHh", "hHHh", "hHH.", "hHh.", ".hH.", ".h.."}},
    {"ponytail", -10, -5, {"..hHH", ".hHXH", "hHXXh", "hHXh.", "hHHh.", "hHh..", ".h..."}},
    {"braid", -7, 2, {"hH", "HX", "hH", "HX", "hH", "Cc", "hH"}}};
  if (auto hair = named(HANGING, style)) part([&] { put(*hair, at.head + round(.6 * at.sway)); });
}
Canvas Figure::finish(const Look &look) {
  if (look.ghost) return c.silhouette(*look.ghost);
  c.outline(INK);
  Image was = c.image; // a single pixel of sky between two boots looks like a fault
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++)
      if (was.get(x - 1, y).a && was.get(x + 1, y).a && was.get(x, y - 1).a && was.get(x, y + 1).a && !was.get(x, y).a)
        c.image.set(x, y, INK);
  // The canvas is moved out, so this has to be the last call on a figure.
  return std::move(c);
}
void Figure::lay(Canvas &under, double shadow) {
  // On entry c holds the new part alone; the exchange puts the picture so far back into c.
  Image part = std::exchange(c, std::move(under)).image;
  for (int y = 0; y < part.h; y++)
    for (int x = 0; x < part.w; x++) {
      Rgba over = part.get(x, y), below = c.image.get(x, y);
      // The shadow falls to the left of the part and below it, and above .8 to its right as well.
      bool edge = part.get(x + 1, y).a || part.get(x, y - 1).a || (shadow > .8 && part.get(x - 1, y).a);
      if (over.a)
        c.image.set(x, y, over);
      else if (below.a && edge)
        c.image.set(x, y, PIX::shift(below, -shadow));
    }
}

std::string _look_key(const Look &l) {
  std::string key;
  // The closing bar keeps neighbouring texts from running together, so that "ab", "c" and "a",
  // "bc" give different keys.
  auto add = [&](const auto &...part) { ((key += part, key += '|'), ...); };
  auto flags = [&](auto... f) { (key.push_back(f ? '1' : '0'), ...); };
  flags(l.hero, l.folk, l.child, l.helmet, l.pack, l.tall_boots, l.glasses, l.patch);
  add(hex(l.suit), hex(l.skin), hex(l.hair), hex(l.legs), hex(l.boots), l.style, l.ghost ? hex(*l.ghost) : "");
  if (l.folk && !l.hero)
    add(l.build, l.outfit, l.hat, l.beard, l.item, l.sleeves, hex(l.accent), hex(l.shirt));
  else
    add(hex(l.pack_light), hex(l.scarf), hex(l.metal));
  return key;
}

Texture frame(const Pose &pose, const Look &look) {
  static const Build HERO, CHILD{.thigh = 4, .shin = 4.5, .torso = 6, .upper = 4};
  bool folk = look.folk && !look.hero;
  Joints j = joints(folk ? folk_build(look.build) : look.child && !look.hero ? CHILD : HERO, pose);
  // The snapped joints go into the key, not the raw pose, so poses that land on the same pixels
  // share a picture. What a painter reads straight from the pose, like the eye, needs its own
  // place here.
  std::string key = "f|" + _look_key(look) + pose.eye + "|" + pose.gun_kind + "|" + hex(pose.gun_color);
  auto add = [&](double n) { key += "," + std::to_string(std::lround(n * 8)); };
  for (Vec2 v : {j.hip, j.shoulder, j.head, j.aim, j.sway}) add(v.x), add(v.y);
  for (const Joints::Limb &l : {j.far_leg, j.near_leg, j.far_arm, j.near_arm})
    for (Vec2 v : {l.root, l.joint, l.end}) add(v.x), add(v.y);
  add(j.lean), add(j.recoil), add(j.flutter);
  return PIX::cached(key, [&] { return Image(folk ? paint_folk(j, look, pose) : paint_suit(j, look, pose)); });
}

Texture front(const Pose &pose, const Look &look) {
  // Townspeople have no front view, so they are shown from the side.
  if (look.folk && !look.hero) return frame(pose, look);
  std::string key = "front|" + _look_key(look) + pose.eye + "|" + std::to_string(std::lround(pose.bob));
  if (pose.aim != Vec2{}) key += "|" + pose.gun_kind + "|" + hex(pose.gun_color);
  return PIX::cached(key, [&] { return Image(paint_suit_front(look, pose)); });
}
} // namespace PIXEL
