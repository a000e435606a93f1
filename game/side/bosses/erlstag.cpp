// The Erlstag: a white stag with bells on its antlers. It charges into the bank and sticks there; it fades, and steps
// out of the air at his back. Who has looked through a hagstone sees it all the while, and dazzles it.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color WHITE = "#f0f0f8", SHADE = "#b8b8cc", ANTLER = "#d8d0c0", FEY = "#c8a8ff", BELL = "#f0d070",
                EYE = "#8a4aff", PALE = "#f4ecff", HOOF = "#5a5060", TURF = "#4a6a3a";
constexpr double FEET = 42, BANK = 144, SWEEPS = 130; // so far to either side
constexpr double BACKS = .4; // seconds in which it pulls its antlers out of the bank, and treads on nobody
constexpr Vec2 SHOULDER{34, -12};
const ShotSpec LEAF{.lifetime = 3.2, .color = FEY, .accent = WHITE, .radius = 5};

const Sheet SHEET{.key = "erlstag",
  .boss_name = "The Erlstag",
  .max_hp = 230,
  .size = {96, 84},
  .color = WHITE,
  .burst_color = FEY,
  .death_line = "The Erlstag kneels and melts, as frost does where the sun comes in. The bells ring a little longer.",
  .machine = "hagstones",
  .start = {"wake", 1.6},
  .tells = {{"paw", .8}, {"return", .6}},
  .opens = {{"stuck"}, {"dazzled"}},
  .open_spark = FEY,
  .moves = {{.to = "fade", .wind = .5, .first = 7, .again = 10, .hurt = 8, .cry = {"charge_ready", -6, .6}},
    {.to = "paw", .wind = .8, .first = 3.5, .again = 4.6, .hurt = 3.6, .cry = {"growl", -2, .8}}}};

Canvas paint_body(const int *) {
  Clay c(136, 76, {68, 38});
  c.grain = .1;
  c.part({{48, -14}, {62, -20}, {60, -6}, {48, -2}}, WHITE, 5); // its tail
  c.part({{-44, -14}, {-28, -21}, {4, -15}, {30, -19}, {48, -12}, {50, 4}, {36, 13}, {12, 8}, {-16, 15}, {-38, 12},
           {-48, 0}},
    WHITE, 14);
  c.hair(150, {7, 2}, SHADE, "#ffffff");
  for (int i = 0; i < 7; i++) c.disc(8 + 6 * i, -9 + i % 2 * 5 + i / 4 * 2, 1.8, mix(WHITE, FEY, .7)); // dapples
  for (int i = 0; i < 9; i++) c.line({-42. + 3.5 * i, 8}, {-40. + 3.5 * i, 16. + i % 3 * 2}, i % 2 ? SHADE : WHITE, 2);
  return c.outline(INK);
}
Canvas paint_head(const int *) { // with its neck; the antlers above it
  Clay c(176, 200, {88, 100});
  c.grain = .1;
  auto antler = [&](Vec2 root, double lean, Color bone) {
    Vec2 way[] = {root, root + Vec2{lean * 8 + 4, -18}, root + Vec2{lean * 20 + 8, -38}, root + Vec2{lean * 20, -58},
      root + Vec2{lean * 12 - 8, -74}};
    for (int i = 0; i < 4; i++) c.line(way[i], way[i + 1], INK, 8 - i);
    for (int i = 1; i < 5; i++)
      for (Vec2 tine : {Vec2{-20. + 2 * i, -9. - i}, Vec2{13. - i, -12}}) {
        // The top point gets the backward tine alone. The backward ones carry the bells, which
        // makes four to an antler.
        if (i == 4 && tine.x > 0) continue;
        c.line(way[i], way[i] + tine, INK, 5).line(way[i], way[i] + tine, bone, 3);
        if (tine.x < 0)
          c.line(way[i] + tine, way[i] + tine + Vec2{0, 5}, HOOF)
            .disc(int(way[i].x + tine.x), int(way[i].y + tine.y) + 7, 3.6, INK)
            .disc(int(way[i].x + tine.x), int(way[i].y + tine.y) + 7, 2.6, BELL);
      }
    for (int i = 0; i < 4; i++)
      c.line(way[i], way[i + 1], bone, 6 - i).line(way[i] - Vec2{1, 0}, way[i + 1] - Vec2{1, 0}, lighten(bone, .4));
  };
  antler({6, -12}, .9, darken(ANTLER, .25));
  c.part({{10, -14}, {22, 2}, {42, 26}, {44, 46}, {20, 44}, {6, 24}, {-2, 4}}, WHITE, 11);
  for (int i = 0; i < 14; i++)
    c.line({2. + 2 * i, 8. + 2.6 * i}, {4. + 2 * i, 18. + 2.6 * i}, i % 2 ? SHADE : WHITE, 2); // its beard
  c.part({{14, -10}, {34, -18}, {26, -4}}, SHADE, 3);
  c.part({{14, -4}, {4, -15}, {-10, -12}, {-26, 0}, {-38, 6}, {-37, 14}, {-24, 14}, {-6, 10}, {8, 8}}, WHITE, 8);
  c.disc(-36, 9, 3, HOOF).line({-35, 13}, {-22, 12}, SHADE, 2);
  c.eye({-7, -3}, 3.4, EYE);
  antler({2, -13}, -.5, ANTLER);
  return c.outline(INK);
}

// From stalk it goes one of two ways: by fade, fey and return to sweep or dazzled, or by paw and
// charge to stuck. Both lead back to stalk. _fade says how far it has vanished, _low how far its
// head is down, and _behind where it means to step out.
struct Erlstag : Boss {
  double _fade = 0, _leaves = 4, _stride = 0, _low = 0, _behind = 0, _backs = 0;
  HitPart *_crown = nullptr; // its head, above and before its box

  bool begin() override { return _crown = &part(20), _crown->touch = 0, true; }

  bool seen() const { return working("hagstones", pos); } // he has looked through a stone

  void fight() override {
    announce();
    _stride += abs(velocity.x) * dt * .05;
    ease(_fade, in("fade", "fey"), 3);
    ease(_low, in("paw", "charge", "stuck"), 5);
    // More than half faded it can't be hit, unless he has looked through a hagstone. Touching it
    // does no harm then in either case.
    untouchable(_fade > .5 && !seen());
    // _backs is held at .4 in stuck and runs down after it, so it still treads on nobody while it
    // backs out at 200 pixels a second.
    _backs = in("stuck") ? BACKS : max(_backs - dt, 0);
    spare(_backs > 0 || in("dazzled"));
    if (_fade > .5) contact_damage = 0;
    // Fully faded it is drawn at an alpha of .03, or .3 for who can see it. In return the second
    // value takes over where it is greater and brings it up from .25 to .85 as a warning.
    tint.a = float(max(1 - _fade * (seen() ? .7 : .97), in("return") ? .25 + .6 * _tell_k() : 0));
    // The clock of the leaves stands still outside stalk and fey, as due() is not reached there.
    if (hurt && foe && in("stalk", "fey") && due(_leaves, dt * rage, 3)) shed();
    switch (_state) {
    case "wake"_s:
      stop();
      then("stalk", 1);
      break;
    case "stalk"_s:
      if (abs(dx) > 30) face();
      drive(abs(dx) < 140 ? 0 : direction * (hurt ? 120 : 90) * rage, 500);
      choose("stalk", .4);
      break;
    case "paw"_s:
      brake(900);
      if (foe) face();
      if (chance(10)) play({.dust = {1, 60, 0, TURF}}, at(30, FEET));
      then("charge", 5, {"dash", 0, .6});
      break;
    case "charge"_s:
      drive(direction * 560 * rage, 2000);
      // Until it reaches a bank the charge goes on for 5 seconds at most, and then ends in stalk
      // without sticking, so that it gives no opening.
      if (!at_bank()) {
        then("stalk", .6);
        break;
      }
      stop();
      play({.dust = {14, 160, 0, ANTLER}, .kick = .4}, at(50, -10));
      _set_state("stuck", hurt ? 1.6 : 2, {"impact", 2, .6});
      break;
    case "stuck"_s:
      stop();
      if (then("stalk", .8))
        velocity.x = -200. * direction, _leaves = max(_leaves, 1); // not into whoever has struck it
      break;
    case "fade"_s:
      brake(900);
      then("fey", hurt ? 1.2 : 1.6);
      break;
    case "fey"_s: {
      if (foe) { // at his back, unless he has a wall there
        // The place is reckoned anew in each step of fey. With him at 500 and facing right it is
        // 390. If the arena would move that by more than 30, it takes 610, before his face,
        // instead.
        double back = 110 * player()->facing;
        _behind = foe.pos.x - back;
        if (abs(arena.in(_behind, size.x / 2) - _behind) > 30) _behind = foe.pos.x + back;
      }
      drive(abs(_behind - pos.x) < 14 ? 0 : sign(_behind - pos.x) * 420, 2400);
      if (!then("return", .6, {"ui_confirm", -6, 1.6})) break;
      // From here on the place is fixed: return stands still for .6 seconds, and that is the time
      // he has to get away from it.
      pos = room_for(_behind), velocity = {};
      break;
    }
    case "return"_s:
      stop();
      if (foe) face();
      if (up()) step_out();
      break;
    case "sweep"_s: then("stalk", .8); break;
    case "dazzled"_s:
      stop();
      if (then("stalk", .6)) _leaves = max(_leaves, 1);
      break;
    default: lost();
    }
    _crown->put(at(head().x, head().y), !_untouchable);
    _crown->touch = in("charge"); // so who stands against the bank is struck, too
  }
  // The way it runs matters: in a level 1000 wide it sticks beyond 856 when it goes right and
  // below 144 when it goes left, so it can start a charge from within the bank behind it.
  bool at_bank() const { return blocked() || (direction < 0 ? pos.x < BANK : pos.x > level()->level_size.x - BANK); }
  // It runs once for a return, as both ways out of it set another state. Who sees the stag turns
  // the blow into an opening. Otherwise the sweep hits within 130 to either side and 90 up or
  // down, as wide as the mark drawn on the floor.
  void step_out() {
    _fade = 0;
    if (seen()) {
      PFX::sparkle(*parent(), pos, FEY, 16, 30);
      return _set_state("dazzled", hurt ? 1.8 : 2.2, {"shield_down", -2, 1.2});
    }
    harm(abs(dx) < SWEEPS && abs(foe.pos.y - pos.y) < 90, pos);
    PFX::sparkle(*parent(), at(50, -30), ANTLER, 10, 40);
    _set_state("sweep", .35, {"slash", 0, .6});
  }
  void shed() {
    // The five leaves fly at angles of -.44 to .44 about the line to him, .22 apart, so the middle
    // one keeps his direction.
    Vec2 top = pos - Vec2{0, .6 * size.y}, way = aim(top, foe.pos);
    for (int i = -2; i <= 2; i++) fire(top + Vec2{rnd.real(-20, 20), 0}, way.turned(.22 * i) * 150, LEAF);
    play({.snd = {{"hiss", -8, 1.4}}}, pos);
  }
  double nod() const { return .95 * _low + (in("sweep") ? .8 * std::sin(9 * _state_time) : 0); }
  // Standing, nod() is 0 and the head is at {76, -46}. Lowering it turns the offset about the
  // shoulder, as the picture is turned in _draw_body, so the part that can be hit stays on the
  // drawn head. The result knows nothing of direction, and _tell_at mirrors x itself.
  Vec2 head() const { return SHOULDER + Vec2{42, -34}.turned(nod()); }
  Vec2 _tell_at() override { return in("paw") ? head() * Vec2{direction, 1} : Vec2{}; }
  void _death_blast() override {
    for (int i = 0; i < 12; i++)
      explosion(pos + Vec2{rnd.real(-44, 44), rnd.real(-40, 30)}, rnd.real(10, 20), i % 3 ? WHITE : FEY);
  }

  void _draw_body(Pen &p) override {
    double gait = in("stalk", "charge", "fey") ? std::sin(_stride) : 0, reach = in("charge") ? 19 : 10,
           breath = std::sin(1.8 * _t);
    if (in("return")) { // the air opens
      double k = _tell_k();
      if (!seen()) floor_mark(*this, pos + Vec2{0, FEET}, SWEEPS, k);
      p.halo({0, -10}, 60 + 40 * k, fade(FEY, .6)).ring({0, -10}, 24 + 44 * k, fade(PALE, .9), 2);
      for (int i = 0; i < 6; i++) p.disc(Vec2{0, -10} + polar(3 * _t + TAU * i / 6, 64 - 24 * k), 3, BELL);
    } else if (_fade > .3)
      p.halo({0, -10}, 70, fade(FEY, .6));
    auto leg = [&](int i) {
      bool fore = i > 1, near = i % 2;
      // k has one sign for legs 0 and 3 and the other for 1 and 2, so they move in diagonal pairs,
      // and a foot lifts while its k is above 0.
      double k = (near == fore ? 1 : -1) * gait;
      Vec2 hip{fore ? (near ? 36. : 30) : (near ? -34. : -40), 2}, foot{hip.x + reach * k, FEET - 3 - max(k, 0) * 5},
        knee = mix(hip, foot, .5) + Vec2{fore ? 3. : -7., 0};
      if (in("paw") && i == 3) foot += {10 + 6 * std::sin(12 * _t), -9}, knee += {6, -4};
      Color c = near ? WHITE : SHADE;
      sinew(p, {hip, knee}, fore ? 11 : 15, 6, c), sinew(p, {knee, foot}, 6, 4, c);
      p.rect({foot - Vec2{3, 1}, {8, 4}}, HOOF);
    };
    // The far legs go behind the body and the near ones before it; the head comes last and covers
    // the shoulder.
    leg(0), leg(2);
    p.blit("erlstag", {}, paint_body, {0, -8 + .6 * breath});
    leg(1), leg(3);
    p.turned(SHOULDER, nod()).blit("erlstag_head", {}, paint_head, {64, -46 + breath});
    if (in("stuck", "dazzled")) draw_daze(p, head() - Vec2{0, 40});
  }
};
const Rows<BossRow> here{boss<Erlstag>(SHEET)};
} // namespace
