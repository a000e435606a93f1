// All archetypes in their poses, side by side.
#include "game/fx/contact.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
struct Shown {
  const char *kind;
  std::vector<void (*)(Creature &)> states;
};
const Shown ALL[] = {
  {"crawler",
    {[](Creature &) {}, [](Creature &c) { c._t = .15; }, [](Creature &c) { c._brace = .2; },
      [](Creature &c) { c._riled = 1; }}},
  {"shellback", {[](Creature &) {}, [](Creature &c) { c._t = .15; }, [](Creature &c) { c.direction = 1; }}},
  {"flyer", {[](Creature &) {}, [](Creature &c) { c._t = .1; }, [](Creature &c) { c._t = .2; }}},
  {"wisp", {[](Creature &) {}, [](Creature &c) { c._t = .2; }, [](Creature &c) { c._t = .8; }}},
  {"hopper",
    {[](Creature &c) { c.on_floor = true; }, [](Creature &c) { c.on_floor = true, c._wait = 0; },
      [](Creature &c) { c.velocity.y = -100; }, [](Creature &c) { c.velocity.y = 100; }}},
  {"leech", {[](Creature &) {}, [](Creature &c) { c._t = .15; }, [](Creature &c) { c._t = .4; }}},
  {"spitter",
    {[](Creature &) {}, [](Creature &c) { c._cooldown = .6; }, [](Creature &c) { c._cooldown = .3; },
      [](Creature &c) { c._cooldown = 0; }}},
  {"turret",
    {[](Creature &) {}, [](Creature &c) { c._aim = polar(-.8), c._cooldown = 0; },
      [](Creature &c) { c.ceiling = true, c._aim = polar(2); }}},
  {"trooper",
    {[](Creature &) {}, [](Creature &c) { c.velocity.x = 70, c._t = .15; }, [](Creature &c) { c._aiming = .1; },
      [](Creature &c) { c._aiming = 1, c._cooldown = .1; }, [](Creature &c) { c._aiming = 1, c._cooldown = 1.25; }}},
  {"shieldbearer", {[](Creature &) {}, [](Creature &c) { c._cooldown = .2; }, [](Creature &c) { c._cooldown = 1.9; }}},
};

Image sheet() {
  return contact::drawing({420, 236}, 3, [](Draw &d) {
    double left = 24, y = 26;
    for (const Shown &s : ALL) {
      double x = left;
      for (auto state : s.states) {
        auto c = make_creature(s.kind);
        c->_setup();
        c->_cooldown = 1.5;
        state(*c);
        Pen p(d);
        p.dir = c->direction, p.faces = -1, p.at = {x, y};
        c->_draw_body(p);
        x += 41;
      }
      y += 43;
      if (y > 220) left = 215, y = 26;
    }
  });
}
const Rows<Contact> here{{"archetypes", sheet}};
} // namespace
