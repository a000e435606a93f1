#pragma once
#include <string>

// From now on the folder is this program's until it ends. False: another one has it, and each would write over what the
// other saved.
bool claim(const std::string &folder);
