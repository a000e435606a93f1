#include "game/services/audio.hpp"
#include "engine/audio/audio.hpp"

void Audio::play(const std::string &id, double db, double pitch) {
  static Voice voices[16];
  static size_t next = 0;
  if (Sound s = sound("audio/sfx/" + id + ".wav")) voices[next++ % std::size(voices)].play(s, db, pitch);
}
