// What lies over what, of all that the game shows: plane = Plane::HUD.
#pragma once

struct Plane {
  enum {
    SKY = -20, // below the world, which is 0
    GRADE = 1,
    DARKNESS = 2,
    FLOATING = 3,
    HUD = 5,
    MESSAGES = 6,
    SERVICES = 20,
    MAPS = 25,
    REVEAL = 50,
    STORY = 90,
    CLOCK = 92,
    NAME_CARD = 94,
    DEATH_CARD = 95,
    FADE = 100,
    PAUSE = 110,
    PAUSE_MESSAGES = 111,
    CONSOLE = 120
  };
};
