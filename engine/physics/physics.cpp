/*
 * Defines step_contacts with an empty body, so calling it changes nothing.
 */
#include "engine/physics/physics.hpp"
void step_contacts() {}
