// Townspeople: six builds, ten outfits, and what they wear on their heads and hold in their hands.
#include "game/fx/figure/joints.hpp"

namespace PIXEL {
namespace {
// Fields left out keep the defaults of Build. The trunk runs from column back to column front,
// counted from the hip, and belly is added to the front below the upper third of the torso.
const Build BUILDS[] = {
  {.name = "avg", .thigh = 6},
  {.name = "slim", .back = -2},
  {.name = "stout", .thigh = 5.5, .shin = 6, .back = -4, .belly = 2},
  {.name = "tall", .thigh = 7, .shin = 7.5, .torso = 9},
  {.name = "old", .thigh = 5.5, .shin = 6, .belly = 1, .lean = .16, .stoop = 1.5},
  {.name = "child", .thigh = 4, .shin = 4, .torso = 6, .upper = 4, .front = 2},
};
const Piece BUN[] = {{"bun", 1, -3, {".HHX.", "hHXXH", "hHHXH", ".hHH."}}};

// What is worn, as it fits a middling build: the top with its belt, and how far it hangs below that.
struct Outfit {
  const char *name;
  Stamp top;
  // More than 10 also makes paint_folk() treat the outfit as a robe, which hides the near leg and
  // shows the feet alone.
  int below = 0;
  const char *hem = "sSL", *trim = "sSL"; // back, middle and front of what hangs; near its end
  // Arms list upper arm, highlight, forearm, hand and a dot on the hand; legs list cloth,
  // highlight and the boot from dark to light.
  const char *near_arm = "SLSkn", *far_arm = "qqqjj", *near_leg = "UlDbB", *far_leg = "uuDDD";
};
// Each top has eight rows of seven letters with the belt or lowest row last. Column 2 has to be
// plain cloth, since fitted() adds or removes pixels from there on.
const Outfit OUTFITS[] = {
  {"tunic", {".SSSSkk", "sSSSCCk", "sSSSSCL", "sSSSSLL", "sSSSSLL", "sSSSSLL", "sSSSSLL", "ddddyyd"}, 2},
  {"vest", {".SSSSOO", "sSSSSOO", "sSSSLSO", "sSSSLSy", "sSSSLSL", "sSSSLSy", "sSSSLSL", "sSSSLLL"}, 1, "qsS", "",
    "OOOkn", "ooojj"},
  {"coat", {".SSSWOO", "sSSSWOL", "sSSSLOL", "sSSSLOL", "sSSSLOL", "sSSSLOL", "sSSSLOL", "ddddyyd"}, 7},
  {"dress", {".SSSCkk", "sSSSSCk", "sSSSSCL", "sSSSSLL", "sSSSSLL", "sSSSSLL", ".SSSSL.", ".CCCCc."}, 11, "sSL", "CCC"},
  {"jacket", {".SSSWWO", "sSSSWOL", "sSSSLOy", "sSSSLOL", "sSSSLOy", "sSSSLOL", "sSSSLOy", "qqqqqOq"}},
  {"apron", {".SSSASk", "sSSSASL", "sSSCCcZ", "sSSCCcZ", "sSSCCcZ", "sSSCCcZ", "sSSCCcZ", "AAAACcZ"}, 2, "sSc"},
  {"labcoat", {".SSSWUO", "sSSSWUL", "sSSSLUL", "sSSSLLL", "sSSSLSL", "sSSSLSL", "sSSSLSL", "sSSSLSL"}, 8},
  {"robe", {".SSSSCk", "sSSSSCL", "sSSSSCL", "sSSSSCL", "sSSSSCL", "sSSSSCL", "CCCCCcZ", "sSSSCLL"}, 11},
  {"armor", {".MMMwwM", "mMMMwwM", "mMMMMwM", "mMMMMMM", "mmmmmmm", "mMMMwMM", "mMMMMMM", "ddddyyd"}, 2, "ACc"},
  {"overalls", {".OOOSOO", "oOOOSOO", "oOOOSOO", "oOSSyLL", "sSSSLLL", "sSSSSLL", "sSSSSLL", "sSSSSLL"}, 0, "", "",
    "OOOkn", "ooojj", "SLDbB", "ssDDD"},
};
const Piece HATS[] = {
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
  {"helm", -1, -2,
    {
      "......mMMm.....", //
      "....mMMwwMMM...", //
      "...mMMwwMMMMM..", //
      "..mMMwwMMMMMMM.", //
      "..mMMwMMMMMMMM.", //
      ".mMMMMMMMMMMMMM", //
      ".mMMMMMMMMMMMMM", //
      ".mmmmmmmmmmmmmm", //
      ".mMMMwM........", //
      ".mMMMMM........", //
      ".mMMMMm........", //
      "..mMMM.........", //
      "..mmMm.........", //
    }},
  {"hood", -2, -1,
    {
      "......sSSSs....", //
      "....sSSLLLSSs..", //
      "...sSSLLLLLSSs.", //
      "..sSSLLLSSSSSSs", //
      "..sSLLSSSSSSSSs", //
      ".qsSLSSSSSSqqqq", //
      ".qsSLSSSSSq....", //
      ".qsSSSSSSq.....", //
      ".qsSSSSSq......", //
      ".qsSSSSSq......", //
      ".qsSSSSSq......", //
      ".qqsSSSSsq.....", //
      "..qqsSSSSsq....", //
      "..qqqssSSSsqqq.", //
      "...qqqqssssqq..", //
    }},
  {"headscarf", -2, -1,
    {
      "......CCCCC....", //
      "....CCccccCCC..", //
      "...CccZZccccCC.", //
      "..CccZZcccccccC", //
      "..CcccccccccccC", //
      ".ACccccccCCCCCC", //
      ".ACCcccCCAAA...", //
      ".AACCCCAA......", //
      "..AACCA........", //
      ".ACAAA.........", //
      "ACcA...........", //
      "ACA............", //
      ".A.............", //
    }},
};
const Piece BEARDS[] = {
  {"stubble", 4, 9, {"", "....j", "j...", ".....j", "...j...."}},
  {"mustache", 8, 10, {".hHH", "hh"}},
  {"full", 4, 9, {"h.......", "hHh..HHH", "hHHHHHaH", ".hHHHHHH", "..hhHHH."}},
  {"long", 4, 9, {"h.......", "hHh..HHH", "hHHHHHaH", "hHHXHHHH", ".hHXHHH.", ".hHHXH..", "..hHH...", "...h...."}},
};
// Offsets count from the hand. A negative y (staff, mug, book) also marks a thing that is held up;
// the others hang from the hand.
const Piece ITEMS[] = {
  {"staff", -1, -13, {".TT.", "TyyT", "TttT", ".Tt."}},
  {"mug", 0, -4, {".wwww.", "wTwTT.", "TTTtTT", "TTTt.T", "TTTtTT", "tttt.."}},
  {"book", 0, -3, {"CccccZ", "CcZZcZ", "CccccZ", "CcccCZ", "AAAAA."}},
  {"hammer", -2, 0, {"..t..", "..t..", "..t..", "..t..", "..t..", "mMMMw", "mMMMM", "mmmmm"}},
  {"wrench", -1, 0, {".m..", ".M..", ".M..", ".M..", "mM..", "MM.M", "M..M", "MMMM", ".MM."}},
  {"basket", -3, 0, {"..ttt..", ".t...t.", "ZcZCcZc", "TTtTTtT", "tTTtTTt", ".TtTTt.", ".ttttt."}},
  {"lantern", -2, 1, {"..t..", ".ttt.", "tyyyt", "tywyt", "tyyyt", ".ttt."}},
};
// A row for this width; one of its pixels is the cloth that there is more or less of.
std::string fitted(std::string row, int width, size_t cloth = 2) {
  while (int(row.size()) < width) row.insert(cloth, 1, row[cloth]);
  // Cutting from the cloth keeps the shaded back and the trimmed front: "sSSSSCL" at width 5
  // becomes "sSSCL", and at width 9 the loop above makes it "sSSSSSSCL".
  if (int(row.size()) > width) row.erase(cloth, row.size() - size_t(width));
  return row;
}
} // namespace

const Build &folk_build(std::string_view name) { return *named(BUILDS, name, BUILDS); }

Canvas paint_folk(const Joints &at, const Look &look, const Pose &pose) {
  const Build &build = folk_build(look.build);
  const Outfit &o = *named(OUTFITS, look.outfit, OUTFITS);
  bool covered = look.hat == "hood" || look.hat == "headscarf" || look.hat == "helm", robed = o.below > 10;
  int rows = int(build.torso), back = build.back, front = build.front + build.belly;
  double y = at.hip.y, boot = look.tall_boots ? .65 : 0;
  Figure f{at, palette(look)};

  // The far side, the top, the near leg, what hangs from the belt.
  if (!covered) f.loose_hair(look.style);
  f.arm(at.far_arm, o.far_arm);
  int thick = look.build == "stout" ? 4 : 3;
  // The far leg comes before the top and the near leg after it, so the trunk lies between the two.
  f.part([&] { f.leg(at.far_leg, o.far_leg, thick, boot); });
  auto row = [&](int r) { // short people have fewer, tall ones more
    // The first four rows and the belt are kept, and the difference is made up in the middle. A
    // child with 6 rows uses 0, 1, 2, 3, 6, 7; a tall figure with 9 uses 0, 1, 2, 3, 4, 4, 5, 6,
    // 7.
    const char *cloth = o.top[size_t(r < 4 ? r : max(r - rows + 8, 4))];
    // The string from fitted() lives until the end of this statement, which is long enough for
    // leaning() to draw it. Keeping the pointer for later would leave it dangling.
    f.leaning({fitted(cloth, (r < rows / 3 ? build.front : front) - back + 1).c_str()}, back, y - rows + r);
  };
  f.part([&] {
    for (int r = 0; r < rows; r++) row(r);
  });
  if (!robed) f.part([&] { f.leg(at.near_leg, o.near_leg, thick, boot); });
  f.part([&] {
    double swing = clamp((at.near_leg.joint.x - at.far_leg.joint.x) * .35, -2, 2); // with the stride
    for (int r = 0; r < o.below; r++) {
      // The cloth widens by a column every three rows, and the swing moves just the edge it leans
      // towards. In row 10 of a robe, a swing of 2 gives flare 3 and off 2, so the front edge goes
      // out by 5 and the back by 3.
      int flare = r / 3, off = int(std::lround(swing * r / o.below)), from = back - flare + min(0, off);
      int to = robed ? front + flare + max(0, off) : front - (o.below > 2);
      // The last row is dark and the one before it takes the trim, but cloth of one or two rows is
      // hem throughout. fitted() repeats letter 1, so a hem or trim that gets drawn needs at least
      // two letters.
      const char *cloth = r < o.below - 2 || o.below < 3 ? o.hem : r == o.below - 1 ? "qqs" : o.trim;
      f.leaning({fitted(cloth, to - from + 1, 1).c_str()}, from, y + r);
    }
  });
  // The robe was drawn over the legs, so the feet are put back on top, one row below the ankles.
  if (robed)
    for (auto &l : {at.far_leg, at.near_leg}) f.stamp({"bbB"}, l.end + Vec2{-1, 1});
  row(rows - 1); // the belt lies over the leg

  f.part([&] {
    auto wear = [&](const Piece *p) {
      // The same origin as in Figure::head(), so hats, beards and the bun count from the corner of
      // the head's drawing.
      if (p) f.put(*p, at.head - Vec2{6, 7});
    };
    // The bun goes on before the head, which then covers the side that touches it.
    if (!covered) wear(named(BUN, look.style));
    f.head(side_head(covered ? "bald" : look.style), pose.eye);
    wear(named(BEARDS, look.beard));
    if (look.glasses) f.stamp({"mmmm..m", "...w..m", "....mm."}, at.head + Vec2{-1, 1});
    wear(named(HATS, look.hat));
  });

  Joints::Limb arm = at.near_arm;
  const Piece *item = named(ITEMS, look.item);
  bool staff = look.item == "staff";
  if (at.aim != Vec2{}) {
    // Aiming replaces the posed arm with a straight one along the aim, elbow at 5 and hand at 9.5
    // from the shoulder.
    arm.joint = round(arm.root + at.aim * 5), arm.end = round(arm.root + at.aim * 9.5);
    f.part([&] {
      Vec2 from = arm.end - at.aim, to = arm.end + at.aim * 6, up{0, -1};
      f.c.line(from, to, "#3a3e48", 2).line(from + up, to + up, "#8a92a0").dot(to, "#ffd080");
    });
  } else if (item && item->y < 0 && arm.end.y > y - 2) { // held up rather than carried
    // The hand is raised only if it hangs lower than two pixels above the hip; a pose that already
    // lifts it is left alone.
    arm.end += Vec2{staff ? 7 : 3, -3}, arm.joint.x += 2;
  }
  // At .9 the shadow falls on both sides of the arm, which sets it off from clothes of the same
  // colour.
  f.part(.9, [&] {
    // The pole starts right under the staff's head, whose four rows span -13 to -10, and runs to a
    // fixed row 13, so it reaches the floor however high the hand is.
    if (staff) f.c.line(arm.end + Vec2{1, -9}, {arm.end.x + 1, 13}, f.ink('t'));
    if (item) f.put(*item, arm.end);
    std::string inks = o.near_arm;
    // The outfit's letters are shared, so a copy is changed. Letter 2 is the forearm, which turns
    // to skin.
    if (look.sleeves == "short") inks[2] = 'k';
    f.arm(arm, inks.c_str());
    if (look.outfit == "armor") f.stamp({".MMM", "MwMM", "MMMm", "mmm."}, at.shoulder + Vec2{-2, -1});
  });
  return f.finish(look);
}
} // namespace PIXEL
