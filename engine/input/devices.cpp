// What SDL tells of keyboard, mouse and pads, turned into events.
#include "engine/input/input.hpp"
#include "engine/input/pads.hpp"
#include "engine/render/draw.hpp"
#include <SDL.h>

namespace {
// SDL announces a new pad by an index, but names it by this id in all later events. The handle is
// opened in connect and closed in disconnect.
struct Pad {
  SDL_GameController *sdl;
  SDL_JoystickID id;
};
std::vector<Pad> all;
// The one whose events count: the last that had a button pressed or a stick pushed. A second pad that lies on the table
// and trembles disturbs nobody.
SDL_JoystickID in_use = -1;

// The pointer is out of the way while a pad is in use. A mouse that only trembles doesn't bring it back.
constexpr double TREMBLES = 6;
bool pointer = true;
Vec2 left_at;

// The place is noted only when the pointer comes or goes, so a hidden one is measured from where
// it vanished. Hidden at (100, 100), a move to (103, 104) is 5 away and ignored; one to (104, 105)
// is 6.4 away and brings it back.
void show_pointer(bool yes) {
  if (std::exchange(pointer, yes) == yes || !SDL_WasInit(SDL_INIT_VIDEO)) return;
  int x, y;
  SDL_GetMouseState(&x, &y);
  left_at = {x, y};
  SDL_ShowCursor(yes);
}

// The game's own pointer. It grows with the picture, or nobody would find it on a large screen.
struct {
  Image image;
  Vec2 hot;
  int times = 1;
} own;

void fit_cursor() {
  static SDL_Cursor *made = nullptr;
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  SDL_Cursor *old = std::exchange(made, nullptr);
  if (own.image.w && own.image.h) {
    // Window pixels to one view pixel: where a window pixel covers half a view pixel, this is 2,
    // and an image with times 1 is enlarged twice. The .01 keeps the division from zero.
    double shown = 1 / max(screen::from_window({1, 0}).x - screen::from_window({}).x, .01);
    int times = max(int(std::lround(own.times * shown)), own.times);
    Image big = own.image.enlarge(times);
    // The surface only borrows the pixels of big, which must live until the cursor is made.
    SDL_Surface *s =
      SDL_CreateRGBSurfaceWithFormatFrom(big.px.data(), big.w, big.h, 32, big.w * 4, SDL_PIXELFORMAT_RGBA32);
    made = SDL_CreateColorCursor(s, int(own.hot.x * times), int(own.hot.y * times));
    SDL_FreeSurface(s);
  }
  SDL_SetCursor(made ? made : SDL_GetDefaultCursor());
  // Freed only after another cursor was set, since until then SDL may be showing this one.
  if (old) SDL_FreeCursor(old);
}

// Brings everything to rest as if the player had let go. Triggers and stick directions have codes
// past DPAD_RIGHT; the axis events with value 0 release them.
void let_go() {
  for (int axis = 0; axis < SDL_CONTROLLER_AXIS_MAX; axis++) input::send({.kind = Event::AXIS, .code = axis});
  for (int b = PAD_BOTTOM; b <= DPAD_RIGHT; b++)
    if (input::key_held(b)) input::send({.kind = Event::BUTTON, .code = b});
}

// Whether an event of this pad is to be passed on. A stick of an idle pad at .3 is not meant and
// gets false; at .6 it takes over, after what the former pad held was released.
bool counts(SDL_JoystickID id, bool meant) {
  if (meant) show_pointer(false);
  if (id != in_use && meant) {
    let_go();
    in_use = id;
  }
  return id == in_use;
}

void connect(int index) {
  SDL_GameController *pad = SDL_GameControllerOpen(index);
  if (!pad) return;
  all.push_back({pad, SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad))});
  // A pad just plugged in takes over at once, without a button being pressed.
  counts(all.back().id, true);
  input::send({.kind = Event::DEVICE, .down = true});
}
void disconnect(SDL_JoystickID id) {
  auto it = std::find_if(all.begin(), all.end(), [=](Pad &p) { return p.id == id; });
  if (it == all.end()) return;
  SDL_GameControllerClose(it->sdl);
  all.erase(it);
  bool used = id == in_use;
  // A pad that is gone sends no releases, so the change to the first one left, or to -1, must let
  // go of its buttons. This also hides the pointer, so with no pad left it has to be shown
  // afterwards.
  if (used) counts(all.empty() ? -1 : all.front().id, true);
  if (all.empty()) show_pointer(true);
  input::send({.kind = Event::DEVICE});
  if (used && input::left_alone) input::left_alone();
}

std::optional<Event> read(const SDL_Event &s) {
  auto mouse = [](Event::Kind kind, int x, int y) { return Event{.kind = kind, .at = screen::from_window({x, y})}; };
  switch (s.type) {
  case SDL_KEYDOWN:
  case SDL_KEYUP:
    // The numbers in Key are SDL's scancodes, so they pass without a table.
    return Event{
      .kind = Event::KEY, .code = s.key.keysym.scancode, .down = s.type == SDL_KEYDOWN, .repeat = s.key.repeat != 0};
  case SDL_TEXTINPUT: return Event{.kind = Event::TEXT, .text = s.text.text};
  case SDL_MOUSEMOTION:
    if (!pointer && distance({s.motion.x, s.motion.y}, left_at) < TREMBLES) return {};
    show_pointer(true);
    return mouse(Event::MOVE, s.motion.x, s.motion.y);
  case SDL_MOUSEWHEEL: {
    // The wheel is taken to turn where the mouse was last seen.
    Event e{.kind = Event::WHEEL, .value = s.wheel.preciseY, .at = input::mouse()};
    if (s.wheel.direction == SDL_MOUSEWHEEL_FLIPPED) e.value = -e.value;
    return e;
  }
  case SDL_MOUSEBUTTONDOWN:
  case SDL_MOUSEBUTTONUP: {
    show_pointer(true);
    Event e = mouse(Event::MOUSE, s.button.x, s.button.y);
    e.down = s.type == SDL_MOUSEBUTTONDOWN;
    switch (s.button.button) {
    case SDL_BUTTON_LEFT: e.code = MOUSE_LEFT; return e;
    case SDL_BUTTON_RIGHT: e.code = MOUSE_RIGHT; return e;
    case SDL_BUTTON_MIDDLE: e.code = MOUSE_MIDDLE; return e;
    }
    return {};
  }
  case SDL_CONTROLLERBUTTONDOWN:
  case SDL_CONTROLLERBUTTONUP: {
    bool down = s.type == SDL_CONTROLLERBUTTONDOWN;
    // Buttons past the last of the d-pad would get the codes of the triggers: 15 would become
    // PAD_LEFT_TRIGGER. They are dropped before they can make their pad the one in use. A release
    // never does that either.
    if (s.cbutton.button > SDL_CONTROLLER_BUTTON_DPAD_RIGHT || !counts(s.cbutton.which, down)) return {};
    return Event{.kind = Event::BUTTON, .code = PAD_BOTTOM + s.cbutton.button, .down = down};
  }
  case SDL_CONTROLLERAXISMOTION: {
    // The range is lopsided: -32768 would come out a little below -1.
    double value = clamp(s.caxis.value / 32767., -1, 1);
    if (!counts(s.caxis.which, abs(value) > .5)) return {};
    return Event{.kind = Event::AXIS, .code = s.caxis.axis, .value = value};
  }
  // Here which is an index, but in the removal below it is the id.
  case SDL_CONTROLLERDEVICEADDED: connect(s.cdevice.which); break;
  case SDL_CONTROLLERDEVICEREMOVED: disconnect(s.cdevice.which); break;
  case SDL_WINDOWEVENT:
    if (s.window.event == SDL_WINDOWEVENT_FOCUS_LOST && input::left_alone) input::left_alone();
    if (s.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) fit_cursor();
    break;
  case SDL_QUIT:
    if (input::quit_asked) input::quit_asked();
    break;
  }
  return {};
}
} // namespace

namespace input {
void pump() {
  static bool started = false;
  if (!std::exchange(started, true)) {
    SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0"); // the place of a button counts, not its letter
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);                  // without it there are no pads
    SDL_StopTextInput();
  }
  // Only a motion with another directly behind it is skipped. The last one before a click is kept,
  // so events stay in order.
  for (SDL_Event s, next; SDL_PollEvent(&s);) {
    // A mouse may report a thousand times a second: of one way only its end matters.
    if (s.type == SDL_MOUSEMOTION && SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1 &&
      next.type == SDL_MOUSEMOTION)
      continue;
    if (auto e = read(s)) {
      SDL_Keymod mods = SDL_GetModState();
      e->shift = mods & KMOD_SHIFT, e->ctrl = mods & KMOD_CTRL, e->alt = mods & KMOD_ALT;
      send(*e);
    }
  }
}

std::string printed_on(const std::string &key) {
  if (key.size() != 1 || !SDL_WasInit(SDL_INIT_VIDEO)) return key;
  // From the usual name to the place of the key, and from there to what the current layout has on
  // it. An unknown name ends as an empty one, and the key is returned as it came.
  std::string name = SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_GetScancodeFromName(key.c_str())));
  return name.empty() ? key : name;
}

int pads() { return int(all.size()); }
bool b_at_bottom() {
  return std::any_of(all.begin(), all.end(), [](Pad &p) {
    return p.id == in_use && SDL_GameControllerGetType(p.sdl) == SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_PRO;
  });
}
void rumble(double weak, double strong, double secs) {
  // SDL wants the strong, slow motor first and the time in milliseconds: .5 s become 500.
  auto part = [](double k) { return Uint16(clamp(k, 0, 1) * 65535); };
  for (Pad &p : all) SDL_GameControllerRumble(p.sdl, part(strong), part(weak), Uint32(max(secs, 0) * 1000));
}

void cursor(const Image &image, Vec2 hot, int times) {
  own = {image, hot, times};
  fit_cursor();
}
void type_text(bool yes) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) yes ? SDL_StartTextInput() : SDL_StopTextInput();
}
} // namespace input
