// How creatures are drawn, whatever they look like.
#include "game/side/enemies/creature.hpp"

Vec2 Creature::_body_offset() { return _hit_recoil; }
void Creature::_draw_body(Pen &p) {
  if (kind && kind->draw) return kind->draw(*this, p);
  p.rect({size * -.5, size}, color);
}
void Creature::draw_daze(Pen &p, Vec2 at) { p.raw().stars(at, 7, 2, 3, _t * 6, "#fff2a0"); }
void Creature::draw(Draw &d) {
  Pen p(d, *this);
  p.dir = direction, p.faces = -1, p.flash = _flash > 0, p.at = round(_body_offset());
  _draw_body(p);
}
void Creature::frame(double) {}
void Creature::pixel_upkeep(double) {}
void Creature::status_fx() {}
void Creature::move_fx(double) {}
void Creature::_thaw_burst() {}
