#include "game/services/rooms/walk.hpp"
#include <cstring>

namespace {
// A jump held to the end, as the explorer's body does it, in steps of 1/30 s and 4 px.
struct Arc {
  std::vector<int> fall; // steps down at each phase; those below 0 go up
  std::vector<int> cut;  // the phase that follows when the button is let go
  int top = 0;           // the first phase that no longer rises
  int second = 0;        // the phase with which a jump in the air begins
  Arc() {
    constexpr double JUMP = -590, AIR_JUMP = -520, GRAVITY = 1500, MOST = 760, STEP = 1 / 60.;
    std::vector<double> speeds{0, JUMP};
    double v = JUMP, y = 0;
    for (int last = 0; v < MOST;) {
      for (int i = 0; i < 2; i++) {
        v = min(v + GRAVITY * (abs(v) < 55 ? .6 : 1) * STEP, MOST);
        y += v * STEP;
      }
      speeds.push_back(v);
      fall.push_back(int(std::round(y / 4)) - last);
      last += fall.back();
    }
    fall.insert(fall.begin(), 0); // phase 0 stands
    auto first = [&](double speed) {
      return int(std::find_if(speeds.begin() + 1, speeds.end(), [&](double s) { return s >= speed; }) - speeds.begin());
    };
    top = first(0), second = first(AIR_JUMP);
    for (size_t i = 0; i < fall.size(); i++) cut.push_back(first(speeds[i] * .4));
  }
};
const Arc arc;
constexpr int DASH = 12, HOOK = 6; // steps of 8 px; cells up to rock overhead that a hook finds

// Of a place for his feet. BORNE: by air or on a rope, where he has only his jump in mid-air.
enum Bits { FITS = 1, FLOOR = 2, THIN = 4, HELD = 8, SCREEN = 16, CRUMBLES = 32, BORNE = 64 };

// Of a cell.
enum Kinds { SHUT = 1, STONE = 2, DEATH = 4, PASSED = 8, BRITTLE = 16, LEDGE = 32, WET = 64, HOLDS = 128, BEARS = 256 };
int kind_of(char c) {
  switch (c) {
  case '#':
  case '!': return SHUT | STONE;
  case '^':
  case 'L': return DEATH;
  case 'p': return PASSED;
  case '%': return BRITTLE;
  case '=': return LEDGE;
  case '~': return WET;
  default: return c && std::strchr("DRB|ktwhN{}", c) ? SHUT : 0;
  }
}
} // namespace

Walk::Walk(const Grid &cells, Skills skills, const std::vector<Held> &held)
  : _w(cells.w), _h(cells.h), _nx(cells.w * 4 + 1), _ny(cells.h * 8 + 1), _skills(skills), _places(size_t(_nx * _ny)),
    _best(_places.size() * 8, 255), _seen(size_t(_w * _h)) {
  std::vector<int> kinds(size_t(_w * _h));
  for (int y = 0; y < _h; y++)
    for (int x = 0; x < _w; x++) kinds[size_t(y * _w + x)] = kind_of(cells.at(x, y));
  for (auto [c, how] : held)
    if (c.x >= 0 && c.y >= 0 && c.x < _w && c.y < _h && (how != Site::GLIDES || skills.glide))
      kinds[size_t(c.y * _w + c.x)] |= how == Site::STANDS ? HOLDS : BEARS;
  // Beyond its edges a room goes on as it ends.
  auto at = [&](int x, int y) { return kinds[size_t(clamp(y, 0, _h - 1) * _w + clamp(x, 0, _w - 1))]; };
  for (int y = 8; y < _ny; y++)
    for (int x = 0; x < _nx; x++) {
      int left = (x * 8 - 10 + TILE) / TILE - 1, right = (x * 8 + 9) / TILE, top = (y * 4 - 30) / TILE,
          bottom = (y * 4 - 1) / TILE, middle = min(x / 4, _w - 1);
      int body = at(left, top) | at(right, top) | at(left, bottom) | at(right, bottom);
      if (body & (SHUT | DEATH)) continue;
      int bits = body & PASSED ? SCREEN : body & BRITTLE ? FITS | CRUMBLES : FITS;
      if (y % 8 == 0 && y / 8 < _h) {
        int under = at(left, y / 8) | at(right, y / 8);
        bits |= under & (SHUT | PASSED) ? FLOOR : under & (LEDGE | BRITTLE) ? FLOOR | THIN : 0;
      }
      bool carries = at(middle, bottom) & (HOLDS | WET), bears = at(middle, bottom) & BEARS;
      if (skills.wall_grip) carries |= (at(left - 1, bottom) | at(right + 1, bottom)) & STONE;
      if (skills.grapple)
        for (int up = 1; !bears && up <= HOOK && top - up >= 0; up++) bears = at(middle, top - up) & STONE;
      _places[size_t(y * _nx + x)] = uint8_t(bits | (carries ? HELD : bears ? BORNE : 0));
    }
}

void Walk::forget() {
  for (const Moment &m : moments) {
    std::fill_n(&_best[size_t(m.y * _nx + m.x) * 8], 8, 255);
    for (int cy = (m.y * 4 - 29) / TILE; cy <= (m.y * 4 - 1) / TILE; cy++)
      for (int cx : {(m.x * 8 - 9) / TILE, (m.x * 8 + 8) / TILE})
        if (cx < _w && cy < _h) _seen[size_t(cy * _w + cx)] = 0;
    if (m.x / 4 < _w) _seen[size_t((m.y * 4 - 1) / TILE * _w + m.x / 4)] = 0;
  }
  moments.clear();
}

// A crumbling block gives way under him; from elsewhere it is a wall.
bool Walk::free(int x, int y, int to_x, int to_y) const {
  int there = place(to_x, to_y);
  return there & FITS && (!(there & CRUMBLES) || to_y > y || place(x, y) & CRUMBLES);
}

void Walk::add(int x, int y, int phase, int spare, int before) {
  if (!(place(x, y) & (FITS | SCREEN))) return;
  // An earlier phase, or more to spare, can do all that a later one can; only a rise never ends where a fall does.
  uint8_t *best = &_best[size_t(y * _nx + x) * 8 + (phase < arc.top ? 0 : 4)];
  for (int s = 0; s < 4; s++)
    if ((s & spare) == spare && best[s] <= phase) return;
  best[spare] = uint8_t(phase);
  moments.push_back({x, y, phase, spare, before});
  for (int cy = (y * 4 - 29) / TILE; cy <= (y * 4 - 1) / TILE; cy++)
    for (int cx : {(x * 8 - 9) / TILE, (x * 8 + 8) / TILE})
      if (cx < _w && cy < _h) _seen[size_t(cy * _w + cx)] |= TOUCHED;
  if (!phase && x / 4 < _w) _seen[size_t((y * 4 - 1) / TILE * _w + x / 4)] |= STOOD;
}

// One step through the air, sliding along what is in the way.
void Walk::fly(int before, int phase, int dx, int spare) {
  int x = moments[size_t(before)].x, y = moments[size_t(before)].y, all = _skills.double_jump | _skills.dash << 1;
  while (!dx && !arc.fall[size_t(phase)]) phase++; // at the top of a jump straight up nothing changes for a moment
  if (free(x, y, x + dx, y)) x += dx, dx = 0;
  for (int left = abs(arc.fall[size_t(phase)]), way = sign(arc.fall[size_t(phase)]); left; left--) {
    if (way > 0 && place(x, y) & FLOOR) return add(x, y, 0, all, before);
    if (!free(x, y, x, y + way)) {
      if (way > 0) return; // no floor, so it is deadly
      phase = arc.top;     // his head met something
      break;
    }
    y += way;
  }
  if (dx && free(x, y, x + dx, y)) x += dx; // over an edge that he rose past
  if (phase >= arc.top && place(x, y) & FLOOR) return add(x, y, 0, all, before);
  add(x, y, int(min(phase + 1, arc.fall.size() - 1)), spare, before);
}

bool Walk::go(Cell from, const std::function<bool(Cell)> &enough) {
  int all = _skills.double_jump | _skills.dash << 1;
  size_t next = moments.size();
  add(from.x * 4 + 2, (from.y + 1) * 8, arc.top, all, -1);
  for (; next < moments.size(); next++) {
    Moment m = moments[next];
    int i = int(next), here = place(m.x, m.y);
    if (here & (HELD | BORNE)) {
      int hangs = here & HELD ? 0 : arc.top;
      m.phase = min(m.phase, hangs), m.spare = all;
      for (int up : {-1, 1})
        if (free(m.x, m.y, m.x, m.y + up)) add(m.x, m.y + up, hangs, all, i);
    }
    if (!m.phase) {
      if (enough && enough({int(min(m.x / 4, _w - 1)), (m.y * 4 - 1) / TILE})) return _last = i, true;
      for (int dx : {-1, 1})
        if (free(m.x, m.y, m.x + dx, m.y))
          add(m.x + dx, m.y, place(m.x + dx, m.y) & (FLOOR | HELD) ? 0 : arc.top, all, i);
      if (here & THIN) add(m.x, m.y + 1, arc.top, all, i);
      for (int dx : {-1, 0, 1}) fly(i, 1, dx, all);
    } else {
      for (int dx : {-1, 0, 1}) fly(i, m.phase, dx, m.spare);
      if (m.phase < arc.top) add(m.x, m.y, arc.cut[size_t(m.phase)], m.spare, i);
      if (m.spare & AIR_JUMP)
        for (int dx : {-1, 0, 1}) fly(i, arc.second, dx, m.spare & ~AIR_JUMP);
      if (_skills.glide && m.phase >= arc.top)
        for (int dx : {-1, 1})
          if (free(m.x, m.y, m.x + dx, m.y + 1)) add(m.x + dx, m.y + 1, arc.top, m.spare, i);
    }
    if (m.spare & AIR_DASH)
      for (int dx : {-1, 1}) {
        int x = m.x;
        for (int n = 0;
             (n < DASH || place(x, m.y) & SCREEN) && (free(x, m.y, x + dx, m.y) || place(x + dx, m.y) & SCREEN); n++)
          x += dx;
        if (place(x, m.y) & FITS) add(x, m.y, arc.top, m.spare & ~AIR_DASH, i);
      }
  }
  return false;
}

std::vector<Walk::Moment> Walk::way_to(Cell c) const {
  for (size_t i = 0; i < moments.size(); i++) {
    const Moment &m = moments[i];
    if (m.x / 4 != c.x || (m.y * 4 - 1) / TILE != c.y) continue;
    std::vector<Moment> way;
    for (int at = int(i); at >= 0; at = moments[size_t(at)].before) way.push_back(moments[size_t(at)]);
    std::reverse(way.begin(), way.end());
    return way;
  }
  return {};
}

std::vector<Held> carried(const RoomFile &room) {
  const Grid &grid = room.grid;
  std::vector<Held> cells;
  double light = 1 / room.num("gravity", 1); // a spring throws him so much higher
  for (const RoomSetting &m : rows<RoomSetting>()) {
    if (!m.site || !room.has(m.key)) continue;
    std::string text = m.many() ? join(room.list(m.key), ";") : room.text(m.key);
    for (const Rec &r : recs(text, KeyForm(m.form).needed)) {
      const Site site = m.site(r);
      for (Rect box : site.carries) {
        if (m.key == std::string_view("geyser")) box = {box.x, box.bottom() - light * box.h, box.w, light * box.h};
        for (int y = int(max(box.y, 0)); y < min(box.bottom(), grid.h); y++)
          for (int x = int(max(box.x, 0)); x < min(box.right(), grid.w); x++) cells.push_back({{x, y}, site.how});
      }
    }
  }
  for (const Legend &l : rows<Legend>())
    for (Cell c : l.site ? things(grid, l.key) : std::vector<Cell>()) {
      const Site site = l.site({{std::to_string(c.x), std::to_string(c.y)}});
      for (Rect box : site.carries)
        grid.flood(
          c,
          [&](int x, int y) {
            return box.has({x + .5, y + .5}) && !closed(grid, x, y);
          },
          [&](Cell in) {
            cells.push_back({in, site.how});
          });
    }
  return cells;
}
