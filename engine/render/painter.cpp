// Walks the tree, lets every visible node draw, and puts all of it in order.
#include "engine/render/particles.hpp"
#include "engine/render/recorded.hpp"

Item &Layer::add(int plane, int z, Item item) {
  item.plane = plane;
  order.push_back(uint64_t(clamp(plane, -30000, 30000) + 32768) << 48 |
    uint64_t(clamp(z, -8000000, 8000000) + 8388608) << 24 | items.size());
  return items.emplace_back(std::move(item));
}
void Layer::sort() {
  std::sort(order.begin(), order.end());
  for (Item &i : items)
    if (i.inside) i.inside->sort();
}
Rect Layer::bounds() const {
  Rect all;
  for (const Item &i : items) all = join(all, i.inside ? i.inside->bounds() : i.place * i.drawing->bounds);
  return all;
}

static Rng dice; // for drawing

struct Painter {
  Layer &picture; // the whole frame, or one detached node
  // The parts of a detached node name planes only to lie over each other, and may be gone before the frame is painted.
  bool detached = false;

  struct Place {
    Matrix in_view = {};
    Color tint = {};
    int plane = 0, z = 0;
    Layer *over = nullptr; // of a filtered subtree: where its glows go, which are not filtered
    int over_z = 0;
    Color over_tint = {};
  };

  static const Recorded *last(const Node &n) { return n._kept.get(); }
  const Material *lasting(const Material *m) { return m && detached ? &picture.materials.emplace_back(*m) : m; }

  std::shared_ptr<const Recorded> drawing(Node &n) {
    auto &kept = n._kept;
    bool keeps = n.redraw == ONCE || n.redraw_hz > 0;
    bool due = n.redraw_hz > 0 && kept && now.live - kept->at > 1 / n.redraw_hz - 1e-6;
    if (kept && keeps && kept->lasts && !n._dirty && !due) return kept;
    if (!kept || kept.use_count() > 1) kept = std::make_shared<Recorded>();
    n._dirty = false;
    kept->clear();
    kept->noted = keeps || screen::keeps_drawn;
    kept->at = now.live;
    auto mine = kept;
    Draw d(*mine, dice);
    n.draw(d);
    mine->finish();
    return mine;
  }

  void walk(Node &n, Place at, Layer *to) {
    if (!n.visible || n.freed()) return;
    if (n.plane != SAME_PLANE && !detached) {
      at = {n.plane == WORLD_PLANE || n.follows_camera ? world_in_view() : Matrix{}, {}, n.plane};
      to = &picture;
    } else if (n.plane != SAME_PLANE) {
      at.plane = n.plane;
    }
    at.in_view = at.in_view * Matrix::of(n.pos, n.turn, n.scale);
    at.tint = at.tint * n.tint;
    at.z = n.z_fixed ? n.z : at.z + n.z;
    if (at.over && n.blend == ADD) {
      to = std::exchange(at.over, nullptr);
      at.z = at.over_z;
      at.tint = at.over_tint * at.tint;
    }

    if (n.filter || n.coarse > 1) { // what follows sorts within itself, and stands here
      if (n.filter && !at.over) at.over = to, at.over_z = at.z, at.over_tint = at.tint;
      Item &group = to->add(at.plane, at.z, {.tint = at.tint, .filter = lasting(n.filter), .coarse = max(n.coarse, 1)});
      group.inside = std::make_unique<Layer>();
      to = group.inside.get();
      at.tint = {};
    }

    auto drawn = drawing(n);
    auto children = [&](bool behind) {
      for (size_t i = 0; i < n.children().size(); i++)
        if (n.children()[i]->behind == behind) walk(*n.children()[i], at, to);
    };
    children(true);
    if (!drawn->runs.empty())
      to->add(at.plane, at.z,
        {.drawing = drawn,
          .place = at.in_view,
          .tint = at.tint,
          .blend = n.blend,
          .material = lasting(n.material),
          .reads_screen = n.reads_screen,
          .node = n.id});
    children(false);
  }
};

// --- Asked by the rules

namespace {
constexpr double LATELY = .15; // seconds: longer than between two frames, however slow
constexpr double CLEAR = .3;   // of its colour
constexpr double GRAIN = 3;    // px between the points that are looked at
constexpr int SPECKS = 2;      // so many of them are only dust

bool part_of_it(Node &n) { // sparks, smoke, glows and marks on the ground aren't
  return n.visible && n.plane == SAME_PLANE && n.blend != ADD && !as<Emitter>(&n);
}

bool shown_at(const Recorded &d, Vec2 p) { // in its own pixels
  size_t first = 0;
  for (const Stretch &run : d.runs) {
    for (size_t i = std::exchange(first, run.end); i + 4 <= run.end; i += 4) {
      const Corner *c = &d.corners[i];
      auto [left, right] = std::minmax({c[0].x, c[1].x, c[2].x, c[3].x});
      auto [top, bottom] = std::minmax({c[0].y, c[1].y, c[2].y, c[3].y});
      if (p.x < left || p.x > right || p.y < top || p.y > bottom) continue;
      for (int k : {1, 2}) {
        const Corner &a = c[0], &b = c[k], &e = c[k + 1];
        Vec2 ab{b.x - a.x, b.y - a.y}, ae{e.x - a.x, e.y - a.y}, ap{p.x - a.x, p.y - a.y};
        double area = cross(ab, ae), u = cross(ap, ae) / area, v = cross(ab, ap) / area;
        if (area == 0 || u < 0 || v < 0 || u + v > 1) continue;
        double full = a.color.a;
        if (const Image &pic = run.tex.image(); run.tex) {
          double x = mix(a.u, b.u, u) + (e.u - a.u) * v, y = mix(a.v, b.v, u) + (e.v - a.v) * v;
          full *= pic.get(int(mod(x, 1.) * pic.w), int(mod(y, 1.) * pic.h)).a / 255.;
        }
        if (full >= CLEAR) return true;
      }
    }
  }
  return false;
}
} // namespace

bool shown_in(const Node &n, Rect world) {
  const Recorded *d = Painter::last(n);
  if (!d || now.live - d->at > LATELY) return true;
  int seen = 0;
  for (double y = world.y; y <= world.bottom(); y += GRAIN)
    for (double x = world.x; x <= world.right(); x += GRAIN)
      if (shown_at(*d, n.to_local({x, y})) && ++seen > SPECKS) return true;
  return std::any_of(n.children().begin(), n.children().end(),
    [&](Node *part) { return part_of_it(*part) && Painter::last(*part) && shown_in(*part, world); });
}

void walk_tree(Layer &to) {
  to.items.clear(), to.order.clear(), to.materials.clear(); // the memory stays: it is much, and needed every frame
  dice.seed(hash(int64_t(now.frames), 0));                  // the same frame always looks the same
  Painter{to}.walk(tree.root, {.in_view = world_in_view()}, &to);
  to.sort();
}
void walk_detached(Node &n, const Matrix &place, Color tint, Layer &to) {
  Painter{to, true}.walk(n, {.in_view = place, .tint = tint}, &to);
  to.sort();
}

void list_drawn(const Layer &layer, const Matrix &host, Color tint, std::vector<Drawn> &out) {
  for (size_t at = 0; at < layer.order.size(); at++) {
    const Item &i = layer.at(at);
    if (i.inside) {
      list_drawn(*i.inside, host, tint * i.tint, out);
      continue;
    }

    const Recorded &d = *i.drawing;
    Matrix place = host * i.place;
    for (size_t k = 0; k < d.notes.size(); k++) {
      const Recorded::Note &n = d.notes[k];
      if (n.nodes) {
        list_drawn(*n.nodes, place, tint * i.tint, out);
        continue;
      }
      size_t end = k + 1 < d.notes.size() ? d.notes[k + 1].first : d.corners.size();
      out.push_back({n.kind, place * box_of(d.corners.data() + n.first, end - n.first), n.color * tint * i.tint,
        i.plane, i.node, n.text, n.tex});
    }
  }
}
