// Rock that is one thing: "carved: pew 5 14 5 16". Teeth grow from the nearest ground; pews and lamps stand on whatever
// was the floor when somebody screwed them down.
#include "game/side/terrain/carved.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/on_ground.hpp"
#include "game/side/terrain/terrain.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Turns the "carved" lines of a room into nodes that each show one picture over a box of cells.
// build reads a line, finds the painter by its key, chooses the side from which the thing grows
// and lays the node on the ground. When the picture is needed, painted draws it upright, mirrors
// and turns it, and cuts out the hollowed cells; art keeps it under a key. carved_boxes reads the
// same lines without making nodes.
constexpr int PAD = 12; // px round the boxes, for what sticks out
const Ramp ENAMEL{"#22364c", "#45627e", "#7193b0", "#a4c4d8", "#d4e8f0", "#ffffff"},
  OAK{"#1c110c", "#35211a", "#523426", "#744c34", "#976a48", "#bf9468"},
  IRON{"#11131a", "#1f232d", "#333a48", "#505a6c", "#788498", "#a8b4c4"};
constexpr Color FLAME = "#ffd890", CORE = "#fff6d8";

// All are painted upright, with their root below, from 0, 0 to w, h.
void tooth(Canvas &c, int w, int h, int v, const Ramp &bone) {
  double mid = w / 2., cusps = w > 64 ? 2 : 1;
  for (int x = -4; x < w + 4; x++) {
    double u = (x + .5 - mid) / mid;
    // Smaller is higher. With one cusp the middle gives 2 - 1 = 1 and the rim 2 - 1 + 15 = 16,
    // which rounds the shoulders. A wide tooth has its phase turned by PI, so the middle sinks to
    // 3 and the crown peaks at u = .25 with 1.
    int top = int(2 - 2 * std::cos(TAU * cusps * u + (cusps > 1 ? PI : 0)) * .5 + 15 * std::pow(abs(u), 4));
    for (int y = top; y < h + 6; y++) {
      double down = double(y) / h, waist = 1.03 - .1 * std::pow(std::sin(PI * min(down, 1)), 2);
      if (abs(u) > waist) continue;
      double shade = .86 - .42 * (u / waist + 1) / 2 - .4 * down * down + .12 * (snoise(x / 2.5, y / 22., v) - .5);
      if (y - top < 3) shade += .2;
      if (abs(u) > waist - 3 / mid) shade -= u > 0 ? .24 : .04;
      bool cracked = abs(x - mid - 7 * snoise(y / 9., v, 5) - 8 * (v % 3 - 1)) < 1 && down > .3 && noise(v, 2) > .4;
      c.set_px(x, y, cracked ? bone[1] : pick(bone, shade, x, y, SOFT));
    }
  }
  // This compares addresses, not colours: frost comes only when the caller passes ENAMEL itself. A
  // copy of it, even with the same colours, would leave the tooth bare.
  if (&bone != &ENAMEL) return;
  for (int x = -10; x < w + 10; x++) { // frost has crept up at its foot
    // Outside the tooth the frost sinks with the square of the distance, by 2 px at 10 px out.
    int high = int(5 + 7 * snoise(x / 7., v, 9) - .02 * std::pow(abs(x - mid) - mid, 2) * (abs(x - mid) > mid));
    for (int y = h - high; y < h + 6; y++) c.set_px(x, y, y < h - high + 2 ? ENAMEL[5] : ENAMEL[4]);
  }
}

void pew(Canvas &c, int w, int h, int v, const Ramp &) { // its end, with a carved knob on top
  int mid = w / 2;
  c.rect(2, 14, w - 4, h - 14, tone(OAK, .5, .16, .1, SOFT)).rect(0, h - 9, w, 9, tone(OAK, .42, .1, .2));
  c.rect(0, 13, w, 4, OAK[4]).rect(0, 17, w, 1, OAK[0]).rect(0, h - 10, w, 1, OAK[0]);
  c.disc(mid, 8, 7.5, tone(OAK, .6, .2, .2)).disc(mid - 7, 11, 3, OAK[3]).disc(mid + 7, 11, 3, OAK[2]);
  c.rect(7, 24, w - 14, h - 42, OAK[1]).rect(8, 25, w - 15, h - 43, tone(OAK, .34, .1, .1));
  for (int k = 0; k < 3; k++) // three lights, as everywhere here
    c.disc(mid, 34 + 13 * k, 4, OAK[0]).disc(mid, 35 + 13 * k, 3, OAK[4]).set_px(mid - 1, 34 + 13 * k, OAK[5]);
  // Dividing y by 9 holds the noise for nine rows, which makes streaks along the grain instead of
  // dots.
  for (int y = 20; y < h - 10; y++)
    for (int x = 2; x < w - 2; x++)
      if (noise(x, y / 9, v) > .93) c.set_px(x, y, OAK[1]);
  for (int x : {4, w - 6}) c.rect(x, h - 6, 2, 2, IRON[5]).set_px(x + 1, h - 5, IRON[2]); // screwed down
  for (int x = 1; x < w - 1; x++)
    if (snoise(x / 4., v, 3) > .35) c.rect(x, 12, 1, 2, ENAMEL[5]);
  c.outline("#0c0806");
}

void lamp(Canvas &c, int w, int h, int, const Ramp &) { // an iron arm, and at its end a light
  int mid = w / 2;
  for (int y = 30; y < h; y++) {
    // The lattice repeats every 32 px. The two braces swing by the same cosine with opposite
    // signs, so they cross at 8 and 24, where it is zero; a ring sits at the start of each round.
    int round = (y - 30) % 32;
    for (int x : {mid - 7, mid + 5}) c.rect(x, y, 3, 1, IRON[x < mid ? 4 : 2]);
    int cross = int(std::lround(5 * std::cos(TAU * round / 32)));
    c.rect(mid - 1 + cross, y, 3, 1, IRON[3]).rect(mid - 1 - cross, y, 3, 1, IRON[2]);
    if (!round) c.rect(mid - 10, y, 20, 3, IRON[4]).rect(mid - 10, y + 3, 20, 1, IRON[1]);
  }
  c.rect(1, 0, w - 2, 4, tone(IRON, .6, .2)).rect(3, 26, w - 6, 5, tone(IRON, .55, .2));
  c.rect(4, 4, w - 8, 22, [&](double dx, double dy, int, int) {
    return to8(mix(Color(CORE), FLAME, clamp(1.1 * std::hypot(dx, dy), 0, 1)));
  });
  for (int x : {3, mid - 1, w - 5}) c.rect(x, 4, 2, 22, IRON[x > mid ? 1 : 3]);
  c.outline("#0b0c12");
}

void well(Canvas &c, int w, int h, int v, const Ramp &) { // the lining of a shaft, and a winch over it
  const Ramp &stone = PIX::ramp_colors("stone"), &moss = PIX::ramp_colors("moss");
  for (int y = -6; y < h; y++)
    for (int x = -3; x < w + 3; x++) {
      bool cap = y < 6;
      // The 60 and 64 keep the numbers positive. Plain y / 12 rounds towards zero, so y = -6 and y
      // = 5 would fall into one course. Odd rows shift by 9, half a block of 18.
      int row = (y + 60) / 12, across = x + 64 + 9 * (row % 2), block = across / 18;
      bool joint = cap ? y == 5 || (x + 64) % 30 == 0 : (y + 60) % 12 == 0 || across % 18 == 0;
      double shade = (cap ? .78 : .48) + .22 * (noise(block, row, v) - .5) + .1 * (noise(x, y, 3) - .5) - .2 * y / h;
      bool green = snoise(x / 9., y / 9., v + 2) > (cap ? .72 : .8);
      c.set_px(x, y,
        y == -6   ? stone[5]
          : joint ? stone[0]
          : green ? pick(moss, shade, x, y, SOFT)
                  : pick(stone, shade, x, y, SOFT));
    }
  for (int x : {9, w - 14}) c.rect(x, -66, 5, 61, tone(OAK, .5, .3)).rect(x + 5, -66, 1, 61, OAK[0]);
  c.rect(9, -48, w - 18, 7, tone(OAK, .45, 0, .3)).rect(9, -41, w - 18, 1, OAK[0]);
  // Its top row is at -88, so the well's row in the table asks for an over of 92; a taller roof
  // needs more there.
  for (int y = 0; y < 24; y++) {
    int half = w / 5 + int(1.9 * y);
    for (int x = w / 2 - half; x < w / 2 + half; x++)
      c.set_px(x, y - 88,
        y % 7 == 6 || (x + 9 * (y / 7)) % 21 == 0
          ? OAK[0]
          : pick(OAK, .42 + .2 * (y % 7 < 2) + .2 * (noise(x / 21, y / 7, v) - .5), x, y, SOFT));
  }
  for (int y = -41; y < 26; y++) c.rect(w / 2, y, 2, 1, y % 4 < 2 ? OAK[5] : OAK[3]); // the rope
}

const Rows<Carved> kinds{{.key = "tooth", .paint = tooth, .hollows = true}, {"pew", pew},
  {.key = "well", .paint = well, .hollows = true, .lining = true, .over = 92},
  {.key = "lamp", .paint = lamp, .lit = true}};

// A picture whose root lies on that side, from one whose root lies below.
Image turned(const Image &upright, Side root) {
  // The picture is mirrored or transposed, not rotated, so with the root UP its left side stays
  // left. With the root LEFT, the bottom row h - 1 lands at x = 0.
  bool lies = root & (LEFT | RIGHT), back = root & (UP | LEFT);
  int w = upright.w, h = upright.h;
  return paint(lies ? h : w, lies ? w : h, [&](int x, int y) {
    int up = lies ? x : y;
    return upright.get(lies ? y : x, back ? h - 1 - up : up);
  });
}

struct Carving : Node {
  // Has to be set before enter or painted runs, as both follow it without a check.
  const Carved *kind = nullptr;
  Rect cells;
  Side root = DOWN;
  int v = 0;
  // Where somebody has hollowed it out one sees through it.
  Image painted() const {
    // Painters think upright: for a root at the side, the box's width is the length of the thing.
    int w = int(cells.w) * TILE, h = int(cells.h) * TILE;
    if (root & (LEFT | RIGHT)) std::swap(w, h);
    Canvas upright(w + 2 * PAD, h + 2 * PAD + kind->over, {PAD, PAD + kind->over});
    const Ramp bone = level()->look.colors("bone"); // of its world; frozen without a line
    // Both sides are const Ramps, so this passes a reference to ENAMEL itself and no copy; tooth
    // relies on that for its frost.
    kind->paint(upright, w, h, v, bone.size() ? bone : ENAMEL);
    int foot = int(root == UP ? cells.y : cells.bottom() - 1);
    bool mirrored = kind->bends && !closed(level()->file.grid, int(cells.x), foot);
    Canvas c(turned(mirrored ? upright.image.flip() : upright.image, root));
    // Done after the turning, because these are cells of the room. Their place in the picture is
    // offset by the same margins that draw takes off again.
    for (int y = 0; y < cells.h; y++)
      for (int x = 0; x < cells.w; x++)
        if (Cell in{int(cells.x) + x, int(cells.y) + y};
            kind->hollows && (!closed(level()->file.grid, in.x, in.y) || level()->file.grid.at(in.x, in.y) == 'h'))
          c.rect(PAD + x * TILE, PAD + kind->over + y * TILE, TILE, TILE, Rgba{});
    return c;
  }
  Texture art() const {
    // The key holds the level and the top left cell, but not the kind, so each carving in a level
    // needs a corner of its own.
    return PIX::cached(
      format("carved|%s|%d|%d", {level()->id(), int(cells.x), int(cells.y)}), [&] { return painted(); });
  }
  void enter() override {
    if (!kind->lit) return;
    Vec2 size = cells.size() * TILE, end = size / 2; // which is free
    // A reference into end: only the coordinate along the thing changes, and the other stays in
    // the middle. With the root DOWN the light sits 15 px below the top; with LEFT or UP, 15 px
    // before the far end.
    double &along = root & (LEFT | RIGHT) ? end.x : end.y;
    along = root & (LEFT | UP) ? 2 * along - 15 : 15;
    PFX::light(*this, 56, FLAME, .4).pos = end;
  }
  void draw(Draw &d) override { d.pic(art(), Vec2{-PAD, -PAD - kind->over}); }
};

// It grows from where there is most rock beside it.
Side root_of(const Grid &g, Rect r) {
  int x0 = int(r.x), y0 = int(r.y), x1 = int(r.right()), y1 = int(r.bottom());
  // A share, not a count, or long sides would win by length: one closed cell of one beats three of
  // four. On a tie the earlier side stays, DOWN first, which is also the answer when nothing
  // around is closed.
  auto share = [&](int x, int y, int dx, int dy, int n) {
    int all = 0;
    for (int i = 0; i < n; i++) all += closed(g, x + i * dx, y + i * dy);
    return double(all) / n;
  };
  std::pair<double, Side> best{share(x0, y1, 1, 0, x1 - x0), DOWN};
  for (auto other : {std::pair{share(x0, y0 - 1, 1, 0, x1 - x0), UP}, std::pair{share(x1, y0, 0, 1, y1 - y0), RIGHT},
         std::pair{share(x0 - 1, y0, 0, 1, y1 - y0), LEFT}})
    if (other.first > best.first) best = other;
  return best.second;
}

// Both corners belong to the box: "5 14 5 16" is 1 wide and 3 high.
Rect box_of(const Rec &r) { return {r.r(1), r.r(2), r.r(3) - r.r(1) + 1, r.r(4) - r.r(2) + 1}; }
void build(Level &l) {
  for (const std::string &line : l.file.list("carved"))
    for (const Rec &r : recs(line, 5))
      if (const Carved *kind = row<Carved>(r.w(0))) {
        lay_on_ground(l, l.add<Carving>([&](Carving &c) {
          // What has an over must be a lining or stand, as the well does, because painted adds
          // that room at the top only and never at a side.
          c.kind = kind, c.cells = box_of(r), c.root = kind->lining || kind->stands ? DOWN : root_of(l.grid, c.cells);
          // Taken from the corner, so a thing looks the same on each visit.
          c.v = int(hash(r.i(1), r.i(2)) % 7);
          c.pos = c.cells.at() * TILE, c.redraw = ONCE;
        }));
      }
}
const Rows<RoomStep> here{{"carved", RoomStage::WALLS, build, "pools"}};
const Rows<WordList> words{{"carving", keys_of<Carved>}};
const Rows<RoomSetting> settings{{"carved", "$carving x y x y+: a box whose rock is one thing"}};
} // namespace

// linings tells whether to include the boxes that merely cover rock. Lines with an unknown kind
// are passed over, just as in build.
std::vector<Rect> carved_boxes(const RoomFile &room, bool linings) {
  std::vector<Rect> all;
  for (const std::string &line : room.list("carved"))
    for (const Rec &r : recs(line, 5))
      if (const Carved *kind = row<Carved>(r.w(0)); kind && (linings || !kind->lining)) all.push_back(box_of(r));
  return all;
}
