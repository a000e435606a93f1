// Pictures of places and of who keeps shop there.
#include "game/fx/contact.hpp"
#include "game/fx/figure.hpp"
#include "game/fx/pix.hpp"
#include "game/space/places/pictures.hpp"
#include "game/ui/icons.hpp"

namespace UI_ART {
namespace {
constexpr int SIDE = 40; // shown at twice the size
constexpr Vec2 MIDDLE{SIDE / 2, SIDE / 2};

// Place and brightness of the 18 stars come from noise over the seed alone, so the same seed gives
// the same sky each time.
void sky(Canvas &c, int seed) {
  for (int y = 0; y < SIDE; y++) c.rect(0, y, SIDE, 1, mix(Color("#070a16"), Color("#0e1026"), double(y) / SIDE));
  for (int i = 0; i < 18; i++)
    c.set_px(int(PIX::noise(i, 1, seed) * SIDE), int(PIX::noise(i, 2, seed) * SIDE),
      Color(.8, .85, 1, .35 + .5 * PIX::noise(i, 3, seed)));
}

// f sees each pixel from the middle; what it answers is painted over the sky.
template <class F> void over_sky(Canvas &c, F f) {
  // The half pixel puts the middle between pixels: the columns run from -19.5 to 19.5, which keeps
  // round shapes even. A transparent answer leaves the sky as it was.
  for (int y = 0; y < SIDE; y++)
    for (int x = 0; x < SIDE; x++)
      if (Rgba k = px(f(Vec2{x + .5, y + .5} - MIDDLE, x, y)); k.a) c.set_px(x, y, k);
}

// Shades a ball pixel by pixel with the sun at the upper left. Planets get air and patches of land
// in the accent colour; moons are smaller, greyer and have craters.
void globe(Canvas &c, Color color, Color accent, int seed, bool moon) {
  double r = moon ? 12.5 : 15.5;
  Ramp base = hue_ramp(moon ? mix(color, Color("#9098a8"), .35) : color), land = hue_ramp(accent);
  const Vec2 sun{-.55, -.6};
  over_sky(c, [&](Vec2 p, int x, int y) -> Rgba {
    // In units of the radius, so the edge of the ball lies at 1; far is the squared distance,
    // which spares a root.
    Vec2 d = p / r;
    double far = dot(d, d);
    // The limit is squared too: 1.13 is about 1.06 radii, a ring one pixel wide around a planet of
    // 15.5. The dither frays its ends.
    if (far > 1) // its air, on the lit side
      return !moon && far < 1.13 && d.x + d.y < -.2 - .7 * PIX::dither(x, y)
        ? to8(mix("#0a0d1c", mix(land[4], "#8ac8ff", .6), .6))
        : Rgba{};
    const Ramp &ramp = !moon && PIX::snoise(x, y, seed, 6) > .58 ? land : base;
    // A bright rim on the side of the sun, set before any shading.
    if (far > .82 && d.x + d.y < -.4) return ramp[4];
    // The cosine between the surface and the sun: sqrt(1 - far) is how far the ball bulges towards
    // the viewer, .58 the sun's share in that direction, and the divisor the sun's length. In the
    // middle it gives about .58, which the next line turns into .74 of the ramp. The root needs
    // far <= 1, which the test above sees to.
    double light = (dot(d, sun) + std::sqrt(1 - far) * .58) / std::sqrt(dot(sun, sun) + .58 * .58);
    return pick(ramp, clamp(light * .85 + .25, 0, 1), x, y);
  });
  for (int i = 0; moon && i < 4; i++) { // craters, dark where the sun doesn't reach in
    // At most .6 of the radius from the middle along each axis, which keeps most of a crater on
    // the disc.
    Vec2 at = Vec2{PIX::noise(i, 7, seed) - .5, PIX::noise(i, 8, seed) - .5} * r * 1.2;
    double size = 1.5 + 2 * PIX::noise(i, 9, seed);
    over_sky(c, [&](Vec2 p, int, int) -> Rgba {
      Vec2 e = p - at;
      double far = e.length(), side = e.x + e.y;
      // Stops a pixel short of the moon's edge, so no crater breaks the outline.
      if (p.length() > r - 1 || far > size + 1) return {};
      // The half of the floor nearer the sun is the darker one, since the wall there shades it,
      // and the rim catches light only on the far side. That reversal is what makes it read as a
      // hollow.
      return far <= size ? base[side < 0 ? 1 : 2] : side > 0 ? base[4] : Rgba{};
    });
  }
}

void swirl(Canvas &c, Color accent) { // a rift
  Ramp ramp = hue_ramp(accent);
  over_sky(c, [&](Vec2 p, int x, int y) -> Rgba {
    // Falls from 1 in the middle to 0 at 17 pixels, beyond which the sky stays.
    double r = p.length(), glow = 1 - r / 17;
    if (glow < 0) return {};
    // Twice the angle makes two arms, and the part that grows with r winds them up. The root of
    // glow calms them towards the edge; what falls under .16 is left out, so sky shows between the
    // arms.
    double v = .1 + .55 * glow + .35 * std::sin(2 * angle(p) + .45 * r) * std::sqrt(glow);
    return v < .16 ? Rgba{} : pick(ramp, clamp(v, 0, 1), x, y);
  });
  c.disc(20, 20, 2, "#fff4d6").set_px(20, 20, Color());
}

// Painted from back to front: wall, shelves with goods, then the bust over them.
void keeper(Canvas &c, const Look &look, const std::string &service, bool eyes_shut) {
  constexpr struct {
    const char *service;
    Color color;
  } WALLS[] = {{"trade", "#3a2a1e"}, {"shipyard", "#1e2a3a"}, {"jobs", "#2a2438"}};
  // Stays for a service that has no row in WALLS.
  Color wall = "#2a2a30";
  for (auto &w : WALLS)
    if (service == w.service) wall = w.color;
  constexpr Color GOODS[] = {"#c84a3a", "#d8b040", "#4a9ad8", "#6ab85a"};
  for (int y = 0; y < SIDE; y++) c.rect(0, y, SIDE, 1, lighten(wall, .12 * (1 - double(y) / SIDE)));
  for (int shelf : {9, 22}) {
    c.rect(0, shelf, SIDE, 2, "#8a5a32").rect(0, shelf, SIDE, 1, "#b88850");
    for (int i = 0; i < 6; i++) {
      // Six goods 7 apart and 4 wide end exactly at the right edge, 1 + 35 + 4 = 40. Heights of 3
      // to 5 and the colours follow from i and shelf, so the goods are the same behind each
      // keeper.
      int x = 1 + 7 * i, h = 3 + (5 * i + shelf) % 3;
      Color thing = GOODS[(i + shelf) % 4];
      c.rect(x, shelf - h, 4, h, thing).set_px(x, shelf - h, mix(thing, Color(), .5));
    }
  }
  Image bust;
  if (look.folk) {
    bust = FOLK::bust(look, eyes_shut ? "closed" : "open");
  } else {
    Pose pose;
    if (eyes_shut) pose.eye = "closed";
    // A look that isn't folk has its bust cut from the standing figure: 20 by 20, which doubled
    // fills the 40 of the canvas.
    bust = PIXEL::front(pose, look).image().crop({18, 22, 20, 20});
  }
  c.image.blend(bust.enlarge(2), {0, 0, 40, 40}, {0, 2});
}

// The name stands in for a missing id. Renaming such a place changes its stars and land.
int seed_of(const Value &place) { return int(hash(place("id", place("name", "")))); }
} // namespace

// Draws the keeper when a look is given, else the place itself.
Texture portrait(const Value &place, const Look *who, bool eyes_shut) {
  if (who) {
    const Value &services = place["services"];
    // The first service listed picks the wall.
    std::string service = services.size() ? services.at(0)("") : "trade";
    // The key has to name everything the drawing depends on; anything left out would bring back a
    // picture made for another keeper.
    return PIX::cached(format("ui|portrait|keeper|%s|%s|%d", {PIXEL::_look_key(*who), service, eyes_shut}), [&] {
      Canvas c(SIDE, SIDE);
      keeper(c, *who, service, eyes_shut);
      return c.image.enlarge(2);
    });
  }
  std::string kind = place("kind", "planet"), look = place("look", "");
  // A missing accent takes the place's own colour if it has one, else a pale blue.
  Color color = place("color", Color("#8aa0c8")), accent = place("accent", place["color"] ? color : "#c8e0ff");
  int seed = seed_of(place);
  // An empty texture here sends the drawing below on to the rift or the globe.
  Texture built = kind == "station" || kind == "wreck" ? structure_picture(place, SIDE / 2 - 4) : Texture();
  return PIX::cached(format("ui|portrait|%s|%s|%s|%s|%d", {kind, look, hex(color), hex(accent), seed}), [&] {
    Canvas c(SIDE, SIDE);
    sky(c, seed);
    if (built)
      c.put(Canvas(built.image()), 0, 0);
    else if (kind == "anomaly" || look == "rift")
      swirl(c, accent);
    else
      globe(c, color, accent, seed, kind == "moon");
    return c.image.enlarge(2);
  });
}

// Shares seed and steps with the sky in portrait(), so the stars stand in the same spots in both.
Texture backdrop(const Value &place) {
  int seed = seed_of(place);
  return PIX::cached(format("ui|portrait|backdrop|%d", {seed}), [&] {
    Canvas c(SIDE, SIDE);
    sky(c, seed);
    return c.image.enlarge(2);
  });
}

// Cuts the head out of the standing figure, wherever its height puts it.
Texture face(const Look &look, bool dim) {
  return PIX::cached(format("ui|face|%s|%d", {PIXEL::_look_key(look), dim}), [&] {
    const Texture figure = PIXEL::frame({}, look);
    const Image &body = figure.image();
    // Moves down to the first row with something in it. If that is row 12, the cut starts one
    // above and takes rows 11 to 28; if nothing turns up before row 30, it starts at row 14.
    int top = 8;
    while (top < 30 && body.crop({20, top, 20, 1}).empty()) top++;
    Image head = body.crop({21, (top < 30 ? top : 15) - 1, 18, 18});
    for (Rgba &p : head.px) {
      Color c = p;
      // Brightness as the eye weighs the three colours, darkened to .7. A dim face goes .6 of the
      // way there and keeps its alpha, so the outline doesn't change.
      double grey = .7 * (.2126 * c.r + .7152 * c.g + .0722 * c.b);
      if (dim && p.a) p = to8(mix(c, Color(grey, grey, grey, c.a), .6));
    }
    return head.enlarge(2);
  });
}

static Image sheet() {
  return contact::drawing({640, 290}, 2, [](Draw &d) {
    auto place = [](const char *kind, const char *id, const char *color, const char *accent) {
      return Value::dict({{"kind", kind}, {"id", id}, {"color", color}, {"accent", accent}});
    };
    Vec2 at{6, 6};
    auto show = [&](const Texture &t) {
      d.pic(t, at);
      // Portraits are 80 wide, so the seventh brings x to 622 and the next begins a new row, 88
      // lower.
      if ((at.x += t.w() + 8) > 560) at = {6, at.y + 88};
    };
    show(portrait(place("planet", "verdant", "#4a9a5a", "#8ad0a0")));
    show(portrait(place("planet", "cinder", "#8a3a2a", "#ff9a4a")));
    show(portrait(place("moon", "myr", "#a8c0d8", "#e0f0ff")));
    show(portrait(place("station", "meridian", "#7a8ab0", "#ffd27a")));
    show(portrait(place("wreck", "halcyon", "#8a7a6a", "#c8a878")));
    show(portrait(place("anomaly", "rift", "#8a5ae0", "#b898ff")));
    show(backdrop(place("planet", "verdant", "", "")));
    for (const char *service : {"trade", "shipyard", "jobs"}) {
      Look look = FOLK::dress(service, 7);
      show(portrait(Value::dict({{"services", Value::list({service})}}), &look));
    }
    Look shut = FOLK::dress("trade", 7);
    show(portrait({}, &shut, true));
    show(portrait({}, &PERSON::look("kestrel")));
    // Below the two rows of portraits, the second of which ends at 94 + 80 = 174.
    at = {6, 190};
    for (const char *who : {"kestrel", "vey", "pip", "ashe"})
      for (bool dim : {false, true}) show(face(PERSON::look(who), dim));
  });
}
static const Rows<Contact> here{{"portraits", sheet}};
} // namespace UI_ART
