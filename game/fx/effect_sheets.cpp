/*
 * Fills contact sheets with pens, particles, blasts, hits, numbers, cards and letters, to be
 * looked over by eye. The functions that return an image make one sheet each: contact::drawing()
 * serves for what stands still, contact::ages() for what changes with time, and contact::column()
 * puts rows under one another. The table at the end ties these functions to the keys by which
 * `sheets` finds them.
 */
#include "game/fx/boss_cards.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/fx/runes.hpp"
#include "game/fx/shake.hpp"

namespace {
constexpr Color HIDE = "#6a7078", LIGHT = "#a8b0b8", EYE = "#ffe080", RUST = "#a86a3a", BELLY = "#d8b898";

// The order decides what lies over what: the far legs, darker and half a turn off in their step,
// go under the body, the near ones over it.
void beast(Pen p, double t) {
  p.legs({-34, 22}, 8, 30, t + PI, 9, 8, darken(HIDE, .4));
  p.limb({{-40, 4}, {-62, 0}, {-78, -12}}, 12, 3, HIDE);
  p.dome({0, 14}, 44, 34, HIDE).blob({0, 10}, {42, 10}, darken(HIDE, .2), 3);
  p.legs({-26, 30}, 8, 30, t, 9, 8, HIDE);
  p.beads({-30, -6}, {30, -6}, 7, 2.5, RUST).strands({-24, 16}, {24, 16}, 7, 10, t, BELLY);
  p.limb({30, 0}, {44, -8}, {54, -4}, 18, 12, LIGHT).poly({{50, -12}, {72, 0}, {52, 4}}, LIGHT);
  p.eyes({50, -9}, {6, 1}, 2, 2, INK, "#9ad8ff").raw().disc({64, -1}, 1, EYE);
}
void moth(const Pen &p, double t) {
  // Both pairs of wings spread and fold together: with beat at 10 the upper tip is at -38 and the
  // lower at 27, with -10 they are at -18 and 17.
  double beat = std::sin(t) * 10;
  p.halo({}, 40, {"#ffd27a", .4});
  p.wings({{3, 2}, {30, 4}, {34, 22 + beat / 2}, {4, 16}}, "#5a4a7a", "#2a2040");
  p.wings({{3, -6}, {44, -28 - beat}, {46, -6}, {6, 4}}, "#b8a8c8", "#7a6a8a");
  p.blob({0, 4}, {6, 16}, "#c8b8d8").disc({0, -12}, 6, "#b8a8c8").feelers({2, -17}, {16, -34}, "#7a6a8a", 4);
  p.eyes({-3, -13}, {6, 0}, 2, 1.5, INK, EYE);
}

Image pens() {
  return contact::drawing({630, 320}, 2, [](Draw &d) {
    // The columns stand 155 pixels apart and differ by i: the odd ones are mirrored and have a
    // grid of 2, the third has a turned moth and the last the flash.
    for (int i = 0; i < 4; i++) {
      Pen p(d);
      p.at = {90 + 155 * i, 50};
      p.dir = i % 2 ? -1 : 1;
      p.flash = i == 3;
      beast(p, i * .9);
      p.at = {80 + 155 * i, 130};
      moth(i == 2 ? p.turned({}, .5) : p, i * 1.6);
      p.flash = false;
      p.grid = 1 + i % 2;
      p.at = {80 + 155 * i, 200};
      for (int r = 0; r < 6; r++) p.disc({-40 + 13 * r, 0}, .5 + r, LIGHT).ring({-40 + 13 * r, 16}, .5 + r, EYE);
      p.line({-40, 28}, {30, 34}, RUST)
        .line({-40, 34}, {30, 44}, RUST, 3)
        .path({{-40, 50}, {0, 44}, {20, 60}, {36, 44}}, {"#7fdcff", .5}, 4);
      p.arc({0, 70}, 12, PI, 1.7 * PI, EYE, 3)
        .stars({30, 68}, 14, 4, 3, i, "#fff0a0")
        .floor_mark({-30, 80}, 18, i / 3., "#ff5a4a");
      p.box({-46, 58, 20, 12}, EYE, 2);
    }
  });
}
// As bosses are shown: drawn with shapes, then put on the grid of the sprites.
Image gridded() {
  return contact::ages({180, 120}, 2, {0, .2, .4}, [] {
    pixel_grid(fx(*tree.scene, {0, 20}, {}, [](Pen &p, double t) { beast(p, t * 8); }));
    pixel_grid(fx(*tree.scene, {0, -30}, {}, [](Pen &p, double t) { moth(p, t * 8); }));
  });
}
Image particles() {
  return contact::drawing({420, 150}, 3, [](Draw &d) {
    Pen p(d);
    double x = 4;
    for (const char *name : {"px1", "px2", "px3", "mote", "star", "spark", "spark_long", "drop", "flake", "leaf",
           "leaf2", "ring", "chunk", "chunk_big", "ember", "smoke", "wisp", "puff"}) {
      Texture t = PFX::tex(name);
      d.pic(t, {x, 4});
      x += t.w() + 8;
    }
    x = 10;
    for (const char *name : {"glow8", "glow16", "glow32", "glow64"}) {
      Texture t = PFX::tex(name);
      // A quarter of the height is taken off, so larger glows begin higher: one 64 pixels high at
      // 28, one 8 pixels high at 42.
      d.pic(t, {x, 44 - t.h() / 4.}, "#ffd27a");
      x += t.w() + 8;
    }
  });
}
Image bursts() {
  std::vector<Image> rows;
  for (int kind = 0; kind < 6; kind++)
    rows.push_back(contact::ages({70, 56}, 3, {.02, .08, .16, .28, .45, .7}, [=] {
      // ages() opens a new stage for each row, so the scene has to be looked up in here; one taken
      // before the call would be the stage that was replaced.
      Node &n = *tree.scene;
      switch (kind) {
      case 0: return PFX::sparks(n, {0, 10}, "#ffb347");
      case 1: return PFX::dust(n, {0, 10}, "#c8b898", 6);
      case 2: return PFX::debris(n, {}, "#a07a4c");
      case 3: return PFX::sparkle(n, {}, "#7affe0");
      case 4: return PFX::smoke(n, {0, 10}, "#8a8090");
      case 5: PFX::impact(n, {-15, 0}, "#ffb347"), PFX::impact(n, {15, 0}, "#7affe0", 2);
      }
    }));
  return contact::column(rows);
}
Image explosions() {
  auto row = [](Vec2 size, double r, Color tint) {
    return contact::ages(size, 2, {.02, .07, .13, .2, .3, .42, .55, .75}, [=] { explosion({}, r, tint); });
  };
  // Together 1264 by 516 pixels: the widest row is 8 * (78 * 2 + 2), and the heights 60 + 100 +
  // 210 + 140 get three gaps of 2.
  return contact::column({row({40, 30}, 5, "#7fffd4"), row({70, 50}, 14, "#ff6a4a"),
    contact::ages({78, 70}, 3, {.02, .07, .13, .2, .3}, [=] { explosion({}, 30, "#ffb347"); }),
    row({78, 70}, 30, "#8ad0ff")});
}
Image blasts() {
  return contact::column({contact::ages({300, 220}, 1, {.05, .2, .4, .7}, [] { explosion({}, 60, "#ffb347"); }),
    contact::ages({300, 300}, 1, {.1, .3, .6, 1}, [] { explosion({}, 120, "#b070ff"); })});
}

Image elements() {
  struct Strike {
    const char *element;
    Color color;
  };
  std::vector<Image> rows;
  // The first entry has to name Strike: the loop takes the type of the list from it, and the bare
  // braces after it follow.
  for (Strike s :
    {Strike{"fire", "#ff9a3a"}, {"ice", "#9ad8f8"}, {"shock", "#7affe0"}, {"blade", "#c8d0ff"}, {"blast", "#c8a070"}})
    rows.push_back(contact::ages({78, 60}, 2, {.02, .05, .1, .15, .2, .3, .45, .6}, [=] {
      element_hit(*tree.scene, {}, s.element, s.color, {-1, -.4});
      element_muzzle(*tree.scene, {-30, 20}, s.element, {1, 0}, s.color);
    }));
  return contact::column(rows);
}
Image small_effects() {
  // The ring holds a pointer to this number, not a copy, so it must outlive the call: hence
  // static.
  static double stance = 1;
  const Texture gem = PIX::orb(5, "#ffd27a"), crab = sprite("sheet crab", {}, [](const int *) {
    Canvas c(40, 28, {20, 14});
    c.oval({0, 2}, {17, 9}, tone(hue_ramp("#4a8a5a"), .5, .3, .4)).limb({{10, 0}, {17, -8}}, {6, 4}, "#c8504d");
    return c.outline(INK);
  });
  std::vector<Image> rows;
  for (int kind = 0; kind < 8; kind++) {
    Vec2 size{100, kind < 2 ? 40 : kind < 7 ? 90 : 20};
    rows.push_back(contact::ages(size, 2, {.02, .1, .18, .3, .5, .8}, [=] {
      Node &n = *tree.scene;
      switch (kind) {
      case 0: return zap(n, {-40, 5}, {40, -5}, "#7affe0");
      case 1: return streak(n, {-45, 12}, {45, -8}, "#ff8a3a");
      case 2: return light_pillar(n, {0, 40}, "#ffd27a");
      case 3: return reveal(n, {0, 30}, nullptr, gem, "#ffd27a");
      case 4: return shatter(n, crab, {}, false, {200, 0});
      // The capture makes the ring at once and only the flare waits .15 seconds: the pictures at
      // .02 and .1 show the ring at rest, the one at .18 the flare just begun.
      case 5: after(n, .15, [&r = riposte_ring(n.add<Node>(), stance)] { r.flare(); }); return;
      case 6:
        // On the left a weak beam that is arriving, on the right one at full power that goes up.
        for (int i : {-1, 1})
          n.add<Beam>([i](Beam &b) {
            b.direction = i, b.power = i < 0 ? .25 : 1, b.pos = {25 * i, 40}, b.height = 80;
          });
        return;
      case 7:
        for (int i = 0; i < 6; i++) scorch(n, {-30 + 12 * i, 0}, "#ff8a3a", i % 2);
      }
    }));
  }
  rows.push_back(crosshair().enlarge(4));
  return contact::column(rows);
}
Image numbers() {
  return contact::ages({200, 110}, 1.5, {0, .12, .3}, [] {
    Node &owner = tree.scene->add<Node>();
    float_label(owner, {0, -50}, "The Relic Revenant", "#a8fff0");
    damage_number({-70, 0}, 3.4);
    damage_number({-40, 0}, 4, "weak");
    damage_number({-10, 0}, 2, "resist");
    damage_number({20, 0}, 12.6, "crit");
    damage_number({70, 0}, 9, "", nullptr, true);
    float_text({-40, 40}, "Frostburn", "#9ad8f8");
    float_text({40, 45}, "Level 7!", "#ffd27a", true);
  });
}
Image cards() {
  // The cards place themselves by the view, so the whole view is taken and `part` is cut out in
  // its coordinates.
  auto card = [](double secs, Rect part, const std::function<void()> &begin) {
    return contact::ages(VIEW, 1, {secs}, begin).crop(part);
  };
  auto fallen = [] {
    boss_death("THE PANGOLITH HAS FALLEN", "It uncurls and lies still. Far up the valley the last stones settle.",
      "#ffb050", false);
  };
  // Of the death card, .1 seconds catches the flash and the growing bars, before the title begins
  // at .6; at 2 the last words are at full strength, which they reach at 1.6.
  return contact::column(
    {card(1.2, {240, 200, 800, 200}, [] { boss_intro("The Pangolith, keeper of the scree", "#a8b0b8"); }),
      card(.1, {240, 0, 800, 100}, fallen), card(2, {240, 0, 800, 300}, fallen),
      card(.2, {240, 30, 800, 120}, [] { start_escape(68, "haven_port"); })});
}
Image letters() {
  return contact::drawing({1010, 470}, 1, [](Draw &d) {
    // The lines of the loop take 1.2 * 3 * (10 + 20 + 30 + 40) = 360 pixels and the two after it
    // 48, so the big words start at 6 + 408 + 8 = 422 of 470.
    double y = 6;
    auto line = [&](const char *text, Ink ink) {
      d.text(text, {8, y}, ink);
      y += 1.2 * ink.size;
    };
    for (int size : {10, 20, 30, 40}) {
      line("ABCDEFGHIJKLMNOPQRSTUVWXYZ ÖÓÁ 0123456789", {.size = size});
      line("abcdefghijklmnopqrstuvwxyz öäüóáéíúæ", {.size = size});
      line(".,!?':;-+=()[]/%&*_<>#$\"×·—@\\^`{|}~", {.size = size});
    }
    line("A fixed advance for columns: 111.5 WWW iii", {.size = 20, .mono = true});
    line("Outlined over whatever is behind it", {.size = 20, .outline = 4, .outline_color = INK});
    // The shift falls from .6 in the top row to nearly -.6 in the last, and an edge adds or takes
    // .3.
    auto gold = [](int, int y, int, int h, int edge) { return PIX::shift("#e8b050", .6 - 1.2 * y / h + .3 * edge); };
    double x = 8;
    for (int doublings : {0, 1, 2}) {
      Texture t(PixelFont::big_text("Skarnveldur", doublings, gold, INK, 2, "#5a3a1a", doublings > 1));
      d.pic(t, Vec2{x, y + 8});
      x += t.w() + 20;
    }
  });
}
Image runes() {
  return contact::drawing({420, 130}, 3, [](Draw &d) {
    Vec2 at{4, 4};
    // Each call writes one row and sets `at` 6 pixels below it: the rows lie at 4, 17, 34 and 60,
    // and the last ends at 100 of 130.
    auto write = [&](const auto &text, int height, int pen) {
      for (const char *rune : text) {
        Texture t(Runes::rune_image(rune, height, "#9ffff0", pen));
        d.pic(t, at);
        at.x += t.w() + 1;
      }
      at = {4, at.y + height + 6};
    };
    write(Runes::FUTHARK, 7, 1);
    write(Runes::FUTHARK, 11, 1);
    write(Runes::FUTHARK, 20, 2);
    write(Runes::SKARNVELDUR, 40, 3);
  });
}
// The key is also the name of the file, so of two rows with the same key the later would write
// over the earlier.
const Rows<Contact> here{{"letters", letters}, {"runes", runes}, {"pen", pens}, {"pixel_grid", gridded},
  {"particles", particles}, {"bursts", bursts}, {"explosions", explosions}, {"blasts", blasts}, {"elements", elements},
  {"small_effects", small_effects}, {"numbers", numbers}, {"cards", cards}};
} // namespace
