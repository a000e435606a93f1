// Pictures of suit weapons, 16 rows of 16 letters each. 1 to 5 is the gun's own colour from dark to light, a to e
// metal; h g G gold, v w W wood, # white, r red, y yellow.
#pragma once
#include <string_view>
#include <vector>

struct WeaponGrid {
  const char *id;
  std::vector<const char *> rows;
};
const WeaponGrid *weapon_grid(std::string_view id); // or nothing
