// Familiars: small company that some relics bring. Each of the five helps in its own way, and all of them grow.
#include "game/activities/familiars.hpp"
#include "engine/scene/near.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/services/documents.hpp"
#include "game/services/mods.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/strike.hpp"
#include "game/side/shots/shot.hpp"

using GameState::familiar_level, GameState::mod_value;

namespace {
constexpr double REACH = 240, HEAD = 20; // px; so far over his middle they are clear of his face

// He has a mod that brings it, worn or not.
bool owned(const char *effect) {
  for (auto &[id, _] : GameState::mods_owned.items())
    if (GameState::data("mods")["mods"][id]["effects"](effect, 0.) > 0) return true;
  return false;
}

// They wake nobody, nor rouse who still lets him look round: the first blow is his. Nor do they win a boss's fight while
// nobody is at the keys, whom nothing harms.
bool spares(const Creature &c) { return c._asleep || !c.near(INFINITY) || player()->idles(); }

struct Familiar;
struct Breed {
  const char *key, *granted;
  Color color;
  Vec2 (*home)(double t, int facing), (*rest)(double t); // about him, about its perch
  double follows;                                        // how quickly; 0: it moves by itself
  void (*act)(Familiar &f, Player &p, double dt);
  void (*draw)(const Familiar &f, Pen &p);
};

struct Familiar : Node {
  const Breed *kind = nullptr;
  Vec2 perch = NOWHERE; // it rests there
  double _cd = 1, _t = rnd.real(0, 10), _flash = 0;
  int volleys = 0;
  Ref<Pickup> fetches, carries;
  Struck cuts; // whom the blade leaves alone, and until when

  bool rests() const { return perch != NOWHERE; }
  Color color() const {
    if (kind->granted != std::string_view("companion")) return kind->color;
    return mod_value("companion_burn") > 0 ? Color("#ffa060")
      : mod_value("companion_freeze") > 0  ? Color("#bfe8ff")
                                           : kind->color;
  }
  void enter() override;
  void step(double dt) override {
    _t += dt, _flash = max(_flash - dt, 0);
    if (rests()) {
      visible = mod_value(kind->granted) <= 0 && owned(kind->granted);
      return void(pos = mix(pos, perch + kind->rest(_t), min(5 * dt, 1)));
    }
    Player *p = player();
    if (!p) return free();
    if (kind->follows > 0) home(*p, kind->follows, dt);
    kind->act(*this, *p, dt);
  }
  void home(Player &p, double rate, double dt) {
    Vec2 by = kind->home(_t, p.facing), level = beside(p.pos, {0, by.y}), there = beside(level, {by.x, 0});
    if (by.y > -HEAD) { // so low it would hide him
      bool before_wall = abs(there.x - p.pos.x) < abs(by.x) / 2;
      if (before_wall) there = beside(level, {-by.x, 0});
      there.x += p.velocity.x / rate; // else whoever runs catches up with it
    }
    pos = mix(pos, there, min(rate * dt, 1));
  }
  Creature *near(double reach) const {
    for (Creature *c : creatures_within(pos, reach))
      if (!spares(*c) && can_aim(pos, *c)) return c;
    return nullptr;
  }
  void shoot(Vec2 way, double speed, ShotSpec s) {
    s.damage *= mod_value("damage_mult");
    s.color = color();
    fire(*parent(), pos, way * speed, s);
  }
  void draw(Draw &d) override {
    Pen p(d);
    p.at = round(pos) - pos;
    p.disc({}, 7, fade(color(), .12));
    kind->draw(*this, p);
  }
};
Group<Familiar> familiars{"familiar"};

double harder(int lv) { return 1 + .25 * (lv - 1); }
double waits(double secs) { return secs * mod_value("familiar_rate_mult"); }

// --- What they do

void shoots(Familiar &f, Player &p, double dt) {
  if (p._dying || (f._cd -= dt) > 0) return;
  Creature *c = f.near(REACH);
  if (!c) return void(f._cd = .2);
  int lv = familiar_level();
  f._cd = waits(1.6) * mod_value("companion_rate_mult") * (1 - .08 * (lv - 1));
  Vec2 way = aim(f.pos, c->pos);
  bool lance = ++f.volleys % 3 == 0 && lv >= 5;
  f._flash = lance ? .25 : .12;
  play({.snd = {{"blaster", lance ? -9. : -12, lance ? 1.2 : 1.6}}}, f.pos);
  if (lance)
    return f.shoot(way, 640,
      {.weapon_id = "wisp",
        .damage = 5,
        .lifetime = .7,
        .accent = Color(),
        .radius = 5,
        .look = "lance",
        .pierce = true});
  ShotSpec bolt{.weapon_id = "wisp", .damage = harder(lv), .lifetime = .55, .radius = 3, .homing = 2};
  bool burns = mod_value("companion_burn") > 0, freezes = mod_value("companion_freeze") > 0;
  bool hot = burns && (!freezes || f.volleys / 3 % 2 == 0); // by turns, or each would only put out the other
  bolt.effect = hot ? "burn" : freezes ? "freeze" : "";
  if (lv < 3) return f.shoot(way, 520, bolt);
  for (double a : {-.125, .125}) f.shoot(way.turned(a), 520, bolt);
}

void cuts(Familiar &f, Player &p, double) {
  f.pos = p.pos + f.kind->home(f._t, p.facing);
  if (p._dying) return;
  int lv = familiar_level();
  for (Creature *c : creatures_within(f.pos, lv >= 4 ? 32 : 26)) {
    double &until = f.cuts[c->id];
    if (spares(*c) || now.game < until || !can_aim(p.pos, *c)) continue;
    until = now.game + waits(lv >= 5 ? .28 : .5);
    f.shoot(aim({}, way_to(*c, f.pos), aim(f.pos, c->pos)), 300,
      {.weapon_id = "familiar_blade",
        .damage = .8 * harder(lv) * (1 + .25 * (mod_value("familiar_blade") - 1)),
        .lifetime = .12,
        .radius = 7,
        .effect = "slash",
        .ghost = true}); // it grazes floor and roof as it wheels
    f._flash = .1;
    play({.snd = {{"slash", -14, 1.5}}}, f.pos);
  }
}

void mends(Familiar &f, Player &p, double dt) {
  if (p._dying || p.health <= 0) return;
  if (p.health >= p.max_health) return void(f._cd = max(f._cd, 3));
  if ((f._cd -= dt) > 0) return;
  int lv = familiar_level();
  f._cd = waits(max(12, 30 - 4 * (lv - 1))) * (mod_value("familiar_mend") >= 2 ? .75 : 1);
  p.heal(lv >= 5 ? 2 : 1);
  f._flash = .4;
  play({.snd = {{"pickup_health", -10, 1.4}}, .sparkle = {8, 6, 0, f.color()}}, f.pos);
}

// Loot that somebody dropped, and money that lies about; never what has its place in a room, nor a health orb that he
// would only leave lying again.
Pickup *loot_near(Player &p, double reach) {
  return nearest(pickups, p.pos, reach, [&](Pickup &f) {
    if (f.type() == "health" && p.health >= p.max_health) return false;
    bool loose = !f.loot_from.empty() || (f.type() == "credits" && !f.placed());
    return f.parent() == p.parent() && loose && distance(f.pos, p.pos) >= 20;
  });
}
void fetches(Familiar &f, Player &p, double dt) {
  int lv = familiar_level(), twice = lv >= 5 ? 2 : 1;
  double step = (220 + 30 * lv) * twice / mod_value("familiar_rate_mult") * dt;
  if (Pickup *load = f.carries.get()) {
    Vec2 to = p.pos - Vec2{0, 6};
    f.pos = toward(f.pos, to, step);
    load->jump_to(f.pos + Vec2{0, 8});
    if (distance(f.pos, to) < 14) f.carries = f.fetches = nullptr;
    return;
  }
  if (!f.fetches && due(f._cd, dt, .4)) f.fetches = loot_near(p, (140 + 40 * lv) * twice);
  Pickup *find = f.fetches.get();
  if (!find) return f.home(p, 5, dt);
  f.pos = toward(f.pos, find->pos, step);
  if (distance(f.pos, find->pos) >= 8) return;
  f.carries = find;
  f._flash = .2;
  play({.snd = {{"plink", -14, 1.8}}}, f.pos);
}

void wards(Familiar &f, Player &p, double dt) {
  f._cd -= dt;
  Shot *s = f._cd > 0 || p._dying
    ? nullptr
    : nearest(enemy_shots, p.pos, 70, [&](Shot &s) { return dot(s.velocity, p.pos - s.pos) > 0; });
  if (!s) return f.home(p, 8, dt);
  int lv = familiar_level();
  f.pos = s->pos;
  double bite = max(2, 2 * s->damage);
  s->free();
  if (Creature *c = lv >= 5 ? f.near(1.5 * REACH) : nullptr)
    f.shoot(aim(f.pos, c->pos), 560,
      {.weapon_id = "familiar_ward", .damage = bite, .lifetime = .8, .radius = 4, .homing = 3});
  f._cd = waits(max(1.5, 5 - .6 * (lv - 1))) * (mod_value("familiar_ward") >= 2 ? .7 : 1);
  f._flash = .3;
  play({.snd = {{"shield_hit", -6, 1.5}}, .sparkle = {10, 8, 0, f.color()}}, f.pos);
}

// --- How they look: colour, frame, lit

Canvas paint_wisp(const int *k) {
  Color c = unpack(k[0]);
  double r = k[2] ? 4 : 3.2;
  Canvas a(15, 17, {7, 10});
  int tip = k[1] - 1;
  a.poly({{-3, -1}, {tip, -9}, {3, -1}}, c).poly({{1, -2}, {3 - tip, -6}, {4, 0}}, c);
  a.disc(0, 0, r, darken(c, .3)).disc(0, 0, r - .9, c).disc(-1, -1, 1.4, lighten(c, .6)).set_px(-1, -1, Color());
  return a.outline(darken(c, .6));
}
Canvas paint_blade(const int *k) {
  Color c = unpack(k[0]);
  Canvas a(21, 21, {10, 10});
  Vec2 way = unit(polar(TAU * k[1] / 16) * Vec2{1, .7}), side{-way.y, way.x};
  a.line(way * -5 + side, way * 5 + side, darken(c, .3), 2).line(way * -4, way * 7, c, 2);
  a.line(way, way * 7, k[2] ? Color() : lighten(c, .6)).line(way * -3 - side * 2, way * -3 + side * 3, darken(c, .45));
  a.set_px(int(way.x * -7), int(way.y * -7), darken(c, .6));
  return a.outline(INK);
}
Canvas paint_mote(const int *k) {
  Color c = unpack(k[0]);
  int arm = k[1] || k[2] ? 5 : 3;
  Canvas a(15, 15, {7, 7});
  a.rect(-arm, 0, 2 * arm + 1, 1, c).rect(0, -arm, 1, 2 * arm + 1, c).disc(0, 0, k[2] ? 3 : 2, c);
  return a.set_px(0, 0, Color()).set_px(-1, -1, lighten(c, .6));
}
Canvas paint_moth(const int *k) {
  Color c = unpack(k[0]), body = "#5a4020";
  Canvas a(21, 17, {10, 8});
  int up = std::array{-5, -1, 3}[size_t(k[1])];
  for (int s : {-1, 1}) {
    a.poly({{s, -1}, {7 * s, up - 2}, {8 * s, up + 1}, {2 * s, 2}}, c);
    a.poly({{s, 1}, {6 * s, up + 4}, {4 * s, up + 6}, {s, 4}}, darken(c, .3));
    a.set_px(7 * s, up - 1, lighten(c, .6)).set_px(5 * s, up + 4, "#2a1a10");
    a.set_px(s, -4, body).set_px(2 * s, -5, body);
  }
  a.rect(-1, -2, 2, 6, body).rect(-1, -3, 2, 1, k[2] ? Color() : lighten(c, .6));
  return a.outline(INK);
}
Canvas paint_beetle(const int *k) {
  Color c = unpack(k[0]);
  if (!k[1]) c = darken(c, .45); // spent
  Canvas a(17, 17, {8, 8});
  for (int s : {-1, 1}) {
    for (int leg : {-1, 1, 3}) a.line({3 * s, leg}, {6 * s, leg + 1}, "#1a2438");
    a.line({s, -5}, {2 * s, -7}, "#1a2438");
  }
  a.rect(-2, -5, 4, 2, "#2a3a58").disc(0, 1, 4.5, darken(c, .3)).disc(0, 0, 3.8, c);
  a.line({0, -3}, {0, 5}, darken(c, .6)).disc(-2, -1, 1, lighten(c, .6));
  if (k[1]) a.set_px(1, -5, Color());
  return a.outline(INK);
}
bool lit(const Familiar &f) { return f._flash > 0; }
void picture(const Familiar &f, Pen &p, const char *name, int frame, Paints painter) {
  p.blit(name, {pack(f.color()), frame, lit(f)}, painter);
}

const Breed BREEDS[] = {
  {"wisp", "companion", "#9ff0ff",
    [](double t, int f) {
      return Vec2{-16. * f, -26 + 3 * std::sin(2.6 * t)};
    },
    [](double t) {
      return Vec2{6 * std::sin(.7 * t), 4 * std::sin(1.9 * t)};
    },
    6, shoots, [](const Familiar &f, Pen &p) { picture(f, p, "familiar_wisp", int(9 * f._t) % 3, paint_wisp); }},
  {"blade", "familiar_blade", "#e8e0ff",
    [](double t, int) {
      return Vec2{30 * std::cos(3.2 * t), 21 * std::sin(3.2 * t) - 10};
    },
    [](double t) {
      return Vec2{10 * std::cos(1.1 * t), 4 * std::sin(1.1 * t)};
    },
    0, cuts,
    [](const Familiar &f, Pen &p) { // along its way
      picture(f, p, "familiar_blade", int(std::lround(16 * mod(3.2 * f._t + PI / 2, TAU) / TAU)) % 16, paint_blade);
    }},
  {"mote", "familiar_mend", "#8affa0",
    [](double t, int) {
      return Vec2{6 * std::sin(1.7 * t), -40 + 2 * std::sin(2.2 * t)};
    },
    [](double t) {
      return Vec2{4 * std::sin(.9 * t), 3 * std::sin(1.7 * t)};
    },
    4, mends, [](const Familiar &f, Pen &p) { picture(f, p, "familiar_mote", int(6 * f._t) % 2, paint_mote); }},
  {"moth", "familiar_fetch", "#ffd27a",
    [](double t, int f) {
      return Vec2{18. * f, -30 + 4 * std::sin(5 * t)};
    },
    [](double t) {
      return Vec2{14 * std::sin(1.3 * t), 6 * std::sin(2.6 * t)};
    },
    0, fetches, [](const Familiar &f, Pen &p) { picture(f, p, "familiar_moth", int(22 * f._t / PI) % 3, paint_moth); }},
  {"ward", "familiar_ward", "#8ad0ff",
    [](double t, int f) {
      return Vec2{24. * f, -12 + 2 * std::sin(3 * t)};
    },
    [](double t) {
      return Vec2{0, -3 * abs(std::sin(2 * t))};
    },
    0, wards,
    [](const Familiar &f, Pen &p) {
      picture(f, p, "familiar_beetle", f._cd <= 0 || f.rests(), paint_beetle);
      if (lit(f)) p.ring({}, 9 * f._flash / .3 + 3, {1, 1, 1, .45});
    }}};

void Familiar::enter() {
  z = 4;
  if (!rests()) familiars.join(*this);
  Player *p = player();
  pos = rests() ? perch : p ? p->pos + kind->home(_t, p->facing) : pos;
  PFX::light(*this, 20, color(), .35);
  if (kind->granted == std::string_view("familiar_blade")) return;
  PFX::emitter(*this, {},
    {.tex = "px1",
      .amount = 6,
      .lifetime = .6,
      .radius = 3,
      .dir = {0, 1},
      .spread = 30,
      .speed = {6, 14},
      .colors = {{}, color(), fade(color(), 0)},
      .add = true,
      .z = 3});
}

// They come and go with what is fitted.
void company(Player &p) {
  for (const Breed &k : BREEDS) {
    Familiar *out = nullptr;
    for (Familiar *f : familiars)
      if (f->kind == &k) out = f;
    bool wanted = mod_value(k.granted) > 0;
    if (out && !wanted) out->free();
    if (!out && wanted) p.parent()->add<Familiar>([&](Familiar &f) { f.kind = &k; });
  }
}
const Rows<PlayerExtra> here{{.key = "familiar", .mods_changed = company}};

// At the lodge each has its place, and is there while it isn't out with him.
const Rows<RoomSetting> perches{
  {"familiars", "x y: where those rest that he hasn't fitted", [](Level &l, const Recs &r) {
     int n = 0;
     for (const Breed &k : BREEDS)
       l.add<Familiar>([&](Familiar &f) { f.kind = &k, f.perch = r[0].mid() + Vec2{26. * n++, 0}; });
   }}};

const Rows<Contact> sheet{{"familiars", [] {
                             return contact::drawing({240, 70}, 5, [](Draw &d) {
                               int x = 0;
                               for (const Breed &k : BREEDS) {
                                 for (int i = 0; i < 4; i++) { // two frames, lit, spent
                                   Familiar f;
                                   f.kind = &k, f._t = .1 + .13 * i, f._flash = i == 2 ? .2 : 0, f._cd = i == 3 ? 1 : 0;
                                   f.draw(d.within({14. + 48 * x + 22 * (i % 2), 18. + 30 * (i / 2)}));
                                 }
                                 x++;
                               }
                             });
                           }}};
const Rows<EffectKey> effects{{"companion", "attack"}, {"companion_burn", "attack"}, {"companion_freeze", "attack"},
  {"companion_rate_mult"}, {"familiar_blade", "attack"}, {"familiar_fetch", "hunting"}, {"familiar_mend", "guard"},
  {"familiar_rate_mult", "", LESS}, {"familiar_ward", "guard"}};
} // namespace
