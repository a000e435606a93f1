// Contact sheets of people: every pose, gun, hair, outfit and face, and how they run and strike.
#include "game/fx/contact.hpp"
#include "game/fx/figure.hpp"

namespace {
// The background, and the band from y = 65 down that add() paints under each figure.
constexpr Color SKY = "#5a6874", GROUND = "#2e363e";
const Look EXPLORER{.hero = true}, FOLK{.folk = true};

// A strip of cells, each `wide` by 68 pixels, that grows by one cell with each add().
struct Line { // figures on their ground
  int wide, n = 0;
  Image image{};
  // Draws into a new, wider image: the old strip is copied to its left end and the figure goes
  // into the free cell on the right. Returns the line itself, so calls can be chained.
  Line &add(const Pose &pose, const Look &look, bool front = false) {
    Image all((n + 1) * wide, 68, to8(SKY));
    all.fill({0, 65, double(all.w), 3}, GROUND);
    all.copy(image, {0, 0, double(image.w), 68}, {});
    // The middle of the new cell: after two cells of 44, x is 2.5 * 44 = 110. `n` may grow only
    // here, since the width above counts the new cell as n + 1.
    Vec2 at{(n++ + .5) * wide, 50};
    auto show = [&](const Texture &t, Vec2 from) { all.blend(t.image(), {{}, t.size()}, floor(at + from)); };
    show(front ? PIXEL::front(pose, look) : PIXEL::frame(pose, look), PIXEL::OFFSET);
    // The blade is a texture of its own with its own offset, shown after the body so that it lies
    // over it; front views go without.
    if (pose.gun_kind == "sword" && !front)
      show(HERO::sword_overlay(pose.aim, pose.gun_color, look), HERO::SWORD_OFFSET);
    image = std::move(all);
    return *this;
  }
};
// Stacks the lines first and enlarges the whole afterwards, so figures are drawn and placed at
// their own small size.
Image sheet(const std::vector<Line> &lines, int times = 3) {
  std::vector<Image> images;
  for (const Line &l : lines) images.push_back(l.image);
  return contact::column(images, 0).enlarge(times);
}
Look with(Look look, auto change) {
  change(look);
  return look;
}

// Twelve moments of one full turn of the phase, a column each; i = 3 is a quarter turn. A
// thirteenth would have the phase of the first again.
Image runs() {
  Line bare{44}, armed{44}, hair{44}, walk{44}, back{44};
  Look red = with(EXPLORER, [](Look &l) { l.suit = "#c8643a", l.style = "ponytail"; });
  Look blue = with(EXPLORER, [](Look &l) { l.suit = "#5a80c8", l.style = "long", l.hair = "#b8342a"; });
  for (int i = 0; i < 12; i++) {
    double phase = i * TAU / 12;
    Pose wind{.hair = {-3, std::sin(2 * phase)}}, gun = wind;
    gun.aim = {1, 0};
    bare.add(ART::run_pose(phase, 1, wind), EXPLORER);
    armed.add(ART::run_pose(phase, 1, gun), red);
    hair.add(ART::run_pose(phase, .7, wind), blue);
    walk.add(ART::run_pose(phase, .45), PERSON::look("edda_vin"));
    back.add(PERSON::pose({-80, 0}, phase / 9, true, {1, 0}), PERSON::look("kestrel"));
  }
  return sheet({bare, armed, hair, walk, back});
}

Image swings() {
  // `from` and `to` are angles around `aim`; the leans are those of the first and last frame.
  struct Cut {
    double from, to, aim, lean_from, lean_to;
  };
  std::vector<Line> lines;
  for (Cut c :
    {Cut{-2, 1.1, 0, -.12, .2}, {1.3, -1.9, 0, .15, -.12}, {-2.9, 1.3, 0, -.19, .32}, {-1.1, .5, PI / 2, -.12, .2}}) {
    Line line{76};
    for (int i = 0; i < 8; i++) {
      // `7.` keeps the division from being whole and brings the eighth frame to exactly 1. The
      // blade leads the body: at i = 3, k is .71 and drive .62, so the first cut is at -2 + 3.1 *
      // .71 = .2 while the lean lags behind.
      double p = i / 7., k = 1 - std::pow(1 - p, 1 / .45), drive = std::sin(p * PI / 2);
      Pose pose{.lean = mix(c.lean_from, c.lean_to, drive),
        .arm_back = {mix(.6, -1.2, drive), .4},
        .gun_color = "#e8ecf4",
        .gun_kind = "sword"};
      pose.aim = polar(c.aim + mix(c.from, c.to, k));
      // Only the third cut starts below -2.5, so only it gets this stance; its bob goes 0, 0, 1,
      // 1, 2, 2, 2, 2.
      if (c.from < -2.5) pose.legs = {.75, .6, -.55, .3}, pose.bob = std::round(2 * drive), pose.grounded = true;
      // Only the last cut has an aim above 0: straight down.
      if (c.aim > 0) pose.legs = {.5, .9, -.3, .6};
      line.add(pose, EXPLORER);
    }
    lines.push_back(line);
  }
  return sheet(lines, 2);
}

// Tilt and hair stand beside the pose because the rows fill it by position and stop at the aim;
// poses() puts them in.
struct Still {
  const char *what;
  Pose pose; // lean, bob, legs, far arm, near arm, aim
  double head_tilt = 0;
  Vec2 hair = {};
};
// Filled by position, so another order of Pose's fields would send these numbers to other limbs.
// What a row leaves out keeps its default.
const Still ON_FOOT[] = {
  {"stands", {}},
  {"breathes", {0, 1}},
  {"skids", {-.3, 0, {.65, .1, -.35, .8}, {1.4, .3}, {1.2, .3}}},
  {"slides", {-.5, 4, {1.3, .1, .2, 1.7}, {-2.2, .3}, {1.5, .3}}, 0, {-5, -1}},
  {"lands", {.3, 5, {.9, 2.3, -.5, 1.9}, {.9, .4}}, .4},
  {"mends", {0, 0, {.12, .1, -.12, .1}, {.1, .25}, {.7, 2.3}}, .5},
  {"drinks", {0, 0, {.12, .1, -.12, .1}, {.1, .25}, {1.6, 1.5}}, -.6},
  {"calls", {0, 0, {.12, .1, -.12, .1}, {.1, .25}, {2.5, 1.7}}, .25},
  {"cheers", {-.06, 0, {.12, .1, -.12, .1}, {3.25, -.15}, {-.1, .25}, {.62, -.8}}, -.45},
  {"casts", {.15, 0, {.7, .5, -.45, .5}, {-.8, .3}, {1.3, .1}}},
  {"thrusts", {.35, 2, {1.1, .6, -.9, .3}, {-1.2, .3}, {1.22, 0}}, 0, {-3, 0}},
  {"harrows", {.35, 4, {.9, 2.2, -.5, 1.8}, {-.5, .3}, {.4, .2}}, .5},
};
const Still IN_THE_AIR[] = {
  {"leaps", {.05, 0, {.15, .15, -.3, .35}, {2.7, .2}, {1.9, .4}}},
  {"rises", {.12, 0, {.75, 1.4, -.35, .7}, {2.3, .3}, {-.6, .4}}},
  {"falls", {0, 0, {.25, .45, -.15, .3}, {1.6, .5}, {1.3, .4}}, 0, {0, -3}},
  {"plummets", {0, 0, {.1, .15, -.15, .1}, {2.6, .5}, {1.6, .2}}, 0, {0, -5}},
  {"turns over", {0, 0, {1.4, 2.2, 1, 2}, {1, 1.4}, {1.2, 1.4}}},
  {"stomps", {0, 0, {.05, .1, -.05, .1}, {2.8, .2}, {3, .2}}, 0, {0, -3}},
  {"swings", {.3, 0, {.9, .6, .2, .5}, {.1, .25}, {3, .1}}, 0, {-3, -1}},
  {"grips a wall", {-.15, 0, {.9, 1.3, .2, 1}, {-2.4, .5}, {.9, .5}}, 0, {0, -2}},
  {"glides", {.1, 0, {.3, .4, -.2, .3}, {3.3, -.1}, {3.4, -.15}}, -.15},
  {"swims", {1.05, 0, {-.6, .1, -1.2, .15}, {.9, .2}, {2.3, .2}}, -.6, {-3, 0}},
  {"dashes", {.55, 2, {1.1, .7, -1.1, .35}, {-1.5, .3}, {-1.2, .3}}, 0, {-5, 0}},
  {"dashes armed", {.45, 0, {1, 1.3, -.4, 1}, {-1.7, .2}, {-.1, .25}, {1, 0}}, 0, {-5, -1}},
};
Image poses() {
  Line ground{56}, air{56}, hurt{56};
  // Takes the still as a copy, since the tables are constant and three parts of the pose are
  // overwritten here.
  auto add = [](Line &line, Still s, bool grounded) {
    s.pose.head_tilt = s.head_tilt, s.pose.hair = s.hair, s.pose.grounded = grounded;
    line.add(s.pose, EXPLORER);
  };
  for (const Still &s : ON_FOOT) add(ground, s, true);
  for (const Still &s : IN_THE_AIR) add(air, s, false);
  const Pose blow{-.45, 0, {.55, .8, .05, .9}, {2.5, .3}, {2.2, .4}},
    knees{0, 6, {1.35, 1.4, .05, 1.65}, {.15, .1}, {.35, .15}},
    slumped{.4, 7, {1.35, 1.4, .05, 1.65}, {.15, .1}, {.15, .15}};
  // A fall in two blends of five frames. Frames 4 and 5 both show the knees with a head tilt of .7
  // (4 * .3 - .5), so the second blend starts where the first ended.
  for (int i = 0; i < 10; i++) {
    Pose p = i < 5 ? mix(blow, knees, i / 4.) : mix(knees, slumped, (i - 5) / 4.);
    p.eye = i < 4 ? "hurt" : "dead", p.head_tilt = i < 5 ? i * .3 - .5 : .7 + (i - 5) * .15;
    hurt.add(p, EXPLORER);
  }
  hurt.add({.eye = "closed"}, EXPLORER).add({}, with(EXPLORER, [](Look &l) { l.ghost = Color("#9fe8ff"); }));
  return sheet({ground, air, hurt}, 2);
}

Image guns() {
  struct Gun {
    const char *kind;
    Color own, suit;
  };
  std::vector<Line> lines;
  // One row for each aim. y grows downward, so {0, -1} is up; the aims are handed on as they are,
  // not brought to length 1.
  for (Vec2 aim : {Vec2{1, 0}, {1, -1}, {0, -1}, {1, 1}, {0, 1}, {2, -1}}) {
    Line line{60};
    // The first entry names its type because bare braces alone would leave the compiler nothing to
    // deduce the list from.
    for (Gun g : {Gun{"", "#ffe08a", "#cfc6b0"}, {"charge", "#33e6d2", "#b8c8c4"}, {"rapid", "#9fe8ff", "#8fb8cc"},
           {"fire", "#ff8a3a", "#c8643a"}, {"ice", "#bfefff", "#a8d0e8"}, {"triple", "#b8ff7a", "#8ab86a"},
           {"thornbloom", "#a8e05a", "#6a9a4a"}, {"rivet", "#ffb86a", "#a8744a"}, {"echo", "#a8e0d0", "#7ab0a4"},
           {"arc", "#7ab0ff", "#5a80c8"}, {"seam_charge", "#f0a040", "#b8862e"}, {"sickle", "#e8b060", "#9a7a3a"},
           {"sword", "#e8ecf4", "#c0c4d4"}})
      line.add({.aim = aim, .gun_color = g.own, .gun_kind = g.kind}, {.hero = true, .suit = g.suit});
    lines.push_back(line);
  }
  return sheet(lines, 2);
}

Image heroes() {
  Line side{44}, front{44}, faces{44}, metals{44};
  int i = 0;
  for (const char *style : {"short", "long", "ponytail", "curly"})
    for (int k = 0; k < 3; k++, i++) {
      // `i` runs on through all styles, and cycles of 6 and 8 first line up again at 24, so no
      // pair of skin and hair index comes twice: the first curly one, i = 9, has skin 3 and hair
      // 1.
      Look l{.hero = true, .skin = ART::SKIN_COLORS[i % 6], .hair = ART::HAIR_COLORS[i % 8], .style = style};
      side.add({}, l);
      front.add({}, l, true);
    }
  for (const char *eye : {"open", "closed", "hurt", "glance"}) faces.add({.eye = eye}, EXPLORER, true);
  for (const char *kind : {"", "charge", "fire", "sword"})
    faces.add({.aim = {1, 0}, .gun_color = "#7fffd4", .gun_kind = kind}, EXPLORER, true);
  Look helmet{.hero = true, .helmet = true, .pack_light = "#5fd8ff"}, plain, child{.child = true};
  faces.add({}, helmet).add({}, helmet, true).add({}, plain).add({.aim = {1, 0}}, plain, true);
  for (Color metal : std::initializer_list<Color>{"#c8884a", "#4a86f0", "#c890ff", "#ffcc4a", "#7fffd4", "#ff6a3a"})
    metals.add({}, with(EXPLORER, [&](Look &l) { l.metal = metal; }));
  for (Color dye : std::initializer_list<Color>{"#4a86f0", "#4ab868", "#f4f0e8", "#2a2a34"})
    metals.add({.hair = {-3, 1}}, with(EXPLORER, [&](Look &l) { l.scarf = dye; }));
  metals.add({}, child).add({}, child, true);
  return sheet({side, front, faces, metals});
}

Image townsfolk() {
  Line outfits{48}, builds{48}, hats{48}, items{48}, named{48}, roles{48};
  // `field` points to a member of Look, so one helper serves outfits, hats and beards. Each word
  // starts from a fresh copy of FOLK in the same colours, so figures of one call differ in that
  // word alone.
  auto add = [](Line &line, auto words, auto field) {
    for (const char *w : words)
      line.add({}, with(FOLK, [&](Look &l) { l.suit = "#3a5a8a", l.accent = "#c8a048", l.*field = w; }));
  };
  using Words = std::initializer_list<const char *>;
  add(outfits, Words{"tunic", "vest", "coat", "dress", "jacket", "apron", "labcoat", "robe", "armor", "overalls"},
    &Look::outfit);
  add(builds, Words{"avg", "slim", "stout", "tall", "old", "child"}, &Look::build);
  add(builds, Words{"mustache", "stubble", "full", "long"}, &Look::beard);
  add(hats, Words{"cap", "wide", "beanie", "helm", "hardhat", "hood", "headscarf", "bandana", "goggles"}, &Look::hat);
  add(items, Words{"staff", "mug", "book", "hammer", "wrench", "basket", "lantern"}, &Look::item);
  add(items, Words{"bald", "crop", "bun", "braid"}, &Look::style);
  for (const char *id : {"kestrel", "ashe", "vey", "oskar", "sefa", "hakon", "pip", "jory_brand", "edda_vin",
         "tobin_reyes", "pell_hask", "ansel_kroy", "nyx_arrow", "wex_dunmore"})
    named.add({}, PERSON::look(id));
  // The seed comes from the name itself, so adding or moving names leaves the seeds of the others
  // as they were.
  for (const char *who : {"Smith Bran", "Cook Ada", "Dr. Vell", "Scribe Ott", "Sister Ine", "Elder Runa", "Guard Tor",
         "Captain Hild", "Miner Ulf", "Farmer Signe", "Fisher Hal", "Pilot Jun", "Trader Moss", "Kid Nils"})
    roles.add({}, FOLK::dress(who, hash(who)));
  return sheet({outfits, builds, hats, items, named, roles}, 2);
}

// Five rows of fourteen cells. The lists below give 47 busts; the last loop fills up to 70 with
// dressed folk seeded by their cell number, 47 to 69. More than 70 would need a taller image and a
// higher limit in that loop.
Image busts() {
  Image all(14 * 22, 5 * 22, to8(SKY));
  int n = 0;
  auto add = [&](const Look &look, const char *eye = "open") {
    // n / 14 is a whole division and must come before the 22.: cell 30 is in column 2, row 2, so
    // its bust of 20 pixels starts at 45, 45, one pixel inside the cell.
    all.blend(FOLK::bust(look, eye), {0, 0, 20, 20}, {n % 14 * 22. + 1, n / 14 * 22. + 1});
    n++;
  };
  for (const char *id : {"kestrel", "ashe", "vey", "oskar", "sefa", "hakon", "pip", "jory_brand", "edda_vin",
         "tobin_reyes", "pell_hask", "ansel_kroy", "nyx_arrow", "wex_dunmore"})
    add(PERSON::look(id));
  for (const char *o : {"tunic", "vest", "coat", "dress", "jacket", "apron", "labcoat", "robe", "armor", "overalls"})
    add(with(FOLK, [&](Look &l) { l.outfit = o, l.suit = "#8a3a2e"; }));
  for (const char *b : {"mustache", "stubble", "full", "long"}) add(with(FOLK, [&](Look &l) { l.beard = b; }));
  for (const char *s : {"short", "long", "ponytail", "curly", "bald", "bun", "crop", "braid"})
    add(with(FOLK, [&](Look &l) { l.style = s; }));
  add(FOLK, "closed"), add(with(FOLK, [](Look &l) { l.glasses = true; }));
  for (const char *h : {"cap", "wide", "beanie", "helm", "hardhat", "hood", "headscarf", "bandana", "goggles"})
    add(with(FOLK, [&](Look &l) { l.hat = h, l.suit = "#5a6a32"; }));
  while (n < 70) add(FOLK::dress("", uint64_t(n)));
  return all.enlarge(4);
}
// Pairs each sheet's name with the function that draws it; a new sheet needs a row here.
const Rows<Contact> here{{"people_run", runs}, {"people_swing", swings}, {"people_poses", poses}, {"people_guns", guns},
  {"people_heroes", heroes}, {"people_town", townsfolk}, {"people_busts", busts}};
} // namespace
