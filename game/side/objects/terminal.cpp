// Everything in a room that can be read: consoles, the clay tablets of the Qeru, stones, boards, crates and notes with
// something carved, chalked or written on them.
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/runes.hpp"
#include "game/services/audio.hpp"
#include "game/services/hud.hpp"
#include "game/services/lang.hpp"
#include "game/services/leads.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"

namespace {
// The order carries meaning: index() casts a position in LOOKS to a Look, paint_inscribed() counts
// its own colours from STONE, and the tests look >= STONE and look >= NOTE pick whole groups. A
// new look needs its place in both lists and, from STONE on, a colour in OWN.
enum Look { CONSOLE, TABLET, NOTHING, STONE, WOOD, BOARD, CRATE, PLATE, NOTE, SHEET };
constexpr const char *LOOKS[] = {
  "console", "tablet", "none", "stone", "wood", "board", "crate", "plate", "note", "sheet"};
// Runs parallel to MARKS in the same way; OTHER comes last and is what dress() falls back on for a
// mark it does not know.
enum Mark { CUT, CHALK, PAINT, RUNE, TALLY, CHART, DRAWING, GRID, STITCH, DIAL, OTHER };
constexpr const char *MARKS[] = {
  "cut", "chalk", "paint", "rune", "tally", "chart", "drawing", "grid", "stitch", "dial", ""};
template <size_t N> int index(const char *const (&names)[N], std::string_view name, int otherwise) {
  for (size_t i = 0; i < N; i++)
    if (name == names[i]) return int(i);
  return otherwise;
}

constexpr Color SLATE = "#3e4a58"; // also of boards to chalk on
constexpr struct {
  const char *name;
  Color color;
} TONES[] = {{"wood", "#8a6238"}, {"root", "#6a4a30"}, {"bark", "#5e4632"}, {"ice", "#9cc8e0"}, {"bone", "#d2c6ae"},
  {"crystal", "#a890d8"}, {"chalk", "#dcd8c6"}, {"brick", "#a4643e"}, {"peat", "#4e3a2a"}, {"slate", SLATE},
  {"salt", "#e2ddd6"}, {"sinter", "#c4b898"}, {"lime", "#cdc8b2"}, {"clay", "#a87650"}, {"copper", "#b4703e"},
  {"brass", "#b89448"}, {"iron", "#5a6070"}, {"steel", "#6e7890"}, {"rust", "#8a4a2a"}, {"flesh", "#a04a4a"},
  {"clot", "#4a2a2e"}, {"cloud", "#c8ccd8"}, {"glass", "#9ad0c8"}, {"silk", "#e0dcd0"}, {"sand", "#c09a62"},
  {"red", "#a04830"}, {"shell", "#d8c8b0"}, {"fungus", "#8a7a9a"}};
// Named tones come first, any other word goes to color(). An alpha of 0 is the sign for "no tone"
// that paint_inscribed() tests before it picks a colour of its own.
Color tone_color(std::string_view word) { // none: without an alpha
  for (auto &[name, c] : TONES)
    if (word == name) return c;
  return color(word, {0, 0, 0, 0});
}

// The look decides first and the mark only where the look leaves it open. The test for CUT and
// RUNE stands before the one for NOTHING, so letters cut into bare wall are a "carving", while
// chalk there is "writing".
const char *thing_word(int look, int mark) {
  switch (look) {
  case CONSOLE: return "log";
  case TABLET: return "tablet";
  case BOARD: return "sign";
  case PLATE: return "plate";
  case NOTE: return "note";
  case SHEET: return mark == CHART ? "chart" : mark == DRAWING ? "drawing" : mark == STITCH ? "sampler" : "sheet";
  }
  if (mark == CUT || mark == RUNE) return "carving";
  if (look == NOTHING) return mark == DIAL ? "dial" : mark == PAINT ? "painting" : "writing";
  return mark == TALLY ? "marks" : "writing";
}

// Painting. All pictures are 24 x 34 and stand on the ground.

double grain(int x, int y, int variant) { return PIX::noise(x, y, variant); }

// Words of a line of writing: put(x, length), up to `end`.
template <class F> void words(int x, int end, int least, int spread, int row, int seed, F put) {
  // Each word is `least` long plus a share of `spread`, and one pixel stays free after it. With
  // least 2, spread 4 and a grain of .6 the run is 4 and x moves on by 5. The last word is cut at
  // `end`, so nothing is put beyond the margin.
  while (x < end) {
    int run = least + int(spread * grain(x, row, seed));
    put(x, min(run, end - x));
    x += run + 1;
  }
}

void write_note(Canvas &c, bool near, int v) {
  Color pencil = near ? Color("#3a3a52") : "#56566a";
  for (int r = 0; r < 3; r++)
    words(6 + r % 2, 18, 2, 3, r, v, [&](int x, int n) {
      // A word that would begin on column 12 is left out, because paint_inscribed() has drawn the
      // crease there.
      if (x != 12) c.rect(x, 19 + 2 * r, n, 1, pencil); // the fold
    });
}

void write_sheet(Canvas &c, int x0, int y0, int w, int h, int mark, bool near, int v) {
  Color ink = near ? Color("#2e2a3a") : "#4a4656", red = "#b8321e";
  int x1 = x0 + w, y1 = y0 + h;
  switch (mark) {
  case CHART:
    // A coast or path that wanders: for a grain from 0 up to 1 each column goes up one, stays or
    // goes down one. x / 2 gives two neighbouring columns the same step. Called with x0 = 5, the
    // red marks fall on columns 5, 9, 13 and 17, two pixels above the line.
    for (int x = x0, y = y0 + 5; x < x1; x++) {
      y += int(3 * grain(x / 2, 3, v)) - 1;
      c.set_px(x, y, Color("#3a6a8a"));
      if (x % 4 == 1) c.set_px(x, y - 2, red);
    }
    break;
  case DRAWING:
    c.rect(x0, y1 - 2, w, 1, "#3a8a3a").rect(x0 + 2, y0 + 4, 6, 4, red).rect(x0 + 10, y0 + 6, 3, 2, "#6a4a2a");
    for (int i : {2, 4, 6}) c.set_px(x0 + i, y0 + 8, ink);
    c.line({x0 + 1, y0 + 2}, {x0 + 9, y0 + 9}, ink);
    break;
  case GRID:
    // Rows every 3 and columns every 5 pixels; the two red marks at (3, 4) and (8, 7) from the
    // corner fall inside cells, not on the lines.
    for (int y = y0; y < y1; y += 3) c.rect(x0, y, w, 1, mix("#ddd4b8", ink, .6));
    for (int x = x0; x < x1; x += 5) c.rect(x, y0, 1, h, mix("#ddd4b8", ink, .6));
    c.set_px(x0 + 3, y0 + 4, red).set_px(x0 + 8, y0 + 7, red);
    break;
  case STITCH:
    // x0 % 2 moves an odd start to the next even column, so x0 = 5 gives stitches on 6, 8 and so
    // on to 18, with a gap between each two.
    for (int x = x0 + x0 % 2; x < x1; x += 2) c.set_px(x, y0, red).set_px(x, y1 - 1, red);
    c.rect(x0 + 3, y0 + 3, 5, 4, "#6a4a8a")
      .set_px(x0 + 5, y0 + 2, Color("#6a4a8a"))
      .rect(x0 + 10, y0 + 2, 2, 5, "#3a7a3a");
    for (int i : {2, 4, 6}) c.set_px(x0 + i, y0 + 9, ink);
    break;
  default:
    // All marks without a picture of their own become plain lines on every second row; a height of
    // 11 gives five of them.
    for (int y = y0; y < y1 - 1; y += 2) words(x0, x1, 2, 4, y, v, [&](int x, int n) { c.rect(x, y, n, 1, ink); });
  }
}

// Cut letters are dark and catch light on their lower lip; chalk, paint and runes lie on the face.
void carve(Canvas &c, int x0, int y0, int w, int h, int mark, bool near, int v, const Ramp &m) {
  int x1 = x0 + w, y1 = y0 + h;
  bool lies = mark == CHALK || mark == PAINT || mark == RUNE;
  Color ink = mark == CHALK ? (near ? Color("#f0ece0") : "#d8d2c2")
    : mark == PAINT         ? (near ? Color("#e04a2e") : "#c03c26")
    : mark == RUNE          ? (near ? Color("#ffe8a0") : "#e8c46a")
                            : Color(m[0]);
  // Only for letters cut into the material: for those that lie on the face it does nothing, so the
  // loops below can call it for every mark.
  auto lip = [&](int x, int y) {
    if (!lies) c.set_px(x, y, m[near ? 5 : 4]);
  };
  if (mark == TALLY) {
    // A group is four strokes two pixels apart with a slash through them, from x - 1 to x + 7.
    // Only groups that fit are drawn: on a stone, 10 wide and 17 high, that is one beside another
    // none, and two rows.
    for (int y = y0; y + 5 <= y1; y += 7)
      for (int x = x0; x + 7 <= x1; x += 10) {
        for (int k = 0; k < 4; k++) {
          c.rect(x + 2 * k, y, 1, 5, ink);
          lip(x + 2 * k + 1, y + 1);
        }
        c.line({x - 1, y + 4}, {x + 7, y}, ink);
      }
  } else if (mark == RUNE) {
    int n = 0;
    for (int y = y0; y + 6 <= y1; y += 7)
      for (int x = x0; x + 4 <= x1; n++) {
        // 7 shares no factor with 24, so 24 different runes pass before one comes again: 0, 7, 14,
        // 21, 4 and so on for variant 0. The variant moves the start by 5.
        Image rune = Runes::rune_image(Runes::FUTHARK[(7 * n + 5 * v) % 24], 5, ink);
        for (int b = 0; b < rune.h; b++)
          for (int a = 0; a < rune.w; a++)
            if (rune.get(a, b).a && x + a - 1 < x1) c.set_px(x + a - 1, y + b - 1, ink);
        // The images overlap by one column, as each is also put one pixel to the left. This step
        // is what ends the inner loop; its header only counts the runes.
        x += rune.w - 1;
      }
  } else {
    // Three rows to a line: tall letters reach into the one above, the lip takes the one below.
    // The grain of line l shortens it by up to 3 pixels, which leaves the right margin ragged.
    for (int y = y0 + 1, l = 0; y + 1 <= y1; y += 3, l++)
      words(x0, x1 - int(4 * grain(l, 7, v)), 2, 4, y, v + 3, [&](int x, int n) {
        for (int i = x; i < x + n; i++) {
          c.set_px(i, y, ink);
          if (grain(i, y, v) > .7) c.set_px(i, y - 1, ink); // a tall letter
          lip(i, y + 1);
        }
      });
  }
}

// k holds look, mark, packed tone, near, variant and hung, in the order in which draw(), read()
// and the contact sheet pass them. The look must be STONE or later, as OWN is indexed from there,
// and the variant 0 to 2, for the three rows of TOPS.
Canvas paint_inscribed(const int *k) {
  constexpr Color OWN[] = {"#7a7468", "#8a6238", "#9a7a50", "#8e6a3e", "#6e7890", "#e4dcc0", "#ddd4b8"};
  int look = k[0], mark = k[1], v = k[4];
  bool near = k[3];
  Color base = unpack(k[2]);
  // Without a tone a board for chalk is slate and everything else takes its own colour: PLATE is 7
  // and STONE 3, so a plate gets OWN[4].
  if (!base.a) base = look == BOARD && mark == CHALK ? SLATE : OWN[look - STONE];
  Ramp m = material_ramp(base);
  Canvas c(24, 34);
  switch (look) {
  case STONE: {
    // The first filled row for each of the 14 columns from x = 5, one outline per variant; a
    // smaller number stands higher.
    constexpr int TOPS[3][14] = {{12, 10, 9, 8, 8, 7, 7, 8, 8, 9, 9, 10, 11, 12},
      {9, 8, 7, 7, 8, 8, 8, 7, 7, 7, 8, 9, 10, 11}, {11, 9, 8, 8, 7, 7, 7, 7, 8, 8, 8, 9, 9, 11}};
    for (int i = 0; i < 14; i++) {
      int x = 5 + i, top = TOPS[v][i];
      // Each column reaches down to row 32 whatever its top, so all variants stand on the same
      // ground. The last four columns lie in shade.
      c.rect(x, top, 1, 33 - top, i < 10 ? m[3] : m[2]).set_px(x, top, m[4]);
      if (grain(x, 3, v) > .7) c.set_px(x, 30 - int(12 * grain(x, 5, v)), m[2]);
    }
    c.rect(4, 16, 1, 13, m[2]).rect(19, 14, 1, 15, m[2]).rect(5, 32, 14, 1, m[1]).rect(6, TOPS[v][1] + 1, 1, 18, m[4]);
    carve(c, 7, 12, 10, 17, mark, near, v, m);
    break;
  }
  case WOOD:
    c.rect(6, 4, 12, 29, m[3]).rect(6, 4, 2, 29, m[4]).rect(16, 4, 2, 29, m[2]);
    // Nibbles pixels out of the upper edge, before outline() at the end draws around the shape
    // that is left.
    for (int x = 6; x < 18; x++)
      if (grain(x, 1, v) > .5) c.set_px(x, 4, Rgba{});
    for (int i = 0; i < 4; i++) c.rect(9 + int(6 * grain(i, 9, v)), 6 + int(20 * grain(i, 4, v)), 1, 4 + i, m[2]);
    c.rect(6, 27, 12, 2, m[2]);
    carve(c, 8, 8, 8, 20, mark, near, v, m);
    break;
  case BOARD: {
    Ramp post = material_ramp("#6a4a30");
    // The post goes first so that the board covers its upper end.
    c.rect(11, 8, 3, 25, post[3]).rect(11, 8, 1, 25, post[4]);
    c.rect(2, 1, 20, 11, m[3]).rect(21, 1, 1, 11, m[2]).rect(2, 11, 20, 1, m[1]);
    // The joint between two planks, which a slab of slate does not have.
    if (base != SLATE) c.rect(2, 5, 20, 1, m[2]);
    c.set_px(4, 2, post[1]).set_px(19, 2, post[1]);
    carve(c, 5, 3, 15, 8, mark, near, v, m);
    break;
  }
  case CRATE:
    c.rect(2, 15, 20, 18, m[3]).rect(2, 15, 20, 1, m[4]).rect(2, 15, 1, 18, m[4]).rect(21, 15, 1, 18, m[1]);
    c.rect(2, 32, 20, 1, m[1]).rect(2, 21, 20, 1, m[2]).rect(2, 27, 20, 1, m[2]);
    c.rect(4, 16, 2, 16, m[2]).rect(18, 16, 2, 16, m[2]);
    carve(c, 6, 18, 12, 14, mark, near, v, m);
    break;
  case PLATE: {
    const Ramp &post = PIX::ramp_colors("metal");
    if (!k[5]) c.rect(11, 14, 3, 19, post[3]).rect(11, 14, 1, 19, post[4]); // on a wall it needs none
    c.rect(3, 2, 18, 13, m[3]).rect(3, 2, 18, 1, m[5]).rect(3, 2, 1, 13, m[4]).rect(20, 2, 1, 13, m[1]);
    c.rect(3, 14, 18, 1, m[1]);
    for (int x : {4, 19}) c.set_px(x, 3, m[5]).set_px(x, 13, m[5]);
    carve(c, 6, 4, 12, 9, mark, near, v, m);
    break;
  }
  // The sheet of paper lies low, in rows 17 to 24; the stake that draw() puts under it starts from
  // these numbers.
  case NOTE:
    c.rect(5, 17, 15, 8, m[4]).rect(5, 17, 15, 1, m[5]).rect(12, 17, 1, 8, m[3]).rect(13, 17, 7, 1, m[5]);
    c.rect(19, 18, 1, 7, m[3]).set_px(5, 17, Rgba{});
    write_note(c, near, v);
    break;
  default:
    c.rect(3, 2, 18, 16, m[4]).rect(3, 2, 18, 1, m[5]).rect(20, 3, 1, 15, m[3]).rect(4, 17, 16, 1, m[3]);
    c.set_px(3, 17, Rgba{}).set_px(20, 17, m[2]).set_px(4, 3, Color("#b83a2a")).set_px(19, 3, Color("#b83a2a"));
    write_sheet(c, 5, 5, 14, 11, mark, near, v);
  }
  // The outline has to come last, when the final shape with its missing corners is there.
  return c.outline(INK);
}

Canvas paint_console(const int *k) {
  bool near = k[0];
  int frame = k[1];
  const Ramp &m = PIX::ramp_colors("metal");
  Ramp g = hue_ramp("#4ad8ff");
  Canvas c(24, 34);
  c.rect(2, 1, 20, 32, m[2]).rect(2, 1, 20, 1, m[5]).rect(2, 1, 1, 32, m[4]).rect(21, 1, 1, 32, m[1]);
  c.rect(4, 18, 16, 1, m[1]).rect(4, 3, 16, 12, INK).rect(5, 4, 14, 10, near ? g[1] : g[0]);
  // The length of a row depends on row + frame, so each frame shows the lines of the one before
  // moved up by one, like text that scrolls.
  for (int row = 0; row < 4; row++)
    c.rect(6, 5 + 2 * row, 4 + int(9 * PIX::noise(row + frame, 3, 11)), 1, near ? g[4] : g[3]);
  if (near && frame % 2 == 0) c.rect(16, 11, 2, 2, "#e8fbff");
  c.set_px(5, 4, mix(g[near], Color{}, .6));
  c.rect(1, 15, 22, 3, m[3]).rect(1, 15, 22, 1, m[5]);
  for (int x = 3; x <= 18; x += 3) c.rect(x, 16, 2, 1, m[1]);
  for (int y = 21; y <= 29; y += 2) c.rect(6, y, 12, 1, m[1]);
  // Lit in two of four frames; at the four frames a second of draw() it blinks once a second.
  return c.rect(17, 30, 2, 1, frame < 2 ? Color("#7cf29a") : "#1e5a30").outline(INK);
}

Canvas paint_tablet(const int *k) {
  Ramp c = hue_ramp(k[0] ? Color("#b8865a") : "#a07850");
  const Ramp &b = PIX::ramp_colors("sand");
  Canvas p(24, 34);
  for (int r = 0; r < 3; r++) {
    int y = 22 + 4 * r;
    p.rect(4, y, 16, 4, b[3]).rect(4, y, 16, 1, b[4]).rect(r % 2 ? 8 : 12, y, 1, 4, b[1]);
  }
  p.rect(4, 33, 16, 1, b[1]);
  // (21 - y) / 10 is a whole number, 1 for rows 3 to 11 and 0 below, so the upper rows sit one
  // pixel to the right. The inset takes a pixel off both ends of the first and last row to round
  // the corners.
  for (int y = 3; y <= 21; y++) { // its upper half leans back
    int inset = y == 3 || y == 21;
    p.rect(5 + inset + (21 - y) / 10, y, 14 - 2 * inset, 1, c[2]);
  }
  p.rect(6, 3, 12, 1, c[4]).rect(5, 4, 1, 17, c[3]).rect(19, 4, 1, 17, c[1]);
  for (int y = 6; y <= 18; y += 3)
    for (int x = 7 + (21 - y) / 10; x < 17;) {
      int w = 1 + int(2 * PIX::noise(x, y, 5));
      p.set_px(x, y, c[0]).set_px(x + 1, y, c[1]);
      if (w > 1) p.set_px(x, y + 1, c[1]);
      x += 2 + w;
    }
  return p.outline(INK);
}

// What the text's frame shows beside it.
Canvas paint_screen(const int *) {
  Canvas c(20, 20);
  c.rect(2, 3, 16, 13, "#3a4150").rect(2, 3, 16, 1, "#5a6478").rect(3, 4, 14, 10, "#0e2a36");
  for (int row = 0; row < 4; row++)
    c.rect(4, 5 + 2 * row, std::array{11, 8, 12, 6}[size_t(row)], 1, row < 3 ? Color("#8ae8ff") : "#d8fbff");
  return c.rect(8, 16, 4, 2, "#2a303c").rect(5, 18, 10, 1, "#2a303c").outline(INK);
}
Canvas paint_clay(const int *) {
  Canvas c(20, 20);
  c.rect(4, 2, 12, 16, "#a8744a").rect(4, 2, 12, 1, "#c8946a").rect(15, 2, 1, 16, "#7a5032");
  // The remainder leaves out one wedge in each of rows 1 to 4, at k = 1, 3, 0 and 2, so the gaps
  // do not line up.
  for (int row = 0; row < 6; row++)
    for (int k = 0; k < 4; k++)
      if ((3 * row + k) % 5 != 4) c.set_px(6 + 2 * k + row % 2, 4 + 2 * row, Color("#5a3a22"));
  return c.outline(INK);
}

// Takes the same k as paint_inscribed() and cuts out 20 x 20 from the first row that has something
// on it, so a low note fills the frame as well as a tall stone does.
Canvas paint_written(const int *k) {
  Image all = paint_inscribed(k);
  return Canvas(all.crop({2, all.used().y, 20, 20}));
}

// place() has to fill in the text, look and mark before enter() runs, because the prompt, the
// lights and the emitter are chosen there once. Later changes of look would reach the pictures but
// not those.
struct Terminal : Node {
  // `shown` keeps the words as last put on the screen, since words() may give others by the time
  // they are to be taken away.
  std::string text, language, room, shown;
  int n = 0, look = CONSOLE, mark = CUT;
  bool hung = false;
  Color tone{0, 0, 0, 0};
  UseSpot *_spot = nullptr;
  // This and _data are set for a console only; frame() returns before it touches them for any
  // other look.
  PFX::Light *_glow = nullptr;
  Emitter *_data = nullptr;
  double _t = 0, _awake = 0;

  void enter() override {
    std::string prompt = format("Press {interact} to read the %s", {thing_word(look, mark)});
    _spot = &spot(
      *this, {-24, -16, 48, 32}, [=] { return prompt; }, [this] { read(); });
    _spot->went = [this] { unsay(shown); };
    if (look == CONSOLE) {
      _glow = &PFX::light(*this, 16, "#5ad0ff", .3);
      _glow->pos = {0, -10};
      _data = &PFX::emitter(*this, {0, -12},
        {.amount = 6,
          .emitting = false,
          .rect = {7, 2},
          .spread = 10,
          .speed = {10, 22},
          .colors = PFX::fade_in_out("#8ae8ff", .8),
          .add = true,
          .z = 1});
    } else if (look >= STONE && mark == RUNE) {
      // No pointer is kept, as this light stays as it is while a console's changes in frame().
      PFX::light(*this, 12, "#f3d88a", .14).pos = {0, -2};
    }
  }
  void read() {
    if (look == CONSOLE)
      Audio::play("ui_tick", -4, .8);
    else
      Audio::play("stone_break", -14, 1.6); // a soft scrape
    Speaker writing = look == CONSOLE ? sprite("talkface|terminal", {}, paint_screen)
      : look == TABLET                ? sprite("talkface|tablet", {}, paint_clay)
      : look == NOTHING               ? Texture()
                        : sprite("talkface|written", {look, mark, pack(tone), 1, variant(), hung}, paint_written);
    // Made anew at each reading, so that a rewritten text shows the next time someone reads it.
    shown = LANG::show(words(), language);
    writing.named = !language.empty();
    hud.call(&Hud::show_log, shown, writing);
    // The journal gets the room and the number, not the words.
    GameState::journal_add(room, "log", n);
  }
  std::string words() const { // as they are by now
    // An empty result gets the line about the blank screen whatever the look; otherwise the
    // player's name is put in.
    std::string now = GameState::rewritten(level()->file, n, text);
    return now.empty() ? "The screen is blank." : replace(now, "{name}", GameState::player_name);
  }
  // Drawn from the position, so a stone keeps its shape without anything being stored.
  int variant() const { return int(hash(int(pos.x), int(pos.y)) % 3); }
  void frame(double dt) override {
    _t += dt;
    // At 4 a second, waking or falling asleep takes a quarter of a second.
    _awake = toward(_awake, _spot->near, 4 * dt);
    if (look != CONSOLE) return;
    // The base goes from .55 to .85 and the wave adds or takes .1, so the alpha stays between .45
    // and .95.
    _glow->tint.a = float(mix(.55, .85, _awake) + .1 * std::sin(7 * _t));
    _data->emitting = _spot->near;
  }
  void draw(Draw &d) override {
    // Between .2 and 1 a console is lit in one of three steps of 1/24 second, on its way out as
    // well as in. Everything else switches at once.
    bool near = look == CONSOLE ? _awake == 1 || (_awake > .2 && int(24 * _t) % 3 == 0) : _spot->near; // it flickers on
    Vec2 at{-12, hung ? -45 : -17};
    if (look == CONSOLE)
      d.pic(sprite("terminal", {near, int(4 * _t) % 4}, paint_console), at);
    else if (look == TABLET)
      d.pic(sprite("tablet", {near}, paint_tablet), at);
    else if (look != NOTHING) {
      // The picture starts at -17, so the last row of a note, 24, lies at 7 and its stake begins
      // at 8; a sheet ends with row 17 at 0 and its stake begins at 1. Both reach down to 16.
      if (double foot = look == NOTE ? 8 : 1; look >= NOTE && !hung) // a stake carries what is only paper
        d.rect({-2, foot, 4, 16 - foot}, INK).rect({-1, foot, 2, 16 - foot}, "#7a5636");
      d.pic(sprite("inscribed", {look, mark, pack(tone), near, variant(), hung}, paint_inscribed), at);
    }
  }
};

// "n look [mark [tone]] [wall]"
void dress(Terminal &t, const std::string &line, Color ground) {
  std::vector<std::string> words = recs(line, 1)[0].fields;
  // "wall" is taken out first, wherever it stands, so that the other words keep their places: "2
  // plate cut brass wall" leaves number, look, mark and tone.
  t.hung = std::erase(words, "wall");
  // With only a number left, as in "2 wall", the look chosen before stays.
  if (words.size() < 2) return;
  t.look = index(LOOKS, words[1], CONSOLE);
  if (words.size() > 2) t.mark = index(MARKS, words[2], OTHER);
  // A stone without a tone takes the colour of the room's ground; other looks keep alpha 0 and so
  // get their own colour when painted.
  t.tone = words.size() > 3 ? tone_color(words[3]) : t.look == STONE ? ground : t.tone;
}

void place(Level &l, const Spot &s) {
  l.add<Terminal>([&](Terminal &t) {
    t.pos = s.at;
    t.text = s.line;
    t.language = l.meta("language");
    t.room = l.id();
    t.n = s.n;
    // Comes before the log_look lines, so that a room can give a Qeru text another look than the
    // tablet.
    if (LANG::language_of(t.text, t.language) == "qeru") t.look = TABLET;
    // A first word that is no number becomes -1 and so fits none, as the count starts at 0. If
    // several lines fit, each is applied over the one before.
    for (const std::string &line : l.file.list("log_look"))
      if (whole(line.substr(0, line.find(' ')), -1) == s.n) dress(t, line, l.look.ground);
    // Has to follow the dressing, because the final look decides what kind of workplace this is.
    add_workplace(l, t.look == CONSOLE ? "console" : t.look == BOARD ? "noticeboard" : "", s.at + Vec2{0, 16}, 12);
  });
}
const Rows<Legend> here{{"T", "something to read", STANDING, "log", place}};
const Rows<RoomSetting> settings{{"log", "|+: what stands there to read"},
  {"later_log", "n $condition... |+: what the n-th says instead once all are true; of several lines the last counts"},
  {"log_look", "n $sign ...+: what the n-th looks like, counted from 0; then how it is written, on what, and \"wall\""},
  {"language", "qeru/nahl: what is written and spoken here"}};
// Built from LOOKS, so a new look is a valid word here without a second list to keep; "wall" is
// added because dress() treats it apart.
const Rows<WordList> looks{{"sign", [] {
                              std::vector<std::string> all(LOOKS, std::end(LOOKS));
                              all.push_back("wall");
                              return all;
                            }}};

Image terminals() {
  return contact::drawing({640, 330}, 2, [](Draw &d) {
    for (int near = 0; near < 2; near++) {
      double y = 10 + 38 * near;
      for (int f = 0; f < 4; f++) d.pic(sprite("terminal", {near, f}, paint_console), Vec2{10 + 28 * f, y});
      d.pic(sprite("tablet", {near}, paint_tablet), Vec2{130, y});
      d.pic(sprite("talkface|terminal", {}, paint_screen), Vec2{170, y})
        .pic(sprite("talkface|tablet", {}, paint_clay), Vec2{200, y});
    }
    // One row for each look and one pair of pictures, far and near, for each mark before DIAL.
    // mark % 3 brings all three variants into view.
    for (int look = STONE; look <= SHEET; look++)
      for (int mark = CUT; mark < DIAL; mark++)
        for (int near = 0; near < 2; near++)
          d.pic(sprite("inscribed", {look, mark, 0, near, mark % 3, 0}, paint_inscribed),
            Vec2{10 + 60 * mark + 28 * near, 90 + 36 * (look - STONE) - (look == NOTE ? 4 : 0)});
  });
}
const Rows<Contact> sheet{{"terminals", terminals}};
} // namespace
