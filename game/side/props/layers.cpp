/*
 * Turns props and a room's look into cached pictures, then gathers the props placed in a level
 * into layers. A look is first cut down to what the prop uses, and the key made from it decides
 * whether a picture is painted or taken from the cache; paint_all fills that cache beforehand for
 * many props at once. After add_furniture, put is called for each prop and sorts it into lists.
 * finish has to come last, as it hands those lists to the nodes that draw. A prop's live function
 * runs inside put, and the drawings it asks for wait until finish.
 */
#include "game/side/props/layers.hpp"
#include "engine/core/work.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/terrain/on_ground.hpp"
#include "game/side/terrain/terrain.hpp"
#include <set>

namespace {
constexpr int EMITTERS = 40, HALOS = 48; // in a room
constexpr Color DIM{.8, .82, .88};       // they stay behind people
constexpr double BREATH = 2.8;           // seconds

Group<Furniture> all_furniture{"furniture"};

// Resets whatever the prop's bits say it does not use. Rooms that differ only in such things then
// arrive at the same key and share one picture. Both picture_of and paint_all have to go through
// here, or their keys would not meet.
PropLook seen_by(const Prop &kind, PropLook how) {
  const PropLook plain;
  if (!(kind.bits & MADE)) how.make = row<Make>("timber");
  if (!(kind.bits & COLONY)) how.colony = plain.colony;
  if (!(kind.bits & HEWN)) how.rock = how.moss = {};
  if (!(kind.bits & LEAFY)) how.leaf = plain.leaf, how.tinted = false, how.trees = "";
  return how;
}
// Whatever can change the painted result has to show up in this key. Ramps enter by their third
// colour alone, and hewn stays empty when the look has no rock.
std::string key_of(const Prop &kind, const PropLook &seen) {
  std::string hewn = seen.rock.size() ? hex(seen.rock[2]) + hex(seen.moss[2]) : "";
  return format("prop|%s|%d|%d|%s|%s|%s|%s|%s",
    {kind.key, seen.v, int(seen.of), seen.make->key, seen.colony, hex(seen.leaf[2]), seen.trees, hewn});
}
// Swaps STONE and MOSS colours for the room's own, by their place in the ramp: the third stone
// colour becomes the third of seen.rock. Only exact matches change, so the room's ramps must be at
// least as long as those they replace.
PropArt paint(const Prop &kind, const PropLook &seen) {
  PropArt art = kind.paint(seen);
  if (!seen.rock.size()) return art;
  for (Rgba &p : art.image.px)
    for (auto [from, to] : {std::pair{&ramp_of(STONE), &seen.rock}, {&ramp_of(MOSS), &seen.moss}})
      if (auto at = std::find(from->colors.begin(), from->colors.end(), p); at != from->colors.end()) {
        p = (*to)[size_t(at - from->colors.begin())];
        // Without this, a pixel just turned into rock could match the MOSS ramp and be changed a
        // second time.
        break;
      }
  return art;
}

struct Halo { // of what shines by itself: soft light around a lamp is none
  Color color;
  Vec2 at;
  int lit = 0; // pixels, of every fourth
};
// Averages the colour and the position of the bright pixels, looking at every second column and
// row. With none lit the division is skipped and lit stays 0, which finish takes as no halo.
Halo halo_of(const Image &glow) {
  Halo h;
  double r = 0, g = 0, b = 0;
  for (int y = 0; y < glow.h; y += 2)
    for (int x = 0; x < glow.w; x += 2)
      if (Rgba c = glow.get(x, y); c.a > 128) r += c.r, g += c.g, b += c.b, h.at += Vec2{x, y}, h.lit++;
  if (h.lit) h.color = {r / 255 / h.lit, g / 255 / h.lit, b / 255 / h.lit}, h.at = h.at / h.lit;
  return h;
}

bool painted(const std::string &key) { return PIX::has(key) && PIX::has(key + "|glow"); }

struct Breathing : Node {
  // Swings between .6 and 1, once in BREATH seconds.
  void frame(double) override { tint.a = float(.8 + .2 * std::cos(TAU * now.live / BREATH)); }
};
} // namespace

PropPicture picture_of(const Prop &kind, const PropLook &how) {
  PropLook seen = seen_by(kind, how);
  std::string key = key_of(kind, seen);
  if (!painted(key)) {
    PropArt art = paint(kind, seen);
    PIX::put(key + "|glow", std::move(art.glow));
    PIX::put(key, std::move(art.image));
  }
  // The empty makers are fine here, since both pictures are in the cache by now.
  return {PIX::cached(key, {}), PIX::cached(key + "|glow", {})};
}

// Works in three steps: collect the jobs, paint them in parallel, store the results. While
// painting, each job writes only to its own art and the vector does not grow; the shared cache is
// filled afterwards, in a plain loop.
void paint_all(const std::vector<PropWish> &wishes) {
  struct Job {
    const Prop *kind;
    PropLook seen;
    std::string key;
    PropArt art;
  };
  std::vector<Job> jobs;
  std::set<std::string> known;
  for (const PropWish &w : wishes) {
    Job j{w.kind, seen_by(*w.kind, w.how), "", {}};
    j.key = key_of(*w.kind, j.seen);
    // painted() drops what an earlier call has made, and known drops repeats within this list,
    // which are not in the cache yet.
    if (!painted(j.key) && known.insert(j.key).second) jobs.push_back(std::move(j));
  }
  each(int(jobs.size()), [&](int i) { jobs[size_t(i)].art = paint(*jobs[size_t(i)].kind, jobs[size_t(i)].seen); });
  for (Job &j : jobs) PIX::put(j.key + "|glow", std::move(j.art.glow)), PIX::put(j.key, std::move(j.art.image));
}

PropLook look_of(const RoomLook &room) {
  PropLook look;
  look.make = &make_for(room.id, room.theme);
  look.colony = colony_for(room.id, room.theme);
  if (Ramp leaf = room.colors("leaf_tint"); leaf.size()) look.leaf = leaf, look.tinted = true;
  look.trees = room.word("trees");
  look.rock = material_ramp(lighten(mix(room.ground, "#6a685e", .3), .08));
  look.moss = look.tinted ? look.leaf : ramp_of(MOSS);
  if (among(room.theme, "desert lava radioactive")) // dust lies there in its place
    look.moss = material_ramp(lighten(mix(room.ground, "#8a8474", .2), .2));
  return look;
}

// For a name with a material, the row is looked up with the '@' still on it: "x@y" finds the row
// "x@" and sets how.of to material y. An unknown material gives nullptr and leaves how as it was.
const Prop *prop(std::string_view name, PropLook &how) {
  size_t at = name.find('@');
  if (at == name.npos) return row<Prop>(name);
  auto m = material(name.substr(at + 1));
  if (m) how.of = *m;
  return m ? row<Prop>(name.substr(0, at + 1)) : nullptr;
}

const std::vector<PlacedProp> &furniture(const Level &l) {
  // Lets a level without furniture return a reference that stays valid.
  static const std::vector<PlacedProp> none;
  for (Furniture *f : all_furniture)
    if (f->parent() == &l) return f->placed;
  return none;
}

Furniture &add_furniture(Level &l) {
  Furniture &f = l.add<Furniture>([](Furniture &f) { f.z = -1; });
  all_furniture.join(f);
  return f;
}

void Furniture::put(const Prop &kind, const PropLook &how, const PropPicture &picture, Vec2 corner) {
  corner = {std::round(corner.x), std::round(corner.y)};
  const Image &image = picture.image.image(), &glow = picture.glow.image();
  placed.push_back({kind.key, kind.bits, {corner, picture.image.size()}});
  Item item{picture.image, picture.glow, corner, kind.bits};
  // What MOVES goes into neither list, because its live function draws it.
  if (!(kind.bits & MOVES)) (kind.bits & SWAYS ? _swaying : _still).push_back(item);
  if (glow.w) _shining.push_back(item);

  if (!(kind.bits & (HANGS | AFLOAT))) { // the lowest pixels that hang together are its foot
    auto filled = [&](int x, int y) { return image.get(x, y).a > 128; };
    // Goes up from the bottom, skips empty rows, then takes at most three filled ones and stops at
    // a gap. Filled columns 4 to 11 give a shadow 8 wide. Anything narrower than 4 gets none, and
    // an empty picture ends with to below from, so it gets none either.
    int from = image.w, to = -1, rows = 0;
    for (int y = image.h - 1; y >= 0 && rows < 3; y--) {
      bool any = false;
      for (int x = 0; x < image.w; x++)
        if (filled(x, y)) from = min(from, x), to = max(to, x), any = true;
      rows += any;
      if (rows && !any) break;
    }
    if (to - from >= 3) _shadows.push_back({corner + Vec2{from, image.h - 2}, to - from + 1.});
  }
  if (kind.live) kind.live({*level(), *this, corner, how, image, glow, _emitters, _over});
}

// Empties the lists as it goes. Still and swaying things are added first, then the drawings left
// by live functions, then halos and shine, and last the shadows on the floor.
void Furniture::finish() {
  auto draw = [](Draw &d, const Item &i, const Texture &t, double secs) {
    double h = i.image.h(), x = i.at.x;
    if (!(i.bits & SWAYS)) {
      d.place().pic(t, i.at);
      return;
    }
    bool hangs = i.bits & HANGS; // the tip swings, the root holds
    // A hanging thing 28 high swings by about 2 pixels, and a standing one as high by 2 at most.
    // Wide standing ones move half as far.
    double reach = hangs ? clamp(h / 14, 1, 3) : clamp(h / 12, 1, 2) * (i.image.w() > 40 ? .5 : 1); // bushes are stiff
    double off = std::round(reach * std::sin(.9 * secs + .031 * x) + .55 * std::sin(2.1 * secs + .017 * x));
    // Shears the picture about its root. A standing thing is drawn upward from its foot, so its
    // tip lies at -h and the sign must turn: -off / h times -h is off again.
    d.place(i.at + Vec2{0, hangs ? 0 : h}, 0, {1, 1}, (hangs ? off : -off) / h).pic(t, Vec2{0, hangs ? 0 : -h}).place();
  };
  auto layer = [&](std::vector<Item> items, double rate, bool glow) -> Node & {
    return fx(*this, {}, {.rate = rate}, [=](Pen &p, double t) {
      for (const Item &i : items) {
        if (glow) p.d->alpha(.675 + .325 * std::cos(TAU * t / BREATH + .037 * i.at.x));
        draw(*p.d, i, glow ? i.glow : i.image, t);
      }
    });
  };
  if (!_still.empty()) {
    Node &n = layer(std::move(_still), 0, false);
    n.redraw = ONCE;
    n.tint = DIM;
  }
  if (!_swaying.empty()) layer(std::move(_swaying), 6, false).tint = DIM;
  // The list is emptied before its entries run, so they do not work on a list that is being
  // walked.
  for (auto &add : std::exchange(_over, {})) add();

  Breathing *halos = nullptr;
  int n = 0;
  for (const Item &i : _shining) {
    Halo h = halo_of(i.glow.image());
    // The order of the test matters: glows with nothing lit are passed over before n counts, so
    // they use up none of the HALOS.
    if (!h.lit || n++ >= HALOS) continue;
    if (!halos) halos = &add<Breathing>();
    // A glow of 20 by 40 gets a radius of 36. With 10 lit samples the strength is .22, and from 28
    // on it stays at .4.
    int radius = int(clamp(.9 * max(i.glow.w(), i.glow.h()), 16, 64));
    PFX::light(*halos, radius, h.color, clamp(.12 + .01 * h.lit, .15, .4)).pos = i.at + h.at;
  }
  if (!_shining.empty()) layer(std::move(_shining), 12, true);

  // Where feet meet the ground, whatever its slope.
  Level &l = *level();
  Node &floor = fx(l, {}, {}, [&l, shadows = std::move(_shadows)](Pen &p, double) {
    auto strip = [&](double from, int n, double y, double alpha) {
      for (int i = 0; i < n; i++) {
        // Follows the ground only if it is less than 8 pixels from the foot. For a foot at 100,
        // ground at 103 is used, but with ground at 120 the strip stays at 100.
        double x = from + i, ground = l.ground_line.y(x, int(std::round(y / TILE)));
        p.rect({x, std::round(abs(ground - y) < 8 ? ground : y), 1, 1}, {.03, .02, .05, alpha});
      }
    };
    for (const Shadow &s : shadows)
      for (int k = 0; k < 3; k++) { // darker toward the foot
        strip(s.at.x - 2 * k - 2, 2, s.at.y, .4 - .11 * k);
        strip(s.at.x + s.wide + 2 * k, 2, s.at.y, .4 - .11 * k);
      }
  });
  floor.redraw = ONCE;
  lay_on_ground(l, floor);
}

// For their life.

std::vector<Vec2> PropSite::spots() const {
  // Takes at most 12 of the bright pixels, evenly spread in reading order: of 30 it picks numbers
  // 0, 2, 5, 7, 10 and so on. An empty glow gives an empty list, which callers must check.
  std::vector<Vec2> all, some;
  for (int y = 0; y < glow.h; y++)
    for (int x = 0; x < glow.w; x++)
      if (glow.get(x, y).a > 128) all.push_back({x, y});
  size_t n = min(all.size(), size_t(12));
  for (size_t i = 0; i < n; i++) some.push_back(all[i * all.size() / n]);
  return some;
}
Color PropSite::shine() const {
  auto all = spots();
  return all.empty() ? Color{} : fade(Color(glow.get(int(all[0].x), int(all[0].y))), 1);
}
void PropSite::emit(Vec2 where, Emit row) const {
  // The count is shared by all props of this furniture. Once EMITTERS is reached, further ones are
  // dropped without a word.
  if (emitters++ < EMITTERS) PFX::emitter(node, at + where, std::move(row));
}
void PropSite::draw(double rate, Drawing drawing) const {
  // Only stored here; finish runs it. Place, rate and drawing are copied because the site itself
  // is gone by then.
  over.push_back(
    [&node = node, at = at, rate, drawing = std::move(drawing)] { fx(node, at, {.rate = rate}, drawing); });
}

void smokes(const PropSite &s) {
  Vec2 top{.7 * s.image.w, s.image.h};
  // Finds the highest filled pixel in the right part of the picture. Each find lowers top.y, which
  // also shortens the search in later columns, and of equal heights the leftmost wins.
  for (int x = int(.62 * s.image.w); x < s.image.w - 2; x++) // right of what else stands on a roof
    for (int y = 0; y < top.y; y++)
      if (s.image.get(x, y).a > 128) top = {x + 1, y};
  s.emit(top - Vec2{0, 3},
    {.tex = "smoke",
      .amount = 6,
      .lifetime = 4.5,
      .preprocess = 4.5,
      .dir = {.3, -1},
      .spread = 12,
      .speed = {8, 16},
      .tangent = {-3, 3},
      .grow = {.4, 1.6},
      .colors = {{"#8a7a70", .35}, {"#6a625e", .3}, {"#5a5458", .2}, {"#4a4650", .1}},
      .z = -1});
}

void embers(const PropSite &s) {
  auto spots = s.spots();
  if (spots.empty()) return;
  // Read before the spots are moved away below. The first spot lies in the topmost bright row, so
  // the warm air rises from there.
  Vec2 top = spots[0] - Vec2{0, 6};
  s.emit({},
    {.amount = 5,
      .lifetime = 1.2,
      .preprocess = 1.2,
      .points = std::move(spots),
      .spread = 25,
      .speed = {15, 40},
      .tangent = {-5, 5},
      .colors = {"#fff0a0", "#ffb040", "#e05a10", {"#7a2008", .5}},
      .z = 1});
  PFX::emitter(s.node, s.at + top, // warm air over it
    {.tex = "smoke",
      .amount = 4,
      .lifetime = 3.2,
      .preprocess = 3.2,
      .dir = {.15, -1},
      .spread = 10,
      .speed = {10, 18},
      .tangent = {-3, 3},
      .grow = {.3, 1.2},
      .colors = {{"#6a5a50", 0}, {"#6a5a50", .22}, {"#5a5458", .15}, {"#4a4650", 0}},
      .z = -1});
}

// Little lights that leave it slowly.
static void drift(const PropSite &s, int n, double secs, double spread, Range speed) {
  if (auto spots = s.spots(); !spots.empty())
    s.emit({},
      {.amount = n,
        .lifetime = secs,
        .preprocess = secs,
        .points = std::move(spots),
        .spread = spread,
        .speed = speed,
        .colors = PFX::fade_in_out(lighten(s.shine(), .2), .8),
        .add = true,
        .z = 1});
}
void spores(const PropSite &s) { drift(s, 3, 5, 50, {3, 8}); }
void motes(const PropSite &s) { drift(s, 2, 2.4, 20, {4, 10}); }

void lights_up(const PropSite &s, Vec2 at, int radius, Color c, double strength) {
  PFX::light(s.node, radius, c, strength).pos = s.at + at;
}
