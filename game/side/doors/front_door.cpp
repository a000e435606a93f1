// The door of a building at the back of a room. It stands ajar for whoever may go in.
#include "game/activities/fables.hpp"
#include "game/fx/pix.hpp"
#include "game/services/audio.hpp"
#include "game/services/flow.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/doors/hatch_art.hpp"
#include "game/side/player/player.hpp"
#include "game/side/player/ways.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"

namespace {
// The order must match MAKES: place_front_door casts a position in that list straight to a Make.
enum Make { WOOD, IRON, STEEL, STONE, BURROW };
constexpr const char *MAKES[] = {"wood", "iron", "steel", "stone", "burrow"};
// What an outcrop round a door may be made of, and what grows on it.
constexpr const char *RAMPS[] = {
  "stone", "basalt", "slate", "sand", "ice", "bone", "rust", "earth", "moss", "leaf", "toxic"};
// Gives the position of word in the list, or `otherwise` if it isn't there. With RAMPS, "sand"
// gives 3.
template <size_t N> int index_of(const char *const (&all)[N], const std::string &word, int otherwise) {
  auto at = std::find(std::begin(all), std::end(all), word);
  return at == std::end(all) ? otherwise : int(at - all);
}

// Two diagonals of links that cross at column 14, where the lock covers the crossing. They run
// between rows 19 and 35; every third column takes a darker shade for the gaps between links.
void chain(Canvas &c) { // across the leaf, with a lock in the middle
  const Ramp &m = PIX::ramp_colors("metal");
  for (int way : {-1, 1})
    for (int x = 3; x < 25; x++) {
      int y = 27 + way * int(.8 * (x - 14));
      c.rect(x, y - 1, 1, 3, INK).set_px(x, y, m[x % 3 ? 5 : 3]);
    }
  c.rect(10, 24, 8, 8, INK).rect(11, 25, 6, 6, "#b08a40").rect(11, 25, 6, 1, "#e0c070").rect(13, 27, 2, 3, INK);
}
// k is the list that draw hands to sprite: make, ajar, chained. The opening takes columns 3 to 24.
// Shut, the leaf covers all 22; ajar, it is foreshortened to 16 and starts at column 9, which
// bares a strip on the left for the light.
Canvas paint_door(const int *k) { // its make, whether it is ajar, or chained
  int make = k[0], ajar = k[1], x = ajar ? 9 : 3, wide = ajar ? 16 : 22;
  bool wood = make == WOOD;
  const Ramp &frame = PIX::ramp_colors(wood ? "bark"
                 : make == IRON             ? "basalt"
                 : make == STEEL            ? "metal"
                                            : "stone"),
             &leaf = PIX::ramp_colors(wood ? "bark"
                 : make == STONE           ? "stone"
                                           : "metal");
  Canvas c(30, 52, {1, 1});
  c.rect(0, 4, 3, 46, frame[2]).rect(25, 4, 3, 46, frame[1]).rect(0, 2, 28, 4, frame[3]).rect(0, 2, 28, 1, frame[4]);
  // A parabola that is highest in the middle: column 13 gives top 0, column 1 gives 3, and column
  // 0 gives 4, which is left out.
  for (int i = 0; i < 28 && (make == IRON || make == STONE); i++) // a pointed lintel
    if (int top = int((i - 13.5) * (i - 13.5) / 40); top < 4)
      c.rect(i, top, 1, 4 - top, frame[3]).set_px(i, top, frame[4]);
  c.rect(3, 6, 22, 43, "#120a06");
  if (ajar) c.rect(4, 8, 6, 40, "#945d2d"); // light from within

  c.rect(x, 6, wide, 43, leaf[2]);
  if (wood) {
    for (int i = x + 4; i < x + wide; i += 5) c.rect(i, 6, 1, 43, leaf[1]);
    for (int y : {14, 38}) c.rect(x, y, wide, 2, leaf[1]);
    for (int y : {10, 40}) c.rect(x, y, wide / 2, 1, "#3a3434").set_px(x + 1, y, Color("#8a8484"));
  } else {
    c.rect(x, 6, wide, 1, leaf[4]).rect(x, 25, wide, 2, leaf[1]);
    for (int y : {9, 22, 29, 45}) c.set_px(x + 2, y, leaf[4]).set_px(x + wide - 3, y, leaf[4]);
  }
  // The threshold climbs from 0 in row 7 to .75 in row 10, so fewer pixels are darkened from row
  // to row and the shadow fades out.
  for (int y = 7; y <= 10; y++) // the lintel's shadow
    for (int i = x + 1; i < x + wide - 1; i++)
      if (PIX::dither(i, y) > (y - 7) / 4.) c.set_px(i, y, leaf[1]);
  c.rect(x, 6, 1, 43, leaf[3]).rect(x + wide - 1, 6, 1, 43, leaf[0]).rect(x + 1, 44, wide - 2, 1, leaf[wood ? 1 : 3]);
  c.rect(x + wide - 4, 24, 2, 3, wood ? to8("#e0c070") : leaf[4]);

  // Drawn after the leaf, because the sill has to cover the leaf's last row, 48.
  c.rect(1, 48, 26, 2, frame[3]).rect(1, 48, 26, 1, frame[4]).rect(2, 6, 1, 42, frame[3]).rect(25, 6, 1, 42, frame[0]);
  if (make == STEEL) c.rect(12, 0, 4, 2, frame[1]).rect(13, 0, 2, 1, ajar ? Color("#7aff9a") : Color("#ffb040"));
  if (make == STONE) c.rect(12, 0, 4, 4, frame[2]).rect(12, 0, 4, 1, frame[4]);
  if (k[2]) chain(c);
  return c.outline(INK);
}

// k: of which ramp, what grows on it or -1, whether it is a burrow. The foot stands in row 84.
Canvas paint_outcrop(const int *k) {
  constexpr int WIDE = 120, FOOT = 84;
  constexpr double MID = 59.5;
  // Ellipses placed from the middle of the foot, with y negative upward: the first, {-2, -30}, has
  // its centre at column 57.5, row 54. Their height is .86 of their width.
  constexpr struct {
    Vec2 at;
    double r;
  } LUMPS[] = {
    {{-2, -30}, 36}, {{-34, -8}, 26}, {{33, -6}, 25}, {{12, -52}, 19}, {{-18, -46}, 16}, {{48, 4}, 14}, {{-50, 6}, 13}};
  const Vec2 sun = unit({-.55, -.65});
  const Ramp &r = PIX::ramp_colors(RAMPS[k[0]]);
  bool burrow = k[2];
  Canvas c(WIDE, 90);

  for (int y = 0; y <= FOOT + 1; y++)
    for (int x = 0; x < WIDE; x++) {
      // A lump has to score above 0 to claim a pixel, so best stays 0 outside the rock. The
      // runner-up is kept to find the creases.
      double best = 0, second = -1;
      Vec2 lean;
      for (int i = 0; i < int(std::size(LUMPS)); i++) {
        // Measured in radii, so the score is 1 at a lump's centre and 0 on its rim. The noise
        // shifts it by up to .11 either way, which makes the rim ragged.
        Vec2 off = (Vec2{x - MID, double(y - FOOT)} - LUMPS[i].at) / Vec2{LUMPS[i].r, .86 * LUMPS[i].r};
        double score = 1 - off.length() + .22 * (PIX::snoise(x, y, 7 + i, 5) - .5);
        if (score > best)
          second = max(best, second), best = score, lean = off;
        else
          second = max(second, score);
      }
      if (best <= 0) continue;
      // `up` treats the lump as a half ball seen from the front. The noise lets pixels a little
      // beyond the rim in, where 1 minus the squared length would be negative; the cap of .98
      // keeps the root real.
      double up = std::sqrt(1 - min(.98, dot(lean, lean))), shade = .18 + .78 * max(0, .85 * dot(lean, sun) + .52 * up);
      shade += .3 * (PIX::snoise(1.4 * x, .8 * y, 3, 4) - .5) - .25 * clamp((y - FOOT + 12) / 22., 0, 1);
      // Where two lumps score nearly the same they meet, and the seam gets the darkest shade.
      // Without the test on second, the outer rim of a lone lump would count as a seam.
      bool crease = best - second < .045 && second > 0;
      c.set_px(x, y, r[crease ? 0 : size_t(clamp(shade * 5 + PIX::dither(x, y) - .5, 0, 4))]);
    }
  // The edge tests and the search for the top below read this copy, so they see the bare rock
  // whatever has since been painted on c.
  Canvas rock = c;
  for (int y = 0; y <= FOOT + 1; y++)
    for (int x = 0; x < WIDE; x++) {
      if (!rock.filled(x, y)) continue;
      if (!rock.filled(x, y - 1) && !rock.filled(x - 1, y - 1)) c.set_px(x, y, r[PIX::noise(x, y, 4) > .4 ? 5 : 4]);
      // The noise passes .5 along thin winding lines, and this narrow band round .5 turns them
      // into cracks. The test of the lower right neighbour keeps them off that edge.
      if (rock.filled(x + 1, y + 1) && abs(PIX::snoise(.7 * x, 1.4 * y, 11, 6) - .5) < .014) c.set_px(x, y, r[0]);
    }

  if (k[1] >= 0) { // grass or moss on its top
    const Ramp &g = PIX::ramp_colors(RAMPS[k[1]]);
    for (int x = 0; x < WIDE; x++) {
      // Finds the first rock from above. Columns where it begins in row 70 or lower stay bare, so
      // nothing grows along the foot.
      int top = 0;
      while (top < FOOT - 14 && !rock.filled(x, top)) top++;
      if (top >= FOOT - 14) continue;
      int thick = 1 + int(4 * PIX::snoise(x, 0, 9, 4)),
          drip = PIX::noise(x, 5, 23) > .9 ? 3 + int(7 * PIX::noise(x, 6, 23)) : 0;
      for (int i = 0; i < thick + drip; i++)
        if (rock.filled(x, top + i))
          c.set_px(x, top + i, g[i == 0 ? 3 : i == thick - 1 || i == thick + drip - 1 ? 1 : 2]);
      if (PIX::noise(x, 3, 21) > .72) c.set_px(x, top - 1, g[4]);
    }
  }

  int half = burrow ? 17 : 18, high = burrow ? 42 : 54;
  for (int x = int(MID) - half + 1; x <= int(MID) + half; x++) { // the mouth
    double dx = (x - MID) / half;
    // An arch: near the middle the root is about 1 and top is about 84 - 54 = 30. At column 77 dx
    // is .97, which adds 18 rows. The noise moves this by up to two rows.
    int top =
      FOOT - high + int(4 * (PIX::snoise(x, 0, 19, 3) - .5)) + int(.45 * high * (1 - std::sqrt(max(1 - dx * dx, 0))));
    c.set_px(x, top - 1, r[1]);
    for (int y = top; y <= FOOT; y++) c.set_px(x, y, mix("#160c0a", "#050304", clamp((y - top) / 12., 0, 1)));
  }
  // `5 * i % 9` and `7 * i % 6` multiply first. The lengths are therefore 5, 10, 6, 11, 7 and 12,
  // and each root begins one row below the one before.
  for (int i = 0; i < 6 && burrow; i++) // roots hang into it
    for (int y = 0, n = 5 + 5 * i % 9; y < n; y++)
      c.set_px(int(MID) - 12 + 5 * i + 2 * (i % 2) + int(1.2 * std::sin(.7 * y + i)), FOOT - high + 9 + 7 * i % 6 + y,
        y < n - 2 ? Color("#5a3a24") : Color("#2a1a12"));
  // Painted after the mouth, so that the heap lies across its floor. It is about 5 rows high in
  // the middle and thins out toward both sides.
  for (int x = int(MID) - 26; x <= int(MID) + 26 && burrow; x++) { // thrown up earth
    const Ramp &earth = PIX::ramp_colors("earth");
    int rise = int(5 * (1 - abs(x - MID) / 26) + 2 * PIX::snoise(x, 0, 5, 3));
    for (int y = 0; y <= rise; y++)
      c.set_px(x, FOOT - y, earth[size_t(clamp(1 + 3 * (.35 + .09 * y) + PIX::dither(x, y) - .5, 1, 4))]);
  }
  return c.outline(INK).rect(0, FOOT + 2, WIDE, 4, Rgba{}); // it goes on into the ground
}

// place_front_door fills in the fields, enter sets up the spot before the door, and settle may
// still change the make to suit the building. Both the spot and the up key end in go_in.
struct FrontDoor : Node {
  std::string target, shut_text = "The door is shut fast.", locked_flag;
  Make make = WOOD;
  bool chained = false;
  int rock = -1, top = -1;  // of the outcrop that it leads into: indices of RAMPS
  // Set by enter; step and draw use it without a test, so enter has to come first.
  UseSpot *_step = nullptr; // before it

  // An empty target means shut for good, whatever the flag says. An empty locked_flag means that
  // there is no lock to wait for.
  bool open() const { return !target.empty() && (locked_flag.empty() || GameState::flags.has(locked_flag)); }
  std::string way() const { // two doors may stand side by side
    const RoomFile &there = room_file(target);
    auto outside = [](const RoomFile &r) { return place_of(r.id, r.text("theme"), r.text("inside")) == Place::OUT; };
    // Says "out" if the room beyond is outdoors and either this one isn't or that one has an S in
    // its grid.
    bool out = outside(there) && (!outside(level()->file) || !things(there.grid, "S").empty()); // from under glass, too
    std::string name = there.text("name");
    // Keeps what follows the last " - ": a room named "A - B" behind an inner door reads "Press
    // {up} to go in: B".
    if (size_t at = name.rfind(" - "); at != name.npos) name = name.substr(at + 3);
    return format("Press {up} to go %s%s", {out ? "out" : "in", name.empty() ? "" : ": " + name});
  }
  void enter() override {
    // Text and action are lambdas that ask open() when they run, so a flag set while the player is
    // in the room takes effect at once.
    _step = &spot(
      *this, {-14, -15, 28, 30}, [this] { return open() ? way() : shut_text; }, [this] { go_in(); });
    _step->leads_out = true;
  }
  // Overrules the make from place_front_door. A colony prop near enough sideways also removes the
  // outcrop, since the door then belongs to its wall.
  void settle() override { // settlers' houses have doors like their walls
    for (const PlacedProp &p : furniture(*level()))
      if (p.bits & COLONY && abs(p.box.centre().x - pos.x) <= 1.5 * TILE)
        make = STEEL, rock = -1;
      else if (p.kind == "croft" && p.box.has(pos))
        make = WOOD;
  }
  void go_in() {
    // The spot and the up key may both call this in one step; the test for a running fade lets the
    // first one through.
    if (!open() || GameState::_fading) return;
    Audio::play("door", -8);
    // The room beyond compares this "door:" text with the targets of its own doors to find where
    // the player comes out.
    GameState::enter_room(target, "door:" + GameState::current_level);
  }
  void step(double) override {
    Player *p = player();
    if (p && _step->near && !p->controls_locked && pushed("move_up", true)) go_in();
  }
  void draw(Draw &d) override {
    // The lists must follow the order in which the painters read k. A burrow has no leaf: the
    // mouth in its outcrop is the whole door.
    if (rock >= 0) d.pic(sprite("outcrop", {rock, top, make == BURROW}, paint_outcrop), Vec2{-60, -67});
    if (make != BURROW) d.pic(sprite("front_door", {make, _step->near && open(), chained}, paint_door), Vec2{-15, -35});
  }
};

void place_front_door(Level &l, const Spot &s) {
  std::string to = s.line == "none" ? "" : s.line, why = GameState::door_shut(to), family = l.door_look.family;
  // A reason from door_shut empties the target, which makes open() false; the reason then becomes
  // the shut text, and a chain is drawn.
  if (!why.empty()) to = "";
  // The first door that matches wins. As the target was emptied above, a door shut for a reason
  // doesn't become the place of arrival.
  if (!to.empty() && l.spawns.door == Vec2{} && GameState::room_entry == "door:" + to) l.spawns.door = s.at;
  l.ways.push_back({to, s.at - Vec2{0, 40}});
  l.add<FrontDoor>([&](FrontDoor &d) {
    d.pos = s.at;
    d.target = to;
    if (!why.empty()) d.shut_text = why, d.chained = true;
    d.locked_flag = l.meta("lock_hatches_until");
    d.make = family == "steel" ? STEEL : family == "iron" ? IRON : family == "wood" || family == "root" ? WOOD : STONE;
    // A line "12 slate moss wood" gives the door in column 12 rock 2, top 8 and WOOD. "-" for the
    // rock means no outcrop, an unknown rock falls back to stone, an unknown growth to none, and
    // an unknown make leaves the one chosen from the family.
    for (const std::string &line : l.file.list("outcrop"))
      for (const Rec &r : recs(line, 2))
        if (r.i(0) == s.cell.x) {
          d.rock = r.w(1) == "-" ? -1 : index_of(RAMPS, r.w(1), 0), d.top = index_of(RAMPS, r.w(2), -1);
          d.make = Make(index_of(MAKES, r.w(3), d.make));
        }
  });
}
const Rows<Legend> here{{"n", "the front door of a building", WAY_IN, "entrance", place_front_door}};
// Returns an empty string if all is well, otherwise the complaint. Like place_front_door it
// compares columns alone, not rows.
std::string no_door(const RoomFile &room, const Rec &r) {
  auto doors = things(room.grid, "n");
  bool there = std::any_of(doors.begin(), doors.end(), [&](Cell c) { return c.x == r.i(0); });
  return there ? "" : "there is no front door n in that column";
}
const Rows<RoomSetting> settings{{"entrance", "$way+: where a front door leads"},
  {.key = "outcrop",
    .form = "x -/stone/basalt/slate/sand/ice/bone/rust/earth/moss/leaf/toxic -/earth/moss/leaf/sand/ice/toxic? "
            "wood/iron/steel/stone/burrow?+: the rock in which the front door of this column stands, what grows on it, "
            "and the door's make",
    .wrong = no_door}};
} // namespace
