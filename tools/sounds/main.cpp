// Writes the game's sounds from their recipes: all of them, or those that are named.
#include "engine/core/files.hpp"
#include "engine/core/work.hpp"
#include "tools/sounds/synth.hpp"
#include <fstream>
#include <sndfile.h>

using namespace synth;

namespace {
// The coder numbers each file's pages by chance. With one number for all, the same notes always give the same file.
void number_pages(const std::string &path) {
  // Opened for reading and writing at once, which keeps the contents. The new bytes are as many as
  // the old, so they can simply be laid over them.
  std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
  std::string ogg(std::istreambuf_iterator<char>(file), {});
  auto byte = [&](size_t i) { return uint8_t(ogg[i]); };
  for (size_t page = 0, end; page + 27 < ogg.size(); page = end) {
    // An Ogg page has a header of 27 bytes, whose last one counts the table of lengths that
    // follows, and then the data. A table of 255, 255 and 10 gives 27 + 3 + 520 = 550 bytes. The
    // end of the table is kept in n, because end grows while the table is read.
    end = page + 27 + byte(page + 26);
    for (size_t i = page + 27, n = end; i < n; i++) end += byte(i);
    // The sum is defined over the page with its own field at zero, so this must come before the
    // summing.
    for (size_t i : {14, 15, 16, 17, 22, 23, 24, 25}) ogg[page + i] = 0; // the number, and the sum over the page
    uint32_t sum = 0;
    for (size_t i = page; i < end; i++) {
      sum ^= uint32_t(byte(i)) << 24;
      for (int bit = 0; bit < 8; bit++) sum = sum << 1 ^ (sum >> 31 ? 0x04c11db7 : 0);
    }
    // Stored with the lowest byte first, as Ogg wants it.
    for (size_t i = 0; i < 4; i++) ogg[page + 22 + i] = char(sum >> 8 * i);
  }
  file.seekp(0);
  file << ogg;
}

bool write(const std::string &path, int format, const Channels &channels) {
  size_t n = channels.size();
  SF_INFO info{.frames = 0, .samplerate = RATE, .channels = int(n), .format = format, .sections = 0, .seekable = 0};
  SNDFILE *file = sf_open((files::root() + "/audio/" + path).c_str(), SFM_WRITE, &info);
  if (!file) return false;
  double quality = .1;
  sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
  bool whole = true;
  Samples part;
  // 10000 frames go out as 4096, 4096 and 1808. The channels must be equally long, since the first
  // one's size serves for all.
  for (size_t from = 0, end; from < channels[0].size(); from = end) { // in pieces: the coder cannot take all at once
    end = min(from + 4096, channels[0].size());
    part.clear();
    for (size_t i = from; i < end; i++)
      for (const Samples &s : channels) part.push_back(s[i]);
    // This call counts single samples, not frames: 4096 frames in stereo are 8192. One short write
    // spoils the result, but the loop goes on so that the file still gets closed.
    whole &= sf_write_float(file, part.data(), sf_count_t(part.size())) == sf_count_t(part.size());
  }
  return sf_close(file) == 0 && whole;
}

bool write_ogg(const std::string &path, const Channels &channels) {
  if (!write(path, SF_FORMAT_OGG | SF_FORMAT_VORBIS, channels)) return false;
  // Only after the file is closed are all its pages there to be renumbered.
  number_pages(files::root() + "/audio/" + path);
  return true;
}

bool make(const Effect &e) {
  Samples played;
  for (const Layer &l : e.layers) play(l, played);
  Channels one{hear(played, e.room, .35)};
  level(one, e.db - 15, .05);
  end(one);
  return write(format("sfx/%s.wav", {e.key}), SF_FORMAT_WAV | SF_FORMAT_PCM_16, one);
}
bool make(const Bed &b) {
  Samples played;
  for (const Layer &l : b.layers) play(l, played);
  Channels one{hear(played, b.room, 2)};
  level(one, b.db - 22, 4);
  close(one[0], BED);
  return write_ogg(format("ambience/%s.ogg", {b.key}), one);
}
bool make(const Track &t) {
  Channels two(2);
  // Each ear composes into its own buffer and fills its own slot, which exists beforehand, so the
  // two calls share nothing they write to.
  each(2, [&](int ear) {
    Samples played;
    t.compose(played, ear);
    two[size_t(ear)] = hear(played, t.room, 2.5, ear);
  });
  // Both ears go in together, not one by one as separate sounds.
  level(two, t.db - 20.5, 12);
  end(two);
  return write_ogg(format("music/%s.ogg", {t.key}), two);
}
} // namespace

int main(int argc, char **argv) {
  std::vector<std::string> names(argv + 1, argv + argc);
  int made = 0, failed = 0;
  // With no names given everything is made. Failures count as made too, hence the subtraction
  // below, and a run that matched nothing ends with an error.
  auto make_wanted = [&](auto rows) {
    for (auto &r : rows)
      if (names.empty() || std::find(names.begin(), names.end(), r.key) != names.end()) {
        if (!make(r)) std::printf("%s could not be written\n", r.key), failed++;
        made++;
      }
  };
  make_wanted(rows<Effect>());
  make_wanted(rows<Bed>());
  make_wanted(rows<Track>());
  std::printf("%d sounds written\n", made - failed);
  return failed || !made;
}
