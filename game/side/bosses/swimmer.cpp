/*
 * Places a boss in the room's liquid, finds how far that stretches and ties its spray and its
 * falls to the surface; settle() has to run first, as it finds the sea that line() reads and
 * measures lo and hi.
 */
#include "game/side/bosses/swimmer.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double APART = 16, SHORE = 100;
}

void Swimmer::settle() {
  for (Waters *w : waters)
    if (!w->kind.empty()) sea = w;
  if (!sea) return;
  double wide = level()->level_size.x;
  auto open = [&](double x) {
    for (double y = _open_at.x; y <= _open_at.y; y += APART)
      if (x < 0 || x > wide || level()->solid_at({x, sea->y + y})) return false;
    return true;
  };
  double off = 0; // to the nearest place where it can live
  while (off < wide && !open(pos.x + off) && !open(pos.x - off)) off += APART;
  lo = hi = open(pos.x + off) ? pos.x + off : pos.x - off;
  while (open(lo - APART)) lo -= APART;
  while (open(hi + APART)) hi += APART;
  // in_sea() needs lo and hi, so this follows the search. It keeps 100 px from either shore, or
  // takes the middle where they are less than 200 apart.
  pos = {in_sea(pos.x, SHORE), line() + _deep};
  for (const char *floats : {"logs", "pads", "buoys"})
    for (Machine *m : machines_of(floats, pos)) ignore(*m->body);
}
void Swimmer::step(double delta) { // who goes through rock and is staggered in the air comes to lie on the surface
  double was = pos.y;
  Boss::step(delta);
  double top = sea ? line() - 12 : INFINITY;
  // One that was already deeper goes back to where it was, not up to the surface.
  if (!mask && dazed() && velocity.y > 0 && pos.y > top) pos.y = max(was, top), velocity = {};
}
void Swimmer::spray(double x, int n, Range across, Range up, const ShotSpec &s) {
  for (int i = 0; i < n; i++) fire({x, line() - 6}, {(i % 2 ? 1 : -1) * across.pick(rnd), -up.pick(rnd)}, s);
}
