// Harm that shows as a number, as that of shots does.
#pragma once

struct Creature;
struct Impact;
void lose(Creature &c, double amount);                    // by a blast, a boot, a surge
void lose(Creature &c, const Impact &hit, double amount); // for who takes blows in a way of its own
