/*
 * Holds the game still and shows what the player has found, then goes by a press or by itself.
 * show_power sets the texts and the target; enter pauses the tree, frame moves the clock _t on,
 * and draw works out the picture from _t and _closing. Until SPIRAL the light gathers, then burst
 * goes off once and revealed brings in the icon and the texts. finish sets _closing, which frame
 * counts down to free(), and leave lifts the pause again.
 */
#include "game/side/objects/power_card.hpp"
#include "engine/input/input.hpp"
#include "engine/render/text.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/documents.hpp"
#include "game/services/hud.hpp"
#include "game/services/options.hpp"
#include "game/services/planes.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/player/player.hpp"
#include "game/ui/icons.hpp"

namespace {
// In seconds on _t: the light gathers until SPIRAL, a press counts after READY, and a card closed
// before READ puts its text in the log as well. FADE is how long it takes to vanish, BAR the
// height of the black bars.
constexpr double SPIRAL = 1.15, READY = 2, READ = 4.5, AUTO_CLOSE = 9, FADE = .35, BAR = 64, P = 3; // P: its pixel
constexpr int SPOKES = 12, TURNS = 8;

Vec2 snap(Vec2 at) { return floor(at / Vec2{P, P}) * P; }
void dot(Draw &d, Vec2 at, int r, Color c) {
  Texture t = PIX::orb(r, fade(c, 1));
  d.pic(t, Rect{snap(at - t.size() * (P / 2)), t.size() * P}, {1, 1, 1, c.a});
}
// Takes about one step for each block along the circle, 209 at a radius of 100. Neighbouring steps
// that land on one block are drawn once, or a translucent colour would be laid on twice.
void ring(Draw &d, Vec2 at, double r, int thick, Color c) {
  int n = max(12, int(TAU * r / P));
  Vec2 last = NOWHERE;
  for (int i = 0; i < n; i++)
    if (Vec2 p = snap(at + polar(TAU * i / n, r)); p != last) d.rect({p, {P * thick, P * thick}}, c), last = p;
}
Canvas paint_rays(const int *k) {
  // Twelve spokes look the same again after a twelfth of a turn, so eight pictures within that
  // angle are enough for an endless rotation. The rays are white and take their colour when drawn.
  double spoke = TAU / SPOKES, turn = spoke * k[0] / TURNS;
  return Canvas(paint(160, 160, [=](int x, int y) {
    Vec2 way = Vec2{x + .5, y + .5} - Vec2{80, 80};
    // The angle wraps at each spoke, so one test against its two ends covers all rays. Near the
    // middle they widen: half is about .07 at the rim but .14 at four pixels. Brightness drops in
    // steps at 32 and 56 pixels.
    double far = way.length(), half = .07 * (1 + 4 / max(far, 1)), a = mod(angle(way) - turn, spoke), k = 1 - far / 80;
    if (far < 3 || far > 80 || (a >= half && a <= spoke - half)) return Color{0, 0, 0, 0};
    return Color{1, 1, 1, k >= .6 ? 1 : k >= .3 ? .7 : .35};
  }));
}
} // namespace

void PowerCard::describe(const std::string &kind) {
  auto parts = split(kind, ":");
  std::string id = parts.size() > 1 ? parts[1] : "";
  const UI_ART::GearIcon *known = UI_ART::gear_icon(id);
  if (parts[0] == "weapon") {
    const Value &w = GameState::data("ground_weapons")[id];
    heading = "NEW WEAPON", title = w("name", id), color = w("color", Color("#ffe08a"));
    about = w("about", "");
    auto &mains = GameState::MAIN_WEAPONS;
    if (std::find(std::begin(mains), std::end(mains), id) == std::end(mains))
      hint = "Press {switch_weapon} to switch special weapons.";
    icon = UI_ART::weapon_icon(id, color);
  } else if (parts[0] == "ability") {
    std::string line = id;
    for (const GameState::Ability &a : GameState::ABILITY_NAMES)
      if (a.id == id) line = a.text;
    // A text like "dash: dodge ahead" gives the title DASH and the words "Dodge ahead."; one
    // without a colon becomes the title as a whole and leaves about empty.
    size_t at = line.find(':');
    heading = "NEW ABILITY", title = line.substr(0, at), color = "#7cf29a";
    if (at != line.npos) about = capitalize(trim(line.substr(at + 1))) + ".";
    if (known) icon = UI_ART::item_icon(id);
  } else {
    heading = "NEW GEAR", title = GameState::requirement_name(id);
    about = GameState::data("galaxy")["requirement_unlocks"](id, "");
    if (known) icon = UI_ART::item_icon(id);
  }
  title = upper(title);
}

void PowerCard::enter() {
  plane = Plane::REVEAL;
  pausing = ALWAYS;
  // Kept so that leave doesn't end a pause that someone else began. ALWAYS lets the card's own
  // clock run while the tree stands still.
  _was_paused = tree.paused;
  tree.paused = true;
  for (Hud *h : hud) h->visible = false; // the bars would cut through it
  Audio::play("powerup");
}
void PowerCard::leave() {
  for (Hud *h : hud) h->visible = true;
  if (!_was_paused) tree.paused = false;
}
void PowerCard::finish(bool instant) {
  if (instant)
    free();
  else if (_closing < 0)
    _closing = FADE;
}

void PowerCard::burst() {
  Color bright = lighten(color, .4);
  PFX::emitter(*this, target,
    {.tex = "mote",
      .amount = 40,
      .lifetime = 1.1,
      .life_random = .4,
      .one_shot = true,
      .radius = 6,
      .spread = 180,
      .speed = {180, 520},
      .damping = {260, 420},
      .scale = P,
      .colors = {"#ffffff", bright, color, fade(color, .5), fade(color, .2)}});
  _rise = PFX::emitter(*this, target,
    {.tex = "px1",
      .amount = 24,
      .lifetime = 1.6,
      .life_random = .4,
      .rect = {30, 24},
      .spread = 12,
      .speed = {40, 90},
      .scale = P,
      .colors = PFX::fade_in_out(bright, .9)});
}
void PowerCard::frame(double dt) {
  _t += dt;
  // The time is tested first, so _flashed is set only when the spiral has ended, and burst goes
  // off once.
  if (_t >= SPIRAL && !std::exchange(_flashed, true)) burst();
  if (_closing >= 0) {
    if (_rise) _rise.get()->emitting = false;
    if ((_closing -= dt) <= 0) free();
    return;
  }
  bool pressed = input::pressed("jump") || input::pressed("fire") || input::pressed("ui_accept");
  // A press in the first two seconds is ignored, as the fire button may still be in use from play.
  // After nine seconds the card closes unasked.
  if (_t < AUTO_CLOSE && !(_t > READY && pressed)) return;
  if (_t < READ || _t > AUTO_CLOSE) toast(about); // who hasn't read it, or was still reading, does so in the log
  finish();
}

void PowerCard::draw(Draw &d) {
  double shown = _closing < 0 ? 1 : clamp(_closing / FADE, 0, 1), intro = clamp(_t / .35, 0, 1);
  auto bars = [&] {
    double h = ease(intro, .4) * BAR * shown;
    d.rect({0, 0, VIEW.x, h}, "#000000").rect({0, VIEW.y - h, VIEW.x, h}, "#000000");
  };
  d.rect({{}, VIEW}, {.01, .02, .05, .72 * intro * shown});
  bars();
  if (_t < SPIRAL) return gathering(d);
  double a = _t - SPIRAL;
  // The rays turn by .4 radians a second and pass one gap of .524 in 1.3 seconds. At _t = 1.5 they
  // are .076 into the second gap, which gives picture 1 of 0 to 7.
  int turn = int(TURNS * mod(.4 * _t, TAU / SPOKES) / (TAU / SPOKES)) % TURNS;
  d.pic(sprite("power_rays", {turn}, paint_rays), Rect{snap(target - Vec2{320, 320}), {640, 640}},
    fade(color, .32 * clamp(1 - a / 4, .25, 1) * shown));
  bars(); // over the rays, under what stands on them
  revealed(d, a, shown);
}

void PowerCard::gathering(Draw &d) {
  double k = _t / SPIRAL;
  Color bright = lighten(color, .4);
  for (int i = 0; i < 28; i++) {
    // k runs from 0 to 1, and the radii shrink with it, from between 166 and 286 pixels down to 6,
    // so all motes meet at the target as the spiral ends.
    double a = TAU * i / 28 + 5 * k + .3 * i, r = (1 - k) * (220 + 60 * std::sin(1.7 * i)) + 6;
    for (int tail : {2, 1}) dot(d, target + polar(a - .12 * tail, r + 9 * tail), 1, fade(color, (3 - tail) * .175 * k));
    dot(d, target + polar(a, r), 1 + int(1.5 * k), fade(bright, .4 + .6 * k));
  }
  for (int n = 0; n < 3; n++) ring(d, target, (1 - mod(k + n / 3., 1)) * 180 + 8, 1, fade(color, .5 * k));
  dot(d, target, 3 + int(6 * k * k), fade(lighten(color, .5), .35 + .4 * k));
}

void PowerCard::revealed(Draw &d, double a, double shown) {
  dot(d, target, std::sin(6 * _t) > 0 ? 9 : 8, fade(lighten(color, .6), .45 * shown));
  dot(d, target, 4, {1, 1, 1, .7 * shown});
  if (double w = a / .7; w < 1)
    ring(d, target, 20 + .6 * w * VIEW.x, 1 + int(2 * (1 - w)), fade(lighten(color, .5), 1 - w));
  double flash = Options::get_value("bright_flashes")(true) ? .85 : .2;
  if (a < .45) d.rect({{}, VIEW}, {1, 1, 1, flash * (1 - a / .45)});

  double mid = VIEW.x / 2, top = std::floor((target.y < .58 * VIEW.y ? .62 : .34) * VIEW.y); // not over the explorer
  if (double drop = clamp((a - .1) / .25, 0, 1); icon && drop > 0) {
    Vec2 size = icon.size() * P;
    double bob = P * std::round(std::sin(2.4 * _t) * 1.5);
    Vec2 at = snap({mid - size.x / 2, top - 30 - size.y - 40 * (1 - ease(drop, .3)) + bob});
    d.pic(PIX::orb(14, color), Rect{at + size / Vec2{2, 2} - Vec2{43, 43}, {87, 87}}, {1, 1, 1, .22 * drop * shown});
    d.pic(icon, Rect{at, size}, {1, 1, 1, drop * shown});
  }
  auto write = [&](const std::string &text, double y, Color c, double wide) {
    d.text(text, {mid - wide / 2, y},
      {.color = c,
        .align = Ink::CENTRE,
        .width = wide,
        .wrap = true,
        .outline = 4,
        .outline_color = {.01, .02, .05, c.a},
        .baseline = true});
  };
  write(heading, top, fade(lighten(color, .3), clamp((a - .15) / .3, 0, 1) * shown), VIEW.x);

  int size = text_width(title, 40) < .9 * VIEW.x ? 40 : 30;
  // One more letter each .04 seconds: at a = .47 five are out. The position below uses the width
  // of the whole title, so the text doesn't shift as it grows.
  std::string typed = first_chars(title, size_t(clamp((a - .25) / .04, 0, double(length(title)))));
  double full = text_width(title, size), slide = 30 * (1 - clamp((a - .25) / .4, 0, 1));
  Vec2 at{mid - full / 2 + slide, top + 52};
  for (Vec2 by : {Vec2{4, 4}, {-2, 0}, {2, 0}, {0, 2}})
    d.text(typed, at + by, {.size = size, .color = fade(darken(color, .5), .8 * shown), .baseline = true});
  d.text(typed, at, {.size = size, .color = {1, 1, 1, shown}, .baseline = true});
  double line = std::round(min(.5 * VIEW.x, 40 + .6 * size * double(length(typed))) * clamp((a - .3) / .5, 0, 1));
  d.rect({std::round(mid - line / 2), top + 65, line, P}, fade(color, shown));

  double words = clamp((a - .6) / .4, 0, 1) * shown;
  std::string help = Controls::text(about);
  write(help, top + 100, {.92, .95, 1, words}, .7 * VIEW.x);
  double tall = text_size(help, {.width = .7 * VIEW.x, .wrap = true}).y;
  if (!hint.empty()) write(Controls::text(hint), top + 108 + max(tall, 24), {.7, .78, .9, words}, .8 * VIEW.x);
  if (_t > READY && _closing < 0)
    write(
      Controls::text("{jump} or {fire} to continue"), VIEW.y - 26, {.8, .85, .95, mod(_t, 1.2) < .8 ? 1. : .4}, VIEW.x);
}

PowerCard &show_power(Player &finder, const std::string &kind) {
  return tree.scene->add<PowerCard>([&](PowerCard &c) {
    c.describe(kind);
    c.target = to_view(finder.pos);
  });
}
