// Whoever is beyond the picture attacks nobody from there: he comes into it first, or waits. Only who was struck there
// answers at once.
#pragma once
#include "game/side/enemies/creature.hpp"

bool unseen(const Creature &c), answers(const Creature &c);
