/*
 * Gives owners their identity, keeps groups of them, and runs the calls that wait. Each deferred
 * call, timer and animation lies in one of three lists with a weak handle to its owner; the run
 * functions skip entries whose owner is gone and then clear them out. Callbacks may add to a list
 * that is being run, so the loops go by index and hold their entry apart from the list. Timer and
 * Anim share their state with it, so stopping one only leaves a mark for the next sweep.
 */
#include "engine/scene/owner.hpp"
#include "engine/scene/calls.hpp"
#include "engine/scene/node.hpp"

static uint64_t last_id = 0;
// The owner holds one share of its Life itself, which is why refs starts at 1; whoever lets go
// last, owner or Ref, deletes it.
Owner::Owner() : id(++last_id), _life(new Life) {}
Owner::~Owner() {
  GroupBase::forget(*this);
  _life->alive = false;
  if (!--_life->refs) delete _life;
}

GroupBase::GroupBase(const char *name) : name(name) {}
// Owners keep plain pointers to their groups, so a group that ends first strikes itself off, or
// the owner's destructor would call leave() on it.
GroupBase::~GroupBase() {
  for (Member &m : _members)
    if (m.owner) std::erase(m.owner->_groups, this);
}
void GroupBase::join(Owner &o, void *as) {
  if (has(o)) return;
  _members.push_back({&o, as});
  o._groups.push_back(this);
}
bool GroupBase::has(const Owner &o) const {
  return std::any_of(_members.begin(), _members.end(), [&](const Member &m) { return m.owner == &o; });
}
// During a loop only a hole is left, because iterators hold indices that must not shift; the last
// one to finish tidies. Whoever joins again meanwhile gets a new entry beyond the loop's end.
void GroupBase::leave(Owner &o) {
  for (Member &m : _members)
    if (m.owner == &o) m.owner = nullptr;
  std::erase(o._groups, this);
  if (!_loops) tidy();
}
void GroupBase::forget(Owner &o) {
  while (!o._groups.empty()) o._groups.back()->leave(o);
}
void GroupBase::tidy() {
  std::erase_if(_members, [](const Member &m) { return !m.owner; });
}
size_t GroupBase::size() const {
  return size_t(
    std::count_if(_members.begin(), _members.end(), [](const Member &m) { return m.owner && !m.owner->freed(); }));
}

// Calls that wait. One list of each kind for the whole game; each entry knows whom it belongs to.

struct Timer::State {
  Ref<Owner> owner;
  double left;
  std::function<void()> fn;
  Waits how;
  uint64_t born; // the step that made it, which does not count
};

struct Anim::State {
  struct Piece {
    double secs;
    Part f;
    Curve curve;
  };
  struct Stage { // pieces side by side; or a wait; or a call
    double secs = 0;
    std::vector<Piece> pieces;
    std::function<void()> fn;
    int rounds = -1; // of a loop: how many are left; 0 for ever
  };
  Ref<Owner> owner;
  Waits how;
  std::vector<Stage> stages;
  size_t at = 0;
  double t = 0;
  bool begun = false, over = false;

  // Uses up dt, going on to the next stages with what is left of it.
  void run(double dt, bool to_end = false) {
    // The guard ends the call when stages without length go round for ever and never use up dt.
    for (int guard = 0; !over && owner && at < stages.size() && guard < 1000; guard++) {
      if (stages[at].rounds >= 0) { // a loop's end
        int &rounds = stages[at].rounds;
        // loop(3) goes back twice: rounds falls from 3 to 2 to 1, and at 1 the animation goes on
        // behind it.
        if (to_end || rounds == 1)
          at++;
        else {
          if (rounds) rounds--;
          at = 0;
        }
        continue;
      }
      if (auto fn = stages[at].fn) { // by value: it may add to this animation
        at++;
        fn();
        continue;
      }
      // With .08 s of a .1 s stage gone and dt = .05, t stops at .1 and .03 is left for the next
      // stage.
      double secs = stages[at].secs, was = t;
      t = to_end ? secs : min(t + dt, secs);
      dt -= t - was;
      bool begins = !begun;
      begun = true;
      for (size_t i = 0, n = stages[at].pieces.size(); i < n && owner; i++) {
        Piece &p = stages[at].pieces[i];
        if (begins) p.f(p.curve(0), true);
        if (!owner || over) return;
        // A piece shorter than its stage gets 1 until the stage ends. Exactly 1 lets moves() set
        // the goal itself, and a piece of 0 seconds is never divided by.
        p.f(t > p.secs - 1e-9 ? 1 : p.curve(t / p.secs), false);
        if (over) return;
      }
      if (t < secs - 1e-9) return;
      at++;
      t = 0;
      begun = false;
      if (dt <= 0 && !to_end) break;
    }
    if (at >= stages.size()) over = true;
  }
};

static std::vector<std::pair<Ref<Owner>, std::function<void()>>> deferred;
static std::vector<std::shared_ptr<Timer::State>> timers;
static std::vector<std::shared_ptr<Anim::State>> anims;

void later(Owner &owner, std::function<void()> fn) { deferred.push_back({&owner, std::move(fn)}); }

void run_deferred() {
  for (size_t i = 0; i < deferred.size(); i++) { // more may come meanwhile
    auto [owner, fn] = std::move(deferred[i]);
    if (owner) fn();
  }
  deferred.clear();
}

Timer after(Owner &owner, double secs, std::function<void()> fn, Waits how) {
  Timer t{std::make_shared<Timer::State>(Timer::State{&owner, secs, std::move(fn), how, now.steps})};
  timers.push_back(t.state);
  return t;
}
void Timer::stop() {
  if (state) state->fn = nullptr;
}
double Timer::left() const { return state && state->fn && state->owner ? max(state->left, 0) : 0; }

static bool waits(const Ref<Owner> &owner, const Waits &how) {
  return !how.always && owner.get() && owner.get()->halted();
}

void run_timers(double dt, bool real) {
  for (size_t i = 0, n = timers.size(); i < n; i++) {
    auto t = timers[i];
    if (t->how.real != real || !t->fn || !t->owner || waits(t->owner, t->how)) continue;
    if (!real && t->born == now.steps) continue;
    // The tolerance takes up rounding: 30 steps of 1/60 need not add up to exactly .5, and a speck
    // left over would cost another step.
    if ((t->left -= dt) > 1e-9) continue;
    auto fn = std::move(t->fn);
    // Emptied before the call, so that left() is already 0 inside it and the sweep below drops the
    // timer.
    t->fn = nullptr;
    fn();
  }
  std::erase_if(timers, [](auto &t) { return !t->fn || !t->owner; });
}

// Stages are to be added before the next run_anims: run() takes an animation without any as over.
Anim anim(Owner &owner, Waits how) {
  Anim a{std::make_shared<Anim::State>()};
  a.state->owner = &owner;
  a.state->how = how;
  anims.push_back(a.state);
  return a;
}
Anim &Anim::part(double secs, Part f, Curve curve, bool beside) {
  auto &all = state->stages;
  // A wait is a stage without pieces, so `with` after wait(.2) starts together with the wait, and
  // a piece of .5 s stretches that stage to .5.
  if (!beside || all.empty() || all.back().fn || all.back().rounds >= 0) all.emplace_back();
  all.back().secs = max(all.back().secs, secs);
  all.back().pieces.push_back({secs, std::move(f), curve});
  return *this;
}
Anim &Anim::wait(double secs) {
  state->stages.emplace_back().secs = secs;
  return *this;
}
Anim &Anim::then(std::function<void()> fn) {
  state->stages.emplace_back().fn = std::move(fn);
  return *this;
}
Anim &Anim::loop(int times) {
  state->stages.emplace_back().rounds = times;
  return *this;
}
void Anim::stop() {
  if (state) state->over = true;
}
// Goes through the remaining stages within this call, even if the owner is paused, and makes the
// calls on the way.
void Anim::now() {
  if (state) state->run(0, true);
}
bool Anim::running() const { return state && !state->over && state->owner; }

void run_anims(double scaled, double real) {
  for (size_t i = 0, n = anims.size(); i < n; i++) {
    auto a = anims[i];
    if (a->owner && !waits(a->owner, a->how)) a->run(a->how.real ? real : scaled);
  }
  std::erase_if(anims, [](auto &a) { return a->over || !a->owner; });
}

void drop_calls() {
  deferred.clear();
  timers.clear();
  anims.clear();
}
