// Whom ./duels has fought: bosses in their rooms (main.cpp) and the great ones of space (flight.cpp).
#pragma once
#include "engine/app.hpp"

std::string flown(const std::string &key);    // a line of the table
Image seen_in_flight(const std::string &key); // each state of it, as the second pilot sees it

void take(std::vector<Image> &all, App &app, const std::string &name); // the next picture, half as large
Image sheet_of(const std::vector<Image> &all);
