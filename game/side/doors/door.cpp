// Doors that stand shut until the right thing comes, and are gone for good after it: cracked ones give way to a charged
// shot, locked ones to whoever walks up with the keycard of their colour.
#include "game/fx/cue.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/services/remind.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/doors/hatch_art.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace {
// Builds a shut door out of a solid leaf that takes shots and a wider spot that notices who walks
// up. Both lead to open(), the first for cracked doors and the second for those with a keycard.
// Opening is written down under the door's key at once, and the node removes itself when the short
// animation is over.
struct Lock {
  char letter;
  const char *keycard; // its colour; unset: it takes a charged shot
  Color color;
};
// place() finds the entry by its letter, so each letter in the legend at the end needs one here.
constexpr Lock LOCKS[] = {{'D', nullptr, "#f0c040"}, {'R', "red", "#e04848"}, {'B', "blue", "#5a5cff"}};

Canvas paint_badge(const int *k) { return Canvas(HATCH_ART::lock_badge(unpack(k[0]))); }

struct Door : Node {
  const Lock *lock = LOCKS;
  std::string save_key;
  int tiles_high = 1;
  Body *_leaf = nullptr;
  bool _opening = false;
  double _t = 0, _open = 0;

  void enter() override {
    z = 1;
    double h = TILE * tiles_high;
    _leaf = &target(
      *this, {-16, -h / 2, 32, h},
      [this](const Impact &hit) {
        // Shots do nothing to a keycard door, charged or not.
        if (lock->keycard) return;
        if (hit.charged)
          open();
        else
          tell_cracked();
      },
      1);
    // The spot is twice as wide as the leaf and reaches 16 past it on either side, so he is
    // noticed although the leaf keeps him out.
    spot(*this, {-32, -h / 2, 64, h}, {}).came = [this] {
      if (_opening) return;
      if (!lock->keycard) return tell_cracked(); // others open to whoever walks up
      if (GameState::keycards.has(GameState::keycard_id(lock->keycard)))
        open();
      else
        toast_now(format("Locked. It takes the %s keycard, which is kept somewhere on %s.",
          {lock->keycard, amid(GameState::location(GameState::space_location)("name", "this world"))}));
    };
  }
  static void tell_cracked() {
    remind(GameState::ground_weapons.has("charge")
        ? "Cracked right through. A charged shot breaks it: hold {fire}, then let go."
        : "Cracked right through, but this gun only chips it. A stronger one would do.");
  }

  // The guard keeps a second shot from repeating the effects while the leaf slides. Collision goes
  // off and the door is saved before the animation, so leaving halfway through still leaves it
  // open.
  void open() {
    if (_opening) return;
    _opening = true;
    _leaf->shapes[0].on = false;
    GameState::collected.set(save_key, true);
    Color c = lock->color;
    // The amounts grow with the door: three tiles give 10 puffs of smoke and 30 sparks.
    play({.snd = {lock->keycard ? Cue::Snd{"gate", -4, 1.1} : Cue::Snd{"explosion", -4, 1.15}},
           .smoke = {4 + 2 * tiles_high, 30, 0, "#8a8680", {0, 16. * tiles_high - 8}},
           .burst = {{.tex = "spark",
             .amount = 10 * tiles_high,
             .lifetime = .5,
             .rect = {4, 16. * tiles_high},
             .spread = 180,
             .speed = {60, 160},
             .gravity = {0, 300},
             .align = true,
             .colors = {Color{}, lighten(c, .3), c, darken(c, .4)},
             .z = 4}},
           .boom = {.4 * TILE * tiles_high, c}},
      pos);
    anim(*this).to(.2, _open, 1).then([this] { free(); });
  }

  void frame(double dt) override { _t += dt; }
  void draw(Draw &d) override {
    using namespace HATCH_ART;
    draw_hatch(d, tiles_high, level()->door_look, lock->color, _open, _t, lock->keycard ? LOCK : BLAST);
    // The badge goes as soon as the door begins to open.
    if (lock->keycard && !_opening) d.pic(sprite("door|lock", {pack(lock->color)}, paint_badge), Vec2{-6, -8});
  }
};

void place(Level &l, const Spot &s) {
  l.add<Door>([&](Door &d) {
    d.lock = std::find_if(LOCKS, std::end(LOCKS), [&](const Lock &k) { return k.letter == s.c; });
    d.pos = s.at;
    d.save_key = s.key;
    d.tiles_high = s.height;
  });
}
const Rows<Legend> here{{"D", "a door that a charged shot opens", RUN | SAVED, "", place},
  {"R", "a door for the red key", RUN | SAVED, "", place}, {"B", "a door for the blue key", RUN | SAVED, "", place}};
} // namespace
