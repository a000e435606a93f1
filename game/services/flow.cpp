// The way between scenes: who may change them, what a landing clears, and the fade that hides the switch.
#include "game/services/flow.hpp"
#include "engine/render/draw.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/services/documents.hpp"
#include "game/services/events.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/leads.hpp"
#include "game/services/message_log.hpp"
#include "game/services/news.hpp"
#include "game/services/planes.hpp"
#include "game/services/saves.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/objects/recall_pad.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace GameState {
// Moves the game from one scene to another behind a fade to black. A move such as enter_level()
// first asks may_move(), then writes its changes to the record and ends in _change_scene(), which
// sets _fading and hands the scene to the Fader. The Fader darkens the view, has the tree build
// the scene, waits a few frames, clears _fading and runs what after_fade() has queued. Moves are
// refused while _fading is set, so nothing may be written before may_move() has agreed.
std::string current_scene;
// First in, first out: after_fade() fills it, Fader::frame() works it off and forget_moves()
// empties it.
static std::vector<std::function<void()>> waiting;

namespace {
constexpr double FADE_OUT = .18, FADE_IN = .24;
constexpr int FRAMES_TO_LOAD = 3;

// Black blocks of four pixels, in the order of a 4 x 4 dither.
const char *DITHER = R"(
uniform float progress;
vec4 paint() { return vec4(0, 0, 0, progress >= 0.999 || progress >= dither(floor(frag / 4.0)) + 0.03125 ? 1 : 0); }
)";

// progress runs from 0, where nothing is drawn, to 1, where all is black.
struct Fader : Node {
  Material veil{shader("fade", DITHER)};
  double progress = 0;
  int loading = 0; // frames until the new scene shows
  Anim moves;

  Fader() {
    plane = Plane::FADE;
    pausing = ALWAYS;
  }
  void set(double k) { veil.set("progress", progress = k); }

  void change(const Scene *to, const std::string &name) {
    // A fade-in may still be running, since _fading is cleared when it begins. If it went on, it
    // would pull progress back towards 0.
    moves.stop();
    auto open = [this, to, name] {
      tree.change([to, name] {
        // Set only when the tree makes the new scene, so on_foot() and in_space() still answer for
        // the old one while it darkens.
        current_scene = name;
        return to->make();
      });
      loading = FRAMES_TO_LOAD;
    };
    if (!tree.scene) return open(); // the game has just begun: what it begins with comes out of the dark by itself
    // The time is cut to what is left to darken: from a progress of .5 it takes .18 * .5 = .09
    // seconds. From 1 nothing is left, and .01 is the least it takes.
    moves = anim(*this, {.real = true})
              .to(max(FADE_OUT * (1 - progress), .01), [this, from = progress](double k) { set(mix(from, 1, k)); })
              .then(open);
  }
  void frame(double) override {
    // At 0 nothing is loading. After open() has set 3, two calls bring it to 2 and 1 and return;
    // the third reaches 0 and goes on.
    if (!loading || --loading) return;
    // Cleared before the queue runs, or may_move() would refuse the very moves that waited for
    // this.
    _fading = false;
    moves = anim(*this, {.real = true}).to(FADE_IN, [this, from = progress](double k) { set(mix(from, 0, k)); });
    while (!_fading && !waiting.empty()) { // one that moves on lets the others wait for where it leads
      // Taken out of the queue before it is called: the action may queue another or go to the
      // title, which clears the queue, and that would destroy a function still running.
      auto action = std::move(waiting.front());
      waiting.erase(waiting.begin());
      action();
    }
  }
  void draw(Draw &d) override {
    if (progress > 0) d.shaded({0, 0, VIEW.x, VIEW.y}, veil);
  }
};
Ref<Fader> fader;

// Asked before anything else of a move happens, so that a refused one leaves no trace.
bool may_move() {
  tree.paused = false;
  if (!_fading) hold_save();
  return !_fading;
}

// The room is written first because _change_scene() already reads current_level for its log line.
void move_to(const char *scene, const std::string &room, const std::string &entry) {
  current_level = room;
  room_entry = entry;
  _change_scene(scene);
}
} // namespace

// The caller owns the node. _change_scene() reaches it through the Ref kept here, so this has to
// run before the first change of scene.
std::unique_ptr<Node> make_fader() {
  auto f = make<Fader>();
  fader = f.get();
  return f;
}

void after_fade(std::function<void()> action) {
  if (_fading)
    waiting.push_back(std::move(action));
  else
    action();
}

void forget_moves() { waiting.clear(); }

// False means that a fade was under way and the move is refused. Going to the title also drops the
// queued actions, so that none of them leads out of it again.
bool _change_scene(const std::string &scene) {
  tree.paused = false;
  if (_fading) return false;
  const Scene *to = row<Scene>(scene);
  if (!to) return _change_scene(TITLE_SCENE); // a way that leads nowhere ends there
  if (scene == TITLE_SCENE) forget_moves();
  log(LogKind::GAME, "Scene: " + scene + (scene == SIDE_SCENE ? "  room: " + current_level : ""));
  _fading = true;
  fader.get()->change(to, scene);
  return true;
}

// Splits at the first colon: "level:dock" gives the kind "level" and the id "dock". Without a
// colon the whole text is the kind and the id is empty, so "space" keeps the current place and
// "title" falls through to the last branch.
void go_to(const std::string &target) {
  size_t colon = target.find(':');
  std::string kind = target.substr(0, colon), id = colon == std::string::npos ? "" : target.substr(colon + 1);
  if (kind == "level")
    enter_level(id);
  else if (kind == "space")
    enter_space(id);
  else if (kind == "cutscene")
    play_cutscene(id);
  else if (kind == "system")
    jump_to(id);
  else
    _change_scene(TITLE_SCENE);
}

void enter_level(const std::string &level_id) {
  if (!may_move()) return;
  ground_health = -1;
  // Holds no pos, so checkpoint_is() answers false for every point until set_checkpoint() stores
  // one.
  checkpoint = Value::dict({{"level", level_id}});
  move_to(SIDE_SCENE, level_id, "");
}

// exchange() passes the landing mark on and clears it in one step, so after land_on() only the
// first room built is reported as a fresh landing.
void note_room(const std::string &level_id) {
  tell(&Activity::arrived, level_id, std::exchange(_fresh_landing, false));
}

void enter_room(const std::string &level_id, const std::string &entry) {
  if (!may_move()) return;
  tell(&Activity::moved, current_level, level_id);
  move_to(SIDE_SCENE, level_id, entry);
}

// Where it leads is settled in order: the surtr_rising cutscene, then the place's "through" target
// if its flag is set, then its own room. Each of these asks may_move() again, so no fade may be
// started before that point.
void land_on(const std::string &location_id) {
  if (!may_move()) return;
  space_location = location_id;
  for (const Field &f : fields())
    if (f.flags & LANDING) f.reset();
  _fresh_landing = true;
  Value place = location(location_id);
  MessageLog::forget(place("name", "") + ": "); // how one finds it is told no more
  tell(&Activity::landed, location_id);

  std::string through = by_now(place, "through");
  if (surtr_due(location_id)) return play_cutscene("surtr_rising");
  if (!through.empty() && flags.has(place("through_flag", ""))) return go_to(through);
  enter_level(place("level", ""));
}

void enter_space(const std::string &location_id) {
  if (!may_move()) return;
  tell(&Activity::lifted);
  // An empty id keeps both place and system. If the place names no system, the current one stays.
  if (!location_id.empty()) {
    space_location = location_id;
    current_system = location(location_id)("system", current_system);
  }
  _change_scene(SPACE_SCENE);
}

void jump_to(const std::string &system_id) {
  if (!may_move()) return;
  current_system = system_id;
  space_location = "";
  tell(&Activity::jumped, system_id);
  flags.set("visited_" + system_id, true);
  // The last system's anomaly goes either way: an arena gets none, and roll_anomaly() clears the
  // old one before it rolls.
  if (system_info(system_id).has("arena"))
    anomaly = Value::dict();
  else
    roll_anomaly(system_id);
  _change_scene(SPACE_SCENE);
}

void quick_start_space() {
  if (!may_move()) return;
  // Comes after may_move(), so a refused start doesn't wipe the running game, and before the
  // gifts, since it puts fields back to their starting values.
  reset();
  save_slot = 0;
  for (const char *flag : {"has_ship", "artifact", "seen_blockade"}) flags.set(flag, true);
  ground_weapons = Value::list({"blaster"});
  credits = 1500;
  items = Value::dict({{"repair_kit", 2}, {"medkit", 1}});
  enter_space(space_location);
}

void play_cutscene(const std::string &cutscene_id) {
  if (!may_move()) return;
  pending_cutscene = cutscene_id;
  _change_scene(CUTSCENE_SCENE);
}

void finish_cutscene(const std::string &cutscene_id) {
  const Value &scene = data("story")["cutscenes"][cutscene_id];
  std::string seen = "seen_" + cutscene_id;
  // Guards the gifts only. A second showing adds no credits or items, while the grant_flags
  // further down are set every time.
  if (!flags(seen, false)) { // some are shown again and again; what they give is given once
    if (std::string gun = scene("grant_ground_weapon", ""); !gun.empty()) give_ground_weapon(gun, false);
    if (std::string ship = scene("grant_ship", ""); !ship.empty()) {
      ship_id = ship;
      owned.set(ship, true);
      flags.set("has_ship", true);
    }
    credits += scene("grant_credits", int64_t(0));
    for (auto &[item, count] : scene["grant_items"].items()) add_item(item, count(1));
  }
  flags.set(seen, true);
  for (const std::string &flag : scene["grant_flags"].texts()) flags.set(flag, true);
  // An empty or skipped one ends while its own scene still fades in.
  after_fade([next = scene("next", "title")] { go_to(next); });
}

void set_checkpoint(Vec2 pos) {
  checkpoint = Value::dict({{"level", current_level}, {"pos", pos}});
  autosave();
}
bool checkpoint_is(Vec2 pos) {
  // Points less than 1 apart count as the same, so the positions needn't match exactly.
  return checkpoint("level", "") == current_level && checkpoint.has("pos") &&
    distance(checkpoint("pos", Vec2()), pos) < 1;
}

void return_to_checkpoint() {
  if (!may_move()) return;
  ground_health = -1;
  move_to(SIDE_SCENE, checkpoint("level", current_level), "checkpoint");
}

// The recall flare calls the ship's beam from anywhere but a boss's den.

static std::string recall_flare_blocked() {
  // Checked ahead of first_of(), which works out all its rows: p->health would be read there even
  // with p null.
  Level *room = level();
  Player *p = player();
  if (!room || !p) return "The flare only takes on solid ground.";
  // When several apply, the order decides: in a boss's room during an escape he reads the line
  // about the boss.
  return first_of(
    {{room->has("boss"), "The flare sputters and dies back. Something in this place is drowning out your ship's beam."},
      {escape_running(), "The flare can't find the beam through the alarms. Run."},
      {_fading || p->controls_locked || p->health <= 0, "Not now."},
      {current_level == location(space_location)("level", ""), "Your ship is right here."}});
}
FIELD(std::string, _flare_burns, "", LANDING | UNSAVED); // in this room: whoever is blown out of it keeps his flare
bool use_recall_flare() {
  if (items(RECALL_FLARE, 0) <= 0) return false;
  if (std::string why = recall_flare_blocked(); !why.empty()) {
    toast(why);
    return false;
  }
  // Only marks the room. The flare itself is spent in recall_to_ship(), if current_level is still
  // the same by then.
  _flare_burns = current_level;
  beam_away(player());
  toast("The flare burns white. Your ship's beam finds you.");
  return true;
}
void recall_to_ship() {
  if (!_fading) hold_save(); // whoever quits on the way is back where he was, with his flare
  // exchange() clears the mark as well, so one burning flare is never taken twice. A recall
  // without a flare finds the mark empty, which matches no named room.
  if (std::exchange(_flare_burns, "") == current_level) use_item(RECALL_FLARE);
  std::string room = location(space_location)("level", "");
  // A place without a room of its own has nowhere to set him down, so he goes to space there.
  if (room.empty()) return enter_space(space_location);
  if (!may_move()) return;
  checkpoint = Value::dict({{"level", room}});
  move_to(SIDE_SCENE, room, "ship");
}
const Rows<DataKey> keys{
  {"story.cutscenes", "$=<cutscene>: each by its id"},
  {"cutscene.next", "$target: where it leads; to the title otherwise"},
  {"cutscene.grant_flags", "$...: set afterwards"},
  {"cutscene.grant_credits", "credits: given once"},
  {"cutscene.grant_items", "$item=count: the same"},
  {"cutscene.grant_ship", "$part: the same"},
  {"cutscene.grant_ground_weapon", "$gun: the same"},
  {"place.through", "$target: where one lands in place of a room, once..."},
  {"place.through_later", "$condition=$target: and instead, once that is true"},
  {"place.through_flag", "$: ...this flag is set"},
};
// Lists targets for go_to(): a room "dock" from the "room" list becomes "level:dock". A kind added
// to go_to() needs its pair here too.
const Rows<WordList> words{{"target", [] {
                              std::vector<std::string> all{"space"};
                              for (auto [kind, words] : {std::pair{"level", "room"}, {"space", "place"},
                                     {"cutscene", "cutscene"}, {"system", "system"}})
                                for (const std::string &id : row<WordList>(words)->all())
                                  all.push_back(format("%s:%s", {kind, id}));
                              return all;
                            }}};
} // namespace GameState
