/*
 * Checks what the drawing code yields: images copied and blended, PNG data, text wrapped and
 * placed in the pixel font, runes, particles and ships. Image tests turn pictures into strings of
 * '#' and '.' with rows(), and drawn() makes pictures from such strings. Tests that wrap or
 * measure text hold an InFont for as long as they do so, since it swaps the global font and puts
 * the old one back. Particle tests build a Sparks, step its app by frames and read back where
 * things were drawn and in which colour.
 */
#include "engine/app.hpp"
#include "engine/render/layout.hpp"
#include "engine/render/particles.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/fx/planet_disc.hpp"
#include "game/fx/runes.hpp"
#include "game/fx/ship_art.hpp"
#include <doctest/doctest.h>
#include <set>

namespace {
// '#' is white, '.' nothing: pictures and what is expected of them read alike.
std::string rows(const Image &image) {
  std::string out;
  for (int y = 0; y < image.h; y++) {
    if (y) out += '|';
    // A pixel counts as filled at any alpha but 0; its colour is not looked at.
    for (int x = 0; x < image.w; x++) out += image.get(x, y).a ? '#' : '.';
  }
  return out;
}
// The first string sets the width, so the list may not be empty and no later string may be
// shorter.
Image drawn(const std::vector<std::string> &rows) {
  Image image(int(rows[0].size()), int(rows.size()));
  for (int y = 0; y < image.h; y++)
    for (int x = 0; x < image.w; x++)
      if (rows[y][x] == '#') image.set(x, y, Color{});
  return image;
}
struct InFont { // the game's font for one test; whatever was set comes back
  // Member initialisers run before the constructor's body, so this holds the font from before
  // set_font. The destructor also runs when a REQUIRE ends the test early.
  Font was = font();
  InFont() { set_font(PixelFont::font()); }
  ~InFont() { set_font(was); }
};
} // namespace

TEST_CASE("parts of images are copied where both images have pixels") {
  Image l = drawn({"#..", "#..", "###"});
  struct Case {
    Rect part;
    Vec2 to;
    const char *result;
  };
  // In the fourth case the part begins at x = -1, outside the source, yet the offset holds: source
  // column 0 still lands in column 1, so "#.." arrives as ".#." and "###" as ".##".
  for (const Case &c : {Case{{0, 0, 3, 3}, {0, 0}, "#..|#..|###"}, {{0, 0, 3, 3}, {1, 1}, "...|.#.|.#."},
         {{0, 0, 3, 3}, {-1, -1}, "...|##.|..."}, {{-1, 1, 9, 9}, {0, 0}, ".#.|.##|..."},
         {{2, 2, 1, 1}, {2, 0}, "..#|...|..."}, {{5, 0, 3, 3}, {0, 0}, "...|...|..."},
         {{0, 0, 3, 3}, {-9, 0}, "...|...|..."}}) {
    Image to(3, 3);
    to.copy(l, c.part, c.to);
    CHECK(rows(to) == c.result);
  }
  CHECK(rows(l.flip()) == "..#|..#|###");
  CHECK(rows(l.flip_down()) == "###|#..|#..");
  CHECK(rows(l.crop({1, 1, 2, 3})) == "..|##|..");
  CHECK(l.crop({1, 1, 2, 3}).used() == Rect{0, 1, 2, 1});
  // The bottom row turns from "###" to "#..", so empty pixels are copied over filled ones as well.
  l.copy(l, {0, 0, 3, 2}, {0, 1});
  CHECK(rows(l) == "#..|#..|#..");
}

TEST_CASE("blending keeps straight colours over nothing and mixes over something") {
  Image image(3, 1);
  image.set(1, 0, Color{"#000000"});
  image.set(2, 0, Color{"#0000ff", .5});
  // Half red over half blue: alpha becomes .5 + .5 * .5 = .75, which is 191. Red has .5 of that
  // .75 and blue .25, hence 170 and 85. Over nothing, red keeps its full 255 instead of being
  // darkened by its alpha.
  for (int x = 0; x < 3; x++) image.blend(x, 0, {"#ff0000", .5});
  CHECK(image.get(0, 0) == Rgba{255, 0, 0, 127});
  CHECK(image.get(1, 0) == Rgba{127, 0, 0, 255});
  CHECK(image.get(2, 0) == Rgba{170, 0, 85, 191});
}

TEST_CASE("a PNG reads back as it was, and a damaged one not at all") {
  Image image(5, 3);
  for (size_t i = 0; i < image.px.size(); i++) image.px[i] = {uint8_t(i * 17), uint8_t(255 - i), 90, uint8_t(i * 18)};
  std::string png = write_png(image);
  CHECK(read_png(png) == image);
  // A PNG ends with a chunk of 12 bytes that holds no data. The cuts stop short of it, so each one
  // also loses something before that chunk; n = 0 is an empty file.
  for (size_t n = 0; n < png.size() - 12; n += 7) CHECK(!read_png(png.substr(0, n)));
  std::string huge = png;
  // After 8 bytes of signature and 8 of chunk head come width and height, highest byte first. Both
  // now claim more than two thousand million pixels.
  huge[16] = huge[20] = 0x7f;
  CHECK(!read_png(huge));
}

TEST_CASE("lines break at blanks only") {
  InFont in;
  struct Case {
    const char *text;
    int letters; // how many of five pixels fit
    std::vector<std::string> lines;
  };
  // A letter takes 12 pixels at size 20, five doubled and a doubled gap, and the last gap is not
  // needed: 7 letters allow 82. "aaa bbb" is 78 wide and fits, but not in the 70 of 6 letters. A
  // word too long for its line stays whole, blanks at a break vanish, and blanks at the ends of
  // the text stay.
  for (const Case &c : {Case{"aaa bbb ooo", 7, {"aaa bbb", "ooo"}}, {"aaa bbb ooo", 6, {"aaa", "bbb", "ooo"}},
         {"aaaaaaaa b", 4, {"aaaaaaaa", "b"}}, {"aaa\u00a0bbb ooo", 4, {"aaa\u00a0bbb", "ooo"}},
         {"aa   bb", 4, {"aa", "bb"}}, {"aa\n\nbb ", 9, {"aa", "", "bb "}}, {"  aaaa", 3, {"  aaaa"}}, {"", 5, {""}}})
    CHECK(wrap(c.text, c.letters * 12 - 2, 20) == c.lines);
}

TEST_CASE("a text's size follows the font's whole factors, its lines and their gap") {
  InFont in;
  // The font is ten rows high and grows by whole factors: 14 gives 1, 18 gives 2 and 30 gives 3.
  // "Hi" is 5 + 1 + 1 = 7 wide, so 21 at size 30, and two lines with their gap make 30 + 4 + 30 =
  // 64.
  CHECK(text_size("Hi", {.size = 14}) == Vec2{7, 10});
  CHECK(text_size("Hi", {.size = 18}) == Vec2{14, 20});
  CHECK(text_size("Hi\nI", {.size = 30, .gap = 4}) == Vec2{21, 64});
  CHECK(text_size("iW", {.size = 10, .mono = true}) == Vec2{11, 10});
  CHECK(text_size("", {}) == Vec2{0, 20});
  CHECK(shorten("Skidbladnir", text_width("Skidbladnir")) == "Skidbladnir");
  CHECK(shorten("To the ship", text_width("To the...") + 1) == "To the...");
}

TEST_CASE("people's names can be read in the letters they are written in") {
  // A character without a drawing gets the rows of '?', so differing from those proves that it has
  // its own.
  for (char32_t c :
    chars("ÅåÄäÁáÀàÂâÃãĄąÆæÇçČčĆćÐðÉéÈèÊêËëĚěĘęĞğÍíÌìÎîÏïİıŁłÑñŃńŇňÖöÓóÒòÔôÕõŐőØøŘřŠšŚśŞşßÞþÜüÚúÙùÛûŮůŰűÝýÿŽžŻżŹź"
          "АБВГДЕЁЖЗИЙКЛМНОПРСТУФХЦЧШЩЪЫЬЭЮЯабвгдеёжзийклмнопрстуфхцчшщъыьэюяЄєІіЇїҐґ"
          "ΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡΣΤΥΦΧΨΩαβγδεζηθικλμνξοπρσςτυφχψωάέήίόύώ"))
    CHECK_MESSAGE(PixelFont::rows_of(c) != PixelFont::rows_of('?'), utf8(c));
}

TEST_CASE("characters are placed by alignment, baseline and how many are shown") {
  InFont in;
  auto at = [](const char *text, Ink ink) {
    std::vector<PlacedGlyph> out;
    lay_out(text, ink, out);
    return out;
  };
  // "o" is 10 pixels wide at this size; the picture stands on the bottom of its line.
  CHECK(at("o", {})[0].to == Rect{0, 2, 10, 18});
  CHECK(at("o", {.align = Ink::CENTRE, .width = 51})[0].to.x == 20);
  // Without a width the text is centred on its point, so half of the ten pixels lie to the left.
  CHECK(at("o", {.align = Ink::CENTRE})[0].to.x == -5);
  CHECK(at("o", {.align = Ink::RIGHT, .width = 50})[0].to.x == 40);
  CHECK(at("o", {.baseline = true})[0].to.y == -14);
  // A break counts as the blank it stands for, so a text typed out does not jump from line to line.
  auto typed = at("oo oo", {.width = 30, .wrap = true, .shown = 4});
  CHECK(typed.size() == 3);
  CHECK(typed[2].to == Rect{0, 22, 10, 18});
  auto dressed = at("oi", {.shadow = "#000000", .outline = 4});
  CHECK(dressed.size() == 2 * (1 + 4 + 1));
  CHECK(dressed[0].to.at() == Vec2{2, 4});
  CHECK(dressed.back().color == Color{});
}

TEST_CASE("every character of the font is as wide as texts are measured by") {
  struct Case {
    int width;
    const char *all;
  };
  for (const Case &c : {Case{1, "i.!':·|"}, {2, "l,;()[]í`"}, {3, "Ijt× \"{}^"}, {4, "cfkrs-=<>"}, {6, "—"}, {7, "æ"},
         {5, "ABCDEFGHJKLMNOPQRSTUVWXYZabdeghmnopquvwxyz0123456789?+/%&*_#$öäüóáéúÖÓÁ@\\~"}})
    for (char32_t ch : chars(c.all)) {
      CAPTURE(utf8(ch));
      for (const std::string &row : PixelFont::rows_of(ch)) CHECK(row.size() == size_t(c.width));
      // Addresses are compared here, not contents: a character that is missing gets the very rows
      // of '?'.
      CHECK((&PixelFont::rows_of(ch) == &PixelFont::rows_of('?')) == (ch == '?'));
    }
  CHECK(PixelFont::width("") == 0);
  CHECK(PixelFont::width("Hi") == 7);
  CHECK(&PixelFont::rows_of(0xa0) == &PixelFont::rows_of(' '));
  CHECK(&PixelFont::rows_of(U'字') == &PixelFont::rows_of('?'));
  CHECK(PixelFont::text_image("", {}).w == 1);
  Image dot = PixelFont::text_image(".", "#ffffff", "#102030");
  // The shadow lies one pixel right and one down, which makes the picture a column wider than the
  // dot.
  CHECK(rows(dot) == "..|..|..|..|..|..|#.|.#|..|..");
  CHECK(dot.get(1, 7) == to8(Color{"#102030"}));
}

TEST_CASE("doubled lettering has smooth diagonals") {
  auto doubled = [](const std::vector<std::string> &m) {
    PixelFont::Mask mask(int(m[0].size()), int(m.size()));
    for (int y = 0; y < mask.h; y++)
      for (int x = 0; x < mask.w; x++)
        if (m[y][x] == '#') mask.set(x, y);
    mask = PixelFont::scale2x(mask);
    std::string out;
    // The separator is added after y has been counted up, so none follows the last row.
    for (int y = 0; y < mask.h; y++, out += y < mask.h ? "|" : "")
      for (int x = 0; x < mask.w; x++) out += mask.at(x, y) ? '#' : '.';
    return out;
  };
  CHECK(doubled({"#"}) == "##|##");
  CHECK(doubled({"#..", ".#.", "..#"}) == "##....|###...|.###..|..###.|...###|....##");
  // An outer corner loses a pixel and the hollow of an angle gains one, whereas the lone pixel
  // above stays a full square.
  CHECK(doubled({"##", "#."}) == ".###|####|###.|##..");
}

TEST_CASE("title lettering is shaded by its edges, pushed back and outlined") {
  // The colour tells which edge value was handed in: red above zero, green for zero, blue below.
  auto by_edge = [](int, int, int, int, int edge) { return Color{edge > 0, edge == 0, edge < 0}; };
  Image plain = PixelFont::big_text("I", 1, by_edge, "#101010");
  CHECK(plain.h == 18);
  Image side = PixelFont::big_text("-", 0, by_edge, "#101010", 3, "#ffffff");
  REQUIRE(side.w == 6);
  // This column cuts through the stroke: outline in row 4, face in row 5, then three rows of side,
  // each darker by .12 than the one before.
  auto column = [&](int y) { return side.get(3, y); };
  CHECK(column(5) == Rgba{255, 0, 0, 255}); // one row: its top edge counts
  CHECK(column(6) == to8(Color{}));
  CHECK(column(7) == to8(darken({}, .12)));
  CHECK(column(8) == to8(darken({}, .24)));
  CHECK(column(4) == to8(Color{"#101010"}));
  CHECK(side.get(0, 4).a == 0); // the outline has no corners
}

TEST_CASE("runes are drawn in their box") {
  for (const char *rune : Runes::FUTHARK) CHECK(!Runes::rune_image(rune, 7, {}).empty());
  for (const char *rune : Runes::SKARNVELDUR) CHECK(Runes::SHAPES.contains(rune));
  CHECK(rows(Runes::rune_image("i", 7, {})) == "......|...#..|...#..|...#..|...#..|...#..|...#..|...#..|......|......");
  CHECK(rows(Runes::rune_image("i", 3, {}, 3)) == ".......|..###..|..###..|..###..|..###..|..###..|.......|.......");
  CHECK(rows(Runes::rune_image("none", 2, {})) == ".....|.....|.....|.....|.....");
  CHECK(Runes::width_of("g") == .6);
}

namespace {
struct Sparks { // an emitter in an empty world, and where its particles are seen
  // Members are made in the order they are declared, so the app is there before the emitter joins
  // the tree.
  App app;
  Ref<Emitter> all;
  explicit Sparks(Emit row)
    : all(tree.root.add<Emitter>([&](Emitter &e) {
        e.row = std::move(row), e.pos = {100, 100};
      })) {}
  const std::vector<Drawn> &after(int frames) {
    app.steps(frames);
    return app.drawn();
  }
};
} // namespace

TEST_CASE("an emitter with a past begins with particles of all ages") {
  // Thirty particles spread over three seconds at 10 pixels a second fill 30 pixels of height,
  // which is ten steps of three. Without preprocess they would all still be near the emitter.
  Sparks s({.amount = 30, .lifetime = 3, .life_random = 0, .preprocess = 3, .spread = 0, .speed = 10});
  std::set<int> heights;
  for (const Drawn &d : s.after(1)) heights.insert(int(100 - d.bounds.centre().y) / 3);
  CHECK(heights.size() == 10);
}

TEST_CASE("particles are born on the first of the shapes that is given") {
  struct Case {
    Emit row;
    size_t places; // how many different ones
    Rect within;
  };
  // With no speed a particle is seen where it was born, so the places drawn are the places of
  // birth. Points win over rect and rect over radius; with none of them all start at the emitter
  // itself. The rect's numbers reach to both sides: 9 gives -9 to 9.
  Emit row{.amount = 2000, .one_shot = true, .speed = 0};
  auto with = [&](auto change) {
    Emit r = row;
    change(r);
    return r;
  };
  for (const Case &c : {Case{with([](Emit &e) { e.radius = 10, e.ring = true; }), 21, {-10, -10, 20, 20}},
         {with([](Emit &e) { e.radius = 1, e.ring = true; }), 12, {-1, -1, 2, 2}},
         {with([](Emit &e) {
            e.points = {{3, 4}, {5, 6}}, e.rect = {9, 9}, e.radius = 50;
          }),
           2, {3, 4, 2, 2}},
         {with([](Emit &e) {
            e.rect = {9, 0}, e.radius = 50;
          }),
           2000, {-9, 0, 18, 0}},
         {with([](Emit &) {}), 1, {}}}) {
    Sparks s(c.row);
    std::set<std::pair<double, double>> places;
    for (const Drawn &d : s.after(1)) {
      Vec2 at = d.bounds.centre() - Vec2{100, 100};
      places.insert({at.x, at.y});
      CHECK(c.within.grow(.01).has(at));
    }
    CHECK(places.size() == c.places);
  }
}

TEST_CASE("colours hold for equal shares of a life, or blend") {
  std::vector<Color> colors{"#ff0000", "#00ff00", "#0000ff", "#ffffff"};
  for (bool smooth : {false, true}) {
    Sparks s({.amount = 1, .life_random = 0, .one_shot = true, .colors = colors, .smooth = smooth});
    for (int frame = 1; frame < 60; frame++) {
      Color c = s.after(1).at(0).color;
      // Four colours share 60 frames, 15 each, and the frames where one gives way to the next are
      // left out. Blended, the colours stand at 0, 1/3, 2/3 and 1, so frame 30 is midway between
      // green and blue.
      if (!smooth && frame % 15) CHECK(c == colors[frame / 15]);
      if (smooth && frame == 30) CHECK(c.g == doctest::Approx(.5));
    }
  }
}

TEST_CASE("a one-shot is gone after its last particle, others end when told and let the living finish") {
  {
    Sparks s({.amount = 5, .lifetime = .5, .one_shot = true});
    CHECK(s.after(10).size() == 5);
    CHECK(s.after(21).empty());
    CHECK(!s.all);
  }
  // Twenty in half a second is 40 a second: ten after 15 frames, then a steady twenty. Both
  // margins allow one more or less.
  Sparks on({.amount = 20, .lifetime = .5, .life_random = 0});
  CHECK(on.after(15).size() == doctest::Approx(10).epsilon(.11));
  CHECK(on.after(300).size() == doctest::Approx(20).epsilon(.06));
  on.all.get()->emitting = false;
  CHECK(!on.after(15).empty());
  CHECK(on.after(16).empty());
  CHECK(on.all);
}

TEST_CASE("particles stay in the world, or go with their emitter") {
  for (bool local : {false, true}) {
    App app;
    Node &ship = tree.root.add<Node>([](Node &n) { n.pos = {50, 0}, n.scale = {-2, 2}; });
    ship.add<Emitter>([&](Emitter &e) {
      e.row = {.local = local, .one_shot = true, .points = {{10, 0}}, .speed = 0, .pic = Texture(Image(4, 2))};
    });
    app.steps(1);
    // The point at 10 lands at 50 - 2 * 10 = 30 because the ship is mirrored. The 4 by 2 picture
    // is doubled to 8 by 4 around it.
    CHECK(app.drawn().at(0).bounds == Rect{26, -2, 8, 4});
    ship.pos = {80, 0}, ship.scale = {-1, 1}, ship.turn = PI / 2;
    app.steps(1);
    Rect now = app.drawn().at(0).bounds;
    if (local)
      CHECK(distance(now.centre(), ship.to_world({10, 0})) < .001);
    else
      CHECK(distance(now.at(), {26, -2}) + distance(now.size(), {8, 4}) < .001);
  }
}

TEST_CASE("particles fall, slow down to rest, and point where they fly") {
  auto at = [](Emit row, int frames) {
    row.amount = 1, row.lifetime = 3, row.life_random = 0, row.one_shot = true, row.spread = 0;
    row.pic = Texture(Image(1, 5));
    // The Sparks lives until this statement ends, so the bounds have to be copied out here and no
    // reference may be kept.
    return Sparks(row).after(frames).at(0).bounds;
  };
  // At 60 a second and braked by 120, it stops after half a second and 15 pixels. Gravity of 100
  // makes 50 pixels in one second, by half of g times t squared; radial -20 makes 10 toward the
  // emitter.
  CHECK(at({.dir = {1, 0}, .speed = 60, .damping = 120}, 120).centre().x == doctest::Approx(115).epsilon(.01));
  CHECK(at({.speed = 0, .gravity = {0, 100}}, 60).centre().y == doctest::Approx(150).epsilon(.01));
  CHECK(at({.dir = {1, 0}, .speed = 60, .align = true}, 1).size().x == doctest::Approx(5));
  CHECK(at({.points = {{20, 0}}, .speed = 0, .orbit = 90}, 60).centre().y == doctest::Approx(120).epsilon(.01));
  CHECK(at({.points = {{20, 0}}, .speed = 0, .radial = -20}, 60).centre().x == doctest::Approx(110).epsilon(.01));
}

TEST_CASE("the story's ships at any length") {
  struct Case {
    Image picture;
    int w, h;
  };
  for (const Case &c :
    {Case{skidbladnir(104, 0), 112, 56}, {skidbladnir(40, 1, {.legs = false, .flame = true}), 52, 23},
      {skidbladnir(300, 2, {.overgrown = true}), 308, 152}, {huginn(300, 0), 350, 158}, {huginn(9, 2), 18, 12}}) {
    CHECK(c.picture.w == c.w);
    CHECK(c.picture.h == c.h);
    CHECK(!c.picture.empty());
  }
  Image landed = skidbladnir(104, 0);
  CHECK(landed.used().bottom() - skid_origin(104).y == 22); // feet end in row 20, then their outline
  CHECK(skidbladnir(104, RUNE_FRAMES) == landed);

  Image flying = skidbladnir(60, 2, {.legs = false, .flame = true}), cold = skidbladnir(60, 2, {.legs = false});
  int changed = 0;
  for (int y = 0; y < cold.h; y++)
    for (int x = 0; x < cold.w; x++) changed += cold.get(x, y).a && cold.get(x, y) != flying.get(x + 7, y);
  // The picture with the flame has seven more columns on its left at this length, which x + 7
  // makes up for.
  CHECK(changed == 0); // the flame burns behind it
}

TEST_CASE("the cracks of the burning world lie on its disc") {
  for (int r : {22, 62}) {
    Image world = fire_world(r), cracks = fire_cracks(r);
    REQUIRE(cracks.w == world.w);
    CHECK(!cracks.empty());
    int off = 0;
    // A crack is off if it lies where the world is empty or on a pixel coloured INK. The same
    // index means the same spot only because the widths agree.
    for (size_t i = 0; i < cracks.px.size(); i++) off += cracks.px[i].a && (!world.px[i].a || world.px[i] == to8(INK));
    CHECK(off == 0);
  }
}
