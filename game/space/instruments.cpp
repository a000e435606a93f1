// Where everything is: arrows at the view's edge, the radar, the speed, and how far the split drive is.
#include "game/fx/pix.hpp"
#include "game/services/controls.hpp"
#include "game/services/message_log.hpp"
#include "game/space/maps/chart.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/sky/star.hpp"
#include "game/space/space_hud.hpp"

namespace {
// FACE / RANGE is .016: what is 1000 pixels away lies 16 from the radar's middle, and what is 3500
// away lies on its edge.
constexpr double RANGE = 3500, FACE = 56, DIAL = 38, MARGIN = 12; // of the radar: how far it sees, and its radius
constexpr Vec2 RADAR{VIEW.x - FACE - MARGIN, VIEW.y - FACE - MARGIN}, SPEED{RADAR.x - FACE - DIAL - 14, RADAR.y + 12};
constexpr Rect DIALS{RADAR.x - 156, RADAR.y - 66, VIEW.x - RADAR.x + 156, VIEW.y - RADAR.y + 66};
// With y pointing down, the dial starts at 144 degrees, lower left, and runs clockwise over the
// top through 252 degrees to the lower right.
constexpr double DIAL_FROM = .8 * PI, DIAL_ROUND = 1.4 * PI;
constexpr double SPLIT_TOP = 120, SPLIT_HALF = 130; // of its words: their line, how far they reach to each side
constexpr double BORDER = 40;                       // from the view's edge to an arrow
constexpr int ARROWS = 16;                          // directions
constexpr Color COURSE = "#7cf29a", MINE = "#7cf29a", FOE_BLIP = "#ff5555", FRIEND_BLIP = "#7fe09a";
constexpr Color SPLIT = "#8ad8ff", BOOSTING = "#ffb347";
constexpr Color DEEP{.03, .07, .11, .85}, SHALLOW{.05, .11, .16, .85};

// Numbers: colour, direction. With a shaft: so small a triangle seems to point with any of its corners.
Canvas paint_arrow(const int *k) {
  Color c = unpack(k[0]);
  double turn = TAU * k[1] / ARROWS;
  return Canvas(paint(15, 15,
                  [&](int x, int y) -> Rgba {
                    // Turns the pixel back by the arrow's direction, so that the shape below need
                    // only be described pointing right, from the middle pixel 7, 7.
                    Vec2 q = Vec2{x - 7., y - 7.}.turned(-turn);
                    // The head narrows toward its tip: 4.2 to each side at x = 1, and at least .6
                    // so that the tip doesn't vanish between pixels.
                    bool head = q.x >= .4 && q.x <= 6.2 && abs(q.y) <= max((6.2 - q.x) * .8, .6);
                    bool shaft = q.x < .4 && q.x > -5.6 && abs(q.y) < 1.2;
                    if (!head && !shaft) return {};
                    // Light comes from the upper left whichever way the arrow points: the pixel's
                    // side of the axis is turned back into the view and compared with that
                    // direction. Pointing right, the upper half is lit.
                    bool lit = dot(Vec2{0, q.y}.turned(turn), {-.6, -.8}) > 0;
                    return to8(lit ? lighten(c, .25) : darken(c, .25));
                  }))
    .outline(INK);
}
Canvas paint_place(const int *k) {
  Color c = unpack(*k);
  return Canvas(5, 5).rect(1, 2, 3, 1, c).rect(2, 1, 1, 3, c).set_px(2, 2, lighten(c, .5)).outline(INK);
}
Canvas paint_ship(const int *k) {
  Color c = unpack(*k);
  return Canvas(4, 4).rect(1, 1, 2, 2, c).set_px(1, 1, lighten(c, .5)).outline(INK);
}
Canvas paint_radar(const int *) {
  return Canvas(paint(59, 59,
                  [](int x, int y) -> Color {
                    double d = std::hypot(x - 29, y - 29);
                    if (d > 28.5) return {0, 0, 0, 0};
                    if (d > 26.5) return d > 27.5 ? "#7fc0e8" : Color("#2a5878");
                    // The inner ring is at half the range: 14 pixels of art are 28 on the view,
                    // which stand for 1750 in space.
                    if (abs(d - 14) < .5 || (d < 26 && (x == 29 || y == 29))) return {.3, .5, .65, .6};
                    return d < 14 || (d < 22.4 && PIX::dither(x, y) > .5) ? SHALLOW : DEEP;
                  }))
    .outline(INK);
}
Canvas paint_dial(const int *) {
  return Canvas(paint(47, 47,
                  [](int x, int y) -> Color {
                    // The angle is counted from the dial's start, so that ticks and band can be
                    // compared with DIAL_ROUND directly.
                    double d = std::hypot(x - 23, y - 23), a = mod(std::atan2(y - 23, x - 23) - DIAL_FROM, TAU);
                    if (d > 22.5) return {0, 0, 0, 0};
                    if (d > 21.5) return "#2a5878";
                    // Eight ticks, 36 degrees apart. The angle times d is a length along the arc,
                    // which keeps a tick equally thick from its inner to its outer end.
                    for (int i = 0; i < 8 && d > 14.5 && d < 17.5; i++)
                      if (abs(turn_between(a, DIAL_ROUND * i / 7)) * d < .6) return {1, 1, 1, .6};
                    if (abs(d - 19) < 1.1 && a <= DIAL_ROUND) {
                      // The band changes colour at two thirds, which is where the needle stands at
                      // top speed, since draw_dial lets the full dial mean 1.5 times that. Change
                      // one only with the other.
                      Color band = a < DIAL_ROUND * 2 / 3 ? Color("#5aa8e0") : "#ff9a3a";
                      return d < 19 ? darken(band, .3) : band;
                    }
                    return d < 15.4 || PIX::dither(x, y) > .3 ? DEEP : SHALLOW;
                  }))
    .outline(INK);
}

// HUD art is drawn at double size, so everything is snapped to even pixels: 7.9, 5 becomes 6, 4.
// Otherwise neighbouring pieces would be half an art pixel apart.
Vec2 grid(Vec2 v) { return floor(v / 2) * 2; } // whole pixels of the HUD's art
// Half the size is floored before it is doubled, so a texture 17 wide starts 16 to the left of the
// middle and stays on the grid.
void art(Draw &d, const Texture &t, Vec2 middle) {
  d.pic(t, Rect{grid(middle) - floor(t.size() / 2) * 2, t.size() * 2});
}
void arrow(Draw &d, Vec2 at, double turn, Color c) {
  // The nearest of the 16 directions: 100 degrees is 4.4 steps and becomes 4. The mod is for turns
  // that round up to a full circle, where 16 has to be 0.
  int way = mod(int(std::lround(turn / TAU * ARROWS)), ARROWS);
  art(d, sprite("space hud|arrow", {pack(c), way}, paint_arrow), at);
}
// Ten pixels are a kilometre, cut off, not rounded: 2608 gives 260 km.
std::string km(double pixels) { return format("%d km", {int(pixels / 10)}); }
Ink small(Color c) {
  return {.size = 10, .color = c, .align = Ink::CENTRE, .outline = 2, .outline_color = fade(INK, c.a)};
}
} // namespace

// In the middle, or beside a panel that reaches that far.
Vec2 SpaceHud::split_at() const { return {max(VIEW.x / 2, state_panel().right() + SPLIT_HALF), SPLIT_TOP}; }

bool SpaceHud::covers(Rect r) const {
  // Only the first _signs boxes count, those of the HUD itself. Ships, arrows and names, which are
  // appended to _taken later, are for placing labels and cover nothing here.
  return std::any_of(_taken.begin(), _taken.begin() + long(_signs), [&](const Rect &t) { return t.meets(r); });
}

// What names have to leave free.
void SpaceHud::take_places() {
  // Starts the list anew. The dials and the state panel have to stay the first two: draw_ways
  // skips them by position when it gathers the words that arrows avoid.
  _taken = {DIALS, state_panel(), MessageLog::panel_rect()};
  if (_boss_seen > 0) _taken.push_back(boss_box());
  for (Control *c : {_prompt, _banner, _card}) {
    // What has nearly faded out or has nothing to say keeps no place.
    if (c->alpha < .05 || (c->text.empty() && c->runs.empty())) continue;
    Rect r = c->in_view();
    // The width of the laid text with 6 pixels to each side, not that of the control, which may be
    // far wider than its words.
    double w = c->laid.text.x + 12;
    _taken.push_back({r.centre().x - w / 2, r.y, w, r.h});
  }
  if (player_ship()->split) _taken.push_back({split_at() - Vec2{SPLIT_HALF, 32}, Vec2{2 * SPLIT_HALF, 52}});
  // All boxes up to here are what covers() looks at, so a new panel has to be added above this
  // line.
  _signs = _taken.size();
  if (SpaceBody *b = sector()->boss.get()) // nor the ship while it fights, or him
    for (SpaceBody *s : {static_cast<SpaceBody *>(player_ship()), b})
      _taken.push_back(Rect{::to_view(s->pos), {}}.grow(s == b ? 60 : 30));
}

// Arrows at the edge, for all places out of view, all finds and a boss. Their names stand further in, none over
// another.
void SpaceHud::draw_ways(Draw &d, const PlayerShip &p) {
  Sector &s = *sector();
  Rect panel = state_panel();
  // A copy of the boxes as they are now; _taken itself grows with arrows and names further down.
  const std::vector<Rect> words(_taken.begin() + 2, _taken.end()); // the messages first, and a prompt above them
  auto over_words = [&](Vec2 &at) {                                // or under them, if they stand at the upper edge
    // One pass in order: each box tests the point where the boxes before it have left it, and no
    // earlier box is asked again.
    for (const Rect &r : words)
      if (r.w > 0 && r.grow(14).has(at)) at.y = r.y < 60 ? r.bottom() + 24 : r.y - 24;
  };
  struct Way {
    Vec2 at, dir;
    std::string text;
    Color color;
    bool course;
  };
  std::vector<Way> all;
  auto add = [&](Vec2 place, const std::string &name, Color c, bool course = false) {
    // The direction is taken from the middle of the view, not from the ship, while the kilometres
    // in the text are the ship's distance.
    Vec2 off = (place - s.view->centre()) * s.view->zoom;
    if (Rect({}, VIEW).grow(-BORDER).has(VIEW / 2 + off)) return;
    Vec2 dir = unit(off);
    // How far one can go in that direction until the first of the two borders is met. Straight
    // right, the second quotient is huge thanks to the .001, which also prevents a division by
    // zero, and the first one decides.
    double reach = min((VIEW.x / 2 - BORDER) / max(abs(dir.x), .001), (VIEW.y / 2 - BORDER) / max(abs(dir.y), .001));
    Vec2 at = VIEW / 2 + dir * reach;
    over_words(at);
    if (panel.grow(20).has(at)) at.y = panel.bottom() + 24;
    if (at.x > DIALS.x - 12 && at.y > DIALS.y - 30) {
      // An arrow in the dials' corner that came from the right edge moves up above them; one on
      // the lower edge moves to their left, where it may meet words again and has to be checked
      // once more.
      if (at.y < VIEW.y - BORDER - 1) {
        at.y = DIALS.y - 32; // over the way to the jump point
      } else {
        at.x = DIALS.x - 80;
        over_words(at);
      }
    }
    all.push_back({at, dir, name.empty() ? "" : name + "  " + km(distance(place, p.pos)), c, course});
  };
  for (Location *l : s.places) add(l->pos, l->name(), s.course == l ? COURSE : l->color(), s.course == l);
  const Sector::Found *next = nullptr; // many are unknown at first: only the nearest of them has words
  for (const Sector::Found &f : s.found)
    if (!f.known && (!next || distance(f.at, p.pos) < distance(next->at, p.pos))) next = &f;
  for (const Sector::Found &f : s.found)
    add(f.at, f.known ? f.name : &f == next ? "Unknown contact" : "", f.known ? Color("#c8b0ff") : "#9a9aae");
  if (SpaceBody *b = s.boss.get()) add(b->pos, b->known_as(), "#ff5a4a");

  // All arrows are drawn and take their places before the first name is set, so that a name also
  // avoids the arrows that come after its own.
  for (const Way &w : all) {
    arrow(d, w.at + w.dir * 4, angle(w.dir), w.color);
    _taken.push_back(Rect{w.at + w.dir * 4, {}}.grow(11));
  }
  for (Location *l : s.places)
    if (Rect r = name_box(*l); r.w > 0) _taken.push_back(r);
  for (Star *sun : stars)
    if (Rect r = sun->name_box(); r.w > 0) _taken.push_back(r);
  for (const Way &w : all) {
    if (w.text.empty()) continue;
    // Further tries step inward: 15 pixels down per line in the upper half of the view, up in the
    // lower half.
    double wide = text_width(w.text, 10), down = w.at.y < VIEW.y / 2 ? 15 : -15, side = wide / 2 + 20;
    Vec2 from = w.at - w.dir * 26;
    // At the left and right edges the text begins 14 pixels beside the arrow, however long it is;
    // centred on it, a long name would run out of view.
    if (w.at.x <= BORDER + 1) from.x = w.at.x + 14 + wide / 2;
    if (w.at.x >= VIEW.x - BORDER - 1) from.x = w.at.x - 14 - wide / 2;
    std::vector<Rect> tries;
    for (auto [x, y] : {std::pair{0., 0}, {0., 1}, {0., 2}, {-side, 0}, {side, 0}, {-side, -1}, {side, -1}, {-side, 1},
           {side, 1}, {0., 3}, {0., 4}, {0., 5}, {0., 6}, {0., 7}, {0., 8}, {0., 9}})
      tries.push_back(Rect{round(from + Vec2{x - wide / 2, y * down - 5}), {wide, 10}}.grow(2));
    // Each box that is hit costs 1, leaving the view costs 9: a name rather lies on up to eight
    // others than be cut off. place_label also adds the chosen box to _taken, for the names that
    // follow.
    size_t spot = place_label(tries, _taken, [](Rect r) { return common(r, Rect({}, VIEW).grow(-4)) == r ? 0 : 9.; });
    if (w.course) d.rect(tries[spot].grow(3), COURSE);          // a frame: many worlds are green themselves
    d.rect(tries[spot].grow(1), fade(INK, w.course ? 1 : .85)); // or nobody could read it over a bright world
    d.text(w.text, tries[spot].at() + Vec2{2, 2},
      {.size = 10, .color = lighten(fade(w.color, .95), .35), .outline = 2, .outline_color = fade(INK, .8)});
  }
}

void SpaceHud::draw_radar(Draw &d, const PlayerShip &p) {
  constexpr double RIM = FACE - 3;
  art(d, sprite("space hud|radar", {}, paint_radar), RADAR);
  // Both painters read only the colour. The second number tells places and ships of the same
  // colour apart, since they share one sprite name.
  auto blip = [&](Vec2 at, Color c, Paints shape) {
    art(d, sprite("space hud|blip", {pack(c), shape == paint_ship}, shape), RADAR + at);
  };
  // Places out of range are held at the rim, so one always sees where they lie: 10000 pixels away
  // would be 160 from the middle and is drawn at 53. Ships beyond about 3375 are left out instead.
  for (Location *l : sector()->places)
    blip(toward({}, (l->pos - p.pos) * (FACE / RANGE), RIM), l->color(), paint_place);
  for (auto [group, c] : {std::pair{&friends, FRIEND_BLIP}, {&foes, FOE_BLIP}})
    for (SpaceBody *b : *group)
      if (Vec2 off = (b->pos - p.pos) * (FACE / RANGE); off.length() < RIM + 1) blip(off, c, paint_ship);
  // Where it drifts.
  if (Vec2 drift = p.velocity / max(p.stats.max_speed, 1); drift.length() > .05) {
    Vec2 tip = toward({}, drift, 1.5) * (.6 * FACE);
    int n = int(tip.length() / 2);
    // A dot every 4 pixels, from 4 outward. At top speed the line is 33.6 long, n is 16 and there
    // are seven dots before the thicker tip.
    for (int i = 2; i < n; i += 2) d.rect({grid(RADAR + tip * i / n), Vec2{2, 2}}, {1, .85, .4, .8});
    d.rect({grid(RADAR + tip) - Vec2{2, 2}, Vec2{4, 4}}, {1, .85, .4, .95});
  }
  arrow(d, RADAR, p.turn, MINE);

  if (double far = sector()->to_jump_point(); GameState::jump_rating() > 0 && far > 0)
    d.text("Jump point  " + km(far), {RADAR.x, DIALS.y - 14}, small({.5, 1, .83, .75}));
}

void SpaceHud::draw_dial(Draw &d, const PlayerShip &p) {
  bool cruises = p.split == PlayerShip::CRUISING;
  double speed = p.velocity.length(), top = p.stats.max_speed;
  // The 1 is tolerance, or the dial would flicker between its two states at exactly top speed.
  bool boosts = speed > top + 1;
  Color c = cruises ? SPLIT : boosts ? BOOSTING : MINE;
  art(d, sprite("space hud|dial", {}, paint_dial), SPEED);
  // At top speed this is two thirds, the start of the orange part. While cruising the needle
  // simply stands at the end.
  double part = cruises ? 1 : clamp(speed / max(1.5 * top, 1), 0, 1);
  for (int i = 0; i < 15; i++)
    d.rect({grid(SPEED + polar(DIAL_FROM + DIAL_ROUND * part, 2 * i)), Vec2{2, 2}}, i < 2 ? darken(c, .3) : c);
  d.rect({grid(SPEED) - Vec2{4, 4}, Vec2{8, 8}}, INK).rect({grid(SPEED) - Vec2{2, 2}, Vec2{4, 4}}, c);
  d.text(
    number(std::round(speed / 10)), SPEED + Vec2{0, 6}, {.align = Ink::CENTRE, .outline = 4, .outline_color = INK});
  d.text(cruises ? "km/s  SPLIT" : boosts ? "km/s  BOOST" : "km/s", SPEED + Vec2{0, 26}, small({1, 1, 1, .8}));
}

void SpaceHud::draw_split(Draw &d, const PlayerShip &p) {
  constexpr double WIDE = 200;
  if (sector()->scripted) return; // it departs: no key does anything
  const Vec2 middle = split_at();
  auto words = [&](const std::string &text, double y, int size, Color c) {
    d.text(text, middle + Vec2{0, y},
      {.size = size, .color = c, .align = Ink::CENTRE, .outline = size / 5, .outline_color = fade(INK, c.a)});
  };
  if (p.split == PlayerShip::SPOOLING) {
    Vec2 at = grid(middle - Vec2{WIDE / 2, 0});
    words("SPOOLING SPLIT DRIVE", -28, 20, "#bfe8ff");
    d.rect({at - Vec2{2, 2}, {WIDE + 4, 12}}, INK).rect({at, {WIDE, 8}}, "#10203a");
    // Filled in steps of 2 pixels, the size of the art's own: a spool of .333 gives 66 of 200.
    d.rect({at, {2 * std::floor(WIDE / 2 * p.spool), 8}}, SPLIT);
  } else if (p.split == PlayerShip::CRUISING) {
    words("SPLIT", -26, 30, {.75, .9, 1, .75 + .25 * std::sin(5 * _t)});
    words(Controls::text(Controls::pick("{split_drive} or {down} to drop out  ·  {turn} to steer",
            "{split_drive} or stick down to drop out  ·  stick to steer")),
      8, 10, {1, 1, 1, .7});
  }
}
