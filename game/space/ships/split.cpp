// The split drive of the explorer's ship: it spools, tears away, and flies straight on until something stops it. And
// all that shows of it: motes drawn in, a crack, long ribbons, a blue rim about the view.
#include "engine/input/input.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/toast_now.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/ships/trails.hpp"

namespace {
constexpr double SPOOL_TIME = 1.6, RAMP = 900, STEERS = .35; // px/s each second; what is left of its turning
constexpr double BOOST_REFILL = 18, REBOUND = .2;
constexpr double COLLISION = 30, AFTERWARDS = 1.2; // of its top speed
constexpr Color CORE = "#f4faff", BLUE = "#7cc8ff", DEEP = "#2a5ad0";
constexpr double RIBBON = 460, RIBBON_GAP = 6, SHOCK = .45; // pixels, pixels, seconds
constexpr size_t RIBBON_POINTS = 48;

void sparks(PlayerShip &s, Vec2 way, int amount, double spread, Range speed) {
  PFX::burst(*s.parent(), s.pos,
    {.tex = "spark_long",
      .amount = amount,
      .lifetime = .6,
      .radius = 8,
      .dir = way,
      .spread = spread,
      .speed = speed,
      .damping = {700, 1200},
      .scale = {1, 2},
      .align = true,
      .colors = {{}, "#bfe8ff", "#5ab8ff", {"#2a4a8a", .4}},
      .add = true,
      .z = 10});
}

// As many dots as fit the circle at this gap, within the bounds: a radius of 160 with a gap of 3
// gives 335. The upper bound keeps a wide ring from costing too much to draw.
template <class F> void ring_of_dots(double r, double gap, int least, int most, F dot) {
  int n = int(clamp(std::lround(TAU * r / gap), least, most));
  for (int i = 0; i < n; i++) dot(round(polar(TAU * i / n, r)), i);
}

void shockwave(Node &space, Vec2 at, double most) {
  fx(space, at, {.life = SHOCK, .z = 9, .add = true}, [=](Pen &p, double t) {
    // The ring runs out fast and slows down, while its light falls in two steps, at about .16 and
    // .32 s, rather than smoothly.
    double k = t / SHOCK, r = mix(12, most, CUBIC_OUT(k)), alpha = k < .35 ? .9 : k < .7 ? .55 : .25;
    ring_of_dots(r, 3, 16, 400, [&](Vec2 dot, int i) {
      p.rect({dot, Vec2{2, 2}}, fade(BLUE, alpha));
      if (i % 2 == 0) p.rect({round(dot - unit(dot) * 4), Vec2{1, 1}}, fade(CORE, alpha));
    });
  });
}

struct SplitLight : Node { // a child of the ship
  // Kept in the world's terms because the ship moves and turns beneath it; it is brought into the
  // ship's own only when drawn.
  std::vector<Vec2> trail; // in space
  Emitter *gather = nullptr;
  // The signal tells only the new state, so the old one is kept here to know a cruise that ended
  // from a spool that was broken off.
  PlayerShip::Drive was = PlayerShip::OFF;
  double t = 0;

  // The cast holds because the row at the end of these helpers adds this node to the ship itself;
  // under another parent it would be wrong.
  PlayerShip &ship() const { return static_cast<PlayerShip &>(*parent()); }
  void enter() override {
    z = 1;
    gather = &PFX::emitter(*this, {},
      {.tex = "mote",
        .amount = 36,
        .lifetime = .55,
        .local = true,
        .radius = 46,
        .ring = true,
        .speed = 0,
        .radial = {-220, -140},
        .colors = {fade(DEEP, 0), fade(BLUE, .6), BLUE, CORE},
        .add = true,
        .z = 2});
    gather->emitting = false;
    fx(*this, {}, {.z = -2, .add = true}, [this, self = Ref<Node>(this)](Pen &p, double) {
      // The picture is drawn by another node, so it checks that this one is still there. A ribbon
      // needs two points.
      if (!self || trail.size() < 2) return;
      std::vector<Vec2> points;
      for (Vec2 at : trail) points.push_back(to_local(at));
      auto band = [&](double width, Color c, double alpha) {
        ribbon(*p.d, points, [=](double k) {
          // Nothing at the oldest point, .55 of the width at six tenths of the way, all of it at
          // the ship. The light climbs in quarters: at .3 of the way it is at .5.
          double wide = k < .6 ? .55 * k / .6 : mix(.55, 1, (k - .6) / .4);
          return Band{width * wide, fade(c, alpha * std::ceil(4 * k) / 4)};
        });
      };
      band(7, BLUE, .2);
      band(2, mix(CORE, BLUE, .3), int(20 * t) % 2 ? .45 : .6);
    });
    ship().split_changed.on(*this, [this](PlayerShip::Drive now) { changed(now); });
  }

  void changed(PlayerShip::Drive now) {
    // Shock and flash belong to tearing away and to the end of a cruise. A spool that is dropped
    // only stops the motes.
    bool tears = now == PlayerShip::CRUISING, drops = now == PlayerShip::OFF && was == PlayerShip::CRUISING;
    was = now;
    gather->emitting = now == PlayerShip::SPOOLING;
    if (!tears && !drops) return;
    shockwave(*ship().parent(), ship().pos, tears ? 160 : 110);
    screen_grade.call(&ScreenGrade::flash_screen, Color("#d8eeff"), tears ? .6 : .4);
  }

  void frame(double dt) override {
    t += dt;
    PlayerShip &s = ship();
    // More time on top of what the emitter gets by itself, rising to 1.2 times as much when the
    // spool is full.
    if (s.split == PlayerShip::SPOOLING) gather->frame(1.2 * s.spool * dt); // the motes hurry more and more
    Vec2 tail = s.pos - polar(s.turn, 14 * s.stats.size);
    if (s.split == PlayerShip::CRUISING) {
      if (trail.empty() || distance(trail.back(), tail) > RIBBON_GAP)
        trail.push_back(tail);
      else
        trail.back() = tail;
      // Trimmed from the oldest end by number and by distance, but never below the two points a
      // ribbon needs.
      while (trail.size() > 2 && (trail.size() > RIBBON_POINTS || distance(trail[0], tail) > RIBBON))
        trail.erase(trail.begin());
    } else {
      // After the cruise the ribbon is eaten from its old end, two points a frame, so 48 are gone
      // in 24 frames. The min lets it run on an empty trail.
      trail.erase(trail.begin(), trail.begin() + long(min(2u, trail.size())));
    }
    // The rim reaches .2 as the spool fills, and the cruise begins from the same .2, so it doesn't
    // jump. Set in every frame, it goes back to 0 once the drive is off.
    double edge = s.split == PlayerShip::CRUISING ? .2 + .25 * s.split_amount()
      : s.split == PlayerShip::SPOOLING           ? .2 * s.spool
                                                  : 0;
    screen_grade.call(&ScreenGrade::set_edge, Color("#5aa8ff"), edge, std::string("split"));
  }

  void draw(Draw &d) override {
    PlayerShip &s = ship();
    double size = s.stats.size;
    if (s.split == PlayerShip::SPOOLING) {
      // The dots grow from one pixel to two at half the spool, while the ring closes in from 44 to
      // 20.
      double side = 1 + std::floor(2 * s.spool);
      ring_of_dots(mix(44, 20, s.spool) * size, 2, 16, 220, [&](Vec2 dot, int) {
        d.rect({dot, Vec2{side, side}}, fade(BLUE, .35 + .5 * s.spool));
      });
    }
    if (s.split != PlayerShip::CRUISING) return;
    for (int layer : {0, 1}) { // a bow wave
      double reach = (16 + 10 * s.split_amount()) * size + 6 * layer;
      std::vector<Vec2> wave;
      // An arc bent back from the nose: its middle point lies 6 ahead of x 20, and both ends trail
      // behind it. The faster the cruise, the wider it opens.
      for (int i = 0; i < 15; i++) {
        double a = mix(-1.25, 1.25, i / 14.);
        wave.push_back(round({20 * size + 6 * std::cos(a) - .9 * reach * abs(std::sin(a)), reach * std::sin(a)}));
      }
      d.path(wave, layer ? fade(BLUE, .5) : fade(CORE, int(24 * t) % 3 ? .75 : .45), 1 + layer);
    }
  }
};
const Rows<SpaceBuild> here{{"split light", SpaceStage::SHIP, [](Sector &s) { s.ship.get()->add<SplitLight>(); }}};
} // namespace

double PlayerShip::split_amount() const {
  if (split != CRUISING) return 0;
  // With a top speed of 300 and a split speed of 1500, a cruise at 900 gives .5. The max keeps a
  // drive no faster than the engine from dividing by zero.
  return clamp((_cruise - stats.max_speed) / max(stats.split - stats.max_speed, 1), 0, 1);
}

bool PlayerShip::start_split() {
  // A drive that is already spooling or cruising isn't started over.
  if (dead || split) return false;
  if (std::string why = sector()->split_blocked(); !why.empty()) {
    toast_now(why);
    Audio::play("plink", -4, .6);
    return false;
  }
  spool = 0;
  Audio::play("teleport_out", -6, .55);
  // The state is set before the signal goes out, so listeners that look at the ship find it
  // already changed.
  split_changed(split = SPOOLING);
  return true;
}

// Answers whether the ship still flies by itself in this step.
bool PlayerShip::spool_up(double dt) {
  spool += dt / SPOOL_TIME;
  SHAKE::kick(.04 + .06 * spool);
  if (spool < 1) return true;
  spool = 1;
  // Starts from the speed the ship has, but at least its top speed, so tearing away never slows
  // it. From here the cruise follows the nose, and any sideways slide is lost.
  _cruise = max(velocity.length(), stats.max_speed);
  // fire() won't run in the cruise, so a charge left here would go off after it.
  _charge = 0;
  _pulls = true; // what is held already must be let go first
  // fly_on() is what keeps this up to date, and it doesn't run in a cruise; left true, the prow
  // would go on stopping blows.
  ramming = false;
  Audio::play("charge_shot", -6, .5);
  SHAKE::kick(.35);
  sparks(*this, -polar(turn), 50, 25, {500, 1200});
  split_changed(split = CRUISING);
  return false;
}

void PlayerShip::cruise(double dt) {
  double way = input::axis("move_left", "move_right"), back = input::axis("move_up", "move_down");
  // Only a fresh pull ends the cruise, so the last step's answer is kept. A stick at .6 back and
  // .8 to the side is steering, not pulling.
  bool pulled = std::exchange(_pulls, back > 0 && back >= abs(way)); // a thumb that steers seldom keeps the stick level
  if (_pulls && !pulled) return drop_split();
  turn += way * stats.turn * STEERS * dt;
  // From 300 to 1500 this takes about 1.3 s.
  _cruise = min(_cruise + RAMP * dt, stats.split);
  velocity = polar(turn, _cruise);
  _thrusts = true;
  _trails.get()->run({1, true, 0, way, 1 - hull() / max(stats.hull, 1)});
  boost = min(boost + BOOST_REFILL * dt, 100);
  if (fly(dt, REBOUND)) {
    // If this kills the ship, die() has already turned the drive off, and drop_split() returns
    // without a word.
    take_damage(COLLISION, "impact", pos);
    drop_split("Collision! The split drive cut out.");
  }
  if (!dead) mend_shield(dt);
}

void PlayerShip::drop_split(const std::string &why) {
  if (!split) return;
  bool flew = split == CRUISING;
  spool = _cruise = 0;
  split = OFF;
  if (flew) {
    // Caps what is left at 1.2 times top speed, and the brakes in fly_on() take off the rest. A
    // spool that is dropped leaves the velocity alone.
    velocity = toward({}, velocity, stats.max_speed * AFTERWARDS);
    Audio::play("teleport_in", -6, .6);
    SHAKE::kick(.3);
    sparks(*this, polar(turn), 40, 40, {400, 1000});
  }
  if (!why.empty()) toast_now(why);
  // Last, when speed and state are settled, so listeners see the ship as it will fly on.
  split_changed(split);
}
