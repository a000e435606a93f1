#include "game/side/room/level.hpp"
#include "engine/core/steps.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hud.hpp"
#include "game/services/leads.hpp"
#include "game/services/options.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/saves.hpp"
#include "game/side/doors/door_look.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/contour.hpp"
#include <cstring>

namespace {
constexpr Cell DOORWAY{9, 3};  // creatures begin no nearer to a way in than this
constexpr Cell FURTHER{14, 4}; // and are moved at most so far away from it
constexpr double LOOK_AHEAD = 40, FALL_LOOK = 64, JUMP_HOLD = 72, BRINK = 12;
constexpr double UNDER_HIM = 97;           // stays in view below him, clear of a boss's bar and words
constexpr double THROWN = 1.05;            // of a jump's speed: who rises faster isn't held back from his view
constexpr double OVER_BAR = 68;            // so far above the lower edge while the view shows him something else
constexpr double ABOVE = 8 * TILE;         // so far a jump may take him out of the picture
constexpr double ASIDE = 140, WITHIN = 48; // so far the view leans toward whom he fights, to have him so far inside it

bool has_bit(char c, int bit) {
  const Legend *l = legend(c);
  return l && l->bits & bit;
}

// Where a saved game goes on, or a dead man; zero for whoever comes by a door.
Vec2 back_at() {
  return GameState::room_entry == "savestate" ? GameState::savestate_pos
    : GameState::room_entry == "checkpoint"   ? GameState::checkpoint("pos", Vec2())
                                              : Vec2{};
}

// Whoever comes in meets nobody at once: creatures near a way in are moved to the like of their place, or left out.
void clear_doorways(Grid &grid) {
  std::vector<Cell> doors;
  if (back_at() != Vec2{}) doors.push_back(cell_of(back_at()));
  for (int y = 0; y < grid.h; y++)
    for (int x = 0; x < grid.w; x++)
      if (has_bit(grid.at(x, y), WAY_IN)) doors.push_back({x, y});
  auto by_door = [&](int x, int y) {
    return std::any_of(
      doors.begin(), doors.end(), [&](Cell d) { return abs(d.x - x) < DOORWAY.x && abs(d.y - y) <= DOORWAY.y; });
  };
  for (int y = 0; y < grid.h; y++)
    for (int x = 0; x < grid.w; x++) {
      char c = grid.at(x, y);
      if (!has_bit(c, CREATURE) || !by_door(x, y)) continue;
      bool floored = grid.is(x, y + 1, SOLID), roofed = grid.is(x, y - 1, SOLID);
      grid.set(x, y, ' ');
      Cell best{-1, -1};
      int least = 1 << 30;
      for (int cy = max(y - FURTHER.y, 0); cy <= min(y + FURTHER.y, grid.h - 1); cy++)
        for (int cx = max(x - FURTHER.x, 0); cx <= min(x + FURTHER.x, grid.w - 1); cx++) {
          int score = abs(cx - x) + 3 * abs(cy - y);
          if (score < least && grid.at(cx, cy) == ' ' && !by_door(cx, cy) && grid.is(cx, cy + 1, SOLID) == floored &&
            grid.is(cx, cy - 1, SOLID) == roofed)
            best = {cx, cy}, least = score;
        }
      if (best.x >= 0) grid.set(best.x, best.y, c);
    }
}
} // namespace

struct Looks {
  RoomLook room;
  DoorLook doors;
  Contour ground, ceiling;
};
Level::Level()
  : looks(std::make_unique<Looks>()), look(looks->room), door_look(looks->doors), ground_line(looks->ground),
    ceiling_line(looks->ceiling) {}
Level::~Level() = default;
Node &node_of(Level &level) { return level; }

void Level::enter() {
  side_level.join(*this);
  if (GameState::current_level.empty()) GameState::current_level = "jungle_crash";
  level_id = GameState::current_level;
  file = room_file(level_id);
  apply_lodge(file);
  grid = file.grid;
  clear_doorways(grid);
  level_size = grid.size();
  GameState::flags.set("room_" + level_id, true);
  GameState::check_lead();
  look = RoomLook(file, GameState::location(GameState::space_location));

  bool placed = false;
  for (const RoomStep *s : in_order<RoomStep>()) {
    if (s->order > RoomStage::SHAPE && !placed) {
      place_cells();
      placed = true;
    }
    s->build(*this);
  }
  if (!placed) place_cells();
}

void Level::leave() {
  side_level.leave(*this);
  Audio::release_ambience();
}

std::string Level::cell_key(Cell c) const { return format("%s:%d:%d", {level_id, c.x, c.y}); }

// Cells.

void Level::place_cells() {
  _counts.clear();
  for (bool creatures : {false, true}) // nothing that stands there hides them
    for (int y = 0; y < grid.h; y++)
      for (int x = 0; x < grid.w; x++) {
        char c = grid.at(x, y);
        if (has_bit(c, CREATURE) != creatures) continue;
        if (c == '=') add_platform({x * TILE, y * TILE, TILE, 10});
        place(c, {x, y});
      }
  for (int y = 0; y < grid.h; y++)
    for (int x = 0, from = -1; x <= grid.w; x++) {
      bool natural = ground_line.has({x, y}) || ceiling_line.has({x, y}), rock = !natural && grid.is(x, y, ROCK);
      if (natural) solids.push_back({x * TILE, y * TILE, TILE, TILE}); // its line is what holds
      if (rock && from < 0) from = x;
      if (!rock && from >= 0) {
        add_solid({from * TILE, y * TILE, (x - from) * TILE, TILE});
        from = -1;
      }
    }
  // Nobody leaves by climbing over its edge, or stands above the view on rock that reaches its top.
  constexpr double ABOVE = 2000;
  auto shut = [&](double x, double w, double bottom) {
    add<Body>([&](Body &b) {
      b.pos = {x + w / 2, (bottom - ABOVE) / 2};
      b.shapes = {Shape::box(w, bottom + ABOVE)};
    });
  };
  for (double x : {-TILE * 1., level_size.x}) shut(x, TILE, level_size.y + ABOVE);
  for (int x = 0, from = 0; x <= grid.w; x++)
    if (x == grid.w || !grid.is(x, 0, ROCK)) {
      if (x > from) shut(from * TILE, (x - from) * TILE, 0);
      from = x + 1;
    }
}

void Level::place(char c, Cell cell) {
  Vec2 at = cell.centre();
  if (c == 'P') spawns.start = at;
  if (c == '[') spawns.left = at;
  if (c == ']') spawns.right = at;
  if (c == 'n' && spawns.first_door == Vec2{}) spawns.first_door = at;
  const Legend *l = legend(c);
  if (!l || !l->make) return;

  Spot s{c, cell, 1, at, "", 0, ""};
  if (l->bits & RUN) {
    s.height = grid.run(cell.x, cell.y);
    if (!s.height) return; // its top cell made it
    s.at.y += (s.height - 1) * TILE / 2.;
  }
  if (l->bits & STANDING) s.at = stand(cell);
  if (*l->list) { // also those that are gone count, so that the others keep their lines
    s.n = _counts[l->list]++;
    s.line = file.line(l->list, size_t(s.n));
  }
  if (l->bits & SAVED) {
    s.key = cell_key(cell);
    if (GameState::collected.has(s.key)) return;
  }
  l->make(*this, s);
}

Vec2 Level::stand(Cell c) const {
  for (int d = 1; d <= 6; d++) {
    if (grid.is(c.x, c.y + d, STANDS)) return Cell{c.x, c.y + d - 1}.centre();
    if (!grid.is(c.x, c.y + d, SEE_PAST)) break;
  }
  return c.centre();
}

Body &Level::add_solid(Rect r) {
  solids.push_back(r);
  return add<Body>([&](Body &b) {
    b.terrain = true;
    b.pos = r.centre();
    b.shapes = {Shape::box(r.w, r.h)};
  });
}

Body &Level::add_platform(Rect r) {
  platforms.push_back(r);
  Body &b = add<Body>([&](Body &b) {
    b.terrain = b.one_way = true;
    b.pos = r.centre();
    b.shapes = {Shape::box(r.w, r.h)};
  });
  drop_through.join(b);
  return b;
}

bool Level::solid_at(Vec2 point) const {
  return std::any_of(solids.begin(), solids.end(), [&](const Rect &r) { return r.has(point); });
}

Vec2 Level::floor_at(Cell cell) const {
  double x = cell.foot().x;
  return {x, ground_line.y(x, cell.y + 1)};
}

Rect Level::piece_rect(std::string_view key) const {
  Recs box = recs(meta(key), 4);
  if (box.empty()) return {};
  double x = box[0].i(0), y = box[0].i(1);
  return {x, y, box[0].i(2) - x + 1, box[0].i(3) - y + 1};
}

// Coming and going.

Vec2 Level::spawn() const {
  auto first = [](std::initializer_list<Vec2> all) {
    for (Vec2 v : all)
      if (v != Vec2{}) return v;
    return Vec2{64, 64};
  };
  Vec2 usual = first({spawns.start, spawns.ship, spawns.first_door, spawns.left, spawns.right});
  // A save of old may name a place outside the room as it is now; but who jumps may be above it.
  Rect room{0, -ABOVE, level_size.x, level_size.y + ABOVE};
  auto inside = [&](Vec2 at) { return room.has(at) ? at : usual; };
  const std::string &entry = GameState::room_entry;
  if (entry == "left") return first({spawns.left, usual});
  if (entry == "right") return first({spawns.right, usual});
  if (entry == "ship") return first({spawns.ship, usual});
  if (entry == "checkpoint") return inside(GameState::checkpoint("pos", usual));
  if (entry == "savestate") return first({inside(std::exchange(GameState::savestate_pos, {})), usual});
  return first({spawns.door, usual});
}

void Level::look_toward(Vec2 at, double secs) {
  _focus_at = at;
  _focus_left = secs;
}

void Level::keep_in_view(Rect r) {
  if (!view) return;
  _top = min(_top, r.y);
  Player *p = player();
  if (!p || _focus_left > 0) return; // it leans there already
  double far = r.centre().x - p->pos.x;
  _aside += sign(far) * clamp(abs(far) + WITHIN - view->seen().w / 2, 0, ASIDE);
}

void Level::apply_zoom() {
  if (!view) return;
  double zoom = file.num("camera_zoom", 1.5);
  double fills = max(VIEW.x / level_size.x, VIEW.y / level_size.y); // nobody sees past the end of a small room
  view->zoom = Options::get_value("wide_view")(false) ? max(zoom, fills) : zoom >= 1.5 ? 2 : 1;
}

Vec2 Level::exit_toward(const std::string &room) const {
  constexpr double FAR = std::numeric_limits<double>::infinity();
  if (room.empty()) return {FAR, FAR};
  for (const Way &w : ways)
    if (w.to == room) return w.at;
  for (bool left : {true, false}) {
    if (meta(left ? "exit_left" : "exit_right") != room) continue;
    int x = left ? 0 : grid.w - 1;
    for (int y = grid.h - 2; y > 0; y--)
      if (!grid.is(x, y, SOLID) && grid.is(x, y + 1, SOLID)) return Cell{x, y}.centre() + Vec2{left ? 24 : -24, -24};
    return {Cell{x, 0}.centre().x, level_size.y / 2};
  }
  return {FAR, FAR};
}

void Level::step(double dt) {
  if (!explorer || leaving) return;
  if (view) steer_camera(dt);
  watch_edges();
}

void Level::watch_edges() {
  if (GameState::_fading) return;     // it would be refused, and the edge shut for good
  if (explorer.get()->_dying) return; // a raft that carries him on saves nobody
  double x = explorer.get()->pos.x;
  bool right = x > level_size.x - BRINK;
  std::string to = right ? meta("exit_right") : x < BRINK ? meta("exit_left") : "";
  if (to.empty()) return;
  leaving = true;
  GameState::enter_room(to, right ? "left" : "right");
}

// The view leans ahead of a runner, down under a faller, and holds still through small jumps.
void Level::steer_camera(double dt) {
  Player &p = *explorer.get();
  Vec2 at = p.world_pos();
  double aside = std::exchange(_aside, 0), ahead = clamp(p.velocity.x / max(p.run_speed, 1), -1, 1) * LOOK_AHEAD;
  _lean = toward(_lean, clamp(ahead + aside, -ASIDE, ASIDE), (60 + abs(aside)) * dt);
  double falls = clamp((p.velocity.y - 320) / 400, 0, 1), drop = falls * FALL_LOOK;
  _drop = toward(_drop, drop, (drop > _drop ? 90 : 150) * dt);
  if (!_held || p.on_floor || at.y > _ground_y || p.velocity.y < THROWN * p.jump_velocity)
    _ground_y = at.y;
  else
    _ground_y = min(_ground_y, at.y + JUMP_HOLD);
  _held = true;
  // The view follows by degrees. In a deep fall it would hang back so far that he sees where he lands as he lands.
  double late = at.y >= _ground_y ? falls * p.velocity.y / view->follow : 0;
  double half = view->seen().h / 2, low = max(at.y + half - level_size.y, 0); // the view's middle lies so far above him
  double rise = min(at.y - low - half - std::exchange(_top, INFINITY), half - UNDER_HIM - low);
  _rise = toward(_rise, rise > 0 ? low + rise : 0, 140 * dt);
  view->pos = {_lean, min(_ground_y - at.y + _drop + late, _rise > 0 ? -_rise : INFINITY)};

  _focus_left -= dt;
  _focus = toward(_focus, _focus_left > 0 ? 1 : 0, (_focus_left > 0 ? 2.5 : 1.6) * dt);
  if (_focus <= 0) return;
  Vec2 to = (_focus_at - at) * .55;
  view->pos += to * (min(1, 360 / max(to.length(), 1)) * ease(_focus, -1.8));
  Vec2 most = view->seen().size() / 2 - Vec2{WITHIN, OVER_BAR}; // nothing holds him meanwhile: he stays in the picture
  view->pos = {clamp(view->pos.x, -most.x, most.x), clamp(view->pos.y, -most.y, most.y)};
}

namespace {
// He looks into the room, not back at the door or the edge that he came by.
int looks_in(const Level &l, Vec2 at) {
  constexpr int NEAR = 6;
  Cell c = cell_of(at - Vec2{0, TILE}); // a step ahead is no wall
  auto open = [&](int way) {
    for (int n = 1; n < NEAR; n++)
      if (int x = c.x + n * way; x < 0 || x >= l.grid.w || l.grid.is(x, c.y, SOLID)) return n;
    return NEAR;
  };
  return open(1) < open(-1) ? -1 : 1;
}

void spawn_explorer(Level &l) {
  bool natural = !l.ground_line.runs.empty() || !l.ceiling_line.runs.empty();
  Player &p = l.add<Explorer>([&](Explorer &p) {
    p.pos = l.spawn();
    p.facing = p._move_facing = looks_in(l, p.pos);
    p.z = 2;
    if (natural) { // feet that keep to slopes
      p.snap = 14, p.steepest = deg(54);
      p.shapes = {Shape::poly({{-10, -15}, {10, -15}, {10, 12}, {7, 15}, {-7, 15}, {-10, 12}})};
    }
  });
  p.set_fall_limit(l.level_size.y + 200);
  l.explorer = &p;
  l.view = &p.add<Camera>([&](Camera &c) {
    c.follow = 9;
    c.limits = {{}, l.level_size};
  });
  SHAKE::attach(*l.view);
  l.apply_zoom();
}

// By now the HUD stands.
void show_name(Level &l) {
  std::string name = l.meta("name", GameState::location(GameState::space_location)("name", title_case(l.id())));
  for (Hud *h : hud) h->level_name = name;
  toast(name, true);
}

// Scenes of the story begin a moment after the room shows, unless it is left by then.
void play_story(Level &l) {
  std::string scene = l.meta("enter_cutscene");
  if (scene.empty() || GameState::flags.has("seen_" + scene)) return;
  after(l, .5, [=] { GameState::play_cutscene(scene); });
}

void build_machines(Level &l) {
  for (const RoomSetting &m : rows<RoomSetting>())
    if (m.build && l.has(m.key))
      m.build(l, recs(m.many() ? join(l.file.list(m.key), ";") : l.meta(m.key), KeyForm(m.form).needed));
}

const Rows<RoomStep> steps{
  {"explorer", RoomStage::EXPLORER, spawn_explorer},
  {"name", RoomStage::EXPLORER, show_name},
  {"rules", RoomStage::RULES, [](Level &l) { GameState::note_room(l.id()); }},
  {"machines", RoomStage::AIR, build_machines, "sunbeams"},
  {"save", RoomStage::SAVE, [](Level &) { GameState::autosave(); }},
  {"story", RoomStage::STORY, play_story},
};
const Rows<Legend> cells{{"#", "rock"}, {" ", "open air"},
  {".", "open air that keeps floor and ceiling beside it level and bare"},
  {"=", "a ledge that one jumps through and drops through"}, {"P", "where a new arrival stands", GROUNDED},
  {"[", "where one arrives from the left edge", GROUNDED | WAY_IN},
  {"]", "where one arrives from the right edge", GROUNDED | WAY_IN}};
const Rows<RoomSetting> settings{{.key = "name",
                                   .form = "|: shown to whoever comes in",
                                   .wrong = [](const RoomFile &, const Rec &r) -> std::string {
                                     return holds(r.w(0), " - ") ? "" : "a name is written \"World - Room\"";
                                   }},
  {"camera_zoom", "zoom>=1: how near one sees it, 1.5 unless said"}, {"exit_left", "$way: where its left edge leads"},
  {"exit_right", "$way: where its right edge leads"},
  {"enter_cutscene", "$cutscene: plays when one comes in for the first time"}};
const Rows<WordList> words{{"cutscene", [] { return keys_of(GameState::data("story")["cutscenes"]); }}};
const Rows<Scene> here{{GameState::SIDE_SCENE, [] { return std::unique_ptr<Node>(make<Level>()); }}};
} // namespace
