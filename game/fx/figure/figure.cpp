#include "game/fx/figure/body.hpp"

Pose mix(const Pose &a, const Pose &b, double k) {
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
  p.grounded = false; // there is a moment without a foot on the floor
  p.lean = .2 * speed;
  p.bob = 1.5 * speed * (1.1 - abs(c));
  p.legs = {.85 * speed * s, .25 + 1.1 * speed * max(0, c), -.85 * speed * s, .25 + 1.1 * speed * max(0, -c)};
  p.arm_back = {.9 * speed * s, .7 + .5 * speed};
  p.arm_front = {-.9 * speed * s, .7 + .5 * speed};
  return p;
}

// The body.

static Vec2 whole(Vec2 v) { return floor(v + Vec2{.5, .5}); } // halves go the same way everywhere, or a bob would jump
static Vec2 hanging(double angle) { return {std::sin(angle), std::cos(angle)}; }
Vec2 snap_aim(Vec2 aim) { return unit(round(unit(aim) * 8)); }

Vec2 gun_shoulder(Vec2 aim) { return {std::round(4 * clamp((-aim.y - .6) * 2.5, 0, 1)), -4}; }

Body pose_body(const Build &b, const Pose &p) {
  Body body;
  body.lean = int(std::lround((p.lean + b.lean) * 8));
  double lean = body.lean / 8.;
  Vec2 up = -1 * hanging(-lean), right{std::cos(lean), std::sin(lean)};
  auto leg = [&](Vec2 root, double thigh, double bend) {
    Vec2 knee = root + hanging(thigh) * b.thigh;
    return Body::Limb{root, knee, knee + hanging(thigh - bend) * b.shin};
  };
  Vec2 hip{0, b.sole - b.thigh - b.shin + std::lround(p.bob)};
  Body::Limb far = leg(hip - Vec2{.8, 0}, p.legs[2], p.legs[3]), near = leg(hip + Vec2{.8, 0}, p.legs[0], p.legs[1]);
  double above = std::round(b.sole - max(far.end.y, near.end.y)); // the ground
  if (p.grounded && above > 0) hip.y += above;
  Vec2 feet{0, p.grounded || above < 0 ? above : 0}; // a body that sinks does not press its feet into the ground
  auto stand = [&](const Body::Limb &l) {
    return Body::Limb{whole(l.root + feet), whole(l.joint + feet), whole(l.end + feet)};
  };
  Vec2 shoulder = hip + up * b.torso;
  Vec2 head = shoulder + up * b.neck + right * (.6 + b.stoop) + Vec2{0, 1.5 * p.head_tilt};
  auto arm = [&](double side, std::array<double, 2> a) {
    Vec2 root = shoulder + right * side, elbow = root + hanging(lean + a[0]) * b.upper;
    return Body::Limb{whole(root), whole(elbow), whole(elbow + hanging(lean + a[0] + a[1]) * (b.upper - .5))};
  };
  body.hip = whole(hip), body.shoulder = whole(shoulder), body.head = whole(head);
  body.far_leg = stand(far), body.near_leg = stand(near);
  body.far_arm = arm(-1, p.arm_back), body.near_arm = arm(1, p.arm_front);
  body.aim = snap_aim(p.aim), body.sway = whole(p.hair / 2) * 2, body.recoil = int(std::lround(p.recoil));
  if (p.aim != Vec2{}) body.head.x -= std::round(gun_shoulder(body.aim).x / 2);
  body.flutter = abs(p.hair.x) > 1 ? sign(p.hair.y) : 0;
  return body;
}

Canvas::Palette with_eyes(Canvas::Palette palette, std::string_view eye) {
  if (eye == "open") return palette;
  bool shut = eye == "closed" || eye == "hurt";
  Color skin;
  for (auto &s : palette)
    if (s.letter == 'k') skin = s.color;
  for (auto &s : palette) {
    if (s.letter == 'E') s.color = skin;
    if (s.letter == 'e' || s.letter == 'i') s.color = shut ? INK : skin;
    if (s.letter == 'a' && eye == "hurt") s.color = INK;
  }
  return palette;
}

static Ramp tones(Color base, std::initializer_list<double> steps) {
  Ramp r;
  for (double t : steps) r.colors.push_back(to8(PIX::shift(base, t)));
  return r;
}
// One set of letters for everybody. The highlights of hair stay near its colour, or dark hair looks painted on.
Canvas::Palette palette(const Look &l) {
  bool suited = !l.hero && !l.folk;
  auto or_else = [](Color c, Color other) { return c.a > 0 ? c : other; };
  Ramp suit = tones(l.suit, {-.95, -.45, 0, .4, .8}), hair = tones(l.hair, {-.5, 0, .25, .55}),
       skin = tones(l.skin, {-.9, -.35, 0, .35}), boots = tones(l.boots, {-.7, -.1, .4}),
       legs = tones(or_else(l.legs,
                      l.hero     ? "#46507a"
                        : l.folk ? "#3a3a4a"
                                 : l.suit),
         {-.9, -.3, .25}),
       accent = tones(l.accent, {-.7, -.25, .1, .6}), shirt = tones(l.shirt, {-.4, .1}),
       scarf = tones(suited ? l.suit : or_else(l.scarf, HERO::scarf_color(l.suit)), {-.8, -.1, .3}),
       metal = suited ? tones(l.suit, {-.3, .4, .8})
    : l.metal.a > 0   ? tones(l.metal, {-.7, 0, .7})
                      : Ramp{"#5a6278", "#a8b2c8", "#eef2fa"};
  Canvas::Palette p{{'E', INK}, {'e', "#f4f8ff"}, {'i', hair[0]}, {'I', "#262838"}, {'d', "#3a2a20"}, {'y', "#f0c850"},
    {'f', "#6e4630"}, {'F', "#a8744a"}, {'V', "#1a5ab8"}, {'v', "#7ad0ff"}, {'g', "#2a2a34"}, {'G', "#c8e8ff"},
    {'t', "#6a4a2a"}, {'T', "#9a7040"}, {'P', "#3a4058"}, {'p', "#5a6480"}, {'*', l.pack_light}};
  auto add = [&](const char *letters, const Ramp &ramp) {
    for (size_t i = 0; letters[i]; i++) p.push_back({letters[i], ramp[i]});
  };
  add("qsSLW", suit), add("hHXY", hair), add("ajkn", skin), add("uUl", legs), add("DbB", boots);
  add("ACcZ", accent), add("oO", shirt), add("rRz", scarf), add("mMw", metal);
  return p;
}

Color Figure::ink(char letter) const {
  for (auto &s : palette)
    if (s.letter == letter) return s.color;
  return {0, 0, 0, 0};
}
void Figure::leaning(const Stamp &rows, double x, double y) {
  for (const char *row : rows) stamp({row}, {x + b.shear(y), y}), y++;
}
void Figure::arm(const Body::Limb &l, const char *i) {
  c.line(l.root, l.joint, ink(i[0]), 2).line(l.joint, l.end, ink(i[2]), 2).line(l.root, l.joint, ink(i[1]));
  if (i[2] == i[0]) c.line(l.joint, l.end, ink(i[1]));
  c.rect(int(l.end.x) - 1, int(l.end.y) - 1, 3, 2, ink(i[3])).dot(l.end, ink(i[4]));
}
void Figure::leg(const Body::Limb &l, const char *i, int thick, double boot) {
  // The sole follows the shin: heel first, flat, on the toe, in the air behind.
  static const Stamp SOLES[] = {{"...33", ".2223", ".122", ".12"}, {".223", ".2233", ".12222"},
    {".223", "2223", ".122", "..12"}, {"2223", "1222", "112", "12"}};
  c.line(l.root, l.joint, ink(i[0]), thick).line(l.joint, l.end, ink(i[0]), thick);
  c.line(l.root + Vec2{1, 0}, l.joint + Vec2{1, 0}, ink(i[1]));
  Vec2 cuff = mix(l.end, l.joint, boot), shin = l.end - l.joint;
  if (boot > 0) c.line(cuff, l.end, ink(i[3]), 3).line(cuff - Vec2{1, 0}, cuff + Vec2{1, 0}, ink(i[4]));
  double back = -shin.x / max(shin.length(), 1);
  c.stamp(SOLES[back > .85  ? 3
              : back > .4   ? 2
              : back < -.55 ? 0
                            : 1],
    {{'1', ink(i[2])}, {'2', ink(i[3])}, {'3', ink(i[4])}}, int(l.end.x) - 2, int(l.end.y) - 1);
}
void Figure::head(const Stamp &rows, std::string_view eye, Vec2 at) {
  c.stamp(rows, with_eyes(palette, eye), int(at.x), int(at.y));
  if (eye == "dead")
    for (Vec2 p : {Vec2{0, 0}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) c.dot(at + Vec2{9, 8} + p, INK);
}
void Figure::loose_hair(std::string_view style) {
  struct Hair {
    const char *style;
    Vec2 at;
    double sway;
    Stamp rows;
  };
  static const Hair ALL[] = {{"long", {-7, 3}, .6, {"hHHh", "hHHh", "hHH.", "hHh.", ".hH.", ".h.."}},
    {"ponytail", {-10, -5}, .7, {"..hHH", ".hHXH", "hHXXh", "hHXh.", "hHHh.", "hHh..", ".h..."}},
    {"braid", {-7, 2}, .5, {"hH", "HX", "hH", "HX", "hH", "Cc", "hH"}}};
  for (auto &h : ALL)
    if (style == h.style) part([&] { stamp(h.rows, b.head + h.at + round(h.sway * b.sway)); });
}
Canvas Figure::finish(const Look &look) {
  if (look.ghost) return c.silhouette(*look.ghost);
  c.outline(INK);
  Image was = c.image; // a single pixel of sky between two boots looks like a fault
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++)
      if (was.get(x - 1, y).a && was.get(x + 1, y).a && was.get(x, y - 1).a && was.get(x, y + 1).a && !was.get(x, y).a)
        c.image.set(x, y, INK);
  return std::move(c);
}
void Figure::lay(Canvas &under, double shadow) {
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
  static const Build HERO, CHILD{.thigh = 4, .shin = 4.5, .torso = 6};
  bool folk = look.folk && !look.hero;
  Body b = pose_body(folk ? folk_build(look.build) : look.child && !look.hero ? CHILD : HERO, pose);
  std::string key = "f|" + _look_key(look) + pose.eye + "|" + pose.gun_kind + "|" + hex(pose.gun_color);
  auto add = [&](double n) { key += "," + std::to_string(int(std::lround(n * 8))); };
  for (Vec2 v : {b.hip, b.shoulder, b.head, b.aim, b.sway}) add(v.x), add(v.y);
  for (const Body::Limb &l : {b.far_leg, b.near_leg, b.far_arm, b.near_arm})
    for (Vec2 v : {l.root, l.joint, l.end}) add(v.x), add(v.y);
  add(b.lean), add(b.recoil), add(b.flutter);
  return PIX::cached(key, [&] { return Image(folk ? paint_folk(b, look, pose) : paint_suit(b, look, pose)); });
}

Texture PIXEL::front(const Pose &pose, const Look &look) {
  if (look.folk && !look.hero) return frame(pose, look);
  Pose p = pose;
  p.bob = std::lround(pose.bob);
  std::string key = "front|" + _look_key(look) + pose.eye + "|" + std::to_string(int(p.bob));
  if (pose.aim != Vec2{}) key += "|" + (pose.gun_kind == "sword" ? hex(pose.gun_color) : "gun");
  return PIX::cached(key, [&] { return Image(paint_suit_front(look, p)); });
}
