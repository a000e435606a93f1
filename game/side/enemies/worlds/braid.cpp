// Whoever lives on gravel bars is quick.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Each of the four shots draws its own angle, up to about 10 degrees either way, and its own
// speed, so they leave as a loose cloud and not in a line.
const Volley BOMBARDIER_BEETLE_SHOTS{.range = 320,
  .reload = 2.2,
  .n = 4,
  .way = [](Creature &, Vec2 to, int) { return aim({}, to).turned(rnd.real(-.18, .18)) * rnd.real(300, 380); },
  .shot = {.lifetime = .8, .color = "#f8f0d0", .radius = 3, .effect = "burn"},
  .at = {-2, -8},
  .mark = {0, -8},
  .snd = {"plink", -4, .6}};

constexpr Anatomy BOMBARDIER_BEETLE = "pod color #2a2a40 belly #c86020 glow #ffa040 w 28 h 24 tall 7 eyes 2 "
                                      "back plates segs 3 seed 47";
constexpr Anatomy SANDPIPER = "glider color #7a6a58 belly #e8e0d0 glow #ff6040 wing_color #8a7a64 w 36 h 28 len 6 "
                              "tall 3.5 span 12 wings fin head snout tail barb seed 44";
// It has to be constexpr, because shown takes it as a template argument.
constexpr Anatomy TIGER_BEETLE = "walker color #1a6a4a belly #c8d8b0 glow #ffffa0 h 22 len 9 tall 4 lift 5 leg stilt "
                                 "head mandibles back nodes segs 3 seed 46";
constexpr Anatomy WOLF_SPIDER = "leaper color #6a6a68 belly #9a9890 glow #ff3030 h 28 len 8 tall 5 head mandibles "
                                "eyes 6 back nodes mottle .6 seed 45";

// It runs faster than it can see, and has to stop to look.
void run_and_stop(Creature &c) {
  // Out of every 1.6 it crawls for 1.2 and halts for .4. At _t 3.0 the remainder is 1.4, so it is
  // standing.
  if (mod(c._t, 1.6) <= 1.2) return crawl(c);
  // From its speed of 150 this brake needs about .125 to stop it, well within the pause. slide
  // follows so that the beast is still moved while it slows down, as crawl is skipped here.
  c.brake(1200);
  c.slide();
}

// The fields after the dots must keep the order in which their struct declares them, so a new one
// can't be put just anywhere.
const Rows<Kind> kinds{{"bombardier_beetle", &SPITTER, 5, {22, 14}, "#1a2840",
                         {.volley = &BOMBARDIER_BEETLE_SHOTS, .draw = shown<BOMBARDIER_BEETLE>}},
  {"sandpiper", &FLYER, 2, {22, 10}, "#8a7458", {.swoops = true, .draw = shown<SANDPIPER>}},
  {"tiger_beetle", &CRAWLER, 4, {26, 12}, "#2a8a5a",
    {.speed = 150, .behave = run_and_stop, .draw = shown<TIGER_BEETLE>}},
  {"wolf_spider", &HOPPER, 4, {26, 14}, "#7a7468", {.draw = shown<WOLF_SPIDER>}}};
const Rows<CreatureSet> set{
  {"braid", {{'E', "tiger_beetle"}, {'F', "sandpiper"}, {'G', "bombardier_beetle"}, {'H', "wolf_spider"}}}};
} // namespace
