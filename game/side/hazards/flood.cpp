/*
 * Sends boiling liquid up the room behind a climber, and drains it once he has passed the upper
 * row. read() takes the speed and the rows, enter() puts the surface below the level, and flow()
 * takes it through WAITS, ARMED, RISES and BEATEN. y counts downward, so the surface rises as y
 * shrinks. A win is stored under save_key(), where enter() looks for it next time.
 */
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double DRAINS = 6, BEHIND = 12 * TILE; // s; px below who comes to in the middle of the climb

struct Look {
  const char *key;
  Ramp ramp;
  const char *says = "Climb!";
};
const Look LOOKS[] = {{"amber", {"#8a3a0a", "#e07a18", "#ffb040", "#ffe6a0"},
                        "The hollow groans. Sap is welling up out of the roots, and it's boiling. Climb!"},
  {"lava", {"#5a1008", "#d8401a", "#ff8a2a", "#fff0a0"}, "The rock shudders. The lava's coming up. Climb!"},
  {"sea", {"#0a2438", "#2a6a8a", "#4ab0c8", "#d8f4ff"},
    "A roar from below: the tide is coming up the stack, and it's coming hard. Climb!"},
  {"spring", {"#164a50", "#3a9a9a", "#7ad8d0", "#f0fff8"},
    "The crag shudders and turns over. The spring is boiling up from below, scalding. Climb!"},
  {"blood", {"#2a0408", "#801018", "#c8343a", "#f8b0a0"},
    "Far below, something large beats once, and the vein starts to fill. Climb!"},
  {"silt", {"#2a1208", "#7a4220", "#b8703a", "#f0c8a0"}},
  {"eitr", {"#06200e", "#2a9a4a", "#6aff8a", "#e0ffe8"},
    "The ground shudders. Far below, the venom starts to rise. Climb!"}};

// Whoever climbs past the first row has something boiling at his heels, up to the second one. Then it is beaten for
// good.
struct Flood : Waters {
  const Look *how = LOOKS;
  double speed = 0, trigger = 0, top = 0, bottom = 0, delay = 1.2, sinks = 0;
  // The order counts: use() can start whatever comes before RISES.
  enum { WAITS, ARMED, RISES, BEATEN } state = WAITS;
  Struck scalded;

  void read(const Rec &r) {
    // A key that isn't in the table leaves the first look, amber.
    for (const Look &l : LOOKS)
      if (r.w(0) == l.key) how = &l;
    ramp = how->ramp, kind = "", thick = .88, foams = .12;
    speed = TILE * r.r(1), trigger = TILE * r.i(2), top = TILE * r.i(3);
  }
  std::string save_key() const { return level()->id() + ":flood"; }
  void enter() override {
    y = bottom = level()->level_size.y + TILE;
    if (GameState::collected.has(save_key())) state = BEATEN;
    Waters::enter();
  }
  bool works() const override { return state == RISES; }
  void use() override {
    if (state < RISES) begin();
  }
  void begin() {
    state = RISES;
    play({.snd = {{"thunder", -6, .5}}, .kick = .5}, pos);
    toast_now(how->says);
  }
  void flow(double dt) override {
    Player *p = player();
    if (!dt || !p) return;
    switch (state) {
    case WAITS: // where he comes in decides
      // Below the first row he arms it. Between the rows it starts at once, 12 tiles under him, or
      // at the bottom if that is nearer: at 2 tiles a second it reaches his spot 2 + 6 s after he
      // stirs. Higher up it counts as beaten for this visit, but that isn't saved.
      if (p->pos.y > trigger)
        state = ARMED;
      else if (p->pos.y > top + TILE)
        begin(), delay = 2, y = min(bottom, p->pos.y + BEHIND);
      else
        state = BEATEN;
      break;
    case ARMED:
      if (p->pos.y < trigger) begin();
      break;
    case RISES:
      if (p->idles()) break; // who comes to in the middle of the climb looks round first
      // Stops a tile below the upper row, so whoever has passed that can't be caught.
      if ((delay -= dt) <= 0) y = max(y - speed * dt, top + TILE);
      // Tested before the scald, so the step in which he wins can't hurt him. However high it
      // stands, it has drained in 6 s.
      if (p->pos.y < top) {
        GameState::collected.set(save_key(), true);
        state = BEATEN, sinks = (bottom - y) / DRAINS;
      } else if (p->pos.y > y + 6 && now.game >= scalded[p->id]) {
        scalded[p->id] = now.game + .7;
        p->hurt(1, p->pos + Vec2{0, 40}, false, true);
        p->toss(-720);
        play({.sparks = {10, 180, 60, ramp[2]}}, p->pos);
      }
      break;
    // Without a win on this visit sinks is 0, and y just stays at the bottom.
    case BEATEN: y = min(y + sinks * dt, bottom);
    }
  }
  void foam(Vec2 at) override {
    if (works()) PFX::sparks(*parent(), at, ramp[3], {0, -1}, 2, 70, 30);
  }
};
const Rows<RoomSetting> here{each<Flood>("flood",
  "amber/lava/sea/spring/blood/silt/eitr speed>=.2<=6 y y: rises, so many cells a second, from when he climbs past the "
  "first row up to the second")};
} // namespace
