// The pause menu and what pages are made of, by the keys that a player presses.
#include "game/services/activities.hpp"
#include "game/services/goods.hpp"
#include "game/services/options.hpp"
#include "game/services/people.hpp"
#include "game/side/people/npc.hpp"
#include "game/ui/pause_menu.hpp"
#include "game/ui/services_menu.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
std::vector<std::string> stock;
bool greedy;

// A shop with a card for each thing. One that is bought leaves the list.
void shop(PageHost &p) {
  for (const std::string &thing : stock)
    p.card({.title = thing,
      .price = {{"credits", 10}},
      .actions = {{"Buy", GameState::short_of({{"credits", 10}}),
                    [=]() -> std::string {
                      if (greedy) return "Not for you.";
                      GameState::pay({{"credits", 10}});
                      std::erase(stock, thing);
                      return "";
                    }},
        {.text = "Burn", .act = [=] { std::erase(stock, thing); }, .sure = "Sure?"}}});
}
const Rows<PausePage> pages{{"test_shop", "Shop", "coin", shop}, {"test_deep", "Deep", "coin", shop, "test_shop"}};

struct Paused : Bench {
  PauseMenu &menu = pause_menu();
  Paused() : Bench({"#    #", "#    #", "######"}) {
    player(2, 1);
    stock = {"Rope", "Lamp", "Boots"};
    greedy = false;
    GameState::credits = 20;
  }
  static std::string focus() {
    Control *c = ui_under_keys() ? ui_under_keys()->focus() : nullptr;
    return c ? c->tag + "/" + c->text : "nobody";
  }
  bool reach(int key, const std::string &wanted) { // by pressing it again and again
    for (int i = 0; i < 80 && focus() != wanted; i++) app.key(key);
    return focus() == wanted;
  }
  bool shows(const std::string &text) { // anywhere in a window
    for (const Drawn &d : app.drawn())
      if (d.plane >= Plane::SERVICES && holds(d.text, text)) return true;
    return false;
  }
};
} // namespace

TEST_CASE("the pause key opens and closes the menu, and the game stands still between") {
  Paused t;
  t.press("menu_back").run(15);
  CHECK(t.menu.page == "main");
  CHECK(t.focus() == "/Resume");
  double before = now.game;
  t.run(30);
  CHECK(now.game == before);
  t.menu.show("test_deep");
  t.app.key(KEY_ESCAPE);
  CHECK(t.menu.page == "test_shop");
  t.app.key(KEY_ESCAPE);
  CHECK(t.menu.page == "main");
  t.app.key(KEY_ESCAPE);
  CHECK(t.menu.page == "");
  CHECK_FALSE(tree.paused);

  tree.paused = true; // somebody else's window
  t.press("menu_back");
  CHECK(t.menu.page == "");
  tree.paused = false;
}

TEST_CASE("a page is built anew after a press, with the focus on the same thing or in its place") {
  Paused t;
  t.menu.open("test_shop");
  CHECK(t.focus() == "Rope 0/Buy");
  t.app.key(KEY_DOWN), t.app.key(KEY_DOWN);
  CHECK(t.focus() == "Lamp 0/Buy");
  t.app.key(KEY_ENTER);
  CHECK(t.focus() == "Boots 0/Buy");
  CHECK(GameState::credits == 10);

  greedy = true; // it refuses only when pressed: nothing is built, and the reason stands at the foot
  t.app.key(KEY_ENTER);
  CHECK(t.shows("Not for you."));
  CHECK(stock.size() == 2);

  greedy = false; // now the money is gone: the reason stands where keys and pad can read it
  t.app.key(KEY_ENTER);
  CHECK(t.focus() == "Rope 1/Burn");
  CHECK(t.shows("Not enough credits"));
}

TEST_CASE("what can't be undone asks first, and forgets it when the focus moves on") {
  Paused t;
  t.menu.open("test_shop");
  t.app.key(KEY_DOWN);
  t.app.key(KEY_ENTER);
  CHECK(t.focus() == "Rope 1/Sure?");
  t.app.key(KEY_DOWN), t.app.key(KEY_UP);
  CHECK(t.focus() == "Rope 1/Burn");
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  CHECK(stock == std::vector<std::string>{"Lamp", "Boots"});
}

TEST_CASE("a port hands in what was meant for it, and its board gives no more work than one can hold") {
  Paused t;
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
  CHECK(ends(t.focus(), " 1/Abandon")); // neither job is done, so there is nothing to hand in
  CHECK(GameState::active_jobs.size() == 2);
  CHECK(t.shows("YOUR JOBS"));
  input::send({.kind = Event::KEY, .code = KEY_PAGE_DOWN, .down = true}); // what has no button can be read, too
  t.run(60);
  CHECK_FALSE(t.shows("YOUR JOBS"));
  input::send({.kind = Event::KEY, .code = KEY_PAGE_DOWN});
  window.open(GameState::location("haven")); // from one port on to the next
  t.app.key(KEY_ESCAPE);
  CHECK_FALSE(tree.paused);
}

TEST_CASE("who keeps a shop opens it once he has spoken, and is pleased to be paid") {
  Bench t({"#     #", "#  K  #", "#######"}, "shop: jobs,nonsense | Tansy: Work, then.");
  t.player(3, 1).run(10).press("interact").run(15);
  auto *window = dynamic_cast<ServicesMenu *>(ui_under_keys());
  REQUIRE(window);
  CHECK(window->info("name", "") == "Tansy");
  CHECK(window->page == "jobs");
  auto face = [&] {
    for (const Drawn &d : t.app.drawn())
      if (d.plane == Plane::SERVICES && d.tex && d.bounds.w == 80) return d.tex;
    return Texture();
  };
  Texture open = face();
  GameState::credits -= 1;
  t.run(2);
  CHECK(open);
  CHECK_FALSE(face() == open);
  t.run(60);
  CHECK(face() == open);
}

TEST_CASE("keys alone buy, sell, mend, find work and build in both ports") {
  using namespace GameState;
  struct Errand {
    const char *service, *tab, *button;
    bool (*done)();
  };
  const std::vector<Errand> everywhere{
    {"trade/Trade", "", "Medkit 0/Buy", [] { return items("medkit", 0) == 1 && credits < 9000; }},
    {"repair/Repair", "", "repair/Repair", [] { return ship_hull == -1; }},
    {"jobs/Jobs", "", "accept/Accept", [] { return active_jobs.size() == 1; }},
    {"trade/Trade", "", "Salvage 0/Sell all", [] { return scrap == 0 && credits == 10000; }},
  };
  const std::vector<Errand> yard{
    {"shipyard/Shipyard", "", "Sparrow 0/Build", [] { return equipped("engine", "") == "sparrow" && scrap == 90; }},
    {"shipyard/Shipyard", "fit/Fit", "Ion Drive 0/Fit", [] { return equipped("engine", "") == "ion_drive"; }},
    {"shipyard/Shipyard", "", "Sparrow 0/Fit", [] { return equipped("engine", "") == "sparrow"; }}, // still that tab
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
    ship_hull = 60;
    items = active_jobs = {};
    for (const Errand &e : errands) {
      CAPTURE(std::string(e.button));
      credits = 9000, scrap = 100;
      for (Npc *n : npcs)
        if (n->speaker() == keeper) ::player()->jump_to(n->pos);
      t.run(10).press("interact").run(15);
      REQUIRE(t.reach(KEY_DOWN, e.service));
      for (int i = 0; i < 2 && t.focus() == e.service; i++) t.app.key(KEY_ENTER); // its page, then into it
      if (*e.tab) {
        REQUIRE(t.reach(KEY_RIGHT, e.tab));
        t.app.key(KEY_ENTER);
      }
      REQUIRE(t.reach(KEY_DOWN, e.button));
      t.app.key(KEY_ENTER);
      CHECK(e.done());
      t.app.key(KEY_ESCAPE);
      CHECK_FALSE(tree.paused);
    }
  }
}

TEST_CASE("a place's record tells what its pages show") {
  Paused t;
  GameState::peddler = json(R"({"at": "haven", "stock": [{"kind": "relic", "price": 300, "relics": 0},
    {"kind": "grab", "price": 90, "sold": true}]})");
  ServicesMenu &window = tree.scene->add<ServicesMenu>();
  window.open(json(R"({"id": "haven", "name": "Haven", "services": ["land", "comms", "peddler"],
    "land_label": "Set down by the beans", "comms": ["Ruth: Mind the birds.", "Static."]})"));
  t.run(15);
  CHECK(t.shows("Set down by the beans"));
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER);
  t.run(90);
  CHECK(t.shows("\"Mind the birds.\""));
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
  window.descend = [&](const std::string &id, auto) { landed = id; };
  Value place = GameState::location("verdant");
  place.set("requires", Value::list({"hazard_suit", "translator"}));
  window.open(place);
  t.run(15);
  CHECK(t.shows("Requires: " + GameState::requirement_name("hazard_suit") + ", "));
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER);
  CHECK(landed == "");

  for (const char *id : {"hazard_suit", "translator"}) GameState::gear.set(id, true);
  window.open(place);
  t.app.key(KEY_ENTER), t.app.key(KEY_ENTER); // into the page, and down
  CHECK(landed == "verdant");
  CHECK(window.page == "");
}

TEST_CASE("every setting holds from the moment it is changed") {
  Paused t;
  Value master = Options::get_value("master"), shake = Options::get_value("screen_shake");
  t.menu.open_options();
  CHECK_FALSE(tree.paused); // over the title, nothing stands still
  t.app.key(KEY_DOWN), t.app.key(KEY_LEFT), t.app.key(KEY_LEFT);
  CHECK(Options::get_value("master")(0.) == doctest::Approx(.9));
  while (t.focus() != "Difficulty/Easy") t.app.key(KEY_DOWN);
  t.app.key(KEY_ENTER);
  CHECK(t.focus() == "Difficulty/Normal");
  CHECK(Options::get_value("difficulty")("") == "normal");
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
  std::string tonic;
  for (auto &[id, item] : GameState::data("shop")["items"].items())
    if (GameState::is_tonic(id) && !GameState::is_oil(id)) tonic = id;
  GameState::add_item(tonic, 2);
  t.press("inventory").run(15);
  CHECK(t.shows("Thornbloom  (in hand)"));
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER);
  CHECK(GameState::current_special_weapon() == "ice");
  CHECK(t.focus() == "ice/" + t.menu.focus()->text);

  while (t.focus() != tonic + "/Drink") t.app.key(KEY_RIGHT);
  t.app.key(KEY_ENTER);
  CHECK(t.focus() == tonic + "/Drink");
  CHECK(t.shows("(working: "));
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
  GameState::credits = 99;
  t.app.key(KEY_RIGHT), t.app.key(KEY_ENTER);
  CHECK(t.menu.page == "");
  CHECK(GameState::credits == 20);
  t.run(60);
  t.menu.open("states");
  t.app.key(KEY_DOWN), t.app.key(KEY_RIGHT), t.app.key(KEY_RIGHT);
  t.app.key(KEY_ENTER);
  CHECK(GameState::save_states().size() == 1);
  t.app.key(KEY_ENTER);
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
  for (bool down : {true, false}) input::send({.kind = Event::BUTTON, .code = PAD_BOTTOM, .down = down});
  CHECK(begins(t.focus(), "Hair colour")); // a pad has no letters
  CHECK(t.reach(KEY_UP, "/Mara"));
  t.app.key(KEY_ENTER), t.app.key(KEY_ESCAPE); // it has begun: the second press is for nobody
  CHECK(GameState::player_name == "Mara");
  CHECK(GameState::save_slot == 1);
  t.app.run(1);

  t.enter("jungle_crash");
  CHECK(GameState::save_game());
  GameState::go_to("title");
  t.app.run(1);
  CHECK(t.focus() == "/Continue");
  t.app.key(KEY_DOWN), t.app.key(KEY_ENTER);
  CHECK(t.focus() == "Slot 1   Mara 0/Load");
  t.app.key(KEY_RIGHT), t.app.key(KEY_ENTER);
  CHECK(ends(t.focus(), "/Sure?"));
  CHECK(GameState::latest_slot() == 1);
  t.app.key(KEY_ENTER);
  CHECK(GameState::latest_slot() == 0);
  CHECK(t.focus() == "/New Game");
}
