// What people look like: their clothes, what their bodies do, the stall of who trades, and what shows over their heads.
#include "game/fx/contact.hpp"
#include "game/services/controls.hpp"
#include "game/services/crew.hpp"
#include "game/services/lang.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
constexpr Color PAPER = "#fff4d6", WRITING = "#2a2030";

// Where people dress alike. By what the ground is made of.
const struct {
  const char *ground, *place;
} PLACES[] = {{"desert", "desert"}, {"sandstone", "desert"}, {"ice", "ice"}, {"rusty", "city"}, {"alien", "city"},
  {"clot", "wild"}, {"cerebral", "wild"}, {"enamel", "wild"}, {"scalp", "wild"}, {"marrow", "wild"}, {"bone", "wild"},
  {"gut", "wild"}, {"sinew", "wild"}};
// The answer is "" without a room and for ground that PLACES does not list. A room whose id begins
// with "marrowfall" counts as marrow, and so as "wild", whatever its style says.
std::string place_word() {
  const Level *l = level();
  std::string ground = !l ? "" : begins(l->id(), "marrowfall") ? "marrow" : l->look.style.kind;
  for (auto &p : PLACES)
    if (ground == p.ground) return p.place;
  return "";
}

// Who says "I'm Tansy, harbour clerk." is dressed as one: what stands behind the name tells what he does.
std::string introduction(const std::string &name, const std::string &line) {
  // A name without a space stays whole: rfind gives npos, and npos + 1 wraps round to 0.
  std::string last = name.substr(name.rfind(' ') + 1);
  for (char mark : {'.', ','})
    if (size_t at = line.find(last + mark); at != line.npos) {
      std::string rest = trim(line.substr(at + last.size() + 1));
      return " " + replace(first_chars(rest.substr(0, rest.find('.')), 40), ",", " ");
    }
  return "";
}

Canvas paint_stall(const int *) {
  const Ramp &wood = PIX::ramp_colors("bark");
  Canvas c(54, 17);
  // Planks are eight pixels wide, each with a seam in its first column and an edge in its second;
  // columns 3 to 50 make exactly six of them.
  for (int x = 3; x <= 50; x++) c.rect(x, 5, 1, 11, wood[(x - 3) % 8 == 0 ? 2 : (x - 3) % 8 == 1 ? 4 : 3]);
  return c.rect(1, 1, 52, 1, wood[5]).rect(1, 2, 52, 2, wood[4]).rect(1, 4, 52, 1, wood[2]).outline(INK);
}

Canvas paint_bubble(const int *) {
  constexpr Color SHADE = "#e8c890";
  Canvas c(17, 14);
  c.rect(2, 1, 13, 9, PAPER).rect(1, 2, 15, 7, PAPER).rect(1, 8, 15, 1, SHADE).rect(2, 9, 13, 1, SHADE);
  return c.rect(6, 10, 4, 1, SHADE).rect(7, 11, 2, 1, SHADE).outline(INK);
}
} // namespace

// Settled at the first call and kept, so a later change to own_line or scientist no longer changes
// the clothes. Crew come first, then people known by name; anybody else is dressed from a hash of
// name and line, so the same words give the same clothes.
const Look &Npc::look() {
  if (_look) return *_look;
  std::string name = LANG::speaker(LANG::strip(own_line));
  const Look *known = PERSON::crew(GameState::crew_for(name));
  if (!known) known = PERSON::named(name);
  if (known)
    _look = *known;
  else
    _look = FOLK::dress(name + introduction(name, own_line), hash(name + "|" + own_line), scientist, place_word());
  return *_look;
}

// A race with a Folk row paints its own face. Everybody else shares a cached picture for each
// look, and the closed eyes need their own key or they would replace the open ones.
Texture Npc::face(bool shut) {
  if (const Folk *folk = row<Folk>(race)) return folk->face(*this, shut);
  return PIX::cached("talkface|" + PIXEL::_look_key(look()) + (shut ? "shut" : ""),
    [&] { return FOLK::bust(look(), shut ? "closed" : "open"); });
}

// The pose follows from the clock and the state alone and changes nothing. Its movements go in
// steps instead of gliding, so draw() can keep a picture until the next step. Walking goes before
// talking, and talking before the idle.
Pose Npc::pose() const {
  // Counts steps of 1 / a_second seconds and wraps at `of`: at _t = 1.5, turns(2.8, 4) is int(4.2)
  // % 4 = 0.
  auto turns = [&](double a_second, int of = 2) { return int(_t * a_second) % of; };
  Pose p{.eye = blink(_t, 4.1, 3.97) ? "closed" : "open"};
  p.grounded = true;
  if (walking) {
    // The phase is cut down to sixteenths of a full turn, which makes about 20 different poses a
    // second at this speed.
    p = ART::run_pose(TAU / 16 * std::floor(8 * _t / (TAU / 16)), .45, p);
    p.lean = .05;
  } else {
    p.bob = std::sin(2 * _t) > .5;
    p.arm_back = {.1, .25}, p.arm_front = {-.05, .3};
  }

  std::array<double, 2> &back = p.arm_back, &front = p.arm_front;
  // Only at the furniture itself does "work" become the movement that belongs there. On the way,
  // or with a host, it stays "work", which has no case below, and he keeps the plain stance.
  State does = _idle.id == "work"_s && _leg == THERE && !_host ? _work : _idle;
  if (walking) {
  } else if (_talk_left > 0 && !scientist) {
    constexpr std::array<double, 2> HANDS[] = {{1.3, .5}, {.9, 1.4}, {1.1, .8}, {.4, 1.2}};
    front = HANDS[turns(2.8, 4)];
    p.head_tilt = turns(2.8, 4) == 2;
  } else {
    switch (does) {
    case "wave"_s: front = {1.55, turns(7) ? 1 : .5}; break;
    case "scratch"_s:
      (_look && !_look->item.empty() ? back : front) = {2.5, 1.7}; // with the hand that is free
      p.head_tilt = !turns(6);
      break;
    case "look"_s: p.head_tilt = _idle_left > .5 ? -1 : 0; break;
    // The parity of his home decides the side: 100 leans him forward by .06, 101 back by as much,
    // so he does not change sides from one time to the next.
    case "shift"_s:
      p.lean = int(_home) % 2 ? -.06 : .06;
      p.bob = 1;
      break;
    case "startle"_s:
      front = {2, .5}, back = {1.8, .4};
      p.lean = -.14, p.head_tilt = -1, p.bob = 0;
      break;
    case "notice"_s:
      p.head_tilt = -1, p.lean = -.08;
      p.bob = _idle_left > .35;
      break;
    case "sip"_s:
      front = {1.6, 1.4};
      p.head_tilt = _idle_left < .9 ? -1 : 0;
      break;
    case "read"_s:
      front = {.95, 1.15};
      p.head_tilt = 1;
      // turns(3, 5) is 0 for one third of a second in every five thirds.
      if (!turns(3, 5)) back = {.9, 1.3}; // turns the page
      break;
    case "lean"_s:
      front = {.5, .2};
      p.lean = .12, p.bob = 1;
      break;
    case "tap"_s: front = turns(4) ? std::array{.7, .4} : std::array{1.9, .6}; break;
    case "fiddle"_s:
      front = turns(5) ? std::array{.8, 1.6} : std::array{1., 1.4}, back = {.9, 1.2};
      p.head_tilt = 1;
      break;
    case "raise"_s:
      front = {2.2, .3};
      p.head_tilt = -1;
      break;
    case "listen"_s: p.head_tilt = !turns(1.6, 3); break;
    case "warm"_s:
      front = {1.2, .3}, back = {1.1, .4};
      p.lean = .14, p.bob = 1;
      break;
    case "reach"_s:
      front = turns(3) ? std::array{1.7, .8} : std::array{2., .5};
      p.head_tilt = -1;
      break;
    case "type"_s:
      front = turns(3) ? std::array{1.1, .8} : std::array{1., 1.}, back = {.9, 1.1};
      p.head_tilt = 1;
      break;
    case "handle"_s:
      front = turns(3) ? std::array{.7, 1.} : std::array{.9, 1.3}, back = {.6, .9};
      p.lean = .12, p.head_tilt = 1;
      break;
    }
  }
  // Stands after everything else because draw() paints the tablet at a fixed place: walking or
  // idling, the hand has to be there.
  if (scientist) front = {1, 1.2}; // holds the tablet
  return p;
}

void Npc::draw(Draw &d) {
  const Folk *folk = row<Folk>(race);
  Vec2 corner = PIXEL::OFFSET - Vec2{0, 1};
  double head = -25, rises = 0; // the top of the head
  if (folk) {
    _figure = folk->figure(*this);
    Vec2 size = _figure.size();
    // Up is negative. A trader whose picture is 30 high is lifted by 7, and his head comes to 6 -
    // 30 - 7 = -31, so that the prompt rises with him.
    if (!shop.empty() && size.y < 40) rises = -7; // or the stall would hide him, but for his legs
    corner = floor(Vec2{-size.x / 2, 16 - size.y});
    head = 6 - size.y + rises;
  } else {
    // look() has to run before pose(), which reads _look without filling it to find the free hand
    // for scratching.
    const Look &who = look(); // how he stands depends on what he holds
    // A new frame is fetched only when the pose differs from the last one. The look needs no such
    // test, since it never changes once it is settled.
    if (Pose p = pose(); !_figure || !(p == _posed)) {
      _posed = p;
      _figure = PIXEL::frame(p, who);
    }
  }
  // Counts the fright as .65 seconds long and works out how much of it has passed; 9 keeps
  // everybody else clear of both limits below. The hop is highest at .11 seconds, with three
  // pixels.
  double since = is("startle") ? .65 - _idle_left : 9, hop = 0; // the first fright lifts him off his feet
  if (since < .22) hop = -std::round(3 * std::sin(PI * since / .22));

  // Brings the drawing onto whole pixels: at pos.x = 10.3 this is -.3.
  Vec2 still = round(pos) - pos;
  d.place(still + Vec2{0, rises + hop}, 0, {_facing, 1}).pic(_figure, corner);
  if (scientist && !folk) {
    d.rect({4, -10, 5, 6}, INK).rect({5, -9, 3, 4}, "#7fe0ff");
    // The bright row shows for a fifth of a second in every 1.4; _home shifts the moment, so that
    // two scientists need not flicker together.
    if (int(5 * _t + _home) % 7 == 0) d.rect({5, -9 + int(20 * _t) % 4, 3, 1}, "#d8f8ff");
  }
  // Placing anew drops the mirroring, the lift and the hop. Otherwise the stall would jump with
  // him and the letter in the bubble would be reversed when he faces left.
  d.place(still);
  if (!shop.empty()) d.pic(sprite("stall", {}, paint_stall), Vec2{-27, -1});
  if (_prompt > 0) draw_prompt(d, {0, head});
  if (since < .4) {
    // The exclamation mark stands behind his head, centred 8 pixels from the middle, and goes up
    // with the hop.
    Vec2 at{-8 * _facing - 1, head + hop + (folk ? 4 : -2)};
    for (auto [y, h] : {std::pair{0, 6}, {8, 2}}) d.rect({at.x - 1, at.y + y - 1, 4, h + 2}, INK);
    for (auto [y, h] : {std::pair{0, 6}, {8, 2}}) d.rect({at.x, at.y + y, 2, h}, PAPER);
  }
}

// A bubble that rises into place over the head: what to press, or dots while he talks.
void Npc::draw_prompt(Draw &d, Vec2 at) {
  bool talks = _talk_left > 0;
  Texture pic = Controls::pad() && !talks ? Controls::glyph(Controls::name_of("interact"))
                                          : sprite("talk_bubble", {}, paint_bubble);
  // Four pixels too low at first, it rises as _prompt goes to 1: at .5 it is still 2 short. The
  // sine adds a bob of one pixel.
  at += Vec2{-std::floor(pic.size().x / 2), std::round(4 * (1 - _prompt)) + (std::sin(3 * _t) > 0) - pic.size().y};
  d.alpha(_prompt).pic(pic, at);
  if (talks)
    for (int i = 0; i < 3; i++) d.rect({at.x + 4 + 3 * i, at.y + 5 - (int(6 * _t) % 3 == i), 2, 2}, WRITING);
  else if (!Controls::pad())
    for (Rect stroke : {Rect{0, 0, 1, 7}, {0, 0, 5, 1}, {0, 3, 4, 1}, {0, 6, 5, 1}})
      d.rect(stroke.moved(at + Vec2{6, 2}), WRITING);
  // The startle mark is drawn after this and would fade with the bubble if the alpha stayed.
  d.alpha(1);
}

namespace {
// Every idle and every kind of work, at several moments; walking and talking; the stall.
Image idles() {
  constexpr const char *WHO[] = {
    "Smith Bran", "Cook Ada", "Scribe Ott", "Elder Runa", "Tinker Moss", "Farmer Signe", "Sister Ine", "Dr. Vell"};
  // The order counts: places 18 and 19 are no idles, but are turned into talking at a stall and
  // walking by their index below.
  const State ALL[] = {"", "look", "shift", "scratch", "wave", "notice", "startle", "listen", "sip", "read", "lean",
    "tap", "fiddle", "raise", "warm", "type", "reach", "handle", "talks", "walks"};
  return contact::drawing({640, 360}, 2, [&](Draw &d) {
    for (int i = 0; i < 20; i++)
      for (int k = 0; k < 4; k++) {
        Npc n;
        n.lines = {n.own_line = format("%s: Hm.", {WHO[i % 8]})};
        n.scientist = i % 8 == 7;
        if (i == 18) n.shop = {"trade"};
        // The four moments have .62, .47, .32 and .17 seconds left. For the startle that is .03,
        // .18, .33 and .48 since it began: two in the air, three with the mark, one without.
        n._idle = ALL[i], n._idle_left = .62 - .15 * k, n._t = i + .29 * k;
        n._talk_left = i == 18, n.walking = i == 19;
        d.within({20 + 32 * k + 158 * (i % 4), 40 + 70 * (i / 4)});
        n.draw(d);
      }
  });
}
// Everybody who lives in the rooms, for their authors.
Image residents() {
  std::vector<std::string> all;
  for (const std::string &id : all_rooms())
    for (const char *key : {"talk", "shop", "lodge_npc"})
      for (const std::string &line : room_file(id).list(key)) {
        // A "talk" line starts with the speaker, while the other two have a field before him. Both
        // -1 and a bar that is not found are npos, and adding 1 makes that 0, the whole line.
        size_t bar = key[0] == 't' ? -1 : line.find('|');
        all.push_back(trim(split(line.substr(bar + 1), "|")[0]));
      }
  // Eight across and five down; at 80 by 70 pixels each, they fill a sheet of 640 x 360.
  constexpr size_t A_PAGE = 40;
  std::vector<Image> pages;
  for (size_t from = 0; from < all.size(); from += A_PAGE)
    pages.push_back(contact::drawing({640, 360}, 2, [&](Draw &d) {
      for (size_t i = 0; i < A_PAGE && from + i < all.size(); i++) {
        Npc n;
        n.lines = {n.own_line = all[from + i]};
        d.place({10 + 80 * (i % 8), 10 + 70 * (i / 8)}).pic(n.face(), Vec2{});
        d.pic(PIXEL::frame(n.pose(), n.look()), Vec2{12, -6});
        d.text(n.speaker(), {-2, 50}, {.size = 10, .width = 78, .wrap = true});
      }
    }));
  return contact::column(pages);
}
const Rows<Contact> sheet{{"people_idle", idles}, {"people_rooms", residents}};
} // namespace
