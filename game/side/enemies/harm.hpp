// For who takes blows in a way of its own: what one costs it shows as with everybody else.
#pragma once

struct Creature;
struct Impact;
void lose(Creature &c, const Impact &hit, double amount);
