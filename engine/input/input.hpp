// Input: named actions, pads, the mouse, and single events for menus.
#pragma once
#include "engine/core/values.hpp"
#include <functional>
#include <string>

struct Image;

// clang-format off
// Physical keys, by their place on a keyboard with the usual letters.
enum Key : uint16_t {
  KEY_NONE = 0,
  KEY_A = 4, KEY_B, KEY_C, KEY_D, KEY_E, KEY_F, KEY_G, KEY_H, KEY_I, KEY_J, KEY_K, KEY_L, KEY_M, KEY_N, KEY_O, KEY_P, KEY_Q,
  KEY_R, KEY_S, KEY_T, KEY_U, KEY_V, KEY_W, KEY_X, KEY_Y, KEY_Z,
  KEY_1, KEY_2, KEY_3, KEY_4, KEY_5, KEY_6, KEY_7, KEY_8, KEY_9, KEY_0,
  KEY_ENTER, KEY_ESCAPE, KEY_BACKSPACE, KEY_TAB, KEY_SPACE, KEY_MINUS, KEY_EQUALS, KEY_LEFT_BRACKET, KEY_RIGHT_BRACKET,
  KEY_BACKSLASH, KEY_SEMICOLON = 51, KEY_QUOTE, KEY_GRAVE, KEY_COMMA, KEY_PERIOD, KEY_SLASH, KEY_CAPS_LOCK,
  KEY_F1, KEY_F2, KEY_F3, KEY_F4, KEY_F5, KEY_F6, KEY_F7, KEY_F8, KEY_F9, KEY_F10, KEY_F11, KEY_F12,
  KEY_INSERT = 73, KEY_HOME, KEY_PAGE_UP, KEY_DELETE, KEY_END, KEY_PAGE_DOWN, KEY_RIGHT, KEY_LEFT, KEY_DOWN, KEY_UP,
  KEY_PAD_ENTER = 88,
  KEY_LEFT_CTRL = 224, KEY_LEFT_SHIFT, KEY_LEFT_ALT, KEY_LEFT_META, KEY_RIGHT_CTRL, KEY_RIGHT_SHIFT, KEY_RIGHT_ALT
};
enum PadButton : uint16_t { // by place, whatever is printed on them
  PAD_BOTTOM = 0x200, PAD_RIGHT, PAD_LEFT, PAD_TOP, PAD_BACK, PAD_GUIDE, PAD_START, PAD_LEFT_STICK, PAD_RIGHT_STICK,
  PAD_LEFT_SHOULDER, PAD_RIGHT_SHOULDER, DPAD_UP, DPAD_DOWN, DPAD_LEFT, DPAD_RIGHT,
  PAD_LEFT_TRIGGER, PAD_RIGHT_TRIGGER, // axes that press like buttons
  STICK_LEFT, STICK_RIGHT, STICK_UP, STICK_DOWN, // the left stick as four buttons
  LOOK_LEFT, LOOK_RIGHT, LOOK_UP, LOOK_DOWN      // the right one
};
enum MouseButton : uint16_t { MOUSE_LEFT = 0x400, MOUSE_RIGHT, MOUSE_MIDDLE };
// clang-format on

// Sticks and triggers press like buttons, as STICK_UP and the like. Only `input::sees` is told of an AXIS or DEVICE.
struct Event {
  enum Kind : uint8_t { KEY, BUTTON, AXIS, MOUSE, MOVE, WHEEL, TEXT, DEVICE } kind = KEY;
  int code = 0;        // a Key, PadButton or MouseButton; of an AXIS: 0 to 5 as the pad counts them
  bool down = false;   // pressed, or a pad connected
  bool repeat = false; // the keyboard's own repeats: no action sees them
  double value = 0;    // of an axis, -1 to 1; of the wheel, notches up
  Vec2 at = {};        // the mouse, in view pixels
  std::string text = {};
  bool shift = false, ctrl = false, alt = false;
  bool is(const char *action) const; // a press, no repeat, of something bound to it
};

namespace input {
enum Side : uint8_t { LEFT, RIGHT };
void add(const std::string &action, std::vector<int> codes, std::vector<int> more = {}); // to what it has already
bool exists(const std::string &action);
const std::vector<int> &codes(const std::string &action);
// Steps and frames each see a press exactly once, however many of one fall on the other.
bool pressed(const char *action), released(const char *action), held(const char *action);
int press_order(const char *action); // of those that this step or frame sees: the larger came later; 0 for none
double strength(const char *action); // 0 to 1, past the dead zone
double axis(const char *less, const char *more); // -1 to 1
Vec2 stick(Side side);                           // of the pad last used, without a dead zone
Vec2 mouse();                                    // in the view
Vec2 mouse_world();                              // in the world
bool key_held(int code);
void rumble(double weak, double strong, double secs);
int pads();
void cursor(const Image &image, Vec2 hot, int times = 1); // an empty image: the desktop's own
void type_text(bool yes);                                 // a text field wants TEXT events

// One event through all who may want it: `sees`, then `early`, the interface, `input`, and last the polled actions.
// Whoever consumes a press keeps it from the actions until it is released.
void send(const Event &e);
extern std::function<void(const Event &)> sees; // device tracking: every event, consumed or not
void pump();                                    // takes in what happened to the window, keyboard, mouse and pads
extern std::function<void()> quit_asked; // the window's close button; it ends the program unless the game sets this
extern std::function<void()> left_alone; // another window has the keys now, or the pad in use is gone
std::string printed_on(const std::string &key); // "A" is "Q" on a French keyboard; longer names stay
void drop_edges();                              // done by itself when a pause begins or ends
void release_all();
// The loop tells when a step or frame begins and ends, so that each sees every edge once.
void begin_step(), end_step(), begin_frame(), end_frame();
} // namespace input
