/*
 * Holds a value of one of several kinds and turns it into a text form and back. Text, lists and
 * dicts lie in a Box that Values may share, and own() gives a Value one to itself before it is
 * changed. Reading a wrong kind or a missing place gives the fallback or NONE, while writing by
 * key or adding turns the Value into the container it needs. write() runs a Writer over the tree
 * and parse() a Reader over the text; the two must agree on marks, escapes and depth, or written
 * text no longer reads back.
 */
#include "engine/core/value.hpp"
#include "engine/core/files.hpp"
#include "engine/core/log.hpp"
#include "engine/core/text.hpp"
#include <bit>
#include <charconv>
#include <climits>
#include <cstring>

// Without a box, text and items are empty.
struct Value::Box {
  std::string text;
  Items items;
  // Where each key stands, once there are many: places in `items` plus one, at their hash or behind it. Kept up to date
  // by writing, since any thread may read.
  std::vector<uint32_t> slots;

  // Gives items.size() when the key is missing, and callers test for that.
  size_t find(std::string_view key) const {
    size_t n = 0;
    if (slots.empty()) {
      while (n < items.size() && items[n].first != key) n++;
      return n;
    }
    // Ends because make() keeps at least half of the slots empty, so a missing key meets a 0.
    for (size_t at = hash(key);; at++) {
      uint32_t slot = slots[at % slots.size()];
      if (!slot) return items.size();
      if (items[slot - 1].first == key) return slot - 1;
    }
  }
  void index(size_t n) {
    size_t at = hash(items[n].first);
    while (slots[at % slots.size()]) at++;
    slots[at % slots.size()] = uint32_t(n + 1);
  }
  void index_all() {
    // Below 16 entries there are no slots, and find() walks the items. The 16th brings 64 slots;
    // the 33rd makes 66 > 64 in make(), and the new table has bit_ceil(132) = 256.
    slots.assign(items.size() < 16 ? 0 : std::bit_ceil(items.size() * 4), 0);
    for (size_t i = 0; !slots.empty() && i < items.size(); i++) index(i);
  }
  Value &make(std::string_view key) {
    size_t n = find(key);
    if (n == items.size()) {
      items.emplace_back(key, Value());
      items.size() * 2 > slots.size() ? index_all() : index(n);
    }
    return items[n].second;
  }
};

namespace {
const Value NONE;
const Value::Items NO_ITEMS;
} // namespace

Value::Value(Whole v) : _kind(WHOLE) { _whole = v.v; }
Value::Value(bool v) : _kind(BOOL) { _bool = v; }
Value::Value(double v) : _kind(REAL) { _real = v; }
Value::Value(const char *v) : Value(std::string(v)) {}
Value::Value(std::string_view v) : Value(std::string(v)) {}
Value::Value(std::string v) : _kind(TEXT) {
  if (!v.empty()) own().text = std::move(v);
}
Value::Value(Vec2 v) : _kind(VEC2) { _vec[0] = v.x, _vec[1] = v.y; }
Value::Value(Color v) : _kind(COLOR) { _color = {v.r, v.g, v.b, v.a}; }
Value Value::list(std::initializer_list<Value> items) {
  Value v;
  v._kind = LIST;
  for (const Value &item : items) v.add(item);
  return v;
}
Value Value::dict(std::initializer_list<std::pair<std::string, Value>> items) {
  Value v;
  v._kind = DICT;
  for (auto &[key, item] : items) v.set(key, item);
  return v;
}

// A missing key gives NONE, whose own lookups give NONE again, so v["a"]["b"] needs no test in
// between.
const Value &Value::operator[](std::string_view key) const {
  if (_kind != DICT || !_box) return NONE;
  size_t n = _box->find(key);
  return n < _box->items.size() ? _box->items[n].second : NONE;
}
const Value &Value::at(size_t index) const { return index < size() ? items()[index].second : NONE; }
// In a dict this is the place of the key, in a list that of the first equal TEXT, so has() can
// also ask whether a list holds a word. The answer size() means not found.
size_t Value::find(std::string_view key) const {
  if (_kind == DICT && _box) return _box->find(key);
  size_t n = 0;
  for (auto &[_, item] : items()) {
    if (item._kind == TEXT && (item._box ? item._box->text == key : key.empty())) break;
    n++;
  }
  return n;
}
bool Value::has(std::string_view key) const { return find(key) < size(); }
size_t Value::size() const { return items().size(); }
const Value::Items &Value::items() const { return _box ? _box->items : NO_ITEMS; }

bool Value::operator()(bool otherwise) const { return _kind == BOOL ? _bool : otherwise; }
int Value::operator()(int otherwise) const { return int(clamp((*this)(int64_t(otherwise)), INT_MIN, INT_MAX)); }
int64_t Value::operator()(int64_t otherwise) const {
  return _kind == WHOLE ? _whole : _kind == REAL ? to_whole(_real) : otherwise;
}
double Value::operator()(double otherwise) const {
  return _kind == REAL ? _real : _kind == WHOLE ? double(_whole) : otherwise;
}
std::string Value::operator()(const char *otherwise) const { return (*this)(std::string(otherwise)); }
std::string Value::operator()(std::string otherwise) const {
  return _kind != TEXT ? otherwise : _box ? _box->text : "";
}
Vec2 Value::operator()(Vec2 otherwise) const {
  if (_kind == VEC2) return {_vec[0], _vec[1]};
  bool pair = _kind == LIST && size() == 2 && at(0).is_number() && at(1).is_number();
  return pair ? Vec2{at(0)(0.0), at(1)(0.0)} : otherwise;
}
Color Value::operator()(Color otherwise) const {
  if (_kind == COLOR) return {_color.v[0], _color.v[1], _color.v[2], _color.v[3]};
  return _kind == TEXT && _box ? color(_box->text, otherwise) : otherwise;
}
std::vector<std::string> Value::texts() const {
  std::vector<std::string> out;
  for (auto &[_, item] : items())
    if (item.kind() == TEXT) out.push_back(item(""));
  return out;
}

// Changes to a box go through here. One that another Value also holds is copied first, so that the
// change stays with this Value; one held alone is written in place.
Value::Box &Value::own() {
  if (!_box)
    _box = std::make_shared<Box>();
  else if (_box.use_count() > 1)
    _box = std::make_shared<Box>(*_box);
  return *_box;
}
// Anything but a dict is dropped for an empty one, and a missing key is made as NOTHING. Use the
// reference at once, since adding another key may move the entry.
Value &Value::edit(std::string_view key) {
  if (_kind != DICT) *this = dict();
  return own().make(key);
}
Value &Value::set(std::string_view key, Value v) {
  edit(key) = std::move(v);
  return *this;
}
Value &Value::add(Value v) {
  if (_kind != LIST) *this = list();
  own().items.emplace_back("", std::move(v));
  return *this;
}
Value &Value::edit(size_t index) {
  CHECK_THAT(index < size());
  thread_local Value lost;
  return index < size() ? own().items[index].second : lost = {};
}
void Value::erase(size_t index) {
  if (index >= size()) return;
  Box &box = own();
  box.items.erase(box.items.begin() + long(index));
  // The entries behind the erased one have moved up, so their slots would point to the wrong
  // places.
  if (_kind == DICT) box.index_all();
}
bool Value::erase(std::string_view key) {
  size_t n = find(key);
  if (n == size()) return false;
  erase(n);
  return true;
}
void Value::clear() {
  Kind kind = _kind;
  *this = {};
  _kind = kind;
}

bool Value::operator==(const Value &o) const {
  if (_kind != o._kind) return false;
  switch (_kind) {
  case NOTHING: return true;
  case BOOL: return _bool == o._bool;
  case WHOLE: return _whole == o._whole;
  case REAL: return _real == o._real;
  case TEXT: return (*this)("") == o("");
  case VEC2: return (*this)(Vec2{}) == o(Vec2{});
  case COLOR: return (*this)(Color{}) == o(Color{});
  // A shared box needs no look inside. Otherwise order counts: dicts with the same entries in
  // another order differ.
  default: return _box == o._box || items() == o.items();
  }
}

// The text form. An entry stands on its own line, lists fill theirs; commas count as blanks.
//   credits: 120
//   hull: 30.0
//   pos: (12.5, 40)
//   hair: #5a3a22
//   rooms: ["jungle_crash", "mine_lift"]
namespace {
constexpr int DEEPEST = 100;
constexpr size_t WIDE = 100; // a list goes on in the next line

struct Writer {
  std::string out;
  size_t line = 0; // where it begins

  void next_line(int depth) {
    out += '\n';
    line = out.size();
    out.append(size_t(depth) * 2, ' ');
  }
  // number() gives "0" for both zeros, so the sign of a negative one is put back here.
  void real(double v) { out += v == 0 && std::signbit(v) ? "-0" : number(v); }
  void text(std::string_view s) {
    out += '"';
    for (char c : s) {
      if (c == '"' || c == '\\')
        out += '\\', out += c;
      else if (c == '\n')
        out += "\\n";
      else if (uint8_t(c) < 32)
        out += {'\\', 'x', char('0' + c / 16), "0123456789abcdef"[c % 16]};
      else
        out += c;
    }
    out += '"';
  }
  void value(const Value &v, int depth) {
    switch (v.kind()) {
    case Value::NOTHING: out += "nothing"; break;
    case Value::BOOL: out += v(false) ? "true" : "false"; break;
    case Value::WHOLE: out += std::to_string(v(int64_t(0))); break;
    case Value::REAL: {
      size_t from = out.size();
      real(v(0.0));
      // A REAL like 30 gets ".0", or it would read back as a WHOLE; a point, an exponent, inf and
      // nan already tell it apart.
      if (out.find_first_of(".eni", from) == out.npos) out += ".0";
      break;
    }
    case Value::TEXT: text(v("")); break;
    case Value::VEC2: {
      Vec2 p = v(Vec2{});
      out += '(', real(p.x), out += ", ", real(p.y), out += ')';
      break;
    }
    case Value::COLOR: {
      Color c = v(Color{});
      std::string hex = to_hex(c);
      if (color(hex) == c) {
        out += hex;
        break;
      }
      out += '(', real(c.r), out += ", ", real(c.g), out += ", ", real(c.b), out += ", ", real(c.a), out += ')';
      break;
    }
    default: items(v, depth + 1);
    }
  }
  void items(const Value &v, int depth) {
    bool dict = v.kind() == Value::DICT, lines = dict;
    CHECK_THAT(depth <= DEEPEST);
    // The outermost container has depth 1 here but 0 in the Reader, so what stands in the 100th is
    // read at depth 100, the last that value() accepts.
    if (depth > DEEPEST) return void(out += "nothing"); // or the whole text could not be read again
    // A list gives each item a line if one of them holds items itself. Otherwise it breaks only
    // once its line is longer than WIDE, so a line may run past that by an item.
    for (auto &[_, item] : v.items()) lines |= item.size() > 0;
    out += dict ? '{' : '[';
    for (auto &[key, item] : v.items()) {
      if (lines || out.size() - line > WIDE)
        next_line(depth);
      else if (&item != &v.at(0))
        out += ' ';
      if (dict) {
        is_id(key) ? void(out += key) : text(key);
        out += ": ";
      }
      value(item, depth);
      if (!dict && &item != &v.items().back().second) out += ',';
    }
    if (lines && v.size()) next_line(depth - 1);
    out += dict ? '}' : ']';
  }
};

// Any fault ends the reading: `ok` turns false, and everything above it gives nothing.
struct Reader {
  std::string_view s;
  size_t at = 0;
  bool ok = true;

  char peek() {
    while (at < s.size() && std::memchr(" ,\n\r\t", s[at], 5)) at++;
    return at < s.size() ? s[at] : '\0';
  }
  bool take(char c) { return peek() == c && at < s.size() && ++at; }
  Value fault() { return ok = false, Value(); }

  // The word may be empty, and then value() calls it a fault, which ends the loops around it;
  // without that they would stand still at the same character.
  std::string_view word() {
    peek();
    size_t from = at;
    while (at < s.size() && (is_id(s.substr(at, 1)) || s[at] == '.' || s[at] == '+')) at++;
    return s.substr(from, at - from);
  }
  template <class T> bool number(std::string_view word, T &v) {
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), v);
    return !word.empty() && error == std::errc() && end == word.data() + word.size();
  }
  // Behind the end it gives a quote, so that text() stops, and `ok` tells that the text was cut
  // off.
  char next() { return at < s.size() ? s[at++] : (ok = false, '"'); }
  std::string text() {
    std::string out;
    next();
    for (char c; (c = next()) != '"'; out += c) {
      if (c != '\\') continue;
      c = next();
      if (c == 'n') c = '\n';
      if (c == 'x') {
        // A braced list is worked out from left to right, so the digits come in their order: \x09
        // gives 9, a tab.
        char digits[] = {next(), next()};
        uint8_t code = 0;
        ok &= std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2;
        c = char(code);
      }
    }
    return out;
  }
  Value value(int depth = 0) {
    if (depth > DEEPEST) return fault();
    switch (peek()) {
    case '"': return text();
    case '{': {
      at++;
      Value v = Value::dict();
      while (ok && !take('}')) {
        std::string key = peek() == '"' ? text() : std::string(word());
        if (!take(':')) return fault();
        v.set(key, value(depth + 1));
      }
      return v;
    }
    case '[': {
      at++;
      Value v = Value::list();
      while (ok && !take(']')) v.add(value(depth + 1));
      return v;
    }
    case '(': {
      at++;
      double n[4];
      int count = 0;
      // `count` is looked at first, so a fifth number is a fault and is never written behind n[3].
      // Two numbers make a Vec2, four a Color, and other counts are a fault.
      while (!take(')'))
        if (count == 4 || !number(word(), n[count++])) return fault();
      return count == 2 ? Vec2{n[0], n[1]} : count == 4 ? Value(Color{n[0], n[1], n[2], n[3]}) : fault();
    }
    case '#': {
      size_t from = at++;
      word();
      Color c = color(s.substr(from, at - from), {-1, 0, 0});
      return c.r < 0 ? fault() : c;
    }
    }
    std::string_view w = word();
    int64_t whole;
    double real;
    // Tried before the double, so 120 is WHOLE and 30.0 is REAL; a number too large for int64_t
    // becomes REAL.
    if (number(w, whole)) return whole;
    if (number(w, real)) return real;
    return w == "true" ? true : w == "false" ? Value(false) : w == "nothing" ? Value() : fault();
  }
};
} // namespace

std::string write(const Value &v) {
  Writer w;
  w.value(v, 0);
  w.out += '\n';
  return std::move(w.out);
}
// The last line has to be ended, which shows that nothing was cut off.
Value parse(std::string_view text) {
  Reader r{text};
  Value v = r.value();
  // Asked before peek() runs over the line end. In "120\n" the value stops at 3, the rest still
  // holds the line end, and peek() then moves to 4, the size of the text.
  bool ended = holds(text.substr(r.at), "\n");
  r.peek();
  return r.ok && ended && r.at == text.size() ? v : Value();
}
