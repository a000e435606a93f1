/*
 * Draws the words and bars of the HUD by two routes. Text lives in controls that enter() builds
 * once and refresh() fills again when the game state or the controls change; gauges and the boss
 * bar are painted by hand in draw(). frame() moves the timers, drains and fading that draw() then
 * reads, so whatever changes with time belongs in frame(). The size of the laid-out stats text
 * fixes the panel behind it, and that panel in turn pushes card and banner down.
 */
#include "game/space/space_hud.hpp"
#include "engine/app.hpp"
#include "game/fx/pix.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/jobs.hpp"
#include "game/services/leads.hpp"
#include "game/services/message_log.hpp"
#include "game/services/planes.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/ui/icons.hpp"

namespace {
constexpr double CARD_HOLD = 3, CARD_FADE = .8, BOSS_STAYS = .3;
constexpr size_t LONG = 30; // characters of a banner
constexpr double WIDE = 1200, PROMPT_WIDE = 620;
constexpr Vec2 STATS{14, 62};
constexpr double THIN = .3;                       // how much of its words stays over foes
constexpr double BAR = 120, CELL = 12, LOW = .25; // pixels; of the hull
constexpr double BOSS_BAR = 560, BOSS_TOP = 34;
constexpr Color NAME = "#f0d48a", LABEL = "#93a6c4", HINT = "#8e96aa";
constexpr Color HULL = "#e05555", SHIELD = "#55a8e0", BOOST = "#e0c255";

// Returns the inner control, not the column that carries it: alpha and text are set on the result,
// while frame() shifts its parent(). The least width gives wrapped text a fixed measure to be
// centred in. A bottom of 100 becomes an offset of -100, since y grows downward.
Control &line(UiRoot &ui, Control::Kind kind, double bottom, double width, int size) {
  Control &place = ui.root.add(Control::COLUMN);
  place.anchor = Anchor::point(.5, 1, {0, -bottom});
  place.least.x = width;
  place.mouse = Control::IGNORE;
  Control &c = place.add(kind);
  c.cut = Control::WRAP;
  c.align = Ink::CENTRE;
  c.mouse = Control::IGNORE;
  c.own.size = size;
  c.own.outline = 6;
  c.own.outline_color = fade(INK, .85);
  c.own.shadow = Color(0, 0, 0);
  return c;
}

// Rounds down to a multiple of two: 44.4 gives 44 and 45.9 gives 44 as well.
double even(double v) { return 2 * std::floor(v / 2); } // whole pixels of the HUD's art

// A rivetted plate, a crest, a double arrow.
Canvas paint_badge(const int *k) {
  // k[0] picks the shape and k[1] is the packed colour, in the order of the key that draw_state()
  // hands to sprite(). The digits are steps of the ramp made from that colour, so one drawing
  // serves any tint.
  constexpr const char *SHAPES[3][7] = {{"4444442", "4w333w2", "4333332", "4333332", "4333332", "4w333w2", "2222222"},
    {"4444442", "4w33332", "4333332", "4333332", ".43332.", ".43332.", "..432.."},
    {"w4.w4..", ".w4.w4.", "..w3.w3", "...w2.w", "..w2.w2", ".w2.w2.", "w2.w2.."}};
  Ramp r = hue_ramp(unpack(k[1]));
  // Seven pixels of drawing in a canvas of nine, stamped at 1, 1, leave a free border for the
  // outline.
  Canvas c(9, 9);
  std::vector<const char *> rows(SHAPES[k[0]], SHAPES[k[0]] + 7);
  return c.stamp(rows, {{'2', r[1]}, {'3', r[2]}, {'4', r[3]}, {'w', Color()}}, 1, 1).outline(INK);
}
} // namespace

SpaceHud *space_hud() {
  // The list may hold HUDs of other kinds, hence the cast. With no match the result is null, which
  // callers have to expect.
  for (Hud *h : hud)
    if (auto *s = as<SpaceHud>(h)) return s;
  return nullptr;
}

void SpaceHud::enter() {
  hud.join(*this);
  plane = Plane::HUD;
  _ui = &add<UiRoot>();
  _ui->root.mouse = Control::IGNORE;
  _prompt = &line(*_ui, Control::RUNS, 100, PROMPT_WIDE, 20);
  _banner = &line(*_ui, Control::LABEL, 420, WIDE, 40);
  _card = &line(*_ui, Control::LABEL, 480, WIDE, 30);
  // The card starts out of sight. Its alpha also tells frame() whether the banner must make room
  // for it.
  _card->alpha = 0;
  _stats = &_ui->root.add(Control::RUNS);
  _stats->anchor = Anchor::point(0, 0, STATS);
  _stats->own.shadow = Color(0, 0, 0);
  _stats->mouse = Control::IGNORE;
  // Comes after the controls are made, because refresh() writes straight into _stats.
  refresh();
  GameState::changed.on(*this, [this] { refresh(); });
  // Shown texts contain the names of controls, so prompt and banner are made again from the raw
  // strings kept for this. The stats need it too: the count of repair kits names its key.
  Controls::changed.on(*this, [this] {
    refresh();
    Controls::render(*_prompt, _prompt_text);
    _banner->text = Controls::text(_banner_text);
  });
}

// --- Words

void SpaceHud::toast(const std::string &raw, bool title, Color tint) {
  // The log gets the text as resolved by Controls, MessageLog the raw one. The tint counts for
  // titles alone; other news has the default colour.
  log(LogKind::GAME, Controls::text(raw));
  MessageLog::add(raw, title ? tint : Color());
}
void SpaceHud::set_prompt(const std::string &text) {
  // Setting the same prompt again costs one comparison. The raw text is stored in the same step,
  // for the handler of Controls::changed.
  if (text != _prompt_text) Controls::render(*_prompt, _prompt_text = text);
}
void SpaceHud::set_banner(const std::string &text) {
  if (text == _banner_text) return;
  // The size goes by the raw text, counted in bytes: 30 still gets the large letters, 31 the small
  // ones.
  _banner->text = Controls::text(_banner_text = text);
  _banner->own.size = text.size() > LONG ? 20 : 40; // what stays there and is read once leaves the view free
}
void SpaceHud::announce(const std::string &text) {
  log(LogKind::GAME, replace(text, "\n", " - "));
  _card->text = text;
  _card->alpha = 1;
  // An earlier fade has to end first, or it would go on dimming the new card. Undisturbed, a card
  // is gone after 3 + .8 seconds.
  _card_fades.stop();
  _card_fades = anim(*this).wait(CARD_HOLD).to(CARD_FADE, _card->alpha, 0);
}

// What the ship is and carries, where it is, and what is to be done.
void SpaceHud::refresh() {
  using namespace GameState;
  // The runs are built anew on each call, so the order of the calls below is the order on the
  // screen.
  auto &runs = _stats->runs;
  runs.clear();
  auto say = [&](const std::string &text, Color c = {}) { runs.push_back({.text = text, .color = c}); };
  auto count = [&](const char *icon, const std::string &amount) {
    runs.push_back({.pic = UI_ART::icon(icon), .size = {20, 20}});
    say(" " + amount + "    ");
  };
  ShipStats ship = ship_stats();
  say(ship.name, NAME);
  say("  |  " + ship.weapon("name", "") + "\n" + system_info()("name", ""));
  if (int rating = jump_rating(); rating > 0) say(format("  ·  Jump rating %d", {rating}));
  say("\n");
  count("coin", number(double(credits)));
  count("salvage", number(double(scrap)));
  count("repair_kit", format("%s (%s)", {number(items("repair_kit", 0.)), Controls::name_of("repair")}));
  count("fuel", format("%d/%d", {fuel, fuel_capacity()}));
  if (has_launcher()) count("lodestar", format("%d/%d", {items("lodestar", 0), seeker_capacity()}));

  if (Value lead = current_lead(); lead.size()) {
    std::string what = lead("short", ""), where = lead("where_name", ""), system = lead("system", "");
    // For a lead in another system the system's name replaces the place; the place remains as the
    // fallback if that system has no name.
    if (!system.empty() && system != current_system)
      where = system_info(system)("name", where);
    else if (sector()->boss_leads())
      where = ""; // his own name stands at the edge of the sky
    say("\nLead: ", LABEL);
    // The place is left out when it is empty or when the lead's own words already hold it.
    say(what + (where.empty() || holds(what, where) ? "" : "  ·  " + where));
  }
  for (auto &[_, job] : active_jobs.items()) {
    say("\nJob: ", LABEL);
    say(job_def(job("id", ""))("title", "") + "  ·  " + job_progress_text(job));
    if (job_ready(job)) say("  (ready)", HINT);
  }
}

// Hull and shield are cut to whole numbers, so a hull of .6 reads 0, as does a missing ship. A
// boss is told for as long as his bar is shown.
std::string SpaceHud::told() const {
  const PlayerShip *p = player_ship();
  std::string boss = _boss_seen > 0 ? format("%s %.2f", {_boss, _boss_part}) : "none";
  return format("hull %d  shield %d  boss %s  prompt \"%s\"  banner \"%s\"",
    {p ? int(p->hull()) : 0, p ? int(p->shield) : 0, boss, Controls::text(_prompt_text), _banner->text});
}

// --- The state of the ship

void SpaceHud::frame(double dt) {
  _t += dt;
  // A hit fades from 1 to 0 in .4 s. The white flash on the hull gauge needs more than .5 and so
  // lasts .2 s.
  _hurt = max(_hurt - 2.5 * dt, 0);
  // Jobs may be many: what is announced stands below them, and the banner below that.
  Control *card = _card->parent(), *banner = _banner->parent();
  // Pushes down, not up: with the panel ending at 200 and the card at 180, the shift is 32. The
  // rect is taken as the place without the shift, which is why the next line adds it.
  card->shift.y = max(0, state_panel().bottom() + 12 - card->rect.y);
  banner->shift.y = _card->alpha > 0 ? max(0, card->rect.bottom() + card->shift.y + 8 - banner->rect.y) : 0;
  _boss_seen -= dt;
  _boss_lost.run(_boss_part, dt);
  const PlayerShip *p = player_ship();
  // What stands above runs on without a ship, so a boss bar still times out; the drains of hull
  // and shield wait.
  if (!p) return;
  // From 1 to .3 at 4 a second takes about .18 s, so the panel does not flicker when a foe crosses
  // its edge.
  _thick = toward(_thick, over_somebody(state_panel()) ? THIN : 1, 4 * dt);
  _stats->alpha = float(_thick);
  double hull = p->hull(), part = hull / max(p->stats.hull, 1);
  // The remainder of the clock falls back when a period of HEART ends, which gives one beat per
  // period however long the frames are, if they are shorter than HEART.
  if (hull > 0 && part < LOW && mod(_t, HEART) < mod(_t - dt, HEART)) Audio::play("heartbeat", -4);
  // -1 stands for not yet measured, so the first frame is no hit. The margin of .01 ignores tiny
  // losses. _hull may be renewed only after this comparison.
  if (_hull >= 0 && hull < _hull - .01) _hurt = 1;
  _hull = hull;
  _hull_lost.run(part, dt);
  _shield_lost.run(p->stats.shield > 0 ? p->shield / p->stats.shield : 0, dt);
}

void SpaceHud::draw(Draw &d) {
  const PlayerShip *p = player_ship();
  if (!p) return;
  take_places();
  bool low = _hull > 0 && _hull < LOW * p->stats.hull;
  // The stronger of the fresh hit and the pulse of a low hull wins; they do not add up.
  if (double k = max(_hurt, low ? heartbeat(_t) : 0); k > .01) red_rim(d, k);
  draw_state(d, *p);
  draw_ways(d, *p);
  draw_boss(d);
  draw_radar(d, *p);
  draw_dial(d, *p);
  draw_split(d, *p);
}

Rect SpaceHud::state_panel() const {
  Vec2 text = _stats->rect.size();
  // Text 300 wide and 100 high gives 316 by 168: 8 pixels free on both sides and 12 below. The
  // gauges lie above the text, within STATS.y, and need the least width of 216.
  return {6, 6, even(max(216, text.x + 16) + 1), even(STATS.y + text.y + 7)};
}

void SpaceHud::draw_state(Draw &d, const PlayerShip &p) {
  Rect r = state_panel();
  // This alpha holds for the plate and its frame until it is set back to 1 at the end of the
  // chain, so the gauges do not thin with them.
  d.alpha(_thick).rect(r.grow(-2), {"#070a14", .62});
  d.rect({r.x + 4, r.y, r.w - 8, 2}, INK).rect({r.x + 4, r.bottom() - 2, r.w - 8, 2}, INK);
  d.rect({r.x, r.y + 4, 2, r.h - 8}, INK).rect({r.right() - 2, r.y + 4, 2, r.h - 8}, INK);
  // The sides stop 4 pixels short of the corners; these small squares close the gap as a step.
  for (double x : {r.x + 2, r.right() - 4}) d.rect({x, r.y + 2, 2, 2}, INK).rect({x, r.bottom() - 4, 2, 2}, INK);
  d.rect({r.x + 4, r.y + 2, r.w - 8, 2}, {"#5a6a8a", .5}).alpha(1);

  // Rows start at y 14, 30 and 46, which puts the last bar above the text at 62. A gauge without a
  // drain passes null.
  auto gauge = [&](int kind, double now, double most, Color c, const Drain *lost) {
    Vec2 at{14, 14. + 16 * kind}, o = at + Vec2{26, 0};
    // A greatest value of 0 gives an empty bar and no division. 37 of 100 gives 44.4 pixels, drawn
    // as 44.
    double part = most > 0 ? clamp(now / most, 0, 1) : 0, full = even(BAR * part);
    d.rect({o - Vec2{2, 2}, {BAR + 4, 14}}, INK).rect({o, {BAR, 10}}, "#141826").rect({o, {BAR, 2}}, "#0a0c14");
    // The drain lags behind the true value; what it still shows beyond the bar is painted pale.
    // After a gain nothing sticks out and this is skipped.
    if (double gone = lost ? even(BAR * lost->shown) : 0; gone > full)
      d.rect({o.x + full, o.y, gone - full, 10}, lighten(c, .6))
        .rect({o.x + full, o.y + 6, gone - full, 4}, lighten(c, .2));
    if (full > 0)
      d.rect({o, {full, 10}}, c).rect({o, {full, 2}}, lighten(c, .35)).rect({o.x, o.y + 8, full, 2}, darken(c, .35));
    for (int i = 1; i < 10; i++) d.rect({o.x + CELL * i - 2, o.y, 2, 10}, fade(INK, .55));
    if (!kind && _hurt > .5) d.rect({o, {BAR, 10}}, fade({}, (_hurt - .5) * 1.4));
    // g runs from 0 to 1 in the first .6 s of 2.4 and then on to 4, where nothing is drawn. The
    // test for exactly 1 works because part is clamped.
    if (double g = mod(::now.live, 2.4) / .6; kind == 2 && part == 1 && g < 1) // it gleams once it is full
      d.rect({o.x + even(BAR * g), o.y, 4, 10}, fade({}, .7))
        .rect({o.x + even(BAR * g) - 4, o.y + 2, 4, 6}, fade({}, .35));
    Texture badge = sprite("space hud|badge", {kind, pack(c)}, paint_badge);
    // A quarter of a second bright, a quarter plain, for the hull's badge alone.
    bool warns = !kind && part < LOW && int(4 * _t) % 2 == 0;
    d.pic(badge, Rect{at - Vec2{0, 4}, badge.size() * 2}, warns ? Color(1.6, 1.6, 1.6) : Color());
    d.text(format("%d/%d", {int(now), int(most)}), o + Vec2{BAR + 8, 0},
      {.size = 10, .color = fade({}, .9), .outline = 2, .outline_color = fade(INK, .8)});
  };
  gauge(0, p.hull(), p.stats.hull, HULL, &_hull_lost);
  gauge(1, p.shield, p.stats.shield, SHIELD, &_shield_lost);
  gauge(2, p.boost, 100, BOOST, nullptr);
}

// --- Whoever is fought

void SpaceHud::boss_bar(const std::string &name, double part, double shield) {
  // With a new name the drain starts afresh, or the last boss's loss would trail on this one's
  // bar.
  if (name != _boss) _boss_lost = {};
  _boss = name;
  _boss_part = clamp(part, 0, 1);
  _boss_shield = shield;
  _boss_seen = BOSS_STAYS;
}

constexpr Vec2 BOSS_AT{(VIEW.x - BOSS_BAR) / 2, BOSS_TOP};
// Reaches from the name, 24 above the bar, to the shield strip, which ends 22 below its top.
Rect SpaceHud::boss_box() const { return {BOSS_AT.x - 2, BOSS_AT.y - 26, BOSS_BAR + 4, 50}; }
void SpaceHud::draw_boss(Draw &d) {
  if (_boss_seen <= 0) return;
  Vec2 o = BOSS_AT;
  d.text(upper(_boss), o - Vec2{0, 24},
    {.color = "#ffd0c8", .align = Ink::CENTRE, .width = BOSS_BAR, .outline = 4, .outline_color = INK});
  d.rect({o - Vec2{2, 2}, {BOSS_BAR + 4, 18}}, INK).rect({o, {BOSS_BAR, 14}}, "#1a0e14");
  // Both ends are rounded before the difference is taken, so the pale part starts exactly where
  // the red one stops.
  double full = even(BOSS_BAR * _boss_part), gone = even(BOSS_BAR * _boss_lost.shown) - full;
  if (gone > 0) d.rect({o.x + full, o.y, gone, 14}, "#ffc8b0").rect({o.x + full, o.y + 10, gone, 4}, "#e08070");
  constexpr Color LIFE = "#d8303a";
  d.rect({o, {full, 14}}, LIFE)
    .rect({o, {full, 4}}, lighten(LIFE, .35))
    .rect({o.x, o.y + 10, full, 4}, darken(LIFE, .35));
  // Nineteen marks, one for every twentieth of his life, 28 pixels apart.
  for (int i = 1; i < 20; i++) d.rect({o.x + even(BOSS_BAR * i / 20), o.y, 2, 14}, fade(INK, .5));
  if (_boss_shield < 0) return;
  d.rect({o.x, o.y + 18, BOSS_BAR, 4}, INK);
  d.rect({o.x, o.y + 18, even(BOSS_BAR * clamp(_boss_shield, 0, 1)), 4}, "#9ad8ff");
}

static const Rows<SpaceBuild> here{{"hud", SpaceStage::HUD, [](Sector &s) { s.add<SpaceHud>(); }}};
