// The distance behind a room is made of layers, and each layer has a painter: a struct whose build() finds the words
// below, and all calls of Canvas, without a prefix.
//
//   struct Mesas : Scenery {
//     void build() override {
//       march(60, 140, [&] { int half = dice(20, 50); body(x, h - 150, h, half, half + 20, pal); return 2 * half; });
//       land(skyline(h - 30, {{3, 12}, {8, 4}}), pal, {.mist = color("mist")});
//     }
//   };
//   const Rows<Art> here{{"mesas", "rock", art<Mesas>}};
//
// Pictures repeat sideways, those of walls downward as well: what leaves at one edge comes in at the other. Light falls
// from the upper left. Painters run on workers: they see their LayerSpec, their own dice, and constant tables.
#pragma once
#include "game/fx/pix.hpp"

constexpr Color CLEAR{0, 0, 0, 0};

// Something that a painter finds under a name: colours, a number, a word or a list of words.
struct Named {
  std::string name;
  Ramp colors;
  double num = 0;
  std::string word;
  Named(const char *name, Ramp colors) : name(name), colors(std::move(colors)) {}
  Named(const char *name, Color color) : name(name), colors({color}) {}
  template <Number T> Named(const char *name, T num) : name(name), num(double(num)) {}
  Named(const char *name, std::string word) : name(name), word(std::move(word)) {}
  Named(const char *name, const char *word) : name(name), word(word) {}
};

// One layer. Where it stands: its foot is `lift` pixels above the room's ground while the ground is in the middle of
// the view, and it follows the camera by `scroll`, 0 with the screen to 1 with the room.
struct LayerSpec {
  std::string gen; // who paints it: a row of Art
  int w = 0, h = 0;
  Vec2 scroll{.5, .5};
  double lift = 40;
  std::vector<Named> keys = {}; // for the painter
  int seed = 0;

  bool wall = false;       // fills the view, repeated in both directions
  bool screen = false;     // stands `lift` pixels below the view's lower edge instead
  bool fill = true;        // the view below it takes the colour of its foot
  Color fill_up = CLEAR;   // above it
  std::string up = {};     // or who paints a second picture, repeated upward from its head
  int up_h = 192;          // and how high that is
  double single = -1;      // shown once, here
  int frames = 0;          // of an animation that runs to and fro
  double frame_secs = .28; // for each
  double drift = 0;        // pixels a second
  bool stains = false;     // damp and soot on a wall
  bool no_views = false;   // the wall has real windows: no painted ones
  int frame = 0;           // set for each picture of an animation
};

// A window of a layer's picture that goes dark now and then, or a lamp that blinks.
struct LitWindow {
  Rect at;
  Color color; // of the dark window; of the lamp
  bool blinks = false;
  Rgba lit = {};                // as it was painted
  std::vector<Rect> panes = {}; // what still shows of it
};

struct LayerArt {
  Image image;
  std::vector<LitWindow> lights;
  Image shine = {}; // what of it shines, at its brightest; nothing where nothing does
};

struct Wave {
  double cycles, height; // whole cycles, so that it repeats
};
using Tops = std::vector<int>; // of each column, where land begins

struct LandLook {
  Color mist = CLEAR; // pools at the foot, so many rows deep
  int deep = 50;
  Color snow = CLEAR; // on whatever rises above this row
  int snow_line = 0;
  bool beds = false;   // sediment
  bool smooth = false; // ice and grass: no streaks down its faces
};

struct Scenery : Canvas {
  LayerSpec spec;
  int w = 0, h = 0, seed = 0;
  Rng rng;
  Ramp pal;
  std::vector<LitWindow> lights;
  int x = 0; // where march() is

  Scenery() : Canvas(0, 0) {}
  virtual ~Scenery() = default;
  virtual void build() = 0;
  LayerArt paint(const LayerSpec &spec, const char *palette);

  // What the layer's keys hold.
  bool has(std::string_view key) const { return find(key); }
  Ramp colors(std::string_view key, const Ramp &otherwise = {}) const;
  Color color(std::string_view key, Color otherwise = CLEAR) const;
  double num(std::string_view key, double otherwise = 0) const;
  std::string word(std::string_view key, const char *otherwise = "") const;

  bool covered(Rect r) const; // by a window or mural of the room: nothing may look out from behind them
  bool behind(Rect r) const;  // rock or a ledge of the room

  int dice(int a, int b) { return int(rng.whole(a, b)); } // both ends included
  double real(double a, double b) { return rng.real(a, b); }
  bool chance(double p) { return rng.chance(p); }
  double cloud(int x, int y, int across, int down, int seed) const; // smooth noise of so many cells, seamless
  double along(double x, double wide, double y, int seed) const;    // the same in cells so many pixels wide
  // For what can't repeat by itself, seen in perspective: near the seam f(x) goes over into f(x - w).
  template <class F> double seamless(double x, F f) const {
    double k = smoothstep(w - 90, w, x);
    return k > 0 ? mix(f(x), f(x - w), k) : f(x);
  }

  // Land: a line of hills, what raises it, and what lies under it.
  Tops skyline(double base, const std::vector<Wave> &waves, bool ridged = false);
  void peak(Tops &tops, int x, double height, double half, double rough = 4);
  void mesa(Tops &tops, int x, int half, int height);
  void land(const Tops &tops, const Ramp &ramp, const LandLook &how = {});
  void mist(int rows, Color color); // over what is painted there

  // Things. A body is round, with a half-width at its top and one at its foot, or a rule for them.
  void body(
    double x, int top, int foot, double upper, double lower, const Ramp &ramp, double grain = .2, double bend = 0);
  void body(int top, int foot, const Ramp &ramp, double grain, const std::function<Vec2(double t)> &middle_and_half);
  void blob(Vec2 at, Vec2 half, const Ramp &ramp, double light = 0);
  void slab(int x, int y, int w, int h, const Ramp &ramp); // a block with a lit top and a side in shade
  void leaves(Vec2 at, Vec2 half, const Ramp &ramp, double light = 0);
  void thicket(const Tops &tops, const Ramp &ramp, double light = 0); // all leaves from there down, ever darker
  void crown(Vec2 at, Vec2 half, const Ramp &ramp, double light = 0); // of a tree: clumps of leaves
  void stroke(Vec2 a, Vec2 b, Color c, int size = 1, double sag = 0);
  void vine(Vec2 at, int length, double sway, double phase, Color stem, Color leaf);
  void halo(Vec2 at, double r, Color c, double strength = .3);           // light on what is painted there
  void goes_dark(int x, int y, int w, int h, Color dark);                // a window that has been painted lit
  void blinks(int x, int y, Color c);                                    // a lamp on a mast
  void plume(Vec2 at, double width, const Ramp &ramp, double lean = .3); // smoke, as high as there is room

  // What lies and stands in open country.
  void crests(const Tops &tops); // what the layer's line in "open" ends with: "rims_far 260 90 b8b4ac .55 cairns"
  int foot(double x, double half) const; // of such a thing: the lowest point of their line that it stands on
  LandLook hazy(int deep) const;         // in the layer's mist, and in snow if its line says so
  void ground(const Tops &tops, const Ramp &ramp, double grain = .16); // near: from a lit edge down into the dark
  void patches(const Tops &from, const Ramp &ramp, double much, double size);       // of what grows there in places
  void tufts(const Tops &tops, const Ramp &ramp, double much, int least, int most); // blades on an edge
  void crystal(Vec2 foot, Vec2 tip, double half, const Ramp &ramp);
  void boulder(Vec2 at, double r, const Ramp &ramp);               // in facets
  void sea(int horizon, const Ramp &ramp, Color foam);             // from there down
  void fall(Vec2 from, double wide, int length, const Ramp &ramp); // of water

  // From left to right: f() paints at `x` and answers how wide that was.
  template <class F> void march(int least_gap, int most_gap, F f) {
    for (x = dice(0, most_gap); x < w;) x += f() + dice(least_gap, most_gap);
  }

private:
  const Named *find(std::string_view key) const;
  bool meets(const char *boxes, Rect r) const;
  void find_panes();
  Image at_brightest(const std::vector<std::string> &keys); // of the colours that shine
  Canvas _lit{0, 0};                                        // what halos have painted
  const Tops *_line = nullptr;                              // that crests stand on
};

// Small things that any painter's hills can carry, and how far apart they stand. `size` is 1 in the middle distance.
struct Crest { // const Rows<Crest> here{{"pines", 6, 40, pine}};
  const char *key;
  int least, most;
  void (*paint)(Scenery &s, int x, int foot, double size);
};
Ramp in_haze(const Ramp &ramp, Color air, double thick);

// `palette` names the keys whose colours the painter wants, "wax *flame". The first are also `pal`. The air before a
// layer takes colour out of them, but for those with a star: they shine, and swell and fade.
struct Art {
  const char *key, *palette;
  LayerArt (*paint)(const LayerSpec &spec, const char *palette);
};
template <class T> LayerArt art(const LayerSpec &spec, const char *palette) { return T().paint(spec, palette); }
