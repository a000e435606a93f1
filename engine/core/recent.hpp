// The last few of something that takes long to make:
//   static Recent<Picture> rooms{4};  return rooms.get(key, [&] { return paint(room); });
#pragma once
#include <algorithm>
#include <string>
#include <vector>

template <class T> struct Recent {
  size_t most;
  std::vector<std::pair<std::string, T>> all = {}; // the last used at the end
  template <class F> const T &get(const std::string &key, F make) {
    auto i = std::find_if(all.begin(), all.end(), [&](auto &known) { return known.first == key; });
    if (i != all.end())
      std::rotate(i, i + 1, all.end());
    else {
      if (all.size() == most) all.erase(all.begin());
      all.emplace_back(key, make());
    }
    return all.back().second;
  }
};
