// Tracks in the wilds lead to a great beast asleep in its den, rooms away. Bait brings one to him, wide awake.
#include "game/activities/activity.hpp"
#include "game/activities/beasts.hpp"
#include "game/activities/runwisp.hpp"
#include "game/activities/trails.hpp"
#include "game/fx/contact.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/documents.hpp"
#include "game/services/items.hpp"
#include "game/services/rooms/walk.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/tonics.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/point_out.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
FIELD(bool, _spoor_landing, false, LANDING | UNSAVED);
FIELD(std::string, spoor_to, "", LANDING); // the den's room; "" without a trail
FIELD(std::string, spoor_kind, "", LANDING);
FIELD(bool, spoor_found, false, LANDING); // he has been at the den: it sleeps no more
// Goes up in draw_out and down in bait_taken. Whatever is left of it at the next come_in goes back
// to him as jars.
FIELD(int64_t, bait_out, 0, PLAIN);       // beasts that bait has drawn into this room

namespace {
// NEAREST and FURTHEST are lengths of paths over links he has already walked, as far_room counts
// them.
constexpr int LEVEL = 4, NEAREST = 2, FURTHEST = 4; // rooms
constexpr double CHANCE = .12;
constexpr Color TRACK = "#ffb070";

std::string beast(const std::string &kind) { return lower(creature(kind)("name", "creature")); }

// --- Prints: a pad with four toes

void print(Draw &d, Vec2 at, int face, Color lit) {
  at = round(at) - Vec2{0, 3}; // over the grass
  Color dark{.1, .06, .04, .8};
  d.rect({at + Vec2{-4, -3}, {8, 3}}, dark).rect({at + Vec2{-3, -3}, {6, 2}}, lit);
  for (int i = 0; i < 4; i++) {
    // The toes lean the way the beast went: x is -3, 0, 3 and 6 when face is 1, and -7, -4, -1 and
    // 2 when it's -1.
    Vec2 toe = at + Vec2{-5. + 3 * i + 2 * face, i == 1 || i == 2 ? -8. : -7.};
    d.rect({toe, {2, 2}}, lit);
  }
}

// settle works out the whole line once, so pos and to must be set before it runs. After that only
// the glow moves.
struct Prints : Node { // from him to the way out
  struct Print {
    Vec2 at; // from its place
    int face = 1;
  };
  static constexpr double APART = 38;
  Vec2 to;
  std::vector<Print> _all;
  double _t = 0;

  void settle() override {
    z = 1;
    Vec2 last = pos;
    for (Vec2 at : road()) {
      auto buried = [&] { return !bodies(Shape::circle(0), at, 1).empty(); }; // under a mound
      // Half a tile up at a time, six tiles at most. What is still buried then gets no print.
      for (int up = 0; up < 12 && buried(); up++) at.y -= TILE / 2;
      if (buried()) continue;
      auto floor = ray(at, at + Vec2{0, 300});
      // No print where the floor lies more than 300 below. Dropping points to the floor can also
      // bring them together, so one less than 30 from the last print is skipped.
      if (!floor || distance(floor->at, last) < APART - 8) continue;
      // Left and right feet take turns, 4 to either side. It faces left only when the trail moves
      // more than 1 that way, so a straight drop faces right.
      _all.push_back({floor->at - pos + Vec2{_all.size() % 2 ? -4. : 4., 0}, floor->at.x < last.x - 1 ? -1 : 1});
      last = floor->at;
    }
  }
  std::vector<Vec2> road() const { // as he can walk it, round corners and from ledge to ledge
    std::vector<Vec2> all;
    const Walk walk = walk_here(*level(), cell_of(pos - Vec2{0, 8}));
    const Cell end = cell_of(to);
    // Columns are tried from the way out outwards, up to three cells to each side, and the first
    // cell he can stand in settles the road.
    for (int far = 0; far <= 3; far++) // the door itself may be in the wall
      for (int x : {end.x - far, end.x + far})
        for (int y = end.y - 1; y <= end.y + 2; y++) {
          if (!walk.stood({x, y})) continue;
          // Points are set every 38 along the walk, and what's left over carries into the next
          // moment: 100 straight ahead gives points at 38 and 76, and the last 24 count towards
          // the next. They float above the feet so that settle can drop them to the floor.
          Vec2 last = pos;
          for (const Walk::Moment &m : walk.way_to({x, y}))
            for (Vec2 at = m.feet() - Vec2{0, 24}; distance(at, last) >= APART;)
              all.push_back(last = toward(last, at, APART));
          return all;
        }
    // Without a walkable road the points go straight there, the last one on the way out itself:
    // 100 away makes n 2, with points at 50 and 100.
    int n = max(2, int(distance(pos, to) / APART)); // something has to be opened first
    for (int i = 1; i <= n; i++) all.push_back(mix(pos, to, double(i) / n));
    return all;
  }
  void frame(double dt) override { _t += dt; }
  void draw(Draw &d) override {
    for (size_t i = 0; i < _all.size(); i++) { // a glow runs along them
      // A cycle of _t takes 1 / .8 = 1.25, and each print runs .12 / .8 = .15 behind the one
      // before, so the light travels away from pos. It's dark for a third of the cycle.
      double glow = clamp(1 - abs(mod(.8 * _t - .12 * double(i), 1) - .5) * 3, 0, 1);
      d.disc(_all[i].at - Vec2{0, 4}, 7, fade(TRACK, .12 + .18 * glow));
      print(d, _all[i].at, _all[i].face, {1, .62, .3, .45 + .55 * glow});
    }
  }
};
void lay_prints(Level &l, Vec2 from) {
  // Only the first room on the path matters here, as the next room lays its own prints. An exit at
  // infinity means there's none to point to.
  auto way = way_to(l.id(), spoor_to);
  Vec2 to = l.exit_toward(way.empty() ? "" : way[0]);
  if (std::isinf(to.x)) return;
  l.add<Prints>([&](Prints &p) { p.pos = from, p.to = to; });
}

struct Tracks : Node { // on the floor
  std::string kind;
  Color stone = "#5a5648";
  bool read = false;
  double _t = 0;
  UseSpot *_spot = nullptr;

  void enter() override {
    z = 1;
    _spot = &spot(
      *this, {-35, -40, 70, 40}, [] { return "Press {up} to read the tracks"; }, [this] { follow(); });
    _spot->also = "move_up";
  }
  void frame(double dt) override { _t += dt; }
  void follow() {
    read = true;
    find_used("spoor");
    // Given up before a den is sought, so that cold tracks can't be read twice either.
    _spot->free();
    spoor_to = far_room(current_level, NEAREST, FURTHEST, true);
    if (spoor_to.empty()) return toast_now("Old tracks. The trail's gone cold.");
    spoor_kind = kind;
    toast_now(format("Fresh tracks of %s, a huge one, heading for %s. Follow the prints, and come on it quietly.",
                {with_article(beast(kind)), short_name(spoor_to)}),
      true, TRACK);
    play({.snd = {{"growl", -12, .7}}}, pos);
    // Has to come after spoor_to is set, since lay_prints takes its direction from there.
    lay_prints(*level(), pos);
  }
  static Canvas paint_stone(const int *k) { // it whetted its claws there
    Color c = unpack(k[0]);
    Ramp r{darken(c, .55), darken(c, .35), darken(c, .12), lighten(c, .12), lighten(c, .3)};
    Canvas m(48, 42, {24, 38});
    m.poly({{-19, 1}, {-21, -12}, {-17, -27}, {-6, -34}, {7, -32}, {16, -22}, {19, -8}, {18, 1}},
      tone(r, .52, .3, .25, BAND));
    return m.outline(INK);
  }
  void draw(Draw &d) override {
    // Unread, the scratches pulse between .25 and .85; once read they stay at a dim .15.
    Color lit{1, .62, .3, read ? .15 : .55 + .3 * std::sin(2 * _t)}, dark{.1, .06, .04, .8};
    if (!read) d.disc({0, -10}, 22 + 2 * std::sin(2 * _t), fade(TRACK, .1));
    // paint_stone is static and sees only the ints it's given, so the colour travels packed, as
    // k[0]. The offset undoes the canvas's origin of {24, 38}.
    d.pic(sprite("scored_stone", {pack(stone)}, paint_stone), Vec2{-24, -38});
    for (int i = 0; i < 3; i++) { // claws went through here
      Vec2 top{-16. + 10 * i, -26. - 2 * (i == 1)}, foot = top + Vec2{11, 25}, mid = mix(top, foot, .4);
      d.poly({top, mid + Vec2{4, -1}, foot, mid - Vec2{3, -1}}, dark);
      d.poly({top + Vec2{1, 2}, mid + Vec2{3, 0}, foot - Vec2{1, 3}, mid + Vec2{0, 1}}, lit);
    }
    for (double x : {-34, 26, 40}) print(d, {x, 0}, 1, lit);
  }
};

// --- The beast at the end

void pay(Creature &c, const char *count, const char *said, const Reward &r) {
  great_fell(c);
  note_count(count);
  std::string text = format(said, {beast(c.creature_id()), r.credits});
  text += grant(r);
  // string_view compares the letters, not the pointers. Beasts drawn by bait don't count towards
  // these mods.
  if (count == std::string_view("spoors"))
    text += grant_mods("spoor", " Five trails run to ground: you've earned the %s.", spoor_hunts);
  toast(text, true, TRACK);
}
void run_down(Creature &c) {
  spoor_to = "";
  // Before pay, which hands this count to grant_mods: the fifth hunt has to be in it already.
  spoor_hunts++;
  pay(c, "spoors",
    "The great %s is down, at the end of its own trail: two relics, %d credits and a deal of experience.",
    {.credits = 120 + 25 * hunter_level, .levels = .5, .shard = .4, .tier = 2});
}
void bait_taken(Creature &c) {
  // One beast fewer for come_in to give a jar back for. It never drops below zero.
  bait_out = max(bait_out - 1, 0);
  pay(c, "baited", "The great %s the bait drew out is down: two relics and %d credits.",
    {.credits = 80 + 15 * hunter_level, .levels = 1 / 3., .shard = .25, .tier = 2});
}
const Rows<Elite> beasts{{.key = "spoor", .title = "Great ", .make = make_great, .down = run_down},
  {.key = "bait", .title = "Great ", .make = make_great, .down = bait_taken}};

// And which way: whoever leaves through the wrong door has lost it.
void give_word(Level &l, double wait, const char *news, const Creature &c) {
  // The place is copied, so the creature may be gone by then. news is kept as a bare pointer and
  // must outlive the wait, as a literal does.
  after(l, wait, [news, at = c.pos] {
    toast_now(news);
    point_out({Rect(at, {})});
  });
}
void hunt(Level &l) {
  Player *p = l.explorer.get();
  if (!p) return;
  if (spoor_to == l.id()) {
    Creature *c = great_beast(l, spoor_kind, "spoor");
    // Leaves spoor_found as it was, so a visit without a beast doesn't cost him the sleeping one.
    if (!c) return;
    bool goes_on = room_entry == "savestate"; // whoever stopped for the day may still come on it quietly
    // exchange sets spoor_found in either case and gives its old value. If that was false the
    // beast sleeps; if true, it sleeps only when he comes from a savestate.
    if (!std::exchange(spoor_found, true) || goes_on) fall_asleep(*c);
    give_word(l, 1, "The prints end here. Something large is breathing close by.", *c);
    return;
  }
  if (!spoor_to.empty()) lay_prints(l, p->pos);
}
std::vector<std::string> who_left_prints() {
  return kinds_here([](const Creature &c) { return c.uses_gravity; });
}
bool one_trail(const Level &l) { // and somewhere for it to lead
  return spoor_to.empty() && !wisp_running() && !who_left_prints().empty() &&
    !far_room(l.id(), NEAREST, FURTHEST, true).empty();
}
// The first function decides whether tracks come, the second lays them. With spoor_mult at 1.5 the
// chance is .12 * 1.5 = .18.
const Rows<ChanceFind> tracks{{"spoor", 7,
  [](Level &l) { return one_trail(l) && comes(l, _spoor_landing, LEVEL, CHANCE * mod_value("spoor_mult")); },
  [](Level &l, Cell at) {
    // Asked again because things may have changed since the roll, and the pick below needs at
    // least one kind that leaves prints.
    if (!one_trail(l)) return; // until he comes by again
    l.add<Tracks>([&](Tracks &t) {
      t.kind = rnd.pick(who_left_prints());
      t.stone = l.look.ground;
      t.pos = l.floor_at(at);
    });
  },
  false, true}};

// --- Bait

void draw_out(Level &l) {
  auto kinds = kinds_here();
  // Reached both on entering a room and on opening a jar, so it checks everything itself and does
  // nothing if a condition fails.
  if (mod_value("bait") <= 0 || !l.explorer || !unclaimed(l) || kinds.empty()) return;
  Creature *c = great_beast(l, rnd.pick(kinds), "bait");
  if (!c) return; // it works on
  bait_out++;
  for (const std::string &id : active_tonics())
    if (shop_entry("items", id)["buff"].has("bait")) _tonics.erase(id);
  // Only once the tonics are gone, so that the bait isn't counted any more when the opened row
  // looks at it.
  mods_changed();
  play({.snd = {{"thunder", -10, .6}}, .kick = .2}, {});
  give_word(l, .4, "Something big caught the scent of the bait.", *c);
}
void come_in(Level &l) {
  // Zeroed before draw_out, which may count a new beast for this room. Two drawn out and one
  // felled leaves 1, so one jar comes back.
  if (int64_t left = std::exchange(bait_out, 0)) { // whoever fled, fell or quit hasn't opened it for nothing
    add_item("gutbait", left);
    toast("The great beast has lost your trail. There's some Gutbait left in the jar.");
  }
  draw_out(l);
}
const Rows<RoomStep> here{{"spoor", RoomStage::FINDS, hunt, "troves"}, {"bait", RoomStage::FINDS, come_in, "troves"}};
const Rows<PlayerExtra> opened{{.key = "bait", .mods_changed = [](Player &) { // as the jar is opened
                                  // draw_out calls mods_changed itself, so it waits for later
                                  // instead of running inside this call.
                                  if (Level *l = level(); l && l->explorer && mod_value("bait") > 0)
                                    later(*l, [l] { draw_out(*l); });
                                }}};
const Rows<HuntNote> notes{{{"spoor", 2, [] {
                               return spoor_to.empty() || !on_foot() ? ""
                                                                     : format("Tracks of a great %s, leading to %s.",
                                                                         {beast(spoor_kind), short_name(spoor_to)});
                             }}}};

// Neither enter nor settle is called on these nodes; what draw needs is filled in by hand. The
// first stone is unread, the second read.
const Rows<Contact> sheet{{"spoor", [] {
                             return contact::drawing({260, 70}, 4, [](Draw &d) {
                               for (int i = 0; i < 2; i++) {
                                 Tracks t;
                                 t.read = i, t._t = .7;
                                 t.draw(d.within({50. + 110 * i, 50}));
                               }
                               Prints p;
                               for (int i = 0; i < 4; i++) p._all.push_back({{14. * i, i % 2 ? 0. : 1.}});
                               p._t = .8;
                               p.draw(d.within({208, 50}));
                             });
                           }}};
const Rows<Topic> topics{{"Spoor", 37, [] { return spoor_hunts > 0 || !spoor_to.empty(); },
                           "Claw marks that glow are fresh. Read them, and follow the prints through rooms you know to "
                           "where the beast sleeps. The first blow on a sleeper counts three times, so don't run."},
  {"Gutbait", 47, [] { return items.has("gutbait") || _tonics.has("gutbait"); },
    "Open a jar of Gutbait in the wilds, and a great beast comes to see who died. It's awake, and it's hungry. It "
    "leaves two relics."}};
} // namespace
const Rows<EffectKey> effects{{"bait"}, {"spoor_mult", "hunting"}};
} // namespace GameState
