/*
 * Fills a room with liquid up to one line, draws it, and tells the player when he is in it. Each
 * step the line is moved first, by flow(), and then compared with his position, so pull() works
 * with the current one; the drawing and the questions about points in liquid read the same y.
 * Clear water is painted in two layers, one by Behind and one by draw(), while in thick liquid
 * draw() shows creatures and the player again on top.
 */
#include "game/side/machines/waters.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
constexpr int STRIP = 4; // px: the surface goes up and down by whole strips
constexpr double SKIN = 8, DEEP = 360;
constexpr double CLEAR = .8;  // what is thicker hides whoever is in it
constexpr double SHOWS = .55; // of a creature in that

// Half of clear water lies behind all who swim: the far bank is as dim as ever, and they don't get lost in it.
struct Behind : Node {
  const Waters *water = nullptr;
  void draw(Draw &d) override {
    if (water->thick < CLEAR) water->draw_body(d);
  }
};
} // namespace

// Draws him a second time, faintly, in a box that begins at line, so what sticks out above isn't
// drawn twice.
void show_sunk(Draw &d, double line) {
  Player *p = player();
  if (!p || !p->visible || p->feet().y < line) return;
  d.within(p->pos, SHOWS, {p->pos.x - 40, line, 80, 80});
  p->draw(d);
  d.within();
}

bool in_liquid(Vec2 at) {
  for (Waters *w : waters)
    if (at.y > w->y) return true;
  for (Pools *p : pools)
    if (p->at(at)) return true;
  return false;
}

bool in_lava(Vec2 at) {
  for (Waters *w : waters)
    if (w->kind == "lava" && at.y > w->y) return true;
  for (Pools *p : pools)
    if (const Pool *cell = p->at(at); cell && cell->lava) return true;
  return false;
}

bool in_harm(Vec2 at) {
  for (Pools *p : pools)
    if (const Pool *cell = p->at(at); cell && cell->liquid->harms) return true;
  return in_lava(at);
}

void Waters::enter() {
  waters.join(*this);
  // Puts the line in place before the first step without letting time pass.
  flow(0);
  add<Behind>([&](Behind &b) { b.water = this, b.z = -1 - z; });
}

void Waters::step(double dt) {
  flow(dt);
  Player *p = player();
  if (!p || kind.empty()) return;
  if (p->pos.y <= y + 2) return p->exit_liquid(*this);
  bool splashes = p->pos.y < y + TILE && !level()->solid_at({p->pos.x, y - 4}); // not far down, nor under a roof
  Color foam = ramp[3], top = ramp[2];
  p->enter_liquid(*this, {kind, {foam, mix(foam, top, .5), top}, splashes, y});
  pull(*p, dt);
}

// Under a ledge that is shut downstream, or so near that he would be swept in again. Through a tunnel it runs on.
bool Waters::slack(Vec2 at, double way) const {
  // Walks downstream cell by cell from where he is. Rock in his own row ends the search, with true
  // if a roof was passed; open water after a roof, or no roof by the fourth cell, gives false. So
  // does a way of 0.
  constexpr int SWEPT = 3; // cells
  const Grid &grid = level()->grid;
  Cell c = cell_of(at);
  bool under = false;
  for (int i = 0; way && c.x >= 0 && c.x < grid.w; i++, c.x += sign(way)) {
    if (grid.is(c.x, c.y, SOLID)) return under;
    bool roof = false;
    for (int up = c.y - 1; up >= 0 && (up + 1) * TILE > y; up--) roof |= grid.is(c.x, up, SOLID);
    if (!roof && (under || i >= SWEPT)) return false;
    under |= roof;
  }
  return false;
}

void Waters::frame(double dt) {
  // Summed up step by step, since multiplying the clock by a changing lean would make waves and
  // foam jump.
  _run += dt * (3 + 2 * lean);
  _way += dt * (lean < 0 ? -1 : 1) * (30 + 60 * abs(lean));
  if (foams <= 0 || !due(_foam, dt, foams) || !PFX::enabled()) return;
  Vec2 at{fx_rnd.real(TILE, level()->level_size.x - TILE), y};
  if (!level()->solid_at(at - Vec2{0, 6}) && !level()->solid_at(at + Vec2{0, 10})) foam(at);
}

double Waters::wave(double x) const {
  return rough * (3.5 * std::sin(.04 * x - _run) + 1.5 * std::sin(.11 * x + 4.3 * now.live));
}

Rect Waters::seen() const {
  Rect room{{}, level()->level_size}, seen = common(camera() ? camera()->seen() : room, room);
  // An empty Rect, when the line is below the view, is what tells both drawing methods to stop.
  return y - 8 < seen.bottom() ? seen : Rect{};
}

void Waters::draw_body(Draw &d) const {
  Rect seen = this->seen();
  if (seen.w <= 0) return;
  Color deep = ramp[0], body = ramp[1];
  // Two layers of 1 - sqrt(1 - thick) together give thick: for .72 each is .47, and 1 - .53 * .53
  // is .72. Strips follow the waves down to first, the next whole row, and plain bands do the
  // rest.
  double first = std::floor(y / TILE) * TILE + TILE, veil = thick < CLEAR ? 1 - std::sqrt(1 - thick) : thick;
  for (double x = std::floor(seen.x / STRIP) * STRIP; x < seen.right(); x += STRIP) {
    double at = std::round(y + wave(x)) + SKIN;
    d.rect({x, at, STRIP, max(first - at, 0)}, fade(body, veil));
  }
  for (double band = max(first, std::floor(seen.y / TILE) * TILE); band < seen.bottom(); band += TILE)
    d.rect({seen.x, band, seen.w, TILE}, fade(mix(body, deep, clamp((band - y) / DEEP, 0, 1)), veil));
}

void Waters::draw(Draw &d) {
  Rect room{{}, level()->level_size}, seen = this->seen();
  if (seen.w <= 0) return;
  Color top = ramp[2], lip = ramp[3];
  // Strips sit at multiples of 4 px in the room, so their steps don't crawl with the camera.
  for (double x = std::floor(seen.x / STRIP) * STRIP; x < seen.right(); x += STRIP) {
    double at = std::round(y + wave(x));
    d.rect({x, at, STRIP, 2}, fade(lip, .9)).rect({x, at + 2, STRIP, SKIN - 2}, fade(top, max(thick, .8)));
  }
  draw_body(d);
  if (grain) {
    if (!_grain) _grain = Texture(grain(nullptr).image);
    double run = std::floor(now.live * lean * 6);
    d.tile(_grain, {seen.x, std::round(y) + 4, seen.w, GRAIN.y - 4}, {mod(seen.x - run, GRAIN.x), 4});
  }
  for (int i = 0; i < room.w / 70; i++) { // foam that drifts along, and light that plays below
    double x = mod(std::round(131 * i + _way), room.w);
    d.rect({x, std::round(y + wave(x)) - 1, 6 + 3 * (i % 3), 2}, fade(lip, .7));
    x = mod(std::round(97 * i + .3 * _way), room.w);
    d.rect({x, std::round(y) + 18 + 23 * (i % 8), 8 + 5 * (i % 4), 1}, fade(top, .35 - .035 * (i % 8)));
  }
  if (thick >= CLEAR) { // nobody strikes unseen out of sand or lava
    for (Creature *c : enemy) {
      const Pen::Shown &s = c->own<Pen::Shown>();
      if (!s.tex || !c->visible || c->pos.y < y) continue;
      Vec2 size = s.tex.size(), at = round(c->pos + (s.at - floor(size / 2)) * c->scale);
      // under is what shows above the line, in px of the room; cut is the same in the texture.
      // With 10 px out at scale 2, the top 5 rows are left out.
      double under = max(y + SKIN - at.y, 0), cut = under / c->scale.y;
      if (cut < size.y)
        d.part(s.tex, {0, cut, size.x, size.y - cut},
          {at.x, at.y + under, size.x * c->scale.x * (s.mirrored ? -1 : 1), size.y * c->scale.y - under},
          fade(Color{}, SHOWS * min(c->tint.a, 1)));
    }
    show_sunk(d, y + SKIN);
  }
  // The ground goes on last, since the body was laid across the whole view, rock included.
  if (level()->ground) level()->ground->draw_part(d, common({0, y - 8, room.w, room.h}, seen));
}
