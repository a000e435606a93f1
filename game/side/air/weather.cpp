// The air of a room: what falls, drifts and glows in it, gusts and storms. Which of it a world has stands in
// its file in data/worlds.
#include "engine/core/text.hpp"
#include "game/activities/omens.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hero.hpp"
#include "game/services/options.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"

namespace {
constexpr Vec2 RIGHT{1, 0}, DOWN{0, 1};
constexpr int BEHIND_WALLS = -2;

// "dust air>d8a860*.3 16"
struct Call {
  std::string name;
  std::vector<Color> colors;
  std::vector<double> nums;
  Color c(size_t i = 0) const { return i < colors.size() ? colors[i] : Color{}; }
  // The first number is the amount for recipes, 8 if none is given. Fog and gusts read nums[0]
  // themselves, as opacity and as strength.
  int n() const { return nums.empty() ? 8 : int(nums[0]); }
  // The second number means what its reader makes of it: the slant of snow, or the opacity of a
  // recipe that lists neither alphas nor colours.
  double more(double otherwise = 0) const { return nums.size() > 1 ? nums[1] : otherwise; }
};

std::vector<Call> calls_of(const RoomLook &look, const std::string &text) {
  auto tint = [&](const std::string &word) {
    // A blend needs both marks: "air>d8a860*.3" goes three tenths of the way from the air colour
    // to d8a860.
    size_t to = word.find('>'), by = word.find('*');
    std::string base = word.substr(0, to);
    Color c = base == "sky" ? look.sky : base == "air" ? mix(look.sky, Color{"#e8e4d4"}, .55) : color("#" + base);
    return to == std::string::npos ? c
                                   : mix(c, color("#" + word.substr(to + 1, by - to - 1)), real(word.substr(by + 1)));
  };
  std::vector<Call> all;
  for (const std::string &record : split(text, ";")) {
    std::vector<std::string> words = split(trim(record), " ");
    Call c{words[0], {}, {}};
    // Words are told apart by form alone. A number must not be six characters long or it is read
    // as a colour, and only sky and air can carry a blend, because a hex colour with one is longer
    // than six.
    for (size_t i = 1; i < words.size(); i++)
      if (begins(words[i], "sky") || begins(words[i], "air") || words[i].size() == 6)
        c.colors.push_back(tint(words[i]));
      else
        c.nums.push_back(real(words[i]));
    if (!c.name.empty()) all.push_back(c);
  }
  return all;
}

// What fills the view wherever one goes: a part of the call's number for a view of 640 x 360, in its colour. That comes
// and goes with each particle; `alphas` say how, or by how much of the usual.
struct Recipe {
  // Several rows may share a key; each that matches a call becomes a layer of its own, as the
  // three sizes of snow do.
  const char *key;
  // Divides the call's number, so a larger share gives a sparser layer.
  int share;
  // Two or more are the opacities over a particle's life, in order. A single one is the strength
  // of a plain fade in and out, and with none the call's second number is, or .5.
  std::vector<double> alphas;
  Emit emit;
  // Compared with the call's number: "snow 14" skips the row that asks for 30.
  int least = 0; // not in thinner weather
};
// clang-format off
const Recipe RECIPES[] = {
  {"dust", 1, {.55}, {.lifetime = 7, .dir = RIGHT, .spread = 180, .speed = {2, 8}, .gravity = {0, .6}}},
  {"motes", 1, {}, {.tex = "mote", .lifetime = 8, .dir = {.4, -1}, .spread = 60, .speed = {4, 12}, .tangent = {-4, 4}}},
  {"fireflies", 1, {0, .9, .3, 1, .6, 0}, {.tex = "mote", .lifetime = 5, .spread = 180, .speed = {6, 14}, .orbit = {-30, 30}, .tangent = {-10, 10}, .add = true}},
  {"leaves", 1, {0, 1, 1, 1, .6}, {.tex = "leaf", .lifetime = 9, .dir = {1, .6}, .spread = 25, .speed = {10, 22}, .gravity = {2, 6}, .damping = {2, 4}, .tangent = {-6, 6}, .spin = {-120, 120}, .angle = {0, 360}}},
  {"embers", 1, {}, {.tex = "ember", .lifetime = 5, .dir = {.3, -1}, .spread = 25, .speed = {14, 34}, .gravity = {0, -6}, .tangent = {-8, 8}, .colors = {{"#fff0a0", 0}, "#ffd050", "#ff8c1a", "#d8420c", {"#901c08", .6}}}},
  {"embers", 2, {}, {.lifetime = 4, .dir = {.3, -1}, .spread = 30, .speed = {20, 40}, .tangent = {-12, 12}, .colors = {{"#ffe080", 0}, "#ffc040", "#ff7a1a", {"#c03008", .5}}, .z = 4}},
  {"ash", 1, {.75}, {.tex = "px2", .lifetime = 9, .dir = {.5, 1}, .spread = 20, .speed = {6, 14}, .gravity = {0, 3}, .tangent = {-3, 3}}},
  {"snow", 1, {1}, {.lifetime = 10, .dir = DOWN, .spread = 12, .speed = {16, 28}, .gravity = {0, 2}, .tangent = {-4, 4}}},
  {"snow", 3, {.95}, {.tex = "px2", .lifetime = 8, .dir = DOWN, .spread = 12, .speed = {22, 34}, .gravity = {0, 2}, .tangent = {-5, 5}}},
  {"snow", 10, {.8}, {.tex = "flake", .lifetime = 5, .dir = DOWN, .spread = 10, .speed = {40, 60}, .z = 4}, 30},
  {"glints", 1, {0, .5, 1, .4, 0}, {.tex = "star", .lifetime = 1.6, .life_random = .6, .speed = {0, 2}}},
  {"spores", 1, {.7}, {.tex = "mote", .lifetime = 9, .spread = 40, .speed = {3, 9}, .orbit = {-6, 6}, .tangent = {-5, 5}}},
  {"spores", 1, {.5}, {.lifetime = 7, .spread = 60, .speed = {2, 7}, .tangent = {-4, 4}}},
  {"fallout", 1, {0, .7, .2, .8, .1, 0}, {.tex = "mote", .lifetime = 4, .spread = 180, .speed = {1, 5}, .add = true}},
  {"wisps", 1, {0, .6, .8, .5, 0}, {.tex = "mote", .lifetime = 7, .spread = 20, .speed = {6, 14}, .orbit = {-18, 18}, .tangent = {-14, 14}, .add = true}},
  {"sand", 1, {.8}, {.tex = "spark", .lifetime = 2.6, .dir = {1, .08}, .spread = 6, .speed = {120, 200}, .tangent = {-6, 6}, .align = true}},
  {"sand", 12, {.18}, {.tex = "wisp", .lifetime = 6, .dir = RIGHT, .spread = 4, .speed = {60, 100}, .scale = {1, 2}}},
  {"rain", 1, {0, .6, .6, .4}, {.tex = "drop", .lifetime = 1.2, .dir = {-.22, 1}, .spread = 2, .speed = {380, 460}, .align = true}},
  {"rain", 4, {0, .45, .3}, {.tex = "drop", .lifetime = .9, .dir = {-.22, 1}, .spread = 2, .speed = {520, 600}, .scale = 2, .align = true, .z = 4}},
  {"drips", 1, {.7}, {.tex = "drop", .lifetime = 1.6, .dir = DOWN, .spread = 0, .speed = {10, 20}, .gravity = {0, 300}, .align = true}},
  {"grit", 1, {.85}, {.lifetime = 2, .dir = DOWN, .spread = 4, .speed = {10, 30}, .gravity = {0, 160}}},
};
// clang-format on

// Goes with the view, full of it from the first moment. Outdoors it stays behind the walls of houses, and what falls in
// front of everything ends while he is under a roof or under water.
struct Air : Node {
  bool out = false;
  PerCell<char> lie;
  // Raw pointers to emitters that are children of this node, so they last only until the next
  // fill_view().
  std::vector<Emitter *> before, blown; // everything else; by the wind
  double falls = 1;
  std::vector<Call> calls;
  Vec2 view;
  Color gust{0, 0, 0, 0};
  double gust_way = 1, gust_wait = 0, way = 1;

  void settle() override {
    if (camera()) fill_view();
  }
  // Builds all emitters anew for the present size of the view. Both pointer lists have to be
  // cleared along with the freed children, or frame() and lull() would reach into dead emitters.
  // Calls that match no recipe, such as fog or storm, are passed over here.
  void fill_view() {
    for (Node *old : children()) old->free(); // the view has become wider, or narrower
    before.clear(), blown.clear();
    pos = camera()->centre();
    view = camera()->seen().size();
    for (const Call &c : calls)
      for (const Recipe &r : RECIPES)
        if (c.name == r.key && c.n() >= r.least)
          for (size_t i = 0; i < max(c.colors.size(), 1); i++) fill(c, r, i);
  }
  // Makes one emitter for one recipe and the i-th colour of a call. A call without colours still
  // comes here once, with i = 0, and c.c(0) then gives a default colour.
  void fill(const Call &c, const Recipe &r, size_t i) {
    Emit e = r.emit;
    // The second number of snow is its slant: 15 with the wind to the right gives a sideways part
    // of .5 against 1 downward, and a sideways pull of 3. Without it snow falls straight.
    if (c.name == "snow") e.dir.x = way * c.more() / 30, e.gravity.x = .2 * way * c.more();
    if (c.name == "sand") e.dir.x *= way;
    // Born all along the path that leads through the view, so that it is as full everywhere.
    Vec2 path = e.spread > 90 ? Vec2{} : unit(e.dir) * ((e.speed.from + e.speed.to) / 2 * e.lifetime);
    // The path is the mean way of a particle in its life. For the nearer rain that is 420 px/s for
    // 1.2 seconds, 504 px. A spread above 90 has no common direction, so there only gravity
    // counts.
    path += e.gravity * (e.lifetime * e.lifetime / 2);
    // Half extents: the view and the path together, with 32 px to spare. The emitter is set back
    // by half a path further down, so that particles cross the view in mid-life.
    e.rect = (view + Vec2{abs(path.x), abs(path.y)}) / 2 + Vec2{32, 32};
    e.wraps = true;
    // Colours divide the number among them, so naming a second colour does not make the air
    // thicker.
    int n = c.n() / (r.share * int(max(c.colors.size(), 1)));
    // Keeps the density the same for any view. "dust air 16" at 640 x 360 gets a half rect of 352
    // x 219 px, 1.34 times the reference area, hence 16 * 2.5 * 1.34, about 54 particles.
    e.amount = int(std::lround(max(n, 2) * 2.5 * (4 * e.rect.x * e.rect.y) / (640 * 360)));
    e.preprocess = e.lifetime;
    // Only recipes that name a z of their own are in front; frame() fades these and leaves the
    // rest alone.
    bool front = e.z.has_value();
    if (!front) e.z = out && among(c.name, "rain snow ash leaves sand") ? BEHIND_WALLS : -1;
    if (c.name == "leaves" && i % 2) e.tex = "leaf2";
    for (double a : r.alphas) e.colors.push_back(fade(c.c(i), a));
    // Replaces the single colour that the loop above may have pushed. Embers bring their own
    // colours and skip this, so the colours of their call have no effect on the tint.
    if (r.alphas.size() < 2 && r.emit.colors.empty())
      e.colors = PFX::fade_in_out(c.c(i), r.alphas.empty() ? c.more(.5) : r.alphas[0]);
    Emitter &made = PFX::emitter(*this, path * -.5, e);
    if (front) before.push_back(&made);
    if (among(c.name, "sand gusts")) blown.push_back(&made);
  }
  void frame(double dt) override {
    if (!camera()) return;
    // Zooming or resizing changes the size; moving the camera does not, and then the node just
    // follows it.
    if (camera()->seen().size() != view) fill_view();
    pos = camera()->centre();
    Cell at = hero() ? cell_of(hero()->pos) : Cell{};
    // Under water means that the cell above his own is wet, so wading does not count. Indoors this
    // stays false and the front layers remain.
    bool away = out && hero() && (lie.at(at) & ROOFED || lie.at(at.x, at.y - 1) & WET);
    // At 3 a second the front layers fade out or in within a third of a second.
    falls = toward(falls, !away, 3 * dt);
    for (Emitter *e : before) e->tint.a = falls;
    // Without a gust colour the timer does not run at all. It does run while he is away, and a
    // gust that falls due then is dropped.
    if (gust.a > 0 && due(gust_wait, dt, fx_rnd.real(6, 13)) && !away) blow(view.x * view.y / (640 * 360));
  }
  // Starts a gust half a view and 80 px upwind of the centre, so that it comes in from outside the
  // picture. The amounts grow with the area, 1 being a view of 640 x 360.
  void blow(double area) {
    Vec2 from = pos - Vec2{gust_way * (view.x / 2 + 80), 0};
    // Both bursts belong to the parent: as children of this node they would be freed by
    // fill_view() in the middle of a gust.
    PFX::burst(*parent(), from,
      {.tex = "spark_long",
        .amount = int(70 * area),
        .lifetime = 1.4,
        .explosive = 0,
        .rect = {60, view.y / 2 + 40},
        .dir = {gust_way, .12},
        .spread = 4,
        .speed = {520, 760},
        .align = true,
        .colors = PFX::fade_in_out(gust, .75),
        .z = BEHIND_WALLS});
    PFX::burst(*parent(), from,
      {.tex = "wisp",
        .amount = int(16 * area),
        .lifetime = 2.6,
        .explosive = 0,
        .rect = {80, view.y / 2 + 40},
        .dir = {gust_way, .05},
        .spread = 3,
        .speed = {320, 460},
        .scale = {2, 3},
        .grow = {.8, 1.6},
        .colors = PFX::fade_in_out(gust, .22),
        .z = BEHIND_WALLS});
  }
};

// Lightning behind the ground; the thunder takes its time.
struct Storm : Node {
  // t is the age of the flash in seconds, and negative while there is none.
  double wait = fx_rnd.real(3, 7), t = -1;
  std::vector<Vec2> bolt;
  Storm() { z = BEHIND_WALLS; }
  void frame(double dt) override {
    if (!camera()) return;
    pos = camera()->centre();
    // The wait for the next flash stands still during this one, which ends after .6 seconds.
    if (t >= 0) return void(t = t + dt > .6 ? -1 : t + dt);
    if (!due(wait, dt, fx_rnd.real(7, 16))) return;
    t = 0;
    Vec2 half = camera()->seen().size() / 2;
    // The bolt starts 4 px above the view and ends between 36 and 84 percent of the way to its
    // middle; with a view 360 px high that is 115 to 29 px above the centre. Each step goes down
    // by 8 px or more, so the loop must end.
    bolt = {{fx_rnd.real(-.9, .9) * half.x, -half.y - 4}};
    for (double end = -half.y + fx_rnd.real(.36, .84) * half.y; bolt.back().y < end;)
      bolt.push_back(round(bolt.back() + Vec2{fx_rnd.real(-10, 10), fx_rnd.real(8, 18)}));
    after(*this, fx_rnd.real(.5, 1.4), [] { Audio::play("thunder", -16, fx_rnd.real(.85, 1.15)); });
  }
  void draw(Draw &d) override {
    if (t < 0 || !camera()) return;
    // Two flashes: .35 strong for .06 seconds, nearly dark until .12, then .28 until .2, from
    // where it fades to nothing at .6.
    double flash = t < .06 ? .35 : t < .12 ? .05 : t < .2 ? .28 : .28 * (1 - (t - .2) / .4);
    // With the option off the light keeps a quarter of its strength; the bolt itself stays as
    // bright.
    if (!Options::get_value("bright_flashes")(true)) flash *= .25;
    Vec2 size = camera()->seen().size() + Vec2{16, 16};
    d.rect({size * -.5, size}, {.85, .9, 1, flash});
    // The bolt goes out during the dark moment between the two flashes and is gone soon after the
    // second begins.
    if (t < .22 && (t < .06 || t > .12)) d.path(bolt, {.7, .8, 1, .35}, 4).path(bolt, {.95, .97, 1, .95}, 1);
  }
};

// What lies on the ground is born all over the room, though neither under water nor, outdoors, in somebody's house.
void add_fog(Level &l, const PerCell<char> &lie, bool out, Color c, double thick) {
  std::vector<Vec2> points;
  // Looks for rock with two cells free of rock above it, which is why y starts at 2. Taking every
  // second column, shifted by one from row to row, spreads the points like a chessboard.
  for (int y = 2; y < l.grid.h; y++)
    for (int x = y % 2; x < l.grid.w; x += 2)
      if (l.grid.is(x, y, ROCK) && !l.grid.is(x, y - 1, ROCK) && !l.grid.is(x, y - 2, ROCK) &&
        !(lie.at(x, y - 1) & (out ? WET | HOUSED : WET)))
        points.push_back(l.floor_at({x, y - 1}) - Vec2{0, 6});
  if (points.empty()) return;
  // One puff for three points within the limits: 90 points give 30 puffs, and a large room has no
  // more than 60.
  int n = int(clamp(points.size() / 3, 6, 60));
  PFX::emitter(l, {},
    {.tex = "puff",
      .amount = n,
      .lifetime = 12,
      .preprocess = 12,
      .points = points,
      .dir = RIGHT,
      .spread = 10,
      .speed = {3, 8},
      .scale = {.7, 1.3},
      .grow = {.8, 1.4},
      .colors = PFX::fade_in_out(c, thick),
      .z = 3});
}
void add_splashes(Level &l, Color c) {
  std::vector<Vec2> points;
  // Only the topmost floor of a column is hit; what lies under it stays dry. A negative row means
  // that the column has no floor. The points stand 8 px apart, 1 px above the ground.
  for (int x = 0; x < l.grid.w; x++)
    if (int y = l.grid.floor_below(x, 0); y >= 0)
      for (int i = 4; i < TILE; i += 8) points.push_back({x * TILE + i, y * TILE - 1});
  if (points.empty()) return;
  PFX::emitter(l, {},
    {.amount = int(clamp(points.size() / 3, 20, 160)),
      .lifetime = .3,
      .points = points,
      .spread = 50,
      .speed = {20, 50},
      .gravity = {0, 300},
      .colors = {fade(c, .9), fade(c, .6)},
      .z = 1});
}

// Smoke hangs from the top of the room, thick above and thinner below.
void add_smog(Level &l, Color c) {
  struct Bank {
    double deep, each, alpha;
    Range scale;
    Color color;
  };
  // The darker, thicker bank reaches less far down than the paler one, and where they overlap the
  // top gets both.
  for (const Bank &b : {Bank{.3, 6000, .55, {3, 5.5}, darken(c, .2)}, {.5, 9000, .32, {2, 4}, c}}) {
    // The emitter sits half.y below the top, so a bank begins at the edge of the room. In a room
    // 1000 px high they fill the upper 270 and 450 px.
    Vec2 half{l.level_size.x / 2 + 128, .45 * l.level_size.y * b.deep};
    PFX::emitter(l, {l.level_size.x / 2, half.y},
      {.tex = "puff",
        .amount = int(clamp(half.x * half.y / b.each, 12, 360)),
        .lifetime = 18,
        .life_random = .4,
        .preprocess = 18,
        .rect = half,
        .dir = RIGHT,
        .spread = 8,
        .speed = {4, 10},
        .tangent = {-1, 1},
        .scale = b.scale,
        .colors = PFX::fade_in_out(b.color, b.alpha),
        .z = -1});
  }
}
// A yellow breath over the ground.
void add_sulphur(Level &l, Color c) {
  // The band is 40 px high and ends 4 px above the main floor, whatever lower or higher floors the
  // room has.
  PFX::emitter(l, {l.level_size.x / 2, main_floor(l) - 24},
    {.tex = "wisp",
      .amount = int(clamp(l.level_size.x / 40, 16, 240)),
      .lifetime = 9,
      .preprocess = 9,
      .rect = {l.level_size.x / 2, 20},
      .dir = {.4, -1},
      .spread = 30,
      .speed = {3, 9},
      .tangent = {-2, 2},
      .scale = {1.5, 3},
      .colors = PFX::fade_in_out(c, .3),
      .z = 1});
}
// Adds up the cells of the "hollow" rectangles, whose corners are inclusive: "2 2 5 4" counts 4 *
// 3 = 12. Overlapping ones count twice. add_weather() leaves out smog and sulphur where the sum
// passes 40 percent of the grid.
bool mostly_hollow(const Level &l) {
  double cells = 0;
  for (const std::string &line : l.file.list("hollow"))
    for (const Rec &r : recs(line, 4)) cells += (r.i(2) - r.i(0) + 1) * (r.i(3) - r.i(1) + 1);
  return cells > .4 * l.grid.w * l.grid.h;
}

// The place breathes: the edge of the view goes with it.
struct Breath : Node {
  Color color;
  double t = 0;
  void frame(double dt) override {
    t += dt;
    // k swings between 0 and 1 once in 4 seconds.
    double k = (std::sin(t * TAU / 4) + 1) / 2;
    // The strength moves in steps of .04 and not smoothly: k = .6 is cut to .5, which gives .06 +
    // .08 = .14.
    screen_grade.call(&ScreenGrade::set_edge, color, .06 + std::floor(4 * k) / 4 * .16, "breath");
  }
};

bool roofed(const Grid &g) { // the upper rows are rock nearly everywhere
  // A column counts if its top cell is rock and the run from there is 6 or more; of 100 columns 95
  // must do so.
  int lids = 0;
  for (int x = 0; x < g.w; x++) lids += g.run(x, 0) >= 6 && g.is(x, 0, ROCK);
  return lids >= .95 * g.w;
}

// Turns the weather text of the world into nodes. Air takes the calls that have recipes; the
// others are matched by name below, and a name known to neither is warned of and otherwise
// ignored.
void add_weather(Level &l) {
  if (!PFX::enabled()) return;
  const RoomLook &look = l.look;
  // A room under open sky by its place but closed by rock on top gets the inside weather.
  bool out = look.place == Place::OUT && !roofed(l.grid);
  std::string text = look.word(out ? "outside" : "inside", "dust air 14");
  // Caves may have a text of their own; if not, the one for inside stays.
  if (!out && look.place == Place::CAVE) text = look.word("in_caves", text);
  std::vector<Call> calls = calls_of(look, text);
  // Only the name changes, so the dust keeps the colours and the amount of what it replaces.
  for (Call &c : calls) // somebody mends that roof
    if (look.home && among(c.name, "drips grit snow")) c.name = "dust";
  // This has to come before Air is made: without wind, way is 0, and sand multiplied by it would
  // lose its direction.
  int blows = wind(l);
  if (!blows) std::erase_if(calls, [](const Call &c) { return among(c.name, "sand gusts"); });
  Air &air = l.add<Air>([&](Air &a) {
    a.calls = calls, a.out = out, a.lie = lie_of(l.file);
    a.way = blows;
  });
  for (const Call &c : calls)
    if (c.name == "fog")
      add_fog(l, air.lie, out, c.c(), c.nums.empty() ? .2 : c.nums[0]);
    else if (c.name == "splashes")
      add_splashes(l, c.c());
    else if (c.name == "storm")
      l.add<Storm>();
    else if (c.name == "breath")
      l.add<Breath>([&](Breath &b) { b.color = c.c(); });
    else if (among(c.name, "smog sulphur")) {
      // One check serves both, and the name then picks the function.
      if (!mostly_hollow(l)) (c.name == "smog" ? add_smog : add_sulphur)(l, c.c());
    } else if (c.name == "gusts")
      air.gust = c.c(), air.gust_way = blows * abs(c.nums.empty() ? 1 : c.nums[0]), air.gust_wait = fx_rnd.real(2, 6);
    else if (std::none_of(std::begin(RECIPES), std::end(RECIPES), [&](const Recipe &r) { return c.name == r.key; }))
      warn(format("The weather of %s has no recipe \"%s\".", {look.id, c.name}));
}

// The day's omen hangs in the air about the explorer.
struct OmenAir {
  const char *omen;
  Emit air;
};
// clang-format off
const OmenAir OMENS[] = {
  {"gilded", {.tex = "mote", .amount = 80, .lifetime = 5, .spread = 30, .speed = {6, 18}, .scale = {2, 3.5}, .colors = {{"#ffd870", 0}, {"#ffd870", .8}, {"#fff0b0", .5}, {"#ffd870", 0}}, .add = true}},
  {"blood", {.tex = "mote", .amount = 70, .lifetime = 6, .dir = DOWN, .spread = 40, .speed = {4, 12}, .scale = {2, 3.5}, .colors = {{"#d03030", 0}, {"#d03030", .6}, {"#901818", .4}, {"#901818", 0}}}},
  {"teaching", {.amount = 40, .lifetime = 3, .dir = RIGHT, .spread = 8, .speed = {70, 120}, .scale = {1, 2}, .colors = {{"#d8f8d0", 0}, {"#d8f8d0", .7}, {"#d8f8d0", 0}}}},
  {"fevered", {.tex = "mote", .amount = 60, .lifetime = 2.5, .spread = 20, .speed = {18, 40}, .scale = {1.5, 2.5}, .colors = {{"#ff9040", 0}, {"#ffb060", .7}, {"#ff6020", .4}, {"#ff6020", 0}}, .add = true}},
  {"green", {.tex = "mote", .amount = 50, .lifetime = 6, .dir = DOWN, .spread = 60, .speed = {3, 10}, .scale = {1.5, 3}, .colors = {{"#8af070", 0}, {"#a8f890", .7}, {"#60c050", .4}, {"#60c050", 0}}}},
  {"clear", {.tex = "star", .amount = 18, .lifetime = 2.5, .spread = 180, .speed = {0, 4}, .colors = {{"#ffffff", 0}, {"#ffffff", .8}, {"#ffffff", 0}}, .add = true}},
};
// clang-format on
void hang_omen(Level &l) {
  // Needs an omen in force here and a wild room; an omen without a row in the table leaves the air
  // as it is.
  if (!GameState::omen_here() || !GameState::wild_room(l.file.as_value())) return;
  for (const OmenAir &o : OMENS)
    if (GameState::omen == o.omen) {
      // A copy, because the rows are constant and the settings common to all omens are added here.
      Emit air = o.air;
      air.rect = {700, 380};
      air.wraps = true;
      air.z = 2;
      air.preprocess = air.lifetime;
      // As a child of the explorer the cloud goes where he goes; it is not bound to the view as
      // Air is.
      PFX::emitter(*l.explorer.get(), {}, air);
    }
}
const Rows<RoomStep> steps{
  {"omen", RoomStage::VISITORS, hang_omen, "friend"}, {"weather", RoomStage::AIR, add_weather}};
// Whoever made it has fallen: nothing more flies past, nor is heard.
void lull(Level &l, const BossMark &) {
  // Does its work only once the room has no wind any more; where it still blows, sand and gusts go
  // on.
  if (wind(l)) return;
  Audio::ambience("");
  for (Node *n : l.children())
    if (Air *air = as<Air>(n)) {
      // The emitters are told to stop, not freed, so sand already in flight is not cut off.
      for (Emitter *e : air->blown) e->emitting = false;
      air->gust.a = 0;
      // Without this the next fill_view(), at a change of the view's size, would bring the sand
      // back.
      std::erase_if(air->calls, [](const Call &c) { return among(c.name, "sand gusts"); });
    }
}
const Rows<AfterBoss> calm{{"lull", 7, 0, lull}};
} // namespace
