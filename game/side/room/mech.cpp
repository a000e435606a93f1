#include "game/side/room/mech.hpp"
#include "engine/app.hpp"
#include "engine/input/input.hpp"
#include "game/services/controls.hpp"
#include "game/services/hud.hpp"
#include "game/services/rooms/grid.hpp"
#include "game/side/player/player.hpp"
#include "game/side/player/ways.hpp"

namespace {
constexpr double HASTE = .35;  // seconds: a second press that comes so soon was still for what is gone
constexpr double RESTS = .25;  // and who hammers the key on the way in doesn't turn back with it, until it has rested
constexpr double MEANS_IT = 2; // s after he came in: who hammers it still wants out
Ref<UseSpot> in_use;           // the one that has the key
struct {
  Ref<Node> room;
  Ref<UseSpot> what;
  double at = 0;
  bool hasty() const { return room && !what && now.game < at + HASTE; }
} used; // last
struct {
  Ref<Node> room;
  double until = 0;
} rests;

bool still_comes() { // this press was for the way in
  bool hammers = rests.room == tree.scene && now.game < rests.until && player()->_room_t < MEANS_IT;
  if (!hammers && player()->_room_t > HASTE) return false;
  rests = {tree.scene, now.game + RESTS};
  return true;
}

bool player_free() {
  Player *p = player();
  return p && !p->controls_locked;
}
std::string prompt_now() {
  UseSpot *s = in_use.get();
  if (!s || !player_free()) return "";
  std::string says = s->prompt(); // where up or down only aims, the key still does it
  if (holds(says, "{up}") && !up_uses(s->leads_out)) return replace(says, "{up}", "{interact}");
  return *s->also && shoots_now() ? replace(says, "{down}", "{interact}") : says;
}
void let_go() {
  in_use = {};
  hud.call(&Hud::set_prompt, "");
}
} // namespace

void UseSpot::met(Body &b) {
  if (!as<Player>(&b)) return;
  near = true;
  if (use && !(modest && in_use)) in_use = this;
  if (!std::exchange(_hops, false) && came) came();
}
void UseSpot::left(Body &b) {
  if (!as<Player>(&b)) return;
  near = false;
  if (in_use == this) let_go();
  _hops = bool(went);
}
bool UseSpot::over() const { // in a hop on the spot
  constexpr double ASIDE = 34, HIGH = 180;
  Player *p = player();
  if (!p || p->on_floor || p->is_hooked()) return false;
  Vec2 off = p->pos - world_pos();
  return abs(off.x) < shape.bounds().w / 2 + ASIDE && off.y < 0 && off.y > -HIGH;
}
void UseSpot::step(double) {
  if (_hops && !over()) _hops = false, went();
  if (!near || !use) return;
  if (!shown()) { // who is hidden neither prompts nor answers
    if (in_use == this) let_go();
    return;
  }
  if (UseSpot *s = in_use.get(); !s || (s->modest && !modest)) {
    in_use = this;
    if (modest) return; // whatever else is here comes first
  }
  if (in_use != this) return;
  hud.call(&Hud::set_prompt, prompt_now());
  if (used.hasty() || !player_free() || !(input::pressed("interact") || (*also && pushed(also)))) return;
  if (leads_out && still_comes()) return;
  used = {tree.scene, this, now.game};
  use();
}
void UseSpot::leave() {
  if (!in_use) let_go(); // it may have been this one: who is freed is no longer found
}

bool key_here() { return bool(in_use); }

UseSpot &spot(Node &owner, Rect box, std::function<std::string()> prompt, std::function<void()> use) {
  return owner.add<UseSpot>([&](UseSpot &s) {
    s.pos = box.centre();
    s.shape = Shape::box(box.w, box.h);
    s.prompt = std::move(prompt);
    s.use = std::move(use);
  });
}

namespace {
struct Target : Body, Hittable {
  std::function<void(const Impact &)> on_hit;
  void take_hit(const Impact &hit) override { on_hit(hit); }
};
} // namespace

Body &target(Node &owner, Rect box, std::function<void(const Impact &)> on_hit, uint32_t layer) {
  return owner.add<Target>([&](Target &t) {
    t.pos = box.centre();
    t.resize(box.w, box.h);
    t.layer = layer;
    t.on_hit = std::move(on_hit);
  });
}

bool nobody_in(Rect r) {
  auto there = bodies(Shape::box(r.w, r.h), r.centre(), 2 | 4);
  return std::none_of(there.begin(), there.end(), [](Body *b) { return as<Mover>(b); }); // urns don't mind
}

namespace {
std::vector<UseSpot *> spots(const Node &n) {
  std::vector<UseSpot *> all;
  for (Node *part : n.children()) {
    if (auto *s = as<UseSpot>(part); s && s->use && s->shape.on) all.push_back(s);
    for (UseSpot *s : spots(*part)) all.push_back(s);
  }
  return all;
}
const Rows<Fact> facts{{"prompt", "what the key would do here",
                         [] {
                           std::string s = Controls::text(prompt_now());
                           return s.empty() ? "none" : s;
                         }},
  {"spots", "all places where the key does something", [] {
     std::string all;
     for (UseSpot *s : spots(*tree.scene)) {
       Vec2 at = s->world_pos() / TILE;
       all += format("\n  cell %d %d  %s", {int(at.x), int(at.y), Controls::text(s->prompt())});
     }
     return all.empty() ? "none" : all;
   }}};
const Rows<Word> words{{"seek", "WORDS", "puts the explorer where the key does this: seek light the brazier",
  [](const std::string &what) -> std::string {
    if (!player()) return "there is no room";
    for (UseSpot *s : spots(*tree.scene))
      if (holds(s->prompt(), what)) {
        player()->jump_to(s->world_pos());
        play_on(10);
        return "";
      }
    return "nothing here says \"" + what + "\"";
  }}};
} // namespace
