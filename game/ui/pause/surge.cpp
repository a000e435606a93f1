// The arts that a full fury gem can release.
#include "game/services/surge.hpp"
#include "game/services/arts.hpp"
#include "game/services/words.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
constexpr Color UNLEARNED = "#3a2a28";
// Looked up by the id of an art; build() falls back on the first colour for an art that has no row
// here.
constexpr struct {
  const char *id;
  Color color;
} GEMS[] = {{"burst", "#ff9040"}, {"storm", "#8ad8ff"}, {"aegis", "#ffe08a"}, {"bloodrush", "#e0303a"},
  {"eclipse", "#9a7aff"}, {"wildhunt", "#7ae08a"}, {"hearthfire", "#ff6a2a"}};

// Ranks count from 1, so the entry at rank - 1 holds the uses that the next rank asks for, and a
// rank past the size of the table has nothing left to reach. With 10 asked for and 7 done, three
// more surges are named. The leading space joins the sentence to the intro.
std::string practice() {
  int rank = surge_rank(surge_art);
  if (rank > int(std::size(SURGE_PRACTICE))) return format(" %s is mastered.", {surge_def().name});
  int left = SURGE_PRACTICE[rank - 1] - surge_uses(surge_art, 0);
  return format(" %s: rank %s in %d more surge%s.", {surge_def().name, roman(rank + 1), left, plural(left)});
}

void build(PageHost &p) {
  p.intro(
    "Fight and the suit stores up fury (the gem beside your energy tanks). Full, press {surge} and it goes the way "
    "of the art you pick here. Kills while it burns hold it longer. An art used often ranks up and burns longer and "
    "harder." +
    practice());
  for (const SurgeArt &art : SURGE_ARTS) {
    auto *gem = by_id(GEMS, art.id);
    // An art above the hunter's level is still listed, so the player sees what is to come, but its
    // row has no act to run.
    if (art.level > hunter_level) {
      p.choice({.text = format("%s: learned at hunter level %d", {art.name, art.level}),
        .icon = UI_ART::icon("gem", UNLEARNED),
        .color = DIM,
        .still = true});
      continue;
    }
    bool on = art.id == surge_art;
    int rank = surge_rank(art.id);
    // The rank is written from 2 on. The act answers with an empty text when the art was taken,
    // and with the reason when pick_surge_art() turned it down.
    p.choice(
      {.text = format("%s%s%s:  %s", {art.name, rank > 1 ? " " + roman(rank) : "", on ? "  (in use)" : "", art.good}),
        .act = [id = art.id] { return pick_surge_art(id) ? "" : "Not while a surge burns."; },
        .snd = {{"switch", -6, 1.2}},
        .icon = UI_ART::icon("gem", gem ? gem->color : GEMS[0].color),
        .tag = art.id,
        .on = on,
        .color = on ? GOLD : UNSET});
  }
  p.links();
  p.hint("Enter: use this art", "A: use this art");
}
// The text stays empty until a surge is known, and then names the art in use.
Link link() { return {surge_known() ? format("Surge: %s", {surge_def().name}) : ""}; }
const Rows<PausePage> here{{"surge", "Surge", "dash", build, "inventory", 3, link}};
} // namespace
} // namespace GameState
