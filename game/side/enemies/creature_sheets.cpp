// Contact sheets of creatures: what state one is in, and what sets elites apart.
#include "game/activities/grudges.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/elite.hpp"

namespace {
// The label is more than a caption: show() picks the type and kind of creature by it. make then
// puts the creature into the state to be shown.
struct Shown {
  const char *what;
  std::function<void(Creature &c)> make = [](Creature &) {};
};
// Holds the warning of an attack at .8, below the .85 from which draw_overlays() makes it blink,
// so the mark is sure to be in the picture.
struct Telling : Creature {
  double _tell_k() override { return .8; }
  Vec2 _tell_at() override { return {-9, -4}; }
};
// On a floor of their own, each in its cell.
Image show(const std::vector<Shown> &all, const std::vector<double> &secs, Vec2 cell = {84, 72}, int across = 6) {
  // Rounds up, so that a last row that isn't full gets its space: 17 cells at 6 across make (17 +
  // 5) / 6 = 3 rows.
  int down = (int(all.size()) + across - 1) / across;
  return contact::ages(cell * Vec2{across, down}, 2, secs, [&] {
    for (size_t i = 0; i < all.size(); i++) {
      // Cells are laid out round the origin: with 6 across, the first column is centred 2.5 cells
      // to the left.
      Vec2 at = cell * (Vec2{int(i) % across - (across - 1) / 2., int(i) / across - (down - 1) / 2.});
      tree.scene->add<Body>([&](Body &floor) {
        floor.pos = at + Vec2{0, 23};
        floor.shapes = {Shape::box(cell.x, 8)};
      });
      // Caption and cell size are captured by value, because the drawing goes on after this turn
      // of the loop is over.
      fx(*tree.scene, at, {}, [what = all[i].what, cell](Pen &p, double) {
        p.rect({-cell.x / 2, 19, cell.x, 1}, "#2a3038")
          .text(what, {-cell.x / 2, 24}, {.size = 10, .align = Ink::CENTRE, .width = cell.x});
      });
      std::string_view what = all[i].what;
      std::unique_ptr<Creature> c = what == "telling" ? make<Telling>() : make<Creature>();
      // Labels that begin with "box" get no kind here; the others are crawlers.
      if (!begins(what, "box")) c->kind = kind_of("crawler");
      c->pos = at + Vec2{0, 10}, c->no_champion = true;
      // make runs after the creature has joined the scene, and speed is zero by then so that it
      // stays in its cell.
      Creature &shown = static_cast<Creature &>(tree.scene->add(std::move(c)));
      shown.speed = 0;
      all[i].make(shown);
    }
  });
}

// One picture at .42 s, so each state must last at least that long. Most are given 9 s; "cracks"
// gets .85 and is therefore seen about halfway to thawing.
Image states() {
  return show(
    {{"plain"},
      {"struck",
        [](Creature &c) {
          c._flash = 9, c._hit_recoil = {4, 0};
        }},
      {"frozen", [](Creature &c) { c.freeze(9); }}, {"cracks", [](Creature &c) { c.freeze(.85); }},
      {"burning", [](Creature &c) { c.max_hp = c.hp = 99, c.suffer("burn", 9); }},
      {"marked", [](Creature &c) { c.suffer("mark", 9); }}, {"dazed", [](Creature &c) { c.daze(9); }}, {"telling"},
      {"noticing", [](Creature &c) { c._alert = .9; }},
      {"warded", [](Creature &c) { c.take_affix("warded"), c.own<Warded>()._aw = 2; }},
      {"rallied", [](Creature &c) { c.suffer("rally", 9); }},
      {"wounds",
        [](Creature &c) {
          // Enough health that the five blows leave it standing.
          c.max_hp = c.hp = 99;
          for (const char *element : {"blade", "blade", "shock", "shock", "blast"}) c.take_hit({.element = element});
        }},
      {"hurt", [](Creature &c) { c.hp = c.max_hp = 9, c._damage(2), c._damage(3); }}, {"box"},
      {"box struck", [](Creature &c) { c._flash = 9; }}, {"box gridded", [](Creature &c) { c.pixel_group = true; }},
      {"box gridded", [](Creature &c) { c.pixel_group = true, c._flash = 9; }}},
    {.42});
}
// The blow falls at .1 s, so the picture at .05 shows the creature whole and the later ones show
// it after death. _death_push is set by hand because _damage() is called directly, and it is
// take() that would set it.
Image deaths() {
  auto die = [](Creature &c) {
    c._death_push = {260, 0};
    after(c, .1, [&c] { c._damage(99); });
  };
  return show({{"painted", die}, {"box", die}}, {.05, .14, .2, .3, .45, .62}, {84, 72}, 2);
}
Image elites() {
  GameState::grudge = Value::dict({{"kind", "crawler"}, {"name", "Old Gnash"}, {"rank", 2}, {"purse", 120}});
  // Builds a make function for an affix. The pointer is kept, not the text, so pass string
  // literals.
  auto champion = [](const char *affix) { return [affix](Creature &c) { c._make_champion(affix); }; };
  return show(
    {{"champion", champion("molten")}, {"gilded", champion("gilded")},
      {"dread",
        [](Creature &c) {
          // Two affixes on one creature: _make_champion() brings the first, take_affix() adds
          // another.
          c._make_champion("warded");
          c.take_affix("frenzied");
          c.hp /= 3;
        }},
      {"mirror up",
        [](Creature &c) {
          c._make_champion("mirrored");
          c.own<Mirrored>()._mirror_on = 9;
        }},
      {"wanted", [](Creature &c) { raise(c, "wanted"); }}, {"grudge", [](Creature &c) { raise(c, "grudge"); }},
      {"moonbeast",
        [](Creature &c) {
          c._make_champion("blinking");
          raise(c, "moonbeast");
        }},
      {"apex", [](Creature &c) { raise(c, "apex"); }}, {"pale", [](Creature &c) { raise(c, "pale"); }}},
    {.9}, {124, 110}, 5);
}
const Rows<Contact> sheets{{"creature_states", states}, {"creature_deaths", deaths}, {"elites", elites}};
} // namespace
