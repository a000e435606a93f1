// Webs in the upper corners of caves. They tremble when somebody runs past, tear when shot through, and some have a
// spider that lets itself down to look at who stands below.
#include "game/fx/cue.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr int SPOKES = 6, RINGS = 5, MOST = 6, APART = 8; // cells from one to the next in a row
constexpr Color SPIDER = "#6a5440";

struct Cobwebs : Living {
  struct Web {
    Cell cell;
    int side; // of the wall: -1 on the left
    double size, phase;
    bool spider;
    Vec2 corner = {}, hub = {};
    std::array<Vec2, SPOKES> ends = {};
    double stir = 0, drop = 0; // how far the spider hangs down
    bool torn = false;
  };
  struct Shred {
    Vec2 a, b, speed;
    double secs;
    bool spider = false;
  };
  std::vector<Web> all;
  std::vector<Shred> shreds;
  Color thread;

  void settle() override {
    Living::settle();
    std::erase_if(all, [](Web &w) {
      Vec2 mid = w.cell.centre(), in{-w.side, 1};
      auto roof = ray(mid, mid - Vec2{0, 48}), wall = ray(mid, mid + Vec2{48 * w.side, 0});
      if (!roof || !wall) return true;
      w.corner = {wall->at.x, roof->at.y};
      w.hub = w.corner + unit(in) * (.25 * w.size);
      if (ray(mid, w.hub)) return true; // the rock is round here: most of the web would be inside it
      for (int i = 0; i < SPOKES; i++) {
        Vec2 way = polar(i * PI / 2 / (SPOKES - 1));
        Vec2 tip = w.corner + Vec2{-w.side * way.x, way.y} * (w.size * (1 + .15 * std::sin(2.3 * i + w.phase)));
        bool roofs = i == 0, walls = i == SPOKES - 1;
        auto rock = roofs ? ray(tip + Vec2{0, 6}, tip - Vec2{0, 12})
          : walls         ? ray(tip - Vec2{6 * w.side, 0}, tip + Vec2{12 * w.side, 0})
                          : ray(w.corner + in * 3, tip);
        if ((roofs || walls) && !rock) return true; // it would hang in the air
        w.ends[size_t(i)] = rock ? rock->at : tip;
      }
      return false;
    });
  }
  void fall(Web &w) {
    w.spider = false;
    shreds.push_back({w.hub + Vec2{0, w.drop}, {}, {0, 40}, 1.5, true});
  }
  void tear(Web &w) {
    w.torn = true;
    for (Vec2 end : w.ends)
      shreds.push_back(
        {mix(w.hub, end, .3), mix(w.hub, end, .8), {fx_rnd.real(-10, 10), fx_rnd.real(-6, 4)}, fx_rnd.real(0, .5)});
    if (w.spider) fall(w);
    play({.snd = {{"web_tear", -6, {.9, 1.15}}}}, w.hub);
  }
  void step(double dt) override {
    Player *p = player();
    for (Web &w : all) {
      if (!seen.has(w.hub)) continue;
      w.stir = max(w.stir - .8 * dt, 0);
      double want = 0;
      if (p) {
        Vec2 d = p->pos - w.hub;
        if (d.length() < 70 && p->velocity.length() > 60) w.stir = max(w.stir, 1 - d.length() / 70);
        if (w.spider && abs(d.x) < 60 && d.y > 0 && d.y < 200) want = clamp(d.y - 60, 18, 70);
      }
      w.drop = toward(w.drop, want, dt * (want > w.drop ? 140 : 30));
      if (w.spider && w.drop > 2 && scare(w.hub + Vec2{0, w.drop}, {.shot = 6})) fall(w);
      if (!w.torn && scare(w.corner, {.shot = .9 * w.size})) tear(w);
    }
    for (Shred &s : shreds) {
      s.secs += dt;
      s.speed = {14 * std::sin(2 * now.live + 3 * s.secs), min(s.speed.y + 40 * dt, 30)};
      s.a += s.speed * dt, s.b += s.speed * (1.1 * dt);
    }
    std::erase_if(shreds, [](const Shred &s) { return s.secs > 3; });
  }

  void draw_spider(Draw &d, Vec2 at, bool moves, double alpha = 1) const {
    Vec2 p = round(at);
    bool apart = moves && int(now.live * 6) % 2;
    Color c = fade(SPIDER, alpha);
    d.rect({p - Vec2{1, 1}, {3, 3}}, c)
      .rect({p + Vec2{0, 2}, {1, 1}}, c)
      .rect({p - Vec2{0, 2}, {1, 1}}, fade(thread, .7 * alpha));
    for (int side : {-1, 1}) {
      d.rect({p + Vec2{3 * side, 0}, {1, 1}}, c);
      if (apart)
        d.rect({p + Vec2{2 * side, -1}, {1, 1}}, c).rect({p + Vec2{2 * side, 1}, {1, 1}}, c);
      else
        d.rect({p + Vec2{2 * side, 0}, {1, 1}}, c);
    }
  }
  void draw(Draw &d) override {
    double t = now.live;
    for (const Web &w : all) {
      if (!seen.has(w.hub)) continue;
      Vec2 hub = w.hub + Vec2{std::sin(9 * t + w.phase), std::cos(7 * t + w.phase)} * (2.5 * w.stir) +
        Vec2{.6 * std::sin(.7 * t + w.phase), 0};
      if (w.torn) {
        for (size_t i : {0, 2, 4}) d.line(w.ends[i], mix(w.ends[i], hub, .35) + Vec2{0, 4}, fade(thread, .22));
        continue;
      }
      for (Vec2 end : w.ends) d.line(hub, end, fade(thread, .32));
      for (int k = 1; k <= RINGS; k++) {
        double f = k / 5.6;
        Color c = fade(thread, .26 + .12 * std::sin(1.3 * t + k + w.phase));
        for (size_t i = 1; i < SPOKES; i++) {
          Vec2 a = mix(hub, w.ends[i - 1], f), b = mix(hub, w.ends[i], f),
               mid = mix((a + b) / 2, hub, .12) + Vec2{0, .8};
          d.line(a, mid, c).line(mid, b, c);
        }
      }
      d.rect(
        {round(mix(hub, w.ends[size_t(.6 * t + w.phase) % SPOKES], mod(.4 * t + w.phase, 1))), {1, 1}}, {1, 1, 1, .6});
      if (!w.spider) continue;
      Vec2 at = hub + Vec2{.06 * std::sin(1.7 * t + w.phase) * min(w.drop, 30), w.drop};
      if (w.drop > 2) d.line(hub, at, fade(thread, .45));
      draw_spider(d, at, w.drop > 2);
    }
    for (const Shred &s : shreds) {
      double a = clamp(3 - s.secs, 0, 1);
      if (s.spider)
        draw_spider(d, s.a, true, a);
      else
        d.line(s.a, s.b, fade(thread, .3 * a));
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  const Level &l = r.level;
  std::string look = r.look.word("cobwebs");
  if (look == "none") return;
  std::vector<Cobwebs::Web> all;
  auto solid = [&](int x, int y) { return l.grid.is(x, y, SOLID) || l.hidden({x, y}) || x < 0 || x >= l.grid.w; };
  for (int y = 1; y < l.grid.h - 3; y++)
    for (int x = 1, last = -APART; x < l.grid.w - 1; x++) {
      if (l.grid.at(x, y) != ' ' || solid(x, y) || !solid(x, y - 1) || solid(x - 1, y) == solid(x + 1, y)) continue;
      int side = solid(x - 1, y) ? -1 : 1;
      if (!l.grid.is(x, y - 1, ROCK) || !l.grid.is(x + side, y, ROCK)) continue; // what holds it may not break
      if (solid(x, y + 1) || solid(x, y + 2) || solid(x - side, y + 1) || x - last < APART) continue;
      if (all.size() == MOST || !rng.chance(.4)) continue;
      last = x;
      all.push_back({{x, y}, side, rng.real(22, 34), rng.real(0, 10), rng.chance(.45)});
    }
  if (all.empty()) return;
  r.add<Cobwebs>([&](Cobwebs &n) { n.z = -1, n.all = all, n.thread = r.look.color("cobwebs", "#e8e4dc"); });
}
const Rows<Decor> here{{"cobwebs", 94, IN_CAVES | NO_MARK, place}};
} // namespace
