// The Qeru: upright, with a tail, a bird's legs, a snout and a crest.
#include "game/fx/contact.hpp"
#include "game/side/people/alien.hpp"

using namespace ALIEN;

namespace {
// Feet and staffs end on GROUND, the last row of the canvas.
constexpr int W = 40, H = 56, GROUND = 55;
// The code below picks from these tables with their lengths written out as numbers, such as s % 6
// for SKIN. Whoever shortens a table must change that number too, or the index runs past the end.
// A colour listed twice, like the first of CLOTH, is picked by two of the numbers.
constexpr Color LEATHER = "#6a4428", CLAY = "#b8865a", STRAW = "#c8a860",
                SKIN[] = {"#c8875a", "#b0704a", "#d29a62", "#9a6a48", "#bc7c56", "#a87a5a"},
                CREST[] = {"#7a3a2a", "#4a3a5a", "#8a5a2a", "#5a2a3a", "#2e4a4a", "#8a3a5a"},
                CLOTH[] = {"#e8dcc0", "#e8dcc0", "#d8c8a0", "#b8442e", "#3a5a8a", "#e0c070", "#c8b890"},
                TRIM[] = {"#b8442e", "#3a5a8a", "#e0c070", "#2e6a5a", "#6a3a7a", "#c86a2a"},
                PRIESTLY[] = {"#3a4a8a", "#d8a030", "#8a2e3a"}, HERALDIC[] = {"#6a3a7a", "#2e6a5a", "#b8442e"},
                RUSTIC[] = {"#c8b890", "#a8986a", "#d8c8a0"};

// What they hold: how the front arm bears it, and what it looks like in the hand.
struct Held {
  const char *roles;
  Angles arm;
  bool rests, before; // that arm stays at it while he talks; it hides the hand
  void (*paint)(Canvas &c, Vec2 at, Color trim, bool other);
};
// Runs down to the ground from `top`, wherever the hand is, so a staff stands firm while its
// bearer bobs.
void rod(Canvas &c, Vec2 at, double top) { part_line(c, WOOD, {at.x, top}, {at.x, GROUND}); }
const Held HELD[] = {
  {"guard", {.7, -.5}, true, false,
    [](Canvas &c, Vec2 at, Color trim, bool) {
      rod(c, at, 2);
      part(c, BRONZE, [=](Canvas &s) { s.line({at.x, 0}, {at.x, 4}, INK).rect(int(at.x) - 1, 2, 3, 3, INK); });
      c.rect(int(at.x) - 1, 6, 3, 1, trim);
    }},
  {"warden", {.7, -.5}, true, false,
    [](Canvas &c, Vec2 at, Color, bool) {
      rod(c, at, 1);
      part_line(c, WOOD, {at.x, 1}, {at.x + 3, 3});
    }},
  {"priest", {.7, -.5}, true, false,
    [](Canvas &c, Vec2 at, Color, bool) {
      rod(c, at, at.y - 16);
      part_disc(c, GOLD, at - Vec2{0, 18}, 2);
      // Clears the middle of the disc, which leaves a ring on the staff.
      c.set_px(int(at.x), int(at.y) - 18, Rgba{});
    }},
  {"herald", {.7, -.5}, false, false,
    [](Canvas &c, Vec2 at, Color, bool) {
      part_line(c, WOOD, at - Vec2{0, 7}, at + Vec2{0, 4});
      part_disc(c, GOLD, at - Vec2{0, 8}, 1.6);
    }},
  {"old", {.45, -.25}, true, false,
    [](Canvas &c, Vec2 at, Color, bool) {
      part_line(c, WOOD, at, {at.x + 1, GROUND});
      part_line(c, WOOD, at, at - Vec2{2, 1});
    }},
  {"scribe junior", {.75, .95}, false, true,
    [](Canvas &c, Vec2 at, Color, bool) {
      part_rect(c, CLAY, at.x - 2, at.y - 4, 5, 6);
      for (int y : {-3, -1}) c.rect(int(at.x) - 1, int(at.y) + y, 3, 1, shade(CLAY, -.4));
    }},
  {"farmer", {-.2, .9}, false, false,
    [](Canvas &c, Vec2 at, Color, bool sickle) {
      // `other` is true for seeds that divide by three: those farmers carry the sickle, the rest a
      // basket with straw.
      if (sickle) {
        part_line(c, WOOD, at - Vec2{0, 1}, at + Vec2{0, 3});
        return part(c, "#c8ccd0", [=](Canvas &s) {
          s.line(at + Vec2{0, 3}, at + Vec2{3, 5}, INK).line(at + Vec2{3, 5}, at + Vec2{4, 8}, INK);
        });
      }
      part(c, "#b89050",
        [=](Canvas &s) { s.rect(int(at.x) - 3, int(at.y), 7, 4, INK).rect(int(at.x) - 2, int(at.y) + 4, 5, 1, INK); });
      for (int i = 0; i < 3; i++) c.line(at + Vec2{2. * i - 2, 0}, at + Vec2{2. * i - 3, -3}, "#e0c070");
    }},
  {"brewer", {.75, .95}, true, true,
    [](Canvas &c, Vec2 at, Color trim, bool) {
      part(c, "#a86a3a", [=](Canvas &s) { s.oval(at, {3, 3}, INK).rect(int(at.x) - 1, int(at.y) - 5, 3, 2, INK); });
      c.rect(int(at.x) - 3, int(at.y) - 1, 7, 1, trim);
    }},
  {"cook", {-.1, .25}, false, false,
    [](Canvas &c, Vec2 at, Color, bool) {
      part_line(c, WOOD, at - Vec2{0, 6}, at + Vec2{0, 2});
      part_disc(c, "#a8a8a0", at + Vec2{0, 3}, 1.5);
    }},
  {"maker", {.75, .95}, true, true, [](Canvas &c, Vec2 at, Color trim, bool) {
     part(c, "#b87a4a", [=](Canvas &s) {
       s.rect(int(at.x) - 3, int(at.y) - 2, 7, 4, INK).rect(int(at.x) - 2, int(at.y) + 2, 5, 1, INK);
     });
     c.rect(int(at.x) - 3, int(at.y) - 3, 7, 1, "#8a5a34").rect(int(at.x) - 2, int(at.y), 5, 1, trim);
   }}};

// Offsets are from the middle of the head, and since the figure faces right, negative x lies
// behind it. Styles run from 0 to 3, the last of them caught by the default.
void crest(Canvas &c, Vec2 head, int style, Color color, Color trim) {
  auto feather = [&](Vec2 a, Vec2 b, int w) { part_line(c, color, head + a, head + b, w); };
  switch (style) {
  case 0: // swept
    feather({-1, -3}, {-8, -6}, 2), feather({-3, -1}, {-9, -2}, 2), feather({1, -4}, {-5, -8}, 1);
    break;
  case 1: // a fan
    // The first feather ends at (-3, -10), nearly upright, and the last at (-12, -4), nearly flat.
    for (int k = 0; k < 4; k++) feather({-1. - k, -3}, {-3. - 3 * k, -10. + 2 * k}, 2);
    break;
  case 2: // a crown
    feather({-3, -3}, {2, -4}, 2);
    for (int k = 0; k < 4; k++) feather({-3 + 1.6 * k, -4}, {-4 + 1.6 * k, -7. - k % 2}, 1);
    break;
  default: // beaded
    feather({-1, -3}, {-9, -5}, 2), feather({-3, -1}, {-8, 1}, 2);
    c.dot(head + Vec2{-9, -5}, BRONZE).dot(head + Vec2{-8, 2}, BRONZE).dot(head + Vec2{-6, -4}, trim);
  }
}

// One of them, as their role, their blood and the moment have it. Each function paints over what came before.
struct Figure {
  // Members are set in the order they stand here, and many are worked out from those above: hip
  // needs leg, top needs hip and torso, head needs shoulder, stoop and neck. Moving one up past
  // what it reads would use a value not yet set. The seed must not be negative, or s % 6 would
  // index before the table.
  const Moment m;
  const int s = m.seed, role = m.role;
  // Priests and heralds are robed, and of the old those with an even seed; all others wear the
  // kilt.
  const bool kid = is(role, "kid"), junior = is(role, "junior"), old = is(role, "old"), guard = is(role, "guard"),
             priest = is(role, "priest"), herald = is(role, "herald"), robe = priest || herald || (old && s % 2 == 0);
  // Two patterns in one number: odd ones have stripes on neck, chest and arm, and 2 or more have
  // dots along the jaw. So 0 is plain and 3 has both.
  const int marks = m.of(7, 4);
  const bool marked = marks % 2;
  Color skin = SKIN[s % 6], hair = old ? Color("#c8c0b0") : CREST[m.of(3, 6)], cloth = CLOTH[m.of(5, 7)],
        trim = TRIM[m.of(2, 6)], far = shade(skin, -.4), ink = shade(skin, -.75);

  const double w = m.swing();
  const int leg = kid ? 8
    : junior          ? 10
    : old             ? 11
                      : 13,
            torso = kid ? 8
    : junior            ? 10
                        : 12,
            neck = kid ? 4
    : junior           ? 6
                       : 7,
            stoop = old ? 2 : 0;
  // Measured up from the ankles in row 51, so short legs lower the body and the feet stay down. A
  // grown one without bob or breath has the hip at (17, 38), top 26, the shoulder at (18, 28) and
  // the head at (22, 21).
  const Vec2 hip{17, 51. - leg + m.bob()};
  // Breath lifts the chest and all that hangs on it, but not the hip.
  const double top = hip.y - torso - m.breath();
  const Vec2 shoulder{18. + stoop, top + 2}, head = shoulder + Vec2{4. + stoop, double(stoop - neck)};
  const int cx = 14 + stoop, waist = int(hip.y) - 3, y0 = int(top), hx = int(head.x), hy = int(head.y);
  const Held *held = nullptr;
  Arm near, away;
  Canvas c{W, H};

  // Roles replace the colours drawn by lot, then the arms are set. This must be finished before
  // any painting, which reads cloth, trim, held and both arms.
  Figure(const int *k) : m(k) {
    if (priest) cloth = PRIESTLY[s % 3];
    if (herald) cloth = HERALDIC[s % 3];
    if (priest || herald) trim = GOLD;
    if (is(role, "farmer")) cloth = RUSTIC[s % 3];
    if (guard) cloth = "#c8b890";
    if (junior) cloth = "#e8dcc0";
    // The loop does not stop at a match, so a later entry of HELD would win over an earlier one.
    // Priests with an odd seed go without the staff.
    for (const Held &h : HELD)
      if (is(role, h.roles) && (!priest || s % 2 == 0)) held = &h;
    // The arms swing against each other. What is held fixes the front one, except for the cook,
    // whose ladle swings along.
    Angles front{-.1 + .5 * w, .25}, back{.15 - .5 * w, .2};
    if (held && held->roles != std::string_view("cook")) front = held->arm;
    // Whoever leans on a staff or needs the hand for a pot gestures with the far arm, between 1.2
    // and 1.5; the others use the near one, and whatever it holds goes along.
    if (m.pose == TALK) {
      if (held && held->rests)
        back = {1.2 + .3 * (m.step % 2), .8};
      else
        front = TALKS[m.step];
    }
    double reach = kid ? 4 : 6;
    near = arm(shoulder + Vec2{1, 0}, front, reach, reach), away = arm(shoulder - Vec2{1, 0}, back, reach, reach);
  }

  void behind() {
    // The halo must come first: its middle is cut out by painting emptiness, which would also make
    // a hole in anything already there. What is left is a gold rim with a darker line inside.
    if (priest) { // a halo
      part_disc(c, GOLD, head - Vec2{6, 6}, 6.5);
      c.oval(head - Vec2{6, 6}, {4.5, 4.5}, shade(GOLD, -.3)).oval(head - Vec2{6, 6}, {3.5, 3.5}, Rgba{});
    }
    Vec2 tail = hip + Vec2{kid ? -6. : -11, old ? 10. : 7};
    part_line(c, far, hip + Vec2{-2, 1}, tail, kid ? 2 : 3);
    part_line(c, far, tail, tail + Vec2{-2, 2}, 2);
    // The far arm is painted here so that the body covers its shoulder.
    part(c, far, [&](Canvas &p) {
      p.line(shoulder - Vec2{1, 0}, away.elbow, INK, 2).line(away.elbow, away.hand, INK, 2);
    });
  }
  void body() {
    // The far leg goes first, so the near one covers it, and the sign of `side` makes them stride
    // in opposite directions.
    for (int side : {-1, 1}) {
      double ws = w * side;
      // The thigh goes forward, the shank back and the foot forward again: standing, a grown one
      // has the knee at x = 20, the ankle at 15 and the toe at 20. Ankle and toe keep their height
      // in every step.
      Vec2 knee = hip + Vec2{3 + 3 * ws, .45 * leg}, ankle{hip.x - 2 + 4 * ws, 51},
           toe{ankle.x + (kid ? 4 : 5), GROUND};
      part(c, side < 0 ? far : skin,
        [&](Canvas &p) { p.line(hip, knee, INK, 3).line(knee, ankle, INK, 2).line(ankle, toe, INK, 2); });
      if (is(role, "guard warden")) c.line(mix(knee, ankle, .3), mix(knee, ankle, .85), LEATHER, 2);
    }
    // The upper half is a pixel wider than the lower. The extra row at the bottom reaches the hip,
    // so no gap shows above the legs.
    part(c, skin, [&](Canvas &p) {
      p.rect(cx, y0, kid ? 5 : 6, torso / 2, INK).rect(cx, y0 + torso / 2, kid ? 4 : 5, torso - torso / 2 + 1, INK);
    });
    // A robe would cover these stripes, while the kilt leaves the chest bare.
    for (int i = 0; i < 3 && marked && !robe; i++)
      c.line({double(cx), top + 3 + 2 * i}, {cx + 2., top + 2 + 2 * i}, ink);
  }

  void in_robe() {
    part(c, cloth, [&](Canvas &p) {
      for (int y = y0 + 1; y <= 50; y++) {
        // t goes from the shoulders, 0, to the hem, 1. Half the width grows from 3 to 8, and the
        // shift for a stoop fades out, so the old bend only above. At the hem that makes 17
        // pixels, the width of the border below.
        double t = (y - top) / (50 - top), half = 3 + 5 * t;
        p.rect(int(hip.x - half + stoop * (1 - t)), y, int(2 * half) + 1, 1, INK);
      }
    });
    c.rect(int(hip.x) - 8, 50, 17, 1, trim).line({hip.x + 2 + stoop, top + 3}, {hip.x + 3, 49}, trim);
    for (int y = y0 + 4; y < 49 && herald; y += 3) c.set_px(int(hip.x) + 2, y, shade(trim, .5));
  }
  void in_kilt() {
    int hem = waist + int(.55 * leg) + 2;
    part(c, cloth, [&](Canvas &p) {
      // One pixel wider on both sides after every three rows.
      for (int y = waist; y < hem; y++) p.rect(int(hip.x) - 4 - (y - waist) / 3, y, 8 + 2 * ((y - waist) / 3), 1, INK);
    });
    // The same sum for the last row, or the border would not fit the cloth: nine rows for a grown
    // one give 8 / 3 = 2, so 12 pixels, and six for a child give 1, so 10.
    int flare = (hem - 1 - waist) / 3;
    c.rect(int(hip.x) - 4 - flare, hem - 1, 8 + 2 * flare, 1, trim)
      .rect(int(hip.x) - 4, waist, 8, 1, shade(cloth, -.5));
    if (!is(role, "brewer cook maker")) return;
    part_rect(c, "#d8ccb0", hip.x, waist + 1, 4, hem - waist + 1);
    c.set_px(int(hip.x) + 1, waist + 3, "#8a5a3a").set_px(int(hip.x) + 2, waist + 5, "#8a5a3a");
  }
  void straps() {
    Vec2 collar{double(cx), top}, belt{cx + 5., double(waist)};
    if (guard) {
      c.line(collar + Vec2{0, 1}, belt, LEATHER, 2).line({belt.x, top + 1}, {collar.x, belt.y - 1}, LEATHER);
      part_disc(c, BRONZE, collar + Vec2{3, 5}, 1.6);
    } else if (is(role, "scribe junior farmer")) {
      Color strap = is(role, "scribe") ? trim : shade(cloth, -.15);
      c.line(collar - Vec2{1, 0}, belt - Vec2{0, 1}, strap, 2)
        .line(collar - Vec2{1, 0}, collar + Vec2{-3, 6}, strap, 2);
    } else if (is(role, "warden") || (!robe && !kid && s % 3 == 0)) {
      c.line(collar + Vec2{-1, 0}, belt - Vec2{0, 1}, trim, 2);
    }
  }

  void skull() {
    double big = kid ? 3.2 : 3.6;
    part(c, skin, [&](Canvas &p) {
      p.line(shoulder, head + Vec2{-2, 2}, INK, 3).oval(head, {big, big}, INK);
      p.rect(hx + 1, hy, kid ? 5 : 6, 3, INK).set_px(hx + (kid ? 6 : 7), hy + 1, to8(INK));
    });
    for (int i = 0; i < 2 && marked; i++) c.line(shoulder + Vec2{1, -2. - 2 * i}, shoulder + Vec2{3, -3. - 2 * i}, ink);
    // Dots must stand out from the skin, so its strongest channel decides between dark and light
    // ones. "#b0704a", with 176 / 255 = .69, just misses and gets light dots.
    bool pale = max(skin.r, max(skin.g, skin.b)) >= .7;
    for (int i = 0; i < 3 && marks >= 2; i++)
      c.set_px(hx + 1 + 2 * i, hy + 3, pale ? Color("#5a2a1a") : Color("#f0e8d0"));
  }
  void headdress() {
    // The crest comes before helmet, hat and circlet, which then cover its roots.
    crest(c, head, herald ? 1 : m.of(11, 4), hair, trim);
    if (guard) {
      part(c, BRONZE, [&](Canvas &p) {
        // A dome: half the width is 1 in the top row and 3.9 in the lowest, so the rows grow from
        // 3 to 8 pixels.
        for (int y = -5; y <= -1; y++)
          if (double half = std::sqrt(max(0, 16 - .6 * y * y)); half > 0)
            p.rect(int(head.x - half), hy + y, int(2 * half) + 1, 1, INK);
        p.rect(hx + 2, hy - 1, 1, 3, INK);
      });
      c.line(head + Vec2{-2, -6}, head + Vec2{-7, -9}, trim, 2);
    }
    if (is(role, "farmer"))
      part(c, STRAW, [&](Canvas &p) {
        // Four rows of 3, 7, 11 and 15 pixels make a pointed hat.
        for (int j = 0; j < 4; j++) p.rect(hx - 1 - 2 * j, hy - 7 + j, 3 + 4 * j, 1, INK);
      });
    if (herald) c.rect(hx - 3, hy - 3, 6, 1, GOLD);
  }
  void collar() {
    if (kid) {
      for (int i = 0; i < 3; i++) c.set_px(int(shoulder.x) - 1 + 2 * i, y0 + 1, trim);
    } else if (!guard) {
      // Painted after the skull, whose neck starts at the shoulder and would run over it.
      part_rect(c, priest ? GOLD : BRONZE, cx, y0 - 1, 7, 2);
      if (priest) part_disc(c, GOLD, {cx + 4., top + 4}, 1.5);
    }
  }
  void face() {
    if (m.shut) {
      c.rect(hx + 1, hy, 3, 1, shade(skin, -.6));
    } else {
      // A child's eye is a row deeper than a grown one's.
      c.rect(hx + 1, hy - 1, 3, kid ? 3 : 2, "#1a1420").set_px(hx + 2, hy - 1, "#f0e8d0");
      if (old) c.rect(hx + 1, hy - 2, 3, 1, shade(skin, -.5));
    }
    c.set_px(hx + (kid ? 5 : 6), hy, shade(skin, -.6));
    if (m.speaks()) c.set_px(hx + 5, hy + 2, shade(skin, -.7));
  }

  void hold(bool before) {
    // near_arm() calls this on either side of painting the arm, and only the call that matches
    // `before` paints: false puts the thing under the hand, true over it.
    if (held && held->before == before) held->paint(c, round(near.hand), trim, s % 3 == 0);
  }
  void near_arm() {
    hold(false);
    part(c, skin, [&](Canvas &p) {
      p.line(shoulder + Vec2{1, 0}, near.elbow, INK, 2).line(near.elbow, near.hand, INK, 2);
    });
    if (guard || herald || (!kid && s % 5 == 0)) {
      Vec2 band = floor(mix(shoulder + Vec2{1, 0}, near.elbow, .6));
      c.rect(int(band.x), int(band.y), 2, 1, BRONZE);
    }
    if (marked) c.dot(mix(near.elbow, near.hand, .4), ink);
    hold(true);
  }
};

// Goes from the far side to the near one, since each step covers the last: clothes over the body,
// straps over clothes, the near arm over all. The outline comes last, so that it runs round the
// finished shape and not round each part.
Canvas paint_qeru(const int *k) {
  Figure f(k);
  f.behind(), f.body();
  f.robe ? f.in_robe() : f.in_kilt();
  f.straps(), f.skull(), f.headdress(), f.collar(), f.face(), f.near_arm();
  return f.c.outline(INK);
}

// Npc::draw() and Npc::face() find this row by the race "qeru". Both pictures come from the same
// painter, so a change to the figure shows in the portrait too.
const Rows<Folk> here{{"qeru", [](const Npc &n) { return figure(n, "qeru", paint_qeru); },
  [](const Npc &n, bool shut) { return face(n, shut, paint_qeru); }}};
const Rows<Contact> shown{{"qeru", [] { return sheet(paint_qeru); }}};
} // namespace
