// Whoever owns calls: a node of the scene or a control of the interface. Timers, animations, deferred calls and
// listeners belong to the thing they act on, pause with it and end with it. What such a call captures are values and
// Refs: never the `this` of somebody else, who may be gone when it runs.
#pragma once
#include "engine/core/values.hpp"
#include <functional>
#include <memory>
#include <utility>

struct GroupBase;

struct Owner {
  const uint64_t id; // never used again
  Owner();
  virtual ~Owner();
  Owner(const Owner &) = delete;
  Owner &operator=(const Owner &) = delete;
  bool freed() const { return !_life->alive; }  // free() was called on it or on a parent: it takes no further part
  virtual bool halted() const { return false; } // stands still in the present pause

  struct Life { // outlives its owner for as long as a Ref looks at it
    bool alive = true;
    int refs = 1;
  };

private:
  template <class T> friend struct Ref;
  friend struct GroupBase;
  friend struct Node;
  friend struct Control;
  Life *_life;
  std::vector<GroupBase *> _groups;
};

// A weak handle: if (Creature *c = _target.get()) ... Empty from the moment its object is freed.
template <class T> struct Ref {
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T *p) : _p(p), _life(p ? static_cast<Owner *>(p)->_life : nullptr) { hold(); }
  Ref(T &p) : Ref(&p) {}
  Ref(const Ref &o) : _p(o._p), _life(o._life) { hold(); }
  template <class U>
  requires std::is_convertible_v<U *, T *> Ref(const Ref<U> &o) : _p(o._p), _life(o._life) { hold(); }
  Ref &operator=(Ref o) {
    std::swap(_p, o._p);
    std::swap(_life, o._life);
    return *this;
  }
  ~Ref() {
    if (_life && !--_life->refs) delete _life;
  }
  T *get() const { return _life && _life->alive ? _p : nullptr; }
  explicit operator bool() const { return get(); }
  bool operator==(const T *p) const { return get() == p; }

private:
  template <class U> friend struct Ref;
  T *_p = nullptr;
  Owner::Life *_life = nullptr;
  void hold() {
    if (_life) _life->refs++;
  }
};

// Everybody of one kind who wants to be found: inline Group<Creature> enemy{"enemy"};
//   enemy.join(*this);   for (Creature *c : enemy) ...   enemy.first();   hud.call(&Hud::toast, text, true, tint);
// In order of joining. A loop sees who was there when it began and skips whom it freed meanwhile.
struct GroupBase {
  const char *name;
  explicit GroupBase(const char *name);
  ~GroupBase();
  void leave(Owner &o);
  size_t size() const;
  static void forget(Owner &o); // at its end

protected:
  struct Member {
    Owner *owner;
    void *as; // the pointer in the group's own type
  };
  void join(Owner &o, void *as);
  bool has(const Owner &o) const;
  std::vector<Member> _members; // holes where somebody left during a loop
  int _loops = 0;
  void tidy();
};

template <class T> struct Group : GroupBase {
  using GroupBase::GroupBase;
  void join(T &t) { GroupBase::join(t, &t); }
  bool has(const T &t) const { return GroupBase::has(t); }
  T *first() {
    for (T *t : *this) return t;
    return nullptr;
  }
  template <class F, class... A> void call(F member, const A &...args) {
    for (T *t : *this) (t->*member)(args...);
  }

  struct End {};
  struct It {
    Group *g;
    size_t at, end;
    It(Group &group) : g(&group), at(0), end(group._members.size()) {
      g->_loops++;
      skip();
    }
    It(const It &) = delete;
    ~It() {
      if (!--g->_loops) g->tidy();
    }
    void skip() {
      while (at < end && (!g->_members[at].owner || g->_members[at].owner->freed())) at++;
    }
    T *operator*() const { return static_cast<T *>(g->_members[at].as); }
    It &operator++() {
      at++;
      skip();
      return *this;
    }
    bool operator!=(End) const { return at < end; }
  };
  It begin() { return It(*this); }
  End end() { return {}; }
};

struct Waits {
  bool real = false;   // counts real time: slow motion does not stretch it
  bool always = false; // goes on while its owner is paused
};

void later(Owner &owner, std::function<void()> fn); // at the end of this step or frame, in order, before removals

struct Timer {
  struct State;
  std::shared_ptr<State> state;
  void stop();
  double left() const; // 0 once it has fired or was stopped
};
Timer after(Owner &owner, double secs, std::function<void()> fn, Waits how = {});

// Curves for animations, 0 to 1.
using Curve = double (*)(double);
inline double LINEAR(double x) { return x; }
inline double SINE_IN(double x) { return 1 - std::cos(x * PI / 2); }
inline double SINE_OUT(double x) { return std::sin(x * PI / 2); }
inline double SINE(double x) { return .5 - .5 * std::cos(x * PI); }
inline double QUAD_IN(double x) { return x * x; }
inline double QUAD_OUT(double x) { return 1 - (1 - x) * (1 - x); }
inline double CUBIC_OUT(double x) { return 1 - (1 - x) * (1 - x) * (1 - x); }

// Shows things over time; what the rules read is set by steps and timers. Parts run in turn, `with` beside the one
// before:
//   anim(card).to(.3, card.pos.y, 40, QUAD_OUT).with(.3, card.tint, Color{1, 1, 1, 0}).wait(.2).then([...] { ... });
// A field is one of the owner's. Its start value is read when its part begins. f(k) gets 0 to 1 along the curve.
struct Anim {
  struct State;
  std::shared_ptr<State> state;
  Anim &to(double secs, std::function<void(double)> f, Curve curve = LINEAR) {
    return part(secs, calls(f), curve, false);
  }
  Anim &with(double secs, std::function<void(double)> f, Curve curve = LINEAR) {
    return part(secs, calls(f), curve, true);
  }
  template <class T> Anim &to(double secs, T &field, std::type_identity_t<T> goal, Curve curve = LINEAR) {
    return part(secs, moves(field, goal), curve, false);
  }
  template <class T> Anim &with(double secs, T &field, std::type_identity_t<T> goal, Curve curve = LINEAR) {
    return part(secs, moves(field, goal), curve, true);
  }
  Anim &wait(double secs);
  Anim &then(std::function<void()> fn);
  Anim &loop(int times = 0); // all that stands before it, so many times in all; 0 is for ever
  void stop();               // where it stands
  void now();                // its end, at once; of an endless one, the end of this round
  bool running() const;

private:
  using Part = std::function<void(double k, bool begins)>;
  Anim &part(double secs, Part f, Curve curve, bool beside);
  static Part calls(std::function<void(double)> f) {
    return [f = std::move(f)](double k, bool) { f(k); };
  }
  template <class T> static Part moves(T &field, T goal) {
    return [&field, goal, from = T{}](double k, bool begins) mutable {
      if (begins) from = field;
      field = k == 1 ? goal : T(mix(from, goal, k));
    };
  }
};
Anim anim(Owner &owner, Waits how = {});

// player.health_changed.on(*this, [this](int now, int most) { ... });   health_changed(health, max_health);
template <class... A> struct Signal {
  void on(Owner &owner, std::function<void(A...)> fn) { _all.push_back({&owner, std::move(fn)}); }
  void operator()(A... args) {
    for (size_t i = 0, n = _all.size(); i < n && i < _all.size(); i++)
      if (_all[i].first) {
        auto fn = _all[i].second; // the listener may add others
        fn(args...);
      }
    std::erase_if(_all, [](auto &l) { return !l.first; });
  }

private:
  std::vector<std::pair<Ref<Owner>, std::function<void(A...)>>> _all;
};
