// The cantina of a port: a kitchen, whose dishes last through the next landing, and a table at the back.
#include "game/activities/cantina.hpp"
#include "game/activities/activity.hpp"
#include "game/services/words.hpp"
#include "game/side/player/player.hpp"
#include "game/ui/page.hpp"
#include <numeric>

namespace GameState {
FIELD(bool, meal_fresh, false, PLAIN);     // eaten since the last landing: the next one doesn't end it
// Zero means that no game is waiting. Table::note writes it together with bones, and Table::enter
// reads both to take the game up again.
FIELD(int64_t, bones_stake, 0, PLAIN);     // on the back table, in a game that isn't over
FIELD(Value, bones, Value::list(), PLAIN); // that he has rolled in it

static const Dish MEALS[] = {
  {"ashroot_stew", "Ashroot Stew", "Shots 10% harder", 150, {{"damage_mult", 1.1}}},
  {"keelman_pie", "Keelman's Pie", "+1 health", 150, {{"max_health", 1}}},
  {"glowfish", "Glowfish Skewers", "+8% crit chance", 180, {{"crit_chance", .08}}},
  {"trail_bread", "Trail Bread", "Run 8% faster, dash sooner", 120,
    {{"run_speed_mult", 1.08}, {"dash_cooldown_mult", .9}}},
  {"honeycake", "Qeru Honeycake", "Loot 25% more often", 160, {{"loot_mult", 1.25}}},
  {"firebrew", "Firebrew", "A fifth of shots burn", 170, {{"ignite", .2}}},
  {"bone_broth", "Bone Broth", "Kills teach you 20% more", 140, {{"xp_mult", 1.2}}},
};

std::vector<const Dish *> menu(const std::string &place) {
  std::vector<const Dish *> all;
  for (const Dish &dish : MEALS) all.push_back(&dish);
  // The shuffle is seeded with the place and the hunter's level, so the page can be built over and
  // over with the same three dishes. Adding or reordering MEALS changes what each port serves.
  Rng(hash(format("%s:%d", {place, hunter_level}))).shuffle(all);
  // Needs at least three dishes in MEALS, or the list would be filled up with null pointers.
  all.resize(3);
  return all;
}
// The greatest health is taken before and after the change, with mods_changed between them so that
// the new dish counts. Keelman's Pie after a stew heals 1; a stew after the pie gives less than
// before, and nobody is healed.
void eat(const Dish &dish) {
  int had = ground_max_health();
  meal = dish.id;
  meal_fresh = true;
  mods_changed();
  if (int more = ground_max_health() - had; more > 0)
    if (Player *p = player()) p->heal(more); // what it adds is full
}
std::string pushes_out(const Dish &dish) {
  // The same dish again pushes nothing out, so it says nothing, as when nothing was eaten.
  const Dish *last = by_id(MEALS, meal);
  return last && last != &dish ? format("In place of the %s.", {last->name}) : "";
}
bool full_of(const Dish &dish) { return meal == dish.id && meal_fresh; }

namespace {
const Dish *eaten() { return by_id(MEALS, meal); }
// The first landing after a meal only takes away meal_fresh, and the second ends the dish. The
// exchange comes first so that the mark is gone after any landing.
void digest(const std::string &) {
  if (std::exchange(meal_fresh, false) || meal.empty()) return;
  meal = "";
  mods_changed();
}
const Rows<Activity> here{{.key = "meal", .order = 2, .landed = digest}};
// The effects are looked up from meal at each sum, so whoever changes meal must call mods_changed,
// as eat and digest do.
const Rows<Source> good{{"meal", 15, false, [](Sum &sum) {
                           if (const Dish *dish = eaten()) sum.add(dish->effects);
                         }}};
const Rows<HuntNote> notes{{{"meal", 11, [] {
                               const Dish *dish = eaten();
                               return dish ? format("Fed: %s (%s).", {dish->name, small_letter(dish->good)}) : "";
                             }}}};

void kitchen(PageHost &p) {
  if (const Dish *dish = eaten())
    p.text(format("You've eaten: %s (%s). It %s.",
             {dish->name, small_letter(dish->good),
               meal_fresh ? "lasts through your next landing" : "wears off when you land"}),
      GOOD);
  for (const Dish *dish : menu(p.info("id", ""))) {
    int64_t cost = price(dish->price);
    bool had = full_of(*dish);
    // The cost and the dish are captured by value, because the press comes after this loop has
    // gone on. The pointer stays good since the dishes are static.
    auto order = [=] {
      credits -= cost;
      eat(*dish);
    };
    // A fresh dish is barred and shows no price. Once a landing has passed it can be bought again,
    // which makes it fresh anew.
    p.card({.icon = UI_ART::icon("bowl", "#c86a3a"),
      .title = dish->name,
      .lines = {{dish->good, GOOD}, {pushes_out(*dish), MILD}},
      .price = had ? Cost{} : Cost{{"credits", cost}},
      .actions = {{.text = had ? "Eaten" : "Eat",
        .refusal = had || credits >= cost ? "" : "Not enough credits",
        .act = order,
        .snd = {{"pickup_health", -4, .9}},
        .barred = had,
        .costs = true}},
      .lit = had});
  }
}

// --- Twenty-One Bones

constexpr double TOO_MANY = .4; // so soon after a game a press was still meant for it, and stakes nothing
constexpr int TARGET = 21, HOUSE_STANDS = 17, STAKES[] = {50, 150, 400};
using Bones = std::vector<int>;
int total(const Bones &bones) { return std::accumulate(bones.begin(), bones.end(), 0); }

// Holds one game from stake to end: start, any number of roll, then stand, unless a roll goes over
// 21. Each of them ends in note, so the kept fields follow every move. Credits are moved by the
// page's buttons and not here; paid only tells them how much.
struct Table : Node { // in the window; a game waits for whoever leaves or quits
  enum { IDLE, ROLLING, WON, LOST, PUSH } state = IDLE;
  int stake = 0, paid = 0;
  // Far enough in the past that the first stake isn't taken for a press meant for an earlier game.
  double over_at = -100;
  Bones mine, house;

  // Only the player's bones need to be brought back: the house rolls nothing before stand, and
  // then the game is over.
  void enter() override {
    if (!bones_stake) return;
    stake = int(bones_stake), state = ROLLING;
    for (size_t i = 0; i < bones.size(); i++) mine.push_back(int(bones.at(i)(int64_t(1))));
  }
  void note() {
    // A finished game leaves a stake of 0, so a table made later starts idle and can't be paid
    // twice.
    bones_stake = state == ROLLING ? stake : 0;
    bones = Value::list();
    for (int bone : mine) bones.add(bone);
  }
  static int any() { return int(rnd.whole(1, 6)); }
  // Two bones make 12 at most, so no game is lost at the start.
  void start(int amount) {
    stake = amount, paid = 0, state = ROLLING;
    mine = {any(), any()};
    house = {};
    note();
  }
  void roll() {
    mine.push_back(any());
    // Exactly 21 doesn't end the game; the player still has to stand to be paid for it.
    if (total(mine) > TARGET) state = LOST, over_at = now.real;
    note();
  }
  void stand() {
    while (total(house) < HOUSE_STANDS) house.push_back(any());
    // The house rolls on from 16 at most, so it ends between 17 and 22, and 22 is its only bust.
    int me = total(mine), them = total(house);
    // The player's own sum can't be over 21 here, as such a roll has already ended the game and
    // taken the buttons away.
    state = them > TARGET || me > them ? WON : me == them ? PUSH : LOST;
    // On a stake of 50, a win on 21 pays 125, another win 100 and a tie 50, the stake included. If
    // both have 21 it is a tie.
    paid = state == PUSH ? stake : state == LOST ? 0 : me == TARGET ? stake * 5 / 2 : stake * 2;
    over_at = now.real;
    note();
  }
};

void draw_bones(Draw &d, const Bones &bones) {
  // Bit 0 is the top left pip and counting goes down each column. A two has bits 0 and 8, the top
  // left and bottom right; a six fills the left and right columns. A bone must be 1 to 6, as its
  // value less one is the index.
  constexpr int PIPS[6] = {0b000010000, 0b100000001, 0b100010001, 0b101000101, 0b101010101, 0b111000111}; // by columns
  for (size_t i = 0; i < bones.size(); i++) {
    double x = 40. * double(i), y = 2;
    d.rect({x + 2, y + 4, 32, 32}, {0, 0, 0, .4}).rect({x, y, 32, 32}, "#e8dcc0");
    d.rect({x, y + 28, 32, 4}, "#b8a888").rect({x, y, 32, 2}, "#fff6e0");
    for (int pip = 0; pip < 9; pip++)
      if (PIPS[bones[i] - 1] >> pip & 1) d.rect({x + 5 + 9 * (pip / 3), y + 4 + 8 * (pip % 3), 5, 5}, "#2a1c18");
  }
}
void draw_hand(Draw &d, double y, const char *whose, const Bones &bones) {
  constexpr double NAMES = 20, ROW = 170;
  d.place({ROW, y});
  draw_bones(d, bones);
  d.place();
  d.text(whose, {NAMES, y + 8}, {.color = GOLD});
  // An empty hand has no sum to show, as with the house until the player stands.
  if (int sum = total(bones))
    d.text(format("= %d%s", {sum, sum > TARGET ? "  bust" : ""}), {ROW + 40 * double(bones.size()) + 12, y + 8},
      {.color = sum > TARGET ? BAD : GLEAM});
}
Line result(const Table &t) {
  switch (t.state) {
  case Table::IDLE: return {};
  case Table::ROLLING: return {format("Staked %d. Roll, or stand on %d?", {t.stake, total(t.mine)}), STAT};
  case Table::WON:
    return {
      format("You win %d credits%s.", {t.paid - t.stake, total(t.mine) == TARGET ? ", twenty-one on the nose" : ""}),
      GOOD};
  case Table::LOST:
    return {format(total(t.mine) > TARGET ? "Bust. The house takes your %d." : "The house wins. It takes your %d.",
              {t.stake}),
      BAD};
  case Table::PUSH: return {"A tie. You get your stake back.", STAT};
  }
  return {};
}

void back_table(PageHost &p) {
  // The table outlasts a rebuild of the page, and with it the finished hands and the result. One
  // that is gone, or that belongs to another page, is replaced, and its enter takes up a game that
  // was waiting.
  static Ref<Table> table;
  if (!table || table.get()->parent() != &p) table = p.add<Table>();
  Table &t = *table.get();
  p.text(
    "The back table plays Twenty-One Bones. Roll bones one at a time to get close to 21 without going over, then "
    "stand: the house rolls until it has 17. Beat it for double your stake, or two and a half times on exactly 21.",
    MILD);
  p.inset([&] {
    p.canvas(92, [&t](Draw &d, double) {
      draw_hand(d, 2, "YOU", t.mine);
      draw_hand(d, 50, "THE HOUSE", t.house);
    });
  });
  if (Line l = result(t); !l.text.empty()) p.text(l.text, l.color);
  auto roll = [&t] {
    t.roll();
    play({.snd = {{"plink", -6, {.8, 1.1}}}}, {});
    if (t.state == Table::LOST) play({.snd = {{"ui_back", -4, .8}}}, {});
  };
  auto stand = [&t] {
    t.stand();
    // The stake was taken when it was put down, so a tie must pay it back here, and a loss has
    // nothing more to take.
    if (t.paid) add_credits(t.paid);
    play({.snd = {t.state == Table::WON ? Cue::Snd{"pickup_coin", -4, 1.1} : Cue::Snd{"plink", -4, .7}}}, {});
  };
  p.row([&] {
    if (t.state == Table::ROLLING) { // the focus goes from the stake to the roll, and at the end back to the same stake
      // After Stake 150 is pressed, the roll button carries the tag "Stake 150", the text of the
      // button it replaces.
      std::string from = format("Stake %d", {t.stake});
      p.button({.text = "Roll a bone", .act = roll, .tag = from});
      p.button({.text = "Stand", .act = stand, .tag = from + "|Stand"});
      return;
    }
    for (int stake : STAKES) {
      auto put_down = [=, &t] {
        if (now.real < t.over_at + TOO_MANY) return;
        // The button is barred below its stake, so this doesn't take credits under zero. The stake
        // leaves the purse before start notes the game, and leaving the page then doesn't give it
        // back.
        credits -= stake;
        t.start(stake);
      };
      p.button(
        {.text = format("Stake %d", {stake}), .act = put_down, .snd = {{"plink", -6, .9}}, .barred = credits < stake});
    }
  });
}
void build(PageHost &p) {
  std::string now = p.tabs("cantina", {{"kitchen", "The kitchen", "bowl"}, {"bones", "Twenty-One Bones", "bounty"}});
  now == "bones" ? back_table(p) : kitchen(p);
}
const Rows<Page> page{{"cantina", "Cantina", "bowl", build}};
const Rows<Topic> topic{{"Twenty-One Bones", 62, [] { return flags.has("has_ship"); },
  "The cantinas of the ports have a table at the back. Roll bones to come close to 21 without going over, then let the "
  "house roll until it has 17. You're paid double, or two and a half times for exactly 21."}};
} // namespace
} // namespace GameState
