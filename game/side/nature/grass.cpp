// Grass on all open ground: it sways, bends away from whoever walks through, is cut by blades and shots, and grows
// back.
#include "game/fx/particles.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/shots/shot.hpp"

namespace {
// Plants blades of grass along open ground and keeps them moving. grow() chooses the colours, sows
// the blades, sorts them by x and hands them over with a picture that holds each possible blade.
// In step() shots cut first, then wind and feet push the blades in view, which lean like springs
// and regrow. draw() picks the piece of the picture that fits a blade's height, shade and lean.
// The order by x must be kept, since in_view() searches by it.
constexpr double GROWS = .6; // px/s
constexpr double BENDS = 3;  // the most a blade leans; its tip goes that times .6 of its height to the side
constexpr int TALLEST = 15, TALL = 10, STUMP = 2, FAR = 16; // px; how far a tip goes to the side in the pictures
constexpr int WIDE = FAR + 2;

struct Look {
  Ramp blades;
  Color flower{0, 0, 0, 0};
};
// The first match wins. A room with its own ramp of six colours gets grass even where the style
// isn't grassy, because that test comes before the one for `grassy`. Whatever is returned needs at
// least six colours, as the painting reads up to index 5. A flower with alpha 0 means no flowers.
std::optional<Look> look_of(const RoomLook &room) {
  const TerrainStyle &s = room.style;
  if (s.grassy && s.fungal) return Look{{"#2a1a30", "#4a3450", "#7a6080", "#a890b0", "#d0c0d8", "#f0e4f4"}, "#ff80b0"};
  if (Ramp own = room.colors("grass"); own.size() >= 6)
    return Look{{{own.colors.begin(), own.colors.begin() + 6}}, own.size() > 6 ? Color(own[6]) : Color{0, 0, 0, 0}};
  if (!s.grassy) return {};
  if (const Sward *w = sward(s.sward.empty() ? s.turf : s.sward)) return Look{w->turf, color(w->bloom, {0, 0, 0, 0})};
  if (!s.heath.empty()) return Look{{"#1a1414", "#30222a", "#4a3a3a", "#6a5048", "#8a6a5a", "#a88a70"}, "#c890c8"};
  return Look{PIX::ramp_colors("moss"), s.kind == "garden" ? Color("#f0a0c8") : "#f8e870"};
}

// All blades that there can be, in one picture: a row for each height and shade, a column for each place of the tip.
// They lean to the right; mirrored, to the left.
Rect place_of(int h, int shade, int tip) { return {tip * WIDE, (2 * h + shade - 5) * TALLEST - h, WIDE, h}; }
// Rows are TALLEST high, two for each height, and blades stand on the bottom of theirs. Height 1
// with shade 4 ends at y 15, and height 15 with shade 5 ends at 450, just the canvas height. Other
// shades than 4 and 5 would land in a neighbour's row.
Image paint_blades(const Ramp &r) {
  Canvas c((FAR + 1) * WIDE, 2 * TALLEST * TALLEST);
  for (int h = 1; h <= TALLEST; h++)
    for (int shade : {4, 5})
      for (int tip = 0; tip <= FAR; tip++) {
        Rect to = place_of(h, shade, tip);
        for (int i = 0; i < h; i++) {
          // The square makes the blade curve: with the tip 8 px aside, its middle is just 2 px
          // out.
          double up = double(i + 1) / h;
          int x = int(to.x + std::round(tip * up * up)), y = int(to.bottom()) - 1 - i;
          c.set_px(x, y, r[size_t(i >= h - 2 ? shade : shade - 1)]);
          if (h >= TALL && i < h / 2) c.set_px(x + 1, y, r[size_t(shade - 2)]);
        }
      }
  return c;
}

struct Blade {
  double x, y, h;
  int shade;
  double phase;
  bool flower;
  double grown = 0; // how tall it was before it was cut; 0 if it wasn't
  double lean = 0, speed = 0;
};

struct Grass : Living {
  std::vector<Blade> all; // left to right
  Color flower;
  Texture blades;
  double rustle = 0;

  // Finds the first blade by binary search and stops at the right edge, so long rooms cost no more
  // than what is in view. Blades outside stand still and don't regrow.
  template <class F> void in_view(F f) {
    if (!seen.w) return;
    for (auto b = std::lower_bound(all.begin(), all.end(), seen.x, [](const Blade &b, double x) { return b.x < x; });
         b != all.end() && b->x < seen.right(); ++b)
      if (b->y > seen.y && b->y - TALLEST < seen.bottom()) f(*b);
  }
  void bits(Vec2 at, Vec2 dir, double spread, Range speed, double fall, std::vector<Color> colors) {
    // The added last colour is the first one at alpha 0, which lets the bits fade out.
    colors.push_back(fade(colors[0], 0));
    PFX::burst(*this, at,
      {.amount = 2,
        .lifetime = .7,
        .life_random = .4,
        .dir = dir,
        .spread = spread,
        .speed = speed,
        .gravity = {0, fall},
        .damping = {10, 30},
        .colors = colors,
        .z = 1});
  }
  // Heights count upwards from the foot: with the foot at 100 and a cut at 94, 5 px are left. Cuts
  // that would take a pixel or less are ignored, so a blade already short isn't cut again and
  // again.
  void cut(Blade &b, Vec2 at) {
    double left = max(STUMP, b.y - at.y - 1);
    if (left >= b.h - 1) return;
    // Set by the first cut alone, so a second one during regrowth doesn't make the stump the new
    // full height.
    if (!b.grown) b.grown = b.h;
    b.h = left, b.speed += fx_rnd.real(-6, 6);
    if (fx_rnd.chance(.5))
      bits(at, {0, -1}, 70, {30, 90}, 260, {colors[3], flower.a > 0 && fx_rnd.chance(.3) ? flower : Color(colors[4])});
  }
  void cut_by(const Shot &s) {
    bool blade = s.swing >= 0 && s.radius > 0;
    double reach = blade ? s.radius : 5;
    int way = sign(s.velocity.x);
    in_view([&](Blade &b) {
      // A swing with a direction reaches forward by its radius and less than 6 px back. Other
      // shots count the distance to both sides, up to 5 px.
      double ahead = blade && way ? (b.x - s.pos.x) * way : abs(b.x - s.pos.x);
      if (ahead <= -6 || ahead >= reach || (blade && abs(b.y - s.pos.y) >= reach + 6)) return;
      // A swing cuts no higher than 4 px above the foot, even if its centre is far up, while a
      // plain shot cuts at its own height.
      Vec2 at = blade ? Vec2{b.x, max(s.pos.y, b.y - 4)} : s.pos;
      if (at.y > b.y - b.h - 1 && at.y < b.y - 2) cut(b, at);
    });
  }

  void step(double dt) override {
    struct Foot {
      Vec2 at;
      double way;
    };
    std::vector<Foot> feet;
    Player *p = player();
    // The player has to go in first, since the test for kicking compares with feet[0].
    if (p) feet.push_back({p->pos + Vec2{0, 14}, p->velocity.x});
    for (Creature *c : enemy)
      if (seen.has(c->pos)) feet.push_back({c->pos + Vec2{0, 14}, c->velocity.x});
    for (Shot *s : player_shots)
      if (seen.has(s->pos)) cut_by(*s);

    bool kicked = false;
    double t = now.live;
    in_view([&](Blade &b) {
      // At .6 px/s a blade cut from 12 to 5 px needs nearly 12 s. Reaching the old height clears
      // `grown`, so that the next cut can store it anew.
      if (b.grown && (b.h += GROWS * dt) >= b.grown) b.h = b.grown, b.grown = 0;
      double push = .35 * std::sin(1.3 * t - .02 * b.x + .3 * b.phase) + .25 * std::sin(.4 * t - .005 * b.x); // wind
      for (const Foot &f : feet) {
        double dx = b.x - f.at.x;
        if (abs(dx) >= 14 || abs(b.y - f.at.y) >= 18) continue;
        // Strongest at the foot and nothing at 14 px: 7 px away gives 1.1. Right under the foot dx
        // has no useful sign, so the blade goes the way the walker moves.
        push += sign(abs(dx) > .5 ? dx : f.way) * (1 - abs(dx) / 14) * 2.2;
        kicked |= p && &f == &feet[0] && abs(f.way) > 120 && abs(dx) < 6;
      }
      b.speed = (b.speed + (push - b.lean) * 40 * dt) * .86;
      b.lean = clamp(b.lean + b.speed * dt * 8, -BENDS, BENDS);
    });
    rustle -= dt;
    // `kicked` can be true only if there is a player, which is why p needs no further test below.
    if (!kicked || rustle > 0) return;
    rustle = fx_rnd.real(.1, .22);
    std::vector<Color> thrown{colors[3], colors[4]};
    if (flower.a > 0) thrown.push_back(flower);
    bits(p->pos + Vec2{0, 12}, {-.4 * sign(p->velocity.x), -1}, 35, {40, 80}, 220, thrown);
  }
  void draw(Draw &d) override {
    in_view([&](Blade &b) {
      // The lean is capped at FAR because the picture has no more columns: height 15 with lean 3
      // gives 27 and is drawn with 16.
      int h = int(b.h), tip = int(std::round(b.lean * h * .6)), far = min(abs(tip), FAR), side = tip < 0 ? -1 : 1;
      // Mirroring puts the foot at the picture's right end, so it starts WIDE - 1 px further left
      // to keep the foot on b.x.
      double left = side < 0 ? b.x + 1 - WIDE : b.x;
      d.part(blades, place_of(h, b.shade, far), {left, b.y - h, side * WIDE, h});
      if (!b.flower) return;
      Vec2 head{b.x + side * far, b.y - h - 1};
      d.rect({head + Vec2{-1, 1}, {3, 1}}, darken(flower, .25)).rect({head, {1, 2}}, flower);
    });
  }
};

void grow(DecorRoom &r, Rng &rng) {
  auto look = look_of(r.look);
  if (!look) return;
  const Level &l = r.level;
  const PerCell<char> moves = machine_cells(l.file, "belts balloons"); // it would stand still on them
  std::vector<Blade> all;
  for (int x = 0; x < l.grid.w; x++) {
    constexpr double LUSH[] = {.7113, .3236, .0159, .4036}; // it grows in waves, four cells long
    double lush = LUSH[x % 4];
    for (int y = 1; y < l.grid.h; y++) {
      if (!l.grid.is(x, y, ROCK) || l.grid.is(x, y - 1, SOLID) || l.hidden({x, y - 1})) continue;
      if (in_liquid({x * TILE + TILE / 2, y * TILE - 1}) || moves.at(x, y - 1)) continue;
      if (r.lie.at(x, y - 1) & HOUSED || built_over({x * TILE + TILE / 2, l.ground_line.y(x * TILE + TILE / 2, y)}))
        continue;
      double n = PIX::noise(x / 2, y, 77);
      // Lush columns accept poorer noise: .7113 needs about .19, .0159 about .54. Halving x gives
      // pairs of cells the same noise.
      if (n + (lush - .5) * .5 < .3) continue;
      // With noise .6 and lush .7113 this makes 4 + 7 = 11 blades in the cell.
      for (int i = 4 + int(6 * n + 6 * lush); i > 0; i--) {
        double at = x * TILE + double(rng.whole(1, TILE - 2));
        double h = double(rng.chance(.12 + .1 * lush) ? rng.whole(TALL, TALLEST) : rng.whole(5, 8 + int(6 * lush)));
        bool flower = look->flower.a > 0 && rng.chance(.08);
        all.push_back({at, std::round(l.ground_line.y(at, y)) + 1, h, int(rng.whole(4, 5)), rng.real(0, TAU), flower});
      }
    }
  }
  if (all.empty()) return;
  // Blades come cell by cell with random places inside, so they aren't in order yet, and in_view()
  // relies on it.
  std::stable_sort(all.begin(), all.end(), [](const Blade &a, const Blade &b) { return a.x < b.x; });
  r.add<Grass>([&](Grass &g) {
    g.z = 3, g.all = std::move(all), g.colors = look->blades, g.flower = look->flower;
    // The key holds all the colours, or a room with another ramp would be given this one's
    // picture.
    std::string key = "grass";
    for (Rgba c : g.colors.colors) key += "|" + hex(c);
    g.blades = PIX::cached(key, [&] { return paint_blades(g.colors); });
  });
}
const Rows<Decor> here{{"grass", 10, FOR_LOOKS, grow}};
} // namespace
