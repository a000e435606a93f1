// The long back wall of halls, works and stations: storeys of 144 pixels, on each a row of what stands or hangs there.
//
//   const Rows<WallPiece> here{{"fan", 34, 52, fan, 27, 90}};
//
// Which pieces a place has stands in data/worlds.
#pragma once
#include "game/side/backdrop/scenery.hpp"

struct Wall : Scenery {
  static constexpr int STOREY = 144;
  int top = 0, foot = 0;    // of the storey being furnished: its first row, and the floor that things stand on
  Color dark, accent, lamp; // of openings, of signs and trims, of lights
  void build() override;

  // Masonry.
  void course(int y, int high);
  void block(int x, int y, int wide, int high);
  void seep(int n);

  // What several pieces are made of.
  void opening(int x, int y, int wide, int high);                 // an arch into the dark
  void view(int x, int y, int wide, int high);                    // nothing: what lies behind shows
  void frame(int x, int y, int wide, int high);                   // a raised border round that box
  void panel(int x, int y, int wide, int high, const Ramp &ramp); // a raised plate with its shadow
  void runes(int x, int y, int wide, int high, Color ink);

private:
  void plates(bool scrap), bricks(), rock(), plaster(bool adobe), logs(), boards(), concrete(), mudbrick();
  void band(const std::string &kind);
};

// For ragged edges: 0 to 1, by the direction alone. It closes round them, so that none has a step on its left.
inline double round_about(Vec2 off, double fine, int seed) {
  Vec2 at = unit(off) * fine;
  return PIX::snoise(at.x, at.y, seed);
}

struct WallPiece {
  const char *key;
  int least, most; // how wide
  void (*paint)(Wall &w, int x, int wide);
  int from, to;        // rows of its storey that no ledge may cross; none of what runs on behind one
  bool window = false; // left out where the wall has real ones
  bool stands = false; // only on the lowest storey: there the room has its floor
};
