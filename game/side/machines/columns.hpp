// Which columns of a room something covers: "3-9; 14-14", or "all".
#pragma once
#include "game/side/machines/machine.hpp"

struct Columns {
  std::vector<Range> px;

  // NaN is the fallback for a word that is no number, so column 0 still counts.
  static std::optional<Range> cells(const std::string &word) { // both ends belong to it
    auto ends = split(word, "-");
    if (word == "all") return Range{-INFINITY, INFINITY};
    if (ends.size() != 2 || std::isnan(real(ends[0], NAN)) || std::isnan(real(ends[1], NAN))) return {};
    return Range{real(ends[0]), real(ends[1])};
  }
  static std::string wrong(const RoomFile &, const Rec &r) {
    return cells(r.w(0)) ? "" : "these are no columns; write 3-9, or \"all\"";
  }
  // "3-9" becomes 3 * TILE up to 10 * TILE, and has() leaves that upper end out. Words that
  // cells() rejects are skipped.
  void read(const Recs &all) {
    for (const Rec &r : all)
      if (auto c = cells(r.w(0))) px.push_back({c->from * TILE, (c->to + 1) * TILE});
  }
  bool has(double x) const {
    return std::any_of(px.begin(), px.end(), [&](Range r) { return x >= r.from && x < r.to; });
  }
};
