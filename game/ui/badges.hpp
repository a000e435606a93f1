// Small pictures of a thing and its state.
#pragma once
#include "engine/render/image.hpp"
#include <string>

namespace UI_ART {
Texture element_badge(const std::string &element);                                 // of a suit weapon; 22 x 22
Texture path_icon(const std::string &path_id, Color tint, bool technique = false); // a step of an attunement path
Texture vow_seal(bool sworn, bool oath_held);
Texture title_medal(bool worn);
Texture scarf_swatch(Color color, bool earned); // 28 x 28
} // namespace UI_ART
