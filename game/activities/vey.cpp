/*
 * Sends a rival into a wild room to race the player for kills, and later to fight. On a new
 * landing pick_landing() decides whether she may come; come() then sends her into the second room
 * that would do, as a Racer or, after five lost races and until she is beaten, for a duel. In a
 * race, watch() hooks deaths to fell(), which keeps score, and race_over() turns the result into
 * tallies, pay and a line to say. Once she is beaten, rematch() offers further duels through talk.
 * The saved tallies steer her greetings, her rate of fire and what comes next.
 */
#include "game/activities/vey.hpp"
#include "engine/scene/near.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/titles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/duellists/arms.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
FIELD(int64_t, race_evens, 0, CARRY);
FIELD(int64_t, _race_rooms, 0, LANDING | UNSAVED); // that would do, so far
// Set once come() has sent her. Being unsaved, it is false after a load, which is how leave()
// knows that no race was lost.
FIELD(bool, _race_out, false, LANDING | UNSAVED);

// Decides who counts in a race and whom she may shoot. Duellists are left out, so sweep() can go
// through the enemies without hitting Vey herself.
bool fair_game(const Creature &c) {
  bool sent = !c.title.empty() || (c.raised && *c.raised->title);
  // With a treasure they soon slip away: the explorer's to catch, and no race hangs on them.
  bool flees = c.creature_id() == "glimmerkin" || c._has_affix("gilded") || (c.raised && among(c.raised->key, "pale"));
  return c.alive() && !c.boss() && !sent && !flees && !dynamic_cast<const Duellist *>(&c);
}
bool enough_for_two(const Level &l) {
  return wild_room(l.file.as_value()) && may_come(l) &&
    within(enemy, {}, INFINITY, [](Creature &c) { return fair_game(c); }).size() >= size_t(RACE_MIN);
}

namespace {
constexpr int LEVEL = 10, ROOMS = 2, DUEL_AT = 5, REMATCHES = 3;
constexpr double CHANCE = .3, TOP = 40; // higher up nobody sees her
constexpr Color RED = "#ff7a5a", ROSE = "#ffb8a0", LEAF = "#c8f0a0";

constexpr const char *MEET[] = {
  "Vey Sallow: 'Race you for the room. You shoot, I shoot, somebody counts. You're already behind.'",
  "Vey Sallow: 'Same as last time, only I've stretched.'",
  "Vey Sallow: 'I've told people about you. They asked who won. I changed the subject.'",
  "Vey Sallow: 'New jets. Two seconds off the climb. You've brought legs again, I see.'",
  "Vey Sallow: 'My lodge says you're in my head. I said there's plenty of room, I move fast.'",
  "Vey Sallow: 'Count out loud, would you? I like to hear it go up.'",
};
constexpr const char *WON[] = {
  "Vey Sallow: 'The sun was in my goggles.'",
  "Vey Sallow: 'Twice isn't a habit. I'd stop there.'",
  "Vey Sallow: 'I timed that. I'm not going to tell you what it said.'",
  "Vey Sallow: 'I wasn't even slow. I checked. I was quick, and there you were.'",
  "Vey Sallow: 'Right. No more racing. Next time it's just us two, and nothing to count.'",
};
constexpr const char *WON_SINCE =
  "Vey Sallow: 'I know. No more racing. That wasn't racing. That was two people in a room, quickly.'";
constexpr const char *LOST[] = {
  "Vey Sallow: 'Fifty-one seconds. You can have the room now, I've finished with it.'",
  "Vey Sallow: 'You stop to aim. It's charming. It's very slow, but it's charming.'",
  "Vey Sallow: 'I had time to wave. Did you see me wave?'",
  "Vey Sallow: 'Don't hurry on my account. You didn't.'",
};
constexpr const char *EVEN[] = {
  "Vey Sallow: 'Even? Nobody's ever even. One of us can't count.'",
  "Vey Sallow: 'Even again. I'm going to say I won, and you say so too, and we'll see whose lodge is louder.'",
};
constexpr const char *FLED[] = {"Vey Sallow, some way behind you: 'That's the quickest you've been all day!'"};
constexpr const char
  *DUEL_MEET = "Vey Sallow: 'There. Now there's nothing left to count. Just you. One.'",
  *DUEL_AGAIN = "Vey Sallow: 'I've shaved half a second off my left turn. Come and find out which half.'",
  *DUEL_WON = "Vey Sallow: 'All right. All right! That's the spare plate off my harness, it's the fast one. And "
              "a scarf. It's the colour you'll have seen most of me in: leaving.'";
constexpr const char *REMATCH[REMATCHES] = {
  "Vey Sallow: 'Nine seconds longer than last time. I'm counting that as mine.'",
  "Vey Sallow: 'I slept here to be fresh. Garrow snores in two directions.'",
  "Vey Sallow: 'That's three. Thornwick has curtains, but nobody there is worth hurrying for. I've put my bag aboard "
  "your ship. It's been there since Tuesday.'",
};
constexpr const char *REMATCH_SINCE =
  "Vey Sallow: 'I've stopped counting those. I'm told it's healthier. What did you get to?'";

// She says who she is only once, and nothing twice running. The even ones follow a race that she lost.
std::string greeting() {
  int64_t met = race_wins + race_losses + race_evens;
  return MEET[met == 0 ? 0 : race_wins ? 1 + (met - 1) % 5 : 1 + 2 * ((met - 1) % 3)];
}

// She quickens as he wins. With ng_plus at 0 it is 1.15 s at first, .85 after five wins, and .55,
// the floor, from ten on.
double shot_every() { return max(.55, 1.15 - .06 * double(race_wins) - .05 * double(ng_plus)); }

// Where she hangs in the air about somebody: there, or wherever else a low roof leaves her room.
Vec2 hover(Vec2 him, Vec2 by) {
  double w = level() ? level()->level_size.x : INFINITY;
  // Tries the other side before coming lower: for by = {-80, -110} first -80, then 80, both 110
  // up, then the same two at 66 and 27.5. A place must keep off the roof and the room's sides, be
  // empty, and have a free line to him; failing that, beside() decides.
  for (double up : {1., .6, .25})
    for (int side : {1, -1})
      if (Vec2 off = by * Vec2{side, up}, at = him + off; at.y > TOP && at.x > 96 && at.x < w - 96)
        if (bodies(Shape::box(24, 44), at, 1).empty() && !ray(him, at)) return at;
  return beside(him, by);
}

// Settles a race and returns the words for the toast. It changes the tallies and pays at each
// call, so it must run once per race; finish() and leave() both check _done for that. Running away
// loses whatever the score.
std::string race_over(int you, int her, bool fled, bool fell = false) {
  std::string score = format("You %d, Vey %d.", {you, her});
  if (fled || her > you) {
    race_losses++;
    // race_losses has gone up already, hence the - 1: the first loss gets LOST[0], and so does the
    // fifth.
    return format("%s (%s)", {fled && !fell ? line(FLED, 0) : LOST[size_t(race_losses - 1) % std::size(LOST)], score});
  }
  if (you == her) return format("%s (%s)", {line(EVEN, race_evens++), score});
  std::string said = vey_beaten ? WON_SINCE : line(WON, race_wins);
  race_wins++;
  int64_t purse = 80 + 12 * hunter_level;
  note_count("races");
  said += format(" (%s %d credits.)", {score, purse}) + grant({.credits = purse});
  if (!her) feat("shut_out");
  if (race_wins == data("mods")["mods"]["veys_spur"]("race", 3) && give_once("veys_spur"))
    said += " She throws you her spur: Vey's Spur.";
  if (race_wins == DUEL_AT) said += " She leaves her goggles behind. Mags will want them for the wall.";
  return said;
}

// --- She races

struct Racer : Node {
  // With a BITE of .34 an untouched creature takes three shots: from 100 to 66 to 32, and the
  // third finishes it.
  static constexpr double REACH = 520, SPEED = 190, BITE = .34, TRACE = .14, FIRST_TO = 3;
  static constexpr double FAIR = 360, HEAD_START = 2; // so near the big one he must be, and so long, before she begins
  static constexpr double ENOUGH = 60;                // seconds without a kill: who is left is out of reach
  State _state = "arrive", _mode = "most";            // first to three, the big one, or the most
  double _t = 0, _left = 1.4, _cooldown = .6, _trace = 0, _quiet = 0;
  Vec2 _velocity, _at; // where her last shot went
  int _facing = 1, _you = 0, _her = 0;
  bool _done = false, _fell = false;
  Ref<Creature> _big;
  std::vector<uint64_t> _watched, _claimed;
  FloatLabel *_tag = nullptr;

  void enter() override {
    z = 6;
    contests.join(*this);
    _tag = &float_label(*this, {0, -52}, "Vey Sallow, Thornwick Lodge", ROSE);
    PFX::light(*this, 60, RED, .3);
    play({.snd = {{"dash", -6, .8}}}, pos);
  }
  void leave() override { // he ran, or fell; but a game that was loaded knows nothing of it
    // Going during her arrival costs nothing, as no race has begun, and after finish() the result
    // is already settled.
    if (_state.id == "race"_s && !_done && _race_out && !tree.ending)
      toast_later(race_over(_you, _her, true, _fell), 1.2);
  }

  void step(double dt) override {
    _t += dt, _trace = max(_trace - dt, 0);
    Player *p = player();
    // Noted on each step, because by the time of leave() the player may not be there to ask. It
    // chooses between the words for falling and for running.
    if (p) _fell = p->_dying;
    Vec2 behind = p ? hover(p->pos, {-80. * _facing, -110}) : pos;
    switch (_state) {
    case "arrive"_s:
      fly(behind, dt);
      if ((_left -= dt) <= 0) begin();
      break;
    case "race"_s: race(behind, dt); break;
    default:
      _velocity = mix(_velocity, {0, -420}, min(4 * dt, 1));
      pos += _velocity * dt;
      if ((tint.a -= float(dt)) <= 0) free();
    }
  }
  void fly(Vec2 to, double dt) {
    Vec2 d = Vec2{to.x, max(to.y, TOP)} - pos;
    // Full speed until about 63 pixels off, where three times the distance drops below SPEED; from
    // there she slows, and within 6 she settles instead of jittering about the spot.
    _velocity = mix(_velocity, d.length() < 6 ? Vec2{} : unit(d) * min(SPEED, d.length() * 3), min(3 * dt, 1));
    pos += _velocity * dt + Vec2{0, .3 * std::sin(2.6 * _t)};
    if (abs(_velocity.x) > 10) _facing = sign(_velocity.x);
  }
  // Called on each step of the race, so creatures that turn up late count too. _watched keeps one
  // from being hooked twice, which would score its death twice.
  int watch() { // answers how many are left
    int alive = 0;
    for (Creature *c : enemy) {
      if (!fair_game(*c)) continue;
      alive++;
      if (std::find(_watched.begin(), _watched.end(), c->id) != _watched.end()) continue;
      _watched.push_back(c->id);
      c->died.on(*this, [this, id = c->id] { fell(id); });
    }
    return alive;
  }
  void begin() {
    _state = "race";
    watch();
    Creature *big = nullptr;
    double least = INFINITY;
    for (Creature *c : enemy) {
      if (!fair_game(*c)) continue;
      least = min(least, c->max_hp);
      if (!big || c->max_hp > big->max_hp) big = c;
    }
    // A quarter of the rolls give first to three. The next quarter gives the big one, if somebody
    // has at least 1.5 times the health of the weakest: 60 against 40 will do, 50 against 40 falls
    // back to most kills.
    double roll = rnd.real();
    std::string terms;
    if (roll < .25)
      _mode = "first", terms = " First to three takes it.";
    else if (roll < .5 && big && big->max_hp >= 1.5 * least) {
      _mode = "big", terms = " She's marked the big one: whoever drops it takes the room.";
      if (Player *p = player()) {
        Vec2 way = big->pos - p->pos;
        terms += abs(way.x) > abs(way.y) ? way.x < 0 ? " It's off to your left." : " It's off to your right."
          : way.y < 0                    ? " It's somewhere above you."
                                         : " It's somewhere below you.";
      }
      _big = big;
      double over = max(big->size.y / 2, 12) + 30;
      fx(*big, {}, {.z = 6}, [over](Pen &p, double t) {
        Vec2 at{0, -over + std::round(3 * std::sin(4 * t))};
        p.poly({at + Vec2{-7, -7}, at + Vec2{7, -7}, at + Vec2{0, 4}}, {0, 0, 0, .6});
        p.poly({at + Vec2{-5, -7}, at + Vec2{5, -7}, at + Vec2{0, 1}}, RED);
      });
    }
    toast_now(greeting() + terms, true, ROSE);
    if (!terms.empty()) _cooldown = HEAD_START;
    show_score();
  }
  void show_score() {
    if (_mode.id != "big"_s) _tag->text = format("Vey Sallow  %d", {_her});
  }

  void race(Vec2 behind, double dt) {
    bool big = _mode.id == "big"_s;
    // watch() stands first so that it runs on every step. The race ends with nobody left, with the
    // marked one gone, or after too long without a death. Past this line _big is there whenever
    // big is true, and the code below relies on that.
    if (!watch() || (big && !_big) || (_quiet += dt) > ENOUGH) return finish();
    _cooldown -= dt;
    Creature *prey = nullptr;
    double best = INFINITY;
    for (Creature *c : enemy) {
      double far = distance(c->pos, pos);
      if (!fair_game(*c) || c->_counted || !c->reachable() || far > REACH || (big && c != _big.get())) continue;
      if (auto wall = ray(pos, c->pos); wall && !(wall->body == c)) continue;
      // The lowest k wins, and distance weighs little: half dead and 400 away gives .6, unhurt and
      // close by about 1.
      if (double k = c->hp / c->max_hp + far / 4000; k < best) prey = c, best = k; // the most wounded
    }
    // Each step he is too far off sets the wait back to 2 seconds, so he has that long near the
    // big one before she shoots.
    if (Player *p = player(); big && p && distance(p->pos, _big.get()->pos) > FAIR) // she waits for him
      prey = nullptr, _cooldown = HEAD_START;
    if (!prey) return fly(big ? hover(_big.get()->pos, {0, -120}) : behind, dt);
    fly(hover(prey->pos, {90. * (pos.x < prey->pos.x ? -1 : 1), -100}), dt);
    if (_cooldown <= 0) shoot(*prey);
  }
  void shoot(Creature &c) {
    _cooldown = shot_every();
    double bite = max(1, BITE * c.max_hp);
    // Claimed as the shot is fired, because the damage lands later and fell() then looks for the
    // id. _counted also keeps her from picking it as prey again.
    if (c.hp <= bite) c._counted = true, _claimed.push_back(c.id); // hers: he learns nothing of it
    c.hurt_later(bite);
    _trace = TRACE, _at = c.pos - pos;
    _facing = _at.x < 0 ? -1 : 1;
    play({.snd = {{"blaster", -10, 1.25}}}, pos);
    PFX::sparkle(*parent(), c.pos, lighten(RED, .3), 5, 7);
  }
  void fell(uint64_t id) {
    if (_state.id != "race"_s || _done) return;
    _quiet = 0;
    // A watched death that she hasn't claimed goes to him, whatever caused it.
    bool hers = std::find(_claimed.begin(), _claimed.end(), id) != _claimed.end();
    if (_mode.id == "big"_s) {
      if (!_big || _big.get()->id != id) return;
      (hers ? _her : _you) = 1;
      return finish();
    }
    (hers ? _her : _you)++;
    show_score();
    // Put off with later(), so it may be queued twice if another one falls meanwhile; finish()
    // lets only the first through.
    if (_mode.id == "first"_s && max(_you, _her) >= FIRST_TO) later(*this, [this] { finish(); });
    if (Player *p = player())
      float_text(p->pos - Vec2{0, 26}, format("You %d  Vey %d", {_you, _her}), _her > _you ? ROSE : LEAF, true);
  }
  void finish() {
    if (std::exchange(_done, true)) return;
    toast(race_over(_you, _her, false), true, ROSE);
    _state = "leave";
    contests.leave(*this);
    play({.snd = {{"dash", -6, 1.1}}}, pos);
  }

  void draw(Draw &d) override {
    Pen p(d);
    p.dir = _facing;
    // The pose is worked out facing right and turned by p.dir, hence the abs(). The trace below
    // goes through d, which isn't turned, so its start needs _facing.
    Vec2 way = _trace > 0 ? aim({}, {abs(_at.x), _at.y}) : unit({1, .15});
    p.pic(PIXEL::frame(arms::flying(_t, _velocity, way), PERSON::look("vey")), {0, -12});
    arms::harness(p, _t);
    if (_trace <= 0) return;
    Vec2 gun{12. * _facing, -4};
    d.line(gun, _at, fade(RED, .8 * _trace / TRACE), 2).line(gun, _at, {1, .95, .85, _trace / TRACE});
  }
};

// --- Or she shoots everybody else first, and fights

void sweep(Duellist &vey) {
  for (Creature *c : enemy) {
    if (!fair_game(*c)) continue;
    c->_counted = true;
    c->hurt_later(1e6);
    PFX::sparkle(*vey.parent(), c->pos, ROSE, 6, 8);
  }
  play({.snd = {{"blaster", -4, 1.3}}}, vey.pos);
}
std::string duel_won() {
  // If she was beaten before, there is nothing more to say or give.
  if (std::exchange(vey_beaten, true)) return "";
  note_count("duels");
  give_once("thornwick_harness");
  check_dyes();
  changed();
  return DUEL_WON;
}
void duel(Vec2 at) {
  Creature *c = bout(nullptr, "vey_duel", at, [](bool) { return duel_won(); }, {.greets = DUEL_MEET});
  auto &vey = static_cast<Duellist &>(*c);
  vey.began.on(vey, [&vey] {
    sweep(vey);
    // A second sweep is needed because whatever appears as the first victims die wasn't in the
    // list yet.
    after(vey, .8, [&vey] { // halves, and who came late
      if (vey.alive()) sweep(vey);
    });
  });
  vey.died.on(vey, [&vey] { drop_relics(vey, 2, 20); });
}

std::string rematch_won() {
  // Counted before it is used, so the first rematch pays 360 and the third 480. The third, and no
  // other, brings the feat and signs her on.
  int64_t purse = 300 + 60 * ++vey_rematches;
  note_count("duels");
  if (vey_rematches == REMATCHES) {
    feat("thornwick_equal");
    sign_on("vey_sallow");
  }
  return (vey_rematches > REMATCHES ? REMATCH_SINCE : line(REMATCH, vey_rematches - 1)) +
    format(" (%d credits.)", {purse}) + grant({.credits = purse});
}
bool rematch(Npc &who, const std::string &name) {
  if (name != "Vey Sallow" || !vey_beaten || vey_landing || bout_on()) return false;
  return bout(&who, "vey_duel", who.pos - Vec2{0, 60}, [](bool) { return rematch_won(); },
    {.greets = DUEL_AGAIN,
      .over =
        [before = vey_rematches] {
          // A win raises vey_rematches, so an unchanged count means he didn't win. The words are
          // worked out when the four seconds are up, not now.
          tell_later(4, [=] {
            return vey_landing && vey_rematches == before ? "Vey will fly again, after your next landing." : "";
          });
        },
      .landing = &vey_landing});
}

// --- When she comes

void pick_landing(const std::string &room, bool first) {
  if (!first || begins(room, "haven")) return;
  bool aboard = crew_aboard.has("vey_sallow"); // she has come along already
  // befalls() comes last, so chance is asked only when everything else allows a race.
  _race_landing = hunter_level >= LEVEL && !aboard && wild_world(this_world()) && befalls(CHANCE);
}
void come(Level &l) {
  Player *p = l.explorer.get();
  // The count goes up last, after the other tests, so only rooms that would do add to it, and she
  // comes in the second.
  if (!p || !_race_landing || _race_out || !enough_for_two(l) || ++_race_rooms < ROOMS) return;
  _race_out = true;
  double w = l.level_size.x, x = p->pos.x;
  // Within 300 of an edge she comes from the open side: at x = 200 in a wide room a Racer starts
  // at 420, facing left towards him.
  int side = x <= 300 ? 1 : x >= w - 300 ? -1 : rnd.pick({-1, 1});
  bool fights = race_wins >= DUEL_AT && !vey_beaten;
  if (fights) return duel(hover(p->pos, {220. * side, -160}));
  Vec2 at{clamp(x + 220 * side, 96, w - 96), p->pos.y - 300};
  l.add<Racer>([&](Racer &r) { r.pos = at, r._facing = -side; });
}

const Rows<Activity> here{{.key = "race", .order = 11, .arrived = pick_landing}};
const Rows<RoomStep> steps{{"race", RoomStage::VISITORS, come, "rivals"}};
const Rows<TalkOffer> talk{{"vey", 1, rematch}};
// Even races alone don't open this topic.
const Rows<Topic> topic{{"Vey Sallow", 42, [] { return race_wins + race_losses > 0; },
  "A hunter of Thornwick Lodge who turns up on a jet harness and races you for the room: most kills, first to three, "
  "or whoever drops the one she's marked. What she shoots teaches you nothing. Walk out, and she has won. Win five, "
  "and she'll want to settle it without the creatures. Whoever has her aboard isn't raced."}};
} // namespace
} // namespace GameState
