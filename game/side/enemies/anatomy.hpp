// Bodies of creatures, painted from a text of words and numbers, which the compiler reads: an unknown word does not
// compile. What it leaves out is what its plan usually has.
//   constexpr Anatomy ROOK = "leaper color #1e1e28 belly #4a4858 glow #e0e0ff w 34 h 28 len 7 tall 6 leg stilt "
//                            "head beak eyes 3 back crest tail fan seed 51";
//   ... {.draw = shown<ROOK>}
// A kind that does more paints a picture of its own: it changes a copy (`a.head_y = 4`), adds a second head, or draws
// on what `paint` gives. Bodies look to the left.
#pragma once
#include "game/side/enemies/sketch.hpp"

struct Anatomy {
  State plan; // walker leaper glider pod serpent
  Color color = "#806060", belly = UNSET, glow = "#c8ff60", shell_color = UNSET, wing_color = UNSET;
  double w = 0, h = 0;      // of the picture
  double len = 0, tall = 4; // half of its body; of a serpent, how thick it is
  double hump = 0, taper = .15, mottle = 0, segs = 0, seed = 0;
  double head_y = 0, eyes = 2;
  State head = "maw";        // maw mandibles stalks beak sucker horn hood snout, of pods also iris
  State back[3];             // spines quills plates sail nodes crest fronds vents shell
  State tail;                // whip sting club fan barb
  State leg = "jointed";     // jointed stilt stout
  double legs = 3, lift = 4; // pairs, and how high they carry a walker
  double shell_plates = 4;
  State wings = "membrane"; // membrane twin fin vanes
  double span = 14, dangle = 2;
  State pattern;    // zigzag bands spots
  double rear = .5; // how far a serpent rises before it attacks
  bool gills = false, frill = false;

  consteval Anatomy(const char *text);

  // Its picture at one of four steps; leapers crouch in 0 to 3, rise in 4 and fall in 5. How far its mouth is open, or
  // a pod swollen, and how far a serpent rears, in quarters.
  Canvas paint(int step = 0, int open = 0, int up = 0) const;
  void paint_head(Canvas &c, Vec2 at, double open = 0) const;

  struct Pose {
    int step = 0, open = 0, up = 0;
    const char *kind = "";
  };
  Pose pose(const Creature &c) const;  // from what its archetype is doing
  Vec2 stand(const Creature &c) const; // where to show it, so that its feet are on the floor
};

template <const Anatomy &A> void shown(Creature &c, Pen &p) { // for `draw`
  Anatomy::Pose s = A.pose(c);
  p.blit(
    s.kind, {s.step, s.open, s.up}, [](const int *k) { return A.paint(k[0], k[1], k[2]); }, A.stand(c));
}

// Reading the text.
struct AnatomyText {
  std::string_view rest;
  consteval bool more() {
    while (rest.starts_with(' ')) rest.remove_prefix(1);
    return !rest.empty();
  }
  consteval std::string_view word() {
    if (!more()) throw "something is missing at the end";
    std::string_view w = rest.substr(0, rest.find(' '));
    rest.remove_prefix(w.size());
    return w;
  }
  consteval State among(std::string_view known) {
    std::string_view w = word();
    for (AnatomyText k{known}; k.more();)
      if (k.word() == w) {
        State s;
        s.id = hash(w);
        return s;
      }
    throw "an unknown word";
  }
  consteval double number() {
    std::string_view w = word();
    bool minus = w.starts_with('-');
    double v = 0, part = 0;
    for (char c : w.substr(minus)) {
      if (c == '.' && !part)
        part = 1;
      else if (c < '0' || c > '9')
        throw "not a number";
      else if (part)
        v += (c - '0') * (part /= 10);
      else
        v = v * 10 + (c - '0');
    }
    return minus ? -v : v;
  }
  consteval Color color() {
    std::string_view w = word();
    char text[10] = {};
    if (w.size() > 9) throw "not a colour";
    for (size_t i = 0; i < w.size(); i++) text[i] = w[i];
    return Color(text);
  }
};

consteval Anatomy::Anatomy(const char *text) {
  struct {
    const char *key;
    Color Anatomy::*at;
  } colors[] = {{"color", &Anatomy::color}, {"belly", &Anatomy::belly}, {"glow", &Anatomy::glow},
    {"shell_color", &Anatomy::shell_color}, {"wing_color", &Anatomy::wing_color}};
  struct {
    const char *key;
    double Anatomy::*at;
  } numbers[] = {{"w", &Anatomy::w}, {"h", &Anatomy::h}, {"len", &Anatomy::len}, {"tall", &Anatomy::tall},
    {"hump", &Anatomy::hump}, {"taper", &Anatomy::taper}, {"mottle", &Anatomy::mottle}, {"segs", &Anatomy::segs},
    {"seed", &Anatomy::seed}, {"head_y", &Anatomy::head_y}, {"eyes", &Anatomy::eyes}, {"legs", &Anatomy::legs},
    {"lift", &Anatomy::lift}, {"shell_plates", &Anatomy::shell_plates}, {"span", &Anatomy::span},
    {"dangle", &Anatomy::dangle}, {"rear", &Anatomy::rear}};
  struct {
    const char *key;
    State Anatomy::*at;
    const char *known;
  } words[] = {{"head", &Anatomy::head, "maw mandibles stalks beak sucker horn hood snout iris"},
    {"tail", &Anatomy::tail, "whip sting club fan barb"}, {"leg", &Anatomy::leg, "jointed stilt stout"},
    {"wings", &Anatomy::wings, "membrane twin fin vanes"}, {"pattern", &Anatomy::pattern, "zigzag bands spots"}};
  struct {
    const char *plan;
    double w, h, len, tall;
  } usual[] = {{"walker", 36, 24, 11, 6}, {"leaper", 38, 30, 10, 7}, {"glider", 40, 30, 8, 4.5}, {"pod", 32, 30, 9, 9},
    {"serpent", 44, 20, 0, 4}};

  AnatomyText in{text};
  plan = in.among("walker leaper glider pod serpent");
  for (auto &u : usual)
    if (plan == hash(u.plan)) w = u.w, h = u.h, len = u.len, tall = u.tall;
  if (plan == "pod"_s) head = "iris", eyes = 3;
  if (plan == "serpent"_s) legs = 0;
  int backs = 0;
  while (in.more()) {
    std::string_view key = in.word();
    bool known = true;
    if (key == "back")
      back[backs++] = in.among("spines quills plates sail nodes crest fronds vents shell");
    else if (key == "gills")
      gills = true;
    else if (key == "frill")
      frill = true;
    else
      known = false;
    for (auto &c : colors)
      if (key == c.key) this->*c.at = in.color(), known = true;
    for (auto &n : numbers)
      if (key == n.key) this->*n.at = in.number(), known = true;
    for (auto &s : words)
      if (key == s.key) this->*s.at = in.among(s.known), known = true;
    if (!known) throw "an unknown key";
  }
  if (belly == UNSET) belly = mix(color, Color("#e8dcc0"), .45);
  if (shell_color == UNSET) shell_color = lighten(color, .1);
  if (wing_color == UNSET) wing_color = mix(color, glow, .25);
  if (plan == "walker"_s) w = max(w, int(len * 3.4 + 12) / 2 * 2);
}
