/*
 * A charge flies like any shot until it touches something it can stick to; then stick() stops it,
 * and step() runs the fuse down and calls detonate(). One that meets nothing goes off when its
 * lifetime ends. The blast reaches creatures, machines and blocks by calls of their own, and
 * shake() gives a blow to what is left. What the charge struck on landing stands in _hit, so
 * shake() does not strike it twice.
 */
#include "game/fx/cue.hpp"
#include "game/services/audio.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/blocks.hpp"
#include "game/side/shots/kinds.hpp"

namespace {
constexpr double FUSE = .75;

double beat(double fuse) { return fuse < .6 * FUSE ? .18 : .08; } // faster toward the end

Canvas paint(const int *k) { // quarter turns, lit
  Ramp body = hue_ramp("#e0702a");
  Color steel = PIX::ramp_colors("metal")[3], lamp = k[1] ? Color("#ff4030") : Color("#7a2018");
  Canvas c(15, 15);
  c.stamp({"......rr", ".....rllr", "....ssssss", ".....bbhbd", ".....bbhbd", "...ssssssss", ".....bbhbd", ".....bbhbd",
            ".....bbhbd", ".....bbhbd", "...dddddddd"},
    {{'r', darken(lamp, .2)}, {'l', k[1] ? lighten(lamp, .4) : lamp}, {'s', steel}, {'b', body[2]}, {'h', body[4]},
      {'d', body[1]}},
    0, 2);
  c.outline(INK);
  Canvas turned(15, 15);
  for (int y = 0; y < 15; y++)
    for (int x = 0; x < 15; x++) {
      // Each pixel of the turned picture looks up where it came from, so no holes are left; 7 is
      // the middle of 15.
      Vec2 from = round(Vec2{x - 7, y - 7}.turned(-k[0] * PI / 2));
      turned.set_px(x, y, c.get_px(int(from.x) + 7, int(from.y) + 7));
    }
  return turned;
}
} // namespace

void SeamCharge::step(double dt) {
  // The end of the lifetime is caught one step early, since Shot::step() would let the charge go
  // without a blast.
  if (!_stuck) return lifetime <= dt ? detonate() : Shot::step(dt);
  _shot_age += dt;
  // When the host is gone the charge stays where it last was, and the fuse burns on.
  if (Body *b = _host.get()) pos = b->world_pos() + _host_offset;
  double gap = beat(_fuse);
  _fuse += dt;
  // The remainder is below dt just on the step that passes a multiple of gap: about .18, .36, .48,
  // .56, .64 and .72.
  if (mod(_fuse, gap) < dt) Audio::play("plink", -14, 2.2);
  if (_fuse >= FUSE) detonate();
}

void SeamCharge::_on_body_entered(Body &b) {
  if (_stuck || freed()) return;
  auto *hit = as<Hittable>(&b);
  if (hit) _hit.push_back(b.id), hit->take_hit(impact());
  if ((as<HitPart>(&b) && hit->lets_through()) || _begins_at(b)) return; // nothing to stick to
  stick(b);
}
void SeamCharge::stick(Body &b) {
  _stuck = true;
  Vec2 way = flight({0, 1});
  velocity = {};
  fall = 0;
  // With no mask, speed or fall it meets nothing more and stays put.
  mask = 0;
  if (as<Creature>(&b) || as<HitPart>(&b)) {
    _normal = -way;
  } else if (auto wall = ray(pos - way * 18, pos + way * 18)) {
    _normal = wall->normal;
    pos = wall->at + _normal * 3;
  }
  _host = b;
  _host_offset = pos - b.world_pos();
  Audio::play("impact", -10, 1.8);
}

void SeamCharge::detonate() {
  if (freed() || !in_tree()) return;
  play({.snd = {{"explosion", -3, .9}, {"enemy_death", -6, .7}},
         .smoke = {10, 50, 0, "#5a5048"},
         .burst = {{.tex = "chunk_big",
                     .amount = 20,
                     .lifetime = .8,
                     .radius = 4,
                     .spread = 180,
                     .speed = {90, 260},
                     .gravity = {0, 600},
                     .spin = {-540, 540},
                     .colors = {"#7a7268", "#7a7268", "#5a5248", {"#4a4238", .6}},
                     .z = 9},
           {.tex = "spark_long",
             .amount = 24,
             .lifetime = .5,
             .radius = 4,
             .spread = 180,
             .speed = {150, 380},
             .gravity = {0, 400},
             .align = true,
             .colors = {{}, "#fff0c0", "#ff8a3a", {"#8a3010", .5}},
             .z = 11}},
         .boom = {.9 * blast, "#ff8a3a"}},
    pos);
  play({.boom = {.45 * blast, "#fff0c0"}}, pos);
  tell_creatures("seam", pos, blast, damage);
  for (Machine *m : machines_of("firedamp", pos, blast)) m->use();
  blast_blocks(pos, blast);
  shake();
  free();
}

// What a shot would break, open or turn, if no rock shields it. What it was thrown at has had its blow.
void SeamCharge::shake() {
  Impact blow = impact();
  for (Body *b : bodies(Shape::circle(blast), pos, 1 | 4)) {
    auto *h = as<Hittable>(b);
    // Creatures and their parts are left out, for detonate() has told them already.
    if (!h || b->freed() || struck(*b) || as<Creature>(b) || as<HitPart>(b) || as<Creature>(b->parent())) continue;
    Rect all;
    for (const Shape &s : b->shapes) all = join(all, s.bounds());
    // side is the point of the box nearest to the charge: for a box from 100 to 140 and a charge
    // at 90, x is 100.
    Vec2 at = b->world_pos(),
         side{clamp(pos.x, at.x + all.x, at.x + all.right()), clamp(pos.y, at.y + all.y, at.y + all.bottom())};
    auto shielded = [&](Vec2 to) { return bool(ray(pos, to, 1, {.skip = b, .one_way = false})); };
    if (shielded(side) && shielded(at + all.centre())) continue; // up a slope only its foot is hidden
    blow.at = side, blow.velocity = aim(pos, at + all.centre()) * 400;
    h->take_hit(blow);
  }
}

// Lit in the first half of each beat.
bool SeamCharge::lit() const { return _stuck && mod(_fuse, beat(_fuse)) < beat(_fuse) / 2; }
void SeamCharge::draw(Draw &d) {
  int spin = _stuck ? 0 : int(14 * _shot_age) % 4;
  // The picture stands upright on a floor: a normal straight up has the angle -PI / 2, which makes
  // the turn 0.
  if (_stuck) d.place({}, angle(_normal) + PI / 2);
  d.pic(sprite("seamcharge", {spin, lit()}, paint), {-7, -7});
  if (lit()) d.disc({}, 7, {1, .3, .2, .25});
}
