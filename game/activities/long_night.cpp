// The Long Night. Once the Unkept is gone the old bell hangs in the lodge's cellar; ringing it brings the shades, and
// the Watch's lamps have to last till dawn. Each night that is kept makes the next one deeper.
#include "engine/scene/near.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/hero.hpp"
#include "game/services/hud.hpp"
#include "game/services/mods.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/objects/watch_lamp.hpp"
#include "game/side/people/ally.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace GameState {
namespace {
// Runs a timed defence of the cellar's lamps, with the Bell node holding the state of the night.
// Ringing calls start, which resets that state; step then counts down, sends shades and watches
// the lamps until it calls finish. That clears the cellar and hands the number of lit lamps to
// kept, which pays and writes the closing words. The count of nights kept is also the depth, so a
// win makes the next night harder. Walking out goes through leave instead and never reaches the
// payment.
constexpr double NIGHT = 60, LOST_AFTER = 2, GREAT_AT = 20, GUST_EVERY = 11;
// ALLY_AT, HEART_AT and WEATHER_AT are held against depth() during a night, so 2 means the third
// night. GUN_AT is tested after the win has been counted, so 3 is the third night kept.
constexpr int MAX_SHADES = 6, ALLY_AT = 2, HEART_AT = 5, WEATHER_AT = 3, GUN_AT = 3; // nights kept before
constexpr Color FLAME = "#ffc860";

struct Weather {
  const char *id, *text;
};
// The ids are compared by name elsewhere: gale in step, fog in start, red in rise and kept. A new
// weather needs a branch of its own besides its row.
constexpr Weather WEATHERS[] = {{"gale", "Gale tonight. Gusts come down the stair and blow lamps out."},
  {"red", "Red-eyed shades tonight, and they're fast. Keep the night and the purse is doubled."},
  {"fog", "Fog in the cellar tonight. Your light won't reach far."}};

// Settles the night and returns the words for it. It changes counts and hands out rewards, so it
// may run only once a night; with no lamp lit it returns before touching anything.
std::string kept(int lit, int downed, const std::string &weather) {
  if (lit <= 0)
    return "The cellar goes dark. Orla comes down with a taper and relights the lamps. 'Try again another night, "
           "hunter.'";
  // Counts this night at once, so the purse and the test for the Watchlight below already include
  // it.
  bool first = !long_night_wins++;
  // On the fourth night kept, at level 10 with 12 shades downed: 150 + 150 + 120 + 200 = 620, or
  // 1240 under red weather. The part for nights stops growing at 400.
  int64_t purse = 150 + 15 * hunter_level + 10 * downed + 50 * min(long_night_wins, 8);
  if (weather == "red") purse *= 2;
  if (!weather.empty()) note_count("night_weathers");
  std::string lamps = lit >= LONG_NIGHT_LAMPS ? "every lamp" : lit == 1 ? "one lamp" : format("%d lamps", {lit});
  std::string said =
    format("Dawn, with %s still lit and %d shade%s destroyed: %d credits.", {lamps, downed, plural(downed), purse});
  if (first) said += " Orla presses two old relics into your hand: the watch's wages, a hundred years late.";
  // A first result is stored without a word, as there was no best to beat.
  if (lit > long_night_best) {
    if (long_night_best) said += " Your best night yet.";
    long_night_best = lit;
  }
  // At or above rather than equal, so a hunter who is past the third night and lacks the weapon
  // still gets it. The second test keeps it from being given twice.
  if (long_night_wins >= GUN_AT && !ground_weapons.has("watchlight")) {
    give_ground_weapon("watchlight", false);
    said += " Orla takes the watch's signal lantern down off its hook and hands it to you: the Watchlight.";
  }
  if (lit < LONG_NIGHT_LAMPS) said += " The old watch kept all four.";
  return said + grant({.credits = purse, .relics = first ? 2 : 0, .levels = .5});
}

struct Bell : Node { // at the foot of its post
  // The last three latch for a night: once true they stay so until start clears them. lamp_lost
  // remembers that a lamp was out at some moment, even if it was lit again.
  bool running = false, rung_again = false, great_out = false, lamp_lost = false;
  // All in seconds: till dawn, till the next shade, without any light, till the next gust, and of
  // swinging still to come.
  double left = 0, wait = 0, dark_for = 0, gust = 0, swing = 0;
  double _t = 0;
  int downed = 0;
  std::string weather;
  Ref<Npc> garrow; // from the third night on he holds the far lamp
  Ref<Node> rifle;

  int depth() const { return int(long_night_wins); }
  // The radius is endless, so the place given doesn't matter and only the filter chooses.
  static std::vector<WatchLamp *> lit_lamps() {
    return within(watch_lamps, {}, INFINITY, [](WatchLamp &l) { return l.lit; });
  }

  void enter() override;
  void hang() {
    PFX::light(*this, 40, FLAME, .2).pos = {16, -48};
    spot(
      *this, {-20, -56, 40, 56},
      [this] {
        // The prompt and the action below test the same things, so change them together. No night
        // can be started while a boss is about.
        return !running && bosses.size() ? ""
          : !running                     ? "Press {up} to ring the watch bell and keep the Long Night"
          : may_ring()                   ? "Press {up} to ring the bell again (once a night): the shades fall back"
                                         : "";
      },
      [this] {
        if (!running && !bosses.size())
          start();
        else if (may_ring())
          ring_again();
      })
      .also = "move_up";
    // running adds 1 or 0, so a shade felled outside a night isn't counted. A heart pays either
    // way.
    shade_felled.on(*this, [this](Shade &s) {
      downed += running;
      if (s.form == Shade::HEART) heart_fell(s.pos);
    });
  }
  void leave() override { // whoever walks out keeps nothing
    if (!running) return;
    // Fog and bar are held outside the Bell, and would otherwise stay on after the explorer has
    // gone.
    fog(false);
    hud.call(&Hud::set_boss, "", 0, 1);
  }
  static void heart_fell(Vec2 at) {
    play({.kick = .35}, at);
    note_count("night_hearts");
    for (auto &[id, mod] : data("mods")["mods"].items()) {
      // Goes on to the next such mod if this one isn't given. Only one is handed out for each
      // heart, and when none is left there are no relics either.
      if (!mod.has("nightheart") || !give_once(id)) continue;
      grant({.relics = 2});
      return toast(
        format("The night's heart breaks apart. It leaves the %s and two relics on the cellar floor.", {mod_name(id)}),
        true, "#ff7aa0");
    }
  }

  void start() {
    running = true, rung_again = great_out = lamp_lost = false;
    left = NIGHT, wait = 1.5, dark_for = 0, downed = 0, gust = GUST_EVERY, swing = .8;
    // Every lamp has to burn before the first step, or lamp_lost would be set at once and the feat
    // gone.
    for (WatchLamp *l : watch_lamps) l->rekindle();
    play({.snd = {{"gong", -2, .7}}}, pos);
    std::string said = depth() ? "The Long Night, deeper than the last. Keep the lamps lit till dawn."
                               : "The Long Night. Keep the lamps lit till dawn: shoot the shades, and shoot a lamp "
                                 "that's gone out.";
    weather = "";
    if (depth() >= WEATHER_AT && rnd.chance(.5)) {
      const Weather &w = rnd.pick(WEATHERS);
      weather = w.id;
      said += std::string(" ") + w.text;
    }
    // Called on clear nights too, which puts the reach back to 1. It sets the factor rather than
    // multiplying it, so calling it twice does no harm.
    fog(weather == "fog");
    toast_now(said);
    if (depth() >= ALLY_AT && !garrow) call_garrow();
  }
  static void fog(bool on) {
    for (SCREEN_FX::Darkness *d : SCREEN_FX::darkened) d->reach_mult = on ? .6 : 1;
  }
  void call_garrow() {
    WatchLamp *far = nullptr;
    // The lamp furthest from the bell along the floor. Garrow stands 24 beyond it: with the bell
    // at 600 and the lamp at 100, he is at 76.
    for (WatchLamp *l : watch_lamps)
      if (!far || abs(l->pos.x - pos.x) > abs(far->pos.x - pos.x)) far = l;
    if (!far || !level()) return;
    double x = far->pos.x + (far->pos.x < pos.x ? -24 : 24);
    Npc &he = add_person(*level(), {x, pos.y - 16},
      "Old Hunter Garrow: Eyes on your own lamp. | Old Hunter Garrow: I had this corner thirty years ago. It hasn't "
      "improved. | Old Hunter Garrow: If one gets past me, I was reloading.");
    rifle = give_rifle(he, 2.4, [](Vec2 from) -> std::optional<Vec2> {
      // Picks the nearest shade within 380 that isn't gone and has risen far enough, strikes it
      // and returns where it was. With nobody to shoot at, it returns nothing.
      Shade *s = nearest(shades, from, 380, [](Shade &s) { return !s.gone() && s.risen >= .6; });
      if (!s) return {};
      s->strike();
      return s->pos;
    });
    garrow = he;
    toast_now("Garrow comes down the stair with his old watch rifle and takes the far lamp.");
  }
  bool may_ring() const { return running && !rung_again && shades.size(); } // it is wasted on nobody
  void ring_again() {
    rung_again = true, swing = 1;
    play({.snd = {{"gong", 0, .85}}, .flash = {.35, "#ffe0a0"}}, pos);
    for (Shade *s : shades)
      if (!s->gone()) s->reel(pos);
    toast_now("The bell rings through the cellar and the shades pull back from the lamps.");
  }

  void step(double dt) override {
    if (!running) return;
    left -= dt, wait -= dt;
    if (weather == "gale") gale(dt);
    hud.call(&Hud::set_boss, "The Long Night", max(left, 0), NIGHT);
    double k = clamp(1 - left / NIGHT, 0, 1);
    // No common shade rises in the last two seconds.
    if (wait <= 0 && left > 2) {
      // The gap shrinks as k goes from 0 to 1: 1.92 to 2.88 seconds on a first night's start,
      // around 0.8 at its end, and 4% less for each night kept, up to eight. It is drawn even when
      // the cellar is full, so a shade that finds no room is skipped, not saved up.
      wait = mix(2.4, .8, k) * rnd.real(.8, 1.2) * (1 - .04 * min(depth(), 8));
      // Six at first and one more for every two nights kept; depth 5 allows eight, and ten is the
      // most.
      if (shades.size() < size_t(MAX_SHADES + min(depth(), 8) / 2)) rise(k, false);
    }
    // The exchange is reached only once the time is short, and lets the great shade in a single
    // time. It isn't held to the limit above.
    if (left < GREAT_AT && !std::exchange(great_out, true)) {
      rise(1, true);
      toast_now(depth() >= HEART_AT ? "The shades merge into one large, pulsing mass in the middle of the cellar."
                                    : "A larger shade pulls itself out of the cellar wall.");
    }
    size_t lit = lit_lamps().size();
    lamp_lost |= lit < watch_lamps.size();
    // Any lit lamp sets this back to 0, so only two unbroken seconds of darkness lose the night.
    dark_for = lit ? 0 : dark_for + dt;
    // Darkness is judged before dawn. Should both fall in one step, the night is lost; it is lost
    // as well if dawn finds no lamp lit.
    if (dark_for >= LOST_AFTER)
      finish(0);
    else if (left <= 0)
      finish(int(lit));
  }
  void gale(double dt) {
    double before = gust;
    gust -= dt;
    // True only in the step that crosses one second, so the warning sounds once before each gust.
    if (before > 1 && gust <= 1) play({.snd = {{"teleport_in", -6, .4}}}, {});
    if (gust > 0) return;
    // Between 9.35 and 12.65 seconds. It is set before the lamps are counted, so a gust that
    // spares the last lamp is spent and not put off.
    gust = GUST_EVERY * rnd.real(.85, 1.15);
    auto lit = lit_lamps();
    if (lit.size() < 2) return; // never the last one
    rnd.pick(lit)->snuff();
    toast_now("A gust comes down the stair and a lamp goes out.");
  }
  void rise(double k, bool great) {
    Vec2 room = level() ? level()->level_size : Vec2{1280, 448}, at;
    // Looks for a place more than 180 from the hero, but after eight tries takes the last one, so
    // this can't go on for ever.
    for (int i = 0; i < 8; i++) {
      // 0 is the left wall, 1 the right and 2 the top.
      int edge = int(rnd.whole(0, 2));
      at = edge == 2 ? Vec2{rnd.real(120, room.x - 120), 80} : Vec2{edge ? room.x - 80 : 80, rnd.real(96, room.y - 96)};
      if (!hero() || distance(hero()->pos, at) > 180) break;
    }
    int deep = min(depth(), 8);
    // 52 when a first night begins. At the end of one under red weather with four nights kept and
    // no ng_plus, 84 * 1.2 * 1.2 is about 121.
    double speed = mix(52., 84., k) * (1 + .1 * double(ng_plus) + .05 * deep) * (weather == "red" ? 1.2 : 1);
    bool heart = great && depth() >= HEART_AT;
    Shade::Form form = heart ? Shade::HEART : great ? Shade::GREAT : Shade::PLAIN;
    // The stalker is rolled first and the split shade only if that fails: from depth 2 on, 15%
    // stalkers, 25.5% split and the rest plain. On the first night a split shade comes only in the
    // second half.
    if (!great && depth() >= 2 && rnd.chance(.15))
      form = Shade::STALKER;
    else if (!great && (depth() >= 1 || k > .5) && rnd.chance(depth() >= 1 ? .3 : .15))
      form = Shade::SPLIT;
    // Replaces the place found above, however near the hero is.
    if (heart) at = room / 2;
    Shade &s = raise_shade(*parent(), at, form, speed * (great ? .6 : form == Shade::STALKER ? .8 : 1));
    s.red = weather == "red";
    if (great) s.hp = int(heart ? 8 + 2 * ng_plus : 3 + ng_plus), s.snuff_time = heart ? .6 : .8;
  }

  void finish(int lit) {
    // First of all, so nothing that falls while the cellar is cleared adds to downed.
    running = false;
    fog(false);
    if (Npc *he = garrow.get()) {
      if (rifle) rifle.get()->free();
      after(*he, 2.5, [he] { anim(*he).to(.8, he->tint.a, 0).then([he] { he->free(); }); });
      // Emptied now, while he is still fading out, so that the next night can call him again.
      garrow = nullptr;
    }
    hud.call(&Hud::set_boss, "", 0, 1);
    for (Shade *s : shades) s->end();
    for (WatchLamp *l : watch_lamps) {
      // Lit again whatever the outcome. The caller counted the lamps beforehand, and lit keeps
      // that number.
      l->rekindle();
      if (lit) PFX::sparkle(*parent(), l->pos, FLAME, 12, 14);
    }
    swing = .8;
    play({.snd = {{"gong", -4, lit ? 1.1 : .6}}, .flash = {lit ? .6 : 0, "#ffd8a0"}}, {});
    toast(kept(lit, downed, std::exchange(weather, "")), true, FLAME);
    if (lit && !lamp_lost) feat("unbroken_watch");
  }

  // Kept apart from step, which stops when no night is running, while the bell must still swing
  // out.
  void frame(double dt) override { _t += dt, swing = max(swing - dt, 0); }
  void draw(Draw &d) override {
    constexpr Color IRON = "#484248", EDGE = "#8a8288"; // it hangs in the dark
    d.rect({-3, -60, 6, 60}, IRON)
      .rect({-3, -60, 1, 60}, EDGE)
      .rect({-3, -62, 24, 4}, IRON)
      .rect({-3, -62, 24, 1}, EDGE);
    d.rect({-9, -4, 18, 4}, IRON).rect({-9, -4, 18, 1}, EDGE).line({2, -48}, {10, -59}, IRON, 3);
    // A rung bell sways by up to .4 and calms over its last half second: with .25 left, the most
    // is .2. At rest it barely stirs.
    double a = swing > 0 ? std::sin(18 * _t) * .4 * min(1, 2 * swing) : .03 * std::sin(1.2 * _t);
    Color body = running ? Color("#7a5c38") : Color("#5e5459"), light = running ? Color("#b08a50") : Color("#948a90");
    Pen p = Pen(d).turned({16, -58}, a);
    p.line({16, -58}, {16, -52}, IRON, 2);
    p.poly({{11, -53}, {21, -53}, {23, -44}, {25, -36}, {7, -36}, {9, -44}}, fade(light, .6));
    p.poly({{12, -52}, {20, -52}, {22, -44}, {24, -36}, {8, -36}, {10, -44}}, body);
    p.poly({{12, -52}, {15, -52}, {14, -44}, {12, -36}, {9, -36}, {11, -44}}, light);
    p.rect({7, -37, 18, 3}, darken(body, .25)).rect({7, -37, 18, 1}, light).disc({16, -32}, 2, fade(FLAME, .8));
  }
};
// Bell::enter needs this group, which needs the whole type, so enter is defined below it.
Group<Bell> bells{"night_bell"};
void Bell::enter() {
  bells.join(*this);
  hang();
}

const Rows<RoomSetting> here{
  {"night_watch", "x y: the Watch's bell, once the Unkept is gone", [](Level &l, const Recs &r) {
     if (flags.has("boss_unkept")) l.add<Bell>([&](Bell &b) { b.pos = r[0].foot(); });
   }}};
// An empty text means there is nothing to tell, before the bell hangs and after the first night
// kept.
const Rows<HavenNews> news{{{"long_night", 9, [] {
                               return std::string(flags.has("boss_unkept") && !long_night_wins
                                   ? "Orla's hung the watch's old bell by the cellar stair"
                                   : "");
                             }}}};
// The seconds and the number of lamps are written out here, so they must follow NIGHT, LOST_AFTER
// and LONG_NIGHT_LAMPS.
const Rows<Topic> topic{{"The Long Night", 44, [] { return flags.has("boss_unkept") || long_night_wins > 0; },
  "Ring the bell in the lodge's cellar and keep the lamps lit for sixty seconds. Shades smother them: shoot the "
  "shades, and shoot a lamp that has gone out. The bell rings a second time, once a night, and drives them off. If all "
  "four are dark for two seconds, it's over. Each night kept makes the next one deeper, and pays more."}};
} // namespace

bool night_on() {
  for (Bell *b : bells)
    if (b->running) return true;
  return false;
}
} // namespace GameState
