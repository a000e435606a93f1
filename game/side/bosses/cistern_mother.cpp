// The Cistern Mother: a pale salamander that lives on the rock all round her chamber. She drops from the roof, lashes
// with her tongue, and spits eggs, which hatch once she is hurt. From below her belly is soft while she hangs.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color PALE = "#e8d0cc", GILL = "#e05a6a", WATER = "#9ad0e0", SHELL = "#f0e8d0";
constexpr double THICK = 22, SPEED = 280, GAP = 5.5, STRIDE = 24, LURKS = .8;
constexpr Vec2 FLAT{120, 40}, BENT{84, 84};
constexpr int SEGMENTS = 25;
constexpr double BACKS = 40;            // px that she goes tail first
constexpr double POOL = 104, DEEP = 56; // half its width; how far down she sinks in it
const ShotSpec WAVE{.lifetime = 1.8, .color = WATER, .radius = 7}, TONGUE{.lifetime = .5, .color = GILL, .radius = 6};
void hatch(Shot &egg, Body *met);
void lies(Pen &p);
const ShotSpec EGG{.lifetime = 3, .color = SHELL, .radius = 6, .fall = 700},
  RIPE{.lifetime = 3, .color = SHELL, .accent = GILL, .radius = 6, .fall = 700, .on_end = hatch};

const Sheet SHEET{.key = "cistern_mother",
  .boss_name = "The Cistern Mother",
  .max_hp = 104,
  .size = FLAT,
  .color = PALE,
  .burst_color = WATER,
  .death_line =
    "The Cistern Mother slides off the rock into the black water and doesn't come up. By morning the channels run "
    "clear again, all the way to the low terrace.",
  .flies = true,
  .death_sound = "thornmaw_death",
  .start = {"wake", 1.8},
  .head = {58, 0},
  .tells = {{"still", .8}, {"rear", .55}, {"spit", .5}},
  .blast = {10, {20, 60}, {10, 20}, WATER},
  .slides = false,
  .remains = lies};

// All look to the right and lie on a floor.

Canvas paint_segment(
  const int *k) { // its radius; whether it has a tail's fins; whether only as a shadow behind all others
  int r = k[0], m = r + 9;
  Ramp skin = material_ramp(PALE);
  Canvas c(2 * m, 2 * m, {m, m});
  int fin = k[1] ? r + 1 : 3;
  fill_poly(c, {{-5, -r + 2}, {-4, -r - fin}, {5, -r + 2}}, {darken(GILL, .25), mix(PALE, GILL, .5), PALE}, 0);
  if (k[1]) fill_poly(c, {{-5, r - 2}, {-4, r + fin * 2 / 3}, {5, r - 2}}, {darken(GILL, .25), mix(PALE, GILL, .5)}, 0);
  fill_ball(c, {0, 0}, {r + 1, r}, lit(skin), .08);
  for (int x = -r; x <= r; x++) // a flushed belly
    for (int y = r / 3; y <= r; y++)
      if (c.filled(x, y) && PIX::dither(x, y) < .55) c.set_px(x, y, mix(Color(c.get_px(x, y)), Color("#f09aa0"), .5));
  if (r > 6) c.set_px(-2, -r / 2, skin[2]).set_px(2, -r / 2 + 2, skin[2]).set_px(-3, 1, skin[2]);
  return k[2] ? c.outline(INK).silhouette(mix(Color(skin[0]), INK, .5)) : c;
}
Canvas paint_head(const int *k) { // whether its mouth is open; how its gills stir, 0 to 3
  Ramp skin = material_ramp(PALE), gill = hue_ramp(GILL, 5);
  Canvas c(92, 74, {40, 42}), mask(92, 74, {40, 42});
  for (int g = 2; g >= 0; g--) { // plumes, like branches of coral
    double sway = .12 * std::sin(k[1] * PI / 2 + g);
    Vec2 root{-8 + 4 * g, -4}, tip = root + polar(-2.5 + .42 * g + sway, 30 - 2 * g);
    c.line(root, tip, gill[1], 4).line(root, tip, gill[3], 2);
    for (int f = 1; f < 7; f++) {
      Vec2 at = mix(root, tip, f / 6.5), out = polar(-2.5 + .42 * g + sway + 1, 7 - .5 * f),
           in = polar(-2.5 + .42 * g + sway - 1, 7 - .5 * f);
      c.line(at, at + out, gill[3]).line(at, at + in, gill[2]).dot(at + out, gill[4]).dot(at + in, gill[4]);
    }
  }
  if (k[0]) {
    fill_poly(c, {{-4, 4}, {30, 1}, {33, 5}, {28, 14}, {0, 13}}, {"#3a0e1a", "#5a1a2a", "#8a2c3c"}, -.1, 0);
    mask.poly({{-10, 6}, {0, 10}, {27, 13}, {24, 18}, {-4, 17}}, INK);
    dome(c, mask, skin, 4, {.grain = .2});
  }
  Canvas top(92, 74, {40, 42});
  top.limb({{-10, 2}, {10, k[0] ? -3 : 1}, {24, k[0] ? -5 : 2}}, {26, 24, 15}, INK);
  dome(c, top, skin, 11, {.grain = .25, .seed = 3});
  if (!k[0]) c.line({6, 8}, {30, 5}, skin[1]).line({6, 9}, {26, 8}, mix(Color(skin[3]), GILL, .3));
  int y = k[0] ? -8 : -3;
  c.rect(18, y, 2, 2, "#7a4a52").set_px(30, y + 5, skin[1]).set_px(28, y + 5, skin[1]); // a blind eye, nostrils
  for (int f = 0; f < 3; f++) c.line({26, y + 8 + 2 * f}, {34 + f, y + 9 + 5 * f}, gill[2]);
  return c.outline(mix(Color(skin[0]), INK, .5));
}

void draw_pool(const Pen &p, double floor, double half) { // black water, on the floor of the chamber
  p.poly({{-half, floor}, {-.9 * half, floor - 5}, {.9 * half, floor - 5}, {half, floor}}, "#0c1218");
  p.rect({-.9 * half, floor - 5, 1.8 * half, 1}, darken(WATER, .35));
  for (int i = -2; i <= 2; i++) // it stirs
    p.rect({.34 * i * half + 4 * std::sin(now.live + i), floor - 3 + i % 2, .14 * half, 1}, darken(WATER, .55));
}
void lies(Pen &p) { draw_pool(p, 0, POOL); }

struct CisternMother : Boss {
  double _s = 0, _goal = 0; // where she is on the rock, and where she goes: along the floor, up the right wall, and on
  double _steps = 0, _fall = 0, _sunk = 0;
  int _way = 1; // toward growing s
  Ref<Shot> _tongue;
  std::vector<double> _roof; // where it hangs, each STRIDE from the left

  // The way round the chamber.
  Rect box() const {
    return {arena.left + THICK, arena.roof + THICK, max(arena.right - arena.left - 2 * THICK, 1),
      max(arena.floor - arena.roof - 2 * THICK, 1)};
  }
  double around() const { return 2 * (box().w + box().h); }
  double wrap(double s) const { // a hair below 0 mustn't become the whole way
    s = mod(s, around());
    return s < around() ? s : 0;
  }
  int side(double s) const { // floor, right, roof, left
    Rect b = box();
    s = wrap(s);
    return s < b.w ? 0 : s < b.w + b.h ? 1 : s < 2 * b.w + b.h ? 2 : 3;
  }
  double roof(double x) const { // as it hangs there
    double at = clamp((x - arena.left) / STRIDE, 0, double(_roof.size()) - 1.001);
    return mix(_roof[size_t(at)], _roof[size_t(at) + 1], mod(at, 1));
  }
  Vec2 place(double s) const {
    Rect b = box();
    s = wrap(s);
    switch (side(s)) {
    case 0: return {b.x + s, b.bottom()};
    case 1: return {b.right(), mix(b.bottom(), roof(b.right()) + THICK, (s - b.w) / b.h)};
    case 2: return {b.right() - (s - b.w - b.h), roof(b.right() - (s - b.w - b.h)) + THICK};
    default: return {b.x, mix(roof(b.x) + THICK, b.bottom(), (s - 2 * b.w - b.h) / b.h)};
    }
  }
  double shorter(double d) const { // way round
    double all = around();
    d = mod(d, all);
    return d > all / 2 ? d - all : d;
  }
  bool bent() const { // round a corner
    Rect b = box();
    for (double corner : {0., b.w, b.w + b.h, 2 * b.w + b.h})
      if (abs(shorter(_s - corner)) < BENT.x / 2) return true;
    return false;
  }
  double under(double x) const { return clamp(x, box().x, box().right()) - box().x; }
  bool on_roof() const { return in("drop") || side(_s) == 2; }

  void settle() override { // there she lies, and looks at who comes in
    arena = measure(pos, sheet->probe);
    begin();
    if (to_foe().x < 0) _way = direction = -1;
  }
  bool begin() override {
    _roof.clear();
    for (double x = arena.left; x < arena.right + STRIDE; x += STRIDE) {
      double lowest = arena.roof;
      for (double by : {-16, 0, 16})
        if (Vec2 from{arena.in(x + by, 4), arena.floor - 40};
            auto rock = ray(from, {from.x, arena.roof - 60}, 1, {.one_way = false}))
          lowest = max(lowest, rock->at.y);
      _roof.push_back(lowest);
    }
    _s = _goal = under(pos.x);
    return true;
  }
  void fight() override {
    announce();
    double d = 0, pace = SPEED * rage * (in_sight() ? 1 : 2); // she doesn't linger where he can't see her
    switch (_state) {
    case "wake"_s:
      if (up()) crawl_on(2);
      break;
    case "crawl"_s:
      d = shorter(_goal - _s);
      if (abs(d) > (side(_s) == 0 ? BACKS : 8)) _way = sign(d); // she keeps her eyes on him
      _s += clamp(d, -pace * dt, pace * dt);
      _steps += 12 * dt * sign(d);
      if (abs(d) < 8 && side(_s) % 2) _state_time = min(_state_time, LURKS); // up a wall, beside him
      if (foe && side(_s) == 0 && abs(d) < 8) { // she stalks him, and looks at him once she needn't back off
        int to = abs(dx) > BACKS ? sign(dx) : _way;
        _goal = under(foe.pos.x) - 140 * to;
        if (abs(shorter(_goal - _s)) < BACKS) _way = to;
      }
      if ((up() && in_sight()) || (side(_s) == 2 && abs(d) < 8)) next_attack();
      break;
    case "still"_s:
      if (chance(14)) // only a sign of what comes down: it hurts nobody
        PFX::burst(*parent(), pos + Vec2{rnd.real(-40, 40), THICK},
          {.tex = "drop",
            .amount = 1,
            .lifetime = .6,
            .dir = {0, 1},
            .spread = 0,
            .speed = 40,
            .gravity = {0, 900},
            .scale = 2,
            .colors = {WATER, fade(WATER, .6)},
            .z = 3});
      if (then("drop", 2, {"splash", -2, .5})) _fall = 0;
      break;
    case "drop"_s:
      _fall += 1800 * dt;
      pos.y += _fall * dt;
      if (pos.y < box().bottom()) return;
      land();
      break;
    case "rear"_s:
      if (!then("lash", .35, {"slash", -2, .6})) break;
      _tongue = fire(pos + Vec2{_way * 70, 8}, {_way * 700, 0}, TONGUE);
      break;
    case "lash"_s:
    case "rest"_s:
      if (up()) crawl_on(4);
      break;
    case "spit"_s:
      if (!up() || !foe) break;
      spit();
      crawl_on(4);
      break;
    default: lost();
    }
    pos = place(_s);
    direction = side(_s) == 2 ? -_way : _way;
    if (Vec2 lies = bent() ? BENT : side(_s) % 2 ? Vec2{FLAT.y, FLAT.x} : FLAT; size != lies)
      grow(lies), pos = place(_s);
  }

  void crawl_on(double secs, bool climbs = false) {
    _set_state("crawl", secs);
    if (!foe) return;
    Rect b = box();
    double x = clamp(foe.pos.x, b.x + 90, b.right() - 90);
    bool up_there = climbs || rnd.chance(left < .75 ? .7 : .45);
    _goal = up_there ? b.w + b.h + b.right() - x : x - b.x + (dx > 0 ? -120 : 120);
  }
  void next_attack() {
    bool above = foe && side(_s) == 2 && abs(dx) < 120, beside = foe && side(_s) == 0 && abs(dx) < 260;
    switch (State(any({{"still", above ? 2. : 0}, {"rear", beside ? 1. : 0}, "spit", "crawl"}))) {
    case "still"_s: {
      double falls = std::sqrt(2 * box().h / 1800);
      marks.push_back({.at = {pos.x, arena.floor}, .wait = .8 / rage + falls, .half = size.x / 2, .kind = -1});
      return _set_state("still", .8, {"charge_up", -6, .5});
    }
    case "rear"_s: _way = dx > 0 ? 1 : -1; return _set_state("rear", .55, {"hiss", -4, .9});
    case "spit"_s: return _set_state("spit", .5, {"croak", -6, .6});
    default: crawl_on(5, beside); // on the floor she would only go on looking at him
    }
  }
  void land() {
    _s = _goal = under(pos.x);
    play({.snd = {{"impact", 0, .5}, {"splash", 0, .7}}, .punch = {0, 8}}, pos);
    waves(pos + Vec2{0, THICK - 8}, 60, 260, WAVE);
    PFX::burst(*parent(), pos + Vec2{0, THICK},
      {.tex = "px2",
        .amount = 32,
        .lifetime = .7,
        .rect = {50, 2},
        .spread = 70,
        .speed = {120, 260},
        .gravity = {0, 600},
        .colors = {{}, WATER, "#4a8aa0"},
        .z = 3});
    _set_state("rest", 1);
  }
  void spit() {
    int n = left <= .5 ? 4 : 3;
    // From the roof they only fall: thrown up, they would break on it.
    double falls = std::sqrt(2 * max(foe.pos.y - pos.y, 60) / EGG.fall), most = on_roof() ? falls : INFINITY;
    for (int i = 0; i < n; i++)
      lob(pos, foe.pos + Vec2{rnd.real(-120, 120), 0}, min(.9 + .12 * i, most - .06 * (n - 1 - i)),
        hurt && i < 2 ? RIPE : EGG);
    play({.snd = {{"splash", -6, 1.4}}}, pos);
  }

  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    if (!on_roof() || hit.velocity.y >= -.5 * abs(hit.velocity.x)) return k;
    PFX::sparkle(*parent(), hit.at, GILL, 5, 6);
    return 2 * k;
  }

  void _death_started() override { // off the roof, off a wall
    if (!side(_s) && !in("drop")) return;
    if (!in("drop")) _state = "drop", _fall = 0;
    grow(FLAT), pos.x = arena.in(pos.x, FLAT.x / 2 + 4);
  }
  void _death_shudder(double k) override {
    Boss::_death_shudder(k);
    if (in("drop")) _fall += 1800 * dt, _death_origin.y = min(_death_origin.y + _fall * dt, box().bottom());
    if (_death_origin.y > box().bottom() - 2) ease(_sunk, 1, 1.2);
    if (k >= 1) _last_sprite = {}; // nothing of her flies up out of the water
  }

  Vec2 _tell_at() override { return round(place(_s + _way * sheet->head.x) - pos); } // also up or down a wall

  // Her body bends round the corners behind her head, as it came; falling, she turns over.
  void _draw_body(Pen &p) override {
    if (arena.right <= arena.left) return;
    bool falls = in("drop"), open = in("rear", "lash", "spit");
    double over = falls ? max(PI - _fall / 160, 0) : 0, from = SEGMENTS * GAP / 2.;
    int way = _way;
    Pen q = p;
    q.dir = way, q.faces = 1;
    if (_sunk > 0) {
      draw_pool(p, THICK, min(POOL * min(3 * _sunk, 1), min(pos.x - arena.left, arena.right - pos.x)));
      q.clip({-150, -150, 300, 150 + THICK - 3});
      q.at.y += DEEP * _sunk;
    }
    auto own = [&](Vec2 room) { return (room - pos) * Vec2{way, 1}; };
    auto spot = [&](int i) { // of the body's middle line, 0 at the snout
      double back = from - i * GAP;
      if (falls) return Vec2{back, 0}.turned(-over * way);
      return own((place(_s + way * (back + 14)) + place(_s + way * back) + place(_s + way * (back - 14))) / 3);
    };
    auto tilt = [&](int i) { return angle(spot(i - 1) - spot(i + 1)); };
    auto radius = [](int i) {
      double t = double(i) / SEGMENTS;
      return int(std::lround(
        (2 + 11 * std::sin(clamp(1.25 * t + .3, 0, 1) * PI)) * (t > .7 ? 1 - 2 * (t - .7) : 1) + 6 * (1 - t)));
    };
    double sway = falls ? .3 * std::sin(20 * _t) : 0;
    auto legs = [&](bool far) {
      for (int i : {5, 15}) {
        Vec2 at = spot(i);
        double step = 5 * std::sin(_steps + i + (far ? PI : 0));
        Pen leg = q.turned(at, tilt(i));
        Vec2 knee = at + Vec2{-4 + step / 2, 10}, foot = at + Vec2{-7 + step + (far ? 6 : 0), THICK - 3};
        Color c = far ? darken(PALE, .35) : darken(PALE, .1);
        leg.limb(at, knee, foot, 11, 6, INK).limb(at, knee, foot, 8, 4, c);
        for (int t = -1; t < 2; t++) leg.line(foot, foot + Vec2{4 * t + 3, 3}, c, 2);
      }
    };
    legs(true);
    for (bool shadow : {true, false})
      for (int i = SEGMENTS; i-- > 3;)
        q.blit("cistern_segment", {max(radius(i), 2), i > 16, shadow}, paint_segment, spot(i), tilt(i) + sway);
    legs(false);
    double rears = in("rear") ? -.5 * _tell_k() : in("lash") ? .1 : 0;
    Vec2 head = spot(2);
    if (Shot *t = _tongue.get()) {
      Vec2 tip = own(t->pos), mouth = head + Vec2{26, 6};
      q.limb({mouth, tip}, 7, 4, darken(GILL, .45)).limb({mouth, tip}, 5, 2, GILL);
    }
    q.blit("cistern_head", {open, int(5 * _t) % 4}, paint_head, head + Vec2{0, rears * 14}, tilt(3) + rears);
    if (_sunk > 0) q.clip({});
  }
};
void hatch(Shot &egg, Body *met) { // on the floor, not on ledges
  for (Boss *b : bosses)
    if (auto *mother = as<CisternMother>(b); mother && met && met->terrain && abs(egg.pos.y - mother->arena.floor) < 20)
      if (Creature *young = mother->summon("crawler", {egg.pos.x, mother->arena.floor - 12}))
        young->color = darken(PALE, .1);
}
const Rows<BossRow> here{boss<CisternMother>(SHEET)};
} // namespace
