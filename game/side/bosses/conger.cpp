// The Conger: lives under a mudflat with five holes. Mud swells and bubbles where it will strike out of one; it stays
// up for a while and spits. Every third time it thrashes about below, and once it is hurt its tail comes out of another
// hole.
#include "game/fx/particles.hpp"
#include "game/services/rooms/grid.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/room/level.hpp"

namespace {
// Runs a boss that strikes out of five holes, and paints it, its holes and its corpse. A Mudflat
// node finds the holes and outlasts the fight; Conger has it made in settle() and copies the holes
// in begin(), and from then on park() derives its place from _hole, _lean and _out. fight() goes
// round from hidden through tell, strike, up and sink, with a thrash in place of every third
// round. The drawing uses the same values, with the holes taken relative to pos.
constexpr Color SKIN = "#5a6a74", BELLY = "#b8b8a8", MOUTH = "#6a2a30", MUD = "#6a5644", LIGHT = "#7a9aa8",
                FRILL = "#c8506a";
constexpr int HOLES = 5, EVERY = 9 * TILE;
// With _out at 0 the head lies BELOW, 30 px under the hole; at 1 it is 120 above it. At .5, the
// threshold for blocking and for the neck's parts, it is 45 above.
constexpr double RISE = 150, TAIL_RISE = 96, BELOW = 30, LASH = 36;
const ShotSpec CLOD{.lifetime = 2, .color = MUD, .radius = 6, .look = "stone", .fall = 900},
  SPIT{.lifetime = 2.6, .color = MUD, .accent = BELLY, .radius = 7, .fall = 900},
  SPOUT{.lifetime = 2.4, .color = MUD, .radius = 7, .fall = 900};

void lies(Pen &p);
const Sheet SHEET{.key = "conger",
  .boss_name = "The Conger",
  .max_hp = 180,
  .size = {48, 46},
  .color = SKIN,
  .burst_color = LIGHT,
  .death_line =
    "The Conger lies across the green, all of it, from the first hole to the fifth. The tide will see to it.",
  .flies = true,
  .room = {42, 14},
  .start = {"wake", 1.4},
  .tells = {{"tell", .85}},
  .blast = {12, {20, 60}, {10, 22}, MUD, SKIN},
  .slides = false,
  .stays = 1,
  .remains = lies};

// It looks to the left.
Canvas paint_head(const int *k) { // how far it gapes, in quarters; whether its eyes are shut
  Ramp skin = material_ramp(SKIN), belly = hue_ramp(BELLY, 6), frill = hue_ramp(FRILL, 5);
  Clay c(96, 88);
  // 5 px for each quarter: at full gape, 4, the lower jaw drops by 20 px and the upper one lifts
  // by 10.
  double g = 5. * k[0];
  for (int i = 0; i < 4; i++) // gills
    c.tube({{14, -10. + 8 * i}, {28, -12. + 9 * i}, {38. - 2 * i, -8. + 9 * i}}, {8, 6, 2}, frill, 3, .1);
  c.tube({{6, -16}, {22, -32}, {34, -34}}, {12, 8, 2}, hue_ramp(darken(SKIN, .2), 6), 4, .3); // its fin
  c.lump({{26, 8}, {4, 6}, {-26, 7 + g}, {-32, 13 + g}, {-8, 20 + .4 * g}, {20, 24}}, belly, 6, .3);
  c.poly({{6, 2}, {-28, 0 - .5 * g}, {-28, 9 + g}, {8, 10}}, MOUTH)
    .poly({{2, 4}, {-18, 3}, {-18, 7 + .5 * g}, {2, 8}}, "#3a1014");
  c.lump(
    {{24, -16}, {4, -24}, {-20, -17}, {-40, -7 - .5 * g}, {-36, 2 - .5 * g}, {-6, 4}, {16, 12}, {30, 6}}, skin, 12, .5);
  // The factor 1 - i / 7 gives the jaws a hinge: at full gape the front upper tooth rises by 10
  // px, the last one by less than 2.
  for (int i = 0; i < 7; i++) {
    double x = -32 + 5.4 * i;
    c.poly({{x, 1 - .5 * g * (1 - i / 7.)}, {x + 4, 1 - .5 * g * (1 - i / 7.)}, {x + 1, 7 - .5 * g * (1 - i / 7.)}},
      "#e8e0c8");
    if (i < 5)
      c.poly({{x + 2, 9 + g * (1 - i / 7.)}, {x + 5, 9 + g * (1 - i / 7.)}, {x + 3, 3 + g * (1 - i / 7.)}}, "#e8e0c8");
  }
  for (int i = 0; i < 3; i++) {
    int x = -18 + 9 * i, y = -11 - (i == 1) * 2;
    if (k[1])
      c.line({x - 4., y + 1.}, {x + 3., y + 1.}, INK, 2);
    else
      c.disc(x, y, 4.4, INK).disc(x, y, 3.4, "#d8f0c0").disc(x - 1, y, 1.4, INK);
  }
  for (int i = 0; i < 14; i++) // slime
    c.mark(
      {-26 + 50 * PIX::noise(i, 1, 3), -18 + 22 * PIX::noise(i, 2, 3)}, {i % 3 + 2., 1}, i % 2 ? skin[5] : skin[1]);
  return c.outline(INK);
}
Canvas paint_hole(const int *k) { // how it swells, in quarters
  Ramp mud = hue_ramp(darken(MUD, .2), 7);
  Clay c(92, 52);
  double s = 3. * k[0];
  c.lump({{-42, 18}, {-30, 4 - s}, {-14, -3 - s}, {14, -3 - s}, {30, 4 - s}, {42, 18}, {0, 20}}, mud, 9, .8);
  c.oval({0, 2 - s}, {19, 5 + .4 * s}, mud[1]).oval({0, 3 - s}, {17, 4 + .4 * s}, "#120e0a");
  for (int i = 0; i < 8; i++) c.mark({-34. + 9 * i, 10. - 5 * std::sin(i * .45) - s * .5}, {4, 1}, mud[5]);
  return c.outline(INK).rect(-46, 9, 92, 17, Rgba{}); // the rest is in the ground
}

void lies(Pen &p) { // from the first hole to the fifth
  Pen still = p;
  still.dir = still.faces = 1;
  std::vector<Vec2> way;
  for (double x = -2. * EVERY; x <= 2. * EVERY; x += 16)
    way.push_back({x, floor_y(p.home + Vec2{x, -90}, 260, p.home.y) - p.home.y - 11 - 2 * std::sin(.05 * x)});
  for (size_t i = 2; i + 2 < way.size(); i++) // the fin on its back
    still.poly({way[i - 1] - Vec2{0, 8}, way[i] - Vec2{-6, 30. - .2 * double(i)}, way[i + 1] - Vec2{0, 8}},
      i % 2 ? FRILL : darken(FRILL, .25));
  still.limb(way, 37, 15, INK).limb(way, 34, 12, SKIN);
  for (size_t i = 1; i < way.size(); i++) {
    double w = mix(34, 12, double(i) / way.size());
    still.line(way[i - 1] - Vec2{0, .27 * w}, way[i] - Vec2{0, .27 * w}, lighten(SKIN, .2), .16 * w)
      .line(way[i - 1] + Vec2{0, .3 * w}, way[i] + Vec2{0, .3 * w}, darken(BELLY, .3), .2 * w)
      .line(way[i] - Vec2{3, .4 * w}, way[i] + Vec2{2, .2 * w}, darken(SKIN, .35), 3);
  }
  still.blit("conger_head", {1, 1}, paint_head, way[0] - Vec2{24, 6}, -.1);
}

struct Mudflat : Node { // its holes stay
  Vec2 holes[HOLES];
  void enter() override { z = -1; }
  void settle() override {
    for (int i = 0; i < HOLES; i++) {
      double x = pos.x + (i - HOLES / 2) * EVERY;
      holes[i] = {x, floor_y({x, pos.y - 30}, 430, pos.y + 16)};
    }
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    for (Vec2 at : holes) p.room(at).blit("conger_hole", {0}, paint_hole, {0, -8});
  }
};

struct Conger : Boss {
  Vec2 _holes[HOLES];
  // -1 for _tail means that no tail is out. _hole has to be valid from the start, as begin() parks
  // before a hole is chosen.
  int _hole = 2, _tail = -1, _cycles = 0;
  double _out = 0, _tail_out = 0, _lean = 0, _gape = 0, _spit = 0, _spout = 0;
  std::array<HitPart *, 3> _neck{};

  Ref<Mudflat> _flat;
  void settle() override {
    later(*this, [this] { _flat = lasting<Mudflat>(*parent(), pos); });
  }
  // Without the flat there are no holes to copy, so nothing is set up and it returns false. The
  // copy has to come before park(), which reads it.
  bool begin() override {
    if (!_flat) return false;
    std::copy(_flat.get()->holes, _flat.get()->holes + HOLES, _holes);
    mask = 0;
    park();
    for (HitPart *&p : _neck) p = &part(18), p->touch = 0;
    return true;
  }
  void park() { pos = _holes[_hole] + Vec2{_lean, BELOW - RISE * _out}; }
  void fight() override {
    announce();
    // Goes by _out as the last frame left it. It does no harm until it is 15 px out of the hole,
    // nor once it sinks; in between, the strike hurts twice as much as standing.
    contact_damage = _out < .3 || in("sink") ? 0 : in("strike") ? 2 : 1;
    velocity = {};
    switch (_state) {
    case "wake"_s:
    case "hidden"_s:
      ease(_out, 0, 3), ease(_tail_out, 0, 3), ease(_lean, 0, 200);
      if (!up()) break;
      // Thrashes are counted as well, so rounds 3, 6, 9 and so on thrash. Otherwise the holes are
      // chosen before the tell begins, because that state swells and bubbles at them.
      if (++_cycles % 3 == 0)
        _set_state("thrash", hurt ? 2.2 : 1.8, {"growl", -2, .5});
      else
        choose_hole(), _set_state("tell", hurt ? .65 : .85, {"splash", -6, .6});
      break;
    case "tell"_s:
      for (int i : {_hole, _tail})
        if (i >= 0 && chance(26)) play({.dust = {3, 110, 0, MUD}}, _holes[i] + Vec2{rnd.real(-20, 20), -10});
      if (then("strike", .3, {"impact", 0, .6})) strike();
      break;
    case "strike"_s:
      ease(_out, 1, 5), ease(_tail_out, _tail >= 0, 4);
      _gape = 1;
      if (then("up", hurt ? 2.4 : 2)) _spit = .5;
      break;
    case "up"_s:
      _out = 1;
      ease(_gape, .5 + .5 * std::sin(3 * _t), 4);
      if (foe) {
        ease(_lean, clamp(.4 * (foe.pos.x - _holes[_hole].x), -60, 60), 90);
        face();
        if (due(_spit, dt * rage, hurt ? .7 : .9)) spit();
      }
      if (_tail >= 0) _tail_out = 1, harm(distance(foe.pos, tail_tip()) < LASH, tail_tip());
      then("sink", .5, {"splash", -4, .5});
      break;
    case "sink"_s:
      ease(_out, 0, 2.6), ease(_tail_out, 0, 3), ease(_lean, 0, 200), ease(_gape, 0, 3);
      // _tail is cleared here and not when the sinking starts, since the tail is still drawn on
      // its way down.
      if (then("hidden", rnd.real(.9, 1.5) * (hurt ? .75 : 1))) _out = 0, _tail = -1;
      break;
    case "thrash"_s: {
      _out = 0;
      _hit_recoil = {rnd.real(-2, 2), 0};
      if (chance(6)) play({.kick = .15}, pos);
      // At first a spout is just a mark on a hole; falls() fires the mud, so there is half a
      // second of warning.
      if (due(_spout, dt * rage, hurt ? .22 : .3)) {
        Vec2 from = _holes[rnd.whole(0, HOLES - 1)];
        marks.push_back({.at = from, .wait = .5, .half = 22, .high = 40});
        play({.dust = {3, 70, 0, MUD}}, from - Vec2{0, 8});
      }
      then("hidden", .8);
      break;
    }
    default: lost();
    }
    // After the switch, so that this frame's _out and _lean count. The neck below is laid out with
    // at(), and so depends on the new place.
    park();
    Vec2 root = _holes[_hole] - Vec2{0, 14};
    // The three parts sit at none, half and all of the way from the hole to behind the head. The
    // middle one is set 10 px back to follow the bend of the neck.
    for (size_t i = 0; i < _neck.size(); i++)
      _neck[i]->put(mix(root, at(-14, 22), double(i) / 2) - Vec2{10. * direction * (i == 1), 0}, _out > .5);
  }
  void falls(const Mark &m) override { // mud spouts out of a hole
    Vec2 from = m.at - Vec2{0, 8};
    fire(from, {rnd.real(-160, 160), -560 - rnd.real(0, 140)}, SPOUT);
    play({.snd = {{"splash", -10, {.8, 1.1}}}, .dust = {6, 140, 0, MUD}}, from);
  }
  // With no foe it takes the middle hole. Three times in ten it shifts by one, and the clamp keeps
  // it in an end hole if that step would lead off the flat.
  void choose_hole() { // the nearest to him, or one beside it
    _hole = HOLES / 2;
    for (int i = 0; foe && i < HOLES; i++)
      if (abs(_holes[i].x - foe.pos.x) < abs(_holes[_hole].x - foe.pos.x)) _hole = i;
    if (rnd.chance(.3)) _hole = clamp(_hole + (rnd.chance(.5) ? 1 : -1), 0, HOLES - 1);
    _tail = -1;
    if (!hurt) return;
    // Draws again until the tail is at least two holes away. There is such a hole for each choice:
    // even from the middle one, 0 and 4 are left.
    do _tail = rnd.whole(0, HOLES - 1);
    while (abs(_tail - _hole) < 2);
  }
  void strike() {
    Vec2 hole = _holes[_hole];
    for (int i = 0; i < 4; i++) fire(hole - Vec2{0, 8}, {(i - 1.5) * 110, -380}, CLOD);
    play({.snd = {{"splash", 0, .7}}, .dust = {14, 200, 0, MUD}, .kick = .3}, hole);
  }
  void spit() {
    Vec2 from = at(18, 4), way = foe.pos - from;
    for (int i = 0; i < (hurt ? 3 : 2); i++) { // one at him, one to each side
      // How long a spit that starts upward takes to come down to his height, which then gives the
      // sideways speed. With him 100 px below and 200 to the side, up = 300 gives (300 + 520) /
      // 900 = .91 s and so about 220 px a second. If he is higher than it can climb, max() makes
      // the root 0 and the time that of its peak; as up is at least 300, secs is never 0.
      double up = 300 + 40 * i, secs = (up + std::sqrt(max(up * up + 2 * SPIT.fall * way.y, 0))) / SPIT.fall;
      fire(from, {clamp(way.x / secs, -460, 460) + std::array{0, 70, -70}[size_t(i)], -up}, SPIT);
    }
    _gape = 1;
    play({.snd = {{"splash", -6, 1.1}}}, from);
  }
  // max() keeps the index valid when there is no tail. The harm and the drawing both use this
  // point, so he is hit where he sees the tail.
  Vec2 tail_tip() const { return _holes[max(_tail, 0)] + Vec2{40 * std::sin(4 * _t), -TAIL_RISE * _tail_out}; }
  bool _blocks(const Impact &hit) override { return (_out < .5 && !hit.charged) || Boss::_blocks(hit); }

  // The test against an empty Vec2 leaves it where it is if the holes have not been copied yet.
  void _death_started() override { // nobody dies unseen
    if (_out < .5 && _holes[_hole] != Vec2{}) _out = .6, park();
  }
  // The base comes first, so that the blast is where it died. Then it moves to the middle of the
  // flat, from which lies() measures out to both sides.
  void _death_blast() override { // it lies across all its holes, whichever it looked out of
    Boss::_death_blast();
    if (_flat) pos.x = _flat.get()->pos.x;
  }

  Vec2 _tell_at() override { return _holes[_hole] - pos - Vec2{0, 14}; }
  void _draw_body(Pen &p) override {
    if (!_announced) return;
    Pen still = p;
    // The holes are offsets in the room and mustn't be mirrored with the body. p stays mirrored,
    // for the head.
    still.dir = 1;
    double swell = in("tell") ? _tell_k() : 0;
    auto body = [&](const std::vector<Vec2> &way, double from, double to) {
      still.limb(way, from + 3, to + 3, INK).limb(way, from, to, SKIN);
      for (size_t i = 1; i < way.size(); i++) {
        Vec2 along = unit(way[i] - way[i - 1]), side{along.y, -along.x};
        double w = mix(from, to, double(i) / way.size());
        // The normal is turned to the left whichever way the body bends, so the light strip
        // doesn't jump from side to side.
        if (side.x > 0) side = side * -1; // lit from the left
        still.line(way[i - 1] + side * w * .27, way[i] + side * w * .27, lighten(SKIN, .2), w * .16)
          .line(way[i - 1] - side * w * .3, way[i] - side * w * .3, darken(SKIN, .3), w * .2);
        still.line(way[i] - side * w * .12, way[i] + side * w * .12, darken(SKIN, .22), 2);
      }
    };
    // Shows just what is in the 258 px that end 2 px above the hole. Roots are placed below that
    // line, so the body seems to come out of the ground.
    auto above = [&](Vec2 hole) { still.clip({hole.x - pos.x - 140, hole.y - pos.y - 260, 280, 258}); };
    if (_tail >= 0 && _tail_out > .05) {
      Vec2 root = _holes[_tail] - pos + Vec2{0, 12}, tip = tail_tip() - pos;
      above(_holes[_tail]);
      std::vector<Vec2> way;
      for (int i = 0; i <= 8; i++)
        way.push_back(mix(root, tip, i / 8.) + Vec2{14 * std::sin(PI * i / 8) * std::sin(4 * _t + 1), 0});
      body(way, 24, 8);
      for (int s : {-1, 1})
        still.poly({tip, tip + Vec2{13. * s, -4}, tip + Vec2{9. * s, -18}, tip + Vec2{0, -8}}, FRILL);
      still.clip({});
    }
    if (_out > .02) {
      Vec2 hole = _holes[_hole] - pos;
      above(_holes[_hole]);
      std::vector<Vec2> way;
      for (int i = 0; i <= 9; i++) { // bent back, like a cobra
        double u = i / 9., bow = 4 * std::sin(PI * u + 2 * _t) - 22 * direction * std::sin(PI * u);
        way.push_back(mix(hole + Vec2{0, 14}, Vec2{-4. * direction, 10}, u) + Vec2{bow, 0});
      }
      for (size_t i = 1; i < way.size(); i++) { // the fin on its back
        Vec2 out = mix(way[i - 1], way[i], .7) - Vec2{direction * (30. - i), 3 * std::sin(5 * _t + i)};
        still.poly({way[i - 1] + Vec2{0, 4}, out, way[i] - Vec2{0, 4}}, i % 2 ? FRILL : darken(FRILL, .25));
      }
      body(way, 40, 32);
      p.blit("conger_head", {int(std::lround(4 * _gape)), 0}, paint_head, {8, -2}, .06 * std::sin(2 * _t));
      still.clip({});
    }
    still.flash = false;
    for (int i = 0; i < HOLES; i++) {
      Vec2 at = _holes[i] - pos;
      bool told = i == _hole || i == _tail, full = (i == _hole && _out > .05) || (i == _tail && _tail_out > .05);
      if (told || full)
        still.blit("conger_hole", {told ? int(std::lround(4 * swell)) : 0}, paint_hole, at + Vec2{0, -8});
      if (full) still.blob(at + Vec2{0, -4}, {25, 7}, darken(MUD, .2)).blob(at + Vec2{-3, -3}, {19, 4}, MUD);
      if (told && swell > 0)
        drift(7, 1.3, _t, [&](int n, double k) {
          still.ring(
            at + Vec2{22 * std::sin(7. * n + 1.7 * _t), -12 - 46 * k}, 3 + 1.5 * (n % 3), fade("#d8c8a8", 1 - k), 2);
        });
    }
  }
};
const Rows<BossRow> here{boss<Conger>(SHEET)};
// Lays the flat out again from the mark that is left, and leaves the marks of other bosses alone.
const Rows<AfterBoss> flat{{"mudflat", 6, NEXT_VISIT, [](Level &l, const BossMark &m) {
                              if (m.id == SHEET.key) lasting<Mudflat>(l, m.at);
                            }}};
} // namespace
