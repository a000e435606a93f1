/*
 * Lays the lanes of a system, fills them with friendly ships and runs the queues at its stations.
 * When a sector is built, its ports and its arrival point become stops, which are joined into a
 * network of ways; stops are known by their index in the ways, the ships and the queues alike. The
 * ways are also copied to the sector as plain segments, and to_lane measures against those. After
 * that each step lets the first waiting ship into a station when its time has come, and drawing
 * takes its blinking and motion from the same clock.
 */
#include "game/space/drift/lanes.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/documents.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/friend.hpp"
#include "game/space/space_hud.hpp"

namespace {
constexpr double BEACON_RADIUS = 60, BUOYS = 550, ROWS_APART = 230; // the least from buoy to buoy; from the lane
constexpr double QUEUE_FROM = 200, QUEUE_GAP = 150, QUEUE_TURN = .5;
constexpr size_t QUEUE = 4; // ships
constexpr double DOCK_EVERY = 9, ARRIVES = 220;
constexpr double DASH = 40;
constexpr Color GREEN = "#7cf29a", AMBER = "#ffd27a", TEAL{.5, 1, .83};

// A quarter turn that keeps the length: {1, 0} becomes {0, -1}, which is left of the way as y runs
// down the screen. Callers that multiply it by pixels must pass a unit vector.
Vec2 port(Vec2 way) { return {way.y, -way.x}; }

// --- Pictures

Canvas paint_buoy(const int *k) { // colour, whether it is lit
  const Ramp &metal = PIX::ramp_colors("metal");
  Color light = unpack(k[0]);
  Canvas c(paint(14, 14, [&](int x, int y) -> Rgba {
    Vec2 v{x - 6.5, y - 6.5};
    // Light falls from the upper left. Between the radii 3.4 and 4.6 runs a ring of eight parts,
    // in turn metal and the buoy's colour; all else is plain metal.
    double r = v.length(), lum = .5 - (v.x + v.y) / 14 - r / 20;
    if (r > 5.6) return {};
    if (r <= 3.4 || r >= 4.6) return metal[size_t(clamp(int(6 * lum) + 1, 1, 5))];
    return int((angle(v) + PI) / TAU * 8) % 2 ? metal[1] : to8(darken(light, lum > .3 ? .25 : .5));
  }));
  c.rect(6, 6, 2, 2, k[1] ? light : darken(light, .65));
  if (k[1]) c.set_px(6, 6, Color());
  return c.set_px(8, 4, metal[5]).set_px(9, 3, metal[4]).outline(INK);
}

Canvas paint_beacon(const int *) { // a hub of glass, with a pod at the end of each of its four arms
  constexpr Color GLASS[] = {"#0c2a2a", "#1a4a46", "#2e7a70", "#5ac8b0", "#bffff0"};
  const Vec2 light{-.6, -.8};
  const Ramp &metal = PIX::ramp_colors("metal");
  auto of = [&](double shade) { return metal[size_t(clamp(std::lround(shade), 1, 5))]; };
  // Gives one arm's pixel, or a clear one where the arm has none. A lattice runs from 10 to 29 px
  // along the way, clear between its struts, and a pod of radius 5 sits at 33, with its glass
  // facing outward.
  auto arm = [&](Vec2 v, Vec2 way) -> Rgba {
    double along = dot(v, way), off = dot(v, port(way));
    bool lit = off * dot(port(way), light) > 0;
    if (along > 10 && along < 29 && abs(off) < 3.2) {
      if (abs(off) > 2) return metal[lit ? 4 : 2];
      double zigzag = mod(along + (int(along / 5) % 2 ? -off : off), 5);
      return abs(zigzag - 2.5) < .7 ? metal[lit ? 3 : 1] : Rgba{};
    }
    Vec2 w = v - way * 33, k = w / 5;
    if (w.length() >= 5) return {};
    double shade = .5 * dot(k, light) + .5 - .3 * dot(k, k);
    if (dot(w, way) > 1.2 && abs(dot(w, port(way))) < 2.6) return to8(GLASS[clamp(std::lround(1 + 3 * shade), 1, 4)]);
    return of(1 + 4 * shade);
  };
  return Canvas(paint(80, 80,
                  [&](int x, int y) -> Rgba {
                    Vec2 v{x - 39.5, y - 39.5}, n = unit(v);
                    // The greater of the square's and the diamond's distance makes an octagon. {9,
                    // 9} is 12.7 away and still in the hub, while {13, 0} is already outside.
                    double far = max(max(abs(v.x), abs(v.y)), .7071 * (abs(v.x) + abs(v.y)));
                    if (far >= 13) {
                      Rgba c{};
                      for (int j = 0; j < 4; j++)
                        if (Rgba a = arm(v, polar(PI / 4 + j * PI / 2)); a.a) c = a;
                      return c;
                    }
                    if (abs(far - 10.5) < .7 && mod(angle(v) / TAU * 16, 1) < .5) return to8(GLASS[v.y < 0 ? 3 : 2]);
                    return abs(far - 8) < .6 ? metal[1] : far < 8 ? metal[3] : of(3 + 2 * dot(n, light));
                  }))
    .disc(40, 40, 3, GLASS[1])
    .outline(INK);
}

void middle(Draw &d, const Texture &t, Vec2 at) { d.pic(t, at - floor(t.size() / 2)); }
void square(Draw &d, Vec2 at, double side, Color c) { d.rect({at - Vec2{side, side} / 2, Vec2{side, side}}, c); }

// --- Built anew for each system

void add_stops(Lanes &l, const Sector &s) {
  auto more = s.system["lane_stops"];
  for (const Location *place : s.places)
    if (place->info("port", false) || more.has(place->id()))
      l.stops.push_back({place, place->pos, place->radius, {}, {}});
  // The beacon is the last stop, has no place, and is added only if there is another stop. So the
  // list is either empty or holds at least two, and each stop will have a neighbour.
  if (!l.stops.empty()) l.stops.push_back({nullptr, s.arrival, BEACON_RADIUS, {}, {}});
}

// Each step joins the stop that lies nearest to those that are joined.
void add_ways(Lanes &l) {
  // Needs at least one stop. It leaves one way fewer than stops, with every stop in reach and no
  // loops. With stops at 0, 1000 and 300 on a line, it joins 0 to 300 and then 300 to 1000, never
  // 0 to 1000.
  std::vector<size_t> joined{0};
  auto is_joined = [&](size_t i) { return std::find(joined.begin(), joined.end(), i) != joined.end(); };
  while (joined.size() < l.stops.size()) {
    double least = 1e18;
    std::pair<size_t, size_t> best;
    for (size_t a : joined)
      for (size_t b = 0; b < l.stops.size(); b++)
        if (double far = distance(l.stops[a].at, l.stops[b].at); !is_joined(b) && far < least)
          least = far, best = {a, b};
    auto [a, b] = best;
    joined.push_back(b);
    l.ways.push_back(best);
    l.stops[a].next.push_back(b);
    l.stops[b].next.push_back(a);
  }
}

void add_traffic(Sector &s) {
  Lanes &l = s.add<Lanes>([](Lanes &n) { n.z = -2; });
  add_stops(l, s);
  if (!l.stops.empty()) add_ways(l);
  for (auto [a, b] : l.ways) s.lanes.push_back({l.stops[a].at, l.stops[b].at});
  for (Lanes::Stop &stop : l.stops)
    if (stop.station()) {
      // The queue stands off at an angle from the first way, so that waiting ships do not block
      // it. The random start keeps stations from docking all at once.
      stop.queue = unit(l.stops[stop.next[0]].at - stop.at).turned(QUEUE_TURN);
      stop.docks = rnd.real(0, DOCK_EVERY);
    }

  std::vector<Vec2> places;
  for (const Location *place : s.places) places.push_back(place->pos);
  auto great = [](SpaceBody &b) {
    Friend *f = as<Friend>(&b);
    return f && f->record.has("capital");
  };
  for (auto &[_, entry] : s.system["traffic"].items()) {
    std::string type = entry("type", "");
    int count = entry("count", 1);
    // Only common ships are multiplied, and only where there are lanes: an entry of 2 gives 6 by
    // default. Capital ships come in the number that the data names.
    if (!l.ways.empty() && !GameState::data("galaxy")["friendly_types"][type].has("capital"))
      count *= s.system("traffic_scale", 3);
    for (; count > 0; count--) {
      if (l.ways.empty()) { // they stroll between the places
        add_friend(
          s, type, polar(rnd.real(0, TAU), rnd.real(500, .7 * s.radius)), [&](Friend &f) { f.strolls = places; });
        continue;
      }
      auto [a, b] = rnd.pick(l.ways);
      if (rnd.chance(.5)) std::swap(a, b);
      add_friend(s, type, {}, [&](Friend &f) {
        f.lanes = l, f.from = a, f.to = b;
        // A capital ship is moved up to 20 times to find a spot far from others of its kind, then
        // stays at the last one even if it is crowded. Other ships keep their first spot.
        int tries = 20;
        do f.pos = l.on_way(a, b, rnd.real(.1, .9), f.side);
        while (great(f) && nearest(friends, f.pos, GREAT_APART, great) && --tries);
        f.turn = angle(l.stops[b].at - l.stops[a].at);
      });
    }
  }
}
const Rows<SpaceBuild> here{{"traffic", SpaceStage::TRAFFIC, add_traffic}};
} // namespace

bool Lanes::Stop::station() const { return place && place->kind() == "station"; }
// Slots are counted from the stop's edge. With a radius of 300 the first is 500 px from the middle
// and the next 650.
Vec2 Lanes::Stop::slot(size_t i) const { return at + queue * (radius + QUEUE_FROM + double(i) * QUEUE_GAP); }

// A positive side lies to starboard. From {0, 0} to {1000, 0}, with k = .5 and side = 100, it
// gives {500, 100}. Flown the other way the same side falls across the lane, which keeps the two
// directions apart.
Vec2 Lanes::on_way(size_t a, size_t b, double k, double side) const {
  Vec2 from = stops[a].at, way = stops[b].at - from;
  return from + way * k - port(unit(way)) * side;
}
// Back points against the flight, so port(back) is the ship's starboard, and it arrives on the
// side that on_way kept it on.
Vec2 Lanes::arrival(size_t at, Vec2 from, double side) const {
  Vec2 back = unit(from - stops[at].at);
  return stops[at].at + back * (stops[at].radius + ARRIVES) + port(back) * side;
}

// Ships that are gone are dropped first, so they do not take up room in the line. It does not look
// whether the ship is waiting already, so a ship must ask only once.
bool Lanes::join_queue(size_t at, SpaceBody &ship) {
  auto &line = stops[at].waits;
  std::erase_if(line, [](auto &r) { return !r; });
  if (!stops[at].station() || line.size() >= QUEUE) return false;
  line.push_back(ship);
  return true;
}
int Lanes::place_in_queue(size_t at, const SpaceBody &ship) const {
  const auto &line = stops[at].waits;
  for (size_t i = 0; i < line.size(); i++)
    if (line[i] == &ship) return int(i);
  return -1;
}

double to_lane(Vec2 at) {
  double least = 1e9;
  for (auto [a, b] : sector()->lanes) {
    Vec2 way = b - a;
    // Measures to the nearest point of the segment, not of the endless line. For a lane from {0,
    // 0} to {1000, 0}, the point {1300, 400} is held to the end and is 500 away. The max avoids
    // dividing by zero when both ends coincide.
    least = min(least, distance(at, a + way * clamp(dot(at - a, way) / max(dot(way, way), 1), 0, 1)));
  }
  return least;
}

void Lanes::step(double dt) {
  t += dt;
  for (size_t i = 0; i < stops.size(); i++) {
    Stop &s = stops[i];
    if (!s.station() || (s.docks -= dt) > 0) continue;
    // The clock is set again before the queue is looked at, so if nobody is ready the station
    // waits another 6.3 to 11.7 s.
    s.docks = DOCK_EVERY * rnd.real(.7, 1.3);
    std::erase_if(s.waits, [](auto &r) { return !r; });
    Friend *first = s.waits.empty() ? nullptr : as<Friend>(s.waits[0].get());
    if (!first || !first->ready_to_dock(i)) continue;
    s.waits.erase(s.waits.begin());
    first->go_in(i);
  }
}

void Lanes::draw(Draw &d) {
  Camera *c = camera();
  if (!c) return;
  Rect seen = c->seen().grow(40);
  for (auto [a, b] : ways) draw_way(d, seen, stops[a].at, stops[b].at);
  int beat = int(4 * t);
  for (const Stop &s : stops) {
    for (size_t i = 0; i < QUEUE && s.station(); i++)
      if (Vec2 at = round(s.slot(i)); seen.has(at)) {
        square(d, at, 4, INK);
        // The dark light moves one slot nearer to the station with each beat, so the row seems to
        // lead inward.
        square(d, at, 2, (beat + int(i)) % 3 ? GREEN : "#2a6a3a");
      }
    if (s.beacon() && seen.grow(200).has(s.at)) draw_beacon(d, round(s.at));
  }
}

// The lights of each row run the way that it is flown.
void Lanes::draw_way(Draw &d, Rect seen, Vec2 a, Vec2 b) {
  Vec2 way = unit(b - a);
  // Only the stretch near the camera is drawn. Half the view's diagonal, plus the distance of the
  // buoys, covers the view whichever way the lane runs.
  double length = distance(a, b), near = dot(seen.centre() - a, way), half = seen.size().length() / 2 + ROWS_APART;
  if (abs(cross(seen.centre() - a, way)) > half) return;
  double from = clamp(near - half, 0, length), to = clamp(near + half, 0, length);
  // Starts at a whole multiple of 80, so the dashes stay fixed in space while the camera moves:
  // from 1000 it goes back to 960.
  for (double k = std::floor(from / (2 * DASH)) * 2 * DASH; k < to; k += 2 * DASH)
    d.line(round(a + way * k), round(a + way * min(k + DASH, length)), {.5, .9, .7, .1}, 2);
  // Buoys divide the lane evenly, with none at its ends. A length of 3000 gives n = 5, so four
  // buoys 600 apart; below 1100 there are none.
  for (int i = 1, n = int(length / BUOYS), beat = int(4 * t); i < n; i++) {
    Vec2 at = a + way * (length * i / n);
    if (!seen.grow(ROWS_APART).has(at)) continue;
    auto buoy = [&](Vec2 at, Color light, bool lit) {
      if (lit) d.disc(at, 12, fade(light, .1)).disc(at, 7, fade(light, .18));
      middle(d, lane_buoy(light, lit), at);
    };
    buoy(round(at + port(way) * ROWS_APART), GREEN, mod(i + beat, 4) == 0);
    buoy(round(at - port(way) * ROWS_APART), AMBER, mod(i - beat, 4) == 0);
  }
}

void Lanes::draw_beacon(Draw &d, Vec2 at) {
  d.place(at);
  // The ring grows from 40 to 160 px in 2.6 s and fades out. The number of dots follows its girth,
  // from 35 to 143, so they stay about 7 px apart.
  double k = mod(t / 2.6, 1), r = 40 + 120 * k;
  for (int j = 0, n = int(TAU * r / 7); j < n; j++)
    d.rect({round(polar(TAU * j / n, r)), Vec2{2, 2}}, fade(TEAL, .55 * (1 - k)));
  for (int j = 0; j < 12; j++)
    d.rect(
      {round(polar(.6 * t + TAU * j / 12, 50)) - Vec2{1, 1}, Vec2{3, 3}}, fade(TEAL, (int(8 * t) + j) % 6 ? .3 : .85));
  middle(d, sprite("jump beacon", {}, paint_beacon), {});
  int beat = int(2 * t);
  square(d, {}, 4, beat % 2 ? Color("#7fffd4") : "#bffff0");
  // Lights the four pods in turn, two a second. The angle and the 33 px must match the arms in
  // paint_beacon.
  Vec2 tip = round(polar(PI / 4 + beat % 4 * PI / 2, 33));
  d.disc(tip, 8, fade(TEAL, .2)).rect({tip - Vec2{1, 1}, Vec2{3, 3}}, {});
  // The label is left out where the HUD would lie over it.
  SpaceHud *h = space_hud();
  if (!h || !h->covers({to_view(at + Vec2{-50, 56}), {100, 14}}))
    d.text("Jump beacon", {-100, 56},
      {.size = 14,
        .color = fade(TEAL, .6),
        .align = Ink::CENTRE,
        .width = 200,
        .outline = 4,
        .outline_color = {.02, .03, .06, .6}});
  d.place();
}

// The order of the key is what paint_buoy reads: first the packed colour, then whether it is lit.
Texture lane_buoy(Color light, bool lit) { return sprite("lane buoy", {pack(light), lit}, paint_buoy); }

void drop_in(Node &space, Vec2 at, Vec2 way, Color c) {
  PFX::burst(space, at - way * 30,
    {.tex = "spark_long",
      .amount = 24,
      .lifetime = .35,
      .radius = 10,
      .dir = way,
      .spread = 16,
      .speed = {500, 1000},
      .damping = {1400, 2000},
      .scale = {1, 2},
      .align = true,
      .colors = {{}, lighten(c, .6), c, fade(darken(c, .5), 0)},
      .add = true,
      .z = 10});
  // The light frees itself once it has faded, so the caller has nothing to clean up.
  PFX::Light &glow = PFX::light(space, 52, lighten(c, .3), .85);
  glow.pos = at;
  anim(glow).to(.45, glow.tint.a, 0).then([&glow] { glow.free(); });
}

static Image sheet() {
  return contact::drawing(
    {160, 90}, 6,
    [](Draw &d) {
      middle(d, sprite("jump beacon", {}, paint_beacon), {45, 45});
      for (bool lit : {false, true})
        middle(d, lane_buoy(GREEN, lit), {105, 25 + 30 * lit}), middle(d, lane_buoy(AMBER, lit), {130, 25 + 30 * lit});
    },
    "#10141f");
}
static const Rows<Contact> sheets{{"lanes", sheet}};
const Rows<DataKey> keys{
  {"place.port", "yes: traffic calls there"},
  {"systems.lane_stops", "$place...: there, too"},
  {"systems.traffic", "<traffic>...: who flies about"},
  {"systems.traffic_scale", "factor: how many of them"},
  {"traffic.type", "$ship!"},
  {"traffic.count", "count>=1"},
};
