/*
 * Runs and draws the cells of a light curtain, one node for each "p" on the map. Whatever touches
 * a cell ends up in _ripple: a shot, a passing body or a hero without the dash raises it, frame
 * lets it sink, and draw turns it into brighter, shaking light. Cells hold no links to each other;
 * they look joined because their patterns are worked out from their places. They enter
 * phase_screens in enter, and screen_ahead finds them there.
 */
#include "game/side/doors/phase_screen.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hero.hpp"
#include "game/services/items.hpp"
#include "game/services/remind.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color VIOLET = "#b898ff", DEEP = "#5a3aa8", WHITE_HOT = "#f2ecff";

const Rows<Legend> here{{"p", "a screen that a dash passes", 0, "", [](Level &l, const Spot &s) {
                           l.add<PhaseScreen>([&](PhaseScreen &p) {
                             p.pos = s.at;
                             // Only a cell with no screen above or below it gets an end piece
                             // there, so a column has one at its top and one at its bottom.
                             p.top_end = l.grid.at(s.cell.x, s.cell.y - 1) != 'p';
                             p.bottom_end = l.grid.at(s.cell.x, s.cell.y + 1) != 'p';
                           });
                         }}};

void tell() {
  remind(GameState::has_ability("dash")
      ? "The light swallows shots. A dash goes through."
      : "The light swallows shots. The Phase Dash would go through. " + GameState::where_found("dash"));
}
} // namespace

bool screen_ahead(Vec2 from, double way) {
  // One box around the body at the start and at the end, so a screen in between counts too. From x
  // 100 with way 60 it spans 91 to 169; a negative way reaches left.
  Rect passes = join({from - Vec2{9, 14}, {18, 28}}, {from + Vec2{way - 9, -14}, {18, 28}});
  for (PhaseScreen *s : phase_screens)
    if (s->rect().meets(passes)) return true;
  return false;
}

void PhaseScreen::enter() {
  phase_screens.join(*this);
  shapes = {Shape::box(TILE, TILE)};
  PFX::light(*this, 44, VIOLET, .16);
}

void PhaseScreen::phased() {
  // Repeated calls keep _ripple near 1, so the sparkle comes on entry and not again until about
  // .22 seconds without a call.
  if (_ripple < .6) play({.sparkle = {6, 14, 0, VIOLET}}, pos);
  _ripple = 1;
}

void PhaseScreen::take_hit(const Impact &hit) {
  play({.sparks = {3, 70, 60, VIOLET}}, hit.at);
  _ripple = max(_ripple, .35);
  if (hit.from_player) tell();
}
void PhaseScreen::step(double) { // who walks into it without the means hears of them, too
  constexpr double NEAR = 12;
  Node *p = hero();
  if (!p || GameState::has_ability("dash") || !rect().grow(NEAR).has(p->pos)) return;
  if (_ripple <= 0) tell(); // once for each time that he comes
  // Holding it up while he stays near is what keeps tell quiet; after he leaves, it takes about
  // .19 seconds to sink to 0.
  _ripple = max(_ripple, .35);
}

// What moves in it goes by its place in the room, so that a column of cells is one curtain.
void PhaseScreen::draw(Draw &d) {
  double t = now.live + mod(.011 * pos.x, TAU), pulse = .5 + .5 * std::sin(2.2 * t);
  d.rect({-16, -16, 32, 32}, fade(DEEP, .3 + .18 * _ripple));
  for (int i = 0; i < 8; i++) {
    double a = .25 + .25 * std::sin(3 * t + 2.1 * i + .05 * pos.y) + .4 * _ripple;
    double x = std::round(-14 + 4 * i + 3 * _ripple * std::sin(9 * t + 1.7 * i));
    d.rect({x, -16, 1, 32}, fade(VIOLET, clamp(a, .08, .9)));
  }
  for (int i = 0; i < 3; i++) {
    // Subtracting pos.y makes a band run down through the cells without a jump. At a sum of 50,
    // the cell at y 16 draws it at -14, which is 2 in the room; the cell at 48 gets -46 and skips
    // it.
    double y = std::floor(mod(46 * t + 37 * i - pos.y, 96.)) - 48;
    if (y >= -16 && y < 16) d.rect({-15, y, 30, 2}, fade(WHITE_HOT, .22 + .2 * pulse));
  }
  for (bool top : {true, false}) {
    if (!(top ? top_end : bottom_end)) continue;
    double y = top ? -16 : 12;
    d.rect({-16, y, 32, 4}, "#2a2238").rect({-16, y, 32, 1}, "#4a4060");
    for (int i = 0; i < 4; i++)
      d.rect(
        {-13. + 8 * i, y + 1, 4, 2}, fade(mix(VIOLET, WHITE_HOT, .6 * _ripple), .75 + .25 * std::sin(4 * t + 1.3 * i)));
  }
}
