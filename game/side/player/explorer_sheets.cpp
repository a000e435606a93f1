// The explorer in all that he does, and with every gun: `sheets FOLDER explorer`.
#include "game/fx/contact.hpp"
#include "game/services/documents.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/arts.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/release.hpp"

namespace {
// An explorer set up by hand and drawn without a step in between. What changes from step to step,
// such as stride, hair or wings, has to be filled in by the state that wants to show it.
struct Model : Explorer {
  Model() {
    on_floor = true;
    jump.again = 1;
    body.clock = 1;
    body.suit = GameState::suit_color();
  }
  // The hair trails against the flight, 1 px for 100 px/s: a fall at 400 gives it {0, -4}, plus 1
  // px back for a speed of 100 forward.
  void fly(double vx, double vy) { on_floor = false, velocity = {vx, vy}, body.hair = velocity * -.01; }
};
using Set = void (*)(Model &m);
// A state's place in this list is its cell in the sheet, so one put in the middle moves those
// after it. Each is given a fresh Model, and nothing carries over from its neighbour.
const Set STATES[] = {
  [](Model &) {},
  [](Model &m) {
    m.aim = {0, -1};
  },
  [](Model &m) { m.gun.flash = .1; },
  [](Model &m) { m.velocity.x = 260, m.body.stride = .2; },
  [](Model &m) { m.velocity.x = 260, m.body.stride = 1.2; },
  [](Model &m) { m.velocity.x = 260, m.body.stride = 2.2; },
  [](Model &m) { m.velocity.x = 200, m.facing = -1; }, // skids
  [](Model &m) { m.act.stop = .18; },
  [](Model &m) { m.act.front = 1; },
  [](Model &m) { m.act.land = m.act.land_max = .14; },
  [](Model &m) { m.act.land = m.act.land_max = .24; },
  [](Model &m) { m.fly(100, -560), m.act.launch = .08; },
  [](Model &m) { m.fly(100, -300); },
  [](Model &m) { m.fly(100, 0); },
  [](Model &m) { m.fly(100, 400); },
  [](Model &m) { m.fly(0, 760); },
  [](Model &m) {
    m.fly(100, -450), m.act.flip = .33, m.body.ring = m.feet() + Vec2{0, 4};
  },
  [](Model &m) {
    // The same flip, .11 s later: `draw` now gives the ring a radius of 16.2 instead of 9.2, and
    // makes it fainter.
    m.fly(100, -300), m.act.flip = .22, m.body.ring = m.feet() + Vec2{0, 8};
  },
  [](Model &m) { m.fly(100, 95), m._gliding = true, m.body.wings = 1; },
  [](Model &m) { m.act.mantle = .1, m.fly(0, 0); },
  [](Model &m) { m.velocity.x = 400, m._sliding = true; },
  [](Model &m) {
    m.velocity.x = 600, m._dash_left = .1;
    // The farthest goes first, so that nearer ones cover it: 42, 28 and 14 px behind, with .06, .1
    // and .14 s left. `_pose()` is asked once speed and dash are set, since the ghosts should be
    // posed from them.
    for (int i : {3, 2, 1}) m.body.ghosts.push_back({m.pos - Vec2{14 * i, 0}, 1, m._pose(), .18 - .04 * i});
  },
  [](Model &m) { m.fly(600, 0), m._dash_left = .1; },
  [](Model &m) { m.act.dash_end = .14; },
  [](Model &m) { m.fly(0, 100), m.wall.dir = 1, m.wall.coyote = .12, m.facing = -1; },
  [](Model &m) { m.fly(0, -100), m.wall.dir = 1, m.wall.coyote = .12, m.facing = -1; },
  [](Model &m) {
    // The hook is some 63 px away on 74 px of rope, so `_draw_line_out` shows a sag of about 2.7
    // px.
    m.fly(250, 50), m._hook = m.pos + Vec2{20, -60}, m.rope.length = 74;
  },
  [](Model &m) { m.fly(0, 0), m._stomping = true, m.stomp.hang = .05; },
  [](Model &m) { m.fly(0, 1150), m._stomping = true; },
  [](Model &m) { m.fly(120, 0), m._liquid = "acid"; },
  [](Model &m) { m.fly(0, 0), m._liquid = "acid"; },
  [](Model &m) { m.act.mend = .3; },
  [](Model &m) { m.act.drink = .3; },
  [](Model &m) { m.act.comm = .4; },
  [](Model &m) { m.act.roar = .3; },
  [](Model &m) { m.spring.wound = 1; },
  [](Model &m) { m._hurt_t = .39; },
  [](Model &m) { m._hurt_t = .28; },
  [](Model &m) { m._hurt_t = .1; },
  [](Model &m) { m._dying = true, m.body.dead = .05; },
  [](Model &m) { m._dying = true, m.body.dead = .25; },
  [](Model &m) { m._dying = true, m.body.dead = .9; },
};

// So many in a row, each standing on a line.
template <class F> Image show(size_t count, F set) {
  constexpr int ACROSS = 14, WIDE = 62, HIGH = 78;
  // The list of guns is shared state, and `set` may change it for each figure. It is put back
  // after the drawing, or the last gun shown would stay his.
  Value owned = GameState::ground_weapons;
  GameState::ground_weapons = Value::list({"blaster"});
  // The rows are rounded up: 15 figures need (15 + 13) / 14 = 2.
  Image all = contact::drawing({ACROSS * WIDE, HIGH * int((count + ACROSS - 1) / ACROSS)}, 1, [&](Draw &d) {
    for (int n = 0; n < int(count); n++) {
      auto m = make<Model>();
      // This has to come before `set`, as states place ring, ghosts and hook from `pos`. With n =
      // 15 he stands at {93, 134}.
      m->pos = {WIDE * (n % ACROSS + .5), HIGH * (n / ACROSS) + 56};
      set(*m, n);
      d.rect({m->pos.x - WIDE / 2., m->pos.y + 15, WIDE - 2, 2}, "#2e363e").node(*m);
    }
  });
  GameState::ground_weapons = owned;
  return all.enlarge(2);
}
Image states() {
  return show(std::size(STATES), [](Model &m, int n) { STATES[n](m); });
}
Image guns() {
  auto &all = GameState::data("ground_weapons").items();
  return show(3 * all.size(), [&](Model &m, int n) {
    // Three cells for each gun: n = 7 is the third gun, with him running. The gun is put in the
    // list before the suit's colour is asked for again, because Model() took that colour while the
    // list held the blaster.
    GameState::ground_weapons = Value::list({all[n / 3].first});
    m.body.suit = GameState::suit_color();
    if (n % 3 == 1) m.velocity.x = 260, m.body.stride = n;
    if (n % 3 == 2) m.aim = unit({1, -1}), m.fly(100, -100);
  });
}
// What he lets loose, early and late, before a creature that stands on the floor. In two columns.
Image loose(const std::vector<std::function<void(Explorer &p)>> &all) {
  constexpr Vec2 SIZE{400, 150};
  std::vector<Image> columns[2];
  for (size_t i = 0; i < all.size(); i++)
    columns[i % 2].push_back(contact::ages(SIZE, 1, {.12, .5}, [&] {
      tree.scene->add<Body>([](Body &b) {
        b.shapes = {Shape::box(SIZE.x, 40)};
        b.pos = {0, 75};
        b.terrain = true;
      });
      spawn(*tree.scene, "trooper", {60, 40})->hp = 1000; // it stays: loot wants a room
      all[i](tree.scene->add<Explorer>([](Explorer &p) { p.pos = {-120, 40}, p.on_floor = true; }));
    }));
  // Even entries went left and odd ones right, so the left column has as many as the right or one
  // more, and its height will do for the sheet.
  Image left = contact::column(columns[0]), right = contact::column(columns[1]), sheet(left.w + right.w + 6, left.h);
  sheet.copy(left, {0, 0, left.w, left.h}, {0, 0});
  sheet.copy(right, {0, 0, right.w, right.h}, {left.w + 6., 0});
  return sheet;
}
Image forms() {
  std::vector<std::function<void(Explorer &)>> all;
  // These functions run later, in `loose`, and reach the row by reference: the rows must outlast
  // this loop.
  for (const ChargeForm &form : rows<ChargeForm>())
    all.push_back([&](Explorer &p) {
      GameState::ground_weapons = Value::list({form.key});
      // Called directly, so no button has to be held first and no charge gathered.
      p._fire_special_charge(GameState::data("ground_weapons")[form.key], form.key);
    });
  return loose(all);
}
Image arts() { // plain and mastered
  std::vector<std::function<void(Explorer &)>> all;
  const Value &gun = GameState::data("ground_weapons")["blaster"];
  for (const ArtMove &art : rows<ArtMove>())
    for (bool mastered : {false, true})
      all.push_back([&, mastered](Explorer &p) {
        // `mastered` is copied, since the loop's variable is gone by the time `loose` calls this.
        // Plain and mastered follow each other in the list, which puts them side by side in the
        // two columns.
        art.cast({p, art.key, "blaster", "", gun, 1, mastered, "#ffe08a", 1});
        // The cast was made without a button, so its clock and name are set by hand.
        p._cast_t = CAST_TIME, p._cast_id = art.key;
      });
  return loose(all);
}
const Rows<Contact> here{{"explorer", states}, {"explorer_guns", guns}, {"charge_forms", forms}, {"arts", arts}};
} // namespace
