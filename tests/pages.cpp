// The pause menu and what pages are made of, by the keys that a player presses.
#include "game/activities/peddler.hpp"
#include "game/services/actions.hpp"
#include "game/services/attunements.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/boons.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/jobs.hpp"
#include "game/services/message_log.hpp"
#include "game/services/mods.hpp"
#include "game/services/options.hpp"
#include "game/services/planes.hpp"
#include "game/services/saves.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/titles.hpp"
#include "game/services/tonics.hpp"
#include "game/services/vows.hpp"
#include "game/side/people/npc.hpp"
#include "game/ui/pause_menu.hpp"
#include "game/ui/services_menu.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// What the made-up pages below are built from: they read these values whenever they are built, and
// their buttons change them. Paused puts everything back to a known start, and each case then
// opens a page or a port's window, sends keys, pad buttons or mouse events, and judges by the name
// of the focused control and by the text that is drawn. Steps run between two presses matter,
// because the windows ignore a press that follows too soon on a change.
std::vector<std::string> stock, owned;
bool greedy;

// A rope is worn, a lamp is only had, and of boots there is one pair: bought, they leave the list.
void shop(PageHost &p) {
  for (const std::string &thing : stock) {
    Card card{.title = thing};
    bool mine = std::find(owned.begin(), owned.end(), thing) != owned.end();
    if (mine && thing == "Lamp") card.actions = {{.text = "Owned", .barred = true}};
    // The button that costs comes first on purpose: after the rope is bought, the focus must pass
    // over Wax and land on Wear.
    if (mine && thing == "Rope") card.actions = {{.text = "Wax", .costs = true}, {.text = "Wear", .act = [] {}}};
    if (!mine)
      card.actions = {{.text = "Buy",
                        .refusal = GameState::short_of({{"credits", 10}}),
                        .act = [=]() -> std::string {
                          // A text returned is a refusal and is shown at the foot of the page; an
                          // empty one means that the deed is done. The closure holds its own copy
                          // of thing, which it needs because stock changes under it.
                          if (greedy) return "Not for you.";
                          GameState::pay({{"credits", 10}});
                          // Soap, once owned, has no button at all, as neither of the two lines
                          // for owned things names it.
                          thing == "Boots" ? void(std::erase(stock, thing)) : owned.push_back(thing);
                          return "";
                        },
                        .costs = true},
        {.text = "Burn", .act = [=] { std::erase(stock, thing); }, .sure = "Sure?"}};
    p.card(card);
  }
}
void heap(PageHost &p) { // each thing leaves it when it is taken
  for (const std::string &thing : stock) p.button({.text = thing, .act = [=] { std::erase(stock, thing); }});
}
void queue(PageHost &p) { // once one of them is served, the others have more to say
  // After the first press greedy is set, and each entry but the soap gains a line. That makes the
  // page grow above whatever stands last.
  for (const std::string &thing : stock)
    p.button({.text = thing, .refusal = greedy && thing != "Soap" ? "And me?" : "", .act = [] { greedy = true; }});
}
// As much text as asked for, and perhaps a button at its end.
int lines;
bool ends_in_button;
void book(PageHost &p) {
  for (int i = 1; i <= lines; i++) p.text(format("Line %d.", {i}));
  if (ends_in_button) p.button({.text = "The end", .act = [] {}});
}
// Nothing refers to this object; building it is what makes the pages known to the menu by their
// keys. The fifth value is the page that Escape leads back to: from test_deep to test_shop, and
// from there, where none is given, to main.
const Rows<PausePage> pages{{"test_shop", "Shop", "coin", shop}, {"test_deep", "Deep", "coin", shop, "test_shop"},
  {"test_book", "Book", "book", book}, {"test_heap", "Heap", "coin", heap},
  {"test_queue", "Queue", "coin", queue, "test_shop"}};

struct Paused : Bench {
  PauseMenu &menu = pause_menu();
  Paused() : Bench({"#    #", "#    #", "######"}) {
    player(2, 1);
    // The lists and flags outlive a case, so each starts by filling them anew. Twenty credits are
    // enough for two things at 10.
    stock = {"Rope", "Lamp", "Boots", "Soap"};
    owned = {};
    greedy = ends_in_button = false;
    lines = 3;
    GameState::credits = 20;
  }
  // The name by which the cases know a control. Tag "Rope|Buy" with text "Buy" gives "Rope|Buy";
  // once the text of "Rope|Burn" has turned into a question, it gives "Rope|Burn/Sure?"; an empty
  // tag with text "Resume" gives "/Resume".
  static std::string focus() {
    Control *c = ui_under_keys() ? ui_under_keys()->focus() : nullptr;
    return !c ? "nobody" : ends(c->tag, "|" + c->text) ? c->tag : c->tag + "/" + c->text;
  }
  bool reach(int key, const std::string &wanted) { // by pressing it again and again
    // Gives up after 80 presses, so that a control which can't be reached fails the case instead
    // of hanging it.
    for (int i = 0; i < 80 && focus() != wanted; i++) app.key(key);
    return focus() == wanted;
  }
  // By whatever ways lead there; a control is told by its tag, or by its text, too.
  bool find(const std::string &wanted, bool pad = false) {
    auto is = [&](Control *c) { return c && (c->tag == wanted || c->tag + "/" + c->text == wanted); };
    // The way is searched afresh after each press, since a press may scroll the list or move the
    // focus otherwise than foreseen. A window must have the keys here, because its focus is asked
    // for without a test for null.
    for (int i = 0; i < 200 && !is(ui_under_keys()->focus()); i++) {
      UiRoot *ui = ui_under_keys();
      // A search in widening rings: the list is both the queue and the record of what was visited,
      // so the first match lies at the end of a shortest way. The start carries 0, as no key leads
      // to it.
      std::vector<std::pair<Control *, int>> seen{{ui->focus(), 0}}; // with the first key of the way there
      int go = pad ? int(DPAD_DOWN) : int(KEY_DOWN);                 // what has scrolled away can't be seen from here
      for (size_t at = 0; at < seen.size(); at++) {
        // A copy of the pair, because the push_back below may move the whole list.
        auto [c, first] = seen[at];
        if (is(c)) {
          go = first;
          break;
        }
        for (auto [key, button, way] : {std::tuple{KEY_UP, DPAD_UP, Vec2{0, -1}}, {KEY_DOWN, DPAD_DOWN, {0, 1}},
               {KEY_LEFT, DPAD_LEFT, {-1, 0}}, {KEY_RIGHT, DPAD_RIGHT, {1, 0}}}) {
          Control *next = ui->next(*c, way);
          // Neighbours of the start note their own key, and those beyond inherit it. For a control
          // one to the right and two down, found by way of the right one, each step of the way
          // carries KEY_RIGHT, and that is pressed.
          if (next && std::none_of(seen.begin(), seen.end(), [&](auto &s) { return s.first == next; }))
            seen.push_back({next, first ? first : pad ? int(button) : int(key)});
        }
      }
      app.key(go);
    }
    return is(ui_under_keys()->focus());
  }
  // What a hand does that has only one device.
  enum Device { KEYBOARD, PAD, MOUSE };
  // True means that the control was found and pressed, not that the press had an effect. With keys
  // or pad the tag may be any name that find accepts; with the mouse it must be the tag itself.
  bool use(Device device, const std::string &tag) {
    if (device != MOUSE) {
      if (!find(tag, device == PAD)) return false;
      app.key(device == PAD ? int(PAD_BOTTOM) : int(KEY_ENTER));
      return true;
    }
    UiRoot *ui = ui_under_keys();
    for (int i = 0; i < 200; i++)
      for (Control *c : ui->focusables(ui->root)) {
        if (c->tag != tag) continue;
        Vec2 at = c->in_view().centre();
        // The nearest scrolling list around the control decides what is visible; without one it is
        // the whole view.
        Control *list = c->parent();
        while (list && list->kind != Control::SCROLL) list = list->parent();
        Rect seen = list ? list->in_view() : Rect{{}, VIEW};
        // The centre has to lie inside, because that is where the tap goes. A control that is half
        // cut off may still qualify.
        if (at.y > seen.y && at.y < seen.bottom()) {
          app.tap(at.x, at.y);
          return true;
        }
        // In a list from 100 to 300 a control at 340 is below the middle at 200, so the wheel
        // turns by -1 to bring it up. One step is then run before places are measured again.
        input::send({.kind = Event::WHEEL, .value = at.y < seen.centre().y ? 1. : -1., .at = seen.centre()});
        run(1);
      }
    return false;
  }
  bool shows(const std::string &text) { // anywhere in a window
    // Only the planes from SERVICES upwards count, so that the same words spoken in the room below
    // are not taken for the window's.
    for (const Drawn &d : app.drawn())
      if (d.plane >= Plane::SERVICES && holds(d.text, text)) return true;
    return false;
  }
};
} // namespace

TEST_CASE("the pause key opens and closes the menu, and the game stands still between") {
  Paused t;
  // The 15 steps let the window settle before it is looked at.
  t.press("menu_back").run(15);
  CHECK(t.menu.page == "main");
  CHECK(t.focus() == "/Resume");
  double before = now.game;
  t.run(30);
  CHECK(now.game == before);
  // Shown straight away, without passing through its parents, yet Escape climbs them one by one:
  // test_deep, test_shop, main, and then out.
  t.menu.show("test_deep");
  t.app.key(KEY_ESCAPE);
  CHECK(t.menu.page == "test_shop");
  t.app.key(KEY_ESCAPE);
  CHECK(t.menu.page == "main");
  t.app.key(KEY_ESCAPE);
  CHECK(t.menu.page == "");
  CHECK_FALSE(tree.paused);

  // The menu may not open over a pause it did not make, or closing it would set the game going
  // behind that other window.
  tree.paused = true; // somebody else's window
  t.press("menu_back");
  CHECK(t.menu.page == "");
  tree.paused = false;
}

TEST_CASE("after a press the focus stays on the same thing, but never on what costs something else") {
  Paused t;
  t.menu.open("test_shop");
  CHECK(t.focus() == "Rope|Buy");
  // The card's own refusal is empty, as the credits suffice, so the button can be pressed and the
  // answer comes from act.
  greedy = true; // it refuses only when pressed: nothing is built, and the reason stands at the foot
  t.app.key(KEY_ENTER);
  CHECK(t.shows("Not for you."));
  CHECK(t.focus() == "Rope|Buy");
  t.menu.show("test_deep"), t.run(2);
  CHECK_FALSE(t.shows("Not for you.")); // that was said on another page
  t.menu.show("test_shop");
  greedy = false;

  // Three purchases at 10 use up exactly this, and a single second press that bought something
  // would show in the sum.
  GameState::credits = 30;
  struct Case {
    const char *buys, *then;
  };
  // The three ways a button can vanish. The rope's becomes two buttons, of which the free one is
  // taken; the lamp's becomes a barred one that still holds the focus; the boots go with their
  // whole card, and the focus falls back to the rope.
  for (Case c : {Case{"Rope|Buy", "Rope|Wear"}, {"Lamp|Buy", "Lamp|Owned"}, {"Boots|Buy", "Rope|Wear"}}) {
    CAPTURE(std::string(c.buys));
    REQUIRE(t.reach(KEY_DOWN, c.buys));
    for (int i = 0; i < 2; i++) t.app.key(KEY_ENTER); // the second press changes nothing
    CHECK(t.focus() == c.then);
  }
  CHECK(GameState::credits == 0);
  CHECK(stock == std::vector<std::string>{"Rope", "Lamp", "Soap"});
  // The soap is the one thing still for sale, and nothing is left to pay for it.
  CHECK(t.shows("Not enough credits")); // where keys and pad can read it
}

TEST_CASE("the mouse gives the focus to what it moves onto, and its list stays where it is") {
  Paused t;
  // Twenty more entries make the list longer than the window, so that it could scroll.
  for (int i = 0; i < 20; i++) stock.push_back(format("Candle %d", {i}));
  t.menu.open("test_shop");
  t.run(15);
  auto at = [&](const char *tag) {
    // Places are asked for anew at each call, since a rebuilt page has other controls under the
    // same tags. A tag that isn't there gives the zero point.
    for (Control *c : t.menu.focusables(t.menu.root))
      if (c->tag == tag) return c->in_view().centre();
    return Vec2();
  };
  Vec2 half_seen = at("Soap|Buy");
  input::send({.kind = Event::MOVE, .at = half_seen});
  t.run(2);
  CHECK(t.focus() == "Soap|Buy");
  // The keys would scroll a half-seen control fully into view; under a mouse that would pull it
  // away from the pointer.
  CHECK(at("Soap|Buy") == half_seen);
  t.app.tap(half_seen.x, half_seen.y);
  CHECK(GameState::credits == 10);
  CHECK(at("Rope|Buy").y > 0); // nor did it jump when the page was built anew
}

TEST_CASE("what was pressed stays under the mouse, however much comes above it") {
  Paused t;
  // Put in front, so that the soap has 23 entries above it, and each of them gains a line when it
  // is pressed.
  for (int i = 0; i < 20; i++) stock.insert(stock.begin(), format("Candle %d", {i}));
  t.menu.open("test_queue");
  t.run(15);
  REQUIRE(t.use(Paused::MOUSE, "Soap"));
  CHECK(t.focus() == "Soap/Soap");
  CHECK(t.shows("And me?"));
  // The tag alone would not prove it: the list has to scroll by as much as the page grew for the
  // control to be under the pointer still.
  CHECK(t.menu.focus()->in_view().has(input::mouse()));
}

TEST_CASE("a page that only has text is read with the arrows, one with a button beyond it, too") {
  Paused t;
  for (bool button : {false, true}) {
    // Sixty lines do not fit, which the next checks confirm before anything is scrolled. In the
    // second round the button lies beyond the text, and the focus must not leap there past unread
    // lines.
    lines = 60, ends_in_button = button;
    t.menu.open("test_book");
    t.run(15);
    CHECK(t.shows("Line 1."));
    CHECK_FALSE(t.shows("Line 60."));
    for (int i = 0; i < 40 && !t.shows("Line 60."); i++) {
      // Pressed for 6 steps and released for 6, since text scrolls while the key is held.
      for (bool down : {true, false}) {
        input::send({.kind = Event::BUTTON, .code = DPAD_DOWN, .down = down});
        t.run(6);
      }
    }
    CHECK(t.shows("Line 60."));
    t.menu.close();
  }
}

TEST_CASE("no page is higher than the view, whatever a game has gathered") {
  Paused t;
  // Everything that makes a page longer is raised first: the bestiary, the mods, the level, the
  // purse, and the lines of the book.
  GameState::dev_unlock_all();
  GameState::save_slot = 1;
  for (auto &[id, _] : GameState::data("bestiary")["creatures"].items()) GameState::bestiary.set(id, 40);
  for (auto &[id, _] : GameState::data("mods")["mods"].items()) GameState::mods_owned.set(id, true);
  GameState::hunter_level = 80;
  GameState::scrap = GameState::credits = 1'000'000;
  lines = 60;
  // This walks over each page that is known, the made-up ones too, so a new page is measured
  // without being named here.
  for (const PausePage &p : rows<PausePage>()) {
    CAPTURE(std::string(p.key));
    t.menu.open(p.key);
    toast("Something came up."); // the main page makes room for the messages
    t.run(15);
    Rect window = t.menu.root.children()[0]->children()[0]->in_view();
    CHECK(window.y >= 0);
    // The key is made a string so that texts are compared and not pointers. The main page has to
    // end above the messages; the others may use the height of the view.
    CHECK(window.bottom() <= (p.key == std::string("main") ? MessageLog::panel_rect().y : VIEW.y));
    CHECK(t.focus() != "nobody");
    t.menu.close();
  }
  t.menu.open();
  CHECK(t.reach(KEY_DOWN, "/Save Game"));
  t.app.key(KEY_ENTER);
  // The text changed but the focus stayed, so the next key down leads to the entry after it and
  // not back to the top.
  CHECK(t.focus() == "/Game saved (slot 1)"); // it can't be pressed again, but is where one goes on from
  t.app.key(KEY_DOWN);
  CHECK(t.focus() == "states/Save States");
}

TEST_CASE("what can't be undone asks first, and forgets it when the focus moves on") {
  Paused t;
  t.menu.open("test_shop");
  t.app.key(KEY_DOWN);
  t.app.key(KEY_ENTER);
  // The first press has merely turned the text into a question; nothing is burnt yet.
  CHECK(t.focus() == "Rope|Burn/Sure?");
  t.app.key(KEY_DOWN), t.app.key(KEY_UP);
  CHECK(t.focus() == "Rope|Burn");
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);              // nobody reads a question so fast
  // Eight presses 5 steps apart span 40 steps, more than the 25 that suffice below. So the wait
  // has to run from the last press, not from the moment the question came up.
  for (int i = 0; i < 8; i++) t.run(5).app.key(KEY_ENTER); // nor while he hammers the key
  CHECK(stock.size() == 4);
  t.run(25).app.key(KEY_ENTER);
  CHECK(stock == std::vector<std::string>{"Lamp", "Boots", "Soap"});
}

TEST_CASE("the second half of a double click never strikes what has only just come there") {
  Paused t;
  stock = {"Boots", "Soap"};
  // If the window shrank, its entries would shift and the second tap would meet something else
  // than the soap.
  for (int i = 0; i < 12; i++) stock.push_back(format("Rope %d", {i})); // so many that the window stays as high
  t.menu.open("test_shop");
  t.run(15);
  Vec2 at = t.menu.focus()->in_view().centre();
  t.app.tap(at.x, at.y), t.app.tap(at.x, at.y); // the boots leave the list, and the soap comes up
  CHECK(stock[0] == "Soap");
  // Boots do not enter owned, so anything in it would be the soap, bought by the second tap.
  CHECK(owned.empty());
  t.run(25).app.tap(at.x, at.y);
  CHECK(owned == std::vector<std::string>{"Soap"});

  for (int i = 0; i < 12; i++) stock.push_back(format("Pin %d", {i}));
  size_t all = stock.size();
  t.menu.open("test_heap");
  t.run(25);
  at = t.menu.focus()->in_view().centre();
  // Three taps take two things, so one of them is lost to the wait. A lost tap must not start the
  // wait again, as a press on a question does, or the next would be lost with it.
  for (int i = 0; i < 3; i++) t.app.tap(at.x, at.y), t.run(15); // whoever clicks at leisure isn't left waiting
  CHECK(stock.size() == all - 2);
}

TEST_CASE("a key pressed once too often takes nothing that the focus has only just slipped to") {
  Paused t;
  t.menu.open("test_heap");
  // The first press takes the rope and the focus slips to what follows; the second comes in the
  // same moment and is ignored.
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  CHECK(stock.size() == 3);
  // Moving the focus by hand ends the wait at once, though no step has been run.
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER); // who has moved on himself means it
  CHECK(stock.size() == 2);
  // Left alone, the wait is over after 15 steps.
  t.run(15).app.key(KEY_ENTER);
  CHECK(stock.size() == 1);
}

TEST_CASE("a port hands in what was meant for it, and its board gives no more work than one can hold") {
  Paused t;
  // Taken at haven and meant for meridian: opening the window there is enough to deliver it, and
  // 20 credits become 320.
  GameState::accept_job("edda_ledger", "haven");
  for (const char *id : {"raider_cull", "yard_ore"}) GameState::accept_job(id, "meridian");
  ServicesMenu &window = tree.scene->add<ServicesMenu>();
  window.open(GameState::location("meridian"));
  t.run(15);
  CHECK(GameState::credits == 320);
  CHECK(t.shows("Delivered: The Last Column (+300 credits)"));
  CHECK(GameState::last_station == "meridian");
  CHECK(t.focus() == "land/Land");

  window.show("jobs");
  t.app.key(KEY_RIGHT);
  CHECK(ends(t.focus(), "|Abandon")); // neither job is done, so there is nothing to hand in
  CHECK(GameState::active_jobs.size() == 2);
  // With the ledger delivered, the list holds raider_cull at 0 and yard_ore at 1, so this
  // completes the ore.
  GameState::active_jobs.edit(1).set("progress", 99);
  // The page was built from the old progress and does not show the change until it is built again.
  window.rebuild();
  // Out to the services and in again, so that the page chooses afresh where the focus enters.
  t.app.key(KEY_LEFT), t.app.key(KEY_RIGHT);
  CHECK(ends(t.focus(), "|Hand in")); // now the second is

  GameState::credits = 0;
  window.show("shipyard");
  REQUIRE(t.find("hangar"));
  for (int i = 0; i < 30; i++) { // there is nothing to press below the tabs
    t.app.key(KEY_DOWN);
    // The part before the slash is the tag, as "land" in "land/Land". If it is the key of a Page,
    // the focus has slipped from the shipyard back to the list of services.
    CHECK(!row<Page>(t.focus().substr(0, t.focus().find('/'))));
  }
  window.show("jobs");
  t.run(1);
  CHECK(t.shows("YOUR JOBS"));
  // Held down for the whole 60 steps and released afterwards, since scrolling goes on as long as
  // the key is down.
  input::send({.kind = Event::KEY, .code = KEY_PAGE_DOWN, .down = true}); // what has no button can be read, too
  t.run(60);
  CHECK_FALSE(t.shows("YOUR JOBS"));
  input::send({.kind = Event::KEY, .code = KEY_PAGE_DOWN});
  // The window is still open here. Opening it again must not pause the game a second time, for one
  // Escape has to lift the pause.
  window.open(GameState::location("haven")); // from one port on to the next
  t.app.key(KEY_ESCAPE);
  CHECK_FALSE(tree.paused);
}

TEST_CASE("who keeps a shop opens it once he has spoken, and is pleased to be paid") {
  // A name that is no service stands in the list on purpose; the window must open on jobs all the
  // same.
  Bench t({"#     #", "#  K  #", "#######"}, "shop: jobs,nonsense | Tansy: Work, then.");
  t.player(3, 1).run(10).press("interact").press("interact").run(15);
  auto *window = dynamic_cast<ServicesMenu *>(ui_under_keys());
  REQUIRE(window);
  CHECK(window->info("name", "") == "Tansy");
  CHECK(window->page == "jobs");
  // The keeper's portrait is found by its plane and its width of 80, as it has no text to go by.
  auto face = [&] {
    for (const Drawn &d : t.app.drawn())
      if (d.plane == Plane::SERVICES && d.tex && d.bounds.w == 80) return d.tex;
    return Texture();
  };
  Texture open = face();
  // No button is pressed: the window notices by itself that credits have gone down, changes the
  // face within 2 steps, and has the old one back after a second.
  GameState::credits -= 1;
  t.run(2);
  CHECK(open);
  CHECK_FALSE(face() == open);
  t.run(60);
  CHECK(face() == open);
}

TEST_CASE("keys alone buy, sell, mend, find work and build in both ports") {
  using namespace GameState;
  // One errand by keys: the service, a tab in it, a button, and the proof that it worked. An empty
  // tab skips that stage, and an empty button takes whatever has the focus on entering.
  struct Errand {
    const char *service, *tab, *button;
    bool (*done)();
  };
  // Each errand starts with 9000 credits and 100 salvage, so the sums are exact: half sold is 50
  // at 10 each, which makes 9500, and all of it makes 10000. A mended hull reads -1.
  const std::vector<Errand> everywhere{
    {"trade/Trade", "supplies/Supplies", "Medkit|Buy", [] { return items("medkit", 0) == 1 && credits < 9000; }},
    {"repair/Repair", "", "repair/Repair", [] { return ship_hull == -1; }},
    {"jobs/Jobs", "", "", [] { return active_jobs.size() == 1; }},
    {"trade/Trade", "sell/Sell", "Salvage|Sell half", [] { return scrap == 50 && credits == 9500; }},
    {"trade/Trade", "sell/Sell", "Salvage|Sell all", [] { return scrap == 0 && credits == 10000; }},
  };
  // The order matters: the Sparrow is built for 10 salvage, replaced by the Ion Drive, and then
  // fitted again, which needs the one built before. The last errand names no tab, because the
  // shipyard should reopen where it was left.
  const std::vector<Errand> yard{
    {"trade/Trade", "gear/Gear", "Heat Shield|Buy", [] { return gear.has("heat_shield") && scrap == 92; }},
    {"shipyard/Shipyard", "engines/Engines", "Sparrow|Build",
      [] { return equipped("engine", "") == "sparrow" && scrap == 90; }},
    {"shipyard/Shipyard", "fit/Fit", "Ion Drive|Fit", [] { return equipped("engine", "") == "ion_drive"; }},
    {"shipyard/Shipyard", "", "Sparrow|Fit", [] { return equipped("engine", "") == "sparrow"; }}, // still that tab
  };
  Paused t;
  flags.set("seen_port_arrival", true);
  for (auto [room, place, keeper] :
    {std::tuple{"haven_port", "haven", "Harbour Clerk Tansy"}, {"meridian_dock", "meridian", "Harbourmaster Quist"}}) {
    CAPTURE(std::string(room));
    space_location = place;
    t.enter(room);
    std::vector<Errand> errands = everywhere;
    if (room == std::string("meridian_dock")) errands.insert(errands.begin(), yard.begin(), yard.end());
    // Set for each port, or the second would find the hull already mended.
    ship_hull = 60;
    // Emptied too, since the proofs ask for exactly one medkit and one job in each port.
    items = active_jobs = {};
    for (const Errand &e : errands) {
      CAPTURE(std::string(e.button));
      credits = 9000, scrap = 100;
      for (Npc *n : npcs)
        if (n->speaker() == keeper) ::player()->jump_to(n->pos);
      // One press makes the keeper speak and the next ends his speech, upon which the window
      // opens.
      t.run(10).press("interact").press("interact").run(15);
      REQUIRE(t.reach(KEY_DOWN, e.service));
      // If the page is already showing, the first press goes into it, and the loop stops because
      // the focus has left the service.
      for (int i = 0; i < 2 && t.focus() == e.service; i++) t.app.key(KEY_ENTER); // its page, then into it
      if (*e.tab) {
        REQUIRE(t.find(e.tab));
        t.app.key(KEY_ENTER);
      }
      if (*e.button) REQUIRE(t.reach(KEY_DOWN, e.button)); // or it is what the page begins with
      t.app.key(KEY_ENTER);
      CHECK(e.done());
      t.app.key(KEY_DOWN); // the keys are still heard
      CHECK(t.focus() != "nobody");
      t.app.key(KEY_ESCAPE);
      CHECK_FALSE(tree.paused);
    }
  }
}

TEST_CASE("whoever buys an energy tank has its point of health as he leaves the shop") {
  Paused t;
  GameState::credits = 5000;
  GameState::items.set("keelstone", 2);
  ServicesMenu &window = tree.scene->add<ServicesMenu>();
  // A record written by hand holds just the one service, so the case does not hang on what the
  // real haven offers.
  window.open(json(R"({"id": "haven", "name": "Haven", "services": ["trade"]})"));
  REQUIRE(t.use(t.KEYBOARD, "gear"));
  REQUIRE(t.use(t.KEYBOARD, "Energy Tank|Buy"));
  // Both are read from the living explorer, and while the window is still open: the new point must
  // be there and filled.
  CHECK(::player()->max_health == 6);
  CHECK(::player()->health == 6);
}

TEST_CASE("what a part holds isn't poured away at the first press") {
  using namespace GameState;
  Paused t;
  GameState::owned.set("reserve_tank", true);
  // An empty text means that the part went in.
  CHECK(fit("reserve_tank") == "");
  fuel = 7;
  ServicesMenu &window = tree.scene->add<ServicesMenu>();
  window.open(json(R"({"id": "meridian", "name": "Port Meridian", "services": ["shipyard"]})"));
  // The last of the three presses only brings up the question; what would be lost is named, and
  // the fuel is untouched.
  for (const char *to : {"fit", "utilities", "Reserve Tank|Remove"}) REQUIRE(t.use(t.KEYBOARD, to));
  CHECK(t.shows("Removing it costs you 3 fuel cells."));
  CHECK(fuel == 7);
  t.run(25).app.key(KEY_ENTER);
  // 7 cells less the 3 that the warning named.
  CHECK(fuel == 4);
  CHECK_FALSE(fitted("reserve_tank"));
}

TEST_CASE("whatever is pressed in a port's window, keys and pad are never left without anything") {
  using namespace GameState;
  for (bool pad : {false, true}) {
    Paused t;
    dev_unlock_all();
    flags.set("seen_port_arrival", true);
    credits = 3000, relics = 20, ship_hull = 60;
    field("crew_hired")->set(json(R"({"ragna": true})"));
    ServicesMenu &window = tree.scene->add<ServicesMenu>();
    // The key that presses stands last in both lists, because keys.back() below relies on it.
    const std::vector<int> keys = pad ? std::vector<int>{DPAD_UP, DPAD_DOWN, DPAD_LEFT, DPAD_RIGHT, PAD_BOTTOM}
                                      : std::vector<int>{KEY_UP, KEY_DOWN, KEY_LEFT, KEY_RIGHT, KEY_ENTER};
    std::string before;
    for (int i = 0; i < 1500; i++) {
      // Escape is not among the keys, but a press can close the window too, by landing for one. It
      // is then opened again and the walk goes on.
      if (window.page.empty())
        window.open(json(R"({"id": "meridian", "name": "Port Meridian", "kind": "station",
          "services": ["comms", "trade", "jobs", "shipyard", "repair", "mods", "crew", "cantina", "peddler"]})"));
      CAPTURE(window.page);
      CAPTURE(before);
      before = t.focus();
      // A quarter of the throws press outright, and one in five of the rest does as well: .25 +
      // .75 / 5 = .4. Each arrow gets .15.
      t.app.key(rnd.chance(.25) ? keys.back() : rnd.pick(keys));
      // A closed window is allowed to have no focus; an open one is not. The control that was
      // pressed last stands in the message of a failure.
      REQUIRE((window.page.empty() || t.focus() != "nobody"));
    }
  }
}

TEST_CASE("a place's record tells what its pages show") {
  Paused t;
  // One thing is for sale and one is marked as sold, so that the page must show both kinds.
  GameState::peddler = json(R"({"at": "haven", "stock": [{"kind": "relic", "price": 300, "relics": 0},
    {"kind": "grab", "price": 90, "sold": true}]})");
  ServicesMenu &window = tree.scene->add<ServicesMenu>();
  window.open(json(R"({"id": "haven", "name": "Haven", "services": ["land", "comms", "peddler"],
    "land_label": "Set down by the beans", "comms": ["Ruth: Mind the birds.", "Static."]})"));
  t.run(15);
  CHECK(t.shows("Set down by the beans"));
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER);
  // The message is written out bit by bit, and 90 steps are enough for it to stand there whole.
  t.run(90);
  // The name before the colon is cut off, and what is left is put in quotation marks.
  CHECK(t.shows("\"Mind the birds.\""));
  // The first press goes into the page, the second asks for the next message.
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  t.run(90);
  CHECK(t.focus() == "Next message/Next message");
  CHECK(t.shows("2 / 2"));
  CHECK(t.shows("Static.")); // the place itself speaks without quotation marks
  t.app.key(KEY_LEFT);
  CHECK(t.reach(KEY_DOWN, "peddler/Peddler"));
  t.app.key(KEY_ENTER);
  CHECK(t.shows("A fragment of Razer hull"));
  CHECK(t.shows("Sold"));
}

TEST_CASE("nobody lands where something is missing, and the page says what") {
  Paused t;
  ServicesMenu &window = tree.scene->add<ServicesMenu>();
  std::string landed;
  // The landing itself is replaced by a note of where it would have led, so no room is entered.
  window.descend = [&](const std::string &id, auto) { landed = id; };
  Value place = GameState::location("verdant");
  place.set("requires", Value::list({"hazard_suit", "translator"}));
  window.open(place);
  t.run(15);
  CHECK(t.shows("Requires: " + GameState::requirement_name("hazard_suit") + ", "));
  // Two presses would be enough to land, as they are further down; here they must do nothing.
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  CHECK(landed == "");

  for (const char *id : {"hazard_suit", "translator"}) GameState::gear.set(id, true);
  // What is missing is looked up anew when the place is opened.
  window.open(place);
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER); // into the page, and down
  CHECK(landed == "verdant");
  CHECK(window.page == "");
}

TEST_CASE("every setting holds from the moment it is changed") {
  Paused t;
  // Options are not part of a game and would outlast this case, so the old values are kept and put
  // back at the end.
  Value master = Options::get_value("master"), shake = Options::get_value("screen_shake");
  t.menu.open_options();
  CHECK_FALSE(tree.paused); // over the title, nothing stands still
  t.app.key(KEY_DOWN), t.app.key(KEY_LEFT), t.app.key(KEY_LEFT);
  CHECK(Options::get_value("master")(0.) == doctest::Approx(.9));
  while (t.focus() != "Difficulty/Easy") t.app.key(KEY_DOWN);
  t.app.key(KEY_ENTER);
  CHECK(t.focus() == "Difficulty/Normal");
  CHECK(Options::get_value("difficulty")("") == "normal");
  // One press has gone from Easy to Normal, and two more come round to Easy again. The game's own
  // value has to follow, not just the option.
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  CHECK(GameState::difficulty == "easy");
  while (t.focus() != "screen_shake/") t.app.key(KEY_DOWN);
  t.app.key(KEY_ENTER);
  CHECK(Options::get_value("screen_shake")(true) == false);
  t.app.key(KEY_ESCAPE);
  CHECK(t.menu.page == ""); // not to the pause menu: there is no game
  Options::set_value("master", master), Options::set_value("screen_shake", shake);
}

TEST_CASE("the inventory hands over guns and tonics") {
  Paused t;
  for (const char *id : {"blaster", "thornbloom", "ice"}) GameState::ground_weapons.add(id);
  // Taken from the data instead of being named: the last entry that is a tonic but no oil.
  std::string tonic;
  for (auto &[id, item] : GameState::data("shop")["items"].items())
    if (GameState::is_tonic(id) && !GameState::is_oil(id)) tonic = id;
  GameState::add_item(tonic, 2);
  t.press("inventory").run(15);
  CHECK(t.shows("Thornbloom  (in hand)"));
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER);
  CHECK(GameState::current_special_weapon() == "ice");
  // The text of the button may change with the gun in hand, so only the tag is held to a fixed
  // value.
  CHECK(t.focus() == "ice/" + t.menu.focus()->text);

  while (t.focus() != tonic + "/Drink") t.app.key(KEY_RIGHT);
  t.app.key(KEY_ENTER);
  CHECK(t.focus() == tonic + "/Drink");
  CHECK(t.shows("(working: "));
  t.app.key(KEY_ENTER); // the game stands still: it would only be poured away
  CHECK(GameState::items(tonic, 0) == 1);
  // With just 5 left of its working time, another bottle is no longer wasted and may be drunk.
  GameState::_tonics.set(tonic, 5.);
  t.app.key(KEY_ENTER); // the last one: there is no button left to stay on
  CHECK(GameState::items(tonic, 0) == 0);
  t.press("inventory");
  CHECK(t.menu.page == "");
}

TEST_CASE("a save state is written, loaded and deleted from its row") {
  Paused t;
  t.menu.open("states");
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER); // into the first slot
  CHECK(t.shows("Saved state 'slot_1'"));
  // Something must differ from the saved state, or loading it would prove nothing.
  GameState::credits = 99;
  t.app.key(KEY_RIGHT), t.app.key(KEY_ENTER);
  CHECK(t.menu.page == "");
  CHECK(GameState::credits == 20);
  t.run(60);
  t.menu.open("states");
  // The row runs from saving over loading to deleting, so the last button is two to the right.
  t.app.key(KEY_DOWN), t.app.key(KEY_RIGHT), t.app.key(KEY_RIGHT);
  t.app.key(KEY_ENTER);
  // The press has only asked; the state is still there until the second one, 25 steps later.
  CHECK(GameState::save_states().size() == 1);
  t.run(25).app.key(KEY_ENTER);
  CHECK(GameState::save_states().empty());
  t.run(15);
  CHECK(t.shows("Deleted save state 'slot_1'."));
}

TEST_CASE("the title makes explorers, and keeps and deletes their games") {
  Paused t;
  GameState::go_to("title");
  t.app.run(1);
  CHECK(t.focus() == "/New Game");
  t.app.key(KEY_ENTER);
  t.app.type("Mara");
  t.app.key(KEY_ESCAPE), t.app.key(KEY_ENTER); // away and back: the name is still there
  CHECK(ui_under_keys()->focus()->text == "Mara");
  // Pressed on the field for the name, which moves on to the button that suggests one.
  t.app.key(PAD_BOTTOM);
  CHECK(t.focus() == "/Suggest"); // a pad has no letters
  t.app.key(PAD_BOTTOM);
  CHECK(t.reach(KEY_LEFT, "/Runa"));
  // Escape comes in the same moment as the start and must not undo it or open a menu.
  t.app.key(KEY_ENTER), t.app.key(KEY_ESCAPE); // it has begun: the second press is for nobody
  CHECK(GameState::player_name == "Runa");
  CHECK(GameState::save_slot == 1);
  t.app.run(1);

  t.enter("jungle_crash");
  CHECK(GameState::save_game());
  GameState::go_to("title");
  t.app.run(1);
  // With a saved game to go back to, the title begins with Continue, where New Game was before.
  CHECK(t.focus() == "/Continue");
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER);
  CHECK(t.focus() == "Slot 1   Runa|Load");
  t.app.key(KEY_RIGHT), t.app.key(KEY_ENTER);
  CHECK(ends(t.focus(), "/Sure?"));
  CHECK(GameState::latest_slot() == 1);
  t.run(25).app.key(KEY_ENTER);
  // Zero stands for no saved game, and Continue is gone with the last of them.
  CHECK(GameState::latest_slot() == 0);
  CHECK(t.focus() == "/New Game");
}

TEST_CASE("a press too many on the way to the boons takes none for good") {
  Paused t;
  GameState::boon_offer = Value::list({"planted"});
  t.menu.open("inventory");
  REQUIRE(t.find("boons"));
  // The first press opens the page with the focus on the boon; the second comes too soon to count.
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  CHECK(t.menu.page == "boons");
  CHECK(GameState::boons.size() == 0);
  t.run(15).app.key(KEY_ENTER);
  CHECK(GameState::boons.has("planted"));
}

TEST_CASE("points are spent along a path, and every step can be unlearned") {
  using namespace GameState;
  Paused t;
  // Level 4 gives 3 points, one for each level after the first.
  hunter_level = 4;
  t.menu.open("attune");
  CHECK(t.focus() == "might/Steady Hand\nShots 3% harder");
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  CHECK(attuned("might", 0) == 2);
  CHECK(t.focus() == "might/Ricochet\nOpens at level 9"); // never on "Unlearn all", which can be pressed now
  t.run(40);
  CHECK(t.shows("glances off one wall")); // what it does is told without a further key
  t.app.key(KEY_ENTER);
  CHECK(t.shows("That technique needs hunter level 9"));
  // The third point goes to the next path, and the fourth press, one path further, finds none
  // left.
  t.app.key(KEY_RIGHT), t.app.key(KEY_ENTER);
  t.app.key(KEY_RIGHT), t.app.key(KEY_ENTER);
  CHECK(t.shows("No points: level up by beating creatures"));
  CHECK(attune_spent() == 3);
  REQUIRE(t.find("Unlearn all/Unlearn all"));
  t.app.key(KEY_ENTER);
  CHECK(attune_points() == 0); // it asks first
  t.run(25).app.key(KEY_ENTER);
  CHECK(attune_points() == 3);
  CHECK(t.focus() == "might/Steady Hand\nShots 3% harder");

  // Points are one fewer than levels, so this level gives one more than the steps cost, and that
  // one becomes the honour.
  hunter_level = int(attune_total()) + 2; // past the last step each level gives an honour
  for (auto &[id, path] : data("attunements")["paths"].items()) attuned.set(id, int(path["steps"].size()));
  t.menu.open("attune");
  CHECK(t.focus() == "edge/Edge 0/10\nShots 1% harder each");
  // The first press spends the honour, the second is refused.
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  CHECK(honours("edge", 0) == 1);
  CHECK(t.shows("No honours to spend"));
}

TEST_CASE("mods are fitted until the sockets are full, found by what they help with, and kept as sets") {
  using namespace GameState;
  Paused t;
  std::vector<std::string> ids;
  // The first twelve, and haven_wick wherever it stands, since it is looked for by name at the
  // end.
  for (auto &[id, mod] : data("mods")["mods"].items())
    if (ids.size() < 12 || id == "haven_wick") ids.push_back(id);
  // Given in reverse, so that ids[0] is the last to arrive and heads the page.
  for (auto id = ids.rbegin(); id != ids.rend(); ++id) mods_owned.set(*id, true);
  t.menu.open("mods"); // which begins with the latest
  CHECK(begins(t.focus(), ids[0] + "/"));
  t.app.key(KEY_ENTER);
  CHECK(t.focus() == ids[0] + "/Fitted:  " + mod_name(ids[0]) + "\n" + mod_good(ids[0]));
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER);
  CHECK(t.shows("Every socket is full. Take one out first."));
  REQUIRE(t.find("Save set 2/Save set 2"));
  t.app.key(KEY_ENTER);
  // Sets are counted from 0, so the second is at 1.
  CHECK(mod_sets.at(1) == Value::list({ids[0]}));

  REQUIRE(t.find("guard/Guard"));
  t.app.key(KEY_ENTER);
  // Owned for certain, so that its absence from the list can be due to nothing but the choice of
  // Guard.
  REQUIRE(mods_owned.has("last_match")); // it costs a point of health, which is no help
  CHECK_FALSE(
    t.find("last_match/" + mod_name("last_match") + "\n" + mod_good("last_match") + ".  " + mod_bad("last_match")));
  CHECK(t.find("haven_wick/" + mod_name("haven_wick") + "\n" + mod_good("haven_wick")));
}

TEST_CASE("whoever is sent elsewhere takes no window along") {
  Paused t;
  t.menu.open("inventory");
  GameState::go_to("title");
  // The change of scene takes place in this step, and the window has to be closed and the pause
  // lifted with it.
  t.app.run(1);
  CHECK(t.menu.page == "");
  CHECK_FALSE(tree.paused);
  CHECK(t.focus() == "/New Game");
}

TEST_CASE("any one device is enough for all that the pause menu offers") {
  using namespace GameState;
  for (auto device : {Paused::KEYBOARD, Paused::PAD, Paused::MOUSE}) {
    CAPTURE(int(device));
    // Built anew for each device, so that none profits from what the one before has done.
    Paused t;
    lines = 0;
    hunter_level = 12;
    bestiary.set("crawler", 1);
    bestiary.set("thornmaw", 1);
    for (const char *id : {"hall_of_mirrors", "swallowtail"}) mods_owned.set(id, true);
    titles_seen.set("angler", true);
    boon_offer = Value::list({"cat_eyes", "planted"});
    t.menu.open();
    t.run(15);
    // One walk through the menu, each tag being pressed on the page that the one before has led
    // to. Of two dyes the later must hold, and the walk has to end on the main page, which shows
    // that every way in has its way back.
    for (const char *tag : {"inventory", "attune", "cunning", "back", "surge", "storm", "arts", "back", "back", "scarf",
           "crimson", "gold", "back", "titles", "angler", "back", "boons", "planted", "back", "stats", "back", "back",
           "journal", "guide", "Champions", "back", "back", "bestiary", "crawler", "back", "mods", "swallowtail",
           "vows", "quiet", "back", "back"}) {
      CAPTURE(std::string(tag));
      REQUIRE(t.use(device, tag));
      // Long enough that the next press is not taken for the second half of a double click.
      t.run(15);
    }
    CHECK(t.menu.page == "main");
    CHECK(attuned("cunning", 0) == 1);
    CHECK(surge_art == "storm");
    CHECK(scarf_dye == "gold");
    CHECK(title == "angler");
    CHECK(boons.has("planted"));
    CHECK(mods_fitted.has("swallowtail"));
    CHECK(vows.has("quiet"));
  }
}
