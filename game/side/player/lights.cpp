// What glows for him and acts by itself: the embers of a surge, a strip of thorns, a lantern, and a nose for treasure.
#include "engine/scene/near.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/arts.hpp"
#include "game/services/audio.hpp"
#include "game/services/feats.hpp"
#include "game/services/surge.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/arts.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/room/strike.hpp"

using GameState::mod_value;

namespace {
// --- Three embers round him, while a surge burns

struct Wreath : Lasting {
  static constexpr int EMBERS = 3;
  // At 4.2 radians a second a round takes about 1.5 s, so an ember passes the same spot every .5
  // s. AGAIN is shorter than that, so each pass can burn anew.
  static constexpr double RADIUS = 44, SPIN = 4.2, TOUCH = 26, AGAIN = .35;
  double damage = 2;
  Color color = "#ff9a3a";
  // By node id, the time until which that one is spared. All embers share it, so two of them can't
  // burn the same creature at once.
  Struck struck;

  // In the wreath's own space; `back` is an angle in radians behind the ember, used for its tail.
  Vec2 ember(int k, double back = 0) const { return Vec2{0, -6} + polar(_t * SPIN + TAU * k / EMBERS - back) * RADIUS; }
  void enter() override {
    // Its time never runs out; act() puts it out as soon as the surge has ended.
    life = INFINITY;
    z = 4;
    PFX::light(*this, 70, color, .45);
  }
  void act(double) override {
    if (!GameState::surging()) return put_out();
    // Answering yes also starts the next rest. It must therefore be asked last, after the
    // distance, or somebody out of reach would be spared for nothing.
    auto rested = [&](const Node &n) {
      double &until = struck[n.id];
      return now.game >= until && (until = now.game + AGAIN, true);
    };
    for (int k = 0; k < EMBERS; k++) {
      Vec2 at = world_pos() + ember(k);
      for (Shade *s : shades)
        if (!s->gone() && distance(s->pos, at) <= TOUCH && rested(*s)) s->strike();
      for (Creature *c : creatures_within(at, TOUCH)) {
        if (!rested(*c)) continue;
        c->suffer("burn", 2);
        c->hurt_later(damage);
        play({.snd = {{"impact", -12, 1.6}}, .sparkle = {5, 6}}, at, lighten(color, .3));
      }
    }
  }
  void show(Pen &p) override {
    for (int k = 0; k < EMBERS; k++) {
      // The tail is drawn from its faint end forward: the farthest disc has radius .8 and opacity
      // .03, the nearest 3.2 and .27.
      for (int n = 4; n > 0; n--) p.disc(ember(k, .12 * n), 4 - .8 * n, fade(color, .35 - .08 * n));
      Vec2 at = round(ember(k));
      p.disc(at, 6, fade(color, .35)).disc(at, 3, lighten(color, .3)).rect({at - Vec2{1, 1}, {2, 2}}, {});
    }
  }
};
// Looks among his children first, so repeated calls don't stack wreaths. One that is still fading
// counts too. At hunter level 10 the shot factor is 2.1.
void wreathe(Player &p, double) { // also in the next room
  if (!GameState::surging() || GameState::surge_art != "hearthfire") return;
  for (Node *n : p.children())
    if (as<Wreath>(n)) return;
  p.add<Wreath>([&](Wreath &w) { w.damage = p.shot_damage(1.5 + .06 * double(GameState::hunter_level)); });
}
// Only the flash and the noise: the embers themselves come from wreathe(), which looks for the
// same name in surge_art.
void hearthfire(Player &p) {
  play({.snd = {{"explosion", -8, 1.4}}, .sparkle = {24, 18}, .kick = .2}, p.pos, "#ff9a3a");
}
const Rows<SurgeMove> surges{{"hearthfire", "#ff9a3a", hearthfire}};

// --- A strip of thorns before him, up hill and down dale

struct Harrow : Lasting {
  static constexpr double EVERY = .3, HEIGHT = 26, WIDTH = 180, GAP = 9, STEP_UP = 40, DROP = 240, BESIDE = 10,
                          AHEAD = 16;
  double damage = 1, width = WIDTH, wait = 0;
  int way = 1; // from him
  Color color = "#b8ff8a";
  int64_t cast = 0;
  // Filled once in enter() and not moved afterwards; drawing, striking and the first bursts all
  // read it.
  std::vector<Vec2> feet; // of the thorns, seen from its beginning

  void enter() override {
    z = 4;
    double y = 0;
    // Begins 16 px back, about where he stands, so a wall between him and the first thorn is
    // noticed too.
    Vec2 last = pos - Vec2{AHEAD * way, 0};
    // Thorns stand 9 px apart from 4.5 on: 20 of them at width 180, 28 at the mastered 252.
    for (double x = GAP / 2; x < width; x += GAP) { // where no ground is, none grows
      // Searched from the height of the thorn before, which lets the strip climb and sink with the
      // ground. Over a gap the last height is kept, and the strip may go on beyond it.
      auto ground = ground_at(pos + Vec2{x * way, y}, STEP_UP, DROP);
      if (!ground) continue;
      // A wall or closed door ends the strip. If it is met before anything has grown, one thorn
      // still comes up at the starting point.
      if (!parted(last, *ground))
        last = *ground;
      else if (!feet.empty())
        break;
      feet.push_back(round(last - pos));
      y = feet.back().y;
    }
    for (size_t i = 2; i < feet.size(); i += 5)
      PFX::burst(*parent(), pos + feet[i] - Vec2{0, 6},
        {.tex = "px2",
          .amount = 6,
          .lifetime = .5,
          .rect = {2.5 * GAP, 4},
          .spread = 20,
          .speed = {80, 200},
          .colors = {{}, lighten(color, .3), color, fade(color, 0)},
          .add = true,
          .z = 4});
  }
  template <class Way> bool pricks(Way way) const { // from a thorn's foot to whom it may reach
    return std::any_of(feet.begin(), feet.end(), [&](Vec2 foot) {
      Vec2 d = way(pos + foot);
      // The thorn's own box widened by 10 px: 14.5 to either side, 36 up and 16 down from the
      // foot.
      return abs(d.x) < GAP / 2 + BESIDE && d.y > -HEIGHT - BESIDE && d.y < 6 + BESIDE;
    });
  }
  void act(double dt) override {
    if (!due(wait, dt, EVERY)) return;
    // A rough circle round the beginning; pricks() then decides for each creature. way_to()
    // measures to the nearest part of a body, while a shade counts by its middle alone.
    for (Creature *c : creatures_within(pos, width + DROP)) {
      if (!pricks([&](Vec2 foot) { return way_to(*c, foot); })) continue;
      c->_last_art = true;
      // One creature may be reported many times under the same cast, once for each beat that it
      // stands in the thorns.
      GameState::art_struck("harrow", cast, c->id);
      c->hurt_later(damage);
      PFX::sparkle(*parent(), c->pos + Vec2{0, 6}, lighten(color, .3), 3, 6);
    }
    for (Shade *s : shades)
      if (!s->gone() && pricks([&](Vec2 foot) { return s->pos - foot; })) s->strike();
  }
  void show(Pen &p) override {
    // Up within a sixth of a second, and down again over the last third, so they are already flat
    // when the strip starts to fade.
    double grow = clamp(6 * _t, 0, 1) * clamp(3 * (life - _t), 0, 1);
    for (size_t k = 0; k < feet.size(); k++) {
      Vec2 foot = feet[k],
           tip = foot + Vec2{1.5 * std::sin(3 * _t + double(k)), -(10 + 8 * abs(std::sin(1.7 * double(k)))) * grow};
      // Height depends on the thorn's number alone, 10 to 18 px when grown; only the sway moves
      // with time.
      p.rect({foot - Vec2{GAP / 2, 3}, {GAP, 3}}, fade(color, .25 * grow));
      p.line(foot, tip, fade(color, .9), 2).rect({tip - Vec2{1, 1}, {2, 2}}, {});
    }
  }
};
void harrow(const Cast &c) {
  c.p.parent()->add<Harrow>([&](Harrow &h) {
    h.life = c.mastered ? 8 : 5;
    if (c.mastered) h.width *= 1.4;
    h.way = c.p.facing;
    h.pos = c.ahead(Harrow::AHEAD, 15);
    h.damage = .9 * c.power;
    h.color = c.tint(h.color, .25);
    h.cast = c.number;
  });
}

// --- A lantern that shoots at what it sees. One burns at a time

struct Lantern : Lasting {
  static constexpr double EVERY = .42, RANGE = 420, SPEED = 640;
  double damage = 1.5, wait = .3;
  Color color = "#ffd27a";
  std::string weapon = "blaster";
  bool twin = false, pierce = false;
  int kills = 0;
  // The bobbing is always laid on this place. Setting pos later has no effect, since step() writes
  // it anew.
  Vec2 home;

  void enter() override;
  void step(double dt) override {
    Lasting::step(dt);
    pos = home + Vec2{0, 3 * std::sin(3 * _t)};
  }
  void act(double dt) override {
    // Set again only by a shot: with nobody in sight it stays run out, and the lantern fires at
    // the step in which somebody appears.
    if ((wait -= dt) > 0) return;
    std::vector<Vec2> seen;
    for (Creature *c : enemy)
      if (c->reachable() && !c->_asleep && can_aim(pos, *c)) seen.push_back(c->pos);
    for (Shade *s : shades) // no wall hides those
      if (!s->gone()) seen.push_back(s->pos);
    std::erase_if(seen, [this](Vec2 at) { return distance(at, pos) > RANGE; });
    if (seen.empty()) return;
    std::sort(seen.begin(), seen.end(), [this](Vec2 a, Vec2 b) { return distance(a, pos) < distance(b, pos); });
    // A smaller multiplier shoots faster: .5 makes it .21 s.
    wait = EVERY * mod_value("lantern_rate_mult");
    // A twin lantern takes two different targets; with only one in sight it fires once.
    seen.resize(min(seen.size(), twin ? 2 : 1));
    for (Vec2 at : seen) shoot(aim(pos, at));
  }
  void shoot(Vec2 way) {
    // The shot lives about .76 s, which is 484 px of flight: somewhat more than RANGE, for targets
    // that move away. It carries the lantern's id, by which felled() counts.
    fire(*parent(), pos + way * 8, way * SPEED,
      {.weapon_id = weapon,
        .damage = damage,
        .lifetime = RANGE / SPEED + .1,
        .color = color,
        .accent = Color(),
        .radius = 5,
        .pierce = pierce,
        .chain = int(mod_value("art_chain")),
        .homing = max(1.5, mod_value("art_homing")),
        .art = "lantern",
        .lantern = id});
    play({.snd = {{"blaster", -14, 1.5}}, .sparkle = {3, 6}}, pos + way * 8, lighten(color, .4));
  }
  void show(Pen &p) override {
    // The pane grows dimmer as its time runs down, so one sees how long it will last.
    double left = clamp(1 - _t / life, 0, 1), flicker = .85 + .15 * std::sin(23 * _t);
    p.disc({}, 14 * flicker, fade(color, .18)).line({0, -13}, {0, -8}, "#5a4428");
    p.rect({-5, -8, 10, 2}, "#8a6a3a").rect({-5, 6, 10, 2}, "#8a6a3a");
    p.rect({-4, -6, 8, 12}, fade(lighten(color, .5), .35 + .5 * left));
    p.rect({-5, -6, 1, 12}, "#5a4428").rect({4, -6, 1, 12}, "#5a4428").disc({}, 2.5 * flicker * (.5 + .5 * left), {});
  }
};
Group<Lantern> lanterns{"lantern"};

void Lantern::enter() {
  // Before it joins the group itself, or it would put itself out as well. For one already fading,
  // put_out() does nothing.
  for (Lantern *old : lanterns) old->put_out();
  lanterns.join(*this);
  z = 5;
  // The cast must have set pos by now, because everything after bobs round this place.
  home = pos;
  PFX::light(*this, 100, color, .45);
  PFX::emitter(*this, {},
    {.tex = "mote",
      .amount = 10,
      .lifetime = .8,
      .rect = {10, 6},
      .spread = 30,
      .speed = {6, 18},
      .colors = PFX::fade_in_out(lighten(color, .3), .8),
      .add = true,
      .z = 4});
  play({.snd = {{"pickup_artifact", -8, 1.6}}}, pos);
}
void lantern(const Cast &c) {
  c.p.parent()->add<Lantern>([&](Lantern &l) {
    // 18 px behind him and 34 above; if a wall is in the way, beside() hangs it nearer to him.
    l.pos = beside(c.p.pos, {-18. * c.p.facing, -34});
    l.life = (c.mastered ? 10 : 6) + mod_value("lantern_time");
    l.damage = 1.5 * c.power;
    l.color = c.tint(l.color, .3);
    l.weapon = c.weapon;
    l.twin = c.mastered;
    l.pierce = c.weave == "dawnbreak>lantern";
  });
}
void felled(Player &, Creature &c) {
  // The id is compared first, so a lantern counts only its own kills. Asking for exactly 3 reports
  // the feat once for each lantern.
  for (Lantern *l : lanterns)
    if (l->id == c._lantern_id && ++l->kills == 3) GameState::feat("lamplighter");
}
const Rows<ArtMove> moves{{"harrow", harrow}, {"lantern", lantern}};

// --- The nose

constexpr double FIRST_SNIFF = 1, SNIFFS = 1.6, SMELLS = 900;
constexpr Color PINK = "#f08aa8";

// Sparks lead toward the nearest find that stays found.
void sniff(Player &p, double dt) {
  // Shared by all calls and kept between rooms, hence the reset below while a room is new: the
  // first sniff then comes as soon as FIRST_SNIFF has passed.
  static double wait = 0;
  double nose = mod_value("nose");
  if (p._room_t <= FIRST_SNIFF) wait = 0;
  if (nose <= 0 || p._room_t < FIRST_SNIFF || (wait -= dt) > 0) return;
  // Set even when nothing is found, so the search too runs only every 1.6 s.
  wait = SNIFFS;
  // A nose of 1 reaches 900 px, of 2 reaches 1350, of 3 reaches 1800. The spaces round the type
  // make it match whole words only.
  Pickup *find = nearest(pickups, p.pos, SMELLS * (1 + .5 * max(0, nose - 1)),
    [](Pickup &f) { return f.placed() && holds(" relic energy_tank credits mod ", " " + f.type() + " "); });
  if (!find) return;
  Vec2 way = aim(p.pos, find->pos);
  PFX::sparks(*p.parent(), p.pos + way * 18, PINK, way, 4, 220, 8);
}
const Rows<PlayerExtra> here{
  {.key = "lantern", .felled = felled}, {.key = "nose", .step = sniff}, {.key = "embers", .walked = wreathe}};
// Must be spelt as in the calls of mod_value above.
const Rows<EffectKey> effects{{"lantern_rate_mult", "attack"}, {"lantern_time", "attack"}, {"nose", "hunting"}};
} // namespace
