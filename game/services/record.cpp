#include "game/services/record.hpp"

namespace GameState {
static Value two_lists() { return Value::list({Value::list(), Value::list()}); }
static Value first_parts() {
  return Value::dict({{"wayfinder", true}, {"pulse_blaster", true}, {"basic_deflector", true}, {"ion_drive", true}});
}
static Value first_fit() {
  return Value::dict({{"weapon", "pulse_blaster"}, {"shield", "basic_deflector"}, {"engine", "ion_drive"}, {"jump", ""},
    {"utility", Value::list()}});
}

#define F(type, name, start, flags) type name = start;
#include "game/services/fields.hpp"
#undef F

const std::vector<Field> &fields() {
  static const std::vector<Field> all{
#define F(type, name, start, flags) {#name, &name, [] { name = start; }, flags},
#include "game/services/fields.hpp"
#undef F
  };
  return all;
}

const Field *field(std::string_view name) {
  for (const Field &f : fields())
    if (f.name == name) return &f;
  return nullptr;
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
