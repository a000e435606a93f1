// What both other peoples share: how their roles show, and the parts that their figures are made of.
#pragma once
#include "game/side/people/npc.hpp"

namespace ALIEN {
// By the words of a name: "Old Canal Guard" is old. An index of ROLES; 0 for nobody in particular.
constexpr const char *ROLES[] = {"", "kid", "junior", "old", "guard", "warden", "priest", "herald", "scribe", "farmer",
  "brewer", "cook", "maker", "painter", "night", "officer", "observer", "sweeper", "duster"};
int role_of(std::string_view speaker);
inline bool is(int role, std::string_view names) { return role && among(ROLES[role], names); }

constexpr Color BRONZE = "#d0a040", GOLD = "#f0c850", WOOD = "#8a5a32";
inline Color shade(Color c, double t) { return PIX::shift(c, t); }

// A solid piece, over all that was there: light from the upper left, dark to the lower right.
void part(Canvas &on, Color c, const std::function<void(Canvas &)> &shape);
inline void part_line(Canvas &on, Color c, Vec2 a, Vec2 b, int w = 1) {
  part(on, c, [=](Canvas &s) { s.line(a, b, INK, w); });
}
inline void part_rect(Canvas &on, Color c, double x, double y, int w, int h) {
  part(on, c, [=](Canvas &s) { s.rect(int(std::floor(x)), int(std::floor(y)), w, h, INK); });
}
inline void part_disc(Canvas &on, Color c, Vec2 at, double r) {
  part(on, c, [=](Canvas &s) { s.oval(at, {r, r}, INK); });
}
// Shoulder and elbow, 0 straight down, above 0 forward. Answers the hand.
struct Angles {
  double shoulder, elbow;
};
struct Arm {
  Vec2 elbow, hand;
};
Arm arm(Vec2 from, Angles a, double upper, double lower);
constexpr Angles TALKS[] = {{1.5, .6}, {1, 1.3}, {1.7, .8}, {.6, 1.1}};

// What a painter's numbers mean.
enum Pose { IDLE, WALK, TALK };
struct Moment {
  Pose pose;
  int step;
  bool shut;
  int seed, role;
  bool tablet;
  explicit Moment(const int *k) : pose(Pose(k[0])), step(k[1] & 3), shut(k[2]), seed(k[3]), role(k[4]), tablet(k[5]) {}
  int of(int every, int n) const { return seed / every % n; } // one of its features
  double swing() const { return pose == WALK ? (step % 2 ? 0 : step - 1) : 0; }
  int bob() const { return pose == WALK && step % 2; }
  int breath() const { return pose == IDLE && step % 2; }
  bool speaks() const { return pose == TALK && step % 2 == 0; } // its mouth is open
};

// The figure and the face of somebody, by his people's painter.
Texture figure(const Npc &who, const char *people, Paints painter);
Texture face(const Npc &who, bool shut, Paints painter);
Image sheet(Paints painter); // every role in every pose
} // namespace ALIEN
