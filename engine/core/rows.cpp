#include "engine/core/rows.hpp"
#include "engine/core/log.hpp"
#include <algorithm>
#include <mutex>

void RowList::add(std::string_view key, double order, const void *row) {
  entries.push_back({key, order, row});
  sorted = false;
}

const std::vector<RowList::Entry> &RowList::all() {
  if (sorted) return entries;
  static std::mutex lock;
  std::lock_guard hold(lock);
  if (!sorted)
    std::sort(entries.begin(), entries.end(),
      [](const Entry &a, const Entry &b) { return a.order != b.order ? a.order < b.order : a.key < b.key; });
  sorted = true;
  return entries;
}

// Orders differ from row to row, so a key is looked for one by one; who asks often keeps the answer.
const void *RowList::find(std::string_view key, bool shared) {
  auto named = [&](const Entry &e) { return e.key == key; };
  auto first = std::find_if(all().begin(), all().end(), named);
  if (first == all().end()) return nullptr;
  if (under_test && !shared && std::any_of(first + 1, all().end(), named))
    check_failed(("only one row is called " + std::string(key)).c_str(), __FILE__, __LINE__);
  return first->row;
}
