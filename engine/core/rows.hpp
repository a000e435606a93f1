// Rows: how everything registers itself. A file ends with
//   const Rows<RoomSetting> here{{"hammers", "x y rise>=1", build}, {"candles", "x y"}};
// and nobody edits a common list. Readers ask by key or walk them all, sorted by order, then key:
//   for (auto &m : rows<RoomSetting>()) ...      const RoomSetting *m = row<RoomSetting>("hammers");
// A row is a plain struct with a `key` and, if it cares, an `order`. Read rows only once main has begun.
// Two with one key, where somebody asks by key, end a test; sorts in which that is meant have a constant `SHARED_KEYS`.
#pragma once
#include <atomic>
#include <initializer_list>
#include <string_view>
#include <vector>

struct RowList { // one for each kind of row; untyped, so that sorting is compiled once
  struct Entry {
    std::string_view key;
    double order;
    const void *row;
  };
  std::vector<Entry> entries;
  std::atomic<bool> sorted = true; // painters on workers ask, too
  void add(std::string_view key, double order, const void *row);
  const std::vector<Entry> &all();                             // sorted
  const void *find(std::string_view key, bool shared = false); // the first
};
template <class T> RowList &row_list() {
  static RowList list;
  return list;
}

template <class T> struct Rows {
  std::vector<T> own;
  Rows(std::initializer_list<T> list) : own(list) {
    for (const T &r : own) {
      if constexpr (requires { r.order; })
        row_list<T>().add(r.key, double(r.order), &r);
      else
        row_list<T>().add(r.key, 0, &r);
    }
  }
  Rows(const Rows &) = delete;
  const T *begin() const { return own.data(); }
  const T *end() const { return own.data() + own.size(); }
};

template <class T> struct RowRange {
  struct It {
    const RowList::Entry *e;
    const T &operator*() const { return *static_cast<const T *>(e->row); }
    It &operator++() { return ++e, *this; }
    bool operator!=(It o) const { return e != o.e; }
  };
  const std::vector<RowList::Entry> &list;
  It begin() const { return {list.data()}; }
  It end() const { return {list.data() + list.size()}; }
  size_t size() const { return list.size(); }
};
template <class T> RowRange<T> rows() { return {row_list<T>().all()}; }
template <class T> const T *row(std::string_view key) {
  return static_cast<const T *>(row_list<T>().find(
    key, requires { T::SHARED_KEYS; }));
}
