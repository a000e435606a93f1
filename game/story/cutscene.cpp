/*
 * Plays a list of story panels, typing each one's text over a painted picture. Entering collects
 * the panels that still apply, show sets up one of them with its text, music and picture, and an
 * accepted key press either completes the typing or moves on, until end is reached. As a scene of
 * its own it then hands over to GameState; as an overlay it pauses the room, fades through tint.a
 * and closes itself once that is back at zero. Placeholders have to be filled in before the text
 * is measured, as typing and layout use its final length.
 */
#include "game/story/cutscene.hpp"
#include "engine/input/input.hpp"
#include "engine/render/recorded.hpp"
#include "game/fx/fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/console.hpp"
#include "game/services/controls.hpp"
#include "game/services/discovery.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/game_state.hpp"
#include "game/services/news.hpp"
#include "game/services/planes.hpp"

namespace {
constexpr double TYPING = 45;                 // characters a second
constexpr double FADE = .4;                   // of an overlay
constexpr double RESTS = .25, HAMMERED = 1.2; // seconds: who hammers a key sees what has begun, and may then go on so
constexpr Rect BOX{84, 518, 1112, 144}, TEXT{120, 532, 1040, 116}, HINT{640, 680, 620, 40};
constexpr Color BRASS = "#8a6a30";
const Ink WORDS{.size = 20,
  .color = "#e8ecf6",
  .align = Ink::CENTRE,
  .width = TEXT.w,
  .wrap = true,
  .shadow = {0, 0, 0, .8},
  .gap = 6};

// As narrow as it can be with no more lines: no word is left alone on the last one.
double balanced(const std::string &text) {
  Ink ink = WORDS;
  double high = text_size(text, ink).y;
  while (ink.width > 200 && text_size(text, ink).y <= high) ink.width -= 10;
  // The loop stops at the first width that wraps to more lines, or at 200, so one step is given
  // back: if 640 breaks into a third line, 650 is the answer.
  return ink.width + 10;
}

Image paint_frame() {
  constexpr int N = 12;
  Canvas c(N, N);
  c.rect(1, 1, N - 2, N - 2, Color{.02, .03, .07, .86});
  c.rect(1, 0, N - 2, 1, BRASS).rect(1, N - 1, N - 2, 1, darken(BRASS, .35));
  c.rect(0, 1, 1, N - 2, darken(BRASS, .15))
    .rect(N - 1, 1, 1, N - 2, darken(BRASS, .35))
    .rect(1, 1, N - 2, 1, "#1c2236");
  for (int x : {1, N - 2})
    for (int y : {1, N - 2}) c.set_px(x, y, lighten(BRASS, .3));
  return c;
}

const Rows<Scene> here{{GameState::CUTSCENE_SCENE, [] { return std::unique_ptr<Node>(make<Cutscene>()); }}};
} // namespace

// The fields are set in the callback because enter reads them, to choose the cutscene and to
// decide whether to pause the room.
Cutscene &play_over(const std::string &id, const std::string &end_toast) {
  return tree.scene->add<Cutscene>([&](Cutscene &c) { c.id = id, c.end_toast = end_toast, c.overlay = true; });
}

void Cutscene::enter() {
  plane = Plane::STORY;
  cutscenes.join(*this);
  _from = now.real;
  if (id.empty()) id = GameState::pending_cutscene;
  if (overlay) {
    pausing = ALWAYS;
    // Remembered so that leave doesn't unpause a game that was already paused before the overlay
    // came.
    _was_paused = tree.paused;
    tree.paused = true;
    tint.a = 0;
  }
  const Value &scene = GameState::data("story")["cutscenes"][id];
  for (auto &[_, panel] : scene["panels"].items())
    if (panel.kind() == Value::DICT && !GameState::flags.has(panel("until", ""))) _panels.push_back(panel);
  _room_music = Audio::current_music;
  if (scene.has("music")) Audio::music(scene("music", ""), 2.5);
  if (_panels.empty())
    end();
  else
    show(0);
}

// words is the raw text with its placeholders still in it. The closing picture relies on that: it
// looks for {tally} there to decide whether to show the results.
Moment Cutscene::moment(size_t i) const {
  return {.panel = int(i), .cutscene = id, .words = _panels[i]("text", ""), .before = i ? art(i - 1) : ""};
}

void Cutscene::show(size_t i) {
  bool same = i && art(i) == art(i - 1);
  _index = i;
  _chars = 0;
  const Value &panel = _panels[i];
  _text = panel("text", "");
  // {tally} is filled in before {name}, so a player's name that holds such a mark stays as it was
  // typed.
  if (holds(_text, "{tally}")) _text = replace(_text, "{tally}", GameState::hunt_tally());
  _text = replace(_text, "{name}", GameState::player_name);
  _length = length(_text);
  _width = balanced(_text);
  if (panel.has("music")) Audio::music(panel("music", ""), panel("music_fade", 1.2));
  // Panels in a row with the same art keep one picture, which just gets the new moment; lasting is
  // carried over by hand because the fresh Moment doesn't have it.
  if (Picture *p = _picture.get(); p && same) {
    double lasting = p->moment.lasting;
    p->moment = moment(i);
    p->moment.lasting = lasting;
    return;
  }
  if (Picture *p = _picture.get()) p->free();
  _picture = add<Picture>([&](Picture &p) { p.art = art(i), p.moment = moment(i), p.behind = true; });
}

void Cutscene::advance() {
  if (typing()) {
    _chars = double(_length);
  } else if (_index + 1 < _panels.size()) {
    Audio::play("ui_confirm", -14, .9);
    show(_index + 1);
  } else {
    end();
  }
}

void Cutscene::end() {
  _ended = true;
  if (overlay)
    GameState::flags.set("seen_" + id, true);
  else
    GameState::finish_cutscene(id);
}

void Cutscene::close() {
  if (Audio::current_music != _room_music) Audio::music(_room_music, 2, true);
  if (!end_toast.empty()) toast(end_toast);
  free();
}
void Cutscene::leave() {
  if (overlay && !_was_paused) tree.paused = false;
}

bool Cutscene::early(const Event &e) {
  // Once ended, input is let through, so a press during the fade-out cannot end it twice.
  if (_ended || Console::is_open) return false;
  // What is pressed by then was for the game before it, and so is what follows at once.
  bool fades_in = now.real < _from + FADE || (now.real < _from + HAMMERED && now.real < _hasty + RESTS);
  bool enter = e.kind == Event::KEY && e.code == KEY_ENTER && e.down;
  _enter |= enter && !e.repeat;
  bool goes_on =
    e.is("jump") || e.is("interact") || (e.kind == Event::MOUSE && e.code == MOUSE_LEFT && e.down) || (enter && _enter);
  if (e.is("menu_back"))
    end();
  else if (goes_on && !fades_in)
    advance();
  else if (goes_on)
    _hasty = now.real;
  else
    return false;
  return true;
}

void Cutscene::frame(double dt) {
  if (overlay) {
    tint.a = float(toward(tint.a, _ended ? 0 : 1, dt / FADE));
    if (_ended && tint.a <= 0) return close();
  }
  // Without panels no picture was made, and the lines below read it.
  if (_panels.empty()) return;
  if (typing()) {
    size_t before = size_t(_chars);
    _chars = min(_chars + TYPING * dt, double(_length));
    size_t now = size_t(_chars);
    // A tick falls when the count passes a multiple of 4, as from 7 to 8, but not on a space.
    // Testing now < _length first also keeps the index inside the text.
    if (now / 4 != before / 4 && now < _length && chars(_text)[now] != ' ') Audio::play("ui_tick", -20, 1.35);
  }
  // The next scene is rehearsed while this one is being read, so that workers paint what it will need.
  double t = _picture.get()->moment.t - .5;
  const Tableau *next =
    _index + 1 < _panels.size() && art(_index + 1) != art(_index) ? row<Tableau>(art(_index + 1)) : nullptr;
  if (!next || t < 0 || t > 8) return;
  Recorded unseen;
  Draw d(unseen, fx_rnd);
  Moment m = moment(_index + 1);
  m.t = t;
  // Set around this one call and cleared right after: left on, it would also be in force for the
  // pictures that are really shown. What is drawn here goes into unseen.
  PIX::ahead = true;
  next->paint({d, m});
  PIX::ahead = false;
}

void Cutscene::draw(Draw &d) {
  if (_panels.empty()) return;
  static const Frame frame{.tex = Texture(paint_frame()), .corner = 4, .pixel = 2};
  d.nine(frame, BOX);
  Ink ink = WORDS;
  ink.width = _width, ink.shown = int(_chars);
  Vec2 size = text_size(_text, ink);
  d.text(_text, TEXT.at() + floor(Vec2{TEXT.w - _width, TEXT.h - size.y} / 2), ink);
  if (!typing()) {
    Vec2 at{BOX.right() - 30, BOX.bottom() - 24 + (blink(_picture.get()->moment.t, 2 / 3., 1 / 3.) ? 0 : 2)};
    // Rows of 14, 10, 6 and 2 pixels make an arrow that points down.
    for (int r = 0; r < 4; r++)
      d.rect({at.x + 2 * r - 1, at.y + 2 * r, 14 - 4 * r, 2}, darken("#e8c070", r == 3 ? .3 : 0));
  }
  std::string hint = Controls::text(
    Controls::pick("Space or click to continue    Esc to skip", "{continue} to continue    {skip} to skip"));
  double wide = text_width(hint, 20) + 24;
  d.rect({HINT.right() + 12 - wide, HINT.y + 6, wide, 30}, {.02, .03, .07, .86}); // pictures may be bright there
  d.text(hint, {HINT.x, HINT.y + 10},
    {.size = 20,
      .color = {.5, .5, .52},
      .align = Ink::RIGHT,
      .width = HINT.w,
      .outline = 2,
      .outline_color = {0, 0, 0, .6}});
}
const Rows<DataKey> keys{
  {"cutscene.music", "$track"},
  {"cutscene.panels", "<panel>...!: one after the other"},
  {"panel.art", "$picture!"},
  {"panel.text", "|!"},
  {"panel.music", "$track/: from here on; \"\" for silence"},
  {"panel.music_fade", "seconds"},
  {"panel.until", "$: a flag; once it is set, what the panel tells is over, and it's left out"},
};
const Rows<WordList> words{{"picture", keys_of<Tableau>}};
