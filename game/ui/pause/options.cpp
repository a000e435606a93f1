// Every setting, kept at once, and what to press.
#include "game/services/options.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/ui/pause_menu.hpp"

namespace GameState {
namespace {
using C = Control;

// --- Settings

constexpr struct {
  // The name is what is stored under "particles" and what settings() looks for, so renaming one
  // orphans the saved choice. Their order is the order in which the button goes round.
  const char *name, *about;
} PARTICLE_LEVELS[] = {{"high", "Every spark, mote and puff."}, {"low", "Fewer particles, for slower computers."},
  {"off", "No particle effects."}};

// Settings are kept as fractions and shown in percent: 0.55 is rounded to 55 on the slider, and
// moving it to 40 stores 0.4. A setting without a value starts at 100%.
void slider(C &grid, const char *text, const std::string &key) {
  UI_THEME::label(grid, text);
  // The slider is added before its read-out, which puts them in the second and third columns,
  // after the name. Both references are held while the grid grows, and the read-out is written to
  // later, so the controls must stay where they are in memory.
  C &c = grid.add(C::SLIDER), &read_out = UI_THEME::label(grid, "", STAT);
  c.least = {240, 28};
  c.tag = key;
  c.value = std::round(100 * Options::get_value(key)(1.));
  auto show = [&read_out](double v) { read_out.text = format("%d%%", {v}); };
  show(c.value);
  c.changed = [=](double v) {
    Options::set_value(key, v / 100);
    // The new value is stored before the sound below is played, so that the sample can be heard at
    // the level just chosen.
    show(v);
    if (key != "music") Audio::play("blaster", -6); // how loud that is; music tells by itself
  };
}

// A word on it, where its name doesn't say enough.
void explain(C &grid, const std::string &about) {
  C &words = UI_THEME::label(grid, about, DIM);
  words.cut = C::WRAP;
  words.least.x = 380;
}

// Fills three cells like the other kinds of row. The explanation is added even when it is empty,
// or the next setting would slip into its column.
void toggle(C &grid, const char *text, const std::string &key, const char *about = "") {
  UI_THEME::label(grid, text);
  C &c = grid.add(C::CHECK);
  c.least = {240, 36};
  c.tag = key;
  c.on = Options::get_value(key)(false);
  // The change arrives as a number; anything above 0 is stored as true.
  c.changed = [=](double on) { Options::set_value(key, on > 0); };
  explain(grid, about);
}

// A button that goes round its choices, with a word on the present one.
void cycle(PageHost &p, C &grid, const char *text, const std::string &now, const std::string &about,
  const std::function<void()> &next) {
  // The name and the word on it are fixed when the page is built, so a press first moves the
  // choice on and then rebuilds the page to show it. The other way round it would show the old
  // one.
  UI_THEME::label(grid, text);
  C &c = grid.add(C::BUTTON, now, [&p, next] {
    next();
    p.rebuild();
  });
  c.least = {240, 40};
  c.align = Ink::LEFT;
  c.tag = text;
  explain(grid, about);
}

void settings(PageHost &p) {
  C &grid = p.into->add(C::GRID);
  grid.columns = 3;
  grid.gap = 24;
  grid.gap_down = 5;
  grid.across = CENTRE;
  slider(grid, "Master volume", "master");
  slider(grid, "Music", "music");
  slider(grid, "Sound effects", "sfx");
  toggle(grid, "Fullscreen", "fullscreen");
  std::string whose = current_scene == TITLE_SCENE ? " For new games: each save keeps its own." : "";
  // The choice is changed first and then stored, so what goes into the options is the new
  // difficulty.
  cycle(p, grid, "Difficulty", difficulty_info().name, difficulty_info().about + whose, [] {
    cycle_difficulty();
    Options::set_value("difficulty", difficulty);
  });
  toggle(grid, "Show FPS", "show_fps");
  toggle(grid, "Wide view", "wide_view", "On foot: you see more of a room.");
  toggle(grid, "Screen shake", "screen_shake");
  toggle(grid, "Screen effects", "screen_fx", "Each world's light and colours.");
  toggle(grid, "Damage numbers", "damage_numbers");
  toggle(grid, "Enemy health bars", "enemy_bars", "Bosses always show theirs.");
  toggle(grid, "Bright flashes", "bright_flashes", "Lightning and heavy blows.");
  // Finds the stored level in the table. With "low" it stops at 1, so the next press gives "off",
  // and after "off" (2 + 1) % 3 leads back to "high". A name not in the table ends at 3: then
  // there is no word on it and the next press gives "high".
  size_t level = 0, levels = std::size(PARTICLE_LEVELS);
  while (level < levels && Options::get_value("particles")("") != PARTICLE_LEVELS[level].name) level++;
  cycle(p, grid, "Particle effects", capitalize(Options::get_value("particles")("")),
    (level < levels ? PARTICLE_LEVELS[level].about : "") + std::string(" Takes effect in the next room."),
    [=] { Options::set_value("particles", PARTICLE_LEVELS[level < levels ? (level + 1) % levels : 0].name); });
}

// --- What to press

struct Keys { // pictures, but for "and", "then" and "Inventory"; nothing where the device can't do it
  // Items are parted by commas, without spaces around them, as each piece is looked up just as it
  // stands.
  const char *does, *keyboard, *pad;
};
struct Place {
  const char *name;
  std::vector<Keys> keys;
};
// controls() picks these by index: 0 on foot, 1 in space, 2 anywhere. Moving one, or adding a
// fourth, means changing the order there too.
const Place PLACES[] = {
  {"On foot",
    {{"Move", "A,D", "LS,Left+Right"}, {"Aim", "Mouse,W,S", "RS"}, {"Jump", "Space,K", "A"},
      {"Drop through a platform", "S,and,Space", "Down,and,A"}, {"Fire", "Left click,J", "RT,RB"},
      {"Special", "Right click,U", "LT"}, {"Switch special", "Q", "B"}, {"Dash", "Shift,L", "X"},
      {"Mag Line (once found)", "F", "LB"}, {"Glide (Wingseed, once found)", "Hold Space", "Hold A"},
      {"Plunge in mid-air (Fellstone, once found)", "S,and,Space", "Down,and,A"},
      {"Kick off a creature or shot in mid-air (Boarding Spurs)", "Shift,L", "X"}, {"Talk / use", "E", "Y"},
      {"Go through a door", "W", "Up"}, {"Medkit", "H", "Back"}, {"Drink a tonic", "T", "LB"},
      {"Drink a tonic, with the Mag Line", "", "Down,and,LB"}, {"Call the crew", "C", "R3"},
      {"Surge (hunter level 3, fury full)", "V", "L3"}}},
  {"In space",
    {{"Thrust / turn", "W,A,D", "LS"}, {"Boost", "Shift", "LB"}, {"Fire", "Left click,Space", "RT,RB"},
      {"Lodestar / secondary", "Right click,F", "LT,B"}, {"Split drive", "C", "X"},
      {"Hail / board", "E,Left click", "Y"}, {"Repair kit", "R", "Back"}, {"System map", "M", "L3"},
      {"Galaxy map", "Tab", "L3,then,Y"}}},
  {"Anywhere",
    {{"Pause", "Esc", "Start"}, {"Inventory", "I", "Start,then,Inventory"}, {"Save / load state", "F5,F9", ""},
      {"Scroll the message log", "PgUp,PgDn", "Start,then,RS"}}},
};

// Three words are written out as text; any other item is taken as the name of a glyph.
void keycap(C &row, const std::string &item) {
  if (item == "and" || item == "then" || item == "Inventory") {
    UI_THEME::label(row, item, item == "Inventory" ? GLEAM : DIM);
    return;
  }
  C &c = row.add(C::PICTURE);
  c.icon = Controls::glyph(item);
  c.icon_size = c.icon.size() * Controls::ART;
}

void controls(PauseMenu &p) {
  C &note = UI_THEME::label(*p.into,
    Controls::pick("Keyboard and mouse. Touch a controller to see its buttons.",
      "Controller buttons. Press a key to see the keyboard's."),
    DIM);
  note.across = CENTRE;
  std::array order{0, 1, 2};
  if (in_space()) order = {1, 0, 2};
  for (int i : order) {
    const Place &place = PLACES[i];
    // The first place in the order is where the player is, since space is moved to the front
    // there. From the title there is no such place, so nothing is marked.
    C &title =
      UI_THEME::label(*p.into, upper(place.name) + (i == order[0] && !p.from_title ? "  (you are here)" : ""), GOLD);
    title.across = CENTRE;
    title.text_down = END;
    title.least.y = 30;
    C &grid = p.into->add(C::GRID);
    grid.columns = 2;
    grid.gap = 24;
    grid.across = CENTRE;
    for (const Keys &k : place.keys) {
      // A row with nothing for the present device is left out: "Save / load state" has no pad
      // buttons and so shows only with the keyboard.
      std::string items = Controls::pick(k.keyboard, k.pad);
      if (items.empty()) continue;
      UI_THEME::label(grid, k.does).least.x = 300;
      C &row = grid.add(C::ROW);
      row.gap = 6;
      // "S,and,Space" becomes a picture, a word and a picture.
      for (const std::string &item : split(items, ",")) keycap(row, item);
    }
  }
}

void build(PageHost &host) {
  // The cast isn't checked: this page must be built by a PauseMenu, as controls() reads from_title
  // from it.
  auto &p = static_cast<PauseMenu &>(host);
  std::string tab = p.tabs("options", {{"settings", "Settings", "cog"}, {"controls", "Controls", "pad"}});
  p.into->least = {880, 420};
  tab == "settings" ? settings(p) : controls(p);
}
const Rows<PausePage> here{{"options", "Options", "cog", build, "main", 5}};
} // namespace
} // namespace GameState
