// ./rooms checks all rooms, ./rooms jungle_ those whose ids begin so.
#include "tools/rooms/rooms.hpp"
#include <iostream>

int main(int argc, char **argv) {
  RoomCheck check;
  std::string prefix = argc > 1 ? argv[1] : "", wrong = check.list(true, prefix), open = check.list(false, prefix);
  if (!open.empty()) std::cout << "Still open:\n" << open << "\n";
  std::cout << (wrong.empty() ? "No faults.\n" : "To mend:\n" + wrong);
  return wrong.empty() ? 0 : 1;
}
