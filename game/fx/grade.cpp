/*
 * Colours the whole picture to suit a world. grade() finds the world's values, sets them in a
 * shader and adds a ScreenGrade that draws the screen through it. Flashes, hurt and drain only
 * leave their strengths or start values there; frame() then moves them on and writes the shader's
 * values in coarse steps. Coloured edges all go through set_edge, where the strongest source wins.
 */
#include "game/fx/grade.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/options.hpp"
#include "game/services/planes.hpp"
#include "game/services/worlds.hpp"

namespace SCREEN_FX {
namespace {
struct Grade {
  Color shadow, light; // what dark and bright parts lean toward
  double sat, vignette;
  double glow = 2.4; // how far bright, colourful things bleed light
};
constexpr Grade SPACE{"#04081a", "#ffffff", 1.05, .36};

// Dim worlds are darker at the edges, and their lamps glow; over snow the same glow would be fog. Grey worlds take
// colour out of everything.
Grade of_world(Color ground, Color sun) {
  // `value` is the brightest channel and `colour` how far the weakest falls below it: 0 for grey,
  // which gives a saturation of .84, and 1 for pure red, which gives 1.12.
  double value = max(ground.r, max(ground.g, ground.b)), colour = 1 - min(ground.r, min(ground.g, ground.b)) / value;
  return {darken(ground, 1 - .17 / value), sun, mix(.84, 1.12, colour), mix(.54, .34, value), mix(2, 1.1, value)};
}

// A line holds two colours without their #, then saturation and vignette, then glow. With fewer
// than four words the rest is derived from the colours. Station needs a line of its own, or its
// fallback would call itself without end.
Grade grade_of(const std::string &world) {
  if (world == "space") return SPACE;
  const std::string *line = worlds::line(world, "grade");
  if (!line) return grade_of("station");
  auto said = split(*line, " ");
  Color first = color("#" + said[0]), light = color("#" + said[1]);
  if (said.size() < 4) return of_world(first, light);
  return {first, light, real(said[2]), real(said[3]), said.size() > 4 ? real(said[4]) : Grade{}.glow};
}

// sketch() gathers the glow and paint() lays it over the picture. The twelve samples turn by 30
// degrees each, by turns 3 and 6 pixels out. Only what is above .72 counts, and colour weighs
// most: full white gets .28 * .25 = .07, full red .28 * 1.75 = .49.
const char *const GRADE = R"(
uniform vec3 shadow = vec3(0), light = vec3(1), flash_color = vec3(1), edge_color = vec3(0);
uniform float sat = 1., vignette = .4, glow = 1.6, flash = 0., edge = 0.;
vec4 sketch() { // the glow
  vec3 bloom = vec3(0);
  vec2 way = vec2(px, 0);
  for (int i = 0; i < 12; i++, way = vec2(way.x * .866 - way.y * .5, way.x * .5 + way.y * .866)) { // all round
    vec3 s = screen(frag + way * (i % 2 == 0 ? 3. : 6.)).rgb;
    float high = max(s.r, max(s.g, s.b)), chroma = high - min(s.r, min(s.g, s.b));
    bloom += s * max(high - .72, 0.) * (.25 + 1.5 * chroma); // lava and lamps glow, snow and bone hardly do
  }
  return vec4(floor(bloom / 12. * glow * 16. + .5) / 16., 1);
}
vec4 paint() {
  vec3 c = screen(frag).rgb;
  c += sketched(frag).rgb * (1. - c); // or pale skies would burn out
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
  std::vector<std::string> all = worlds::with("grade");
  all.push_back("space");
  return all;
}

ScreenGrade *grade(Node &scene, const std::string &world, bool indoors) {
  return &scene.add<ScreenGrade>([&](ScreenGrade &s) {
    Grade g = grade_of(world);
    s.plane = Plane::GRADE;
    s.reads_screen = true;
    s.pausing = ALWAYS; // a flash fades behind a menu, too
    s.mat = shader("grade", GRADE);
    s.mat.set("shadow", g.shadow).set("light", g.light).set("sat", g.sat).set("glow", g.glow);
    // `indoors` counts as 0 or 1, so it adds .1 or nothing.
    s.mat.set("vignette", g.vignette + .1 * indoors);
    screen_grade.join(s);
    s.visible = enabled();
    Options::changed.on(s, [&s] { s.visible = enabled(); }); // who switches it on or off sees that at once
  });
}
} // namespace SCREEN_FX

void ScreenGrade::draw(Draw &d) { d.shaded({{}, VIEW}, mat); }

void ScreenGrade::set_edge(Color c, double amount, const std::string &source) {
  auto mine = std::find_if(_edges.begin(), _edges.end(), [&](const Edge &e) { return e.source == source; });
  // insert may move the whole vector, so `mine` must take the iterator it returns.
  if (mine == _edges.end()) mine = _edges.insert(mine, {source, c, 0});
  mine->color = c, mine->amount = amount;
  Edge best{"", "#000000", 0};
  // Between equals the earlier claim stays, and with all at 0 the edge is off.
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
// Below 0 means not begun, so a second call changes nothing and the start values stay those from
// before the drain.
void ScreenGrade::drain(double secs) {
  if (_drain >= 0) return;
  _drain = 0, _drain_len = max(secs, .05);
  _sat = mat.num("sat"), _vignette = mat.num("vignette");
}

void ScreenGrade::frame(double dt) {
  double real = dt / max(now.scale, .05); // slow motion does not stretch flashes
  // Rounds down to steps: .9 in 4 steps is .75.
  auto held = [](double k, int steps) { return std::floor(k * steps) / steps; };
  // Runs on `dt`, so slow motion does stretch this one; from 1 it lasts .4 seconds. The last pass,
  // at 0, takes the edge back.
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
  // From 1 it is gone in a quarter of a real second, and the last pass writes 0.
  if (flash > 0) {
    flash = max(flash - 4 * real, 0);
    mat.set("flash", held(flash, 4) * .6);
  }
}
