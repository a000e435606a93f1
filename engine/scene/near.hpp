// Who of a group is near: nearest(enemy, pos, 300, [](Creature &c) { return c.hp > 0; })
#pragma once
#include "engine/scene/node.hpp"
#include <algorithm>

// The nearest that `ok` accepts, or nothing; all within reach, nearest first.
template <class T, class F> T *nearest(Group<T> &group, Vec2 at, double reach, F ok) {
  T *best = nullptr;
  for (T *t : group)
    if (double d = distance(t->pos, at); d < reach && ok(*t)) best = t, reach = d;
  return best;
}
template <class T, class F> std::vector<T *> within(Group<T> &group, Vec2 at, double reach, F ok) {
  std::vector<T *> all;
  for (T *t : group)
    if (distance(t->pos, at) <= reach && ok(*t)) all.push_back(t);
  std::stable_sort(all.begin(), all.end(), [&](T *a, T *b) { return distance(a->pos, at) < distance(b->pos, at); });
  return all;
}
