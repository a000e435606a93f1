// The music of great fights: a piece for each kind of foe, and for a few whom one will remember, their own.
#include "tools/sounds/song.hpp"

using namespace synth;

namespace {
// Pairs a key with a way to make the piece, and makes no sound itself: the notes are worked out
// when the returned track's function is called with a buffer and an ear. The room is handed on to
// the track beside that function, so play never sees it. Beast, machine and vask leave it at .2;
// the others ask for .25 to .35.
Track fight(const char *key, const Score &score, double room = .2) {
  // The capture must be by value. Each score is a temporary built in the call to fight, and it's
  // gone once the table below is finished, while the function lives on in the table. Captured by
  // reference, it would read a dead score at the first playing.
  return {key, [=](Samples &out, int ear) { play(score, out, ear); }, 0, room};
}

// Somebody is hunting, and it isn't settled who. A horn call, at a gallop; then the thing circles; then one sees it
// whole, and it's beautiful.
const char *HORN = "A4:2 A4:1 E5:3 E5:2 C5:1 A4:3 A4:2 B4:1 C5:2 D5:1 E5:5 -:1 F5:2 F5:1 C5:3 A4:2 C5:1 F5:3 "
                   "G5:2 F5:1 D5:2 B4:1 D5:5 -:1 A5:2 A5:1 E5:3 E5:2 C5:1 A4:3 G5:2 G5:1 E5:3 E5:2 D5:1 C5:3 "
                   "D5:2 E5:1 F5:3 F5:2 A5:1 F5:3 E5:2 D5:1 B4:2 G#4:1 E5:5 -:1";
// A number after the colon is a length in beats, and a note without one keeps the last length
// given. So "E5:3 G#5 B5:6" is 3 + 3 + 6 = 12, one bar of the beast's twelve. The whole comes to
// 96 beats, eight bars. Its second phrase is the first moved up a semitone, because the harmony
// goes from Am to Bb there.
const char *CIRCLES = "A4:6 C5:3 B4:2 A4:1 E4:9 -:3 Bb4:6 D5:3 C5:2 Bb4:1 F4:9 -:3 D5:6 F5:3 E5:2 D5:1 A4:9 -:3 "
                      "E5:3 G#5 B5:6 G#5:3 E5 B4 -";
// A rest hands on its length as a note does: after "A5:9 -:3" the next four notes are three beats
// each and fill a bar. Change that rest and they change too, and everything behind them slides off
// its chord.
const char *WHOLE = "C5:3 F5 A5:6 G5 E5:3 C5 D5 G5 B5:6 A5:9 -:3 A5 C6 A5 F5 G5:6 E5 F5:3 E5 D5:6 E5:3 G#5 B5:5 -:1";
// One chord to a bar, eight in each, to match the 96 beats of the tunes laid over them. Both end
// on E, which pulls back to the A minor that the hunt starts from.
const char *HUNT = "Am Am F G Am C Dm E", *FIELD = "F C G Am F C Dm E";

// It was made for something, and then nobody switched it off: each bar is stamped out like the last. When it stalls,
// one hears what it was for.
const char *STAMPS = "B4:.5 B4 B4:1 D5:.5 D5 F#5:1 F#5:.5 F#5 F#5:1 D5 B4 B4:.5 B4 B4:1 D5:.5 D5 G5:1 "
                     "A5:.5 A5 A5:1 E5 C#5 D5:.5 D5 D5:1 F#5:.5 F#5 B5:1 A5:.5 A5 A5:1 F#5 D5 "
                     "G5:.5 G5 G5:1 E5:.5 G5 B5:1 A#5:1.5 F#5:.5 C#5:1 -";
// Long notes against the stamping: most bars are a three and a one. Again 32 beats, so it fits the
// eight chords of TURNED, where each harmony stays for two bars.
const char *WHEELS = "G5:3 F#5:1 E5:3 B4:1 F#5:3 E5:1 D5:3 -:1 E5:3 G5:1 C6:2 G5 F#5:3 E5:1 C#5:3 -:1";
// Here the length carries over the bar line: B5 is given 2, so the A5 that opens the next bar is 2
// as well, and F#5:1 and D5 fill it up to four.
const char *STALLS = "D5:1 G5 B5:2 A5 F#5:1 D5 E5 A5 C#6:2 B5:3 -:1 B5 G5 D5:2 F#5 A5:1 D5 G5 E5 B4 E5 F#5:3 -:1";
// Each goes with one tune: STAMPED with STAMPS, TURNED with WHEELS, STALLED with STALLS. All three
// close on F#, the chord that leads home to B minor, so the stamping can come back after any of
// them.
const char *STAMPED = "Bm Bm G A Bm D Em F#", *TURNED = "Em Em Bm Bm C C F# F#", *STALLED = "G D A Bm G D Em F#";

// It was here before the language was. Its steps are three and two, its scale is the one in the temples' walls, and it
// remembers a better time.
const char *NAMES = "D5:2 Eb5:1 F#5:2 G5:1 F#5 Eb5 D5:2 Eb5 G5:1 C5:2 D5:4 -:1 G5:2 A5:1 Bb5:2 G5:1 F5 Eb5 C5:2 "
                    "G5 Eb5:1 Bb4:2 F#5:1 Eb5 D5:2 -:1";
// Five beats to a bar, and here they fall as three and two, or as a four and a rest. The chords
// change every second bar, so the phrases go in pairs: Bb, D and G over Gm, then G, Eb and Bb over
// Eb.
const char *ASKS = "Bb4:3 D5:2 G5:4 -:1 G5:3 Eb5:2 Bb4:4 -:1 C5:3 Eb5:2 G5:3 Eb5:2 F#5:3 D5:2 A4:4 -:1";
// The same three and two, but with F natural where NAMES has F#, since the harmony has moved to Bb
// and F. The F# comes back only in the fourth bar, over D. Its seventh bar alone is split 2 + 1 +
// 2.
const char *REMEMBERS = "D5:3 F5:2 C5:3 A4:2 Bb4:3 D5:2 F#5:4 -:1 G5:3 Bb5:2 F5:3 D5:2 Eb5 D5:1 C5:2 D5:4 -:1";
// Eight bars each, for NAMES, ASKS and REMEMBERS in that order. BEFORE ends on D, which leads into
// the Gm of ASKED, and that is the section set after it.
const char *NAMED = "D D Cm D Gm Cm Eb D", *ASKED = "Gm Gm Eb Eb Cm Cm D D", *BEFORE = "Bb F Gm D Eb Bb Cm D";

// The yard's tango at three times the courage, and then the song of the long table: everybody knows it, and she is its
// head.
const char *TANGO = "G4:.5 A4 Bb4:1 D5 Bb4 G5:1.5 F#5:.5 G5:1 D5 F#5 D5 C5 A4 A4:3 -:1 A4:.5 Bb4 C5:1 Eb5 C5 "
                    "Eb5:1.5 D5:.5 C5:2 D5:1 C5:.5 Bb4 A4:1 F#4 G4:3 -:1";
// Eight bars of four, in two halves: the first stops on F# over D and leaves the question open,
// the second comes down to G over Gm and closes it.
const char *TABLE = "D5:1 D5:.5 C5 Bb4:1 G4 A4 A4:.5 Bb4 C5:1 A4 Bb4 D5 G5 D5 F#5:3 -:1 "
                    "Eb5 Eb5:.5 D5 C5:1 G4 D5 D5:.5 C5 Bb4:1 G4 F#4 A4 D5 C5 G4:3 -:1";
// Every note belongs to the chord beneath it: G, Eb and Bb over Eb, then D, F and Bb over Bb, and
// so on. Change a chord in STANDS and its two bars here have to change too.
const char *HEAD = "G5:3 Eb5:1 Bb4:3 -:1 D5:2 F5:1 Bb5 F5:3 -:1 Eb5:2 G5:1 C6 G5:3 Eb5:1 D5:2 F#5:1 A5 D5:3 -:1";
// LIMPS stays on D7 for three bars, across the middle of the tango, where the tune rests and
// starts again. LIMPS and SITS close on Gm; STANDS closes on D, so that the tango can follow it.
const char *LIMPS = "Gm Gm D7 D7 D7 Cm D7 Gm", *SITS = "Gm D Gm D Cm Gm D Gm", *STANDS = "Eb Eb Bb Bb Cm Cm D D";

// The white fleet's hymn, with its bright fourth turned into a threat; the temple's song, which he took for
// instructions; and against him, what one sets out to from home.
const char *HYMN = "G4:1 G4 C5:2 F#4:1 F#4 A4:2 G4:1 G4 Eb5:2 D5:3 -:1 Eb5 Eb5 C5 Eb5 F5 F5 Ab5:2 F#5:1 F#5 A5 F#5 "
                   "G5:3 -:1";
// Eight bars of four over D, Cm and Gm. The Eb and F# side by side give it its colour, and the F#
// rests on the D chord; flatten it and it rubs against the harmony.
const char *BOOKS = "D5:1.5 Eb5:.5 F#5:2 G5:1 F#5:.5 Eb5 D5:2 Eb5:1 G5 Bb5 A5:.5 G5 F#5:3 -:1 "
                    "G5 Bb5 A5 G5 F#5 G5:.5 F#5 D5:2 Eb5:1 D5:.5 C5 Eb5:1 C5 D5:3 -:1";
// This tune comes back twice below: as LAMPS, a semitone higher, and as SHIPS, in major. The
// rhythm is the same in all three, so a change of length here should be made there as well, if
// they are still to be known for one tune.
const char *HOME = "G4:1 C5:2 D5:1 Eb5:3 D5:.5 C5 Bb4:1 C5 G4:2 F4:3 -:1 G4 C5:2 D5:1 Eb5:2 G5 F5 Eb5:1 C5 D5:3 -:1";

// Haven's waltz, from under its floor, where nobody sat up. In the middle one hears them dance upstairs.
const char *UNDER = "A4:1 D5 E5 F5:2 D5:1 D5:1.5 C5:.5 Bb4:1 C#5:2 A4:1 Bb4 D5 F5 A5:2 F5:1 G5 F5 D5 E5:3 "
                    "A4:1 D5 E5 F5:2 Bb5:1 Bb5:1.5 A5:.5 G5:1 A5:2 F5:1 G5 F5 D5 C#5 D5 E5 D5:4 -:2";
// In three, and sixteen bars long, so it needs sixteen chords. F#5:4 is longer than a bar: it is
// held over the line into the second bar of D, and two single beats fill up the six.
const char *UPSTAIRS = "G5:2 F#5:1 E5:2 C#5:1 F#5:2 E5:1 D5:2 B4:1 B4 D5 G5 A5:2 G5:1 F#5:4 D5:1 F#5 "
                       "B5:1.5 A5:.5 G5:1 A5:1.5 G5:.5 E5:1 A5:2 F#5:1 F#5:2 D5:1 E5 F#5 G5 B4 D5 G5 E5:4 -:2";
// Seven notes of six beats, two bars each, and every one is the root of the chord it stands on.
// The last two bars are A, shared by C# and E at three beats each: 42 + 6 = 48 beats, sixteen
// bars.
const char *HOURS = "D5:6 A4 Bb4 A4 D5 F5 Eb5 C#5:3 E5";

// Her lullaby for the fire, over the hammers: high, as one calls, then low; then it rains; then she kneels.
const char *FIRE = "C6:1 C6 Ab5 F5:2 Ab5:1 Db6 Db6 Bb5 G5:2 C5:1 C6:1.5 Bb5:.5 Ab5:1 F5:2 Db5:1 E5 G5 C6 F5:2 -:1 "
                   "C5 F5:1.5 G5:.5 Ab5:2 F5:1 F5 Db5:1.5 Bb4:.5 C5:2 -:1 "
                   "C5 F5:1.5 G5:.5 Ab5:1.5 Bb5:.5 C6:1 Bb5 F5 Db5 C5:2 -:1";
// Four bars to a chord, and nothing but notes of that chord: Ab, F, Db over Db, then G, Eb, Bb
// over Eb. The last note, five beats and one of rest, fills two bars.
const char *RAIN = "Ab5:3 F5 Db5 F5 G5 Eb5 Bb4 Eb5 Ab5 F5 C5 F5 G5 E5 C5:5 -:1";
// Sixteen bars in two halves, both closing over C. The first stops on C itself, the second on E, a
// semitone under the F to which the forge returns.
const char *KNEELS = "Eb5:2 C5:1 Bb4:2 Eb5:1 Ab5:2 F5:1 F5:3 Eb5:2 Ab5:1 G5:2 Eb5:1 F5 Db5 Bb4 C5:3 "
                     "Ab5:2 Eb5:1 G5:2 Bb5:1 Ab5:2 C5:1 Db5:3 C5:2 Eb5:1 Bb5:2 G5:1 Bb5 F5 Db5 E5:3";
// Sixteen chords for the sixteen bars of FIRE. The last eight are those of the eldmark piece in
// giant.cpp, and FIRE's last eight bars are its tune, note for note; keep the two alike if either
// is touched.
const char *FORGE = "Fm Fm Bbm C Fm Bbm C Fm Fm Db Bbm C Fm Ab Bbm C";

// It breathes as the whole place does. Three long and one short is the old Watch's signal, and somebody answers.
const char *BREATH = "G#4:2 C#5 D5:3 C#5:1 E5:2 C#5 B4:3 -:1 C#5:2 E5 F#5:3 D5:1 D#5:2 B4 C#5:3 -:1";
// The short note is half a beat with half a beat of rest: 1 + 1 + 1 + .5 + .5 = 4. Without that
// rest, all that follows would come in early.
const char *WATCH = "G#5:1 G#5 G#5 G#5:.5 -:.5 E5:3 -:1 F#5 F#5 F#5 F#5:.5 -:.5 D#5:3 -:1 "
                    "E5 E5 E5 E5:.5 -:.5 C#6:3 -:1 B5:2 A5:1 F#5 G#5:3 -:1";
// HOME again, a semitone up: G, C, D, Eb have become G#, C#, D#, E, with every length kept.
const char *LAMPS = "G#4:1 C#5:2 D#5:1 E5:3 D#5:.5 C#5 B4:1 C#5 G#4:2 F#4:3 -:1 "
                    "G#4 C#5:2 D#5:1 E5:2 G#5 F#5 E5:1 C#5 D#5:3 -:1";
// The chords are told apart by spaces, so D/C#, a D with C# in the bass, is one bar and not two.
// KEPT is the harmony of HOME raised by a semitone, just as LAMPS is its tune.
const char *ASLEEP = "C#m D/C# C#m Bm A D G#m C#m", *SIGNAL = "C#m E B G#m A F#m B7 G#",
           *KEPT = "C#m A E B C#m A F#m G#";

// The red gate's own music, with him in it; and then every ship one ever waved at.
const char *GATE =
  "E5:1.5 F5 G#5:1 A5:3 F5:1 G#5:1.5 F5 E5:1 C5:3 -:1 B5:1.5 G5 D5:1 A5:3 C5:1 F5:1.5 E5 D5:1 E5:3 -:1";
// Two bars of asking and one chord to them, four times over: E, F, Dm and E again. Each phrase
// ends in a three and a rest.
const char *HANDS = "E5:2 F5:1 G#5 E5:3 -:1 F5:2 G5:1 A5 C6:3 -:1 A5:2 F5:1 D5 F5:3 -:1 E5 G#5 B5 G#5 E5:3 -:1";
// HOME once more, now in E major. Most notes rise by four semitones, G to B and C to E, but Eb and
// Bb rise by five, to G# and D#, and that makes the minor tune major. This time the harmony is not
// simply carried over.
const char *SHIPS = "B4:1 E5:2 F#5:1 G#5:3 F#5:.5 E5 D#5:1 E5 B4:2 A4:3 -:1 "
                    "B4 E5:2 F#5:1 G#5:2 B5 A5 G#5:1 E5 F#5:3 -:1";
// OPENS leans on E and the F a semitone above it, as GATE does. COME ends on B, which leads to the
// E that all three begin with.
const char *OPENS = "E F E F G F Dm E", *REACHES = "E E F F Dm Dm E E", *COME = "E C#m G#m A E C#m A B";

// In every section with a tune, the chords times the beats in a bar must equal the tune's length:
// 8 × 12 = 96 for the beast, 16 × 3 = 48 for the waltz. The opening 'i' is four chords and no
// tune. The letters at the end of a layer are those of the sections, as in "12m". In the patterns
// a bar line parts the bars, so the crash, one stroke and seven empty bars, comes round every
// eight. The tunes are shared between sections, so an edit above is heard in each one that names
// it.
const Rows<Track> here{
  fight("beast",
    {378, 12,
      {{'i', "Am Am Am Am", {}}, {'1', HUNT, {{brass, HORN, -11, .1}}},
        {'2', HUNT, {{brass, HORN, -11, .1}, {lead, HORN, -18, -.35, true}}},
        {'q', "Am Am Bb Bb Dm Dm E E", {{reed, CIRCLES, -12, -.2}, {choir, CIRCLES, -19, .3, true}}},
        {'m', FIELD, {{strings, WHOLE, -10, .1}, {brass, WHOLE, -17, -.35, true}}},
        {'2', HUNT, {{lead, HORN, -13, .1}, {brass, HORN, -15, -.35, true}}},
        {'m', FIELD, {{brass, WHOLE, -10, .1}, {lead, WHOLE, -18, -.35, true}, {choir, WHOLE, -20}}}},
      {{lute, "0.12.10.12.1|0.12.10.21.2", 57, -12, .5, "12m"}, {brass, "#.......#...|#.......#.#.", 50, -21, 0, "12"},
        {choir, "=", 48, -25, 0, "qm"}},
      {{growler, "0.00.00.00.2|0.00.00.01.1", 33, -7, 0, "i12m"}, {growler, "0.....0.0...", 33, -8, 0, "q"}},
      {{taiko, "0..0.00..0..|0..0.00.0000", 36, -4, -.1}, {drum, "0.....0.....", 33, -1, 0, "12m"},
        {snare, "...0.....0..|...0.....0..|...0.....0..|...0.....000", 57, -2, .1, "12m"},
        {conga, "0.10.10.10.2", 45, -9, .3, "i12q"}, {shaker, "000000000000", 69, -8, -.4, "12m"},
        {crash, "0|.|.|.|.|.|.|.", 69, -7, .3, "12m"}}}),

  fight("machine",
    {128, 4,
      {{'i', "Bm Bm Bm F#", {}}, {'1', STAMPED, {{brass, STAMPS, -11, .1}}},
        {'2', STAMPED, {{brass, STAMPS, -11, .1}, {lead, STAMPS, -18, -.35, true}}},
        {'m', TURNED, {{lead, WHEELS, -13, .1}, {choir, WHEELS, -18, -.35, true}}},
        {'q', STALLED, {{bell, STALLS, -11, .1}, {glass, STALLS, -16, -.4, true}}},
        {'2', STAMPED, {{lead, STAMPS, -13, .1}, {brass, STAMPS, -16, -.35, true}}},
        {'m', TURNED, {{brass, WHEELS, -10, .1}, {choir, WHEELS, -17, -.35, true}, {lead, WHEELS, -18, .4}}}},
      {{blip, "0123012301230120", 59, -18, .6, "12"}, {blip, "0213243102132431", 59, -18, -.6, "m"},
        {brass, "#.....#.....#...", 50, -20, 0, "12"}, {choir, "=", 54, -25, 0, "qm"},
        {bell, "....0.......0...", 83, -21, -.5, "12"}, {bell, "..........0.....", 78, -23, .5, "im"}},
      {{growler, "0000000.000000.2", 33, -7, 0, "i12"}, {growler, "0.00.00.0.00.012", 33, -7, 0, "m"},
        {growler, "0...............", 33, -9, 0, "q"}},
      {{drum, "0...0...0...0...", 33, -1, 0, "12m"}, {taiko, "0.......0.......", 36, -4, -.1, "iqm"},
        {snare, "....0.......0...|....0.......0...|....0.......0...|....0.......0.00", 57, 0, .1, "12m"},
        {tick, "0.00.0000.00.000", 69, -3, .4, "i12m"}, {tick, "0...0...0...0...", 72, -4, -.4, "q"},
        {crash, "0|.|.|.|.|.|.|.", 69, -7, -.3, "12m"}}}),

  fight("elder",
    {156, 5,
      {{'i', "D5 D5 Eb5 D5", {}}, {'1', NAMED, {{choir, NAMES, -16, .1}, {reed, NAMES, -18, -.3}}},
        {'2', NAMED, {{brass, NAMES, -11, .1}, {choir, NAMES, -18, -.35, true}}},
        {'q', ASKED, {{choir, ASKS, -16, -.1}, {strings, ASKS, -16, .4, true}}},
        {'2', NAMED, {{lead, NAMES, -13, .1}, {brass, NAMES, -16, -.35, true}}},
        {'m', BEFORE, {{strings, REMEMBERS, -10, .1}, {brass, REMEMBERS, -16, -.35, true}}},
        {'m', ASKED, {{brass, ASKS, -10, .1}, {choir, ASKS, -17, -.35, true}, {strings, ASKS, -16, .4}}}},
      {{lute, "0102010201", 62, -11, .5, "12"}, {choir, "=", 50, -25, 0, "i2m"}, {brass, "#..#.", 50, -20, 0, "2"},
        {bell, "0....|...0.", 74, -21, -.6, "q1"}},
      {{growler, "0.000.0.03|0.000.0.00", 33, -7, 0, "i12m"}, {growler, "0..0.", 33, -8, 0, "q"}},
      {{taiko, "0.0...1.1.|0.0...1.11", 36, -2, -.1}, {drum, "0..0.", 33, -1, 0, "12m"},
        {conga, "0.12.10.12", 50, -9, .4, "12m"}, {snare, "..0.0|..0.0|..0.0|..000", 57, -4, .1, "2m"},
        {shaker, "0000000000", 69, -8, -.4, "2m"}, {crash, "0|.|.|.|.|.|.|.", 69, -7, .3, "2m"}}},
    .35),

  fight("vask",
    {152, 4,
      {{'i', "Gm Gm D7 D7", {}}, {'1', LIMPS, {{accordion, TANGO, -15, .1}, {strings, TANGO, -18, -.3, true}}},
        {'2', LIMPS, {{brass, TANGO, -11, .1}, {accordion, TANGO, -19, -.35, true}}},
        {'1', SITS, {{brass, TABLE, -11, .1}, {accordion, TABLE, -20, -.35, true}}},
        {'2', SITS, {{lead, TABLE, -13, .1}, {brass, TABLE, -16, -.35, true}}},
        {'m', STANDS, {{strings, HEAD, -10, .1}, {brass, HEAD, -16, -.35, true}}},
        {'2', LIMPS, {{lead, TANGO, -13, .1}, {accordion, TANGO, -18, -.35, true}}},
        {'m', STANDS, {{brass, HEAD, -10, .1}, {lead, HEAD, -18, -.35, true}, {choir, HEAD, -20}}}},
      {{accordion, "..#...#.", 58, -25, -.4, "i12"}, {lute, "0.120.21", 58, -13, .5, "12"},
        {strings, "=", 55, -24, 0, "m"}},
      {{growler, "0..00.1.", 33, -7, 0, "i12"}, {growler, "00100120", 33, -7, 0, "m"}},
      {{taiko, "0.....1.|0.....11", 38, -4, -.1}, {drum, "0..0.0..", 33, -1, 0, "12m"},
        {snare, "..0...0.|..0...00|..0...0.|..0.0000", 57, 0, .1, "12m"}, {tick, "00000000", 69, -2, .4, "12m"},
        {bell, "....0...", 91, -25, .6, "12"}, {crash, "0|.|.|.|.|.|.|.", 69, -7, -.3, "2m"}}}),

  fight("director",
    {126, 4,
      {{'i', "Cm Cm G G", {}}, {'1', "Cm D Cm G Ab Fm D G", {{choir, HYMN, -15, .1}, {strings, HYMN, -16, -.3, true}}},
        {'2', "Cm D Cm G Ab Fm D G", {{brass, HYMN, -10, .1}, {choir, HYMN, -17, -.35, true}}},
        {'q', "D D Cm D Gm D Cm D", {{reed, BOOKS, -12, .1}, {choir, BOOKS, -19, -.35, true}}},
        {'2', "Cm D Cm G Ab Fm D G", {{lead, HYMN, -12, .1}, {brass, HYMN, -15, -.35, true}, {choir, HYMN, -19}}},
        {'m', "Cm Ab Eb Bb Cm Ab Fm G", {{strings, HOME, -11, .1}, {flute, HOME, -17, -.35, true}}},
        {'m', "Cm Ab Eb Bb Cm Ab Fm G",
          {{brass, HOME, -10, .1}, {strings, HOME, -15, -.35, true}, {lead, HOME, -18, .4}}}},
      {{strings, "0.00.00.0.00.0.0", 48, -16, -.3, "i12"}, {brass, "#.....#.....#...", 51, -20, 0, "2"},
        {piano, "0123012301230123", 60, -17, .5, "qm"}, {choir, "=", 51, -25, 0, "qm"}},
      {{growler, "0...0.0.0...0.03|0...0.0.0...0.00", 33, -7, 0, "i12"}, {growler, "0.0.0.0.0.0.0.12", 33, -7, 0, "m"},
        {growler, "0...........0...", 33, -8, 0, "q"}},
      {{taiko, "0.....0.0.....11", 36, -3, -.1}, {drum, "0.....0.0.......", 33, -1, 0, "12m"},
        {snare, "....0..0.0..0.00|....0..0.0..0.00|....0..0.0..0.00|....0..000000000", 57, -1, .1, "i12m"},
        {tick, "0.0.0.0.0.0.0.0.", 69, -2, .4, "2m"}, {crash, "0|.|.|.|.|.|.|.", 69, -6, .3, "2m"}}},
    .3),

  fight("unkept",
    {184, 3,
      {{'i', "Dm Dm Dm A", {}},
        {'1', "Dm Bb Gm A Bb F Gm A Dm Bb Gm F Gm A Dm Dm",
          {{accordion, UNDER, -15, .1}, {choir, UNDER, -19, -.3, true}}},
        {'2', "Dm Bb Gm A Bb F Gm A Dm Bb Gm F Gm A Dm Dm",
          {{strings, UNDER, -10, .1}, {brass, UNDER, -16, -.35, true}}},
        {'q', "Dm Dm Am Am Bb Bb Am Am Dm Dm F F Eb Eb A A", {{choir, HOURS, -15, .1}, {bell, HOURS, -14, -.4}}},
        {'2', "Dm Bb Gm A Bb F Gm A Dm Bb Gm F Gm A Dm Dm", {{brass, UNDER, -10, .1}, {lead, UNDER, -18, -.35, true}}},
        {'m', "G A F#m Bm G A D D G A F#m Bm Em G A A",
          {{strings, UPSTAIRS, -10, .3}, {accordion, UPSTAIRS, -20, -.4, true}}},
        {'2', "Dm Bb Gm A Bb F Gm A Dm Bb Gm F Gm A Dm Dm",
          {{lead, UNDER, -12, .1}, {strings, UNDER, -15, -.35, true}, {choir, UNDER, -19}}}},
      {{accordion, ".##", 57, -24, -.4, "12m"}, {brass, "#..|.#.", 50, -21, 0, "2"}, {blip, "012321", 62, -19, .6, "2"},
        {choir, "=", 50, -24, 0, "iqm"}},
      {{growler, "0.0.00|0.1.10", 33, -7, 0, "12m"}, {growler, "0.....|......", 33, -7, 0, "iq"}},
      {{taiko, "0..|0.1", 36, -3, -.1}, {drum, "0..", 33, -1, 0, "12m"},
        {snare, ".00|.00|.00|.0.000", 57, -5, .1, "12m"}, {tick, "0.....|...0..", 74, 0, .5},
        {crash, "0|.|.|.|.|.|.|.", 69, -8, -.3, "2m"}}},
    .3),

  fight("sinmara",
    {160, 3,
      {{'i', "Fm Fm Fm C", {}}, {'1', FORGE, {{choir, FIRE, -15, .1}, {brass, FIRE, -17, -.3, true}}},
        {'2', FORGE, {{brass, FIRE, -10, .1}, {lead, FIRE, -18, -.35, true}}},
        {'m', "Db Db Db Db Eb Eb Eb Eb Fm Fm Fm Fm C C C C", {{strings, RAIN, -10, .1}, {choir, RAIN, -16, -.3, true}}},
        {'q', "Ab Eb Fm Db Ab Eb Bbm C Fm Eb Ab Db Ab Eb Bbm C", {{choir, KNEELS, -15, .1}, {bell, KNEELS, -15, -.4}}},
        {'2', FORGE, {{lead, FIRE, -12, .1}, {brass, FIRE, -15, -.35, true}, {choir, FIRE, -19}}}},
      {{strings, "0.0000", 53, -17, -.3, "i12"}, {blip, "432102|321034", 65, -16, .6, "m"},
        {choir, "=", 53, -25, 0, "2qm"}, {bell, "0.....", 88, -18, .5, "i12"}, {bell, "...0..", 84, -21, -.5, "i12m"}},
      {{growler, "0.0000|0.0030", 29, -6, 0, "i12m"}, {growler, "0..", 29, -8, 0, "q"}},
      {{taiko, "0..0.0|0.00.1", 36, -2, -.1, "i12m"}, {taiko, "0..", 36, -7, -.1, "q"}, {drum, "0..", 33, -1, 0, "12m"},
        {snare, "..0|..0|..0|..0000", 57, -1, .1, "12m"}, {shaker, "0.0000", 69, -6, .3, "12m"},
        {crash, "0|.|.|.|.|.|.|.", 69, -7, .3, "12m"}}},
    .3),

  fight("ymir",
    {120, 4,
      {{'i', "C#m C#m D/C# G#", {}}, {'1', ASLEEP, {{choir, BREATH, -15, .1}, {strings, BREATH, -17, -.3, true}}},
        {'2', ASLEEP, {{brass, BREATH, -10, .1}, {choir, BREATH, -17, -.35, true}}},
        {'m', SIGNAL, {{brass, WATCH, -10, -.2}, {bell, WATCH, -17, .5}}},
        {'q', ASLEEP, {{strings, BREATH, -10, .1}, {glass, BREATH, -15, -.4, true}}},
        {'2', SIGNAL, {{lead, WATCH, -12, .1}, {brass, WATCH, -15, -.35, true}}},
        {'m', KEPT, {{brass, LAMPS, -10, .1}, {lead, LAMPS, -17, -.35, true}, {choir, LAMPS, -19}}}},
      {{choir, "=", 49, -24}, {strings, "0.0.0.0.0.0.0.0.", 49, -18, -.3, "2"},
        {blip, "0123012301320132", 61, -18, .6, "2m"}, {brass, "#.....#.....#...", 49, -20, 0, "2"}},
      {{growler, "0..0..0.|0..0..03", 33, -6, 0, "i12m"}, {growler, "0.......", 33, -6, 0, "q"}},
      {{taiko, "0.0.....|0.0...11", 34, -2, -.1}, {drum, "0..0..0.", 33, -1, 0, "2m"},
        {drum, "0.......", 33, -1, 0, "1"}, {snare, "....0...|....0...|....0...|....0.00", 57, 0, .1, "12m"},
        {tick, "00000000", 69, -3, .4, "2m"}, {crash, "0|.|.|.|.|.|.|.", 69, -6, .3, "12m"}}},
    .35),

  fight("surtr",
    {150, 4,
      {{'i', "E E F E", {}}, {'1', OPENS, {{brass, GATE, -10, .1}, {choir, GATE, -18, -.3, true}}},
        {'2', OPENS, {{choir, GATE, -14, .1}, {brass, GATE, -15, -.35, true}, {lead, GATE, -17, .4}}},
        {'q', REACHES, {{strings, HANDS, -10, .1}, {choir, HANDS, -17, -.35, true}}},
        {'2', REACHES, {{lead, HANDS, -12, .1}, {brass, HANDS, -15, -.35, true}}},
        {'m', COME, {{strings, SHIPS, -10, .1}, {flute, SHIPS, -16, -.35, true}}},
        {'2', OPENS, {{brass, GATE, -10, .1}, {lead, GATE, -17, -.35, true}}},
        {'m', COME,
          {{brass, SHIPS, -9, .1}, {strings, SHIPS, -15, -.35, true}, {lead, SHIPS, -17, .4}, {choir, SHIPS, -19}}}},
      {{strings, "00100210", 52, -17, -.3, "12"}, {blip, "0123210301232103", 64, -18, .6, "2m"},
        {brass, "#..#..#.", 52, -20, 0, "2"}, {choir, "=", 52, -24, 0, "iqm"}},
      {{growler, "00.00.03|00.00.12", 28, -6, 0, "i12"}, {growler, "00100120", 28, -7, 0, "m"},
        {growler, "0...0...", 28, -7, 0, "q"}},
      {{taiko, "0..1..1.|0..1..11", 36, -3, -.1}, {drum, "0.0.0.0.", 33, -1, 0, "12m"},
        {snare, "..0...0.|..0...00|..0...0.|..0.0000", 57, 0, .1, "12m"}, {tick, "00000000", 69, -3, .4, "12m"},
        {crash, "0|.|.|.|.|.|.|.", 69, -6, -.3, "12m"}}},
    .25)};
} // namespace
