// The First Director, who holds the key. Each of his three phases wants another answer: fire and charged shots for his
// ward, a blade for the stones that circle him, and cold for the rift light.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/runes.hpp"
#include "game/services/game_state.hpp"
#include "game/services/news.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/harm.hpp"

namespace {
// Runs a flying boss through three phases and draws him with his stones, key and blade. In fight()
// a rest picks an attack, which aims first unless it is a blink or a dash, and ends in rest again.
// take_hit() decides by phase and state whether a hit is turned or hurts. _damage() stops his
// health at the phase's floor, raises phase and sets "change", from which fight() goes on with the
// next attacks. Fighting, hits and drawing share phase, _ward, _freeze and _stones. Smaller y is
// higher throughout.
constexpr Color KEY = "#7fffd4", SHARD = "#c58bff", RIME = "#dff6ff", COAT = "#d0d6e6";
constexpr double WARD = 6, REGROW = 8, REMINDS = 5, ORBIT = 52, FROZEN = 3, HOME = 156, LUNGE = 38, FAR = 380,
                 IN_REACH = 780, LEDGE = 120; // so high above the floor no lunge meets him
// Indexed by phase, so the first entry merely fills slot 0. Of his 105 health, phase 1 ends at
// 69.3 and phase 2 at 34.65.
constexpr double FLOORS[] = {0, .66, .33, 0}; // his health at the end of each phase
// Offsets from _home, used in phase 1. With _home 156 above the floor, the middle spot lies 306
// above it, if the roof leaves room.
constexpr Vec2 SPOTS[] = {{-300, 0}, {0, -150}, {300, 0}};
const ShotSpec BOLT{.lifetime = 2.4, .color = SHARD, .radius = 5}, HUM{.color = KEY, .radius = 5},
  ICICLE{.lifetime = 3, .color = RIME, .radius = 6, .effect = "freeze", .fall = 900},
  ORB{.lifetime = 7, .color = SHARD, .radius = 9};

// The state names in these strings have to match the cases in fight(). "stagger" there is his own
// state, set when the last stone breaks, though staggerable is off.
const Sheet SHEET{.key = "first_director",
  .boss_name = "The First Director",
  .max_hp = 105,
  .size = {26, 46},
  .color = "#e8ecf6",
  .burst_color = KEY,
  .death_line = "It was supposed to be a god. I read everything. It was supposed to be a god.",
  .death_speech = true,
  .staggerable = false,
  .flies = true,
  .room = {30, 16},
  .start = {"wake", 1.6},
  .head = {12, 22},
  .tells = {{"aim"}, {"brace", .7}},
  .opens = {{"change", 0, true}, {"stagger", 1.2, true}},
  .probe = {.up = 1200},
  .slides = false};

Canvas paint_stone(const int *k) { // which
  Ramp rock = material_ramp("#78768a");
  Canvas c(28, 32, {14, 16}), mask(28, 32, {14, 16});
  mask.poly({{0, -13}, {9, -6}, {10, 5}, {2, 13}, {-7, 9}, {-10, -3}}, INK);
  plate(c, mask, rock, {.grain = .35, .seed = 3 + k[0]});
  // The formula gives stones 0, 1 and 2 the runes 3, 10 and 17, and the remainder keeps any larger
  // index inside the 24 runes.
  for (const Runes::Stroke &stroke : Runes::SHAPES.at(Runes::FUTHARK[(7 * k[0] + 3) % 24]))
    for (size_t i = 1; i < stroke.size(); i++)
      c.line(round(stroke[i - 1] * 11 - Vec2{3, 5}), round(stroke[i] * 11 - Vec2{3, 5}), KEY);
  return c.outline(INK);
}
Canvas paint_key(const int *) {
  Ramp jade = hue_ramp(KEY, 5);
  Canvas c(14, 22, {7, 11});
  c.disc(0, -5, 4, jade[3]).disc(0, -5, 1.6, "#10302c").rect(-1, -2, 3, 10, jade[3]).rect(-1, -2, 1, 10, jade[4]);
  return c.rect(2, 4, 3, 2, jade[3]).rect(2, 7, 2, 1, jade[2]).set_px(-2, -7, Color{}).outline(INK);
}
// He looks to the left, a slight man in a coat that is too long.
Canvas paint_figure(const int *k) { // upright, leaning forward or on his knees; how the coat sways
  // The sway goes 0, 2, 4, 2, so four frames run out and back without a jump. Parts near the hem
  // add s, parts near the head add lean and low, and those between take a share, which bends the
  // coat instead of shifting it.
  double lean = k[0] == 1 ? -5 : 0, low = k[0] == 2 ? 8 : 0, s = std::array{0, 2, 4, 2}[size_t(k[1])];
  Ramp cloth = material_ramp(COAT), skin = material_ramp("#d8b090"), hair = material_ramp("#9a9aa2"),
       lining = material_ramp("#5a5a9a");
  Canvas c(64, 84, {32, 42});
  // Paints a part on its own canvas and outlines it before laying it down, so that an ink line
  // shows where parts overlap. The -32, -42 matches the origin of c; change the size or origin in
  // one place and the others must follow.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, double round, int seed) {
    Canvas mask(64, 84, {32, 42}), part(64, 84);
    mask.poly(points, INK);
    dome(part, mask, ramp, round, {.grain = .12, .seed = seed});
    c.put(part.outline(INK), -32, -42);
  };
  solid({{-3 + s, 12}, {14 + s, 18}, {17 + s, 27}, {4, 24}}, lining, 5, 2); // the far tail's inside
  for (int x : {-6, 1})
    c.limb({{x + 1., 18}, {x - 0., 25}, {x - 3., 30}}, {5, 5, 3}, "#2a2a34").line({x, 19}, {x, 25}, "#5a5a6a");
  solid({{-7 + lean, -13 + low}, {-2 + lean, -16 + low}, {6 + lean, -15 + low}, {9 + lean * .6, -8 + low}, {9, 4},
          {13 + s, 17}, {15 + s, 30}, {7 + s * .5, 26}, {2, 21}, {-7, 25}, {-9 - s * .4, 24}, {-7, 8},
          {-7 + lean * .5, -2 + low * .5}},
    cloth, 7, 4);
  for (int i = 0; i < 3; i++) // folds
    c.line({-1 + 3.5 * i, 6}, {1 + 4.5 * i + s * .6, 21 + i}, cloth[2])
      .line({0 + 3.5 * i, 7}, {2 + 4.5 * i + s * .6, 20 + i}, cloth[5]);
  c.line({-5 + lean, -12 + low}, {-5, 21}, cloth[1]); // where it buttons
  for (int i = 0; i < 4; i++) {
    // Spaced in thirds between a top that follows the lean and a bottom that stays put: upright,
    // the buttons sit at y -9, -2, 5 and 12.
    Vec2 at = round(mix(Vec2{-4 + lean, -9 + low}, {-4, 12}, i / 3.));
    c.rect(at.x, at.y, 2, 2, "#7f8af0").set_px(int(at.x), int(at.y), Color("#dfe4ff"));
  }
  c.rect(-7 + .4 * lean, 1 + low * .4, 16, 2, lining[2]).rect(-7 + .4 * lean, 1 + low * .4, 16, 1, lining[4]);
  Vec2 h{-1 + 1.3 * lean, -22 + low};
  solid({h + Vec2{-4, 8}, h + Vec2{4, 9}, h + Vec2{8, 0}, h + Vec2{5, -1}, h + Vec2{0, 5}}, cloth, 3, 5); // his collar
  fill_ball(c, h, {5, 6}, skin, .1);
  c.poly({h + Vec2{-5, -3}, h + Vec2{-3, -8}, h + Vec2{3, -8}, h + Vec2{7, -3}, h + Vec2{6, 3}, h + Vec2{3, 1},
           h + Vec2{1, -4}},
     hair[3])
    .line(h + Vec2{-3, -7}, h + Vec2{3, -7}, hair[5])
    .line(h + Vec2{4, -4}, h + Vec2{5, 2}, hair[1]);
  c.rect(h.x - 4, h.y - 1, 2, 2, "#1a1a22")
    .set_px(int(h.x) - 4, int(h.y) - 1, KEY)
    .rect(h.x - 4, h.y + 3, 3, 1, skin[1]);
  return c.outline(INK);
}

struct FirstDirector : Boss {
  int phase = 1, _spot = 1, _shots = 0;
  // _ward is strength left, not time. _regrows, _next, _hum and _freeze are seconds counted down
  // in fight(), while _remind is a moment on the _t clock. _stands starts at infinity so that the
  // min() calls in hover() ignore it until the explorer has stood somewhere.
  double _ward = WARD, _regrows = 0, _next = 0, _hum = 6, _freeze = 0, _remind = 0, _way = 1,
         _stands = INFINITY; // how high the explorer last stood
  Vec2 _home;
  const char *_attack = "volley";
  struct Stone {
    HitPart *part = nullptr;
    bool broken = false;
  };
  std::vector<Stone> _stones;
  std::vector<Ref<Shot>> _orbs;

  bool begin() override {
    mask = 0;
    _home = {pos.x, arena.floor - HOME};
    return true;
  }
  bool ward_up() const { return phase == 1 && _ward > 0; }
  bool frozen() const { return _freeze > 0; }
  bool open() const { return (phase == 1 && _ward <= 0) || in("stagger") || frozen(); }
  // The text itself is the key for once(), so a reworded hint counts as a new one.
  void hint(const char *what) {
    if (once(what)) toast_now(what);
  }
  // Covers a share of the remaining way each frame, so he slows as he arrives: at 3 per second and
  // 60 frames, 5 percent a frame. The min() with 1 keeps a long frame from carrying him past the
  // goal.
  void drift_to(Vec2 to, double per_second) {
    to = {arena.in(to.x, 30), max(to.y, arena.roof + 40)};
    pos = mix(pos, to, min(per_second * dt, 1));
  }
  void rest() { _set_state("rest", left > .4 ? .9 : .6); }

  void fight() override {
    announce();
    velocity = {};
    if (!foe) return;
    // Taken only while he stands, so a jump doesn't push the boss higher.
    if (foe.body->on_floor) _stands = foe.pos.y;
    // Comes before the frozen return below, so his orbs go on hunting while he is stuck in ice.
    steer_orbs();
    if (!in("lunge")) face();
    spare(frozen() || in("rest", "brace", "stagger", "change")); // he passes, or a blade may reach him
    // Leaving here holds the hum, the hover and the attacks until the ice is gone. Whatever must
    // go on during a freeze belongs above this line.
    if (frozen()) return void(_freeze -= dt);
    _next -= dt;
    // _regrows sits last in the condition, so it runs down only in phase 1 with the ward broken.
    // strike_ward() sets it to 8 seconds.
    if (phase == 1 && _ward <= 0 && (_regrows -= dt) <= 0) {
      _ward = WARD;
      play({.snd = {{"powerup", -8, 1.2}}, .sparkle = {16, 30, 0, RIME}}, pos);
    }
    // The first ring comes 6 seconds into phase 3, later ones 7 apart, not counting time spent
    // frozen.
    if (phase == 3 && !in("change") && (_hum -= dt) <= 0) {
      _hum = 7;
      fire_ring(14, 200, HUM, _t);
      play({.snd = {{"powerup", -6, .4}}}, pos);
    }
    // The states left out here set his position themselves, and hover() would pull against them.
    if (!in("change", "stagger", "brace", "lunge")) hover();
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      if (up()) next_attack();
      break;
    case "aim"_s:
      if (up()) begin_attack();
      break;
    case "volley"_s:
      // The wait is checked before the count, so the pause after the last shot passes too before
      // he rests. The count ends this state, not its time.
      if (_next > 0) break;
      if (!_shots) return rest();
      _shots--;
      shoot();
      break;
    case "icicles"_s: // over him
      if (_next > 0) break;
      if (!_shots) return rest();
      _shots--, _next = .35;
      rain(1, 60, ICICLE);
      break;
    case "sweep"_s: // one after the other across the room
      if (_next > 0) break;
      if (!_shots) return rest();
      _next = .18;
      // The 7 must equal the count begin_attack() sets for a sweep. _shots runs from 7 to 1, so
      // the icicles fall at -420, -300 and on to 300 from _home.x, mirrored when _way is -1.
      let_fall(_home.x + _way * (120 * (7 - _shots--) - 420), ICICLE);
      break;
    case "brace"_s: // he sinks to where he will dash
      pos.y = toward(pos.y, arena.floor - LUNGE, 300 * dt);
      // Renewed each frame while he still turns to the explorer. Once the lunge begins, face() is
      // skipped and this stays as it was, so the dash can be dodged by crossing over.
      _way = direction;
      then("lunge", .8, {"charge_shot", -4, 1.4});
      break;
    case "lunge"_s: {
      pos = {pos.x + _way * 620 * dt, arena.floor - LUNGE};
      if (rnd.chance(.5)) PFX::sparks(*parent(), pos + Vec2{18 * _way, 6}, KEY, {-_way, 0}, 1, 160, 30);
      // Distance ends the dash, not the state's time. Multiplying by _way makes one test serve
      // both directions: with end 620, pos.x 700 and _way -1 the product is 80, so he goes on; at
      // 610 it is -10 and he is set back on 620.
      double most = _home.x + _way * FAR, end = arena.in(most, 30);
      if ((end - pos.x) * _way > 0) break;
      pos.x = end;
      rest();
      break;
    }
    // He hangs 86 above the floor, within easier reach, until the time is up. The stones must be
    // whole again before he rests, or phase 2 would go on with none left to break.
    case "stagger"_s:
      pos.y = toward(pos.y, _home.y + 70, 200 * dt);
      if (!up()) break;
      raise_stones();
      rest();
      break;
    case "change"_s:
      drift_to(_home + Vec2{0, phase == 2 ? 40. : -190}, 3);
      // then() is asked first, so the stones rise once, on the way out of the change into phase 2.
      // Going into phase 3 there are none to raise.
      if (!then("rest", .6) || phase != 2) break;
      raise_stones();
      break;
    default: lost();
    }
    for (size_t i = 0; i < _stones.size(); i++) {
      Stone &s = _stones[i];
      // Placed anew each frame because they circle him; a broken stone keeps its part, switched
      // off, for raise_stones() to use again.
      s.part->put(stone_at(i), !s.broken && phase == 2 && !_dying);
    }
    call("the first two", 2);
    call("two more", 3);
  }
  // In phase 1 he keeps to his spot with a bob of 6. If the explorer stands 200 above the floor,
  // min() lifts him from 156 to 210 above it; the max() with the roof comes last and wins in a low
  // room.
  void hover() { // never below who stands on a ledge
    if (phase == 1) {
      Vec2 to = _home + SPOTS[_spot] + Vec2{0, 6 * std::sin(1.6 * _t)};
      pos = toward(pos, {arena.in(to.x, 30), max(min(to.y, _stands - 10), arena.roof + 40)}, 220 * dt);
    } else if (phase == 2)
      drift_to({_home.x, min(_home.y + 40, _stands - 10)}, 2);
    else // his orbs sink before they turn
      drift_to({_home.x + 200 * std::sin(.7 * _t), min(_home.y - 190, _stands - 60)}, 1.5);
  }
  void call(const char *which, int from) {
    // once() is asked last, so that an early call, or one during a change, doesn't use up the
    // summons.
    if (phase < from || in("change") || !once(which)) return;
    for (int side : {-1, 1})
      if (Creature *c = summon("wraithling", pos + Vec2{140. * side, -40}))
        c->_home = {arena.in(foe.pos.x + 140 * side, 30), max(c->pos.y, foe.pos.y - 140)}; // or they wouldn't see him
  }

  // The numbers are weights. Blink acts at once and the dash has its own windup, so both skip
  // "aim"; the rest wait there for begin_attack(). State() compares names, where == on the bare
  // pointers would compare addresses.
  void next_attack() {
    _attack = phase == 1 ? any({{"icicles", 1}, {"blink", 1}, {"volley", 2}})
      : phase == 2       ? _stands < arena.floor - LEDGE ? "volley" : any({{"volley", 1}, {"brace", 2}})
                         : any({{"orbs", 2}, {"sweep", 2}});
    if (State(_attack) == "blink"_s) return blink();
    if (State(_attack) == "brace"_s) return _set_state("brace", .7, {"charge_up", -6, 1.4});
    _set_state("aim", .5, {"charge_up", -10, State(_attack) == "volley"_s ? 1.3 : .8});
  }
  // Clearing _next lets the first shot go on the attack's first frame. Orbs are let go in one go
  // and need no count, so they return before _shots is set.
  void begin_attack() {
    _next = 0;
    if (State(_attack) == "orbs"_s) {
      for (int side : {-1, 1}) _orbs.push_back(fire(pos + Vec2{24. * side, 10}, {60. * side, 60}, ORB));
      play({.snd = {{"blaster", -4, .6}}}, pos);
      return rest();
    }
    _shots = State(_attack) == "volley"_s ? (phase == 1 ? 3 : 4) : State(_attack) == "icicles"_s ? 5 : 7;
    _way = direction;
    _set_state(_attack, _shots * (phase == 1 ? .3 : .2));
  }
  void shoot() {
    Vec2 hand = at(14, 10), to = aim(hand, foe.pos);
    play({.snd = {{"blaster", -6, 1.3}}}, pos);
    // Phase 1 sends fans of three bolts straight at him. Later it is single, faster bolts, each up
    // to .12 radians off, so standing still isn't a sure hit.
    if (phase == 1)
      _next = .3, fan(hand, to, 3, .18, 340, BOLT);
    else
      _next = .22, fire(hand, to.turned(rnd.real(-.12, .12)) * 380, BOLT);
  }
  void blink() {
    explosion(pos, 30, KEY);
    // Adding 1 or 2 modulo 3 can't give the spot he is on. The indices sum to 3, so 3 - _spot -
    // next is the one left over: from 1 with 0 too far away, it is 2.
    int next = (_spot + (rnd.chance(.5) ? 1 : 2)) % 3;
    if (distance(_home + SPOTS[next], foe.pos) > IN_REACH) next = 3 - _spot - next; // the other one
    _spot = next;
    Vec2 to = _home + SPOTS[_spot];
    pos = {arena.in(to.x, 30), max(to.y, arena.roof + 40)};
    explosion(pos, 30, KEY);
    play({.snd = {{"teleport_in", -4, 1.1}}}, pos);
    rest();
  }
  void steer_orbs() {
    // Orbs that are gone must be dropped first, since the next line uses each one without asking.
    // Their velocity changes by 160 a second toward a speed of 130, so a full turnabout takes
    // about 1.6 seconds and they swing wide.
    std::erase_if(_orbs, [](const Ref<Shot> &s) { return !s; });
    for (auto &s : _orbs) s.get()->velocity = toward(s.get()->velocity, aim(s.get()->pos, foe.pos) * 130, 160 * dt);
  }

  // His ward stones. Only a blade splits one.
  Vec2 stone_at(size_t i) const { return pos + polar(1.4 * _t + TAU * double(i) / 3, ORBIT); }
  // The parts are made the first time and used again later. The callback keeps the index and not a
  // Stone reference, because push_back may move the vector's contents.
  void raise_stones() {
    for (size_t i = _stones.size(); i < 3; i++) {
      _stones.push_back({&part(11, [this, i](const Impact &hit) { return strike_stone(_stones[i], hit); })});
      _stones[i].part->touch = 0;
    }
    for (size_t i = 0; i < 3; i++) _stones[i].broken = false, PFX::sparkle(*parent(), stone_at(i), KEY, 8, 10);
    play({.snd = {{"stone_slide", -4, 1.3}}}, pos);
  }
  // A shot is turned, with a reminder at most every 5 seconds. A blade breaks the stone, and the
  // last one to break opens him for 4.5 seconds.
  bool strike_stone(Stone &s, const Impact &hit) {
    Vec2 at = s.part->world_pos();
    if (!hit.blade()) {
      play({.sparks = {4, 90, 80, KEY}}, hit.at);
      if (hit.ricochet) hit.ricochet();
      if (_t >= _remind) _remind = _t + REMINDS, toast_now("Razer ward stones, the same as the watch's doors.");
      return false;
    }
    s.broken = true;
    play({.snd = {{"stone_break", 0, 1.1}}, .debris = {10, 180, 0, "#b8b4a4"}, .boom = {22, KEY}}, at);
    if (std::any_of(_stones.begin(), _stones.end(), [](const Stone &other) { return !other.broken; })) return false;
    _set_state("stagger", 4.5, {"shield_down"});
    hint("The last stone splits and he staggers.");
    return false;
  }

  // Names the same cases in which take_hit() turns a hit or gives it to the ward. Change one and
  // the other has to follow.
  bool _blocks(const Impact &) override { return in("change") || ward_up() || (phase == 2 && !in("stagger")); }
  // The order of the tests matters: a change of phase turns every hit, then the ward takes it,
  // then the phase decides. A freezing hit in phase 3 sets _freeze before the test for it, so it
  // already counts double itself. Further cold doesn't lengthen the ice. A hit of 10 does 3.5 to
  // him unfrozen and 20 frozen.
  void take_hit(const Impact &hit) override {
    if (!reachable() || _dying || turned(hit)) return;
    auto turn = [&] {
      play({.snd = {{"plink"}}, .boom = {5, Color{}}}, hit.at);
      if (hit.ricochet) hit.ricochet();
    };
    auto hurt = [&](double k) {
      play({.sparks = {5, 120, 70, KEY}}, hit.at);
      lose(*this, hit, hit.damage * k);
    };
    if (in("change")) return turn();
    if (ward_up()) return strike_ward(hit, turn);
    if (phase == 1) return hurt(1);
    if (phase == 2) {
      if (in("stagger")) return hurt(1.2);
      hint("His ward stones turn every shot.");
      return turn();
    }
    if (hit.effect == "freeze" && !frozen()) {
      _freeze = FROZEN;
      play({.snd = {{"impact", 0, 1.5}}, .sparkle = {20, 20, 0, RIME}}, pos);
      hint("Frozen solid!");
    }
    if (frozen()) return hurt(2);
    hint("Rift light smears him and your shots half pass through.");
    hurt(.35);
  }
  void strike_ward(const Impact &hit, const std::function<void()> &turn) {
    bool burns = hit.effect == "burn";
    // Six burning hits or twelve charged ones bring down a ward of 6. Fire counts 1 even when
    // charged, and a plain shot takes nothing. The hit that breaks it does no harm to him.
    _ward -= burns ? 1 : hit.charged ? .5 : 0;
    PFX::sparkle(*parent(), hit.at, RIME, 6, 6);
    if (_ward > 0) {
      if (!burns) turn();
      return hint("The key throws a ward of rime round him. Shots skate off it.");
    }
    _regrows = REGROW;
    play({.snd = {{"impact", 2, 1.2}}, .debris = {14, 220, 0, "#bfe4f2"}, .boom = {50, RIME}}, pos);
    toast_now("The ward breaks. He's open!");
  }
  // No blow, however hard, skips a phase.
  void _damage(double amount) override {
    // Dividing by k undoes the multiplier that the test above also reckons with, so he lands on
    // the floor exactly. With 80 health, k 2 and a blow of 10, 80 - 20 is under 69.3, so 10.7 / 2
    // = 5.35 is passed on and the surplus is lost. Phase 3 and a k of 0 leave early, which also
    // avoids reading past FLOORS and dividing by zero.
    double k = GameState::mod_value("boss_damage_mult"), floor = max_hp * FLOORS[phase];
    if (phase == 3 || k <= 0 || _dying || hp - amount * k > floor) return Boss::_damage(amount);
    Boss::_damage(max(hp - floor, 0) / k);
    phase++;
    _ward = _freeze = 0;
    _set_state("change", 1.6, {"powerup", -2, .7});
    explosion(pos, 60, KEY);
    if (phase == 2) return toast_now("He tears open a Relics Office crate: Razer ward stones, and a watch blade.");
    toast_now("He lets go of the blade and holds the key up to the hum. The whole skull answers.");
    for (Stone &s : _stones) s.broken = true, s.part->put(pos, false);
  }
  double _tell_k() override {
    double k = Boss::_tell_k();
    // The larger of the two is shown, so a coming ring isn't hidden by a weaker sign, nor the
    // other way round.
    return phase == 3 && !_dying && !frozen() && !in("change") ? max(k, _tell_from(_hum, 2000, .6)) : k;
  }
  void _death_started() override {
    for (auto &s : _orbs)
      if (s) s.get()->free();
  }

  void _draw_body(Pen &p) override {
    bool low = in("stagger"), dashes = in("lunge"), armed = phase == 2 && !in("change");
    Pen body = p;
    // The wash is put on the copy, so the man, his arm and his key fade between .52 and .92 while
    // ward and ice, drawn through p, don't.
    if (phase == 3 && !frozen() && !_dying) body.wash.a = float(.72 + .2 * std::sin(9 * _t)); // the rift smears him
    if (body.wash.a < 1)
      for (int side : {-1, 1})
        body.blit("first_director", {0, 0}, paint_figure, {7 * side * std::sin(5 * _t), 0}, 0, fade(SHARD, .3));
    double nod = std::sin(2.2 * _t);
    body.blit("first_director", {dashes ? 1 : low ? 2 : 0, dashes ? 2 : int(3 * _t) % 4}, paint_figure);
    // The arm that is near, with what it holds.
    Vec2 from{dashes ? 4. : 0, low ? -4. : -11},
      hand = dashes                             ? Vec2{21, -6}
      : low                                     ? Vec2{9, 12}
      : armed                                   ? in("brace")   ? Vec2{-12, -14}
                                          : in("volley", "aim") ? Vec2{15, -10}
                                                                : Vec2{11, 2 + nod}
                                        : in("aim", "icicles", "sweep", "change") ? Vec2{8, -28}
      : in("volley")                            ? Vec2{15, -10}
                                                : Vec2{13, -14 + nod},
      elbow = mix(from, hand, .5) + Vec2{0, hand.y < from.y - 8 ? 1. : 4};
    if (armed) {
      Vec2 tip = hand + (dashes ? Vec2{22, 3} : in("brace") ? Vec2{-16, -9} : low ? Vec2{8, 13} : Vec2{14, 10});
      body.line(hand, tip, INK, 4).line(hand, tip, "#bffff0", 2).line(hand + Vec2{1, 0}, mix(hand, tip, .6), Color{});
      if (dashes)
        for (int i = 1; i < 4; i++)
          body.line(Vec2{-10. * i, -14. + 8 * i}, {-10. * i - 22, -14. + 8 * i}, fade(KEY, .5 - .1 * i), 2);
    } else {
      body.halo(hand + Vec2{0, -7}, 14 + 10 * _tell_k() + nod, fade(KEY, .45));
      body.blit("director_key", {}, paint_key, hand + Vec2{0, -7});
    }
    body.limb(from, elbow, hand, 8, 6, INK).limb(from, elbow, hand, 6, 4, darken(COAT, .1));
    body.line(from + Vec2{0, -1}, elbow + Vec2{0, -1}, "#ffffff").disc(hand, 3, INK).disc(hand, 2, "#4a4a5a");

    // stone_at() gives places in the room, not offsets from him, hence the other pen.
    Pen room = p.room();
    for (size_t i = 0; i < _stones.size() && phase == 2; i++)
      if (!_stones[i].broken) {
        room.halo(stone_at(i), 16, fade(KEY, .22 + .14 * std::sin(3 * _t + double(i))));
        room.blit("rune_stone", {int(i)}, paint_stone, stone_at(i));
      }
    if (ward_up() && !_dying) {
      double k = _ward / WARD;
      p.blob({0, 0}, {32, 40}, fade("#bfe6ff", .08 + .1 * k));
      for (int i = 0; i < 14; i++) {
        std::vector<Vec2> dash;
        // Each dash spans .3 of the .45 radians between starts, which leaves gaps in the ring. It
        // fades with the ward: at 3 of 6 the dashes are at .6.
        for (int j = 0; j < 4; j++) dash.push_back(Vec2{32, 40} * polar(.4 * _t + TAU * i / 14 + .1 * j));
        p.path(dash, fade(RIME, .3 + .6 * k), 2);
      }
    }
    if (frozen())
      p.rect({-18, -30, 36, 60}, fade("#9fdcff", .45))
        .rect({-18, -30, 36, 2}, fade({}, .8))
        .line({-12, -22}, {-4, -28}, fade({}, .7), 2);
    if (open()) draw_daze(p, {0, low ? -30. : -38});
  }
};
const Rows<BossRow> here{boss<FirstDirector>(SHEET)};
} // namespace
