// What the keys of documents mean. Each has its row in the file of whoever reads it, and the check of all documents
// (tools/rooms/documents.cpp) knows no more than these rows say: `./rooms keys` prints them.
//   const Rows<DataKey> keys{{"job.reward", "credits>=0!: paid at the board"}};
#pragma once
#include "engine/core/core.hpp"

// "jobs.boards" is a key of data/jobs.json and of all files in data/jobs; "job.reward" one of what a form calls <job>.
// The form is a word for the value, then what it does:
//   count>=1<=5     a number      yes   true or false      #   a colour; !# may begin with "!"      |   text
//   $job            a word that a row of `WordList` has; $ any word
//   planet/moon/#   one of these  x,y   a list of just these          $job...   of as many as one likes, or one alone
//   <job>           a dictionary with these keys; <wreck+place> has those of both
//   $item=count>=1  a dictionary: what its keys are, and what stands there
// A "!" at the word's end: it must not be missing.
struct DataKey {
  const char *key, *form;
};

// What mods, meals, friends and the rest can do, in the file that asks for it: {"crit_chance", "attack"}
struct EffectKey {
  const char *key, *kind = ""; // "attack" "guard" "moving" "hunting": what one looks for it under
  bool less = false;           // a gain if it falls
};
constexpr bool LESS = true;

// What "$prop" may say, also in rooms: {"prop", keys_of<Prop>}. One that ends in ":" or "@" goes on as it likes.
struct WordList {
  const char *key;
  std::vector<std::string> (*all)();
};
template <class T> std::vector<std::string> keys_of() {
  std::vector<std::string> all;
  for (const T &r : rows<T>()) all.emplace_back(r.key);
  return all;
}
std::vector<std::string> keys_of(const Value &dictionary);
