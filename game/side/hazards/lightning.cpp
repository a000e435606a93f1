/*
 * Drops lightning on a spot that is marked first: a mark glows for WARN seconds while step counts
 * it down, then fall draws the bolt and deals the blow. Marks come from the node's own clock when
 * every is above 0, and from call_down, which uses the same node if the room has one. A player
 * with the rod is not hurt but gains storm_charge, which the hooks in rod show, put on his shots
 * and use up.
 */
#include "game/side/hazards/lightning.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/news.hpp"
#include "game/services/record.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/strike.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr Color BOLT = "#e8fff4", GLOW = "#8affc8", SHADE = "#0c4a48"; // its rim, or pale skies would hide it
constexpr double WARN = 1.05, HALF = 30, REACH = 900, SHOWN = .22;
constexpr int CARRY = 3; // shots that a caught strike charges

struct Lightning : Node {
  double every = 0, next = 2.5; // 0: only what is called
  struct Mark {
    double x, ground, top, left = WARN;
  };
  // Several can wait at once: with every at 1.2 the next may come after .84 s, before the first
  // has used up its 1.05 s.
  std::vector<Mark> marks;
  Lightning() { z = 3; }

  void mark(double x, double ground, double top) {
    marks.push_back({x, ground, top});
    Audio::play("charge_up", -14, 2.4);
  }
  void step(double dt) override {
    next -= dt;
    if (every > 0 && next <= 0 && player()) {
      next = every * rnd.real(.7, 1.3);
      bool rests = at_rest(player()->pos);
      // About six in ten are aimed within 24 px of him, the others within 420. At rest the throw
      // is always the wide one, and none is marked within three tiles to either side.
      double wide = rnd.chance(.6) && !rests ? 24 : 420, right = level()->level_size.x, bottom = level()->level_size.y;
      double x = clamp(player()->pos.x + rnd.real(-wide, wide), 48, right - 48);
      // A first hit above y 40 means that the top of the room is closed there, so no mark is made;
      // next is already set, and this turn is lost.
      if (auto hit = ray({x, -40}, {x, bottom + 40});
          hit && hit->at.y >= 40 && !(rests && abs(x - player()->pos.x) < 3 * TILE))
        mark(x, hit->at.y, -20);
    }
    for (Mark &m : marks)
      if ((m.left -= dt) <= 0) fall(m);
    // Only after the loop, as erasing within it would shift the marks it walks over.
    std::erase_if(marks, [](const Mark &m) { return m.left <= 0; });
  }

  void fall(const Mark &m) {
    Vec2 ground{m.x, m.ground};
    play({.snd = {{"thunder", -3, {.85, 1.15}}},
           .sparks = {14, 260, 80, GLOW, {0, -4}},
           .smoke = {4, 28, 0, "#3a3e4c", {0, -6}},
           .kick = .22},
      ground);
    std::vector<Vec2> way, forks;
    for (double y = m.top; y < m.ground; y += fx_rnd.real(30, 70)) {
      way.push_back({m.x + fx_rnd.real(-14, 14), y});
      forks.push_back(way.back() + Vec2{fx_rnd.real(-26, 26), fx_rnd.real(14, 30)});
    }
    way.push_back(ground);
    // [=] copies the mark and both lists, since the drawing lasts .22 s and the mark is erased in
    // this same step.
    fx(*parent(), {}, {.life = SHOWN, .z = 3}, [=](Pen &p, double t) {
      double k = 1 - t / SHOWN;
      p.rect({m.x - HALF, m.top, 2 * HALF, m.ground - m.top}, fade(GLOW, .12 * k));
      p.path(way, fade(SHADE, .5 * k), 9).path(way, fade(GLOW, .6 * k), 7).path(way, fade(BOLT, k), 2.5);
      for (size_t i = 1; i < forks.size(); i += 2) p.line(way[i], forks[i], fade(GLOW, .7 * k));
      for (double part : {1., .7, .4}) p.dome(ground, (24 * k + 8) * part, (16 * k + 5) * part, fade(BOLT, .3 * k));
    });

    double tall = m.ground + 8 - m.top;
    // The box is 76 px wide for creatures; the player is tested apart, by his pos within HALF to
    // either side.
    strike(Shape::box(2 * HALF + 16, tall, {0, tall / 2}), {m.x, m.top}, {.creature = 4, .bosses = false});
    Player *p = player();
    if (!p || abs(p->pos.x - m.x) > HALF || p->pos.y < m.top || p->pos.y > m.ground + 8) return;
    if (!GameState::gear("lightning_rod", false)) {
      p->hurt(2, {m.x, p->pos.y - 40}, false, true);
      return hint_now("storm_hit_seen", "Lightning!");
    }
    // Set, not added: a second caught strike only fills it up to 3 again.
    p->storm_charge = CARRY;
    play({.snd = {{"charge_shot", -4, 1.4}}, .sparks = {16, 200, 60, GLOW, {0, -20}}}, p->pos);
    hint("rod_caught_seen", format("The rod drinks the strike! Your next %d shots carry the lightning.", {CARRY}));
  }

  void draw(Draw &d) override {
    Pen p(d, *this);
    for (const Mark &m : marks) {
      double k = 1 - m.left / WARN, flicker = .5 + .5 * std::sin(30 * now.live + m.x);
      Vec2 ground{m.x, m.ground}, middle = ground - Vec2{0, 2};
      // Shrinks from 36 px to 24 as the time runs out; the strike reaches HALF, 30, whatever is
      // drawn.
      double wide = HALF * (1.2 - .4 * k);
      p.line({m.x, m.top}, ground, fade(SHADE, .1 + .2 * k), 3 + 2 * k)
        .line({m.x, m.top}, ground, fade(GLOW, .08 + .22 * k), 1 + 2 * k)
        .arc(middle, wide, PI, TAU, fade(SHADE, .45 + .35 * k), 4)
        .arc(middle, wide, PI, TAU, fade(GLOW, .6 + .4 * k * flicker), 2);
      for (int i = 0; i < 3; i++) {
        double a = 9 * now.live + 2.1 * i;
        Vec2 at = ground + Vec2{24 * std::cos(a), -10 * k * abs(std::sin(a)) - 2};
        p.line(at, at + Vec2{d.rnd.real(-4, 4), -6}, fade(BOLT, .7 * k));
      }
    }
  }
};

// --- A strike that was caught: his next shots carry it

void crackle(Player &p, double dt) {
  if (p.storm_charge > 0 && rnd.chance(14 * dt)) play({.sparks = {2, 90, 180}}, p.muzzle(), GLOW);
}
void carry(Player &p, ShotSpec &s, const Value &) {
  // Swings are passed over here as "slash" is in spend, so the two tests belong together. This has
  // to run before spend does, or the last charge would be gone when its shot is made.
  if (p.storm_charge <= 0 || s.swing >= 0) return;
  s.damage *= 3;
  s.pierce = true;
  s.radius *= 1.4;
  s.color = BOLT, s.accent = GLOW;
}
void spend(Player &p, const std::string &, const Value &gun, bool) {
  if (p.storm_charge <= 0 || gun("effect", "") == "slash") return;
  p.storm_charge--;
  Audio::play("thunder", -12, 1.8);
}
const Rows<PlayerExtra> rod{{.key = "lightning_rod", .step = crackle, .shot = carry, .fired = spend}};

const Rows<RoomSetting> here{{"storm", "seconds>=1.2<=600: lightning strikes that often",
  [](Level &l, const Recs &recs) { l.add<Lightning>([&](Lightning &s) { s.every = max(recs[0].r(0), 1.2); }); }}};

Image sheet() {
  // WARN is 1.05 and SHOWN .22, so the first two ages show the mark and the other three the bolt,
  // which is gone at 1.27.
  return contact::ages({200, 150}, 2, {.3, .9, 1.08, 1.15, 1.25}, [] {
    tree.scene->add<Body>([](Body &floor) {
      floor.pos = {0, 60};
      floor.shapes = {Shape::box(300, 20)};
    });
    lay(*tree.scene, "ember_puddle", {-60, 50});
    call_down(*tree.scene, {});
  });
}
const Rows<Contact> sheets{{"lightning", sheet}};
} // namespace

void call_down(Node &room, Vec2 at) {
  auto ground = ray(at, at + Vec2{0, REACH}), roof = ray(at, at - Vec2{0, REACH});
  if (!ground) return;
  Lightning *sky = nullptr;
  // Only direct children are looked at. A node added below keeps every at 0, so it strikes only
  // when called.
  for (Node *n : room.children())
    if (auto *l = as<Lightning>(n)) sky = l;
  if (!sky) sky = &room.add<Lightning>();
  sky->mark(at.x, ground->at.y, roof ? roof->at.y : at.y - REACH);
}
