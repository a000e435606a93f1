/*
 * Draws windows that look out into space, and what goes by behind them. The window kind at the end
 * of the namespace ties a painted frame to look_into_space, which sets up the layers of stars and
 * adds one Passing for each window. A Passing then lives on its own: frame counts down the waits
 * and moves a ship and sometimes a body along, while draw only reads that state and places things
 * by it, shifted a little with the camera. The window with the largest area also gets a planet, in
 * a colour that depends on the room's id.
 */
#include "game/side/props/space_window.hpp"
#include "game/fx/fx.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
using PIX::noise;

namespace {
const Ramp STEEL{"#0c1016", "#1a2028", "#2c3440", "#46505e", "#68737e", "#98a2aa"};

// Numbers: width and height of the opening.
Canvas frame(const int *k) {
  int w = k[0], h = k[1];
  // Panes are near 112 wide but always fit evenly: an opening of 300 gets three of 100. The max
  // keeps narrow ones, which would round to 0, at a single pane.
  double pane = w / max(1., std::round(w / 112.));
  return Canvas(paint(w + 2 * RIM, h + 2 * RIM + SILL, [=](int px, int py) -> Color {
    int x = px - RIM, y = py - RIM, right = w + 2 * RIM - 1;
    if (x >= 0 && x < w && y >= 0 && y < h) {
      // Posts lie across the seams between panes, and the x limits keep them off the two sides.
      // The transom, about a third of the way down, comes only with a height of 160 or more.
      double across = mod(double(x), pane), bar = y - .34 * h;
      bool post = (across < 2 || across > pane - 2) && x > 2 && x < w - 3, transom = h >= 160 && abs(bar) < 2;
      if (post || transom) return STEEL[(post && across < 1) || (transom && bar < -1) ? 4 : 2];
      // Slanting streaks, one broad and one thin, that repeat every 150 pixels. They are faint
      // enough for the stars to show through.
      if (double glare = mod(x + .6 * y, 150.); glare < 6 || (glare > 14 && glare < 16)) return {.7, .85, 1, .07};
      return {0, 0, 0, x < 3 || y < 3 ? .35 : 0};
    }
    // Asked before the sides, so that the sill runs the full width, corners included.
    if (int sill = y - h; sill >= 0) {
      if (sill == 3 && px > 3 && px < right - 3 && px / 5 % 2 == 0) return "#b87a1a";
      return STEEL[px == 0 || px == right ? 0 : sill == 0 ? 5 : sill < 9 ? 3 : 1];
    }
    // From here the first match wins: the dark outline, then the bright line inside it, then the
    // shaded right side. Moving a line changes the corners.
    if (px == 0 || py == 0 || px == right) return STEEL[0];
    if (px == 1 || py == 1) return STEEL[5];
    if (px > right - 3) return STEEL[1];
    if (x >= w) return STEEL[2];
    if (px >= 5 && py >= 5) return STEEL[1]; // the dark inner edge
    // One every 24 pixels along the third line in from the top and the left.
    bool rivet = (px == 3 || py == 3) && (px + py) % 24 == 3;
    return STEEL[rivet ? 5 : px < 3 || py < 3 ? 4 : 3];
  }));
}

struct FarStars : Scenery { // a thin layer of them, nearer than the rest
  void build() override {
    for (int i = 0; i < num("count"); i++) {
      int x = dice(0, w - 1), y = dice(0, h - 1);
      // One draw decides both brightness and size, so only the brightest, about one in seven, get
      // four faint arms.
      double b = rng.real();
      Color c = fade(color("tint"), .4 + .6 * b);
      set_px(x, y, c);
      if (b > .85)
        for (Vec2 o : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) set_px(x + int(o.x), y + int(o.y), fade(c, .35));
    }
  }
};

Canvas paint_body(const int *) { // in a suit, without a helmet
  Canvas c(24, 38, {1, 1});
  constexpr Color DARK = "#1e2630", SUIT = "#38485a", LIT = "#566a7e", SKIN = "#9a6e52", SHADED = "#6a4a3a";
  // The legs go first and the trunk last, so that the suit covers where they join; the arms are
  // then laid over it.
  c.line({13, 22}, {17, 28}, DARK, 3).line({17, 28}, {15, 34}, DARK, 3).line({9, 22}, {7, 33}, SUIT, 3);
  c.rect(6, 33, 3, 2, "#14181c").rect(14, 34, 3, 2, "#14181c");
  c.disc(11, 5, 4, SKIN).rect(9, 3, 3, 2, "#c09070").rect(8, 1, 6, 2, "#2a1e18").set_px(13, 7, SHADED);
  c.rect(7, 10, 9, 12, SUIT).rect(7, 10, 3, 12, LIT).rect(15, 10, 1, 12, DARK).rect(7, 14, 9, 2, "#d0782a");
  c.line({6, 11}, {2, 19}, LIT, 2)
    .line({2, 19}, {1, 23}, SKIN)
    .line({16, 11}, {20, 16}, SUIT, 2)
    .line({20, 16}, {21, 20}, SHADED);
  return c.outline("#06070a");
}

// The Gate looks down on a white city, as large as its world.
bool on_calder(const RoomLook &look) { return look.id.starts_with("meridian_gate"); }

Color planet_of(const RoomLook &look) {
  struct Tint {
    const char *stations;
    Color color;
  };
  constexpr Tint TINTS[] = {
    {"halcyon derelict", "#c87040"}, {"bastion", "#8a70d0"}, {"meridian", "#40a080"}, {"concord", "#90b8e0"}};
  // Has to come before the table, where the same id would match "meridian".
  if (on_calder(look)) return "#c4d0c0";
  // Only the part before the first underscore counts. An id without one is compared whole.
  for (auto [stations, tint] : TINTS)
    if (among(look.id.substr(0, look.id.find('_')), stations)) return tint;
  return "#6080c0";
}

void look_into_space(Level &l, const std::vector<WindowBox> &all) {
  Color planet = planet_of(l.look);
  auto stars = [](int w, int h, double scroll, int count, Color tint) {
    return LayerSpec{.gen = "far_stars",
      .w = w,
      .h = h,
      .scroll = {scroll, scroll},
      .keys = {{"count", count}, {"tint", tint}},
      .wall = true};
  };
  // What is further away scrolls less: .04 for the backdrop, .14 and .3 for the two layers of
  // stars. That gives the depth when the camera moves.
  look_through(l, all,
    {{.gen = "space",
       .w = 512,
       .h = 256,
       .scroll = {.04, .04},
       .keys = {{"deep", Color("#05060c")}, {"nebula", mix("#2a3a6a", planet, .25)}},
       .wall = true},
      stars(192, 160, .14, 26, "#e8ecff"), stars(224, 192, .3, 12, "#fff4e0")});
  auto area = [](const WindowBox &o) { return o.box.w * o.box.h; };
  // Needs at least one window. Among equals the first one wins, as only a larger area replaces it.
  const WindowBox *largest = &all[0];
  for (const WindowBox &o : all)
    if (area(o) > area(*largest)) largest = &o;
  for (const WindowBox &o : all)
    l.add<Passing>([&](Passing &p) {
      // Compares addresses, so both loops have to go over `all` by reference; with copies no
      // window would match.
      p.box = o.box, p.drift = o.drift, p.has_planet = &o == largest;
      if (p.has_planet)
        p.planet = layer_picture({.gen = "planet",
                                   .w = 160,
                                   .h = 160,
                                   .keys = {{"color", planet}, {"deep", Color("#05060c")}, {"city", on_calder(l.look)}},
                                   .seed = int(l.look.seed & 255)},
          "planet");
    });
}
const Rows<Art> art_here{{"far_stars", "", art<FarStars>}};
const Rows<WindowKind> here{{"space", frame, look_into_space}};
} // namespace

// What passes. Its dice are those of drawing: no two visits are alike.

bool Passing::Pass::go(double dt, double secs) { // true once it has gone by
  if (at >= 0) at += dt / secs;
  if (at <= 1) return false;
  at = -1;
  return true;
}
// Sets the wait to 0 as well, so frame has to draw a new one once the ship is gone.
void Passing::show_ship(double at) {
  _ship = {at, 0, fx_rnd.real(.15, .7), 0, fx_rnd.chance(.5) ? 1 : -1, int(fx_rnd.whole(16, 26))};
}
void Passing::show_body(double at) {
  _body = {at, 0, fx_rnd.real(.3, .6), fx_rnd.real(0, TAU), fx_rnd.chance(.5) ? 1 : -1};
}

void Passing::enter() {
  z = -1;
  space_window.join(*this);
  // Shorter than the later waits, so that somebody who has just come in soon sees something.
  _ship.wait = fx_rnd.real(4, 25), _body.wait = fx_rnd.real(20, 50);
}
void Passing::frame(double dt) {
  // The wait only runs while no ship is out, since the second half isn't evaluated otherwise.
  if (_ship.at < 0 && (_ship.wait -= dt) <= 0) show_ship();
  // Wider windows take longer, so the speed stays much the same: 280 pixels take 24 seconds.
  if (_ship.go(dt, box.w / 14 + 4)) _ship.wait = fx_rnd.real(25, 70);
  // Without drift only ships pass; the body's wait doesn't even run.
  if (!drift) return;
  if (_body.at < 0 && (_body.wait -= dt) <= 0) show_body();
  if (_body.at >= 0) _body.spin += .35 * _body.dir * dt;
  if (_body.go(dt, 32)) _body.wait = fx_rnd.real(70, 150);
}

// The further off, the more it stays where it is while he walks by.
void Passing::draw(Draw &d) {
  if (!camera()) return;
  Vec2 off = camera()->centre() - box.centre();
  // Held to .6 of the window, so that things don't slide without end when the camera is far away.
  off = {clamp(off.x, -.6 * box.w, .6 * box.w), clamp(off.y, -.6 * box.h, .6 * box.h)};
  // Keeps what follows inside the opening. The bare within() at the end has to undo it, so there
  // must be no return in between.
  d.within({}, 1, box);
  // The picture may not be ready for the first frames; until then there is just no planet. In
  // narrow windows its middle stays 60 pixels from the right side: at a width of 160 it moves
  // right by 20, not 35.
  if (planet && planet->ready())
    d.pic(planet->tex,
      round(box.centre() + Vec2{min(.22 * box.w, .5 * box.w - 60), -.12 * box.h} + off * .3 - planet->tex.size() / 2));
  if (_ship.at >= 0) draw_ship(d, off * .08);
  if (_body.at >= 0) {
    // Going left, the same progress is run backwards. The way begins and ends 60 pixels outside
    // the window, so the body never pops up in view.
    double k = _body.dir > 0 ? _body.at : 1 - _body.at;
    Vec2 at = box.at() + Vec2{-60 + (box.w + 120) * k, box.h * _body.high + 14 * std::sin(TAU * _body.at)} + off * .15;
    Texture body = sprite("drifting_body", {}, paint_body);
    // Half its size back from the point, so that it turns about its own middle.
    d.place(round(at), _body.spin).pic(body, floor(body.size() / -2), {.78, .8, .9}).place();
  }
  d.within();
}
void Passing::draw_ship(Draw &d, Vec2 shift) const {
  double k = _ship.dir > 0 ? _ship.at : 1 - _ship.at, t = now.live;
  // The trail flickers between 6, 9 and 12 pixels, changing twelve times a second.
  int n = _ship.length, trail = 6 + 3 * (int(12 * t) % 3);
  Vec2 p = round(box.at() + Vec2{-40 + (box.w + 80) * k, box.h * _ship.high} + shift);
  // Parts are given for a ship that flies right, and mirrored within its length for the other way:
  // with n = 20 a nose at x = 18, 2 wide, lands at 0.
  auto part = [&](double x, double y, double w, double h, Color c) {
    d.rect({p.x + (_ship.dir > 0 ? x : n - x - w), p.y + y, w, h}, c);
  };
  constexpr Color HULL = "#202634", EDGE = "#6a7690";
  part(-trail, 1, trail, 1, fade("#4a8aff", .45)), part(-trail / 2, 1, trail / 2, 1, fade("#8ab8ff", .7));
  part(-1, 0, 1, 3, "#bfe0ff"), part(0, 0, n - 2, 3, HULL), part(n - 2, 1, 2, 1, HULL);
  part(0, -1, n - 3, 1, EDGE), part(n - 3, 0, 1, 1, EDGE), part(2, -3, 4, 2, HULL), part(2, -3, 3, 1, EDGE);
  for (int x = 7; x < n - 3; x += 3) part(x, 1, 1, 1, fade("#ffe0a0", .85));
  // The red light is on for half of every second, the green one for two thirds of a second in
  // every two, so they drift in and out of step.
  if (int(2 * t) % 2 == 0) part(n - 1, 1, 1, 1, "#ff4a3a");
  if (int(1.5 * t + .5) % 3 == 0) part(3, -4, 1, 1, "#6aff8a");
}
