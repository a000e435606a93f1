/*
 * Turns a room file's mural lines into nodes on its wall. build gathers the plain lines and those
 * whose condition holds, read parses each, and hang settles its backing and place and adds one or
 * two Hung nodes, which share one picture under one cache key and draw nothing until it is ready.
 * The settings at the end check the same lines for swapped corners. rusty stands apart: it picks
 * the colour of a single pixel.
 */
#include "game/side/props/mural.hpp"
#include "engine/core/files.hpp"
#include "engine/core/log.hpp"
#include "game/fx/contact.hpp"
#include "game/services/leads.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"

// Up to 0 the paint shows, with a lighter rim where `much` is just above -.02. Above 0 the rust
// darkens as `much` grows: .05 takes .1 off the shade, and from .125 on it is .25. `how` reaches
// only the paint.
Rgba rusty(const Ramp &paint, double much, double shade, int x, int y, Dither how) {
  if (much <= 0) return pick(paint, shade + (much > -.02 ? .2 : 0), x, y, how);
  double pits = .6 * PIX::snoise(x / 5., y / 8., 31) + .4 * PIX::snoise(x / 2., y / 3., 32) - .5;
  return pick(RUST_STAINS, shade - .12 - min(2 * much, .25) + .5 * pits, x, y);
}

namespace {
bool is_writing(std::string_view kind) {
  return among(kind, "chalk scratch carve paint whitepaint soot pencil stencil");
}

std::optional<Mural> read(const std::string &line) {
  Mural m;
  auto parts = split(line, "|");
  if (parts.size() > 1) m.text = trim(parts[1]);
  Recs all = recs(parts[0], 5);
  if (all.empty()) return {};
  const Rec &r = all[0];
  m.kind = r.w(0);
  // Both corners belong to the box: 4 3 9 6 is 6 cells wide and 4 high. Swapped ones give 0 or
  // less and are refused below.
  m.box = {r.i(1), r.i(2), r.i(3) - r.i(1) + 1, r.i(4) - r.i(2) + 1};
  for (size_t i = 5; i < r.fields.size(); i++) {
    const std::string &word = r.fields[i];
    if (word == "front")
      m.front = true;
    else if (word == "fill")
      m.fill = true;
    else if (word == "top")
      m.top = true;
    else if (word == "bare" || row<Backing>(word))
      m.backing = word;
    else
      m.args.push_back(r.i(i));
  }
  return m.box.w > 0 && m.box.h > 0 ? std::optional(m) : std::nullopt;
}

// What people of that place would write on.
std::string usual_backing(const Level &l) {
  // The first match decides, so a home in a station still gets a panel.
  const RoomLook &look = l.look;
  if (look.theme == "station" || l.has("hull") || begins(l.id(), "anomaly_")) return "panel";
  if (look.home) return among(look.word("home", "timber"), "stone adobe") ? "plaster" : "board";
  return look.place == Place::HALL || look.place == Place::WORKS ? "tablet" : "rock";
}

// The deepest floor under the box, be it of boards, if there is one under all of it.
double foot_under(const Level &l, Rect box) {
  constexpr int REACH = 9;
  double deepest = 0;
  for (double x : {box.x, box.right() - 1, std::floor(box.centre().x)}) {
    Cell c{int(x), int(box.bottom())};
    while (c.y < box.bottom() + REACH && c.y < l.grid.h && !l.grid.is(c.x, c.y, SOLID | STANDS)) c.y++;
    // One column without a floor in reach is enough to say there is none, as a stone would hang
    // over the gap there.
    if (!l.grid.is(c.x, c.y, SOLID | STANDS)) return -1;
    deepest = max(deepest, l.floor_at({c.x, c.y - 1}).y - box.y * TILE);
  }
  return deepest;
}

bool on_ground(const Level &l, Rect box) {
  for (int x = int(box.x); x < box.right(); x++)
    if (!l.grid.is(x, int(box.bottom()), SOLID)) return false;
  return true;
}

// Its picture, or the part of it that lies over the ground.
struct Hung : Node {
  std::string key;
  PIX::Maker paint;
  Vec2 shift; // of the picture
  int from = 0, to = 0;
  bool stands = false; // on the ground, which may dip under it
  Texture tex;
  void draw(Draw &d) override {
    if (!tex) tex = PIX::cached_async(key, paint);
    if (!tex) return;
    // Rows beyond the picture are cut off, so a `to` of 9999 means all the rest.
    Rect part = common({0, from, tex.w(), to - from}, {{}, tex.size()});
    d.part(tex, part, part.moved(shift));
    if (stands) d.part(tex, {0, part.bottom() - 1, part.w, 1}, Rect{0, part.bottom(), part.w, TILE / 2}.moved(shift));
  }
};

void hang(Level &l, Mural m, const std::string &line) {
  const MuralKind *kind = row<MuralKind>(m.kind);
  Vec2 at = m.box.at() * TILE;
  m.seed = int(l.look.seed % 9973);
  m.stone = l.look.style.r;
  if (is_writing(m.kind) && !m.front) {
    if (m.backing.empty()) m.backing = usual_backing(l);
    if (among(m.backing, "rock slate")) m.foot = foot_under(l, m.box);
  } else
    m.backing = "";
  // Only now, since an empty backing further up would have been given the usual one.
  if (m.backing == "bare") m.backing = "";
  if (m.kind == "bulkhead") { // stands on the lower floor, a little sunk into it
    int y = int(m.box.bottom()) - 1;
    at.y = max(l.floor_at({int(m.box.x) + 1, y}).y, l.floor_at({int(m.box.right()) - 2, y}).y) - m.h() + 3;
  }

  std::string ready = format("art/murals/%s_%s_%d_%d.png", {l.id(), m.kind, int(m.box.x), int(m.box.y)});
  std::string key = format("mural|%s|%s|%d|%d|%s", {line, m.backing, m.seed, int(m.foot), hex(m.stone[2])});
  // Captures by value, as it may run after hang has returned. A ready file goes before the
  // painter.
  PIX::Maker paint = [=] {
    if (auto file = files::read(ready))
      if (auto image = read_png(*file)) return *image;
    return kind->paint(m);
  };
  auto add = [&](Node &to, Vec2 at, int z, int from, int rows) -> Hung & {
    return to.add<Hung>([&](Hung &h) {
      h.pos = at, h.z = z, h.key = key, h.paint = paint, h.from = from, h.to = rows;
      // A backed picture is MARGIN larger on each side, and a plain one has `over` rows above the
      // box. The shift brings the box's corner back to the node's origin.
      h.shift = m.backing.empty() ? Vec2{0, -kind->over} : Vec2{-MARGIN, -MARGIN};
    });
  };
  Hung &hung = add(l, at, m.front ? 1 : -1, kind->over, 9999);
  hung.stands = !m.front && m.backing.empty() && !is_writing(m.kind) && on_ground(l, m.box);
  // The head comes from the same texture, in a child with a higher z, so that it can cover the
  // ground while the rest stays behind.
  if (kind->over) add(hung, {}, 3, 0, kind->over);
  if (kind->more) kind->more(hung, m);
}

void build(Level &l) {
  std::vector<std::string> all = l.file.list("mural");
  // The condition is the word before the first blank. It is asked while the room is built, so one
  // that turns true later shows only at the next build.
  for (const std::string &line : l.file.list("later_mural"))
    if (size_t blank = line.find(' '); blank != line.npos && GameState::holds_true(line.substr(0, blank)))
      all.push_back(line.substr(blank + 1));
  for (const std::string &line : all)
    if (auto m = read(line); m && row<MuralKind>(m->kind))
      hang(l, *m, line);
    else
      warn("\"mural: " + line + "\" in " + l.id() + ": nobody paints that, or its corners are swapped");
}
const Rows<RoomStep> here{{"murals", RoomStage::WALLS, build, "windows"}};
const Rows<WordList> words{{"mural", keys_of<MuralKind>}};
// Equal corners pass, as they make a box of one cell.
template <size_t FIRST> std::string swapped(const RoomFile &, const Rec &r) { // `FIRST`: the field of its left edge
  return r.i(FIRST + 2) < r.i(FIRST) || r.i(FIRST + 3) < r.i(FIRST + 1)
    ? "its corners are swapped: give the upper left one first"
    : "";
}
const Rows<RoomSetting> settings{
  {.key = "mural",
    .form = "$mural x y x y ... |+: a picture or writing on its back wall; further words: fill, "
            "top or front, and what writing stands on: rock tablet plaster board panel slate "
            "bare",
    .wrong = swapped<1>},
  {.key = "later_mural",
    .form = "$condition $mural x y x y ... |+: one that is there only once the condition is true",
    .wrong = swapped<2>}};
} // namespace
