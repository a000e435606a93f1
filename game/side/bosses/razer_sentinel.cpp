// The Razer Sentinel: an obelisk with a lamp on it. It calls pillars of light up where he stands, throws the stones
// that circle it, and looses motes that turn to him once.
#include "game/fx/particles.hpp"
#include "game/fx/runes.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color LAMP = "#7fe0d0", STONE = "#c8b684", BRONZE = "#8a6a3a";
// FOOT is half the height of its box. PILLAR is used both for the mark that strikes and for the
// light that is drawn, so the two stay equally high.
constexpr double FOOT = 56, PILLAR = 260, APART = 128, TURNS = .75;
const ShotSpec ROCK{.lifetime = 2.6, .color = mix(STONE, LAMP, .25), .accent = LAMP, .radius = 7, .look = "stone"},
  MOTE{.lifetime = 4, .color = LAMP, .accent = "#f0fff8", .radius = 5};

// It is declared here because SHEET points to it, while its body reads SHEET.wilt and so has to
// come after.
void lies(Pen &p);
const Sheet SHEET{.key = "razer_sentinel",
  .boss_name = "Razer Sentinel",
  .max_hp = 60,
  .size = {44, 112},
  .color = STONE,
  .burst_color = LAMP,
  .death_line = "The lamp goes out. The obelisk settles onto its base, one more carved stone of the hall.",
  .gravity = 1600,
  .start = {"wake", 1.4},
  .head = {0, 71},
  .tells = {{"chant", .5}, {"motes", .7}},
  .blast = {10, {}, {12, 22}, STONE, LAMP, {44, 100}},
  .wilt = {.62, .6, .56},
  .remains = lies};

void carve(Canvas &c, const char *rune, Vec2 at, double high, Color ink) {
  for (const Runes::Stroke &stroke : Runes::SHAPES.at(rune))
    for (size_t i = 1; i < stroke.size(); i++)
      c.line(round(at + stroke[i - 1] * high), round(at + stroke[i] * high), ink);
}
Canvas paint_obelisk(const int *k) { // how its runes are lit, 0 to 2
  Ramp stone = material_ramp(STONE), bronze = material_ramp(BRONZE);
  Canvas c(84, 136, {42, 72});
  // Each piece is painted and outlined on a canvas of its own, then laid on the whole, so an ink
  // line parts it from what is behind. The offset of -42, -72 undoes the origin, which part
  // doesn't have.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(84, 136, {42, 72}), part(84, 136);
    mask.poly(points, INK);
    plate(part, mask, ramp, {.grain = .35, .seed = seed});
    c.put(part.outline(INK), -42, -72);
  };
  solid({{-25, 44}, {25, 44}, {29, 56}, {33, 60}, {-33, 60}, {-29, 56}}, bronze, 2);
  c.line({-26, 49}, {26, 49}, bronze[1]).line({-26, 50}, {26, 50}, bronze[5]);
  solid({{-16, -42}, {16, -42}, {22, 44}, {-22, 44}}, stone, 3);
  for (int y : {-14, 8, 30}) c.line({-19, y}, {20, y}, stone[1]).line({-19, y + 1}, {20, y + 1}, stone[5]);
  for (int i = 0; i < 5; i++) // worn
    c.line({17 - i % 2 * 3, -30 + 15 * i}, {11 - i * 2 % 5, -24 + 15 * i}, stone[1]);
  for (int y : {-22, 20, 40}) {
    // The bands widen with the shaft, whose sides go from 16 to 22 over 86 rows, about .07 a row.
    double w = 17 + (y + 42) * .07;
    c.rect(int(-w) - 1, y, int(2 * w) + 3, 4, bronze[3]).rect(int(-w) - 1, y, int(2 * w) + 3, 1, bronze[5]);
    for (int x : {-14, 0, 13}) c.set_px(x, y + 2, bronze[0]);
  }
  // A face under the capstone.
  Color eye = k[0] ? k[0] > 1 ? Color("#e8fff8") : LAMP : darken(LAMP, .45);
  c.rect(-13, -39, 26, 2, stone[1])
    .rect(-13, -38, 26, 1, stone[5])
    .rect(-1, -37, 3, 8, stone[4])
    .rect(2, -36, 1, 8, stone[1]);
  for (int x : {-11, 4}) c.rect(x, -35, 8, 4, stone[0]).rect(x + 1, -34, 6, 2, eye);
  c.rect(-6, -26, 12, 1, stone[0]);
  solid({{-24, -52}, {24, -52}, {20, -42}, {-20, -42}}, stone, 5);
  for (int x = -20; x <= 20; x += 5) c.line({x * 1., -50}, {x * .9, -44}, stone[1]);
  Color ink = k[0] ? lighten(LAMP, .3 * k[0]) : Color(stone[0]);
  const char *runes[] = {"k", "r", "ng", "m"};
  int heights[] = {-16, -3, 11, 29};
  for (int i = 0; i < 4; i++) {
    if (k[0])
      c.disc(0, heights[i] + 5, 6 + k[0], [&](double, double, int x, int y) {
        return PIX::dither(x, y) < .35 * k[0] ? mix(Color(stone[3]), LAMP, .45) : Color(stone[3]);
      });
    carve(c, runes[i], {-3., heights[i] * 1.}, 9, ink);
  }
  return c.outline(INK);
}
Canvas paint_cage(const int *) {
  Ramp bronze = material_ramp(BRONZE);
  Canvas c(32, 36, {16, 20});
  for (int x : {-7, -3, 3, 7})
    c.line({x * 1., 8}, {x * 1., -3}, bronze[x < 0 ? 4 : 2]).line({x * 1., -3}, {x * .4, -11}, bronze[x < 0 ? 4 : 2]);
  return c.rect(-9, 8, 19, 3, bronze[3])
    .rect(-9, 8, 19, 1, bronze[5])
    .rect(-4, -13, 9, 3, bronze[3])
    .rect(0, -17, 1, 4, bronze[5])
    .outline(INK);
}
// The first number picks one of four runes, so it has to stay between 0 and 3.
Canvas paint_stone(const int *k) { // which; whether it glows
  Canvas c(22, 22, {11, 11}), mask(22, 22, {11, 11});
  mask.poly({{-3, -8}, {5, -7}, {8, 1}, {4, 8}, {-5, 7}, {-8, -1}}, INK);
  plate(c, mask, material_ramp(darken(STONE, .05)), {.grain = .3, .seed = k[0]});
  const char *runes[] = {"f", "th", "g", "o"};
  carve(c, runes[k[0]], {-2, -4}, 8, k[1] ? Color("#e8fff8") : darken(LAMP, .3));
  return c.outline(k[1] ? LAMP : INK);
}

// Here everything is FOOT higher than in life because it is measured from the ground. The obelisk
// also sits 4 lower than when it hovered, so the underside of its base, at 60, lands on 0.
void lies(Pen &p) { // one more of the hall's
  p.dir = p.faces = 1, p.wash = SHEET.wilt;
  p.blit("razer_sentinel", {0}, paint_obelisk, {0, -4 - FOOT}).blit("sentinel_cage", {}, paint_cage, {0, -67 - FOOT});
}

// After waking or resting it picks one of three attacks. Chant leads to the runes and their
// pillars, stones throws what circles it, and both end in a glide to a new place. Motes go
// straight to a rest, as does the glide.
struct RazerSentinel : Boss {
  struct Mote {
    Ref<Shot> shot;
    double age = 0;
    bool turned = false;
  };
  std::vector<Mote> _motes;
  double _stones[4] = {1, 1, 1, 1}; // how far each has grown again
  double _to = 0, _next = 0, _lit = 0, _lamp = 1;
  // _thrown is the index of the next stone to throw, and 4 means that none is left in this round.
  int _waves = 0, _thrown = 4;
  PFX::Light *_light = nullptr;
  HitPart *_cage = nullptr; // its lamp, above the box

  void enter() override {
    Boss::enter();
    _light = &PFX::light(*this, 60, LAMP, .7);
    _light->pos = {0, -71};
  }
  double _rage() const override { return Boss::_rage() * (hurt ? 1.15 : 1); }
  bool begin() override {
    _cage = &part(13), _cage->touch = 0;
    return true;
  }

  void fight() override {
    announce();
    face();
    // This one countdown serves the waves and the stones. It runs in every state and faster with
    // rage, so each attack sets it anew when it starts.
    _next -= dt * rage;
    ease(_lamp, in("motes") ? 2 : 1, 2);
    ease(_lit, in("chant", "runes"), in("chant", "runes") ? 4 : 1.5);
    // While it throws, nothing grows back; otherwise a stone just thrown would show again in its
    // place in the circle.
    if (!in("stones"))
      for (double &s : _stones) ease(s, 1, .8);
    // It runs in every state, because the motes turn some time after it has gone to rest.
    steer_motes();
    _cage->put(pos - Vec2{0, 71});
    if (!in("glide")) brake(900);
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      if (up()) next_attack();
      break;
    case "glide"_s: {
      double far = _to - pos.x;
      // Farther than 60 from its goal it moves at the full 150, then slows in step with the
      // distance left.
      velocity.x = clamp(2.5 * far, -150, 150) * rage;
      if (abs(far) < 6 || on_wall || up()) _set_state("rest", .35);
      break;
    }
    case "chant"_s: // its runes light up before the first wave
      then("runes", 1.2);
      break;
    case "runes"_s:
      if (_waves && _next <= 0 && foe) {
        _waves--, _next = .7;
        // _waves is already one lower here, so only the last wave of a hurt sentinel is shifted.
        // It moves by 64, half the spacing, and its pillars come up in the gaps the first wave
        // left around him.
        wave(foe.pos.x + (hurt && !_waves ? APART / 2 : 0));
      }
      if (!_waves && up()) glide();
      break;
    case "stones"_s:
      if (_next > 0) break;
      if (_thrown == 4)
        glide();
      else if (foe)
        hurl();
      break;
    case "motes"_s:
      if (up()) loose_motes(), _set_state("rest", 1.1);
      break;
    default: lost();
    }
    spare(in("glide")); // past him, to where there is room
  }
  void next_attack() {
    // The stones get a weight of 0 until all four have grown back, which leaves chant and motes to
    // choose from.
    bool whole = std::all_of(std::begin(_stones), std::end(_stones), [](double s) { return s >= 1; });
    switch (State(any({{"chant"}, {"stones", double(whole)}, {"motes"}}))) {
    case "chant"_s: _waves = hurt ? 2 : 1, _next = 0; return _set_state("chant", .5, {"teleport_in", -6, .6});
    case "stones"_s: _thrown = 0, _next = .6; return _set_state("stones", hurt ? 2 : 2.6, {"switch", -6, .6});
    default: _set_state("motes", .7, {"charge_shot", -8, .6});
    }
  }
  void glide() { // to the side where there is more room
    if (!foe) return _set_state("rest", .5);
    // In an arena from 0 to 1000 with him at 600, there is 600 on the left against 400 on the
    // right, so it goes left, to somewhere between 280 and 380.
    int side = foe.pos.x - arena.left > arena.right - foe.pos.x ? -1 : 1;
    _to = arena.in(foe.pos.x + side * rnd.real(220, 320), 70);
    _set_state("glide", 2.2, {"ignite", -14, 1.4});
  }
  void wave(double x) {
    play({.snd = {{"charge_shot", -10, 1.5}}}, pos);
    for (int i = 0; i < (hurt ? 5 : 3); i++) {
      // The halves are whole-number divisions: i from 0 to 4 gives 0, 128, -128, 256 and -256, so
      // the first pillar stands at x and the rest spread out in pairs.
      double at = x + APART * (i % 2 ? 1 : -1) * double((i + 1) / 2);
      if (at > arena.left - 20 && at < arena.right + 20)
        marks.push_back({.at = {at, arena.floor}, .wait = .95, .live = .6, .half = 22, .high = PILLAR, .loose = true});
    }
  }
  void falls(const Mark &m) override { play({.snd = {{"impact", -8, 1.6}}}, m.at); }

  // The path is a flat ellipse about 6 above its middle, with the stones a quarter turn apart.
  // hurl() and the drawing both use it, so a shot leaves from where its stone was seen.
  Vec2 stone_at(int i) const {
    double a = 1.3 * _t + TAU * i / 4;
    return {40 * std::cos(a), -6 + 14 * std::sin(a)};
  }
  void hurl() {
    Vec2 from = pos + stone_at(_thrown);
    _stones[_thrown++] = 0, _next = hurt ? .36 : .5;
    fire(from, aim(from, foe.pos) * 340, ROCK);
    play({.snd = {{"blaster", -6, .6}}}, from);
  }
  void loose_motes() {
    int n = hurt ? 7 : 5;
    // The motes fan out evenly, 1.1 to either side of straight up. With five of them that is .55
    // between neighbours.
    for (int i = 0; i < n; i++)
      _motes.push_back({fire(pos - Vec2{0, 72}, polar(-PI / 2 - 1.1 + 2.2 * i / (n - 1), 260), MOTE)});
    play({.snd = {{"teleport_in", -8, 1.4}}}, pos);
  }
  void steer_motes() { // they hang in the air, then fly where he is
    // Motes whose shot is gone are taken out first, so the loop below can use each shot without
    // asking.
    std::erase_if(_motes, [](const Mote &m) { return !m.shot; });
    for (Mote &m : _motes) {
      Shot &s = *m.shot.get();
      // The drag depends on dt, so the frame rate doesn't change it. By .75 seconds a mote has
      // slowed from 260 to about 14. Its one turn is used up at that moment even if there is no
      // foe, and then it just keeps its course.
      if ((m.age += dt) < TURNS)
        s.velocity = s.velocity * std::pow(.02, dt);
      else if (!std::exchange(m.turned, true) && foe)
        s.velocity = aim(s.pos, foe.pos) * 300;
    }
  }
  // The tell rises over the last .5 of the countdown to each throw: with .25 left it is .5. A hurt
  // sentinel waits only .36 between stones, so there it starts at .28.
  double _tell_k() override { // before each stone
    return in("stones") && _thrown < 4 && hp > 0 ? clamp(1 - _next / .5, 0, 1) : Boss::_tell_k();
  }
  void _death_shudder(double k) override {
    Boss::_death_shudder(k);
    // The lamp flickers thirteen times a second. It is dark for .3 of each flicker at first and .9
    // at the end, and what light is left fades too.
    _lamp = mod(13 * _t, 1) < .3 + .6 * k ? 0 : 1 - k;
  }

  void _draw_body(Pen &p) override {
    Pen still = p;
    // The copy always faces one way, so its runes and the circling stones aren't mirrored when it
    // turns to him.
    still.dir = still.faces = 1;
    double bob = std::round(std::sin(2.2 * _t));
    _light->tint = {.4 * _lamp, .55 * _lamp, .5 * _lamp};
    still.blob({0, FOOT - 1}, {27, 4}, fade(LAMP, .3 + .1 * std::sin(9 * _t)));
    // Called twice, before and after the obelisk, so the stones pass behind and in front of it.
    // Those below the ellipse's centre count as the near ones.
    auto stones = [&](bool front) {
      for (int i = 0; i < 4; i++)
        if (Vec2 at = stone_at(i); _stones[i] > .05 && (at.y > -6) == front) {
          bool next = in("stones") && i == _thrown;
          if (next) still.halo(at, 14, fade(LAMP, .5));
          Color c = front ? Color{} : Color{.7, .7, .75};
          still.blit(
            "sentinel_stone", {i, next && int(14 * _t) % 2}, paint_stone, at + Vec2{0, bob}, 0, fade(c, _stones[i]));
        }
    };
    stones(false);
    // Rounding turns 0 to 1 into the three pictures: it changes to 1 at .25 and to 2 at .75.
    still.blit("razer_sentinel", {int(2 * _lit + .5)}, paint_obelisk, {0, -8 + bob});
    if (_lamp > .1) {
      double r = 3 + 1.6 * _lamp + .6 * std::sin(23 * _t);
      still.halo({0, -71 + bob}, 8 + 9 * _lamp, fade(LAMP, .5))
        .disc({0, -70 + bob}, r, LAMP)
        .disc({0, -70 + bob}, .5 * r, "#e8fff8");
    }
    still.blit("sentinel_cage", {}, paint_cage, {0, -71 + bob});
    stones(true);

    Pen room = p.room();
    // A standing pillar is three bars laid over each other, the narrowest and palest on top.
    // Before that a dotted line climbs from the floor as the warning grows, up to .35 of the
    // height, or 91.
    for (const Mark &m : marks)
      if (double k = m.stands(); k > 0) {
        double w = 15 * (.6 + .4 * k) + int(30 * _t) % 2;
        for (auto [part, c] :
          {std::pair{1.25, fade(LAMP, .28 * k)}, {1., fade(LAMP, .65 * k)}, {.45, Color{.92, 1, .97, .9 * k}}})
          room.rect({m.at.x - w * part, m.at.y - PILLAR, 2 * w * part, PILLAR}, c);
      } else if (m.t < m.wait)
        for (int y = 6; y < PILLAR * .35 * m.warns(); y += 6) room.rect({m.at.x - 1, m.at.y - y, 2, 2}, fade(LAMP, .5));
  }
};
const Rows<BossRow> here{boss<RazerSentinel>(SHEET)};
} // namespace
