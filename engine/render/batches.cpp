/*
 * Flattens a tree of layers into one list of corners and the batches that draw them, in order.
 * layer() walks the items: plain ones go through drawing(), while subtrees are first put on the
 * next sheet by drawn_apart() and then laid down as one quad. Both ways end in add(), which clips
 * and joins. `_seen` names the sheet whose last SEE still holds, -1 for none.
 */
#include "engine/render/batches.hpp"

constexpr int ROOM = 8; // round a filtered subtree, for outlines

void Batches::make(const Layer &picture) {
  corners.clear(), all.clear();
  _seen = -1;
  // Also gives add() a batch to look back at, since all.back() needs one.
  all.push_back({.what = Batch::CLEAR, .clip = {0, 0, int(VIEW.x), int(VIEW.y)}});
  layer(picture, {});
  leave_out_hidden();
}

void Batches::layer(const Layer &l, const On &on) {
  std::deque<Box> apart; // where the next subtrees that are drawn apart are ready, on the sheet above
  for (size_t k = 0; k < l.order.size(); k++) {
    const Item &i = l.at(k);
    if (!i.inside) {
      drawing(i, on);
    } else {
      // Places come back in the order of the items, so the front one is this item's. The list is
      // never empty here, as neither break in drawn_apart can strike the first subtree.
      if (apart.empty()) apart = drawn_apart(l, k, on);
      Box from = apart.front();
      apart.pop_front();
      // The box is in pixels of the sheet above; with a size of 2, x 10 lands at 20.
      double u = from.x, v = from.y, u2 = u + from.w, v2 = v + from.h, size = on.coarse * i.coarse;
      auto corner = [&](double x, double y) {
        return Corner{float(x * size), float(y * size), float(x / VIEW.x), float(y / VIEW.y), {}};
      };
      Corner c[4] = {corner(u, v), corner(u2, v), corner(u2, v2), corner(u, v2)};
      if (_seen == on.sheet) _seen = -1;
      Batch b{
        .paint = Batch::ENLARGED, .from = on.sheet + 1, .from_coarse = on.coarse * i.coarse, .material = i.filter};
      add(b, on, on.clip, c, 4, {}, on.tint * i.tint, false);
    }
  }
}

// Draws a subtree on the next sheet, and with it all that follow and do not touch it there: changing sheets is slow.
std::deque<Box> Batches::drawn_apart(const Layer &l, size_t k, const On &on) {
  std::deque<Box> done;
  for (; k < l.order.size(); k++) {
    const Item &i = l.at(k);
    if (!i.inside && i.drawing->lasts) continue;
    if (!i.inside) break; // it may hold others that need the sheet
    On in{.host = on.host, .sheet = on.sheet + 1, .coarse = on.coarse * i.coarse};
    Rect r = common((on.host * i.inside->bounds()).grow(i.filter ? ROOM : 0), {{}, VIEW});
    int x = int(std::floor(r.x / in.coarse)), y = int(std::floor(r.y / in.coarse));
    Box place{x, y, int(std::ceil(r.right() / in.coarse)) - x, int(std::ceil(r.bottom() / in.coarse)) - y};
    Box empty{x - ROOM, y - ROOM, place.w + 2 * ROOM, place.h + 2 * ROOM}; // a filter looks beyond its own pixels
    // The rest waits for the next call, once these have been laid down and the sheet may be
    // cleared.
    if (std::any_of(done.begin(), done.end(), [&](Box b) { return b.meets(empty); })) break;
    // Empty places are listed too, or the later ones would go to the wrong items.
    done.push_back(place);
    if (!place.w || !place.h) continue;
    all.push_back({.what = Batch::CLEAR, .sheet = in.sheet, .clip = empty});
    layer(*i.inside, in);
  }
  return done;
}

void Batches::drawing(const Item &i, const On &on) {
  const Recorded &d = *i.drawing;
  Matrix place = on.host * i.place;
  Rect bounds = place * d.bounds;
  if (!on.clip.meets(bounds)) return;
  if (!i.reads_screen) {
    if (_seen == on.sheet) _seen = -1;
  } else {
    // Readers share one SEE as long as they do not overlap; anything else drawn on the sheet ends
    // it.
    if (_seen != on.sheet || std::any_of(_on_seen.begin(), _on_seen.end(), [&](Rect r) { return r.meets(bounds); })) {
      all.push_back({.what = Batch::SEE, .sheet = on.sheet});
      _seen = on.sheet;
      _on_seen.clear();
    }
    _on_seen.push_back(bounds);
  }
  size_t from = 0;
  for (const Stretch &r : d.runs) {
    Rect part = r.clip == EVERYWHERE ? on.clip : common(on.clip, place * r.clip);
    if (r.nodes) {
      layer(*r.nodes, {place, on.tint * i.tint, part, on.sheet, on.coarse});
    } else {
      const Material *m = r.material >= 0 ? &d.materials[r.material] : i.material;
      Batch b{.tex = r.tex.data.get(), .repeats = r.repeats, .material = m};
      add(b, on, part, d.corners.data() + from, r.end - from, place, on.tint * i.tint, i.blend == ADD);
    }
    from = r.end;
  }
}

// Joins the batch before it wherever that changes nothing. Plain shapes need no picture, so they go with any.
void Batches::add(
  Batch b, const On &on, Rect clip, const Corner *c, size_t n, const Matrix &place, Color tint, bool adds) {
  if (!n) return;
  // Leaving NUDGE aside, at coarse 1 an edge of 10.4 gives 10 and 10.6 gives 11, so clips that
  // share an edge neither overlap nor leave a gap.
  auto edge = [&](double v) { return int(std::ceil(v / on.coarse + NUDGE - .5)); }; // a pixel is in if its middle is
  b.clip = {edge(clip.x), edge(clip.y), edge(clip.right()) - edge(clip.x), edge(clip.bottom()) - edge(clip.y)};
  if (b.clip.w <= 0 || b.clip.h <= 0) return;
  b.sheet = on.sheet, b.coarse = on.coarse;
  // With a material the tint belongs to the batch and the corners get the default; without one it
  // goes into the corners, where different tints can share a batch.
  if (b.material) {
    b.tint = std::exchange(tint, {});
    b.to_node = place.inverse();
  }
  bool pictured = b.tex || b.from >= 0;
  b.pictures = pictured && !adds;
  b.first = uint32_t(corners.size()), b.end = b.first + uint32_t(n);

  // Only the last batch is tried, which keeps the order of drawing; if it holds pieces, its
  // corners end where these begin.
  Batch &last = all.back();
  bool any_picture = !b.material && (!b.tex || !last.tex);
  if (last.what == Batch::PIECES && last.paint == b.paint && last.sheet == b.sheet && last.from == b.from &&
    last.clip == b.clip && last.material == b.material && last.tint == b.tint && last.to_node == b.to_node &&
    last.coarse == b.coarse && (any_picture || (last.tex == b.tex && last.repeats == b.repeats))) {
    if (!last.tex) last.tex = b.tex, last.repeats = b.repeats;
    last.pictures &= b.pictures;
    last.end = b.end;
  } else {
    all.push_back(b);
  }

  // c must not point into `corners`, as growing may move them.
  corners.resize(b.end);
  Vertex *v = &corners[b.first];
  float k = 1 / float(on.coarse);
  float ax = place.x.x * k, ay = place.x.y * k, bx = place.y.x * k, by = place.y.y * k, x = place.at.x * k,
        y = place.at.y * k;
  for (const Corner *end = c + n; c < end; c++)
    *v++ = {c->x * ax + c->y * bx + x, c->x * ay + c->y * by + y, c->u, c->v, c->color * tint, pictured, adds, {}};
}
