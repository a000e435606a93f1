/*
 * Drives the game's services from outside and checks what a player would hear or read: the
 * loudness of effects and music, stored settings, button prompts and the developer's keys. Sound
 * tests go through Levels, which makes files of constant amplitude in a folder of its own, turns
 * that folder into the root and reads one sample of the mix after a given time. Other tests send
 * keys, device events or settings and compare the texts that come of it. Audio, options and the
 * node tree are shared by the whole program, so the order of set-up matters.
 */
#include "engine/ui/ui.hpp"
#include "game/fx/cue.hpp"
#include "game/services/actions.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/documents.hpp"
#include "game/services/hero.hpp"
#include "game/services/options.hpp"
#include "game/services/ships.hpp"
#include "tests/started.hpp"
#include "tests/studio.hpp"
#include <SDL.h>

using doctest::Approx;

namespace {
// Sounds that are only a steady level, so that one can hear which of them play, and how loud.
struct Levels {
  // Members are initialised before the constructor's body runs, so this holds the root from before
  // the change; the destructor hands it back.
  std::string was = files::root();
  Studio studio;
  App app;
  Levels() {
    GameState::data("music"); // of the game, not of this folder
    files::set_root(studio.folder);
    Audio::start();
    // 0 dB is a factor of 1, so a sound is heard at just the level that its file was made with.
    for (const char *bus : {"Music", "SFX"}) audio::volume(bus, 0);
  }
  ~Levels() { files::set_root(was); }
  // Four seconds outlast the checks that follow at once; waiting 4.5 s lets a sound run out before
  // the next case.
  void make(const std::string &file, double level, double secs = 4) {
    studio.make("audio/" + file + ".wav", SF_FORMAT_WAV | SF_FORMAT_FLOAT, secs, [=](int) { return level; });
  }
  // Runs the game for the given seconds, mixes .02 s more and takes the last sample. Constant
  // levels simply add up, so two sounds of .1 give .2. The .02 s count as time passed, too.
  double heard(double after = 0) {
    app.run(after);
    return audio::advance(.02).back();
  }
};
} // namespace

TEST_CASE("effects stand in for others, and a burst of the same one sounds once") {
  Levels l;
  l.make("sfx/impact", .1);
  l.make("sfx/ui_tick", .02);
  l.make("sfx/plink", .005);
  struct Case {
    std::vector<std::string> ids;
    double heard;
  };
  // Only three files exist, so a level tells which of them stood in: "thunder" gives .1, that of
  // impact. "blaster" has no file to fall back on, and a path instead of a name finds nothing. Two
  // different effects add up to .2 even if both use impact, while three calls for the same one in
  // a single frame stay at .1.
  for (const Case &c :
    {Case{{"thunder"}, .1}, {{"talk"}, .02}, {{"ui_tick"}, .02}, {{"charge_up"}, .005}, {{"blaster"}, 0},
      {{"../sfx/impact"}, 0}, {{"thunder", "stone_break"}, .2}, {{"impact", "impact", "impact"}, .1}}) {
    CAPTURE(join(c.ids, " "));
    l.app.run(4.5);
    for (const std::string &id : c.ids) Audio::play(id);
    CHECK(l.heard() == Approx(c.heard));
  }
  l.app.run(4.5);
  // The twenty calls lie .05 s apart, too far to count as one burst, and all fall within a second,
  // so none of the 4 s sounds has ended: without a limit they would add up to .4 and not .32.
  for (int i = 0; i < 20; i++, l.app.run(.05)) Audio::play("talk");
  CHECK(l.heard() == Approx(16 * .02)); // the newest sixteen
}

TEST_CASE("what happens beyond the picture is heard from afar, and what has no place everywhere") {
  Levels l;
  l.make("sfx/plink", .1);
  Node &him = tree.root.add<Node>();
  tree.scene = &him;
  him.pos = {5000, 500};
  steered.join(him);
  // Seen from him the sounds lie 600, 1900 and 4000 away: full, a tenth, silent. The empty Vec2
  // stands for "no place"; taken as a point it would be some 5000 away and silent, too.
  for (auto [at, heard] : {std::pair{Vec2{5600, 500}, .1}, {{3100, 500}, .01}, {{1000, 500}, 0}, {{}, .1}}) {
    CAPTURE(at.x);
    play({.snd = {{"plink"}}}, at);
    CHECK(l.heard() == Approx(heard));
    l.app.run(4.5);
  }
  tree.scene = nullptr;
}

TEST_CASE("music changes over, and comes back to where it was left") {
  Levels l;
  l.make("music/calm", .1);
  // The level rises from 0 to 1 over 20 s, so what is heard tells the position in the track: .3
  // means 6 s.
  l.studio.make("audio/music/grows.wav", SF_FORMAT_WAV | SF_FORMAT_FLOAT, 20, [](int i) { return i / 44100. / 20; });
  Audio::music("calm", 0);
  CHECK(l.heard() == Approx(.1));
  Audio::music("", 2);
  CHECK(Audio::current_music == "");
  double half = l.heard(.8);
  CHECK(half < .1);
  CHECK(half > .001);
  CHECK(l.heard(.9) == 0);
  Audio::music("grows", 0);
  // doctest takes epsilon of 1 plus the value, so .02 allows about .026 here, half a second of the
  // track.
  CHECK(l.heard(6) == Approx(6 / 20.).epsilon(.02));
  Audio::music("calm", 0);
  CHECK(l.heard(1) == Approx(.1));
  // With true the track goes on where it was left: 6 s and one more give 7. The second in which
  // "calm" played doesn't count.
  Audio::music("grows", 0, true);
  CHECK(l.heard(1) == Approx(7 / 20.).epsilon(.02));
  // Asking for the track that is already playing changes nothing; a fresh start would be heard as
  // 1 / 20.
  Audio::music("grows", 0);
  CHECK(l.heard(1) == Approx(8 / 20.).epsilon(.02));
}

TEST_CASE("what crosses the end of a loop rings out over its start") {
  Levels l;
  // Four beats to a bar, and bars count from 1: at 120 bpm a bar lasts 2 s, and a loop_end_bar of
  // 9 puts the end at 16 s.
  double bar = 4 * 60 / GameState::data("music")["alarm"]("bpm", 0.);
  double end = bar * (GameState::data("music")["alarm"]("loop_end_bar", 0.) - 1);
  l.studio.make("audio/music/alarm.wav", SF_FORMAT_WAV | SF_FORMAT_FLOAT, end + 3,
    [=](int i) { return i / 44100. < end ? .1 : .03; });
  Audio::music("alarm", 0);
  CHECK(l.heard(end - .1) == Approx(.1));
  // This moment lies just past the loop's end: the start (.1) sounds again while the tail (.03)
  // still rings, which makes .13.
  CHECK(l.heard(.2) == Approx(.13));
  CHECK(l.heard(2) == Approx(.1));
  audio::advance(end + 3); // without a frame in between, as while the window is minimised
  CHECK(l.heard(.1) == Approx(.1));
}

TEST_CASE("layered music moves from one stem to the other") {
  Levels l;
  l.make("music/cave", .1, 10);
  l.make("music/cave_in", .02, 10);
  Audio::music("cave", 0);
  CHECK(l.heard() == Approx(.1).epsilon(.01));
  Audio::music_layer("in");
  // Halfway through an equal-power crossfade both stems stand at sqrt(.5): .1 and .02 together
  // give .12 * .707, about .085.
  CHECK(l.heard(Audio::LAYER_FADE / 2) == Approx(.12 * std::sqrt(.5)).epsilon(.05));
  CHECK(l.heard(Audio::LAYER_FADE) == Approx(.02).epsilon(.01));
  Audio::music_layer("out", 0);
  CHECK(l.heard(.2) == Approx(.1).epsilon(.01));
}

TEST_CASE("a bed of ambience outlives the way to the next room, if that wants it, too") {
  Levels l;
  l.make("ambience/wind", .1);
  l.make("ambience/rain", .2);
  double full = std::pow(10, -9 / 20.);
  Audio::ambience("wind");
  CHECK(l.heard(1.3) == Approx(.1 * full));
  // Released ambience keeps sounding for a while, so that the next room can claim it. Here that
  // happens after one second, and the wind goes on at full level.
  Audio::release_ambience();
  l.app.run(1);
  Audio::ambience("wind");
  CHECK(l.heard(3) == Approx(.1 * full));
  Audio::ambience("rain");
  CHECK(l.heard(1.25) < .01); // the one is gone before the other comes
  CHECK(l.heard(1.3) == Approx(.2 * full));
  // Nobody claims the rain this time: after 1.4 s it is still whole, 1.5 s later it is gone.
  Audio::release_ambience();
  CHECK(l.heard(1.4) == Approx(.2 * full));
  CHECK(l.heard(1.5) == 0);
}

TEST_CASE("buttons sound by what they say") {
  Levels l;
  l.make("sfx/ui_tick", .001);
  l.make("sfx/ui_confirm", .1);
  l.make("sfx/ui_back", .2);
  UiRoot &ui = tree.root.add<UiRoot>();
  double quiet = std::pow(10, -6 / 20.);
  // "Back" and "close" count in capitals or not, but as words: "Feedback" merely ends in one and
  // gets the sound of confirming, as does a button without text.
  for (auto [text, level] : {std::pair{"Back to the ship", .2}, {"CLOSE", .2}, {"Feedback", .1}, {"", .1}}) {
    CAPTURE(text);
    Control &b = ui.root.add(Control::BUTTON, text, [] {});
    // The press changes the text, so the sound has to be chosen from what the button said before;
    // otherwise "Feedback" would sound like "Back".
    b.press = [&] { b.text = "Back"; };
    ui.grab(&b);
    CHECK(l.heard() == Approx(.001 * std::pow(10, -10 / 20.)));
    l.app.run(4.5);
    l.app.press("ui_accept");
    CHECK(l.heard() == Approx(level * quiet));
    l.app.run(4.5);
  }
}

TEST_CASE("every sound of the game is well made") {
  for (const std::string &name : files::list("audio/sfx", ".wav")) {
    CAPTURE(name);
    SF_INFO info{};
    SNDFILE *file = sf_open((files::root() + "/audio/sfx/" + name).c_str(), SFM_READ, &info);
    REQUIRE(file);
    CHECK(info.channels == 1);
    std::vector<float> all(size_t(info.frames));
    sf_readf_float(file, all.data(), info.frames);
    sf_close(file);
    double most = 0, sum = 0;
    for (float v : all) most = max(most, abs(v)), sum += v;
    CHECK(most > .1);
    CHECK(most < .99);
    // The mean of a sound should lie near zero; a constant offset wastes headroom and clicks at
    // both ends.
    CHECK(abs(sum / double(all.size())) < .001);
    CHECK(abs(all.front()) < .1); // neither its start nor its end clicks
    CHECK(abs(all.back()) < .001);
    CHECK(info.frames < 3 * info.samplerate);
  }
}

TEST_CASE("settings outlive the program, and a damaged file only loses what it lacks") {
  Started s;
  Options::start();
  CHECK(Options::get_value("particles") == "high");
  CHECK(!Options::get_value("nonsense"));
  Options::set_value("particles", "low");
  Options::set_value("music", .5);
  // An unknown key, a text where a truth value belongs, a whole number for a fraction and a word
  // cut short. Only the number is taken; the two switches fall back to true, and the unknown key
  // vanishes.
  user::write(
    "settings.cfg", *user::read("settings.cfg") + "\nnonsense=3\nscreen_fx=\"yes\"\nsfx=0\nbright_flashes=fal");
  GameState::difficulty = "hard";
  // Starting again stands for a new run of the program: values come from the file, and the
  // difficulty set by hand above is overwritten.
  Options::start();
  CHECK(Options::get_value("particles") == "low");
  CHECK(Options::get_value("music") == .5);
  CHECK(Options::get_value("sfx") == 0.);
  CHECK(Options::get_value("screen_fx") == true);
  CHECK(Options::get_value("bright_flashes") == true);
  CHECK(!Options::get_value("nonsense"));
  CHECK(GameState::difficulty == "easy");
}

TEST_CASE("volumes lie over the buses' own levels") {
  Started s;
  Levels l;
  l.make("music/calm", .1, 30);
  Options::start();
  Audio::music("calm", 0);
  double full = .1 * std::pow(10, Audio::MUSIC_VOLUME_DB / 20);
  // The option is a plain factor on top of the bus's level, so .5 halves the amplitude. The last
  // case shows that music muted with 0 comes back.
  for (auto [value, part] : {std::pair{1., 1.}, {.5, .5}, {0., 0.}, {1., 1.}}) {
    Options::set_value("music", value);
    CHECK(l.heard() == Approx(full * part));
  }
}

TEST_CASE("prompts follow the device in use") {
  Started s;
  Options::start();
  UiRoot &ui = tree.root.add<UiRoot>();
  Control &hint = ui.root.add(Control::LABEL), &gone = ui.root.add(Control::LABEL);
  Controls::bind(hint, "{back}: back", "Press {back}");
  Controls::bind(gone, "{jump}");
  // A bound control may go away before its prompt changes; the later switches of device must not
  // write to it.
  gone.free();
  s.app.steps(1);
  int changes = 0;
  Controls::changed.on(ui, [&] { changes++; });
  struct Case {
    const char *what;
    Event event;
    const char *shows;
  };
  // The cases build on each other, as the device in use carries over. A stick counts beyond a
  // threshold between .45 and .6, in either direction; mouse movement and a key let go don't
  // count.
  for (const Case &c : {Case{"a key", {.kind = Event::KEY, .code = KEY_P, .down = true}, "Esc: back"},
         {"a drifting stick", {.kind = Event::AXIS, .value = .45}, "Esc: back"},
         {"a stick", {.kind = Event::AXIS, .value = -.6}, "Press B"},
         {"the mouse moves", {.kind = Event::MOVE, .at = {3, 3}}, "Press B"},
         {"a key is let go", {.kind = Event::KEY, .code = KEY_P}, "Press B"},
         {"a click", {.kind = Event::MOUSE, .code = MOUSE_LEFT, .down = true}, "Esc: back"},
         {"a pad is plugged in", {.kind = Event::DEVICE, .down = true}, "Press B"},
         {"the last pad is gone", {.kind = Event::DEVICE}, "Esc: back"}}) {
    CAPTURE(c.what);
    input::send(c.event);
    CHECK(hint.text == c.shows);
  }
  // The stick, the click, the pad plugged in and the last pad gone: events that leave the device
  // as it was send no signal.
  CHECK(changes == 4);
}

TEST_CASE("a pad whose lower button is a B is spoken of by its own letters") {
  Started s;
  Options::start();
  input::pump();
  SDL_VirtualJoystickDesc pad{};
  pad.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION, pad.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
  pad.naxes = 6, pad.nbuttons = 15, pad.vendor_id = 0x057e, pad.product_id = 0x2009;
  int index = SDL_JoystickAttachVirtualEx(&pad);
  input::pump();
  REQUIRE(Controls::pad());
  // Only names in braces are replaced, so the "A" of "A word" stays. The triggers keep their name,
  // whatever the letters on the face buttons.
  CHECK(Controls::text("{jump} jumps, {dash} dashes, {fire} fires. A word.") == "B jumps, Y dashes, RT fires. A word.");
  // Both letters are exchanged in one go, and only where they stand alone: "LB" keeps its B.
  CHECK(Controls::pick("", "A: choose   B: leave   LB, LS") == "B: choose   A: leave   LB, LS");
  SDL_JoystickDetachVirtual(index);
  input::pump();
  CHECK(Controls::text("{jump}", true) == "A");
}

TEST_CASE("names and pictures of buttons take the place of actions") {
  Started s;
  struct Case {
    const char *line, *keyboard, *pad;
  };
  // Without a pad text the line is expected to stay as it is on both devices. Names must match
  // exactly, without spaces or capitals; of double braces only the inner pair goes, and an open
  // brace is plain text.
  for (Case c : {Case{"{jump} or {fire} to continue", "Space or Left click to continue", "A or RT to continue"},
         {"Walk: {move}", "Walk: A / D", "Walk: LS"},
         {"{dance} {Jump} { jump } {}", "{dance} {Jump} { jump } {}", nullptr}, {"{{jump}}", "{Space}", "{A}"},
         {"{jump", "{jump", nullptr}}) {
    CHECK(Controls::text(c.line, false) == c.keyboard);
    CHECK(Controls::text(c.line, true) == (c.pad ? c.pad : c.keyboard));
  }
  Control line(Control::RUNS);
  CHECK(Controls::render(line, "{move} walks") == "A / D walks");
  // Two pictures and two texts: A, " / ", D, " walks".
  REQUIRE(line.runs.size() == 4);
  CHECK(line.runs[0].pic == Controls::glyph("A", false));
  CHECK(line.runs[1].text == " / ");
  CHECK(line.runs[3].text == " walks");
  CHECK(!(Controls::glyph("A", true) == Controls::glyph("A", false)));
}

namespace GameState {
TEST_CASE("the developer's keys") {
  Started s;
  std::string was = difficulty;
  for (int i = 0; i < 2; i++) s.app.key(KEY_F1);
  CHECK(credits == 20000);
  CHECK(relics == 60);
  CHECK(items("keelstone", 0) == 200);
  CHECK(ground_weapons.size() == data("ground_weapons").size());
  CHECK(equipped("jump", "") == "longhaul_drive");
  CHECK(int(equipped["utility"].size()) == utility_slots());
  CHECK(fuel == fuel_capacity());
  // Three presses go once round the difficulties and end where they began.
  for (int i = 0; i < 3; i++) s.app.key(KEY_F2);
  CHECK(difficulty == was);
  CHECK(begins(s.said.back(), "Difficulty: "));
  tree.paused = true; // they work in a pause, too
  god_mode = false;
  s.app.key(KEY_F3);
  CHECK(god_mode);
  s.app.key(KEY_F3);
  CHECK(!god_mode);
  s.app.key(KEY_F9);
  CHECK(s.said.back() == "No save state 'quick'. Press F5 or type 'state save quick' first.");
  tree.paused = false;
  s.enter("jungle_crash");
  s.app.key(KEY_F5);
  credits = 5;
  // Loading swaps the scene first, so at this moment the last message is still the one about
  // saving; the credits return with the loaded state.
  s.app.key(KEY_F9);
  CHECK(begins(s.said.back(), "Saved state"));
  s.app.run(1);
  CHECK(begins(s.said.back(), "Loaded state")); // once the new scene can show it
  CHECK(credits == 20000);
}
} // namespace GameState
