// Contact sheets of creatures: what state one is in, and what sets elites apart.
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
struct Shown {
  const char *what;
  void (*make)(Creature &c) = [](Creature &) {};
};
struct Telling : Creature {
  double _tell_k() override { return .8; }
  Vec2 _tell_at() override { return {-9, -4}; }
};
// On a floor of their own, each in its cell.
Image show(const std::vector<Shown> &all, const std::vector<double> &secs, Vec2 cell = {84, 72}, int across = 6) {
  int down = (int(all.size()) + across - 1) / across;
  return contact::ages(cell * Vec2{across, down}, 2, secs, [&] {
    for (size_t i = 0; i < all.size(); i++) {
      Vec2 at = cell * (Vec2{int(i) % across - (across - 1) / 2., int(i) / across - (down - 1) / 2.});
      tree.scene->add<Body>([&](Body &floor) {
        floor.pos = at + Vec2{0, 23};
        floor.shapes = {Shape::box(cell.x, 8)};
      });
      fx(*tree.scene, at, {.z = -5}, [what = all[i].what, cell](Pen &p, double) {
        p.rect({-cell.x / 2, 19, cell.x, 1}, "#2a3038")
          .text(what, {-cell.x / 2, 24}, {.size = 10, .align = Ink::CENTRE, .width = cell.x});
      });
      std::string_view what = all[i].what;
      std::unique_ptr<Creature> c = what == "telling" ? make<Telling>() : make<Creature>();
      if (!begins(what, "box")) c->kind = kind_of("crawler");
      c->pos = at + Vec2{0, 10}, c->no_champion = true;
      Creature &shown = static_cast<Creature &>(tree.scene->add(std::move(c)));
      shown.speed = 0;
      all[i].make(shown);
    }
  });
}

Image states() {
  return show({{"plain"},
                {"struck",
                  [](Creature &c) {
                    c._flash = 9, c._hit_recoil = {4, 0};
                  }},
                {"frozen", [](Creature &c) { c.freeze(9); }}, {"cracks", [](Creature &c) { c.freeze(.85); }},
                {"burning", [](Creature &c) { c.max_hp = c.hp = 99, c._burn = 9; }},
                {"marked", [](Creature &c) { c._marked = 9; }}, {"dazed", [](Creature &c) { c._daze(9); }}, {"telling"},
                {"noticing", [](Creature &c) { c._alert = .9; }}, {"warded", [](Creature &c) { c._aw = 2; }},
                {"rallied", [](Creature &c) { c._rally = 9; }},
                {"wounds",
                  [](Creature &c) {
                    c._wounds = 2, c._charged_n = 2, c._concussed = 1;
                    c._wound_t = c._charged_t = c._concuss_t = 9;
                  }},
                {"hurt", [](Creature &c) { c.hp = c.max_hp = 9, c._damage(2), c._damage(3); }}, {"box"},
                {"box struck", [](Creature &c) { c._flash = 9; }}},
    {.42});
}
Image deaths() {
  auto die = [](Creature &c) { c._death_push = {260, 0}, c._damage(99); };
  return show({{"painted", die}, {"box", die}}, {.05, .15, .3, .5}, {84, 72}, 2);
}
Image elites() {
  return show({{"champion", [](Creature &c) { c._make_champion("molten"); }},
                {"gilded", [](Creature &c) { c._make_champion("gilded"); }},
                {"warded", [](Creature &c) { c._make_champion("warded"); }},
                {"mirrored", [](Creature &c) { c._make_champion("mirrored"), c._mirror_on = 9; }},
                {"frenzied", [](Creature &c) { c._make_champion("frenzied"), c.hp /= 3; }}},
    {.7}, {130, 100}, 4);
}
const Rows<Contact> sheets{{"creature_states", states}, {"creature_deaths", deaths}, {"elites", elites}};
} // namespace
