// What the explorer carries, told for some seconds whenever it changes; and beside the health what is at hand, what is
// charging and what is running out.
#include "game/activities/fervor.hpp"
#include "game/activities/omens.hpp"
#include "game/activities/shrine.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/fx/pix.hpp"
#include "game/services/arts.hpp"
#include "game/services/controls.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/jobs.hpp"
#include "game/services/mods.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/tonics.hpp"
#include "game/side/player/player.hpp"
#include "game/ui/badges.hpp"
#include "game/ui/icons.hpp"
#include "game/ui/side_hud.hpp"

using Controls::name_of;

namespace {
constexpr double INFO_SHOW = 6, INFO_FADE = .8; // seconds, the second of the first
constexpr double INFO_THIN = .2;                // how much of it stays over the explorer and over creatures
constexpr double INFO_WIDTH = 620;              // of its text: late in the game the gear fills a screen's width
constexpr Color TITLE = "#f0d48a", LABEL = "#93a6c4", HINT = "#8e96aa", WARNING = "#ff7a6a";
constexpr double FLASH = .35, GLOW = .6;
constexpr double ENDS_SOON = 10; // seconds: a tonic blinks

// The hint is kept ready to print, with its space and brackets; the icon may be empty but must not
// be null, since refresh_info() looks at its first letter.
struct Line {
  std::string label, value, hint; // "Medkits", "3", "(H)"
  const char *icon = "";          // in place of the label
};
} // namespace

// --- The panel

namespace GameState { // its rules are asked by their bare names
namespace {
const Value &gun(const std::string &id) { return data("ground_weapons")[id]; }

// The order of the calls is the order in the panel. A value that is empty or "0" makes no line, so
// things he does not carry need no test of their own.
std::vector<Line> info_lines() {
  std::vector<Line> all;
  auto add = [&](const char *label, const std::string &value, const std::string &hint = "", const char *icon = "") {
    if (!value.empty() && value != "0") all.push_back({label, value, hint.empty() ? "" : " (" + hint + ")", icon});
  };
  if (ground_weapons.has("blaster")) add("Weapon", gun("blaster")("name", "Blaster"));
  if (std::string id = current_special_weapon(); !id.empty()) {
    // The key to switch is named only if there is something to switch to.
    size_t n = special_weapons().size();
    std::string more = n > 1 ? format(", %s switches, %d weapons", {name_of("switch_weapon"), n}) : "";
    add("Special", gun(id)("name", id) + "  ", name_of("special") + more);
  }
  // Only what stands before the first colon of an ability's text is listed. Each id in the loop
  // needs its entry in ABILITY_NAMES, because the result of by_id is used straight away.
  std::vector<std::string> held;
  for (const char *id : {"double_jump", "dash", "wall_grip", "grapple", "lamp", "glide", "stomp", "kickoff"})
    if (has_ability(id)) held.push_back(split(by_id(ABILITY_NAMES, id)->text, ":")[0]);
  if (gear.has("hazard_suit")) held.push_back(requirement_name("hazard_suit"));
  add("Gear", join(held, ", "));

  std::vector<std::string> cards;
  for (const char *colour : {"red", "blue"})
    if (keycards.has(keycard_id(colour))) cards.push_back(capitalize(colour));
  add("Keycards", join(cards, ", "), "", "keycard");
  add("Medkits", number(double(material_count("medkit"))), name_of("medkit"), "medkit");
  add("Recall Flares", number(double(material_count(RECALL_FLARE))));
  // The items hold other things too; the amounts of all kinds of tonic are added up to one number.
  int64_t tonics = 0;
  for (auto &[id, n] : items.items())
    if (is_tonic(id)) tonics += n(int64_t(0));
  bool shared = Controls::pad() && has_ability("grapple"); // alone that button throws the Mag Line
  add("Tonics", number(double(tonics)), (shared ? "Down and " : "") + name_of("tonic"), "tonic");
  add("Relics", number(double(relics)), "", "relic");

  std::vector<std::string> mods;
  for (const std::string &id : mods_fitted.texts()) mods.push_back(mod_name(id));
  add("Mods", join(mods, ", "));
  // A job is listed only if its type is among the four below.
  for (auto &[_, job] : active_jobs.items()) {
    const Value &def = job_def(job("id", ""));
    for (const char *type : {"hunt", "wanted", "gather", "trial"})
      if (def("type", "") == type)
        add("Job", def("title", "") + " ", job_progress_text(job) + (job_ready(job) ? ", ready" : ""));
  }
  add("Difficulty", difficulty_info().name, Controls::pick("F2", ""));
  return all;
}
} // namespace
} // namespace GameState

// The height stays 0 here, so the plate and covers() go by the size of the laid text and not by
// this rectangle.
void SideHud::build_info() {
  _info = &_ui->root.add(Control::RUNS);
  _info->rect = {16, 52, INFO_WIDTH, 0};
  _info->cut = Control::WRAP;
  _info->own.line_gap = 3;
  _info->own.shadow = Color(0, 0, 0);
  _info->draw = [](Draw &d, Control &c) { // the plate
    // Half the size is rounded up and doubled again, which keeps the sides even for edges two
    // pixels thick: a text 101 wide gives 117, and the plate becomes 118.
    Vec2 size = (c.laid.text + Vec2{16, 8}) / 2;
    double w = std::ceil(size.x) * 2, h = std::ceil(size.y) * 2;
    d.place({-8, -4}).rect({2, 2, w - 4, h - 4}, fade("#070a14", .5)).rect({4, 2, w - 8, 2}, fade("#5a6a8a", .35));
    Color edge = fade(INK, .8);
    for (double y : {0., h - 2}) d.rect({4, y, w - 8, 2}, edge);
    for (double x : {0., w - 2}) d.rect({x, 4, 2, h - 8}, edge);
    // The long edges stop short of the corners, and a dot set inwards at each one makes them look
    // cut.
    for (double y : {2., h - 4})
      for (double x : {2., w - 4}) d.rect({x, y, 2, 2}, edge);
    d.place();
  };
}

// A panel that has faded out covers nothing, even if it still counts as shown. The 8 around the
// text is for its plate.
bool SideHud::covers(Rect r) const {
  auto under = [&](const Control &c) {
    return c.shown_now() && c.alpha > 0 && Rect{c.in_view().at(), c.laid.text}.grow(8).meets(r);
  };
  return under(*_info) || under(*_words);
}

// In a fight it would hide who comes from above, and the log names each gun that is drawn. Clocks and cards need its
// place, too.
bool SideHud::hurried() const { return !_boss_name.empty() || escape_running() || now.live <= _info_hush; }

// The text is built anew and compared with what is there, so repeated calls without a change
// neither replace it nor make it stay longer.
void SideHud::refresh_info() {
  std::vector<Run> runs{{.text = level_name + (GameState::moon_here() ? "   (Hunter's Moon)" : ""), .color = TITLE}};
  for (const Line &l : GameState::info_lines()) {
    runs.push_back({.text = "\n"});
    if (*l.icon)
      runs.push_back({.pic = UI_ART::icon(l.icon), .size = {20, 20}});
    else
      runs.push_back({.text = l.label + ":", .color = LABEL});
    runs.push_back({.text = " " + l.value});
    if (!l.hint.empty()) runs.push_back({.text = l.hint, .color = HINT});
  }
  if (GameState::god_mode) runs.push_back({.text = "\nGOD MODE" + Controls::pick(" (F3)", ""), .color = WARNING});
  if (runs == _info->runs) return;
  // The new text is stored even when the moment is wrong for showing it. That change then counts
  // as told, and the panel waits for the next one or for a key.
  _info->runs = runs;
  if (!hurried()) _info_end = now.live + INFO_SHOW;
}

// The hush can only grow and the end can only come nearer, so a weaker call never undoes a
// stronger one. At once also clears the alpha here, without waiting for frame_status().
void SideHud::hide_info(bool at_once, double hush) {
  _info_hush = max(_info_hush, now.live + hush);
  _info_end = min(_info_end, now.live + (at_once ? 0 : INFO_FADE / 2));
  if (at_once) _info->alpha = 0;
}

// --- The status row

void SideHud::frame_status(double dt) {
  // Holding the map key pushes the end on to 3 seconds from now in each frame, even in a fight;
  // switching does so only in peace. The maximum keeps it from cutting short a longer showing.
  if (input::held("galaxy_map") || (input::pressed("switch_weapon") && !hurried()))
    _info_end = max(_info_end, now.live + INFO_SHOW / 2);
  // Grown by 32, so the panel begins to thin before somebody is quite behind it.
  Rect plate = Rect{_info->in_view().at(), _info->laid.text}.grow(32);
  bool hides = player() && plate.has(to_view(player()->pos));
  // The bodies are searched only while the panel is up. The test for the explorer himself holds in
  // either case.
  if (now.live < _info_end && !input::held("galaxy_map")) hides |= over_somebody(plate); // unless he wants to read it
  // From full to INFO_THIN takes .2 seconds, and as long back, so it does not flicker when
  // somebody crosses the edge.
  _info_thick = toward(_info_thick, hides ? INFO_THIN : 1, 4 * dt);
  _info->alpha = float(HUD::fading(_info_end, INFO_FADE) * _info_thick);
  _info->visible = !_speech->visible;

  std::string special = GameState::current_special_weapon();
  // The first weapon after having none does not flash; a change from one to another does. The old
  // id must still be there for this, so it is replaced afterwards.
  _special_flash = special == _special ? max(_special_flash - dt, 0) : _special.empty() ? 0 : FLASH;
  _special = special;

  // Level and points in one number, so that a rise in level is still a gain though the points
  // start again: level 3 with 250 is 300250. It holds as long as the points of a level stay below
  // 100000.
  constexpr int64_t LEVEL = 100000;
  int64_t xp = GameState::hunter_xp + LEVEL * GameState::hunter_level;
  _xp_glow -= dt;
  // A negative _xp_seen stands for nothing seen yet: the points found then are taken over without
  // a glow.
  if (_xp_seen >= 0 && xp > _xp_seen) {
    // After a new level the bar has started afresh, so the glow begins at 0. Otherwise it begins
    // at the part of the frame before, and gains that come while it glows leave its start alone
    // and make one longer stretch.
    if (xp / LEVEL > _xp_seen / LEVEL)
      _xp_from = 0;
    else if (_xp_glow <= 0)
      _xp_from = _xp_part;
    _xp_glow = GLOW;
  }
  _xp_seen = xp;
  // Set after the tests above, which still need the old part. The 1 keeps the division from a
  // zero.
  _xp_part = clamp(double(GameState::hunter_xp) / max(GameState::xp_to_next(), 1), 0, 1);
}

namespace {
void icon_at(Draw &d, const Texture &t, double x, Color tint = {}) { d.pic(t, Rect{x, -4, 24, 24}, tint); }
void small_bar(Draw &d, double x, double part, Color c, double w = 20, double y = 22) {
  d.rect({x, y, w, 4}, {0, 0, 0, .7}).rect({x, y, std::round(w * clamp(part, 0, 1)), 4}, c);
}

// The flash runs from 1 down to 0. The frame is built from the dark box inwards, then the picture
// and the element's badge lie over it.
void draw_special(Draw &d, const std::string &id, double x, double flash) {
  const Value &gun = GameState::data("ground_weapons")[id];
  const Ramp &m = PIX::ramp_colors("metal");
  Color tint = gun("color", UI_ART::PLAIN_GUN);
  Rect box{x, -8, 36, 36};
  d.rect(box, INK).rect(box.grow(-2), fade(m[0], .85));
  d.rect({x + 2, -6, 32, 2}, m[3]).rect({x + 2, -6, 2, 32}, m[3]);
  d.rect({x + 4, 24, 30, 2}, m[1]).rect({x + 32, -4, 2, 30}, m[1]);
  d.rect(box.grow(-4), fade(tint, .16));
  // The picture hops in steps of 2 pixels: 4 up at full flash, 2 at half.
  d.pic(UI_ART::weapon_icon(id, tint), Vec2{x + 2, -6 - std::round(2 * flash) * 2});
  if (std::string element = gun("element", ""); !element.empty())
    d.pic(UI_ART::element_badge(element), box.at() + Vec2{22, 22});
  if (flash <= 0) return;
  d.rect(box.grow(-2), {1, 1, 1, .6 * flash}).box(box.grow(4), fade(lighten(tint, .4), .8 * flash), 2);
}

void draw_fury(Draw &d, double x, double t) {
  using namespace GameState;
  // In few steps, since each colour of a gem is a picture of its own.
  auto pulse = [&](Color c, double speed) { return mix(c, Color(), stepped(.5 + .5 * std::sin(speed * t), 8)); };
  // The gem fills with fury until a surge starts; then the same height tells how much of the surge
  // is left.
  double full = fury_frac();
  Color c = mix(Color("#c8402a"), Color("#ff9040"), stepped(full, 16));
  if (surging())
    full = clamp(surge_left() / SURGE_TIME, 0, 1), c = pulse("#ffe08a", 20);
  else if (full >= 1)
    c = pulse("#ffb040", 8);
  icon_at(d, UI_ART::icon("gem", "#3a2a28"), x);
  if (full > 0) {
    Texture lit = UI_ART::icon("gem", c);
    // The lit gem is cut from below over the dark one. At a half, the lower half of the picture
    // goes into 12 pixels, from 8 to 20, where the dark gem ends too.
    double h = std::round(24 * min(full, 1)), part = lit.h() * h / 24;
    d.part(lit, {0, lit.h() - part, lit.w(), part}, {x, 20 - h, 24, h});
  }
  // A part of the full gauge, so 2 is above any price that could be marked and means that no art
  // is known.
  double cost = 2; // of the cheapest art
  for (const std::string &id : hunter_arts_known()) cost = min(cost, art_cost(id));
  if (cost > 1) return;
  // The mark stands at the height the fury must reach: a cost of .25 puts it at 14, a quarter up
  // from the foot of the gem. It is bright when there is enough, and throughout a surge.
  double y = std::round(-4 + 24 * (1 - cost));
  bool enough = surging() || fury_frac() >= cost;
  d.rect({x + 1, y - 1, 5, 3}, INK).rect({x + 2, y, 3, 1}, enough ? Color("#ffb040") : "#7a4a2a");
}

void draw_fervor(Draw &d, double x, double t) {
  int n = int(GameState::_fervor), most = GameState::fervor_max();
  bool full = n >= most;
  // Where each row of a flame starts and how wide it is, in cells of 2 pixels, from the tip down.
  struct {
    int x, w;
  } const ROWS[] = {{2, 1}, {1, 2}, {1, 3}, {0, 5}, {0, 5}, {0, 5}, {1, 3}};
  for (int i = 0; i < n; i++) {
    // Only a full row of flames dances. The 1.7 sets each one off from its neighbour, and the sway
    // below moves just the two top rows, so the foot stands still.
    double lift = full ? std::round(1.5 * std::sin(14 * t + 1.7 * i)) : 0;
    int sway = full ? int(8 * t + i) % 2 : 0;
    // From red to yellow along the row; the maximum avoids dividing by zero when there is room for
    // one flame only.
    Color c = full ? Color("#ffd27a") : mix(Color("#ff8a4a"), Color("#ffc060"), double(i) / max(most - 1, 1));
    Vec2 at{x + 14 * i, lift};
    for (int down : {1, 0}) // first its shadow
      for (int row = 0; row < 7; row++)
        d.rect({at + Vec2{2 * (ROWS[row].x + (row < 2 ? sway : 0)), 2 * row + down}, {2 * ROWS[row].w, 2}},
          down ? fade(INK, .7) : c);
    Color core = full ? Color() : "#fff0c0";
    d.rect({at + Vec2{4, 6}, {2, 2}}, core).rect({at + Vec2{2, 8}, {6, 4}}, core);
  }
  // As wide as the flames: they stand 14 apart and are 10 wide, so three of them take 38.
  small_bar(d, x, GameState::fervor_frac(), full ? Color("#ffd27a") : "#ff9a5a", 14 * n - 4, 19);
}
} // namespace

// A cursor x goes from left to right, and whatever is shown moves it on by its own width. What is
// missing takes no room, so the order of the blocks is the order on the screen.
void SideHud::draw_status(Draw &d) {
  using namespace GameState;
  d.place(HUD::CORNER);
  // health_width() counts a margin of 4 behind the last pip; without it the bar of points ends
  // with the pips.
  double length = health_width() - 4, x = health_width() + 10;
  d.rect({0, 19, length, 2}, {0, 0, 0, .6}).rect({0, 19, std::round(length * _xp_part), 2}, "#e8c060");
  if (_xp_glow > 0 && _xp_part > _xp_from)
    d.rect({std::round(length * _xp_from), 18, std::round(length * (_xp_part - _xp_from)), 4},
      {1, .97, .85, .85 * _xp_glow / GLOW});

  if (!_special.empty()) draw_special(d, _special, x, _special_flash / FLASH);
  x += _special.empty() ? 4 : 50;
  if (int64_t n = material_count("medkit"); n > 0) {
    std::string count = number(double(n));
    // Measured first, because the box behind the count and the next place both depend on it.
    double w = text_width(count);
    icon_at(d, UI_ART::item_icon("medkit"), x);
    d.rect({x + 22, 5, w + 6, 17}, {.04, .05, .08, .8}).rect({x + 22, 5, w + 6, 1}, {1, 1, 1, .12});
    d.text(count, {x + 25, 19}, {.baseline = true});
    x += 34 + w;
  }
  if (surge_known()) {
    draw_fury(d, x, _t);
    // The key is named only when a surge can be started, and its width then pushes on what
    // follows.
    if (surge_ready()) {
      std::string key = name_of("surge");
      d.text(key, {x + 26, 17}, {.color = UI_ART::PLAIN_GUN, .outline = 4, .outline_color = INK, .baseline = true});
      x += 4 + text_width(key);
    }
    x += 28;
  }
  if (flags.has("has_ship") && crew_aboard.size()) {
    bool ready = crew_call_ready();
    icon_at(d, UI_ART::icon("comms"), x, ready ? Color("#9ff0c8") : "#8a9a98");
    if (!ready) small_bar(d, x + 2, crew_call_frac(), "#6aa890");
    x += 28;
  }
  if (!blessing.empty()) {
    icon_at(d, UI_ART::icon("gem", blessing_color()), x);
    // A glint for .2 seconds in every three.
    if (mod(_t, 3) < .2) d.rect({x + 15, 1, 2, 2}, Color());
    x += 28;
  }
  for (const std::string &id : active_tonics()) {
    double left = tonic_left(id);
    // Near its end a tonic shows for a fifth of a second and hides for the next.
    if (left >= ENDS_SOON || int(5 * _t) % 2) {
      icon_at(d, UI_ART::item_icon(id), x);
      small_bar(d, x + 2, left / shop_entry("items", id)("duration", 60.), "#f0d48a");
    }
    // Moved on even while the tonic is hidden, or those after it would jump with each blink.
    x += 28;
  }
  // Last in the row, since its width grows with the number of flames and nothing behind it has to
  // give way.
  if (_fervor > 0) draw_fervor(d, x + 6, _t);
  d.place();
}
