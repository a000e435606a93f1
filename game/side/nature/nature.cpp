/*
 * Finds places in a room for plants and small animals, tells them what to flee from, draws their
 * pictures and moves loose things. The placing functions walk the room's floor contours or ceiling
 * cells, test each candidate and return points in pixels; their chances come from the caller's
 * Rng, so the order of draws decides the result. scare() and threat() read the living player and
 * his shots at each call. poses() makes the textures that stand() later draws. tumble() changes
 * the caller's position and speed in place and leaves the bounce to him.
 */
#include "game/side/nature/nature.hpp"
#include "game/services/game_state.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/shots/shot.hpp"

std::vector<Vec2> on_floor(const DecorRoom &r, Rng &rng, const Sow &how) {
  constexpr int PX = 4, STEP_BY = 2; // between two samples of a floor; samples from one try to the next
  const Grid &g = r.level.grid;
  // `rim` is half of `over` in samples, at least one: 8 px gives 1, so heights 8 px apart are
  // compared. The seed is drawn even without patches, so setting `patch` doesn't shift the later
  // draws.
  int rim = max(int(how.over / PX / 2), 1), seed = int(rng.u32() & 0xffff);
  std::vector<Vec2> all;
  // Reads `rim` samples to both sides of k, so k must keep that far from the ends, as the loop
  // below sees to.
  auto fits = [&](const Contour::Run &run, int k) {
    if (abs(run.ys[size_t(k + rim)] - run.ys[size_t(k - rim)]) >= how.rise) return false;
    Cell c = run.cells[size_t(k / Contour::SAMPLES)];
    for (int up = 1; up <= how.open; up++)
      if (g.is(c.x, c.y - up, SOLID)) return false;
    // The noise runs along x only, so floors above one another have their patches in the same
    // columns.
    return !how.patch || PIX::snoise(run.x(size_t(k)), 0, seed, how.patch) > .55;
  };
  for (const Contour::Run &run : r.line) {
    int end = int(run.ys.size()) - rim - 1;
    for (int k = rim + 1; k < end;) {
      bool here = rng.chance(how.chance) && fits(run, k);
      if (here) all.push_back(floor(Vec2{run.x(size_t(k)), run.ys[size_t(k)] + 1}));
      // After a hit the gap is turned into samples: 30 px is 7 of them, or 28 px. A miss moves on
      // by 8 px. The minimum of two keeps the loop moving even for a gap of 0.
      k += here ? max(int(how.apart.pick(rng) / PX), STEP_BY) : STEP_BY;
    }
  }
  // Nothing grows in a balloon's basket or a gate, or stands unharmed where fires run and boulders roll.
  std::erase_if(all, [&](Vec2 at) { return r.lie.at(cell_of(at - Vec2{0, TILE / 2})) & (MACHINE | ROLLS); });
  return all;
}

std::vector<Vec2> on_ceiling(const DecorRoom &r, Rng &rng, const Sow &how) {
  const Level &l = r.level;
  std::vector<Vec2> all;
  // Far to the left, so the first place passes the test of distance.
  double last = -1e9;
  for (int x = 0; x < l.grid.w; x++)
    for (int y = 0; y < l.grid.h; y++) {
      if (!l.ceiling_line.has({x, y})) continue;
      bool free = true;
      // The test for the grid's height comes first, so the cells below are read only inside it.
      for (int down = 1; down <= how.open; down++)
        free &= y + down < l.grid.h && l.grid.at(x, y + down) == ' ' && !l.hidden({x, y + down}) &&
          !(r.lie.at(x, y + down) & (MACHINE | WET | HOUSED));
      double mid = x * TILE + TILE / 2;
      // `last` is shared by all ceilings, so those above one another count as neighbours too. Only
      // the lower end of `apart` is used, and a failed chance leaves `last` alone.
      if (!free || mid - last < how.apart.from || !rng.chance(how.chance)) continue;
      last = mid;
      all.push_back({mid, std::round(l.ceiling_line.y(mid, y))});
    }
  return all;
}

Vec2 along(const Contour::Run &run, double s) {
  // Sample k lies at 4k + 2 px: s = 12 gives f = 2.5, halfway between samples 2 and 3. Beyond the
  // ends the height stays that of the last sample, but x goes on. The run needs at least two
  // samples.
  double f = clamp((s - 2) / 4, 0, double(run.ys.size() - 1));
  size_t k = min(size_t(f), run.ys.size() - 2);
  return {run.cells[0].x * TILE + s, mix(run.ys[k], run.ys[k + 1], f - double(k))};
}

std::optional<Vec2> scare(Vec2 at, const Shy &how) {
  constexpr double RUNS = 170; // px/s
  if (Player *p = player()) {
    // Running can only widen the reach, never shorten it.
    double reach = abs(p->velocity.x) > RUNS ? max(how.near, how.running) : how.near;
    Vec2 d = p->pos - at;
    if (how.high ? abs(d.x) < reach && abs(d.y) < how.high : d.length() < reach) return p->pos;
  }
  // The explorer goes before his shots, and among these the first that fits is taken, not the
  // nearest.
  for (Shot *s : player_shots)
    if (how.shot && s->passed(at) < how.shot) return s->pos;
  return {};
}

std::optional<Vec2> threat(Vec2 at, double near) {
  std::optional<Vec2> nearest;
  auto look = [&](Vec2 p) {
    // `near` shrinks to each distance found, so whatever is accepted last is the nearest. On a tie
    // the earlier one stays.
    if (double far = distance(p, at); far < near) near = far, nearest = p;
  };
  if (Player *p = player()) look(p->pos);
  for (Shot *s : player_shots) look(s->pos);
  return nearest;
}

std::vector<Texture> poses(const char *name, const Ramp &colors, const std::vector<Letters> &letters) {
  Canvas::Palette palette;
  // The key holds the name, the colours and the number of the pose, but not the letters, so
  // different pictures need different names.
  std::string key = name;
  for (size_t i = 0; i < colors.size(); i++) {
    palette.push_back({char('a' + i), colors[i]});
    key += "|" + hex(colors[i]);
  }
  std::vector<Texture> all;
  for (const Letters &rows : letters)
    all.push_back(PIX::cached(key + "|" + std::to_string(all.size()), [&] {
      size_t wide = 0;
      for (const char *row : rows) wide = max(wide, std::string_view(row).size());
      return Canvas(int(wide), int(rows.size())).stamp(rows, palette).image;
    }));
  return all;
}

void stand(Draw &d, const Texture &pose, Vec2 feet, int face, Color tint, int sunk) {
  // Only the upper rows are drawn: a pose 12 high and sunk by 3 shows its top 9, starting 9 px
  // above the feet.
  double w = pose.w(), h = pose.h() - sunk;
  if (h <= 0) return;
  Vec2 at = floor(feet) - Vec2{std::floor(w / 2), h};
  d.part(pose, {0, 0, w, h}, {at.x, at.y, face < 0 ? -w : w, h}, tint);
}

int wind(const Level &l) {
  Recs own = recs(l.meta("wind"), 1);
  std::string maker = own.empty() ? l.look.word("wind_of") : own[0].w(1);
  // Asked before any direction, so a beaten boss stills the wind whether the room or its world
  // named him.
  if (!maker.empty() && GameState::flags.has("boss_" + maker)) return 0;
  if (!own.empty()) return own[0].r(0) < 0 ? -1 : 1;
  for (const std::string &call : split(l.look.word("outside"), ";")) {
    if (begins(trim(call), "gusts")) return ends(trim(call), "-1") ? -1 : 1;
    if (begins(trim(call), "sand") || begins(trim(call), "snow")) return 1;
  }
  // With nothing said, the room's id decides, so the same room keeps its direction.
  return hash(l.id()) % 2 ? 1 : -1;
}

std::optional<Touch> tumble(Vec2 &at, Vec2 &speed, double fall, double dt) {
  speed.y += fall * dt;
  // The ray reaches 1.5 px beyond the move, so contact is found just before the surface. On a hit
  // the thing is set off it along the normal, which keeps the next ray from starting inside.
  auto met = ray(at, at + speed * dt + unit(speed) * 1.5);
  at = met ? met->at + met->normal : at + speed * dt;
  return met;
}
