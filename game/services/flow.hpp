// The way between scenes. While one change fades the next is refused, and nothing else of it happens either.
#pragma once
#include "engine/scene/node.hpp"
#include "game/services/record.hpp"

namespace GameState {
void go_to(const std::string &target); // "level:id" "space:id" "cutscene:id" "system:id"; anything else is the title
void enter_level(const std::string &level_id);
void enter_room(const std::string &level_id, const std::string &entry);
void land_on(const std::string &location_id);
FIELD(bool, _fresh_landing, false, UNSAVED); // until its first room is built
void note_room(const std::string &level_id); // for every room built
void enter_space(const std::string &location_id = "");
void jump_to(const std::string &system_id);
void quick_start_space();
void play_cutscene(const std::string &cutscene_id);
void finish_cutscene(const std::string &cutscene_id);
void set_checkpoint(Vec2 pos);
bool checkpoint_is(Vec2 pos);
void return_to_checkpoint();
void recall_to_ship();
constexpr const char *RECALL_FLARE = "recall_flare"; // an item that does so from the field
bool use_recall_flare();
bool _change_scene(const std::string &scene);
void after_fade(std::function<void()> action); // at once, or when changes are accepted again

// For the game's start and end.
std::unique_ptr<Node> make_fader();
void forget_moves(); // that wait for a fade: another game begins
// A fade and a cutscene can't be saved. So before a move changes anything the slot's next file is kept at hand, and
// written if the program ends on the way.
void hold_save(), drop_held_save(), save_at_end();
} // namespace GameState
