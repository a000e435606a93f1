// What is under way, as the journal tells it, and what one hears on landing at Haven.
#include "game/activities/activity.hpp"
#include "game/services/words.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
FIELD(Value, haven_news, Value::list(), PLAIN); // of the last landing there: it's no longer news

static void tell_all(const std::string &room, bool first) {
  if (!first || !begins(room, "haven")) return;
  std::vector<std::string> parts;
  Value all = Value::list();
  for (const HavenNews &n : rows<HavenNews>())
    if (std::string said = n.say(); !said.empty()) {
      if (!haven_news.has(said)) parts.push_back(said);
      all.add(said);
    }
  haven_news = all;
  if (!parts.empty()) toast_later("In Haven: " + in_words(parts) + ".", 2.6);
}
static const Rows<Activity> here{{.key = "news", .order = 8, .arrived = tell_all}};

static void on_the_hunt(PageHost &p) {
  std::vector<std::string> lines;
  for (const HuntNote &n : rows<HuntNote>())
    if (std::string said = n.say(); !said.empty()) lines.push_back(said);
  if (lines.empty()) return;
  p.section("On the hunt");
  for (const std::string &line : lines) p.text(line, STAT);
}
static const Rows<JournalPart> journal{{"hunt", 1, on_the_hunt}};
} // namespace GameState
