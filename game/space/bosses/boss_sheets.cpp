// The great ones as they sleep, turned and broken open; in all that they do; and what is left of them.
#include "game/fx/contact.hpp"
#include "game/space/bosses/boss.hpp"
#include "game/space/sector.hpp"
#include "game/space/space_hud.hpp"

namespace {
constexpr size_t MOST = 6; // states of one that are shown

// Changes the scene to a sector whose arena holds just this boss. The step must come before
// sector() is asked, as the boss is taken from the new scene. Do not keep the reference past the
// next call, which changes the scene again.
SpaceBoss &stage(const char *key, Vec2 ship) {
  tree.change([=] {
    GameState::current_scene = GameState::SPACE_SCENE;
    return make<Sector>([=](Sector &s) { s.system = Value::dict({{"arena", Value::dict({{"boss", key}})}}); });
  });
  tree.advance(STEP);
  sector()->put_ship(ship);
  if (SpaceHud *h = space_hud()) h->visible = false;
  return *as<SpaceBoss>(sector()->boss.get());
}
// Draws twice: the first draw asks for the pictures, waiting lets the jobs that paint them finish,
// and the second shows them.
Image look(Vec2 at, Vec2 size) {
  screen::draw();
  PIX::wait_for_jobs();
  screen::draw();
  return screen::picture().crop({round(to_view(at) - size / 2), size});
}
Image row_of(const std::vector<Image> &all) {
  Image line(0, 0);
  int w = 0, h = 0;
  // Each picture brings a gap of 2 pixels, the last one too: three of 540 make a row 1626 wide.
  for (const Image &i : all) w += i.w + 2, h = max(h, i.h);
  line = Image(w, h);
  double x = 0;
  for (const Image &i : all) line.copy(i, {0, 0, i.w, i.h}, {x, 0}), x += i.w + 2;
  return line;
}

Image asleep() {
  std::vector<Image> lines;
  for (const SpaceBossRow &r : rows<SpaceBossRow>()) {
    std::vector<Image> line;
    SpaceBoss &b = stage(r.key, {0, 130});
    b.t = 3.2;
    auto show = [&](double turn) {
      // A boss with neither jets nor a turn of its own keeps its heading. No step runs between
      // pictures, so the parts must be placed by hand.
      if (r.sheet->jets.size() || r.sheet->turn != 0) b.turn = turn;
      for (BossPart *p : b.parts) b.place(*p);
      line.push_back(look(b.pos, {540, 420}));
    };
    show(0);
    show(2.2);
    // Breaks every other part, so that the third picture shows broken ones beside whole ones; the
    // next loop breaks the rest.
    for (size_t i = 0; i < b.parts.size(); i++)
      if (i % 2 == 0 && b.parts[i]->max_hp > 0) b.parts[i]->break_off();
    show(4.4);
    for (BossPart *p : b.parts)
      if (p->max_hp > 0 && !p->broken) p->break_off();
    show(5.4);
    lines.push_back(row_of(line));
  }
  return contact::column(lines);
}

// Each state as it is about to end, with the ship where it may be struck.
Image states() {
  std::vector<Image> lines;
  GameState::god_mode = true;
  for (const SpaceBossRow &r : rows<SpaceBossRow>()) {
    std::vector<Image> line;
    std::vector<State> seen;
    SpaceBoss &b = stage(r.key, {380, 120});
    for (int i = 0; i < 60 * 80 && line.size() < MOST; i++) {
      tree.advance(STEP);
      for (Foe *f : escorts) f->free();
      sector()->put_ship(b.pos + Vec2{320, 110});
      // Set anew at each step, so that no damage adds up: full for 1500 steps, then two fifths,
      // which brings out what a boss does only when hurt.
      b.hull = (i < 60 * 25 ? 1 : .4) * b.max_hull; // whoever helps the ship
      for (BossPart *p : b.parts)
        if (i == 60 * 25 && p->max_hp > 0) b.part_hit(*p, 1e5, p->pos);
      bool known = std::find(seen.begin(), seen.end(), b._state) != seen.end();
      // A state is pictured once, in its last .3 seconds: an aim of 1.7 seconds shows after about
      // 1.4.
      if (known || b._state_time > .3 || b._state_time < 0 || i < 60) continue;
      seen.push_back(b._state);
      line.push_back(look(mix(b.pos, player_ship()->pos, .7), {900, 560}));
    }
    if (!line.empty()) lines.push_back(row_of(line));
  }
  GameState::god_mode = false;
  return contact::column(lines);
}

Image husks() {
  std::vector<Image> lines;
  for (const SpaceBossRow &r : rows<SpaceBossRow>()) {
    std::vector<Image> line;
    SpaceBoss &b = stage(r.key, {0, 190});
    // Drawn only to have the hull's texture ready for look() below; the picture itself is dropped.
    look(b.pos, {1, 1});
    if (Heading h = b.look(); h.tex) {
      leave_husk(*sector(), b.pos, h);
      for (BossPart *p : b.parts) p->free();
      b.free();
      // The waits add up: the pictures show the wreck after about .1, 4.1, 12.1 and 32.1 seconds,
      // the last one cold but not yet fading.
      for (double secs : {.1, 4., 8., 20.}) {
        for (double t = 0; t < secs; t += STEP) tree.advance(STEP);
        line.push_back(look({}, {480, 330}));
      }
      lines.push_back(row_of(line));
    }
  }
  return contact::column(lines);
}
const Rows<Contact> sheets{{"space_bosses", asleep}, {"space_boss_states", states}, {"husks", husks}};
} // namespace
