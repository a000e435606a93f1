// For tests of the rules.
#pragma once
#include "engine/app.hpp"
#include "engine/core/files.hpp"
#include "game/services/flow.hpp"
#include "game/services/game_state.hpp"
#include "game/services/hud.hpp"
#include "game/services/record.hpp"
#include <filesystem>

// As in a program that has just begun: a new game would keep some fields, and one test must not reach the next.
inline void forget_all() {
  for (const GameState::Field &f : GameState::fields()) f.reset();
}

// The store by itself, with a folder of its own for saves.
struct Started {
  struct Listener : Hud {
    std::vector<std::string> said;
    std::string prompt, reading;
    void toast(const std::string &text, bool, Color) override {
      if (text != level_name) said.push_back(text);
    }
    void set_prompt(const std::string &text) override { prompt = text; }
    void show_log(const std::string &text, const Speaker &) override { reading = _log_raw = text; }
  };
  std::string folder = std::filesystem::temp_directory_path() / "saves";
  std::string was = user::folder();
  App app;
  Listener &hears = tree.root.add<Listener>();
  std::vector<std::string> &said = hears.said; // all toasts but the names of rooms
  Started() {
    user::set_folder(folder);
    forget_all();
    GameState::current_scene = "";
    GameState::start();
  }
  ~Started() {
    std::filesystem::remove_all(folder);
    user::set_folder(was);
  }
  void enter(const char *room) {
    GameState::enter_level(room);
    app.run(.6);
  }
};
