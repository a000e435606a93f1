// The explorer in all that he does, and with every gun: `sheets FOLDER explorer`.
#include "game/fx/contact.hpp"
#include "game/services/goods.hpp"
#include "game/side/player/player.hpp"

namespace {
// Draws contact sheets of the explorer: one sets him in many poses, the other shows him with every
// ground weapon. A Model is a Player whose state is written by hand, so a pose sets only the
// fields in which it differs from standing still. Both sheets go through show, which makes a new
// Model for each cell, hands it to a setter with the cell's number and draws it. The weapons in
// GameState are shared: show replaces them while it draws and puts them back afterwards, so a
// setter may change them too.
struct Model : Player {
  Model() {
    on_floor = true;
    _air_jumps = 1;
    _anim_t = 1;
    _suit = GameState::suit_color();
  }
  // Undoes the constructor's on_floor and lets the hair trail at a hundredth of the speed, the
  // other way: fly(600, 0) gives {-6, 0}.
  void fly(double vx, double vy) { on_floor = false, velocity = {vx, vy}, _hair = velocity * -.01; }
  using Player::_dead_t;
  using Player::_dying;
  using Player::_ghosts;
  using Player::_glide_k;
  using Player::_hair;
  using Player::_liquid;
  using Player::_pose;
  using Player::_ring;
  using Player::_run_phase;
  using Player::_suit;
};
using Set = void (*)(Model &m);
// The place in this list is the place on the sheet. Each setter gets a Model fresh from the
// constructor, so the empty first one shows him standing.
const Set STATES[] = {
  [](Model &) {},
  [](Model &m) {
    m.aim = {0, -1};
  },
  [](Model &m) { m._muzzle = .1; },
  [](Model &m) { m.velocity.x = 260, m._run_phase = .2; },
  [](Model &m) { m.velocity.x = 260, m._run_phase = 1.2; },
  [](Model &m) { m.velocity.x = 260, m._run_phase = 2.2; },
  [](Model &m) { m.velocity.x = 200, m.facing = -1; }, // skids
  [](Model &m) { m._stop_t = .18; },
  [](Model &m) { m._front_hold = 1; },
  [](Model &m) { m._land_t = m._land_max = .14; },
  [](Model &m) { m._land_t = m._land_max = .24; },
  [](Model &m) { m.fly(100, -560), m._launch_t = .08; },
  [](Model &m) { m.fly(100, -300); },
  [](Model &m) { m.fly(100, 0); },
  [](Model &m) { m.fly(100, 400); },
  [](Model &m) { m.fly(0, 760); },
  [](Model &m) {
    m.fly(100, -450), m._flip_t = .33, m._ring = m.feet() + Vec2{0, 4};
  },
  [](Model &m) {
    m.fly(100, -300), m._flip_t = .22, m._ring = m.feet() + Vec2{0, 8};
  },
  [](Model &m) { m.fly(100, 95), m._gliding = true, m._glide_k = 1; },
  [](Model &m) { m._mantle_t = .1, m.fly(0, 0); },
  [](Model &m) { m.velocity.x = 400, m._sliding = true; },
  [](Model &m) {
    m.velocity.x = 600, m._dash_left = .1;
    // The farthest ghost goes in first: 42 px behind him with .06, then 28 px with .10, then 14 px
    // with .14.
    for (int i : {3, 2, 1}) m._ghosts.push_back({m.pos - Vec2{14 * i, 0}, 1, m._pose(), .18 - .04 * i});
  },
  [](Model &m) { m.fly(600, 0), m._dash_left = .1; },
  [](Model &m) { m._dash_end_t = .14; },
  [](Model &m) { m.fly(0, 100), m._wall_dir = 1, m._wall_coyote = .12, m.facing = -1; },
  [](Model &m) { m.fly(0, -100), m._wall_dir = 1, m._wall_coyote = .12, m.facing = -1; },
  [](Model &m) {
    m.fly(250, 50), m._hook = m.pos + Vec2{20, -60}, m._rope = 74;
  },
  [](Model &m) { m.fly(0, 0), m._stomping = true, m._stomp_hang = .05; },
  [](Model &m) { m.fly(0, 1150), m._stomping = true; },
  [](Model &m) { m.fly(120, 0), m._liquid = "acid"; },
  [](Model &m) { m.fly(0, 0), m._liquid = "acid"; },
  [](Model &m) { m._mend_t = .3; },
  [](Model &m) { m._drink_t = .3; },
  [](Model &m) { m._comm_t = .4; },
  [](Model &m) { m._roar_t = .3; },
  [](Model &m) { m._spring = 1; },
  [](Model &m) { m._hurt_t = .39; },
  [](Model &m) { m._hurt_t = .28; },
  [](Model &m) { m._hurt_t = .1; },
  [](Model &m) { m._dying = true, m._dead_t = .05; },
  [](Model &m) { m._dying = true, m._dead_t = .25; },
  [](Model &m) { m._dying = true, m._dead_t = .9; },
};

// So many in a row, each standing on a line.
template <class F> Image show(size_t count, F set) {
  constexpr int ACROSS = 14, WIDE = 62, HIGH = 78;
  Value owned = GameState::ground_weapons;
  GameState::ground_weapons = Value::list({"blaster"});
  // The rows are rounded up, so 15 cells get (15 + 13) / 14 = 2 of them.
  Image all = contact::drawing({ACROSS * WIDE, HIGH * int((count + ACROSS - 1) / ACROSS)}, 1, [&](Draw &d) {
    for (int n = 0; n < int(count); n++) {
      auto m = make<Model>();
      // The middle of the column, 56 px down in the row: cell 15 is column 1 of row 1, at {93,
      // 134}.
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
  // Three cells for each weapon, standing, running and aiming upwards in the air: cell 7 is weapon
  // 2, running.
  return show(3 * all.size(), [&](Model &m, int n) {
    GameState::ground_weapons = Value::list({all[n / 3].first});
    // The Model was made before the weapon changed, so its suit has to be read again.
    m._suit = GameState::suit_color();
    if (n % 3 == 1) m.velocity.x = 260, m._run_phase = n;
    if (n % 3 == 2) m.aim = unit({1, -1}), m.fly(100, -100);
  });
}
const Rows<Contact> here{{"explorer", states}, {"explorer_guns", guns}};
} // namespace
