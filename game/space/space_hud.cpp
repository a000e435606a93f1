#include "game/space/space_hud.hpp"
#include "game/fx/pix.hpp"
#include "game/services/controls.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/ui/message_log.hpp"

namespace {
constexpr double HOLD = 3, FADE = .8; // of an announcement
constexpr double WIDE = 1200, PROMPT_WIDE = 620;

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
} // namespace

SpaceHud *space_hud() {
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
  _banner = &line(*_ui, Control::LABEL, 370, WIDE, 40);
  _card = &line(*_ui, Control::LABEL, 470, WIDE, 30);
  _card->alpha = 0;
  Controls::changed.on(*this, [this] {
    Controls::render(*_prompt, _prompt_text);
    _banner->text = Controls::text(_banner_text);
  });
}

void SpaceHud::frame(double) {}

void SpaceHud::toast(const std::string &raw, bool title, Color tint) {
  std::string text = Controls::text(raw);
  log(LogKind::GAME, text);
  MessageLog::add(text, title ? tint : Color());
}
void SpaceHud::set_prompt(const std::string &text) {
  if (text != _prompt_text) Controls::render(*_prompt, _prompt_text = text);
}
void SpaceHud::set_banner(const std::string &text) {
  if (text != _banner_text) _banner->text = Controls::text(_banner_text = text);
}
void SpaceHud::announce(const std::string &text) {
  log(LogKind::GAME, replace(text, "\n", " - "));
  _card->text = text;
  _card->alpha = 1;
  _card_fades.stop();
  _card_fades = anim(*this).wait(HOLD).to(FADE, _card->alpha, 0);
}

void SpaceHud::draw(Draw &d) {
  if (player_ship()) draw_gauges(d);
}

void SpaceHud::draw_gauges(Draw &d) {
  const PlayerShip &p = *player_ship();
  double y = 14;
  auto gauge = [&](double now, double most, Color c) {
    d.rect({38, y - 2, 124, 14}, INK).rect({40, y, 120, 10}, "#141826");
    if (most > 0) d.rect({40, y, 2 * std::floor(60 * clamp(now / most, 0, 1)), 10}, c);
    y += 16;
  };
  gauge(p.hull(), p.stats.hull, "#e05555");
  gauge(p.shield, p.stats.shield, "#55a8e0");
  gauge(p.boost, 100, "#e0c255");
}

static const Rows<SpaceBuild> here{{"hud", 18, [](Sector &s) { s.add<SpaceHud>(); }}};
