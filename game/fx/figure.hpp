// People: the player's explorer, townsfolk, named characters. Everybody is one body with a build, clothes and a pose,
// painted from the side into 56 x 56 pixels. They face right: mirror the picture for one who faces left.
#pragma once
#include "game/fx/pix.hpp"

// Who it is. Colours with an alpha of 0 are left to the painter.
struct Look {
  bool hero = false, folk = false; // the player's explorer, or a townsperson; neither: somebody in a plain suit
  bool child = false;              // of those in plain suits
  Color suit = "#cfcabd", skin = "#eabf98", hair = "#5a3a22", legs{0, 0, 0, 0};
  std::string style = "short";      // long ponytail curly; townsfolk also: bald crop bun braid
  bool helmet = false, pack = true; // townsfolk have neither
  Color pack_light = "#7fffa0", scarf{0, 0, 0, 0}, metal{0, 0, 0, 0}; // metal: of the hero's shoulder
  std::optional<Color> ghost = {};                                    // nothing but a shape in this colour
  // Townsfolk:
  std::string build = "avg";    // slim stout tall old child
  std::string outfit = "tunic"; // vest coat dress jacket apron labcoat robe armor overalls
  std::string hat = {};         // cap wide beanie helm hardhat hood headscarf bandana goggles
  std::string beard = {};       // mustache stubble full long
  std::string item = {};        // staff mug book hammer wrench basket lantern
  Color accent = "#a87838", shirt = "#d8d0b8", boots = "#4a3428";
  std::string sleeves = "long";                            // short
  bool tall_boots = false, glasses = false, patch = false; // patch: over an eye
};

// What the body does. Angles are radians from straight down, forward is positive.
struct Pose {
  double lean = 0, bob = 0;                                     // forward about the hip; pixels down
  std::array<double, 4> legs{.12, .1, -.12, .1};                // near thigh, its knee's bend, far thigh, bend
  std::array<double, 2> arm_back{.1, .25}, arm_front{-.1, .25}; // from the leaning body, and the elbow's bend
  Vec2 aim = {};                                                // of the weapon; zero: nothing in hand
  double recoil = 0;
  Color gun_color = "#ffe08a";
  std::string gun_kind = {}; // the suit weapon's id
  double head_tilt = 0;      // down
  bool grounded = false;     // the lower foot touches the floor whatever the legs do: for all on the ground but a run
  Vec2 hair = {};            // how the wind pushes hair and cloth
  std::string eye = "open";  // closed hurt dead; seen from the front also: glance
  double spin = 0;           // for those who turn the whole picture
  bool operator==(const Pose &) const = default;
};
Pose mix(const Pose &a, const Pose &b, double k);

namespace PIXEL {
constexpr int SIZE = 56;
constexpr Vec2 ORIGIN{28, 40};   // the middle of the hips in the picture, 15 pixels above the ground
constexpr Vec2 OFFSET{-28, -40}; // where the picture is drawn from there
Texture frame(const Pose &pose, const Look &look);
Texture front(const Pose &pose, const Look &look); // townsfolk are seen from the side here, too
std::string _look_key(const Look &look);           // for the keys of what is made from such pictures
} // namespace PIXEL

namespace HERO {
constexpr Vec2 SWORD_OFFSET{-32, -36};
// The greatsword reaches past a figure's picture: this is drawn over it, from its origin.
Texture sword_overlay(Vec2 aim, Color band, const Look &look);
Color scarf_color(Color suit);
} // namespace HERO

namespace ART {
struct HairStyle {
  const char *style, *name;
};
constexpr HairStyle HAIR_STYLES[] = {
  {"short", "Short"}, {"long", "Long"}, {"ponytail", "Ponytail"}, {"curly", "Curly"}};
constexpr Color HAIR_COLORS[] = {
  "#2a1d16", "#5a3a22", "#a8652c", "#e3c27a", "#b8342a", "#dcdcdc", "#3f6fd0", "#a35ad6"};
constexpr Color SKIN_COLORS[] = {"#f6d7c3", "#eabf98", "#d39b6e", "#a8724a", "#7a4e30", "#4a2e1e"};
// A stride of both legs for each turn of the phase; all else stays as the pose has it.
Pose run_pose(double phase, double speed = 1, Pose pose = {});
} // namespace ART

namespace FOLK {
// Townspeople are dressed by their name, always the same: a smith has an apron and a hammer.
// place: desert ice city wild
Look dress(std::string_view who, uint64_t seed, bool scientist = false, std::string_view place = "");
Image bust(const Look &look, std::string_view eye = "open"); // head and shoulders, 20 x 20; eyes also: closed
} // namespace FOLK

// Those who fight, race and travel with the player, by their names: kestrel ashe vey oskar sefa hakon pip ...
namespace PERSON {
const Look &look(const std::string &id);
const Look *named(const std::string &name);  // "Smith Brigid", if she has one of her own
const Look *crew(const std::string &member); // of a hired hand, if they have one of their own
Pose pose(Vec2 velocity, double t, bool on_floor, Vec2 aim = {}, double facing = 1);
Texture draw(struct Draw &d, const std::string &id, const Pose &pose, double facing, Vec2 feet);
} // namespace PERSON
