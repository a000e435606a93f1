// A value of any plain kind: the form of all documents, settings and saves.
#pragma once
#include "engine/core/values.hpp"
#include <memory>
#include <utility>

struct Value {
  enum Kind : uint8_t { NOTHING, BOOL, WHOLE, REAL, TEXT, VEC2, COLOR, LIST, DICT };
  using Items = std::vector<std::pair<std::string, Value>>; // a list's keys are empty

  Value() {} // with "= default" clang would refuse: const Value NONE;
  Value(bool v);
  template <std::integral T>
  requires(!std::is_same_v<T, bool>) Value(T v) : Value(Whole{int64_t(v)}) {}
  Value(double v);
  Value(const char *v);
  Value(std::string v);
  Value(std::string_view v);
  Value(Vec2 v);
  Value(Color v);
  template <class T> Value(const std::vector<T> &list) : Value(Value::list()) {
    for (const T &v : list) add(v);
  }
  static Value list(std::initializer_list<Value> items = {});
  static Value dict(std::initializer_list<std::pair<std::string, Value>> items = {});

  Kind kind() const { return _kind; }
  explicit operator bool() const { return _kind != NOTHING; } // there at all; for a flag's value ask v(false)
  bool is_number() const { return _kind == WHOLE || _kind == REAL; }

  // Reading never changes anything; what is missing is an empty value, and nothing inside it too: v["a"]["b"].
  const Value &operator[](std::string_view key) const;
  const Value &at(size_t index) const;
  bool has(std::string_view key) const; // a dictionary's key, or one of a list's texts
  size_t size() const;                  // items of a list or dictionary
  const Items &items() const;

  // As the kind of the default, which also answers for a missing value or one of another kind. Numbers turn into each
  // other.
  bool operator()(bool otherwise) const;
  int operator()(int otherwise) const;
  int64_t operator()(int64_t otherwise) const;
  double operator()(double otherwise) const;
  std::string operator()(const char *otherwise) const;
  std::string operator()(std::string otherwise) const;
  Vec2 operator()(Vec2 otherwise) const;   // also from a list of two numbers
  Color operator()(Color otherwise) const; // also from "#rrggbb"
  template <class T> auto operator()(std::string_view key, T otherwise) const { return (*this)[key](otherwise); }
  std::vector<std::string> texts() const; // of a list

  // Writing: a copy made earlier keeps what it had. Use what edit() gives at once, not after other changes or copies.
  Value &set(std::string_view key, Value v); // makes a dictionary of anything else; answers this one
  Value &add(Value v);                       // makes a list of anything else
  Value &edit(std::string_view key);         // the item itself, made if missing: v.edit("a").set("b", 1)
  Value &edit(size_t index);
  bool erase(std::string_view key); // as has() finds it
  void erase(size_t index);
  void clear(); // keeps the kind

  bool operator==(const Value &) const; // kinds too: 1 is not 1.0; the order of a dictionary's keys counts

private:
  struct Whole {
    int64_t v;
  };
  explicit Value(Whole v);
  struct Box; // text or items, shared until one of the copies writes
  struct Four {
    float v[4];
  };
  Kind _kind = NOTHING;
  union {
    bool _bool;
    int64_t _whole = 0;
    double _real;
    double _vec[2];
    Four _color;
  };
  std::shared_ptr<Box> _box;
  Box &own();
  size_t find(std::string_view key) const; // size() if it isn't there
};

// JSON, for documents: keeps the order of keys, numbers read as reals. A fault gives nothing and says where.
Value json(std::string_view text, std::string *fault = nullptr);
std::string to_json(const Value &v);
// The game's own text form, for saves: keeps every kind apart and reads back bit for bit. A damaged text gives nothing.
std::string write(const Value &v);
Value parse(std::string_view text);
