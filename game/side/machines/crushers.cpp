/*
 * Runs heads that slam down from a ceiling in a steady cycle: REST, TELL, SLAM, HOLD, RISE. `left`
 * times the stages that wait, and `off` is how far the head is below its resting place, shared by
 * the movement, the crushing and the drawing. `pos` itself stays put and the body is moved to
 * `off` at the end of a step. Frost stops the whole cycle, timers included, and it goes on from
 * the same point after the thaw. hold_caught() keeps a player whom the head overlaps from
 * colliding with it.
 */
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
constexpr double WIDE = 60, HIGH = 28, TOP = 36; // of its head, and how far that hangs below its ceiling's row
constexpr double WIND = 90, LONGEST = 2.4;       // px/s at least, s at most
constexpr double WARNS = .6;                     // s before it falls, or falls on once it has thawed
enum Look { PRESS, STAMP, STONE, MOLAR };

Canvas paint_head(const int *k) {
  int look = k[0];
  Canvas c(72, 48, {36, 24}), mask(72, 48, {36, 24});
  // The outline that the looks share, 60 by 28 px to match WIDE and HIGH. The molar's teeth hang 6
  // px below it.
  auto body = [&](Color base, double grain = .12) {
    plate(c, mask.poly({{-30, -12}, {-28, -14}, {28, -14}, {30, -12}, {30, 14}, {-30, 14}}, INK), material_ramp(base),
      {.grain = grain});
  };
  switch (look) {
  case PRESS:
    body("#c8a838");
    c.rect(
      -30, 6, 60, 8, [](double, double, int x, int y) { return mod(x + y, 16) < 8 ? Color(INK) : Color("#e0c040"); });
    for (int x : {-24, 20}) c.rect(x, -7, 4, 4, "#6a5410").set_px(x, -7, "#fff0a0");
    break;
  case STAMP:
    body("#4a4a54");
    c.rect(-30, 8, 60, 6, "#2a2a30").rect(-30, 8, 60, 1, "#6a6a78").rect(-30, -8, 60, 3, "#7a5430");
    break;
  case STONE: // a face that scowls
    body("#7a7468", .3);
    c.line({-17, -4}, {-6, 0}, INK, 2)
      .line({17, -4}, {6, 0}, INK, 2)
      .rect(-13, 1, 4, 3, "#2a2622")
      .rect(9, 1, 4, 3, "#2a2622");
    c.rect(-10, 8, 20, 3, INK);
    for (int x = -8; x < 10; x += 5) c.rect(x, 8, 3, 2, "#b4ac9c");
    break;
  case MOLAR:
    body("#e0d4b4");
    for (int x : {-29, -14, 1, 16}) fill_poly(c, {{x, 13}, {x + 13, 13}, {x + 6, 20}}, material_ramp("#d8ccb0"));
    c.line({4, -13}, {1, -2}, "#a8987a").line({1, -2}, {5, 7}, "#a8987a");
  }
  return c.outline(INK);
}
Canvas paint_stem(const int *k) { // look, length: from the ceiling down to the head's middle
  int look = k[0], h = k[1];
  // The stem hangs down from the canvas origin, so it fills the lower half.
  Canvas c(76, 2 * h + 4, {38, h + 2});
  switch (look) {
  case PRESS: c.rect(-7, 0, 14, h, tone(PIX::ramp_colors("metal"), .55, .4)).rect(-4, 0, 2, h, "#e0e4ee"); break;
  case STAMP:
    c.rect(-6, 0, 12, h, tone(material_ramp("#6a4a2a"), .5, .3));
    for (int y = 6; y < h; y += 14) c.line({-5, y}, {5, y + 5}, "#4a3420");
    break;
  case STONE:
    for (int y = 0; y < h; y += 7)
      y / 7 % 2 ? c.rect(-1, y, 3, 8, "#6a6a78") : c.rect(-3, y, 6, 8, "#4a4a54").rect(-1, y + 2, 2, 4, Rgba{});
    break;
  case MOLAR:
    for (int x : {-12, 8}) c.rect(x, 0, 4, h, tone(material_ramp("#a08a6a"), .5, .3));
  }
  if (look == PRESS || look == STAMP)
    c.rect(-34, 0, 68, 8, tone(material_ramp(look == PRESS ? Color("#4a4e58") : Color("#4a3a2a")), .5, 0, .4));
  return c.outline(INK);
}

// A heavy head under a ceiling. It waits, warns, slams down and winds itself up again. Frost holds it where it is.
struct Crusher : Machine {
  double reach = 0, off = 0, fall = 0, left = 1.6, cold = 0;
  enum { REST, TELL, SLAM, HOLD, RISE } now_it = REST;
  Look look = STONE;
  Struck struck;

  static Site site(const Rec &r) {
    return {{{r.i(0), r.i(1) + 1, 2, r.i(2)}}, {{r.i(0), r.i(1), 2, 1}, {r.i(0), r.i(1) + r.i(2) + 1, 2, 1}}};
  }
  void read(const Rec &r) {
    pos = Vec2{(r.i(0) + 1) * TILE, r.i(1) * TILE + TOP + HIGH / 2}, z = 1;
    // The phase shortens the first rest alone: .25 leaves 1.2 s, and 1 starts the warning on the
    // first step.
    reach = TILE * max(r.i(2), 1) - TOP, left = 1.6 * (1 - clamp(r.r(3), 0, 1));
  }
  void enter() override {
    const std::string &theme = level()->look.theme;
    if (among(theme, "station city ship")) look = PRESS;
    if (theme == "mine") look = STAMP;
    // Comes last, so the molar wins over the looks chosen above.
    if (theme == "jaw" || level()->look.planet == "tannfell") look = MOLAR;
    body = &target(
      *this, {-WIDE / 2, -HIGH / 2, WIDE, HIGH},
      [this](const Impact &hit) {
        // Other hits just ring off it.
        if (hit.effect != "freeze") return Audio::play("impact", -14, 1.4);
        if (cold <= 0) Audio::play("ice_crack", -6, .8);
        PFX::sparkle(*parent(), pos + body->pos, "#bfe8ff", 10, 26);
        // Another freeze starts the time afresh and doesn't add to it.
        cold = FROST;
      },
      1);
    body->moves = true;
  }
  bool works() const override { return now_it == SLAM && cold <= 0; }
  Vec2 heart(Vec2) const override { return pos + Vec2{0, off}; }
  Vec2 foot() const { return pos + Vec2{0, off + HIGH / 2}; }
  void step(double dt) override {
    if (cold > 0) {
      if ((cold -= dt) <= 0) play({.snd = {{"ice_crack", -10, 1.3}}, .sparkle = {6, 26, 0, "#bfe8ff"}}, heart({}));
      // Returns before the timer and the movement, so a head frozen in its slam keeps its speed
      // and goes on with it.
      return hold_caught(); // who has come out from under it may stand on it
    }
    left -= dt;
    switch (now_it) {
    case REST:
      if (left <= 0) now_it = TELL, left = WARNS, play({.snd = {{"hiss", -12, 1.3}}, .near = 520}, pos);
      break;
    case TELL:
      // The slam starts at 300 px/s and reaches its limit of 1400 after about .26 s. `struck` is
      // emptied so that nothing noted in it during one slam carries over to the next.
      if (left <= 0) now_it = SLAM, fall = 300, struck.clear();
      break;
    case SLAM:
      // reach falls below zero when the drop is shorter than TOP; the max keeps the head from
      // going up then.
      fall = min(fall + 4200 * dt, 1400), off = min(off + fall * dt, max(reach, 0));
      // Uses foot() after `off` has moved, and reaches 4 px below the head.
      crush({pos.x - 26, foot().y - 40, 52, 44}, struck);
      if (off >= reach) now_it = HOLD, left = .55, land();
      break;
    case HOLD:
      if (left <= 0) now_it = RISE;
      break;
    case RISE:
      // A reach of 300 px rises at 300 / 2.4 = 125 px/s; a short one keeps to WIND, so no rise
      // lasts longer than LONGEST.
      off = max(off - max(WIND, reach / LONGEST) * dt, 0);
      if (off < TILE && rides(*body))
        set_aside({pos.x - WIDE / 2, heart({}).y - HIGH - TILE, WIDE, HIGH + TILE}); // no room
      if (off <= 0) now_it = REST, left = 1.6;
    }
    // Comes before the body moves, so that the player already ignores it when it arrives where he
    // is.
    hold_caught();
    body->move_to({0, off});
  }
  // In a row of heads there is no place to be thrown to: he stays where he was until it lets go of him.
  void hold_caught() {
    Player *p = player();
    if (!p) return;
    Rect head(pos.x - WIDE / 2, heart({}).y - HIGH / 2, WIDE, HIGH);
    // Taken once up here: the lines below compare with how things stood before this step changes
    // them.
    bool held = p->ignores(*body);
    if (!held && works()) set_aside(head); // a belt would take him back under it
    // His box is grown by 6 px once he is held, so he must be that far clear before the head is
    // solid to him again. Without the margin he could flicker between the two at its edge.
    bool inside = head.meets(Rect(p->pos.x - 9, p->pos.y - 12, 18, 26).grow(held ? 6 : 0));
    // Catching needs a working slam, but letting go doesn't, so he is also released while the head
    // rests, rises or is frozen.
    if (held ? !inside : inside && works()) p->ignore(*body, !held);
    // Keeps him from jumping up through a head that he ignores.
    if (inside && held) p->velocity.y = max(p->velocity.y, 0);
  }
  void land() {
    play({.snd = {{"land", 0, .45}, {"impact", -6, .6}}, .dust = {10, 110, 0, "#a89880"}, .near = 700}, foot());
    play({.kick = .22, .near = 300}, foot());
    for (int side : {-1, 1}) PFX::sparks(*parent(), foot() + Vec2{30 * side, 0}, "#ffd890", {side, 0}, 3, 160, 50);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // A frozen head warns during its last WARNS seconds if it was about to fall or falling, since
    // it goes on without a new TELL.
    bool warns = cold < WARNS && (now_it == TELL || (now_it == SLAM && cold > 0));
    // Eight flashes a second.
    bool blinks = warns && int(16 * now.live) % 2;
    double shake = warns ? std::round(d.rnd.real(-1.5, 1.5)) : 0;
    // Where it will come down is worn, and darkens before it does.
    double floor = reach + HIGH / 2 + 2;
    p.rect({-27, floor - 1, 54, 5}, {1, .95, .8, .3}).rect({-26, floor, 52, 3}, {0, 0, 0, .6});
    if (blinks) p.rect({-26, floor, 52, 3}, "#ff4030");
    // Starts 52 px above pos and is 52 px longer than `off`, so it ends at the middle of the head
    // wherever that is.
    p.blit("crusher|stem", {look, int(off) + 52}, paint_stem, {0, -52});
    p.blit("crusher|head", {look}, paint_head, {shake, off});
    bool lit = blinks || works();
    p.rect({shake - 4, off - 10, 8, 5}, INK)
      .rect({shake - 3, off - 9, 6, 3}, lit ? Color("#ff4030") : Color("#5a2020"));
    if (lit) p.halo({0, off - 8}, 14, {1, .25, .2, .4});
    if (cold > 0) frost(p, {-WIDE / 2, off - HIGH / 2, WIDE, HIGH}, cold / FROST);
  }
};
const Rows<RoomSetting> here{
  each<Crusher>("crushers", "x y drop>=1<=60 phase>=0<=1?: slam down from this ceiling in turns")};
} // namespace
