/*
 * Runs a game of listening and repeating on glass bells. read() builds the bells and a tune from
 * the record, enter() gives each bell a target, and step() plays the tune while somebody is near.
 * struck() compares each hit with the next note; the last right one calls solve(), which saves the
 * result and drops the reward. wait, sings and heard decide whose turn it is: the bells sing only
 * while heard is 0, and hits during the song ring but don't count.
 */
#include "game/services/news.hpp"
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/point_out.hpp"

namespace {
constexpr double STEPS[] = {1, 1.125, 1.25, 1.5, 1.667, 2};
// wait runs from ANSWER down to GIVES_UP: 7 + 6 = 13 seconds after the last right bell his
// progress is dropped.
constexpr double NOTE = .6, HEARD = 520, ANSWER = 7, GIVES_UP = -6, AGAIN = 1.4;
constexpr double REST = .25; // one shot may meet a bell in several pieces, and held fire is one blow
constexpr Color GLASS = "#bfe8ff", LIT = "#fff4c8", FLAT = "#ff8a7a";
constexpr Vec2 HOOK{14, -60}; // from a bell's foot to where it hangs

struct Score { // "5,9 8,9 11,9 | 14,6 | credits:500"
  std::vector<Cell> bells, reward;
  std::string kind;
  explicit Score(const std::string &text) {
    auto parts = split(text, "|");
    // A record without | still gets three parts, the missing ones empty.
    parts.resize(3);
    auto cells = [](const std::string &part) {
      std::vector<Cell> all;
      std::vector<int> numbers;
      for (const std::string &word : split(part, ", "))
        if (!word.empty()) numbers.push_back(int(whole(word)));
      // Numbers go in pairs; an odd one at the end is dropped, so wrong() has to count them
      // itself.
      for (size_t i = 1; i < numbers.size(); i += 2) all.push_back({numbers[i - 1], numbers[i]});
      return all;
    };
    bells = cells(parts[0]), reward = cells(parts[1]), kind = trim(parts[2]);
  }
};

// Glass bells with a tune of their own. Who strikes them in its order, once, is given something.
struct Chimes : Machine {
  struct Bell {
    Vec2 foot;
    double pitch, glow = 0;
    Toggle cup = {};
  };
  std::vector<Bell> bells;
  std::vector<size_t> tune;
  std::optional<Vec2> gift;
  std::string kind;
  size_t heard = 0, note = 0; // notes struck rightly; the next one to sing
  double wait = 1, next = 0, flat = 0;
  bool sings = false, solved = false;

  void read(const std::string &text) {
    Score score(text);
    // Seeded by the room's id, so a room plays the same tune on every visit.
    Rng rng(hash(level()->id() + "|chimes"));
    for (Cell c : score.bells) bells.push_back({level()->floor_at(c), STEPS[bells.size() % std::size(STEPS)]});
    // One note more than there are bells. A repeat is moved on to the next bell: of three, 2 after
    // 2 becomes 0. struck() relies on this when it forgives a second hit on the same bell.
    for (size_t i = 0, n = bells.size(); n && i <= n; i++) {
      size_t k = size_t(rng.whole(0, int(n) - 1));
      tune.push_back(!tune.empty() && tune.back() == k ? (k + 1) % n : k);
    }
    if (!score.reward.empty()) gift = score.reward[0].centre();
    kind = score.kind.empty() ? format("credits:%d", {2 * cache_value(*level())}) : score.kind;
    solved = GameState::collected.has(saved());
  }
  std::string saved() const { return level()->id() + ":chimes"; }
  void enter() override {
    for (size_t i = 0; i < bells.size(); i++)
      target(*this, Rect(bells[i].foot + Vec2{-9, -64}, {34, 60}), [this, i](const Impact &hit) {
        if (bells[i].cup.turns(hit, REST)) struck(i);
      });
  }
  void settle() override {
    // Solved earlier, but while the reward's own key isn't set it is laid out again.
    if (solved) give();
  }
  void give() {
    std::string key = saved() + ":reward";
    if (gift && !GameState::collected.has(key)) drop(*parent(), *gift, kind, {.save_key = key});
  }
  bool works() const override { return sings; }
  Vec2 heart(Vec2 near) const override { // the bell that rings, or the nearest
    Vec2 best = NOWHERE;
    double least = INFINITY;
    for (const Bell &b : bells) {
      Vec2 at = b.foot + HOOK + Vec2{0, 14};
      // A ringing bell scores below 0, so it beats all distances, the brightest first; without
      // bells NOWHERE comes back.
      if (double far = b.glow > 0 ? -b.glow : distance(at, near); far < least) best = at, least = far;
    }
    return best;
  }
  void use() override {
    // step() starts the song once wait and heard are both 0, so asking for it costs the notes
    // struck so far.
    if (!solved && !sings) wait = 0, heard = 0;
  }
  void ring(size_t i, double db) {
    Bell &b = bells[i];
    b.glow = 1;
    play({.snd = {{"plink", -3 + db, .55 * b.pitch}, {"gong", -20 + db, 1.9 * b.pitch}}, .sparkle = {6, 14, 0, LIT}},
      b.foot + HOOK + Vec2{0, 14});
  }
  void struck(size_t i) {
    ring(i, solved ? -6 : 0);
    if (solved || sings) return;
    // With a tune of 2 0 1 and one note heard, bell 2 is ignored, bell 0 goes on, and bell 1
    // starts him over.
    if (heard && tune[heard] != i && tune[heard - 1] == i) return; // a second shot at the same bell spoils nothing
    if (tune[heard] != i) {
      heard = 0, flat = .8, wait = AGAIN;
      Audio::play("plink", -2, .32);
      return hint_now("chimes_flat_seen", "The bells go flat.");
    }
    wait = ANSWER; // he has found one, and may look for the next
    // solved is set in the same call in which heard reaches the tune's length, so tune[heard]
    // above is never read past its end.
    if (++heard == tune.size()) solve();
  }
  void solve() {
    solved = true;
    GameState::collected.set(saved(), true);
    for (size_t i = 0; i < bells.size(); i++) after(*this, .08 * double(i), [this, i] { ring(i, 2); });
    give();
    after(*this, .7, [this] {
      play({.snd = {{"powerup", -6, 1.2}}, .sparkle = {24, 30, 0, LIT}}, gift.value_or(heart({})));
      toast_now("The bells ring the whole sequence back at once. Something drops out of the light.");
      if (gift) point_out({Rect(*gift, {})});
    });
  }
  void step(double dt) override {
    // Comes before the return below, so that glows fade in a solved room, too.
    for (Bell &b : bells) b.glow = max(b.glow - 1.6 * dt, 0);
    flat = max(flat - dt, 0);
    Player *p = player();
    if (solved || !p || bells.empty()) return;
    for (const Bell &b : bells) show_above(b.foot + HOOK); // or he would only hear which of them rings
    if (sings) {
      if (!due(next, dt, NOTE)) return;
      ring(tune[note++], -2);
      if (note == tune.size()) sings = false, wait = ANSWER;
      return;
    }
    // Far from every bell his progress is lost and wait is cut to 1 at most, so the tune starts
    // within about a second of his return.
    if (std::none_of(bells.begin(), bells.end(), [&](Bell &b) { return distance(b.foot, p->pos) < HEARD; })) {
      heard = 0, wait = min(wait, 1);
      return;
    }
    wait -= dt;
    if (wait <= 0 && heard == 0) {
      sings = true, note = 0, next = 0;
      hint("chimes_seen", "The glass is singing.");
    } else if (wait <= GIVES_UP) {
      // With notes already struck the song stays off until this point; now it can come again half
      // a second later.
      heard = 0, wait = .5;
    }
  }
  void draw(Draw &d) override {
    double t = now.live;
    for (size_t i = 0; i < bells.size(); i++) {
      const Bell &b = bells[i];
      Pen p(d, *this);
      Vec2 hook = b.foot + HOOK;
      double hum = solved ? .25 + .1 * std::sin(2 * t + double(i)) : 0, full = max(b.glow, hum);
      Color c = mix(mix(GLASS, LIT, b.glow), FLAT, flat / .8);
      std::vector<Vec2> stalk;
      for (int k = 0; k <= 8; k++) stalk.push_back(b.foot + Vec2{7 * (k / 8.) * std::sin(2.6 * k / 8), -62. * k / 8});
      stalk.push_back(hook - Vec2{4, 3}), stalk.push_back(hook);
      p.path(stalk, INK, 5).path(stalk, darken(GLASS, .25), 3).path(stalk, fade(LIT, .6), 1);
      p.dome(b.foot + Vec2{0, 1}, 9, 5, darken(GLASS, .45));
      shine(p, hook + Vec2{0, 16}, 40, fade(c, .15 + .55 * full));
      Pen cup = p.turned(hook, .35 * b.glow * std::sin(12 * t) + .03 * std::sin(1.3 * t + double(i)));
      std::vector<Vec2> edge;
      for (int side : {-1, 1})
        for (int k = 0; k <= 8; k++) {
          // Down the left side, then up the right, so the outline closes without crossing. half
          // grows from 3 px at the hook to 15 at the lip, the last 3 of them from the flare that
          // begins at a = .8.
          double a = (side < 0 ? k : 8 - k) / 8., half = 3 + 9 * std::pow(a, 1.4) + max(a - .8, 0) * 15;
          edge.push_back(hook + Vec2{side * half, 26 * a});
        }
      cup.disc(hook + Vec2{3 * b.glow * std::sin(18 * t), 29}, 2.5, c)
        .poly(edge, fade(c, .55 + .4 * full))
        .path(edge, mix(darken(GLASS, .3), LIT, full), 1.5, true)
        .line(hook + Vec2{-3, 5}, hook + Vec2{-7, 20}, {1, 1, 1, .7}, 2);
      if (b.glow > 0) p.ring(hook + Vec2{0, 14}, 16 + 22 * (1 - b.glow), fade(LIT, .45 * b.glow), 2);
    }
  }
};

Site bells(const Rec &r) { // as far as its cells go
  Site s;
  // Stops at the first word that is no number; each bell takes its own cell and the one above.
  for (size_t i = 0; !std::isnan(real(r.w(i), NAN)); i += 2) s.open.push_back({r.i(i), r.i(i + 1) - 1, 1, 2});
  return s;
}
std::string wrong(const RoomFile &room, const Rec &r) {
  std::vector<std::string> cells(r.fields.begin(), r.fields.end() - 1);
  Score score(join(cells, " ") + "|" + r.fields.back());
  if (cells.size() % 2) return "a bell has a column, but no row";
  for (Cell c : score.bells)
    if (closed(room.grid, c.x, c.y) || !held_up(room.grid, c.x, c.y))
      return format("the bell in column %d, row %d needs a floor below it", {c.x, c.y});
  if (score.reward.empty()) return "nothing comes of it; behind | stands the cell of what they give";
  return closed(room.grid, score.reward[0].x, score.reward[0].y) ? "what they give would lie in rock" : "";
}
const Rows<RoomSetting> here{{"chimes",
  "x y ... |: bells, which play a tune; struck in its order they give what comes after |: \"column,row | pickup\"",
  [](Level &l, const Recs &all) {
    // One machine for the whole text, since all the bells share a tune.
    l.add<Chimes>([&](Chimes &c) {
      c.key = "chimes", c.z = 1;
      c.read(all.text);
    });
  },
  bells, wrong}};
} // namespace
