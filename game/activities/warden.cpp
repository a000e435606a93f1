// The First Warden's trial. Under the lodge's watch window stands her statue; for who has learned all that Garrow
// knows, its eyes are lit.
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pen.hpp"
#include "game/services/hero.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/titles.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace GameState {
// Set by won() and read by blocked(), so one win spends the statue for this landing. A trial that
// doesn't end in won() leaves it false, and she can be asked again.
FIELD(bool, warden_landing, false, LANDING); // won

namespace {
constexpr Color GOLD = "#ffd27a";
constexpr double EYES = -124; // of the statue

constexpr const char *MEET[] = {
  "The First Warden: 'Somebody has mended my window. Was it you? Then show me what you would keep it with.'",
  "The First Warden: 'You came back. They never used to come back.'",
};
constexpr const char *BEATEN[] = {
  "The First Warden: 'That is every art we had, and two of them you do better. The watch is yours. Mind the hinge.' "
  "The light fades back into the stone.",
  "The First Warden: 'Good. I shall sleep on that.' The light fades back into the stone.",
};

// Gives the reason why she can't be woken, or an empty text if she can. The order counts: whoever
// lacks both the lodge and the sparring wins hears about the lodge first. The prompt, the light
// and the news in Haven all go by it.
std::string blocked() {
  return first_of({{lodge_stage < LODGE_TOP, "An old warden's statue, worn smooth"},
    {spar_wins < SPAR_TOP, "The statue's eyes are dark. Garrow says: 'Beat me first. Then we'll see if she wakes.'"},
    {warden_landing, "The statue's light is spent. Come back after your next landing."}});
}
std::string won(bool clean) {
  warden_landing = true;
  // Has to be read before warden_wins goes up in the next line, since the greater reward and the
  // mods hang on it.
  bool first = !warden_wins;
  std::string said = line(BEATEN, warden_wins++);
  said += first ? " (2500 credits, 3 Razer relics)" : " (600 credits, a Razer relic)";
  if (first) said += grant_mods("warden", " It leaves the %s on the plinth.");
  // One clean win is enough for good: a later one that isn't clean doesn't take it back.
  warden_clean |= clean;
  note_count("warden");
  check_dyes();
  return said + grant({.credits = first ? 2500 : 600, .relics = first ? 3 : 1});
}

struct Statue : Node { // at its foot
  double _t = 0;
  bool _on = false; // she is out of it
  PFX::Light *_light = nullptr;
  // Dark while she is out, while a bout is on, or while blocked() has a reason.
  bool lit() const { return !_on && blocked().empty() && !bout_on(); }

  void enter() override {
    _light = &PFX::light(*this, 26, GOLD, .35);
    _light->pos = {0, EYES};
    spot(
      *this, {-28, -56, 56, 56},
      [this] {
        std::string why = blocked();
        return _on || bout_on() ? "" : why.empty() ? "Press {up} to take the First Warden's trial" : why;
      },
      [this] {
        // Asked again here, because the spot also has a text to show while the statue is dark.
        if (lit()) start();
      })
      .also = "move_up";
  }
  void start() {
    _on = true;
    // She steps out to the right, unless the explorer stands more than 200 to the right of the
    // statue.
    int side = hero() && hero()->pos.x > pos.x + 200 ? -1 : 1;
    // She stands where the wall leaves her room.
    double wall = level() ? level()->level_size.x : INFINITY, x = pos.x + 200 * side;
    // Keeps her 64 away from both ends of the room by changing sides. In a room 1000 wide with the
    // statue at 800, x would be 1000, which is past 936, so she stands at 600.
    if (x > wall - 64 || x < 64) x = pos.x - 200 * side;
    // The statue is held by a Ref, as it may be gone by the time the bout is over. Clearing _on is
    // what lets it light up again.
    bout(nullptr, "first_warden", {x, pos.y - 40}, won,
      {.greets = line(MEET, warden_wins), .loud = true, .over = [me = Ref<Statue>(*this)] {
         if (me) me.get()->_on = false;
       }});
    play({.snd = {{"gong", -4, .8}}, .sparkle = {24, 24, 0, GOLD, {0, -40}}}, pos);
  }
  void frame(double dt) override {
    _t += dt;
    _light->visible = lit();
    // Swings between .14 and .35, in time with the glow of the eyes below.
    _light->tint = fade(GOLD, .35 * (.7 + .3 * std::sin(2.4 * _t)));
  }
  void draw(Draw &d) override {
    if (!lit()) return;
    double g = .6 + .4 * std::sin(2.4 * _t);
    Pen p(d);
    for (int side : {-5, 5})
      p.disc({side, EYES}, 4, {1, .7, .3, .45 * g}).rect({side - 2, EYES, 5, 1}, {1, .92, .7, .5 + .5 * g});
    drift(3, 1 / 2.5, _t, [&](int i, double k) {
      p.dot({16 * std::sin(_t + 2 * i), -20 - 90 * k}, fade(GOLD, 1 - k));
    });
  }
};
const Rows<RoomSetting> here{{"warden", "x y: where wardens are tried",
  [](Level &l, const Recs &r) { l.add<Statue>([&](Statue &s) { s.pos = r[0].foot(); }); }}};
// Told until her first win; after that the lit statue is no news.
const Rows<HavenNews> news{{{"warden", 5,
  [] { return std::string(!warden_wins && blocked().empty() ? "the old warden's statue is lit" : ""); }}}};
const Rows<Topic> topic{{"The First Warden's trial", 45,
  [] { return warden_wins > 0 || (lodge_stage >= LODGE_TOP && spar_wins >= SPAR_TOP); },
  "When the lodge is whole and Garrow has nothing left to teach, the statue under the watch window has lit eyes. She "
  "fights with the arts you know, never the same one twice running, and her hands glow before each. Hold your fire "
  "while a ring stands round her. Once a landing."}};
} // namespace
} // namespace GameState
