// The pause menu and what pages are made of, by the keys that a player presses.
#include "game/services/goods.hpp"
#include "game/services/people.hpp"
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
  t.app.key(KEY_ESCAPE);
  CHECK_FALSE(tree.paused);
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
