/*
 * Tells the player in a toast in which of four directions the nearest of several places lies, but
 * stays silent once any of them meets the camera's view.
 */
#include "game/side/room/point_out.hpp"
#include "engine/render/draw.hpp"
#include "game/services/hero.hpp"
#include "game/services/toast_now.hpp"

void point_out(const std::vector<Rect> &places, const char *words) {
  if (!hero() || !camera() || places.empty()) return;
  Vec2 nearest{INFINITY, INFINITY};
  for (Rect r : places) {
    if (camera()->seen().meets(r)) return;
    if (Vec2 off = r.centre() - hero()->pos; off.length() < nearest.length()) nearest = off;
  }
  // The longer axis decides: an offset of (-300, 120) gives "to the left". A tie goes to up or
  // down.
  bool aside = abs(nearest.x) > abs(nearest.y);
  toast_now(format(words, {aside ? nearest.x < 0 ? "to the left" : "to the right" : nearest.y < 0 ? "up" : "down"}));
}
