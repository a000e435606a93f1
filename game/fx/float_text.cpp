/*
 * Shows numbers, words and name tags over the scene, all as children of one shared layer that is
 * made at first use. Numbers and words are Rising nodes that move, fade and free themselves; a
 * FloatLabel follows its owner and goes when the owner does. A new hit first looks for a recent
 * number of its source to add itself to. All are drawn through write(), which holds text inside
 * the view and leaves it out where the HUD covers it.
 */
#include "game/fx/float_text.hpp"
#include "engine/render/draw.hpp"
#include "game/fx/fx.hpp"
#include "game/services/hud.hpp"
#include "game/services/options.hpp"
#include "game/services/planes.hpp"

namespace {
constexpr double LIFE = .7, MERGE_TIME = .4;
constexpr double TRAILS = 36; // px at most from a sum to the latest hit: its target runs and flies

struct FloatLayer : Node {};
// Found by its type among the scene's children, so a new scene gets its own. Needs tree.scene to
// be set.
FloatLayer &layer() {
  for (Node *n : tree.scene->children())
    if (FloatLayer *l = as<FloatLayer>(n); l && !l->freed()) return *l;
  return tree.scene->add<FloatLayer>([](FloatLayer &l) { l.plane = Plane::FLOATING, l.follows_camera = true; });
}

// In the zoomed world, text keeps whole pixels.
double crisp() {
  double zoom = camera() ? camera()->zoom : 1;
  // At zoom 1.5 this gives 2 / 1.5, so a pixel of a letter covers exactly 2 on screen; far out it
  // stays at 1.
  return max(std::round(zoom), 1) / zoom;
}
void write(Draw &d, const Node &n, const std::string &text, int size, Color c, double top) {
  constexpr double RIM = 8;
  double k = n.scale.y * (camera() ? camera()->zoom : 1), wide = k * text_width(text, size);
  Vec2 at = to_view(n.pos);
  // What happens by the edge of the picture is told inside it, and leaves it together with whom it is about.
  double from = clamp(at.x, 0, VIEW.x) - wide / 2, aside = clamp(from, RIM, max(VIEW.x - RIM - wide, RIM)) - from;
  // `aside` pushes text inward: 40 wide at x = 5, it would start at -15 and moves 23 right, to 8.
  // Beyond the edge the push stays at 28, so at x = -30 it starts at -22 and slides out.
  Rect place{at + Vec2{aside - wide / 2, k * top}, {wide, k * size}};
  for (Hud *h : hud)
    if (h->covers(place)) return; // nobody can read words under words
  // A box of 400 from -200 has its middle on the node. `aside` is in screen pixels, so `/ k` turns
  // it into the node's own units.
  d.text(text, {-200 + aside / k, top},
    {.size = size,
      .color = c,
      .align = Ink::CENTRE,
      .width = 400,
      .outline = size / 5,
      .outline_color = {0, 0, 0, .9 * c.a}});
}

struct Rising : Node {
  std::string text, kind;
  double amount = 0, t = 0;
  uint64_t source = 0;
  Vec2 drift;
  int size = 10;
  Color color;

  Rect place() const {
    Vec2 box = Vec2{text_width(text, size), size + 2} * crisp();
    return {pos - box / 2, box};
  }
  void grow() {
    size = 20;
    color = "#c8fff0";
    t = 0;
  }
  void enter() override { frame(0); }
  void frame(double dt) override {
    if ((t += dt) >= LIFE) return free();
    pos += drift * dt;
    drift.y += 70 * dt;
    scale = Vec2{1, 1} * crisp() * (1 + .4 * max(0, 1 - t / .12));
    tint.a = float(clamp((LIFE - t) / .25, 0, 1));
  }
  void draw(Draw &d) override { write(d, *this, text, size, color, -size / 2.); }
};
} // namespace

// Rounds to tenths before it picks the form, so 9.96 becomes 10 and not 10.0, while 2.5 keeps its
// decimal.
std::string damage_text(double amount) {
  double v = std::round(amount * 10) / 10;
  return v >= 10 || v == std::round(v) ? format("%d", {std::round(v)}) : format("%.1f", {v});
}

void damage_number(Vec2 at, double amount, const std::string &kind, const Node *source, bool heavy) {
  if (!tree.scene || !Options::get_value("damage_numbers")(true)) return;
  Node &l = layer();
  Rising *last = nullptr;
  for (Node *n : l.children())
    if (Rising *r = as<Rising>(n); r && source && r->source == source->id && !r->freed()) last = r;
  // Only the last match found counts, even if an earlier one has the right kind. Each merge
  // restarts `t`, so steady hits keep one number up beyond LIFE.
  if (last && last->kind == kind && kind != "crit" && last->t < MERGE_TIME) {
    last->text = damage_text(last->amount += amount);
    last->t = 0;
    last->drift = {last->drift.x / 2, -40};
    last->pos = toward(at, last->pos + Vec2{0, 4}, TRAILS);
    if (heavy) last->grow();
    return;
  }
  l.add<Rising>([&](Rising &r) {
    r.pos = at + Vec2{fx_rnd.real(-6, 6), -6};
    r.drift = {fx_rnd.real(-14, 14), -46};
    r.kind = kind;
    r.amount = amount;
    r.text = damage_text(amount) + (kind == "crit" ? "!" : "");
    r.source = source ? source->id : 0;
    if (kind == "weak") r.color = "#ffd050";
    if (kind == "resist") r.color = "#9a9a9a";
    if (kind == "crit") r.color = "#fff2a0", r.size = 20;
    // Comes after the kinds, since grow() sets its own colour and size over theirs.
    if (heavy) r.grow();
  });
}

void float_text(Vec2 at, const std::string &text, Color tint, bool big) {
  if (!tree.scene || (!big && !Options::get_value("damage_numbers")(true))) return;
  Node &l = layer();
  l.add<Rising>([&](Rising &r) {
    r.pos = at - Vec2{0, 18};
    r.drift = {0, -34};
    r.text = text;
    r.size = big ? 20 : 10;
    r.color = tint;
    for (Node *n : l.children()) // it stands above what is there already, also when that rises faster
      if (Rising *o = as<Rising>(n); o && o != &r && !o->freed()) {
        // How far the older one catches up before it ends: rising at 46 against 34 with .7 seconds
        // left, 8.4 pixels.
        double nearer = max(r.drift.y - o->drift.y, 0) * (LIFE - o->t);
        if (Rect there = o->place(); r.place().meets({there.x, there.y - nearer, there.w, there.h + nearer}))
          r.pos.y = there.y - nearer - r.place().h / 2;
      }
  });
}

FloatLabel &float_label(Node &owner, Vec2 offset, const std::string &text, Color c, std::function<double()> wanted) {
  return layer().add<FloatLabel>([&](FloatLabel &l) {
    l.owner = owner;
    l.offset = offset;
    l.text = text;
    l.color = c;
    l.wanted = std::move(wanted);
    l.frame(0);
  });
}
void FloatLabel::frame(double) {
  Node *o = owner.get();
  if (!o) return free();
  pos = round(o->to_world(offset));
  scale = Vec2{1, 1} * crisp();
  tint.a = float(wanted ? clamp(wanted(), 0, 1) : 1);
  visible = o->shown() && tint.a > .01;
}
void FloatLabel::draw(Draw &d) { write(d, *this, text, 10, color, 0); }
