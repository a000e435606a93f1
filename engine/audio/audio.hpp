// Sound. Without a device everything answers as if it played.
#pragma once
#include <memory>
#include <string>
#include <vector>

namespace audio {
bool open(); // false without a sound card: silence, no error. What plays goes on, on whatever device there is now
void close();
void bus(
  const std::string &name, double db = 0); // made once: a bus that is there keeps its level. "Master" is over all
void volume(const std::string &name, double db);
void mute(const std::string &name, bool yes);
void rest(bool yes); // all stands still, and goes on from there
// Once a frame, with the real time that passed: takes over what changed in the voices. Without a device it also plays
// on by this time, and answers what would have been heard: left, right, left ..., 44100 pairs a second.
const std::vector<float> &advance(double secs);
} // namespace audio

// Something to play. Short ones are decoded whole when first played, long ones are streamed. Copies share it.
struct Sound {
  struct Data;
  std::shared_ptr<Data> data;
  double length = 0;                 // seconds; 0: there is no such sound
  bool loop = false;                 // this and the next are taken over when it starts to play
  double loop_from = 0, loop_to = 0; // seconds; 0 for its end
  explicit operator bool() const { return data != nullptr; }
  void mix(int stem, double db); // how loud a stem of layered music is, from now on; -80 is silence
};
Sound sound(const std::string &path); // WAV, OGG, MP3 below the game's folder; empty if missing
Sound stems(const std::string &base, const std::string &inner); // two files as one stream: they cannot drift

struct Voice {
  std::string bus;
  double db = 0; // both may change while it plays, also by an animation
  double pitch = 1;
  explicit Voice(std::string bus = "SFX");
  ~Voice();
  Voice(const Voice &) = delete;
  void play(const Sound &s, double db = 0, double pitch = 1, double at = 0);
  void stop();
  double position() const; // seconds into the sound, the time since the last mix included
  bool playing() const;

  struct State;
  std::unique_ptr<State> state;
};
