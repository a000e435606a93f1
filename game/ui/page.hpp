// Pages of the game's windows. A page says what stands in it, from top to bottom; its host does layout, focus, sounds
// and refreshing. It is a file that ends with its row, and the button that leads to it appears with it:
//   const Rows<Page> here{{"repair", "Repair", "repair", build}};                        // services of a place
//   const Rows<PausePage> here{{"guide", "Field Guide", "book", build, "journal"}};      // the pause menu
//
// The window is as high as the page asks for. A page that is higher than the view scrolls.
//   void build(PageHost &p) {
//     p.section("Sockets", "mod");
//     p.card({.icon = "gem", .title = "Socket", .lines = {{"Room for one more mod.", MILD}}, .price = cost,
//       .actions = {{"Buy", socket_blocked(), [] { return buy_socket(); }, {{"switch", -4, .7}}}}});
//   }
#pragma once
#include "game/fx/cue.hpp"
#include "game/services/items.hpp"
#include "game/ui/icons.hpp"
#include "game/ui/theme.hpp"

struct PageHost;

struct Page {
  const char *key, *title, *icon;
  void (*build)(PageHost &p);
  const char *back = "main"; // where the way back leads, in windows that have one
};
struct TitlePage : Page {};

struct Icon {            // by its name, or painted
  const char *name = ""; // rows may hold one: it is painted when it is first shown
  Texture tex;
  Icon() = default;
  Icon(const char *name) : name(name) {}
  Icon(Texture t) : tex(std::move(t)) {}
  Texture picture() const { return *name ? UI_ART::icon(name) : tex; }
};

struct Act { // what a press does: it answers a refusal, or nothing at all
  std::function<std::string()> run;
  Act() = default;
  template <class F> Act(F f) {
    if constexpr (std::is_void_v<decltype(f())>)
      run = [f] { return f(), std::string(); };
    else
      run = f;
  }
};

struct Line {
  std::string text; // none: left out
  Color color = TEXT;
};

// Its button stands on the page that it goes back to.
struct Link {
  std::string text; // none: not now
  Color color = UNSET;
  Icon icon = {};
};
struct PausePage : Page {
  double order = 8;         // among the buttons there
  Link (*link)() = nullptr; // unset, it is the title
};

// A button. With a refusal it can't be pressed and the reason stands beside it. Otherwise, unless the act refuses, the
// sounds play, GameState::changed is told and the page is built anew, with the focus on the same thing. What the act
// made somebody say stands at the window's foot for a moment.
struct Action {
  std::string text, refusal = {};
  Act act = {};
  std::vector<Cue::Snd> snd = {};
  Icon icon = {};
  std::string sure = {};  // what it asks on the first press: "Sure?". Only the second does it
  std::string loses = {}; // what stands at the foot while it asks
  std::string tag = {};   // what the focus remembers it by, where its text changes
  bool barred = false;    // can't be pressed either, and everybody sees why
  std::string tip = {};   // a word more, that stands nowhere else
  bool costs = false;     // or can't be undone: the focus never falls on it by itself
  bool on = false;        // chosen, worn, sworn: pressed in
  Color color = UNSET;    // of its text
  Line note = {};         // below it
  bool still = false;     // only shows something: neither focus nor mouse
};

struct Card {
  Icon icon = {};
  std::string title = {};
  std::vector<Line> tags = {}, lines = {}; // {jump} in a line shows what to press
  GameState::Cost price = {}, reward = {};
  std::vector<Action> actions = {};
  size_t priced = 0;   // the action that the price stands over
  bool lit = false;    // owned, fitted, done
  bool beside = false; // its buttons stand in a row
};

struct Choice {
  std::string key, text;
  Icon icon = {};
};

struct Stat { // without a value it is left out
  std::string label, value;
  Color color = GOLD;
};

struct Pick {
  std::string key, text, section = {};
  Color color = UNSET;
};

struct PageHost : UiRoot {
  std::string page;         // the key of what shows; "" while the window is closed
  std::string came_from;    // the page before it
  Value info;               // what the window was opened for: a place's record
  Control *into = nullptr;  // where the page's next thing is added
  Control *first = nullptr; // what a new page gives the focus; otherwise its first button

  void section(const std::string &title, const Icon &icon = {});
  void text(const std::string &text, Color color = TEXT);
  void intro(const std::string &text); // what the page is about, centred
  void line(const Icon &icon, const std::string &text, Color color = TEXT);
  Control &chip(const Icon &icon, const std::string &text, Color color = TEXT);
  void canvas(double height, std::function<void(Draw &d, double width)> paint);
  Control &button(const Action &a);
  Control *link(const std::string &key, const std::string &text = ""); // to another page, if there is one
  void links(double from = -1e9, double to = 1e9); // to all pause pages that go back to this one, by their order
  void back_button();                              // windows with a frame have one under each page
  Control &card(const Card &c);
  void choice_row(const std::vector<Choice> &all, const std::string &now,
    const std::function<void(const std::string &key)> &pick, Vec2 least = {});
  // The same, with what was chosen last: the window remembers it by `name`. Answers that.
  std::string pick(const std::string &name, const std::vector<Choice> &all, const std::string &otherwise = "");
  std::string tabs(const std::string &name, const std::vector<Choice> &all, const std::string &otherwise = ""); // above
  void relics_held();               // how many, above a page where they are the price
  Control &choice(const Action &a); // of a list: its text is left-aligned and wraps
  void table(const std::vector<Stat> &rows, double width = 560);
  // A list, and beside it what is told of the entry with the focus. The window remembers the last.
  void browse(const std::vector<Pick> &all, const std::function<void(const std::string &key)> &tell);

  // What holds other things: they are added in the function.
  void inside(Control &c, const std::function<void()> &things);
  void inset(const std::function<void()> &things);               // a sunken frame
  void row(const std::function<void()> &things, double gap = 8); // side by side, in the middle
  void column(const std::function<void()> &things);              // a framed card; those that follow share its row
  void above(const std::function<void()> &things);               // stays in sight while the page scrolls
  Control &list(const std::function<void()> &things); // scrolls by itself, so that what stands over it stays in sight

  void hint(const std::string &keys, const std::string &buttons = ""); // at the window's foot, with the way back

  void show(const std::string &key); // from one page to another; nothing happens if there is none
  void rebuild() { show(page); }
  void beware(); // a press too many on the way to what has the focus now takes nothing for good, and begins no game
  virtual void back(); // one page back, or closes the window
  virtual void close();
  Signal<> closed;

  PageHost();
  void frame(double dt) override;
  bool early(const Event &e) override;
  bool input(const Event &e) override;
  void leave() override { close(); } // a scene that changes ends the pause

protected:
  Control *window = nullptr, *heading = nullptr, *top = nullptr, *body = nullptr, *foot = nullptr;
  Control *below = nullptr;            // the way back
  Control *scrolls = nullptr;          // what the pad's other stick and the keys for pages move
  Node *dim = nullptr;                 // over the game, under the window
  double darkness = .7;                // of the dim
  bool pauses = true;                  // the game, while it is open
  void framed();                       // makes the usual window: heading, body, way back, foot
  void appear(const std::string &key); // opens it on that page
  virtual const Page *find(const std::string &key) const = 0;
  virtual void dress(const Page &p); // before a page is built: what stands round it
  virtual Control *home();           // what gets the focus when the page has just been opened

  std::string keyboard, pad; // the hint at the foot, for both devices

private:
  std::string _said;
  Color _said_color;
  double _said_at = -100, _asked_at = -100, _slipped_at = -100;
  struct Click {
    double time = -100;
    Vec2 at;
    std::string on;                           // the tag of what lay there
  } _click;                                   // the last
  std::map<std::string, std::string> _picked; // tabs and entries, by name
  std::vector<const Control *> _costly;
  std::vector<Control *> _heads;                 // the first entry of each section that is looked through
  int _read_key = 0;                             // held, it scrolls down, or with a minus up
  bool _paused_before = false, _pointed = false; // the mouse chose what has the focus
  Anim _opening, _turning;
  void press(Control &button, const Action &a);
  void say(const std::string &news, Color color = GOOD); // at the foot, for a moment
  void refuse(const std::string &why);
  Control &add_button(Control &in, const Action &a, const std::string &tag);
  bool reads_on(), strays(Vec2 at), leaps(int way);
  std::vector<Control *> choices(); // of the page, also those that can't be pressed
  Control *stay(const std::string &tag, int place);
  struct Spot {
    std::string tag;
    double y;
  };
  void steady(const std::vector<Spot> &above, const Control &next);
};
