// All that stands and hangs in a room, drawn in three layers: what is still, what sways, what shines.
#pragma once
#include "game/side/props/prop.hpp"

struct Furniture : Node {
  std::vector<PlacedProp> placed;
  void put(const Prop &kind, const PropLook &how, const PropPicture &picture, Vec2 corner);
  void finish(); // once all is there

private:
  struct Item {
    Texture image, glow;
    Vec2 at;
    int bits;
  };
  struct Shadow {
    Vec2 at; // where the foot begins, on the floor
    double wide;
  };
  std::vector<Item> _still, _swaying, _shining;
  std::vector<Shadow> _shadows;
  std::vector<std::function<void()>> _over;
  int _emitters = 0;
};
Furniture &add_furniture(Level &l);

int room_seed(const std::string &id);
void paint_all(const std::vector<PropWish> &wishes); // on all cores
std::vector<PropWish> scatter(const Level &l);       // beside what its file names
