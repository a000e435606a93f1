// The pause menu: a window over the game whose pages are Rows<PausePage>. Over the title it shows the options alone.
#pragma once
#include "game/ui/page.hpp"

struct PauseMenu : PageHost {
  std::string state_note; // what the last save state said, until the menu closes
  bool from_title = false;

  PauseMenu();
  bool can_open() const;
  void open(const std::string &start = "main");
  void open_options();
  void back() override { from_title ? close() : PageHost::back(); }
  void close() override;
  void frame(double dt) override;
  bool input(const Event &e) override;

private:
  Node *_motes = nullptr;
  const Page *find(const std::string &key) const override { return ::row<PausePage>(key); }
};
PauseMenu &pause_menu(); // there from the start of the program
