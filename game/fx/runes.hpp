// The rune lettering of stones, doors, murals and the title. Any thread may call these.
#pragma once
#include "engine/render/image.hpp"
#include <map>

namespace Runes {
// In the order of the alphabet; painters pick by number.
constexpr const char *FUTHARK[] = {"f", "u", "th", "a", "r", "k", "g", "w", "h", "n", "i", "j", "ei", "p", "z", "s",
  "t", "b", "e", "m", "l", "ng", "d", "o"};
constexpr const char *SKARNVELDUR[] = {"s", "k", "a", "r", "n", "w", "e", "l", "d", "u", "r"};

// Each rune's strokes, lines from point to point in a box one high and at most 0.6 wide.
using Stroke = std::vector<Vec2>;
extern const std::map<std::string, std::vector<Stroke>, std::less<>> SHAPES;

double width_of(std::string_view rune);                                              // in heights
Image rune_image(std::string_view rune, int height, Color color, int thickness = 1); // with a margin of a pixel
} // namespace Runes
