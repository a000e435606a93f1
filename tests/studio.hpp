// Sounds made for a test, in a folder of their own.
#pragma once
#include "engine/audio/audio.hpp"
#include "engine/core/core.hpp"
#include <doctest/doctest.h>
#include <filesystem>
#include <sndfile.h>

// The folder lives as long as the object. Audio is closed before the folder is removed, so nothing
// still plays from its files.
struct Studio {
  static constexpr int RATE = 44100;
  std::string folder = std::filesystem::temp_directory_path() / "sounds";
  Studio() { std::filesystem::create_directory(folder); }
  ~Studio() {
    audio::close();
    std::filesystem::remove_all(folder);
  }
  // The name may contain folders, which are made as needed. f is asked once for each frame, in
  // order; half a second takes 22050 calls. The result is the path of a mono file.
  std::string make(const std::string &name, int format, double secs, const std::function<double(int frame)> &f) {
    std::string path = folder + "/" + name;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    SF_INFO info{.frames = 0, .samplerate = RATE, .channels = 1, .format = format, .sections = 0, .seekable = 0};
    SNDFILE *file = sf_open(path.c_str(), SFM_WRITE, &info);
    REQUIRE(file);
    std::vector<double> all(size_t(secs * RATE));
    for (size_t i = 0; i < all.size(); i++) all[i] = f(int(i));
    sf_writef_double(file, all.data(), all.size());
    sf_close(file);
    return path;
  }
};
