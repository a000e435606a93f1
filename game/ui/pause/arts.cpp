// The hunter's arts, how far each is practised, and the weaves found.
#include "game/services/arts.hpp"
#include "game/services/feats.hpp"
#include "game/services/words.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
constexpr Color GRAND = "#ffd870", UNLEARNED = "#3a2e28", WEAVE = "#ffb0f0";

// An art above the hunter's level gets one dim line that names the level it needs, and the early
// return keeps it from the rank sums below. Every other art gets a full card.
void art_card(PageHost &p, const HunterArt &art) {
  if (art.level > hunter_level)
    return p.inset([&] {
      p.line(UI_ART::icon("dash", UNLEARNED), format("%s: learned at hunter level %d", {art.name, art.level}), DIM);
    });
  int rank = art_rank(art.id);
  // A rank counts as mastered once it is past the last entry of ART_PRACTICE. With three entries,
  // ranks 1 to 3 still have a goal and rank 4 is mastered.
  bool grand = art_grand(art.id), mastered = rank > int(std::size(ART_PRACTICE));
  // Rank 1 reads entry 0, so the index is always one less than the rank. The mastered test must
  // come first, as a mastered rank would read past the end of the table. A goal of 50 with 30 uses
  // leaves 20.
  int64_t left = mastered ? 0 : ART_PRACTICE[rank - 1] - art_uses(art.id, int64_t(0));
  // This is null when the art's feat isn't in FEATS. The card's last line takes the first case
  // that fits: grand, challenge met, challenge still to meet, or an empty line when there is no
  // feat to tell of.
  const Feat *feat = by_id(FEATS, art.feat);
  p.card({.icon = UI_ART::icon("dash", grand ? GRAND : ART_TINT),
    .title = format("%s%s %s", {grand ? "Grand " : "", art.name, roman(rank)}),
    .tags = {{art_keys(art.id), STAT}, {format("%d%% of the gem", {std::lround(100 * art_cost(art.id))}), ART_TINT}},
    .lines = {{art.good, grand ? GRAND : TEXT},
      mastered ? Line{format("Mastered: %s", {art.flourish}), GOOD}
               : Line{format("Next rank in %d use%s. At rank III: %s", {left, plural(left), art.flourish}), MILD},
      grand                   ? Line{"Grand: a fifth harder again.", GRAND}
        : feats.has(art.feat) ? Line{"Its challenge is met: grand once it's mastered.", MILD}
        : feat ? Line{format("Grand when it's mastered and you've met its challenge: %s.", {feat->say}), DIM}
               : Line{}}});
}

void build(PageHost &p) {
  p.into->least.x = 940;
  for (const HunterArt &art : HUNTER_ARTS) art_card(p, art);
  p.text("Arts are free while you surge. An art takes the colour, strength and mastery of the gun on the button you "
         "press. On a special gun it takes on "
         "that gun's nature too: it burns or freezes, leaps on, bounces or seeks the way the gun's shots do.",
    DIM);
  // A weave joins two arts, so with fewer than two known the whole section is left out.
  if (hunter_arts_known().size() < 2) return;
  p.section("Named weaves");
  p.text("Some arts, woven straight after one another in the right order, have names of their own and do more than a "
         "plain weave." +
      std::string(weaves_found.size() ? "" : " You haven't found one yet."),
    DIM);
  for (const Weave &w : NAMED_WEAVES) {
    // The id holds both arts in the order they are thrown, as "first>second". Both halves must be
    // ids in HUNTER_ARTS, because the lookups below are dereferenced unchecked. Weaves not found
    // yet add no line.
    std::vector<std::string> arts = split(w.id, ">");
    if (weaves_found.has(w.id))
      p.text(format("%s  (%s, then %s):  %s.",
               {w.name, by_id(HUNTER_ARTS, arts[0])->name, by_id(HUNTER_ARTS, arts[1])->name, capitalize(w.good)}),
        WEAVE);
  }
}
Link link() {
  return {
    format("Hunter's arts (%d known): motions on the stick, paid for in fury", {hunter_arts_known().size()}), ART_TINT};
}
const Rows<PausePage> here{{"arts", "Hunter's Arts", "relic", build, "surge", 8, link}};
} // namespace
} // namespace GameState
