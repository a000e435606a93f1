/*
 * Listens to the sound engine without loudspeakers: a test writes a small file, plays it on a
 * Voice and has audio::advance hand back the samples that would be heard. Where the place in the
 * file matters, the file counts its frames by loudness, so one sample tells which frame it is.
 * Levels of buses, the master and the device are shared by the whole program, so a test that
 * changes them sets what it needs itself. The last test alone runs by the clock, with an open
 * device.
 */
#include "engine/core/files.hpp"
#include "tests/studio.hpp"

namespace {
constexpr int RATE = Studio::RATE;
// A power of two, so the loudness of a frame is exact as a float and dividing gives its number
// back: a sample of .5 is frame 32768.
constexpr double TICK = 1. / 65536; // how much louder each frame of a counting sound is than the one before

// Its loudness tells which frame is heard.
Sound counting(Studio &studio, double secs) {
  return sound(studio.make("count.wav", SF_FORMAT_WAV | SF_FORMAT_FLOAT, secs, [](int i) { return i * TICK; }));
}
// A remainder of 0 to 999 gives -.125 to just under .125, so two stems added together stay within
// .25. The same i gives the same noise.
double hiss(int i) { return hash(i, 0) % 1000 / 4000. - .125; }
int frame(float heard) { return int(std::lround(heard / TICK)); }
} // namespace

TEST_CASE("two stems stay together through loops and seeks") {
  struct Case {
    const char *name;
    int format;
    double secs;
  };
  for (Case c :
    {Case{"hiss.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 10}, {"hiss.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 60},
      {"hiss.mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 10}}) {
    CAPTURE(c.name);
    Studio studio;
    std::string path = studio.make(c.name, c.format, 7, hiss);
    Sound one = sound(path), two = stems(path, path);
    CHECK(one.length == doctest::Approx(7).epsilon(.01));
    one.loop = two.loop = true;
    // Plays from second 3 and then, without a stop, from 5.5. The file has 7 seconds, so 10
    // seconds from 3 go over its end once and 3 seconds from 5.5 once more; the 60 of the ogg go
    // over it again and again.
    auto hear = [&](const Sound &s) {
      Voice v;
      v.play(s, 0, 1, 3);
      std::vector<float> all = audio::advance(c.secs);
      v.play(s, 0, 1, 5.5);
      for (float f : audio::advance(3)) all.push_back(f);
      v.stop();
      audio::advance(.1); // some libraries let what was cut off fade away
      return all;
    };
    // How far `got` is from `times` as loud as `from`.
    auto off = [](const std::vector<float> &got, const std::vector<float> &from, int times) {
      double most = 0;
      for (size_t i = 0; i < from.size(); i++) most = max(most, abs(got.at(i) - times * from[i]));
      return most;
    };
    std::vector<float> single = hear(one);
    CHECK(off(single, single, 0) > .1); // it is heard at all
    // In noise, neighbouring frames have nothing in common, so a stem that was late by a single
    // frame would be far off from twice the one alone.
    CHECK(off(hear(two), single, 2) < 1e-5);
    // With the second stem turned down to nothing, the pair must sound just like the single file.
    two.mix(0, -80);
    CHECK(off(hear(two), single, 1) < 1e-5);
  }
}

TEST_CASE("a loop goes from its end to its begin without a gap, and the position tells what is heard") {
  Studio studio;
  Sound s = counting(studio, 1);
  s.loop = true, s.loop_from = .25, s.loop_to = .75;
  Voice v;
  v.play(s, 0, 1, .5);
  std::vector<float> heard = audio::advance(.4);
  int wrong = 0;
  // The samples come in pairs, left and right, so frame i is at 2 * i.
  for (int i = 1000; i < int(heard.size() / 2); i++) {
    int at = RATE / 2 + i;
    // Past second .75 it goes on at .25. What would be second .8 is heard as .3, and the .9 at the
    // end is the .4 that position() has to tell.
    if (at >= RATE * 3 / 4) at -= RATE / 2;
    wrong += frame(heard[2 * i]) != at;
  }
  CHECK(wrong == 0);
  CHECK(v.position() == doctest::Approx(.4));
  CHECK(v.playing());
}

TEST_CASE("a voice is as loud as its own level, its bus and the master make it") {
  Studio studio;
  Sound steady = sound(studio.make("steady.wav", SF_FORMAT_WAV | SF_FORMAT_FLOAT, 1, [](int) { return .5; }));
  steady.loop = true;
  Voice v("Test");
  audio::bus("Test", -6);
  audio::bus("Test", 0); // it is there and keeps its level
  v.play(steady);
  auto heard = [] { return audio::advance(.5).back(); };
  // -6 dB is a factor of .501, so .5 becomes .2506. With the voice at -6 too it is .501 twice,
  // .1256, and that stays so when the bus goes up to 0 and the master down to -6.
  CHECK(heard() == doctest::Approx(.2506).epsilon(.001));
  v.db = -6;
  CHECK(heard() == doctest::Approx(.1256).epsilon(.001));
  audio::volume("Test", 0);
  audio::volume("Master", -6);
  CHECK(heard() == doctest::Approx(.1256).epsilon(.001));
  audio::mute("Test", true);
  CHECK(heard() == 0);
  audio::mute("Test", false);
  // By the formula -80 dB would leave a ten-thousandth, but it has to count as no sound at all.
  v.db = -80;
  CHECK(heard() == 0);
  audio::volume("Master", 0);
}

TEST_CASE("a sound ends by itself, sooner at a higher pitch, and what is missing is silent") {
  Studio studio;
  Sound s = counting(studio, 1);
  Voice v;
  for (double pitch : {1., 2.}) {
    v.play(s, 0, pitch, .2);
    audio::advance(.3);
    // At pitch 2 it goes from .2 to .8 in .3 seconds, and .275 seconds more would bring it to
    // 1.35, past its end at 1.
    CHECK(v.position() == doctest::Approx(.2 + .3 * pitch).epsilon(.001));
    audio::advance(.55 / pitch);
    CHECK(!v.playing());
  }
  v.play(s);
  audio::close(); // the next device starts silent, and the sound is still there for it
  CHECK(!v.playing());
  v.play(s);
  CHECK(frame(audio::advance(.5).back()) == RATE / 2 - 1);

  Sound none = sound(studio.folder + "/none.ogg");
  CHECK(!none);
  v.play(none);
  CHECK(!v.playing());
}

TEST_CASE("music goes on after its device was lost") {
  // No driver has this name, so the open() below finds no device.
  setenv("ALSOFT_DRIVERS", "none", 1);
  Studio studio;
  Sound s = counting(studio, 8);
  s.loop = true;
  Voice v;
  v.play(s);
  audio::advance(1);
  CHECK(!audio::open());
  // One second before the failed open() and one after it: the music neither began anew nor lost
  // its place.
  CHECK(frame(audio::advance(1).back()) == doctest::Approx(2 * RATE).epsilon(.001));
}

TEST_CASE("while the game rests its sound stands still, and goes on from there") {
  setenv("ALSOFT_DRIVERS", "null", 1); // a card that nobody hears
  Studio studio;
  Sound s = counting(studio, 8);
  s.loop = true;
  REQUIRE(audio::open());
  Voice v;
  // Looks every 10 ms and returns as soon as the position is .1 further, so secs is a limit and
  // not a wait. While the sound rests, the whole time passes.
  auto moves = [&](double secs) {
    double was = v.position();
    for (double end = machine::seconds() + secs; machine::seconds() < end; usleep(10000))
      if (v.position() > was + .1) return true;
    return false;
  };
  v.play(s);
  CHECK(moves(5));
  audio::rest(true);
  CHECK(!moves(.3));
  audio::rest(false);
  CHECK(moves(5));
}
