/*
 * Turns an Npc into pictures: the words of his name give a role, the hash of his own line a seed,
 * and his clock a pose and a step. These numbers go to a painter in the order in which Moment
 * reads them, so figure, face and sheet must all keep to it. Painters build bodies from part and
 * arm, which hold the shading and the joints.
 */
#include "game/side/people/alien.hpp"
#include "game/fx/contact.hpp"
#include "game/services/lang.hpp"

namespace {
// Upper rows win over lower ones, whatever the order of the words in the name. A role must be in
// ROLES too, or role_of would answer an index past its end.
const struct {
  const char *words, *role;
} KNOWN[] = {{"kid child little", "kid"}, {"junior novice student apprentice", "junior"},
  {"old elder grandmother grandfather", "old"}, {"guard sentry soldier", "guard"},
  {"warden canal ferryman boatman", "warden"}, {"priest priestess oracle seer", "priest"},
  {"provost herald steward liaison envoy", "herald"}, {"scribe archivist keeper clerk librarian", "scribe"},
  {"farmer gleaner reaper herder", "farmer"}, {"brewer tapster", "brewer"}, {"cook baker", "cook"},
  {"painter", "painter"}, {"potter weaver carver", "maker"}, {"night", "night"}, {"docking officer pilot", "officer"},
  {"observer surveyor watcher", "observer"}, {"broom", "sweeper"}, {"duster", "duster"}};

int seed_of(const Npc &n) { return int(hash(n.own_line.empty() ? "nobody" : n.own_line) % 64); }
int role(const Npc &n) { return ALIEN::role_of(LANG::speaker(LANG::strip(n.own_line))); }
} // namespace

int ALIEN::role_of(std::string_view speaker) {
  std::vector<std::string> words = split(replace(replace(lower(std::string(speaker)), "'", " "), "-", " "), " ");
  for (auto &row : KNOWN)
    for (const std::string &word : words)
      if (!word.empty() && among(word, row.words))
        return int(std::find(std::begin(ROLES), std::end(ROLES), std::string_view(row.role)) - ROLES);
  return 0;
}

// The shape goes on an empty canvas first, so its edges don't depend on what lies beneath, and its
// own colours are dropped. Light is tested before dark: a 3 x 3 square gets 5 light pixels, 3 dark
// and 1 of c, and a line one pixel wide is light throughout.
void ALIEN::part(Canvas &on, Color c, const std::function<void(Canvas &)> &shape) {
  Canvas flat(on.width, on.height);
  shape(flat);
  Color light = shade(c, .35), dark = shade(c, -.45);
  for (int y = 0; y < on.height; y++)
    for (int x = 0; x < on.width; x++)
      if (flat.filled(x, y))
        on.set_px(x, y,
          !flat.filled(x, y - 1) || !flat.filled(x - 1, y)     ? light
            : !flat.filled(x, y + 1) || !flat.filled(x + 1, y) ? dark
                                                               : c);
}

ALIEN::Arm ALIEN::arm(Vec2 from, Angles a, double upper, double lower) {
  auto way = [](double t) { return Vec2{std::sin(t), std::cos(t)}; };
  Vec2 elbow = from + way(a.shoulder) * upper;
  return {elbow, elbow + way(a.shoulder + a.elbow) * lower};
}

Texture ALIEN::figure(const Npc &n, const char *people, Paints painter) {
  bool talks = n._talk_left > 0;
  Pose pose = n.walking ? WALK : talks ? TALK : IDLE;
  // Eight steps a second on foot and 2.8 in talk; at rest the step is 1 for a third of every 3.14
  // s.
  int step = n.walking ? int(8 * n._t) % 4 : talks ? int(2.8 * n._t) % 4 : std::sin(2 * n._t) > .5;
  return sprite(people, {pose, step, blink(n._t, 4.1, 3.97), seed_of(n), role(n), n.scientist}, painter);
}

// Cut out of the figure: 20 x 20 px behind the tip of its nose, without what its role has it hold or wear.
Texture ALIEN::face(const Npc &n, bool shut, Paints painter) {
  // Role and tablet stay 0, because the cache key below holds just race, seed and shut.
  int k[] = {IDLE, 0, shut, seed_of(n), 0, 0};
  return PIX::cached(format("alienface|%s|%d|%d", {n.race, k[3], k[2]}), [&] {
    Canvas all = painter(k);
    int top = 0, nose = 0;
    auto any = [&](int y) {
      for (int x = 0; x < all.width; x++)
        if (all.filled(x, y)) return true;
      return false;
    };
    while (top < all.height - 1 && !any(top)) top++;
    for (int y = top; y < top + 14; y++)
      for (int x = nose; x < all.width; x++)
        if (all.filled(x, y)) nose = x;
    Canvas cut(20, 20);
    // The nose lands in column 18 and row 0 stays empty: with nose at 30, columns 12 to 31 are
    // copied.
    for (int y = 0; y < 19; y++)
      for (int x = 0; x < 20; x++) cut.set_px(x, y + 1, all.get_px(nose - 18 + x, top + y));
    return cut.image;
  });
}

Image ALIEN::sheet(Paints painter) {
  constexpr struct {
    Pose pose;
    int step;
  } SHOWN[] = {{IDLE, 0}, {WALK, 0}, {WALK, 2}, {TALK, 0}, {TALK, 2}};
  return contact::drawing({640, 420}, 2, [&](Draw &d) {
    for (int role = 0; role < int(std::size(ROLES)); role++)
      for (int i = 0; i < 5; i++) {
        int k[] = {SHOWN[i].pose, SHOWN[i].step, i == 3, 11 * role + 5, role, 0};
        Texture t(painter(k).image);
        d.pic(t, Vec2{4. + 212 * (role % 3) + 42 * i, 60. * (role / 3 + 1) - t.h()});
      }
  });
}
