// Ropes of hair and leafy vines. Whoever jumps into one swings on it; it takes up his swing when he lets go.
#include "engine/input/input.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/props/decor.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double HAND = 16, GRAB = 11, PULL = 980;
constexpr double ROOM = 110, SHORTEST = 70, LONGEST = 210; // px left free below a vine; its length
constexpr int LEAST_DROP = 7, APART = 7, ASIDE = 3;        // cells

struct Look {
  const char *kind; // of the ground
  Color stem, dark, light, glow = UNSET;
};
constexpr Look HAIR{"hair", "#4a2e18", "#8a5a2a", "#d8a860"};
constexpr Look LOOKS[] = {{"jungle", "#1a3010", "#2a6a24", "#5aa83a"}, {"temple", "#1a3010", "#2a6a24", "#5aa83a"},
  {"garden", "#243014", "#245a20", "#4a8a30"}, {"travertine", "#2a3018", "#2a5a24", "#5a9038"},
  {"fungal", "#3e3050", "#8a7a98", "#c8b8d8", "#a8ffe0"}};

// A strand is either held, when it points at his hand, or free, when it swings as a damped
// pendulum. Angles are in radians from straight down, positive to the right.
struct Strand : Vine {
  const Look *look = &HAIR;
  double length = 120, angle = 0, speed = 0, phase = 0;
  bool caught = false, left = false; // he has just let go, and is still beside it
  struct Leaf {
    double at;
    int side, size;
  };
  std::vector<Leaf> leaves;

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1), l = std::ceil(r.r(2));
    return {{{x - 3, y, 7, l}}, {{x, y - 1, 1, 1}}, {{x - 2, y, 5, l}}, Site::FLIES};
  }
  void read(const Rec &r, int n) {
    pos = r.mid() - Vec2{0, 14}, z = 1, length = TILE * max(r.r(2), 1), phase = mod(2.4 * n, TAU);
  }
  Vec2 hand() const { return player()->pos - Vec2{0, HAND} - pos; }
  // caught alone isn't enough: once his _hook is no longer this strand's top, the strand counts as
  // free, even if nobody told it.
  bool held() const { return caught && player() && player()->_hook == pos; }
  void step(double dt) override {
    if (held()) {
      angle = std::atan2(hand().x, hand().y), speed = 0;
      return;
    }
    caught = false;
    // A faint sway is added to the pull back toward the vertical. At length 120 the divisor is 72;
    // the floor of 30 keeps strands under 50 px from snapping back too hard.
    speed += dt * (.08 * std::sin(.7 * now.game + phase) - PULL / max(.6 * length, 30) * std::sin(angle));
    speed *= 1 - .6 * dt, angle += speed * dt;
    Player *p = player();
    if (!p) return;
    Vec2 way{std::sin(angle), std::cos(angle)};
    // The hand is projected onto the strand and held between its ends, so far is the distance to
    // the nearest point of it.
    double at = clamp(dot(hand(), way), 0, length), far = distance(hand(), way * at);
    // left lasts until he lands or is more than 33 px away. Without it the strand could catch him
    // again as soon as he lets go; holding up overrides it. The top three tenths can't be caught,
    // which is 36 px of 120.
    if (p->on_floor || far > 3 * GRAB) left = false;
    if (at < .3 * length || far > GRAB || !p->can_catch_vine() || (left && !input::held("move_up"))) return;
    caught = true, speed = 0;
    p->catch_vine(*this, pos, length);
  }
  void released(Vec2 v) override {
    left = true;
    // Only the part of v across the strand counts, over .7 of the length to make it radians per
    // second. If he leaves a hanging strand of 120 px at 168 px/s to the right, it gets -168 / 84
    // = -2 and swings left.
    speed = clamp(-dot(v, {std::cos(angle), -std::sin(angle)}) / max(.7 * length, 30), -4, 4);
  }

  // Points are relative to the top. Free, the strand sways more toward its tip; held, it runs
  // straight to his hand and the rest hangs down from there. There are at least two points, as
  // draw() needs when it looks back by one.
  std::vector<Vec2> line() const { // a point every 3 px
    std::vector<Vec2> all;
    double far = held() ? min(hand().length(), length) : length, t = now.live;
    for (int i = 0, n = max(1, int(length / 3)); i <= n; i++) {
      double at = length * i / n, u = at / length;
      if (!held()) {
        double a = angle + std::sin(1.3 * t + phase + 2 * u) * .05 * u;
        all.push_back(round(Vec2{std::sin(a), std::cos(a)} * at));
      } else if (at <= far)
        all.push_back(round(unit(hand()) * at));
      else
        all.push_back(round(hand() + Vec2{std::sin(2 * t + phase) * (at - far) * .08, at - far}));
    }
    return all;
  }
  void draw(Draw &d) override {
    if (camera() && !camera()->seen().grow(length + 20).has(pos)) return;
    Pen p(d, *this);
    std::vector<Vec2> all = line(); // outlined, with a knot or bud: others are only scenery
    if (look == &HAIR) {
      p.path(all, INK, 8).path(all, look->stem, 5).path(all, look->dark, 3);
      for (size_t i = 1; i < all.size(); i++) // a sheen runs down
        if ((i + size_t(6 * now.live)) % 9 < 5) p.line(all[i - 1] - Vec2{1, 0}, all[i] - Vec2{1, 0}, look->light);
      for (int side : {-3, 3}) p.line(all.back(), all.back() + Vec2{side, 8.5 + side / 6.}, look->light, 2);
      p.disc(all.back(), 6, INK).disc(all.back(), 4.5, look->light).disc(all.back() + Vec2{1, 1}, 3, look->dark);
      return;
    }
    bool glows = look->glow.a > 0;
    p.path(all, INK, 5).path(all, mix(look->stem, look->dark, .5), 3);
    for (const Leaf &l : leaves) {
      // Starting at 1 leaves a point before it for the direction. On 120 px there are 41 points,
      // so a leaf at 60 sits on number 20.
      size_t i = size_t(clamp(l.at / length * double(all.size() - 1), 1, double(all.size() - 1)));
      Vec2 at = all[i], along = unit(at - all[i - 1]), out = Vec2{-along.y, along.x} * l.side;
      if (glows && i % 3 == 0) p.rect({at - Vec2{1, 1}, {3, 3}}, look->dark).dot(at, look->glow);
      if (glows) continue;
      for (int k = 0; k < l.size; k++)
        p.rect({round(at + out * (1 + k) + along * (.6 * k)), {2, 2}}, k == l.size - 1 ? look->light : look->dark);
      p.dot(round(at + out * 2), look->light);
    }
    p.disc(all.back(), 5, INK).disc(all.back(), 3.5, look->light).disc(all.back() + Vec2{1, 1}, 2, look->dark);
    if (glows) p.dot(all.back(), look->glow);
  }
};

// Nothing crosses a vine: neither a machine nor who slides along a cable or is shot out of a pod.
bool crowded(const DecorRoom &r, Vec2 top, double length) {
  // grow() also adds to the height, so the next line puts that back: 72 px to each side, from 24
  // above the top to 72 below the tip.
  Rect box = Rect(top.x, top.y - 24, 0, length + 96).grow(72);
  box = {box.x, top.y - 24, box.w, length + 96};
  for (int y = cell_of(top).y; y * TILE < top.y + length; y++)
    for (int x = cell_of(box.at()).x; x * TILE < box.right(); x++)
      if (r.lie.at(x, y) & MACHINE) return true;
  for (Node *n : r.level.children()) {
    if (Rect(top.x - 24, top.y, 48, 40).has(n->pos)) return true; // a hive
    if (as<LaunchPod>(n) && box.grow(48).has(n->pos)) return true;
    if (auto *zip = as<ZipLine>(n))
      for (double s = 0; s <= zip->length(); s += 16)
        if (box.has(zip->point(s) + Vec2{0, 26})) return true;
  }
  return false;
}

// Goes through the columns from left to right, hangs strands from roofs or '=' ledges three cells
// wide, and keeps them APART by remembering the last column used.
void grow(DecorRoom &r, Rng &rng) {
  const Level &l = r.level;
  std::string kind = r.look.style.fungal ? "fungal" : r.look.style.kind;
  auto look = std::find_if(std::begin(LOOKS), std::end(LOOKS), [&](const Look &k) { return k.kind == kind; });
  if (look == std::end(LOOKS) || (r.look.place != Place::OUT && r.look.place != Place::CAVE)) return;
  auto open = [&](int x, int y) { return l.grid.at(x, y) == ' ' && y >= 0 && y < l.grid.h && !l.hidden({x, y}); };
  for (int x = 0, last = -APART; x < l.grid.w; x++)
    for (int y = 0; y < l.grid.h; y++) {
      auto all = [&](auto is) { return is(x - 1) && is(x) && is(x + 1); };
      bool roof = all([&](int x) {
        return l.ceiling_line.has({x, y});
      }),
           ledge = all([&](int x) { return l.grid.at(x, y) == '='; });
      if (!roof && !ledge) continue;
      int drop = 0;
      while (open(x, y + 1 + drop)) drop++;
      if (drop < LEAST_DROP) continue;
      // An open drop of 300 px gives 190; one of 400 would give 290 and is cut to 210.
      double length = clamp(drop * TILE - ROOM, SHORTEST, LONGEST);
      bool free = true;
      // Three cells to each side must be open down to a row past the tip, but the lowest open row
      // isn't asked about, so uneven ground beside it does no harm.
      for (int dy = 1; dy <= min(std::ceil(length / TILE) + 1, drop - 1); dy++)
        for (int dx = -ASIDE; dx <= ASIDE; dx++) free &= open(x + dx, y + dy);
      if (!free || x - last < APART || rng.chance(.45)) continue;
      double mid = x * TILE + TILE / 2;
      Vec2 top{mid, roof ? l.ceiling_line.y(mid, y) - 2 : y * TILE + 7};
      if (crowded(r, top, length)) continue;
      // Set only once a spot has passed every test, so a crowded one doesn't keep the next columns
      // empty.
      last = x;
      r.add<Strand>([&](Strand &s) {
        s.look = look, s.pos = top, s.z = 1, s.length = length, s.phase = rng.real(0, TAU);
        for (double at = 6; at < length - 4; at += rng.real(5, 8))
          s.leaves.push_back({at, s.leaves.size() % 2 ? -1 : 1, int(rng.whole(2, 4))});
      });
    }
}

const Rows<RoomSetting> here{each<Strand>("strands", "x y length>=1<=60: ropes to swing on")};
const Rows<Decor> vines{{"vines", 90, NO_MARK, grow}};
} // namespace
