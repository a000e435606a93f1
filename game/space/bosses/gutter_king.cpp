// The Gutter King: a slab of stolen armour with three gun pods. While one of them stands the hull shrugs off every hit;
// without them he rams.
#include "game/space/bosses/boss.hpp"

namespace {
constexpr int W = 244, H = 176;
// Counted from the hull's middle with the bow along x. place() puts the pods here and paint_hull()
// paints their sockets by the same numbers: {58, -54} becomes 180, 34 on the canvas.
constexpr Vec2 PODS[] = {{58, -54}, {58, 54}, {-100, 0}};
constexpr size_t STERN = 2; // the pod that his hull hides from whoever is before him
constexpr double RAM = 560, RAM_SECS = 1.5, IN_RANGE = 820;
constexpr Color HOT = "#fff0b0", GLOW = "#ff9a3a";

const SpaceSheet SHEET{.key = "gutter_king",
  .color = "#ff8a3a",
  .parts = {17, 17, 17},
  .part_hull = "pod_hull",
  .part_hp = 120,
  .bar_counts_parts = true,
  .box = {-86, -40, 162, 80},
  .turn = PI,
  .jets = {{-120, -24}, {-120, -8}, {-120, 8}, {-120, 24}}};

// Meant for x from 200 to 229: 40 where the bow begins, 3 at its last column. From 232 on there
// would be nothing left to draw.
int bow(int x) { return int(40 * (1 - (x - 200) / 32.)); } // half its height there

Canvas paint_hull(double lies) {
  const Ramp &metal = PIX::ramp_colors("metal"), &rust = PIX::ramp_colors("rust"), &brick = PIX::ramp_colors("brick");
  const Ramp paint = material_ramp("#d06a4a");
  Canvas c(W, H);
  auto slab = [&](int x, int y, int w, int h, const Ramp &r, double grain, int seed) {
    plate(c, Canvas(W, H).rect(x, y, w, h, INK), r, {grain, seed, lies});
  };
  // The stern and side slabs come before the body, which then covers their inner edges.
  slab(10, 56, 30, 64, metal, .2, 3);
  for (int y : {22, 128}) slab(70, y, 86, 26, metal, .2, 3);
  Canvas body(W, H);
  body.rect(32, 44, 168, 88, INK);
  for (int x = 200; x < 230; x++) body.rect(x, 88 - bow(x), 1, 2 * bow(x), INK);
  plate(c, body, rust, {.3, 1, lies});

  // The seed is fixed because the hull is painted anew for each heading: the same dice must fall
  // each time, or the plates would jump about as he turns. One more roll anywhere in the loop
  // shifts all the plates after it.
  Rng dice(41); // what he tore off others
  for (int i = 0; i < 16; i++) {
    const Ramp &r = *std::array{&metal, &brick, &rust, &paint}[size_t(i % 4)];
    // Size is rolled before place, so that each plate ends by x 190 and y 128, inside the body.
    int w = int(dice.whole(16, 40)), h = int(dice.whole(10, 26)), x = int(dice.whole(40, 190 - w)),
        y = int(dice.whole(48, 128 - h));
    slab(x, y, w, h, r, .15, i);
    if (i % 2)
      for (int j = 3; j < w - 3; j += 4) c.rect(x + j, y + 2, 1, h - 4, r[2]).rect(x + j + 1, y + 2, 1, h - 4, r[4]);
    for (int j = 0; j < w; j += 4) c.set_px(x + j, y, r[5]);
    c.set_px(x + 1, y + h - 2, INK).set_px(x + w - 2, y + h - 2, INK);
  }
  for (int y = 46; y < 132; y++) // seams, streaks and pits, where rust shows
    for (int x = 36; x < 228; x++) {
      Rgba own = c.get_px(x, y);
      // Touches only the middle tones of rust, so plates of other metals keep their look. This has
      // to run after the plates are laid, for it goes by what shows.
      if (own != rust[2] && own != rust[3] && own != rust[4]) continue;
      if ((x - 36) % 24 == 0 || (y - 46) % 20 == 0)
        c.set_px(x, y, rust[1]);
      else if ((x - 37) % 24 == 0 || (y - 47) % 20 == 0)
        c.set_px(x, y, rust[4]);
      else if (PIX::snoise(x, .35 * y, 17, 3) > .74 && (x + y) % 2 == 0)
        c.set_px(x, y, rust[2]);
      else if (PIX::snoise(x, y, 29, 4) > .8 && PIX::dither(x, y) > .4)
        c.set_px(x, y, rust[1]);
    }
  for (int i = 2; i < 30; i += 5)
    for (int j = 0; j < 3; j++) {
      int x = 200 + i;
      c.set_px(x + j, 87 - bow(x) + j, metal[4]).set_px(x + j, 88 + bow(x) - j, metal[2]);
    }
  for (int x = 218; x < 230; x++) // the ram
    c.rect(x, 88 - bow(x), 1, bow(x), metal[3]).rect(x, 88, 1, bow(x), metal[2]);
  for (int y : {26, 128}) {
    for (int x = 74; x < 86; x += 2) c.rect(x, y + 6, 1, 14, metal[1]);
    c.rect(73, y + 4, 14, 1, metal[5]);
  }
  for (int x = 40; x < 200; x++) {
    int y = 88 + int(3 * std::sin(.35 * x));
    c.set_px(x, y, paint[3]).set_px(x, y + 1, paint[2]);
  }

  slab(118, 72, 34, 32, metal, .1, 7); // the bridge
  for (int x = 124; x < 143; x += 6) c.rect(x, 78, 3, 2, "#7fe0ff");
  c.rect(126, 94, 18, 3, metal[1]).line({149, 75}, {161, 63}, metal[1]).line({148, 74}, {160, 62}, metal[4]);
  c.rect(160, 60, 3, 3, "#ff4a3a").set_px(160, 60, Color("#ffd0a0")).rect(120, 74, 30, 1, metal[5]);
  // Four nozzles at y 64, 80, 96 and 112, which is -24, -8, 8 and 24 from the middle: the same as
  // the jets in SHEET, so that the flames come out of them.
  for (int y = 64; y < 113; y += 16) c.rect(4, y - 4, 8, 9, metal[1]).rect(4, y - 2, 3, 5, GLOW).set_px(4, y, HOT);
  c.rect(36, 120, 30, 8, "#0a0a12").rect(38, 122, 26, 1, GLOW);
  for (Vec2 p : PODS) {
    Vec2 at = p + Vec2{W, H} / 2;
    c.disc(int(at.x), int(at.y), 13, INK).disc(int(at.x), int(at.y), 11, metal[1]);
    for (int i = 0; i < 10; i++) c.dot(at + polar(TAU * i / 10, 12), metal[4]);
  }
  return c;
}
Canvas paint_king(const int *k) { return lay(k, paint_hull); }

Canvas paint_pod(const int *k) { // broken, heading, count
  const Ramp &metal = PIX::ramp_colors("metal"), &skin = k[0] ? PIX::ramp_colors("rust") : metal;
  // A pod is drawn straight at its heading, without lay(): a quarter of the count points it down
  // the canvas, with side to the right.
  Vec2 way = polar(TAU * k[1] / k[2]), side{way.y, -way.x}, mid{22, 22};
  Canvas c(44, 44);
  // Barrels go first so that the dome hides their roots. They reach 20 pixels from the middle,
  // where man() lets its shots begin.
  if (!k[0])
    for (int s : {-3, 3}) {
      Vec2 root = mid + side * s;
      c.line(root, root + way * 20, metal[2], 3).line(root, root + way * 19, metal[4]);
      c.line(root + way * 19 - side * 1.5, root + way * 19 + side * 1.5, metal[1], 2).dot(root + way * 13, metal[1]);
    }
  dome(c, Canvas(44, 44).disc(22, 22, 11, INK), skin, 8, {.25, k[1]});
  for (int i = 0; i < 12; i++) c.dot(mid + polar(TAU * i / 12, 9.5), skin[1]);
  // A broken pod ends here as a burnt hole, without mantlet or lens.
  if (k[0]) return c.disc(22, 22, 5, "#0a0a12").set_px(21, 21, GLOW).set_px(23, 22, Color("#c85a2a")).outline(INK);
  for (int i = -5; i <= 5; i++)
    for (int u = -2; u <= 3; u++) c.dot(mid + way * (3 + u) + side * (.9 * i), metal[u < 2 ? 3 : 2]);
  c.line(mid + way * 3 + side * 5.4, mid + way * 7 + side * 5.4, metal[1]);
  Vec2 lens = round(mid - way * 3 - side * 4);
  c.disc(int(lens.x), int(lens.y), 2, "#8a2a1a").dot(lens, "#ff6a4a").dot(lens - Vec2{1, 1}, "#ffd0a0");
  return c.outline(INK);
}

struct GutterKing : SpaceBoss {
  double mine = 7, skiff = 12, ram = 2;

  // Before the fight the pods point along the hull; once it has begun man() alone turns them, and
  // this only carries them along.
  void place(BossPart &p) override {
    p.pos = out(PODS[p.index].x, PODS[p.index].y);
    if (!engaged) p.aim = turn;
  }
  // Without a part it is the hull that was hit: it counts for 0 while any pod stands and for 1
  // afterwards. Hits on pods count in full.
  double factor(const BossPart *p) override { return p || !standing(); }
  void broke(BossPart &) override {
    if (!standing()) say("The Gutter King's guns are gone. Its hull is open: hit it, and dodge the ramming runs.");
    if (standing() == 1 && !parts[STERN]->broken)
      say_next("His last gun looks astern. He turns slowly: get behind him.");
  }

  // With the usual radius of 86 this is 110. The hit in fight() and the warning in draw_under()
  // both use it, so that the lane shown is as wide as the ram.
  double reach() const { return entry("radius", 86.) + 24; } // of a ram, to all sides

  // With pods standing he only turns and keeps his distance while they fire. Once stripped he
  // winds up for two seconds, runs for RAM_SECS and goes back to that, and his mines come every 7
  // seconds instead of 10.
  void fight() override {
    bool stripped = !standing();
    switch (_state) {
    case "ram_wind"_s:
      velocity *= .94;
      look_to(angle(way), .45);
      // The run's direction is fixed once, from where the hull points as the wind-up ends. Nothing
      // steers him during the ram, so stepping out of the lane is enough.
      if (then("ram", RAM_SECS, {"seeker", 0, .45})) velocity = polar(turn, RAM);
      break;
    case "ram"_s:
      // He may overlap the ship for many steps, so strikes_once() keeps a run to one hit. The blow
      // lands on the hull's edge, 24 short of the reach, and throws the ship away from him.
      if (far < reach() && strikes_once()) {
        harm(28, pos + unit(way) * (reach() - 24));
        foe->velocity += ::aim(pos, foe->pos) * 550;
      }
      // Keeps 168 of the 560 so that he drifts out of the run instead of stopping dead.
      if (then("", 0)) velocity *= .3;
      break;
    default:
      look_to(angle(way), .2);
      keep(460, 75, 300, 45, 60);
      if (stripped && due(ram, 7)) go("ram_wind", 2);
    }
    for (BossPart *p : parts)
      if (!p->broken) man(*p);
    // One from each side of the stern, .4 radians to either side of straight back, so that the
    // pair spreads behind him.
    if (due(mine, stripped ? 7 : 10))
      for (int s : {-1, 1})
        shot(out(-120, -40 * s), turn + PI + .4 * s, 65,
          {.damage = 12, .lifetime = 8, .color = "#ffcf5a", .heavy = true, .homing = .45});
    if (due(skiff, 26) && escorts.size() < 2) escort("breaker_skiff", out(-70, 70));
  }
  void man(BossPart &p) {
    double want = angle(lead(p.pos, *foe, 650) - p.pos);
    // Turns the shorter way at no more than one radian a second, so half a turn takes over three
    // seconds. That is what makes it worth flying round a pod.
    p.aim += clamp(turn_between(p.aim, want), -dt, dt);
    if (distance(p.pos, foe->pos) > IN_RANGE || !due(p.wait, rnd.real(2.6, 3.6))) return;
    // A fan of three, .16 radians apart, each with a little scatter of its own.
    for (double off : {-.16, 0., .16})
      shot(p.pos + polar(p.aim, 20), p.aim + off + rnd.real(-.03, .03), 560,
        {.damage = 5, .lifetime = 1.1, .color = "#ffb36b"});
    play({.snd = {{"blaster", -8, .6}}}, p.pos);
  }

  // The hull has no states to paint, so its key is empty; pods are keyed by whether they are
  // broken and turn by their own aim.
  Heading look() override { return heading("gutter king", {}, turn, HEADINGS, paint_king); }
  Heading look(const BossPart &p) override { return heading("king's pod", {p.broken}, p.aim, HEADINGS, paint_pod); }
  Color wash() override { return in("ram_wind") && !dying && beat(10, 2) == 0 ? Color{1.7, .75, .65} : Color{}; }
  void draw_under(Pen &p) override {
    draw_flames(p, 3, GLOW, HOT);
    if (in("ram_wind") && !dying)
      for (int side : {-1, 1}) draw_warning(p, {60, side * reach()}, 0, RAM * RAM_SECS + 40);
  }
};
const Rows<SpaceBossRow> here{space_boss<GutterKing>(SHEET)};
// Declares the field that SHEET names as part_hull; the two names must stay alike.
const Rows<DataKey> keys{
  {"great.pod_hull", "points"},
};
} // namespace
