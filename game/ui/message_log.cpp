#include "game/services/message_log.hpp"
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include "game/services/console.hpp"
#include "game/services/controls.hpp"
#include "game/services/planes.hpp"
#include "game/ui/bars.hpp"
#include "game/ui/pause_menu.hpp"
#include <list>
#include <set>

namespace MessageLog {
namespace {
constexpr size_t MAX_LINES = 150;
constexpr int SHOWN = 3; // rows at once
constexpr double WIDTH = 780, LINE_H = 22, BOTTOM = 8;
constexpr Vec2 PAD{12, 7};
constexpr double TEXT_WIDTH = WIDTH - 2 * PAD.x - 8, TEXT_HEIGHT = SHOWN * LINE_H;
constexpr double MARK = 10, BAR = 12; // room for a message's mark, and for the scroll bar
constexpr double REPEAT = 20;         // seconds
constexpr double AWAKE = 7, FRESH = 1.2;
constexpr double DIM_ALPHA = .45;
constexpr double PLATE = .78, THIN = .35; // of its ground; over who moves behind it
constexpr double STICK_GAP = .12;
constexpr double NOTICED = 1, ROW = .3, LETTER = 1 / 22.; // seconds that it takes to look there, and to read a row
constexpr int WAITING = 8; // rows at most, when much happens at once: what happens now matters more

struct Message {
  std::string text;
  Color tint;
  int count = 1;
  double time = 0; // when it was last added
  bool urgent = false;
};
struct Row {
  std::string text;
  Message *of;
  bool first;
  double left; // seconds until it has been read
};

// "Salvage (3)" and "Fuel cell collected (1 / 4)" without their number; of what doesn't count nothing.
std::string counted(const std::string &text) {
  size_t from = text.rfind(" (");
  if (from == std::string::npos || text.back() != ')' ||
    text.find_first_not_of("0123456789 /", from + 2) != text.size() - 1)
    return "";
  return text.substr(0, from);
}

struct Panel : Node {
  std::list<Message> all; // rows point into it
  std::vector<Row> rows;
  int back = 0; // rows from the newest
  double awake = 0, alpha = 0, stick = 0, hushed = 0, ground = PLATE;
  bool follows = true; // the player hasn't scrolled it himself

  void enter() override {
    pausing = ALWAYS;
    Controls::changed.on(*this, [this] { // what stands there names the buttons of the device in use
      std::set<const Message *> waiting; // and what has been read holds up no news
      for (const Row &r : rows)
        if (r.left > 0) waiting.insert(r.of);
      rows.clear();
      for (Message &m : all) break_rows(m);
      for (Row &r : rows)
        if (!waiting.contains(r.of)) r.left = 0;
      back = min(back, most_back());
    });
  }

  void add(const std::string &text, Color tint) {
    if (counts_on(text)) return;
    int top = first_row();
    bool looks = unread();
    auto same = std::find_if(
      all.rbegin(), all.rend(), [&](const Message &m) { return m.text == text && now.real - m.time < REPEAT; });
    bool again = same == all.rbegin(); // with nothing in between: that is counted
    if (same != all.rend() && (again || urgent)) {
      same->count = again ? same->count + 1 : 1, same->time = now.real;
      top -= int(std::count_if(rows.begin(), rows.begin() + top, [&](const Row &r) { return r.of == &*same; }));
      drop_rows(*same);
      all.splice(all.end(), all, std::prev(same.base()));
    } else {
      all.push_back({text, tint, 1, now.real});
    }
    all.back().urgent = urgent;
    int before = int(rows.size());
    break_rows(all.back());
    int own = int(rows.size()) - before;
    if (urgent && follows) top = min(top, bring_forward(before, top));
    // What came just before is read first.
    int most = max(own - SHOWN, 0) + (follows ? WAITING : 0);
    top = pass_over(top, int(rows.size()) - SHOWN - most);
    back = clamp(int(rows.size()) - SHOWN - top, 0, most_back());
    follows = true;
    read_on();
    if (Row *r = unread(); r && !looks) r->left += NOTICED;
    if (all.size() > MAX_LINES) {
      drop_rows(all.front());
      all.pop_front();
    }
    awake = AWAKE;
  }
  // While somebody gathers what lies around, the number changes in the row that he hasn't read yet.
  bool counts_on(const std::string &text) {
    std::string what = counted(text);
    for (size_t i = size_t(first_row()); i < rows.size() && !what.empty(); i++) {
      Row &r = rows[i];
      if (r.left <= 0 || r.of->text != r.text || counted(r.text) != what) continue;
      r.text = r.of->text = text;
      r.of->time = now.real;
      r.left = max(r.left, ROW);
      awake = AWAKE;
      return true;
    }
    return false;
  }
  // The newest rows go before the message that one reads now, but for another urgent one. Returns where they are.
  int bring_forward(int newest, int top) {
    int at = top;
    while (at < newest && (rows[size_t(at)].left <= 0 || rows[size_t(at)].of->urgent)) at++;
    while (at < newest && at > 0 && rows[size_t(at - 1)].of == rows[size_t(at)].of) at--;
    std::rotate(rows.begin() + at, rows.begin() + newest, rows.end());
    return at;
  }
  // When too much waits, the oldest goes unread, but nothing urgent.
  int pass_over(int top, int to) {
    if (to <= top || !follows) return max(top, to);
    auto kept = std::stable_partition(
      rows.begin() + top, rows.begin() + to, [](const Row &r) { return r.left <= 0 || !r.of->urgent; });
    return int(kept - rows.begin());
  }
  int first_row() const { return max(int(rows.size()) - SHOWN - back, 0); }
  Row *unread() { // what one reads now
    for (int i = first_row(); i < min(int(rows.size()), first_row() + SHOWN); i++)
      if (rows[size_t(i)].left > 0) return &rows[size_t(i)];
    return nullptr;
  }
  void read_on() { // each row goes once it has been read, and the next one comes
    while (follows && back > 0) {
      if (rows[size_t(first_row())].left > 0) return;
      back--;
      awake = AWAKE;
    }
  }
  void pass() {
    for (Row &r : rows) r.left = 0;
    read_on();
  }
  void forget(const std::string &opening) {
    auto due = [&](const Message &m) { return m.text.starts_with(opening); };
    std::erase_if(rows, [&](const Row &r) { return due(*r.of); });
    all.remove_if(due);
    back = min(back, most_back());
    read_on();
  }
  void drop_rows(const Message &m) {
    std::erase_if(rows, [&](const Row &r) { return r.of == &m; });
  }
  void break_rows(Message &m) {
    std::string line;
    bool first = true;
    auto end_row = [&] {
      rows.push_back({line, &m, std::exchange(first, false), ROW + LETTER * double(length(line))});
    };
    std::string text = Controls::text(m.text) + (m.count > 1 ? format(" x%d", {m.count}) : "");
    for (const std::string &word : split(text, " \n")) {
      if (word.empty()) continue;
      std::string longer = line.empty() ? word : line + " " + word;
      if (!line.empty() && text_width(longer) > TEXT_WIDTH - MARK - BAR) {
        end_row();
        longer = "   " + word;
      }
      line = longer;
    }
    end_row();
  }
  int most_back() const { return max(int(rows.size()) - SHOWN, 0); }
  void scroll(int n) { // less than 0: back to older ones
    back = clamp(back - n, 0, most_back());
    awake = AWAKE, follows = false;
  }
  Rect place() const {
    double h = TEXT_HEIGHT + 2 * PAD.y;
    return {(VIEW.x - WIDTH) / 2, VIEW.y - BOTTOM - h, WIDTH, h};
  }

  void frame(double dt) override {
    visible = !all.empty() && (GameState::on_foot() || GameState::in_space()) && !Console::is_open &&
      (!tree.paused || pause_menu().page == "main");
    if (!visible) return;
    plane = tree.paused ? Plane::PAUSE_MESSAGES : Plane::MESSAGES;
    if (tree.paused) {
      awake = AWAKE;
      double push = input::stick(input::RIGHT).y;
      if (abs(push) < .5)
        stick = 0;
      else if (due(stick, dt, STICK_GAP))
        scroll(sign(push));
    }
    ground = toward(ground, !tree.paused && over_somebody(place()) ? THIN : PLATE, 2 * dt);
    if (now.real < hushed && !tree.paused) return void(alpha = toward(alpha, 0, 6 * dt / now.scale));
    if (Row *r = unread()) r->left -= dt;
    read_on();
    awake = max(awake - dt, 0);
    alpha = awake > 0 ? toward(alpha, 1, 4 * dt) : toward(alpha, DIM_ALPHA, .8 * dt);
  }

  bool early(const Event &e) override {
    if (!visible) return false;
    if (e.kind == Event::WHEEL && place().has(e.at)) return scroll(e.value > 0 ? -1 : 1), true;
    if (e.kind != Event::KEY || !e.down) return false;
    if (e.code == KEY_PAGE_UP) return scroll(-SHOWN), true;
    if (e.code == KEY_PAGE_DOWN) return scroll(SHOWN), true;
    if (e.ctrl && e.code == KEY_HOME) scroll(-most_back());
    if (e.ctrl && e.code == KEY_END) scroll(most_back());
    return false;
  }

  void draw(Draw &d) override {
    d.alpha(std::ceil(alpha * 8) / 8);
    Rect r = place();
    Color edge = tree.paused ? Color("#8a6a30") : "#4a4430", corner = tree.paused ? GOLD : "#8a7448";
    d.rect(r, {.02, .03, .06, ground}).rect({r.x, r.y, r.w, 2}, edge);
    d.rect({r.x, r.bottom() - 2, r.w, 2}, fade(edge, .6));
    for (double x : {r.x, r.right() - 2}) d.rect({x, r.y + 2, 2, r.h - 4}, fade(edge, .6));
    for (double x : {r.x, r.right() - 4})
      for (double y : {r.y, r.bottom() - 4}) d.rect({x, y, 4, 4}, corner);

    Vec2 at = r.at() + PAD;
    int start = first_row();
    d.box_clip({at, {TEXT_WIDTH, TEXT_HEIGHT}});
    for (int i = start; i < min(int(rows.size()), start + SHOWN); i++) {
      const Row &row = rows[size_t(i)];
      double fresh = clamp(1 - (now.real - row.of->time) / FRESH, 0, 1);
      Color c = row.of->tint == Color() ? TEXT : row.of->tint;
      if (back == 0 && fresh <= 0 && i + 1 < int(rows.size())) c = mix(c, DIM, .35);
      c = mix(c, Color(), .6 * fresh);
      double y = at.y + (i - start) * LINE_H;
      if (row.first) d.rect({at.x, y + 9, 4, 4}, fade(c, .8));
      d.text(row.text, {at.x + MARK, y + 1}, {.color = c, .shadow = {0, 0, 0, .9}, .shadow_at = {1, 1}});
    }
    d.box_clip({});
    if (!most_back()) return;
    double h = max(6, TEXT_HEIGHT * SHOWN / double(rows.size())), x = at.x + TEXT_WIDTH - 4;
    d.rect({x, at.y, 3, TEXT_HEIGHT}, {1, 1, 1, .08});
    d.rect({x, at.y + (TEXT_HEIGHT - h) * start / most_back(), 3, h}, fade(GOLD, back ? .75 : .4));
  }
};

Ref<Panel> made;
Panel &panel() {
  if (!made) made = tree.root.add<Panel>();
  return *made.get();
}
} // namespace

void add(const std::string &raw, Color tint) {
  if (std::string text = trim(raw); !text.empty()) panel().add(text, tint);
}
std::vector<std::string> messages() {
  std::vector<std::string> all;
  for (const Message &m : panel().all) all.push_back(Controls::text(m.text));
  return all;
}
void clear() {
  panel().all.clear();
  panel().rows.clear();
  panel().back = 0, panel().follows = true;
}
void pass() { panel().pass(); }
void forget(const std::string &opening) {
  if (made) made.get()->forget(opening);
}
void hush(double secs) {
  if (made) made.get()->hushed = now.real + secs;
}
Rect panel_rect() { return panel().visible ? panel().place() : Rect(); }
} // namespace MessageLog
