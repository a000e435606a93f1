// Favours that people do each other, and the explorer carries.
#pragma once
#include <string>
#include <vector>

namespace GameState {
bool trade_done(const std::string &id);  // to its last hand
bool has_traded(const std::string &who); // somebody through whose hands such a chain went
struct Favour {
  std::string name, for_whom;
};
std::vector<Favour> favours_carried();
// Some only come later, most once their world's great beast has fallen: " (who ... once ...)", until then.
std::string once_safe(const std::string &for_whom);
} // namespace GameState
