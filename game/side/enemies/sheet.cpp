// All kinds of creatures, world by world: at rest, running, about to attack, in the air.
#include "game/fx/contact.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"

namespace {
// Draws each known kind in four poses, on pages of eighteen that are joined into one picture.
// by_world() gives the order; kinds_sheet() makes a fresh creature for each pose, sets it up,
// poses it and lets it draw its own body.
constexpr Color ROCK = "#3c3630";
constexpr Vec2 PAGE{640, 360}, CELL{213, 60};
constexpr int ACROSS = 3, DOWN = 6;

// A pose sets the fields of several archetypes at once. The loop in kinds_sheet() counts to 4 and
// must keep step with this list.
void (*const POSES[])(Creature &c) = {[](Creature &) {},
  [](Creature &c) {
    c._t = .65, c._rush = .5;
    c.velocity.x = 1.7 * c.speed * c.direction;
  },
  [](Creature &c) {
    c._t = .8, c._brace = .15, c._wait = .05, c._cooldown = .05, c._aiming = 1;
    c._sw_state = "rise";
  },
  [](Creature &c) {
    c._t = 1, c.on_floor = false, c._sw_state = "dive";
    c.velocity = {90. * c.direction, -120};
  }};

// Kinds that sets name come first, set by set, then the rest. Each appears once, compared by text,
// as equal keys may have different addresses.
std::vector<const char *> by_world() {
  std::vector<const char *> all;
  auto add = [&](const char *kind) {
    if (kind_of(kind) && std::none_of(all.begin(), all.end(), [&](auto *k) { return std::string_view(k) == kind; }))
      all.push_back(kind);
  };
  for (auto &set : rows<CreatureSet>())
    for (auto &[letter, kind] : set.kinds) add(kind);
  for (auto &k : rows<Kind>()) add(k.key);
  return all;
}

Image kinds_sheet() {
  std::vector<const char *> all = by_world();
  std::vector<Image> pages;
  for (size_t from = 0; from < all.size(); from += ACROSS * DOWN)
    pages.push_back(contact::drawing(
      PAGE, 2,
      [&](Draw &d) {
        for (size_t i = from; i < min(all.size(), from + ACROSS * DOWN); i++) {
          // Number 7 on a page, counted from 0, is in column 1 and row 2, at (213, 120).
          Vec2 at = CELL * Vec2{double((i - from) % ACROSS), double((i - from) / ACROSS)};
          d.rect({at + Vec2{4, 46}, {CELL.x - 8, 1}}, "#5c5248");
          d.text(all[i], at + Vec2{6, 48}, {.size = 10});
          for (int pose = 0; pose < 4; pose++) {
            auto c = make_creature(all[i]);
            // Before the pose, so that setting up can't undo what the pose sets.
            c->_setup();
            c->on_floor = c->uses_gravity;
            if (!std::isnan(c->_cooldown)) c->_cooldown = 1.5;
            POSES[pose](*c);
            Pen p(d);
            p.dir = c->direction, p.faces = -1;
            // Half its height above the line, so that large and small ones all stand on it; the
            // last pose begins at 184 of the cell's 213 px.
            p.at = round(at + Vec2{28. + 52 * pose, 46 - c->size.y / 2});
            c->_draw_body(p);
          }
        }
      },
      ROCK));
  return contact::column(pages, 0);
}

const Rows<Contact> here{{"kinds", kinds_sheet}};
} // namespace
