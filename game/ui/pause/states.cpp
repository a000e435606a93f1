// Save states: they keep the player's exact spot, for testing.
#include "game/services/actions.hpp"
#include "game/services/controls.hpp"
#include "game/services/saves.hpp"
#include "game/ui/pause_menu.hpp"

namespace GameState {
namespace {
// These have a card even when nothing is saved under them, in this order and ahead of the other
// states.
constexpr const char *ALWAYS_SHOWN[] = {"quick", "slot_1", "slot_2", "slot_3"};

// A null saved means an empty slot. It points to a copy that lives only during this call, so the
// actions hold the name instead and never the pointer.
void row(PauseMenu &p, const std::string &name, const StateFile *saved) {
  std::string whose = saved && saved->player_name != player_name ? ",  " + saved->player_name : "";
  std::string title = name == "quick" ? Controls::pick("Quick save  (F5 / F9)", "Quick save") : title_case(name);
  Control &card =
    p.card(
      {.icon = "disk",
        .title = title,
        .lines = {saved ? Line{title_case(saved->place) + ",  " + saved->saved + whose, STAT} : Line{"Empty", DIM}},
        .actions = {{.text = "Save", .act = [&p, name] { p.state_note = save_state(name); }, .costs = saved != nullptr},
          {.text = "Load",
            .act =
              [&p, name] {
                p.close();
                _state_toast(load_state(name));
              },
            .barred = !saved},
          {.text = "Delete",
            .act =
              [&p, name] {
                p.state_note = format(
                  delete_save_state(name) ? "Deleted save state '%s'." : "Couldn't delete save state '%s'.", {name});
              },
            .sure = "Sure?",
            .barred = !saved}},
        .lit = saved != nullptr,
        .beside = true});
  // Fades the first child of an empty slot's card.
  if (!saved) card.children()[0]->color.a = .4f;
}

void build(PageHost &host) {
  auto &p = static_cast<PauseMenu &>(host);
  std::vector<StateFile> all = save_states();
  // Takes a state out of the list as it is shown, so none appears twice and the last loop comes to
  // an end. A name not found gives an empty card.
  auto take = [&](const std::string &name) {
    auto it = std::find_if(all.begin(), all.end(), [&](auto &s) { return s.name == name; });
    if (it == all.end()) return row(p, name, nullptr);
    // Copied before the erase, which would leave the iterator invalid.
    StateFile saved = *it;
    all.erase(it);
    row(p, name, &saved);
  };
  p.above([&] {
    // The colour hangs on the note's first word: a message of success must begin with "Saved" or
    // "Deleted", or it is shown as a failure.
    if (p.state_note.empty())
      p.text("Save states keep your exact spot. They are for testing, and stay until you delete them.", DIM);
    else
      p.text(p.state_note, begins(p.state_note, "Saved") || begins(p.state_note, "Deleted") ? GOOD : BAD);
  });
  p.into->least.x = 920; // where and when stand in one line
  for (const char *name : ALWAYS_SHOWN) take(name);
  while (!all.empty()) take(std::string(all[0].name));
}
const Rows<PausePage> here{{"states", "Save States", "disk", build, "main", 9}};
} // namespace
} // namespace GameState
