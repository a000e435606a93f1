// Townspeople: six builds, ten outfits, and what they wear on their heads and hold in their hands.
#include "game/fx/figure/body.hpp"

namespace {
const std::pair<const char *, Build> BUILDS[] = {
  {"avg", {.thigh = 6}},
  {"slim", {.back = -2}},
  {"stout", {.thigh = 5.5, .shin = 6, .back = -4, .belly = 2}},
  {"tall", {.thigh = 7, .shin = 7.5, .torso = 9}},
  {"old", {.thigh = 5.5, .shin = 6, .belly = 1, .lean = .16, .stoop = 1.5}},
  {"child", {.thigh = 4, .shin = 4, .torso = 6, .upper = 4, .front = 2}},
};
const Stamp BUN = {".HHX.", "hHXXH", "hHHXH", ".hHH."}, HOOD_BACK = {"ACC", "ACc", "ACC", ".AC"},
            HOOD_EDGE = {"...AAAAAA....", ".AA......AA.."};
struct Hat {
  const char *name;
  int x, y;
  Stamp rows;
};
const Hat HATS[] = {
  {"cap", 0, -1,
    {
      "....CcccCC......", //
      "..CCcZZccCCC....", //
      ".ACCccccccCCC...", //
      ".ACCCCCCCCCCCC..", //
      ".AAAAAAAAccccccZ", //
      "..........AAAAA.", //
    }},
  {"wide", -2, -2,
    {
      ".....CccccC......", //
      "....CcZZcccC.....", //
      "....CccccccCC....", //
      "...ACCCCCCCCC....", //
      "...AAAAAAAAAA....", //
      ".cccccccccccccZZ.", //
      "AACCCCCCCCCCCCCCc", //
    }},
  {"beanie", 0, -2,
    {
      ".....CccC....", //
      "...CCcZccCC..", //
      "..CCccZcccCC.", //
      ".ACCcccccccC.", //
      "ACAcAcAcAcAcA", //
      "ACAcAcAcAcAcA", //
    }},
  {"helm", 0, -2,
    {
      ".....mMMm.....", //
      "...mMMwwMMM...", //
      "..mMMwwMMMMM..", //
      ".mMMMwMMMMMMM.", //
      ".mMMMMMMMMMMM.", //
      "mmmmmmmmmmmmMM", //
    }},
  {"hardhat", 0, -2,
    {
      "....CccccC.....", //
      "...CcZZcccC....", //
      "..CccZccccCCyy.", //
      ".ACcccccccCCyy.", //
      ".ACCCCCCCCCCC..", //
      "AAcccccccccccZZ", //
    }},
  {"bandana", -1, 2,
    {
      "..CccccccccccC", //
      "ACCccZccccccCC", //
      "CAAAAAAAAAAAAA", //
      "AC............", //
    }},
  {"goggles", 0, 3,
    {
      ".AAAAAAAgggg.", //
      ".CAAAAAAgGGgg", //
      "........gGGg.", //
    }},
};
const std::pair<const char *, Stamp> BEARDS[] = {
  {"mustache", {"", "hHHH", "h"}},
  {"full", {"h.......", "hHh..HHH", "hHHHHHaH", ".hHHHHHH", "..hhHHH."}},
  {"long", {"h.......", "hHh..HHH", "hHHHHHaH", "hHHXHHHH", ".hHXHHH.", ".hHHXH..", "..hHH...", "...h...."}},
};
struct Item {
  const char *name;
  int x, y;
  Stamp rows;
};
const Item ITEMS[] = {
  {"mug", 0, -4, {".wwww.", "wTwTT.", "TTTtTT", "TTTt.T", "TTTtTT", "tttt.."}},
  {"book", 0, -3, {"CccccZ", "CcZZcZ", "CccccZ", "CcccCZ", "AAAAA."}},
  {"hammer", -2, 0, {"..t..", "..t..", "..t..", "..t..", "..t..", "mMMMw", "mMMMM", "mmmmm"}},
  {"wrench", -1, 0, {".m..", ".M..", ".M..", ".M..", "mM..", "MM.M", "M..M", "MMMM", ".MM."}},
  {"basket", -3, 0, {"..ttt..", ".t...t.", "ZcZCcZc", "TTtTTtT", "tTTtTTt", ".TtTTt.", ".ttttt."}},
  {"lantern", -2, 1, {"..t..", ".ttt.", "tyyyt", "tywyt", "tyyyt", ".ttt."}},
};
template <class T> const T *named(const T *begin, const T *end, std::string_view name) {
  for (; begin != end; begin++)
    if (begin->name == name) return begin;
  return nullptr;
}
} // namespace

const Build &folk_build(std::string_view name) {
  for (auto &[known, build] : BUILDS)
    if (name == known) return build;
  return BUILDS[0].second;
}

// One row of the top, as wide as it is; r counts from the shoulders.
static std::string torso_row(std::string_view outfit, int r, int rows, int w) {
  std::string row(size_t(w), 'S');
  int last = w - 1;
  row[0] = 's', row[last] = row[last - 1] = 'L';
  auto set = [&](int from, int to, char letter) {
    for (int i = max(from, 0); i <= min(to, last); i++) row[i] = letter;
  };
  if (r == 1) row[last - 1] = 'W';
  if (outfit == "coat" || outfit == "jacket" || outfit == "labcoat") {
    if (r > 0) row[last - 1] = outfit == "labcoat" ? 'U' : 'O';
    if (r == 0) row[last] = 'W';
  } else if (outfit == "vest") {
    row[last - 1] = 'O';
    if (r == rows / 2) row[last] = 'y';
  } else if (outfit == "apron") {
    if (r >= 2)
      set(last - 2, last - 1, 'C'), row[last] = 'c';
    else
      row[2] = 'A';
  } else if (outfit == "overalls") {
    if (r <= 2) set(1, last - 1, 'O'), row[last] = 'o', row[2] = 'S';
    if (r == 3) row[last - 1] = 'y';
  } else if (outfit == "armor") {
    if (r == 2 || r == 5) set(1, last - 1, 'q');
    if (r == 3) row[last - 2] = 'C';
  } else if (outfit == "robe") {
    if (r > 0) row[last - 2] = 'C';
  } else if (outfit == "dress") {
    if (r == 0) set(2, last - 1, 'C');
  } else if (outfit == "tunic") {
    if (r == 0) row[last - 1] = 'k';
    if (r == 1) row[last - 1] = 'C';
  }
  if (r == 0) row[0] = '.';
  return row;
}

Canvas paint_folk(const Body &b, const Look &look, const Pose &pose) {
  const Build &build = folk_build(look.build);
  Figure f{b, palette(look)};
  Canvas &c = f.c;
  const std::string &outfit = look.outfit, &hat = look.hat;
  auto is = [&](auto... any) { return ((outfit == any) || ...); };
  bool covered = hat == "hood" || hat == "headscarf" || hat == "helm", robed = is("robe", "dress");
  int rows = int(build.torso), back = build.back, front = build.front + build.belly;
  double y = b.hip.y;

  if (!covered) f.loose_hair(look.style);
  if (hat == "hood") f.stamp(HOOD_BACK, b.head + Vec2{-7, 2});
  f.arm(b.far_arm,
    outfit == "vest" ? "oooj"
                       "j"
                     : "qqqjj");

  double boot = look.tall_boots ? .65 : 0;
  auto leg = [&](const Body::Limb &l, bool near) {
    f.leg(l, is("overalls") ? near ? "SLDbB" : "ssDDD" : near ? "UlDbB" : "uuDDD", look.build == "stout" ? 4 : 3, boot);
  };
  f.part([&] { leg(b.far_leg, false); });
  f.part([&] {
    for (int r = 0; r < rows; r++) {
      int bulge = r >= rows / 3 ? build.belly - (r == rows - 1) : 0;
      std::string row = torso_row(outfit, r, rows, build.front + max(bulge, 0) - back + 1);
      f.leaning({row.c_str()}, back, y - rows + r);
    }
  });
  if (!robed) f.part([&] { leg(b.near_leg, true); });

  auto band = [&](double y, char first, char middle, char last, int from, int to) {
    std::string row(size_t(to - from + 1), middle);
    row.front() = first, row.back() = last;
    f.stamp({row.c_str()}, {from + b.shear(y), y});
  };
  // What hangs below the belt follows the stride.
  int depth = robed ? 11 : is("labcoat") ? 7 : is("coat") ? 6 : 0;
  double swing = clamp((b.near_leg.joint.x - b.far_leg.joint.x) * .35, -2, 2);
  if (depth)
    f.part([&] {
      for (int r = 0; r < depth; r++) {
        int flare = r / 3, off = int(std::lround(swing * r / depth));
        bool hem = r == depth - 1;
        int from = back - flare + min(0, off), to = robed ? front + flare + max(0, off) : front - 1 - (r >= 3);
        band(y + r, hem ? 'q' : 's', hem ? 'q' : is("dress") && r == depth - 2 ? 'C' : 'S', hem ? 's' : 'L', from, to);
      }
    });
  if (robed)
    for (auto &l : {b.far_leg, b.near_leg}) f.stamp({"bbB"}, l.end + Vec2{-1, 1});
  if (is("apron"))
    for (int r = 0; r < 5; r++) f.stamp({r < 4 ? "cCC" : "AAA"}, {front - 2 + b.shear(y + r), y + r});
  if (is("tunic", "jacket", "vest", "armor"))
    for (int r = 0; r < 2; r++)
      is("armor") ? band(y + r, 'A', 'C', 'c', back, front) : band(y + r, 's', 'S', 'L', back, front);
  if (is("robe"))
    band(y - 2, 'C', 'C', 'c', back, front);
  else if (!is("dress", "labcoat", "overalls")) {
    band(y - 1, 'd', 'd', 'd', back, front);
    f.stamp({"y"}, {front - 1 + b.shear(y - 1), y - 1});
  }

  Vec2 corner = b.head - Vec2{6, 7};
  f.part([&] {
    if (!covered && look.style == "bun") f.stamp(BUN, corner + Vec2{1, -3});
    Canvas::Palette own = f.palette;
    if (covered)
      for (auto &[letter, color] : f.palette)
        for (auto [hair, cloth] : {std::pair{'h', hat == "helm" ? 'm' : 'A'}, {'H', hat == "helm" ? 'M' : 'C'},
               {'X', hat == "helm" ? 'w' : 'c'}, {'Y', hat == "helm" ? 'w' : 'c'}})
          if (letter == hair)
            for (auto &o : own)
              if (o.letter == cloth) color = o.color;
    f.head(side_head(look.style), pose.eye, corner);
    f.palette = own;
    if (hat == "hood" || hat == "headscarf") f.stamp(HOOD_EDGE, corner - Vec2{0, 1});
    for (auto &[name, rows] : BEARDS)
      if (look.beard == name) f.stamp(rows, corner + Vec2{4, 9});
    if (look.beard == "stubble")
      for (Vec2 p : {Vec2{8, 10}, {10, 11}, {7, 11}, {9, 12}, {11, 10}}) c.dot(corner + p, f.ink('j'));
    if (look.glasses) f.stamp({"gggggg", "..gGGg", "...gg."}, corner + Vec2{6, 7});
    if (auto h = named(std::begin(HATS), std::end(HATS), hat)) f.stamp(h->rows, corner + Vec2{h->x, h->y});
  });

  Body::Limb arm = b.near_arm;
  if (b.aim != Vec2{}) {
    arm.joint = round(arm.root + b.aim * 5), arm.end = round(arm.root + b.aim * 9.5);
    f.part([&] {
      c.line(arm.end - b.aim, arm.end + b.aim * 6, "#3a3e48", 2);
      c.line(arm.end - b.aim - Vec2{0, 1}, arm.end + b.aim * 6 - Vec2{0, 1}, "#8a92a0")
        .dot(arm.end + b.aim * 6, "#ffd080");
    });
  }
  f.part(
    [&] {
      bool bare = look.sleeves == "short", vest = outfit == "vest";
      if (look.item == "staff")
        c.line(arm.end + Vec2{1, -10}, {arm.end.x + 2, 14}, f.ink('t'))
          .line(arm.end + Vec2{0, -11}, arm.end + Vec2{1, -13}, f.ink('T'), 2);
      f.arm(arm, vest ? bare ? "OOkkn" : "OOOkn" : bare ? "SLkkn" : "SLSkn");
      if (auto i = named(std::begin(ITEMS), std::end(ITEMS), look.item)) f.stamp(i->rows, arm.end + Vec2{i->x, i->y});
      if (is("armor"))
        f.stamp({".MMM", "MwMM", "MMMm", "mmm."}, b.shoulder + Vec2{-2, -1});
      else
        f.stamp(vest ? Stamp{"OOO", "oOO"} : Stamp{"SLL", "sSL"}, b.shoulder + Vec2{-1, -1});
    },
    .9);
  return f.finish(look);
}
