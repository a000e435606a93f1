// Writes the game's sounds from their recipes: all of them, or those that are named.
#include "engine/core/files.hpp"
#include "engine/core/work.hpp"
#include "tools/sounds/synth.hpp"
#include <fstream>
#include <sndfile.h>

namespace {
Samples thin(const Samples &over) {
  constexpr int HALF = 12 * OVER; // a windowed sinc: nothing above what RATE can hold comes through
  static const std::vector<double> weights = [] {
    std::vector<double> w(2 * HALF + 1);
    double sum = 0;
    for (int i = -HALF; i <= HALF; i++) {
      double x = PI * i / OVER * .92, sinc = i ? std::sin(x) / x : 1;
      sum += w[size_t(i + HALF)] = sinc * (.5 + .5 * std::cos(PI * i / (HALF + 1)));
    }
    for (double &v : w) v /= sum;
    return w;
  }();
  Samples out(over.size() / OVER);
  for (size_t i = 0; i < out.size(); i++) {
    double sum = 0;
    for (int j = -HALF; j <= HALF; j++)
      if (size_t at = i * OVER + size_t(j); at < over.size()) sum += over[at] * weights[size_t(j + HALF)];
    out[i] = float(sum);
  }
  return out;
}

// Echoes that fall on each other ever closer, and grow dull on the way. Low notes have none, or all turns to mud.
Samples room(Samples dry, double secs, int side) {
  double low = 0;
  for (float &v : dry) {
    low += (v - low) * TAU * 220 / RATE;
    v -= float(low);
  }
  Samples out(dry.size() + size_t(secs * RATE));
  for (int length : {811, 863, 929, 1021, 1087, 1151, 1213, 1289}) {
    std::vector<double> ring(size_t(length + side * 17));
    double back = std::pow(.001, double(ring.size()) / RATE / secs), dull = 0;
    for (size_t i = 0; i < out.size(); i++) {
      double &v = ring[i % ring.size()];
      out[i] += float(v / 8);
      dull = mix(v, dull, .35);
      v = (i < dry.size() ? dry[i] : 0) + dull * back;
    }
  }
  for (int length : {401, 317, 163}) {
    std::vector<double> ring(size_t(length + side * 11));
    for (size_t i = 0; i < out.size(); i++) {
      double &v = ring[i % ring.size()], in = out[i], was = v;
      out[i] = float(was * .75 - in * .5);
      v = in + was * .5;
    }
  }
  return out;
}

double loudest(const Samples &s) {
  constexpr size_t PART = RATE / 20;
  double most = 1e-9, sum = 0, deep = 0;
  std::vector<double> heard(s.size() + PART); // low notes seem softer than they are
  for (size_t i = 0; i < s.size(); i++) {
    deep += (s[i] - deep) * TAU * 200 / RATE;
    heard[i] = pow(s[i] - .7 * deep, 2);
  }
  for (size_t i = 0; i < heard.size(); i++) {
    sum += heard[i] - (i >= PART ? heard[i - PART] : 0);
    most = max(most, sum / PART);
  }
  return 10 * std::log10(most);
}

using Channels = std::vector<Samples>;

// As loud as that, no sample too high, and silence before it ends.
void finish(Channels &all, double db) {
  double most = -99;
  for (Samples &s : all) {
    double rest = 0;
    for (float &v : s) { // no wave stands beside the middle
      rest += (v - rest) * TAU * 20 / RATE;
      v -= float(rest);
    }
    most = max(most, loudest(s));
  }
  size_t n = 0;
  for (Samples &s : all)
    for (size_t i = 0; i < s.size(); i++) {
      double x = std::abs(s[i] * amp(db - most)), held = x < .7 ? x : .7 + .25 * std::tanh((x - .7) / .25);
      s[i] = float(std::copysign(held, s[i]));
      if (held > .001) n = max(n, i + 1);
    }
  constexpr size_t END = RATE / 200;
  for (Samples &s : all) {
    s.resize(n);
    for (size_t i = 0; i < END && i < n; i++) s[n - 1 - i] *= float(i) / END;
  }
}

// From what was played to what is heard.
Samples hear(const Samples &played, double echo, double secs, int ear = 0) {
  Samples s = thin(played);
  if (!echo) return s;
  Samples wet = room(s, secs, ear);
  s.resize(wet.size());
  for (size_t i = 0; i < s.size(); i++) s[i] += float(wet[i] * echo);
  return s;
}

// The coder numbers each file's pages by chance. With one number for all, the same notes always give the same file.
void number_pages(const std::string &path) {
  std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
  std::string ogg(std::istreambuf_iterator<char>(file), {});
  auto byte = [&](size_t i) { return uint8_t(ogg[i]); };
  for (size_t page = 0, end; page + 27 < ogg.size(); page = end) {
    end = page + 27 + byte(page + 26);
    for (size_t i = page + 27, n = end; i < n; i++) end += byte(i);
    for (size_t i : {14, 15, 16, 17, 22, 23, 24, 25}) ogg[page + i] = 0; // the number, and the sum over the page
    uint32_t sum = 0;
    for (size_t i = page; i < end; i++) {
      sum ^= uint32_t(byte(i)) << 24;
      for (int bit = 0; bit < 8; bit++) sum = sum << 1 ^ (sum >> 31 ? 0x04c11db7 : 0);
    }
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
  for (size_t from = 0, end; from < channels[0].size(); from = end) { // in pieces: the coder cannot take all at once
    end = min(from + 4096, channels[0].size());
    part.clear();
    for (size_t i = from; i < end; i++)
      for (const Samples &s : channels) part.push_back(s[i]);
    whole &= sf_write_float(file, part.data(), sf_count_t(part.size())) == sf_count_t(part.size());
  }
  return sf_close(file) == 0 && whole;
}

bool make(const Effect &e) {
  Samples played;
  for (const Layer &l : e.layers) play(l, played);
  Channels one{hear(played, e.room, .35)};
  finish(one, e.db - 15);
  return write(format("sfx/%s.wav", {e.key}), SF_FORMAT_WAV | SF_FORMAT_PCM_16, one);
}
bool make(const Track &t) {
  Channels two(2);
  each(2, [&](int ear) {
    Samples played;
    t.compose(played, ear);
    two[size_t(ear)] = hear(played, t.room, 2.5, ear);
  });
  finish(two, t.db - 17);
  std::string path = format("music/%s.ogg", {t.key});
  if (!write(path, SF_FORMAT_OGG | SF_FORMAT_VORBIS, two)) return false;
  number_pages(files::root() + "/audio/" + path);
  return true;
}
} // namespace

int main(int argc, char **argv) {
  std::vector<std::string> names(argv + 1, argv + argc);
  int made = 0, failed = 0;
  auto make_wanted = [&](auto rows) {
    for (auto &r : rows)
      if (names.empty() || std::find(names.begin(), names.end(), r.key) != names.end()) {
        if (!make(r)) std::printf("%s could not be written\n", r.key), failed++;
        made++;
      }
  };
  make_wanted(rows<Effect>());
  make_wanted(rows<Track>());
  std::printf("%d sounds written\n", made - failed);
  return failed || !made;
}
