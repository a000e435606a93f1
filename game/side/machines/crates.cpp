/*
 * Hangs a load from the ceiling that can be shot down, falls on what is below and then lies there
 * as a step. struck_by() and use() move it from HUNG to FALLS, and step() moves it on to LIES once
 * its rays find ground. `hits` counts towards the drop while it hangs and towards breaking once it
 * lies, so use() sets it back to zero in between. The body's layers change with the state, and
 * settle() measures the chain that draw() shows.
 */
#include "game/services/toast_now.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
constexpr double WIDE = 60, HIGH = 54, CHAIN = 12 * TILE;
enum Look { CARGO, BUCKET, LOGS };
// Indexed by Look, for the colour of the splinters.
constexpr Color WOOD[] = {"#7a6a58", "#6a5a48", "#7a5a3a"};

Canvas paint_load(const int *k) { // look, cracks
  Canvas c(72, 80, {36, 40}), mask(72, 80, {36, 40});
  switch (k[0]) {
  case CARGO:
    plate(c, mask.rect(-30, -27, 60, 54, INK), material_ramp("#96643e"), {.grain = .25});
    c.line({-25, -20}, {25, 24}, "#5a3a28", 3).rect(-30, -20, 60, 1, "#6a4428").rect(-30, 18, 60, 1, "#6a4428");
    for (int x : {-22, 18}) c.rect(x, -27, 4, 54, "#5a3a28").rect(x, -27, 1, 54, "#b07a4c");
    c.rect(-10, -6, 20, 12, "#e0c040")
      .rect(-8, -4, 16, 8, "#2a2420")
      .rect(-6, -2, 7, 1, "#e0c040")
      .rect(-6, 1, 10, 1, "#e0c040");
    break;
  case BUCKET:
    for (int i = 0; i < 5; i++)
      fill_ball(c, {-20 + 10 * i, -21 + i % 2 * 2}, {7, 7}, material_ramp(i % 2 ? Color("#8a7a6a") : Color("#6a8494")));
    plate(c, mask.poly({{-30, -19}, {30, -19}, {22, 27}, {-22, 27}}, INK), material_ramp("#5f554c"), {.grain = .2});
    c.rect(-30, -21, 60, 7, tone(material_ramp("#7a6a5a"), .6, .3, .2));
    for (int x : {-26, 25}) c.line({x, -20}, {x / 4, -36}, "#3a3a44", 2);
    break;
  case LOGS:
    for (int i = 0; i < 4; i++) {
      int y = -27 + 14 * i;
      c.rect(-30, y, 60, 12, tone(material_ramp(i % 2 ? Color("#8a6844") : Color("#7a5a3a")), .5, .1, .5))
        .rect(-30, y + 12, 60, 2, INK);
      for (int x : {-27, 26}) c.disc(x, y + 6, 5, "#c09a6c").disc(x, y + 6, 3, "#a8845a").disc(x, y + 6, 1, "#7a5a3a");
    }
    for (int x : {-15, 12}) c.rect(x, -28, 4, 56, "#3a2a1a").rect(x, -28, 1, 56, "#8a6a3a");
  }
  // One crack for each hit taken lying down, 14 px apart. The third hit frees the crate, so two
  // are the most that show.
  for (int i = 0; i < k[1]; i++)
    c.line({-16 + 14 * i, -22}, {-8 + 14 * i, 0}, INK, 2).line({-8 + 14 * i, 0}, {-14 + 14 * i, 18}, INK, 2);
  return c.outline(INK);
}

// A load on a chain. Two shots let it down on whoever is below; there it is a step, until three more break it.
struct Crate : Machine {
  enum { HUNG, FALLS, LIES } state = HUNG;
  int hits = 0;
  double fall = 0, top = 0, swing = 0, shake = 0;
  Look look = LOGS;
  Struck struck;

  static Site site(const Rec &r) { // on a chain of up to 12 cells
    return {.open = {{r.i(0), r.i(1), 2, 2}}, .carries = {{r.i(0), r.i(1) - 1, 2, 1}}};
  }
  // x is the seam between its two cells, and y puts its top edge on the top of the row.
  void read(const Rec &r) { pos = Vec2{(r.i(0) + 1) * TILE, r.i(1) * TILE + HIGH / 2}, z = 1; }
  void enter() override {
    if (among(level()->look.theme, "station city") || level()->piece_rect("hull").w > 0) look = CARGO;
    // Comes after the test for cargo, so the mine's look wins if both apply.
    if (level()->look.theme == "mine") look = BUCKET;
    body = &target(
      *this, {-WIDE / 2, -HIGH / 2, WIDE, HIGH}, [this](const Impact &hit) { struck_by(hit); }, 1 | 4);
    body->moves = true;
  }
  void settle() override {
    // Starts 2 px above the crate and skips its own body, or it could find itself as the roof.
    auto roof = ray(pos - Vec2{0, HIGH / 2 + 2}, pos - Vec2{0, CHAIN}, 1, {.skip = body});
    // Kept relative to pos, so it is negative. Without a roof within reach the chain is drawn 8
    // tiles long.
    top = (roof ? roof->at.y : pos.y - 8 * TILE) - pos.y;
  }
  bool works() const override { return state == FALLS; }
  void struck_by(const Impact &hit) {
    // Hits during the fall don't count, so the three that break it must come after it has landed.
    if (state == FALLS || !aimed(hit)) return;
    Vec2 hook = pos - Vec2{0, 33};
    // Fire lets hanging logs go at once, without the second hit.
    if (state == HUNG && look == LOGS && hit.effect == "burn") {
      play({.snd = {{"ignite", -8, 1.2}}, .sparks = {10, 160, 70, "#ff8a30"}}, hook);
      return use();
    }
    hits++, shake = .25;
    Audio::play("impact", -8, state == HUNG ? 1.3 : .9);
    if (state == HUNG) {
      swing += rnd.chance(.5) ? .6 : -.6;
      PFX::sparks(*parent(), hook, "#ffd890", {0, -1}, 4, 120, 60);
      if (hits == 2) use();
    } else if (hits == 3) {
      play({.snd = {{"stone_break", -2, .9}}, .dust = {10, 80, 180, "#a89880"}}, pos);
      PFX::debris(*parent(), pos, WOOD[look], 14, 260, 500, true);
      free();
    }
  }
  void use() override {
    if (state != HUNG) return;
    // Off layer 1 while it falls, the layer that the rays here search for ground and roof.
    state = FALLS, hits = 0, body->layer = 4;
    play({.snd = {{"switch", -4, .5}}, .sparks = {10, 200, 90, "#ffe8a8"}}, pos - Vec2{0, 31});
  }
  void step(double dt) override {
    swing = toward(swing, 0, 1.2 * dt);
    if (state == HUNG) show_above(pos - Vec2{0, HIGH / 2});
    if (state == LIES) free_loot();
    if (state != FALLS) return;
    fall = min(fall + 1800 * dt, 1100);
    // The way for this step, shortened below to the nearest ground under the left, middle or right
    // ray. At 1100 px/s and dt 1/60 it is 18.3 px; with ground 40 px below the centre it becomes
    // 40 - 27 = 13, and the crate rests exactly on it.
    double by = fall * dt;
    bool lands = false;
    for (int x : {-26, 0, 26})
      if (auto hit = ray(pos + Vec2{x, 0}, pos + Vec2{x, HIGH / 2 + by + 1}, 1, {.skip = body}))
        by = min(by, hit->at.y - pos.y - HIGH / 2), lands = true;
    // Reaches 8 px below the crate and is done before pos moves.
    crush({pos.x - WIDE / 2, pos.y - HIGH / 2, WIDE, HIGH + 8}, struck);
    pos.y += by;
    // Without ground it would fall for ever, so it goes once it is a full height below the level.
    if (pos.y > level()->level_size.y + HIGH) return free();
    if (!lands) return;
    // Back on layer 1 so that it can be stood on. The space is cleared after pos.y has its final
    // value.
    state = LIES, body->layer = 1 | 4;
    set_aside({pos.x - WIDE / 2, pos.y - HIGH / 2, WIDE, HIGH});
    play({.snd = {{"explosion", -6, .6}, {"land", 0, .5}}, .dust = {12, 120, 0, "#a89880"}, .kick = .35},
      pos + Vec2{0, HIGH / 2});
    hint_now("crate_told", "Down it comes!");
  }
  void free_loot() { // also that of whom it has crushed: it comes out beside it
    for (Pickup *f : pickups) {
      Vec2 off = f->pos - pos;
      // Tests the middle of the pickup, not its whole outline.
      if (abs(off.x) > WIDE / 2 || abs(off.y) > HIGH / 2) continue;
      // 42 px from the middle, which is 12 px clear of the side it is nearer to. A pickup exactly
      // in the middle goes right.
      double aside = (WIDE / 2 + 12) * (off.x < 0 ? -1 : 1);
      // Solid ground on that side sends it to the other.
      if (level()->solid_at({pos.x + aside, f->pos.y})) aside = -aside;
      f->jump_to({pos.x + aside, f->pos.y});
    }
  }
  void frame(double dt) override { shake -= dt; }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double tilt = 0;
    if (state == HUNG) {
      tilt = .02 * std::sin(1.3 * now.live + pos.x) + .08 * swing;
      // Links alternate every 6 px between front and side view, from the roof down to just inside
      // the crate.
      for (double y = top; y < -HIGH / 2 + 2; y += 6)
        int(y - top) / 6 % 2 ? p.rect({-1, y, 3, 7}, "#8a8a98")
                             : p.rect({-3, y, 6, 7}, INK).rect({-1, y + 2, 2, 3}, "#55555f");
      p.rect({-8, top, 16, 4}, INK).rect({-7, top, 14, 3}, "#4a4a54");
      p.rect({-4, -HIGH / 2 - 8, 8, 7}, INK).rect({-3, -HIGH / 2 - 7, 6, 5}, KNOB); // the bolt that holds it
    }
    // Hits on a hanging crate leave no cracks, since they went into the chain.
    p.blit("crate", {look, state == LIES ? hits : 0}, paint_load,
      {shake > 0 ? std::round(d.rnd.real(-1.5, 1.5)) : 0, 0}, tilt);
  }
};
const Rows<RoomSetting> here{each<Crate>("crates", "x y: hang on a chain until they are shot down")};
} // namespace
