// The crew answers from the ship: each in his own way, one after another.
#include "engine/scene/near.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/crew.hpp"
#include "game/services/guide.hpp"
#include "game/services/records.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/player.hpp"

using GameState::mod_value;

namespace {
constexpr double BETWEEN = .35, BLASTS = .08; // seconds between two of the crew, two blasts
constexpr Color FIRE = "#ffb060";
constexpr Vec2 FALLS{0, 60}; // the way of their shots

// Of whom the explorer sees anything, or who is a little beyond; a boss that bleeds the ship sees anywhere.
std::vector<Creature *> in_view(Player &p) {
  Rect seen = camera() ? camera()->seen() : Rect{p.pos - Vec2{480, 270}, {960, 540}};
  Rect box{p.pos - seen.size() * .6, seen.size() * 1.2};
  // The search radius is endless, so the test alone decides. box reaches .6 of the view's size to
  // every side of the explorer: a view of 960 by 540 gives 576 and 324.
  return within(enemy, p.pos, INFINITY, [&](Creature &c) {
    bool shows = seen.meets({c.pos - c.size / 2, c.size}); // by a room's edge the picture isn't about him
    return c.reachable() && (shows || box.has(c.pos) || (c.boss() && c.hp < c.max_hp));
  });
}
// Of those whom a blow would hurt just now: who hides in the mud or in a shell is left for later.
std::vector<Creature *> open_to_fire(Player &p) {
  auto all = in_view(p);
  // Asks each creature with a trial blow that has the weapon and direction of the real one in
  // hit(); change them together, or the crew picks targets that block it. Whoever is held counts
  // as open, whatever it would block.
  std::erase_if(
    all, [](Creature *c) { return !c->held() && c->_blocks({.at = c->pos, .weapon_id = "crew", .velocity = FALLS}); });
  return all;
}
// Lowest by() first, cut to `most`; ties keep the order they came in. To get the greatest first,
// by() returns the negative, as in snipe().
template <class By> std::vector<Creature *> sorted(std::vector<Creature *> all, size_t most, By by) {
  std::stable_sort(all.begin(), all.end(), [&](Creature *a, Creature *b) { return by(*a) < by(*b); });
  all.resize(min(all.size(), most));
  return all;
}
void hit(Creature &c, double damage, Color tint) {
  // The shot starts on the target itself, so nothing on the way from the ship plays a part.
  // damage_mult is applied here: callers pass the plain figure, such as 6 for strafe.
  fire(*c.parent(), c.pos, FALLS,
    sting({.weapon_id = "crew", .damage = damage * mod_value("damage_mult"), .color = tint, .radius = 10}));
}

void gun_run(Player &p, double damage) { // from left to right
  play({.kick = .3}, p.pos);
  int k = 0;
  // Targets are fixed now and hit later, .08 s apart: the third goes up .16 s after the first.
  // Hence the Ref and the test for null, as one may be gone by then; the place of the blast is
  // read only at that time.
  for (Creature *c : sorted(open_to_fire(p), 99, [](Creature &c) { return c.pos.x; }))
    after(p, BLASTS * k++, [who = Ref<Creature>(c), damage] {
      Creature *c = who.get();
      if (!c) return;
      Vec2 at = c->pos + Vec2{rnd.real(-6, 6), rnd.real(-6, 6)};
      explosion(at, 26, FIRE);
      play({.snd = {{"explosion", -10, {1.1, 1.3}}}}, at);
      hit(*c, damage, FIRE);
    });
}
void strafe(Player &p) { gun_run(p, 6); }
void cover(Player &p) { gun_run(p, 3); }

void supply(Player &p) {
  Vec2 at = p.pos + Vec2{40. * p.facing, -30};
  // Two rays test the spot 40 ahead and 30 up: nothing may lie between him and it, and something
  // has to lie within 60 below it. Failing either, the supplies come down where he is.
  if (ray(p.pos, at) || !ray(at, at + Vec2{0, 60})) at = p.pos; // or it would lie behind the wall, or among spikes
  play({.snd = {{"land", -2, .7}}, .smoke = {6, 40, 0, "#8a7a6a"}}, at);
  for (const char *what : {"health", "health", "credits:150"})
    drop(*p.parent(), at + Vec2{rnd.real(-14, 14), -6}, what);
}
// Shared by sweep() and of_use(), so that whoever sweeps stays silent just when there is nothing
// to fetch.
bool swept(Player &p, Pickup &f) {
  return f.parent() == p.parent() && !f.placed() && f.type() != "mod" && distance(f.pos, p.pos) <= 520;
}
void sweep(Player &p) {
  for (Pickup *f : pickups) {
    if (!swept(p, *f)) continue;
    PFX::sparkle(*p.parent(), f->pos, "#ffd27a", 6, 6);
    f->jump_to(p.pos + Vec2{rnd.real(-6, 6), -4});
  }
  Audio::play("seeker", -6, 1.3);
}
void mark(Player &p) {
  for (Creature *c : in_view(p)) {
    c->suffer("mark", 12);
    PFX::sparkle(*p.parent(), c->pos, "#ff6a5a", 8, 10);
  }
  Audio::play("switch", -6, 1.4);
}
void mend(Player &p) {
  p.heal(2);
  play({.snd = {{"pickup_health", -4}}, .sparkle = {14, 12, 0, "#8affa0"}}, p.pos);
}
void bubble(Player &p) {
  // max keeps a longer protection: 1 second left becomes 4, but 6 stay 6.
  p._invulnerable = max(p._invulnerable, 4);
  play({.snd = {{"shield_up", -4}}, .sparkle = {22, 22, 0, "#7ad0ff"}}, p.pos);
}
void snipe(Player &p) {
  auto best = sorted(open_to_fire(p), 1, [](Creature &c) { return -c.hp; });
  if (best.empty()) return;
  Vec2 at = best[0]->pos, from = at + Vec2{-700, -260};
  streak(*p.parent(), from, at, "#c0ffe0", 3, .25);
  play({.snd = {{"charge_shot", -4, 1.3}}, .sparks = {14, 380, 30, "#7fd8b0", {}, aim(from, at)}, .stop = .05}, at);
  hit(*best[0], 20, "#9ff0c8");
}
void sling(Player &p) {
  for (Creature *c : sorted(open_to_fire(p), 4, [&](Creature &c) { return distance(c.pos, p.pos); })) {
    PFX::sparkle(*p.parent(), c->pos, "#e8d0a0", 6, 8);
    hit(*c, 5, "#e8d0a0");
  }
  Audio::play("switch", -2, 1.2);
}
void finish(Player &p) {
  // By the share of health left: 20 of 40 goes before 15 of 20. The floor of .01 keeps a max_hp of
  // 0 from being a divisor.
  for (Creature *c : sorted(open_to_fire(p), 3, [](Creature &c) { return c.hp / max(c.max_hp, .01); })) {
    PFX::sparkle(*p.parent(), c->pos, "#ffb8a0", 10, 10);
    hit(*c, 8, "#ff7a5a");
  }
  Audio::play("blaster", -4, 1.25);
}

// --- A drone that stays for a while

struct Sentry : Node {
  static constexpr double LIFE = 12, REACH = 300, EVERY = .5;
  double _t = 0, _wait = .3, _flash = 0;
  void enter() override {
    z = 4;
    PFX::light(*this, 24, "#ffd080", .25);
  }
  // Picks the nearest creature that is awake, reachable and can be aimed at; reach shrinks to the
  // distance of each better one. Only if there is none does it look for a shade, and null means
  // nothing to fire at.
  Body *target() const {
    Body *best = nullptr;
    double reach = REACH;
    for (Creature *c : enemy)
      if (double d = away(*c, pos); d < reach && c->reachable() && !c->_asleep && can_aim(pos, *c)) best = c, reach = d;
    return best ? best : nearest(shades, pos, REACH, [](Shade &s) { return !s.gone(); });
  }
  void step(double dt) override {
    _t += dt, _flash = max(_flash - dt, 0);
    Player *p = player();
    if (_t > LIFE || !p) {
      play({.snd = {{"shield_down", -10, 1.5}}, .smoke = {5, 30, 0, "#5a5a60"}}, pos);
      return free();
    }
    // Closes 3 * dt of the gap each step, 5% at 60 steps a second, so it trails softly to a point
    // 26 behind and about 40 above him. min keeps a long step from overshooting.
    pos = mix(pos, beside(p->pos, {-26. * p->facing, -40 + 3 * std::sin(3 * _t)}), min(3 * dt, 1));
    if ((_wait -= dt) > 0) return;
    Body *c = target();
    // With nobody in reach it looks again after .15 s instead of .5, so a newcomer is soon shot
    // at.
    _wait = c ? EVERY : .15;
    if (!c) return;
    // 560 for .7 s carries 392 pixels, beyond the REACH of 300, so the shot lives long enough for
    // what target() picks.
    fire(*parent(), pos, aim(pos, c->pos) * 560,
      {.weapon_id = "crew", .damage = 2 * mod_value("damage_mult"), .lifetime = .7, .color = "#ffd080", .radius = 3});
    _flash = .08;
    play({.snd = {{"blaster", -14, 1.8}}}, pos);
  }
  void draw(Draw &d) override {
    bool failing = _t > LIFE - 2 && int(8 * _t) % 2;
    for (int side : {-1, 1}) {
      double blur = 3 + 2 * abs(std::sin(40 * _t + side));
      d.rect({8. * side - 1, -6, 1, 3}, "#2a2e36").rect({8. * side - blur, -7, 2 * blur, 1}, {.8, .88, 1, .7});
    }
    d.rect({-8, -4, 16, 9}, "#1c1f26").rect({-7, -3, 14, 7}, "#3a3e48").rect({-6, -3, 12, 2}, "#5a606e");
    d.rect({-2, 0, 4, 3}, _flash > 0 ? Color("#fff2c0") : failing ? Color("#8a6a30") : Color("#ffd080"));
  }
};
void sentry(Player &p) {
  p.parent()->add<Sentry>([&](Sentry &s) { s.pos = beside(p.pos, {-24. * p.facing, -36}); });
  Audio::play("teleport_in", -8, 1.4);
}

// who is matched with the ids in crew_aboard, speaker is the name in the message. An empty to_boss
// means no special words for a boss, and says() falls back on the three usual lines.
struct Call {
  const char *who, *speaker;
  void (*does)(Player &p);
  const char *says[3], *to_boss = "";
};
const Call CALLS[] = {{"jory_brand", "Jory", strafe,
                        {"Gun run, coming in low. Keep your head down.",
                          "Lighting it up. Don't stand where it's bright.", "On the guns. Danger close, get down."},
                        "That's a big one. Giving it everything we've got."},
  {"edda_vin", "Edda", supply,
    {"Crate's away. Sign for it later.", "Supplies inbound. Itemised.",
      "Dropping a crate. Don't open it with your teeth."},
    "You're fighting THAT? Crate's away, and I'm not billing you for this one."},
  {"tobin_reyes", "Tobin", sweep,
    {"Making a pass. I'll pick up what's loose.", "One pass, low and fast. Grabbing what I can.",
      "Low and quick. Mind the paint."}},
  {"pell_hask", "Pell", mark,
    {"Marked them. Hit the marked ones.", "Tagged. Go for the soft bits.", "Marked. Weak spots are lit."},
    "Marked it. Watch its front feet, they tell you where it's going."},
  {"ansel_kroy", "Dr. Kroy", mend,
    {"Hold still. This will sting.", "Dosing you through the suit line. You'll feel it in a second.",
      "Breathe. Good. Now stop getting hit."},
    "I'd advise against fighting that. Since you are: hold still."},
  {"nyx_arrow", "Nyx", bubble,
    {"Bubble's up. Four seconds, don't waste them.", "Shield's tuned. Go.", "Shield up. Stay inside it."},
    "Bubble's up. Make it count, that thing hits hard."},
  {"wex_dunmore", "Wex", sentry,
    {"Dropping a drone. Held together with wire, but it shoots.", "Drone's away. If it smokes, that's normal.",
      "Little friend coming down. Don't kick it."}},
  {"kestrel_vane", "Kestrel", snipe, {"I see it. Let me.", "On target. Firing.", "Hold it still for me. Thanks."},
    "Big target. Going for the head."},
  {"vey_sallow", "Vey", finish,
    {"Those three are mine. ...Fine, yours. Go on.", "Limping ones first. Old habit.",
      "Jets hot. Finishing what you started."},
    "That thing? Thornwick's had bigger. Keep it busy."},
  {"pip", "Pip", sling,
    {"Sling's loaded! Ducking now!", "Like you showed me! Well, like I watched you do.", "Stones away! Heads down!"},
    "It's SO big. I'm throwing everything!"}};
// Those who need a target. A new function that shoots has to stand here as well, or of_use() takes
// it for useful in an empty room and the call is spent on nothing.
constexpr void (*AT_SOMEBODY[])(Player &) = {strafe, cover, snipe, finish, sling};
constexpr const char *COVERING[] = {"Covering fire from the ship.", "The ship sweeps the room with covering fire."};

// Whoever could do nothing just now stays silent; if that is everybody, they can be called again at once.
bool of_use(Player &p, void (*does)(Player &p)) {
  if (does == mend) return p.health < p.max_health;
  if (does == mark) return !in_view(p).empty(); // they bear it until they come out
  if (does == sweep) return nearest(pickups, p.pos, INFINITY, [&](Pickup &f) { return swept(p, f); });
  bool at_somebody = std::find(std::begin(AT_SOMEBODY), std::end(AT_SOMEBODY), does) != std::end(AT_SOMEBODY);
  // supply, bubble and sentry get here without being in the list, so they are of use at all times.
  return !at_somebody || !open_to_fire(p).empty();
}

std::string says(const Call &c, bool boss) {
  return format("%s: \"%s\"", {c.speaker, boss && *c.to_boss ? c.to_boss : rnd.pick(c.says)});
}

// Returns true once at least one of the crew has answered, and false if nobody could, so that the
// call isn't used up.
bool call_crew(Player &p) {
  auto seen = in_view(p);
  bool boss = std::any_of(seen.begin(), seen.end(), [](Creature *c) { return c->boss(); });
  std::vector<std::string> chatter;
  bool anybody = false;
  for (int i = 0; i < min(int(GameState::crew_aboard.size()), GameState::crew_berths()); i++) {
    std::string id = GameState::crew_aboard.at(size_t(i))("");
    // Skipped before anybody is set: if he alone is aboard and out, the message is that nobody's
    // aboard.
    if (id == "pip" && GameState::pip_trip.size()) continue; // out hunting
    anybody = true;
    const Call *call = nullptr;
    for (const Call &c : CALLS)
      if (id == c.who) call = &c;
    // Somebody aboard without a row in CALLS gives covering fire, with a line that names no
    // speaker.
    auto does = call ? call->does : cover;
    if (!of_use(p, does)) continue;
    chatter.push_back(call ? says(*call, boss) : rnd.pick(COVERING));
    // The delay goes by the place in crew_aboard, so a silent one leaves a gap: with the second
    // silent, the third still acts at .7 s. Use was judged at the call, but targets are chosen
    // when does runs; by then there may be none, and the functions have to bear that, as snipe()
    // does by returning early.
    after(p, BETWEEN * i, [&p, does] { does(p); });
  }
  if (chatter.empty())
    return toast_now(anybody ? "There's nothing the crew could do just now. They keep their call."
                             : "Nobody's aboard just now."),
           false;
  toast_now(join(chatter, "  "));
  Audio::play("pickup_data", -4, 1.1);
  return true;
}
const Rows<PlayerExtra> here{{.key = "crew", .calls_crew = call_crew}};
const Rows<Topic> topic{{"Calling the crew", 57, [] { return GameState::crew_hired.size() > 0; },
  "Press {crew_call} on foot, and everybody who has a berth lends a hand, each in their own way. Then they need 75 "
  "seconds to find their chairs again."}};
} // namespace
