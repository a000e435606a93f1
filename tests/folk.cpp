// The people of a room.
#include "game/services/crew.hpp"
#include "game/services/records.hpp"
#include "game/side/people/npc.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>
#include <map>

using Words = std::vector<std::string>;

// A press brings the next line and wraps round after the last: Ruth has two lines, so the third
// press gives the first again.
TEST_CASE("people say one line after the other, and are named as the explorer understands them") {
  struct Case {
    const char *meta, *prompt;
    Words said;
  };
  const std::string QERU = "Qeru: ", NOTE = "(You don't speak Qeru.)";
  // A foreign language can be set for one line by [qeru] or for the whole room by language:, and
  // either way the prompt says "a Qeru" instead of the name. [note] exempts a line, so Tahm is
  // named and read plainly. With no meta at all there is still somebody to talk to, who says
  // "...".
  for (const Case &c :
    {Case{"talk: Ruth: Hm, {name}. | Ruth: Yes.", "Ruth", {"Ruth: Hm, Mara.", "Ruth: Yes.", "Ruth: Hm, Mara."}},
      {"", "them", {"..."}}, {"talk: [qeru] Tahm: Hello.", "a Qeru", {QERU}},
      {"language: qeru\ntalk: Tahm: Hello.", "a Qeru", {QERU}},
      {"language: qeru\ntalk: [note] Tahm: Hello.", "Tahm", {"Tahm: Hello."}}}) {
    CAPTURE(c.meta);
    Bench b({"#P          #", "#     U     #", "#############"}, c.meta);
    GameState::player_name = "Mara";
    b.player(6, 1).run(3);
    CHECK(b.hears.prompt == "Press {interact} to talk to " + std::string(c.prompt));
    for (const std::string &line : c.said) {
      b.press("interact");
      // Of a foreign line only the head and the closing note are compared, so the test doesn't
      // depend on how the words between are garbled.
      if (line == QERU) {
        CHECK(begins(b.hears.reading, QERU));
        CHECK(ends(b.hears.reading, NOTE));
      } else {
        CHECK(b.hears.reading == line);
      }
    }
    b.player(2, 1).run(3);
    CHECK(b.hears.prompt == "");
    CHECK(b.hears.reading == "");
  }
}

TEST_CASE("whoever keeps a shop says a line, and opens it at the next press or once it has stood a while") {
  // The name in the prompt comes from the keeper's own line. Without one he is "Shopkeeper", and
  // without a shop entry the wares read "Trade".
  for (auto [meta, prompt, line] :
    {std::array{"shop: jobs, relic_mods | Quill: Old.", "Quill (Jobs, Relic Mods)", "Quill: Old."},
      {"shop: jobs", "Shopkeeper (Jobs)", "Shopkeeper: What are you buying?"}, {"", "Shopkeeper (Trade)", ""}}) {
    Bench b({"#P          #", "#     K     #", "#############"}, meta);
    b.player(6, 1).run(3);
    CHECK(b.hears.prompt == "Press {interact} to talk to " + std::string(prompt));
    if (!*line) continue;
    b.press("interact");
    CHECK(b.hears.reading == line);
    CHECK_FALSE(tree.paused);
    // The first case opens the shop by a second press, the other by waiting 150 steps, which is
    // two and a half seconds.
    if (holds(meta, "relic_mods"))
      b.press("interact");
    else
      b.run(150);
    CHECK(tree.paused);
    CHECK(b.hears.reading == line);
    // The pause sits in the shared tree, so it is lifted before the next case runs its bench.
    tree.paused = false;
  }
}

TEST_CASE("people speak of what has changed since, each of his own matters") {
  // A later entry counts when its conditions are all met. At lodge 1 with dawn, both of Ruth's
  // entries fit and "Day!" wins. With dawn alone she stays at "Dark.", as her dawn entry wants the
  // lodge too, while Bly already has news.
  const char *meta = "talk: Ruth: Dark. | Ruth: Still dark.\ntalk: Bly: Hm.\nlater: lodge:1 | Ruth: Light!\n"
                     "later: lodge:1 flag:dawn | Ruth: Day!\nlater: flag:dawn | Bly: Ah.";
  struct Case {
    int stage;
    bool dawn;
    const char *ruth, *bly;
  };
  for (Case c : {Case{0, false, "Ruth: Dark.", "Bly: Hm."}, {1, false, "Ruth: Light!", "Bly: Hm."},
         {0, true, "Ruth: Dark.", "Bly: Ah."}, {1, true, "Ruth: Day!", "Bly: Ah."}}) {
    Bench b({"#P          #", "#  U     U  #", "#############"}, meta);
    GameState::lodge_stage = c.stage;
    // A fresh dictionary, or the dawn of an earlier case would still be set in this one.
    GameState::flags = Value::dict();
    if (c.dawn) GameState::flags.set("dawn", true);
    // The state changes first and the room is entered again after it, so this is news from between
    // two visits. The next test changes a flag without leaving.
    b.come_back();
    b.player(3, 1).run(3).press("interact");
    CHECK(b.hears.reading == c.ruth);
    b.player(9, 1).run(3).press("interact");
    CHECK(b.hears.reading == c.bly);
  }
}

TEST_CASE("what happens before people's eyes they speak of at once, and whoever is left hushes nobody else") {
  Bench b({"#P          #", "#  U U      #", "#############"},
    "talk: Ruth: Dark. | Ruth: Still dark.\ntalk: Bly: Hm.\nlater: flag:dawn | Ruth: Light! | Ruth: Ah.");
  b.player(3, 1).run(3).press("interact");
  CHECK(b.hears.reading == "Ruth: Dark.");
  GameState::flags.set("dawn", true);
  // The news replaces the old talk as a whole: after "Ah." it starts over with "Light!", and
  // "Still dark." is never reached.
  for (const char *line : {"Ruth: Light!", "Ruth: Ah.", "Ruth: Light!"}) {
    b.press("interact");
    CHECK(b.hears.reading == line);
  }
  b.player(4, 1).run(3).press("interact"); // between the two
  CHECK(b.hears.reading == "Bly: Hm.");
  // One step further he is out of Ruth's reach but still in Bly's. Ruth's parting must not wipe
  // the line that Bly has just said.
  b.player(5, 1).run(3);
  CHECK(b.hears.reading == "Bly: Hm.");
  b.player(9, 1).run(3);
  CHECK(b.hears.reading == "");
}

TEST_CASE("nobody repeats himself on a later visit while he has something else to say") {
  Bench b({"#P          #", "#     U     #", "#############"}, "talk: Ruth: One. | Ruth: Two. | Ruth: Three.");
  // Where the talk has got to outlasts the visit, so three visits use up three lines and the
  // fourth begins again.
  for (const char *line : {"Ruth: One.", "Ruth: Two.", "Ruth: Three.", "Ruth: One."}) {
    b.player(6, 1).run(3).press("interact");
    CHECK(b.hears.reading == line);
    b.come_back();
  }
}

TEST_CASE("who has signed on waits in port only while ashore") {
  Bench b({"#P          #", "#     K     #", "#############"}, "shop: crew | Nyx Arrow: Hm.");
  CHECK(npcs.first());
  // The key is the speaker's name in small letters with an underscore, which is how Nyx Arrow is
  // matched with the crew. The room is entered again after each change before anyone is looked
  // for.
  GameState::crew_aboard.add("nyx_arrow");
  b.come_back();
  CHECK(!npcs.first());
  GameState::crew_aboard.erase("nyx_arrow");
  b.come_back();
  CHECK(npcs.first());
}

TEST_CASE("whoever is hidden neither prompts nor talks") {
  Bench b({"#P          #", "#     U     #", "#############"}, "talk: Ruth: Hm.");
  b.player(6, 1).run(3);
  npcs.first()->visible = false;
  // The player stays where he is throughout, so visibility alone decides whether the press reaches
  // anybody.
  b.run(2).press("interact");
  CHECK(b.hears.prompt == "");
  CHECK(b.hears.reading == "");
  npcs.first()->visible = true;
  b.run(2).press("interact");
  CHECK(b.hears.reading == "Ruth: Hm.");
}

TEST_CASE("people keep their looks, whatever there is to gossip about") {
  auto look = [](const char *meta, int deeds) {
    Bench b({"#P  U  #", "########"}, meta);
    GameState::rival_wins = deeds;
    Look first;
    // Each visit is compared with the one before, and the first has nothing to compare with. Looks
    // that changed on any visit would break the chain.
    for (int visit = 0; visit < 12; visit++) { // gossip comes on some
      GameState::enter_room("verdant_test", "");
      // Forty steps let the fade end. A move asked for during a fade is refused, and the next
      // visit would not take place.
      b.run(40);
      Look now = npcs.first()->look();
      if (visit) CHECK(PIXEL::_look_key(now) == PIXEL::_look_key(first));
      first = now;
    }
    return first;
  };
  CHECK(look("talk: Ruth: Hm.", 1).outfit == look("talk: Ruth: Hm.", 0).outfit);
  CHECK(look("talk: Bo: I'm Bo, blacksmith.", 0).item == "hammer"); // by what he says of himself
  // The title before the name is no obstacle: Edda Vin is still found under her own id and drawn
  // as the known person.
  CHECK(PIXEL::_look_key(look("talk: Quartermaster Edda Vin: Hm.", 0)) == PIXEL::_look_key(PERSON::look("edda_vin")));
}

TEST_CASE("who is left alone works, gossips and strolls, and never walks off an edge") {
  Words rows(4, std::string(80, ' '));
  // The console lands in column 40 and the people in 44, 47 and 53. The gap in the floor is at
  // column 49, two tiles to the right of the second.
  rows[2].replace(40, 30, "T   U  U     u     ####     #");
  rows[2][2] = 'P';
  rows[3] = std::string(49, '#') + " " + std::string(30, '#'); // a gap right behind the second
  Bench b(rows, "talk: Ada: Hm.\ntalk: Bo: Hm.\ntalk: Cy: Hm.");
  std::map<std::string, int> seen;
  Rect ranges[3];
  for (int i = 0; i < 60 * 240; i++) {
    tree.advance(STEP); // without drawing: four minutes are long
    int n = 0;
    for (Npc *p : npcs) {
      // Positions are gathered as boxes of 1 by 1, so whoever never rises or falls ends with a
      // range exactly 1 high. That is what the last check of the loop over ranges relies on.
      ranges[n] = join(ranges[n], {p->pos, {1, 1}});
      // The key is the person's place in the list followed by what he is doing, as in "0work" for
      // the first at work.
      seen[std::to_string(n++) + p->_idle.name]++;
    }
  }
  CHECK(seen["0work"] > 0);
  // Either of the two may be the listener in a gossip, so their counts are taken together.
  CHECK(seen["0listen"] + seen["1listen"] > 0);
  CHECK(ranges[0].x == doctest::Approx(Cell{40, 2}.centre().x + 18).epsilon(.001)); // beside the console
  CHECK(ranges[1].right() < 49 * TILE);
  CHECK(ranges[2].w > TILE);
  for (Rect r : ranges) CHECK(r.h == 1);

  // The player stands to the left of the first, so twelve seconds of company should end the work
  // and turn the face to negative.
  b.player(39, 2).run(60 * 12); // company
  CHECK(npcs.first()->_idle.id != "work"_s);
  CHECK(npcs.first()->_facing < 0);
}

TEST_CASE("whoever is spoken to on his way home stays until he was heard, and then goes on") {
  Bench b({"#P                          #", "#           U     U         #", "#############################"},
    "talk: Ada: Hm.\ntalk: Bo: Hm.");
  Npc &ada = *npcs.first();
  double home = ada.pos.x, there = home + 158; // beside Bo
  // She is put there by hand instead of waiting for a visit to come about. Home is kept from
  // before, to compare with at the end.
  ada.pos.x = there;
  ada.start("work", 30);
  b.player(16, 1).run(3).press("interact").run(300);
  CHECK(b.hears.reading == "Ada: Hm.");
  // Five seconds after the press she has hardly moved. Once he is gone she gets sixteen seconds to
  // walk back.
  CHECK(abs(ada.pos.x - there) < 12);
  b.player(2, 1).run(60 * 16);
  CHECK(ada.pos.x == doctest::Approx(home).epsilon(.03));
}

TEST_CASE("shots startle people three times, then not for a while") {
  Bench b({"#P          #", "#     U     #", "#############"}, "talk: Ruth: Hm.");
  b.player(2, 1).run(60);
  Npc &n = *npcs.first();
  // Runs the given steps, then fires. It reads what the person is doing now, so an earlier startle
  // must be over by then for a refusal to show.
  auto startled = [&](Vec2 from, int after) {
    b.run(after);
    n.heard_shot(n.pos + from);
    return n._idle.id == "startle"_s;
  };
  // 200 away is too far, 60 is near enough. One second after a startle is too soon, two are
  // enough. The third startle uses up the patience, so the shot two seconds later is ignored, and
  // the one after thirteen more seconds works again.
  CHECK(!startled({200, 0}, 0));
  CHECK(startled({60, 0}, 0));
  CHECK(n._facing > 0);
  CHECK(!startled({60, 0}, 60));
  CHECK(startled({60, 0}, 60));
  CHECK(startled({-60, 0}, 120));
  CHECK(!startled({60, 0}, 120));
  CHECK(startled({60, 0}, 60 * 13));
}

TEST_CASE("a survivor stands where the boss was, on later visits") {
  const Words ROOM{"#P    Z  #", "#        #", "##########"};
  Bench b(ROOM, "boss: paper_tiger\nboss_after_talk: Ines: It's gone. | Ines: Is it?");
  CHECK(!npcs.first());
  GameState::flags.set("boss_paper_tiger", true);
  b.come_back();
  // Stops the test here if nobody came, since the next line reads through the pointer.
  REQUIRE(npcs.first());
  CHECK(npcs.first()->pos.y == Cell{6, 1}.centre().y + 2);
}

// Another people has a painter of its own.
static const Rows<Folk> stilts{{"stilts",
  [](const Npc &) { return PIX::cached("test|stilts", [] { return Image(21, 50); }); },
  [](const Npc &, bool shut) { return PIX::cached(shut ? "test|shut" : "test|face", [] { return Image(20, 20); }); }}};

TEST_CASE("people of another race are painted by it, and stand on the same ground") {
  Bench b({"#P          #", "#     U     #", "#############"}, "people: stilts\ntalk: Ruth: Hm.");
  // Asked for by its key alone with no painter to fall back on, so the picture must have been
  // painted while the bench was set up.
  Texture pic = PIX::cached("test|stilts", nullptr);
  screen::draw(false);
  // Stays 0 if the picture is never drawn, and the check below then fails.
  double feet = 0;
  for (const Drawn &d : screen::drawn())
    if (d.tex == pic) feet = d.bounds.bottom();
  CHECK(feet == doctest::Approx(to_view(Cell{6, 1}.foot() + Vec2{0, 2}).y));
  Texture face = npcs.first()->face();
  CHECK(face == PIX::cached("test|face", nullptr));
}

TEST_CASE("people who visit and work among themselves never stand in one spot, and find back to their own") {
  Bench b({"#" + std::string(46, ' ') + "#", "#P               U  U   U     U    U           #", std::string(48, '#')},
    "talk: A: A.\ntalk: B: B.\ntalk: C: C.\ntalk: D: D.\ntalk: E: E.\nprop: table 27 1");
  std::map<Npc *, double> homes;
  for (Npc *n : npcs) homes[n] = n->pos.x;
  double walked = 0;
  // 1200 rounds of 15 steps make five minutes. In every 300 rounds he stands among them for 30,
  // which is seven and a half seconds.
  for (int t = 0; t < 1200; t++) {
    if (t % 300 == 200) b.player(21, 1); // he drops in on them
    if (t % 300 == 230) b.player(1, 1);
    b.run(15, false);
    for (auto [n, home] : homes) {
      walked = max(walked, abs(n->pos.x - home));
      for (Npc *o : npcs) {
        // Walkers may pass through one another. Only two who both stand must be at least 12 apart.
        bool one_spot = n != o && !n->walking && !o->walking && abs(n->pos.x - o->pos.x) < 12;
        CHECK_MESSAGE(!one_spot, t, " ", n->speaker(), " ", o->speaker());
      }
    }
  }
  // Without this the test would also pass if nobody had ever left his place.
  CHECK(walked > 60);
  b.player(21, 1).run(1200, false);
  for (auto [n, home] : homes) CHECK(abs(n->pos.x - home) < 14);
}
