// The short effects that everything in the game shares. They stand where they are put and end by themselves.
#pragma once
#include "game/fx/fx.hpp"

// The one blast of the game, on foot and in space: 5 for a shot on rock, 30 for a creature, 120 for a ship. From 20 on
// it shakes a camera that is near. Goes into the scene.
void explosion(Vec2 at, double size = 30, Color tint = "#ffb347");

// A picture jolts and breaks into pieces of itself. `mirrored` and `size` as it was drawn; `push` is the blow's.
void shatter(Node &parent, const Texture &t, Vec2 at, bool mirrored = false, Vec2 push = {}, double size = 1);

// Where a shot of an element strikes and where it leaves the gun: "fire" "ice" "shock" "blade" "blast".
std::string element_of(
  const std::string &element, const std::string &effect); // a shot's, else what its effect hints at
void element_hit(Node &parent, Vec2 at, const std::string &element, Color c, Vec2 back = {0, -1}, bool big = false);
void element_muzzle(Node &parent, Vec2 at, const std::string &element, Vec2 aim, Color c);

void zap(Node &parent, Vec2 from, Vec2 to, Color c);                                        // an electric arc
void streak(Node &parent, Vec2 from, Vec2 to, Color c, double width = 5, double life = .3); // where a ray went
void light_pillar(Node &parent, Vec2 foot, Color c = "#ffe08a");                            // rises from the feet
void reveal(Node &parent, Vec2 at, Node *to, const Texture &item, Color c); // an item flies over its finder's head
void scorch(Node &parent, Vec2 at, Color c, bool big = false);              // burnt ground, for a while

// The column of light that the ship takes people up in. Whoever made it sets its power and frees it.
struct Beam : Node {
  int direction = 1; // 1: up; -1: arriving
  double height = 120, width = 26, power = 0;
  double _t = 0;
  void frame(double dt) override { _t += dt; }
  void draw(Draw &d) override;
};

// Shown round whoever stands ready to riposte; `left`, seconds of the stance, is a field of the owner.
struct RiposteRing : Node {
  Ref<Node> owner;
  const double *left = nullptr;
  double _t = 0, _flare = 0;
  void flare() { _flare = .25; } // a blow was turned
  void frame(double dt) override;
  void draw(Draw &d) override;
};
RiposteRing &riposte_ring(Node &owner, const double &left);

Image crosshair(); // the mouse cursor for aiming
void use_crosshair(bool yes);
