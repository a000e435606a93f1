// The trophy hall: one small thing for every great deed, kept for ever, also into New Game+.
#include "game/activities/trophies.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/fables.hpp"
#include "game/activities/trades.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pen.hpp"
#include "game/services/arts.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/feats.hpp"
#include "game/services/hero.hpp"
#include "game/services/jobs.hpp"
#include "game/services/mods.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace GameState {
namespace {
// Works out which trophies the hunter has earned, from counters, flags and finished jobs, and
// hangs them on shelves in a room. mounts() builds the list afresh from the present state and then
// adds what earlier journeys left in kept_trophies; the saving hook writes that same list back, so
// trophies carry over. Wall asks for it once, on entering, turns the mounts into pieces and draws
// them with draw_trophy(). A mount holds only a kind and colours, so colour doubles as identity:
// beasts and fables are found again by it.
constexpr Color PLANK_LIGHT = "#7a5230", PLANK_DARK = "#3a2414", GLOW = "#ffe0a0";
constexpr double SLOT = 34, ROW_GAP = 44, DOOR = 48;
constexpr int PER_ROW = 16, MANES = 3; // of hundreds of apexes no more hang there than that

// A mount is a list: its kind, its colour and, of a rack, the colours of all its horns. Saves hold them so.
Value mount(const char *kind, const std::string &color) { return Value::list({kind, color}); }

// An empty colour means that there is no single mount for the deed: mounts() makes one for each
// apex or finished trade instead.
struct Deed {
  const char *kind, *color;
  When done;
};
const Deed DEEDS[] = {
  {"belt", "#e0a060", [] { return pit_best >= 10; }},
  {"crown", "#ffd060", [] { return pit_best >= 30; }},
  {"antlers", "#cfe0ff", [] { return moonbeasts.size() > 0; }},
  {"lantern", "#a8c0ff", [] { return echoes.size() >= 3; }},
  {"poster", "#e8dcc0", [] { return rival_wins >= 3; }},
  {"teeth", "#f0e8d0", [] { return grudges_settled >= 3; }},
  {"warden", "#7ad8c8", [] { return revenant_wins > 0; }},
  {"badge", "#b8b0c8", [] { return ashe_wins >= 3; }},
  {"coal", "#ffb060", [] { return mods_owned.has("provinglight"); }},
  {"mane", "", [] { return apexes.size() > 0; }}, // one for each
  {"sac", "#c86a7a", [] { return nests_broken >= 10; }},
  {"rift", "#c8a8ff", [] { return ground_weapons.has("skarnmaker"); }},
  {"pelt", "#f0f4ff", [] { return pales.size() > 0; }},
  {"jar", "#9affe0", [] { return mods_owned.has("wispglass"); }},
  {"token", "", [] { return trades.size() > 0; }}, // one for each
  {"sticks", "#c8a070", [] { return spar_wins >= SPAR_TOP; }},
  {"medal", "#ffd060", [] { return gallery_medal >= 3; }},
  {"claws", "#ffb070", [] { return spoor_hunts >= 3; }},
  {"oath", "#ffd27a", [] { return warden_wins > 0; }},
  {"posy", "#ff8ab0", [] { return garden_bloomed.size() >= GARDEN_MOD_AT; }},
  {"cloak", "#4a6ab0", [] { return watch_feasted; }},
  {"watchlamp", "#ffc860", [] { return unkept_wins > 0 || flags.has("boss_unkept"); }},
  {"nightbell", "#ffc860", [] { return long_night_best >= LONG_NIGHT_LAMPS; }},
  {"deepring", "#c8a0ff", [] { return deep_echo_total() >= 3; }},
  {"dawnshard", "#fff0c0", [] { return feats.has("sunrise"); }},
  {"dice", "#e8d8b0", [] { return records("wagers", 0) >= 10; }},
  {"crowns", "#e8c060", [] { return mods_owned.has("usurpers_circlet"); }},
  {"goldpile", "#ffd040", [] { return feats.has("gold_rush"); }},
  {"riptide", "#a070ff", [] { return feats.has("undertow_four"); }},
  {"hunterlamp", "#ffd27a", [] { return feats.has("lamplighter"); }},
  {"thornsprig", "#b8ff8a", [] { return feats.has("harrow_five"); }},
  {"coupblade", "#ffb040", [] { return feats.has("coup"); }},
  {"goggles", "#ffd060", [] { return race_wins >= 5; }},
  {"mootbanner", "#c8a040", [] { return moot_wins >= MOOT_TOP; }},
  {"watchrifle", "#8a6a3a", [] { return king_slain; }},
  {"gauntlet", "#ffd870", [] { return arts_grand() >= int(std::size(HUNTER_ARTS)); }},
  {"fable", "#c8b8ff", [] { return captain_freed; }},
};

struct Beast { // of a great hunt, by its job
  const char *job, *color;
};
// The order counts: horns() hangs the colours in it, and finishing the job of the fifth earns the
// spears or the warhorn. Colours must differ within and across both hunts, since hung() knows a
// beast by nothing else.
constexpr Beast GREAT_HUNT[] = {{"gh_skyfather", "#9ab8d8"}, {"gh_old_lead", "#8a9a7a"}, {"gh_choirmaster", "#c8d8ff"},
  {"gh_white_bull", "#f0f4ff"}, {"gh_stilt_king", "#a08060"}};
constexpr Beast LAST_LIST[] = {{"ll_bone_abbot", "#e0d8c8"}, {"ll_old_keel", "#7a8a9a"}, {"ll_switchboard", "#5ad0ff"},
  {"ll_hedge_queen", "#8ad070"}, {"ll_grandfather", "#c8b088"}};

// A single horn has its colour in field 1, a rack has all of its colours in field 2, so both are
// searched.
bool hung(const char *color) { // on an earlier journey
  for (auto &[_, m] : kept_trophies.items())
    if (begins(m.at(0)(""), "horn") && (m.at(1)("") == color || m.at(2).has(color))) return true;
  return false;
}
// Joins this journey's beasts with those of earlier ones, so a rack begun before goes on growing.
// One colour gives a horn; two or more give one rack, whose field 1 repeats the first colour.
void horns(Value &all, const Beast (&hunt)[5], const char *last) {
  Value colors = Value::list();
  for (const Beast &b : hunt)
    if (finished_jobs.has(b.job) || hung(b.color)) colors.add(b.color);
  if (colors.size() == 1) all.add(mount("horn", colors.at(0)("")));
  if (colors.size() > 1) all.add(mount("hornrack", colors.at(0)("")).add(colors));
  // Asks only about this journey. Spears or a warhorn from before come back through the last loop
  // of mounts(), as neither name begins with "horn".
  if (finished_jobs.has(hunt[4].job)) all.add(mount(last, "#d8a860"));
}

Value mounts() {
  Value all = Value::list();
  for (auto [fish, color] :
    {std::pair{"old_salt", "#d8d0b0"}, {"grandmother_koi", "#ff8a6a"}, {"amber_sleeper", "#ffd070"}})
    if (legends_landed.has(fish)) all.add(mount("fish", color));
  horns(all, GREAT_HUNT, "spears");
  horns(all, LAST_LIST, "warhorn");
  for (const Deed &d : DEEDS) {
    if (!d.done()) continue;
    if (*d.color) all.add(mount(d.kind, d.color));
    if (d.kind == std::string_view("mane"))
      for (auto &[id, _] : apexes.items())
        all.add(mount("mane", to_hex(mix(color(creature(id)("color", ""), "#ffd870"), "#ffd870", .5))));
    // The deed only asks for an entry in trades; a chain must also pass trade_done() to hang its
    // token.
    if (d.kind == std::string_view("token"))
      for (auto &[chain, _] : trades.items())
        if (trade_done(chain))
          all.add(mount("token",
            chain == "long"        ? "#ffd27a"
              : chain == "runner"  ? "#bfe0ff"
              : chain == "archive" ? "#d8c890"
                                   : "#e8dcc0"));
  }
  for (const std::string &id : fables_slain.texts())
    for (const Fable *f : fables())
      if (f->id == id) all.add(mount("fable", to_hex(f->color)));

  auto held = [&](const Value &m) {
    for (auto &[_, other] : all.items())
      if (other.at(0) == m.at(0) && other.at(1) == m.at(1)) return true;
    return false;
  };
  // Horns are left out because horns() has already merged their colours; otherwise an old rack
  // would hang beside the new one.
  for (auto &[_, m] : kept_trophies.items())
    if (m.size() >= 2 && !begins(m.at(0)(""), "horn") && !held(m)) all.add(m);
  return all;
}
// mounts() reads the old kept_trophies before its result replaces it, so a save holds both the old
// ones and the new.
const Rows<Activity> here{{.key = "trophies", .saving = [] { kept_trophies = mounts(); }}};

struct Wall : Node { // its first shelf begins here
  struct Piece {
    const Trophy *kind;
    std::vector<Color> colors;
    std::string line;
  };
  std::vector<Piece> all;
  // At -9 the three seconds of shine are long past when _t starts at 0, so no column glows before
  // the first look.
  double _t = 0, _told = -9; // when he last looked
  int _from = -1, _read = 0; // where he stood then; the column that he was told of

  // Up to 16 stand in one row; beyond that there are two, the first taking the odd one: 17 make 9
  // and 8, 40 make 20 and 20.
  int per_row() const { return all.size() <= PER_ROW ? PER_ROW : int(all.size() + 1) / 2; }
  // Shelves never grow past 16 * 34 = 544 px: with 20 to a row a slot shrinks to 27.2.
  double slot() const { return min(SLOT, SLOT * PER_ROW / per_row()); }

  void show(const Value &mounts) {
    int manes = 0;
    size_t last = 0; // of those that hang
    for (auto &[_, m] : mounts.items()) {
      const Trophy *kind = by_key(m.at(0)(""));
      // It only stays off the wall; mounts() still carries it into the save.
      if (!kind) continue; // of another release
      bool mane = kind->key == std::string_view("mane");
      if (mane && ++manes > MANES) continue;
      // The index that this piece is about to get, so it must be taken before push_back().
      if (mane) last = all.size();
      Piece p{kind, {color(m.at(1)(""))}, kind->line};
      if (m.size() > 2) {
        p.colors.clear();
        for (const std::string &c : m.at(2).texts()) p.colors.push_back(color(c));
      }
      // The mount holds no name, so the tale is found again by its colour.
      if (kind->key == std::string_view("fable"))
        for (const Fable *f : fables())
          if (to_hex(f->color) == m.at(1)(""))
            p.line = format("%s's skull, its eyes still lit. One of Garrow's tales, ended.", {f->name});
      all.push_back(p);
    }
    if (manes > MANES) all[last].line += format(" %d more hang behind it.", {manes - MANES});
  }
  static const Trophy *by_key(const std::string &key) {
    for (const Trophy &t : TROPHIES)
      if (t.key == key) return &t;
    return nullptr;
  }
  void enter() override {
    z = -1;
    show(mounts());
    if (all.empty()) return;
    UseSpot &s = spot(
      *this, {0, -20, slot() * min(per_row(), int(all.size())), 190},
      [this] { return looked_at() < 0 ? "" : "Press {up} to look at the trophy"; }, [this] { look(); });
    s.also = "move_up";
    s.modest = true;
  }
  void frame(double dt) override { _t += dt; }

  int looked_at() const { // a column, unless there is somebody to talk to or a door
    Node *p = hero();
    if (!p) return -1;
    for (Npc *n : npcs)
      if (n->_player_near) return -1;
    for (auto &way : level()->ways)
      if (distance(way.at, p->pos) < DOOR) return -1;
    // floor() and not a cast: 10 px left of the shelf gives -1, which callers take for nothing,
    // where a cast would give column 0. At 70 px, with slots of 34, it is column 2.
    int column = int(std::floor((p->pos.x - pos.x) / slot()));
    return column < min(per_row(), int(all.size())) ? column : -1;
  }
  void look() { // people stand under many of them: whoever looks on is told of the next
    int here = looked_at(), columns = min(per_row(), int(all.size()));
    if (here < 0) return;
    // A second look from the same column moves on by one and wraps round: with 3 columns, 2 is
    // followed by 0. After a step to another column it starts there.
    _read = here == _from ? (_read + 1) % columns : here;
    _from = here, _told = _t;
    std::vector<std::string> lines;
    for (int i = _read; i < int(all.size()); i += per_row()) lines.push_back(all[size_t(i)].line);
    toast(join(lines, "  "));
  }

  void draw(Draw &d) override {
    int per = per_row(), n = int(all.size());
    double s = slot();
    for (int from = 0, row = 0; from < n; from += per, row++) {
      // The plank is cut to what stands on it: 8 pieces of 34 px give 280 with the overhang.
      double y = ROW_GAP * row, w = s * min(per, n - from) + 8;
      d.rect({-4, 18 + y, w, 6}, PLANK_DARK)
        .rect({-4, 18 + y, w, 1}, PLANK_LIGHT)
        .rect({-4, 23 + y, w, 1}, {0, 0, 0, .4});
      for (double x : {4., w - 14}) d.rect({x, 24 + y, 3, 3}, darken(PLANK_DARK, .3));
    }
    for (int i = 0; i < n; i++) {
      const Piece &p = all[size_t(i)];
      Vec2 at{(i % per + .5) * s, ROW_GAP * (i / per)};
      // Fades to nothing within 3 seconds of the look, and marks the column in every row, as
      // look() told of them all.
      if (double shine = 1 - (_t - _told) / 3; i % per == _read && shine > 0)
        Pen(d).halo(at, 19, fade(GLOW, .4 * shine));
      // The shift of .7 seconds a place keeps like trophies from moving in step.
      draw_trophy(d, at, *p.kind, p.colors, _t + .7 * i);
    }
  }
};
const Rows<RoomSetting> key{{"trophies", "x y: the shelves with his trophies", [](Level &l, const Recs &r) {
                               l.add<Wall>([&](Wall &w) { w.pos = Vec2{double(r[0].i(0)), double(r[0].i(1))} * TILE; });
                             }}};

// Time stands still at .15, the middle of a glint's .3 seconds, so that glints show at their
// largest.
const Rows<Contact> sheet{{"trophies", [] {
                             return contact::drawing({426, 240}, 3, [](Draw &d) {
                               for (int i = 0; i < int(std::size(TROPHIES)); i++) {
                                 std::string color = "#e8a040";
                                 // Kinds without a deed, and those with an empty colour, keep the
                                 // default.
                                 for (const Deed &deed : DEEDS)
                                   if (deed.kind == std::string_view(TROPHIES[i].key) && *deed.color)
                                     color = deed.color;
                                 std::vector<Color> colors{::color(color)};
                                 // Index 2 of TROPHIES is the rack, which needs several colours to
                                 // show its pairs; this number must follow if the table is
                                 // reordered.
                                 if (i == 2) colors = {"#9ab8d8", "#8a9a7a", "#c8d8ff", "#f0f4ff", "#a08060"};
                                 Vec2 at{22. + 42 * (i % 10), 20. + 46 * (i / 10)};
                                 draw_trophy(d, at, TROPHIES[i], colors, .15);
                                 d.text(TROPHIES[i].key, at + Vec2{-16, 18}, {.size = 8});
                               }
                             });
                           }}};
} // namespace
} // namespace GameState
