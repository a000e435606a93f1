// Sound by ids: effects, one track of music and one bed of ambience at a time. What has no file is silent.
#pragma once
#include <string>

namespace Audio {
constexpr double MUSIC_VOLUME_DB = -3,
                 SFX_VOLUME_DB = -4; // of the buses "Music" and "SFX", before the player's settings
constexpr double LAYER_FADE = 1.8;   // seconds from one stem of layered music to the other

void start(); // the service joins the tree, before the first scene

// audio/sfx/<id>.wav, a little higher or lower each time
void play(const std::string &sound, double db = 0, double pitch = 1);
// audio/music/<track>.ogg, "" for silence; the same track again plays on. `resume`: from where it was last left.
void music(const std::string &track, double fade = 1, bool resume = false);
// Music with a second file, <track>_in.ogg, has two layers: "out", its own, and "in". A fade of 0 jumps.
void music_layer(const std::string &layer, double fade = LAYER_FADE);
void ambience(const std::string &bed); // audio/ambience/<bed>.ogg, "" for none
void release_ambience(); // it ends soon, unless somebody asks for it again: the next room may want the same
extern std::string current_music;
} // namespace Audio
