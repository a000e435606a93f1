// What can be found away from all lanes: drifting derelicts, some of them bait; comets; fields of wreckage. The scanner
// notices them from afar, and tells what they are from nearer by.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/news.hpp"
#include "game/space/drift/lanes.hpp"
#include "game/space/drift/loot.hpp"
#include "game/space/drift/raiders.hpp"
#include "game/space/drift/rocks.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/ships/wreck.hpp"

namespace {
// Ranges are measured to the ship at SCANS for the first notice, KNOWS for the name, and BOARDS
// for boarding, which grows with the size of the hull.
constexpr double SCANS = 6000, KNOWS = 1400, BOARDS = 240; // pixels from the ship
constexpr double FROM_PLACES = 3000, FROM_LANES = 2500;    // at least
constexpr double APART = 1600;                             // from one to the next
constexpr double FROM_BOSS = 2800; // nobody boards anything while a great one is near, and a contact lures one to him
constexpr double TRAP = 1.6, SLOWED = .2, AT_HAND = 100;
constexpr const char *HULLS[] = {
  "hauler", "ore_hauler", "runner", "patrol", "skiff", "corsair", "brute", "interceptor"};

// --- Derelicts

struct Hole {
  Vec2 at; // on the hull, in pixels
  double r;
};
// The dice are seeded by shape and size alone, so each call for the same look gives the same
// holes. The torn picture and the glow drawn on top of it both depend on that.
std::vector<Hole> holes_of(const HullLook &look) {
  const HullShape &hull = hull_shape(look.shape);
  Rng dice(hash(look.shape) + uint64_t(look.size * 977));
  std::vector<Hole> all;
  // A spot counts only if the hull also holds the point a quarter further out, which keeps holes
  // off the rim. After 40 tries there may be fewer than three, or none, so callers must check
  // before taking the first.
  for (int tries = 0; tries < 40 && all.size() < 3; tries++)
    if (Vec2 q{dice.real(-18, 18), dice.real(-12, 12)}; hull.holds(q) && hull.holds(q * 1.25))
      all.push_back({round(q * look.size), std::round(dice.real(2, 3.5) * look.size * .8)});
  return all;
}
// Torn metal, with soot toward the stern, to lay over the hull's picture.
Texture damage(const HullLook &look, int heading) {
  // One picture is kept for each shape, size and heading. Whatever else is to change the picture
  // must go into this key as well, or an older one will be shown.
  return PIX::cached(format("holes|%s|%.2f|%d", {look.shape, look.size, heading}), [&] {
    auto holes = holes_of(look);
    int side = 2 * int(40 * look.size);
    return paint(side, side, [&](int x, int y) -> Color {
      // The pixel is turned back into the hull's own frame, where the holes are kept. Noise and
      // checks are taken from whole cells of that frame, so the torn edges turn with the hull.
      Vec2 q = (Vec2{x + .5, y + .5} - Vec2{side, side} / 2).turned(-TAU * heading / HEADINGS);
      int cx = int(std::floor(q.x)), cy = int(std::floor(q.y));
      for (auto [at, r] : holes) {
        // Noise makes the rim ragged. The tests below run from the core outward, and the first
        // hole to claim a pixel wins. Aft is how far the pixel lies behind the hole's rear edge;
        // soot thins out to nothing at three radii.
        double far = distance(q, at) + .8 * (PIX::noise(cx, cy, 3) - .5), aft = at.x - q.x - r;
        if (far < .7 * r) return "#06060a";
        if (far < r) return (cx + cy) % 2 ? Color("#3a2018") : "#5a3424";
        if (far < r + 1 && mod(3 * cx + cy, 3) == 0) return {"#8a8a92", .8};
        if (aft > 0 && aft < 3 * r && abs(q.y - at.y) < 1 && cx % 2) return fade("#141214", .5 * (1 - aft / (3 * r)));
      }
      return {0, 0, 0, 0};
    });
  });
}

struct Derelict : Node {
  HullLook look;
  double spin = 0, t = 0;
  bool bait = false, looted = false;

  void frame(double dt) override {
    t += dt;
    turn += spin * dt;
  }
  void draw(Draw &d) override {
    if (out_of_view(*this, 160)) return;
    // Lights and gas use the heading to which the picture is snapped, not the true turn, or they
    // would slide about on the hull between two headings.
    double size = look.size, snapped = TAU * heading_of(turn) / HEADINGS;
    look.color = looted ? STRIPPED : WRECKED;
    if (!looted) draw_gas(d, snapped);
    draw_ship(d, *this, look, false);
    // The torn picture is already painted at its heading, so the node's own turn is cancelled
    // before it is laid on.
    d.place({}, -world_turn());
    Texture torn = damage(look, heading_of(turn));
    d.pic(torn, -floor(torn.size() / 2));
    if (auto holes = holes_of(look); !looted && !holes.empty()) // something still glows in there
      d.rect({round(holes[0].at.turned(snapped)) - Vec2{1, 0}, Vec2{2, 1}},
        int(2 * t + size) % 3 ? Color("#ff7a2a") : "#ffb04a");

    // The same seed is used for each frame, so every scrap keeps its distance, width and speed,
    // and only t moves it. A dice call that is made in some frames only would make them jump.
    Rng dice(uint64_t(size * 1000)); // what came off it
    for (int i = 0; i < 9; i++) {
      double far = dice.real(26, 46) * size, angle = dice.real(0, TAU) + t * dice.real(-.15, .15),
             wide = std::round(dice.real(2, 5));
      Vec2 at = round(polar(angle, far));
      d.rect({at - Vec2{1, 1}, Vec2{wide + 2, 4}}, INK).rect({at, Vec2{wide, 2}}, i % 3 ? Color("#6a6e78") : "#8a5a3a");
    }
    // Sparks show for about .09 s in every 2.3 s, since .12 and 3 are both divided by the rate of
    // 1.3. Adding the size puts wrecks out of step with each other.
    if (mod(1.3 * t + size, 3) < .12) {
      Vec2 at = round(Vec2{-8, 6} * size);
      d.rect({at, Vec2{2, 2}}, "#fff6c0").rect({at + Vec2{3, -2}, Vec2{1, 1}}, "#9ad8ff");
    }
    if (!looted && int(t * (bait ? 3 : 1.2)) % 2 == 0) // a beacon; one that blinks too fast is a lure
      d.rect({round(Vec2{6, -4} * size) - Vec2{2, 2}, Vec2{3, 3}}, bait ? Color("#ff5a4a") : "#ffd27a");
    d.place();
  }
  void draw_gas(Draw &d, double snapped) {
    d.place({}, -world_turn());
    Vec2 out = unit({.5, 1}).turned(snapped), side{-out.y, out.x}, vent = Vec2{4, 7}.turned(snapped) * look.size;
    for (int k = 0; k < 16; k++) {
      // Sixteen puffs share one cycle of 2.5 s, each a sixteenth behind the next, so the stream
      // has no gap and no start. A puff sways wider, grows and fades as its life goes from 0 to 1.
      double life = mod(.4 * t + k / 16., 1);
      Vec2 at = vent + out * (life * 60 * look.size) + side * (std::sin(7 * life + 2.1 * k) * (2 + 8 * life));
      d.disc(at, 1 + 3 * life * look.size, {.8, .88, 1, .12 * (1 - life)});
      if (life < .5) d.rect({round(at), Vec2{1, 1}}, {.92, .97, 1, .7 * (1 - 2 * life)});
    }
    d.place();
  }
};

// --- Comets

Canvas paint_coma(const int *k) {
  // The canvas has half the asked width and is drawn at twice its size, for coarse pixels. A comet
  // of radius 70 asks for 252, paints 126 and shows 252.
  int n = *k / 2;
  return Canvas(paint(n, n, [&](int x, int y) -> Color {
    double r = std::hypot(x + .5 - n / 2., y + .5 - n / 2.) / (n / 2.);
    if (r >= 1) return {0, 0, 0, 0};
    // The glow has four steps, from 0 to 3 thirds, with dither between them. Halfway out, v is 3 *
    // .5^1.6, or about .99, so nearly all pixels there reach the first step.
    double v = 3 * std::pow(1 - r, 1.6), level = std::floor(v) + (mod(v, 1) > PIX::dither(x, y));
    return {1, 1, 1, min(level, 3) / 3};
  }));
}

// The effect holds the comet by a Ref and draws nothing once it is gone. The direction is worked
// out anew in each frame from the comet's place, not from its flight, so the tail swings round as
// it passes the middle.
void add_tail(Rock &comet) { // away from the system's middle
  fx(comet, {}, {.z = -1}, [self = Ref<Rock>(&comet)](Pen &p, double t) {
    const Rock *r = self.get();
    if (!r || out_of_view(*r, 1300)) return;
    Vec2 away = aim({}, r->pos), side{-away.y, away.x};
    Draw &d = *p.d;
    d.place({}, -r->world_turn());
    // Each frame replays the same dice, and t only shifts what they gave. The number of rolls must
    // therefore not depend on t, or the whole tail would flicker.
    Rng dice(77);
    Texture puff = PFX::tex("puff");
    for (int i = 0; i < 26; i++) {
      double k = mod(dice.real() + .05 * t, 1);
      Vec2 at = round(away * (60 + 880 * k) + side * ((dice.real() - .5) * 200 * k)), size = puff.size() * (3 + 6 * k);
      d.pic(puff, Rect{at - floor(size / 2), size}, {.55, .8, 1, std::round((1 - k) * 11) * .02});
    }
    for (int i = 0; i < 420; i++) {
      // A speck takes between 9 and 17 s to run down the tail, then starts again at the head. It
      // spreads, shrinks from 3 pixels to 1 and fades on the way.
      double k = dice.real(), drift = mod(k + t * (.06 + .05 * dice.real()), 1);
      double spread = (dice.real() - .5) * (40 + 300 * drift), size = drift < .15 ? 3 : drift < .5 ? 2 : 1;
      Color c = dice.chance(.2) ? Color() : dice.chance(.5) ? Color("#d8f6ff") : "#7ab8ff";
      d.rect({round(away * (50 + 1100 * drift) + side * spread), Vec2{size, size}},
        fade(c, std::round((1 - drift) * 9) / 10));
    }
    int n = int(1.8 * r->radius);
    Texture coma = sprite("comet coma", {2 * n}, paint_coma);
    // The time is cut into quarter seconds, so the brightness moves in small steps, between .64
    // and .8.
    double breath = .72 + .08 * std::sin(1.3 * std::floor(4 * t) / 4);
    d.pic(coma, Rect{round(away * (.35 * r->radius)) - Vec2{n, n}, Vec2{2 * n, 2 * n}}, {.82, .96, 1, breath}).place();
  });
}

// --- All that the scanner can find here

struct Find {
  Ref<Node> node;
  std::string name;
  bool found = false, known = false;
  Derelict *derelict() const { return as<Derelict>(node.get()); }
  std::string short_name() const { return replace(name, "Derelict: ", ""); }
};

struct Finds : Node {
  // Filled in enter and not resized after that, so the pointers that boardable hands out stay
  // good.
  std::vector<Find> all;
  void enter() override;
  void step(double dt) override;
  Find *boardable();
  void board(Find &c);
};
Group<Finds> finds{"finds"};

// Room is the smallest surplus over all the distances wanted. With a lane 3100 px away (600 to
// spare) and a place's edge 2500 px away (500 short), it is -500. The first spot that is not
// negative is taken; after 80 tries the least bad one is, so the distances are wishes, not
// promises.
Vec2 open_spot(const Sector &s, const std::vector<Find> &others) {
  Vec2 best;
  double most = -1e9; // room around it, beyond what it should have: small systems are crowded
  for (int tries = 0; tries < 80 && most < 0; tries++) {
    Vec2 at = polar(rnd.real(0, TAU), rnd.real(.25, .85) * s.radius);
    // Without lanes to_lane gives 1e9 and this sets no limit. The lanes must be in the sector
    // before anything is placed, or finds may land on them.
    double room = to_lane(at) - FROM_LANES;
    for (const Location *l : s.places) room = min(room, distance(l->pos, at) - l->radius - FROM_PLACES);
    for (const Find &f : others) room = min(room, distance(f.node.get()->pos, at) - APART);
    if (SpaceBody *b = s.boss.get()) room = min(room, distance(b->pos, at) - FROM_BOSS);
    // Only clouds that burn or have a reach are kept clear of; others may hide a find.
    for (auto &[_, cloud] : s.system["hazards"].items())
      if (cloud.has("burn") || cloud.has("reach"))
        room = min(room, distance(cloud("center", Vec2()), at) - cloud("reach", cloud("radius", 0.)));
    if (room > most) best = at, most = room;
  }
  return best;
}

void Finds::enter() {
  finds.join(*this);
  Sector &s = *sector();
  const Value &plan = s.system["deep_space"];
  std::vector<std::string> names{"the Marrow Light", "the Kettle's Daughter", "the Patient Ox", "Survey Tender 9",
    "the Last Ledger", "the Wren", "the Hard Bargain", "the Sixth Daughter", "Ore Barge 212", "the Long Quiet",
    "the Old Nag", "the Sweet Chance"};
  // Names are dealt in shuffled order and start over after the twelfth, so up to twelve derelicts
  // all differ.
  rnd.shuffle(names);
  for (int i = 0; i < plan("derelicts", 0); i++) {
    Derelict &d = s.add<Derelict>([&](Derelict &d) {
      d.look = {rnd.pick(HULLS), WRECKED, rnd.real(1.4, 2.6)};
      d.pos = open_spot(s, all);
      d.turn = rnd.real(0, TAU);
      d.spin = rnd.real(-.12, .12);
      d.bait = rnd.chance(plan("bait", 0.));
      d.z = -1;
    });
    all.push_back({&d, "Derelict: " + names[size_t(i) % names.size()]});
  }
  for (int i = 0; i < plan("comets", 0); i++) {
    Rock &comet = s.add<Rock>([&](Rock &r) {
      r.kind = Rock::ICE;
      r.radius = rnd.real(60, 80);
      r.field_radius = s.radius;
      r.pos = open_spot(s, all);
      r.passes = .25 * s.radius; // the sun is in the middle
      // Comes last, because way_in takes no arguments and can only go by what the rock already
      // holds.
      r.velocity = r.way_in() * rnd.real(140, 220);
    });
    add_tail(comet);
    all.push_back({&comet, "Comet"});
  }
  for (int i = 0; i < plan("junk", 0); i++) {
    Vec2 middle = open_spot(s, all);
    double radius = rnd.real(500, 800);
    add_field(s,
      {.centre = middle,
        .radius = radius,
        .count = int(rnd.whole(14, 22)),
        .kind = Rock::PLATE,
        .least = 14,
        .most = 40,
        .slowest = 8,
        .fastest = 30});
    for (int64_t n = rnd.whole(1, 2); n > 0; n--) {
      double grey = rnd.real(.42, .6);
      Color hull = mix(Color(grey, grey, grey), rnd.pick({Color("#6a4a3a"), Color("#3a5a6a"), Color("#5a5a3a")}), .3);
      add_hulk(s, middle + polar(rnd.real(0, TAU), rnd.real(0, .4) * radius), rnd.real(0, TAU),
        {rnd.pick(HULLS), hull, rnd.real(2.4, 3.4)});
    }
    // A bare node marks the middle of the field, so that the scanner can treat it like any other
    // find.
    all.push_back({&s.add<Node>([&](Node &n) { n.pos = middle; }), "Wreckage field"});
  }
}

// The sector's list is rebuilt at every step, so looted wrecks and nodes that are gone drop out by
// themselves. During a duel nothing new is announced, but contacts found earlier stay listed.
void Finds::step(double) {
  PlayerShip *p = player_ship();
  if (!p) return;
  std::vector<Sector::Found> &shown = sector()->found;
  shown.clear();
  bool listens = !sector()->duels(); // it has his words to hear
  for (Find &c : all) {
    if (!c.node || (c.derelict() && c.derelict()->looted)) continue;
    double far = distance(c.node.get()->pos, p->pos);
    // Ten pixels count as a kilometre: 5990 px reads as 599 km. A contact that is first met within
    // KNOWS gives both messages in the same step.
    if (listens && !c.found && far < SCANS) {
      c.found = true;
      toast(format("Scanner: unknown contact, %d km.", {int(far / 10)}));
    }
    if (listens && c.found && !c.known && far < KNOWS) {
      c.known = true;
      toast(format("Scanner: %s.", {c.name}));
    }
    if (c.found) shown.push_back({c.node.get()->pos, c.name, c.known});
  }
}

// Gives the first derelict in reach in the order of the list, not the nearest. Reach grows with
// the hull: at size 2 it is 240 + 60 = 300 px.
Find *Finds::boardable() {
  for (Find &c : all)
    if (Derelict *d = c.derelict();
        d && !d->looted && distance(d->pos, player_ship()->pos) < BOARDS + 30 * d->look.size)
      return &c;
  return nullptr;
}

// The find must be a derelict. It is marked as looted before anything is given, which takes it out
// of boardable, so a wreck pays once. Salvage is certain; the other gains are rolled one by one
// and can all come together.
void Finds::board(Find &c) {
  Derelict &d = *c.derelict();
  d.looted = c.known = true;
  int64_t salvage = rnd.whole(3, 9);
  std::vector<std::string> got{format("%d salvage", {salvage})};
  GameState::add_scrap(salvage);
  if (rnd.chance(.6)) {
    int64_t credits = 10 * rnd.whole(8, 30);
    GameState::add_credits(credits);
    got.push_back(format("%d credits", {credits}));
  }
  if (rnd.chance(.35)) {
    drop_loot(*sector(), toward(d.pos, player_ship()->pos, AT_HAND), "fuel"); // or it would float out of his reach
    got.push_back("a fuel cell");
  }
  if (rnd.chance(.3)) {
    GameState::add_item("repair_kit");
    got.push_back("a repair kit");
  }
  if (rnd.chance(.12)) {
    GameState::add_item("keelstone", 2);
    got.push_back("2 keelstone");
  }
  play({.snd = {{"pickup_scrap", -2}}, .sparkle = {20, 30 * d.look.size, 0, "#ffd166"}}, d.pos);
  toast(format("Boarded %s. Stripped %s.", {c.short_name(), join(got, ", ")}));
  // The trap springs after the loot is paid, so a bait gives as much as an honest wreck. The
  // sector is looked up when the time is up, not now.
  if (d.bait)
    after(*this, TRAP, [] {
      Value how = sector()->system["interdiction"];
      interdict(how.set("message", "It was bait! The beacon on the wreck was calling raiders the whole time."));
    });
}

const Rows<SpaceBuild> here{{"finds", SpaceStage::FINDS, [](Sector &s) {
                               if (s.system["deep_space"].size()) s.add<Finds>();
                             }}};

Find *in_reach() { return finds.first() ? finds.first()->boardable() : nullptr; }
const Rows<Nearby> nearby{{"derelict", 2,
  [](Sector &) -> std::string {
    Find *c = in_reach();
    return c ? "Press {interact} to board " + c->short_name() : "";
  },
  [](Sector &s) {
    // Slows the ship to a fifth, say from 300 to 60 px/s, before boarding. It looks for the
    // derelict again and counts on one being in reach, as it is when the prompt above has a text.
    s.ship.get()->velocity *= SLOWED;
    finds.first()->board(*in_reach());
  }}};

Image sheet() {
  constexpr Color SPACE = "#05060c";
  std::vector<Image> all;
  for (const char *hull : {"hauler", "corsair"}) {
    HullLook look{hull, WRECKED, 2};
    // The hull's pictures are painted by jobs, so the sheet waits for them before it takes its
    // first shot.
    paint_ahead(look);
    PIX::wait_for_jobs();
    auto begin = [&] { tree.scene->add<Derelict>([&](Derelict &d) { d.look = look, d.spin = .5; }); };
    all.push_back(contact::ages({310, 220}, 1, {.1, 1, 2.2, 3.4}, begin, SPACE));
  }
  // The tail points away from the middle, so a comet set slightly left of it trails to the left
  // across the wide sheet.
  auto begin = [] {
    add_tail(tree.scene->add<Rock>([](Rock &r) { r.kind = Rock::ICE, r.radius = 70, r.pos.x = -20, r.z = 2; }));
  };
  all.push_back(contact::ages({2540, 600}, .5, {2}, begin, SPACE));
  return contact::column(all);
}
const Rows<Contact> sheets{{"finds", sheet}};
const Rows<DataKey> keys{
  {"systems.deep_space", "<deep>: what lies between the places"},
  {"deep.derelicts", "count"},
  {"deep.bait", "part<=1: of them are traps"},
  {"deep.comets", "count"},
  {"deep.junk", "count"},
};
} // namespace
