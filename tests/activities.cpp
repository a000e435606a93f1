// Hunts, events and side activities: what they pay, how long they last, and that nobody pays or wins twice.
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/charts.hpp"
#include "game/activities/grudges.hpp"
#include "game/activities/omens.hpp"
#include "game/activities/peddler.hpp"
#include "game/activities/shrine.hpp"
#include "game/activities/wagers.hpp"
#include "game/services/console.hpp"
#include "game/services/feats.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/saves.hpp"
#include "game/services/tonics.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/ways.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/mech.hpp"
#include "game/ui/services_menu.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>
#include <set>

namespace GameState {
namespace {
// A small open room with a floor, from which the troves have been taken so that nothing else lies
// about. What was said while it was set up is dropped, so heard() finds just what the test itself
// brings about.
struct Wilds : Bench {
  Wilds() : Bench({"          ", "          ", "          ", "          ", "##########"}) {
    for (Body *b : bodies(Shape::box(400, 400), {160, 80}, 4)) b->free(); // troves
    player(1, 3).run(2);
    said.clear();
  }
  Creature &creature(const char *kind = "crawler") { return *spawn(*level, kind, Cell{8, 3}.centre()); }
  // Goes straight to the one PlayerExtra with this key, so a test can count a kill for one
  // activity without the others hearing of it from here. The creature is a crawler, with the given
  // styles put on it, and is freed afterwards instead of being killed by damage.
  void fell(const char *what, std::vector<std::string> styles = {}) { // as one activity sees it
    Creature &c = creature();
    c._styles = std::move(styles);
    for (const PlayerExtra &e : rows<PlayerExtra>())
      if (e.key == std::string_view(what)) e.felled(*explorer, c);
    c.free();
  }
  bool heard(const std::string &part) const {
    return std::any_of(said.begin(), said.end(), [&](auto &s) { return holds(s, part); });
  }
  // Searches depth first and returns the first control with exactly this text that can also be
  // pressed, so a plain label of the same wording is passed over. Null when there is none, which
  // several tests use to show that a choice is not offered.
  Control *button(const std::string &text) { // of the open window
    std::function<Control *(Control &)> find = [&](Control &c) -> Control * {
      if (c.text == text && c.press) return &c;
      for (auto &child : c.children())
        if (Control *found = find(*child)) return found;
      return nullptr;
    };
    return find(ui_under_keys()->root);
  }
  // A missing button ends the test here with its text as the message. The two steps afterwards let
  // the window respond before the next button is looked up.
  void choose(const std::string &text) {
    Control *b = button(text);
    REQUIRE_MESSAGE(b, text);
    b->press();
    run(2);
  }
};
void land() { tell(&Activity::landed, std::string("verdant")); }
} // namespace

TEST_CASE("Haven's news is told once, and again only when it comes anew") {
  Wilds w;
  const Activity &news = *row<Activity>("news");
  // One whole visit: Pip has spoils or has none, he arrives in Haven, waits 180 steps and leaves.
  // The said list is emptied first, so the answer belongs to this visit alone.
  auto told = [&](bool back) {
    field("pip_spoils")->set(back ? Value::dict({{"credits", 50}}) : Value::dict());
    w.said.clear();
    news.arrived("haven_port", true);
    w.run(180);
    news.lifted();
    return w.heard("Pip is back");
  };
  std::vector<bool> heard;
  // The second visit finds the same spoils and stays silent. The third finds none, and that is
  // what lets the fourth tell the news again.
  for (bool back : {true, true, false, true}) heard.push_back(told(back));
  CHECK(heard == std::vector{true, false, false, true});
}

TEST_CASE("moons and omens stand over worlds on which he can land") {
  Wilds w;
  for (bool shielded : {false, true}) {
    if (shielded) gear.set("heat_shield", true);
    std::set<std::string> over;
    // The worlds are drawn by chance, so 200 jumps gather whatever can come up. The set is new for
    // each pass: cinder has to be missing without the heat shield and present with it.
    for (int i = 0; i < 200; i++) {
      tell(&Activity::jumped, std::string("threshold"));
      over.insert({hunters_moon, omen_world});
    }
    CHECK(over.contains("verdant"));
    CHECK(over.contains("cinder") == shielded);
  }
}

TEST_CASE("no omen speaks of a clear day in the rain, nor of heat in the snow") {
  Wilds w;
  std::set<std::string> over;
  for (int i = 0; i < 300; i++) {
    // Odd rounds jump to one system and even rounds to the other, 150 each. World and omen are
    // stored as one string, because it is the pairing that is allowed or not.
    tell(&Activity::jumped, std::string(i % 2 ? "downs" : "hoar"));
    over.insert(omen_world + " " + omen);
  }
  CHECK(over.contains("bourne clear"));
  CHECK(!over.contains("smirr clear"));
  CHECK(over.contains("smirr green"));
  CHECK(over.contains("firn gilded"));
  CHECK(!over.contains("firn fevered"));
}

TEST_CASE("a quarry is no more than stands on its world") {
  Wilds w;
  hunter_level = 5;
  int named = 0;
  for (const char *world : {"verdant", "brinefall", "scree", "myr", "holt", "thole"})
    for (int i = 0; i < 6; i++) {
      space_location = world;
      tell(&Activity::landed, std::string(world));
      const Value q = field("quarry")->get();
      // A landing may name no quarry. Those are skipped, and the count at the end makes sure that
      // more than 5 of the 36 landings really put the rule to the test.
      if (!q.size()) continue;
      named++;
      // Counts every creature of the wanted kind through all rooms of the world, which must be at
      // least as many as the quarry asks for.
      int there = 0;
      for (const std::string &room : all_rooms())
        if (begins(room, std::string(world) + "_")) // Verdant's first rooms have other names: nobody gets back there
          for (const std::string &id : living_in(room)) there += id == q("kind", "");
      CHECK(there >= q("need", 0));
    }
  CHECK(named > 5);
}

TEST_CASE("a quarry counts only on its own world, and pays once") {
  Wilds w;
  Value five = Value::dict({{"kind", "crawler"}, {"world", space_location}, {"got", 3}});
  field("quarry")->set(five);
  int64_t had = credits, owned = relics;
  // The kill on another world must leave the whole record as it was, not just the count. Back home
  // four kills follow, and together they may pay a single reward: 80 credits and one relic.
  space_location = "myr";
  w.fell("quarry");
  CHECK(field("quarry")->get() == five);
  space_location = five("world", "");
  for (int i = 0; i < 4; i++) w.fell("quarry");
  CHECK(credits - had == 80);
  CHECK(relics - owned == 1);
  CHECK(quarries_taken == 1);
}

TEST_CASE("a meal lasts through one more landing, a blessing until he leaves") {
  Wilds w;
  field("meal")->set("honeycake");
  // Still fresh, the meal outlasts the first landing and goes with the second.
  field("meal_fresh")->set(true);
  land();
  CHECK(mod_value("loot_mult") == 1.25);
  blessing = "plenty";
  // The two multiply: 1.25 from the meal times 1.5 from the blessing. Leaving takes the blessing
  // away and brings 1.25 back.
  CHECK(mod_value("loot_mult") == doctest::Approx(1.875));
  tell(&Activity::lifted);
  CHECK(mod_value("loot_mult") == 1.25);
  land();
  CHECK(mod_value("loot_mult") == 1);
}

TEST_CASE("a wager counts what it asks for; wins in a row pay more, until one is lost") {
  Wilds w;
  hunter_level = 10;
  struct Case {
    const char *id;
    std::vector<std::string> good, bad;
  };
  for (const Case &c : std::vector<Case>{{"aerial", {"Double", "Aerial"}, {"Double"}},
         {"triple", {"Rampage"}, {"Double"}}, {"far", {"Long Shot"}, {}}, {"close", {"Point Blank"}, {"Long Shot"}}}) {
    CAPTURE(c.id);
    // The need of 9 is far out of reach, so one kill can move the count but not win the wager. The
    // bad styles come first and must leave it at 0.
    _wager = Value::dict({{"id", c.id}, {"need", 9}, {"got", 0}, {"won", false}, {"hits", 0}, {"long", false}});
    w.fell("wager", c.bad);
    CHECK(_wager("got", -1) == 0);
    w.fell("wager", c.good);
    CHECK(_wager("got", -1) == 1);
  }

  // Wins a wager of two kills without being hit. The hit after the first kill makes _hits_taken
  // differ from the number stored in the wager, so the second kill counts as the first again and
  // the third one wins. A fourth must add nothing. Returns what was paid.
  auto win = [&] {
    _wager = Value::dict({{"id", "untouched"}, {"need", 2}, {"got", 0}, {"won", false}, {"hits", _hits_taken}});
    int64_t had = credits;
    w.fell("wager");
    _hits_taken++; // he begins anew
    w.fell("wager");
    CHECK(credits == had);
    w.fell("wager");
    int64_t paid = credits - had;
    w.fell("wager"); // it is won already
    CHECK(credits - had == paid);
    return paid;
  };
  // Set beforehand, so that the feat's own reward doesn't slip into the first sum.
  feats.set("wagered", true); // which pays, too
  CHECK(win() == 450);
  land();
  hunter_level = 10;
  // A tenth more for the second win in a row: 450 + 45. The level is put back to 10 before each
  // win, so the sums can be compared.
  CHECK(win() == 495);
  land();
  // Landing with 3 of 18 loses this wager and breaks the run, so the next win pays 450 again.
  _wager = Value::dict({{"id", "hunt"}, {"need", 18}, {"got", 3}, {"won", false}});
  land(); // lost
  hunter_level = 10;
  CHECK(win() == 450);
}

TEST_CASE("what a landing has to tell waits until the story has been seen") {
  Started s;
  flags.set("has_ship", true);
  hunter_level = 12;
  land_on("myr"); // somebody lies in the ice there
  s.app.run(7);
  REQUIRE(pending_cutscene == "ice_sleeper");
  auto told = [&] { return std::any_of(s.said.begin(), s.said.end(), [](auto &t) { return begins(t, "A note on"); }); };
  // The scene is still pending after all that time, and the note has to be held back for as long.
  CHECK(!told());
  finish_cutscene(pending_cutscene);
  s.app.run(4);
  CHECK(told());
}

TEST_CASE("a chart's cache is dug up once, and only that chart is gone") {
  Wilds w;
  auto chart = [](const char *room, int x) { return Value::dict({{"level", room}, {"x", x}, {"y", 3}}); };
  // Only the middle chart fits the place where he will stand. The first has the wrong room and the
  // last the wrong spot, and both must be left in their order.
  charts = Value::list({chart("elsewhere", 3), chart("verdant_test", 6), chart("verdant_test", 3)});
  space_location = ""; // where nothing else lies about
  w.come_back().player(6, 3).run(5);
  w.press("move_down").press("move_down").run(10);
  CHECK(charts == Value::list({chart("elsewhere", 3), chart("verdant_test", 3)}));
  CHECK(charts_dug == 1);
  w.run(120);
  int64_t found = credits;
  CHECK(found >= 175); // of 250 at least, what is found counts for less
  CHECK(relics >= 1);
  w.press("move_down").run(60);
  CHECK(credits == found);
  CHECK(charts_dug == 1);
  CHECK(holds(chart_clue(chart("a room that is gone", 1)), "nobody finds"));
}

TEST_CASE("a chart of the room he stands in is dug up at once, where its clue says") {
  Started s;
  for (const char *room : {"verdant_landing", "facet_landing", "umber_landing"}) { // where furniture takes most places
    charts.clear();
    // The flags are replaced as a whole, so this room is the one that they mark.
    flags = Value::dict({{std::string("room_") + room, true}});
    space_location = "";
    s.enter(room);
    for (int i = 0; i < 4; i++) {
      charts.clear();
      std::string clue = new_chart();
      s.app.steps(2);
      Value there;
      // The digging spot is known by its second key. It hangs on a node of the room, hence the two
      // loops.
      for (Node *n : level()->children())
        for (Node *part : n->children())
          if (auto *x = as<UseSpot>(part); x && x->also == std::string_view("move_down")) {
            // The spot's place is turned back into a cell and made into a chart of its own. If
            // that chart reads the same as the new one, the clue describes the ground where the
            // spot really is.
            Cell c = cell_of(n->pos - Vec2{0, 8});
            there = Value::dict({{"level", room}, {"x", c.x}, {"y", c.y}});
            // Taken away, so that the next round can't mistake this spot for its own.
            n->free();
          }
      CHECK(chart_clue(there) == clue);
    }
  }
}

TEST_CASE("a shrine gives one of its blessings, and then it is dark") {
  Wilds w;
  hunter_level = 3;
  const ChanceFind &shrine = *row<ChanceFind>("shrine");
  Console::run("luck");
  CHECK(shrine.due(*w.level));
  Console::run("luck");
  shrine.place(*w.level, {5, 3});
  w.run(2);
  UseSpot *stone = nullptr;
  // The shrine's spot is a part of some node in the room and is found by the words of its prompt.
  for (Node *n : w.level->children())
    for (Node *part : n->children())
      if (auto *s = dynamic_cast<UseSpot *>(part); s && holds(s->prompt(), "kneel")) stone = s;
  REQUIRE(stone);
  w.explorer->jump_to(stone->world_pos());
  w.run(5).press("move_up").run(5);
  w.choose("Take it");
  CHECK(!blessing.empty());
  std::string first = blessing;
  w.run(5).press("move_up").run(5);
  CHECK(w.hears.prompt.empty());
  // Opens the shrine directly, without the spot and its prompt. Even so the blessing must remain
  // the first one.
  open_shrine();
  w.run(2);
  CHECK(blessing == first);
  w.come_back(); // nor does another come on this landing
  CHECK(field("_shrine_landing")->get()(false));
}

TEST_CASE("a grudge keeps the purse through every further death, and gives it back") {
  Wilds w;
  credits = 20000;
  // Remembers the home world while he stands on the site, where a death must take nothing.
  std::string here = std::exchange(space_location, ANOMALY_SITE);
  note_grudge("crawler"); // nobody could get it back there
  CHECK(credits == 20000);
  space_location = here;
  note_grudge("crawler");
  // The first death moves 1500 credits into the purse. Another by the same kind raises the rank
  // and keeps the name.
  CHECK(credits == 18500);
  std::string name = grudge("name", "");
  note_grudge("crawler");
  CHECK(grudge("rank", 0) == 2);
  CHECK(grudge("name", "") == name);
  note_grudge("flyer"); // another kind takes it over
  CHECK(grudge("rank", 0) == 1);
  // Nothing is lost on the way: what he holds and what is in the purse still make 20000 after
  // three deaths and a change of owner.
  CHECK(credits == 20000 - grudge("purse", 0));

  grudge.set("world", "skull");
  space_location = "skull_pillow"; // the same ground, once its owner has got up
  // The first creature of the kind to appear here becomes the grudge's owner. The second must stay
  // an ordinary one.
  Creature &c = w.creature("flyer");
  CHECK(c.raised == row<Elite>("grudge"));
  CHECK(c.elite());
  Creature &other = w.creature("flyer");
  CHECK(other.raised != row<Elite>("grudge"));
  c._damage(1e9);
  w.run(2);
  // The full 20000 come back, with at least 150 on top.
  CHECK(credits >= 20150);
  CHECK(!grudge.size());
  CHECK(grudges_settled == 1);
}

TEST_CASE("the peddler takes nothing for what she can't give, and sells each thing once") {
  Wilds w;
  auto offer = [](const char *kind, int relics) {
    return Value::dict({{"kind", kind}, {"id", ""}, {"count", 1}, {"price", 100}, {"relics", relics}, {"sold", false}});
  };
  credits = 1000, relics = 0;
  Value place = Value::dict({{"id", "haven"}, {"name", "Haven"}, {"services", Value::list({"trade"})}});
  peddler = Value::dict({{"at", "haven"}, {"stock", Value::list({offer("relic", 0)})}});
  ServicesMenu &menu = tree.scene->add<ServicesMenu>();
  menu.open(place);
  menu.show("peddler");
  w.run(2);
  w.choose("Buy");
  CHECK(credits == 900);
  CHECK(relics == 1);
  CHECK(peddler["stock"].at(0)("sold", false));

  charts = Value::list();
  for (const std::string &id : all_rooms()) charts.add(Value::dict({{"level", id}})); // every room has one
  while (charts.size() > 2) charts.erase(0);
  peddler = Value::dict({{"at", "haven"}, {"stock", Value::list({offer("chart", 0)})}});
  std::string clue = new_chart();
  if (!clue.empty()) return; // somebody built a room to dig in: there is always one to be had
  menu.show("peddler");
  w.run(2);
  w.choose("Buy");
  // Still the 900 left from the first purchase: with no chart to give, she takes no money and the
  // offer stays open.
  CHECK(credits == 900);
  CHECK(!peddler["stock"].at(0)("sold", false));
}

TEST_CASE("the bones pay what their table says") {
  Wilds w;
  ServicesMenu &menu = tree.scene->add<ServicesMenu>();
  menu.open(Value::dict({{"id", "haven"}, {"name", "Haven"}, {"services", Value::list({"trade"})}}));
  // Counts how often each gain came up, so that the end of the test can tell whether enough
  // different outcomes were seen.
  std::map<int64_t, int> ends;
  std::function<bool(Control &, const std::string &)> shows = [&](Control &c, const std::string &part) {
    auto &all = c.children();
    return holds(c.text, part) || std::any_of(all.begin(), all.end(), [&](auto &child) { return shows(*child, part); });
  };
  for (int game = 0; game < 60; game++) {
    credits = 1000;
    menu.show("cantina");
    w.run(30); // who presses on at once stakes nothing more
    if (!game) w.choose("Twenty-One Bones");
    w.choose("Stake 50");
    CHECK(credits == 950);
    // Rolls up to 0, 1, 2 or 3 bones in turn, and stops as soon as the stake is settled. Only a
    // game that is still open afterwards needs the Stand.
    for (int i = 0; i < game % 4 && shows(menu.root, "Staked 50"); i++) w.choose("Roll a bone");
    if (shows(menu.root, "Staked 50")) w.choose("Stand");
    int64_t gain = credits - 1000;
    ends[gain]++;
    // The stake of 50 has been taken already, so a loss leaves -50 and a tie 0. Any gain but 50 or
    // 75 looks for words that are not there and fails.
    CHECK(shows(menu.root,
      gain < 0       ? "takes your 50"
        : gain == 0  ? "A tie"
        : gain == 50 ? "You win 50 credits."
        : gain == 75 ? "You win 75 credits, twenty-one on the nose."
                     : "no such end"));
  }
  CHECK(ends.size() >= 3);
}

TEST_CASE("who steps aside for a bout comes back when it is over") {
  Wilds w;
  Npc &n = add_person(*w.level, Cell{3, 3}.centre(), "Old Hunter Garrow: Boots laced?");
  int wins = 0;
  bool clean = false;
  // Called with whether he came through untouched. What it returns is spoken, which is why the
  // last thing said must be "Hm."
  auto won = [&](bool untouched) {
    wins++, clean = untouched;
    return std::string("Hm.");
  };
  // No creature has this name, so no bout begins and the person must not have stepped aside.
  CHECK(!bout(&n, "nobody_knows_him", {100, 100}, won));
  CHECK(n.visible);
  Creature *him = bout(&n, "crawler", Cell{6, 3}.centre(), won);
  REQUIRE(him);
  CHECK(!n.visible);
  CHECK(!up_uses(true)); // who aims up in a doorway stays in the bout
  him->_damage(1e9);
  w.run(5);
  CHECK(up_uses(true));
  CHECK(n.visible);
  CHECK(wins == 1);
  CHECK(clean);
  CHECK(w.said.back() == "Hm.");
}

TEST_CASE("who quits in the midst of a bout, a game at the bones or a hunt by bait has lost none of them") {
  Wilds w;
  bool had = false;
  // Saves in the midst of things and loads that again, as if he had quit and come back. Loading
  // puts another level in place, so the bench's pointer has to be fetched anew before it is used.
  auto goes_on = [&] {
    w.run(5);
    save_state("midst");
    w.run(5);
    load_state("midst");
    w.run(60);
    w.level = side_level.first();
  };
  auto fight = [&] {
    // The flag tells whether this bout is used up for the landing. It stays false through saving
    // and loading, and turns true when he walks out of the room.
    return bout(nullptr, "moot_shield", Cell{6, 3}.centre(), [](bool) { return std::string(); }, {.landing = &had});
  };
  fight();
  goes_on();
  CHECK(!had);
  fight();
  w.come_back();
  CHECK(had); // he walked out

  ServicesMenu *menu = nullptr;
  auto sit_down = [&] {
    menu = &tree.scene->add<ServicesMenu>();
    menu->open(Value::dict({{"id", "haven"}, {"name", "Haven"}, {"services", Value::list({"trade"})}}));
    menu->show("cantina");
    w.run(30);
    w.choose("Twenty-One Bones");
  };
  credits = 100;
  sit_down();
  w.choose("Stake 50");
  menu->close();
  goes_on();
  sit_down();
  // The game goes on where it stood: the stake is not asked for again, and he can stand.
  CHECK(!w.button("Stake 50"));
  w.choose("Stand");
  menu->close();

  add_item("gutbait");
  w.creature();
  drink_tonic("gutbait");
  w.run(5);
  // The bait is gone from his things once used, and loading in the midst of the hunt gives it
  // back. After the second one the enemies are killed first, so that bait stays spent.
  CHECK(items("gutbait", 0) == 0);
  goes_on();
  CHECK(items("gutbait", 0) == 1);
  w.creature();
  drink_tonic("gutbait");
  w.run(5);
  for (Creature *c : enemy) c->_damage(1e9);
  w.run(5);
  w.come_back();
  CHECK(items("gutbait", 0) == 0);
}

TEST_CASE("the lodge is built for its price, and its board pays for what was done since") {
  Wilds w;
  // One scrap short of the price, which is 3000 credits and 15 scrap.
  credits = 4000, scrap = 14;
  ServicesMenu &menu = tree.scene->add<ServicesMenu>();
  menu.open(Value::dict({{"id", "haven"}, {"name", "Ines"}, {"services", Value::list({"lodge"})}}));
  w.run(2);
  // Hides the bench's button() in this test: here a button counts only if it can be pressed.
  auto button = [&](const char *text) { return w.button(text) && !w.button(text)->disabled; };
  CHECK(!button("Build"));
  scrap = 15;
  menu.show("lodge");
  w.choose("Build");
  CHECK(lodge_stage == 1);
  CHECK(credits == 1000);
  CHECK(scrap == 0);

  troves_broken = 50;
  // Work counts from the base: 50 - 45 = 5 troves are too few, and the sixth makes it payable. The
  // other entry has a key that stands for no real commission, and the board has to cope with it.
  field("commissions")->set(Value::list({Value::dict({{"key", "troves"}, {"base", 45}}), Value::dict({{"key", "?"}})}));
  menu.open(menu.info);
  w.run(2);
  w.choose("Commissions");
  CHECK(!button("Hand in"));
  troves_broken = 51;
  menu.show("lodge");
  w.run(2);
  w.choose("Hand in");
  CHECK(credits == 1300);
  CHECK(scrap == 5);
  CHECK(!button("Hand in"));
  CHECK(field("commissions")->get().size() == 3);
}
} // namespace GameState
