// The Relic Revenant: a warden of stone that comes to count a hoarder's relics. It keeps to one side above him, shows
// where its fan will go, and is on his other side when pressed. It never hides in rock.
#include "game/fx/particles.hpp"
#include "game/services/records.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
// A flying duellist that hovers to one side of its foe, warns with a line and shoots a fan along
// it. Challenger::step() runs first, and step() then sees to it that the body isn't left in rock.
// _behave() steers and counts down to the fan; blink() takes it elsewhere when it is pinned or has
// been struck often. All of them rely on clear() to tell where it fits, and most places come from
// spot_near().
constexpr Color GLOW = "#7ad8c8", BOLT = "#7affe0", STONE = "#6a7c84", EDGE = "#1e282c";
constexpr double TELL = .6, EVERY = 2.6, CLEAR = 14, GOALS = .25, PINNED = 1.2;

struct Revenant : Challenger {
  // `_fan` counts the seconds to the next warning, `_tell` those left of the present one,
  // `_pinned` how long it has been held up.
  double _fan = 1.6, _tell = 0, _goal_cd = 0, _pinned = 0;
  Vec2 _aimed{1, 0}, _goal = NOWHERE, _open = NOWHERE; // where it last stood clear of rock
  int _hits = 0;
  bool _placed = false, _greeted = false;
  Revenant() : Challenger("The Relic Revenant") {}

  void enter() override {
    Creature::enter();
    PFX::light(*this, 56, GLOW, .25);
    float_tag(called, "#a8fff0", 26);
  }

  // Rock that hides something is as solid as any, but for the one he has found out and stands in.
  bool clear(Vec2 at, double margin = 8) {
    // Without a level neither its bounds nor hidden places are asked about, only the bodies in the
    // way.
    const Level *l = level();
    Rect box = Rect{at - size / 2, size}.grow(margin);
    if (l && l->level_size != Vec2{} &&
      !(box.x > 0 && box.y > 0 && box.x + box.w < l->level_size.x && box.y + box.h < l->level_size.y))
      return false;
    // The number of the hidden place that its foe stands in, or -1. That one is open to it too;
    // any other counts as rock.
    int found = l && foe() ? l->covers.at(cell_of(foe()->pos)) : -1;
    Cell from = cell_of(box.at()), to = cell_of(box.at() + box.size());
    for (int y = from.y; l && y <= to.y; y++)
      for (int x = from.x; x <= to.x; x++)
        if (int n = l->covers.at(x, y); n >= 0 && n != found) return false;
    // Boards that one can drop through and whatever moves don't block it.
    for (Body *b : bodies(Shape::box(box.w, box.h), at, mask, this))
      if (!drop_through.has(*b) && !as<Mover>(b)) return false;
    return true;
  }
  // A clear place about him: first on his far side, where nothing stands between.
  Vec2 spot_near(Vec2 him, Vec2 not_here = NOWHERE) {
    // Keeps the first clear place from which he can't be seen, in case none has a free line to
    // him.
    Vec2 any = NOWHERE;
    // If he is at 500 and it is at 300, the first place tried is 200 px beyond him, at 700, and 90
    // px up.
    int far = him.x > pos.x ? 1 : -1;
    // All places are tried with room to spare before any is tried without.
    for (double margin : {CLEAR, 0.})
      for (int side : {far, -far})
        for (double away : {200, 160, 240, 120, 280, 80})
          for (double up : {90, 60, 120, 30, 0, 150}) {
            Vec2 at = him + Vec2{side * away, -up};
            if (distance(at, not_here) < 100 || !clear(at, margin)) continue;
            if (!ray(at, him)) return at;
            if (any == NOWHERE) any = at;
          }
    return any == NOWHERE ? nearest_clear(him - Vec2{0, 40}) : any;
  }
  // Searches in rings 16 px apart, with eight more points on each, so that they stay some 12 px
  // from one another; the last ring is 256 px out.
  Vec2 nearest_clear(Vec2 to) {
    for (int r = 1; r <= 16; r++)
      for (int i = 0; i < 8 * r; i++)
        if (Vec2 at = to + polar(TAU * i / (8 * r), 16 * r); clear(at, 0)) return at;
    return NOWHERE;
  }
  // Does nothing for NOWHERE, so callers may pass on a failed search. The old goal was chosen from
  // elsewhere and is dropped, which makes _behave() choose anew.
  void go_to(Vec2 at) {
    if (at == NOWHERE) return;
    jump_to(at);
    velocity = {}, _goal = NOWHERE;
  }

  void step(double delta) override {
    // Once, at its first step: the room may have put it where its body doesn't fit.
    if (!std::exchange(_placed, true) && !clear(pos, 0)) {
      Vec2 at = spot_near(foe() ? foe()->pos : pos);
      go_to(at == NOWHERE ? nearest_clear(pos) : at);
    }
    Challenger::step(delta);
    // The step of its base may have ended it, and then it must not be moved any more.
    if (!alive() || is_frozen() || freed()) return;
    if (clear(pos, 0)) {
      _open = pos;
    } else if (_open != NOWHERE && clear(_open, 0)) {
      // Back to where it last fitted, if that is still clear; only otherwise is a new place
      // searched for.
      go_to(_open);
    } else {
      Vec2 at = nearest_clear(pos);
      go_to(at == NOWHERE && foe() ? spot_near(foe()->pos) : at);
    }
  }

  void _behave() override {
    Mover *p = foe();
    if (!p) return void(velocity = {});
    Vec2 d = p->pos - Vec2{0, 20} - pos;
    if (!_greeted && near(520)) {
      _greeted = true;
      play({.snd = {{"teleport_in", -2, .6}}}, pos);
      toast_now("Something old wakes, and turns towards your relics.", false, "#a8fff0");
      if (!begun) begin();
    }
    direction = d.x > 0 ? 1 : -1;
    // Stays on the side it is on: with him to its right, direction is 1 and the place is 190 px to
    // his left.
    Vec2 hover = p->pos + Vec2{-190. * direction, -90 + 18 * std::sin(1.7 * _t)};
    bool free_there = clear(hover, CLEAR) && !ray(hover, p->pos); // not behind a wall
    // Four times a second is enough, as spot_near() may try 144 places, each with its own look for
    // obstacles.
    if (due(_goal_cd, dt, GOALS) || _goal == NOWHERE) _goal = free_there ? hover : spot_near(p->pos);
    Vec2 target = free_there || _goal == NOWHERE ? hover : _goal, way = target - pos, before = pos;
    // No faster than the way is long, so that it settles instead of shooting past: 40 px away it
    // wants 40 px a second. During a warning it goes at most 30.
    steer(unit(way) * min(way.length(), 150 * (_tell > 0 ? .2 : 1)), 2.5);
    slide();

    // Held up means touching something, with over 60 px to go, at less than 30 px a second. One
    // free step sets the count back to 0.
    bool stuck = !touched.empty() && way.length() > 60 && distance(before, pos) < 30 * dt;
    if ((_pinned = stuck ? _pinned + dt : 0) > PINNED) _pinned = 0, blink();

    if (begun) _fan -= dt;
    if (_tell > 0) {
      if ((_tell -= dt) <= 0) fire_fan();
    } else if (_fan <= 0 && begun) {
      // The aim is fixed here and not followed up, so the line drawn during the warning is where
      // the fan will go, and he has .6 seconds to leave it.
      _tell = TELL, _aimed = unit(d);
      play({.snd = {{"charge_up", -10, 1.6}}}, pos);
    }
  }
  void fire_fan() {
    // Shorter with each win, down to 1.4 seconds: 1.85 after three wins. The shots grow from 3 to
    // 5 and stop there after two.
    _fan = max(EVERY - .25 * double(GameState::revenant_wins), 1.4);
    fan(pos + _aimed * 14, _aimed, 3 + int(min(GameState::revenant_wins, 2)), .16, 380,
      {.lifetime = 2, .color = BOLT, .radius = 5});
    play({.snd = {{"charge_shot", -6, 1.3}}}, pos);
  }
  void blink() {
    if (!foe()) return;
    play({.snd = {{"teleport_out", -6, 1.2}}, .sparkle = {12, 12, 0, GLOW}}, pos);
    Vec2 at = spot_near(foe()->pos, pos);
    // Asked again because nearest_clear(), the last resort of spot_near(), doesn't know which
    // place to avoid.
    if (at == NOWHERE || distance(at, pos) < 100) return;
    go_to(at);
    PFX::sparkle(*parent(), pos, GLOW, 12, 12);
  }
  void take_hit(const Impact &hit) override {
    Challenger::take_hit(hit);
    // Every fifth hit that it survives drives it away.
    if (alive() && ++_hits >= 5) _hits = 0, blink();
  }
  double _tell_k() override { return _tell > 0 ? 1 - _tell / TELL : _fan > 0 ? _tell_from(_fan, 520) : 0; }

  void _draw_body(Pen &p) override {
    p.at.y += std::round(1.5 * std::sin(3 * _t));
    Pen q = p.room(pos); // its seams and stones aren't mirrored with it
    q.at = p.at, q.dir = q.faces = 1;
    // Called twice, for the stones behind the body and for those before it: the sine of its angle
    // decides on which side a stone is.
    auto stones = [&](bool front) {
      for (int k = 0; k < 3; k++) {
        double a = 1.8 * _t + TAU * k / 3;
        if ((std::sin(a) > 0) != front) continue;
        Vec2 at = round(Vec2{22 * std::cos(a), 8 * std::sin(a)});
        q.rect({at - Vec2{3, 4}, {6, 8}}, EDGE).rect({at - Vec2{2, 3}, {4, 6}}, lighten(STONE, .1));
        q.rect({at - Vec2{1, 1}, {2, 2}}, fade(GLOW, .9));
      }
    };
    stones(false);
    const std::vector<Vec2> kite{{0, -20}, {13, -3}, {0, 18}, {-13, -3}};
    q.poly(kite, STONE).poly({{0, -20}, {0, 18}, {-13, -3}}, lighten(STONE, .15));
    q.poly({{0, 18}, {13, -3}, {6, -3}, {0, 6}}, darken(STONE, .25));
    q.path(kite, EDGE, 3, true).path(kite, fade(GLOW, .85), 1, true);
    for (int y : {-9, 6}) {
      // The kite is widest at y = -3 and narrows from there: at y = 6 half its width is about 7.4,
      // and 2 less keeps the seam inside the edge.
      double half = 13 * (1 - abs(y + 3) / 21.) - 2;
      q.line({-half, y}, {half, y}, fade(GLOW, .35 + .25 * std::sin(3 * _t + y)));
    }
    q.line({0, -17}, {0, 15}, fade(GLOW, .45 + .3 * std::sin(4 * _t)));
    Vec2 eye{3. * direction, -3};
    q.rect({eye - Vec2{5, 3}, {10, 6}}, "#0e1618")
      .rect({eye - Vec2{4, 2}, {8, 4}}, _tell > 0 ? Color("#e8fffa") : GLOW);
    q.rect({eye + Vec2{-1. + direction, -1}, {2, 2}}, {});
    stones(true);
    // The line grows from a quarter to three quarters opaque as the shot comes nearer.
    if (_tell > 0) q.line(_aimed * 14, _aimed * 420, {.5, 1, .9, .25 + .5 * (1 - _tell / TELL)});
  }
};

// Its health grows with wins and hunter level: 44 + 28 + 15 = 87 after two wins at level 10.
const Rows<Kind> here{{"revenant", nullptr, 44, {26, 36}, GLOW,
  {.flies = true,
    .pixel_group = true,
    .no_champion = true,
    .death_sound = "machine_death",
    .made =
      [](Creature &c) { c.max_hp += 14 * double(GameState::revenant_wins) + 1.5 * double(GameState::hunter_level); },
    .make = [] { return std::unique_ptr<Creature>(std::make_unique<Revenant>()); }}}};
} // namespace
