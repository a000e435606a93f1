/*
 * Turns lines that name actions in braces into words or pictures of the buttons to press, for a
 * keyboard or a pad. A line is first cut into pieces of plain text and known actions; one table
 * gives the names of each action's buttons, and these are either joined as words or painted on
 * small canvases. Pictures are cached by button and device. Controls that were bound stand in one
 * shared list with the lines for both devices, and are written anew when the device switches. The
 * device flag must therefore be set before the switch is announced.
 */
#include "game/services/controls.hpp"
#include "engine/input/input.hpp"
#include "engine/input/pads.hpp"
#include "engine/ui/ui.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/services/options.hpp"
#include <set>

namespace Controls {
namespace {
struct Name { // a "/" parts alternatives
  const char *action, *keyboard, *pad;
};
// The names of buttons are also what paint() goes by. One that it doesn't know is drawn as a key
// with that name on it.
constexpr Name NAMES[] = {
  {"interact", "E", "Y"},
  {"jump", "Space", "A"},
  {"fire", "Left click", "RT"},
  {"special", "Right click", "LT"},
  {"switch_weapon", "Q", "B"},
  {"dash", "Shift", "X"},
  {"grapple", "F", "LB"},
  {"medkit", "H", "Back"},
  {"tonic", "T", "LB"},
  {"crew_call", "C", "R3"},
  {"surge", "V", "L3"},
  {"repair", "R", "Back"},
  {"up", "W", "Up"},
  {"down", "S", "Down"},
  {"move", "A/D", "LS"},
  {"aim", "Mouse", "RS"},
  {"thrust", "W", "LS"},
  {"turn", "A/D", "LS"},
  {"boost", "Shift", "LB"},
  {"space_fire", "Left click", "RT"},
  {"space_secondary", "Right click", "LT"},
  {"split_drive", "C", "X"},
  {"system_map", "M", "L3"},
  {"galaxy_map", "Tab", "Y"}, // a pad reaches it from the system's map
  {"accept", "Enter", "A"},
  {"back", "Esc", "B"},
  {"pause", "Esc", "Start"},
  {"inventory", "I", "Start"},
  {"continue", "Space", "A"},
  {"skip", "Esc", "Start"},
};
// Null for an unknown action, and for an empty one, as no row has an empty name: pieces() counts
// on that. What it points to is in the table and lasts as long as the program.
const Name *find(std::string_view action) {
  for (const Name &n : NAMES)
    if (n.action == action) return &n;
  return nullptr;
}

// What tells of a pad's buttons, by the letters that are printed on it.
std::string lettered(std::string text) {
  // The two strings go together by position: A and B change places, and so do X and Y.
  constexpr std::string_view OURS = "ABXY", THEIRS = "BAYX";
  auto in_word = [&](size_t i) { return i < text.size() && std::isalnum(uint8_t(text[i])); };
  // Only a letter that stands alone is changed: "B" becomes "A", but "LB" and "Back" stay. At the
  // first letter i - 1 wraps round to a huge number, which in_word() takes for outside the text.
  for (size_t i = 0; input::b_at_bottom() && i < text.size(); i++)
    if (size_t at = OURS.find(text[i]); at != OURS.npos && !in_word(i - 1) && !in_word(i + 1)) text[i] = THEIRS[at];
  return text;
}

// Plain text and known actions, as they follow each other in a line.
struct Piece {
  std::string text;
  // Where this is set the text is empty. Null means plain text, which may be empty too.
  const Name *action = nullptr;
};
std::vector<Piece> pieces(const std::string &line, bool on_pad) {
  // There is an empty text at the start and after each action, so that all.back() is a text to add
  // to. "Press {jump}!" gives "Press ", the action and "!".
  std::vector<Piece> all{{}};
  for (size_t i = 0; i < line.size(); i++) {
    // Without a closing brace nothing counts as inside, and the "{" is copied like any other
    // letter.
    size_t end = line[i] == '{' ? line.find('}', i) : std::string::npos;
    std::string inside = end == std::string::npos ? "" : line.substr(i + 1, end - i - 1);
    if (const Name *n = find(inside)) {
      all.insert(all.end(), {{"", n}, {}});
      // At the closing brace; the loop's own step then goes past it.
      i = end;
    } else if (size_t bar = inside.find('|'); bar != std::string::npos) {
      // "{click|pull}" has the keyboard's words before the bar and the pad's after it.
      all.back().text += on_pad ? lettered(inside.substr(bar + 1)) : inside.substr(0, bar);
      i = end;
    } else {
      // Of unknown braces just the "{" is taken here and the rest follows letter by letter, so
      // "{level}" comes out unchanged for others to fill in.
      all.back().text += line[i];
    }
  }
  return all;
}

// Keeps both lines as they were given, braces and all, since the names in them must be looked up
// again at each switch.
struct Bound {
  Ref<Control> control;
  std::string keyboard, pad;
  // A control that is gone is passed over; its entry goes at the next device_switched().
  void show() const {
    if (Control *c = control.get()) c->text = text(pick(keyboard, pad));
  }
};
std::vector<Bound> bound;

// The pictures
constexpr Color KEY_FACE = "#d8dce6", KEY_TOP = "#f4f6fa", KEY_SIDE = "#8a90a2";
constexpr Color PAD_GREY = "#3a4058", PAD_LIGHT = "#5e6684", WELL = "#22263a", LIT_ARM = "#ffe07a",
                LIT_BUTTON = "#ffcf4a";
constexpr Color WHITE = "#ffffff", NONE{0, 0, 0, 0};

// Puts the text in the middle of the canvas, its upper edge at the row `top`.
void letters(Canvas &c, const std::string &text, Color color, int top, Color shadow = NONE) {
  Image image = PixelFont::text_image(text, color, shadow); // of whose tails only the first row shows
  c.image.blend(image, {0, 0, image.w, 8}, {(c.width - PixelFont::width(text)) / 2, top});
}

Canvas face(const std::string &name, Color base, Color light) {
  Canvas c(13, 13);
  c.disc(6, 6, 5.6, base).disc(6, 5, 4.2, lighten(base, .08)).set_px(4, 2, light).set_px(3, 3, light);
  letters(c, name, WHITE, 3, darken(base, .45));
  return c;
}
Canvas key(const std::string &name) {
  std::string text = length(name) > 1 ? name : upper(name);
  // Room for the text and three pixels on either side, but no narrower than 11: text 3 wide gives
  // 11, text 20 wide gives 26.
  int w = max(11, PixelFont::width(text) + 6);
  Canvas c(w, 13);
  // The order matters: the face covers nine of the side's eleven rows, and the two left below it
  // make the key look raised.
  c.rect(1, 1, w - 2, 11, KEY_SIDE).rect(1, 1, w - 2, 9, KEY_FACE).rect(2, 1, w - 4, 1, KEY_TOP);
  letters(c, text, INK, 2);
  return c;
}
Canvas shoulder(const std::string &name) {
  int w = PixelFont::width(name) + 6;
  // "LT" and "RT" get the taller shape of a trigger, "LB" and "RB" the flat one. The name must not
  // be empty.
  bool trigger = name.back() == 'T';
  Canvas c(w, 13);
  if (trigger)
    c.rect(2, 1, w - 4, 11, PAD_GREY).rect(1, 3, w - 2, 9, PAD_GREY).rect(3, 1, w - 6, 1, PAD_LIGHT);
  else
    c.rect(1, 2, w - 2, 9, PAD_GREY).rect(2, 2, w - 4, 1, PAD_LIGHT);
  letters(c, name, WHITE, trigger ? 3 : 2);
  return c;
}
Canvas stick(const std::string &name) {
  Canvas c(17, 17);
  c.disc(8, 8, 7.8, WELL).disc(8, 8, 6.4, PAD_GREY).disc(8, 7, 5, darken(PAD_LIGHT, .1));
  letters(c, name, WHITE, 5);
  return c;
}
Canvas pill(const std::string &text) {
  int w = PixelFont::width(text) + 6;
  Canvas c(w, 11);
  c.rect(2, 1, w - 4, 9, PAD_GREY).rect(1, 2, w - 2, 7, PAD_GREY).rect(3, 1, w - 6, 1, PAD_LIGHT);
  letters(c, text, WHITE, 2);
  return c;
}
// Lights each arm that is named, so "Up+Left", once split, lights two. Other words light nothing.
Canvas cross(const std::vector<std::string> &lit) {
  Canvas c(15, 15);
  c.rect(5, 1, 5, 13, PAD_GREY).rect(1, 5, 13, 5, PAD_GREY).rect(6, 6, 3, 3, WELL);
  for (const std::string &arm : lit) {
    if (arm == "Up") c.rect(6, 2, 3, 4, LIT_ARM);
    if (arm == "Down") c.rect(6, 9, 3, 4, LIT_ARM);
    if (arm == "Left") c.rect(2, 6, 4, 3, LIT_ARM);
    if (arm == "Right") c.rect(9, 6, 4, 3, LIT_ARM);
  }
  return c;
}
// Plain "Mouse" lights neither button.
Canvas mouse(const std::string &name) {
  Canvas c(11, 15);
  c.rect(1, 2, 9, 11, KEY_FACE).rect(2, 1, 7, 13, KEY_FACE).rect(5, 1, 1, 6, KEY_SIDE).rect(1, 7, 9, 1, KEY_SIDE);
  if (name == "Left click") c.rect(2, 2, 3, 5, LIT_BUTTON).rect(2, 1, 3, 1, LIT_BUTTON);
  if (name == "Right click") c.rect(6, 2, 3, 5, LIT_BUTTON).rect(6, 1, 3, 1, LIT_BUTTON);
  return c;
}

template <class... T> bool one_of(const std::string &s, T... all) { return ((s == all) || ...); }

// Keys work by their place: what is printed there depends on the keyboard. Letters that the font lacks stay ours.
std::string printed(const std::string &name) {
  std::string own = input::printed_on(name);
  // A letter that the font lacks is drawn as "?", so having the same rows as "?" tells that it's
  // missing. One such letter is enough to fall back to our name for the whole key.
  auto known = [](char32_t c) { return PixelFont::rows_of(c) != PixelFont::rows_of('?'); };
  std::u32string all = chars(own);
  return std::all_of(all.begin(), all.end(), known) ? own : name;
}

// The device decides first, because names overlap: "A" is a key on a keyboard and a round green
// button on a pad.
Canvas paint(const std::string &name, bool on_pad) {
  if (!on_pad) return one_of(name, "Left click", "Right click", "Mouse") ? mouse(name) : key(printed(name));
  if (name == "A") return face(name, "#3fae49", "#7fe08a");
  if (name == "B") return face(name, "#d2453a", "#ff8a7a");
  if (name == "X") return face(name, "#2f78d0", "#7fb8ff");
  if (name == "Y") return face(name, "#d9a520", "#ffe07a");
  if (one_of(name, "LB", "RB", "LT", "RT")) return shoulder(name);
  if (one_of(name, "L3", "R3", "LS", "RS")) return stick(name);
  if (name == "Start") return pill("MENU");
  if (name == "Back") return pill("VIEW");
  auto arms = split(name, "+");
  auto is_arm = [](const std::string &s) { return one_of(s, "Up", "Down", "Left", "Right"); };
  return std::all_of(arms.begin(), arms.end(), is_arm) ? cross(arms) : key(name);
}
} // namespace

bool pad() { return Options::using_joypad; }

void device_switched() {
  // Entries of dead controls go first. The signal comes last, so whoever hears it finds the bound
  // texts already changed.
  std::erase_if(bound, [](const Bound &b) { return !b.control; });
  for (const Bound &b : bound) b.show();
  changed();
}

// An unknown action is answered with its own name. "move" on a keyboard is "A/D" in the table and
// comes out as "A / D", each part as the player's keyboard prints it.
std::string name_of(const std::string &action, bool on_pad) {
  const Name *n = find(action);
  if (!n) return action;
  std::vector<std::string> all = split(on_pad ? lettered(n->pad) : n->keyboard, "/");
  if (!on_pad)
    for (std::string &name : all) name = printed(name);
  return join(all, " / ");
}

std::string text(const std::string &line, bool on_pad) {
  if (!holds(line, "{")) return line;
  std::string out;
  for (const Piece &p : pieces(line, on_pad)) out += p.action ? name_of(p.action->action, on_pad) : p.text;
  return out;
}

std::string pick(const std::string &keyboard, const std::string &controller) {
  return pad() ? lettered(controller) : keyboard;
}

void bind(Control &control, const std::string &keyboard, const std::string &controller) {
  // A control has one entry at most. Were the old one kept, both would write to it at the next
  // switch.
  std::erase_if(bound, [&](const Bound &b) { return b.control == &control; });
  bound.push_back({control, keyboard, controller});
  bound.back().show();
}
void bind(Control &control, const std::string &line) { bind(control, line, line); }

Texture glyph(const std::string &button, bool on_pad) {
  // The device is part of the cached name, or a pad's "A" could come out as the keyboard's.
  return PIX::cached(format("ctl|%s|%d", {button, on_pad}), [&] { return paint(button, on_pad).outline(INK); });
}

// Follows the same pieces as text(), but each button becomes a picture. "A/D" gives a picture, " /
// " in the tint and another picture. What the control held before is thrown away.
std::string render(Control &runs, const std::string &line, bool centre, Color tint) {
  runs.runs.clear();
  runs.align = centre ? Ink::CENTRE : Ink::LEFT;
  for (const Piece &p : pieces(line, pad())) {
    if (!p.text.empty()) runs.runs.push_back({.text = p.text, .color = tint});
    if (!p.action) continue;
    bool first = true;
    for (const std::string &button : split(pad() ? lettered(p.action->pad) : p.action->keyboard, "/")) {
      if (!std::exchange(first, false)) runs.runs.push_back({.text = " / ", .color = tint});
      Texture t = glyph(button);
      runs.runs.push_back({.pic = t, .size = t.size() * ART});
    }
  }
  return text(line);
}

static Image sheet() {
  return contact::drawing({420, 70}, 3, [](Draw &d) {
    for (bool on_pad : {false, true}) {
      // A set, as many actions share a button and each picture is wanted once.
      std::set<std::string> names;
      for (const Name &n : NAMES)
        for (const std::string &button : split(on_pad ? n.pad : n.keyboard, "/")) names.insert(button);
      // Arms of the cross that no action in the table uses, and two lit together.
      if (on_pad) names.insert({"Left", "Right", "Up+Left"});
      Vec2 at{4, on_pad ? 36 : 4};
      for (const std::string &name : names) {
        Texture t = glyph(name, on_pad);
        d.pic(t, at);
        at.x += t.w() + 4;
      }
    }
  });
}
static const Rows<Contact> here{{"buttons", sheet}};
} // namespace Controls
