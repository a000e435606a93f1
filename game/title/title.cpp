// The title: its menu, the three saves, and who the next explorer will be.
#include "engine/app.hpp"
#include "game/fx/figure.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/flow.hpp"
#include "game/services/options.hpp"
#include "game/services/planes.hpp"
#include "game/services/saves.hpp"
#include "game/title/title_art.hpp"
#include "game/ui/pause_menu.hpp"

using C = Control;
using namespace GameState;

namespace {
// The constructor builds one frame, and the pages fill its body in turn: find() looks a page up
// and dress() fits the frame to it. The choices for the new game live here and not in the
// controls, so they outlast a change of page.
struct TitleMenu : PageHost {
  TitleArt *art = nullptr;
  Control *name_area = nullptr, *panel = nullptr, *begins = nullptr;
  // The explorer to be; kept while the title stands.
  std::string typed, style = "short";
  Color hair = ART::HAIR_COLORS[1], skin = ART::SKIN_COLORS[1];
  int slot = 1; // where the new game will be written

  TitleMenu() {
    plane = Plane::HUD;
    pauses = false;
    darkness = 0;
    window = &root.add(C::MIDDLE);
    Control &column = window->add(C::COLUMN);
    column.gap = 18;
    name_area = &column.add(C::CANVAS);
    name_area->least = {900, 200};
    // Drawn at double size, so half the control's width is passed. art is still null here and must
    // be set before the first drawing.
    name_area->draw = [this](Draw &d, Control &c) {
      draw_title_name(d.place({}, 0, {2, 2}), std::floor(c.rect.w / 2), art->t);
    };
    panel = &column.add(C::COLUMN);
    panel->across = CENTRE;
    panel->gap = 10;
    heading = &UI_THEME::heading(*panel, "");
    body = &panel->add(C::COLUMN);
    body->gap = 10;
    foot = &UI_THEME::label(*panel, "", DIM);
    foot->align = Ink::CENTRE;
    Control &version = UI_THEME::label(root, std::string("v") + GAME_VERSION);
    version.anchor = Anchor::point(0, 1, {14, -14}); // in the other corner burns a world
    version.alpha = .45f;
  }
  void settle() override { appear("main"); }
  const Page *find(const std::string &key) const override { return ::row<TitlePage>(key); }
  void dress(const Page &p) override {
    bool menu = page == "main";
    name_area->visible = page != "create";
    name_area->least.y = menu ? 200 : 150; // three saves need the room
    heading->visible = foot->visible = !menu;
    heading->icon = UI_THEME::heading_texture(p.title);
    panel->own.frame = menu ? nullptr : UI_THEME::box("window");
    panel->margin = menu ? Margins() : Margins(28, 14);
  }
  void back() override {
    if (page == "main") return;
    // Dropping the focus first lets the field's unfocused handler store the text in typed while
    // the field still stands.
    grab(nullptr); // a name that was begun is kept
    show("main");
  }
  bool early(const Event &e) override {
    if (e.kind != Event::BUTTON || !e.down || !focus() || focus()->kind != C::FIELD) return PageHost::early(e);
    // Leaves the name field for Suggest, the control after it. If the field is still in the list,
    // the comparison gives index 1; if the change to a pad has already made it unfocusable,
    // Suggest comes first and the index is 0.
    std::vector<Control *> all = focusables(*body);
    grab(all[all[0] == focus()]); // a pad has no letters, but there are names to choose from
    beware();
    return true;
  }
  bool input(const Event &e) override {
    if (!pause_menu().page.empty()) return false;         // the options lie over it
    // Start is rewritten as the bottom button and sent through event() again, so it acts on
    // whatever has the focus. On "create" the focus is first moved to Begin, wherever it was
    // before.
    bool start = e.is("menu_back") && !e.is("ui_cancel"); // of a pad: it goes on here, not back
    if (start && (page == "main" || page == "create")) {
      if (page == "create") grab(begins);
      Event a = e;
      a.code = PAD_BOTTOM;
      return event(a);
    }
    return page != "main" && PageHost::input(e);
  }
};
// An unchecked cast, so the pages below must be shown by a TitleMenu. That holds as long as its
// find() is what looks them up.
TitleMenu &menu(PageHost &p) { return static_cast<TitleMenu &>(p); }

void main_page(PageHost &p) {
  Control &column = p.into->add(C::COLUMN);
  column.across = CENTRE;
  column.gap = 10;
  auto entry = [&](const char *text, const char *icon, std::function<void()> press) -> Control & {
    Control &b = column.add(C::BUTTON, text, std::move(press));
    b.icon = UI_ART::icon(icon);
    b.least = {340, 44};
    b.align = Ink::LEFT;
    return b;
  };
  // The focus waits where the player comes back from.
  auto waits = [&](Control &b, std::initializer_list<std::string_view> beyond) {
    if (std::find(beyond.begin(), beyond.end(), p.came_from) != beyond.end()) p.first = &b;
  };
  auto all = game_slots();
  // Slots count from 1 and 0 means that there is none, so the number serves both as the test and
  // as the index into game_slots().
  if (int last = latest_slot()) {
    GameState::Slot s = all[size_t(last)];
    entry("Continue", "resume", [&p, last] {
      if (!load_game(last)) p.show("load");
    }).tip = format("%s, %s", {s.name, s.place});
  }
  // A damaged save counts too: the load page is where it can be deleted.
  if (std::any_of(all.begin(), all.end(), [](auto &s) { return s.used || s.damaged; }))
    waits(entry("Load Game", "disk", [&p] { p.show("load"), p.beware(); }), {"load"});
  Control &fresh = entry("New Game", "book", [&p] {
    // 0 means that no slot is free; the replace page then puts a real number here before it goes
    // on to "create".
    menu(p).slot = free_slot();
    p.show(menu(p).slot ? "create" : "replace");
    p.beware();
  });
  waits(fresh, {"create", "replace"});
  if (under_test) entry("Jump to Space (testing)", "jump_core", quick_start_space);
  Control &options = entry("Options", "cog", [] { pause_menu().open_options(); });
  // options is a reference, so the handler holds the button itself and not a local of this
  // function, which has long returned when the menu closes.
  pause_menu().closed.on(options, [&] { options.ui()->grab(&options); });
  entry("Quit", "quit", [] { quit(); });
}

// --- The saves

Canvas paint_face(const int *k) { // skin, hair, style; nothing for an empty slot
  Canvas tile(22, 20);
  tile.rect(0, 0, 22, 20, "#0c1020");
  if (k[0]) {
    Image who = PIXEL::front({},
      {.hero = true,
        .suit = "#d8dce4",
        .skin = unpack(k[0]),
        .hair = unpack(k[1]),
        .style = ART::HAIR_STYLES[k[2]].style})
                  .image();
    int top = who.h, left = who.w, right = 0;
    for (int y = 0; y < who.h; y++)
      for (int x = 0; x < who.w; x++)
        if (who.get(x, y).a) top = min(top, y), left = min(left, x), right = max(right, x);
    // Centres what can be seen of the figure and puts its top just under the frame: with left 10
    // and right 21 it is 12 wide, and (22 - 12) / 2 - 10 = -5 moves column 10 to column 5.
    tile.put(Canvas(who), (22 - (right - left + 1)) / 2 - left, 1 - top);
  }
  Color edge = "#3a3428";
  tile.rect(0, 0, 22, 1, edge).rect(0, 19, 22, 1, edge).rect(0, 0, 1, 20, edge).rect(21, 0, 1, 20, edge);
  return Canvas(paint(66, 60, [&](int x, int y) { return tile.get_px(x / 3, y / 3); }));
}
Texture face(const GameState::Slot &s) {
  if (!s.used) return sprite("slot_face", {0, 0, 0}, paint_face);
  // The painter takes whole numbers, so the style is passed as its place in HAIR_STYLES. One that
  // isn't found there stays 0, the first.
  int style = 0;
  for (int i = 0; i < int(std::size(ART::HAIR_STYLES)); i++)
    if (s.look("style", "short") == ART::HAIR_STYLES[i].style) style = i;
  return sprite(
    "slot_face", {pack(s.look("skin", Color("#e8b890"))), pack(s.look("hair", Color("#5a3a22"))), style}, paint_face);
}

void slots(PageHost &p, bool replacing) {
  if (replacing) p.text("All three saves are in use. Pick one to replace.", MILD);
  auto all = game_slots();
  for (int i = 1; i <= SAVE_SLOTS; i++) {
    const GameState::Slot &s = all[size_t(i)];
    std::string name = format("Slot %d   %s", {i, s.used ? s.name : s.damaged ? "Damaged" : "Empty"}), again;
    if (s.ng > 0) again = s.ng > 1 ? format("   New Game+ %d", {s.ng}) : "   New Game+";
    std::string saved = replace(s.saved, "T", " ").substr(0, 16);
    Card card{.icon = face(s), .title = name + again, .beside = true};
    if (s.used)
      card.lines = {
        {format("Level %d,  %s,  %s played,  %s", {s.level, s.place, play_time_text(s.time), saved}), MILD}};
    if (s.damaged) card.lines = {{"This game can't be read any more.", BAD}};
    std::string whose = s.used ? format("%s's game", {s.name}) : "The damaged game";
    // The press itself loses nothing: it notes the slot and goes on to "create", and the slot
    // reaches start_new_game() with Begin. Turning back before that leaves the old save alone.
    if (replacing)
      card.actions = {{.text = "Replace",
        .act = [&p, i] { menu(p).slot = i, p.show("create"), p.beware(); },
        .sure = "Sure?",
        .loses = whose + " will be lost once the new one begins."}};
    else {
      // Load is barred unless the slot is used, while Delete also takes a damaged one, so that the
      // slot can be cleared.
      card.actions = {{.text = "Load", .act = [&p, i] { load_game(i); }, .barred = !s.used, .costs = true},
        {.text = "Delete",
          .act =
            [&p, i] {
              delete_game(i);
              if (!latest_slot()) p.show("main");
            },
          .sure = "Sure?",
          .loses = whose + " will be lost.",
          .barred = !s.used && !s.damaged}};
      if (s.finished)
        card.actions.push_back({.text = "New Game+",
          .act = [i] { start_new_game_plus(i); },
          .sure = "Sure?",
          .loses = "The story begins again here. Level and relics stay, ship and credits don't."});
    }
    p.card(card).least.x = 860;
  }
  p.back_button();
}

// --- Who are you?

constexpr std::string_view NAMES[] = {
  "Runa", "Brann", "Sunniva", "Joren", "Ylva", "Tarn", "Solveig", "Ansgar", "Yrsa", "Ravn", "Signe", "Torve"};

struct Figures { // three views of the explorer, on plinths
  static constexpr double FEET = 112, APART = 110, TALL = 122;
  static void draw(Draw &d, Control &c, const TitleMenu &m) {
    double t = m.art->t, mid = c.rect.w / 2;
    Look look{.hero = true, .skin = m.skin, .hair = m.hair, .style = m.style}, airless = look;
    airless.helmet = true, airless.pack_light = "#5fd8ff";
    Pose pose{.bob = std::sin(2.6 * t) > .4 ? 1. : 0, .aim = {1, 0}, .eye = blink(t, 3.4, 3.27) ? "closed" : "open"};
    Pose runs = ART::run_pose(9 * t, 1, pose);
    runs.hair = {-3.5, .8 * std::sin(18 * t)};
    for (int i : {-1, 0, 1}) {
      double x = std::round(mid + APART * i);
      // place() without arguments first drops the threefold scale left by the figure before, else
      // this plinth would be drawn enlarged.
      d.place().rect({x - 33, FEET, 66, 3}, fade(GLEAM, .08)).rect({x - 27, FEET - 3, 54, 9}, fade(GLEAM, .08));
      d.rect({x - 18, FEET - 3, 36, 6}, fade(GLEAM, .1));
      Texture who = i == 0 ? PIXEL::frame(runs, look) : PIXEL::front(pose, i < 0 ? look : airless);
      d.place({x, 64}, 0, {i > 0 ? -3 : 3, 3}).pic(who, PIXEL::OFFSET);
    }
    d.place();
  }
  static void sparkle(PageHost &p, Control &area, Color c) {
    Rect at = area.in_view();
    for (int i : {-1, 0, 1})
      PFX::burst(p, {at.centre().x + APART * i, at.y + 60},
        {.tex = "mote",
          .amount = 8,
          .lifetime = .8,
          .rect = {18, 30},
          .spread = 15,
          .speed = {20, 50},
          .scale = 2,
          .colors = {"#ffffff", lighten(c, .4), c, fade(c, .3)},
          .add = true});
  }
};

void create(PageHost &p) {
  TitleMenu &m = menu(p);
  p.into->gap = 6;
  Control &called = p.into->add(C::ROW), &name = called.add(C::FIELD);
  called.gap = 10;
  called.across = CENTRE;
  name.hint = "Your character's name";
  name.text = m.typed;
  name.least = {380, 40};
  name.align = Ink::CENTRE;
  // With a pad the field can't take the focus, as there would be nothing to type with. This runs
  // once now and again whenever the controls change.
  auto typeable = [&name] { name.focusable = !Controls::pad(); };
  Controls::changed.on(name, typeable);
  typeable();
  called.add(C::BUTTON, "Suggest", [&] {
    // Steps to the name after the typed one: "Runa" gives "Brann". The last name gives "Runa"
    // again, and so does one that isn't in the list, for which find returns the end.
    auto at = std::find(std::begin(NAMES), std::end(NAMES), m.typed);
    name.text = m.typed = at < std::end(NAMES) - 1 ? at[1] : NAMES[0];
  });
  // The handlers below keep their own copies of this, since they run after create() has returned.
  // It reads the TitleMenu at the moment of the press, and an empty name is passed on as it is.
  auto begin = [&m] {
    start_new_game(m.typed, Value::dict({{"hair", m.hair}, {"skin", m.skin}, {"style", m.style}}), m.slot);
  };
  name.unfocused = [&] { m.typed = name.text; };
  name.entered = [&m, begin](const std::string &text) { m.typed = text, begin(); };

  Control &area = p.into->add(C::CANVAS);
  area.least = {640, Figures::TALL + 6};
  area.draw = [&m](Draw &d, Control &c) { Figures::draw(d, c, m); };

  auto swatches = [&](const char *title, auto &colors, Color &mine) {
    UI_THEME::label(*p.into, title).across = CENTRE;
    p.row([&] {
      for (Color c : colors) {
        Control &s = p.into->add(C::CANVAS);
        s.least = {36, 36};
        s.focusable = true;
        s.tag = title + hex(c);
        // c is copied, as it ends with each turn of the loop. mine, area and p are references to
        // things outside this function, so the handler reaches those and not dead locals. The
        // figures read the TitleMenu at each drawing and need no word of the change.
        s.press = [&, c] { mine = c, Figures::sparkle(p, area, c); };
        s.draw = [&mine, c](Draw &d, Control &s) {
          Rect r{{}, s.rect.size()};
          if (mine == c) d.rect(r.grow(4), INK).rect(r.grow(3), GOLD);
          d.rect(r, INK).rect(r.grow(-2), c);
        };
      }
    });
  };
  swatches("Hair colour", ART::HAIR_COLORS, m.hair);
  std::vector<Choice> styles, levels;
  for (auto &s : ART::HAIR_STYLES) styles.push_back({s.style, s.name});
  p.choice_row(
    styles, m.style, [&](const std::string &id) { m.style = id, Figures::sparkle(p, area, GOLD); }, {100, 34});
  swatches("Skin tone", ART::SKIN_COLORS, m.skin);
  Control &note = UI_THEME::label(
    *p.into, "Your suit takes the colour of the weapon you carry. The helmet goes on where there's no air.", DIM);
  note.cut = C::WRAP;
  note.align = Ink::CENTRE;

  UI_THEME::label(*p.into, "Difficulty").across = CENTRE;
  for (const Difficulty &d : DIFFICULTIES) levels.push_back({d.id, d.name});
  p.choice_row(levels, difficulty,
    [](const std::string &id) {
      // Unlike the looks, this is set and stored at once, so going back to the main page doesn't
      // undo it.
      difficulty = id;
      Options::set_value("difficulty", id);
    },
    {100, 36});
  auto told = [](const Difficulty &d) {
    return d.about + std::string("  ") + Controls::pick("(F2 changes it in game)", "(Options changes it in game)");
  };
  Control &about = UI_THEME::label(*p.into, told(difficulty_info()), DIM);
  about.align = Ink::CENTRE;
  for (const Difficulty &d : DIFFICULTIES) about.least.x = max(about.least.x, text_width(told(d))); // the window stays
  p.row(
    [&] {
      p.back_button();
      Control &go = p.into->add(C::BUTTON, "Begin", begin);
      go.icon = UI_ART::icon("resume");
      go.least = {220, 42};
      go.own.text = Color("#ffe8a8");
      m.begins = &go;
    },
    16);
  // The name field, or Suggest when a pad has made the field unfocusable. The list is asked for
  // last, when the controls are all in place.
  p.first = p.focusables(*p.into)[0];
}

// The keys are also written in dress(), input(), the lists for waits and the calls of show(), so
// one can't be renamed here alone.
const Rows<TitlePage> pages{{{"main", "Skarnveldur", "title", main_page}},
  {{"load", "Load game", "disk", [](PageHost &p) { slots(p, false); }}},
  {{"replace", "Replace a save", "disk", [](PageHost &p) { slots(p, true); }}},
  {{"create", "Who are you?", "book", create}}};

struct Title : Node {
  void enter() override {
    Audio::music("title", 2);
    // The art is made before the menu, which keeps a plain pointer to it and reads its clock for
    // the name and the figures.
    TitleArt &art = add<TitleArt>([](TitleArt &a) { a.plane = Plane::SKY; });
    add<TitleMenu>([&](TitleMenu &m) { m.art = &art; });
  }
};
const Rows<Scene> here{{TITLE_SCENE, [] { return std::unique_ptr<Node>(make<Title>()); }}};
} // namespace
