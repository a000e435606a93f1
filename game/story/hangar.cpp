// The vaulted hall under the shrine, and the ship that has stood in it.
#include "game/fx/ship_art.hpp"
#include "game/story/cast.hpp"

namespace {
constexpr Vec2 FAR_END{0, -8}; // where all its lines meet

// A barrel vault in true perspective. For each pixel it is found what its sight meets, how far off.
Canvas paint_vault(const int *) {
  constexpr double HALF = 1.5, EYE = .62, SPRING = .55, RISE = 1.25, LONG = 11, LIT_FROM = 3.1, LIT_TO = 4.6;
  const Ramp stone{"#05070a", "#0b1014", "#141b22", "#202b34", "#31404a", "#4a5e68", "#728a90", "#a8bcb8"};
  Canvas c(paint(640, 360, [&](int px, int py) -> Color {
    double x = (px + .5 + View::ALL.x - FAR_END.x) / 210, y = (py + .5 + View::ALL.y - FAR_END.y) / 210;
    double floor_at = y > 0 ? EYE / y : 99, wall_at = HALF / max(abs(x), .001), z = min(floor_at, wall_at);
    bool floor = floor_at < wall_at;
    double along = floor ? x * z : y * z;  // across the surface
    if (!floor && y * wall_at < -SPRING) { // the vault: an ellipse over the springing line
      double a = x * x / (HALF * HALF) + y * y / (RISE * RISE), b = y * SPRING / (RISE * RISE);
      double k = SPRING * SPRING / (RISE * RISE) - 1;
      z = (-b + std::sqrt(max(b * b - a * k, 0))) / a;
      along = -SPRING - RISE * std::atan2(HALF - abs(x * z), -(y * z + SPRING));
    }
    if (z > LONG) { // the far wall, with a door
      double wx = abs(x * LONG), wy = y * LONG;
      return wx < .34 && wy > -.3 ? stone[0] : wx < .42 && wy > -.38 ? stone[5] : stone[3];
    }
    auto joint = [](double v, double size, double wide) { return mod(v, size) < wide; };
    double thick = .012 * z + .012;
    int course = int(std::floor(along / .17));
    double shade = .2 + .07 * (PIX::noise(course, int(std::floor(z / .42 + .5 * (course & 1))), 331) - .5);
    bool rib = !floor && mod(z, 1.3) < .26;
    if (rib) shade += .12 * (mod(z, 1.3) < .06 ? 1.6 : 1);
    if (!rib && (joint(along, .17, thick) || joint(z + .21 * (course & 1), .42, thick * 1.4))) shade -= .09;
    if (floor) shade += .03 - .05 * abs(along);
    // Daylight through a hole in the roof, and mist toward the end.
    double beam = z - (LIT_FROM + LIT_TO) / 2, near = std::exp(-beam * beam / 1.6);
    shade += near * (floor ? .46 * std::exp(-along * along * 2.2) : .16) + .012 * z;
    if (!floor && y < 0 && z > LIT_FROM && z < LIT_TO && abs(x * z) < .34 + .1 * PIX::snoise(z * 9, x * 30, 4))
      return "#d8e8d8";
    if (!rib && !floor && abs(x * z) > HALF - .01 && joint(z + .3, 1.3, .05) && joint(along, .3, .06))
      return "#3f9a8c"; // lamps that still burn
    if (floor)          // rails
      for (double at : {-.34, .34, -.46, .46}) {
        double off = along - at;
        if (abs(off) < .022) return stone[0];
        if (off > 0 && off < .022 + .004 * z + .012) shade += .2;
      }
    return pick(stone, shade, px, py, SOFT);
  }));
  const Ramp &moss = PIX::ramp_colors("moss");
  for (int i = 0; i < 46; i++) { // creepers, most of them where the light is
    auto n = [i](int k) { return PIX::noise(i, k, 334); };
    int x = int(n(1) * 640), length = 16 + int(n(2) * (70 + 40 * (i % 3 == 0)));
    for (int y = 0; y < length; y++) {
      int at = x + int(3 * std::sin(.1 * y + i));
      c.set_px(at, y, moss[2]);
      if (y % 5 == 2) c.rect(at + (y % 2 ? 1 : -2), y, 2, 1, moss[y % 3 ? 3 : 4]);
    }
  }
  return c;
}

Canvas paint_old(const int *k) { return Canvas(skidbladnir(k[0], k[1], {.overgrown = true})); }

void hall(const View &v, double light) {
  v.backdrop("story_vault", paint_vault);
  light_shaft(v, -30, View::ALL.y, 62, light);
}

void alien_hall(const View &v) {
  hall(v, 1.3);
  v.light({0, 22}, {60, 26}, fade(TEAL, .3 + .1 * std::sin(1.4 * v.t)));
  v.pic(sprite("skid_old", {60, v.turn(6, RUNE_FRAMES)}, paint_old), {0, 16}, 0, {.55, .65, .7});
  // The explorer comes in with a lamp.
  Vec2 feet{-118 + 9 * min(v.t, 7), 96 - 2 * min(v.t, 7)};
  Look shape = my_look();
  shape.ghost = Color("#030507");
  Pose walk = v.t < 7 ? ART::run_pose(5 * v.t, .4) : Pose{};
  v.light(feet + Vec2{10, -16}, {70, 46}, fade("#ffd890", .34)).light(feet + Vec2{14, -14}, {12, 12}, fade(GLEAM, .9));
  person(v, shape, feet, walk);
}

void alien_ship(const View &v) {
  hall(v, .9);
  constexpr int LENGTH = 300;
  bool awake = v.before == "alien_ship";
  double lean = awake ? 1 : smoothstep(1, 2.6, v.t), glow = (.3 + .2 * lean) * (1 + .3 * std::sin(3 * v.t));
  Texture ship = sprite("skid_old", {LENGTH, awake || v.t > 2.6 ? v.turn(6, RUNE_FRAMES) : 0}, paint_old);
  v.light({0, 60}, {220, 40}, fade(TEAL, glow)).light({0, 20}, {230, 110}, fade(TEAL, .5 * glow));
  v.rect({-110, 66, 220, 3}, {0, 0, 0, .35}).pic(ship, {6 * lean, 8 + 3 * lean}, .035 * lean); // it bends down to see
  Vec2 me{196, 86};
  v.light(me - Vec2{8, 14}, {34, 30}, fade("#ffd890", .35));
  person(v, my_look(), me, {.lean = -.06 * lean, .head_tilt = -.4 * lean}, {.facing = -1});
}

const Rows<Tableau> here{{"alien_hall", alien_hall},
  {"alien_ship", alien_ship,
    {{.tex = "mote",
      .amount = 30,
      .lifetime = 3,
      .rect = {300, 80},
      .spread = 20,
      .speed = {10, 30},
      .colors = PFX::fade_in_out("#7af0d8", .7),
      .add = true}}}};
} // namespace
