// The Cantor: a glass insect that sings on the beat of its room's ledges. It tolls a ring of shards on each, drones
// notes at him on the halves, and sheds husks that burst when their beat has come. Rage never hurries the song.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/calls.hpp"

namespace {
constexpr Color CRYSTAL = "#b890ff", CORE = "#f0e0ff", DARK = "#3a2a5a";
const ShotSpec SHARD{.lifetime = 2.6, .color = CRYSTAL, .radius = 6},
  BURST{.lifetime = 1.8, .color = CRYSTAL, .radius = 6},
  NOTE{.lifetime = 2.4, .color = CORE, .accent = CRYSTAL, .radius = 8};

const Sheet SHEET{.key = "cantor",
  .boss_name = "The Cantor",
  .max_hp = 220,
  .size = {96, 52},
  .color = CRYSTAL,
  .burst_color = CORE,
  .death_line = "The Cantor stops in the middle of a bar, and comes apart, note by note. Somewhere a minute goes on.",
  .flies = true,
  .start = {"wake", 1.6},
  .head = {38, 12},
  .blast = {12, {20, 60}, {10, 22}, CORE, CRYSTAL}};

// Cut glass: flat facets about a few points, each lit in its own way.
void facets(Canvas &on, const std::vector<Vec2> &edge, Vec2 middle, const Ramp &ramp, int seed) {
  // The copy has the size and origin of the target, so the same points fit both; the last line
  // undoes that origin when it lays the copy on.
  Canvas c(on.width, on.height, {on.ox, on.oy});
  for (size_t i = 0; i < edge.size(); i++) {
    Vec2 a = edge[i], b = edge[(i + 1) % edge.size()], out = unit((a + b) / 2 - middle);
    // The light comes from the upper left, as y grows downward: a facet that looks toward (-.6,
    // -.8) has .52 + .144 + .256 = .92 before the noise, one that looks the other way .12. The
    // noise takes the facet's index and the seed.
    double shade = .52 - .24 * out.x - .32 * out.y + .14 * (PIX::noise(int64_t(i), 1, seed) - .5);
    c.poly({a, b, middle}, [&](double, double, int x, int y) {
      return pick(ramp, shade + .1 * (1 - distance(Vec2{x, y}, middle) / 40), x, y);
    });
  }
  // Takes the top three colours of the ramp in turn, so a ramp needs three or more.
  for (size_t i = 0; i < edge.size(); i++) c.line(edge[i], middle, ramp[ramp.size() - 1 - i % 3]);
  // Outlined before it is laid on, so that a ring keeps a dark edge against the ring under it.
  on.put(c.outline(INK), -on.ox, -on.oy);
}
Canvas paint_body(const int *k) { // how it blazes, in quarters
  Ramp glass = hue_ramp(lighten(CRYSTAL, .06 * k[0]), 8), dark = hue_ramp(DARK, 6);
  Canvas c(124, 68, {62, 34});
  // Five rings of glass, smaller toward its end.
  for (int i = 0; i < 5; i++) {
    // From the tail at x = 46 with r = 7 to x = -6 with r = 15.8. The small ones come first, so
    // that the bigger ones overlap them.
    double x = 46 - 13 * i, r = 7 + 2.2 * i;
    facets(c,
      {{x - r, -r * .4}, {x - r * .3, -r}, {x + r * .7, -r * .8}, {x + r, 0}, {x + r * .5, r * .9}, {x - r * .5, r}},
      {x - 2, -3}, i % 2 ? hue_ramp(darken(CRYSTAL, .2), 8) : glass, i);
  }
  facets(c, {{-30, -6}, {-20, -20}, {4, -20}, {10, -4}, {2, 16}, {-22, 17}}, {-12, -5}, glass, 9);
  for (int i = 0; i < 3; i++) c.line({-16. + 7 * i, -16}, {-18. + 8 * i, 14}, dark[2]);
  facets(c, {{-54, -2}, {-48, -16}, {-34, -20}, {-24, -10}, {-26, 8}, {-42, 11}}, {-40, -6},
    hue_ramp(darken(CRYSTAL, .12), 8), 5);
  c.poly({{-55, 1}, {-62, 6}, {-48, 9}}, dark[3]); // its mouth
  for (auto [x, y, r] : {std::array{-47, -10, 5}, {-36, -13, 4}})
    c.disc(x, y, r + 1, INK).disc(x, y, r, CORE).disc(x, y, r - 2.6, k[0] > 2 ? Color{} : Color(DARK));
  for (int s : {0, 1}) c.line({-44. + 6 * s, -19}, {-56. + 12 * s, -33}, CORE, 2).disc(-56 + 12 * s, -32, 2, CRYSTAL);
  return c.outline(INK);
}
Canvas paint_wing(const int *k) { // how it blazes; its root at the lower left
  Canvas c(104, 60, {52, 30});
  std::vector<Vec2> edge{{-50, 24}, {-20, -8}, {20, -26}, {48, -28}, {44, -8}, {16, 10}, {-24, 26}};
  double light = .3 + .14 * k[0];
  c.poly(edge, [&](double dx, double dy, int x, int y) {
    // Ribs fan out from the root at (-52, 24): the angle is cut into steps of 1/26, and one step
    // in four is a rib. Cross veins stand 19 apart; x + 60 stays above zero on the wing, so the
    // remainder is not negative.
    bool vein = int(std::atan2(y - 24, x + 52) * 26) % 4 == 0 || (x + 60) % 19 == 0;
    return fade(vein ? Color(CORE) : mix(Color("#d8b8ff"), Color("#8ad8ff"), clamp(.5 + dx / 2 + dy / 4, 0, 1)),
      vein ? light + .3 : light);
  });
  for (size_t i = 0; i < edge.size(); i++) c.line(edge[i], edge[(i + 1) % edge.size()], fade(CORE, .9));
  return c;
}

// fight() finds the halves of the beat. "sing" flies to the perch, tolls on the downbeat, and asks
// sing_on() on a half whether to moult or to drone; "drone" goes back to "sing" when its notes are
// spent. Husks are counted down outside the states, so they also burst while it drones. begin()
// has to come first, as fight() uses the wings it fetches.
struct Cantor : Boss {
  struct Husk {
    Vec2 at;
    int beats; // until it bursts
  };
  std::vector<Husk> _husks;
  Vec2 _perch;
  // Time until the next drone and the next husk. They run only in "sing", and faster with rage: at
  // a rage of 1.25 the first drone is due after 4 seconds of singing, not 5.
  double _drone = 5, _moult = 8;
  int _notes = 0, _tolls = 0;
  std::optional<bool> _first; // half of the beat
  HitPart *_wings[2] = {};

  bool begin() override {
    _perch = foe ? foe.pos + Vec2{180, -140} : pos - Vec2{0, 110};
    for (HitPart *&wing : _wings) wing = &part(0), wing->shapes = {Shape::box(104, 30)}, wing->touch = 0;
    return true;
  }
  void fight() override {
    announce();
    // A half begins when this answer differs from the last frame's: .49 to .51 is a half, .98 to
    // .02 is a half and a downbeat. An empty _first differs from both answers, so the first frame
    // counts as a half too.
    bool first = beat() < .5, half = _first != first, down = half && first;
    _first = first;
    switch (_state) {
    case "wake"_s:
      steer({0, -60}, 2);
      then("sing", 1);
      break;
    case "sing"_s:
      if (foe) face();
      _perch = into_sight(_perch);
      // The arena has the last word, after into_sight(), so that the perch stays off roof and
      // floor wherever he stands.
      _perch = {arena.in(_perch.x, 60), clamp(_perch.y, arena.roof + 50, arena.floor - 60)};
      // Full speed from 104 away, then slower with the distance: 100 at 40, so it settles on the
      // perch and does not overshoot much.
      steer(aim(pos, _perch) * min(2.5 * distance(pos, _perch), 260), 3);
      _drone -= dt * rage, _moult -= dt * rage;
      if (down) toll();
      if (half && up() && foe) sing_on();
      break;
    case "drone"_s: {
      steer({}, 4);
      // Without a foe no note is spent, and the drone waits for him.
      if (!half || !foe) break;
      Vec2 way = aim(pos, foe.pos);
      fire(pos + way * 40, way * 330, NOTE);
      // Read before the count goes down: three notes sound at 1, .9 and .8.
      play({.snd = {{"shot_ice", -6, .7 + .1 * _notes}}}, pos);
      if (--_notes <= 0) _set_state("sing", 1);
      break;
    }
    default: lost();
    }
    if (down) ring_husks();
    for (int i : {0, 1}) { // they spread backward
      Vec2 middle = wing(i, lift(i));
      _wings[i]->turn = -direction * (lift(i) - .49);
      // The wings are drawn with a flipped pen, so x is negated here to bring the hit boxes to the
      // same side.
      _wings[i]->put(at(-middle.x, middle.y));
    }
  }
  static double lift(int i) { return -.35 + .42 * i; }
  // The middle of a wing whose root sits at (-4, -12) or (4, -12) and which is turned about that
  // root. Hit box and drawing both use it; change it for both.
  static Vec2 wing(int i, double turn) { return Vec2{-4. + 8 * i, -12} + Vec2{48, -20}.turned(turn); }
  void toll() {
    int n = hurt ? 10 : 7;
    double turn = rnd.real(0, TAU);
    for (int i = 0; i < n; i++) {
      Vec2 way = polar(turn + TAU * i / n);
      fire(pos + way * 30, way * (hurt ? 190 : 160), SHARD);
    }
    play({.snd = {{"gong", -10, 1.6}}}, pos);
    // The count goes up even without a foe. The first, third and fifth toll choose a new perch,
    // those between leave it be.
    if (_tolls++ % 2 || !foe) return;
    double side = rnd.chance(.5) ? -1 : 1;
    _perch = foe.pos + Vec2{side * rnd.real(140, 260), -rnd.real(120, 170)};
  }
  void sing_on() {
    // A husk goes before a drone when both are due; the drone then waits for a later half.
    if (_moult <= 0) {
      _moult = hurt ? 7 : 10;
      // ring_husks() runs later in the same frame. Shed on a downbeat, the husk drops to 1 at once
      // and bursts a beat later; shed in the middle of a beat, it has a beat and a half.
      _husks.push_back({pos, 2});
      if (hurt) _husks.push_back({{arena.in(pos.x + rnd.real(-160, 160), 30), pos.y + 40}, 3});
      play({.snd = {{"web_tear", -2, .7}}, .sparkle = {12, 26, 0, CORE}}, pos);
    } else if (_drone <= 0) {
      _drone = hurt ? 5 : 7, _notes = hurt ? 4 : 3;
      // The 99 only has to outlast the notes, for it is their count that ends the drone. The first
      // one sounds on the next half.
      _set_state("drone", 99, {"charge_up", -8, 1.4});
    }
  }
  void ring_husks() {
    for (Husk &h : _husks) {
      if (--h.beats > 0) continue;
      for (int i = 0; i < 8; i++) {
        // Eight ways, 45 degrees apart, turned by .2 so that none runs quite level or upright.
        Vec2 way = polar(TAU * i / 8 + .2);
        fire(h.at + way * 10, way * 210, BURST);
      }
      play({.snd = {{"ice_crack", -4, 1.3}}, .sparkle = {14, 20, 0, CRYSTAL}}, h.at);
    }
    // Taken out after the loop, since erasing within it would spoil the iteration.
    std::erase_if(_husks, [](const Husk &h) { return h.beats <= 0; });
  }
  double _tell_k() override { // each toll is announced
    // Grows over the last fifth of the beat: 0 at .8, .5 at .9, full as the toll comes.
    return hp <= 0 || _dying || held() || !in("sing") ? 0 : clamp((beat() - .8) / .2, 0, 1);
  }
  void _death_blast() override { _husks.clear(), Boss::_death_blast(); }

  void _draw_body(Pen &p) override {
    // In the drone it flares to 1 on each half, when a note goes out, and sinks to .5 before the
    // next.
    double blaze = in("drone") && !held() ? 1 - mod(beat(), .5) : _tell_k();
    int glow = int(std::lround(4 * blaze));
    if (!_dying)
      for (const Husk &h : _husks) { // the skin it has left
        Vec2 at = h.at - pos;
        bool next = h.beats <= 1;
        double r = 30 + (next ? 6 * beat() : 0);
        Pen q = p.room(h.at);
        q.halo({}, r + 10, fade(CRYSTAL, next ? .5 : .25));
        // The body's pen mirrors x, so the offset is multiplied by its direction to cancel that.
        // Otherwise the husk would jump across when the Cantor turns.
        p.blit("cantor_body", {0}, paint_body, at * Vec2{p.dir, 1}, 0, {1, 1, 1, next ? .65 : .4});
        q.ring({}, r, fade(CORE, .7), 2);
        for (int i = 0; i < h.beats; i++) q.disc({-6. * (h.beats - 1) + 12 * i, -r - 8}, 3, CORE);
      }
    p.halo({}, 60 + 16 * blaze, fade(CRYSTAL, .15 + .2 * blaze));
    for (int i : {0, 1}) {
      Pen q = p;
      q.dir = -p.dir, q.faces = 1;
      double a = lift(i) + (.1 + .12 * blaze) * std::sin(50 * _t + i);
      q.blit("cantor_wing", {glow}, paint_wing, wing(i, a), a);
    }
    for (int i = 0; i < 3; i++) {
      Vec2 hip{4. + 10 * i, 10}, foot = hip + Vec2{-4. + 4 * i, 18 + 2 * std::sin(3 * _t + i)};
      p.limb({hip, mix(hip, foot, .5) + Vec2{6, 0}, foot}, 5, 3, INK)
        .limb({hip, mix(hip, foot, .5) + Vec2{6, 0}, foot}, 3, 1, CRYSTAL);
    }
    p.blit("cantor_body", {glow}, paint_body, {0, 2 * std::sin(3 * _t)});
    if (in("drone") && !_dying)
      for (int i = 0; i < 3; i++) { // its voice
        double k = mod(2 * _t + i / 3., 1);
        p.arc({58, 2}, 8 + 34 * k, -.8, .8, fade(CORE, .8 * (1 - k)), 3);
      }
  }
};
const Rows<BossRow> here{boss<Cantor>(SHEET)};
} // namespace
