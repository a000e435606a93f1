// What stands behind a room: layers that follow the camera the more slowly the further they are.
#pragma once
#include "engine/core/work.hpp"
#include "engine/render/draw.hpp"
#include "game/side/backdrop/scenery.hpp"
#include "game/side/room/look.hpp"

// How much of the camera's way a layer goes. Mist lies before layers of exactly FAR and MID; walls of exactly WALL and
// PILLARS stand still with the room where it has windows.
constexpr Vec2 SKY{.02, 0}, FAR{.14, .2}, MID{.3, .36}, NEAR{.52, .56}, WALL{.28, .28}, PILLARS{.5, .5},
  SPACE{.03, .03};

// How far something is: the air lies over it accordingly.
enum Depth { AT_FAR, AT_MID, AT_NEAR, AT_WALL, AT_PILLARS };

// The room as recipes see it. Wall windows ask for the same with `place` Place::OUT and a sky of their own.
struct Outlook : RoomLook {
  double v; // how bright the sky is
  Outlook(const RoomLook &look);
  Color tone(Color toward, double by, double v, double sat = .8) const; // the sky's colour, leaning, at a brightness
  double bright(Depth depth) const;
  Ramp dye(
    Color material, Depth depth, double by = .45, double sat = .8, double contrast = 1) const; // a material out there
  LayerSpec sky_layer(Color low, std::vector<Named> keys = {}) const;
};
Ramp shades(Color base, double contrast = 1); // the four of a layer: deep shadow, shadow, itself, lit

// The layers of a planet's open country, back to front. Caves, halls and works are alike on all worlds, but for what
// the world sheets say of them.
using Layers = std::vector<LayerSpec>;
struct Recipe {
  const char *key; // planet
  Layers (*layers)(const Outlook &look);
  bool indoors = false; // it answers for rooms indoors as well
};
Layers layers_of(const Outlook &look);
Layers open_country(const Outlook &look); // of worlds whose files say what stands there
Layers cave(const Outlook &look), hall(const Outlook &look), works(const Outlook &look);
Layers mill(const Outlook &look); // what stands before the wall of one

// The picture of a layer, painted by a worker. Those of the last rooms are kept.
struct LayerPicture {
  LayerArt painted; // its image goes into the texture
  Job job;
  Texture tex, shine;
  bool ready();
  Color foot() const; // in the middle of the lowest row: what lies below takes its colour
};
std::shared_ptr<LayerPicture> layer_picture(const LayerSpec &spec, const std::string &gen);

// A layer in a room. It fades in, unless it is painted before anybody looks.
struct BackdropLayer : Node {
  LayerSpec spec;
  double room_height = 720, ground = 600; // y of the room's main floor
  std::shared_ptr<LayerPicture> earth;    // its beds lie below the foot
  Color birds = CLEAR;                    // pass over it now and then
  int grime = -1;                         // seed of the stains on a wall

  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;

private:
  std::vector<std::shared_ptr<LayerPicture>> _frames;
  std::shared_ptr<LayerPicture> _up;
  double _shown = 0, _drift = 0;
};

double wall_shift(const LayerSpec &s, double ground); // so that one storey of a long wall stands on the ground

// The height of the floor on which most of a room stands: the row with the most open rock, the lower one of equals.
double main_floor(const struct Level &level);

// Layers behind a room, back to front, or behind whatever shows them: they stand on the room's ground.
std::vector<BackdropLayer *> stand_behind(Node &on, const Level &level, const Layers &layers);
