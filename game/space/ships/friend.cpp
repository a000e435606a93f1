/*
 * Flies the friendly ships, small and great. Without lanes a ship strolls from goal to goal; with
 * them, step first asks fly_lane, where the mode tells whether it flies to its next stop, holds
 * there, queues for a station or is away inside. True means that the ship has been moved already,
 * false that step should steer toward _goal or at a foe. next_lane moves from and to along, so
 * whoever reads them has to know whether it has run yet. Small ships have a body and trails; great
 * ones have neither, but engine fire that follows the picture shown.
 */
#include "game/space/ships/friend.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/documents.hpp"
#include "game/services/lang.hpp"
#include "game/services/toast_now.hpp"
#include "game/space/bolt.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/capital.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/ships/trails.hpp"

namespace {
constexpr double BODY = 14, MARK_ABOVE = 22; // pixels at size 1
constexpr double STROLL = 1500, ROUND_FROM = 250, ROUND_TO = 450, THERE = 150;
// Farther than UNSEEN from the player and FAR from its goal, a ship isn't flown but slid along at
// GLIDE.
constexpr double UNSEEN = 2600, FAR = 1500, GLIDE = 1000; // far from the player it slides along, px/s
constexpr double ARRIVED = 160, AT_SLOT = 70, CAN_DOCK = 75, BERTH = 160, CREEP = 60;
constexpr double FIGHT_NEAR = 350, LINED_UP = .15;
constexpr double GOES = 1.2; // seconds it takes to go in, or to come out
constexpr int BOATS = 3;
constexpr double HAIL = 220;
constexpr Color PALE = "#bffff0", RIFT = "#7fffd4";

// A quarter turn, with y pointing down: a way of (1, 0) has its right side at (0, 1).
Vec2 starboard(Vec2 way) { return {-way.y, way.x}; }
bool anybody(SpaceBody &) { return true; }

Emit jump_sparks(int amount, double lifetime, Vec2 dir, double spread, Range speed, Range damping) {
  return {.tex = "spark_long",
    .amount = amount,
    .lifetime = lifetime,
    .radius = 8,
    .dir = dir,
    .spread = spread,
    .speed = speed,
    .damping = damping,
    .scale = {1, 2},
    .align = true,
    .colors = {{}, PALE, RIFT, {"#3a8a9a", .3}},
    .add = true,
    .z = 10};
}

Canvas paint_mark(const int *) {
  return Canvas(7, 6)
    .stamp({"", "dlllllD", ".dlllD.", "..dlD..", "...d..."}, {{'d', "#3a9a5a"}, {'D', "#3a9a5a"}, {'l', "#9af0b0"}})
    .outline(INK);
}
} // namespace

Friend &add_friend(Node &space, const std::string &type, Vec2 at, const std::function<void(Friend &)> &change) {
  return space.add<Friend>([&](Friend &f) {
    f.record = GameState::data("galaxy")["friendly_types"][type];
    f.pos = at;
    f.turn = rnd.real(0, TAU);
    // Runs before the ship enters; launch gives a boat its lanes and direction here.
    if (change) change(f);
  });
}

void Friend::enter() {
  friends.join(*this);
  faction = record("faction", "meridian");
  layer = FRIEND;
  _look = {record("shape", "hauler"), record("color", Color("#7fe09a")), record("size", 1.)};
  // Great ships turn at .3 radians a second unless their record says otherwise, small ones at 2.
  _pilot = {.turn = record("turn", record.has("capital") ? .3 : 2.),
    .thrust = record("thrust", 200.),
    .max_speed = record("max_speed", 200.),
    .cone = .8,
    .drag = 30,
    .bounce = .4};
  _weapon = GameState::shop_entry("weapons", record("weapon", "pulse_blaster"));
  // A random first line, so that ships of one type don't all greet alike.
  _line = rnd.u32();
  stroll();
  if (record.has("capital")) _capital = capital_design(record("capital", ""));
  // An unknown great design ends here too, and flies as a small ship.
  if (!_capital) {
    mask = ROCK;
    shapes = {Shape::circle(BODY * _look.size)};
    reshape();
    _trails = add_trails(*this, _look);
    return;
  }
  z = -1;
  // Holds a Ref and asks it at each drawing, because the fire may be drawn when the ship is gone.
  fx(*this, {}, {.add = true}, [self = Ref<Friend>(this)](Pen &p, double t) {
    const Friend *f = self.get();
    if (!f || !f->_shown) return; // no fire without a ship
    // Flickers between .7 and 1 of full strength; the id keeps ships out of step with each other.
    double push = (f->_thrusts ? 1 : .6) * (.85 + .15 * std::sin(16 * t + double(f->id)));
    // Swaps the ship's true turn for the painted one, or the flames would swing off the nozzles
    // between two headings.
    p.d->place({}, *f->_shown - f->world_turn());
    for (auto &[at, r] : capital_model(*f->_capital).engines) {
      // Eight discs from the nozzle backward, thinner and paler each time. At full push they lie
      // .4 to 2.5 radii behind it, and the last has .43 of the width.
      for (double k = 0; k < 1; k += .125)
        p.d->disc(at - Vec2{r * (.4 + 2.4 * k) * push, 0}, r * (1 - .65 * k) * (.8 + .2 * push),
          fade(f->_capital->glow, .26 * (1 - .8 * k) * push));
      p.d->disc(at - Vec2{1, 0}, .55 * r, fade({}, .35 * push));
    }
    p.d->place();
  });
}

void Friend::stroll() {
  // Without places to visit it goes 1500 pixels from wherever it is now; otherwise it stays 250 to
  // 450 from one of them.
  _goal = strolls.empty() ? pos + polar(rnd.real(0, TAU), STROLL)
                          : rnd.pick(strolls) + polar(rnd.real(0, TAU), rnd.real(ROUND_FROM, ROUND_TO));
}

void Friend::idle() {
  _thrusts = false;
  if (Trails *t = _trails.get()) t->run({});
}

void Friend::step(double dt) {
  _cooldown -= dt;
  SpaceBody *foe = nullptr;
  // Unarmed ships never look for a foe, so for them the fighting below falls away.
  if (record("armed", false)) foe = nearest(foes, pos, record("aggro", 700.), [](SpaceBody &b) { return b.yields(); });
  if (lanes && fly_lane(foe, dt)) return;

  Vec2 aim = _goal;
  double throttle = .7;
  if (foe) {
    aim = lead(pos, *foe, _weapon("speed", 800.));
    throttle = distance(foe->pos, pos) > FIGHT_NEAR ? 1 : .2;
  } else if (!lanes && distance(pos, _goal) < THERE) {
    stroll();
  }
  Pilot p = _pilot; // who is nearly there slows down, or would shoot past it again and again
  // The distance left serves as top speed: 100 pixels off it flies at 100 px/s at most, and below
  // 60 the limit sinks no further, so that it does arrive.
  if (!foe) p.max_speed = min(p.max_speed, max(distance(pos, aim), CREEP));
  double off = steer(*this, aim, throttle, p, dt);
  _thrusts = off < _pilot.cone;
  if (Trails *t = _trails.get()) t->run({.thrust = _thrusts ? throttle : 0});
  // Four fifths of the weapon's damage, and 1.6 times its wait between shots.
  if (foe && off < LINED_UP && _cooldown <= 0 && distance(foe->pos, pos) < _weapon("range", 800.))
    _cooldown = fire_guns(*this, _weapon, {.size = _look.size, .damage = .8, .cooldown = 1.6});
}

// --- On the lanes. These answer whether that was all for this step; otherwise the ship steers toward its goal.

bool Friend::fly_lane(bool fights, double dt) {
  Lanes &l = *lanes.get();
  switch (_mode) {
  case AWAY:
    // _wait stays below zero while there is no room, so it asks again at each step.
    if ((_wait -= dt) <= 0 && has_room()) come_back();
    return true;
  case HOLDS: return hold(dt);
  case QUEUES: return queue(dt);
  case FLIES: break;
  }
  // Comes after the modes: a ship that is away or holds doesn't take up a fight.
  if (fights) return false;
  if (follows()) {
    velocity = toward(velocity, {}, 40 * dt);
    pos += velocity * dt;
    idle();
    return true;
  }
  Vec2 start = l.stops[from].at, goal = l.arrival(to, start, side);
  // Great ships stop short, on the side they come from: a reach of 200 keeps the middle 260 pixels
  // from the usual place.
  if (_capital) goal += unit(start - l.stops[to].at) * (1.3 * capital_model(*_capital).reach);
  double left = distance(pos, goal);
  PlayerShip *p = player_ship();
  // Its velocity is set to what it would fly at, not to GLIDE, so that it goes on at normal speed
  // once the player is near enough.
  if (left > FAR && (!p || distance(p->pos, pos) > UNSEEN)) {
    Vec2 way = ::aim(pos, goal);
    turn = angle(way);
    velocity = way * _pilot.max_speed;
    pos += way * GLIDE * dt;
    return true;
  }
  if (left < ARRIVED) return arrive();
  _goal = goal;
  return false;
}

// Great ships keep apart: whoever has another right ahead, bound the same way, lets it go first.
bool Friend::follows() const {
  // .7 of the distance means about 45 degrees to either side of the nose. Headings must agree to
  // within 90 degrees, or two that meet head on would both stop and wait for ever.
  Vec2 way = polar(turn);
  return _capital && nearest(friends, pos, GREAT_APART, [&](SpaceBody &b) {
    const Friend *f = as<Friend>(&b);
    Vec2 there = b.pos - pos;
    return f && f != this && f->_capital && dot(there, way) > .7 * there.length() && dot(polar(b.turn), way) > 0;
  });
}

// Asks about `to`, the stop it is in, since come_back calls next_lane only afterwards. It can't
// find itself, having left the group in go_in.
bool Friend::has_room() const { // to come out where it went in
  return !_capital || !nearest(friends, lanes.get()->stops[to].at, GREAT_APART + BERTH + side, [](SpaceBody &b) {
    const Friend *f = as<Friend>(&b);
    return f && f->_capital;
  });
}

bool Friend::arrive() {
  const Lanes::Stop &stop = lanes.get()->stops[to];
  // Great ships hold anywhere but at a beacon. Of the rest, armed ones fly on at once, others go
  // in where there is no station and queue where there is one. If the queue won't have them, they
  // fly on.
  if (_capital && !stop.beacon()) {
    _mode = HOLDS;
    _wait = rnd.real(25, 60);
  } else if (record("armed", false)) {
    next_lane();
  } else if (!stop.station()) {
    go_in(to);
  } else if (lanes.get()->join_queue(to, *this)) {
    _mode = QUEUES;
  } else {
    next_lane();
  }
  return true;
}

bool Friend::queue(double dt) {
  Lanes &l = *lanes.get();
  // Asked at each step, as a ship moves up when others leave. Below zero it has no place any more
  // and goes on its way.
  int place = l.place_in_queue(to, *this);
  if (place < 0) {
    _mode = FLIES;
    next_lane();
    return false;
  }
  _goal = l.stops[to].slot(size_t(place));
  // Too far from its slot it lets step steer; near it, it brakes and turns toward the station by
  // at most 1 radian a second.
  if (distance(pos, _goal) >= AT_SLOT) return false;
  velocity = toward(velocity, {}, 120 * dt);
  turn += clamp(turn_between(turn, angle(l.stops[to].at - pos)), -dt, dt);
  pos += velocity * dt;
  idle();
  return true;
}
bool Friend::ready_to_dock(size_t stop) const {
  // Only the head of the queue may dock. 75 pixels is a little more than the 70 at which it starts
  // to brake, so a waiting ship is near enough.
  return _mode == QUEUES && to == stop && distance(pos, lanes.get()->stops[stop].slot(0)) < CAN_DOCK;
}

bool Friend::hold(double dt) {
  // _launch runs only while the ship holds, so boats leave at stops and not on the way.
  _wait -= dt, _launch -= dt;
  velocity = toward(velocity, {}, 8 * dt);
  pos += velocity * dt;
  idle();
  if (_launch <= 0 && _launched < BOATS) launch();
  if (_wait <= 0) {
    _mode = FLIES;
    next_lane();
  }
  return true;
}

void Friend::launch() {
  // Set before the type is checked, or a ship that launches nothing would look it up at each step.
  _launch = rnd.real(8, 16);
  std::string boat = record("launches", "");
  if (!GameState::data("galaxy")["friendly_types"].has(boat)) return;
  _launched++;
  Vec2 ahead = polar(turn), bow = pos + ahead * (.85 * capital_model(*_capital).reach);
  const auto &next = lanes.get()->stops[to].next;
  add_friend(*parent(), boat, bow, [&](Friend &f) {
    // The boat starts at the stop where the great ship holds, and takes any lane from there, or
    // the one the great ship came by if none leads on.
    f.lanes = lanes, f.from = to, f.to = next.empty() ? from : rnd.pick(next);
    f.turn = turn;
    f.velocity = ahead * 320;
  });
  PFX::burst(*parent(), bow, jump_sparks(14, .35, ahead, 12, {300, 600}, {800, 1200}));
}

void Friend::next_lane() {
  // The stop it has reached becomes the start of the next leg. Where no lane leads on, `to` stays
  // as it is.
  const auto &next = lanes.get()->stops[to].next;
  from = to;
  if (!next.empty()) to = rnd.pick(next);
}

void Friend::go_in(size_t stop) {
  const Lanes::Stop &at = lanes.get()->stops[stop];
  bool lands = !at.beacon() && !at.station();
  _mode = AWAY;
  // Far longer than GOES, so the fading below has ended before come_back makes it visible again.
  _wait = rnd.real(15, 45);
  // Without a layer and out of the group it can't be hailed or followed while it is inside.
  // come_back restores both.
  layer = 0;
  friends.leave(*this);
  idle();
  double small = lands ? .3 : .75;
  anim(*this).to(GOES, tint.a, 0).with(GOES, scale, {small, small}).then([this] { visible = false; });
  if (lands)
    PFX::burst(*this, {},
      {.tex = "px2",
        .amount = 10,
        .lifetime = .9,
        .local = true,
        .radius = 4,
        .dir = {-1, 0},
        .spread = 40,
        .speed = {20, 60},
        .colors = {"#fff0c0", "#ffb050", {"#d0602a", .5}, {"#5a2010", 0}},
        .add = true,
        .z = 1});
  // Belongs to the space and not to the ship, so the sparks don't fade and shrink with it.
  if (at.beacon()) PFX::burst(*parent(), pos, jump_sparks(30, .5, polar(turn), 20, {400, 900}, {600, 900}));
}

void Friend::come_back() {
  // Has to be first: from is now the stop it went into, and to the one it leaves for.
  next_lane();
  const Lanes::Stop &at = lanes.get()->stops[from];
  Vec2 way = unit(lanes.get()->stops[to].at - at.at);
  _mode = FLIES;
  // Outside the stop's edge, on its own side of the lane: a radius of 200 puts it 360 pixels from
  // the middle.
  jump_to(at.at + way * (at.radius + BERTH) + starboard(way) * side);
  turn = angle(way);
  velocity = way * (at.beacon() ? 180 : 60);
  layer = FRIEND;
  friends.join(*this);
  visible = true;
  // Elsewhere it grows back from the size and paleness that go_in left. Out of a beacon it is
  // there at full size almost at once.
  if (!at.beacon()) return void(anim(*this).to(GOES, tint.a, 1).with(GOES, scale, {1, 1}));
  scale = {1, 1};
  anim(*this).to(.15, tint.a, 1);
  drop_in(*parent(), pos, way, RIFT);
}

// --- Words and picture

std::string Friend::next_line() {
  auto lines = record["lines"].texts();
  // Keeps the modulo below from dividing by zero.
  if (lines.empty()) lines = {"..."};
  LANG::Parts said = LANG::parts(lines[++_line % lines.size()]);
  std::string text = known_as() + ": ";
  // A speaker is named only if the line has no note; a note goes after the text instead.
  if (!said.who.empty() && said.note.empty()) text += said.who + ": ";
  return text + said.text + (said.note.empty() ? "" : " " + said.note);
}

void Friend::draw(Draw &d) {
  if (_capital) {
    // Kept for the engine fire. When nothing was drawn it is empty, and the fire stays out as
    // well.
    _shown = draw_capital(d, *this, *_capital);
    return;
  }
  draw_ship(d, *this, _look, _thrusts);
  // Undoes the turn, so that the mark stays upright above the ship. It is 7 pixels wide, hence -3
  // to centre it.
  d.place({}, -world_turn())
    .pic(sprite("friendly mark", {}, paint_mark), {-3, std::round(-MARK_ABOVE * _look.size) - 3});
  d.place();
}

static Friend *in_earshot(Sector &s) { return as<Friend>(nearest(friends, s.ship.get()->pos, HAIL, anybody)); }
static const Rows<Nearby> here{{"ship", 3,
  [](Sector &s) -> std::string {
    Friend *f = in_earshot(s);
    return f ? format("Press {interact} to hail the %s", {f->record("name", "ship")}) : "";
  },
  [](Sector &s) { toast_now(in_earshot(s)->next_line()); }}};
const Rows<DataKey> keys{
  {"galaxy.friendly_types", "$=<craft+friend>"},
  {"friend.faction", "$faction"},
  {"friend.lines", "|...!: what they say when hailed"},
  {"friend.armed", "yes: it helps"},
  {"friend.capital", "$great_ship: a great one"},
  {"friend.launches", "$ship: what leaves it now and then"},
};
// A function, so the names are read from the data when asked for, not when the program starts.
const Rows<WordList> words{{"ship", [] { return keys_of(GameState::data("galaxy")["friendly_types"]); }}};
