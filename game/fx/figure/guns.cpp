// The suit's weapons, in the hand.
#include "game/fx/figure/joints.hpp"

namespace PIXEL {
// What is carried points right; column 2 of the middle row lies in the hand. 1 to 5: steel from dark to light, x y z:
// the gun's own colour, t: wood, o: brass.
static const Piece GUNS[] = {
  {"", -2, 0,
    {
      "..55444........", //
      ".34yzy34444444.", //
      ".33xyx333333344", //
      ".222222211111..", //
      ".12..1.........", //
    }},
  {"charge", -2, 0,
    {
      "....zz.zz.zz...", //
      "..554zz4zz4zz4.", //
      ".333yyz3yz3yz45", //
      ".333yyz3yz3yz45", //
      ".222xy2xy2xy2..", //
      ".12.xx.xx.xx...", //
      "",                //
    }},
  {"rapid", -2, 0,
    {
      "",                //
      "..5545454544444", //
      ".34333333333333", //
      ".32244442111111", //
      ".124zyy42......", //
      "...3yyx31......", //
      "....222........", //
    }},
  {"fire", -2, 0,
    {
      "............33.", //
      "..5544444.443..", //
      ".33333333433yzz", //
      ".22yzzy2222xyyz", //
      ".1xyyyyx1.221..", //
      "...xxxx.....11.", //
      "",                //
    }},
  {"ice", -2, 0,
    {
      ".....z...z.....", //
      "..55yz44yz44...", //
      ".3333333333yzz.", //
      ".3333333333yzz5", //
      ".2222222222xyy.", //
      ".12.xy..xy.....", //
      ".....x...x.....", //
    }},
  {"triple", -2, 0,
    {
      "..........34yzz", //
      "..5544444433...", //
      ".34yzy33334yzzz", //
      ".22xyx222222...", //
      ".12..1....12xyy", //
    }},
  {"thornbloom", -2, 0,
    {
      "....5....5.....", //
      "..zz3zzz3zz.zx.", //
      ".yttttttttzyxz5", //
      ".tttyyttttyxzzy", //
      ".1tt.xyyx..yxx.", //
      "..t...5........", //
      "",                //
    }},
  {"rivet", -2, 0,
    {
      "...5555555.....", //
      "..34yy444444...", //
      ".33333333333355", //
      ".3322222222234z", //
      ".222o222o2222..", //
      ".12..111.......", //
      "",                //
    }},
  {"echo", -2, 0,
    {
      ".....z...z...z.", //
      "..5444444444445", //
      ".33333333333333", //
      ".33yzzyzzyzzy..", //
      ".32222222222222", //
      ".12.11111111111", //
      "",                //
    }},
  {"arc", -2, 0,
    {
      "....55.55......", //
      "..344z44z4444..", //
      ".333yzyyzy333.5", //
      ".222xyxxyx222z5", //
      ".12.11.11.1111.", //
    }},
  {"seam_charge", -2, 0,
    {
      "..55555555555..", //
      ".344444444444y.", //
      ".33oo3333oo3yzz", //
      ".33oo3333oo3yzz", //
      ".22222222222yyz", //
      ".12.11111111x..", //
      "",                //
    }},
  {"gale", -2, 0,
    {
      "..554..z..z.......", //
      ".34yy34z44z44.....", //
      ".333333333333zzz55", //
      ".222222y22y22.....", //
      ".12..1.y..y.......", //
    }},
  {"heliograph", -2, 0,
    {
      "............5z5..", //
      "..5544.....5zzz5.", //
      ".34yy34444.zz99z.", //
      ".33333333333z99zz", //
      ".222222222.zz9zz.", //
      ".12..1.....5zzz5.", //
      "............5z5..", //
    }},
  {"watchlight", -2, 0,
    {
      "..554.......o....", //
      ".34444444444oo...", //
      ".3333333333.ooo..", //
      ".33ooo33333ozzzo.", //
      ".2222222...oz9zo.", //
      ".12..1.....ozyzo.", //
      "...........ooooo.", //
    }},
  {"fablebane", -2, 0,
    {
      "..........z...z..", //
      "..55444444.z.z...", //
      ".34ooo3444.zzz...", //
      ".333o3333zzz9zzz5", //
      ".22ooo2222.zzz...", //
      ".12..1.....z.z...", //
      "..........z...z..", //
    }},
  {"pulse_lance", -2, 0,
    {
      "..544....x.........", //
      ".34444444yz........", //
      ".333333333zzzzzz999", //
      ".22222222yz........", //
      ".12..1...x.........", //
    }},
  {"magrail", -2, 0,
    {
      "..555555555555555", //
      ".344444444444444.", //
      ".33zyzyzyzyzyz...", //
      ".222222222222222.", //
      ".12..111111111111", //
    }},
  {"cogsling", -2, 0,
    {
      "...........y.y...", //
      "..554.....yyzyy..", //
      ".344444444zzozzy.", //
      ".33333333yzooozy.", //
      ".222222222zzozzy.", //
      ".12..1....yyzyy..", //
      "...........y.y...", //
    }},
  {"harpoon", -2, 0,
    {
      "..5544......z.....", //
      ".34ooo3444..zz5...", //
      ".tttttttttttttzz55", //
      ".22ooo2222..zz5...", //
      ".12..1......z.....", //
    }},
  {"tumbler", -2, 0,
    {
      "..........333....", //
      "..554...33yzz33..", //
      ".34444443yzzzz3..", //
      ".3333333yyzzzzy..", //
      ".22222223yyzzy2..", //
      ".12..1..22yyy22..", //
      "..........222....", //
    }},
  {"heronbill", -2, 0,
    {
      "..554.............", //
      ".344ooo444........", //
      ".3333333334zzzz...", //
      ".333333333yyyzzzz5", //
      ".222ooo222.yyyy...", //
      ".12..1............", //
      "",                   //
    }},
  {"prismshot", -2, 0,
    {
      ".............z...", //
      "..55444.....zzz..", //
      ".34444444..yz9z..", //
      ".33zyx33333yz99z.", //
      ".22222222.xyyzzz.", //
      ".12..1...xxyyyzzz", //
      "",                  //
    }},
  {"spate", -2, 0,
    {
      "...yyyyy..........", //
      "..yz999zy.........", //
      ".4yzzzzzy444455...", //
      ".33yyyyy33333zz99.", //
      ".22222222222.zz...", //
      ".12..1............", //
      "",                   //
    }},
  {"dunebore", -2, 0,
    {
      "..........5......", //
      "..55444444z5.....", //
      ".34yy344443z45...", //
      ".33333333z33z3555", //
      ".2222222223z21...", //
      ".12..1....z1.....", //
      "..........1......", //
    }},
  {"broodcaster", -2, 0,
    {
      "......yzy........", //
      "..554yzzzy..yy...", //
      ".3444yz9zy.yzzy..", //
      ".33333yyy33yz9zy.", //
      ".2222222222yzzy..", //
      ".12.yzy.....yy...", //
      "....yyy..........", //
    }},
  {"skarnmaker", -2, 0,
    {
      "..........zzz....", //
      "..5ooo5..z...z...", //
      ".34444444z.9.zo..", //
      ".33zyz333z999z55.", //
      ".2222222.z.9.zo..", //
      ".12ooo...z...z...", //
      "..........zzz....", //
    }},
  {"sickle", -2, 0,
    {
      "......xyzz.....", //
      ".....xyyyzzz...", //
      "....xyy..yzzz..", //
      "....xyy....yzz.", //
      ".....oo....yzz.", //
      "ttttttto...yzz.", //
      "...........yz..", //
      "..........yz...", //
      "..........5....", //
      "",                //
      "",                //
    }},
  {"sword", -2, 0,
    {
      "....o......................", //
      "....3......................", //
      "....36666666666666666......", //
      "....37888788878887886667...", //
      "5ttt378z8zz8z8zz8z887777779", //
      "....37888788878887889999...", //
      "....39999999999999999......", //
      "....2......................", //
      "....o......................", //
    }},
};

// Colours for the letters in GUNS. Just x, y and z follow the gun's own colour; the digits, t and
// o are the same for any gun, so a new letter in a drawing needs an entry here as well.
static Canvas::Palette steel(Color own) {
  // Five steps of the gun's colour, of which 1, 2 and 4 are used. Leaving out step 3 sets z
  // further apart from y than y is from x.
  Ramp r = hue_ramp(own, 5);
  return {{'1', "#262b3c"}, {'2', "#3e4456"}, {'3', "#5a637c"}, {'4', "#8a94ac"}, {'5', "#c8d0e4"}, {'x', r[1]},
    {'y', r[2]}, {'z', r[4]}, {'t', "#5a3a2a"}, {'o', "#e8c060"}, {'6', "#8aa8a4"}, {'7', "#b4ccc8"}, {'8', "#22363a"},
    {'9', "#e4f4f0"}};
}
// Turned pixel by pixel to where it points.
void hold(Canvas &c, const Pose &pose, Vec2 hand, Vec2 a) {
  // The sword shares the table and the turning with the guns, and differs here in its colour
  // alone.
  bool sword = pose.gun_kind == "sword";
  // A kind that is not in the table is drawn as the first entry, so the reference below has
  // something to refer to.
  const Piece &gun = *named(GUNS, pose.gun_kind, GUNS);
  // Half the number of rows picks the row that lies in the hand: 7 rows give row 3, with three
  // above and three below. To make a drawing taller, add as many rows above as below, or the grip
  // slips off the hand. The reach bounds the search below. The sword, 27 columns long with column
  // 2 in the hand, extends to 24 and fits; anything beyond 25 would be cut off.
  int middle = int(gun.rows.size()) / 2, reach = 25;
  // A flat picture of the gun pointing right, with its origin at the hand. Two columns to the left
  // of it take the part behind the grip, so x runs from -2 to 26.
  Canvas flat(reach + 4, middle * 2 + 1, {2, middle});
  // The blade's colour goes 60 percent of the way to a fixed green, so the pose's colour still
  // tints it. gun.x is -2 in this table, which brings column 2 to x = 0.
  flat.stamp(gun.rows, steel(sword ? mix(pose.gun_color, Color("#30ffd0"), .6) : pose.gun_color), gun.x, -middle);
  // A whole-pixel hand keeps the grip on the pixel grid, so the gun moves in whole steps along
  // with the arm.
  hand = round(hand);
  // Goes over the target pixels and asks which flat pixel each one comes from; going the other way
  // would leave holes at slanting angles. The dot product gives the distance along the barrel and
  // the cross product the distance across it. With a = (0, -1), straight up, the pixel (0, -10)
  // has dot 10 and cross 0, so it reads flat pixel (10, 0). This needs a to have length 1, or the
  // gun would change its size. It turns the picture and does not mirror it. Transparent pixels are
  // skipped, so what is already on the canvas shows through.
  for (int y = -reach; y <= reach; y++)
    for (int x = -reach; x <= reach; x++)
      if (Rgba p = flat.get_px(int(std::floor(dot({x, y}, a) + .5)), int(std::floor(cross(a, {x, y}) + .5))); p.a)
        c.set_px(int(hand.x) + x, int(hand.y) + y, p);
}
} // namespace PIXEL

// What the figure's own picture has of the blade stays there, below the hand that holds it.
Texture HERO::sword_overlay(Vec2 aim, Color band, const Look &look) {
  // Snapped in the same way as in joints(), so the overlay points exactly where the figure's own
  // picture does, and a small change of aim finds the same cached picture.
  Vec2 a = PIXEL::snap_aim(aim);
  // Direction, colour and ghost are what the drawing below depends on. If it comes to use more of
  // the look, that has to be added to the key, or a picture made for another look would be
  // returned.
  std::string key =
    format("hero_sword|%d|%d|%s|%s", {int(a.x * 16), int(a.y * 16), hex(band), look.ghost ? hex(*look.ghost) : ""});
  return PIX::cached(key, [&] {
    // The negative offset moves the origin, so the drawing can use the figure's own coordinates on
    // this larger canvas.
    Canvas c(64, 64, -1 * SWORD_OFFSET);
    // The hand is 7 pixels from the gun's shoulder along the aim: (7, -4) when aiming level to the
    // right, and (4, -11) straight up, where the shoulder itself has moved 4 to the right.
    PIXEL::hold(c, {.gun_color = band, .gun_kind = "sword"}, PIXEL::gun_shoulder(a) + a * 7, a);
    // A ghost gets a flat silhouette in place of an outline. Either is done while the blade is
    // still whole; after the cut below, the outline would also run along the cut edge.
    look.ghost ? c.silhouette(*look.ghost) : c.outline(INK);
    // Clears the square that the figure's own picture occupies, so the overlay keeps just the part
    // of the blade that reaches outside it. The square has to match OFFSET and SIZE of that
    // picture, or the blade would show a gap or appear twice.
    return Image(c.rect(int(PIXEL::OFFSET.x), int(PIXEL::OFFSET.y), PIXEL::SIZE, PIXEL::SIZE, Color{0, 0, 0, 0}));
  });
}
