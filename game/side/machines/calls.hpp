// What creatures and bosses have made or ask of a room's machines and hazards.
#pragma once
#include "game/side/machines/machine.hpp"

struct Gas {
  double radius = 46, life = 6;
  Vec2 drift{0, -10};
  double damage = 2;
};
Machine &firedamp(Node &room, Vec2 at, const Gas &gas = {}); // use() lights it
Machine &crucible(Node &room, Vec2 mouth);                   // pours molten iron each time it is used
void basalt_column(Node &room, Vec2 foot, double height = 96, double stand = 3.2, double tell = .7);

double beat();            // of all ledges that keep time, from 0 up to 1: the first half belongs to one set of them
bool in_sun(Vec2 at);     // nothing stands between there and the glare; false in rooms without one
Vec2 sunward();           // from anywhere; straight up without a glare
Vec2 other_gate(Vec2 at); // where one comes out who steps into the nearest stone gate
Machine &drop_boulder(Node &room, Vec2 at, double radius = 18, double push = 0); // rolls, and bursts
Machine *throw_boulder(Node &room, double x, int side = 1); // from far off on that side; nothing where there is a roof
Machine &add_synapse(Node &room, Vec2 a, Vec2 b, double phase = 0); // until it is freed
