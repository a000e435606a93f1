// The sides and undersides of rock, and all that hangs, drips and climbs there.
#include "game/side/terrain/dresser.hpp"

namespace {
using PIX::dither;
using PIX::noise;
const Ramp &ICE = PIX::ramp_colors("ice"), &BARK = PIX::ramp_colors("bark"), &LAVA = PIX::ramp_colors("lava"),
           &TOXIC = PIX::ramp_colors("toxic"), &RUST = PIX::ramp_colors("rust");
const Ramp COOLED{"#211412", "#33201b", "#4a2f26"};
constexpr Color WATER = "#5a8aa8", WATER_LIGHT = "#a8d8f0", BLUE_LAMP = "#7fe0ff", AMBER_LAMP = "#ffb040";

int value(Rgba c) { return max(c.r, max(c.g, c.b)); }
} // namespace

void Maker::side(int dir) {
  int edge = dir < 0 ? 0 : TILE - 1;
  for (int y = 0; y < TILE; y++)
    if (dir < 0)
      px(0, y, r[c.get_px(0, y) == r[0] ? 3 : 4]);
    else {
      px(31, y, r[1]);
      if (value(c.get_px(30, y)) > value(r[2])) px(30, y, r[2]);
    }

  switch (kind) {
  case "jungle"_s:
  case "garden"_s: // stubs of roots
    for (int i = 0; i < 2; i++)
      if (int y = pick(6, 20, n(i, dir, 61)); n(i, dir, 60) > .5) {
        px(edge + dir, y, BARK[3]);
        px(edge + 2 * dir, y, BARK[3]);
        px(edge + 3 * dir, y + 1, BARK[2]);
      }
    break;
  case "ice"_s:
    for (int y = 2; y < TILE; y += 5)
      if (n(y, dir, 62) > .5) px(edge, y, r[5]);
    break;
  case "lava"_s: return cooled_runs(dir);
  case "temple"_s:
  case "aqueduct"_s:
    for (int i = 0; i < 3; i++)
      if (int y = pick(4, 24, n(i, dir, 64)); n(i, dir, 63) > .55) {
        layers(c, edge, y, {moss[3], moss[2]});
        px(edge - dir, y + 1, moss[3]);
      }
    break;
  }
}

void Maker::cooled_runs(int dir) {
  for (int i = 0; i < 2; i++) {
    int inset = pick(2, 5, noise(left, 2 * i + (dir > 0), 81)), x = dir < 0 ? inset : TILE - 1 - inset;
    double phase = TAU * noise(left, i, 82);
    bool wide = noise(left, i, 83) > .5;
    for (int y = 0; y < TILE; y++) {
      int Y = high + y;
      double strength = wave(Y, 128, phase) + .35 * wave(Y, 32, 2 * phase);
      if (strength < .25) continue;
      int at = wave(Y, 64, phase) > .6 ? x - dir : x;
      px(at, y, COOLED[0]);
      if (dither(at, Y) < .5) px(at + dir, y, COOLED[1]);
      if (wide && strength > .7) px(at - dir, y, COOLED[1]);
      if (noise(left + at, Y, 85) > .9) px(at, y, COOLED[2]);
      if (noise(left + at, Y, 84) > .985) glow(at, y, LAVA[4]);
    }
  }
}

void Maker::bottom() {
  for (int x = 0; x < TILE; x++) {
    px(x, 31, r[1]);
    if (value(c.get_px(x, 30)) > value(r[2])) px(x, 30, r[2]);
  }
  switch (kind) {
  case "jungle"_s:
  case "garden"_s: return roots_below();
  case "temple"_s:
  case "travertine"_s:
    if (style.vines > 0)
      for (int i = 0; i < 2; i++)
        if (n(i, 0, 70) > .35) hang_vine(pick(4, 24, n(i, 1, 70)), pick(6, 12, n(i, 2, 70)));
    break;
  case "ice"_s: return icicles();
  case "toxic"_s: return drips(TOXIC);
  case "lava"_s: return drips(LAVA);
  case "radioactive"_s:
  case "city"_s: return rebar();
  case "alien"_s: return fangs();
  case "mine"_s: return seep();
  case "station"_s:
  case "rusty"_s:
  case "derelict"_s: return underside();
  case "desert"_s:
  case "sandstone"_s:
  case "mudbrick"_s:
  case "silt"_s: // sand trickles
    for (int i = 0; i < 2; i++) down(pick(5, 22, n(i, 0, 71)), TILE, pick(1, 3, n(i, 1, 71)), r[2]);
  }
}

void Maker::roots_below() {
  for (int i = 0; i < 3; i++) {
    if (n(i, 0, 72) < .3) continue;
    int x = pick(3, 26, n(i, 1, 72)), length = pick(5, 14, n(i, 2, 72));
    for (int j = 0; j < length; j++) {
      int at = x + int(std::lround(std::sin(.5 * j + i)));
      px(at, TILE + j, BARK[j % 4 == 3 ? 2 : 3]);
      if (j < length / 3) px(at + 1, TILE + j, BARK[1]);
    }
  }
  for (int i = 0; i < 2; i++)
    for (int j = 0, x = pick(2, 28, n(i, 3, 72)), length = pick(3, 7, n(i, 4, 72)); j < length; j++)
      px(x, TILE + j, leaf[j % 2 ? 3 : 4]);
}

void Maker::hang_vine(int x, int length) {
  int at = x;
  for (int j = 0; j < length; j++) {
    at = x + int(std::lround(std::sin(.45 * j)));
    px(at, TILE + j, leaf[3]);
    if (j % 4 != 1) continue;
    int s = j % 8 == 1 ? 1 : -1;
    px(at + s, TILE + j, moss[3]);
    px(at + 2 * s, TILE - 1 + j, moss[4]);
  }
  curl({at, TILE + 1 + length}, 2, 1, leaf[3]);
}

void Maker::icicles() {
  for (int i = 0; i < 5; i++) {
    if (n(i, 0, 73) < .3) continue;
    int x = 2 + 6 * i + pick(0, 3, n(i, 1, 73)), length = pick(3, 11, n(i, 2, 73));
    spike(c, x, TILE, length, {ICE[5], ICE[4], ICE[3]});
    px(x, TILE + length, ICE[5]);
  }
}

void Maker::seep() {
  for (int i = 0; i < 4; i++) {
    if (n(i, 0, 131) < .4) continue;
    int x = 2 + 8 * i + pick(0, 4, n(i, 1, 131)), length = pick(2, 6, n(i, 2, 131));
    spike(c, x, TILE, length, {r[3], r[2], r[1]});
    if (n(i, 3, 131) <= .45) continue;
    glow(x, TILE + length, WATER);
    px(x, TILE + 1 + length, WATER_LIGHT);
  }
}

void Maker::fangs() {
  for (int i = 0; i < 4; i++) {
    if (n(i, 0, 76) < .35) continue;
    int x = 2 + 8 * i + pick(0, 3, n(i, 1, 76)), length = pick(3, 5, n(i, 2, 76));
    spike(c, x, TILE, length, {r[4], r[3], r[2]});
    px(x, TILE + length, r[5]);
  }
}

void Maker::drips(const Ramp &ramp) {
  for (int i = 0; i < 2; i++) {
    if (n(i, 0, 74) < .35) continue;
    int x = pick(4, 24, n(i, 1, 74)), length = pick(1, 6, n(i, 2, 74));
    for (int j = 0; j < length; j++) glow(x, TILE + j, ramp[3]);
    for (int j = 0; j < 4; j++) glow(x + j % 2, TILE + length + j / 2, ramp[j == 2 ? 5 : 4]);
  }
}

void Maker::rebar() {
  for (int i = 0; i < 2; i++) {
    if (n(i, 0, 75) < .4) continue;
    int x = pick(4, 24, n(i, 1, 75)), length = pick(3, 5, n(i, 2, 75)), bend = n(i, 3, 75) > .5 ? 1 : -1;
    down(x, TILE, length, RUST[3]);
    px(x + bend, TILE + length, RUST[2]);
    px(x + 2 * bend, TILE + length, RUST[2]);
  }
}

void Maker::underside() {
  for (int x = 0; x < TILE; x++) layers(c, x, 29, {r[2], r[1], r[0]});
  int q = int(tile.quad) % 16;
  if (tile.detail == 1 || q == 1 || q == 10) {
    for (int x = 13; x <= 18; x++) {
      px(x, 32, r[1]);
      glow(x, 33, kind == "station"_s ? BLUE_LAMP : AMBER_LAMP);
    }
  } else if (kind == "derelict"_s && (q == 2 || q == 7 || q == 13)) { // a cable that has come loose
    int x = pick(6, 8, n(0, 0, 77));
    for (int i = 0; i <= 12; i++) layers(c, x + i, 32 + int(std::lround(6 * std::sin(PI * i / 12))), {r[0], r[1]});
  }
}

void Maker::climb(int dir) {
  int in = -dir, edge = dir < 0 ? 0 : TILE - 1;
  auto stem = [&](int y) { return edge + in + int(std::lround(1.4 * wave(y, 32, .6))); };
  for (int y = 0; y < TILE; y++) {
    px(stem(y), y, moss[2]);
    px(stem(y) - in, y, leaf[2]);
    if (y % 3 == 0) px(stem(y) + in, y, moss[3]);
  }
  for (int i = 0; i < 5; i++) {
    int y = 2 + 6 * i + i % 2;
    leaf_at(stem(y), y, i % 2 ? in : dir);
  }
  curl({edge + 3 * dir, 10}, 2.6, in, moss[2]);
  curl({edge + 5 * in, 24}, 2.6, dir, moss[2]);
  if (n(dir, 3, 95) > .35) {
    Vec2 from{edge + 2 * in, pick(20, 8, n(dir, 4, 95))}, at = from;
    for (int i = 0; i < 9; i++) px(at += {in, -.7}, moss[2]);
    curl(at + Vec2{2 * in, -1}, 2, dir, moss[2]);
    Vec2 bud = round(from + Vec2{4 * in, -3});
    leaf_at(int(bud.x), int(bud.y), in);
  }
  if (!open(UP)) return;
  for (int i = 0, x = edge + in; i < 9; i++, x += in) {
    px(x, 0, i ? leaf[2] : moss[2]);
    if (i) px(x, -1, moss[2]);
    if (i % 3 == 1) leaf_at(x, -2, in);
  }
  curl({edge + 10 * in, -4}, 2.4, in, moss[2]);
}

void Maker::runner() {
  int from = pick(3, 6, n(0, 0, 90)), to = 28 - pick(0, 6, n(0, 1, 90));
  for (int x = from; x <= to; x++) {
    int y = std::sin(.7 * x) > -.3 ? -1 : 0;
    px(x, y, leaf[3]);
    if (x % 5 != 2) continue;
    px(x, y - 1, moss[4]);
    px(x + 1, y - 2, moss[3]);
  }
  curl({from - 1, -4}, 2, -1, leaf[3]);
  curl({to + 1, -4}, 2, 1, leaf[3]);
}
