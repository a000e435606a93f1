// Up and down where they do more than aim: open a door, let go of a line, dig.
#pragma once

// "move_up" or "move_down" was pressed: a key, or a stick that points mostly there. One that he runs or swings with
// leans a little, and means nothing by it; nor does one with which he aims. The whole step sees the same.
bool pushed(const char *way, bool flees = false);
bool shoots_now(); // so that up and down only aim
// Up uses what is there. Amid a fight or on a rope it only aims and climbs: then just the key for it does.
// Only a door lets out whoever flees, unless he shoots.
bool up_uses(bool flees = false);
