// The Lumen Hart: a stag of crystal, whose facets turn plain shots. It charges and springs back, lowers its antlers to
// send light that splits, and rears to toll a note: then its heart lies bare, and four hits there break its stance.
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color LIGHT = "#bff8ff", PRISM = "#d8b8ff", HEART = "#ff8ad8", HIDE = "#8a7ae0";
// FEET is half the body's height of 84 and FACETS is .3 of it: a hit higher than that above the
// middle lands on the facets.
constexpr double GRIP = 1400, FEET = 42, FACETS = 25.2;
constexpr int HEART_HITS = 4;

// Declared early because the specs below name it, while its body needs those specs.
void split(Shot &s, Body *met);
// The second colour decides what follows. BOLT has none and ends in two splinters. BOLT_TWICE has
// one, so it ends in two of SPLITS_AGAIN, which have none and end in two splinters each: four in
// all. Splinters don't split, so the chain stops.
const ShotSpec SPLINTER{.lifetime = 1.8, .color = PRISM, .radius = 4, .look = "splinter", .from_player = false},
  SPLITS_AGAIN{.lifetime = .4, .color = PRISM, .radius = 4, .look = "splinter", .from_player = false, .on_end = split},
  BOLT{.lifetime = .45, .color = LIGHT, .radius = 5, .look = "splinter", .on_end = split},
  BOLT_TWICE{.lifetime = .45, .color = LIGHT, .accent = PRISM, .radius = 5, .on_end = split},
  RIPPLE{.lifetime = 2.4, .color = LIGHT, .radius = 7},
  SHARD{.lifetime = 2.6, .color = LIGHT, .radius = 6, .look = "seed", .fall = 900},
  SPRAY{.lifetime = 1.6, .color = LIGHT, .radius = 5, .fall = 500};
void split(Shot &s, Body *met) { // in flight only; those with a second colour split into such that split once more
  // A shot that ended on a body leaves nothing behind, so only those that run out of time split.
  if (met) return;
  // Each half turns .32 radians aside and keeps .9 of the speed: 300 becomes 270, and 243 after a
  // second split.
  for (double side : {-.32, .32})
    fire(*s.parent(), s.pos, s.velocity.turned(side) * .9, s.accent.a > 0 ? SPLITS_AGAIN : SPLINTER);
  PFX::sparkle(*s.parent(), s.pos, PRISM, 5, 6);
}

const Sheet SHEET{.key = "lumen_hart",
  .boss_name = "The Lumen Hart",
  .max_hp = 110,
  .size = {110, 84},
  .color = HIDE,
  .burst_color = LIGHT,
  .death_line =
    "The Lumen Hart kneels on the lattice and its light goes out one facet at a time. The moon's long note stops. It "
    "had been sounding for a thousand years.",
  .death_sound = "thornmaw_death",
  .gravity = 1500,
  .start = {"wake", 1.8},
  .head = {60, 40},
  .tells = {{"paw", .7}, {"lower", .65}, {"rear", 1}},
  .blast = {12, {20, 70}, {10, 24}, LIGHT, PRISM},
  .lies = {"reel", 12}};

// Cut stone: flat facets, each lit in its own way, with bright edges.
void crystal(Canvas &c, const Canvas &mask, const Ramp &ramp, double cell, int seed) {
  // Each cell of a grid holds one scattered point, and a pixel belongs to the nearest. The nine
  // cells around it are searched, as the nearest point may lie across a border. floor() keeps
  // cells left of and above the middle from being merged with cell 0.
  for (int y = -mask.oy; y < mask.height - mask.oy; y++)
    for (int x = -mask.ox; x < mask.width - mask.ox; x++) {
      if (!mask.filled(x, y)) continue;
      double first = 1e9, second = 1e9, tone = 0;
      int cx = int(std::floor(x / cell)), cy = int(std::floor(y / cell));
      for (int j = cy - 1; j <= cy + 1; j++)
        for (int i = cx - 1; i <= cx + 1; i++) {
          Vec2 at = Vec2{i + PIX::noise(i, j, seed), j + PIX::noise(i, j, seed + 1)} * cell;
          double d = distance(at, {x, y});
          if (d < first)
            second = first, first = d, tone = PIX::noise(i, j, seed + 2);
          else
            second = min(second, d);
        }
      // The tone belongs to the point, so a facet is flat. Where two points are almost equally
      // near there is an edge, which is lightened. The whole darkens toward the lower right.
      double shade = .16 + .62 * tone - .0035 * (x + 1.6 * y) + (second - first < 1.1 ? .3 : 0);
      c.set_px(x, y, pick(ramp, shade, x, y));
    }
}

// They look to the left.
Canvas paint_body(const int *) {
  Ramp hide = hue_ramp(darken(HIDE, .08), 7);
  Canvas c(132, 84, {66, 42}), mask(132, 84, {66, 42});
  mask.poly({{-46, -14}, {-30, -24}, {-4, -18}, {26, -21}, {46, -14}, {52, -2}, {46, 12}, {28, 16}, {4, 11}, {-20, 19},
              {-40, 14}, {-50, 0}},
    INK);
  mask.poly({{44, -14}, {58, -24}, {60, -14}, {50, -6}}, INK);
  crystal(c, mask, hide, 11, 11);
  for (int i = 0; i < 5; i++) { // crystals along its back
    double x = -30 + 15 * i, y = -21 + 3 * (i % 2);
    Canvas spur(132, 84, {66, 42});
    spur.poly({{x - 5, y + 4}, {x + 4, y - 13 + 3 * (i % 2)}, {x + 6, y + 3}}, INK);
    crystal(c, spur, hue_ramp(PRISM, 6), 6, 20 + i);
  }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether it is lit
  Ramp hide = hue_ramp(darken(HIDE, .02), 7);
  Canvas c(168, 188, {84, 94});
  // The far antler is drawn first, darker and 6 px aside, so the near one covers it.
  for (bool near : {false, true}) { // antlers, like a chandelier
    Ramp prism = hue_ramp(darken(PRISM, near ? .06 : .34), 6);
    Vec2 at{near ? 8 : 14, near ? -18 : -16}, beam[] = {at, at + Vec2{10, -17}, at + Vec2{12, -36}, at + Vec2{2, -54}};
    for (int i = 0; i < 3; i++)
      c.line(beam[i], beam[i + 1], prism[1], 6 - i)
        .line(beam[i] - Vec2{1, 1}, beam[i + 1] - Vec2{1, 1}, prism[near ? 4 : 3], 3 - i / 2);
    for (auto [i, x, y] :
      {std::array{1, -18, -14}, {1, 12, -12}, {2, -19, -12}, {2, 13, -14}, {3, -14, -10}, {3, 8, -12}}) {
      Vec2 tip = beam[i] + Vec2{x, y};
      c.line(beam[i], tip, prism[2], 3).line(beam[i] - Vec2{0, 1}, tip, prism[5]);
      if (near) c.disc(int(tip.x), int(tip.y), k[0] ? 3 : 1.5, k[0] ? Color("#ffffff") : LIGHT);
    }
  }
  Canvas neck(168, 188, {84, 94}), skull(168, 188, {84, 94});
  neck.limb({{8, -8}, {18, 10}, {30, 26}}, {17, 21, 24}, INK);
  crystal(c, neck, hide, 10, 41);
  // The neck gets its outline before the skull is drawn, which leaves a dark line between the two.
  c.outline(INK);
  skull.poly({{18, -16}, {2, -20}, {-14, -13}, {-33, 2}, {-35, 9}, {-28, 13}, {-8, 9}, {8, 6}, {20, -2}}, INK);
  skull.poly({{14, -14}, {30, -27}, {24, -10}}, INK);
  crystal(c, skull, hide, 9, 55);
  c.line({-12, -9}, {0, -11}, hide[0], 2)
    .rect(-9, -8, 7, 4, "#140c30")
    .rect(-9, -8, 4, 3, LIGHT)
    .set_px(-8, -8, Color{});
  c.disc(-32, 6, 2, k[0] ? LIGHT : Color(hide[5])).line({-30, 11}, {-18, 8}, hide[0]);
  return c.outline(INK);
}

// "wake" and "rest" lead to one of three attacks: "paw", "charge" and "leap"; "lower" and "prism";
// "rear" and "stamp". Each ends in "rest", and four hits on the heart lead to "reel" instead. _low
// and _rear are more than a pose: they also move the antlers, the heart and the head's hit part,
// so what is seen and what can be hit stay together.
struct LumenHart : Boss {
  double _steps = 0, _low = 0, _rear = 0; // how far its head is down, how far it stands up
  double _bows = 1;                       // as it falls
  // Counted within one rearing only; next_attack() sets it back to 0.
  int _heart_hits = 0;
  HitPart *_head = nullptr; // before its box

  // The head takes hits but does no harm by touch.
  bool begin() override { return _head = &part(24), _head->touch = 0, true; }
  // The antlers come down 30 px with the head, and the heart goes up 18 as it rears. Shots start
  // from the one and hits are tested against the other.
  Vec2 antlers() const { return at(61, -48 + 30 * _low); }
  Vec2 heart() const { return at(41, -13 - 18 * _rear); }

  void fight() override {
    announce();
    ease(_low, in("lower", "prism", "paw", "charge"), 4);
    ease(_rear, in("rear"), in("rear") ? 5 : 7);
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      // While it is still walking up to him the rest is skipped, so no attack begins on the way,
      // even when the time is up.
      if (on_floor && comes()) {
        _steps += 9 * dt;
        break;
      }
      brake(GRIP);
      if (on_floor) face();
      // It must be standing: an attack begun in the air would start its charge or its rearing
      // without a floor.
      if (up() && on_floor) next_attack();
      break;
    case "paw"_s:
      stop();
      if (int(8 * _t) % 2 == 0 && rnd.chance(.4)) PFX::sparkle(*parent(), at(40, size.y / 2), LIGHT, 2, 6);
      then("charge", 2.2, {"dash", -2, .6});
      break;
    case "charge"_s:
      drive(direction * 330 * rage, 1100);
      _steps += 14 * dt;
      // The charge ends when its time is up or when there is no room 70 px ahead, so a wall makes
      // it turn back into the leap.
      if (!up() && fits({direction * 70, 0}, pos - Vec2{0, 30})) break;
      // Against its own gravity of 1500 this gives about .85 seconds in the air on level ground,
      // and about 136 px both up and back.
      velocity = {-direction * 160, -640}; // it springs back, onto whoever has let it pass
      mark_landing(50);
      _set_state("leap", 1.2, {"jump", -2, .5});
      break;
    case "leap"_s:
      _steps += 6 * dt;
      // The time left counts down from 1.2. At the very start it may still be counted as standing
      // on the floor, so landing is ignored until less than 1.05 is left.
      if (!landed() || _state_time >= 1.05) break;
      stop();
      play(
        {.snd = {{"impact", 0, .5}, {"ice_crack", -4, .8}}, .sparkle = {14, 30, 0, LIGHT, {0, FEET}}, .punch = {0, 6}},
        pos);
      spray(left <= .5 ? 12 : 8);
      _set_state("rest", .8);
      break;
    case "lower"_s:
      brake(GRIP);
      face();
      // The light is sent at the change of state; "prism" itself is only the pause after it.
      // toll() and "stamp" work the same way.
      if (then("prism", .5, {"shot_seam", -2, 1.4})) prism();
      break;
    case "prism"_s:
      stop();
      then("rest", .6);
      break;
    case "rear"_s:
      stop();
      if (then("stamp", .5)) toll();
      break;
    case "stamp"_s:
      stop();
      then("rest", .6);
      break;
    case "reel"_s:
      brake(GRIP);
      then("rest", .4);
      break;
    default: lost();
    }
    spare(in("reel"));
    // After the easing above, so it matches this step's pose: 64, -38 at rest, 68, -8 with the
    // head down, 64, -52 when reared.
    _head->put(at(64 + 4 * _low, -38 + 30 * _low - 14 * _rear));
  }

  void next_attack() {
    // Once it is hurt, rearing has twice its former weight, so the heart is offered more often
    // too. It is the default case.
    switch (State(any({"paw", "lower", {"rear", hurt ? 2. : 1}}))) {
    case "paw"_s: return _set_state("paw", .7, {"ice_crack", -8, .6});
    case "lower"_s: return _set_state("lower", .65, {"charge_up", -6, 1.2});
    default: _heart_hits = 0, _set_state("rear", 1, {"charge_up", -4, .6});
    }
  }
  void prism() {
    Vec2 from = antlers();
    // Three bolts, five from half its health down, and below .33 each splits twice: five bolts
    // then end as twenty splinters. With no foe it aims straight ahead.
    fan(from, foe ? aim(from, foe.pos) : Vec2{direction, 0}, left <= .5 ? 5 : 3, .22, 300,
      left < .33 ? BOLT_TWICE : BOLT);
    screen_grade.call(&ScreenGrade::flash_screen, LIGHT, .18);
  }
  // n shots have n - 1 gaps, so this step spreads them over exactly half a circle, upward. It
  // needs at least two; the leap asks for 8 or 12.
  void spray(int n) { fan(pos + Vec2{0, .3 * size.y}, {0, -1}, n, PI / (n - 1), 240, SPRAY); }
  void toll() {
    play({.snd = {{"thunder", -4, 1.6}, {"ice_crack", -2, .5}}, .kick = .3, .flash = {.25, PRISM}}, pos);
    waves(pos + Vec2{0, size.y / 2 - 10}, 50, 250, RIPPLE);
    for (int i = 0; i < (left <= .5 ? 8 : 5); i++) {
      ShotSpec shard = SHARD;
      // Each shard hangs .12 seconds longer than the one before, so they fall one after another.
      // The first is over him, the rest anywhere within 420 px of the stag.
      shard.hang = .7 + .12 * i;
      let_fall(!i && foe ? foe.pos.x : pos.x + rnd.real(-420, 420), shard);
    }
  }

  // The heart can be hit only when it stands up by more than .4, and within 30 px of where it is
  // drawn.
  bool bares_heart(const Impact &hit) const { return _rear > .4 && meets(hit, heart(), 30); }
  bool on_facets(const Impact &hit) const { return hit.at.y < pos.y - FACETS && !in("reel"); }
  // Facets turn plain hits, but the heart comes first: a hit that reaches it counts even at their
  // height. While it reels there are no facets at all.
  bool _blocks(const Impact &hit) override { return !bares_heart(hit) && on_facets(hit) && !hit.charged; }
  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    // Away from the heart, a reeling stag takes half as much again and the facets let half of a
    // charged hit in. Plain hits on them don't count, as _blocks() has turned them.
    if (!bares_heart(hit)) return in("reel") ? 1.5 * k : on_facets(hit) ? k / 2 : k;
    play({.snd = {{"ice_crack", -4, 1.5}}, .sparkle = {8, 8, 0, HEART}}, hit.at);
    // The fourth hit breaks the stance and still does its own double damage.
    if (++_heart_hits >= HEART_HITS) break_stance();
    return 2 * k;
  }
  void break_stance() { // its note never comes, and what hangs under the roof goes out
    _heart_hits = 0;
    marks.clear();
    // Any enemy shot that still hangs is freed, those of an earlier toll included. Shards already
    // falling go on.
    for (Shot *s : enemy_shots)
      if (s->hang > 0) s->free();
    play({.flash = {.3, "#ffffff"}}, pos);
    _set_state("reel", 2.6, {"thunder", -6, 1.8});
  }
  void _death_started() override { _state = "reel", _bows = 0; } // it kneels
  // The head sinks from where it was: with _low at .3 it stays there until k passes .3, and then
  // follows k down. It also comes off its hind legs.
  void _death_shudder(double k) override { _bows = max(_low, k), ease(_rear, 0, 2); }

  Vec2 _tell_at() override { return _head->pos; }
  void _draw_body(Pen &p) override {
    bool lit_up = in("lower", "prism"), runs = in("charge", "leap") || (in("rest") && abs(velocity.x) > 60);
    double glow = lit_up ? 1 : .35 + .25 * std::sin(3 * _t), kneels = in("reel") ? 9 : 0;
    p.halo({}, 74, fade(LIGHT, .06 + .06 * glow));
    // The body turns about a point at its hind feet and moves a little forward. q.at is in the
    // room, so that step needs the direction.
    Pen q = p.turned({-34, FEET}, -.3 * _rear);
    q.at.x += 16 * _rear * direction;
    auto leg = [&](int i, bool near) {
      // Legs 0 and 1 are the front pair, 2 and 3 the hind pair, the far one first in each. The
      // second list shifts their steps, so that no two move together.
      double hip = std::array{28, 36, -38, -30}[size_t(i)], hind = i > 1,
             a = _steps + std::array{0., .7, 2.6, 3.3}[size_t(i)];
      // A foot swings 17 px either way and lifts only while the cosine is positive, so for half of
      // each round it stays on the ground. In "paw" only the near front leg scrapes.
      double step = runs      ? 17 * std::sin(a)
        : in("paw") && i == 1 ? 10 + 6 * std::sin(16 * _t)
                              : 0,
             lift = runs      ? max(std::cos(a), 0) * 12
        : in("paw") && i == 1 ? 8
                              : 0;
      if (_rear > 0 && !hind) lift += 26 * _rear, step += 12 * _rear * (near ? 1 : .4);
      // Front legs go with the reared body, hind legs with the standing one, which keeps the hind
      // feet on the floor.
      const Pen &on = hind ? p : q;
      Vec2 top{hip, 6 + kneels}, knee{hip + (hind ? -8 : 5) + .5 * step, 21 + kneels / 2 - lift / 2},
        foot{hip + step, FEET - 3 - lift};
      Color c = darken(HIDE, near ? .12 : .42);
      // The dark limbs are wider and drawn first, which leaves an outline around the coloured
      // ones.
      on.limb({top, knee}, 17, 9, INK)
        .limb({knee, foot}, 9, 6, INK)
        .limb({top, knee}, 14, 6, c)
        .limb({knee, foot}, 6, 3, lighten(c, .12));
      on.line(top + Vec2{2, 2}, knee + Vec2{1, 0}, lighten(c, .4))
        .rect({foot.x - 3, foot.y, 8, 4}, near ? PRISM : darken(PRISM, .4));
    };
    // Far legs, body, near legs, heart and then head: each covers what is behind it.
    leg(0, false), leg(2, false);
    q.blit("lumen_body", {}, paint_body, {0, -8 + kneels});
    leg(1, true), leg(3, true);
    // heart() is a place in the room. Taking pos away and undoing the direction brings it back to
    // the pen's own side, so the heart glows where hits are tested.
    Vec2 heart_at = (heart() - pos) * Vec2{direction, 1} + Vec2{0, kneels};
    double bare = .35 + .65 * _rear, beat = 1 + .12 * std::sin(9 * _t);
    p.halo(heart_at, (12 + 16 * bare) * beat, fade(HEART, .5 * bare))
      .disc(heart_at, (3 + 5 * bare) * beat, HEART)
      .disc(heart_at - Vec2{1, 1}, (1 + 3 * bare) * beat, "#ffe8f8");
    // In death _bows leads the head instead of _low, which fight() no longer moves.
    double low = _dying ? _bows : _low; // the muzzle drops toward the ground
    q.blit("lumen_head", {lit_up}, paint_head, {58 + 4 * low, -34 + 24 * low + kneels}, .75 * low + .2 * _rear);
    if (in("reel")) draw_daze(p, {60, -70});
  }
};
const Rows<BossRow> here{boss<LumenHart>(SHEET)};
} // namespace
