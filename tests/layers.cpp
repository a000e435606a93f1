#include "engine/core/core.hpp"
#include "engine/core/files.hpp"
#include <doctest/doctest.h>
#include <filesystem>
#include <set>

// A folder knows those before it. Of a later one it may include a header that brings no other from there: so many files
// see what a boss is to the rules, and none of them is built anew when bosses change.
TEST_CASE("each layer knows only those below it") {
  const std::vector<std::string> LAYERS{
    "engine", "services", "fx", "ui", "side", "space", "activities", "title", "story", ""};
  auto layer = [&](const std::string &path) {
    auto parts = split(path, "/");
    std::string folder = parts[0] == "engine" ? "engine" : parts.size() > 2 ? parts[1] : "";
    return std::find(LAYERS.begin(), LAYERS.end(), folder) - LAYERS.begin();
  };
  std::map<std::string, std::vector<std::string>> includes;
  for (const char *folder : {"engine", "game"})
    for (auto &entry : std::filesystem::recursive_directory_iterator(files::root() + "/" + folder)) {
      std::string path = entry.path().lexically_relative(files::root());
      if (!ends(path, "pp")) continue;
      for (const std::string &line : split(*files::read(path), "\n"))
        if (begins(line, "#include \"") && ends(line, ".hpp\"")) includes[path].push_back(split(line, "\"")[1]);
    }
  for (auto &[path, named] : includes) {
    CHECK_MESSAGE(layer(path) < long(LAYERS.size()), path, " is in no layer");
    for (const std::string &header : named) {
      if (layer(header) <= layer(path)) continue;
      std::vector<std::string> all{header};
      std::set<std::string> seen{header};
      for (size_t i = 0; i < all.size(); i++)
        for (const std::string &next : includes[all[i]])
          if (seen.insert(next).second) all.push_back(next);
      for (size_t i = 1; i < all.size(); i++)
        CHECK_MESSAGE(layer(all[i]) <= layer(path), path, " includes ", header, ", which brings ", all[i]);
    }
  }
}
