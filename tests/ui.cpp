/*
 * Tests the controls of the UI by building small trees of them, sending raw input events and
 * reading back rects, focus and recorded texts. Most cases make a Page, whose root hangs in the
 * global tree; the two that look at a running picture start an App and step it instead. Rects are
 * filled in by layout, so a test changes a control, has it laid out and only then checks numbers.
 * A child's rect is relative to its parent, while in_view gives the place in the view, where mouse
 * events are aimed.
 */
#include "engine/ui/ui.hpp"
#include "engine/app.hpp"
#include "engine/core/core.hpp"
#include "game/services/planes.hpp"
#include <doctest/doctest.h>

namespace {
using C = Control;
struct Page { // a root of its own for each test, and what a hand does to it
  UiRoot &ui = tree.root.add<UiRoot>();
  Control &root = ui.root;
  // Tree and held keys are global, so what one test leaves would reach the next. The whole tree
  // goes, not just this root: where a test has two Pages, the first to be destroyed takes both
  // roots down.
  ~Page() {
    tree.clear();
    input::release_all();
  }
  // The key stays down until release is called; only run lets time pass for it to repeat.
  static void hold(int code) { input::send({.kind = Event::KEY, .code = code, .down = true}); }
  static void release(int code) { input::send({.kind = Event::KEY, .code = code}); }
  static void key(int code) { hold(code), release(code); }
  static void mouse(Vec2 at, bool down) {
    input::send({.kind = Event::MOUSE, .code = MOUSE_LEFT, .down = down, .at = at});
  }
  // The place is read again for the release, so the control has to outlive the press. An action
  // that removes it may run on the release, as both arguments are known by then.
  static void click(const Control &c) { mouse(c.in_view().centre(), true), mouse(c.in_view().centre(), false); }
  // Rounded to whole steps, 60 to the second: .05 gives 3. Cutting off instead could lose a step
  // where the product falls just under a whole number.
  static void run(double secs) {
    for (int i = int(std::lround(secs * 60)); i > 0; i--) tree.advance(STEP);
  }
  // A focused control without a text gives an empty string, so "nobody" means that there is no
  // focus at all.
  std::string focus() const { return ui.focus() ? ui.focus()->text : "nobody"; }
};
} // namespace

TEST_CASE("a wrapped text in a list that just needs its bar makes room for it at once") {
  Page p;
  Control &list = p.root.add(C::SCROLL), &text = list.add(C::LABEL, "One two three four five six seven eight nine ten");
  text.cut = C::WRAP;
  list.rect = {100, 100, 300, 0};
  p.ui.layout();
  // What the content asks for is the border between the two cases: at this height no bar is
  // needed, at one less it is.
  double all = list.range;
  for (double h : {all, all - 1}) { // fits exactly; one pixel short
    list.rect.h = h;
    p.ui.layout();
    bool bar = list.range > list.page;
    CHECK(bar == (h < all));
    // The right edge counts from the list's own left, so the 100 at which the list stands does not
    // come in.
    CHECK(text.rect.right() == 300 - list.margin.right - (bar ? list.look().bar_width : 0));
    // Measured afresh at the width the text has now. A height kept from before the bar came or
    // went would differ, and there is just one layout in which to put it right.
    CHECK(text.rect.h == text_size(text.text, {.width = text.rect.w, .wrap = true, .gap = list.look().line_gap}).y);
  }
}

TEST_CASE("equal shares are equal whatever their texts, and leave the others what they need") {
  Page p;
  Control &row = p.root.add(C::ROW);
  row.rect.w = 700;
  row.gap = 10;
  Control &a = row.add(C::LABEL, "Short"), &icon = row.add(C::CANVAS), &b = row.add(C::LABEL, std::string(300, 'W'));
  a.grow_across = b.grow_across = true;
  b.cut = C::CUT;
  icon.least = {80, 20};
  // 700 less two gaps of 10 and the icon's 80 leaves 600, so 300 for each that grows. The icon
  // then starts at 300 + 10. The 300 letters of b do not count as a need, because it may be cut.
  p.ui.layout();
  CHECK(a.rect.w == 300);
  CHECK(b.rect.w == 300);
  CHECK(icon.rect.x == 310);
  Control &wide = b.add(C::CANVAS); // what cannot be cut comes first
  wide.least.x = 10;
  // More than an equal share: a takes its 400 of the 600 and b gets the other 200, which is still
  // enough for the 10 inside it.
  a.least.x = 400;
  p.ui.layout();
  CHECK(a.rect.w == 400);
  CHECK(b.rect.w == 200);
}

TEST_CASE("a window in the middle is as large as its content, but not larger than the view") {
  Page p;
  Control &middle = p.root.add(C::MIDDLE), &window = middle.add(C::PANEL);
  middle.margin.bottom = 92;
  window.own.frame = std::make_shared<BoxFrame>(BoxFrame{.inner = {24, 20}});
  Control &grid = window.add(C::GRID), &text = window.add(C::LABEL);
  grid.columns = 2, grid.gap = 6, grid.gap_down = 8;
  // Filled row by row: the columns are 60 and 100 wide, the rows 20 and 30 high. That makes 60 + 6
  // + 100 = 166 by 20 + 8 + 30 = 58, and puts the fourth cell at 66, 28. Its canvas asks for 50
  // but is stretched to the column's 100.
  for (Vec2 size : {Vec2{40, 20}, {100, 10}, {60, 10}, {50, 30}}) grid.add(C::CANVAS).least = size;
  p.ui.layout();
  CHECK(grid.rect == Rect{24, 20, 166, 58});
  CHECK(grid.children()[3]->rect == Rect{66, 28, 100, 30});
  CHECK(window.in_view().centre().x == VIEW.x / 2);
  // The margin of 92 at the bottom moves the middle up by half of that; the tolerance allows for
  // rounding to whole pixels.
  CHECK(window.in_view().centre().y == doctest::Approx((VIEW.y - 92) / 2).epsilon(.01));
  // Neither cut nor wrapped, this text asks for more than the view has, so the window has to stop
  // at the view's width.
  text.text = std::string(900, 'W');
  p.ui.layout();
  CHECK(window.rect.w == VIEW.x);
}

TEST_CASE("lists and wrapped texts take what is left without being told") {
  Page p;
  Control &window = p.root.add(C::PANEL), &body = window.add(C::COLUMN), &row = body.add(C::ROW);
  window.own.frame = std::make_shared<BoxFrame>();
  window.least = {600, 400};
  Control &side = row.add(C::CANVAS), &card = row.add(C::PANEL), &foot = body.add(C::CANVAS);
  side.least = {90, 50}, foot.least = {0, 30};
  card.own.frame = window.own.frame;
  // Nothing here is told to grow. The list inside makes the card, and the row round it, take what
  // the others leave: with gaps of 4, the card is 600 - 90 - 4 = 506 wide and 400 - 30 - 4 = 366
  // high.
  card.add(C::SCROLL).add(C::LABEL, "One two three").cut = C::WRAP;
  p.ui.layout();
  CHECK(card.rect == Rect{94, 0, 506, 366});
  CHECK(foot.rect == Rect{0, 370, 600, 30});
}

TEST_CASE("anchors and rects place what nobody lines up") {
  Page p;
  Control &box = p.root.add(C::CANVAS), &in = box.add(C::CANVAS);
  box.rect = {100, 50, 200, 100};
  in.least = {30, 20};
  struct Case {
    std::optional<Anchor> anchor;
    Rect at;
  };
  // Without an anchor the place stays and the size comes from least. Full with margins gives 200 -
  // 1 - 3 by 100 - 2 - 4. The point 1, 1 puts the far corner at the box's, then moves it: 200 - 30
  // - 8 = 162 and 100 - 20 - 9 = 71. The last one spans the width but is centred on half the
  // height: 50 - 10 = 40.
  for (Case c : {Case{{}, {5, 6, 30, 20}}, {Anchor::full(), {0, 0, 200, 100}},
         {Anchor::full({1, 2, 3, 4}), {1, 2, 196, 94}}, {Anchor::point(1, 1, {-8, -9}), {162, 71, 30, 20}},
         {Anchor::point(.5, 0), {85, 0, 30, 20}}, {Anchor{0, .5, 1, .5, {}}, {0, 40, 200, 20}}}) {
    in.anchor = c.anchor;
    // Layout writes its result into rect, so without this each case would start from the one
    // before.
    in.rect = {5, 6, 0, 0};
    p.ui.layout();
    CHECK(in.rect == c.at);
  }
}

TEST_CASE("arrows skip what is hidden or disabled, and never leave their window") {
  Page other, p;
  // Far to the right on another root: it would be next in line after "right" if arrows looked
  // beyond their own root.
  other.root.add(C::BUTTON, "elsewhere").rect.x = 900;
  Control &row = p.root.add(C::ROW);
  row.add(C::BUTTON, "left");
  row.add(C::BUTTON, "hidden").visible = false;
  row.add(C::BUTTON, "disabled").disabled = true;
  row.add(C::BUTTON, "right");
  p.key(KEY_RIGHT);
  CHECK(p.focus() == "nobody"); // nobody gives it to whoever comes first
  p.ui.grab(row.children()[0].get());
  // The first press jumps over the hidden and the disabled one; the second finds nothing further
  // and has to leave the focus where it is.
  for (int i = 0; i < 2; i++) {
    p.key(KEY_RIGHT);
    CHECK(p.focus() == "right");
  }
  row.children()[3]->disabled = true;
  CHECK(p.focus() == "right"); // it stays until it moves on
  p.key(KEY_LEFT);
  CHECK(p.focus() == "left");
}

TEST_CASE("arrows lead down past a list that only stands beside the focus") {
  Page p;
  Control &window = p.root.add(C::COLUMN), &row = window.add(C::ROW), &list = row.add(C::COLUMN);
  // Three buttons make the list reach further down than the lone tab beside it, so a search by
  // height alone would land in the list.
  for (const char *service : {"land", "trade", "jobs"}) list.add(C::BUTTON, service);
  Control &tab = row.add(C::COLUMN).add(C::BUTTON, "tab");
  window.add(C::BUTTON, "leave");
  p.ui.grab(&tab);
  p.key(KEY_DOWN);
  CHECK(p.focus() == "leave");
}

TEST_CASE("left and right lead straight out of a page, and into a menu or tabs at what is chosen there") {
  Page p;
  Control &row = p.root.add(C::ROW), &menu = row.add(C::COLUMN), &page = row.add(C::COLUMN), &tabs = page.add(C::ROW),
          &list = page.add(C::SCROLL);
  // One side of the comparison is a std::string, so the letters are compared and not two
  // addresses.
  for (const char *service : {"land", "trade", "jobs"})
    menu.add(C::BUTTON, service).on = service == std::string("trade");
  for (const char *tab : {"sell", "gear"}) tabs.add(C::BUTTON, tab).on = tab == std::string("gear");
  list.grow_down = true;
  for (int i = 0; i < 4; i++) {
    Control &card = list.add(C::ROW);
    card.add(C::CANVAS).least = {300, 40};
    card.add(C::BUTTON, "buy " + std::to_string(i));
  }
  struct Case {
    const char *from;
    int key;
    const char *to;
  };
  // "trade" and "gear" are the ones with on set. The lower cards lie nearer to other entries than
  // to "trade", and from "buy 0" the way up could as well end at "sell"; what is chosen wins over
  // what is near.
  for (Case c : {Case{"buy 0", KEY_LEFT, "trade"}, {"buy 3", KEY_LEFT, "trade"}, {"buy 3", KEY_RIGHT, "buy 3"},
         {"buy 0", KEY_UP, "gear"}, {"land", KEY_RIGHT, "gear"}, {"sell", KEY_RIGHT, "gear"}}) {
    CAPTURE(std::string(c.from));
    // The text serves as the name here, so each button needs one of its own.
    for (Control *b : p.ui.focusables(p.root))
      if (b->text == c.from) p.ui.grab(b);
    p.key(c.key);
    CHECK(p.focus() == c.to);
  }
}

TEST_CASE("a press may take its own button away and build a new page") {
  Page p;
  int ticks = 0;
  // Runs inside the press of the very button that clear destroys, so the UI must not touch that
  // button once the press returns. The timer belongs to the new button and has to end with it.
  std::function<void()> build = [&] {
    p.root.clear();
    Control &b = p.root.add(C::BUTTON, "again", build);
    after(b, .1, [&] { ticks++; });
  };
  build();
  for (bool by_mouse : {false, true}) {
    Control *old = p.root.children()[0].get();
    p.ui.grab(old);
    by_mouse ? p.click(*old) : p.key(KEY_ENTER);
    CHECK(p.focus() == "nobody");
    CHECK(p.root.children().size() == 1);
    CHECK(p.root.children()[0].get() != old);
    // Half the timer's .1 seconds: the button of each round is replaced, or the loop ends, before
    // its tick is due.
    p.run(.05);
  }
  p.run(.2);
  CHECK(ticks == 1); // only the last page's button lived to see it
}

TEST_CASE("keys act on the press, the mouse on its release inside") {
  Page p;
  std::string got;
  // One hook hears of a new focus, the other of a press. They write into a local string, so they
  // are emptied again at the end of the test.
  ui_hooks = {
    [&](const Control &c) { got += "focus " + c.text + ", "; }, [&](const Control &c) { got += c.text + ", "; }};
  Control &b = p.root.add(C::BUTTON, "Save");
  b.press = [&] { b.text = "Saved"; };
  p.ui.layout();
  Vec2 in = b.in_view().centre(), out{900, 600};
  p.mouse(in, true);
  CHECK(got == "focus Save, ");
  p.mouse(out, false);
  CHECK(got == "focus Save, ");
  // The focus is there already and is not told again. The press is told before the button's own
  // action runs, or the text would read "Saved" here, too.
  p.click(b);
  p.hold(KEY_ENTER);
  // A repeat of a held Enter must not press again, so "Saved" comes once.
  input::send({.kind = Event::KEY, .code = KEY_ENTER, .down = true, .repeat = true});
  b.disabled = true;
  p.click(b);
  p.key(KEY_ENTER);
  CHECK(got == "focus Save, Save, Saved, ");
  ui_hooks = {};
}

TEST_CASE("a direction that is held goes on, and ends with the key") {
  Page p;
  Control &column = p.root.add(C::COLUMN);
  for (int i = 0; i < 9; i++) column.add(C::BUTTON, std::to_string(i));
  p.ui.grab(column.children()[0].get());
  p.hold(KEY_DOWN);
  // The first move comes with the key itself. After .3 seconds no repeat has come yet; by .6 there
  // have been three.
  p.run(.3);
  CHECK(p.focus() == "1");
  p.run(.3);
  CHECK(p.focus() == "4");
  p.release(KEY_DOWN);
  p.run(.5);
  CHECK(p.focus() == "4");
}

TEST_CASE("a slider goes by notches, by keys and by mouse, and tells only of the player's moves") {
  Page p;
  std::string got;
  Control &s = p.root.add(C::SLIDER);
  s.changed = [&](double v) { got += number(v) + " "; };
  // Set by code, so changed is not called, and 90 is missing from what is recorded.
  s.value = 90;
  p.ui.grab(&s);
  p.ui.layout();
  // The third press finds the slider at its top: nothing changes and nothing is told.
  for (int i = 0; i < 3; i++) p.key(KEY_RIGHT);
  CHECK(got == "95 100 ");
  Rect at = s.in_view();
  p.mouse(at.centre(), true);
  // Far below the slider and left of it: the drag goes on outside, and the value stops at 0. The
  // release at the same place changes nothing more.
  input::send({.kind = Event::MOVE, .at = {at.x - 50, 500}});
  p.mouse({at.x - 50, 500}, false);
  CHECK(got == "95 100 50 0 ");
}

TEST_CASE("a list shows the focus, and is read to its end before the focus leaves it") {
  Page p;
  Control &column = p.root.add(C::COLUMN), &list = column.add(C::SCROLL);
  column.rect = {0, 0, 400, 300};
  list.grow_down = true;
  for (int i = 0; i < 20; i++) list.add(C::BUTTON, std::to_string(i));
  // No button in it can take the focus, so the list has to be scrolled through it press by press.
  list.add(C::CANVAS).least.y = 600;
  column.add(C::BUTTON, "Back");
  p.ui.grab(list.children()[0].get());
  auto shows = [&](const Control &c) {
    Rect r = c.in_view(), all = list.in_view();
    return r.y >= all.y && r.bottom() <= all.bottom();
  };
  for (int i = 1; i < 20; i++) {
    p.key(KEY_DOWN);
    p.ui.layout();
    CHECK(p.focus() == std::to_string(i));
    CHECK(shows(*p.ui.focus()));
  }
  double end = list.range - list.page;
  // Gives up after 20 presses, so a focus that is stuck fails a check and does not hang the test.
  // The layout after each press brings the rects up to date for the next.
  auto read = [&](int key, const char *until) {
    int presses = 0;
    for (; p.focus() != until && presses < 20; presses++) p.key(key), p.ui.layout();
    return presses;
  };
  CHECK(read(KEY_DOWN, "Back") > 3);
  CHECK(list.value == end);
  p.key(KEY_UP); // the buttons are far up: the way to them is read, too
  CHECK(p.focus() == "Back");
  CHECK(list.value < end);
  p.key(KEY_DOWN);
  CHECK(list.value == end);
  CHECK(read(KEY_UP, "19") > 3);
  // Far more than the list has, so it stops at the top.
  input::send({.kind = Event::WHEEL, .value = 1000, .at = list.in_view().centre()}); // over a button
  CHECK(list.value == 0);
  CHECK(shows(*p.ui.focus())); // it has come to lie under the mouse
  // The list is still at its top, and this puts the focus on the twentieth button, which is out of
  // view.
  p.ui.grab(list.children()[19].get(), false);
  std::string pressed;
  list.children()[19]->press = [&] { pressed = "unseen"; };
  p.ui.layout();
  p.key(KEY_ENTER);
  CHECK(pressed == ""); // it shows itself first
  p.ui.layout();
  CHECK(shows(*p.ui.focus()));
}

TEST_CASE("what is typed into a field reaches nobody else") {
  Page p;
  input::add("test_jump", {KEY_K});
  std::string entered;
  Control &f = p.root.add(C::FIELD);
  // Counts letters, not bytes: the name has 6 letters in 8 bytes, and only the "x" is turned away.
  f.most = 6;
  f.entered = [&](const std::string &text) { entered = text; };
  p.ui.grab(&f);
  p.hold(KEY_K);
  CHECK(!input::held("test_jump"));
  p.release(KEY_K);
  for (const char *s : {"S", "ó", "lrún", "x"}) input::send({.kind = Event::TEXT, .text = s});
  CHECK(f.text == "Sólrún");
  // Two steps left stand before the "ú", so Backspace takes the "r"; Home and Delete take the "S".
  // The "T" then goes in at the front. Stepping by bytes would break a letter in two.
  for (int k : {KEY_LEFT, KEY_LEFT, KEY_BACKSPACE, KEY_HOME, KEY_DELETE}) p.key(k);
  input::send({.kind = Event::TEXT, .text = "T"});
  p.key(KEY_ENTER);
  CHECK(entered == "Tólún");
}

TEST_CASE("a window keeps keys and mouse from what lies under it") {
  Page p;
  std::string got;
  // The name is captured by value, as the parameter is gone when the button is pressed; got
  // outlives the buttons' use and is shared.
  auto button = [&](UiRoot &ui, const char *name) -> Control & {
    Control &b = ui.root.add(C::BUTTON, name, [&got, name] { got += name; });
    b.least = {200, 40};
    return b;
  };
  Control &below = button(p.ui, "below");
  p.ui.grab(&below);
  UiRoot &window = tree.root.add<UiRoot>([](UiRoot &u) { u.plane = Plane::PAUSE; });
  // Covers the whole view, so a click at the place of "below" meets this and not the button under
  // it.
  Control &dim = window.root.add(C::COLOUR);
  dim.anchor = Anchor::full();
  Control &above = button(window, "above");
  above.rect.y = 100;
  p.ui.layout();
  window.layout();
  p.click(below);
  p.key(KEY_ENTER); // nobody has the window's focus yet
  CHECK(got == "");
  p.click(above);
  CHECK(got == "above");
  // The lower root has kept its focus all the while, and gets the keys back as soon as the window
  // is hidden.
  window.visible = false;
  p.key(KEY_ENTER);
  CHECK(got == "abovebelow");
}

TEST_CASE("only what shows is drawn, the focus over its neighbours, and a refusal over everything") {
  App app;
  UiRoot &ui = tree.root.add<UiRoot>([](UiRoot &u) { u.plane = Plane::PAUSE; });
  Control &list = ui.root.add(C::SCROLL);
  // The first two buttons of 40 fit into 84; the other two lie wholly below and must not be drawn.
  list.rect = {100, 100, 300, 84};
  for (const char *name : {"first", "second", "third", "last"}) list.add(C::BUTTON, name).least.y = 40;
  Control &second = *list.children()[1];
  second.disabled = true;
  second.tip = "You have no credits.";
  ui.grab(list.children()[0].get());
  auto texts = [&] {
    std::string all;
    for (auto &drawn : app.drawn()) all += drawn.text.empty() ? "" : drawn.text + ", ";
    return all;
  };
  app.steps(1);
  CHECK(texts() == "first, second, ");
  // The frame of the focus comes last of all that is drawn and has no text, so texts leaves it
  // out.
  Rect focus = app.drawn().back().bounds, button = list.children()[0]->in_view();
  CHECK(focus == button.grow(4));
  input::send({.kind = Event::MOVE, .at = second.in_view().centre()});
  // The tip of a disabled button waits: nothing after .4 seconds under the mouse, there by .6.
  app.run(.4);
  CHECK(texts() == "first, second, ");
  app.run(.2);
  CHECK(texts() == "first, second, You have no credits., ");
}

TEST_CASE("who comes to a button sees the whole card, and what its last line says of the price") {
  App app;
  UiRoot &ui = tree.root.add<UiRoot>();
  Control &list = ui.root.add(C::SCROLL), *last = nullptr;
  list.rect = {100, 100, 300, 200};
  for (int i = 0; i < 3; i++) {
    Control &card = list.add(C::ROW);
    // A card nearly fills the list's 200. Scrolling just far enough for the button could leave the
    // end of its card outside, so the card's bottom is checked as well as the button's top.
    card.least.y = 180;
    (last = &card.add(C::BUTTON, "Buy"))->down = BEGIN;
  }
  ui.grab(last);
  app.steps(1);
  CHECK(last->parent()->in_view().bottom() <= list.in_view().bottom());
  CHECK(last->in_view().y >= list.in_view().y);
}

TEST_CASE("coloured text breaks at blanks alone, pictures in its lines") {
  Page p;
  Control &c = p.root.add(C::RUNS);
  c.cut = C::WRAP;
  c.runs = {{"Press "}, {.pic = Texture(Image(26, 26))}, {"/[b] to "}, {"fly"}, {"\nnow"}};
  double high = line_height(), together = 26 + text_width("/[b]") + 2;
  // One pixel short of "Press ", the picture and the word after it. No blank parts picture and
  // word, so both must go to the next line together.
  c.rect.w = c.least.x = max(text_width("Press ") + together - 1, together);
  p.ui.layout();
  double gap = c.look().line_gap;
  // The middle line is as high as its picture, 26, and not as a line of text.
  CHECK(c.rect.h == high + gap + 26 + gap + high); // "Press", the key with its name and "to", then "fly" or "now"
}
