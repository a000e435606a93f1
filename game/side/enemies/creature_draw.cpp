// How creatures are drawn, whatever they look like: they recoil, lean before a blow, breathe, flash, smoke and kick up
// dust.
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/outline.hpp"
#include "game/side/enemies/status.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double HARD_FALL = 320, STEPS_FROM = 45, SINKS_MOST = 14;
constexpr double LONG = 1.25, STEEPEST = .8, EVEN = 4, LEANS = 12; // times as wide as high; radians; px; how fast

// Long ones lie along a slope: level, their tails would stand out into the air. Steps and ledges aren't slopes.
double slope(const Creature &c) {
  if (!c.on_floor || c.boss() || !c.kind || c.kind->rooted || c.size.x < LONG * c.size.y) return 0;
  double half = c.size.x / 2 * c.scale.x - 2, y[3];
  for (int i = 0; i < 3; i++) {
    Vec2 from = c.pos + Vec2{half * (i - 1), 0};
    auto ground = ray(from, from + Vec2{0, c.size.y / 2 * c.scale.y + 2 * half}, 1, {.skip = &c});
    if (!ground) return 0;
    y[i] = ground->at.y;
  }
  if (abs(y[0] + y[2] - 2 * y[1]) > 2 * EVEN) return 0;
  return clamp(std::atan2(y[2] - y[0], 2 * half), -STEEPEST, STEEPEST);
}
struct Lean {
  double now = 0, to = 0; // radians, to the right
};

// On a slope only a corner of its box touches the ground. It is drawn where its middle would stand.
double hangs(Creature &c) {
  if (!c.on_floor || c.boss()) return 0;
  Vec2 foot = c.pos + Vec2{0, c.size.y / 2 * c.scale.y - 1};
  double most = c.own<Lean>().to ? c.size.x : min(c.size.x / 2, SINKS_MOST);
  auto ground = ray(foot, foot + Vec2{0, most}, 1, {.skip = &c});
  return ground ? max(ground->at.y - foot.y - 1, 0) : 0;
}
} // namespace

Ramp lit(const Ramp &r) { return std::vector<Rgba>(r.colors.begin() + 1, r.colors.end()); }

Vec2 Creature::_body_offset() {
  Vec2 by = _hit_recoil + Vec2{0, hangs(*this)};
  if (_reel > 0) by.x += int(_t * 40) % 2 ? -1 : 1;
  if (hp <= 0 || is_frozen()) return by;
  if (double k = _tell_k(); k > 0) { // winds up, away from whom it means
    by.x -= sign(to_foe().x) * std::round(2 * k);
    if (k > .75 && int(_t * 36) % 2) by.y--;
  }
  double pace = 2 + mod(double(id % 97) * .013, 1.);
  if (on_floor && velocity.length() < 5 && std::sin(_t * pace) > .55 && !boss()) by.y--;
  return by;
}
Vec2 Creature::anywhere() const { return pos + Vec2{fx_rnd.real(-.5, .5), fx_rnd.real(-.5, .5)} * size; }
void Creature::_draw_body(Pen &p) {
  if (kind && kind->draw) return kind->draw(*this, p);
  p.rect({size * -.5, size}, color);
}

// Held in ice, dazed, asleep, or looking about at a dead end, it doesn't run on the spot: it is drawn as in the moment
// in which it last moved.
static double posed(Creature &c) {
  struct Posed {
    double at = 0;
  };
  double &at = c.own<Posed>().at;
  bool looks_about = c._turned > .25 && c.on_floor && c.velocity.x == 0, held = c.held() && !c.boss();
  if (!held && !c.is_frozen() && !(c._asleep && c.on_floor) && !looks_about) at = c._t;
  return at;
}

void Creature::draw(Draw &d) {
  Pen p(d, *this);
  p.dir = direction, p.faces = -1;
  if (_corpse >= 0) return draw_corpse(p);
  p.flash = _flash > 0 && !_on_grid;
  p.at = round(_body_offset());
  if (!boss()) p.tilt = clamp(_hit_recoil.x, -5, 5) * .022;
  const Status *shown = coloured();
  p.wash = shown ? shown->wash(*this) : sheen;
  if (double lean = own<Lean>().now) p = p.turned({0, size.y / 2}, lean * direction);
  _last_sprite = {};
  p.largest = &_last_sprite;
  double clock = std::exchange(_t, posed(*this));
  _draw_body(p);
  _t = clock;
  if (!boss()) own<Pen::Shown>() = {_last_sprite.tex, _last_sprite.at + p.at, _last_sprite.mirrored};

  Pen over(d, *this);
  over.at = p.at;
  draw_overlays(over);
}

bool drawn_at(Creature &c, Vec2 at, double r) {
  const Pen::Shown &s = c.own<Pen::Shown>();
  Vec2 size = s.tex.size();
  if (!s.tex || distance(at, c.pos) > (s.at.length() + size.length()) * abs(c.scale.x) + r) return false;
  Vec2 px = (c.to_local(c.parent()->to_world(at)) - s.at).turned(-c.own<Lean>().now);
  if (s.mirrored) px.x = -px.x;
  px += floor(size / 2), r /= abs(c.scale.x);
  if (!Rect({}, size).grow(r).has(px)) return false;
  for (double y = -r; y <= r; y += 2)
    for (double x = -r; x <= r; x += 2)
      if (x * x + y * y <= r * r && s.tex.image().get(int(px.x + x), int(px.y + y)).a > 128) return true;
  return false;
}

// Who is drawn with shapes goes on the grid of the painted ones, once it is known that it is.
void Creature::pixel_upkeep() {
  if (!pixel_group) return;
  if (_pixel_wait > 0 && (_pixel_wait -= dt) <= 0) _on_grid = !_last_sprite.tex && !filter;
  if (_on_grid && _last_sprite.tex) _on_grid = false, filter = nullptr; // it was only out of sight until now
  if (_on_grid) pixel_grid(*this, _flash > 0);
}

void Creature::frame(double dt) {
  if (_corpse >= 0) return;
  Lean &lean = own<Lean>();
  lean.to = slope(*this);
  lean.now = abs(lean.to - lean.now) < .02 ? lean.to : mix(lean.now, lean.to, min(LEANS * dt, 1));
  status_fx();
  move_fx(dt);
  double left = clamp(hp / max_hp, 0, 1);
  if ((_bar_hold -= dt) <= 0) _bar_trail = max(left, _bar_trail - 1.2 * dt);
}

void Creature::status_fx() {
  const Status *shown = _untouchable ? nullptr : coloured(); // what has gone below doesn't smoke there
  if (std::exchange(_status, shown) == shown) return;
  if (Emitter *e = _status_fx.get()) {
    e->emitting = false;
    after(*e, .8, [e] { e->free(); });
  }
  _status_fx = nullptr;
  if (!_status || !_status->fx || !PFX::enabled()) return;
  Emit row = *_status->fx;
  row.rect = row.rect * size;
  _status_fx = PFX::emitter(*this, {}, row);
}

void Creature::move_fx(double dt) {
  if (!uses_gravity) {
    if (boss()) return;
    if (!_fx_trail && PFX::enabled())
      _fx_trail = PFX::emitter(*this, {},
        {.tex = "px1",
          .amount = 6,
          .lifetime = .5,
          .rect = size * .25,
          .spread = 180,
          .speed = {2, 8},
          .colors = {fade(lighten(color, .3), .6), fade(color, .35), fade(color, .15)},
          .z = -1});
    if (Emitter *e = _fx_trail.get()) e->emitting = velocity.length() > 30 && !is_frozen();
    return;
  }
  double fell = std::exchange(_fx_fall, velocity.y), pace = abs(velocity.x);
  bool flew = !std::exchange(_fx_was_floor, on_floor);
  Color dust = player() ? player()->_dust_col : Color("#9a9080");
  Vec2 feet{pos.x, pos.y + size.y / 2 * scale.y};
  if (flew && on_floor && fell > HARD_FALL) PFX::dust(*parent(), feet, dust, 5, 45);
  if (!on_floor || pace <= STEPS_FROM || !due(_fx_step, dt, clamp(9 / pace, .12, .35) * max(1, size.x / 24))) return;
  PFX::dust(*parent(), feet - Vec2{sign(velocity.x) * .3 * size.x, 0}, dust, size.x < 40 ? 2 : 4, 22);
}
