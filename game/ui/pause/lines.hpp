// What a page collects from the files of its rules.
#pragma once
#include "game/ui/page.hpp"

// On the page of relic mods, of what else the suit has to it: const Rows<SuitLine> here{{"crew", 5, crew_aboard}};
struct SuitLine {
  const char *key;
  double order;
  Line (*tell)(); // no text: nothing to tell
};

// Of the journal, between the lead and the logs: hunt notes, tales, old pages.
struct JournalPart {
  const char *key;
  double order;
  void (*build)(PageHost &p); // adds nothing while there is nothing
};

// On the page of records, of what only the activity itself can tell: "Garrow's wager here", "Style kills".
struct RecordLine {
  const char *key; // its label
  double order;
  std::string (*tell)(); // "" leaves it out
};
