/*
 * Two kinds of breakable blocks work alike here: cracked rock, whose breaking is recorded for
 * good, and ore seams, which yield keelstone. In enter each joins a group and sets up a target for
 * shots. Shots wear down ore but just chip rock, while the functions at the end walk the groups to
 * break blocks by stomp or blast. These ways all end in shatter, which does nothing to a node
 * already freed, so two blows at once pay out once.
 */
#include "game/side/objects/blocks.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/services/record.hpp"
#include "game/services/remind.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/objects/practice_post.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"

namespace {
constexpr Color CHIP = "#a8a49a", RUBBLE = "#8a8680";
const Ramp KEEL{"#0a1a30", "#123a64", "#1e5a8a", "#3a9ad8", "#8ae0ff", "#e8fcff"};

// Cracked rock.

Canvas paint_rock(const int *k) {
  Ramp r = material_ramp(mix(unpack(k[0]), "#4a4a56", .3)), stone{r[1], r[2], r[3], r[4]};
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, [&](double, double, int x, int y) {
    double grain = .5 * (PIX::snoise(x, y, 61, 5) - .5) + .12 * (PIX::noise(x, y, 62) - .5);
    // The shade sinks from .62 at the upper left to .07 at the lower right, before the grain is
    // added.
    return pick(stone, .62 + grain - (x + y) / 120., x, y, SOFT);
  });
  c.rect(0, 0, 34, 1, r[5]).rect(0, 0, 1, 34, r[4]).rect(0, 33, 34, 1, r[0]).rect(33, 0, 1, 34, r[0]);
  for (bool dark : {false, true}) // their lit edges lie under the cracks
    for (int i = 0; i < 6; i++) {
      Vec2 at{15, 15};
      // Noise here depends on i and step alone, so the dark pass follows the same cracks as the
      // lit one.
      double heading = i * TAU / 6 + .7 * PIX::noise(i, 0, 63);
      for (int step = 0; step < 5; step++) {
        Vec2 to = at + polar(heading + 1.6 * (PIX::noise(i, step, 64) - .5), 3 + 3 * PIX::noise(i, step, 65));
        if (dark)
          c.line(at, to, INK, step ? 1 : 2);
        else
          c.line(at + Vec2{1, 1}, to + Vec2{1, 1}, r[5], step ? 1 : 2);
        at = to;
      }
    }
  return c;
}

struct CrackedRock : Node {
  std::string save_key;
  Color stone;
  void enter() override;
  void shatter() {
    if (freed()) return;
    GameState::collected.set(save_key, true);
    play({.snd = {{"stone_break", 0, .9}}, .smoke = {8, 40, 0, RUBBLE}, .boom = {26, "#b0aca0"}}, pos);
    PFX::debris(*parent(), pos, RUBBLE, 18, 220, 600, true);
    for (int i = 0; i < 5; i++)
      play({.boom = {fx_rnd.real(6, 12), "#6a6a74"}}, pos + Vec2{fx_rnd.real(-12, 12), fx_rnd.real(-12, 12)});
    free();
  }
  void draw(Draw &d) override { d.pic(sprite("crackedrock", {pack(stone)}, paint_rock), Vec2{-17, -17}); }
};
Group<CrackedRock> cracked_rock{"cracked_rock"};

void CrackedRock::enter() {
  cracked_rock.join(*this);
  target(
    *this, {-16, -16, 32, 32},
    [](const Impact &hit) {
      // The charge's own hit does nothing here; its blast comes through blast_blocks.
      if (hit.weapon_id == "seam_charge") return;
      play({.dust = {4, 50, 180, CHIP}, .boom = {5, CHIP}}, hit.at);
      // With the stomp he hears of both ways, otherwise of the charge alone, and where to find it
      // if he lacks that too.
      if (hit.from_player)
        remind(GameState::has_ability("stomp")
            ? "Shots only chip it. A Seam Charge would bring it down, or the Fellstone from above."
            : "Shots only chip it. A Seam Charge would bring it down." +
              (GameState::ground_weapons.has("seam_charge") ? "" : " " + GameState::where_found("seam_charge")));
    },
    1);
}

// Seams of ore. They grow anew on each visit.

struct Crystal {
  int foot, height, lean;
};
const std::vector<Crystal> CLUSTERS[] = {{{9, 14, -3}, {15, 21, 0}, {21, 12, 4}, {12, 8, -6}},
  {{7, 11, -4}, {13, 18, -1}, {19, 16, 2}, {23, 9, 4}}, {{10, 17, -2}, {17, 13, 3}, {22, 8, 6}, {6, 7, -4}}};
constexpr Vec2 CORNER{-15, -10}; // of the picture, which stands on the cell's floor

Canvas paint_seam(const int *k) { // k: which cluster, whether it flashes
  const Ramp &slate = PIX::ramp_colors("slate");
  Canvas c(30, 26);
  for (int x = 0; x < 30; x++) {
    double high = 5 - abs(x - 14.5) / 4 + 2 * PIX::noise(x, *k, 66);
    for (int y = 26 - max(1, int(std::lround(high))); y < 26; y++) c.set_px(x, y, slate[y < 27.5 - high ? 3 : 2]);
  }
  for (const Crystal &s : CLUSTERS[*k]) {
    double wide = s.height > 12 ? 2.6 : 2;
    for (int up = 0; up <= s.height; up++) {
      // Full width up to 70% of the height, then it narrows to a point: at way = .85 half of it is
      // left.
      double way = double(up) / s.height, half = wide * min((1 - way) / .3, 1), axis = s.foot + s.lean * way;
      for (int x = int(std::ceil(axis - half)); x <= axis + half; x++) {
        // half is 0 at the tip, so .1 stands in against a division by zero.
        double side = (x - axis) / max(half, .1);
        int shade = way > .8 && x <= axis ? 5 : side < -.3 ? 4 : side > .4 ? 1 : 2;
        c.set_px(x, 23 - up, KEEL[size_t(shade)]);
      }
    }
    c.line({s.foot, 23}, {s.foot + .6 * s.lean, 23 - .6 * s.height}, KEEL[3]);
  }
  c.outline(INK);
  // The silhouette is made after the outline, so that in a flash the outline is covered too.
  return k[1] ? c.silhouette(Color{}) : c;
}

struct OreSeam : Node {
  double hp = 3, _flash = 0, _t = 0;
  int _variant = 0;
  void enter() override;
  void struck(const Impact &hit) {
    if (hit.weapon_id == "seam_charge") return; // only its blast counts
    // Three plain hits break it, or two if one of them is charged.
    hp -= hit.charged ? 2 : 1;
    _flash = .08;
    play({.snd = {{"plink", -4, 1.4}},
           .burst = {{.tex = "star",
             .amount = 4,
             .lifetime = .5,
             .spread = 180,
             .speed = {20, 60},
             .gravity = {0, 200},
             .colors = {Color{}, KEEL[4], fade(KEEL[3], .5)},
             .z = 4}},
           .boom = {6, KEEL[4]}},
      hit.at);
    if (hp <= 0) shatter(false);
  }
  void shatter(bool blasted) {
    if (freed()) return;
    play({.snd = {{"pickup_scrap", -2, .8}}, .sparkle = {10, 8, 0, KEEL[4]}}, pos);
    play({.boom = {18, KEEL[3]}}, pos + Vec2{0, 6});
    PFX::debris(*parent(), pos, KEEL[3], 10, 160, 600);
    // Three pieces start at -18, 0 and 18 px from the middle, two at -9 and 9.
    for (int i = 0, n = blasted ? 3 : 2; i < n; i++)
      drop(*parent(), pos + Vec2{18 * (i - (n - 1) / 2.), -2}, "keelstone:1");
    free();
  }
  void frame(double dt) override { _t += dt, _flash -= dt; }
  void draw(Draw &d) override {
    d.pic(sprite("oreseam", {_variant, _flash > 0}, paint_seam), CORNER);
    // A glint crosses from (6, 4) to (16, 6) in the first .4 s of a cycle of 1.7 s. The variant
    // shifts the cycle, so seams of different form do not glint together.
    if (double glint = mod(.6 * _t + .33 * _variant, 1.); glint < .25)
      d.rect({CORNER + floor(Vec2{6 + 40 * glint, 4 + 8 * glint}), {1, 1}}, Color{});
  }
};
Group<OreSeam> ore_seam{"ore_seam"};

void OreSeam::enter() {
  ore_seam.join(*this);
  z = -1;
  // Taken from the place, so that a seam looks the same on each visit: (110, 200) gives 62.7, cut
  // to 62, and so 2. abs keeps the index from going negative.
  _variant = int(abs(.37 * pos.x + .11 * pos.y)) % 3;
  target(*this, {-11, -2, 22, 18}, [this](const Impact &hit) { struck(hit); });
}

const Rows<Legend> here{
  {"k", "cracked rock: a stomp or a seam charge breaks it", SAVED, "",
    [](Level &l, const Spot &s) {
      l.add<CrackedRock>([&](CrackedRock &r) {
        r.pos = s.at;
        r.z = 4; // seen through sand and water
        r.save_key = s.key;
        r.stone = l.look.ground;
      });
    }},
  {"o", "a seam of ore", 0, "", [](Level &l, const Spot &s) { l.add<OreSeam>([&](OreSeam &o) { o.pos = s.at; }); }},
};

const Rows<Contact> sheet{
  {"blocks", [] {
     return contact::drawing({200, 84}, 6, [](Draw &d) {
       double x = 8;
       for (Color ground : {Color("#5a4a3a"), Color("#5e6450"), Color("#5a6478"), Color("#4a2e2a"), Color("#7aa0c0")}) {
         d.pic(sprite("crackedrock", {pack(ground)}, paint_rock), Vec2{x, 8});
         x += 38;
       }
       for (int i = 0; i < 4; i++) d.pic(sprite("oreseam", {i % 3, i > 2}, paint_seam), Vec2{8. + 38 * i, 50});
     });
   }}};
} // namespace

bool is_ore(const Body &b) { return as<OreSeam>(b.parent()); }

bool stomp_blocks(Vec2 feet) {
  bool broke = false;
  // Measured from the feet to the rock's middle: with his feet on its top d.y is 16, and 26 px
  // sideways lets him stand almost 10 px past its edge. All rocks in range break at once.
  for (CrackedRock *r : cracked_rock)
    if (Vec2 d = r->pos - feet; abs(d.x) < 26 && d.y >= 0 && d.y <= 40) {
      r->shatter();
      broke = true;
    }
  return broke;
}

void land_on(Vec2 feet, double reach, double damage) {
  constexpr double WIDE = 20, DEEP = 12, LEVEL = 30;
  const Impact blow{.at = feet, .velocity = {0, 1000}, .damage = damage};
  // Practice posts are left out here because the loop below strikes them by reach; otherwise one
  // right under him would take the blow twice.
  for (Body *b : bodies(Shape::box(WIDE, DEEP), feet, 1 | 4)) // creatures and shades are struck by the shock itself
    if (auto *h = as<Hittable>(b);
        h && !as<Creature>(b) && !as<Creature>(b->parent()) && !as<PracticePost>(b) && !as<Shade>(b))
      h->take_hit(blow);
  for (PracticePost *post : practice_posts)
    if (abs(post->pos.x - feet.x) < reach && abs(post->pos.y - feet.y) < LEVEL) post->take_hit(blow);
}

void blast_blocks(Vec2 at, double reach) {
  constexpr double OF_ROCK = 58 / 76.; // it takes more to break
  for (CrackedRock *r : cracked_rock) {
    Vec2 d = r->pos - at;
    // Rock is measured to its nearest edge, ore to its middle. With reach = 76 rock breaks within
    // 58 px: a middle 70 px to the side is 54 from the edge and breaks, one 75 px away is 59 and
    // stays.
    if (std::hypot(max(abs(d.x) - 16, 0), max(abs(d.y) - 16, 0)) <= reach * OF_ROCK) r->shatter();
  }
  for (OreSeam *o : ore_seam)
    if (distance(o->pos, at) <= reach) o->shatter(true);
}
