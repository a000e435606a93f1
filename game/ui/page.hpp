// Pages of the game's windows. A page says what stands in it, from top to bottom; its host does layout, focus, sounds
// and refreshing. It is a file that ends with its row, and buttons that lead to it appear with it:
//   const Rows<Page> here{{"repair", "Repair", "repair", build}};                        // services of a place
//   const Rows<PausePage> here{{"guide", "Field Guide", "book", build, "journal"}};      // the pause menu
//
//   void build(PageHost &p) {
//     p.section("Sockets", "mod");
//     p.card({.icon = "gem", .title = "Socket", .lines = {{"Room for one more mod.", MILD}}, .price = cost,
//       .actions = {{"Buy", socket_blocked(), [] { return buy_socket(); }, {{"switch", -4, .7}}}}});
//   }
#pragma once
#include "game/fx/cue.hpp"
#include "game/services/game_state.hpp"
#include "game/ui/icons.hpp"
#include "game/ui/theme.hpp"

struct PageHost;

struct Page {
  const char *key, *title, *icon;
  void (*build)(PageHost &p);
  const char *back = "main"; // where the way back leads, in windows that have one
};
struct PausePage : Page {};
struct TitlePage : Page {};

struct Icon { // by its name, or painted
  Texture tex;
  Icon() = default;
  Icon(const char *name) : tex(*name ? UI_ART::icon(name) : Texture()) {}
  Icon(Texture t) : tex(std::move(t)) {}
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

// A button. With a refusal it can't be pressed and the reason stands beside it. Otherwise, unless the act refuses, the
// sounds play, GameState::changed is told and the page is built anew, with the focus where it was.
struct Action {
  std::string text, refusal = {};
  Act act = {};
  std::vector<Cue::Snd> snd = {};
  Icon icon = {};
  std::string sure = {}; // what it asks on the first press: "Sure?". Only the second does it
  std::string tag = {};  // what the focus remembers it by, where its text changes
  bool barred = false;   // can't be pressed either, and everybody sees why
  std::string tip = {};  // a word more, for the mouse
};

struct Line {
  std::string text; // none: left out
  Color color = TEXT;
};

struct Card {
  Icon icon = {};
  std::string title = {};
  std::vector<Line> tags = {}, lines = {}; // {jump} in a line shows what to press
  GameState::Cost price = {}, reward = {};
  std::vector<Action> actions = {};
  bool lit = false;    // owned, fitted, done
  bool beside = false; // its buttons stand in a row
};

struct Choice {
  std::string key, text;
  Icon icon = {};
};

constexpr double TALL = VIEW.y - 240; // as high as a page's list can be with a back button below it

struct PageHost : UiRoot {
  std::string page;         // the key of what shows; "" while the window is closed
  std::string came_from;    // the page before it
  Value info;               // what the window was opened for: a place's record
  Control *into = nullptr;  // where the page's next thing is added
  Control *first = nullptr; // what a new page gives the focus; otherwise its first button

  void section(const std::string &title, const Icon &icon = {});
  void text(const std::string &text, Color color = TEXT);
  void line(const Icon &icon, const std::string &text, Color color = TEXT);
  Control &chip(const Icon &icon, const std::string &text, Color color = TEXT);
  void canvas(double height, std::function<void(Draw &d, double width)> paint);
  Control &button(const Action &a);
  Control *link(const std::string &key, const std::string &text = ""); // to another page, if there is one
  void back_button();
  Control &card(const Card &c);
  void choice_row(const std::vector<Choice> &all, const std::string &now,
    const std::function<void(const std::string &key)> &pick, Vec2 least = {});

  // What holds other things: they are added in the function.
  void inside(Control &c, const std::function<void()> &things);
  void inset(const std::function<void()> &things);                    // a sunken frame
  void row(const std::function<void()> &things, double gap = 8);      // side by side, in the middle
  Control &list(double tallest, const std::function<void()> &things); // scrolls where it would be higher

  void hint(const std::string &keys, const std::string &buttons = ""); // at the window's foot, with the way back
  void refuse(const std::string &why);                                 // there, too, for a moment

  void show(const std::string &key); // from one page to another; nothing happens if there is none
  void rebuild() { show(page); }
  virtual void back(); // one page back, or closes the window
  virtual void close();
  Signal<> closed;

  PageHost();
  void frame(double dt) override;
  bool early(const Event &e) override;
  bool input(const Event &e) override;
  void leave() override { close(); } // a scene that changes ends the pause

protected:
  Control *window = nullptr, *heading = nullptr, *body = nullptr, *foot = nullptr;
  Control *scrolls = nullptr;          // the page's list
  Node *dim = nullptr;                 // over the game, under the window
  double darkness = .7;                // of the dim
  bool pauses = true;                  // the game, while it is open
  void framed();                       // makes the usual window: heading, body, foot
  void appear(const std::string &key); // opens it on that page
  virtual const Page *find(const std::string &key) const = 0;
  virtual void dress(const Page &p); // before a page is built: what stands round it
  virtual Control *home();           // what gets the focus when the page has just been opened

  std::string keyboard, pad; // the hint at the foot, for both devices

private:
  std::string _refusal;
  double _refused = -100;
  bool _paused_before = false;
  Anim _opening, _turning;
  void press(Control &button, const Action &a);
  Control &add_button(Control &in, const Action &a, const std::string &tag);
};
