// Which creature stands at a letter of a room. Worlds put their own in place of some: a row of `CreatureSet`.
#include "game/services/rooms/keys.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/room/level.hpp"

namespace {
// Puts a creature where a room has one of its letters. The Legend rows lead each letter to
// place(), which asks creature_at() for the kind, first in the set that the room or its theme
// names and then in LETTERS. It then moves the spot so that the body stands, hangs or flies where
// it can, and spawns it there.
struct Letter {
  char letter;
  const char *kind;
  double down = 4; // from the middle of its cell
};
constexpr Letter LETTERS[] = {{'E', "crawler"}, {'M', "shellback"}, {'H', "hopper"}, {'F', "flyer"}, {'G', "spitter"},
  {'X', "turret", 8}, {'W', "trooper"}, {'J', "wisp"}, {'Q', "shieldbearer"}, {'I', "leech", -8}};
// The letter must be in LETTERS, as what is found is used unasked: a new Legend row that leads to
// place() needs an entry there too.
const Letter &letter(char c) {
  return *std::find_if(std::begin(LETTERS), std::end(LETTERS), [=](auto &l) { return l.letter == c; });
}

void place(Level &l, const Spot &s) {
  // Only a turret with rock right above it hangs; any other stands.
  bool hung = s.c == 'X' && l.grid.at(s.cell.x, s.cell.y - 1) == '#';
  std::string kind = creature_at(s.c, l.meta("enemy_set", l.meta("theme")));
  Vec2 at = s.at + Vec2{0, hung ? -8 : letter(s.c).down};
  // A kind 40 high gets its middle at least 20 above the foot of the cell, whatever `down` says.
  if (!hung && !kind_of(kind)->flies)
    at.y = min(at.y, s.cell.foot().y - kind_of(kind)->size.y / 2); // a taller one would fall through boards
  if (s.c == 'F') { // or it would never see who walks below
    constexpr int VALLEY = 20, HIGHEST = 9; // cells
    int floor = s.cell.y;
    while (floor < s.cell.y + VALLEY && !l.grid.is(s.cell.x, floor, STANDS)) floor++;
    // At most nine cells above the floor: with the floor at row 30, a flyer marked at row 15
    // starts at row 21. Without a floor within 20 cells it stays where it was marked.
    if (l.grid.is(s.cell.x, floor, STANDS)) at.y = max(at.y, (floor - HIGHEST) * TILE);
  }
  // The ray goes up from below the spot to find where the roof really ends, and the turret hangs
  // at least 8 px under that.
  if (auto roof = hung ? ray(s.at + Vec2{0, 12}, s.at - Vec2{0, 16}) : std::nullopt) // natural rock hangs lower
    at.y = max(at.y, roof->at.y + 8);
  spawn(l, kind, at, [=](Creature &c) { c.ceiling = hung; });
}
const Rows<Legend> here{{"E", "a crawler, or what lives here in its place", CREATURE | GROUNDED, "", place},
  {"M", "a shellback, or what lives here in its place", CREATURE | GROUNDED, "", place},
  {"H", "a hopper, or what lives here in its place", CREATURE | GROUNDED, "", place},
  {"F", "a flyer, or what lives here in its place", CREATURE, "", place},
  {"G", "a spitter, or what lives here in its place", CREATURE | GROUNDED, "", place},
  {"W", "a trooper, or what lives here in its place", CREATURE | GROUNDED, "", place},
  {"J", "a wisp, or what lives here in its place", CREATURE, "", place},
  {"Q", "a shieldbearer, or what lives here in its place", CREATURE | GROUNDED, "", place},
  {"I", "a leech, or what lives here in its place", CREATURE, "", place},
  {"X", "a turret, on a floor or under a roof", CREATURE, "", place, nullptr,
    [](const RoomFile &room, const Rec &r) -> std::string {
      // An empty text means that all is well: a floor below or a closed cell above is enough.
      return held_up(room.grid, r.i(0), r.i(1)) || closed(room.grid, r.i(0), r.i(1) - 1) ? ""
                                                                                         : "has nothing to hold on to";
    }}};
const Rows<RoomSetting> settings{{"enemy_set", "$set: which creatures live at its letters, if not those of its theme"}};
const Rows<WordList> words{{"set", keys_of<CreatureSet>}};
} // namespace

std::string creature_at(char c, std::string_view set) {
  // A set need only name the letters it changes; the rest fall through to LETTERS.
  if (const CreatureSet *s = row<CreatureSet>(set))
    for (auto &[at, kind] : s->kinds)
      if (at == c) return kind;
  return letter(c).kind;
}
