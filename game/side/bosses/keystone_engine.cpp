// The Gate Engine: hangs under the roof and never moves. Its heat melts shots, unless cold ones choke the vents that
// stand on the floor below and flare by turns; each that is frozen opens the core further.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/rooms/grid.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/player/player.hpp"

namespace {
// Runs a fixed boss whose armour depends on three floor vents. settle() hangs it under the roof
// and adds the vents, which then step through their own cycle of idling, warning and flaring until
// a cold shot freezes them. The engine doesn't keep a count: frozen() asks the vents anew for each
// blow and each picture, and take_hit() scales the damage by the answer. Its own attacks, a fan of
// bolts, falling sparks and summoned guards, run on separate timers in fight(), so they may
// overlap. Rage speeds up both the engine and its vents.
constexpr Color COLD = "#9fe8ff", SPARK = "#c58bff", FLAME = "#fff0c8";
constexpr double MELTS = .12, SPACING = 7 * TILE, PILLAR = 6 * TILE, CHOKED = 7, TELL = .6;
constexpr Vec2 CRADLE{0, 38};
const ShotSpec BOLT{.lifetime = 3, .color = COLD, .radius = 6},
  DRIFTING{.lifetime = 4, .color = SPARK, .radius = 7, .fall = 160};

const Sheet SHEET{.key = "keystone_engine",
  .boss_name = "The Gate Engine",
  .max_hp = 90,
  .size = {120, 96},
  .color = "#e4e8f0",
  .burst_color = COLD,
  .death_line = "The cradle lets go of the key. Somewhere above, a smaller ship is already undocking.",
  .staggerable = false,
  .flies = true,
  .start = {"works", 9},
  .head = {0, -38},
  .blast = {10, {20, 80}, {14, 30}, COLD, "#ffd8a0"},
  .slides = false};

Canvas paint_engine(const int *k) { // whether it is hot
  Ramp white = material_ramp("#c4cad6"), steel = material_ramp("#7a8094"),
       key{"#0a3a34", "#14625a", "#2aa08e", "#5fe0c4", "#b8fff0", "#ffffff"};
  Color core = k[0] ? Color("#fff8e0") : Color("#bfe8ff"), halo = k[0] ? Color("#ff9a3a") : Color("#4a9ad8");
  Canvas c(148, 136, {74, 58});
  // Each piece is shaped on a canvas of its own and outlined before it is laid down, so that
  // neighbours keep a dark edge between them. The part has no origin, hence the shift by -74, -58
  // to the corner of the whole.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(148, 136, {74, 58}), part(148, 136);
    mask.poly(points, INK);
    plate(part, mask, ramp, {.grain = .25, .seed = seed});
    c.put(part.outline(INK), -74, -58);
  };
  for (int x : {-40, 0, 40}) solid({{x - 5, 4}, {x + 5, 4}, {x + 4, 46}, {x - 4, 46}}, steel, 2);
  solid({{-62, -50}, {62, -50}, {54, 4}, {28, 24}, {-28, 24}, {-54, 4}}, white, 3);
  for (int i = 0; i < 8; i++) { // ribs
    int x = -49 + 14 * i;
    // Leaves the middle free for the core: of the eight places from -49 to 49, only -49, -35, 35
    // and 49 get a rib.
    if (abs(x) < 28) continue;
    c.rect(x, -44, 3, 38, white[1]).rect(x + 3, -44, 1, 38, white[5]);
  }
  solid({{-60, -56}, {60, -56}, {62, -48}, {-62, -48}}, steel, 4);
  c.disc(0, -14, 27, white[1])
    .disc(0, -14, 25, steel[1])
    .disc(0, -14, 23, "#14161e")
    .disc(0, -14, 20, darken(halo, .45))
    .disc(0, -14, 17, halo)
    .disc(0, -14, 13, core)
    .disc(-4, -18, 4, Color{});
  for (int i = 0; i < 12; i++) {
    Vec2 at = Vec2{0, -14} + polar(i * PI / 6) * 26;
    c.rect(int(at.x) - 1, int(at.y) - 1, 2, 2, white[5]);
  }
  for (int s : {-1, 1})
    solid({{22. * s, 18}, {9. * s, 20}, {5. * s, 44}, {9. * s, 62}, {15. * s, 60}, {13. * s, 44}}, steel, 6);
  Canvas gem(148, 136, {74, 58}), part(148, 136); // the key
  gem.poly({{0, 24}, {9, 40}, {0, 58}, {-9, 40}}, INK);
  dome(part, gem, key, 6, {.grain = .1});
  c.put(part.outline(INK), -74, -58).line({0, 26}, {0, 56}, "#b8fff0").line({-8, 40}, {8, 40}, "#5fe0c4");
  return c.outline(INK);
}
Canvas paint_vent(const int *k) { // whether it is frozen
  Ramp steel = material_ramp("#aab0c0"), ice = PIX::ramp_colors("ice");
  Canvas c(68, 34, {34, 22}), mask(68, 34, {34, 22});
  mask.poly({{-25, -5}, {25, -5}, {28, 8}, {-28, 8}}, INK);
  plate(c, mask, steel, {.grain = .3, .seed = 2});
  for (int i = 0; i < 7; i++)
    c.rect(-22 + 7 * i, -2, 4, 7, k[0] ? Color(ice[3]) : Color("#1a1420"))
      .rect(-22 + 7 * i, -2, 4, 1, k[0] ? Color(ice[5]) : Color("#ff9a3a"));
  if (k[0])
    for (int i = 0; i < 6; i++) {
      double x = -22 + 9 * i, tall = 7 + 8 * PIX::noise(i, 2, 81);
      fill_poly(c, {{x - 4, -4}, {x + 3 - i % 2 * 5, -4 - tall}, {x + 5, -4}}, {ice[2], ice[3], ice[4], ice[5]}, .1);
    }
  return c.outline(INK);
}

// A grate that warns, then flares six cells high. Only cold chokes it, for a while. Level shots fly over it, but for
// cold ones, which sink into the next grate that is open.
struct Vent : Body, Hittable {
  enum Phase : uint8_t { IDLE, WARNS, FLARES, FROZEN } phase = IDLE;
  double left = 2, rate = 1, _t = 0;
  bool burnt = false, _over = false;
  std::function<void()> choked;

  Vent() {
    shapes = {Shape::box(48, 20, {0, -4})};
    layer = 4;
  }
  void go(Phase to, double secs, Cue::Snd snd) {
    phase = to, left = secs;
    play({.snd = {snd}}, pos);
  }
  void step(double dt) override {
    _t += dt;
    // Rage hurries the flares through rate, but ice thaws at its own pace, so a choked vent stays
    // worth the same 7 s however late the fight is.
    left -= dt * (phase == FROZEN ? 1 : rate);
    if (phase == FLARES) {
      Player *p = player();
      // He is burnt within .9 of a tile to either side and up to six tiles above the grate. The
      // flag allows one burn for each flare; it is cleared as the next one starts.
      if (Vec2 d = p ? p->pos - pos : Vec2{}; p && !burnt && abs(d.x) < .9 * TILE && d.y < 0 && d.y > -PILLAR)
        burnt = true, p->hurt(1, pos);
      if (rnd.chance(.6))
        PFX::sparks(*parent(), pos + Vec2{rnd.real(-10, 10), -rnd.real(0, PILLAR)}, FLAME, {0, -1}, 1, 120, 30);
    }
    if (left > 0) return;
    switch (phase) {
    case IDLE: return go(WARNS, .9, {"hiss", -12, .8});
    case WARNS: burnt = false; return go(FLARES, 1.3, {"charge_shot", -6, .5});
    case FLARES: phase = IDLE, left = 2.6; return;
    case FROZEN: PFX::smoke(*parent(), pos, "#dfefff", 6, 30); go(IDLE, 1.2, {"ice_crack", -4, .7});
    }
  }
  // Gives the verdict of the latest take_hit(), so it means something only when asked after that
  // call for the same shot.
  bool lets_through() const override { return _over; }
  void take_hit(const Impact &hit) override {
    double above = pos.y - 8 - hit.at.y;
    // True if the shot sinks by less than its height above the grate over the next 56 px. A level
    // one passes at any height; one falling at 45 degrees from 6 px up doesn't, as 56 is more than
    // 6.
    bool aims_on = hit.velocity.y * 56 < above * abs(hit.velocity.x); // not at this one
    // Above the grate other shots fly on, while a cold one is caught, unless this vent is frozen
    // already and the shot is on its way past. A cold shot aimed right at a frozen vent starts its
    // 7 s again.
    _over = above > 0 && (hit.effect != "freeze" || (phase == FROZEN && aims_on));
    if (_over) return;
    if (hit.effect != "freeze") {
      PFX::sparks(*parent(), hit.at, "#ffd8a0", {0, -1}, 4, 80, 60);
      if (hit.ricochet) hit.ricochet();
      return;
    }
    PFX::burst(*parent(), pos,
      {.tex = "mote",
        .amount = 18,
        .lifetime = .8,
        .radius = 16,
        .spread = 90,
        .speed = {30, 90},
        .gravity = {0, 160},
        .colors = {{}, "#bfefff", {"#6ab8e8", .5}}});
    go(FROZEN, CHOKED, {"impact", -2, 1.5});
    if (choked) choked();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    if (phase == FLARES) {
      double w = 18 + 3 * std::sin(40 * _t);
      for (auto [part, c] :
        {std::pair<double, Color>{1.3, {1, .6, .2, .25}}, {1, {1, .85, .55, .4}}, {.6, {1, .95, .8, .75}}, {.2, {}}})
        p.rect({-w * part, -PILLAR, 2 * w * part, PILLAR - 6}, c);
      for (int i = 0; i < 6; i++) p.disc({w * std::sin(9 * _t + 2 * i), -mod(260 * _t + 32 * i, PILLAR)}, 4, "#fff8e8");
    }
    if (phase == WARNS)
      p.floor_mark({0, -8}, .9 * TILE, 1 - left / .9, "#ffc05a")
        .dome({0, -7}, 14, 6 + 10 * (1 - left / .9), fade("#ff9a3a", int(12 * _t) % 2 ? .8 : .4));
    p.blit("engine_vent", {phase == FROZEN}, paint_vent);
  }
};

struct GateEngine : Boss {
  std::vector<Ref<Vent>> _vents;
  double _next = 2, _sparks = 4, _angle = 0;
  Repeat _fan;
  bool _told = false; // how heat and vents belong together, once in a fight

  void settle() override { // it hangs, and its vents work, before anybody comes
    // The roof comes first: the floor rays start just below the hanging body, so it has to be in
    // place. Where a ray finds no floor there is simply no vent on that side.
    later(*this, [this] {
      if (auto roof = ray(pos, pos - Vec2{0, 1600}, 1, {.one_way = false})) pos.y = roof->at.y + size.y / 2 + 2;
      for (int k : {-1, 0, 1})
        if (auto floor =
              ray(pos + Vec2{k * SPACING, size.y / 2 + 8}, pos + Vec2{k * SPACING, 1200}, 1, {.one_way = false}))
          _vents.push_back(parent()->add<Vent>([&](Vent &v) {
            // Starts of 1.5, 2.4 and 3.3 s set the three apart. A whole round takes 2.6 + .9 + 1.3
            // = 4.8 s at rate 1, so the shift lasts until one is frozen.
            v.pos = floor->at - Vec2{0, 6}, v.left = 1.5 + .9 * (k + 1);
            v.choked = [this] { tell("The vent chokes. The heat around the engine core drops."); };
          }));
    });
  }
  int frozen() const {
    // The references may be empty once vents are freed, so each is tested before its phase is
    // read.
    return int(std::count_if(
      _vents.begin(), _vents.end(), [](const Ref<Vent> &v) { return v && v.get()->phase == Vent::FROZEN; }));
  }
  void tell(const char *what) {
    if (!std::exchange(_told, true)) toast_now(what);
  }

  void fight() override {
    announce();
    velocity = {};
    for (auto &v : _vents)
      if (v) v.get()->rate = rage;
    if (!foe) return;
    // Remembers the side of the mark before the clock moves on, so the sound plays once, in the
    // step that crosses TELL.
    bool early = _next > TELL;
    _next -= dt * rage;
    if (early && _next <= TELL && !_fan.left) play({.snd = {{"charge_up", -6, .6}}}, pos);
    // Aims once, at where he is now, and starts .7 to one side. Seven bolts .23 apart then sweep
    // from -.7 to +.68, and the fourth goes almost straight at that spot. The clock runs on
    // meanwhile, but a new fan waits for the old one to finish.
    if (_next <= 0 && !_fan.left) _next = 4.5, _fan.left = 7, _angle = angle(foe.pos - pos - CRADLE) - .7;
    if (_fan.due(dt, .12)) {
      fire(pos + CRADLE, polar(_angle, 330), BOLT);
      _angle += .23;
      play({.snd = {{"blaster", -8, .6}}}, pos);
    }
    if (due(_sparks, dt * rage, 5.5)) {
      for (int i : {-1, 0, 1}) fire({foe.pos.x + 70 * i, pos.y + size.y / 2}, {0, 120}, DRIFTING);
      play({.snd = {{"teleport_in", -10, 1.3}}}, pos);
    }
    // Each name counts once. If one blow takes it from above a half to below a quarter, the first
    // pair comes now and the second in the next step.
    if ((left < .5 && once("guards")) || (left < .25 && once("more guards"))) {
      for (int side : {-1, 1}) summon("trooper", {arena.in(pos.x + 1.3 * SPACING * side, 30), foe.pos.y - 20});
      play({.snd = {{"door", 0, .8}}}, pos);
    }
  }

  // Only heat and cold decide what a blow does.
  void take_hit(const Impact &hit) override {
    if (turned(hit)) return;
    int cold = frozen();
    if (cold) {
      PFX::sparks(*parent(), hit.at, COLD, {0, 1}, 6, 140, 60);
      // One frozen vent lets the full damage in, two half as much again, three twice as much: a
      // blow of 10 does 10, 15 or 20. With none frozen it would do 1.2.
      return lose(*this, hit, hit.damage * (1 + .5 * (cold - 1)));
    }
    play({.snd = {{"hiss", -8, 1.6}}, .boom = {6, "#ffd8a0"}}, hit.at);
    tell("Your shots melt in the heat round the core.");
    lose(*this, hit, hit.damage * MELTS);
  }
  double _tell_k() override { return _fan.left || _dying || !_announced ? 0 : _tell_from(_next, 2000, TELL); }
  void leave() override {
    // The vents were added to the room, not to the engine, and their callback holds a pointer to
    // it. So they are freed here and at its death.
    for (auto &v : _vents)
      if (v) v.get()->free();
    Boss::leave();
  }
  void _death_started() override {
    for (auto &v : _vents)
      if (v) v.get()->free();
  }

  void _draw_body(Pen &p) override {
    Pen q = p;
    // Drawn without mirroring, so the engine doesn't flip when he walks past beneath it.
    q.dir = q.faces = 1;
    bool hot = !frozen();
    for (int x : {-40, 40}) q.line({x, -52}, {x, -90}, "#14161e", 7).line({x, -52}, {x, -90}, "#5a6072", 3);
    q.blit("gate_engine", {hot}, paint_engine, {0, 10});
    q.halo({0, -14}, (hot ? 48 : 30) + 4 * std::sin(6 * _t), fade(hot ? Color("#ffb060") : COLD, .35));
    if (hot)
      drift(6, .7, _t, [&](int i, double k) {
        q.line({(i - 2.5) * 12 + 3 * std::sin(9 * _t + i), -44 - 30 * k}, {(i - 2.5) * 12, -36 - 30 * k},
          fade("#ffd8a0", .5 * (1 - k)), 2);
      });
    if (double k = _tell_k(); k > 0) q.halo(CRADLE, 8 + 16 * k, fade(COLD, .7 * k));
  }
};
const Rows<BossRow> here{boss<GateEngine>(SHEET)};
} // namespace
