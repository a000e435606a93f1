/*
 * Finds where growth may stand in a room and runs the kinds of decor that suit it. As a room step,
 * decorate() builds one DecorRoom, whose constructor gathers open floors, rivers and shores. It
 * then hands that same object to each row that passes fits(), so notes left in it by one row can
 * be read by those after it.
 */
#include "game/side/props/decor.hpp"
#include "game/fx/grade.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

bool built_over(Vec2 ground) {
  auto there = bodies(Shape::circle(0), ground - Vec2{0, 6}, 1);
  return std::any_of(there.begin(), there.end(), [](Body *b) { return b->terrain && !b->one_way; });
}

namespace {
// The ground's runs without the cells under hidden ones, under stairs or in houses, and, if it is to be dry, under water.
std::vector<Contour::Run> open_line(const Level &l, const PerCell<char> &lie, bool dry) {
  std::vector<Contour::Run> all;
  for (const Contour::Run &run : l.ground_line.runs) {
    // A closed cell ends the current run and the next open one starts a new: open, open, hidden,
    // open gives runs of 2 and 1 cells.
    bool goes_on = false;
    for (size_t i = 0; i < run.cells.size(); i++) {
      Cell c = run.cells[i];
      // Each cell owns SAMPLES heights in ys, so cells and heights must be copied together.
      auto samples = run.ys.begin() + long(i) * Contour::SAMPLES, end = samples + Contour::SAMPLES;
      Vec2 ground{c.centre().x, l.ground_line.y(c.centre().x, c.y)};
      bool open = !l.hidden({c.x, c.y - 1}) && !(lie.at(c.x, c.y - 1) & HOUSED) && !built_over(ground) &&
        !(dry && in_liquid(ground));
      if (open && !goes_on) all.emplace_back();
      goes_on = open;
      if (!open) continue;
      all.back().cells.push_back(c);
      all.back().ys.insert(all.back().ys.end(), samples, end);
    }
  }
  return all;
}

bool fits(const Decor &d, const DecorRoom &r) {
  auto marked = [&] {
    const std::vector<std::string> &rows = r.level.grid.rows;
    return std::any_of(rows.begin(), rows.end(), [](const std::string &row) { return holds(row, "Z"); });
  };
  return (!(d.when & FOR_LOOKS) || SCREEN_FX::enabled()) && (!(d.when & OUTDOORS) || r.look.place == Place::OUT) &&
    (!(d.when & IN_CAVES) || r.look.place == Place::CAVE) && (!(d.when & (NO_BOSS | NO_MARK)) || !r.look.boss) &&
    (!(d.when & NO_MARK) || !marked());
}

void decorate(Level &l) {
  DecorRoom room(l);
  for (const Decor &d : rows<Decor>())
    if (fits(d, room)) {
      // Room and key make the seed, so adding or removing one kind leaves the dice of the others
      // alone.
      Rng rng(hash(l.id() + "|" + d.key));
      d.make(room, rng);
    }
}
const Rows<RoomStep> steps{{"decor", RoomStage::GROWTH, decorate}};
} // namespace

// Members are built in the order of their declaration: lie has to stay ahead of line and beds,
// which read it.
DecorRoom::DecorRoom(Level &l)
  : level(l), look(l.look), lie(lie_of(l.file)), line(open_line(l, lie, true)), beds(open_line(l, lie, false)),
    _room(l) {
  constexpr double FLOW = 150, UNDER = 4; // px a second; px from the top of the cells under the water
  auto shore = [&](int row) { shores.push_back((row + 1) * TILE + UNDER); };
  for (const Rec &r : recs(l.meta("bog"), 1)) shore(r.i(0));
  for (const Rec &r : recs(l.meta("river"), 1)) {
    if (whole(r.w(0), -1) < 0) continue;
    rivers.push_back({r.i(0), FLOW * r.r(1, 1), r.w(2) == "lava"});
    if (!rivers.back().lava) shore(r.i(0));
  }
}
