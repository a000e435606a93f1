#include "engine/render/recorded.hpp"

static Ref<Camera> current;
Camera *camera() { return current.get(); }

void Camera::enter() {
  current = this;
  snap();
}
void Camera::settle() { snap(); } // its parents may have been placed meanwhile
void Camera::leave() {
  if (current == this) current = nullptr;
}
void Camera::snap() { _at = world_pos(); }
void Camera::frame(double dt) { _owed += dt; }
void Camera::follow_goal() {
  Vec2 goal = world_pos();
  _at = follow > 0 ? mix(_at, goal, min(follow * _owed, 1)) : goal;
  _owed = 0;
}

Vec2 Camera::centre() const {
  if (limits.w <= 0 || limits.h <= 0) return _at;
  Vec2 half = VIEW / (2 * zoom);
  return {clamp(_at.x, limits.x + half.x, limits.right() - half.x),
    clamp(_at.y, limits.y + half.y, limits.bottom() - half.y)};
}
Rect Camera::seen() const { return {centre() - VIEW / (2 * zoom), VIEW / zoom}; }

// The view's corner lies on a whole pixel, or the world's own pixels would swim.
Matrix world_in_view() {
  Camera *c = camera();
  if (!c) return {};
  return {{c->zoom, 0}, {0, c->zoom}, -round((c->centre() + c->shake) * c->zoom - VIEW / 2)};
}
Vec2 to_view(Vec2 world) { return world_in_view() * world; }
Vec2 to_world(Vec2 view) { return world_in_view().inverse() * view; }
