/*
 * Looks characters up in a table of bits that is built once, and answers questions about columns
 * from it and the padded rows.
 */
#include "game/services/rooms/grid.hpp"

int cell_bits(char c) {
  static const auto bits = [] {
    std::array<uint8_t, 256> all{};
    auto mark = [&](const char *chars, int bit) {
      for (; *chars; chars++) all[uint8_t(*chars)] |= uint8_t(bit);
    };
    mark("#!", ROCK);
    mark("#%DRB!ktwp{}h", SOLID);
    mark("#%N=DRBkvtw!?h", STANDS);
    mark(" .$EF*", SEE_PAST);
    return all;
  }();
  return bits[uint8_t(c)];
}

Grid::Grid(std::vector<std::string> r) : rows(std::move(r)) {
  for (auto &row : rows) w = max(w, int(row.size()));
  // at() checks x against w alone, so a shorter row would be read past its end.
  for (auto &row : rows) row.resize(size_t(w), ' ');
  h = int(rows.size());
}

int Grid::run(int x, int y) const {
  char c = at(x, y);
  // Outside reads as 0 here, not as a blank, so a run of blanks ends at the grid's edge too.
  if (at(x, y - 1, 0) == c) return 0;
  int n = 1;
  while (at(x, y + n, 0) == c) n++;
  return n;
}

int Grid::floor_below(int x, int y, int most) const {
  for (int i = 0; i <= most && y + i < h; i++)
    if (is(x, y + i, SOLID)) return y + i;
  return -1;
}
