// One kind of tiny animal in each room. They potter about, run from the explorer and his shots, and come back unseen.
#include "game/fx/contact.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"

namespace {
constexpr Shy SHY{.near = 70, .shot = 48, .high = 56};
constexpr double RIM = 6; // px that they keep from the end of a floor

// These choose what fear does: SINKS runs and then goes under, FLIES takes off at once, LEAPS hops
// on and ends with one long leap, CURLS stays where it is in its flight pictures and then sinks.
enum Way { SINKS, FLIES, LEAPS, CURLS };
struct Plan {
  const char *key;
  Way flees;
  Letters rest, show, step[2], flight[2]; // standing; now and then; in turn
};
// a dark, b body, c light, d eyes and noses, e what glows on some worlds
const Rows<Plan> plans{
  {"beetle", FLIES, {".bcbb...", "bbbebaa.", "aaaaaaa.", ".a.a.a.."}, {".bcbb..a", "bbbebaa.", "aaaaaaa.", ".a.a.a.."},
    {{".bcbb...", "bbbebaa.", "aaaaaaa.", ".a.a.a.."}, {".bcbb...", "bbbebaa.", "aaaaaaa.", "a.a.a..."}},
    {{"c.c.....", "........", ".bcbb...", "bbbebaa.", "aaaaaaa."}, {"c.c.....", ".bcbb...", "bbbebaa.", "aaaaaaa."}}},
  {"skink", SINKS, {"...........bd", "....cecbebcbb", "aabbbbbbbbb..", "....a....a..."},
    {"...........bb", "....cecbebcbb", "aabbbbbbbbb..", "....a....a..."},
    {{"....cecbebcbd", "aabbbbbbbbbbb", "....a....a..."}, {"a...cecbebcbd", ".abbbbbbbbbbb", ".....a..a...."}}, {}},
  {"frog", LEAPS, {"....d.", "..bbc.", ".bcbb.", "bbbbb.", "a...a."},
    {"....d.", "..bbc.", ".bcbbd", "bbbbb.", "a...a."},
    {{"....d.", "..bbc.", ".bcbb.", "bbbbb.", "a...a."}, {"......d", "....bbc", "...bcbb", "b.bbbbb", "a......"}},
    {{"......d", "....bbc", "...bcbb", "b.bbbbb", "a......"}, {"......d", "....bbc", "...bcbb", "b.bbbbb", "a......"}}},
  {"crab", SINKS, {"cb..d.d..bc", "..bbcccbb..", "..bbbbbbb..", "..a.a.a.a.."},
    {"c.........c", ".b..d.d..b.", "..bbcccbb..", "..bbbbbbb..", "..a.a.a.a.."},
    {{"cb..d.d..bc", "..bbcccbb..", "..bbbbbbb..", "..a.a.a.a.."},
      {"cb..d.d..bc", "..bbcccbb..", "..bbbbbbb..", "...aa.aa..."}},
    {}},
  {"vole", SINKS, {".....c...", "..bbbbb..", ".bbccbbab", "abbbbbbbd", "..a...a.."},
    {".....c...", "..bbbbb..", ".bbccbbbb", "abbbbbbbd", "..a...a.."},
    {{".....c...", "..bbbbb..", ".bbccbbab", "abbbbbbbd", "..a...a.."},
      {".....c...", "..bbbbb..", ".bbccbbab", "abbbbbbbd", "...a.a..."}},
    {}},
  {"slug", CURLS, {".......d.d", "........a.", "..cbcbc.b.", ".bbbbbbbb."},
    {".......d.d", "........a.", "..cbcbc.b.", ".bbbbbbbb."},
    {{".......d.d", "........a.", "..cbcbc.b.", ".bbbbbbbb."},
      {".......d.d", "........a.", ".cbcbcb.b.", "bbbbbbbbb."}},
    {{"..b..", ".cbb.", "bbbbb"}, {"..b..", ".cbb.", "bbbbb"}}}};

struct Critters : Living {
  // The order counts: step() compares with < BOLT for those who can still be frightened and < AWAY
  // for those who are still on the ground. A new state must go in with that in mind.
  enum State { STOP, WALK, BOLT, AWAY, GONE };
  // Its place is a run of the floor and a distance along it. The point in the room is worked out
  // from these by ground(), so a walker follows slopes by itself.
  struct One {
    size_t run;
    double s; // px along it
    int face;
    double left; // seconds of its state
    State now = STOP;
    double phase = 0, hop = 0, fade = 1;
    Vec2 off = {}; // from the ground, once it leaves
  };
  const Plan *plan = nullptr;
  double pace = 0;
  std::vector<Contour::Run> line;
  // A run, as an index into line, and px along it. place() adds no Critters without spots, so
  // come_back() has something to pick from.
  std::vector<std::pair<size_t, double>> spots;
  std::vector<One> all;
  // Pictures in the order place() lists them: 0 at rest, 1 the odd look, 2 and 3 in step, 4 and 5
  // in flight. The last two are missing for kinds without flight letters.
  std::vector<Texture> pics;

  // The dice decide the facing here, while the first wait comes from fx_rnd whoever calls. The
  // other fields take their defaults, so a creature that returns is opaque, on the ground and
  // standing.
  One fresh(std::pair<size_t, double> spot, Rng &dice) {
    int face = dice.chance(.5) ? -1 : 1;
    return {spot.first, spot.second, face, fx_rnd.real(.3, 2)};
  }
  Vec2 ground(const One &c) const { return along(line[c.run], c.s); }

  void go(One &c, double speed, double dt) {
    // For a walker one round of the phase is 3 px of way, so its legs keep time with its speed.
    // For a leaper one round is one hop.
    c.phase += dt * (plan->flees == LEAPS ? 3 : speed / 3);
    if (plan->flees == LEAPS) { // three hops a second
      constexpr double IN_AIR = .45, HIGH = 7, FAST = 45;
      // t runs from 0 to 1 while it is in the air, the first .45 of a round. At phase .2 it is .44
      // and the hop almost 7 px high; at phase .9 it is 2, so it sits on the ground and does not
      // move. The speed passed in has no say for a leaper.
      double t = mod(c.phase, 1) / IN_AIR;
      c.hop = t < 1 ? HIGH * std::sin(PI * t) : 0;
      speed = t < 1 ? FAST : 0;
    }
    double end = length(line[c.run]) - RIM, to = clamp(c.s + c.face * speed * dt, RIM, end);
    double rise = abs(along(line[c.run], to).y - ground(c).y);
    // It turns round and stands a while: between two steep places it would turn in every step.
    if (rise > 1.6 * abs(to - c.s) + .5) return void((c.face = -c.face, c.left = 0));
    // Comparing doubles with == works because clamp gives back the bound itself. After the turn
    // the test looks at the other end, so a frog that sits on the bound does not turn again.
    if (to == (c.face < 0 ? RIM : end)) c.face = -c.face; // once, also if it waits there for its next hop
    c.s = to;
  }
  // Runs away from the side the fright came from. Flyers skip BOLT, and their 1.2 seconds leave .7
  // of full sight before the fade in step() sets in.
  void flee(One &c, Vec2 from) {
    c.face = from.x > ground(c).x ? -1 : 1;
    if (plan->flees == FLIES)
      c.now = AWAY, c.left = 1.2;
    else
      c.now = BOLT, c.left = plan->flees == CURLS ? 1.6 : fx_rnd.real(.35, .7);
  }
  // Eight tries for a spot out of view and out of the water. If none will do it stays GONE and
  // tries again in 3 seconds, so nobody sees one appear.
  void come_back(One &c) {
    for (int i = 0; i < 8; i++) {
      auto spot = fx_rnd.pick(spots);
      if (Vec2 at = along(line[spot.first], spot.second); seen.has(at) || in_liquid(at - Vec2{0, 2})) continue;
      c = fresh(spot, fx_rnd);
      return;
    }
    c.left = 3;
  }
  // The order is timer, water, fright, then the state itself. Water comes first so that a creature
  // already flooded goes away and does not start to run.
  void step(double dt) override {
    for (One &c : all) {
      c.left -= dt;
      if (c.now < AWAY && in_liquid(ground(c) - Vec2{0, 2})) c.now = AWAY, c.left = .5, c.hop = 0; // the tide has come
      // One that bolts is not frightened anew, or its time would start again for as long as the
      // danger is near and it would not get away.
      if (c.now < BOLT)
        if (auto from = scare(ground(c), SHY)) {
          flee(c, *from);
          continue;
        }
      switch (c.now) {
      case STOP:
        if (c.left > 0) break;
        c.now = WALK, c.left = fx_rnd.real(.8, 3.5);
        // Rather less than half of them set off the other way, so they do not simply go from end
        // to end.
        if (fx_rnd.chance(.45)) c.face = -c.face;
        break;
      case WALK:
        go(c, pace, dt);
        if (c.left <= 0 && !c.hop) c.now = STOP, c.left = fx_rnd.real(.6, 3); // once it has come down
        break;
      case BOLT:
        // At the usual pace of 14, 3.2 times is 44.8, so the floor of 70 px a second counts. A
        // pace must be above about 22 to make a kind run faster than that.
        if (plan->flees != CURLS) go(c, max(3.2 * pace, 70), dt);
        if (c.left <= 0) c.now = AWAY, c.left = .5;
        break;
      case AWAY:
        // Flyers rise at 35 to 75 px a second in a flutter. A leaper starts upwards at 40, turns
        // after a quarter of a second and comes down at 40, so it ends about as high as it began
        // and 35 px further on. The others go down 7 px in their half second.
        if (plan->flees == FLIES)
          c.off += Vec2{40 * c.face, -55 + 20 * std::sin(9 * now.live)} * dt;
        else if (plan->flees == LEAPS)
          c.off += Vec2{70 * c.face, -40 + 160 * (.5 - c.left)} * dt;
        else
          c.off.y += 14 * dt;
        // Opaque until half a second is left, then down to nothing just as the state ends. The
        // states that lead here with .5 therefore fade from their first step.
        c.fade = clamp(c.left / .5, 0, 1);
        if (c.left <= 0) c.now = GONE, c.left = fx_rnd.real(7, 16);
        break;
      case GONE:
        if (c.left <= 0) come_back(c);
      }
    }
  }
  void draw(Draw &d) override {
    for (const One &c : all) {
      Vec2 feet = ground(c) + c.off - Vec2{0, c.hop};
      if (c.now == GONE || !seen.has(feet)) continue;
      // For those that go into the ground, stand() also gets the whole pixels they have gone down.
      bool sinks = c.now == AWAY && !c.hop && plan->flees != FLIES && plan->flees != LEAPS;
      size_t pic = 0;
      // For .4 of every 3 seconds. Adding c.s, which stands still while the creature does, keeps
      // those at different spots from doing it together.
      if (c.now == STOP && mod(now.live + c.s, 3) < .4) pic = 1;
      if (c.now == WALK || c.now == BOLT) pic = 2 + size_t(plan->flees == LEAPS ? c.hop > 0 : mod(c.phase, 1) < .5);
      // Without the test for flight letters this would read past the four pictures of a skink,
      // crab or vole. Those keep picture 0 as they sink. Curled ones show theirs from BOLT on.
      if (!plan->flight[0].empty() && (c.now == AWAY || (c.now == BOLT && plan->flees == CURLS)))
        pic = 4 + size_t(mod(now.live * 15, 1) < .5);
      stand(d, pics[pic], feet, c.face, {1, 1, 1, c.fade}, sinks ? int(c.off.y) : 0);
    }
  }
};

// Without colours of their own they have those of the ground, a shade brighter.
Ramp coat(const RoomLook &look, const std::string &plan) {
  Color body = lighten(mix(look.ground, look.sky, .2), .15);
  return {darken(body, .65), body, lighten(body, .4), plan == "vole" ? Color("#f0a0a0") : INK};
}

// The words are the kind, its pace, four colours without their #, and perhaps "glows" at the end.
// An unknown kind leaves the room without any, and a missing pace becomes 14.
void place(DecorRoom &r, Rng &rng) {
  constexpr int RIM_SAMPLES = 4, SHORTEST = 3, EACH = 18, MOST = 6; // cells of floor for each
  std::vector<std::string> words = split(r.look.word("critters"), " ");
  const Plan *plan = row<Plan>(words[0]);
  if (!plan) return;
  Ramp colors = coat(r.look, words[0]);
  // Colours count just when there are four of them, as words 2 to 5. With fewer, coat() stands.
  if (words.size() >= 6)
    for (size_t i = 0; i < 4; i++) colors.colors[i] = to8(color("#" + words[i + 2]));
  // The letter e takes the colour of the eyes if the last word is "glows", else that of the body,
  // so that the spot does not show.
  colors.colors.push_back(words.back() == "glows" ? colors[3] : colors[1]);

  std::vector<std::pair<size_t, double>> spots;
  int cells = 0;
  for (size_t i = 0; i < r.line.size(); i++) {
    int n = int(r.line[i].ys.size());
    if (n < SHORTEST * Contour::SAMPLES) continue;
    // The middle of every second sample of 4 px, so spots lie 8 px apart. The first is 18 px from
    // the end, well inside the RIM that go() keeps to.
    for (int k = RIM_SAMPLES; k < n - RIM_SAMPLES; k += 2) spots.emplace_back(i, 4 * k + 2);
    cells += n / Contour::SAMPLES;
  }
  if (spots.empty()) return;
  r.add<Critters>([&](Critters &c) {
    c.z = 3, c.plan = plan, c.pace = words.size() > 1 ? real(words[1]) : 14, c.line = r.line, c.spots = spots;
    std::vector<Letters> all{plan->rest, plan->show, plan->step[0], plan->step[1]};
    // Empty letters stay out, which is why draw() must ask before it uses pictures 4 and 5.
    if (!plan->flight[0].empty()) all.insert(all.end(), {plan->flight[0], plan->flight[1]});
    c.pics = poses(plan->key, colors, all);
    // One for 18 cells of floor, between 1 and 6: 10 cells give 1, 40 give 2, 200 give 6. Two may
    // start from the same spot.
    for (int i = int(clamp(cells / EACH, 1, MOST)); i > 0; i--) c.all.push_back(c.fresh(rng.pick(spots), rng));
  });
}
const Rows<Contact> sheet{
  {"critters", [] {
     return contact::drawing({170, 120}, 5, [](Draw &d) {
       double y = 16;
       for (const Plan &p : plans) {
         double x = 14;
         std::vector<Letters> all{p.rest, p.show, p.step[0], p.step[1], p.flight[0], p.flight[1]};
         for (const Texture &t : poses(p.key, {"#101838", "#3048c0", "#70a0ff", "#f0d040", "#f0d040"}, all))
           stand(d, t, {x, y}), x += 18;
         y += 18;
       }
     });
   }}};
const Rows<Decor> here{{"critters", 80, FOR_LOOKS, place}};
} // namespace
