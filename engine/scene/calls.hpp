// What the tree runs for the owners of calls. Nobody else needs this.
#pragma once
void run_deferred();
void run_timers(double dt, bool real);
void run_anims(double scaled, double real);
void drop_calls();
