// The first picture of the program: a moon rises from behind an anvil, glows and is struck. Then a word of warning.
#include "engine/input/input.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pen.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/services/controls.hpp"
#include "game/services/flow.hpp"
#include "game/services/game_state.hpp"
#include "game/services/planes.hpp"

namespace {
constexpr double LOGO_TIME = 4.2, WARNING_MIN = 1.5, WARNING_MAX = 8, FADE = .6, STRIKE = 1.45;
constexpr int MOON_R = 34, HEAT_STEPS = 6, STARS = 120, SPARKS = 46;
constexpr Color NIGHT = "#04050b";
const Ramp MOON{"#1e2440", "#3a4a78", "#6f84b8", "#a8bce4", "#dce8ff", "#f6faff"},
  HOT{"#4a1410", "#9a3018", "#e0661e", "#ffa040", "#ffd890", "#fff4dc"},
  SILVER{"#2a3050", "#56648c", "#8c9cc4", "#c4d0ea", "#eef4ff", "#ffffff"};
constexpr std::string_view STUDIO = "HALVERDYN";

constexpr const char *WARNING =
  "A very small share of people may have a seizure when they see certain flashing lights or patterns, as video games "
  "can show them. It can happen to people who have never had one before.\n\nIf you feel dizzy, see strangely, twitch, "
  "lose your bearings or black out, stop playing at once and see a doctor: a seizure can also lead to injury by a "
  "fall. Parents should watch for these signs in their children.\n\nPlay in a well-lit room, sit farther from the "
  "screen, and take regular breaks.";

double steps(double v) { return stepped(v, 8); } // nothing here fades smoothly
// Quick at first, then slowing toward 1: with power 2, half way gives 1 - .5 * .5 = .75. The clamp
// matters before the start and after the end, since std::pow of a negative base with a power such
// as 2.5 is not a number.
double rise_of(double x, double power) { return 1 - std::pow(1 - clamp(x, 0, 1), power); }

Canvas paint_moon(const int *k) { // how hot it is
  struct Crater {
    Vec2 at;
    double r;
  };
  static constexpr Crater CRATERS[] = {
    {{-14, 4}, 7}, {{9, -13}, 5}, {{13, 10}, 4}, {{-4, -20}, 3}, {{-20, -8}, 3}, {{2, 20}, 3.5}};
  double h = k[0] / 5.;
  Canvas c(2 * MOON_R + 2, 2 * MOON_R + 2);
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) {
      Vec2 d = Vec2{x + .5, y + .5} - Vec2{MOON_R + 1, MOON_R + 1};
      if (d.length() > MOON_R) continue;
      Vec2 n = d / Vec2{MOON_R, MOON_R};
      // n is the surface normal seen from the front, its depth found from x * x + y * y + z * z =
      // 1, and light is its dot product with a lamp at the upper left. The min keeps rounding at
      // the rim from putting a negative number under the root.
      double light = -.55 * n.x - .6 * n.y + .58 * std::sqrt(1 - min(dot(n, n), 1)), b = .8 * light + .25;
      for (const Crater &r : CRATERS) {
        Vec2 in = d - r.at;
        // along runs down the diagonal away from the light, so the far wall of the bowl and the
        // lip on that side are lit, while the rest of the bowl lies in shade.
        double far = in.length(), along = (in.x + in.y) * .7071;
        if (far < r.r)
          b += along > .45 * r.r ? .13 : -.22;
        else if (far < r.r + 1 && along > 0)
          b += .12;
      }
      b += .12 * (PIX::noise(x / 2, y / 2, 3) - .5);
      // Heat climbs from the bottom, where n.y is 1. At h = 0 its border stands at 1 and nothing
      // is hot; at h = 1 it stands at -.7, and hot is full from about n.y = -.08 down.
      double dither = PIX::dither(x, y), hot = clamp(1.6 * (n.y - (1 - 1.7 * h)), 0, 1);
      int i = clamp(int(5 * b + .9 * dither), 0, 5);
      c.set_px(x, y, hot > dither ? HOT[size_t(min(i + int(hot + dither), 5))] : MOON[size_t(i)]);
    }
  return c.outline(INK);
}
Canvas paint_halo(const int *k) {
  Color c = mix(Color("#6a9aff"), Color("#ff8a30"), k[0] / 5.);
  return Canvas(paint(101, 101, [=](int x, int y) {
    double out = (Vec2{x - 50, y - 50}.length() - MOON_R) / 16, dither = PIX::dither(x, y);
    if (out < 0 || out > 1) return Color{0, 0, 0, 0};
    if (out < .3) return fade(c, .28);
    return out < .6 ? fade(c, dither > .2 ? .16 : 0) : fade(c, dither > .6 ? .1 : 0);
  }));
}
Canvas paint_anvil(const int *k) { // its face stands at 54, 0
  int heat = k[0];
  Ramp all = material_ramp("#4a5068"), iron(std::vector<Rgba>(all.colors.begin() + 1, all.colors.end() - 1)),
       glow = hue_ramp("#ff8030");
  std::vector<Vec2> shape{{-44, 0}, {32, 0}, {54, 3}, {34, 8}, {22, 9}, {16, 13}, {18, 19}, {28, 22}, {28, 25},
    {-30, 25}, {-30, 22}, {-20, 19}, {-18, 13}, {-26, 9}, {-38, 8}, {-44, 4}};
  for (Vec2 &v : shape) v += {54, 0};
  Canvas c(110, 27);
  c.poly(shape, [&](double, double, int x, int y) { return pick(iron, .8 - .9 * y / 26 - (x - 54) / 200., x, y); });
  // The flat top of the shape: x from -44 to 32, moved by 54, is 10 to 86. The second row lags two
  // steps behind the first, so heat 3 gives glow 4 above glow 2 and the heat seems to sink in.
  for (int x = 10; x < 87; x++) {
    c.set_px(x, 0, heat ? glow[size_t(min(4, 1 + heat))] : iron[3])
      .set_px(x, 1, heat < 2 ? iron[2] : glow[size_t(min(4, heat - 1))]);
    if (heat >= 4 && PIX::dither(x, 2) > .5) c.set_px(x, 2, glow[1]);
  }
  return c.outline(INK);
}
Canvas paint_flash(const int *) {
  Canvas c(61, 61, {30, 30});
  c.disc(0, 0, 18, Color(1, .85, .5, .25)).disc(0, 0, 11, Color(1, .92, .7, .45));
  for (int i = 0; i < 8; i++) c.line({}, polar(TAU * i / 8, i % 2 ? 18 : 29), {1, .95, .8, .7});
  return c.disc(0, 0, 5, Color(1, 1, 1, .9));
}

Color silver(int x, int y, int, int h, int edge) { // cold letters whose feet are red hot
  double v = double(y) / h, shade = .95 - .75 * v + (edge > 0 ? .3 : edge < 0 ? -.25 : 0);
  if (v > .84 && edge <= 0) return v > .92 ? Color("#ffa040") : Color("#d8662a");
  return SILVER[size_t(clamp(int(6 * shade + .8 * PIX::dither(x, y)), 0, 5))];
}
Color orange(int, int y, int, int h, int edge) {
  return edge > 0 ? Color("#ffe0a0") : y < h / 2 ? Color("#ffa040") : Color("#e06a24");
}

// Two phases share one clock: mark() draws the logo, then words() the warning, and a press or the
// end of the time moves things on. Drawing reads _t and what enter() rolled but changes neither,
// so a moment can be shown by setting _t.
struct Splash : Node {
  double _t = 0;
  bool _warning = false, _done = false;
  struct Star {
    Vec2 at;
    double phase;
    bool big;
  };
  struct Spark {
    Vec2 velocity;
    double life;
  };
  std::vector<Star> _stars;
  std::vector<Spark> _sparks;

  void enter() override {
    plane = Plane::HUD;
    Rng dice(99); // the same sky on every start
    for (int i = 0; i < STARS; i++) {
      double x = dice.real(), y = dice.real(), phase = dice.real() * TAU;
      _stars.push_back({{x, y}, phase, dice.chance(.08)});
    }
    for (int i = 0; i < SPARKS; i++) {
      // Up to 1.4 to either side of straight up, which is -PI / 2 because y grows downward. The
      // stars use the same dice first, so a change to STARS changes the sparks as well.
      double a = dice.real(-1.4, 1.4), speed = dice.real(60, 210);
      _sparks.push_back({polar(a - PI / 2, speed), dice.real(.4, 1.1)});
    }
  }

  bool early(const Event &e) override {
    // Repeats of a held key don't count, or holding one down would run on through the warning. A
    // press that comes before WARNING_MIN is still answered with true below, though it does
    // nothing.
    bool press = (e.kind == Event::KEY && !e.repeat) || e.kind == Event::BUTTON || e.kind == Event::MOUSE;
    if (!(press && e.down) && e.kind != Event::WHEEL) return false;
    if (!_warning)
      warn_now();
    else if (_t >= WARNING_MIN)
      finish();
    return true;
  }
  void warn_now() { _warning = true, _t = 0; }
  void finish() {
    // frame() comes here on every frame after WARNING_MAX, and a press may have come first, so the
    // exchange asks for the change of scene just once.
    if (!std::exchange(_done, true)) GameState::go_to("title");
  }
  void frame(double dt) override {
    _t += dt;
    if (!_warning && _t >= LOGO_TIME) warn_now();
    if (_warning && _t >= WARNING_MAX) finish();
  }

  void draw(Draw &d) override {
    d.rect({{}, VIEW}, NIGHT);
    _warning ? words(d) : mark(d.place({}, 0, {2, 2}));
  }

  void words(Draw &d) {
    constexpr double W = 920;
    Ink title{.color = "#ffd166", .align = Ink::CENTRE, .width = W, .shadow = "#3a2410"},
      body{.color = "#d8dcea", .align = Ink::CENTRE, .width = W, .wrap = true, .gap = 4},
      hint{.color = "#7fa8d8", .align = Ink::CENTRE, .width = W};
    double tall = text_size(WARNING, body).y, x = (VIEW.x - W) / 2, y = std::floor((VIEW.y - tall) / 2);
    d.alpha(steps(_t / FADE));
    d.text("WARNING: PHOTOSENSITIVITY / EPILEPSY SEIZURES", {x, y - 48}, title).text(WARNING, {x, y}, body);
    // The hint waits until a press is accepted, then blinks, shown for the first .65 of each
    // second: from 1.5 to 1.65, and again from 2.
    if (_t >= WARNING_MIN && mod(_t, 1.) < .65)
      d.text(Controls::pick("Press any key to continue", "Press any button to continue"), {x, y + tall + 24}, hint);
  }

  void mark(Draw &d) { // in pixels of the picture
    Vec2 size = VIEW / Vec2{2, 2}, centre = floor(Vec2{size.x / 2, size.y * .38});
    double shown = steps(min(_t / FADE, (LOGO_TIME - _t) / FADE));
    for (const Star &s : _stars) {
      double twinkle = .5 + .5 * std::sin(2.5 * _t + s.phase), a = (twinkle < .5 ? .25 : .7) * shown;
      Vec2 at = floor(s.at * size);
      d.rect({at, {1, 1}}, {.85, .9, 1, a});
      if (s.big && twinkle > .75)
        for (Vec2 by : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) d.rect({at + by, {1, 1}}, {.85, .9, 1, a / 2});
    }
    double rise = rise_of(_t / 1.4, 10 / 3.);
    // Heat goes from 0 at .7 to 5 at 1.5 in whole steps. At 1.1 the curve gives .75, and 3.75 + .5
    // is cut to 4. The moon and halo painters divide by the same 5, so HEAT_STEPS can't change
    // alone.
    int heat = min(int(rise_of((_t - .7) / .8, 2) * 5 + .5), HEAT_STEPS - 1);
    Vec2 moon = centre + Vec2{0, std::round((1 - rise) * 60)}, anvil = centre + Vec2{0, MOON_R + 9};
    auto put = [&](const Texture &t, Vec2 at, double a) { d.pic(t, at, {1, 1, 1, a * shown}); };
    // The order makes the depth: halo, moon, then the anvil in front. The offsets 50, MOON_R + 1
    // and 54 are the middles within the painted pictures and must follow them.
    put(sprite("splash_halo", {heat}, paint_halo), moon - Vec2{50, 50}, steps(rise));
    put(sprite("splash_moon", {heat}, paint_moon), moon - Vec2{MOON_R + 1, MOON_R + 1}, 1);
    put(sprite("splash_anvil", {heat}, paint_anvil), anvil - Vec2{54, 0}, 1);
    if (double s = _t - STRIKE; s >= 0) strike(d, s, moon, anvil, shown);
    letters(d, centre, shown);
  }
  void strike(Draw &d, double s, Vec2 moon, Vec2 anvil, double shown) {
    if (double a = steps(1 - 4 * s); a > 0)
      d.pic(sprite("splash_flash", {}, paint_flash), moon + floor(Vec2{-30, .6 * MOON_R - 30}), {1, 1, 1, a * shown});
    for (const Spark &p : _sparks) {
      double k = s / p.life;
      if (k > 1) continue;
      // The flight is worked out from s alone, with no state kept: a spark thrown straight up at
      // 130 stops rising at s = .5, after 65 - 32.5 = 32.5 pixels.
      Vec2 at = floor(anvil + Vec2{0, -2 + 130 * s * s} + p.velocity * s);
      Color c = k < .3 ? Color("#fff4c0") : k < .65 ? Color("#ffb040") : Color("#d8501c");
      d.rect({at, {1, 1}}, fade(c, shown));
      if (k < .5) d.rect({at - round(unit(p.velocity)), {1, 1}}, fade(c, .6 * shown));
    }
  }
  void letters(Draw &d, Vec2 centre, double shown) {
    Texture word = PIX::cached("splash|studio", [] { return PixelFont::big_text(STUDIO, 2, silver, INK); });
    double left = centre.x - std::floor((word.size().x - 2) / 2) - 1, top = centre.y + MOON_R + 42, x = 0;
    for (int i = 0, n = int(STUDIO.size()); i < n; i++) { // they drop into place one after another
      // The word is one picture cut into strips, and the last strip takes all that is left, so its
      // right end isn't lost. Letter i sets out at 1.4 + .07 * i and takes .3, so the ninth lands
      // at 2.26.
      double w = i == n - 1 ? word.size().x - x : 4 * PixelFont::advance(char32_t(STUDIO[size_t(i)])),
             a = clamp((_t - 1.4 - .07 * i) / .3, 0, 1);
      Rect part{x, 0, w, word.size().y};
      d.part(word, part, part.moved({left, top - std::round((1 - a) * 8)}), {1, 1, 1, steps(a) * shown});
      x += w;
    }
    // The loop adds a gap after the last letter too, so wide starts one gap below zero. The gap
    // itself grows from 2 to 9 pixels, and the word is centred anew each time.
    double in = steps((_t - 2.4) / .5), apart = std::round(2 + 7 * rise_of((_t - 2.4) / .6, 2.5)), wide = -apart;
    if (in <= 0) return;
    std::vector<Texture> games;
    for (char c : std::string("GAMES")) {
      games.push_back(PIX::cached(std::string("splash|games|") + c, [c] {
        return PixelFont::big_text({&c, 1}, 1, orange, INK, 1);
      }));
      wide += games.back().size().x + apart;
    }
    Vec2 at{centre.x - std::floor(wide / 2), top + 34};
    for (const Texture &t : games) d.pic(t, at, {1, 1, 1, in * shown}), at.x += t.size().x + apart;
  }
};
const Rows<Scene> here{{GameState::SPLASH_SCENE, [] { return std::unique_ptr<Node>(make<Splash>()); }}};
const Rows<Contact> sheet{{"splash", [] {
                             std::vector<Image> all;
                             for (double t : {.5, 1.3, 1.55, 1.9, 2.6, 3.4}) {
                               // enter() is called by hand to fill the stars and sparks; frame()
                               // isn't called, so the clock stands at t.
                               auto s = make<Splash>([=](Splash &s) { s.enter(), s._t = t; });
                               all.push_back(contact::drawing(
                                 VIEW / Vec2{2, 2}, 1, [&](Draw &d) { s->mark(d); }, NIGHT));
                             }
                             return contact::column(all);
                           }}};
} // namespace
