// Straw men on posts, for blows that meet no body by themselves.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/side/room/impact.hpp"

struct PracticePost : Body, Hittable {
  PracticePost();
};
inline Group<PracticePost> practice_posts{"practice_post"};
inline PracticePost::PracticePost() { practice_posts.join(*this); }
