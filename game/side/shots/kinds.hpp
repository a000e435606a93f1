// Shots that behave as no field of theirs can say.
#pragma once
#include "game/side/shots/shot.hpp"

// A shot meets boxes by itself; this is for what is drawn beyond them. Answers whether that was its end.
bool meets_drawn(Shot &s, double dt, double reach);

struct SeamCharge : Shot { // sticks where it lands, and goes off after its fuse
  static constexpr double BLAST = 76;
  double blast = BLAST; // its reach
  void step(double dt) override;
  void draw(Draw &d) override;
  void _on_body_entered(Body &b) override;
  void ricochet() override {} // nothing turns it away
  void detonate();

private:
  bool _stuck = false;
  double _fuse = 0;
  Ref<Body> _host; // what moves takes it along
  Vec2 _host_offset, _normal{0, -1};
  void stick(Body &b), shake();
  bool lit() const;
};

struct SeedShot : Shot { // bursts into thorns
  int cluster = 0;       // seeds that it throws then
  void step(double dt) override;
  void draw(Draw &d) override;
  void _on_body_entered(Body &b) override;
  void pop() override;

private:
  Ref<Body> _struck;
};
void grow_thorns(Node &room, Vec2 at); // creatures that walk into them are hurt

struct Sickle : Shot { // flies out and comes home, cutting both ways
  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void _on_body_entered(Body &b) override;
  void ricochet() override { turn_home(); }

private:
  double _out = 0, _speed0 = 0, _spin = 0, _whirr = 0;
  bool _home = false;
  void turn_home(), cut_shots();
  double size() const; // of its picture
};

// From a ceiling, on whoever is below: room.add<FallingRock>([&](FallingRock &r) { r.pos = at; });
struct FallingRock : Shot {
  FallingRock();
  void enter() override;
  void draw(Draw &d) override;
  void _on_body_entered(Body &b) override;
  void pop() override;
};
