// What follows the fight: health, the warnings of the last pip, the bar of whoever is fought, how it ended.
#include "game/fx/pix.hpp"
#include "game/services/audio.hpp"
#include "game/ui/side_hud.hpp"

namespace {
constexpr double BURST = .6, QUIET = .5; // a room's first values make no bursts
// The bar is 260 cells of 2 pixels, 520 wide. Its fill moves in whole cells.
constexpr int CELLS = 260, CELL = 2;
constexpr Vec2 BAR{(VIEW.x - CELLS * CELL) / 2, VIEW.y - 132};

enum Pip { FULL, LOW, EMPTY };
// The number is the Pip state that draw_health() gives to sprite(). The same picture serves both
// pip sizes, since pip() sets the rectangle it is drawn into.
Canvas paint_pip(const int *k) {
  Canvas c(9, 9);
  c.rect(0, 0, 9, 9, INK);
  if (k[0] == EMPTY) return c.rect(1, 1, 7, 7, "#2a2a3a").rect(1, 7, 7, 1, "#3a3a50").rect(7, 1, 1, 7, "#3a3a50");
  Ramp r = hue_ramp(k[0] == LOW ? Color("#ff8a8a") : "#e8405a");
  c.rect(1, 1, 7, 7, r[2]).rect(1, 1, 7, 1, r[3]).rect(1, 1, 1, 7, r[3]).rect(1, 7, 7, 1, r[0]).rect(7, 1, 1, 7, r[0]);
  return c.rect(2, 2, 2, 1, "#fff0f0").rect(2, 3, 1, 1, "#fff0f0");
}
Canvas paint_plate(const int *k) { // so wide
  const Ramp &m = PIX::ramp_colors("metal");
  int w = k[0];
  Canvas c(w, 13);
  c.rect(0, 0, w, 13, fade(m[0], .75)).rect(0, 0, w, 1, m[3]).rect(0, 0, 1, 13, m[3]);
  return c.rect(1, 12, w - 1, 1, m[1]).rect(w - 1, 1, 1, 12, m[1]);
}

// The trough of the cells, and an emblem at its left: a skull, or an hourglass for what runs out.
Canvas paint_frame(const int *timed) {
  // The trough starts at 13, 3 in this picture. Drawn at twice the size that is 26, 6, just what
  // draw_boss() takes off BAR, so the first cell falls on BAR.x. Change one and the other must
  // follow.
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(276, 15);
  c.rect(12, 2, 263, 10, m[3]).rect(12, 2, 263, 1, m[5]).rect(12, 11, 263, 1, m[1]).rect(274, 3, 1, 9, m[1]);
  c.rect(13, 3, CELLS, 6, "#0a0c14");
  c.rect(1, 1, 12, 13, m[2]).rect(1, 1, 12, 1, m[5]).rect(1, 2, 1, 12, m[4]).rect(1, 13, 12, 1, m[0]);
  Canvas::Palette colors{{'b', "#e8e0d0"}, {'s', "#ffd060"}, {'r', "#ff3a3a"}, {'i', INK}};
  if (*timed)
    c.stamp({"bbbbbbb", ".bsssb.", "..bsb..", "...b...", "..b.b..", ".bsssb.", "bbbbbbb"}, colors, 3, 4);
  else
    c.stamp({".bbbbb.", "bbbbbbb", "brrbrrb", "brrbrrb", "bbbibbb", ".bbbbb.", ".b.b.b."}, colors, 3, 4);
  return c.outline(INK);
}

// Only the start of the name tells a clock from a foe. It picks the hourglass, gives the name
// precedence in set_boss() and keeps a result on screen for longer.
bool timed(const std::string &name) {
  return begins(name, "Runwisp") || begins(name, "Trial") || begins(name, "Gallery");
}
// The name goes before the tint. A tint with no alpha means that none is known and gives green;
// "Trial" has no colours of its own and goes on to that test.
Ramp shades(const std::string &name, Color tint) { // from top to bottom
  if (begins(name, "Runwisp")) return {"#e0fff4", "#9affe0", "#4ad0b0", "#1e7a6a"};
  if (begins(name, "Gallery")) return {"#fff4d0", "#ffd870", "#e0a030", "#8a5a1a"};
  if (tint.a == 0) return {"#e4ff9a", "#b6ff5a", "#7ad030", "#3e8a1a"};
  Ramp r = hue_ramp(tint);
  return Ramp{std::vector<Rgba>{r[4], r[3], r[2], r[1]}};
}
} // namespace

// Pips that changed get a burst each: from 5 to 3 it is pips 3 and 4 that are lost, from 3 to 5
// the same two that are gained. Both calls need the old values, so the fields are set last.
void SideHud::set_health(int health, int most) {
  auto burst = [&](bool lost, int from, int to) {
    for (int i = max(from, 0); i < to && _t > QUIET; i++) _bursts.push_back({i, lost, _t});
  };
  burst(true, health, min(_health, _max_health));
  burst(false, _health, min(health, most));
  _health = health, _max_health = most;
}

void SideHud::set_boss(const std::string &name, double hp, double max_hp) {
  constexpr double CLOCK_KEEPS = .1; // s: a clock tells its time in each step
  if (timed(name))
    _clocked = _t;
  else if (!name.empty() && _t - _clocked < CLOCK_KEEPS)
    return; // each blow on somebody with a name of his own would make it flicker
  // The old name is still needed below, to tell a crowned boss from a new one and to see that the
  // bar has just appeared. So _boss_name is set at the very end.
  bool fresh = name != _boss_name;
  if (fresh) {
    // A boss that is crowned in the fight, "Thornmaw, swift and vast", is still the same one.
    if (name.empty() || _boss_name.empty() || !begins(name, _boss_name.substr(0, _boss_name.find(','))))
      _boss_tint = fade(_boss_tint, 0);
    _poise = 0, _staggered = false;
  }
  // A fresh Drain jumps up to the new bar at its first run, so no lost part of the former foe is
  // left hanging.
  if (fresh) _trail = {};
  if (_boss_name.empty() && !name.empty()) hide_info(false, 0);
  // At least 1, because the life is divided by it in each frame.
  _boss_name = name, _boss_hp = hp, _boss_max = max(max_hp, 1);
}
void SideHud::set_boss_tint(Color c) {
  double high = max(max(c.r, c.g), c.b), low = min(min(c.r, c.g), c.b);
  bool clear = high > .35 && high - low > .3 * high; // greys and dark colours tell nothing
  _boss_tint = fade(c, clear);
}
void SideHud::set_boss_poise(double part, bool staggered) {
  _poise = clamp(part, 0, 1);
  _staggered = staggered;
}
void SideHud::boss_result(const std::string &head, const std::string &line) {
  _result = upper(head) + "\n" + line;
  _result_from = _t;
}

void SideHud::frame_fight(double dt) {
  std::erase_if(_bursts, [&](const Burst &b) { return _t - b.from >= BURST; });
  // The phase falls back when a beat begins: with a step of .02 it goes from 1.09 to .01 at 1.11
  // seconds. The red rim uses the same clock, so the two keep together.
  if (_health == 1 && mod(_t, HEART) < mod(_t - dt, HEART)) Audio::play("heartbeat", -6);
  _trail.run(clamp(_boss_hp / _boss_max, 0, 1), dt);
}

// While one pip is left.
void SideHud::draw_danger(Draw &d) {
  if (_health == 1) red_rim(d, heartbeat(_t));
}

// Beyond IN_ROW the pips shrink to half and stand in two rows, filled column by column: pip 5 is
// in column 2, in the lower row.
Rect SideHud::pip(int i) const {
  if (_max_health <= HUD::IN_ROW) return {HUD::CORNER + Vec2{HUD::PIP * i, 0}, {18, 18}};
  return {HUD::CORNER + Vec2{HUD::PIP / 2 * (i / 2), 9 * (i % 2)}, {9, 9}};
}
double SideHud::health_width() const { return pip(_max_health - 1).right() + 4 - HUD::CORNER.x; }

void SideHud::draw_health(Draw &d) {
  // The width is halved because the picture is drawn doubled. The 2 added make up for the plate
  // starting 4 pixels further left.
  Texture plate = sprite("hud|plate", {int(health_width() / 2) + 2}, paint_plate);
  d.pic(plate, Rect{HUD::CORNER - Vec2{4, 4}, plate.size() * 2});
  for (int i = 0; i < _max_health; i++) {
    // The last pip changes between its two looks each quarter of a second.
    Pip state = i >= _health ? EMPTY : _health == 1 && int(4 * _t) % 2 == 0 ? LOW : FULL;
    d.pic(sprite("hud|pip", {state}, paint_pip), pip(i));
  }
  for (const Burst &b : _bursts) {
    double t = _t - b.from;
    Vec2 at = pip(b.pip).centre();
    if (t < (b.lost ? .08 : .1)) d.rect(pip(b.pip), {1, 1, 1, b.lost ? 1 : .9});
    // The shards fan out upwards, then the squared term pulls them down: after .3 seconds they are
    // 21 out and about 23 lower.
    for (int k = 0; b.lost && k < 6; k++) { // shards
      double size = t < .3 ? 4 : 2;
      Vec2 p = at + polar(-PI * (.15 + .14 * k), 70 * t) + Vec2{0, 260 * t * t};
      d.rect(
        {round(p - Vec2{size, size} / 2), {size, size}}, fade(k % 2 ? Color("#ffd0d8") : "#ff6a7a", t < .4 ? 1 : .5));
    }
    for (int k = 0; !b.lost && k < 16; k++) // a ring
      d.rect({round(at + polar(TAU * k / 16, 6 + 40 * t) - Vec2{1, 1}), {2, 2}}, fade("#ffb0c0", t < .3 ? .9 : .4));
  }
}

void SideHud::draw_boss(Draw &d) {
  if (_boss_name.empty()) return;
  constexpr double WIDER = 200; // a crowned name is longer than the bar
  d.text(upper(_boss_name), BAR - Vec2{WIDER, 8},
    {.color = {1, .9, .7},
      .align = Ink::CENTRE,
      .width = CELLS * CELL + 2 * WIDER,
      .outline = 6,
      .outline_color = INK,
      .baseline = true});
  Texture frame = sprite("hud|boss_frame", {timed(_boss_name)}, paint_frame);
  d.pic(frame, Rect{BAR - Vec2{26, 6}, frame.size() * 2});

  auto cells = [&](double part) { return int(std::lround(CELLS * clamp(part, 0, 1))); };
  int full = cells(_boss_hp / _boss_max), trail = cells(_trail.shown);
  Ramp life = shades(_boss_name, _boss_tint), lost{"#fff4e0", "#ffd0a0", "#f09060", "#b05030"};
  // Four rows of cells, one colour each from top to bottom, starting one cell below the edge of
  // the trough.
  for (int row = 0; row < 4; row++) {
    double y = BAR.y + CELL * (row + 1);
    d.rect({BAR.x, y, full * CELL, CELL}, life[size_t(row)]);
    if (trail > full) d.rect({BAR.x + full * CELL, y, (trail - full) * CELL, CELL}, lost[size_t(row)]);
  }
  // A notch at each tenth cell, only within the life that is left.
  for (int x = 10; x < full; x += 10) d.rect({BAR.x + x * CELL, BAR.y + CELL, CELL, 4 * CELL}, darken(life[3], .35));

  // Nothing may follow here that is to show without poise.
  if (_poise <= 0) return;
  Vec2 at = BAR + Vec2{0, 24};
  d.rect({at - Vec2{2, 2}, {CELLS * CELL + 4, 6}}, INK);
  // On and off in turns of 90 milliseconds.
  bool flash = _staggered && int(now.live * 1000) / 90 % 2 == 0;
  d.rect({at, {std::round(CELLS * _poise) * CELL, 2}}, flash ? Color() : "#ffc040");
}

void SideHud::draw_result(Draw &d) {
  bool fights = !_boss_name.empty() && !timed(_boss_name); // another one goes on: it hides no ground then
  // With a foe still on the bar the fourth number is 1 in place of 5. A clock on the bar does not
  // shorten it, yet it does lift the text by OVER_BAR.
  double k = _result.empty() ? 0 : envelope(_t - _result_from, 1.2, .4, fights ? 1 : 5, 1);
  if (k <= 0) return;
  d.text(_result, {190, VIEW.y - 190 - (_boss_name.empty() ? 0 : HUD::OVER_BAR)},
    {.color = fade("#ffe0a0", k),
      .align = Ink::CENTRE,
      .width = 900,
      .shadow = {0, 0, 0, k},
      .outline = 6,
      .outline_color = fade(INK, .85 * k)});
}
