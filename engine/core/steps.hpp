// Rows that are done one after another, by stages, in a stage by their keys: {"lamps", RoomStage::AIR, hang,
// "weather"}. One that names another in its `after` waits for that.
#pragma once
#include "engine/core/log.hpp"
#include "engine/core/rows.hpp"
#include <algorithm>

template <class Step> std::vector<const Step *> in_order() {
  std::vector<const Step *> waiting, all;
  for (const Step &s : rows<Step>()) waiting.push_back(&s);
  while (!waiting.empty()) {
    auto next = std::find_if(waiting.begin(), waiting.end(), [&](const Step *s) {
      return std::none_of(
        waiting.begin(), waiting.end(), [&](const Step *o) { return o->key == std::string_view(s->after); });
    });
    if (next == waiting.end()) {
      error(std::string("Steps that wait for each other: ") + waiting[0]->key);
      next = waiting.begin();
    }
    all.push_back(*next);
    waiting.erase(next);
  }
  return all;
}
