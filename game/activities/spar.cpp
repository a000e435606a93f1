// The chalk ring in the lodge, where old Garrow spars once on each landing.
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/garrow.hpp"
#include "game/fx/contact.hpp"
#include "game/services/feats.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace GameState {
namespace {
// A ring on the lodge floor starts a sparring bout. Its spot asks prompt for the words to show and
// calls start when used; start finds Garrow among the people, chooses where he stands and hands
// both to bout, whose callback settles the win. The ring keeps a reference to the fighter, which
// blocks a second bout and brightens the chalk.
constexpr double STANDS_OFF = -160, TOO_NEAR = 160; // between his bench and Ines, and out of Brigid's forge

struct SparRing : Node { // on the floor
  Ref<Creature> garrow;

  void enter() override {
    z = -1;
    UseSpot &s = spot(
      *this, {-40, -40, 80, 40}, [this] { return prompt(); }, [this] { start(); });
    s.also = "move_up";
  }
  std::string prompt() const {
    if (garrow || bout_on()) return "";
    std::string why = spar_blocked();
    return why.empty() ? "Press {up} to spar with Garrow" : why;
  }
  void start() {
    // Repeats the tests of prompt, since that one only chooses the words and doesn't stop the key.
    if (garrow || bout_on() || !spar_blocked().empty()) return;
    Npc *bench = nullptr;
    for (Npc *n : npcs)
      if (!bench && begins(n->own_line, "Old Hunter Garrow")) bench = n;
    Vec2 at = pos + Vec2{STANDS_OFF, -24};
    // With the ring at x 600, a bench at 400 is 200 px off and he rises there; one at 500 is too
    // near, so he stands at 600 - 160 = 440, as he does if no bench is found.
    if (bench && abs(bench->pos.x - pos.x) > TOO_NEAR) at.x = bench->pos.x;
    garrow = bout(bench, "garrow_spar", at,
      [](bool clean) {
        std::string said = spar_won();
        if (clean) feat("clean_spar");
        return said;
      },
      {.greets = spar_line("meet")});
    // The gong sounds only if bout really gave a fighter.
    if (garrow) play({.snd = {{"gong", -8, 1.2}}}, pos);
  }
  void draw(Draw &d) override {
    // Of 28 points round a flat ellipse, numbers 3, 10, 17 and 24 are left out, which breaks the
    // chalk into four arcs.
    for (int i = 0; i < 28; i++)
      if (i % 7 != 3)
        d.rect({round(Vec2{40 * std::cos(TAU * i / 28), -2 + 5 * std::sin(TAU * i / 28)}) - Vec2{1, 0}, {3, 1}},
          {.92, .9, .82, garrow ? .8 : .55});
    d.rect({-5, -2, 10, 1}, {.92, .9, .82, garrow ? .5 : .33});
  }
};
const Rows<RoomSetting> key{{"spar", "x y: the chalk ring in which Garrow spars",
  [](Level &l, const Recs &r) { l.add<SparRing>([&](SparRing &s) { s.pos = r[0].foot(); }); }}};
const Rows<Topic> topic{{"Sparring", 34, [] { return lodge_stage >= 1; },
  "Step into the chalk ring at the lodge, and Garrow gets up. He spars once on each landing and pays when he loses. He "
  "learns a trick every time, until he has none left. Then he gives you something."}};
} // namespace
} // namespace GameState
