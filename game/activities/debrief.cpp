// What a landing came to, told as the ship lifts off.
#include "game/activities/activity.hpp"
#include "game/activities/wagers.hpp"
#include "game/services/words.hpp"

namespace GameState {
namespace {
constexpr int WORTH_TELLING = 3, A_BEST = 10;

// "relics" holds the total at landing, while the other counts start from nought; sum_up takes the
// difference.
void begin(const std::string &) {
  _tally = Value::dict({{"kills", 0}, {"xp", 0}, {"credits", 0}, {"relics", relics}, {"best", ""}});
}
void sum_up() {
  // Empties the tally as it reads it, so one landing isn't told twice.
  const Value t = std::exchange(_tally, Value::dict());
  int64_t kills = t("kills", int64_t(0)), best = records("landing_best", int64_t(0)), xp = t("xp", int64_t(0));
  if (kills < WORTH_TELLING) return;
  // best keeps the old record, which the text below compares with. With 12 as best, 14 kills are
  // "your best yet"; with 8 the record is set without that remark.
  if (kills > best) records.set("landing_best", kills);
  std::vector<std::string> parts{
    format("%d creatures%s", {kills, best >= A_BEST && kills > best ? " (your best yet)" : ""}),
    format("%d experience", {xp})};
  if (int64_t n = t("credits", int64_t(0)); n > 0) parts.push_back(format("%d credits", {n}));
  if (int64_t n = relics - t("relics", relics); n > 0) parts.push_back(format("%d relic%s", {n, plural(n)}));
  std::string said = "The landing: " + join(parts, ", ") + ".", style = t("best", "");
  if (_wager("won", false)) said += " Garrow's wager won.";
  if (!style.empty()) said += format(" Best: %s.", {with_article(style)});
  toast_later(said, 1.6);
}
const Rows<Activity> here{{.key = "debrief", .order = 0, .landed = begin, .lifted = sum_up}};
} // namespace
} // namespace GameState
