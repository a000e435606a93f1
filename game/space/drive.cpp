// For playing in space from a script.
#include "engine/app.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"

namespace {
std::string told(const SpaceBody &b) {
  Vec2 at = round(b.pos), v = round(b.velocity);
  // The turn is wrapped into one full turn before it becomes whole degrees: 450 prints as 90.
  // Rounding comes last, so 359.7 prints as 360, not 0.
  return format("pos %d %d  velocity %d %d  turn %d",
    {int(at.x), int(at.y), int(v.x), int(v.y), int(std::lround(mod(b.turn, TAU) / deg(1)))});
}

const Rows<Word> words{
  {"ship", "X Y [DEGREES]", "puts the ship there, at rest", [](const std::string &line) -> std::string {
     auto w = split(line, " ");
     PlayerShip *p = player_ship();
     if (!p) return "nobody flies";
     if (w.size() < 2) return "say where: ship 1200 -400 90";
     sector()->put_ship({real(w[0]), real(w[1])});
     // Set after put_ship, so that the degrees given here are the ones that stand; without a third
     // word the ship keeps the turn it has by then.
     if (w.size() > 2) p->turn = deg(real(w[2]));
     play_on(1);
     return "";
   }}};

const Rows<Fact> facts{
  {"ship", "the explorer's ship: place, speed, hull, shield, boost",
    []() -> std::string {
      PlayerShip *p = player_ship();
      if (!p) return "none";
      return told(*p) + format("  hull %d  shield %d  boost %d", {int(p->hull()), int(p->shield), int(p->boost)});
    }},
  {"ships", "all others in space",
    [] {
      std::string all;
      for (auto *group : {&foes, &friends})
        for (SpaceBody *b : *group) all += format("\n  %s  %s", {b->known_as(), told(*b)});
      // Each body brings its own line break, so the list starts below the fact's name.
      return all.empty() ? "none" : all;
    }},
};
} // namespace
