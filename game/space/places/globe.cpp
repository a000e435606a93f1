/*
 * Turns the description of a world into a material that paints it, pixel by pixel, and keeps that
 * turning. The look or id picks a style; the style's ground and the features that apply are joined
 * with a common frame into one shader, and a small palette texture gives it its colours.
 * make_globe has to come first, since turn_globe reads the radius and flags that it leaves among
 * the inputs. Drawing goes straight through the shader or by way of a kept picture, and the same
 * globe can be refitted to another size.
 */
#include "game/space/places/globe.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/galaxy.hpp"
#include "game/space/places/structure.hpp"

namespace {
// The palette texture is this large: a column for each colour of the ground, a row for each step
// of light, from 0, the darkest, up.
constexpr int COLUMNS = 8, SHADES = 6;
constexpr double TICKS = 4, BEATS = 12; // a second: worlds turn in visible steps; what is lively
constexpr Color NIGHT = "#05050c";

const char *FRAME =
#include "game/space/places/globe/frame.glsl"
  ;

// Writes a shader function that tests a column number. From "2 5" comes "return false || m == 2 ||
// m == 5;", and the leading false keeps it valid for an empty list.
std::string one_of(const char *name, const std::string &columns) { // which columns of the palette do that
  std::string test = "false";
  for (const std::string &m : split(columns, " "))
    if (!m.empty()) test += " || m == " + m;
  return format("bool %s(int m) { return %s; }\n", {name, test});
}

// The order is that of the table, not of the style's list, so equal sets give equal shader names.
// A number of zero in the description means no, but can't take away what the style itself has.
std::vector<const Feature *> features_of(const GlobeStyle &style, const Value &info) {
  std::vector<const Feature *> all;
  for (const Feature &f : rows<Feature>())
    if (const Value &v = info[f.key]; among(f.key, style.has) || (v.is_number() ? v(0.) != 0 : v && v(true)))
      all.push_back(&f); // a colour or a list says yes, too
  return all;
}

const Shader *globe_shader(const GlobeStyle &style, const Value &info) {
  // The name stands for the source, so whatever changes the text has to show in it. Clouds, water
  // and glows needn't, as they belong to the style, whose key is there.
  std::string name = std::string("globe|") + style.key, own, calls[4];
  for (const Feature *f : features_of(style, info)) {
    name += std::string("|") + f->key, own += f->needs;
    // Four stages: shapes, forms, passes beneath the air and passes over it. A feature's pass
    // lands in one of the last two by its order, and an empty text yields neither function nor
    // call.
    const char *texts[] = {f->shape, f->form, f->order < OVER_AIR ? f->pass : "", f->order < OVER_AIR ? "" : f->pass};
    for (int i = 0; i < 4; i++)
      if (*texts[i]) {
        std::string call = format("%s_%d()", {f->key, i});
        own += "\nvoid " + call + " {\n" + texts[i] + "\n}\n", calls[i] += call + ";";
      }
  }
  std::string frame = FRAME;
  // The frame is cut here because GLSL wants functions declared before they are called: ground and
  // features may use what stands above, and what follows may call them. This signature has to stay
  // in the frame as it is; if it isn't found, the last substr throws.
  size_t paint = frame.find("void sky_over_ground()");
  return SCREEN_FX::shader(name,
    format("const float CLOUDS = %s;\n", {format("%.3f", {style.clouds})}) + one_of("mirrors", style.water) +
      one_of("glows", style.glows) + frame.substr(0, paint) + "void ground() {\n" + style.ground + "\n}\n" + own +
      "void shapes() {" + calls[0] + "}\nvoid forms() {" + calls[1] + "}\nvoid features() {" + calls[2] +
      "}\nvoid over_air() {" + calls[3] + "}\n" + frame.substr(paint));
}

// Moons of one colour differ a little from one another.
Color moon_color(const Value &info) {
  Color c = info("color", Color());
  // One number gives three independent variations, by 11, 5 and 4, so 220 in all. A hash of 128
  // turns the hue by .02 of a circle, leaves the saturation alone and darkens by .1.
  int h = int(hash(info("id", "")));
  // Turns the hue by up to .05 of a circle either way. The three weights add up to 1, so that a
  // grey stays the grey it was.
  double a = (h % 11 - 5) * .01 * TAU, even = (1 - std::cos(a)) / 3, side = std::sin(a) / std::sqrt(3.);
  auto hue = [&](double x, double y, double z) {
    return x * (std::cos(a) + even) + y * (even - side) + z * (even + side);
  };
  c = {hue(c.r, c.g, c.b), hue(c.g, c.b, c.r), hue(c.b, c.r, c.g)};
  double top = max(c.r, max(c.g, c.b));
  // Mixes against a grey as bright as the strongest channel, with a factor from .96 to 1.12, and
  // then darkens by up to .15.
  c = darken(mix(Color(top, top, top), c, 1 + (h / 11 % 5 - 1) * .04), h / 55 % 4 * .05);
  double light = .2126 * c.r + .7152 * c.g + .0722 * c.b;
  // Very light moons are taken down, one of .8 by .23, as columns() makes still lighter tones from
  // this colour.
  return light > .7 ? darken(c, (light - .62) * 1.3) : c;
}

// Eight colours as texts; "!" before one: it glows, the same in all lights.
std::vector<std::string> columns(const GlobeStyle &style, const Value &info) {
  std::vector<std::string> all = info["palette"].texts();
  bool dyed = style.dyed && info.has("color");
  // The style's own palette is for worlds that bring none. A dyed style with a colour given passes
  // it over, and its columns are worked out below.
  if (all.empty() && !dyed) all.assign(style.palette.begin(), style.palette.end());
  if (int(all.size()) == COLUMNS) return all;
  // A list of the wrong length is reported and then dropped as a whole; the world still gets a
  // palette, made from its colour and accent.
  if (!all.empty()) error(format("%s: a palette has %d colours", {info("id", "?"), COLUMNS}));
  bool moon = std::string_view(style.key) == "moon";
  bool place = info.has("kind"); // a companion is in its colour exactly
  Color c = moon && place ? moon_color(info) : info("color", Color()), accent = info("accent", Color("#888888"));
  // Order matters: ground code and the style's lists of water and glowing columns speak of colours
  // by their number.
  std::vector<Color> own{
    darken(c, .5), darken(c, .25), c, accent, lighten(accent, .3), "#e8f0f0", "#e8f0f0", lighten(accent, .4)};
  if (moon)
    own = {c, lighten(c, .18), lighten(c, .38), darken(c, .35), lighten(c, .65), darken(c, .6), lighten(c, .72),
      lighten(accent, .3)};
  all.clear();
  for (Color k : own) all.push_back(to_hex(k));
  return all;
}

Texture palette(const GlobeStyle &style, const Value &info) {
  auto all = columns(style, info);
  bool dim = info("dark", false);
  return PIX::cached(format("globe palette|%s|%d", {join(all, "|"), dim}), [&] {
    Image image(COLUMNS, SHADES);
    for (int m = 0; m < COLUMNS; m++) {
      bool glows = begins(all[size_t(m)], "!");
      // The bool counts as 0 or 1, so this skips the "!" if there is one.
      Color base = color(all[size_t(m)].substr(glows));
      const Ramp ramp = material_ramp(base);
      for (int k = 0; k < SHADES; k++) {
        Color c = glows ? (k == SHADES - 1 ? lighten(base, .3) : base) : Color(ramp[size_t(k)]);
        // Keeps 35 parts in 100 of each shade's distance from the base colour. The night tint
        // comes after it, so even such a world has a dark side.
        if (dim && !glows) c = mix(base, c, .35);
        if (!k && !glows) c = mix(c, NIGHT, .45);
        image.set(m, k, c);
      }
    }
    return image;
  });
}

// Half sizes are rounded up to whole pixels, with room for the air and two pixels more. Radius 40
// with a reach of 1.5, tall 1 and air 3 gives halves of 65 and 45, so a quad of 130 by 90. Call it
// again once reach or tall change.
void size_to(Material &globe, double radius, double air) {
  double wide = max(globe.num("reach"), 1);
  Vec2 half{std::ceil(radius * wide + air + 2), std::ceil(radius * max(globe.num("tall"), 1) + air + 2)};
  globe.set("radius", radius).set("atmo", air).set("quad", half * 2);
}
} // namespace

const GlobeStyle &globe_style(const Value &info) {
  // The look goes before the id. If neither finds a style, a moon gets the one for moons and
  // everything else the rocky one, which therefore has to be in the table.
  for (const std::string &key : {lower(info("look", "")), info("id", "")})
    for (const GlobeStyle &s : rows<GlobeStyle>())
      if (key == s.key || among(key, s.worlds)) return s;
  const GlobeStyle *s = info("kind", "planet") == "moon" ? row<GlobeStyle>("moon") : nullptr;
  return s ? *s : *row<GlobeStyle>("rocky");
}

Vec2 sunward(Vec2 at, double radius) {
  Vec2 sun = GameState::system()["stars"]("center", at);
  // A sun within the radius, or none known, which leaves the point itself, gives no usable
  // direction. The fixed one points up and left and is of length 1, as callers expect.
  return distance(at, sun) > radius ? unit(sun - at) : Vec2{-.821, -.570};
}

Material make_globe(const Value &info, double radius) {
  const GlobeStyle &style = globe_style(info);
  Material globe(globe_shader(style, info));
  // The seed comes from the id alone, in steps of .037 below 37, so a world keeps its ground from
  // one visit to the next.
  globe.set("seed", hash(info("id", "")) % 1000 * .037).set("palette", palette(style, info));
  globe.set("sun_dir", sunward(info("pos", Vec2()), radius));
  globe.set("accent", info("accent", Color("#e0ff5a")));
  // The features' own inputs have to be set before size_to, which reads reach and tall, and before
  // turn_globe, which reads still and lively.
  for (const Feature *f : features_of(style, info)) {
    if (f->set) f->set(globe, info);
    if (f->still) globe.set("still", 1);
    if (f->lively) globe.set("lively", 1);
  }
  size_to(globe, std::round(radius), style.air);
  turn_globe(globe, info, 0);
  return globe;
}

void turn_globe(Material &globe, const Value &info, double t) {
  // With radius 40 and rate 1, at 2.6 seconds the tick is 10: the ground has turned by .25 and the
  // clouds by .375. The pulse goes 0, .5, 1, .5 and round again, once a second.
  double tick = std::floor(t * TICKS), r = max(globe.num("radius"), 1), rate = max(info("spin_rate", 1.), 1);
  if (!globe.num("still")) globe.set("spin", std::floor(t * TICKS * rate) / r);
  globe.set("cloud_spin", 1.5 * tick / r).set("pulse", .5 * (2 - abs(2 - int(mod(tick, 4)))));
  // Wraps after 100000 ticks, nearly seven hours, so that the number stays small enough for a
  // shader's floats to tell ticks apart.
  globe.set("twinkle", mod(tick, 16)).set("flash_t", mod(tick, 1e5));
  if (globe.num("lively")) globe.set("beat", std::floor(t * BEATS)); // so that it is painted anew
}

// Gives zero for a material without a "quad", so whoever divides by it has to guard against that.
Vec2 globe_size(const Material &globe) {
  for (const Material::Input &i : globe.inputs)
    if (i.name == "quad") return {i.values[0], i.values[1]};
  return {};
}

void draw_globe(Draw &d, const Material &globe, Vec2 middle, double size, Color tint) {
  Vec2 all = globe_size(globe) * size;
  d.shaded({middle - all / 2, all}, globe, tint);
}

void show_globe(Draw &d, const Node &of, Kept &picture, const Material &globe) {
  // Has to be asked before show(), which fills the picture.
  bool first = !picture;
  const Texture &t = picture.show(globe, globe_size(globe));
  d.pic(t, -t.size() / 2);
  // Wherever the world is, its shader is compiled while the view is still dark: later, that would be a stumble.
  if (first && camera()) d.pic(t, {of.to_local(camera()->centre()), {1, 1}});
}

// Works on a copy, so the globe on show keeps its size, its shadow and its light.
Material shrink(Material globe, double radius) {
  size_to(globe, radius, min(globe.num("atmo"), 1));
  return globe.set("eclipse", 0, 0, 0).set("beam_lit", 0); // what falls on the large one just now
}

// The reverse of size_to: the largest whole radius whose quad fits the square. Side 64 without air
// gives 30, and 30 + 2 doubled is 64 again. The side has to be larger than twice the air and
// margin, or no radius is left.
Material fit(Material globe, double side) {
  double air = min(globe.num("atmo"), 1), wide = max(max(globe.num("reach"), globe.num("tall")), 1);
  return shrink(globe, std::floor((side / 2 - air - 2) / wide));
}
const Rows<DataKey> keys{
  {"place.look", "$look: the ground of a world, the build of a station; by its id otherwise"},
  {"place.palette", "!#...: eight colours in place of the look's; \"!\" glows"},
  {"place.dark", "yes: its colours have little light and shade"},
  {"place.spin_rate", "factor>=1: how fast it turns"},
};
// Worlds and stations share this one key, so the words allowed for it come from both tables.
const Rows<WordList> words{{"look", [] {
                              auto all = keys_of<GlobeStyle>();
                              for (const StructureLook &l : rows<StructureLook>()) all.emplace_back(l.key);
                              return all;
                            }}};
