// Where things find room: those that a room's file names go to the nearest floor or roof that is wide enough.
#include "game/services/rooms/keys.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/props/layers.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/contour.hpp"

namespace {
constexpr int SUNK = 2;   // feet stand in the ground, not on it
constexpr int CLIMB = 12; // cells up to a roof
// A prop that is moved far must not cover these cells. Where it was asked for, or close by, it
// may.
constexpr const char *WAYS = "Nn[]";

// Answers where a prop of a given size can be. It keeps references to the grid and both contours,
// so it must not outlive them. The stairs are known from the start, while furnish fills taken as
// props find their places.
struct Places {
  const Grid &g;
  const Contour &ground, &roof;
  std::vector<Rect> stairs = {}; // in cells; they would hide whatever stood there
  std::vector<Rect> taken = {};  // in pixels; who has to move keeps clear of these, if there is room

  Places(const RoomFile &file, const Grid &g, const Contour &ground, const Contour &roof)
    : g(g), ground(ground), roof(roof) {
    for (const std::string &line : file.list("stairs"))
      for (const Rec &r : recs(line, 4)) {
        Vec2 foot{r.i(0), r.i(1)}, top{r.i(2), r.i(3)};
        // The foot is expected below the top. "3 10 7 6" gives the box at 3, 6, four cells wide
        // and four high.
        stairs.push_back({min(foot.x, top.x), top.y, abs(foot.x - top.x), foot.y - top.y});
      }
  }

  // Outside the grid all reads as '#', so the searches below may run past the edges without checks
  // of their own.
  char at(int x, int y) const { return g.at(x, y, '#'); }
  bool rock(int x, int y) const { return cell_bits(at(x, y)) & ROCK; }
  bool breaks(int x, int y) const { return std::string_view("%ktwh").find(at(x, y)) != std::string_view::npos; }

  static Rect box(Vec2 size, Cell at) { // what stands there, without its rim
    // Pictures may overlap a little at their sides: two neighbours can share up to 12 pixels
    // before their boxes meet.
    constexpr double RIM = 6;
    return {at.foot().x - size.x / 2 + RIM, at.foot().y - size.y, size.x - 2 * RIM, size.y};
  }

  // Returns the open cell right under the roof. A start inside rock first sinks up to 4 cells to
  // get out, then it climbs at most CLIMB cells. The size of the prop plays no part, which find
  // relies on.
  std::optional<Cell> hang(Cell c) const {
    for (int n = 0; n < 4 && rock(c.x, c.y); n++) c.y++;
    for (int n = 0; c.y > 0 && !rock(c.x, c.y - 1); n++, c.y--)
      if (n == CLIMB) return {};
    if (rock(c.x, c.y) || !c.y) return {}; // not from the sky
    return c;
  }

  // Tries ever worse places and returns the first that will do: the cell itself, beside it, a step
  // up or down, farther off, on bare earth, and at last the cheapest place in a wide area. Nothing
  // comes back if all fail.
  std::optional<Cell> stand(const Prop &kind, Vec2 size, Cell c) const {
    for (int n = 0; n < 6 && c.y > 0 && rock(c.x, c.y); n++) c.y--;
    // Cells of '=' count as floor only if the wish lies right on one. Otherwise the prop falls
    // through them to the ground below.
    bool ledge = at(c.x, c.y + 1) == '='; // asked for up there
    auto floor = [&](int x, int y) { return rock(x, y) || (ledge && at(x, y) == '='); };
    while (c.y < g.h - 1 && !floor(c.x, c.y + 1) && !breaks(c.x, c.y + 1)) c.y++;

    // The outer 6 pixels on each side need no floor, so a picture slightly wider than its cell
    // still fits into one.
    double half = max(0., size.x / 2 - 6);
    // How many cells above the foot must be free too; the top 10 pixels may reach into rock. A
    // height of two tiles and 10 pixels gives 1, so two cells are checked.
    int tall = max(0, int(std::ceil((size.y - 10) / TILE)) - 1);
    auto under = [&](int x, auto ok) { // of all its columns
      double mid = TILE * (x + .5);
      // The .01 matters when the prop ends exactly on the border of a cell: without it the next
      // column would have to carry it as well.
      for (int t = int(std::floor((mid - half) / TILE)); t <= int(std::floor((mid + half - .01) / TILE)); t++)
        if (!ok(t)) return false;
      return true;
    };
    auto free = [&](int x, int y) {
      for (int d = 0; d <= tall; d++)
        if (rock(x, y - d) || breaks(x, y - d)) return false;
      return std::none_of(stairs.begin(), stairs.end(), [&](const Rect &r) { return r.has({x + .5, y + .5}); });
    };
    auto fits = [&](int x, int y, std::string_view but) {
      return under(x, [&](int t) { return floor(t, y + 1) && free(t, y) && but.find(at(t, y)) == but.npos; });
    };
    auto alone = [&](Cell there) {
      Rect mine = box(size, there);
      return std::none_of(taken.begin(), taken.end(), [&](const Rect &r) { return r.meets(mine); });
    };
    // Goes through the rows in the order given, then outwards, right before left. The first place
    // clear of taken wins. If all that fit are crowded, the first of those is used, so crowding
    // alone leaves nothing out.
    auto near = [&](std::initializer_list<int> rows, int from, int to, std::string_view but) -> std::optional<Cell> {
      std::optional<Cell> crowded;
      for (int dy : rows)
        for (int d = from; d <= to; d++)
          for (int dx : {d, -d})
            if (Cell there{c.x + dx, c.y + dy}; fits(there.x, there.y, but)) {
              if (alone(there)) return there;
              if (!crowded) crowded = there;
            }
      return crowded;
    };
    // Here nobody asks whether the place is taken: what stands where it was wanted stays there.
    if (fits(c.x, c.y, "")) return c;
    if (auto beside = near({0}, 1, 4, "")) return beside;
    if (auto step = near({-1, 1, -2, 2}, 0, 3, "")) return step;
    if (auto far = near({0, -1, 1, -2, 2, -3, 3}, 5, 10, WAYS)) return far;

    auto earth = [&](int x) { return ground.has({x, c.y + 1}) && !rock(x, c.y); };
    // The contour may have ground where the cells show no even floor. What settles takes that up
    // to 4 columns away, if its columns are free and none has an empty cell below.
    for (int d = 0; kind.bits & SETTLES && d <= 4; d++)
      for (int x : {c.x + d, c.x - d})
        if (earth(x) && under(x, [&](int t) { return free(t, c.y) && at(t, c.y + 1) != ' '; })) return Cell{x, c.y};
    if (among(kind.key, "tree bush") && earth(c.x)) return c;

    std::optional<Cell> best;
    for (int dy = -4, least = 1000; dy <= 4; dy++)
      for (int dx = -24; dx <= 24; dx++) {
        // A row up or down costs as much as three columns aside. Two rows up and six columns aside
        // both cost 6, and the higher row wins because it comes first and only a lower cost
        // replaces it.
        int cost = abs(dx) + 3 * abs(dy);
        if (cost < least && !rock(c.x + dx, c.y + dy) && fits(c.x + dx, c.y + dy, "Nn[]~L"))
          best = {c.x + dx, c.y + dy}, least = cost;
      }
    // These are kept even without a floor that fits, at the cell they fell to.
    if (!best && kind.bits & ALOFT) return c;
    return best;
  }

  // The picture's upper left corner, or nothing: none rests on or hangs from what may break or open.
  std::optional<Vec2> corner(const Prop &kind, Vec2 size, Cell c, int wide) const {
    bool hangs = kind.bits & HANGS;
    double mid = TILE * (c.x + max(wide, 1) / 2.);
    int holds = c.y + (hangs ? -1 : 1);
    // Both ends, 4 pixels in from the edge, must meet rock. What hangs is refused if one does not.
    // What lies is pushed back once, and refused if both ends are over nothing.
    if (wide && (!hangs || size.x >= 2 * TILE)) { // what lies about sticks out over no edge; cables hang by both ends
      double half = size.x / 2 - 4, over = 0;
      for (int side : {-1, 1}) {
        int end = int(std::floor((mid + side * half) / TILE));
        if (rock(end, holds)) continue;
        if (hangs || over != 0) return {};
        // How far the end sticks out past the border of its cell: positive at the right, negative
        // at the left. Subtracting it puts the end flush with that border.
        over = mid + side * half - TILE * (end + (side < 0));
      }
      mid -= over;
    }
    for (double x : {mid - .3 * size.x, mid, mid + .3 * size.x})
      if (breaks(int(std::floor(x / TILE)), holds)) return {};
    double edge = TILE * (hangs ? c.y : holds), y = edge; // the highest rock above, the lowest ground below
    const Contour &line = hangs ? roof : ground;
    double apart = hangs ? .075 : wide > 1 ? .24 : .15; // large stones show their ends on a slope, pebbles would vanish
    // Five samples across the prop, up to .3 of its width from the middle for common things, .48
    // for wide ones and .15 for what hangs. Where the contour has no line, the plain edge of the
    // cell stays.
    for (int k = -2; line.has({c.x, holds}) && k <= 2; k++) {
      double there = line.y(mid + apart * k * size.x, holds);
      // y grows downwards, so max is the lowest ground and min the highest roof. Parts of the prop
      // may vanish in the rock, but no gap shows between them.
      y = k == -2 ? there : hangs ? min(y, there) : max(y, there);
    }
    return Vec2{mid - size.x / 2, hangs ? y : y - size.y + SUNK};
  }
};

struct Found {
  PropLook how;
  Cell at;
};
// Other variants may be smaller.
std::optional<Found> find(const Places &places, const PropWish &wish) {
  Found f{wish.how, wish.at};
  const Prop &kind = *wish.kind;
  // Wishes with a width are taken as they are; only corner checks what holds them.
  if (wish.wide) return f;
  if (begins(kind.key, "runes") && places.rock(wish.at.x, wish.at.y)) return f; // carved into it
  // Up to four tries, starting with the variant wished for and wrapping round: from 2 of 3 it goes
  // 2, 0, 1, 2. The caller must therefore use f.how, not the wish's, for the picture.
  for (int n = 0; n < 4; n++, f.how.v = (f.how.v + 1) % kind.variants) {
    Vec2 size = picture_of(kind, f.how).image.size();
    if (auto c = kind.bits & HANGS ? places.hang(wish.at) : places.stand(kind, size, wish.at)) {
      f.at = *c;
      return f;
    }
    // hang does not look at the size, so another variant would fail just the same.
    if (kind.bits & HANGS) break;
  }
  return {};
}

// "barrel 17 10" and "barrel 17 10 2"
std::optional<PropWish> asked(const Rec &r, const PropLook &look, const std::string &room) {
  PropWish wish{nullptr, look, {}};
  wish.kind = prop(r.w(0), wish.how);
  if (!wish.kind) {
    warn(format("%s: nobody paints the prop %s", {room, r.w(0)}));
    return {};
  }
  wish.at = {r.i(1), r.i(2)};
  int v = r.i(3, -1);
  // Without a variant, the place and the room's name choose one, so a room looks the same at each
  // visit.
  if (v < 0) v = int(4 * PIX::noise(wish.at.x, wish.at.y, room_seed(room) + 93 + 7 * wish.at.x));
  wish.how.v = v % wish.kind->variants;
  return wish;
}

bool beside(const PropWish &a, const PropWish &b, int cells) {
  return abs(a.at.x - b.at.x) <= cells && abs(a.at.y - b.at.y) <= 1;
}
// No two alike stand side by side, unless somebody wants them to.
void tell_apart(PropWish &one, const std::vector<PropWish> &others) {
  constexpr int APART = 5;
  // A chosen variant moves on by one and wraps: 3 of 4 becomes 0. With a single variant it stays
  // as it is.
  for (const PropWish &o : others)
    if (o.kind == one.kind && o.how.v == one.how.v && beside(o, one, APART))
      one.how.v = (one.how.v + 1) % one.kind->variants;
}
// Nobody sits with his back to the table.
void turn_chairs(std::vector<PropWish> &wishes) {
  constexpr int REACH = 3;
  for (PropWish &chair : wishes) {
    if (chair.kind->key != std::string_view("chair")) continue;
    int way = 0;
    // The nearest table in reach decides; at equal distance the first in the list. One in the
    // chair's own column gives no direction and is passed over.
    for (const PropWish &w : wishes)
      if (int dx = w.at.x - chair.at.x; among(w.kind->key, "table dinner console holotable") && dx &&
          beside(w, chair, REACH) && (!way || abs(dx) < abs(way)))
        way = dx;
    // Variants come in pairs that differ in direction. Dividing and multiplying by 2 drops the
    // direction and keeps the pair: 3 becomes 2 for a table at the left and stays 3 for one at the
    // right.
    if (way) chair.how.v = chair.how.v / 2 * 2 + (way > 0); // odd ones look to the right
  }
}

// First all wishes are gathered, scattered ones before those of the room's file. Then each gets a
// place, and at last the pictures go into the furniture. The three lists below run by the same
// index, so nothing may be removed from wishes in between.
void furnish(Level &l) {
  PropLook look = look_of(l.look);
  constexpr int SHAPES = 4; // the variants of what has more are colours, which belong to a world
  std::vector<PropWish> wishes;
  for (PropWish &w : scatter(l)) {
    if (w.kind->variants <= SHAPES) tell_apart(w, wishes);
    wishes.push_back(w);
  }
  for (const std::string &line : l.file.list("prop"))
    for (const Rec &r : recs(line, 3))
      if (auto wish = asked(r, look, l.id())) {
        // Only a variant that nobody wrote down may be changed.
        if (r.i(3, -1) < 0) tell_apart(*wish, wishes);
        wishes.push_back(*wish);
      }
  // Turning changes variants, so it comes before the pictures are painted.
  turn_chairs(wishes);
  paint_all(wishes);

  Places places(l.file, l.grid, l.ground_line, l.ceiling_line);
  std::vector<std::optional<Found>> spots;
  for (const PropWish &w : wishes) spots.push_back(find(places, w));
  // The first round notes the boxes of all that kept their column, the second searches again for
  // the rest with those boxes known. Falling straight down does not count as moving.
  for (bool moved : {false, true}) // last those who have no room where they were wanted
    for (size_t i = 0; i < wishes.size(); i++) {
      const PropWish &w = wishes[i];
      if (!spots[i] || w.wide || w.kind->bits & (HANGS | COLONY) || moved != (spots[i]->at.x != w.at.x)) continue;
      // taken affects only which place is chosen, not whether there is one. What had a spot before
      // therefore has one again, and the next line may rely on it.
      if (moved) spots[i] = find(places, w);
      places.taken.push_back(Places::box(picture_of(*w.kind, spots[i]->how).image.size(), spots[i]->at));
    }

  Furniture &all = add_furniture(l);
  for (size_t i = 0; i < wishes.size(); i++) {
    const PropWish &w = wishes[i];
    const Prop &kind = *w.kind;
    const std::optional<Found> &found = spots[i];
    if (!found) {
      if (!(kind.bits & HANGS))
        warn(format(
          "%s: prop %s at %d,%d has no floor wide enough under it; left out", {l.id(), kind.key, w.at.x, w.at.y}));
      continue;
    }
    PropPicture picture = picture_of(kind, found->how);
    Vec2 size = picture.image.size();
    auto corner = places.corner(kind, size, found->at, w.wide);
    if (!corner || (kind.gone && kind.gone())) continue;
    all.put(kind, found->how, picture, *corner);
    if (!(kind.bits & HANGS)) add_workplace(l, kind.key, *corner + Vec2{size.x / 2, size.y}, size.x / 2);
  }
  all.finish();
}
const Rows<RoomStep> steps{{"props", RoomStage::FURNITURE, furnish}};

// Checks one line of a room's file with the same search as furnish, but as if the prop were alone:
// taken stays empty. An empty answer means that nothing is wrong.
std::string misplaced_prop(const RoomFile &room, const Rec &r) {
  RoomLook look(room, {});
  auto wish = asked(r, look_of(look), room.id);
  if (!wish) return "nobody paints it";
  // The roof stays an empty contour. Of corner's answer only its presence counts here, not the
  // height.
  Contour ground(room.grid, look.style.kind, level_under(room), hash(room.id)), roof;
  Places places(room, room.grid, ground, roof);
  auto found = find(places, *wish);
  if (!found) return wish->kind->bits & HANGS ? "there is no roof over it" : "no floor near it is wide enough";
  if (abs(found->at.x - wish->at.x) > 2) // less is nobody's concern
    return format("it has no room there, and would stand at %d %d", {found->at.x, found->at.y});
  if (!places.corner(*wish->kind, picture_of(*wish->kind, found->how).image.size(), found->at, 0))
    return "what holds it may break or open";
  // A belt is x, y and width. The cell under the prop is compared, as the belt is what it would
  // stand on.
  for (const Rec &belt : recs(room.text("belts"), 3))
    if (found->at.y + 1 == belt.i(1) && found->at.x >= belt.i(0) && found->at.x < belt.i(0) + belt.i(2))
      return "it would stand on a belt that runs";
  if (wish->kind->bits & HANGS) return "";
  constexpr const char *STRIKES = "hammers crushers pendulums pour lift rockers grain gates fell gas",
                       *BURNS = "lamp brazier torch campfire hearth candles wishes stove lantern dinner";
  if (machine_cells(room, STRIKES).at(found->at)) return "it stands in a machine's way";
  if (among(wish->kind->key, BURNS) && lie_of(room).at(found->at) & (WET | FLOODS)) return "it burns under water";
  return "";
}
const Rows<RoomSetting> settings{
  {.key = "prop", .form = "$prop x y variant?+: something that stands or hangs there", .wrong = misplaced_prop},
  {.key = "lodge_prop",
    .form = "stage $prop x y variant?+: the same from this stage of the lodge on; below 0, until then",
    .wrong = [](const RoomFile &room, const Rec &r) {
      // The first field is the stage; without it the rest reads like a common prop.
      return misplaced_prop(room, {{r.fields.begin() + 1, r.fields.end()}});
    }}};
const Rows<WordList> words{{"prop", [] {
                              std::vector<std::string> all;
                              // A key that ends in @ stands for one word per material, the others
                              // for themselves.
                              for (const std::string &kind : keys_of<Prop>())
                                if (ends(kind, "@"))
                                  for (const std::string &m : materials()) all.push_back(kind + m);
                                else
                                  all.push_back(kind);
                              return all;
                            }}};
} // namespace

int room_seed(const std::string &id) {
  int h = 17;
  // The product is unsigned because signed overflow is undefined. Through uint8_t a letter counts
  // the same whether char is signed or not. The result can be negative, but stays within 24 bits:
  // "a" gives 17 * 131 + 97 = 2324.
  for (char c : id) h = int32_t(uint32_t(h) * 131 + uint8_t(c)) % (1 << 24); // it wraps
  return h;
}

// Collects boxes in cells for what needs level ground: props, doors, belts, machines and lifts. It
// reads where props are wished for, not where they end up, since the contour that the search needs
// is made from this.
std::vector<Rect> level_under(const RoomFile &room) {
  std::vector<Rect> all = carved_boxes(room);
  for (const std::string &line : room.list("prop"))
    for (const Rec &r : recs(line, 3)) {
      PropLook look;
      const Prop *kind = prop(r.w(0), look);
      if (!kind || kind->bits & (HANGS | SETTLES)) continue;
      int wide = kind->bits & ALOFT ? 5 : 3;
      // Three or five columns around the prop, in its own row and the one below: x = 10 gives 9 to
      // 11, or 8 to 12 for the wide ones.
      all.push_back({r.i(1) - wide / 2, r.i(2), wide, 2});
    }
  for (const std::string &line : room.list("outcrop"))
    for (const Rec &r : recs(line, 2))
      for (Cell door : things(room.grid, "n"))
        if (door.x == r.i(0)) all.push_back({door.x - 2, door.y, 5, 2});
  for (const Rec &r : recs(room.text("belts"), 3)) all.push_back({r.i(0), r.i(1), r.i(2), 1});
  for (const RoomSetting &m : rows<RoomSetting>())
    if (m.site && among(m.key, "bale gas grain"))
      for (const Rec &r : recs(room.text(m.key), 2))
        for (Rect box : m.site(r).open) all.push_back({box.x - 1, r.i(1), box.w + 2, 2});
  for (const std::string &line : room.list("lift"))
    for (const Rec &r : recs(line, 4))
      for (size_t n = 2; n < r.fields.size(); n++) all.push_back({r.i(0), r.i(n), r.i(1) - r.i(0) + 1, 1});
  // For lifts the first two fields are the outer columns, both included, and each further field is
  // a row: "4 6 10 3" has added three cells in row 10 and three in row 3.
  return all;
}
