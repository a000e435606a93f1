// The Hunters' Lodge, as the window of its warden shows it. Whoever has something to offer there adds a page.
#pragma once
#include "game/ui/page.hpp"

struct LodgePage { // const Rows<LodgePage> here{{"board", 2, "Commissions", "jobs", 0, board}};
  const char *key;
  double order;
  const char *title, *icon;
  int stage; // parts of the lodge that must stand
  void (*build)(PageHost &p);
};

namespace GameState {
std::vector<std::string> commission_lines(); // those that hang on the board, and how far each is
}
