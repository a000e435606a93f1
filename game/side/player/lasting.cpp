#include "game/side/player/lasting.hpp"

void Lasting::step(double dt) {
  _t += dt;
  if (!out) act(dt);
  if (!out && _t >= life) over();
}
void Lasting::draw(Draw &d) {
  Pen p(d, *this);
  show(p);
}
void Lasting::put_out(double secs) {
  if (std::exchange(out, true)) return;
  anim(*this).to(secs, tint.a, 0).then([this] { free(); });
}
