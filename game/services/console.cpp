/*
 * Shows the log in a panel over the game and runs the commands typed there. Lines reach
 * Panel::take() through log_sink and are stored in `kept`; those that pass the filter get a place
 * in `seen`, from which paint() draws. A typed line goes from submit() to run(), and the command
 * and its reply are logged, so they come back the same way. `seen` holds indexes into `kept`, so
 * whoever shortens `kept` or changes the filter must call show_all(). start() has to come first:
 * open() and close() do nothing without a panel.
 */
#include "game/services/console.hpp"
#include "engine/app.hpp"
#include "engine/core/files.hpp"
#include "engine/ui/ui.hpp"
#include "game/services/planes.hpp"

namespace Console {
// Other files read this through the const reference `entries`, so lines are added and removed only
// here.
static std::vector<LogLine> kept;
const std::vector<LogLine> &entries = kept;
bool is_open = false, only_problems = false, show_fps = false;

namespace {
constexpr double HEIGHT = .48;           // of the view
constexpr size_t SLACK = 500;            // lines past the limit, so that a full log isn't moved for every new one
constexpr const char *PROJECT_PAGE = ""; // of the command "github", once there is one
constexpr Color GOLD = "#e8c46a", TIME = "#6b7280";

struct Level {
  const char *name;
  Color color;
};
const Level &level(LogKind kind) {
  static constexpr Level ALL[] = {{"info", "#c8cdd6"}, {"game", "#7fe0ff"}, {"warning", "#ffd166"},
    {"error", "#ff6b6b"}, {"command", "#e8c46a"}, {"reply", "#9fe8b0"}};
  // The kind's number is the index, so the rows must stand in the order of LogKind, and a new kind
  // needs a row.
  return ALL[int(kind)];
}

// The same ink measures a line in show() and draws it in paint(). Were they to differ, wrapped
// lines would overlap or leave holes.
const Ink TEXT{.size = 14, .width = VIEW.x - 100, .wrap = true, .gap = 4, .mono = true};
constexpr double TEXT_X = 54; // behind the time

// Lives on while hidden, so it goes on storing lines and counting errors with the console closed.
struct Panel : UiRoot {
  Control *panel, *status, *view, *lines, *field, *badge, *fps;
  // `entry` is an index into `kept`; y is the top on the canvas and h the height with the gap.
  struct Seen {
    size_t entry;
    double y, h;
  };
  std::vector<Seen> seen; // what the view shows; only kept while it is open
  std::vector<std::string> history;
  size_t browsed = 0; // past the newest: none
  bool was_paused = false;
  int unseen_errors = 0;

  void enter() override {
    plane = Plane::CONSOLE;
    // open() pauses the tree, and the console itself must run on.
    pausing = ALWAYS;
    log_sink = [this](const LogLine &line) { take(line); };
    auto plain = [](Color fill, Margins inner = {}) {
      return std::make_shared<BoxFrame>(BoxFrame{.inner = inner, .fill = fill});
    };
    static const Theme look = [&] {
      Theme t = plain_theme;
      t.size = 14;
      t.text = GOLD;
      t.field = plain({1, 1, 1, .05}, {8, 6});
      t.field_focus = nullptr;
      t.bar = nullptr;
      t.bar_width = 6;
      t.grabber = plain(fade(GOLD, .3));
      t.grabber_hover = t.grabber_pressed = plain(fade(GOLD, .6));
      return t;
    }();
    root.theme = &look;

    panel = &root.add(Control::COLUMN);
    panel->anchor = Anchor{0, 0, 1, HEIGHT, {}};
    panel->margin = {10, 8, 10, 9}; // leaves room for twenty whole lines
    panel->gap = 8;
    panel->own.frame = plain({.02, .03, .06, .93});
    panel->visible = false;
    Control &edge = panel->add(Control::COLOUR);
    edge.anchor = Anchor{0, 1, 1, 1, {0, -2, 0, 0}};
    edge.color = fade(GOLD, .6);
    status = &panel->add(Control::LABEL);
    view = &panel->add(Control::SCROLL);
    view->follows_end = true;
    view->margin = 0;
    lines = &view->add(Control::CANVAS);
    lines->draw = [this](Draw &d, Control &) { paint(d); };
    field = &panel->add(Control::FIELD);
    field->most = 1000;
    field->own.mono = true;
    field->hint = "Type a command (help, warp, give, god...)";
    field->entered = [this](const std::string &line) { submit(line); };

    badge = &root.add(Control::LABEL);
    badge->anchor = Anchor::point(0, 1, {10, -18});
    badge->own.text = level(LogKind::ERROR).color;
    fps = &root.add(Control::LABEL);
    fps->anchor = Anchor{1, 0, 1, 0, {-110, 4, 0, 0}};
    fps->own.size = 20;
    for (Control *c : {badge, fps}) c->own.outline = 4, c->own.outline_color = Color("#000000");
  }
  void leave() override {
    // The sink holds `this`, so it has to go before the panel does.
    log_sink = nullptr;
    is_open = false;
  }

  void frame(double) override {
    // Walks the whole log, which is why it is called only while the panel is open.
    auto count = [](LogKind kind) {
      return std::count_if(entries.begin(), entries.end(), [=](const LogLine &e) { return e.kind == kind; });
    };
    if (is_open)
      status->text =
        format("CONSOLE   %d errors   %d warnings   %s   (~ or Esc closes, Tab completes, Up/Down history)",
          {count(LogKind::ERROR), count(LogKind::WARNING),
            only_problems ? "showing problems only" : "showing everything"});
    badge->visible = unseen_errors > 0;
    badge->text = format("%d new error%s  (press ~ to see)", {unseen_errors, unseen_errors == 1 ? "" : "s"});
    fps->visible = show_fps;
    fps->text = format("%.0f FPS", {now.fps});
  }

  // The log

  void take(const LogLine &said) {
    std::string text = said.text;
    // For a text of nothing but blanks find_last_not_of answers npos, and npos + 1 is 0: the text
    // becomes empty and is dropped.
    text.resize(text.find_last_not_of(" \t\r\n") + 1);
    if (text.empty()) return;
    // One entry for each line, all with the kind and time of the whole, so that every entry can be
    // measured and coloured alone.
    for (std::string &line : split(text, "\n")) {
      kept.push_back({said.kind, said.at, line});
      show(entries.size() - 1);
    }
    // Counts messages, not lines: an error of five lines is one.
    unseen_errors += said.kind == LogKind::ERROR && !is_open;
    if (entries.size() <= MAX_LINES + SLACK) return;
    // Reached at 3501 lines, which leaves the newest 3000. The indexes in `seen` are wrong after
    // that, hence show_all().
    kept.erase(kept.begin(), kept.end() - MAX_LINES);
    show_all();
  }
  static std::string shown_text(const LogLine &e) { return (e.kind == LogKind::COMMAND ? "> " : "") + e.text; }
  void show(size_t i) {
    const LogLine &e = entries[i];
    // Nothing is measured while closed; open() lays out everything at once. Commands and replies
    // pass the filter as warnings and errors do, so one still sees what one types.
    if (!is_open || (only_problems && (e.kind == LogKind::INFO || e.kind == LogKind::GAME))) return;
    // The canvas height so far is the top of the new line, and then the canvas grows by it. Lines
    // that measure 16, with a gap of 4, stand at 0, 20 and 40.
    seen.push_back({i, lines->least.y, text_size(shown_text(e), TEXT).y + TEXT.gap});
    lines->least.y += seen.back().h;
  }
  void show_all() {
    seen.clear();
    lines->least.y = 0;
    for (size_t i = 0; i < entries.size(); i++) show(i);
  }
  void paint(Draw &d) {
    for (const Seen &s : seen) {
      // Draws only what touches the view. Scrolled to 100, a line from 70 to 90 is skipped and one
      // from 90 to 110 is drawn.
      if (s.y + s.h < view->value || s.y > view->value + view->page) continue;
      const LogLine &e = entries[s.entry];
      Ink ink = TEXT;
      ink.color = TIME;
      d.text(format("%7.1f", {e.at}), {0, s.y}, ink);
      ink.color = level(e.kind).color;
      d.text(shown_text(e), {TEXT_X, s.y}, ink);
    }
  }

  // Typing

  bool early(const Event &e) override {
    if (e.kind == Event::TEXT) return input::key_held(KEY_GRAVE); // the letter of the key that opens it
    if (e.kind == Event::BUTTON && e.down && is_open) {           // of a pad: not for the window below
      if (e.is("ui_cancel")) close();
      return true;
    }
    if (e.kind != Event::KEY || !e.down) return false;
    if (e.code == KEY_GRAVE) {
      // A held key would otherwise open and close the panel over and over; the repeats are still
      // swallowed.
      if (!e.repeat) toggle();
      return true;
    }
    if (!is_open) return false;
    switch (e.code) {
    case KEY_ESCAPE: close(); return true;
    case KEY_UP: browse(-1); return true;
    case KEY_DOWN: browse(1); return true;
    case KEY_TAB: complete(); return true;
    default: return false;
    }
  }
  void submit(const std::string &line) {
    write("");
    // Blank lines and a repeat of the last one aren't remembered, so Up doesn't stop at the same
    // line twice in a row.
    if (!trim(line).empty() && (history.empty() || history.back() != line)) history.push_back(line);
    browsed = history.size();
    view->value = view->range; // back to its end
    run(line);
  }
  void write(const std::string &text) {
    field->text = text;
    field->caret = int(length(text));
  }
  void browse(int by) {
    if (history.empty()) return;
    // Counts in int, since a step back from 0 would wrap around in size_t. With three lines kept,
    // browsed starts at 3: Up gives 2, the newest, and Down returns to 3, an empty field.
    browsed = size_t(clamp(int(browsed) + by, 0, int(history.size())));
    write(browsed < history.size() ? history[browsed] : "");
  }
  // The first word is completed from the names of commands, later ones by the command's own
  // `next`. For "give weapon bl" it gets {"weapon"}: the words between the command and the
  // unfinished one.
  void complete() {
    Words words = split(field->text, " "), all;
    if (words.size() < 2)
      for (const Command &c : rows<Command>()) all.push_back(c.key);
    else if (const Command *c = row<Command>(words[0]); c && c->next)
      all = c->next({words.begin() + 1, words.end() - 1});
    std::erase_if(all, [&](const std::string &id) { return !begins(id, words.back()); });
    if (all.empty()) return;
    // Shortens the first match until all the others begin with it: "heal" against "help" leaves
    // "he". Only a sole match gets a space behind it, ready for the next word.
    std::string common = all[0];
    for (const std::string &id : all)
      while (!begins(id, common)) common.pop_back();
    if (all.size() > 1) log(LogKind::REPLY, join(all, "  "));
    words.back() = common + (all.size() == 1 ? " " : "");
    write(join(words, " "));
  }
};
Ref<Panel> the_panel;
} // namespace

void start() {
  kept.clear();
  only_problems = show_fps = false;
  // Before the log() calls below, for it is the panel that takes lines into `kept`.
  the_panel = tree.root.add<Panel>();
  log(LogKind::GAME, format("%s  |  version %s  |  %s", {game.name, GAME_VERSION, machine::system()}));
  log(LogKind::REPLY, "Press ~ to open or close this console. Type help for commands.");
}

void open() {
  Panel *p = the_panel.get();
  if (is_open || !p) return;
  // Must be set before show_all(), since show() passes over everything while the console is
  // closed.
  is_open = p->panel->visible = true;
  // Remembers whether something else had paused the game, so that close() doesn't set it running.
  p->was_paused = std::exchange(tree.paused, true);
  p->root.mouse = Control::STOP; // nobody clicks what lies below
  p->unseen_errors = 0;
  p->show_all();
  p->grab(p->field);
}
void close() {
  Panel *p = the_panel.get();
  if (!is_open || !p) return;
  is_open = p->panel->visible = false;
  p->root.mouse = Control::PASS;
  p->grab(nullptr);
  tree.paused = tree.paused && p->was_paused; // what held the game may be gone by now
}
void toggle() { is_open ? close() : open(); }

// A blank line does nothing and isn't logged. Only the command's name is lowered; its arguments
// keep their case.
std::string run(const std::string &line) {
  Words words = split(trim(line), " ");
  std::erase(words, "");
  if (words.empty()) return "";
  log(LogKind::COMMAND, trim(line));
  std::string name = lower(words[0]);
  const Command *c = row<Command>(name);
  std::string reply = c ? c->run({words.begin() + 1, words.end()}) : format("Unknown command '%s'. Type help.", {name});
  // A command that answers "" leaves no line here, because take() drops empty text.
  log(c ? LogKind::REPLY : LogKind::WARNING, reply);
  return reply;
}

static const Rows<Command> here{
  {"help", 1, "help", "List the commands.",
    [](const Words &) {
      Words all;
      for (const Command &c : rows<Command>()) all.push_back(format("%-46s %s", {c.usage, c.help}));
      return join(all, "\n");
    }},
  {"clear", 2, "clear", "Clear the log.",
    [](const Words &) -> std::string {
      flush_log(); // the command itself, too
      kept.clear();
      if (the_panel) the_panel.get()->show_all();
      return "";
    }},
  {"errors", 3, "errors", "Show only warnings and errors (again to show everything).",
    [](const Words &) -> std::string {
      // Changes only what is shown; `kept` still has every line, so a second call brings all of
      // them back.
      only_problems = !only_problems;
      if (the_panel) the_panel.get()->show_all();
      return "";
    }},
  {"save", 4, "save", "Save the log to a file and open its folder (for bug reports).",
    [](const Words &) {
      // Lines still waiting must reach `kept` first, or the file would lack the latest.
      flush_log();
      std::string text, path = user::folder() + "/console_log.txt";
      for (const LogLine &e : entries) text += format("%7.1f  %-7s  %s\n", {e.at, level(e.kind).name, e.text});
      if (!user::write("console_log.txt", text).empty()) return format("Couldn't write %s.", {path});
      machine::open_folder(user::folder());
      return format("Saved to %s", {path});
    }},
  {"fps", 19, "fps", "Toggle a frames-per-second counter.",
    [](const Words &) {
      show_fps = !show_fps;
      return format("FPS counter %s.", {show_fps ? "on" : "off"});
    }},
  {"github", 20, "github", "Open the project's GitHub page.",
    [](const Words &) -> std::string {
      if (!*PROJECT_PAGE) return "No GitHub repo is set up yet.";
      machine::open_link(PROJECT_PAGE);
      return format("Opening %s", {PROJECT_PAGE});
    }},
  {"quit", 22, "quit", "Quit the game.",
    [](const Words &) -> std::string {
      quit();
      return "";
    }},
};
} // namespace Console
