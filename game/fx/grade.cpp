#include "game/fx/grade.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/options.hpp"

namespace SCREEN_FX {
namespace {
struct Grade {
  const char *key;
  Color shadow, light; // what dark and bright parts lean toward
  double sat, vignette;
  double glow = 2.4; // how far bright, colourful things bleed light
};
constexpr Grade GRADES[] = {
  {"verdant", "#0a2a24", "#fff2c8", 1.08, .42},
  {"cinder", "#2a0806", "#ffd8a0", 1.1, .5},
  {"myr", "#0a1a3a", "#e8f6ff", .92, .4, 1.2},
  {"mirefen", "#14200a", "#e8f0b0", .95, .5},
  {"ashgrave", "#1a2008", "#f0ffc0", .9, .48},
  {"ossuary", "#1e1018", "#fff0d8", .9, .5, 1.6},
  {"dustmere", "#2a1408", "#fff0c8", 1.05, .4},
  {"haven", "#101a2a", "#fff4d8", 1.05, .34},
  {"rustfang", "#200e08", "#ffe0b0", 1, .46},
  {"vantage", "#100a26", "#e8e0ff", 1, .46},
  {"glasir", "#0e2010", "#fff8c0", 1.1, .34},
  {"vazozoze", "#141820", "#f4ecdc", .92, .44},
  {"brinefall", "#0a1620", "#f0f8f6", .9, .42},
  {"ommu", "#0a1424", "#f0f0ff", .95, .44},
  {"underhew", "#1a0e06", "#ffe8c0", .95, .52},
  {"station", "#081420", "#e8f4ff", .95, .44},
  {"space", "#04081a", "#ffffff", 1.05, .36},
};

// The other worlds are graded from the two colours they are known by.
struct World {
  const char *key;
  Color ground, sun;
};
constexpr World WORLDS[] = {
  {"hvergel", "#5a8a84", "#ffe8d0"},
  {"duskhollow", "#7a3420", "#ffc070"},
  {"cirrus", "#7aa0d8", "#fff4e0"},
  {"ferrule", "#1c3438", "#c8f0d8"},
  {"mycel", "#5a3264", "#d8ffee"},
  {"wane", "#1c1636", "#e8e0ff"},
  {"tidewrack", "#3e6a68", "#f0f4e0"},
  {"sedge", "#5a6a3a", "#f4f8d0"},
  {"facet", "#7a72b8", "#fffbe8"},
  {"scoria", "#5a2012", "#ffc078"},
  {"spate", "#4a7a8a", "#fffcf0"},
  {"scree", "#6a6a70", "#fff0d8"},
  {"garth", "#7a8a3a", "#fff0c0"},
  {"geode", "#4a2a84", "#ecdcff"},
  {"coma", "#24504e", "#d8fff6"},
  {"grist", "#3a3430", "#f0dcc8"},
  {"eitr", "#16381a", "#d0ffb0"},
  {"bergelmir", "#5a1614", "#ffc0a0"},
  {"audhumla", "#c4d4e0", "#ffffff"},
  {"linn", "#3e6a50", "#f0f8f0"},
  {"braid", "#8a98a8", "#f4f8fa"},
  {"tilth", "#b89438", "#fff0c8"},
  {"firn", "#6aaad4", "#f4fbff"},
  {"larchen", "#14323a", "#c0ffd8"},
  {"umber", "#a04a26", "#ffc890"},
  {"grike", "#868c7a", "#f8f8ee"},
  {"evenfall", "#8a3a4a", "#ffb080"},
  {"slake", "#6e6c66", "#eeeadc"},
  {"stac", "#3a6a80", "#f0f8f8"},
  {"veldt", "#b8622c", "#ffecb8"},
  {"cadence", "#5a3a90", "#ecdcff"},
  {"holt", "#a0602c", "#fff0d0"},
  {"combe", "#b08a3a", "#fff4d0"},
  {"eldmark", "#6a1e0c", "#ffc078"},
  {"browgard", "#6a7284", "#eef2f8"},
  {"hairwood", "#8a5a2a", "#fff0c0"},
  {"tannfell", "#b08a84", "#fff0dc"},
  {"cloudhame", "#8a7698", "#f4e8f8"},
  {"blodmere", "#6a161a", "#ffb8a0"},
  {"marrowfall", "#9aa4b4", "#f4f6fa"},
  {"logan", "#c07a50", "#fff0d8"},
  {"seethe", "#a8c4c8", "#fbfbf4"},
  {"smirr", "#4a5a5e", "#dce6ec"},
  {"fusee", "#8a6a5a", "#fff0dc"},
  {"tallow", "#b07030", "#ffe4a8"},
  {"bale", "#5a2a20", "#ffd0a0"},
  {"clinker", "#4a2a1c", "#ffc088"},
  {"graupel", "#7a8898", "#eef4fa"},
  {"ushar", "#c87a40", "#fff0c8"},
  {"bellow", "#808a8c", "#e4e8e6"},
  {"swell", "#1c2c40", "#d8e8ff"},
  {"glim", "#6a6a5a", "#fff4c8"},
  {"withy", "#6a8a5a", "#f6f8d8"},
  {"moss", "#4a4a2c", "#e4f0b0"},
  {"leat", "#5a6a4a", "#ecf2cc"},
  {"swale", "#6a3230", "#ffd8a8"},
  {"thurse", "#3a3a6a", "#dcf0d0"},
  {"bourne", "#8ab878", "#fcfcf0"},
  {"crown", "#7aa0a8", "#fffcf0"},
  {"melah", "#d89a94", "#fff2ea"},
  {"ringmoor", "#6a5070", "#ece4f0"},
  {"delf", "#b4b89c", "#fffcec"},
  {"skerry", "#7a90a8", "#f4f8ff"},
  {"thole", "#6a88a4", "#f4faff"},
  {"verge", "#3a6a4a", "#f0f8e0"},
  {"tock", "#8a5a24", "#ffe0b0"},
  {"sallow", "#a88a54", "#fff0cc"},
  {"twain", "#7a6a78", "#fff0d0"},
  {"chime", "#5a4aa8", "#f0ecff"},
};

// Dim worlds are darker at the edges, and their lamps glow; over snow the same glow would be fog. Grey worlds take
// colour out of everything.
Grade of_world(const World &w) {
  Color g = w.ground;
  double value = max(g.r, max(g.g, g.b)), colour = 1 - min(g.r, min(g.g, g.b)) / value;
  return {w.key, darken(g, 1 - .17 / value), w.sun, mix(.84, 1.12, colour), mix(.54, .34, value), mix(2, 1.1, value)};
}

Grade grade_of(const std::string &world) {
  for (const World &w : WORLDS)
    if (world == w.key) return of_world(w);
  for (const Grade &g : GRADES)
    if (world == g.key) return g;
  return grade_of("station");
}

const char *const GRADE = R"(
uniform vec3 shadow = vec3(0), light = vec3(1), flash_color = vec3(1), edge_color = vec3(0);
uniform float sat = 1., vignette = .4, glow = 1.6, flash = 0., edge = 0.;
vec4 paint() {
  vec3 c = screen(frag).rgb, bloom = vec3(0);
  vec2 way = vec2(px, 0);
  for (int i = 0; i < 12; i++, way = vec2(way.x * .866 - way.y * .5, way.x * .5 + way.y * .866)) { // all round
    vec3 s = screen(frag + way * (i % 2 == 0 ? 3. : 6.)).rgb;
    float high = max(s.r, max(s.g, s.b)), chroma = high - min(s.r, min(s.g, s.b));
    bloom += s * max(high - .72, 0.) * (.25 + 1.5 * chroma); // lava and lamps glow, snow and bone hardly do
  }
  c += floor(bloom / 12. * glow * 16. + .5) / 16. * (1. - c); // or pale skies would burn out
  float l = dot(c, vec3(.299, .587, .114));
  c = mix(vec3(l), c, sat);
  c = mix(c, mix(c * (shadow * 2. + .6), c * light, smoothstep(.1, .7, l)), .18);
  float d = length((frag / view - .5) * vec2(1, .8)), v = clamp((d - .36) / .34, 0., 1.);
  c *= 1. - steps(v * v, 6.) * vignette;
  float e = clamp((d - .22) / .4, 0., 1.);
  c = mix(c, c * .4 + edge_color * .7, steps(e, 4., floor(frag / px) + 2.) * edge);
  return vec4(mix(c, flash_color, flash), 1);
})";
} // namespace

bool enabled() { return Options::get_value("screen_fx")(true); }

std::vector<std::string> graded_worlds() {
  std::vector<std::string> all;
  for (const Grade &g : GRADES) all.push_back(g.key);
  for (const World &w : WORLDS) all.push_back(w.key);
  return all;
}

ScreenGrade *grade(Node &scene, const std::string &world, bool indoors) {
  if (!enabled()) return nullptr;
  return &scene.add<ScreenGrade>([&](ScreenGrade &s) {
    Grade g = grade_of(world);
    s.plane = Plane::GRADE;
    s.reads_screen = true;
    s.mat = shader("grade", GRADE);
    s.mat.set("shadow", g.shadow).set("light", g.light).set("sat", g.sat).set("glow", g.glow);
    s.mat.set("vignette", g.vignette + .1 * indoors);
    screen_grade.join(s);
  });
}
} // namespace SCREEN_FX

void ScreenGrade::draw(Draw &d) { d.shaded({{}, VIEW}, mat); }

void ScreenGrade::set_edge(Color c, double amount, const std::string &source) {
  auto mine = std::find_if(_edges.begin(), _edges.end(), [&](const Edge &e) { return e.source == source; });
  if (mine == _edges.end()) mine = _edges.insert(mine, {source, c, 0});
  mine->color = c, mine->amount = amount;
  Edge best{"", "#000000", 0};
  for (const Edge &e : _edges)
    if (e.amount > best.amount) best = e;
  mat.set("edge_color", best.color).set("edge", min(best.amount, 1));
}

void ScreenGrade::flash_screen(Color c, double strength) {
  if (!Options::get_value("bright_flashes")(true)) return;
  flash = max(flash, strength);
  mat.set("flash_color", c);
}
void ScreenGrade::hurt_flash(double strength) { _hurt = max(_hurt, strength); }
void ScreenGrade::drain(double secs) {
  if (_drain >= 0) return;
  _drain = 0, _drain_len = max(secs, .05);
  _sat = mat.num("sat"), _vignette = mat.num("vignette");
}

void ScreenGrade::frame(double dt) {
  double real = dt / max(now.scale, .05); // slow motion does not stretch flashes
  auto held = [](double k, int steps) { return std::floor(k * steps) / steps; };
  if (_hurt > 0) {
    _hurt = max(_hurt - 2.5 * dt, 0);
    set_edge("#c81e1e", held(_hurt, 4) * .6, "hurt");
  }
  if (_drain >= 0) {
    _drain += real;
    double k = held(min(_drain / _drain_len, 1), 5);
    mat.set("sat", mix(_sat, .08, k)).set("vignette", _vignette + .45 * k);
    set_edge("#5a0a14", .5 * k, "drain");
  }
  if (flash > 0) {
    flash = max(flash - 4 * real, 0);
    mat.set("flash", held(flash, 4) * .6);
  }
}
