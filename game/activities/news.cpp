// What is under way, as the journal tells it, and what one hears on landing at Haven.
#include "game/activities/activity.hpp"
#include "game/services/words.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
FIELD(Value, haven_news, Value::list(), PLAIN); // what he was told there, as long as it holds

static std::vector<std::string> news_now(bool told) {
  std::vector<std::string> all;
  for (const HavenNews &n : rows<HavenNews>())
    if (std::string said = n.say(); !said.empty() && haven_news.has(said) == told) all.push_back(said);
  return all;
}
static void tell_all(const std::string &room, bool first) {
  if (!first || !begins(room, "haven")) return;
  std::vector<std::string> parts = news_now(false);
  for (const std::string &said : parts) haven_news.add(said);
  if (!parts.empty()) toast_later("In Haven: " + in_words(parts) + ".", 2.6);
}
static void forget_old() { // the next haul is news again
  Value left = Value::list();
  for (const std::string &said : news_now(true)) left.add(said);
  haven_news = left;
}
static const Rows<Activity> here{{.key = "news", .order = 8, .arrived = tell_all, .lifted = forget_old}};

// He is told of it only once, on landing there: what still waits stands in the journal, if nothing else there says so.
static std::string waits_in_haven() {
  std::vector<std::string> parts;
  for (const HavenNews &n : rows<HavenNews>()) {
    const HuntNote *note = row<HuntNote>(n.key);
    std::string said = flags.has("room_haven_lodge") && (!note || note->say().empty()) ? n.say() : "";
    if (!said.empty()) parts.push_back(said);
  }
  return parts.empty() ? "" : format("In Haven: %s.", {in_words(parts)});
}
static const Rows<HuntNote> waiting{{"haven", 7.5, waits_in_haven}};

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
