#include "game/space/places/globe.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/screen_fx.hpp"

namespace {
constexpr int COLUMNS = 8, SHADES = 6;
constexpr double TICKS = 4; // a second: worlds turn in visible steps
constexpr Color NIGHT = "#05050c";

const char *FRAME =
#include "game/space/places/globe/frame.glsl"
  ;

std::string one_of(const char *name, const std::string &columns) { // which columns of the palette do that
  std::string test = "false";
  for (const std::string &m : split(columns, " "))
    if (!m.empty()) test += " || m == " + m;
  return format("bool %s(int m) { return %s; }\n", {name, test});
}

bool named(const Value &info, const Feature &f) {
  const Value &v = info[f.key];
  return v && v(true); // a colour or a number says yes, too
}

const Shader *globe_shader(const GlobeStyle &style, const Value &info) {
  std::string name = std::string("globe|") + style.key, own, calls;
  for (const Feature &f : rows<Feature>())
    if (named(info, f)) {
      name += std::string("|") + f.key;
      own += format("%s\nvoid on_%s() {\n%s\n}\n", {f.needs, f.key, f.pass});
      calls += format("on_%s();", {f.key});
    }
  std::string frame = FRAME;
  size_t paint = frame.find("void sky_over_ground()");
  return SCREEN_FX::shader(name,
    format("const float CLOUDS = %s;\n", {format("%.3f", {style.clouds})}) + one_of("mirrors", style.water) +
      one_of("glows", style.glows) + frame.substr(0, paint) + "void ground() {\n" + style.ground + "\n}\n" + own +
      "void features() {" + calls + "}\n" + frame.substr(paint));
}

// Eight colours as texts; "!" before one: it glows, the same in all lights.
std::vector<std::string> columns(const GlobeStyle &style, const Value &info) {
  std::vector<std::string> all = info["palette"].texts();
  if (all.empty()) all.assign(style.palette.begin(), style.palette.end());
  if (int(all.size()) == COLUMNS) return all;
  if (!all.empty()) error(format("%s: a palette has %d colours", {info("id", "?"), COLUMNS}));
  Color c = info("color", Color()), accent = info("accent", Color("#888888"));
  all.clear();
  for (Color k : {darken(c, .5), darken(c, .25), c, accent, lighten(accent, .3), Color("#e8f0f0"), Color("#e8f0f0"),
         lighten(accent, .4)})
    all.push_back(to_hex(k));
  return all;
}

Texture palette(const GlobeStyle &style, const Value &info) {
  auto all = columns(style, info);
  bool dim = info("dark", false);
  return PIX::cached(format("globe palette|%s|%d", {join(all, "|"), dim}), [&] {
    Image image(COLUMNS, SHADES);
    for (int m = 0; m < COLUMNS; m++) {
      bool glows = begins(all[size_t(m)], "!");
      Color base = color(all[size_t(m)].substr(glows));
      const Ramp ramp = material_ramp(base);
      for (int k = 0; k < SHADES; k++) {
        Color c = glows ? (k == SHADES - 1 ? lighten(base, .3) : base) : Color(ramp[size_t(k)]);
        if (dim && !glows) c = mix(base, c, .35);
        if (!k && !glows) c = mix(c, NIGHT, .45);
        image.set(m, k, c);
      }
    }
    return image;
  });
}

void size_to(Material &globe, double radius, double air) {
  double wide = max(globe.num("reach"), 1);
  Vec2 half{std::ceil(radius * wide + air + 2), std::ceil(radius * max(globe.num("tall"), 1) + air + 2)};
  globe.set("radius", radius).set("atmo", air).set("quad", half * 2);
}
} // namespace

const GlobeStyle &globe_style(const Value &info) {
  for (const std::string &key : {lower(info("look", "")), info("id", "")})
    for (const GlobeStyle &s : rows<GlobeStyle>())
      if (key == s.key || among(key, s.worlds)) return s;
  const GlobeStyle *s = info("kind", "planet") == "moon" ? row<GlobeStyle>("moon") : nullptr;
  return s ? *s : *row<GlobeStyle>("rocky");
}

Material make_globe(const Value &info, double radius) {
  const GlobeStyle &style = globe_style(info);
  Material globe(globe_shader(style, info));
  globe.set("seed", hash(info("id", "")) % 1000 * .037).set("palette", palette(style, info));
  Vec2 at = info("pos", Vec2()), sun = GameState::system()["stars"]("center", at);
  globe.set("sun_dir", distance(at, sun) > radius ? unit(sun - at) : Vec2{-.821, -.570});
  for (const Feature &f : rows<Feature>())
    if (f.set && named(info, f)) f.set(globe, info);
  size_to(globe, std::round(radius), style.air);
  turn_globe(globe, info, 0);
  return globe;
}

void turn_globe(Material &globe, const Value &info, double t) {
  double tick = std::floor(t * TICKS), r = max(globe.num("radius"), 1), rate = max(info("spin_rate", 1.), 1);
  bool still = false;
  for (const Feature &f : rows<Feature>()) still |= f.still && named(info, f);
  globe.set("spin", still ? 0 : std::floor(t * TICKS * rate) / r).set("cloud_spin", 1.5 * tick / r);
  globe.set("pulse", .5 * (2 - abs(2 - int(mod(tick, 4)))))
    .set("twinkle", mod(tick, 16))
    .set("flash_t", mod(tick, 1e5));
}

Vec2 globe_size(const Material &globe) {
  for (const Material::Input &i : globe.inputs)
    if (i.name == "quad") return {i.values[0], i.values[1]};
  return {};
}

void draw_globe(Draw &d, const Material &globe, Vec2 middle, double size, Color tint) {
  Vec2 all = globe_size(globe) * size;
  d.shaded({middle - all / 2, all}, globe, tint);
}

Material shrink(Material globe, double radius) {
  size_to(globe, radius, min(globe.num("atmo"), 1));
  return globe;
}

Material fit(Material globe, double side) {
  double air = min(globe.num("atmo"), 1), wide = max(max(globe.num("reach"), globe.num("tall")), 1);
  return shrink(globe, std::floor((side / 2 - air - 2) / wide));
}

static Image sheet() {
  std::vector<Image> all;
  for (const GlobeStyle &s : rows<GlobeStyle>())
    all.push_back(contact::drawing(
      {700, 230}, 1,
      [&](Draw &d) {
        Value info = Value::dict({{"id", s.key}, {"look", s.key}, {"color", "#8a7a6a"}, {"accent", "#b8a890"}});
        Material globe = make_globe(info, 105);
        for (int side : {0, 1}) { // by day and by night
          globe.set("sun_dir", side ? Vec2{.8, .6} : Vec2{-.821, -.570});
          draw_globe(d, globe, {115. + 230 * side, 115});
        }
        draw_globe(d, shrink(globe, 8), {500, 115}, 2);
      },
      "#06070e"));
  return contact::column(all);
}
static const Rows<Contact> sheets{{"worlds", sheet}};
