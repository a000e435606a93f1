#pragma once
#include "game/fx/screen_fx.hpp"

SCREEN_FX::Darkness &darken(Node &room, Node *explorer); // whoever strikes is seen in it
