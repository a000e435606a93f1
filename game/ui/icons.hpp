// Small pictures of things and actions, 32 x 32. A tint without alpha is none.
#pragma once
#include "engine/render/image.hpp"
#include <string>

struct Look;
struct Value;

namespace UI_ART {
constexpr Color UNTINTED{0, 0, 0, 0};
constexpr Color PLAIN_GUN = "#ffe08a";                             // where a suit weapon names no colour
Texture icon(const std::string &name, Color tint = UNTINTED);      // an unknown name shows a plain square
Texture item_icon(const std::string &id);                          // of an item, gear, ability, ship part or trophy
Texture weapon_icon(const std::string &id, Color tint = UNTINTED); // of a suit weapon

struct GearIcon {
  const char *id, *icon, *tint; // "#rrggbb", or "" for none
};
const GearIcon *gear_icon(std::string_view id); // nothing for what has no picture of its own

// 80 x 80: a place by its record, or who keeps shop there.
Texture portrait(const Value &place, const Look *keeper = nullptr, bool eyes_shut = false);
Texture backdrop(const Value &place);             // the sky behind it alone
Texture face(const Look &look, bool dim = false); // 36 x 36
} // namespace UI_ART
