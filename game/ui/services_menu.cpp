/*
 * Shows what a place offers: a head with portrait and wallet, a column of services and the page
 * that is open. open() takes the place's record, has its services turned into buttons, settles
 * deliveries, fills the head and then opens the first page. Each service button carries its page's
 * key as its tag, and that tag is how the open page's button is found again, to light it or to
 * lead the focus back. The functions at the end make such records for a shopkeeper and a shrine,
 * or take a port's own, and open the one window of the current scene.
 */
#include "game/ui/services_menu.hpp"
#include "engine/app.hpp"
#include "game/activities/peddler.hpp"
#include "game/services/controls.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/jobs.hpp"
#include "game/services/planes.hpp"
#include "game/side/people/npc.hpp"
#include "game/space/places/globe.hpp"

using C = Control;

// Builds the fixed frame once. open() and dress() later change only texts, pictures and the list
// of services.
ServicesMenu::ServicesMenu() {
  plane = Plane::SERVICES;
  darkness = .6;
  window = &root.add(C::MIDDLE);
  Control &all = window->add(C::PANEL).add(C::COLUMN);
  all.least = {1060 - 48, 616 - 40};
  all.gap = 10;

  Control &head = all.add(C::ROW);
  head.gap = 16;
  Control &frame = head.add(C::MARGIN);
  frame.own.frame = UI_THEME::box("inset");
  frame.down = CENTRE;
  _portrait = &frame.add(C::PICTURE);
  _portrait->least = {80, 80};
  Control &words = head.add(C::COLUMN);
  words.grow_across = true;
  words.down = CENTRE;
  _title = &UI_THEME::label(words, "", GLEAM, BIG);
  Control &tags = words.add(C::ROW);
  tags.gap = 10;
  _kind = &UI_THEME::label(tags, "", DIM);
  _gem = &tags.add(C::PICTURE);
  _gem->picture = C::FITTED;
  _gem->least = {16, 20};
  _faction = &UI_THEME::label(tags, "");
  _about = &UI_THEME::label(words, "", MILD);
  _about->cut = C::WRAP;
  Control &wallet = head.add(C::COLUMN);
  wallet.down = CENTRE;
  wallet.gap = 6;
  // chip() is given no parent, so into has to point at the wallet before the two chips are made.
  into = &wallet;
  _credits = &chip("coin", "", GOLD);
  _scrap = &chip("salvage", "");
  _credits->least.x = _scrap->least.x = 170;
  _scrap->tip = "Beaten ships and broken asteroids leave salvage";
  UI_THEME::divider(all);

  Control &middle = all.add(C::ROW);
  middle.gap = 12;
  middle.grow_down = true;
  _services = &middle.add(C::COLUMN);
  _services->least.x = 190;
  _services->gap = 6;
  _services->down = BEGIN;
  Control &card = middle.add(C::MARGIN);
  card.own.frame = UI_THEME::box("card");
  card.grow_across = true;
  Control &column = card.add(C::COLUMN);
  // top stands above the scrolling part and stays in view while body moves.
  top = &column.add(C::COLUMN);
  body = &column.add(C::SCROLL);
  body->gap = 8;
  UI_THEME::scroll_fades(*body);

  Control &bottom = all.add(C::ROW);
  foot = &UI_THEME::label(bottom, "", DIM);
  foot->grow_across = true;
  foot->cut = C::WRAP;
  Control &leave = bottom.add(C::BUTTON, "", [this] { close(); });
  leave.icon = UI_ART::icon("back");
  Controls::bind(leave, "Leave  (Esc)", "Leave  (B)");
  Controls::changed.on(*this, [this] { // so do goods that tell how to use them
    // Until a page has been shown there is nothing to build again.
    if (!page.empty()) rebuild();
  });
}

// Makes the buttons from the record's "services" and from what the moment adds. The additions go
// to a copy of the list, not to the record.
void ServicesMenu::fill_services() {
  std::vector<std::string> offered = info["services"].texts();
  auto has = [&](const char *id) { return std::find(offered.begin(), offered.end(), id) != offered.end(); };
  // The peddler needs somewhere to land or trade. The crew shows only in space and once somebody
  // is hired, while the cantina comes with any trade.
  if (GameState::peddler_here(info("id", "")) && (has("land") || has("trade"))) offered.push_back("peddler");
  if (has("trade") && GameState::in_space() && GameState::crew_hired.size()) offered.push_back("crew");
  if (has("trade")) offered.push_back("cantina");
  if (std::string id = info("id", "");
      !id.empty() && (has("repair") || has("trade") || GameState::data("jobs")["boards"].has(id)))
    GameState::last_station = id; // a ship that is lost is towed there

  _services->clear();
  // Eight buttons of 44 with gaps of 6 take 394 in height. Nine would take 444, but with gaps of 2
  // they take 412.
  _services->gap = offered.size() > 8 ? 2 : 6; // all of them, and the way out, have to fit the view
  for (const std::string &id : offered) {
    // A service that no page is registered for gets no button, so the column can end up empty.
    // open() looks for that.
    const Page *p = find(id);
    if (!p) continue;
    Control &b = _services->add(C::BUTTON, p->title);
    b.press = [this, id] {
      // A press on another service opens it. A press on the one that is open moves the focus into
      // its page: to first if the page has set one, otherwise to whatever in body can take it.
      if (id != page) return show(id);
      if (Control *in = first ? first : UI_THEME::first_focusable(*body)) grab(in), beware(); // once more leads into it
    };
    b.icon = UI_ART::icon(p->icon, GOLD);
    b.align = Ink::LEFT;
    b.least.y = 44;
    b.tag = id;
  }
}

// Puts the still picture into the control, or a turning globe where world knows one with a shader
// and nobody keeps shop.
void ServicesMenu::show_view(Control &picture, double side) {
  picture.icon = view;
  picture.icon_size = {side, side};
  const Material *turning = world && !_keeper ? world(info("id", "")) : nullptr;
  // The control may still carry the globe of the place before.
  picture.over = nullptr;
  if (!turning || !turning->shader) return;
  picture.icon = UI_ART::backdrop(info);
  // The drawing keeps its own globe and its own copy of the record, so it does not depend on info
  // later on.
  picture.over = [globe = fit(*turning, side / UI_THEME::ART), place = info, side](Draw &d, Control &) mutable {
    turn_globe(globe, place, now.real);
    draw_globe(d, globe, {side / 2, side / 2}, UI_THEME::ART);
  };
}

void ServicesMenu::frame(double dt) {
  if (page.empty()) return;
  bool scrolls_on = body->range > body->page; // perhaps without a button that could take one there
  keyboard = std::string("Arrows / mouse: move   Enter: choose") + (scrolls_on ? "   PgUp/PgDn: scroll" : "");
  pad = std::string("D-pad: move   A: choose   B: leave") + (scrolls_on ? "   RS: scroll" : "");
  PageHost::frame(dt);
  Npc *n = _keeper.get();
  // Only a keeper without a race has a portrait that is drawn anew with open or shut eyes. The
  // others keep the picture that open() chose.
  if (!n || !n->race.empty()) return;
  _blink += dt;
  // Credits that fell since the last frame mean that he was paid. His eyes stay shut for .7
  // seconds, and the nod falls between about .15 and .45 seconds after the payment.
  if (GameState::credits < _had) _pleased = .7;
  _had = GameState::credits;
  _pleased = max(_pleased - dt, 0);
  bool shut = _pleased > 0 || blink(_blink, 3.6, 3.47);
  _portrait->icon = UI_ART::portrait(info, &n->look(), shut);
  _portrait->shift.y = _pleased > .25 && _pleased < .55 ? 4 : 0; // a nod
}

// From the list of services the way leads to what the page would begin with, not to what lies level with its button.
// Back to it leads left, even from the way out below.
bool ServicesMenu::early(const Event &e) {
  if (PageHost::early(e)) return true;
  Control *from = ui_under_keys() == this ? focus() : nullptr;
  if (!from) return false;
  Control *to = nullptr;
  if (from->inside(*_services)) {
    // first can lie outside the body; then the key is left to the usual search for a neighbour.
    if (e.is("ui_right") && first && first->inside(*body)) to = first;
  } else if (e.is("ui_left") && !next(*from, {-1, 0})) {
    to = home();
  }
  if (to) grab(to);
  // True only if the focus was moved, which uses up the event.
  return to;
}

// The order matters: fill_services() reads info, the notices have to be complete before the
// description is set, and show_view() needs view and the keeper.
void ServicesMenu::open(const Value &place, const Texture &picture, Npc *keeper) {
  info = place;
  fill_services();
  // With nothing to offer, the window stays as it is and no delivery is handed in.
  if (_services->children().empty()) return;
  message = 0;
  notices = "";
  for (const std::string &job : GameState::deliveries_to(info("id", "?"))) {
    int64_t paid = GameState::complete_job(job);
    notices += format("\nDelivered: %s (+%d credits)", {GameState::job_def(job)("title", ""), paid});
  }
  _keeper = keeper;
  // Taken after the deliveries are paid, so frame() compares only with what happens from here on.
  _had = GameState::credits;
  const Value known = GameState::location(info("id", ""));
  // A given picture goes first, then the place's portrait if nobody keeps shop, then the keeper's
  // own. For the place, the galaxy's record is preferred to the one handed in, which may have been
  // made up on the spot.
  view = picture           ? picture
    : !keeper              ? UI_ART::portrait(known ? known : info)
    : keeper->race.empty() ? UI_ART::portrait(info, &keeper->look())
                           : keeper->face();
  const Value &f = GameState::faction(info("faction", ""));
  Color flag = f("color", Color());
  _title->text = capitalize(info("name", ""));
  _kind->text = info("sort", title_case(info("kind", "")));
  _gem->visible = _faction->visible = f.size();
  _gem->icon = UI_ART::icon("gem", flag);
  _faction->text = f("name", "");
  _faction->own.text = flag;
  _about->text = GameState::description_of(info) + notices;
  // A picture of 40 x 40, as on foot, is lower than the 80 of the frame and gets fitted to it.
  // Larger ones are centred.
  _portrait->picture = view.h() < 80 ? C::FITTED : C::CENTRED;
  show_view(*_portrait, 80);
  appear(_services->children()[0]->tag);
}

// Brings the wallet up to date and lights the button of the open page. The others lose their own
// frame and colour and fall back to the common look.
void ServicesMenu::dress(const Page &p) {
  _credits->text = format("%d cr", {GameState::credits});
  _scrap->text = format("%d salvage", {GameState::scrap});
  for (auto &b : _services->children()) {
    bool now = b->on = b->tag == p.key;
    b->own.frame = now ? UI_THEME::box("button_pressed") : nullptr;
    b->own.text = now ? std::optional(GLEAM) : std::nullopt;
  }
}

// The button of the open page, or null if none carries its key.
Control *ServicesMenu::home() {
  for (auto &b : _services->children())
    if (b->tag == page) return b.get();
  return nullptr;
}

// --- On foot

ServicesMenu &services_window() {
  // The reference outlives a scene, so the parent is compared too: a window left from another
  // scene is replaced. There has to be a scene when this is called.
  static Ref<ServicesMenu> window;
  if (!window || window.get()->parent() != tree.scene) window = tree.scene->add<ServicesMenu>();
  return *window.get();
}

// The record takes its id from where the ship stands, so deliveries to that port are settled at a
// shopkeeper's as well. The port's name goes where the kind would stand.
void open_shop(Npc &keeper) {
  Value port = GameState::location(GameState::space_location);
  std::string name = keeper.speaker();
  bool sells = std::any_of(keeper.shop.begin(), keeper.shop.end(),
    [](const std::string &s) { return s == "trade" || s == "mods" || s == "shipyard"; });
  services_window().open(
    Value::dict({{"id", GameState::space_location}, {"name", name == "them" ? "Shop" : name},
      {"kind", port("name", "Shop")}, {"faction", port("faction", "")},
      {"description",
        std::string("Your ship is on the landing pad.") + (sells ? " Anything you buy is fitted right away." : "")},
      {"services", keeper.shop}}),
    {}, &keeper);
}

// Without a stone's picture the window shows the portrait of the place.
void open_shrine(const Texture &stone) {
  services_window().open(
    Value::dict({{"id", GameState::space_location}, {"name", "Razer shrine"}, {"kind", "A standing stone"},
      {"description",
        "One rune is still lit. It hums when you kneel. Take one blessing; it lasts until you leave this world."},
      {"services", Value::list({"shrine"})}}),
    stone);
}

// A text that comes back tells why nothing opened; an empty one means that it did.
static const Rows<Word> words{
  {"hail", "PLACE", "a port's services, from wherever the explorer is", [](const std::string &id) -> std::string {
     Value place = GameState::location(id);
     if (!place) return "there is no place \"" + id + "\"";
     if (!tree.scene) return "no game has begun";
     services_window().open(place);
     return "";
   }}};
const Rows<DataKey> keys{
  {"place.services", "land/$service...: what one can do there"},
  {"place.sort", "|: what it is, where its kind would be wrong"},
};
