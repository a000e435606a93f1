/*
 * Opens, steers and closes the pause window, and builds its main page. A key or the console word
 * leads to open(), which lays fresh motes and lets the page host show the starting page; while a
 * page is up, input() takes a few keys for itself and hands on the rest. An empty page name means
 * the menu is shut, and much here hangs on that test. Opening the options from the title sets two
 * flags that close() must put back.
 */
#include "game/ui/pause_menu.hpp"
#include "engine/app.hpp"
#include "game/fx/particles.hpp"
#include "game/services/actions.hpp"
#include "game/services/audio.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/console.hpp"
#include "game/services/controls.hpp"
#include "game/services/crew.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hud.hpp"
#include "game/services/message_log.hpp"
#include "game/services/mods.hpp"
#include "game/services/planes.hpp"
#include "game/services/saves.hpp"

constexpr double EDGE = 8, LOG = 92; // free above and below the window; with the messages there

PauseMenu::PauseMenu() {
  plane = Plane::PAUSE;
  framed();
  // What to press is told for the device in use.
  Controls::changed.on(*this, [this] {
    // With the menu shut there is no page to build again.
    if (!page.empty()) rebuild();
  });
}

// A fade, the console or a tree that is already paused each keep the menu from opening. Only the
// keys in input() ask this; open() itself doesn't.
bool PauseMenu::can_open() const {
  return (GameState::on_foot() || GameState::in_space()) && !tree.paused && !Console::is_open && !GameState::_fading;
}

// Both emitters start a full lifetime ahead, so the motes already fill the view when the menu
// appears.
static void add_motes(Node &to) {
  PFX::emitter(to, VIEW / 2,
    {.tex = "px2",
      .amount = 40,
      .lifetime = 9,
      .preprocess = 9,
      .rect = VIEW / 2,
      .spread = 12,
      .speed = {10, 26},
      .tangent = {-4, 4},
      .scale = {1, 2},
      .colors = PFX::fade_in_out(GOLD, .35)});
  PFX::emitter(to, VIEW / 2,
    {.tex = "star",
      .amount = 8,
      .lifetime = 2,
      .preprocess = 2,
      .rect = VIEW / 2,
      .speed = {0, 4},
      .scale = 2,
      .colors = {fade(GOLD, 0), fade(GOLD, .3), fade(GLEAM, .6), fade(GOLD, .2), fade(GOLD, 0)}});
}

void PauseMenu::open(const std::string &start) {
  state_note = "";
  // The motes of the last opening go first, or each opening would add another layer.
  if (_motes) _motes->free();
  add_motes(*(_motes = &add<Node>([](Node &n) { n.behind = true; })));
  appear(start);
}

// The flags are set before open(), so the page is already built and shown under them.
void PauseMenu::open_options() {
  from_title = true;
  pauses = false;
  open("options");
}

// Puts the flags back to their defaults whichever way the menu was opened, so the next opening
// over the game pauses it again.
void PauseMenu::close() {
  PageHost::close();
  from_title = false;
  pauses = true;
}

void PauseMenu::frame(double dt) {
  if (!page.empty() && GameState::_fading) close();             // whoever sent him elsewhere
  bool log = page == "main" && !MessageLog::messages().empty(); // it shows below the window
  // Worked out each frame, as the first message or a change of page moves the lower edge: 92 free
  // below with the log showing, 8 without.
  window->anchor = Anchor::full({0, EDGE, 0, log ? LOG : EDGE});
  PageHost::frame(dt);
}

// With a page up, the order matters: developer keys first, then the inventory key, which goes from
// the main page to the inventory and from the inventory back to the game. Everything else is for
// PageHost. With the menu shut, only the two opening keys count.
bool PauseMenu::input(const Event &e) {
  if (!page.empty()) {
    if (GameState::developer_key(e)) return rebuild(), true; // the page shows what they change
    if (page == "main" && e.is("inventory") && !from_title) return show("inventory"), true;
    if (page != "inventory" || !e.is("inventory")) return PageHost::input(e);
    Audio::play("ui_back", -6);
    close();
    return true;
  }
  // Answering false leaves the event to others, also when the key is right but the menu can't open
  // now or the page doesn't exist.
  const char *start = e.is("menu_back") ? "main" : e.is("inventory") ? "inventory" : nullptr;
  if (!start || !can_open() || !find(start)) return false;
  open(start);
  return true;
}

// Made under the root at the first call and handed out again after that.
static Ref<PauseMenu> menu;
PauseMenu &pause_menu() {
  if (!menu) menu = tree.root.add<PauseMenu>();
  return *menu.get();
}

static const Rows<Word> words{
  {"page", "KEY", "opens the pause menu on that page", [](const std::string &key) -> std::string {
     // An unknown key is answered with a message and opens nothing.
     if (!row<PausePage>(key)) return "there is no page \"" + key + "\"";
     pause_menu().open(key);
     play_on(15);
     return "";
   }}};

// --- The main page

namespace GameState {
namespace {
// The first HUD with a level name wins; in space the name of the system stands in. Elsewhere the
// text is empty and build() leaves the label out.
std::string place_name() {
  for (Hud *h : hud)
    if (!h->level_name.empty()) return h->level_name;
  return in_space() ? system_info()("name", "") : "";
}

// Leaves once the game is saved, or on the second press where it can't be.
void leave(Control &b, const std::function<void()> &go) {
  // The button's own text remembers the failure. The first press that can't save writes it there
  // and stays; the second finds it, skips the save and goes. Without a save slot nothing is tried
  // and the first press leaves.
  if (save_slot > 0 && b.text != "Couldn't save here" && !save_game())
    b.text = "Couldn't save here";
  else
    go();
}

void build(PageHost &p) {
  p.into->least.x = 430;
  if (std::string place = place_name(); !place.empty()) UI_THEME::label(*p.into, place, DIM).across = CENTRE;
  p.row([&] {
    p.chip("coin", format("%d", {credits}), GOLD);
    p.chip("salvage", format("%d", {scrap}));
    p.chip("relic", format("%d", {relics}), STAT);
  });

  Control &column = p.into->add(Control::COLUMN);
  column.across = CENTRE;
  auto button = [&](const char *text, const char *icon) -> Control & {
    Control &b = column.add(Control::BUTTON, text);
    b.icon = UI_ART::icon(icon);
    return b;
  };
  Control &resume = button("Resume", "resume");
  resume.press = [&p] { p.close(); };
  // The links are parted at 9, so that "Save Game" stands between the two groups.
  p.inside(column, [&] { p.links(0, 9); });
  if (save_slot > 0) {
    Control &b = button("Save Game", "disk");
    b.press = [&b] { // it keeps the focus, but can't be pressed again
      b.text = save_game() ? format("Game saved (slot %d)", {save_slot}) : "Couldn't save here";
      b.disabled = true;
    };
  }
  p.inside(column, [&] { p.links(9); });
  Control &title = button("Title Screen", "title"), &quits = button("Quit Game", "quit");
  // Capturing by reference holds after build() returns only because title, quits and p are
  // themselves references to things that live on. A plain local used in here would be gone by the
  // time of the press.
  title.press = [&] {
    leave(title, [&] {
      p.close();
      go_to("title");
    });
  };
  quits.press = [&] { leave(quits, [] { quit(); }); };

  // More buttons make each one lower, to keep the column about as tall: 7 take 7 * 46 + 6 * 8 =
  // 370, 8 take 355 and 9 take 330, margins aside.
  size_t n = column.children().size();
  column.gap = n < 8 ? 8 : n < 9 ? 5 : 3;
  for (auto &b : column.children()) {
    b->least = {340, n < 8 ? 46 : n < 9 ? 40 : 34};
    b->margin = {0, -5}; // their pictures reach into the frame
    b->align = Ink::LEFT;
  }

  // The focus waits where the player comes back from.
  std::string from = p.came_from;
  // Climbs from the page he left to the one that hangs directly under the main page, as only that
  // one has a button here. From "titles" the first step is "inventory". An unknown or empty key
  // ends the climb at once.
  for (const PausePage *q; (q = row<PausePage>(from)) && q->back != std::string("main");) from = q->back;
  // Holds unless a button below carries the tag that was found.
  p.first = &resume;
  for (auto &b : column.children())
    if (!from.empty() && b->tag == from) p.first = b.get();
  p.hint("Esc: back    I: inventory    PgUp/PgDn: log", "B: back     RS: scroll the log");
}
const Rows<PausePage> here{{"main", "Paused", "resume", build}};
} // namespace
} // namespace GameState
