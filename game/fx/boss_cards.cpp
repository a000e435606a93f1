/*
 * Puts up the card that names a boss and the card that tells of its fall, each a node under the
 * root that draws itself from the seconds since its start. boss_intro() and boss_death() quiet the
 * HUD and the message log for as long as the card lasts, then add the node. A second intro in the
 * same scene joins the first card, but a second death replaces the first. frame() frees a card
 * when its time is up or the scene has changed.
 */
#include "game/fx/boss_cards.hpp"
#include "engine/render/draw.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/services/hud.hpp"
#include "game/services/message_log.hpp"
#include "game/services/options.hpp"
#include "game/services/planes.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double W = VIEW.x, H = VIEW.y;
constexpr double INTRO = 2.6, DEATH = 4.4; // how long the cards stay
constexpr double SLOW = .35, SLOW_TIME = 1;
constexpr Vec2 SHADE{70, 310}; // from the upper bar down to below the last words

double ease_in_out(double x, double c) { return ease(x, -c); }

void bars(Draw &d, double h, Color c) { d.rect({0, 0, W, h}, c).rect({0, H - h, W, h}, c); }

// Big capitals with marks look squashed, and some the font lacks.
std::string plain_capitals(std::string text) {
  // Only capitals are listed, so the text has to be raised first, as title_picture() does. Æ and Þ
  // become two letters: "ÞÓR" turns into "THOR".
  constexpr std::pair<const char *, const char *> FOLDED[] = {{"Ö", "O"}, {"Ø", "O"}, {"Ó", "O"}, {"Ä", "A"},
    {"Á", "A"}, {"Å", "A"}, {"Æ", "AE"}, {"É", "E"}, {"Í", "I"}, {"Ú", "U"}, {"Ü", "U"}, {"Ý", "Y"}, {"Ð", "D"},
    {"Þ", "TH"}};
  for (auto [letter, plain] : FOLDED) text = replace(text, letter, plain);
  return text;
}

Texture title_picture(const std::string &title, Color tint) {
  return PIX::cached("boss_title|" + title + "|" + hex(tint), [&] {
    auto shade = [&](int, int y, int, int h, int edge) {
      // Row 0 has the lightened tint and row h - 1 the darkened one; max() keeps a height of one
      // row from dividing by zero.
      Color c = mix(lighten(tint, .55), darken(tint, .15), double(y) / max(1, h - 1));
      return edge > 0 ? lighten(c, .35) : edge < 0 ? darken(c, .25) : c;
    };
    return PixelFont::big_text(plain_capitals(upper(title)), 1, shade, INK, 2, darken(tint, .65), true);
  });
}

Group<BossIntro> intros{"boss_intro"};
uint64_t scene_now() { return tree.scene ? tree.scene->id : 0; }
} // namespace

BossIntro &boss_intro(const std::string &full, Color c) {
  size_t comma = full.find(", ");
  bool split = comma != std::string::npos && comma > 0;
  std::string name = split ? full.substr(0, comma) : full;
  if (BossIntro *other = intros.first(); other && other->scene == scene_now()) {
    auto between = [](const std::string &names) { return " and " + names + " and "; };
    // With " and " on both ends only whole names match: on a card for "Ashen and Bor", "Bor" is
    // found and changes nothing, while "Ash" is not found and is added. Clock and colour stay
    // those of the first boss.
    if (between(other->title).find(between(name)) == std::string::npos)
      other->title += " and " + name, other->epithet = "";
    return *other;
  }
  hud.call(&Hud::clear_toast);
  hud.call(&Hud::hide_info, false, 0.);
  hud.call(&Hud::hush_prompt, INTRO);
  MessageLog::hush(INTRO);
  return tree.root.add<BossIntro>([&](BossIntro &b) {
    b.title = name;
    b.epithet = split ? full.substr(comma + 2) : "";
    b.color = c;
    b.plane = Plane::NAME_CARD;
    b.pausing = ALWAYS;
  });
}
void BossIntro::enter() {
  intros.join(*this);
  start = now.real, scene = scene_now();
}
void BossIntro::frame(double) {
  if (now.real - start > INTRO || scene != scene_now()) free();
}
void BossIntro::draw(Draw &d) {
  double t = now.real - start;
  // The times add up to INTRO, 0 + .35 + 1.8 + .45 = 2.6, so the bars are gone as frame() frees
  // the card. Those of the words come to 2.3.
  bars(d, ease_in_out(envelope(t, 0, .35, INTRO - .8, .45), 1.6) * 40, {0, 0, 0, .92});
  double k = envelope(t, .25, .4, 1.15, .5), y = .42 * H + (1 - ease_in_out(k, 2)) * 14;
  if (k <= 0) return;
  Texture t3 = title_picture(title, color);
  // Only whole scales, to keep the pixels even: in a view 1280 wide a title of 450 goes from 1350
  // to 900, as the limit is 1178. Scale 1 is taken however wide the title is.
  int scale = 3;
  while (scale > 1 && t3.w() * scale > .92 * W) scale--;
  Vec2 size = t3.size() * scale;
  d.pic(t3, Rect{round(Vec2{(W - size.x) / 2, y - size.y + 6}), size}, {1, 1, 1, k});
  double rule = min(size.x + 120, .7 * W) * clamp((t - .35) / .5, 0, 1), ly = std::round(y + 14);
  d.rect({std::round((W - rule) / 2), ly, std::round(rule), 2}, fade(color, .7 * k));
  if (!epithet.empty())
    d.text(upper(epithet), {0, ly + 26},
      {.size = 20,
        .color = {.92, .9, .85, k},
        .align = Ink::CENTRE,
        .width = W,
        .outline = 4,
        .outline_color = {0, 0, 0, .8 * k},
        .baseline = true});
}

BossDeath &boss_death(const std::string &title, const std::string &last_words, Color c, bool speech) {
  hud.call(&Hud::hide_info, true, DEATH);
  hud.call(&Hud::hush_prompt, DEATH);
  MessageLog::hush(DEATH);
  players.call(&Player::cheer, .5);
  // The old card must give the time back here, before the new one's enter() slows it: its leave()
  // then finds nothing to restore and can't end the new slow motion, whenever it runs.
  for (BossDeath *other : death_cards)
    other->restore_time(), other->free(); // of two that fall together, the last is told
  return tree.root.add<BossDeath>([&](BossDeath &b) {
    b.title = plain_capitals(title);
    b.line = last_words;
    b.color = c;
    b.quoted = speech;
    b.plane = Plane::DEATH_CARD;
    b.pausing = ALWAYS;
  });
}
void BossDeath::enter() {
  death_cards.join(*this);
  // With _last left at 0 the first frame would take the whole clock for time passed and wipe out
  // the flash.
  start = _last = now.real;
  scene = scene_now();
  now.scale = SLOW;
  _slowed = true;
  flash(.8);
}
void BossDeath::flash(double strength) {
  _flash = max(_flash, Options::get_value("bright_flashes")(true) ? strength : strength * .25);
}
// Only the first call may touch the scale: frame() comes here again and again after SLOW_TIME, and
// leave() once more, when something else may have set it.
void BossDeath::restore_time() {
  if (_slowed) now.scale = 1;
  _slowed = false;
}
void BossDeath::frame(double) {
  double t = now.real - start;
  if (t >= SLOW_TIME) restore_time();
  if (t >= DEATH || scene_now() != scene) return free();
  // The flash loses 2 a second by the real clock, so .8 is gone after .4 seconds even in slow
  // motion.
  _flash = max(0, _flash - 2 * (now.real - _last));
  _last = now.real;
}

static Texture gem(Color tint) {
  return PIX::cached("death_gem|" + hex(tint), [&] {
    Ramp r = hue_ramp(tint, 4);
    return Canvas(9, 9)
      .stamp({"", "....a", "...aab", "..aaabb", ".aadbbcc", "..abbcc", "...bcc", "....c"},
        {{'a', r[3]}, {'b', r[2]}, {'c', r[1]}, {'d', {}}})
      .outline(INK);
  });
}
void BossDeath::draw(Draw &d) {
  double t = now.real - start;
  bars(d, 70 * envelope(t, 0, .5, DEATH - 1, .5), "#000000");
  double k = envelope(t, .6, .5, 2.4, .6), y = .24 * H;
  // The strips keep their strength down to 80 pixels above the lower end and thin out from there:
  // half at 270, a twentieth in the last one at 306.
  for (double at = SHADE.x; at < SHADE.y; at += 4) // a room's signs and what bursts don't mix with the words
    d.rect({0, at, W, 4}, {0, 0, 0, .5 * k * min(1, (SHADE.y - at) / 80)});
  // The flash fades in four steps: .8 is drawn as 1 * .8, and .2 as .25 * .8. It comes before the
  // return below because it starts while k is still 0.
  if (_flash > 0) d.rect({{}, VIEW}, {1, 1, 1, std::ceil(_flash * 4) / 4 * .8});
  if (k <= 0) return;

  int size = 40;
  while (size > 20 && text_width(title, size) > .92 * W) size -= 10;
  Ink ink{.size = size,
    .color = {1, 1, 1, k},
    .align = Ink::CENTRE,
    .width = W,
    .outline = 8,
    .outline_color = fade(color, .35 * k),
    .baseline = true};
  d.text(title, {0, y}, ink); // a glow, then the letters with a firm edge
  ink.outline = 4, ink.outline_color = fade(darken(color, .75), k);
  d.text(title, {0, y}, ink);

  double rule = std::round(110 * k) * 2, mid = W / 2, ry = std::round((y + 16) / 2) * 2;
  if (rule >= 4) {
    d.rect({mid - rule, ry, 2 * rule, 2}, fade(lighten(color, .4), .9 * k));
    d.rect({mid - rule, ry + 2, 2 * rule, 2}, fade(darken(color, .35), .9 * k));
    for (int s : {-1, 1}) d.rect({mid + s * rule - 2, ry - 2, 4, 8}, fade(color, k));
    d.pic(gem(color), Rect{mid - 9, ry - 7, 18, 18}, {1, 1, 1, k});
  }
  // The last words begin at 1.1 seconds, when the title is fully there (.6 + .5), and the factor k
  // lets them go together with it.
  if (line.empty() || t <= 1.1) return;
  double words = clamp((t - 1.1) / .5, 0, 1) * k, width = min(.72 * W, 900);
  d.text(quoted ? "\"" + line + "\"" : line, {std::round((W - width) / 2), y + 40},
    {.size = 20,
      .color = {.85, .88, .95, words},
      .align = Ink::CENTRE,
      .width = width,
      .wrap = true,
      .outline = 4,
      .outline_color = {0, 0, 0, .8 * words}});
}
