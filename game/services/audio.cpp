#include "engine/audio/audio.hpp"
#include "engine/core/files.hpp"
#include "engine/ui/ui.hpp"
#include "game/services/audio.hpp"
#include "game/services/data_keys.hpp"
#include "game/services/documents.hpp"

namespace Audio {
std::string current_music;

namespace {
constexpr int VOICES = 16;
constexpr double MIN_GAP = .04; // seconds between two starts of the same effect
constexpr double AMBIENCE_DB = -9, AMBIENCE_FADE = 1.2, AMBIENCE_RELEASE = 1.5;
constexpr double LOOP_TAIL = 2; // what crossed the end of a loop rings out for so long
constexpr double SILENT_DB = -60;

// Effects that may lack a file of their own, and what stands in for them.
struct {
  const char *stock;
  std::vector<std::string> in_place_of;
} const FALLBACK[] = {
  {"impact", {"thunder", "stone_break", "ice_crack", "ignite", "switch", "gate", "door", "heartbeat", "shield_down"}},
  {"blaster",
    {"enemy_blaster", "enemy_shot", "shot_rapid", "shot_fire", "shot_ice", "shot_triple", "shot_seed", "shot_seam"}},
  {"plink", {"ui_tick", "charge_up", "charge_ready", "shield_hit"}},
  {"charge_ready", {"shield_up", "checkpoint"}},
  {"step", {"step_metal", "step_soft"}},
  {"enemy_death", {"explosion"}},
  {"ui_confirm", {"hail"}},
  {"ui_tick", {"talk"}},
  {"dash", {"hiss"}},
  {"land", {"splash"}},
};

// Two players that take turns: one begins while the other still fades or rings out.
struct Pair {
  Voice voices[2];
  int turn = 0;
  Pair(const char *bus) : voices{Voice(bus), Voice(bus)} {}
  Voice &now() { return voices[turn]; }
  Voice &other() { return voices[1 - turn]; }
  void swap() { turn = 1 - turn; }
};

std::string find(const std::string &folder, const std::string &id, std::initializer_list<const char *> endings) {
  for (const char *ending : endings)
    if (std::string path = id_path(folder, id, ending); files::exists(path)) return path;
  return "";
}
Sound load(const std::string &path, const std::string &inner = "") {
  return path.empty() ? Sound() : stems(path, inner);
}

struct Service : Node {
  // Effects
  std::map<std::string, Sound> sounds; // by file, the missing ones too
  Voice voices[VOICES];
  int next = 0;
  std::map<std::string, double> last_played;
  Rng dice; // of its own, so that a sound never changes a fight

  const Sound &file(const std::string &id) {
    auto [it, first] = sounds.try_emplace(id);
    if (first) it->second = load(find("audio/sfx/", id, {".wav", ".ogg"}));
    return it->second;
  }
  const Sound &effect(const std::string &id) {
    const Sound &own = file(id);
    if (own) return own;
    for (auto &[stock, in_place_of] : FALLBACK)
      if (std::find(in_place_of.begin(), in_place_of.end(), id) != in_place_of.end()) return file(stock);
    return own;
  }
  void play(const std::string &id, double db, double pitch) {
    const Sound &s = effect(id);
    if (!s) return;
    double &last = last_played.try_emplace(id, -1).first->second;
    if (now.real - last < MIN_GAP) return;
    last = now.real;
    voices[next].play(s, db, pitch * dice.real(.94, 1.06));
    next = (next + 1) % VOICES;
  }

  // Music
  Pair music{"Music"};
  Anim rise, fall;
  std::map<std::string, double> left_at; // where each track was when another took over
  Sound track;
  double loop_from = 0, loop_to = 0; // 0: no loop points
  double tail = 0;
  std::string layer = "out";
  double inner = 0; // how much of the inner stem is heard
  bool layered = false;

  void change(const std::string &to, double fade, bool resume) {
    if (to == current_music) return;
    if (music.now().playing() && !current_music.empty()) left_at[current_music] = music.now().position();
    current_music = to;
    rise.stop();
    fall.stop();
    tail = 0;
    music.swap();
    if (Voice &old = music.other(); old.playing())
      fall = anim(*this).to(max(.05, .8 * fade), old.db, SILENT_DB, SINE_IN).then([&old] { old.stop(); });
    begin(fade, resume ? left_at[to] : 0);
  }
  void begin(double fade, double at) {
    music.now().stop();
    const Value &entry = GameState::data("music")[current_music];
    auto path = [](const std::string &id) { return find("audio/music/", id, {".ogg", ".mp3", ".wav"}); };
    std::string second = path(current_music + "_in");
    track = load(path(current_music), second);
    layered = !second.empty();
    find_loop(entry);
    if (!track) return;
    track.loop = !loop_to;
    inner = layer == "in";
    apply_layers();
    double gain = entry("gain_db", 0.);
    music.now().play(track, fade > 0 ? SILENT_DB : gain, 1, at < track.length - .5 ? at : 0);
    if (fade > 0) // of whichever plays by then: a loop may have begun anew
      rise = anim(*this).to(
        fade, [=, this](double k) { music.now().db = mix(SILENT_DB, gain, k); }, SINE_OUT);
  }
  void find_loop(const Value &entry) {
    double bar = 60 / entry("bpm", 120.) * entry("beats_per_bar", 4.);
    auto point = [&](const std::string &name) {
      return entry.has(name) ? entry(name, 0.) : (entry(name + "_bar", 1.) - 1) * bar;
    };
    loop_from = point("loop_start"), loop_to = point("loop_end");
    if (!(loop_to > loop_from && loop_to <= track.length)) loop_to = 0;
  }
  void apply_layers() {
    auto level = [](double part) { return part > .001 ? 20 * std::log10(part) : SILENT_DB; };
    if (!layered) return;
    track.mix(0, level(std::cos(inner * PI / 2)));
    track.mix(1, level(std::sin(inner * PI / 2)));
  }
  // Whoever crosses the end of the loop plays on and rings out, while the other begins at its start.
  // If no frame came for long, as in a minimised window, it has rung out by now.
  void cross_loop() {
    Voice &old = music.now();
    double over = old.playing() ? old.position() - loop_to : 0;
    if (!loop_to || over < 0) return;
    fall.stop(); // or it would silence the voice that is taken now
    music.swap();
    music.now().play(track, old.db, 1, loop_from + over);
    tail = LOOP_TAIL;
  }

  // Ambience
  Pair beds{"SFX"};
  std::string bed;
  Anim moves;
  double release = -1; // seconds until it fades by itself; less than 0: it stays

  void ambience(const std::string &to) {
    release = -1;
    if (to == bed) return;
    bed = to;
    moves.stop();
    beds.swap();
    Voice &old = beds.other(), &fresh = beds.now();
    fresh.stop();
    moves = anim(*this);
    if (old.playing()) moves.to(AMBIENCE_FADE, old.db, SILENT_DB).then([&old] { old.stop(); });
    if (Sound s = load(find("audio/ambience/", bed, {".ogg", ".wav"}))) {
      s.loop = true;
      fresh.play(s, SILENT_DB, 1, dice.real(0, s.length));
      moves.to(AMBIENCE_FADE, fresh.db, AMBIENCE_DB);
    }
  }

  void enter() override {
    pausing = ALWAYS;
    audio::bus("Music", MUSIC_VOLUME_DB);
    audio::bus("SFX", SFX_VOLUME_DB);
    current_music = "";
    ui_hooks.focused = [this](const Control &) { play("ui_tick", -10, 1); };
    ui_hooks.pressed = [this](const Control &c) {
      std::string text = lower(c.text);
      bool back = false;
      for (const char *word : {"back", "resume", "cancel", "close", "leave"}) back |= begins(text, word);
      play(back ? "ui_back" : "ui_confirm", -6, 1);
    };
  }
  void leave() override { ui_hooks = {}; }
  void frame(double dt) override {
    if (double goal = layer == "in"; inner != goal) {
      inner = toward(inner, goal, dt / LAYER_FADE);
      apply_layers();
    }
    if (release >= 0 && (release -= dt) < 0) ambience("");
    if (tail > 0 && (tail -= dt) <= 0) music.other().stop();
    cross_loop();
  }
};
Ref<Service> service;
} // namespace

void start() { service = tree.root.add<Service>(); }

void play(const std::string &sound, double db, double pitch) {
  if (Service *s = service.get()) s->play(sound, db, pitch);
}
void music(const std::string &track, double fade, bool resume) {
  if (Service *s = service.get()) s->change(track, fade, resume);
}
void music_layer(const std::string &layer, double fade) {
  Service *s = service.get();
  if (!s) return;
  s->layer = layer;
  if (fade > 0) return;
  s->inner = layer == "in";
  s->apply_layers();
}
void ambience(const std::string &bed) {
  if (Service *s = service.get()) s->ambience(bed);
}
void release_ambience() {
  if (Service *s = service.get()) s->release = AMBIENCE_RELEASE;
}
const Rows<DataKey> keys{
  {"music", "$=<tune>: each by its file's name"},
  {"tune.bpm", "beats>=1!: a minute"},
  {"tune.beats_per_bar", "count>=1: if not four"},
  {"tune.loop_start_bar", "bar>=1!: to which it goes back"},
  {"tune.loop_end_bar", "bar>=1!: from here"},
  {"tune.gain_db", "decibels: louder or softer"},
};
} // namespace Audio
