// What a thing keeps for whoever adds to it: fields of a type of their own, made when they are first asked for.
//   struct Chime { int shots = 0; };   if (++p.own<Chime>().shots == 4) ...
#pragma once
#include <memory>
#include <utility>
#include <vector>

struct Keeps {
  template <class T> T &own() {
    static const char type = 0;
    for (auto &[of, fields] : _kept)
      if (of == &type) return *static_cast<T *>(fields.get());
    return *static_cast<T *>(_kept.emplace_back(&type, std::make_shared<T>()).second.get());
  }

private:
  std::vector<std::pair<const void *, std::shared_ptr<void>>> _kept;
};
