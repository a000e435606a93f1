#include "engine/core/core.hpp"
#include "engine/core/files.hpp"
#include <doctest/doctest.h>
#include <filesystem>

// Two types of one name in a program get each other's constructors and break memory, and no compiler says so.
TEST_CASE("no two types share a name") {
  std::map<std::string, std::string> where;
  for (const char *folder : {"engine", "game", "tests", "tools"})
    for (auto &entry : std::filesystem::recursive_directory_iterator(files::root() + "/" + folder)) {
      std::string path = entry.path().lexically_relative(files::root());
      if (!ends(path, "pp")) continue;
      std::vector<std::string> spaces;
      for (const std::string &line : split(*files::read(path), "\n")) {
        if (begins(line, "namespace ") && !holds(line, "}")) spaces.push_back(split(line, " ")[1]);
        if (begins(line, "} // namespace")) spaces.pop_back();
        bool apart = std::find(spaces.begin(), spaces.end(), "{") != spaces.end(); // unnamed: seen by this file alone
        if (apart || !begins(line, "struct ") || !holds(line, "{")) continue;
        std::string name = join(spaces, "::") + "::" + split(line, " ")[1];
        CHECK_MESSAGE(where.try_emplace(name, path).second, name, " in ", path, " and ", where[name]);
      }
    }
  CHECK(where.size() > 100);
}
