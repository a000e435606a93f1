// Documents: data/<name>.json with all that the files in a folder data/<name> add, read once. In there lists go on, and
// an id may stand only once. A missing or broken one is empty, and everybody has defaults.
#pragma once
#include "engine/core/core.hpp"

namespace GameState {
const Value &data(const std::string &name);
Value read_document(const std::string &name, std::vector<std::string> &faults); // anew, and what is wrong with it
const Value &shop_entry(const std::string &category, const std::string &id);
} // namespace GameState
