// JSON is only a way to write values down; the library is seen nowhere else.
#include "engine/core/text.hpp"
#include "engine/core/value.hpp"
#include <nlohmann/json.hpp>

namespace {
using Json = nlohmann::ordered_json;
// Counts the entries of `open`, the first of which is the slot for the result, so 99 containers
// may stand in each other and the 100th is a fault.
constexpr size_t DEEPEST = 100;

// Takes what the library reads piece by piece.
struct Reader {
  std::string fault;
  std::vector<std::pair<std::string, Value>> open{{}}; // what is being filled, each with the key it will stand under
  std::string next_key;

  // With only the slot for the result open, the value is the result itself; otherwise it goes into
  // the innermost container. For {"a": [1]} the 1 is added to the list, end() puts the list into
  // the dict under "a", and the dict goes into open[0] last.
  bool put(Value v) {
    Value &into = open.back().second;
    if (open.size() == 1)
      into = std::move(v);
    else
      into.kind() == Value::DICT ? into.set(next_key, std::move(v)) : into.add(std::move(v));
    return true;
  }
  bool begin(Value v) {
    open.emplace_back(next_key, std::move(v));
    if (open.size() > DEEPEST) fault = "nested too deeply";
    return fault.empty();
  }
  bool end() {
    auto [key, v] = std::move(open.back());
    open.pop_back();
    // Keys inside the container have overwritten `next_key`, so its own is brought back before
    // put() needs it.
    next_key = key;
    return put(std::move(v));
  }

  bool null() { return put({}); }
  bool boolean(bool v) { return put(v); }
  // Numbers come in as REAL, so a WHOLE that to_json() wrote reads back as a REAL, exact up to
  // 2^53.
  bool number_integer(int64_t v) { return put(double(v)); }
  bool number_unsigned(uint64_t v) { return put(double(v)); }
  bool number_float(double v, const std::string &) { return put(v); }
  bool string(std::string &v) { return put(std::move(v)); }
  bool binary(Json::binary_t &) { return false; }
  bool start_object(size_t) { return begin(Value::dict()); }
  bool key(std::string &k) { return next_key = std::move(k), true; }
  bool end_object() { return end(); }
  bool start_array(size_t) { return begin(Value::list()); }
  bool end_array() { return end(); }
  bool parse_error(size_t, const std::string &, const std::exception &e) {
    fault = e.what();
    fault.erase(0, fault.find("] ") + 2); // the library's own number
    return false;
  }
};

Json to(const Value &v) {
  switch (v.kind()) {
  case Value::NOTHING: return nullptr;
  case Value::BOOL: return v(false);
  case Value::WHOLE: return v(int64_t(0));
  case Value::REAL: return v(0.0);
  case Value::TEXT: return v("");
  case Value::VEC2: return {v(Vec2{}).x, v(Vec2{}).y};
  case Value::COLOR: return to_hex(v(Color{}));
  case Value::LIST: {
    Json list = Json::array();
    for (auto &[_, item] : v.items()) list.push_back(to(item));
    return list;
  }
  default: {
    Json dict = Json::object();
    // Appended without the search for an equal key that the ordered map would make each time; the
    // keys of a dict differ already.
    for (auto &[key, item] : v.items()) dict.get_ref<Json::object_t &>().emplace_back(key, to(item));
    return dict;
  }
  }
}
} // namespace

Value json(std::string_view text, std::string *fault) {
  Reader r;
  bool ok = Json::sax_parse(text, &r);
  if (fault) *fault = r.fault;
  return ok ? r.open[0].second : Value();
}
// Broken UTF-8 becomes the replacement character, where the library would otherwise throw.
std::string to_json(const Value &v) { return to(v).dump(2, ' ', false, Json::error_handler_t::replace) + '\n'; }
