// How a great one ends: ten blasts, a breath, then the last one. Its wreck stays and cools while the loot comes in.
#include "game/fx/effects.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/events.hpp"
#include "game/services/flow.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/leads.hpp"
#include "game/services/news.hpp"
#include "game/services/saves.hpp"
#include "game/space/bosses/boss.hpp"
#include "game/space/drift/loot.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/ships/wreck.hpp"
#include "game/space/space_hud.hpp"

namespace {
constexpr int BLASTS = 10, COINS = 8;
constexpr double BETWEEN = .18, STORY_AFTER = 5, STORY_ON_RETURN = 2, AGAIN_TOLD = 9; // seconds
constexpr Color CHIP = "#8a8a94", FIRE = "#ffb347";

void drop_rewards(Node &space, Vec2 at, const Value &all) {
  for (int i = 0; i < COINS; i++) drop_loot(space, at, "credits", max(1, all("credits", 0) / COINS));
  for (int i = all("scrap", 0); i > 0; i--) drop_loot(space, at, "scrap");
  for (int i = all("keelstone", 0) / 2; i > 0; i--) drop_loot(space, at, "keelstone", 2);
}

// Who is towed away or quits before the story has ended sees it on the next arrival, wherever that is.
// Whoever has seen it learns what he may do besides going on.
void end_story(Sector &s) {
  if (std::string scene = GameState::owed_ending(); !scene.empty())
    after(s, STORY_ON_RETURN, [=] { GameState::play_cutscene(scene); });
  else if (GameState::flags.has("game_finished"))
    after(s, AGAIN_TOLD, [] {
      hint("again_told",
        "You can go on here, or begin the story again with all that you've learnt: \"Load Game\" on the title screen "
        "offers New Game+.");
    });
}
const Rows<SpaceBuild> here{{"owed ending", SpaceStage::ARRIVAL, end_story}};

// Whoever saves, quits or jumps away while it blows up has won, too. What it leaves is paid only once: then it comes in
// at once, and so it does from the menu, where he may be about to leave.
Ref<Node> won_in; // this sector, as long as its loot floats
void record_win() {
  SpaceBoss *b = sector() ? as<SpaceBoss>(sector()->boss.get()) : nullptr;
  const bool falls = b && b->dying;
  if (falls) b->win();
  if (falls || (won_in && tree.paused)) gather_loot();
}
void bring_home() { // nothing stays behind, whether he flies on, is towed away or quits
  if (won_in) gather_loot();
}
const Rows<Activity> wins{{.key = "falling great ones", .saving = record_win, .leaving = bring_home}};
} // namespace

void SpaceBoss::win() {
  if (_first) return;
  _first = GameState::win_space_boss(sheet->key);
  drop_rewards(*parent(), pos, entry[*_first ? "rewards" : "rematch"]);
  won_in = parent();
  after(*parent(), LOOT_LIFE - 1, [] { // before it fades: nobody is paid for this a second time
    bring_home();
    won_in = nullptr;
  });
  if (entry("ending", "").empty()) return;
  GameState::flags.set("game_finished", true);
  after(tree.root, STORY_AFTER + 1, GameState::call_to_rift); // once the story's end has been seen
}

void SpaceBoss::die() {
  dying = true;
  _flash = 0;
  velocity = {};
  layer = 0;
  foes.leave(*this);
  for (BossPart *p : parts) {
    p->flash = 0;
    if (!p->broken) p->break_off();
  }
  for (Foe *f : escorts) f->take_damage(1e6, "hazard", f->pos); // whom it called goes up with it
  for (Node *n : parent()->children())                          // none of its shots outlives it
    if (Bolt *b = as<Bolt>(n); b && b->faction == faction) b->free();
  screen_grade.call(&ScreenGrade::set_edge, INK, 0., "boss");
  play({.flash = {.8, "#fff0d0"}}, pos);
  anim(*this).wait(BETWEEN).then([this] { blast(); }).loop(BLASTS).then([this] { fall(); });
}

void SpaceBoss::blast() {
  Vec2 at = pos + polar(rnd.real(0, TAU), rnd.real(0, 1.3 * radius()));
  play({.snd = {{"enemy_death", -2, {.5, .8}}}, .boom = {rnd.real(40, 75), FIRE}, .kick = .18}, at);
  PFX::debris(*parent(), at, CHIP, 8, 160, 0, true);
}

void SpaceBoss::fall() {
  if (GameState::_fading) return; // whoever leaves has won already, and the record may be another game's by now
  Node &space = *parent();
  double r = radius();
  if (_last.tex && sheet->leaves_wreck) leave_husk(space, pos, _last);
  blast_shell(space, pos, clamp(r / 16, 2.5, 7.5));
  blast_shell(space, pos, clamp(r / 24, 2, 5), {}, "#ff7040");
  const Emit wreckage{.tex = "chunk_big",
    .amount = 40,
    .lifetime = 3,
    .radius = .6 * r,
    .spread = 180,
    .speed = {30, 220},
    .damping = {8, 20},
    .spin = {-300, 300},
    .angle = {0, 360},
    .colors = {"#c8c8d0", CHIP, "#6a6a74", "#4a4a54", {"#2a2a34", .5}},
    .z = 3};
  const Emit embers{.tex = "ember",
    .amount = 50,
    .lifetime = 2,
    .radius = .5 * r,
    .spread = 180,
    .speed = {60, 300},
    .damping = {30, 80},
    .colors = {{}, "#ffe080", "#ff8c1a", "#a83a10", {"#3a1a10", .5}},
    .z = 3};
  const Emit smoke{.tex = "smoke",
    .amount = 20,
    .lifetime = 4,
    .radius = r,
    .spread = 180,
    .speed = {8, 40},
    .grow = {1, 3},
    .colors = {{"#6a5a50", .5}, {"#4a4248", .4}, {"#3a3640", .25}, {"#2a2830", .1}},
    .z = 2};
  play({.snd = {{"explosion", 0, .6}, {"player_death", 0, .6}},
         .burst = {wreckage, embers, smoke},
         .boom = {2.4 * r, FIRE},
         .kick = 1,
         .stop = .12},
    pos);

  win();
  bool first = *_first;
  if (PlayerShip *p = player_ship()) // both may fall: the tow brings home what is paid only once
    p->dead ? gather_loot() : void(p->destroyed.on(space, bring_home));
  std::string card = upper(name()) + " DESTROYED", trophy = entry("trophy", "");
  if (first && !trophy.empty()) {
    card += "\nTrophy: " + GameState::shop_entry("items", trophy)("name", "");
    toast(format("Any shipwright can now build %s.", {entry("unlocks", "its parts")}));
  } else if (!first) {
    toast("Rematch won: salvage and keelstone in the wreckage.");
  }
  if (SpaceHud *h = space_hud()) h->announce(card);
  Audio::music(GameState::system()("music", ""), 2);

  if (std::string scene = entry("ending", ""); !scene.empty()) {
    GameState::save_game();
    after(space, STORY_AFTER, [=] {
      gather_loot(); // nobody can fetch it all in so short a time
      GameState::play_cutscene(scene);
    });
  }
  destroyed();
  for (BossPart *p : parts) { // a body of many parts goes up along all of it
    explosion(p->pos, 2.4 * p->radius, FIRE);
    PFX::debris(space, p->pos, CHIP, 8, 160, 0, true);
    p->free();
  }
  free();
}

// --- The wreck

namespace {
constexpr double LIFE = 40, FADES = 6, COOL = 16, SMOKES = 14;
constexpr int TORN = 10, SEAM = 4; // pixels from the cut

// One side of it, burnt; or only its seam, which glows. x and y count in the hull's own frame, the cut runs across it.
Image half_of(const Heading &hull, int side, int seed, bool seam) {
  const Image &from = hull.tex.image();
  Vec2 middle = hull.tex.size() / 2;
  return paint(from.w, from.h, [&](int x, int y) -> Rgba {
    Rgba c = from.get(x, y);
    if (c.a < 26) return {};
    Vec2 q = (Vec2{x + .5, y + .5} - middle).turned(-hull.angle);
    double cut = 10 * std::sin(.09 * q.y + seed) + (PIX::noise(int(std::floor(q.y / 3)), 0, seed) - .5) * 8,
           off = side * (q.x - cut);
    if (off <= 0 || (off < TORN && PIX::noise(x / 2, y / 2, seed + 3) > .45 + .05 * off)) return {};
    if (seam) return off < SEAM ? to8(Color{1, 1, 1, 1 - off / SEAM}) : Rgba{};
    Color own = c;
    double light = .2126 * own.r + .7152 * own.g + .0722 * own.b;
    Color soot = mix(mix(Color{.09, .08, .09}, Color{.32, .29, .3}, clamp(1.3 * light, 0, 1)), own, .18);
    if (double burnt = PIX::snoise(x, y, seed + 5, 5); burnt > .7)
      soot = darken(soot, burnt > .78 || PIX::dither(x, y) < .5 ? .5 : .25);
    return to8(fade(soot, own.a));
  });
}

struct Husk : Node {
  struct Half {
    Texture dark, seam;
    Vec2 at, velocity;
    double turn = 0, spin = 0;
  } halves[2];
  double reach = 0, across = 0, t = 0;

  void frame(double dt) override {
    if ((t += dt) >= LIFE) return free();
    for (Half &h : halves) {
      h.at += h.velocity * dt;
      h.velocity *= 1 - .05 * dt;
      h.turn += h.spin * dt;
    }
    if (t >= SMOKES || !fx_rnd.chance(5 * dt)) return;
    const Half &h = halves[fx_rnd.chance(.5)];
    Vec2 at = h.at + Vec2{fx_rnd.real(-6, 6), fx_rnd.real(-reach, reach)}.turned(across);
    PFX::burst(*parent(), pos + at,
      {.tex = "smoke",
        .amount = 1,
        .lifetime = 2.5,
        .dir = polar(fx_rnd.real(0, TAU)),
        .spread = 60,
        .speed = {6, 18},
        .grow = {.8, 2},
        .colors = {{"#5a4a44", .35}, {"#3a3438", .2}, {"#2a2830", .08}},
        .z = 0});
  }
  void draw(Draw &d) override {
    double alpha = t < LIFE - FADES ? 1 : std::floor((LIFE - t) / FADES * 4) / 4, heat = stepped(1 - t / COOL, 4);
    Color glow = mix(Color{1, .95, .8}, Color{1, .55, .15}, clamp(2 * (1 - heat), 0, 1));
    glow = mix(glow, Color{.6, .12, .06}, clamp(2 * (.5 - heat), 0, 1));
    for (const Half &h : halves) {
      d.place(round(h.at), h.turn).pic(h.dark, -floor(h.dark.size() / 2), fade({}, alpha));
      if (heat > 0) d.pic(h.seam, -floor(h.seam.size() / 2), fade(glow, heat * alpha));
    }
    d.place();
  }
};
} // namespace

void leave_husk(Node &space, Vec2 at, const Heading &hull) {
  space.add<Husk>([&](Husk &h) {
    h.pos = at;
    h.z = -1;
    h.across = hull.angle;
    h.reach = .3 * min(hull.tex.w(), hull.tex.h());
    int seed = int(fx_rnd.whole(0, 996));
    for (int i : {0, 1}) {
      int side = 2 * i - 1;
      h.halves[i].dark = half_of(hull, side, seed, false);
      h.halves[i].seam = half_of(hull, side, seed, true);
      h.halves[i].velocity = unit(Vec2{side, fx_rnd.real(-.3, .3)}).turned(hull.angle) * fx_rnd.real(10, 18);
      h.halves[i].spin = side * fx_rnd.real(.04, .1);
    }
  });
}
const Rows<DataKey> keys{
  {"great.rewards", "$material=count!"},
  {"great.rematch", "$material=count!: the same when it is beaten again"},
  {"great.trophy", "$item"},
  {"great.unlocks", "|: what shipyards can build now"},
  {"great.ending", "$cutscene"},
};
