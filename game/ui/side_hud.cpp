/*
 * Shows on foot what the game has to say: the room's name as a banner, the prompt low in the view
 * and the speech at its top. A room step adds the HUD and ties it to the explorer's health;
 * enter() makes the controls, the setters fill them, frame() places them and draw() paints the
 * rest. The banner and the hush on prompts are kept as end times on the live clock, so nothing has
 * to count them down. While a boss has a name, the prompt moves up and the speech turns to glass.
 */
#include "game/ui/side_hud.hpp"
#include "game/activities/fervor.hpp"
#include "game/activities/shrine.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/fx/figure.hpp"
#include "game/services/controls.hpp"
#include "game/services/crew.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/message_log.hpp"
#include "game/services/planes.hpp"
#include "game/services/surge.hpp"
#include "game/services/tonics.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace {
// A banner stands in full for 2.5 seconds and fades for .6. One that is cleared early goes within
// .15.
constexpr double BANNER_STAY = 2.5, BANNER_FADE = .6, BANNER_CUT = .15;
constexpr double BANNER_WIDTH = 900, BANNER_TOP = 244, BANNER_LOWEST = 400;
constexpr double PROMPT_TOP = VIEW.y - 134;
constexpr double SPEECH_WIDTH = 760, SPEECH_TOP = 46, SPEECH_PAD = 14; // below what stands beside many hearts
constexpr double BLINKS = 3.3, SHUT = .15;
// A longer text before a colon is taken for part of the sentence.
constexpr size_t LONGEST_NAME = 47; // of a speaker
constexpr Color SPEAKER = "#e8c070", SPEECH = "#e4e9f2";

Canvas paint_speech_frame(const int *k) { // k: as glass
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(16, 16);
  c.rect(0, 0, 16, 16, INK);
  c.rect(1, 1, 14, 14, m[2]).rect(1, 1, 14, 1, m[5]).rect(1, 2, 1, 13, m[4]).rect(2, 14, 13, 1, m[1]);
  c.rect(3, 3, 10, 10, INK).rect(4, 12, 9, 1, m[3]);
  c.rect(4, 4, 9, 8, Color("#0c1222", .92));
  for (int y : {2, 13})
    for (int x : {2, 13}) {
      c.set_px(x, y, "#e8c070").set_px(x, y - 1, "#fff0c0").set_px(x - 1, y, "#b08030");
      c.set_px(x + 1, y, "#b08030").set_px(x, y + 1, "#6a4a18");
    }
  // As glass, the finished frame is painted over again with 35 percent of each pixel's own alpha,
  // so clear pixels stay clear and the dark filling lets the fight through.
  if (!k[0]) return c;
  return Canvas(paint(16, 16, [&](int x, int y) {
    Color px = c.get_px(x, y);
    return fade(px, .35 * px.a);
  }));
}
// The flag reaches the painter as k[0].
Box speech_frame(bool glass) {
  return std::make_shared<BoxFrame>(
    BoxFrame{.frame = {sprite("hud|speech", {glass}, paint_speech_frame), 5, 2}, .inner = SPEECH_PAD});
}
// The plate behind a face of 20 x 20, lit from the upper left.
Canvas paint_face_plate(const int *) {
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(24, 24);
  c.rect(0, 0, 24, 24, m[1]).rect(0, 0, 24, 1, m[4]).rect(0, 1, 1, 23, m[3]);
  c.rect(0, 23, 24, 1, INK).rect(23, 1, 1, 23, INK);
  // The top row has the lighter colour in full, the last one only a twentieth of it.
  for (int y = 0; y < 20; y++) c.rect(2, 2 + y, 20, 1, mix(Color("#141a2a"), Color("#2a3448"), 1 - y / 20.));
  return c;
}

// Runs at the explorer's stage because it reads him at once. The signal tells only of later
// changes, so the health he enters with is set by hand.
void build(Level &l) {
  SideHud &h = l.add<SideHud>([](SideHud &h) { h.plane = Plane::HUD; });
  Player *p = l.explorer.get();
  p->health_changed.on(h, [&h](int health, int most) { h.set_health(health, most); });
  h.set_health(p->health, p->max_health);
}
const Rows<RoomStep> here{{"hud", RoomStage::EXPLORER, build}};
} // namespace

// Rounds up to quarters, so something is visible until the very end. With .4 of .6 seconds left,
// 2.67 quarters become 3, which gives .75. With more time left than secs it is 1, afterwards 0.
double HUD::fading(double end, double secs) { return std::ceil(4 * clamp((end - now.live) / secs, 0, 1)) / 4; }

void SideHud::enter() {
  _ui = &add<UiRoot>();
  // The HUD lies over the game and must not catch the mouse.
  _ui->root.mouse = Control::IGNORE;
  // Makes the control for what is carried, which draw_banner() reads without asking whether it is
  // there.
  build_info();

  _prompt = &_ui->root.add(Control::RUNS);
  _prompt->cut = Control::WRAP;
  _prompt->align = Ink::CENTRE;
  _prompt->own.shadow = Color(0, 0, 0);
  _prompt->own.outline = 4; // on chalk and snow, too
  _prompt->own.outline_color = INK;

  _speech = &_ui->root.add(Control::ROW);
  _speech->anchor = Anchor::point(.5, 0, {0, SPEECH_TOP});
  _speech->least.x = SPEECH_WIDTH;
  _speech->gap = SPEECH_PAD;
  _speech->visible = false;
  _face = &_speech->add(Control::CANVAS);
  _face->least = {72, 72};
  _face->down = CENTRE;
  // A speaker without a picture of shut eyes never blinks. The plate of 24 and the face of 20 are
  // both drawn at three times their size, 72 and 60, which leaves a rim of 6.
  _face->draw = [this](Draw &d, Control &) {
    bool open = !_speaker.shut || !blink(_t - _speech_from, BLINKS, BLINKS - SHUT);
    d.pic(sprite("hud|face", {}, paint_face_plate), Rect{0, 0, 72, 72});
    d.pic(open ? _speaker.face : _speaker.shut, Rect{6, 6, 60, 60});
  };
  _words = &_speech->add(Control::RUNS);
  _words->cut = Control::WRAP;
  _words->own.line_gap = 4;
  _words->own.shadow = Color(0, 0, 0);
  _words->own.outline_color = INK;

  GameState::changed.on(*this, [this] { refresh_info(); });
  // The prompt is kept with its {actions}, so it can be written again with the new keys or
  // buttons.
  Controls::changed.on(*this, [this] {
    Controls::render(*_prompt, _prompt_text);
    refresh_info();
  });
}

// Places are set anew in each frame, since a boss or the escape clock may come or go at any time.
void SideHud::frame(double dt) {
  _t += dt;
  _prompt->visible = now.live > _prompt_hush;
  _prompt->rect = {(VIEW.x - BANNER_WIDTH) / 2, PROMPT_TOP - (_boss_name.empty() ? 0 : HUD::OVER_BAR), BANNER_WIDTH, 0};
  _speech->anchor = Anchor::point(.5, 0, {0, escape_running() ? ESCAPE_FOOT + 8 : SPEECH_TOP});
  // Bosses talk while they fight, and many do it up there.
  static const Box frame = speech_frame(false), glass = speech_frame(true);
  bool fights = !_boss_name.empty();
  _speech->own.frame = fights ? glass : frame;
  _words->own.outline = fights ? 4 : 0;
  frame_fight(dt);
  frame_status(dt);
}

// What is drawn later covers what came before, so the banner lies over all the rest.
void SideHud::draw(Draw &d) {
  draw_danger(d);
  draw_health(d);
  draw_status(d);
  draw_boss(d);
  draw_result(d);
  draw_banner(d);
}

// The room's own name stands over it for a moment; all other news goes to the message log.
void SideHud::toast(const std::string &raw, bool title, Color tint) {
  // The name is compared as it will be read, with its actions filled in, while the message log is
  // given the raw text.
  std::string text = Controls::text(raw);
  log(LogKind::GAME, text);
  if (!title || text != level_name) return MessageLog::add(raw, title ? tint : Color());
  // A banner that is still up is not started again.
  if (_banner_end > now.live) return;
  _banner_tint = tint;
  _banner_fade = BANNER_FADE;
  _banner_end = now.live + BANNER_STAY + BANNER_FADE;
}
void SideHud::clear_toast() {
  if (_banner_end <= now.live) return;
  // Shortens the time without a jump in brightness. At .75 the end moves to .1125 seconds from
  // now, and .1125 of the new .15 is .75 again.
  _banner_end = now.live + BANNER_CUT * HUD::fading(_banner_end, _banner_fade);
  _banner_fade = BANNER_CUT;
}
void SideHud::draw_banner(Draw &d) {
  double k = HUD::fading(_banner_end, _banner_fade), w = text_width(level_name);
  if (k <= 0 || now.live <= _prompt_hush) return; // somebody's own name is written there
  // The lower edge of what is carried, if that shows. The banner moves down to clear it, but never
  // below BANNER_LOWEST.
  double info = _info->alpha > 0 && _info->visible ? _info->rect.y + _info->laid.text.y + 16 : 0; // it would cover it
  double top = clamp(info, BANNER_TOP, BANNER_LOWEST);
  d.text(level_name, {(VIEW.x - BANNER_WIDTH) / 2, top},
    {.color = fade(_banner_tint, k),
      .align = Ink::CENTRE,
      .width = BANNER_WIDTH,
      .shadow = {0, 0, 0, k},
      .outline = 6,
      .outline_color = fade(INK, k)});
  // A name wider than 860 leaves no room for ornaments.
  if (w > BANNER_WIDTH - 40) return;
  // On both sides a diamond, a rule and dots that fade away.
  Color gold = fade(darken(_banner_tint, .1), k), back = fade(INK, .8 * k);
  double y = top + line_height() / 2 + 1;
  for (int side : {-1, 1}) {
    double from = VIEW.x / 2 + side * std::round(w / 2 + 14);
    // Measures outwards from the name, so the same numbers serve both sides. On the left the width
    // is taken off as well, because a rectangle starts at its left edge.
    auto rect = [&](double out, double up, double w, double h, Color c) {
      d.rect({side > 0 ? from + out : from - out - w, y - up, w, h}, c);
    };
    // The larger dark diamond has to come first, as the ground for the golden one.
    for (int grown : {1, 0})
      for (int x = -3 - grown; x <= 3 + grown; x++) {
        // Columns shrink away from the middle: the golden diamond is 7 high at x = 0 and 1 high at
        // x = 3.
        int half = 3 + grown - abs(x);
        rect(3 + x, half, 1, 2 * half + 1, grown ? back : x ? gold : Color(1, .95, .8, k));
      }
    rect(8, 2, 72, 4, back);
    rect(9, 1, 70, 2, gold);
    // The dots fade from full strength to two sevenths of it.
    for (int i = 0; i < 6; i++) rect(85 + 6 * i, 1, 2, 2, fade(gold, k * (1 - i / 7.)));
  }
}

void SideHud::set_prompt(const std::string &text) {
  // The same text may be set again and again without being laid out anew.
  if (text == _prompt_text) return;
  _prompt_text = text;
  Controls::render(*_prompt, text);
}
void SideHud::hush_prompt(double secs) {
  // A short hush never cuts a longer one short. The prompt is hidden at once, without waiting for
  // the next frame.
  _prompt_hush = max(_prompt_hush, now.live + secs);
  _prompt->visible = false;
}

// Shows a speech, or hides the row if the text is empty. Each speech starts the blinking afresh.
void SideHud::show_log(const std::string &text, const Speaker &who) {
  _log_raw = text;
  _speaker = who;
  _speech_from = _t;
  _speech->visible = !text.empty();
  _face->visible = bool(who.face);
  size_t colon = text.find(": ");
  std::string name = colon == std::string::npos ? "" : text.substr(0, colon);
  // "Tahm: You came" splits into a coloured "Tahm:" and the rest, which keeps its space. Without a
  // named speaker, or if what precedes the colon is empty, too long or holds a full stop, it all
  // stays one piece.
  if (!who.named || name.empty() || holds(name, ".") || length(name) > LONGEST_NAME)
    _words->runs = {{.text = text, .color = SPEECH}};
  else
    _words->runs = {{.text = name + ":", .color = SPEAKER}, {.text = text.substr(colon + 1), .color = SPEECH}};
}

// The HUD's state in one line. A hushed prompt is told as empty, and the speech is the raw text
// that was last given.
std::string SideHud::told() const {
  std::string boss =
    _boss_name.empty() ? "none" : format("%s %s/%s", {_boss_name, number(_boss_hp), number(_boss_max)});
  return format("health %d/%d  boss %s  prompt \"%s\"  speech \"%s\"",
    {_health, _max_health, boss, _prompt->visible ? Controls::text(_prompt_text) : "", _log_raw});
}
// Sets up a HUD in the scene and takes its picture at 1.3 seconds. begin runs at .8, so what it
// starts is half a second old by then. It is copied into the delayed call, which runs after this
// function's argument may be gone.
static Image at_work(const std::function<void(SideHud &)> &begin) {
  return contact::ages(VIEW, 1, {1.3}, [&] {
    SideHud &h = tree.scene->add<SideHud>([](SideHud &h) {
      h.plane = Plane::HUD;
      h.level_name = "Verdant - The Roots";
    });
    after(h, .8, [&h, begin] { begin(h); });
  });
}
// Fills the game's shared state before the HUD is made, so that there is something to show in each
// of its parts.
static Image fighting() {
  using namespace GameState;
  items.set("medkit", 3), _tonics.set("redcap_tonic", 40.), _tonics.set("storm_vial", 12.);
  ground_weapons = Value::list({"blaster", "fire"});
  flags.set("has_ship", true), crew_aboard.add("pip"), _crew_call_cd = 30;
  hunter_level = 12, hunter_xp = xp_to_next() / 2, _fury = .7, blessing = "storms", _fervor = 4;
  return at_work([](SideHud &h) {
    h.set_boss("Thornmaw, swift and vast", 90, 100);
    h.set_boss_tint("#ff7a3a");
    h.set_boss_poise(.6, false);
    // The same boss falls from 90 to 55, so the bar has a loss to show.
    h.set_boss("Thornmaw, swift and vast", 55, 100);
    h.set_health(1, 6);
  });
}
static Image talking() {
  return at_work([](SideHud &h) {
    // A named boss is set here, too, so that the speech appears as glass and the prompt in its
    // raised place.
    h.set_boss("Trial  3 / 8", 50, 100);
    // at_work() has set this very name, and only a title equal to it becomes a banner.
    h.toast(h.level_name, true, TOAST_GOLD);
    h.set_prompt("Press {interact} to talk to Tahm (Trade, Repair)");
    h.show_log(
      "Tahm: You came down from up there? In that? Sit, sit. Nobody has come down that road since the lamps went "
      "out, and the last one who did asked me for the same thing as you.",
      Texture(FOLK::bust(FOLK::dress("Tahm", 4))));
  });
}
static const Rows<Contact> sheets{{"hud_fight", fighting}, {"hud_talk", talking}};
