// OpenAL mixes. Without a sound card it mixes for nobody, by the clock of the frames, so that all else stays the same.
#include "engine/audio/audio.hpp"
#include "engine/core/core.hpp"
#include "engine/core/files.hpp"
#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <atomic>
#include <deque>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <sndfile.h>
#include <thread>
#include <unistd.h>

namespace {
constexpr int RATE = 44100;
constexpr double SHORT = 5;     // seconds up to which a sound is decoded whole
constexpr int CHUNK = 2048;     // frames that a stream decodes at a time,
constexpr size_t AHEAD = 4;     // and how many of these wait to be heard
constexpr int SOFT = 256;       // frames in which one rises that starts in the middle: a broken wave clicks
constexpr double SILENCE = -80; // dB
constexpr double PERIOD = .01;  // seconds of sound mixed at a time
constexpr double RETRY = 3;     // seconds between two looks for a device after one was lost

struct Frame {
  float left = 0, right = 0;
};

float gain(double db) { return db <= SILENCE ? 0 : float(std::pow(10, db / 20)); }

// An open sound file that reads as stereo.
struct File {
  SF_INFO info{};
  std::unique_ptr<SNDFILE, int (*)(SNDFILE *)> file;
  std::vector<float> raw;
  explicit File(const std::string &path)
    : file(sf_open((std::filesystem::path(files::root()) / path).c_str(), SFM_READ, &info), sf_close) {}
  void seek(sf_count_t at) { sf_seek(file.get(), at, SEEK_SET); }
  // Adds so many frames, loud as `from` at the first and `to` after the last. What the file lacks is silence.
  void add(std::vector<Frame> &sum, float from, float to) {
    if (!file) return; // gone since it was looked up
    raw.assign(sum.size() * info.channels, 0);
    sf_readf_float(file.get(), raw.data(), sum.size());
    for (size_t i = 0; i < sum.size(); i++) {
      const float *f = &raw[i * info.channels], level = mix(from, to, float(i) / sum.size());
      sum[i].left += f[0] * level;
      sum[i].right += f[info.channels > 1] * level;
    }
  }
};
} // namespace

struct Sound::Data {
  std::string stems[2]; // the second only for layered music
  int rate;
  sf_count_t frames;
  std::atomic<float> level[2]{1, 1};
  ALuint buffer = 0; // the whole of a short one
  int opened = 0;    // the device that has this buffer
  ~Data();
};

namespace {
// What is still to be decoded of a long sound, or of one that goes round.
struct Stream {
  std::shared_ptr<Sound::Data> of;
  std::vector<File> stems;
  sf_count_t at, from, to;
  bool loop, rises;
  float level[2];

  Stream(const Sound &s, sf_count_t start) : of(s.data), at(start), loop(s.loop), rises(start) {
    auto frame = [&](double secs, sf_count_t otherwise) {
      return secs > 0 ? std::min(sf_count_t(std::llround(secs * of->rate)), of->frames) : otherwise;
    };
    from = frame(s.loop_from, 0), to = loop ? frame(s.loop_to, of->frames) : of->frames;
    if (from >= to) from = 0, to = of->frames;
    for (const std::string &path : of->stems)
      if (!path.empty()) stems.emplace_back(path).seek(at);
    for (int i : {0, 1}) level[i] = rises ? 0.f : of->level[i].load();
  }
  bool ended() const { return !loop && at >= to; }
  // What comes next, in one piece; nothing at the end.
  std::vector<Frame> next() {
    if (loop && at >= to) {
      at = from;
      for (File &f : stems) f.seek(at);
    }
    std::vector<Frame> sum(clamp(to - at, 0, std::exchange(rises, false) ? SOFT : CHUNK));
    for (size_t i = 0; i < stems.size(); i++) {
      float was = std::exchange(level[i], of->level[i]);
      stems[i].add(sum, was, level[i]);
    }
    at += sum.size();
    return sum;
  }
};

struct Bus {
  double db = 0;
  bool mute = false;
  float level() const { return mute ? 0 : gain(db); }
};

struct Mixer {
  ALCdevice *device = nullptr;
  ALCcontext *context = nullptr;
  bool card = false; // else it mixes for nobody
  int opened = 0;    // how often: what belonged to an earlier device is gone with it
  double owed = 0;   // frames not yet mixed
  double retry = 0;  // when to look for another device; 0: none was lost
  std::vector<float> heard;

  std::map<std::string, Bus> buses;
  std::vector<Voice *> voices; // whoever has played
  std::mutex lock;             // of these, their streams and queues
  std::thread streamer;
  std::atomic<bool> closing = false;

  bool open();
  void open_silent();
  void close();
  void begin(const ALCint *how);
  bool lost() const { // headphones pulled out, say
    ALCint there = 1;
    if (card) alcGetIntegerv(device, ALC_CONNECTED, 1, &there);
    return !there;
  }
};
// Never destroyed, since voices may live as long as the program.
Mixer &mixer() {
  static Mixer &m = *[] {
    std::atexit(audio::close);
    return new Mixer;
  }();
  return m;
}
} // namespace

struct Voice::State {
  ALuint source = 0;
  Sound sound;                 // keeps its buffer
  float gain = -1, pitch = -1; // as OpenAL has them

  std::unique_ptr<Stream> stream;
  struct Piece {
    ALuint buffer;
    sf_count_t at;
    int frames;
  };
  std::deque<Piece> queue;

  double told = 0, told_at = 0; // the last position, and when it was asked for

  void apply(const Voice &v) {
    auto &buses = mixer().buses;
    float g = ::gain(v.db) * buses[v.bus].level() * buses["Master"].level();
    if (g != gain) alSourcef(source, AL_GAIN, gain = g);
    if (float(v.pitch) != pitch) alSourcef(source, AL_PITCH, pitch = v.pitch);
  }

  // Takes back what was heard and decodes what comes next.
  void feed() {
    ALint done = 0, how = 0;
    alGetSourcei(
      source, AL_SOURCE_STATE, &how); // before the count, or a piece that ends in between would be heard again
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
    for (; done > 0; done--) {
      alSourceUnqueueBuffers(source, 1, &queue.front().buffer);
      alDeleteBuffers(1, &queue.front().buffer);
      queue.pop_front();
    }
    while (queue.size() < AHEAD) {
      std::vector<Frame> next = stream->next();
      if (next.empty()) break;
      Piece p{0, stream->at - sf_count_t(next.size()), int(next.size())};
      alGenBuffers(1, &p.buffer);
      alBufferData(p.buffer, AL_FORMAT_STEREO_FLOAT32, next.data(), next.size() * sizeof(Frame), sound.data->rate);
      alSourceQueueBuffers(source, 1, &p.buffer);
      queue.push_back(p);
    }
    if (how != AL_PLAYING && !queue.empty()) alSourcePlay(source); // at the start, and if the disk was too slow
  }

  void stop() {
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0); // takes all off the queue
    for (Piece &p : queue) alDeleteBuffers(1, &p.buffer);
    queue.clear();
    stream.reset();
    sound = {};
  }

  double mixed() const { // seconds into the sound at the last mix
    if (!stream) {
      ALfloat secs = 0;
      alGetSourcef(source, AL_SEC_OFFSET, &secs);
      return secs;
    }
    ALint frame = 0;
    alGetSourcei(source, AL_SAMPLE_OFFSET, &frame); // since the begin of the queue
    for (const Piece &p : queue) {
      if (frame < p.frames) return double(p.at + frame) / sound.data->rate;
      frame -= p.frames;
    }
    return double(stream->at) / sound.data->rate;
  }
};

Sound::Data::~Data() {
  if (buffer && opened == mixer().opened) alDeleteBuffers(1, &buffer);
}

void Mixer::begin(const ALCint *how) {
  context = alcCreateContext(device, how);
  alcMakeContextCurrent(context);
  opened++;
}

bool Mixer::open() {
  // The drivers tell a screenful about a card that is not there.
  int errors = dup(STDERR_FILENO), nowhere = ::open("/dev/null", O_WRONLY);
  dup2(nowhere, STDERR_FILENO);
  device = alcOpenDevice(nullptr);
  dup2(errors, STDERR_FILENO);
  ::close(errors), ::close(nowhere);
  if (!device) return false;
  const ALCint how[] = {ALC_REFRESH, int(1 / PERIOD), ALC_HRTF_SOFT, ALC_FALSE, 0};
  begin(how);
  card = true;
  streamer = std::thread([this] {
    while (!closing) {
      {
        std::lock_guard hold(lock);
        if (!lost()) // a lost device takes all as heard at once
          for (Voice *v : voices)
            if (v->state->stream) v->state->feed();
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(15));
    }
  });
  return true;
}

void Mixer::open_silent() {
  device = alcLoopbackOpenDeviceSOFT(nullptr);
  const ALCint how[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY,
    RATE, ALC_HRTF_SOFT, ALC_FALSE, 0};
  begin(how);
}

void Mixer::close() {
  if (!device) return;
  closing = true;
  if (streamer.joinable()) streamer.join();
  for (Voice *v : voices) {
    v->state->stop();
    alDeleteSources(1, &v->state->source);
    *v->state = {};
  }
  voices.clear();
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(context);
  alcCloseDevice(device);
  device = nullptr, card = closing = false, opened++, owed = 0;
}

namespace audio {
bool open() {
  struct Playing {
    Voice *voice;
    Sound sound;
    double at;
  };
  std::vector<Playing> all;
  for (Voice *v : mixer().voices)
    if (v->playing()) all.push_back({v, v->state->sound, v->position()});
  close();
  bool heard = mixer().open();
  if (!heard) mixer().open_silent();
  for (auto &[v, sound, at] : all) v->play(sound, v->db, v->pitch, at);
  return heard;
}
void close() { mixer().close(); }
void bus(const std::string &name, double db) { mixer().buses.try_emplace(name, Bus{db}); }
void volume(const std::string &name, double db) { mixer().buses[name].db = db; }
void mute(const std::string &name, bool yes) { mixer().buses[name].mute = yes; }
void rest(bool yes) {
  if (Mixer &m = mixer(); m.card) (yes ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(m.device);
}

const std::vector<float> &advance(double secs) {
  Mixer &m = mixer();
  if (m.lost() || (m.retry && machine::seconds() > m.retry)) m.retry = open() ? 0 : machine::seconds() + RETRY;
  m.heard.clear();
  for (Voice *v : m.voices) v->state->apply(*v);
  if (m.card || !m.device) return m.heard;
  for (m.owed += secs * RATE; m.owed >= 1;) {
    for (Voice *v : m.voices)
      if (v->state->stream) v->state->feed();
    int n = min(m.owed, CHUNK / 4); // little enough for a high pitch
    m.heard.resize(m.heard.size() + 2 * n);
    alcRenderSamplesSOFT(m.device, m.heard.data() + m.heard.size() - 2 * n, n);
    m.owed -= n;
  }
  return m.heard;
}
} // namespace audio

void Sound::mix(int stem, double db) {
  if (data) data->level[stem] = gain(db);
}

Sound stems(const std::string &base, const std::string &inner) {
  File file(base);
  if (!file.file && files::exists(base)) warn(base + " is no sound that can be played");
  if (!file.file || !file.info.frames) return {};
  Sound s;
  s.data = std::make_shared<Sound::Data>();
  s.data->stems[0] = base;
  s.data->rate = file.info.samplerate, s.data->frames = file.info.frames;
  s.length = double(file.info.frames) / file.info.samplerate;
  if (inner.empty()) return s;
  File second(inner);
  if (second.file && second.info.samplerate == file.info.samplerate)
    s.data->stems[1] = inner;
  else
    warn(inner + " is missing or has another sample rate than " + base);
  return s;
}
Sound sound(const std::string &path) { return stems(path, ""); }

Voice::Voice(std::string bus) : bus(std::move(bus)), state(new State) {}
Voice::~Voice() {
  Mixer &m = mixer();
  stop();
  std::lock_guard hold(m.lock);
  if (state->source) alDeleteSources(1, &state->source);
  std::erase(m.voices, this);
}

void Voice::play(const Sound &s, double db, double pitch, double at) {
  stop();
  this->db = db, this->pitch = pitch;
  if (!s) return;
  Mixer &m = mixer();
  if (!m.device) m.open_silent();
  std::lock_guard hold(m.lock);
  if (!state->source) {
    alGenSources(1, &state->source);
    alSourcei(state->source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    m.voices.push_back(this);
  }
  state->apply(*this);
  state->sound = s;
  if (at >= s.length) at = 0;
  state->told = at, state->told_at = machine::seconds();

  if (s.loop || s.length > SHORT || !s.data->stems[1].empty()) {
    state->stream = std::make_unique<Stream>(s, std::llround(at * s.data->rate));
    state->feed();
    return;
  }
  Sound::Data &d = *s.data;
  if (!d.buffer || d.opened != m.opened) {
    std::vector<Frame> all(d.frames);
    File(d.stems[0]).add(all, 1, 1);
    alGenBuffers(1, &d.buffer);
    alBufferData(d.buffer, AL_FORMAT_STEREO_FLOAT32, all.data(), all.size() * sizeof(Frame), d.rate);
    d.opened = m.opened;
  }
  alSourcei(state->source, AL_BUFFER, d.buffer);
  alSourcef(state->source, AL_SEC_OFFSET, at);
  alSourcePlay(state->source);
}

void Voice::stop() {
  if (!state->source) return;
  std::lock_guard hold(mixer().lock);
  state->stop();
}

bool Voice::playing() const {
  if (!state->sound) return false;
  std::lock_guard hold(mixer().lock);
  ALint how = 0;
  alGetSourcei(state->source, AL_SOURCE_STATE, &how);
  return how == AL_PLAYING || (state->stream && !state->stream->ended());
}

double Voice::position() const {
  if (!playing()) return 0;
  std::lock_guard hold(mixer().lock);
  double at = state->mixed();
  if (!mixer().card) return at;
  // A card's place moves by leaps of one mix and more; between them the clock tells.
  double now = machine::seconds(), guess = state->told + (now - state->told_at) * pitch;
  state->told_at = now;
  return state->told = clamp(guess, at, at + 2 * PERIOD * pitch);
}
