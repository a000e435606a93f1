// Whom ./duels has fought: bosses in their rooms (main.cpp) and the great ones of space (flight.cpp).
#pragma once
#include "engine/app.hpp"
#include "engine/scene/owner.hpp"

struct BossRow;
struct Creature;

std::string flown(const std::string &key);    // a line of the table
Image seen_in_flight(const std::string &key); // each state of it, as the second pilot sees it

// The boss's room with him in it, and an explorer who has what one has by then.
struct Ring {
  App app;
  const BossRow *great;
  std::vector<Vec2> doors; // where one comes in
  Vec2 beside;             // a place near the boss
  Ref<Creature> boss;

  Ring(const std::string &key, const char *difficulty, uint64_t seed, bool display = false);
  void stand(Vec2 at);
  bool down() const;
};
struct Share { // of what was looked at, in parts of a hundred
  int seen = 0, all = 0;
  void add(bool yes) { all++, seen += yes; }
  std::string told() const { return all ? format("%d", {100 * seen / all}) : "-"; }
};

// Of shots that were aimed at the eye, or at the body: how many struck, and how many counted for more.
struct Aimed {
  Share eye, more;
};
Aimed aimed(const std::string &key);
std::string left_behind(const std::string &key); // what is wrong after he was staggered or frozen, and in which states

void take(std::vector<Image> &all, App &app, const std::string &name); // the next picture, half as large
Image sheet_of(const std::vector<Image> &all);
