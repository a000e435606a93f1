#include "game/services/record.hpp"

namespace GameState {
Field::Field(const char *name, decltype(at) at, int flags)
  : name(name), at(at), flags(flags), start(*new Value(get())) { // for as long as the program runs
  row_list<Field>().add(name, 0, this);
}

Value Field::get() const {
  return std::visit([](auto *p) { return Value(*p); }, at);
}

constexpr int64_t MOST = 1'000'000'000; // no game gets there, and a damaged file must not make rules overflow
bool Field::set(const Value &v) const {
  Value now = get();
  bool number = now.is_number() && v.is_number();
  if (v.kind() != now.kind() && !number) return false;
  std::visit(
    [&](auto *p) {
      if constexpr (std::is_same_v<decltype(p), Value *>)
        *p = v;
      else if constexpr (std::is_same_v<decltype(p), int64_t *>)
        *p = clamp(v(*p), -MOST, MOST);
      else
        *p = v(*p);
    },
    at);
  return true;
}
} // namespace GameState
