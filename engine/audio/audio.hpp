// Sound. Without a device all answers as if it played.
#pragma once
#include <memory>
#include <string>

namespace audio {
bool open(); // false without a sound card: silence, no error
void close();
void bus(const std::string &name, double db = 0);
void volume(const std::string &name, double db);
void mute(const std::string &name, bool yes);
void advance(double secs); // tests, without a device
} // namespace audio

// Something to play. Short ones are decoded whole when first used, long ones are streamed. Copies share it.
struct Sound {
  struct Data;
  std::shared_ptr<Data> data;
  double length = 0;       // seconds; 0: there is no such sound
  bool loop = false;
  double loop_from = 0, loop_to = 0; // seconds; 0 for its end
  explicit operator bool() const { return data != nullptr; }
  void mix(int stem, double db); // how loud a stem of layered music is, from now on; -80 is silence
};
Sound sound(const std::string &path);                               // WAV, OGG, MP3 below the game's folder; empty if missing
Sound stems(const std::string &base, const std::string &inner);      // two files as one stream: they cannot drift

struct Voice {
  std::string bus;
  double db = 0; // may change while it plays
  double pitch = 1;
  explicit Voice(std::string bus = "SFX");
  ~Voice();
  Voice(const Voice &) = delete;
  void play(const Sound &s, double db = 0, double pitch = 1, double at = 0);
  void stop();
  void set_db(double db);
  double position() const; // seconds into the sound as it is heard now
  bool playing() const;

private:
  struct State;
  std::unique_ptr<State> _state;
};
